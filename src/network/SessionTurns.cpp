/*
 * Sets up the game's session with its socket and file transfer, and brings the commands of each
 * turn from it. CreateDirectPlay registers PumpSession so that the session goes on while events
 * are pumped; ReleaseDirectPlay takes everything down again. For a turn WaitForFrames pumps until
 * the lockstep has the frames it needs, lets the player give up on those who are late, and then
 * calls TakeFrames to fill m_DueCommands. Without an open session WaitForFrames returns false and
 * this machine decides for itself.
 */
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "network/FileTransfer.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Clock.h"
#include "platform/Platform.h"
#include "platform/Window.h"
#include "services/Pacing.h"
#include "services/Report.h"

#include <algorithm>
#include <random>
#include <string>
#include <utility>

// The game's own session, and the turns that it brings.

static void PumpSession()
{
    g_lpNetwork->m_pSession->Pump(Platform::Milliseconds());
}

bool CNetwork::CreateDirectPlay()
{
    ReleaseDirectPlay();
    m_pSocket = Platform::OpenSocket();
    if (!m_pSocket)
        return false;
    m_pSession = std::make_unique<Session>(*m_pSocket, m_GameStamp, std::random_device()());
    m_pFileTransfer = std::make_unique<FileTransfer>(*m_pSession, Platform::TemporaryFolder());
    ListenToChat();
    PumpSession();
    AddPumpStep(PumpSession);
    return true;
}

void CNetwork::ReleaseDirectPlay()
{
    // First of all, as PumpSession uses m_pSession without asking whether it is there.
    RemovePumpStep(PumpSession);
    if (m_pSession)
        m_pSession->CloseSession();
    // In the reverse order of their making: the file transfer was given the session, and the
    // session the socket.
    m_pFileTransfer.reset();
    m_pSession.reset();
    m_pSocket.reset();
    m_nLocalPlayer = 0;
    m_Greeted.clear();
    m_Missed.clear();
}

bool CNetwork::IsSessionOpen() const
{
    return m_pSession && m_pSession->GetState() == SessionState::Open;
}

bool CNetwork::WaitForFrames()
{
    constexpr uint32_t PAUSE = 5;
    constexpr uint32_t PATIENCE_PER_TURN = 100; // before everybody is told whom he waits for
    constexpr uint32_t MORE_TURNS = 10;
    const uint32_t start = Platform::Milliseconds();
    std::vector<uint16_t> picture; // nobody else paints behind the box, which changes its size
    while (IsSessionOpen() && !m_pSession->HasAllFrames())
    {
        if (Platform::QuitRequested())
            return false;
        // With a delay of 2 turns the box comes after more than (2 + 10) * 100 = 1200 ms.
        const uint32_t patience =
            (m_pSession->GetLockstep().GetStart().delay + MORE_TURNS) * PATIENCE_PER_TURN;
        if (Platform::Milliseconds() - start > patience)
        {
            if (m_pSession->HasHostFinished())
                return false;
            const PixelView screen = BackBuffer();
            const std::span pixels(screen.pixels, size_t(screen.width) * screen.height);
            // Taken once, before the first box is drawn, and put back before each box, so that a
            // smaller one leaves no rest of a larger one.
            if (picture.empty())
                picture.assign(pixels.begin(), pixels.end());
            std::ranges::copy(picture, pixels.begin());
            AskToWaitOn();
        }
        Platform::Sleep(PAUSE);
        PumpEvents();
    }
    if (!IsSessionOpen())
        return false;
    TakeFrames();
    return true;
}

void CNetwork::AskToGoOnWithout(std::vector<uint32_t> awaited)
{
    Session& session = *m_pSession;
    // Without him no word comes from anybody.
    if (session.IsMissed(session.GetHostId()))
        awaited = {session.GetHostId()};
    std::string text = NetworkText(TEXT_WAITING_FOR_PLAYERS) + '\r';
    uint32_t silence = 0;
    for (const PlayerNode& player : session.GetPlayers().m_Nodes)
    {
        if (std::ranges::count(awaited, player.id) == 0)
            continue;
        text += player.name + '\r';
        if (session.IsMissed(player.id))
            silence = std::max(silence, session.GetSilence(player.id));
    }
    // With 4200 ms left the box says 4200 / 1000 + 1 = 5 s, so it never shows 0. Nothing is
    // promised when nobody is missed or the wait is over.
    if (silence > 0 && silence < session.GetLongestWait())
        text += "\rThe game goes on in " + std::to_string((session.GetLongestWait() - silence) / 1000 + 1) +
                " s.";
    else
        text += '\r'; // its place, or the cross would move away from under the pointer
    text += session.IsHost() ? "\rPress the cross to go on without them."
                             : "\rPress the cross to leave the game.";
    g_pDirectInput->ProcessMouseEvents();
    const bool goesOn = UpdateMessageBox(text, BOX_CROSS) == ANSWER_CROSS;
    g_lpDirectDraw->CopyBackToPrimary();
    if (!goesOn)
        return;
    // The host drops the awaited players and plays on; a guest can only end the session for
    // himself.
    for (const uint32_t player : awaited)
        session.IsHost() ? session.DropPlayer(player) : session.CloseSession();
}

void CNetwork::AskToWaitOn()
{
    const std::vector<int> missing = m_pSession->GetLockstep().GetMissingPlayers();
    std::vector<uint32_t> awaited;
    for (const PlayerNode& player : m_pSession->GetPlayers().m_Nodes)
        if (std::ranges::count(missing, player.index) != 0 || m_pSession->IsMissed(player.id))
            awaited.push_back(player.id);
    AskToGoOnWithout(awaited);
}

// Both machines do, so that their reports can be compared.
void CNetwork::ReportDrift()
{
    const Lockstep& lockstep = m_pSession->GetLockstep();
    const auto drift = lockstep.GetDrift();
    // m_bDriftTold is set only once there is a drift, as the test stops at an empty one; after
    // that it is not reported again.
    if (!drift || std::exchange(m_pSession->m_bDriftTold, true))
        return;
    const std::string name = m_pSession->GetPlayers().GetPlayerName(drift->player);
    std::string parts;
    // Counted back from the newest state, which is 1 ago: at turn 50 a drift in turn 47 reads the
    // third from the end. EndTurn keeps 200 states, so an older drift is reported without its
    // parts.
    const size_t ago = lockstep.GetTurn() - drift->turn;
    if (ago <= m_States.size())
        for (const uint32_t part : m_States[m_States.size() - ago])
            parts += " " + std::to_string(part);
    ReportError(
        "The battle of %s differs from turn %u on. Here it is%s", name.c_str(), drift->turn, parts.c_str());
    SendChatText(CHAT_SYSTEM_LOCAL, name + " sees another battle than you. It counts what the host sees.");
}

void CNetwork::TakeFrames()
{
    const Lockstep& lockstep = m_pSession->GetLockstep();
    ReportDrift();
    for (int player = 0; player < MAX_PLAYERS; player++)
    {
        // MayPlayerGive is told whether the writer is the host. What it refuses is dropped here,
        // before GetCommand can hand it out.
        m_DueCommands[player] = ReadFrame(lockstep.GetFrame(player));
        std::erase_if(m_DueCommands[player], [&](const CommandRecord& command)
            { return !MayPlayerGive(command, player == lockstep.GetHost()); });
    }
}

bool CNetwork::HasLeft(int player) const
{
    return IsSessionOpen() && m_pSession->GetLockstep().HasLeft(player);
}

bool CNetwork::DecidesForAll() const
{
    return !IsSessionOpen() || m_pSession->GetLockstep().GetHost() == m_nLocalPlayer;
}
