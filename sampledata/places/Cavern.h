#pragma once

#include "CityDesigns.h"

#include <array>
#include <initializer_list>
#include <span>

// What lies below the ground: hollows in rock, seen from above as if the rock over them had been lifted off.
// Walls at the back are high, those in front are low, so that nobody disappears behind them.

struct CavernStyle
{
    Material floor;
    Material wall;
    Material top;          // of the walls
    Material liquid;       // in pits
    int light = 0;         // of the liquid
    bool isBuilt = false;  // of straight walls, otherwise grown or dug
    bool isForest = false; // trunks below crowns
};

// Something that rises from the rock around place `at`, in cells and, upwards, in world units.
struct Mound
{
    Place at;
    Place radii;
    Material material;
};

// The sides of a slot where ways go on, and those of them where the same hall does.
struct Openings
{
    int sides = 0;
    int halls = 0;
    int pillars = 0; // a bit for each corner at which it ends, though it goes on at both sides

    // A corner is named by its sides.
    bool EndsAt(int corner) const { return (pillars >> corner & 1) != 0; }
};
constexpr Openings EVERYWHERE{ROAD_X | ROAD_Y, ROAD_X | ROAD_Y};

// One slot of it.
class Cavern
{
public:
    // Solid rock.
    explicit Cavern(const CavernStyle& style) : m_Style(style) {}

    // From the sides to the middle, which lies somewhat aside where the way goes straight on.
    void DigTunnels(const Openings& openings, int bend = 0);
    // As wide as the slot.
    void DigHall(const Openings& openings);
    // The same without pillars where it goes on around a corner.
    void DigCourt(const Openings& openings);

    // In cells of the slot; what lies just outside belongs to the neighbours.
    void Fill(int x1, int y1, int x2, int y2);
    void Dig(int x1, int y1, int x2, int y2);
    void Sink(int x1, int y1, int x2, int y2); // floors become pits
    bool IsFloor(int x, int y) const { return At(x, y) == Ground::Floor; }

    BlockModel Build() const;
    // Covers the rock where it hides nobody. They come again every five cells, and so go on from slot to
    // slot; none reaches over a border behind which nobody draws the rest of it.
    void AddMounds(
        BlockModel& model, std::span<const Mound> mounds, const Openings& neighbours = EVERYWHERE) const;

private:
    enum class Ground : uint8_t
    {
        Rock,
        Floor,
        Pit,
    };
    struct Rock
    {
        int height = 0; // in levels above the ground; none where one can walk
        bool isRound = false;

        bool operator==(const Rock&) const = default;
    };
    static constexpr int SIZE = BlockModel::SIZE;
    static constexpr int WIDTH = SIZE + 2;

    Ground At(int x, int y) const;
    void Put(int x1, int y1, int x2, int y2, Ground ground);
    void OpenSides(const Openings& openings);
    Rock RockAt(int x, int y) const;
    void AddBulge(BlockModel& model, int x, int y, float top) const;

    CavernStyle m_Style;
    std::array<Ground, WIDTH * WIDTH> m_Ground{};
};

BlockModel BuildHall(const CavernStyle& style, const Openings& openings);
// As far as the slot reaches.
BlockModel DesignWideWater(const CavernStyle& style);

// A court whose closed walls at the back are painted.
template <class Paint> BlockModel BuildCourt(const CavernStyle& style, const Openings& openings, Paint paint)
{
    Cavern cavern(style);
    cavern.DigCourt(openings);
    BlockModel model = cavern.Build();
    for (const RoadSide side : {ROAD_UP, ROAD_LEFT})
        if ((openings.sides & side) == 0)
            paint(model, side);
    return model;
}

// What runs along closed walls at the back, at the same height in all rooms.
struct WallBand
{
    float low = 0, high = 0; // above the floor
    float depth = 0;
    Material material;
};
void AddWallBands(BlockModel& model, const Openings& openings, std::initializer_list<WallBand> bands);
