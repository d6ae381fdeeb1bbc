/*
 * Looks after the bases, lairs and hives on the city map: the ways from the command post, sites
 * that are lost or moved, hives that are placed, met and counted. The functions work on
 * g_lpCampaign and pass little else between them. Marking cells, losing or moving a site and
 * placing a hive also set g_bCityMapOutdated. LoseSite only empties the site, so CountSites has to
 * follow to make a command post active and to tell of a lost campaign.
 */
#include "campaign/CitySites.h"

#include "campaign/Brood.h"
#include "campaign/City.h"
#include "campaign/NewsEvents.h"

#include <algorithm>
#include <utility>

namespace
{

constexpr int CELL_PIXELS = 32;
constexpr CityCell STEPS[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};

CityCell Moved(CityCell cell, CityCell step)
{
    return {cell.x + step.x, cell.y + step.y};
}

// When several are active, the last one in the list is taken; null when there is none.
const CitySite* LastCommandPost()
{
    const CitySite* post = nullptr;
    for (const CitySite& site : g_lpCampaign->m_Sites)
        if (site.m_bActive && site.m_nKind == SITE_FCP)
            post = &site;
    return post;
}

// The indices only go forward, so there is room as long as no cell is added twice.
// ComputeTravelDistances sees to that by giving a cell its distance when it adds it. First and
// TakeFirst need a queue that is not empty.
class CellQueue
{
public:
    bool IsEmpty() const { return m_nFirst == m_nEnd; }
    CityCell First() const { return m_Cells[m_nFirst]; }
    CityCell TakeFirst() { return m_Cells[m_nFirst++]; }
    void Add(CityCell cell) { m_Cells[m_nEnd++] = cell; }

private:
    std::array<CityCell, size_t{CITY_WIDTH} * CITY_HEIGHT> m_Cells;
    int m_nFirst = 0;
    int m_nEnd = 0;
};

bool IsLair(CityCell cell)
{
    const int32_t state = g_lpCampaign->m_BroodGrid[cell];
    return state >= LAIR_NEW && state <= LAIR_MATURE;
}
bool IsGrownLair(CityCell cell)
{
    return IsLair(cell) && g_lpCampaign->m_BroodGrid[cell] != LAIR_NEW;
}

// A lair in the midst of others cannot be reached.
bool IsEnclosed(CityCell lair)
{
    constexpr CityCell NEXT_LAIRS[] = {{-3, 0}, {3, 0}, {0, -3}, {0, 3}};
    return std::ranges::all_of(NEXT_LAIRS, [lair](CityCell step) { return IsBroodCell(Moved(lair, step)); });
}

CityCell FindHiveCell(int hivesPlaced)
{
    // Only the hives placed so far bar a cell; the entries after them may still hold old cells and
    // are about to be overwritten.
    const std::span<const HiveObjective> placed(g_lpCampaign->m_Hives.data(), hivesPlaced);
    CityCell chosen;
    PassingChoice choice(RuntimeRand);
    // Looks at 1, 4, 7 and so on both ways, the same spacing of three that IsEnclosed uses for the
    // next lairs.
    for (int x = 1; x < CITY_WIDTH; x += 3)
        for (int y = 1; y < CITY_HEIGHT; y += 3)
        {
            const CityCell cell{x, y};
            const bool isTaken = std::ranges::find(placed, cell, &HiveObjective::Cell) != placed.end();
            if (IsLair(cell) && !IsEnclosed(cell) && !isTaken && choice.Takes())
                chosen = cell;
        }
    return chosen;
}

} // namespace

int32_t CityStepCost(CityCell cell)
{
    return IsBroodCell(cell) ? 1024 : 1;
}

void ComputeTravelDistances()
{
    CityGrid<int32_t>& distances = g_lpCampaign->m_TravelDistances;
    distances.Fill(NEVER);
    const CitySite* post = LastCommandPost();
    if (!post)
        return;

    // A cell costs the same from wherever it is entered, so the first way to reach it is the cheapest. Those
    // entered at the same cost are reached in the order of their distances: two queues replace all sorting.
    CellQueue free;
    CellQueue brood;
    distances[post->Cell()] = 0;
    free.Add(post->Cell());
    while (!free.IsEmpty() || !brood.IsEmpty())
    {
        // The nearer of the two fronts goes first. With 1025 waiting in free and 1024 in brood,
        // the brood cell is taken and gives its new neighbours 1025 or 2048. Each queue stays in
        // order because all its entries add the same cost to distances that never fall.
        const bool takesFree =
            brood.IsEmpty() || (!free.IsEmpty() && distances[free.First()] <= distances[brood.First()]);
        const CityCell cell = (takesFree ? free : brood).TakeFirst();
        for (const CityCell step : STEPS)
        {
            const CityCell next = Moved(cell, step);
            if (!IsInCity(next) || distances[next] != NEVER)
                continue;
            const int32_t cost = CityStepCost(next);
            distances[next] = distances[cell] + cost;
            (cost == 1 ? free : brood).Add(next);
        }
    }
}

void MarkHighlights(CityCell cell)
{
    const GameRandScope scope(g_lpCampaign->m_nCampaignSeed);
    const auto isHeads = [] { return RuntimeRand() % 2 == 1; };
    const auto mark = [](CityCell marked)
    {
        if (IsInCity(marked))
            g_lpCampaign->m_Highlights[marked] = 1;
    };

    mark(cell);
    // Each side may be marked, and then one of the two corners next to it.
    for (const CityCell step : {CityCell{-1, 0}, {0, -1}, {1, 0}, {0, 1}})
    {
        const CityCell side = Moved(cell, step);
        if (!IsInCity(side) || !isHeads())
            continue;
        mark(side);
        const int32_t room = step.x != 0 ? cell.y : cell.x;
        // The coin is thrown before the room is looked at, so a cell at the border uses up the
        // same throw. For cell {5, 0} and side {4, 0} there is nothing above, and the corner is
        // {4, 1}. At the far border the corner may lie outside, and mark skips it.
        const int32_t turn = isHeads() && room > 0 ? -1 : 1;
        mark(Moved(side, step.x != 0 ? CityCell{0, turn} : CityCell{turn, 0}));
    }
    g_bCityMapOutdated = true;
}

void LoseSite(CitySite& site)
{
    // The kind is wiped before the count, so a count of 1 means that one base is left. Losing that
    // one too gives 0 and no news here; CountSites tells of it.
    const int32_t kind = std::exchange(site.m_nKind, SITE_NONE);
    site.m_bActive = 0;
    if ((kind == SITE_HQ || kind == SITE_LAB) &&
        std::ranges::count(g_lpCampaign->m_Sites, kind, &CitySite::m_nKind) == 1)
        QueueNewsEvent(NEWS_LAST_BASE);
    g_bCityMapOutdated = true;
}

void CountSites()
{
    auto& sites = g_lpCampaign->m_Sites;
    const auto find = [&sites](CitySiteKind kind)
    { return std::ranges::find(sites, kind, &CitySite::m_nKind); };
    const auto post = find(SITE_FCP);
    if (post != sites.end())
        post->m_bActive = 1;
    // At most one piece of news comes from each call, and a lost uplink goes before the other
    // bases.
    if (find(SITE_UPLINK) == sites.end())
        QueueNewsEvent(NEWS_UPLINK_LOST);
    else if (post == sites.end() || find(SITE_HQ) == sites.end() || find(SITE_LAB) == sites.end())
        QueueNewsEvent(NEWS_CAMPAIGN_LOST);
}

bool RelocateSite(CitySite& site)
{
    // Reaches two cells straight or one aslant: {2, 0} gives 4 and is besieged, {2, 1} gives 5 and
    // is not.
    constexpr int32_t BESIEGED = 4; // squared distances
    const int32_t spacing = site.m_nKind == SITE_UPLINK ? 4 : 16;

    const CampaignSeedScope scope;
    const auto besieges = [&site](const BroodAttack& attack)
    { return SquaredDistance(attack.Source(), site.Cell()) <= BESIEGED; };
    if (std::ranges::any_of(g_lpCampaign->m_Attacks, besieges))
        return false;

    CityCell chosen;
    PassingChoice choice;
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
        {
            const CityCell cell{x, y};
            // At a spacing of 16 a site {3, 2} away gives 13 and is too near, while {4, 0} gives
            // 16 and is allowed. The site that moves is not left out, so if it is in the list its
            // old place counts as well.
            const auto isNear = [&](const CitySite& other)
            { return other.m_nKind != SITE_NONE && SquaredDistance(other.Cell(), cell) < spacing; };
            if (IsCellOpenToBrood(cell) && CityTileClass(cell) != LEVEL_SEWERS &&
                std::ranges::none_of(g_lpCampaign->m_Sites, isNear) && choice.Takes())
                chosen = cell;
        }
    if (!IsInCity(chosen))
        return false;
    site.m_nX = chosen.x;
    site.m_nY = chosen.y;
    g_bCityMapOutdated = true;
    return true;
}

// Each round fills one hive or, when no lair fits, plants as many lairs as hives are missing and
// looks again. It ends early when not one could be planted.
void PlaceStageSixObjectives(int first)
{
    int number = first;
    while (number < CCampaign::HIVES)
    {
        const CityCell cell = FindHiveCell(number);
        if (IsInCity(cell))
        {
            g_lpCampaign->m_Hives[number++] = {.m_nX = cell.x, .m_nY = cell.y, .m_nActive = HIVE_PLACED};
            // Lairs don't grow any more, and nobody sees a new one.
            int32_t& lair = g_lpCampaign->m_BroodGrid[cell];
            lair = std::max(lair, int32_t{LAIR_GROWN});
            g_bCityMapOutdated = true;
            continue;
        }
        bool isPlanted = false;
        for (int missing = CCampaign::HIVES - number; missing > 0; missing--)
            isPlanted |= PlantLair(5, 1000);
        if (!isPlanted)
            return;
    }
}

// Goes by the value and not by m_bDone: a hive met with the value 0 is done but not counted.
int CountMetObjectives()
{
    return static_cast<int>(std::ranges::count_if(
        g_lpCampaign->m_Hives, [](const HiveObjective& hive) { return hive.m_nValue != 0; }));
}

void MeetObjectiveAt(CityCell cell, int32_t value)
{
    const auto hive = std::ranges::find(g_lpCampaign->m_Hives, cell, &HiveObjective::Cell);
    if (hive == g_lpCampaign->m_Hives.end())
        return;
    hive->m_bDone = 1;
    hive->m_nValue = value;
}

void RevealPortalHive()
{
    for (HiveObjective& hive : g_lpCampaign->PortalHives())
        if (hive.m_nActive == HIVE_PLACED && !hive.m_bDone)
        {
            hive.m_nActive = HIVE_KNOWN;
            QueueNewsEvent(NEWS_PORTAL_HIVE, hive.Cell());
            return;
        }
}

int CountGrownLairs()
{
    int count = 0;
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            count += IsGrownLair({x, y});
    return count;
}

// Only grown lairs count the number down, so it reaches zero once at most. Zero, or more than
// CountGrownLairs gives, leaves the map where it is. For x = 10 the scroll becomes 320 - 232 = 88.
void ScrollToGrownLair(int number)
{
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            if (IsGrownLair({x, y}) && --number == 0)
            {
                g_lpCampaign->m_nScrollX = x * CELL_PIXELS - 232;
                g_lpCampaign->m_nScrollY = y * CELL_PIXELS - 184;
            }
}

int CountActiveTableEntries()
{
    return static_cast<int>(std::ranges::count_if(g_lpCampaign->m_Attacks,
        [](const BroodAttack& attack) { return attack.m_nActive != ATTACK_FINISHED; }));
}

void StoreBroodAttack(int index, const BroodAttack& attack)
{
    if (index < 0 || index >= CCampaign::MAX_ATTACKS)
        return;
    // This also cuts off whatever follows the index, so a whole table has to come in order from 0
    // upwards; the last entry stored sets its length.
    g_lpCampaign->m_Attacks.resize(index + 1);
    g_lpCampaign->m_Attacks[index] = attack;
    g_lpCampaign->m_Attacks[index].m_nActive = ATTACK_RUNNING;
}
