/*
 * Parks cars, lorries and canisters on a small street map and checks what hits, blasts and fire do
 * to map cells, sprites, soldiers and the mission. Begin parks the vehicles while the map is
 * built, starts the mission and runs two turns. Tests that need something else, such as a drum, a
 * train or a second zone, furnish the map themselves. Orders are posted as commands, then turns
 * are run, either a fixed number or until a condition holds. The state of the cars is read from
 * the global g_lpCars.
 */
#include "mission/level/Cars.h"

#include "mission/level/PlayfieldAnims.h"
#include "mission/level/SmokeEmitters.h"
#include "support/CreatureHost.h"
#include "support/ParkedCar.h"

class CarsTest : public CreatureHost
{
protected:
    static inline const MapRows STREET = {
        "....................",
        ".E..................",
        "....................",
        "....................",
        "....................",
        "....................",
        "....................",
        "....................",
        "....................",
        "....................",
    };
    // May be called several times in one test, each time for a new street. The fatal check on the
    // number of cars leaves only this function, so the calling test goes on after it.
    void Begin(std::initializer_list<std::array<int, 3>> cars, const MissionChoice& choice = {.squad = {0}})
    {
        m_Furnish = [this, &cars](SmallMap& map)
        {
            m_pGame->m_nMissionQuantity = 100; // steps to burst them, where it matters
            for (const auto& [type, column, row] : cars)
                ParkCar(map, type, At(column, row));
        };
        StartOnMap(STREET, choice);
        // The lambda refers to the parameter list, which ends with this call, so it must not stay
        // behind for a later start.
        m_Furnish = nullptr;
        ASSERT_EQ(g_lpCars->m_Cars.size(), cars.size());
        Run(2);
    }
    static CCar& Car(int car = 0) { return *g_lpCars->m_Cars[car]; }
    int CountCells(int type) const
    {
        return static_cast<int>(std::ranges::count_if(m_pLocation->m_pZoneMap->grid.Cells(),
            [type](const MapCell& cell) { return cell.type == type; }));
    }
    int CountSpritesOf(const CCar& car) const
    {
        // A slot has to belong to the car and be in use as well, so sprites that were given back
        // do not count.
        int count = 0;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            count += car.OwnsSprite(slot) && m_pSprites->Slot(slot).inUse;
        return count;
    }
};

TEST_F(CarsTest, EachKindFillsItsCellsAndLeavesAWreckOrNothing)
{
    struct Kind
    {
        int type;
        int cells; // that it fills
        bool leavesWreck;
    };
    for (const Kind& kind : {Kind{CAR_NORTH, 24, true}, {CAR_SOUTH, 24, true}, {CAR_EAST, 24, true},
             {CAR_WEST, 24, true}, {LORRY_EAST, 60, true}, {LORRY_SOUTH, 60, true}, {CANISTER, 8, false}})
    {
        Begin({{kind.type, 9, 5}});
        // Taken while the vehicle stands, so that the later difference is the wreck alone: the 24
        // object cells of a car become 24 solid ones, while the 8 of a canister leave none.
        const int solid = CountCells(CELL_SOLID);
        EXPECT_EQ(CountCells(CELL_OBJECT), kind.cells) << kind.type;
        Car().Destroy();
        EXPECT_EQ(CountCells(CELL_OBJECT), 0) << kind.type;
        EXPECT_EQ(CountCells(CELL_SOLID), solid + (kind.leavesWreck ? kind.cells : 0)) << kind.type;
        EXPECT_TRUE(RunUntil([&] { return Car().m_State == CCar::BurntOut; }, 100)) << kind.type;
        EXPECT_EQ(CountSpritesOf(Car()), kind.leavesWreck ? 2 : 0) << kind.type;
    }
}

TEST_F(CarsTest, ShakesWhenHitAndBurstsWhenItHasHadEnough)
{
    Begin({{CAR_EAST, 9, 5}});
    const auto hit = [](int damage) { return Car().OnEvent({.damage = damage}); };
    // Two blows of 70 in the same turn do not add up to a burst, but a third one eleven turns
    // later does.
    EXPECT_FALSE(hit(70));
    EXPECT_FALSE(hit(70)) << "one blast reaches several strips";
    Run(1);
    EXPECT_NE(Car().m_State, CCar::Stands);
    Run(10);
    EXPECT_EQ(Car().m_State, CCar::Stands);
    // Counted while the car is whole. The number is still the same six turns after the burst, and
    // on the seventh only two sprites are left.
    const int parts = CountSpritesOf(Car());
    EXPECT_TRUE(hit(70));
    EXPECT_FALSE(Car().IsWhole());
    Run(6);
    EXPECT_EQ(CountSpritesOf(Car()), parts);
    Run(1);
    EXPECT_EQ(CountSpritesOf(Car()), 2) << "the fire has eaten the rest";
}

TEST_F(CarsTest, HurtsAllAroundAndSetsOffTheNextOne)
{
    Begin({{LORRY_EAST, 9, 5}, {CAR_EAST, 14, 4}});
    Soldier().Health = Soldier().MaxHealth = 500;
    Put(0, At(7, 6)); // before the lorry, which would hide him from a blast inside
    Run(2);
    // The one on the lower level comes first.
    CCar &lorry = Car(1), &next = Car(0);
    // This blow comes a turn before the lorry bursts, so the lorry's blast meets a car that has
    // been hit already.
    next.OnEvent({.damage = 100});
    Run(1);
    lorry.Destroy();
    EXPECT_TRUE(RunUntil([&next] { return !next.IsWhole(); }, 20));
    EXPECT_LT(Soldier().Health, 500);
}

TEST_F(CarsTest, SetOffTheDrumBesideThem)
{
    constexpr int DRUM = 44;
    m_Furnish = [](SmallMap& map)
    {
        ParkCar(map, CAR_EAST, At(9, 5));
        // One object, a level above the ground, two columns and one row away from where the car is
        // parked.
        MapCell& drum = *map.map.grid.Edit(At(11, 6).x, At(11, 6).y, SmallMap::GROUND + 1);
        drum.object = 1;
        drum.kind = DRUM;
    };
    // Started without Begin, because the map needs the drum besides the car, and the mission a
    // level type of its own.
    StartOnMap(STREET, {.levelType = LEVEL_MIDTOWN_RESIDENTIAL, .squad = {0}});
    m_Furnish = nullptr;
    Run(2);
    const auto drums = g_lpPlayfieldAnims->FixtureSprites();
    ASSERT_EQ(drums.size(), 1u);
    // Looks at the slot anew on each check. The drum counts as whole as long as its sprite keeps
    // the fixture class.
    const auto isWhole = [&] { return m_pSprites->Slot(drums.front()).spriteClass == EVENT_CLASS_FIXTURE; };
    EXPECT_TRUE(isWhole());
    Car().Destroy();
    EXPECT_TRUE(RunUntil([&] { return !isWhole(); }, 100));
}

TEST_F(CarsTest, SoldiersFireAtCarsAndStayNearThem)
{
    Begin({{CAR_EAST, 9, 5}});
    Post(COMMAND_SELECT_UNIT, {1, 0});
    Run(2);
    // The second word packs two values, the event class in the high byte and 4 in the low one.
    Post(COMMAND_FIRE_AT_CAR, {1, 256 * EVENT_CLASS_CAR + 4, 0, 0});
    EXPECT_TRUE(RunUntil([] { return !Car().IsWhole(); })) << "he fires until it bursts";
    EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_IDLE; }, 200));

    // The first car has burst by now, so the order to go to a car needs a new street with a whole
    // one.
    Begin({{CAR_EAST, 9, 5}});
    Post(COMMAND_GOAL_CAR, {1, 0});
    EXPECT_TRUE(RunUntil([&] { return g_lpCars->FindCarAt(Squad().Cell(0)) == 0; }, 400));
}

TEST_F(CarsTest, AnOrderToFireLastsWhileThePlayerLeadsOthers)
{
    Begin({{CAR_EAST, 9, 5}});
    constexpr int SHORTEST_REACH = 10;
    // He starts nine columns and four rows away from the car, so with this range he has to walk
    // before he can fire.
    Soldier().WeaponRange = SHORTEST_REACH;
    Put(0, At(18, 1));
    Post(COMMAND_SELECT_UNIT, {1, 0});
    Run(2);
    Post(COMMAND_FIRE_AT_CAR, {1, 256 * EVENT_CLASS_CAR + 4, 0, 0});
    // He must be on his way before the selection changes, or the test would not show that a
    // running order outlasts it.
    ASSERT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_MOVE_TO_FIRE; }, 100));
    Post(COMMAND_SELECT_GROUP, {1 << 8, 0});
    EXPECT_TRUE(RunUntil([] { return !Car().IsWhole(); }));
    EXPECT_FALSE(Soldier().Selected);
    EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_IDLE; }, 200));
}

TEST_F(CarsTest, CultistsShootAtTheCarBesideASoldier)
{
    Begin({{CAR_SOUTH, 9, 5}});
    // The car at row 5 stands between him at row 2 and the cultist at row 9. With this much health
    // he can last through many shots.
    Soldier().Health = Soldier().MaxHealth = 5000;
    Put(0, At(10, 2));
    const int cultist = AddCultist(At(11, 9));
    // The check has a side effect: it sets the cultist's health back to 100, so that wounds do not
    // pile up over the 2400 turns.
    const auto isBurst = [&]
    {
        Creature(cultist).Health = 100;
        return !Car().IsWhole();
    };
    EXPECT_TRUE(RunUntil(isBurst, 2400));
}

TEST_F(CarsTest, TrainsRunOverWhoeverStandsOnTheirRails)
{
    constexpr int TRAIN_ALONG_Y = 82, TRACK = 10, LAST_ROW = 9, SECOND = 20;
    m_Furnish = [](SmallMap& map)
    {
        // The train is an object one level below the ground, at the head of the track in row 0.
        MapCell& cell = *map.map.grid.Edit(At(TRACK, 0).x, At(TRACK, 0).y, SmallMap::GROUND - 1);
        cell.object = 1;
        cell.kind = TRAIN_ALONG_Y;
    };
    StartOnMap(STREET, {});
    Put(0, At(TRACK, LAST_ROW));
    EXPECT_TRUE(RunUntil([&] { return Squad().Soldiers()[0].Dead != 0; }, 3 * SECOND));
    Run(3 * SECOND); // it has gone on

    for (const int side : {1, -1})
    {
        const CellPoint beside = At(TRACK + side, 0);
        // The mask 0b1110 names soldiers 1 to 3, as soldier 0 has been run over.
        Post(COMMAND_MOVE,
            {0b1110, static_cast<uint16_t>(beside.x), static_cast<uint16_t>(beside.y), Floor(beside)});
        Run(15 * SECOND);
        for (int soldier = 1; soldier < 4; soldier++)
        {
            const CellPoint cell = Squad().Cell(soldier);
            EXPECT_LE(std::abs(cell.x - beside.x) + std::abs(cell.y - beside.y), 2) << soldier;
            // The distance alone would allow the rails, which are just one column from the goal on
            // either side.
            EXPECT_NE(cell.x, At(TRACK, 0).x) << soldier;
        }
        for (const int soldier : {1, 2}) // one of them has to give way
        {
            // Both get the same cell, so at least one has to move, and soldier 2 must not end up
            // on the rails.
            Put(soldier, beside);
            m_pSprites->SetAngles(Soldier(soldier).hSprite, side > 0 ? 270 : 90, 0);
        }
        Run(15 * SECOND);
        EXPECT_NE(Squad().Cell(1), Squad().Cell(2));
        EXPECT_NE(Squad().Cell(2).x, At(TRACK, 0).x);
    }
}

TEST_F(CarsTest, AWreckIsStillThereWhenTheSquadComesBack)
{
    m_Furnish = [](SmallMap& map)
    {
        ParkCar(map, CAR_EAST, At(9, 5));
        ParkCar(map, CAR_NORTH, At(14, 4));
    };
    StartOnZones({STREET, STREET}, {.squad = {0}});
    Run(2);
    Car(0).Destroy();
    Run(10);
    for (int zone = 1; zone >= 0; zone--)
        ASSERT_TRUE(m_pLocation->MoveToZone(0));
    ASSERT_EQ(g_lpCars->m_Cars.size(), 2);
    EXPECT_EQ(Car(0).m_State, CCar::BurntOut);
    EXPECT_TRUE(Car(1).IsWhole());
    // Only the whole car still has object cells, 24 of them, because those of the wreck have
    // become solid.
    EXPECT_EQ(CountCells(CELL_OBJECT), 24);
}

TEST_F(CarsTest, FiresBurnDownInThreeStages)
{
    Begin({});
    const auto sprites = [this]
    {
        int count = 0;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            count += m_pSprites->Slot(slot).inUse;
        return count;
    };
    const int before = sprites();
    g_lpSmokeEmitters->AddSource(FloorCentre(At(9, 5)), SMOKE_FIRE);
    Run(50);
    Post(COMMAND_PAUSE, {1});
    Run(100);
    Post(COMMAND_PAUSE, {0});
    // Together with the first 50 this makes 298 turns outside the pause, and the fire still burns.
    // Ten more make 308, and it is out. If the 100 paused turns counted, it would be gone at the
    // first check.
    Run(303 - 50 - 5);
    EXPECT_EQ(sprites(), before + 1);
    Run(10);
    EXPECT_EQ(sprites(), before);
}

TEST_F(CarsTest, TaintedCarsHaveToBurstInTime)
{
    Begin({{CAR_EAST, 9, 3}, {CAR_EAST, 9, 7}}, {.mission = MISSION_CARS, .squad = {0}});
    EXPECT_TRUE(m_pLocation->m_bTimeLimitArmed);
    Car(0).Destroy();
    Run(2);
    EXPECT_FALSE(m_pGame->m_bSuccess);
    // No turn is run after this: the second burst itself wins the mission and stops the clock.
    Car(1).Destroy();
    EXPECT_TRUE(m_pGame->m_bSuccess);
    EXPECT_FALSE(m_pLocation->m_bTimeLimitArmed);

    Begin({{CAR_EAST, 9, 3}, {CAR_EAST, 9, 7}}, {.mission = MISSION_CARS, .squad = {0}});
    Soldier().Health = 40;
    Soldier().AutoUse = 0; // or he would reach for his medikit
    // With no time left both cars burst within two turns, and he loses at least 30 of his 40
    // points.
    m_pLocation->m_nTimeLimit = 0;
    Run(2);
    EXPECT_TRUE(m_pGame->m_bObjectivesLost);
    EXPECT_FALSE(Car(0).IsWhole() || Car(1).IsWhole());
    EXPECT_LE(Soldier().Health, 10);
}
