/*
 * Holds a group of players together around one host, through whom nearly all messages go. Pump,
 * once a pass, runs the transport, then searches or joins, and in an open session measures round
 * trips and drops whoever has been silent too long. MayArrive decides what is taken in, and
 * ReadLetter settles who wrote it, deals with the session's own messages, passes on what others
 * should get and queues the rest. ReceiveMessages later gives the queue to the handlers. While the
 * host is lost, other rules decide who is heard, until a new host is announced.
 */
#include "network/Session.h"

#include "services/ByteWriter.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace
{

constexpr int GOODBYES = 5; // nobody acknowledges them
// Whoever exceeds this is treated like somebody who has fallen silent.
constexpr int MOST_OFFENCES = 50;
constexpr int MOST_WAITING = 100; // messages of one player that nobody has read, or passed on
constexpr uint32_t PING_INTERVAL = 2000;
// This makes 4500, so that one lost ping is not enough to make a player count as missed.
constexpr uint32_t LONGEST_SILENCE = 2 * PING_INTERVAL + 500; // between players who are there
constexpr size_t PING_SIZE = 24;                              // without the header

} // namespace

Session::Session(Platform::Socket& socket, GameStamp stamp, uint32_t randomSeed)
    : m_Socket(socket), m_Stamp(std::move(stamp)), m_Random(randomSeed), m_Transport(socket, *this)
{
}

// --- From pass to pass

void Session::Pump(uint32_t now)
{
    // The time between two calls, right even when the clock wraps round to 0. If it exceeds the
    // patience, this machine itself stood still, and the others may have given it up.
    const uint32_t pause = now - std::exchange(m_nNow, now);
    if (m_State == SessionState::Open && pause > m_nPatience && m_Players.m_Nodes.size() > 1)
    {
        CloseSession(); // the last ones who still wait for a computer that slept need no longer do so
        // CloseSession has left no fault behind, so the reason is set by a second call.
        return End(SessionFault::Dropped);
    }
    m_Transport.Pump(now);
    if (m_bSearching && m_State != SessionState::Open)
        Search();
    // The state is asked for anew after each step, because the one before may have changed it.
    if (m_State == SessionState::Joining)
        AskToJoin();
    if (m_State != SessionState::Open)
        return;
    MeasureRoundTrips();
    // While the host is lost nobody is judged. Otherwise a guest watches the host alone, and the
    // host watches everybody.
    if (m_bHostLost)
        GatherFollowers();
    else if (!IsHost() && (IsGivenUp(m_nHost) || m_Offences[m_nHost] > MOST_OFFENCES))
        LoseHost();
    else if (IsHost())
        DropSilentPlayers();
    if (m_bIdle)
        PlayIdleTurns();
}

void Session::DropSilentPlayers()
{
    // The ids are collected first, as dropping a player changes the list that is walked through
    // here.
    std::vector<uint32_t> gone;
    for (const PlayerNode& player : m_Players.m_Nodes)
        if (player.id != m_nLocal &&
            (IsGivenUp(player.id) || m_Transport.IsStuck(player.id) || m_Offences[player.id] > MOST_OFFENCES))
            gone.push_back(player.id);
    for (const uint32_t id : gone)
        DropPlayer(id);

    // The oldest stands in front, so the loop stops at the first one who was heard in time.
    while (!m_Newcomers.empty() && m_Transport.SilentFor(m_Newcomers.front().player.id) > m_nPatience)
        ForgetOldestNewcomer();
}

void Session::ReceiveMessages()
{
    // By number: a handler may end the session, or begin another one.
    for (size_t left = m_Inbox.size(); left > 0 && !m_Inbox.empty(); left--)
    {
        // Taken out before the handler runs, which may clear the whole queue. What handlers add to
        // it waits for the next call, since the passes were counted at the start.
        const Message message = std::move(m_Inbox.front());
        m_Inbox.pop_front();
        if (!IsMessageTimely(message.type, m_Phase))
            continue;
        // A copy, so that a handler can be replaced while it is running.
        if (const Handler handler = m_Handlers[message.type])
            handler(message);
    }
}

void Session::SetHandler(MessageType type, Handler handler)
{
    m_Handlers[type] = std::move(handler);
}

// Forgets everything about the players and the mission. The handlers stay for the next session.
void Session::End(SessionFault fault)
{
    m_State = SessionState::Closed;
    m_Fault = fault;
    m_Transport.Close();
    m_Players.Clear();
    m_Lockstep = {};
    m_Inbox.clear();
    m_nSession = m_nLocal = m_nHost = 0;
    m_Newcomers.clear();
    m_Offences.clear();
    m_RoundTrips.clear();
    m_MissionStart.clear();
    m_Gone.clear();
    m_Lost.clear();
    m_Followers.clear();
    m_KeptFrames.clear();
    m_bHostLost = false;
    m_bIdle = m_bHostFinished = false;
    m_nMaxPlayers = MAX_PLAYERS;
}

void Session::CloseSession()
{
    // The goodbyes have to go out first, because End closes the transport and clears the list of
    // players.
    for (const PlayerNode& player : m_Players.m_Nodes)
        SendGoodbye(player.id, m_nLocal);
    End(SessionFault::None);
}

uint32_t Session::MakeId()
{
    uint32_t id = 0;
    // 0 cannot be an id: as the receiver of a letter it means everybody.
    while (id == 0)
        id = static_cast<uint32_t>(m_Random());
    return id;
}

int Session::GetLocalPlayer() const
{
    const PlayerNode* const player = m_Players.Find(m_nLocal);
    return player ? player->index : -1;
}

int Session::FindNumber(uint32_t player) const
{
    const PlayerNode* const here = m_Players.Find(player);
    const auto gone = std::ranges::find(m_Gone, player, &PlayerGone::id);
    return here ? here->index : gone == m_Gone.end() ? -1 : gone->index;
}

std::string Session::GetPlayerName(int number) const
{
    // Numbers are given out again, so the search runs from the back and finds the last one who had
    // it. A player who is here now comes before all who left.
    const auto gone = std::ranges::find(m_Gone.rbegin(), m_Gone.rend(), number, &PlayerGone::index);
    return m_Players.FindIndex(number) || gone == m_Gone.rend() ? m_Players.GetPlayerName(number)
                                                                : gone->name;
}

// --- Messages out

void Session::SendTo(uint32_t player, MessageType type, std::span<const uint8_t> payload)
{
    // Nothing comes back to the sender himself, so a host who sends to the host has to act on his
    // own.
    if (player != m_nLocal)
        Send(player, type, payload);
}

void Session::SendToHost(MessageType type, std::span<const uint8_t> payload)
{
    SendTo(m_nHost, type, payload);
}

void Session::Send(uint32_t to, MessageType type, std::span<const uint8_t> payload)
{
    // With 0 as the receiver the letter is for everybody. The host hands it out himself; a guest
    // gives it to the host, and only while the session is open.
    const Letter letter{m_nLocal, to, MakeMessage(type, payload)};
    if (IsHost())
        PassOn(letter);
    else if (m_State == SessionState::Open && IsMessageReliable(type))
        m_Transport.SendReliable(m_nHost, letter);
    else if (m_State == SessionState::Open)
        m_Transport.SendOnce(m_nHost, {&letter, 1});
}

// Goes straight to the other machine, not by way of the host, and in any state of the session.
void Session::SendOnce(uint32_t peer, MessageType type, std::span<const uint8_t> payload)
{
    const Letter letter{m_nLocal, peer, MakeMessage(type, payload)};
    m_Transport.SendOnce(peer, {&letter, 1});
}

void Session::PassOn(const Letter& letter)
{
    const bool isReliable = IsMessageReliable(ReadMessageType(letter.message));
    for (const PlayerNode& player : m_Players.m_Nodes)
    {
        // The writer does not get his own letter back: with players 5, 7 and 9, a letter from 7 to
        // 0 goes to 5 and 9.
        if (player.id == letter.from || (letter.to != 0 && letter.to != player.id))
            continue;
        if (!isReliable)
            m_Transport.SendOnce(player.id, {&letter, 1});
        else if (!m_Transport.SendReliable(player.id, letter))
            m_Offences[player.id] = MOST_OFFENCES + 1; // he reads nothing any more
    }
}

bool Session::IsAnybodyBehind() const
{
    return std::ranges::any_of(m_Players.m_Nodes,
        [this](const PlayerNode& player) { return m_Transport.CountWaiting(player.id) >= MOST_WAITING; });
}

void Session::SendGoodbye(uint32_t peer, uint32_t leaver, SessionFault fault)
{
    ByteWriter payload;
    payload.U32(leaver);
    payload.U32(static_cast<uint32_t>(fault));
    for (int i = 0; i < GOODBYES; i++)
        SendOnce(peer, MESSAGE_GOODBYE, payload.Data());
}

// --- Messages in

// The host may speak for others, for he passes on what they said. Nobody else may, not even the next one
// before he has taken over.
uint32_t Session::GetWriter(uint32_t peer, const Letter& letter) const
{
    // If the host brings a letter from 9, the writer is 9. If guest 9 brings one in the name of 5,
    // the writer is still 9.
    return peer == m_nHost && m_nHost != m_nLocal && !m_bHostLost ? letter.from : peer;
}

// Whether this machine listens to him at the moment.
bool Session::IsHeard(uint32_t peer, MessageType type) const
{
    const bool isAside = type == MESSAGE_PING || type == MESSAGE_PONG || type == MESSAGE_GOODBYE;
    const bool isForNextHost =
        type == MESSAGE_KEPT_START || type == MESSAGE_KEPT_FRAME || type == MESSAGE_FOLLOW;
    // Until the change is complete, the next host hears only what he needs to take over:
    // followers, the kept start and frames. In quiet times the host hears everybody and a guest
    // only the host.
    const bool isNextHost = m_bHostLost && m_nHost == m_nLocal;
    if (isAside)
        return true;
    if (isForNextHost || isNextHost)
        return isNextHost && (isForNextHost || type == MESSAGE_FRAME);
    return IsHost() || peer == m_nHost;
}

bool Session::MayArrive(uint32_t peer, const Letter& letter, bool isWhole)
{
    const uint32_t writer = GetWriter(peer, letter);
    // The offence counts against the one who delivered the letter, even if it names another
    // writer.
    if (!IsMessageSound(letter.message, isWhole, writer == m_nHost))
    {
        m_Offences[peer]++;
        return false;
    }
    if (!IsHeard(peer, ReadMessageType(letter.message)))
        return false;

    // What a player says waits with him while others have too much of him to read.
    if (std::ranges::count(m_Inbox, writer, &Message::from) >= MOST_WAITING ||
        m_Inbox.size() >= MAX_PLAYERS * MOST_WAITING) // a host can write in any name
        return false;
    // The host takes a letter only if he can also get rid of it: as soon as one player has 100
    // letters of this writer waiting, no more of them are accepted.
    return !IsHost() || std::ranges::all_of(m_Players.m_Nodes, [&](const PlayerNode& player)
                            { return m_Transport.CountWaiting(player.id, writer) < MOST_WAITING; });
}

void Session::ReadLetter(uint32_t peer, Letter letter)
{
    const Message message{GetWriter(peer, letter), ReadMessageType(letter.message), letter.message};
    // MayArrive may have seen only a part of the letter, so it is examined again as a whole.
    if (!IsMessageSound(message.bytes, true, message.from == m_nHost))
    {
        m_Offences[peer]++;
        return;
    }
    // It may have waited for an earlier one until there was another host.
    if (!IsHeard(peer, message.type) || (IsHost() && !m_Players.Find(peer) && !LetIn(peer)))
        return;
    const Audience audience = GetAudience(message.type);
    // What concerns everybody must not reach just one player, or the machines would no longer know
    // the same.
    if (IsHost() && letter.to != 0 && audience == Audience::All)
        return;
    // This comes before the passing on, so a message that is settled here goes neither to other
    // players nor into the queue.
    if (ReadOwnMessage(message, peer))
        return;
    if (IsHost() && letter.to != m_nLocal && audience != Audience::Host)
    {
        // The receivers believe the name that the host's letters carry, so he puts in the one who
        // really delivered it.
        letter.from = peer;
        PassOn(letter);
    }
    const bool isForThisPlayer = letter.to == 0 || letter.to == m_nLocal;
    // The keeper may take a message at once, but is asked only about those that fit the phase.
    // Others are queued and judged when they are read.
    const bool isKept =
        isForThisPlayer && m_Keeper && IsMessageTimely(message.type, m_Phase) && m_Keeper(message);
    if (isForThisPlayer && !isKept)
        m_Inbox.push_back(message);
}

// True means that the message is settled. With false the session has at most taken note of it, and
// it goes on to the others and to the handlers.
bool Session::ReadOwnMessage(const Message& message, uint32_t peer)
{
    switch (message.type)
    {
    case MESSAGE_PING:
    {
        ByteWriter answer;
        answer.U32(static_cast<uint32_t>(GetLocalPlayer()));
        // The sender's time goes back unchanged. With the number it takes 8 bytes, and 16 more
        // fill the message up to the size of a ping.
        answer.U32(message.Payload().U32());
        answer.Fill(PING_SIZE - answer.Size());
        SendOnce(peer, MESSAGE_PONG, answer.Data());
        return true;
    }
    case MESSAGE_PONG:
        ReadPong(message);
        return true;
    case MESSAGE_GOODBYE:
        ReadGoodbye(message);
        return true;
    case MESSAGE_PLAYERS_WANTED:
        SendPlayers(peer);
        return true;
    case MESSAGE_PLAYERS:
        ReadPlayers(message);
        return false;
    case MESSAGE_HOST:
        m_bHostLost = false;
        return false;
    case MESSAGE_PLAYER_GONE:
    {
        ByteReader payload = message.Payload();
        RemovePlayer(ReadPlayerGone(payload));
        return true;
    }
    case MESSAGE_FRAME:
    case MESSAGE_KEPT_FRAME:
        ReadFrameMessage(message);
        return true;
    case MESSAGE_FRAME_WANTED:
        SendStoredFrame(message);
        return true;
    case MESSAGE_MISSION_START:
        BeginMission(message);
        return true;
    case MESSAGE_KEPT_START:
        // Nobody can end a fight with the tale of another one, nor send friends out who are still at home.
        if (m_Phase == PHASE_CITY && m_bSettingOut)
            BeginMission(message);
        return true;
    case MESSAGE_FOLLOW:
        ReadFollower(message);
        return true;
    case MESSAGE_CLOSE_MENUS:
        m_nMenuClosed = message.Payload().U32();
        return false;
    case MESSAGE_GAME_STATE: // the host's mission has ended
        m_bIdle = false;
        m_bHostFinished = true;
        return false;
    default:
        return false;
    }
}

// A goodbye counts in two cases: the host sends this player away, or somebody speaks for himself.
// In the first the second number gives the reason. While the host is lost, a leaver is only noted
// in m_Lost and stays in the list.
void Session::ReadGoodbye(const Message& message)
{
    ByteReader payload = message.Payload();
    const uint32_t leaver = payload.U32();
    if (leaver == m_nLocal && message.from == m_nHost && !m_bHostLost)
        End(ReadRefusal(payload.U32(), SessionFault::Dropped));
    else if (leaver != message.from)
        return;
    else if (leaver == m_nHost)
        LoseHost();
    else if (IsHost())
        DropPlayer(leaver);
    else if (m_bHostLost && m_Players.Find(leaver))
        m_Lost.insert(leaver);
}

// --- How far away everybody is

void Session::MeasureRoundTrips()
{
    if (m_nNow - m_nPingSent < PING_INTERVAL)
        return;
    m_nPingSent = m_nNow;
    ByteWriter payload;
    // The time travels there and back and is compared with the same clock, so the clocks of two
    // machines need not agree.
    payload.U32(m_nNow);
    payload.Fill(PING_SIZE - payload.Size());
    for (const PlayerNode& player : m_Players.m_Nodes)
        SendOnce(player.id, MESSAGE_PING, payload.Data());
}

void Session::ReadPong(const Message& message)
{
    ByteReader payload = message.Payload();
    payload.Skip(4); // his number, as he thinks: who he is shows from where he writes
    const uint32_t time = m_nNow - payload.U32();
    // This also catches a time that lies in the future, for the subtraction then wraps round to a
    // huge number.
    if (time > m_nPatience || !m_Players.Find(message.from))
        return;
    RoundTrips& measured = m_RoundTrips[message.from];
    measured.sum += time;
    measured.count++;
}

uint32_t Session::GetSilence(uint32_t player) const
{
    // Guests hear each other through the host, so their silence says nothing to another guest and
    // counts as 0.
    const bool isHeard = player != m_nLocal && (IsHost() || player == m_nHost);
    return isHeard && m_Transport.IsConnected(player) ? m_Transport.SilentFor(player) : 0;
}

bool Session::IsMissed(uint32_t player) const
{
    return GetSilence(player) > LONGEST_SILENCE;
}

// Whoever slept for no longer than the patience must find the others waiting, though they may have heard him
// last long before.
uint32_t Session::GetLongestWait() const
{
    // With a patience of 10000 this would be 14500.
    return m_nPatience + LONGEST_SILENCE;
}

bool Session::IsGivenUp(uint32_t player) const
{
    return m_Transport.SilentFor(player) > GetLongestWait();
}

uint32_t Session::GetRoundTrip(uint32_t player) const
{
    const auto measured = m_RoundTrips.find(player);
    // An entry is made only together with its first measurement, so the count is never 0 here. The
    // mean is rounded down: 90 and 131 give 110.
    return measured == m_RoundTrips.end() ? 0 : measured->second.sum / measured->second.count;
}
