#include "journeys/HqJourney.h"

#include "campaign/Checkpoint.h"
#include "campaign/LevelType.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedCampaign.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "strategic/FilesPage.h"
#include "support/CarefulPlayer.h"
#include "support/FullDisk.h"

#include <map>

namespace
{

// Somebody closes the window in the middle of a mission, and goes on another day.
class ResumeJourney : public HqJourney
{
protected:
    // By place and turn.
    using Hashes = std::map<std::pair<int32_t, uint32_t>, TurnHashes>;

    ResumeJourney() { g_DebugChoice.squadUnhurt = true; }
    ~ResumeJourney() override { g_DebugChoice = {}; }

    void SetUp() override
    {
        Journey::SetUp();
        SeedGameRand(1); // the same campaign in each run
        g_nCitySeed = 1;
        SetUpCampaign();
    }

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
    void PassTurn(Hashes& hashes)
    {
        // This machine draws which guns the dead drop, and tells it by commands. Voices draw in between.
        SeedCosmeticRand(g_nTickCounter);
        g_bSuppressDrawing = true;
        Pass();
        if (g_nGameState == STATE_MISSION)
            hashes[{g_lpLevel->m_nLevelType, g_nTickCounter}] = HashTurn();
    }
    // Somebody who has understood the mission plays on, until the squad is somewhere else.
    void Play(Hashes& hashes, int turns = 6000)
    {
        ASSERT_EQ(g_nGameState, STATE_MISSION);
        CarefulPlayer player(*g_lpLocation, *g_lpNetwork, 10);
        const int zone = g_lpLevel->m_nZone;
        for (int i = 0; i < turns && g_nGameState == STATE_MISSION && g_lpLevel->m_nZone == zone; i++)
        {
            player.Think();
            PassTurn(hashes);
        }
    }
    // What the campaign has of the mission in the end.
    std::vector<uint8_t> GiveUp(Hashes& hashes)
    {
        g_lpNetwork->PostCommand(COMMAND_END_MISSION, {0});
        for (int turn = 0; turn < 100 && g_nGameState == STATE_MISSION; turn++)
            PassTurn(hashes);
        EXPECT_TRUE(WaitFor(STATE_DEBRIEFING));
        Pass(2);
        return WriteSavedCampaign({}, {});
    }
    // From the files of the headquarters.
    void Watch(const Hashes& played)
    {
        Hashes watched;
        ASSERT_NO_FATAL_FAILURE(OpenMissionFile());
        Strike(SCAN_O);
        ASSERT_TRUE(WaitFor(STATE_MISSION));
        for (int turn = 0; turn < 20'000 && g_nGameState != STATE_HQ; turn++)
            PassTurn(watched);
        EXPECT_GE(watched.size() + 2, played.size());
        ExpectSame(played, watched);
        ASSERT_TRUE(WaitFor(STATE_HQ));
        Pass(2);
    }
    static void ExpectSame(const Hashes& played, const Hashes& again)
    {
        for (const auto& [turn, hash] : played)
            for (size_t part = 0; part < TurnHashes::PARTS.size() && again.contains(turn); part++)
                ASSERT_EQ(hash.parts[part], again.at(turn).parts[part])
                    << TurnHashes::PARTS[part] << " in turn " << turn.second << " of place " << turn.first;
    }

    static std::vector<uint8_t> ReadQuickSave()
    {
        return Platform::ReadFile(NewSavePath(QUICK_SAVE_SLOT, {})).value_or(std::vector<uint8_t>());
    }
    void CloseWindowAndLoad(const std::vector<uint8_t>& quickSave, bool isDamaged = false)
    {
        const std::string path = NewSavePath(QUICK_SAVE_SLOT, {});
        Platform::RequestQuit();
        EXPECT_FALSE(Pass(3));
        End();
        Start();
        ASSERT_TRUE(Platform::WriteFile(path, quickSave));
        Click("new game");
        Click("load game");
        ClickAt(300, 142 + 15 + 7);
        ClickAt(300, 142 + 30 + 7);
        if (isDamaged)
            PostAnswer(Answer::Alone, 1000);
        Click("load");
    }
};

TEST_F(ResumeJourney, TheNextZoneIsTheSameAndSoIsTheRecording)
{
    Hashes played;
    BeginMission(MISSION_MAYA, LEVEL_MAYA);
    g_lpNetwork->PostCommand(COMMAND_SOLDIER_DIES, {256 * 3 + 125});
    Play(played, 30);
    for (const int key : {SCAN_SPACE, SCAN_SPACE, SCAN_ESCAPE, SCAN_ESCAPE})
        Strike(key);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Play(played);
    Play(played);
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    const std::vector<uint8_t> quickSave = ReadQuickSave();
    Hashes later;
    later[{g_lpLevel->m_nLevelType, g_nTickCounter}] = HashTurn();
    Play(later, 300);
    const std::vector<uint8_t> outcome = GiveUp(later);
    played.insert(later.begin(), later.end());
    Watch(played);

    CloseWindowAndLoad(quickSave);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Hashes resumed;
    resumed[{g_lpLevel->m_nLevelType, g_nTickCounter}] = HashTurn();
    Play(resumed, 300);
    EXPECT_TRUE(GiveUp(resumed) == outcome);
    EXPECT_EQ(resumed.size(), later.size());
    ExpectSame(later, resumed);
    Watch(played);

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
    const std::vector<uint8_t> quickSave = ReadQuickSave();
    Hashes played;
    // The disk has room for the zones, but not for a saved game with all of them.
    {
        const FullDisk disk(8'000'000);
        Play(played);
    }
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    PostAnswer(Answer::Alone, 100);
    Pass();
    EXPECT_TRUE(ReadQuickSave() == quickSave);

    Platform::DeleteFile(paper);
    CloseWindowAndLoad(quickSave);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Hashes again;
    Play(again, 100);
    EXPECT_EQ(again.size(), 100u);
    ExpectSame(played, again);
    EXPECT_EQ(Platform::ReadFile(paper), briefing);
    EXPECT_TRUE(g_Checkpoint.Get()) << "there is no way back to the headquarters";

    // What is damaged costs the briefing.
    CloseWindowAndLoad({quickSave.begin(), quickSave.end() - 1}, true);
    AcceptBriefing();
    again.clear();
    Play(again, 100);
    ExpectSame(played, again);
}

TEST_F(ResumeJourney, TheNextPlaceIsTheSame)
{
    Hashes played;
    BeginMission(MISSION_SUBMARINE_BASE, LEVEL_SOUTH_ICE);
    while (g_nGameState == STATE_MISSION)
        Play(played);
    ASSERT_EQ(g_nGameState, STATE_VIEW_BRIEFING_TEXT);
    const std::vector<uint8_t> quickSave = ReadQuickSave();
    AcceptBriefing();
    Hashes later;
    Play(later, 300);
    const std::vector<uint8_t> outcome = GiveUp(later);
    played.insert(later.begin(), later.end());
    Watch(played);

    CloseWindowAndLoad(quickSave);
    AcceptBriefing();
    Hashes resumed;
    Play(resumed, 300);
    EXPECT_TRUE(GiveUp(resumed) == outcome);
    ExpectSame(later, resumed);
    Watch(played);
}

} // namespace
