#include "interface/MissionSigns.h"

#include "campaign/LevelType.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/objective/Verdict.h"
#include "mission/weapons/Hits.h"
#include "support/CreatureHost.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace
{

class MissionSignsTest : public CreatureHost
{
};

TEST_F(MissionSignsTest, WhereTheLastFewStandIsToldOnce)
{
    StartOnMap({"E...........", "............", "............", "............"}, {.squad = {0}});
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
            signs.WatchForLastFew();
            shown += !signs.Hint().empty();
        }
        return shown;
    };
    EXPECT_EQ(turnsOfHint(), 0);
    Creatures().TakeDamage(cultists[0], 1000, 0, -1);
    Run(5);
    EXPECT_EQ(turnsOfHint(), 200);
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

} // namespace
