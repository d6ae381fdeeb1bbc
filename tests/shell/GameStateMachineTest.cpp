/*
 * Drives the game's state machine through whole campaigns with fake screens. A fake answers each
 * Run with the next number from g_Answers and keeps its name in g_Living while it exists, so a
 * test scripts a path as a list of answers and then compares g_nGameState and the screens that
 * live. MakeFakes supplies the factories and FakeSession stands in for the network. States that
 * only wait take no answer; to get through them, tests call GameStateTick themselves. The fixture
 * clears the shared globals before each test.
 */
#include "shell/GameStateMachine.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "devices/DirectInput.h"
#include "frontend/FrontEnd.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "platform/Window.h"
#include "services/GameFlags.h"
#include "shell/SessionLink.h"
#include "support/DisplayFixture.h"

#include <deque>
#include <set>

namespace
{

// What the screens answer, one number a pass, and which of them live.
std::deque<int32_t> g_Answers;
// Holds names more than once, so that a double entry shows up in a comparison instead of passing
// for one.
std::multiset<std::string> g_Living;
int g_nFinishedMissions = 0;
bool g_bReplayStands = false;
// Makes FakeLevel::Load fail.
bool g_bMapsMissing = false;

// Puts a scripted Run on top of a real screen's interface. Its name is registered from
// construction to destruction, and two of one name may not overlap: a screen that is rebuilt has
// to be gone before its successor is made.
template <class Base> class Fake : public Base
{
public:
    explicit Fake(std::string name) : m_szName(std::move(name))
    {
        EXPECT_FALSE(g_Living.contains(m_szName)) << "the old one would take the new one's pointers along";
        g_Living.insert(m_szName);
    }
    // Erases by iterator, since erasing by name would take all equal entries along and hide a
    // second one.
    ~Fake() override { g_Living.erase(g_Living.find(m_szName)); }
    int32_t Run()
    {
        // Once the script is used up, further passes get 0, which leaves the title page, the menu
        // and the mission as they are.
        if (g_Answers.empty())
            return 0;
        const int32_t answer = g_Answers.front();
        g_Answers.pop_front();
        return answer;
    }

private:
    const std::string m_szName;
};
class FakeMission : public Fake<MissionScreen>
{
public:
    FakeMission() : Fake("mission") {}
    // Leaves a mark such as "end 1" among the living, so that a case can tell which ending the
    // menu's answer was turned into.
    void PostEnd(int32_t choice) override { g_Living.insert("end " + std::to_string(choice)); }
    void FinishMission() override { g_nFinishedMissions++; }
    bool IsReplayPaused() const override { return g_bReplayStands; }
};
class FakeLevel : public Fake<MissionLevel>
{
public:
    FakeLevel() : Fake("level") {}
    bool Load(int32_t /*locationKind*/, bool /*briefing*/) override { return !g_bMapsMissing; }
};

class FakeSession : public SessionLink
{
public:
    bool IsOpen() const override { return m_bOpen; }
    int32_t GetGameType() const override { return m_nGameType; }
    // Reading the request clears it, so one lost session sends the machine back only once.
    bool TakeReturnToFrontEnd() override { return std::exchange(m_bReturn, false); }
    void ReceiveMessages() override {}
    // The host is ready at once, so the launch wait needs no more than a pass.
    bool HasLaunched() override { return true; }
    void CloseMenus() override {}
    bool HaveMenusClosed() const override { return false; }
    void SendSquadRecords() override {}
    std::vector<SessionPlayer> GetPlayers() const override { return m_Players; }
    // Acts as if everybody had agreed at once: the awaited players are dropped from the list by
    // their id, and their number is kept for the test.
    void AskToGoOnWithout(const std::vector<SessionPlayer>& awaited) override
    {
        m_nAsked = awaited.size();
        std::erase_if(m_Players, [&awaited](const SessionPlayer& player)
            { return std::ranges::count(awaited, player.id, &SessionPlayer::id) != 0; });
    }
    // Raises the same flag as a lost session, so the machine learns of both through
    // TakeReturnToFrontEnd.
    void Leave() override { m_bReturn = true; }
    void BringSquadsHome() override {}
    void RequestGameState() override {}
    // The host's state never arrives, so the wait after a mission can end only by its time limit
    // or by the loss of the session.
    bool HasGameState() const override { return false; }

    bool m_bOpen = false;
    int32_t m_nGameType = GAME_SINGLE;
    bool m_bReturn = false;
    std::vector<SessionPlayer> m_Players;
    size_t m_nAsked = 0;
};

ScreenFactories MakeFakes()
{
    const auto fake = [](const char* name)
    {
        // Takes whatever arguments a factory is called with, so one lambda serves screens that are
        // built from different things. It keeps a pointer to a literal, which stays valid for as
        // long as the factory is stored.
        return [name](auto...) -> ArenaPtr<Screen> { return MakeArena<Fake<Screen>>(name); };
    };
    ScreenFactories make;
    make.frontEnd = fake("title");
    make.hq = fake("hq");
    make.briefing = fake("briefing");
    make.debriefing = fake("debriefing");
    make.experience = fake("experience");
    make.inGameMenu = fake("menu");
    make.level = [] { return MakeArena<FakeLevel>(); };
    make.mission = [] { return MakeArena<FakeMission>(); };
    return make;
}

class GameStateMachineTest : public DisplayFixture
{
protected:
    GameStateMachineTest()
    {
        // The members are built before this body runs, the machine among them. Clearing g_Living
        // here is right only as long as the machine's constructor makes no screen.
        g_Answers.clear();
        g_Living.clear();
        g_nFinishedMissions = 0;
        g_bReplayStands = g_bMapsMissing = false;
        g_nReplayMode = 0;
        g_bAbortToHQ = false;
    }

    // Runs passes until the last answer was given.
    void Play(std::initializer_list<int32_t> answers)
    {
        g_Answers = answers;
        // The limit of 50 passes keeps a state that takes no answers from hanging the test. The
        // pass that takes the last answer is also the last one, so a test sees the state to which
        // that answer has led.
        for (int pass = 0; pass < 50 && !g_Answers.empty(); pass++)
            m_Machine.GameStateTick();
    }

    CDirectInput m_Input;
    CNetwork m_Network;
    CGameState m_Game;
    FakeSession m_Session;
    // Declared behind the session it refers to, so that it is destroyed first.
    CGameStateMachine m_Machine{MakeFakes(), m_Session};
};

TEST_F(GameStateMachineTest, ResultsLeadToTheNextScreen)
{
    constexpr int32_t START = FRONT_END_CAMPAIGN; // the front end's answer that opens the HQ
    using Living = std::multiset<std::string>;
    const Living TITLE = {"title"}, HQ = {"hq"}, NONE;
    struct Case
    {
        const char* name;
        std::initializer_list<int32_t> answers;
        int32_t state;
        Living living;
        // A row may leave these out and gets mission 1 of a single game, without a replay. They
        // are filled in order: the ending 1, GAME_SINGLE, 0, 2 changes only the replay mode, but
        // has to repeat the three before it.
        int32_t mission = 1;
        int32_t gameType = GAME_SINGLE;
        int32_t locationKind = 0;
        int32_t replayMode = 0;
    };
    // Take "back from the HQ": START closes the title page and leads to STATE_BUILD_HQ, the HQ is
    // built and takes HQ_TO_FRONT_END, and a new title page is all that lives. A replay skips the
    // briefing, so in rows with mode 1 or 2 the answer behind HQ_LAUNCH already goes to the
    // mission. When it is over, mode 1 leads to the debriefing and mode 2 to the HQ.
    const Case CASES[] = {
        {"the title page stays", {0}, STATE_FRONT_END, TITLE},
        {"the title page is rebuilt", {FRONT_END_REBUILD}, STATE_FRONT_END, TITLE},
        {"quit from the title page", {FRONT_END_QUIT}, STATE_QUIT, NONE},
        {"a campaign starts", {START}, STATE_BUILD_HQ, NONE},
        {"back from the HQ", {START, HQ_TO_FRONT_END}, STATE_FRONT_END, TITLE},
        {"the HQ is rebuilt", {START, HQ_REBUILD}, STATE_HQ, HQ},
        {"quit from the HQ", {START, HQ_QUIT}, STATE_QUIT, NONE},
        {"no mission chosen", {START, HQ_LAUNCH}, STATE_HQ, HQ, 1, GAME_SINGLE, -1},
        {"no training chosen", {START, HQ_LAUNCH}, STATE_HQ, HQ, 1, GAME_TRAINING, -1},
        {"a briefing", {START, HQ_LAUNCH}, STATE_VIEW_BRIEFING_TEXT, {"briefing", "level"}},
        {"mission 65 needs none", {START, HQ_LAUNCH}, STATE_START_MISSION, {"level"}, 65},
        {"nor does a replay", {START, HQ_LAUNCH}, STATE_START_MISSION, {"level"}, 1, GAME_SINGLE, 0, 2},
        {"a team game waits for its host", {START, HQ_LAUNCH}, STATE_MP_LAUNCH_WAIT, NONE, 1, 3},
        {"the briefing is declined", {START, HQ_LAUNCH, BRIEFING_TO_HQ}, STATE_HQ, HQ},
        {"another level", {START, HQ_LAUNCH, BRIEFING_NEW_LEVEL}, STATE_VIEW_BRIEFING_TEXT,
            {"briefing", "level"}},
        {"the briefing is accepted", {START, HQ_LAUNCH, BRIEFING_ACCEPTED}, STATE_START_MISSION, {"level"}},
        {"the mission goes on", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, 0}, STATE_MISSION,
            {"level", "mission"}},
        {"the next location", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_NEXT_LOCATION},
            STATE_VIEW_BRIEFING_TEXT, {"briefing", "level"}},
        {"the mission is abandoned", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_ABANDONED}, STATE_FRONT_END,
            TITLE},
        {"no room for the next zone", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_STUCK}, STATE_FRONT_END,
            TITLE},
        {"nor in a replay", {START, HQ_LAUNCH, PLAY_STUCK}, STATE_HQ, HQ, 1, GAME_SINGLE, 0, 2},
        {"the menu", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_TO_MENU}, STATE_INGAME_MENU,
            {"level", "menu", "mission"}},
        {"back from the menu", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_TO_MENU, MENU_ESCAPE},
            STATE_MISSION, {"level", "mission"}},
        {"ended from the menu",
            {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_TO_MENU, MENU_END_MISSION_OTHERWISE}, STATE_MISSION,
            {"end 1", "level", "mission"}},
        {"the debriefing", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER}, STATE_DEBRIEFING,
            {"debriefing", "experience"}},
        {"after the last mission", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER}, STATE_FRONT_END, TITLE,
            64},
        {"after training", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER}, STATE_FRONT_END, TITLE, 40,
            GAME_TRAINING},
        {"experience", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER, DEBRIEFING_TO_EXPERIENCE},
            STATE_EXPERIENCE, {"debriefing", "experience"}},
        {"back to the debriefing",
            {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER, DEBRIEFING_TO_EXPERIENCE, EXPERIENCE_BACK},
            STATE_DEBRIEFING, {"debriefing", "experience"}},
        {"home with experience",
            {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER, DEBRIEFING_TO_EXPERIENCE, EXPERIENCE_DONE},
            STATE_BUILD_HQ, NONE},
        {"home", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER, DEBRIEFING_DONE}, STATE_BUILD_HQ, NONE},
        {"a watched replay ends", {START, HQ_LAUNCH, PLAY_OVER}, STATE_DEBRIEFING,
            {"debriefing", "experience"}, 1, GAME_SINGLE, 0, 1},
        {"a replay from the HQ ends", {START, HQ_LAUNCH, PLAY_OVER}, STATE_HQ, HQ, 1, GAME_SINGLE, 0, 2},
        {"a damaged replay from the HQ", {START, HQ_TO_FRONT_END}, STATE_HQ, HQ, 1, GAME_SINGLE, 0, 2},
        {"a damaged replay from the debriefing", {START, HQ_TO_FRONT_END}, STATE_DEBRIEFING,
            {"debriefing", "experience"}, 1, GAME_SINGLE, 0, 1},
        {"a missing screen", {START, HQ_LAUNCH, BRIEFING_ACCEPTED, SCREEN_TO_TITLE}, STATE_FRONT_END, TITLE},
    };
    for (const Case& test : CASES)
    {
        SCOPED_TRACE(test.name);
        g_nReplayMode = test.replayMode;
        m_Game.m_nMission = test.mission;
        m_Game.m_nLocationKind = test.locationKind;
        m_Session.m_nGameType = test.gameType;
        {
            // Each row gets a machine of its own, which starts at the title page wherever the row
            // before has ended. The inner block destroys it before the living are counted again.
            CGameStateMachine machine(MakeFakes(), m_Session);
            g_Answers = test.answers;
            for (int pass = 0; pass < 50 && !g_Answers.empty(); pass++)
                machine.GameStateTick();
            EXPECT_EQ(g_nGameState, test.state);
            EXPECT_EQ(g_Living, test.living);
        }
        // No destructor takes away the marks of PostEnd, so they go here, before the check that
        // nothing is left and before the next row.
        std::erase_if(g_Living, [](const std::string& name) { return name.starts_with("end"); });
        EXPECT_EQ(g_Living, NONE) << "and nothing outlives the program";
    }
}

// Nobody is briefed for the place behind: its report tells what the squad had set out for.
TEST_F(GameStateMachineTest, TheReportKeepsTheTextsOfTheMissionBefore)
{
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, 0});
    m_Game.m_szTextA = "Find the temple";
    // Mission 65 needs no briefing, as the table shows, so the next location leads straight to
    // STATE_START_MISSION and the text has to come through untouched.
    m_Game.m_nMission = 65;
    Play({PLAY_NEXT_LOCATION});
    EXPECT_EQ(g_nGameState, STATE_START_MISSION);
    EXPECT_EQ(m_Game.m_szTextA, "Find the temple");
}

TEST_F(GameStateMachineTest, AQuitRequestEndsEveryStateAtTheBorderOfAPass)
{
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_TO_MENU, 0});
    ASSERT_EQ(g_nGameState, STATE_INGAME_MENU);
    // A button that is held would keep the menu's last wait alive.
    Platform::PostEvent({.kind = Platform::EventKind::ButtonDown});
    Platform::PostEvent({.kind = Platform::EventKind::CloseRequest});
    Play({MENU_RESUME});
    // The pass that took MENU_RESUME is finished in spite of the request. Only the next one ends
    // the machine and takes all screens down.
    EXPECT_FALSE(m_Machine.HasEnded());
    m_Machine.GameStateTick();
    EXPECT_TRUE(m_Machine.HasEnded());
    EXPECT_TRUE(g_Living.empty());
}

TEST_F(GameStateMachineTest, TheMenuKeepsThePointerOnlyWhileItIsOpen)
{
    const auto moveToCorner = [this]
    {
        Platform::PostEvent({.kind = Platform::EventKind::MouseMoved, .x = 790, .y = 590});
        m_Input.ProcessMouseEvents();
        return m_Input.GetMouseX();
    };
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_TO_MENU});
    // While the menu is open the pointer is held in a smaller area and stops short of 790. After
    // MENU_RESUME the same event reaches the corner.
    EXPECT_LT(moveToCorner(), 790);
    Play({MENU_RESUME});
    EXPECT_EQ(moveToCorner(), 790);
}

TEST_F(GameStateMachineTest, WhatIsSaidDuringTheMenuCanBeReadAfterIt)
{
    m_Session.m_bOpen = true;
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_TO_MENU});
    m_Network.SendChatText(CHAT_ALL, "Ready?");
    Play({MENU_RESUME});
    // The line was sent while the menu was open. It must still be the first in the list, with the
    // sender's name before it.
    EXPECT_EQ(m_Network.m_ChatLines.front().text, "Player: Ready?");
    EXPECT_TRUE(m_Input.m_bChatAllowed && m_Input.m_bInSession);
}

TEST_F(GameStateMachineTest, APlayerWithoutANumberCanBeLeftBehind)
{
    m_Session.m_bOpen = true;
    m_Session.m_nGameType = 3;
    m_Session.m_Players = {{1, "Ann", true, true}, {2, "Ben", false, true}, {3, "Cy"}, {4, "Di"}};
    // Game type 3 holds the machine in STATE_MP_LAUNCH_WAIT after HQ_LAUNCH, so a pass without an
    // answer has to follow before the briefing can take one.
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH});
    m_Machine.GameStateTick(); // launched
    Play({BRIEFING_ACCEPTED});
    ASSERT_EQ(g_nGameState, STATE_MP_READY_WAIT);
    m_Machine.GameStateTick();
    // Two of the four are still awaited. The fake session drops them at once, so 4 - 2 = 2 remain
    // and the next pass has nobody left to wait for.
    EXPECT_EQ(m_Session.m_nAsked, 2u);
    EXPECT_EQ(m_Session.m_Players.size(), 2u);
    m_Machine.GameStateTick();
    EXPECT_EQ(g_nGameState, STATE_START_MISSION);
}

TEST_F(GameStateMachineTest, ALostSessionLeadsToTheTitlePage)
{
    m_Session.m_bOpen = true;
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER});
    // With an open session PLAY_OVER leads to a wait and not straight to the debriefing.
    ASSERT_EQ(g_nGameState, STATE_MP_END_WAIT);
    m_Session.m_bReturn = true;
    m_Machine.GameStateTick();
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);

    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, 0});
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    m_Session.m_bReturn = true;
    // Set by hand, because Play would go on until both were used up. Here they are a probe: a
    // mission that ran once more would have taken one.
    g_Answers = {0, 0};
    m_Machine.GameStateTick();
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    EXPECT_EQ(g_Answers.size(), 2u) << "the mission took a turn without its session";
    EXPECT_EQ(g_nFinishedMissions, 1) << "the others fight on: nothing has failed";
}

// Else it would count and pay once more.
TEST_F(GameStateMachineTest, TheDebriefingKnowsThatAMissionWasOnlyWatched)
{
    int32_t modeSeen = 0;
    ScreenFactories make = MakeFakes();
    // Looks at the mode while the debriefing is being built. Afterwards it is 0 again, so a look
    // behind the loop would come too late.
    make.debriefing = [&modeSeen](auto...)
    {
        modeSeen = g_nReplayMode;
        return MakeArena<Fake<Screen>>("debriefing");
    };
    CGameStateMachine machine(make, m_Session);
    g_nReplayMode = 1;
    // No BRIEFING_ACCEPTED here: a replay goes from the HQ straight into the mission.
    g_Answers = {FRONT_END_CAMPAIGN, HQ_LAUNCH, PLAY_OVER};
    for (int pass = 0; pass < 50 && !g_Answers.empty(); pass++)
        machine.GameStateTick();
    EXPECT_EQ(modeSeen, 1);
    EXPECT_EQ(g_nReplayMode, 0);
}

// Or its battle would not be the one that was played.
TEST_F(GameStateMachineTest, AReplayForgetsOnlyWhatABriefingDoes)
{
    g_nReplayMode = REPLAY_TO_HQ;
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, 0});
    for (const int32_t place : {MISSION_MAYA, MISSION_SHIP})
    {
        m_Game.m_nMission = place;
        m_Game.m_PeopleSaved = {3, 3};
        // The 0 is taken by the mission at the new place, so the change of location is complete
        // before the check, and a running mission is there for the next round.
        Play({PLAY_NEXT_LOCATION, 0});
        // A replay shows no briefing, yet at MISSION_MAYA the 3 has to become 0 as it would with
        // one, while at MISSION_SHIP it stays 3.
        EXPECT_EQ(m_Game.m_PeopleSaved[0], place == MISSION_SHIP ? 3 : 0);
    }
}

TEST_F(GameStateMachineTest, APausedReplayCountsNoTurns)
{
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, 0});
    const uint32_t turn = g_nTickCounter;
    g_bReplayStands = true;
    m_Machine.GameStateTick();
    EXPECT_EQ(g_nTickCounter, turn);
    g_bReplayStands = false;
    m_Machine.GameStateTick();
    // The counter goes up by exactly one: the paused pass is not made up for.
    EXPECT_EQ(g_nTickCounter, turn + 1);
}

TEST_F(GameStateMachineTest, TheHostsStateIsAwaitedForAMinute)
{
    m_Session.m_bOpen = true;
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, PLAY_OVER});
    const uint32_t start = Platform::Milliseconds();
    // The second condition ends the loop after 100 seconds, so a wait without a limit fails the
    // test instead of hanging it.
    while (g_nGameState == STATE_MP_END_WAIT && Platform::Milliseconds() - start < 100000)
        m_Machine.GameStateTick();
    EXPECT_EQ(g_nGameState, STATE_DEBRIEFING);
    EXPECT_GE(Platform::Milliseconds() - start, 60000u);
}

TEST_F(GameStateMachineTest, AMissionWithoutMapsLeadsToTheTitlePage)
{
    g_bMapsMissing = true;
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH});
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    // The level that could not be loaded is gone as well, and no briefing was opened for it.
    EXPECT_EQ(g_Living, std::multiset<std::string>{"title"});
}

TEST_F(GameStateMachineTest, AnAbandonedMissionLeadsToTheHeadquarters)
{
    Play({FRONT_END_CAMPAIGN, HQ_LAUNCH, BRIEFING_ACCEPTED, 0});
    // No answer is scripted: the flag alone leads out of the mission, and after two passes the HQ
    // stands.
    g_bAbortToHQ = true;
    m_Machine.GameStateTick();
    m_Machine.GameStateTick();
    EXPECT_EQ(g_nGameState, STATE_HQ);
    EXPECT_EQ(g_Living, std::multiset<std::string>{"hq"});
}

} // namespace
