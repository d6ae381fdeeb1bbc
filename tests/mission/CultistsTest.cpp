/*
 * Checks how cultists notice, hunt, surround and keep away from things on small maps drawn as rows
 * of characters. A test starts such a map, places creatures and soldiers, writes straight into
 * their records, and then either asks the creature manager a question or lets turns run until
 * something happens. Where the outcome depends on random draws, a test may repeat it under fixed
 * seeds and ask for a share of successes or a median. The furnishing callback and the debug choice
 * outlive a single start, so a test that sets them has to clear them again.
 */
#include "support/CreatureHost.h"

#include "mission/creatures/Faithful.h"
#include "mission/creatures/FaithfulAnimations.h"
#include "mission/location/WallPoints.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/ObjectTypes.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "support/SquadHost.h"

#include <gmock/gmock.h>

#include <optional>

namespace
{

// Holds two ways of measuring time. TurnsUntilNoticed asks only for contacts, turn by turn, while
// Survive plays a whole fight and MedianLife repeats it under several seeds.
class CultistsTest : public CreatureHost
{
protected:
    // The turns until the cultist goes for the first soldier, or nothing.
    std::optional<int> TurnsUntilNoticed(int record, int longest)
    {
        for (int turn = 1; turn <= longest; turn++)
        {
            // Only the clock and the contact check go on. No whole turn is run, so the soldier's
            // own behaviour doesn't replace what a test has written into his record between two
            // checks.
            g_nTickCounter++;
            Creatures().UpdateSquadContacts();
            if (Creature(record).TargetCreature != -1)
                return turn;
        }
        return {};
    }

    // The seconds that a soldier who doesn't fight back lives, at most a minute.
    double Survive(int cultists, bool hasCover, uint32_t seed)
    {
        // 1200 turns at 20 a second are 60 seconds. Whoever lives longer counts as if he had died
        // after exactly a minute.
        constexpr int MINUTE = 1200;
        constexpr int TURNS_A_SECOND = 20;
        const MapRows rows(20, "....................");
        MapRows yard = rows;
        yard[8] = "..........E.........";
        m_Furnish = [&](SmallMap& map)
        {
            // The wall is three cells wide and two levels high, in row 9. It stands directly
            // between the soldier in row 8 and the cultists, who are added around row 14.
            for (int level = 0; level < 2 && hasCover; level++)
                for (int x = 9; x <= 11; x++)
                    map.Set(At(x, 9).x, At(x, 9).y, SmallMap::GROUND + level, CELL_SOLID);
        };
        StartOnMap(yard, {.squad = {0}});
        // The callback refers to a parameter of this call, so it must not be left behind for a
        // later start.
        m_Furnish = {};
        // Seeding comes after the start, so whatever was drawn while the map was set up has no
        // influence on the fight, and equal seeds begin with equal draws.
        SeedGameRand(seed);
        Soldier().MoveSpeed = PACE_WALK;
        Soldier().AutoUse = 0;
        TakeOffVest();
        AddCultists(At(10, 14), cultists);
        for (int turn = 1; turn <= MINUTE; turn++)
        {
            // One turn at a time, so that the death is dated to the turn. The cast below comes
            // before the division: turn 310 gives 15.5 seconds, not 15.
            Run(1);
            if (Soldier().Dead)
                return static_cast<double>(turn) / TURNS_A_SECOND;
        }
        return MINUTE / TURNS_A_SECOND;
    }
    double MedianLife(int cultists, bool hasCover)
    {
        std::vector<double> lives;
        for (uint32_t seed = 1; seed <= 15; seed++)
            lives.push_back(Survive(cultists, hasCover, seed));
        // With 15 lives the middle index is 7, and nth_element puts there the value that has seven
        // others on either side. A median isn't pulled up by the few fights that reach the limit
        // of a minute, as a mean would be.
        std::ranges::nth_element(lives, lives.begin() + lives.size() / 2);
        return lives[lives.size() / 2];
    }
};

} // namespace

TEST_F(CultistsTest, NoticeByWhatASoldierDoes)
{
    constexpr int SECOND = 20; // turns
    // Zero can't be mistaken for a time, because the turns are counted from 1.
    constexpr int UNNOTICED = 0;
    // The limits are in turns. The jogger, for example, has to be noticed from outside the view
    // between turn 20 and turn 80: neither at once nor too late.
    struct Look
    {
        const char* soldier;
        int pace;
        bool moves;
        int stance;
        bool isCovered;
        int inView;  // noticed within that time
        int outside; // the same, outside the view
        int earliestOutside = 1;
    };
    constexpr Look LOOKS[] = {{"runs", PACE_RUN, true, STANCE_STAND, false, 1, SECOND},
        {"jogs", PACE_JOG, true, STANCE_STAND, false, 1, 4 * SECOND, SECOND},
        {"walks", PACE_WALK, true, STANCE_STAND, false, 1, UNNOTICED},
        {"stands", PACE_RUN, false, STANCE_STAND, false, 1, UNNOTICED},
        {"lies", PACE_RUN, false, STANCE_PRONE, false, 3 * SECOND, UNNOTICED},
        {"stands behind a wall", PACE_RUN, false, STANCE_STAND, true, UNNOTICED, UNNOTICED}};
    // Each case is tried with 20 seeds. Of these, 18 must come out right within the view and 16
    // outside it, which leaves room for unlucky draws.
    constexpr int SEEDS = 20;

    const MapRows yard(20, "....................");
    MapRows rows = yard;
    rows[4] = "..........E.........";
    StartOnMap(rows, {.squad = {0}});
    Run(1);
    SoldierRecord& soldier = Soldier();
    const int watcher = AddCultist(At(10, 10));
    ASSERT_NE(watcher, -1);
    MemberRecord& member = *m_pDatabase->GetMemberById(soldier.RosterSlot);
    // Counts the seeds whose outcome lies within the limits. If the latest turn is UNNOTICED, the
    // earliest is ignored and an outcome is right only if 200 turns pass without contact.
    const auto count = [&](int earliest, int latest)
    {
        int right = 0;
        for (int seed = 0; seed < SEEDS; seed++)
        {
            SeedGameRand(1000 + seed);
            // The creature has to forget the soldier before every attempt. A target left from the
            // last seed would end the next count on its first turn.
            Creature(watcher).TargetCreature = -1;
            Creature(watcher).TargetKind = CREATURE_TARGET_NONE;
            Creature(watcher).ReactionSlots = {};
            const auto turn = TurnsUntilNoticed(watcher, 10 * SECOND);
            // For limits of 20 and 80, turn 35 adds one, while turn 12 or no turn at all adds
            // nothing.
            right += latest == UNNOTICED ? !turn : turn && *turn >= earliest && *turn <= latest;
        }
        return right;
    };

    // The limits are the same for every concealment, so even 50 may not move a case out of its
    // limits.
    for (const int concealment : {0, 25, 50})
        for (const Look& look : LOOKS)
        {
            SCOPED_TRACE(testing::Message() << look.soldier << ", concealment " << concealment);
            member.m_nConcealment = concealment;
            soldier.MoveSpeed = look.pace;
            soldier.AnimMoves = look.moves;
            soldier.Stance = look.stance;
            soldier.NeighbourValues.fill(look.isCovered);
            // The soldier is six rows above the watcher. Heading 0 looks towards the smaller rows
            // and so at him, and 180 turns the watcher's back on him.
            g_lpSprite->SetAngles(Creature(watcher).hSprite, 0, 0);
            EXPECT_GE(count(1, look.inView), SEEDS * 9 / 10);
            g_lpSprite->SetAngles(Creature(watcher).hSprite, 180, 0);
            EXPECT_GE(count(look.earliestOutside, look.outside), SEEDS * 8 / 10) << "outside the view";
        }

    // Raising a gun is a movement, too.
    Squad().SetAnimation(0, ANIMATION_PAUSE_STANDING);
    // The last case of the table left him covered, which would hide him here. With the cover gone
    // and the back still turned, the animation set above has to get him noticed within 20 turns.
    soldier.MoveSpeed = PACE_RUN;
    soldier.Stance = STANCE_STAND;
    soldier.NeighbourValues.fill(0);
    g_lpSprite->SetAngles(Creature(watcher).hSprite, 180, 0);
    EXPECT_GE(count(1, SECOND), SEEDS * 8 / 10);

    // Shots are heard beyond everything that is seen, but for those of silent guns.
    Put(0, At(10, 0));
    // Ten rows of 32 units are 320, which is more than the attack range of 256 and less than the
    // radius of 384. So the shot carries to the watcher although the soldier is beyond the range.
    Creature(watcher).AttackRange = 256;
    soldier.HeldItemRadius = 384;
    soldier.AnimFires = 1;
    soldier.UnseenAttacker = 0;
    EXPECT_EQ(count(1, 1), SEEDS);
    soldier.UnseenAttacker = 1;
    EXPECT_EQ(count(1, UNNOTICED), SEEDS);
}

// Of a silent shot they know only what they see.
TEST_F(CultistsTest, StirWhenTheySeeAMateFall)
{
    // The same scene is played twice, once with the mates turned away from the victim and once
    // with them looking at it. Only in the second may the group be alarmed.
    for (const bool looks : {false, true})
    {
        StartOnMap(
            {"E...............", "................", "................", "................"}, {.squad = {0}});
        const std::vector<int> group = AddCultists(At(12, 1), 3);
        ASSERT_EQ(group.size(), 3);
        Soldier().MoveSpeed = PACE_WALK;
        Soldier().UnseenAttacker = 1;
        for (const int record : group)
        {
            const int sprite = Creature(record).hSprite;
            const float towards = AngleBetweenSprites(sprite, Creature(group[0]).hSprite);
            // Subtracting 180 can lead below zero, as 90 becomes -90, so the result is brought
            // back into the range of headings.
            g_lpSprite->SetAngles(sprite, looks ? towards : NormaliseHeading(towards - 180), 0);
            Creature(record).AttackRange = 0;
        }
        // Even the one who is hit must not learn where the shot came from. The death that follows
        // names no killer either (-1), so an alarm can come only from what the mates see.
        Creatures().AnswerAttacker(group[0], Soldier().hSprite, CREATURE_TARGET_ATTACKER);
        EXPECT_EQ(Creature(group[0]).TargetCreature, -1);
        Creatures().OnMonsterKilled(group[0], -1, 0, 0);
        EXPECT_EQ(Creatures().m_Groups.front().Alarmed, looks);
        EXPECT_EQ(Creature(group[1]).TargetCreature, -1) << "nobody knows who it was";
    }
}

// A shot that falls far away disturbs no prayer, but one that hits what they pray to does.
TEST_F(CultistsTest, GetUpWhenTheirTotemIsHit)
{
    // With an intact totem the wait of 600 turns has to run out, which RunUntil reports as false.
    // With a damaged one the cultist has to stop praying before that. The soldier starts 25 rows
    // away from the cultist.
    constexpr int SECOND = 20;
    for (const auto state : {VehicleRecord::INTACT, VehicleRecord::DAMAGED})
    {
        MapRows yard(30, "....................");
        yard.back() = "E...................";
        StartOnMap(yard, {.mission = MISSION_TOTEM, .squad = {0}});
        m_pLocation->m_Progress.vehicles = {
            {.type = OBJECT_TOTEM, .sprite = PutObject(At(10, 2)), .state = state}};
        const int monk = AddCultist(At(10, 4));
        EXPECT_EQ(RunUntil([&] { return Creature(monk).CurrentAction != FAITHFUL_PRAYS; }, 30 * SECOND),
            state == VehicleRecord::DAMAGED);
    }
}

TEST_F(CultistsTest, SeeAndSurroundAlikeFromEverySide)
{
    // The same scene is built four times, each time turned by another quarter. Everything the
    // creatures see and choose is turned back and written down as numbers, so the four lists must
    // be equal. A difference shows that some rule prefers a direction of the grid.
    constexpr int SIZE = 15;
    struct Place
    {
        int column;
        int row;
    };
    const auto turnPlace = [](Place place, int quarters)
    {
        // One quarter leads from column and row to 14 - row and column. The place {7, 12} becomes
        // {2, 7}, then {7, 2}, then {12, 7}, and with the fourth quarter {7, 12} again. The
        // soldier at {7, 7} stays where he is.
        for (int i = 0; i < quarters; i++)
            place = {SIZE - 1 - place.row, place.column};
        return place;
    };
    // Pillars: what a longer wall hides depends on its end.
    const std::vector<std::string> scene = {"...............", "...............", "...#...........",
        "...............", "...............", "...............", ".........#.....", ".......E.......",
        ".......#.......", "...............", "..........#....", "...#...........", "...............",
        "...............", "..............."};
    constexpr Place CULTISTS[] = {{7, 12}, {12, 5}, {2, 8}, {12, 11}, {9, 4}};

    using Facts = std::vector<int>;
    std::vector<Facts> seen;
    for (int quarters = 0; quarters < 4; quarters++)
    {
        std::vector<std::string> turned(SIZE, std::string(SIZE, '.'));
        for (int row = 0; row < SIZE; row++)
            for (int column = 0; column < SIZE; column++)
            {
                const Place place = turnPlace({column, row}, quarters);
                turned[place.row][place.column] = scene[row][column];
            }
        StartOnMap({turned.begin(), turned.end()}, {.squad = {0}});
        Run(1);
        const auto turnBack = [&](int x, int y)
        {
            // The quarters still missing from a full circle bring a cell back to the first scene.
            // It is then packed into one number, so that row 7, column 12 is 712.
            const Place place = turnPlace({x - SmallMap::LEFT, y - SmallMap::TOP}, 4 - quarters);
            return 100 * place.row + place.column;
        };

        const std::vector<int> group = AddCultists(At(0, 0), std::size(CULTISTS));
        ASSERT_EQ(group.size(), std::size(CULTISTS));
        // The group was added in a corner. Its sprites are now moved by hand to the turned places,
        // in the same order for each quarter, so the same index stands for the same place.
        for (size_t i = 0; i < group.size(); i++)
        {
            const Place place = turnPlace(CULTISTS[i], quarters);
            const WorldPoint at = FloorCentre(At(place.column, place.row));
            SpriteSlot& sprite = m_pSprites->Slot(Creature(group[i]).hSprite);
            sprite.x = at.x;
            sprite.y = at.y;
        }
        // The grid of occupants has to be rebuilt because the sprites were moved without a turn.
        // Otherwise the questions below would be answered from the old places.
        m_pLocation->BuildOccupancyGrid();
        Creatures().UpdateSquadContacts();

        Facts facts;
        const int soldier = Soldier().hSprite;
        // All targets and guns are set before the next loop lets the first creature choose a place
        // to attack from.
        for (const int record : group)
        {
            MonsterRecord& creature = Creature(record);
            creature.TargetCreature = soldier;
            creature.GunModelKind = GUN_RIFLE;
            facts.push_back(Creatures().CanSeeCreature(creature.hSprite, soldier, false, 1, true));
            facts.push_back(Creatures().HasLineOfFire(creature.hSprite, soldier));
            facts.push_back(Creatures().CoverHitChance(record));
        }
        for (const int record : group)
        {
            Creatures().Getattackingposition(
                *Creatures().FindGroupOfMonster(record), record, Squad().Cell(0));
            facts.push_back(turnBack(Creature(record).AttackX, Creature(record).AttackY));
        }
        const Place threat = turnPlace(CULTISTS[4], quarters);
        std::vector<CellPoint> cover =
            m_pLocation->m_WallPoints.FindPointsTowards(Squad().Cell(0), At(threat.column, threat.row), 100);
        Facts cells;
        for (const CellPoint& cell : cover)
            cells.push_back(turnBack(cell.x, cell.y));
        // The search may find the same cells in another order once the scene is turned, and only
        // the set of cells matters.
        std::ranges::sort(cells);
        facts.insert(facts.end(), cells.begin(), cells.end());
        seen.push_back(facts);
    }
    EXPECT_THAT(seen, testing::Each(seen.front()));
}

TEST_F(CultistsTest, AreKeptOffByAWallOnTheirSideAlone)
{
    // A look counts as clear only if the answer is 2.
    constexpr int LOOKS = 20, CLEARLY = 2;
    constexpr std::pair<int, int> SIDES[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    for (const auto& [wallX, wallY] : SIDES)
    {
        // The place of the wall is captured by value, so the callback doesn't depend on the loop's
        // variables.
        m_Furnish = [x = 6 + wallX, y = 6 + wallY](SmallMap& map)
        {
            for (int level = 0; level < 2; level++) // up to the hips
                map.Set(At(x, y).x, At(x, y).y, SmallMap::GROUND + level, CELL_SOLID);
        };
        // Every row holds an entry in its middle, so the soldier is put into the centre by hand.
        // From there each cultist is five cells away, in column or row 1 or 11.
        StartOnMap(MapRows(13, "......E......"), {.squad = {0}});
        Put(0, At(6, 6));
        Run(1);
        const int soldier = Soldier().hSprite;
        std::vector<int> chances, clearLooks;
        for (const auto& [x, y] : SIDES)
        {
            const int record = AddCultist(At(6 + 5 * x, 6 + 5 * y));
            ASSERT_NE(record, -1);
            Creature(record).TargetCreature = soldier;
            chances.push_back(Creatures().CoverHitChance(record));
            clearLooks.push_back(0);
            for (int look = 0; look < LOOKS; look++)
                clearLooks.back() += Creatures().CanSeeCreature(Creature(record).hSprite, soldier) == CLEARLY;
        }
        // Three of the four sides are open, so the highest chance is that of an open side. The
        // covered one must have half of it, rounded down: 75 would become 37.
        const int open = *std::ranges::max_element(chances);
        for (size_t side = 0; side < std::size(SIDES); side++)
        {
            SCOPED_TRACE(testing::Message() << "wall " << wallX << ' ' << wallY << ", from side " << side);
            const bool isCovered = SIDES[side] == std::pair(wallX, wallY);
            EXPECT_EQ(chances[side], isCovered ? open / 2 : open);
            // From an open side all 20 looks must be clear. From behind the wall a single look
            // that isn't clear is enough.
            EXPECT_EQ(clearLooks[side] == LOOKS, !isCovered);
        }
    }
    m_Furnish = {};
}

TEST_F(CultistsTest, ThrowGrenadesAtWhoeverIsInReach)
{
    // The squad must outlast three rounds of grenades. The choice is global, so it is reset at the
    // end of the test.
    g_DebugChoice.squadUnhurt = true;
    for (const int distance : {2, 5, 11})
    {
        SCOPED_TRACE(distance);
        StartOnMap(MapRows(10, "E..............."), {.squad = {0, 1, 2}});
        for (const int soldier : {0, 1, 2})
            Put(soldier, At(1, 4 + soldier));
        const CellPoint place = At(1 + distance, 5);
        const int record = AddCultist(place);
        ASSERT_NE(record, -1);
        Creature(record).CarriesGrenades = 1;
        // This condition also acts. Before every check it puts the cultist back on his place and
        // turns him to 270, towards the smaller columns where the squad stands, so his own walking
        // can't change the distance under test.
        const auto throws = [&]
        {
            // Wherever he went, he is back and looks at them.
            SpriteSlot& sprite = m_pSprites->Slot(Creature(record).hSprite);
            sprite.x = FloorCentre(place).x;
            sprite.y = FloorCentre(place).y;
            sprite.heading = 270;
            return Creature(record).lpAnimationSlot->Number == FAITHFUL_THROW;
        };
        EXPECT_TRUE(RunUntil(throws));
    }
    g_DebugChoice = {};
}

// The game looks for room on that side.
TEST_F(CultistsTest, DodgeIntoTheRoomThatWasFound)
{
    // These are the headings for a creature that faces 0, as a new cultist does here. Each step is
    // followed in the numbering by its variant with a gun, which is why withGun is simply added.
    constexpr std::pair<int, int> HEADINGS[] = {{FAITHFUL_STEP_LEFT, 270}, {FAITHFUL_STEP_RIGHT, 90},
        {FAITHFUL_STEP_AHEAD, 0}, {FAITHFUL_STEP_BACK, 180}};
    for (const auto& [step, heading] : HEADINGS)
        for (const int withGun : {0, 1})
        {
            SCOPED_TRACE(step + withGun);
            StartOnMap(MapRows(12, "E..........."), {.squad = {}});
            const int record = AddCultist(At(6, 6));
            Run(3);
            const WorldPoint from = g_lpSprite->GetPosition(Creature(record).hSprite);
            Creatures().ClassOf(record).PlayAnimation(record, step + withGun);
            Run(16);
            const WorldPoint to = g_lpSprite->GetPosition(Creature(record).hSprite);
            // Rounding can turn 359.8 into 360, which the remainder makes 0 again.
            EXPECT_EQ(std::lround(AngleBetweenPoints(from.x, from.y, to.x, to.y)) % 360, heading);
        }
}

TEST_F(CultistsTest, LeaveTimeToReact)
{
    // These are limits on the balance of a fight, in seconds. If a single cultist needs 20, a wall
    // has to stretch that to at least 30. At the upper limit of 30 it would be 45, still below the
    // minute at which Survive stops.
    const double alone = MedianLife(1, false);
    EXPECT_GE(alone, 15);
    EXPECT_LE(alone, 30);
    EXPECT_GE(MedianLife(1, true), 1.5 * alone);
    const double surrounded = MedianLife(4, false);
    EXPECT_GE(surrounded, 4);
    EXPECT_LE(surrounded, 8);
}

// A weapon on a base of its own: they take cover from it, and go round it as long as it stands.
TEST_F(CultistsTest, KeepAwayFromWhatStandsOnABase)
{
    constexpr int TOO_NEAR = 4;
    MapRows rows(24, "........................");
    rows[0] = "E.......................";
    StartOnMap(rows, {.squad = {0}});
    const std::vector<int> cultists = AddCultists(At(12, 20), 2);
    ASSERT_EQ(cultists.size(), 2u);
    // The base stands in column 12, exactly on the straight line from row 20 to the goal in row 2,
    // so a path that ignored it would lead across it.
    const CellPoint place = At(12, 12);
    const int base = g_lpWorldItems->AddItem(
        {.floor = {place.x, place.y, place.z - 1}, .id = 5, .itemClass = ITEM_BASE_1, .state = ITEM_LYING});
    g_lpWorldItems->m_Markers.LinkMarkedItem(base, base);
    Creatures().AlertFaithfulGroup(cultists[0], place);
    for (const int cultist : cultists)
        EXPECT_EQ(Creature(cultist).AlertFlag, 1) << "one tells the others";

    // Sends the first cultist past the base and returns how near he came, counted as the larger of
    // the two differences: five columns and one row are 5. The condition of RunUntil takes this
    // measure on the way and ends it at row 3.
    const auto distanceOnTheWay = [&]
    {
        EXPECT_EQ(
            Creatures().RequestRoute(cultists[0], At(12, 2), HUNTER_WALKS, HUNTER_IDLE), RouteAnswer::Found);
        int nearest = 100;
        EXPECT_TRUE(RunUntil(
            [&]
            {
                const CellPoint at = CellOfCreature(cultists[0]);
                nearest = std::min(nearest, std::max(std::abs(at.x - place.x), std::abs(at.y - place.y)));
                return at.y <= At(0, 3).y;
            }));
        return nearest;
    };
    EXPECT_GT(distanceOnTheWay(), TOO_NEAR);
    // The cell itself stays empty, so it was no wall in the grid that sent him round.
    EXPECT_EQ(g_lpZoneMap->grid.GetCellType(place.x, place.y, place.z), CELL_EMPTY);
    // No turn passes after the removal, so the marker must be gone and the flag cleared without
    // one.
    g_lpWorldItems->RemoveItem(base);
    EXPECT_FALSE(Creatures().FindAlertMarker(cultists[0]));
    EXPECT_EQ(Creature(cultists[0]).AlertFlag, 0);
}
