/*
 * Plays the way of eight players from the lobby into a fight, again and again, with one of them
 * telling a different lie each time. The program under test is the host or a guest, while the
 * other seven are bare sessions whose messages the test writes itself. Each play ends in a list of
 * who fights and with what, and this list is compared with that of an honest play. A lie may at
 * most cost the liar his own place. The stages have to run in the order in which Play calls them,
 * since each builds on the messages of the one before.
 */
#include "campaign/TeamSquads.h"

#include "campaign/CampaignStart.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SharedResults.h"
#include "campaign/TeamLobby.h"
#include "network/MemoryHub.h"
#include "network/Network.h"
#include "network/Session.h"
#include "services/ByteWriter.h"
#include "services/MultiplayerLocations.h"
#include "support/RunningCampaign.h"

namespace
{

// The first three are places in TeamMatch's list of sessions and serve as player numbers too.
// Loops over guests start at 1 because the host is 0. This program is only ever HOST or GUEST, so
// the liar is somebody else in every play.
constexpr int HOST = 0, GUEST = 1, LIAR = 2, PLAYERS = 8;

// As everybody has agreed on it.
TeamGame MakeGame()
{
    // Both roles have to end up with this same game: as host the program sets it itself, as guest
    // it gets it in a message.
    TeamGame game = TeamGame::ForType(GAME_TYPE_FLAG, HOST);
    game.m_nMaxPlayers = PLAYERS;
    game.Settle();
    for (int player = 1; player < PLAYERS; player++)
        game.AutoAssignPlayerToTeam(player);
    game.m_nMapChoice = 2;
    return game;
}

std::vector<uint8_t> WriteTeams(const TeamGame& game, bool isStart)
{
    ByteWriter message;
    WriteTeamSetup(message, {game, 5, isStart});
    return message.TakeData();
}

// Four soldiers from that place of the roster on. All know how many of them count.
std::vector<uint8_t> WriteSquad(int first, bool isFinal)
{
    // The squads of neighbours overlap: player 2 offers places 2 to 5 and player 3 offers 3 to 6.
    // Slots count from 1, so place 2 goes out as slot 3. Each kit is a copy, which leaves the game
    // state of this program as it is.
    constexpr int SOLDIERS = 4;
    ByteWriter message;
    message.U16(0);
    message.U16(isFinal);
    for (int member = first; member < first + SOLDIERS; member++)
    {
        KitRecord kit = g_lpGameState->m_Kits[member];
        kit.m_bOnMission = 1;
        kit.m_nSquadSlot = static_cast<uint8_t>(member + 1);
        kit.Save(message);
    }
    message.Fill(SOLDIERS * 135);
    return message.TakeData();
}

// Who fights, and what he is like.
struct Seat
{
    // Compares all five fields, so two plays are equal only if names, health and items agree as
    // well as players and teams.
    bool operator==(const Seat&) const = default;

    int player = 0;
    int team = 0;
    std::string name;
    int32_t health = 0;
    CCampaign::KitList items{};
};

// Eight players on their way from the lobby into a fight. This program is one of them, the host or a guest;
// for the others the test speaks.
class TeamMatch
{
public:
    explicit TeamMatch(int player) : m_nThis(player)
    {
        for (int i = 0; i < PLAYERS; i++)
        {
            m_Sockets.push_back(m_Hub.Open());
            auto session = std::make_unique<Session>(*m_Sockets.back(), GameStamp{"toy", 1}, 10 + i);
            // The address is taken before the line below gives the session away. Moving a
            // unique_ptr leaves the Session where it is, so this pointer stays good whether the
            // network or m_Others becomes the owner.
            m_Sessions.push_back(session.get());
            (i == player ? m_Network.m_pSession : m_Others.emplace_back()) = std::move(session);
        }
        ListenToLobby();
        ListenToSquads();
        ListenToResults();
        GetSession(HOST).m_szGameName = "Flags";
        GetSession(HOST).HostSession("Flags", "Anna", GAME_TYPE_FLAG);
        m_Network.m_nGameType = GAME_TYPE_FLAG;
        // Each guest is waited for until his session is open before the next one joins. The rest
        // of the test relies on session i being player i.
        for (int i = 1; i < PLAYERS; i++)
        {
            GetSession(i).EnumerateSessions();
            PassUntil([&] { return !GetSession(i).GetSessions().empty(); });
            GetSession(i).JoinSession(GetSession(i).GetSessions().at(0), "Guest");
            PassUntil([&] { return GetSession(i).GetState() == SessionState::Open; });
        }
    }
    // The session has to go here and not with m_Network: members die in reverse order of
    // declaration, so the sockets would be gone before the network lets go of a session that was
    // built on one of them. The sessions in m_Others are declared after the sockets and go in time
    // by themselves.
    ~TeamMatch()
    {
        ForgetSquads();
        m_Network.m_pSession.reset();
    }

    void StartGame()
    {
        if (m_nThis == HOST)
        {
            // The message that WriteTeams makes for a guest carries the same 5, and the results of
            // both roles are compared with each other.
            SeedGameRand(5);
            ChangeTeamGame(MakeGame());
            StartTeamGame();
        }
        else
            GetSession(HOST).SendToAll(MESSAGE_TEAMS, WriteTeams(MakeGame(), true));
        PassUntil(TakeTeamGameStart);
        ForgetSquads();
        ResetStrategicScreenEntry();
        EnterTeamHeadquarters(m_lpPeople);
    }
    // The liar is left to the test.
    void GetReady()
    {
        // Everybody first sends a squad that is not final. The honest players then answer the
        // host's map message with their final squad, through a handler that keeps the player's
        // number by value because the loop goes on. The liar gets no such handler, so his last
        // word comes from the test or not at all.
        for (int player = 0; player < PLAYERS; player++)
            if (player == m_nThis)
                SendPlayerSetup(true);
            else
            {
                Session& session = GetSession(player);
                if (player != LIAR)
                    session.SetHandler(MESSAGE_MAP, [&session, player](const Message& /*message*/)
                        { session.SendToAll(MESSAGE_SQUAD, WriteSquad(player, true)); });
                session.SendToAll(MESSAGE_SQUAD, WriteSquad(player, false));
            }
        Pass(5);
        if (m_nThis == HOST)
            return FollowTeamLaunch();
        // In a guest's play nobody else acts for the host, so his map, his final squad and the
        // start are written here. No pass lies between them: the start is on its way before the
        // other players have even heard of the map.
        ByteWriter map;
        map.U16(1);
        map.I16(-1);
        GetSession(HOST).SendToAll(MESSAGE_MAP, map.Data());
        GetSession(HOST).SendToAll(MESSAGE_SQUAD, WriteSquad(HOST, true));
        GetSession(HOST).SendMissionStart(1, 0, 0);
    }
    void SetOut()
    {
        Pass(5);
        FollowTeamLaunch();
        // The launch is held up while the liar's final squad is missing or was not accepted. The
        // host then drops him, and after a few more passes the launch has to be due without him.
        if (!IsTeamLaunchDue())
        {
            EXPECT_FALSE(IsPlayerReady(GetSession(LIAR).GetLocalId())) << "he can't be left behind";
            GetSession(HOST).DropPlayer(GetSession(LIAR).GetLocalId());
            Pass(5);
            FollowTeamLaunch();
        }
        EXPECT_TRUE(TakeTeamLaunch());
    }

    // One pass moves the hub's clock on by 50 and lets each session send and receive. While
    // m_bPauses is set, this program's session is skipped, and what the others send it piles up
    // until it is cleared.
    void Pass(int passes = 1)
    {
        for (; passes > 0; passes--)
        {
            m_Hub.m_nTime += 50;
            for (int player = 0; player < PLAYERS; player++)
                if (player != m_nThis || !m_bPauses)
                {
                    GetSession(player).Pump(m_Hub.m_nTime);
                    GetSession(player).ReceiveMessages();
                }
        }
    }
    // The condition is asked once before the first pass and once after each, and its answer is
    // kept, because a condition such as TakeTeamGameStart may use up what it reports. After 1000
    // passes the wait is given up and counts as a failure.
    template <class Condition> void PassUntil(Condition condition)
    {
        bool isMet = condition();
        for (int pass = 0; pass < 1000 && !isMet; pass++)
        {
            Pass();
            isMet = condition();
        }
        EXPECT_TRUE(isMet);
    }
    Session& GetSession(int player) { return *m_Sessions[player]; }
    Session& GetLiar() { return GetSession(LIAR); }
    bool m_bPauses = false; // this player's computer

    // Goes through the roster by place, so the seats of two plays are in the same order and can be
    // compared directly. Kits count places from 0 and the database counts members from 1, hence
    // the added 1.
    static std::vector<Seat> ListSeats()
    {
        std::vector<Seat> seats;
        for (int place = 0; place < CGameState::MEMBERS; place++)
            if (const KitRecord& kit = g_lpGameState->m_Kits[place]; kit.m_bOnMission)
            {
                const MemberRecord& member = *g_lpCharacterDatabase->GetMemberById(place + 1);
                seats.push_back({kit.m_nOwner, kit.m_nTeam, member.m_szName, member.m_nHealth, kit.m_Items});
            }
        return seats;
    }

private:
    MemoryHub m_Hub{1, {.shortest = 5, .longest = 5}};
    CNetwork m_Network;
    ArenaPtr<CCharacterDatabase> m_lpPeople;
    std::vector<std::unique_ptr<Platform::Socket>> m_Sockets;
    std::vector<std::unique_ptr<Session>> m_Others;
    std::vector<Session*> m_Sessions; // by player
    int m_nThis = HOST;
};

enum class Moment
{
    Lobby,
    Headquarters,
    MapNamed,
    Fight,
};

// What is told, when, and what it may cost the liar. A plain function pointer is enough for tell
// because the lambdas below capture nothing, and it allows the tables to be constexpr. If it is
// null, he is honest throughout.
struct Lie
{
    const char* words = nullptr;
    Moment moment = Moment::Headquarters;
    bool isLeftBehind = false; // for the host can't take him along
    void (*tell)(TeamMatch& match) = nullptr;
};

void SayFinalSquad(TeamMatch& match)
{
    match.GetLiar().SendToAll(MESSAGE_SQUAD, WriteSquad(LIAR, true));
}

constexpr Lie TRUTH{"nothing"};
constexpr Lie LIES[] = {
    {"a squad before there is a game", Moment::Lobby, false,
        [](TeamMatch& match) { match.GetLiar().SendToAll(MESSAGE_SQUAD, std::vector<uint8_t>(1600, 1)); }},
    {"that only two play, with four soldiers each", Moment::Headquarters, false,
        [](TeamMatch& match)
        {
            TeamGame game = TeamGame::ForType(GAME_TYPE_FLAG, LIAR);
            game.AssignPlayerToTeam(1, HOST);
            match.GetLiar().SendToAll(MESSAGE_TEAMS, WriteTeams(game, false));
        }},
    {"more teams than the map has bases", Moment::MapNamed, false,
        [](TeamMatch& match)
        {
            TeamGame game = MakeGame();
            game.m_nNumTeams = 4;
            game.Settle();
            match.GetLiar().SendToAll(MESSAGE_TEAMS, WriteTeams(game, false));
            // He still gives his proper last word after the lie, so he is ready and has to be
            // taken along.
            SayFinalSquad(match);
        }},
    {"another squad to everybody", Moment::MapNamed, true,
        [](TeamMatch& match)
        {
            // Each receiver is told of a squad that starts at the receiver's own number: player 0
            // hears of places 0 to 3, player 1 of 1 to 4. If each believed what he heard, no two
            // computers would agree about the liar's soldiers.
            for (const PlayerNode& player : match.GetLiar().GetPlayers().m_Nodes)
                match.GetLiar().SendTo(player.id, MESSAGE_SQUAD, WriteSquad(player.index, true));
        }},
    {"that he comes with nobody", Moment::MapNamed, true,
        [](TeamMatch& match)
        {
            std::vector<uint8_t> squad(1600, 0);
            // WriteSquad puts its final mark behind a first number of two bytes, which is offset
            // 2.
            squad[2] = 1; // it is his last word
            match.GetLiar().SendToAll(MESSAGE_SQUAD, squad);
        }},
    {"no last word", Moment::MapNamed, true, [](TeamMatch& /*match*/) {}},
    {"two last words, and goodbye", Moment::MapNamed, false,
        [](TeamMatch& match)
        {
            // The first last word is the one that counts, so the second, with places 12 to 15,
            // must not show in the result. The two passes deliver both before he leaves, and his
            // leaving must not cost him his seat either.
            SayFinalSquad(match);
            match.GetLiar().SendToAll(MESSAGE_SQUAD, WriteSquad(12, true));
            match.Pass(2);
            match.GetLiar().CloseSession();
        }},
    {"how strong his soldiers have become", Moment::Fight, false,
        [](TeamMatch& match)
        {
            // The change is made to a copy, so the health of 1000 can reach the game only through
            // the message. ListSeats reads health from the database and would show it.
            std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
            for (MemberRecord& member : members)
                member.m_nHealth = member.m_nMaxHealth = 1000;
            ByteWriter roster;
            WriteRoster(roster, members);
            roster.F32(100);
            match.GetLiar().SendToAll(MESSAGE_SQUAD_RECORDS, roster.Data());
        }},
};

// Runs one whole play from the lobby to the fight, with this program as the given player, and
// returns who fights. The list is taken while the match still exists.
std::vector<Seat> Play(const Lie& lie, int player)
{
    g_lpCharacterDatabase = nullptr; // it comes with the first campaign
    TeamMatch match(player);
    // A lie for the moment when the map is named takes the place of the liar's final squad. In all
    // other plays he sends that squad here as usual, so an earlier or later lie does not hold up
    // the launch.
    const auto tell = [&](Moment moment)
    {
        if (lie.tell && lie.moment == moment)
            lie.tell(match);
        else if (moment == Moment::MapNamed)
            SayFinalSquad(match);
        match.Pass(5);
    };
    tell(Moment::Lobby);
    match.StartGame();
    tell(Moment::Headquarters);
    match.GetReady();
    match.m_bPauses = player == GUEST; // and hears all of it at once
    tell(Moment::MapNamed);
    match.m_bPauses = false;
    match.SetOut();
    // Being left out of the fight is not enough: the host must no longer list him as a player.
    EXPECT_FALSE(lie.isLeftBehind && match.GetSession(HOST).GetPlayers().FindIndex(LIAR));
    tell(Moment::Fight);
    return TeamMatch::ListSeats();
}

class TeamSquadsTest : public RunningCampaign
{
protected:
    TeamSquadsTest()
    {
        EXPECT_TRUE(MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS));
        const MpLocation place{"Here", "", "", {{"Square", "square"}}};
        g_MultiplayerLocations.fill({place});
        g_MultiplayerLocations[0].push_back(place); // for two teams
    }
    // The locations are global and would otherwise stay for the tests that follow.
    ~TeamSquadsTest() override { g_MultiplayerLocations = {}; }
};

} // namespace

// The honest play as host is the measure for all others. It has eight seats although each player
// offers four soldiers, since one of each squad counts. An honest play as guest has to give the
// same list, and so does each lie in both roles, except that the liar's seat is missing where he
// is left behind.
TEST_F(TeamSquadsTest, LiesChangeNothingForTheOthers)
{
    const std::vector<Seat> truth = Play(TRUTH, HOST);
    EXPECT_EQ(truth.size(), static_cast<size_t>(PLAYERS));
    std::vector<Seat> withoutLiar = truth;
    std::erase_if(withoutLiar, [](const Seat& seat) { return seat.player == LIAR; });
    EXPECT_EQ(Play(TRUTH, GUEST), truth);
    for (const Lie& lie : LIES)
        for (const int player : {HOST, GUEST})
        {
            SCOPED_TRACE(lie.words + std::string(player == HOST ? ", to a host" : ", to a guest"));
            EXPECT_TRUE(Play(lie, player) == (lie.isLeftBehind ? withoutLiar : truth));
        }
}
