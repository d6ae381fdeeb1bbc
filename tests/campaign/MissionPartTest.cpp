/*
 * Writes a filled mission part to bytes, reads it back and writes it again, then hands damaged
 * copies to the reader, which must either refuse them or return a part within fixed limits.
 */
#include "campaign/MissionPart.h"

#include "Fuzz.h"
#include "support/RunningCampaign.h"

#include <algorithm>

using MissionPartTest = RunningCampaign;

TEST_F(MissionPartTest, DamagedOnesAreRefusedOrCanBeGoneOnWith)
{
    MissionPart part;
    part.moment = MissionPart::Moment::NextZone;
    part.game.m_szTextD = "Fourth";
    part.game.m_BriefingLines = {{.m_szText = "A line"}, {}, {.m_szText = "Another"}};
    part.randomState = 0xFEDCBA98;
    part.link = 3;
    part.soldiers[3] = {-1, 2, 3};
    part.blocks = {1, 2, 3};
    const std::vector<uint8_t> bytes = WriteMissionPart(part);
    const auto read = ReadMissionPart(bytes);
    ASSERT_TRUE(read);
    // Comparing bytes covers whatever the writer stores, the empty middle briefing line included.
    EXPECT_TRUE(WriteMissionPart(*read) == bytes);

    int refused = 0;
    FuzzReader(bytes, 1000,
        [&](const std::vector<uint8_t>& damaged)
        {
            const auto found = ReadMissionPart(damaged);
            refused += !found;
            if (!found)
                return;
            EXPECT_LE(found->game.m_BriefingLines.size(), 512u);
            EXPECT_TRUE(std::ranges::all_of(found->members,
                [](const MemberRecord& member) { return std::ranges::max(member.m_PowerEnergy) <= 100; }));
        });
    // Without at least one refusal the loop would say nothing about how damage is noticed.
    EXPECT_GT(refused, 0);
}
