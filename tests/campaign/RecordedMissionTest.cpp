/*
 * Checks the text header of a replay on its own, then whole replay files made from a small
 * campaign. MakeReplay packs the current campaign with a launch of its first job, the tests write
 * that to disk, and WatchReplay swaps it in until LeaveReplay brings back what was there before.
 * Every successful watch has to be paired with a LeaveReplay.
 */
#include "campaign/RecordedMission.h"

#include "Fuzz.h"
#include "campaign/CampaignClock.h"
#include "campaign/Checkpoint.h"
#include "campaign/SavedCampaign.h"
#include "network/Network.h"
#include "network/ReplayArchive.h"
#include "platform/Files.h"
#include "support/RunningCampaign.h"

#include <algorithm>

TEST(ReplayHeader, NeedsNothingBetweenANumberAndAWord)
{
    LaunchRecord launch{.seed = 0xFFFFFFFE, .slot = 11, .canBeAmbushed = true, .placeSeeds = {5, 0x80000000}};
    launch.owners.fill(-1);
    launch.owners[0] = 1;
    launch.owners[3] = 0;
    const std::string text = WriteReplayHeader(launch);
    // An owner is Yes or No on a line of its own, then the number with nothing behind it, so the
    // next word touches it. Owners 1, -1, -1, 0 give "Yes\n1No\n-1No\n-1Yes\n0", and the seed
    // 0xFFFFFFFE is written signed as -2.
    EXPECT_TRUE(text.starts_with("-2\n11\nYes\n1No\n-1No\n-1Yes\n0No\n-1No\n-1")) << text;
    EXPECT_TRUE(text.ends_with("-1Yes\n5\n-2147483648\n")) << text;
    EXPECT_EQ(ReadReplayHeader(text), launch);

    FuzzReader({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, 1000,
        [](const std::vector<uint8_t>& bytes)
        {
            const auto read = ReadReplayHeader({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
            EXPECT_TRUE(!read || (read->slot >= 0 && read->slot < 12 && !read->placeSeeds.empty()));
        });
}

class WatchedReplayTest : public RunningCampaign
{
protected:
    // Of the first job that comes.
    std::vector<uint8_t> MakeReplay()
    {
        const auto isThere = [](const CityMission& mission) { return !mission.IsFree(); };
        while (std::ranges::none_of(m_Campaign.m_Missions, isThere))
            UpdateClock(HOUR);
        LaunchRecord launch{.seed = 3, .canBeAmbushed = true, .placeSeeds = {5}};
        launch.slot = static_cast<int32_t>(
            std::ranges::find_if(m_Campaign.m_Missions, isThere) - m_Campaign.m_Missions.begin());
        launch.owners.fill(-1);
        launch.owners[1] = launch.owners[2] = 0;
        const std::string header = WriteReplayHeader(launch);
        return PackReplay({WriteSavedCampaign({}, {}), {header.begin(), header.end()}, {9, 104}, {}});
    }

    CNetwork m_Network;
};

// Whoever couldn't be hurt in a mission doesn't fall when it is watched, and the next mission is as it was.
TEST_F(WatchedReplayTest, TestersHaveInItWhatTheyHadInTheMission)
{
    g_DebugChoice.squadUnhurt = true;
    ASSERT_TRUE(Platform::WriteFile("replay.ARF", MakeReplay()));
    // The choice was on while the replay was made and is off again before it is watched, so the
    // true below can only come out of the file.
    g_DebugChoice = {};
    ASSERT_EQ(WatchReplay("replay.ARF"), "");
    EXPECT_TRUE(g_DebugChoice.squadUnhurt);
    LeaveReplay();
    EXPECT_FALSE(g_DebugChoice.squadUnhurt);
}

// They count in the hash of every battle.
TEST_F(WatchedReplayTest, NobodyHasPointsInItFromATeamGameBefore)
{
    ASSERT_TRUE(Platform::WriteFile("replay.ARF", MakeReplay()));
    g_lpGameState->m_TeamPoints[2] = 27;
    ASSERT_EQ(WatchReplay("replay.ARF"), "");
    EXPECT_EQ(g_lpGameState->m_TeamPoints[2], 0);
    LeaveReplay();
}

TEST_F(WatchedReplayTest, DamagedFilesLeaveTheCampaignAsItWas)
{
    constexpr const char* PATH = "replay.ARF";
    const std::vector<uint8_t> replay = MakeReplay();
    ASSERT_TRUE(Platform::WriteFile(PATH, replay));
    ASSERT_EQ(WatchReplay(PATH), "");
    EXPECT_NE(m_Campaign.m_nMissionSlot, -1);
    LeaveReplay();

    // An hour more sets the running campaign apart from the recorded one, so anything left over
    // from a replay would show in the comparison.
    UpdateClock(HOUR);
    const std::vector<uint8_t> before = WriteSavedCampaign({}, {});
    FuzzReader(replay, 300,
        [&](const std::vector<uint8_t>& damaged)
        {
            ASSERT_TRUE(Platform::WriteFile(PATH, damaged));
            // A refused replay has to put the campaign back by itself, as nobody calls LeaveReplay
            // for it.
            if (WatchReplay(PATH).empty())
                LeaveReplay();
            EXPECT_TRUE(WriteSavedCampaign({}, {}) == before);
        });
}
