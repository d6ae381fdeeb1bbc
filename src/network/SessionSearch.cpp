/*
 * Finds sessions and gets a player into one, by messages between machines that are not connected
 * yet. On the asking side Search puts its question at intervals and ReadFound gathers the answers
 * in m_Sessions; JoinSession then prepares the state from which AskToJoin repeats its request
 * until ReadJoinAnswer takes a welcome or a refusal. On the host's side AnswerSearch and
 * AnswerJoin reply, and AnswerJoin keeps those it welcomed in m_Newcomers. ReadStranger picks
 * among these readers by message type and by what this machine is doing. A nonzero m_nLocal tells
 * that a joiner has been welcomed.
 */
#include "network/Session.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <utility>

// How players find a session and get into it. Whoever asks is a stranger: no answer is longer than what he
// sent, and he is nobody until he has shown that he reads his post where he says he is.

namespace
{

constexpr uint32_t SEARCH_INTERVAL = 1000;
constexpr uint32_t SESSION_KEPT = 5000; // in the list, without an answer
constexpr size_t MOST_SESSIONS = 100;
// A search question is padded to this length, and a shorter one gets no answer, so that the answer
// is never the longer of the two.
constexpr size_t SEARCH_SIZE = 64;
constexpr uint32_t JOIN_INTERVAL = 500;
constexpr uint32_t JOIN_PATIENCE = 15000;
constexpr size_t PROGRAM_SIZE = 44;
constexpr int CAMPAIGN_PLAYERS = 4;
constexpr size_t MOST_NEWCOMERS = 32; // whoever only asks takes nobody's place

} // namespace

int Session::GetMostPlayers() const
{
    return m_nGameType == 1 ? CAMPAIGN_PLAYERS : m_nMaxPlayers;
}

void Session::HostSession(std::string_view sessionName, std::string_view playerName, int32_t gameType)
{
    End(SessionFault::None);
    m_State = SessionState::Open;
    m_nSession = MakeId();
    m_nLocal = m_nHost = MakeId();
    m_nGameType = gameType;
    m_szSessionName = sessionName.empty() ? "Unnamed" : sessionName;
    m_Transport.Open(m_nSession, m_nLocal);
    // GetMostPlayers reads m_nGameType, so the type has to be set before this.
    m_Players.Add({m_nLocal, CleanPlayerName(playerName), {}}, GetMostPlayers());
}

// --- Searching

void Session::EnumerateSessions(std::optional<uint32_t> host)
{
    // Asking again with the same host keeps the list and the time of the last question; another
    // host makes the old answers worthless.
    if (!m_bSearching || m_SearchHost != host)
        m_Sessions.clear();
    // Dated back by a whole interval, so that the next Search finds 1000 passed, which is not
    // below SEARCH_INTERVAL, and asks at once.
    if (!m_bSearching)
        m_nSearchSent = m_nNow - SEARCH_INTERVAL;
    m_bSearching = true;
    m_SearchHost = host;
}

void Session::Search()
{
    std::erase_if(m_Sessions, [this](const FoundSession& one) { return m_nNow - one.seen > SESSION_KEPT; });
    if (m_nNow - m_nSearchSent < SEARCH_INTERVAL)
        return;
    m_nSearchSent = m_nNow;
    ByteWriter question;
    question.Fill(SEARCH_SIZE);
    const std::vector<uint8_t> message = MakeMessage(MESSAGE_SEARCH, question.Data());
    // Without a host the question goes to the neighbours. A given host may have its session on any
    // of the PORT_COUNT ports, so each is tried.
    if (!m_SearchHost)
        for (const Platform::NetAddress& neighbour : m_Socket.Neighbours())
            m_Transport.SendToStranger(neighbour, message);
    else
        for (uint16_t i = 0; i < Platform::PORT_COUNT; i++)
            m_Transport.SendToStranger(
                {*m_SearchHost, static_cast<uint16_t>(Platform::FIRST_PORT + i)}, message);
}

void Session::ReadStranger(const Platform::NetAddress& from, std::span<const uint8_t> message)
{
    ByteReader reader(message);
    const auto type = static_cast<MessageType>(reader.U16());
    reader.Skip(2);
    if (type == MESSAGE_SEARCH && IsHost() && reader.Left() >= SEARCH_SIZE)
        AnswerSearch(from);
    else if (type == MESSAGE_FOUND && m_bSearching)
        ReadFound(from, reader);
    else if (type == MESSAGE_JOIN && IsHost())
        AnswerJoin(from, reader);
    else if ((type == MESSAGE_WELCOME || type == MESSAGE_REFUSED) && m_State == SessionState::Joining)
        ReadJoinAnswer(from, reader, type == MESSAGE_WELCOME);
}

void Session::AnswerSearch(const Platform::NetAddress& from)
{
    ByteWriter answer;
    answer.U32(m_nSession);
    answer.U32(SESSION_VERSION);
    answer.I32(m_nGameType);
    answer.Text(m_szSessionName, PLAYER_NAME_SIZE);
    answer.Text(m_Players.Find(m_nLocal)->name, PLAYER_NAME_SIZE);
    static_assert(12 + 2 * PLAYER_NAME_SIZE <= SEARCH_SIZE);
    m_Transport.SendToStranger(from, MakeMessage(MESSAGE_FOUND, answer.Data()));
}

void Session::ReadFound(const Platform::NetAddress& from, ByteReader answer)
{
    FoundSession found;
    found.address = from;
    found.id = answer.U32();
    found.version = answer.U32();
    found.gameType = answer.I32();
    found.name = CleanPlayerName(answer.Text(PLAYER_NAME_SIZE));
    found.host = CleanPlayerName(answer.Text(PLAYER_NAME_SIZE));
    found.isCompatible = found.version == SESSION_VERSION;
    found.seen = m_nNow;
    if (found.gameType < 1 || found.gameType > GAME_TYPES)
        found.gameType = GAME_TYPES;
    if (!answer.Ok())
        return;
    // One machine may answer at several of its addresses: the first stays.
    const auto known = std::ranges::find(m_Sessions, found.id, &FoundSession::id);
    // A full list takes nobody new but still refreshes those it has. The refresh needs the same
    // address and renews seen, without which the session would drop out.
    if (known == m_Sessions.end() && m_Sessions.size() < MOST_SESSIONS)
        m_Sessions.push_back(std::move(found));
    else if (known != m_Sessions.end() && known->address == from)
        *known = std::move(found);
}

// --- Joining

void Session::JoinSession(const FoundSession& session, std::string_view playerName)
{
    End(SessionFault::None);
    m_State = SessionState::Joining;
    m_Joined = session;
    m_szPlayerName = CleanPlayerName(playerName);
    // A new number for every attempt: ReadJoinAnswer ignores answers to another one, and the host
    // knows a repeated question by it.
    m_nQuestion = MakeId();
    m_nJoinStart = m_nNow;
    m_nJoinSent = m_nNow - JOIN_INTERVAL;
}

void Session::AskToJoin()
{
    // Tested before m_nLocal, so the 15000 also cover the time after a welcome, when no more
    // questions go out.
    if (m_nNow - m_nJoinStart > JOIN_PATIENCE)
    {
        End(SessionFault::NoAnswer);
        return;
    }
    if (m_nLocal != 0 || m_nNow - m_nJoinSent < JOIN_INTERVAL)
        return;
    m_nJoinSent = m_nNow;
    ByteWriter question;
    question.U32(m_nQuestion);
    question.U32(m_Joined.id);
    question.U32(SESSION_VERSION);
    question.U32(m_Stamp.data);
    question.Text(m_szPlayerName, PLAYER_NAME_SIZE);
    question.Text(m_Stamp.program, PROGRAM_SIZE);
    const Platform::NetAddress home = m_Socket.Home(m_Joined.address.host);
    question.U32(home.host);
    question.U16(home.port);
    m_Transport.SendToStranger(m_Joined.address, MakeMessage(MESSAGE_JOIN, question.Data()));
}

void Session::AnswerJoin(const Platform::NetAddress& from, ByteReader question)
{
    const uint32_t number = question.U32();
    const uint32_t session = question.U32();
    const uint32_t version = question.U32();
    const uint32_t data = question.U32();
    PlayerNode player{
        .id = MakeId(), .name = CleanPlayerName(question.Text(PLAYER_NAME_SIZE)), .address = from};
    const std::string program = question.Text(PROGRAM_SIZE);
    player.home.host = question.U32();
    player.home.port = question.U16();
    if (!question.Ok() || session != m_nSession)
        return;

    // His first question may have been answered already, and the answer lost.
    auto known = std::ranges::find_if(m_Newcomers,
        [&](const Newcomer& one) { return one.question == number && one.player.address == from; });
    // The first fault found is the one told, so another program is named before other data. What
    // counts towards a full session is m_Players, not m_Newcomers.
    SessionFault fault = SessionFault::None;
    if (version != SESSION_VERSION || program != m_Stamp.program)
        fault = SessionFault::OtherProgram;
    else if (data != m_Stamp.data)
        fault = SessionFault::OtherData;
    else if (!m_bJoinable)
        fault = SessionFault::NotNow;
    else if (std::cmp_greater_equal(m_Players.m_Nodes.size(), GetMostPlayers()))
        fault = SessionFault::Full;

    ByteWriter answer;
    answer.U32(number);
    if (fault != SessionFault::None)
    {
        answer.U32(static_cast<uint32_t>(fault));
        m_Transport.SendToStranger(from, MakeMessage(MESSAGE_REFUSED, answer.Data()));
        return;
    }
    // A repeated question keeps the id and the connection of the first one; the id made above is
    // then thrown away.
    if (known == m_Newcomers.end())
    {
        if (m_Newcomers.size() == MOST_NEWCOMERS)
            ForgetOldestNewcomer();
        m_Transport.Connect(player.id, from);
        m_Newcomers.push_back({std::move(player), number});
        known = m_Newcomers.end() - 1;
    }
    answer.U32(known->player.id);
    answer.U32(m_nLocal);
    m_Transport.SendToStranger(from, MakeMessage(MESSAGE_WELCOME, answer.Data()));
}

// The cast is made for values from Full to OtherData alone; whatever else a message carries is
// replaced by the fault that the caller names.
SessionFault Session::ReadRefusal(uint32_t value, SessionFault otherwise)
{
    constexpr auto FIRST = static_cast<uint32_t>(SessionFault::Full);
    constexpr auto LAST = static_cast<uint32_t>(SessionFault::OtherData);
    return value >= FIRST && value <= LAST ? static_cast<SessionFault>(value) : otherwise;
}

void Session::ReadJoinAnswer(const Platform::NetAddress& from, ByteReader answer, bool isWelcome)
{
    const uint32_t number = answer.U32();
    const uint32_t value = answer.U32(); // the fault, or the new player's id
    // A refusal carries no third number; reading one would make answer.Ok() fail.
    const uint32_t host = isWelcome ? answer.U32() : 0;
    if (!answer.Ok() || from != m_Joined.address || number != m_nQuestion || m_nLocal != 0)
        return;
    if (!isWelcome)
    {
        End(ReadRefusal(value, SessionFault::NoAnswer));
        return;
    }
    // Nobody can share the host's id. Such a welcome is ignored, and AskToJoin goes on asking.
    if (value == host)
        return;
    m_nSession = m_Joined.id;
    m_nLocal = value;
    m_nHost = host;
    m_HostAddress = from;
    m_szSessionName = m_Joined.name;
    // Open forgets the connections, so the one to the host has to be made after it.
    m_Transport.Open(m_nSession, m_nLocal);
    m_Transport.Connect(m_nHost, from);
    // Sent under the new id, which came with the welcome, it shows the host that this address
    // reads its post.
    m_Transport.SendReliable(m_nHost, {m_nLocal, m_nHost, MakeMessage(MESSAGE_PLAYERS_WANTED, {})});
}
