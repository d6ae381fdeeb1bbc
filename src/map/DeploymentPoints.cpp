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
    int index = 0;
    for (const MapCell& cell : grid.Cells())
    {
        const int column = index % LEVEL_CELLS;
        const int level = index++ / LEVEL_CELLS;
        if (cell.deployment &&
            !Add({.x = column % MAP_WIDTH, .y = column / MAP_WIDTH, .level = level, .kind = cell.kind}))
            break;
    }
    SortByKind();
}

std::span<DeploymentPoint> DeploymentPointTable::OfKinds(int first, int last)
{
    return {std::ranges::lower_bound(points, first, {}, &DeploymentPoint::kind),
        std::ranges::upper_bound(points, last, {}, &DeploymentPoint::kind)};
}
