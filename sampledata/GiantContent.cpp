// The giants, who never leave their place: three Matriarchs in their pits, the Tetrarch and the Mind. Each is
// made of sections around one origin.

#include "Contents.h"
#include "GreatBeasts.h"
#include "Limbs.h"

#include <cmath>

namespace
{

// The values are used as indices into the lofts, the mesh names and the letters, and the arms are
// reached as LEFT_ARM_SECTION + side, so left and right have to stay neighbours. The frame lists
// follow the same order: four for each row of an animation table.
enum Section : uint8_t // in the order of their animations
{
    HEAD_SECTION, // or stalk
    BODY_SECTION,
    LEFT_ARM_SECTION,
    RIGHT_ARM_SECTION,
    SECTIONS,
};

constexpr int TRUNK_JOINTS = 6;
constexpr int NECK_JOINTS = 5;
// Each name is the first of a run of joints. With 6 joints in the trunk and 5 in the neck, the
// neck starts at 6, the arms at 11, the legs at 17, and there are 23 bones in all. New joints
// shift what follows by themselves.
enum GiantBone : uint8_t
{
    TRUNK,
    NECK = TRUNK + TRUNK_JOINTS,
    SCYTHES = NECK + NECK_JOINTS, // twice upper arm, forearm and blade
    LEGS = SCYTHES + 6,           // three times thigh and shin
    GIANT_BONES = LEGS + 6,
};

// The measures are those of the giant before it is divided by scale. The shapes below fill the
// members by position and leave the last ones at their defaults, so a new member belongs at the
// end.
struct GiantShape
{
    float scale; // by which the game enlarges it
    float height;
    std::array<float, TRUNK_JOINTS> girth;
    float neck;
    std::array<float, NECK_JOINTS> neckWidth;
    std::array<float, NECK_JOINTS> neckDepth;
    float bow;          // of the head at rest, in degrees
    float arm;          // the length of each of its two bones
    Vector claw;        // of the right arm at rest
    bool walks = false; // on three legs
    float sinks = 0;    // in the pit
    float depth = 0;    // in its own scale, how far it may reach below its origin
};
constexpr GiantShape SCYTHED{9.5f, 14, {7.5f, 7.8f, 7.2f, 6.2f, 5, 3.8f}, 6, {3.6f, 4.6f, 5.2f, 4.6f, 2.6f},
    {3, 4, 4.4f, 3.8f, 2.2f}, 70, 7.5f, {12, 18, 8}};
constexpr GiantShape HOODED{2.5f, 15, {5.5f, 4.6f, 4.1f, 3.4f, 2.7f, 2.4f}, 11, {2.8f, 6.5f, 8, 5, 1.4f},
    {2, 1.2f, 1, 1.4f, 0.9f}, 80, 4.5f, {5, 9, 7}, false, 5.1f, 14};
constexpr GiantShape TRIPOD{1.8f, 15, {0.6f, 3.6f, 5.2f, 5.4f, 4.4f, 2.4f}, 5, {2.2f, 3.2f, 3.6f, 2.6f, 1},
    {2, 3, 3, 2.2f, 1}, 80, 5, {6, 7, 8}, true, 7, 35};
constexpr GiantShape TOWER{2.6f, 14, {6, 5, 3.8f, 3.4f, 3.8f, 2.2f}, 16.5f, {1.6f, 1.1f, 0.9f, 2.6f, 1.4f},
    {1.6f, 1.1f, 0.9f, 2.4f, 1.4f}, 85, 6.5f, {9, 12, 8}};

// A pose is a difference from rest: a default GiantPose is the giant standing still, and the
// motions start or end with {} for that reason. The claws are moved in the giant's own space and
// are not mirrored, so a pose has to give the left one its own sign.
struct GiantPose
{
    Turn bend; // of the trunk, more and more upwards
    Turn head;
    std::array<Vector, 2> claws{}; // against their rest
    float sunk = 0;
};
// The colons are needed for the floats: this function hides the global ones of the same name, and
// a plain float has no namespace through which they could be found again.
GiantPose Mix(const GiantPose& a, const GiantPose& b, float share)
{
    return {::Mix(a.bend, b.bend, share), ::Mix(a.head, b.head, share),
        {::Mix(a.claws[0], b.claws[0], share), ::Mix(a.claws[1], b.claws[1], share)},
        ::Mix(a.sunk, b.sunk, share)};
}

// The game draws what is near the ground and what is above it in two steps, and no face in both or neither: a
// ring lies at this height as long as it stands.
float SeamOf(const GiantShape& shape)
{
    // Multiplying by the scale here cancels the division in PoseSection, so the seam lies at 5 /
    // MODEL_FILE_UNIT in the finished model, whatever the size of the giant.
    return 5 * shape.scale / MODEL_FILE_UNIT;
}

// Describes the skin once, as rings tied to bones, without placing them. The mesh and every
// animation frame are made from the same lofts, which keeps the number and order of their vertices
// equal; anything that depended on the pose would break that.
std::array<std::vector<Loft>, SECTIONS> MakeLofts(const GiantShape& is)
{
    std::array<std::vector<Loft>, SECTIONS> sections;
    Loft trunk{10, false, GREAT_TRUNK, {}};
    // From the chest down, so the root of the trunk is the last ring and the seam the one before
    // it. PoseSection finds both by counting and relies on this order, and on the trunk being the
    // first loft of the body. The two lowest rings are round, the others flatter, at 0.85 of their
    // width.
    for (int i = TRUNK_JOINTS - 1; i >= 0; i--)
        trunk.rings.push_back({TRUNK + i, {}, is.girth[i], is.girth[i] * (i < 2 ? 1 : 0.85f)});
    sections[BODY_SECTION].push_back(trunk);

    Loft head{9, false, GREAT_HEAD, {}};
    for (int i = NECK_JOINTS - 1; i >= 0; i--)
        head.rings.push_back({NECK + i, {}, is.neckWidth[i], is.neckDepth[i]});
    sections[HEAD_SECTION].push_back(head);
    // They hang on the last two neck joints and therefore follow the head. The base is set out by
    // 0.7 of the head's width, 3.22 for SCYTHED with its 4.6, so it fits broad and narrow heads.
    for (const float out : {-1.0f, 1.0f}) // mandibles
        sections[HEAD_SECTION].push_back({4, false, GREAT_WEAPON,
            {{NECK + 4, {out * 0.3f, 1.6f, 1.8f}, 0.05f, 0.05f},
                {NECK + 4, {out * 1.5f, 0.8f, 1.2f}, 0.4f, 0.4f},
                {NECK + 3, {out * is.neckWidth[3] * 0.7f, 0, 0.4f}, 0.7f, 0.7f}}});

    for (int side = 0; side < 2; side++)
    {
        const int upper = SCYTHES + 3 * side;
        // The thickness follows the length: 1.125 for an arm of 7.5. The blade likewise reaches
        // 1.3 lengths beyond the wrist, so a single number sizes the whole arm.
        const float thick = is.arm * 0.15f;
        sections[LEFT_ARM_SECTION + side].push_back({6, side == 0, GREAT_ARM,
            {{upper, {0, 0.8f, 0}, thick, thick}, {upper, {0, -is.arm / 2, 0}, thick * 1.1f, thick * 1.1f},
                {upper + 1, {}, thick * 0.8f, thick * 0.8f, upper},
                {upper + 1, {0, -is.arm * 0.7f, 0}, thick, thick},
                {upper + 2, {0, 0.5f, 0}, thick * 0.7f, thick * 1.5f},
                {upper + 2, {0, -is.arm * 0.6f, 0.8f}, thick * 0.3f, thick * 1.5f},
                {upper + 2, {0, -is.arm * 1.3f, -1.2f}, 0.05f, 0.1f}}});
    }
    // The legs join the body section after the trunk. Their rings end 16 below the knee, the
    // length that PlaceGiant gives to the shin; the two have to be changed together.
    if (is.walks)
        for (int leg = 0; leg < 3; leg++)
        {
            const int thigh = LEGS + 2 * leg;
            sections[BODY_SECTION].push_back({6, false, GREAT_LEG,
                {{thigh, {0, 1, 0}, 1.5f, 1.5f}, {thigh, {0, -5, 0}, 1.2f, 1.2f},
                    {thigh + 1, {}, 1.3f, 1.3f, thigh}, {thigh + 1, {0, -4, 0}, 1, 1},
                    {thigh + 1, {0, -8, 0}, 0.8f, 0.8f}, {thigh + 1, {0, -12, 0}, 0.6f, 0.6f},
                    {thigh + 1, {0, -16, 0}, 0.3f, 0.3f}}});
        }
    return sections;
}

// Works upwards from the ground: trunk, neck on the chest, then arms and legs from the joints they
// hang on. Each part needs the bones before it, so the order is fixed. Leg bones are computed for
// giants without legs too; no loft refers to them then.
std::array<Axes, GIANT_BONES> PlaceGiant(const GiantShape& is, const GiantPose& pose)
{
    std::array<Axes, GIANT_BONES> bones;
    const float foot = is.walks ? 8 : 0;
    const float seam = is.walks ? foot + 1 : SeamOf(is);
    // Four steps lead from the seam to the chest, so the upright trunk ends exactly at its height.
    // For TRIPOD the seam is 8 + 1 = 9 and a step (15 - 9) / 4 = 1.5.
    const float step = (is.height - seam) / (TRUNK_JOINTS - 2);
    bones[TRUNK].origin.y = foot;
    bones[TRUNK + 1].origin.y = seam;
    // Joints 0 and 1 stay upright and fix the foot. The others take 0.25, 0.5, 0.75 and the whole
    // of the bend, and each stands one step along its own upward direction from the last, which
    // makes a curve and not a kink.
    for (int i = 2; i < TRUNK_JOINTS; i++)
    {
        Axes& bone = bones[TRUNK + i];
        bone = Axes{}.Turned(Mix(Turn{}, pose.bend, static_cast<float>(i - 1) / (TRUNK_JOINTS - 2)));
        bone.origin = bones[TRUNK + i - 1].origin + bone.up * step;
    }
    const Axes& chest = bones[TRUNK + TRUNK_JOINTS - 1];
    for (int i = 0; i < NECK_JOINTS; i++)
    {
        const float along = static_cast<float>(i + 1) / NECK_JOINTS;
        // With a bow of 70 degrees at rest, the five joints turn by 2.8, 11.2, 25.2, 44.8 and 70
        // degrees. The first is set 0.6 below the chest joint, so that the neck begins inside the
        // trunk.
        const float share = along * along; // most of it behind the skull
        Axes& bone = bones[NECK + i];
        bone = chest.Turned(Mix(Turn{}, {pose.head.yaw, pose.head.pitch + is.bow, pose.head.roll}, share));
        bone.origin = i == 0 ? chest.At({0, -0.6f, 0})
                             : bones[NECK + i - 1].origin + bone.up * (is.neck / (NECK_JOINTS - 1));
    }
    for (int side = 0; side < 2; side++)
    {
        const float out = side == 0 ? -1.0f : 1.0f;
        const Vector rest{out * is.claw.x, is.claw.y, is.claw.z};
        // The claw's target belongs to the giant's space, not to the chest, so bending the trunk
        // moves the shoulder but leaves the claw where it was. That is why a pose such as the
        // fallen one in Die has to lower the claws itself.
        const Limb limb = Reach(bones[TRUNK + 4].At({out * is.girth[4] * 0.8f, 0, 0.5f}),
            rest + pose.claws[side], is.arm, is.arm, {out, 1.2f, 0});
        Axes blade = limb.lower;
        blade.origin = limb.end;
        // The blade has a fixed direction and doesn't swing with the forearm. Its rings lie along
        // the negative of up, so it points inwards, down and to the front.
        blade.up = Direction(Vector{out * 0.35f, 0.6f, -0.75f});
        // Takes out of the forearm's forward direction whatever runs along the blade, so that the
        // three axes are at right angles again; otherwise the blade would be skewed.
        blade.forward = Direction(limb.lower.forward - blade.up * Dot(limb.lower.forward, blade.up));
        blade.right = Cross(blade.up, blade.forward);
        bones[SCYTHES + 3 * side] = limb.upper;
        bones[SCYTHES + 3 * side + 1] = limb.lower;
        bones[SCYTHES + 3 * side + 2] = blade;
    }
    for (int leg = 0; leg < 3; leg++)
    {
        // The legs stand at 60, 180 and 300 degrees, one straight behind. Each foot is put 18 away
        // from the middle at a height of 0.5, whatever the pose, so the feet stay planted while
        // the trunk bends.
        const float angle = static_cast<float>(60 + 120 * leg) * RADIANS;
        const Vector way{std::sin(angle), 0, std::cos(angle)};
        const Limb limb =
            Reach(bones[TRUNK + 2].At(way * 3), way * 18 + Vector{0, 0.5f, 0}, 10, 16, {way.x, 2, way.z});
        bones[LEGS + 2 * leg] = limb.upper;
        bones[LEGS + 2 * leg + 1] = limb.lower;
    }
    return bones;
}

// Turns one pose into the vertices of one section. After the bones have placed the rings, the
// points are squeezed by sunk, held within a range of heights, and divided by scale. The root and
// the seam of a giant in a pit get their heights directly, without regard to the pose.
PosedBody PoseSection(
    const GiantShape& is, const std::vector<Loft>& lofts, const GiantPose& pose, bool isBody)
{
    const float lowest = 2 * is.scale / MODEL_FILE_UNIT;
    const float bottom = -is.depth * is.scale / MODEL_FILE_UNIT;
    std::vector<Vector> skin = PlaceRings(lofts, PlaceGiant(is, pose));
    // The trunk has 10 points to a ring and its root is the sixth, so the root starts at 50 and
    // the seam takes 40 to 49. For other sections and for a giant on legs, this is the number of
    // all points, which means that there is no root.
    const size_t ground = isBody && !is.walks ? lofts.front().sides * (TRUNK_JOINTS - 1) : skin.size();
    PosedBody posed;
    for (size_t i = 0; i < skin.size(); i++)
    {
        Vector point = skin[i];
        // Sunk entirely, a giant keeps 0.6 of its breadth and 0.2 of its height before it is moved
        // down.
        point.x *= 1 - 0.4f * pose.sunk;
        point.z *= 1 - 0.4f * pose.sunk;
        point.y *= 1 - 0.8f * pose.sunk;
        const bool isRoot = i >= ground && i < ground + lofts.front().sides;
        // The first test matters: without it, the last ring of a section that has no root would be
        // taken for a seam.
        const bool isSeam = ground < skin.size() && i < ground && i + lofts.front().sides >= ground;
        const float sunk = is.sinks * pose.sunk;
        // The root lies at the bottom of the pit in every pose, the seam goes down by half the
        // distance, and the rest by all of it. Clamping to lowest before the descent keeps limbs
        // that fall below the floor flat on it; clamping to bottom afterwards keeps anything from
        // passing the root.
        point.y = isRoot   ? bottom
                  : isSeam ? SeamOf(is) - sunk / 2
                           : std::max(std::max(point.y, lowest) - sunk, bottom);
        posed.vertices.push_back(ToModelSpace(point * (1 / is.scale)));
    }
    posed.shadow = {};
    return posed;
}

using GiantMotion = std::vector<MotionFrame<GiantPose>>;
GiantMotion Keys(std::initializer_list<KeyFrame<GiantPose>> keys)
{
    return PlayKeys(keys);
}

// Begins and ends at rest, so it can be repeated without a jump. The two sides differ a little in
// pitch and timing, which keeps the swing from looking mechanical.
GiantMotion Sway()
{
    const GiantPose left{{-8, 6, -6}, {-24, 16, 0}, {{{-1, 1.5f, 0}, {0, -0.5f, 0.5f}}}};
    const GiantPose right{{8, 3, 6}, {24, 10, 0}, {{{0, -0.5f, 0.5f}, {1, 1.5f, 0}}}};
    return Keys({{0, {}}, {10, left}, {26, right}, {35, {}}});
}
// One motion for both arms: OUT turns the sideways parts round. The body first winds up towards
// the arm that strikes, then swings across, and the claw passes over the middle. The blow falls on
// frame GREAT_STRIKE, where AddLists puts the event, so GREAT_STRIKE has to lie between the keys 5
// and 12.
template <int SIDE> GiantMotion Slash()
{
    constexpr float OUT = SIDE == 0 ? -1.0f : 1.0f;
    GiantPose drawn{{OUT * 22, -8, OUT * 6}, {0, -8, 0}};
    drawn.claws[SIDE] = {OUT * 2, 5, -7};
    GiantPose struck{{-OUT * 24, 20, 0}, {0, 20, 0}};
    struck.claws[SIDE] = {-OUT * 8, -3, 5};
    return Keys({{0, {}}, {5, drawn}, {GREAT_STRIKE, struck}, {12, struck}, {22, {}}});
}
GiantMotion Bite()
{
    const GiantPose drawn{{0, -14, 0}, {0, -24, 0}};
    const GiantPose struck{{0, 34, 0}, {0, 44, 0}, {{{2, 0, 2}, {-2, 0, 2}}}};
    return Keys({{0, {}}, {5, drawn}, {GREAT_STRIKE, struck}, {12, struck}, {22, {}}});
}
// Throws its head, once for each shot.
GiantMotion Spit()
{
    const GiantPose drawn{{0, -12, 0}, {0, -30, 0}, {{{-2, 3, -2}, {2, 3, -2}}}};
    const GiantPose thrown{{0, 12, 0}, {0, 34, 0}, {{{-2, 2, -2}, {2, 2, -2}}}};
    // The head is thrown at 8, 10 and 12, two frames apart like the events that AddLists sets for
    // the three shots, starting from GREAT_STRIKE. Shift one and the other has to follow.
    return Keys(
        {{0, {}}, {6, drawn}, {8, thrown}, {9, drawn}, {10, thrown}, {11, drawn}, {12, thrown}, {22, {}}});
}
// Shared as a meeting point: Threaten ends in it, Hurl starts and ends in it, and Relax starts
// from it, so the three can follow one another without a jump. Edit it here and not in one of
// them.
GiantPose Threatening()
{
    return {{0, 8, 0}, {0, 26, 0}, {{{-2, 5, 0}, {2, 5, 0}}}};
}
GiantMotion Threaten()
{
    return Keys({{0, {}}, {12, Threatening()}});
}
GiantMotion Relax()
{
    return Keys({{0, Threatening()}, {12, {}}});
}
GiantMotion Hurl()
{
    GiantPose drawn = Threatening();
    drawn.bend.pitch = -14;
    drawn.head.pitch = -30;
    GiantPose thrown = Threatening();
    thrown.bend.pitch = 20;
    thrown.head.pitch = 40;
    return Keys({{0, Threatening()}, {6, drawn}, {GREAT_STRIKE, thrown}, {12, thrown}, {20, Threatening()}});
}
GiantMotion Call()
{
    const GiantPose reared{{0, -16, 0}, {0, -34, 0}, {{{-4, 8, -3}, {4, 8, -3}}}};
    return Keys({{0, {}}, {GREAT_STRIKE, reared}, {16, reared}, {24, {}}});
}
// Two equal keys give a few frames of standing still, for a place in the list that has to be
// filled without movement.
GiantMotion Hold()
{
    return Keys({{0, {}}, {4, {}}});
}
// Writhes and breaks down over its own trunk.
GiantMotion Die()
{
    const GiantPose reared{{14, -26, 10}, {-20, -40, 0}, {{{-4, 7, -4}, {4, 9, -4}}}};
    const GiantPose writhing{{-26, 10, -14}, {30, 20, 0}, {{{-3, 3, 3}, {3, 6, -2}}}};
    const GiantPose fallen{{20, 96, 20}, {20, 50, 0}, {{{-3, -9, 4}, {3, -9, 3}}}};
    return Keys({{0, {}}, {6, reared}, {13, writhing}, {24, fallen}, {30, fallen}});
}
GiantMotion SinkIntoPit()
{
    constexpr int DEEP = 18;
    GiantMotion motion;
    // The end is included, so there are 19 frames, from standing at 0 to fully sunk at 1, at an
    // even pace. Rising uses the same frames in reverse order.
    for (int frame = 0; frame <= DEEP; frame++)
    {
        GiantPose pose;
        pose.sunk = static_cast<float>(frame) / DEEP;
        motion.push_back({pose, {}});
    }
    return motion;
}

// One row makes four frame lists, one for each section. Rows may share a name; then they share the
// file as well and must have the same motion. A value of times above 1 adds further events, while
// 0 and 1 add none.
struct GiantAnimation
{
    const char* name;
    GiantMotion (*motion)();
    uint8_t event = 0; // raised by the first section alone
    int times = 1;
    FrameOrder order = FORWARDS;
};
// These are written as single bytes into the frame lists, among the frame numbers, so they must
// stay different from every frame number in use.
constexpr uint8_t SHOT = 157, BLOW = 165, BODY = 148;
// The number before a row is that of its first list: row 2 holds lists 8 to 11, of which 9 is the
// body's. Repeated rows fill places of their own, so removing one would shift all that follow.
constexpr GiantAnimation MATRIARCH[] = {
    /*  0 */ {"static", Sway, 0, 0, SLOWLY},
    /*  4 */ {"static", Sway, 0, 0, SLOWLY},
    /*  8 */ {"bite", Bite, BLOW},
    /* 12 */ {"slashl", Slash<0>, BLOW},
    /* 16 */ {"slashl", Slash<0>, BLOW},
    /* 20 */ {"slashr", Slash<1>, BLOW},
    /* 24 */ {"slashr", Slash<1>, BLOW},
    /* 28 */ {"deth", Die, BODY},
    /* 32 */ {"deth", Die, BODY},
    /* 36 */ {"deth", Die, BODY},
    /* 40 */ {"pitrise", SinkIntoPit, 0, 0, BACKWARDS},
    /* 44 */ {"pitrise", SinkIntoPit},
    /* 48 */ {"jumpturn", Spit, SHOT, 3},
};
constexpr GiantAnimation TETRARCH[] = {
    /*  0 */ {"static", Sway, 0, 0, SLOWLY},
    /*  4 */ {"fireball", Hurl, SHOT},
    /*  8 */ {"toattack", Threaten},
    /* 12 */ {"fromattack", Relax},
    /* 16 */ {"swipel", Slash<0>, BLOW},
    /* 20 */ {"swiper", Slash<1>, BLOW},
    /* 24 */ {"deth", Die, BODY},
    /* 28 */ {"tostatic", Hold},
    /* 32 */ {"tostatic", Hold},
    /* 36 */ {"teleport", Call, SHOT},
};

struct GiantFiles
{
    std::string folder;
    std::string prefix;
    std::array<const char*, SECTIONS> meshes;
    std::array<const char*, SECTIONS> letters;
};

// Writes a mesh at rest for each section and an animation for each different name. For SCYTHED the
// head's files are "multisection/matriarch/head.why" under the models and
// "multisection/matriarch/_mclawh_static.anm" under the animations: folder, prefix, letters and
// name simply joined.
void AddGiant(DataSet& set, const GiantShape& shape, const GiantFiles& files,
    std::span<const GiantAnimation> animations)
{
    const auto sections = MakeLofts(shape);
    for (int section = 0; section < SECTIONS; section++)
    {
        const std::vector<Loft>& lofts = sections[section];
        set.Add(DataSet::Archive::Animations, "data/models/" + files.folder + files.meshes[section] + ".why",
            WriteMeshFile(MakeGreatMesh(lofts, PlaceGiant(shape, {}), 1 / shape.scale)));
        // Made anew for each section, since each needs its own file of every name. The first row
        // with a name decides the motion.
        std::set<std::string> made;
        for (const GiantAnimation& row : animations)
            if (made.insert(row.name).second)
                set.Add(DataSet::Archive::Animations,
                    "data/animations/" + files.folder + files.prefix + files.letters[section] + row.name +
                        ".anm",
                    WriteAnimationFile(AnimateBody(row.motion(), [&](const GiantPose& pose)
                        { return PoseSection(shape, lofts, pose, section == BODY_SECTION); })),
                    true);
    }
}

// Needs no shape, just the motions, so the three Matriarchs share one set of 52 lists and the
// Tetrarch has 40. The lists hold an entry for every row, including those whose file is shared.
void AddLists(DataSet& set, const char* name, std::span<const GiantAnimation> animations)
{
    std::vector<std::vector<uint8_t>> lists;
    for (const GiantAnimation& row : animations)
        for (int section = 0; section < SECTIONS; section++)
        {
            const int frames = static_cast<int>(row.motion().size());
            Cue cue;
            // The death event is the exception to the single raiser: it goes into the lists of all
            // four sections, and at the end of the motion. Other events stand in the head's list
            // alone, so that one blow doesn't count four times.
            if (row.event == BODY)
                cue = {frames, 1, {BODY}};
            else if (row.event != 0 && section == HEAD_SECTION)
                cue = {GREAT_STRIKE, 1, {row.event}};
            lists.push_back(MakeFrameList(frames, cue, row.order));
            for (int time = 1; time < row.times && section == HEAD_SECTION; time++)
                lists.back().insert(std::find(lists.back().begin() + 3, lists.back().end(),
                                        static_cast<uint8_t>(GREAT_STRIKE + 2 * time)),
                    row.event);
        }
    AddFrameLists(set, std::string("data/animations/frame lists/") + name + ".dat", lists);
}

// --- The Mind: a brain between four lids, which stand open at rest

struct MindPose
{
    std::array<float, 4> lids{}; // from 0, open, to 1, closed
    float swelling = 0;
};
MindPose Mix(const MindPose& a, const MindPose& b, float share)
{
    MindPose mixed;
    for (size_t i = 0; i < a.lids.size(); i++)
        mixed.lids[i] = ::Mix(a.lids[i], b.lids[i], share);
    mixed.swelling = ::Mix(a.swelling, b.swelling, share);
    return mixed;
}
constexpr float MIND_SCALE = 9;
constexpr int LID_JOINTS = 4;

// One loft for the brain, all on bone 0, and four lids with a joint for each ring. Bone numbers
// count through: the last lid uses 13 to 16. PlaceMind has to number them alike.
std::vector<Loft> MakeMindLofts()
{
    std::vector<Loft> lofts = {{14, false, GREAT_TRUNK,
        {{0, {0, 17, 0}, 2, 2.4f}, {0, {0, 15.5f, 0}, 6, 6.6f}, {0, {0, 12, 0}, 9, 9.6f},
            {0, {0, 8, 0}, 9.4f, 10}, {0, {0, 5, 0}, 8, 8}, {0, {}, 10, 10}}}};
    for (int lid = 0; lid < 4; lid++)
    {
        const int first = 1 + lid * LID_JOINTS;
        lofts.push_back({6, false, GREAT_TAIL,
            {{first, {}, 4.5f, 1}, {first + 1, {}, 5.4f, 0.9f}, {first + 2, {}, 4, 0.7f},
                {first + 3, {}, 0.3f, 0.2f}}});
    }
    return lofts;
}
std::vector<Axes> PlaceMind(const MindPose& pose)
{
    std::vector<Axes> bones(1 + 4 * LID_JOINTS);
    // Lengthening two of the axes widens every ring of the brain by up to 6 percent. The upward
    // axis stays as it is, so the height doesn't change, and the lids keep their places.
    bones[0].right = bones[0].right * (1 + 0.06f * pose.swelling);
    bones[0].forward = bones[0].forward * (1 + 0.06f * pose.swelling);
    for (int lid = 0; lid < 4; lid++)
    {
        // The lids stand at 45, 135, 225 and 315 degrees and are hinged 9.5 from the middle at a
        // height of 4.5.
        const Axes side = Axes{}.Turned(Turn{45 + 90.0f * static_cast<float>(lid), 0, 0});
        Vector joint = side.At({0, 4.5f, 9.5f});
        for (int i = 0; i < LID_JOINTS; i++)
        {
            const float steps = static_cast<float>(i);
            // Open, the joints rise at 38, 30, 22 and 14 degrees and the lid leans outwards.
            // Closed, they rise at 78, 110, 142 and 174; beyond 90 degrees the lid bends inwards,
            // and its tip comes to a height of about 18.4, just over the brain's 17.
            const float rise =
                (::Mix(38, 78, pose.lids[lid]) + steps * ::Mix(-8, 32, pose.lids[lid])) * RADIANS;
            const Vector way = side.Way({0, std::sin(rise), std::cos(rise)});
            Axes& bone = bones[1 + lid * LID_JOINTS + i];
            // The upward axis points back along the lid, as in the limbs, whose rings lie below
            // their joints. The forward axis is left empty here and made from the other two on the
            // next line.
            bone = {joint, side.right, way * -1, {}};
            bone.forward = Cross(bone.right, bone.up);
            joint = joint + way * 5.5f;
        }
    }
    return bones;
}

using MindMotion = std::vector<MotionFrame<MindPose>>;
// Opposite lids move together, the two pairs in turn, by 0.12 of their way. It ends as it began
// and can be repeated.
MindMotion Wiggle()
{
    MindPose full;
    full.swelling = 1;
    full.lids = {0.12f, 0, 0.12f, 0};
    MindPose empty;
    empty.lids = {0, 0.12f, 0, 0.12f};
    return PlayKeys<MindPose>({{0, {}}, {8, full}, {18, empty}, {25, {}}});
}
// Closing ends in the very pose from which opening starts, held for six frames on either side, so
// the two fit together. Both last until key 16.
template <int LID, bool OPENS> MindMotion MoveLid()
{
    MindPose closed;
    closed.lids[LID] = 1;
    closed.swelling = 0.6f;
    return OPENS ? PlayKeys<MindPose>({{0, closed}, {6, closed}, {16, {}}})
                 : PlayKeys<MindPose>({{0, {}}, {10, closed}, {16, closed}});
}
struct MindAnimation
{
    const char* name;
    MindMotion (*motion)();
};
// The Mind is a single piece, so here a row is one list and the numbers count by one. The row for
// closing each lid appears twice, which gives two lists but one file.
constexpr MindAnimation MIND[] = {
    /*  0 */ {"_bm_wiggle", Wiggle},
    /*  1 */ {"_bm_opena", MoveLid<0, true>},
    /*  2 */ {"_bm_closea", MoveLid<0, false>},
    /*  3 */ {"_bm_closea", MoveLid<0, false>},
    /*  4 */ {"_bm_openb", MoveLid<1, true>},
    /*  5 */ {"_bm_closeb", MoveLid<1, false>},
    /*  6 */ {"_bm_closeb", MoveLid<1, false>},
    /*  7 */ {"_bm_openc", MoveLid<2, true>},
    /*  8 */ {"_bm_closec", MoveLid<2, false>},
    /*  9 */ {"_bm_closec", MoveLid<2, false>},
    /* 10 */ {"_bm_opend", MoveLid<3, true>},
    /* 11 */ {"_bm_closed", MoveLid<3, false>},
    /* 12 */ {"_bm_closed", MoveLid<3, false>},
};

void AddMind(DataSet& set)
{
    const std::vector<Loft> lofts = MakeMindLofts();
    set.Add(DataSet::Archive::Animations, "data/models/broodmind.why",
        WriteMeshFile(MakeGreatMesh(lofts, PlaceMind({}), 1 / MIND_SCALE)));
    std::vector<std::vector<uint8_t>> lists;
    std::set<std::string> made;
    for (const MindAnimation& row : MIND)
    {
        const MindMotion motion = row.motion();
        // Has to come before the test for repeated names: a repeated row skips its file but still
        // needs its list, or all later ones would move up.
        lists.push_back(MakeFrameList(static_cast<int>(motion.size()), {}, SLOWLY));
        if (!made.insert(row.name).second)
            continue;
        const auto poseBody = [&](const MindPose& pose)
        {
            PosedBody body = PoseLofts(lofts, PlaceMind(pose), 1 / MIND_SCALE);
            body.shadow = {};
            return body;
        };
        set.Add(DataSet::Archive::Animations, std::string("data/animations/broodmind/") + row.name + ".anm",
            WriteAnimationFile(AnimateBody(motion, poseBody)), true);
    }
    AddFrameLists(set, "data/animations/frame lists/mind.dat", lists);
}

// Nothing lights them, so their skins are as dark as the place.
Picture PaintGiant(const Colour& back, const Colour& glow)
{
    return PaintGreatBeast(back, glow, 1, 0.85f);
}
void AddSkin(DataSet& set, const std::string& name, const Picture& painted, int width, int height)
{
    Picture skin(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            skin.Set(x, y, painted.Get(x * painted.width / width, y * painted.height / height));
    set.AddPicture("textures\\" + name, skin, true);
}

} // namespace

// Adds everything the giants need: meshes, animations, frame lists and skins. The names of meshes
// and skins are fixed parts of paths, so they have to match what is loaded by name.
void AddGiants(DataSet& set)
{
    constexpr std::array<const char*, SECTIONS> MESHES = {"head", "body", "larm", "rarm"};
    constexpr std::array<const char*, SECTIONS> LETTERS = {"h_", "b_", "l_", "r_"};
    AddGiant(set, SCYTHED, {"multisection/matriarch/", "_mclaw", MESHES, LETTERS}, MATRIARCH);
    AddGiant(set, HOODED, {"multisection/matriarch2/", "_mbet", MESHES, LETTERS}, MATRIARCH);
    AddGiant(set, TRIPOD, {"multisection/matriarch3/", "_mtri", MESHES, LETTERS}, MATRIARCH);
    AddGiant(set, TOWER,
        {"multisection/tetrarch/", "_", {"stalk", "body", "larm", "rarm"},
            {"tetstalk_", "tetbody_", "tetlarm_", "tetrarm_"}},
        TETRARCH);
    AddLists(set, "matriarch", MATRIARCH);
    AddLists(set, "tetrarch", TETRARCH);

    constexpr Colour EMBER{250, 130, 50};
    constexpr Colour VENOM{170, 240, 90};
    constexpr Colour VIOLET{200, 130, 250};
    for (const auto& [end, back] :
        {std::pair{"", Colour{150, 70, 60}}, {"2", {90, 110, 80}}, {"old", {120, 110, 100}}})
        for (const Picture skin = PaintGiant(back, EMBER); const char* part : {"body", "head", "arm"})
            AddSkin(set, std::string("multisection/matriarch/") + part + end, skin, 256, 256);
    const Picture hooded = PaintGiant({96, 120, 90}, VENOM);
    const Picture walking = PaintGiant({110, 90, 130}, VIOLET);
    for (const std::string part : {"body", "head", "arm"})
    {
        AddSkin(set, "multisection/matriarch2/" + part, hooded, 512, 256);
        AddSkin(set, "multisection/matriarch3/" + part, walking, 512, part == "body" ? 512 : 256);
    }
    AddMind(set);
    AddSkin(set, "brood mind/mind", PaintGiant({176, 104, 110}, VIOLET), 512, 512);

    // Three of each glow like the fire that they hurl.
    constexpr std::array<Colour, 3> BACKS = {{{130, 80, 70}, {84, 110, 100}, {112, 90, 130}}};
    constexpr std::array<Colour, 3> FIRES = {EMBER, VENOM, VIOLET};
    for (int type = 0; type < 9; type++)
    {
        // Remainder and quotient by 3 together give each pair of back and fire exactly once: type
        // 4 takes the second of both and goes into the folder "type5", since the folders count
        // from 1.
        const Picture skin = PaintGiant(BACKS[type % 3], FIRES[type / 3]);
        const std::string folder = "multisection/tetrarch/type" + std::to_string(type + 1) + '/';
        AddSkin(set, folder + "body", skin, 512, 512);
        AddSkin(set, folder + "stalk", skin, 256, 256);
        AddSkin(set, folder + "arm", skin, 256, 256);
    }
}
