/*
 * Gathers this machine's commands for a turn and puts the ones that are due where GetCommand finds
 * them. Posted commands go into m_LocalFrame, while outcomes go into m_Outcomes during an open
 * session. EndTurn closes them and takes one of three ways: it sends the frame to the session,
 * takes the next one of a replay instead, or plays and records it. In a replay AllocCommand
 * returns null, and what is posted through it is dropped.
 */
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Clock.h"
#include "services/Random.h"
#include "services/Report.h"
#include "services/StateHash.h"

#include <algorithm>
#include <utility>

uint32_t g_nLastPostedSeed = 0;

static void Fill(CommandRecord* command, CommandType type, std::initializer_list<uint16_t> operands)
{
    if (!command)
        return;
    command->type = type;
    std::ranges::copy(operands, command->operands.begin());
}

void CNetwork::DropOrders()
{
    m_LocalFrame.Clear();
    m_Outcomes.Clear();
    if (IsSessionOpen())
        m_pSession->EnterPlace();
}

void CNetwork::ResetReplayClock()
{
    DropOrders();
    // Before ReplaceFrame, which writes into this player's slot.
    if (IsSessionOpen())
        m_nLocalPlayer = m_pSession->GetLocalPlayer();
    ReplaceFrame(EMPTY_FRAME);
    g_nTickCounter = 0;
    g_nLastPostedSeed = 0;
}

CommandRecord* CNetwork::AllocCommand()
{
    return g_nReplayMode != 0 ? nullptr : m_LocalFrame.Alloc();
}

void CNetwork::PostCommand(const CommandRecord& command)
{
    if (CommandRecord* const record = AllocCommand())
        *record = command;
}

void CNetwork::PostCommand(CommandType type, std::initializer_list<uint16_t> operands)
{
    Fill(AllocCommand(), type, operands);
}

CommandRecord* CNetwork::AllocOutcome()
{
    // In a session outcomes are not sent: EndTurn reads them into the last slot of m_DueCommands
    // on this machine.
    return IsSessionOpen() ? m_Outcomes.Alloc() : AllocCommand();
}

void CNetwork::PostOutcome(CommandType type, std::initializer_list<uint16_t> operands)
{
    Fill(AllocOutcome(), type, operands);
}

void CNetwork::PostRandomState()
{
    if (IsSessionOpen())
    {
        const uint32_t seed = Platform::Milliseconds();
        // Just the host posts a seed, so that the machines do not get several for one turn.
        if (m_pSession->IsHost())
            m_LocalFrame.PutFirst({.type = COMMAND_NEW_RANDOM_SEED,
                .operands = {static_cast<uint16_t>(seed), static_cast<uint16_t>(seed >> 16)}});
        return;
    }
    if (g_nTickCounter == 0 || g_nTickCounter % 2 != 0)
        return;
    g_nLastPostedSeed = GetGameRandState();
    if (g_nReplayMode != 0)
        return;
    // A state that came late would throw a replay out of step.
    m_LocalFrame.PutFirst({.type = COMMAND_RANDOM_STATE,
        .operands = {
            static_cast<uint16_t>(g_nLastPostedSeed), static_cast<uint16_t>(g_nLastPostedSeed >> 16)}});
}

void CNetwork::PlayReplay(ReplayPlayback replay)
{
    m_bReplayAstray = false;
    // The view is read while replay still holds its contents; the move below takes them away.
    m_ReplayView = replay.View();
    m_Playback = std::move(replay);
}

bool CNetwork::EndReplay()
{
    m_Playback.reset();
    return m_ReplayStreams.EndRecording(g_nTickCounter + 1);
}

void CNetwork::EndTurn(std::span<const uint32_t> state)
{
    StateHash whole;
    for (const uint32_t part : state)
        whole.Add(part);
    if (IsSessionOpen())
    {
        constexpr size_t KEPT_STATES = 200;
        // The separate parts are kept for ReportDrift, as the whole hash tells that a turn differs
        // but not where.
        m_States.emplace_back(state.begin(), state.end());
        if (m_States.size() > KEPT_STATES)
            m_States.pop_front();
        m_pSession->SendLocalFrame(m_LocalFrame.Close(), whole.Value());
        m_DueCommands.back() = ReadFrame(m_Outcomes.Close());
        return;
    }
    if (m_Playback)
    {
        const CommandFrame next = m_Playback->NextFrame();
        m_ReplayView = m_Playback->View();
        // A frame without a noted state gives 0 and is not compared, nor is a turn for which no
        // state was given.
        if (const uint32_t played = GetNotedState(next);
            played != 0 && !state.empty() && played != whole.Value())
            TellOfDifference();
        ApplySeedCommands(next);
        ReplaceFrame(next);
        return;
    }
    CommandFrame frame = m_LocalFrame.Close();
    StampFrame(frame, g_nTickCounter + 1);
    // Noted before the frame is recorded, so that a replay can compare its own state with it.
    if (!state.empty())
        NoteState(frame, whole.Value());
    ReplaceFrame(frame);
    m_ReplayStreams.RecordFrame(frame, m_ReplayView);
}

const CommandRecord* CNetwork::GetCommand(int player, int number) const
{
    const std::vector<CommandRecord>& commands =
        player == NO_PLAYER ? m_DueCommands.back() : m_DueCommands.at(player);
    // Null past the end, so a caller can count up until it gets one.
    return number >= 0 && std::cmp_less(number, commands.size()) ? &commands[number] : nullptr;
}

void CNetwork::ReplaceFrame(const CommandFrame& frame)
{
    m_DueFrame = frame;
    m_DueCommands = {};
    m_DueCommands[m_nLocalPlayer] = ReadFrame(frame);
}

void CNetwork::ApplySeedCommands(const CommandFrame& next)
{
    for (const CommandRecord& command : ReadFrame(next))
    {
        if (command.type != COMMAND_RANDOM_STATE)
            continue;
        // Low half first: operands 0x5678 and 0x1234 make 0x12345678.
        g_nLastPostedSeed = command.operands[0] | uint32_t{command.operands[1]} << 16;
        // Seeding starts the runtime generator anew, too, which live play did not do.
        if (GetGameRandState() == g_nLastPostedSeed)
            continue;
        TellOfDifference();
        SeedGameRand(g_nLastPostedSeed);
    }
}

void CNetwork::TellOfDifference()
{
    // Told once for each replay; PlayReplay makes it ready to be told again.
    if (!std::exchange(m_bReplayAstray, true))
        ReportError("The replay is no longer what was played from turn %u on", g_nTickCounter);
}
