/*
 * Adds a small rendered town to the sprite fixture, so that tests can paint sprites among streets
 * and houses. The constructor sets up the playfield, builds its block index and shading, renders
 * it, and then makes it known through g_lpPlayfield. Paint copies the map to the back buffer and
 * draws the sprites over it, with their hits going to m_Hits.
 */
#pragma once

#include "SpriteFixture.h"
#include "map/Playfield.h"
#include "support/NoUnits.h"
#include "support/SmallTown.h"

#include <deque>

// Sprites in the streets and houses of a small town.
class TownFixture : public SpriteFixture, public NoUnits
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
    // The global is cleared while the playfield still exists; the members go after this body.
    ~TownFixture() override { g_lpPlayfield = nullptr; }

    // The view's corner of the map, as the game shows it.
    void ShowMap()
    {
        const PixelView picture = m_Playfield.Picture(), screen = BackBuffer();
        // Copied row by row without clipping, so the camera has to leave a full screen of map to
        // its right and below it.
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
        // Filled with the colour throughout, then the first two words are replaced by the size.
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
    // A deque does not move its elements when it grows at the end, so pictures and tables made
    // earlier keep their addresses.
    std::deque<std::vector<uint16_t>> m_Pictures;
    std::deque<std::array<const SpriteFrame*, 1>> m_FrameTables;
};
