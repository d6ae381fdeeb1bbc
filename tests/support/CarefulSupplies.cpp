// What somebody carries who doesn't want to run out of it.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Nests.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "support/CarefulPlayer.h"

#include <algorithm>

std::vector<int> CarefulPlayer::Pack(int soldier) const
{
    // What he holds comes first, and empty slots, marked -1, are taken out. The list may be empty.
    std::vector<int> pack{Soldier(soldier).ItemInHand};
    std::ranges::copy(Soldier(soldier).Inventory, std::back_inserter(pack));
    std::erase(pack, -1);
    return pack;
}

ptrdiff_t CarefulPlayer::Count(int soldier, int itemClass) const
{
    return std::ranges::count_if(
        Pack(soldier), [itemClass](int item) { return Item(item).ItemClass == itemClass; });
}

// Rounds for the gun in hand, beside those in it.
static bool IsAmmunitionOf(const ItemRecord& item, const ItemRecord& gun)
{
    // IsGun has to be asked before the database, which is searched for a weapon by the gun's
    // ItemId.
    return item.ItemClass == ITEM_MAGAZINE && IsGun(gun) &&
           g_lpCharacterDatabase->GetWeaponById(gun.ItemId)->Fires(item.ItemId);
}
bool CarefulPlayer::HasSpareRounds(int soldier) const
{
    const int gun = Soldier(soldier).ItemInHand;
    // With empty hands there is no gun to fit, so the answer is no, whatever is in the pack.
    return gun != -1 && std::ranges::any_of(
                            Pack(soldier), [gun](int item) { return IsAmmunitionOf(Item(item), Item(gun)); });
}

// A gun without rounds, rounds without a gun, and a second suit.
bool CarefulPlayer::IsBallast(int soldier, int index) const
{
    const std::vector<int> pack = Pack(soldier);
    const ItemRecord& item = Item(index);
    // A loaded gun stays even without spare rounds, and an empty one stays while rounds for it are
    // in the pack. Magazines are kept for any gun that he carries, not just the one in hand.
    if (IsGun(item))
        return !CPlayerCharacter::IsGunLoaded(index) &&
               std::ranges::none_of(pack, [&](int other) { return IsAmmunitionOf(Item(other), item); });
    if (item.ItemClass == ITEM_MAGAZINE)
        return std::ranges::none_of(pack, [&](int other) { return IsAmmunitionOf(item, Item(other)); });
    return item.ItemClass == ITEM_ARMOUR && index != Soldier(soldier).ArmourItem;
}

// Not onto other things, or he would take the same again.
CellPoint CarefulPlayer::FindPlaceToDrop(int soldier) const
{
    const CellPoint own = Cell(soldier);
    // His own cell first, then the four beside it on the same level. The result is the floor, as
    // WorkAt wants it. If all are taken, the thing goes down at his own feet after all.
    for (const auto& [dx, dy] : {std::pair{0, 0}, {0, 1}, {1, 0}, {0, -1}, {-1, 0}})
        if (const CellPoint place{own.x + dx, own.y + dy, own.z};
            CMonster::CanStandOn(place) && g_lpWorldItems->FindWorldWeaponAt(FloorBelow(place)) == -1)
            return FloorBelow(place);
    return FloorBelow(own);
}

bool CarefulPlayer::DropsBallast(int soldier)
{
    constexpr int ENOUGH_ROOM = 8;
    const std::vector<int> pack = Pack(soldier);
    const auto ballast = std::ranges::find_if(pack, [&](int item) { return IsBallast(soldier, item); });
    // CarryCapacity is the room still left: with 8 or more of it he keeps even useless things, and
    // saves the time.
    if (ballast == pack.end() || Soldier(soldier).CarryCapacity >= ENOUGH_ROOM)
        return false;
    // WorkAt does nothing while he isn't free, but the answer is true all the same, so the plan
    // waits until he has laid it down.
    WorkAt(soldier, COMMAND_LAY_OR_TAKE, FindPlaceToDrop(soldier), *ballast);
    return true;
}

// Between fights: true while somebody is busy with it.
bool CarefulPlayer::LookAfterThings()
{
    for (const int soldier : m_Squad)
    {
        const int gun = Soldier(soldier).ItemInHand;
        if (!IsFree(soldier))
            continue;
        // One order at most for each soldier, the most urgent first. Empty hands are dealt with
        // here, so the branches below may look up the item. None of these orders holds up the
        // plan.
        if (gun == -1 || (IsGun(Item(gun)) && !CPlayerCharacter::IsGunLoaded(gun)))
            Post(COMMAND_BEST_GUN, {Bit(soldier)});
        else if (Soldier(soldier).HeldWeaponClass == HELD_THROWABLE && FindShoveGrenade(soldier) == -1)
            Post(COMMAND_TAKE_THROWABLE, {Bit(soldier)}); // the gun again
        else if (const int magazine = Item(gun).Magazine;
                 magazine != -1 && HasSpareRounds(soldier) &&
                 Item(magazine).Rounds * 2 <
                     g_lpCharacterDatabase->GetEquipmentById(Item(magazine).ItemId)->m_nCapacity)
            Post(COMMAND_RELOAD, {Bit(soldier)});
    }
    // Counted rather than asked with any_of, which would stop at the first: this way all of them
    // lay things down during the same look.
    if (std::ranges::count_if(m_Squad, [this](int soldier) { return DropsBallast(soldier); }) != 0)
        return true;
    // Medicine first, and caches only when nobody has any to hand over.
    return ShareMedicine() || (HasExits(g_lpGameState->m_nMission) && SearchCaches());
}

bool CarefulPlayer::ShareMedicine()
{
    constexpr int HEAVIEST = 3;
    const auto needsIt = [this](int soldier)
    {
        const SoldierRecord& record = Soldier(soldier);
        // Below three quarters: of 40, 29 is low enough (116 < 120) and 30 isn't. He also needs
        // room for it and must have none himself.
        return record.Health * 4 < record.MaxHealth * 3 && record.CarryCapacity >= HEAVIEST &&
               Count(soldier, ITEM_MEDICINE) == 0;
    };
    const auto patient = std::ranges::find_if(m_Squad, needsIt);
    // Whoever gives has more than one and so keeps at least one. Giver and patient can't be the
    // same man, since the patient has none.
    const auto giver =
        std::ranges::find_if(m_Squad, [this](int soldier) { return Count(soldier, ITEM_MEDICINE) > 1; });
    // Both ends are checked before CanWalk, which dereferences them.
    if (patient == m_Squad.end() || giver == m_Squad.end() || !CanWalk(*giver, Cell(*patient)))
        return false;
    const std::vector<int> pack = Pack(*giver);
    // Sure to be found, as Count went through the same pack and saw more than one.
    const int medicine =
        *std::ranges::find_if(pack, [](int item) { return Item(item).ItemClass == ITEM_MEDICINE; });
    // If one of them is busy nothing is posted, but the result is still true: the others wait
    // until it can be handed over.
    if (IsFree(*giver) && IsFree(*patient))
        Post(COMMAND_GIVE_ITEM, {*giver, *patient, medicine});
    return true;
}

// The map shows where they are. What is found goes into the pack by itself.
bool CarefulPlayer::SearchCaches()
{
    constexpr int LONGEST = 600; // turns: whoever hasn't opened one by then won't
    const auto lacks = [this](int soldier)
    {
        return !HasSpareRounds(soldier) || Soldier(soldier).ArmourItem == -1 ||
               Count(soldier, ITEM_MEDICINE) == 0;
    };
    if (std::ranges::none_of(m_Squad, lacks))
        return false;
    // What is found is heavy.
    const int seeker = *std::ranges::max_element(
        m_Squad, {}, [&](int soldier) { return lacks(soldier) ? Soldier(soldier).CarryCapacity : -1; });
    std::vector<CellPoint> caches;
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    for (int i = 0; i < MAP_CELLS; i++)
        if (const CellPoint cache = MapGrid::PointAt(i);
            grid.Cells()[i].type == CELL_CACHE && std::ranges::count(m_Searched, cache) == 0)
            caches.push_back(cache);
    // Leaves out caches with no free cell beside them, those shut off from the squad, and those
    // whose way leads past a Matriarch.
    const auto isOut = [this](const CellPoint& cache)
    {
        CellPoint beside{cache.x, cache.y, cache.z + 1};
        return m_Location.m_pSquad->FindFreeNeighbourCell(beside, -1) == -1 || IsShut(beside) ||
               LeadsUnderScythes(Cell(m_Squad.front()), beside);
    };
    std::erase_if(caches, isOut);
    if (caches.empty())
        return false;
    const CellPoint cache = NearestOf(caches);
    CellPoint beside{cache.x, cache.y, cache.z + 1};
    // Asked again for the cell that it puts into beside, as the list holds only the caches. That
    // it finds one was checked in isOut.
    m_Location.m_pSquad->FindFreeNeighbourCell(beside, -1);
    // Adds up turns over many looks: from 0 and with 10 turns between, the 61st look reaches 610
    // and gives this cache up. It then stays in m_Searched until the zone changes.
    m_nSearch += m_nTurnsBetween;
    if (m_nSearch > LONGEST)
    {
        m_nSearch = 0;
        m_Searched.push_back(cache);
    }
    else if (HasCome(m_Squad, beside, 6))
        WorkAt(seeker, COMMAND_SEARCH, cache, 0);
    return true;
}

// Lays down what he needs least, until there is room for the thing. True while he is busy with that.
bool CarefulPlayer::MakesRoom(int soldier, const ItemRecord& thing)
{
    const SoldierRecord& record = Soldier(soldier);
    // False here means that there is room; further down it means that nothing can be spared.
    // Callers can't tell the two apart.
    if (g_lpCharacterDatabase->GetItemWeight(thing.ItemId, thing.ItemClass) <= record.CarryCapacity)
        return false;
    const auto value = [&](int index)
    {
        const ItemRecord& item = Item(index);
        // Asked first, so even a gun in hand counts as nothing once it is empty and no rounds fit
        // it.
        if (IsBallast(soldier, index))
            return 0;
        const bool isHeld = index == record.ItemInHand || index == record.ArmourItem;
        const bool isNeeded = item.ItemClass == ITEM_OF_MISSION || IsSupply(item) || IsHeart(index) ||
                              (IsGun(item) && item.ItemId == GUN_CRICKET);
        if (isHeld || isNeeded)
            return 9;
        if (item.ItemClass == ITEM_MEDICINE)
            return 3;
        if (record.ItemInHand != -1 && IsAmmunitionOf(item, Item(record.ItemInHand)))
            return 2;
        return item.ItemClass == ITEM_GRENADE ? 8 : 1; // it would go off
    };
    const std::vector<int> pack = Pack(soldier);
    // One thing at a time, the cheapest first: ballast (0), odds and ends (1), rounds for the gun
    // in hand (2), medicine (3). From 8 up nothing is laid down, so grenades (8) and what he holds
    // or needs (9) stay.
    const int least = *std::ranges::min_element(pack, {}, value);
    if (value(least) < 8)
        WorkAt(soldier, COMMAND_LAY_OR_TAKE, FindPlaceToDrop(soldier), least);
    return value(least) < 8;
}

// Where several of them stand together, and nobody else.
bool CarefulPlayer::Throws(int soldier, const std::vector<Enemy>& enemies)
{
    constexpr int BLAST = 3 * CELL_SIZE, FARTHEST = 384, CROWD = 3;
    const CGameState& game = *g_lpGameState;
    const SoldierRecord& record = Soldier(soldier);
    const bool isReady = record.HeldWeaponClass == HELD_THROWABLE;
    // Whoever carries a shove grenade doesn't throw at all, so that it isn't spent on a crowd.
    if (Count(soldier, ITEM_GRENADE) == 0 || FindShoveGrenade(soldier) != -1)
        return false;
    // In the middle of an action no new order is given. With a grenade in hand, true keeps Fight
    // from ordering him to do something else.
    if (record.ActionLock)
        return isReady;
    // The target counts itself, being at distance 0, so two others within 3 cells make a crowd.
    // Mates must be at least 4 cells away from it, one more than the blast.
    const auto isCrowd = [&](const Enemy& target)
    {
        const int sprite = SpriteOf(target);
        const auto isNear = [sprite](int other) { return DistanceBetweenSprites(sprite, other) < BLAST; };
        return CMonster::SoldierListHasCreature(target.record, soldier) &&
               DistanceBetweenSprites(record.hSprite, sprite) < FARTHEST &&
               std::ranges::none_of(m_Squad, [&](int mate)
                   { return DistanceBetweenSprites(Soldier(mate).hSprite, sprite) < BLAST + CELL_SIZE; }) &&
               std::ranges::count_if(enemies, [&](const Enemy& enemy) { return isNear(SpriteOf(enemy)); }) >=
                   CROWD;
    };
    const bool mayThrow =
        game.m_nSpecialOrder != ORDER_NO_EXPLOSIVES && game.m_nSpecialOrder != ORDER_SPARE_PROPERTY;
    // If the client forbids explosives, or wants property spared, there is no target, and a
    // grenade already in hand is put away below.
    const auto target = mayThrow ? std::ranges::find_if(enemies, isCrowd) : enemies.end();
    if (target == enemies.end() && !isReady)
        return false;
    // With a crowd and a grenade in hand he throws. In the two cases left, a crowd but no grenade
    // in hand or a grenade but no crowd, the same order switches between the two.
    if (target != enemies.end() && isReady)
        Post(COMMAND_ATTACK_CREATURE, {Bit(soldier), target->record});
    else
        Post(COMMAND_TAKE_THROWABLE, {Bit(soldier)}); // or the gun again
    return true;
}
