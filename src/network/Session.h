#pragma once

#include "network/GameStamp.h"
#include "network/Lockstep.h"
#include "network/Messages.h"
#include "network/Players.h"
#include "network/Transport.h"

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <span>
#include <string>
#include <utility>
#include <vector>

constexpr uint32_t SESSION_VERSION = 264; // 2.6.4: who speaks another one can't take part

struct FoundSession
{
    Platform::NetAddress address;
    uint32_t id = 0;
    std::string name;
    std::string host;
    int32_t gameType = 0;
    uint32_t version = 0;
    bool isCompatible = false;
    uint32_t seen = 0; // when it last answered
};

enum class SessionState
{
    Closed,
    Joining,
    Open,
};

// Why there is no session, or no longer one.
enum class SessionFault
{
    None,
    NoAnswer,
    Full,
    NotNow,       // the host is in a mission
    OtherProgram, // than the host's
    OtherData,
    Dropped, // the others went on without this player
};

// What MESSAGE_PLAYER_GONE says. When its handler runs, he has left the table already.
struct PlayerGone
{
    uint32_t id = 0;
    uint32_t turn = 0; // of the mission, from which on he is gone
    int32_t index = -1;
    std::string name;
};
PlayerGone ReadPlayerGone(ByteReader& payload);
void WritePlayerGone(ByteWriter& payload, const PlayerGone& gone);

// What MESSAGE_MISSION_START carries.
struct MissionStart
{
    uint32_t seed = 0;
    int32_t mission = 0; // its place among the city's missions
    uint32_t value = 0;
    LockstepStart lockstep;
    std::vector<uint8_t> words; // what else the game has to say
};
MissionStart ReadMissionStart(const Message& message);

// Several machines that play one game. All of them talk through the host, who passes on what they say; when
// he goes, the player with the lowest number takes over. It uses no globals: packets come from the socket,
// and Pump says how late it is.
//
// Pump belongs into the event pump and runs no game code. Messages wait for ReceiveMessages, which hands them
// to whoever has registered for them. The session itself looks after players, frames and a lost host.
class Session : private LetterReader
{
public:
    using Handler = std::function<void(const Message&)>;

    Session(Platform::Socket& socket, GameStamp stamp, uint32_t randomSeed);

    void Pump(uint32_t now);
    void ReceiveMessages();
    void SetHandler(MessageType type, Handler handler); // an empty one drops them again
    // Asked in Pump: it may only put a message aside. What it answers true to, no handler sees.
    using Keeper = std::function<bool(const Message&)>;
    void SetKeeper(Keeper keeper) { m_Keeper = std::move(keeper); }

    // --- The way in. A search goes on in Pump; without a host it asks this network.
    void EnumerateSessions(std::optional<uint32_t> host = {});
    bool IsSearchNearby() const { return !m_SearchHost; }
    const std::vector<FoundSession>& GetSessions() const { return m_Sessions; }
    void HostSession(std::string_view sessionName, std::string_view playerName, int32_t gameType);
    void JoinSession(const FoundSession& session, std::string_view playerName);
    void CloseSession(); // and say so to the others
    SessionState GetState() const { return m_State; }
    SessionFault GetFault() const { return m_Fault; }
    uint32_t GetTime() const { return m_nNow; } // of the last Pump

    // --- Who is here
    bool IsHost() const { return m_State == SessionState::Open && m_nHost == m_nLocal && !m_bHostLost; }
    // No host can be reached at the moment; the players who are left agree on a new one.
    bool IsHostAwaited() const { return m_bHostLost; }
    uint32_t GetLocalId() const { return m_nLocal; }
    uint32_t GetHostId() const { return m_nHost; }
    const Players& GetPlayers() const { return m_Players; }
    int GetLocalPlayer() const;                   // his number, -1 before the host has given him one
    int FindNumber(uint32_t player) const;        // also of one who has left during this mission
    std::string GetPlayerName(int number) const;  // the same
    uint32_t GetRoundTrip(uint32_t player) const; // the average in milliseconds, 0 when never measured
    // How long nothing has come from a player with whom this machine talks itself: guests only hear the host.
    uint32_t GetSilence(uint32_t player) const;
    bool IsMissed(uint32_t player) const; // longer than a bad line explains
    uint32_t GetLongestWait() const;      // for somebody who is silent

    // --- Only the host
    void DropPlayer(uint32_t id);
    void SetSessionJoinable(bool joinable) { m_bJoinable = joinable; }
    // Whoever answers wishes with words for all must not say more than a slow line carries.
    bool IsAnybodyBehind() const;

    // --- Messages: bytes behind the header. Reliable, in order, never to oneself.
    void SendToAll(MessageType type, std::span<const uint8_t> payload = {}) { Send(0, type, payload); }
    void SendTo(uint32_t player, MessageType type, std::span<const uint8_t> payload = {});
    void SendToHost(MessageType type, std::span<const uint8_t> payload = {});

    // --- A mission. The host starts it; every machine has its rings in place when the handler runs.
    void SendMissionStart(
        uint32_t seed, int32_t mission, uint32_t value, std::span<const uint8_t> words = {});
    const Lockstep& GetLockstep() const { return m_Lockstep; }
    void EnterPlace() { m_Lockstep.EnterPlace(); }
    // The barrier: asks again for frames that don't come. True once the turn can be played.
    bool HasAllFrames();
    void SendLocalFrame(const CommandFrame& orders, uint32_t state); // ends the turn
    // Everybody stands at the same turn while a menu is open. It may be closed before the last one has opened
    // it.
    void CloseMenus();
    bool HaveMenusClosed() const { return m_nMenuClosed == m_Lockstep.GetTurn(); }
    // Whoever is through before the host still takes part, without orders, so that nobody waits for him.
    void LeaveMission() { m_bIdle = !IsHost(); }
    // He gives no more orders. Whoever sees another battle than he does may still be fighting.
    bool HasHostFinished() const { return m_bHostFinished; }

    SessionPhase m_Phase = PHASE_CITY; // whoever knows sets it
    bool m_bSettingOut = true;         // likewise: a mission may begin at any moment
    std::string m_szSessionName;
    std::string m_szGameName;
    int32_t m_nGameType = 1;
    int m_nMaxPlayers = MAX_PLAYERS; // the host may want fewer
    uint32_t m_nPatience = 20000;    // with a computer that sleeps, in milliseconds
    bool m_bDriftTold = false;       // in this mission

private:
    struct Newcomer // was let in and has not spoken yet
    {
        PlayerNode player;
        uint32_t question = 0;
    };

    // What the transport asks.
    bool MayArrive(uint32_t peer, const Letter& letter, bool isWhole) override;
    void ReadLetter(uint32_t peer, Letter letter) override;
    void ReadStranger(const Platform::NetAddress& from, std::span<const uint8_t> message) override;

    bool IsGivenUp(uint32_t player) const;
    uint32_t GetWriter(uint32_t peer, const Letter& letter) const;
    bool IsHeard(uint32_t peer, MessageType type) const;
    bool ReadOwnMessage(const Message& message, uint32_t peer); // true when it is for the session alone

    void End(SessionFault fault);
    uint32_t MakeId();
    void Send(uint32_t to, MessageType type, std::span<const uint8_t> payload);
    void SendOnce(uint32_t peer, MessageType type, std::span<const uint8_t> payload); // it may get lost
    void SendGoodbye(uint32_t peer, uint32_t leaver, SessionFault fault = SessionFault::Dropped);
    void PassOn(const Letter& letter);
    void ReadGoodbye(const Message& message);
    void DropSilentPlayers();
    void MeasureRoundTrips();
    void ReadPong(const Message& message);

    // Players
    bool LetIn(uint32_t newcomer);
    void ForgetOldestNewcomer();
    int GetMostPlayers() const;
    void SendPlayers(uint32_t to = 0); // 0: to all
    void ReadPlayers(const Message& message);
    void RemovePlayer(const PlayerGone& gone);
    void AnnounceGone(const PlayerGone& gone);

    // The way in
    void Search();
    void AskToJoin();
    void AnswerSearch(const Platform::NetAddress& from);
    void ReadFound(const Platform::NetAddress& from, ByteReader answer);
    void AnswerJoin(const Platform::NetAddress& from, ByteReader question);
    void ReadJoinAnswer(const Platform::NetAddress& from, ByteReader answer, bool isWelcome);
    static SessionFault ReadRefusal(uint32_t value, SessionFault otherwise);

    // Frames
    void BeginMission(const Message& message);
    void ReadFrameMessage(const Message& message);
    void SendFrames(int player, uint32_t newest);
    std::vector<uint8_t> WriteFrame(int player, const SentFrame& frame) const;
    void RequestFrame(int player);
    void SendStoredFrame(const Message& request);
    void PlayIdleTurns();

    // After the host
    void LoseHost();
    void FollowHost();
    void GatherFollowers();
    void ReadFollower(const Message& message);
    void TakeOver();

    Platform::Socket& m_Socket;
    GameStamp m_Stamp;
    std::mt19937 m_Random;
    Transport m_Transport;
    Players m_Players;
    Lockstep m_Lockstep;
    std::array<Handler, MESSAGE_TYPES> m_Handlers;
    Keeper m_Keeper;
    std::deque<Message> m_Inbox;

    SessionState m_State = SessionState::Closed;
    SessionFault m_Fault = SessionFault::None;
    uint32_t m_nNow = 0;
    uint32_t m_nSession = 0;
    uint32_t m_nLocal = 0;
    uint32_t m_nHost = 0;
    Platform::NetAddress m_HostAddress;
    std::string m_szPlayerName;

    bool m_bSearching = false;
    std::optional<uint32_t> m_SearchHost;
    uint32_t m_nSearchSent = 0;
    std::vector<FoundSession> m_Sessions;

    FoundSession m_Joined;
    uint32_t m_nJoinStart = 0;
    uint32_t m_nJoinSent = 0;
    uint32_t m_nQuestion = 0; // so that an answer can't be older

    bool m_bJoinable = true;
    std::deque<Newcomer> m_Newcomers;   // the oldest first
    std::map<uint32_t, int> m_Offences; // by player
    struct RoundTrips
    {
        uint32_t sum = 0;
        uint32_t count = 0;
    };
    std::map<uint32_t, RoundTrips> m_RoundTrips; // by player
    uint32_t m_nPingSent = 0;
    uint32_t m_nFramesAsked = 0;
    bool m_bIdle = false;
    bool m_bHostFinished = false;
    uint32_t m_nMenuClosed = 0; // the turn

    std::vector<uint8_t> m_MissionStart; // the last message of this kind
    std::deque<PlayerGone> m_Gone;       // the last of them, who may matter to a next host

    bool m_bHostLost = false;
    uint32_t m_nGatherStart = 0; // in listened time
    std::set<uint32_t> m_Lost;   // players who are out of reach, until a host says so to all
    std::set<uint32_t> m_Followers;
    // What they say that others have ordered, by player and turn. It counts only for whoever is lost.
    std::map<std::pair<int, uint32_t>, SentFrame> m_KeptFrames;
};
