#pragma once

#include "campaign/Campaign.h"
#include "campaign/LevelType.h"

// The jobs on the city map.

// What CreateCityMission can be asked for. 9 to 13 are the team games.
enum CityMissionType : int32_t
{
    JOB_SUPPLIES_ARRIVE = 0,
    JOB_SUPPLIES_DEPART = 1,
    JOB_SUPPLIES = 2,
    JOB_CONTACT = 3,
    JOB_UPLINK_ATTACKED = 4,
    JOB_LAB_ATTACKED = 5,
    JOB_HQ_ATTACKED = 6,
    JOB_FCP_ATTACKED = 7,
    JOB_SUPPLY_REPORT = 8,
    JOB_CRASH = 14,
    JOB_CONVOY = 15,
    JOB_PORTAL = 16,
};

int FindFreeCityMission(); // a slot for a job, or -1
// A free cell with one of these tiles; outside the city if there is none.
CityCell PickMissionTile(int32_t firstTile, int32_t lastTile);
// Something new came up: whoever is busy may be excused for missing something.
void NoteMissionEvent();

// Starts after the delay, in ticks, on the given cell or, without one, wherever the job fits. The attacks on
// bases need the cell of the base. False, with nothing changed, when no slot or no cell is free.
bool CreateCityMission(int32_t type, int32_t delay = 0, CityCell cell = {});
// The battle for the uplink on that cell, unless it goes on already.
void RaiseUplinkMission(CityCell cell);
// One of the everyday jobs, somewhere in the streets; none in the late stages.
void GenerateCityMission();

// Whether somebody waits for the squad there.
bool HasStarted(const CityMission& mission);
// What will be played: at the end of the second stage ordinary jobs turn into the mission that closes it.
int32_t EffectiveMissionNumber(const CityMission& mission);
// The kind of streets in which a mission on that cell is played.
LevelType StreetsAt(CityCell cell);

// Frees the slot. A missed mission may give the brood a victory point; unless the sites are kept, the site on
// the mission's cell is lost.
void RemoveCityMission(int slot, bool missed, bool keepSites);
