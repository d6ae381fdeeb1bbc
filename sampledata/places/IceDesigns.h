#pragma once

#include "places/Cavern.h"

// What stands on the ice and what has frozen into it. Every slot is open snow, but for a glacier where the
// way ends.

BlockModel DesignSnow(uint32_t seed);
// Where floes have pushed each other up.
BlockModel DesignRidge(uint32_t seed);
BlockModel DesignMarkedWay();
BlockModel DesignGlacier(int sides, uint32_t seed);
BlockModel DesignOpenWater();
// The halls of its openings tell where it goes on.
BlockModel DesignCrevasse(const Openings& openings);
BlockModel DesignIceBridge(const Openings& openings);

BlockModel DesignTents();
BlockModel DesignHut(uint32_t seed);
constexpr int HUT_ROOF = GROUND + 4; // where one stands on a station
BlockModel DesignStation();
BlockModel DesignRadome();
BlockModel DesignDerrick();
BlockModel DesignFuelTanks();
BlockModel DesignTractor();

enum class WreckPart
{
    Stern,
    Middle, // broken in two
    Bow,
    Tail, // of an aeroplane
    Wings,
};
constexpr int WRECK_DECK = GROUND + 4;
BlockModel DesignWreck(WreckPart part);

// Where the squad has come through a door of the brood.
BlockModel DesignBroodDoor();
// Between walls of ice to another part of it.
BlockModel DesignPass(const Openings& openings, int code);
// A pass that fields close until all plates around it have been stepped on.
BlockModel DesignFieldGate(const Openings& openings);
BlockModel DesignPlate(bool isPair);

// The door to the harbour, towards the hall on its other side, and the way down.
BlockModel DesignHarbourGate(const Openings& openings);
BlockModel DesignGuns();
BlockModel DesignHarbourWay(const Openings& openings);
BlockModel DesignGateControls();
