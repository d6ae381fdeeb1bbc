#pragma once

#include "places/Cavern.h"

// What lies below the pyramids, each of which tests whoever comes in another way.

enum class PassageScene
{
    Plain,
    Lane, // worn by what rolls along it
};
BlockModel DesignPassage(const Openings& openings, PassageScene scene);
// A lane in which a stone bars the way from below, and the plate before it that sends the stone once around
// the lanes.
BlockModel DesignBoulder(const Openings& openings);
BlockModel DesignBoulderPlate(const Openings& openings);

enum class ChamberScene
{
    Pillars,
    Urns,
    Basin,
    Idol,
};
BlockModel DesignChamber(const Openings& openings, ChamberScene scene);
// A colossus falls along a wall at the back, by that code, when somebody steps on the plate before it. Ways
// lead round it to both sides.
BlockModel DesignColossus(const Openings& openings, int code);
// Walls as high as a breast: one sees the way out long before one finds the way there.
BlockModel DesignMaze(const Openings& openings, int shape);
// Slabs that lead across an abyss.
BlockModel DesignAbyss(const Openings& openings);
// One slab of it slides back when nobody stands on its plate, until somebody has reached the plate beyond.
BlockModel DesignSlidingBridge(const Openings& openings);
// Whoever is fed there waits at a point of that kind.
BlockModel DesignPantheon(const Openings& openings, int kind);
BlockModel DesignTempleEntry(const Openings& openings, int code);
// The way out, and the plate for which the squad has come.
BlockModel DesignInnermost(const Openings& openings, int code);
BlockModel DesignMasonry();
