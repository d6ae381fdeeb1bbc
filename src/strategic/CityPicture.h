#pragma once

#include "campaign/Campaign.h"
#include "display/PixelView.h"

#include <cstdint>
#include <vector>

class HqGraphics;

// The whole city in one picture, from which the map shows its window, and a small one of a pixel a cell.
class CityPicture
{
public:
    void DrawCityMap(const HqGraphics& graphics, int skin);

    PixelView View();
    uint16_t ColourOf(CityCell cell) const { return m_Small[cell]; }
    // Where the brood was not yet when the city was last drawn.
    std::vector<CityCell> m_NewBrood;

private:
    void DrawGround(const HqGraphics& graphics, int skin);
    void DrawTiles(const HqGraphics& graphics);
    void DrawBrood(const HqGraphics& graphics);
    void NoteNewBrood();
    void Shrink();

    std::vector<uint16_t> m_Pixels;
    CityGrid<uint16_t> m_Small;
    CityGrid<int32_t> m_BroodBefore;
};
