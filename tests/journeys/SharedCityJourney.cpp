/*
 * Plays one shared campaign in three processes: the host's test starts two guests, which run the
 * disabled test, and all three go through the same missions. They meet only in the session's
 * shared state, so most steps wait until that state has changed. At the end the host leaves first,
 * the guests check that the city goes on, and their exit codes tell the host's test how they
 * fared.
 */
#include "journeys/SharedJourney.h"
#include "strategic/CityJobs.h"
#include "strategic/EquipmentPage.h"

namespace
{

// Three friends run a campaign: each does something in the headquarters, another one of them opens each job
// and says "go", and all come home to one city.
class SharedCityJourney : public SharedJourney
{
protected:
    // Guests inherit the environment, so all three play the same number of missions; otherwise
    // somebody would wait for a job that nobody opens.
    const int MISSIONS = std::getenv("LONG_MISSIONS") ? 3 : 1;

    // Of this player alone: nobody else equips him.
    int OwnSoldier() const { return 4 + GetSession().GetLocalPlayer(); }

    void EquipSomebody()
    {
        Pass(2);
        while (!g_lpCampaign->m_News.empty())
            Strike(SCAN_RETURN);
        Strike(SCAN_F2);
        ClickOn(EquipmentPage::MemberPlace(OwnSoldier()));
        Strike(SCAN_X);
        const auto& items = g_lpGameState->m_Kits[OwnSoldier()].m_Items;
        EXPECT_TRUE(PassUntil([&] { return items[1] == KitItem(); })) << "laid down";
        Strike(SCAN_E);
        EXPECT_TRUE(PassUntil([&] { return items[1] != KitItem(); })) << "taken up again";
        Strike(SCAN_F1);
        Strike(SCAN_EQUALS); // the host lets time fly
        Strike(SCAN_EQUALS);
    }

    // Time stands still while the host has news to read.
    template <class Condition> bool ReadUntil(Condition condition)
    {
        return PassUntil(
            [&]
            {
                if (g_nGameState == STATE_HQ && !g_lpCampaign->m_News.empty())
                    Strike(SCAN_RETURN);
                return condition();
            });
    }

    void PlayMission(int mission)
    {
        EquipSomebody();
        // Mission 0 belongs to player 1, mission 1 to player 2 and mission 2 to player 0.
        const bool isMine = GetSession().GetLocalPlayer() == (mission + 1) % 3; // a guest first
        const auto hasSetOut = [] { return g_nGameState != STATE_HQ; };
        if (isMine)
        {
            EXPECT_TRUE(ReadUntil([] { return !ListJobs().empty(); }));
            for (int step = 0; step < 20 && !FindSharedHeadquarters()->Job().IsOpen(); step++)
            {
                ClickOn(MapPage::CardPlace(0));
                Pass(20);
            }
            // PassUntil lets each player take his share meanwhile: 4 / 3 gives one to each guest,
            // and the host adds the remainder of one, so 1 + 1 + 2 = 4.
            EXPECT_TRUE(PassUntil([] { return FindSharedHeadquarters()->Job().squad.m_nTaken == 4; }));
            Keep("friends" + std::to_string(mission));
            Strike(SCAN_RETURN);
        }
        EXPECT_TRUE(ReadUntil(hasSetOut));
        constexpr int QUIET_PASSES = 100; // after an ambush they set out again at once
        int passesAtHome = 0;
        // PassUntil asks the condition once more after it was met, which counts one further pass,
        // so a test for equality would fail here.
        EXPECT_TRUE(PassUntil(
            [&]
            {
                passesAtHome = g_nGameState == STATE_HQ ? passesAtHome + 1 : 0;
                if (passesAtHome == 0)
                    Strike(SCAN_RETURN);
                return passesAtHome > QUIET_PASSES;
            }));
        EXPECT_GT(g_lpGameState->m_nMissionCount, mission);
        EXPECT_EQ(CountRead("was not the host's"), 0) << "all have the same city";
    }
};

} // namespace

TEST_F(SharedCityJourney, DISABLED_AFriend)
{
    ASSERT_NO_FATAL_FAILURE(JoinGame());
    g_DebugChoice.skipMissions = true;
    for (int mission = 0; mission < MISSIONS; mission++)
        PlayMission(mission);
    EXPECT_TRUE(PassUntil([] { return !GetSession().GetPlayers().FindIndex(0); }));
    // Read only after the first player has gone, so that time which passed under him does not
    // count.
    const int32_t clock = g_lpGameState->m_nStrategicClock;
    EXPECT_TRUE(PassUntil([clock] { return g_lpGameState->m_nStrategicClock > clock; }))
        << "the city lives on without its first host";
}

TEST_F(SharedCityJourney, ThreeFriendsRunOneCampaign)
{
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite("SharedCityJourney.DISABLED_AFriend"));
    ASSERT_NO_FATAL_FAILURE(Invite("SharedCityJourney.DISABLED_AFriend"));
    g_DebugChoice.skipMissions = true;
    for (int mission = 0; mission < MISSIONS; mission++)
        PlayMission(mission);
    LeaveToGuests();
}
