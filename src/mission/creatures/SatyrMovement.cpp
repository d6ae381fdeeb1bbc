// How Satyrs walk, and how they change from men into beasts and back.

#include "mission/creatures/Satyr.h"
#include "mission/creatures/SatyrAnimations.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"

// Must equal SPINS in Satyr.cpp, where the same action bars new positions and is listed as busy.
constexpr int SPINS = 18; // an action

// --- Animations.

int CSatyr::DefaultAnimation(int record) const
{
    // IsLow comes first because a low creature is also a beast and would otherwise get the
    // standing animation.
    return IsLow(record) ? SATYR_READY_TO_RUN : IsBeast(record) ? SATYR_STAND : SATYR_STAND_AS_MAN;
}

int CSatyr::ReadyAnimation(int record) const
{
    return IsLow(record) ? SATYR_READY_TO_RUN : IsBeast(record) ? SATYR_READY : SATYR_READY_AS_MAN;
}

int CSatyr::RiseAnimation() const
{
    return SATYR_POP_UP;
}

int CSatyr::WalkAnimation(int record) const
{
    constexpr int CLOSE = 71, CLOSE_TO_STAIRS = 101;
    const MonsterRecord& creature = Record(record);
    if (!IsBeast(record))
        return SATYR_WALK_AS_MAN;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    // It stalks near stairs, near its next cell, without a target, or close to the target.
    // MOVES_OFF lifts the last of these: 60 away from its enemy it would stalk in pursuit, but may
    // run in retreat. The test for -1 stands before the distance to the target, which needs a real
    // sprite.
    const bool stalks = creature.RouteLocked || DistanceToLevelChange(record) < CLOSE_TO_STAIRS ||
                        creature.TargetCreature == -1 ||
                        DistanceBetweenPoints(at, FloorCentre(creature.RouteCell())) < CLOSE ||
                        (creature.Frame != MOVES_OFF &&
                            DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) < CLOSE);
    // Getting down and getting up are animations of their own, so a change of pace passes through
    // one of them: stalk, drop, run, and pop up before it stalks again.
    if (IsLow(record))
        return stalks ? SATYR_POP_UP : SATYR_RUN;
    return stalks ? SATYR_STALK : SATYR_DROP_TO_RUN;
}

Flight CSatyr::StairsAnimations(int record, bool upward) const
{
    // The three stages follow each other in the table, so a beast going up gets 8, 9 and 10, and a
    // man going down 26, 27 and 28.
    const int start = IsBeast(record) ? (upward ? SATYR_TO_STAIRS_UP : SATYR_TO_STAIRS_DOWN)
                      : upward        ? SATYR_TO_STAIRS_UP_AS_MAN
                                      : SATYR_TO_STAIRS_DOWN_AS_MAN;
    return {start, start + 1, start + 2, 1};
}

void CSatyr::GiveUpPlace(int record)
{
    // Only an upright beast can step aside; for the others nothing is queued and the running
    // script goes on.
    if (!IsBeast(record) || IsLow(record))
        return;
    if (const int step = PickSidestep(record); step != -1)
    {
        Queue(record, step);
        g_lpSprite->StopScript(Record(record).hSprite); // before somebody else stands there
    }
}

void CSatyr::Stop(int record, bool clears)
{
    MonsterRecord& creature = Record(record);
    // A spin has to run to its end, since only EndSpin settles which sprite and form are in use.
    if (creature.CurrentAction == SPINS)
        return;
    creature.Frame = DECIDES;
    // A low creature rises here, as its default animation would keep it on all fours. One that
    // already plays the right animation is not started again.
    const int halt = IsLow(record) ? SATYR_POP_UP : DefaultAnimation(record);
    if (CurrentAnimation(record) != halt)
        PlayAnimation(record, halt);
    // Without clears only the plan of the fight and the animation are reset; the route and the
    // action remain.
    if (!clears)
        return;
    creature.CurrentAction = HUNTER_IDLE;
    g_lpMonster->ClearRoute(record, true);
}

void CSatyr::Stand(int record)
{
    if (Record(record).CurrentAction != SPINS && CurrentAnimation(record) != SATYR_POP_UP)
        PlayAnimation(record, ReadyAnimation(record));
}

// --- The change.

bool CSatyr::ChangeForm(int record)
{
    // A man changes only when the target is nearer than this. ChooseNextActions asks a man to
    // change only when he has a target, so the distance can be measured.
    constexpr int FAR = 500;
    MonsterRecord& creature = Record(record);
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    if (IsAllied(record, false) || creature.RouteLocked || !group || !g_lpMonster->HasStandingRoom(record))
        return false;
    const bool wasBeast = IsBeast(record);
    if (!wasBeast && DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) >= FAR)
        return false;
    for (const GroupMember& mate : group->Members)
    {
        if (mate.Record == -1)
            continue;
        // A man waits until the first filled place of the group holds a beast: with places -1, 7
        // and 9, creature 7 may change at once and 9 after it. A beast looks at every mate and
        // waits while one of them spins, so they turn back one at a time.
        if (mate.Record != record &&
            (wasBeast ? Record(mate.Record).CurrentAction == SPINS : !IsBeast(mate.Record)))
            return false;
        if (!wasBeast)
            break; // the others wait for the first one alone
    }

    const int shown = creature.hSprite;
    const int other = wasBeast ? creature.hDisguiseSprite : creature.hBeastSprite;
    SpriteSlot& next = g_lpSprite->Slot(other);
    const SpriteSlot& now = g_lpSprite->Slot(shown);
    // The unused sprite has stayed where the last change left it, so it must be brought to the
    // same spot and heading before it is shown.
    next.x = now.x;
    next.y = now.y;
    next.z = now.z;
    g_lpSprite->SetAngles(other, now.heading, 0);
    g_lpSprite->SetVisible(other, 1);
    g_lpSprite->Slot(shown).spriteClass = EVENT_CLASS_CREATURE; // the mask has fallen

    // The other one spins with it, unseen at first.
    g_lpMonster->ClearRoute(record, true);
    // The other form is put into hSprite just long enough to start its animation; then the old one
    // returns, as it stays the unit until EndSpin.
    creature.hSprite = other;
    PlayAnimation(record, wasBeast ? SATYR_SPIN_AS_MAN : SATYR_SPIN_INTO_BEAST);
    creature.hSprite = shown;
    Queue(record, wasBeast ? SATYR_SPIN_OUT_OF_BEAST : SATYR_SPIN_AS_MAN);
    // PreviousAction holds what EndSpin will take up: fighting for a new beast, idling for a new
    // man.
    creature.PreviousAction = wasBeast ? HUNTER_IDLE : HUNTER_FIGHTS;
    creature.CurrentAction = SPINS;
    creature.Frame = DECIDES;
    next.hidden = true;
    return true;
}

void CSatyr::FadeForms(int record)
{
    // Frames 0 to 4 show the old form alone, and from frame 20 only the new one. Between them both
    // are drawn with opposite levels: frame 12 gives step 2 and level 2 for each, frame 5 gives 1
    // for the old and 3 for the new. The remainder turns level 4 into 0, which falls only to the
    // form that is hidden.
    constexpr int STEP = 5, STEPS = 4; // frames, and levels from one form to the other
    const MonsterRecord& creature = Record(record);
    SpriteSlot& shown = g_lpSprite->Slot(creature.hSprite);
    SpriteSlot& next = g_lpSprite->Slot(IsBeast(record) ? creature.hDisguiseSprite : creature.hBeastSprite);
    const int step = std::min(shown.frameNumber / STEP, STEPS);
    shown.hidden = step == STEPS;
    next.hidden = step == 0;
    shown.fadeLevel = static_cast<uint8_t>(step % STEPS);
    next.fadeLevel = static_cast<uint8_t>((STEPS - step) % STEPS);
}

void CSatyr::EndSpin(int record)
{
    MonsterRecord& creature = Record(record);
    // This is the form being entered, the opposite of what SatyrState still says.
    const bool isBeast = !IsBeast(record);
    creature.SatyrState = isBeast ? SATYR_BEAST : SATYR_HUMAN;
    // Kept before TakeForm, because the old sprite must still be hidden once hSprite names the new
    // one.
    const int old = creature.hSprite;
    g_lpMonster->TakeForm(record, isBeast ? creature.hBeastSprite : creature.hDisguiseSprite);
    g_lpSprite->SetVisible(old, 0);
    g_lpSprite->Slot(old).hidden = true;
    SpriteSlot& shown = g_lpSprite->Slot(creature.hSprite);
    shown.hidden = false;
    shown.fadeLevel = g_lpSprite->Slot(old).fadeLevel = 0;
    shown.spriteClass = isBeast ? EVENT_CLASS_CREATURE : EVENT_CLASS_CREATURE_UNCREDITED;
    creature.CurrentAction = creature.PreviousAction;
    creature.PreviousAction = -1;
    // With this stance IsLow is false, so the new form begins upright.
    creature.Stance = STANCE_STAND;
}

// --- In every turn.

void CSatyr::WorkOutNextActions(int record)
{
    if (StepClimb(record))
        return;
    MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    // Dropping, rising and stepping aside play to their end; turning or following the route would
    // disturb them. A spin is let through because its fading has to be worked out on every call.
    const bool isBusy = animation == SATYR_DROP_TO_RUN || animation == SATYR_POP_UP ||
                        (animation >= SATYR_STEP_LEFT && animation <= SATYR_VAULT_RIGHT);
    if (creature.CurrentAction != SPINS && isBusy)
        return;
    switch (creature.CurrentAction)
    {
    case HUNTER_FIGHTS:
        if (creature.Frame == MOVES_OFF)
        {
            FollowRouteStep(record, HUNTER_FIGHTS);
            // Once the retreat has no route left, DECIDES lets the next choice attack again.
            if (creature.route.State == ROUTE_EMPTY)
                creature.Frame = DECIDES;
        }
        else if (creature.Frame != RETREATS && creature.TargetCreature != -1 && !creature.MovingAnimation)
            FaceTarget(record);
        return;
    case SPINS:
        return FadeForms(record);
    default:
        GoOn(record);
    }
}

// --- When an animation has ended.

bool CSatyr::ChooseNextActions(int record)
{
    if (!BeginChoice(record))
        return true;
    MonsterRecord& creature = Record(record);
    // Read now, because the attempts below can change CurrentAction before the last line asks
    // whether it had been standing.
    const bool isStanding = creature.CurrentAction == HUNTER_CREATED || creature.CurrentAction == HUNTER_IDLE;
    if (creature.CurrentAction == SPINS)
    {
        // The form has to change first, since ReadyAnimation picks the animation by it.
        EndSpin(record);
        Queue(record, ReadyAnimation(record));
        return true;
    }
    // It gets up before any change of form or attack, so neither starts from all fours without a
    // route.
    if (IsLow(record) && (creature.TargetCreature == -1 || creature.route.State == ROUTE_EMPTY))
    {
        Queue(record, SATYR_POP_UP);
        return true;
    }
    // Who has a target hunts it as a beast, and who has none looks harmless.
    if (IsBeast(record) != (creature.TargetCreature != -1) && ChangeForm(record))
        return true;
    if (creature.CurrentAction == HUNTER_FIGHTS)
        return ChooseInFight(record);
    if (TryAttack(record))
        return true;
    QueueWalk(record);
    // Only one that was standing is tested for being inside a wall, and false means that it died
    // there.
    return !isStanding || !DiesInWall(record);
}

bool CSatyr::ChooseInFight(int record)
{
    MonsterRecord& creature = Record(record);
    if (creature.Frame == STEPS_ASIDE)
    {
        // Cleared before the attempt, so a step aside is tried once; with no room the code goes on
        // to attack.
        creature.Frame = DECIDES;
        if (const int step = PickSidestep(record); step != -1)
        {
            Queue(record, step);
            return true;
        }
    }
    if (creature.Frame == RETREATS)
    {
        // Set before the way is planned, because WalkAnimation reads it and then lets the beast
        // run although its enemy is close.
        creature.Frame = MOVES_OFF;
        // An AttackX of -1 means that no place to retreat to was set; then there is nowhere to go
        // and it counts as alive.
        const bool lives = creature.AttackX == -1 || GoToAttackPosition(record, HUNTER_FIGHTS);
        // If going there queued nothing, a walk is queued so that the creature is not left without
        // an animation.
        if (creature.NextActions[0] == -1)
            QueueWalk(record);
        return lives;
    }
    if (creature.Frame == MOVES_OFF)
    {
        QueueWalk(record);
        return true;
    }
    if (TryAttack(record))
        return true;
    if (creature.TargetCreature == -1)
    {
        BecomeIdle(record);
        return true;
    }
    // It has a target but could not attack it from here, so it leaves the fight's plan and works
    // out a way to the target again.
    return PlanAgain(record, HUNTER_WALKS_TO_TARGET);
}
