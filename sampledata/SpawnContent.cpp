// Spawn: a swollen sac on stumps with a tail over it, and a funnel, two blisters that spit, or scissors.

#include "BeastBody.h"
#include "Contents.h"
#include "GreatBeasts.h"
#include "Limbs.h"

#include <cmath>

namespace
{

// Indexes into the array that PlaceSpawn fills; the rings in MakeLofts name their bones by them.
// Each group starts where the one before it ends: BLISTERS is 3, LEGS 5, ARMS 13, TAIL 19 and
// SPAWN_BONES 26. The tail has to stay last, because PlaceSpawn hands BendTail all that follows
// TAIL.
enum SpawnBone : uint8_t
{
    SAC,
    SKULL,
    FUNNEL,
    BLISTERS,            // left, right
    LEGS = BLISTERS + 2, // four times thigh and shin
    ARMS = LEGS + 8,     // twice upper arm, forearm and scissors
    TAIL = ARMS + 6,     // joints
    SPAWN_BONES = TAIL + 7,
};
// Scales the finished body. Waddle divides by it, so that the stride still fits the ground
// covered.
constexpr float SIZE = 1.25f;

// Sac, skull, legs and tail are there for every kind of arms; the rest depends on the argument.
// AddSpawn builds the mesh from these lofts and PoseSpawn the poses, so for the same arms both get
// the same rings in the same order.
std::vector<Loft> MakeLofts(GreatArms arms)
{
    std::vector<Loft> lofts;
    lofts.push_back({10, false, GREAT_TRUNK,
        {{SAC, {0, 2.6f, 0.4f}, 0.7f, 0.6f}, {SAC, {0, 1.7f, 0.1f}, 1.6f, 1.25f},
            {SAC, {0, 0.3f, -0.4f}, 2.4f, 2.05f}, {SAC, {0, -1.4f, -0.75f}, 2.9f, 2.6f},
            {SAC, {0, -3, -0.6f}, 2.2f, 2.0f}, {SAC, {0, -4, -0.2f}, 0.7f, 0.7f}},
        true});
    lofts.push_back({8, false, GREAT_HEAD,
        {{SKULL, {0, 1.5f, 0.15f}, 0.35f, 0.2f}, {SKULL, {0, 1, 0.05f}, 0.8f, 0.5f},
            {SKULL, {0, 0.2f, 0}, 0.95f, 0.7f}, {SKULL, {0, -0.7f, 0}, 0.6f, 0.5f}}});
    for (int leg = 0; leg < 4; leg++)
    {
        const int thigh = LEGS + 2 * leg;
        const int shin = thigh + 1;
        // Even legs are the left ones, as in PlaceSpawn. The ring at the knee names the thigh as
        // well as the shin, since it belongs to both.
        lofts.push_back({6, leg % 2 == 0, GREAT_LEG,
            {{thigh, {0, 0.3f, 0}, 0.6f, 0.6f}, {thigh, {0, -0.6f, 0}, 0.82f, 0.8f},
                {shin, {}, 0.6f, 0.64f, thigh}, {shin, {0, -0.9f, 0}, 0.5f, 0.5f},
                {shin, {0, -1.4f, 0}, 0.72f, 0.76f}}});
    }
    lofts.push_back({6, false, GREAT_TAIL,
        {{TAIL, {}, 0.75f, 0.7f}, {TAIL + 1, {}, 0.62f, 0.6f}, {TAIL + 2, {}, 0.5f, 0.5f},
            {TAIL + 3, {}, 0.42f, 0.42f}, {TAIL + 4, {}, 0.4f, 0.4f}, {TAIL + 5, {}, 0.68f, 0.68f},
            {TAIL + 6, {}, 0.06f, 0.06f}}});

    // The rings begin down inside the funnel, climb to the rim at 2.5 and come down again on the
    // outside, which makes it hollow.
    if (arms == THROWS)
        lofts.push_back({8, false, GREAT_WEAPON,
            {{FUNNEL, {0, 0.8f, 0}, 0.5f, 0.5f}, {FUNNEL, {0, 2.4f, 0}, 1.2f, 1.2f},
                {FUNNEL, {0, 2.5f, 0}, 1.5f, 1.5f}, {FUNNEL, {0, 1, 0}, 0.85f, 0.85f},
                {FUNNEL, {0, -0.3f, 0}, 1.3f, 1.3f}}});
    for (int side = 0; side < 2; side++)
    {
        const bool left = side == 0;
        if (arms == SHOOTS)
        {
            const int blister = BLISTERS + side;
            // Hollow like the funnel: the first two rings are the inside of the spout, the next
            // goes round its lip, the others run down the outside.
            lofts.push_back({7, left, GREAT_WEAPON,
                {{blister, {0, 1.2f, 0}, 0.22f, 0.22f}, {blister, {0, 2.5f, 0}, 0.32f, 0.32f},
                    {blister, {0, 2.55f, 0}, 0.5f, 0.5f}, {blister, {0, 1.4f, 0}, 0.5f, 0.5f},
                    {blister, {0, 0.3f, 0}, 1.15f, 1.15f}, {blister, {0, -0.9f, 0}, 1.1f, 1.1f},
                    {blister, {0, -1.7f, 0}, 0.4f, 0.4f}}});
        }
        if (arms != GRIPS)
            continue;
        // Three bones to a side: 13 to 15 on the left, 16 to 18 on the right.
        const int upper = ARMS + 3 * side;
        const int lower = upper + 1;
        const int hand = upper + 2;
        lofts.push_back({6, left, GREAT_ARM,
            {{upper, {0, 0.3f, 0}, 0.5f, 0.5f}, {lower, {}, 0.42f, 0.46f, upper},
                {lower, {0, -1.2f, 0}, 0.55f, 0.6f}, {hand, {0, -0.2f, 0}, 0.85f, 0.5f}}});
        // Two blades to a hand, mirrored by the sign. They bulge to 1.05 and come back to 0.1 at
        // the tips, so they nearly close.
        for (const float out : {-1.0f, 1.0f})
            lofts.push_back({5, left, GREAT_ARM,
                {{hand, {out * 0.4f, 0, 0}, 0.4f, 0.42f}, {hand, {out * 1.05f, -1.3f, 0}, 0.32f, 0.42f},
                    {hand, {out * 0.75f, -2.4f, 0}, 0.22f, 0.26f},
                    {hand, {out * 0.1f, -3.1f, 0}, 0.03f, 0.05f}}});
    }
    return lofts;
}

// Places all the bones whatever the arms are; those that no loft names do no harm. Each part hangs
// on the trunk, while feet and claws are aimed at in the axes of the whole beast.
std::array<Axes, SPAWN_BONES> PlaceSpawn(const BeastPose& pose)
{
    std::array<Axes, SPAWN_BONES> bones;
    Axes whole = Axes{}.Turned(Turn{pose.yaw, 0, 0});
    // Only yaw and lift move the whole. Body and bodyTurn go into the trunk alone, so it can sway
    // over feet that stand still.
    whole.origin = {0, pose.lift, 0};
    Axes trunk = whole.Turned(pose.bodyTurn);
    trunk.origin = whole.At(pose.body + Vector{0, 0.7f, 0});

    // The sac fills while the body rises, and hangs empty on the ground.
    const float swelling = std::clamp(1 + 0.3f * (pose.body.y - 2.1f), 0.72f, 1.12f);
    bones[SAC] = Lengthwise(trunk);
    // Only the two directions across the sac are stretched. Its rings are strung along the third,
    // so it gets thicker but no longer.
    bones[SAC].right = bones[SAC].right * swelling;
    bones[SAC].forward = bones[SAC].forward * swelling;
    Axes skull = trunk.Turned(pose.headTurn);
    skull.origin = trunk.At({0, -0.5f, 2.7f});
    bones[SKULL] = Lengthwise(skull);
    bones[FUNNEL] = trunk.Turned(Turn{0, 24, 0});
    // The funnel's foot rides up and down with the skin of the sac.
    bones[FUNNEL].origin = trunk.At({0, 1.4f * swelling, 0.6f});

    for (int leg = 0; leg < 4; leg++)
    {
        // Legs 0 and 1 are in front, 2 and 3 behind; even ones are left. Waddle pairs the feet by
        // the same numbers.
        const float out = leg % 2 ? 1.0f : -1.0f;
        const float ahead = leg < 2 ? 1.0f : -1.0f;
        const Vector& foot = pose.feet[leg];
        // The hip goes with the trunk, the foot with the whole. The foot's x and y are drawn in
        // for these short legs, but z is left as it is: Waddle matches it to the ground covered,
        // and the feet would slide otherwise.
        const Limb limb = Reach(trunk.At({out * 1.6f, -0.6f, ahead * 1.5f}),
            whole.At({foot.x * 0.8f, foot.y * 0.6f, foot.z}), 1.4f, 1.4f,
            whole.Way({out, 0.4f, ahead * 0.3f}));
        bones[LEGS + 2 * leg] = limb.upper;
        bones[LEGS + 2 * leg + 1] = limb.lower;
    }
    for (int arm = 0; arm < 2; arm++)
    {
        const float out = arm ? 1.0f : -1.0f;
        const Vector& claw = pose.claws[arm];
        Axes blister = trunk.Turned(Turn{out * 6, 0, 0});
        // The claws of the pose also push the blisters: with claw.z at 4.1 a blister sits at 1.1,
        // and each unit back takes it back by 0.6. That is how Spit gets its recoil.
        blister.origin = trunk.At({out * 1.75f, 0.9f * swelling, 1.1f + 0.6f * (claw.z - 4.1f)});
        bones[BLISTERS + arm] = Lengthwise(blister);

        const Limb limb = Reach(trunk.At({out * 1.5f, 0.1f, 1.7f}),
            whole.At({claw.x + out * 1.3f, claw.y + 0.4f, claw.z + 0.4f}), 1.9f, 1.8f,
            whole.Way({out, 0.7f, 0}));
        bones[ARMS + 3 * arm] = limb.upper;
        bones[ARMS + 3 * arm + 1] = limb.lower;
        Axes hand = limb.lower;
        hand.origin = limb.end;
        // The blades run down the hand's negative y, so turning its up backwards makes them point
        // ahead.
        hand.up = Direction(Mix(limb.lower.up, whole.Way({out * 0.25f, 0.1f, -1}), 0.7f));
        // What is left of the trunk's up once the part along the hand is taken off stands at right
        // angles to the hand, and the cross product gives the third axis. The two must not be
        // parallel, or nothing would be left to give a direction.
        hand.forward = Direction(trunk.up - hand.up * Dot(trunk.up, hand.up));
        hand.right = Cross(hand.up, hand.forward);
        bones[ARMS + 3 * arm + 2] = hand;
    }

    // The pose's sting sets both angles: 58 and 25 at 0, 118 and 20 at 1.
    BendTail(std::span(bones).subspan<TAIL>(), trunk, {0, 1.5f, -3.1f}, Mix(58, 118, pose.sting),
        Mix(25, 20, pose.sting));
    return bones;
}

// Lofts and SIZE must be those AddSpawn gives the mesh, or the motions would not fit it.
PosedBody PoseSpawn(const BeastPose& pose, GreatArms arms)
{
    return PoseLofts(MakeLofts(arms), PlaceSpawn(pose), SIZE);
}

using SpawnMotion = std::vector<MotionFrame<BeastPose>>;

// It rolls from side to side on its stumps.
SpawnMotion Waddle(int frames, float speed)
{
    SpawnMotion motion;
    // The ground covered in half a round, turned into units of the body. Walk covers 4 * 14 * 0.5
    // = 28 units of the map in that time.
    const float reach = speed * static_cast<float>(frames) * 0.5f * MAP_UNIT / SIZE;
    for (int frame = 0; frame < frames; frame++)
    {
        // Stops short of 1, so the last frame does not repeat the first when the walk goes round.
        const float phase = static_cast<float>(frame) / static_cast<float>(frames);
        BeastPose pose;
        for (size_t leg = 0; leg < 4; leg++)
        {
            // Feet on a diagonal move together, the other two half a round later. The whole part
            // is then taken off: 0.75 + 0.5 becomes 0.25.
            float at = phase + (leg == 0 || leg == 3 ? 0 : 0.5f);
            at -= std::floor(at);
            const bool down = at < 0.5f;
            // On the ground a foot goes evenly from half the reach ahead to half behind, as fast
            // as the body advances, and so seems to stand. In the air it takes the same way back,
            // and the two halves meet without a jump.
            pose.feet[leg].z += down ? reach * (0.5f - at * 2) : reach * (at * 2 - 1.5f);
            pose.feet[leg].y = down ? 0 : 1.2f * std::sin((at * 2 - 1) * 180 * RADIANS);
        }
        const float turn = std::sin(phase * 360 * RADIANS);
        pose.body.x = 0.25f * turn;
        // The body rolls once in a round but bobs twice, once for each pair of feet.
        pose.body.y += 0.16f * std::cos(phase * 720 * RADIANS);
        pose.bodyTurn = {4 * turn, 2 * std::cos(phase * 720 * RADIANS), 7 * turn};
        pose.headTurn = {-9 * turn, 4, -4 * turn};
        pose.claws[0].z += 0.5f * turn;
        pose.claws[1].z -= 0.5f * turn;
        pose.sting = 0.08f + 0.08f * std::cos(phase * 360 * RADIANS);
        motion.push_back({pose, {0, 0, speed}});
    }
    return motion;
}
SpawnMotion Walk()
{
    return Waddle(14, 4);
}
// Counts in half degrees so that 22.5 can be a template argument, as 45. A turn to the right goes
// from 0 to the full angle; one to the left starts at the full angle and ends at 0.
template <int HALF_DEGREES, bool RIGHT> SpawnMotion TurnOnTheSpot()
{
    constexpr int FRAMES = 22; // its aim relies on them
    constexpr float DEGREES = HALF_DEGREES * 0.5f;
    // One frame more than FRAMES, so that the share reaches exactly 1. The speed only gives the
    // feet something to do; the step is cleared below, and the beast stays where it is.
    SpawnMotion motion = Waddle(FRAMES + 1, 0.8f);
    for (int frame = 0; frame <= FRAMES; frame++)
    {
        const float share = static_cast<float>(frame) / FRAMES;
        motion[frame].pose.yaw = DEGREES * (RIGHT ? share : 1 - share);
        motion[frame].step = {};
    }
    return motion;
}

// Ends in the pose it starts from, so it can be repeated. The sac fills by itself, since
// PlaceSpawn takes the swelling from the height of the body.
SpawnMotion Breathe()
{
    BeastPose full;
    full.body.y += 0.35f;
    full.headTurn = {10, -4, 0};
    full.claws[0] = full.claws[0] + Vector{-0.3f, 0.5f, 0.2f};
    full.sting = 0.16f;
    return PlayKeys<BeastPose>({{0, {}}, {11, full}, {21, {}}});
}
SpawnMotion Flinch()
{
    BeastPose hurt;
    // At a height of 1.5 the sac shrinks to 1 + 0.3 * -0.6 = 0.82 of its width.
    hurt.body = {0.3f, 1.5f, -0.7f};
    hurt.bodyTurn = {-9, -10, 9};
    hurt.headTurn = {24, 18, 0};
    hurt.sting = 0.3f;
    return PlayKeys<BeastPose>({{0, {}}, {3, hurt}, {10, {}}});
}
// Swells, bursts and sinks into itself.
SpawnMotion Die()
{
    BeastPose full;
    full.body.y = 3;
    full.bodyTurn.pitch = -16;
    full.headTurn.pitch = -30;
    full.claws = {{{-2.4f, 4.4f, 3}, {2.4f, 4.6f, 3}}};
    BeastPose sunk;
    sunk.body = {0.3f, 0.5f, 0};
    sunk.bodyTurn = {8, 6, 17};
    sunk.headTurn = {28, 16, 14};
    sunk.feet = {{{-4.2f, 0, 3}, {4.2f, 0, 2.7f}, {-4.3f, 0, -2.9f}, {4.1f, 0, -3.1f}}};
    sunk.claws = {{{-2.4f, 0, 4.2f}, {2.2f, 0, 4.6f}}};
    sunk.sting = 1;
    // The last pose is held from frame 17 on, and nothing leads back to rest.
    return PlayKeys<BeastPose>({{0, {}}, {6, full}, {8, full}, {17, sunk}, {22, sunk}});
}

// It lunges at its target, which its claws would not reach, and comes back.
template <int ARM> SpawnMotion Cut()
{
    constexpr float OUT = ARM ? 1.0f : -1.0f;
    // 30 in the game, which enlarges it.
    constexpr float LUNGE = 25;
    // Leap and retreat take the same number of frames, and the leap ends just as the blow lands.
    constexpr int LEAPS = 4, RETREATS = 12, STEPS = GREAT_STRIKE - LEAPS; // frames
    BeastPose drawn;
    drawn.body.z = -0.7f;
    // Trunk and claw are drawn out to the arm's own side, then swing across to the other.
    drawn.bodyTurn = {OUT * 18, -12, 0};
    drawn.claws[ARM] = {OUT * 3, 4.8f, 2.6f};
    BeastPose struck;
    struck.body.z = 1;
    struck.bodyTurn = {-OUT * 20, 9, 0};
    struck.claws[ARM] = {-OUT * 1.6f, 1, 5.4f};
    SpawnMotion motion =
        PlayKeys<BeastPose>({{0, {}}, {5, drawn}, {GREAT_STRIKE, struck}, {11, struck}, {18, {}}});
    for (int step = 0; step < STEPS; step++)
    {
        // The shares add up to 25 ahead and 25 back, so the beast ends where it began.
        motion[LEAPS + step].step.z = LUNGE / STEPS;
        motion[RETREATS + step].step.z = -LUNGE / STEPS;
    }
    return motion;
}
SpawnMotion Sting()
{
    BeastPose drawn;
    drawn.body = {0, 1.7f, -0.9f};
    drawn.bodyTurn.pitch = -8;
    BeastPose struck;
    struck.body = {0, 2.1f, 1.1f};
    struck.bodyTurn.pitch = 15;
    struck.sting = 1;
    // The sting stays at rest while the body draws back, and reaches 1 on the frame of the strike.
    return PlayKeys<BeastPose>({{0, {}}, {5, drawn}, {GREAT_STRIKE, struck}, {11, struck}, {20, {}}});
}
// Four shots, each a fall from full to empty within one frame: the sac goes from 1.12 to 0.97, and
// the blister jumps back by 1.3 * 0.6 = 0.78.
template <int ARM> SpawnMotion Spit()
{
    BeastPose full;
    full.body = {0, 2.5f, 0.3f};
    BeastPose empty = full;
    empty.body = {0, 2, -0.3f};
    empty.bodyTurn = {ARM ? 4.0f : -4.0f, -4, 0};
    empty.claws[ARM].z -= 1.3f;
    return PlayKeys<BeastPose>({{0, {}}, {7, full}, {8, empty}, {9, full}, {10, empty}, {11, full},
        {12, empty}, {13, full}, {14, empty}, {20, {}}});
}
// Brace ends in this pose, and Shell starts and ends in it, so they can follow one another without
// a jerk.
BeastPose Braced()
{
    BeastPose low;
    low.body.y = 1.7f;
    low.bodyTurn.pitch = -14;
    low.sting = -0.35f; // out of the way
    return low;
}
SpawnMotion Brace()
{
    return PlayKeys<BeastPose>({{0, {}}, {9, Braced()}});
}
SpawnMotion Shell()
{
    BeastPose full = Braced();
    full.body.y = 2.6f;
    BeastPose empty = Braced();
    empty.body.y = 1.1f;
    return PlayKeys<BeastPose>({{0, Braced()}, {7, full}, {GREAT_STRIKE, empty}, {16, Braced()}});
}
// The sign of WAY is the side, plus being right. The lift raises the feet along with the body,
// where the crouch before and after lowers the body alone.
template <int WAY> SpawnMotion Hop()
{
    BeastPose low;
    low.body.y = 1.5f;
    BeastPose high;
    high.lift = 0.8f;
    return Travel(PlayKeys<BeastPose>({{0, {}}, {4, low}, {9, high}, {14, low}, {18, {}}}), {WAY, 0, 0});
}

constexpr Cue BODY{23, 1, {148}}; // lies in the picture of the map from now on
constexpr uint8_t TREAD = 14;
// An entry's place is its number, so the repeated ones have to stay. Raising and lowering the
// funnel are one motion played in both directions.
constexpr GreatAnimation<BeastPose> ANIMATIONS[] = {
    /*  0 */ {"static", Breathe, {}, SLOWLY},
    /*  1 */ {"scut", Walk, {}, FORWARDS, TREAD},
    /*  2 */ {"damhead", Flinch},
    /*  3 */ {"deth", Die, BODY},
    /*  4 */ {"deth", Die, BODY},
    /*  5 */ {"turn+22", TurnOnTheSpot<45, true>, TurnedRight(22, 22, 50)},
    /*  6 */ {"turn-22", TurnOnTheSpot<45, false>, TurnedLeft(22, 50)},
    /*  7 */ {"static", Breathe, {}, BRIEFLY},
    /*  8 */ {"lclaw", Cut<0>, GREAT_BLOW, FORWARDS, 203},
    /*  9 */ {"rclaw", Cut<1>, GREAT_BLOW, FORWARDS, 204},
    /* 10 */ {"tailattack", Sting, GREAT_SHOT, FORWARDS, 203},
    /* 11 */ {"static", Breathe, {}, BRIEFLY},
    /* 12 */ {"static", Breathe, {}, BRIEFLY},
    /* 13 */ {"blastleft", Spit<0>, GREAT_SHOT, FORWARDS, 0, 4},
    /* 14 */ {"blastright", Spit<1>, GREAT_SHOT, FORWARDS, 0, 4},
    /* 15 */ {"mortaup", Brace, {}, FORWARDS, 204},
    /* 16 */ {"mortadown", Brace, {}, BACKWARDS},
    /* 17 */ {"mortafire", Shell, GREAT_SHOT},
    /* 18 */ {"hiphop_r", Hop<32>},
    /* 19 */ {"hiphop_l", Hop<-32>},
    /* 20 */ {"turn+45", TurnOnTheSpot<90, true>, TurnedRight(22, 45, 0)},
    /* 21 */ {"turn-45", TurnOnTheSpot<90, false>, TurnedLeft(45, 0)},
};
// Looked up by GreatArms, so the order must be that of the enum.
constexpr std::array<GreatFiles, GREAT_ARMS> FILES = {
    {{"Spawn mort", "_spmort_"}, {"Spawn Gun", "_spgun_"}, {"Spawn Claw", "_spclaw_"}}};

} // namespace

// Adds one mesh for each kind of arms, in the pose of rest, then the motions and the skins that
// all three need.
void AddSpawn(DataSet& set)
{
    for (const GreatArms arms : {THROWS, SHOOTS, GRIPS})
        set.Add(DataSet::Archive::Animations, std::string("data/models/") + FILES[arms].mesh + ".why",
            WriteMeshFile(MakeGreatMesh(MakeLofts(arms), PlaceSpawn({}), SIZE)));
    AddGreatMotions<BeastPose>(set, "spawn", FILES, ANIMATIONS, PoseSpawn);
    AddGreatSkins(set, "spawn claw/spcbig", 4, "", {250, 150, 60});
    AddGreatSkins(set, "spawn gun/spawgbig", 6, "", {128, 226, 236});
    AddGreatSkins(set, "spawn mort/spmort", 5, "", {176, 240, 96});
}
