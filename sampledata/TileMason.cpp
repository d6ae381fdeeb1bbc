/*
 * Cuts models of buildings into cells, paints a tile for each cell that can be seen, and writes
 * cells and buildings as a library. AddBuilding comes first, for each building; then FitTiles
 * merges similar tiles until a set can hold them; then Tiles and WriteLibrary give out the
 * pictures and the cells. Those two work out the same tile numbers on their own, so nothing may be
 * added or merged between them. Until then a cell knows its tile by its index in m_Tiles, kept in
 * m_CellTiles, which runs parallel to m_Cells.
 */
#include "TileMason.h"

#include "CityDesigns.h"
#include "TileSet.h"

#include "mission/location/PlayfieldCells.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <numeric>

namespace
{

// The shapes around a cell, relative to it; boxes only as far as it sees them.
std::vector<Shape> FindNearby(const BlockModel& model, const Place& corner)
{
    std::vector<Shape> nearby;
    // A copy, since the shape is moved into the cell's own coordinates. The order of the model is
    // kept, because later shapes cover earlier ones.
    for (Shape shape : model.shapes)
    {
        const auto move = [&](float& low, float& high, float origin, float size)
        {
            low -= origin;
            high -= origin;
            if (high <= -TILE_MARGIN || low >= size + TILE_MARGIN)
                return false;
            if (shape.form == Form::Box)
            {
                // Cells along a wall thus get the same numbers wherever the wall begins and ends,
                // and FindTile knows them for the same tile. A box can be cut at its bounds and
                // stay a box, other forms are kept whole.
                low = std::max(low, -TILE_MARGIN);
                high = std::min(high, size + TILE_MARGIN);
            }
            return true;
        };
        if (!move(shape.low.x, shape.high.x, corner.x, CELL_WIDTH) ||
            !move(shape.low.y, shape.high.y, corner.y, CELL_WIDTH) ||
            !move(shape.low.z, shape.high.z, corner.z, LEVEL_RISE))
            continue;
        // A box over everything hides all before it.
        if (shape.form == Form::Box && shape.low.x == -TILE_MARGIN && shape.low.y == -TILE_MARGIN &&
            shape.low.z == -TILE_MARGIN && shape.high.x == CELL_WIDTH + TILE_MARGIN &&
            shape.high.y == CELL_WIDTH + TILE_MARGIN && shape.high.z == LEVEL_RISE + TILE_MARGIN)
            nearby.clear();
        nearby.push_back(shape);
    }
    return nearby;
}

struct CutCell
{
    std::vector<Shape> nearby;
    bool any = false;   // something to see
    bool solid = false; // something in the way of a body
    bool full = false;
};

// Tries a grid of points 2 apart, from 1 to 31 across and from 1 to 15 upwards. Point 300, for
// instance, lies at 25, 5, 3. One solid point is enough to make the cell solid, while full needs a
// hit at all 2048. A cell without shapes keeps its three flags false.
void Measure(CutCell& cell)
{
    if (cell.nearby.empty())
        return;
    ShapeField field(cell.nearby);
    constexpr int COUNT = 16 * 16 * 8; // close enough to meet a lamp post
    int full = 0;
    for (int i = 0; i < COUNT; i++)
    {
        const Place place = {static_cast<float>(i % 16 * 2 + 1), static_cast<float>(i / 16 % 16 * 2 + 1),
            static_cast<float>(i / 256 * 2 + 1)};
        if (const Shape* shape = field.Find(place))
        {
            full++;
            cell.solid |= shape->body == Body::Solid;
        }
    }
    cell.any = full > 0;
    cell.full = full == COUNT;
}

Place CornerOf(int x, int y, int z)
{
    return {static_cast<float>(x) * CELL_WIDTH, static_cast<float>(y) * CELL_WIDTH,
        static_cast<float>(z) * LEVEL_RISE};
}

// Holds the shapes and flags of each cell of one building, worked out once, as looks from many
// cells pass through the same ones.
class CutModel
{
public:
    explicit CutModel(const BlockModel& model) : m_Cells(static_cast<size_t>(SIZE) * SIZE * MAP_LEVELS)
    {
        for (int z = 0; z < MAP_LEVELS; z++)
            for (int y = 0; y < SIZE; y++)
                for (int x = 0; x < SIZE; x++)
                {
                    CutCell& cell = m_Cells[Index(x, y, z)];
                    cell.nearby = FindNearby(model, CornerOf(x, y, z));
                    Measure(cell);
                }
    }

    const CutCell& At(int x, int y, int z) const { return m_Cells[Index(x, y, z)]; }

    // Whether any of a cell's three sides that face the player can be seen past the rest of the building.
    bool IsSeen(int x, int y, int z) const
    {
        const Place low = CornerOf(x, y, z);
        const Place high = {low.x + CELL_WIDTH - 1, low.y + CELL_WIDTH - 1, low.z + LEVEL_RISE - 1};
        // Tries points spread over the top and the two sides towards the player, and one that
        // escapes is enough. Heights take half of b, as a cell is half as high as it is wide.
        for (float a = 3; a < CELL_WIDTH; a += 8)
            for (float b = 3; b < CELL_WIDTH; b += 8)
                if (Escapes({low.x + a, low.y + b, high.z}) || Escapes({high.x, low.y + a, low.z + b / 2}) ||
                    Escapes({low.x + a, high.y, low.z + b / 2}))
                    return true;
        return false;
    }

private:
    static constexpr int SIZE = BlockModel::SIZE;
    static size_t Index(int x, int y, int z) { return x + SIZE * (y + static_cast<size_t>(SIZE) * z); }

    // Whether a look from here towards the player leaves the building.
    bool Escapes(Place at) const
    {
        constexpr float STEP = 4;
        while (true)
        {
            // Steps before it looks. The starting points lie 1 inside a face, so the first step
            // already leaves the cell, and it never hides itself.
            at = {at.x + STEP, at.y + STEP, at.z + STEP};
            const auto x = static_cast<int>(at.x / CELL_WIDTH);
            const auto y = static_cast<int>(at.y / CELL_WIDTH);
            const auto z = static_cast<int>(at.z / LEVEL_RISE);
            // The look rises with each step, so the loop ends at the latest above the top level.
            // On level 0 the way out to the side is blocked by the ground around the building.
            if (x >= SIZE || y >= SIZE || z >= MAP_LEVELS)
                return z > 0; // beyond the building the ground goes on
            const CutCell& cell = At(x, y, z);
            const Place corner = CornerOf(x, y, z);
            // A full cell needs no search. In a partly filled one the exact point decides, so one
            // can look past a lamp post.
            if (cell.full ||
                (cell.any && FindShape(cell.nearby, {at.x - corner.x, at.y - corner.y, at.z - corner.z})))
                return false;
        }
    }

    std::vector<CutCell> m_Cells;
};

} // namespace

// Tiles 0 and 1 are blank from the start. A cell without a picture keeps tile 0, and the searches
// for similar tiles begin at 2. m_Looks has to stay in step with m_Tiles, index for index.
TileMason::TileMason(int likeness)
    : m_nLikeness(likeness), m_Tiles(2, PaintedTile{Picture(TILE_WIDTH, TILE_HEIGHT), {}, {}}), m_Looks(2)
{
}

// Adds up the brightness of squares of 16 by 16 pixels, as a quick first test for Compare. Green
// loses its lowest bit, so that all three channels run from 0 to 31.
TileMason::TileLook TileMason::Summarise(const Picture& tile)
{
    TileLook look;
    for (int y = 0; y < TILE_HEIGHT; y++)
        for (int x = 0; x < TILE_WIDTH; x++)
            if (const uint16_t pixel = tile.Get(x, y); pixel != TRANSPARENT_PIXEL)
                look.light[x / 16 + 4 * (y / 16)] += (pixel >> 11) + (pixel >> 6 & 31) + (pixel & 31);
    return look;
}

// How much two pixels differ, the sum of their channels.
static int Difference(int a, int b)
{
    if (a == b)
        return 0;
    // More than two colours can ever differ, which is 3 * 31 = 93, so a broken outline weighs more
    // than a wrong shade.
    if (a == TRANSPARENT_PIXEL || b == TRANSPARENT_PIXEL)
        return 100;
    return std::abs((a >> 11) - (b >> 11)) + std::abs((a >> 6 & 31) - (b >> 6 & 31)) +
           std::abs((a & 31) - (b & 31));
}

// Returns the mean square difference of the worst part of 8 by 8 pixels, or nothing if some part
// is beyond the limit. Taking the worst part and not the mean of the tile keeps a small but plain
// flaw from being lost among equal pixels.
std::optional<int> TileMason::Compare(
    const PaintedTile& tile, const TileLook& look, size_t number, int limit, int lines) const
{
    constexpr int PART = 8;
    constexpr int WEIGHT = 7; // of the colour of a whole part
    const PaintedTile& other = m_Tiles[number];
    const bool sameMaterials = tile.materials == other.materials;
    // A square of 256 pixels that differ by the limit on average can be this far apart in
    // brightness. Most of the work is saved here, before single pixels are looked at.
    const int lightLimit = 256 * (sameMaterials ? limit : limit / WEIGHT + 1);
    for (size_t i = 0; i < look.light.size(); i++)
        if (std::abs(look.light[i] - m_Looks[number].light[i]) > lightLimit)
            return std::nullopt;
    int most = 0;
    for (int top = 0; top < TILE_HEIGHT; top += PART)
        for (int left = 0; left < TILE_WIDTH; left += PART)
        {
            int difference = 0;
            int red = 0, green = 0, blue = 0;
            for (int i = 0; i < PART * PART; i++)
            {
                const int pixel = left + i % PART + TILE_WIDTH * (top + i / PART);
                const int one = tile.picture.pixels[pixel];
                const int two = other.picture.pixels[pixel];
                int step = Difference(one, two);
                red += (one >> 11) - (two >> 11);
                green += (one >> 6 & 31) - (two >> 6 & 31);
                blue += (one & 31) - (two & 31);
                // Two materials may have the same shade here and still not be the same thing, so
                // such a pixel counts as a strong difference. The numbers in made can only be
                // compared if both tiles list the same materials.
                if (sameMaterials && tile.made[pixel] != other.made[pixel])
                    step = std::max(step, 20);
                // Few strong ones count more than many weak ones: a thin line must not end or turn.
                difference += step * step * (step > 16 ? lines : 1);
            }
            // Grass is no water, though both are dark: a whole part in another colour is seen from afar.
            const int hue = WEIGHT * (std::abs(red) + std::abs(green) + std::abs(blue)) / (PART * PART);
            most = std::max({most, difference, sameMaterials ? 0 : PART * PART * hue * hue});
            if (most > PART * PART * limit * limit)
                return std::nullopt;
        }
    return most / (PART * PART);
}

// Tiles that nobody can tell apart count once, as a set holds no more than 1024. They have to be alike in
// every part, else edges would break off.
uint16_t TileMason::AddTile(PaintedTile painted)
{
    const TileLook look = Summarise(painted.picture);
    // The first tile that is close enough is taken, not the closest. Compare returns an optional,
    // so a difference of 0 counts as found too. As the materials have to be equal here, its looser
    // rule for different ones serves FitTiles alone.
    for (size_t number = 2; number < m_Tiles.size(); number++)
        if (painted.materials == m_Tiles[number].materials && Compare(painted, look, number, m_nLikeness))
            return static_cast<uint16_t>(number);
    m_Tiles.push_back(std::move(painted));
    m_Looks.push_back(look);
    return static_cast<uint16_t>(m_Tiles.size() - 1);
}

// Merges pairs of similar tiles, the least harmful first, until no more than MOST_TILES are left,
// and closes the gaps. Returns the root of the worst difference it accepted, 0 if nothing had to
// go.
int TileMason::FitTiles()
{
    struct Pair
    {
        int difference;
        float harm;
        uint16_t kept, dropped;
    };
    // A flaw that comes again in every street does more harm than one in a single place.
    std::vector<int> uses(m_Tiles.size());
    for (const uint16_t tile : m_CellTiles)
        uses[tile]++;
    int excess = CountTiles() - MOST_TILES;
    std::vector<uint16_t> becomes(m_Tiles.size());
    std::iota(becomes.begin(), becomes.end(), uint16_t{0});
    std::vector<bool> isKept(m_Tiles.size());
    for (const auto& [number, tile] : m_Fixed)
        isKept[tile] = true;
    const auto isFree = [&](uint16_t tile) { return becomes[tile] == tile; };
    int worst = 0;
    constexpr int LINES = 5;
    constexpr int ENOUGH_TO_CHOOSE = 48; // or kerbs would go because nothing else is left
    // Goes on with limits of 48, 72, 108 and so on, as long as there are too many. Each round
    // compares the remaining tiles anew.
    for (int limit = ENOUGH_TO_CHOOSE; excess > 0; limit = limit * 3 / 2)
    {
        std::vector<Pair> pairs;
        for (uint16_t one = 2; one < becomes.size(); one++)
            for (uint16_t other = one + 1; other < becomes.size(); other++)
                if (isFree(one) && isFree(other))
                    if (const auto difference = Compare(m_Tiles[other], m_Looks[other], one, limit, LINES))
                    {
                        // The tile with fewer uses goes; if both have the same number, the later
                        // one.
                        const auto [dropped, kept] =
                            uses[one] < uses[other] ? std::pair{one, other} : std::pair{other, one};
                        // A difference of 100 in 4 cells makes a harm of 200, and one of 60 in 25
                        // cells makes 300, so the first pair goes first.
                        const float harm =
                            static_cast<float>(*difference) * std::sqrt(static_cast<float>(uses[dropped]));
                        pairs.push_back({*difference, harm, kept, dropped});
                    }
        std::ranges::stable_sort(pairs, {}, &Pair::harm);
        // Earlier pairs of the same round may have dropped either tile, so both are checked again.
        // A tile that has taken in another is never dropped itself. So becomes needs a single
        // look-up and differences don't add up along a chain.
        for (const Pair& pair : pairs)
            if (excess > 0 && isFree(pair.kept) && isFree(pair.dropped) && !isKept[pair.dropped])
            {
                becomes[pair.dropped] = pair.kept;
                isKept[pair.kept] = true;
                excess--;
                worst = std::max(worst, static_cast<int>(std::sqrt(pair.difference)));
            }
    }

    // Close the gaps.
    std::vector<uint16_t> places(m_Tiles.size());
    uint16_t count = 0;
    // The remaining tiles move down in their order. count never runs ahead of tile, so nothing is
    // overwritten that is still to be moved.
    for (size_t tile = 0; tile < places.size(); tile++)
        if (becomes[tile] == tile)
        {
            places[tile] = count;
            if (count != tile)
            {
                m_Tiles[count] = std::move(m_Tiles[tile]);
                m_Looks[count] = m_Looks[tile];
            }
            count++;
        }
    m_Tiles.resize(count, m_Tiles[0]);
    m_Looks.resize(count);
    // Cells, known shapes and fixed numbers all refer to tiles by index, so all three have to be
    // moved along.
    const auto move = [&](uint16_t& tile) { tile = places[becomes[tile]]; };
    std::ranges::for_each(m_CellTiles, move);
    for (auto& [key, tile] : m_Known)
        move(tile);
    for (auto& [number, tile] : m_Fixed)
        move(tile);
    return worst;
}

// Gives fixed tiles the numbers asked for and fills the free ones with the rest, in order. With 5
// fixed, the others get 0 to 4 and then 6. Zero means not yet numbered, which works because
// AddBuilding never fixes a tile at 0.
std::vector<uint16_t> TileMason::NumberTiles() const
{
    std::vector<uint16_t> numbers(m_Tiles.size());
    for (const auto& [number, tile] : m_Fixed)
        numbers[tile] = static_cast<uint16_t>(number);
    int next = 0;
    for (size_t tile = 0; tile < numbers.size(); tile++)
        if (numbers[tile] == 0)
        {
            while (m_Fixed.contains(next))
                next++;
            numbers[tile] = static_cast<uint16_t>(next++);
        }
    return numbers;
}

std::vector<Picture> TileMason::Tiles() const
{
    const std::vector<uint16_t> numbers = NumberTiles();
    // The highest number sets the size, and numbers that no tile has stay blank pictures: a tile
    // fixed at 700 makes 701 of them, however few there are.
    std::vector<Picture> pictures(
        1 + *std::max_element(numbers.begin(), numbers.end()), Picture(TILE_WIDTH, TILE_HEIGHT));
    for (size_t tile = 0; tile < m_Tiles.size(); tile++)
        pictures[numbers[tile]] = m_Tiles[tile].picture;
    return pictures;
}

uint16_t TileMason::FixTile(const std::vector<Shape>& nearby, int number)
{
    // The first cell that asks for a number decides its picture; later ones get the same tile,
    // whatever their shapes. The index is taken before the tile is added, so it points at the new
    // one.
    const auto [place, isNew] = m_Fixed.try_emplace(number, static_cast<uint16_t>(m_Tiles.size()));
    if (isNew)
    {
        ShapeField field(nearby);
        m_Tiles.push_back(PaintTile(field, 0));
        // Unlike all others, so that no ordinary cell takes it.
        m_Looks.emplace_back().light.fill(-1 << 20);
    }
    return place->second;
}

uint16_t TileMason::FindTile(const std::vector<Shape>& nearby, int variant)
{
    // Only plain ground is varied: beside other things nobody sees that it repeats.
    const Material* ground = nullptr;
    bool varied = true;
    for (const Shape& shape : nearby)
    {
        // Shapes that lie in the margin alone don't count, so a neighbour across the edge doesn't
        // stop the ground from being varied.
        const bool isInside = shape.low.x < CELL_WIDTH && shape.high.x > 0 && shape.low.y < CELL_WIDTH &&
                              shape.high.y > 0 && shape.low.z < LEVEL_RISE && shape.high.z > 0;
        if (!isInside || shape.isHole)
            continue;
        varied = varied && IsVaried(shape.material.grain) && (!ground || *ground == shape.material);
        ground = &shape.material;
    }
    std::string key;
    const auto add = [&key](const auto& value)
    { key.append(reinterpret_cast<const char*>(&value), sizeof value); };
    // Fields are added one by one, as a whole struct could hold padding with any bytes in it. The
    // body is left out, so shapes that differ in that alone share a tile. Whatever changes the
    // painting has to be in the key, or a cell would get another's picture.
    for (const Shape& shape : nearby)
    {
        for (const Place& place : {shape.low, shape.high})
        {
            add(place.x);
            add(place.y);
            add(place.z);
        }
        add(shape.form);
        add(shape.isHole);
        add(shape.material.colour.red);
        add(shape.material.colour.green);
        add(shape.material.colour.blue);
        add(shape.material.grain);
        add(shape.material.shines);
    }
    // Cells that aren't varied all ask for variant 0, so they share one key and are painted once.
    variant = varied ? variant : 0;
    add(variant);
    const auto known = m_Known.find(key);
    if (known != m_Known.end())
        return known->second;

    ShapeField field(nearby);
    const uint16_t number = AddTile(PaintTile(field, variant));
    m_Known[key] = number;
    return number;
}

// What waits or grows there shall be seen. The farther back in its slot it stands, the higher the player
// looks over the house before it.
static void MoveIntoView(BlockModel& model, const CutModel& cut)
{
    constexpr int SIZE = BlockModel::SIZE;
    constexpr int FAR_BACK = 2; // over all but towers
    CellNote* const wish = model.FindPoint(POINT_COMPANION);
    if (!wish)
        return;
    const auto typeAt = [&](int x, int y, int z) -> int
    {
        if (x >= SIZE || y >= SIZE || z >= MAP_LEVELS)
            return CELL_EMPTY;
        const CellNote* const note = model.FindNote(x, y, z);
        // A note's type goes before what the shapes say; a negative one leaves it to them.
        return note && note->type >= 0 ? note->type : cut.At(x, y, z).solid ? CELL_SOLID : CELL_EMPTY;
    };
    const int level = wish->z;
    int least = std::numeric_limits<int>::max();
    Cell best{wish->x, wish->y};
    for (int y = 0; y < SIZE; y++)
        for (int x = 0; x < SIZE; x++)
        {
            const int away = std::abs(x - wish->x) + std::abs(y - wish->y);
            // The distance is at most 2 * SIZE - 2, so it decides only between cells equally far
            // back. Cells (0, 0) and (2, 1) both start at 4 * SIZE and the nearer one wins, while
            // (3, 0) starts at 6 * SIZE.
            const int cost = std::max({x, y, FAR_BACK}) * 2 * SIZE + away;
            const bool isFree = away == 0 || !model.FindNote(x, y, level);
            if (cost < least && isFree && typeAt(x, y, level - 1) == CELL_SOLID &&
                IsOpenToSky(typeAt, x, y, level))
            {
                least = cost;
                best = {x, y};
            }
        }
    // The old place is given up first, since the best cell may be the same one. If no cell fits,
    // it is.
    wish->deployment = false;
    AddPoint(model, best.x, best.y, level, POINT_COMPANION);
}

void TileMason::AddBuilding(int id, BlockModel model)
{
    constexpr int SIZE = BlockModel::SIZE;
    // Cut before the companion's point is moved, which needs to know what is solid. Moving it
    // changes notes and no shapes, so the cut stays valid.
    const CutModel cut(model);
    MoveIntoView(model, cut);

    Record record;
    record.id = id;
    for (int y = 0; y < SIZE; y++)
        for (int x = 0; x < SIZE; x++)
        {
            record.first.push_back(static_cast<uint32_t>(m_Cells.size()));
            // A column has at least levels 0 and 1, even where nothing stands.
            int highest = 1;
            std::vector<MapCell> column(MAP_LEVELS);
            std::vector<uint16_t> tiles(MAP_LEVELS);
            for (int z = 0; z < MAP_LEVELS; z++)
            {
                const CutCell& content = cut.At(x, y, z);
                MapCell& cell = column[z];
                uint16_t& tile = tiles[z];
                // A hidden cell keeps tile 0 and costs no picture. The formula spreads the
                // variants 0 to 2 without a plain row of repeats: x = 1, y = 2 gives 13 % 3 = 1.
                if (content.any && cut.IsSeen(x, y, z))
                    tile = FindTile(content.nearby, (x * 5 + y * 3 + x * y) % 3);
                cell.type = content.solid ? CELL_SOLID : CELL_EMPTY;
                if (const CellNote* note = model.FindNote(x, y, z))
                {
                    if (note->type >= 0)
                        cell.type = note->type;
                    cell.object = note->object;
                    cell.deployment = note->deployment;
                    cell.item = note->water;
                    cell.kind = note->kind;
                    cell.light = note->light;
                    cell.link = note->link & 63;
                    // A fixed tile replaces the one found above, and is set even if the cell can't
                    // be seen.
                    if (note->tile != 0)
                        tile = FixTile(content.nearby, note->tile);
                    highest = std::max(highest, z);
                }
                if (content.any)
                    highest = std::max(highest, z);
            }
            // Empty levels above the highest are left out, so a column up to level 2 takes 3
            // cells. Both lists grow by the same number, or cells and tiles would no longer match.
            m_Cells.insert(m_Cells.end(), column.begin(), column.begin() + highest + 1);
            m_CellTiles.insert(m_CellTiles.end(), tiles.begin(), tiles.begin() + highest + 1);
            record.lowest.push_back(0);
            record.highest.push_back(static_cast<uint32_t>(highest));
        }
    m_Buildings.push_back(std::move(record));
}

std::vector<uint8_t> TileMason::WriteLibrary() const
{
    ByteWriter file;
    file.Text("MAPC");
    file.U32(0);
    file.U32(static_cast<uint32_t>(m_Cells.size()));
    file.U32(static_cast<uint32_t>(m_Buildings.size()));
    for (const Record& building : m_Buildings)
    {
        for (const auto* values : {&building.first, &building.lowest, &building.highest})
            for (const uint32_t value : *values)
                file.U32(value);
        file.I32(building.id);
        file.U32(BlockModel::SIZE);
        file.U32(BlockModel::SIZE);
        file.U32(0);
    }
    const std::vector<uint16_t> numbers = NumberTiles();
    std::vector<MapCell> pool = m_Cells;
    // Tile numbers go in only now, into a copy, since FitTiles may have moved the tiles after the
    // cells were made. The mask keeps a number within the bits of a set's size.
    for (size_t i = 0; i < pool.size(); i++)
        pool[i].tile = numbers[m_CellTiles[i]] & (MOST_TILES - 1);
    std::vector<uint8_t> cells(pool.size() * sizeof(MapCell));
    // The cells go out just as they lie in memory, so the layout of MapCell is the layout of the
    // file, and a change to one changes the other.
    std::memcpy(cells.data(), pool.data(), cells.size());
    file.Bytes(cells);
    return file.TakeData();
}
