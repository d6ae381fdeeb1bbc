#pragma once

#include "BlockModel.h"
#include "Noise.h"

// The quarter's buildings. Each fills one slot of 10 x 10 cells; people stand at level 2 on its ground.
constexpr int GROUND = 2;
constexpr int STOREY = 6; // in levels

enum PointKind : uint8_t
{
    POINT_CUT_OFF = 1, // what nobody can walk to yet is a floor all the same
    POINT_CIVILIAN = 5,
    POINT_SQUAD = 6,
    POINT_EXIT = 7,
    POINT_COMPANION = 8, // also where spores grow; it moves to where one sees it
    POINT_BEAST = 13,
    POINT_BROOD = 14,
};

namespace Look
{
constexpr Material ASPHALT = {{58, 63, 73}, Grain::Asphalt};
constexpr Material MARKING = {{150, 154, 150}, Grain::Asphalt};
constexpr Material PAVEMENT = {{104, 111, 118}, Grain::Slabs};
constexpr Material KERB = {{126, 131, 136}, Grain::Concrete};
constexpr Material COBBLES = {{92, 94, 100}, Grain::Cobbles};
constexpr Material GRASS = {{58, 84, 58}, Grain::Grass};
constexpr Material SOIL = {{66, 56, 48}, Grain::Gravel};
constexpr Material GRAVEL = {{96, 98, 98}, Grain::Gravel};
constexpr Material CONCRETE = {{108, 113, 116}, Grain::Concrete};
constexpr Material WOOD = {{112, 82, 58}, Grain::Planks};
constexpr Material FLOOR = {{126, 96, 70}, Grain::Planks};
constexpr Material METAL = {{74, 84, 94}, Grain::Metal};
constexpr Material DARK_METAL = {{42, 49, 58}, Grain::Metal};
constexpr Material RUST = {{116, 72, 50}, Grain::Metal};
constexpr Material WATER = {{38, 78, 88}, Grain::Water};
constexpr Material GLASS = {{44, 66, 80}, Grain::Glass};
constexpr Material LIT_GLASS = {{206, 132, 66}, Grain::Glass, true};
constexpr Material LAMP = {{255, 222, 158}, Grain::Plain, true};
constexpr Material BARK = {{72, 58, 48}, Grain::Planks};
constexpr Material LEAVES = {{54, 86, 58}, Grain::Leaves};
constexpr Material FLESH = {{62, 92, 54}, Grain::Flesh};
constexpr Material GLOW = {{168, 236, 104}, Grain::Plain, true};
} // namespace Look

// To world units.
template <class Number> constexpr float Cells(Number count)
{
    return static_cast<float>(count) * 32;
}
template <class Number> constexpr float Levels(Number count)
{
    return static_cast<float>(count) * 16;
}
constexpr float GROUND_TOP = Levels(GROUND);
constexpr float ROAD_TOP = GROUND_TOP - 3;

enum ObjectCode : uint8_t
{
    OBJECT_DOOR = 0,
    OBJECT_HYDRANT = 6,
    OBJECT_CHIMNEY = 16,
    OBJECT_MANHOLE = 17,
    OBJECT_ENTRY = 86,      // and one for each other side from which the squad may come
    OBJECT_TRAIN = 81,      // in the floor below the middle of a track along x
    OBJECT_REMAINS = 116,   // of somebody
    OBJECT_GENERATOR = 109, // stands two cells before its code in x and y

    // Animated fixtures, which every theme has.
    FIXTURE_FAN = 33,
    FIXTURE_SIGN = 36,
    FIXTURE_TRAFFIC_LIGHT = 37,
    FIXTURE_FLAG = 38,
    FIXTURE_DRUM = 44, // blows up
    FIXTURE_BEACON = 53,
    // The same codes show other things in nests.
    FIXTURE_FEELERS = FIXTURE_FLAG,
    FIXTURE_SAC = FIXTURE_DRUM,
};

// What the light fixtures of the map are made of.
enum LightColour : uint8_t
{
    LIGHT_RED = 16,
    LIGHT_BLUE = 32,
    LIGHT_GREEN = 64,
    LIGHT_GLOWS = 128, // only the cell itself
};
constexpr int LIGHT_POINT = 18; // the type of such a cell
void AddLight(BlockModel& model, int x, int y, int z, int size, int colours);
void AddPoint(BlockModel& model, int x, int y, int z, int kind);
void AddObject(BlockModel& model, int x, int y, int z, int code);

// The sides of a slot that a road leaves by.
enum RoadSide
{
    ROAD_LEFT = 1,  // towards -x
    ROAD_RIGHT = 2, // towards +x
    ROAD_UP = 4,    // towards -y
    ROAD_DOWN = 8,  // towards +y
    ROAD_X = ROAD_LEFT | ROAD_RIGHT,
    ROAD_Y = ROAD_UP | ROAD_DOWN,
};
enum class StreetScene
{
    Plain,
    Trees,
    Cars,
    Lorry,
    Works,
    Market,
    Brood,
    OneCar, // for a mission that is about cars
};
// The scene only shows where the road goes straight on.
BlockModel DesignRoad(int sides, StreetScene scene, uint32_t seed);
// Where the squad gets off its vehicle, on a road that leads on towards one side.
constexpr int ENTRY_SCENES = 5;
BlockModel DesignEntry(int sides, int scene);
// The vehicle and the squad around it need all cells from 2 to 7 free, five levels high.
void AddEntry(BlockModel& model, int sides, int level);
// Where the squad goes on to another zone: two cells that lie side by side.
void AddExit(BlockModel& model, int x, int y, int z, int kind);
// A plate in the floor at that level. Its look is the floor's own; the game knows it by the tile's number.
void AddPlate(BlockModel& model, int x, int y, int z, int tile, int link);
// Canals fork and bend like roads. A bridge carries a road along x or y over one.
BlockModel DesignCanal(int sides, uint32_t seed);
BlockModel DesignBridge(bool alongX);

enum class HouseShape
{
    Flats,   // three storeys
    Terrace, // a low front whose roof has a ladder to the high one
    Shop,
    Depot,
    Ruin,
};
constexpr int HOUSE_STYLES = 12;
BlockModel DesignHouse(HouseShape shape, int style, uint32_t seed);

enum class YardShape
{
    Park,
    Pond,
    Court,
    Parking,
    Nest,
};
BlockModel DesignYard(YardShape shape, uint32_t seed, bool hasCars = true);
// Behind hedges that nobody passes.
BlockModel DesignGarden(uint32_t seed);

// Furniture of streets and yards.
struct Cell
{
    int x = 0, y = 0;
};
void AddGround(BlockModel& model, const Material& material);
BlockModel DesignFloor(const Material& material);
// Too thin to hide anybody: it is in the way of whoever walks, not of what he sees and shoots at.
void AddPole(BlockModel& model, float x, float y, float radius, float height, const Material& material);
void AddStreetLamp(BlockModel& model, Cell cell, int armX, int armY);
void AddTree(BlockModel& model, Cell cell, bool isTall);
void AddPlanter(BlockModel& model, Cell cell);
void AddBroodPoints(BlockModel& model, Cell one, Cell other); // on the ground
void AddBench(BlockModel& model, Cell cell);
void AddBin(BlockModel& model, Cell cell); // in it and in lockers one may find something
void AddLocker(BlockModel& model, Cell cell);
void AddRoadWorks(BlockModel& model, Cell cell);
void AddStall(BlockModel& model, Cell cell, Dice& dice);
void AddCar(BlockModel& model, Cell cell, RoadSide heading); // two cells by four
void AddEggShell(BlockModel& model, Cell cell, bool isLarge);
void AddLorry(BlockModel& model, Cell cell, bool alongX); // three by five
void AddCanister(BlockModel& model, Cell cell);           // two by two; it blows up
void AddFixture(BlockModel& model, Cell cell, int code);
void AddHydrant(BlockModel& model, Cell cell);
void AddManhole(BlockModel& model, Cell cell);
