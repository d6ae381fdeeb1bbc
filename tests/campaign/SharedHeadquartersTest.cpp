/*
 * Three players' campaigns run side by side in one process, joined by an in-memory network that
 * loses, copies and delays messages, and the tests check that all of them end up with the same
 * campaign. Game code works through global pointers, so a player's own have to be put in place
 * before anything is done on his behalf. Time moves only in passes: the hub's clock is advanced,
 * then the players still present take a turn one after another, pumping the session, loading a
 * received game, carrying out decisions and running the city clock. A test makes a player decide
 * something, lets passes go by, and then compares campaign hashes, answers or launches. Destroying
 * a player stands for his computer vanishing.
 */
#include "campaign/SharedHeadquarters.h"

#include "campaign/CityMissions.h"
#include "campaign/Depot.h"
#include "campaign/SavedCampaign.h"
#include "network/FileTransfer.h"
#include "network/MemoryHub.h"
#include "support/AllItems.h"
#include "support/RunningCampaign.h"

namespace
{

// One of the friends, with a campaign of his own.
class Friend
{
public:
    Friend(MemoryHub& hub, uint32_t seed)
        : m_pSocket(hub.Open()), m_Session(*m_pSocket, {"toy", 1}, seed), m_Transfer(m_Session, ""),
          m_Headquarters(m_Session, m_Transfer)
    {
    }

    // His campaign is the one that everything works on.
    Friend& Use()
    {
        // These globals stay on this friend until another one is put to use, so after a pass they
        // belong to whoever had the last turn.
        g_lpGameState = &m_Game;
        g_lpCharacterDatabase = &m_People;
        g_lpCampaign = &m_Campaign;
        return *this;
    }

    // One turn of this friend. Decisions are followed only after a received game has been put
    // back, so they work on the new campaign and not on the one it replaces.
    void Pass(uint32_t now, int steps)
    {
        Use();
        m_Session.Pump(now);
        // A busy friend still pumps and receives, so his connection stays served, but he loads no
        // game, follows no decision and runs no clock.
        if (m_bBusy)
            return m_Session.ReceiveMessages();
        if (std::vector<uint8_t> game; m_Transfer.TakeSavedGame(game))
        {
            SavedCampaign saved;
            // A failed ASSERT leaves only this function, not the test. m_nLoads then stays as it
            // was, and whoever waits for the load runs out of passes.
            ASSERT_EQ(ReadSavedCampaign(game, saved), SavedGameFault::None);
            saved.now.PutBack();
            WeighFoundCache();
            m_Headquarters.GoOnAfterGame();
            m_Headquarters.Enter();
            m_nLoads++;
        }
        // The host began the campaign himself and never needs a load for this; a guest must have
        // finished his first one.
        if (m_nLoads > 0 || m_Session.IsHost()) // before, he has no headquarters
            m_Headquarters.Follow();
        // Gathered with |= because a difference is taken out of the headquarters here; a later
        // turn without one must not wipe it out.
        m_bDiffered |= m_Headquarters.TakeDifference();
        // TakeAnswers is not told whose answers are meant. Emptying it within the turn is what
        // credits them to the right friend.
        for (const DecisionAnswer& answer : TakeAnswers())
            m_Answers.push_back(answer);
        m_Session.ReceiveMessages();
        // An open job or a headquarters that is still holds the clock whatever the test asks for,
        // so a test that waits for time to go by has to close the job first.
        const bool isHeld = m_Headquarters.IsStill() || m_Headquarters.Job().IsOpen();
        m_Headquarters.RunClock(isHeld ? 0 : steps);
    }

    // The order of these members matters: the session is built on the socket, the transfer on the
    // session, and the headquarters on both. They are destroyed in reverse, so nothing outlives
    // what it refers to.
    std::unique_ptr<Platform::Socket> m_pSocket;
    Session m_Session;
    FileTransfer m_Transfer;
    CGameState m_Game;
    CCharacterDatabase m_People;
    CCampaign m_Campaign;
    SharedHeadquarters m_Headquarters;
    std::vector<DecisionAnswer> m_Answers;
    // Received games that were put back. It is 1 once a guest has joined, and 2 after he has asked
    // again or got one from a new host.
    int m_nLoads = 0;
    bool m_bDiffered = false;
    bool m_bBusy = false; // with a question, or a slow disk
};

// Every test begins with a host, m_Friends[0], and two guests who have loaded his campaign, with
// the clock stopped.
class SharedHeadquartersTest : public RunningCampaign
{
protected:
    SharedHeadquartersTest()
    {
        for (uint32_t player = 0; player < 3; player++)
            m_Friends.push_back(std::make_unique<Friend>(m_Hub, 10 + player));
        // StartNewCampaign is given no campaign, so the host's has to be the one in use before it
        // is called.
        m_Friends[0]->Use();
        StartNewCampaign();
        m_Friends[0]->m_Session.m_szGameName = "City";
        m_Friends[0]->m_Session.HostSession("City", "Anna", 1);
        m_Friends[0]->m_Headquarters.Enter();
        for (int guest = 1; guest < 3; guest++)
        {
            Session& session = m_Friends[guest]->m_Session;
            session.EnumerateSessions();
            // EXPECT and not ASSERT, since an ASSERT returns from its function and cannot be used
            // in a constructor.
            EXPECT_TRUE(PassUntil([&] { return !session.GetSessions().empty(); }));
            session.JoinSession(session.GetSessions()[0], "Guest " + std::to_string(guest));
            EXPECT_TRUE(PassUntil([&] { return session.GetState() == SessionState::Open; }));
            // The game can be asked for only once the session is open. The first guest has his
            // before the second begins to join, so the second joins a session that is already at
            // work.
            m_Friends[guest]->m_Transfer.RequestSavedGame();
            EXPECT_TRUE(PassUntil([&] { return m_Friends[guest]->m_nLoads == 1; }));
        }
        Settle();
    }
    // The answers are kept outside the fixture. Those left over would otherwise go to a friend of
    // the next test in the same process.
    ~SharedHeadquartersTest() override { TakeAnswers(); }

    void Pass()
    {
        m_Hub.m_nTime += 50;
        for (const auto& player : m_Friends)
            if (player)
                player->Pass(m_Hub.m_nTime, m_nSteps);
    }
    // The condition is checked before each pass, so none is made if it holds already, and it is
    // given up after 2000 passes, or 100000 on the hub's clock. It is asked once more for the
    // result, so a condition that uses something up must remember that it was met.
    template <class Condition> bool PassUntil(Condition condition)
    {
        for (int i = 0; i < 2000 && !condition(); i++)
            Pass();
        return condition();
    }
    // Time stands still, and everybody has carried out everything.
    void Settle()
    {
        // This stays 0 afterwards. A test that wants the clock to run again has to set m_nSteps
        // anew.
        m_nSteps = 0;
        for (int i = 0; i < 200; i++)
            Pass();
    }
    // Does something as one player, then lets 30 passes go by, 1500 on the hub's clock, for the
    // news to get round. The deed runs with that player's globals in place.
    template <class Deed> void Act(int player, Deed deed)
    {
        deed(m_Friends[player]->Use().m_Headquarters);
        for (int i = 0; i < 30; i++)
            Pass();
    }
    void Take(int player, int member, bool isTaken = true)
    {
        Act(player, [=](SharedHeadquarters& headquarters) { headquarters.Assign(member, isTaken); });
    }
    void Go(int player)
    {
        Act(player,
            [](SharedHeadquarters& headquarters) { headquarters.Decide({.kind = DecisionKind::SetOut}); });
    }
    // Vanished friends are left out, so the places move up: without the host, the first hash is
    // that of m_Friends[1]. The last friend present is left in use.
    std::vector<uint32_t> ListHashes()
    {
        std::vector<uint32_t> hashes;
        for (const auto& player : m_Friends)
            if (player)
            {
                player->Use();
                hashes.push_back(HashCampaign());
            }
        return hashes;
    }
    // Written straight into each campaign without a message. All friends get the same job, so
    // their campaigns stay equal.
    void AddJob()
    {
        for (const auto& player : m_Friends)
            if (player)
                player->m_Campaign.m_Missions[JOB] = {.m_nX = 20,
                    .m_nY = 20,
                    .m_nMission = MISSION_DISGUISED_INITIATES,
                    .m_nLocationKind = LEVEL_MIDTOWN_RESIDENTIAL};
    }
    void ExpectEqualCampaigns()
    {
        const std::vector<uint32_t> hashes = ListHashes();
        EXPECT_EQ(std::ranges::count(hashes, hashes[0]), std::ssize(hashes));
    }
    // Draws from the people of whoever is in use, who must own at least one weapon and one piece
    // of equipment, as a draw from none would divide by zero. Seven out of eight decisions move an
    // item, half of them giving and half handing back; the rest are spread over KINDS. Members go
    // from 0 to 9, whether or not there is such a member.
    Decision DrawDecision()
    {
        const auto draw = [this](size_t count) { return static_cast<int>(m_Random() % count); };
        constexpr DecisionKind KINDS[] = {DecisionKind::TakeOff, DecisionKind::GiveRemembered,
            DecisionKind::Rename, DecisionKind::MarkQuickItem, DecisionKind::Remember, DecisionKind::Refill,
            DecisionKind::AnswerCache};
        const auto& things = g_lpCharacterDatabase->m_Equipment;
        const auto& guns = g_lpCharacterDatabase->m_Weapons;
        const EquipmentRecord& thing = things[draw(things.size())];
        const WeaponRecord& gun = guns[draw(guns.size())];
        const bool isGun = draw(3) == 0;
        const KitItem item{static_cast<uint8_t>(isGun ? gun.m_nClass : thing.m_nClass),
            static_cast<uint8_t>(isGun ? gun.m_nId : thing.m_nId)};
        const DecisionKind move = draw(2) == 0 ? DecisionKind::Give : DecisionKind::HandBack;
        return {.kind = draw(8) == 0 ? KINDS[draw(std::size(KINDS))] : move,
            .member = draw(10),
            .many = draw(5) == 0,
            .copy = draw(5) == 0,
            .item = item,
            .nickname = std::to_string(draw(1000)),
            .members = static_cast<uint32_t>(draw(256))};
    }

    static constexpr int JOB = 2;
    // Declared before the friends, because they open their sockets on it and must be gone before
    // it is.
    MemoryHub m_Hub{5, {.lossPercent = 10, .copyPercent = 10, .shortest = 10, .longest = 120}};
    std::vector<std::unique_ptr<Friend>> m_Friends; // null once somebody has vanished
    int m_nSteps = 0;
    // The fixed seed gives the same row of draws in every run, so a failure can be repeated.
    std::mt19937 m_Random{7};
};

TEST_F(SharedHeadquartersTest, WhoeverTakesOverWaitsForNoCampaign)
{
    Friend& heir = *m_Friends[1];
    // Changed in his campaign alone, so that it no longer matches the host's.
    heir.m_Game.m_nMissionCount++;
    m_nSteps = 32;
    EXPECT_TRUE(PassUntil([&] { return heir.m_bDiffered; }));
    m_Friends[0].reset();
    // He decides while there is no host to answer him. The answer can come only after somebody has
    // taken over.
    EXPECT_TRUE(PassUntil([&] { return heir.m_Session.IsHostAwaited(); }));
    heir.Use().m_Headquarters.Decide({.kind = DecisionKind::Remember});
    EXPECT_TRUE(PassUntil([&] { return !heir.m_Answers.empty(); })) << "what he decided meanwhile is lost";
    AddJob();
    heir.Use().m_Headquarters.SetOut(JOB, {}, false);
    // PassUntil asks once more after success, and by then the launch has been taken. The flag
    // keeps the first result.
    bool hasLaunched = false;
    EXPECT_TRUE(PassUntil([&] { return hasLaunched |= heir.m_Headquarters.TakeLaunch().has_value(); }));
}

TEST_F(SharedHeadquartersTest, ADayOfDecisionsLeavesAllWithOneCampaign)
{
    constexpr int DECISIONS = 2000;
    // This makes him unlike the others from the start, yet m_bDiffered must still be false at the
    // end.
    m_Friends[2]->m_Campaign.m_nKnownSites = 1; // what he has seen is his own
    m_Friends[0]->Use();
    const CCampaign::ItemTable before = CountAllItems();
    const int32_t start = m_Friends[0]->m_Game.m_nStrategicClock;
    m_nSteps = 32;
    for (int i = 0; i < DECISIONS; i++)
    {
        // A reference to the place in the list, not to the friend. If the host is drawn in the
        // very round in which he vanishes, the check below already finds it empty. From then on
        // about a third of the rounds are skipped, without a pass.
        const auto& player = m_Friends[m_Random() % 3];
        if (i == DECISIONS / 2)
            m_Friends[0].reset();
        if (!player)
            continue;
        player->Use();
        SharedHeadquarters& headquarters = player->m_Headquarters;
        // Four of the 40 numbers open or close a job, change orders or assign a soldier; the other
        // 36 make a drawn decision.
        switch (m_Random() % 40)
        {
        case 0:
            headquarters.OpenJob(static_cast<int>(m_Random() % CCampaign::MISSIONS));
            break;
        case 1:
            headquarters.CloseJob();
            break;
        case 2:
            // Kinds from 0 to 59, changed by -3 to 3. The change is made in the campaign of
            // whoever is in use, and DecideOrders then takes it up.
            ChangeOrder(static_cast<int>(m_Random() % 60), static_cast<int>(m_Random() % 7) - 3);
            headquarters.DecideOrders();
            break;
        case 3:
            headquarters.Assign(static_cast<int>(m_Random() % 10), m_Random() % 3 != 0);
            break;
        default:
            headquarters.Decide(DrawDecision());
        }
        Pass();
    }
    m_Friends[1]->Use();
    // A job left open by the last draws would hold the clock, and the day awaited below would
    // never be over.
    m_Friends[1]->m_Headquarters.CloseJob();
    EXPECT_TRUE(PassUntil([&] { return m_Friends[1]->m_Game.m_nStrategicClock >= start + DAY; }));
    Settle();
    ExpectEqualCampaigns();
    EXPECT_FALSE(m_Friends[2]->m_bDiffered);
    // He is drawn in about 667 of the 2000 rounds, and nine tenths of those, about 600, ask for a
    // decision. The bound leaves room for half of them.
    EXPECT_GT(m_Friends[2]->m_Answers.size(), 300u);
    EXPECT_EQ(m_Friends[2]->m_nLoads, 2) << "at first, and from the new host";
    m_Friends[2]->Use();
    const CCampaign::ItemTable after = CountAllItems();
    // Items may become fewer during the day, but moving them about must not make more of any kind.
    for (int kind = 0; kind < CCampaign::ITEM_KINDS; kind++)
        EXPECT_LE(after[kind], before[kind]) << "kind " << kind << " has come from nowhere";
    // Checks the comparison itself: one emptied kit has to change the hash. With the host gone,
    // the two hashes are those of m_Friends[1] and m_Friends[2].
    m_Friends[2]->m_Game.m_Kits[0].m_Items = {};
    EXPECT_NE(ListHashes()[0], ListHashes()[1]) << "whoever has another kit gets the host's campaign";
}

TEST_F(SharedHeadquartersTest, WhatNobodyHasFetchedComesWithTheNextOrderForEverybody)
{
    for (const auto& player : m_Friends)
        player->m_Campaign.m_OrderedItems[3] = 2;
    // The host changes the count in his own campaign first. DecideOrders is what brings it to the
    // others, so checking all three shows that it arrived.
    const auto order = [this](int kind, int32_t count)
    {
        Act(0,
            [=](SharedHeadquarters& headquarters)
            {
                g_lpCampaign->m_StockOrders[kind] = count;
                headquarters.DecideOrders();
            });
    };
    // An order for nothing sends no supplies, even though two items from before are still waiting.
    order(4, 0);
    for (const auto& player : m_Friends)
        EXPECT_TRUE(player->m_Campaign.m_Missions[0].IsFree());
    order(4, 1);
    // Ordered and taken back while the supplies for kind 4 are already on the map; these must
    // stay.
    order(5, 1);
    order(5, 0);
    for (const auto& player : m_Friends)
    {
        EXPECT_EQ(player->m_Campaign.m_Missions[0].m_nMission, MISSION_SUPPLIES);
        EXPECT_EQ(player->m_Campaign.m_OrderedItems[3], 2);
        EXPECT_EQ(player->m_Campaign.m_StockOrders[5], 0) << "it was taken back";
    }
    ExpectEqualCampaigns();
}

TEST_F(SharedHeadquartersTest, WhoIsQuickerGetsWhatOnlyOneCanHave)
{
    std::array<int, 3> results{};
    m_Friends[0]->Use();
    // A copy, because hiring may change the list of recruits it comes from, and the name is needed
    // to the end.
    const MemberRecord wanted = g_lpCampaign->m_Recruits.front();
    // No pass is made between the two wishes, so neither guest can know of the other's when he
    // asks.
    for (const int player : {1, 2})
        m_Friends[player]->Use().m_Headquarters.Decide(
            {.kind = DecisionKind::Hire, .person = MarkOf(wanted)});
    Settle();
    for (const int player : {1, 2})
    {
        ASSERT_EQ(m_Friends[player]->m_Answers.size(), 1u) << "only whoever asked hears of it";
        results[player] = m_Friends[player]->m_Answers[0].result;
    }
    // One answer is 1 and the other 0. Which guest wins depends on the network, so the checks
    // below work it out from the results.
    EXPECT_EQ(results[1] + results[2], 1);
    EXPECT_TRUE(m_Friends[0]->m_Answers.empty());
    const std::vector<FriendsDecision> heard = m_Friends[0]->m_Headquarters.TakeFriendsDecisions();
    ASSERT_EQ(heard.size(), 1u) << "what did not come about is nobody's news";
    EXPECT_EQ(heard[0].player, m_Friends[results[1] == 1 ? 1 : 2]->m_Session.GetLocalId());
    const auto isHired = [&](const MemberRecord& member) { return member.m_szName == wanted.m_szName; };
    for (const auto& player : m_Friends)
        EXPECT_EQ(std::ranges::count_if(player->m_People.m_Members, isHired), 1);
    ExpectEqualCampaigns();
}

TEST_F(SharedHeadquartersTest, EverybodyTakesSoldiersAndWhoeverOpenedTheJobSaysGo)
{
    int slot = -1;
    m_nSteps = 8;
    ASSERT_TRUE(PassUntil(
        [&]
        {
            // The slot is looked for again at each check, so it belongs to the state in which the
            // wait ended.
            const auto& jobs = m_Friends[0]->Use().m_Campaign.m_Missions;
            const auto job = std::ranges::find_if(jobs, HasStarted);
            slot = job == jobs.end() ? -1 : static_cast<int>(job - jobs.begin());
            return slot != -1;
        }));
    Act(1, [&](SharedHeadquarters& headquarters) { headquarters.OpenJob(slot); });
    // m_nSteps is still 8, so only the open job keeps the clock from moving on.
    const int32_t clock = m_Friends[0]->m_Game.m_nStrategicClock;

    Take(1, 0);
    Take(1, 1);
    Take(1, 2);
    Take(2, 0);
    Take(2, 0, false);
    // A reference into the guest's headquarters, so the later checks see the counts as they are by
    // then. Reading them at a guest shows that the host's word has reached him.
    const std::array<int32_t, 8>& counts = m_Friends[2]->m_Headquarters.Job().squad.m_PerPlayer;
    EXPECT_EQ(counts[1], 2) << "two friends have nobody yet";
    EXPECT_EQ(counts[2], 0) << "that one is led by another";
    EXPECT_EQ(m_Friends[0]->m_Game.m_nStrategicClock, clock) << "time stands still meanwhile";
    Go(1);
    EXPECT_TRUE(m_Friends[1]->m_Headquarters.Job().IsOpen()) << "too few";
    Take(0, 3);
    Take(0, 5);
    EXPECT_EQ(counts[0], 2) << "the other friend may be away";
    // Giving this one back makes room for the last friend. The host keeps 3, the first guest 0 and
    // 1, and the second guest takes 4, which makes 1, 2 and 1.
    Take(0, 5, false);
    Take(2, 4);
    // He loads the campaign again while the job is open, so the squad has to reach him anew as
    // well.
    m_Friends[2]->Use().m_Transfer.RequestSavedGame();
    ASSERT_TRUE(PassUntil([&] { return m_Friends[2]->m_nLoads == 2; }));
    Settle();
    EXPECT_EQ(m_Friends[2]->m_Headquarters.Job().squad.m_PerPlayer, (std::array<int32_t, 8>{1, 2, 1}))
        << "whoever comes later finds the job that is open";
    Go(2);
    for (const auto& player : m_Friends)
        EXPECT_FALSE(player->m_Headquarters.TakeLaunch()) << "he has not opened it";
    Go(1);
    Settle();
    for (const auto& player : m_Friends)
    {
        const auto launch = player->m_Headquarters.TakeLaunch();
        ASSERT_TRUE(launch);
        EXPECT_EQ(launch->start.mission, slot);
        EXPECT_EQ(launch->squad.m_PerPlayer, (std::array<int32_t, 8>{1, 2, 1}));
    }
    ExpectEqualCampaigns();
}

TEST_F(SharedHeadquartersTest, WhoeverLeavesFreesHisPlaces)
{
    AddJob();
    Act(0, [](SharedHeadquarters& headquarters) { headquarters.OpenJob(JOB); });
    Take(2, 0);
    Take(2, 1);
    EXPECT_EQ(m_Friends[1]->m_Headquarters.Job().squad.m_PerPlayer[2], 2);
    m_Friends[2].reset();
    EXPECT_TRUE(PassUntil([this] { return m_Friends[1]->m_Headquarters.Job().squad.m_nTaken == 0; }));
    // This soldier was led by the friend who left, so taking him works only if his place is really
    // free.
    Take(1, 0);
    EXPECT_EQ(m_Friends[0]->m_Headquarters.Job().squad.m_PerPlayer[1], 1);
}

TEST_F(SharedHeadquartersTest, AfterTheWordGoTheSquadSetsOutEvenWithoutItsHost)
{
    AddJob();
    Act(1, [](SharedHeadquarters& headquarters) { headquarters.OpenJob(JOB); });
    // Soldiers 0 and 3 go to the host, 1 to the first guest and 2 to the second, so the squad
    // begins as 2, 1 and 1.
    for (int member = 0; member < 4; member++)
        Take(member % 3, member);
    // While he is busy he cannot carry out the word to go, so the squad is still setting out when
    // the host vanishes.
    m_Friends[2]->m_bBusy = true;
    Go(1);
    EXPECT_TRUE(m_Friends[1]->m_Headquarters.IsSettingOut());
    m_Friends[0].reset();
    EXPECT_TRUE(PassUntil([this] { return m_Friends[1]->m_Session.IsHost(); }));
    m_Friends[2]->m_bBusy = false;
    Settle();
    for (const int player : {1, 2})
    {
        const auto launch = m_Friends[player]->m_Headquarters.TakeLaunch();
        ASSERT_TRUE(launch);
        EXPECT_EQ(launch->start.mission, JOB);
        // The host's two soldiers pass to the guests, one each, which turns 2, 1 and 1 into 0, 2
        // and 2. The places keep their numbers, so the host's stays in the list as 0.
        EXPECT_EQ(launch->squad.m_PerPlayer, (std::array<int32_t, 8>{0, 2, 2})) << "dealt out again";
    }
    ExpectEqualCampaigns();
}

TEST_F(SharedHeadquartersTest, AfterAnAmbushTheSquadGoesOnEvenWithoutItsHost)
{
    RosterAssignment survivors;
    // Soldier and player have the same number, so each friend leads one survivor.
    for (int member = 0; member < 3; member++)
        survivors.Assign(member, member, true);
    for (const auto& player : m_Friends)
    {
        player->m_Campaign.m_Missions[2] = {.m_nX = 20,
            .m_nY = 20,
            .m_nMission = MISSION_DISGUISED_INITIATES,
            .m_nLocationKind = LEVEL_MIDTOWN_RESIDENTIAL};
        // Every friend sets out by himself here, without hearing it from the host, who vanishes
        // before a single pass is made.
        player->Use().m_Headquarters.SetOut(2, survivors, true);
    }
    m_Friends[0].reset();
    for (int passes = 0; passes < 1500; passes++)
        Pass();
    for (const int player : {1, 2})
    {
        const auto launch = m_Friends[player]->m_Headquarters.TakeLaunch();
        ASSERT_TRUE(launch);
        EXPECT_EQ(launch->start.mission, 2);
        EXPECT_EQ(launch->start.value, 0u) << "nobody is ambushed twice";
        // Three survivors for two friends: the host's goes to the first guest, who then leads two.
        EXPECT_EQ(launch->squad.m_PerPlayer, (std::array<int32_t, 8>{0, 2, 1})) << "dealt out again";
    }
}

TEST_F(SharedHeadquartersTest, NobodyIsLeftBehindWhenTheSquadSetsOut)
{
    RosterAssignment squad;
    for (int member = 0; member < 3; member++)
        squad.Assign(member, member, true);
    Friend& late = *m_Friends[2];
    // His campaign differs, and being busy he can't load another, so he is not ready to set out
    // until he has time again.
    late.m_Game.m_nMissionCount++;
    late.m_bBusy = true;
    AddJob();
    m_Friends[0]->Use().m_Headquarters.SetOut(JOB, squad, false);
    for (int passes = 0; passes < 500; passes++)
    {
        // Decided when the squad has long been waiting. It must still reach all three campaigns
        // before they launch.
        if (passes == 250)
            m_Friends[1]->Use().m_Headquarters.Decide({.kind = DecisionKind::Rename, .nickname = "Late"});
        Pass();
    }
    for (const auto& player : m_Friends)
        EXPECT_FALSE(player->m_Headquarters.TakeLaunch());
    // Exactly one is awaited: the friend who has kept up holds nobody back.
    EXPECT_EQ(m_Friends[0]->m_Headquarters.ListAwaited(), std::vector{late.m_Session.GetLocalId()});
    late.m_bBusy = false;
    Settle();
    for (const auto& player : m_Friends)
    {
        const auto launch = player->m_Headquarters.TakeLaunch();
        ASSERT_TRUE(launch);
        EXPECT_EQ(launch->squad.m_PerPlayer, (std::array<int32_t, 8>{1, 1, 1}));
        EXPECT_EQ(player->m_People.GetMemberById(1)->m_szNickname, "Late") << "still counted";
    }
    ExpectEqualCampaigns();
}

TEST_F(SharedHeadquartersTest, SettingOutForANestLeavesAllWithOneCampaign)
{
    constexpr int32_t OWN = CCampaign::OWN_MISSION;
    // The same attack in all three campaigns, at the place for which the job is opened below.
    for (const auto& player : m_Friends)
        player->m_Campaign.m_Attacks = {
            {.m_nX = 20, .m_nY = 20, .m_nTargetX = 1, .m_nTargetY = 1, .m_nActive = ATTACK_KNOWN}};
    m_nSteps = 8;
    // Waiting 5 to 9 passes opens the job at different moments between two pieces of clock news.
    // If the friends stopped their clocks at different times, m_bDiffered would show it.
    for (int passes = 5; passes < 10; passes++) // news of the clock may be on its way, or due
    {
        for (int i = 0; i < passes; i++)
            Pass();
        m_Friends[0]->Use().m_Headquarters.OpenOwnJob({20, 20});
        EXPECT_TRUE(PassUntil(
            [this]
            {
                return std::ranges::all_of(
                    m_Friends, [](const auto& player) { return player->m_Headquarters.Job().slot == OWN; });
            }));
        // Closed again so that the clock goes on before the next round.
        m_Friends[0]->Use().m_Headquarters.CloseJob();
    }
    for (const auto& player : m_Friends)
        EXPECT_FALSE(player->m_bDiffered);
}

TEST_F(SharedHeadquartersTest, WhoeverWishesALotThrowsNobodyOut)
{
    // The same delay for all messages, so the outcome hangs on their number and not on the
    // weather.
    m_Hub.m_Weather = {.shortest = 10, .longest = 10};
    for (int passes = 0; passes < 40; passes++) // while the other guest's computer pauses
    {
        m_Hub.m_nTime += 50;
        // Friends are passed by hand, leaving out m_Friends[1]. The second guest comes last, so he
        // is still in use when he makes his 100 decisions, 4000 in all.
        m_Friends[0]->Pass(m_Hub.m_nTime, 0);
        m_Friends[2]->Pass(m_Hub.m_nTime, 0);
        for (int i = 0; i < 100; i++)
            m_Friends[2]->m_Headquarters.Decide({.kind = DecisionKind::Remember});
    }
    // The guest who paused must still belong to the session, and his single wish has to get
    // through behind all the others.
    m_Friends[1]->Use().m_Headquarters.Decide({.kind = DecisionKind::Rename, .nickname = "Heard"});
    Settle();
    EXPECT_EQ(m_Friends[0]->m_Session.GetPlayers().m_Nodes.size(), 3u);
    EXPECT_EQ(m_Friends[0]->m_People.GetMemberById(1)->m_szNickname, "Heard");
    ExpectEqualCampaigns();
}

// Beside what they should say, a guest and then the host send damaged copies of all that belongs here.
TEST_F(SharedHeadquartersTest, NobodyIsBelievedAtHisWord)
{
    const auto compose = [this](MessageType type)
    {
        ByteWriter payload;
        if (type == MESSAGE_DECISION)
        {
            // A decision is written out properly and carries the id of m_Friends[1], whoever sends
            // it. The damage is done to it afterwards.
            WriteDecision(payload, DrawDecision(), m_Random() % 2 == 0);
            payload.U32(m_Friends[1]->m_Session.GetLocalId());
        }
        else
            payload.Fill(2048);
        return std::vector<uint8_t>(payload.Data().begin(), payload.Data().end());
    };
    for (const int villain : {2, 0})
    {
        Friend& bad = m_Friends[villain]->Use();
        // Set for each sender, because Settle has stopped the clock after the first.
        m_nSteps = 8;
        for (const MessageType type : {MESSAGE_DECISION, MESSAGE_JOB_WANTED, MESSAGE_MEMBER_WANTED,
                 MESSAGE_JOB, MESSAGE_ROSTER, MESSAGE_OWN_MISSION, MESSAGE_CITY_CLOCK, MESSAGE_STOCK_ORDERS})
            FuzzReader(compose(type), 40,
                [&](std::vector<uint8_t> payload)
                {
                    payload.resize(std::max<size_t>(payload.size(), 32)); // or nobody reads any further
                    // A guest can reach only the host with these, while the host speaks to
                    // everybody.
                    villain == 0 ? bad.m_Session.SendToAll(type, payload)
                                 : bad.m_Session.SendToHost(type, payload);
                    Pass();
                });
        if (villain == 0)
            break; // he can spoil his guests' city, but not their program
        Settle();
        EXPECT_EQ(m_Friends[0]->Use().m_Campaign.m_nStage, 0);
        // He is taken out before the comparison, which is then between the host and the guest who
        // sent nothing damaged.
        m_Friends[2].reset();
        ExpectEqualCampaigns();
    }
}

} // namespace
