/*
 * Plays a mission by script, hashes the state after each turn, and then demands the same hashes
 * from its recording, whether that is started from the debriefing, from the files of the
 * headquarters or from the command line. PassTurns collects the hashes while playing and while
 * watching, and ExpectSame compares them by turn number. Watching must leave the campaign as it
 * was, and a replay that departs from its recording must say so. The last fixture plays nothing
 * itself: it waits at the title page and lets recorded fights run.
 */
#include "journeys/HqJourney.h"

#include "campaign/Checkpoint.h"
#include "campaign/RecordedMission.h"
#include "frontend/BriefingScreen.h"
#include "interface/InGameInterface.h"
#include "interface/InGameMenu.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "services/CommandLineFile.h"
#include "strategic/FilesPage.h"

#include <map>

namespace
{

// Whoever watches a mission again sees the same one.
class ReplayJourney : public HqJourney
{
protected:
    using Hashes = std::map<uint32_t, TurnHashes>; // by turn

    // Of the turns that pass meanwhile.
    Hashes PassTurns(int count)
    {
        Hashes hashes;
        // The count is only a limit. The loop stops once the mission is over, so callers can ask
        // for 1000 turns of a much shorter one.
        for (int i = 0; i < count && g_nGameState == STATE_MISSION; i++)
        {
            Pass();
            // The pass itself may have ended the mission, and then there is no turn left to hash.
            if (g_nGameState == STATE_MISSION)
                hashes[g_nTickCounter] = HashTurn();
        }
        return hashes;
    }
    static void ExpectSame(const Hashes& played, const Hashes& watched)
    {
        // Goes by the watched turns, so one that was passed over while watching is no failure. A
        // watched turn that was never played makes at() throw.
        for (const auto& [turn, hash] : watched)
            for (size_t part = 0; part < TurnHashes::PARTS.size(); part++)
                ASSERT_EQ(hash.parts[part], played.at(turn).parts[part])
                    << TurnHashes::PARTS[part] << " in turn " << turn;
    }
    // A walk, a pause, shots into a wall, and the end.
    Hashes PlayMission()
    {
        OpenBriefing();
        Strike(SCAN_RETURN);
        EXPECT_TRUE(WaitFor(STATE_MISSION));
        Hashes played = PassTurns(20);
        const auto act = [&](int key, int x, int y)
        {
            Platform::PostEvent(
                {.kind = Platform::EventKind::KeyDown, .scanCode = static_cast<uint8_t>(key)});
            Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .scanCode = static_cast<uint8_t>(key)});
            played.merge(PassTurns(2));
            PostClick(x, y);
            played.merge(PassTurns(60));
        };
        act(SCAN_F1, 400, 200);
        act(SCAN_SPACE, 250, 260);
        act(SCAN_SPACE, 420, 240);
        act(SCAN_F, 300, 120);
        g_lpNetwork->PostCommand(COMMAND_END_MISSION, {0});
        // The command needs some turns to take effect, and those belong to the recording too.
        played.merge(PassTurns(100));
        EXPECT_TRUE(WaitFor(STATE_DEBRIEFING));
        Pass(2);
        return played;
    }
};

TEST_F(ReplayJourney, AMissionIsWatchedFromTheDebriefingAndTheFiles)
{
    const Hashes played = PlayMission();
    // Before the end is commanded, 20 + 4 * (2 + 60) = 268 passes go by, so this also shows that
    // the mission did not break off early.
    ASSERT_GT(played.size(), 200u);
    // A copy, to be compared once the replay has run over the live campaign.
    const CCampaign campaign = *g_lpCampaign;
    const int32_t missions = g_lpGameState->m_nMissionCount;
    ASSERT_NE(g_szLastReplay, "");

    ClickOn(::PlaceOf(BriefingAction::Replay));
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Hashes watched = PassTurns(100);
    Keep("replay");
    const auto press = [&](ButtonSign sign)
    {
        const ScreenPoint middle = CReplayBar::MiddleOf(sign);
        PostClick(middle.x, middle.y);
        // A paused replay stays in its turn, so the same turn is hashed repeatedly. merge keeps
        // the entry that is already there.
        watched.merge(PassTurns(3));
    };
    press(ButtonSign::ReplayPause);
    for (int step = 0; step < 5; step++)
    {
        const uint32_t turn = g_nTickCounter;
        press(ButtonSign::ReplayStep);
        // press() lets three passes go by, but one step may advance the replay by one turn only.
        EXPECT_EQ(g_nTickCounter, turn + 1);
    }
    press(ButtonSign::ReplayPlay);
    watched.merge(PassTurns(1000));
    // ExpectSame does not notice a replay that stops early, so the last turn is checked here. Two
    // turns of slack are allowed: if 300 was the last one played, 298 will do.
    EXPECT_GE(watched.rbegin()->first + 2, played.rbegin()->first);
    ExpectSame(played, watched);
    EXPECT_FALSE(g_lpNetwork->IsReplayAstray());
    ASSERT_TRUE(WaitFor(STATE_DEBRIEFING));
    EXPECT_TRUE(*g_lpCampaign == campaign);
    EXPECT_EQ(g_lpGameState->m_nMissionCount, missions);
    Pass(2);
    Keep("replay-debriefing");

    // And once more, fast, on another day.
    ASSERT_NO_FATAL_FAILURE(OpenMissionFile());
    Keep("replay-file");
    // Read just before the replay starts, because watching must not cost any strategic time.
    const int32_t clock = g_lpGameState->m_nStrategicClock;
    Strike(SCAN_O);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    const ScreenPoint fast = CReplayBar::MiddleOf(ButtonSign::ReplayFast);
    ClickAt(fast.x, fast.y);
    // Should one pass run several turns at this speed, the gaps do no harm, since only turns that
    // were hashed are compared.
    ExpectSame(played, PassTurns(1000));
    ASSERT_TRUE(WaitFor(STATE_HQ));
    EXPECT_EQ(g_lpGameState->m_nStrategicClock, clock);

    // A friend opens the file. What is damaged leads back to the menus.
    const std::string file = Platform::FindPath(g_szLastReplay);
    // Read while the file is still whole; half of these bytes make the damaged one later.
    const auto bytes = *Platform::ReadFile(file);
    End();
    Start();
    const auto open = [&]
    {
        RecogniseCommandLineFile(file);
        Pass(3);
    };
    open();
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    // At most 200 turns, which leaves the mission running for the change that follows.
    ExpectSame(played, PassTurns(200));
    EXPECT_FALSE(g_lpNetwork->IsReplayAstray());
    // One soldier's record is altered behind the back of the replay, which must notice within
    // eight passes.
    g_lpPlayerCharacter->Soldiers()[0].CarryCapacity++;
    PassTurns(8);
    EXPECT_TRUE(g_lpNetwork->IsReplayAstray()) << "whatever the random numbers say";
    Strike(SCAN_ESCAPE);
    ASSERT_TRUE(WaitFor(STATE_FRONT_END));
    Pass(2);
    ASSERT_TRUE(Platform::WriteFile(file, std::span(bytes).first(bytes.size() / 2)));
    // Posted before the file is opened, so that the answer is already on its way when the message
    // appears.
    PostAnswer(Answer::Alone, 100);
    open();
    EXPECT_TRUE(WaitFor(STATE_FRONT_END));
}

TEST_F(ReplayJourney, WhoLeavesAMissionFindsTheHeadquartersAsBefore)
{
    OpenBriefing();
    // Copied from the checkpoint, which is what leaving the mission has to bring back.
    const CCampaign before = g_Checkpoint.Get()->campaign;
    Strike(SCAN_RETURN);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    PassTurns(30);
    Strike(SCAN_ESCAPE);
    // The second line is the confirmation that the first one leads to. The pictures are told apart
    // by the first letter: "leave-B" and "leave-Y".
    for (const char* const line : {"Back to headquarters", "Yes, as if nobody had gone"})
    {
        Keep(std::string("leave-") + line[0]);
        ASSERT_NE(g_lpInGameMenu, nullptr);
        const auto middle = g_lpInGameMenu->Find(line);
        ASSERT_TRUE(middle) << line;
        ClickAt(middle->x, middle->y);
    }
    ASSERT_TRUE(WaitFor(STATE_HQ));
    Pass(2);
    EXPECT_EQ(g_lpCampaign->m_Missions, before.m_Missions);
    EXPECT_EQ(g_lpCampaign->m_nMissionSlot, -1);
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 0);
    EXPECT_EQ(std::ranges::count(g_lpGameState->m_Kits, 1, &KitRecord::m_bOnMission), 0);
    Keep("leave-headquarters");
}

// Whoever waits at the title page.
class DemonstrationJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        const std::filesystem::path made = std::filesystem::path(SampleDataFolder()) / "save data";
        if (!std::filesystem::exists(made))
            GTEST_SKIP() << "scripts/sample-data records them";
        // The link has to be in place before SetUp starts the game, or there would be no
        // recordings to show.
        std::filesystem::create_directory_symlink(made, m_Folder / "data" / "save data");
        Journey::SetUp();
    }
};

TEST_F(DemonstrationJourney, FightsAreShownAsTheyWere)
{
    constexpr int SHOWN_AT = 900;
    for (int show = 0; show < 6; show++)
    {
        const auto passUntil = [&](int32_t state)
        {
            for (int pass = 0; pass < 3000 && g_nGameState != state; pass++)
            {
                // Only the pass that begins in turn 900 is drawn. It ends in turn 901, which is
                // why the picture is kept at SHOWN_AT + 1.
                g_bSuppressDrawing = g_nTickCounter != SHOWN_AT || g_nGameState != STATE_MISSION;
                Pass();
                if (g_nTickCounter == SHOWN_AT + 1 && g_nGameState == STATE_MISSION)
                    KeepPicture("demonstration-" + std::to_string(show), BackBuffer());
            }
            return g_nGameState == state;
        };
        ASSERT_TRUE(passUntil(STATE_MISSION)) << show;
        EXPECT_TRUE(passUntil(STATE_FRONT_END)) << show;
        EXPECT_FALSE(g_lpNetwork->IsReplayAstray()) << show;
    }
}

} // namespace
