/*
 * Builds the models of single items out of boxes, tubes, wedges, balls and turned shapes. Each
 * method starts with an empty SolidModel, adds its parts in fixed coordinates and returns the
 * model; the float handed in is ignored, so a call has no effect on the next. Height runs along y
 * from about 0 to 1, and the side to be looked at faces towards positive z. Parts are meant to
 * overlap or to stand slightly proud of each other, so moving one usually means checking its
 * neighbours.
 */
#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

// What fits into one hand. It is built a metre high and shown as large as one would hold it before one's
// eyes.

namespace
{

// Stands on its edge, as when somebody shows it.
void AddSheets(SolidModel& model, int count, float width, float height, const Coat& coat)
{
    // The first sheet has its front at z = 0, and each further one lies 0.03 behind it. As a sheet
    // is 0.012 thick, a gap of 0.018 stays between two. Odd sheets are moved 0.03 sideways, so
    // that their edges show past the others.
    for (int i = 0; i < count; i++)
    {
        const float z = -0.03f * static_cast<float>(i);
        const float shift = 0.03f * static_cast<float>(i % 2);
        model.AddBox({-width / 2 + shift, 0.03f, z - 0.012f}, {width / 2 + shift, height, z}, coat);
    }
}

// The lines start at z = 0.001, just in front of the first sheet of AddSheets, and go down from
// the top in steps of 0.09. Every third one ends early at x = 0.1, whatever the width: with a
// width of 0.46 the others end at 0.23.
void AddLines(SolidModel& model, float width, float top, int count)
{
    for (int i = 0; i < count; i++)
    {
        const float y = top - 0.09f * static_cast<float>(i);
        const float end = i % 3 == 2 ? 0.1f : width / 2;
        model.AddBox(
            {-width / 2, y - 0.014f, 0.001f}, {end, y + 0.014f, 0.012f}, {{84, 88, 102}, Finish::Plain});
    }
}

} // namespace

SolidModel Things::Key(float)
{
    SolidModel model;
    model.AddTube({{0, 0.62f, 0}, {0, 0.04f, 0}}, 0.05f, 0.045f, GOLD, 8);
    model.AddBox({0, 0.06f, -0.03f}, {0.2f, 0.13f, 0.03f}, GOLD);
    model.AddBox({0, 0.2f, -0.03f}, {0.15f, 0.27f, 0.03f}, GOLD);
    // Joins the two teeth at their outer ends: it reaches into the lower one, which ends at 0.13,
    // and meets the upper one at 0.2.
    model.AddBox({0.12f, 0.1f, -0.03f}, {0.2f, 0.2f, 0.03f}, GOLD);
    std::vector<Vector> ring;
    // Fifteen points for fourteen steps: the last, at 360 degrees, falls on the first and closes
    // the ring. Without it a gap of about 26 degrees would stay open.
    for (int i = 0; i <= 14; i++)
    {
        const float angle = static_cast<float>(i) * 360 / 14 * RADIANS;
        ring.push_back({0.19f * std::sin(angle), 0.8f + 0.17f * std::cos(angle), 0});
    }
    model.AddTube(ring, 0.045f, 0.045f, GOLD, 7);
    // This collar spans 0.53 to 0.63 and covers the joint between the shaft, which ends at 0.62,
    // and the ring, whose lowest point is 0.8 - 0.17 = 0.63.
    model.AddTurned({0, 0.58f, 0}, {{0.05f, 0.05f}, {0.085f, 0}, {0.05f, -0.05f}}, GOLD, 8);
    return model;
}

SolidModel Things::SampleBox(float)
{
    SolidModel model;
    model.AddBox({-0.42f, 0, -0.3f}, {0.42f, 0.46f, 0.3f}, {{196, 204, 204}, Finish::Metal});
    // The lid is 0.02 wider than the box on each side and reaches 0.06 down over it, so no two
    // faces share a plane.
    model.AddBox({-0.44f, 0.4f, -0.32f}, {0.44f, 0.52f, 0.32f}, BLUE);
    model.AddBox({-0.2f, 0.12f, 0.3f}, {0.2f, 0.36f, 0.32f}, WARNING);
    model.AddTube({{-0.16f, 0.52f, 0}, {-0.14f, 0.64f, 0}, {0.14f, 0.64f, 0}, {0.16f, 0.52f, 0}}, 0.03f,
        0.03f, DARK_STEEL, 6);
    // The clasps run from 0.36 to 0.46 and so bridge the lower edge of the lid at 0.4. Their front
    // at 0.35 lies before that of the lid at 0.32.
    for (const float x : {-0.28f, 0.28f})
        model.AddBox({x - 0.04f, 0.36f, 0.31f}, {x + 0.04f, 0.46f, 0.35f}, DARK_STEEL);
    return model;
}

SolidModel Things::Disc(float)
{
    SolidModel model;
    // Set before any part is added, so that all three rings turn together. With the rim at 0.43
    // around a centre at 0.45, the disc ends 0.02 above the ground.
    model.frame.origin = {0, 0.45f, 0};
    model.frame = model.frame.Turned({0, 90, 0});
    const Coat mirror = {{190, 206, 226}, Finish::Metal, 0.25f};
    model.AddTurned(
        {0, 0, 0}, {{0.09f, 0.015f}, {0.43f, 0.015f}, {0.43f, -0.015f}, {0.09f, -0.015f}}, mirror, 22);
    // Both coloured rings are a little thicker than the mirror, 0.02 and 0.018 against 0.015, and
    // therefore show on both of its faces.
    model.AddTurned({0, 0, 0}, {{0.09f, 0.02f}, {0.15f, 0.02f}, {0.15f, -0.02f}, {0.09f, -0.02f}},
        {{226, 120, 90}, Finish::Plain, 0.2f}, 16);
    model.AddTurned({0, 0, 0}, {{0.29f, 0.018f}, {0.33f, 0.018f}, {0.33f, -0.018f}, {0.29f, -0.018f}},
        {{120, 224, 190}, Finish::Plain, 0.3f}, 20);
    return model;
}

SolidModel Things::ClayTablet(float)
{
    SolidModel model;
    const Coat clay = {{196, 134, 88}, Finish::Stone};
    model.AddWedge({-0.34f, 0.02f, -0.08f}, {0.34f, 0.9f, 0.08f}, 0.86f, 0.7f, clay);
    // The test leaves out exactly one mark in each row, as 3 * column takes every remainder of 5
    // once. Rows 0 to 4 lose columns 0 to 4 in turn and row 5 loses column 0 again, which leaves
    // 24 marks on each face.
    for (int row = 0; row < 6; row++)
        for (int column = 0; column < 5; column++)
            if ((row * 7 + column * 3) % 5 != 0)
                for (const float side : {-1.0f, 1.0f})
                {
                    const float x = -0.23f + 0.11f * static_cast<float>(column);
                    const float y = 0.14f + 0.12f * static_cast<float>(row);
                    // A mark reaches from 0.05 to 0.082 away from the middle, so it is rooted in
                    // the clay and comes out just past the 0.08 of the tablet's foot.
                    model.AddWedge({x - 0.03f, y, 0.066f * side - 0.016f},
                        {x + 0.03f, y + 0.07f, 0.066f * side + 0.016f}, column % 2 == 0 ? 0.2f : 1.0f, 1,
                        {{92, 56, 38}, Finish::Plain});
                }
    return model;
}

SolidModel Things::StoneKnife(float)
{
    SolidModel model;
    model.AddTube({{0, 0.04f, 0}, {0, 0.34f, 0}}, 0.075f, 0.07f, BOARDS, 8);
    for (const float y : {0.1f, 0.18f, 0.26f})
        model.AddTurned(
            {0, y, 0}, {{0.07f, 0.02f}, {0.09f, 0}, {0.07f, -0.02f}}, {{196, 66, 50}, Finish::Cloth}, 8);
    // The outline goes from the tip, at 0.34 + 0.66 = 1.0, down to the end of the grip at 0.34.
    model.AddTurned({0, 0.34f, 0},
        {{0.005f, 0.66f}, {0.08f, 0.52f}, {0.15f, 0.3f}, {0.14f, 0.12f}, {0.07f, 0}},
        {{92, 118, 124}, Finish::Stone, 0.1f}, 6, 0.3f);
    model.AddBall({0, 0.03f, 0}, {0.09f, 0.06f, 0.09f}, GREEN_GLOW, 7);
    return model;
}

SolidModel Things::GoldenAnkh(float)
{
    SolidModel model;
    model.AddWedge({-0.09f, 0.02f, -0.05f}, {0.09f, 0.52f, 0.05f}, 0.66f, 1, GOLD);
    model.AddBox({-0.3f, 0.46f, -0.05f}, {0.3f, 0.57f, 0.05f}, GOLD);
    std::vector<Vector> loop;
    for (int i = 0; i <= 12; i++)
    {
        // Starting at 180 degrees puts the seam of the loop at the bottom, at 0.77 - 0.22 = 0.55,
        // where the crossbar from 0.46 to 0.57 hides it.
        const float angle = (180 + static_cast<float>(i) * 360 / 12) * RADIANS;
        loop.push_back({0.16f * std::sin(angle), 0.77f + 0.22f * std::cos(angle), 0});
    }
    model.AddTube(loop, 0.055f, 0.055f, GOLD, 7);
    model.AddBall({0, 0.515f, 0.04f}, {0.06f, 0.06f, 0.04f}, RED_GLOW, 7);
    return model;
}

SolidModel Things::Scroll(float)
{
    SolidModel model;
    const Coat sheet = {{226, 204, 152}, Finish::Cloth};
    for (const float y : {0.12f, 0.82f})
    {
        model.AddTube({{-0.33f, y, 0}, {0.33f, y, 0}}, 0.09f, 0.09f, sheet, 10);
        model.AddTube({{-0.42f, y, 0}, {0.42f, y, 0}}, 0.04f, 0.04f, BOARDS, 7);
        for (const float x : {-0.44f, 0.44f})
            model.AddBall({x, y, 0}, {0.05f, 0.06f, 0.06f}, RED, 7);
    }
    // The sheet ends at the middle of both rollers, so its edges vanish inside them.
    model.AddBox({-0.3f, 0.12f, 0.0f}, {0.3f, 0.82f, 0.03f}, sheet);
    // The lines are set from the bottom up. Each begins at z = 0.025, inside the sheet, and stands
    // out 0.01 beyond its front at 0.03.
    for (int i = 0; i < 6; i++)
        model.AddBox({-0.22f, 0.27f + 0.08f * static_cast<float>(i), 0.025f},
            {i % 2 == 0 ? 0.22f : 0.12f, 0.295f + 0.08f * static_cast<float>(i), 0.04f},
            {{118, 52, 40}, Finish::Plain});
    return model;
}

SolidModel Things::Statue(float)
{
    SolidModel model;
    const Coat jade = {{96, 156, 120}, Finish::Stone, 0.1f};
    model.AddBox({-0.26f, 0, -0.22f}, {0.26f, 0.1f, 0.22f}, STONE);
    model.AddTurned({0, 0.1f, 0}, {{0.1f, 0.42f}, {0.21f, 0.36f}, {0.19f, 0.16f}, {0.25f, 0}}, jade, 9, 0.8f);
    // Everything that comes in pairs is built once for each side, with x multiplied by -1 or 1.
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddTube({{0.2f * side, 0.42f, 0}, {0.25f * side, 0.26f, 0.1f}, {0.06f * side, 0.22f, 0.2f}},
            0.055f, 0.045f, jade, 6);
        model.AddTube(
            {{0.12f * side, 0.16f, 0.05f}, {0.24f * side, 0.18f, 0.22f}, {0.04f * side, 0.12f, 0.26f}}, 0.07f,
            0.05f, jade, 6);
        model.AddBall({0.07f * side, 0.7f, 0.15f}, {0.05f, 0.045f, 0.04f}, GOLD, 6);
        model.AddTube({{0.09f * side, 0.84f, 0}, {0.2f * side, 0.93f, 0}, {0.17f * side, 1.03f, 0}}, 0.045f,
            0.012f, GOLD, 6);
    }
    // The head reaches down to 0.49 and the body up to 0.52, so they join without a neck.
    model.AddBall({0, 0.69f, 0}, {0.18f, 0.2f, 0.16f}, jade, 10);
    model.AddBox({-0.08f, 0.56f, 0.12f}, {0.08f, 0.6f, 0.17f}, RUBBER);
    return model;
}

SolidModel Things::MedicalReport(float)
{
    SolidModel model;
    model.AddBox({-0.36f, 0, -0.06f}, {0.36f, 0.98f, -0.02f}, BOARDS);
    AddSheets(model, 1, 0.62f, 0.88f, PAPER);
    AddLines(model, 0.46f, 0.56f, 6);
    model.AddBox({-0.15f, 0.88f, -0.02f}, {0.15f, 1.0f, 0.05f}, STEEL);
    model.AddBox({-0.05f, 0.66f, 0}, {0.05f, 0.84f, 0.014f}, RED);
    model.AddBox({-0.11f, 0.71f, 0}, {0.11f, 0.79f, 0.014f}, RED);
    return model;
}

SolidModel Things::Folder(float)
{
    SolidModel model;
    const Coat card = {{214, 172, 104}, Finish::Cloth};
    model.AddBox({-0.38f, 0, -0.14f}, {0.38f, 0.9f, -0.11f}, card);
    model.AddBox({0.06f, 0.88f, -0.14f}, {0.34f, 0.98f, -0.11f}, card);
    // Moves the three sheets back to between -0.102 and -0.03, into the room between the covers at
    // -0.11 and 0. The frame must be reset afterwards, or the front cover and its label would move
    // as well.
    model.frame.origin = {0, 0, -0.03f};
    AddSheets(model, 3, 0.66f, 0.86f, PAPER);
    model.frame = {};
    // Lower than the sheets at 0.86 and the back at 0.9, so that the paper shows above it.
    model.AddBox({-0.38f, 0, 0.0f}, {0.38f, 0.8f, 0.03f}, card);
    model.AddBox({-0.28f, 0.48f, 0.03f}, {0.28f, 0.62f, 0.04f}, RED);
    model.AddTube({{-0.39f, 0.24f, 0.04f}, {0.39f, 0.24f, 0.04f}}, 0.018f, 0.018f, DARK_STEEL, 5);
    return model;
}

SolidModel Things::SteelCase(float)
{
    SolidModel model;
    const Coat shell = {{164, 174, 184}, Finish::Metal};
    model.AddBox({-0.48f, 0.04f, -0.14f}, {0.48f, 0.7f, 0.14f}, shell);
    model.AddBox({-0.5f, 0.02f, -0.02f}, {0.5f, 0.72f, 0.02f}, DARK_STEEL);
    for (const float x : {-0.3f, 0.3f})
    {
        model.AddBox({x - 0.05f, 0.62f, -0.06f}, {x + 0.05f, 0.75f, 0.06f}, GOLD);
        model.AddBox({x - 0.02f, 0.08f, 0.14f}, {x + 0.02f, 0.66f, 0.16f}, shell);
    }
    model.AddTube({{-0.16f, 0.72f, 0}, {-0.15f, 0.86f, 0}, {0.15f, 0.86f, 0}, {0.16f, 0.72f, 0}}, 0.034f,
        0.034f, RUBBER, 7);
    model.AddBall({0, 0.4f, 0.14f}, {0.08f, 0.08f, 0.03f}, GREEN_GLOW, 8);
    return model;
}

SolidModel Things::Vial(float)
{
    SolidModel model;
    for (const float y : {0.06f, 0.88f})
        model.AddTurned(
            {0, y, 0}, {{0.15f, 0.07f}, {0.18f, 0.03f}, {0.18f, -0.03f}, {0.14f, -0.06f}}, STEEL, 10);
    // Glass and filling have the same radius and meet at 0.52 without overlapping. Their open
    // ends, at 0.84 and 0.1, lie inside the caps.
    model.AddTurned({0, 0, 0}, {{0.13f, 0.84f}, {0.13f, 0.52f}}, {{150, 190, 196}, Finish::Glass, 0.2f}, 12);
    model.AddTurned({0, 0, 0}, {{0.13f, 0.52f}, {0.13f, 0.1f}}, GREEN_GLOW, 12);
    // The rods stand at 30, 150 and 270 degrees, 0.16 from the middle: outside the glass at 0.13
    // and within the caps at 0.18.
    for (int i = 0; i < 3; i++)
    {
        const float angle = (static_cast<float>(i) * 120 + 30) * RADIANS;
        model.AddTube({{0.16f * std::sin(angle), 0.88f, 0.16f * std::cos(angle)},
                          {0.16f * std::sin(angle), 0.06f, 0.16f * std::cos(angle)}},
            0.02f, 0.02f, DARK_STEEL, 5);
    }
    return model;
}
