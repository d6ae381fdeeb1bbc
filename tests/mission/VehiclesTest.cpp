/*
 * Puts one vehicle record on a small map, hurts or destroys it, and lets turns pass until its end
 * has played out. What is left is then read from three places: the record's state, its sprite
 * slot, and the cells it had closed. Place and Update drive most of this by hand, always with the
 * same single record. The last test takes its records from marked map cells instead and leaves the
 * zone and returns, to see what survives the change.
 */
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/ObjectTypes.h"
#include "support/MissionHost.h"

class VehiclesTest : public MissionHost
{
protected:
    VehiclesTest()
    {
        StartOnMap({"............", "............", ".E..........", "............", "............",
            "............", "............", "............"});
    }
    VehicleRecord& Place(int type)
    {
        // The list is cut or grown to exactly one record, so a second call places the same record
        // anew.
        std::vector<VehicleRecord>& vehicles = m_pLocation->m_Progress.vehicles;
        vehicles.resize(1);
        PlaceVehicle(vehicles[0], type, PLACE);
        return vehicles[0];
    }
    // After as many turns as any end takes.
    void Update(VehicleRecord& vehicle, int turns = 10)
    {
        // Each damage update is followed by one turn of the mission, so what an update sets going
        // can advance before the next one.
        for (int i = 0; i < turns; i++)
        {
            UpdateVehicleDamage(vehicle);
            Run(1);
        }
    }
    int CountClosedCells() const
    {
        int closed = 0;
        // Counts over the whole grid, so nothing else on the test map may use object cells.
        for (const MapCell& cell : m_pLocation->m_pZoneMap->grid.Cells())
            closed += cell.type == CELL_OBJECT;
        return closed;
    }
    static constexpr CellPoint PLACE{SmallMap::LEFT + 7, SmallMap::TOP + 1, SmallMap::GROUND};
};

TEST_F(VehiclesTest, VansAndArmouredCarsBreakInStages)
{
    // A hit of exactly the full strength still shows frame 0, and one point more starts the first
    // stage. After that 51 points are enough for either type. For the truck the hits are 50, 1, 51
    // and 51, and only the last returns true.
    for (const auto& [type, strength] : {std::pair(OBJECT_TRUCK, 50), {OBJECT_ARMOURED_CAR, 150}})
    {
        VehicleRecord& car = Place(type);
        const int sprite = car.sprite;
        EXPECT_FALSE(DamageVehicle(car, strength, sprite));
        EXPECT_EQ(m_pSprites->Slot(sprite).frameNumber, 0);
        for (const int damage : {1, 51})
        {
            EXPECT_FALSE(DamageVehicle(car, damage, sprite));
            EXPECT_FALSE(DamageVehicle(car, 1000, sprite)) << "while it burns";
            // Read after the hit of 1000, so the frame must rise by exactly one: damage dealt
            // during the fire neither counts nor skips a stage.
            const int before = m_pSprites->Slot(sprite).frameNumber;
            Update(car);
            EXPECT_EQ(m_pSprites->Slot(sprite).frameNumber, before + 1);
        }
        EXPECT_TRUE(DamageVehicle(car, 51, sprite));
        EXPECT_FALSE(m_pSprites->Slot(sprite).clickable);
        // The final blow leaves the sprite in its slot, merely no longer clickable, so it is
        // cleared away before the record is placed again.
        m_pSprites->RemoveSprite(sprite);

        EXPECT_TRUE(DamageVehicle(Place(type), 10000, car.sprite)) << "at once";
    }
}

TEST_F(VehiclesTest, WhatIsDestroyedLeavesItsPlace)
{
    struct
    {
        int type;
        bool staysThere; // as a ruin
        // A ruin need not block the way: the totem stays visible and opens its cells, while the
        // generator keeps 24 closed.
        int closed;      // cells afterwards
    } const cases[] = {{OBJECT_EGG, false, 0}, {OBJECT_TOTEM, true, 0}, {OBJECT_CRATE, false, 0},
        {OBJECT_ENERGY_DRAIN, true, 0}, {OBJECT_PUMP, false, 0}, {OBJECT_BROOD_MACHINE, false, 0},
        {OBJECT_GENERATOR, true, 24}};
    for (const auto& [type, staysThere, closed] : cases)
    {
        VehicleRecord& vehicle = Place(type);
        const int sprite = vehicle.sprite;
        const float x = m_pSprites->Slot(sprite).x;
        EXPECT_EQ(FindVehicle(sprite), &vehicle);
        EXPECT_GT(CountClosedCells(), 0);
        DestroyVehicle(vehicle);
        Update(vehicle);
        EXPECT_FALSE(IsVehicleLeft()) << type;
        EXPECT_EQ(vehicle.state, VehicleRecord::GONE) << type;
        EXPECT_EQ(CountClosedCells(), closed) << type;
        const SpriteSlot& slot = m_pSprites->Slot(sprite);
        // Being in use is not enough, because another sprite could have taken over a freed slot;
        // the unchanged x tells them apart.
        EXPECT_EQ(slot.inUse && slot.x == x, staysThere) << type;
    }
}

TEST_F(VehiclesTest, TotemsOfTheMapAreFoundAsTheyWereLeft)
{
    constexpr int TOTEM = 124;
    m_Furnish = [](SmallMap& map)
    {
        // The letters stand only in the first zone's rows, so the lookup has to be skipped for the
        // second map.
        for (const char letter : {'t', 'u'})
            if (map.letters.contains(letter))
            {
                const CellPoint& at = map.letters[letter];
                MapCell& cell = *map.map.grid.Edit(at.x, at.y, at.z);
                cell.object = 1;
                cell.kind = TOTEM;
            }
    };
    StartOnZones({{"............", ".E.....t....", "............", ".......u...."}, {"...", ".E.", "..."}},
        {.levelType = LEVEL_MONASTERY_INSIDE});
    std::vector<VehicleRecord>& totems = m_pLocation->m_Progress.vehicles;
    ASSERT_EQ(totems.size(), 2u);
    // These values differ from a fresh totem's, so finding the 7 again shows that the record was
    // kept and not made anew.
    totems[1].strength = 7;
    totems[1].state = VehicleRecord::DAMAGED;
    const CellPoint place = m_pSprites->GetCell(totems[0].sprite);
    DestroyVehicle(totems[0]);
    Update(totems[0]);
    const auto liesThere = [&]
    {
        constexpr int FALLEN = 4;
        // All slots are searched by cell and frame, because the record no longer knows its sprite
        // after the return.
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (const SpriteSlot& sprite = m_pSprites->Slot(slot);
                sprite.inUse && m_pSprites->GetCell(slot) == place && sprite.frameNumber == FALLEN)
                return !sprite.clickable;
        return false;
    };
    EXPECT_TRUE(liesThere());

    for (int zone = 0; zone < 2; zone++)
    {
        ASSERT_TRUE(ChangeZone(0, 6));
    }
    EXPECT_TRUE(liesThere()) << "nobody has put it up again";
    EXPECT_EQ(totems[0].sprite, -1) << "it counts no more";
    EXPECT_EQ(m_pLocation->m_pZoneMap->grid.GetCellType(place.x, place.y, place.z), CELL_EMPTY);
    EXPECT_EQ(totems[1].strength, 7);
    EXPECT_NE(totems[1].sprite, -1);
    EXPECT_EQ(m_pSprites->GetCell(totems[1].sprite).y, SmallMap::TOP + 3);
}
