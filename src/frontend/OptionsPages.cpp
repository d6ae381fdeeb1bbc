/*
 * Runs the quit question and the options pages. Audio, Control and Gamma work alike: Run copies
 * the settings into the widgets, lets RunWidgets handle them, and copies the result back. The
 * settings therefore hold the truth between two calls, and a widget changed outside RunWidgets is
 * overwritten. The quit page and the menu hold no settings and only turn clicks into a change of
 * page.
 */
#include "frontend/OptionsPages.h"

#include "devices/DirectInput.h"
#include "devices/MixerVolumes.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "platform/Settings.h"
#include "services/Archive.h"
#include "services/ByteReader.h"
#include "services/GameFlags.h"

#include <string>
#include <utility>

void QuitPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    // One branch at most is taken in a call, so leaving and going back can't both be asked for.
    if (m_Yes.m_bClicked)
    {
        m_FrontEnd.PlayClick();
        m_FrontEnd.RequestLeave(FRONT_END_QUIT, 0);
    }
    else if (m_FrontEnd.BackAsked(m_No))
        m_FrontEnd.GoBack();
}

void OptionsMenuPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_Video.m_bClicked)
        m_FrontEnd.GoTo(PageId::Video);
    else if (m_Audio.m_bClicked)
        m_FrontEnd.GoTo(PageId::Audio);
    else if (m_Control.m_bClicked)
        m_FrontEnd.GoTo(PageId::Control);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void AudioPage::Run()
{
    // Must come before RunWidgets, or the write below would put stale widget values over the
    // settings.
    m_Music.m_nStep = GetCDVolume();
    m_Effects.m_nStep = GetWaveVolume();
    m_MusicMute.m_bTicked = GetCDMute();
    m_EffectsMute.m_bTicked = GetSFXMute();
    m_RoomEffects.m_bTicked = IsEAXEnabled();
    m_Speech.m_bTicked = g_GameOptions.interfaceSpeech;
    m_ReverseStereo.m_bTicked = g_SoundSurroundings.reverseStereo;

    m_RoomEffects.m_bDisabled = !IsEAXEnabled();

    m_FrontEnd.RunWidgets(m_Widgets);

    // The slider is made with 255, so its step fits the byte.
    SetCDVolume(static_cast<uint8_t>(m_Music.m_nStep));
    SetSFXVolume(static_cast<uint8_t>(m_Effects.m_nStep));
    SetCDMute(m_MusicMute.m_bTicked);
    SetSFXMute(m_EffectsMute.m_bTicked);
    g_GameOptions.interfaceSpeech = m_Speech.m_bTicked;
    g_SoundSurroundings.reverseStereo = m_ReverseStereo.m_bTicked;
    if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void ControlPage::Run()
{
    m_ForceFeedback.m_bDisabled = !CDirectInput::m_bForceFeedback;
    // Both the option and the input flag must be set for a tick.
    m_ForceFeedback.m_bTicked = g_GameOptions.forceFeedback && CDirectInput::m_bForceFeedback;
    m_Wheel.m_bTicked = g_pDirectInput->m_bIntelliMouse;
    m_ReverseButtons.m_bTicked = g_pDirectInput->m_bSwapButtons;
    m_PauseMode.m_bTicked = g_GameOptions.pauseMode;

    m_FrontEnd.RunWidgets(m_Widgets);

    g_GameOptions.forceFeedback = m_ForceFeedback.m_bTicked;
    g_pDirectInput->m_bIntelliMouse = m_Wheel.m_bTicked;
    g_pDirectInput->m_bSwapButtons = m_ReverseButtons.m_bTicked;
    g_GameOptions.pauseMode = m_PauseMode.m_bTicked;
    if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

namespace
{

constexpr int TEST_WIDTH = 320;
constexpr int TEST_HEIGHT = 240;

} // namespace

GammaPage::GammaPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd)
{
    constexpr size_t FILE_HEADER = 14;
    const DataStreamPtr file = ArchiveOpen("Data/Graphics/16-bit/Frontend/Gamma.spr", "rb");
    // The header and two bytes a pixel: 14 + 2 * 320 * 240 = 153614. A missing or shorter file
    // leaves the picture empty, and the page works without it.
    if (!file || file->Size() < FILE_HEADER + sizeof(uint16_t) * TEST_WIDTH * TEST_HEIGHT)
        return;
    ByteReader reader(file->Bytes().subspan(FILE_HEADER));
    m_TestPicture.resize(TEST_WIDTH * TEST_HEIGHT);
    for (uint16_t& pixel : m_TestPicture)
        pixel = reader.U16();
}

void GammaPage::Run()
{
    // Pairs of references: the two loops below write through them into the boxes and the options
    // themselves. A new detail needs a line here and a box in the class.
    const std::pair<CheckBox&, bool&> details[] = {
        {m_Translucent, g_DetailOptions.translucent},
        {m_DynamicLights, g_DetailOptions.dynamicLights},
        {m_Shadows, g_DetailOptions.shadows},
        {m_Playfield, g_DetailOptions.playfield},
        {m_Particles, g_DetailOptions.particles},
        {m_Trails, g_DetailOptions.explosionTrails},
        {m_AnimatedLights, g_DetailOptions.animatedLights},
        {m_KeepReplays, g_GameOptions.keepReplays},
    };
    for (const auto& [box, option] : details)
        box.m_bTicked = option;
    // Levels begin at 1 and steps at 0: level 10 is step 9.
    m_Gamma.m_nStep = g_nGammaLevel - 1;

    m_FrontEnd.RunWidgets(m_Widgets);

    for (const auto& [box, option] : details)
        option = box.m_bTicked;
    // The table is rebuilt only when the level has changed, and before the test picture is drawn
    // through it.
    if (g_nGammaLevel != m_Gamma.m_nStep + 1)
    {
        g_nGammaLevel = m_Gamma.m_nStep + 1;
        BuildGammaTable();
    }
    DrawTestPicture();

    // Dragging the slider changes the level in memory; this stores it as a setting and loads the
    // graphics again, so that the rest of the page follows.
    if (m_Apply.m_bClicked)
    {
        m_FrontEnd.PlayClick();
        RegWriteString("Gamma", std::to_string(g_nGammaLevel));
        m_FrontEnd.m_nAppliedGamma = g_nGammaLevel;
        m_FrontEnd.m_Graphics.Load();
    }
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

// The pictures of the page are as bright as they were loaded; this one shows the slider's gamma at once.
void GammaPage::DrawTestPicture() const
{
    // With 320 by 240 pixels the picture covers x 204 to 523 and y 316 to 555, which ends above
    // the Apply button at 564.
    constexpr Place PLACE = {204, 316};
    const SurfaceLock screen;
    if (m_TestPicture.empty())
        return;
    // The picture is stored row by row: x 5 in row 2 is entry 645. A stored pixel is itself the
    // index into the gamma table, which must cover all 16-bit values.
    for (int y = 0; y < TEST_HEIGHT; y++)
        for (int x = 0; x < TEST_WIDTH; x++)
            *screen.At(PLACE.x + x, PLACE.y + y) = g_ColourTables.gamma[m_TestPicture[y * TEST_WIDTH + x]];
}
