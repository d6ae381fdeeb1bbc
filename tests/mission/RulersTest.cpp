#include "campaign/LevelType.h"
#include "support/PlayerHost.h"

#include <cstdlib>

// The homes of the giants, entered by people who can be hurt, with what a campaign has earned by then. One
// every time; LONG_MISSIONS=1 plays each of them four times, JOB=50 only that mission, SEED=2 one time.
namespace
{

struct Home
{
    int mission;
    int levelType;
    int stage;
};

class RulersTest : public PlayerHost
{
protected:
    // Also through the next place, if there is one: the monastery has two.
    bool Wins(const Home& home, uint32_t seed)
    {
        constexpr int HALF_A_SECOND = 10, LONGEST = 50 * 1200; // turns
        Start({.mission = home.mission, .levelType = home.levelType, .stage = home.stage, .hasBrood = true});
        for (int member = 0; member < 4; member++)
            MakeVeteran(member);
        SeedGameRand(seed);
        const TickResult result = PlayThrough(HALF_A_SECOND, LONGEST, home.mission);
        const bool hasWon = result != TICK_GOES_ON && m_pGame->m_bSuccess;
        std::printf("mission %d, seed %u: %s after %d s, %d fallen\n", home.mission, seed,
            hasWon                   ? "won"
            : result == TICK_GOES_ON ? "OPEN"
                                     : "LOST",
            m_nTurns / 20, CountFallen());
        std::fflush(stdout);
        return hasWon;
    }
};

constexpr Home HOMES[] = {
    {MISSION_LAIR, LEVEL_LAIR, 5},
    {MISSION_HIVE, LEVEL_FIRST_HIVE, 6},
    {MISSION_PORTAL_HIVE, LEVEL_PORTAL_HIVE, 6},
    {MISSION_PLAGUE_HIVE, LEVEL_LAST_HIVE, 6},
    {MISSION_MONASTERY, LEVEL_MONASTERY, 6},
};

} // namespace

TEST_F(RulersTest, FallToPeopleWhoCanBeHurt)
{
    constexpr uint32_t TRIES = 4;
    if (!std::getenv("LONG_MISSIONS"))
    {
        EXPECT_TRUE(Wins(HOMES[0], 1));
        EXPECT_LE(CountFallen(), 1);
        return;
    }
    const char* const job = std::getenv("JOB");
    const char* const only = std::getenv("SEED");
    for (const Home& home : HOMES)
    {
        if (job && std::atoi(job) != home.mission)
            continue;
        int won = 0;
        for (uint32_t seed = 1; seed <= TRIES; seed++)
            if (!only || std::atoi(only) == static_cast<int>(seed))
                won += Wins(home, seed);
        EXPECT_GT(won, only ? 0 : 2) << "mission " << home.mission;
    }
}
