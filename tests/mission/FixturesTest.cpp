/*
 * Puts breakable objects or turrets into the cells of a small map and checks what hits, time and a
 * change of zone do to them. Each test fills m_Furnish before it starts the map, then finds the
 * sprite that stands for the object by its class. Objects are hit through their sprite slot,
 * turrets are damaged through g_lpPlayfieldAnims. The outcome is read back from the sprites, the
 * map grid and the soldier's health.
 */
#include "mission/level/PlayfieldAnims.h"

#include "map/Playfield.h"
#include "support/CreatureHost.h"

// What stands about on the map, is hit there and hits back.
class FixturesTest : public CreatureHost
{
protected:
    static inline const MapRows YARD = {
        "....................",
        ".E..................",
        "....................",
        "....................",
        "....................",
        "....................",
        "....................",
    };
    static constexpr int HYDRANT = 6, FAN = 33, FLAG = 38, DRUM = 44;

    // Leaves one object of the given code at (10, 3), one level above the ground. The callback has
    // to be set before StartOnMap and is cleared after it, so that a later start doesn't furnish
    // its map with this object again.
    void Begin(int code)
    {
        m_Furnish = [code](SmallMap& map)
        {
            MapCell& cell = *map.map.grid.Edit(At(10, 3).x, At(10, 3).y, SmallMap::GROUND + 1);
            cell.object = 1;
            cell.kind = static_cast<uint8_t>(code);
        };
        StartOnMap(YARD, {.levelType = LEVEL_MIDTOWN_RESIDENTIAL, .squad = {0}});
        m_Furnish = nullptr;
        Run(2);
    }
    // Gives the lowest slot in use with this class, or -1. With several sprites of a class, the
    // order of the slots decides which one a test gets.
    int FindSprite(int spriteClass) const
    {
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (m_pSprites->Slot(slot).inUse && m_pSprites->Slot(slot).spriteClass == spriteClass)
                return slot;
        return -1;
    }
    int CountEffects() const
    {
        int count = 0;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            count += m_pSprites->Slot(slot).inUse && m_pSprites->Slot(slot).kind == SPRITE_WORLD;
        return count;
    }
};

TEST_F(FixturesTest, AHydrantSpraysForTenSecondsWhereItStood)
{
    Begin(HYDRANT);
    const int hydrant = FindSprite(EVENT_CLASS_HYDRANT);
    ASSERT_NE(hydrant, -1);
    TakeHit({.slot = hydrant, .damage = 5});
    EXPECT_EQ(FindSprite(EVENT_CLASS_HYDRANT), -1);
    EXPECT_FALSE(m_pLocation->m_pZoneMap->grid.At(At(10, 3).x, At(10, 3).y, SmallMap::GROUND + 1).object);
    // At 20 turns a second, 190 turns are 9.5 seconds and the 40 after them make 11.5, so the end
    // of the spray is caught between the two without pinning its exact turn.
    Run(190);
    EXPECT_EQ(CountEffects(), 1);
    Run(40);
    EXPECT_EQ(CountEffects(), 0);
}

TEST_F(FixturesTest, DrumsBlowUpFansSplinterAndFlagsStay)
{
    struct Kind
    {
        int code;
        bool canBeHit;
        bool hurts;
    };
    for (const Kind& kind : {Kind{DRUM, true, true}, {FAN, true, true}, {FLAG, false, false}})
    {
        Begin(kind.code);
        Soldier().Health = Soldier().MaxHealth = 500;
        Put(0, At(11, 4));
        Run(2);
        const int fixture = FindSprite(EVENT_CLASS_FIXTURE);
        ASSERT_EQ(fixture != -1, kind.canBeHit) << kind.code;
        // For the flag no sprite was found, so this hit goes to slot -1 and must leave the
        // soldier's 500 points as they are. The other two hurt him from the cell diagonally next
        // to his.
        TakeHit({.slot = fixture, .damage = 5});
        Run(5);
        EXPECT_EQ(Soldier().Health < 500, kind.hurts) << kind.code;
        EXPECT_EQ(FindSprite(EVENT_CLASS_FIXTURE), -1) << "nothing is left to hit";
    }
}

TEST_F(FixturesTest, WhatIsBrokenIsFoundSoAgain)
{
    m_Furnish = [](SmallMap& map)
    {
        for (const int x : {8, 11})
        {
            MapCell& cell = *map.map.grid.Edit(At(x, 3).x, At(x, 3).y, SmallMap::GROUND + 1);
            cell.object = 1;
            cell.kind = FAN;
        }
    };
    // m_Furnish is still set, so both zones get a fan at columns 8 and 11.
    StartOnZones({YARD, YARD}, {.levelType = LEVEL_MIDTOWN_RESIDENTIAL, .squad = {0}});
    const auto countAll = [this] { return g_lpPlayfieldAnims->FixtureSprites().size(); };
    const int first = FindSprite(EVENT_CLASS_FIXTURE);
    TakeHit({.slot = first, .damage = 5});
    const CellPoint broken = m_pSprites->GetCell(first);
    // The same LoadZone call leads to zone 1 and then back to zone 0. SaveZone has to come first,
    // or the broken fan of zone 0 would not be remembered.
    for (const int zone : {1, 0})
    {
        ASSERT_TRUE(m_pLocation->SaveZone());
        ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
        ASSERT_EQ(m_pLevel->m_nZone, zone);
        EXPECT_EQ(countAll(), 2u);
        const int whole = FindSprite(EVENT_CLASS_FIXTURE);
        ASSERT_NE(whole, -1);
        // Zone 1 is untouched, so its first fan stands in the very cell where the other was
        // broken. Back in zone 0 that one is skipped and the search finds its neighbour, though
        // FixtureSprites still counts two.
        EXPECT_EQ(m_pSprites->GetCell(whole) == broken, zone == 1);
    }
}

TEST_F(FixturesTest, TurretsFireAtWhoeverIsNearAndLetGoOfTheDead)
{
    struct Place
    {
        int levelType;
        int tile; // of its plates
        int number;
        bool isSwitchedOff; // while somebody is on the plate
    };
    constexpr int TURRET_CODE = 1, HEALTH = 10000;
    for (const Place& place : {Place{LEVEL_SOUTH_ICE, 646, 5, true}, {LEVEL_SOUTH_ICE, 646, 7, true},
             {LEVEL_SUBMARINE_BASE, 267, 5, false}})
    {
        SCOPED_TRACE(testing::Message() << "level " << place.levelType << ", plate " << place.number);
        const CellPoint plate = At(16, 3);
        m_Furnish = [&](SmallMap& map)
        {
            MapCell& turret = *map.map.grid.Edit(At(10, 3).x, At(10, 3).y, SmallMap::GROUND);
            turret.object = 1;
            turret.kind = TURRET_CODE;
            // The turret and its plate belong together by carrying the same number in link.
            turret.link = static_cast<uint16_t>(place.number);
            // The plate is the floor, one level below the cell in which the soldier stands.
            MapCell& floor = *map.map.grid.Edit(plate.x, plate.y, plate.z - 1);
            floor.type = CELL_SWITCH_UP;
            floor.tile = static_cast<uint16_t>(place.tile);
            floor.link = static_cast<uint16_t>(place.number);
        };
        StartOnMap(YARD, {.levelType = place.levelType, .squad = {0}});
        m_Furnish = nullptr;
        const int slot = FindSprite(EVENT_CLASS_MISSION_OBJECT);
        ASSERT_NE(slot, -1);
        Soldier().Health = Soldier().MaxHealth = HEALTH;
        const auto isHurt = [&] { return Soldier().Health < HEALTH; };
        Put(0, plate);
        // On the ice levels 600 turns on the plate must pass without a scratch; at the submarine
        // base the plate doesn't help.
        EXPECT_EQ(RunUntil(isHurt, 600), !place.isSwitchedOff);
        Put(0, At(15, 4));
        EXPECT_TRUE(RunUntil(isHurt, 600));

        Squad().KillSoldier(0);
        // After its only target is dead the turret gets 120 turns to let go. From then on its
        // heading must change within a single turn.
        Run(120);
        const float heading = m_pSprites->Slot(slot).heading;
        Run(1);
        EXPECT_NE(m_pSprites->Slot(slot).heading, heading) << "it looks for others";
        // Damage adds up and the result tells whether the turret broke: 75 points leave it
        // standing, the 76th finishes it.
        EXPECT_FALSE(g_lpPlayfieldAnims->DamageHazard(slot, 75));
        EXPECT_TRUE(g_lpPlayfieldAnims->DamageHazard(slot, 1));
    }
}

TEST_F(FixturesTest, ATurretInPiecesIsFoundSoAgain)
{
    constexpr int TURRET_CODE = 1;
    m_Furnish = [](SmallMap& map)
    {
        MapCell& turret = *map.map.grid.Edit(At(10, 3).x, At(10, 3).y, SmallMap::GROUND);
        turret.object = 1;
        turret.kind = TURRET_CODE;
    };
    StartOnZones({YARD, YARD}, {.levelType = LEVEL_SUBMARINE_BASE, .squad = {0}});
    ASSERT_TRUE(g_lpPlayfieldAnims->DamageHazard(FindSprite(EVENT_CLASS_MISSION_OBJECT), 100));
    for (const int zone : {1, 0})
    {
        ASSERT_TRUE(m_pLocation->SaveZone());
        ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
        ASSERT_EQ(m_pLevel->m_nZone, zone);
        // Only the turret of zone 0 was destroyed, so one is found in zone 1 and none after the
        // return.
        EXPECT_EQ(FindSprite(EVENT_CLASS_MISSION_OBJECT) != -1, zone == 1);
    }
}
