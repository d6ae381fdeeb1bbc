/*
 * Checks that a mission taken up again from its quick save runs exactly as it would have without
 * the break, and that its recording still shows the whole of it. Each turn is remembered as a
 * Moment, the hashes of the mission together with the bytes of the campaign, under its place and
 * turn. A test plays on from a quick save, closes the window, puts the saved bytes back, loads
 * them and plays the same stretch again. This works only because both runs act alike: PassTurn
 * seeds the cosmetic random numbers by turn, and each Play starts with a new CarefulPlayer.
 */
#include "journeys/HqJourney.h"

#include "campaign/Checkpoint.h"
#include "campaign/LevelType.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedCampaign.h"
#include "interface/InGameMenu.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "services/ByteWriter.h"
#include "strategic/FilesPage.h"
#include "support/CarefulPlayer.h"
#include "support/FullDisk.h"

#include <cstdlib>
#include <map>

namespace
{

// Somebody closes the window in the middle of a mission, and goes on another day.
class ResumeJourney : public HqJourney
{
protected:
    // What a turn has led to, in the mission and for the campaign.
    struct Moment
    {
        TurnHashes mission;
        std::vector<uint8_t> campaign;
    };
    using Moments = std::map<std::pair<int32_t, uint32_t>, Moment>; // by place and turn
    static void Remember(Moments& moments)
    {
        ByteWriter campaign;
        g_lpGameState->Save(campaign);
        // The place is part of the key because one mission can lead through several. A turn
        // remembered twice keeps its latest state.
        moments[{g_lpLevel->m_nLevelType, g_nTickCounter}] = {HashTurn(), campaign.TakeData()};
    }

    // The choices are global and would otherwise reach into the next test.
    ~ResumeJourney() override { g_DebugChoice = {}; }

    void AcceptBriefing()
    {
        ASSERT_TRUE(WaitFor(STATE_VIEW_BRIEFING_TEXT));
        Pass(2);
        Strike(SCAN_RETURN);
        ASSERT_TRUE(WaitFor(STATE_MISSION));
    }
    void BeginMission(int mission, int locationKind)
    {
        OpenBriefing(mission, locationKind);
        AcceptBriefing();
    }

    // Turns that nobody looks at take less time.
    void PassTurn(Moments& moments)
    {
        // This machine draws which guns the dead drop, and tells it by commands. Voices draw in between.
        SeedCosmeticRand(g_nTickCounter);
        // Set anew for each turn, as the squad may have come to another place. With
        // m_nDangerousPlace at -1 the squad stays unhurt throughout.
        g_DebugChoice.squadUnhurt = g_lpLevel->m_nLevelType != m_nDangerousPlace;
        g_bSuppressDrawing = true;
        Pass();
        if (g_nGameState == STATE_MISSION)
            Remember(moments);
    }
    // Somebody who has understood the mission plays on, until the squad is somewhere else.
    void Play(Moments& moments, int turns = 6000)
    {
        ASSERT_EQ(g_nGameState, STATE_MISSION);
        // A new player for each call, so nothing it has noted outlives a zone. A resumed game
        // starts with a new one as well, and both must decide alike from the same turn on.
        CarefulPlayer player(*g_lpLocation, *g_lpNetwork, 10);
        const int zone = g_lpLevel->m_nZone;
        // Returns on a new zone, on the end of the mission or after the given turns, whichever
        // comes first. Callers that want several zones call it repeatedly.
        for (int i = 0; i < turns && g_nGameState == STATE_MISSION && g_lpLevel->m_nZone == zone; i++)
        {
            player.Think();
            PassTurn(moments);
        }
    }
    // What the campaign has of the mission in the end.
    std::vector<uint8_t> GiveUp(Moments& moments)
    {
        g_lpNetwork->PostCommand(COMMAND_END_MISSION, {0});
        for (int turn = 0; turn < 100 && g_nGameState == STATE_MISSION; turn++)
            PassTurn(moments);
        EXPECT_TRUE(WaitFor(STATE_DEBRIEFING));
        Pass(2);
        // Taken after the debriefing, so that the bytes include what the mission has brought.
        return WriteSavedCampaign({}, {});
    }
    // From the files of the headquarters.
    void Watch(const Moments& played)
    {
        Moments watched;
        ASSERT_NO_FATAL_FAILURE(OpenMissionFile());
        Strike(SCAN_O);
        ASSERT_TRUE(WaitFor(STATE_MISSION));
        // The bound only keeps a replay that never returns to the headquarters from hanging the
        // test.
        for (int turn = 0; turn < 40'000 && g_nGameState != STATE_HQ; turn++)
            PassTurn(watched);
        // ExpectSame passes over turns that one side lacks, so this count is what catches a
        // recording that breaks off. Up to two turns may be lacking.
        EXPECT_GE(watched.size() + 2, played.size());
        ExpectSame(played, watched);
        ASSERT_TRUE(WaitFor(STATE_HQ));
        Pass(2);
    }
    static void ExpectSame(const Moments& played, const Moments& again)
    {
        for (const auto& [turn, moment] : played)
        {
            // The two runs may cover different stretches; only turns known to both are compared.
            // Callers check the sizes where completeness matters.
            if (!again.contains(turn))
                continue;
            SCOPED_TRACE(testing::Message() << "turn " << turn.second << " of place " << turn.first);
            const Moment& other = again.at(turn);
            for (size_t part = 0; part < TurnHashes::PARTS.size(); part++)
                ASSERT_EQ(moment.mission.parts[part], other.mission.parts[part]) << TurnHashes::PARTS[part];
            ASSERT_TRUE(moment.campaign == other.campaign);
        }
    }

    static std::vector<uint8_t> ReadQuickSave()
    {
        // An unreadable file gives an empty vector.
        return Platform::ReadFile(NewSavePath(QUICK_SAVE_SLOT, {})).value_or(std::vector<uint8_t>());
    }
    // Until the squad has won or nobody is left. What the campaign has of it then.
    std::vector<uint8_t> PlayToTheEnd(Moments& moments)
    {
        // Each round plays one zone. The loop ends when no further mission state comes up, or
        // after twelve rounds.
        for (int zone = 0; zone < 12 && WaitFor(STATE_MISSION, 2); zone++) // ships have no briefing
            Play(moments);
        EXPECT_TRUE(WaitFor(STATE_DEBRIEFING));
        Pass(2);
        return WriteSavedCampaign({}, {});
    }
    void CloseWindowAndLoad(const std::vector<uint8_t>& quickSave, bool isDamaged = false)
    {
        const std::string path = NewSavePath(QUICK_SAVE_SLOT, {});
        Platform::RequestQuit();
        // Pass returns false once the game has been asked to quit.
        EXPECT_FALSE(Pass(3));
        End();
        Start();
        // Written only after the restart, so that nothing saved on closing can replace it, and
        // before the page lists the files.
        ASSERT_TRUE(Platform::WriteFile(path, quickSave));
        Click("new game");
        Click("load game");
        // Rows are 15 high from 142 on, and 7 more hits their middle: row 1 at 164 is the
        // campaign's folder, row 2 at 179 the quick save.
        ClickAt(300, 142 + 15 + 7);
        ClickAt(300, 142 + 30 + 7);
        if (isDamaged)
            PostAnswer(Answer::Alone, 1000);
        Click("load");
    }

    int32_t m_nDangerousPlace = -1; // everywhere else nobody is hurt
};

TEST_F(ResumeJourney, TheNextZoneIsTheSameAndSoIsTheRecording)
{
    Moments played;
    BeginMission(MISSION_MAYA, LEVEL_MAYA);
    // Given before the first change of zone, so its consequences have to survive the saving too.
    g_lpNetwork->PostCommand(COMMAND_SOLDIER_DIES, {256 * 3 + 125});
    Play(played, 30);
    // Interruptions that are no turns must not upset the recording.
    for (const int key : {SCAN_SPACE, SCAN_SPACE, SCAN_ESCAPE, SCAN_ESCAPE})
        Strike(key);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    // One call for each zone, so the quick save read below is that of the zone just entered.
    Play(played);
    Play(played);
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    const std::vector<uint8_t> quickSave = ReadQuickSave();
    Moments later;
    // The state before the first turn is remembered on both sides, so loading itself is compared
    // as well.
    Remember(later);
    Play(later, 300);
    const std::vector<uint8_t> outcome = GiveUp(later);
    // The turn remembered at the start of later is already in played; insert leaves that entry
    // alone.
    played.insert(later.begin(), later.end());
    Watch(played);

    CloseWindowAndLoad(quickSave);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Moments resumed;
    Remember(resumed);
    Play(resumed, 300);
    EXPECT_TRUE(GiveUp(resumed) == outcome);
    EXPECT_EQ(resumed.size(), later.size());
    ExpectSame(later, resumed);
    // This is the recording of the resumed game. It must also hold the turns played before the
    // window was closed.
    Watch(played);

    // A single byte is cut off the end. The game has to notice, ask, and begin again with the
    // briefing.
    CloseWindowAndLoad({quickSave.begin(), quickSave.end() - 1}, true);
    AcceptBriefing();
    EXPECT_EQ(g_lpLevel->m_nZone, 0) << "nobody knows where the squad was";
}

TEST_F(ResumeJourney, AMissionBeginsAsItDidWhereNothingElseWasKept)
{
    BeginMission(MISSION_MAYA, LEVEL_MAYA);
    const std::string paper = g_lpGameState->m_szSaveFolder + "Briefings/mission1.txt";
    const auto briefing = Platform::ReadFile(paper);
    ASSERT_TRUE(briefing);
    // Saved as the mission began, before any zone was finished.
    const std::vector<uint8_t> quickSave = ReadQuickSave();
    Moments played;
    // The disk has room for the zones, but not for a saved game with all of them.
    {
        const FullDisk disk(8'000'000);
        Play(played);
    }
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    PostAnswer(Answer::Alone, 100);
    Pass();
    // A save that fails must leave the older one whole.
    EXPECT_TRUE(ReadQuickSave() == quickSave);
    Strike(SCAN_ESCAPE);
    ASSERT_TRUE(g_lpInGameMenu);
    EXPECT_TRUE(g_lpInGameMenu->Find("This zone was not saved"));

    // Only the saved game can bring the briefing back now.
    Platform::DeleteFile(paper);
    CloseWindowAndLoad(quickSave);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Moments again;
    Play(again, 100);
    // Counted exactly, because ExpectSame would also accept too few turns.
    EXPECT_EQ(again.size(), 100u);
    ExpectSame(played, again);
    EXPECT_EQ(Platform::ReadFile(paper), briefing);
    EXPECT_TRUE(g_Checkpoint.Get()) << "there is no way back to the headquarters";

    // What is damaged costs the briefing.
    CloseWindowAndLoad({quickSave.begin(), quickSave.end() - 1}, true);
    AcceptBriefing();
    // Emptied, or moments of the previous run could stand in for turns that this one lacks.
    again.clear();
    Play(again, 100);
    ExpectSame(played, again);
}

TEST_F(ResumeJourney, TheNextPlaceIsTheSameAndSoIsTheEndOfTheMission)
{
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "it plays a long mission to its end five times";
    m_nDangerousPlace = LEVEL_SUBMARINE_BASE;
    Moments played;
    BeginMission(MISSION_SUBMARINE_BASE, LEVEL_SOUTH_ICE);
    // Zone after zone, until the way to the next place brings up a briefing.
    while (g_nGameState == STATE_MISSION)
        Play(played);
    ASSERT_EQ(g_nGameState, STATE_VIEW_BRIEFING_TEXT);
    // This save lies between two places and the one below between two zones. Both are kept before
    // further play replaces them.
    const std::vector<uint8_t> nextPlace = ReadQuickSave();
    AcceptBriefing();
    Play(played);
    const std::vector<uint8_t> nextZone = ReadQuickSave();
    const std::vector<uint8_t> outcome = PlayToTheEnd(played);
    Watch(played);

    for (const bool isBetweenPlaces : {true, false})
    {
        CloseWindowAndLoad(isBetweenPlaces ? nextPlace : nextZone);
        // A game saved between places opens with the briefing, one saved between zones goes
        // straight to the fight.
        if (isBetweenPlaces)
            AcceptBriefing();
        ASSERT_TRUE(WaitFor(STATE_MISSION));
        Moments resumed;
        EXPECT_TRUE(PlayToTheEnd(resumed) == outcome);
        EXPECT_GT(resumed.size(), 300u);
        ExpectSame(played, resumed);
    }
    Watch(played);
}

} // namespace
