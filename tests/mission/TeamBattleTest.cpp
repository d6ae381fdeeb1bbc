/*
 * Plays small team games on maps drawn in letters and checks what captures, posts, deaths and
 * returns do to the scores. StartGame turns the letters into marked cells and starts two players
 * with one soldier each; tests then walk soldier 0 with GoTo, place or hurt soldier 1 directly,
 * and read the totals with ScoreOf and TallyOf. m_Places is filled while the map is built, so
 * StartGame has to come before any use of a letter. Turns pass just when a test runs them, which
 * lets the expected points be exact numbers.
 */
#include "mission/objective/TeamBattle.h"

#include "campaign/LevelType.h"
#include "mission/monsters/Monster.h"
#include "mission/weapons/Hits.h"
#include "support/SquadHost.h"

namespace
{

constexpr int BLUE = 1, RED = 7; // teams

// Two teams. Blue is led from here; red stands behind walls until somebody comes.
class TeamBattleTest : public SquadHost
{
protected:
    void StartGame(int mission, const MapRows& rows, int levelType = LEVEL_CAPTURE_FLAG)
    {
        m_Furnish = [this](SmallMap& map)
        {
            constexpr std::pair<char, int> MARKS[] = {{'a', 64}, {'b', 66}, {'A', 72}, {'B', 73}, {'m', 76},
                {'r', 14}}; // bases, starts, the middle
            m_Places = map.letters;
            // operator[] on m_Places would add a cell for a letter that the map lacks, so contains
            // is asked first.
            for (const auto& [letter, kind] : MARKS)
                if (m_Places.contains(letter))
                {
                    const CellPoint& place = m_Places[letter];
                    MapCell& cell = *map.map.grid.Edit(place.x, place.y, place.z);
                    cell.deployment = 1;
                    cell.kind = static_cast<uint8_t>(kind);
                }
            if (m_Places.contains('p'))
            {
                const CellPoint& post = m_Places['p'];
                MapCell& plate = *map.map.grid.Edit(post.x, post.y, post.z - 1);
                plate.type = CELL_SWITCH_UP;
                plate.tile = 805;
            }
        };
        // Entries of squad and commanders go in pairs: soldier 0 belongs to the local player 0,
        // soldier 1 to the remote player 1.
        StartOnMap(rows, {.mission = mission,
                             .levelType = levelType,
                             .squad = {0, 1},
                             .commanders = {{0, true, BLUE}, {1, false, RED}}});
        m_pLocation->m_nTimeLimit = 900;
    }
    void GoTo(char place)
    {
        Send(0, m_Places[place]);
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == m_Places[place]; })) << place;
        Run(2); // what it is worth comes with the next turns
    }
    int ScoreOf(int team) const { return m_pGame->m_TeamPoints.at(team); }
    int TallyOf(int member, TeamTally tally) const { return m_pGame->m_Kits[member].m_TeamScores[tally]; }

    std::map<char, CellPoint> m_Places;
};

// The room around B has walls on all sides, so red cannot walk out and get in the way of blue.
const MapRows FLAG_YARD = {
    "####################",
    "#aoAooooooxoooooobo#",
    "#ooooE##########ooo#",
    "########oBo#########",
    "########ooo#########",
    "####################",
};

TEST_F(TeamBattleTest, AFlagIsWorthPointsAtHomeAndWhileItStandsThere)
{
    StartGame(GAME_FLAGS, FLAG_YARD);
    GoTo('b');
    EXPECT_EQ(ScoreOf(BLUE), 0);
    EXPECT_NE(Soldier().FlagCellType, Soldier(1).FlagCellType);
    GoTo('a');
    EXPECT_EQ(ScoreOf(BLUE), 10);
    EXPECT_EQ(TallyOf(0, TALLY_FLAGS_CAPTURED), 1);
    // 220 turns are a little more than ten steps of 21 turns, so two periods of five steps are
    // complete: 10 + 2.
    Run(20 * 11);
    EXPECT_EQ(ScoreOf(BLUE), 12) << "a point every five steps";
}

TEST_F(TeamBattleTest, AFlagWhoseThiefFallsInTheBaseStandsThereAgain)
{
    MapRows yard = FLAG_YARD;
    yard[1] = "#aoAoooooomoooooobo#";
    StartGame(GAME_ONE_FLAG, yard);
    GoTo('m');
    GoTo('a');
    EXPECT_EQ(ScoreOf(BLUE), 10);
    GoTo('A');
    const CellPoint base = m_Places['a'];
    Squad().PlaceSoldierAtCell(1, {base.x + 1, base.y, base.z - 1}); // where blue came from
    Run(30);
    // Read at this point because the flag went on earning while blue walked away and until red
    // took it.
    const int points = ScoreOf(BLUE);
    Run(20 * 11);
    EXPECT_EQ(ScoreOf(BLUE), points) << "he has it in his hands";
    Squad().TakeDamage(1, 10000, 0, 0);
    Run(20 * 11);
    // One point for the soldier shot, and two for the flag that stands at home for 220 turns
    // again.
    EXPECT_EQ(ScoreOf(BLUE), points + 1 + 2);
}

TEST_F(TeamBattleTest, APostBelongsToWhoeverSteppedOnItLast)
{
    StartGame(GAME_POST, {"############", "#Aoooopoooo#", "#E##########", "####Boo#####", "############"},
        LEVEL_HOLD_POSITION);
    GoTo('p');
    EXPECT_EQ(ScoreOf(BLUE), 10);
    GoTo('A');
    GoTo('p');
    EXPECT_EQ(ScoreOf(BLUE), 10) << "it was theirs already";
    EXPECT_EQ(TallyOf(0, TALLY_POSTS_TAKEN), 1);

    const CellPoint post = m_Places['p'];
    Squad().PlaceSoldierAtCell(1, {post.x, post.y, post.z - 1});
    Run(30);
    EXPECT_EQ(ScoreOf(RED), 0) << "they fight for it on the same plate";
    Squad().TakeDamage(0, 10000, 0, 1);
    Run(45);
    // Ten for the post, which becomes his once blue no longer stands on it, and one for the
    // soldier shot.
    EXPECT_EQ(ScoreOf(RED), 10 + 1);
}

TEST_F(TeamBattleTest, TheFallenReturnWithAllThatTheyHad)
{
    StartGame(GAME_FLAGS, FLAG_YARD);
    const int32_t gun = Item(Soldier().ItemInHand).ItemId;
    GoTo('b');
    GoTo('x');
    const CellPoint fell = Squad().Cell(0);
    Squad().TakeDamage(0, 10000, 0, 1);
    Run(10);
    EXPECT_TRUE(Soldier().Dead);
    EXPECT_EQ(ScoreOf(RED), 1);
    EXPECT_EQ(Run(150), TICK_GOES_ON) << "nobody has won: he will be back";
    ASSERT_TRUE(RunUntil([&] { return Soldier().IsInPlay(); }, 100));
    EXPECT_EQ(Item(Soldier().ItemInHand).ItemId, gun);
    EXPECT_EQ(Soldier().Health, Soldier().MaxHealth);

    // Walking to the cell where he fell picks the flag up again. Had it gone back to b, the next
    // walk to a would earn nothing.
    Send(0, fell);
    Run(300);
    GoTo('a');
    EXPECT_EQ(ScoreOf(BLUE), 10) << "the flag lay where he had fallen";
}

TEST_F(TeamBattleTest, WhereItIsAboutSurvivalTheFallenReturnWithEmptyHandsAndLeaveAllThatTheyHad)
{
    StartGame(GAME_SURVIVAL, {"############", "#Eoooooooro#", "#rooooooooo#", "############"}, LEVEL_DOCKS);
    const CellPoint home = Squad().Cell(0);
    // With no health left, a single point of damage is enough to kill him.
    Soldier().SetHealth(0);
    Squad().TakeDamage(0, 1, 0, 1); // which his vest outlives
    Run(10);
    ASSERT_TRUE(Soldier().Dead);
    EXPECT_NE(m_pLocation->m_pItems->FindWorldWeaponAt({home.x, home.y, home.z - 1}), -1);
    // Red now occupies the cell where blue began, so a return to that cell would put two soldiers
    // in one.
    Squad().PlaceSoldierAtCell(1, {home.x, home.y, home.z - 1});
    ASSERT_TRUE(RunUntil([&] { return Soldier().IsInPlay(); }, 100));
    EXPECT_EQ(Soldier().ItemInHand, -1);
    EXPECT_EQ(Soldier().ArmourItem, -1);
    EXPECT_NE(Squad().Cell(0), Squad().Cell(1)) << "nobody arrives in somebody else";
}

TEST_F(TeamBattleTest, ThoseWhoFallInOneTurnReturnToPlacesOfTheirOwn)
{
    StartGame(GAME_ARENA, {"############", "#Eooooooooo#", "#ooooooroo##", "############"}, LEVEL_DOCKS);
    // Both fall before the next turn runs, each shot by the other, so both returns are due
    // together.
    for (const int soldier : {0, 1})
        Squad().TakeDamage(soldier, 10000, 0, 1 - soldier);
    Run(10);
    ASSERT_TRUE(Soldier(0).Dead && Soldier(1).Dead);
    ASSERT_TRUE(RunUntil([&] { return Soldier(0).IsInPlay() && Soldier(1).IsInPlay(); }, 100));
    // The map has a single r, so the second soldier has to be given some other cell.
    EXPECT_EQ(Squad().Cell(0), m_Places['r']);
    EXPECT_NE(Squad().Cell(1), Squad().Cell(0));
}

TEST_F(TeamBattleTest, NobodyAimsAtTheFallenUntilTheyReturn)
{
    StartGame(GAME_ARENA, {"############", "#Eooooooooo#", "#rooooooooo#", "#oooooooroo#", "############"},
        LEVEL_DOCKS);
    // The first operand is a set of bits for the soldiers who obey, here soldier 0; the second is
    // the index of the target.
    Post(COMMAND_ATTACK_UNIT, {1, 1});
    ASSERT_TRUE(RunUntil([&] { return Soldier(1).Dead != 0; }, 1000));
    Run(5);
    EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
    EXPECT_EQ(Soldier().TargetMonster, -1);
}

TEST_F(TeamBattleTest, TheLastTeamWinsWhenNobodyReturns)
{
    StartGame(GAME_ARENA, {"##########", "#rooo#ooo#", "#Eooo#oro#", "##########"}, LEVEL_DOCKS);
    m_pGame->m_TeamOptions[0] = 0;
    Squad().TakeDamage(1, 10000, 0, 0);
    EXPECT_EQ(Run(60), TICK_OVER);
    EXPECT_EQ(ScoreOf(BLUE), 10);
    // An arena shot pays ten to the shooter's team and costs the victim's team five.
    EXPECT_EQ(ScoreOf(RED), -5);
}

TEST_F(TeamBattleTest, TheRunnerHasAStartAndGetsPointsUntilTheEnd)
{
    constexpr int STEP = 21;
    m_Agree = [](CGameState& game)
    {
        game.m_nRunnerPlayer = 0;
        game.m_nMissionQuantity = 20;
    };
    StartGame(GAME_RUNNER_RETURNS, {"##########", "#rooo#ooo#", "#Eooo#oro#", "##########"}, LEVEL_DOCKS);
    // Has to follow StartGame, which sets 900.
    m_pLocation->m_nTimeLimit = 15;
    EXPECT_FALSE(Soldier(1).IsInPlay()) << "the hunter has to wait";
    Run(17 * STEP);
    EXPECT_TRUE(Soldier(1).IsInPlay());
    EXPECT_EQ(TallyOf(0, TALLY_POINTS), 0);
    Run(11 * STEP);
    EXPECT_EQ(TallyOf(0, TALLY_POINTS), 2);
    // 17, 11 and 15 make 43 steps, more than a head start of 15 and the 20 steps of the game.
    EXPECT_EQ(Run(15 * STEP), TICK_OVER);
    EXPECT_GE(TallyOf(0, TALLY_POINTS), 50);
    EXPECT_EQ(TallyOf(1, TALLY_POINTS), 0);
}

TEST_F(TeamBattleTest, TheOptionsDoWhatTheySay)
{
    const auto start = [this](int32_t isOn)
    {
        m_Agree = [isOn](CGameState& game)
        {
            for (const GameOption option :
                {OPTION_CREATURES, OPTION_ITEMS, OPTION_FULL_HEALTH, OPTION_FRIENDLY_FIRE})
                game.m_GameOptions[option] = isOn;
            game.m_GameOptions[OPTION_CREATURE_STRENGTH] = 1;
        };
        Start({.mission = GAME_ARENA,
            .levelType = LEVEL_UPTOWN_RESIDENTIAL,
            .squad = {0, 1, 2},
            .commanders = {{0, true, BLUE}, {0, true, BLUE}, {1, false, RED}},
            .hasBrood = true,
            .hasFinds = true});
    };
    // Soldier 1 is on the side of soldier 0 and soldier 2 is not, so the two attackers tell
    // friendly fire from any other.
    const auto isHurtBy = [this](int attacker)
    {
        const int before = Soldier(0).Health;
        TakeHit({.slot = Soldier(0).hSprite, .damage = 10, .kind = DAMAGE_TEARING, .attacker = attacker});
        return Soldier(0).Health < before;
    };
    const auto countStored = []
    { return std::ranges::count(g_lpWorldItems->m_Items, ITEM_STORED, &ItemRecord::ItemState); };

    start(1);
    const int health = Soldier().MaxHealth;
    EXPECT_TRUE(isHurtBy(1) && isHurtBy(2));
    EXPECT_GE(m_pLocation->m_pMonsters->m_Groups.size(), 3u);
    EXPECT_GT(countStored(), 0);

    // A second game replaces the first; health still holds the full value from that one, for
    // comparison with the half.
    start(0);
    EXPECT_EQ(Soldier().MaxHealth, health / 2);
    EXPECT_FALSE(isHurtBy(1));
    EXPECT_TRUE(isHurtBy(2));
    EXPECT_TRUE(m_pLocation->m_pMonsters->m_Groups.empty());
    EXPECT_EQ(countStored(), 0);
}

TEST_F(TeamBattleTest, WithEndlessAmmunitionNobodyReloads)
{
    StartGame(GAME_ARENA, {"############", "#Eooooooooo#", "#rooooooooo#", "#oooooooroo#", "############"},
        LEVEL_DOCKS);
    m_pGame->m_GameOptions[OPTION_ENDLESS_AMMUNITION] = 1;
    const int magazine = Item(Soldier().ItemInHand).Magazine;
    const int rounds = Item(magazine).Rounds;
    const int health = Soldier(1).Health;
    Post(COMMAND_ATTACK_UNIT, {1, 1});
    // A wound proves that shots were fired; without it the unchanged rounds would show nothing.
    EXPECT_TRUE(RunUntil([&] { return Soldier(1).Health < health; }, 400));
    EXPECT_EQ(Item(magazine).Rounds, rounds);
}

} // namespace
