/*
 * Keeps the depot's supply in m_ItemAvailability and the organisation's own things in the two
 * stock tables. ChangeOrder notes wishes in m_StockOrders, above 0 to buy and below 0 to hand
 * back. SettleOrders carries out the returns and moves purchases to m_OrderedItems once a supply
 * mission is created, and DeliverOrders turns those into stock. Finds go to stock directly or wait
 * in m_FoundCache for an answer. Supply and order tables are indexed by kind, which counts through
 * the weapons and then the equipment, while stock is indexed by id.
 */
#include "campaign/Depot.h"

#include "campaign/CityMissions.h"
#include "campaign/ItemNumber.h"
#include "campaign/Kits.h"
#include "campaign/NewsEvents.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace
{

struct ItemSet
{
    std::span<const int> weapons;
    std::span<const int> equipment;
};
constexpr int WEAPONS_0[] = {GUN_TINKER, GUN_MAGPIE, GUN_ANVIL, GUN_RATTLE, GUN_HORNET, GUN_KETTLE,
    GUN_STEAMER, GUN_PSALM, GUN_WARDEN, GUN_LAMPLIGHTER};
constexpr int WEAPONS_1[] = {
    GUN_PLOVER, GUN_OX, GUN_COOPER, GUN_TERRIER, GUN_NEEDLE, GUN_STOKER, GUN_PIKE, GUN_THRESHER};
constexpr int WEAPONS_2[] = {GUN_LANCER, GUN_BISON, GUN_SEXTON, GUN_TOAD, GUN_BULLFROG, GUN_SWARM, GUN_HERON,
    GUN_HALBERD, GUN_GISARME};
constexpr int EQUIPMENT_0[] = {GEAR_TINKER_MAGAZINE, GEAR_MAGPIE_MAGAZINE, GEAR_ANVIL_MAGAZINE,
    GEAR_RATTLE_MAGAZINE, GEAR_HORNET_MAGAZINE, GEAR_SHELLS, GEAR_SLUGS, GEAR_RIFLE_MAGAZINE,
    GEAR_HARD_ROUNDS, GEAR_THRESHER_DRUM, GEAR_GRENADE, GEAR_PADDED_VEST, GEAR_50, GEAR_MEDIKIT,
    GEAR_SURGEONS_BAG, GEAR_68};
constexpr int EQUIPMENT_1[] = {GEAR_PLOVER_MAGAZINE, GEAR_BELT, GEAR_PSALM_MAGAZINE, GEAR_LONG_BELT,
    GEAR_NEEDLE_MAGAZINE, GEAR_HARROW_CASE, GEAR_OIL_TANK, GEAR_HEAVY_GRENADE, GEAR_PLATED_VEST, GEAR_MINE,
    GEAR_RED_AMPOULE, GEAR_69};
constexpr int EQUIPMENT_2[] = {GEAR_TERRIER_DRUM, GEAR_GLOW_ROUNDS, GEAR_SEXTON_MAGAZINE, GEAR_HEAVY_SHELLS,
    GEAR_LAUNCHER_DRUM, GEAR_SWARM_HOPPER, GEAR_HERON_CELL, GEAR_HALBERD_ROCKET, GEAR_TAR_TANK,
    GEAR_LODESTAR_PHIAL, GEAR_HALO_PHIAL, GEAR_43, GEAR_46, GEAR_BLACK_AMPOULE};
constexpr ItemSet ITEM_SETS[] = {
    {WEAPONS_0, EQUIPMENT_0}, {WEAPONS_1, EQUIPMENT_1}, {WEAPONS_2, EQUIPMENT_2}};

constexpr int32_t WEAPON_SUPPLY = 4;
int32_t EquipmentSupply(const EquipmentRecord& equipment)
{
    // One delivery of a set brings 24 of a magazine or 8 of other equipment. StockSpares takes
    // multiples of the same numbers.
    return equipment.m_nClass == ITEM_MAGAZINE ? 24 : 8;
}

// Of these the depot gets more of what it has least of.
constexpr int RESTOCKED[] = {GEAR_GRENADE, GEAR_HEAVY_GRENADE, GEAR_PADDED_VEST, GEAR_PLATED_VEST,
    GEAR_MIRROR_COAT, GEAR_SHELL_SUIT, GEAR_BASTION, GEAR_50, GEAR_MEDIKIT, GEAR_SURGEONS_BAG,
    GEAR_RED_AMPOULE, GEAR_BLACK_AMPOULE, GEAR_ENSIGN, GEAR_SURVEY_BEACON, GEAR_BREACHING_CHARGE,
    GEAR_SATCHEL, GEAR_MINE, GEAR_WHITE_CANISTER, GEAR_THUMPER, GEAR_FLIPPER, GEAR_CAMERA_BEACON,
    GEAR_GREY_CANISTER, GEAR_AMBER_CANISTER};

int PlaceInTable(size_t place)
{
    // Records beyond the end of the tables count as unknown, so no caller gets an index past
    // ITEM_KINDS.
    return place < CCampaign::ITEM_KINDS ? static_cast<int>(place) : -1;
}

void Deliver(int kind, int32_t count)
{
    if (kind == -1)
        return;
    int32_t& available = g_lpCampaign->m_ItemAvailability[kind];
    // Below 0 a kind is left out of all restocking. The first delivery ends that and starts from
    // 0: -1 and 24 make 24, not 23.
    available = std::max(available, 0) + count;
}

void RestockScarcest()
{
    constexpr int32_t DELIVERY = 4;

    int32_t* scarcest = nullptr;
    for (const int id : RESTOCKED)
        if (const int kind = FindEquipmentKind(id); kind != -1)
        {
            int32_t& available = g_lpCampaign->m_ItemAvailability[kind];
            // A kind that has run out, at 0, takes part, but one below 0 doesn't. Of equals the
            // first in the list wins.
            if (available >= 0 && (!scarcest || available < *scarcest))
                scarcest = &available;
        }
    if (scarcest)
        *scarcest += DELIVERY;
}

// Calls visit(kind, weight, stock) for everything that there is.
template <class Visit> void VisitKinds(const Visit& visit)
{
    // The count goes on from the weapons into the equipment, just as FindEquipmentKind adds the
    // number of weapons. With 40 weapons the first piece of equipment is kind 40.
    int kind = 0;
    const auto list = [&](const auto& records, CCampaign::StockTable& stock)
    {
        for (const auto& record : records)
        {
            if (kind < CCampaign::ITEM_KINDS && record.m_nId >= 0 && record.m_nId < CCharacterDatabase::IDS)
                visit(kind, record.m_nWeight, stock[record.m_nId]);
            // Skipped records count as well, or all later kinds would be shifted against the
            // tables.
            kind++;
        }
    };
    list(g_lpCharacterDatabase->m_Weapons, g_lpCampaign->m_WeaponStock);
    list(g_lpCharacterDatabase->m_Equipment, g_lpCampaign->m_EquipmentStock);
}

int32_t WeightOf(const CCampaign::ItemTable& things)
{
    int32_t weight = 0;
    VisitKinds([&](int kind, int32_t itemWeight, int32_t&) { weight += itemWeight * things[kind]; });
    return weight;
}

bool IsSupplyMission(const CityMission& mission)
{
    // A free place is sorted out before its number is asked for. The comparison below takes in
    // every number from the first supply mission to the last.
    const int32_t number = mission.IsFree() ? -1 : EffectiveMissionNumber(mission);
    return number >= MISSION_SUPPLIES_OUT && number <= MISSION_SUPPLIES_BOTH_WAYS;
}

bool IsSupplyMissionOpen()
{
    return std::ranges::any_of(g_lpCampaign->m_Missions, IsSupplyMission);
}

bool IsAnyOrdered(const CCampaign::ItemTable& orders)
{
    return std::ranges::any_of(orders, [](int32_t count) { return count > 0; });
}

// Below 0 when finds have taken the room of what is on order, say.
int32_t RoomBesideOrders()
{
    const CCampaign& campaign = *g_lpCampaign;
    int32_t room = EquipmentBudget();
    VisitKinds(
        [&](int kind, int32_t weight, const int32_t& stock)
        {
            // A return frees only the weight of what is still in store: with -5 noted and 2 in
            // stock it counts as -2. Things on their way take room like new orders.
            const int32_t order = std::max(campaign.m_StockOrders[kind], -stock);
            room -= weight * (order + campaign.m_OrderedItems[kind]);
        });
    return room;
}

void OrderLess(int32_t excess)
{
    VisitKinds(
        [&excess](int kind, int32_t weight, const int32_t&)
        {
            int32_t& order = g_lpCampaign->m_StockOrders[kind];
            // Weightless things free no room, and their weight would be a division by zero below.
            if (excess <= 0 || order <= 0 || weight <= 0)
                return;
            // Rounded up, so that enough goes: an excess of 25 at weight 10 takes away 3 pieces.
            // If the order is smaller, the rest of the excess is left to later kinds.
            const int32_t count = std::min((excess + weight - 1) / weight, order);
            order -= count;
            excess -= count * weight;
        });
}

} // namespace

int FindWeaponKind(int id)
{
    const WeaponRecord* weapon = g_lpCharacterDatabase->GetWeaponById(id);
    return weapon ? PlaceInTable(weapon - g_lpCharacterDatabase->m_Weapons.data()) : -1;
}

int FindEquipmentKind(int id)
{
    const CCharacterDatabase& database = *g_lpCharacterDatabase;
    const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(id);
    // The distance from the first record is the place within the equipment, and the weapons come
    // before it: with 40 weapons the third piece is kind 42.
    return equipment ? PlaceInTable(database.m_Weapons.size() + (equipment - database.m_Equipment.data()))
                     : -1;
}

int FindItemKind(KitItem item)
{
    return g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass) ? FindWeaponKind(item.m_nId)
                                                                             : FindEquipmentKind(item.m_nId);
}

int32_t& StockOf(KitItem item)
{
    const bool isWeapon = g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass);
    // Callers get the entry itself and may change it. The id is used as it is, so it must lie
    // within the table.
    return (isWeapon ? g_lpCampaign->m_WeaponStock : g_lpCampaign->m_EquipmentStock)[item.m_nId];
}

void OfferItemSet(int set)
{
    // The set must be 0 to 2. Ids that the database doesn't know give kind -1, which Deliver
    // passes over.
    for (const int id : ITEM_SETS[set].weapons)
        Deliver(FindWeaponKind(id), WEAPON_SUPPLY);
    for (const int id : ITEM_SETS[set].equipment)
        OfferEquipment(id);
}

void OfferEquipment(int id)
{
    if (const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(id))
        Deliver(FindEquipmentKind(id), EquipmentSupply(*equipment));
}

void StockSpares()
{
    // What is used up every day must last until the first deliveries, also when one is missed.
    const auto spares = [](const EquipmentRecord& equipment)
    {
        // That makes 48 of a medicine, 72 of a magazine and 8 of anything else.
        const int32_t days = equipment.m_nClass == ITEM_MEDICINE   ? 6
                             : equipment.m_nClass == ITEM_MAGAZINE ? 3
                                                                   : 1;
        return days * EquipmentSupply(equipment);
    };
    for (const KitRecord& kit : g_lpGameState->m_Kits)
        for (const KitItem& item : kit.m_Items)
        {
            if (item == KitItem() || item == STANDARD_ITEM)
                continue;
            // Stock is set, not added to, so a thing that several soldiers carry is stored only
            // once.
            if (g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass))
                g_lpCampaign->m_WeaponStock[item.m_nId] = WEAPON_SUPPLY;
            else if (const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(item.m_nId))
                g_lpCampaign->m_EquipmentStock[item.m_nId] = spares(*equipment);
        }
}

void DailyRestock()
{
    constexpr int32_t MAGAZINES = 6;

    if (g_lpCampaign->m_bSuppliesHalted)
        return;
    const int days = g_lpGameState->m_nCampaignLength == 0 ? 1 : 3;
    // With campaign length 0 this happens every day, otherwise every third. Each active
    // headquarters or laboratory brings one delivery, and each looks anew for the scarcest: with 2
    // grenades and 5 mines as the lowest, two sites make them 6 and 9.
    if (g_lpGameState->m_nStrategicClock % (days * DAY) == 0)
        for (const CitySite& site : g_lpCampaign->m_Sites)
            if (site.m_bActive && (site.m_nKind == SITE_HQ || site.m_nKind == SITE_LAB))
                RestockScarcest();
    // Magazines come every day and don't depend on the number of sites.
    for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
        if (const int kind = FindEquipmentKind(equipment.m_nId);
            kind != -1 && equipment.m_nClass == ITEM_MAGAZINE && g_lpCampaign->m_ItemAvailability[kind] >= 0)
            g_lpCampaign->m_ItemAvailability[kind] += MAGAZINES;
}

int32_t RoomForOrders()
{
    return std::max(RoomBesideOrders(), 0);
}

int32_t OrderedTooMuch()
{
    // Adds up the weight of returns that can't happen any more: with -5 noted and 2 in stock, 3
    // pieces are missing.
    int32_t taken = 0;
    VisitKinds([&taken](int kind, int32_t weight, const int32_t& stock)
        { taken += weight * std::max(-g_lpCampaign->m_StockOrders[kind] - stock, 0); });
    // Only orders that relied on those pieces are too much. If 30 was taken and room is at -20,
    // the answer is 20; at -50 it is 30, as the rest has other causes.
    return std::clamp(-RoomBesideOrders(), 0, taken);
}

std::vector<OrderedKind> ListOrders()
{
    std::vector<OrderedKind> orders;
    int kind = 0;
    const auto list = [&](const auto& records)
    {
        for (const auto& record : records)
        {
            if (kind == CCampaign::ITEM_KINDS)
                return;
            // A return counts as 0 here, so it doesn't lessen what is on its way of the same kind.
            const int32_t count =
                std::max(g_lpCampaign->m_StockOrders[kind], 0) + g_lpCampaign->m_OrderedItems[kind];
            if (count > 0)
                orders.push_back({record.AsItem(), count});
            kind++;
        }
    };
    list(g_lpCharacterDatabase->m_Weapons);
    list(g_lpCharacterDatabase->m_Equipment);
    return orders;
}

bool WaitsForOrder()
{
    const CCampaign& campaign = *g_lpCampaign;
    // Returns don't count as something new, since IsAnyOrdered looks only for numbers above 0.
    return !campaign.m_bSuppliesHalted && IsAnyOrdered(campaign.m_OrderedItems) &&
           !IsAnyOrdered(campaign.m_StockOrders) && !IsSupplyMissionOpen();
}

int32_t DepotSupply(int kind)
{
    const CCampaign& campaign = *g_lpCampaign;
    // Availability falls only on delivery, so both sorts of orders are taken off here: of 24 with
    // 6 on their way and 10 newly ordered, 8 are left.
    return std::max(campaign.m_ItemAvailability[kind] - campaign.m_OrderedItems[kind] -
                        std::max(campaign.m_StockOrders[kind], 0),
        0);
}

bool CanOrder(int kind)
{
    // An order that took the last piece can still be changed back, although the supply is 0 then.
    bool isThere = DepotSupply(kind) > 0 || g_lpCampaign->m_StockOrders[kind] != 0;
    VisitKinds([&](int other, int32_t, const int32_t& stock) { isThere |= other == kind && stock > 0; });
    return isThere && !g_lpCampaign->m_bSuppliesHalted;
}

void ChangeOrder(int kind, int32_t change)
{
    int32_t weight = 0;
    int32_t inStock = 0;
    VisitKinds(
        [&](int other, int32_t otherWeight, const int32_t& stock)
        {
            if (other == kind)
            {
                weight = otherWeight;
                inStock = stock;
            }
        });
    int32_t& order = g_lpCampaign->m_StockOrders[kind];
    // Soldiers may have taken some of what was to be handed back, so the change starts from what
    // is really possible: -5 with 2 in stock counts as -2.
    const int32_t before = std::max(order, -inStock);
    const int32_t supply = DepotSupply(kind);
    const int32_t room = weight > 0 ? RoomForOrders() / weight : supply + inStock;
    // The first limit is the depot's, and adds the present order because DepotSupply has already
    // taken it off. The second is the budget's. With 2 ordered, a supply of 6 and room for 3 more,
    // the most is 5.
    int32_t most = std::min(std::max(before, 0) + supply, before + room);
    // What waits may fill the whole budget: one thing more brings it all the same. And while nothing is
    // ordered, whatever was to be handed back may stay, however full the store is.
    if (!IsAnyOrdered(g_lpCampaign->m_StockOrders))
        most = std::max(most, std::min(supply, int32_t{WaitsForOrder()}));
    // The lower end can't pass the upper one: before is at least -inStock, and neither supply nor
    // room is below 0.
    if (const int32_t after = std::clamp(before + change, -inStock, most); after != before)
        order = after; // else it still tells what soldiers have taken
}

void SettleOrders()
{
    constexpr int32_t A_THIRD_OF_A_DAY = DAY / 3;

    CCampaign& campaign = *g_lpCampaign;
    // This must come before the returns: OrderedTooMuch reads the numbers below 0, which the next
    // step clears.
    OrderLess(OrderedTooMuch());
    VisitKinds(
        [&campaign](int kind, int32_t, int32_t& stock)
        {
            int32_t& order = campaign.m_StockOrders[kind];
            if (order >= 0)
                return;
            const int32_t returned = std::min(-std::exchange(order, 0), stock);
            if (returned == 0)
                return;
            Deliver(kind, returned);
            stock -= returned;
            // Whoever hands back a kind gives up what is on its way of it too. The depot gets
            // nothing for that, as its supply wasn't lowered yet.
            campaign.m_OrderedItems[kind] = 0;
        });
    // The order of the tests matters, because the last one creates the mission. Whenever this
    // returns, new orders stay in m_StockOrders for the next settlement. With supplies halted
    // WaitsForOrder is false, so unfetched things get a new mission without a new order.
    if (ListOrders().empty() || WaitsForOrder() || IsSupplyMissionOpen() ||
        !CreateCityMission(JOB_SUPPLIES_ARRIVE, A_THIRD_OF_A_DAY))
        return;
    // New orders are added to what nobody has fetched, so one mission brings both.
    for (size_t kind = 0; kind < campaign.m_OrderedItems.size(); kind++)
        campaign.m_OrderedItems[kind] += std::exchange(campaign.m_StockOrders[kind], 0);
}

void DeliverOrders()
{
    VisitKinds(
        [](int kind, int32_t, int32_t& stock)
        {
            const int32_t count = std::exchange(g_lpCampaign->m_OrderedItems[kind], 0);
            int32_t& available = g_lpCampaign->m_ItemAvailability[kind];
            stock += count;
            // Without deliveries the supply isn't touched, or a kind below 0 would be raised to 0
            // and take part in restocking.
            if (count > 0)
                available = std::max(available - count, 0);
        });
}

void WeighFoundCache()
{
    CCampaign& campaign = *g_lpCampaign;
    const int32_t budget = std::max(EquipmentBudget(), 0);
    // A budget below 0 counts as no room: a cache of 1200 has an excess of 700 at a budget of 500,
    // and of 1200 at -100.
    campaign.m_nFoundCacheExcess = std::max(WeightOf(campaign.m_FoundCache) - budget, 0);
}

void StoreFinds(std::span<const KitItem> finds)
{
    CCampaign& campaign = *g_lpCampaign;
    CCampaign::ItemTable cache = campaign.m_FoundCache;
    const bool isAsked = cache != CCampaign::ItemTable{}; // about earlier finds: one answer is for all
    for (const KitItem& item : finds)
        if (const int kind = FindItemKind(item);
            kind != -1 && IsClassOfKits(item.m_nClass) && item != STANDARD_ITEM)
            cache[kind]++;
    // While a question is open, even small finds join the cache, and the news isn't queued again.
    if (isAsked || WeightOf(cache) > std::max(EquipmentBudget(), 0))
    {
        campaign.m_FoundCache = cache;
        WeighFoundCache();
        if (!isAsked)
            QueueNewsEvent(NEWS_CACHE_FOUND);
        return;
    }
    VisitKinds([&cache](int kind, int32_t, int32_t& stock) { stock += cache[kind]; });
}

bool AcceptFoundCache()
{
    constexpr int32_t FUNDING = 500;

    CCampaign& campaign = *g_lpCampaign;
    // Rounded up to whole sites: an excess of 700 needs 2, and 0 needs none.
    int32_t missing = (campaign.m_nFoundCacheExcess + FUNDING - 1) / FUNDING;
    for (CitySite& site : campaign.m_Sites)
        if (missing > 0 && site.m_nKind == SITE_FUNDING && !site.m_bActive)
        {
            site.m_bActive = 1;
            missing--;
            g_bCityMapOutdated = true;
        }
    // VisitKinds only runs forward, so the entries are collected first and then taken from the
    // end: equipment gets its room before weapons.
    std::vector<std::pair<int32_t*, int32_t>> finds;
    VisitKinds(
        [&](int kind, int32_t, int32_t& stock) { finds.emplace_back(&stock, campaign.m_FoundCache[kind]); });
    const bool isRoomForAll = missing <= 0;
    for (const auto& [stock, count] : finds | std::views::reverse)
    {
        *stock += count;
        // The budget is asked with the things already in stock. A kind goes in as a whole or not
        // at all, and a lighter one after it may still fit.
        if (!isRoomForAll && count > 0 && EquipmentBudget() < 0)
            *stock -= count;
    }
    // What didn't fit is lost, and the question is closed either way.
    DiscardFoundCache();
    return isRoomForAll;
}

void DiscardFoundCache()
{
    // An empty cache is also the sign for StoreFinds that no question is open.
    g_lpCampaign->m_FoundCache = {};
    g_lpCampaign->m_nFoundCacheExcess = 0;
}
