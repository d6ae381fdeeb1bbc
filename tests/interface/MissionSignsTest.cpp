/*
 * Checks the lines of text that tell a player what is left to do or how to go on. A test sets up a
 * small map or mission, changes it by damage, commands or direct edits of the records, lets turns
 * run where the mission has to notice, and then searches the text for a telling piece. The last
 * test also paints a hint and looks at the pixels, to see that it keeps within its bounds.
 */
#include "interface/MissionSigns.h"

#include "campaign/ItemNumber.h"
#include "campaign/LevelType.h"
#include "display/Drawing2D.h"
#include "display/PixelFormat.h"
#include "mission/level/DoorTable.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/objective/Verdict.h"
#include "mission/weapons/Hits.h"
#include "support/CreatureHost.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace
{

class MissionSignsTest : public CreatureHost
{
};

TEST_F(MissionSignsTest, WhereTheLastFewStandIsToldOnce)
{
    StartOnMap({"E...........", "............", "............", "............"}, {.squad = {0}});
    // Together with the one added below, one more than LAST_FEW must fall, so the count is just
    // above the limit and the hint has to stay silent until somebody dies.
    std::vector<int> cultists = AddCultists(At(10, 1), LAST_FEW);
    cultists.push_back(AddCultist(At(5, 3)));
    ASSERT_EQ(FindThoseWhoMustFall().size(), LAST_FEW + 1);
    const CPanelStyle style(0);
    CMissionSigns signs(style);
    const auto turnsOfHint = [&]
    {
        int shown = 0;
        for (int turn = 0; turn < 300; turn++)
        {
            // No turn of the mission runs in this loop, so the hint's time passes by these calls
            // alone. As there are 300 of them, the 200 expected below also prove that it goes out
            // by itself.
            signs.WatchForLastFew();
            shown += !signs.Hint().empty();
        }
        return shown;
    };
    EXPECT_EQ(turnsOfHint(), 0);
    Creatures().TakeDamage(cultists[0], 1000, 0, -1);
    Run(5);
    EXPECT_EQ(turnsOfHint(), 200);
    // This brings the count to one below LAST_FEW, and no second hint may come of it.
    Creatures().TakeDamage(cultists[1], 1000, 0, -1);
    Run(5);
    EXPECT_EQ(turnsOfHint(), 0);
}

TEST_F(MissionSignsTest, BehindTheFieldOfTheShipTheWayHomeIsTold)
{
    for (const int ship : {LEVEL_UFO_MAYA, LEVEL_UFO_SUBMARINE_BASE})
    {
        Start({.mission = MISSION_SHIP, .levelType = ship});
        EXPECT_THAT(TellShipTask(), HasSubstr("shoot the projector"));
        for (const int thing : g_lpPlayfieldAnims->FixtureSprites())
            if (g_lpPlayfieldAnims->IsFirstAnimation(thing))
                TakeHit({.slot = thing, .damage = 1000, .kind = DAMAGE_TEARING});
        EXPECT_THAT(TellShipTask(), HasSubstr("go to the disc"));
    }
}

TEST_F(MissionSignsTest, WhoAndWhatIsMissingIsToldUntilAllCanDriveHome)
{
    constexpr int CONTACT = 8;
    StartOnMap({"E...................", "...................."}, {.mission = MISSION_CONTACT, .squad = {0}});
    Put(CONTACT, At(19, 1));
    const std::string name = m_pGame->m_szContactTitle + ' ' + m_pGame->m_szContactSurname;
    EXPECT_THAT(TellWhoIsMissing(), HasSubstr("find: " + name));
    // Five columns from the start instead of nineteen, he counts as found after a few turns, and
    // the line changes from finding him to bringing him home.
    Put(CONTACT, At(5, 1));
    Run(3);
    EXPECT_THAT(TellWhoIsMissing(), HasSubstr("bring home: " + name));
    EXPECT_THAT(TellWhoIsMissing(), HasSubstr("find: Folder"));
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, 0, -1, false));
    EXPECT_THAT(TellWhoIsMissing(), Not(HasSubstr("Folder")));
    Soldier(CONTACT).Selected = 1;
    EXPECT_EQ(TellWhoIsMissing(), "");
    const CPanelStyle style(0);
    const CMissionSigns signs(style);
    EXPECT_EQ(signs.Hint(), "");
    Squad().RemoveSoldierFromMap(0);
    EXPECT_THAT(signs.Hint(), HasSubstr(m_pGame->m_szContactSurname)) << "they wait for him in the vehicle";
    Squad().KillSoldier(CONTACT);
    Run(3);
    EXPECT_EQ(TellWhoIsMissing(), name + " has fallen.");
}

TEST_F(MissionSignsTest, WhoeverStopsAMachineIsToldHowToStayThere)
{
    constexpr int DRILL = 90, NUMBER = 20, TILE = 316;
    m_Furnish = [](SmallMap& map)
    {
        Mark(map, At(9, 2), DRILL, NUMBER);
        AddPlate(map, At(3, 2), NUMBER, TILE);
    };
    StartOnMap({"E...........", "............", "............", "............"},
        {.levelType = LEVEL_FIRST_HIVE, .squad = {0}});
    const CPanelStyle style(0);
    const CMissionSigns signs(style);
    EXPECT_EQ(signs.Hint(), "");
    m_pLevel->Zone().variant = 2; // where plates are
    // The switch lies one level below the cell where a soldier stands on it.
    g_lpPlayfieldAnims->AddSwitch({At(3, 2).x, At(3, 2).y, At(3, 2).z - 1});
    Send(0, At(3, 2));
    ASSERT_TRUE(RunUntil([&] { return g_lpDoors->IsMachineHeldBack(); }));
    EXPECT_THAT(signs.Hint(), HasSubstr("Hold position"));
    constexpr int TOP = 386;
    constexpr uint16_t GROUND = 0xFFFF;
    // On a screen of one colour, whatever differs has been painted. One row of pixels is sampled:
    // its left end must be bare, and so must all from TIME_LIMIT_BOX to the right edge.
    FillRect16(0, 0, 640, 480, GROUND);
    signs.PaintLine(TOP, signs.Hint());
    EXPECT_EQ(*BackBuffer().At(0, TOP + 1), GROUND) << "it is cut off";
    int hidden = 0;
    for (int x = TIME_LIMIT_BOX.x; x < 640; x++)
        hidden += *BackBuffer().At(x, TOP + 1) != GROUND;
    EXPECT_EQ(hidden, 0) << "the small map stays in sight";
    Post(COMMAND_CHANGE_SETTING, {1, 3, 1});
    Post(COMMAND_GOAL_CELL, {1, Packed(At(3, 2)), Floor(At(3, 2))});
    Run(3);
    EXPECT_EQ(signs.Hint(), "");
}

} // namespace
