/*
 * Checks that a campaign code of three numbers turns into a ten-character text and back, and that
 * a wrong length, a changed lead or a changed digit gives std::nullopt.
 */
#include "campaign/CampaignCode.h"

#include <gtest/gtest.h>

namespace
{

TEST(CampaignCodeTest, ACityCanBePassedOn)
{
    const struct
    {
        CampaignCode code;
        std::string_view text;
    } cases[] = {
        {{0, 0, 0}, "0000000000"},
        {{0x12345678, 0, 0}, "4412345678"},
        {{0x12345678, 1, 0}, "0412345678"}, // the settings may cancel out the check
        {{0xFFFFFFFF, 2, 2}, "28FFFFFFFF"},
        {{0x00000ABC, 0, 2}, "3100000ABC"},
    };
    for (const auto& row : cases)
    {
        EXPECT_EQ(WriteCampaignCode(row.code), row.text);
        EXPECT_EQ(ReadCampaignCode(row.text), row.code) << row.text;
    }
    EXPECT_EQ(ReadCampaignCode("3100000abc"), ReadCampaignCode("3100000ABC"));
    // Reading takes more than writing gives: a G in the last place counts as sixteen, where
    // writing would end in 10.
    EXPECT_EQ(ReadCampaignCode("000000000G"), (CampaignCode{16, 0, 0}));
}

TEST(CampaignCodeTest, NoOtherTextIsTaken)
{
    for (const std::string_view text : {"", "441234567", "44123456789", "4512345678", "4412345679",
             "7412345678", "8412345678", "441234567G"})
        EXPECT_EQ(ReadCampaignCode(text), std::nullopt) << text;
}

} // namespace
