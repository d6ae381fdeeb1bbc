#pragma once

#include "display/Font.h"
#include "display/ImageFile.h"

#include <array>
#include <memory>
#include <vector>

// Whole pictures of the front end, in the order of their table.
enum class ScreenPicture : int
{
    None = 0, // a page without a heading
    Background = 0,
    PagePanel,
    NewGameButton,
    MultiplayerButton,
    OptionsButton,
    QuitButton,
    GameHeading,
    OptionsHeading,
    MultiplayerHeading,
    HostGameHeading,
    JoinGameHeading,
    TcpIpHeading,
    SerialLinkHeading,
    ModemHeading,
    LoadHeading,
    GameTypeHeading,
    GameSelectionHeading,
    VideoHeading,
    AudioHeading,
    ControlHeading,
    QuitHeading,
    PlayByMailHeading,
    ConfigurationHeading,
    CloneGameHeading,
    TrainingHeading,
    Count,
};

// Lists of frames that widgets draw. From Back to RightArrow each is a text button: five frames from dark to
// lit and one for the click.
enum class FrameList : int
{
    TitleSparks,
    PageSparks,
    Back,
    LoadGame,
    Load,
    StartNewGame,
    Host,
    Join,
    TcpIp,
    Ipx,
    SerialLink,
    Modem,
    Create,
    JoinBottom,
    CloneGame,
    Training,
    Start,
    Yes,
    No,
    Apply,
    Video,
    Audio,
    Control,
    Publisher,
    PlayByMail,
    Search,
    TeamIcons,
    LoadCampaignLobby,
    LoadCampaign,
    LeftArrow,
    RightArrow,
    ListBox,
    EditBox,
    SmallListBox,
    TeamRoster,
    ChatBox,
    AdvancedBox,
    PlayerBox,
    CharacterBox,
    Arrows,
    CheckBox,
    Count,
};
enum ArrowFrame
{
    ARROW_UP,
    ARROW_LIST_THUMB,
    ARROW_DOWN,
    ARROW_LEFT,
    ARROW_SLIDER_THUMB,
    ARROW_RIGHT,
    ARROW_SKIN_LEFT,
    ARROW_SKIN_RIGHT,
};

enum class FrontEndFont : int
{
    Small,     // "verdana10pt"
    Plain,     // "verdana12pt"
    Label,     // "bookantiqua15pt"
    Lit,       // "bookahilite15pt"
    Title,     // "bookantiqua20pt"
    Highlight, // "bookanthilite15pt"
    Large,     // "verdana20pt"
    Count,
};

// Everything that the front end draws with. A picture whose file is missing is null and is not drawn.
struct FrontEndGraphics
{
    // Loads all anew, so that the pictures take the present gamma setting.
    void Load();

    const SpriteFrame* Screen(ScreenPicture picture) const
    {
        return screens[static_cast<int>(picture)].get();
    }
    const SpriteFrame* Frame(FrameList list, int frame) const;
    CFont& Font(FrontEndFont font) const { return *fonts[static_cast<int>(font)]; }

    std::array<FramePtr, static_cast<int>(ScreenPicture::Count)> screens;
    std::array<std::vector<FramePtr>, static_cast<int>(FrameList::Count)> frames;
    std::array<std::unique_ptr<CFont>, static_cast<int>(FrontEndFont::Count)> fonts;
};
