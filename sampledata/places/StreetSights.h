#pragma once

#include "CityDesigns.h"

// What streets lead to. Most of it is open to the view, so that a fight in it is seen.

constexpr Material RUNNING_TRACK = {{136, 76, 58}, Grain::Gravel};

// Squares and sports grounds join their neighbours on these sides.
enum class SquareCentre
{
    Benches,
    Tables,
    ClockTower,
    Fountain,
};
BlockModel DesignSquare(int sides, SquareCentre centre, uint32_t seed);
// One quarter of a stadium: the pitch lies towards the sides where it goes on.
BlockModel DesignStadium(int sides);
// Houses without roofs whose rooms open into each other.
BlockModel DesignBombedHouse(int sides, uint32_t seed);
// Low walls and sheds behind houses.
BlockModel DesignBackYard(int sides, uint32_t seed);

BlockModel DesignBuildingSite(bool hasCrane);
BlockModel DesignMarketHall(uint32_t seed);
BlockModel DesignChurch();
BlockModel DesignFillingStation(bool hasCar);

// A railway above the streets, along x.
enum class Railway
{
    Arches,
    Wagon,
    Train, // passes over it
    Stairs,
    Underpass, // for a road along y
};
BlockModel DesignRailway(Railway part);
