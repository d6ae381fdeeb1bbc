#pragma once

#include "campaign/MissionNumber.h"
#include "map/MapCell.h"
#include "mission/location/MessageBanners.h"
#include "mission/monsters/MonsterRecord.h"

#include <cstdint>
#include <vector>

// What the rules of all missions share: how it stands, what the player is told, and who is left.

constexpr TypeSet DEFENCES{
    MISSION_HQ, MISSION_FCP, MISSION_LAB, MISSION_LAST_LAB, MISSION_LAST_HQ, MISSION_LAST_FCP};
constexpr TypeSet NEST_ENTRANCES{
    MISSION_LAIR_ENTRANCE, MISSION_HIVE_ENTRANCE, MISSION_PORTAL_HIVE_ENTRANCE, MISSION_PLAGUE_HIVE_ENTRANCE};

bool IsMissionOpen(); // neither won nor lost
bool IsOnlyWayHomeLeft();
void WinMission(BannerKind because = BANNER_OBJECTIVE_COMPLETE);
void LoseMission(BannerKind because = BANNER_NONE);
void ReopenMission(); // what was won has been laid down again

constexpr int NOTICE_TIMES = 5; // for what has been done on the way
void ShowNotice(BannerKind notice, int times);

void ArmTimeLimit(int32_t steps);
bool IsTimeUp(); // of a limit that is armed

// Whether somebody fights the squad. Whoever waits for a trigger is not there yet.
bool IsBroodLeft();
constexpr int ANY_VARIANT = -1;
bool IsAnyLeft(MonsterType type, int variant = ANY_VARIANT);
bool HasAnyFallen(MonsterType type, int variant = ANY_VARIANT);

// Records of those who still have to fall, in missions that go on until nobody of them stands.
std::vector<int> FindThoseWhoMustFall();
int CountWavesToCome();     // against a place of the squad's own
constexpr int LAST_FEW = 4; // about a group: nobody should have to search the whole place for them
// They, and nobody as long as more are there or about to come.
std::vector<int> FindLastFew();
