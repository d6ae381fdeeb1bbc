/*
 * Plays missions through the interface by posted mouse and key events and checks how they end. The
 * small helpers post an event and then run turns through Pass, which keeps the latest result in
 * m_Result and runs nothing more once the mission is over. Longer steps such as healing, searching
 * and winning are put together from Click, Press, Choose and Show, and Play runs them in a fixed
 * order between entering and leaving the location. The last test compares the command types of a
 * run by mouse with those of a run by keys, then feeds the recorded frames to a mission without an
 * interface and compares the hashes.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/LevelVariables.h"
#include "mission/monsters/Monster.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "support/Showcase.h"
#include "support/SquadHost.h"

#include <algorithm>
#include <cstdlib>
#include <set>

using Platform::EventKind;

namespace
{

// Somebody who plays a mission of the sample city from its first turn to its last, with nothing but the
// mouse, or with a key for whatever has one.
class PlayedMissionTest : public SquadHost
{
protected:
    // The choices are set ahead of any Start, so a test can still change one of them first, as the
    // lift test does with the creatures.
    PlayedMissionTest()
    {
        // How it ends must not hang on a single shot.
        g_DebugChoice.creatures = true;
        g_DebugChoice.creatureCounts = {2};
        g_DebugChoice.endlessAmmunition = true;
        g_DebugChoice.squadUnhurt = true;
    }
    ~PlayedMissionTest() override
    {
        // The lift test does not leave the location itself, so that happens here. Both pointers
        // are tested because this also runs after a test that has already left, or that never got
        // as far as a location.
        if (m_pLocation && m_pLocation->m_lpView)
            m_Interface.LeaveLocation();
        End();
        // The choices are global and would otherwise carry over into whichever test runs next.
        g_DebugChoice = {};
    }

    // --- What hands can do.

    void Pass(int turns = 1)
    {
        // After the end of the mission a call does nothing, so the other helpers need not ask
        // whether it still goes on.
        while (turns-- > 0 && m_Result == TICK_GOES_ON)
        {
            Platform::Sleep(50);
            m_Input.FlushKeyPresses();
            m_Result = Run(1);
        }
    }
    void Strike(uint8_t key)
    {
        // The key stays down for one whole turn before it is let go, and two more turns follow:
        // three turns for each strike.
        Platform::PostEvent({.kind = EventKind::KeyDown, .scanCode = key});
        Pass();
        Platform::PostEvent({.kind = EventKind::KeyUp, .scanCode = key});
        Pass(2);
    }
    void Click(const ScreenPoint& at)
    {
        PostClick(at.x, at.y);
        Pass(3);
    }
    void Click(std::string_view name)
    {
        const auto place = m_Interface.Find(name);
        // A failed assertion leaves this function only. The test goes on without the click, but an
        // empty place is never dereferenced below.
        ASSERT_TRUE(place) << name;
        Click(*place);
    }
    void Press(std::string_view name)
    {
        // The name is looked up in the table for the mouse as well, so a misspelt button fails in
        // both ways of playing.
        const auto button = std::ranges::find(INTERFACE_BUTTONS, name, &InterfaceButton::name);
        ASSERT_NE(button, std::end(INTERFACE_BUTTONS)) << name;
        // A button without a key is clicked even in the run by keys.
        if (m_bByKeys && button->key != SCAN_NONE)
            Strike(static_cast<uint8_t>(button->key));
        else
            Click(name);
    }
    void Choose(int soldier)
    {
        // Soldiers count from 0 here, while the names on the screen count from 1: soldier 2 is the
        // key F3 or the name "soldier 3".
        if (m_bByKeys)
            Strike(static_cast<uint8_t>(SCAN_F1 + soldier));
        else
            Click("soldier " + std::to_string(soldier + 1));
    }
    void ChooseAll()
    {
        // The first is chosen without Shift, which starts a new choice; the others follow while
        // Shift is held, so that they join him instead of replacing him.
        Choose(0);
        Platform::PostEvent({.kind = EventKind::KeyDown, .scanCode = SCAN_LEFT_SHIFT});
        for (const int soldier : {1, 2, 3})
            Choose(soldier);
        Platform::PostEvent({.kind = EventKind::KeyUp, .scanCode = SCAN_LEFT_SHIFT});
        Pass();
    }
    // Scrolls there by the small map.
    ScreenPoint Show(const WorldPoint& place)
    {
        // The small map shows the playfield at a twentieth of its size. Find gives its middle, so
        // half its width and depth come off to reach its corner: a place at (1000, 600) on the
        // playfield is clicked 50 to the right of that corner and 30 below it.
        constexpr int SCALE = 20, WIDTH = 128, DEPTH = 112;
        const ScreenPoint onPicture = WorldToPlayfield(place);
        const ScreenPoint map = m_Interface.Find("overview").value();
        Click(ScreenPoint{map.x - WIDTH / 2 + onPicture.x / SCALE, map.y - DEPTH / 2 + onPicture.y / SCALE});
        // Read only after the click, whose turns have let the view scroll. The returned point is
        // relative to this corner and holds only until the camera moves again.
        const ScreenPoint corner = m_Interface.m_Camera.Corner();
        return {onPicture.x - corner.x, onPicture.y - corner.y};
    }
    template <class Condition> bool WaitUntil(const Condition& condition, int turns = 900)
    {
        // The condition is asked before each turn and once more after the last, so one that comes
        // true in the final turn still counts. When the mission is over, Pass runs nothing and the
        // loop just counts down.
        while (turns-- > 0 && !condition())
            Pass();
        return condition();
    }

    // --- What the player knows.

    WorldPoint PlaceOf(int soldier) const { return Squad().Position(soldier); }
    // The nearest cell of which no house hides the middle.
    template <class Condition>
    std::optional<CellPoint> FindInSight(const CellPoint& from, const Condition& isMeant) const
    {
        // Only the level from.z is searched. Distance is counted in steps along x and y, and of
        // two cells equally far the one met first, row by row, is kept.
        std::optional<CellPoint> nearest;
        const auto distance = [&](const CellPoint& cell)
        { return std::abs(cell.x - from.x) + std::abs(cell.y - from.y); };
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
            {
                const CellPoint cell{x, y, from.z};
                if ((nearest && distance(cell) >= distance(*nearest)) || !isMeant(cell))
                    continue;
                const ScreenPoint middle = WorldToPlayfield(FloorCentre(cell));
                const auto seen = g_lpPlayfield->PickPlayfieldPixel(middle.x, middle.y);
                // The pick may miss by one step in x or y and may lie lower, but not higher, since
                // then something stands in front. For the cell (10, 12, 3) a pick of (10, 13, 2)
                // will do and one of (10, 12, 4) will not.
                if (seen && std::abs(seen->x - x) + std::abs(seen->y - y) < 2 && seen->z <= cell.z)
                    nearest = cell;
            }
        return nearest;
    }
    int FindEnemy() const
    {
        const auto& creatures = m_pLocation->m_pMonsters->m_Records;
        const auto enemy = std::ranges::find_if(creatures, [](const MonsterRecord& creature)
            { return creature.InUse && creature.MonsterType != MONSTER_CIVILIAN; });
        // The result is the handle of a sprite, not an index into the records, and -1 if no record
        // fits.
        return enemy != creatures.end() ? enemy->hSprite : -1;
    }

    // As in a data folder that was not made for this game.
    void HidePanelPictures(int skin) const
    {
        // Puts a short text in the place of a picture, so the file is there but holds no picture.
        const auto hide = [&](const std::string& name)
        {
            PutFile(std::string("player/data/graphics/16-bit/interface/ingame/") +
                        INTERFACE_SKIN_FOLDERS[skin] + '/' + name + ".spr",
                "no picture");
        };
        for (const std::string button : BUTTON_FILES)
            for (const char* const look : BUTTON_LOOK_FILES)
                hide("button_" + button + look);
        for (const std::string sign : STRIP_FILES)
            hide("strip_" + sign);
        for (const PanelHeadFile& head : PANEL_HEAD_FILES)
            hide(std::string("head_") + head.name);
        hide("camera_frame");
    }

    // --- The mission.

    void Play(int skin)
    {
        Start(CITY, &m_Interface);
        // The skin is chosen before the location is entered, so that the interface already finds
        // it when it opens.
        m_pGame->m_nMissionSkin = skin;
        m_Interface.EnterLocation();
        // A second Play in the same test would still find the result that ended the first, and
        // Pass would then run no turn at all.
        m_Result = TICK_GOES_ON;
        Pass(30);
        HealAMate();
        SearchABin();
        LookAtEverything();
        Win();
        m_Interface.LeaveLocation();
    }

    void HealAMate()
    {
        constexpr int HURT = 10;
        Choose(1);
        // The order is changed for the soldier who is about to be hurt. If he treated himself, his
        // health would rise above HURT without any help, and the check at the end would prove
        // nothing about the skill of soldier 0.
        Press("Orders");
        Press("Reload and treat wounds unasked");
        Press("Orders");
        Post(COMMAND_SYNC_HEALTH, {1, HURT});
        Press("Pause"); // so that he keeps still
        Choose(0);
        Press("Special skill");
        ScreenPoint mate = Show(PlaceOf(1));
        mate.y -= 20; // his chest
        Click(mate);
        Press("Pause");
        EXPECT_TRUE(WaitUntil([&] { return Soldier(1).Health > HURT; }));
    }

    void SearchABin()
    {
        Choose(0);
        // An empty bin is still the nearest after it was searched, so the lids already tried are
        // kept and passed over.
        std::vector<CellPoint> searched;
        const auto isBin = [&](const CellPoint& lid)
        {
            // A lid is the cell on top of the bin, so the type is read one level lower. The search
            // therefore starts one level above the cell of the squad.
            return g_lpZoneMap->grid.GetCellType(lid.x, lid.y, lid.z - 1) == CELL_CACHE &&
                   std::ranges::find(searched, lid) == searched.end();
        };
        // Most are empty.
        while (!m_Interface.IsUnitPanelOpen(0))
        {
            const CellPoint squad = Squad().Cell(0);
            const std::optional<CellPoint> bin = FindInSight({squad.x, squad.y, squad.z + 1}, isBin);
            // Eight bins are tried at most. Without this limit a street of empty bins would keep
            // the loop going for ever.
            ASSERT_TRUE(bin && searched.size() < 8);
            searched.push_back(*bin);
            Click(Show(FloorCentre(*bin)));
            // He is still idle until the click has taken effect, and the wait below would take
            // that for the end of a search in vain.
            Pass(20);
            WaitUntil(
                [&] { return m_Interface.IsUnitPanelOpen(0) || Soldier().CurrentAction == ACTION_IDLE; });
        }
        Pass();
        KeepPicture(m_Name + "-search", BackBuffer());
        // A free place in the inventory holds -1.
        const auto carried = [&]
        { return std::ranges::count_if(Soldier().Inventory, [](int item) { return item != -1; }); };
        const auto before = carried();
        Click("item 1");
        EXPECT_GT(carried(), before);
        while (m_Interface.Find("close"))
            Click("close");
        EXPECT_TRUE(WaitUntil([&] { return Soldier().CurrentAction == ACTION_IDLE; }));

        // With the pack open, "item 1" is something that he carries; before, it was something in
        // the bin.
        Press("Pack");
        const int gun = Soldier().ItemInHand;
        Click("item 1");
        EXPECT_NE(Soldier().ItemInHand, gun);
        Press("Best gun");
        Press("Pack");
    }

    void LookAtEverything()
    {
        Press("Pause");
        for (const char* const window : {"window 1", "window 2", "window 3", "window 4"})
            Click(window);
        ChooseAll();
        for (const char* const panel : {"Pack", "Orders", "Map"})
            Press(panel);
        Press("Cautious: cover first");
        KeepPicture(m_Name + "-all", BackBuffer());
        Press("Pause");
        Press("Map");
        Click("large view 2");
        Pass(20);
        KeepPicture(m_Name + "-large", BackBuffer());
        // One strike need not close everything, so both conditions are asked again after each. A
        // panel left open could cover the places that Win clicks on.
        while (m_Interface.m_Camera.m_Borrowed || m_Interface.Find("close"))
            Strike(SCAN_ESCAPE);
        for (const char* const window : {"window 1", "window 2", "window 3", "window 4"})
            Click(window);
    }

    void Win()
    {
        constexpr int PATIENCE = 60; // turns between two looks
        ChooseAll();
        Press("Fire at a place");
        Click({320, 300});
        Pass(40);
        // A hundred looks with 60 turns after each make 6000 turns at most, beside those that the
        // clicks of Chase take.
        for (int look = 0; look < 100 && m_Result == TICK_GOES_ON && !m_pGame->m_bSuccess; look++)
        {
            // With no enemy at hand the turns still run on, until the mission reports success or
            // the looks are used up.
            if (const int enemy = FindEnemy(); enemy != -1)
                Chase(enemy);
            Pass(PATIENCE);
        }
        // Success can be reported while turns still go on, so the squad is sent to its vehicle,
        // and both the end and the success are checked.
        DriveHome();
        EXPECT_NE(m_Result, TICK_GOES_ON);
        EXPECT_TRUE(m_pGame->m_bSuccess);
    }

    void DriveHome()
    {
        constexpr int LONGEST_WAY = 900;
        const int car = g_lpLocation->m_Progress.squadVehicle;
        // Bound by reference, so the numbers are those after Show has scrolled there. They are
        // offsets from the position of the sprite: with left -40 and right 60 the click goes 10 to
        // the right of it.
        const auto& [left, top, right, bottom] = g_lpSprite->Slot(car).hitRect;
        ChooseAll();
        ScreenPoint at = Show(g_lpSprite->GetPosition(car));
        at.x += (left + right) / 2;
        at.y += (top + bottom) / 2;
        Pass(3);
        KeepPicture(m_Name + "-home", BackBuffer());
        Click(at);
        WaitUntil([this] { return m_Result != TICK_GOES_ON; }, LONGEST_WAY);
    }

    void Chase(int enemy)
    {
        const bool isSeen = g_lpSprite->Slot(enemy).visibility != 0;
        const auto floor = FindInSight(CellOfSprite(enemy),
            [](const CellPoint& cell) {
                // The cell one walks in lies above its floor, hence the level below is asked.
                return IsFloor({cell.x, cell.y, cell.z - 1});
            });
        // An enemy out of sight cannot be aimed at, so the squad is sent to the nearest ground in
        // sight beside him. His own position is used then only if there is no such ground.
        ScreenPoint at = Show(isSeen || !floor ? g_lpSprite->GetPosition(enemy) : FloorCentre(*floor));
        at.y -= isSeen ? 15 : 0;
        Click(at);
    }

    std::set<uint32_t> PostedTypes() const
    {
        // A set leaves out order and number, in which two ways of playing may differ.
        std::set<uint32_t> types;
        for (const CommandFrame& frame : m_Frames)
            for (const CommandRecord& command : ReadFrame(frame))
                types.insert(command.type);
        return types;
    }

    const MissionChoice CITY{.levelType = 5, .hasBrood = true, .hasFinds = true};
    CDirectInput m_Input;
    CInGameInterface m_Interface;
    TickResult m_Result = TICK_GOES_ON;
    // Turns Press and Choose to keys where there are any; places, items and windows are clicked
    // all the same.
    bool m_bByKeys = false;
    // Goes in front of the names of the pictures, so that the second run does not write over those
    // of the first.
    std::string m_Name = "mouse";
};

// The picture of a lift hides the cells that it fills.
TEST_F(PlayedMissionTest, OneClickOnALiftSendsAllOntoIt)
{
    constexpr int REACTOR = 5, LIFT = 12;
    g_DebugChoice.creatures = false;
    Start({.mission = MISSION_SUBMARINE_BASE, .levelType = LEVEL_SUBMARINE_BASE, .zone = REACTOR},
        &m_Interface);
    m_Interface.EnterLocation();
    Pass(30);
    ChooseAll();
    const auto lift = std::ranges::find(g_lpDoors->m_Records, LIFT, &DoorRecord::id);
    ASSERT_NE(lift, g_lpDoors->m_Records.end());
    constexpr float HALF = CELL_SIZE / 2.0F;
    // Half a cell along x and y and half a level up is the middle of the space that the lift
    // fills, not the corner of its cell.
    Click(Show({lift->at.x + HALF, lift->at.y + HALF, lift->at.z + LEVEL_HEIGHT / 2.0F}));
    EXPECT_TRUE(WaitUntil([&] { return m_pLevel->m_aLevelVars[BASE_LIFT_IS_UP] == 1; }));
}

TEST_F(PlayedMissionTest, IsWonByMouseAndByKeysAndTheSameWithoutAWindow)
{
    Play(1);
    const std::set<uint32_t> byMouse = PostedTypes();

    m_bByKeys = true;
    m_Name = "keys";
    // The second run must find and use its buttons although their pictures cannot be read.
    HidePanelPictures(2);
    Play(2);
    EXPECT_EQ(PostedTypes(), byMouse);

    // Too short a recording would make the comparison below say little.
    ASSERT_GT(m_Frames.size(), 500u);
    // Hashes and frames are moved out first, because the next run records into the same members.
    const std::vector<TurnHashes> seen = std::move(m_Hashes);
    const std::vector<CommandFrame> frames = std::move(m_Frames);
    Start(CITY);
    // Only the recorded commands go in, with no interface. Equal hashes in all turns mean that the
    // interface has changed the mission through its commands and in no other way.
    Run(frames);
    EXPECT_EQ(m_Hashes, seen);
}

} // namespace
