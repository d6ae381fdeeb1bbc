/*
 * Looks at and listens to the start of missions. The tests share one way of working: Start a
 * mission with the interface as its view, enter the location, run turns, judge the back buffer or
 * the squad, and leave. They cover the light of the hour, the files of each place, choosing and
 * sending soldiers with the mouse, sound, and whether drawing alters the game. Pictures of team
 * games are made only when SHOWCASE is set.
 */
#include "campaign/LevelType.h"
#include "devices/DirectInput.h"
#include "devices/SoundEffects.h"
#include "interface/InGameInterface.h"
#include "map/ZoneMap.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "places/MapNames.h"
#include "services/Report.h"
#include "support/Loudness.h"
#include "support/MissionHost.h"
#include "support/PostMouse.h"
#include "support/Showcase.h"

#include <gmock/gmock.h>

// What a player sees when a mission starts in the sample city.
class FirstViewTest : public MissionHost
{
protected:
    // Ends the mission before the interface it was shown on is destroyed.
    ~FirstViewTest() override { End(); }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

// The mean over all pixels of red, green and blue added together. It serves only to compare
// pictures with each other.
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
        for (const SoldierRecord& soldier : m_pLocation->m_pSquad->Soldiers().first(4))
        {
            const SpriteSlot& sprite = g_lpSprite->Slot(soldier.hSprite);
            // The soldier must have been drawn and lie within the 640 by 480 screen, edges
            // excluded.
            EXPECT_TRUE(sprite.drawn && sprite.screenX > 0 && sprite.screenX < 640 && sprite.screenY > 0 &&
                        sprite.screenY < 480)
                << soldier.ShortName << " at " << hour.name;
        }
        hour.brightness = Brightness(BackBuffer());
        KeepPicture(hour.name, BackBuffer());
        KeepPicture(std::string("overview-") + hour.name, m_Interface.m_Overview.Picture());
        m_Interface.LeaveLocation();
    }
    // The names are bound by position, so they must stay in the order of the array above.
    const auto& [dawn, day, dusk, night] = hours;
    // Dawn and dusk are not compared with each other; only day has to be the brightest and dusk
    // brighter than night.
    EXPECT_GT(day.brightness, dawn.brightness);
    EXPECT_GT(day.brightness, dusk.brightness);
    EXPECT_GT(dusk.brightness, night.brightness);
}

// Teams choose their own.
static bool IsPlace(int levelType)
{
    return levelType != LEVEL_CAPTURE_FLAG && levelType != LEVEL_HOLD_POSITION;
}

static std::vector<int> ListPlaces()
{
    std::vector<int> places;
    // Several maps can share a level type, so each type is taken once, in the order of its first
    // map.
    for (const MapName& name : ListMaps())
        if (name.mission == ANY_MISSION && IsPlace(name.levelType) &&
            std::ranges::count(places, name.levelType) == 0)
            places.push_back(name.levelType);
    return places;
}

class EveryPlaceTest : public FirstViewTest, public testing::WithParamInterface<int>
{
};

// Leaves a picture of every zone as the squad sees it first.
TEST_P(EveryPlaceTest, HasAllItsFiles)
{
    const int levelType = GetParam();
    // Capturing comes before the reports are switched on, so that whatever loading reports ends up
    // in the text searched below.
    testing::internal::CaptureStderr();
    ShowReports(true);
    for (const bool isNight : {false, true})
    {
        Start({.levelType = levelType, .seed = isNight ? 2U : 1U, .hour = isNight ? 0 : 12}, &m_Interface);
        for (int zone = 0; zone < std::ssize(m_pLevel->m_Zones); zone++)
        {
            // Start already stands in zone 0. The later zones are reached one after another within
            // the same mission.
            if (zone != 0)
                GoAheadTo(zone);
            m_Interface.EnterLocation();
            Run(20);
            KeepPicture("entry-" + std::to_string(levelType) + '-' + std::to_string(zone) +
                            (isNight ? "-night" : "-day"),
                BackBuffer());
            m_Interface.LeaveLocation();
        }
        // The night is only for the pictures. An ordinary run ends after the day.
        if (!std::getenv("SHOWCASE"))
            break;
    }
    ShowReports(false);
    // Any report with the word "file" in it fails the place, whichever zone it came from.
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::Not(testing::HasSubstr("file")));
}
// The list is made when the tests are registered, before any fixture exists, so ListPlaces may not
// rely on one.
INSTANTIATE_TEST_SUITE_P(Sample, EveryPlaceTest, testing::ValuesIn(ListPlaces()));

TEST_F(FirstViewTest, AFrameChoosesSoldiersAndMarksShowWhereTheyGo)
{
    Start({.levelType = 5}, &m_Interface);
    m_Interface.EnterLocation();
    const auto selected = [&]
    { return std::ranges::count(m_pLocation->m_pSquad->Soldiers(), 1, &SoldierRecord::Selected); };
    // Each event gets two turns to take effect before the next one or a check.
    const auto mouse = [&](Platform::EventKind kind, int x, int y, uint8_t button = 0)
    {
        PostMouse(kind, {x, y}, button);
        Run(2);
    };
    Run(5);
    // Button 1 clears the choice first, so that the four counted later must come from the frame.
    mouse(Platform::EventKind::ButtonDown, 10, 240, 1);
    mouse(Platform::EventKind::ButtonUp, 10, 240, 1);
    EXPECT_EQ(selected(), 0);
    mouse(Platform::EventKind::ButtonDown, 120, 60);
    mouse(Platform::EventKind::MouseMoved, 520, 400);
    KeepPicture("frame", BackBuffer());
    mouse(Platform::EventKind::ButtonUp, 520, 400);
    EXPECT_EQ(selected(), 4);
    // Pressed and released on the same spot, this is a click and not a frame, and it sends the
    // chosen soldiers off.
    mouse(Platform::EventKind::ButtonDown, 120, 300);
    mouse(Platform::EventKind::ButtonUp, 120, 300);
    Run(8);
    KeepPicture("marks", BackBuffer());
    EXPECT_NE(m_pLocation->m_pSquad->Soldiers()[0].CurrentAction, ACTION_IDLE);
    m_Interface.LeaveLocation();
}

TEST_F(FirstViewTest, TheCityIsHeard)
{
    CMixer mixer;
    CSoundSystem system;
    // Both globals are set before the system is initialised and stay set until the effects below
    // are gone.
    g_pMixer = &mixer;
    g_pSoundSystem = &system;
    system.Initialise(true);
    {
        // The inner block destroys the effects while mixer and system still exist. End comes
        // before that, so no mission is left that could use them.
        CSoundEffects effects;
        Start({.levelType = 5}, &m_Interface);
        m_Interface.EnterLocation();
        double loudest = 0;
        for (int turn = 0; turn < 110; turn++)
        {
            Run(1);
            effects.Update();
            // Keeps the loudest moment of the left channel, since a single turn may well be quiet.
            loudest = std::max(loudest, RenderLevel(mixer, 1102).left);
        }
        EXPECT_GT(loudest, 10);
        m_Interface.LeaveLocation();
        End();
    }
    g_pSoundSystem = nullptr;
    g_pMixer = nullptr;
}

TEST_F(FirstViewTest, TheMissionGoesOnAsIfNobodyLooked)
{
    const MissionChoice mission{.levelType = 5};
    Start(mission, &m_Interface);
    m_Interface.EnterLocation();
    m_Input.SetMouseX(0);
    Run(100);
    m_Interface.LeaveLocation();
    // Taken out before the second Start, which records its own turns in the same member.
    const std::vector<TurnHashes> seen = std::move(m_Hashes);
    // Without a view this time, but with the same mission and as many turns, so the hashes can be
    // compared one by one.
    Start(mission);
    Run(100);
    EXPECT_EQ(m_Hashes, seen);
}

// Leaves pictures of what teams fight for.
TEST_F(FirstViewTest, FlagsAndPosts)
{
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP() << "Only to be looked at";
    struct Game
    {
        int mission, levelType;
        const char* map;
    };
    for (const Game& game : {Game{GAME_FLAGS, LEVEL_CAPTURE_FLAG, "flagf2t2n3.map"},
             Game{GAME_POST, LEVEL_HOLD_POSITION, "holdpost1t2n3.map"}})
    {
        // Set before Start, which needs the agreed map and options. It refers to game, so it may
        // be called only during this round of the loop.
        m_Agree = [&game](CGameState& state)
        {
            state.m_szMapFile = game.map;
            state.m_nMissionQuantity = 300;
            state.m_GameOptions[OPTION_NAMES] = 1;
        };
        Start({.mission = game.mission,
                  .levelType = game.levelType,
                  .squad = {0, 1, 2, 3},
                  .commanders = {{0, true, 1}, {0, true, 1}, {1, false, 7}, {1, false, 7}}},
            &m_Interface);
        m_Interface.EnterLocation();
        const auto look = [&](const char* what, const CellPoint& at)
        {
            // The level is lowered by one here, so callers pass the level above the cell where the
            // soldier is to stand, as deployment points do.
            m_pLocation->m_pSquad->PlaceSoldierAtCell(0, {at.x, at.y, at.z - 1});
            m_Interface.m_Camera.CentreViewOnUnit(0);
            Run(30);
            KeepPicture(std::string(game.map) + '-' + what, BackBuffer());
        };
        auto& deployment = m_pLocation->m_pZoneMap->deployment;
        const auto cellOf = [](const DeploymentPoint& point) {
            return CellPoint{point.x, point.y, point.level};
        };
        look("own-base", cellOf(deployment.OfKind(72).front()));
        look("their-base", cellOf(deployment.OfKind(66).front()));
        look("home", cellOf(deployment.OfKind(72).front()));
        if (game.mission == GAME_POST)
        {
            CellPoint post = m_pLocation->m_pObjective->m_Teams.m_Posts.front().plate;
            // Adds the level that look takes off again: a plate at z 2 is passed as 3 and the
            // soldier is placed at 2.
            look("post", {post.x, post.y, post.z + 1});
        }
        m_Interface.LeaveLocation();
    }
}
