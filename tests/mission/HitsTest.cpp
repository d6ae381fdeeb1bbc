/*
 * Checks what hits and laid charges do to creatures, machines, places and the client's special
 * orders. Begin starts a fresh mission with one soldier for each case, so nothing carries over
 * from the case before. Items are then laid down by a real order, or a hit is passed straight to
 * TakeHit, and the tests read item states, health and the flags of the game. LayDown needs the
 * soldier where Begin put him, beside the cell it uses.
 */
#include "mission/weapons/Hits.h"

#include "mission/objective/MissionVehicles.h"
#include "mission/objective/ObjectTypes.h"
#include "support/CreatureHost.h"

class HitsTest : public CreatureHost
{
protected:
    static inline const MapRows YARD = {
        "####################",
        "#E.................#",
        "#..................#",
        "#..................#",
        "#..................#",
        "#..................#",
        "####################",
    };
    void Begin(int order = ORDER_NONE, int mission = 0)
    {
        StartOnMap(YARD, {.mission = mission, .squad = {0}});
        m_pGame->m_nSpecialOrder = order;
        // Most orders count as met until a deed breaks them. The one for a specimen starts unmet
        // and has to be earned.
        m_pGame->m_bOrderMet = order != ORDER_SPECIMEN;
        Run(2);
        Put(0, At(3, 3));
        Run(2);
    }
    // As if the soldier had bent down there: the thing then works.
    int LayDown(int itemClass, int id)
    {
        EXPECT_TRUE(g_lpWorldItems->PickUpItem(itemClass, id, 0, -1, false));
        // Looks for the id alone, whatever the item's class, and takes the first match. The index
        // is what the command needs to name the item.
        const auto item = std::ranges::find(g_lpWorldItems->m_Items, id, &ItemRecord::ItemId);
        const int index = static_cast<int>(item - g_lpWorldItems->m_Items.begin());
        Post(COMMAND_LAY_OR_TAKE, {0, Packed(At(4, 3)), Floor(At(4, 3)), static_cast<uint16_t>(index)});
        EXPECT_TRUE(RunUntil([&] { return item->ItemState == ITEM_LYING; })) << id;
        return index;
    }
    VehicleRecord& PlaceThing(int type)
    {
        std::vector<VehicleRecord>& vehicles = m_pLocation->m_Progress.vehicles;
        // Keeps a single vehicle in the list. The reference handed out is good until the list
        // changes again, as at the next Begin.
        vehicles.resize(1);
        PlaceVehicle(vehicles[0], type, {At(10, 3).x, At(10, 3).y, SmallMap::GROUND});
        return vehicles[0];
    }
};

TEST_F(HitsTest, ChargesBurstTenSecondsAfterTheyWereLaidDown)
{
    for (const auto& [itemClass, id] : {std::pair(5, 44), {8, 73}})
    {
        Begin();
        const ItemRecord& item = Item(LayDown(itemClass, id));
        Send(0, At(18, 5));
        // The charge must still lie there after these 150 turns and be gone within the next 100,
        // so it bursts at a set time and not at once.
        Run(150);
        ASSERT_EQ(item.ItemState, ITEM_LYING) << id;
        // Added late and one cell beside the charge, so that it hasn't wandered off when the time
        // comes.
        const int cultist = AddCultist(At(5, 3));
        const int health = Creature(cultist).Health;
        EXPECT_TRUE(RunUntil([&] { return item.ItemState == ITEM_FREE; }, 100)) << id;
        Run(20);
        // A dead creature counts as hurt, whatever its health says.
        EXPECT_TRUE(!Creature(cultist).Alive || Creature(cultist).Health < health) << id;
    }
}

TEST_F(HitsTest, MinesAndBlistersWaitForSomebody)
{
    for (const auto& [itemClass, id] : {std::pair(5, 45), {11, 64}})
    {
        Begin();
        const ItemRecord& item = Item(LayDown(itemClass, id));
        Send(0, At(18, 5));
        // Longer than the 250 turns within which a charge would have burst, so these don't go by
        // time.
        Run(400);
        ASSERT_EQ(item.ItemState, ITEM_LYING) << id;
        // Right on the cell where the thing lies, which is what sets it off.
        const int cultist = AddCultist(At(4, 3));
        const int health = Creature(cultist).Health;
        EXPECT_TRUE(
            RunUntil([&] { return !Creature(cultist).Alive || Creature(cultist).Health < health; }, 200))
            << id;
        EXPECT_NE(item.ItemState, ITEM_LYING) << id;
    }
}

TEST_F(HitsTest, SuppliesLieStillUntilTheSquadLaysThemDown)
{
    Begin();
    // The same item that bursts in the first test, put there without a soldier. The id comes first
    // here and the class second, the other way round than in PickUpItem.
    const int item =
        g_lpWorldItems->AddWorldWeapon(44, 5, {At(4, 3).x, At(4, 3).y, Floor(At(4, 3))}, ITEM_LYING);
    Run(300);
    EXPECT_EQ(Item(item).ItemState, ITEM_LYING);
}

TEST_F(HitsTest, InstrumentsDoNotBurst)
{
    Begin(ORDER_NONE, MISSION_INSTRUMENTS);
    const ItemRecord& item = Item(LayDown(5, 44));
    Run(300);
    EXPECT_EQ(item.ItemState, ITEM_LYING);
}

TEST_F(HitsTest, PlacesOfTheMissionAreSearchedOnce)
{
    Begin(ORDER_NONE, MISSION_BINS);
    std::vector<MissionProgress::UsePoint>& points = m_pLocation->m_Progress.usePoints;
    points = {{At(5, 3)}, {At(9, 3)}};
    for (size_t place = 0; place < points.size(); place++)
    {
        const CellPoint at = points[place].cell;
        // The place to search is the block under the cell, so its type is set one level lower than
        // the order's cell.
        m_pLocation->m_pZoneMap->grid.SetCellType(at.x, at.y, at.z - 1, CELL_CACHE);
        // Checked before each search, so the first place alone must not win the mission. Success
        // may come with the last one.
        EXPECT_FALSE(m_pGame->m_bSuccess);
        Post(COMMAND_SEARCH, {0, Packed(at), Floor(at)});
        EXPECT_TRUE(RunUntil([&] { return points[place].isUsed; }));
        EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_IDLE; })) << "it gets up again";
    }
    EXPECT_TRUE(m_pGame->m_bSuccess);
}

TEST_F(HitsTest, OnlyChargesHurtMachines)
{
    // Damage of kind 0 or 1 does nothing to a machine even at 1000. Kind 2 needs enough of it, 200
    // but not 1, and with kind 4 a single point is enough.
    struct
    {
        MapEvent hit;
        bool falls;
    } const cases[] = {{{.damage = 1000, .kind = 1}, false}, {{.damage = 1000}, false},
        {{.damage = 1, .kind = 2}, false}, {{.damage = 200, .kind = 2}, true},
        {{.damage = 1, .kind = 4}, true}};
    for (const auto& [hit, falls] : cases)
    {
        Begin(ORDER_NONE, 41);
        VehicleRecord& machine = PlaceThing(OBJECT_GENERATOR);
        MapEvent event = hit;
        // Each case starts a new mission, so the machine's sprite is known only now and can't
        // stand in the table.
        event.slot = machine.sprite;
        TakeHit(event);
        EXPECT_EQ(machine.state >= VehicleRecord::FALLING, falls) << hit.damage << " of kind " << hit.kind;
    }
}

// What one does, and whom the client wants to be spared.
TEST_F(HitsTest, SpecialOrdersAreBroken)
{
    const auto hurtCreature = [this]
    { TakeHit({.slot = Creature(AddCultist(At(8, 3))).hSprite, .damage = 1, .attacker = 0}); };
    const auto hurtThing = [this] { TakeHit({.slot = PlaceThing(OBJECT_TRUCK).sprite, .damage = 1}); };
    const auto throwGrenade = [this]
    {
        // Emptied first, so that the grenade can go into the hand. EquipHeldItem then brings the
        // weapon fields in line with it.
        Soldier().ItemInHand = -1;
        g_lpWorldItems->PickUpItem(5, 36, 0, -1, true);
        Squad().EquipHeldItem(0);
        Post(COMMAND_FIRE_AT_GROUND, {1, Packed(At(9, 3)), static_cast<uint16_t>(0x800 + Floor(At(9, 3)))});
        Run(100);
    };
    const std::array<std::function<void()>, 3> deeds{hurtCreature, hurtThing, throwGrenade};
    const std::array orders{ORDER_SPARE_CREATURES, ORDER_SPARE_PROPERTY, ORDER_NO_EXPLOSIVES};
    // Tries each deed under each order, nine missions in all. Deed and order with the same index
    // belong together, so the two arrays must keep the same sequence; off that diagonal the order
    // has to stay met.
    for (size_t deed = 0; deed < deeds.size(); deed++)
        for (size_t order = 0; order < orders.size(); order++)
        {
            Begin(orders[order]);
            deeds[deed]();
            EXPECT_EQ(m_pGame->m_bOrderMet == 0, deed == order) << "deed " << deed << ", order " << order;
        }
}

TEST_F(HitsTest, SpecimensAreTakenWithShoveGrenades)
{
    struct Hit
    {
        int kind;
        int row;
        bool takes;
    };
    constexpr int BEFORE_WALL = 0;
    // Damage and attacker are the same in all three cases, so the result can depend on nothing but
    // the kind and the row. Row 0 is the upper wall of the yard, where even the right grenade
    // takes nobody.
    for (const auto& [kind, row, takes] :
        {Hit{DAMAGE_PLAIN, 3, false}, {DAMAGE_SHOVE, 3, true}, {DAMAGE_SHOVE, BEFORE_WALL, false}})
    {
        SCOPED_TRACE(testing::Message() << "kind " << kind << " in row " << row);
        Begin(ORDER_SPECIMEN);
        m_pGame->m_nSpecimenKind = MONSTER_INITIATE;
        // A single creature that stays put, so it is still in the wanted row when it is hit.
        const std::vector<int> group =
            AddGroup(At(8, row), {.type = MONSTER_INITIATE, .count = 1, .behaviour = BEHAVIOUR_STAY});
        ASSERT_EQ(group.size(), 1U);
        TakeHit({.slot = Creature(group.front()).hSprite, .damage = 1000, .kind = kind, .attacker = 0});
        EXPECT_EQ(m_pGame->m_bOrderMet != 0, takes);
    }
}
