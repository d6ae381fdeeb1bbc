#pragma once

#include "mission/squad/SoldierRecord.h"
#include "network/Commands.h"

#include <array>

// Every machine hears again and again how its soldiers are, so that a lost blow does not stay lost. False
// when this turn's soldier has nothing to say.
bool PostHealth();
void SetSoldierHealth(const CommandRecord& command);

// --- Who is selected.
void SelectGroup(const CommandRecord& command);
void SelectUnit(const CommandRecord& command);
void SelectFramed(const CommandRecord& command);

// --- Where soldiers go.
void SendTo(uint32_t units, const CellPoint& target, bool leads, bool crawls = false);
void MoveGroup(const CommandRecord& command);
void CrawlGroup(const CommandRecord& command);
void CallGroup(const CommandRecord& command);
void StopGroup(const CommandRecord& command);
void LeaveByFloor(const CommandRecord& command);
void LeaveByExit(const CommandRecord& command);
void GoHome(const CommandRecord& command);
void LeaveVehicle(const CommandRecord& command);
void ArriveHome(const CommandRecord& command);

// --- How they do it.
struct SoldierSetting
{
    int32_t SoldierRecord::*field;
    int lowest;
    int highest;
};
// By their number in COMMAND_CHANGE_SETTING.
constexpr std::array<SoldierSetting, 5> SOLDIER_SETTINGS = {{{&SoldierRecord::MoveSpeed, 0, PACE_WALK},
    {&SoldierRecord::AnswersWhom, 4, 6}, {&SoldierRecord::EngageRange, 8, 10},
    {&SoldierRecord::HoldsPlace, 0, 1}, {&SoldierRecord::AutoUse, 0, 1}}};
void ChangeSetting(const CommandRecord& command);
void ChangeGroupStance(const CommandRecord& command);
void TurnUnit(const CommandRecord& command);

// --- Whom and what they fire at.
void AttackCreature(const CommandRecord& command);
void AttackUnit(const CommandRecord& command);
void FireAtPoint(const CommandRecord& command);
void FireAtObject(const CommandRecord& command);
void FireAtCar(const CommandRecord& command);
void FireAtGround(const CommandRecord& command);
void CeaseFire(const CommandRecord& command);
void ReloadGroup(const CommandRecord& command);
void TakeBestGun(const CommandRecord& command);
void KillUnit(const CommandRecord& command);
void BringBackUnit(const CommandRecord& command);

// --- What they carry.
void TakeNextGun(const CommandRecord& command);
void TakeThrowable(const CommandRecord& command);
void TakeMedikit(const CommandRecord& command);

// --- Their gifts.
void UsePower(const CommandRecord& command);
void UseSpeciality(const CommandRecord& command);

// --- The keypad moves one soldier.
void StepByKey(const CommandRecord& command);
void TurnKeyWalk(const CommandRecord& command);
void EndKeyWalk(const CommandRecord& command);
void SetNumberLock(const CommandRecord& command);

// --- What they keep to without being led.
void SetGoalAtObject(const CommandRecord& command);
void SetGoalAtCar(const CommandRecord& command);
void SetGoalAtUnit(const CommandRecord& command);
void SetGoalAtCell(const CommandRecord& command);
