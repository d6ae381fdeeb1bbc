/*
 * Carries out the commands that players give to the squad, and keeps the soldiers' health in step
 * over the network. Each handler unpacks up to four operands and passes the work on to the squad
 * object or changes a soldier's record. The first operand is often a mask with one bit per unit;
 * where it is a single number, it is shifted into such a mask for ForAll. Selection commands
 * decide who is led; orders for movement, fire, equipment and goals then name their units
 * themselves.
 */
#include "mission/squad/SquadCommands.h"

#include "campaign/GameState.h"
#include "map/Sight.h"
#include "mission/level/Cars.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/objective/TeamBattle.h"
#include "mission/objective/Verdict.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/EvasiveMove.h"
#include "mission/squad/GroupMove.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/squad/Specialities.h"
#include "mission/turn/TurnView.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <bit>
#include <utility>

// While a blow is being taken, or the soldier dies of one, nobody's word about its health counts.
static bool IsHealthSettled(const SoldierRecord& soldier)
{
    return soldier.Present != 0 && soldier.Dead == 0 && soldier.hSprite != -1 &&
           soldier.CurrentAction != ACTION_DYING && soldier.HealthChangeTicks == 0;
}

// One soldier a tick, in turn: at tick 19 it is unit 3, and each of the units 0 to 7 comes round
// every eighth tick. False means that nothing was posted in this tick.
bool PostHealth()
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const uint32_t unit = g_nTickCounter % 8;
    if (unit >= soldiers.size() || !IsHealthSettled(soldiers[unit]))
        return false;
    // A health below 0 survives the unsigned operand: -5 travels as 65531 and SetSoldierHealth
    // turns it back into -5.
    g_lpNetwork->PostCommand(
        COMMAND_SYNC_HEALTH, {static_cast<uint16_t>(unit), static_cast<uint16_t>(soldiers[unit].Health)});
    return true;
}

void SetSoldierHealth(const CommandRecord& command)
{
    const std::span<SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const auto [unit, health, unused1, unused2] = command.operands;
    // Asked again on arrival, because a blow may have fallen between the posting and the
    // execution; the old value would then undo it.
    if (unit < soldiers.size() && IsHealthSettled(soldiers[unit]))
        soldiers[unit].Health = static_cast<int16_t>(health); // below 0 until the end of a climb
}

namespace
{

// --- Selection.

// Whoever is chosen again goes on choosing from what he kneels beside.
void Deselect(SoldierRecord& soldier, uint32_t chosenAgain = 0)
{
    const bool wasSelected = std::exchange(soldier.Selected, 0) != 0;
    soldier.LastTarget = -1;
    soldier.Retaliating = 0;
    // The number comes from the position in the array, so the argument must be the squad's own
    // record and not a copy.
    const auto unit = static_cast<int>(&soldier - Soldiers().data());
    // Only somebody who was selected and isn't in the new choice has his open choice ended.
    if (wasSelected && g_lpLocation->m_lpView && (chosenAgain >> unit & 1) == 0)
        g_lpLocation->m_lpView->EndChoice(unit);
}

void Select(SoldierRecord& soldier)
{
    // A companion belongs to whoever selected him last, so the executing player is written down as
    // his leader.
    soldier.Selected = 1;
    if (soldier.SoldierKind == SOLDIER_COMPANION)
        soldier.Leader = g_lpNetwork->m_nExecutingPlayer;
}

// A choice of his own does away with what the player had selected before, the companion included.
void DeselectBefore(uint32_t chosen)
{
    // The mask mustn't be empty, as there would be no first unit to look up; both callers make
    // sure of it. The first unit stands for all when the player is determined.
    const SoldierRecord& first = Soldiers()[std::countr_zero(chosen)];
    const bool isCompanion = first.SoldierKind == SOLDIER_COMPANION;
    const int player = isCompanion ? g_lpNetwork->m_nExecutingPlayer : OwnerOf(first);
    for (SoldierRecord& soldier : Soldiers())
        if (soldier.Selected && OwnerOf(soldier) == player)
            Deselect(soldier, chosen);
}

} // namespace

void SelectGroup(const CommandRecord& command)
{
    // The low byte selects, the high byte deselects, and deselecting wins: 0x0203 names units 0
    // and 1 for selection and unit 1 for deselection, so only unit 0 is newly selected. A
    // companion whom nobody else leads is dropped whatever the bits say.
    const auto [units, centres, unused1, unused2] = command.operands;
    constexpr int GROUP = 8;
    int first = -1;
    for (int unit = 0; unit < std::ssize(Soldiers()); unit++)
    {
        SoldierRecord& soldier = Soldiers()[unit];
        const bool isCompanion = soldier.SoldierKind == SOLDIER_COMPANION &&
                                 !IsLedBySomebodyElse(soldier, g_lpNetwork->m_nExecutingPlayer);
        if (isCompanion || (unit < GROUP && (units >> (unit + GROUP) & 1) != 0))
            Deselect(soldier);
        else if (unit < GROUP && (units >> unit & 1) != 0 && TakesOrders(soldier))
        {
            soldier.Selected = 1;
            // The lowest unit selected by this command is the one that the view moves to.
            first = first == -1 ? unit : first;
        }
    }
    // The command runs for other players' choices as well, but the view may only jump for the
    // player who gave it.
    if (centres && first != -1 && g_lpLocation->m_lpView &&
        g_lpNetwork->m_nExecutingPlayer == g_lpNetwork->m_nLocalPlayer)
        g_lpLocation->m_lpView->ShowUnit(first);
}

// Whoever waits somewhere to be found joins when he is chosen. The contact wants to be met first.
static void FindCompanion(uint32_t units)
{
    for (int unit = 0; unit < std::ssize(Soldiers()); unit++)
    {
        SoldierRecord& soldier = Soldiers()[unit];
        if ((units >> unit & 1) != 0 && soldier.SoldierKind == SOLDIER_COMPANION && !soldier.Dead &&
            g_lpGameState->m_nMission != MISSION_CONTACT)
            soldier.Present = 1;
    }
}

void SelectUnit(const CommandRecord& command)
{
    const auto [units, adds, unused1, unused2] = command.operands;
    // Comes before the units are sifted, so that a companion who joins through this very choice is
    // already present by then.
    FindCompanion(units);
    // The lowest unit wins if several are named. An empty mask gives 32, which the next check
    // turns away.
    const int unit = std::countr_zero(ThoseWhoTakeOrders(units));
    if (unit >= std::ssize(Soldiers()))
        return;
    SoldierRecord& soldier = Soldiers()[unit];
    // Adding works as a toggle: somebody selected already is dropped. A companion led by another
    // player goes on to Select instead, which changes his leader.
    if (adds && soldier.Selected && !IsLedBySomebodyElse(soldier, g_lpNetwork->m_nExecutingPlayer))
        Deselect(soldier);
    else
    {
        if (!adds)
            DeselectBefore(1U << unit);
        Select(soldier);
    }
    g_lpPlayerCharacter->OnSoldierSelected(unit);
}

void SelectFramed(const CommandRecord& command)
{
    // The flag shares the operand with the mask, so bit 15 can't stand for a unit.
    constexpr int ADDS = 0x8000;
    const int units = command.operands[0];
    FindCompanion(units);
    const uint32_t framed = ThoseWhoTakeOrders(units);
    // An empty frame leaves the old selection as it is, and DeselectBefore couldn't work with an
    // empty mask.
    if (framed == 0)
        return;
    if ((units & ADDS) == 0)
        DeselectBefore(framed);
    ForAll(framed, [](int unit) { Select(Soldiers()[unit]); });
}

// --- Orders.

// They stay on the map until their time is over.
static uint32_t WithoutDoubles(uint32_t units)
{
    for (int unit = 0; unit < std::ssize(Soldiers()); unit++)
        if (IsDouble(Soldiers()[unit].SoldierKind))
            units &= ~(1U << unit);
    return units;
}

static void StopUnit(int unit)
{
    g_lpPlayerCharacter->ForgetOrders(unit);
    // Where StopSoldier succeeds, that is the end of it and a power goes on. Only if it returns
    // false are an order behind the stairs and the power ended.
    if (g_lpPlayerCharacter->StopSoldier(unit))
        return;
    g_lpPlayerCharacter->StopBehindStairs(unit);
    EndPower(unit);
}

void SendTo(uint32_t units, const CellPoint& target, bool leads, bool crawls)
{
    // PlaceGroupMove hands out a cell to each unit, with x = -1 for those who find no place; these
    // are stopped instead of sent.
    for (const auto& [unit, cell] : PlaceGroupMove(ThoseWhoTakeOrders(units), target))
    {
        const SoldierRecord& soldier = Soldiers()[unit];
        // Whoever rests in his cell already gets no move order, unless a creature carries him.
        const bool isThere = soldier.CurrentAction == ACTION_IDLE && soldier.CarrierCreature == -1 &&
                             g_lpPlayerCharacter->Cell(unit) == cell;
        if (isThere)
            g_lpPlayerCharacter->ForgetOrders(unit); // a power goes on
        else if (cell.x == -1)
            StopUnit(unit);
        else
            g_lpPlayerCharacter->GiveOrder(
                unit, crawls && soldier.Stance == STANCE_PRONE ? ACTION_CRAWL : ACTION_MOVE, cell);
        // Followers and owned creatures need a real cell, so for somebody without a place it is
        // the one he stands in.
        const CellPoint goal = cell.x == -1 ? g_lpPlayerCharacter->Cell(unit) : cell;
        // MoveGroup and CrawlGroup take the followers along; CallGroup doesn't.
        if (leads)
            g_lpPlayerCharacter->UpdateFollowers(unit, goal);
        g_lpMonster->MoveOwnedCreatures(unit, goal);
    }
}

void MoveGroup(const CommandRecord& command)
{
    const auto [units, x, y, floor] = command.operands;
    SendTo(units, StandingCell(x, y, floor), true);
}

void CrawlGroup(const CommandRecord& command)
{
    const auto [units, x, y, floor] = command.operands;
    SendTo(units, StandingCell(x, y, floor), true, true);
}

void CallGroup(const CommandRecord& command)
{
    const auto [units, cell, floor, unused] = command.operands;
    ForAll(units,
        [](int unit)
        {
            // A goal that ties him to another soldier is kept; the other kinds are dropped.
            if (Soldiers()[unit].GoalMode != GOAL_SOLDIER)
                Soldiers()[unit].DropGoal(); // or it would go back to its place
        });
    SendTo(units, StandingCell(cell, floor), false);
}

void StopGroup(const CommandRecord& command)
{
    ForAll(command.operands[0],
        [](int unit)
        {
            // The goal goes first, or KeepToGoal might lead him off again after the stop. Here,
            // unlike in CallGroup, a goal of following somebody is dropped too.
            Soldiers()[unit].DropGoal();
            StopUnit(unit);
        });
}

// One after the other goes to the same place.
static void SendOff(const CommandRecord& command, SoldierAction order)
{
    const auto [units, x, y, floor] = command.operands;
    ForAll(WithoutDoubles(units), [order, place = StandingCell(x, y, floor)](int unit)
        { g_lpPlayerCharacter->GiveOrder(unit, order, place); });
}

void LeaveByFloor(const CommandRecord& command)
{
    SendOff(command, ACTION_GO_EXIT);
}

void LeaveByExit(const CommandRecord& command)
{
    SendOff(command, ACTION_WALK_OFF);
}

// Whoever clicked couldn't see it.
static bool HasAnybodyFallenSinceTheClick()
{
    // Looks for a death in the tick just before this one: at tick 500 it is 499. Older deaths
    // don't hold the command up.
    return std::ranges::count(
               g_lpPlayerCharacter->m_nLastKillTick, static_cast<int32_t>(g_nTickCounter) - 1) != 0;
}

void GoHome(const CommandRecord& command)
{
    // They might leave somebody or his papers behind, and nobody has been asked.
    if (g_lpGameState->m_nMission == MISSION_CONTACT && HasAnybodyFallenSinceTheClick() &&
        !IsOnlyWayHomeLeft())
        return;
    // Each goes to the home cell in his own record, so no places need to be shared out.
    ForAll(WithoutDoubles(command.operands[0]),
        [](int unit)
        {
            const SoldierRecord& soldier = Soldiers()[unit];
            g_lpPlayerCharacter->GiveOrder(
                unit, ACTION_GO_HOME, {soldier.HomeX, soldier.HomeY, soldier.HomeLevel});
        });
}

void LeaveVehicle(const CommandRecord& command)
{
    const int unit = command.operands[0];
    // Asked at execution, so a command for somebody who has already left the vehicle does nothing.
    if (unit < std::ssize(Soldiers()) && IsInVehicle(Soldiers()[unit]))
        g_lpPlayerCharacter->ReturnSoldierToMap(unit);
}

static void BoardVehicle(int unit)
{
    const bool isContact = Soldiers()[unit].SoldierKind == SOLDIER_COMPANION;
    // His goods are left behind while he is still on the map; after the removal below it would be
    // too late.
    if (Soldiers()[unit].Present)
        LeaveGoods(unit);
    if (!g_lpPlayerCharacter->RemoveSoldierFromMap(unit))
        return;
    // Set once and kept: another soldier who boards later doesn't take it back.
    Progress().isHandedOver |= isContact;
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->HideUnitCameraWindow(unit);
}

void ArriveHome(const CommandRecord& command)
{
    ForAll(1U << command.operands[0],
        [](int unit)
        {
            // With a squad vehicle, arriving means getting in. Without one he halts, but not in
            // the middle of a climb.
            if (Progress().squadVehicle != -1)
                BoardVehicle(unit);
            else if (!IsClimbing(Soldiers()[unit].CurrentAction))
                g_lpPlayerCharacter->HaltAndStand(unit);
        });
}

void ChangeSetting(const CommandRecord& command)
{
    const auto [units, number, value, unused] = command.operands;
    const SoldierSetting& setting = SOLDIER_SETTINGS.at(number);
    // The table gives the field together with its range, so one command serves many settings. A
    // value outside the range changes nobody.
    if (value >= setting.lowest && value <= setting.highest)
        ForAll(units, [&, value = value](int unit) { Soldiers()[unit].*setting.field = value; });
}

// Whoever rests changes at once, all others when they have arrived.
void ChangeGroupStance(const CommandRecord& command)
{
    ForAll(command.operands[0],
        [&command](int unit)
        {
            // Somebody kneeling at something gets up first, so that the new stance isn't mixed
            // with that one.
            g_lpPlayerCharacter->EndKneeling(unit);
            Soldiers()[unit].EndStance = command.operands[1];
        });
}

void TurnUnit(const CommandRecord& command)
{
    const auto [which, heading, sprite, unused] = command.operands;
    ForAll(1U << which,
        [heading = heading, sprite = sprite](int unit)
        {
            // The command names the sprite that was meant. If the unit has another one by now, the
            // heading no longer fits and is ignored.
            if (Soldiers()[unit].hSprite == sprite)
                g_lpPlayerCharacter->TurnSoldier(unit, heading);
        });
}

// --- Fire.

static void Attack(const CommandRecord& command, int firstTarget)
{
    const auto [units, target, unused, stays] = command.operands;
    // firstTarget lifts the operand into the common numbering: 0 for creatures, SOLDIER_ID for
    // soldiers, so soldier 2 becomes SOLDIER_ID + 2.
    ForAll(WithoutDoubles(units),
        [target = target + firstTarget, stays = stays](int unit)
        {
            // Nobody is set on himself, and a target that has fallen or hidden since the click is
            // passed over without touching the units' other orders.
            if (target == unit + SOLDIER_ID || !g_lpPlayerCharacter->IsTargetInPlay(target))
                return;
            Soldiers()[unit].MayApproach = !stays;
            g_lpPlayerCharacter->EndKneeling(unit);
            // The old order is cancelled before the target is set, and the target is set before
            // the attack is tried: if the attack can't start now, EngageTarget finds TargetMonster
            // and keeps trying.
            g_lpPlayerCharacter->CancelPendingOrder(unit);
            g_lpPlayerCharacter->SetTargetMonster(unit, target);
            if (!g_lpPlayerCharacter->AttackTarget(unit, target, true))
                g_lpPlayerCharacter->FinishSearch(unit); // he draws a gun when he has got up
        });
}

void AttackCreature(const CommandRecord& command)
{
    Attack(command, 0);
}

void AttackUnit(const CommandRecord& command)
{
    // The check has to come first, since IsTargetInPlay uses the number as an index without
    // testing it.
    if (command.operands[1] < Soldiers().size())
        Attack(command, SOLDIER_ID);
}

static void FireAt(uint32_t units, const FireOrder& order)
{
    ForAll(units,
        [&order](int unit)
        {
            g_lpPlayerCharacter->EndKneeling(unit);
            g_lpPlayerCharacter->ExecuteFireOrder(unit, order);
        });
}

void FireAtPoint(const CommandRecord& command)
{
    const auto [units, cell, tolerance, sprite] = command.operands;
    // The tolerance is the low byte of its operand; the cell isn't used for this kind of shot.
    FireAt(units, {.kind = 0, .object = sprite, .tolerance = tolerance & 0xFF});
}

void FireAtObject(const CommandRecord& command)
{
    const auto [units, kind, sprite, unused] = command.operands;
    // Two values in one operand: 0x0305 means kind 3 with a tolerance of 5.
    FireAt(units, {.kind = kind >> 8, .object = sprite, .tolerance = kind & 0xFF});
}

// The car is known by its place in the list.
void FireAtCar(const CommandRecord& command)
{
    const auto [units, kind, car, unused] = command.operands;
    // The list may have become shorter since the click; a number beyond its end is ignored.
    if (car < g_lpCars->m_Cars.size())
        FireAt(units,
            {.kind = kind >> 8, .object = g_lpCars->m_Cars[car]->FirstSprite(), .tolerance = kind & 0xFF});
}

void FireAtGround(const CommandRecord& command)
{
    const auto [units, cell, floor, unused] = command.operands;
    // Only the cell is given here, no object; the level is the low byte of the third operand.
    FireAt(units, {.cell = UnpackedCell(cell, floor & 0xFF)});
}

// After this burst.
void CeaseFire(const CommandRecord& command)
{
    ForAll(1U << command.operands[0], [](int unit) { Soldiers()[unit].FireTolerance = -1; });
}

void ReloadGroup(const CommandRecord& command)
{
    ForAll(command.operands[0],
        [](int unit)
        {
            g_lpPlayerCharacter->Reload(unit, true);
            g_lpPlayerCharacter->RegroupInventory(unit);
        });
}

void TakeBestGun(const CommandRecord& command)
{
    ForAll(command.operands[0], [](int unit) { g_lpPlayerCharacter->SelectPreferredWeapon(unit); });
}

void KillUnit(const CommandRecord& command)
{
    // The high byte is the one who dies, the low byte goes into the record of the kill: 0x0204
    // kills unit 2 and records it with 4.
    const int unit = command.operands[0] >> 8;
    if (unit >= std::ssize(Soldiers()))
        return;
    // Recorded before KillSoldier runs and only while he isn't dead yet, so a second command for
    // the same death doesn't count twice.
    if (!Soldiers()[unit].Dead)
        RecordSoldierKill(command.operands[0] & 255, unit);
    g_lpPlayerCharacter->KillSoldier(unit);
}

void BringBackUnit(const CommandRecord& command)
{
    const auto& [first, second, third, fourth] = command.operands;
    // Unit and cell are packed into two operands: 0x0328 and 0x1401 bring unit 3 back at x = 40, y
    // = 20, level 1.
    if (const int unit = first >> 8; unit < std::ssize(Soldiers()))
        g_lpPlayerCharacter->RespawnSoldier(unit, {first & 255, second >> 8, second & 255});
}

// --- What they carry.

void TakeNextGun(const CommandRecord& command)
{
    ForAll(command.operands[0], [](int unit) { g_lpPlayerCharacter->SwitchToQuickWeapon(unit); });
}

void TakeThrowable(const CommandRecord& command)
{
    ForAll(command.operands[0], [](int unit) { g_lpPlayerCharacter->SwitchToThrowable(unit); });
}

void TakeMedikit(const CommandRecord& command)
{
    ForAll(command.operands[0], [](int unit) { g_lpPlayerCharacter->AutoUseMedikit(unit, true); });
}

// --- Their gifts.

static int SpriteIn(uint16_t operand)
{
    // Operands are unsigned, so "no sprite" travels as 0xFFFF and becomes -1 again here.
    constexpr int NO_SPRITE = 0xFFFF;
    return operand == NO_SPRITE ? -1 : operand;
}

void UsePower(const CommandRecord& command)
{
    const auto [which, level, target, unused] = command.operands;
    ForAll(
        1U << which, [level = level, target = SpriteIn(target)](int unit) { UsePower(unit, level, target); });
}

void UseSpeciality(const CommandRecord& command)
{
    ForAll(1U << command.operands[0], [&command](int unit) { UseSpeciality(unit, command.operands[1]); });
}

// --- The keypad.

void StepByKey(const CommandRecord& command)
{
    constexpr int FIRST_KEY = 0x47;
    constexpr int MIDDLE_KEY = 0x4C;
    // 7, 8 and 9, then 4 and 6, then 1, 2 and 3, with the keys between them.
    static constexpr std::array<EvasiveMove, 11> MOVES = {MOVE_TURN_LEFT, MOVE_AHEAD, MOVE_TURN_RIGHT,
        NO_EVASION, MOVE_LEFT, NO_EVASION, MOVE_RIGHT, NO_EVASION, MOVE_ROLL_LEFT, MOVE_BACK,
        MOVE_ROLL_RIGHT};
    // The table is indexed from FIRST_KEY: 0x48 gives entry 1, MOVE_AHEAD, and 0x51 the last one,
    // MOVE_ROLL_RIGHT. The command must carry a key from 0x47 to 0x51, as at() throws for others.
    const int key = command.operands[1];
    ForAll(command.operands[0],
        [key](int unit)
        {
            SoldierRecord& soldier = Soldiers()[unit];
            g_lpPlayerCharacter->EndKneeling(unit);
            // The middle key goes round the three stances, 0, 1, 2 and back to 0, instead of
            // moving him.
            if (key == MIDDLE_KEY)
                soldier.EndStance = (soldier.EndStance + 1) % 3;
            else
                soldier.EvasionKind = MOVES.at(key - FIRST_KEY);
        });
}

void TurnKeyWalk(const CommandRecord& command)
{
    ForAll(1U << command.operands[0],
        [&command](int unit)
        {
            // The walk may have ended before the command is carried out; a soldier who does
            // something else by then mustn't be turned.
            if (Soldiers()[unit].CurrentAction == ACTION_KEY_WALK)
                g_lpSprite->SetAngles(Soldiers()[unit].hSprite, command.operands[1], 0);
        });
}

void EndKeyWalk(const CommandRecord& command)
{
    ForAll(1U << command.operands[0],
        [](int unit)
        {
            // The same check keeps a late command from stopping a move that began after the key
            // walk.
            if (Soldiers()[unit].CurrentAction == ACTION_KEY_WALK)
                g_lpPlayerCharacter->StopMove(unit);
        });
}

void SetNumberLock(const CommandRecord& command)
{
    ForAll(
        command.operands[0], [&command](int unit) { Soldiers()[unit].WalkOnForward = command.operands[1]; });
}

// --- Goals.

static void SetGoal(uint32_t units, const CellPoint& goal, GoalMode mode)
{
    ForAll(units, [&](int unit) { g_lpPlayerCharacter->SetMovementGoal(unit, goal, mode); });
}

void SetGoalAtObject(const CommandRecord& command)
{
    // The object's cell is read now, so the goal is a fixed place even if the object moves later.
    SetGoal(command.operands[0], g_lpSprite->GetCell(command.operands[1]), GOAL_NEAR_OBJECT);
}

void SetGoalAtCar(const CommandRecord& command)
{
    if (const size_t car = command.operands[1]; car < g_lpCars->m_Cars.size())
        SetGoal(command.operands[0], g_lpCars->m_Cars[car]->Middle(), GOAL_NEAR_CAR);
}

void SetGoalAtUnit(const CommandRecord& command)
{
    // For this kind of goal x holds the number of the soldier, not a coordinate, and y and z stay
    // -1.
    SetGoal(command.operands[0], {command.operands[1], -1, -1}, GOAL_SOLDIER);
}

void SetGoalAtCell(const CommandRecord& command)
{
    const auto [units, cell, floor, unused] = command.operands;
    SetGoal(units, StandingCell(cell, floor), GOAL_CELL);
}
