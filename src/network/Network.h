#pragma once

#include "display/Font.h"
#include "display/ImageFile.h"
#include "network/ChatLines.h"
#include "network/Commands.h"
#include "network/NetworkTexts.h"
#include "network/Players.h"
#include "network/ReplayStreams.h"
#include "services/GameFlags.h"

#include <array>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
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

// The game's random state as it was when it last went into a command. All rules that need a number which
// stays the same for a turn or two take it from here.
extern uint32_t g_nLastPostedSeed;

// What players tell each other and what the game says to them: the commands of each turn, the texts by
// number, the message box, the pointer and the chat. It lives as long as the program, with other players or
// without.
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

    // --- Commands: what is given in one turn is carried out in the next.
    void ResetReplayClock(); // a mission starts, at turn 0 and without commands
    // A record of the turn that is running, for the caller to fill at once. Null while a replay is watched
    // and when too many wait; the command is then dropped.
    CommandRecord* AllocCommand();
    void PostCommand(CommandType type, std::initializer_list<uint16_t> operands = {});
    // On every other turn, so that a watched replay can keep in step. Asked on all.
    void PostRandomState();
    // Closes the turn's own commands, which are due now, and records them.
    void EndTurn();

    // The commands that are due, from 0 on; null behind the last.
    const CommandRecord* GetCommand(int player, int number) const;
    // The due frame of this player, and another one to play in its place.
    const CommandFrame& GetFrame() const { return m_DueFrame; }
    void ReplaceFrame(const CommandFrame& frame);
    // While a replay is watched: puts the random state right that live play posted at this point. It lies in
    // the frame of the turn that comes next. The first difference means that the replay has gone astray.
    void ApplySeedCommands(const CommandFrame& next);
    void PlayReplay(ReplayPlayback replay);
    bool IsReplayOver() const { return m_Playback && m_Playback->IsOver(); }
    bool IsReplayAstray() const { return m_bReplayAstray; }
    // The mission ends or is left. True when all of it was recorded.
    bool EndReplay();

    int32_t m_nGameType = 0; // GameType; the menus set it
    int m_nLocalPlayer = 0;
    int m_nExecutingPlayer = -1; // whose command is being carried out
    CommandQueue m_LocalFrame;
    ReplayStreams m_ReplayStreams;
    ReplayView m_ReplayView; // where the player looks; whoever moves the view sets it, once a turn

    std::array<ChatLine, CHAT_LINES> m_ChatLines{}; // the newest first
    std::string m_szPlayerName = "Player";          // stands before what this player says
    uint8_t m_nPlayerColour = SYSTEM_COLOUR;
    uint32_t m_nChatTarget = 0; // 0 to 3, chosen by a command

    std::vector<std::string> m_lpTexts; // read them through NetworkText
    std::unique_ptr<CFont> m_lpFont;

private:
    CommandFrame m_DueFrame = EMPTY_FRAME;
    std::vector<CommandRecord> m_DueCommands;
    std::optional<ReplayPlayback> m_Playback; // while a replay is watched
    bool m_bReplayAstray = false;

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
