#include "campaign/SharedCampaign.h"
#include "journeys/SharedJourney.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "strategic/MapPage.h"

namespace
{

class SessionJourneys : public SharedJourney
{
protected:
    const uint32_t TURNS = std::getenv("LONG_MISSIONS") ? 3000 : 300;

    static uint32_t GetTurnsPlayed()
    {
        const Lockstep& lockstep = GetSession().GetLockstep();
        return g_lpLocation ? lockstep.GetTurn() - lockstep.GetStart().turn : 0;
    }

    // Of the first job, which everybody gets to see.
    void SetOut()
    {
        for (int step = 0; step < 12 && g_nGameState == STATE_HQ; step++)
        {
            ProvideJob();
            if (!g_lpCampaign->m_News.empty())
            {
                Strike(SCAN_RETURN);
                continue;
            }
            ClickOn(MapPage::CardPlace(0));
            PassUntil([] { return FindSharedHeadquarters()->Job().squad.m_nTaken == 4; }, 10);
            Strike(SCAN_RETURN); // goes
            PassUntil([] { return g_nGameState != STATE_HQ; }, 5);
        }
    }

    // Reads the briefing, then sends the own soldiers here and there.
    void PlayMission()
    {
        ASSERT_TRUE(PassUntil(
            [this]
            {
                if (g_nGameState == STATE_VIEW_BRIEFING_TEXT)
                    Strike(SCAN_RETURN);
                return g_nGameState == STATE_MISSION;
            }));
        EXPECT_TRUE(PassUntil(
            [this]
            {
                const auto soldiers =
                    g_lpPlayerCharacter ? g_lpPlayerCharacter->Soldiers() : std::span<SoldierRecord>();
                for (size_t unit = 0; unit < soldiers.size(); unit++)
                    if (soldiers[unit].SoldierKind == SOLDIER_OWN && GetTurnsPlayed() % 50 == 10)
                    {
                        const CellPoint cell = g_lpLocation->m_Deployed;
                        g_lpNetwork->PostCommand(COMMAND_MOVE,
                            {static_cast<uint16_t>(1 << unit),
                                static_cast<uint16_t>(cell.x + GetTurnsPlayed() % 7),
                                static_cast<uint16_t>(cell.y), static_cast<uint16_t>(cell.z - 1)});
                    }
                return GetTurnsPlayed() >= TURNS;
            },
            120));
        EXPECT_FALSE(GetSession().GetLockstep().GetDrift());
        const auto isOwn = [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_OWN; };
        const auto isAlly = [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_ALLY; };
        EXPECT_EQ(std::ranges::count_if(g_lpPlayerCharacter->Soldiers(), isOwn), 2);
        EXPECT_EQ(std::ranges::count_if(g_lpPlayerCharacter->Soldiers(), isAlly), 2);
    }
};

} // namespace

TEST_F(SessionJourneys, DISABLED_TheGuest)
{
    ASSERT_NO_FATAL_FAILURE(JoinGame());
    EXPECT_TRUE(IsLedByHost());
    PlayMission();
    EXPECT_TRUE(PassUntil([] { return GetSession().IsHost(); })) << "the host has closed his window";
    const uint32_t turns = GetTurnsPlayed();
    EXPECT_TRUE(PassUntil([turns] { return GetTurnsPlayed() > turns + 50; }));
}

TEST_F(SessionJourneys, TwoPlayersFightSideBySide)
{
    ASSERT_NO_FATAL_FAILURE(HostGame("SessionJourneys.DISABLED_TheGuest"));
    Pass(50);
    SetOut();
    PlayMission();

    LeaveToGuest();
}
