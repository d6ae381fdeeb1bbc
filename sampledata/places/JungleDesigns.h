#pragma once

#include "places/Cavern.h"

// A stone city that the forest has nearly eaten: paths through thickets, paved courts, and temples with
// steps towards the player.

// --- In the forest.
enum class PathScene
{
    Plain,
    Stela,
};
BlockModel DesignPath(const Openings& openings, PathScene scene);
// Over slow water, on what is left of a causeway.
BlockModel DesignJungleLake(); // without a shore
BlockModel DesignFord(const Openings& openings);

enum class ClearingScene
{
    GiantTree,
    StoneHead,
    Huts,
    Pond,
};
BlockModel DesignClearing(const Openings& openings, ClearingScene scene);
// Where the squad steps out of the ring that has brought it here.
BlockModel DesignRing(const Openings& openings);
// An arch over the way to another part of the forest.
BlockModel DesignArch(const Openings& openings, int code);
BlockModel DesignThicket(uint32_t seed);

// --- In the city.
enum class CourtScene
{
    Altar,
    Statues,
    Columns,  // to fight between
    Terrace,  // with steps on both sides that one sees
    BallGame, // an alley between two benches
    Well,
    Houses, // of which the walls are left
};
constexpr int TERRACE_TOP = GROUND + 4; // where one stands on it
BlockModel DesignCourt(const Openings& openings, CourtScene scene);
// Where the squad comes up again out of a temple.
BlockModel DesignShaft(const Openings& openings, int code);

// A stepped pyramid on two slots by two, and what its top leads to.
constexpr int PYRAMID_TOP = GROUND + 12;
BlockModel DesignPyramid(const Openings& openings, Cell part, int code);
