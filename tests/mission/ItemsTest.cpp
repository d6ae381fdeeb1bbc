/*
 * Checks what soldiers carry, hold, lay down, give away and use up. Items are records in one
 * shared list, and an index into it is their identity: the soldier's hand and pack hold such
 * indices, with -1 for nothing, and the record itself tells its state and owner. Orders are posted
 * as commands or given to the squad directly, and since the soldier must walk and bend down first,
 * the tests wait with RunUntil before they look. Changing a held record by hand needs
 * EquipHeldItem afterwards, or the soldier's fighting values stay as they were.
 */
#include "campaign/ItemNumber.h"
#include "map/ZoneMap.h"
#include "mission/location/GunDisplay.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/WorldItems.h"
#include "support/SquadHost.h"

#include <numeric>

// Soldiers in an open yard, and what they carry.
class ItemsTest : public SquadHost
{
protected:
    ItemsTest() { StartOnMap(OpenYard()); }

    // Looks in the hand first, then in the pack, and gives the item's index, or -1 if he has none.
    // With several of a kind the held one wins, then the first in the pack.
    int Find(int soldier, int itemClass, int id) const
    {
        const SoldierRecord& record = Soldier(soldier);
        const auto isIt = [&](int index)
        { return index != -1 && Item(index).ItemClass == itemClass && Item(index).ItemId == id; };
        const auto found = std::ranges::find_if(record.Inventory, isIt);
        return isIt(record.ItemInHand) ? record.ItemInHand : found == record.Inventory.end() ? -1 : *found;
    }
    // Adds up the rounds of this kind of magazine in the whole mission, loaded, carried or lying.
    // A reload only moves rounds about, so the sum must not change with it; records that are free
    // don't count.
    int CountRounds(int id) const
    {
        return std::accumulate(g_lpWorldItems->m_Items.begin(), g_lpWorldItems->m_Items.end(), 0,
            [id](int sum, const ItemRecord& item)
            {
                const bool counts =
                    item.ItemState != ITEM_FREE && item.ItemId == id && item.ItemClass == ITEM_MAGAZINE;
                return sum + (counts ? item.Rounds : 0);
            });
    }
    // As the item, 0xFFFF stands for whatever lies on the cell. The cell is the one to stand on, a
    // level above the floor that the item records.
    void LayOrTake(int soldier, const CellPoint& cell, int item)
    {
        Post(COMMAND_LAY_OR_TAKE,
            {static_cast<uint16_t>(soldier), Packed(cell), Floor(cell), static_cast<uint16_t>(item)});
    }
};

TEST_F(ItemsTest, ReloadsFromSeveralMagazinesWithoutLosingARound)
{
    // The sum is made up of 2 rounds in the gun and 9 + 10 + 11 + 12 + 13 = 55 in the pack, 57
    // together.
    constexpr int PLOVER_MAGAZINE = 9, CAPACITY = 36, ALL = 57;
    const ItemRecord& gun = Item(Soldier().ItemInHand);
    ASSERT_NE(gun.Magazine, -1);
    int rounds = 8;
    for (const int32_t index : Soldier().Inventory)
        if (index != -1 && Item(index).ItemId == PLOVER_MAGAZINE && Item(index).ItemClass == ITEM_MAGAZINE)
            Item(index).Rounds = ++rounds; // 9 to 13
    Item(gun.Magazine).Rounds = 2;
    ASSERT_EQ(CountRounds(PLOVER_MAGAZINE), ALL);

    // The first reload fills the gun to 36 and leaves 21. Those 36 are then fired, so the second
    // can load no more than 57 - 36 = 21, and a third finds nothing.
    for (const int loaded : {CAPACITY, ALL - CAPACITY})
    {
        EXPECT_TRUE(Squad().Reload(0, true));
        EXPECT_EQ(Soldier().ActionLock, 1);
        EXPECT_EQ(Item(gun.Magazine).Rounds, loaded);
        // Counted while the soldier is still busy reloading and again when he is done, as the end
        // of the movement must not lose or add rounds.
        const int before = CountRounds(PLOVER_MAGAZINE);
        Run(60);
        EXPECT_EQ(Soldier().ActionLock, 0);
        EXPECT_EQ(CountRounds(PLOVER_MAGAZINE), before);
        Item(gun.Magazine).Rounds = 0; // fired
    }
    EXPECT_FALSE(Squad().Reload(0, true));
    EXPECT_EQ(CountRounds(PLOVER_MAGAZINE), 0);
}

TEST_F(ItemsTest, OneTakesWhatAnotherLaysDown)
{
    const CellPoint place = At(10, 7);
    const CellPoint floor{place.x, place.y, place.z - 1};
    const int grenade = Find(0, ITEM_GRENADE, GEAR_GRENADE);
    ASSERT_NE(grenade, -1);
    const int gun = Soldier().ItemInHand;
    const int capacity = Soldier().CarryCapacity;

    LayOrTake(0, place, grenade);
    ASSERT_TRUE(RunUntil([&] { return Item(grenade).ItemState == ITEM_LYING; }));
    EXPECT_EQ(Item(grenade).cell, floor);
    // CarryCapacity is what he can still take on, so it grows when something is laid down.
    EXPECT_GT(Soldier().CarryCapacity, capacity);
    LayOrTake(0, place, gun);
    ASSERT_TRUE(RunUntil([&] { return Item(gun).ItemState == ITEM_LYING; }));
    EXPECT_EQ(Soldier().HeldWeaponClass, 0);
    Send(0, At(2, 2));
    Run(100);
    EXPECT_EQ(Squad().Cell(0), At(2, 2)) << "he got up again";

    LayOrTake(1, place, 0xFFFF);
    ASSERT_TRUE(RunUntil([&] { return Item(gun).OwnerSoldier == 1 && Item(grenade).OwnerSoldier == 1; }));
    EXPECT_TRUE(RunUntil([&] { return Soldier(1).CurrentAction == ACTION_IDLE && !Soldier(1).ActionLock; }));
    // The map cell keeps its own note of what lies there. It must be cleared when the last item is
    // taken.
    EXPECT_EQ(m_pLocation->m_pZoneMap->grid.At(floor.x, floor.y, floor.z).item, 0);
    EXPECT_EQ(Find(1, Item(gun).ItemClass, Item(gun).ItemId), gun);

    for (int press = 0; press < 3; press++)
    {
        // The mask 2 is soldier 1. A gun picked up on the way must not turn up among those he
        // changes to, however often the key is pressed.
        Post(COMMAND_NEXT_GUN, {2});
        Run(3);
        EXPECT_NE(Soldier(1).ItemInHand, gun) << "only what was marked at home";
    }
}

TEST_F(ItemsTest, WhatFallsAtTheEdgeOfTheMapCanBeFetched)
{
    const CellPoint corner{20, SmallMap::TOP, SmallMap::GROUND}, edge{20, 20, SmallMap::GROUND};
    // Lays a floor beyond the small map, in two legs: along its top row from column 20 to the
    // map's left side, and down from there to row 20. Without it nobody could stand or walk there.
    m_Furnish = [&](SmallMap& map) // a street there
    {
        for (int x = corner.x; x < SmallMap::LEFT; x++)
            map.Set(x, corner.y, corner.z - 1, CELL_SOLID);
        for (int y = edge.y; y < corner.y; y++)
            map.Set(edge.x, y, edge.z - 1, CELL_SOLID);
    };
    StartOnMap(OpenYard());
    Put(0, edge);
    Put(1, {edge.x, edge.y + 8, edge.z});
    Run(2);
    // A copy, taken before he dies, since it is needed to know afterwards which items were his.
    const auto carried = Soldier().Inventory;
    Squad().KillSoldier(0);
    const CellPoint& floor = Item(carried[0]).cell;
    // The record gives the floor, so the level is replaced by the one to stand on. Where the first
    // item fell is where the other soldier is sent.
    LayOrTake(1, {floor.x, floor.y, edge.z}, 0xFFFF);
    const auto isTaken = [this](int32_t item) { return item != -1 && Squad().Carries(1, item); };
    // One item in the other's pack is enough, as the weight may keep him from taking more.
    EXPECT_TRUE(RunUntil([&] { return std::ranges::any_of(carried, isTaken); }, 400));
}

TEST_F(ItemsTest, WhoTakesEverythingBeginsWithWhatTheMissionIsAbout)
{
    constexpr int RIFLES = 2;
    const CellPoint place = At(10, 7);
    const CellPoint floor{place.x, place.y, place.z - 1};
    int rifle = -1;
    for (int i = 0; i < 20; i++)
        rifle = g_lpWorldItems->AddItem({.floor = floor, .id = GUN_LANCER, .itemClass = RIFLES});
    const int wanted =
        g_lpWorldItems->AddItem({.floor = floor, .id = GEAR_BOX_OF_SAMPLES, .itemClass = ITEM_OF_MISSION});
    LayOrTake(0, place, 0xFFFF);
    EXPECT_TRUE(RunUntil([&] { return Item(wanted).OwnerSoldier == 0; }));
    // The last rifle stays behind. Had the rifles come first, their weight could have left no room
    // for the box.
    EXPECT_EQ(Item(rifle).ItemState, ITEM_LYING) << "too heavy";
}

TEST_F(ItemsTest, WhoeverHasLaidSomethingDownHoldsNothing)
{
    StartOnMap(OpenYard(), {.mission = MISSION_INSTRUMENTS});
    // One satchel for each of the two places. While the first is laid down the second is still in
    // the pack.
    for (int count = 0; count < 2; count++)
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(SATCHEL.itemClass, SATCHEL.id, 0, -1, false));
    for (const CellPoint& place : {At(10, 7), At(12, 7)})
    {
        const int satchel = Find(0, SATCHEL.itemClass, SATCHEL.id);
        Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(satchel)});
        Run(40);
        ASSERT_EQ(Soldier().ItemInHand, satchel);
        LayOrTake(0, place, satchel);
        ASSERT_TRUE(RunUntil([&] { return Item(satchel).ItemState == ITEM_LYING; }));
        // Time enough for the second satchel to come into the hand by itself, as the second
        // grenade does after a throw. Here the hand must stay empty.
        Run(40);
        EXPECT_EQ(Soldier().ItemInHand, -1);
    }
}

TEST_F(ItemsTest, TheThingInHandDecidesHowOneFights)
{
    // The item's class and id, then the held class, range and noise they must give. An item's
    // class is not its held class: class 1 with id 5 gives 4. The last row is nothing to fight
    // with, so it gives 0, -1 and -1.
    struct Row
    {
        int itemClass, id, held, range, noise;
        bool isSilent = false;
    };
    constexpr Row ROWS[] = {{1, 1, 1, 9, 384}, {1, 2, 1, 9, 256, true}, {1, 5, 4, 9, 384}, {2, 7, 8, 10, 768},
        {2, 10, 3, 8, 768}, {2, 15, 2, 8, 576}, {3, 18, 7, 8, 768}, {3, 20, 9, 8, 256, true},
        {3, 21, 11, 11, 768}, {3, 22, 5, 9, 768}, {4, 24, 6, 8, 768}, {5, 36, 16, 8, 256},
        {12, 151, 16, 8, 256}, {9, 54, 0, -1, -1}};
    SoldierRecord& soldier = Soldier();
    const int item = soldier.ItemInHand;
    for (const Row& row : ROWS)
    {
        // Turns the one held record into each kind of item in turn, so nothing has to be picked
        // up. The soldier's fields change with EquipHeldItem, not with the record.
        Item(item).ItemClass = row.itemClass;
        Item(item).ItemId = row.id;
        Squad().EquipHeldItem(0);
        EXPECT_EQ((std::array{soldier.HeldWeaponClass, soldier.WeaponRange, soldier.HeldItemRadius}),
            (std::array{row.held, row.range, row.noise}))
            << row.itemClass << ", " << row.id;
        EXPECT_EQ(soldier.UnseenAttacker != 0, row.isSilent) << row.itemClass << ", " << row.id;
    }
}

TEST_F(ItemsTest, TreatsItselfWhenItIsInDanger)
{
    SoldierRecord& soldier = Soldier();
    const int medikit = Find(0, ITEM_MEDICINE, GEAR_MEDIKIT);
    const int uses = Item(medikit).Rounds;
    // Sets the health to a share of the full value and gives back how much the medikit added, 0 if
    // it wasn't used.
    const auto healthAfter = [&](int percent, bool ordered)
    {
        soldier.Health = soldier.MaxHealth * percent / 100;
        const int before = soldier.Health;
        Squad().AutoUseMedikit(0, ordered);
        return soldier.Health - before;
    };
    // Without an order he treats himself at 25 percent of his health but not yet at 26. With an
    // order he does so at 90 too, but not when nothing is missing.
    EXPECT_EQ(healthAfter(26, false), 0);
    EXPECT_GT(healthAfter(25, false), 0);
    EXPECT_GT(healthAfter(90, true), 0);
    EXPECT_LE(soldier.Health, soldier.MaxHealth);
    EXPECT_EQ(healthAfter(100, true), 0);
    // Of the four calls just two healed, the ones at 25 and at 90 percent. The others must not
    // cost a use.
    EXPECT_EQ(Item(medikit).Rounds, uses - 2);
    while (Item(medikit).Rounds > 1)
        healthAfter(50, true);
    // The last use. The item then goes, so Find gives another medikit or -1, but no longer this
    // index.
    healthAfter(50, true);
    EXPECT_NE(Find(0, ITEM_MEDICINE, GEAR_MEDIKIT), medikit) << "used up";
}

TEST_F(ItemsTest, ABoostEndsWhereTheFirstOneBegan)
{
    // A step of the boost is 20 turns, so a boost of 2 steps lasts 40.
    constexpr int STEPS = 2, TURNS = 20 * STEPS;
    EquipmentRecord& boost = *m_pDatabase->GetEquipmentById(GEAR_MEDIKIT);
    // Changes the medikit in the database so that its effect wears off. This affects whatever
    // medikit is used after it.
    boost.m_nBoostTime = STEPS;
    boost.m_nAmount = 5;
    SoldierRecord& soldier = Soldier();
    const int before = soldier.Health = soldier.MaxHealth / 2;
    // With an overlap of 20 the second boost starts at turn 20 and ends at 60: the checks come at
    // 20 + 20 + 15 = 55 and at 65. With 0 there is one boost, checked at 35 and at 45.
    for (const int overlap : {TURNS / 2, 0}) // the second comes while the first one lasts, the third later
    {
        for (int i = 0; i < (overlap ? 2 : 1); i++)
        {
            ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_MEDICINE, GEAR_MEDIKIT, 0, -1, false));
            const int health = soldier.Health;
            Squad().AutoUseMedikit(0, true);
            EXPECT_GT(soldier.Health, health);
            Run(overlap);
        }
        Run(TURNS - 5 - overlap);
        EXPECT_GT(soldier.Health, before);
        Run(10);
        // Back to the health before the first boost. If the second one took the raised health as
        // its start, he would end up with too much.
        EXPECT_EQ(soldier.Health, before);
    }
}

TEST_F(ItemsTest, AThrowableComesAndGoes)
{
    const int gun = Soldier().ItemInHand;
    const int capacity = Soldier().CarryCapacity;
    const auto press = [&]
    {
        Post(COMMAND_TAKE_THROWABLE, {1});
        Run(40);
    };
    press();
    EXPECT_EQ(Soldier().HeldWeaponClass, HELD_THROWABLE);
    // The same key puts the grenade away and brings back the gun that it replaced.
    press();
    EXPECT_EQ(Soldier().ItemInHand, gun);

    // Both grenades are thrown: the second follows by itself, and the key brings the gun back.
    press();
    // Stands for a throw without waiting for it: the grenade in his hand is gone, and the next one
    // takes its place as long as there is one.
    Squad().UseUpThrownItem(0);
    EXPECT_EQ(Soldier().HeldWeaponClass, HELD_THROWABLE);
    Squad().UseUpThrownItem(0);
    EXPECT_EQ(Soldier().ItemInHand, -1);
    press();
    EXPECT_EQ(Soldier().ItemInHand, gun);
    // He has two grenades less to carry, so there is more room than at the beginning.
    EXPECT_GT(Soldier().CarryCapacity, capacity);

    // Taken from the pack, one after the other, they are put away like that, too.
    for (const int grenade : {GEAR_GRENADE, GEAR_SHOVE_GRENADE})
    {
        // The second grenade replaces the first in his hand, yet the key must bring back the gun
        // and not the grenade held before.
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_GRENADE, grenade, 0, -1, false));
        Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(Find(0, ITEM_GRENADE, grenade))});
        Run(40);
        ASSERT_EQ(Item(Soldier().ItemInHand).ItemId, grenade);
    }
    press();
    EXPECT_EQ(Soldier().ItemInHand, gun);

    // Also into an empty hand, and out of it.
    for (const int thing : {0xFFFF, Find(0, ITEM_GRENADE, GEAR_GRENADE)})
    {
        // For this command 0xFFFF means an empty hand. The grenade then replaces nothing, so
        // putting it away must lead back to nothing and not to the gun.
        Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(thing)});
        Run(40);
    }
    ASSERT_EQ(Soldier().HeldWeaponClass, HELD_THROWABLE);
    press();
    EXPECT_EQ(Soldier().ItemInHand, -1);
}

TEST_F(ItemsTest, ASearchOffersWhatWasHidden)
{
    const CellPoint heap = At(9, 5);
    m_pLocation->m_pZoneMap->grid.SetCellType(heap.x, heap.y, heap.z - 1, 6);
    // Stored and without a cell, so it lies nowhere on the map. The search takes it out of this
    // stock and gives it to the searcher.
    const int hidden = g_lpWorldItems->AddItem({.id = 54, .itemClass = ITEM_MEDICINE, .state = ITEM_STORED});
    Squad().GiveOrder(2, ACTION_GO_SEARCH, heap);
    ASSERT_TRUE(RunUntil([&] { return Soldier(2).CurrentAction == ACTION_SEARCHING; }));
    SoldierLook begins, goesOn;
    // Read through what the view gets to see, once when the search begins and again ten turns
    // later.
    m_pSprites->looks->GetSoldier(Soldier(2).hSprite, begins);
    Run(10);
    m_pSprites->looks->GetSoldier(Soldier(2).hSprite, goesOn);
    EXPECT_GT(goesOn.searchLeft, 0);
    EXPECT_LT(goesOn.searchLeft, begins.searchLeft) << "the bar above him shrinks";
    ASSERT_TRUE(RunUntil([&] { return Soldier(2).CurrentAction == ACTION_IDLE && !Soldier(2).ActionLock; }));
    // The heap turns into plain floor, so it can't be searched a second time.
    EXPECT_EQ(m_pLocation->m_pZoneMap->grid.GetCellType(heap.x, heap.y, heap.z - 1), CELL_SOLID);
    EXPECT_EQ(Item(hidden).OwnerSoldier, 2);
}

TEST_F(ItemsTest, TestersFindEveryGunBesideTheSquad)
{
    constexpr int GUNS = 10, TUBES = 1; // those hold their only rocket
    LayOutGuns(Squad().Cell(0));
    const auto lies = [](const ItemRecord& item) { return item.ItemState == ITEM_LYING; };
    // Ten guns, and two more things for each but the tube: 10 + 2 * 9 = 28 lying items.
    EXPECT_EQ(std::ranges::count_if(g_lpWorldItems->m_Items, lies), GUNS + 2 * (GUNS - TUBES));
    const auto toad = std::ranges::find(g_lpWorldItems->m_Items, GUN_TOAD, &ItemRecord::ItemId);
    const CellPoint floor = toad->cell;
    TakeOffVest(3); // or the gun is too heavy
    // One level above the recorded floor, as the order wants the cell to stand on.
    LayOrTake(3, {floor.x, floor.y, floor.z + 1}, 0xFFFF);
    ASSERT_TRUE(RunUntil([&] { return toad->OwnerSoldier == 3; }));
    // He gives no order to reload. The launcher has to load itself once there is something to load
    // it with.
    EXPECT_TRUE(RunUntil([&] { return toad->Magazine != -1; })) << "loaded as soon as there is something";
}

TEST_F(ItemsTest, MatesAreGivenThingsAndTreated)
{
    // The two parameters are filled in after GiveOrder and before the next turn runs, so the
    // soldier never acts on a half-given order.
    const auto order = [this](SoldierAction action, const CellPoint& cell, int thing, int mate)
    {
        Squad().GiveOrder(0, action, cell);
        Soldier().OrderParam1 = thing;
        Soldier().OrderParam2 = mate;
    };
    Put(0, At(2, 8));
    Put(1, At(11, 2));
    Run(2);
    const int grenade = Find(0, ITEM_GRENADE, GEAR_GRENADE);
    order(ACTION_GO_GIVE, Squad().Cell(1), grenade, 1);
    EXPECT_TRUE(RunUntil([&] { return Item(grenade).OwnerSoldier == 1; }));
    // The index has to move from one pack to the other. Left in both, one grenade would be carried
    // twice.
    EXPECT_EQ(std::ranges::count(Soldier(0).Inventory, grenade), 0);
    EXPECT_EQ(std::ranges::count(Soldier(1).Inventory, grenade), 1);

    Put(0, At(2, 8));
    Run(2);
    // Exchanges the gun and the medikit without the time an order would take. EquipHeldItem then
    // brings the soldier's fields in line with the new hand.
    std::swap(
        Soldier().ItemInHand, *std::ranges::find(Soldier().Inventory, Find(0, ITEM_MEDICINE, GEAR_MEDIKIT)));
    Squad().EquipHeldItem(0);
    Soldier(1).Health = Soldier(1).MaxHealth / 2;
    const int before = Soldier(1).Health;
    constexpr int MATE = 4;
    order(ACTION_GO_PICK_UP, Squad().Cell(1), MATE, -1);
    EXPECT_TRUE(RunUntil([&] { return Soldier(1).Health > before; }));
    EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_IDLE && !Soldier().ActionLock; }));

    // Nobody gets at a mate who stands between walls, or between others until they go.
    const CellPoint mate = Squad().Cell(1);
    // Closes two opposite sides of the mate. With dx = 1 the pairs are (1, 0) and (-1, 0), left
    // and right; with 0 they are (0, 1) and (0, -1), below and above.
    const auto wallBeside = [&](int dx)
    {
        for (const auto& [x, y] : {std::pair{dx, 1 - dx}, {-dx, dx - 1}})
            m_pLocation->m_pZoneMap->grid.SetCellType(mate.x + x, mate.y + y, mate.z, CELL_SOLID);
    };
    // Starts him far away and already walking, then orders him to the mate. Three turns later he
    // must stand idle: he learns at once that it can't be done, not after a long walk.
    const auto hearsWhyNot = [&]
    {
        Put(0, At(2, 8));
        Run(2);
        Send(0, At(9, 8));
        Run(5);
        order(ACTION_GO_GIVE, mate, Soldier().Inventory[0], 1);
        Run(3);
        EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE) << "he walks on";
        // New messages are put in front, so the first line is the latest one.
        return m_pNetwork->m_ChatLines.front().text;
    };
    const std::string stays = ". " + Soldier().ShortName + " stays.";
    wallBeside(1);
    Put(2, {mate.x, mate.y + 1, mate.z});
    Put(3, {mate.x, mate.y - 1, mate.z});
    // Left and right are walls, above and below are mates who may leave, so this gets another
    // answer than walls on four sides. The diagonal cells stay open in both cases and don't help.
    EXPECT_EQ(hearsWhyNot(), "News: Others are in the way" + stays);
    wallBeside(0);
    EXPECT_EQ(hearsWhyNot(), "News: There is no room beside " + Soldier(1).ShortName + stays);
}

// It would be gone with him.
TEST_F(ItemsTest, ADoubleIsGivenNothing)
{
    // A double has a number of its own, that of its soldier plus PLACES_TO_DOUBLE.
    constexpr uint16_t DOUBLE = 1 + PLACES_TO_DOUBLE, ON_MATE = 4;
    Squad().ToggleDecoy(1);
    Run(2);
    const int grenade = Find(0, ITEM_GRENADE, GEAR_GRENADE), medikit = Find(0, ITEM_MEDICINE, GEAR_MEDIKIT);
    Post(COMMAND_GIVE_ITEM, {0, DOUBLE, static_cast<uint16_t>(grenade)});
    // Time enough to walk there, so that the grenade would have changed hands if the order had
    // been taken.
    Run(300);
    EXPECT_TRUE(Squad().Carries(0, grenade));
    Squad().HoldItem(0, medikit);
    const int uses = Item(medikit).Rounds;
    const CellPoint place = Squad().Cell(DOUBLE);
    Post(COMMAND_USE_HELD_ITEM, {0, Packed(place), Floor(place), ON_MATE});
    Run(300);
    // No use may be spent on the double either.
    EXPECT_EQ(Item(medikit).Rounds, uses);
}

TEST_F(ItemsTest, WhoComesTooLateForAMateSaysSo)
{
    constexpr int MATE = 4;
    const int grenade = Find(0, ITEM_GRENADE, GEAR_GRENADE), medikit = Find(0, ITEM_MEDICINE, GEAR_MEDIKIT);
    // Gives the order while the mate can still be reached, lets ten turns pass, and then changes
    // the mate's state with the soldier on his way. So the refusal comes at the end of the walk,
    // and the newest chat line tells the reason.
    const auto comesTo = [&](SoldierAction action, int thing, const std::function<void()>& happens)
    {
        Put(0, At(2, 8));
        Put(1, At(11, 2));
        Run(2);
        Squad().GiveOrder(0, action, Squad().Cell(1));
        Soldier().OrderParam1 = thing;
        Soldier().OrderParam2 = 1;
        Run(10);
        happens();
        EXPECT_TRUE(
            RunUntil([&] { return Soldier().CurrentAction == ACTION_IDLE && !Soldier().ActionLock; }));
        return m_pNetwork->m_ChatLines.front().text;
    };
    const auto goes = [&] { Put(1, At(12, 8)); };
    // Just marks him as busy. There is no heap, and no search really runs.
    const auto searches = [&] { Soldier(1).CurrentAction = ACTION_SEARCHING; };
    const std::string mate = Soldier(1).ShortName, giver = Soldier().ShortName;
    EXPECT_EQ(comesTo(ACTION_GO_GIVE, grenade, goes),
        "News: " + mate + " is not there any more. " + giver + " keeps it.");
    EXPECT_EQ(
        comesTo(ACTION_GO_GIVE, grenade, searches), "News: " + mate + " is busy. " + giver + " keeps it.");
    EXPECT_EQ(comesTo(ACTION_GO_GROUND_SEARCH, HANDLED_PATIENT, searches),
        "News: " + mate + " is busy. Only those who rest can be healed.");
    // Treating uses what is in the hand, so the medikit has to be held before the order is given.
    Squad().HoldItem(0, medikit);
    EXPECT_EQ(comesTo(ACTION_GO_PICK_UP, MATE, goes), "News: " + giver + " finds nobody to treat there.");
}
