/*
 * Declares the quit question and the options pages, with their layout written as initialisers of
 * their members. The widgets take m_Widgets from the base class, which is built before them, and
 * Run passes that same list to RunWidgets. A widget added here therefore needs no call of its own
 * to be run, but Run must still read or write its value. Texts are looked up when a page is built.
 */
#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "network/NetworkTexts.h"

// Answers yes or no. The No button also serves as the way back, since Run gives it to BackAsked.
class QuitPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    TextButton m_Yes{m_Widgets, "yes", {146, 134}, {146, 134, 446, 164}, FrameList::Yes};
    TextButton m_No{m_Widgets, "no", {146, 165}, {146, 165, 446, 195}, FrameList::No};
};

// Leads on to the three pages of settings and holds none itself.
class OptionsMenuPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    // Rectangles are left, top, right and bottom. Rows are 30 high and don't touch: 134 to 164,
    // then 165 to 195.
    TextButton m_Video{m_Widgets, "video", {146, 134}, {166, 134, 261, 164}, FrameList::Video};
    TextButton m_Audio{m_Widgets, "audio", {146, 165}, {166, 165, 266, 195}, FrameList::Audio};
    TextButton m_Control{m_Widgets, "control", {146, 196}, {166, 196, 301, 226}, FrameList::Control};
    BackButton m_Back{m_Widgets};
};

// Its widgets only mirror the sound settings, which Run reads afresh before it lets them change.
class AudioPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    Panel m_Panel{m_Widgets, {158, 263}, FrameList::AdvancedBox};
    Label m_MusicLabel{m_Widgets, {161, 136}, NetworkText(TEXT_MUSIC_VOLUME)};
    // 255 as for the effects below, because Run narrows the step to a byte.
    Slider m_Music{m_Widgets, "music volume", {159, 159, 574, 194}, 255};
    Label m_EffectsLabel{m_Widgets, {161, 197}, NetworkText(TEXT_EFFECTS_VOLUME)};
    Slider m_Effects{m_Widgets, "effects volume", {159, 220, 569, 254}, 255};
    CheckBox m_MusicMute{m_Widgets, "music mute", {171, 277, 565, 297}, NetworkText(TEXT_MUSIC_MUTE)};
    CheckBox m_EffectsMute{m_Widgets, "effects mute", {171, 302, 565, 322}, NetworkText(TEXT_EFFECTS_MUTE)};
    CheckBox m_RoomEffects{m_Widgets, "room effects", {171, 327, 565, 347}, NetworkText(TEXT_ROOM_EFFECTS)};
    // Declared before the stereo box though it stands below it, at 377 against 352: the order here
    // isn't the order on the screen.
    CheckBox m_Speech{
        m_Widgets, "interface speech", {170, 377, 565, 397}, NetworkText(TEXT_INTERFACE_SPEECH)};
    CheckBox m_ReverseStereo{
        m_Widgets, "reverse stereo", {171, 352, 565, 372}, NetworkText(TEXT_REVERSE_STEREO)};
    BackButton m_Back{m_Widgets};
};

// Mixes two sources: the wheel and the buttons belong to the input object, force feedback and the
// pause mode to the game's options.
class ControlPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    Panel m_Panel{m_Widgets, {158, 125}, FrameList::ListBox};
    // Run disables it while the input flag for force feedback is off.
    CheckBox m_ForceFeedback{
        m_Widgets, "force feedback", {171, 136, 555, 156}, NetworkText(TEXT_FORCE_FEEDBACK)};
    CheckBox m_Wheel{m_Widgets, "wheel", {171, 159, 555, 179}, NetworkText(TEXT_MOUSE_WHEEL)};
    CheckBox m_ReverseButtons{
        m_Widgets, "reverse buttons", {171, 183, 555, 203}, NetworkText(TEXT_REVERSE_BUTTONS)};
    CheckBox m_PauseMode{m_Widgets, "pause mode", {171, 206, 555, 226}, NetworkText(TEXT_PAUSE_MODE)};
    BackButton m_Back{m_Widgets};
};

// Details and brightness.
class GammaPage final : public FrontEndPage
{
public:
    // Reads the test picture once, so that Run needs no file.
    explicit GammaPage(CFrontEnd& frontEnd);
    void Run() override;

private:
    // Relies on the gamma table being up to date, so Run calls it after the slider has been dealt
    // with.
    void DrawTestPicture() const;

    TextButton m_Apply{m_Widgets, "apply", {146, 564}, {146, 564, 286, 600}, FrameList::Apply};
    Panel m_Panel{m_Widgets, {158, 125}, FrameList::ListBox};
    // This box and the seven others down to the replays are paired with their options in Run; one
    // left out there would change nothing.
    CheckBox m_Translucent{m_Widgets, "translucent", {171, 137, 365, 156}, NetworkText(TEXT_TRANSLUCENT)};
    CheckBox m_DynamicLights{
        m_Widgets, "dynamic lights", {172, 160, 365, 179}, NetworkText(TEXT_DYNAMIC_LIGHTS)};
    CheckBox m_Shadows{m_Widgets, "shadows", {173, 183, 365, 202}, NetworkText(TEXT_SHADOWS)};
    CheckBox m_Playfield{m_Widgets, "playfield", {172, 206, 365, 225}, NetworkText(TEXT_PLAYFIELD)};
    CheckBox m_Particles{m_Widgets, "particles", {371, 137, 565, 156}, NetworkText(TEXT_PARTICLES)};
    CheckBox m_Trails{
        m_Widgets, "explosion trails", {372, 160, 565, 179}, NetworkText(TEXT_EXPLOSION_TRAILS)};
    CheckBox m_AnimatedLights{
        m_Widgets, "animated lights", {372, 183, 565, 202}, NetworkText(TEXT_ANIMATED_LIGHTS)};
    CheckBox m_KeepReplays{m_Widgets, "keep replays", {374, 206, 565, 225}, NetworkText(TEXT_KEEP_REPLAYS)};
    Label m_GammaLabel{m_Widgets, {161, 245}, NetworkText(TEXT_GAMMA)};
    // Holds the level less 1, so its lowest step, 0, stands for level 1.
    Slider m_Gamma{m_Widgets, "gamma", {160, 269, 575, 303}, 20};
    BackButton m_Back{m_Widgets};

    // Either empty or exactly 320 * 240 = 76800 pixels. Kept unchanged, so that a new level starts
    // from the stored colours and not from the last result.
    std::vector<uint16_t> m_TestPicture; // as stored, before any gamma
};
