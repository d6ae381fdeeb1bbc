/*
 * Plays at random from a seed, one attempt for each call of Act, which needs the game's global
 * objects in place. With nobody selected he can only choose soldiers; otherwise chance picks
 * between that, a button, a dragged item and a click on the map. Clicks, drags and choices become
 * commands that go to the network, while buttons go through m_Deeds. m_Hand carries a pending
 * action from one call to a later click.
 */
#pragma once

#include "interface/ButtonDeeds.h"
#include "interface/HandOrders.h"
#include "interface/ItemOrders.h"
#include "interface/MapOrders.h"
#include "interface/MapViewInput.h"
#include "interface/OwnSoldiers.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PowerTable.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "render/Sprite.h"

#include <bit>
#include <functional>
#include <random>

// Somebody who clicks and presses whatever is at hand. What comes of it is for the interface to say, so that
// he can do all that a player can, and nothing else.
class HastyPlayer
{
public:
    // He clicks on floors, and often on what is worth it.
    HastyPlayer(uint32_t seed, std::vector<CellPoint> floors, std::vector<CellPoint> sights)
        : m_Random(seed + 1), m_Floors(std::move(floors)), m_Sights(std::move(sights))
    {
        // The first numbers of this generator are small multiples of its seed, so neighbouring
        // seeds would begin much alike.
        m_Random.discard(3);
    }

    void Act()
    {
        // With somebody selected, 25 of 100 calls choose soldiers, about 26 press a button (35% of
        // the other 75), about 5 drag an item and about 44 click.
        const uint16_t units = SelectedUnits();
        if (units == 0 || IsLucky(25))
            ChooseSoldiers(units);
        else if (IsLucky(35))
            PressButton(units);
        else if (IsLucky(10))
            DragItem(units);
        else
            Click();
    }
    void ClickOn(const MapTarget& target, const OrderMood& mood = {})
    {
        const MapOrder order = PrepareOrder(target, mood);
        if (!order.command || !IsRetreat(*order.command)) // he is asked, and doesn't want to lose
            Post(order.command);
    }
    // A companion need only be in play, the others must be here; both must obey.
    static bool CanBeChosen(const SoldierRecord& soldier)
    {
        const bool isCompanion = soldier.SoldierKind == SOLDIER_COMPANION && soldier.IsInPlay();
        return (IsHere(soldier) || isCompanion) && Obeys(soldier);
    }
    // The count must not be zero, so Pick needs a filled list. All chances share one generator: an
    // added draw changes everything that follows for the same seed.
    int Draw(size_t count) { return static_cast<int>(m_Random() % count); }
    bool IsLucky(int percent) { return Draw(100) < percent; }
    template <class T> const T& Pick(const std::vector<T>& things) { return things[Draw(things.size())]; }

    std::function<bool(const CellPoint&)> shuns; // floors where he never clicks, if any

private:
    void Post(const std::optional<CommandRecord>& command)
    {
        if (command)
            g_lpNetwork->PostCommand(*command);
    }
    // Clears the lowest set bit as often as drawn and takes the lowest that remains: from 1101, a
    // draw of 2 leaves 1000, which is unit 3. The mask must not be empty.
    int DrawUnit(uint16_t among)
    {
        for (int left = Draw(std::popcount(among)); left > 0; left--)
            among &= among - 1;
        return std::countr_zero(among);
    }

    // Powers and skills are what breaks off most easily.
    void PressButton(uint16_t units)
    {
        const InterfaceButton& button = INTERFACE_BUTTONS[Draw(std::size(INTERFACE_BUTTONS))];
        const bool usesGift = IsLucky(25);
        m_Deeds.Press(
            usesGift ? ButtonOf(IsLucky(70) ? ButtonSign::Power : ButtonSign::Skill) : button, units);
        // Drawn after the press, so the new level counts from the next one on.
        if (usesGift && IsLucky(30))
            m_Hand.powerLevel = Draw(POWER_LEVELS);
    }
    void ChooseSoldiers(uint16_t selected)
    {
        // The top bit is a flag beside the mask of units. Draw(ADDS) stays below it, so a frame
        // takes a random part of those here, perhaps nobody: 0110 with a draw of 0101 gives 0100.
        constexpr int ADDS = 0x8000;
        const uint16_t here = UnitsWhere(CanBeChosen);
        if (here == 0)
            return;
        if (selected != 0 && IsLucky(40))
            Post(MakeCommand(COMMAND_SELECT_GROUP, 256 * selected));
        else if (IsLucky(70))
            Post(MakeCommand(COMMAND_SELECT_UNIT, 1 << DrawUnit(here), IsLucky(30)));
        else
            Post(MakeCommand(COMMAND_SELECT_FRAMED, (here & Draw(ADDS)) | (IsLucky(30) ? ADDS : 0)));
    }

    MapTarget PointSomewhere()
    {
        const CellPoint place = Pick(IsLucky(15) ? m_Sights : m_Floors);
        MapTarget target{.floor = FindFloorNear(place), .seen = place, .isOnMap = true};
        std::vector<int> sprites;
        const auto add = [&](int sprite)
        {
            if (sprite != -1)
                sprites.push_back(sprite);
        };
        for (const MonsterRecord& creature : g_lpMonster->m_Records)
            if (creature.InUse && creature.Alive)
                add(creature.hSprite);
        for (const ItemRecord& item : g_lpWorldItems->m_Items)
            if (item.ItemState == ITEM_LYING)
                add(item.hSprite);
        // Each case that fails leaves its share to the next. With a car, soldiers and sprites at
        // hand, about 25, 11 and 22 of 100 clicks go to them, and the rest to the bare floor.
        if (const int car = Progress().squadVehicle; car != -1 && IsLucky(25))
            target.object = {.slot = car, .spriteClass = EVENT_CLASS_WAY_HOME};
        else if (const uint16_t here = UnitsWhere(IsHere); here != 0 && IsLucky(15))
        {
            target.unit = DrawUnit(here);
            target.seen = target.floor = FloorOf(target.unit);
        }
        else if (!sprites.empty() && IsLucky(35))
        {
            const int sprite = Pick(sprites);
            target.object = {.slot = sprite, .spriteClass = g_lpSprite->Slot(sprite).spriteClass};
            target.seen = g_lpSprite->GetCell(sprite);
            target.floor = FindFloorNear(*target.seen);
        }
        return target;
    }
    void Click()
    {
        const OrderMood mood{.ctrl = IsLucky(12), .alt = IsLucky(10), .action = m_Hand.action};
        const MapTarget target = PointSomewhere();
        // A shunned floor ends the attempt before the pending action is cleared, so that it waits
        // for the next click.
        if (shuns && target.floor && shuns(*target.floor))
            return;
        ClickOn(target, mood);
        m_Hand.action = PendingAction::None;
    }

    // From the panel that shows a pack: into a hand, to a mate or to the ground.
    void DragItem(uint16_t units)
    {
        const int soldier = DrawUnit(units);
        std::vector<int> items;
        for (const int32_t item : Soldier(soldier).Inventory)
            if (item != -1)
                items.push_back(item);
        if (const int hand = Soldier(soldier).ItemInHand; hand != -1)
            items.push_back(hand);
        if (items.empty() || WithHands(1 << soldier) == 0)
            return;
        const DraggedItem item{.soldier = soldier, .item = Pick(items)};
        // The soldier's own bit keeps the mask for DrawUnit from being empty; he may thus be drawn
        // as his own mate.
        const DropPlace places[] = {{DropPlace::PACK, soldier}, {DropPlace::HAND, soldier},
            {DropPlace::MATE, DrawUnit(UnitsWhere(IsHere) | 1 << soldier)},
            {DropPlace::FLOOR, -1, Pick(m_Floors)}};
        Post(PrepareDrop(item, places[Draw(std::size(places))]).command);
    }

    std::minstd_rand m_Random;
    std::vector<CellPoint> m_Floors;
    std::vector<CellPoint> m_Sights;
    PlayerHand m_Hand;
    // Built from m_Hand, which must therefore be declared before it.
    CButtonDeeds m_Deeds{m_Hand};
};
