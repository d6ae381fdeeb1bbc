/*
 * Checks the texts of the headquarters as the player gets them: news, objectives, labels, files
 * and their indexes. The fixture mounts the data, loads the campaign texts and sets up a fresh
 * campaign that the tested functions reach through a global pointer. Tests change this campaign,
 * then build the text and measure it with the fonts of the screen or count its links. A link is
 * recognised by its '@'.
 */
#include "campaign/CampaignTexts.h"
#include "campaign/Depot.h"
#include "campaign/MissionParameters.h"
#include "campaign/NewsEvents.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/PersonnelTexts.h"
#include "campaign/Recruits.h"
#include "frontend/ObjectiveTexts.h"
#include "frontend/SkinDrawing.h"
#include "network/Network.h"
#include "services/Archive.h"
#include "strategic/EquipmentPage.h"
#include "strategic/HqButtons.h"
#include "strategic/NewsFlash.h"
#include "strategic/TextPane.h"
#include "support/DisplayFixture.h"

#include <algorithm>
#include <optional>
#include <sstream>

namespace
{

class HeadquartersContent : public DisplayFixture
{
protected:
    HeadquartersContent()
    {
        // The order matters: the texts and the database are read from what is mounted here.
        MountSampleData();
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        LoadCampaignTexts();
        m_Database.emplace();
        g_lpCampaign = &m_Campaign;
    }
    ~HeadquartersContent() override
    {
        // The campaign is a member and dies with the fixture, so the global pointer must not
        // outlast it.
        g_lpCampaign = nullptr;
        g_CampaignTexts = {};
    }

    static KeyedText LoadFile(const std::string& file, TextLinks links = TextLinks::Files)
    {
        return LoadKeyedText("data/levels/text/files/" + file, 0, {}, links);
    }
    static size_t CountLinks(std::string_view text) { return std::ranges::count(text, '@'); }

    CGameState m_Game;
    // Optional, so that it can be built in the constructor's body after the mounting; a plain
    // member would be built before it.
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
        // The list grows by one entry at each stage. The repeated event merely loads the same text
        // again.
        events.push_back(NEWS_STAGE);
        for (const int32_t event : events)
        {
            const KeyedText text = LoadNewsText(event);
            EXPECT_FALSE(text.title.empty() || text.body.empty()) << event << " in stage " << stage;
            // No asterisk may be left in what the player reads.
            EXPECT_EQ((text.title + text.body).find('*'), std::string::npos) << text.title;
        }
    }
    // An event without news gives an empty title, which is why the emptiness checks above can find
    // a gap.
    EXPECT_TRUE(LoadNewsText(200).title.empty());
}

TEST_F(HeadquartersContent, EveryJobSaysInItsPanelWhatItIsAbout)
{
    constexpr int WIDTH = 212, HEIGHT = 76;
    const SkinDrawing drawing(0);
    for (const int32_t stage : {1, 2})
        for (int32_t mission = 0; mission <= 64; mission++)
            for (const int32_t contact : {0, 1})
            {
                m_Game.m_nCampaignStage = stage;
                const std::string text = BuildObjectiveText(mission, contact);
                TextPane pane;
                pane.WrapText(text, WIDTH, drawing.m_Small);
                // The wrapped text may be one pixel higher than the panel, 77 in all.
                EXPECT_LE(pane.Height(), HEIGHT + 1) << text;
                // A mission counts as offered when its label differs from the one that the
                // impossible number -1 gets. Likewise, the objective text of -1 shows what comes
                // out when there is no text of its own.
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
    const SkinDrawing drawing(0);
    for (int32_t mission = 0; mission <= 64; mission++)
        EXPECT_LE(drawing.m_Small.GetTextWidth(LabelOfMission(mission).name), 90) << mission;
    // Takes weapons as well as equipment, since both records carry their name in the same field.
    const auto fitsStock = [&drawing](const auto& thing)
    { return drawing.m_Small.GetTextWidth(thing.m_szName) <= EquipmentPage::STOCK_NAME_WIDTH; };
    EXPECT_TRUE(std::ranges::all_of(m_Database->m_Weapons, fitsStock));
    EXPECT_TRUE(std::ranges::all_of(m_Database->m_Equipment, fitsStock));
    const std::vector<std::string> tips = ReadTextLines("data/levels/text/Interface Tips.txt");
    ASSERT_EQ(tips.size(), 41u);
    // Buttons with another source pass before their number is used as an index into the tips.
    for (const HqButton& button : HQ_BUTTONS)
        EXPECT_TRUE(button.tip.source != HqTip::Tips || tips[button.tip.number].size() > 1)
            << button.tip.number;
}

TEST_F(HeadquartersContent, EveryFileCanBeReadAndItsLinksLeadSomewhere)
{
    constexpr int TEXT_WIDTH = 186, TITLE_WIDTH = 228;
    const SkinDrawing drawing(0);
    // With every file marked as known, the sections below list them all.
    m_Campaign.m_IntelligenceFiles.fill(1);
    m_Campaign.m_CreatureFiles.fill(1);
    for (const std::vector<PersonnelFileEntry>& section : ListPersonnelFiles())
        for (const PersonnelFileEntry& entry : section)
        {
            if (!entry.m_szFile.ends_with(".txt") || entry.m_szFile == "Charindex.txt")
                continue;
            const KeyedText text = LoadFile(entry.m_szFile);
            EXPECT_GT(text.body.size(), 100u) << entry.m_szFile;
            EXPECT_GT(text.title.size(), 0u) << entry.m_szFile;
            EXPECT_LE(drawing.m_Plain.GetTextWidth(text.title), TITLE_WIDTH) << text.title;

            // Read a second time as it stands in the archive. Equal counts show that the loading
            // neither drops nor adds a link.
            const DataStreamPtr file = ArchiveOpen("data/levels/text/files/" + entry.m_szFile, "rt");
            EXPECT_EQ(CountLinks(text.body), CountLinks(file->Text())) << entry.m_szFile;
            // Lines break between words, so a single word wider than the column could not be made
            // to fit.
            std::istringstream words(text.body);
            for (std::string word; words >> word;)
                EXPECT_LE(drawing.m_Small.GetTextWidth(word), TEXT_WIDTH) << word;
        }
    // All reports are known here, and the index has a link for all but one place of the array. The
    // creatures below follow the same rule.
    EXPECT_EQ(CountLinks(LoadFile("Intelindex.txt").body), m_Campaign.m_IntelligenceFiles.size() - 1);
    EXPECT_EQ(CountLinks(LoadFile("EnemyIndex.txt").body), m_Campaign.m_CreatureFiles.size() - 1);
}

TEST_F(HeadquartersContent, IndexesGrowWithWhatIsKnown)
{
    constexpr size_t FIRST_REPORTS = 26, SQUAD_AND_RECRUITS = 9;
    EXPECT_EQ(CountLinks(LoadFile("Intelindex.txt").body), FIRST_REPORTS);
    EXPECT_EQ(CountLinks(LoadFile("EnemyIndex.txt").body), 0u);
    EXPECT_EQ(CountLinks(BuildPersonnelTexts().team[0].body), SQUAD_AND_RECRUITS);
    // Goes on until the free places of the squad are filled. Each recruit is offered and hired at
    // place 0, and the team's page must gain one link each time.
    for (size_t hired = 1; hired <= CGameState::MEMBERS - CCharacterDatabase::FILE_CHARACTERS; hired++)
    {
        AddRecruit(0);
        ASSERT_TRUE(HireRecruit(0));
        EXPECT_EQ(CountLinks(BuildPersonnelTexts().team[0].body), SQUAD_AND_RECRUITS + hired);
    }

    // -1 stands for an item that is not to be had. After this only the offered set has values from
    // 0 up, and 0 counts as available.
    m_Campaign.m_ItemAvailability.fill(-1);
    OfferItemSet(0);
    const std::string things = LoadFile("weaponindex.txt", TextLinks::Things).body;
    EXPECT_EQ(CountLinks(things), static_cast<size_t>(std::ranges::count_if(m_Campaign.m_ItemAvailability,
                                      [](int32_t available) { return available >= 0; })));
    const size_t weapons = m_Database->m_Weapons.size();
    // The character two behind the '@' tells the kind, counted from 'A': a 'C' is kind 2. Weapons
    // come first and equipment follows, so with 60 weapons kind 62 would be equipment 2. The cast
    // to a byte keeps kinds right whose character lies above 127.
    for (size_t at = things.find('@'); at != std::string::npos; at = things.find('@', at + 1))
    {
        const size_t kind = static_cast<uint8_t>(things[at + 2] - 'A');
        const std::string& name = kind < weapons ? m_Database->m_Weapons[kind].m_szName
                                                 : m_Database->m_Equipment[kind - weapons].m_szName;
        // The closing bracket is compared too, or a name that merely begins alike would pass.
        EXPECT_EQ(things.substr(at + 4, name.size() + 1), name + ']');
    }
}

} // namespace
