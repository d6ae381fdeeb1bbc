#pragma once

#include "frontend/FrontEndPage.h"
#include "frontend/Graphics.h"

enum class PageId : int
{
    Title,
    SinglePlayer,
    NewCampaign,
    Options,
    Multiplayer,
    LoadGame,
    Connection,
    SessionList = 11,
    HostSetup,
    Lobby,
    LobbyLeft,
    PlayByMail,
    Video,
    Audio,
    Control,
    TcpIp,
    SerialLink,
    Modem,
    LobbyRight,
    CloneGame,
    MultiplayerCampaign = 25,
    Training,
    MultiplayerLoad,
    Quit,
    Picker, // opened by Ctrl and V
    Count,
};

struct PageInfo
{
    PageId id;
    ScreenPicture heading;
    PageId back; // where the back button and Escape lead
    MakePage make;
};
// Null for numbers without a page.
const PageInfo* FindPage(PageId id);
