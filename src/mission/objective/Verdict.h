#pragma once

#include "mission/location/MessageBanners.h"
#include "mission/monsters/MonsterRecord.h"

#include <cstdint>

// What the rules of all missions share: how it stands, what the player is told, and who is left.

bool IsMissionOpen(); // neither won nor lost
void WinMission(BannerKind because = BANNER_OBJECTIVE_COMPLETE);
void LoseMission(BannerKind because = BANNER_NONE);
void ReopenMission(); // what was won has been laid down again

void ShowNotice(BannerKind notice, int times);

void ArmTimeLimit(int32_t steps);
bool IsTimeUp(); // of a limit that is armed

// Whether somebody fights the squad. Whoever waits for a trigger is not there yet.
bool IsBroodLeft();
constexpr int ANY_VARIANT = -1;
bool IsAnyLeft(MonsterType type, int variant = ANY_VARIANT);
bool HasAnyFallen(MonsterType type, int variant = ANY_VARIANT);
