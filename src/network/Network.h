#pragma once

#include "display/Font.h"
#include "display/ImageFile.h"
#include "network/ChatLines.h"
#include "network/Commands.h"
#include "network/NetworkTexts.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The looks of the message box. The first three are also the skins of the interface.
enum MessageBoxSide : int32_t
{
    BOX_NORMAL = 0,
    BOX_TRANS = 1,
    BOX_BROOD = 2,
    BOX_FRONT_END = 3,
};
enum MessageBoxMode : int32_t
{
    BOX_TICK = 0,
    BOX_CROSS = 1,
    BOX_TICK_AND_CROSS = 2,
};
enum MessageBoxAnswer : int32_t
{
    ANSWER_TICK = 0,
    ANSWER_CROSS = 1,
    ANSWER_OPEN = 32767, // nothing was clicked yet
};

// What players say to each other and what the game says to them: the texts by number, the message box, the
// pointer and the chat. It lives as long as the program, with other players or without.
class CNetwork
{
public:
    CNetwork(); // reads the texts; the pictures wait until the pixel format is known
    ~CNetwork();
    CNetwork(const CNetwork&) = delete;
    CNetwork& operator=(const CNetwork&) = delete;

    void LoadNetworkTexts();
    void LoadMessageBoxGraphics(int32_t side); // MessageBoxSide
    void LoadCursorSprites();                  // and the small font of box and chat

    // One pass of a box in the middle of the back buffer. The caller takes in the mouse events first and
    // shows the picture afterwards. '\r' starts a new line. Keys pressed while the box is up are lost.
    int32_t UpdateMessageBox(std::string_view text, int32_t mode);
    // Waits for the answer. A quit request answers for the player, with the cross if there is one.
    int32_t RunMessageBox(std::string_view text, int32_t mode);
    // The frame alone, on the back buffer, around what the caller draws.
    void DrawMessageFrame(int x, int y, int width, int height) const;

    // The pointer's picture at this moment; null when it is missing.
    const SpriteFrame* GetCursorFrame(bool lit = false) const;

    // Says a typed line, or carries it out when it starts with a slash of either kind.
    void SendChatText(ChatMode mode, std::string_view text);
    void ReceiveChatText(const ChatText& message);
    void ClearChatLines() { m_ChatLines.fill({}); }
    // Once a pass: from the target's bottom upwards, the newest line lowest. Old lines are left out unless
    // all are asked for.
    void DrawChatLines(const PixelView& target, bool all);

    // A record of the turn that is running, for the caller to fill at once. Null while a replay is watched
    // and when too many wait; the command is then dropped.
    CommandRecord* AllocCommand();

    CommandQueue m_LocalFrame;

    std::array<ChatLine, CHAT_LINES> m_ChatLines{}; // the newest first
    std::string m_szPlayerName = "Player";          // stands before what this player says
    uint8_t m_nPlayerColour = SYSTEM_COLOUR;
    uint32_t m_nChatTarget = 0; // 0 to 3, chosen by a command

    std::vector<std::string> m_lpTexts; // read them through NetworkText
    std::unique_ptr<CFont> m_lpFont;

private:
    void RunChatCommand(std::string_view command);
    void ReadTextFile(std::string_view path, size_t firstLine);
    void DrawFrameTiles(int x, int y, int width, int height) const;
    int32_t UpdateBoxButton(int x, int y, MessageBoxAnswer answer) const;

    std::array<FramePtr, 12> m_lpBoxTiles;
    std::array<FramePtr, 16> m_lpCursorFrames;
    std::array<FramePtr, 16> m_lpLitCursorFrames;
};

// The one network object, set by its constructor.
extern CNetwork* g_lpNetwork;
