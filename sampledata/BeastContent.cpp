// The beasts of the brood: their three bodies, motions and frame lists.

#include "BeastBody.h"
#include "Contents.h"
#include "DataSet.h"
#include "FrameLists.h"
#include "KeyFrames.h"

#include <cmath>
#include <set>
#include <string>

namespace
{

using BeastMotion = std::vector<MotionFrame<BeastPose>>;

// Most motions below begin and end with the default pose, so that they join one another without a
// jump. Die is the exception and stays on its last pose.
BeastMotion Play(std::initializer_list<KeyFrame<BeastPose>> keys)
{
    return PlayKeys(keys);
}

// Opposite legs step together.
BeastMotion Run(int frames, float speed, float bounce)
{
    BeastMotion motion;
    for (int frame = 0; frame < frames; frame++)
    {
        // Stops short of 1, because the frame after the last is the first one again and would
        // otherwise be shown twice.
        const float phase = static_cast<float>(frame) / static_cast<float>(frames);
        BeastPose pose;
        // The way the body covers in half a cycle, in the model's measure. A foot on the ground
        // slides back by just this much and therefore seems to stand still. With 10 frames at
        // speed 6 that is 30 map units.
        const float reach = speed * static_cast<float>(frames) * 0.5f * MAP_UNIT;
        for (size_t leg = 0; leg < 4; leg++)
        {
            // Legs 0 and 3, front left and rear right, are half a cycle ahead of the other two.
            // Taking off the whole part keeps the value from 0 to below 1.
            float at = phase + (leg == 0 || leg == 3 ? 0 : 0.5f);
            at -= std::floor(at);
            const bool down = at < 0.5f;
            // On the ground the foot goes from +0.5 to -0.5 of reach, in the air back from -0.5 to
            // +0.5, so the halves meet without a jump. The sine below lifts it highest at 0.75, in
            // the middle of its way forward.
            pose.feet[leg].z += down ? reach * (0.5f - at * 2) : reach * (at * 2 - 1.5f);
            pose.feet[leg].y = down ? 0 : 1.3f * std::sin((at * 2 - 1) * 180 * RADIANS);
        }
        const float turn = std::sin(phase * 360 * RADIANS);
        // Two bounces to a cycle, one for each pair of legs, highest when the pairs change over.
        pose.body.y += bounce * std::cos(phase * 720 * RADIANS);
        pose.bodyTurn = {5 * turn, -3, 4 * turn};
        // The head hangs on the trunk, so it turns against it to keep looking roughly ahead: -8
        // against the body's 5.
        pose.headTurn = {-8 * turn, 4, 0};
        pose.claws[0].z += 0.4f * turn;
        pose.claws[1].z -= 0.4f * turn;
        pose.sting = 0.1f + 0.1f * turn;
        motion.push_back({pose, {0, 0, speed}});
    }
    return motion;
}
BeastMotion FastRun()
{
    return Run(10, 6, 0.14f);
}
BeastMotion Scuttle()
{
    return Run(12, 4.5f, 0.05f);
}

BeastMotion Static()
{
    BeastPose full;
    full.body.y += 0.14f;
    full.headTurn = {9, 3, 0};
    full.claws[0].y += 0.3f;
    full.sting = 0.12f;
    return Play({{0, {}}, {9, full}, {17, {}}});
}

BeastMotion Flinch()
{
    BeastPose hurt;
    hurt.body = {0.3f, 1.7f, -0.6f};
    hurt.bodyTurn = {-10, -12, 8};
    hurt.headTurn = {25, -20, 0};
    return Play({{0, {}}, {3, hurt}, {9, {}}});
}

// Rears, falls over and draws in its legs.
BeastMotion Die()
{
    BeastPose rearing;
    rearing.body = {0, 3, -0.6f};
    rearing.bodyTurn = {0, -38, 0};
    rearing.claws = {{{-2, 4.2f, 2}, {2, 4.4f, 2}}};
    BeastPose dead;
    dead.body = {0.4f, 0.9f, 0};
    dead.bodyTurn = {12, 4, 38};
    dead.headTurn = {30, 24, 0};
    dead.feet = {{{-1.9f, 2.6f, 1.1f}, {2.6f, 0.1f, 1.6f}, {-1.7f, 2.4f, -1.5f}, {2.5f, 0.1f, -2}}};
    dead.claws = {{{-1.5f, 0.3f, 3}, {1.7f, 0.2f, 3.1f}}};
    dead.sting = 0.6f;
    // The last two keys are alike, so the beast lies still for the final frames.
    return Play({{0, {}}, {6, rearing}, {15, dead}, {19, dead}});
}

// The body turns while the heading stays; a frame list sets that right before or after.
BeastMotion TurnOnTheSpot(int frames, float from, float to)
{
    // One frame more than asked for, so that the last one reaches the final angle exactly: 12
    // frames for 22.5 degrees are 1.875 each, over 13 poses. The speed only sets how far the feet
    // tread; the steps are cleared below, so the beast does not leave its place.
    BeastMotion motion = Run(frames + 1, 1.2f, 0.03f);
    for (int frame = 0; frame <= frames; frame++)
    {
        motion[frame].pose.yaw = Mix(from, to, static_cast<float>(frame) / static_cast<float>(frames));
        motion[frame].step = {};
    }
    return motion;
}
constexpr int SMALL_TURN = 12; // frames for 22.5 degrees, which the beast's aim relies on
BeastMotion TurnRight()
{
    return TurnOnTheSpot(SMALL_TURN, 0, 22.5f);
}
// Runs from 22.5 to 0 rather than from 0 to -22.5, because the heading changes before this motion
// begins and the yaw makes up for it at first.
BeastMotion TurnLeft()
{
    return TurnOnTheSpot(SMALL_TURN, 22.5f, 0);
}
BeastMotion TurnFarRight()
{
    return TurnOnTheSpot(SMALL_TURN, 0, 45);
}
BeastMotion TurnFarLeft()
{
    return TurnOnTheSpot(SMALL_TURN, 45, 0);
}

BeastMotion Leap(const Vector& way, float height)
{
    BeastPose low;
    low.body.y = 1.3f;
    BeastPose high;
    high.body.y = 2.6f;
    // Lift raises the feet as well as the body, which itself stands higher at this key. For JumpUp
    // the body is at 2.6 + 4 = 6.6 in frame 8.
    high.lift = height;
    high.bodyTurn = {0, -10, 0};
    // In the air the feet come closer to the body at the sides and stretch out in front and
    // behind.
    for (Vector& foot : high.feet)
        foot = {foot.x * 0.75f, 0.5f, foot.z * 1.15f};
    // Crouches at frame 3 to spring and again at 13 to land. JumpUp gives an empty way and comes
    // down where it started.
    return Travel(Play({{0, {}}, {3, low}, {8, high}, {13, low}, {16, {}}}), way);
}
BeastMotion RunJump()
{
    return Leap({0, 0, 90}, 2.2f);
}
BeastMotion Jump()
{
    return Leap({0, 0, 60}, 2.6f);
}
BeastMotion JumpUp()
{
    return Leap({}, 4);
}
BeastMotion HopRight()
{
    return Leap({32, 0, 0}, 1);
}
BeastMotion HopLeft()
{
    return Leap({-32, 0, 0}, 1);
}

// Shared by the poses of all attacks and by the HIT cue, so that the blow is seen in the frame in
// which it counts.
constexpr int STRIKE = 8; // the frame that hits
BeastMotion Slash(size_t arm)
{
    // Mirrors the blow: the claw is drawn back on its own side and strikes across the middle. For
    // arm 1 it goes from x = 2.6, y = 4.2 down to x = -0.8, y = 1.
    const float out = arm ? 1.0f : -1.0f;
    BeastPose drawn;
    drawn.bodyTurn = {out * 16, -14, 0};
    drawn.body.z = -0.5f;
    drawn.claws[arm] = {out * 2.6f, 4.2f, 2.4f};
    BeastPose struck;
    struck.bodyTurn = {-out * 18, 10, 0};
    struck.body.z = 0.9f;
    struck.claws[arm] = {-out * 0.8f, 1, 5.2f};
    return Play({{0, {}}, {5, drawn}, {STRIKE, struck}, {10, struck}, {16, {}}});
}
BeastMotion SlashLeft()
{
    return Slash(0);
}
BeastMotion SlashRight()
{
    return Slash(1);
}

BeastMotion Shoot(float height)
{
    BeastPose aimed;
    aimed.claws = {{{-1, height, 4.4f}, {1, height, 4.4f}}};
    aimed.sting = 0;
    BeastPose kicked = aimed;
    kicked.body.z = -0.5f;
    kicked.bodyTurn.pitch = -6;
    kicked.claws[0].z -= 0.8f;
    kicked.claws[1].z -= 0.8f;
    // Aims until the frame before the hit, then jerks back within a single frame, which looks like
    // recoil.
    return Play({{0, {}}, {STRIKE - 1, aimed}, {STRIKE, kicked}, {12, aimed}, {17, {}}});
}
BeastMotion ShootHigh()
{
    return Shoot(2.8f);
}
BeastMotion ShootLow()
{
    return Shoot(1.6f);
}
BeastMotion Sting()
{
    BeastPose drawn;
    drawn.body = {0, 1.7f, -0.5f};
    BeastPose struck;
    struck.body = {0, 2.3f, 0.7f};
    struck.bodyTurn.pitch = 10;
    struck.sting = 1;
    return Play({{0, {}}, {5, drawn}, {STRIKE, struck}, {11, struck}, {17, {}}});
}

struct BeastAnimation
{
    const char* name = nullptr;
    // Called by AddBeasts for each row, so it must not be null. An array declared larger than its
    // rows would end in empty entries and break this.
    BeastMotion (*motion)() = nullptr;
    Cue cue{};
    FrameOrder order = FORWARDS;
    uint8_t sound = 0; // at its beginning
};
// The frame lies just past the last key of Die, which is 19.
constexpr Cue BODY{20, 1, {148}}; // lies in the picture of the map from now on
constexpr Cue HIT{STRIKE, 1, {157}};
// The position of a row is the number of its frame list, so rows must not be moved or left out.
// Rows with the same name share one animation file and must therefore name the same motion; they
// may differ in cue, order and sound.
constexpr std::array<BeastAnimation, 23> ANIMATIONS = {{
    /*  0 */ {"static", Static, {}, SLOWLY},
    /*  1 */ {"run", FastRun},
    /*  2 */ {"damhead", Flinch},
    /*  3 */ {"deth", Die, BODY, FORWARDS, 235},
    /*  4 */ {"deth", Die, BODY, FORWARDS, 236},
    /*  5 */ {"turn+22", TurnRight, {SMALL_TURN + 1, 3, {154, 22, 50}}},
    /*  6 */ {"turn-22", TurnLeft, {0, 3, {153, 22, 50}}},
    /*  7 */ {"static", Static, {}, BRIEFLY},
    /*  8 */ {"runjump", RunJump},
    /*  9 */ {"jump", Jump},
    /* 10 */ {"scuttler", Scuttle},
    /* 11 */ {"firetop", ShootHigh, HIT},
    /* 12 */ {"firebot", ShootLow, HIT},
    /* 13 */ {"attackl", SlashLeft, HIT, FORWARDS, 241},
    /* 14 */ {"attackr", SlashRight, HIT, FORWARDS, 242},
    /* 15 */ {"attackl", SlashLeft, HIT, FORWARDS, 243},
    /* 16 */ {"attackr", SlashRight, HIT, FORWARDS, 244},
    /* 17 */ {"fire", Sting, HIT},
    /* 18 */ {"jumpup", JumpUp},
    /* 19 */ {"hiphopr", HopRight},
    /* 20 */ {"hiphopl", HopLeft},
    /* 21 */ {"turn+45", TurnFarRight, {SMALL_TURN + 1, 3, {154, 45, 0}}},
    /* 22 */ {"turn-45", TurnFarLeft, {0, 3, {153, 45, 0}}},
}};

struct BeastFiles
{
    const char* mesh;
    const char* animations;
};
// Indexed by BeastKind, so the order has to follow that enum.
constexpr std::array<BeastFiles, BEAST_KINDS> FILES = {
    {{"Kindred Claw", "_kc_"}, {"Kindred Gun", "_kg_"}, {"Kindred tail", "_kt_"}}};

void AddSkin(DataSet& set, const std::string& name, const Colour& back, const Colour& glow)
{
    set.AddPicture("textures\\" + name, PaintBeast(back, glow), true);
}

} // namespace

void AddBeasts(DataSet& set)
{
    constexpr auto ARCHIVE = DataSet::Archive::Animations;
    for (const BeastKind kind : {BEAST_CLAW, BEAST_GUN, BEAST_TAIL})
    {
        const BeastFiles& files = FILES[kind];
        set.Add(
            ARCHIVE, std::string("data/models/") + files.mesh + ".why", WriteMeshFile(MakeBeastMesh(kind)));
        std::set<std::string> made;
        for (const BeastAnimation& row : ANIMATIONS)
        {
            const std::string name =
                std::string("data/animations/kindred/") + files.animations + row.name + ".anm";
            // Skips rows whose file is already there: both rows of "deth" write a single animation
            // but get a list each, with sounds 235 and 236.
            if (!made.insert(name).second)
                continue;
            const auto poseBody = [kind](const BeastPose& pose) { return PoseBeast(pose, kind); };
            set.Add(ARCHIVE, name, WriteAnimationFile(AnimateBody(row.motion(), poseBody)), true);
        }
    }

    // Made once for all three kinds, since a motion has the same number of frames whatever body it
    // moves.
    std::vector<std::vector<uint8_t>> lists;
    for (const BeastAnimation& row : ANIMATIONS)
    {
        lists.push_back(MakeFrameList(static_cast<int>(row.motion().size()), row.cue, row.order));
        // 0 stands for no sound. The sound goes into the finished list, so this has to follow
        // MakeFrameList.
        if (row.sound != 0)
            StartWithSound(lists.back(), row.sound);
    }
    AddFrameLists(set, "data/animations/frame lists/kindred.dat", lists);

    constexpr Colour VENOM{176, 240, 96};
    constexpr Colour EMBER{250, 150, 60};
    constexpr Colour ICE{128, 226, 236};
    constexpr Colour RUST{158, 84, 58};
    constexpr Colour MOSS{96, 128, 74};
    constexpr Colour PLUM{132, 82, 122};
    constexpr Colour STEEL{116, 130, 142};
    constexpr Colour SAND{176, 142, 90};
    // Claws 5 and 6 repeat the backs of 1 and 2 and differ from them by their glow.
    for (const auto& [number, back] :
        {std::pair{1, RUST}, {2, MOSS}, {3, PLUM}, {4, SAND}, {5, RUST}, {6, MOSS}})
        AddSkin(set, "kindred claw/claw" + std::to_string(number), back, number < 5 ? VENOM : EMBER);
    AddSkin(set, "kindred gun/newkgun1", MOSS, EMBER);
    AddSkin(set, "kindred gun/newkgun2", RUST, ICE);
    AddSkin(set, "kindred gun/newkgun3", PLUM, VENOM);
    AddSkin(set, "kindred gun/gun_yelo", SAND, VENOM);
    AddSkin(set, "kindred gun/gun_red", {186, 70, 56}, EMBER);
    AddSkin(set, "kindred gun/gun_blu", {78, 104, 168}, ICE);
    AddSkin(set, "kindred tail/tail_yelo", SAND, EMBER);
    AddSkin(set, "kindred tail/tail+40b", PLUM, ICE);
    AddSkin(set, "kindred tail/tail4", MOSS, VENOM);
    AddSkin(set, "kindred tail/tailmech", STEEL, EMBER);
    // The digit sets the share of rust: '2' gives 0.2, '3' 0.4 and '4' 0.6.
    for (const char* number : {"2", "3", "4"})
        AddSkin(set, std::string("kindred tail/tailmech") + number,
            Mix(STEEL, RUST, 0.2f * static_cast<float>(number[0] - '1')), VENOM);
}
