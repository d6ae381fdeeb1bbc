/*
 * Builds five creatures as solid models out of tubes, balls, wedges, boxes and turned shapes. Each
 * method starts with an empty model, adds overlapping parts and returns it; the float it is given
 * has no name and no effect. Parts that come in pairs are made in a loop over side, -1 and 1,
 * which mirrors x. Height is y, with the feet near 0, and the creatures look along positive z.
 * AddEyes gives all of them their glowing eyes.
 */
#include "MissionThings.h"
#include "ThingCoats.h"

// The creatures that a special order may ask for, as the laboratory would like to have them.

namespace
{

// Puts one eye on either side of the middle, so apart is half the distance between them. The
// middle must lie close to the front of the head, or the eyes sink in: the Initiate's head reaches
// 0.17 + 0.14 = 0.31, and its eyes, at 0.29 with a size of 0.026, just come through.
void AddEyes(SolidModel& model, const Vector& middle, float apart, float size)
{
    for (const float side : {-1.0f, 1.0f})
        model.AddBall(middle + Vector{apart * side, 0, 0}, {size, size, size}, AMBER_GLOW, 6);
}

} // namespace

// It was somebody once.
SolidModel Things::Initiate(float)
{
    SolidModel model;
    const Coat rags = {{112, 104, 92}, Finish::Cloth};
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddTube({{0.11f * side, 0.85f, 0}, {0.18f * side, 0.45f, 0.12f}, {0.15f * side, 0.05f, -0.02f}},
            0.11f, 0.07f, rags, 7);
        model.AddTube({{0.26f * side, 1.38f, 0.06f}, {0.46f * side, 1.0f, 0.12f}, {0.4f * side, 0.62f, 0.36f},
                          {0.34f * side, 0.4f, 0.5f}},
            0.085f, 0.045f, PALE_FLESH, 7);
        // The claws start at half the offset and end at the whole of it, so they fan out. The
        // offset needs no side, since the row is the same when mirrored.
        for (const float claw : {-0.07f, 0.0f, 0.07f})
            model.AddTube({{0.34f * side + claw * 0.5f, 0.44f, 0.48f}, {0.32f * side + claw, 0.2f, 0.56f}},
                0.028f, 0.006f, BONE, 4);
    }
    // The outline gives radius and height from the neck down; the 0.7 at the end makes the body
    // flatter from front to back.
    model.AddTurned(
        {0, 0, 0.02f}, {{0.08f, 1.48f}, {0.27f, 1.38f}, {0.25f, 1.1f}, {0.17f, 0.8f}}, rags, 10, 0.7f);
    // Bare flesh that comes out a little in front of the rags, as if through a hole.
    model.AddBall({0.05f, 1.24f, 0.17f}, {0.12f, 0.14f, 0.06f}, PALE_FLESH, 7);
    model.AddTube({{0, 1.44f, 0.02f}, {0, 1.56f, 0.12f}}, 0.07f, 0.07f, PALE_FLESH, 7);
    model.AddBall({0, 1.66f, 0.17f}, {0.12f, 0.15f, 0.14f}, PALE_FLESH, 10);
    AddEyes(model, {0, 1.7f, 0.29f}, 0.05f, 0.026f);
    model.AddTube({{0, 1.6f, 0.3f}, {0.04f, 1.46f, 0.34f}, {-0.02f, 1.32f, 0.28f}}, 0.035f, 0.012f,
        DARK_FLESH, 5); // the root
    return model;
}

// Four legs, and it listens.
SolidModel Things::Kindred(float)
{
    SolidModel model;
    for (const float side : {-1.0f, 1.0f})
    {
        // One pass for the hind leg and one for the foreleg; all four points move along with z, so
        // both have the same bend.
        for (const float leg : {-0.75f, 0.15f})
            model.AddTube({{0.2f * side, 1.1f, leg + 0.1f}, {0.52f * side, 0.9f, leg + 0.45f},
                              {0.54f * side, 0.45f, leg}, {0.52f * side, 0.03f, leg + 0.35f}},
                0.16f, 0.055f, FLESH, 7);
        model.AddTube({{0.26f * side, 1.4f, 0.35f}, {0.6f * side, 1.15f, 0.6f}, {0.4f * side, 0.95f, 0.95f}},
            0.1f, 0.08f, FLESH, 7);
        // Starts at the very point where the arm above ends. Move one and the other has to follow,
        // or the blade comes off.
        model.AddTube(
            {{0.4f * side, 0.95f, 0.95f}, {0.36f * side, 0.72f, 1.15f}, {0.16f * side, 0.6f, 1.25f}}, 0.11f,
            0.01f, BONE, 6);
    }
    model.AddTube({{0, 1.0f, -0.6f}, {0, 1.22f, -0.15f}, {0, 1.45f, 0.35f}}, 0.2f, 0.3f, FLESH, 10);
    // Begins inside the hind end of the body, so no gap shows, then rises and bends forward over
    // the back.
    model.AddTube(
        {{0, 1.0f, -0.55f}, {0, 1.2f, -1.1f}, {0.1f, 1.8f, -1.2f}, {0.06f, 2.2f, -0.7f}, {0, 2.1f, -0.3f}},
        0.17f, 0.015f, BONE, 7);
    model.AddBall({0, 1.6f, 0.68f}, {0.17f, 0.16f, 0.32f}, DARK_FLESH, 10);
    AddEyes(model, {0, 1.66f, 0.92f}, 0.09f, 0.035f);
    model.AddBall({0, 1.25f, -0.2f}, {0.24f, 0.2f, 0.24f}, Shining(GREEN_GLOW, 0.5f), 8);
    return model;
}

// It asks, very politely, for a glass of water.
SolidModel Things::Satyr(float)
{
    SolidModel model;
    const Coat suit = {{58, 60, 76}, Finish::Cloth};
    const Coat hide = {{150, 92, 66}, Finish::Flesh};
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddTube({{0.12f * side, 0.95f, 0}, {0.2f * side, 0.68f, 0.2f}, {0.17f * side, 0.36f, -0.14f},
                          {0.17f * side, 0.08f, 0.04f}},
            0.15f, 0.055f, hide, 7);
        // The corners are 0.07 to either side of the foot's middle: -0.24 to -0.10 on the left,
        // 0.10 to 0.24 on the right. Multiplying the corners themselves by side would swap the
        // smaller and the larger x.
        model.AddWedge(
            {0.17f * side - 0.07f, 0, -0.04f}, {0.17f * side + 0.07f, 0.12f, 0.14f}, 0.7f, 0.7f, RUBBER);
        // One arm is in the suit's cloth, the other bare.
        model.AddTube({{0.27f * side, 1.5f, 0}, {0.45f * side, 1.25f, 0}, {0.3f * side, 1.05f, 0.28f}}, 0.09f,
            0.06f, side > 0 ? hide : suit, 7);
        model.AddTube({{0.08f * side, 1.9f, 0.02f}, {0.24f * side, 2.02f, -0.04f},
                          {0.27f * side, 2.24f, 0.06f}, {0.17f * side, 2.34f, 0.14f}},
            0.055f, 0.01f, BONE, 6);
    }
    model.AddTurned({0, 0, 0},
        {{0.08f, 1.62f}, {0.29f, 1.52f}, {0.27f, 1.25f}, {0.2f, 0.95f}, {0.22f, 0.85f}}, suit, 10, 0.7f);
    model.AddWedge({-0.09f, 1.1f, 0.15f}, {0.09f, 1.56f, 0.2f}, 1.6f, 1, CREAM);
    // Reaches to 0.215, a little further than the shirt's 0.2, so it is not lost in the same
    // surface.
    model.AddBox({-0.025f, 1.12f, 0.19f}, {0.025f, 1.52f, 0.215f}, RED);
    model.AddBall({0, 1.78f, 0.03f}, {0.13f, 0.17f, 0.14f}, hide, 10);
    AddEyes(model, {0, 1.81f, 0.16f}, 0.055f, 0.026f);
    model.AddTube({{0, 1.66f, 0.13f}, {0, 1.52f, 0.2f}}, 0.05f, 0.01f, {{60, 40, 32}, Finish::Cloth}, 5);
    return model;
}

// A sac on stumps, with scissors before it and a tail over it.
SolidModel Things::Spawn(float)
{
    SolidModel model;
    const Coat shell = {{112, 84, 134}, Finish::Flesh};
    for (const float side : {-1.0f, 1.0f})
    {
        // The factors of 0.8, 1 and 1.1 spread the legs as they go down: the hind foot ends at
        // -0.825, the forefoot at 0.495.
        for (const float z : {-0.75f, 0.45f})
            model.AddTube(
                {{0.6f * side, 0.75f, z * 0.8f}, {1.1f * side, 0.6f, z}, {1.15f * side, 0.02f, z * 1.1f}},
                0.26f, 0.2f, shell, 7);
        model.AddTube({{0.5f * side, 0.8f, 0.8f}, {0.95f * side, 0.75f, 1.2f}, {0.75f * side, 0.7f, 1.55f}},
            0.15f, 0.17f, shell, 7);
        // One number moves a blade both up and outwards, or down and inwards. The last point
        // leaves it out, so the two blades of a hand meet at the tip.
        for (const float blade : {0.12f, -0.12f})
            model.AddTube({{0.75f * side, 0.7f + blade, 1.5f}, {(0.62f + blade) * side, 0.72f + blade, 1.9f},
                              {0.3f * side, 0.7f, 2.1f}},
                0.12f, 0.015f, BONE, 6);
    }
    model.AddBall({0, 1.05f, -0.1f}, {0.95f, 0.75f, 1.05f}, shell, 14);
    model.AddTube(
        {{0, 1.2f, -1.0f}, {0, 1.6f, -1.4f}, {0, 2.0f, -1.1f}, {0, 2.0f, -0.6f}}, 0.22f, 0.12f, shell, 8);
    // Starts a little inside the end of the tail and points ahead over the sac.
    model.AddTube({{0, 2.02f, -0.65f}, {0, 1.86f, -0.1f}}, 0.16f, 0.01f, BONE, 6);
    model.AddBall({0, 0.78f, 0.9f}, {0.34f, 0.26f, 0.26f}, DARK_FLESH, 9);
    // Two pairs of eyes, the larger above and further apart.
    AddEyes(model, {0, 0.9f, 1.1f}, 0.15f, 0.06f);
    AddEyes(model, {0, 0.78f, 1.15f}, 0.07f, 0.04f);
    return model;
}

// Plates like cellar doors.
SolidModel Things::Titan(float)
{
    SolidModel model;
    const Coat plate = {{122, 128, 116}, Finish::Stone};
    for (const float side : {-1.0f, 1.0f})
    {
        model.AddTube({{0.3f * side, 1.3f, 0}, {0.42f * side, 0.7f, 0.1f}, {0.4f * side, 0.1f, 0}}, 0.27f,
            0.22f, DARK_FLESH, 8);
        // As with the Satyr's feet, the width is added to the middle and not mirrored, which keeps
        // the smaller x first.
        model.AddWedge(
            {0.4f * side - 0.27f, 0.15f, -0.05f}, {0.4f * side + 0.27f, 0.75f, 0.32f}, 0.75f, 0.8f, plate);
        model.AddBox({0.4f * side - 0.28f, 0, -0.25f}, {0.4f * side + 0.28f, 0.16f, 0.42f}, plate);
        model.AddTube({{0.62f * side, 2.15f, 0}, {1.0f * side, 1.6f, 0.05f}, {0.92f * side, 1.0f, 0.35f}},
            0.2f, 0.2f, DARK_FLESH, 8);
        model.AddWedge(
            {0.78f * side - 0.36f, 1.95f, -0.38f}, {0.78f * side + 0.36f, 2.5f, 0.38f}, 0.6f, 0.6f, plate);
        model.AddBall({0.9f * side, 0.86f, 0.42f}, {0.26f, 0.28f, 0.26f}, plate, 8);
    }
    model.AddTurned(
        {0, 0, 0}, {{0.3f, 2.45f}, {0.7f, 2.25f}, {0.6f, 1.7f}, {0.45f, 1.25f}}, DARK_FLESH, 12, 0.7f);
    model.AddWedge({-0.55f, 1.5f, 0.2f}, {0.55f, 2.25f, 0.55f}, 0.9f, 0.6f, plate);
    model.AddBox({-0.07f, 1.55f, 0.45f}, {0.07f, 2.1f, 0.52f}, GREEN_GLOW);
    // The head is all plate, without flesh; the eyes come 0.02 out of its front, which is at 0.38.
    model.AddBall({0, 2.5f, 0.16f}, {0.2f, 0.2f, 0.22f}, plate, 9);
    AddEyes(model, {0, 2.52f, 0.36f}, 0.08f, 0.04f);
    return model;
}
