#include "CityDesigns.h"

#include <algorithm>

namespace
{

struct Rectangle
{
    int x1, y1, x2, y2; // the outer walls, inclusive
};

enum class Front
{
    Windows,
    WideWindows,
    TallWindows,
};

struct Style
{
    Material wall;
    Material trim;
    Material foot; // of the ground floor
    Front front{};
};

constexpr Material Concrete(const Colour& colour)
{
    return {colour, Grain::Concrete};
}
constexpr Material Bricks(const Colour& colour)
{
    return {colour, Grain::Bricks};
}
constexpr Material Plaster(const Colour& colour)
{
    return {colour, Grain::Plaster};
}
constexpr Material Panels(const Colour& colour)
{
    return {colour, Grain::Panels};
}

// Two for each district.
constexpr Style STYLES[HOUSE_STYLES] = {
    {Plaster({150, 138, 112}), Concrete({112, 92, 74}), Bricks({112, 98, 84}), Front::WideWindows},
    {Plaster({106, 126, 138}), Concrete({146, 152, 154}), Bricks({78, 92, 104}), Front::TallWindows},
    {Bricks({126, 76, 66}), Concrete({152, 146, 134}), Concrete({102, 100, 98}), Front::Windows},
    {Bricks({78, 104, 100}), Concrete({134, 140, 130}), Concrete({66, 82, 82}), Front::TallWindows},
    {Panels({114, 120, 122}), Concrete({74, 86, 96}), Concrete({80, 88, 94}), Front::WideWindows},
    {Panels({72, 90, 108}), Concrete({136, 144, 148}), Concrete({58, 70, 82}), Front::TallWindows},
};

constexpr float INSET = 3; // walls stand back behind trims and frames

// One face of a house that the player sees: towards +x or +y.
struct Face
{
    BlockModel& model;
    bool towardsX;
    float plane; // where the wall's cells end

    // `along` runs over the face, `depth` counts from its plane inwards.
    void Add(float from, float to, float low, float high, float deep, float shallow,
        const Material& material) const
    {
        if (towardsX)
            model.AddBox({plane - deep, from, low}, {plane - shallow, to, high}, material);
        else
            model.AddBox({from, plane - deep, low}, {to, plane - shallow, high}, material);
    }
    void Cut(float from, float to, float low, float high, float deep, float shallow) const
    {
        if (towardsX)
            model.CutBox({plane - deep, from, low}, {plane - shallow, to, high});
        else
            model.CutBox({from, plane - deep, low}, {to, plane - shallow, high});
    }
    CellNote& Note(int along, int z) const
    {
        const int wall = static_cast<int>(plane) / 32 - 1;
        return towardsX ? model.Note(wall, along, z) : model.Note(along, wall, z);
    }
};

void AddWindow(const Face& face, int cell, int cells, int base, const Style& style, bool lit, bool tall)
{
    const float from = Cells(cell) + 6;
    const float to = Cells(cell + cells) - 6;
    const float low = Levels(base) + (tall ? 8 : 24);
    const float high = Levels(base) + 68;
    face.Add(from - 3, to + 3, low - 3, high + 3, 8, 1, style.trim);
    face.Cut(from, to, low, high, 8, 0);
    face.Add(from, to, low, high, 12, 7, lit ? Look::LIT_GLASS : Look::GLASS);
    for (int i = 1; i < 2 * cells; i++)
    {
        const float bar = from + (to - from) * static_cast<float>(i) / static_cast<float>(2 * cells);
        face.Add(bar - 1, bar + 1, low, high, 8, 4, style.trim);
    }
    face.Add(from - 4, to + 4, low - 5, low - 2, 8, 0, style.trim);
    if (lit)
        for (int i = 0; i < cells; i++)
            for (int z = base + (tall ? 0 : 1); z <= base + 4; z++)
            {
                CellNote& note = face.Note(cell + i, z);
                note.type = LIGHT_POINT;
                note.light = 13 | LIGHT_GLOWS | LIGHT_RED | LIGHT_GREEN;
            }
}

// An opening two cells wide and four levels high, which the game closes with a door.
void AddDoor(const Face& face, int cell, int base, const Style& style, bool hasLamp)
{
    const float from = Cells(cell);
    const float to = from + 64;
    const float low = Levels(base);
    face.Add(from - 6, to + 6, low, low + 70, 32, 0, style.trim);
    face.Cut(from, to, low, low + 64, 33, -1);
    for (int i = 0; i < 2; i++)
    {
        CellNote& note = face.Note(cell + i, base);
        note.object = true;
        note.kind = OBJECT_DOOR;
    }
    if (!hasLamp)
        return;
    face.Add(from + 26, to - 26, low + 70, low + 76, 6, 0, Look::LAMP);
    CellNote& lamp = face.Note(cell, base + 4);
    lamp.type = LIGHT_POINT;
    lamp.light = 3 | LIGHT_RED | LIGHT_GREEN;
}

void AddWalls(BlockModel& model, const Rectangle& house, int base, const Material& wall)
{
    model.AddBox({Cells(house.x1), Cells(house.y1), Levels(base)},
        {Cells(house.x2 + 1) - INSET, Cells(house.y2 + 1) - INSET, Levels(base + STOREY - 1)}, wall);
    model.CutCells(house.x1 + 1, house.y1 + 1, base, house.x2 - 1, house.y2 - 1, base + STOREY - 2);
}

// The ceiling of one storey and the floor of the next, seen from outside as a band.
void AddSlab(BlockModel& model, const Rectangle& house, int level, const Material& top, const Material& band)
{
    model.AddCells(house.x1, house.y1, level, house.x2, house.y2, level, band);
    model.AddBox({Cells(house.x1) + 8, Cells(house.y1) + 8, Levels(level) + 1},
        {Cells(house.x2 + 1) - 8, Cells(house.y2 + 1) - 8, Levels(level + 1)}, top);
}

// Three cells of steps towards -y, with the hole that they need in the slab above.
void AddStairs(BlockModel& model, int x, int bottom, int base, const Material& material)
{
    model.CutCells(x, bottom - 3, base, x, bottom - 1, base + STOREY - 1);
    for (int n = 0; n < 3; n++)
    {
        const int y = bottom - 1 - n;
        for (int step = 0; step < 4; step++)
        {
            const float near = Cells(y + 1) - static_cast<float>(step) * 8;
            model.AddBox({Cells(x), near - 8, Levels(base)},
                {Cells(x + 1), near, Levels(base + 2 * n) + static_cast<float>(step + 1) * 8}, material);
        }
        model.Note(x, y, base + 2 * n).type = CELL_STAIRS_MINUS_Y;
        model.Note(x, y, base + 2 * n + 1).type = CELL_STAIRS_MINUS_Y + 1;
    }
}

void AddParapet(
    BlockModel& model, const Rectangle& house, int level, const Material& material, const Material& rim)
{
    const float left = Cells(house.x1);
    const float top = Cells(house.y1);
    const float right = Cells(house.x2 + 1);
    const float bottom = Cells(house.y2 + 1);
    const float low = Levels(level);
    model.AddBox({left, top, low}, {right, bottom, low + 10}, material);
    model.AddBox({left, top, low + 10}, {right, bottom, low + 14}, rim);
    model.CutBox({left + 9, top + 9, low}, {right - 9, bottom - 9, low + 15});
}

// Up to the standing level above the roof's floor, in the wall of column (x, y), seen from +x.
void AddLadder(BlockModel& model, int x, int y, int foot, int roof)
{
    const float wall = Cells(x + 1);
    const float side = Cells(y);
    const float low = Levels(foot);
    const float high = Levels(roof);
    model.CutBox({wall - 8, side + 5, low}, {wall, side + 27, high});
    for (float z = low + 5; z < high; z += 8)
        model.AddBox({wall - 5, side + 7, z}, {wall - 3, side + 25, z + 2}, Look::KERB);
    for (const float rail : {6.0f, 23.0f})
        model.AddBox({wall - 6, side + rail, low}, {wall - 2, side + rail + 3, high + 12}, Look::KERB);
    for (int z = foot; z < roof - 1; z++)
        model.Note(x, y, z).type = CELL_LADDER;
    model.Note(x, y, roof - 1).type = CELL_LADDER_EXIT;
    model.Note(x, y, roof).type = CELL_EMPTY;
}

void AddRoofThings(BlockModel& model, const Rectangle& house, int level, Dice& dice)
{
    const float z = Levels(level);
    const float right = Cells(house.x2);
    const float bottom = Cells(house.y2);
    const float left = Cells(house.x1 + 1);
    const float top = Cells(house.y1 + 1);
    const auto airCooler = [&](float x, float y)
    {
        model.AddBox({x, y, z + 3}, {x + 28, y + 28, z + 26}, Look::CONCRETE);
        model.AddColumn(x + 14, y + 14, 10, z + 20, z + 27, Look::DARK_METAL);
        model.AddBox({x + 2, y + 2, z}, {x + 26, y + 26, z + 3}, Look::DARK_METAL);
    };
    airCooler(right - 30, top + 2);
    if (dice.Chance(0.6f))
        airCooler(right - 30, top + 34);
    if (dice.Chance(0.5f))
    {
        // A water tank on legs.
        const float x = right - 30;
        const float y = bottom - 30;
        for (const Spot& leg : {Spot{-18, -18}, {14, -18}, {-18, 14}, {14, 14}})
            model.AddBox({x + leg.x, y + leg.y, z}, {x + leg.x + 4, y + leg.y + 4, z + 22}, Look::DARK_METAL);
        model.AddColumn(x, y, 25, z + 20, z + 62, {{104, 82, 66}, Grain::Planks});
        model.AddColumn(x, y, 26, z + 60, z + 64, Look::METAL);
        model.AddColumn(x, y, 14, z + 64, z + 69, Look::METAL);
    }
    else
    {
        model.AddColumn(right - 16, bottom - 14, 1.5f, z, z + 78, Look::METAL);
        model.AddBox(
            {right - 30, bottom - 15, z + 62}, {right - 2, bottom - 13, z + 64}, Look::METAL, Body::Loose);
        model.AddBox(
            {right - 26, bottom - 15, z + 70}, {right - 6, bottom - 13, z + 72}, Look::METAL, Body::Loose);
        model.AddBall(
            {right - 16, bottom - 14, z + 79}, {3, 3, 3}, {{236, 72, 56}, Grain::Plain, true}, Body::Loose);
    }
    if (dice.Chance(0.5f))
    {
        model.AddBox({left + 66, top + 4, z}, {left + 108, top + 30, z + 9}, Look::DARK_METAL);
        model.AddBox({left + 69, top + 7, z + 4}, {left + 105, top + 27, z + 10},
            dice.Chance(0.5f) ? Look::LIT_GLASS : Look::GLASS);
    }
}

void AddWindows(const Face& face, int first, int last, int base, const Style& style, float lit, Dice& dice,
    int doorCell = -9)
{
    const int cells = style.front == Front::WideWindows ? 2 : 1;
    for (int cell = first; cell + cells - 1 <= last; cell += style.front == Front::TallWindows ? 1 : 2)
        if (cell + cells - 1 < doorCell || cell > doorCell + 1)
            AddWindow(face, cell, cells, base, style, dice.Chance(lit), style.front == Front::TallWindows);
}

void AddGardens(BlockModel& model, Dice& dice)
{
    // The strip around a house: stone, with something green or thrown away here and there.
    AddGround(model, Look::PAVEMENT);
    if (dice.Chance(0.5f))
        model.AddBox({Cells(9) + 8, Cells(7) + 4, GROUND_TOP},
            {Cells(9) + 28, Cells(8) + 20, GROUND_TOP + 18}, {{46, 74, 50}, Grain::Leaves});
    if (dice.Chance(0.5f))
    {
        model.AddBox({Cells(1) + 2, Cells(9) + 6, GROUND_TOP},
            {Cells(1) + 30, Cells(9) + 26, GROUND_TOP + 24}, {{54, 82, 76}, Grain::Metal});
        model.AddBox({Cells(1) + 1, Cells(9) + 5, GROUND_TOP + 22},
            {Cells(1) + 31, Cells(9) + 27, GROUND_TOP + 26}, Look::DARK_METAL);
        model.Note(1, 9, GROUND).type = CELL_CACHE;
    }
}

void DesignFlats(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    const int storeys = 2 + dice.Roll(2);
    const Face right{model, true, Cells(9)};
    const Face left{model, false, Cells(9)};
    model.AddCells(1, 1, 1, 8, 8, 1, Look::FLOOR);
    for (int storey = 0; storey < storeys; storey++)
    {
        const int base = GROUND + storey * STOREY;
        const bool isRoof = storey == storeys - 1;
        AddWalls(model, house, base, storey == 0 ? style.foot : style.wall);
        AddSlab(model, house, base + STOREY - 1, isRoof ? Look::GRAVEL : Look::FLOOR, style.trim);
        AddWindows(right, 2, 7, base, style, 0.35f, dice, storey == 0 ? 4 : -9);
        AddWindows(left, 2, 7, base, style, 0.35f, dice, storey == 0 ? 4 : -9);
    }
    AddDoor(right, 4, GROUND, style, true);
    AddDoor(left, 4, GROUND, style, false);
    const int roof = GROUND + storeys * STOREY;
    AddParapet(model, house, roof, style.wall, style.trim);
    AddRoofThings(model, house, roof, dice);
    for (int storey = 0; storey < storeys; storey++)
        AddStairs(model, storey % 2 == 0 ? 2 : 4, 7, GROUND + storey * STOREY, Look::CONCRETE);
    AddPoint(model, 6, 3, GROUND, POINT_BROOD);
}

// From the garden onto the roof of the ground floor, in the corner that the player sees best.
void AddCornerStairs(BlockModel& model, const Material& wall)
{
    constexpr int X = 8;
    constexpr int BOTTOM = 9;
    const float roof = Levels(GROUND + STOREY);
    model.AddCells(X - 1, BOTTOM - 3, GROUND, X - 1, BOTTOM - 2, GROUND + STOREY - 2, wall);
    model.CutBox({Cells(X), Cells(BOTTOM - 4), roof}, {Cells(X + 1), Cells(BOTTOM), roof + 15});
    const float edge = Cells(X + 1) - 3;
    const float from = Cells(BOTTOM - 4);
    const float to = Cells(BOTTOM - 3);
    model.AddBox({edge - 2, from, roof + 12}, {edge, to, roof + 14}, Look::METAL, Body::Loose);
    for (const float post : {from + 14, to - 2})
        model.AddBox({edge - 2, post, roof}, {edge, post + 2, roof + 12}, Look::METAL, Body::Loose);
    AddStairs(model, X, BOTTOM, GROUND, Look::CONCRETE);
}

void DesignTerrace(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    const Rectangle upper = {1, 1, 5, 8};
    const int terrace = GROUND + STOREY;
    const int roof = terrace + STOREY;
    const Face right{model, true, Cells(9)};
    const Face left{model, false, Cells(9)};
    const Face inner{model, true, Cells(6)};
    model.AddCells(1, 1, 1, 8, 8, 1, Look::FLOOR);
    AddWalls(model, house, GROUND, style.foot);
    AddSlab(model, house, terrace - 1, Look::WOOD, style.trim);
    AddWindows(right, 2, 3, GROUND, style, 0.5f, dice);
    AddWindows(left, 2, 6, GROUND, style, 0.4f, dice, 4);
    AddDoor(right, 3, GROUND, style, true);
    AddDoor(left, 4, GROUND, style, false);
    AddParapet(model, house, terrace, style.foot, style.trim);
    AddCornerStairs(model, style.foot);

    AddWalls(model, upper, terrace, style.wall);
    AddSlab(model, upper, roof - 1, Look::GRAVEL, style.trim);
    AddParapet(model, upper, roof, style.wall, style.trim);
    AddWindows(left, 2, 4, terrace, style, 0.5f, dice);
    AddWindow(inner, 2, 1, terrace, style, true, false);
    AddDoor(inner, 4, terrace, style, false); // a lamp would light the roof as well
    AddLadder(model, 5, 7, terrace, roof);
    model.CutBox({Cells(6) - 9, Cells(7) + 4, Levels(roof)}, {Cells(6), Cells(7) + 28, Levels(roof) + 15});
    AddStairs(model, 2, 7, GROUND, Look::CONCRETE);

    // Somebody lives up here.
    const float z = Levels(terrace);
    model.AddColumn(Cells(7.2f), Cells(2.4f), 12, z + 14, z + 17, Look::KERB);
    model.AddColumn(Cells(7.2f), Cells(2.4f), 2, z, z + 15, Look::METAL);
    model.AddBox({Cells(8) - 2, Cells(1) + 12, z}, {Cells(9) - 12, Cells(2) + 20, z + 14}, Look::WOOD);
    model.AddBox({Cells(8), Cells(1) + 14, z + 12}, {Cells(9) - 14, Cells(2) + 18, z + 26}, Look::LEAVES);
    model.AddBox({Cells(3), Cells(3), Levels(roof)}, {Cells(4), Cells(4), Levels(roof) + 20}, Look::CONCRETE);
}

void AddSign(const Face& face, int first, int last, int base, const Colour& colour)
{
    const float low = Levels(base + STOREY - 1) - 6;
    const float from = Cells(first) + 4;
    const float to = Cells(last + 1) - 4;
    face.Add(from, to, low, low + 20, 6, 0, Look::DARK_METAL);
    // Letters that nobody has to read.
    int stroke = 0;
    for (float at = from + 6; at + 9 < to - 4; at += 13, stroke++)
    {
        face.Add(at, at + 9, low + 4, low + 16, 4, -0.5f, {colour, Grain::Plain, true});
        face.Cut(at + 3, at + (stroke % 2 == 0 ? 6 : 10), low + (stroke % 3 == 0 ? 3 : 8), low + 12, 3, -1);
    }
}

void DesignShop(BlockModel& model, const Style& style, Dice& dice)
{
    static constexpr Colour SIGNS[] = {{240, 92, 84}, {104, 216, 226}, {250, 190, 92}};
    const Rectangle house = {1, 1, 8, 8};
    const int upper = GROUND + STOREY;
    const Face right{model, true, Cells(9)};
    const Face left{model, false, Cells(9)};
    model.AddCells(1, 1, 1, 8, 8, 1, {{118, 120, 118}, Grain::Tiles});
    AddWalls(model, house, GROUND, style.foot);
    AddSlab(model, house, upper - 1, Look::FLOOR, style.trim);
    AddWindow(right, 2, 2, GROUND, style, true, true);
    AddWindow(right, 6, 2, GROUND, style, true, true);
    AddDoor(right, 4, GROUND, style, false);
    AddWindows(left, 2, 7, GROUND, style, 0.2f, dice);
    AddWalls(model, house, upper, style.wall);
    AddSlab(model, house, upper + STOREY - 1, Look::GRAVEL, style.trim);
    AddWindows(right, 2, 7, upper, style, 0.3f, dice);
    AddWindows(left, 2, 7, upper, style, 0.3f, dice);
    const Colour sign = SIGNS[dice.Roll(3)];
    AddSign(right, 2, 7, GROUND, sign);
    // Awnings over the shop windows reach over the pavement.
    for (const float from : {Cells(2), Cells(6)})
        for (int i = 0; i < 8; i++)
            for (int step = 0; step < 4; step++)
            {
                const Material cloth = {
                    i % 2 == 0 ? Mix(sign, {90, 90, 90}, 0.5f) : Colour{176, 178, 170}, Grain::Plain};
                const float out = static_cast<float>(step) * 6;
                model.AddBox({Cells(9) + out, from + static_cast<float>(i) * 8, GROUND_TOP + 66 - out / 2},
                    {Cells(9) + out + 6, from + static_cast<float>(i + 1) * 8, GROUND_TOP + 69 - out / 2},
                    cloth, Body::Loose);
            }
    AddLight(model, 9, 3, GROUND + 3, 4, LIGHT_RED | LIGHT_GREEN);
    const int roof = upper + STOREY;
    AddParapet(model, house, roof, style.wall, style.trim);
    AddRoofThings(model, house, roof, dice);
    AddStairs(model, 2, 7, GROUND, Look::CONCRETE);
    AddStairs(model, 4, 7, upper, Look::CONCRETE);
    model.AddBox({Cells(6), Cells(2), GROUND_TOP}, {Cells(6) + 24, Cells(5), GROUND_TOP + 20}, Look::WOOD);
}

void DesignDepot(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    const Face right{model, true, Cells(9)};
    const Face left{model, false, Cells(9)};
    const Style plain = {{{98, 106, 110}, Grain::Panels}, style.trim, style.foot, style.front};
    model.AddCells(1, 1, 1, 8, 8, 1, Look::CONCRETE);
    AddWalls(model, house, GROUND, plain.wall);
    AddSlab(model, house, GROUND + STOREY - 1, Look::GRAVEL, style.trim);
    AddDoor(right, 2, GROUND, plain, false);
    AddLocker(model, {9, 4});
    // A gate that stays shut.
    right.Add(
        Cells(5) - 4, Cells(8) + 4, GROUND_TOP, GROUND_TOP + 68, 8, 0, {{168, 132, 60}, Grain::Concrete});
    right.Cut(Cells(5), Cells(8), GROUND_TOP, GROUND_TOP + 64, 8, 0);
    right.Add(Cells(5), Cells(8), GROUND_TOP, GROUND_TOP + 64, 12, 6, {{92, 106, 116}, Grain::Shutter});
    AddWindows(left, 2, 7, GROUND, plain, 0.3f, dice);
    const int roof = GROUND + STOREY;
    const float z = Levels(roof);
    AddParapet(model, house, roof, plain.wall, style.trim);
    for (int i = 0; i < 3; i++)
    {
        const float y = Cells(2 + 2 * static_cast<float>(i)) + 4;
        model.AddBox({Cells(5), y, z}, {Cells(8) - 8, y + 34, z + 12}, Look::METAL);
        model.AddBox({Cells(5) + 4, y + 4, z + 8}, {Cells(8) - 12, y + 30, z + 14},
            i == 1 ? Look::LIT_GLASS : Look::GLASS);
    }
    AddStairs(model, 2, 7, GROUND, Look::CONCRETE);
    for (const Spot& crate : {Spot{5, 2}, {6, 2}, {5, 6}})
        model.AddBox({Cells(crate.x) + 3, Cells(crate.y) + 3, GROUND_TOP},
            {Cells(crate.x) + 29, Cells(crate.y) + 29, GROUND_TOP + 26}, Look::WOOD);
    AddPoint(model, 6, 5, GROUND, POINT_BEAST);
}

// Burnt out and open to the sky; the brood has moved in.
void DesignRuin(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    const Material wall = {Mix(style.wall.colour, {60, 58, 56}, 0.45f), style.wall.grain};
    const Face right{model, true, Cells(9)};
    model.AddCells(1, 1, 1, 8, 8, 1, {{84, 78, 72}, Grain::Tiles});
    AddWalls(model, house, GROUND, wall);
    const Style burnt = {wall, {{104, 102, 96}, Grain::Concrete}, wall, style.front};
    AddDoor(right, 4, GROUND, burnt, false);
    model.Note(8, 4, GROUND).object = false;
    model.Note(8, 5, GROUND).object = false;
    // What is left of the walls rises towards the back corner.
    for (int i = 1; i <= 8; i++)
    {
        const auto cut = [&](float x, float y, float height) {
            model.CutBox({x, y, GROUND_TOP + height}, {x + 32, y + 32, GROUND_TOP + 90});
        };
        const float place = Cells(i);
        if (i != 4 && i != 5)
            cut(Cells(8), place, dice.Between(12, 34));
        cut(place, Cells(8), dice.Between(10, 30));
        cut(Cells(1), place, 84 - static_cast<float>(i) * 7 + dice.Between(-4, 6));
        cut(place, Cells(1), 84 - static_cast<float>(i) * 6 + dice.Between(-4, 6));
    }
    model.CutBox({Cells(8), Cells(4), GROUND_TOP}, {Cells(9), Cells(6), GROUND_TOP + 90});
    for (int i = 0; i < 12; i++)
    {
        const Place at = {dice.Between(70, 250), dice.Between(70, 250), GROUND_TOP};
        const float size = dice.Between(4, 11);
        model.AddBox(
            {at.x, at.y, at.z}, {at.x + size * 1.5f, at.y + size, at.z + size * 0.6f}, wall, Body::Loose);
    }
    AddEgg(model, {3, 3}, true);
    AddEgg(model, {2, 5}, false);
    AddEgg(model, {5, 2}, false);
    AddLight(model, 3, 3, GROUND + 3, 6, LIGHT_GREEN);
    AddPoint(model, 6, 6, GROUND, POINT_BROOD);
}

} // namespace

BlockModel DesignHouse(HouseShape shape, int styleNumber, uint32_t seed)
{
    BlockModel model;
    Dice dice(seed + 100);
    const Style& style = STYLES[styleNumber];
    AddGardens(model, dice);
    switch (shape)
    {
    case HouseShape::Flats:
        DesignFlats(model, style, dice);
        break;
    case HouseShape::Terrace:
        DesignTerrace(model, style, dice);
        break;
    case HouseShape::Shop:
        DesignShop(model, style, dice);
        break;
    case HouseShape::Depot:
        DesignDepot(model, style, dice);
        break;
    default:
        DesignRuin(model, style, dice);
        break;
    }
    return model;
}
