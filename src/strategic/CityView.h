#pragma once

#include "campaign/Campaign.h"
#include "strategic/HqPage.h"

#include <algorithm>

// Which part of the city's picture the window of the map shows. The campaign keeps its corner, which may lie
// outside.

constexpr int CITY_CELL = 32; // pixels
constexpr int SIGN_SIZE = 24; // of a job or a nest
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

// The middle of the cell on the screen.
inline HqPoint PointOf(CityCell cell)
{
    const CityCorner corner = ShownCorner();
    return {HQ_WINDOW.left + CITY_CELL * cell.x + CITY_CELL / 2 - corner.x,
        HQ_WINDOW.top + CITY_CELL * cell.y + CITY_CELL / 2 - corner.y};
}

inline CityCell CellAt(int x, int y)
{
    const CityCorner corner = ShownCorner();
    return {(x - HQ_WINDOW.left + corner.x) / CITY_CELL, (y - HQ_WINDOW.top + corner.y) / CITY_CELL};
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
