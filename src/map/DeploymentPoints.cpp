/*
 * Keeps a map's deployment points in a table ordered by kind. Collect fills it in cell order,
 * stops once Add finds it full, and sorts last, because OfKinds finds its range by binary search
 * and needs that order.
 */
#include "map/DeploymentPoints.h"

#include <algorithm>

#include "services/Report.h"

bool DeploymentPointTable::Add(const DeploymentPoint& point)
{
    if (points.size() >= MAX_DEPLOYMENT_POINTS)
    {
        ReportError(" Too many deployment points ");
        return false;
    }
    points.push_back(point);
    return true;
}

void DeploymentPointTable::SortByKind()
{
    std::ranges::stable_sort(points, {}, &DeploymentPoint::kind);
}

void DeploymentPointTable::Collect(const MapGrid& grid)
{
    points.clear();
    for (int i = 0; i < MAP_CELLS; i++)
    {
        const MapCell& cell = grid.Cells()[i];
        const CellPoint at = MapGrid::PointAt(i);
        if (cell.deployment && !Add({.x = at.x, .y = at.y, .level = at.z, .kind = cell.kind}))
            break;
    }
    SortByKind();
}

std::span<DeploymentPoint> DeploymentPointTable::OfKinds(int first, int last)
{
    // With kinds 5, 6, 6, 8, asking for 6 to 6 gives the middle two.
    return {std::ranges::lower_bound(points, first, {}, &DeploymentPoint::kind),
        std::ranges::upper_bound(points, last, {}, &DeploymentPoint::kind)};
}
