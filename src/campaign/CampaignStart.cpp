#include "campaign/CampaignStart.h"

std::string g_szLoadPath;
uint32_t g_nCitySeed = 0;
uint32_t g_nGameSeed = 0;
bool g_bStrategicScreenEntered = false;
