// Titans: twice a man's height and width, without a neck; with launchers on the shoulders, barrels for
// forearms or huge fists.

#include "Contents.h"
#include "GreatBeasts.h"
#include "Limbs.h"
#include "Motions.h"

#include <cmath>

namespace
{

// Rings and poses are laid out unscaled and grow by this on the way out, in PoseTitan and in the
// meshes of AddTitans.
constexpr float SIZE = 2.3f;
constexpr float SHOULDERS = 1.2f;
// These numbers go on after the skeleton's own bones, so PlaceTitan can copy those to the front
// and a ring can name either kind.
enum TitanBone : uint8_t
{
    MASK = BONES, // the head grows out of the chest, forwards
    LAUNCHERS,    // left, right
    TITAN_BONES = LAUNCHERS + 2,
};

// The mesh files and the posed frames are both built from this list, so it must depend on arms
// alone, or their points would no longer match. THROWS and SHOOTS give 10 lofts and GRIPS 8: trunk
// and head, then for each side an arm, a leg and a foot, plus a launcher or barrel.
std::vector<Loft> MakeLofts(GreatArms arms)
{
    std::vector<Loft> lofts;
    lofts.push_back({10, false, GREAT_TRUNK,
        {{CHEST, {0, 0.62f, -0.22f}, 0.45f, 0.3f}, {CHEST, {0, 0.3f, -0.16f}, 1.1f, 0.62f},
            {CHEST, {0, -0.25f, 0}, 1.28f, 0.82f}, {CHEST, {0, -0.85f, 0.08f}, 0.95f, 0.72f},
            {HIPS, {0, 0.15f, 0}, 0.72f, 0.56f}, {HIPS, {0, -0.4f, 0}, 0.55f, 0.45f}},
        true});
    lofts.push_back({8, false, GREAT_HEAD,
        {{MASK, {0, 0.72f, 0.14f}, 0.24f, 0.16f}, {MASK, {0, 0.46f, 0.06f}, 0.42f, 0.34f},
            {MASK, {0, 0, 0}, 0.5f, 0.44f}, {MASK, {0, -0.5f, 0}, 0.3f, 0.3f}},
        true});
    for (const int side : {LEFT, RIGHT})
    {
        const bool left = side == LEFT;
        const int upper = LEFT_UPPER_ARM + side;
        const int lower = LEFT_FOREARM + side;
        const int hand = LEFT_HAND + side;
        std::vector<Ring> rings = {{upper, {0, 0.34f, 0}, 0.26f, 0.26f}, {upper, {0, 0.02f, 0}, 0.52f, 0.52f},
            {upper, {0, -0.55f, 0}, 0.38f, 0.4f}, {lower, {}, 0.33f, 0.35f, upper}};
        // GRIPS makes the forearm thicker than the upper arm and ends in a huge fist. SHOOTS stops
        // just below the elbow, where the barrel takes over. THROWS keeps a plain hand.
        if (arms == GRIPS)
            rings.insert(
                rings.end(), {{lower, {0, -0.5f, 0}, 0.58f, 0.6f}, {hand, {0, 0.1f, 0}, 0.46f, 0.46f},
                                 {hand, {0, -0.15f, 0}, 0.8f, 0.86f}, {hand, {0, -0.85f, 0}, 0.8f, 0.86f},
                                 {hand, {0, -1.15f, 0}, 0.42f, 0.5f}});
        else if (arms == SHOOTS)
            rings.push_back({lower, {0, -0.3f, 0}, 0.4f, 0.4f});
        else
            rings.insert(
                rings.end(), {{lower, {0, -0.5f, 0}, 0.36f, 0.36f}, {hand, {0, 0.1f, 0}, 0.26f, 0.26f},
                                 {hand, {0, -0.2f, 0}, 0.32f, 0.36f}, {hand, {0, -0.55f, 0}, 0.1f, 0.16f}});
        lofts.push_back({7, left, GREAT_ARM, rings});
        // The rings start inside the bore at -0.5, go out to the lip at -1.25 and come back along
        // the outside to 0.75. That is against the downward course of the arm, hence the opposite
        // flag.
        if (arms == SHOOTS) // its muzzle is hollow
            lofts.push_back({7, !left, GREAT_WEAPON,
                {{hand, {0, -0.5f, 0}, 0.2f, 0.2f}, {hand, {0, -1.2f, 0}, 0.26f, 0.26f},
                    {hand, {0, -1.25f, 0}, 0.4f, 0.4f}, {hand, {0, -0.2f, 0}, 0.38f, 0.38f},
                    {hand, {0, -0.1f, 0}, 0.54f, 0.54f}, {hand, {0, 0.75f, 0}, 0.5f, 0.5f}}});
        // Made like the barrel but open at the top: from 0.5 inside up to the rim at 1.22, then
        // down the outside to -1.15.
        if (arms == THROWS)
            lofts.push_back({4, false, GREAT_WEAPON,
                {{LAUNCHERS + side, {0, 0.5f, 0}, 0.4f, 0.4f}, {LAUNCHERS + side, {0, 1.2f, 0}, 0.5f, 0.5f},
                    {LAUNCHERS + side, {0, 1.22f, 0}, 0.72f, 0.72f},
                    {LAUNCHERS + side, {0, -0.9f, 0}, 0.68f, 0.68f},
                    {LAUNCHERS + side, {0, -1.15f, 0}, 0.3f, 0.3f}}});

        const int thigh = LEFT_THIGH + side;
        const int shin = LEFT_SHIN + side;
        lofts.push_back({7, left, GREAT_LEG,
            {{thigh, {0, 0.2f, 0}, 0.4f, 0.44f}, {thigh, {0, -0.4f, 0}, 0.54f, 0.56f},
                {shin, {}, 0.38f, 0.42f, thigh}, {shin, {0, -0.5f, -0.08f}, 0.46f, 0.5f},
                {shin, {0, -1.3f, 0}, 0.34f, 0.36f}},
            true});
        lofts.push_back({6, left, GREAT_LEG,
            {{LEFT_FOOT + side, {0, 0.25f, -0.04f}, 0.36f, 0.36f},
                {LEFT_FOOT + side, {0, -0.06f, 0.12f}, 0.46f, 0.6f},
                {LEFT_FOOT + side, {0, -0.28f, 0.2f}, 0.52f, 0.78f}}});
    }
    return lofts;
}

std::array<Axes, TITAN_BONES> PlaceTitan(const Pose& pose)
{
    std::array<Axes, TITAN_BONES> bones;
    const Skeleton body = PlaceBones(pose, SHOULDERS);
    std::ranges::copy(body.bones, bones.begin());
    // The head keeps its own turn but gets a fixed place on the chest, so it moves along when the
    // chest bends. The origin is set second, because this line replaces the whole bone.
    bones[MASK] = Lengthwise(body.bones[HEAD]);
    bones[MASK].origin = body.bones[CHEST].At({0, 0.16f, 0.6f});
    for (const int side : {LEFT, RIGHT})
    {
        const float out = side == LEFT ? -1.0f : 1.0f;
        Axes& launcher = bones[LAUNCHERS + side];
        // Hung on the chest and not on the arms, so launchers follow its every bend whatever the
        // hands do.
        launcher = Lengthwise(body.bones[CHEST].Turned(Turn{0, -24, 0}));
        launcher.origin = body.bones[CHEST].At({out * 1.05f, 0.78f, -0.25f});
        // A box stands on its side, not on its edge.
        const Vector across = launcher.right;
        // Turns both axes by 45 degrees around the launcher's length. The old right axis is kept
        // in across, as the next line needs it after this one has overwritten it.
        launcher.right = Direction(across + launcher.forward);
        launcher.forward = Direction(launcher.forward - across);
    }
    return bones;
}

PosedBody PoseTitan(const Pose& pose, GreatArms arms)
{
    return PoseLofts(MakeLofts(arms), PlaceTitan(pose), SIZE);
}

// Broad legs, arms away from the body, the back bent under its weight.
Pose Heavy(Pose pose)
{
    for (const int side : {LEFT, RIGHT})
    {
        const float out = side == LEFT ? -1.0f : 1.0f;
        // Adds to what the pose has, so a pose may pass through here only once. Ready has done so
        // already; sending a copy of it again would put the feet 0.84 further out instead of 0.42.
        pose.feet[side].ankle.x += out * 0.42f;
        pose.feet[side].yaw += out * 12;
        // Overwrites the elbows, so a pose that sets its hands afterwards has to bring its own
        // value.
        pose.hands[side].elbow = 0.6f;
    }
    pose.chestTurn.pitch += 14;
    pose.headTurn.pitch -= 10;
    return pose;
}
// Stand, Flinch, the blows and the shots all begin and end in this pose, so that one can follow
// another without a jump.
Pose Ready()
{
    Pose pose = Standing(EMPTY_HANDED);
    pose.hips.y = 2.75f;
    pose.hands = {{{{-1.6f, -1.25f, 0.7f}}, {{1.6f, -1.25f, 0.7f}}}};
    return Heavy(pose);
}

// The gait is worked out before scaling and therefore gets speed / SIZE, about 1.74 for a speed of
// 4, while the step of each frame keeps the full 4.
Motion Stride(int frames, float speed)
{
    // Its legs are longer than the steps that they take.
    const Gait gait{frames, speed / SIZE, 0.6f, 2.72f, 0.1f, 0.5f, 8, 0.5f};
    Motion motion = Walk(gait, EMPTY_HANDED);
    for (size_t i = 0; i < motion.size(); i++)
    {
        // One full turn over the cycle: at frame 0 the left wrist is at 0.1 and the right at 1.3,
        // half a cycle later the other way round. The roll takes the sine, so the chest leans most
        // when the wrists pass each other.
        const float turn = std::cos(static_cast<float>(i) / static_cast<float>(frames) * 360 * RADIANS);
        Pose& pose = motion[i].pose;
        pose.hands[LEFT].wrist = {-1.6f, -1.2f, 0.7f - 0.6f * turn};
        pose.hands[RIGHT].wrist = {1.6f, -1.2f, 0.7f + 0.6f * turn};
        pose = Heavy(pose);
        pose.chestTurn.roll =
            7 * std::sin(static_cast<float>(i) / static_cast<float>(frames) * 360 * RADIANS);
        motion[i].step = {0, 0, speed};
    }
    return motion;
}
Motion Stomp()
{
    return Stride(20, 4);
}
// Half degrees let a whole number stand for 22.5, given as 45. A right turn goes from 0 to the
// full angle, a left turn from the full angle back to 0. The legs still tread, but the steps of
// Stride are cleared.
template <int HALF_DEGREES, bool RIGHT_WAY> Motion TurnOnTheSpot()
{
    constexpr int FRAMES = 33; // its aim relies on them
    constexpr float DEGREES = HALF_DEGREES * 0.5f;
    // One frame more than FRAMES, because the loop runs from 0 to 33 and share has to reach 1 in
    // the last.
    Motion motion = Stride(FRAMES + 1, 0.5f);
    for (int frame = 0; frame <= FRAMES; frame++)
    {
        const float share = static_cast<float>(frame) / FRAMES;
        motion[frame].pose.whole.yaw = DEGREES * (RIGHT_WAY ? share : 1 - share);
        motion[frame].step = {};
    }
    return motion;
}

Motion Stand()
{
    Pose full = Ready();
    full.hips.y += 0.06f;
    full.chestTurn.pitch -= 7;
    full.headTurn.yaw = 14;
    full.hands[LEFT].wrist.x -= 0.15f;
    full.hands[RIGHT].wrist.x += 0.15f;
    return Play({{0, Ready()}, {12, full}, {23, Ready()}});
}
Motion Flinch()
{
    Pose hurt = Ready();
    hurt.hips.z = -0.3f;
    // Replaces the turn as a whole, so the lean from Heavy is gone here, whereas Stand only takes
    // 7 from it.
    hurt.chestTurn = {-20, -14, -8};
    hurt.headTurn = {20, 12, 0};
    return Play({{0, Ready()}, {4, hurt}, {12, Ready()}});
}
Motion Die()
{
    Pose reeling = Ready();
    reeling.chestTurn = {24, -22, 8};
    reeling.headTurn.pitch = -24;
    reeling.hands = {{{{-1.9f, 0.5f, 0.3f}, 1}, {{1.9f, 0.3f, 0.2f}, 1}}};
    // This pose does not come from Ready, so it gets its one pass through Heavy here.
    Pose kneeling = Heavy(OnTheKnees(EMPTY_HANDED));
    kneeling.hands = {{{{-1.5f, -1.4f, 0.5f}}, {{1.5f, -1.4f, 0.5f}}}};
    Pose fallen = Crumpled();
    fallen.lift = 0.45f; // thick as it is
    // Equal poses at 17 and 21 hold it on its knees, and those at 29 and 33 let it lie still. BODY
    // names frame 34, so it has to follow if the length changes.
    return Play({{0, Ready()}, {8, reeling}, {17, kneeling}, {21, kneeling}, {29, fallen}, {33, fallen}});
}

// OUT mirrors one set of numbers for both sides. The chest swings from OUT * 42 to -OUT * 40, 82
// degrees in all, and brings the fist along; the other hand stays as in Ready.
template <int SIDE> Motion Punch()
{
    constexpr float OUT = SIDE == LEFT ? -1.0f : 1.0f;
    Pose drawn = Ready();
    drawn.hips.z = -0.25f;
    drawn.chestTurn = {OUT * 42, -8, 0};
    drawn.hands[SIDE] = {{OUT * 1.7f, 0.9f, -0.4f}, 1};
    Pose struck = Ready();
    struck.hips = {0, 2.45f, 0.5f};
    struck.chestTurn = {-OUT * 40, 34, 0};
    struck.hands[SIDE] = {{OUT * 0.5f, -0.9f, 1.8f}, 0.5f};
    return Play({{0, Ready()}, {5, drawn}, {GREAT_STRIKE, struck}, {12, struck}, {21, Ready()}});
}
template <int SIDE> Motion Kick()
{
    constexpr float OUT = SIDE == LEFT ? -1.0f : 1.0f;
    Pose drawn = Ready();
    // The hips move over the standing leg first. The struck pose is a copy of this one, so they
    // stay there during the kick.
    drawn.hips.x = -OUT * 0.4f;
    drawn.feet[SIDE].ankle = {OUT * 0.6f, 1.2f, -0.9f};
    Pose struck = drawn;
    struck.chestTurn.pitch = -10;
    struck.feet[SIDE].ankle = {OUT * 0.4f, 1.7f, 2.3f};
    struck.feet[SIDE].pitch = -30;
    return Play({{0, Ready()}, {5, drawn}, {GREAT_STRIKE, struck}, {10, struck}, {19, Ready()}});
}
// The arms kick in turn.
template <int HEIGHT> Motion Fire()
{
    // Tenths, as the template takes whole numbers: -1 puts the wrists at -0.1 and -7 at -0.7.
    constexpr float RISE = HEIGHT * 0.1f;
    Pose aimed = Ready();
    aimed.chestTurn.pitch = 4;
    aimed.hands = {{{{-0.95f, RISE, 1.7f}, 0.6f}, {{0.95f, RISE, 1.7f}, 0.6f}}};
    // Each kick starts from a fresh copy of the aimed pose, so the second does not add to the
    // first.
    const auto kicked = [&](Side side)
    {
        Pose pose = aimed;
        pose.hands[side].wrist.z -= 0.75f;
        pose.chestTurn.yaw = side == LEFT ? -14.0f : 14.0f;
        pose.chestTurn.pitch -= 10;
        return pose;
    };
    // GREAT_STRIKE has to fall between the keys at 7 and 9.
    return Play({{0, Ready()}, {7, aimed}, {GREAT_STRIKE, kicked(LEFT)}, {9, aimed}, {10, kicked(RIGHT)},
        {14, aimed}, {21, Ready()}});
}
// The chest does the work, since the launchers hang on it: it bends to 26 degrees and jerks back
// to -8 while the hips go back by 0.5.
Motion Launch()
{
    Pose braced = Ready();
    braced.hips.y = 2.4f;
    braced.chestTurn.pitch = 26;
    braced.hands = {{{{-1.7f, -1.3f, 0.9f}}, {{1.7f, -1.3f, 0.9f}}}};
    Pose kicked = braced;
    kicked.hips.z = -0.5f;
    kicked.chestTurn.pitch = -8;
    return Play({{0, Ready()}, {7, braced}, {GREAT_STRIKE, kicked}, {11, kicked}, {21, Ready()}});
}

constexpr Cue BODY{34, 1, {148}}; // lies in the picture of the map from now on
constexpr uint8_t TREAD = 18;
// The turns are given in half degrees: 45 is 22.5, 90 is 45 and 180 is 90. Right turns name frame
// 33, where they reach the full angle; left turns name none, as they start at it.
constexpr GreatAnimation<Pose> ANIMATIONS[] = {
    /*  0 */ {"static", Stand, {}, SLOWLY},
    /*  1 */ {"stompa", Stomp, {}, FORWARDS, TREAD},
    /*  2 */ {"damhead", Flinch},
    /*  3 */ {"deth", Die, BODY},
    /*  4 */ {"turn+22", TurnOnTheSpot<45, true>, TurnedRight(33, 22, 50)},
    /*  5 */ {"turn-22", TurnOnTheSpot<45, false>, TurnedLeft(22, 50)},
    /*  6 */ {"static", Stand, {}, BRIEFLY},
    /*  7 */ {"lpunch", Punch<LEFT>, GREAT_BLOW},
    /*  8 */ {"rpunch", Punch<RIGHT>, GREAT_BLOW},
    /*  9 */ {"lkick", Kick<LEFT>, GREAT_BLOW},
    /* 10 */ {"rkick", Kick<RIGHT>, GREAT_BLOW},
    /* 11 */ {"topfire", Fire<-1>, GREAT_SHOT, FORWARDS, 0, 2},
    /* 12 */ {"botfire", Fire<-7>, GREAT_SHOT, FORWARDS, 0, 2},
    /* 13 */ {"fire", Launch, GREAT_SHOT},
    /* 14 */ {"turn-90", TurnOnTheSpot<180, false>, TurnedLeft(90, 0)},
    /* 15 */ {"turn+90", TurnOnTheSpot<180, true>, TurnedRight(33, 90, 0)},
    /* 16 */ {"turn+45", TurnOnTheSpot<90, true>, TurnedRight(33, 45, 0)},
    /* 17 */ {"turn-45", TurnOnTheSpot<90, false>, TurnedLeft(45, 0)},
};
// GreatArms is the index, so the order here has to follow that enum.
constexpr std::array<GreatFiles, GREAT_ARMS> FILES = {
    {{"Titan Rock", "_titrock_"}, {"Titan Guns", "_titgunz_"}, {"Titan Arms", "_titarms_"}}};

} // namespace

void AddTitans(DataSet& set)
{
    // Uses the same lofts, bones and scale as PoseTitan, so that the motions fit the mesh.
    for (const GreatArms arms : {THROWS, SHOOTS, GRIPS})
        set.Add(DataSet::Archive::Animations, std::string("data/models/") + FILES[arms].mesh + ".why",
            WriteMeshFile(MakeGreatMesh(MakeLofts(arms), PlaceTitan(Ready()), SIZE)));
    AddGreatMotions<Pose>(set, "titan", FILES, ANIMATIONS, PoseTitan);
    AddGreatSkins(set, "titan arms/titarm", 3, "", {250, 150, 60});
    AddGreatSkins(set, "titan guns/tgun", 3, "back", {128, 226, 236});
    AddGreatSkins(set, "titan rock/rocket", 3, "", {176, 240, 96});
}
