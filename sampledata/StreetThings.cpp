/*
 * Builds the solid models of machines, crates, vehicles and street furniture out of boxes, wedges,
 * tubes, balls and turned profiles. Each builder starts with an empty model, adds its parts in
 * code and returns the model by value, so calls share no state but constants. Height is y, the
 * ground lies at y = 0, and the vehicles look towards positive z. Where a builder uses its time,
 * the movement is computed afresh from that number, and one unit is one full round. Parts overlap
 * a little on purpose, to hide their ends in one another. Setting model.frame moves and tilts what
 * is added afterwards, so the order of the steps matters there.
 */
#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

// What stands at the works, in the streets and below them.

namespace
{

// The axle lies along x, and middle is the centre of the wheel, not its foot. To stand on the
// ground a wheel therefore needs a height equal to its radius, as with the van: 0.36 for both.
void AddWheel(SolidModel& model, const Vector& middle, float radius, float width)
{
    model.AddTube(
        {middle - Vector{width / 2, 0, 0}, middle + Vector{width / 2, 0, 0}}, radius, radius, RUBBER, 12);
    // The hub sticks out 0.015 further than the tyre on either side. With equal widths the ends of
    // both would lie in one plane, and the steel could not stand out from the rubber.
    model.AddTube({middle - Vector{width / 2 + 0.015f, 0, 0}, middle + Vector{width / 2 + 0.015f, 0, 0}},
        radius * 0.55f, radius * 0.55f, STEEL, 10);
}

// Clear glass for the van and the squad car. The steamed car brings its own, with a green tint and
// a higher last value.
constexpr Coat PANE = {{64, 92, 108}, Finish::Glass, 0.1f};
constexpr Coat HEADLIGHT = {{250, 236, 190}, Finish::Glow};

} // namespace

// As high as a room. The wheel on its side turns once.
SolidModel Things::Generator(float time)
{
    // Used once, at the end, on the finished points. All the numbers before that describe a
    // generator that stands square to the axes, so parts can be changed without thinking of the
    // angle.
    constexpr float TURN_OF_GENERATOR = -22; // degrees
    SolidModel model;
    model.AddBox({-1.1f, 0, -1.0f}, {1.1f, 0.28f, 1.0f}, WARNING);
    model.AddBox({-1.02f, 0.28f, -0.92f}, {1.02f, 0.95f, 0.92f}, OLIVE);
    for (const float x : {-0.55f, 0.55f})
    {
        // A profile lists pairs of radius and height, from the top down, and is swept round the
        // upright axis. This one starts at 0.95, just on top of the housing, and ends at 0.95 +
        // 1.62 = 2.57.
        model.AddTurned(
            {x, 0.95f, -0.1f}, {{0.1f, 1.62f}, {0.3f, 1.5f}, {0.34f, 1.34f}, {0.34f, 0}}, CREAM, 12);
        // The rings sit at 1.12, 1.29 and so on up to 2.14. They have the column's radius of 0.34
        // as their inner edge, so they fit only its straight part, which ends at 0.95 + 1.34 =
        // 2.29. An eighth ring, at 2.31, would hang in the air where the column narrows.
        for (int ring = 0; ring < 7; ring++)
            model.AddTurned({x, 1.12f + 0.17f * static_cast<float>(ring), -0.1f},
                {{0.34f, 0.055f}, {0.42f, 0.04f}, {0.42f, -0.04f}, {0.34f, -0.055f}}, COPPER, 12);
        model.AddBall({x, 2.66f, -0.1f}, {0.13f, 0.13f, 0.13f}, Shining(AMBER_GLOW, 0.8f), 8);
    }
    // Both ends lie inside the glowing balls, which reach from 2.53 to 2.79, so no open end of the
    // tube shows.
    model.AddTube({{-0.55f, 2.62f, -0.1f}, {0, 2.86f, -0.1f}, {0.55f, 2.62f, -0.1f}}, 0.05f, 0.05f, BRASS, 6);
    // The flywheel in front.
    model.frame.origin = {0, 0.64f, 0.98f};
    // Tilts the upright axis of the profiles until it points along z, so that the wheel faces
    // forward. From here on, coordinates count from the hub: x and z run across the wheel, and y
    // runs along its axle.
    model.frame = model.frame.Turned({0, 90, 0});
    // The profile starts at a radius of 0.38 and not near zero, which leaves the middle open for
    // the spokes.
    model.AddTurned({0, 0, 0}, {{0.38f, 0.07f}, {0.48f, 0.07f}, {0.48f, -0.05f}}, RED, 16);
    model.AddTurned({0, 0, 0}, {{0.01f, 0.12f}, {0.1f, 0.1f}, {0.1f, 0}}, STEEL, 8);
    // Each tube runs right across the wheel, so three of them, 60 degrees apart, look like six
    // spokes.
    for (int spoke = 0; spoke < 3; spoke++)
    {
        // A time of 1 adds 360 degrees, so the end of a round joins its beginning without a jump.
        // At a time of 0.25 the second tube stands at 90 + 60 = 150 degrees, and its end lies at x
        // = 0.21 and z = -0.36.
        const float angle = (time * 360 + static_cast<float>(spoke) * 60) * RADIANS;
        // The length of 0.42 ends inside the rim, between its radii of 0.38 and 0.48. A longer
        // spoke would break through at 0.48.
        const Vector end = {0.42f * std::sin(angle), 0.05f, 0.42f * std::cos(angle)};
        model.AddTube({end, {end.x * -1, 0.05f, end.z * -1}}, 0.045f, 0.045f, RED, 5);
    }
    // Missions turn it by as much.
    const Axes aligned = Axes().Turned({TURN_OF_GENERATOR, 0, 0});
    // The frame affects only parts that are still to come, and by now it belongs to the flywheel.
    // So the whole model is turned point by point, about its origin on the ground. A point 1 in
    // front of the middle ends up about 0.93 in front and 0.37 to the side.
    for (SolidSkin& skin : model.skins)
        for (Vector& point : skin.points)
            point = aligned.Way(point);
    return model;
}

SolidModel Things::Pump(float time)
{
    SolidModel model;
    // Runs from -0.14 to 0.14: highest at a time of 0.25, lowest at 0.75, and back at zero at 1.
    // The rod, the beam and the link below all take their height from it and so stay together.
    const float stroke = 0.14f * std::sin(time * 360 * RADIANS);
    model.AddBox({-0.5f, 0, -0.42f}, {0.5f, 0.14f, 0.42f}, STONE);
    // The drum's middle is at 0.42 and its radius is 0.28, so it rests exactly on the slab, whose
    // top is at 0.14.
    model.AddTube({{-0.42f, 0.42f, 0}, {0.22f, 0.42f, 0}}, 0.28f, 0.28f, {{92, 116, 108}, Finish::Paint}, 12);
    for (const float x : {-0.42f, 0.2f})
        model.AddTube({{x, 0.42f, 0}, {x + 0.05f, 0.42f, 0}}, 0.33f, 0.33f, DARK_STEEL, 12);
    model.AddTube(
        {{0.22f, 0.42f, 0}, {0.46f, 0.42f, 0}, {0.5f, 0.6f, 0}, {0.5f, 0.95f, 0}}, 0.11f, 0.11f, COPPER, 8);
    // Sits over the end of the pipe at 0.95, reaching from 0.9 to 1.0.
    model.AddTurned({0.5f, 0.9f, 0}, {{0.05f, 0.1f}, {0.17f, 0.08f}, {0.17f, 0}}, DARK_STEEL, 8);
    model.AddTurned({-0.16f, 0.66f, 0}, {{0.02f, 0.3f}, {0.13f, 0.28f}, {0.14f, 0}}, STEEL, 10);
    // Only the upper end moves. The lower one stays at 0.8, hidden in the cylinder, whose top is
    // at 0.96. At the lowest point the upper end is at 1.12 - 0.14 = 0.98, still above the
    // cylinder. A stroke of more than 0.16 would pull it inside.
    model.AddTube(
        {{-0.16f, 0.8f, 0}, {-0.16f, 1.12f + stroke, 0}}, 0.05f, 0.05f, {{204, 212, 220}, Finish::Metal}, 7);
    model.AddBox({-0.26f, 1.08f + stroke, -0.08f}, {0.2f, 1.2f + stroke, 0.08f}, RED);
    // The upper end goes with the beam and the lower one stays where it is, so this rod grows and
    // shrinks a little with each stroke instead of swinging.
    model.AddTube({{0.16f, 1.12f + stroke, 0}, {0.2f, 0.62f, 0.2f}}, 0.035f, 0.035f, STEEL, 5);
    // What it pumps.
    model.AddBall({-0.3f, 0.62f, 0.2f}, {0.12f, 0.1f, 0.1f}, Shining(GREEN_GLOW, 0.7f), 7);
    model.AddTube(
        {{-0.36f, 0.58f, 0.24f}, {-0.5f, 0.3f, 0.4f}, {-0.62f, 0.02f, 0.36f}}, 0.05f, 0.03f, DARK_FLESH, 5);
    return model;
}

SolidModel Things::BroodCrate(float)
{
    SolidModel model;
    model.AddBox({-0.44f, 0, -0.44f}, {0.44f, 0.8f, 0.44f}, BOARDS);
    model.AddBox({-0.47f, 0.76f, -0.47f}, {0.47f, 0.84f, 0.47f}, BOARDS);
    // Posts on all four corners. They reach out to 0.47, flush with the edge of the lid, and end
    // at 0.78, inside the lid, which begins at 0.76.
    for (const float x : {-0.42f, 0.42f})
        for (const float z : {-0.42f, 0.42f})
            model.AddBox({x - 0.05f, 0, z - 0.05f}, {x + 0.05f, 0.78f, z + 0.05f}, DARK_STEEL);
    for (const float side : {-1.0f, 1.0f}) // it shines through the gaps
    {
        // The boards end at 0.44 and the strip reaches 0.45, so a hundredth of it shows. The side
        // is multiplied into the middle only, and the thickness is taken off and added afterwards.
        // That keeps the smaller corner first on the negative side as well: -0.45, then -0.42.
        model.AddBox(
            {-0.3f, 0.38f, 0.435f * side - 0.015f}, {0.3f, 0.42f, 0.435f * side + 0.015f}, GREEN_GLOW);
        model.AddBox(
            {0.435f * side - 0.015f, 0.38f, -0.3f}, {0.435f * side + 0.015f, 0.42f, 0.3f}, GREEN_GLOW);
    }
    model.AddTube({{0.2f, 0.84f, 0.1f}, {0.4f, 0.9f, 0.3f}, {0.5f, 0.5f, 0.5f}, {0.55f, 0.04f, 0.62f}}, 0.06f,
        0.02f, DARK_FLESH, 5);
    model.AddBall({0.02f, 0.86f, 0}, {0.2f, 0.08f, 0.18f}, FLESH, 8);
    return model;
}

// Faces on faces, candles, and something in its middle that is no wood.
SolidModel Things::Totem(float time)
{
    SolidModel model;
    // Time does two jobs here. Below 1 it drives the pulse of the eyes, and from 1 on it means
    // that the totem lies on the ground. Whoever wants it to stand has to keep the time below 1,
    // by starting again from 0 after each round.
    const bool hasFallen = time >= 1;
    // Added before the frame is tilted, so the base stays level whether the totem stands or lies.
    model.AddTurned({0, 0, 0}, {{0.7f, 0.16f}, {0.95f, 0.1f}, {1.05f, 0}}, STONE, 10);
    if (hasFallen)
    {
        // The stump that stays in the base. It, too, has to come before the frame is changed, or
        // it would fall with the rest.
        model.AddTurned({0, 0.14f, 0}, {{0.1f, 0.55f}, {0.3f, 0.4f}, {0.36f, 0}}, BOARDS, 8);
        model.frame.origin = {0.3f, 0.36f, -0.3f};
        model.frame = model.frame.Turned({-100, 90, 0});
    }
    const Coat wood = {{128, 84, 56}, Finish::Wood};
    const Coat paint = {{168, 66, 46}, Finish::Paint};
    // A standing totem begins at 0.14, sunk by 0.02 into the base, whose top is at 0.16. A fallen
    // one counts from the origin of its tilted frame and needs no lift.
    const float bottom = hasFallen ? 0.0f : 0.14f;
    // The absolute value makes two pulses out of one round. The strength goes from 0.55 at a time
    // of 0 up to 1 at 0.25, back to 0.55 at 0.5, and up again at 0.75. The eyes never go out while
    // it stands. Once it has fallen they are plain dark flesh.
    const Coat glow = hasFallen
                          ? DARK_FLESH
                          : Shining(GREEN_GLOW, 0.55f + 0.45f * std::abs(std::sin(time * 360 * RADIANS)));
    for (int face = 0; face < 3; face++)
    {
        // The step of 0.86 is also the height of one face, so the three stand on each other
        // without a gap: at 0.14, 1.0 and 1.86 when upright. Change one of the two numbers, and
        // the other has to follow.
        const float y = bottom + 0.86f * static_cast<float>(face);
        // The faces get narrower upwards: 0.4, 0.35, 0.3. The first ends at 0.4 * 0.7 = 0.28, and
        // the second begins at 0.35 * 0.8 = 0.28, so the joint is smooth.
        const float wide = 0.4f - 0.05f * static_cast<float>(face);
        model.AddTurned({0, y, 0},
            {{wide * 0.7f, 0.86f}, {wide, 0.76f}, {wide * 1.05f, 0.4f}, {wide * 0.85f, 0.06f},
                {wide * 0.8f, 0}},
            face == 1 ? paint : wood, 8);
        for (const float side : {-1.0f, 1.0f})
        {
            model.AddBall({0.16f * side, y + 0.56f, wide * 0.92f}, {0.085f, 0.07f, 0.06f}, glow, 6);
            model.AddTube({{0.3f * side, y + 0.72f, wide * 0.7f}, {0.06f * side, y + 0.64f, wide + 0.04f}},
                0.05f, 0.04f, wood, 5);
        }
        model.AddWedge({-0.06f, y + 0.3f, wide * 0.8f}, {0.06f, y + 0.56f, wide * 1.3f}, 0.6f, 0.4f, wood);
        model.AddBox({-0.17f, y + 0.14f, wide * 0.75f}, {0.17f, y + 0.24f, wide + 0.04f}, RUBBER);
        // The teeth begin inside the mouth and end 0.015 in front of it. They share its upper edge
        // at 0.24 and stop short of the lower one, so they hang.
        for (const float tooth : {-0.11f, 0.0f, 0.11f})
            model.AddBox(
                {tooth - 0.025f, y + 0.17f, wide + 0.03f}, {tooth + 0.025f, y + 0.24f, wide + 0.055f}, BONE);
    }
    // The corners are picked by side and not multiplied by it, since a mirrored wing would get its
    // larger x first. The inner edge at 0.24 lies inside the uppermost head, which hides the
    // joint.
    for (const float side : {-1.0f, 1.0f}) // wings
        model.AddWedge({side > 0 ? 0.24f : -1.05f, bottom + 1.95f, -0.05f},
            {side > 0 ? 1.05f : -0.24f, bottom + 2.3f, 0.05f}, 0.86f, 1, paint);
    model.AddTube({{0, bottom + 2.5f, 0}, {0.05f, bottom + 2.8f, 0}, {-0.04f, bottom + 3.05f, 0}}, 0.14f,
        0.02f, BONE, 6);
    // Only for the standing totem. After the fall the frame is tilted, and the candles would be
    // laid out along the fallen trunk instead of round the base.
    if (!hasFallen)
        for (int i = 0; i < 7; i++)
        {
            // Seven candles, 360 / 7 or about 51.4 degrees apart, beginning at 20. The index
            // becomes a float before the division, so no fraction is lost and the gaps are equal.
            const float angle = (static_cast<float>(i) * 360 / 7 + 20) * RADIANS;
            // At a distance of 0.82 the base slopes and is about 0.13 high. A foot at 0.1
            // therefore stands a little way inside the stone and leaves no gap on the outer side.
            const Vector foot = {0.82f * std::sin(angle), 0.1f, 0.82f * std::cos(angle)};
            model.AddTurned(foot, {{0.01f, 0.2f}, {0.045f, 0.18f}, {0.05f, 0}}, CREAM, 6);
            model.AddBall(foot + Vector{0, 0.25f, 0}, {0.03f, 0.06f, 0.03f}, AMBER_GLOW, 5);
        }
    return model;
}

// Once it brought back clean sheets.
SolidModel Things::Van(float)
{
    SolidModel model;
    const Coat body = {{206, 204, 190}, Finish::Paint};
    for (const float z : {-1.3f, 1.35f})
        for (const float x : {-0.82f, 0.82f})
            AddWheel(model, {x, 0.36f, z}, 0.36f, 0.22f);
    model.AddBox({-0.9f, 0.34f, -2.2f}, {0.9f, 2.15f, 1.0f}, body);
    model.AddWedge({-0.88f, 0.34f, 0.9f}, {0.88f, 1.1f, 2.15f}, 1, 0.96f, body);
    // The glass begins at 0.8 and the body ends at 1.0, so the open back of the cab is closed by
    // the body itself.
    model.AddWedge({-0.84f, 1.1f, 0.8f}, {0.84f, 1.98f, 1.7f}, 0.92f, 0.5f, PANE);
    model.AddBox({-0.8f, 1.94f, 0.8f}, {0.8f, 2.02f, 1.42f}, body);
    for (const float side : {-1.0f, 1.0f})
    {
        // A thin plate with its middle just outside the wall at 0.9. It reaches 0.915, enough to
        // lie visibly on the paint.
        model.AddBox({0.905f * side - 0.01f, 0.95f, -2.0f}, {0.905f * side + 0.01f, 1.3f, 0.8f}, BLUE);
        model.AddBall({0.905f * side, 1.62f, -0.6f}, {0.02f, 0.26f, 0.26f}, BLUE,
            10); // a shirt, or what is left of its paint
        model.AddBall({0.62f * side, 0.78f, 2.14f}, {0.14f, 0.13f, 0.05f}, HEADLIGHT, 8);
    }
    model.AddBox({-0.92f, 0.36f, 2.1f}, {0.92f, 0.54f, 2.24f}, DARK_STEEL);
    // It has been used for other things since.
    model.AddTube({{0.5f, 2.16f, -2.1f}, {0.95f, 1.9f, -1.8f}, {0.98f, 1.1f, -1.6f}, {1.0f, 0.5f, -1.9f}},
        0.08f, 0.03f, DARK_FLESH, 5);
    model.AddBall({0.2f, 2.14f, -1.7f}, {0.5f, 0.12f, 0.4f}, FLESH, 9);
    model.AddBall({0.3f, 2.2f, -1.6f}, {0.14f, 0.1f, 0.14f}, GREEN_GLOW, 7);
    return model;
}

SolidModel Things::ArmouredCar(float)
{
    SolidModel model;
    const Coat armour = {{104, 118, 84}, Finish::Paint};
    for (const float x : {-1.05f, 1.05f})
    {
        model.AddWedge({x - 0.2f, 0.06f, -2.3f}, {x + 0.2f, 0.86f, 2.2f}, 1, 1.08f, RUBBER);
        // Five wheels from -1.75 to 1.65, within the length of the track. The factor of 1.02
        // pushes them outwards on both sides: their outer face is at 1.28, the track's at 1.25, so
        // they show. With a height of 0.34 and a radius of 0.3 they don't touch the ground; the
        // track is what carries the car.
        for (int wheel = 0; wheel < 5; wheel++)
            AddWheel(model, {x * 1.02f, 0.34f, -1.75f + 0.85f * static_cast<float>(wheel)}, 0.3f, 0.42f);
    }
    model.AddBox({-1.0f, 0.4f, -2.35f}, {1.0f, 1.3f, 1.5f}, armour);
    model.AddWedge({-1.24f, 0.92f, -2.35f}, {1.24f, 1.78f, 1.6f}, 0.9f, 0.94f, armour);
    model.AddWedge({-1.2f, 0.5f, 1.1f}, {1.2f, 1.62f, 2.45f}, 0.95f, 0.3f, armour);
    model.AddTurned({0.1f, 1.76f, -0.1f}, {{0.3f, 0.42f}, {0.46f, 0.34f}, {0.52f, 0}}, armour, 10);
    // Starts inside the turret, so it needs no mount, and rises by 0.04 towards the muzzle.
    model.AddTube({{0.1f, 2.02f, 0.2f}, {0.1f, 2.06f, 1.6f}}, 0.055f, 0.045f, DARK_STEEL, 7);
    model.AddBox({-0.8f, 1.77f, 0.6f}, {-0.3f, 1.86f, 1.1f}, DARK_STEEL);
    for (const float side : {-1.0f, 1.0f})
        model.AddBall({0.85f * side, 1.05f, 2.2f}, {0.13f, 0.12f, 0.08f}, HEADLIGHT, 8);
    // The Faithful have prayed over it.
    model.AddTube(
        {{-1.1f, 1.5f, -1.6f}, {-1.24f, 1.4f, -0.6f}, {-1.24f, 1.36f, 0.3f}}, 0.05f, 0.02f, FLESH, 5);
    model.AddBall({-0.7f, 1.86f, -1.5f}, {0.3f, 0.16f, 0.3f}, FLESH, 8);
    model.AddBall({-0.62f, 1.98f, -1.4f}, {0.1f, 0.09f, 0.1f}, GREEN_GLOW, 6);
    return model;
}

// What the squad comes in. Somebody has cleaned it.
SolidModel Things::SquadCar(float)
{
    SolidModel model;
    const Coat body = {{74, 88, 96}, Finish::Paint};
    const Coat stripe = {{226, 150, 52}, Finish::Paint};
    for (const float z : {-1.45f, 1.45f})
        for (const float x : {-0.95f, 0.95f})
            AddWheel(model, {x, 0.46f, z}, 0.46f, 0.3f);
    model.AddWedge({-1.0f, 0.5f, -2.3f}, {1.0f, 1.12f, 2.3f}, 0.98f, 0.98f, body);
    model.AddWedge({-0.94f, 1.1f, -2.15f}, {0.94f, 1.82f, 0.95f}, 0.9f, 0.84f, PANE);
    model.AddBox({-0.84f, 1.78f, -1.95f}, {0.84f, 1.9f, 0.55f}, body);
    for (const float side : {-1.0f, 1.0f})
    {
        for (const float z : {-2.1f, -1.1f, -0.1f, 0.8f})
            model.AddWedge({0.86f * side - 0.05f, 1.1f, z - 0.06f}, {0.86f * side + 0.05f, 1.84f, z + 0.06f},
                0.8f, 0.8f, body);
        model.AddBox({1.0f * side - 0.02f, 0.78f, -2.1f}, {1.0f * side + 0.02f, 0.92f, 2.1f}, stripe);
        model.AddBall({0.7f * side, 0.86f, 2.28f}, {0.15f, 0.14f, 0.05f}, HEADLIGHT, 8);
        // The rails hang at 1.96 with a radius of 0.04. That leaves 0.02 of air above the roof,
        // which ends at 1.9.
        model.AddTube(
            {{0.7f * side, 1.96f, -1.8f}, {0.7f * side, 1.96f, 0.45f}}, 0.04f, 0.04f, DARK_STEEL, 5);
    }
    // The first and the last bar lie at the ends of the rails, -1.8 and 0.45, and each is as long
    // as the rails are apart. If the rails are moved, these have to move with them, or the rack
    // comes apart.
    for (const float z : {-1.8f, -0.7f, 0.45f})
        model.AddTube({{-0.7f, 1.96f, z}, {0.7f, 1.96f, z}}, 0.04f, 0.04f, DARK_STEEL, 5);
    // Fits between the bars at -1.8 and -0.7 and between the two rails, so it cuts through none of
    // them.
    model.AddBox({-0.5f, 1.96f, -1.6f}, {0.35f, 2.2f, -0.9f}, stripe); // what it has to bring back
    model.AddBox({-1.0f, 0.5f, 2.22f}, {1.0f, 0.72f, 2.42f}, DARK_STEEL);
    model.AddTurned({0, 0.62f, -2.42f}, {{0.4f, 0.62f}, {0.42f, 0.3f}, {0.4f, 0}}, RUBBER, 10);
    model.AddTube({{0.8f, 1.9f, -1.9f}, {0.92f, 3.0f, -2.2f}}, 0.03f, 0.015f, DARK_STEEL, 4);
    return model;
}

// Nobody has driven it since Monday, and yet its windows are steamed up.
SolidModel Things::SteamedCar(float)
{
    SolidModel model;
    for (const float z : {-1.25f, 1.25f})
        for (const float x : {-0.75f, 0.75f})
            AddWheel(model, {x, 0.32f, z}, 0.32f, 0.2f);
    model.AddWedge({-0.84f, 0.3f, -2.05f}, {0.84f, 0.95f, 2.05f}, 0.96f, 0.97f, RED);
    model.AddWedge(
        {-0.78f, 0.93f, -1.6f}, {0.78f, 1.5f, 0.95f}, 0.84f, 0.66f, {{158, 204, 132}, Finish::Glass, 0.65f});
    model.AddBox({-0.66f, 1.48f, -1.15f}, {0.66f, 1.54f, 0.5f}, RED);
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddBall({0.58f * side, 0.7f, 2.02f}, {0.13f, 0.11f, 0.05f}, HEADLIGHT, 8);
        model.AddWedge(
            {0.72f * side - 0.035f, 0.93f, -0.3f}, {0.72f * side + 0.035f, 1.5f, -0.18f}, 1, 1, RED);
    }
    model.AddBox({-0.86f, 0.36f, 2.0f}, {0.86f, 0.5f, 2.12f}, STEEL);
    model.AddBall({0.15f, 1.25f, 0.62f}, {0.16f, 0.14f, 0.1f}, DARK_FLESH, 7); // a hand at the pane
    // The fingers start inside the palm and spread: an outer one goes from 0.12 beside the middle
    // to 0.19, an inner one from 0.04 to 0.06. The 0.15 is the palm's own x and has to change with
    // it.
    for (const float finger : {-0.12f, -0.04f, 0.04f, 0.12f})
        model.AddTube({{0.15f + finger, 1.32f, 0.62f}, {0.15f + finger * 1.6f, 1.48f, 0.6f}}, 0.028f, 0.02f,
            DARK_FLESH, 4);
    return model;
}

SolidModel Things::Switch(float)
{
    SolidModel model;
    model.AddBox({-0.42f, 0, -0.3f}, {0.42f, 0.1f, 0.3f}, WARNING);
    model.AddBox({-0.34f, 0.1f, -0.24f}, {0.34f, 1.2f, 0.2f}, BLUE);
    model.AddWedge({-0.36f, 1.18f, -0.26f}, {0.36f, 1.62f, 0.3f}, 1, 0.5f, DARK_STEEL);
    // Two rows of four lamps. The upper row lies 0.14 higher and 0.09 further back, to follow the
    // sloping desk. The colours go by the sum of row and lamp: red, green, amber, red below, and
    // green, amber, red, green above. So no lamp has the colour of the one beside it or straight
    // above it.
    for (int row = 0; row < 2; row++)
        for (int lamp = 0; lamp < 4; lamp++)
            model.AddBall({-0.24f + 0.16f * static_cast<float>(lamp), 1.3f + 0.14f * static_cast<float>(row),
                              0.27f - 0.09f * static_cast<float>(row)},
                {0.04f, 0.04f, 0.03f},
                (row + lamp) % 3 == 0   ? RED_GLOW
                : (row + lamp) % 3 == 1 ? GREEN_GLOW
                                        : AMBER_GLOW,
                6);
    model.AddBox({-0.1f, 0.5f, 0.18f}, {0.1f, 1.05f, 0.25f}, DARK_STEEL);
    // The lever starts inside the dark plate, and its upper end is buried in the red knob. The
    // knob has to be moved along with it.
    model.AddTube({{0, 0.6f, 0.22f}, {0, 0.98f, 0.52f}}, 0.04f, 0.035f, STEEL, 6);
    model.AddBall({0, 1.03f, 0.56f}, {0.09f, 0.09f, 0.09f}, RED, 8);
    // Multiplying x keeps the two pipes mirrored. They leave the cabinet at 0.3 and come down at
    // 0.54, outside the plinth, which ends at 0.42.
    for (const float x : {-0.3f, 0.3f})
        model.AddTube(
            {{x, 0.9f, -0.2f}, {x * 1.7f, 0.8f, -0.1f}, {x * 1.8f, 0.05f, 0}}, 0.045f, 0.045f, COPPER, 6);
    return model;
}

SolidModel Things::DustBin(float)
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.34f, 0.9f}, {0.36f, 0.86f}, {0.3f, 0.06f}, {0.31f, 0}}, STEEL, 14);
    // The bin widens upwards, and the hoops widen with it: the outer edge is at 0.36 on the lower
    // one and at 0.374 on the upper one. With one radius for both, the upper hoop would stand out
    // less.
    for (const float height : {0.25f, 0.6f})
        model.AddTurned({0, height, 0},
            {{0.31f + 0.04f * height, 0.03f}, {0.35f + 0.04f * height, 0}, {0.31f + 0.04f * height, -0.03f}},
            DARK_STEEL, 14);
    // Somebody has been at the lid.
    model.frame.origin = {0.05f, 1.02f, -0.1f};
    // Tilts the lid about its own middle, above the rim at 0.9. The handle is drawn in the same
    // frame and so stays on the lid.
    model.frame = model.frame.Turned({0, -24, 12});
    model.AddTurned({0, 0, 0}, {{0.02f, 0.16f}, {0.24f, 0.1f}, {0.39f, 0.02f}, {0.39f, -0.03f}}, STEEL, 14);
    model.AddTube({{-0.09f, 0.14f, 0}, {-0.07f, 0.24f, 0}, {0.07f, 0.24f, 0}, {0.09f, 0.14f, 0}}, 0.022f,
        0.022f, DARK_STEEL, 5);
    // Back to the ground and upright. Without this the rubbish and the mark would be lifted and
    // tilted along with the lid.
    model.frame = {};
    model.AddBall({0.05f, 0.86f, 0.16f}, {0.2f, 0.1f, 0.16f}, {{198, 190, 166}, Finish::Cloth}, 8);
    model.AddTurned({-0.14f, 0.82f, 0.2f}, {{0.02f, 0.24f}, {0.035f, 0.2f}, {0.06f, 0.12f}, {0.06f, 0}},
        {{120, 214, 190}, Finish::Glass, 0.4f}, 7);
    model.AddBox({-0.16f, 0.32f, 0.32f}, {0.16f, 0.56f, 0.355f}, CREAM); // the mark
    // The two bars form a cross. They begin inside the plate and end 0.01 in front of it. Both end
    // at the same depth, which doesn't show where they cross, as they have the same colour.
    model.AddBox({-0.1f, 0.41f, 0.35f}, {0.1f, 0.46f, 0.365f}, RED);
    model.AddBox({-0.025f, 0.35f, 0.35f}, {0.025f, 0.53f, 0.365f}, RED);
    return model;
}
