#pragma once

#include "campaign/Campaign.h"

#include <cstdint>
#include <vector>

// What the city asks of the squad: missions that have begun, by their slots in the campaign.

bool IsJob(int slot);
std::vector<int> ListJobs(); // the most urgent first
bool IsAttacked(const CitySite& site);

int32_t TimeLeft(const CityMission& mission);
bool IsPressing(const CityMission& mission); // the time left is worth a word
bool IsUrgent(const CityMission& mission);
