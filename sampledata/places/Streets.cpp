#include "CityDesigns.h"
#include "places/StreetPlans.h"

// The streets of the city: six districts that differ in their houses.

namespace
{

constexpr int PATROL_MISSION = 27;

struct Quarter
{
    int firstStyle; // of the two in which its houses are built
};

SlotDesign DesignRoads(int sides)
{
    SlotDesign road{{}, {GROUND}};
    if (sides != ROAD_X && sides != ROAD_Y)
    {
        road.buildings.push_back(DesignRoad(sides, StreetScene::Plain, 1));
        return road;
    }
    for (const StreetScene scene : {StreetScene::Plain, StreetScene::Trees, StreetScene::Cars,
             StreetScene::Works, StreetScene::Market, StreetScene::Brood})
        road.buildings.push_back(DesignRoad(sides, scene, static_cast<uint32_t>(scene)));
    return road;
}

SlotDesign DesignHouses(HouseShape shape, const Quarter& quarter)
{
    SlotDesign houses;
    if (shape == HouseShape::Terrace)
        houses.goals = {GROUND + STOREY};
    for (int style = 0; style < 2; style++)
        for (uint32_t seed = 0; seed < (shape == HouseShape::Ruin ? 1 : 2); seed++)
            houses.buildings.push_back(DesignHouse(shape, quarter.firstStyle + style, seed));
    return houses;
}

SlotDesign DesignStreets(const SlotView& view, const Quarter& quarter)
{
    switch (view.letter)
    {
    case '+':
        return DesignRoads(view.sides);
    case 'P': // where cars patrol, when a mission asks for them
        if (view.mission == PATROL_MISSION)
            return {{DesignRoad(view.sides, StreetScene::Patrol, 1)}, {}};
        return DesignRoads(view.sides);
    case 'E': // where the squad comes from, at the end of a road
        return {{DesignEntry(view.sides)}, {}};
    case '~':
    {
        SlotDesign canal{{}, {GROUND}};
        for (uint32_t seed = 0; seed < 3; seed++)
            canal.buildings.push_back(DesignCanal(seed));
        return canal;
    }
    case '=':
        return {{DesignBridge()}, {GROUND}};
    case 'f':
        return DesignHouses(HouseShape::Flats, quarter);
    case 's':
        return DesignHouses(HouseShape::Shop, quarter);
    case 'd':
        return DesignHouses(HouseShape::Depot, quarter);
    case 't': // with a terrace to climb
        return DesignHouses(HouseShape::Terrace, quarter);
    case 'r':
        return DesignHouses(HouseShape::Ruin, quarter);
    case '#': // nobody walks along the lower edge of the picture, where creatures have no room
        return {{DesignGarden(1), DesignGarden(2)}, {}};
    case 'k':
        return {{DesignYard(YardShape::Park, 1)}, {GROUND}};
    case 'l':
        return {{DesignYard(YardShape::Pond, 1)}, {GROUND}};
    case 'c':
        return {{DesignYard(YardShape::Court, 1)}, {GROUND}};
    case 'g':
        return {{DesignYard(YardShape::Parking, 1)}, {GROUND}};
    case 'n':
        return {{DesignYard(YardShape::Nest, 1)}, {GROUND}};
    default:
        return {};
    }
}

Scenery MakeStreets(const char* folder, const Quarter& quarter)
{
    return {.folders = {folder},
        .look = {.ways = {"+PE=", "~="},
            .design = [quarter](const SlotView& view) { return DesignStreets(view, quarter); },
            .missionLetters = "P"},
        .plans = STREET_PLANS};
}

} // namespace

Scenery UptownHomes()
{
    return MakeStreets("uptown residential", {0});
}
Scenery MidtownHomes()
{
    return MakeStreets("city midtown residential", {2});
}
Scenery MidtownShops()
{
    return MakeStreets("city midtown commercial", {4});
}
