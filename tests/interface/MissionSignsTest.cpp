#include "interface/MissionSigns.h"

#include "mission/objective/Verdict.h"
#include "support/CreatureHost.h"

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

} // namespace
