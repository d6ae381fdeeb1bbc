#pragma once

#include <vector>

#include "map/MapGrid.h"

constexpr int MAX_DEPLOYMENT_POINTS = 400;

// A cell of the map where units or objects may enter play.
struct DeploymentPoint
{
    int x = -1;
    int y = -1;
    int level = -1;
    int kind = -1;
    int source = -1; // code of the map object that stood for the point, or -1
    bool used = false;
    int squadDistance = 0;
};

// Sorted by kind; points of one kind keep the order in which the map lists them.
struct DeploymentPointTable
{
    // False, with a report, once the table is full.
    bool Add(const DeploymentPoint& point);
    void SortByKind();
    // Fills the table with the deployment cells of a map.
    void Collect(const MapGrid& grid);

    std::vector<DeploymentPoint> points;
};
