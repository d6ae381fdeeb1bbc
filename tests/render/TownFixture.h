#pragma once

#include "SpriteFixture.h"
#include "map/Playfield.h"
#include "support/SmallTown.h"

#include <algorithm>
#include <deque>

// Sprites in the streets and houses of a small town.
class TownFixture : public SpriteFixture, public MapHost
{
protected:
    explicit TownFixture(const ZoneShading& shading = SmallTown::DAY)
        : m_pPlayfield(MakeArena<CPlayfield>(m_Map)), m_Playfield(*m_pPlayfield)
    {
        EXPECT_TRUE(SmallTown::SetUp(m_Playfield, 1));
        m_Playfield.BuildBlockIndex();
        m_Playfield.BuildRegionShading(shading);
        m_Playfield.RenderPlayfield();
        g_lpPlayfield = &m_Playfield;
    }
    ~TownFixture() override { g_lpPlayfield = nullptr; }

    WorldPoint GetSpritePosition(int) const override { return {}; }

    // What a cell draws into the map's picture: visit(x, y, pixel) for each pixel that is not transparent.
    template <class Visit> void EachPixel(int x, int y, int level, Visit visit) const
    {
        const int tile = m_Map.grid.At(x, y, level).tile;
        const int left = 1280 + (x - y) * 32, top = (x + y) * 16 - 640 - 16 * level;
        for (int i = 0; tile >= FIRST_DRAWN_TILE && i < TILE_TRIANGLES; i++)
        {
            if (!(m_Playfield.tiles.VisibleTriangles(tile) >> i & 1))
                continue;
            const auto [column, row] = TRIANGLE_PLACES[i];
            const uint16_t* pixel = m_Playfield.tiles.Pixels(tile * TILE_TRIANGLES + i);
            for (int line = 0; line < 15; line++)
            {
                const int width = 2 * std::min(line + 1, 15 - line);
                const int start = left + column * 16 + ((column + row) % 2 ? 16 - width : 0);
                for (int at = start; at < start + width; at++, pixel++)
                    if (*pixel != TRANSPARENT_PIXEL)
                        visit(at, top + row * 8 + line, *pixel);
            }
        }
    }

    // The view's corner of the map, as the game shows it.
    void ShowMap()
    {
        const PixelView picture = m_Playfield.Picture(), screen = BackBuffer();
        for (int y = 0; y < screen.height; y++)
            std::copy_n(picture.At(m_View.camera.x, m_View.camera.y + y), screen.width, screen.At(0, y));
    }
    void Paint()
    {
        ShowMap();
        m_Sprites.PrepareView(m_View);
        m_Sprites.DrawAll(m_View, m_Hits);
    }

    // A picture of one colour, at a place in the world.
    int MakePicture(const NewSprite& sprite, int width, int height, uint16_t colour = 0xFFFF)
    {
        std::vector<uint16_t>& words = m_Pictures.emplace_back(2 + width * height, colour);
        words[0] = static_cast<uint16_t>(width);
        words[1] = static_cast<uint16_t>(height);
        m_FrameTables.push_back({reinterpret_cast<const SpriteFrame*>(words.data())});
        const int slot = m_Sprites.CreateSpriteEx(sprite, m_FrameTables.back(), {});
        m_Sprites.Slot(slot).wallMode = 1; // unlit
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
        return slot;
    }

    ZoneMap m_Map{*this};
    ArenaPtr<CPlayfield> m_pPlayfield;
    CPlayfield& m_Playfield;
    SpriteView m_View{.camera = {960, 900}, .origin = {}};
    std::vector<HitRecord> m_Hits;
    std::deque<std::vector<uint16_t>> m_Pictures;
    std::deque<std::array<const SpriteFrame*, 1>> m_FrameTables;
};
