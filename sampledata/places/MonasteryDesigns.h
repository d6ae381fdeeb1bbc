#pragma once

#include "places/Cavern.h"

// A monastery on a mountain: paths through snow, white courts one above the other, and dark halls behind
// them.

// --- On the mountain.
enum class SnowScene
{
    Path,
    Cairn,
    Pines,
    FrozenPond,
};
BlockModel DesignSnow(const Openings& openings, SnowScene scene);
// Planks over a gorge.
BlockModel DesignGorge(const Openings& openings);
BlockModel DesignLanding(const Openings& openings); // where the squad comes from
BlockModel DesignWayGate(const Openings& openings, int code);
BlockModel DesignSlope(const Openings& neighbours); // where slopes go on

// --- Under the sky.
enum class YardScene
{
    Wheels, // that are turned in passing
    Stupas,
    Cells, // of monks
    Garden,
    Plate,
    Guardians, // three of them, who can be shot to pieces
};
constexpr int UPPER_YARD = 4; // levels between a yard and the one above it
BlockModel DesignCloister(const Openings& openings, YardScene scene);
// What opens only when four have stepped on plates, or after what the hermit asks for.
BlockModel DesignBarrier(const Openings& openings, int link);
BlockModel DesignBellTower(const Openings& openings);
// Up to the next yard, towards -y or -x.
BlockModel DesignSteps(const Openings& openings, bool towardsX);
// The last gate, above everything else.
BlockModel DesignHighGate(const Openings& openings, int code);
// Lifts a yard above its neighbours.
void LiftYard(BlockModel& yard, int openSides);

// --- Inside.
enum class HallOfMonks
{
    Pillars,
    Candles,
    Library,
    Wheels,
    Statue,
    Store,
};
BlockModel DesignMonksHall(const Openings& openings, HallOfMonks scene);
BlockModel DesignGallery(const Openings& openings); // between halls
BlockModel DesignDoorway(const Openings& openings, int code);
// What must be broken before the way goes on.
BlockModel DesignEngine(const Openings& openings);
BlockModel DesignTotem(const Openings& openings);
// A field across the way.
BlockModel DesignVeil(const Openings& openings);
BlockModel DesignSleeper(const Openings& openings);
BlockModel DesignHermitage(const Openings& openings);
BlockModel DesignStart(const Openings& openings);
// Two shelves with the old weapons, on two slots by two.
BlockModel DesignArmoury(const Openings& openings, Cell part);
BlockModel DesignBedrock();
