/*
 * Checks that the game state survives saving and loading, that blocks of older versions load with
 * defaults for what they lack, and that a refused block leaves the state alone. Fill sets values
 * near the ends of tables, BlockOf turns a state into bytes, and the tests cut or change these
 * bytes before Load reads them with a version number. States are compared through their saved
 * bytes.
 */
#include "campaign/GameState.h"

#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <gtest/gtest.h>

#include <span>

namespace
{

class GameStateTest : public testing::Test
{
protected:
    // Writes a four-byte number with its lowest byte first, so the value is limited to 255.
    static void PutNumber(std::vector<uint8_t>& block, size_t position, uint8_t value)
    {
        block[position] = value;
        block[position + 1] = block[position + 2] = block[position + 3] = 0;
    }

    static std::vector<uint8_t> BlockOf(const CGameState& state)
    {
        ByteWriter out;
        state.Save(out);
        return out.TakeData();
    }

    // Many of the values sit in the last element of a table, where a wrong size or a shifted
    // position shows at once.
    static void Fill(CGameState& state)
    {
        state.m_nMission = 33;
        state.m_nCampaignStage = 4;
        state.m_MissionItems[1023] = 77;
        state.m_UsedHives[2] = {4, 5, 6};
        state.UsedMaps(12)[14] = 1;
        state.UsedMaps(8)[29] = 1;
        state.m_FollowUps = {2, 3, 4};
        state.m_Kits[23].m_szNickname = "Ninelongs";
        state.m_Kits[23].m_QuickItems[2] = {3, 9};
        state.m_Kits[15].m_nOwner = 5;
        state.m_nBroodValue = 7;
        state.m_nStrategicClock = 34560;
        state.m_nMissionsPerDay = 3;
        state.m_fUnspentExperience = 12.5f;
        state.m_ExperienceProfiles[15][4] = 99;
        state.m_ExperienceProfiles[23][4] = 98;
    }
};

TEST_F(GameStateTest, ABlockComesBackAsItWasStored)
{
    CGameState state;
    Fill(state);
    const auto block = BlockOf(state);
    ASSERT_EQ(block.size(), 12072u);

    CGameState loaded;
    // The game's name is not part of the block, so loading must keep it.
    loaded.m_szGameName = "Elsewhere";
    ByteReader in(block);
    ASSERT_TRUE(loaded.Load(in, 29));
    EXPECT_EQ(in.Left(), 0u);
    EXPECT_EQ(BlockOf(loaded), block);
    EXPECT_EQ(loaded.m_Kits[23].m_szNickname, "Ninelongs");
    EXPECT_EQ(loaded.m_FollowUps[2], 4);
    EXPECT_EQ(loaded.UsedMaps(8)[29], 1);
    EXPECT_EQ(loaded.m_szGameName, "Elsewhere");
}

TEST_F(GameStateTest, OlderBlocksAreShorter)
{
    // The parts that later versions added, by their place in a block of version 29.
    struct Cut
    {
        size_t position, size;
    };
    constexpr Cut MAPS{4276, 60};
    // The kits start at 5092 with 264 bytes each, so this cut takes out kits 16 to 23.
    constexpr Cut KITS{4276 + 60 + 756 + 16 * 264, 8 * 264};
    // The last 160 bytes are eight profiles of 20 bytes, those of members 16 to 23. Without them
    // 12072 becomes 11912, without the maps 11852 and without the eight kits 9740.
    constexpr Cut PROFILES{12072 - 160, 160};
    struct Case
    {
        int version;
        std::vector<Cut> cuts; // from the last to the first
        size_t size;
    };
    for (const Case& test : {Case{28, {PROFILES}, 11912}, Case{26, {PROFILES, MAPS}, 11852},
             Case{24, {PROFILES, KITS, MAPS}, 9740}})
    {
        CGameState state;
        Fill(state);
        // Each position refers to the full block, so a part further back has to go before one in
        // front of it would shift it.
        auto block = BlockOf(state);
        for (const Cut cut : test.cuts)
            block.erase(block.begin() + cut.position, block.begin() + cut.position + cut.size);
        ASSERT_EQ(block.size(), test.size);

        CGameState loaded;
        ByteReader in(block);
        ASSERT_TRUE(loaded.Load(in, test.version)) << test.version;
        EXPECT_EQ(in.Left(), 0u);
        EXPECT_EQ(loaded.m_Kits[15].m_nOwner, 5);
        EXPECT_EQ(loaded.m_nStrategicClock, 34560);
        // Profile 15 is the last one an older block holds; those behind it must come out as -1,
        // not as zero.
        EXPECT_EQ(loaded.m_ExperienceProfiles[15][4], 99);
        EXPECT_EQ(loaded.m_ExperienceProfiles[23][4], -1) << "nobody has one";
    }
}

TEST_F(GameStateTest, ADamagedBlockChangesNothing)
{
    CGameState state;
    Fill(state);
    const auto block = BlockOf(state);
    CGameState untouched;
    const auto before = BlockOf(untouched);

    // One byte too few is enough for a refusal.
    ByteReader shortBlock(std::span<const uint8_t>(block).first(block.size() - 1));
    EXPECT_FALSE(untouched.Load(shortBlock, 29));
    constexpr size_t FIRST_KIT = 4276 + 60 + 756;
    constexpr size_t BEHIND_KITS = FIRST_KIT + 24 * 264;
    struct Case
    {
        const char* name;
        size_t position;
        uint8_t value;
    };
    // Each case puts one number out of its range. The specimen lies at 11480, behind all the kits,
    // so by then Load has read nearly everything and still may not have changed the state.
    for (const Case& test : {Case{"mission", 4, 76}, {"team", FIRST_KIT + 20, 9},
             {"owner", FIRST_KIT + 80, 8}, {"specimen", BEHIND_KITS + 13 * 4, 7}})
    {
        auto badNumber = block;
        PutNumber(badNumber, test.position, test.value);
        ByteReader in(badNumber);
        EXPECT_FALSE(untouched.Load(in, 29)) << test.name;
    }
    ByteReader unknown(block);
    EXPECT_FALSE(untouched.Load(unknown, 30));
    // The same state went through all the refused loads, so a single field written too early by
    // one of them would show here.
    EXPECT_EQ(BlockOf(untouched), before);
}

} // namespace
