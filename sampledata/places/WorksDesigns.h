#pragma once

#include "YardGoods.h"

constexpr Material YARD = {{98, 99, 97}, Grain::Concrete};
constexpr Material LANE = {{64, 65, 70}, Grain::Asphalt};

BlockModel DesignYard();

// What works are put together from.
struct WorksStyle
{
    Material wall;          // of halls
    Material frame;         // steel that carries something
    Material floor;         // in halls
    Colour paint;           // of machines
    Material goods;         // that glow
    int light = 0;          // of the goods, on what is near
    bool isFoundry = false; // otherwise things are boiled here
};

// Open yards with lanes towards the sides.
enum class LaneScene
{
    Plain,
    Drums,
    Goods,
    Brood,
};
BlockModel DesignLane(int sides, LaneScene scene);
BlockModel DesignWorksEntry(int sides);

// One slot of a hall without a roof. It is open towards the sides, where the hall and its catwalks go on.
BlockModel DesignHall(int sides, const WorksStyle& style, bool hasShutters);
// Has stairs to its roof.
BlockModel DesignStore(const WorksStyle& style, uint32_t seed);
BlockModel DesignFurnace(const WorksStyle& style);
BlockModel DesignCoolingTower();
BlockModel DesignGantry(const WorksStyle& style);
BlockModel DesignTanks(const WorksStyle& style);
BlockModel DesignHeaps(const WorksStyle& style);
BlockModel DesignPipes(const WorksStyle& style);
BlockModel DesignRails(const WorksStyle& style, uint32_t seed);
// What flows out of the works; a bridge carries a lane over it.
BlockModel DesignDrain(const WorksStyle& style);
BlockModel DesignDrainBridge(const WorksStyle& style);
// With a plate in the floor where a mission asks for it.
BlockModel DesignControls(const WorksStyle& style, bool hasPlate);
// Nobody gets in.
BlockModel DesignFencedLand();
