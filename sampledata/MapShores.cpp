/*
 * Paints the numbered tiles of water, river banks, shore corners and harbour. Each kind of shore
 * is a function that gives the depth of the water at a place, negative on land; PaintShore turns
 * it into water, land and trees, and the callers then add lamps, houses, ships or cranes. Depths
 * are built from TileView::Near, which grows towards the side where the land lies. Seeds come from
 * the tile numbers, so tiles of the same kind differ.
 */
#include "MapTile.h"

#include <algorithm>
#include <cmath>

// Sea and river, their banks and the harbour. All shores cross the tiles' borders at the same places.

namespace
{

// Banks, corners and the ends of the quay all measure from this value. Changing it in one of them
// alone would break the shoreline between tiles.
constexpr float BEACH = 22; // where the land begins, on the way to its side
constexpr float QUAY = 12;  // in the harbour it begins earlier

enum class Land
{
    Open,
    Poor,
    City,
    Park,
};

// Rounds the corner between two shores, and leaves both alone far from it.
float SmoothLower(float a, float b)
{
    // Where a and b differ by 7 or more, share is 0 or 1 and the result is exactly the lower one.
    // Where they are equal, it lies 7 / 4 = 1.75 below them.
    constexpr float ROUND = 7;
    const float share = std::clamp(0.5f + (b - a) / (2 * ROUND), 0.0f, 1.0f);
    return b + (a - b) * share - ROUND * share * (1 - share);
}

Colour WaterColour(float depth)
{
    const Colour deep = {16, 42, 72};
    const Colour shadow = {8, 18, 32};
    // The water is darkest at the shore and reaches its full colour at depth 4, so 99 simply means
    // open water.
    return Mix(shadow, deep, std::clamp(depth / 4, 0.0f, 1.0f));
}

// The first 1.5 units of land form an edge with its own colour. Behind it, open land returns a
// colour with alpha 0, which tells PaintShore to use the heath instead.
Colour LandColour(Land land, float depth)
{
    switch (land)
    {
    case Land::Open:
        return depth > -1.5f ? Colour{52, 48, 38} : Colour{0, 0, 0, 0};
    case Land::Poor:
        return depth > -1.5f ? Colour{74, 62, 52} : Colour{32, 26, 22};
    case Land::Park:
        return depth > -1.5f ? Colour{104, 96, 86} : Colour{15, 28, 19};
    case Land::City:
        break;
    }
    return depth > -1.5f ? Colour{104, 96, 86} : Colour{44, 41, 42};
}

void PaintGlints(Canvas& tile, uint32_t seed)
{
    Dice dice(seed);
    for (int i = 0; i < 9; i++)
    {
        // The largest values end at 30 in both directions, so no glint is cut off at a border.
        const float x = std::round(dice.Between(3, 26));
        const float y = std::round(dice.Between(2, 29));
        tile.FillRectangle(x, y, x + std::round(dice.Between(1, 4)), y + 1, {34, 72, 104});
    }
}

// The depth of the water at each place is negative on land.
template <class Depth> void PaintShore(Canvas& tile, Land land, uint32_t seed, Depth depthAt)
{
    // Water and glints come first, because the painting that follows covers them with land and
    // shallow water but leaves deep water as it is.
    tile.Fill(WaterColour(99));
    PaintGlints(tile, seed);
    tile.Paint(
        [&](int column, int row)
        {
            // Half a unit is added to measure at the middle of the pixel.
            const float depth = depthAt(static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f);
            if (depth <= 0)
            {
                const Colour colour = LandColour(land, depth);
                return colour.alpha > 0 ? colour : HeathColour(column, row);
            }
            // From depth 4 on nothing is painted, or the glints would vanish.
            return Faded(WaterColour(depth), depth < 4 ? 1.0f : 0.0f);
        });
    Dice dice(seed + 5);
    for (int i = 0; i < (land == Land::City ? 14 : 30); i++)
    {
        const float x = dice.Between(1.5f, MAP_TILE - 1.5f);
        const float y = dice.Between(1.5f, MAP_TILE - 1.5f);
        // Trees keep more than four units away from the water. Tries that land elsewhere are lost,
        // so the loop's count is only an upper limit.
        if (depthAt(x, y) < -4 && dice.Chance(land == Land::Poor ? 0.3f : 0.8f))
            PaintTree(tile, x, y, dice.Between(0.9f, 1.7f));
    }
}

void PaintLampsOnWater(Canvas& tile, const TileView& view, float shore)
{
    constexpr float REACH = 11;
    for (const float along : {7.5f, 23.5f})
    {
        // The reflection fades with distance from the shore, from about 0.36 at depth 1 to 0.04 at
        // depth 10.
        for (float depth = 1; depth < REACH; depth++)
            view.FillRectangle(tile, along - 0.5f, shore - depth - 1, along + 0.5f, shore - depth,
                Faded(MAP_LAMP, 0.4f * (1 - depth / REACH)));
        view.FillRectangle(tile, along - 0.5f, shore, along + 0.5f, shore + 1, MAP_LAMP);
        tile.AddGlow(view.At(along, shore + 1), 5, 5, Faded(MAP_LAMP, 0.3f));
    }
}

void PaintBank(Canvas& tile, Side side, Land land, uint32_t seed)
{
    const TileView view{side};
    // With the beach at 22, a place at 18 has depth 4 and one at 30 has depth -8.
    PaintShore(tile, land, seed, [&](float x, float y) { return BEACH - view.Near(x, y); });
    Dice dice(seed + 9);
    if (land == Land::Poor)
        for (float along = 2; along < 28; along += std::round(dice.Between(5, 9)))
            view.FillRectangle(
                tile, along, 25, along + 4, 30, Mix({70, 54, 44}, {54, 46, 42}, dice.Between(0, 1)));
    if (land == Land::City)
        PaintLampsOnWater(tile, view, BEACH);
}

void PaintBanks(MapTiles& tiles)
{
    // Both tables must keep the order of ALL_SIDES. Each entry is the first of six tiles, which at
    // the streets alternate between poor and city: 61 is poor, 62 is city.
    constexpr int AT_STREETS[] = {61, 67, 73, 79}; // by side
    constexpr int AT_OPEN_GROUND[] = {85, 91, 97, 103};
    for (int side = 0; side < 4; side++)
        for (int i = 0; i < 6; i++)
        {
            const int streets = AT_STREETS[side] + i;
            const int open = AT_OPEN_GROUND[side] + i;
            PaintBank(tiles[streets], ALL_SIDES[side], i % 2 == 0 ? Land::Poor : Land::City,
                static_cast<uint32_t>(streets));
            PaintBank(tiles[open], ALL_SIDES[side], Land::Open, static_cast<uint32_t>(open));
        }
}

// Where a shore turns: a tip of land in the water, or the end of a bay in the land.
struct Corner
{
    int poor; // the next tile has other land
    Side across, down;
};
constexpr Corner TIPS[] = {
    {202, Side::East, Side::South},
    {204, Side::East, Side::North},
    {206, Side::West, Side::North},
    {208, Side::West, Side::South},
};
constexpr Corner BAYS[] = {
    // by the sides on which the land lies
    {219, Side::East, Side::North},
    {221, Side::West, Side::North},
    {223, Side::West, Side::South},
    {225, Side::East, Side::South},
};

void PaintCorners(MapTiles& tiles)
{
    for (int i = 0; i < 2; i++)
    {
        // The second tile of each pair is a park here, not city as along the straight banks.
        const Land land = i == 0 ? Land::Poor : Land::Park;
        for (const Corner& tip : TIPS)
            PaintShore(tiles[tip.poor + i], land, static_cast<uint32_t>(tip.poor + i),
                [&](float x, float y) {
                    // A tip is land only where both sides count as land, so the lower of the two
                    // heights decides, and the sign turns height into depth. Rounding lowers the
                    // height and so cuts the point off. With heights 8 and 0 the result is 0, just
                    // as on a straight bank.
                    return -SmoothLower(
                        TileView{tip.across}.Near(x, y) - BEACH, TileView{tip.down}.Near(x, y) - BEACH);
                });
        for (const Corner& bay : BAYS)
            PaintShore(tiles[bay.poor + i], land, static_cast<uint32_t>(bay.poor + i),
                [&](float x, float y) {
                    // A bay is land where either side is, so the lower depth decides. Rounding
                    // lowers it further and fills the corner with land.
                    return SmoothLower(
                        BEACH - TileView{bay.across}.Near(x, y), BEACH - TileView{bay.down}.Near(x, y));
                });
    }
}

void PaintContainers(Canvas& tile, Dice& dice, const TileView& view, float along, float end)
{
    constexpr Colour PAINTS[] = {{116, 54, 40}, {44, 78, 92}, {112, 92, 50}, {66, 84, 60}};
    // A container is five long with a gap of one, and is left out if it would pass the end. From 1
    // to 20 there is room for three, at 1, 7 and 13; up to 31 there is room for five.
    for (; along + 5 <= end; along += 6)
        for (float near = 18; near < 28; near += 3)
            if (dice.Chance(0.8f))
                view.FillRectangle(tile, along, near, along + 5, near + 2, PAINTS[dice.Roll(4)]);
}

// The hull lies between 4 and 11, in the water just before the quay at 12. The deck runs from
// along + 7 to end - 6, so a ship has to be longer than 13.
void PaintShip(Canvas& tile, const TileView& view, float along, float length)
{
    const float end = along + length;
    const Spot hull[] = {view.At(along, 5), view.At(along + 2, 4), view.At(end - 5, 4), view.At(end, 7.5f),
        view.At(end - 5, 11), view.At(along + 2, 11), view.At(along, 10)};
    tile.FillPolygon(hull, {66, 44, 42});
    view.FillRectangle(tile, along + 7, 5, end - 6, 10, {92, 70, 58});
    view.FillRectangle(tile, along + 2, 5, along + 6, 10, {132, 136, 132});
    view.FillRectangle(tile, along + 5, 6, along + 6, 9, MAP_LAMP);
    // A ship of 28 that starts at 2 ends at 30 and gets two hatches, at 11 and 16; a third at 21
    // would touch the end of the deck.
    for (float hatch = along + 9; hatch + 3 < end - 6; hatch += 5)
        view.FillRectangle(tile, hatch, 6, hatch + 3, 9, {58, 52, 50});
    tile.AddGlow(view.At(along + 5, 7.5f), 8, 8, Faded(MAP_LAMP, 0.3f));
}

void PaintCrane(Canvas& tile, const TileView& view, float along)
{
    // The base stands on the quay, while the arm reaches from 22 out to 3, across a moored ship.
    // PaintQuay therefore paints the crane last.
    view.FillRectangle(tile, along - 2, 13, along + 3, 17, {122, 94, 40});
    view.FillRectangle(tile, along, 3, along + 1, 22, {186, 146, 62});
    view.FillRectangle(tile, along, 3, along + 1, 4, {255, 90, 60});
}

void PaintShed(Canvas& tile, const TileView& view, float along, float end)
{
    view.FillRectangle(tile, along, 18, end, 28, {78, 74, 72});
    view.FillRectangle(tile, along, 22.5f, end, 23.5f, {112, 106, 100});
    // The lights lie in front of the shed, between its wall at 28 and the street at 30.
    for (float light = along + 2; light + 1 < end; light += 4)
        view.FillRectangle(tile, light, 28, light + 1, 29, MAP_LAMP);
}

void PaintQuay(Canvas& tile, Side side, int variant, uint32_t seed)
{
    const TileView view{side};
    // PaintShore plants trees from 16 on. The paving below starts at 14 and covers them, but
    // leaves the edge of the quay visible.
    PaintShore(tile, Land::City, seed, [&](float x, float y) { return QUAY - view.Near(x, y); });
    // No trees here.
    view.FillRectangle(tile, 0, QUAY + 2, MAP_TILE_END, MAP_TILE_END, {44, 41, 42});
    view.FillRectangle(tile, 0, 30, MAP_TILE_END, MAP_TILE_END, MAP_STREET);
    Dice dice(seed);
    PaintLampsOnWater(tile, view, QUAY);
    // Even variants have containers and odd ones a shed. Variants 0 and 3 keep these short, to 20
    // and 18, which leaves room for the crane at 24.
    if (variant % 2 == 0)
        PaintContainers(tile, dice, view, 1, variant == 0 ? 20.0f : 31.0f);
    else
        PaintShed(tile, view, 3, variant == 3 ? 18.0f : 28.0f);
    if (variant == 0 || variant == 3)
        PaintShip(tile, view, 2, 28);
    if (variant != 1 && variant != 4)
        PaintCrane(tile, view, variant == 2 ? 9.0f : 24.0f);
}

// From the harbour's quay back to the ordinary shore, which lies towards the other side.
void PaintQuayEnd(Canvas& tile, Side land, Side shore, Land ground, uint32_t seed)
{
    const TileView view{land};
    const TileView end{shore};
    PaintShore(tile, ground, seed,
        [&](float x, float y)
        {
            const float near = view.Near(x, y);
            // In the half away from the shore the second term is negative, so land begins at the
            // quay's 12. In the other half it is positive and keeps the water open up to the beach
            // at 22. At near = 15 the depth is thus -3 well inside the mole, but 5 at five units
            // past the middle.
            const float mole = std::max(QUAY - near, end.Near(x, y) - MAP_TILE / 2.0f);
            return std::min(BEACH - near, mole);
        });
    // A beacon on the mole.
    const bool forward = shore == Side::East || shore == Side::South;
    // The mole fills the half opposite the shore, so the beacon stands just before the middle when
    // the shore lies east or south, and just after it otherwise.
    const Spot beacon = view.At(forward ? 13.5f : 18.5f, QUAY + 2.5f);
    tile.FillEllipse(beacon, 1.8f, 1.8f, {150, 150, 140});
    tile.AddGlow(beacon, 9, 9, {140, 255, 150, 0.6f});
}

struct QuayEnd
{
    int poor;
    Side land, shore;
};
constexpr QuayEnd QUAY_ENDS[] = {
    {186, Side::South, Side::East},
    {188, Side::East, Side::South},
    {190, Side::North, Side::West},
    {192, Side::East, Side::North},
    {194, Side::South, Side::West},
    {196, Side::West, Side::South},
    {198, Side::North, Side::East},
    {200, Side::West, Side::North},
};

void PaintHarbour(MapTiles& tiles)
{
    struct Row
    {
        int first;
        Side land;
    };
    constexpr Row ROWS[] = {{109, Side::South}, {115, Side::West}, {121, Side::North}, {127, Side::East}};
    // The position in the row is also the variant, so each side of the harbour shows all six kinds
    // of quay once.
    for (const Row& row : ROWS)
        for (int i = 0; i < 6; i++)
            PaintQuay(tiles[row.first + i], row.land, i, static_cast<uint32_t>(row.first + i));
    for (const QuayEnd& end : QUAY_ENDS)
        for (int i = 0; i < 2; i++)
            PaintQuayEnd(tiles[end.poor + i], end.land, end.shore, i == 0 ? Land::Poor : Land::City,
                static_cast<uint32_t>(end.poor + i));
}

} // namespace

void PaintShoreTiles(MapTiles& tiles)
{
    // Open water has no shore, so it needs only the deep colour and the glints.
    tiles[185].Fill(WaterColour(99));
    PaintGlints(tiles[185], 185);
    PaintBanks(tiles);
    PaintCorners(tiles);
    PaintHarbour(tiles);
}
