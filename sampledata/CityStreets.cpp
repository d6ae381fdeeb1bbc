/*
 * Builds the blocks of streets, entries, canals and bridges from boxes, props and points. A set of
 * sides tells where a road or canal leaves the block, and ArmsTo turns it into the rectangles that
 * kerbs, asphalt and water are laid in. The order counts throughout: ground first, then rims, then
 * what is cut and sunk, then markings and props. Scenes for straight stretches are written for one
 * direction and turned for the other by swapping x and y.
 */
#include "CityDesigns.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace
{

// The far edge is Cells(LAST_LANE + 1), so with 32 units to a cell the road reaches from 64 to
// 256.
constexpr int FIRST_LANE = 2; // cells 2 to 7 are road, the others pavement
constexpr int LAST_LANE = 7;

// The box ends flush with ROAD_TOP, so the asphalt has to lie there first: a marking takes its
// upper 12 units and does not stand out above it.
void Mark(BlockModel& model, float x1, float y1, float x2, float y2, const Material& material = Look::MARKING)
{
    model.AddBox({x1, y1, ROAD_TOP - 12}, {x2, y2, ROAD_TOP}, material);
}

struct Arm
{
    float x1, y1, x2, y2;
};

// Those of a road or a canal that leads to these sides.
std::vector<Arm> ArmsTo(int sides)
{
    const float low = Cells(FIRST_LANE);
    const float high = Cells(LAST_LANE + 1);
    const float end = Cells(BlockModel::SIZE);
    // Each arm goes on through the middle square to its far edge: the left one runs from 0 to 256,
    // not to 64. So bends and crossings need no box for their middle, but arms overlap there, and
    // what is done for each arm must bear being done twice.
    const std::pair<RoadSide, Arm> all[] = {{ROAD_LEFT, {0, low, high, high}},
        {ROAD_RIGHT, {low, low, end, high}}, {ROAD_UP, {low, 0, high, high}},
        {ROAD_DOWN, {low, low, high, end}}};
    std::vector<Arm> arms;
    for (const auto& [side, arm] : all)
        if ((sides & side) != 0)
            arms.push_back(arm);
    return arms;
}

// Wider by the rim than what is then sunk into it.
void AddKerb(BlockModel& model, int sides, float rim)
{
    // Clamped so that the rim does not stick out where an arm leaves the block: 64 - 4 gives 60,
    // but 0 - 4 stays 0.
    const auto widen = [](float value, float by)
    { return std::clamp(value + by, 0.0f, Cells(BlockModel::SIZE)); };
    for (const Arm& arm : ArmsTo(sides))
        model.AddBox({widen(arm.x1, -rim), widen(arm.y1, -rim), Levels(1)},
            {widen(arm.x2, rim), widen(arm.y2, rim), GROUND_TOP}, Look::KERB);
}

// The kerbs of all arms must be down before the first cut, or the rim of one would fill the road
// of another. A cut starts at ROAD_TOP, so a later arm spares the asphalt that an earlier one has
// laid in the middle square.
void PaveRoad(BlockModel& model, int sides)
{
    AddGround(model, Look::PAVEMENT);
    AddKerb(model, sides, 4);
    for (const Arm& arm : ArmsTo(sides))
    {
        model.CutBox({arm.x1, arm.y1, ROAD_TOP}, {arm.x2, arm.y2, GROUND_TOP + 1});
        model.AddBox({arm.x1, arm.y1, Levels(1)}, {arm.x2, arm.y2, ROAD_TOP}, Look::ASPHALT);
    }
}

// Single sides, to be tested one at a time. ROAD_X and ROAD_Y each join two of them.
constexpr int MAIN_SIDES[] = {ROAD_LEFT, ROAD_RIGHT, ROAD_UP, ROAD_DOWN};

int CountWays(int sides)
{
    return static_cast<int>(std::ranges::count_if(MAIN_SIDES, [sides](int side) { return sides & side; }));
}

// Straights and bends get two dashes from each side they lead to. With three or four ways there is
// no middle line, only zebra stripes.
void MarkLanes(BlockModel& model, int sides)
{
    const float middle = Cells(5);
    const float end = Cells(BlockModel::SIZE);
    const bool isCrossing = CountWays(sides) > 2;
    const auto dash = [&](bool alongX, float from)
    {
        if (alongX)
            Mark(model, from, middle - 2, from + 32, middle + 2);
        else
            Mark(model, middle - 2, from, middle + 2, from + 32);
    };
    for (const int side : MAIN_SIDES)
    {
        if ((sides & side) == 0)
            continue;
        const bool alongX = (side & ROAD_X) != 0;
        const bool isFar = side == ROAD_RIGHT || side == ROAD_DOWN;
        if (!isCrossing)
        {
            // The far side counts back from the end, which keeps the dashes 64 apart: in a block
            // of 320 they start at 0 and 64 on the near side and at 256 and 192 on the far one.
            // The next block can begin at 0 again.
            for (const float from : {0.0f, 64.0f})
                dash(alongX, isFar ? end - from - 64 : from);
            continue;
        }
        // Zebra stripes where the pavements go on.
        const float near = isFar ? end - 52 : 12;
        // One stripe to each lane, 16 wide in the middle of a cell of 32: the first covers 72 to
        // 88.
        for (int i = 0; i < 6; i++)
        {
            const float from = Cells(FIRST_LANE + i) + 8;
            if (alongX)
                Mark(model, near, from, near + 40, from + 16);
            else
                Mark(model, from, near, from + 16, near + 40);
        }
    }
    // The dashes from both ends leave a gap at 128 on a straight, which this one fills. Bends get
    // none there.
    if (sides == ROAD_X || sides == ROAD_Y)
        dash(sides == ROAD_X, Cells(4));
}

} // namespace

// As they go on the right side of a road along x or y.
static RoadSide HeadingIn(int lane, bool alongX)
{
    // The halves part at (2 + 7 + 1) / 2 = 5. Lanes on the pavement work too, so a car parked at 0
    // or 8 faces as the traffic beside it.
    const bool isNear = lane < (FIRST_LANE + LAST_LANE + 1) / 2;
    return alongX ? (isNear ? ROAD_LEFT : ROAD_RIGHT) : (isNear ? ROAD_DOWN : ROAD_UP);
}

// An entry is laid as a straight whatever the sides are: along y if any of them is up or down,
// else along x. Only AddEntry gets the sides as they came.
BlockModel DesignEntry(int sides, int scene)
{
    BlockModel model;
    const bool alongX = (sides & ROAD_Y) == 0;
    PaveRoad(model, alongX ? ROAD_X : ROAD_Y);
    MarkLanes(model, alongX ? ROAD_X : ROAD_Y);
    // Scenes count x across the road and y along it. For a road along x the two change places:
    // at(8, 0) becomes {0, 8}.
    const auto at = [alongX](int x, int y) { return alongX ? Cell{y, x} : Cell{x, y}; };
    const auto park = [&](int x, int y) { AddCar(model, at(x, y), HeadingIn(x, alongX)); };
    // What bursts keeps away from the squad that gets out, and what is solid from the doors of houses.
    switch (scene)
    {
    case 0:
        park(8, 0);
        AddHydrant(model, at(1, 6));
        AddFixture(model, at(0, 2), FIXTURE_FAN);
        AddFixture(model, at(0, 8), FIXTURE_SIGN);
        AddFixture(model, at(9, 6), FIXTURE_FLAG);
        break;
    case 1:
        park(0, 6);
        AddPlanter(model, at(1, 4)); // on the other side it would hide the squad
        AddHydrant(model, at(9, 4));
        AddFixture(model, at(9, 0), FIXTURE_FLAG);
        AddFixture(model, at(9, 8), FIXTURE_FLAG);
        break;
    case 2:
        park(8, 5);
        AddPlanter(model, at(1, 7));
        AddHydrant(model, at(1, 9));
        AddBin(model, at(0, 2));
        AddFixture(model, at(9, 2), FIXTURE_SIGN);
        AddFixture(model, at(9, 4), FIXTURE_FAN);
        break;
    case 3:
        park(0, 6);
        park(8, 0);
        AddHydrant(model, at(8, 5));
        AddFixture(model, at(8, 7), FIXTURE_BEACON);
        AddFixture(model, at(9, 8), FIXTURE_SIGN);
        break;
    // Any number other than 0 to 3 ends here, so there is no scene without props.
    default:
        park(8, 4);
        AddPlanter(model, at(8, 2));
        AddHydrant(model, at(1, 8));
        AddFixture(model, at(0, 6), FIXTURE_FLAG);
        AddFixture(model, at(0, 7), FIXTURE_FAN);
        AddFixture(model, at(9, 9), FIXTURE_FLAG);
        break;
    }
    // This cell is the same with x and y swapped and needs no turning.
    AddStreetLamp(model, {1, 1}, 1, 0);
    AddEntry(model, sides, GROUND);
    return model;
}

BlockModel DesignRoad(int sides, StreetScene scene, uint32_t seed)
{
    BlockModel model;
    // Only the market stall draws from these dice. The scene with one car goes by whether the seed
    // is even.
    Dice dice(seed);
    PaveRoad(model, sides);
    MarkLanes(model, sides);
    // Bends, crossings and dead ends leave early with a fixed set of props, so the scene has no
    // effect on them. Lamps, bin and traffic light stand in corners that no arm touches.
    if (sides != ROAD_X && sides != ROAD_Y)
    {
        AddStreetLamp(model, {8, 1}, -1, 0);
        AddStreetLamp(model, {1, 8}, 1, 0);
        AddBin(model, {9, 8}); // where no lamp stands right before it
        AddManhole(model, {4, 6});
        AddFixture(model, {1, 1}, FIXTURE_TRAFFIC_LIGHT);
        AddPoint(model, 1, 0, GROUND, POINT_COMPANION); // what grows there takes no room from the crossing
        AddPoint(model, 5, 4, GROUND, POINT_BROOD);
        return model;
    }
    // Scenes are laid out for a road along y.
    const bool alongX = sides == ROAD_X;
    const auto at = [alongX](int x, int y) { return alongX ? Cell{y, x} : Cell{x, y}; };
    // AddPoint takes bare numbers, so the cell is turned before it is taken apart.
    const auto point = [&](int x, int y, int kind)
    {
        const Cell cell = at(x, y);
        AddPoint(model, cell.x, cell.y, GROUND, kind);
    };
    const auto park = [&](int x, int y) { AddCar(model, at(x, y), HeadingIn(x, alongX)); };
    // What is tall stands behind the road, where it hides nobody, and nothing fills all of it: vans and nests
    // need five cells by five that one sees.
    const auto addLamp = [&](int y) { AddStreetLamp(model, at(1, y), alongX ? 0 : 1, alongX ? 1 : 0); };
    addLamp(2);
    point(5, 8, POINT_CIVILIAN);
    point(1, 8, POINT_BROOD);
    point(6, 6, POINT_BEAST); // from yards they would not get out
    switch (scene)
    {
    case StreetScene::Trees:
        AddPlanter(model, at(1, 6));
        AddPlanter(model, at(8, 1));
        AddBin(model, at(9, 6));
        AddHydrant(model, at(9, 3));
        break;
    case StreetScene::Cars:
        park(2, 5);
        park(6, 0);
        AddFixture(model, at(1, 9), FIXTURE_DRUM);
        break;
    case StreetScene::Lorry:
        // They are only seen from one side.
        AddLorry(model, alongX ? at(5, 0) : at(2, 0), alongX);
        park(2, 5);
        AddFixture(model, at(1, 9), FIXTURE_DRUM);
        break;
    case StreetScene::OneCar:
        if (seed % 2 == 0)
            park(2, 3);
        else
            park(6, 0);
        AddHydrant(model, at(9, 5));
        break;
    case StreetScene::Works:
        AddRoadWorks(model, at(2, 1));
        AddFixture(model, at(5, 2), FIXTURE_BEACON);
        AddFixture(model, at(2, 4), FIXTURE_BEACON);
        break;
    case StreetScene::Market:
        // Both stand at the same place of the scene: {4, 0} is what at(0, 4) gives along x. These
        // cells are already turned and must not go through it again.
        if (alongX)
            AddBench(model, {4, 0});
        else
            AddStall(model, {0, 4}, dice);
        AddPlanter(model, at(8, 1));
        AddFixture(model, at(0, 9), FIXTURE_SIGN);
        break;
    case StreetScene::Brood:
        // The last argument goes by x before turning, so the same two shells, at 4 and 5, get true
        // in either direction.
        for (const Cell cell : {Cell{2, 1}, {5, 1}, {4, 2}, {3, 3}, {2, 4}})
            AddEggShell(model, at(cell.x, cell.y), cell.x > 3);
        AddLight(model, at(4, 3).x, at(4, 3).y, GROUND + 3, 6, LIGHT_GREEN);
        break;
    default:
        addLamp(7);
        AddBin(model, at(9, 6));
        AddHydrant(model, at(9, 3));
        AddFixture(model, at(0, 9), FIXTURE_SIGN);
        break;
    }
    return model;
}

// The cut opens the upper level, and the water fills the one below, so its surface lies at
// Levels(1), lower than the quay. As with roads, the rim comes before the cuts.
static void SinkWater(BlockModel& model, int sides)
{
    AddKerb(model, sides, 10);
    for (const Arm& arm : ArmsTo(sides))
    {
        model.CutBox({arm.x1, arm.y1, Levels(1)}, {arm.x2, arm.y2, GROUND_TOP});
        model.AddBox({arm.x1, arm.y1, 0}, {arm.x2, arm.y2, Levels(1)}, Look::WATER);
        // Dividing by 32 leads from units back to cells: 64 to 256 become cells 2 to 7. Those in
        // the middle are noted once for each arm, which changes nothing.
        for (int x = static_cast<int>(arm.x1) / 32; x < static_cast<int>(arm.x2) / 32; x++)
            for (int y = static_cast<int>(arm.y1) / 32; y < static_cast<int>(arm.y2) / 32; y++)
                model.Note(x, y, 0).water = true;
    }
}

// It does not take the room from the quay.
static void AddRailing(BlockModel& model, bool alongX, float from, float to, float at)
{
    // Here first and last run along the railing and width across it, so that both directions share
    // one set of numbers. Heights count from GROUND_TOP.
    const auto add = [&](float first, float last, float width, float bottom, float top, const Material& metal)
    {
        if (alongX)
            model.AddBox(
                {first, at, GROUND_TOP + bottom}, {last, at + width, GROUND_TOP + top}, metal, Body::Loose);
        else
            model.AddBox(
                {at, first, GROUND_TOP + bottom}, {at + width, last, GROUND_TOP + top}, metal, Body::Loose);
    };
    // Stretches begin at 0, 64 or 256, all multiples of 64, so the posts keep their distance over
    // the joints: 14, then 78, 142 and 206, then 270.
    for (float post = from + 14; post < to; post += 64)
        add(post, post + 4, 3, 0, 22, Look::DARK_METAL);
    add(from, to, 3, 19, 22, Look::METAL);
    add(from, to, 2, 10, 12, Look::METAL);
}

// Wherever the water ends.
static void AddRailings(BlockModel& model, int sides)
{
    const float low = Cells(FIRST_LANE);
    const float high = Cells(LAST_LANE + 1);
    for (const bool alongX : {true, false})
    {
        const int before = alongX ? ROAD_LEFT : ROAD_UP;
        const int after = alongX ? ROAD_RIGHT : ROAD_DOWN;
        for (const bool isFar : {false, true})
        {
            // Both sides keep 4 units from the water and stand on its rim of 10: the near railing,
            // 3 wide, fills 57 to 60 beside water from 64, the far one 260 to 263 beside water up
            // to 256.
            const float at = isFar ? high + 4 : low - 7;
            const int across = alongX ? (isFar ? ROAD_DOWN : ROAD_UP) : (isFar ? ROAD_RIGHT : ROAD_LEFT);
            if ((sides & before) != 0)
                AddRailing(model, alongX, 0, low, at);
            // The middle stretch is left out where water flows through it. If it leads left and
            // up, the railings along x are both short ones on the left and only the far one in the
            // middle.
            if ((sides & across) == 0)
                AddRailing(model, alongX, low, high, at);
            if ((sides & after) != 0)
                AddRailing(model, alongX, high, Cells(BlockModel::SIZE), at);
        }
    }
}

// The hull reaches 2 below the surface of the water. It is hollowed from 3 above the surface to
// one past its own top, which leaves it open with a floor 5 thick.
static void AddBoat(BlockModel& model, float x)
{
    model.AddBox({x, Cells(5), Levels(1) - 2}, {x + 120, Cells(5) + 44, Levels(1) + 12}, Look::WOOD);
    model.CutBox({x + 8, Cells(5) + 6, Levels(1) + 3}, {x + 112, Cells(5) + 38, Levels(1) + 13});
    model.AddBox({x + 40, Cells(5) + 4, Levels(1) + 6}, {x + 52, Cells(5) + 40, Levels(1) + 9}, Look::FLOOR);
}

BlockModel DesignCanal(int sides, uint32_t seed)
{
    BlockModel model;
    AddGround(model, Look::COBBLES);
    SinkWater(model, sides);
    AddRailings(model, sides);
    Dice dice(seed);
    // At most 150 + 120 = 270, so the boat stays inside a block of 320. Canals that do not run
    // along x throw no dice at all.
    if (sides == ROAD_X && dice.Chance(0.5f))
        AddBoat(model, dice.Between(40, 150));
    // This scene is written for water along x, so here it is ROAD_Y that gets turned, the other
    // way round than in DesignRoad.
    const auto at = [sides](int x, int y) { return sides == ROAD_Y ? Cell{y, x} : Cell{x, y}; };
    const auto point = [&](int x, int y, int kind)
    {
        const Cell cell = at(x, y);
        AddPoint(model, cell.x, cell.y, GROUND, kind);
    };
    if (sides == ROAD_X || sides == ROAD_Y)
    {
        // The comparisons count as 1 or 0, so these two numbers swap together with the cell.
        AddStreetLamp(model, at(4, 0), sides == ROAD_Y, sides == ROAD_X);
        AddTree(model, at(8, 1), false);
        point(6, 9, POINT_BROOD);
        point(2, 9, POINT_COMPANION);
    }
    else
        AddStreetLamp(model, {9, 9}, -1, 0);
    return model;
}

// The direction is that of the road. The canal would cross it, but no cell is noted as water here.
BlockModel DesignBridge(bool alongX)
{
    BlockModel model;
    const int sides = alongX ? ROAD_X : ROAD_Y;
    PaveRoad(model, sides);
    MarkLanes(model, sides);
    const float end = Cells(BlockModel::SIZE);
    // Balustrades where the water passes below. They leave the quays open.
    const auto add = [&](float across, float from, float to, float height, const Material& material)
    {
        if (alongX)
            model.AddBox({from, across, GROUND_TOP}, {to, across + 8, GROUND_TOP + height}, material);
        else
            model.AddBox({across, from, GROUND_TOP}, {across + 8, to, GROUND_TOP + height}, material);
    };
    // Each balustrade is 8 wide and stays 1 off the border: in a block of 320 they fill 1 to 9 and
    // 311 to 319.
    for (const float side : {1.0f, end - 9})
    {
        add(side, Cells(2), Cells(8), 16, Look::CONCRETE);
        // The posts are 12 long. The first starts and the last ends flush with the balustrade, and
        // the middle one goes from 154 to 166, around 160.
        for (const float post : {Cells(2), Cells(5) - 6, Cells(8) - 12})
            add(side, post, post + 12, 24, Look::KERB);
    }
    AddStreetLamp(model, alongX ? Cell{0, 1} : Cell{1, 0}, !alongX, alongX);
    AddStreetLamp(model, alongX ? Cell{9, 8} : Cell{8, 9}, alongX ? 0 : -1, alongX ? -1 : 0);
    return model;
}
