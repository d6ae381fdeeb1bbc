/*
 * Checks that soldiers and those they lead keep off rails, holes, moving floors, machines and
 * mines unless an order sends them there. The tests of UnaskedPlaces run once for every row of
 * DANGERS: Begin fills one column of an open yard with the danger, and soldiers are sent, called,
 * attacked or knocked about beside it. Dangers that belong to the map are set while it is built,
 * whereas mines are laid afterwards as items. The tests on BattleHost build yards of their own for
 * single situations, such as a hole that opens under somebody or a mate who blocks a narrow way.
 */
#include "campaign/LevelType.h"
#include "mission/creatures/Civilian.h"
#include "mission/level/DoorTable.h"
#include "mission/objective/Nests.h"
#include "mission/weapons/LaidThings.h"
#include "support/BattleHost.h"

#include <functional>
#include <ostream>

namespace
{

constexpr int MACHINES = 4; // the number of their plate

// Something that fills the same column of a yard from end to end.
struct Danger
{
    const char* name;
    int levelType;
    int row;      // of the first one
    // Counted in rows. The rails use 99, more than the yard has, so they are put once; the mines
    // use 3, which gives rows 1, 4, 7 and 10.
    int distance; // between two
    // Empty for what is laid as an item; Begin, IsIn and the tests take that as the sign of mines.
    std::function<void(SmallMap& map, const CellPoint& cell)> put;
};
// The test library finds this through the namespace of Danger and prints the name in its messages
// instead of raw bytes.
void PrintTo(const Danger& danger, std::ostream* out)
{
    *out << danger.name;
}

// Along the whole column, wherever they begin.
void LayRails(SmallMap& map, const CellPoint& cell)
{
    constexpr int TRAIN_ALONG_Y = 82;
    Mark(map, {cell.x, cell.y, cell.z - 1}, TRAIN_ALONG_Y);
}

// As soldier 0 would do.
void Lay(int thing, const CellPoint& place)
{
    // The thing leaves the inventory before it goes to the floor, or it would be in both places.
    g_lpPlayerCharacter->RemoveInventoryItem(0, thing);
    g_lpWorldItems->AddItem({.soldier = 0, .floor = {place.x, place.y, place.z - 1}, .item = thing});
}

const Danger DANGERS[] = {
    {"rails", 0, 0, 99, LayRails},
    {"hole", 0, 0, 1,
        [](SmallMap& map, const CellPoint& cell) { map.Set(cell.x, cell.y, cell.z - 1, CELL_WAY_OUT); }},
    {"floor that moves", 0, 0, 1,
        [](SmallMap& map, const CellPoint& cell) { map.Set(cell.x, cell.y, cell.z - 1, CELL_MOVING_FLOOR); }},
    {"machines that a plate holds back", LEVEL_FIRST_HIVE, 1, 2,
        [](SmallMap& map, const CellPoint& cell)
        {
            constexpr int DRILL = 90;
            Mark(map, cell, DRILL, MACHINES);
        }},
    {"mines", 0, 1, 3, {}},
};

} // namespace

class UnaskedPlaces : public BattleHost, public testing::WithParamInterface<Danger>
{
protected:
    static constexpr int COLUMN = 9, ROWS = 12; // and the column before it
    void Begin(uint32_t seed = 1)
    {
        const Danger& danger = GetParam();
        const auto forEach = [&danger](const auto& put)
        {
            for (int row = danger.row; row < ROWS; row += danger.distance)
                put(At(COLUMN, row));
        };
        // Refers to locals of Begin, so it may run within StartOnMap but not after Begin has
        // returned.
        m_Furnish = [&](SmallMap& map)
        {
            if (danger.put)
                forEach([&](const CellPoint& cell) { danger.put(map, cell); });
        };
        MapRows yard(ROWS, "....................");
        yard[5] = "................E...";
        StartOnMap(yard, {.levelType = danger.levelType, .seed = seed});
        SeedGameRand(seed);
        m_pLevel->Zone().variant = danger.levelType == LEVEL_FIRST_HIVE ? 2 : 0;
        g_lpDoors->SetOpen(MACHINES, true);
        if (!danger.put)
            forEach([this](const CellPoint& cell) { Lay(Carry(0, ITEM_GRENADE, GEAR_MINE), cell); });
        Run(2);
    }
    bool IsIn(const CellPoint& cell) const
    {
        // Mines take in columns 8 to 10. As they lie three rows apart and reach one row each way,
        // no row is free, and the column alone decides.
        const int around = GetParam().put ? 0 : 1; // a mine hears them
        return std::abs(cell.x - At(COLUMN, 0).x) <= around;
    }
    bool RestsAnybodyThere() const
    {
        // Who crosses the column on his way does not count; the question is who stays there, so
        // moving soldiers are passed over.
        for (int soldier = 0; soldier < 4; soldier++)
            if (Soldier(soldier).Present && !Soldier(soldier).AnimMoves && IsIn(Squad().Cell(soldier)))
                return true;
        return false;
    }
};

TEST_P(UnaskedPlaces, TakeNobodyWhoIsSentFollowsOrLooksAboutBesideThem)
{
    Begin();
    const int officer = AddCivilian(At(17, 8), CIVILIAN_POLICE);
    Creature(officer).OwnerPlayer = 0;
    const CellPoint beside = At(COLUMN + 2, 5);
    const auto isAnybodyIn = [this] { return RestsAnybodyThere(); };
    // 15 has a bit for each of the four soldiers. Sent to one cell they have to spread, and some
    // of the cells around it lie towards the danger.
    Post(COMMAND_MOVE, {15, static_cast<uint16_t>(beside.x), static_cast<uint16_t>(beside.y), Floor(beside)});
    EXPECT_FALSE(RunUntil(isAnybodyIn, 300)) << "one of four";
    EXPECT_FALSE(IsIn(CellOfCreature(officer)));

    // Soldier 1 follows soldier 0, and soldier 2 keeps a place in row 9; 2 and 4 are their bits.
    Post(COMMAND_GOAL_UNIT, {2, 0});
    Post(COMMAND_GOAL_CELL, {4, Packed(At(COLUMN + 2, 9)), Floor(beside)});
    Run(2);
    for (const int row : {2, 8, 4, 10, 1})
    {
        Send(0, At(COLUMN + 2, row));
        EXPECT_FALSE(RunUntil(isAnybodyIn, 300)) << "who follows, or keeps a place";
        EXPECT_FALSE(IsIn(CellOfCreature(officer))) << "who is led";
    }
}

TEST_P(UnaskedPlaces, TakeNobodyWhoIsCalled)
{
    const int caller = COLUMN + (GetParam().put ? 1 : 2); // right beside them
    Begin();
    // The mates start in column 17 and have to end left of column 14, so staying where they are
    // does not pass.
    for (int soldier = 0; soldier < 4; soldier++)
        Put(soldier, At(soldier == 0 ? caller : 17, 3 + soldier));
    CallMates();
    for (int mate = 1; mate < 4; mate++)
    {
        EXPECT_LT(Squad().Cell(mate).x, At(COLUMN + 5, 0).x) << mate;
        EXPECT_FALSE(IsIn(Squad().Cell(mate))) << mate;
    }
}

TEST_P(UnaskedPlaces, TakeWhoeverIsSentThere)
{
    Begin();
    Run(100); // until the train has gone
    const CellPoint place = At(COLUMN, 5);
    const bool isHole = g_lpZoneMap->grid.GetCellType(place.x, place.y, place.z - 1) == CELL_WAY_OUT;
    // A hole is entered by a command of its own; for the other dangers a plain move is enough.
    Post(isHole ? COMMAND_LEAVE_BY_FLOOR : COMMAND_MOVE,
        {1, static_cast<uint16_t>(place.x), static_cast<uint16_t>(place.y), Floor(place)});
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == place || !Soldier().IsInPlay(); }, 300));
}

TEST_P(UnaskedPlaces, TakeNobodyWhoDodgesOrIsHit)
{
    for (uint32_t seed = 1; seed <= 3; seed++)
    {
        SCOPED_TRACE(seed);
        Begin(seed);
        Post(COMMAND_SELECT_GROUP, {15 << 8, 0});
        for (int soldier = 0; soldier < 4; soldier++)
        {
            Soldier(soldier).MaxHealth = Soldier(soldier).Health = 30'000;
            Put(soldier, At(COLUMN + 2, 1 + 3 * soldier));
        }
        for (const int row : {3, 9})
            Creature(AddCultist(At(COLUMN + 7, row))).Health = 1'000'000;
        const auto hasAnybodyGone = [this]
        {
            for (int soldier = 0; soldier < 4; soldier++)
                if (const CellPoint cell = Squad().Cell(soldier);
                    GetParam().put ? cell.x <= At(COLUMN, 0).x : WouldSetOffMine(cell))
                    return true;
            return false;
        };
        EXPECT_FALSE(RunUntil(hasAnybodyGone, 600)) << "who fights";
        for (int blow = 0; blow < 10; blow++)
        {
            // 270 points to the lower columns, where the danger is. The blows go round the squad:
            // 0, 1, 2, 3, 0 and so on.
            Squad().KnockBack(blow % 4, 270, -1);
            EXPECT_FALSE(RunUntil(hasAnybodyGone, 60)) << "who is hit";
        }
    }
}

// Test names may not contain spaces, which the names of the dangers do, so the index is used: Row0
// is the rails and Row4 the mines.
INSTANTIATE_TEST_SUITE_P(Missions, UnaskedPlaces, testing::ValuesIn(DANGERS),
    [](const auto& test) { return "Row" + std::to_string(test.index); });

TEST_F(BattleHost, OfWhatIsLaidOnlyMinesAreDangerous)
{
    StartBattle(MapRows(5, "..................E."), 1, {0});
    constexpr std::tuple<int, int, bool> THINGS[] = {{ITEM_CANISTER, GEAR_THUMPER, false},
        {ITEM_CANISTER, GEAR_FLIPPER, false}, {ITEM_GRENADE, GEAR_SATCHEL, false},
        {ITEM_DEVICE, GEAR_SCREAMER, false}, {ITEM_DEVICE, GEAR_BLISTER, true},
        {ITEM_GRENADE, GEAR_MINE, true}};
    const CellPoint place = At(9, 2);
    for (const auto& [itemClass, id, isDangerous] : THINGS)
    {
        const int item = Carry(0, itemClass, id);
        Lay(item, place);
        EXPECT_TRUE(Item(item).IsArmed);
        EXPECT_EQ(WouldSetOffMine(place), isDangerous) << id;
        // Taken away again, or it would still lie in this cell when the next thing is judged.
        g_lpWorldItems->RemoveItem(item);
    }
}

TEST_F(BattleHost, AnOpenHoleTakesOnlyWhoIsSentDown)
{
    const CellPoint middle = At(9, 5);
    const auto open = [&]
    {
        // Opens a square of four by four, columns 8 to 11 and rows 4 to 7, with middle inside; i =
        // 6 is column 10 in row 5.
        for (int i = 0; i < 16; i++)
            g_lpZoneMap->grid.SetCellType(At(8 + i % 4, 0).x, At(0, 4 + i / 4).y, middle.z - 1, CELL_WAY_OUT);
    };
    const auto isOnIt = [&] { return IsOnHole(Squad().Cell(0)); };
    // Each case brings soldier 0 and the hole together in its own order. They are functions
    // because StartBattle runs anew before each of them.
    const struct
    {
        const char* who;
        std::function<void()> comes;
    } CASES[] = {
        {"below whom it opens",
            [&]
            {
                Put(0, middle);
                Run(2);
                open();
            }},
        {"who keeps his place there",
            [&]
            {
                Post(COMMAND_GOAL_CELL, {1, Packed(middle), Floor(middle)});
                // A failed ASSERT leaves just this function; the checks in the loop below still
                // run.
                ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0) == middle; }));
                open();
            }},
        {"who is to keep a place there",
            [&]
            {
                open();
                Post(COMMAND_GOAL_CELL, {1, Packed(middle), Floor(middle)});
            }},
        {"who stops there",
            [&]
            {
                open();
                Put(0, At(15, 5));
                Send(0, At(2, 5));
                ASSERT_TRUE(RunUntil(isOnIt));
                Post(COMMAND_STOP, {1});
            }},
        {"who lays something down there",
            [&]
            {
                open();
                const int thing = Soldier().Inventory[0];
                Post(COMMAND_LAY_OR_TAKE, {0, Packed(middle), Floor(middle), static_cast<uint16_t>(thing)});
                ASSERT_TRUE(RunUntil([&] { return !Squad().Carries(0, thing); }));
            }},
    };
    for (const auto& [who, comes] : CASES)
        for (const bool isAttacked : {false, true})
        {
            SCOPED_TRACE(testing::Message() << who << (isAttacked ? ", attacked" : ""));
            StartBattle(MapRows(12, "...............E...."), 1, {0});
            comes();
            if (isAttacked)
                SendEnemy(MONSTER_FAITHFUL, At(17, 9), 100);
            // Time enough to be taken by the hole unasked. If he is still in play, he has another
            // 100 turns to be off it.
            Run(400);
            EXPECT_TRUE(Soldier().IsInPlay());
            EXPECT_TRUE(RunUntil([&] { return !isOnIt(); }, 100));
            Put(0, middle);
            Post(COMMAND_LEAVE_BY_FLOOR,
                {1, static_cast<uint16_t>(middle.x), static_cast<uint16_t>(middle.y), Floor(middle)});
            EXPECT_TRUE(RunUntil([&] { return !Soldier().IsInPlay(); }));
        }
}

TEST_F(BattleHost, WhoMeetsAnEnemyOnHisWayOverAHoleFightsBehindIt)
{
    StartBattle(MapRows(5, "..................E."), 1, {0});
    // The hole fills columns 6 to 15 in all five rows, so there is no way round it.
    for (int column = 6; column < 16; column++)
        for (int row = 0; row < 5; row++)
            g_lpZoneMap->grid.SetCellType(At(column, 0).x, At(0, row).y, SmallMap::GROUND - 1, CELL_WAY_OUT);
    Post(COMMAND_SELECT_GROUP, {1 << 8, 0});
    Put(0, At(17, 2));
    Soldier().MoveSpeed = PACE_RUN; // these fire on their way
    Send(0, At(3, 2));
    ASSERT_TRUE(RunUntil([&] { return IsOnHole(Squad().Cell(0)); }));
    const int cultist = AddCultist(At(1, 2));
    Creature(cultist).Health = 1'000'000;
    m_pSprites->SetAngles(Creature(cultist).hSprite, 90, 0); // he looks at who comes
    bool hasFought = false;
    for (int turn = 0; turn < 600; turn++)
    {
        Run(1);
        const bool fires = Soldier().CurrentAction == ACTION_FIRE;
        EXPECT_FALSE(fires && IsOnHole(Squad().Cell(0))) << turn;
        hasFought |= fires;
    }
    // Without a fight the check in the loop would pass for nothing.
    EXPECT_TRUE(hasFought);
    EXPECT_TRUE(Soldier().IsInPlay());
}

TEST_F(BattleHost, WhoIsToldToAttackOnHisWayOverAHoleDoesSoToTheEnd)
{
    StartBattle(MapRows(5, "..................E."), 1, {0});
    for (int column = 6; column < 14; column++)
        for (int row = 0; row < 5; row++)
            g_lpZoneMap->grid.SetCellType(At(column, 0).x, At(0, row).y, SmallMap::GROUND - 1, CELL_WAY_OUT);
    Put(0, At(16, 2));
    Run(2);
    Send(0, At(3, 2));
    ASSERT_TRUE(RunUntil([&] { return IsOnHole(Squad().Cell(0)); }));
    const int cultist = AddCultist(At(1, 2));
    Soldier().MaxHealth = Soldier().Health = 30'000;
    Creature(cultist).Health = 400; // he has to load once
    // The order comes while he is over the hole. He has to carry it through, the reload included,
    // or the cultist lives and the wait fails.
    Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(cultist), 0, 0});
    EXPECT_TRUE(RunUntil([&] { return !Creatures().IsMonsterAlive(cultist); }));
}

TEST_F(BattleHost, WhoGetsPastAMateBesideRailsOrMinesKeepsOffThem)
{
    constexpr int AMONG_MINES = 4;
    // Bit 0 is soldier 0 and bit 1 soldier 1, so 3 gives both a shape. 4 has neither bit: nobody
    // wears one among mines.
    for (const int shapes : {0, 1, 2, 3, AMONG_MINES}) // a bit for each who wears one
    {
        SCOPED_TRACE(shapes);
        m_Furnish = [shapes](SmallMap& map)
        {
            if (shapes != AMONG_MINES)
                LayRails(map, At(9, 0));
        };
        // Walls fill columns 0 to 7 and the rails lie in 9, so column 8 is a lane one cell wide
        // with soldier 1 standing in it. Mines in column 10 reach to 9 and leave the same lane.
        StartBattle(MapRows(18, "########.......E...."), 1, {0, 1});
        for (int row = 1; row < 18 && shapes == AMONG_MINES; row += 3)
            Lay(Carry(0, ITEM_GRENADE, GEAR_MINE), At(10, row));
        Put(0, At(8, 1));
        Put(1, At(8, 6));
        for (const int soldier : {0, 1})
            if ((shapes >> soldier & 1) != 0)
                TakeShape(soldier);
        Run(100);
        Send(0, At(8, 16));
        EXPECT_FALSE(RunUntil([&] { return Squad().Cell(0).x != At(8, 0).x; }, 600));
        EXPECT_EQ(Squad().Cell(0), At(8, 16));
    }
}

TEST_F(BattleHost, AWayLeadsRoundMinesUnlessThereIsNoOther)
{
    for (const bool isNarrow : {false, true})
    {
        SCOPED_TRACE(isNarrow);
        MapRows yard(9, isNarrow ? "####################" : "....................");
        // Rows 3 to 5 are open in both yards. Mines in row 4 reach all three, so with walls above
        // and below no way avoids them.
        std::fill_n(&yard[3], 3, "...................E");
        StartBattle(yard, 1, {0});
        Soldier().MaxHealth = Soldier().Health = 30'000;
        for (const int column : {9, 10})
            Lay(Carry(0, ITEM_GRENADE, GEAR_MINE), At(column, 4));
        Put(0, At(2, 4));
        Send(0, At(17, 4));
        EXPECT_EQ(RunUntil([&] { return WouldSetOffMine(Squad().Cell(0)); }, 200), isNarrow);
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(17, 4); }, 300));
    }
}

TEST_F(BattleHost, WhoeverCrossesRailsGetsOffThemWhereverAMateStands)
{
    m_Furnish = [](SmallMap& map) { LayRails(map, At(9, 0)); };
    for (const bool inShape : {false, true})
    {
        SCOPED_TRACE(inShape);
        StartBattle(MapRows(12, "................E..."), 1, {0, 1});
        Put(1, At(10, 6));
        if (inShape)
            TakeShape(1);
        Run(100); // until the train has gone
        Put(0, At(4, 6));
        Send(0, At(16, 6));
        ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0).x == At(9, 0).x; }));
        // He may not wait on the rails for the mate to move: 30 turns are the limit for leaving
        // them.
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0).x > At(9, 0).x; }, 30));
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(16, 6); }, 300));
    }
}

TEST_F(BattleHost, AGuardCrossesNoRailsToLookAbout)
{
    m_Furnish = [](SmallMap& map) { LayRails(map, At(2, 0)); };
    StartBattle({"############....", "..............E.", "############...."}, 1, {0});
    const CellPoint place = At(0, 1);
    Put(0, place);
    Post(COMMAND_GOAL_CELL, {1, Packed(place), Floor(place)});
    Run(2);
    // The guard has columns 0 and 1 of a corridor to himself; the corridor goes on behind the
    // rails, but he may not even step on them.
    EXPECT_FALSE(RunUntil([&] { return Squad().Cell(0).x >= At(2, 0).x; }, 3000));
}

TEST_F(BattleHost, AWayLeadsBesideRailsWhereThatIsAsShort)
{
    MapRows yard(18, "...............E....");
    // The wall in row 8 blocks the straight way from row 3 to row 13. Going round by column 7 or 9
    // is equally long, so the rails alone decide, and they lie once on each side.
    yard[8] = "........#......E....";
    for (const int rails : {7, 9})
    {
        SCOPED_TRACE(rails);
        m_Furnish = [rails](SmallMap& map) { LayRails(map, At(rails, 0)); };
        StartBattle(yard, 1, {0});
        Run(100); // until the train has gone, which would bar its own way
        Put(0, At(8, 3));
        Send(0, At(8, 13));
        EXPECT_FALSE(RunUntil([&] { return Squad().Cell(0).x == At(rails, 0).x; }, 300));
        EXPECT_EQ(Squad().Cell(0), At(8, 13));
    }
}
