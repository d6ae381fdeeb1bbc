#pragma once

#include "campaign/Campaign.h"
#include "campaign/LevelType.h"

// The city of a campaign: streets, coast, river and roads, and the sites that the player's side holds.

// What the sites are until they are lost.
inline constexpr CitySiteKind SITE_KINDS[CCampaign::SITES] = {SITE_HQ, SITE_HQ, SITE_HQ, SITE_LAB, SITE_LAB,
    SITE_LAB, SITE_UPLINK, SITE_FCP, SITE_FCP, SITE_FCP, SITE_FCP, SITE_FUNDING, SITE_FUNDING, SITE_FUNDING,
    SITE_NONE};

// Builds the city of g_nCitySeed and gives the sites their places.
void PlaceCitySites();
// One attempt at the streets; false, with half a city, when the highway cannot cross the river.
bool GenerateCity();
// Mirror the streets left-right or top-bottom.
void FlipCityX();
void FlipCityY();

// What a mission on such a tile looks like. LEVEL_SEWERS also stands for tiles without streets.
LevelType CityTileClass(int32_t tile);
inline LevelType CityTileClass(CityCell cell)
{
    return CityTileClass(g_lpCampaign->m_Tiles[cell]);
}
