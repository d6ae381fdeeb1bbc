/*
 * Turns a click or a drop of an item into the command to send, without changing anything itself.
 * PrepareClick, PrepareDrop and PrepareLayingDown check the rules on the current soldier and item
 * records, then build the order through Stow, LayDown, Give or Order. The outcome is a command, an
 * empty order where nothing needs to happen, or REFUSED. Found items, which the soldier does not
 * own yet, take a separate path in each of them.
 */
#include "interface/ItemOrders.h"

#include "interface/HandOrders.h"
#include "interface/OwnSoldiers.h"
#include "mission/squad/CarriedItems.h"

#include <algorithm>

namespace
{

constexpr int NO_ITEM = 0xFFFF;
constexpr ItemOrder REFUSED{.command = {}, .isRefused = true};

ItemOrder Order(CommandType type, int unit, int first = 0, int second = 0, int third = 0)
{
    return {.command = MakeCommand(type, unit, first, second, third)};
}

ItemOrder LayDown(const DraggedItem& item, const CellPoint& floor)
{
    // Added to the soldier's number to share one operand: soldier 3 with a whole stack is sent as
    // 259.
    constexpr int WHOLE_STACK = 256;
    return Order(COMMAND_LAY_OR_TAKE, item.soldier + (item.wholeStack ? WHOLE_STACK : 0), PackedCell(floor),
        floor.z, item.item);
}

ItemOrder Stow(const DraggedItem& item, StowWay way)
{
    // Added to the way in the same operand, so the values of StowWay have to stay below 4.
    constexpr int WHOLE_STACK = 4;
    return Order(COMMAND_STOW_ITEM, item.soldier, item.item,
        static_cast<int>(way) + (item.wholeStack ? WHOLE_STACK : 0));
}

bool FitsGunInHand(int soldier, const ItemRecord& magazine)
{
    // The hand may be empty (-1), and only a gun has a weapon entry to ask, so both are tested
    // before the lookup.
    const int gun = Soldier(soldier).ItemInHand;
    return gun != -1 && IsGun(Item(gun)) &&
           g_lpCharacterDatabase->GetWeaponById(Item(gun).ItemId)->Fires(magazine.ItemId);
}

ItemOrder Give(const DraggedItem& item, int mate)
{
    return !IsDouble(Soldier(mate).SoldierKind) && CanCarry(mate, item.item)
               ? Order(COMMAND_GIVE_ITEM, item.soldier, mate, item.item)
               : REFUSED;
}

} // namespace

// Needs a free slot, marked -1, as well as an item no heavier than CarryCapacity; an equal weight
// still passes.
bool CanCarry(int soldier, int item)
{
    const SoldierRecord& carrier = Soldier(soldier);
    return std::ranges::find(carrier.Inventory, -1) != carrier.Inventory.end() &&
           g_lpCharacterDatabase->GetItemWeight(Item(item).ItemId, Item(item).ItemClass) <=
               carrier.CarryCapacity;
}

ItemOrder PrepareClick(const DraggedItem& item)
{
    const SoldierRecord& soldier = Soldier(item.soldier);
    // A found item can only be taken into the pack by a click, whatever its class; using it needs
    // a second click once it is carried.
    if (item.isFound)
        return CanCarry(item.soldier, item.item) ? Stow(item, StowWay::Pack) : REFUSED;
    switch (Item(item.item).ItemClass)
    {
    case ITEM_MEDICINE:
        return soldier.Health < soldier.MaxHealth ? Order(COMMAND_USE_ITEM, item.soldier, item.item)
                                                  : REFUSED;
    case ITEM_MAGAZINE:
        return FitsGunInHand(item.soldier, Item(item.item)) ? Order(COMMAND_USE_ITEM, item.soldier, item.item)
                                                            : REFUSED;
    case ITEM_ARMOUR:
        return REFUSED; // is worn already
    default:
        // Works as a toggle: clicking the item already in hand sends NO_ITEM, which empties the
        // hand.
        return Order(COMMAND_HOLD_ITEM, item.soldier, soldier.ItemInHand == item.item ? NO_ITEM : item.item);
    }
}

ItemOrder PrepareDrop(const DraggedItem& item, const DropPlace& place)
{
    const bool isOwn = place.soldier == item.soldier;
    if (item.isFound)
    {
        // Dropped back on the heap it came from, it stays there without a command.
        if (place.kind == DropPlace::HEAP && isOwn)
            return {};
        // Whoever hands it on has to take it first.
        if ((place.kind != DropPlace::PACK && place.kind != DropPlace::HAND) || !isOwn ||
            !CanCarry(item.soldier, item.item))
            return REFUSED;
        return Stow(item, place.kind == DropPlace::HAND ? StowWay::Hand : StowWay::Pack);
    }

    const bool isInHand = Soldier(item.soldier).ItemInHand == item.item;
    switch (place.kind)
    {
    case DropPlace::PACK:
        if (!isOwn)
            return Give(item, place.soldier);
        // The item in hand goes back to the pack by emptying the hand; one that is already in the
        // pack needs no order.
        return isInHand ? Order(COMMAND_HOLD_ITEM, item.soldier, NO_ITEM) : ItemOrder{};
    case DropPlace::HAND:
        if (!isOwn)
            return Give(item, place.soldier);
        // A magazine is not held but loaded, so it follows the click's rule and is refused if the
        // gun in hand does not fire it.
        if (Item(item.item).ItemClass == ITEM_MAGAZINE)
            return PrepareClick(item);
        return isInHand ? ItemOrder{} : Order(COMMAND_HOLD_ITEM, item.soldier, item.item);
    case DropPlace::MATE:
        return isOwn ? ItemOrder{} : Give(item, place.soldier);
    case DropPlace::HEAP:
        // A mate's heap counts as the mate himself, so the item is given to him and not laid down.
        return isOwn ? Stow(item, StowWay::Down) : Give(item, place.soldier);
    case DropPlace::FLOOR:
        return LayDown(item, place.floor);
    case DropPlace::NOWHERE:
        break;
    }
    return REFUSED;
}

ItemOrder PrepareLayingDown(const DraggedItem& item)
{
    if (item.isFound)
        return {};
    // A kneeling soldier puts the item down through the stow command; otherwise it is laid on the
    // floor cell that FloorOf gives for him.
    if (g_lpPlayerCharacter->IsKneeling(item.soldier))
        return Stow(item, StowWay::Down);
    return LayDown(item, FloorOf(item.soldier));
}
