/*
 * Carries a soldier's power from the order to its end, with all of its state kept in the
 * SoldierRecord. UsePower checks and starts a power; most kinds then run as ACTION_POWER_EFFECT,
 * which StepPowerAction advances by a turn count or by the animation being shown, while
 * OnPowerStrikes deals the assault when the animation script sends its event. Powers that last set
 * PendingPower and a timer, and UpdatePowerTimer leads them to EndPower, which may begin
 * ACTION_POWER_RELEASE or be refused and tried again. BreakOffPower skips those stages and clears
 * everything at once. PowerKind and PowerLevel must stay unchanged until the release is over,
 * because each stage chooses its branch by them.
 */
#include "mission/squad/Powers.h"

#include "map/RouteFinder.h"
#include "mission/creatures/Initiate.h"
#include "mission/level/DoorTable.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/squad/Specialities.h"
#include "mission/units/ClosedPlaces.h"
#include "mission/units/UnaskedPlaces.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Shots.h"
#include "render/ScriptCommands.h"

#include <algorithm>

namespace
{

constexpr int FORM_CHANGES = 11; // turns after a power has begun, or has begun to end
constexpr int FORM_IS_CHANGED = 26;

// Everybody whom the caller's player leads, on every machine the same.
bool IsMateOf(const SoldierRecord& caller, const SoldierRecord& other)
{
    // The caller is left out by comparing addresses, so both arguments have to be references into
    // Soldiers(); a copy of the caller's record would count as his own mate.
    return &caller != &other && other.IsInPlay() && other.hSprite != -1 &&
           IsPlayersSoldier(other.SoldierKind) && OwnerOf(caller) == OwnerOf(other);
}
// Whoever climbs, rides or wears another shape has to stay where he is.
bool CanBeCalled(const SoldierRecord& mate)
{
    return !mate.IsOnStairs() && !g_lpDoors->IsRiding(mate.hSprite) && mate.CarrierCreature == -1 &&
           !mate.IsUsingPower();
}

// How far the soldier has faded when that frame of the gesture is shown.
uint8_t FadeAt(int frame)
{
    // The result is the number of steps already reached: frame 11 gives 0, frame 12 gives 1, frame
    // 21 gives 2, and from frame 26 on it is 3, which equals MOST_FADED. ProgressEndingPower
    // relies on that maximum when it subtracts.
    constexpr std::array STEPS = {12, 20, 26};
    return static_cast<uint8_t>(std::ranges::count_if(STEPS, [frame](int step) { return frame >= step; }));
}

} // namespace

// --- The call.

// To which one can walk from the caller, and not through a door that is shut.
static CellPoint FindPlaceBeside(int soldier, int mate)
{
    const CPlayerCharacter& squad = *g_lpPlayerCharacter;
    constexpr int FARTHEST = 4;
    const CellPoint own = squad.Cell(soldier);
    // Shut doors are marked for the route finder before the first flood, and only within FARTHEST
    // cells on the caller's own floor, as the flood takes no more than that many generations.
    ClosedPlaces doors(g_lpZoneMap->grid);
    for (int y = own.y - FARTHEST; y <= own.y + FARTHEST; y++)
        for (int x = own.x - FARTHEST; x <= own.x + FARTHEST; x++)
            if (g_lpZoneMap->grid.GetCellType(x, y, own.z) == CELL_CLOSED)
                doors.Close({x, y, own.z});
    // The flood is repeated with one more generation each time, so a cell one step away is
    // preferred to one that needs two, whatever order the flood lists its cells in. The caller's
    // own cell is part of the search but is never given out.
    for (int steps = 1; steps <= FARTHEST; steps++)
        for (const ReachedCell& reached :
            g_lpLocation->m_pRouteFinder->FloodReachable({.start = own, .generations = steps}))
            if (reached.cell != own && CPlayerCharacter::CanStandAt(reached.cell) &&
                MayComeUnasked(reached.cell) && squad.IsCellClearOfSprites(reached.cell, mate))
                return reached.cell;
    // An empty CellPoint means that no place was found; GatherSquad recognises it by an x of -1
    // and leaves that mate where he is.
    return {};
}

// Moves the mates one after another in the order of their records. Each is tested anew here, since
// ten turns have passed since the sparks flew and somebody may have begun to climb or ride in the
// meantime.
static void GatherSquad(int soldier)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    const SoldierRecord& caller = Soldiers()[soldier];
    for (int mate = 0; mate < std::ssize(Soldiers()); mate++)
    {
        SoldierRecord& record = Soldiers()[mate];
        if (!IsMateOf(caller, record) || !CanBeCalled(record))
            continue;
        const CellPoint place = FindPlaceBeside(soldier, mate);
        if (place.x == -1)
            continue;
        // Kneeling is ended before the move, and the orders and target that belonged to the old
        // place are dropped after it, so that he doesn't act on them from the new one.
        squad.EndKneeling(mate);
        squad.PlaceSoldierAtCell(mate, {place.x, place.y, place.z - 1});
        record.CurrentAction = ACTION_CREATED; // in this turn he would still rest on the floor that he leaves
        squad.SetAnimation(mate, RestingAnimation(record.Stance));
        g_lpDirect3D->SetGunMode(g_lpSprite->Slot(record.hSprite).instance, GUN_AIMED);
        record.ActionLock = 0;
        squad.CancelPendingOrder(mate);
        squad.ClearTarget(mate);
        // Rebuilt within the loop and not after it, so that the grid already shows this mate in
        // his new place when the next one is dealt with.
        g_lpLocation->BuildOccupancyGrid();
        SpawnPowerEffect(FloorCentre(place));
        // He stays hidden behind the sparks until ShowCalledMates runs ten turns later. If the
        // call is interrupted before that, BreakOffPower has to show him.
        g_lpSprite->Slot(record.hSprite).hidden = true;
    }
}

// Shows every mate who wears no other shape, whether or not he was moved; for those who were
// visible anyway this changes nothing. Wearers of a creature's form are passed over, as their own
// sprite must not appear beside it.
static void ShowCalledMates(int soldier)
{
    for (const SoldierRecord& mate : Soldiers())
        if (IsMateOf(Soldiers()[soldier], mate) && mate.CarrierCreature == -1)
            g_lpSprite->Slot(mate.hSprite).hidden = false;
}

// --- Beginning and end.

bool IsFreeForPower(int soldier)
{
    const SoldierRecord& record = Soldiers()[soldier];
    return record.IsInPlay() && IsPlayersSoldier(record.SoldierKind) && !record.PendingPower &&
           !record.ActivePower && !record.ActionLock && record.CarrierCreature == -1 &&
           !g_lpDoors->IsRiding(record.hSprite) && g_lpPlayerCharacter->HasStandingRoom(soldier);
}

// Asks for what a certain level needs beyond energy and a free soldier: a cell for the double, an
// unused form for the shape, a creature that can be stunned for the first assault. The other
// powers need nothing more. The cell found for the double is not kept; only whether there is one
// matters.
static bool CanStartPower(int soldier, int target)
{
    const SoldierRecord& record = Soldiers()[soldier];
    CellPoint beside;
    if (Confuses(record, CONFUSES_BY_DOUBLE))
        return g_lpPlayerCharacter->FindStandingCellNear(soldier, beside);
    if (Confuses(record, CONFUSES_BY_SHAPE))
        return FindForm(MONSTER_INITIATE, FIRST_INITIATE_ALLY) != -1;
    return record.PowerKind != POWER_ASSAULT || record.PowerLevel != 0 || CanBeStunned(target);
}

// With both hands free, and on his feet.
static void PlayPower(int soldier, int animation)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SoldierRecord& record = Soldiers()[soldier];
    // An armed soldier slings his weapon first and takes it up again afterwards. An unarmed one
    // gets a pause instead and nothing at the end, so ANIMATION_UNSLING never comes for him, and
    // code that waits for it needs another way to finish.
    const bool isArmed = IsArmed(record);
    const int lead = isArmed ? ANIMATION_SLING : ANIMATION_PAUSE_STANDING;
    const int end = isArmed ? ANIMATION_UNSLING : -1;
    if (record.Stance == STANCE_PRONE)
    {
        squad.SetAnimation(soldier, ANIMATION_RISE_TO_CROUCH);
        // One animation is started at once and the rest wait in the queue, with -1 for the unused
        // places. An armed soldier who lies prone goes through rising to a crouch, rising,
        // slinging, the gesture and unslinging.
        squad.SetActions(soldier, {ANIMATION_RISE, lead, animation, end, -1});
    }
    else if (record.Stance == STANCE_CROUCH)
    {
        squad.SetAnimation(soldier, ANIMATION_RISE);
        squad.SetActions(soldier, {lead, animation, end, -1, -1});
    }
    else
    {
        squad.SetAnimation(soldier, lead);
        squad.SetActions(soldier, {animation, end, -1, -1, -1});
    }
    BeginPowerAction(soldier, ACTION_POWER_EFFECT);
}

void BeginPowerAction(int soldier, SoldierAction action)
{
    SoldierRecord& record = Soldiers()[soldier];
    record.CurrentAction = action;
    // The steps add one before they compare, so the first step after this is turn 1. The lock is
    // what makes IsFreeForPower refuse another power until EndPowerAction takes it away.
    record.ActionCounter = 0;
    record.ActionLock = 1;
}

static void StartPowerEffect(int soldier)
{
    SpawnPowerEffect(g_lpPlayerCharacter->Position(soldier));
    BeginPowerAction(soldier, ACTION_POWER_EFFECT);
}

// It tears at the nerves of whoever does it.
static void UseAssaultPower(int soldier)
{
    constexpr int32_t MOST = 100;
    SoldierRecord& record = Soldiers()[soldier];
    // Only the first level has a single target to face; the others work from the direction in
    // which the soldier already stands or all around him.
    if (record.PowerLevel == 0)
        g_lpSprite->SetAngles(record.hSprite, AngleBetweenSprites(record.hSprite, record.PowerTarget), 0);
    PlayPower(soldier, ANIMATION_ASSAULT + record.PowerLevel);
    // The same amount that is taken as energy is added to the panic, up to 100. With a panic of
    // 60, the second level adds 50 and leaves 100, not 110.
    record.Panic = std::min(record.Panic + POWER_PRICES[record.PowerLevel].amount, MOST);
}

static void StartPower(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    if (record.PowerKind == POWER_ASSAULT)
        return UseAssaultPower(soldier);
    if (Confuses(record, CONFUSES_UNSEEN))
        return PlayPower(soldier, ANIMATION_CONFUSE);
    if (Confuses(record, CONFUSES_BY_DOUBLE))
    {
        // The double is there at once, so no power action is begun here, and the power counts as
        // pending straight away. The other confusing powers set PendingPower only when their
        // change is complete.
        g_lpPlayerCharacter->ToggleDecoy(soldier);
        record.PendingPower = 1;
        return;
    }
    if (record.PowerKind == POWER_DISPLACE)
        PlayPower(soldier, ANIMATION_DISPLACE);
    // Reached by the call and by the borrowed shape. The call has both its gesture and the sparks,
    // and beginning the same action a second time merely sets the same values again.
    StartPowerEffect(soldier);
}

void UsePower(int soldier, int level, int target)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SoldierRecord& record = Soldiers()[soldier];
    // While a power is pending, any further use means ending it, whatever level was asked for, and
    // costs nothing.
    if (record.PendingPower)
    {
        EndPower(soldier);
        return;
    }
    // FindPower has to come first: it rejects levels that this kind doesn't have, and CanPay would
    // throw on a level outside the price table.
    if (!FindPower(record.PowerKind, level) || !CanPay(record, level) || !IsFreeForPower(soldier))
        return;
    // The level is stored before the next check because CanStartPower reads it from the record.
    record.PowerLevel = level;
    if (!CanStartPower(soldier, target))
        return;
    squad.CancelPendingOrder(soldier);
    squad.ClearTarget(soldier);
    squad.StopSoldier(soldier);
    record.PowerTarget = target;
    StartPower(soldier);
    // Paid only after every refusal is behind us. The second level takes 50 from place 2 of
    // PowerEnergy, so 60 there become 10.
    record.PowerEnergy[POWER_PRICES[level].energy] -= POWER_PRICES[level].amount;
}

// Returns false when the power can't end yet, and then changes nothing. For the shape and for
// being unseen, true means only that the release has begun; the double is gone at once.
static bool ReleaseMindPower(int soldier)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SoldierRecord& record = Soldiers()[soldier];
    if (!squad.HasStandingRoom(soldier))
        return false;
    if (Confuses(record, CONFUSES_BY_SHAPE))
    {
        SpawnPowerEffect(squad.Position(soldier));
        BeginPowerAction(soldier, ACTION_POWER_RELEASE);
    }
    else if (Confuses(record, CONFUSES_UNSEEN))
    {
        if (record.ActionLock)
            return false; // he finishes what he is doing
        squad.GoOnAfterwards(soldier);
        squad.ResetRoute(soldier);
        squad.ClearTarget(soldier);
        PlayPower(soldier, ANIMATION_CONFUSE);
        // PlayPower has just set ACTION_POWER_EFFECT. Left so, the same gesture would be treated
        // as a start and make him unseen again.
        record.CurrentAction = ACTION_POWER_RELEASE;
    }
    else if (Confuses(record, CONFUSES_BY_DOUBLE))
        squad.ToggleDecoy(soldier);
    return true;
}

bool EndPower(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    // A speciality that is at work goes before a pending power, and only one of the two is asked
    // to end.
    const bool hasEnded =
        record.ActivePower ? EndSpecialityPower(soldier) : record.PendingPower && ReleaseMindPower(soldier);
    // Set even when the end was refused. The next UpdatePowerTimer then counts from 0 to -1 and
    // tries again, and so on in each turn until it succeeds.
    record.PowerTimer = 0; // as soon as there is room
    if (hasEnded)
        record.PendingPower = record.ActivePower = 0;
    return hasEnded;
}

// Asks neither for standing room nor for a free moment and plays no release, so it must undo by
// hand whatever stage the power had reached: the double, the worn form, hidden mates and the
// fading.
void BreakOffPower(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    // ToggleDecoy works both ways, so it may be called only while the double is out; otherwise it
    // would bring one forth.
    if (record.PendingPower && Confuses(record, CONFUSES_BY_DOUBLE))
        g_lpPlayerCharacter->ToggleDecoy(soldier);
    if (record.ActivePower)
        record.SpendSkill(record.Skill);
    if (record.CarrierCreature != -1)
        LeaveCreatureForm(soldier);
    if (record.CurrentAction == ACTION_POWER_EFFECT && record.PowerKind == POWER_DISPLACE)
        ShowCalledMates(soldier);
    g_lpSprite->Slot(record.hSprite).fadeLevel = 0;
    record.PendingPower = record.ActivePower = record.PowerTimer = record.TakesShape = 0;
}

void UpdatePowerTimer(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    // The count goes down only while a power is at work. From 1000 it reaches 0 after 1000 calls,
    // and the next one ends the power.
    if ((record.ActivePower || record.PendingPower) && --record.PowerTimer < 0)
        EndPower(soldier);
}

// --- In every turn, and when their animations have ended.

static void BecomeUnseen(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    // ProgressStartingPower may come here in every turn of the unslinging, and
    // FinishPowerAnimation once more after it. Without this return each call would set the timer
    // back to its full length.
    if (record.PendingPower)
        return;
    g_lpSprite->Slot(record.hSprite).fadeLevel = MOST_FADED;
    record.PendingPower = 1;
    record.PowerTimer = record.PowerDuration = LONGEST_POWER;
}

// The call and the shape go by the turn count, the fading by the animation shown. The assault has
// no branch here: its blows come through OnPowerStrikes and its end through FinishPowerAnimation.
static void ProgressStartingPower(int soldier)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    constexpr int SPARKS_FLY = 35, MATES_COME = 45, MATES_ARE_SEEN = 55, CALL_IS_OVER = 61;
    SoldierRecord& record = Soldiers()[soldier];
    const int turn = ++record.ActionCounter;
    record.ActionLock = 1;
    if (record.TakesShape)
        return;
    if (record.PowerKind == POWER_DISPLACE)
    {
        if (turn == SPARKS_FLY)
        {
            // The sparks mark where the mates stand before they vanish; GatherSquad makes a second
            // set where they arrive.
            for (const SoldierRecord& mate : Soldiers())
                if (IsMateOf(record, mate) && CanBeCalled(mate))
                    SpawnPowerEffect(squad.Position(static_cast<int>(&mate - Soldiers().data())));
        }
        else if (turn == MATES_COME)
            GatherSquad(soldier);
        else if (turn == MATES_ARE_SEEN)
            ShowCalledMates(soldier);
        else if (turn >= CALL_IS_OVER)
            EndPowerAction(soldier);
    }
    else if (Confuses(record, CONFUSES_BY_SHAPE))
    {
        if (turn == FORM_CHANGES)
            TakeInitiateForm(soldier);
        else if (turn >= FORM_IS_CHANGED)
        {
            EndPowerAction(soldier);
            // If no form was taken at turn 11, there is no carrier, so the power isn't pending and
            // UpdatePowerTimer leaves the timer set below alone.
            record.PendingPower = record.CarrierCreature != -1;
            record.PowerTimer = record.PowerDuration = LONGEST_POWER;
        }
    }
    else if (Confuses(record, CONFUSES_UNSEEN))
    {
        if (squad.CurrentAnimation(soldier) == ANIMATION_CONFUSE)
            g_lpSprite->Slot(record.hSprite).fadeLevel = FadeAt(g_lpSprite->Slot(record.hSprite).frameNumber);
        else if (squad.CurrentAnimation(soldier) == ANIMATION_UNSLING)
            BecomeUnseen(soldier);
    }
}

// EndPower has already cleared PendingPower by now, so the lock is renewed in each turn to keep
// him from starting something else before he is himself again.
static void ProgressEndingPower(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    const int turn = ++record.ActionCounter;
    record.ActionLock = 1;
    if (record.TakesShape)
        WatchRevertingForm(soldier);
    else if (Confuses(record, CONFUSES_BY_SHAPE))
    {
        if (turn == FORM_CHANGES)
            LeaveCreatureForm(soldier);
        else if (turn >= FORM_IS_CHANGED)
            EndPowerAction(soldier);
    }
    else if (g_lpPlayerCharacter->CurrentAnimation(soldier) == ANIMATION_CONFUSE)
    {
        SpriteSlot& sprite = g_lpSprite->Slot(record.hSprite);
        // The gesture of the start is played again, but the fading runs backwards: frame 12 gives
        // 3 - 1 = 2, and from frame 26 on he is fully visible at 0.
        sprite.fadeLevel = MOST_FADED - FadeAt(sprite.frameNumber);
    }
}

void StepPowerAction(int soldier)
{
    if (Soldiers()[soldier].CurrentAction == ACTION_POWER_EFFECT)
        ProgressStartingPower(soldier);
    else
        ProgressEndingPower(soldier);
}

void EndPowerAction(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    g_lpPlayerCharacter->ResetRoute(soldier);
    record.CurrentAction = ACTION_IDLE;
    record.ActionLock = 0;
}

// Ends only those actions that depend on animations. The call and the borrowed shape are left
// alone, because their turn counts end them, even if the animations are over sooner.
void FinishPowerAnimation(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    g_lpPlayerCharacter->SetActions(soldier, Animations(RestingAnimation(record.Stance)));
    // Read before EndPowerAction, which sets the action to idle.
    const bool isStarting = record.CurrentAction == ACTION_POWER_EFFECT;
    if (record.TakesShape)
    {
        // There was no shape to take.
        if (isStarting)
        {
            record.TakesShape = 0;
            EndPowerAction(soldier);
        }
    }
    else if (Confuses(record, CONFUSES_UNSEEN))
    {
        // For an unarmed soldier this is where he becomes unseen, as he has no unslinging during
        // which it could happen earlier.
        if (isStarting)
            BecomeUnseen(soldier);
        else
            g_lpSprite->Slot(record.hSprite).fadeLevel = 0;
        EndPowerAction(soldier);
    }
    else if (record.PowerKind == POWER_ASSAULT)
        EndPowerAction(soldier);
}

// --- The assault.

bool CanBeStunned(int sprite)
{
    const MonsterRecord* const creature = g_lpMonster->FindCreature(sprite);
    return creature && creature->InUse && creature->Alive && creature->Activated &&
           g_lpSprite->Slot(sprite).visibility != 0;
}

static void FireRing(int soldier, int type, float heading, int radius)
{
    constexpr int SPEED = 10, DAMAGE = 100;
    g_lpWeaponSystem->FireShot({.owner = Soldiers()[soldier].hSprite,
        .from = g_lpPlayerCharacter->Position(soldier),
        .heading = heading,
        .type = type,
        .speed = SPEED,
        .damage = DAMAGE,
        .radius = radius,
        .kind = DAMAGE_TEARING,
        .soldier = soldier});
}

// As many as its strength is enough for.
static void StrikeAllNear(int soldier)
{
    // Creatures at a distance of up to 256 are struck, in the order of their records and not by
    // nearness.
    constexpr int REACH = 257, FOR_EACH = 5, BOLT = 31, SPEED = 10;
    constexpr float BESIDE = 16;
    constexpr TypeSet TOO_STRONG{MONSTER_TETRARCH, MONSTER_MATRIARCH, MONSTER_MIND, MONSTER_CIVILIAN};
    int strength = 1000;
    for (const MonsterRecord& creature : g_lpMonster->m_Records)
    {
        if (!creature.InUse || !creature.Activated || !creature.Alive || creature.hSprite == -1 ||
            TOO_STRONG.Has(creature.MonsterType) ||
            DistanceBetweenSprites(Soldiers()[soldier].hSprite, creature.hSprite) >= REACH)
            continue;
        const int cost = creature.Health + FOR_EACH;
        // Each creature costs its health and 5 more, and takes just that as damage. With healths
        // of 600, 500 and 20, the first leaves 395 of the 1000, the second would need 505, and the
        // storm ends there; the third is not struck, though there was enough for it. A rest of
        // exactly 0 still strikes.
        strength -= cost;
        if (strength < 0)
            return;
        WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
        at.x += BESIDE;
        at.y += BESIDE;
        // The bolt is given no damage and starts at the creature itself; the harm is done by
        // TakeHit.
        g_lpWeaponSystem->FireShot(
            {.owner = creature.hSprite, .from = at, .type = BOLT, .speed = SPEED, .soldier = soldier});
        TakeHit({.slot = creature.hSprite,
            .damage = cost,
            .direction = 0,
            .kind = DAMAGE_TEARING,
            .attacker = soldier});
    }
}

void OnPowerStrikes(int sprite, ScriptEvent event)
{
    constexpr int RING = 32, WIDE_RING = 33;
    constexpr float FAN[] = {0, 10, -10};
    const int soldier = g_lpPlayerCharacter->FindBySprite(sprite);
    if (soldier == -1)
        return;
    // The target is tested again, since it may have died or gone out of sight while the soldier
    // was rising and slinging his weapon.
    if (const int target = Soldiers()[soldier].PowerTarget;
        event == EVENT_STUN_CREATURE && CanBeStunned(target))
    {
        g_lpMonster->Stun(g_lpMonster->FindRecord(target));
        SpawnPowerEffect(MiddleOfSprite(target));
    }
    if (event == EVENT_SHOT_AHEAD)
        FireRing(soldier, WIDE_RING, 180, 64);
    // Three rings spread around the soldier's heading: at 90 they go to 90, 100 and 80.
    // Normalising matters near the turn of the circle, where adding or taking 10 would leave its
    // range.
    if (event == EVENT_TRIPLE_SHOT)
        for (const float turn : FAN)
            FireRing(soldier, RING, NormaliseHeading(g_lpSprite->Slot(sprite).heading + turn), 1);
    if (event == EVENT_STRIKE_CREATURES)
        StrikeAllNear(soldier);
}

// --- A pillar of sparks around somebody.

void SpawnPowerEffect(const WorldPoint& at)
{
    constexpr int FRAMES = 12;
    constexpr float BESIDE = 16; // half a cell, as the pillar's own places are reckoned
    static constexpr std::array<WorldPoint, 7> SPARKS = {
        {{-25, 2, 0}, {-13, 0, 0}, {-17, 7, 14}, {-13, 4, 26}, {-18, 8, 39}, {-10, -3, 39}, {-15, 6, 53}}};
    static constexpr uint8_t SCRIPT[] = {
        SCRIPT_DELAY, 1, SCRIPT_MODE, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, SCRIPT_REMOVE, SCRIPT_CLOSE};
    const FrameTable frames =
        g_lpObjective->m_Looks.FramesOf("16-Bit/Sprites/Weapons/powerspark", 0, FRAMES, 2);
    for (const WorldPoint& spark : SPARKS)
    {
        // For a point at 100, 100 the first spark stands at x = 100 - 16 - 25 = 59 and y = 100 +
        // 16 + 2 = 118.
        const WorldPoint place{at.x - BESIDE + spark.x, at.y + BESIDE + spark.y, at.z + spark.z};
        const int sprite =
            g_lpSprite->CreateSpriteEx({.position = place, .cell = TruncatedCell(place)}, frames, {});
        // When no sprite is to be had, the pillar stays incomplete; the sparks made so far play
        // their script and remove themselves.
        if (sprite == -1)
            return;
        g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
        g_lpSprite->StartScript(sprite, SCRIPT, frames);
        SpriteSlot& shown = g_lpSprite->Slot(sprite);
        shown.depthBias = 300000; // before whoever stands in it
        shown.fadeLevel = 2;
        shown.wallMode = 1;
    }
}
