/*
 * Keeps the brood's hold on the city in the campaign's grid, spreads it from lairs in growth
 * cycles, and launches and resolves its attacks on the sites. New ground is taken through
 * SpreadBrood, which ends the jobs there, then deals with the sites standing on brood and sells
 * stock the budget no longer covers. Attacks wait in the campaign's list with a time of day, and
 * ResolveBroodAttacks turns those that are due and within reach into missions. Both halves use
 * g_lpCampaign and g_lpGameState, which must be set first, and ask IsCellOpenToBrood where the
 * brood may go.
 */
#include "campaign/Brood.h"

#include "campaign/City.h"
#include "campaign/CityMissions.h"
#include "campaign/CitySites.h"
#include "campaign/Kits.h"
#include "campaign/NewsEvents.h"
#include "campaign/Stages.h"

#include <algorithm>

namespace
{

void TakeCell(CityCell cell, BroodState state)
{
    const int slot = g_lpCampaign->FindMissionAt(cell);
    // The uplink is never overrun: the battle for it goes on.
    if (slot != -1 && g_lpCampaign->m_Missions[slot].m_nMission != MISSION_UPLINK)
        RemoveCityMission(slot, false, false);
    g_lpCampaign->m_BroodGrid[cell] = state;
}

void OverrunSite(CitySite& site)
{
    // An inactive command post or funding site goes to RelocateSite first and is lost only if that
    // returns false. An active one is lost at once.
    const bool isReserve = !site.m_bActive && (site.m_nKind == SITE_FCP || site.m_nKind == SITE_FUNDING);
    if (site.m_nKind == SITE_UPLINK)
        RaiseUplinkMission(site.Cell());
    else if (!isReserve || !RelocateSite(site))
        LoseSite(site);
}

// Draws a table and an entry until it hits one in stock, so the caller must make sure that
// something is left, or the loop never ends.
void SellOneItem()
{
    for (;;)
    {
        auto& stock = RuntimeRand() % 2 == 0 ? g_lpCampaign->m_EquipmentStock : g_lpCampaign->m_WeaponStock;
        int32_t& count = stock[RuntimeRand() % stock.size()];
        if (count > 0)
        {
            count--;
            return;
        }
    }
}

// The budget shrinks with the funding sites; what is in store has to follow.
void SellStock()
{
    // Checked before each sale: with both tables empty the budget may stay negative, and
    // SellOneItem would search forever.
    const auto isInStore = [](int32_t count) { return count > 0; };
    while (EquipmentBudget() < 0 && (std::ranges::any_of(g_lpCampaign->m_WeaponStock, isInStore) ||
                                        std::ranges::any_of(g_lpCampaign->m_EquipmentStock, isInStore)))
        SellOneItem();
}

// Below CLEARED_LAST states count up, above it down: spreading brood goes 1, 2, 3, 4 and stays, a
// new lair 5, 6, 7, 8 and stays, cleared ground 11, 10, 9, 0. CLEARED_LAST needs its own case, or
// 9 would climb back to 10.
int32_t NextState(int32_t state)
{
    if (state == BROOD_FREE || state == BROOD_HELD || state == LAIR_MATURE)
        return state;
    if (state == CLEARED_LAST)
        return BROOD_FREE;
    return state > CLEARED_LAST ? state - 1 : state + 1;
}

// --- Attacks

struct AttackRow
{
    CitySiteKind site;
    CityMissionType mission;
    NewsEvent news;
};
constexpr AttackRow ATTACKS[] = {
    {SITE_HQ, JOB_HQ_ATTACKED, NEWS_HQ_ATTACKED},
    {SITE_LAB, JOB_LAB_ATTACKED, NEWS_LAB_ATTACKED},
    {SITE_FCP, JOB_FCP_ATTACKED, NEWS_FCP_ATTACKED},
    {SITE_UPLINK, JOB_UPLINK_ATTACKED, NEWS_UPLINK_ATTACKED},
};

// Null when nobody stands there to be attacked.
const AttackRow* FindTarget(const BroodAttack& attack)
{
    for (const CitySite& site : g_lpCampaign->m_Sites)
        for (const AttackRow& row : ATTACKS)
            if (site.m_bActive && site.Cell() == attack.Target() && site.m_nKind == row.site)
                return &row;
    return nullptr;
}

bool IsWithinReach(const BroodAttack& attack)
{
    // Distances stay squared: a target 3 columns and 2 rows away (13) can be struck, one 4 columns
    // away (16) cannot.
    return SquaredDistance(attack.Source(), attack.Target()) < 4 * 4;
}

bool CanStartAt(CityCell source)
{
    const auto& attacks = g_lpCampaign->m_Attacks;
    // Inactive sites block a source too; only SITE_NONE entries are passed over.
    const auto isSite = [source](const CitySite& site)
    { return site.m_nKind != SITE_NONE && site.Cell() == source; };
    return attacks.size() < CCampaign::MAX_ATTACKS &&
           std::ranges::find(attacks, source, &BroodAttack::Source) == attacks.end() &&
           std::ranges::none_of(g_lpCampaign->m_Sites, isSite);
}

void AddAttack(CityCell source, CityCell target, int32_t type)
{
    g_lpCampaign->m_Attacks.push_back({source.x, source.y, target.x, target.y, type,
        g_lpGameState->m_nStrategicClock % DAY, ATTACK_RUNNING, g_lpGameState->m_nCampaignStage > 1});
}

const CitySite* ChooseSite()
{
    const int chance = CountActiveTableEntries(); // per cent
    // The number is drawn before the preference is looked at, so the generator advances equally
    // with or without one. If the preferred kind has no active site, the result is null and no
    // attack starts.
    const bool prefersKind = GameRand() % 100 < chance && g_lpCampaign->m_nPreferredTarget != -1;
    const CitySite* chosen = nullptr;
    PassingChoice choice;
    for (const CitySite& site : g_lpCampaign->m_Sites)
        if (site.m_bActive && (!prefersKind || site.m_nKind == g_lpCampaign->m_nPreferredTarget) &&
            choice.Takes())
            chosen = &site;
    return chosen;
}

// Offers every cell from which an attack on the site may come, between two squared distances.
template <class Offer> void ListSources(CityCell site, int32_t nearest, int32_t farthest, const Offer& offer)
{
    constexpr int REACH = 4;
    for (int x = site.x - REACH; x <= site.x + REACH; x++)
        for (int y = site.y - REACH; y <= site.y + REACH; y++)
        {
            const CityCell cell{x, y};
            const int32_t distance = SquaredDistance(cell, site);
            // IsCellOpenToBrood comes before CityTileClass, so that one is asked only about cells
            // inside the city.
            if (distance >= nearest && distance <= farthest && IsCellOpenToBrood(cell) &&
                CityTileClass(cell) != LEVEL_SEWERS)
                offer(cell);
        }
}

CityCell ChooseSource()
{
    CityCell source;
    PassingChoice choice;
    if (const CitySite* site = ChooseSite())
        ListSources(site->Cell(), 2, 16,
            [&](CityCell cell)
            {
                if (choice.Takes())
                    source = cell;
            });
    return source;
}

// On a tie the site earlier in the table wins, as only a smaller distance replaces it.
const CitySite* FindNearestSite(CityCell source)
{
    const CitySite* nearest = nullptr;
    for (const CitySite& site : g_lpCampaign->m_Sites)
        if (site.m_bActive && site.Cell() != source &&
            (!nearest || SquaredDistance(site.Cell(), source) < SquaredDistance(nearest->Cell(), source)))
            nearest = &site;
    return nearest;
}

void Strike(BroodAttack& attack)
{
    const AttackRow* row = FindTarget(attack);
    const bool isEmbattled = g_lpCampaign->FindMissionAt(attack.Target()) != -1;
    // When no mission comes about, the attack keeps its state and may try again at the same time
    // another day.
    if (!row || isEmbattled || !CreateCityMission(row->mission, 0, attack.Target()))
        return;
    QueueNewsEvent(row->news, attack.Target());
    attack.m_nActive = ATTACK_KNOWN;
}

} // namespace

bool IsCellOpenToBrood(CityCell cell)
{
    // The bounds come first because the grid doesn't check them: {2, 40} would read index 104,
    // which is column 3, row 8. Ground cleared lately is not BROOD_FREE and stays closed as well.
    if (!IsInCity(cell) || g_lpCampaign->m_BroodGrid[cell] != BROOD_FREE)
        return false;
    const int32_t tile = g_lpCampaign->m_Tiles[cell];
    const bool isClosed = tile == 0 || (tile >= 61 && tile <= 172) || (tile >= 185 && tile <= 210) ||
                          (tile >= 215 && tile <= 243);
    return !isClosed;
}

bool IsBroodCell(CityCell cell)
{
    return IsInCity(cell) && g_lpCampaign->m_BroodGrid[cell] >= BROOD_SPREADING &&
           g_lpCampaign->m_BroodGrid[cell] <= LAIR_MATURE;
}

void SpreadBrood(CityCell cell)
{
    // The centre goes first. It is then no longer open, so the loop below cannot turn the lair
    // into spreading brood.
    TakeCell(cell, LAIR_NEW);
    for (int x = cell.x - 1; x <= cell.x + 1; x++)
        for (int y = cell.y - 1; y <= cell.y + 1; y++)
            if (IsCellOpenToBrood({x, y}))
                TakeCell({x, y}, BROOD_SPREADING);

    for (CitySite& site : g_lpCampaign->m_Sites)
        if (IsBroodCell(site.Cell()))
            OverrunSite(site);
    // Has to follow the loop over the sites, since a lost funding site lowers the budget.
    SellStock();
    CountSites();
    g_bCityMapOutdated = true;
}

bool PlantLair(int innerRadius, int outerRadius)
{
    CityCell chosen;
    PassingChoice choice;
    // Steps of 3 match the 3 by 3 block that SpreadBrood takes, so blocks of different candidates
    // never overlap. GrowLairs also moves by 3 and keeps to this raster.
    for (int x = 1; x < CITY_WIDTH; x += 3)
        for (int y = 1; y < CITY_HEIGHT; y += 3)
        {
            const CityCell cell{x, y};
            const auto isSiteWithin = [cell](int radius)
            {
                return std::ranges::any_of(g_lpCampaign->m_Sites, [=](const CitySite& site)
                    { return site.m_bActive && SquaredDistance(site.Cell(), cell) < radius * radius; });
            };
            if (isSiteWithin(outerRadius) && !isSiteWithin(innerRadius) && IsCellOpenToBrood(cell) &&
                choice.Takes())
                chosen = cell;
        }
    if (!IsInCity(chosen))
        return false;
    SpreadBrood(chosen);
    return true;
}

void MarkClearedCell(CityCell cell)
{
    // A cleared cell is free again after 5, 3 or 2 growth cycles, by difficulty: 10 becomes 9,
    // then 0.
    constexpr int32_t BY_DIFFICULTY[] = {CLEARED_FIRST, 11, 10};
    g_lpCampaign->m_BroodGrid[cell] = BY_DIFFICULTY[g_lpGameState->m_nDifficulty];
    g_bCityMapOutdated = true;
}

void GrowLairs()
{
    constexpr int NEW_LAIR_ODDS[] = {4, 3, 2}; // one in so many cycles, by difficulty

    // New lairs of this cycle are not mature yet: nothing spreads twice.
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            if (g_lpCampaign->m_BroodGrid[{x, y}] == LAIR_MATURE)
                for (const CityCell next : {CityCell{x - 3, y}, {x, y + 3}, {x + 3, y}, {x, y - 3}})
                    if (IsCellOpenToBrood(next))
                        SpreadBrood(next);
    // Lairs spread above already advance here, from 5 to 6. One planted below stays at 5 until the
    // next cycle.
    for (int32_t& state : g_lpCampaign->m_BroodGrid.m_Cells)
        state = NextState(state);
    // No two cells are 1000 apart, so the outer radius only demands that some active site exists.
    if (GameRand() % NEW_LAIR_ODDS[g_lpGameState->m_nDifficulty] == 0)
        PlantLair(5, 1000);
    g_bCityMapOutdated = true;
}

void LaunchBroodAttack(CityCell source, int32_t type)
{
    if (source.x == -1)
        source = ChooseSource();
    if (!IsInCity(source) || !CanStartAt(source))
        return;
    if (const CitySite* target = FindNearestSite(source))
        AddAttack(source, target->Cell(), type);
}

void LaunchAttackOn(CitySiteKind target)
{
    CityCell source;
    CityCell attacked;
    PassingChoice choice;
    // Squared distances of 4 to 9 lie within reach, so the attack can strike. Source and site are
    // kept together, because the site nearest to the source might be of another kind.
    for (const CitySite& site : g_lpCampaign->m_Sites)
        if (site.m_bActive && site.m_nKind == target)
            ListSources(site.Cell(), 2 * 2, 3 * 3,
                [&](CityCell cell)
                {
                    if (!CanStartAt(cell) || !choice.Takes())
                        return;
                    source = cell;
                    attacked = site.Cell();
                });
    if (IsInCity(source))
        AddAttack(source, attacked, 0);
}

void ResolveBroodAttacks()
{
    constexpr int STRIKE_CHANCES[] = {25, 50, 66}; // per cent, by difficulty

    // The time must match to the tick, so a skipped clock step loses that day's chance. The draw
    // comes last and is made only for attacks that are due and within reach. Known attacks may
    // strike again.
    for (BroodAttack& attack : g_lpCampaign->m_Attacks)
        if (attack.m_nActive != ATTACK_FINISHED && attack.m_nTime == g_lpGameState->m_nStrategicClock % DAY &&
            IsWithinReach(attack) && GameRand() % 100 < STRIKE_CHANCES[g_lpGameState->m_nDifficulty])
            Strike(attack);
    std::erase_if(g_lpCampaign->m_Attacks,
        [](const BroodAttack& attack) { return attack.m_nActive == ATTACK_FINISHED; });
}

bool IsAttackKnown(const BroodAttack& attack)
{
    return attack.m_nActive == ATTACK_KNOWN || g_lpCampaign->m_nStage >= STAGE_OF_LAIRS ||
           !IsWithinReach(attack) || !FindTarget(attack);
}

bool RemoveBroodAttackAt(CityCell source)
{
    const auto attack = std::ranges::find(g_lpCampaign->m_Attacks, source, &BroodAttack::Source);
    if (attack == g_lpCampaign->m_Attacks.end())
        return false;
    // Only marked here; ResolveBroodAttacks erases it. Until then the entry still counts towards
    // MAX_ATTACKS and keeps CanStartAt from using this source.
    attack->m_nActive = ATTACK_FINISHED;
    MarkHighlights(source);
    return true;
}
