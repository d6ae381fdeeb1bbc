/*
 * Plays missions and whole campaigns by reading texts, agreeing to boxes and running the
 * headquarters until a wanted game state comes. AgreeUntil drives this: each round calls
 * RunHeadquarters, ReadOn or PostAgreement, depending on the screen, and then runs a pass. A box
 * holds up its pass, so the clicks that answer it are posted ahead, and m_nAgreedUntil remembers
 * how far they reach. They must run out before a test does anything they could disturb. Single
 * missions are started from the testers' page instead.
 */
#include "journeys/Journey.h"

#include "campaign/Campaign.h"
#include "campaign/CampaignStart.h"
#include "campaign/CityMissions.h"
#include "campaign/LevelType.h"
#include "campaign/OwnMissions.h"
#include "devices/MixerVolumes.h"
#include "interface/InGameInterface.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "platform/Clock.h"
#include "platform/Keys.h"
#include "platform/Settings.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "strategic/CityView.h"
#include "strategic/MapPage.h"
#include "strategic/StrategicScreen.h"
#include "support/Loudness.h"

#include <algorithm>
#include <utility>

namespace
{

class MissionJourney : public Journey
{
protected:
    // Runs before SetUp. The choice is global, so what an earlier test left there has to be
    // cleared.
    MissionJourney() : Journey(Contents::SampleData)
    {
        RegWriteDword("DebugKeys", 1);
        g_DebugChoice = {};
    }

    // All keys go down in one pass and up in the next, so a combination such as Ctrl and V is held
    // together.
    void Press(std::initializer_list<uint8_t> scanCodes)
    {
        for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
        {
            for (const uint8_t scanCode : scanCodes)
                Platform::PostEvent({.kind = kind, .scanCode = scanCode});
            Pass();
        }
    }
    // What stands before and after a mission is read at a glance.
    bool ReadOn()
    {
        // After false no pass has run, so PassUntil runs one itself; after true two have gone by.
        if (g_nGameState != STATE_VIEW_BRIEFING_TEXT && g_nGameState != STATE_DEBRIEFING)
            return false;
        if (g_nGameState == STATE_DEBRIEFING)
            PostAgreement(); // to go home without spending anything
        Press({SCAN_RETURN});
        return true;
    }
    bool PassUntil(GameState state)
    {
        for (int pass = 0; pass < 100 && g_nGameState != state; pass++)
            if (!ReadOn())
                Pass();
        return g_nGameState == state;
    }
    // Each box needs a row of clicks that begins while it is up, and one pass may wait for one. Which size
    // the screen will have then is not known yet.
    void PostAgreement()
    {
        // A row is 15 clicks for each middle, 100 milliseconds apart and each 8 pixels lower, from
        // y to y + 112. Those for the larger screen come 50 milliseconds later, so the last is at
        // 1450 and the row fits into ROW.
        constexpr uint32_t ROW = 1600;
        constexpr std::pair<int, int> MIDDLES[] = {{320, 240}, {400, 300}};
        const uint32_t now = Platform::Milliseconds();
        // Tops up what is already posted. A first call at time 0 puts rows at 200, 1800 and 3400
        // and ends at 5000; another at once adds nothing, as 5000 is past 4800, and one at time
        // 1000 adds a single row. The maximum also keeps the unsigned delay below from wrapping
        // round.
        for (m_nAgreedUntil = std::max(m_nAgreedUntil, now + 200); m_nAgreedUntil < now + 3 * ROW;
             m_nAgreedUntil += ROW)
            for (int step = 0; step < 15; step++)
                for (const auto& [x, y] : MIDDLES)
                    PostClick(x + static_cast<int>(Answer::Tick), y + step * 8,
                        m_nAgreedUntil - now + step * 100 + (x == 400 ? 50 : 0));
    }
    // Says yes to whatever asks.
    bool AgreeUntil(GameState state, int passes = 1000)
    {
        for (int pass = 0; pass < passes && g_nGameState != state; pass++)
        {
            if (g_lpStrategicScreen)
                RunHeadquarters();
            else if (!ReadOn())
                PostAgreement();
            if (!Pass())
                return false;
        }
        return g_nGameState == state;
    }
    // Reads the news, opens the next job and sends whoever is chosen already. Time flies meanwhile.
    void RunHeadquarters()
    {
        CCampaign& campaign = *g_lpCampaign;
        // While posted clicks are still to come, the clock stands and nothing new is opened, or
        // they would land on it.
        const bool isClicking = Platform::Milliseconds() < m_nAgreedUntil;
        campaign.m_nClockSpeed = isClicking ? 0 : 256;
        if (isClicking)
            return;
        // Asked after the clock has been told to run. If there is no news and it still takes no
        // step, something open is holding it, which is treated as a job ready to be sent.
        const bool isSent = campaign.m_News.empty() && g_lpStrategicScreen->ClockStepsThisPass() == 0;
        const std::vector<CityCell> targets = ListOwnTargets();
        if (isSent)
            PostAgreement(); // for what follows, or to close the panel when too few can go
        if (isSent || !campaign.m_News.empty() || std::ranges::any_of(campaign.m_Missions, HasStarted))
            Press({SCAN_RETURN});
        else if (!targets.empty())
        {
            // The view moves first, because the point to click depends on it.
            CentreCity(targets.front());
            const HqPoint point = PointOf(targets.front());
            PostClick(point.x, point.y);
            Pass();
        }
    }
    void StartCampaign()
    {
        Click("new game");
        Click("new campaign");
        g_nCitySeed = 5; // not every war can be won by whoever takes the jobs as they come
        PostAgreement(); // an older campaign is replaced
        Click("start");
        ASSERT_TRUE(AgreeUntil(STATE_MISSION));
        Pass(150); // the rest of the clicks
    }
    void OpenPicker() { Press({SCAN_LEFT_CTRL, SCAN_V}); }
    // Rows are as high in all lists.
    void ClickRow(std::string_view list, int row)
    {
        const auto* widget = dynamic_cast<const TextList*>(g_lpFrontEnd->FindWidget(list));
        ASSERT_NE(widget, nullptr);
        // The row must exist, since these loops end only when it is in view. Scroll runs passes,
        // so the top row is fresh each time.
        while (row < widget->m_nTopRow)
            Scroll(*widget, widget->m_Hit.y1 + 5);
        while (row >= widget->m_nTopRow + widget->m_nShownRows)
            Scroll(*widget, widget->m_Hit.y2 - 5);
        // Rows are 15 pixels high and 7 leads to the middle of one: row 12 under a top row of 4 is
        // clicked at 7 + 8 * 15 = 127 pixels below the edge.
        PostClick(widget->m_Hit.x1 + 20, widget->m_Hit.y1 + 7 + (row - widget->m_nTopRow) * 15);
        Pass(2);
    }
    static constexpr int LOST_PLACE = LEVEL_SUBMARINE_BASE;
    void LoseMaps() { PutFile("player/data/levels/internal submarine base/entrance.map", "no map"); }
    // Hides the inherited Start without arguments. A row also serves as the level type or mission
    // number, which the test of the districts checks.
    void Start(int place, int mission)
    {
        OpenPicker();
        ClickRow("place", place);
        ClickRow("mission", mission);
        Click("start");
    }
    void ChooseInMenu(std::string_view line)
    {
        ASSERT_NE(g_lpInGameMenu, nullptr);
        const auto middle = g_lpInGameMenu->Find(line);
        ASSERT_TRUE(middle) << line;
        PostClick(middle->x, middle->y);
        Pass(2);
    }
    void GiveUpMission()
    {
        Press({SCAN_ESCAPE});
        ChooseInMenu("Give up the mission");
        ChooseInMenu("Yes, it is lost");
    }
    void StartInTheStreets()
    {
        Start(5, 0);
        ASSERT_TRUE(PassUntil(STATE_MISSION));
        Pass(5);
    }

private:
    // Platform time until which clicks from PostAgreement may still arrive; 0 before the first
    // call.
    uint32_t m_nAgreedUntil = 0;

    void Scroll(const TextList& list, int y)
    {
        PostClick(list.m_Hit.x2 - 10, y);
        Pass(2);
    }
};

TEST_F(MissionJourney, OneMissionAfterTheOther)
{
    StartCampaign();
    ASSERT_GE(g_lpLocation->m_nLeadUnit, 0) << "nobody came along";
    const uint32_t turn = g_nTickCounter;
    Pass(30);
    EXPECT_EQ(g_nTickCounter, turn + 30);

    // Time stands still in the menu.
    Press({SCAN_ESCAPE});
    const uint32_t turnOfMenu = g_nTickCounter;
    Pass(5);
    EXPECT_EQ(g_nTickCounter, turnOfMenu);
    ChooseInMenu("Go on");
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    const uint32_t turnAfter = g_nTickCounter;
    Pass(5);
    EXPECT_EQ(g_nTickCounter, turnAfter + 5);

    const int32_t clock = g_lpGameState->m_nStrategicClock;
    GiveUpMission();
    // The first wait ends when the debriefing is left, the second when the next job has begun.
    ASSERT_TRUE(AgreeUntil(STATE_HQ));
    ASSERT_TRUE(AgreeUntil(STATE_MISSION));
    Pass(30);
    EXPECT_EQ(g_nGameState, STATE_MISSION) << "the last mission's end must not end this one";
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 1);
    EXPECT_GE(g_lpGameState->m_nStrategicClock, clock + 4 * HOUR);
}

TEST_F(MissionJourney, TheSquadRunsWhereThePlayerClicks)
{
    StartInTheStreets();
    const CPlayerCharacter& squad = *g_lpPlayerCharacter;
    // The larger of the two differences, so a diagonal step counts as one; the level is ignored.
    const auto distance = [&](int soldier, const CellPoint& cell)
    { return std::max(std::abs(squad.Cell(soldier).x - cell.x), std::abs(squad.Cell(soldier).y - cell.y)); };

    // Some floor in sight, a few steps away, with nothing beside it that the click could mean.
    const CellPoint car = g_lpSprite->GetCell(g_lpLocation->m_Progress.squadVehicle);
    const auto isFree = [&](const CellPoint& cell)
    {
        constexpr int LENGTH_OF_CAR = 6;
        if (std::max(std::abs(car.x - cell.x), std::abs(car.y - cell.y)) <= LENGTH_OF_CAR)
            return false;
        for (int i = 0; i < 9; i++)
        {
            // Goes over the cell and its eight neighbours: i = 0 gives (-1, -1), 4 the cell itself
            // and 8 gives (1, 1).
            const CellPoint floor{cell.x + i % 3 - 1, cell.y + i / 3 - 1, cell.z};
            if (!g_lpZoneMap->grid.IsCellFlagged(floor.x, floor.y, floor.z) ||
                g_lpWorldItems->FindWorldWeaponAt(floor) != -1)
                return false;
        }
        return true;
    };
    const ScreenPoint view = g_lpInGameInterface->m_Camera.Corner();
    std::optional<CellPoint> floor;
    int x = 20, y = 100; // the panels stand above and below
    // Also leaves the cell in floor, which the arrival check needs later, so the search must stop
    // at the first good point.
    const auto isGood = [&]
    {
        floor = g_lpPlayfield->PickPlayfieldPixel(view.x + x, view.y + y);
        return floor && isFree(*floor);
    };
    while (y < 360 && !isGood())
    {
        // Each row has 60 points, from 20 to 610, and the next lies 20 pixels lower. The 13 rows
        // from 100 to 340 make 780 points; y reaches 360 only when none was good.
        x = x < 610 ? x + 10 : 20;
        y += x == 20 ? 20 : 0;
    }
    ASSERT_LT(y, 360);
    PostClick(x, y);
    Pass(3);
    EXPECT_NE(squad.Soldiers()[0].CurrentAction, ACTION_IDLE);
    // Four soldiers spread out around the goal, so two cells away is enough, but one who is still
    // moving has not arrived.
    const auto hasArrived = [&](int soldier)
    { return squad.Soldiers()[soldier].CurrentAction == ACTION_IDLE && distance(soldier, *floor) <= 2; };
    for (int pass = 0; pass < 400 && !(hasArrived(0) && hasArrived(1) && hasArrived(2) && hasArrived(3));
         pass++)
        Pass();
    for (int soldier = 0; soldier < 4; soldier++)
        EXPECT_TRUE(hasArrived(soldier)) << soldier;
}

TEST_F(MissionJourney, AQuickClickAfterTheMenuIsWhereThePointerIs)
{
    StartInTheStreets();
    const ScreenPoint map = g_lpInGameInterface->Find("overview").value();
    Press({SCAN_ESCAPE});
    ASSERT_EQ(g_nGameState, STATE_INGAME_MENU);
    // Posted first but due 20 milliseconds later, so that Escape comes before it. The click
    // belongs to the overview; taken for a spot on the floor it would make soldiers move, which
    // the last check would notice.
    PostClick(map.x, map.y, 20);
    Press({SCAN_ESCAPE});
    Pass(5);
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    for (const SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
        EXPECT_NE(soldier.CurrentAction, ACTION_MOVE) << soldier.ShortName;
}

// Testers click through whole campaigns without playing. With Shift held they lose every mission.
TEST_F(MissionJourney, TheHeadquartersLeadThroughAWholeCampaign)
{
    // The lost campaign comes second, because its Shift key is pressed and never released.
    for (const bool isLost : {false, true})
    {
        StartCampaign();
        // Set only now, since StartCampaign waits until a mission is really entered. It is cleared
        // after each round for the same reason.
        g_DebugChoice.skipMissions = true;
        GiveUpMission();
        if (isLost)
            Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = SCAN_LEFT_SHIFT});
        EXPECT_TRUE(AgreeUntil(STATE_FRONT_END, 100000));
        EXPECT_EQ(g_lpGameState->m_bObjectivesLost, isLost);
        EXPECT_EQ(g_lpGameState->m_nMission == 64, !isLost);
        EXPECT_GT(g_lpGameState->m_nMissionCount, 5);
        g_DebugChoice = {};
        Pass(150); // the rest of the clicks
    }
}

TEST_F(MissionJourney, TheCityIsHeardWithoutMusic)
{
    StartInTheStreets();
    SetCDMute(true);
    bool heard = false;
    for (int pass = 0; pass < 300 && !heard; pass++)
    {
        Pass();
        heard = RenderLevel(*g_pMixer, 100).left > 0;
    }
    EXPECT_TRUE(heard);
}

TEST_F(MissionJourney, TestersStartAnyMissionInEveryDistrict)
{
    for (const int place : {5, 7, 8})
    {
        SCOPED_TRACE(place);
        Start(place, 24);
        ASSERT_TRUE(PassUntil(STATE_MISSION));
        EXPECT_EQ(g_lpGameState->m_nMission, 24);
        EXPECT_EQ(g_lpLevel->m_nLevelType, place);
        GiveUpMission();
        ASSERT_TRUE(PassUntil(STATE_FRONT_END));
        Pass(150); // the rest of the clicks
    }
}

TEST_F(MissionJourney, APlaceWithoutMapsLeadsToTheTitlePage)
{
    LoseMaps();
    Start(LOST_PLACE, 38);
    // The box holds its pass until this answer comes, so 20 passes are enough although they would
    // otherwise last less than the two seconds.
    PostAnswer(Answer::Alone, 2000);
    Pass(20);
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    EXPECT_EQ(g_lpFrontEnd->m_nPage, PageId::Title);

    // A new campaign is not the tester's any more.
    StartCampaign();
    EXPECT_NE(g_lpLevel->m_nLevelType, LOST_PLACE);
}

TEST_F(MissionJourney, TheWindowCanBeClosedAnywhere)
{
    LoseMaps();
    CloseWindowAt({
        {"the testers' page", [this] { OpenPicker(); }},
        {"the message about missing maps", [this] { Start(LOST_PLACE, 38); }},
        {"a mission", [this] { StartCampaign(); }},
        {"the menu of a mission",
            [this]
            {
                StartCampaign();
                Press({SCAN_ESCAPE});
            }},
        {"the banner after it",
            [this]
            {
                StartCampaign();
                GiveUpMission();
            }},
    });
}

} // namespace
