// Doors, lifts and whatever else moves on its own in the places of missions.

#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

namespace
{

// On the map, at 37 pixels to the metre.
constexpr float CELL_WIDTH = 1.223f;
// Flatten also takes the height of its picture from this, so reliefs are built between 0 and 2.
constexpr float DOOR_HEIGHT = 2.0f;
// To each side of the middle plane, so a door is 14 cm thick.
constexpr float HALF_DEPTH = 0.07f;

// From the middle of its foot to both sides.
void AddPanel(SolidModel& model, float half, float low, float high, float depth, const Coat& coat)
{
    // Symmetrical in x and z, so both faces of a door look the same. depth is half the thickness.
    model.AddBox({-half, low, -depth}, {half, high, depth}, coat);
}

// The game draws triangles by the distance of their middles, so what lies flat on a door would vanish in it.
// It is painted on.
SolidModel Flatten(const SolidModel& relief, float half, const Coat& rim)
{
    constexpr float DETAIL = 160; // to the metre
    // Rounded down: a door of one cell gets 195 by 320 pixels, one of two cells 391 by 320.
    const auto width = static_cast<int>(2 * half * DETAIL), height = static_cast<int>(DOOR_HEIGHT * DETAIL);
    const auto picture = std::make_shared<Canvas>(width, height);
    // The foot of the relief goes to the middle of the lower edge, and without pitch it is seen
    // straight from the front. Its depth therefore decides only what covers what and is gone from
    // the finished door.
    PaintSolid(*picture, relief,
        {.origin = {static_cast<float>(width) / 2, static_cast<float>(height)},
            .pixelsPerMetre = DETAIL,
            .pitch = 0});
    SolidModel door;
    AddPanel(door, half, 0, DOOR_HEIGHT, HALF_DEPTH, rim);
    // Relies on AddBox making the two broad sides first. They share one picture; the narrow sides
    // keep the coat of the rim.
    for (const size_t face : {0, 1})
        door.skins[face].picture = picture;
    return door;
}

// Takes the whole width. The insets are fixed lengths, so a wider door gets wider plates but the
// same borders. The width has to exceed 0.36, or nothing is left of the window.
SolidModel MakeSteelDoor(float width)
{
    SolidModel model;
    const float half = width / 2;
    AddPanel(model, half, 0, DOOR_HEIGHT, HALF_DEPTH, STEEL);
    AddPanel(model, half - 0.08f, 0.12f, 0.3f, HALF_DEPTH + 0.02f, WARNING);
    AddPanel(model, half - 0.1f, 0.45f, 1.05f, HALF_DEPTH + 0.025f, DARK_STEEL);
    AddPanel(model, half - 0.18f, 1.32f, 1.62f, HALF_DEPTH + 0.02f, {{40, 62, 74}, Finish::Glass});
    AddPanel(model, half, 1.88f, DOOR_HEIGHT, HALF_DEPTH + 0.03f, DARK_STEEL);
    return Flatten(model, half, STEEL);
}

SolidModel MakeStoneSlab(float width)
{
    SolidModel model;
    const float half = width / 2;
    // Thicker than HALF_DEPTH, which matters only inside the relief: Flatten makes the slab as
    // thin as the other doors.
    AddPanel(model, half, 0, DOOR_HEIGHT, 0.12f, STONE);
    // Steps around a disc, as the temples have them.
    for (int i = 0; i < 3; i++)
    {
        // Insets of 0.08, 0.17 and 0.26 give frames from 0.33 to 1.67, 0.42 to 1.58 and 0.51 to
        // 1.49. Each one is 2 cm further out and darker than the last, so all three stay visible
        // as steps.
        const float inset = 0.08f + 0.09f * static_cast<float>(i);
        AddPanel(model, half - inset, 0.25f + inset, 1.75f - inset, 0.13f + 0.02f * static_cast<float>(i),
            {{static_cast<float>(128 - 12 * i), static_cast<float>(120 - 12 * i), 100}, Finish::Stone});
    }
    // Its radius of 0.22 brings it in front of the innermost step at 0.17, and from the front the
    // ball looks like a disc.
    model.AddBall({0, 1, 0}, {0.22f, 0.22f, 0.22f}, GOLD, 8);
    return Flatten(model, half, STONE);
}

// Unlike the steel and stone makers it takes no width: these doors are two cells wide.
SolidModel MakeBroodDoor(const Coat& skin, const Coat& rib, float light, bool isArmoured = false)
{
    SolidModel model;
    AddPanel(model, CELL_WIDTH, 0, DOOR_HEIGHT, HALF_DEPTH, skin);
    for (int i = -2; i <= 2; i++)
    {
        const float x = 0.46f * static_cast<float>(i);
        // The ribs run through the middle plane, so just what exceeds HALF_DEPTH shows; even the
        // thin end at 0.08 does. Each bends inwards on its way up and out again at the top: the
        // outermost goes from 1.01 over 0.92 and 0.74 to 0.83.
        model.AddTube({{x * 1.1f, 0.05f, 0}, {x, 0.7f, 0}, {x * 0.8f, 1.4f, 0}, {x * 0.9f, 1.95f, 0}}, 0.13f,
            0.08f, rib, 6);
    }
    model.AddBall({0, 1.05f, 0}, {0.3f, 0.42f, 0.17f}, Shining(PALE_FLESH, light), 8);
    if (isArmoured)
    {
        // At 0.2 the bands lie in front of ribs and ball, and so they cover the ends of the ribs.
        AddPanel(model, CELL_WIDTH, 0, 0.2f, 0.2f, COPPER);
        AddPanel(model, CELL_WIDTH, 1.8f, DOOR_HEIGHT, 0.2f, COPPER);
    }
    return Flatten(model, CELL_WIDTH, skin);
}

} // namespace

SolidModel Things::SteelDoor(float /*time*/)
{
    return MakeSteelDoor(CELL_WIDTH);
}

SolidModel Things::WideSteelDoor(float /*time*/)
{
    return MakeSteelDoor(2 * CELL_WIDTH);
}

// CELL_WIDTH is passed as half the width here, which makes this door as wide as WideSteelDoor, not
// as SteelDoor.
SolidModel Things::GlassDoor(float /*time*/)
{
    SolidModel model;
    AddPanel(model, CELL_WIDTH, 0, DOOR_HEIGHT, HALF_DEPTH, CREAM);
    AddPanel(model, CELL_WIDTH - 0.16f, 0.75f, 1.8f, HALF_DEPTH + 0.02f, {{104, 164, 172}, Finish::Glass});
    AddPanel(model, CELL_WIDTH, 0.5f, 0.58f, HALF_DEPTH + 0.03f, {{52, 132, 136}, Finish::Paint});
    AddPanel(model, CELL_WIDTH, 0, 0.14f, HALF_DEPTH + 0.02f, DARK_STEEL);
    return Flatten(model, CELL_WIDTH, CREAM);
}

SolidModel Things::ShutterGate(float /*time*/)
{
    constexpr int SLATS = 9;
    constexpr Coat SLAT = {{92, 100, 104}, Finish::Paint}, GAP = {{58, 64, 70}, Finish::Paint};
    SolidModel model;
    for (int i = 0; i < SLATS; i++)
    {
        // The slats start at 0.16 and follow every 0.205, so the ninth ends at 1.99, just below
        // the height of a door. They are 0.19 high, which leaves slits of 1.5 cm.
        const float low = 0.16f + static_cast<float>(i) * 0.205f;
        AddPanel(
            model, 2 * CELL_WIDTH, low, low + 0.19f, i % 2 == 0 ? 0.06f : 0.045f, i % 2 == 0 ? SLAT : GAP);
    }
    AddPanel(model, 2 * CELL_WIDTH, 0, 0.17f, 0.08f, WARNING);
    // Not flattened: the slats lie one above the other and not on a panel, so there is nothing
    // behind them to hide them. The slits stay open.
    return model;
}

SolidModel Things::TempleDoor(float /*time*/)
{
    SolidModel model;
    AddPanel(model, CELL_WIDTH, 0, DOOR_HEIGHT, HALF_DEPTH, {{126, 52, 38}, Finish::Wood});
    for (const float bar : {0.2f, 0.95f, 1.7f})
        AddPanel(model, CELL_WIDTH, bar, bar + 0.1f, HALF_DEPTH + 0.03f, BRASS);
    // The two rows, at 0.62 and 1.37, sit about halfway between the three bars. The studs are
    // centred in the wood and stand out 6 cm on both sides.
    for (int row = 0; row < 2; row++)
        for (int i = -2; i <= 2; i++)
            model.AddBall({0.45f * static_cast<float>(i), 0.62f + 0.75f * static_cast<float>(row), 0},
                {0.07f, 0.07f, HALF_DEPTH + 0.06f}, GOLD, 6);
    return Flatten(model, CELL_WIDTH, {{126, 52, 38}, Finish::Wood});
}

SolidModel Things::StoneSlab(float /*time*/)
{
    return MakeStoneSlab(CELL_WIDTH);
}

SolidModel Things::WideStoneSlab(float /*time*/)
{
    return MakeStoneSlab(2 * CELL_WIDTH);
}

SolidModel Things::FleshDoor(float /*time*/)
{
    return MakeBroodDoor({{104, 58, 54}, Finish::Flesh}, {{158, 98, 84}, Finish::Flesh}, 0.25f);
}

SolidModel Things::BroodDoor(float /*time*/)
{
    return MakeBroodDoor({{92, 58, 66}, Finish::Flesh}, {{132, 84, 88}, Finish::Flesh}, 0.35f);
}

SolidModel Things::ArmouredBroodDoor(float /*time*/)
{
    return MakeBroodDoor(DARK_STEEL, FLESH, 0.4f, true);
}

// It fills its cell, from the corner on, and is stood on one level higher.
SolidModel Things::LiftFloor(float /*time*/)
{
    // The origin is a corner of the cell, not the middle as for doors, and z runs to the negative
    // side. The steel plate ends at TOP, 2 cm above the plate around it, and leaves 10 cm of that
    // visible as a border.
    constexpr float TOP = 0.5f, RIM = 0.1f;
    SolidModel model;
    model.AddBox({0, TOP - 0.2f, -CELL_WIDTH}, {CELL_WIDTH, TOP - 0.02f, 0}, WARNING);
    model.AddBox({RIM, TOP - 0.1f, -CELL_WIDTH + RIM}, {CELL_WIDTH - RIM, TOP, -RIM}, STEEL);
    return model;
}

SolidModel Things::Turret(float /*time*/)
{
    SolidModel model;
    model.AddTurned(
        {0, 0, 0}, {{0.3f, 1}, {0.34f, 0.82f}, {0.2f, 0.7f}, {0.14f, 0.2f}, {0.36f, 0}}, DARK_STEEL, 10);
    model.AddBox({-0.24f, 0.8f, -0.3f}, {0.24f, 1.16f, 0.3f}, OLIVE);
    // The barrels point along z and start inside the housing, which ends at 0.3, so no gap shows.
    for (const float side : {-0.11f, 0.11f})
        model.AddTube({{side, 1, 0.2f}, {side, 1, 0.95f}}, 0.055f, 0.045f, DARK_STEEL, 6);
    model.AddBall({0, 1.2f, 0.12f}, {0.08f, 0.08f, 0.08f}, RED_GLOW, 6);
    return model;
}

SolidModel Things::ShieldGenerator(float time)
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.3f, 0.36f}, {0.46f, 0.2f}, {0.5f, 0}}, BRASS, 12);
    model.AddTurned({0, 0, 0}, {{0.05f, 1.25f}, {0.17f, 1.05f}, {0.12f, 0.35f}}, COPPER, 10);
    for (int i = 0; i < 3; i++)
    {
        // The rings are a third of a cycle apart. At time 0 they have 0.5, 0.93 and 0.07 from the
        // bottom up. The top one peaks at 0.58, the middle one at 0.92 and the lowest at 1.25, so
        // the light seems to run down.
        const float pulse = 0.5f + 0.5f * std::sin((time + static_cast<float>(i) / 3) * 360 * RADIANS);
        model.AddTurned({0, 0.5f + 0.22f * static_cast<float>(i), 0},
            {{0.2f, 0.08f}, {0.33f, 0.04f}, {0.2f, 0}}, Shining(GREEN_GLOW, pulse), 12);
    }
    return model;
}

// The middle is at the origin, so half of the boulder lies below 0.
static SolidModel MakeBoulder(float radius)
{
    constexpr int SIDES = 12;
    SolidModel model;
    model.AddBall({0, 0, 0}, {radius, radius, radius}, STONE, SIDES);
    for (SolidSkin& skin : model.skins)
        for (Vector& point : skin.points)
            point = point * (1 + 0.06f * std::sin(7 * point.x / radius + 5 * point.y / radius) *
                                     std::sin(6 * point.z / radius));
    return model;
}

SolidModel Things::Boulder(float /*time*/)
{
    // 2.8 cells across, and with the highest bumps still less than three.
    return MakeBoulder(1.4f * CELL_WIDTH);
}

SolidModel Things::SmallBoulder(float /*time*/)
{
    // 0.9 cells across, so it fits into one cell even with its bumps.
    return MakeBoulder(0.45f * CELL_WIDTH);
}

// As long as what it buries: five cells, and its head reaches over three.
SolidModel Things::Colossus(float /*time*/)
{
    constexpr Coat DARK_STONE = {{124, 114, 98}, Finish::Stone},
                   PALE_STONE = {{156, 146, 126}, Finish::Stone}, EYE = {{52, 46, 40}, Finish::Stone};
    SolidModel model;
    model.AddWedge({-0.75f, 0, -0.6f}, {0.75f, 0.5f, 0.6f}, 0.9f, 0.9f, DARK_STONE);
    model.AddWedge({-0.6f, 0.5f, -0.45f}, {0.6f, 3.6f, 0.45f}, 0.85f, 0.9f, STONE);
    model.AddBox({-0.85f, 2.3f, -0.35f}, {0.85f, 2.8f, 0.6f}, DARK_STONE);
    model.AddWedge({-0.55f, 3.6f, -0.5f}, {0.55f, 4.9f, 0.55f}, 0.9f, 0.85f, PALE_STONE);
    for (const float side : {-1.0f, 1.0f}) // the same face to all sides
    {
        const float eye = 0.3f * side;
        // Each box goes right through the head and comes out on both sides, so one of them makes
        // an eye in front and one behind. The next does the same from left to right. The gold bars
        // below form four noses in the same way.
        model.AddBox({eye - 0.13f, 4.3f, -0.66f}, {eye + 0.13f, 4.55f, 0.7f}, EYE);
        model.AddBox({-0.68f, 4.3f, eye - 0.13f}, {0.68f, 4.55f, eye + 0.13f}, EYE);
    }
    model.AddBox({-0.12f, 3.95f, -0.8f}, {0.12f, 4.35f, 0.85f}, GOLD);
    model.AddBox({-0.8f, 3.95f, -0.12f}, {0.8f, 4.35f, 0.12f}, GOLD);
    model.AddWedge({-0.95f, 4.9f, -0.3f}, {0.95f, 5.7f, 0.3f}, 1.25f, 0.8f, GOLD);
    return model;
}

// One of the brood, as monks have seen it.
SolidModel Things::Guardian(float /*time*/)
{
    constexpr Coat BRONZE = {{112, 96, 66}, Finish::Metal};
    SolidModel model;
    model.AddBox({-0.55f, 0, -0.55f}, {0.55f, 0.25f, 0.55f}, STONE);
    model.AddWedge({-0.46f, 0.25f, -0.36f}, {0.46f, 1.2f, 0.4f}, 0.7f, 0.8f, BRONZE);
    model.AddWedge({-0.34f, 1.2f, -0.28f}, {0.34f, 2.1f, 0.28f}, 1.4f, 1, BRONZE);
    model.AddBall({0, 2.42f, 0.1f}, {0.3f, 0.38f, 0.36f}, BRONZE, 9);
    for (const float side : {-1.0f, 1.0f})
    {
        // side mirrors the x values, so one list of points serves both arms: the hands end at -0.3
        // and 0.3.
        model.AddTube({{0.42f * side, 2, 0}, {0.72f * side, 1.4f, 0.2f}, {0.3f * side, 0.9f, 0.5f}}, 0.13f,
            0.08f, BRONZE, 7);
        model.AddTube({{0.16f * side, 2.66f, 0}, {0.5f * side, 2.9f, 0}, {0.56f * side, 3.3f, 0.1f}}, 0.09f,
            0.02f, GOLD, 7);
        model.AddBall({0.12f * side, 2.46f, 0.4f}, {0.06f, 0.06f, 0.05f}, RED_GLOW, 6);
    }
    return model;
}

// Four cells long, beside the line along which it slides. One stands on it as on a lift.
constexpr float BRIDGE_TOP = 0.5f, HALF_BRIDGE = 2 * CELL_WIDTH;
// One cell wide, but shifted by an eighth of a cell: from -0.15 to 1.07. Both bridges use these
// values and so can stand in for each other.
constexpr float BRIDGE_LEFT = -CELL_WIDTH / 8, BRIDGE_RIGHT = BRIDGE_LEFT + CELL_WIDTH;

SolidModel Things::StoneBridge(float /*time*/)
{
    SolidModel model;
    model.AddBox({BRIDGE_LEFT, BRIDGE_TOP - 0.3f, -HALF_BRIDGE}, {BRIDGE_RIGHT, BRIDGE_TOP, HALF_BRIDGE},
        {{164, 154, 128}, Finish::Stone});
    return model;
}

SolidModel Things::BoneBridge(float /*time*/)
{
    SolidModel model;
    model.AddBox(
        {BRIDGE_LEFT, BRIDGE_TOP - 0.25f, -HALF_BRIDGE}, {BRIDGE_RIGHT, BRIDGE_TOP, HALF_BRIDGE}, BONE);
    // Seven ribs, from z = -2.1 to 2.1, all within the half length of 2.446. They stand out 5 cm
    // at the sides and 6 cm above the top, so they show from everywhere.
    for (int i = -3; i <= 3; i++)
        model.AddBox({BRIDGE_LEFT - 0.05f, BRIDGE_TOP - 0.3f, 0.7f * static_cast<float>(i) - 0.05f},
            {BRIDGE_RIGHT + 0.05f, BRIDGE_TOP + 0.06f, 0.7f * static_cast<float>(i) + 0.05f}, DARK_FLESH);
    return model;
}

SolidModel Things::Drill(float time)
{
    constexpr int TURNS = 5, STEPS = 8; // of the edge that winds around it
    constexpr float TIP = 0.9f, LENGTH = 1.8f;
    SolidModel model;
    model.AddTurned({0, TIP, 0}, {{0.5f, LENGTH}, {0.48f, 1.5f}, {0.03f, 0}}, DARK_STEEL, 10);
    model.AddBall({0, TIP + LENGTH, 0}, {0.62f, 0.3f, 0.62f}, {{126, 58, 56}, Finish::Flesh}, 8);
    std::vector<Vector> edge;
    // Includes the last step, which gives 41 points and lets the edge end at full width.
    for (int i = 0; i <= TURNS * STEPS; i++)
    {
        const float up = static_cast<float>(i) / (TURNS * STEPS);
        // Adding the time turns the whole edge once per cycle, and since a full turn looks like
        // none, the cycle closes. The cone itself stands still; the edge alone makes it seem to
        // turn.
        const float angle = (static_cast<float>(i) / STEPS + time) * 360 * RADIANS;
        // Grows from 0.05 to 0.51, while the cone grows from 0.03 to 0.48 over the same height.
        // The edge thus stays just outside it; change one and the other has to follow.
        const float radius = 0.05f + 0.46f * up;
        edge.push_back({radius * std::sin(angle), TIP + 1.5f * up, radius * std::cos(angle)});
    }
    model.AddTube(edge, 0.05f, 0.07f, STEEL, 4);
    return model;
}
