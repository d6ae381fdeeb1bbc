// Where groups enter play.

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"

#include <algorithm>
#include <cmath>

namespace
{

constexpr int NEAR_A_GROUP = 640;

int DistanceTo(const DeploymentPoint& point, const CellPoint& cell)
{
    return DistanceBetweenPoints(CellCorner(cell), CellCorner(point.Cell()));
}

// A point is closed for two separate reasons: a group took it, or the squad is near. ForgetUse and
// ForgetSquad each lift one of them and leave the other.
bool IsFree(const DeploymentPoint& point)
{
    return !point.used && !point.nearSquad;
}

void ForgetUse(std::span<DeploymentPoint> points)
{
    for (DeploymentPoint& point : points)
        point.used = false;
}

void ForgetSquad(std::span<DeploymentPoint> points)
{
    for (DeploymentPoint& point : points)
        point.nearSquad = false;
}

// Of points equally far the first in the table is taken. Null when none is free.
DeploymentPoint* PickFarthest(std::span<DeploymentPoint> points, const CellPoint& from)
{
    DeploymentPoint* farthest = nullptr;
    for (DeploymentPoint& point : points)
        if (IsFree(point) && (!farthest || DistanceTo(point, from) > DistanceTo(*farthest, from)))
            farthest = &point;
    return farthest;
}

// An empty span stays empty; the check keeps the size from wrapping below zero. A single point
// leaves nothing, so PickNearest finds none in such a table.
std::span<DeploymentPoint> WithoutLast(std::span<DeploymentPoint> points)
{
    return points.first(points.empty() ? 0 : points.size() - 1);
}

// The last point stays for whoever is to be far away.
DeploymentPoint* PickNearest(std::span<DeploymentPoint> points, const CellPoint& from)
{
    DeploymentPoint* nearest = nullptr;
    for (DeploymentPoint& point : WithoutLast(points))
        if (IsFree(point) && (!nearest || DistanceTo(point, from) < DistanceTo(*nearest, from)))
            nearest = &point;
    return nearest;
}

DeploymentPoint* PickRandom(
    std::span<DeploymentPoint> points, const CellPoint& from, int minimumDistance, int level = -1)
{
    constexpr int MOST_DRAWS = 100;
    const auto fits = [&](const DeploymentPoint& point)
    {
        // The distance must be greater than the minimum, so even a minimum of 0 rules out a point
        // right on the cell it is measured from. Level -1 accepts any level.
        return IsFree(point) && DistanceTo(point, from) > minimumDistance &&
               (level == -1 || point.level == level);
    };
    for (int draw = 0; draw < MOST_DRAWS && !points.empty(); draw++)
    {
        DeploymentPoint& drawn = points[points.size() == 1 ? 0 : GameRand() % points.size()];
        if (fits(drawn))
            return &drawn;
    }
    // Random draws can miss: with one fitting point among 200, a hundred draws pass it by about
    // six times in ten. The search in table order makes sure that a fitting point is found if
    // there is one.
    const auto first = std::ranges::find_if(points, fits);
    return first == points.end() ? nullptr : &*first;
}

// The first thing that the mission marks.
CellPoint PlaceOfMission()
{
    const std::vector<int32_t>& markers = Progress().markers;
    const auto marker = std::ranges::find_if(markers, [](int32_t sprite) { return sprite != -1; });
    return marker == markers.end() ? CellPoint{} : CellOfSprite(*marker);
}

} // namespace

void CMonster::MarkPointsNearSoldier(int soldier, int radius)
{
    const WorldPoint at = g_lpPlayerCharacter->Position(soldier);
    const auto reach = static_cast<float>(radius);
    for (const int kind : {POINT_BEASTS, POINT_BROOD})
        // The last one stays open for whoever comes back.
        for (DeploymentPoint& point : WithoutLast(g_lpZoneMap->deployment.OfKind(kind)))
        {
            const WorldPoint centre = FloorCentre(point.Cell());
            // The comparison along each axis spares most distant points the full measurement. A
            // mark is only ever added here, so calls for several soldiers add up; ChooseGroupPoint
            // clears old marks beforehand.
            if (!point.nearSquad && std::abs(centre.x - at.x) < reach && std::abs(centre.y - at.y) < reach)
                point.nearSquad = DistanceBetweenPoints(at, centre) < radius;
        }
}

// Works in three steps: reopen points that the mode allows to be used again, pick one by the mode,
// and mark it as taken. Returns the index in the whole table, or -1 when no point fits or the mode
// is unknown.
int CMonster::ChooseGroupPoint(int kind, int mode, bool comesBack)
{
    DeploymentPointTable& table = g_lpZoneMap->deployment;
    const std::span<DeploymentPoint> points = table.OfKind(kind);
    const std::span<DeploymentPoint> ofBrood = table.OfKind(POINT_BROOD);
    const std::span<DeploymentPoint> ofBeasts = table.OfKind(POINT_BEASTS);
    const CellPoint& squad = g_lpLocation->m_Deployed;

    // Whoever comes back may come from where others have been.
    if (mode == DEPLOY_ANYWHERE_AGAIN)
    {
        ForgetUse(ofBrood);
        ForgetSquad(ofBrood);
    }
    else if (comesBack && mode != DEPLOY_NEAR_SQUAD && mode != DEPLOY_BY_MISSION)
    {
        ForgetUse(ofBrood);
        ForgetUse(ofBeasts);
        if (mode == DEPLOY_WITHOUT_DISTANCE)
            ForgetSquad(ofBeasts);
    }
    if (mode == DEPLOY_NEAR_SQUAD || mode == DEPLOY_BY_MISSION)
    {
        // The squad has moved since the last choice, so the old marks are dropped and made anew
        // from the soldiers in play.
        ForgetSquad(points);
        for (int soldier = 0; soldier < std::ssize(g_lpPlayerCharacter->Soldiers()); soldier++)
            if (const SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier]; record.IsInPlay())
                MarkPointsNearSoldier(soldier, NEAR_A_GROUP);
    }

    DeploymentPoint* chosen = nullptr;
    switch (mode)
    {
    case DEPLOY_ANYWHERE:
    case DEPLOY_ANYWHERE_AGAIN:
        chosen = PickRandom(points, squad, 0);
        break;
    case DEPLOY_FAR_AWAY:
        // Only the first arrival has to keep its distance. For those who come back the minimum
        // falls to 0, which leaves more points to choose from.
        chosen = PickRandom(points, squad, comesBack ? 0 : FAR_FROM_SQUAD);
        break;
    case DEPLOY_ON_MAIN_LEVEL:
        // Civilians may enter on any level; the rest are held to the main level, also when they
        // come back.
        chosen = PickRandom(points, squad, comesBack ? 0 : FAR_FROM_SQUAD,
            kind == POINT_CIVILIANS ? -1 : g_lpLocation->m_nMainLevel);
        break;
    case DEPLOY_NEAR_SQUAD:
        chosen = PickNearest(points, squad);
        break;
    case DEPLOY_BY_MISSION:
        chosen = PickNearest(points, PlaceOfMission());
        break;
    case DEPLOY_WITHOUT_DISTANCE:
        // The first time the farthest free point is taken, later a random one.
        chosen = comesBack ? PickRandom(points, squad, 0) : PickFarthest(points, squad);
        break;
    default:
        break;
    }
    if (!chosen)
        return -1;
    chosen->used = kind != POINT_CIVILIANS; // people share theirs
    return table.IndexOf(*chosen);
}

// Takes the farthest free point of the kind, measured from where the squad was deployed. The
// tetrarch turns to the matriarch's points when none of its own is free. The point is marked as
// used, so the next call picks another.
int CMonster::ChooseLairPoint(int kind)
{
    DeploymentPointTable& table = g_lpZoneMap->deployment;
    DeploymentPoint* chosen = PickFarthest(table.OfKind(kind), g_lpLocation->m_Deployed);
    if (!chosen && kind == POINT_TETRARCH)
        chosen = PickFarthest(table.OfKind(POINT_MATRIARCH), g_lpLocation->m_Deployed);
    if (!chosen)
        return -1;
    chosen->used = true;
    return table.IndexOf(*chosen);
}
