#include "campaign/CampaignTexts.h"
#include "campaign/MissionParameters.h"
#include "campaign/NewsEvents.h"
#include "campaign/ObjectiveTexts.h"
#include "network/Network.h"
#include "strategic/HqButtons.h"
#include "strategic/HqDrawing.h"
#include "strategic/NewsFlash.h"
#include "strategic/TextPane.h"
#include "support/DisplayFixture.h"

#include <optional>

namespace
{

class HeadquartersContent : public DisplayFixture
{
protected:
    HeadquartersContent()
    {
        MountSampleData();
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        LoadCampaignTexts();
        m_Database.emplace();
        g_lpCampaign = &m_Campaign;
    }
    ~HeadquartersContent() override
    {
        g_lpCampaign = nullptr;
        g_CampaignTexts = {};
    }

    CGameState m_Game;
    std::optional<CCharacterDatabase> m_Database;
    CCampaign m_Campaign;
};

TEST_F(HeadquartersContent, EveryEventHasItsNews)
{
    std::vector<int32_t> events = {NEWS_LAST_BASE, 256, 257};
    for (int32_t event = NEWS_NEW_TECHNOLOGY; event < NEWS_FIRST_RETURNED + 8; event++)
        events.push_back(event);
    for (int32_t event = NEWS_FCP_ATTACKED; event <= NEWS_PLAGUE_HIVE; event++)
        events.push_back(event);
    for (const int32_t stage : {0, 2, 5, 6, 7})
    {
        m_Campaign.m_nStage = stage;
        events.push_back(NEWS_STAGE);
        for (const int32_t event : events)
        {
            const KeyedText text = LoadNewsText(event);
            EXPECT_FALSE(text.title.empty() || text.body.empty()) << event << " in stage " << stage;
            EXPECT_EQ((text.title + text.body).find('*'), std::string::npos) << text.title;
        }
    }
    EXPECT_TRUE(LoadNewsText(200).title.empty());
}

TEST_F(HeadquartersContent, EveryJobSaysInItsPanelWhatItIsAbout)
{
    constexpr int WIDTH = 212, HEIGHT = 76;
    const HqDrawing drawing(0);
    for (const int32_t stage : {1, 2})
        for (int32_t mission = 0; mission <= 64; mission++)
            for (const int32_t contact : {0, 1})
            {
                m_Game.m_nCampaignStage = stage;
                const std::string text = BuildObjectiveText(mission, contact);
                TextPane pane;
                pane.WrapText(text, WIDTH, drawing.m_Small);
                EXPECT_LE(pane.Height(), HEIGHT + 1) << text;
                const bool isOffered = LabelOfMission(mission).name != LabelOfMission(-1).name;
                // Nothing places this one yet, and it has no file.
                EXPECT_TRUE(!isOffered || mission == 11 || mission == 45 || mission == 64 ||
                            text != BuildObjectiveText(-1, 0))
                    << mission;
                EXPECT_EQ(text.find('*'), std::string::npos) << text;
            }
}

TEST_F(HeadquartersContent, LabelsAndTipsFitTheirPlaces)
{
    const HqDrawing drawing(0);
    for (int32_t mission = 0; mission <= 64; mission++)
        EXPECT_LE(drawing.m_Small.GetTextWidth(LabelOfMission(mission).name), 90) << mission;
    const std::vector<std::string> tips = ReadTextLines("data/levels/text/Interface Tips.txt");
    ASSERT_EQ(tips.size(), 41u);
    for (const HqButton& button : HQ_BUTTONS)
        EXPECT_TRUE(button.tip.source != HqTip::Tips || tips[button.tip.number].size() > 1)
            << button.tip.number;
}

} // namespace
