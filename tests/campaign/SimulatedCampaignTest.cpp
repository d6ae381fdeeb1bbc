/*
 * Plays whole campaigns with simulated players and checks how they end, how long they take and
 * whether they go on unchanged after being put back. Begin writes length and difficulty into the
 * shared game state and starts a campaign; PlayAll does so for each seed in turn and returns the
 * players, whose milestones and missions the tests then read. The city itself lives in the shared
 * state, so it shows just the campaign started last. The last test writes such figures as a
 * Markdown report when an environment variable asks for it.
 */
#include "campaign/Brood.h"
#include "campaign/Checkpoint.h"
#include "support/CampaignPlayer.h"
#include "support/RunningCampaign.h"

#include <cmath>
#include <fstream>
#include <map>
#include <set>

namespace
{

// Seeds count from 1, so the player at index i of PlayAll's result had seed i + 1. The report
// divides its totals by this number and turns an index back into a seed.
constexpr uint32_t SEEDS = 20;
constexpr const char* LENGTHS[] = {"short", "medium", "long"};
constexpr const char* DIFFICULTIES[] = {"easy", "normal", "hard"};
// Indices into a player's m_Milestones, 8 being the end. The columns of MEANT and of the report's
// table follow the same order, so a change here has to be made there too.
constexpr int MILESTONES[] = {2, 5, 6, 7, 8}; // stages, and the end

struct Average
{
    double missions = 0;
    double day = 0;
};

// Of those campaigns that came so far; the end counts only when it was won.
Average AverageOf(const std::vector<CampaignPlayer>& players, int stage)
{
    Average sum;
    int count = 0;
    for (const CampaignPlayer& player : players)
    {
        const CampaignPlayer::Milestone& milestone = player.m_Milestones[stage];
        // Zero missions mark a stage that this player did not reach. Such a campaign enters
        // neither the sum nor the count: if 15 of 20 players came so far, the divisor is 15.
        if (milestone.missions == 0 || (stage == 8 && player.m_End != CampaignPlayer::End::Won))
            continue;
        sum.missions += milestone.missions;
        sum.day += milestone.day;
        count++;
    }
    // With nobody to count, the average is 0 and 0. That avoids a division by zero and still fails
    // the comparison with MEANT, whose tolerances do not reach down to 0.
    return count == 0 ? Average() : Average{sum.missions / count, sum.day / count};
}

class SimulatedCampaign : public RunningCampaign
{
protected:
    static constexpr int32_t LONGEST = 60; // days

    // Length and difficulty go in before Start, so that they are in place when the campaign
    // begins. Campaign and player share one seed, which makes the pair repeatable.
    CampaignPlayer Begin(Fortune fortune, int32_t length, int32_t difficulty, uint32_t seed)
    {
        m_Game.m_nCampaignLength = length;
        m_Game.m_nDifficulty = difficulty;
        Start(seed);
        return {fortune, seed};
    }
    // The campaigns follow one another in one shared state, so each is played before the next
    // Begin replaces it. Length and difficulty are also indices into the names above and must be 0
    // to 2.
    std::vector<CampaignPlayer> PlayAll(Fortune fortune, int32_t length, int32_t difficulty)
    {
        std::vector<CampaignPlayer> players;
        for (uint32_t seed = 1; seed <= SEEDS; seed++)
        {
            // This reference holds just for the current round, as the next emplace_back may move
            // the players.
            CampaignPlayer& player = players.emplace_back(Begin(fortune, length, difficulty, seed));
            player.PlayUntil(LONGEST);
            // Day() takes no player but reads the running campaign, so the fault has to be
            // reported before the next seed starts.
            EXPECT_EQ(player.m_Fault, "") << LENGTHS[length] << ' ' << DIFFICULTIES[difficulty] << ' ' << seed
                                          << " on day " << CampaignPlayer::Day();
        }
        return players;
    }
};

struct Expectation
{
    Fortune fortune;
    int32_t length;
    CampaignPlayer::End end; // of all campaigns; None: some are won and some lost
    // The latest day on which a campaign may end, that day included.
    int32_t lastDay;
};
class SimulatedCampaigns : public SimulatedCampaign, public testing::WithParamInterface<Expectation>
{
};

constexpr auto WON = CampaignPlayer::End::Won;
constexpr auto LOST = CampaignPlayer::End::Lost;
constexpr Expectation EXPECTATIONS[] = {
    {Fortune::WinsAll, 0, WON, 40},
    {Fortune::WinsAll, 1, WON, 40},
    {Fortune::WinsAll, 2, WON, 40},
    {Fortune::LosesAll, 0, LOST, 45},
    {Fortune::LosesAll, 1, LOST, 45},
    {Fortune::LosesAll, 2, LOST, 45},
    {Fortune::StaysAway, 0, LOST, 20},
    {Fortune::StaysAway, 1, LOST, 20},
    {Fortune::StaysAway, 2, LOST, 20},
};

TEST_P(SimulatedCampaigns, EndAsTheirPlayersDeserve)
{
    const auto& [fortune, length, end, lastDay] = GetParam();
    // One expectation covers 3 difficulties with 20 seeds each, so a single campaign out of 60
    // with another end fails it.
    for (int32_t difficulty = 0; difficulty < 3; difficulty++)
        for (const CampaignPlayer& player : PlayAll(fortune, length, difficulty))
        {
            EXPECT_EQ(player.m_End, end) << DIFFICULTIES[difficulty] << ": " << player.m_Reason;
            EXPECT_LE(player.m_Milestones[8].day, lastDay) << DIFFICULTIES[difficulty];
        }
}
INSTANTIATE_TEST_SUITE_P(Fortunes, SimulatedCampaigns, testing::ValuesIn(EXPECTATIONS));

// The parameter is a length from 0 to 2, which also picks the row of MEANT.
class UsualCampaigns : public SimulatedCampaign, public testing::WithParamInterface<int32_t>
{
};

TEST_P(UsualCampaigns, TakeTheTimeTheyAreMeantTo)
{
    // On normal difficulty, at the beginnings of stages 2, 5, 6 and 7 and at the end.
    constexpr Average MEANT[3][5] = {
        {{10, 3}, {19, 5}, {34, 11}, {40, 12}, {45, 13}},
        {{15, 5}, {30, 8}, {49, 16}, {53, 17}, {58, 18}},
        {{21, 6}, {42, 11}, {68, 24}, {72, 24}, {77, 25}},
    };
    const int32_t length = GetParam();
    // The results of easy and hard are dropped: these two calls are there for the check on faults
    // inside PlayAll. The averages are compared on normal difficulty alone.
    PlayAll(Fortune::Usual, length, 0);
    PlayAll(Fortune::Usual, length, 2);
    const std::vector<CampaignPlayer> players = PlayAll(Fortune::Usual, length, 1);
    for (size_t i = 0; i < std::size(MILESTONES); i++)
    {
        const Average average = AverageOf(players, MILESTONES[i]);
        const Average& meant = MEANT[length][i];
        // A fifth either way is allowed. For the medium length, stage 2 is meant to begin after 15
        // missions on day 5, so averages of 12 to 18 missions and of 4 to 6 days pass.
        EXPECT_NEAR(average.missions, meant.missions, meant.missions / 5) << "stage " << MILESTONES[i];
        EXPECT_NEAR(average.day, meant.day, meant.day / 5) << "stage " << MILESTONES[i];
    }
}
INSTANTIATE_TEST_SUITE_P(Lengths, UsualCampaigns, testing::Range(0, 3));

TEST_F(SimulatedCampaign, GoesOnAlikeWhenItIsPutBack)
{
    constexpr int32_t DAYS = 10;
    const auto play = [this](bool isPutBack)
    {
        CampaignPlayer player = Begin(Fortune::WinsAll, 0, 1, 3);
        std::vector<CCampaign> days;
        for (int32_t day = 1; day <= DAYS; day++)
        {
            // On day 5, with PlayUntil(4) done, the campaign is played ahead to day 7 and then put
            // back. The remaining days have to come out as if that had not happened.
            if (isPutBack && day == DAYS / 2)
            {
                CampaignCheckpoint checkpoint;
                checkpoint.Take();
                // A copy plays ahead because the checkpoint is not given the player. The original
                // must keep the records it had when the checkpoint was taken.
                CampaignPlayer other = player;
                other.PlayUntil(day + 2);
                checkpoint.PutBack();
            }
            player.PlayUntil(day);
            // The whole campaign is copied after each day, so a difference that later evens out is
            // noticed as well.
            days.push_back(m_Campaign);
        }
        return days;
    };
    const std::vector<CCampaign> first = play(false);
    // Two undisturbed runs are compared first. If they differed, the next check would say nothing
    // about the checkpoint.
    EXPECT_TRUE(play(false) == first) << "the same seed gives another campaign";
    EXPECT_TRUE(play(true) == first) << "something was not put back";
}

// --- To be read: "campaign.md" in the folder that the environment variable SHOWCASE names.

using Players = std::vector<CampaignPlayer>;

// Each cell begins with its separator, so the caller writes the name before and the closing bar
// after.
void WriteAverages(std::ostream& out, const Players& players)
{
    for (const int stage : MILESTONES)
    {
        const Average average = AverageOf(players, stage);
        out << " | " << std::round(average.missions) << " / " << std::round(average.day);
    }
}

void WriteStatistics(std::ostream& out, const Players& players)
{
    std::map<std::string, int> ends;
    std::map<int32_t, int> kinds;
    int dead = 0;
    int sites = 0;
    int restDays = 0;
    int emptyDays = 0;
    for (const CampaignPlayer& player : players)
    {
        ends[player.m_Reason + (player.m_End == WON ? ", won" : ", lost")]++;
        for (const CampaignPlayer::Played& mission : player.m_Missions)
            kinds[mission.number]++;
        dead += player.m_nDead;
        sites += player.m_nSitesLost;
        std::set<int32_t> days;
        for (const CampaignPlayer::Played& mission : player.m_Missions)
            days.insert(mission.day);
        // Day 0 and the last day both count. If a campaign ends on day 10, has missions on 6 days
        // and a choice on 3 of the others, that makes 3 days of rest and 2 with nothing to do.
        for (int32_t day = 0; day <= player.m_Milestones[8].day; day++)
            if (!days.contains(day))
                (player.m_DaysWithChoice.contains(day) ? restDays : emptyDays)++;
    }
    // These divisions expect one player for each seed, as PlayAll returns them.
    out << "Dead: " << dead / SEEDS << ". Sites lost: " << sites / double(SEEDS)
        << ". Days of rest: " << restDays / double(SEEDS)
        << ". Days with nothing to do: " << emptyDays / double(SEEDS) << ". Ends:";
    for (const auto& [end, count] : ends)
        out << ' ' << end << " (" << count << ");";
    out << "\n\nMissions by kind:";
    // Rounded to one decimal: 33 missions over 20 seeds are 1.65 each, which becomes 16.5, then
    // 17, and is written as 1.7.
    for (const auto& [kind, count] : kinds)
        out << ' ' << kind << " x " << std::round(10.0 * count / SEEDS) / 10 << ',';
    out << "\n\n";
}

// The order of the checks decides what is drawn where several things share a cell: an active site
// hides a lair, a lair hides brood, and brood hides the ground.
char Letter(CityCell cell)
{
    const CCampaign& campaign = *g_lpCampaign;
    const auto site = std::ranges::find_if(campaign.m_Sites,
        [cell](const CitySite& candidate) { return candidate.m_bActive && candidate.Cell() == cell; });
    // The kind is used as an index into the string and must be 0 to 5; kind 4 is drawn as a space.
    if (site != campaign.m_Sites.end())
        return "HLPU F"[site->m_nKind];
    const int32_t state = campaign.m_BroodGrid[cell];
    if (state >= LAIR_NEW && state <= LAIR_MATURE)
        return '@';
    return IsBroodCell(cell) ? '#' : campaign.m_Tiles[cell] == 0 ? ' ' : '.';
}

void WriteCity(std::ostream& out)
{
    // The fence makes Markdown keep the spaces and line breaks, on which the map depends.
    out << "\n```\n";
    for (int y = 0; y < CITY_HEIGHT; y++)
    {
        for (int x = 0; x < CITY_WIDTH; x++)
            out << Letter({x, y});
        out << '\n';
    }
    out << "```\n\n";
}

void WriteDay(std::ostream& out, const CampaignPlayer& player, int32_t day)
{
    // The stage is read at the time of writing. As the day has been played by then, it is the
    // stage in which the day ended.
    out << "- Day " << day << ", stage " << g_lpCampaign->m_nStage << ':';
    for (const CampaignPlayer::Played& mission : player.m_Missions)
        if (mission.day == day)
            out << ' ' << mission.hour << "h " << mission.number << (mission.won ? " won," : " lost,");
    for (const auto& [when, number] : player.m_News)
        if (when == day)
            out << " news " << number;
    out << '\n';
}

TEST_F(SimulatedCampaign, Showcase)
{
    const char* const folder = std::getenv("SHOWCASE");
    if (!folder)
        GTEST_SKIP();
    std::ofstream out(std::string(folder) + "/campaign.md");
    out << "# Campaigns of " << SEEDS << " players who win six of seven missions\n\n"
        << "Missions played / day at the beginning of a stage.\n\n"
        << "| | stage 2 | stage 5 | stage 6 | stage 7 | end |\n|---|---|---|---|---|---|\n";
    // The map sorts by name, so the sections start with "long, easy", while the table is written
    // in the order of the loops. Adding entries leaves references to earlier ones valid.
    std::map<std::string, Players> campaigns;
    for (int length = 0; length < 3; length++)
        for (int difficulty = 0; difficulty < 3; difficulty++)
        {
            const std::string name = std::string(LENGTHS[length]) + ", " + DIFFICULTIES[difficulty];
            const Players& players = campaigns[name] = PlayAll(Fortune::Usual, length, difficulty);
            out << "| " << name;
            WriteAverages(out, players);
            out << " |\n";
        }
    for (const auto& [name, players] : campaigns)
    {
        out << "\n## " << name << "\n\n";
        WriteStatistics(out, players);
    }

    out << "# One campaign, medium and normal\n\n"
        << "H headquarters, L laboratory, P command post, F funding, U uplink, @ lair, # brood.\n";
    // The first one that goes all the way.
    const Players& players = campaigns["medium, normal"];
    // If nobody won, find returns the end and the seed becomes 21, one that the table has not
    // played.
    const auto winner = std::ranges::find(players, WON, &CampaignPlayer::m_End);
    const auto seed = static_cast<uint32_t>(winner - players.begin()) + 1;
    // The players kept no city, so the campaign is played again from its seed. This relies on
    // equal seeds giving equal campaigns.
    CampaignPlayer player = Begin(Fortune::Usual, 1, 1, seed);
    WriteCity(out);
    for (int32_t day = 0; day < LONGEST && player.m_End == CampaignPlayer::End::None; day++)
    {
        while (player.m_End == CampaignPlayer::End::None && CampaignPlayer::Day() == day)
        {
            // The stage is noted before each step, so that the city is drawn right after the step
            // that changes it, even in the middle of a day.
            const int32_t stage = m_Campaign.m_nStage;
            player.Step();
            if (m_Campaign.m_nStage == stage)
                continue;
            out << "\nStage " << m_Campaign.m_nStage << " begins:\n";
            WriteCity(out);
        }
        WriteDay(out, player, day);
    }
    WriteCity(out);
    out << "The end: " << player.m_Reason << (player.m_End == WON ? ", won.\n" : ", lost.\n");
}

} // namespace
