/*
 * Generates a city into the campaign's tile grid, layer upon layer. Build wipes the grid, paints
 * blocks of streets around two drawn points, lays coast, harbour and river, runs a highway from
 * the centre to the east border and then adds the roads. The steps hand on little besides the grid
 * itself: they recognise earlier work by its tile numbers, so their order and the ranges in the Is
 * functions belong together. The last passes fit bank and bridge tiles to their neighbours and may
 * mirror the result.
 */
#include "campaign/City.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

// Every machine of a session builds the city for itself. So each number is drawn in the order in which it
// stands here, whether it matters or not.
namespace
{

constexpr int W = CITY_WIDTH;
constexpr int H = CITY_HEIGHT;

// Single tiles, and the first of those that vary.
enum CityTile : int32_t
{
    OPEN_GROUND = 0,
    BRIDGE_ROAD_EAST = 54,
    BRIDGE_ROAD_WEST = 57,
    BANK_EAST = 85, // towards open ground, by the side on which the ground lies
    BANK_ABOVE = 91,
    BANK_BELOW = 84,
    HIGHWAY_BRIDGE_WEST_END = 138,
    HIGHWAY_BRIDGE_EAST_END = 140,
    HIGHWAY = 142,
    HIGHWAY_CROSSING = 144,
    ROAD_ACROSS = 146,
    HIGHWAY_STEP = 148,
    JUNCTION_SOUTH = 162, // by the way a new road came
    JUNCTION_NORTH = 164,
    JUNCTION_EAST = 166,
    JUNCTION_WEST = 168,
    ROAD_DOWN = 169,
    SEA = 185,
};

int Draw(int count)
{
    return GameRand() % count;
}

bool IsBetween(int32_t tile, int32_t first, int32_t last)
{
    return tile >= first && tile <= last;
}
bool IsIndustry(int32_t tile)
{
    return IsBetween(tile, 1, 8);
}
bool IsMidtown(int32_t tile)
{
    return IsBetween(tile, 9, 16);
}
bool IsSlum(int32_t tile)
{
    return IsBetween(tile, 17, 24);
}
bool IsVilla(int32_t tile)
{
    return IsBetween(tile, 37, 40);
}
bool IsHouse(int32_t tile)
{
    return IsBetween(tile, 37, 52);
}
bool IsCentre(int32_t tile)
{
    return IsBetween(tile, 173, 176);
}
bool IsWestBank(int32_t tile) // land lies to the west
{
    return IsBetween(tile, 73, 78) || IsBetween(tile, 97, 102);
}
bool IsEastBank(int32_t tile)
{
    return IsBetween(tile, 61, 66) || IsBetween(tile, 85, 90);
}
bool IsBankCorner(int32_t tile)
{
    return IsBetween(tile, 202, 209) || IsBetween(tile, 219, 226);
}

// Tiles that look alike.
struct Tiles
{
    int32_t first;
    int32_t count = 1;
    // Draws even when count is 1, where the result is sure to be first; a shortcut here would
    // shift the numbers drawn after it.
    int32_t Pick() const { return first + Draw(count); }
};
constexpr Tiles OPEN{OPEN_GROUND};
constexpr Tiles INDUSTRY{1, 8};
constexpr Tiles MIDTOWN{9, 8};
constexpr Tiles RARE_MIDTOWN{243};
constexpr Tiles SLUM{17, 8};
constexpr Tiles VILLAS{37, 4};
constexpr Tiles HOUSES{41, 12};
constexpr Tiles QUAYS{109, 6};
constexpr Tiles CENTRE{173, 4};
constexpr Tiles CENTRE_EDGE{177, 8};
constexpr Tiles RARE_CENTRE_EDGE{211, 4};
constexpr Tiles HIGHWAY_ANYWHERE{235, 4};
constexpr Tiles HIGHWAY_MIDTOWN{244, 4};
constexpr Tiles MIDTOWN_HOUSING{252, 12};
constexpr Tiles SLUM_HOUSING{264, 12};

// So many per cent of the one, the rest of the other.
struct Mixture
{
    int percent;
    Tiles some;
    Tiles others;
};
// With 0 per cent the test in FillRect never picks some, but its draw is still made: a plain fill
// costs two draws a cell.
constexpr Mixture Only(Tiles tiles)
{
    return {0, tiles, tiles};
}

// The root is cut down to a whole number, so 15 covers 15 up to just under 16: an offset of 10 and
// 12 gives 244, whose root 15.6 becomes 15.
int Distance(CityCell a, CityCell b)
{
    return static_cast<int>(std::sqrt(SquaredDistance(a, b)));
}

// A tile that looks like its neighbour on one side: what lies there chooses among variants.
struct BankRule
{
    int32_t atStreets; // six tiles each: three pictures for industry and slums, three for other ground
    int32_t atOpenGround;
    CityCell neighbour;
};
constexpr BankRule BANKS[] = {
    {61, 85, {1, 0}},
    {73, 97, {-1, 0}},
    {67, 91, {0, -1}},
    {79, 103, {0, 1}},
};
struct CornerRule
{
    int32_t atStreets; // the next tile is for other ground
    CityCell neighbour;
};
constexpr CornerRule CORNERS[] = {
    {202, {1, 1}},
    {204, {1, -1}},
    {206, {-1, -1}},
    {208, {-1, 1}},
    {219, {0, -1}},
    {221, {0, -1}},
    {223, {0, 1}},
    {225, {0, 1}},
    {186, {0, 1}},
    {194, {0, 1}},
};

class CityBuilder
{
public:
    bool Build()
    {
        FillRect(0, 0, W, H, Only(OPEN));
        PlaceCentres();
        PlaceBlocks();
        PlaceCoast();
        PlaceHarbour();
        for (int pass = 0; pass < 3; pass++)
            SmoothBorders(pass);
        PlaceRiver();
        if (!PlaceHighway())
            return false;
        PlaceRoads();
        MatchNeighbours();
        // Until here the sea lies along row 0 and the highway runs to the east border; two
        // separate draws allow four orientations.
        if (Draw(2) == 1)
            FlipCityX();
        if (Draw(2) == 1)
            FlipCityY();
        return true;
    }

private:
    int32_t& At(int x, int y) { return m_Tiles[{x, y}]; }
    // Beyond the border lies open ground.
    int32_t TileAt(int x, int y) const { return IsInCity({x, y}) ? m_Tiles[{x, y}] : OPEN_GROUND; }

    void FillRect(int left, int top, int width, int height, const Mixture& mixture)
    {
        for (int x = left; x < left + width; x++)
            for (int y = top; y < top + height; y++)
            {
                // The chance is drawn first and the tile second, column by column; swapping the
                // draws or the loops gives another city from the same seed.
                const bool takesSome = Draw(100) < mixture.percent;
                At(x, y) = (takesSome ? mixture.some : mixture.others).Pick();
            }
    }
    void FillRow(int y, int from, int end, int32_t tile) { FillRect(from, y, end - from, 1, Only({tile})); }

    void PlaceCentres()
    {
        m_Centre.x = W / 4 + Draw(2 * W / 3);
        m_Centre.y = H / 3 + Draw(H / 2);
        CityCell other = m_Centre;
        // other starts on the centre, so the loop runs at least once. It ends when the two are 10
        // or more apart across or down; one of these is enough.
        while (std::abs(m_Centre.x - other.x) < 10 && std::abs(m_Centre.y - other.y) < 10)
        {
            other.x = Draw(W);
            other.y = H / 3 + Draw(H / 2);
        }
        m_Industry = {other.x + 4, other.y};
    }

    void PlaceBlocks()
    {
        constexpr int BLOCKS = 200;
        for (int i = 0; i < BLOCKS; i++)
        {
            const int x = Draw(W - 3);
            const int y = Draw(H - 3);
            const int width = std::min(3 + Draw(5), W - x);
            const int height = std::min(3 + Draw(5), H - y);
            FillRect(x, y, width, height, BlockAround({x + width / 2, y + height / 2}));
        }
    }

    // The richer the nearer to the centre; industry and slums keep to their own corners.
    Mixture BlockAround(CityCell middle) const
    {
        constexpr CityCell HARBOUR{W - 5, 1};
        const int toCentre = Distance(middle, m_Centre);
        const int toIndustry = Distance(middle, m_Industry);
        const int toHarbour = Distance(middle, HARBOUR);

        // The first match decides, so close to industry the distance to the centre no longer
        // matters.
        if (toIndustry < 6)
            return {20, SLUM, INDUSTRY};
        if (toIndustry < 10 || toHarbour < 6)
            return {20, INDUSTRY, SLUM};
        if (toCentre < 6)
            return Only(CENTRE);
        if (toCentre < 12)
            return {10, RARE_MIDTOWN, MIDTOWN};
        if (toCentre < 15)
            return {10, INDUSTRY, SLUM};
        // toCentre is at least 15 here. With industry and harbour far off, 17 gives slums and
        // villas half and half, 20 open ground, and 21 mostly open ground with some villas.
        if (toCentre == 15 || toCentre == 20 || toIndustry < 16 || toHarbour < 11)
            return Only(OPEN);
        return toCentre < 20 ? Mixture{50, SLUM, VILLAS} : Mixture{70, OPEN, VILLAS};
    }

    // The sea fills a part of the first row, and a bay a part of the second.
    void PlaceCoast()
    {
        const int left = Draw(W / 2);
        const int length = W / 4 + Draw(W / 4);
        const int right = left + length;
        FillRow(0, left, right, SEA);
        FillRow(0, 0, left, BANK_BELOW);
        FillRow(0, right, W, BANK_BELOW);
        PlaceShoreEnds(0, left, right);

        // With left 10, length 15 and a draw of 2 the bay starts at 13. Draw(9) then makes it 2 to
        // 10 columns long, so it ends at 23 at most, two short of right at 25.
        m_nBayLeft = left + 1 + Draw(length / 3);
        m_nBayLength = 2 + Draw(right - m_nBayLeft - 3);
        const int bayRight = m_nBayLeft + m_nBayLength;
        FillRow(1, m_nBayLeft, bayRight, SEA);
        FillRow(1, left + 1, m_nBayLeft, BANK_BELOW);
        FillRow(1, bayRight, right, BANK_BELOW);
        PlaceShoreEnds(1, m_nBayLeft, bayRight);
        FillRow(2, m_nBayLeft + 1, bayRight, BANK_BELOW);
    }
    void PlaceShoreEnds(int y, int left, int right)
    {
        At(left, y) = 209;
        At(left, y + 1) = 224;
        At(right, y) = 203;
        At(right, y + 1) = 226;
    }

    void PlaceHarbour()
    {
        constexpr int LEFT = W - 9;
        if (At(LEFT - 1, 0) != SEA)
        {
            // If the sea ends just one column short, that column becomes sea too and the waters
            // join; otherwise the harbour gets a shore end of its own.
            const bool joinsSea = At(LEFT - 2, 0) == SEA;
            At(LEFT - 1, 0) = joinsSea ? SEA : 209;
            At(LEFT - 1, 1) = joinsSea ? 82 : 224;
        }
        for (int x = LEFT; x < W; x++)
            At(x, 0) = SEA;
        At(LEFT, 1) = 195;
        for (int x = LEFT + 1; x < W - 1; x++)
            At(x, 1) = QUAYS.Pick();
        At(W - 1, 1) = 187;
    }

    void SmoothBorders(int pass)
    {
        // Draw(1) is always 0, so the first pass visits each cell, the second about half of them
        // and the third about a third.
        for (int x = 0; x < W; x++)
            for (int y = 0; y < H; y++)
                if (Draw(pass + 1) == 0)
                    Smooth({x, y}, 1, pass);
        // A sweep looks only at cells it has yet to visit: the first one to the east and south,
        // this one to the west and north. So streets grow by one cell a sweep at most.
        for (int x = W - 1; x >= 0; x--)
            for (int y = H - 1; y >= 0; y--)
                if (Draw(pass + 1) == 0)
                    Smooth({x, y}, -1, pass);
    }
    void Smooth(CityCell cell, int side, int pass)
    {
        int32_t& tile = m_Tiles[cell];
        const std::array neighbours{TileAt(cell.x + side, cell.y), TileAt(cell.x, cell.y + side)};
        // Replaces whatever lies next to a centre tile, banks included. The edge tiles are outside
        // IsCentre, so the edge does not spread further in later passes.
        if (!IsCentre(tile) && std::ranges::any_of(neighbours, IsCentre))
            tile = (Draw(3) != 0 ? CENTRE_EDGE : RARE_CENTRE_EDGE).Pick();
        if (tile != OPEN_GROUND)
            return;
        // There is no break: where both neighbours match, the second one, above or below, decides
        // the tile, but the first has used its draws too.
        for (const int32_t neighbour : neighbours)
        {
            if (IsIndustry(neighbour))
                tile = SLUM.Pick();
            else if (IsSlum(neighbour) || IsBetween(neighbour, 264, 275))
                tile = SLUM_HOUSING.Pick();
            else if (IsMidtown(neighbour))
                tile = MIDTOWN_HOUSING.Pick();
            else if (IsVilla(neighbour) && pass == 0 && Draw(2) == 1)
                tile = HOUSES.Pick();
        }
    }

    // From the bay down to the other end of the city, two columns wide, in straight runs.
    void PlaceRiver()
    {
        // Where row 2 is not BANK_BELOW, as at the two ends of the bay, the river goes on with a
        // plain bank; elsewhere it cuts new corners into the shore.
        int x = m_nBayLeft + Draw(m_nBayLength);
        At(x, 2) = At(x, 2) == BANK_BELOW ? 209 : 74;
        At(x + 1, 2) = At(x + 1, 2) == BANK_BELOW ? 203 : 62;

        int top = 3;
        int run = 5 + Draw(5);
        // A run of 6 from row 3 fills rows 3 to 8, its turn takes rows 8 and 9, and the next run
        // starts at row 10. Once top reaches H, run is 0 or less and the loop ends.
        while (run > 0)
        {
            FillRect(x, top, 1, run, Only({74}));
            FillRect(x + 1, top, 1, run, Only({BANK_EAST}));
            const int end = top + run;
            // Turning west needs column x - 1, turning east the columns up to x + 3, so from W - 3
            // on west is forced. The draw stands first and is made either way.
            const bool turnsWest = (Draw(2) == 0 && x > 0) || x >= W - 3;
            if (turnsWest)
                TurnRiverWest(x, end);
            else
                TurnRiverEast(x, end);
            const int middle = top + run / 2;
            if (middle < H - 4 && Draw(2) == 1)
            {
                At(x, middle) = BRIDGE_ROAD_WEST;
                At(x + 1, middle) = BRIDGE_ROAD_EAST;
            }
            // The next run has to continue the tiles that the turn has just placed: columns x - 1
            // and x after a turn west, x + 2 and x + 3 after one east.
            x += turnsWest ? -1 : 2;
            top = end + 1;
            run = std::min(5 + Draw(5), H - top);
        }
    }
    void TurnRiverEast(int x, int end)
    {
        At(x + 1, end - 1) = 205;
        At(x + 2, end - 1) = BANK_ABOVE;
        At(x + 3, end - 1) = 220;
        if (end < H)
        {
            At(x, end) = 224;
            At(x + 1, end) = BANK_BELOW;
            At(x + 2, end) = 209;
            At(x + 3, end) = BANK_EAST;
        }
    }
    void TurnRiverWest(int x, int end)
    {
        At(x, end - 1) = 207;
        At(x - 1, end - 1) = 222;
        if (end < H)
        {
            At(x - 1, end) = 74;
            At(x, end) = 203;
            At(x + 1, end) = 226;
        }
    }

    // From the centre to the east. False where the river's bend is in its way.
    bool PlaceHighway()
    {
        int y = m_Centre.y;
        int x = W - 1;
        while (x > 0 && !IsBetween(At(x, y), 173, 177))
            x--;
        x++;
        // Drawn before the test below, so a city whose centre reaches the border uses up the same
        // draw.
        const int32_t start = 227 + 2 * Draw(2);
        if (x == W) // the centre reaches the border
            return true;
        if (IsBetween(At(x, y), 53, 132) || IsBetween(At(x, y), 203, 209) || IsBetween(At(x, y), 219, 226))
            x--;
        At(x, y) = start;

        for (x++; x < W; x++)
        {
            int32_t& tile = At(x, y);
            if (IsMidtown(tile) || IsBetween(tile, 25, 36))
                tile = HIGHWAY_MIDTOWN.Pick();
            else if (tile == OPEN_GROUND || IsHouse(tile))
                tile = HIGHWAY;
            else if (IsBankCorner(tile))
            {
                if (y == 0)
                    return false;
                // Steps up a row to get around the corner: from (20, 15) the step tiles go to (19,
                // 15) and (19, 14), and the loop's x++ leads on to (20, 14).
                At(x - 1, y) = HIGHWAY_STEP;
                y--;
                At(x - 1, y) = HIGHWAY_STEP;
                x--;
            }
            else if (IsWestBank(tile))
            {
                if (!IsEastBank(TileAt(x + 1, y)))
                    return false;
                At(x - 1, y) = HIGHWAY_BRIDGE_WEST_END;
                At(x, y) = BRIDGE_ROAD_WEST;
                At(x + 1, y) = BRIDGE_ROAD_EAST;
                if (x + 2 < W)
                    At(x + 2, y) = HIGHWAY_BRIDGE_EAST_END;
                x += 2;
            }
            else
                tile = HIGHWAY_ANYWHERE.Pick();
        }
        return true;
    }

    // Bridges and villas get a road over open ground to whatever comes next.
    void PlaceRoads()
    {
        // Bridge ends are found by their exact numbers, so this has to run before MatchNeighbours,
        // which may turn them into 53 and 58.
        for (int x = 0; x < W; x++)
            for (int y = 0; y < H; y++)
            {
                const int32_t tile = At(x, y);
                if (tile == BRIDGE_ROAD_EAST)
                    PlaceRoad({x, y}, {1, 0});
                else if (tile == BRIDGE_ROAD_WEST)
                    PlaceRoad({x, y}, {-1, 0});
                else if (IsHouse(tile))
                    PlaceHouseRoad({x, y});
            }
    }
    int OpenCells(CityCell from, CityCell direction) const
    {
        int count = 0;
        for (CityCell cell{from.x + direction.x, from.y + direction.y};
             IsInCity(cell) && m_Tiles[cell] == OPEN_GROUND; cell.x += direction.x, cell.y += direction.y)
            count++;
        return count;
    }
    void PlaceRoad(CityCell cell, CityCell direction)
    {
        for (int left = OpenCells(cell, direction); left > 0; left--)
        {
            cell.x += direction.x;
            cell.y += direction.y;
            m_Tiles[cell] = direction.y == 0 ? ROAD_ACROSS : ROAD_DOWN;
        }
        cell.x += direction.x;
        cell.y += direction.y;
        if (!IsInCity(cell))
            return;
        int32_t& end = m_Tiles[cell];
        // A road going east that meets ROAD_DOWN makes JUNCTION_EAST; only a road from above or
        // below crosses the highway. Other tiles stay as they are.
        if (direction.y == 0 && end == ROAD_DOWN)
            end = direction.x > 0 ? JUNCTION_EAST : JUNCTION_WEST;
        else if (direction.y != 0 && end == ROAD_ACROSS)
            end = direction.y > 0 ? JUNCTION_SOUTH : JUNCTION_NORTH;
        else if (direction.y != 0 && end == HIGHWAY)
            end = HIGHWAY_CROSSING;
    }
    // Towards the middle of the city, on the shorter way.
    void PlaceHouseRoad(CityCell house)
    {
        const CityCell across{house.x >= (W + 1) / 2 ? -1 : 1, 0};
        const CityCell down{0, house.y >= (H + 1) / 2 ? -1 : 1};
        const auto lengthOf = [&](CityCell direction)
        {
            const int length = OpenCells(house, direction);
            const int steps = length + 1;
            const bool ends = IsInCity({house.x + steps * direction.x, house.y + steps * direction.y});
            // W + H is longer than any way inside the city, so this direction loses to one that
            // arrives somewhere; if both have it, no road is built.
            return ends ? length : W + H; // it would lead out of the city
        };
        const int acrossLength = lengthOf(across);
        const int downLength = lengthOf(down);
        if (std::min(acrossLength, downLength) == W + H)
            return;
        // On a tie the road goes across only for a house in the lower left quarter, whose ways
        // lead right and up; elsewhere it takes the vertical way.
        const bool eastBeforeNorth = across.x > 0 && down.y < 0;
        const bool goesAcross = acrossLength < downLength || (acrossLength == downLength && eastBeforeNorth);
        PlaceRoad(house, goesAcross ? across : down);
    }

    void MatchNeighbours()
    {
        // The grid can be changed in place, because the new tiles are again banks, corners or
        // bridges, and the tests on neighbours ask for none of these.
        for (int x = 0; x < W; x++)
            for (int y = 0; y < H; y++)
                At(x, y) = MatchNeighbour({x, y});
    }
    int32_t MatchNeighbour(CityCell cell) const
    {
        const auto neighbour = [&](CityCell step) { return TileAt(cell.x + step.x, cell.y + step.y); };
        const auto isStreets = [](int32_t tile) { return IsIndustry(tile) || IsBetween(tile, 17, 36); };

        const int32_t tile = m_Tiles[cell];
        for (const BankRule& bank : BANKS)
            if (IsBetween(tile, bank.atStreets, bank.atStreets + 5) ||
                IsBetween(tile, bank.atOpenGround, bank.atOpenGround + 5))
            {
                // Tile 85 with a draw of 1 has variant 2: open ground to the east gives 87, a slum
                // 63 and other ground 64.
                const int32_t variant = 2 * Draw(3);
                const int32_t ground = neighbour(bank.neighbour);
                if (ground == OPEN_GROUND)
                    return bank.atOpenGround + variant;
                return bank.atStreets + variant + (isStreets(ground) ? 0 : 1);
            }
        for (const CornerRule& corner : CORNERS)
            if (IsBetween(tile, corner.atStreets, corner.atStreets + 1))
                return corner.atStreets + (isStreets(neighbour(corner.neighbour)) ? 0 : 1);

        // The two pairs are numbered in opposite ways: industry or slums beside the bridge give 53
        // at the east end but 58 at the west end.
        const auto isBridgeGround = [](int32_t ground) { return IsIndustry(ground) || IsSlum(ground); };
        if (IsBetween(tile, 53, 54))
            return isBridgeGround(neighbour({1, 0})) ? 53 : 54;
        if (IsBetween(tile, 57, 58))
            return isBridgeGround(neighbour({-1, 0})) ? 58 : 57;
        return tile;
    }

    CityGrid<int32_t>& m_Tiles = g_lpCampaign->m_Tiles;
    CityCell m_Centre;
    CityCell m_Industry;
    int m_nBayLeft = 0;
    int m_nBayLength = 0;
};

} // namespace

bool GenerateCity()
{
    return CityBuilder().Build();
}
