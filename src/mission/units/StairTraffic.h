#pragma once

#include "map/Geometry.h"
#include "map/Stairs.h"

#include <array>

// Staircases and ladders are narrow: whoever climbs one, soldier or creature, holds both of its ends, and the
// others see there which way it is in use.

enum StairDirection // as on a compass, for headings of 90 degrees each
{
    TO_MINUS_Y = 1,
    TO_PLUS_X = 2,
    TO_PLUS_Y = 3,
    TO_MINUS_X = 4,
};
StairDirection DirectionOf(int dx, int dy);
// How far a point lies in that direction from another.
float WayAlong(int direction, float dx, float dy);

enum StairUse
{
    STAIRS_FREE = 0,
    STAIRS_UP = 1,
    STAIRS_DOWN = 2,
};

// The places of both ends in the lists of the map.
struct StairPassage
{
    int bottomLevel = -1;
    int bottom = -1;
    int topLevel = -1;
    int top = -1;
};

// The stairs that lead from a cell to another level. False when there are none.
bool FindStairPassage(const StairLinks& stairs, const CellPoint& from, int toLevel, StairPassage& passage);
const StairEnd* BottomOf(const StairLinks& stairs, const StairPassage& passage);
const StairEnd* TopOf(const StairLinks& stairs, const StairPassage& passage);

void OccupyStairPassage(StairLinks& stairs, const StairPassage& passage, bool upward);
void ReleaseStairPassage(StairLinks& stairs, const StairPassage& passage);
void FreeStairs(StairLinks& stairs); // everybody has left

// While it lives, routes lead round both ends of some stairs.
class ClosedStairs
{
public:
    ClosedStairs(MapGrid& grid, const std::array<CellPoint, 2>& ends);
    ~ClosedStairs();
    ClosedStairs(const ClosedStairs&) = delete;
    ClosedStairs& operator=(const ClosedStairs&) = delete;

private:
    MapGrid& m_Grid;
    const std::array<CellPoint, 2> m_Ends;
    std::array<int, 2> m_Passages{};
};

// Soldiers and creatures note their stairs in fields of the same names. Holding and leaving may come twice.
template <class Unit> StairPassage PassageOf(const Unit& unit)
{
    return {unit.StairUpEntry, unit.StairLinkUp, unit.StairDownEntry, unit.StairLinkDown};
}
// What a unit has to know of the stairs that it will take from the given level.
template <class Unit>
void NoteStairs(const StairLinks& stairs, Unit& unit, const StairPassage& passage, int fromLevel)
{
    unit.StairUpEntry = passage.bottomLevel;
    unit.StairLinkUp = passage.bottom;
    unit.StairDownEntry = passage.topLevel;
    unit.StairLinkDown = passage.top;
    const StairEnd& exit =
        fromLevel < passage.topLevel ? *TopOf(stairs, passage) : *BottomOf(stairs, passage);
    unit.StairKind = exit.kind;
    unit.StairExitX = exit.x * CELL_SIZE;
    unit.StairExitY = exit.y * CELL_SIZE;
}
template <class Unit> void HoldStairs(StairLinks& stairs, Unit& unit, bool upward)
{
    if (!unit.HoldsStairLink)
        OccupyStairPassage(stairs, PassageOf(unit), upward);
    unit.HoldsStairLink = 1;
}
template <class Unit> void LeaveStairs(StairLinks& stairs, Unit& unit)
{
    if (unit.HoldsStairLink)
        ReleaseStairPassage(stairs, PassageOf(unit));
    unit.HoldsStairLink = 0;
}
