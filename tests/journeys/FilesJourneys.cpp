/*
 * Plays the files and options pages of the headquarters: ordering and handing back, hiring,
 * reading files, saving, loading and volumes. An order stands in m_StockOrders until the player
 * leaves for the map, waits in m_OrderedItems, and reaches the stock through DeliverOrders; what
 * is handed back goes to the depot without that wait. The weight of all orders must fit the
 * equipment budget. The tests steer by clicks and keys and compare the campaign's tables before
 * and after, one of them over a long random run.
 */
#include "campaign/CampaignStart.h"
#include "campaign/Depot.h"
#include "campaign/EquipChanges.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/Roster.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedGame.h"
#include "devices/MixerVolumes.h"
#include "journeys/HqJourney.h"
#include "network/NetworkTexts.h"
#include "platform/Files.h"
#include "services/GameFlags.h"
#include "strategic/FilesPage.h"
#include "strategic/OptionsPage.h"
#include "support/AllItems.h"
#include "support/CampaignPlayer.h"

#include <random>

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
    // The cast holds only while the files page is shown, that is after F3 or ShowFile.
    static FilesPage& Files() { return static_cast<FilesPage&>(g_lpStrategicScreen->Page()); }
    // With order set, the file opens with its order panel, ready for keys and buttons that change
    // the number.
    void ShowFile(int group, int index, bool order = false)
    {
        g_lpStrategicScreen->ShowFile(group, index, order);
        Pass(2);
    }
};

TEST_F(FilesJourney, WhatIsOrderedComesWithTheNextSupplyMission)
{
    CCampaign& campaign = *g_lpCampaign;
    // The kind is the index into the order and depot tables, so the -1 for an unknown item must be
    // ruled out before it is used.
    const int vest = FindItemKind({5, 36});
    ASSERT_NE(vest, -1);
    const KitItem item = ThingOfKind(vest).item;
    const int32_t supply = DepotSupply(vest);
    const int32_t stock = StockOf(item);
    const int32_t room = RoomForOrders();
    // Two are ordered by hand below, and the depot must be able to give them.
    ASSERT_GT(supply, 2);

    ShowFile(PERSONNEL_GROUPS, vest);
    ClickOn(PlaceOf(HqAction::Order));
    // While the panel is open, both this button and the Up key add one, which makes 2.
    ClickOn(PlaceOf(HqAction::FilesDown));
    Strike(SCAN_UP);
    EXPECT_EQ(campaign.m_StockOrders[vest], 2);
    ClickOn(OrderPanel::ButtonPlace(OrderPanel::CANCEL));
    EXPECT_EQ(campaign.m_StockOrders[vest], 0);

    Strike(SCAN_O);
    // Three strikes more than the depot can serve: with a supply of 5, eight strikes must still
    // leave the order at 5.
    for (int i = 0; i < supply + 3; i++)
        Strike(SCAN_UP);
    EXPECT_EQ(campaign.m_StockOrders[vest], supply) << "the depot has no more";
    Strike(SCAN_RETURN);
    const int32_t weight = g_lpCharacterDatabase->GetItemWeight(item.m_nId, item.m_nClass);
    // Room is counted in weight, not in pieces: 5 vests of weight 3 would take 15.
    EXPECT_EQ(RoomForOrders(), room - supply * weight);
    Strike(SCAN_F1);
    // Going to the map turns the order into one under way. It keeps its room until it is
    // delivered.
    EXPECT_EQ(campaign.m_OrderedItems[vest], supply);
    EXPECT_EQ(RoomForOrders(), room - supply * weight) << "what is under way still needs its room";
    DeliverOrders();
    EXPECT_EQ(StockOf(item), stock + supply);
    EXPECT_EQ(DepotSupply(vest), 0);

    // And back again, at once.
    Strike(SCAN_F3);
    ShowFile(PERSONNEL_GROUPS, vest, true);
    // A number below zero means handing back: one strike gives -1, and leaving for the map moves
    // that vest from the stock to the depot.
    Strike(SCAN_DOWN);
    Strike(SCAN_F1);
    EXPECT_EQ(StockOf(item), stock + supply - 1);
    EXPECT_EQ(DepotSupply(vest), 1);
}

TEST_F(FilesJourney, WhatGoesBackMakesRoomAtOnceUnlessSomebodyTakesIt)
{
    constexpr KitItem MEDIKIT{ITEM_MEDICINE, GEAR_MEDIKIT}, GRENADE{ITEM_GRENADE, GEAR_GRENADE};
    const int medikits = FindItemKind(MEDIKIT), grenades = FindItemKind(GRENADE);
    // A reference, so the checks below see each change without reading the table again.
    const CCampaign::ItemTable& orders = g_lpCampaign->m_StockOrders;
    const auto change = [this](int kind, HqAction fewerOrMore, int times)
    {
        ShowFile(PERSONNEL_GROUPS, kind, true);
        for (int i = 0; i < times; i++)
            ClickOn(PlaceOf(fewerOrMore));
    };
    constexpr HqAction FEWER = HqAction::FilesUp, MORE = HqAction::FilesDown;
    // The soldier's kit is emptied so that he can take a medikit later on.
    StripKit(1);
    StockOf(MEDIKIT) = 3;
    // A grenade weighs one, so this many use up all the room, and the first order for one more
    // must stay at 0.
    StockOf(GRENADE) += RoomForOrders();
    change(grenades, MORE, 1);
    Keep("order-full");
    EXPECT_EQ(orders[grenades], 0);
    change(medikits, FEWER, 3);
    Keep("order-back");
    // Three medikits of weight two make room for six grenades, so the seventh click does nothing.
    change(grenades, MORE, 7);
    EXPECT_EQ(orders[grenades], 6);
    // Keeping one medikit after all would need room for two, but the six grenades have taken it.
    change(medikits, MORE, 1);
    EXPECT_EQ(orders[medikits], -3) << "the order needs its room";

    // The soldier takes one of the three medikits, so only two can still go back. They make room
    // for four, and on leaving for the map the order for six grenades is cut to four.
    GiveFromStock(1, MEDIKIT, false);
    change(medikits, FEWER, 1);
    ClickOn(PlaceOf(HqAction::ShowMap));
    Keep("order-less");
    EXPECT_EQ(StockOf(MEDIKIT), 0);
    EXPECT_EQ(g_lpCampaign->m_OrderedItems[grenades], 4);
    EXPECT_EQ(EquipmentBudget(), 4);
}

// Between kits, stock and depot nothing is made or lost, whatever is ordered, handed back and given out.
TEST_F(FilesJourney, OrdersAtRandomKeepToBudgetAndDepot)
{
    // The key that opens the order panel stands here twice, which makes it twice as likely as the
    // others.
    constexpr int KEYS[] = {
        SCAN_F1, SCAN_F2, SCAN_F3, SCAN_O, SCAN_O, SCAN_UP, SCAN_DOWN, SCAN_RIGHT, SCAN_RETURN, SCAN_ESCAPE};
    CCampaign& campaign = *g_lpCampaign;
    // Without recruits a random click cannot hire anybody.
    campaign.m_Recruits.clear();
    campaign.m_nClockSpeed = 0;
    // Adds the depot to kits and stock, so that a delivery leaves the sum alone: five delivered
    // are five more in stock and five fewer in the depot. A number below zero in the depot counts
    // as none.
    const auto countAll = [&]
    {
        CCampaign::ItemTable all = CountAllItems();
        for (size_t kind = 0; kind < all.size(); kind++)
            all[kind] += std::max(campaign.m_ItemAvailability[kind], 0);
        return all;
    };
    const CCampaign::ItemTable before = countAll();
    ShowFile(PERSONNEL_GROUPS, FindWeaponKind(2));
    std::mt19937 chance(3);
    int passesWithOrders = 0;
    for (int i = 0; i < 1500; i++)
    {
        const int key = KEYS[chance() % std::size(KEYS)];
        // Escape also leaves the headquarters.
        if (key != SCAN_ESCAPE || g_lpStrategicScreen->Page().TakesEscape())
            Strike(key);
        if (g_lpStrategicScreen->Shown() != MAP_SCREEN)
        {
            const int x = static_cast<int>(chance() % 640);
            PassWithClick(x, 100 + static_cast<int>(chance() % 400), i % 50 == 0);
        }
        if (chance() % 100 == 0)
            DeliverOrders();
        // Counts the steps with open orders. The check at the end makes sure that the run did not
        // pass merely because hardly anything was ordered.
        passesWithOrders += !ListOrders().empty();
        // The budget must cover the weight of all orders at each step: with 10 to spend, three
        // pieces of weight 3 leave 1.
        int32_t room = EquipmentBudget();
        for (const OrderedKind& order : ListOrders())
            room -= order.count * g_lpCharacterDatabase->GetItemWeight(order.item.m_nId, order.item.m_nClass);
        ASSERT_GE(room, 0) << i;
        ASSERT_TRUE(countAll() == before) << i;
        ASSERT_EQ(CampaignPlayer::FindFault(), "") << i;
    }
    EXPECT_GT(passesWithOrders, 30);
}

TEST_F(FilesJourney, WhoIsClickedOnJoinsTheSquad)
{
    // A copy, because hiring takes the recruit out of the campaign's own list.
    const std::vector<MemberRecord> before = g_lpCampaign->m_Recruits;
    ASSERT_GE(before.size(), 2u);
    const int soldiers = CountRosterMembers();
    ClickAt(670, 260); // how many there are
    ASSERT_EQ(Files().Entry(), RECRUITS_FILE);
    // Looks for the second recruit's link, clicks on it and answers the question that follows.
    // Links are numbered from 0, so the second has number 1.
    const auto clickSecond = [&](Answer answer)
    {
        const int left = std::ranges::find(Files().Text().m_Links, 1, &TextLink::number)->left + 2;
        int top = 0;
        const auto isSecond = [&]
        {
            const TextLink* const link = Files().Text().LinkAt(left, top);
            return link && link->number == 1;
        };
        // Some have so much to tell about themselves that the next one is out of sight at first.
        for (; !isSecond(); top++)
            if (top == 300)
            {
                // After 300 pixel rows without a hit the text is scrolled down, and the search
                // starts again from the top of what is now shown.
                ClickOn(PlaceOf(HqAction::FilesDown));
                top = 0;
            }
        PostAnswer(answer, 100);
        // Links are placed relative to the text, which begins at 414, 140 on the screen: 12, 25 in
        // the text is clicked at 426, 165.
        ClickAt(414 + left, 140 + top);
        Pass(40); // the rest of the clicks
    };
    clickSecond(Answer::Cross);
    EXPECT_EQ(CountRosterMembers(), soldiers);
    clickSecond(Answer::Tick);
    EXPECT_EQ(CountRosterMembers(), soldiers + 1);
    // The squad's new member gets id 9 and must be the second recruit, not the first.
    EXPECT_EQ(g_lpCharacterDatabase->GetMemberById(9)->m_szName, before[1].m_szName);
    EXPECT_EQ(g_lpCampaign->m_Recruits.size(), before.size() - 1);
}

// Texts of other data sets.
TEST_F(FilesJourney, LinksWithNothingBehindThemLeadNowhere)
{
    const int soldiers = CountRosterMembers();
    // Offers more recruits than there are, so the last link has nobody behind it. The check on the
    // number of links makes sure of that.
    PutFile("player/data/levels/text/files/Characters/Recruits.txt",
        "Who\n@Recruits[a]\n@Recruits[b]\n@Recruits[c]\n@Recruits[d]\n####\n");
    g_lpCharacterDatabase->m_Weapons[2].m_szDescription = "@zA[a]\n@ZA[b]\n";
    const auto clickLast = [&]
    {
        // The link is copied, since the click may change the text that holds it. The answer is
        // yes, so if a question did come up, somebody would be hired and the count would tell.
        const TextLink last = Files().Text().m_Links.back();
        PostAnswer(Answer::Tick, 100);
        ClickAt(414 + last.left + 2, 140 + last.top + 2);
        Pass(40);
    };
    ShowFile(TEAM_FILES, RECRUITS_FILE);
    ASSERT_GT(Files().Text().m_Links.size(), g_lpCampaign->m_Recruits.size());
    clickLast();
    EXPECT_EQ(Files().Entry(), RECRUITS_FILE);
    EXPECT_EQ(CountRosterMembers(), soldiers);
    ShowFile(PERSONNEL_GROUPS, 2);
    ASSERT_EQ(Files().Text().m_Links.size(), 2u);
    clickLast();
    EXPECT_EQ(Files().Section(), THING_SECTION);
    EXPECT_EQ(Files().Entry(), 2);
}

TEST_F(FilesJourney, NewFilesAreShownOneAfterTheOther)
{
    CCampaign& campaign = *g_lpCampaign;
    Strike(SCAN_F1);
    // Both files arrive while the map is shown. Each strike of F3 then opens the next new one, in
    // the order in which they came, and takes it off the list.
    MakeFileAvailable(CREATURE_FILES, 4);
    MakeFileAvailable(INTELLIGENCE_FILES, 30, true);
    Strike(SCAN_F3);
    EXPECT_EQ(Files().Section(), CREATURE_SECTION);
    EXPECT_EQ(Files().Entry(), 4);
    Keep("files-creature");
    Strike(SCAN_F3);
    EXPECT_EQ(Files().Section(), INTELLIGENCE_SECTION);
    EXPECT_EQ(Files().Entry(), 30);
    EXPECT_TRUE(campaign.m_NewFiles.empty());
}

// Every file has its text, and what its links promise is there.
TEST_F(FilesJourney, AllFilesCanBeReadAndAllLinksLeadSomewhere)
{
    CCampaign& campaign = *g_lpCampaign;
    campaign.m_IntelligenceFiles.fill(1);
    campaign.m_CreatureFiles.fill(1);
    // Raises what is missing to 1, so that all kinds are listed, and leaves larger numbers as they
    // are.
    for (int32_t& available : campaign.m_ItemAvailability)
        available = std::max(available, 1);
    g_lpGameState->m_nMissionCount = 3;
    for (int section = 0; section < FILE_SECTIONS; section++)
        for (const int entry : ListFiles(static_cast<FileSection>(section)))
        {
            const FileContents file = LoadFile(static_cast<FileSection>(section), entry);
            EXPECT_FALSE(file.title.empty()) << section << ' ' << entry;
            EXPECT_GT(file.text.size(), 10u) << section << ' ' << file.title;
            // A file may do without a picture, but one that is named must load.
            if (!file.picture.empty())
            {
                EXPECT_TRUE(g_lpStrategicScreen->m_Graphics.Load(file.picture)) << file.picture;
            }
            TextPane pane;
            // Wrapping the text is what finds its links, so a pane is filled here without being
            // shown.
            pane.WrapText(file.text, 186, g_lpStrategicScreen->m_Drawing.m_Plain);
            for (const TextLink& link : pane.m_Links)
            {
                // The link's group decides the section, and its index must be among the files
                // listed there.
                const std::vector<int> files = ListFiles(SectionOfGroup(link.group));
                EXPECT_NE(std::ranges::find(files, link.index), files.end()) << file.title;
            }
        }
}

// To be looked at.
TEST_F(FilesJourney, ShowcaseOfEverySection)
{
    // Runs only when the environment variable SHOWCASE is set; GTEST_SKIP leaves the test at once.
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP();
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
        // The next skin is set at the end of a round, and the first round uses the one already
        // there. The rebuilt screen must be brought back to the files, where the next round begins
        // to click.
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
    // The cast holds only while the options page is shown.
    static OptionsPage& Options() { return static_cast<OptionsPage&>(g_lpStrategicScreen->Page()); }
};

TEST_F(OptionsJourney, GamesAreSavedUnderANameAndLoadedAgain)
{
    // Reads the folder anew on each call. A list taken earlier keeps the old paths, which is how
    // the test can ask later whether the first file is gone.
    const auto listSlots = []
    { return ListSaveSlots(g_lpGameState->m_szSaveFolder, g_lpGameState->m_szGameName); };
    ClickOn(OptionsPage::RowPlace(3));
    EXPECT_FALSE(Options().CanPress(HqAction::Load)) << "nothing is saved there";
    Strike(SCAN_S);
    // The hyphen is dropped along with the other signs; the file names in the next test use it
    // between their parts.
    Type("Be-fore */the? Raid\r"); // without what names of files must not hold
    Keep("options-saved");
    SaveSlots slots = listSlots();
    EXPECT_EQ(slots[3].label, "Before the Raid - Mission 0");
    EXPECT_EQ(slots[4].label, "Empty");

    // Whoever asks before an older game is lost can be told no.
    Strike(SCAN_S);
    PostAnswer(Answer::Cross, 100);
    // The name of the older game is offered for editing, so a typed 2 is added to it. After a no,
    // the old file must still be there.
    Type("2\r");
    EXPECT_TRUE(Platform::PathExists(slots[3].path));
    Strike(SCAN_S);
    PostAnswer(Answer::Tick, 100);
    Type("2\r");
    // A yes writes the game under its new name and removes the old file, so the row still holds a
    // single game.
    EXPECT_FALSE(Platform::PathExists(slots[3].path));
    EXPECT_EQ(listSlots()[3].label, "Before the Raid2 - Mission 0");

    const int32_t clock = g_lpGameState->m_nStrategicClock;
    // The clock is moved on so that loading has something to undo. A difference of up to 10 is
    // allowed, as time may run on during the passes.
    g_lpGameState->m_nStrategicClock += 100;
    Strike(SCAN_L);
    Pass(2);
    ASSERT_NE(g_lpStrategicScreen, nullptr);
    EXPECT_NEAR(g_lpGameState->m_nStrategicClock, clock, 10);
    EXPECT_EQ(g_szLoadPath, "") << "or it would be loaded again after the next mission";
}

TEST_F(OptionsJourney, GamesOfOtherCampaignsCanOnlyBeLoaded)
{
    const std::string folder = "SaveGames/Alpha/Alpha-7-01022026-";
    // The mission count of 7 goes into the saved games and is set back to 0 afterwards, so finding
    // 7 at the end shows that it came from the file.
    g_lpGameState->m_nMissionCount = 7;
    ASSERT_EQ(SaveGame(folder + "Harbour-10.asg"), "");
    ASSERT_EQ(SaveGame("SaveGames/Alpha/" + NetworkText(TEXT_QUICK_SAVE) + ".asg"), "");
    g_lpGameState->m_nMissionCount = 0;
    // The last number in a name is the row the game is listed in: 11 for this one, 9 for the
    // broken one and 10 for the good one. An "x" is no saved game and must be refused.
    PutFile("player/" + folder + "Nowhere-11.asg", "x");
    PutFile("player/" + folder + "Broken-9.asg", "x");
    Strike(SCAN_C);
    Keep("options-campaigns");
    ASSERT_EQ(Options().ShownMode(), OptionsPage::CAMPAIGNS);
    ClickOn(OptionsPage::RowPlace(0));
    // The first click opens the campaign, and the second must not load anything, although a quick
    // save lies in the folder.
    for (int click = 0; click < 2; click++)
        ClickOn(PlaceOf(HqAction::Load)); // on "Open", and on what loads the quick save
    ASSERT_NE(g_lpGameState->m_szGameName, "Alpha");
    ASSERT_EQ(Options().ShownMode(), OptionsPage::SAVES);
    Keep("options-other");
    EXPECT_FALSE(Options().CanPress(HqAction::Save));

    // A refused file leaves the player where he is.
    ClickOn(OptionsPage::RowPlace(9));
    PostAnswer(Answer::Alone, 100);
    // Kept only to compare addresses: the same one afterwards shows that the refused file did not
    // replace the screen.
    const CStrategicScreen* const screen = g_lpStrategicScreen;
    Strike(SCAN_L);
    Pass(2);
    EXPECT_EQ(g_lpStrategicScreen, screen);
    EXPECT_NE(g_lpGameState->m_szGameName, "Alpha");
    Pass(40); // the rest of the clicks, wherever they lead

    // The remaining clicks may have led anywhere, so the way to the list of campaigns is taken
    // again from the map.
    for (const int key : {SCAN_F1, SCAN_F4, SCAN_C})
        Strike(key);
    ClickOn(OptionsPage::RowPlace(0));
    Strike(SCAN_L);
    ClickOn(OptionsPage::RowPlace(10));
    Strike(SCAN_L);
    Pass(2);
    EXPECT_EQ(g_lpGameState->m_szGameName, "Alpha");
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 7);
}

TEST_F(OptionsJourney, VolumesFollowTheHand)
{
    // The left end of the music bar means silence, so it cannot go softer, and one step louder
    // must give exactly the first level. The click further down, at the right end of the other
    // bar, gives the full 255.
    ClickAt(195, 437);
    EXPECT_EQ(GetCDVolume(), 0);
    EXPECT_FALSE(Options().CanPress(HqAction::MusicSofter));
    ClickOn(PlaceOf(HqAction::MusicLouder));
    EXPECT_EQ(GetCDVolume(), LevelFromStep(1));
    ClickAt(599, 437);
    EXPECT_EQ(GetWaveVolume(), 255);
}

} // namespace
