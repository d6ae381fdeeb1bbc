// Cultists, initiates and civilians: what they do that soldiers don't, and the names of everything that they
// do as well.

#include "BodyContent.h"
#include "DataSet.h"
#include "SoldierMotions.h"

namespace
{

// A blow from one side; the arm on that side draws back first.
template <int SIDE> Motion Strike(Hold)
{
    // The sign mirrors the blow: x is negative on the left, so one set of numbers serves both
    // arms.
    const float out = SIDE == LEFT ? -1.0f : 1.0f;
    const Pose ready = Standing(EMPTY_HANDED);
    Pose drawn = ready;
    // The chest turns by 34 towards the arm that draws back and by as much the other way in the
    // blow, so it swings through 68 in the three frames from 5 to 8.
    drawn.chestTurn = {out * 34, -6, 0};
    drawn.hands[SIDE] = {{out * 1.1f, 0.2f, -0.5f}, 0.8f};
    // The other hand comes forward as a guard. The index 1 - SIDE only works while LEFT and RIGHT
    // are 0 and 1.
    drawn.hands[1 - SIDE] = {{-out * 0.4f, -0.5f, 0.9f}, 0.3f};
    drawn.muzzle = {out * 0.5f, 0.7f, 0.4f};
    Pose struck = ready;
    struck.hips.z = 0.3f;
    struck.chestTurn = {-out * 34, 18, 0};
    struck.hands[SIDE] = {{out * 0.1f, -0.35f, 1.6f}, 0.4f};
    struck.muzzle = {-out * 0.4f, -0.3f, 0.85f};
    // The blow lands at frame 8 and is held until 10. The cue BLOW is set for frame 8 too, so
    // whoever moves this key must move the cue. The motion ends in the stance in which it began.
    return Play({{0, ready}, {5, drawn}, {8, struck}, {10, struck}, {15, ready}});
}

// Between upright at 0 and fully bowed at 1 everything changes evenly: the hips lean from 10 to
// 50, the chest from 6 to 32, and the hands sink from 0.7 to -0.5. What isn't set here stays as
// Kneeling has it.
Pose Praying(float bow)
{
    Pose pose = Kneeling(EMPTY_HANDED);
    pose.hips = {0, 1.25f, -0.5f};
    pose.hipsTurn = {0, 10 + 40 * bow, 0};
    pose.chestTurn = {0, 6 + 26 * bow, 0};
    pose.feet = {{{{-0.35f, 0.34f, -1.4f}, 80, 0}, {{0.35f, 0.34f, -1.4f}, 80, 0}}};
    pose.hands = {{{{-0.3f, 0.7f - 1.2f * bow, 1.2f}, 0.4f}, {{0.3f, 0.7f - 1.2f * bow, 1.2f}, 0.4f}}};
    return pose;
}
// Ends in Praying(0), the pose in which Pray begins and ends and from which EndPraying gets up.
// The three join without a jump only as long as they share it.
Motion StartPraying(Hold)
{
    return Play({{0, Standing(EMPTY_HANDED)}, {14, Praying(0)}});
}
// Goes down in 12 frames, stays bowed for 6 and takes 13 to come up. It closes on its first pose
// and can therefore be repeated.
Motion Pray(Hold)
{
    return Play({{0, Praying(0)}, {12, Praying(1)}, {18, Praying(1)}, {31, Praying(0)}});
}
Motion EndPraying(Hold)
{
    return Play({{0, Praying(0)}, {14, Standing(EMPTY_HANDED)}});
}

// The hands have changed sides: the left one lies at x 0.25 and the right one at -0.25. The right
// one is a little higher and farther forward, so they don't lie in the same place.
Pose ArmsFolded()
{
    Pose pose = Standing(EMPTY_HANDED);
    pose.hands = {{{{0.25f, -0.85f, 0.62f}, 0.5f}, {{-0.25f, -0.75f, 0.66f}, 0.5f}}};
    return pose;
}
Motion FoldArms(Hold)
{
    return Play({{0, Standing(EMPTY_HANDED)}, {7, ArmsFolded()}});
}
// Only the head moves: it turns aside by frame 10, stays there until 20 and is back at 30, in the
// pose that FoldArms leaves and UnfoldArms takes up.
Motion WaitFolded(Hold)
{
    Pose look = ArmsFolded();
    look.headTurn.yaw = 35;
    return Play({{0, ArmsFolded()}, {10, look}, {20, look}, {30, ArmsFolded()}});
}
Motion UnfoldArms(Hold)
{
    return Play({{0, ArmsFolded()}, {7, Standing(EMPTY_HANDED)}});
}

// The sway only bends the chest, from 42 at 0 to 48 at 1. Hips, head and hands stay, so Hide rocks
// on the spot. Munch builds on the same pose.
Pose Cowering(float sway)
{
    Pose pose = Kneeling(EMPTY_HANDED);
    pose.hips.y = 1.3f;
    pose.chestTurn = {0, 42 + 6 * sway, 0};
    pose.headTurn = {0, 26, 0};
    pose.hands = {{{{-0.45f, 0.5f, 0.4f}, 0.9f}, {{0.45f, 0.5f, 0.4f}, 0.9f}}};
    return pose;
}
Motion StartHiding(Hold)
{
    return Play({{0, Standing(EMPTY_HANDED)}, {8, Cowering(0)}});
}
// Begins and ends in Cowering(0), like the end of StartHiding and the start of EndHiding, so it
// can go round any number of times between them.
Motion Hide(Hold)
{
    return Play({{0, Cowering(0)}, {5, Cowering(1)}, {10, Cowering(0)}});
}
Motion EndHiding(Hold)
{
    return Play({{0, Cowering(0)}, {8, Standing(EMPTY_HANDED)}});
}

// Initiates hardly remember how people move.
template <int STYLE> Motion Shamble(Hold)
{
    // STYLE runs from 0 to 2 in the table of the initiates. The second number becomes 1.5, 1.7 and
    // 1.9 with it, the fourth 2.6, 2.48 and 2.36, which makes three different walks out of one.
    constexpr Gait GAIT{18, 1.5f + 0.2f * STYLE, 0.62f, 2.6f - 0.12f * STYLE, 0.07f, 0.22f, 20, 0.25f};
    Motion motion = Walk(GAIT, EMPTY_HANDED);
    for (size_t i = 0; i < motion.size(); i++)
    {
        // One full sine wave over the whole motion. It would be back at 0 one frame behind the
        // last, which is the first frame of the next round, so the loop has no jerk. A quarter of
        // the way through, sway is 1: the chest rolls by 9 and the head by -14 against it.
        const float sway =
            std::sin(static_cast<float>(i) / static_cast<float>(motion.size()) * 360 * RADIANS);
        Pose& pose = motion[i].pose;
        // The lean is added to what Walk has given the chest, 16, 21 or 26 by style. Roll, head
        // and wrists are replaced instead, and with them the arm swing of an ordinary walk.
        pose.chestTurn.pitch += 16 + 5 * STYLE;
        pose.chestTurn.roll = sway * 9;
        pose.headTurn = {0, -16, sway * -14};
        // The left arm hangs lower with each style, at -1.15, -1.45 and -1.75. The wrists go to
        // and fro against each other, since sway is added on this side and taken away on the
        // other.
        pose.hands[LEFT].wrist = {-0.8f, -1.15f - 0.3f * STYLE, 1.1f + 0.2f * sway};
        pose.hands[RIGHT].wrist = {0.75f, -1.5f, 0.7f - 0.2f * sway};
    }
    return motion;
}
// A breath of 1 lifts the chest from 30 to 26 and turns the head by 12. The arms hang unevenly on
// purpose of the pose: left and right have different heights and reach.
Pose Hunched(float breath)
{
    Pose pose = Standing(EMPTY_HANDED);
    pose.hips.y = 2.7f;
    pose.chestTurn = {0, 30 - 4 * breath, 4};
    pose.headTurn = {12 * breath, -18, -8};
    pose.hands = {{{{-0.85f, -1.4f, 0.9f}, 0.3f}, {{0.85f, -1.5f, 0.8f}, 0.3f}}};
    return pose;
}
Motion StandHunched(Hold)
{
    return Play({{0, Hunched(0)}, {8, Hunched(1)}, {15, Hunched(0)}});
}
// The arm is up at frame 7 and kicks at 8, the frame for which SHOT is set, so the two have to
// move together. The kick pulls the wrist back from 1.7 to 1.2 and straightens the chest by 12.
// Start and end are the pose of StandHunched.
template <int SIDE> Motion SpitFire(Hold) // from an arm that has become a gun
{
    Pose aimed = Hunched(0);
    aimed.hands[SIDE] = {{SIDE == LEFT ? -0.35f : 0.35f, -0.3f, 1.7f}, 0.3f};
    Pose kicked = aimed;
    kicked.hands[SIDE].wrist.z -= 0.5f;
    kicked.chestTurn.pitch -= 12;
    return Play({{0, Hunched(0)}, {7, aimed}, {8, kicked}, {11, aimed}, {15, Hunched(0)}});
}
// Two bites, at frames 6 and 16. The right hand goes from the ground to the mouth while the head
// rises from 26 to 2; the left hand stays down.
Motion Munch(Hold)
{
    Pose low = Cowering(0);
    low.hands = {{{{-0.3f, -0.9f, 1}, 0.3f}, {{0.3f, -0.9f, 1}, 0.3f}}};
    Pose bite = low;
    bite.headTurn.pitch = 2;
    bite.hands[RIGHT].wrist = {0.15f, 0.05f, 0.75f};
    return Play({{0, low}, {6, bite}, {10, low}, {16, bite}, {21, low}});
}

// How guns fire that have no script of the squad's.
std::vector<uint8_t> FireMachineGun()
{
    // The list has 4 bytes at the start, 7 for each of the 5 shots, 35 for the pause and one at
    // the end, 75 together. The last byte must stay last, because Add puts a row's pause directly
    // before it.
    constexpr int SHOTS = 5, PAUSE = 35;
    std::vector<uint8_t> list = {128, 0, 144, 0};
    for (int shot = 0; shot < SHOTS; shot++)
        list.insert(list.end(), {157, 1, 134, 83, 158, 2, 159});
    list.insert(list.end(), PAUSE, 2);
    list.push_back(146);
    return list;
}
std::vector<uint8_t> SprayFlames()
{
    // Built like the list of the machine gun, but with 5 bytes for each of 9 shots and a pause of
    // 21: 4 + 45 + 21 + 1 makes 71.
    constexpr int SHOTS = 9, PAUSE = 21;
    std::vector<uint8_t> list = {128, 0, 144, 0};
    for (int shot = 0; shot < SHOTS; shot++)
        list.insert(list.end(), {157, 134, 216, 0, 0});
    list.insert(list.end(), PAUSE, 0);
    list.push_back(146);
    return list;
}

// The 4 is the number of bytes that follow and has to be changed along with them. They are placed
// at frame 1, and the sound comes last, behind the 134.
constexpr Cue Crack(uint8_t sound)
{
    return {1, 4, {158, 157, 134, sound}};
}
// Stands in for a number that isn't known until the motion has been made. Add replaces it with the
// count of frames.
constexpr int LAST = -2;            // behind the last frame
constexpr Cue BODY{LAST, 1, {148}}; // lies in the picture of the map from now on
constexpr Cue SHOT{8, 1, {157}};
constexpr Cue BLOW{8, 1, {165}};
constexpr Cue RELEASED{8, 2, {135, 15}}; // whoever took this shape steps out of it
constexpr int OWN = -1;

// A row either borrows the soldier's animation with that index, and then its own motion is
// ignored, or it is OWN and must have a motion, since Add calls it without asking. The defaults
// mean that nothing differs from what was borrowed.
struct CrowdAnimation
{
    // Becomes the file name, behind the prefix of the body and before ".anm". Rows may share a
    // name to play one file in different ways, but then they need the same motion and hold.
    const char* name = nullptr;
    int soldier = OWN; // the soldier's animation that it is, or OWN
    Hold hold = EMPTY_HANDED;
    Motion (*motion)(Hold) = nullptr;
    // With a length of 0, as here, the soldier's cue stays. A row can replace it but not take it
    // away.
    Cue cue{};
    // FORWARDS also means that nothing was chosen, so a row can't force it upon a soldier's
    // animation that has another order.
    FrameOrder order = FORWARDS;               // or the soldier's
    int pause = 0;                             // turns at the end
    // Takes the place of the whole list, so cue and order have no effect on such a row. Pause and
    // cry are still added.
    std::vector<uint8_t> (*burst)() = nullptr; // in place of a plain list
    uint8_t cry = 0;                           // a sound at its beginning
};

// The position of a row is the position of its list in the file, which is why the rows are
// numbered: insert one in the middle and all behind it move. Rows 15, 29 and 73 share the file
// "static" but get three different lists. Row 19 plays the motion of row 17 backwards.
constexpr CrowdAnimation FAITHFUL[] = {
    /*  0 */ {"swingl", OWN, EMPTY_HANDED, Strike<LEFT>, BLOW},
    /*  1 */ {"swingr", OWN, EMPTY_HANDED, Strike<RIGHT>, BLOW},
    /*  2 */ {"staticswingl", OWN, EMPTY_HANDED, Strike<LEFT>, BLOW},
    /*  3 */ {"staticswingr", OWN, EMPTY_HANDED, Strike<RIGHT>, BLOW},
    /*  4 */ {"staticswingchop", OWN, EMPTY_HANDED, Strike<RIGHT>, BLOW},
    /*  5 */ {"punchl", OWN, EMPTY_HANDED, Strike<LEFT>, BLOW},
    /*  6 */ {"punchr", OWN, EMPTY_HANDED, Strike<RIGHT>, BLOW},
    /*  7 */ {"staticpunchl", OWN, EMPTY_HANDED, Strike<LEFT>, BLOW},
    /*  8 */ {"staticpunchr", OWN, EMPTY_HANDED, Strike<RIGHT>, BLOW},
    /*  9 */ {"deth_forward", 58, EMPTY_HANDED, nullptr, BODY},
    /* 10 */ {"deth_backward", 60, EMPTY_HANDED, nullptr, BODY},
    /* 11 */ {"jog", 5},
    /* 12 */ {"jog_gun", 5, RIFLE},
    /* 13 */ {"run", 4},
    /* 14 */ {"run_gun", 4, RIFLE},
    /* 15 */ {"static", 1},
    /* 16 */ {"static_gun", 1, RIFLE},
    /* 17 */ {"sling_forward", 8, RIFLE},
    /* 18 */ {"sling_backward", 19, RIFLE},
    /* 19 */ {"sling_forward", 8, RIFLE, nullptr, {LAST, 1, {142}}, BACKWARDS},
    /* 20 */ {"firerifle", 33, RIFLE},
    /* 21 */ {"fireshotgun", 123, RIFLE, nullptr, {}, FORWARDS, 15},
    /* 22 */ {"throw", 100},
    /* 23 */ {"damstat", 34},
    /* 24 */ {"dam_gun", 34, RIFLE},
    /* 25 */ {"runupstairz", 79},
    /* 26 */ {"runupstairz_rifle", 79, RIFLE},
    /* 27 */ {"rundownstairz", 83},
    /* 28 */ {"rundownstairz_rifle", 83, RIFLE},
    /* 29 */ {"static", 1, EMPTY_HANDED, nullptr, {}, BRIEFLY},
    /* 30 */ {"static_gun", 1, RIFLE, nullptr, {}, BRIEFLY},
    /* 31 */ {"sling_forward_no_gun", 8},
    /* 32 */ {"sling_backward_no_gun", 19},
    /* 33 */ {"turn180", 55},
    /* 34 */ {"toladderup", 47},
    /* 35 */ {"ladderup", 48},
    /* 36 */ {"offladderup", 49},
    /* 37 */ {"offladderdown", 50},
    /* 38 */ {"ladderdown", 51},
    /* 39 */ {"toladderdown", 52},
    /* 40 */ {"runwalk", 7},
    /* 41 */ {"runwalk_gun", 7, RIFLE},
    /* 42 */ {"walk", 0},
    /* 43 */ {"walk_gun", 0, RIFLE},
    /* 44 */ {"sidestep_left", 93},
    /* 45 */ {"sidestep_left_gun", 93, RIFLE},
    /* 46 */ {"sidestep_right", 94},
    /* 47 */ {"sidestep_right_gun", 94, RIFLE},
    /* 48 */ {"backstep_back", 96},
    /* 49 */ {"backstep_back_gun", 96, RIFLE},
    /* 50 */ {"backstep", 95},
    /* 51 */ {"backstep_gun", 95, RIFLE},
    /* 52 */ {"crouch_deth_gun", 107, RIFLE, nullptr, BODY},
    /* 53 */ {"dethlay_gun", 109, RIFLE},
    /* 54 */ {"crouch_gun", 39, RIFLE},
    /* 55 */ {"crouch_back_gun", 40, RIFLE},
    /* 56 */ {"tolay_gun", 86, RIFLE},
    /* 57 */ {"fromlay_gun", 92, RIFLE},
    /* 58 */ {"staticlay_gun", 106, RIFLE},
    /* 59 */ {"crawl", 87, RIFLE},
    /* 60 */ {"LAYROLL_BACK_gun", 102, RIFLE},
    /* 61 */ {"LAYROLL_FOR_gun", 103, RIFLE},
    /* 62 */ {"layfiremg", 149, RIFLE},
    /* 63 */ {"layfireshot", 131, RIFLE},
    /* 64 */ {"crouch_firerifle", 42, RIFLE},
    /* 65 */ {"crouch_fireshotst", 129, RIFLE, nullptr, {}, FORWARDS, 15},
    /* 66 */ {"firemgleader", 141, RIFLE, nullptr, {}, FORWARDS, 0, FireMachineGun},
    /* 67 */ {"firemgleader", 141, RIFLE, nullptr, {}, FORWARDS, 0, FireMachineGun},
    /* 68 */ {"firerocket", 133, RIFLE, nullptr, {1, 1, {157}}},
    /* 69 */ {"firemgleader", 141, RIFLE, nullptr, {}, FORWARDS, 0, SprayFlames},
    /* 70 */ {"topray", OWN, EMPTY_HANDED, StartPraying},
    /* 71 */ {"pray", OWN, EMPTY_HANDED, Pray},
    /* 72 */ {"frompray", OWN, EMPTY_HANDED, EndPraying},
    /* 73 */ {"static", 1, EMPTY_HANDED, nullptr, RELEASED},
};

// Most names bring their "_cm_" along, because the prefix for civilians is only the folder. Rows
// 35 to 37 use one motion, but just the first has a cue of its own; the others keep the soldier's.
constexpr CrowdAnimation CIVILIANS[] = {
    /*  0 */ {"_cm_pol_walk", 0},
    /*  1 */ {"_cm_civ_run3", 4},
    /*  2 */ {"_cm_civ_finishrun3", 7},
    /*  3 */ {"_cm_civ_startarmsfold", OWN, EMPTY_HANDED, FoldArms},
    /*  4 */ {"_cm_civ_armsfolded", OWN, EMPTY_HANDED, WaitFolded},
    /*  5 */ {"_cm_civ_finisharmsfold", OWN, EMPTY_HANDED, UnfoldArms},
    /*  6 */ {"_cm_civ_starthide", OWN, EMPTY_HANDED, StartHiding},
    /*  7 */ {"_cm_civ_hiderockin", OWN, EMPTY_HANDED, Hide},
    /*  8 */ {"_cm_civ_finishhide", OWN, EMPTY_HANDED, EndHiding},
    /*  9 */ {"_cm_arm_walk", 0, RIFLE},
    /* 10 */ {"_cm_arm_run", 4, RIFLE},
    /* 11 */ {"_cm_arm_finishrun", 7, RIFLE},
    /* 12 */ {"_cm_arm_startcrouch", 39, RIFLE},
    /* 13 */ {"_cm_arm_crouch_fire", 42, RIFLE, nullptr, Crack(5)},
    /* 14 */ {"_cm_arm_finishcrouch", 40, RIFLE},
    /* 15 */ {"_cm_arm_fire", 33, RIFLE, nullptr, Crack(5)},
    /* 16 */ {"_cm_pol_walk", 0},
    /* 17 */ {"_cm_pol_run", 4},
    /* 18 */ {"_cm_pol_startgun", 29, PISTOL},
    /* 19 */ {"_cm_pol_firegun", 31, PISTOL, nullptr, Crack(4)},
    /* 20 */ {"_cm_pol_finishgun", 32, PISTOL},
    /* 21 */ {"_cm_pol_finishrun", 7},
    /* 22 */ {"_cm_deth_forward", 58, EMPTY_HANDED, nullptr, BODY},
    /* 23 */ {"_cm_deth_back", 60, EMPTY_HANDED, nullptr, BODY},
    /* 24 */ {"_cm_arm_static", 1, RIFLE},
    /* 25 */ {"_cm_civ_static", 1},
    /* 26 */ {"_cm_arm_throw", 100, RIFLE},
    /* 27 */ {"_cm_arm_static", 1, RIFLE, nullptr, {}, BRIEFLY},
    /* 28 */ {"_cm_civ_static", 1, EMPTY_HANDED, nullptr, {}, BRIEFLY},
    /* 29 */ {"_cm_civ_static", 1, EMPTY_HANDED, nullptr, {}, BRIEFLY},
    /* 30 */ {"_cm_arm_laygunup", 88, RIFLE},
    /* 31 */ {"_cm_arm_laygundown", 89, RIFLE},
    /* 32 */ {"_cm_arm_tolay", 86, RIFLE},
    /* 33 */ {"_cm_arm_staticlay", 106, RIFLE},
    /* 34 */ {"_cm_arm_fromlay", 92, RIFLE},
    /* 35 */ {"_cm_arm_layfirerif", 90, RIFLE, nullptr, Crack(5)},
    /* 36 */ {"_cm_arm_layfirerif", 90, RIFLE},
    /* 37 */ {"_cm_arm_layfirerif", 90, RIFLE},
    /* 38 */ {"sling_pistol", 8, PISTOL},
    /* 39 */ {"sling_rifle", 8, RIFLE},
    /* 40 */ {"sling_pistol_back", 19, PISTOL},
    /* 41 */ {"sling_rifle_back", 19, RIFLE},
    /* 42 */ {"runupstairz", 79},
    /* 43 */ {"runupstairz_pistol", 79, PISTOL},
    /* 44 */ {"runupstairz_rifle", 79, RIFLE},
    /* 45 */ {"rundownstairz", 83},
    /* 46 */ {"rundownstairz_pistol", 83, PISTOL},
    /* 47 */ {"rundownstairz_rifle", 83, RIFLE},
    /* 48 */ {"toladderup", 47},
    /* 49 */ {"ladderup", 48},
    /* 50 */ {"offladderup", 49},
    /* 51 */ {"offladderdown", 50},
    /* 52 */ {"ladderdown", 51},
    /* 53 */ {"toladderdown", 52},
    /* 54 */ {"turn180", 55},
    /* 55 */ {"_cm_civ_static", 1, EMPTY_HANDED, nullptr, RELEASED},
};

// The three deaths look alike and differ only in the cry, 36, 37 or 38, and rows 23 to 25 repeat
// rows 2 to 4. Each row serves all three bodies, with or without guns.
constexpr CrowdAnimation INITIATES[] = {
    /*  0 */ {"attackl", OWN, EMPTY_HANDED, Strike<LEFT>, BLOW, FORWARDS, 0, nullptr, 46},
    /*  1 */ {"attackr", OWN, EMPTY_HANDED, Strike<RIGHT>, BLOW, FORWARDS, 0, nullptr, 48},
    /*  2 */ {"deth", 58, EMPTY_HANDED, nullptr, BODY, FORWARDS, 0, nullptr, 36},
    /*  3 */ {"deth", 58, EMPTY_HANDED, nullptr, BODY, FORWARDS, 0, nullptr, 37},
    /*  4 */ {"deth", 58, EMPTY_HANDED, nullptr, BODY, FORWARDS, 0, nullptr, 38},
    /*  5 */ {"static", OWN, EMPTY_HANDED, StandHunched},
    /*  6 */ {"attacklgun", OWN, EMPTY_HANDED, SpitFire<LEFT>, SHOT},
    /*  7 */ {"attackrgun", OWN, EMPTY_HANDED, SpitFire<RIGHT>, SHOT},
    /*  8 */ {"damstat", 34},
    /*  9 */ {"toupstairz", 23},
    /* 10 */ {"upstairz", 24},
    /* 11 */ {"fromupstairz", 25},
    /* 12 */ {"todownstairz", 26},
    /* 13 */ {"downstairz", 27},
    /* 14 */ {"fromdownstairz", 28},
    /* 15 */ {"static", OWN, EMPTY_HANDED, StandHunched},
    /* 16 */ {"shamble", OWN, EMPTY_HANDED, Shamble<0>},
    /* 17 */ {"shamble2", OWN, EMPTY_HANDED, Shamble<1>},
    /* 18 */ {"shamble3", OWN, EMPTY_HANDED, Shamble<2>},
    /* 19 */ {"sidestep_left", 93},
    /* 20 */ {"sidestep_right", 94},
    /* 21 */ {"backstep_back", 96},
    /* 22 */ {"backstep", 95},
    /* 23 */ {"deth", 58, EMPTY_HANDED, nullptr, BODY, FORWARDS, 0, nullptr, 36},
    /* 24 */ {"deth", 58, EMPTY_HANDED, nullptr, BODY, FORWARDS, 0, nullptr, 37},
    /* 25 */ {"deth", 58, EMPTY_HANDED, nullptr, BODY, FORWARDS, 0, nullptr, 38},
    /* 26 */ {"kneel", 39},
    /* 27 */ {"kneel_back", 40},
    /* 28 */ {"turnonspot", 36},
    /* 29 */ {"turnonspot_back", 35},
    /* 30 */ {"munch", OWN, EMPTY_HANDED, Munch},
    /* 31 */ {"lobleft", 100},
    /* 32 */ {"lobright", 100},
    /* 33 */ {"tolob", OWN, EMPTY_HANDED, StandHunched, {}, FORWARDS, 0, nullptr, 49},
    /* 34 */ {"finishlob", OWN, EMPTY_HANDED, StandHunched},
    /* 35 */ {"static", OWN, EMPTY_HANDED, StandHunched, RELEASED},
};

// Turns each row into one motion file for each body and one frame list for all bodies together.
// This works because the bodies share the motion and so have the same number of frames.
void Add(DataSet& set, PersonFiles& files, std::initializer_list<std::pair<std::string, Sex>> bodies,
    const char* listName, std::span<const CrowdAnimation> animations)
{
    std::vector<std::vector<uint8_t>> lists;
    for (const CrowdAnimation& row : animations)
    {
        const bool own = row.soldier == OWN;
        // A copy, so the changes to cue and order below don't touch the soldiers' own table.
        SoldierAnimation animation =
            own ? SoldierAnimation{row.name, false, false, row.motion} : SoldierAnimations()[row.soldier];
        // The motion is made here only to count its frames; the files get the function and the
        // hold instead.
        const int frames = static_cast<int>(animation.motion(row.hold).size());
        if (row.cue.length > 0)
            animation.cue = row.cue;
        // Comes after the row's cue has been taken over, so that it sees the cue that counts, and
        // before the list is made. Frames are numbered from 0, so the count itself is the place
        // behind the last one.
        if (animation.cue.place == LAST)
            animation.cue.place = frames;
        if (row.order != FORWARDS)
            animation.order = row.order;
        // Row 11 of the Faithful, for instance, becomes "data/animations/faithful/_fm_jog.anm".
        for (const auto& [prefix, body] : bodies)
            files.Add(prefix + row.name + ".anm", animation.motion, row.hold, body);
        lists.push_back(row.burst ? row.burst() : MakeFrameList(frames, animation.cue, animation.order));
        // Holds the last frame for the length of the pause. It goes in before the final byte,
        // which has to remain the end of the list; with a pause of 0 nothing is inserted. A
        // shotgun's row gets 15 more entries this way.
        lists.back().insert(lists.back().end() - 1, row.pause, static_cast<uint8_t>(frames - 1));
        if (row.cry != 0)
            StartWithSound(lists.back(), row.cry);
    }
    AddFrameLists(set, listName, lists);
}

} // namespace

// The motions are collected in files, while the frame lists and aliases go straight into the set.
// The three tables don't depend on each other.
void AddCrowd(DataSet& set, PersonFiles& files)
{
    Add(set, files, {{"data/animations/faithful/_fm_", MAN}}, "data/animations/frame lists/faithful.dat",
        FAITHFUL);
    Add(set, files, {{"data/animations/civilian/", MAN}}, "data/animations/frame lists/civilians.dat",
        CIVILIANS);
    // Three bodies make three files of each name, such as "_iniarms_munch.anm" and
    // "_inigun2_munch.anm", but there is still one list per row.
    Add(set, files,
        {{"data/animations/initiates/_iniarms_", MAN}, {"data/animations/initiates/_inigun1_", LEFT_BARREL},
            {"data/animations/initiates/_inigun2_", TWO_BARRELS}},
        "data/animations/frame lists/initiates.dat", INITIATES);
    // All four names lead to the same male model, so a change to that one shows in each of them.
    for (const char* name : {"civilian", "initiate no gun", "initiate one gun", "initiate two gun"})
        set.AddAlias(DataSet::Archive::Animations, std::string("data/models/") + name + ".why",
            "data/models/male human.why");
}
