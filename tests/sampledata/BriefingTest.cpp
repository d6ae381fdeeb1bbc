/*
 * Composes the briefings of single missions for the places they may be sent to, and checks that
 * the text fits its window, has no asterisk left in it and causes no reports. Offers pair missions
 * with a range of places. For each pair, Check draws mission parameters from several seeds,
 * composes the text and collects the sentences that sum it up in m_Told. A second test sets up the
 * lab's order by hand and follows it from the briefing into the debriefing.
 */
#include "campaign/CampaignTexts.h"
#include "campaign/LevelType.h"
#include "campaign/MissionParameters.h"
#include "display/Font.h"
#include "frontend/BriefingText.h"
#include "frontend/DebriefingText.h"
#include "frontend/MissionBriefings.h"
#include "mission/level/LevelTypes.h"
#include "services/Random.h"
#include "services/Report.h"
#include "support/DisplayFixture.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <optional>
#include <set>
#include <vector>

namespace
{

constexpr int WINDOW_WIDTH = 295;
constexpr int WINDOW_HEIGHT = 354;

// Where missions of single play may be sent to.
struct Offer
{
    // A mission may stand in several rows, as 8 does; the rows are checked one by one. Both ends
    // of the range of places are included, so it relies on the order of the level numbers.
    std::vector<int32_t> missions;
    int32_t firstPlace;
    int32_t lastPlace;
};
const Offer OFFERS[] = {
    {{3, 4, 5, 6, 7, 22}, LEVEL_STEELWORKS, LEVEL_INDUSTRIAL},
    {{0, 1, 2, 8, 9, 10, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 23, 24, 25, 27, 28, 29, 30, 31, 32, 33, 35,
         36, 44},
        LEVEL_UPTOWN_RESIDENTIAL, LEVEL_SLUM_RESIDENTIAL},
    {{8, 10, 12, 13, 14, 15, 16, 17, 18, 21, 24, 29, 30, 31, 32}, LEVEL_DOCKS, LEVEL_DOCKS},
    {{1, 34, 46, 48, 51, 54, 58, 59}, LEVEL_UPTOWN_RESIDENTIAL, LEVEL_DOCKS},
    {{41, 62, 57}, LEVEL_HQ, LEVEL_HQ},
    {{42, 63}, LEVEL_FCP, LEVEL_FCP},
    {{60, 61}, LEVEL_LAB, LEVEL_LAB},
    {{26, 40}, LEVEL_SEWERS, LEVEL_SEWERS},
    {{37}, LEVEL_MAYA, LEVEL_MAYA},
    {{38}, LEVEL_SUBMARINE_BASE, LEVEL_SOUTH_ICE},
    {{39}, LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE},
    {{47}, LEVEL_LAIR, LEVEL_LAIR},
    {{50, 53, 56}, LEVEL_FIRST_HIVE, LEVEL_LAST_HIVE},
    {{64}, LEVEL_MIND, LEVEL_MIND},
};

// The place has to lie within one of the rows of LEVEL_FOLDERS. The result ends in a slash.
std::string FolderOf(int32_t place)
{
    const auto row = std::ranges::find_if(LEVEL_FOLDERS,
        [place](const FolderRow& folder) { return folder.firstType <= place && place <= folder.lastType; });
    return std::string("data/levels/") + row->data + '/';
}

class BriefingContent : public DisplayFixture
{
protected:
    BriefingContent()
    {
        MountSampleData();
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        LoadCampaignTexts();
        // Held in an optional so that it is made here, after the data and texts are in place, and
        // not along with the other members.
        m_Database.emplace();
        m_Campaign.m_nStage = 3;
        g_lpCampaign = &m_Campaign;
        m_Game.m_Kits[0].m_bOnMission = 1;
        m_Game.m_Kits[0].m_szNickname = "Longname";
        m_Game.m_szSaveFolder.clear(); // thousands of files would take their time
        // Reports go to stderr, where the first test catches them and expects none.
        ShowReports(true);
    }
    ~BriefingContent() override
    {
        ShowReports(false);
        g_lpCampaign = nullptr;
        g_CampaignTexts = {};
    }

    int HeightOf(const MissionText& text) const
    {
        int height = 0;
        for (const BriefingLine& line : text.m_Lines)
        {
            // Measuring takes a string it may change, so it works on a copy and the composed text
            // stays as it is.
            std::string wrapped = line.m_szText;
            height += (line.m_bSmall ? m_Small : m_Large).MeasureWrappedText(wrapped, WINDOW_WIDTH, true);
        }
        return height;
    }

    // In all variants, as far as a dozen draws show them.
    void Check(int32_t mission, int32_t place)
    {
        m_Game.m_nMission = mission;
        m_Game.m_nLocationKind = place;
        CityMission job;
        job.m_nMission = mission;
        job.m_nLocationKind = place;
        for (int draw = 0; draw < 12; draw++)
        {
            // The sum wraps at 32 bits: 2654435761 is followed by 1013904226. The seed runs on
            // from one call to the next, so other places get other draws.
            SeedGameRand(m_nSeed += 2654435761U); // far apart, or all would draw alike
            // Two stages and three name styles meet in six combinations, so twelve draws go
            // through each of them twice.
            m_Game.m_nCampaignStage = draw % 2 == 0 ? 1 : 3;
            m_Game.m_nSpecialOrder = 0;
            // Draws from the seed set above, so it has to come after it. The special order is
            // cleared first and read again below, where it allows for a third window of text.
            SetMissionParameters(job);
            m_Game.m_nNameStyle = draw % 3;
            const MissionText text = ComposeBriefing(FolderOf(place));
            EXPECT_EQ(text.m_Text.find('*'), std::string::npos) << text.m_Text;
            EXPECT_NE(m_Game.m_szTextA, "") << "the debriefing has nothing to sum up";
            EXPECT_LE(HeightOf(text), (m_Game.m_nSpecialOrder != 0 ? 3 : 2) * WINDOW_HEIGHT)
                << "mission " << mission << '\n'
                << text.m_Text;
            // A summary met before is not written again. Without SHOWCASE the stream is not open
            // and the output goes nowhere.
            if (m_Told.insert(m_Game.m_szTextA).second)
                m_Showcase << "== " << mission << " at " << FolderOf(place) << text.m_Text << "\n-> "
                           << m_Game.m_szTextA << '\n';
        }
    }

    std::set<std::string> m_Told; // the sentences that sum up a mission
    std::ofstream m_Showcase;
    uint32_t m_nSeed = 0;
    CGameState m_Game;
    std::optional<CCharacterDatabase> m_Database;
    CCampaign m_Campaign;
    const CFont m_Small{"data/graphics/16-bit/Fonts/verdana10pt.spr"};
    const CFont m_Large{"data/graphics/16-bit/Fonts/verdana20pt.spr"};
};

// With SHOWCASE, a briefing of each sort is written into that folder, to be read.
TEST_F(BriefingContent, EveryMissionIsToldOnEveryPlace)
{
    if (const char* const folder = std::getenv("SHOWCASE"))
        m_Showcase.open(std::string(folder) + "/briefings.txt");
    for (const Offer& offer : OFFERS)
        for (const int32_t mission : offer.missions)
        {
            // Summaries are counted afresh for each mission of an offer, over all its places
            // together. There must be at least as many different ones as the mission has variants,
            // so a variant that the draws miss can fail the test.
            m_Told.clear();
            testing::internal::CaptureStderr();
            for (int32_t place = offer.firstPlace; place <= offer.lastPlace; place++)
                Check(mission, place);
            EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << mission;
            EXPECT_GE(static_cast<int>(m_Told.size()), BriefingOf(mission).variants) << mission;
        }
}

TEST_F(BriefingContent, TheLabSaysWhichCreatureItWants)
{
    m_Game.m_nMission = 8;
    m_Game.m_nLocationKind = LEVEL_DOCKS;
    m_Game.m_nSpecialOrder = 1;
    std::set<std::string> orders;
    for (const int32_t specimen : {1, 2, 3, 4, 6})
    {
        m_Game.m_nSpecimenKind = specimen;
        EXPECT_LE(HeightOf(ComposeBriefing(FolderOf(LEVEL_DOCKS))), 3 * WINDOW_HEIGHT);
        // Read after ComposeBriefing, which fills in the text for the present specimen. The set
        // keeps equal texts once, so five entries at the end mean five different orders.
        orders.insert(m_Game.m_szTextD);
        m_Game.m_bOrderMet = 1;
        const std::string praise = ComposeDebriefing().m_Text;
        // The same debriefing is composed again with the order unmet, and has to read differently.
        // This also leaves the flag at 0 for the next specimen.
        m_Game.m_bOrderMet = 0;
        EXPECT_NE(praise, ComposeDebriefing().m_Text);
        EXPECT_NE(praise.find(m_Game.m_szTextD), std::string::npos) << praise;
    }
    EXPECT_EQ(orders.size(), 5U);
}

} // namespace
