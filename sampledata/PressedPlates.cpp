// Plates in the floor while somebody stands on them: the map shows them as they are when nobody does. In
// monasteries it is the other way round: there the picture vanishes with the first step.

#include "Canvas.h"
#include "Contents.h"
#include "DataSet.h"

#include <array>
#include <string>

namespace
{

constexpr int CELL = 32;

struct PlateRow
{
    const char* folder; // below that of all places
    int pictures;       // its plates look all alike
    Colour frame;
    Colour face;
    bool isUp = false;
};
constexpr Colour WORKS_FRAME{44, 120, 62}, WORKS_FACE{136, 238, 140};
constexpr Colour TEMPLE_FRAME{84, 78, 62}, TEMPLE_FACE{70, 196, 150};
constexpr Colour BASE_FRAME{112, 40, 30}, BASE_FACE{255, 170, 120};
constexpr Colour NEST_FRAME{120, 92, 76}, NEST_FACE{255, 206, 110};
constexpr Colour MONKS_FRAME{206, 160, 62}, MONKS_FACE{168, 52, 40};
constexpr PlateRow PLATES[] = {
    {"industrial steelworks/misc", 3, WORKS_FRAME, WORKS_FACE},
    {"industrial general/misc", 3, WORKS_FRAME, WORKS_FACE},
    {"external submarine base/misc", 2, BASE_FRAME, BASE_FACE},
    {"internal submarine base/misc", 1, BASE_FRAME, BASE_FACE},
    {"external maya/misc", 1, TEMPLE_FRAME, TEMPLE_FACE},
    {"internal maya/misc", 4, TEMPLE_FRAME, TEMPLE_FACE},
    {"oriental external/switches", 3, MONKS_FRAME, MONKS_FACE, true},
    {"lair/lair_new/switches", 2, NEST_FRAME, NEST_FACE},
    {"lair/lair_old/switches", 2, NEST_FRAME, NEST_FACE},
    {"mind/misc", 1, NEST_FRAME, NEST_FACE},
    {"lab/switches", 2, WORKS_FRAME, WORKS_FACE},
    {"hq/switches", 1, WORKS_FRAME, WORKS_FACE},
};

// A rectangle on the floor of the cell, as the map's picture shows it.
void Lay(Canvas& canvas, float left, float top, float right, float bottom, const Colour& colour)
{
    const auto seen = [](float x, float y) { return Spot{CELL + x - y, (x + y) / 2}; };
    const std::array corners{seen(left, top), seen(right, top), seen(right, bottom), seen(left, bottom)};
    canvas.FillPolygon(corners, colour);
}

// Pressed, it lies lower than its frame, which throws a shadow on it.
Picture PaintPlate(const PlateRow& row)
{
    constexpr Colour SHADOW{14, 16, 14};
    Canvas canvas(2 * CELL, CELL);
    Lay(canvas, 2, 2, 30, 30, row.frame);
    if (row.isUp)
    {
        Lay(canvas, 5, 5, 27, 27, row.face);
        Lay(canvas, 11, 11, 21, 21, row.frame);
        return canvas.ToPicture();
    }
    Lay(canvas, 5, 5, 27, 27, SHADOW);
    Lay(canvas, 9, 9, 27, 27, row.face);
    Lay(canvas, 13, 13, 23, 23, Mix(row.face, row.frame, 0.5f));
    return canvas.ToPicture();
}

// A switch in a wall, seen from +y or from +x, while a hand is on it.
Picture PaintWallSwitch(bool facesX)
{
    constexpr int HEIGHT = 48;
    constexpr float LOW = 3, HIGH = 13, FROM = 7, TO = 25;
    Canvas canvas(2 * CELL, HEIGHT);
    const auto seen = [facesX](float along, float height)
    {
        const float x = facesX ? CELL : along, y = facesX ? along : CELL;
        return Spot{CELL + x - y, (x + y) / 2 + CELL / 2 - height};
    };
    const auto fill = [&](float rim, const Colour& colour)
    {
        const std::array corners{seen(FROM + rim, LOW + rim), seen(TO - rim, LOW + rim),
            seen(TO - rim, HIGH - rim), seen(FROM + rim, HIGH - rim)};
        canvas.FillPolygon(corners, colour);
    };
    fill(0, BASE_FRAME);
    fill(2, BASE_FACE);
    return canvas.ToPicture();
}

} // namespace

void AddPressedPlates(DataSet& set)
{
    for (const PlateRow& row : PLATES)
        for (int number = 0; number < row.pictures; number++)
            set.AddPictureAt(std::string("data/graphics/16-bit/levels/") + row.folder + "/switch" +
                                 std::to_string(number) + ".spr",
                PaintPlate(row), true);
    for (const bool facesX : {false, true})
        set.AddPictureAt(std::string("data/graphics/16-bit/levels/internal submarine base/misc/switch") +
                             (facesX ? "2.spr" : "1.spr"),
            PaintWallSwitch(facesX), true);
}
