// Satyrs: lean, horned, with hooves and claws. They fight upright and run on all fours. As a man one wears a
// suit and walks too stiffly.

#include "Contents.h"
#include "GreatBeasts.h"
#include "Limbs.h"
#include "SoldierMotions.h"

#include <cmath>

namespace
{

// Poses and lofts below are written for the unscaled body; this factor is applied when the mesh
// and the frames are made.
constexpr float SIZE = 1.35f;
constexpr float SHOULDERS = 0.62f;
// Continues the numbering of the soldier's bones by one for the muzzle. The last entry is the
// count and sizes the array of bones.
enum SatyrBone : uint8_t
{
    MUZZLE = BONES,
    SATYR_BONES,
};

// Describes the body as tubes. Each is a run of cross sections, given by a bone, a place relative
// to it and two radii. The mesh and the satyr's own animation frames are made from this one list,
// so a change here reaches both.
std::vector<Loft> MakeLofts()
{
    std::vector<Loft> lofts;
    lofts.push_back({8, false, GREAT_TRUNK,
        {{CHEST, {0, 0.26f, -0.1f}, 0.2f, 0.2f}, {CHEST, {0, 0.05f, -0.08f}, 0.52f, 0.34f},
            {CHEST, {0, -0.5f, 0.04f}, 0.56f, 0.52f}, {CHEST, {0, -1.1f, -0.04f}, 0.25f, 0.24f},
            {HIPS, {0, 0.1f, 0}, 0.36f, 0.32f}, {HIPS, {0, -0.35f, 0}, 0.24f, 0.24f}},
        true});
    lofts.push_back({6, false, GREAT_LEG,
        {{HEAD, {0, 0.5f, 0}, 0.2f, 0.22f}, {HEAD, {0, 0.15f, 0}, 0.24f, 0.28f},
            {HEAD, {0, -0.25f, -0.1f}, 0.32f, 0.3f}},
        true});
    // Hangs on the muzzle bone and not on the head, running along that bone's own y axis from the
    // snout at 1 to the back at -0.5.
    lofts.push_back({7, false, GREAT_HEAD,
        {{MUZZLE, {0, 1, 0.16f}, 0.14f, 0.12f}, {MUZZLE, {0, 0.75f, 0.1f}, 0.2f, 0.2f},
            {MUZZLE, {0, 0.15f, 0}, 0.36f, 0.34f}, {MUZZLE, {0, -0.25f, 0}, 0.34f, 0.36f},
            {MUZZLE, {0, -0.5f, 0}, 0.14f, 0.18f}},
        true});
    lofts.push_back({4, false, GREAT_TAIL,
        {{HIPS, {0, 0, -0.25f}, 0.13f, 0.13f}, {HIPS, {0, -0.5f, -0.9f}, 0.09f, 0.12f},
            {HIPS, {0, -1.1f, -1.2f}, 0.07f, 0.09f}, {HIPS, {0, -1.6f, -1.9f}, 0.02f, 0.03f}}});
    // The side is added to the left bone's number to get the right one, so left and right bones
    // must stay neighbours in the enumeration.
    for (const int side : {LEFT, RIGHT})
    {
        const bool left = side == LEFT;
        const float out = left ? -1.0f : 1.0f;
        const int upper = LEFT_UPPER_ARM + side;
        const int lower = LEFT_FOREARM + side;
        const int hand = LEFT_HAND + side;
        // Horns, from the tip down to the root. Both hang on the one head bone, so they are
        // mirrored by the sign of x, while the limbs have a bone for each side.
        lofts.push_back({5, false, GREAT_WEAPON,
            {{HEAD, {out * 0.72f, 1.85f, -1.1f}, 0.02f, 0.02f},
                {HEAD, {out * 0.86f, 1.6f, -0.6f}, 0.09f, 0.12f},
                {HEAD, {out * 0.62f, 1.1f, -0.15f}, 0.15f, 0.17f},
                {HEAD, {out * 0.2f, 0.7f, 0}, 0.17f, 0.19f}}});
        // The section at the elbow names the upper arm as a second bone beside the forearm; the
        // knee does the same with thigh and shin.
        lofts.push_back({5, left, GREAT_ARM,
            {{upper, {0, 0.14f, 0}, 0.17f, 0.17f}, {upper, {0, -0.1f, 0}, 0.25f, 0.25f},
                {upper, {0, -0.6f, 0}, 0.16f, 0.17f}, {lower, {}, 0.14f, 0.15f, upper},
                {lower, {0, -0.4f, 0}, 0.18f, 0.19f}, {hand, {0, 0.02f, 0}, 0.13f, 0.13f},
                {hand, {0, -0.3f, 0}, 0.24f, 0.16f}, {hand, {0, -0.95f, 0.12f}, 0.05f, 0.03f}}});
        const int thigh = LEFT_THIGH + side;
        const int shin = LEFT_SHIN + side;
        const int foot = LEFT_FOOT + side;
        lofts.push_back({6, left, GREAT_LEG,
            {{thigh, {0, 0.1f, 0}, 0.28f, 0.36f}, {thigh, {0, -0.45f, 0}, 0.32f, 0.42f},
                {shin, {}, 0.2f, 0.24f, thigh}, {shin, {0, -0.5f, -0.04f}, 0.2f, 0.24f},
                {shin, {0, -1.35f, 0}, 0.13f, 0.15f}},
            true});
        lofts.push_back({5, left, GREAT_LEG,
            {{foot, {0, 0.12f, -0.05f}, 0.14f, 0.17f}, {foot, {0, -0.5f, 0.25f}, 0.13f, 0.14f},
                {foot, {0, -0.85f, 0.36f}, 0.24f, 0.3f}}});
    }
    return lofts;
}

// Turns a pose made for a man into the satyr's bones. The pose comes by value, as the feet are
// changed here and the caller's pose must stay as it was. An ankle at height 0.3 becomes a heel at
// 0.85, 0.35 further back, so poses must not add this themselves.
std::array<Axes, SATYR_BONES> PlaceSatyr(Pose pose)
{
    // What would be a man's ankles are its heels, high above the hooves.
    for (Foot& foot : pose.feet)
        foot.ankle = foot.ankle + Vector{0, 0.55f, -0.35f};
    std::array<Axes, SATYR_BONES> bones;
    const Skeleton body = PlaceBones(pose, SHOULDERS);
    // Fills the soldier's bones only; the muzzle has to be set on its own below.
    std::ranges::copy(body.bones, bones.begin());
    bones[MUZZLE] = Lengthwise(body.bones[HEAD]);
    // Must follow the line above, which replaces the whole entry with its origin.
    bones[MUZZLE].origin = body.bones[HEAD].At({0, 0.6f, 0.1f});
    return bones;
}

// --- As a beast

Pose Upright()
{
    // The beast's resting pose, from which most of its motions start and to which they return, so
    // that they join without a jump. The head's pitch takes back most of the chest's, which keeps
    // the eyes ahead.
    Pose pose = Standing(EMPTY_HANDED);
    pose.hips.y = 2.75f;
    pose.chestTurn = {0, 28, 0};
    pose.headTurn = {0, -24, 0};
    pose.hands = {{{{-0.95f, -0.95f, 1}, 0.7f}, {{0.95f, -0.95f, 1}, 0.7f}}};
    return pose;
}
// The hold is not used. It is there because the table keeps the beast's motions and the soldier's
// behind one type of function pointer.
Motion Lurk(Hold)
{
    Pose sniffing = Upright();
    sniffing.hips.y = 2.6f;
    sniffing.chestTurn.pitch = 36;
    sniffing.headTurn = {30, -34, 6};
    return Play({{0, Upright()}, {9, sniffing}, {17, Upright()}});
}
Motion Flinch(Hold)
{
    Pose hurt = Upright();
    hurt.chestTurn = {-24, -6, 8};
    hurt.headTurn = {30, -30, 0};
    return Play({{0, Upright()}, {3, hurt}, {10, Upright()}});
}
// Unlike the other motions of the beast it does not come back to the upright pose: it ends
// crumpled and keeps that from frame 19 to 23.
Motion Die(Hold)
{
    Pose reared = Upright();
    reared.chestTurn = {18, -26, 0};
    reared.headTurn.pitch = -40;
    reared.hands = {{{{-1.2f, 0.7f, 0.2f}, 1}, {{1.2f, 0.5f, 0.4f}, 1}}};
    return Play(
        {{0, Upright()}, {5, reared}, {12, OnTheKnees(EMPTY_HANDED)}, {19, Crumpled()}, {23, Crumpled()}});
}
Motion Stalk(Hold)
{
    constexpr float SPEED = 5;
    // The gait is made for the unscaled body, so the speed is divided by the size: 5 / 1.35 is
    // about 3.7.
    constexpr Gait GAIT{11, SPEED / SIZE, 0.38f, 2.72f, 0.12f, 0.95f, 30, 0};
    Motion motion = Walk(GAIT, EMPTY_HANDED);
    // Keeps the legs of the walk but replaces the head and hands of a man. The step is set to the
    // full speed, as it is not scaled with the body.
    for (MotionFrame<Pose>& frame : motion)
    {
        frame.pose.headTurn.pitch = -28;
        frame.pose.hands = Upright().hands;
        frame.step.z = SPEED;
    }
    return motion;
}

// On all fours, back and legs stretched and drawn in again.
Pose Galloping(float phase)
{
    constexpr float REACH = 2.5f;
    // The share of a round in which a limb stands on the ground.
    constexpr float CONTACT = 0.4f;
    Pose pose;
    // Is 1 at phase 0, with the body at its longest, and -1 half a round later. The three pitches
    // below nearly cancel out: they add up to 9 degrees when stretched and 11 when drawn in, so
    // the head stays level.
    const float stretched = std::cos(phase * 360 * RADIANS);
    pose.hips = {0, 2.35f + 0.16f * std::sin(phase * 360 * RADIANS), -0.9f};
    pose.hipsTurn.pitch = 74 + 9 * stretched;
    pose.chestTurn.pitch = 10 - 16 * stretched;
    pose.headTurn.pitch = -74 + 6 * stretched;
    // Moves one limb through its round. On the ground it slides back evenly from 1.25 to -1.25; in
    // the air it swings forward again and is highest halfway. At 0.2 it is right below, at 0.7 at
    // the top of its swing.
    const auto step = [](float at, float& along, float& height)
    {
        // Keeps the fraction only, as the offsets added by the callers lead beyond 1.
        at -= std::floor(at);
        const float share = at < CONTACT ? at / CONTACT : (at - CONTACT) / (1 - CONTACT);
        along = REACH * (at < CONTACT ? 0.5f - share : Ease(share) - 0.5f);
        height = at < CONTACT ? 0 : std::sin(share * 180 * RADIANS);
    };
    for (const int side : {LEFT, RIGHT})
    {
        const float out = side == LEFT ? -1.0f : 1.0f;
        // Added to the phase, so the right limbs are 0.12 of a round further on than the left
        // ones.
        const float later = side == LEFT ? 0 : 0.12f;
        float along = 0, height = 0;
        step(phase + later, along, height);
        pose.feet[side] = {{out * 0.45f, 0.3f + 0.8f * height, along - 0.9f}, 30 * height, 0};
        // The hands run half a round apart from the feet.
        step(phase + 0.5f + later, along, height);
        // The chest looks at the ground, so what is ahead lies above it.
        pose.hands[side] = {{out * 0.55f, along * 0.8f, 1.8f - 0.7f * height}, 0.3f};
    }
    return pose;
}
Motion Gallop(Hold)
{
    constexpr int FRAMES = 10;
    Motion motion;
    // Stops at phase 0.9. Phase 1 is the same pose as phase 0 and would stand twice when the run
    // repeats.
    for (int frame = 0; frame < FRAMES; frame++)
        motion.push_back({Galloping(static_cast<float>(frame) / FRAMES), {0, 0, 5}});
    return motion;
}
Motion DropToRun(Hold)
{
    // Ends in the first pose of the gallop, so that the run can follow directly; rising and
    // popping up begin with that same pose.
    return Play({{0, Upright()}, {7, Galloping(0)}});
}
Motion RiseFromRun(Hold)
{
    return Play({{0, Galloping(0)}, {7, Upright()}});
}
Motion PopUp(Hold)
{
    Pose leaping = Upright();
    leaping.lift = 1.3f;
    leaping.chestTurn.pitch = -8;
    leaping.hands = {{{{-1, 0.9f, 0.6f}, 1}, {{1, 0.9f, 0.6f}, 1}}};
    return Play({{0, Galloping(0)}, {6, leaping}, {10, Upright()}, {13, Upright()}});
}

// One motion for both arms, mirrored by the sign of x. The side is a template parameter because
// the table's function pointer has no room for it.
template <int SIDE> Motion Slash(Hold)
{
    constexpr float OUT = SIDE == LEFT ? -1.0f : 1.0f;
    Pose drawn = Upright();
    drawn.chestTurn = {OUT * 42, 4, 0};
    drawn.hands[SIDE] = {{OUT * 1.2f, 0.8f, -0.1f}, 1};
    Pose struck = Upright();
    struck.hips.z = 0.5f;
    struck.chestTurn = {-OUT * 40, 36, 0};
    // The blow crosses the middle: the left hand goes from x = -1.2 to 0.2 while the chest turns
    // the same way.
    struck.hands[SIDE] = {{-OUT * 0.2f, -0.6f, 1.6f}, 0.6f};
    // The strike falls on the shared frame GREAT_STRIKE, which has to stay between the
    // neighbouring keys, here 5 and 10.
    return Play({{0, Upright()}, {5, drawn}, {GREAT_STRIKE, struck}, {10, struck}, {16, Upright()}});
}
template <int SIDE> Motion Kick(Hold)
{
    constexpr float OUT = SIDE == LEFT ? -1.0f : 1.0f;
    Pose drawn = Upright();
    drawn.feet[SIDE].ankle = {OUT * 0.3f, 1.6f, 0.5f};
    // Starts from the drawn pose, not from the upright one, so what is not set again stays as it
    // was drawn.
    Pose struck = drawn;
    struck.chestTurn.pitch = -14;
    // The heel's shift is still added when the bones are placed, so the heel ends at height 2.75
    // and 2.05 ahead.
    struck.feet[SIDE] = {{OUT * 0.2f, 2.2f, 2.4f}, -70, 0};
    return Play({{0, Upright()}, {5, drawn}, {GREAT_STRIKE, struck}, {10, struck}, {16, Upright()}});
}
Motion Butt(Hold)
{
    Pose drawn = Upright();
    drawn.chestTurn.pitch = 0;
    Pose struck = Upright();
    struck.chestTurn.pitch = 66;
    struck.headTurn.pitch = 24;
    struck.hips.z = 0.5f;
    // The poses only lean; the way forward is added to the finished motion by Travel.
    return Travel(Play({{0, Upright()}, {5, drawn}, {9, struck}, {16, Upright()}}), {0, 0, 24});
}
// Bolts come out of its mouth.
Motion Spit(Hold)
{
    Pose drawn = Upright();
    drawn.chestTurn.pitch = -14;
    drawn.headTurn.pitch = -34;
    drawn.hands = {{{{-1.3f, -0.2f, -0.3f}, 1}, {{1.3f, -0.2f, -0.3f}, 1}}};
    Pose thrown = Upright();
    thrown.hips.z = 0.4f;
    thrown.chestTurn.pitch = 46;
    thrown.headTurn.pitch = -42;
    thrown.hands = drawn.hands;
    return Play({{0, Upright()}, {6, drawn}, {GREAT_STRIKE, thrown}, {12, thrown}, {18, Upright()}});
}
// The sign of the way chooses the direction of the roll, and its value is the distance to the
// side.
template <int WAY> Motion Vault(Hold)
{
    constexpr int FRAMES = 18;
    Motion motion;
    // Runs up to and including 18, so that the last frame has a share of 1 and the body stands
    // upright on the ground again. At frame 9 the lift is at its full 1.2.
    for (int frame = 0; frame <= FRAMES; frame++)
    {
        const float share = static_cast<float>(frame) / FRAMES;
        Pose pose = Upright();
        pose.whole.roll = (WAY > 0 ? 360.0f : -360.0f) * Ease(share);
        pose.lift = 1.2f * std::sin(share * 180 * RADIANS);
        motion.push_back({pose, {}});
    }
    return Travel(motion, {WAY, 0, 0});
}

// --- As a man

Pose Gentleman(float look)
{
    Pose pose = Standing(EMPTY_HANDED);
    // Ankles at the height of a man's. The animations that use this pose are written for a
    // person's body and never pass through PlaceSatyr, so no heel is raised.
    pose.feet = {{{{-0.3f, 0.3f, 0}}, {{0.3f, 0.3f, 0}}}};
    pose.hips.y = 3.05f;
    pose.chestTurn = {0, -3, 0};
    pose.headTurn = {look, 0, 0};
    pose.hands = {{{{-0.78f, -1.86f, 0}}, {{0.78f, -1.86f, 0}}}};
    return pose;
}
// Only its head moves, and further than it should.
Motion Wait(Hold)
{
    // Looks ahead until frame 12, turns the head by 75 degrees within three frames, holds it until
    // 27 and turns back. The first and last pose are the same, so it can repeat.
    return Play({{0, Gentleman(0)}, {12, Gentleman(0)}, {15, Gentleman(75)}, {27, Gentleman(75)},
        {31, Gentleman(0)}});
}
Motion Stroll(Hold)
{
    Motion motion = Walk(WALK, EMPTY_HANDED);
    // Takes the swing of hips, chest, head and arms out of the walk, which leaves the stiff body
    // on moving legs.
    for (MotionFrame<Pose>& frame : motion)
    {
        frame.pose.hipsTurn = {};
        frame.pose.chestTurn = {0, -3, 0};
        frame.pose.headTurn = {};
        frame.pose.hands = Gentleman(0).hands;
    }
    return motion;
}

// Turns on the spot. Whole rounds end facing the way they began, and a negative number turns the
// other way: -2 means 720 degrees backwards.
template <Pose (*STANCE)(), int ROUNDS> Motion Spin(Hold)
{
    constexpr int FRAMES = 23;
    Motion motion;
    for (int frame = 0; frame <= FRAMES; frame++)
    {
        const float share = static_cast<float>(frame) / FRAMES;
        Pose pose = STANCE();
        pose.whole.yaw = ROUNDS * 360.0f * Ease(share);
        pose.lift = 0.5f * std::sin(share * 180 * RADIANS);
        motion.push_back({pose, {}});
    }
    return motion;
}
// Gives the pose without an argument, since the spin takes a stance that has none.
Pose AtAttention()
{
    return Gentleman(0);
}

struct SatyrAnimation
{
    const char* name;
    // Null means that the soldier's animation with the number below is used; that number is read
    // only then.
    Motion (*motion)(Hold) = nullptr;
    int soldier = 0; // or the soldier's animation that it is
    Cue cue{};
    FrameOrder order = FORWARDS;
};
constexpr Cue BODY{24, 1, {148}}; // lies in the picture of the map from now on
constexpr Cue RELEASED{8, 2, {135, 15}};
// Shared by rising from the run and popping up, so a change affects both.
constexpr Cue RISES{4, 1, {155}};
constexpr Cue DROPS{4, 1, {156}};
// The number of a row in the table below; it has to follow if rows are moved or put in between.
constexpr int WAITS_TO_RUN = 34;
// A row's place is its animation number, so rows must not be reordered. Rows with the same name
// share one animation file but have their own frame list, with their own cue and order. Names that
// begin with human are made on a person's body, the rest on the satyr's.
constexpr SatyrAnimation ANIMATIONS[] = {
    /*  0 */ {"static", Lurk, 0, {}, SLOWLY},
    /*  1 */ {"damstat", Flinch},
    /*  2 */ {"deth", Die, 0, BODY},
    /*  3 */ {"stalk", Stalk},
    /*  4 */ {"run", Gallop},
    /*  5 */ {"todownstairz", nullptr, 26},
    /*  6 */ {"downstairz", nullptr, 27},
    /*  7 */ {"fromdownstairz", nullptr, 28},
    /*  8 */ {"toupstairz", nullptr, 23},
    /*  9 */ {"upstairz", nullptr, 24},
    /* 10 */ {"fromupstairz", nullptr, 25},
    /* 11 */ {"lkick", Kick<LEFT>, 0, GREAT_BLOW},
    /* 12 */ {"rkick", Kick<RIGHT>, 0, GREAT_BLOW},
    /* 13 */ {"lattack", Slash<LEFT>, 0, GREAT_BLOW},
    /* 14 */ {"rattack", Slash<RIGHT>, 0, GREAT_BLOW},
    /* 15 */ {"sidestep_left", nullptr, 93},
    /* 16 */ {"sidestep_right", nullptr, 94},
    /* 17 */ {"sidevault_left", Vault<-96>},
    /* 18 */ {"sidevault_right", Vault<96>},
    /* 19 */ {"spinback", Spin<Upright, -2>},
    /* 20 */ {"butt", Butt},
    /* 21 */ {"static", Lurk, 0, {}, BRIEFLY},
    /* 22 */ {"static", Lurk, 0, {}, BRIEFLY},
    /* 23 */ {"humanstatic", Wait, 0, {}, BRIEFLY},
    /* 24 */ {"humanstatic", Wait, 0, {}, SLOWLY},
    /* 25 */ {"humanwalk", Stroll},
    /* 26 */ {"humantodownstairz", nullptr, 26},
    /* 27 */ {"humandownstairz", nullptr, 27},
    /* 28 */ {"humanfromdownstairz", nullptr, 28},
    /* 29 */ {"humantoupstairz", nullptr, 23},
    /* 30 */ {"humanupstairz", nullptr, 24},
    /* 31 */ {"humanfromupstairz", nullptr, 25},
    /* 32 */ {"spint", Spin<Upright, 2>},
    /* 33 */ {"human_spin", Spin<AtAttention, 2>},
    /* 34 */ {"run", Gallop},
    /* 35 */ {"run", Gallop},
    /* 36 */ {"torun", DropToRun, 0, DROPS},
    /* 37 */ {"fromrun", RiseFromRun, 0, RISES},
    /* 38 */ {"popup", PopUp, 0, RISES},
    /* 39 */ {"wepattack", Spit, 0, GREAT_SHOT},
    /* 40 */ {"static", Lurk, 0, RELEASED},
};

} // namespace

// Writes the mesh first, then goes through the table once for animation files and frame lists, and
// adds the skins last.
void AddSatyrs(DataSet& set)
{
    constexpr auto ARCHIVE = DataSet::Archive::Animations;
    const std::vector<Loft> lofts = MakeLofts();
    // Uses the same lofts as the mesh, so the points of the frames match those of the mesh. It
    // holds the lofts by reference and must not outlive them.
    const auto poseBody = [&](const Pose& pose) { return PoseLofts(lofts, PlaceSatyr(pose), SIZE); };
    set.Add(
        ARCHIVE, "data/models/satyr.why", WriteMeshFile(MakeGreatMesh(lofts, PlaceSatyr(Upright()), SIZE)));

    PersonFiles people(set);
    std::set<std::string> made;
    std::vector<std::vector<uint8_t>> lists;
    for (const SatyrAnimation& row : ANIMATIONS)
    {
        const std::string name = std::string("data/animations/satyr/_satcom_") + row.name + ".anm";
        const auto motionOf = row.motion ? row.motion : SoldierAnimations()[row.soldier].motion;
        // Made for repeated names as well, since the frame list below needs its length.
        const Motion motion = motionOf(EMPTY_HANDED);
        if (std::string_view(row.name).starts_with("human"))
            people.Add(name, motionOf, EMPTY_HANDED, MAN);
        else if (made.insert(name).second)
            set.Add(ARCHIVE, name, WriteAnimationFile(AnimateBody(motion, poseBody)), true);
        // One list for each row, also for repeated names, so that a list's place equals the
        // animation number.
        lists.push_back(MakeFrameList(static_cast<int>(motion.size()), row.cue, row.order));
    }
    // Sets the list of row 34 to 0 from the fourth entry up to the one before the last; the first
    // three and the last stay. In a list of 12 that is entries 3 to 10. The list must have at
    // least four entries, or the range would run backwards.
    std::fill(lists[WAITS_TO_RUN].begin() + 3, lists[WAITS_TO_RUN].end() - 1, uint8_t{0});
    AddFrameLists(set, "data/animations/frame lists/satyr.dat", lists);
    AddGreatSkins(set, "satyr/satyr", 7, "", {255, 92, 60}, 2);
}
