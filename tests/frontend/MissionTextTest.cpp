/*
 * Composes briefings and debriefings from text files that each test writes itself, and compares
 * the resulting strings. The records are numbered or worded so that the output shows which of them
 * was picked. Composing a briefing returns its text and also leaves pieces of it in m_Game, and
 * the debriefing takes up such pieces later. Mission, place and outcome reach the composers only
 * through m_Game, so a test sets its fields first and calls Compose or Conclude afterwards.
 */
#include "frontend/BriefingText.h"
#include "frontend/DebriefingText.h"

#include "campaign/CampaignStart.h"
#include "campaign/CampaignTexts.h"
#include "campaign/LevelType.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "support/CampaignHost.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace
{

constexpr int WON = 1;

class MissionTextTest : public CampaignHost
{
protected:
    MissionTextTest()
    {
        // The head of a briefing draws on these words, "Code" in capitals, and the seed 0xABC
        // returns as the last digits of "CODE-5100000ABC".
        g_CampaignTexts.backTexts = {"Code", "", "Mission"};
        g_nCitySeed = 0xABC;
        m_Game.m_szPlaceName1 = "Harlow";
        m_Game.m_szPlaceName2 = "Vane";
    }
    // The texts are global and would otherwise reach into the next test.
    ~MissionTextTest() override { g_CampaignTexts = {}; }

    void Write(std::string_view file, std::string_view text) const
    {
        // The first "data" is the folder in which the game looks for its files. What is written
        // here as "text/line.txt" is read as "data/levels/text/line.txt".
        PutFile(std::string("data/data/levels/").append(file), text);
    }
    // Records that show their number.
    static std::string Numbered(std::string_view name, int count)
    {
        // A line of ** ends a record and #### ends the file, so ("eggs", 2) gives the records
        // "eggs0" and "eggs1".
        std::string text;
        for (int record = 0; record < count; record++)
            text += std::string(name) + std::to_string(record) + "\n**\n";
        return text + "####\n";
    }
    std::string Compose(int32_t mission, int32_t place)
    {
        // Both fields have to be set before the call. Whatever an earlier call left in m_Game
        // stays there, which the tests use to go on from one briefing to the next.
        m_Game.m_nMission = mission;
        m_Game.m_nLocationKind = place;
        return ComposeBriefing("data/levels/street/").m_Text;
    }
    std::string Conclude(int32_t mission, bool won)
    {
        m_Game.m_nMission = mission;
        m_Game.m_bSuccess = won;
        return ComposeDebriefing().m_Text;
    }

    CNetwork m_Network;
};

TEST_F(MissionTextTest, TokensStandForPiecesOfTheCampaign)
{
    m_Game.m_nMissionQuantity = 600;
    m_Game.m_nConditionCount = 3;
    m_Game.m_szContactTitle = "Doctor";
    m_Game.m_szContactSurname = "Vessel";
    m_Game.m_Kits[2].m_bOnMission = 1;
    m_Game.m_Kits[2].m_szNickname = "Moth";
    // A line with a slash does not count. That leaves "a beacon" for object 13 and "a sampler" for
    // 14, while 12 and 15 lie outside the list and give an empty text.
    Write("text/four c objectives.txt", "a beacon\nno/thing\na sampler\n####\n");
    // A star and the character after it form a token. Among the place names *1 is the first, and
    // *2 as well as *9 give the second. A star before 0, before a letter or at the end just
    // disappears, so "*0 *x *" becomes "0 x ". Raw keeps the star, and None drops the whole token.
    // Quantity and Minutes read the same field: 600 is also 600 / 60 = 10 minutes. The first
    // soldier is the first one on the mission, here the kit in slot 2.
    const struct
    {
        TextTokens tokens;
        int32_t object;
        std::string_view line;
        std::string_view text;
    } cases[] = {
        {TextTokens::PlaceNames, 0, "*1 and *2*9", "Harlow and VaneVane"},
        {TextTokens::PlaceNames, 0, "*0 *x *", "0 x "},
        {TextTokens::Raw, 0, "* fell", "* fell"},
        {TextTokens::None, 0, "a*1b", "ab"},
        {TextTokens::Quantity, 0, "*1", "600"},
        {TextTokens::Minutes, 0, "*1", "10"},
        {TextTokens::Condition, 0, "*1", "3"},
        {TextTokens::FirstSoldier, 0, "*1", "Moth"},
        {TextTokens::Contact, 0, "*1 *2", "Doctor Vessel"},
        {TextTokens::Device, 13, "*1", "a beacon"},
        {TextTokens::Device, 14, "*1", "a sampler"},
        {TextTokens::Device, 15, "*1", ""},
        {TextTokens::Device, 12, "*1", ""},
    };
    for (const auto& row : cases)
    {
        m_Game.m_nVariant = row.object;
        Write("text/line.txt", std::string(row.line) + "\n####\n");
        // The line break of the file comes back as a carriage return, hence the one added to the
        // expected text.
        EXPECT_EQ(ReadMissionTextRecords("data/levels/text/line.txt", row.tokens).at(0),
            std::string(row.text) + '\r')
            << row.line;
    }
    // A file that does not exist gives no records instead of an error.
    EXPECT_TRUE(ReadMissionTextRecords("data/levels/text/nowhere.txt").empty());
}

TEST_F(MissionTextTest, ABriefingTellsTheCaseThePlaceTheTaskAndTheOrder)
{
    // The head is the same for missions 8, 41 and 62, so the 1 in it is not m_nMission.
    constexpr const char* HEADER = "\rMission 1\r\rCODE-5100000ABC\r\r";
    Write("street/FBriefing.txt", Numbered("place", 10));
    Write("text/objTWOa.txt", Numbered("eggs", 7));
    Write("text/hqsupply.txt", Numbered("crate", 3));
    Write("text/HQ.txt", Numbered("hq", 10));
    Write("text/add objectives.txt", Numbered("order", 19));
    m_Game.m_nNameStyle = 1;

    // Place and task are drawn by chance, so the pattern allows a set of records for each: 3 to 5
    // for this place, and 1, 3 or 5 for the task. The even records hold the short form of the
    // task, which goes to m_szTextA and not into the briefing.
    EXPECT_THAT(Compose(8, LEVEL_MIDTOWN_RESIDENTIAL),
        testing::MatchesRegex(
            "\rMission 1\r\rCODE-[0-9A-F]*\r\reggs0\r\rplace[345]\r\reggs[135]\r\r\rplace9\r"));
    EXPECT_EQ(m_Game.m_szTextB, HEADER);
    EXPECT_THAT(m_Game.m_szTextA, testing::MatchesRegex("eggs[246]\r"));
    EXPECT_TRUE(m_Game.m_BriefingLines.back().m_bSmall);

    // Order 3 adds records 0 and 11 to the briefing and keeps record 12 in m_szTextD for the
    // debriefing. The other place moves the draw to records 6 to 8.
    m_Game.m_nSpecialOrder = 3;
    EXPECT_THAT(Compose(8, LEVEL_UPTOWN_RESIDENTIAL),
        testing::MatchesRegex(".*place[678]\r\reggs[135]\rorder0\r\rorder11\r\rplace9\r"));
    EXPECT_EQ(m_Game.m_szTextD, "order12\r");

    EXPECT_THAT(Compose(44, LEVEL_MIDTOWN_RESIDENTIAL), Not(HasSubstr("place3")));

    // At the headquarters the records are fixed, so the whole text can be compared. The special
    // order is still set, but the briefing says nothing of it.
    m_Game.m_nCampaignStage = 2;
    EXPECT_EQ(Compose(41, LEVEL_HQ), HEADER + std::string("hq0\r\rhq2\r\r"));
    EXPECT_EQ(m_Game.m_szTextA, "hq3\r");
    EXPECT_EQ(Compose(62, LEVEL_HQ), HEADER + std::string("hq5\r\rhq7\r\r"));
    EXPECT_EQ(m_Game.m_szTextC, "hq9\r");
}

TEST_F(MissionTextTest, ADebriefingNamesEverybodyAndWhatWasBroughtHome)
{
    // Records are found by their position, so the empty ones between two ** have to stay. "Report"
    // is record 0, "Done." is 3, "It went wrong." is 4 and "Kills" is 10.
    Write("text/fdebriefing.txt", "Report\n**\nThe order\n**\n**\nDone.\n**\nIt went "
                                  "wrong.\n**\n**\nHits\n**\n* is tired.\n**\n* fell.\n**\n**\n"
                                  "Kills\n####\n");
    m_Game.m_szTextA = "Find it.\r";
    m_Game.m_nKills = 7;
    m_Game.m_LevelItems.fill({-1, -1});
    const struct
    {
        const char* name;
        int32_t status;
    } squad[] = {{"Moth", STATUS_ON_MISSION}, {"Ash", STATUS_DEAD}, {"Rook", STATUS_ON_LEAVE}, {"Fen", 6}};
    for (int member = 0; member < 4; member++)
    {
        // Every other slot stays free, so the members have to be found by m_bOnMission. Each has
        // as many kills as his place in the list, which ties a line of kills to its name.
        KitRecord& kit = m_Game.m_Kits[2 * member];
        kit.m_bOnMission = 1;
        kit.m_szNickname = squad[member].name;
        kit.m_nStatus = squad[member].status;
        kit.m_nKills = member;
        kit.m_nShotsFired = 10;
        kit.m_nShotsHit = 4;
    }
    const std::string won = Conclude(8, WON);
    // Death and leave each have a sentence in which the star becomes the name. The other two
    // statuses show the bare name.
    for (const char* part : {"Report\r", "Find it.\r", "Done.\r", "\rMoth\rKills 0\rHits: 4 / 10\r",
             "\rAsh fell.\rKills 1\r", "\rRook is tired.\rKills 2\r", "\rFen\rKills 3\r", "Kills 1\r_"})
        EXPECT_THAT(won, HasSubstr(part));
    EXPECT_THAT(won, Not(HasSubstr("The order")));

    // After a lost mission the loss kept in m_szTextC follows the verdict, and the order is
    // repeated under its own title.
    m_Game.m_nSpecialOrder = 3;
    m_Game.m_szTextD = "Spare the lamps.\r";
    m_Game.m_szTextC = "The house is gone.\r";
    EXPECT_THAT(Conclude(41, false),
        HasSubstr("It went wrong.\rThe house is gone.\r\rThe order\rSpare the lamps.\r"));

    // With both flags set the report is left out, and only the kept head and the kept loss remain.
    m_Game.m_bDecidesWar = m_Game.m_bObjectivesLost = 1;
    m_Game.m_szTextB = "Mission 9\r";
    EXPECT_EQ(Conclude(62, false), "Mission 9\rThe house is gone.\r");
}

// The headquarters read it from there.
TEST_F(MissionTextTest, TheCampaignKeepsWhatWasToldOfAMission)
{
    m_Game.m_szSaveFolder = "saveGames/Test";
    Write("text/fdebriefing.txt", "Report\n####\n");
    Write("text/objTWOa.txt", Numbered("eggs", 7));
    Compose(8, LEVEL_MIDTOWN_RESIDENTIAL);
    // The count goes up between briefing and debriefing, as it does when a mission has been
    // played. Both texts end up in mission1.txt, without the leading break and with \n for each
    // \r.
    m_Game.m_nMissionCount = 1;
    Conclude(8, WON);
    const auto bytes = Platform::ReadFile("saveGames/Test/Briefings/mission1.txt");
    ASSERT_TRUE(bytes);
    const std::string text(bytes->begin(), bytes->end());
    EXPECT_THAT(text, testing::StartsWith("Mission 1\n\nCODE-"));
    EXPECT_THAT(text, HasSubstr("Report\n"));
    EXPECT_THAT(text, Not(HasSubstr("\r")));
}

TEST_F(MissionTextTest, ATeamGameEndsWithEverybodysPoints)
{
    Write("text/fdebriefing.txt", Numbered("D", 11));
    const auto join = [this](int member, const char* name, int team, int points, int flags)
    {
        KitRecord& kit = m_Game.m_Kits[member];
        kit.m_bOnMission = 1;
        kit.m_szNickname = name;
        kit.m_nTeam = team;
        kit.m_TeamScores[TALLY_POINTS] = points;
        kit.m_TeamScores[TALLY_FLAGS_CAPTURED] = flags;
    };
    join(0, "Moth", 2, 21, 2);
    join(1, "Wren", 1, 3, 0);
    join(2, "Pike", 2, 4, 0);
    // Team 2 has 27 points although its members have 21 + 4 = 25, so the number beside the team's
    // name must come from here and not from a sum.
    m_Game.m_TeamPoints = {0, 3, 27};
    std::string text = Conclude(GAME_FLAGS, WON);
    std::erase(text, '\x19'); // the dots before the numbers
    const size_t first = text.find("Whirlwind3\r  Wren3\r");
    const size_t second = text.find("Sirocco27\r  Moth21\r");
    // This fails as well when the first team is missing, because npos is the largest value. The
    // teams stand in the order of their numbers, not of their points.
    EXPECT_LT(first, second);
    EXPECT_NE(second, std::string::npos);
    EXPECT_THAT(text.substr(second), HasSubstr(NetworkText(TEXT_TALLY_FLAGS_CAPTURED) + "2\r"));
    EXPECT_EQ(m_Game.m_nMissionCount, 0);
}

} // namespace
