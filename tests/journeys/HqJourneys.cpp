/*
 * Plays the headquarters as somebody at the screen would, with posted clicks and keys, and checks
 * the campaign behind it. The fixture has begun a new campaign by the time a test starts, with
 * news still to read, which is why many begin with Return and then wait for a job. Tests share the
 * global campaign, game state and screen with the program, and change them directly to set up a
 * situation. The screen pointer becomes null once the squad has gone or the campaign has ended.
 * Longer tests compare whole campaigns or count items to show that looking and clicking change
 * nothing.
 */
#include "journeys/HqJourney.h"

#include "AviFilm.h"
#include "campaign/Brood.h"
#include "campaign/CampaignClock.h"
#include "campaign/Checkpoint.h"
#include "campaign/CityMissions.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/LevelType.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/Roster.h"
#include "campaign/Stages.h"
#include "devices/CDAudio.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "strategic/CityView.h"
#include "strategic/FilesPage.h"
#include "strategic/MapPage.h"
#include "support/AllItems.h"
#include "support/CampaignPlayer.h"

#include <algorithm>
#include <limits>
#include <random>
#include <utility>

namespace
{

TEST_F(HqJourney, NewsJobAndGoByMouse)
{
    Keep("hq1-news");
    ASSERT_FALSE(g_lpCampaign->m_News.empty());
    ClickAt(394, 300);
    EXPECT_TRUE(g_lpCampaign->m_News.empty());
    Keep("hq2-map");
    WaitForJob();
    Keep("hq3-job");
    ClickAt(60, 185); // the first card
    Keep("hq4-panel");
    // The panel is asked where its button is, so the test holds when the panel moves; the news and
    // the card are clicked at fixed places.
    const ScreenRect go =
        static_cast<MapPage&>(g_lpStrategicScreen->Page()).m_Panel.ButtonPlace(MissionPanel::GO);
    ClickAt(go.left + 30, go.top + 20);
    EXPECT_EQ(g_lpStrategicScreen, nullptr);
    EXPECT_NE(g_nGameState, STATE_HQ);
}

TEST_F(HqJourney, ADoubleClickOnAJobOpensItOnce)
{
    Strike(SCAN_RETURN);
    WaitForJob();
    const CityCell cell = g_lpCampaign->m_Missions[ListJobs().front()].Cell();
    const auto& map = static_cast<const MapPage&>(g_lpStrategicScreen->Page());
    // Beside the panel that opens, and below it.
    for (const int cells : {-3, 3})
    {
        // Moves the view and not the job: with -3 the centre lies three cells beyond it, so the
        // ring shows on one side of the middle, and with 3 on the other.
        CentreCity({cell.x - cells, cell.y});
        const HqPoint ring = PointOf(cell);
        // Both clicks are posted before a pass runs, 150 milliseconds apart. The second must
        // neither close the panel that the first has opened nor press something on it.
        for (const uint32_t time : {0, 150})
            PostClick(ring.x, ring.y, time);
        Pass(10);
        ASSERT_TRUE(map.m_Panel.IsOpen()) << cells;
        Strike(SCAN_ESCAPE);
    }
}

TEST_F(HqJourney, TheSquadStaysAsChosenWhileThePlayerLooksElsewhere)
{
    Strike(SCAN_RETURN);
    WaitForJob();
    Strike(SCAN_RETURN);
    // Ids count from 1 and kits from 0, so the member with id 5 is number 4 in the check below.
    MemberRecord& wounded = *g_lpCharacterDatabase->GetMemberById(5);
    wounded.m_nHealth = wounded.m_nMaxHealth * 4 / 10;
    // With the panel open, 1 takes the first member out and 5 puts the wounded one in; F2 and F1
    // then leave the map and come back. Had the card chosen a squad afresh, the wounded one would
    // be out again.
    for (const int key : {SCAN_1, SCAN_5, SCAN_F2, SCAN_F1})
        Strike(key);
    ClickAt(60, 185); // the card of the same job
    Strike(SCAN_RETURN);
    EXPECT_EQ(g_lpStrategicScreen, nullptr);
    for (const int member : {0, 4})
        EXPECT_EQ(g_lpGameState->m_Kits[member].m_bOnMission, member == 4) << member;
}

TEST_F(HqJourney, AClickOnTheOverviewLeadsThere)
{
    constexpr CityCell THERE{30, 20};
    Strike(SCAN_RETURN);
    ASSERT_FALSE(IsCentred(THERE));
    // The overview begins at 20, 100 and has two pixels to a cell, so cell 30, 20 is clicked at
    // 80, 140.
    ClickAt(20 + 2 * THERE.x, 100 + 2 * THERE.y);
    EXPECT_TRUE(IsCentred(THERE));
}

class MusicJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        // Comes before the base class, whose set-up starts the program: the music has to be in the
        // data folder by then.
        LinkMusic();
        HqJourney::SetUp();
    }
};

TEST_F(MusicJourney, TheHeadquartersHaveMusicUntilTheBriefing)
{
    constexpr int HEADQUARTERS = 3, NONE = 255;
    EXPECT_EQ(g_pCDAudio->CurrentTrack(), HEADQUARTERS);
    OpenBriefing();
    EXPECT_EQ(g_pCDAudio->CurrentTrack(), NONE) << "it has its own";
}

TEST_F(HqJourney, NewsJobAndGoByKeys)
{
    Strike(SCAN_RETURN);
    WaitForJob();
    Strike(SCAN_RETURN);
    EXPECT_EQ(g_lpStrategicScreen->ClockStepsThisPass(), 0) << "time waits for whoever chooses";
    Strike(SCAN_ESCAPE);
    EXPECT_GT(g_lpStrategicScreen->ClockStepsThisPass(), 0);
    Strike(SCAN_RETURN);
    Strike(SCAN_E);
    Strike(SCAN_RETURN);
    EXPECT_EQ(g_lpStrategicScreen, nullptr);
    EXPECT_EQ(std::ranges::count(g_lpGameState->m_Kits, 1, &KitRecord::m_bOnMission), 4);
}

TEST_F(HqJourney, TimePassesOnlyOverTheCity)
{
    // A reference, so that the lambda below reads the clock as it is at that moment and returns
    // the steps made in five passes.
    const int32_t& clock = g_lpGameState->m_nStrategicClock;
    const auto passes = [&]
    {
        const int32_t before = clock;
        Pass(5);
        return clock - before;
    };
    EXPECT_EQ(passes(), 0) << "there is news to read";
    Strike(SCAN_F2);
    // The key for another page has no effect while news is unread.
    EXPECT_EQ(g_lpStrategicScreen->Shown(), MAP_SCREEN);
    Strike(SCAN_RETURN);
    EXPECT_EQ(passes(), 5);
    WaitForJob(); // each slows the time down
    Strike(SCAN_EQUALS);
    // Five passes make 40 steps, so time runs at 8 steps a pass. Space has to bring back this
    // speed and not the slowest one, and so does the return from the other pages.
    EXPECT_EQ(passes(), 40);
    Strike(SCAN_SPACE);
    EXPECT_EQ(passes(), 0);
    Strike(SCAN_SPACE);
    EXPECT_EQ(passes(), 40);
    for (const int key : {SCAN_F2, SCAN_F3, SCAN_F4})
    {
        Strike(key);
        Keep("hq-page" + std::to_string(g_lpStrategicScreen->Shown()));
        EXPECT_EQ(passes(), 0);
    }
    Strike(SCAN_F1);
    EXPECT_EQ(passes(), 40);
}

TEST_F(HqJourney, ANestIsSetOutForOnlyWhenTheSquadKnowsHow)
{
    Strike(SCAN_RETURN);
    CCampaign& campaign = *g_lpCampaign;
    const CityCell nest{20, 16};
    campaign.m_BroodGrid[nest] = LAIR_GROWN;
    // The lair was written straight into the grid, so the picture of the city has to be told that
    // it is out of date.
    g_bCityMapOutdated = true;
    const auto clickNest = [&]
    {
        CentreCity(nest);
        const HqPoint point = PointOf(nest);
        ClickAt(point.x, point.y);
    };
    // Refers to the slot itself, so the checks below see what each click and Escape do to it, and
    // also the mission that is put there later.
    const CityMission& own = campaign.m_Missions[CCampaign::OWN_MISSION];
    clickNest();
    EXPECT_TRUE(own.IsFree());
    campaign.m_nStage = STAGE_OF_LAIRS;
    clickNest();
    EXPECT_EQ(own.Cell(), nest);
    Keep("hq-nest");
    Strike(SCAN_ESCAPE);
    EXPECT_TRUE(own.IsFree()) << "whoever does not go has no mission";

    // The last battle waits in the same place and must not be lost.
    campaign.m_Missions[CCampaign::OWN_MISSION] = {.m_nX = 30,
        .m_nY = 10,
        .m_nMission = MISSION_MIND,
        .m_nLocationKind = LEVEL_MIND,
        .m_nDeadline = NEVER};
    // The slot is taken by a mission at 30, 10, while the click goes to the nest at 20, 16.
    // Setting out for the nest would overwrite it.
    clickNest();
    EXPECT_EQ(own.m_nMission, MISSION_MIND);
}

TEST_F(HqJourney, TheCityAsTheBroodTakesIt)
{
    // Makes pictures to look at and checks nothing, so it runs only on request.
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP();
    Strike(SCAN_RETURN);
    // The second round goes on from the first, so its pictures show the city after 24 steps of
    // growth, not 16.
    for (const int growth : {8, 16})
    {
        {
            // A fixed seed makes the lairs grow in the same places in each run. The inner block
            // ends its scope before further passes draw numbers.
            const GameRandScope scope(5);
            if (growth == 8)
                EnterStage(STAGE_OF_LAIRS);
            for (int i = 0; i < growth; i++)
                GrowLairs();
        }
        g_lpCampaign->m_News.clear();
        Keep("hq-brood" + std::to_string(growth));
        g_lpGameState->m_nMissionSkin++;
        // The skin number was changed behind the screen's back; a rebuild lets the screen take it
        // up, and the names of the next pictures contain the one it shows.
        g_lpStrategicScreen->Finish(HQ_REBUILD);
        Pass(3);
        Keep("hq-skin" + std::to_string(g_lpStrategicScreen->m_nSkin));
        WaitForJob();
        Strike(SCAN_RETURN); // there may be news
        Strike(SCAN_TAB);
        Keep("hq-war" + std::to_string(g_lpStrategicScreen->m_nSkin));
    }
}

TEST_F(HqJourney, WhoLeavesABriefingFindsJobAndSquadAsTheyWere)
{
    Strike(SCAN_RETURN);
    WaitForJob();
    const auto job = std::ranges::find_if(g_lpCampaign->m_Missions, HasStarted);
    const auto slot = static_cast<int>(job - g_lpCampaign->m_Missions.begin());
    RosterAssignment squad;
    for (const int member : {1, 4, 6, 7})
        squad.Assign(member, 0, true);
    // A full copy from before the launch. Coming back without an outcome must undo whatever the
    // launch has changed in the campaign.
    const CCampaign before = *g_lpCampaign;
    LaunchMission(slot, squad);
    ClearMissionOutcome();

    ArenaPtr<CCharacterDatabase> kept;
    std::optional<HqEntry> entry = EnterHeadquarters(kept);
    ASSERT_TRUE(entry);
    EXPECT_FALSE(entry->isLaunchDue);
    EXPECT_EQ(entry->leftMission, slot);
    EXPECT_EQ(entry->squad.m_State, squad.m_State);
    EXPECT_TRUE(*g_lpCampaign == before);

    LaunchMission(slot, squad);
    g_lpGameState->m_nMissionResult = 1;
    g_lpGameState->m_Kits[6].m_nStatus = STATUS_DEAD;
    // Changes the expected squad, not the game: with a result and a dead member the others are
    // still proposed, but his place is left empty.
    squad.Assign(6, 0, false);
    entry = EnterHeadquarters(kept);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->squad.m_State, squad.m_State) << "whoever has that place next is somebody else";
}

TEST_F(HqJourney, TheNewsOfAnAttackLeadToIt)
{
    Strike(SCAN_RETURN);
    WaitForJob();
    // Another job has already begun, so ending up at the lab shows that the news led there and not
    // merely the first job in the list.
    const CitySite& lab = *std::ranges::find(g_lpCampaign->m_Sites, SITE_LAB, &CitySite::m_nKind);
    ASSERT_TRUE(CreateCityMission(JOB_LAB_ATTACKED, 0, lab.Cell()));
    QueueNewsEvent(NEWS_LAB_ATTACKED, lab.Cell());
    Pass(2);
    Keep("hq-attack");
    ClickAt(400, 300);
    EXPECT_FALSE(g_lpCampaign->m_News.empty()) << "that was meant for the map";
    Strike(SCAN_RETURN);
    EXPECT_TRUE(g_lpCampaign->m_News.empty());
    // The news is closed by now, so this Return opens the job and the next one sends the squad.
    Strike(SCAN_RETURN);
    Strike(SCAN_RETURN);
    EXPECT_EQ(g_lpCampaign->m_nMissionSlot, g_lpCampaign->FindMissionAt(lab.Cell()));
}

TEST_F(HqJourney, ALostCampaignEndsWithItsFilmAndTheTitle)
{
    constexpr uint32_t SECOND = 1000;
    // Forty frames at 10 a second last four seconds, as does the sound. The last click at 3.5
    // seconds thus falls into the film, and an end near that time cannot be the film running out.
    AviFilm film(64, 48, 10, {});
    for (int frame = 0; frame < 40; frame++)
        film.AddFrame(std::vector<uint8_t>(size_t{64} * 48));
    const std::vector<uint8_t> bytes = film.Finish({std::vector<int16_t>(4 * 22050)});
    // Takes the place of the dummy file that the fixture puts there to keep films from playing.
    PutFile("player/data/FMV/mix_losegame.smk", {bytes.begin(), bytes.end()});

    Strike(SCAN_RETURN);
    QueueNewsEvent(NEWS_CAMPAIGN_LOST);
    Pass(2);
    Keep("hq-lost");
    EXPECT_EQ(g_lpStrategicScreen->ClockStepsThisPass(), 0);
    const uint32_t start = Platform::Milliseconds();
    for (const uint32_t click : {SECOND, 2 * SECOND, 7 * SECOND / 2})
        PostClick(400, 300, click);
    // The film plays within this key stroke, so the clicks must be posted with their times
    // beforehand.
    Strike(SCAN_RETURN);
    EXPECT_NEAR(Platform::Milliseconds() - start, 7 * SECOND / 2, 100) << "not by the first clicks";
    EXPECT_EQ(g_lpStrategicScreen, nullptr);
    EXPECT_NE(g_lpFrontEnd, nullptr);
}

// Nobody's look may change the war.
TEST_F(HqJourney, AWeekIsTheSamePaintedUnseenAndWithoutHeadquarters)
{
    constexpr int STEPS = 256;
    enum Way
    {
        PAINTED,
        UNSEEN,
        WITHOUT,
    };
    CampaignCheckpoint start;
    start.Take();
    // Worked out once, before the first run; each run puts the clock back to the start and so has
    // the same way to go.
    const int32_t end = g_lpGameState->m_nStrategicClock + 7 * DAY;
    const auto live = [&](Way way)
    {
        start.PutBack();
        CCampaign& campaign = *g_lpCampaign;
        while (g_lpGameState->m_nStrategicClock < end && !IsCampaignOver())
        {
            if (way == WITHOUT)
            {
                campaign.m_News.clear();
                UpdateClock(STEPS);
                continue;
            }
            // A key stroke takes two passes. With the clock stopped they cost no time, and the
            // single pass below then makes the same 256 steps as the way without headquarters.
            campaign.m_nClockSpeed = 0;
            if (!campaign.m_News.empty())
                Strike(SCAN_RETURN);
            campaign.m_nClockSpeed = STEPS;
            g_bSuppressDrawing = way == UNSEEN;
            Pass();
        }
        CCampaign result = campaign;
        // News, known sites, speed and scroll position depend on whether somebody looks and may
        // differ. Whatever else the comparison covers has to be equal.
        result.m_News.clear();
        result.m_nKnownSites = 0;
        result.m_nClockSpeed = result.m_nScrollX = result.m_nScrollY = 0;
        return result;
    };
    const CCampaign painted = live(PAINTED);
    EXPECT_TRUE(painted == live(UNSEEN));
    EXPECT_TRUE(painted == live(WITHOUT));
}

// Wounded, out of ammunition and with news to read: at most five clicks lead to the next briefing.
TEST_F(HqJourney, TheWoundedAreOnlySentWhereNobodyElseIsLeft)
{
    RosterAssignment last;
    for (int member = 0; member < 4; member++)
        last.Assign(member, 0, true);
    // Chooses anew from the same last squad at each call, so a change to health or kits shows at
    // once.
    const auto isSent = [&last](int member)
    { return ChooseSquad(last).m_State[member] == RosterAssignment::TAKEN; };
    MemberRecord& wounded = *g_lpCharacterDatabase->GetMemberById(3);
    EXPECT_TRUE(isSent(2));
    // At 80 percent he gives way as long as somebody healthy and armed is left. Member 2 is the
    // one with id 3.
    wounded.m_nHealth = wounded.m_nMaxHealth * 8 / 10;
    EXPECT_FALSE(isSent(2));
    EXPECT_TRUE(isSent(1));
    for (int member = 4; member < CCharacterDatabase::FILE_CHARACTERS; member++)
        StripKit(member);
    EXPECT_TRUE(isSent(2)) << "the others have only their pistol";
    ASSERT_TRUE(AddKitItem(4, GUN_HALO, ITEM_DEVICE));
    EXPECT_FALSE(isSent(2)) << "guns that are grown count, too";
    StripKit(4);
    wounded.m_nHealth = wounded.m_nMaxHealth * 4 / 10;
    EXPECT_FALSE(isSent(2)) << "badly hurt";
    wounded.m_nHealth = wounded.m_nMaxHealth * 8 / 10;
    ApplyRememberedKits(0, true);
    // The others have guns again but only half their health, so at 80 percent he is the better
    // choice. An id may have no member, hence the check.
    for (int id = 5; id <= CGameState::MEMBERS; id++)
        if (MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(id))
            member->m_nHealth = member->m_nMaxHealth / 2;
    EXPECT_TRUE(isSent(2));
    for (int id = 1; id <= CGameState::MEMBERS; id++)
        if (MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(id))
            member->m_nHealth = member->m_nMaxHealth / 5;
    EXPECT_FALSE(isSent(2)) << "unfit";
}

TEST_F(HqJourney, AWornSquadIsReadyForItsNextJobAfterFourClicks)
{
    Strike(SCAN_RETURN);
    WaitForJob();
    constexpr int WOUNDED = 1;
    RosterAssignment last;
    for (int member = 0; member < 4; member++)
    {
        last.Assign(member, 0, true);
        g_lpGameState->m_Kits[member].m_bOnMission = 1;
    }
    for (int member = 0; member < CCharacterDatabase::FILE_CHARACTERS; member++)
        StripKit(member);
    // Id 2 is member 1, whom the news below reports as injured. With one point of health he must
    // be replaced, and the squad must still have four.
    g_lpCharacterDatabase->GetMemberById(WOUNDED + 1)->m_nHealth = 1;
    QueueNewsEvent(NEWS_FIRST_INJURED + WOUNDED);
    g_lpCampaign->m_nClockSpeed = 32;
    g_lpStrategicScreen->Finish(HQ_REBUILD);
    Pass(3);
    EXPECT_EQ(g_lpCampaign->m_nClockSpeed, 1) << "who comes home has time to look around";
    Keep("hq-worn1");

    ClickAt(394, 300); // the news
    ClickAt(60, 185);  // the first card
    Keep("hq-worn2");
    const MissionPanel& panel = static_cast<MapPage&>(g_lpStrategicScreen->Page()).m_Panel;
    ASSERT_TRUE(panel.IsOpen());
    ClickOn(panel.ButtonPlace(MissionPanel::REFILL));
    Keep("hq-worn3");
    ClickOn(panel.ButtonPlace(MissionPanel::GO));
    EXPECT_EQ(g_lpStrategicScreen, nullptr);
    int gone = 0;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (const KitRecord& kit = g_lpGameState->m_Kits[member]; kit.m_bOnMission)
        {
            gone++;
            EXPECT_NE(member, WOUNDED);
            EXPECT_GT(ListKitGroups(kit).size(), 2u) << member;
        }
    EXPECT_EQ(gone, 4);
}

// Nobody sits in front of this screen but chance. It answers boxes, too: while one waits, the events are
// pumped and no pass ends.
struct RestlessPlayer
{
    // The step is tied to the life of this object, so it also goes when a failed assertion leaves
    // the test early. A copy would take the step away a second time.
    RestlessPlayer() { AddPumpStep(AnswerBox); }
    ~RestlessPlayer() { RemovePumpStep(AnswerBox); }
    RestlessPlayer(const RestlessPlayer&) = delete;
    RestlessPlayer& operator=(const RestlessPlayer&) = delete;

    static void AnswerBox()
    {
        constexpr int LONGEST_PASS = 40;
        // The test sets the count to 0 before each of its passes, so 40 pumps mean that a pass is
        // stuck in a box. From then on there is a click at every fourth pump: 40, 44, 48 and so
        // on.
        if (++pumps < LONGEST_PASS || pumps % 4 != 0)
            return;
        g_bSuppressDrawing = false; // nobody could click
        const uint32_t now = Platform::Milliseconds();
        // On a screen 800 wide, 380 to 419 takes in the columns of both tick and cross, at 380 and
        // 404. The height varies because it depends on the text of the box.
        const int x = 380 + static_cast<int>(chance() % 40);
        const int y = 300 + static_cast<int>(chance() % 100);
        for (const auto kind : {Platform::EventKind::MouseMoved, Platform::EventKind::ButtonDown})
            Platform::PostEvent({.kind = kind, .time = now, .x = x, .y = y});
        Platform::PostEvent({.kind = Platform::EventKind::ButtonUp, .time = now + 20, .x = x, .y = y});
    }

    static inline int pumps = 0;
    // A fixed seed, shared by the boxes and the test's own loop, so that the run number in a
    // failure message can be found again.
    static inline std::mt19937 chance{7};
};

// Gives 0, 0 when another page shows or the text has no links; the caller takes an x above 0 as a
// link. The offset of 2 pixels leads from the corner into the link.
HqPoint FirstLink()
{
    if (g_lpStrategicScreen->Shown() != FILES_SCREEN)
        return {};
    const auto& links = static_cast<FilesPage&>(g_lpStrategicScreen->Page()).Text().m_Links;
    return links.empty() ? HqPoint() : HqPoint{414 + links.front().left + 2, 140 + links.front().top + 2};
}

// Whatever is clicked and typed, the campaign stays sound, and nothing is made or lost.
TEST_F(HqJourney, NothingComesOfClickingAtRandom)
{
    constexpr int KEYS[] = {SCAN_RETURN, SCAN_TAB, SCAN_HOME, SCAN_F1, SCAN_F2, SCAN_F3, SCAN_F4, SCAN_EQUALS,
        SCAN_SPACE, SCAN_E, SCAN_1, SCAN_UP, SCAN_DOWN, SCAN_RIGHT, SCAN_PAGE_DOWN, SCAN_A, SCAN_X, SCAN_R,
        SCAN_O, SCAN_S, SCAN_C, SCAN_LEFT_SHIFT};
    // What is in stock counts together with what has been handed out, so moving a thing between
    // depot and kit leaves the sum as it was. Negative stock counts as none.
    const auto countAll = []
    {
        CCampaign::ItemTable all = CountAllItems();
        for (size_t kind = 0; kind < all.size(); kind++)
            all[kind] += std::max(g_lpCampaign->m_ItemAvailability[kind], 0);
        return all;
    };
    RestlessPlayer player;
    std::mt19937& chance = player.chance;
    CampaignCheckpoint start;
    start.Take();
    const auto roomLeft = []
    {
        int32_t room = EquipmentBudget();
        for (const OrderedKind& order : ListOrders())
            room -= order.count * g_lpCharacterDatabase->GetItemWeight(order.item.m_nId, order.item.m_nClass);
        return room;
    };
    // One thing more than there is room for may bring what nobody has fetched.
    const auto leastRoom = [&]
    { return WaitsForOrder() ? std::numeric_limits<int32_t>::min() : std::min(roomLeft(), 0); };
    // The depot fills up and supplies arrive as time passes; recruits bring what they have.
    const auto moment = [] { return std::pair(g_lpGameState->m_nStrategicClock, CountRosterMembers()); };
    CCampaign::ItemTable before = countAll();
    int32_t least = leastRoom();
    auto last = moment();
    int mostMembers = 0;
    for (int i = 0; i < 20000; i++)
    {
        player.pumps = 0;
        // Not on the button that leaves, nor on the one that goes.
        int x = static_cast<int>(chance() % 800);
        // Left of 640 the lowest 160 lines are left out, and the upper right corner is moved down
        // by 100, which keeps clear of both buttons.
        int y = static_cast<int>(chance() % (x < 640 ? 440 : 600));
        if (x >= 716 && y <= 74)
            y += 100;
        // Links are small, but lead far.
        if (const HqPoint link = FirstLink(); link.x > 0 && chance() % 8 == 0)
        {
            x = link.x;
            y = link.y;
        }
        const auto key = static_cast<uint8_t>(KEYS[chance() % std::size(KEYS)]);
        // Return on a page that takes Escape could send the squad off and end the headquarters, so
        // the key is not pressed then. Its release is still posted.
        const bool sendsSquad = key == SCAN_RETURN && g_lpStrategicScreen->Page().TakesEscape();
        if (!sendsSquad)
            Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = key});
        if (chance() % 4 == 0)
            Platform::PostEvent({.kind = Platform::EventKind::Character,
                .character = static_cast<uint8_t>(chance() % 8 == 0 ? 13 : chance() % 256)});
        PassWithClick(x, y, i % 50 == 0);
        Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .scanCode = key});
        ASSERT_NE(g_lpStrategicScreen, nullptr) << i;
        ASSERT_EQ(CampaignPlayer::FindFault(), "") << i;
        // Compares the moment before the pass with the present one and keeps the present one for
        // the next round. The sums have to agree only if neither the clock nor the number of
        // members has changed.
        if (std::exchange(last, moment()) == moment())
        {
            ASSERT_TRUE(countAll() == before) << i;
            ASSERT_GE(roomLeft(), least) << i;
        }
        if (IsCampaignOver())
        {
            // Goes on with the campaign from the start. The moment is taken again because the
            // clock has jumped back, and the sums below are then counted from the restored state.
            start.PutBack();
            last = moment();
        }
        before = countAll();
        least = leastRoom();
        mostMembers = std::max(mostMembers, CountRosterMembers());
    }
    EXPECT_GT(mostMembers, 8) << "boxes were answered: somebody was taken in";
}

TEST_F(HqJourney, TheWindowCanBeClosedOnEveryPage)
{
    for (const int key : {SCAN_F1, SCAN_F2, SCAN_F3, SCAN_F4})
    {
        // The news has to be read first, since the page keys do nothing before.
        Strike(SCAN_RETURN);
        Strike(key);
        Platform::PostEvent({.kind = Platform::EventKind::CloseRequest});
        EXPECT_FALSE(Pass(5));
        End();
        Start();
        // The player's folder outlives the restart and still holds the older campaign, so the
        // question whether to replace it gets a yes.
        SetUpCampaign(true);
    }
}

} // namespace
