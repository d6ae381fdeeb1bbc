/*
 * Furnishes a square of three cells, 96 units wide, with one of six kinds of furniture.
 * AddFurniture measures everything from the corner of the given cell and the top of the ground,
 * and picks the pieces by kind. The caller's colour goes into the frames and its glowing material
 * into screens, glasses and tanks, so the same shapes suit different bases.
 */
#include "places/BaseRooms.h"

void AddFurniture(BlockModel& model, Furniture kind, Cell cell, const Colour& colour, const Material& glow)
{
    const float x = Cells(cell.x);
    const float y = Cells(cell.y);
    const float z = GROUND_TOP;
    const Material paint = {colour, Grain::Metal};
    const Material top = {Mix(colour, {180, 180, 172}, 0.6f), Grain::Plain};
    switch (kind)
    {
    case Furniture::Desks:
        // Two rows, each 24 deep, take up 8 to 32 and 60 to 84, which leaves an aisle of 28
        // between them.
        for (const float row : {8.0f, 60.0f})
        {
            model.AddBox({x + 8, y + row + 3, z}, {x + 80, y + row + 21, z + 14}, paint);
            model.AddBox({x + 6, y + row, z + 14}, {x + 82, y + row + 24, z + 17}, top);
            for (const float screen : {14.0f, 52.0f})
            {
                model.AddBox({x + screen, y + row + 4, z + 17}, {x + screen + 20, y + row + 9, z + 32},
                    Look::DARK_METAL);
                // Reaches one unit beyond the casing, to 10 instead of 9, or the glowing face
                // would lie hidden in it.
                model.AddBox(
                    {x + screen + 2, y + row + 8, z + 19}, {x + screen + 18, y + row + 10, z + 30}, glow);
            }
        }
        break;
    case Furniture::Bunks:
        for (const float row : {6.0f, 56.0f})
            for (const float bed : {8.0f, 30.0f})
            {
                model.AddBox({x + 6, y + row, z + bed - 4}, {x + 78, y + row + 28, z + bed}, paint);
                model.AddBox({x + 8, y + row + 2, z + bed}, {x + 76, y + row + 26, z + bed + 5},
                    {{116, 122, 104}, Grain::Plain});
                model.AddBox({x + 8, y + row + 4, z + bed + 4}, {x + 22, y + row + 24, z + bed + 8},
                    {{186, 186, 176}, Grain::Plain});
                // The posts start at the floor for both beds. Those of the upper bed end at 32 and
                // take in those of the lower, which end at 10.
                for (const float post : {6.0f, 75.0f})
                    model.AddBox({x + post, y + row, z}, {x + post + 3, y + row + 28, z + bed + 2}, paint);
            }
        break;
    case Furniture::Racks:
        for (const float row : {4.0f, 60.0f})
        {
            model.AddBox({x + 4, y + row, z}, {x + 86, y + row + 18, z + 44}, paint);
            // Five units, 12 wide and 16 apart, stand out from the rack by one; the middle one
            // glows.
            for (int i = 0; i < 5; i++)
                model.AddBox({x + 8 + static_cast<float>(i) * 16, y + row + 8, z + 6},
                    {x + 20 + static_cast<float>(i) * 16, y + row + 19, z + 40},
                    i == 2 ? glow : Look::DARK_METAL);
        }
        break;
    case Furniture::Crates:
        // The third number of each place is the height of the crate, not a position, since the
        // crates stand on the floor.
        for (const Place& crate : {Place{4, 4, 30}, {40, 6, 24}, {8, 42, 24}, {50, 50, 20}})
        {
            model.AddBox(
                {x + crate.x, y + crate.y, z}, {x + crate.x + 30, y + crate.y + 30, z + crate.z}, Look::WOOD);
            // A band around the crate just below its lid, one unit wider on each side so that it
            // shows on the wood.
            model.AddBox({x + crate.x - 1, y + crate.y - 1, z + crate.z - 5},
                {x + crate.x + 31, y + crate.y + 31, z + crate.z - 1}, paint);
        }
        break;
    case Furniture::Benches:
        for (const float row : {6.0f, 58.0f})
        {
            model.AddBox(
                {x + 6, y + row, z}, {x + 84, y + row + 26, z + 17}, {{176, 182, 182}, Grain::Panels});
            model.AddBox({x + 4, y + row - 2, z + 17}, {x + 86, y + row + 28, z + 20}, paint);
            for (const float glass : {18.0f, 40.0f, 64.0f})
            {
                model.AddColumn(x + glass, y + row + 13, 5, z + 20, z + 29, glow);
                model.AddColumn(x + glass, y + row + 13, 2, z + 29, z + 35, Look::GLASS);
            }
        }
        break;
    case Furniture::Tanks:
        // Three corners of the square get a tank; the fourth and the cells between them stay free
        // to walk.
        for (const Cell tank : {Cell{0, 0}, {2, 0}, {0, 2}})
        {
            const float middleX = x + Cells(tank.x) + 16;
            const float middleY = y + Cells(tank.y) + 16;
            model.AddColumn(middleX, middleY, 15, z, z + 8, paint);
            model.AddColumn(middleX, middleY, 12, z + 8, z + 48, glow);
            // Slightly wider than the glowing column, 12.5 against 12, so that it breaks through
            // the surface instead of vanishing inside.
            model.AddBall({middleX, middleY, z + 30}, {12.5f, 12.5f, 11}, Look::FLESH);
            model.AddColumn(middleX, middleY, 15, z + 48, z + 56, paint);
        }
        break;
    }
}
