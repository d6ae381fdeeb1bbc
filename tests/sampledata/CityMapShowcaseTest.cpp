/*
 * Draws the city map three times, with the brood reaching further each time, and checks that green
 * spreads over the picture. The fixture points g_lpCampaign at its own campaign. For each of three
 * stages the test clears that campaign, places the sites from one fixed seed, fills the brood grid
 * and draws, so that the brood and the headquarters' graphics are what differ.
 */
#include "campaign/CampaignStart.h"
#include "campaign/City.h"
#include "strategic/CityPicture.h"
#include "strategic/HqGraphics.h"
#include "support/DisplayFixture.h"
#include "support/Showcase.h"

#include <algorithm>
#include <cmath>

namespace
{

// The city untouched, half taken and nearly lost, as its headquarters see it.
class CityMapShowcase : public DisplayFixture
{
protected:
    CityMapShowcase() { g_lpCampaign = &m_Campaign; }
    ~CityMapShowcase() override { g_lpCampaign = nullptr; }

    // In blocks of nine cells, older towards the middle.
    void SpreadBrood(float reach)
    {
        for (int x = 0; x < CITY_WIDTH; x++)
            for (int y = 0; y < CITY_HEIGHT; y++)
            {
                const auto across = static_cast<float>(x / 3 - 7);
                const auto down = static_cast<float>(y / 3 - 5);
                // At reach 4.5 the middle block has age 1.8 and gets 2 + 1 = 3. At reach 9 its age
                // is 3.6 and the sum 5 is held at 4. At reach 0 no age is above zero, so the city
                // stays clear.
                const float age = (reach - std::hypot(across, down)) / 2.5f;
                m_Campaign.m_BroodGrid[{x, y}] = age <= 0 ? 0 : std::min(2 + static_cast<int>(age), 4);
            }
    }

    CCampaign m_Campaign;
};

TEST_F(CityMapShowcase, TheBroodIsSeenFromAfar)
{
    constexpr const char* NAMES[] = {"city-untouched", "city-half-taken", "city-nearly-lost"};
    MountSampleData();
    CityPicture picture;
    int greenBefore = -1;
    for (int skin = 0; skin < 3; skin++)
    {
        m_Campaign = {};
        g_nCitySeed = 11;
        PlaceCitySites();
        SpreadBrood(4.5f * static_cast<float>(skin));
        picture.DrawCityMap(HqGraphics(skin), skin);
        const PixelView view = picture.View();
        KeepPicture(NAMES[skin], view);

        int green = 0;
        for (int y = 0; y < view.height; y++)
            for (int x = 0; x < view.width; x++)
            {
                const Rgb colour = PixelToRgb16(*view.At(x, y));
                green += colour.green > colour.red + 20 && colour.green > colour.blue + 20;
            }
        // Each stage needs over half as many green pixels again as the last. Starting from -1 lets
        // the first pass even with none, as -3 / 2 gives -1.
        EXPECT_GT(green, greenBefore * 3 / 2);
        greenBefore = green;
    }
}

} // namespace
