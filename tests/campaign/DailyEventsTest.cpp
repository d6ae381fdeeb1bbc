/*
 * Checks what a day brings to a running campaign: supply requests, restocking, crashes and new
 * recruits. The tests set the attacks, the clock or the hives in the shared campaign, run the
 * daily function and then look at news and stock. Since reports and crashes depend on earlier
 * runs, the order of the calls is part of what is tested.
 */
#include "campaign/DailyEvents.h"

#include "campaign/Depot.h"
#include "campaign/ItemNumber.h"
#include "campaign/NewsEvents.h"
#include "campaign/Recruits.h"
#include "support/RunningCampaign.h"

#include <algorithm>

namespace
{

class DailyEventsTest : public RunningCampaign
{
protected:
    // Asking clears the whole news list, so an answer covers only what came since the last
    // question, and two events of one run cannot be asked for in turn.
    bool HasNews(int32_t event)
    {
        const bool has = std::ranges::count(m_Campaign.m_News, event) > 0;
        m_Campaign.m_News.clear();
        return has;
    }
    int32_t& Available(int equipment) { return m_Campaign.m_ItemAvailability[FindEquipmentKind(equipment)]; }
};

TEST_F(DailyEventsTest, TheDepotAsksThreeTimesThenHalts)
{
    m_Campaign.m_Attacks.assign(20, {.m_nActive = ATTACK_RUNNING}); // one hundred per cent
    for (int report = 0; report < 3; report++)
    {
        RunDailyEvents();
        EXPECT_TRUE(HasNews(NEWS_SUPPLY_REQUEST)) << report;
    }
    EXPECT_FALSE(m_Campaign.m_bSuppliesHalted);
    RunDailyEvents();
    EXPECT_TRUE(HasNews(NEWS_SUPPLIES_HALTED));

    // Once supplies are halted, a day that would otherwise restock must leave the table as it is.
    const CCampaign::ItemTable before = m_Campaign.m_ItemAvailability;
    m_Game.m_nStrategicClock = DAY;
    DailyRestock();
    EXPECT_EQ(m_Campaign.m_ItemAvailability, before);
}

TEST_F(DailyEventsTest, TheDepotGetsMoreOfWhatIsScarce)
{
    constexpr int MAGAZINE = 2;
    constexpr int LATE_ITEM = 57;
    for (const auto& [length, day, delivered] : {std::tuple{0, 1, 24}, {1, 1, 0}, {1, 3, 24}, {2, 4, 0}})
    {
        m_Game.m_nCampaignLength = length;
        m_Game.m_nStrategicClock = day * DAY;
        // With 1000 of everything else, only the medikits are scarce. They get their 24 only on a
        // delivery day, whereas the magazines rise by 6 in every case. A hundred grenades are
        // enough to get none, and -1 has to stay -1 instead of becoming a count.
        m_Campaign.m_ItemAvailability.fill(1000);
        Available(GEAR_MEDIKIT) = 0;
        Available(GEAR_GRENADE) = 100;
        Available(LATE_ITEM) = -1;
        DailyRestock();
        EXPECT_EQ(Available(GEAR_MEDIKIT), delivered) << "three headquarters and three laboratories";
        EXPECT_EQ(Available(GEAR_GRENADE), 100);
        EXPECT_EQ(Available(LATE_ITEM), -1);
        EXPECT_EQ(Available(MAGAZINE), 1006);
    }
}

TEST_F(DailyEventsTest, CrashesFollowTheHivesThatAreLeft)
{
    m_Game.m_nCampaignStage = 6;
    for (int difficulty = 1; difficulty <= 2; difficulty++)
    {
        m_Game.m_nDifficulty = difficulty;
        m_Campaign.m_Hives = {};
        // The remembered number is reset too, so that the second difficulty starts like the first.
        m_Campaign.m_nHivesLeft = 0;
        std::string crashes;
        for (int left = 8; left > 0; left--)
        {
            m_Campaign.m_Missions = {};
            // With eight left this touches hive 0 and leaves it undone; with seven left it
            // finishes hive 1, and so on up to hive 7. Hive 0 is thus the last one left.
            m_Campaign.m_Hives[8 - left].m_bDone = left < 8;
            RunDailyEvents();
            if (HasNews(NEWS_CRASH))
                crashes += std::to_string(left);
            RunDailyEvents();
            EXPECT_FALSE(HasNews(NEWS_CRASH)) << "the same hives again";
        }
        EXPECT_EQ(crashes, difficulty == 1 ? "7531" : "8753");
    }
}

TEST_F(DailyEventsTest, RecruitsHaveNamesOfTheirOwnUntilTooManyWait)
{
    for (int i = 0; i < 100; i++)
        AddRecruit(i % 2);
    ASSERT_EQ(m_Campaign.m_Recruits.size(), size_t{CCampaign::MAX_RECRUITS});
    const uint32_t seed = m_Campaign.m_nCampaignSeed;
    AddRecruit(0);
    // With the list full, AddRecruit must return before it draws from the campaign's seed.
    EXPECT_EQ(m_Campaign.m_nCampaignSeed, seed);
    for (const MemberRecord& recruit : m_Campaign.m_Recruits)
    {
        EXPECT_GE(recruit.m_nHealth, 100);
        EXPECT_GT(recruit.m_nAccuracy, 0);
        // A nickname may not even be part of the full name of a character from the file.
        for (int id = 1; id <= CCharacterDatabase::FILE_CHARACTERS; id++)
            EXPECT_EQ(m_lpPeople->GetMemberById(id)->m_szName.find(recruit.m_szNickname), std::string::npos);
    }
}

} // namespace
