/*
 * Builds a person's mesh and its posed frames from one set of rings around bones. Both ways run
 * alike: a Figure gives the measures, MakeLofts the rings, PlaceBones the skeleton and PlaceRings
 * the points of the skin. Arrange then spreads these points around the numbers kept for guns and
 * fills those from the skeleton. Mesh and frames have to number their vertices alike, so whatever
 * changes rings or their order has to go through the functions that both share.
 */
#include "PersonBody.h"

#include <algorithm>

namespace
{

// What makes a man or a woman of the same rings.
struct Figure
{
    // Hair is a share from none to a full knot, and limbs a factor on the thickness of arms and
    // legs: at 0.86 a ring of 0.27 becomes 0.23.
    float shoulders, chest, bust, waist, hips, limbs, hair;
    // Counted from the left: 1 changes the left arm, 2 changes both.
    int barrels = 0; // in place of hands
};
// Sex is the index, so the rows have to keep the order of its values. The last two have a man's
// measures, with one barrel and with two.
constexpr std::array<Figure, 4> FIGURES = {{
    {0.72f, 0.60f, 0.0f, 0.43f, 0.42f, 1.0f, 0.0f},
    {0.60f, 0.49f, 0.06f, 0.34f, 0.46f, 0.86f, 1.0f},
    {0.72f, 0.60f, 0.0f, 0.43f, 0.42f, 1.0f, 0.0f, 1},
    {0.72f, 0.60f, 0.0f, 0.43f, 0.42f, 1.0f, 0.0f, 2},
}};

// Every figure gets the same rings in the same order, and only their places and sizes differ. So a
// point has the same number in all of them.
std::vector<Loft> MakeLofts(const Figure& is)
{
    const float limb = is.limbs;
    std::vector<Loft> lofts;
    lofts.push_back({8, false, TRUNK_PATCH,
        {{CHEST, {0, 0.2f, 0}, 0.2f, 0.2f}, {CHEST, {0, 0.02f, -0.02f}, is.chest, 0.32f},
            {CHEST, {0, -0.45f, 0.02f + is.bust}, is.chest, 0.43f + is.bust},
            {CHEST, {0, -1.05f, 0}, is.waist, 0.36f}, {HIPS, {0, 0.1f, 0}, is.hips, 0.35f},
            {HIPS, {0, -0.35f, 0}, is.hips * 0.75f, 0.28f}},
        true});
    lofts.push_back({7, false, HEAD_PATCH,
        {{HEAD, {0, 0.94f, -0.02f}, 0.26f, 0.3f}, {HEAD, {0, 0.76f, -0.02f}, 0.4f, 0.45f},
            {HEAD, {0, 0.42f, 0}, 0.4f, 0.46f}, {HEAD, {0, 0.12f, 0.08f}, 0.24f, 0.3f},
            {HEAD, {0, -0.05f, 0}, 0.18f, 0.18f}},
        true});
    // A knot of hair; with a man it hides inside his head.
    const float hair = is.hair;
    // The loft stays even without hair, since leaving it out would shift the numbers of all points
    // after it. At hair 0 its first ring lies at -0.2 and is 0.12 wide, well within the head's
    // 0.4. At hair 1 it lies at -0.42 and is 0.2 wide.
    lofts.push_back({4, false, HAIR_PATCH,
        {{HEAD, {0, 0.72f, -0.2f - 0.22f * hair}, 0.12f + 0.08f * hair, 0.1f + 0.05f * hair},
            {HEAD, {0, 0.45f, -0.2f - 0.3f * hair}, 0.12f + 0.12f * hair, 0.1f + 0.1f * hair},
            {HEAD, {0, 0.4f - 0.35f * hair, -0.2f - 0.22f * hair}, 0.08f, 0.08f}}});

    for (const int side : {LEFT, RIGHT})
    {
        const bool left = side == LEFT;
        // Adding the side works because each right bone follows its left one directly.
        const int upper = LEFT_UPPER_ARM + side;
        const int lower = LEFT_FOREARM + side;
        const int hand = LEFT_HAND + side;
        const bool barrel = side < is.barrels;
        // A barrel keeps the number of rings and only stretches the last ones: the end lies at
        // -1.1 instead of -0.38, and the forearm swells to 0.34 to meet it.
        lofts.push_back({5, left, ARM_PATCH,
            {{upper, {0, 0.14f, 0}, 0.16f * limb, 0.16f * limb},
                {upper, {0, -0.08f, 0}, 0.27f * limb, 0.27f * limb},
                {upper, {0, -0.6f, 0}, 0.21f * limb, 0.21f * limb},
                {lower, {}, 0.19f * limb, 0.19f * limb, upper},
                {lower, {0, -0.45f, 0}, barrel ? 0.34f : 0.19f * limb, barrel ? 0.34f : 0.19f * limb},
                {hand, {0, 0.02f, 0}, barrel ? 0.36f : 0.14f, barrel ? 0.36f : 0.14f},
                {hand, {0, barrel ? -0.2f : -0.16f, 0}, barrel ? 0.2f : 0.17f, 0.19f},
                {hand, {0, barrel ? -1.1f : -0.38f, 0}, barrel ? 0.22f : 0.1f, barrel ? 0.22f : 0.12f}}});
        const int thigh = LEFT_THIGH + side;
        const int shin = LEFT_SHIN + side;
        lofts.push_back({6, left, LEG_PATCH,
            {{thigh, {0, 0.1f, 0}, 0.27f, 0.33f}, {thigh, {0, -0.45f, 0}, 0.29f * limb, 0.32f * limb},
                {shin, {}, 0.22f * limb, 0.24f * limb, thigh},
                {shin, {0, -0.45f, -0.05f}, 0.22f * limb, 0.25f * limb}, {shin, {0, -1.3f, 0}, 0.16f, 0.17f}},
            true});
        // Boots point forwards: the rings stand upright and follow each other from the heel to the toes.
        lofts.push_back({4, left, BOOT_PATCH,
            {{LEFT_FOOT + side, {0, 0.2f, -0.04f}, 0.19f, 0.2f},
                {LEFT_FOOT + side, {0, -0.08f, 0.1f}, 0.2f, 0.36f},
                {LEFT_FOOT + side, {0, -0.28f, 0.16f}, 0.21f, 0.48f}}});
    }
    return lofts;
}

// The game finds guns at fixed vertices, two sets of five and the place on the back.
constexpr std::array<int, 11> GUN_VERTICES = {8, 9, 10, 27, 64, 65, 66, 78, 79, 80, 81};

// Turns a point of the skin into its vertex number by stepping over those kept for guns. Point 7
// stays 7, point 8 moves past 8, 9 and 10 to 11, and point 24 moves past 27 as well, to 28.
int SkinVertex(int point)
{
    // Needs the numbers in rising order, as each step can push the point onto the next taken one.
    for (const int taken : GUN_VERTICES)
        point += taken <= point;
    return point;
}

// The game aims guns along the line between two pairs of vertices, forwards only, and tilts them by its rise
// over its way ahead. Other sets hold the gun across that line.
void PlaceGun(const Skeleton& body, std::vector<Vector>& vertices)
{
    const Vector& muzzle = body.muzzle;
    // A gun that points up, sideways or back has little or no way ahead. The floor keeps the
    // division from blowing up or turning the gun round.
    const float ahead = std::max(muzzle.z, 0.08f);
    // The level length of a muzzle direction of length 1. The inner limit keeps the root from a
    // negative number when rounding lifts y a little above 1.
    const float level = std::max(std::sqrt(std::max(1 - muzzle.y * muzzle.y, 0.0f)), 0.08f);
    // Ahead is always 1 here, so the rise has to be the slope itself: a muzzle of (0, 0.6, 0.8)
    // gives 0.6 / 0.8 = 0.75, and along is (0, 0.075, 0.1).
    const Vector along = Vector{muzzle.x / ahead, muzzle.y / level, 1} * 0.1f;
    const Vector across{muzzle.x * 0.01f, 0.1f, ahead * 0.01f};
    // Vertices 8 to 10 go with 78 and 79, and 64 to 66 with 80 and 81.
    for (const int first : {8, 64})
    {
        // The first set belongs to the left hand.
        const int last = first == 8 ? 78 : 80;
        const Vector& grip = body.grips[first == 8 ? LEFT : RIGHT];
        const Vector behind = grip - along;
        vertices[first + 1] = grip;
        vertices[first + 2] = vertices[last] = behind;
        // Halfway between the other two but moved off their line, so that the three points span a
        // triangle.
        vertices[first] = vertices[last + 1] = Mix(grip, behind, 0.5f) - across;
    }
    vertices[27] = body.back;
}

// Skin and gun points go to different numbers, so neither overwrites the other. The skin needs at
// least 71 points, or vertex 81 would lie past the end.
std::vector<Vector> Arrange(const Skeleton& body, std::span<const Vector> skin)
{
    std::vector<Vector> vertices(skin.size() + GUN_VERTICES.size());
    for (size_t i = 0; i < skin.size(); i++)
        vertices[SkinVertex(static_cast<int>(i))] = skin[i];
    PlaceGun(body, vertices);
    return vertices;
}

// Feet and hands are set alike on both sides, with left at negative x. The rest of the pose keeps
// its defaults.
Pose RestingPose()
{
    Pose pose;
    pose.feet = {{{{-0.3f, 0.3f, 0}}, {{0.3f, 0.3f, 0}}}};
    pose.hands = {{{{-1.4f, -1.5f, 0}}, {{1.4f, -1.5f, 0}}}};
    return pose;
}
} // namespace

MeshFile MakePersonMesh(Sex sex)
{
    const Figure& figure = FIGURES[sex];
    const std::vector<Loft> lofts = MakeLofts(figure);
    const Skeleton body = PlaceBones(RestingPose(), figure.shoulders);
    const std::vector<Vector> skin = PlaceRings(lofts, body.bones);
    MeshFile mesh;
    // Gets SkinVertex too, so that the faces point to the numbers after the gaps.
    AddSkin(mesh, lofts, skin, SkinVertex, PERSON_TEXTURE_WIDTH, PERSON_TEXTURE_HEIGHT);
    const std::vector<Vector> vertices = Arrange(body, skin);
    // Comes after AddSkin: the full set with the gun points takes the place of whatever vertices
    // the mesh has by then.
    mesh.vertices.clear();
    for (const Vector& vertex : vertices)
        mesh.vertices.push_back(ToFileSpace(vertex));
    return mesh;
}

// Goes through the same rings and the same Arrange as the mesh, so vertex i of a frame moves
// vertex i of the mesh. These go to model space, though, where the mesh has file space.
PosedBody PosePerson(const Pose& pose, Sex sex)
{
    const Figure& figure = FIGURES[sex];
    const std::vector<Loft> lofts = MakeLofts(figure);
    const Skeleton body = PlaceBones(pose, figure.shoulders);
    const std::vector<Vector> skin = PlaceRings(lofts, body.bones);

    PosedBody posed;
    for (const Vector& vertex : Arrange(body, skin))
        posed.vertices.push_back(ToModelSpace(vertex));
    // Cast from the bare skin, whose points still have the numbers that the lofts give them. The
    // gun points throw no shadow.
    posed.shadow = CastShadow(lofts, skin);
    return posed;
}
