/*
 * Builds the movements of a soldier, frame by frame, and lists them in a table that
 * SoldierAnimations hands out. A row names a function that takes the hold of the weapon and
 * returns a Motion, whose frames pair a pose with the way the body moves in that frame. Many
 * functions give Play a few poses with their frame numbers; others work out each frame in a loop,
 * and Travel or Lowered then adds the way or the height. A row may also carry a cue, tied to a
 * frame by number, so the timing of a motion and the cues of its rows have to change together.
 */
#include "SoldierMotions.h"

namespace
{

// One level of height in the units of travel. The stairs go as far ahead as they rise, so they use
// it for both.
constexpr float LEVEL = 16;

// The pose for free hands, whatever the weapon. Motions that put the weapon away end in it and
// many that need both hands start from it, which lets them follow each other without a jump.
Pose Slung()
{
    return Standing(EMPTY_HANDED);
}

// Kicks back in frame 1 and lies still from frame 5 on, which bursts count on.
Motion Fire(const Pose& stance, Hold hold, float rise, float force)
{
    // Frame 0 only aims. The kick is then the full force, 0.3 and 0.15 of it, and nothing: a force
    // of 2 gives 2, 0.6, 0.3, 0, 0. The cues SHOT and LOUD_SHOT sit in frame 1 as well, so kick
    // and shot fall together.
    return {{AimingFrom(stance, hold, rise), {}}, {AimingFrom(stance, hold, rise, force), {}},
        {AimingFrom(stance, hold, rise, force * 0.3f), {}},
        {AimingFrom(stance, hold, rise, force * 0.15f), {}}, {AimingFrom(stance, hold, rise), {}},
        {AimingFrom(stance, hold, rise), {}}};
}

Motion Breathe(const Pose& pose, int frames = 16)
{
    // Hips, chest, head and hands move a little while the feet keep their place, so the body does
    // not slide on the ground.
    Pose full = pose;
    full.chestTurn.pitch -= 2.5f;
    full.hips.y += 0.03f;
    full.headTurn.yaw += 4;
    for (Hand& hand : full.hands)
        hand.wrist.y += 0.05f;
    // With 16 frames the breath is full in frame 8 and back at the start in frame 15, so the round
    // can be repeated. Fewer than 3 frames would put two keys on the same frame.
    return Play({{0, pose}, {frames / 2, full}, {frames - 1, pose}});
}

// A whole turn about the hips in the middle of a leap or roll.
Motion Somersault(const Pose& start, const Turn& turn, float height, const Vector& way)
{
    constexpr int FRAMES = 16;
    Motion motion;
    for (int frame = 0; frame < FRAMES; frame++)
    {
        // Divided by 15 and not 16, so that the last frame reaches 1: the turn is complete there
        // and the body stands as in the start pose.
        const float share = static_cast<float>(frame) / (FRAMES - 1);
        // The sine alone would be fully curled for a moment only. Times 1.6 and cut at 1, it keeps
        // the body curled from frame 4 to frame 11, and it is 0 at both ends.
        const float tucked = std::min(std::sin(share * 180 * RADIANS) * 1.6f, 1.0f);
        Pose pose = Mix(start, Curled(), tucked);
        // Turn and lift are set after the mix, which makes a new pose and would otherwise replace
        // them.
        pose.whole = Mix(Turn{}, turn, share);
        // The second part raises the curled body by 0.25 even in a roll, whose height is 0. A flip
        // with height 1.6 gets to about 1.84 in the middle.
        pose.lift = height * std::sin(share * 180 * RADIANS) + 0.25f * tucked;
        motion.push_back({pose, {}});
    }
    return Travel(motion, way);
}

// A dodge: both feet leave the ground once.
Motion Hop(Hold hold, const Vector& way)
{
    const Pose start = Standing(hold);
    // The same low pose serves for the push in frame 2 and the landing in frame 8.
    Pose low = start;
    low.hips.y -= 0.45f;
    low.chestTurn.pitch += 12;
    Pose leap = start;
    // Leans towards the side of the hop, by 13 degrees for a way of 26. Hops ahead and back have
    // no x and stay upright.
    leap.chestTurn.roll = way.x * 0.5f;
    // The feet spread by 0.3 to either side and rise by 0.5. Frame 5 is the one key in which they
    // leave their standing place.
    for (const Side side : {LEFT, RIGHT})
        leap.feet[side].ankle = leap.feet[side].ankle + Vector{(side == LEFT ? -0.3f : 0.3f), 0.5f, 0};
    return Travel(Play({{0, start}, {2, low}, {5, leap}, {8, low}, {11, start}}), way);
}

// Climbs stairs, without a halt between one animation and the next. The game takes no rise from the first
// frame.
Motion Climb(const Gait& gait, Hold hold, float levels, float ahead)
{
    Motion motion;
    const auto frames = static_cast<float>(gait.frames);
    for (int frame = 0; frame < gait.frames; frame++)
    {
        // Divided by the number of frames, so the last frame stops one part short of a full round
        // and the next round goes on without showing a pose twice.
        Pose pose = StepPose(gait, static_cast<float>(frame) / frames, hold);
        // Leans ahead on the way up. The -3 holds for the way down and also for 0 levels, the step
        // before any stairs.
        pose.hipsTurn.pitch += levels > 0 ? 8.0f : -3.0f;
        // The rise is shared among one frame fewer, since frame 0 has none: with 12 frames and one
        // level, 11 frames of 16 / 11 make 16 again. The way ahead is shared among all 12.
        const float rise = frame == 0 ? 0 : levels * LEVEL / (frames - 1);
        motion.push_back({pose, {0, rise, ahead / frames}});
    }
    return motion;
}
constexpr Gait STEPS{12, 2.0f, 0.5f, 2.8f, 0.06f, 0.7f, 4, 0.4f};
constexpr Gait RUNNING_STEPS{10, 3.2f, 0.42f, 2.7f, 0.1f, 1, 14, 0.6f};

// Whoever climbs down stands at the lower end already and is shown above it.
Motion Lowered(Motion motion, float levels)
{
    // Poses are measured in larger units than travel: 7.8 of travel make 1 here, so a level of 16
    // is a lift of about 2.05.
    constexpr float LEVEL_HEIGHT = LEVEL / 7.8f;
    // The lift shrinks evenly from the full height in the first frame to 0 in the last, where the
    // body is shown at its true place. It is added to the lift a pose already has. The motion
    // needs at least two frames, as the share is divided by their number less 1.
    for (size_t i = 0; i < motion.size(); i++)
        motion[i].pose.lift +=
            levels * LEVEL_HEIGHT * (1 - static_cast<float>(i) / static_cast<float>(motion.size() - 1));
    return motion;
}

// Ten frames from share 0 to share 1, both included, without any travel. LadderUp adds the rise
// and LadderDown the sinking lift, so the same climbing serves both ways.
Motion LadderRound()
{
    Motion motion;
    for (int frame = 0; frame < 10; frame++)
        motion.push_back({OnLadder(static_cast<float>(frame) / 9), {}});
    return motion;
}

// A power gathers, breaks out in frame 20 and fades.
Motion UsePower(float left, float right)
{
    // The hands gather until frame 10, reach the given strength in frame 18 and fall to 0.8 of it
    // in frame 21 and 0.7 in frame 26. Cues for the outbreak sit in frame 20, between the second
    // and the third of these.
    return Play({{0, Standing(EMPTY_HANDED)}, {10, Gesture(0.2f, 0.2f, 24)}, {18, Gesture(left, right, -14)},
        {21, Gesture(left * 0.8f, right * 0.8f, 10)}, {26, Gesture(left * 0.7f, right * 0.7f, 6)},
        {31, Standing(EMPTY_HANDED)}});
}

// Makes TURN_FRAMES + 1 frames, both ends of the turn included. In the order of the list the left
// turn grows from 0 to 11.25 degrees and the right turn shrinks from 11.25 to 0; the rows that use
// them are marked BACKWARDS.
Motion LayingTurn(Hold hold, bool right)
{
    Motion motion;
    for (int frame = 0; frame <= TURN_FRAMES; frame++)
    {
        // Played from the last frame to the first, so that the body and its new heading fit each other.
        const float turned = 11.25f / TURN_FRAMES * static_cast<float>(right ? TURN_FRAMES - frame : frame);
        Pose pose = Lying(hold);
        // Shifts the hips by 0, 0.1 and 0.2 in turn, so that the body wriggles instead of spinning
        // like a board.
        pose.hips.x = 0.1f * static_cast<float>(frame % 3);
        pose.whole = {turned, 0, 0};
        motion.push_back({pose, {}});
    }
    return motion;
}

Motion Cock(const Pose& ready)
{
    Pose pulled = ready;
    // Placed relative to the right hand, which holds still, so the same movement fits whatever
    // stance or aim comes in.
    pulled.hands[LEFT].wrist = ready.hands[RIGHT].wrist + Vector{-0.16f, 0.1f, 0.2f};
    Pose back = pulled;
    back.hands[LEFT].wrist.z -= 0.35f;
    // The left hand goes to its grip, back by 0.35, forward again and home. It starts and ends in
    // the given pose, so it can follow a shot that ends in the same aim.
    return Play({{0, ready}, {5, pulled}, {9, back}, {12, pulled}, {17, ready}});
}

Motion ThrowFrom(const Pose& stance)
{
    Pose wound = stance;
    wound.chestTurn = {38, -14, 0};
    // Both hands are placed outright, so the arms swing alike whether the stance is standing or
    // kneeling; hips and feet stay as the stance has them.
    wound.hands = {{{{-0.5f, -0.1f, 1.3f}, 0.4f}, {{0.75f, 0.55f, -0.8f}, 0.9f}}};
    Pose thrown = stance;
    thrown.chestTurn = {-30, 26, 0};
    thrown.hands = {{{{-0.7f, -1.2f, -0.2f}, 0.4f}, {{0.35f, -0.05f, 1.6f}, 0.5f}}};
    // The arm is out in frame 11, the frame of the cue THROWN, and stays there until frame 14.
    // Moving this key means moving the cue.
    return Play({{0, stance}, {7, wound}, {11, thrown}, {14, thrown}, {21, stance}});
}

Motion Crawl(Hold hold, float speed)
{
    constexpr int FRAMES = 16;
    Motion motion;
    for (int frame = 0; frame < FRAMES; frame++)
    {
        // Goes from 1 in frame 0 to -1 in frame 8. Frame 16 would be frame 0 again and is left
        // out, so rounds join smoothly.
        const float turn = std::cos(static_cast<float>(frame) / FRAMES * 360 * RADIANS);
        Pose pose = Lying(hold);
        pose.hipsTurn.yaw = 7 * turn;
        pose.chestTurn.yaw = -10 * turn;
        pose.headTurn.pitch = -42;
        // The foot that is drawn up also goes outwards: in frame 0 the left one is at x -1.05 and
        // z -2.2, the right one at 0.35 and -3.2. Eight frames later the two have changed roles.
        // The hands swing against each other in the same rhythm.
        pose.feet[LEFT].ankle = {-0.7f - 0.35f * turn, 0.26f, -2.7f + 0.5f * turn};
        pose.feet[RIGHT].ankle = {0.7f - 0.35f * turn, 0.26f, -2.7f - 0.5f * turn};
        pose.knees = {0.8f * turn, -0.4f, 0};
        pose.hands[LEFT].wrist.y = 0.85f - 0.45f * turn;
        pose.hands[RIGHT].wrist.y = 0.85f + 0.45f * turn;
        // Forwards every frame moves, 16 * 1.1 = 17.6 in a round. Backwards the first frame stands
        // still, which leaves 15 * -1.1 = -16.5.
        motion.push_back({pose, {0, 0, speed < 0 && frame == 0 ? 0 : speed}});
    }
    return motion;
}

Motion LieRoll(Hold hold, float side)
{
    Motion motion;
    for (int frame = 0; frame < 14; frame++)
    {
        // Reaches 1 in the last of the 14 frames, where the full turn shows the body lying as at
        // the start.
        const float share = static_cast<float>(frame) / 13;
        Pose pose = Lying(hold);
        pose.whole = {0, 0, side * 360 * share};
        // Raises the body while it turns over its side, by 0.3 at most halfway, and sets it down
        // again at the end.
        pose.lift = 0.3f * std::sin(share * 180 * RADIANS);
        motion.push_back({pose, {}});
    }
    return Travel(motion, {side * 26, 0, 0});
}

// --- The motions of the table. Those of the same function share one file.

Motion Static(Hold hold)
{
    return Breathe(Standing(hold));
}
Motion StaticCrouch(Hold hold)
{
    return Breathe(Kneeling(hold));
}
Motion StaticLay(Hold hold)
{
    return Breathe(Lying(hold));
}
Motion WalkRound(Hold hold)
{
    return Walk(WALK, hold);
}
Motion JogRound(Hold hold)
{
    return Walk(JOG, hold);
}
Motion RunRound(Hold hold)
{
    return Walk(RUN, hold);
}
Motion CreepRound(Hold hold)
{
    return Walk(CREEP, hold);
}
Motion WalkBackRound(Hold hold)
{
    return Walk(WALK_BACK, hold);
}
Motion WalkToRun(Hold hold)
{
    return ChangePace(WALK, RUN, hold);
}
Motion RunToWalk(Hold hold)
{
    return ChangePace(RUN, WALK, hold);
}

// Passes the shoulder in frame 8, and the cue of its row follows in frame 9. SlingOff is not the
// same thing reversed: it gets there in frame 5, where its own cue sits.
Motion SlingOn(Hold hold)
{
    return Play({{0, Standing(hold)}, {8, Shouldering()}, {13, Slung()}});
}
Motion SlingOff(Hold hold)
{
    return Play({{0, Slung()}, {5, Shouldering()}, {13, Standing(hold)}});
}
Motion KneelDown(Hold hold)
{
    return Play({{0, Standing(hold)}, {9, Kneeling(hold)}});
}
Motion GetUp(Hold hold)
{
    return Play({{0, Kneeling(hold)}, {9, Standing(hold)}});
}
// The hold is not used, as both hands must be free. The parameter stays because the functions in
// the table have to look alike; the others without a name for it do the same.
Motion PickUp(Hold)
{
    // The hand stays down from frame 7 to frame 9, so that the cue PUT_DOWN in frame 8 finds it
    // there.
    return Play(
        {{0, Kneeling(EMPTY_HANDED)}, {7, Reaching()}, {9, Reaching()}, {16, Kneeling(EMPTY_HANDED)}});
}
Motion Search(Hold)
{
    // The swing from 1 to -1 gets 10 frames and each half swing 5, which keeps the speed even. It
    // ends where it began and can be repeated.
    return Play({{0, Rummaging(0)}, {5, Rummaging(1)}, {15, Rummaging(-1)}, {20, Rummaging(0)}});
}
Motion StartSearch(Hold)
{
    // Ends in the pose in which SearchStanding begins and ends, and from which FinishSearch goes
    // back.
    return Play({{0, Slung()}, {8, Searching(0)}});
}
Motion SearchStanding(Hold)
{
    return Play({{0, Searching(0)}, {5, Searching(1)}, {15, Searching(-1)}, {20, Searching(0)}});
}
Motion FinishSearch(Hold)
{
    return Play({{0, Searching(0)}, {8, Slung()}});
}

Motion StairsStart(Hold hold)
{
    // No level and only 3 ahead: the approach is the same for the way up and the way down.
    return Climb(STEPS, hold, 0, 3);
}
Motion StairsUp(Hold hold)
{
    return Climb(STEPS, hold, 1, LEVEL);
}
Motion StairsDown(Hold hold)
{
    return Climb(STEPS, hold, -1, LEVEL);
}
Motion RunStairsUp(Hold hold)
{
    // Two levels up and twice as far ahead in one round, so the slope stays that of the walked
    // stairs.
    return Climb(RUNNING_STEPS, hold, 2, 2 * LEVEL);
}
Motion RunStairsDown(Hold hold)
{
    return Climb(RUNNING_STEPS, hold, -2, 2 * LEVEL);
}
Motion LadderStart(Hold)
{
    // Steps 5 towards the ladder; LadderEndDown takes the same 5 back.
    return Travel(Play({{0, Slung()}, {9, OnLadder(0)}}), {0, 0, 5});
}
Motion LadderUp(Hold)
{
    return Travel(LadderRound(), {0, LEVEL, 0});
}
Motion LadderEndUp(Hold)
{
    // Bends the body over the edge before it kneels and stands up, while the travel brings it
    // three levels up and 26 ahead.
    Pose over = OnLadder(0);
    over.hips.z += 0.6f;
    over.chestTurn.pitch = 50;
    return Travel(
        Play({{0, OnLadder(0)}, {9, over}, {15, Kneeling(EMPTY_HANDED)}, {21, Slung()}}), {0, 3 * LEVEL, 26});
}
Motion LadderStartDown(Hold)
{
    // The way back is the 26 that LadderEndUp goes ahead. The three levels are not travelled but
    // shown through Lowered, from a lift of about 6.15 down to 0.
    return Travel(
        Lowered(Play({{0, Slung()}, {7, Kneeling(EMPTY_HANDED)}, {21, OnLadder(0)}}), 3), {0, 0, -26});
}
Motion LadderDown(Hold)
{
    return Lowered(LadderRound(), 1);
}
Motion LadderEndDown(Hold)
{
    return Travel(Play({{0, OnLadder(0)}, {9, Slung()}}), {0, 0, -5});
}

Motion RaiseGun(Hold hold)
{
    // Carry changes the pose it is given, so it needs a copy of the standing pose to work on.
    // LowerGun does the same with the keys exchanged.
    Pose lowered = Standing(hold);
    Carry(lowered, hold);
    return Play({{0, lowered}, {6, Standing(hold)}});
}
Motion LowerGun(Hold hold)
{
    Pose lowered = Standing(hold);
    Carry(lowered, hold);
    return Play({{0, Standing(hold)}, {6, lowered}});
}
template <int FROM, int TO> Motion Swing(Hold hold) // the aim, in degrees
{
    // An aim of 0 means the plain standing pose, in which RaiseGun ends and LowerGun begins. The
    // angles in the table, 35 and -30, are those of the firing motions, so a swing leads into the
    // shot.
    const auto pose = [&](int rise)
    { return rise == 0 ? Standing(hold) : AimingFrom(Standing(hold), hold, static_cast<float>(rise)); };
    return Play({{0, pose(FROM)}, {6, pose(TO)}});
}
template <int RISE> Motion FireStanding(Hold hold)
{
    return Fire(Standing(hold), hold, RISE, 1);
}
template <int RISE> Motion FireHeavy(Hold hold)
{
    // Twice the kick in the same six frames. The shotgun and the launcher build on it.
    return Fire(Standing(hold), hold, RISE, 2);
}
Motion FireKneeling(Hold hold)
{
    return Fire(Kneeling(hold), hold, 0, 1);
}
Motion FireKneelingHeavy(Hold hold)
{
    return Fire(Kneeling(hold), hold, 0, 2);
}
Motion FireLying(Hold hold)
{
    // The same course as in Fire, with a smaller rest of 0.1 in frame 3. The shotgun fired lying
    // uses it unchanged.
    return {{LyingKick(hold, 0), {}}, {LyingKick(hold, 1), {}}, {LyingKick(hold, 0.3f), {}},
        {LyingKick(hold, 0.1f), {}}, {LyingKick(hold, 0), {}}, {LyingKick(hold, 0), {}}};
}
Motion CockStanding(Hold hold)
{
    return Cock(Standing(hold));
}
Motion CockKneeling(Hold hold)
{
    return Cock(Kneeling(hold));
}
Motion CockLying(Hold hold)
{
    // The arms are not moved by themselves here: the body gives way once, in frame 8. It lasts 18
    // frames, like Cock.
    return Play({{0, Lying(hold)}, {8, LyingKick(hold, 2)}, {17, Lying(hold)}});
}

// Puts the second motion behind the first. Frame numbers of the first stay valid, so a cue in
// frame 1 still meets the shot, while those of the second move up by the length of the first. The
// two should meet in the same pose.
Motion Then(Motion first, const Motion& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
// Each shell has to be pumped in.
template <int RISE> Motion FireShotgun(Hold hold)
{
    // Six frames of shot and 18 of pumping make 24. The pumping gets the same rise as the shot, as
    // it starts from the pose in which the shot ends.
    return Then(FireHeavy<RISE>(hold), Cock(AimingFrom(Standing(hold), hold, RISE)));
}
Motion FireShotgunKneeling(Hold hold)
{
    return Then(FireKneelingHeavy(hold), Cock(AimingFrom(Kneeling(hold), hold, 0)));
}
Motion FireShotgunLying(Hold hold)
{
    return Then(FireLying(hold), CockLying(hold));
}
// Looks after what has left the tube, and lowers it.
Motion Lower(const Pose& aiming, const Pose& stance)
{
    // The aim is held until frame 17 and lowered until frame 33. Behind the six frames of the shot
    // that makes 40.
    return Play({{0, aiming}, {17, aiming}, {33, stance}});
}
template <int RISE> Motion Launch(Hold hold)
{
    return Then(FireHeavy<RISE>(hold), Lower(AimingFrom(Standing(hold), hold, RISE), Standing(hold)));
}
Motion LaunchKneeling(Hold hold)
{
    return Then(FireKneelingHeavy(hold), Lower(AimingFrom(Kneeling(hold), hold, 0), Kneeling(hold)));
}

Motion Flinch(Hold hold)
{
    // The blow is strongest in frame 3 and gone by frame 9, back in the pose it came from.
    return Play({{0, Standing(hold)}, {3, Hurt(Standing(hold), 1)}, {9, Standing(hold)}});
}
Motion FlinchKneeling(Hold hold)
{
    return Play({{0, Kneeling(hold)}, {3, Hurt(Kneeling(hold), 1)}, {9, Kneeling(hold)}});
}
Motion FallForwards(Hold hold)
{
    // Sinks to the knees, rests there from frame 10 to 14 and lies from frame 20 on. FallKneeling
    // and DieLying end in the same crumpled pose.
    return Play({{0, Standing(hold)}, {3, Hurt(Standing(hold), 1)}, {10, OnTheKnees(hold)},
        {14, OnTheKnees(hold)}, {20, Crumpled()}, {23, Crumpled()}});
}
Motion FallKneeling(Hold hold)
{
    return Play({{0, Kneeling(hold)}, {3, Hurt(Kneeling(hold), 1.2f)}, {13, Crumpled()}, {16, Crumpled()}});
}
Motion DieLying(Hold hold)
{
    return Play({{0, Lying(hold)}, {3, LyingKick(hold, 3)}, {10, Crumpled()}});
}
Motion FlyBack(Hold hold)
{
    // Made from the final pose, raised and tipped, so that the body only has to sink and
    // straighten to lie as it should by frame 10. It ends in the pose in which FlipUp begins.
    Pose flying = OnTheBack();
    flying.hips.y = 1.7f;
    flying.hipsTurn.pitch = -55;
    flying.lift = 0.4f;
    return Travel(
        Play({{0, Standing(hold)}, {5, flying}, {10, OnTheBack()}, {16, OnTheBack()}}), {0, 0, -34});
}
Motion FlyBackKneeling(Hold hold)
{
    // Needs no pose in the air, since the body starts low; it goes back 24 instead of 34.
    return Travel(Play({{0, Kneeling(hold)}, {9, OnTheBack()}, {14, OnTheBack()}}), {0, 0, -24});
}
Motion FlipUp(Hold hold)
{
    Pose rolled = Curled();
    rolled.hipsTurn.pitch = -50;
    // Kneels in between, so the feet are under the body before it rises.
    return Play({{0, OnTheBack()}, {6, rolled}, {10, Kneeling(hold)}, {17, Standing(hold)}});
}

Motion Turning(Hold hold) // on the spot, while its frame list turns the heading
{
    Motion motion;
    constexpr Gait SHUFFLE{18, 0.9f, 0.6f, 2.95f, 0.03f, 0.35f, 2, 0.1f};
    // The 18 frames carry the turn: the cues of 5 degrees in each frame make 90 and those of 10
    // make 180. Another number of frames would change the angle.
    for (int frame = 0; frame < 18; frame++)
    {
        Pose pose = StepPose(SHUFFLE, static_cast<float>(frame) / 18, hold);
        // The steps would swing the arms; the standing hands and muzzle keep the weapon still
        // while the feet shuffle.
        pose.hands = Standing(hold).hands;
        pose.muzzle = Standing(hold).muzzle;
        motion.push_back({pose, {}});
    }
    return motion;
}
Motion LookAround(Hold hold)
{
    Pose left = Standing(hold);
    left.headTurn = {-50, 0, 0};
    Pose right = Standing(hold);
    right.headTurn = {50, 0, 0};
    // Only the head turns, 50 degrees to each side, and it rests 6 frames on either before it
    // moves on.
    return Play({{0, Standing(hold)}, {6, left}, {12, left}, {20, right}, {26, right}, {32, Standing(hold)}});
}
Motion UseSwitch(Hold)
{
    Pose reach = Standing(EMPTY_HANDED);
    reach.chestTurn.pitch = 8;
    reach.hands[RIGHT] = {{0.35f, -0.35f, 1.6f}, 0.3f};
    // The hand stays out from frame 8 to frame 12, around the event in frame 10 that moves the
    // switch.
    return Play({{0, Slung()}, {8, reach}, {12, reach}, {19, Slung()}});
}

// A pose halfway between kneeling and lying, used in both directions. Without it the body would go
// from one to the other in a straight line.
Pose HalfLying(Hold hold)
{
    Pose low = Kneeling(hold);
    low.hips = {0, 1.05f, -0.1f};
    low.hipsTurn.pitch = 48;
    return low;
}
Motion LieDown(Hold hold)
{
    // The cue that tells of lying sits in frame 7, just after the halfway pose. RiseFromLying has
    // its cue in frame 7 too, on that very pose.
    return Play({{0, Kneeling(hold)}, {6, HalfLying(hold)}, {13, Lying(hold)}});
}
Motion RiseFromLying(Hold hold)
{
    return Play({{0, Lying(hold)}, {7, HalfLying(hold)}, {13, Kneeling(hold)}});
}
Motion CrawlOn(Hold hold)
{
    return Crawl(hold, 1.1f);
}
Motion CrawlBack(Hold hold)
{
    return Crawl(hold, -1.1f);
}
Motion LieStill(Hold hold)
{
    // Two equal keys give six frames without movement.
    return Play({{0, Lying(hold)}, {5, Lying(hold)}});
}
Motion LayTurnLeft(Hold hold)
{
    return LayingTurn(hold, false);
}
Motion LayTurnRight(Hold hold)
{
    return LayingTurn(hold, true);
}
Motion LayRollLeft(Hold hold)
{
    return LieRoll(hold, -1);
}
Motion LayRollRight(Hold hold)
{
    return LieRoll(hold, 1);
}

Motion HopLeft(Hold hold)
{
    return Hop(hold, {-26, 0, 0});
}
Motion HopRight(Hold hold)
{
    return Hop(hold, {26, 0, 0});
}
Motion HopBack(Hold hold)
{
    return Hop(hold, {0, 0, -12});
}
Motion HopAhead(Hold hold)
{
    return Hop(hold, {0, 0, 12});
}
Motion JumpWalking(Hold hold)
{
    // The same leap as a dodge, in the same 12 frames; only the way is longer, here 36 and at a
    // run 56.
    return Hop(hold, {0, 0, 36});
}
Motion JumpRunning(Hold hold)
{
    return Hop(hold, {0, 0, 56});
}
Motion RollLeft(Hold hold)
{
    // Turn and way have the same sign, so the body rolls towards the side it travels to. A height
    // of 0 keeps it near the ground.
    return Somersault(Standing(hold), {0, 0, -360}, 0, {-40, 0, 0});
}
Motion RollRight(Hold hold)
{
    return Somersault(Standing(hold), {0, 0, 360}, 0, {40, 0, 0});
}
Motion RollForwards(Hold hold)
{
    return Somersault(Standing(hold), {0, 360, 0}, 0, {0, 0, 44});
}
Motion FlipBackwards(Hold hold)
{
    // A flip differs from a roll by its height of 1.6; turn and way both point back.
    return Somersault(Standing(hold), {0, -360, 0}, 1.6f, {0, 0, -40});
}
Motion FlipForwards(Hold hold)
{
    return Somersault(Standing(hold), {0, 360, 0}, 1.6f, {0, 0, 44});
}
Motion ThrowStanding(Hold hold)
{
    return ThrowFrom(Standing(hold));
}
Motion ThrowKneeling(Hold hold)
{
    return ThrowFrom(Kneeling(hold));
}

Motion Confuse(Hold)
{
    // The powers share one course of 32 frames and differ only in the strength given to the left
    // and the right hand.
    return UsePower(0.6f, 0.6f);
}
Motion Control(Hold)
{
    return UsePower(0, 0.8f);
}
Motion Displace(Hold)
{
    return UsePower(1, 1);
}
Motion Consume(Hold)
{
    return UsePower(0.45f, 0.45f);
}
Motion Assault(Hold)
{
    return UsePower(0.55f, 0.9f);
}

// --- What happens meanwhile.
constexpr Cue Stance(int frame, uint8_t command)
{
    // The second number of a cue counts the bytes behind it and has to match them: 1 here, 2 for
    // an event, 4 for LOUD_SHOT.
    return {frame, 1, {command}};
}
// The change of stance is told in the middle of the motion: frame 5 of 10 when kneeling down or
// getting up, frame 7 of 14 when lying down or rising from it.
constexpr uint8_t STANDS = 155;
constexpr uint8_t KNEELS = 156;
constexpr uint8_t LIES = 160;
constexpr Cue SHOT{1, 2, {158, 157}};               // with a flash
constexpr Cue LOUD_SHOT{1, 4, {158, 157, 134, 80}}; // of guns whose sound no other script plays
constexpr Cue THROWN{11, 1, {157}};
constexpr Cue PUT_DOWN{8, 1, {150}};
constexpr Cue Event(int frame, uint8_t event)
{
    return {frame, 2, {135, event}};
}
constexpr uint8_t MOVES_SWITCH = 0;
constexpr uint8_t HEALS_MATE = 12;
constexpr Cue TurnBy(int degrees) // in each frame
{
    // The amount is a byte without a sign, so the direction lies in the command: -5 becomes 153,
    // 5, 0 and 10 becomes 164, 10, 0. Angles beyond 255 would not fit.
    return {BEFORE_EACH_FRAME, 3,
        {static_cast<uint8_t>(degrees < 0 ? 153 : 164),
            static_cast<uint8_t>(degrees < 0 ? -degrees : degrees), 0}};
}

// The place in the table is the number of the animation, so rows may not be moved or left out.
// Rows with the same name give the same function and differ at most in flags, cue and pace. Too
// many rows do not compile, but too few would leave empty ones at the end. Where a row stops
// early, the remaining fields take their defaults.
constexpr std::array<SoldierAnimation, 189> ANIMATIONS = {{
    /*   0 */ {"walk", false, false, WalkRound},
    /*   1 */ {"static", false, false, Static, {}, SLOWLY},
    /*   2 */ {"staticcrouch", false, false, StaticCrouch, {}, SLOWLY},
    /*   3 */ {"walk_fs", false, false, WalkRound},
    /*   4 */ {"run", false, false, RunRound},
    /*   5 */ {"jogg", false, false, JogRound},
    /*   6 */ {"walkrun", false, false, WalkToRun},
    /*   7 */ {"runwalk", false, false, RunToWalk},
    /*   8 */ {"sling", false, true, SlingOn, {9, 1, {143}}},
    /*   9 */ {"crouch", true, true, KneelDown},
    /*  10 */ {"pickup", true, false, PickUp},
    /*  11 */ {"pickup", true, false, PickUp},
    /*  12 */ {"pickup", true, false, PickUp},
    /*  13 */ {"search", true, false, Search},
    /*  14 */ {"pickup", true, false, PickUp},
    /*  15 */ {"startsearchstanding", true, false, StartSearch},
    /*  16 */ {"searchstanding", true, false, SearchStanding},
    /*  17 */ {"searchstanding", true, false, SearchStanding, Event(12, HEALS_MATE)},
    /*  18 */ {"finishsearchstanding", true, false, FinishSearch},
    /*  19 */ {"sling2", false, true, SlingOff, {5, 1, {142}}},
    /*  20 */ {"crouch2", true, true, GetUp},
    /*  21 */ {"creep_fs", false, false, CreepRound},
    /*  22 */ {"creep", false, false, CreepRound},
    /*  23 */ {"toupstairz", false, false, StairsStart},
    /*  24 */ {"upstairz", false, false, StairsUp},
    /*  25 */ {"fromupstairz", false, false, StairsUp},
    /*  26 */ {"todownstairz", false, false, StairsStart},
    /*  27 */ {"downstairz", false, false, StairsDown},
    /*  28 */ {"fromdownstairz", false, false, StairsDown},
    /*  29 */ {"gunup_for", false, true, RaiseGun},
    /*  30 */ {"lower_pistol_run", false, false, JogRound},
    /*  31 */ {"firepisst", false, false, FireStanding<0>, SHOT},
    /*  32 */ {"gunup_back", false, true, LowerGun},
    /*  33 */ {"firerifst", false, false, FireStanding<0>, SHOT},
    /*  34 */ {"damstat", false, false, Flinch},
    /*  35 */ {"turn-90", true, true, Turning, TurnBy(-5)},
    /*  36 */ {"turn90", true, true, Turning, TurnBy(5)},
    /*  37 */ {"stairzscanup", false, false, LookAround},
    /*  38 */ {"stairzscandown", false, false, LookAround},
    /*  39 */ {"crouch", false, true, KneelDown, Stance(5, KNEELS)},
    /*  40 */ {"crouch2", false, true, GetUp, Stance(5, STANDS)},
    /*  41 */ {"crouch_firepisst", false, false, FireKneeling, SHOT},
    /*  42 */ {"crouch_firerifst", false, false, FireKneeling, SHOT},
    /*  43 */ {"walkjump", false, false, JumpWalking},
    /*  44 */ {"runjump", false, false, JumpRunning},
    /*  45 */ {"walk_backward", false, false, WalkBackRound},
    /*  46 */ {"switch", false, false, UseSwitch, Event(10, MOVES_SWITCH)},
    /*  47 */ {"toladderup", true, false, LadderStart},
    /*  48 */ {"ladderup", true, false, LadderUp},
    /*  49 */ {"offladderup", true, false, LadderEndUp},
    /*  50 */ {"offladderdown", true, false, LadderStartDown},
    /*  51 */ {"ladderdown", true, false, LadderDown},
    /*  52 */ {"toladderdown", true, false, LadderEndDown},
    /*  53 */ {"static", false, false, Static, {}, BRIEFLY},
    /*  54 */ {"turn-180", true, false, Turning, TurnBy(-10)},
    /*  55 */ {"turn180", true, false, Turning, TurnBy(10)},
    /*  56 */ {"firepisst", false, false, FireStanding<0>, SHOT},
    /*  57 */ {"firerifst", false, false, FireStanding<0>, SHOT},
    /*  58 */ {"deth_forward", false, false, FallForwards},
    /*  59 */ {"deth_forward", false, false, FallForwards},
    /*  60 */ {"damfly", false, false, FlyBack},
    /*  61 */ {"flipup", false, false, FlipUp},
    /*  62 */ {"firepisup", false, false, FireStanding<35>, SHOT},
    /*  63 */ {"firerifup", false, false, FireStanding<35>, SHOT},
    /*  64 */ {"firepisdn", false, false, FireStanding<-30>, SHOT},
    /*  65 */ {"firerifdn", false, false, FireStanding<-30>, SHOT},
    /*  66 */ {"gunupwards_for", false, true, Swing<0, 35>},
    /*  67 */ {"gundownwards_for", false, true, Swing<0, -30>},
    /*  68 */ {"gunupwards_back", false, true, Swing<35, 0>},
    /*  69 */ {"gundownwards_back", false, true, Swing<-30, 0>},
    /*  70 */ {"gunupwards_for", false, true, Swing<0, 35>},
    /*  71 */ {"gundownwards_for", false, true, Swing<0, -30>},
    /*  72 */ {"gunupwards_back", false, true, Swing<35, 0>},
    /*  73 */ {"gundownwards_back", false, true, Swing<-30, 0>},
    /*  74 */ {"firepisdn", false, false, FireStanding<-30>, SHOT},
    /*  75 */ {"firerifdn", false, false, FireStanding<-30>, SHOT},
    /*  76 */ {"firepisup", false, false, FireStanding<35>, SHOT},
    /*  77 */ {"firerifup", false, false, FireStanding<35>, SHOT},
    /*  78 */ {"runupstairz", false, false, RunStairsUp},
    /*  79 */ {"runupstairz", false, false, RunStairsUp},
    /*  80 */ {"runupstairz", false, false, RunStairsUp},
    /*  81 */ {"runupstairz", false, false, RunStairsUp},
    /*  82 */ {"rundownstairz", false, false, RunStairsDown},
    /*  83 */ {"rundownstairz", false, false, RunStairsDown},
    /*  84 */ {"rundownstairz", false, false, RunStairsDown},
    /*  85 */ {"rundownstairz", false, false, RunStairsDown},
    /*  86 */ {"tolay", false, false, LieDown, Stance(7, LIES)},
    /*  87 */ {"crawl", false, false, CrawlOn},
    /*  88 */ {"laygunup", false, true, LieStill},
    /*  89 */ {"laygundown", false, true, LieStill},
    /*  90 */ {"layfirerif", false, false, FireLying, SHOT},
    /*  91 */ {"layfirerif", false, false, FireLying, SHOT},
    /*  92 */ {"fromlay", false, false, RiseFromLying, Stance(7, KNEELS)},
    /*  93 */ {"sidestep_left", false, true, HopLeft},
    /*  94 */ {"sidestep_right", false, true, HopRight},
    /*  95 */ {"backstep", false, false, HopBack},
    /*  96 */ {"backstep_back", false, false, HopAhead},
    /*  97 */ {"crawl_back", false, false, CrawlBack},
    /*  98 */ {"layturn-11", false, true, LayTurnLeft, {0, 3, {153, 11, 25}}, BACKWARDS},
    /*  99 */ {"layturn+11", false, true, LayTurnRight, {TURN_FRAMES + 1, 3, {154, 11, 25}}, BACKWARDS},
    /* 100 */ {"throw", false, false, ThrowStanding, THROWN},
    /* 101 */ {"throwcrouch", false, false, ThrowKneeling, THROWN},
    /* 102 */ {"LAYROLL_BACK", false, true, LayRollRight},
    /* 103 */ {"LAYROLL_FOR", false, true, LayRollLeft},
    /* 104 */ {"staticlaystill", false, false, LieStill},
    /* 105 */ {"staticlaystill", false, false, LieStill},
    /* 106 */ {"staticlay", false, true, StaticLay, {}, SLOWLY},
    /* 107 */ {"crouch_deth", false, false, FallKneeling},
    /* 108 */ {"crouch_deth", false, false, FallKneeling},
    /* 109 */ {"dethlay", false, false, DieLying},
    /* 110 */ {"dethlay", false, false, DieLying},
    /* 111 */ {"layfirepis", false, false, FireLying, SHOT},
    /* 112 */ {"layfirepis", false, false, FireLying, SHOT},
    /* 113 */ {"staticlay", false, true, StaticLay, {}, BRIEFLY},
    /* 114 */ {"crouch_firepisst", false, false, FireKneeling, SHOT},
    /* 115 */ {"crouch_firerifst", false, false, FireKneeling, SHOT},
    /* 116 */ {"staticcrouch", false, false, StaticCrouch, {}, BRIEFLY},
    /* 117 */ {"cockgun", false, false, CockStanding},
    /* 118 */ {"cockgun", false, false, CockStanding},
    /* 119 */ {"crouchcockgun", false, false, CockKneeling},
    /* 120 */ {"crouchcockgun", false, false, CockKneeling},
    /* 121 */ {"laycockgun", false, false, CockLying},
    /* 122 */ {"laycockgun", false, false, CockLying},
    /* 123 */ {"fireshotst", false, false, FireShotgun<0>, LOUD_SHOT},
    /* 124 */ {"fireshotst", false, false, FireShotgun<0>, LOUD_SHOT},
    /* 125 */ {"fireshotup", false, false, FireShotgun<35>, LOUD_SHOT},
    /* 126 */ {"fireshotup", false, false, FireShotgun<35>, LOUD_SHOT},
    /* 127 */ {"fireshotdn", false, false, FireShotgun<-30>, LOUD_SHOT},
    /* 128 */ {"fireshotdn", false, false, FireShotgun<-30>, LOUD_SHOT},
    /* 129 */ {"crouch_fireshotst", false, false, FireShotgunKneeling, LOUD_SHOT},
    /* 130 */ {"crouch_fireshotst", false, false, FireShotgunKneeling, LOUD_SHOT},
    /* 131 */ {"layfireshot", false, false, FireShotgunLying, LOUD_SHOT},
    /* 132 */ {"layfireshot", false, false, FireShotgunLying, LOUD_SHOT},
    /* 133 */ {"firerockst", false, false, Launch<0>},
    /* 134 */ {"firerockst", false, false, Launch<0>},
    /* 135 */ {"firerockup", false, false, Launch<35>},
    /* 136 */ {"firerockup", false, false, Launch<35>},
    /* 137 */ {"firerockdn", false, false, Launch<-30>},
    /* 138 */ {"firerockdn", false, false, Launch<-30>},
    /* 139 */ {"crouch_firerockst", false, false, LaunchKneeling},
    /* 140 */ {"crouch_firerockst", false, false, LaunchKneeling},
    /* 141 */ {"firemgst", false, false, FireStanding<0>, SHOT},
    /* 142 */ {"firemgst", false, false, FireStanding<0>, SHOT},
    /* 143 */ {"firemgup", false, false, FireStanding<35>, SHOT},
    /* 144 */ {"firemgup", false, false, FireStanding<35>, SHOT},
    /* 145 */ {"firemgdn", false, false, FireStanding<-30>, SHOT},
    /* 146 */ {"firemgdn", false, false, FireStanding<-30>, SHOT},
    /* 147 */ {"crouch_firemgst", false, false, FireKneeling, SHOT},
    /* 148 */ {"crouch_firemgst", false, false, FireKneeling, SHOT},
    /* 149 */ {"layfiremg", false, false, FireLying, SHOT},
    /* 150 */ {"layfiremg", false, false, FireLying, SHOT},
    /* 151 */ {"fireuzist", false, false, FireStanding<0>, SHOT},
    /* 152 */ {"fireuzist", false, false, FireStanding<0>, SHOT},
    /* 153 */ {"fireuziup", false, false, FireStanding<35>, SHOT},
    /* 154 */ {"fireuziup", false, false, FireStanding<35>, SHOT},
    /* 155 */ {"fireuzidn", false, false, FireStanding<-30>, SHOT},
    /* 156 */ {"fireuzidn", false, false, FireStanding<-30>, SHOT},
    /* 157 */ {"crouch_fireuzist", false, false, FireKneeling, SHOT},
    /* 158 */ {"crouch_fireuzist", false, false, FireKneeling, SHOT},
    /* 159 */ {"layfireuzi", false, false, FireLying, SHOT},
    /* 160 */ {"layfireuzi", false, false, FireLying, SHOT},
    /* 161 */ {"rollright", false, false, RollRight},
    /* 162 */ {"rollleft", false, false, RollLeft},
    /* 163 */ {"staticbob", false, false, LookAround},
    /* 164 */ {"backflip", false, false, FlipBackwards},
    /* 165 */ {"fflip", false, false, FlipForwards},
    /* 166 */ {"froll", false, false, RollForwards},
    /* 167 */ {"rollop", false, false, RollForwards},
    /* 168 */ {"hopleft", false, false, HopLeft},
    /* 169 */ {"hopright", false, false, HopRight},
    /* 170 */ {"pickup", true, false, PickUp},
    /* 171 */ {"pickup", true, false, PickUp, PUT_DOWN},
    /* 172 */ {"confuse_red", true, false, Confuse},
    /* 173 */ {"control_blue", true, false, Control},
    /* 174 */ {"control_purp", true, false, Control},
    /* 175 */ {"control_red", true, false, Control},
    /* 176 */ {"displace_blue", true, false, Displace},
    /* 177 */ {"displace_purp", true, false, Displace},
    /* 178 */ {"displace_red", true, false, Displace},
    /* 179 */ {"consume_blue", true, false, Consume},
    /* 180 */ {"consume_purp", true, false, Consume},
    /* 181 */ {"consume_red", true, false, Consume},
    /* 182 */ {"assult_blue", true, false, Assault, Event(20, 8)},
    /* 183 */ {"assult_purp", true, false, Assault, Event(20, 10)},
    /* 184 */ {"assult_reda", true, false, Assault, Event(20, 11)},
    /* 185 */ {"crouch_damage", false, false, FlinchKneeling},
    /* 186 */ {"kneelflyback", false, false, FlyBackKneeling},
    /* 187 */ {"static", false, false, Static, Event(8, 14), SLOWLY},
    /* 188 */ {"static", false, false, Static, Event(8, 18), SLOWLY},
}};
} // namespace

// The span points into the constant table and copies nothing; it stays valid as long as the
// program runs. Its index is the animation number.
std::span<const SoldierAnimation> SoldierAnimations()
{
    return ANIMATIONS;
}
