#pragma once

#include "campaign/Campaign.h"
#include "strategic/HqPage.h"

#include <algorithm>

// Which part of the city's picture the window of the map shows. The campaign keeps its corner, which may lie
// outside.

constexpr int CITY_CELL = 32; // pixels
constexpr int CITY_PICTURE_WIDTH = CITY_WIDTH * CITY_CELL;
constexpr int CITY_PICTURE_HEIGHT = CITY_HEIGHT * CITY_CELL;

struct CityCorner
{
    int x = 0;
    int y = 0;
};

inline CityCorner ShownCorner()
{
    return {std::clamp(g_lpCampaign->m_nScrollX, 0, CITY_PICTURE_WIDTH - HQ_WINDOW.Width()),
        std::clamp(g_lpCampaign->m_nScrollY, 0, CITY_PICTURE_HEIGHT - HQ_WINDOW.Height())};
}

inline CityCorner CornerAround(CityCell cell)
{
    return {CITY_CELL * cell.x - 232, CITY_CELL * cell.y - 184};
}

inline void CentreCity(CityCell cell)
{
    const CityCorner corner = CornerAround(cell);
    g_lpCampaign->m_nScrollX = corner.x;
    g_lpCampaign->m_nScrollY = corner.y;
}

inline bool IsCentred(CityCell cell)
{
    const CityCorner corner = CornerAround(cell);
    return g_lpCampaign->m_nScrollX == corner.x && g_lpCampaign->m_nScrollY == corner.y;
}
