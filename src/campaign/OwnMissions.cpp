/*
 * Decides which cells of the city the player may set out for unasked, and turns such a cell into a
 * mission. Attacks, lairs and hives are looked up afresh in the campaign on each call.
 * IsTargetShown and CanSetOutFor combine them by different rules, so a cell can pass one and fail
 * the other. OfferOwnMission writes its result to the single slot OWN_MISSION, and a new offer
 * replaces the one before.
 */
#include "campaign/OwnMissions.h"

#include "campaign/Brood.h"
#include "campaign/CityMissions.h"

#include <algorithm>

namespace
{

constexpr int32_t UNKNOWN_HIVE = 3;

// Hives are told apart by their place in m_Hives. Each kind owns the places from its firstHive up
// to the firstHive of the next.
struct HiveKind
{
    int32_t mission;
    int32_t variant; // of the objective's text
    int32_t firstHive;
    int32_t firstBroodValue;
};
constexpr HiveKind PORTAL{MISSION_PORTAL_HIVE_ENTRANCE, 2, 0, 3};
constexpr HiveKind BREEDING{MISSION_HIVE_ENTRANCE, 0, 3, 0};
constexpr HiveKind PLAGUE{MISSION_PLAGUE_HIVE_ENTRANCE, 1, 6, 6};

// Places 0 to 2 are portal hives, 3 to 5 breeding hives, and from 6 on plague hives.
const HiveKind& KindOfHive(int32_t hive)
{
    return hive < BREEDING.firstHive ? PORTAL : hive < PLAGUE.firstHive ? BREEDING : PLAGUE;
}

// Reads the grid without checking the cell, so callers must know that it lies in the city. States
// count from LAIR_NEW on here, but only from LAIR_GROWN on in IsTargetShown.
bool IsLairToClear(CityCell cell)
{
    const int32_t stage = g_lpCampaign->m_nStage;
    const int32_t state = g_lpCampaign->m_BroodGrid[cell];
    return (stage == STAGE_OF_LAIRS || stage == STAGE_OF_HIVES) && state >= LAIR_NEW && state <= LAIR_MATURE;
}

// Stays at NEVER if no site is active. A limit compared with the result must be squared too.
int32_t DistanceToSite(CityCell cell) // squared
{
    int32_t nearest = NEVER;
    for (const CitySite& site : g_lpCampaign->m_Sites)
        if (site.m_bActive)
            nearest = std::min(nearest, SquaredDistance(site.Cell(), cell));
    return nearest;
}

// The pointer leads into the campaign's own list; null if there is no such attack, or it is
// finished or not known.
const BroodAttack* FindKnownAttack(CityCell source)
{
    const auto attack = std::ranges::find(g_lpCampaign->m_Attacks, source, &BroodAttack::Source);
    const bool isKnown = attack != g_lpCampaign->m_Attacks.end() && attack->m_nActive != ATTACK_FINISHED &&
                         IsAttackKnown(*attack);
    return isKnown ? &*attack : nullptr;
}

// Hives that are not known yet are found as well; callers that care must look at m_nActive.
const HiveObjective* FindHive(CityCell cell)
{
    const auto* const hive = std::ranges::find(g_lpCampaign->m_Hives, cell, &HiveObjective::Cell);
    return hive != g_lpCampaign->m_Hives.end() && !hive->m_bDone ? &*hive : nullptr;
}

} // namespace

bool IsTargetShown(CityCell cell)
{
    // This has to come before the grid is read.
    if (!IsInCity(cell))
        return false;
    const int32_t state = g_lpCampaign->m_BroodGrid[cell];
    const HiveObjective* const hive = FindHive(cell);
    return (state >= LAIR_GROWN && state <= LAIR_MATURE) || (hive && hive->m_nActive == HIVE_KNOWN) ||
           FindKnownAttack(cell);
}

bool CanSetOutFor(CityCell cell)
{
    return IsInCity(cell) && (IsLairToClear(cell) || FindHive(cell) || FindKnownAttack(cell));
}

bool OfferOwnMission(CityCell cell)
{
    CCampaign& campaign = *g_lpCampaign;
    if (!CanSetOutFor(cell))
        return false;

    // What is said last counts.
    CityMission mission;
    if (const BroodAttack* const attack = FindKnownAttack(cell))
    {
        mission.m_nMission = attack->m_bLate ? MISSION_BROOD_STRONGHOLD : MISSION_CULT_STRONGHOLD;
        mission.m_nSite = attack->m_nType;
    }
    if (IsLairToClear(cell))
    {
        mission.m_nMission = campaign.m_nSequence == 0 ? MISSION_HEART : MISSION_LAIR_ENTRANCE;
        mission.m_nSite = 0;
    }
    if (const HiveObjective* const hive = FindHive(cell))
    {
        const auto number = static_cast<int32_t>(hive - campaign.m_Hives.data());
        const HiveKind& kind = KindOfHive(number);
        mission.m_nMission = kind.mission;
        // For a hive he does not know, the text must not give away its kind, though the mission
        // itself is already the right one.
        mission.m_nSite = hive->m_nActive == HIVE_KNOWN ? kind.variant : UNKNOWN_HIVE;
        // Place 4 is the second breeding hive and gives 0 + 4 - 3 = 1; place 0, the first portal
        // hive, gives 3 + 0 - 0 = 3.
        g_lpGameState->m_nBroodValue = kind.firstBroodValue + number - kind.firstHive;
    }

    mission.m_nX = cell.x;
    mission.m_nY = cell.y;
    mission.m_nLocationKind = StreetsAt(cell);
    mission.m_nStart = g_lpGameState->m_nStrategicClock;
    mission.m_nDeadline = NEVER;
    campaign.m_Missions[CCampaign::OWN_MISSION] = mission;
    return true;
}

std::vector<CityCell> ListOwnTargets(int32_t lairRadius)
{
    const CCampaign& campaign = *g_lpCampaign;
    std::vector<CityCell> targets;
    // Two passes, so that all known hives come before those merely placed.
    for (const int32_t state : {HIVE_KNOWN, HIVE_PLACED})
        for (const HiveObjective& hive : campaign.m_Hives)
            if (hive.m_nActive == state && !hive.m_bDone)
                targets.push_back(hive.Cell());
    for (const BroodAttack& attack : campaign.m_Attacks)
        if (FindKnownAttack(attack.Source()))
            targets.push_back(attack.Source());
    std::vector<CityCell> lairs;
    // With the default radius no lair is dropped for its distance from an active site within the
    // city, as no two cells there are that far apart.
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            if (IsLairToClear({x, y}) && DistanceToSite({x, y}) <= lairRadius * lairRadius)
                lairs.push_back({x, y});
    // Lairs equally far from a site keep the order of the scan, column by column, so the list does
    // not vary between calls.
    std::ranges::stable_sort(lairs, {}, DistanceToSite);
    targets.insert(targets.end(), lairs.begin(), lairs.end());
    // The lists above follow what he may set out for; this removes what the map does not show,
    // such as new lairs and placed hives with nothing else to see there.
    std::erase_if(targets, [](CityCell cell) { return !IsTargetShown(cell); });
    return targets;
}
