#include "campaign/Campaign.h"

CCampaign* g_lpCampaign = nullptr;
bool g_bCityMapOutdated = true;

int CCampaign::FindMissionAt(CityCell cell) const
{
    for (int slot = 0; slot < OWN_MISSION; slot++)
        if (!m_Missions[slot].IsFree() && m_Missions[slot].Cell() == cell)
            return slot;
    return -1;
}

uint32_t MomentSeed(CampaignMoment moment)
{
    // Seeds of neighbouring ticks must differ in all their bits, or the first numbers drawn would be alike.
    uint32_t seed = g_lpCampaign->m_nCampaignSeed;
    for (const uint32_t part : {static_cast<uint32_t>(g_lpGameState->m_nStrategicClock), uint32_t{moment}})
    {
        seed = (seed ^ part) * 0x9E3779B1;
        seed = (seed ^ (seed >> 15)) * 0x85EBCA77;
        seed ^= seed >> 13;
    }
    return seed;
}
