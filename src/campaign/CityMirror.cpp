/*
 * Turns the city map over in place, left to right or top to bottom. Each flip walks half the map
 * and hands Swap a cell together with its opposite; Swap sends both tiles through the table for
 * that direction and then exchanges them. A tile that is in no entry of the table keeps its
 * number.
 */
#include "campaign/City.h"

#include <span>
#include <utility>

// Pieces with a direction must point the other way in a mirrored city.
namespace
{

struct Exchange
{
    int32_t from;
    int32_t to;
    int32_t count = 1; // of consecutive tiles
    // False where an entry must not be read backwards: 230 would match 228 to 230 and become 229
    // instead of 227.
    bool bothWays = true;
};

constexpr Exchange LEFT_RIGHT[] = {{53, 58}, {54, 57}, {61, 73, 6}, {85, 97, 6}, {137, 139, 2}, {155, 157, 2},
    {165, 167, 2}, {186, 194, 2}, {202, 208, 2}, {204, 206, 2}, {219, 221, 2}, {223, 225, 2},
    // The highway's start has four pictures that take turns.
    {227, 228, 3, false}, {230, 227, 1, false}};

constexpr Exchange TOP_BOTTOM[] = {{55, 59, 2}, {67, 79, 6}, {91, 103, 6}, {109, 121, 6}, {161, 163, 2},
    {186, 198, 2}, {202, 204, 2}, {206, 208, 2}, {219, 225, 2}, {221, 223, 2}, {194, 190, 2, false}};

// The first entry that fits decides. With {61, 73, 6}, tile 63 becomes 75 and 75 becomes 63.
int32_t Mirrored(int32_t tile, std::span<const Exchange> exchanges)
{
    for (const Exchange& exchange : exchanges)
    {
        if (tile >= exchange.from && tile < exchange.from + exchange.count)
            return tile - exchange.from + exchange.to;
        if (exchange.bothWays && tile >= exchange.to && tile < exchange.to + exchange.count)
            return tile - exchange.to + exchange.from;
    }
    return tile;
}

void Swap(CityCell a, CityCell b, std::span<const Exchange> exchanges)
{
    int32_t& first = g_lpCampaign->m_Tiles[a];
    int32_t& second = g_lpCampaign->m_Tiles[b];
    first = Mirrored(first, exchanges);
    second = Mirrored(second, exchanges);
    std::swap(first, second);
}

} // namespace

void FlipCityX()
{
    // Half the columns are enough, as a second visit to a pair would swap it back.
    for (int x = 0; x < CITY_WIDTH / 2; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            Swap({x, y}, {CITY_WIDTH - 1 - x, y}, LEFT_RIGHT);
}

void FlipCityY()
{
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT / 2; y++)
            Swap({x, y}, {x, CITY_HEIGHT - 1 - y}, TOP_BOTTOM);
}
