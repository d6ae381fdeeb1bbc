// What all machines must agree on about the squad, and nothing else: not whose soldiers they are, when they
// were selected, what they said last or which marks only one player sees.

#include "mission/squad/PlayerCharacter.h"

template <class... Lists> static void AddLists(StateHash& hash, const Lists&... lists)
{
    const auto add = [&hash](const auto& list)
    {
        for (const auto& value : list)
            hash.Add(value);
    };
    (add(lists), ...);
}

static void HashWay(StateHash& hash, const SoldierRecord& soldier)
{
    const Route& route = soldier.route;
    AddLists(hash, route.WaypointX, route.WaypointY, route.WaypointZ);
    hash.Add(route.GoalX, route.GoalY, route.GoalZ, route.Length, route.State);
    hash.Add(soldier.WaypointIndex, soldier.LastWaypointDistance, soldier.ResetCellX, soldier.ResetCellY,
        soldier.ResetCellLevel, soldier.WaitingForCell, soldier.WaitTurns, soldier.WaitCellX,
        soldier.WaitCellY, soldier.WaitCellLevel);
    hash.Add(soldier.StairWait, soldier.StairWaitTurns, soldier.HoldsStairLink, soldier.StairPhase,
        soldier.StairKind, soldier.StairDirection, soldier.StairStep, soldier.StairEntryX,
        soldier.StairEntryY, soldier.StairExitX, soldier.StairExitY, soldier.StairLinkUp,
        soldier.StairLinkDown, soldier.StairUpEntry, soldier.StairDownEntry, soldier.TargetLevel,
        soldier.StairZOffset, soldier.RunOnStairs, soldier.SavedAction);
}

static void HashOrders(StateHash& hash, const SoldierRecord& soldier)
{
    hash.Add(soldier.PendingOrder, soldier.PendingOrderArg, soldier.OrderX, soldier.OrderY,
        soldier.OrderLevel, soldier.OrderParam1, soldier.OrderParam2, soldier.OrderDelay, soldier.OrderReady,
        soldier.DeferredOrder, soldier.DeferredX, soldier.DeferredY, soldier.DeferredLevel,
        soldier.WalkOnForward);
    hash.Add(soldier.GoalActive, soldier.GoalMode, soldier.GoalX, soldier.GoalY, soldier.GoalLevel,
        soldier.WaypointCount, soldier.WaypointListIndex);
    for (int i = 0; i < soldier.WaypointCount; i++)
        hash.Add(soldier.WaypointX.at(i), soldier.WaypointY.at(i), soldier.WaypointZ.at(i));
    hash.Add(soldier.MoveSpeed, soldier.SettingA, soldier.SettingB, soldier.SettingE, soldier.AutoUse,
        soldier.EndStance);
}

static void HashFight(StateHash& hash, const SoldierRecord& soldier)
{
    hash.Add(soldier.TargetId, soldier.TargetKind, soldier.TargetMonster, soldier.LastTarget,
        soldier.AimState, soldier.FireTarget, soldier.FireTargetKind, soldier.FireTargetId,
        soldier.FireTargetX, soldier.FireTargetY, soldier.FireTargetLevel, soldier.FireTolerance,
        soldier.TargetSpare, soldier.DeferredTarget);
    hash.Add(soldier.TickStamp, soldier.MayApproach, soldier.Retaliating, soldier.UnseenAttacker,
        soldier.AttackerCount, soldier.NearbyCount, soldier.RandomEffectA, soldier.RandomEffectB,
        soldier.BurstShots);
    AddLists(hash, soldier.AttackerFlags, soldier.Attackers, soldier.AttackerSpare, soldier.AttackingGroups,
        soldier.NearbyCreatures);
    hash.Add(soldier.ThrowHeading, soldier.ThrowElevation, soldier.ThrowSpeed, soldier.PendingBlasts,
        soldier.PendingBlastTime);
}

static void HashSoldier(StateHash& hash, const SoldierRecord& soldier)
{
    hash.Add(soldier.RosterSlot, soldier.Team, soldier.Female, soldier.ZoneAtCreation, soldier.Present,
        soldier.Dead, soldier.Selected);
    hash.Add(soldier.Health, soldier.MaxHealth, soldier.StartHealth, soldier.HealthChangeTicks,
        soldier.DelayedHealth, soldier.DelayedHealthTicks, soldier.Wounded, soldier.Panic,
        soldier.PanicDecayTicks, soldier.Panicking, soldier.Victim, soldier.CarrierCreature,
        soldier.CorpseSprite);
    hash.Add(soldier.hSprite, soldier.PosX, soldier.PosY, soldier.PosZ, soldier.TileX, soldier.TileY,
        soldier.TileLevel, soldier.HomeX, soldier.HomeY, soldier.HomeLevel, soldier.SavedPosX, soldier.Level,
        soldier.Heading, soldier.Stance);
    hash.Add(soldier.CurrentAction, soldier.ActionLock, soldier.ActionX, soldier.ActionY, soldier.ActionLevel,
        soldier.ActionCounter, soldier.ActionCount, soldier.SearchDelay, soldier.SearchTurns,
        soldier.PutDownItem, soldier.KnockedAction, soldier.EvasionKind, soldier.LastEvasionTime);
    hash.Add(soldier.AnimMoves, soldier.AnimFires, soldier.CueCounter);
    AddLists(hash, soldier.NeighbourValues, soldier.NearCar, soldier.ItemList, soldier.PendingAnimations,
        soldier.PendingParams);
    HashWay(hash, soldier);
    HashOrders(hash, soldier);
    HashFight(hash, soldier);

    hash.Add(soldier.Speciality, soldier.Skill, soldier.MaxSkill, soldier.SkillRecoveryTicks,
        soldier.SkillRecoveryInterval, soldier.PowerBase, soldier.PowerKind, soldier.PowerLevel,
        soldier.PendingPower, soldier.ActivePower, soldier.PowerTimer, soldier.PowerDuration);
    hash.Add(soldier.ItemInHand, soldier.StowedWeapon, soldier.CarryCapacity, soldier.ArmourItem,
        soldier.FlagCellType, soldier.CarriedFlagSprite, soldier.HeldWeaponClass, soldier.WeaponRange,
        soldier.HeldItemRadius);
    AddLists(hash, soldier.PowerEnergy, soldier.Inventory, soldier.StackGroup, soldier.QuickItemClass,
        soldier.QuickItemType);
}

void CPlayerCharacter::Hash(StateHash& hash) const
{
    hash.Add(m_nActive);
    for (int place = 0; place < std::ssize(Soldiers()); place++)
    {
        const SoldierRecord& soldier = m_Soldiers[place];
        hash.Add(soldier.SoldierKind == SOLDIER_NOBODY);
        if (soldier.SoldierKind == SOLDIER_NOBODY)
            continue;
        HashSoldier(hash, soldier);
        hash.Add(m_fPosX[place], m_fPosY[place], m_fPosZ[place], m_nIdleTileX[place], m_nIdleTileY[place],
            m_nIdleTileLevel[place], m_nLastKillTick[place]);
    }
}
