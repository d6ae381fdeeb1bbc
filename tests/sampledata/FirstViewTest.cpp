#include "devices/DirectInput.h"
#include "display/SpriteCache.h"
#include "interface/InGameInterface.h"
#include "support/MissionHost.h"
#include "support/Showcase.h"

#include <gmock/gmock.h>

// What a player sees when a mission starts in the sample city.
class FirstViewTest : public MissionHost
{
protected:
    FirstViewTest()
    {
        g_lpSpriteCache = &m_Cache;
        m_3D.Initialise();
    }
    ~FirstViewTest() override
    {
        End();
        g_lpSpriteCache = nullptr;
    }

    CSpriteCache m_Cache;
    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

static double Brightness(const PixelView& picture)
{
    double sum = 0;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++)
        {
            const Rgb colour = PixelToRgb16(*picture.At(x, y));
            sum += colour.red + colour.green + colour.blue;
        }
    return sum / picture.width / picture.height;
}

TEST_F(FirstViewTest, FourSoldiersStandInTheLightOfTheHour)
{
    struct Hour
    {
        int hour;
        const char* name;
        double brightness = 0;
    };
    std::array hours{Hour{5, "dawn"}, Hour{12, "day"}, Hour{19, "dusk"}, Hour{0, "night"}};
    for (Hour& hour : hours)
    {
        Start({.levelType = 5, .hour = hour.hour}, &m_Interface);
        m_Interface.EnterLocation();
        Run(20);
        hour.brightness = Brightness(BackBuffer());
        KeepPicture(hour.name, BackBuffer());
        KeepPicture(std::string("overview-") + hour.name, m_Interface.m_Overview.Picture());
        m_Interface.LeaveLocation();
    }
    const auto& [dawn, day, dusk, night] = hours;
    EXPECT_GT(day.brightness, dawn.brightness);
    EXPECT_GT(day.brightness, dusk.brightness);
    EXPECT_GT(dusk.brightness, night.brightness);
}
