#pragma once

#include "display/Font.h"
#include "display/ImageFile.h"
#include "network/ChatLines.h"
#include "network/Commands.h"
#include "network/GameStamp.h"
#include "network/NetworkTexts.h"
#include "network/Players.h"
#include "network/ReplayStreams.h"
#include "services/GameFlags.h"

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class FileTransfer;
class Session;
namespace Platform
{
class Socket;
}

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

constexpr int NO_PLAYER = -1; // gives the commands that follow from the battle itself

// The game's random state as it was when it last went into a command, or as the host last set it for all. All
// rules that need a number which stays the same for a turn or two take it from here.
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
    // shows the picture afterwards. '\r' starts a new line. Keys pressed while the box is up are lost;
    // Return and Escape may answer it where it cannot come up in the middle of a fight.
    int32_t UpdateMessageBox(std::string_view text, int32_t mode, bool takesKeys = false);
    // Waits for the answer, or until what the box is about is over. A quit request answers for the player,
    // with the cross if there is one.
    int32_t RunMessageBox(std::string_view text, int32_t mode, const std::function<bool()>& isOver = {});
    // The frame alone, on the back buffer, around what the caller draws.
    void DrawMessageFrame(int x, int y, int width, int height) const;

    // The pointer's picture at this moment; null when it is missing.
    const SpriteFrame* GetCursorFrame(bool lit = false) const;

    // Says a typed line, or carries it out when it starts with a slash of either kind.
    void SendChatText(ChatMode mode, std::string_view text);
    void SayPhrase(ChatMode mode, int phrase); // coded; from 0, of those that are recorded
    void ReceiveChatText(const ChatText& message);
    void TellWhoIsHere(); // once a pass
    void ClearChatLines() { m_ChatLines.fill({}); }
    // Once a pass: from the target's bottom upwards, the newest line lowest. Old lines are left out unless
    // all are asked for.
    void DrawChatLines(const PixelView& target, bool all);

    // --- Other players. They are looked for, or expected, from one of these calls to the other.
    bool CreateDirectPlay();  // false when too many copies of the game run here
    void ReleaseDirectPlay(); // leaves the session, too
    bool IsSessionOpen() const;
    // One pass of a box that names for whom everybody waits, by their ids. Once the player has had enough,
    // the host goes on without them, and a guest leaves the game.
    void AskToGoOnWithout(std::vector<uint32_t> awaited);

    // --- Commands: what is given in one turn is carried out in the next, or some turns later when it has to
    // reach other players.
    void ResetReplayClock(); // a mission starts, at turn 0 and without commands
    void DropOrders();       // that wait or are on their way to other players
    // A record of the turn that is running, for the caller to fill at once. Null while a replay is watched
    // and when too many wait; the command is then dropped.
    CommandRecord* AllocCommand();
    void PostCommand(const CommandRecord& command);
    void PostCommand(CommandType type, std::initializer_list<uint16_t> operands = {});
    // What follows from the battle itself. Every machine says it by itself, so that no player has to be
    // believed, and carries it out in the next turn.
    CommandRecord* AllocOutcome();
    void PostOutcome(CommandType type, std::initializer_list<uint16_t> operands);
    // On every other turn, so that a watched replay can keep in step. Asked on all. With other players the
    // host gives a new state to everybody.
    void PostRandomState();
    // Closes the turn's own commands and records them. Other players are told the state of the battle, which
    // has a number for each of its parts; alone it may be left out. A watched replay compares it with what
    // was played.
    void EndTurn(std::span<const uint32_t> state = {});
    // Before a turn of several players: waits until everybody's commands are there. False when the program,
    // the session or the host's mission ends meanwhile.
    bool WaitForFrames();
    bool HasLeft(int player) const; // the mission, on this turn or before
    // What nobody in particular has to decide is for one machine alone: the host's.
    bool DecidesForAll() const;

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
    int m_nExecutingPlayer = NO_PLAYER; // whose command is being carried out
    CommandQueue m_LocalFrame;
    CommandQueue m_Outcomes;             // only with other players
    GameStamp m_GameStamp;               // the shell sets it
    std::unique_ptr<Session> m_pSession; // null while nobody else is looked for
    std::unique_ptr<FileTransfer> m_pFileTransfer;
    ReplayStreams m_ReplayStreams;
    ReplayView m_ReplayView; // where the player looks; whoever moves the view sets it, once a turn

    std::array<ChatLine, CHAT_LINES> m_ChatLines{}; // the newest first
    std::string m_szPlayerName = "Player";          // stands before what this player says
    int m_nVoice = 0;                               // 0 to 3, in which the others hear this player
    uint32_t m_nChatTarget = 0;                     // 0 to 3, chosen by a command
    std::vector<int> m_TeamList; // players, by their numbers, who hear what is said to the team; none: all

    std::vector<std::string> m_lpTexts; // read them through NetworkText
    std::unique_ptr<CFont> m_lpFont;
    bool m_bBoxWaits = false; // RunMessageBox does, for the answer

private:
    CommandFrame m_DueFrame = EMPTY_FRAME;
    std::array<std::vector<CommandRecord>, MAX_PLAYERS + 1> m_DueCommands; // the last are the outcomes
    std::optional<ReplayPlayback> m_Playback;                              // while a replay is watched
    bool m_bReplayAstray = false;

    void TellOfDifference(); // between the replay and what was played, once
    void TakeFrames();
    void ReportDrift();
    void AskToWaitOn();

    std::unique_ptr<Platform::Socket> m_pSocket;
    // What was told of the last turns with others, for whoever looks for a fault.
    std::deque<std::vector<uint32_t>> m_States;

    // Players, by their ids.
    std::vector<uint32_t> m_Greeted;
    std::vector<uint32_t> m_Missed; // nobody has heard of them for a while

    void ListenToChat();
    bool IsHeardBy(ChatMode mode, int player) const;
    void RunChatCommand(std::string_view command);
    void DrawTypedLine(const PixelView& target, int top) const;
    void DrawChatText(const PixelView& target, int x, int top, std::string_view text, uint8_t colour) const;
    void ReadTextFile(std::string_view path, size_t firstLine);
    void DrawFrameTiles(int x, int y, int width, int height) const;
    int32_t UpdateBoxButton(int x, int y, MessageBoxAnswer answer) const;

    std::array<FramePtr, 12> m_lpBoxTiles;
    std::array<FramePtr, 16> m_lpCursorFrames;
    std::array<FramePtr, 16> m_lpLitCursorFrames;
};

// The one network object, set by its constructor.
extern CNetwork* g_lpNetwork;
