/*
 * Sets giants, monsters made of several sprites, against small squads in a hall, over a pit or
 * behind a wall, and checks how they wake, fight, are hurt and die. A test builds its map first,
 * then adds a giant and steers the soldiers by cells or posted commands while turns run. AddGiant
 * gives a creature record, and the sprite slots that hits and blasts need are looked up from it.
 * Most fights are loops that end at the awaited event or at a limit of turns, after which the
 * result is judged.
 */
#include "support/CreatureHost.h"

#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"

#include <algorithm>

namespace
{

constexpr int SECOND = 20; // turns

class GiantsTest : public CreatureHost
{
protected:
    static constexpr int WALL_ROW = 15;

    // A wide hall; behind the wall one looks over it.
    void BeginInHall(const MissionChoice& choice, int wallHeight = 0)
    {
        // The hall has 26 rows of 30 columns. Positions in the tests rely on this size, such as
        // the corners (0, 25) and (29, 0).
        MapRows hall(26, "..............................");
        hall[24] = "...............E..............";
        // The wall runs across all 30 columns, so nobody can walk around it. With a height of 0
        // the inner loop sets nothing and the hall stays open.
        m_Furnish = [wallHeight](SmallMap& map)
        {
            for (int column = 0; column < 30; column++)
                for (int level = 0; level < wallHeight; level++)
                    map.Set(
                        At(column, WALL_ROW).x, At(column, WALL_ROW).y, SmallMap::GROUND + level, CELL_SOLID);
        };
        StartOnMap(hall, choice);
        m_Furnish = {};
        Run(1);
    }
    // The result is the index of a creature record, not a sprite slot, or -1 if no creature could
    // be made. Forcing the variant keeps each run on the giant that the trace names.
    int AddGiant(int type, int variant, const CellPoint& cell) const
    {
        const std::vector<int> group =
            AddGroup(cell, {.type = type, .count = 1, .behaviour = BEHAVIOUR_STAY, .forcedVariant = variant});
        return group.empty() ? -1 : group.front();
    }
    // Unused entries hold -1 and are left out, so the size of the result is the number of limbs
    // the giant really has.
    std::vector<int> PartsOf(int record) const
    {
        std::vector<int> parts;
        for (const int sprite : Creature(record).hSectionSprites)
            if (sprite != -1)
                parts.push_back(sprite);
        return parts;
    }
};

// The Mind is not among them, because it can't be hurt and has tests of its own.
constexpr std::pair<int, int> GIANTS[] = {
    {MONSTER_MATRIARCH, 0}, {MONSTER_MATRIARCH, 1}, {MONSTER_MATRIARCH, 2}, {MONSTER_TETRARCH, 0}};

} // namespace

TEST_F(GiantsTest, TurnAndDieAsOne)
{
    for (const auto& [type, variant] : GIANTS)
    {
        SCOPED_TRACE(testing::Message() << type << ", " << variant);
        BeginInHall({.squad = {0}});
        const int giant = AddGiant(type, variant, At(15, 10));
        ASSERT_NE(giant, -1);
        const std::vector<int> parts = PartsOf(giant);
        ASSERT_EQ(parts.size(), 4);
        const int body = Creature(giant).hSprite;

        // Whatever bursts beside any of its limbs hurts it, once.
        const int health = Creature(giant).Health;
        const SpriteSlot& sprite = m_pSprites->Slot(body);
        Run(2);
        // The burst is centred 20 inside the left edge of the body's frame box, at half its
        // height. It may cost 40 points at most: if each of the four parts passed the damage on,
        // the loss could grow beyond that.
        m_pSprites->ApplyBlast(-1, sprite.playfieldX + sprite.frameBox.x + 20,
            sprite.playfieldY + sprite.frameBox.y + sprite.frameBox.height / 2, 40, 32, 1, -1);
        EXPECT_LT(Creature(giant).Health, health);
        EXPECT_GE(Creature(giant).Health, health - 40);

        // A stunned giant must freeze as a whole. The frame of each part is noted and has to be
        // the same ten turns later, so no limb may go on moving by itself.
        Creatures().Stun(giant);
        std::vector<int> frames;
        for (const int part : parts)
            frames.push_back(m_pSprites->Slot(part).frameNumber);
        Run(10);
        for (size_t part = 0; part < parts.size(); part++)
            EXPECT_EQ(m_pSprites->Slot(parts[part]).frameNumber, frames[part]);

        // Four parts die but the attacker gets one kill. The creature's record is given up within
        // three turns, while the body's sprite has to stay visible long after that.
        const int kills = m_pGame->m_Kits[0].m_nKills;
        TakeHit({.slot = body, .damage = 10000, .attacker = 0});
        Run(3);
        EXPECT_FALSE(Creature(giant).InUse);
        EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, kills + 1);
        Run(3 * SECOND);
        EXPECT_TRUE(sprite.inUse && !sprite.hidden) << "it lies there";
    }
}

// Without room for its last limb nothing of it is left.
TEST_F(GiantsTest, AreWholeOrNotThere)
{
    BeginInHall({.squad = {0}});
    const auto count = [this]
    {
        int used = 0;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            used += m_pSprites->Slot(slot).inUse;
        return used;
    };
    // Done before the slots are filled, so that any sprites this may create are already in the
    // count.
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_TETRARCH));
    // Exactly three slots stay free, one too few for the four parts. The loop relies on each
    // CreateSprite taking a slot, or it would not end.
    while (count() < SPRITE_SLOTS - 3)
        m_pSprites->CreateSprite({.pool = POOL_FORCED}, {});
    EXPECT_EQ(AddGiant(MONSTER_TETRARCH, 0, At(15, 10)), -1);
    // The slots taken before the giant failed must have been given back, or the count would be
    // higher than before.
    EXPECT_EQ(count(), SPRITE_SLOTS - 3);
}

TEST_F(GiantsTest, AMatriarchComesOutOfAnEmptyPit)
{
    constexpr int DEEP = 18;
    BeginInHall({.squad = {0}});
    // The soldier waits in one corner and she is created in the opposite one, 29 columns and 25
    // rows away.
    Put(0, At(0, 25));
    const MonsterGroup* const group = Creatures().CreateGroupAt(
        {.type = MONSTER_MATRIARCH, .count = 1, .behaviour = BEHAVIOUR_STAY}, CellCorner(At(29, 0)));
    ASSERT_TRUE(group);
    const int sprite = Creature(group->Members.front().Record).hSprite;
    Run(2 * SECOND);
    EXPECT_TRUE(m_pSprites->Slot(sprite).hidden) << "the last group comes, but she can't";
    EXPECT_EQ(m_pSprites->Slot(sprite).frameNumber, DEEP);
    Put(0, At(15, 12));
    // Her frame number falls from 18 as she rises. After five turns she is visible but still above
    // 5, and one second later she is below it.
    Run(5);
    EXPECT_FALSE(m_pSprites->Slot(sprite).hidden);
    EXPECT_GT(m_pSprites->Slot(sprite).frameNumber, 5);
    Run(SECOND);
    EXPECT_LT(m_pSprites->Slot(sprite).frameNumber, 5);
}

// Their meshes are made for these places.
TEST_F(GiantsTest, TakeAStepWhenTheyWake)
{
    const struct
    {
        int type;
        int variant;
        // The Matriarch rises by 40, from -80 to -40, and stays in place otherwise. The Mind keeps
        // its height and shifts by 8 on both other axes, from 56 to 48.
        WorldPoint asleep, awake; // from the corner of their point
    } cases[] = {
        {MONSTER_MATRIARCH, 1, {-32, 32, -80}, {-32, 32, -40}}, {MONSTER_MIND, 0, {56, 56, 0}, {48, 48, 0}}};
    for (const auto& is : cases)
    {
        SCOPED_TRACE(is.type);
        BeginInHall({.squad = {0}});
        const WorldPoint corner = CellCorner(At(15, 10));
        MonsterGroup* const group =
            Creatures().CreateGroupAt({.type = is.type, .count = 1, .forcedVariant = is.variant}, corner);
        ASSERT_TRUE(group);
        // All parts of a giant share one position, so each of them is held against the same offset
        // from the corner.
        const auto expectAt = [&](const WorldPoint& place)
        {
            for (const int part : PartsOf(group->Members.front().Record))
            {
                const WorldPoint at = m_pSprites->GetPosition(part);
                EXPECT_EQ(at.x - corner.x, place.x);
                EXPECT_EQ(at.y - corner.y, place.y);
                EXPECT_EQ(at.z - corner.z, place.z);
            }
        };
        expectAt(is.asleep);
        // Woken directly, so the test doesn't depend on a soldier coming near.
        CMonster::ActivateGroup(*group);
        Run(2 * SECOND);
        expectAt(is.awake);
    }
}

// Over a pit nothing would stay in the air.
TEST_F(GiantsTest, GrenadesBurstBesideTheirPits)
{
    // The blanks in rows 4 to 10 and columns 10 to 16 are the pit, seven cells each way. The giant
    // at (14, 6) is over it, the soldier at (14, 15) stands on firm ground.
    MapRows hall(20, "..........       ..........");
    for (size_t row = 0; row < hall.size(); row++)
        if (row < 4 || row > 10)
            hall[row] = "...........................";
    hall[18] = "..............E............";
    for (const auto& [type, variant] : GIANTS)
    {
        SCOPED_TRACE(testing::Message() << type << ", " << variant);
        StartOnMap(hall, {.squad = {0}});
        Run(1);
        Put(0, At(14, 15));
        const int giant = AddGiant(type, variant, At(14, 6));
        ASSERT_NE(giant, -1);
        const int health = Creature(giant).Health;
        Post(COMMAND_SELECT_GROUP, {1, 0});
        Post(COMMAND_TAKE_THROWABLE, {1});
        // The attack is ordered only once the throwable is in his hand, since otherwise the damage
        // could come from another weapon.
        ASSERT_TRUE(RunUntil([this] { return Soldier().HeldWeaponClass == HELD_THROWABLE; }, 5 * SECOND));
        Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(giant)});
        EXPECT_TRUE(RunUntil([&] { return Creature(giant).Health < health; }, 10 * SECOND));
    }
}

TEST_F(GiantsTest, GoOnAfterAKill)
{
    for (const auto& [type, variant] : GIANTS)
    {
        SCOPED_TRACE(testing::Message() << type << ", " << variant);
        BeginInHall({.squad = {0, 1}});
        ASSERT_NE(AddGiant(type, variant, At(15, 10)), -1);
        // Ends when both are dead, or after 2400 turns, in which case the check below fails.
        for (int turn = 0; turn < 120 * SECOND && !(Soldier(0).Dead && Soldier(1).Dead); turn++)
        {
            for (int soldier = 0; soldier < 2 && turn % SECOND == 0; soldier++)
            {
                Soldier(soldier).MoveSpeed = PACE_RUN;
                Soldier(soldier).AutoUse = 0;
                // Once a second both turn round: soldier 0 runs between columns 10 and 14, soldier
                // 1 between 16 and 20. They have to keep running, because the first Matriarch
                // leaves alone whoever stands still. Row 15 is free here, as this hall is built
                // without a wall.
                Send(soldier, At(10 + 6 * soldier + turn / SECOND % 2 * 4, WALL_ROW));
            }
            Run(1);
        }
        EXPECT_TRUE(Soldier(0).Dead && Soldier(1).Dead);
    }
}

// They look the other way: an order to attack is none to walk up to them.
TEST_F(GiantsTest, AreFiredAtFromAfar)
{
    constexpr int DISTANCE = 12; // cells
    for (const auto& [type, variant] : GIANTS)
    {
        SCOPED_TRACE(testing::Message() << type << ", " << variant);
        BeginInHall({.squad = {0}});
        const int giant = AddGiant(type, variant, At(15, 5));
        ASSERT_NE(giant, -1);
        const int health = Creature(giant).Health;
        Put(0, At(15, 5 + DISTANCE));
        Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(giant)});
        EXPECT_TRUE(RunUntil([&] { return Creature(giant).Health < health; }, 10 * SECOND));
        // He has to hit from the cell he was put in, 12 rows away; a step towards the giant would
        // fail the test.
        EXPECT_EQ(Squad().Cell(0), At(15, 5 + DISTANCE));
    }
}

// For each answer to a giant somebody who knows it, and somebody who doesn't.
TEST_F(GiantsTest, HaveWeaknessesToFindOut)
{
    constexpr int NEAR = 5, FAR = 13; // cells
    const struct
    {
        const char* answer;
        int type;
        int variant;
        int wallHeight;
        int distance; // in cells
        bool runs;
        bool isHurt;
    } cases[] = {
        {"Tetrarch, in the open", MONSTER_TETRARCH, 0, 0, 10, false, true},
        {"Tetrarch: stay behind cover", MONSTER_TETRARCH, 0, 3, 10, false, false},
        {"Matriarch, at her feet", MONSTER_MATRIARCH, 0, 0, NEAR, true, true},
        {"Matriarch: stay far away", MONSTER_MATRIARCH, 0, 0, FAR, true, false},
        {"Matriarch: stand still", MONSTER_MATRIARCH, 0, 0, NEAR, false, false},
        {"Matriarch who spits, in the open", MONSTER_MATRIARCH, 1, 0, FAR, true, true},
        {"Matriarch who spits: stay behind cover", MONSTER_MATRIARCH, 1, 3, FAR, true, false},
    };
    for (const auto& is : cases)
    {
        SCOPED_TRACE(is.answer);
        BeginInHall({.squad = {0}}, is.wallHeight);
        Soldier().MoveSpeed = PACE_WALK; // and doesn't fire
        // The row right behind the wall. From here NEAR puts the giant in row 11 and FAR in row 3,
        // both on the other side.
        const int row = WALL_ROW + 1;
        Put(0, At(15, row));
        ASSERT_NE(AddGiant(is.type, is.variant, At(15, row - is.distance)), -1);
        // Stops at the first point lost. Where no harm is expected, all 400 turns have to pass.
        for (int turn = 0; turn < 20 * SECOND && Soldier().Health == Soldier().MaxHealth; turn++)
        {
            if (is.runs && turn % SECOND == 0)
            {
                Soldier().MoveSpeed = PACE_RUN;
                Soldier().AutoUse = 0;
                // The runner is sent to column 13 at turn 0, to 17 at turn 20, to 13 again at turn
                // 40, and so on. He moves sideways only, so his distance in rows stays as the case
                // demands.
                Send(0, At(turn % (2 * SECOND) == 0 ? 13 : 17, row));
            }
            Run(1);
        }
        EXPECT_EQ(Soldier().Health < Soldier().MaxHealth, is.isHurt);
    }
}

TEST_F(GiantsTest, NothingHurtsTheMind)
{
    BeginInHall({.squad = {0, 1}});
    const int mind = AddGiant(MONSTER_MIND, 0, At(15, 16));
    ASSERT_NE(mind, -1);
    const int tally = m_pGame->m_nKills;
    TakeHit({.slot = Creature(mind).hSprite, .damage = 10000, .attacker = 0});
    // Ten seconds beside the Mind give both soldiers time to pick it as a target, which the count
    // of attackers then rules out.
    Run(10 * SECOND);
    EXPECT_TRUE(Creature(mind).InUse);
    EXPECT_EQ(m_pGame->m_nKills, tally);
    for (int soldier = 0; soldier < 2; soldier++)
        EXPECT_EQ(Soldier(soldier).AttackerCount, 0) << "nobody fires at it";
}

TEST_F(GiantsTest, TheMindLetsEverybodyPass)
{
    BeginInHall({.squad = {0}});
    // It stands in column 15, right on the straight way from row 20 to row 2, and must neither
    // block the soldier nor cost him health.
    ASSERT_NE(AddGiant(MONSTER_MIND, 0, At(15, 12)), -1);
    Put(0, At(15, 20));
    Send(0, At(15, 2));
    EXPECT_TRUE(RunUntil([this] { return Squad().Cell(0) == At(15, 2); }));
    EXPECT_EQ(Soldier().Health, Soldier().MaxHealth);
}

TEST_F(GiantsTest, FallToFourBehindCover)
{
    constexpr int WALL = 3, LONGEST = 120 * SECOND;
    for (const auto& [type, variant] : GIANTS)
        for (const int wallHeight : {WALL, 0})
        {
            SCOPED_TRACE(testing::Message() << type << ", " << variant << " wall " << wallHeight);
            BeginInHall({.squad = {0, 1, 2, 3}}, wallHeight);
            const int giant = AddGiant(type, variant, At(15, 5));
            // They line up behind the wall in columns 9, 13, 17 and 21, eleven rows from the
            // giant.
            for (int soldier = 0; soldier < 4; soldier++)
                Put(soldier, At(9 + 4 * soldier, WALL_ROW + 1));
            int turn = 0;
            for (; turn < LONGEST && Creature(giant).InUse; turn++)
            {
                // The order is repeated every second, so nobody stays idle if an earlier one
                // lapses. The 15 has a bit for each of the four soldiers, as the 1 in other tests
                // stands for soldier 0 alone.
                if (turn % SECOND == 0)
                    Post(COMMAND_ATTACK_CREATURE, {15, static_cast<uint16_t>(giant)});
                Run(1);
            }
            int lost = 0;
            // Health below zero counts as zero, so a dead soldier adds his full health and no
            // more. With a maximum of 100 and a health of -20 that is 100, not 120.
            for (int soldier = 0; soldier < 4; soldier++)
                lost += Soldier(soldier).MaxHealth - std::max(Soldier(soldier).Health, 0);
            if (wallHeight == WALL)
            {
                // Behind cover the fight has to last between 500 and 1800 turns. A giant that
                // never falls leaves turn at 2400 and fails the upper bound.
                EXPECT_GE(turn, 25 * SECOND);
                EXPECT_LE(turn, 90 * SECOND);
                EXPECT_LT(lost, 30);
            }
            else if (type != MONSTER_MATRIARCH || variant != 0) // she only has claws
            {
                EXPECT_GT(lost, 30);
            }
        }
}
