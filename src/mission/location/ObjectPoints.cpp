#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/units/Placement.h"
#include "services/Random.h"
#include "services/Report.h"

// The places that a level offers to mission objects.

std::optional<CellPoint> CLocation::PickObjectPoint(int minimumDistance, int x, int y, ObjectLevel level)
{
    struct Candidate
    {
        CellPoint cell;
        bool* used;
    };
    std::vector<Candidate> candidates;
    const auto consider = [&](const CellPoint& cell, bool& used)
    {
        const int distance = DistanceBetweenPoints(static_cast<float>(x), static_cast<float>(y),
            static_cast<float>(CellCentre(cell.x)), static_cast<float>(CellCentre(cell.y)));
        const bool isOnMainLevel = cell.z == m_nMainLevel;
        const bool fits = level == ObjectLevel::Any || isOnMainLevel == (level == ObjectLevel::Main);
        if (!used && fits && distance > minimumDistance &&
            IsOpenFloor(m_pZoneMap->grid, cell.x, cell.y, cell.z - 1))
            candidates.push_back({cell, &used});
    };
    for (ObjectivePoint& point : m_ObjectivePoints)
        if (point.type == 0)
            consider(point.cell, point.used);
    if (level != ObjectLevel::Main)
        for (DeploymentPoint& point : m_pZoneMap->deployment.OfKind(POINT_OBJECT))
            consider({point.x, point.y, point.level}, point.used);
    if (candidates.empty())
        return std::nullopt;

    const Candidate& chosen = candidates[GameRand() % candidates.size()];
    *chosen.used = true;
    return chosen.cell;
}

std::optional<CellPoint> CLocation::FindDeploySpot(int distance, ObjectLevel level, int radius, int size)
{
    constexpr int TRIES = 101;
    constexpr int LEAST_DISTANCE = 100;
    const int step = distance / 4;
    do
    {
        for (int i = 0; i < TRIES; ++i)
        {
            const std::optional<CellPoint> point =
                PickObjectPoint(distance, CellCentre(m_Deployed.x), CellCentre(m_Deployed.y), level);
            if (!point)
                break; // and none of the tries left would find one
            if (const std::optional<CellPoint> spot = FindClearSpot(*m_pZoneMap, *point, radius, size))
                return spot;
        }
        distance -= step;
    } while (distance >= LEAST_DISTANCE);
    ReportWarning("Last Resort");
    return std::nullopt;
}
