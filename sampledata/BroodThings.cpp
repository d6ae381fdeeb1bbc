/*
 * Builds the solid models of the brood's eggs, machines, nests and creatures, each for one moment
 * given by time. A builder fills a fresh SolidModel with tubes, balls, boxes and turned profiles
 * and returns it; nothing is kept between calls. Where time goes through Wave, the shape or glow
 * swings and is the same at 0 and 1. Where it is used straight, the shape runs a course from 0 to
 * 1, and LightDrinker and Embryo switch to a dead form at 1. AddRoots and AddLips add to a model
 * the caller already has.
 */
#include "MissionThings.h"
#include "ThingCoats.h"

#include <cmath>

// What the brood has laid, built or sent.

namespace
{

// One unit of time is a full swing: 0 at time 0, 1 at 0.25, -1 at 0.75 and 0 again at 1. A
// positive shift runs ahead by that much.
float Wave(float time, float shift = 0)
{
    return std::sin((time + shift) * 360 * RADIANS);
}

// Turn counts whole circles: 0 lies along +z and 0.25 along +x. So i / count spaces parts evenly,
// and a small extra turn bends a part sideways.
Vector Around(float turn, float radius, float height)
{
    return {radius * std::sin(turn * 360 * RADIANS), height, radius * std::cos(turn * 360 * RADIANS)};
}

// Roots that hold a thing to the ground.
void AddRoots(SolidModel& model, int count, float from, float to, float thickness, float height)
{
    for (int i = 0; i < count; i++)
    {
        // Odd roots move on by 0.3 of a gap, which breaks up the even ring: 5 roots stand at 0,
        // 0.26, 0.4, 0.66 and 0.8.
        const float turn =
            (static_cast<float>(i) + 0.3f * static_cast<float>(i % 2)) / static_cast<float>(count);
        model.AddTube({Around(turn, from, height), Around(turn, (from + to) / 2, height * 0.7f),
                          Around(turn + 0.03f, to * 0.9f, height * 0.15f), Around(turn + 0.05f, to, 0.01f)},
            thickness, thickness * 0.3f, DARK_FLESH, 5);
    }
}

} // namespace

SolidModel Things::Egg(float time)
{
    SolidModel model;
    const float breath = 1 + 0.05f * Wave(time);
    AddRoots(model, 5, 0.2f, 0.5f, 0.06f, 0.2f);
    // The egg gets wider as it gets lower: at time 0.25 breath is 1.05, wide is 0.357 and the tip
    // is at 0.952. The next point of the profile stays at 0.95, so a deeper breath would push the
    // tip below it and fold the shell.
    const float wide = 0.34f * breath;
    model.AddTurned({0, 0, 0},
        {{0.02f, 1.0f / breath}, {wide * 0.42f, 0.95f}, {wide * 0.78f, 0.8f}, {wide, 0.55f},
            {wide * 0.94f, 0.32f}, {wide * 0.7f, 0.12f}, {wide * 0.8f, 0.02f}},
        Shining({{112, 160, 74}, Finish::Flesh}, 0.75f), 10);
    return model;
}

SolidModel Things::GreatEgg(float time)
{
    // Not put through Wave: the egg swells steadily, from 1 at time 0 to 1.05 at time 1, and sinks
    // again only if the caller runs time back.
    const float breath = 1 + 0.05f * time;
    const Coat shell = Shining({{186, 150, 108}, Finish::Flesh}, 0.35f);
    SolidModel model;
    AddRoots(model, 9, 0.8f, 1.5f, 0.14f, 0.35f);
    model.AddTurned({0, 0, 0},
        {{0.05f, 2.86f * breath}, {0.42f, 2.72f * breath}, {0.82f * breath, 2.2f}, {1.08f * breath, 1.5f},
            {1.12f * breath, 0.9f}, {0.95f, 0.35f}, {1.0f, 0}},
        shell, 14);
    // What moves in it shines through.
    for (int i = 0; i < 3; i++)
    {
        const float turn = 0.375f + 0.13f * static_cast<float>(i - 1);
        model.AddBall(Around(turn, 0.86f * breath, 1.1f + 0.32f * static_cast<float>(i % 2)),
            {0.3f, 0.34f * breath, 0.3f}, AMBER_GLOW, 8);
    }
    for (int i = 0; i < 7; i++)
    {
        const float turn = static_cast<float>(i) / 7;
        // These strands lie just outside the shell, 1.17 against its 1.12 at height 0.9. Both take
        // breath, so the strands don't sink in as the egg swells.
        model.AddTube({Around(turn, 1.02f, 0.1f), Around(turn + 0.02f, 1.17f * breath, 0.9f),
                          Around(turn + 0.05f, 1.0f * breath, 1.8f), Around(turn + 0.08f, 0.45f, 2.68f)},
            0.07f, 0.02f, DARK_FLESH, 5);
    }
    return model;
}

SolidModel Things::Cell(float time)
{
    SolidModel model;
    AddRoots(model, 4, 0.14f, 0.42f, 0.06f, 0.24f);
    model.AddTurned({0, 0, 0}, {{0.1f, 0.32f}, {0.24f, 0.26f}, {0.2f, 0.1f}, {0.28f, 0}}, DARK_FLESH, 8);
    model.AddTurned(
        {0, 0, 0}, {{0.12f, 1.02f}, {0.17f, 0.9f}, {0.17f, 0.42f}, {0.12f, 0.28f}}, GREEN_GLOW, 8);
    model.AddTurned({0, 0, 0}, {{0.01f, 1.26f}, {0.1f, 1.12f}, {0.2f, 1.02f}, {0.14f, 0.94f}}, DARK_FLESH, 8);
    for (int i = 0; i < 3; i++)
    {
        const float turn = static_cast<float>(i) / 3 + 0.1f;
        model.AddTube({Around(turn, 0.16f, 1.04f), Around(turn, 0.3f, 0.8f), Around(turn, 0.3f, 0.45f),
                          Around(turn, 0.2f, 0.2f)},
            0.035f, 0.05f, BONE, 5);
    }
    // The ring slides between 0.43 and 0.87, within the height of the glowing body. Its radius of
    // 0.23 fits between that body, 0.17 at its widest, and the bones at 0.3, so change these three
    // together.
    const float rise = 0.65f + 0.22f * Wave(time);
    model.AddTurned({0, rise, 0}, {{0.18f, 0.05f}, {0.23f, 0}, {0.18f, -0.05f}}, AMBER_GLOW, 8);
    return model;
}

SolidModel Things::BroodMachine(float time)
{
    SolidModel model;
    const float breath = 1 + 0.09f * Wave(time);
    AddRoots(model, 6, 0.3f, 0.72f, 0.08f, 0.25f);
    model.AddTurned({0, 0, 0}, {{0.1f, 0.62f}, {0.36f, 0.5f}, {0.46f, 0.25f}, {0.4f, 0}}, FLESH, 10);
    model.AddBall({0, 0.95f, 0.05f}, {0.3f * breath, 0.36f * breath, 0.3f * breath},
        Shining({{150, 196, 84}, Finish::Flesh}, 0.5f), 10);
    for (int i = 0; i < 4; i++)
    {
        const float turn = static_cast<float>(i) / 4 + 0.06f;
        model.AddTube({Around(turn, 0.34f, 0.35f), Around(turn, 0.5f, 0.75f), Around(turn, 0.4f, 1.2f),
                          Around(turn, 0.14f, 1.36f)},
            0.07f, 0.03f, BONE, 5);
    }
    // Somebody's pipes are in it, too.
    model.AddTube(
        {{-0.3f, 0.1f, 0.34f}, {-0.46f, 0.5f, 0.4f}, {-0.3f, 0.85f, 0.28f}}, 0.06f, 0.06f, COPPER, 6);
    model.AddTurned({0.32f, 0.3f, 0.36f}, {{0.02f, 0.16f}, {0.14f, 0.14f}, {0.14f, -0.1f}}, STEEL, 8);
    // The foot stays fixed while the middle swings by 0.04 and the tip by 0.1, so the tube bends
    // from its root.
    model.AddTube({{0, 1.3f, 0}, {0.04f * Wave(time), 1.5f, 0}, {0.1f * Wave(time), 1.72f, 0.05f}}, 0.08f,
        0.03f, DARK_FLESH, 6);
    return model;
}

// Four claws around a light that was somebody else's.
SolidModel Things::LightDrinker(float time)
{
    SolidModel model;
    // Below 1, time is how far the light has grown. From 1 on, the dead form no longer depends on
    // time.
    const bool isDead = time >= 1;
    AddRoots(model, 8, 0.5f, 1.35f, 0.14f, 0.4f);
    model.AddTurned({0, 0, 0}, {{0.3f, 0.85f}, {0.62f, 0.7f}, {0.8f, 0.35f}, {0.9f, 0}}, FLESH, 12);
    for (int i = 0; i < 5; i++)
    {
        const float turn = static_cast<float>(i) / 5 + 0.05f;
        // Alive, the claws arch over the light and end at radius 0.25, height 2.85. Dead, the same
        // points fall outwards, and the ends lie at radius 1.5, height 0.1.
        const float reach = isDead ? 1.35f : 0.62f + 0.1f * time;
        model.AddTube(
            {Around(turn, 0.6f, 0.5f), Around(turn, 1.05f, 1.1f), Around(turn, 1.12f, isDead ? 1.1f : 1.8f),
                Around(turn, reach, isDead ? 0.4f : 2.5f),
                Around(turn, isDead ? 1.5f : 0.25f, isDead ? 0.1f : 2.85f)},
            0.17f, 0.03f, BONE, 6);
    }
    const float size = isDead ? 0.2f : 0.36f + 0.2f * time;
    model.AddBall({0, isDead ? 0.9f : 1.7f, 0}, {size, size, size}, isDead ? DARK_FLESH : GREEN_GLOW, 12);
    if (!isDead)
        for (const float height : {1.1f, 1.35f, 2.1f, 2.35f})
            model.AddTurned(
                {0, height, 0}, {{0.18f, 0.04f}, {0.26f + 0.12f * time, 0}, {0.18f, -0.04f}}, AMBER_GLOW, 12);
    return model;
}

SolidModel Things::Heart(float time)
{
    SolidModel model;
    // Two beats in a cycle: the first is at its full 1 at time 0, the second reaches about 0.69 at
    // time 0.3, of which 0.09 is left over from the first. By time 1 beat is almost 0, so a
    // restart at 0 strikes at once.
    const float beat = std::exp(-8 * time) + 0.6f * std::exp(-14 * std::abs(time - 0.3f));
    // At most about 1.13. It swells the muscle alone; the vessels have fixed points and keep
    // still.
    const float size = 1 + 0.13f * beat;
    const Coat muscle = Shining({{188, 70, 62}, Finish::Flesh}, 0.2f + 0.5f * beat);
    model.AddTurned({0, 0.05f, 0},
        {{0.03f, 0.78f * size}, {0.24f * size, 0.7f}, {0.31f * size, 0.5f}, {0.24f * size, 0.25f},
            {0.1f, 0.06f}, {0.01f, 0}},
        muscle, 10, 0.8f);
    model.AddBall({-0.18f, 0.62f, 0.02f}, {0.16f * size, 0.17f * size, 0.16f * size}, muscle, 8);
    model.AddTube(
        {{0.06f, 0.7f, 0}, {0.1f, 0.95f, 0}, {0.26f, 1.02f, 0}, {0.36f, 0.92f, 0}}, 0.09f, 0.06f, FLESH, 7);
    model.AddTube({{-0.1f, 0.74f, 0}, {-0.14f, 0.98f, 0.02f}, {-0.05f, 1.1f, 0.04f}}, 0.07f, 0.05f,
        {{112, 124, 150}, Finish::Flesh}, 7);
    model.AddTube({{-0.26f, 0.6f, 0}, {-0.38f, 0.72f, 0}, {-0.42f, 0.86f, 0}}, 0.06f, 0.04f, FLESH, 6);
    for (const float side : {-1.0f, 1.0f})
        model.AddTube({{0.1f * side, 0.62f, 0.24f}, {0.16f * side, 0.4f, 0.25f}, {0.04f * side, 0.2f, 0.17f}},
            0.022f, 0.01f, GREEN_GLOW, 5);
    return model;
}

SolidModel Things::Embryo(float time)
{
    SolidModel model;
    // The early return keeps such times away from the swaying parts below.
    if (time >= 1) // an empty skin
    {
        model.AddTurned({0, 0.32f, 0}, {{0.05f, 0.34f}, {0.22f, 0.24f}, {0.46f, 0.08f}, {0.5f, 0}},
            {{74, 78, 50}, Finish::Flesh}, 9, 0.8f);
        for (const float side : {-1.0f, 1.0f})
            model.AddTube(
                {{0.1f * side, 0.6f, 0.1f}, {0.4f * side, 0.62f, 0.25f}, {0.6f * side, 0.34f, 0.4f}}, 0.06f,
                0.03f, DARK_FLESH, 5);
        return model;
    }
    const float sway = 0.03f * Wave(time);
    // The shift puts breath a quarter of a swing ahead of sway: at time 0 the sac is at its
    // fullest, 1.05, while it passes through the middle.
    const float breath = 1 + 0.05f * Wave(time, 0.25f);
    // The upper end is fixed and the lower one takes sway. The sac and the sleeper add the same
    // sway to x, so a new part in there needs it too, or it will slide about.
    model.AddTube({{0, 2.1f, 0}, {0.02f, 1.85f, 0}, {sway, 1.55f, 0}}, 0.05f, 0.12f, DARK_FLESH, 6);
    for (const float side : {-1.0f, 1.0f})
        model.AddTube(
            {{0.34f * side, 2.08f, 0}, {0.2f * side, 1.85f, 0.05f}, {0.1f * side + sway, 1.5f, 0.1f}}, 0.03f,
            0.05f, DARK_FLESH, 5);
    model.AddTurned({sway, 0, 0},
        {{0.06f, 1.6f}, {0.24f * breath, 1.42f}, {0.36f * breath, 1.05f}, {0.34f * breath, 0.72f},
            {0.2f, 0.44f}, {0.02f, 0.32f}},
        Shining({{158, 176, 96}, Finish::Flesh}, 0.45f), 12, 0.9f);
    // Somebody sleeps in it.
    const Coat child = {{228, 150, 110}, Finish::Flesh, 0.5f};
    model.AddBall({sway - 0.06f, 1.2f, 0.26f * breath}, {0.15f, 0.17f, 0.12f}, child, 8);
    model.AddBall({sway + 0.05f, 0.9f, 0.26f * breath}, {0.16f, 0.2f, 0.12f}, child, 8);
    model.AddTube({{sway + 0.12f, 0.78f, 0.34f}, {sway - 0.08f, 0.72f, 0.4f}, {sway - 0.12f, 0.88f, 0.4f}},
        0.05f, 0.03f, child, 5);
    model.AddBall({sway - 0.11f, 1.2f, 0.37f * breath}, {0.03f, 0.02f, 0.02f}, RUBBER, 5);
    return model;
}

// The ground has been sewn up, and something pulls at the thread.
SolidModel Things::Scar(float)
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.9f, 0.16f}, {1.25f, 0.12f}, {1.5f, 0}}, STONE, 14, 1.15f);
    model.AddBall({0, 0.1f, 0}, {0.85f, 0.32f, 1.2f}, FLESH, 14);
    model.AddTube({{0.1f, 0.42f, -1.0f}, {-0.12f, 0.47f, -0.4f}, {0.1f, 0.5f, 0.2f}, {-0.06f, 0.44f, 1.0f}},
        0.09f, 0.09f, RED_GLOW, 6);
    for (int i = 0; i < 6; i++)
    {
        const float z = -0.9f + 0.36f * static_cast<float>(i);
        // The stitches follow the bulge of the flesh: z runs from -0.9 to 0.9, and high is about
        // 0.45 at both ends and 0.55 near the middle.
        const float high = 0.55f - 0.12f * z * z;
        model.AddTube(
            {{-0.34f, high - 0.1f, z - 0.06f}, {0, high + 0.1f, z}, {0.34f, high - 0.1f, z + 0.08f}}, 0.05f,
            0.05f, BONE, 5);
    }
    for (int i = 0; i < 9; i++)
    {
        const float turn = static_cast<float>(i) / 9;
        model.AddTube({Around(turn, 0.8f, 0.2f), Around(turn + 0.02f, 1.25f, 0.24f),
                          Around(turn + 0.05f, 1.75f, 0.04f)},
            0.1f, 0.03f, DARK_FLESH, 5);
    }
    return model;
}

// A hole with teeth, and what lives in it.
SolidModel Things::Mouth(float)
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.8f, 0.1f}, {0.98f, 0.34f}, {1.2f, 0.28f}, {1.5f, 0}}, FLESH, 14);
    model.AddTurned({0, 0, 0}, {{0.02f, 0.02f}, {0.82f, 0.06f}}, RUBBER, 14);
    for (int i = 0; i < 12; i++)
    {
        const float turn = static_cast<float>(i) / 12;
        model.AddTube({Around(turn, 0.96f, 0.3f), Around(turn, 0.8f, 0.52f), Around(turn, 0.56f, 0.5f)},
            0.08f, 0.01f, BONE, 5);
    }
    const Coat worm = {{172, 138, 104}, Finish::Flesh};
    // The worm climbs out of the hole and bends towards +z. Its last point, at x 0.14 and y 2.35,
    // is also the centre of the teeth and the red glow below, so move them together.
    model.AddTube({{0, 0, 0}, {0.05f, 0.7f, 0}, {-0.06f, 1.3f, -0.05f}, {-0.1f, 1.9f, 0.1f},
                      {0.1f, 2.3f, 0.45f}, {0.14f, 2.35f, 0.75f}},
        0.4f, 0.26f, worm, 10);
    for (const float height : {0.6f, 0.95f, 1.3f, 1.65f})
        model.AddTurned({-0.02f - 0.04f * height, height, 0}, {{0.34f, 0.07f}, {0.43f, 0}, {0.34f, -0.07f}},
            DARK_FLESH, 10);
    for (int i = 0; i < 6; i++)
    {
        // This ring of teeth faces +z, while Around lays its circles flat in x and z, so the
        // circle is written out in x and y. Each tooth starts at radius 0.2, bows out to 0.3 and
        // closes to 0.08.
        const float turn = static_cast<float>(i) / 6 * 360 * RADIANS;
        const Vector root = {0.14f + 0.2f * std::cos(turn), 2.35f + 0.2f * std::sin(turn), 0.74f};
        model.AddTube({root, root + Vector{0.1f * std::cos(turn), 0.1f * std::sin(turn), 0.14f},
                          {0.14f + 0.08f * std::cos(turn), 2.35f + 0.08f * std::sin(turn), 1.02f}},
            0.06f, 0.01f, BONE, 5);
    }
    model.AddBall({0.14f, 2.35f, 0.78f}, {0.14f, 0.14f, 0.06f}, RED_GLOW, 8);
    return model;
}

// The lips that close a nest: from 0, shut, to 1.
static void AddLips(SolidModel& model, float open)
{
    constexpr int LIPS = 9;
    // Shut, the tips end 0.12 from the centre. At open 1 they reach 1.87, past the roots at 1.75,
    // so the lips are folded back.
    const float reach = 0.12f + 1.75f * open;
    // The middle of a lip rises as it swings over, then sinks a little: 0.3 at open 0, about 0.56
    // at 0.5, a peak near 0.61 at 0.83, and 0.6 at 1.
    const float high = 0.3f + 0.75f * open * (1 - 0.6f * open);
    for (int i = 0; i < LIPS; i++)
    {
        const float turn = static_cast<float>(i) / LIPS;
        model.AddTube({Around(turn, 1.75f, 0.1f), Around(turn + 0.02f, (1.75f + reach) / 2, high),
                          Around(turn + 0.03f, reach, high + 0.06f)},
            0.6f - 0.2f * open, 0.16f, i % 2 == 0 ? FLESH : DARK_FLESH, 8);
    }
}

SolidModel Things::Nest(float time)
{
    SolidModel model;
    // Goes to the crest of the rim and the width of the glowing pool; the rim's inner and outer
    // edges stay put.
    const float breath = 0.05f * time;
    model.AddTurned({0, 0, 0},
        {{1.5f, 0.12f}, {1.66f, 0.36f + breath}, {1.9f, 0.4f + breath}, {2.2f, 0.22f}, {2.4f, 0}}, FLESH, 22);
    model.AddTurned({0, 0, 0}, {{0.02f, 0.02f}, {1.55f, 0.05f}}, RUBBER, 22);
    model.AddTurned({0, 0, 0.1f}, {{0.02f, 0.06f}, {0.7f + breath, 0.05f}}, GREEN_GLOW, 16);
    constexpr int TEETH = 16;
    for (int i = 0; i < TEETH; i++)
    {
        const float turn = static_cast<float>(i) / TEETH;
        model.AddTube({Around(turn, 1.72f, 0.34f), Around(turn, 1.5f, 0.62f), Around(turn, 1.2f, 0.55f)},
            0.1f, 0.01f, BONE, 5);
    }
    return model;
}

SolidModel Things::NestLid(float time)
{
    constexpr float BREATHES = 0.14f;
    SolidModel model;
    // One time holds two movements. Before 0.14 the lid just stirs, staying below 0.056 open. At
    // 0.14 it starts from 0 again and opens evenly: 0.5 at time 0.57, 1 at time 1.
    AddLips(model, time < BREATHES ? 0.4f * time : (time - BREATHES) / (1 - BREATHES));
    return model;
}

SolidModel Things::SmallNest(float time)
{
    // The nest itself is held at time 0. Time goes to the lips alone as their opening, without the
    // stirring that NestLid has.
    SolidModel model = Nest(0);
    AddLips(model, time);
    return model;
}

// As wide as a cell and as high as the eggs behind it. It hangs from above them.
SolidModel Things::ShieldSide(float time)
{
    constexpr float HALF = 0.61f;
    SolidModel model;
    // Halving time and dropping the sign gives one pulse per unit of time: the share is 0 at time
    // 0, 1 at 0.5 and 0 at 1. Mix does not clamp, so a negative share would leave the range
    // between the two colours.
    const Coat pane = {
        Mix(Colour{60, 170, 120}, Colour{150, 255, 190}, std::abs(Wave(time / 2))), Finish::Glow};
    model.AddBox({-HALF, -1, -0.02f}, {HALF, 0.35f, 0.02f}, pane);
    return model;
}

// It greets back. Only its eyes and the seam of its coat are wrong.
SolidModel Things::FalseNeighbour(float time)
{
    SolidModel model;
    const Coat coat = {{92, 84, 74}, Finish::Cloth};
    const Coat skin = {{214, 172, 140}, Finish::Plain};
    // The one coat here that changes with time. The eyes and the strip down the front share it, so
    // they pulse together.
    const Coat seam = {
        Mix(Colour{40, 66, 38}, Colour{176, 255, 120}, std::abs(Wave(time / 2))), Finish::Glow};
    // Side mirrors x, so one pass makes the leg, boot, arm, hand and eye of one half. The front is
    // +z, where the boots point.
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddTube({{0.11f * side, 0.7f, 0}, {0.12f * side, 0.35f, 0}, {0.12f * side, 0.06f, 0}}, 0.1f,
            0.08f, {{56, 56, 64}, Finish::Cloth}, 6);
        model.AddBox({0.12f * side - 0.07f, 0, -0.08f}, {0.12f * side + 0.07f, 0.09f, 0.2f}, RUBBER);
        model.AddTube({{0.22f * side, 1.4f, 0}, {0.31f * side, 1.1f, 0}, {0.29f * side, 0.8f, 0.06f}}, 0.08f,
            0.07f, coat, 6);
        model.AddBall({0.29f * side, 0.73f, 0.07f}, {0.06f, 0.08f, 0.05f}, skin, 6);
        model.AddBall({0.045f * side, 1.66f, 0.105f}, {0.022f, 0.018f, 0.02f}, seam, 5);
    }
    model.AddTurned({0, 0, 0}, {{0.1f, 1.52f}, {0.25f, 1.44f}, {0.24f, 1.1f}, {0.23f, 0.9f}, {0.3f, 0.5f}},
        coat, 10, 0.65f);
    model.AddBox({-0.012f, 0.55f, 0.165f}, {0.012f, 1.4f, 0.2f}, seam);
    model.AddBall({0, 1.64f, 0}, {0.1f, 0.14f, 0.12f}, skin, 8);
    model.AddTurned({0, 1.72f, 0},
        {{0.02f, 0.14f}, {0.11f, 0.13f}, {0.12f, 0.02f}, {0.22f, 0.01f}, {0.21f, -0.01f}},
        {{58, 48, 44}, Finish::Cloth}, 10);
    return model;
}
