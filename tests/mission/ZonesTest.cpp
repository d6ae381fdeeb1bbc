/*
 * Moves squads between the zones of a level and checks what is carried along, what stays behind
 * and what is forgotten. ExitsTest gives the orders a player would give and waits until the
 * soldiers have gone through an exit or portal. ZonesTest and SquadInZonesTest call ChangeZone
 * directly, which leads from zone 0 to 1 and, called again, back to 0. The state of a zone passes
 * through its file on the way, so several tests also look at a full disk or a file that is gone.
 */
#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/objective/Objective.h"
#include "network/MemoryHub.h"
#include "network/Session.h"
#include "platform/Files.h"
#include "support/CreatureHost.h"
#include "support/FullDisk.h"

class ExitsTest : public SquadHost
{
protected:
    // One bit for each soldier: 7 is soldiers 0, 1 and 2.
    static constexpr uint16_t EVERYBODY = 7;
    // Two cells side by side, as every exit has.
    static void MarkExit(SmallMap& map, const CellPoint& cell, int kind)
    {
        // The kind of a marked cell holds the exit code that a zone's exitCodes are matched with.
        for (const int x : {cell.x, cell.x + 1})
        {
            MapCell& marked = *map.map.grid.Edit(x, cell.y, cell.z);
            marked.deployment = 1;
            marked.kind = static_cast<uint8_t>(kind);
        }
    }
    void StartBetweenExits()
    {
        // Set before the start, because the maps are furnished while they are being built.
        m_Furnish = [this](SmallMap& map)
        {
            MarkExit(map, m_Link, LINK);
            MarkExit(map, m_Out, OUT);
        };
        const MapRows yard(7, "............");
        MapRows entry = yard;
        entry[1] = ".E..........";
        // Both zones get the same rows and exits, so one pair of coordinates serves in either
        // direction.
        StartOnZones({entry, entry}, {.mission = MISSION_MAYA, .levelType = 17, .squad = {0, 1, 2}});
        // Has to follow the start, which fills the zones. LINK now belongs to the first exit of
        // each zone; OUT gets no such entry and leads out of the location.
        for (ZoneRecord& zone : m_pLevel->m_Zones)
            zone.exitCodes[0] = LINK;
    }
    void Leave(uint16_t units, const CellPoint& exit)
    {
        Post(COMMAND_LEAVE_BY_EXIT,
            {units, static_cast<uint16_t>(exit.x), static_cast<uint16_t>(exit.y), Floor(exit)});
    }

    static constexpr int LINK = 19, OUT = 7;
    const CellPoint m_Link = At(8, 1), m_Out = At(8, 5);
};

TEST_F(ExitsTest, LeadTheWholeSquadOnAndBackAndOut)
{
    StartBetweenExits();
    for (const int next : {1, 0})
    {
        // Bit 0 sends soldier 0 alone, and the zone must not change yet: with next = 1 it is still
        // 0. The remaining bits, 7 - 1 = 6, then send soldiers 1 and 2.
        Leave(1, m_Link);
        ASSERT_TRUE(RunUntil([&] { return !Soldier(0).Present; }));
        EXPECT_EQ(m_pLevel->m_nZone, 1 - next) << "the others are still there";
        Leave(EVERYBODY - 1, m_Link);
        ASSERT_TRUE(RunUntil([&] { return m_pLevel->m_nZone == next; }));
        for (const int soldier : {0, 1, 2})
            EXPECT_TRUE(Soldier(soldier).IsInPlay());
        Run(30);
    }
    Leave(EVERYBODY, m_Out);
    EXPECT_EQ(Run(1200), TICK_NEXT_LOCATION);
    EXPECT_EQ(m_pGame->m_nMission, MISSION_SHIP);
    EXPECT_EQ(m_pGame->m_nLocationKind, 26);
}

// A player may click until they are gone, and with friends his last clicks are still on their way then.
TEST_F(ExitsTest, WhatWasOrderedBeforeThemIsForgottenBehindThem)
{
    MemoryHub hub(1, {0, 0, 5, 5});
    const auto socket = hub.Open();
    for (const bool hasFriends : {false, true})
    {
        SCOPED_TRACE(hasFriends);
        StartBetweenExits();
        if (hasFriends)
        {
            m_pNetwork->m_pSession = std::make_unique<Session>(*socket, GameStamp{"toy", 1}, 1);
            m_pNetwork->m_pSession->HostSession("Toys", "Anna", GAME_COOPERATIVE);
            m_pNetwork->m_pSession->SendMissionStart(1, 0, 0);
        }
        const auto pass = [&]
        {
            // With a session, the frames for a turn must have arrived before the turn is run;
            // alone there is nothing to wait for.
            EXPECT_TRUE(!hasFriends || m_pNetwork->WaitForFrames());
            Run(1);
        };
        for (int turn = 0; turn < 1200 && m_pLevel->m_nZone == 0; turn++)
        {
            // Repeated each turn, so that some orders are given right up to the change. The same
            // exit exists in the next zone, where a leftover order would set the soldiers moving
            // again.
            Leave(EVERYBODY, m_Link);
            pass();
        }
        ASSERT_EQ(m_pLevel->m_nZone, 1);
        for (int turn = 0; turn < 20; turn++)
        {
            pass();
            EXPECT_EQ(Soldier(0).CurrentAction, ACTION_IDLE);
        }
    }
    m_pNetwork->m_pSession.reset(); // before its socket
}

// A click on its light is an order, too.
TEST_F(ExitsTest, APortalTakesWhoeverIsSentToIt)
{
    constexpr int DRIVER = 114;
    const CellPoint portal = At(8, 5);
    m_Furnish = [&](SmallMap& map)
    {
        // Fills a square of two by two cells one level below the portal, reaching left and up from
        // it: i = 3 gives x - 1 and y - 1.
        for (int i = 0; i < 4; i++)
            map.Set(portal.x - i % 2, portal.y - i / 2, portal.z - 1, CELL_WAY_OUT);
        MarkExit(map, m_Link, LINK);
        MapCell& driver = *map.map.grid.Edit(portal.x, portal.y, portal.z);
        driver.object = 1;
        driver.kind = DRIVER;
    };
    const MapRows hall(7, "............");
    MapRows entry = hall;
    entry[1] = ".E..........";
    StartOnZones(
        {entry, entry}, {.mission = MISSION_PORTAL_HIVE, .levelType = LEVEL_PORTAL_HIVE, .squad = {0, 1, 2}});
    // Only the way forward is used here, so the second zone needs no code.
    m_pLevel->m_Zones[0].exitCodes[0] = LINK;
    Leave(EVERYBODY, m_Link);
    ASSERT_TRUE(RunUntil([&] { return m_pLevel->m_nZone == 1; }));
    Run(5);
    // The order names no cell, unlike leaving by an exit.
    Post(COMMAND_GO_HOME, {EVERYBODY});
    EXPECT_EQ(Run(1200), TICK_NEXT_LOCATION);
}

TEST_F(ExitsTest, AFullDiskLosesNoMission)
{
    StartBetweenExits();
    // Limited only after the start, so the first write it can hinder is one made while the squad
    // is leaving.
    const FullDisk disk(1000);
    Leave(EVERYBODY, m_Link);
    // The change of zones cannot be completed, which must be reported as being stuck and not as a
    // lost mission.
    EXPECT_EQ(Run(1200), TICK_STUCK);
    EXPECT_FALSE(m_pGame->m_bObjectivesLost);
}

class ZonesTest : public MissionHost
{
};

TEST_F(ZonesTest, FindsAZoneAsItWasLeft)
{
    StartOnZones({{"......", ".E..a.", "......"}, {"####", "#E.#", "####"}});
    // Asks the global pointer on every call, so after a change it gives the grid of the zone that
    // is current then.
    const auto grid = []() -> MapGrid& { return g_lpZoneMap->grid; };
    const CellPoint changed{SmallMap::LEFT + 4, SmallMap::TOP + 1, SmallMap::GROUND + 9};
    // Makes the grid differ from the map as it was built, so restoring the zone from its original
    // map would be noticed.
    grid().SetCellType(changed.x, changed.y, changed.z, CELL_GLASS);
    Run(30);
    const auto bytes = [&grid]
    {
        // Copies the raw bytes of all cells: every field is compared, and the copy outlasts the
        // change of zones.
        const auto cells = std::as_bytes(std::span(std::as_const(grid()).Cells()));
        return std::vector(cells.begin(), cells.end());
    };
    const std::vector<std::byte> left = bytes();

    ASSERT_TRUE(ChangeZone(0, 6));
    EXPECT_EQ(m_pLevel->m_nZone, 1);
    EXPECT_EQ(m_pLocation->m_nMissionClock, 0);
    // This corner is solid only in the second map, so it shows that the other grid really was
    // loaded.
    EXPECT_EQ(grid().GetCellType(SmallMap::LEFT, SmallMap::TOP, SmallMap::GROUND), CELL_SOLID);
    Run(30);

    ASSERT_TRUE(ChangeZone(0, 6));
    EXPECT_EQ(m_pLevel->m_nZone, 0);
    EXPECT_TRUE(bytes() == left);
    Run(30);
}

TEST_F(ZonesTest, DoesNotEnterWhatIsNotThere)
{
    StartOnZones({{".E."}, {".E."}});
    // The first number given to LoadZone is an exit of the current zone, not a zone. Exits 1 and
    // 99 do not exist here; exit 0 does, but it leads to zone 1, whose file is deleted before the
    // last call.
    ASSERT_TRUE(m_pLocation->SaveZone());
    EXPECT_FALSE(m_pLocation->LoadZone(1, 6));
    EXPECT_FALSE(m_pLocation->LoadZone(99, 6));
    Platform::DeleteFile(ZoneFilePath(1));
    EXPECT_FALSE(m_pLocation->LoadZone(0, 6));
}

class SquadInZonesTest : public CreatureHost
{
protected:
    // Through the exit, and as many turns later as it takes to look around.
    void GoOn()
    {
        for (SoldierRecord& soldier : Squad().Soldiers())
        {
            soldier.SavedPosX = 0; // walked out of the zone
            // Must be set before the change, while Zone() is still the one being left and its link
            // names the zone ahead.
            soldier.ZoneAtCreation = m_pLevel->Zone().links[0];
        }
        ASSERT_TRUE(ChangeZone(0, 6));
        Run(5);
    }
    int LayDown(const CellPoint& cell)
    {
        // Takes the first filled place of the inventory; the soldier has to carry at least one
        // item.
        const int item =
            *std::ranges::find_if(Soldier().Inventory, [](int32_t index) { return index != -1; });
        Post(COMMAND_LAY_OR_TAKE, {0, Packed(cell), Floor(cell), static_cast<uint16_t>(item)});
        // The order takes several turns, so the item number is handed back only once the item is
        // lying.
        EXPECT_TRUE(RunUntil([=] { return Item(item).ItemState == ITEM_LYING; }));
        return item;
    }
};

TEST_F(SquadInZonesTest, WhatWasLaidDownLiesThereAndOnlyThere)
{
    StartOnZones({OpenYard(), OpenYard()}, {.squad = {0}});
    Run(2);
    // The order names the cell the soldier stands in, but the item is entered one level below it.
    const CellPoint cell = At(8, 4), floor{cell.x, cell.y, cell.z - 1};
    const auto whatLiesThere = [&floor]
    {
        const int item = g_lpWorldItems->FindWorldWeaponAt(floor);
        // The list of items and the mark in the grid must agree in either zone.
        EXPECT_EQ(item != -1, g_lpZoneMap->grid.At(floor.x, floor.y, floor.z).item != 0);
        EXPECT_TRUE(item == -1 || Item(item).hSprite != -1);
        return item;
    };
    const int first = LayDown(cell);
    GoOn();
    EXPECT_EQ(whatLiesThere(), -1);
    EXPECT_EQ(Item(first).hSprite, -1);
    // Laid on the same spot of the other zone, so the two items can be told apart only by the zone
    // they belong to.
    const int second = LayDown(cell);
    GoOn();
    EXPECT_EQ(whatLiesThere(), first);
    EXPECT_EQ(Item(second).hSprite, -1);
}

// Pods and shields are gone when the squad comes back.
TEST_F(SquadInZonesTest, NothingUnseenBarsTheWayBack)
{
    const CellPoint shield = At(8, 4);
    m_Furnish = [](SmallMap& map)
    {
        for (const CellPoint& cell : {At(2, 8), At(5, 8), At(8, 8), At(11, 8)})
        {
            MapCell& place = *map.map.grid.Edit(cell.x, cell.y, cell.z);
            place.deployment = 1;
            place.kind = POINT_OBJECT;
        }
    };
    StartOnZones({OpenYard(), OpenYard()}, {.levelType = LEVEL_FIRST_HIVE, .squad = {0}, .stage = 3});
    const auto countBarred = []
    {
        int barred = 0;
        // Walks the yard row by row, 14 columns wide, and four levels up from each cell: i = 15 is
        // column 1 of row 1.
        for (int i = 0; i < 10 * 14; i++)
            for (const CellPoint cell = At(i % 14, i / 14); int z : {0, 1, 2, 3})
                barred += g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z + z) != CELL_EMPTY;
        return barred;
    };
    const std::vector<int32_t> pods = m_pLocation->m_pObjective->m_Targets.Sprites();
    ASSERT_EQ(pods.size(), 2);
    // One pod is torn open and the other stays whole, so both kinds of remains are there when the
    // squad leaves.
    EXPECT_TRUE(TakeHit({.slot = pods.front(), .damage = 1000, .kind = DAMAGE_TEARING}));
    Soldier().Speciality = SPECIALITY_SHIELD;
    Soldier().Skill = Soldier().MaxSkill = 50;
    // The pods already bar some cells, so the shield shows as a rise above this number.
    const int before = countBarred();
    Post(COMMAND_USE_SKILL_AT, {0, Packed(shield), Floor(shield)});
    ASSERT_TRUE(RunUntil([&] { return countBarred() > before; }));
    GoOn();
    // The first change leads away and this one back to the zone where pods and shield stood.
    GoOn();
    EXPECT_EQ(countBarred(), 0);
}

TEST_F(SquadInZonesTest, KillsAreCountedThroughAllOfThem)
{
    StartOnZones({OpenYard(), OpenYard()}, {.squad = {0}});
    g_bMonstersEnabled = true; // as in the game, where each zone has its own
    for (const int kills : {1, 2})
    {
        const int victim = AddCultist(At(9, 8));
        ASSERT_NE(victim, -1);
        // Naming soldier 0 as the attacker credits the kill to his kit as well as to the game.
        TakeHit({.slot = Creature(victim).hSprite, .damage = 1000, .attacker = 0});
        Run(2);
        // The second round runs in the other zone and expects 2, so neither count may start again
        // with the zone.
        EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, kills);
        EXPECT_EQ(m_pGame->m_nKills, kills);
        GoOn();
    }
}
