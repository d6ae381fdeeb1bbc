#pragma once

#include "places/Cavern.h"

// The rooms of the submarine base. What opens and closes them is known by its number.

constexpr int GATE_OF_ENTRANCE = 2;
constexpr int GATE_OF_PEN = 4;
constexpr int GATE_OF_REACTOR = 10;

BlockModel DesignHarbourRock();
BlockModel DesignPassage(const Openings& openings, bool hasPipes);
BlockModel DesignQuarters(const Openings& openings, int kind); // bunks, desks, racks or crates
BlockModel DesignWayIn(const Openings& openings);
BlockModel DesignStairwell(const Openings& openings, int code);
BlockModel DesignGate(const Openings& openings, int number);
// Two doors, one behind the other, which open for whoever comes near. The game gives them their numbers.
BlockModel DesignAirlock(const Openings& openings);
constexpr int FIRST_AIRLOCK = 157; // the number of that building

// Plates for everybody, or for two.
BlockModel DesignGatePlates(const Openings& openings, int number);
BlockModel DesignGreatHall(const Openings& openings);
BlockModel DesignGunHall(const Openings& openings);

enum class PenPart
{
    Quay,
    Water,
    Stern,
    Tower, // with planks to both quays
    Bow,
};
BlockModel DesignPen(const Openings& openings, PenPart part);

BlockModel DesignControlRoom(const Openings& openings);
// A floor that moves carries one soldier across.
BlockModel DesignChasm(const Openings& openings);
BlockModel DesignSwitchRoom(const Openings& openings, int number);
BlockModel DesignSilo(const Openings& openings);
BlockModel DesignReactorCore(const Openings& openings);
// To the last way out.
BlockModel DesignLift(const Openings& openings);
