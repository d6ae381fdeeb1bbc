/*
 * Paints one map cell as a tile by following lines of sight from its pixels into a list of
 * overlapping shapes. PaintTile gives a ShapeField to a new CellPainter, whose PaintPixel takes
 * two or four looks; a look that meets a shape goes on to Light for brightness, shadow and grain.
 * ShapeField answers what lies at a place and remembers its answers in small blocks. These point
 * into the caller's vector, which must outlive the field and stay unchanged. Later shapes in that
 * vector override earlier ones.
 */
#include "TilePainter.h"

#include "Noise.h"
#include "TileSet.h"

#include <algorithm>
#include <cmath>

// Everything is looked at from (1, 1, 1), so a pixel sees what lies on a line down to the left and back.
namespace
{

constexpr float CELL = CELL_WIDTH;
constexpr float LEVEL = LEVEL_RISE;

int Floor(float value)
{
    return static_cast<int>(std::floor(value));
}

// Rounds down, not towards zero, so values below 0 land inside the period too: -1 with a period of
// 8 gives 7. Glass relies on this, since u - v can be negative.
float Wrap(float value, float period)
{
    return value - period * std::floor(value / period);
}

// From -1 to 1 and back, once over a cell.
float Ripple(float place)
{
    // Place 0 gives 1, 8 gives 0, 16 gives -1 and 32 gives 1 again, so the swell of water runs on
    // over the border of a cell.
    return std::abs(Wrap(place / CELL, 1) * 4 - 2) - 1;
}

// Brightness of a joint between stones: 0 in it, 1 away from it.
float Joint(float along, float length, float width)
{
    const float place = Wrap(along, length);
    return place < width ? 0.0f : 1.0f;
}

// Where u runs along the ground and v up a wall, or both over the ground.
float GrainLight(Grain grain, float u, float v, bool isTop, uint32_t variant)
{
    const float dust = PlaceNoise(Floor(u), Floor(v), variant) - 0.5f;
    // Lays rows of stones, odd rows moved by shift, and darkens by depth in either joint. For
    // bricks, v = 5 lies in row 1: u = 4 moves to 8, wraps to 0 and hits a joint, so the factor is
    // 0.8, while u = 3 moves to 7 and keeps 1. The second noise takes the stone's number, not the
    // place, so each stone has one shade.
    const auto stones = [&](float width, float height, float shift, float joint, float depth, float range)
    {
        const int row = Floor(v / height);
        const float along = u + (row % 2 != 0 ? shift : 0);
        const float edge = Joint(along, width, joint) * Joint(v, height, joint);
        const float stone = PlaceNoise(Floor(along / width), row, variant + 7) - 0.5f;
        return (1 - depth * (1 - edge)) * (1 + range * stone + 0.05f * dust);
    };
    switch (grain)
    {
    case Grain::Asphalt:
    {
        const float patch = SmoothNoise(u / 8 + static_cast<float>(variant) * 9, v / 8, 3) - 0.5f;
        // Patches differ between variants, so they fade towards the border: 0 at the edge, 0.5 at
        // 3 units in, 1 from 6 on. Without this, neighbouring cells would meet in a visible step.
        const float fade = std::min({u, v, CELL - u, CELL - v, 6.0f}) / 6;
        return 1 + 0.16f * dust + 0.12f * patch * fade;
    }
    case Grain::Slabs:
        return stones(16, 16, 0, 1, 0.22f, 0.1f);
    case Grain::Cobbles:
        return stones(8, 8, 4, 1, 0.28f, 0.22f);
    case Grain::Bricks:
        return isTop ? 1 + 0.1f * dust : stones(8, 4, 4, 1, 0.2f, 0.2f);
    case Grain::Tiles:
        return stones(8, 8, 0, 1, 0.16f, 0.1f);
    case Grain::Plaster:
        return 1 + 0.07f * dust;
    case Grain::Concrete:
        return (1 + 0.08f * dust) * (isTop ? 1 : 1 - 0.1f * (1 - Joint(v, 16, 1)));
    case Grain::Panels:
        return (1 + 0.04f * dust) * (1 - 0.2f * (1 - Joint(u, 32, 1) * Joint(v, 16, 1)));
    case Grain::Planks:
        return stones(32, 6, 13, 1, 0.3f, 0.2f);
    case Grain::Shutter:
        return Wrap(v, 4) < 1 ? 0.66f : 0.94f + 0.04f * Wrap(v, 4);
    case Grain::Gravel:
        return 1 + 0.26f * dust;
    case Grain::Grass:
        return 1 + 0.34f * dust + 0.2f * (PlaceNoise(Floor(u / 2), Floor(v / 3), variant + 5) - 0.5f);
    case Grain::Leaves:
        return 1 + 0.5f * (PlaceNoise(Floor(u / 3), Floor(v / 2), variant + 5) - 0.5f) + 0.3f * dust;
    case Grain::Water:
    {
        // Short glints that lie level on the screen.
        const bool glint = PlaceNoise(Floor((u + v) / 2), Floor((u - v + 64) / 14), variant + 3) > 0.95f;
        const float swell = Ripple(u + v) * Ripple(u - v);
        return (glint ? 1.4f : 1) + 0.05f * swell + 0.04f * dust;
    }
    case Grain::Glass:
        return 0.86f + 0.24f * Wrap((u - v) / 24, 1) + 0.02f * dust;
    case Grain::Metal:
        return 1 + 0.05f * dust;
    case Grain::Flesh:
    {
        const float vein = std::abs(SmoothNoise(u / 5, v / 5, 17) - 0.5f);
        // The noise crosses 0.5 along winding lines, and the narrow band around them becomes the
        // bright veins.
        return vein < 0.06f ? 1.7f : 0.8f + 0.8f * vein + 0.15f * dust;
    }
    case Grain::Earth:
    {
        // Only the middle of a cell differs, so that each fits beside each.
        const float fade = std::clamp(std::min({u, v, CELL - u, CELL - v}) / 6, 0.0f, 1.0f);
        const float common = WrappedNoise(u / 8, v / 8, 4, 17);
        const float own = WrappedNoise(u / 8, v / 8, 4, 18 + variant);
        return 0.8f + 0.4f * (common + fade * (own - common)) + 0.16f * dust;
    }
    case Grain::Hide:
    {
        const float fold = WrappedNoise(u / 8, v / (isTop ? 8 : 4), 4, 23);
        return 0.78f + 0.44f * fold + 0.1f * dust;
    }
    case Grain::Plain:
        break;
    }
    return 1 + 0.03f * dust;
}

// Where a value lies between two others, from -1 to 1.
float Across(float value, float from, float to)
{
    // The low end gives -1 and the high end 1; 14 between 8 and 16 gives 0.5. The two ends must
    // differ.
    return (2 * value - from - to) / (to - from);
}

// Low faces belong to a shape and high faces do not, so boxes side by side never both claim a
// place on their common face. The range test also turns away shapes without thickness before
// Across would divide by it.
bool Contains(const Shape& shape, const Place& place)
{
    const Place& low = shape.low;
    const Place& high = shape.high;
    if (place.x < low.x || place.x >= high.x || place.y < low.y || place.y >= high.y || place.z < low.z ||
        place.z >= high.z)
        return false;
    if (shape.form == Form::Box)
        return true;
    const float x = Across(place.x, low.x, high.x);
    const float y = Across(place.y, low.y, high.y);
    const float z = shape.form == Form::Ball ? Across(place.z, low.z, high.z) : 0;
    return x * x + y * y + z * z < 1;
}

// Draws one cell out of the shapes around it, which are placed relative to its low corner.
class CellPainter
{
public:
    CellPainter(ShapeField& field, int variant) : m_Field(field), m_Variant(static_cast<uint32_t>(variant)) {}

    // The collected materials are moved out at the end, so a painter is good for one tile only.
    PaintedTile Paint()
    {
        Canvas canvas(TILE_WIDTH, TILE_HEIGHT);
        canvas.Paint([this](int column, int row)
            { return PaintPixel(static_cast<float>(column), static_cast<float>(row)); });
        return {canvas.ToPicture(), std::move(m_Seen), std::move(m_Made)};
    }

private:
    struct Glimpse
    {
        Colour colour = {0, 0, 0, 0};
        const Shape* shape = nullptr;
        bool isTop = false;
    };

    // Four looks at every pixel smooth its edges; where the first two see the same thing, they do.
    Colour PaintPixel(float column, float row)
    {
        // The entry must exist before the first look, because Light writes the material into the
        // last one. The last look that meets a shape wins; a pixel that sees nothing keeps 0,
        // which is also the number of the first material.
        m_Made.push_back(0);
        float shade = -1; // close enough for the whole pixel
        const Glimpse looks[] = {
            Look(column + 0.25f, row + 0.25f, shade), Look(column + 0.75f, row + 0.75f, shade)};
        Colour sum = {0, 0, 0, 0};
        const auto add = [&sum](const Glimpse& look)
        {
            if (look.shape)
                sum = {sum.red + look.colour.red, sum.green + look.colour.green, sum.blue + look.colour.blue,
                    sum.alpha + 1};
        };
        add(looks[0]);
        add(looks[1]);
        // Two looks that agree both hit or both miss, so one hit is enough to tell. If they
        // differ, at least two of four must hit: the pixel then takes the average of the hits,
        // otherwise it stays empty. It is never half transparent.
        float enough = 1;
        if (looks[0].shape != looks[1].shape || looks[0].isTop != looks[1].isTop)
        {
            add(Look(column + 0.75f, row + 0.25f, shade));
            add(Look(column + 0.25f, row + 0.75f, shade));
            enough = 2;
        }
        if (sum.alpha < enough)
            return {0, 0, 0, 0};
        return {sum.red / sum.alpha, sum.green / sum.alpha, sum.blue / sum.alpha, 1};
    }

    const Shape* Find(const Place& place) const { return m_Field.Find(place); }
    bool IsFull(float x, float y, float z) const { return Find({x, y, z}) != nullptr; }

    // Walks down one line of sight. A place appears in column 32 + x - y and row 16 + (x + y) / 2
    // - z, so lowering x, y and z by 1 together stays on the same spot of the picture. The corner
    // x = y = 0, z = 16 appears in column 32, row 0.
    Glimpse Look(float column, float row, float& shade)
    {
        // The corners of the tile's box lie outside the cell; the steps of its slanted edges belong to it.
        if (std::abs(column - CELL) / 2 > std::min(row, TILE_HEIGHT - row) + LEVEL + 1)
            return {};
        float across = std::clamp(column - CELL, -31.6f, 31.6f) / 2;
        const float down = row - LEVEL;
        // The bounds keep z between 0 and 16 and x and y between 0 and 32. They are functions
        // because across may still change below.
        const auto lowest = [&] { return std::max({0.0f, -down - across, -down + across}); };
        const auto highest = [&] { return std::min({LEVEL, CELL - down - across, CELL - down + across}); };
        if (lowest() >= highest())
            across -= std::copysign((lowest() - highest()) / 2 + 0.1f, across);
        const float low = lowest();
        for (float z = highest() - 0.05f; z > low; z -= 1)
        {
            const Place place = {z + down + across, z + down - across, z};
            if (const Shape* shape = Find(place))
                return Light(*shape, place, shade);
            // Skips steps that are sure to stay in the air; the loop adds one more. With 2.7 units
            // left to the block's low side CountAir answers 2, so z falls by 3 and lands just past
            // it. Find has to come first, as it works out the block.
            z -= static_cast<float>(m_Field.CountAir(place));
        }
        return {};
    }

    Glimpse Light(const Shape& shape, const Place& at, float& shade)
    {
        // The walk goes in steps of 1, so it can be up to 1 unit deep when it meets a shape; 1.3
        // reaches back out through the face.
        constexpr float STEP = 1.3f;
        const bool openTop = !IsFull(at.x, at.y, at.z + STEP);
        const bool openRight = !IsFull(at.x + STEP, at.y, at.z);
        const bool openLeft = !IsFull(at.x, at.y + STEP, at.z);
        const Material& material = shape.material;
        const auto seen = std::find(m_Seen.begin(), m_Seen.end(), material);
        // For a new material this is the end, whose distance is the number that it gets below. It
        // is taken before the push, which may make the iterator invalid.
        m_Made.back() = static_cast<uint8_t>(seen - m_Seen.begin());
        if (seen == m_Seen.end())
            m_Seen.push_back(material);

        float light = 1;
        float u = at.x;
        float v = at.y;
        // Round shapes have no inner corners: a spot of theirs that seems closed in lies at their edge.
        const bool isTop = openTop || (shape.form == Form::Box && !openRight && !openLeft);
        if (!isTop)
        {
            // On walls v is the height and u runs along the wall: y on a right face, x on a left
            // one. Where both are open, right wins.
            u = openRight ? at.y : at.x;
            v = at.z;
        }
        if (shape.form != Form::Box && !(shape.form == Form::Column && openTop))
            light = RoundLight(shape, at);
        else if (!isTop)
            light = openRight ? 0.8f : 0.6f;
        // Shiny things keep half the contrast, so a left wall rises from 0.6 to 0.8, and they skip
        // edge light and shade.
        if (material.shines)
            light = 0.5f + light / 2;
        else
        {
            // Edges that face the sky catch some light, corners lie in the shade.
            const int open = int{openTop} + int{openRight} + int{openLeft};
            if (open > 1 && shape.form == Form::Box)
                light *= 1.14f;
            // Shade costs eight lookups, so the first hit on a dull material works it out for all
            // looks of the pixel. Below 0 means not yet known.
            if (shade < 0)
                shade = Shade(at, isTop, openRight);
            light *= 1 - 0.5f * shade;
        }
        light *= GrainLight(material.grain, u, v, isTop, IsVaried(material.grain) ? m_Variant : 0);
        const Colour& colour = material.colour;
        return {{std::min(255.0f, colour.red * light), std::min(255.0f, colour.green * light),
                    std::min(255.0f, colour.blue * light)},
            &shape, isTop};
    }

    // Facing right (x = 1, y = 0) gives 0.88 and facing left (x = 0, y = 1) gives 0.58, close to
    // the 0.8 and 0.6 of flat walls.
    static float RoundLight(const Shape& shape, const Place& at)
    {
        const float x = Across(at.x, shape.low.x, shape.high.x);
        const float y = Across(at.y, shape.low.y, shape.high.y);
        const float z = shape.form == Form::Ball ? Across(at.z, shape.low.z, shape.high.z) : 0;
        return std::clamp(0.66f + 0.22f * x - 0.08f * y + 0.3f * z, 0.3f, 1.1f);
    }

    // How much of the surroundings hides the sky.
    float Shade(const Place& at, bool isTop, bool isRight) const
    {
        int full = 0;
        int looks = 0;
        for (const float reach : {3.5f, 9.0f})
            for (const auto& [across, up] : {Spot{1, 0}, {0, 1}, {-1, 0}, {0, -1}})
            {
                const float a = reach * across;
                const float b = reach * up;
                // The far ring also looks further out, 5 units against about 3.2. No offset may
                // exceed TILE_MARGIN, since Find checks no range; the largest here is 9 of 11.
                const float out = 2 + reach / 3;
                looks++;
                if (isTop)
                    full += IsFull(at.x + a, at.y + b, at.z + out);
                else if (isRight)
                    full += IsFull(at.x + out, at.y + a, at.z + b);
                else
                    full += IsFull(at.x + a, at.y + out, at.z + b);
            }
        // Two full places of eight give 0.25, which Light turns into a factor of 0.875.
        return static_cast<float>(full) / static_cast<float>(looks);
    }

    ShapeField& m_Field;
    std::vector<Material> m_Seen;
    std::vector<uint8_t> m_Made;
    uint32_t m_Variant;
};

} // namespace

// Light passes the variant on for these grains alone and 0 for others, so a grain missing here
// looks the same in all variants.
bool IsVaried(Grain grain)
{
    return grain == Grain::Asphalt || grain == Grain::Grass || grain == Grain::Slabs ||
           grain == Grain::Water || grain == Grain::Cobbles || grain == Grain::Earth;
}

const Shape* FindShape(std::span<const Shape> shapes, const Place& place)
{
    // Goes from the back because later shapes override earlier ones. A hole ends the search with
    // air, yet a shape added after the hole can fill it again.
    for (auto shape = shapes.rbegin(); shape != shapes.rend(); ++shape)
        if (Contains(*shape, place))
            return shape->isHole ? nullptr : &*shape;
    return nullptr;
}

ShapeField::ShapeField(const std::vector<Shape>& shapes) : m_Shapes(shapes) {}

const Shape* ShapeField::Find(const Place& place)
{
    // Adding the margin keeps the value from being negative, as the cast rounds towards zero. From
    // -9 to 41 across gives blocks 0 to 13, and a height of 25 gives block 9, the last ones there
    // are.
    const auto x = static_cast<int>((place.x + TILE_MARGIN) / BLOCK);
    const auto y = static_cast<int>((place.y + TILE_MARGIN) / BLOCK);
    const auto z = static_cast<int>((place.z + TILE_MARGIN) / BLOCK);
    Block& block = m_Blocks[x + WIDTH * (y + WIDTH * z)];
    if (block.state == State::Unknown)
        block = Examine(x, y, z);
    // In a mixed block the search starts at the last shape that reaches into it; those behind it
    // in the list cannot matter there.
    return block.state == State::Uniform ? block.shape : FindShape({m_Shapes.data(), block.shape + 1}, place);
}

int ShapeField::CountAir(const Place& place) const
{
    const Place inside = {place.x + TILE_MARGIN, place.y + TILE_MARGIN, place.z + TILE_MARGIN};
    const auto x = static_cast<int>(inside.x / BLOCK);
    const auto y = static_cast<int>(inside.y / BLOCK);
    const auto z = static_cast<int>(inside.z / BLOCK);
    // A block not yet examined also answers 0, which only makes the walk slower. Full blocks are
    // uniform too, so the caller must know that the place is air.
    if (m_Blocks[x + WIDTH * (y + WIDTH * z)].state != State::Uniform)
        return 0;
    return static_cast<int>(std::min({inside.x - static_cast<float>(x) * BLOCK,
        inside.y - static_cast<float>(y) * BLOCK, inside.z - static_cast<float>(z) * BLOCK}));
}

ShapeField::Block ShapeField::Examine(int x, int y, int z) const
{
    const Place low = {static_cast<float>(x) * BLOCK - TILE_MARGIN,
        static_cast<float>(y) * BLOCK - TILE_MARGIN, static_cast<float>(z) * BLOCK - TILE_MARGIN};
    const Place high = {low.x + BLOCK, low.y + BLOCK, low.z + BLOCK};
    // The first shape from the back that touches the block decides. Only a box counts as covering
    // it; round shapes leave it mixed, to be tested place by place.
    for (auto shape = m_Shapes.rbegin(); shape != m_Shapes.rend(); ++shape)
    {
        if (shape->low.x >= high.x || shape->high.x <= low.x || shape->low.y >= high.y ||
            shape->high.y <= low.y || shape->low.z >= high.z || shape->high.z <= low.z)
            continue;
        const bool covers = shape->form == Form::Box && shape->low.x <= low.x && shape->high.x >= high.x &&
                            shape->low.y <= low.y && shape->high.y >= high.y && shape->low.z <= low.z &&
                            shape->high.z >= high.z;
        if (!covers)
            return {&*shape, State::Mixed};
        return {shape->isHole ? nullptr : &*shape, State::Uniform};
    }
    return {nullptr, State::Uniform};
}

// One field can serve several variants, since its blocks depend on the shapes alone.
PaintedTile PaintTile(ShapeField& field, int variant)
{
    return CellPainter(field, variant).Paint();
}
