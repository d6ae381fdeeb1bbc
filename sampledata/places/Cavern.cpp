/*
 * Carves rooms and ways out of a grid of rock and turns the grid into a model. A Cavern starts as
 * solid rock; the digging methods change cells to floor, Sink changes floor to pit, and Build
 * reads the finished grid, so later digging does not show in a model already built. The grid has a
 * margin of one cell around the slot: there the digging records where a neighbour goes on, and
 * RockAt needs that to choose the height of walls at the border.
 */
#include "places/Cavern.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

Cavern::Ground Cavern::At(int x, int y) const
{
    // Cells beyond the margin read as the nearest one in it: with SIZE 10, x = 13 gives the cell
    // at x = 10. RockAt and AddMounds look that far out.
    return m_Ground[std::clamp(x + 1, 0, WIDTH - 1) + WIDTH * std::clamp(y + 1, 0, WIDTH - 1)];
}

void Cavern::Put(int x1, int y1, int x2, int y2, Ground ground)
{
    // Ranges are cut to the grid, -1 to SIZE, and a reversed range changes nothing.
    for (int y = std::max(y1, -1); y <= std::min(y2, SIZE); y++)
        for (int x = std::max(x1, -1); x <= std::min(x2, SIZE); x++)
            m_Ground[x + 1 + WIDTH * (y + 1)] = ground;
}

void Cavern::Fill(int x1, int y1, int x2, int y2)
{
    Put(x1, y1, x2, y2, Ground::Rock);
}

void Cavern::Dig(int x1, int y1, int x2, int y2)
{
    Put(x1, y1, x2, y2, Ground::Floor);
}

void Cavern::Sink(int x1, int y1, int x2, int y2)
{
    // Goes cell by cell, since rock within the range has to stay rock.
    for (int y = y1; y <= y2; y++)
        for (int x = x1; x <= x2; x++)
            if (IsFloor(x, y))
                Put(x, y, x, y, Ground::Pit);
}

void Cavern::OpenSides(const Openings& openings)
{
    // A hall opens cells 1 to 8 of a side, a mere way 3 to 6. The strips dug below are two cells
    // deep, the border cell and the margin behind it, so that no wall rises across the opening.
    const auto from = [&](RoadSide side) { return (openings.halls & side) != 0 ? 1 : 3; };
    const auto to = [&](RoadSide side) { return SIZE - 1 - from(side); };
    if ((openings.sides & ROAD_LEFT) != 0)
        Dig(-1, from(ROAD_LEFT), 0, to(ROAD_LEFT));
    if ((openings.sides & ROAD_RIGHT) != 0)
        Dig(SIZE - 1, from(ROAD_RIGHT), SIZE, to(ROAD_RIGHT));
    if ((openings.sides & ROAD_UP) != 0)
        Dig(from(ROAD_UP), -1, to(ROAD_UP), 0);
    if ((openings.sides & ROAD_DOWN) != 0)
        Dig(from(ROAD_DOWN), SIZE - 1, to(ROAD_DOWN), SIZE);
}

void Cavern::DigTunnels(const Openings& openings, int bend)
{
    const int sides = openings.sides;
    OpenSides(openings);
    if (bend != 0 && (sides == ROAD_X || sides == ROAD_Y))
    {
        // The way stays four cells wide. With bend 1 along x, rows 3 to 7 are dug and row 3 is
        // filled again in columns 4 and 5, which leaves rows 4 to 7; with bend -1 it is rows 2 to
        // 5.
        const int from = std::min(3, 3 + bend);
        const int to = std::max(6, 6 + bend);
        const bool alongX = sides == ROAD_X;
        const auto dig = [&](int x1, int y1, int x2, int y2)
        { alongX ? Dig(x1, y1, x2, y2) : Dig(y1, x1, y2, x2); };
        dig(1, 3, 8, 6);
        dig(2, from, 7, to);
        if (bend > 0)
            alongX ? Fill(4, 3, 5, 2 + bend) : Fill(3, 4, 2 + bend, 5);
        else
            alongX ? Fill(4, 7 + bend, 5, 6) : Fill(7 + bend, 4, 6, 5);
        return;
    }
    // Each arm includes the middle block, 3 to 6, so arms join there, and a single one ends there.
    if ((sides & ROAD_LEFT) != 0)
        Dig(1, 3, 6, 6);
    if ((sides & ROAD_RIGHT) != 0)
        Dig(3, 3, 8, 6);
    if ((sides & ROAD_UP) != 0)
        Dig(3, 1, 6, 6);
    if ((sides & ROAD_DOWN) != 0)
        Dig(3, 3, 6, 8);
}

void Cavern::DigHall(const Openings& openings)
{
    OpenSides(openings);
    Dig(1, 1, 8, 8);
    if (m_Style.isBuilt)
        return;
    // No corners but those between two parts of a hall.
    struct Corner
    {
        int sides, x, y;
    };
    // Three cells are filled at a corner, at the upper left (1, 1), (2, 1) and (1, 2). A hall on
    // either side prevents it, as rock there would narrow that side's opening.
    for (const auto& [corner, x, y] : {Corner{ROAD_LEFT | ROAD_UP, 1, 1}, {ROAD_RIGHT | ROAD_UP, 8, 1},
             {ROAD_LEFT | ROAD_DOWN, 1, 8}, {ROAD_RIGHT | ROAD_DOWN, 8, 8}})
        if ((openings.halls & corner) == 0)
        {
            const int inwardsX = x == 1 ? 1 : -1;
            const int inwardsY = y == 1 ? 1 : -1;
            Fill(x, y, x, y);
            Fill(x + inwardsX, y, x + inwardsX, y);
            Fill(x, y + inwardsY, x, y + inwardsY);
        }
}

void Cavern::DigCourt(const Openings& openings)
{
    DigHall(openings);
    // These are the first cells of two-by-two blocks across the slot's corners: -1 covers -1 and
    // 0, 9 covers 9 and 10.
    for (const int y : {-1, SIZE - 1})
        for (const int x : {-1, SIZE - 1})
        {
            const int sides = (x < 0 ? ROAD_LEFT : ROAD_RIGHT) | (y < 0 ? ROAD_UP : ROAD_DOWN);
            if ((openings.halls & sides) == sides && !openings.EndsAt(sides))
                Dig(x, y, x + 1, y + 1); // one of these cells belongs to a neighbour
        }
}

void Cavern::AddMounds(BlockModel& model, std::span<const Mound> mounds, const Openings& neighbours) const
{
    constexpr int PERIOD = 5;
    // Three levels is the height RockAt gives to rock with no open cell around it, so the mounds
    // sit on that surface.
    const float top = Levels(GROUND + 3);
    const auto isFree = [this](int x, int y)
    {
        // Looks three cells back but only one ahead, because a mound hides what lies behind it,
        // towards smaller x and y. Pits count as open too.
        for (int row = y - 3; row <= y + 1; row++)
            for (int column = x - 3; column <= x + 1; column++)
                if (At(column, row) != Ground::Rock)
                    return false;
        return true;
    };
    const auto isWhole = [&](float x, float y)
    {
        constexpr float REACH = 1.2f;
        const auto crosses = [](float place, RoadSide near, RoadSide far) {
            return place < REACH ? near : place > SIZE - REACH ? far : 0;
        };
        // A mound within 1.2 cells of a border, or beyond it, needs a neighbour on that side to
        // draw the rest. Near a corner it needs both neighbours and no pillar there.
        const int sides = crosses(x, ROAD_LEFT, ROAD_RIGHT) | crosses(y, ROAD_UP, ROAD_DOWN);
        return (sides & ~neighbours.sides) == 0 && !neighbours.EndsAt(sides);
    };
    // Starts a period early for mounds centred outside that reach in. SIZE must stay a multiple of
    // PERIOD, or the pattern would break at the border.
    for (int y = -PERIOD; y <= SIZE; y += PERIOD)
        for (int x = -PERIOD; x <= SIZE; x += PERIOD)
            for (const Mound& mound : mounds)
            {
                const float left = mound.at.x + static_cast<float>(x);
                const float back = mound.at.y + static_cast<float>(y);
                if (isWhole(left, back) &&
                    isFree(static_cast<int>(std::floor(left)), static_cast<int>(std::floor(back))))
                    model.AddBall({Cells(left), Cells(back), top + mound.at.z}, mound.radii, mound.material,
                        Body::Loose);
            }
}

Cavern::Rock Cavern::RockAt(int x, int y) const
{
    const auto isOpen = [&](int dx, int dy) { return At(x + dx, y + dy) != Ground::Rock; };
    if (isOpen(0, 0))
        return {};
    const bool hides = isOpen(-1, 0) || isOpen(0, -1) || isOpen(-1, -1);
    const bool isSeen = isOpen(1, 0) || isOpen(0, 1) || isOpen(1, 1);
    const bool isEdge = hides || isSeen || isOpen(1, -1) || isOpen(-1, 1);
    // Hiding wins over being seen: a wall one cell thick between two rooms stays one level high.
    // The two remaining diagonals only make the rock round and leave its height alone.
    return {hides ? 1 : isSeen ? 6 : 3, isEdge && !m_Style.isBuilt};
}

// Bulges that run into each other. Bodies may touch them, but stop at the rock itself, which lies over them.
void Cavern::AddBulge(BlockModel& model, int x, int y, float top) const
{
    // More than half a cell, so bulges 32 units apart overlap.
    constexpr float RADIUS = 22;
    const float middleX = Cells(x) + 16;
    const float middleY = Cells(y) + 16;
    const float rim = top - 6;
    if (m_Style.isForest)
    {
        // The box stops at 26 so that the trunks, which reach 31, stand out in front of it.
        model.AddBox({Cells(x), Cells(y), 0}, {Cells(x) + 26, Cells(y) + 26, rim}, m_Style.wall);
        for (const Spot& trunk : {Spot{27, 12}, {12, 27}})
            model.AddColumn(Cells(x) + trunk.x, Cells(y) + trunk.y, 4, GROUND_TOP, rim, Look::BARK);
        model.AddBall({middleX, middleY, rim - 4}, {25, 25, 15}, m_Style.top, Body::Loose);
        return;
    }
    model.AddColumn(middleX, middleY, RADIUS, GROUND_TOP, rim, m_Style.wall, Body::Loose);
    model.AddBall({middleX, middleY, rim}, {RADIUS, RADIUS, 10}, m_Style.top, Body::Loose);
    model.AddBox({Cells(x), Cells(y), 0}, {Cells(x + 1), Cells(y + 1), rim}, m_Style.wall);
}

BlockModel Cavern::Build() const
{
    constexpr float OUTSIDE = 16; // so that no edge shows where the neighbours go on
    BlockModel model;
    model.AddBox(
        {-OUTSIDE, -OUTSIDE, 0}, {Cells(SIZE) + OUTSIDE, Cells(SIZE) + OUTSIDE, GROUND_TOP}, m_Style.floor);
    for (int y = -1; y <= SIZE; y++)
        for (int x = -1; x <= SIZE; x++)
            if (At(x, y) == Ground::Pit)
            {
                // The floor slab must exist before this cut, and the liquid then lies one level
                // lower.
                model.CutCells(x, y, 1, x, y, 1);
                model.AddCells(x, y, 0, x, y, 0, m_Style.liquid);
                // The margin has cells of neighbours, for which this model takes no notes.
                if (x >= 0 && y >= 0 && x < SIZE && y < SIZE)
                    model.Note(x, y, 0).water = true;
            }
    for (int y = -1; y <= SIZE; y++)
        for (int x = -1; x <= SIZE; x++)
        {
            const Rock rock = RockAt(x, y);
            const float top = Levels(GROUND + rock.height);
            if (rock.isRound)
                AddBulge(model, x, y, top);
            if (rock.height == 0 || rock.isRound)
                continue;
            // Equal rocks in a row become one long box. The inner loop moves x itself, so the
            // outer one continues behind the run.
            const int first = x;
            while (x < SIZE && RockAt(x + 1, y) == rock)
                x++;
            const Place low = {Cells(first), Cells(y), 0};
            const Place high = {Cells(x + 1), Cells(y + 1), top};
            model.AddBox(low, {high.x, high.y, top - 4}, m_Style.wall);
            model.AddBox({low.x, low.y, top - 4}, high, m_Style.top);
        }
    return model;
}

void AddWallBands(BlockModel& model, const Openings& openings, std::initializer_list<WallBand> bands)
{
    // Bands start where the floor of a hall does, at cell 1, and grow by their depth into the
    // room.
    const float wall = Cells(1);
    const float end = Cells(BlockModel::SIZE - 1);
    for (const WallBand& band : bands)
    {
        const float low = GROUND_TOP + band.low;
        const float high = GROUND_TOP + band.high;
        if ((openings.sides & ROAD_UP) == 0)
            model.AddBox({wall, wall, low}, {end, wall + band.depth, high}, band.material, Body::Loose);
        if ((openings.sides & ROAD_LEFT) == 0)
            model.AddBox({wall, wall, low}, {wall + band.depth, end, high}, band.material, Body::Loose);
    }
}

BlockModel BuildHall(const CavernStyle& style, const Openings& openings)
{
    Cavern cavern(style);
    cavern.DigHall(openings);
    return cavern.Build();
}

BlockModel DesignWideWater(const CavernStyle& style)
{
    Cavern cavern(style);
    cavern.DigCourt(EVERYWHERE);
    // With all sides and corners open no rock is left in the slot, so every cell of it sinks; the
    // margin stays floor.
    cavern.Sink(0, 0, BlockModel::SIZE - 1, BlockModel::SIZE - 1);
    return cavern.Build();
}
