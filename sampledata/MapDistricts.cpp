/*
 * Paints the map tiles that show quarters of the city. A table assigns tile numbers to districts;
 * PaintDistrict fills a tile with street and then calls the painter for its district, which covers
 * the middle. The dense quarters share one way of dividing a block into lots and differ in the
 * numbers of their Quarter, while works, villas, parks and basins have layouts of their own. One
 * Dice per tile, seeded from the tile's number, serves the random choices, so an added or removed
 * draw changes what is chosen after it on that tile.
 */
#include "MapTile.h"

#include <algorithm>
#include <cmath>

// The quarters of the city: a block of houses on each tile, between the halves of the streets around it.

namespace
{

// Half a street, as the tile next to it brings the other half.
constexpr float KERB = 2;
constexpr Colour LEAVES = {20, 44, 26};
constexpr Colour COLD_LAMP = {190, 226, 236};

// Scales the three colours and leaves alpha alone. Light above 1 brightens, and nothing is capped
// here: 100 at 1.3 becomes 130.
Colour Shade(const Colour& colour, float light)
{
    return {colour.red * light, colour.green * light, colour.blue * light, colour.alpha};
}

// How a quarter is built.
struct Quarter
{
    Colour ground;
    Colour roofs[3];
    float smallestLot = 8; // lots are halved down to about this size
    float lowest = 2, highest = 4;
    float lit = 0.5f;
    float coldLamps = 0; // share of the houses that are lit white
    float gardens = 0;   // share of the lots without a house
    float lane = 1;      // between two houses
};

constexpr Quarter CENTRE = {
    {30, 36, 46}, {{70, 88, 108}, {58, 78, 102}, {88, 98, 112}}, 13, 8, 13, 0.62f, 0.5f, 0, 2};
constexpr Quarter CENTRE_EDGE = {
    {30, 33, 40}, {{72, 82, 98}, {60, 72, 90}, {92, 92, 100}}, 10, 5, 8, 0.55f, 0.35f, 0.04f, 1.5f};
constexpr Quarter MIDTOWN_SHOPS = {
    {32, 30, 34}, {{80, 82, 98}, {66, 76, 94}, {94, 86, 92}}, 9, 4, 6, 0.5f, 0.25f, 0.06f, 1.5f};
constexpr Quarter MIDTOWN_HOMES = {
    {26, 30, 28}, {{76, 72, 84}, {66, 70, 86}, {88, 78, 80}}, 8, 3, 4, 0.38f, 0.05f, 0.14f, 1.5f};
constexpr Quarter SLUM_SHOPS = {
    {36, 30, 32}, {{66, 60, 68}, {58, 58, 70}, {78, 64, 62}}, 7.5f, 2, 3, 0.42f, 0.1f, 0.06f, 1};
constexpr Quarter SLUM_HOMES = {
    {34, 28, 30}, {{58, 52, 60}, {52, 50, 60}, {68, 56, 54}}, 6.2f, 1, 2, 0.3f, 0, 0.1f, 1};

struct Lot
{
    float left = 0, top = 0, right = 0, bottom = 0;
    float Width() const { return right - left; }
    float Height() const { return bottom - top; }
};

// Cuts a lot in two with a lane between and goes on with both halves until they are too short to
// cut. It ends because a half is shorter than the whole in the direction of the cut.
void Divide(Dice& dice, const Lot& lot, const Quarter& quarter, std::vector<Lot>& lots)
{
    // Normally the longer side is cut. The shift of up to 3 lets nearly square lots go either way,
    // so blocks do not all look alike.
    const bool across = lot.Width() + dice.Between(-3, 3) > lot.Height();
    const float length = across ? lot.Width() : lot.Height();
    if (length < 2 * quarter.smallestLot + quarter.lane)
    {
        lots.push_back(lot);
        return;
    }
    // Room is what remains when both halves have their smallest size. A length of 28 with lots of
    // 8 and a lane of 1.5 leaves 10.5, so the cut falls between 9 and 17. Rounding keeps it on
    // whole pixels and can cost a half up to 0.5.
    const float room = length - quarter.lane - 2 * quarter.smallestLot;
    const float cut = std::round(quarter.smallestLot + room * dice.Between(0.1f, 0.9f));
    Lot first = lot, second = lot;
    if (across)
    {
        first.right = lot.left + cut;
        second.left = first.right + quarter.lane;
    }
    else
    {
        first.bottom = lot.top + cut;
        second.top = first.bottom + quarter.lane;
    }
    Divide(dice, first, quarter, lots);
    Divide(dice, second, quarter, lots);
}

void PaintGarden(Canvas& tile, Dice& dice, const Lot& lot)
{
    tile.FillRectangle(lot.left, lot.top, lot.right, lot.bottom, {14, 26, 17});
    // One tree for each 14 square pixels and one more, so the smallest garden has a tree too: 8 by
    // 8 gets 5.
    const int trees = static_cast<int>(lot.Width() * lot.Height() / 14) + 1;
    for (int i = 0; i < trees; i++)
    {
        const float x = dice.Between(lot.left + 1, lot.right - 1);
        PaintTree(tile, x, dice.Between(lot.top + 1, lot.bottom - 1), dice.Between(1, 1.9f));
    }
}

void PaintLots(Canvas& tile, Dice& dice, const Lot& block, const Quarter& quarter)
{
    // The ground stays visible in the lanes that Divide leaves between the lots.
    tile.FillRectangle(block.left, block.top, block.right, block.bottom, quarter.ground);
    std::vector<Lot> lots;
    Divide(dice, block, quarter, lots);
    for (const Lot& lot : lots)
    {
        if (dice.Chance(quarter.gardens))
        {
            PaintGarden(tile, dice, lot);
            continue;
        }
        const float height = std::round(dice.Between(quarter.lowest, quarter.highest));
        const Colour roof = Shade(quarter.roofs[dice.Roll(3)], dice.Between(0.95f, 1.3f));
        const bool cold = dice.Chance(quarter.coldLamps);
        // The front may not take the whole lot: at least 3 pixels stay for the roof. On a lot 10
        // deep a house of 13 is cut down to 7.
        PaintMapHouse(tile, dice,
            {lot.left, lot.top, lot.right, lot.bottom, std::min(height, lot.Height() - 3), roof, quarter.lit,
                cold ? COLD_LAMP : MAP_LAMP});
    }
}

// Half of each street around the block, with a lamp's light at the corners.
void PaintStreets(Canvas& tile, const Colour& street, float light)
{
    // This covers the whole tile, so it has to come before anything else. The lights are centred
    // on the corners, where four tiles meet, and each tile paints its own quarter of them.
    tile.Fill(street);
    for (const float x : {0.0f, MAP_TILE_END})
        for (const float y : {0.0f, MAP_TILE_END})
            tile.AddGlow({x, y}, 11, 11, Faded(MAP_LAMP, light));
}

void PaintTank(Canvas& tile, float x, float y, float radius)
{
    // Shadow, wall and lid lie on top of each other. The shadow is shifted to the lower right and
    // the lid to the upper left, as if the light came from there.
    tile.FillEllipse({x + 0.8f, y + 1}, radius, radius, {16, 16, 18});
    tile.FillEllipse({x, y}, radius, radius, {62, 68, 70});
    tile.FillEllipse({x - 0.3f, y - 0.4f}, radius - 1, radius - 1, {92, 98, 98});
}

void PaintChimney(Canvas& tile, float x, float y)
{
    // The foot is at y and the shaft rises 6 pixels, its left half lit. The mouth comes last, so
    // that the glow does not tint it.
    tile.FillRectangle(x - 1, y - 6, x + 1, y, {72, 62, 58});
    tile.FillRectangle(x - 1, y - 6, x, y, {104, 86, 76});
    tile.AddGlow({x, y - 6}, 4, 4, {255, 60, 30, 0.7f});
    tile.FillRectangle(x - 1, y - 7, x + 1, y - 6, {255, 96, 60});
}

// A roof of glass ridges that faces the sky.
void PaintHall(Canvas& tile, const Lot& lot, const Colour& roof, const Colour& light)
{
    constexpr float FRONT = 2;
    tile.FillRectangle(lot.left, lot.top, lot.right, lot.bottom - FRONT, roof);
    tile.FillRectangle(lot.left, lot.bottom - FRONT, lot.right, lot.bottom, Shade(roof, 0.5f));
    // A bright ridge and a line of glass repeat every 4 pixels. The condition keeps both inside
    // the roof: a hall from 3 to 29 has its last ridge at 23.
    for (float x = lot.left; x + 3 <= lot.right; x += 4)
    {
        tile.FillRectangle(x, lot.top, x + 1, lot.bottom - FRONT, Shade(roof, 1.35f));
        tile.FillRectangle(x + 2, lot.top + 1, x + 3, lot.bottom - FRONT - 1, light);
    }
}

void PaintWorks(Canvas& tile, Dice& dice, uint32_t seed, bool melts)
{
    const Colour yard = {38, 33, 30};
    const Colour glass = melts ? Colour{98, 60, 42} : Colour{78, 84, 84};
    tile.FillRectangle(KERB, KERB, MAP_TILE_END - KERB, MAP_TILE_END - KERB, yard);
    const Colour roof = melts ? Colour{66, 58, 62} : Colour{62, 66, 74};
    // Odd and even tile numbers lie differently, so neighbours in the table do not look the same.
    const bool wide = seed % 2 == 0;
    // The hall ends at the cut and the rest begins 2 further on. When wide, the hall lies above
    // and the rest is split into left and right; otherwise it lies to the left and the rest is
    // split into upper and lower.
    const float cut = std::round(dice.Between(13, 18));
    const Lot hall = wide ? Lot{3, 3, 29, cut} : Lot{3, 3, cut, 29};
    const Lot rest = wide ? Lot{3, cut + 2, 29, 29} : Lot{cut + 2, 3, 29, 29};
    PaintHall(tile, hall, roof, glass);
    // The rest runs from 3 to 29 in this direction, so half is 16 and the two parts are 3 to 15
    // and 17 to 29.
    const float half = wide ? (rest.left + rest.right) / 2 : (rest.top + rest.bottom) / 2;
    const Lot first = wide ? Lot{rest.left, rest.top, half - 1, rest.bottom}
                           : Lot{rest.left, rest.top, rest.right, half - 1};
    const Lot second = wide ? Lot{half + 1, rest.top, rest.right, rest.bottom}
                            : Lot{rest.left, half + 1, rest.right, rest.bottom};
    // Stays inside the shorter side with half a pixel to spare. The second part measures at least
    // 9 both ways, so the limit of 9 decides and the radius is 4.
    const float radius = std::min({second.Width(), second.Height(), 9.0f}) / 2 - 0.5f;
    const Spot middle = {(second.left + second.right) / 2, (second.top + second.bottom) / 2};
    if (melts)
    {
        // Iron runs in the open.
        PaintMapHouse(tile, dice, {first.left, first.top, first.right, first.bottom, 2, {66, 56, 52}, 0.25f});
        // The run is painted after the house and crosses its roof and front down to the lower
        // edge, where it glows.
        const float run = std::round(dice.Between(first.left + 2, first.right - 3));
        tile.FillRectangle(run, first.top + 2, run + 1, first.bottom, {236, 118, 40});
        tile.AddGlow({run + 0.5f, first.bottom - 1}, 9, 8, {255, 110, 30, 0.5f});
        PaintChimney(tile, middle.x - 2, second.bottom - 1);
        PaintChimney(tile, middle.x + 2, second.bottom - 3);
    }
    else
    {
        PaintMapHouse(tile, dice,
            {first.left, first.top, first.right, first.bottom, 2, {76, 72, 66}, 0.3f, {214, 224, 170}});
        PaintTank(tile, middle.x, middle.y, radius);
        // The chimney stands in the lower right corner of the hall, so it is painted over the
        // roof.
        if (dice.Chance(0.5f))
            PaintChimney(tile, hall.right - 3, hall.bottom - 1);
    }
}

// Gardens with a lane to each side, since a road may come from anywhere.
void PaintVillas(Canvas& tile, Dice& dice, bool large)
{
    tile.FillRectangle(KERB, KERB, MAP_TILE_END - KERB, MAP_TILE_END - KERB, {14, 27, 18});
    const Colour roofs[] = {{104, 74, 62}, {92, 84, 84}, {112, 92, 72}};
    constexpr float HALF = MAP_TILE_END / 2;
    // Roll(3) picks from three roofs and so gives 0 to 2; in the same way this makes one or two
    // large houses.
    const int houses = large ? 1 + dice.Roll(2) : 4;
    for (int i = 0; i < houses; i++)
    {
        const float width = std::round(large ? dice.Between(10, 13) : dice.Between(6, 8));
        const float depth = std::round(large ? dice.Between(8, 10) : dice.Between(6, 7));
        const float roomX = large ? MAP_TILE_END - 8 : HALF - 3;
        const float roomY = houses < 3 && !large ? MAP_TILE_END - 8
                            : houses == 1        ? MAP_TILE_END - 8
                                                 : HALF - 3;
        // Small houses get a quarter of the tile each: the remainder of i chooses the column, the
        // half of i the row. House 3 goes to the lower right.
        const float cornerX = large ? 4 : 3 + static_cast<float>(i % 2) * (HALF - 1);
        const float cornerY =
            3 + static_cast<float>(large ? i : i / 2) * (HALF - 1); // large ones one above the other
        // A house as wide as its room or wider is not shifted; without the lower bound of 0 the
        // range would turn round.
        const float left = std::round(cornerX + dice.Between(0, std::max(0.0f, roomX - width)));
        const float top = std::round(cornerY + dice.Between(0, std::max(0.0f, roomY - depth)));
        PaintMapHouse(tile, dice,
            {left, top, left + width, top + depth, 2, Shade(roofs[dice.Roll(3)], dice.Between(0.85f, 1.05f)),
                0.6f});
        tile.AddGlow({left + width / 2, top + depth}, 7, 5, Faded(MAP_LAMP, 0.22f));
        if (large)
        {
            // The pool goes to the left where there is space and otherwise to the right, 2 pixels
            // from the house either way. With a left edge of 13 it covers 6 to 11; with 10 and a
            // width of 12 it covers 24 to 29.
            const float pool = left > 12 ? left - 7 : left + width + 2;
            tile.FillRectangle(pool, top + 2, pool + 5, top + 5, {48, 132, 146});
            tile.AddGlow({pool + 2.5f, top + 3.5f}, 7, 6, {40, 140, 160, 0.3f});
        }
    }
    for (int i = 0; i < (large ? 16 : 12); i++)
    {
        // One number lies in a narrow band near an edge, the other anywhere along it; beside
        // decides which is x. Together they form a hedge along all four sides.
        const bool beside = dice.Chance(0.5f);
        const float edge = dice.Chance(0.5f) ? dice.Between(3, 4.5f) : dice.Between(27.5f, 29);
        const float along = dice.Between(3, 29);
        PaintTree(tile, beside ? edge : along, beside ? along : edge, dice.Between(1, 1.8f));
    }
}

void PaintPark(Canvas& tile, Dice& dice, const Colour& path)
{
    constexpr float MIDDLE = MAP_TILE_END / 2;
    tile.FillRectangle(KERB, KERB, MAP_TILE_END - KERB, MAP_TILE_END - KERB, {15, 29, 19});
    const Spot pond = {dice.Between(12, 20), dice.Between(12, 20)};
    // The path bends below the pond wherever that lies, while its ends stay fixed.
    const Spot walk[] = {{2, MIDDLE + 3}, {9, MIDDLE + 1}, {pond.x - 3, pond.y + 5}, {pond.x + 4, pond.y + 5},
        {25, MIDDLE}, {30, MIDDLE - 3}};
    tile.DrawLine(walk, 1.2f, 1.2f, path);
    for (int i = 0; i < 46; i++)
    {
        const Spot place = {dice.Between(4, 28), dice.Between(4, 28)};
        // Trees that would stand in the pond or on the middle of the path are left out, so there
        // are at most 46. A tree's size is drawn only if it is planted.
        if (std::hypot(place.x - pond.x, place.y - pond.y) > 7.5f && std::abs(place.y - MIDDLE - 1) > 2.5f)
            PaintTree(tile, place.x, place.y, dice.Between(1.1f, 2));
    }
    // The pond comes after the trees so that no crown hangs over its edge.
    tile.FillEllipse(pond, 5, 4, {24, 52, 64});
    tile.FillEllipse({pond.x - 0.5f, pond.y - 0.5f}, 3.4f, 2.4f, {32, 66, 82});
    tile.AddGlow({pond.x + 5, pond.y + 4}, 6, 6, Faded(MAP_LAMP, 0.4f));
}

void PaintBasins(Canvas& tile)
{
    tile.FillRectangle(KERB, KERB, MAP_TILE_END - KERB, MAP_TILE_END - KERB, {36, 38, 40});
    // Basins of radius 5.6 around 9.5 and 22.5 leave 1.8 pixels between them. No random numbers
    // are used, so the tiles with basins differ only in the street light and colour that
    // PaintDistrict gave them, which is the same for both.
    for (const float x : {9.5f, 22.5f})
        for (const float y : {9.5f, 22.5f})
        {
            tile.FillEllipse({x, y}, 5.6f, 5.6f, {88, 90, 88});
            tile.FillEllipse({x, y}, 4.5f, 4.5f, {24, 58, 76});
            const Spot arm[] = {{x - 4, y - 1.5f}, {x + 4, y + 1.5f}};
            tile.DrawLine(arm, 0.9f, 0.9f, {112, 116, 110});
        }
}

// Both ends belong to the range.
struct DistrictRange
{
    int first, last;
    District district;
};
// No number appears in two ranges, and the order of the rows does not matter. Tiles that are not
// listed stay as they came. The highest number has to be below MAP_TILES, because it is used as an
// index.
constexpr DistrictRange DISTRICTS[] = {
    {1, 4, District::Steelworks},
    {5, 8, District::Industry},
    {9, 12, District::MidtownShops},
    {13, 16, District::MidtownHomes},
    {17, 20, District::SlumShops},
    {21, 36, District::SlumHomes},
    {37, 40, District::Villas},
    {41, 52, District::Houses},
    {173, 176, District::Centre},
    {177, 184, District::CentreEdge},
    {210, 210, District::MidtownSquare},
    {211, 214, District::CentrePark},
    {215, 216, District::Waterworks},
    {217, 218, District::SlumShops},
    {243, 243, District::MidtownSquare},
    {252, 263, District::MidtownHomes},
    {264, 275, District::SlumHomes},
};

} // namespace

void PaintTree(Canvas& tile, float x, float y, float size)
{
    // Shadow first, then the crown, then a lighter spot at the upper left; another order would
    // hide the smaller shapes.
    tile.FillEllipse({x + 0.5f, y + 0.6f}, size, size, {6, 12, 9});
    tile.FillEllipse({x, y}, size, size, LEAVES);
    tile.FillEllipse({x - 0.3f, y - 0.4f}, size * 0.55f, size * 0.55f, {36, 66, 36});
}

void PaintMapHouse(Canvas& tile, Dice& dice, const MapHouse& house)
{
    // The front takes the lowest height pixels of the lot and the roof the rest: with the bottom
    // at 20 and a height of 6, the roof ends at 14.
    const float eaves = house.bottom - house.height;
    tile.FillRectangle(house.left, house.top, house.right, eaves, house.roof);
    tile.FillRectangle(house.left, house.top, house.right, house.top + 1, Shade(house.roof, 1.3f));
    tile.FillRectangle(house.left, house.top, house.left + 1, eaves, Shade(house.roof, 1.18f));
    const float width = house.right - house.left;
    const float depth = eaves - house.top;
    // On smaller roofs the range for the little square would have no room. It is 2 by 2, usually
    // darker than the roof and otherwise brighter.
    if (width > 6 && depth > 5)
    {
        const float x = std::round(dice.Between(house.left + 2, house.right - 4));
        const float y = std::round(dice.Between(house.top + 2, eaves - 3));
        tile.FillRectangle(x, y, x + 2, y + 2, Shade(house.roof, dice.Chance(0.7f) ? 0.6f : 1.5f));
    }

    const Colour wall = Shade(house.roof, 0.42f);
    tile.FillRectangle(house.left, eaves, house.right, house.bottom, wall);
    // Windows are single pixels with a gap of one. The first row lies one below the eaves, so a
    // height of 6 has rows at 1, 3 and 5; a front one pixel high has its windows right at the
    // eaves.
    for (float y = eaves + (house.height > 1 ? 1.0f : 0.0f); y < house.bottom; y += 2)
        for (float x = house.left + 1; x + 1 < house.right; x += 2)
            if (dice.Chance(house.lit))
                tile.FillRectangle(x, y, x + 1, y + 1, Mix(wall, house.lamp, dice.Between(0.45f, 0.95f)));
}

void PaintDistrict(Canvas& tile, District district, uint32_t seed)
{
    // The tile's number goes into the seed, so tiles of one district differ but look the same in
    // each run.
    Dice dice(seed + 401);
    // Streets are not equally wide everywhere.
    const auto kerb = [&dice] { return dice.Chance(0.45f) ? KERB - 1 : KERB; };
    Lot block;
    block.left = kerb();
    block.top = kerb();
    block.right = MAP_TILE_END - kerb();
    block.bottom = MAP_TILE_END - kerb();
    const bool poor = district == District::SlumShops || district == District::SlumHomes;
    const bool green = district == District::Villas || district == District::Houses;
    // Villas, houses and slums get browner streets with weaker lamps; the other districts, works
    // and parks included, get the brighter ones.
    if (poor || green)
        PaintStreets(tile, Mix(MAP_STREET, {30, 26, 20}, 0.35f), 0.2f);
    else
        PaintStreets(tile, Mix(MAP_STREET, {30, 26, 24}, 0.2f), 0.34f);
    switch (district)
    {
    case District::Steelworks:
        return PaintWorks(tile, dice, seed, true);
    case District::Industry:
        return PaintWorks(tile, dice, seed, false);
    case District::Centre:
        return PaintLots(tile, dice, block, CENTRE);
    case District::CentreEdge:
        return PaintLots(tile, dice, block, CENTRE_EDGE);
    case District::MidtownShops:
        return PaintLots(tile, dice, block, MIDTOWN_SHOPS);
    case District::MidtownHomes:
        return PaintLots(tile, dice, block, MIDTOWN_HOMES);
    case District::SlumShops:
        return PaintLots(tile, dice, block, SLUM_SHOPS);
    case District::SlumHomes:
        return PaintLots(tile, dice, block, SLUM_HOMES);
    case District::Villas:
        return PaintVillas(tile, dice, true);
    case District::Houses:
        return PaintVillas(tile, dice, false);
    case District::CentrePark:
        return PaintPark(tile, dice, {88, 78, 66});
    case District::MidtownSquare:
        return PaintPark(tile, dice, {76, 62, 48});
    case District::Waterworks:
        return PaintBasins(tile);
    }
}

void PaintDistrictTiles(MapTiles& tiles)
{
    for (const DistrictRange& range : DISTRICTS)
        for (int i = range.first; i <= range.last; i++)
            PaintDistrict(tiles[i], range.district, static_cast<uint32_t>(i));
}
