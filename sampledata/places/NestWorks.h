#pragma once

#include "places/NestDesigns.h"

// The rooms of a nest in which something is at work.

// Whatever fits there.
std::vector<BlockModel> DesignMachineHalls(const Openings& openings, const NestStyle& style);
// Each shuts a way as long as it runs. They are known by the code of their object.
constexpr int OBJECT_OF_HIVE = 102;
constexpr int OBJECT_OF_MIND = 85;
BlockModel DesignGeneratorHall(const Openings& openings, const NestStyle& style, int code);
// In lairs two plates open all doors, and somebody waits behind the walls until then.
BlockModel DesignLairDoor(const Openings& openings, const NestStyle& style);
BlockModel DesignPlateHall(const Openings& openings, const NestStyle& style);
BlockModel DesignNicheHall(const Openings& openings, const NestStyle& style);
// Eggs as high as a house, behind shields, and what feeds those.
BlockModel DesignEggHall(const Openings& openings, const NestStyle& style);
BlockModel DesignShieldHall(const Openings& openings, const NestStyle& style);
// What the plague comes from.
BlockModel DesignPlagueSource(const Openings& openings, const NestStyle& style);
