/*
 * Paints the numbered tiles that carry roads, highways, bridges and interchanges. PaintRoadTiles
 * runs three passes over separate tile numbers, and each builds its tiles from the ground up:
 * trees or a district first, then the dark edge of a road, its surface and its lights. Directions
 * are sets of bits, and TileView turns one drawing to any side. The bridges start from finished
 * bank tiles, so PaintShoreTiles has to run before PaintRoadTiles.
 */
#include "MapTile.h"

#include <algorithm>
#include <cmath>

// Roads and highways through the middles of the tiles, and the bridges that carry them over the river.

namespace
{

constexpr float MIDDLE = MAP_TILE_END / 2;

using Arms = unsigned; // one bit for each side that the road leads to
// Sides are joined with | and tested with &, so ACROSS runs through the whole tile, while
// ArmTo(Side::North) alone is a road that ends in the middle.
constexpr Arms ArmTo(Side side)
{
    return 1u << static_cast<unsigned>(side);
}
constexpr Arms ACROSS = ArmTo(Side::East) | ArmTo(Side::West);
constexpr Arms DOWN = ArmTo(Side::North) | ArmTo(Side::South);
constexpr Arms EVERYWHERE = ACROSS | DOWN;

// Each arm starts halfWidth before the middle and runs to the border. Arms from different sides
// thus overlap in a square, which leaves no notch where a road bends. Without arms nothing is
// painted.
void PaintArms(Canvas& tile, Arms arms, float halfWidth, const Colour& colour)
{
    for (const Side side : ALL_SIDES)
        if (arms & ArmTo(side))
            TileView{side}.FillRectangle(
                tile, MIDDLE - halfWidth, MIDDLE - halfWidth, MIDDLE + halfWidth, MAP_TILE_END, colour);
}

void PaintRoad(Canvas& tile, Arms arms)
{
    // The wider dark pass covers all arms before the street goes on top. Painting arm by arm would
    // draw dark edges across the junction; this way one unit of edge stays visible on the outside
    // only.
    PaintArms(tile, arms, 3, {44, 35, 30});
    PaintArms(tile, arms, 2, MAP_STREET);
    for (const Side side : ALL_SIDES)
        if (arms & ArmTo(side))
            for (const float near : {24.0f})
            {
                const TileView view{side};
                tile.AddGlow(view.At(MIDDLE, near), 6, 6, Faded(MAP_LAMP, 0.28f));
                view.FillRectangle(tile, MIDDLE - 3, near - 0.5f, MIDDLE - 2, near + 0.5f, MAP_LAMP);
            }
}

// Headlights come towards the viewer on one lane, tail lights leave on the other.
void PaintTraffic(Canvas& tile, const TileView& view, Dice& dice, float from)
{
    // The limit keeps headlights, two units long, inside the tile. At near = 10 they fill 10 to
    // 12, and the tail lights in the other lane 12 to 14.
    for (float near = from + std::round(dice.Between(1, 8)); near < MAP_TILE - 2;
         near += std::round(dice.Between(6, 15)))
    {
        view.FillRectangle(tile, MIDDLE - 3, near, MIDDLE - 2, near + 2, {232, 214, 172});
        // Tail lights start two units further on, so they need a limit of their own.
        const float other = std::min(near + 2, MAP_TILE - 2.0f);
        view.FillRectangle(tile, MIDDLE + 2, other, MIDDLE + 3, other + 2, {190, 54, 38});
    }
}

void PaintHighway(Canvas& tile, Arms arms, uint32_t seed)
{
    // Edge, surface and middle line go from wide to narrow, since each covers part of the one
    // before.
    PaintArms(tile, arms, 6, {34, 30, 32});
    PaintArms(tile, arms, 5, {86, 76, 68});
    PaintArms(tile, arms, 0.5f, {150, 124, 86});
    // The offset gives the traffic other dice than PaintVerge, which gets the same seed for the
    // same tile.
    Dice dice(seed + 77);
    // The lanes must not change sides in the middle.
    if (arms == ACROSS || arms == DOWN)
        PaintTraffic(tile, {arms == ACROSS ? Side::East : Side::South}, dice, 0);
}

// Makes nine tries and drops those that fall near the road, so the number of trees varies. Even a
// single arm keeps its whole axis clear, also on the side where no road runs.
void PaintVerge(Canvas& tile, Arms arms, uint32_t seed, float clear)
{
    Dice dice(seed);
    for (int i = 0; i < 9; i++)
    {
        const float x = dice.Between(2, 30);
        const float y = dice.Between(2, 30);
        const bool onRoad = ((arms & ACROSS) && std::abs(y - MIDDLE) < clear) ||
                            ((arms & DOWN) && std::abs(x - MIDDLE) < clear);
        if (!onRoad)
            PaintTree(tile, x, y, dice.Between(0.8f, 1.5f));
    }
}

void PaintInterchange(Canvas& tile)
{
    // Discs from large to small leave a ring of road between 7.5 and 15.2 around a green island.
    tile.FillEllipse({MIDDLE, MIDDLE}, 16, 16, {34, 30, 32});
    tile.FillEllipse({MIDDLE, MIDDLE}, 15.2f, 15.2f, {86, 76, 68});
    tile.FillEllipse({MIDDLE, MIDDLE}, 7.5f, 7.5f, {34, 30, 32});
    tile.FillEllipse({MIDDLE, MIDDLE}, 6.5f, 6.5f, {12, 24, 16});
    tile.AddGlow({MIDDLE, MIDDLE}, 15, 15, Faded(MAP_LAMP, 0.45f));
    tile.FillEllipse({MIDDLE, MIDDLE}, 1, 1, MAP_LAMP);
}

// The tile already shows the river's bank.
void PaintBridge(Canvas& tile, Side land)
{
    // The road crosses the whole tile, from the land to the border in the water, where the other
    // half of the bridge can join it.
    const Arms arms = land == Side::East || land == Side::West ? ACROSS : DOWN;
    PaintArms(tile, arms, 5, {6, 12, 22, 0.7f});
    PaintRoad(tile, arms);
    const TileView view{land};
    // The rails stand just outside the road's half width of 3 and end at 24, a little beyond the
    // shore at 22.
    for (const float rail : {MIDDLE - 4, MIDDLE + 3})
        view.FillRectangle(tile, rail, 0, rail + 1, 24, {142, 122, 96});
    // The piers stand outside the rails and end at 7 and 17, so both pairs are in the water.
    for (const float pier : {4.0f, 14.0f})
        for (const float rail : {MIDDLE - 5, MIDDLE + 4})
            view.FillRectangle(tile, rail, pier, rail + 1, pier + 3, {112, 100, 86});
}

void PaintBridges(MapTiles& tiles)
{
    struct Bridge
    {
        int poor, city, poorBank, cityBank;
        Side land;
    };
    // The poor tile does not always have the lower number: to the west it is 58 and the city's is
    // 57.
    constexpr Bridge BRIDGES[] = {
        {53, 54, 61, 62, Side::East},
        {55, 56, 67, 68, Side::North},
        {58, 57, 73, 74, Side::West},
        {59, 60, 79, 80, Side::South},
    };
    for (const Bridge& bridge : BRIDGES)
    {
        // The bank must be finished by now, because it becomes the ground under the bridge.
        tiles[bridge.poor] = tiles[bridge.poorBank];
        tiles[bridge.city] = tiles[bridge.cityBank];
        PaintBridge(tiles[bridge.poor], bridge.land);
        PaintBridge(tiles[bridge.city], bridge.land);
    }
}

// The highway narrows to the bridge.
void PaintApproach(Canvas& tile, Side bridge, uint32_t seed)
{
    const TileView view{bridge};
    const Arms arms = bridge == Side::East || bridge == Side::West ? ACROSS : DOWN;
    PaintVerge(tile, arms, seed, 9);
    PaintRoad(tile, ArmTo(bridge));
    // The outline keeps its full width up to 8 and reaches the narrow one at 24. The dark edge has
    // a half width of 6 at first, 4.5 at 16 and 3 at 24. These ends match PaintHighway on one side
    // and PaintRoad on the other, so the neighbouring tiles join without a step.
    const auto taper = [&](float wide, float narrow, const Colour& colour)
    {
        const Spot lane[] = {view.At(MIDDLE - wide, 0), view.At(MIDDLE + wide, 0), view.At(MIDDLE + wide, 8),
            view.At(MIDDLE + narrow, 24), view.At(MIDDLE - narrow, 24), view.At(MIDDLE - wide, 8)};
        tile.FillPolygon(lane, colour);
    };
    taper(6, 3, {34, 30, 32});
    taper(5, 2, {84, 72, 62});
    view.FillRectangle(tile, MIDDLE - 0.5f, 0, MIDDLE + 0.5f, 14, {150, 124, 86});
}

void PaintStartOfHighway(Canvas& tile, Side towards, uint32_t seed)
{
    // The district is the ground, so it comes first. The discs come after the highway because they
    // cover its square end with a turning circle.
    PaintDistrict(tile, District::CentreEdge, seed);
    PaintHighway(tile, ArmTo(towards), seed);
    tile.FillEllipse({MIDDLE, MIDDLE}, 9, 9, {34, 30, 32});
    tile.FillEllipse({MIDDLE, MIDDLE}, 8, 8, {86, 76, 68});
    tile.FillEllipse({MIDDLE, MIDDLE}, 3.5f, 3.5f, {12, 24, 16});
    tile.AddGlow({MIDDLE, MIDDLE}, 11, 11, Faded(MAP_LAMP, 0.4f));
}

void PaintHighways(MapTiles& tiles)
{
    struct Range
    {
        int first, last;
        District district;
        Arms arms;
    };
    constexpr Range THROUGH_STREETS[] = {
        {235, 238, District::SlumHomes, ACROSS},
        {239, 242, District::SlumHomes, DOWN},
        {244, 247, District::MidtownHomes, ACROSS},
        {248, 251, District::MidtownHomes, DOWN},
    };
    for (const Range& range : THROUGH_STREETS)
        for (int i = range.first; i <= range.last; i++)
        {
            PaintDistrict(tiles[i], range.district, static_cast<uint32_t>(i));
            PaintHighway(tiles[i], range.arms, static_cast<uint32_t>(i));
        }
    // Odd and even numbers lead opposite ways: 227 goes east and 228 west, then from 231 on, odd
    // ones go south and even ones north.
    for (int i = 227; i <= 234; i++)
    {
        const bool across = i <= 230;
        const Side odd = across ? Side::East : Side::South;
        const Side even = across ? Side::West : Side::North;
        PaintStartOfHighway(tiles[i], i % 2 == 1 ? odd : even, static_cast<uint32_t>(i));
    }
}

// A road and a highway may share a tile; 0 means that there is none of that kind.
struct RoadTile
{
    int number;
    Arms road;
    Arms highway;
};
// Each comes twice: beside poor streets and elsewhere.
constexpr RoadTile ROADS[] = {
    {141, 0, ACROSS},
    {143, DOWN, ACROSS},
    {145, ACROSS, 0},
    {149, 0, DOWN},
    {151, ACROSS, DOWN},
    {153, ArmTo(Side::North), 0},
    {155, ArmTo(Side::East), 0},
    {157, ArmTo(Side::West), 0},
    {159, ArmTo(Side::South), 0},
    {161, ACROSS | ArmTo(Side::North), 0},
    {163, ACROSS | ArmTo(Side::South), 0},
    {165, DOWN | ArmTo(Side::West), 0},
    {167, DOWN | ArmTo(Side::East), 0},
    {169, DOWN, 0},
    {171, EVERYWHERE, 0},
};

void PaintOpenRoads(MapTiles& tiles)
{
    for (const RoadTile& road : ROADS)
        for (int i = road.number; i < road.number + 2; i++)
        {
            // The clear strip is two units wider than half the road: 5 against 3, or 8 against 6
            // with a highway. The highway is painted after the road and so passes over it.
            PaintVerge(tiles[i], road.road | road.highway, static_cast<uint32_t>(i), road.highway ? 8 : 5);
            PaintRoad(tiles[i], road.road);
            if (road.highway)
                PaintHighway(tiles[i], road.highway, static_cast<uint32_t>(i));
        }
    PaintInterchange(tiles[147]);
    PaintInterchange(tiles[148]);
    struct Approach
    {
        int number;
        Side bridge;
    };
    constexpr Approach APPROACHES[] = {
        {133, Side::South}, {135, Side::North}, {137, Side::East}, {139, Side::West}};
    for (const Approach& approach : APPROACHES)
        for (int i = approach.number; i < approach.number + 2; i++)
            PaintApproach(tiles[i], approach.bridge, static_cast<uint32_t>(i));
}

} // namespace

void PaintRoadTiles(MapTiles& tiles)
{
    PaintBridges(tiles);
    PaintOpenRoads(tiles);
    PaintHighways(tiles);
}
