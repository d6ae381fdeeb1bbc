#include "campaign/RecordedMission.h"

#include "Fuzz.h"

#include <gtest/gtest.h>

TEST(ReplayHeader, NeedsNothingBetweenANumberAndAWord)
{
    LaunchRecord launch{.seed = 0xFFFFFFFE, .slot = 11, .canBeAmbushed = true, .placeSeeds = {5, 0x80000000}};
    launch.owners.fill(-1);
    launch.owners[0] = 1;
    launch.owners[3] = 0;
    const std::string text = WriteReplayHeader(launch);
    EXPECT_TRUE(text.starts_with("-2\n11\nYes\n1No\n-1No\n-1Yes\n0No\n-1No\n-1")) << text;
    EXPECT_TRUE(text.ends_with("-1Yes\n5\n-2147483648\n")) << text;
    EXPECT_EQ(ReadReplayHeader(text), launch);

    FuzzReader({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, 1000,
        [](const std::vector<uint8_t>& bytes)
        {
            const auto read = ReadReplayHeader({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
            EXPECT_TRUE(!read || (read->slot >= 0 && read->slot < 12 && !read->placeSeeds.empty()));
        });
}
