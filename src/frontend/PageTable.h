#pragma once

#include "frontend/Graphics.h"

#include <memory>
#include <string_view>

class CFrontEnd;
class FrontEndPage;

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
    Count,
};

struct PageInfo
{
    PageId id;
    ScreenPicture heading;
    PageId back; // where the back button and Escape lead
    std::unique_ptr<FrontEndPage> (*make)(CFrontEnd& frontEnd);
};
// Null for numbers without a page.
const PageInfo* FindPage(PageId id);
