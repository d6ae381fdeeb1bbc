// Steps, rolls and leaps out of the line of fire, and the cover around a soldier.

#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>

// What a wall of that many levels is worth: 1 hides all of the soldier, 2 a part.
static int CoverOf(int height, int stance)
{
    constexpr int FULL_HEIGHT = 4;
    if (stance == STANCE_PRONE)
        return height > 0 ? 1 : 0;
    // One level is enough to shield a crouching soldier in part, but a standing one needs two.
    // Height 1 gives 2 crouching and 0 standing, and height 4 gives 1 to both.
    const int least = stance == STANCE_CROUCH ? 1 : 2;
    return height >= FULL_HEIGHT ? 1 : height >= least ? 2 : 0;
}

// Fills one value per side in the order of SIDES: y - 1, x + 1, x - 1, y + 1. Callers must read
// the result in that order.
std::array<int32_t, 4> CPlayerCharacter::FindCover(int soldier, int stance) const
{
    constexpr int HIGHEST_WALL = 4;
    constexpr std::array<std::array<int, 2>, 4> SIDES = {{{0, -1}, {1, 0}, {-1, 0}, {0, 1}}};
    CellPoint cell = Cell(soldier);
    if (stance == STANCE_PRONE)
    {
        // Whoever lies is covered by what stands before his head.
        float x = 0;
        float y = 0;
        // The cell moves one CELL_SIZE along his heading while its level stays, so all four sides
        // are then measured around that cell and not around his own.
        const float heading = g_lpSprite->Slot(m_Soldiers[soldier].hSprite).heading;
        PolarOffset(m_fPosX[soldier], m_fPosY[soldier], heading, CELL_SIZE, x, y);
        cell.x = CellOf(x);
        cell.y = CellOf(y);
    }
    std::array<int32_t, 4> cover{};
    for (size_t side = 0; side < SIDES.size(); side++)
    {
        const auto& [dx, dy] = SIDES[side];
        int height = 0;
        // Counting starts at the cell's own level and ends at the first empty one, so a block
        // hanging over a gap adds nothing.
        while (height < HIGHEST_WALL &&
               g_lpZoneMap->grid.GetCellType(cell.x + dx, cell.y + dy, cell.z + height) != CELL_EMPTY)
            height++;
        cover[side] = CoverOf(height, stance);
    }
    return cover;
}

namespace
{

struct Dodge
{
    int animation = -1; // none: the stance doesn't allow the move
    int heading = 0;    // beside the soldier's own
    int distance = 0;   // that must be free
};
struct DodgeRow
{
    Dodge standing;
    Dodge lying;
};
// Indexed by move - MOVE_AHEAD, so the rows must keep the order of the enumeration. An empty entry
// has animation -1, which StartEvasiveMove refuses.
constexpr std::array<DodgeRow, MOVE_HOP_RIGHT + 1 - MOVE_AHEAD> DODGES = {{
    {{ANIMATION_STEP_AHEAD, 0, 14}, {ANIMATION_CRAWL, 0, 40}},
    {{ANIMATION_STEP_LEFT, -90, 28}, {ANIMATION_LYING_ROLL_LEFT, -90, 28}},
    {{ANIMATION_STEP_RIGHT, 90, 28}, {ANIMATION_LYING_ROLL_RIGHT, 90, 28}},
    {{ANIMATION_STEP_BACK, 180, 15}, {ANIMATION_CRAWL_BACK, 180, 65}},
    {{ANIMATION_ROLL_LEFT, -90, 74}, {}},
    {{ANIMATION_ROLL_RIGHT, 90, 74}, {}},
    {}, // turns take no room
    {},
    {{ANIMATION_FLIP_BACK, 180, 64}, {}},
    {{ANIMATION_FLIP_AHEAD, 0, 64}, {}},
    {{ANIMATION_ROLL_AHEAD, 0, 64}, {}},
    {{ANIMATION_ROLL_OVER, 0, 64}, {}},
    {{ANIMATION_HOP_LEFT, -90, 48}, {}},
    {{ANIMATION_HOP_RIGHT, 90, 48}, {}},
}};

} // namespace

// Returns 0 if nothing was started. Otherwise an unasked move (now is false) gives 1, and an
// ordered one gives the action that the caller has to store.
int CPlayerCharacter::StartEvasiveMove(int soldier, int move, bool now)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Turns go first because they need no room and, unlike the other moves, are open to a
    // crouching soldier.
    if (move == MOVE_TURN_RIGHT || move == MOVE_TURN_LEFT)
        return TurnByStep(soldier, move == MOVE_TURN_RIGHT);
    // The range check also guards the index into DODGES.
    if (move < MOVE_AHEAD || move > MOVE_HOP_RIGHT || record.Stance == STANCE_CROUCH)
        return 0;

    constexpr int BODY_LEVELS = 4;
    const DodgeRow& row = DODGES[move - MOVE_AHEAD];
    const Dodge& dodge = record.Stance == STANCE_PRONE ? row.lying : row.standing;
    const float heading = g_lpSprite->Slot(record.hSprite).heading + static_cast<float>(dodge.heading);
    if (dodge.animation == -1 || !HasRoomAlongHeading(soldier, heading, dodge.distance, BODY_LEVELS))
        return 0;

    // An unasked move must pass one more test, and it stamps the clock from which
    // ChooseEvasiveMove measures its pause.
    if (!now)
    {
        if (!MayMoveUnasked(soldier, heading, dodge.distance))
            return 0;
        SetActions(soldier, Animations(dodge.animation));
        record.ActionLock = 1;
        record.LastEvasionTime = g_lpLocation->m_nMissionClock;
        return 1;
    }
    // For a selected, standing soldier with WalkOnForward set, the step ahead turns into a walk:
    // it takes the pace's animation and leaves him unlocked.
    const bool walksOn = move == MOVE_AHEAD && record.Stance == STANCE_STAND && record.WalkOnForward != 0 &&
                         record.Selected != 0;
    SetAnimation(soldier, walksOn ? int{StartPace(soldier)} : dodge.animation);
    SetActions(soldier, NO_ACTIONS);
    record.ActionLock = walksOn ? 0 : 1;
    return walksOn ? ACTION_KEY_WALK : ACTION_EVADE;
}

// A result of 0 leaves CurrentAction alone, as after a refused roll or a turn made on his feet.
void CPlayerCharacter::StartOrderedEvasion(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (const int action = StartEvasiveMove(soldier, record.EvasionKind, true); action != 0)
        record.CurrentAction = action;
}

// Unless he lies, the sprite turns by 4 degrees at once and 0 is returned, so a quarter turn takes
// 23 calls. Lying, he needs an animation and an action of his own.
int CPlayerCharacter::TurnByStep(int soldier, bool right)
{
    constexpr float STEP = 4;
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Stance != STANCE_PRONE)
    {
        const float heading = g_lpSprite->Slot(record.hSprite).heading + (right ? STEP : -STEP);
        g_lpSprite->SetAngles(record.hSprite, NormaliseHeading(heading), 0);
        return 0;
    }
    SetAnimation(soldier, right ? ANIMATION_TURN_LYING_RIGHT : ANIMATION_TURN_LYING_LEFT);
    SetActions(soldier, NO_ACTIONS);
    return ACTION_STANCE_CHANGE;
}

// Draws moves, each at most once, until there is room for one.
bool CPlayerCharacter::TryOneOf(int soldier, std::span<const EvasiveMove> moves, int mostTries)
{
    // One bit for each move already drawn. The list must hold from 1 to 32 moves, and mostTries
    // may not exceed its length, or the loop would run out of new moves and never end.
    uint32_t tried = 0;
    for (int tries = 0; tries < mostTries;)
    {
        const size_t drawn = GameRand() % moves.size();
        // A repeated draw costs a random number but no try.
        if (tried >> drawn & 1)
            continue;
        tried |= 1U << drawn;
        tries++;
        if (StartEvasiveMove(soldier, moves[drawn], false))
            return true;
    }
    return false;
}

// Only for an unselected soldier on his feet who has a unit as target, isn't walking and isn't
// holding his place.
bool CPlayerCharacter::ChooseEvasiveMove(int soldier)
{
    constexpr int PAUSE = 4; // steps of the mission clock
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Stance != STANCE_STAND || record.Selected || record.HoldsPlace != 0 ||
        record.MoveSpeed == PACE_WALK || record.FireTarget == -1 || !IsUnitTarget(record.FireTargetKind) ||
        g_lpLocation->m_nMissionClock - record.LastEvasionTime < PAUSE)
        return false;

    const GameRandScope scope(g_nLastPostedSeed);
    // One time in five he stays where he is.
    if (GameRand() % 5 == 2)
        return false;
    const int distance = DistanceBetweenSprites(record.hSprite, GetTargetSprite(record.FireTarget));
    constexpr int CLOSE = 96;
    constexpr int FAR = 192;

    // Walking was ruled out above, so this is every pace but walking and jogging. Nearer than 96
    // he only backs off; otherwise up to seven of the nine moves are tried.
    if (record.MoveSpeed != PACE_JOG)
    {
        if (distance < CLOSE)
            return StartEvasiveMove(soldier, (GameRand() & 1) != 0 ? MOVE_FLIP_BACK : MOVE_BACK, false) != 0;
        constexpr std::array MOVES = {MOVE_AHEAD, MOVE_BACK, MOVE_HOP_LEFT, MOVE_HOP_RIGHT, MOVE_ROLL_RIGHT,
            MOVE_ROLL_LEFT, MOVE_FLIP_AHEAD, MOVE_FLIP_BACK, MOVE_ROLL_AHEAD};
        return TryOneOf(soldier, MOVES, 7);
    }
    if (distance >= CLOSE && distance <= FAR)
    {
        constexpr std::array MOVES = {
            MOVE_AHEAD, MOVE_BACK, MOVE_LEFT, MOVE_RIGHT, MOVE_HOP_LEFT, MOVE_HOP_RIGHT};
        return TryOneOf(soldier, MOVES, 4);
    }
    // Here he is nearer than 96 or farther than 192, so he first tries to mend the distance and
    // dodges sideways only if that fails.
    if (StartEvasiveMove(soldier, distance < CLOSE ? MOVE_BACK : MOVE_AHEAD, false))
        return true;
    // Each row holds the same four moves in another order. The draw decides which is tried first,
    // and any_of stops at the first that starts.
    constexpr std::array<std::array<EvasiveMove, 4>, 4> SIDEWAYS = {{
        {MOVE_LEFT, MOVE_HOP_LEFT, MOVE_RIGHT, MOVE_HOP_RIGHT},
        {MOVE_RIGHT, MOVE_HOP_RIGHT, MOVE_LEFT, MOVE_HOP_LEFT},
        {MOVE_HOP_RIGHT, MOVE_RIGHT, MOVE_HOP_LEFT, MOVE_LEFT},
        {MOVE_HOP_LEFT, MOVE_LEFT, MOVE_HOP_RIGHT, MOVE_RIGHT},
    }};
    return std::ranges::any_of(SIDEWAYS[GameRand() & 3],
        [&](EvasiveMove move) { return StartEvasiveMove(soldier, move, false) != 0; });
}
