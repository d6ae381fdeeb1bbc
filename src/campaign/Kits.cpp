/*
 * Keeps each roster member's kit as a sorted list that ends at the first empty item, and decides
 * what may go into it. AddKitItem is the way in: it asks FitIntoKit about suits, weight and room,
 * then CompareKitItems settles the place. Removal closes the gap, so readers can stop at the first
 * empty item. Remembering, restoring and rebuilding kits are made of these steps; RemoveKitItem
 * and ApplyRememberedKits adjust the stock, AddKitItem doesn't. The budget weighs kits and stock
 * together, and PickLevelItems draws the items of the next mission.
 */
#include "campaign/Kits.h"

#include "campaign/Campaign.h"
#include "campaign/Depot.h"
#include "campaign/ItemNumber.h"
#include "campaign/Roster.h"
#include "campaign/Stages.h"
#include "services/Random.h"

#include <algorithm>
#include <limits>
#include <span>
#include <utility>

namespace
{

constexpr int LAST_PLACE = 60; // a new item goes before it
constexpr int CARRIER = 6;     // the speciality
constexpr int32_t WEIGHT_LIMIT = 30;

struct Offer
{
    // Weapons and equipment of one tier form a common pool, from which picks[tier] items are
    // drawn.
    int tier;
    int id;
};
struct StageOffers
{
    std::span<const Offer> weapons;
    std::span<const Offer> equipment;
    std::array<int, 3> picks; // by tier
};

constexpr Offer WEAPONS_0[] = {{0, GUN_TINKER}, {0, GUN_MAGPIE}, {0, GUN_ANVIL}, {0, GUN_RATTLE},
    {0, GUN_HORNET}, {0, GUN_KETTLE}, {0, GUN_STEAMER}, {0, GUN_WARDEN}, {2, GUN_NEEDLE}};
constexpr Offer EQUIPMENT_0[] = {{1, GEAR_MEDIKIT}, {1, GEAR_SURGEONS_BAG}, {2, GEAR_PADDED_VEST}};
constexpr Offer WEAPONS_2[] = {
    {0, GUN_PLOVER}, {0, GUN_COOPER}, {0, GUN_TERRIER}, {1, GUN_STOKER}, {1, GUN_PIKE}, {2, GUN_OX}};
constexpr Offer EQUIPMENT_2[] = {{1, GEAR_RED_AMPOULE}, {2, GEAR_HEAVY_GRENADE}, {2, GEAR_MINE}};
// These two lists hold everything that WEAPONS_2 and WEAPONS_6, EQUIPMENT_2 and EQUIPMENT_6 offer,
// so a gun changed there usually has to be changed here too.
constexpr Offer WEAPONS_5[] = {{0, GUN_PLOVER}, {0, GUN_COOPER}, {0, GUN_LANCER}, {0, GUN_BISON},
    {0, GUN_TERRIER}, {0, GUN_SEXTON}, {0, GUN_TOAD}, {1, GUN_STOKER}, {1, GUN_SWARM}, {1, GUN_HERON},
    {1, GUN_PIKE}, {1, GUN_HALBERD}, {2, GUN_OX}, {2, GUN_BULLFROG}, {2, GUN_GISARME}};
constexpr Offer EQUIPMENT_5[] = {{1, GEAR_RED_AMPOULE}, {1, GEAR_BLACK_AMPOULE}, {2, GEAR_HEAVY_GRENADE},
    {2, GEAR_43}, {2, GEAR_MINE}, {2, GEAR_46}};
constexpr Offer WEAPONS_6[] = {{0, GUN_LANCER}, {0, GUN_BISON}, {0, GUN_SEXTON}, {0, GUN_TOAD},
    {1, GUN_SWARM}, {1, GUN_HERON}, {1, GUN_HALBERD}, {2, GUN_BULLFROG}, {2, GUN_GISARME}};
constexpr Offer EQUIPMENT_6[] = {{1, GEAR_BLACK_AMPOULE}, {2, GEAR_43}, {2, GEAR_46}};

// 14 draws go to the eight guns of tier 0, 6 to GEAR_MEDIKIT and GEAR_SURGEONS_BAG, and 4 to
// GUN_NEEDLE and GEAR_PADDED_VEST, as long as ListOffers lets them all through.
constexpr StageOffers FIRST{WEAPONS_0, EQUIPMENT_0, {14, 6, 4}};
constexpr StageOffers SECOND{WEAPONS_2, EQUIPMENT_2, {22, 6, 4}};
constexpr StageOffers THIRD{WEAPONS_5, EQUIPMENT_5, {24, 8, 4}};
constexpr StageOffers LAST{WEAPONS_6, EQUIPMENT_6, {24, 8, 4}};
// Indexed by the stage of the campaign, so 0 and 1 use FIRST, 2 to 4 SECOND, 5 THIRD, 6 and 7
// LAST. PickLevelItems checks the stage against the size of this table.
constexpr StageOffers OFFERS[] = {FIRST, FIRST, SECOND, SECOND, SECOND, THIRD, LAST, LAST};

using LevelItem = std::array<int32_t, 2>; // class and id

// Ids that the database doesn't know are dropped, so the pool can be smaller than the tables or
// even empty. The class comes from the record, as the tables hold ids alone.
std::vector<LevelItem> ListOffers(const StageOffers& offers, int tier)
{
    std::vector<LevelItem> items;
    for (const Offer& offer : offers.weapons)
        if (const WeaponRecord* weapon = g_lpCharacterDatabase->GetWeaponById(offer.id);
            weapon && offer.tier == tier)
            items.push_back({weapon->m_nClass, offer.id});
    for (const Offer& offer : offers.equipment)
        if (const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(offer.id);
            equipment && offer.tier == tier && equipment->m_nClass != ITEM_MAGAZINE)
            items.push_back({equipment->m_nClass, offer.id});
    return items;
}

// One number is drawn for each item of the list, however long it is.
LevelItem PickOne(const std::vector<LevelItem>& items)
{
    LevelItem picked{};
    PassingChoice choice;
    for (const LevelItem& item : items)
        if (choice.Takes())
            picked = item;
    return picked;
}

} // namespace

bool IsSuit(const KitItem& item)
{
    return item.m_nClass == ITEM_ARMOUR && item.m_nId >= FIRST_SUIT && item.m_nId <= LAST_SUIT;
}

// The rules are tried in turn: empty items last, weapons before equipment, magazines behind other
// equipment, class 10 behind the rest, then the higher class, and within a class the higher id. A
// rifle of class 2 thus stands before a pistol of class 1. Callers can use the sign of the result,
// not its size; 0 means the same item.
int CompareKitItems(int idA, int classA, int idB, int classB)
{
    if (idA == idB && classA == classB)
        return 0;
    if (idA == 0 && classA == 0)
        return -1;
    if (idB == 0 && classB == 0)
        return 1;
    const bool weaponA = g_lpCharacterDatabase->IsWeaponOfClass(idA, classA);
    const bool weaponB = g_lpCharacterDatabase->IsWeaponOfClass(idB, classB);
    if (weaponA != weaponB)
        return weaponA ? 1 : -1;
    // Magazines end the list of equipment, and of the rest class 10 stands behind the others.
    if (!weaponA && (classA == ITEM_MAGAZINE || classB == ITEM_MAGAZINE))
    {
        if (classA == classB)
            return idA - idB;
        return classA == ITEM_MAGAZINE ? -1 : 1;
    }
    if (classA == 10 || classB == 10)
    {
        if (classA == classB)
            return idA - idB;
        return classA == 10 ? -1 : 1;
    }
    if (classA == classB)
        return idB <= idA ? 1 : -1;
    return classB <= classA ? 1 : -1;
}

// Finds the first item that the new one equals or precedes. Equal items so end up side by side,
// which ListKitGroups needs. The empty item behind the list ends the search at the latest, because
// a real item sorts before it.
static ptrdiff_t PlaceInKit(const KitRecord& kit, KitItem item)
{
    const auto place = std::ranges::find_if(kit.m_Items, [item](const KitItem& other)
        { return CompareKitItems(item.m_nId, item.m_nClass, other.m_nId, other.m_nClass) >= 0; });
    return place - kit.m_Items.begin();
}

// Expects a valid member, which AddKitItem checks first. The order of the tests decides the answer
// when several reasons apply: a second suit that is also too heavy gives SecondSuit.
KitFit FitIntoKit(int member, KitItem item)
{
    const KitRecord& kit = g_lpGameState->m_Kits[member];
    const std::span<const KitItem> carried(kit.m_Items.begin(), std::ranges::find(kit.m_Items, KitItem()));
    if (IsSuit(item) && std::ranges::any_of(carried, IsSuit))
        return KitFit::SecondSuit;
    if (KitLoad(kit) + g_lpCharacterDatabase->GetItemWeight(item.m_nId, item.m_nClass) > KitLoadLimit(member))
        return KitFit::TooHeavy;
    const bool isSecond = item == STANDARD_ITEM && std::ranges::count(carried, STANDARD_ITEM) > 0;
    // The place counts as well as the size. With 60 items carried, one that sorts behind them
    // would get index 60 and is refused, while one that sorts before them still fits and makes 61.
    const bool isFull = carried.size() > LAST_PLACE || PlaceInKit(kit, item) >= LAST_PLACE;
    return isSecond || isFull ? KitFit::NoPlace : KitFit::Fits;
}

// Leaves the stock alone: whoever takes the item from there has to count it down, as
// ApplyRememberedKits does.
bool AddKitItem(int member, int id, int itemClass)
{
    const KitItem item{static_cast<uint8_t>(itemClass), static_cast<uint8_t>(id)};
    // Tests the full numbers, not the narrowed ones in item: a class of 257 would have become 1
    // there, but is refused here.
    const bool isItem = id > 0 && id < CCharacterDatabase::IDS && IsClassOfKits(itemClass);
    if (!isItem || member < 0 || member >= CGameState::MEMBERS || FitIntoKit(member, item) != KitFit::Fits)
        return false;
    auto& items = g_lpGameState->m_Kits[member].m_Items;
    const auto place = items.begin() + PlaceInKit(g_lpGameState->m_Kits[member], item);
    const auto end = std::ranges::find(items, KitItem());
    // FitIntoKit has refused a kit of 61, so end is at index 60 at most. The shift writes no
    // further than that, and the empty item at index 61 survives.
    std::move_backward(place, end, end + 1);
    *place = item;
    return true;
}

// The place isn't checked and has to be 0 to 61. The standard item isn't counted into stock, since
// StripKit and RebuildKits hand it out without taking it from there.
bool RemoveKitItem(int member, int place, bool toStock, bool forced)
{
    auto& items = g_lpGameState->m_Kits[member].m_Items;
    const KitItem item = items[place];
    if (item == KitItem() || (item == STANDARD_ITEM && !forced))
        return false;
    if (toStock && item != STANDARD_ITEM)
        StockOf(item)++;
    // A hole in the list would hide everything behind it from KitLoad and the others that stop at
    // the first empty item.
    std::move(items.begin() + place + 1, items.end(), items.begin() + place);
    items.back() = {};
    return true;
}

int32_t KitLoad(const KitRecord& kit)
{
    int32_t load = 0;
    for (const KitItem& item : kit.m_Items)
    {
        if (item == KitItem())
            break;
        load += g_lpCharacterDatabase->GetItemWeight(item.m_nId, item.m_nClass);
    }
    return load;
}

int32_t KitLoadLimit(int member)
{
    if (IsMemberAtMind(member))
        return std::numeric_limits<int32_t>::max(); // he has carried it there, with a magazine in his gun
    const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
    if (!record || record->m_nSpeciality != CARRIER)
        return WEIGHT_LIMIT;
    // Skill adds its percentage of the usual limit, rounded down: 55 gives 30 + 1650 / 100 = 46.
    return WEIGHT_LIMIT + record->m_nSkill * WEIGHT_LIMIT / 100;
}

// An empty item is reported as not carried, because the search ends before the first one.
bool KitHasItem(const KitRecord& kit, KitItem item)
{
    const auto end = std::ranges::find(kit.m_Items, KitItem());
    return std::find(kit.m_Items.begin(), end, item) != end;
}

// Joins neighbours only, so it relies on the order that AddKitItem keeps.
std::vector<KitGroup> ListKitGroups(const KitRecord& kit)
{
    std::vector<KitGroup> groups;
    for (const KitItem& item : kit.m_Items)
    {
        if (item == KitItem())
            break;
        if (groups.empty() || groups.back().item != item)
            groups.push_back({item, 0});
        groups.back().count++;
    }
    return groups;
}

std::string ItemName(KitItem item)
{
    return g_lpCharacterDatabase->GetItemName(item.m_nId, item.m_nClass);
}

void StripKit(int member)
{
    // Each removal moves the next item to place 0, until that is empty and the answer is false.
    // Without forcing it, the standard item would stop the loop as soon as it came first.
    while (RemoveKitItem(member, 0, true, true))
    {
    }
    AddKitItem(member, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
}

void RememberKit(int member)
{
    g_lpCampaign->m_RememberedKits[member] = g_lpGameState->m_Kits[member].m_Items;
}

// Everyone concerned is stripped before anyone is served, so that the stock holds what all of them
// carried; otherwise a low place could go short of something that a higher one still had. Then the
// places are served in ascending order, so the lower ones come first when items are scarce.
int ApplyRememberedKits(int member, bool all, bool copy)
{
    auto& remembered = g_lpCampaign->m_RememberedKits;
    const auto isPresent = [](int other)
    {
        const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(other + 1);
        return record && record->IsPresent();
    };
    // Whoever has nothing to remember keeps what he has.
    const auto isConcerned = [&](int other)
    { return (all || other == member) && isPresent(other) && remembered[other][0] != KitItem(); };

    // Has to come before the stripping, which empties the kit that is copied. The member's own
    // remembered kit isn't changed, and without all the others get just a new list, not the items.
    if (copy)
        for (int other = 0; other < CGameState::MEMBERS; other++)
            if (other != member && isPresent(other))
                remembered[other] = g_lpGameState->m_Kits[member].m_Items;
    for (int other = 0; other < CGameState::MEMBERS; other++)
        if (isConcerned(other))
            StripKit(other);

    int firstShort = -1;
    for (int other = 0; other < CGameState::MEMBERS; other++)
    {
        if (!isConcerned(other))
            continue;
        for (const KitItem& item : remembered[other])
        {
            if (item.m_nClass == 0 || item.m_nId == 0 || item == STANDARD_ITEM)
                continue;
            // An item that is in stock but doesn't fit stays there and doesn't count as going
            // short.
            int32_t& stock = StockOf(item);
            if (stock < 1)
                firstShort = firstShort == -1 ? other : firstShort;
            else if (AddKitItem(other, item.m_nId, item.m_nClass))
                stock--;
        }
    }
    return firstShort;
}

// Adding the items again one by one sorts them and applies the limits of FitIntoKit. What is
// refused goes into the answer and not to stock, so the caller has to take care of it.
std::vector<KitItem> RebuildKits()
{
    std::vector<KitItem> excess;
    for (int member = 0; member < CGameState::MEMBERS; member++)
    {
        const auto carried = std::exchange(g_lpGameState->m_Kits[member].m_Items, {});
        // Given while the kit is empty, so that the other items can't take its room or weight.
        // Members who are gone get none, unless they are at the Mind.
        if (!IsMemberGone(member) || IsMemberAtMind(member))
            AddKitItem(member, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
        for (const KitItem& item : carried)
        {
            if (item == KitItem())
                break;
            if (item == STANDARD_ITEM)
                continue;
            if (!AddKitItem(member, item.m_nId, item.m_nClass))
                excess.push_back(item);
            // Done for items that found no room as well. Only -1 is raised to 0; other values
            // stay.
            const int kind = FindItemKind(item);
            if (kind != -1 && g_lpCampaign->m_ItemAvailability[kind] == -1)
                g_lpCampaign->m_ItemAvailability[kind] = 0;
        }
    }
    return excess;
}

int32_t BaseEquipmentBudget()
{
    const auto isFunding = [](const CitySite& site)
    { return site.m_bActive && site.m_nKind == SITE_FUNDING; };
    // Three such sites give 2000 + 3 * 500 = 3500.
    return 2000 + 500 * static_cast<int32_t>(std::ranges::count_if(g_lpCampaign->m_Sites, isFunding));
}

// The kits of all places count, whatever has become of the members. From a base of 2000, kits that
// weigh 300 and ten stocked items of weight 5 leave 1650.
int32_t EquipmentBudget()
{
    int32_t budget = BaseEquipmentBudget();
    for (const KitRecord& kit : g_lpGameState->m_Kits)
        budget -= KitLoad(kit);
    const auto pay = [&budget](const auto& records, const CCampaign::StockTable& stock)
    {
        // The id is the index into the stock table, so records with ids outside of it are passed
        // over.
        for (const auto& record : records)
            if (record.m_nId >= 0 && record.m_nId < CCharacterDatabase::IDS)
                budget -= record.m_nWeight * stock[record.m_nId];
    };
    pay(g_lpCharacterDatabase->m_Weapons, g_lpCampaign->m_WeaponStock);
    pay(g_lpCharacterDatabase->m_Equipment, g_lpCampaign->m_EquipmentStock);
    return budget;
}

// Draws with repetition, tier by tier, then shuffles so that the tiers don't stay in blocks. A
// stage outside the table gives a list with nothing but its end mark.
void PickLevelItems()
{
    constexpr int SHUFFLES = 10;

    std::vector<LevelItem> picked;
    const int stage = g_lpGameState->m_nCampaignStage;
    if (stage >= 0 && stage < static_cast<int>(std::size(OFFERS)))
        for (int tier = 0; tier < 3; tier++)
        {
            const std::vector<LevelItem> offers = ListOffers(OFFERS[stage], tier);
            for (int i = 0; i < OFFERS[stage].picks[tier] && !offers.empty(); i++)
                picked.push_back(PickOne(offers));
        }
    // With nothing picked the inner loop doesn't run, so there is no remainder by 0.
    for (int pass = 0; pass < SHUFFLES; pass++)
        for (LevelItem& item : picked)
            std::swap(item, picked[GameRand() % picked.size()]);

    // Marks the end, as the length varies. The longest list has 24 + 8 + 4 items and this mark, 37
    // entries, for which m_LevelItems needs room; entries behind the mark keep their old values.
    picked.push_back({-1, -1});
    std::ranges::copy(picked, g_lpGameState->m_LevelItems.begin());
}
