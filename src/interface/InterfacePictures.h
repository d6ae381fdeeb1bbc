#pragma once

#include "display/ImageFile.h"

#include <array>
#include <cstddef>

// The pictures of the panels in a mission. Each is named once: the game loads, and the sample data paint,
// what these lists hold. What is transparent in them lets the panel's dark glass show.

constexpr int BUTTON_SIZE = 24;
constexpr int STRIP_SIGN_SIZE = 11;
constexpr int PANEL_HEAD_HEIGHT = 16;

// The order pad's and the panels' buttons have room for their key's letter at the lower left. The signs from
// Pause on stand alone, in the middle.
enum class ButtonSign
{
    NextGun,
    Throwable,
    Medikit,
    Reload,
    Gather, // everybody to the pointer
    Aggressive,
    Cautious,
    Sneak,
    FireAtPlace,
    Stop,
    Stand,
    Crouch,
    Lie,
    Skill,
    Power,
    Pack,
    Orders,
    UseItem,
    Map,
    MissionText,

    Pause,
    Menu,
    LargeView, // in a camera window
    LeaveVehicle,
    // In the orders of a soldier.
    FireAtWill,
    ReturnFire,
    HoldFire,
    LongRange,
    MediumRange,
    ShortRange,
    HoldPosition,
    AutoReload,
    AutoMedikit,
    OneSoldier,
    AllSelected,
    // Over a watched replay.
    ReplayPlay,
    ReplayFast,
    ReplayPause,
    ReplayStep,
    ReplayEnd,
    Count
};
constexpr const char* BUTTON_FILES[] = {"nextgun", "throwable", "medikit", "reload", "gather", "aggressive",
    "cautious", "sneak", "fireatplace", "stop", "stand", "crouch", "lie", "skill", "power", "pack", "orders",
    "useitem", "map", "missiontext", "pause", "menu", "largeview", "leavevehicle", "fireatwill", "returnfire",
    "holdfire", "longrange", "mediumrange", "shortrange", "holdposition", "autoreload", "automedikit",
    "onesoldier", "allselected", "replayplay", "replayfast", "replaypause", "replaystep", "replayend"};
static_assert(std::size(BUTTON_FILES) == static_cast<size_t>(ButtonSign::Count));

enum class ButtonLook
{
    Plain,
    Lit, // under the mouse, or what is in force
    Pressed,
    Grey, // what cannot be done now
    Count
};
constexpr const char* BUTTON_LOOK_FILES[] = {"", "_lit", "_pressed", "_grey"};
static_assert(std::size(BUTTON_LOOK_FILES) == static_cast<size_t>(ButtonLook::Count));

// Small ones, in a soldier's strip and at the heads of panels.
enum class StripSign
{
    Standing,
    Crouching,
    Lying,
    Aggressive,
    Cautious,
    Sneaking,
    Searching,
    Following,
    Wounded,
    PullDown,
    PushIn,
    Close,
    Count
};
constexpr const char* STRIP_FILES[] = {"standing", "crouching", "lying", "aggressive", "cautious", "sneaking",
    "searching", "following", "wounded", "pulldown", "pushin", "close"};
static_assert(std::size(STRIP_FILES) == static_cast<size_t>(StripSign::Count));

// A sign at the left of a line by which the panel is dragged; its title begins at PANEL_TITLE_LEFT.
constexpr int PANEL_TITLE_LEFT = 20;
enum class PanelHead
{
    Pack,
    Ground,
    Search,
    Orders,
    Menu,
    Count
};
struct PanelHeadFile
{
    const char* name = nullptr;
    int width = 0; // that of the panel
};
constexpr PanelHeadFile PANEL_HEAD_FILES[] = {
    {"pack", 206}, {"ground", 206}, {"search", 206}, {"orders", 230}, {"menu", 275}};
static_assert(std::size(PANEL_HEAD_FILES) == static_cast<size_t>(PanelHead::Count));

// Lies round the soldier's surroundings; all but its edge is transparent.
constexpr int CAMERA_FRAME_WIDTH = 150;
constexpr int CAMERA_FRAME_HEIGHT = 119;

constexpr const char* INTERFACE_SKIN_FOLDERS[] = {"normal", "trans", "brood"};

// All of them in the colours of one skin. What is missing is null, and its place is drawn without it.
class CInterfacePictures
{
public:
    explicit CInterfacePictures(int skin);

    const SpriteFrame* Button(ButtonSign sign, ButtonLook look = ButtonLook::Plain) const
    {
        return m_Buttons[static_cast<size_t>(sign)][static_cast<size_t>(look)].get();
    }
    const SpriteFrame* Strip(StripSign sign) const { return m_StripSigns[static_cast<size_t>(sign)].get(); }
    const SpriteFrame* Head(PanelHead head) const { return m_Heads[static_cast<size_t>(head)].get(); }
    const SpriteFrame* CameraFrame() const { return m_CameraFrame.get(); }

private:
    std::array<std::array<FramePtr, std::size(BUTTON_LOOK_FILES)>, std::size(BUTTON_FILES)> m_Buttons;
    std::array<FramePtr, std::size(STRIP_FILES)> m_StripSigns;
    std::array<FramePtr, std::size(PANEL_HEAD_FILES)> m_Heads;
    FramePtr m_CameraFrame;
};
