/*
 * Lets the careful player fulfil the order to catch a specimen with a shove grenade. CatchSpecimen
 * does one step a call and returns true while it is busy: fetch a grenade, walk up to a victim,
 * take the grenade in hand, throw. IsWanted picks the victims and gives up once m_nHunted has used
 * up PATIENCE, so the hunt can't go on for ever beside a creature that is out of the line of fire.
 */
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "support/CarefulPlayer.h"

#include <algorithm>

constexpr int PATIENCE = 800; // turns with a victim in reach, which may stand behind a wall

int CarefulPlayer::FindShoveGrenade(int soldier) const
{
    // Returns an index into the world's items, or -1. The hand goes before the pockets, so that
    // CatchSpecimen doesn't swap a grenade that is already held for another.
    const SoldierRecord& record = Soldier(soldier);
    const auto isIt = [](int item)
    { return item != -1 && g_lpWorldItems->m_Items[item].ItemId == GEAR_SHOVE_GRENADE; };
    const auto item = std::ranges::find_if(record.Inventory, isIt);
    return isIt(record.ItemInHand) ? record.ItemInHand : item == record.Inventory.end() ? -1 : *item;
}

bool CarefulPlayer::IsWanted(const MonsterRecord& creature) const
{
    const CGameState& game = *g_lpGameState;
    // Each condition can end the hunt from one call to the next: the order is met, patience runs
    // out, the last grenade is gone or a door shuts the creature in.
    return game.m_nSpecialOrder == ORDER_SPECIMEN && !game.m_bOrderMet && m_nHunted < PATIENCE &&
           creature.MonsterType == game.m_nSpecimenKind &&
           std::ranges::any_of(m_Squad, [this](int soldier) { return FindShoveGrenade(soldier) != -1; }) &&
           (!AreDoorsInTheWay() || !IsShut(CellOfSprite(creature.hSprite)));
}

// False when there is nothing to catch, or to catch it with.
bool CarefulPlayer::CatchSpecimen()
{
    constexpr int THROW = 300;
    if (g_lpGameState->m_nSpecialOrder != ORDER_SPECIMEN || g_lpGameState->m_bOrderMet)
        return false;
    // Whoever comes first in the squad with a grenade throws; the others only walk along.
    const auto thrower =
        std::ranges::find_if(m_Squad, [this](int soldier) { return FindShoveGrenade(soldier) != -1; });
    if (thrower == m_Squad.end())
    {
        const auto heap = std::ranges::find_if(g_lpWorldItems->m_Items,
            [](const ItemRecord& item)
            {
                return item.ItemState == ITEM_LYING && item.Zone == g_lpLevel->m_nZone &&
                       item.ItemId == GEAR_SHOVE_GRENADE;
            });
        // Some carry all that they can.
        const int strongest = *std::ranges::max_element(
            m_Squad, {}, [this](int soldier) { return Soldier(soldier).CarryCapacity; });
        // If even the one with the most capacity has none left, nobody can pick the grenade up.
        if (heap == g_lpWorldItems->m_Items.end() || Soldier(strongest).CarryCapacity <= 0)
            return false;
        WorkAt(strongest, COMMAND_LAY_OR_TAKE, heap->cell, 0xFFFF);
        return true;
    }
    std::vector<Enemy> victims = FindEnemies();
    std::erase_if(victims,
        [this](const Enemy& enemy) { return !IsWanted(m_Location.m_pMonsters->m_Records[enemy.record]); });
    if (victims.empty())
        return false;
    const int victim = victims.front().record;
    const SoldierRecord& soldier = Soldier(*thrower);
    const int grenade = FindShoveGrenade(*thrower);
    // Too far away, the whole squad walks, and these turns don't count against the patience.
    if (DistanceBetweenSprites(soldier.hSprite, SpriteOf(victims.front())) > THROW)
    {
        GoOn(m_Squad, CellOfSprite(SpriteOf(victims.front())));
        return true;
    }
    // Calls are m_nTurnsBetween turns apart, so that many are added, not one.
    m_nHunted += m_nTurnsBetween;
    // One command a call: the attack has to wait for a later call, when the grenade is in the
    // hand. It isn't repeated while he already fires at this victim.
    if (soldier.ItemInHand != grenade)
        Post(COMMAND_HOLD_ITEM, {*thrower, grenade});
    else if (soldier.FireTarget != victim || soldier.CurrentAction != ACTION_FIRE)
        Post(COMMAND_ATTACK_CREATURE, {Bit(*thrower), victim});
    return true;
}
