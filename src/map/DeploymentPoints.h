#pragma once

#include <span>
#include <vector>

#include "map/MapGrid.h"

constexpr int MAX_DEPLOYMENT_POINTS = 400;

enum DeploymentKind
{
    POINT_CIVILIANS = 5,
    POINT_ENTRY = 6,
    POINT_OBJECT = 8,
    POINT_BEASTS = 13, // where there is room for big creatures, or for a team
    POINT_BROOD = 14,
    POINT_AMBUSH_X = 15, // behind walls; they come out towards +x, and towards +y
    POINT_AMBUSH_Y = 16,
    POINT_FIRST_LINK = 19,
    POINT_MATRIARCH = 57,
    POINT_TETRARCH = 62,
    POINT_MIND = 63,
    POINT_TEAM_IN_ORDER = 72, // and the kinds after it
};
// Map objects with these codes, one for each side, mark where a squad with its vehicle can enter.
constexpr int FIRST_ENTRY_CODE = 86;
constexpr int LAST_ENTRY_CODE = 89;

// A cell of the map where units or objects may enter play.
struct DeploymentPoint
{
    CellPoint Cell() const { return {x, y, level}; }

    int x = -1;
    int y = -1;
    int level = -1;
    int kind = -1;
    int source = -1; // code of the map object that stood for the point, or -1
    bool used = false;
    bool nearSquad = false; // a soldier has been there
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

    std::span<DeploymentPoint> OfKinds(int first, int last); // of a sorted table
    std::span<DeploymentPoint> OfKind(int kind) { return OfKinds(kind, kind); }
    int IndexOf(const DeploymentPoint& point) const { return static_cast<int>(&point - points.data()); }

    std::vector<DeploymentPoint> points;
};
