// How soldiers stand, kneel and lie, and which way they turn.

#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "render/Sprite.h"

#include <algorithm>
#include <optional>

// Changes stance and heading of soldiers after asking the map whether the body has room. The room
// checks walk the cells along a heading with FollowHeading, each caller bringing its own test, and
// want BODY_LEVELS of height even for lying down. If there is room, an animation is started or
// queued and the record's action and lock keep other changes out meanwhile. TakeEndStance chooses
// between ChangeStance and StandUp, and CheckStanceChangeRoom stops a soldier whose next steps
// would lead into something.
static constexpr int BODY_LEVELS = 4;

// The sprite may belong to a soldier or a creature; soldiers are searched first, and a sprite of
// neither changes nothing.
void CPlayerCharacter::SetStanceBySprite(int sprite, int stance)
{
    if (const int soldier = FindBySprite(sprite); soldier != -1)
    {
        m_Soldiers[soldier].Stance = stance;
        return;
    }
    if (const int creature = g_lpMonster->FindRecord(sprite); creature != -1)
        g_lpMonster->m_Records[creature].Stance = stance;
}

void CPlayerCharacter::ClearTarget(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // In all these fields -1 means none. They are cleared together so that no part of an old
    // target outlives the rest.
    record.FireTargetX = record.FireTargetY = record.FireTargetLevel = -1;
    record.FireTolerance = -1;
    record.AimState = -1;
    record.FireTargetKind = record.FireTargetId = record.FireTarget = -1;
    record.TargetSpare = -1;
    g_lpSprite->SetMuzzleFlash(record.hSprite, false);
}

// --- Room.

bool CPlayerCharacter::HasStandingRoom(int soldier) const
{
    // Nobody stops in a passage. Whoever stands there already, because he was sent there or the way was
    // closed to him, isn't helpless for it.
    constexpr TypeSet ROOM{CELL_EMPTY, CELL_OPEN, CELL_LADDER_EXIT};
    constexpr TypeSet PASSAGE{CELL_OPENING_X, CELL_OPENING_Y};
    const SoldierRecord& record = m_Soldiers[soldier];
    // A carried soldier has room wherever his carrier has it; his own cell isn't looked at.
    if (const int form = record.CarrierCreature; form != -1)
        return !g_lpMonster->IsOnStairsOrLadder(form) && g_lpMonster->HasStandingRoom(form);
    if (record.IsOnStairs())
        return false;
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    const int x = CellOf(at.x);
    const int y = CellOf(at.y);
    for (int level = record.Level; level < std::min(record.Level + BODY_LEVELS, MAP_LEVELS); level++)
    {
        const int type = g_lpZoneMap->grid.GetCellType(x, y, level);
        // An opening rules out a soldier who is walking, but not one who already stands in it.
        if (!ROOM.Has(type) && (record.IsWalking() || !PASSAGE.Has(type)))
            return false;
    }
    // Free cells aren't enough: a cell of stairs right under the feet also rules the place out.
    return !IsStairType(g_lpZoneMap->grid.GetCellType(x, y, record.Level - 1));
}

bool CPlayerCharacter::MayStop(int soldier) const
{
    // Someone on the move must also halt where he may come unasked; someone at rest only needs the
    // room.
    return HasStandingRoom(soldier) && (!m_Soldiers[soldier].IsWalking() || MayComeUnasked(Cell(soldier)));
}

bool CPlayerCharacter::CanStandAt(const CellPoint& cell)
{
    return g_lpLocation->m_pRouteFinder->CanStand(cell.x, cell.y, cell.z, 1, BODY_LEVELS) &&
           IsOpenFloor(g_lpZoneMap->grid, cell.x, cell.y, cell.z - 1);
}

static bool IsFreeForBody(int x, int y, int level)
{
    // Unlike in HasStandingRoom, openings are free here for everybody and a ladder exit isn't.
    constexpr TypeSet FREE{CELL_EMPTY, CELL_OPEN, CELL_OPENING_X, CELL_OPENING_Y};
    return FREE.Has(g_lpZoneMap->grid.GetCellType(x, y, level));
}

// The cells of a straight way over even floor, the first one included, as long as they pass the test.
template <class Test>
static std::optional<CellPoint> FollowHeading(
    const WorldPoint& from, float heading, int distance, const Test& isRight)
{
    constexpr int STEP = 2;
    const int level = RoundedLevel(from.z);
    CellPoint tested;
    // The first cell is tested even for distance 0. The distance itself isn't reached: 20 gives
    // samples from 0 to 18.
    for (int way = 0; way == 0 || way < distance; way += STEP)
    {
        float x = 0;
        float y = 0;
        PolarOffset(from.x, from.y, NormaliseHeading(heading), static_cast<float>(way), x, y);
        const CellPoint cell{CellOf(x), CellOf(y), level};
        // Several samples fall into the same cell, which is tested only once. The first cell that
        // fails ends the walk with an empty result.
        if (cell != tested && !isRight(cell))
            return {};
        tested = cell;
    }
    return tested;
}

bool CPlayerCharacter::HasRoomAlongHeading(
    int soldier, float heading, int distance, int levels, int ignoredSprite) const
{
    const auto isFree = [&](const CellPoint& cell)
    {
        for (int body = cell.z; body < std::min(cell.z + levels, MAP_LEVELS); body++)
            if (!IsFreeForBody(cell.x, cell.y, body))
                return false;
        // Each cell on the way needs floor below and no other sprite, whereas the playfield's
        // border is checked for the last cell only.
        return IsOpenFloor(g_lpZoneMap->grid, cell.x, cell.y, cell.z - 1) &&
               IsCellClearOfSprites(cell, soldier, ignoredSprite);
    };
    const std::optional<CellPoint> end = FollowHeading(Position(soldier), heading, distance, isFree);
    return end && IsCellOnPlayfield(end->x, end->y, end->z);
}

bool CPlayerCharacter::MayMoveUnasked(int soldier, float heading, int distance) const
{
    const CellPoint own = Cell(soldier);
    return FollowHeading(Position(soldier), heading, distance,
        [&own](const CellPoint& cell) { return cell == own || MayComeUnasked(cell); })
        .has_value();
}

// Something hangs over the soldier. Whoever has cut the corner of a wall is in it, not below it.
bool CPlayerCharacter::IsBelowCeiling(const CellPoint& cell)
{
    bool isLow = false;
    // Starts one level above the feet: for level 5 it looks at 6, 7 and 8, as far as the map goes.
    for (int level = cell.z + 1; level < std::min(cell.z + BODY_LEVELS, MAP_LEVELS); level++)
    {
        const int type = g_lpZoneMap->grid.GetCellType(cell.x, cell.y, level);
        isLow |= !IsFreeForBody(cell.x, cell.y, level) && type != CELL_LADDER_EXIT && type != CELL_CLOSED;
    }
    return isLow && IsFreeForBody(cell.x, cell.y, cell.z);
}

// --- Up and down.

static void Play(CPlayerCharacter& squad, int soldier, int first, int second, bool later)
{
    // Right away, the first animation starts now and the second is queued. Later, both are queued
    // and the running one isn't cut off. A second of -1 stands for none.
    if (!later)
        squad.SetAnimation(soldier, first);
    squad.SetActions(soldier, later ? Animations(first, second) : Animations(second));
}

// For crouching and lying; any stance but STANCE_CROUCH is taken as lying, and getting up belongs
// to StandUp. Returns true if the change was begun or wasn't needed, and false if he is busy,
// evading or short of room.
bool CPlayerCharacter::ChangeStance(int soldier, int stance, bool later)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if ((record.CurrentAction != ACTION_IDLE && record.CurrentAction != ACTION_FIRE) ||
        record.EvasionKind != NO_EVASION)
        return false;

    const float heading = g_lpSprite->Slot(record.hSprite).heading;
    constexpr int ROOM_TO_CROUCH = 20;
    constexpr int ROOM_TO_STEP_BACK = 15;
    constexpr int ROOM_TO_LIE = 75;
    if (stance == STANCE_CROUCH)
    {
        if (record.Stance == STANCE_CROUCH)
            return true;
        // Crouching is higher than lying, so under a low ceiling he has to stay down.
        if (record.Stance == STANCE_PRONE && IsBelowCeiling(Cell(soldier)))
            return false;
        if (record.Stance == STANCE_PRONE)
            Play(*this, soldier, ANIMATION_RISE_TO_CROUCH, -1, later);
        else if (HasRoomAlongHeading(soldier, heading, ROOM_TO_CROUCH, BODY_LEVELS))
            Play(*this, soldier, ANIMATION_CROUCH, -1, later);
        else if (HasRoomAlongHeading(soldier, heading + 180, ROOM_TO_STEP_BACK, BODY_LEVELS))
            Play(*this, soldier, ANIMATION_STEP_BACK, ANIMATION_CROUCH, later);
        else
            return false;
    }
    else
    {
        // Asked before the present stance, so even a soldier who lies already gets false when the
        // way ahead is blocked.
        if (!HasRoomAlongHeading(soldier, heading, ROOM_TO_LIE, BODY_LEVELS))
            return false;
        if (record.Stance == STANCE_PRONE)
            return true;
        if (record.Stance == STANCE_CROUCH)
            Play(*this, soldier, ANIMATION_LIE_DOWN, -1, later);
        else
            Play(*this, soldier, ANIMATION_CROUCH, ANIMATION_LIE_DOWN, later);
    }
    // From now on the test at the top turns further changes away. The stance itself isn't set
    // here.
    record.CurrentAction = ACTION_STANCE_CHANGE;
    record.ActionLock = 1;
    return true;
}

void CPlayerCharacter::StandUp(int soldier, bool later)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Cleared even if he can't get up or stands already.
    record.CueState = {};
    if (record.Stance == STANCE_STAND || IsBelowCeiling(Cell(soldier)))
        return;
    if (record.Stance == STANCE_PRONE)
    {
        Play(*this, soldier, ANIMATION_RISE_TO_CROUCH, ANIMATION_RISE, later);
        record.ActionLock = 1;
        return;
    }

    // Rising takes room behind the soldier.
    constexpr int ROOM_TO_RISE = 20;
    constexpr int STEP = 5;
    const float heading = g_lpSprite->Slot(record.hSprite).heading;
    // Looks for the nearest heading, turning one way in steps of 5, with free space behind.
    // Heading 90 needs room towards 270, the next try is 95 with room towards 275. If none fits,
    // he rises with his heading unchanged.
    for (int turned = 0; turned <= 360; turned += STEP)
    {
        const float tried = NormaliseHeading(heading + static_cast<float>(turned));
        if (HasRoomAlongHeading(soldier, tried + 180, ROOM_TO_RISE, BODY_LEVELS))
        {
            g_lpSprite->SetAngles(record.hSprite, tried, 0);
            break;
        }
    }
    Play(*this, soldier, ANIMATION_RISE, -1, later);
    // A queued rise doesn't lock him, as the running animation has yet to end.
    if (!later)
        record.ActionLock = 1;
}

bool CPlayerCharacter::TakeEndStance(int soldier, bool later)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // False here means there was nothing to change, not that a change failed.
    if (record.Stance == record.EndStance)
        return false;
    if (record.EndStance != STANCE_STAND)
        return ChangeStance(soldier, record.EndStance, later);
    StandUp(soldier, later);
    // StandUp reports nothing, so the ceiling that would have held him down is checked again for
    // the answer.
    return !IsBelowCeiling(Cell(soldier));
}

void CPlayerCharacter::CheckStanceChangeRoom(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.StairPhase != 0 || record.ActionLock)
        return;
    // A look ahead, by the way of one frame.
    const bool crawls = record.CurrentSlot && record.CurrentSlot->Number == ANIMATION_CRAWL;
    // A crawling soldier looks much further ahead: moving 1.5 per frame, he checks 42 in front of
    // him, and otherwise 7.5.
    const float frames = crawls ? 28.0F : 5.0F;
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    const WorldPoint next = g_lpSprite->GetNextFramePosition(record.hSprite);
    const int x = CellOf(at.x + (next.x - at.x) * frames);
    const int y = CellOf(at.y + (next.y - at.y) * frames);
    const int level = RoundedLevel(at.z);
    const int blocker = IsCellOccupied(x, y, level, soldier);
    // Mates who lie in the way of an order are passed.
    const bool isPassed = record.CurrentAction == ACTION_CRAWL && FindBySprite(blocker) != -1;
    // He may go on if there is something to stand on below, the cell is free and nobody blocks it.
    if (g_lpZoneMap->grid.GetCellType(x, y, level - 1) != CELL_EMPTY && IsFreeForBody(x, y, level) &&
        (blocker == -1 || isPassed))
        return;

    // The way is blocked, so he rests in his present stance, and queue, action and route are all
    // dropped; a route left over would lead him on into the obstacle.
    SetAnimation(soldier, RestingAnimation(record.Stance));
    SetActions(soldier, NO_ACTIONS);
    record.CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
}

// --- Turns.

void CPlayerCharacter::TurnSoldier(int soldier, int heading)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const bool turns = record.IsTurning();
    if (record.CurrentAction != ACTION_IDLE && !turns)
        return;
    const auto asked = static_cast<float>(heading);
    // Upright or crouching he turns on the spot at once. Only a lying body needs room and an
    // animation.
    if (record.Stance != STANCE_PRONE)
    {
        g_lpSprite->SetAngles(record.hSprite, asked, 0);
        return;
    }

    // The head sweeps ahead and the legs behind, so both directions of the new heading need to be
    // free.
    constexpr int ROOM_FOR_HEAD = 32;
    constexpr int ROOM_FOR_LEGS = 75;
    if (!HasRoomAlongHeading(soldier, asked, ROOM_FOR_HEAD, BODY_LEVELS) ||
        !HasRoomAlongHeading(soldier, asked + 180, ROOM_FOR_LEGS, BODY_LEVELS))
        return;

    // A turn ends when it is as near as this.
    constexpr float NEAR = 2;
    // In the middle of a turn the sprite's heading isn't what is seen, so it is worked out from
    // the frame.
    const float present = turns ? GetTurnAboutHeading(soldier, record.CurrentAction == ACTION_TURN_RIGHT)
                                : g_lpSprite->Slot(record.hSprite).heading;
    if (!turns && HeadingDifference(present, asked) <= NEAR)
        return;
    record.Heading = heading;
    // Takes the shorter way round: from 350 to 10 the difference comes to 20 and he turns right,
    // from 10 to 350 it comes to 340 and he turns left.
    const bool right = NormaliseHeading(asked - present) <= 180;
    const SoldierAction action = right ? ACTION_TURN_RIGHT : ACTION_TURN_LEFT;
    // He turns that way already, so the new goal in record.Heading is enough and the animation
    // runs on.
    if (record.CurrentAction == action)
        return;
    // When the direction is reversed, the heading reached so far is fixed first, or the new
    // animation would begin from the old one with a jerk.
    if (turns)
        g_lpSprite->SetAngles(record.hSprite, present, 0);
    SetAnimation(soldier, right ? ANIMATION_TURN_LYING_RIGHT : ANIMATION_TURN_LYING_LEFT);
    record.CurrentAction = action;
}

float CPlayerCharacter::GetTurnAboutHeading(int soldier, bool right) const
{
    constexpr int FRAMES = 6;
    constexpr float TURN = 11.25F;
    const SpriteSlot& sprite = g_lpSprite->Slot(m_Soldiers[soldier].hSprite);
    if (sprite.script.finished)
        return sprite.heading;
    const int frames = right ? FRAMES - sprite.frameNumber : sprite.frameNumber;
    // One frame is worth 11.25 / 6 = 1.875 degrees. At frame 2 a left turn adds 3.75, while a
    // right turn counts the frames from the other end and adds 4 * 1.875 = 7.5.
    return NormaliseHeading(sprite.heading + TURN / FRAMES * static_cast<float>(frames));
}

void CPlayerCharacter::TurnByKeys(int soldier)
{
    constexpr int ROOM_TO_WALK = 10;
    const float heading = g_lpSprite->Slot(m_Soldiers[soldier].hSprite).heading;
    // Only looks a short way along the present heading and ends the move if that is blocked; the
    // heading stays as it is.
    if (!HasRoomAlongHeading(soldier, heading, ROOM_TO_WALK, BODY_LEVELS))
        StopMove(soldier);
}
