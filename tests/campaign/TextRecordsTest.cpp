/*
 * Checks how text files are split into records, how one record becomes a title and a body, and how
 * links and arguments in it are replaced. Each test writes its small file into the player's folder
 * and reads it back by its plain name. The last test builds the personnel texts from a running
 * campaign and follows one recruit from the list of recruits into the team.
 */
#include "campaign/TextRecords.h"

#include "campaign/PersonnelTexts.h"
#include "campaign/Recruits.h"
#include "support/RunningCampaign.h"

#include <algorithm>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace
{

class TextRecordsTest : public RunningCampaign
{
protected:
    static constexpr const char* FILE = "data/test.txt";
    void Write(std::string_view text) { PutFile(std::string("player/") + FILE, text); }
};

TEST_F(TextRecordsTest, RecordsEndWithStarsAndTheFileWithHashes)
{
    // The hashes end the reading, so "three" is never seen. A line with stars ends its record and
    // is lost as a whole, even with words around them. A missing last line break is added. An
    // empty file still gives one empty record, while a missing file gives none.
    const struct
    {
        std::string_view text;
        std::vector<std::string> records;
    } cases[] = {
        {"one\n**\ntwo\n####\nthree\n", {"one\n", "two\n"}},
        {"####\n", {""}},
        {"one\n/ nobody reads this\ntwo\nrest ** rest\n####\n", {"one\ntwo\n", ""}},
        {"one\n**\nno end", {"one\n", "no end\n"}},
        {"", {""}},
    };
    for (const auto& row : cases)
    {
        Write(row.text);
        EXPECT_EQ(ReadTextRecords(FILE), row.records) << row.text;
    }
    EXPECT_THAT(ReadTextRecords("data/none.txt"), IsEmpty());
}

TEST_F(TextRecordsTest, OneOfManyEntriesIsTakenOut)
{
    // Each number after a star picks an argument, so *1 becomes "one" and *0 becomes "zero", while
    // *7 has none and vanishes, leaving "one zero .". The stars in the last note still end the
    // record, which is why "more" is not in the body.
    const std::vector<std::string> arguments{"zero", "one"};
    Write("A\nfirst\n**\n/ note\nB *1\n*1 *0 *7.\n/ note\nlast\n/ ** \nmore\n####\n");
    const KeyedText second = LoadKeyedText(FILE, 1, arguments);
    EXPECT_EQ(second.title, "B one");
    EXPECT_EQ(second.body, "one zero .\nlast\n");
    EXPECT_EQ(LoadKeyedText(FILE).body, "first\n");
    EXPECT_EQ(LoadKeyedText(FILE, 5).title, "") << "there are not so many";
    Write("Title\nno end");
    EXPECT_EQ(LoadKeyedText(FILE).body, "no end\n");
    EXPECT_EQ(LoadKeyedText("data/none.txt").title, "");
}

TEST_F(TextRecordsTest, LinksLeadToWhatIsKnown)
{
    // A line whose link is broken or leads to something unknown is dropped whole, with the words
    // around the link.
    Write("Title\nsee @I-203[our notes], and @I-208[those] too\nnot @I-220[this]\n@broken\nend\n####\n");
    EXPECT_EQ(LoadKeyedText(FILE).body, "see @aE[our notes], and @aS[those] too\nend\n");
    // The creature has to be known before its link works. The last letter is its place counted
    // from A: 7 gives H, just as weapon 1 gives B below.
    m_Campaign.m_CreatureFiles[7] = 1;
    Write("Title\n@Satyr1[him]\n");
    EXPECT_EQ(LoadKeyedText(FILE).body, "@cH[him]\n");

    Write("Title\n@" + m_lpPeople->m_Weapons[1].m_szName + "[gun]\n");
    const KeyedText things = LoadKeyedText(FILE, 0, {}, TextLinks::Things);
    EXPECT_EQ(things.body, "@eB[gun]\n");
}

TEST_F(TextRecordsTest, EverybodyHasALife)
{
    while (m_Campaign.m_Recruits.size() < 12)
        AddRecruit(static_cast<int>(m_Campaign.m_Recruits.size() % 2));
    // The name is copied before the hiring, which takes this recruit off the list.
    const std::string name = m_Campaign.m_Recruits[0].m_szName;
    EXPECT_THAT(BuildPersonnelTexts().recruits, HasSubstr("@Recruits[" + name + "]"));
    ASSERT_TRUE(HireRecruit(0));
    const PersonnelTexts texts = BuildPersonnelTexts();
    EXPECT_THAT(texts.recruits, Not(HasSubstr(name)));
    EXPECT_EQ(texts.team[0].title, "Soldiers");
    EXPECT_EQ(texts.team[10].title, name);
    EXPECT_THAT(texts.team[10].body, AllOf(HasSubstr("Health: "), HasSubstr("\n\r")));
    EXPECT_THAT(texts.team[10].body, Not(HasSubstr("*")));
    EXPECT_EQ(texts.team[11].title, "");
}

} // namespace
