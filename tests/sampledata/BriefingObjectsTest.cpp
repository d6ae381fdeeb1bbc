/*
 * Draws the object on the briefing screen for each mission and specimen and checks that it appears
 * within one rectangle. The choice is set in m_Game before Show runs, as ObjectDisplay is given no
 * arguments. Show compares the screen before and after drawing and appends the rectangle to
 * m_Sheet. At the end KeepSheet lays these pictures out in a grid for people to look at.
 */
#include "campaign/GameState.h"
#include "display/FrameBlits.h"
#include "display/SpriteCache.h"
#include "frontend/ObjectDisplay.h"
#include "support/DisplayFixture.h"
#include "support/Showcase.h"

#include <gtest/gtest.h>

#include <vector>

namespace
{

// The rectangle covers x from 594 to 723 and y from 84 to 499 on a screen of 800 by 600.
constexpr int LEFT = 594;
constexpr int TOP = 84;
constexpr int WIDTH = 130;
constexpr int HEIGHT = 416;

class BriefingObjects : public DisplayFixture
{
protected:
    BriefingObjects()
    {
        g_lpSpriteCache = &m_Textures;
        MountSampleData();
        m_3D.Initialise();
        EXPECT_TRUE(m_Display.SetMode(800, 600));
    }
    ~BriefingObjects() override { g_lpSpriteCache = nullptr; }

    // What the mission shows in the light, in a picture of its own on the sheet.
    void Show(const std::string& name)
    {
        const FramePtr room = LoadImageFile("data/graphics/new brief/normal/brief.spr");
        // A failure leaves Show alone: the test goes on with the next object, and the sheet has
        // one picture fewer.
        ASSERT_TRUE(room);
        // Painting the room anew covers the object of the last call, so the comparison sees just
        // the present one.
        BlitFrameToBackBuffer(0, 0, room.get());
        const std::vector<uint16_t> empty = ScreenPixels();
        ObjectDisplay display;
        display.SetUpObjectivePicture();
        for (int pass = 0; pass < 12; pass++)
            display.Step();
        display.Draw();
        const std::vector<uint16_t> shown = ScreenPixels();
        int inside = 0;
        int outside = 0;
        for (size_t i = 0; i < shown.size(); i++)
        {
            // The pixels lie row after row, 800 to a row, so index 67794 is x 594, y 84, the
            // rectangle's first pixel.
            const int x = static_cast<int>(i % 800) - LEFT;
            const int y = static_cast<int>(i / 800) - TOP;
            const bool isInside = x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT;
            (isInside ? inside : outside) += shown[i] != empty[i];
        }
        EXPECT_GT(inside, 700) << name;
        EXPECT_EQ(outside, 0) << name;
        for (int y = 0; y < HEIGHT; y++)
            for (int x = 0; x < WIDTH; x++)
                m_Sheet.push_back(shown[static_cast<size_t>(y + TOP) * 800 + x + LEFT]);
    }
    void KeepSheet()
    {
        constexpr int COLUMNS = 14;
        const int pictures = static_cast<int>(m_Sheet.size()) / (WIDTH * HEIGHT);
        // Rounded up: 96 pictures need (96 + 13) / 14 = 7 rows, and the last two places stay
        // black.
        const int rows = (pictures + COLUMNS - 1) / COLUMNS;
        std::vector<uint16_t> sheet(static_cast<size_t>(COLUMNS) * WIDTH * rows * HEIGHT);
        for (size_t i = 0; i < m_Sheet.size(); i++)
        {
            // The pictures lie one behind the other in m_Sheet, and the grid puts their rows side
            // by side. Picture 15 goes to column 1 of row 1, so its first pixel lands at x 130, y
            // 416.
            const auto picture = static_cast<int>(i / (WIDTH * HEIGHT));
            const auto pixel = static_cast<int>(i % (WIDTH * HEIGHT));
            const int x = picture % COLUMNS * WIDTH + pixel % WIDTH;
            const int y = picture / COLUMNS * HEIGHT + pixel / WIDTH;
            sheet[static_cast<size_t>(y) * COLUMNS * WIDTH + x] = m_Sheet[i];
        }
        KeepPicture("missionobjects", {sheet.data(), COLUMNS * WIDTH, rows * HEIGHT, COLUMNS * WIDTH * 2});
    }

    CSpriteCache m_Textures;
    CDirect3D m_3D;
    CGameState m_Game;
    std::vector<uint16_t> m_Sheet;
};

TEST_F(BriefingObjects, EveryMissionShowsSomethingThatFitsIntoTheLight)
{
    for (int mission = 0; mission <= 75; mission++)
    {
        m_Game.m_nMission = mission;
        m_Game.m_nSpecialOrder = 0;
        // The object changes from one campaign to the next.
        std::vector<int> objects = {8};
        if (mission == 7)
            objects = {10, 11, 12};
        else if (mission == 14)
            objects = {13, 14, 15, 16, 17, 18};
        else if (mission == 18)
            objects = {21, 22, 23, 24, 25};
        else if (mission == 22)
            objects = {26, 27, 28, 29, 30};
        for (const int object : objects)
        {
            m_Game.m_nVariant = object;
            Show("mission " + std::to_string(mission) + ", object " + std::to_string(object));
        }
    }
    // The mission loop left the special order at 0; from here on the specimen decides what is
    // shown, not the variant.
    m_Game.m_nMission = 0;
    m_Game.m_nSpecialOrder = 1;
    for (const int specimen : {1, 2, 3, 4, 6})
    {
        m_Game.m_nSpecimenKind = specimen;
        Show("specimen " + std::to_string(specimen));
    }
    KeepSheet();
}

} // namespace
