/*
 * Makes beasts, takes their wounds and steers them from walking to fighting and back.
 * WorkOutNextActions moves them along a route and watches for contact, while ChooseNextActions,
 * which runs when an animation has ended, starts attacks or plans a new way. Both work on
 * CurrentAction, and in a fight on Frame, which holds a BeastStep here. StartAttack is the one
 * place that calls the derived class's TryAttack, and GoToAttackPosition is where a walk begins.
 * The methods about turning, such as NeedsTurn and Stand, are called from here at many points.
 */
#include "mission/creatures/Beast.h"

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>

// --- Creation.

int CBeast::BankOf(int record) const
{
    return Record(record).Variant;
}

bool CBeast::Create(int record, const NewCreature& request)
{
    WorldPoint at = request.at;
    // The variant is tested before anything is written, because MakeBody uses it as an index into
    // the three kinds: 0 to 2 pass.
    if (request.variant < 0 || request.variant >= std::ssize(m_Beast.kinds) ||
        !g_lpMonster->FindStandingCellNear(at, Table().footprint))
        return false;
    Record(record).Variant = request.variant;
    return MakeBody(record, at);
}

bool CBeast::Revive(int record, const WorldPoint& at)
{
    // The variant is still in the record from Create, so the beast comes back as the same kind,
    // though its skin is drawn anew. Unlike Create, this looks for no free cell and takes the
    // place as given.
    return MakeBody(record, at);
}

bool CBeast::MakeBody(int record, const WorldPoint& at)
{
    constexpr int SEEN_RED = 1; // through walls
    MonsterRecord& creature = Record(record);
    const BeastTable::Kind& kind = m_Beast.kinds[creature.Variant];
    // Needs at least one skin in the kind, or the remainder would be taken by zero.
    creature.SkinName = kind.skins[GameRand() % kind.skins.size()];
    creature.ModelParts[0] =
        g_lpDirect3D->LoadMeshRecord(kind.mesh, m_Beast.textureWidth, m_Beast.textureHeight);
    creature.Weapon = kind.statistics;
    TakeStatistics(creature);
    creature.CurrentAction = HUNTER_CREATED;
    creature.NextActions = Animations(STANDS);
    if (!MakeSprite(record, at, EVENT_CLASS_CREATURE, SEEN_RED))
        return false;
    // The scale belongs to the instance of the sprite, so it can't be set before MakeSprite has
    // succeeded.
    g_lpDirect3D->SetScale(g_lpSprite->Slot(creature.hSprite).instance, kind.scale);
    return true;
}

// --- Wounds.

bool CBeast::TakeDamage(int record, int damage, int kind, int attacker)
{
    // True means that the beast carries on, false that it was thrown over or has died. Harmless
    // kinds return before any mark of a hit is left, and a shove costs no health.
    MonsterRecord& creature = Record(record);
    if (m_Beast.harmless.Has(kind))
        return true;
    if (kind == DAMAGE_SHOVE)
        return !ThrowOver(record, m_Beast.fall, attacker);
    creature.Health -= damage;
    // Health of exactly 0 is still alive: with 10 left, 10 damage leaves it standing and 11 kills
    // it.
    if (creature.Health < 0)
    {
        // The fall is passed on when the table lets the beast be thrown and the damage doesn't
        // tear it apart; otherwise -1 goes in its place.
        Die(record, m_Beast.isThrown && !TearsApart(kind) ? m_Beast.fall : -1, attacker);
        return false;
    }
    creature.WasHit = 1;
    creature.LastHitTick = g_lpLocation->m_nMissionClock;
    Bleed(record, Table().gore.hit);
    return true;
}

// --- Its target.

bool CBeast::IsOnLevelOf(int record, int sprite)
{
    return RoundedLevel(g_lpSprite->GetPosition(Record(record).hSprite).z) ==
           RoundedLevel(g_lpSprite->GetPosition(sprite).z);
}

// The next one whose floor is wide enough.
static bool FindWideCellNear(CellPoint& cell, int clearance)
{
    constexpr int FARTHEST = 4;
    const MapGrid& grid = g_lpZoneMap->grid;
    for (int ring = 1; ring <= FARTHEST; ring++)
        for (int y = std::max(cell.y - ring, 0); y <= std::min(cell.y + ring, MAP_DEPTH - 1); y++)
            for (int x = std::max(cell.x - ring, 0); x < std::min(cell.x + ring, MAP_WIDTH); x++)
                if (IsOpenFloor(grid, x, y, cell.z - 1) && grid.CellFitsSize(x, y, cell.z - 1, clearance))
                {
                    // The loop bounds are read from cell, so it is written just before the return.
                    // Its level stays the same, and when nothing is found the caller's cell is
                    // untouched.
                    cell = {x, y, cell.z};
                    return true;
                }
    return false;
}

bool CBeast::TakesPosition(int record, const MonsterGroup& /*group*/, int /*soldier*/, CellPoint& cell) const
{
    // The level is compared first, as the search doesn't leave it. A cell that is too narrow is
    // replaced through the reference, so on true the caller must use cell as it is now.
    const int clearance = Table().footprint.clearance;
    return RoundedLevel(g_lpSprite->GetPosition(Record(record).hSprite).z) == cell.z &&
           (g_lpZoneMap->grid.CellFitsSize(cell.x, cell.y, cell.z - 1, clearance) ||
               FindWideCellNear(cell, clearance));
}

bool CBeast::HasLiveTarget(int record)
{
    // More than a question: a dead target is forgotten here. A living one still gives false while
    // the beast has no room to stand, but then the target is kept.
    MonsterRecord& creature = Record(record);
    if (g_lpMonster->IsCreatureAlive(creature.TargetCreature))
        return g_lpMonster->HasStandingRoom(record);
    creature.ForgetTarget();
    return false;
}

bool CBeast::TouchesTarget(int record) const
{
    const MonsterRecord& creature = Record(record);
    // A contactDistance of 0 switches this off, and then HasLiveTarget isn't reached and no target
    // is forgotten.
    return m_Beast.contactDistance > 0 && HasLiveTarget(record) &&
           DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) < m_Beast.contactDistance;
}

bool CBeast::FacesTarget(int record)
{
    // False has two meanings: there is no target, or the beast was told to face it and the pause
    // is queued. Either way it can't hit in this turn.
    const MonsterRecord& creature = Record(record);
    if (creature.TargetCreature == -1)
        return false;
    const float heading = AngleBetweenSprites(creature.hSprite, creature.TargetCreature);
    if (HeadingDifference(heading, g_lpSprite->Slot(creature.hSprite).heading) < m_Beast.aimTolerance)
        return true;
    g_lpMonster->SetFacing(record, heading);
    Queue(record, m_Beast.pause);
    return false;
}

// --- In every turn.

bool CBeast::BeforeAnimation(int record)
{
    // NeedsTurn also holds while a turning animation is current, so TurnToHeading is called again
    // and again until it has settled the heading.
    if (!NeedsTurn(record, Record(record).Heading))
        return true;
    TurnToHeading(record);
    return false;
}

void CBeast::WorkOutNextActions(int record)
{
    MonsterRecord& creature = Record(record);
    switch (creature.CurrentAction)
    {
    case HUNTER_WALKS:
    case HUNTER_WALKS_TO_PLACE:
        return FollowRouteStep(record, HUNTER_IDLE);
    case HUNTER_WALKS_TO_TARGET:
        FollowRouteStep(record, HUNTER_FIGHTS);
        // Tested after the route step, so contact wins over whatever action that step has set. The
        // fight begins with BEAST_DECIDES, and the attack itself is chosen when the animation has
        // ended.
        if (TouchesTarget(record))
        {
            creature.CurrentAction = HUNTER_FIGHTS;
            creature.Frame = BEAST_DECIDES;
            Stand(record);
        }
        return;
    case HUNTER_IDLE:
        return GoToAttackPosition(record);
    case HUNTER_FIGHTS:
        // Before an attack it merely stops walking once it touches the target. In the later steps
        // it must keep facing the target, or it falls back to idling and decides anew.
        if (creature.Frame == BEAST_DECIDES)
        {
            if (creature.MovingAnimation && TouchesTarget(record))
                Stand(record);
        }
        else if (!FacesTarget(record))
        {
            creature.CurrentAction = HUNTER_IDLE;
            creature.Frame = BEAST_DECIDES;
        }
        return;
    default:
        creature.CurrentAction = HUNTER_IDLE;
    }
}

void CBeast::FollowRouteStep(int record, int arrivalAction)
{
    MonsterRecord& creature = Record(record);
    // An empty route counts as arrival. A finished one with an attack cell set means there is
    // somewhere else to go.
    if (creature.route.State == ROUTE_EMPTY)
    {
        Stand(record);
        creature.CurrentAction = arrivalAction;
    }
    else if (creature.route.State == ROUTE_FINISHED && creature.AttackX != -1)
        GoToAttackPosition(record);
    else
        g_lpMonster->FollowRoute(record, arrivalAction);
}

void CBeast::GoToAttackPosition(int record, bool haltsBefore)
{
    MonsterRecord& creature = Record(record);
    // Counts calls, not time: with 2 in the timer, two calls do nothing and the third sets out.
    if (creature.ActionTimer > 0)
    {
        creature.ActionTimer--;
        return;
    }
    // Walking to the target ends at contact, walking to a place doesn't. PlanAgain asks for the
    // latter, or a beast that can't attack from where it touches its target would halt there
    // again.
    const int action =
        creature.TargetCreature == -1 || !haltsBefore ? HUNTER_WALKS_TO_PLACE : HUNTER_WALKS_TO_TARGET;
    // A walk that is already playing isn't restarted, and one that needs a turn first is left to
    // BeforeAnimation.
    if (SetOut(record, action) == RouteAnswer::Found && !NeedsTurn(record, creature.Heading) &&
        CurrentAnimation(record) != WalkAnimation(record))
        PlayAnimation(record, WalkAnimation(record));
}

// --- When an animation has ended.

int CBeast::WalkAnimation(int /*record*/) const
{
    return WALKS;
}

bool CBeast::StartAttack(int record)
{
    // TryAttack counts on a living target, so the order matters. The route is kept unless an
    // attack was really queued.
    if (!HasLiveTarget(record) || !TryAttack(record))
        return false;
    Record(record).CurrentAction = HUNTER_FIGHTS;
    g_lpMonster->ClearRoute(record, false);
    return true;
}

void CBeast::PlanAgain(int record)
{
    MonsterRecord& creature = Record(record);
    // Set to idle beforehand, so that the action tells afterwards whether it has set out. If it is
    // still idle, the beast stands.
    creature.CurrentAction = HUNTER_IDLE;
    FindNewPlace(record);
    GoToAttackPosition(record, false); // from here it could not attack
    Queue(record, creature.CurrentAction == HUNTER_IDLE ? STANDS : WalkAnimation(record));
}

bool CBeast::ChooseNextActions(int record)
{
    MonsterRecord& creature = Record(record);
    switch (creature.CurrentAction)
    {
    case HUNTER_WALKS:
    case HUNTER_WALKS_TO_PLACE:
    case HUNTER_WALKS_TO_TARGET:
        // Reset before StartAttack, so that a step set by TryAttack is not overwritten.
        creature.Frame = BEAST_DECIDES;
        if (!StartAttack(record))
        {
            const bool hasWay = creature.route.State != ROUTE_EMPTY && creature.route.GoalX != -1;
            Queue(record, hasWay ? WalkAnimation(record) : STANDS);
        }
        break;
    case HUNTER_CREATED:
    case HUNTER_IDLE:
        creature.Frame = BEAST_DECIDES;
        if (!StartAttack(record))
            PlanAgain(record);
        break;
    case HUNTER_FIGHTS:
        ChooseInFight(record);
        break;
    default:
        break;
    }
    return true;
}

void CBeast::ChooseInFight(int record)
{
    MonsterRecord& creature = Record(record);
    // Kept before the reset, since it decides what follows. After BEAST_ATTACKS comes the pause,
    // and when that ends the step is BEAST_DECIDES and a new attack is tried. BEAST_GOES_ON skips
    // the pause.
    const int step = creature.Frame;
    creature.Frame = BEAST_DECIDES;
    if (step == BEAST_ATTACKS)
        return Queue(record, m_Beast.pause);
    if (!StartAttack(record))
        PlanAgain(record);
}
