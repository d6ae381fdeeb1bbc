/*
 * Lets bots play whole team games between up to eight players in one process and checks the
 * outcome. Begin starts a fight from a table row, Play has the bots give orders turn by turn until
 * the end, and ExpectSum works out the total score again from tallies and counted points. The
 * recorded command frames are then run once more from another player's seat, and the state hashes
 * of both runs must agree. A long test plays the maps with many seeds and prints who wins.
 */
#include "campaign/LevelType.h"
#include "support/SquadBot.h"
#include "support/SquadHost.h"

#include <cstdio>
#include <cstdlib>
#include <numeric>

namespace
{

// The length of teams is the number of players, so "four flags" has 4 * 2 = 8 soldiers. A team
// that appears twice, as in {2, 3, 2, 3}, is shared by two players.
struct Fight
{
    const char* name;
    int mission;
    int levelType;
    const char* map;        // that the lobby names, if it does
    std::vector<int> teams; // of the players
    int soldiers;           // of each
    bool returns = true;
    bool hasCreatures = false;
};
const Fight FIGHTS[] = {
    {"one flag", GAME_ONE_FLAG, LEVEL_CAPTURE_FLAG, "flagf1t2n3.map", {1, 7}, 2},
    {"four flags", GAME_FLAGS, LEVEL_CAPTURE_FLAG, "flagf1t4n3.map", {1, 2, 3, 4}, 2},
    {"three posts", GAME_POSTS, LEVEL_HOLD_POSITION, "holdpost3t4n3.map", {1, 2, 3, 4}, 2, true, true},
    {"arena", GAME_ARENA, LEVEL_UPTOWN_COMMERCIAL, nullptr, {1, 2}, 4, false},
    {"survival", GAME_SURVIVAL, LEVEL_DOCKS, nullptr, {1, 2, 3}, 2},
    {"runner", GAME_RUNNER_RETURNS, LEVEL_SLUM_RESIDENTIAL, nullptr, {1, 2, 3, 4, 5, 6, 7, 8}, 1},
};
// Only with the variable LONG_MISSIONS.
const Fight MORE_FIGHTS[] = {
    {"two flags", GAME_FLAGS, LEVEL_CAPTURE_FLAG, "flagf2t2n3.map", {2, 3, 2, 3}, 2},
    {"three flags", GAME_FLAGS, LEVEL_CAPTURE_FLAG, "flagf2t3n3.map", {1, 4, 8}, 2},
    {"one post", GAME_POST, LEVEL_HOLD_POSITION, "holdpost1t2n3.map", {5, 6}, 4},
    {"two posts", GAME_POSTS, LEVEL_HOLD_POSITION, "holdpost2t3n3.map", {1, 2, 3}, 2},
    {"street", GAME_ONE_FLAG, LEVEL_CAPTURE_FLAG, "flagf1t2n4.map", {1, 2}, 4},
    {"ramp", GAME_ONE_FLAG, LEVEL_CAPTURE_FLAG, "flagf1t2n5.map", {1, 2}, 4},
    {"ramp's post", GAME_POST, LEVEL_HOLD_POSITION, "holdpost1t2n5.map", {1, 2}, 4},
    {"boards", GAME_ONE_FLAG, LEVEL_CAPTURE_FLAG, "flagf1t3n4.map", {1, 2, 3}, 2},
    {"crossing", GAME_FLAGS, LEVEL_CAPTURE_FLAG, "flagf1t4n4.map", {1, 2, 3, 4}, 2},
};

// Several players in one process, who give their orders through the frames of one.
class TeamFightsTest : public SquadHost
{
protected:
    void Begin(const Fight& fight, uint32_t seed, int localPlayer)
    {
        MissionChoice choice{.mission = fight.mission,
            .levelType = fight.levelType,
            .seed = seed,
            .squad = {},
            .hasBrood = fight.hasCreatures,
            .hasFinds = true};
        // One test begins many fights with the same fixture, so what the last one left is cleared.
        m_Bots.clear();
        m_nHeldPoints = 0;
        for (int player = 0; player < std::ssize(fight.teams); player++)
        {
            m_Bots.emplace_back(player, 100 * seed);
            for (int soldier = 0; soldier < fight.soldiers; soldier++)
            {
                choice.squad.push_back(static_cast<int>(choice.squad.size()));
                // The seed shifts the teams round the players: with {1, 2, 3, 4} and seed 3,
                // player 0 gets team 4 and player 1 gets team 1.
                choice.commanders.push_back({static_cast<uint16_t>(player), player == localPlayer,
                    fight.teams[(player + seed) % fight.teams.size()]}); // some are armed better
            }
        }
        // Keeps a reference to fight, which therefore has to live for as long as this may be
        // called.
        m_Agree = [this, &fight](CGameState& game)
        {
            if (fight.map)
                game.m_szMapFile = fight.map;
            game.m_nMissionQuantity = m_nSteps;
            game.m_TeamOptions[0] = fight.returns;
            game.m_GameOptions = {0, fight.hasCreatures, 1, 2, 1, 1, 0, 1, 1, 0, 0};
            game.m_nRunnerPlayer = 0;
        };
        Start(choice);
        // The second run needs the same seed here, as other random numbers could lead to other
        // hashes from the same orders.
        SeedGameRand(seed); // or all fights on a map would be the same
    }
    // Until it is over, or the turns that it can last.
    TickResult Play()
    {
        // With 40 steps that is at most 21 * (40 + 15) + 100 = 1255 turns. TICK_GOES_ON as the
        // result means that the game did not end within them.
        constexpr int TURNS_OF_STEP = 21, START = 15, LAST_LOOK = 100;
        TickResult result = TICK_GOES_ON;
        for (int turn = 0; turn < TURNS_OF_STEP * (m_nSteps + START) + LAST_LOOK && result == TICK_GOES_ON;
             turn++)
        {
            for (SquadBot& bot : m_Bots)
                bot.Think();
            CountHeldPoints();
            result = Run(1);
        }
        return result;
    }
    void CountHeldPoints() // what a team gets for what it only has to keep
    {
        for (int player = NO_PLAYER; player < MAX_PLAYERS; player++)
            for (int i = 0; const CommandRecord* const command = m_pNetwork->GetCommand(player, i); i++)
                m_nHeldPoints += command->type == COMMAND_UNIT_EVENT && command->operands[0] < 9;
    }
    void ExpectSum(const Fight& fight) const
    {
        // The runner is also paid for lasting, which the sum below does not contain.
        if (IsRunnerGame(fight.mission))
            return;
        const bool isAboutShooting = fight.mission == GAME_ARENA || fight.mission == GAME_SURVIVAL;
        // What one shot adds to the sum over all teams: in the arena ten for one side less five
        // for the other, in survival ten, elsewhere one.
        const int shot = fight.mission == GAME_ARENA ? 10 - 5 : isAboutShooting ? 10 : 1;
        int sum = m_nHeldPoints;
        for (const KitRecord& kit : m_pGame->m_Kits)
        {
            const auto& tally = kit.m_TeamScores;
            sum += 10 * (tally[TALLY_FLAGS_CAPTURED] + tally[TALLY_POSTS_TAKEN]) +
                   5 * tally[TALLY_FLAGS_RETURNED] + shot * tally[TALLY_SOLDIERS_SHOT];
        }
        const auto& scores = m_pGame->m_TeamPoints;
        EXPECT_EQ(std::accumulate(scores.begin(), scores.end(), 0), sum);
    }

    std::vector<SquadBot> m_Bots;
    int m_nHeldPoints = 0;
    int m_nSteps = 40;
};

TEST_F(TeamFightsTest, EveryGameEndsWithTheSumOfWhatHappenedAndIsTheSameForEverybody)
{
    for (const Fight& fight : FIGHTS)
    {
        SCOPED_TRACE(fight.name);
        Begin(fight, 3, 0);
        EXPECT_EQ(Play(), TICK_OVER);
        ExpectSum(fight);
        int points = 0;
        for (const KitRecord& kit : m_pGame->m_Kits)
            points += kit.m_TeamScores[TALLY_POINTS] > 0;
        EXPECT_GT(points, 0) << "nobody has done anything";

        // Taken out before Begin, since the second run records its own.
        const std::vector<TurnHashes> hashes = std::move(m_Hashes);
        const std::vector<CommandFrame> frames = std::move(m_Frames);
        // The same seed with player 1 as the local one. The bots do not think this time: the
        // orders come from the frames.
        Begin(fight, 3, 1);
        Run(frames);
        // Compared first, so that the indexes below stay inside both vectors.
        ASSERT_EQ(m_Hashes.size(), hashes.size());
        for (size_t turn = 0; turn < hashes.size(); turn++)
            for (size_t part = 0; part < TurnHashes::PARTS.size(); part++)
                ASSERT_EQ(m_Hashes[turn].parts[part], hashes[turn].parts[part])
                    << TurnHashes::PARTS[part] << " in turn " << turn;
    }
}

// With the variable LONG_MISSIONS: how often each start wins.
TEST_F(TeamFightsTest, NoStartIsMuchBetterThanTheOthers)
{
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP();
    // Twelve can be divided by two, three and four, so each player gets each place in the list of
    // teams equally often: with three teams, four times.
    constexpr int FIGHTS_EACH = 12;
    m_nSteps = 120;
    std::vector<Fight> fights(std::begin(FIGHTS), std::end(FIGHTS));
    fights.insert(fights.end(), std::begin(MORE_FIGHTS), std::end(MORE_FIGHTS));
    for (const Fight& fight : fights)
    {
        if (!fight.map)
            continue;
        std::array<int, 9> points{}, wins{};
        for (uint32_t seed = 1; seed <= FIGHTS_EACH; seed++)
        {
            Begin(fight, seed, 0);
            Play();
            const auto& scores = m_pGame->m_TeamPoints;
            // max_element takes the first of equals, so a draw counts for the lowest team number.
            wins.at(std::ranges::max_element(scores) - scores.begin())++;
            for (const int team : fight.teams)
                points.at(team) += scores[team];
        }
        std::printf("%-12s", fight.name);
        for (size_t team = 1; team < points.size(); team++)
            if (std::ranges::count(fight.teams, int(team)) != 0)
                std::printf("  %zu: %d wins, %d points", team, wins[team], points[team] / FIGHTS_EACH);
        std::printf("\n");
    }
}

} // namespace
