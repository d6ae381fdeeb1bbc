/*
 * Builds the pieces of a broken ship and a crashed aeroplane, one slot at a time, on a base of
 * snow. DesignWreck picks the builder, which stacks boxes, tubes and columns and then sets the
 * points for brood and companion. Pieces of one wreck share their measures across and run up to
 * the slot edge where the next goes on: the stern ends at END, the middle spans both edges and the
 * bow starts at 0, as the tail ends at END and the wings start at 0. A shared measure changed for
 * one piece therefore has to fit its neighbours.
 */
#include "HouseParts.h"
#include "YardGoods.h"
#include "places/IceDesigns.h"
#include "places/Snow.h"

namespace
{

constexpr float END = Cells(BlockModel::SIZE);

void AddShip(BlockModel& model, WreckPart part)
{
    constexpr Material HULL = {{122, 52, 42}, Grain::Metal};
    constexpr Material SIDE = {{40, 52, 64}, Grain::Metal};
    constexpr Material WHITE = {{160, 160, 150}, Grain::Panels};
    constexpr int BACK = 1;
    constexpr int FRONT = 6;
    const float top = Levels(WRECK_DECK);
    // Adds a stretch of hull from keel to railing. The inset narrows it on both sides, so it must
    // stay below half the width of the hull. The snow goes in after the sides and stops 4 short of
    // them, which leaves a rim around the deck.
    const auto addHull = [&](float from, float to, float inset)
    {
        const float back = Cells(BACK) + inset;
        const float front = Cells(FRONT + 1) - inset;
        model.AddBox({from, back, GROUND_TOP}, {to, front, Levels(GROUND + 2)}, HULL);
        model.AddBox({from, back, Levels(GROUND + 2)}, {to, front, top}, SIDE);
        model.AddBox({from, back + 4, top - Levels(1)}, {to, front - 4, top}, SNOW);
        for (const float z : {10.0f, 20.0f})
            for (const float y : {back + 1, front - 3})
                model.AddBox({from, y, top + z}, {to, y + 2, top + z + 2}, Look::RUST, Body::Loose);
    };
    // Up the side over what the wind has heaped there.
    const auto addRamp = [&](int x)
    {
        // Opens the railing over two cells, so the hull has to be there already. The cut is 24
        // high, just above the upper rail, which ends at 22. The stairs start two cells out from
        // the hull and end at its side.
        model.CutBox({Cells(x), Cells(FRONT + 1) - 4, top}, {Cells(x + 2), Cells(FRONT + 1), top + 24});
        for (const int step : {x, x + 1})
            AddStairs(model, step, FRONT + 3, GROUND, SNOW, 2);
    };
    switch (part)
    {
    case WreckPart::Stern:
        addHull(Cells(1), END, 0);
        model.AddBox({Cells(2), Cells(2), top}, {Cells(6), Cells(6), top + Levels(4)}, WHITE);
        model.AddBox({Cells(3), Cells(2), top + Levels(4)}, {Cells(6), Cells(6), top + Levels(7)}, WHITE);
        model.AddBox({Cells(3) - 3, Cells(2) - 3, top + Levels(7)},
            {Cells(6) + 3, Cells(6) + 3, top + Levels(7) + 7}, SNOW_CAP);
        for (const int level : {1, 4})
            for (int i = 0; i < 4; i++)
            {
                const float z = top + Levels(level) + 10;
                // Somebody has left a light on.
                model.AddBox({Cells(6) - 2, Cells(2 + i) + 7, z}, {Cells(6) + 1, Cells(3 + i) - 7, z + 18},
                    level == 4 && i == 2 ? Look::LIT_GLASS : Look::GLASS);
                // The upper storey starts one cell later than the lower, so a first window up
                // there would hang in the air.
                if (i > 0)
                    model.AddBox({Cells(2 + i) + 7, Cells(6) - 2, z},
                        {Cells(3 + i) - 7, Cells(6) + 1, z + 18}, Look::GLASS);
            }
        model.AddColumn(Cells(4), Cells(4), 20, top + Levels(7), top + Levels(11), RED_PAINT);
        // One unit wider than the funnel, so that the dark band shows around it.
        model.AddColumn(Cells(4), Cells(4), 21, top + Levels(10), top + Levels(11), Look::DARK_METAL);
        AddWarmLight(model, {7, 4}, 6, WRECK_DECK + 5);
        addRamp(7);
        AddPoint(model, 8, 3, WRECK_DECK, POINT_BROOD);
        break;
    case WreckPart::Middle:
        // One walks through between its ribs.
        addHull(0, Cells(3), 0);
        // Together with the piece before, this leaves cells 3 to 6 open at ground level.
        addHull(Cells(7), END, 0);
        for (const float rib : {Cells(3), Cells(7) - 5})
            for (const int y : {1, 3, 5})
                model.AddBox({rib, Cells(y), GROUND_TOP}, {rib + 5, Cells(y) + 10, top + 14}, Look::RUST);
        for (const float edge : {Cells(3) - 3, Cells(7)})
            model.AddBox({edge, Cells(BACK), top - 12}, {edge + 3, Cells(FRONT + 1), top}, Look::RUST);
        AddDrums(model, {4, 1});
        AddFloe(model, {5, 8}, Floe::Block);
        AddLight(model, 5, 4, GROUND + 5, 7, LIGHT_RED);
        AddLocker(model, {1, 2});
        AddPoint(model, 5, 4, GROUND, POINT_BROOD);
        AddPoint(model, 8, 4, WRECK_DECK, POINT_BROOD);
        break;
    default:
        addHull(0, Cells(5), 0);
        // Eight slices of 16 form the point of the bow. Their insets grow 8, 18, 28 up to 78, so
        // each is 20 narrower than the one before.
        for (int i = 0; i < 8; i++)
            addHull(Cells(5) + 16 * static_cast<float>(i), Cells(5) + 16 * static_cast<float>(i + 1),
                8 + 10 * static_cast<float>(i));
        model.AddBox({Cells(3), Cells(3), top}, {Cells(4) + 16, Cells(5), top + 20}, Look::RUST);
        model.AddColumn(Cells(5) + 16, Cells(4), 3, top, top + Levels(6), Look::METAL);
        AddRedLamp(model, Cells(5) + 16, Cells(4), top + Levels(6) + 3);
        AddLight(model, 5, 5, WRECK_DECK + 5, 6, LIGHT_RED);
        addRamp(1);
        AddPoint(model, 2, 3, WRECK_DECK, POINT_BROOD);
        break;
    }
    AddPoint(model, 9, 9, GROUND, POINT_BROOD);
    AddPoint(model, 6, 9, GROUND, POINT_COMPANION);
}

// Lying along x, one box within the other.
void AddTube(
    BlockModel& model, float from, float to, float y, float z, float radius, const Material& material)
{
    // Four boxes make a rough circle, from wide and flat to narrow and tall. With a radius of 44
    // the first reaches 44 sideways and about 18 up, the last about 18 sideways and 44 up. The
    // lower edge is held at GROUND_TOP, so a tube whose middle lies lower than its radius rests on
    // the snow instead of reaching into it.
    for (const Spot& size : {Spot{1, 0.42f}, {0.9f, 0.66f}, {0.72f, 0.86f}, {0.42f, 1}})
        model.AddBox({from, y - size.x * radius, std::max(GROUND_TOP, z - size.y * radius)},
            {to, y + size.x * radius, z + size.y * radius}, material);
}

void AddAeroplane(BlockModel& model, WreckPart part)
{
    constexpr Material SKIN = {{158, 166, 172}, Grain::Panels};
    constexpr float RADIUS = 44;
    constexpr float LINE = Cells(4);
    constexpr float HEIGHT = GROUND_TOP + 30;
    if (part == WreckPart::Tail)
    {
        // Smaller and smaller towards the tail.
        for (int i = 0; i < 4; i++)
            AddTube(model, Cells(1 + i), Cells(2 + i), LINE, HEIGHT + 4,
                RADIUS - 6 * static_cast<float>(4 - i), SKIN);
        // The slices before it have radii 20, 26, 32 and 38, so the full 44 carries on the same
        // growth up to the slot edge.
        AddTube(model, Cells(5), END, LINE, HEIGHT, RADIUS, SKIN);
        for (int i = 0; i < 5; i++)
            model.AddBox({Cells(1) - 8 + static_cast<float>(i) * 10, LINE - 4,
                             HEIGHT + 16 + static_cast<float>(i) * 18},
                {Cells(3) - static_cast<float>(i) * 2, LINE + 4, HEIGHT + 34 + static_cast<float>(i) * 18},
                RED_PAINT);
        model.AddBox({Cells(1), LINE - 84, HEIGHT + 20}, {Cells(2) + 6, LINE + 84, HEIGHT + 27}, RED_PAINT,
            Body::Loose);
        AddFloe(model, {6, 7}, Floe::Block);
    }
    else
    {
        // The dark tube that follows is 8 smaller in radius and sticks out by 2, so it shows only
        // at the torn end.
        AddTube(model, 0, Cells(4), LINE, HEIGHT, RADIUS, SKIN);
        // Torn off, with seats inside.
        AddTube(model, Cells(4) - 4, Cells(4) + 2, LINE, HEIGHT, RADIUS - 8, Look::DARK_METAL);
        // The nose slid on.
        AddTube(model, Cells(6), Cells(8), LINE + 20, HEIGHT, RADIUS, SKIN);
        model.AddBall({Cells(8), LINE + 20, HEIGHT}, {40, RADIUS - 4, RADIUS - 4}, SKIN);
        model.AddBox(
            {Cells(8) + 14, LINE, HEIGHT + 16}, {Cells(8) + 28, LINE + 40, HEIGHT + 28}, Look::GLASS);
        // One wing lies flat on the snow, one stands up out of it.
        model.AddBox({Cells(1), LINE + 44, GROUND_TOP}, {Cells(3), Cells(9), GROUND_TOP + 10}, SKIN);
        AddTube(model, Cells(1), Cells(4), Cells(7), GROUND_TOP + 16, 18, Look::DARK_METAL);
        model.AddBox({Cells(1), Cells(1), GROUND_TOP}, {Cells(3), Cells(3), GROUND_TOP + 20}, SKIN);
        AddWarmLight(model, {5, 4}, 7);
        AddLocker(model, {5, 2});
        AddBin(model, {5, 7});
    }
    // The windows need the full radius behind them. That is in cells 1 to 3 for the wings, and
    // five cells farther on for the tail.
    for (const float window : {1.0f, 2.0f, 3.0f})
        model.AddBox(
            {Cells(window) + (part == WreckPart::Tail ? Cells(5) : 0.0f), LINE + RADIUS - 6, HEIGHT + 4},
            {Cells(window) + (part == WreckPart::Tail ? Cells(5) : 0.0f) + 12, LINE + RADIUS + 1,
                HEIGHT + 16},
            Look::GLASS);
    AddPoint(model, 8, 7, GROUND, POINT_BROOD);
    AddPoint(model, 5, 9, GROUND, POINT_BROOD);
    AddPoint(model, 9, 9, GROUND, POINT_COMPANION);
}

} // namespace

BlockModel DesignWreck(WreckPart part)
{
    BlockModel model = BuildSnow();
    // AddShip takes what it does not name for the bow, and AddAeroplane what is not the tail for
    // the wings. A new part needs a branch of its own.
    if (part == WreckPart::Tail || part == WreckPart::Wings)
        AddAeroplane(model, part);
    else
        AddShip(model, part);
    return model;
}
