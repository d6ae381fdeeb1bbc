/*
 * Takes a player from the title page into a training and back again. PassUntil drives the game
 * towards a wanted state and accepts the briefing on the way; the tests then reach into the global
 * game objects to bring the end about quickly, by the death of the only opponent or by the time
 * limit. Another test empties the squad first and expects the title page instead of a fight.
 */
#include "journeys/Journey.h"

#include "campaign/GameState.h"
#include "devices/DirectInput.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "platform/Clock.h"
#include "platform/Keys.h"
#include "services/GameFlags.h"
#include "support/Showcase.h"

#include <algorithm>

namespace
{

class TrainingJourney : public Journey
{
protected:
    TrainingJourney() : Journey(Contents::SampleData) {}

    void OpenPage()
    {
        Click("new game");
        Click("training");
    }
    static int64_t CountOpponents()
    {
        return std::ranges::count_if(
            g_lpMonster->m_Records, [](const MonsterRecord& record) { return record.InUse != 0; });
    }
    // The limit counts rounds and not time. Key down and key up get a pass each, so a round with a
    // briefing takes three passes but counts as one.
    bool PassUntil(GameState state, int passes = 300)
    {
        for (; passes > 0 && g_nGameState != state; passes--)
        {
            // A briefing is accepted as soon as it is there.
            if (g_nGameState == STATE_VIEW_BRIEFING_TEXT)
                for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
                {
                    Platform::PostEvent({.kind = kind, .scanCode = SCAN_RETURN});
                    Pass();
                }
            if (!Pass())
                return false;
        }
        return g_nGameState == state;
    }
};

TEST_F(TrainingJourney, FromTheTitleToAFightAndBack)
{
    const uint32_t start = Platform::Milliseconds();
    OpenPage();
    Click("return"); // not for ever
    KeepPicture("training page", BackBuffer());
    Click("start");
    ASSERT_TRUE(PassUntil(STATE_MISSION));
    EXPECT_LT(Platform::Milliseconds() - start, 10000u);
    // Before anything else it is explained how soldiers are sent.
    constexpr uint32_t READING = 3000;
    // Taken before the answer is posted, so that its delay of 3000 lies within the measured time:
    // the twenty passes must not slip by while the box is open.
    const uint32_t told = Platform::Milliseconds();
    PostAnswer(Answer::Alone, READING);
    Pass(20);
    EXPECT_GT(Platform::Milliseconds() - told, READING);
    KeepPicture("training", BackBuffer());
    EXPECT_TRUE(g_bTraining);
    EXPECT_TRUE(g_lpLocation->m_bTimeLimitArmed);
    const auto isThere = [](const SoldierRecord& soldier) { return soldier.Present != 0; };
    EXPECT_EQ(std::ranges::count_if(g_lpPlayerCharacter->Soldiers(), isThere), 4);

    auto& creatures = g_lpMonster->m_Records;
    // Guards the search below: without an opponent it would give end(), and the index made from it
    // would lie behind the records.
    ASSERT_EQ(CountOpponents(), 1);
    const auto opponent = std::ranges::find_if(creatures, [](const auto& record) { return record.InUse; });
    g_lpMonster->ForceActivateGroupsOnTrigger(0);
    g_lpMonster->TakeDamage(static_cast<int>(opponent - creatures.begin()), 1000, 0, -1);
    ASSERT_TRUE(PassUntil(STATE_FRONT_END));
    EXPECT_FALSE(g_lpLocation);

    // The time ends it, too, whoever comes back.
    OpenPage();
    Click("start");
    g_lpGameState->m_TrainingOptions[TRAINING_COUNT] = 30;
    ASSERT_TRUE(PassUntil(STATE_MISSION));
    PostAnswer(Answer::Alone, 1000);
    EXPECT_EQ(CountOpponents(), 30) << "there is room for all";
    // Nobody is hurt this time, so the end has to come from the clock.
    g_lpLocation->m_nTimeLimit = 3;
    EXPECT_TRUE(PassUntil(STATE_FRONT_END));
}

TEST_F(TrainingJourney, WithoutASquadItLeadsBackToTheTitle)
{
    OpenPage();
    const HitArea squad = g_lpFrontEnd->FindWidget("squad")->m_Hit;
    for (int row = 0; row < 4; row++)
    {
        // Rows are 15 high and the 7 aims at their middle, so the clicks fall at 7, 22, 37 and 52
        // below the upper edge.
        PostClick(squad.x1 + 20, squad.y1 + 7 + 15 * row);
        Pass(2);
    }
    Click("start");
    Pass(CFrontEnd::LEAVE_PASSES + 5);
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    EXPECT_EQ(g_lpFrontEnd->m_nPage, PageId::Title);
}

} // namespace
