/*
 * Gives six districts the same plans and the same rules for filling them, so that a district comes
 * down to a folder, a pair of house styles and a tint. The functions at the end hand these three
 * to MakeStreets, which puts a callback into the Scenery it returns. For a slot of a plan the
 * callback runs DesignStreets, which picks models by the letter and leaves roads and houses to
 * DesignRoads and DesignHouses. The mission counts as well: in CAR_MISSION ordinary roads lose
 * their scenes with cars, lorries and broods.
 */
#include "CityDesigns.h"
#include "places/StreetPlans.h"
#include "places/StreetSights.h"

// The streets of the city: six districts that differ in their houses.

namespace
{

// Compared with firstStyle, so the districts starting at 8 and 10 count as slums and those
// starting at 0, 2, 4 and 6 do not.
constexpr int FIRST_SLUM_STYLE = 8; // only there trains still go
constexpr int CAR_MISSION = 27;
constexpr int CARS = 7; // beside the one where the squad arrives: all have to burst in time

struct Quarter
{
    // The second style is firstStyle + 1. Districts therefore start two apart, and no two of them
    // share a style.
    int firstStyle; // of the two in which its houses are built
    Colour tint;    // of everything
};

// Only a road exactly along x or exactly along y has scenes to choose from. hasCar is tested
// before isAboutCars, so a goal gets its car in the car mission too.
SlotDesign DesignRoads(int sides, bool isAboutCars, bool hasCar)
{
    SlotDesign road{{}, {GROUND}};
    // A crossing has the sides of both axes and so equals neither constant. It gets a single plain
    // road, whatever the two flags say.
    if (sides != ROAD_X && sides != ROAD_Y)
    {
        road.buildings.push_back(DesignRoad(sides, StreetScene::Plain, 1));
        return road;
    }
    using enum StreetScene;
    // OneCar is listed twice to give two models that differ only in their seed, both with the car.
    const std::vector<StreetScene> scenes =
        hasCar        ? std::vector{OneCar, OneCar}
        : isAboutCars ? std::vector{Plain, Trees, Works, Market}
                      : std::vector{Plain, Trees, Cars, Lorry, Works, Market, Brood};
    // The seed is the number of models already in the list: 0 for Plain, and 6 for Brood in the
    // full list of seven. Reordering the scenes changes their seeds.
    for (const StreetScene scene : scenes)
        road.buildings.push_back(DesignRoad(sides, scene, static_cast<uint32_t>(road.buildings.size())));
    return road;
}

// Flats pass neither test for goals, so their list of goals stays empty.
SlotDesign DesignHouses(HouseShape shape, const Quarter& quarter)
{
    SlotDesign houses;
    if (shape == HouseShape::Terrace || shape == HouseShape::Depot)
        houses.goals = {GROUND + STOREY};
    if (shape == HouseShape::Shop)
        houses.goals = {GROUND + 2 * STOREY};
    // Flats get two seeds for each style, which makes four models; the other shapes get two. A
    // shop with firstStyle 4 comes in styles 4 and 5, both with seed 0.
    for (int style = 0; style < 2; style++)
        for (uint32_t seed = 0; seed < (shape == HouseShape::Flats ? 2 : 1); seed++)
            houses.buildings.push_back(DesignHouse(shape, quarter.firstStyle + style, seed));
    return houses;
}

// Each case gives the models first and the goal heights second; an empty second list means no
// goals. A letter without a case gets an empty design, so a new letter in the plans needs a case
// here.
SlotDesign DesignStreets(const SlotView& view, const Quarter& quarter)
{
    const int sides = view.sides;
    const bool isAboutCars = view.mission == CAR_MISSION;
    switch (view.letter)
    {
    // Ways.
    case '+':
        // The only case that looks at isGoal: it decides whether the road shows the OneCar scene.
        return DesignRoads(sides, isAboutCars, view.isGoal);
    case 'E': // where the squad comes from
    {
        SlotDesign entry;
        for (int scene = 0; scene < ENTRY_SCENES; scene++)
            entry.buildings.push_back(DesignEntry(sides, scene));
        return entry;
    }
    case '~':
        return {{DesignCanal(sides, 0), DesignCanal(sides, 1)}, {GROUND}};
    case '=':
        return {{DesignBridge(false)}, {GROUND}};
    case ':':
        return {{DesignBridge(true)}, {GROUND}};
    case 'v':
        return {{DesignRailway(Railway::Arches)}, {GROUND + STOREY}};
    case 'V':
        return {{DesignRailway(Railway::Stairs)}, {GROUND + STOREY}};
    case 'w':
        return {
            {DesignRailway(quarter.firstStyle >= FIRST_SLUM_STYLE ? Railway::Train : Railway::Wagon)}, {}};
    case 'U':
        return {{DesignRailway(Railway::Underpass)}, {}};

    // Houses.
    case 'f':
        return DesignHouses(HouseShape::Flats, quarter);
    case 's':
        return DesignHouses(HouseShape::Shop, quarter);
    case 'd':
        return DesignHouses(HouseShape::Depot, quarter);
    case 't': // with a terrace to climb
        return DesignHouses(HouseShape::Terrace, quarter);

    // Open ground.
    case 'k':
        return {{DesignYard(YardShape::Park, 1), DesignYard(YardShape::Park, 2)}, {GROUND}};
    case 'l':
        return {{DesignYard(YardShape::Pond, 1)}, {GROUND}};
    case 'c':
        return {{DesignYard(YardShape::Court, 1)}, {GROUND}};
    case 'g':
        // The flag is false in the car mission, as it is for the filling station.
        return {{DesignYard(YardShape::Parking, 1, !isAboutCars)}, {GROUND}};
    case 'n':
        return {{DesignYard(YardShape::Nest, 1)}, {GROUND}};
    case 'y':
        return {{DesignBackYard(sides, 0), DesignBackYard(sides, 1)}, {GROUND}};
    case '#': // nobody walks along the lower edge of the picture, where creatures have no room
        return {{DesignGarden(1), DesignGarden(2)}, {}};

    // What a plan is named after.
    case 'q':
        return {{DesignSquare(sides, SquareCentre::Benches, 0), DesignSquare(sides, SquareCentre::Tables, 0),
                    DesignSquare(sides, SquareCentre::Tables, 1)},
            {GROUND}};
    case 'T':
        return {{DesignSquare(sides, SquareCentre::ClockTower, 0)}, {GROUND}};
    case 'F':
        return {{DesignSquare(sides, SquareCentre::Fountain, 0)}, {GROUND}};
    case 'O':
        return {{DesignStadium(sides)}, {GROUND}};
    case 'u':
        return {{DesignBombedHouse(sides, 0), DesignBombedHouse(sides, 1)}, {GROUND}};
    case 'b':
        // Two heights, so a goal may be on the ground or one storey up.
        return {{DesignBuildingSite(false)}, {GROUND, GROUND + STOREY}};
    case 'C':
        return {{DesignBuildingSite(true)}, {GROUND, GROUND + STOREY}};
    case 'a':
        return {{DesignMarketHall(0), DesignMarketHall(1)}, {GROUND}};
    case 'h':
        return {{DesignChurch()}, {GROUND}};
    case 'p':
        return {{DesignFillingStation(!isAboutCars)}, {GROUND}};
    default:
        return {};
    }
}

Scenery MakeStreets(const char* folder, const Quarter& quarter)
{
    // The lambda has to copy quarter: the reference is bound to a temporary from the calling
    // district function, which is gone by the time the finished Scenery asks for a design. The
    // bridges '=' and ':' stand in the group of the roads and in that of the canal, since they
    // belong to both.
    return {.folders = {folder},
        .look = {.ways = {"+E=:U", "~=:", "qTF", "O", "un", "y"},
            .design = [quarter](const SlotView& view) { return DesignStreets(view, quarter); },
            .floors = {DesignFloor(Look::GRASS), DesignFloor(Look::PAVEMENT), DesignFloor(Look::ASPHALT),
                DesignFloor(Look::COBBLES), DesignFloor(RUNNING_TRACK)},
            .missionLetters = "+gp",
            .missionGoals = CARS,
            .tints = {quarter.tint}},
        .plans = STREET_PLANS};
}

} // namespace

Scenery UptownHomes()
{
    return MakeStreets("uptown residential", {0, {1.02f, 1.02f, 1}});
}
Scenery UptownShops()
{
    return MakeStreets("uptown commercial", {2, {1, 1.02f, 1.06f}});
}
Scenery MidtownHomes()
{
    return MakeStreets("city midtown residential", {4, {1, 1, 1}});
}
Scenery MidtownShops()
{
    return MakeStreets("city midtown commercial", {6, {0.98f, 1, 1.03f}});
}
Scenery SlumShops()
{
    return MakeStreets("city slum commercial", {8, {0.98f, 0.92f, 0.84f}});
}
// Styles 10 and 11 are the highest pair in use.
Scenery SlumHomes()
{
    return MakeStreets("city slum residential", {10, {0.92f, 0.92f, 0.82f}});
}
