/*
 * Puts groups of creatures on small drawn yards, plays turn by turn and checks how they hunt,
 * move, strike and die. AddBrood places a group, IsHunted and WoundBeforeItStrikes play a lone
 * soldier against one creature, and Fight plays four soldiers against a group. The last three
 * start a new map, so records from before such a call must not be used after it. Several tests
 * call IsHunted to get a creature that is already hunting, take its record from the first group
 * and play on from there.
 */
#include "campaign/ItemNumber.h"
#include "support/CreatureHost.h"

#include "mission/creatures/Satyr.h"
#include "mission/creatures/SatyrAnimations.h"
#include "mission/creatures/Spawn.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"

#include <cstdlib>
#include <ctime>
#include <gmock/gmock.h>

namespace
{

constexpr int SECOND = 20; // turns

struct Foe
{
    const char* name;
    int type;
    int count;
    bool isHeavy = false; // the squad has come for it
};

// Seconds are game time, turns divided by SECOND. The loss is averaged over four soldiers, so one
// dead man among three unhurt makes 25.
struct Outcome
{
    double seconds = 0;
    double lost = 0; // per cent of the squad's health
};

class BroodTest : public CreatureHost
{
protected:
    std::vector<int> AddBrood(const CellPoint& cell, int type, int count, int variant = -1) const
    {
        return AddGroup(
            cell, {.type = type, .count = count, .behaviour = BEHAVIOUR_STAY, .forcedVariant = variant});
    }

    // A creature no longer in use counts as WORLD_SIZE away, so a living one that is nearer wins.
    // With none left the first of the group comes back. The group must not be empty, as the result
    // of the search is dereferenced at once.
    int NearestOf(const std::vector<int>& group) const
    {
        const auto distance = [this](int record)
        {
            return Creature(record).InUse
                       ? DistanceBetweenSprites(Soldier().hSprite, Creature(record).hSprite)
                       : WORLD_SIZE;
        };
        return *std::ranges::min_element(group, {}, distance);
    }

    // The soldiers stand in higher rows, which lie to the south, so this turns the group towards
    // them. The heading is set in the sprite and in the record alike, or the two would disagree.
    void LookSouth(const std::vector<int>& group) const
    {
        for (const int record : group)
        {
            g_lpSprite->SetAngles(Creature(record).hSprite, 180, 0);
            Creature(record).Heading = 180;
        }
    }

    static constexpr int ROW = 16; // of a lone soldier
    // Whether a lone soldier who does that is attacked, though it stands in their view.
    bool IsHunted(int type, int variant, const std::function<void(int turn)>& act, int cells = 7)
    {
        MapRows yard(24, "....................");
        yard[ROW] = "..........E.........";
        StartOnMap(yard, {.squad = {0}});
        Run(1);
        Soldier().MoveSpeed = PACE_WALK; // and doesn't fire
        const std::vector<int> group = AddBrood(At(10, ROW - cells), type, 1, variant);
        EXPECT_FALSE(group.empty());
        LookSouth(group);
        for (int turn = 0; turn < 12 * SECOND; turn++)
        {
            act(turn);
            Run(1);
            if (Creature(group.front()).TargetCreature == Soldier().hSprite)
                return true;
        }
        return false;
    }
    // Gives orders only in turns divisible by 40: at 0, 80 and 160 he is sent to column 4, at 40,
    // 120 and 200 to column 16. So he keeps crossing the creature's view.
    void RunAbout(int turn)
    {
        if (turn % (2 * SECOND) != 0)
            return;
        Soldier().MoveSpeed = PACE_RUN;
        Soldier().AutoUse = 0;
        Send(0, At(turn % (4 * SECOND) == 0 ? 4 : 16, ROW));
    }

    // What a lone soldier has done to it, in per cent of its health, when it first strikes at him.
    int WoundBeforeItStrikes(int type, int variant, int cells, bool firesAtOnce)
    {
        constexpr int RIFLEMAN = 2;
        MapRows yard(24, "....................");
        yard[22] = "..........E.........";
        StartOnMap(yard, {.squad = {RIFLEMAN}});
        Run(1);
        Soldier().MoveSpeed = PACE_WALK;
        const int record = AddBrood(At(10, 22 - cells), type, 1, variant).front();
        LookSouth({record});
        MonsterRecord& creature = Creature(record);
        creature.TargetCreature = Soldier().hSprite;
        creature.TargetKind = CREATURE_TARGET_SOLDIER;
        const int health = creature.Health;
        for (int turn = 0; turn < 20 * SECOND && !creature.FiringAnimation && creature.InUse; turn++)
        {
            const bool canClick = m_pSprites->Slot(creature.hSprite).spriteClass == EVENT_CLASS_CREATURE;
            if (firesAtOnce && canClick && Soldier().FireTarget != record)
                Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(record), 0, 0});
            Run(1);
        }
        // The share left is rounded down, so even a scratch counts: 199 of 200 leaves 19900 / 200
        // = 99 and gives 1. A health below zero is taken as 0 and gives 100.
        return 100 - 100 * std::max(creature.Health, 0) / health;
    }

    // Two take Oxen, one a Terrier and one a Lancer, and all of them plated vests.
    static void TakeHeavyKit(int soldier)
    {
        constexpr std::array GUNS = {10, 10, 16, 13};
        constexpr int MAGAZINES = 6;
        KitRecord& kit = g_lpGameState->m_Kits[soldier];
        kit.m_Items = {};
        const WeaponRecord& gun = *g_lpCharacterDatabase->GetWeaponById(GUNS[soldier]);
        AddKitItem(soldier, gun.m_nId, gun.m_nClass);
        kit.m_QuickItems = {};
        kit.m_QuickItems[0] = {static_cast<uint8_t>(gun.m_nClass), static_cast<uint8_t>(gun.m_nId)};
        const auto add = [soldier](int id)
        { AddKitItem(soldier, id, g_lpCharacterDatabase->GetEquipmentById(id)->m_nClass); };
        add(GEAR_PLATED_VEST);
        for (int i = 0; i < MAGAZINES; i++) // or as many as he can still carry
            add(gun.m_AmmoIds[0]);
    }

    Outcome Fight(const Foe& foe, uint32_t seed)
    {
        constexpr int MINUTE = 60 * SECOND, PADDED = 2, IN_PLATES = 3;
        const int health = foe.isHeavy ? 200 : 150;
        MapRows yard(24, "........................");
        yard[12] = "............E...........";
        // The kit is handed out while StartOnMap sets things up, and the check of ArmourVariant
        // below shows that the soldiers really wear it. The hook refers to this call's foe, so it
        // is cleared once the map has started.
        m_Furnish = [&](SmallMap&)
        {
            if (foe.isHeavy)
                for (int soldier = 0; soldier < 4; soldier++)
                    TakeHeavyKit(soldier);
        };
        StartOnMap(yard, {.squad = {0, 1, 2, 3}});
        m_Furnish = {};
        Run(1);
        for (int soldier = 0; soldier < 4; soldier++) // nobody stands in the blast that meets his mate
            Put(soldier, At(6 + 4 * soldier, 12));
        // Seeded only now, so that whatever the start of the map has drawn does not shift the
        // fight.
        SeedGameRand(seed);
        for (SoldierRecord& soldier : Squad().Soldiers())
            if (soldier.Present)
            {
                soldier.MaxHealth = health;
                soldier.SetHealth(health);
            }
        for (int soldier = 0; soldier < 4; soldier++)
            EXPECT_EQ(Soldier(soldier).ArmourVariant, foe.isHeavy ? IN_PLATES : PADDED) << soldier;
        const std::vector<int> group = AddBrood(At(12, 2), foe.type, foe.count);
        EXPECT_EQ(group.size(), foe.count);
        LookSouth(group);
        const auto isOver = [&]
        { return std::ranges::none_of(group, [&](int record) { return Creature(record).InUse; }); };
        // They fire at the nearest one until it falls.
        int target = -1;
        int turns = 0;
        for (; turns < MINUTE && !isOver(); turns++)
        {
            const auto canClick = [this](int record)
            { return m_pSprites->Slot(Creature(record).hSprite).spriteClass == EVENT_CLASS_CREATURE; };
            // A new target is chosen only when there is none or the last one has fallen; -1 is
            // tested first, so it is not used as a record. If the nearest can't be attacked yet,
            // the squad looks again next turn.
            if ((target == -1 || !Creature(target).InUse) && canClick(NearestOf(group)))
            {
                target = NearestOf(group);
                Post(COMMAND_ATTACK_CREATURE, {15, static_cast<uint16_t>(target), 0, 0});
            }
            Run(1);
        }
        // A dead soldier counts as a full 100 whatever his health says. One dead and one at 75 of
        // 150 make (100 + 50) / 4 = 37.5.
        double lost = 0;
        for (const SoldierRecord& soldier : Squad().Soldiers())
            if (soldier.Present)
                lost += soldier.Dead ? 100 : 100 - 100.0 * soldier.Health / health;
        return {static_cast<double>(turns) / SECOND, lost / 4};
    }
};

} // namespace

// For each answer to a kind somebody who knows it, and somebody who doesn't.
TEST_F(BroodTest, HasWeaknessesToFindOut)
{
    constexpr int SCENTLESS_SUIT = 5;
    const auto stand = [](int) {};
    const auto run = [this](int turn) { RunAbout(turn); };
    const auto runInSuit = [this](int turn)
    {
        Soldier().ArmourVariant = SCENTLESS_SUIT;
        RunAbout(turn);
    };
    const auto runInOtherSuit = [this](int turn)
    {
        Soldier().ArmourVariant = SCENTLESS_SUIT - 1;
        RunAbout(turn);
    };
    const auto holdNothing = [this](int) { Soldier().ItemInHand = -1; };
    // Each row is played twice, on a map of its own: the wise one must stay untargeted for all 240
    // turns, the foolish one must be hunted within them. In the rows about suits both run the same
    // way, so only the suit differs.
    const struct
    {
        const char* answer;
        int type;
        int variant;
        std::function<void(int)> wise;
        std::function<void(int)> foolish;
        int cells = 7; // between them
    } answers[] = {
        {"Initiates: stand still", MONSTER_INITIATE, -1, stand, run},
        {"Initiates: wear the suit", MONSTER_INITIATE, -1, runInSuit, run},
        {"Kindred: hold nothing", MONSTER_KINDRED, 0, holdNothing, run},
        {"Grown Kindred: hold nothing", MONSTER_KINDRED, 2, holdNothing, run},
        {"Satyrs: wear the other suit", MONSTER_SATYR, -1, runInOtherSuit, run},
        {"Spawn: wear the suit", MONSTER_SPAWN, -1, runInSuit, run},
        {"Titans: stand still far away", MONSTER_TITAN, -1, stand, run, 14},
    };
    for (const auto& [answer, type, variant, wise, foolish, cells] : answers)
    {
        EXPECT_FALSE(IsHunted(type, variant, wise, cells)) << answer;
        EXPECT_TRUE(IsHunted(type, variant, foolish, cells)) << answer;
    }
}

TEST_F(BroodTest, WhoFiresInTimeWoundsThemFirst)
{
    const struct
    {
        const char* answer;
        int type;
        int variant;
        int cells;
    } answers[] = {{"Satyrs: fire while they spin", MONSTER_SATYR, -1, 9},
        {"Spawn: a rifle reaches farther than its guns", MONSTER_SPAWN, 1, 17}};
    for (const auto& [answer, type, variant, cells] : answers)
    {
        // Since any loss gives at least 1, comparing with 0 tells a wounded creature from an
        // untouched one.
        EXPECT_GT(WoundBeforeItStrikes(type, variant, cells, true), 0) << answer;
        EXPECT_EQ(WoundBeforeItStrikes(type, variant, cells, false), 0) << answer;
    }
}

// It turns more slowly than somebody runs round it. A step to each side is not enough.
TEST_F(BroodTest, TitansAreCircled)
{
    enum Dance
    {
        STANDS,
        STEPS,
        CIRCLES,
    };
    const auto survives = [this](Dance dance)
    {
        MapRows yard(24, "........................");
        yard[20] = "............E...........";
        StartOnMap(yard, {.squad = {0}});
        Run(1);
        Soldier().AutoUse = 0;
        const int titan = AddBrood(At(12, 12), MONSTER_TITAN, 1, 2).front();
        LookSouth({titan});
        Put(0, At(12, 16));
        for (int turn = 0; turn < 20 * SECOND && !Soldier().Dead; turn++)
        {
            constexpr float AWAY = 5 * CELL_SIZE, AHEAD = 60;
            if (dance == STEPS && turn % (2 * SECOND) == 0)
                Send(0, At(turn % (4 * SECOND) == 0 ? 12 : 13, 16));
            if (dance == CIRCLES && turn % 8 == 0)
            {
                Soldier().MoveSpeed = PACE_RUN;
                const WorldPoint middle = MiddleOfSprite(Creature(titan).hSprite);
                // The bearing from the titan to him plus 60 degrees gives the next point, five
                // cells from its middle. Reckoned anew every 8 turns, it stays ahead of him and
                // leads him round. The sum can pass a full circle, as 330 + 60 = 390 does, hence
                // NormaliseHeading.
                const float way =
                    NormaliseHeading(AngleBetweenSprites(Creature(titan).hSprite, Soldier().hSprite) + AHEAD);
                float x = 0, y = 0;
                PolarOffset(middle.x, middle.y, way, AWAY, x, y);
                Send(0, {CellOf(x), CellOf(y), SmallMap::GROUND});
            }
            Run(1);
        }
        return !Soldier().Dead;
    };
    EXPECT_TRUE(survives(CIRCLES));
    EXPECT_FALSE(survives(STEPS));
    EXPECT_FALSE(survives(STANDS));
}

TEST_F(BroodTest, ASatyrThatFallsInItsChangeLiesThereWhole)
{
    constexpr int HALF_FADED = 2;
    MapRows yard(24, "....................");
    yard[22] = "..........E.........";
    StartOnMap(yard, {.squad = {0}});
    Run(1);
    Put(0, At(10, 10));
    AddBrood(At(0, 0), MONSTER_INITIATE, 1); // the last group would never give up
    const int satyr = AddBrood(At(10, 2), MONSTER_SATYR, 1).front();
    LookSouth({satyr});
    ASSERT_TRUE(RunUntil([&] { return Creature(satyr).SatyrState == SATYR_BEAST; }, 20 * SECOND));
    Put(0, At(10, 23)); // out of its sight
    Soldier().MoveSpeed = PACE_WALK;
    // With its target out of sight and forgotten it changes back, and the fade level tells how far
    // it has got. The blow has to fall in the middle of that.
    Creature(satyr).ForgetTarget();
    // The slot itself is kept, because the record goes out of use when the satyr dies, while its
    // body is still to be checked through the sprite.
    const SpriteSlot& beast = m_pSprites->Slot(Creature(satyr).hSprite);
    ASSERT_TRUE(RunUntil([&] { return beast.fadeLevel == HALF_FADED; }, 20 * SECOND));
    TakeHit({.slot = Creature(satyr).hSprite, .damage = 5000, .attacker = 0});
    Run(SECOND);
    EXPECT_FALSE(Creature(satyr).InUse);
    EXPECT_TRUE(beast.inUse && !beast.hidden);
    EXPECT_EQ(beast.fadeLevel, 0);
}

// Whichever way they looked before, and wherever their target runs meanwhile.
TEST_F(BroodTest, SatyrsVaultOnlyWhereThereIsRoomAndRiseBeforeTheyArrive)
{
    constexpr int NEAR = 70, STRIDE = 50; // they end it first
    g_DebugChoice.squadUnhurt = true;
    MapRows yard(24, "........................");
    // Blocks of two by two cells leave lanes two cells wide. Rows divisible by 4 stay free, among
    // them row 12, where the soldier runs, and row 4, where the pair starts.
    for (size_t row = 1; row < yard.size(); row += 4)
        yard[row] = yard[row + 1] = "..##..##..##..##..##..##";
    yard[12] = "............E...........";
    StartOnMap(yard, {.squad = {0}});
    Run(1);
    SeedGameRand(1);
    Soldier().AutoUse = 0;
    const std::vector<int> pair = AddBrood(At(12, 4), MONSTER_SATYR, 2);
    ASSERT_EQ(pair.size(), 2u);
    bool hasVaulted = false;
    int nearest = WORLD_SIZE; // to where they run
    for (int turn = 0; turn < 120 * SECOND; turn++)
    {
        if (turn % (2 * SECOND) == 0)
            Send(0, At(turn % (4 * SECOND) == 0 ? 4 : 20, 12));
        Run(1);
        for (const int satyr : pair)
        {
            const CellPoint cell = CellOfCreature(satyr);
            const int animation = Creature(satyr).lpAnimationSlot->Number;
            hasVaulted |= animation == SATYR_VAULT_LEFT || animation == SATYR_VAULT_RIGHT;
            EXPECT_NE(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z), CELL_SOLID)
                << satyr << " in turn " << turn;
            // Only turns in the running animation count, and the smallest distance to the cell
            // they run to is kept. It must fall below 70 but not below 70 - 50 = 20, so they stop
            // running within the last stride and not on the spot itself.
            if (animation == SATYR_RUN)
                nearest =
                    std::min(nearest, DistanceBetweenPoints(g_lpSprite->GetPosition(Creature(satyr).hSprite),
                                          FloorCentre(Creature(satyr).RouteCell())));
        }
    }
    EXPECT_TRUE(hasVaulted);
    EXPECT_LT(nearest, NEAR);
    EXPECT_GE(nearest, NEAR - STRIDE);
    g_DebugChoice = {};
}

TEST_F(BroodTest, SatyrsStepAsideWhereNoWayLeadsToTheirTarget)
{
    MapRows yard(24, "....................");
    yard[12] = "....######.#####....";
    yard[20] = "....############....";
    for (int row = 13; row < 20; row++)
        yard[row] = "....#..........#....";
    yard[2] = "..........E.........";
    StartOnMap(yard, {.squad = {0}});
    Run(1);
    Soldier().AutoUse = 0;
    const int satyr = AddBrood(At(10, 6), MONSTER_SATYR, 1).front();
    // Column 10 of row 12 is the only way into the pen. It is filled once the satyr stands
    // outside, and then the soldier is put inside.
    const CellPoint gate = At(10, 12);
    for (int level = 0; level < SmallMap::ROOM; level++)
        g_lpZoneMap->grid.SetCellType(gate.x, gate.y, gate.z + level, CELL_SOLID);
    Put(0, At(10, 16));
    Creature(satyr).TargetCreature = Soldier().hSprite;
    Creature(satyr).TargetKind = CREATURE_TARGET_SOLDIER;
    const auto stepsAside = [&]
    {
        // Relies on the steps and vaults having consecutive numbers, from SATYR_STEP_LEFT to
        // SATYR_VAULT_RIGHT, with no other animation between them.
        const int animation = Creature(satyr).lpAnimationSlot->Number;
        return animation >= SATYR_STEP_LEFT && animation <= SATYR_VAULT_RIGHT;
    };
    bool hasStepped = false;
    for (const int column : {6, 13, 6, 13})
    {
        Put(0, At(column, 16));
        hasStepped |= RunUntil(stepsAside, 4 * SECOND);
    }
    EXPECT_TRUE(hasStepped);
}

// Nobody has built it stairs there.
TEST_F(BroodTest, SatyrsFightOnTheirOwnLevel)
{
    const auto isStruck = [this](bool isOnRoof)
    {
        constexpr int LEVELS = 4;
        // The block, four by four cells and four levels high, is there in both runs, so that it
        // cannot explain the difference. He stands either on top of it, in row 15 and four levels
        // up, or on the ground before it in row 12.
        m_Furnish = [](SmallMap& map)
        {
            for (int x = 8; x < 12; x++)
                for (int y = 14; y < 18; y++)
                    for (int z = 0; z < LEVELS; z++)
                        map.Set(At(x, y).x, At(x, y).y, SmallMap::GROUND + z, CELL_SOLID);
        };
        MapRows yard(24, "....................");
        yard[22] = "..........E.........";
        StartOnMap(yard, {.squad = {0}});
        m_Furnish = {};
        Run(1);
        CellPoint place = At(10, isOnRoof ? 15 : 12);
        place.z += isOnRoof ? LEVELS : 0;
        Put(0, place);
        const int satyr = AddBrood(At(10, 6), MONSTER_SATYR, 1).front();
        LookSouth({satyr});
        return RunUntil([&] { return Creature(satyr).FiringAnimation != 0; }, 20 * SECOND);
    };
    EXPECT_FALSE(isStruck(true));
    EXPECT_TRUE(isStruck(false));
}

TEST_F(BroodTest, InitiatesForgetWhoeverStandsStill)
{
    ASSERT_TRUE(IsHunted(MONSTER_INITIATE, -1, [this](int turn) { RunAbout(turn); }));
    const int hunter = Creatures().m_Groups.front().Members.front().Record;
    Put(0, At(10, 23));
    // His last order to run may still be under way and would keep him moving, so it is halted.
    Squad().HaltAndStand(0);
    Soldier().MoveSpeed = PACE_WALK;
    EXPECT_TRUE(RunUntil([&] { return Creature(hunter).TargetCreature == -1; }, 15 * SECOND));
}

TEST_F(BroodTest, BeastsTurnBeforeTheyStrike)
{
    constexpr int BEASTS[] = {MONSTER_KINDRED, MONSTER_SPAWN, MONSTER_TITAN};
    for (const int type : BEASTS)
        for (const int heading : {20, 90, 180, 270})
        {
            SCOPED_TRACE(testing::Message() << type << ", " << heading);
            StartOnMap(MapRows(16, "E..............."), {.squad = {}});
            const std::vector<int> group = AddBrood(At(8, 8), type, 1, 0);
            ASSERT_EQ(group.size(), 1);
            const SpriteSlot& sprite = m_pSprites->Slot(Creature(group[0]).hSprite);
            // This only asks for the turn: the sprite keeps heading 0 until turns are played. The
            // comparison below is exact, so the creature must end on the heading itself, 20 as
            // well as 270, and not swing past it. There is no squad to draw its attention.
            g_lpMonster->SetFacing(group[0], static_cast<float>(heading));
            EXPECT_EQ(sprite.heading, 0) << "not at once";
            EXPECT_TRUE(RunUntil(
                [&]
                {
                    return sprite.heading == static_cast<float>(heading) &&
                           !Creatures().ClassOf(group[0]).NeedsTurn(group[0], heading);
                },
                8 * SECOND));
        }
}

// In the open: from where it halts, and from farther away.
TEST_F(BroodTest, ASpawnHitsWhoeverStandsStill)
{
    for (const int variant : {MORTAR_SPAWN, ARMED_SPAWN, CLAWED_SPAWN})
        for (const int cells : {3, 6, 10})
        {
            SCOPED_TRACE(testing::Message() << "variant " << variant << ", " << cells << " cells");
            ASSERT_TRUE(IsHunted(MONSTER_SPAWN, variant, [this](int turn) { RunAbout(turn); }));
            const int spawn = Creatures().m_Groups.front().Members.front().Record;
            // It may have walked since it was placed, so the distance is measured from the cell
            // where it is now.
            CellPoint place = CellOfCreature(spawn);
            place.y += cells;
            Put(0, place);
            Squad().HaltAndStand(0);
            const int health = Soldier().Health;
            EXPECT_TRUE(RunUntil([&] { return Soldier().Health < health; }, 60 * SECOND));
        }
}

TEST_F(BroodTest, TheLumpsOfASpawnsMortarFollowOneAnother)
{
    ASSERT_TRUE(IsHunted(MONSTER_SPAWN, MORTAR_SPAWN, [this](int turn) { RunAbout(turn); }));
    const auto countInAir = [this]
    {
        int count = 0;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        {
            const SpriteSlot& sprite = m_pSprites->Slot(slot);
            count += sprite.inUse && sprite.kind == SPRITE_WORLD && !sprite.hidden;
        }
        return count;
    };
    ASSERT_TRUE(RunUntil([&] { return countInAir() != 0; }));
    // Two sprites show at first and six only four turns later, so the lumps leave one after
    // another and not in a single burst.
    EXPECT_EQ(countInAir(), 2);
    Run(4);
    EXPECT_EQ(countInAir(), 6);
}

TEST_F(BroodTest, ATitansFistsKill)
{
    EXPECT_TRUE(IsHunted(
        MONSTER_TITAN, 2, [](int) {}, 5));
    const int titan = Creatures().m_Groups.front().Members.front().Record;
    // With a single point of damage it is the gas that stops the titan, not the wound. He must
    // outlive the next 280 turns and then fall within 400 more, so the effect has to wear off.
    TakeHit({.slot = Creature(titan).hSprite, .damage = 1, .kind = DAMAGE_STUNNING_GAS});
    Run(14 * SECOND);
    EXPECT_FALSE(Soldier().Dead) << "gas stops it";
    EXPECT_TRUE(RunUntil([this] { return Soldier().Dead != 0; }, 20 * SECOND));
}

// Nobody could get at it there.
TEST_F(BroodTest, WhatIsStuckInAWallDies)
{
    for (const int type : {MONSTER_INITIATE, MONSTER_SATYR})
    {
        SCOPED_TRACE(type);
        StartOnMap(MapRows(16, "E..............."), {.squad = {}});
        const int stuck = AddBrood(At(4, 8), type, 1).front(), free = AddBrood(At(12, 8), type, 1).front();
        const CellPoint cell = CellOfCreature(stuck);
        // The wall goes up in the very cell where it stands. The other creature keeps its free
        // floor and must live through the same turns, and with no squad on the map nobody else can
        // have killed the first.
        m_pLocation->m_pZoneMap->grid.Edit(cell.x, cell.y, cell.z)->type = CELL_SOLID;
        EXPECT_TRUE(RunUntil([&] { return !Creature(stuck).InUse; }, 60 * SECOND));
        EXPECT_TRUE(Creature(free).InUse);
    }
}

TEST_F(BroodTest, BeastsAreNotEasilyDrawnAway)
{
    struct Hit
    {
        int type;
        int damage;
        bool turns;
    };
    for (const Hit& hit : {Hit{MONSTER_TITAN, 1000, false}, Hit{MONSTER_SPAWN, 1, false},
             Hit{MONSTER_SPAWN, 1000, true}, Hit{MONSTER_INITIATE, 1, true}})
    {
        SCOPED_TRACE(testing::Message() << hit.type << ' ' << hit.damage);
        StartOnMap({"................", "................", "................", "E..............."},
            {.squad = {0, 1}});
        const std::vector<int> group = AddBrood(At(9, 1), hit.type, 1);
        ASSERT_EQ(group.size(), 1u);
        MonsterRecord& beast = Creature(group[0]);
        const bool isFirstNearer = DistanceBetweenSprites(beast.hSprite, Soldier(0).hSprite) <
                                   DistanceBetweenSprites(beast.hSprite, Soldier(1).hSprite);
        // The target is set to the soldier farther away and the hit comes from the nearer one, so
        // that a change can be seen. No turn is run in between, in which the beast could choose
        // for itself.
        beast.TargetKind = CREATURE_TARGET_SOLDIER;
        beast.TargetCreature = Soldier(isFirstNearer ? 1 : 0).hSprite;
        const int nearer = Soldier(isFirstNearer ? 0 : 1).hSprite;
        Creatures().AnswerAttacker(group[0], nearer, CREATURE_TARGET_ATTACKER, hit.damage);
        EXPECT_EQ(beast.TargetCreature == nearer, hit.turns);
    }
}

// Those who fire are proof against what their kind fires, and against nothing else.
TEST_F(BroodTest, BeastsDontKillTheirOwnKind)
{
    constexpr std::pair<int, int> OWN_KINDS[] = {{MONSTER_KINDRED, DAMAGE_KINDRED_SHOT},
        {MONSTER_SPAWN, DAMAGE_SPAWN_LUMP}, {MONSTER_SPAWN, DAMAGE_SPAWN_BOLT},
        {MONSTER_TITAN, DAMAGE_TITAN_ROCKET}, {MONSTER_TITAN, DAMAGE_TITAN_BOLT}};
    StartOnMap(MapRows(16, "E..............."), {.squad = {0}});
    for (const auto& [type, own] : OWN_KINDS)
    {
        const int victim = AddBrood(At(8, 8), type, 1).front();
        const int health = Creature(victim).Health;
        const int sprite = Creature(victim).hSprite;
        // A hit of its own kind's sort must leave its health untouched; one just as strong, with
        // no kind given and credited to soldier 0, must kill. The kills are read anew for each
        // pair, since they add up from one to the next.
        TakeHit({.slot = sprite, .damage = 5000, .kind = own});
        EXPECT_EQ(Creature(victim).Health, health) << type;
        const int kills = m_pGame->m_Kits[0].m_nKills;
        TakeHit({.slot = sprite, .damage = 5000, .attacker = 0});
        Run(3);
        EXPECT_FALSE(Creature(victim).InUse) << type;
        EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, kills + 1) << type;
    }
}

// It sets off what lies there, but hurts nobody.
TEST_F(BroodTest, ASpawnTreadsOnGrenades)
{
    StartOnMap(MapRows(16, "E..............."), {.squad = {0}});
    Run(1);
    const int spawn = AddBrood(At(8, 8), MONSTER_SPAWN, 1, 1).front();
    Put(0, At(9, 11));
    Soldier().MoveSpeed = PACE_WALK;
    const int item = g_lpWorldItems->AddWorldWeapon(
        GEAR_GRENADE, 5, {At(9, 9).x, At(9, 9).y, Floor(At(9, 9))}, ITEM_LYING);
    ASSERT_NE(item, -1);
    m_pGame->m_nSpecialOrder = ORDER_SPARE_CREATURES;
    // The order starts as met and must still be met after the blast, so the grenade may not count
    // against the squad.
    m_pGame->m_bOrderMet = 1;
    EXPECT_TRUE(RunUntil([&] { return Item(item).ItemState != ITEM_LYING; }, 15 * SECOND));
    EXPECT_TRUE(m_pGame->m_bOrderMet);
    EXPECT_TRUE(Creature(spawn).InUse);
}

// The means of twenty fights are narrow. Three, as in every run, tell only a walk-over from a fight.
TEST_F(BroodTest, IsAMatchForFour)
{
    constexpr Foe FOES[] = {{"Initiates", MONSTER_INITIATE, 6}, {"Kindred", MONSTER_KINDRED, 3},
        {"Satyrs", MONSTER_SATYR, 2}, {"a Spawn", MONSTER_SPAWN, 1, true},
        {"a Titan", MONSTER_TITAN, 1, true}};
    const bool isLong = std::getenv("LONG_MISSIONS") != nullptr;
    const int seeds = isLong ? 20 : 3;
    for (const Foe& foe : FOES)
    {
        SCOPED_TRACE(foe.name);
        Outcome mean;
        for (uint32_t seed = 1; seed <= static_cast<uint32_t>(seeds); seed++)
        {
            const Outcome one = Fight(foe, seed);
            mean.seconds += one.seconds / seeds;
            mean.lost += one.lost / seeds;
        }
        if (isLong)
            std::printf("%s: %.1f s, %.1f per cent of health\n", foe.name, mean.seconds, mean.lost);
        // Three fights need only average 2 to 30 seconds and 1 to 50 per cent lost; twenty must
        // meet 4 to 15 and 5 to 20. A fight undecided after its minute counts as 60 seconds, which
        // alone adds 20 to a mean of three.
        EXPECT_GE(mean.seconds, isLong ? 4 : 2);
        EXPECT_LE(mean.seconds, isLong ? 15 : 30);
        EXPECT_GE(mean.lost, isLong ? 5 : 1);
        EXPECT_LE(mean.lost, isLong ? 20 : 50);
    }
}

TEST_F(BroodTest, InitiatesStopBeforeThinIce)
{
    constexpr int ICE = 6, START = 12; // columns
    // The opening runs through all four rows in column 6, so no way leads round it to column 1.
    // The hook stays set for both level types and is cleared after the loop.
    m_Furnish = [](SmallMap& map)
    {
        for (int row = 0; row < 4; row++)
            map.map.grid.Edit(SmallMap::LEFT + ICE, SmallMap::TOP + row, SmallMap::GROUND)->type = CELL_OPEN;
    };
    for (const int levelType : {LEVEL_SOUTH_ICE, LEVEL_DOCKS})
    {
        SCOPED_TRACE(testing::Message() << "level type " << levelType);
        StartOnMap({"E...............", "................", "................", "................"},
            {.levelType = levelType, .squad = {0}});
        Run(1);
        const std::vector<int> brood = AddBrood(At(START, 2), MONSTER_INITIATE, 1);
        ASSERT_EQ(brood.size(), 1u);
        const int initiate = brood.front();
        // The route is found on both level types, so what stops the creature on the ice has to
        // happen on the way.
        ASSERT_EQ(
            Creatures().RequestRoute(initiate, At(1, 2), HUNTER_WALKS, HUNTER_IDLE), RouteAnswer::Found);
        const auto column = [&] { return CellOfCreature(initiate).x - SmallMap::LEFT; };
        EXPECT_EQ(RunUntil([&] { return column() < ICE; }, 300), levelType != LEVEL_SOUTH_ICE);
        EXPECT_TRUE(Creature(initiate).InUse);
        // Column 8 at most: staying off the ice proves something only if it has walked there from
        // column 12.
        EXPECT_LE(column(), ICE + 2) << "it has never set out";
    }
    m_Furnish = {};
}

// Nobody's machine stumbles over a crowd. Other work on this one does not count.
TEST_F(BroodTest, ACrowdOfBeastsTakesLittleTime)
{
    constexpr double MOST_MILLISECONDS = 6;
    // Has to come before g_DebugChoice is set, since GTEST_SKIP returns at once and would leave it
    // changed for later tests.
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "only optimised programs are as fast";
    g_DebugChoice.squadUnhurt = true;
    Start({.levelType = LEVEL_MIDTOWN_RESIDENTIAL});
    Run(1);
    const CellPoint squad = Squad().Cell(0);
    // The Kindred go to the corner mirrored in y, so after all four pairs of signs each corner,
    // ten cells out both ways, has been given one titan and three Kindred.
    for (const auto& [dx, dy] : {std::pair{-10, -10}, {10, -10}, {-10, 10}, {10, 10}})
    {
        AddBrood({squad.x + dx, squad.y + dy, squad.z}, MONSTER_TITAN, 1);
        AddBrood({squad.x + dx, squad.y - dy, squad.z}, MONSTER_KINDRED, 3);
    }
    double longest = 0;
    for (int turn = 0; turn < 60 * SECOND; turn++)
    {
        const std::clock_t start = std::clock();
        Run(1);
        // The longest turn is kept and not the mean, in which a single slow one would vanish.
        // Ticks become milliseconds: at 1000000 a second, 5000 of them make 5.
        longest = std::max(longest, 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
    }
    g_DebugChoice = {};
    std::printf("the longest turn took %.1f ms\n", longest);
    EXPECT_LE(longest, MOST_MILLISECONDS);
}
