/*
 * Carries the squad through one turn. Update first reads where the sprites are into the position
 * arrays, then handles orders, animations and actions, and only afterwards copies the places into
 * the soldiers' records. Targeting, blasts and medicine follow soldier by soldier, and evasion
 * comes last. The soldiers are addressed by their index, which the records and the position arrays
 * share.
 */
#include "mission/squad/PlayerCharacter.h"

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/Powers.h"
#include "mission/turn/MissionEvents.h"
#include "mission/turn/TurnView.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

CPlayerCharacter* g_lpPlayerCharacter = nullptr;

// The size must not exceed MAX_SQUAD, the length of the arrays. m_MarkerFrames keeps a bare
// pointer into m_MarkerFrame, so m_MarkerFrame has to stay declared before it in the class.
CPlayerCharacter::CPlayerCharacter(int size)
    : m_FrameLists(LoadFrameLists("Data/Animations/Frame Lists/Male_Human.dat")),
      m_nSize(static_cast<size_t>(size)),
      m_MarkerFrame(LoadImageFile("Data/Graphics/16-Bit/Sprites/Misc/destination.spr")),
      m_MarkerFrames{m_MarkerFrame.get()}
{
    constexpr WorldPoint NOWHERE{96, 96, 48};
    for (int soldier = 0; soldier < size; soldier++)
    {
        SetPlace(soldier, NOWHERE);
        m_nIdleTileX[soldier] = m_nTileX[soldier];
        m_nIdleTileY[soldier] = m_nTileY[soldier];
        m_nIdleTileLevel[soldier] = m_nTileLevel[soldier];
    }
    for (int gun = 1; gun < GUN_MODELS; gun++)
        m_GunModels[gun] = g_lpDirect3D->LoadGunWhyFile(gun);
}

int CPlayerCharacter::FindBySprite(int sprite) const
{
    // A soldier without a sprite stores -1 too, so a search for -1 would find the first of those
    // instead of nobody.
    if (sprite == -1)
        return -1;
    const auto found = std::ranges::find(Soldiers(), sprite, &SoldierRecord::hSprite);
    return found == Soldiers().end() ? -1 : static_cast<int>(found - Soldiers().begin());
}

void CPlayerCharacter::Update()
{
    if (!m_nActive)
        return;
    g_lpLocation->m_bJustEntered = false;

    UpdateCellsAndTimers();
    ReleaseLeftStairLinks();
    UpdateThreats();
    CheckLiftPlatform();
    DispatchOrders();
    ProcessOrders();
    ProcessPendingAnimations();
    WorkOutNextActions();
    CopyPositions();
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        AutoTarget(soldier);
        DetonatePendingBlasts(soldier);
        AutoUseMedikit(soldier);
        const SoldierRecord& record = m_Soldiers[soldier];
        if (record.IsInPlay() && !IsDouble(record.SoldierKind))
            g_lpObjective->m_Targets.Train(soldier);
        if (g_lpLocation->m_lpView && record.SoldierKind == SOLDIER_OWN && record.AnimMoves &&
            record.IsInPlay())
            g_lpLocation->m_lpView->RevealOverviewAroundUnit(soldier);
    }
    // A loop of its own, so that targeting, blasts and medicine are done for the whole squad
    // before anyone evades a mate.
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (m_Soldiers[soldier].IsInPlay())
            AvoidCollisions(soldier);
    RaiseForgottenSoldiers();
    m_nCueCooldown = std::max(m_nCueCooldown - 1, 0);
}

void CPlayerCharacter::SetPlace(int soldier, const WorldPoint& at)
{
    m_fPosX[soldier] = at.x;
    m_fPosY[soldier] = at.y;
    m_fPosZ[soldier] = at.z;
    m_nTileX[soldier] = CellOf(at.x);
    m_nTileY[soldier] = CellOf(at.y);
    m_nTileLevel[soldier] = RoundedLevel(at.z);
}

static void UpdateSkill(SoldierRecord& soldier)
{
    // Zero means that nothing is recovering. With skill 48, maximum 50 and interval 10, the skill
    // rises to 49 and then to 50, and the timer is set to 10 again both times. The next step
    // reaches 51, which stops the timer and is cut back to 50.
    if (soldier.SkillRecoveryTicks == 0 || --soldier.SkillRecoveryTicks > 0)
        return;
    soldier.Skill++;
    soldier.SkillRecoveryTicks = soldier.Skill <= soldier.MaxSkill ? soldier.SkillRecoveryInterval : 0;
    soldier.Skill = std::min(soldier.Skill, soldier.MaxSkill);
}

// A boost ends: what is left of it above the old health is lost.
static void UpdateBoost(SoldierRecord& soldier)
{
    if (soldier.DelayedHealth == -1 || soldier.DelayedHealthTicks == -1)
        return;
    soldier.DelayedHealthTicks--;
    // With 60 stored and a health of 85, the health drops to 60 when the ticks reach 0. If wounds
    // have already brought it down to 50, nothing is taken away, and the counter runs on to -1,
    // where it stops.
    if (soldier.DelayedHealthTicks != 0 || soldier.DelayedHealth >= soldier.Health)
        return;
    soldier.SetHealth(soldier.DelayedHealth);
    soldier.DelayedHealth = -1;
    soldier.DelayedHealthTicks = -1;
}

void CPlayerCharacter::UpdateCellsAndTimers()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (record.Dead || record.hSprite == -1 || record.SoldierKind == SOLDIER_NOBODY)
            continue;
        const int carrier = record.CarrierCreature;
        // A soldier who is being carried is wherever the creature's sprite is, not where its own
        // sprite is.
        SetPlace(soldier, g_lpSprite->GetPosition(
                              carrier == -1 ? record.hSprite : g_lpMonster->m_Records[carrier].hSprite));

        constexpr int32_t LONGEST_CHANGE = 100;
        if (record.HealthChangeTicks > LONGEST_CHANGE)
            record.HealthChangeTicks = 0;
        record.HealthChangeTicks = std::max(record.HealthChangeTicks - 1, 0);

        // On stairs there is no cover to look for, and Level keeps its last value until the climb
        // is over.
        if (record.StairPhase != 0)
            record.NeighbourValues = {};
        else
        {
            record.Level = m_nTileLevel[soldier];
            record.NeighbourValues = FindCover(soldier, record.Stance);
        }

        constexpr int NOBODY = -1;
        const CellPoint cell = Cell(soldier);
        if (g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z + 1) != CELL_CRUSHING)
            continue;
        // A double isn't killed by the crushing cell. Instead the power of its owner, who stands
        // PLACES_TO_DOUBLE places earlier in the array, runs out.
        if (IsDouble(record.SoldierKind))
            m_Soldiers[soldier - PLACES_TO_DOUBLE].PowerTimer = 0;
        else
            RequestDeath(soldier, NOBODY);
    }

    // This waits until the first loop has ended because an owner comes before its double: in a
    // single loop UpdatePowerTimer would see the timer cleared above only one turn later. While
    // the game is paused, trigger cells and boosts are still handled.
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (!IsPlayersSoldier(record.SoldierKind))
            continue;
        if (!g_bPaused)
        {
            UpdatePanic(soldier);
            UpdateSkill(record);
            UpdatePowerTimer(soldier);
        }
        const CellPoint cell = Cell(soldier);
        if (g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_TRIGGER)
            g_lpObjective->OnMissionEvent(record.hSprite, MissionEvent::TriggerCellEntered, -1);
        UpdateBoost(record);
    }
}

void CPlayerCharacter::UpdatePanic(int soldier)
{
    constexpr int32_t TURNS_TO_CALM = 40;
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.Panicking)
    {
        // Panic ends only once the soldier can be stopped; otherwise this is tried again in the
        // next turn. A panic of exactly BEARABLE_PANIC neither starts nor ends it.
        if (record.Panic < BEARABLE_PANIC && StopSoldier(soldier))
            record.Panicking = 0;
    }
    else if (!record.ActionLock && record.Panic > BEARABLE_PANIC)
    {
        record.Panicking = 1;
        record.Selected = 0;
    }
    // The counter has to pass 40, so one point of panic fades every 41 turns.
    if (record.Panic > 0 && ++record.PanicDecayTicks > TURNS_TO_CALM)
    {
        record.Panic--;
        record.PanicDecayTicks = 0;
    }
}

void CPlayerCharacter::CopyPositions()
{
    const auto rests = [](const SoldierRecord& soldier)
    { return soldier.route.State == ROUTE_EMPTY && soldier.CurrentAction == ACTION_IDLE; };
    // One selected soldier who is still under way keeps the idle cells of all selected soldiers as
    // they were. Those who aren't selected are judged each by itself.
    const bool selectionRests = std::ranges::all_of(
        Soldiers(), [&](const SoldierRecord& soldier) { return !soldier.Selected || rests(soldier); });

    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        record.PosX = m_fPosX[soldier];
        record.PosY = m_fPosY[soldier];
        record.PosZ = m_fPosZ[soldier];
        // Those who were sent together rest together.
        if (record.Selected ? selectionRests : rests(record))
        {
            m_nIdleTileX[soldier] = m_nTileX[soldier];
            m_nIdleTileY[soldier] = m_nTileY[soldier];
            m_nIdleTileLevel[soldier] = m_nTileLevel[soldier];
        }
    }
}

void CPlayerCharacter::ForgetEvasions()
{
    for (SoldierRecord& soldier : Soldiers())
        soldier.EvasionKind = NO_EVASION;
}
