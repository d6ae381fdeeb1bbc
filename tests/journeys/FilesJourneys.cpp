#include "campaign/PersonnelFiles.h"
#include "devices/MixerVolumes.h"
#include "journeys/HqJourney.h"
#include "platform/Files.h"
#include "strategic/FilesPage.h"
#include "strategic/OptionsPage.h"

namespace
{

class FilesJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        HqJourney::SetUp();
        Strike(SCAN_RETURN); // the news
        Strike(SCAN_F3);
    }
    static FilesPage& Files() { return static_cast<FilesPage&>(g_lpStrategicScreen->Page()); }
    void ShowFile(int group, int index, bool order = false)
    {
        g_lpStrategicScreen->ShowFile(group, index, order);
        Pass(2);
    }
};

// To be looked at.
TEST_F(FilesJourney, ShowcaseOfEverySection)
{
    for (int skin = 0; skin < 3; skin++)
    {
        const std::string name = "files" + std::to_string(skin);
        for (int section = 0; section < FILE_SECTIONS; section++)
        {
            ClickOn(FilesPage::SectionPlace(section));
            Keep(name + "-index" + std::to_string(section));
            Strike(SCAN_RIGHT);
            Keep(name + "-first" + std::to_string(section));
        }
        ShowFile(TEAM_FILES, RECRUITS_FILE);
        Keep(name + "-recruits");
        ShowFile(PERSONNEL_GROUPS, 5, true);
        Keep(name + "-order");
        Strike(SCAN_F4);
        Keep(name + "-options");
        g_lpGameState->m_nMissionSkin = skin + 1;
        g_lpStrategicScreen->Finish(HQ_REBUILD);
        Pass(3);
        Strike(SCAN_F3);
    }
}

// --- Options

class OptionsJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        HqJourney::SetUp();
        Strike(SCAN_RETURN); // the news
        Strike(SCAN_F4);
    }
    void TearDown() override
    {
        g_SavedGames = {};
        HqJourney::TearDown();
    }
    static OptionsPage& Options() { return static_cast<OptionsPage&>(g_lpStrategicScreen->Page()); }
    // Games that know nothing but their paths.
    void OfferSavedGames()
    {
        g_SavedGames.save = [](const std::string& path)
        { return Platform::WriteFile(path, std::array<uint8_t, 1>{}) ? "" : "The disk is full."; };
        g_SavedGames.load = [this](const std::string& path)
        {
            m_szLoaded = path;
            return Platform::PathExists(path) ? "" : "It is not there.";
        };
    }

    std::string m_szLoaded;
};

TEST_F(OptionsJourney, GamesAreSavedUnderANameAndLoadedAgain)
{
    Keep("options-none");
    EXPECT_FALSE(Options().CanPress(HqAction::Save));
    EXPECT_FALSE(Options().CanPress(HqAction::Load));
    OfferSavedGames();
    ClickOn(OptionsPage::RowPlace(3));
    EXPECT_FALSE(Options().CanPress(HqAction::Load)) << "nothing is saved there";
    Strike(SCAN_S);
    Type("Be-fore */the? Raid\r"); // without what names of files must not hold
    Keep("options-saved");
    const SaveSlots slots = ListSaveSlots(g_lpGameState->m_szSaveFolder, g_lpGameState->m_szGameName);
    EXPECT_EQ(slots[3].label, "Before the Raid - Mission 0");
    EXPECT_EQ(slots[4].label, "Empty");

    // Whoever asks before an older game is lost can be told no.
    Strike(SCAN_S);
    PostAnswer(Answer::Cross, 100);
    Type("2\r");
    EXPECT_TRUE(Platform::PathExists(slots[3].path));
    Strike(SCAN_S);
    PostAnswer(Answer::Tick, 100);
    Type("2\r");
    EXPECT_FALSE(Platform::PathExists(slots[3].path));

    Strike(SCAN_L);
    Pass(2);
    EXPECT_NE(m_szLoaded.find("Before the Raid2-3.asg"), std::string::npos) << m_szLoaded;
    EXPECT_NE(g_lpStrategicScreen, nullptr);
}

TEST_F(OptionsJourney, GamesOfOtherCampaignsCanOnlyBeLoaded)
{
    OfferSavedGames();
    PutFile("player/SaveGames/Alpha/Alpha-7-01022026-Harbour-10.asg", "x");
    PutFile("player/SaveGames/Alpha/Alpha-7-01022026-Nowhere-11.asg", "x");
    Strike(SCAN_C);
    Keep("options-campaigns");
    ASSERT_EQ(Options().ShownMode(), OptionsPage::CAMPAIGNS);
    ClickOn(OptionsPage::RowPlace(0));
    Strike(SCAN_L);
    ASSERT_EQ(Options().ShownMode(), OptionsPage::SAVES);
    Keep("options-other");
    EXPECT_FALSE(Options().CanPress(HqAction::Save));
    ClickOn(OptionsPage::RowPlace(10));
    Strike(SCAN_L);
    Pass(2);
    EXPECT_EQ(g_lpGameState->m_szGameName, "Alpha");
    EXPECT_NE(m_szLoaded.find("Harbour"), std::string::npos);
}

TEST_F(OptionsJourney, VolumesFollowTheHand)
{
    ClickAt(195, 437);
    EXPECT_EQ(GetCDVolume(), 0);
    EXPECT_FALSE(Options().CanPress(HqAction::MusicSofter));
    ClickOn(PlaceOf(HqAction::MusicLouder));
    EXPECT_EQ(GetCDVolume(), LevelFromStep(1));
    ClickAt(599, 437);
    EXPECT_EQ(GetWaveVolume(), 255);
}

} // namespace
