/*
 * Builds a whole house in one slot. DesignHouse lays the garden over the entire slot and then
 * hands the same model and dice to the design for the wanted shape. Each design puts floor, walls
 * and slabs on cells 1 to 8 and then adds or cuts windows, doors, parapets and stairs, so later
 * steps work on what earlier ones left. Storeys are STOREY levels high, and the slab of one is the
 * floor of the next. Because all rolls come from one dice, a roll added early changes what the
 * later ones get.
 */
#include "HouseParts.h"

namespace
{

// These makers are constexpr because the table of styles is, and they let it give no more than a
// colour for each material. A style lists the wall, the trim, the foot for the ground floor and
// the kind of front, in that order.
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
constexpr Material Tiles(const Colour& colour)
{
    return {colour, Grain::Tiles};
}
constexpr Material Panels(const Colour& colour)
{
    return {colour, Grain::Panels};
}

// Two for each district, from the rich to the poor.
constexpr Style STYLES[HOUSE_STYLES] = {
    {Plaster({150, 138, 112}), Concrete({112, 92, 74}), Bricks({112, 98, 84}), Front::WideWindows},
    {Plaster({106, 126, 138}), Concrete({146, 152, 154}), Bricks({78, 92, 104}), Front::TallWindows},
    {Panels({88, 116, 128}), Concrete({158, 162, 160}), Concrete({70, 84, 96}), Front::TallWindows},
    {Panels({146, 138, 128}), Concrete({84, 76, 78}), Tiles({92, 84, 84}), Front::WideWindows},
    {Bricks({126, 76, 66}), Concrete({152, 146, 134}), Concrete({102, 100, 98}), Front::Windows},
    {Bricks({78, 104, 100}), Concrete({134, 140, 130}), Concrete({66, 82, 82}), Front::TallWindows},
    {Panels({114, 120, 122}), Concrete({74, 86, 96}), Concrete({80, 88, 94}), Front::WideWindows},
    {Panels({72, 90, 108}), Concrete({136, 144, 148}), Concrete({58, 70, 82}), Front::TallWindows},
    {Bricks({122, 100, 76}), Concrete({86, 92, 84}), Bricks({84, 72, 62}), Front::WideWindows},
    {Plaster({118, 92, 82}), Concrete({72, 72, 76}), Tiles({88, 92, 88}), Front::Windows},
    {Bricks({98, 66, 60}), Concrete({112, 106, 98}), Bricks({70, 60, 58}), Front::Windows},
    {Plaster({112, 112, 88}), Concrete({92, 78, 66}), Concrete({84, 84, 80}), Front::WideWindows},
};

// Must come before the house, whose own floor then takes the place of the paving on cells 1 to 8.
void AddGardens(BlockModel& model, Dice& dice)
{
    // The strip around a house: stone, with something green or thrown away here and there.
    AddGround(model, Look::PAVEMENT);
    // The hedge stands in column 9, in rows 7 and 8, which is outside the house.
    if (dice.Chance(0.5f))
        model.AddBox({Cells(9) + 8, Cells(7) + 4, GROUND_TOP},
            {Cells(9) + 28, Cells(8) + 20, GROUND_TOP + 18}, {{46, 74, 50}, Grain::Leaves});
    if (dice.Chance(0.5f))
    {
        model.AddBox({Cells(1) + 2, Cells(9) + 6, GROUND_TOP},
            {Cells(1) + 30, Cells(9) + 26, GROUND_TOP + 24}, {{54, 82, 76}, Grain::Metal});
        // The lid is one unit wider than the container on each side and overlaps it by two units,
        // so no gap shows.
        model.AddBox({Cells(1) + 1, Cells(9) + 5, GROUND_TOP + 22},
            {Cells(1) + 31, Cells(9) + 27, GROUND_TOP + 26}, Look::DARK_METAL);
        model.Note(1, 9, GROUND).type = CELL_CACHE;
    }
}

void DesignFlats(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    // Two or three storeys. With three, they start at levels 2, 8 and 14 and the roof is at 20.
    const int storeys = 2 + dice.Roll(2);
    // The two faces towards +x and +y. Windows and doors are added to these only, here and in the
    // other designs.
    const Face right{model, true, Cells(9)};
    const Face left{model, false, Cells(9)};
    model.AddCells(1, 1, 1, 8, 8, 1, Look::FLOOR);
    for (int storey = 0; storey < storeys; storey++)
    {
        const int base = GROUND + storey * STOREY;
        const bool isRoof = storey == storeys - 1;
        AddWalls(model, house, base, storey == 0 ? style.foot : style.wall);
        // The slab fills the storey's last level. For the ground floor that is 2 + 6 - 1 = 7, so
        // its top is the floor at level 8 where the next storey begins.
        AddSlab(model, house, base + STOREY - 1, isRoof ? Look::GRAVEL : Look::FLOOR, style.trim);
        // The last number is the place left without a window. On the ground floor that is 4, where
        // the doors go; -9 matches no place, so the upper floors have windows all along.
        AddWindows(right, 2, 7, base, style, 0.35f, dice, storey == 0 ? 4 : -9);
        AddWindows(left, 2, 7, base, style, 0.35f, dice, storey == 0 ? 4 : -9);
    }
    AddDoor(right, 4, GROUND, style, true);
    AddDoor(left, 4, GROUND, style, false);
    const int roof = GROUND + storeys * STOREY;
    AddParapet(model, house, roof, style.wall, style.trim);
    AddRoofThings(model, house, roof, dice);
    // There is a flight for each storey, so the last one comes out on the roof. Flights change
    // between columns 2 and 4, because one straight above another would leave no floor to step
    // onto between them.
    for (int storey = 0; storey < storeys; storey++)
        AddStairs(model, storey % 2 == 0 ? 2 : 4, 7, GROUND + storey * STOREY, Look::CONCRETE);
    AddPoint(model, 7, 3, GROUND, POINT_BROOD); // beside a wall: what is broad would never get out
}

// From the garden onto the roof of the ground floor, in the corner that the player sees best.
void AddCornerStairs(BlockModel& model, const Material& wall)
{
    constexpr int X = 8;
    constexpr int BOTTOM = 9;
    const float roof = Levels(GROUND + STOREY);
    // A wall between the stairs and the room beside them. It ends at level 6, right under the slab
    // at level 7.
    model.AddCells(X - 1, BOTTOM - 3, GROUND, X - 1, BOTTOM - 2, GROUND + STOREY - 2, wall);
    // Opens the parapet along rows 5 to 8 for whoever comes up the stairs. The parapet must
    // therefore be there already, or it would close the way again.
    model.CutBox({Cells(X), Cells(BOTTOM - 4), roof}, {Cells(X + 1), Cells(BOTTOM), roof + 15});
    const float edge = Cells(X + 1) - 3;
    const float from = Cells(BOTTOM - 4);
    const float to = Cells(BOTTOM - 3);
    // A light rail takes the parapet's place in row 5 alone, past the head of the stairs, with two
    // posts beneath it.
    model.AddBox({edge - 2, from, roof + 12}, {edge, to, roof + 14}, Look::METAL, Body::Loose);
    for (const float post : {from + 14, to - 2})
        model.AddBox({edge - 2, post, roof}, {edge, post + 2, roof + 12}, Look::METAL, Body::Loose);
    AddStairs(model, X, BOTTOM, GROUND, Look::CONCRETE);
}

void DesignTerrace(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    // The high part is columns 1 to 5, which leaves 6 to 8 as the terrace at level 8. The inner
    // face is the high part's wall towards that terrace.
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
    // Both parapets go up before the openings for the corner stairs and the ladder are cut into
    // them.
    AddParapet(model, house, terrace, style.foot, style.trim);
    AddCornerStairs(model, style.foot);

    AddWalls(model, upper, terrace, style.wall);
    AddSlab(model, upper, roof - 1, Look::GRAVEL, style.trim);
    AddParapet(model, upper, roof, style.wall, style.trim);
    AddWindows(left, 2, 4, terrace, style, 0.5f, dice);
    AddWindow(inner, 2, 1, terrace, style, true, false);
    AddDoor(inner, 4, terrace, style, false); // a lamp would light the roof as well
    AddLadder(model, 5, 7, terrace, roof);
    // A gap in the upper parapet where the ladder arrives, in row 7 and 24 units wide.
    model.CutBox({Cells(6) - 9, Cells(7) + 4, Levels(roof)}, {Cells(6), Cells(7) + 28, Levels(roof) + 15});
    AddStairs(model, 2, 7, GROUND, Look::CONCRETE);

    // Somebody lives up here.
    const float z = Levels(terrace);
    model.AddColumn(Cells(7.2f), Cells(2.4f), 12, z + 14, z + 17, Look::KERB);
    model.AddColumn(Cells(7.2f), Cells(2.4f), 2, z, z + 15, Look::METAL);
    model.AddBox({Cells(8) - 2, Cells(1) + 12, z}, {Cells(9) - 12, Cells(2) + 20, z + 14}, Look::WOOD);
    model.AddBox({Cells(8), Cells(1) + 14, z + 12}, {Cells(9) - 14, Cells(2) + 18, z + 26}, Look::LEAVES);
    // The chimney is 20 units high on a roof at 224, so it ends at 244. That is in level 15, one
    // above the roof, where its code is put.
    model.AddBox({Cells(3), Cells(3), Levels(roof)}, {Cells(4), Cells(4), Levels(roof) + 20}, Look::CONCRETE);
    AddObject(model, 4, 4, roof + 1, OBJECT_CHIMNEY); // above its middle, as it is seen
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
    // Two broad windows, at 2 and at 6, leave places 4 and 5 between them for the door.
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
                // Stripes change between white and the sign's colour half mixed with grey, so that
                // the awning matches the sign without being as bright.
                const Material cloth = {
                    i % 2 == 0 ? Mix(sign, {90, 90, 90}, 0.5f) : Colour{176, 178, 170}, Grain::Plain};
                // Four steps make the slope: each is 6 units further out and 3 lower, so they
                // start at 66, 63, 60 and 57 units above the ground. Eight stripes of 8 units
                // cover the two cells of a window.
                const float out = static_cast<float>(step) * 6;
                model.AddBox({Cells(9) + out, from + static_cast<float>(i) * 8, GROUND_TOP + 66 - out / 2},
                    {Cells(9) + out + 6, from + static_cast<float>(i + 1) * 8, GROUND_TOP + 69 - out / 2},
                    cloth, Body::Loose);
            }
    // In the strip outside, in front of the first window, so the light falls on the pavement.
    AddLight(model, 9, 3, GROUND + 3, 4, LIGHT_RED | LIGHT_GREEN);
    const int roof = upper + STOREY;
    AddParapet(model, house, roof, style.wall, style.trim);
    AddRoofThings(model, house, roof, dice);
    // The two flights stand in different columns, for the same reason as in the flats.
    AddStairs(model, 2, 7, GROUND, Look::CONCRETE);
    AddStairs(model, 4, 7, upper, Look::CONCRETE);
    model.AddBox({Cells(6), Cells(2), GROUND_TOP}, {Cells(6) + 24, Cells(5), GROUND_TOP + 20}, Look::WOOD);
}

void DesignDepot(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    const Face right{model, true, Cells(9)};
    const Face left{model, false, Cells(9)};
    // Only the wall differs from the style that was asked for; trim, foot and front stay.
    const Style plain = {{{98, 106, 110}, Grain::Panels}, style.trim, style.foot, style.front};
    model.AddCells(1, 1, 1, 8, 8, 1, Look::CONCRETE);
    AddWalls(model, house, GROUND, plain.wall);
    AddSlab(model, house, GROUND + STOREY - 1, Look::GRAVEL, style.trim);
    AddDoor(right, 2, GROUND, plain, false);
    // On the pavement against the front, between the door at 2 and the gate that begins at 5.
    AddLocker(model, {9, 4});
    // A gate that stays shut.
    right.Add(
        Cells(5) - 4, Cells(8) + 4, GROUND_TOP, GROUND_TOP + 68, 8, 0, {{168, 132, 60}, Grain::Concrete});
    // The order counts: first a frame 4 units larger than the gate at the sides and the top, then
    // the opening through it, and last the shutter, which fills that opening completely. Cutting
    // last would take the shutter away.
    right.Cut(Cells(5), Cells(8), GROUND_TOP, GROUND_TOP + 64, 8, 0);
    right.Add(Cells(5), Cells(8), GROUND_TOP, GROUND_TOP + 64, 12, 6, {{92, 106, 116}, Grain::Shutter});
    AddWindows(left, 2, 7, GROUND, plain, 0.3f, dice);
    const int roof = GROUND + STOREY;
    const float z = Levels(roof);
    AddParapet(model, house, roof, plain.wall, style.trim);
    for (int i = 0; i < 3; i++)
    {
        // Three skylights in a row, at 68, 132 and 196 units. The glass is set in by 4 and stands
        // 2 above its frame; only the middle one is lit.
        const float y = Cells(2 + 2 * static_cast<float>(i)) + 4;
        model.AddBox({Cells(5), y, z}, {Cells(8) - 8, y + 34, z + 12}, Look::METAL);
        model.AddBox({Cells(5) + 4, y + 4, z + 8}, {Cells(8) - 12, y + 30, z + 14},
            i == 1 ? Look::LIT_GLASS : Look::GLASS);
    }
    AddStairs(model, 2, 7, GROUND, Look::CONCRETE);
    for (const Spot& crate : {Spot{5, 2}, {6, 2}, {5, 6}})
        model.AddBox({Cells(crate.x) + 3, Cells(crate.y) + 3, GROUND_TOP},
            {Cells(crate.x) + 29, Cells(crate.y) + 29, GROUND_TOP + 26}, Look::WOOD);
}

// Burnt out and open to the sky; the brood has moved in.
void DesignRuin(BlockModel& model, const Style& style, Dice& dice)
{
    const Rectangle house = {1, 1, 8, 8};
    const Material wall = {Mix(style.wall.colour, {60, 58, 56}, 0.45f), style.wall.grain};
    const Face right{model, true, Cells(9)};
    model.AddCells(1, 1, 1, 8, 8, 1, {{84, 78, 72}, Grain::Tiles});
    AddWalls(model, house, GROUND, wall);
    // Walls and foot share the sooty colour, so the door made with this style matches what is left
    // around it.
    const Style burnt = {wall, {{104, 102, 96}, Grain::Concrete}, wall, style.front};
    AddDoor(right, 4, GROUND, burnt, false);
    // What is left of the walls rises towards the back corner.
    for (int i = 1; i <= 8; i++)
    {
        // The height is what stays standing in that cell: everything from there up to 90 units is
        // removed. A corner cell is cut by two calls, and the lower one decides.
        const auto cut = [&](float x, float y, float height) {
            model.CutBox({x, y, GROUND_TOP + height}, {x + 32, y + 32, GROUND_TOP + 90});
        };
        const float place = Cells(i);
        // Cells 4 and 5 hold the door, which gets a cut of its own below.
        if (i != 4 && i != 5)
            cut(Cells(8), place, dice.Between(12, 34));
        cut(place, Cells(8), dice.Between(10, 30));
        // At i = 1 this leaves 77 units, give or take the roll, and at i = 8 only 28. The two
        // front walls stay low all along, so one can look in.
        cut(Cells(1), place, 84 - static_cast<float>(i) * 7 + dice.Between(-4, 6));
        cut(place, Cells(1), 84 - static_cast<float>(i) * 6 + dice.Between(-4, 6));
    }
    // Clears both cells of the doorway from the ground up, so that nothing is left hanging over
    // it.
    model.CutBox({Cells(8), Cells(4), GROUND_TOP}, {Cells(9), Cells(6), GROUND_TOP + 90});
    for (int i = 0; i < 12; i++)
    {
        // Braces roll x before y by the rules of the language, which call arguments would not
        // promise. Both stay between 70 and 250, within the inner sides of the walls at 64 and
        // 256.
        const Place at = {dice.Between(70, 250), dice.Between(70, 250), GROUND_TOP};
        const float size = dice.Between(4, 11);
        model.AddBox(
            {at.x, at.y, at.z}, {at.x + size * 1.5f, at.y + size, at.z + size * 0.6f}, wall, Body::Loose);
    }
    AddEggShell(model, {3, 3}, true);
    AddEggShell(model, {2, 5}, false);
    AddEggShell(model, {5, 2}, false);
    // The green light hangs over the large shell, three levels above the floor.
    AddLight(model, 3, 3, GROUND + 3, 6, LIGHT_GREEN);
    AddPoint(model, 6, 6, GROUND, POINT_BROOD);
}

} // namespace

// The style's number is used as an index as it is, so it must be from 0 to HOUSE_STYLES - 1, which
// is 11.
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
    // Ruin has no case of its own and is also what any value without a case becomes.
    default:
        DesignRuin(model, style, dice);
        break;
    }
    return model;
}
