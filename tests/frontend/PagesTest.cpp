/*
 * Drives the whole front end with posted clicks and keys, and then looks at the page, the global
 * options and the files in the player's folder. The fixture opens a front end on the title page,
 * and a test may open another one to see what was kept. Click finds a widget by its name and
 * returns the result of the passes it runs, while Pass runs one more. Messages and questions have
 * no named buttons here and are answered at fixed points of the screen. Options, game state and
 * debug choices are global, so they are shared by all front ends of a test.
 */
#include "FrontEndFixture.h"
#include "campaign/CampaignStart.h"
#include "frontend/PageTable.h"
#include "interface/Options.h"
#include "platform/Settings.h"
#include "services/CommandLineFile.h"

#include <fstream>
#include <sstream>

namespace
{

class FrontEndTest : public FrontEndFixture
{
protected:
    FrontEndTest()
    {
        m_Network.LoadCursorSprites();
        g_lpGameState->SetGameName("before");
        Open();
    }
    ~FrontEndTest() override
    {
        // These outlive the front end. A replay mode of 3 or a changed option would otherwise be
        // the starting point of the next test.
        g_GameOptions = {};
        g_DetailOptions = {};
        g_nIntroSkip = NO_FILE;
        g_nReplayMode = 0;
    }

    std::string Read(const std::string& path) const
    {
        // A file that does not exist reads as an empty text, so comparing with "" also serves to
        // show that a file was deleted.
        std::ostringstream text;
        text << std::ifstream(m_Folder / "player" / path, std::ios::binary).rdbuf();
        return text.str();
    }
    // The question's buttons, for a text of no height.
    void AnswerYes() { Answer(380); }
    void AnswerNo() { Answer(404); }
    // For a message that waits for its only button.
    static void CloseMessageIn(uint32_t milliseconds) { PostClick(400, 308, milliseconds); }
    // A field that is being edited takes the key as a character.
    void PressEscape()
    {
        // Both events are needed, since the front end may be waiting for either: the character for
        // a field, the key for a page or a question.
        Platform::PostEvent({.kind = Platform::EventKind::Character, .character = KEY_ESCAPE});
        Tap(SCAN_ESCAPE, KEY_ESCAPE);
    }
    int PassesUntil(FrontEndResult expected)
    {
        // Gives the number of the pass, from 1 to 19, that brought the expected result. It gives 0
        // if the front end simply stayed, and -1 if another result came first, so a test for
        // "greater than 0" rejects both.
        for (int pass = 1; pass < 20; pass++)
            if (const FrontEndResult result = Pass(); result != FRONT_END_STAY)
                return result == expected ? pass : -1;
        return 0;
    }

private:
    void Answer(int x)
    {
        // The click alone only answers the question. One more pass lets the page go on with the
        // answer.
        Click(x, 308);
        Pass();
    }
};

} // namespace

TEST_F(FrontEndTest, EveryPageLeadsBackByItsButtonAndByEscape)
{
    for (int id = 1; id < static_cast<int>(PageId::Count); id++)
    {
        const auto page = static_cast<PageId>(id);
        const PageInfo* info = FindPage(page);
        // The lobby pages show a session, and none is open here.
        const bool needsSession =
            page == PageId::Lobby || page == PageId::LobbyLeft || page == PageId::LobbyRight;
        if (!info || needsSession)
            continue;
        for (const bool escape : {false, true})
        {
            // Each round starts from the title, so that the way back cannot depend on the page
            // visited before.
            m_FrontEnd->SetPage(PageId::Title);
            ASSERT_TRUE(m_FrontEnd->SetPage(page));
            EXPECT_EQ(m_FrontEnd->m_nHeading, info->heading);
            Platform::Sleep(500); // sooner it would be the second click on the last page's button
            if (escape)
                PressEscape();
            else
                Click(page == PageId::Quit ? "no" : "back");
            EXPECT_EQ(m_FrontEnd->m_nPage, info->back) << id << ' ' << escape;
        }
    }
}

TEST_F(FrontEndTest, MenuBarOpensAPageAndClosesItAgain)
{
    // The same button opens and closes its page, so the second click has to end on the title
    // again.
    for (const auto& [button, page] : {std::pair{"new game", PageId::SinglePlayer},
             {"options", PageId::Options}, {"multiplayer", PageId::Multiplayer}, {"quit", PageId::Quit}})
    {
        Click(button);
        EXPECT_EQ(m_FrontEnd->m_nPage, page) << button;
        Click(button);
        EXPECT_EQ(m_FrontEnd->m_nPage, PageId::Title) << button;
    }
    Click("quit");
    EXPECT_EQ(Click("yes"), FRONT_END_QUIT);
}

TEST_F(FrontEndTest, ANewCampaignGetsItsFoldersAndSettings)
{
    Click("new game");
    Click("new campaign");
    Click("game name");
    // Eight steps back empty the field, which starts with the eight letters of "Pellmoor".
    Type("\b\b\b\b\b\b\b\b");
    Click("start"); // a game needs a name
    EXPECT_EQ(PassesUntil(FRONT_END_CAMPAIGN), 0);

    Click("game name");
    // The hyphen and the slash are not taken, as the name also becomes the name of folders:
    // "Nightshift" remains.
    Type("Night-shift/");
    const Widget* length = m_FrontEnd->FindWidget("length");
    // Rows are 15 high, so 35 falls into row 35 / 15 = 2, which is the length of 2 expected below.
    // Rows count from 0.
    Click(length->m_Hit.x1 + 20, length->m_Hit.y1 + 35); // the third row
    Click(length->m_Hit.x1 + 20, length->m_Hit.y1 + 80); // below the rows, which changes nothing
    Click("start");
    // The start does not come at once: the front end goes on for ten passes and reports the
    // campaign on the eleventh.
    EXPECT_EQ(PassesUntil(FRONT_END_CAMPAIGN), 11);

    EXPECT_TRUE(std::filesystem::is_directory(m_Folder / "player/SaveGames/Nightshift/Briefings"));
    EXPECT_TRUE(std::filesystem::is_directory(m_Folder / "player/Replays/Nightshift"));
    EXPECT_EQ(g_lpGameState->m_szGameName, "Nightshift");
    EXPECT_EQ(g_lpGameState->m_nCampaignLength, 2);
    EXPECT_EQ(g_lpGameState->m_nDifficulty, 1);
    // A front end opened later offers the name of the current campaign and no longer the preset
    // one.
    Open();
    EXPECT_EQ(m_FrontEnd->m_szGameName, "Nightshift");
}

TEST_F(FrontEndTest, AnOlderCampaignIsReplacedOnlyWithTheConsentOfThePlayer)
{
    // Pellmoor is the name preset in the field, so a plain click on "start" meets this older
    // campaign.
    PutFile("player/SaveGames/Pellmoor/old.asg", "old");
    PutFile("player/Replays/Pellmoor/old.ARF", "old");
    PutFile("player/SaveGames/Other/kept.asg", "kept");
    // The question takes its text from this list, which has to reach as far as the index used.
    m_Network.m_lpTexts.resize(TEXT_OVERWRITE_1 + 1);
    m_Network.m_lpTexts[TEXT_OVERWRITE_1] = "Replace it?";
    m_FrontEnd->SetPage(PageId::NewCampaign);

    Click("start");
    Click("back"); // everything stands still while the question is open
    EXPECT_EQ(m_FrontEnd->m_nPage, PageId::NewCampaign);
    AnswerNo();
    EXPECT_EQ(PassesUntil(FRONT_END_CAMPAIGN), 0);

    Click("start");
    // The first Escape is used up by the question and counts as a no. Only the second one leaves
    // the page.
    PressEscape();
    EXPECT_EQ(m_FrontEnd->m_nPage, PageId::NewCampaign) << "that was the answer";
    PressEscape();
    EXPECT_EQ(m_FrontEnd->m_nPage, PageId::SinglePlayer);
    Click("new campaign");
    // A refused start must not be remembered and carried out when the page is opened again.
    EXPECT_EQ(PassesUntil(FRONT_END_CAMPAIGN), 0);
    EXPECT_EQ(Read("SaveGames/Pellmoor/old.asg"), "old");

    Click("start");
    AnswerYes();
    EXPECT_GT(PassesUntil(FRONT_END_CAMPAIGN), 0);
    // Joining both texts checks in one go that saved game and replay are gone.
    EXPECT_EQ(Read("SaveGames/Pellmoor/old.asg") + Read("Replays/Pellmoor/old.ARF"), "");
    EXPECT_EQ(Read("SaveGames/Other/kept.asg"), "kept");
}

TEST_F(FrontEndTest, OptionsOutliveTheFrontEnd)
{
    m_FrontEnd->SetPage(PageId::Control);
    Click("pause mode");
    Click("force feedback"); // there is no such mouse
    m_FrontEnd->SetPage(PageId::Video);
    Click("shadows");
    m_FrontEnd.reset();

    // Back to the defaults, so that what is checked below can only come from LoadOptions. Pause
    // mode and shadows are on by default, so a single click has turned each of them off.
    g_GameOptions = {};
    g_DetailOptions = {};
    LoadOptions();
    EXPECT_FALSE(g_GameOptions.pauseMode || g_GameOptions.forceFeedback || g_DetailOptions.shadows);
    EXPECT_TRUE(g_DetailOptions.particles && g_GameOptions.keepReplays);
}

TEST_F(FrontEndTest, BrightnessIsKeptOnlyWhenItIsApplied)
{
    std::string text;
    const HitArea slider = {160, 269, 575, 303};
    Click("options");
    Click("video");
    Click(slider.x1 + 380, slider.y1 + 15);
    // The level changes while the slider is moved, before anything is applied. Leaving the page
    // puts back the 10 and writes no setting.
    EXPECT_EQ(g_nGammaLevel, 11);
    Click("options");
    EXPECT_EQ(g_nGammaLevel, 10);
    EXPECT_FALSE(RegReadString("Gamma", text, 10));

    Click("video");
    Click(slider.x1 + 10, slider.y1 + 15);
    Click("apply");
    Click("back");
    EXPECT_EQ(g_nGammaLevel, 9);
    EXPECT_TRUE(RegReadString("Gamma", text, 10));
    EXPECT_EQ(text, "9");
}

TEST_F(FrontEndTest, AMessageAboutTheSessionWaitsForAnAnswerOrForItsTime)
{
    for (const bool limited : {false, true})
    {
        m_FrontEnd->SetPage(PageId::Multiplayer);
        m_FrontEnd->SetPage(PageId::SessionList);
        // The empty last field means that the message has no time limit. With a starting time it
        // gives up somewhere between the 14 and the 16 seconds tried below, and leads to the page
        // named in it.
        m_FrontEnd->m_SessionMessage = {"Joining", BOX_CROSS, PageId::Multiplayer, {}};
        if (limited)
            m_FrontEnd->m_SessionMessage->since = Platform::Milliseconds();
        // The click must do nothing, since the message covers the page.
        Click("back");
        Platform::Sleep(14000);
        Pass();
        EXPECT_EQ(m_FrontEnd->m_nPage, PageId::SessionList);
        Platform::Sleep(2000);
        CloseMessageIn(200);
        Pass();
        EXPECT_EQ(m_FrontEnd->m_nPage, limited ? PageId::Multiplayer : PageId::SessionList);
        // The second round needs a front end without a message, back on the title.
        m_FrontEnd->m_SessionMessage.reset();
        m_FrontEnd->SetPage(PageId::Title);
        Platform::Sleep(1000);
        Pass();
    }
}

TEST_F(FrontEndTest, AWrongAddressCanBeMendedAtOnce)
{
    m_FrontEnd->SetPage(PageId::TcpIp);
    // This click has to be under way before the address is entered, because the message about it
    // waits for its button during the pass. Afterwards the field is still being edited, so the "!"
    // is added to the old text.
    CloseMessageIn(1000);
    Type("not..a\r");
    Type("!");
    EXPECT_EQ(m_FrontEnd->m_szTcpIpAddress, "not..a!");
}

TEST_F(FrontEndTest, ThePhoneBookIsKeptWithEachChange)
{
    m_FrontEnd->SetPage(PageId::Modem);
    Click("name");
    Type("Ann");
    Click("number");
    Type("1");
    Click("keep");
    EXPECT_EQ(Read("data/PhoneBook.APB"), "Ann\r\n1\r\n");
    // For an entry that is already in the book the same button takes it out, and the file is
    // written again at once.
    Click("keep");
    EXPECT_EQ(Read("data/PhoneBook.APB"), "");
}

TEST_F(FrontEndTest, AReplayOpenedWithTheGameMayLieInItsOwnFolder)
{
    PutFile("player/Inbox/Ann/Ann-7-010126.ARF", "ARF0 replay");
    // The folder is emptied although the replay itself lies in it. Its content therefore has to be
    // kept before the old files go, and is read below from the new path.
    PutFile("player/Inbox/Ann/stale", "x");
    RecogniseCommandLineFile((m_Folder / "player/Inbox/Ann/Ann-7-010126.ARF").string());
    EXPECT_EQ(Pass(), FRONT_END_CAMPAIGN);
    EXPECT_EQ(g_nReplayMode, 3);
    EXPECT_EQ(Read(g_szLoadPath), "ARF0 replay");
    EXPECT_EQ(Read("Inbox/Ann/stale"), "");
    // The 7 is taken from the middle of the file's name.
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 7);
}

TEST_F(FrontEndTest, TestersChooseAMissionOrNone)
{
    g_bDebugKeys = true;
    // The keys are pressed but not released, so both are down in the same pass.
    for (const uint8_t scanCode : {SCAN_LEFT_CTRL, SCAN_V})
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = scanCode});
    Pass();
    ASSERT_EQ(m_FrontEnd->m_nPage, PageId::Picker);
    const auto choiceOf = [this](std::string_view name)
    {
        // The cast is to a reference, so a widget of another kind throws instead of giving a null
        // pointer.
        const auto& field = dynamic_cast<const ChoiceField&>(*m_FrontEnd->FindWidget(name));
        return field.m_Choices[field.m_nChosen];
    };
    const HitArea missions = m_FrontEnd->FindWidget("mission")->m_Hit;

    // The mission against the brood's mind has a place of its own.
    for (int row = 0; row < 60; row++)
        Click(missions.x2 - 10, missions.y2 - 5);
    // After 60 clicks on the arrow row 60 is at the top. Mission 64 is four rows below it, at 4 *
    // 15 = 60, and 7 more hits the middle of the row.
    Click(missions.x1 + 20, missions.y1 + 7 + (64 - 60) * 15);
    EXPECT_EQ(choiceOf("map"), "Location 0.map");
    Click("Titan");
    EXPECT_EQ(choiceOf("Titan"), "Titan: 1");
    Click("start");
    EXPECT_TRUE(g_DebugChoice.mission && g_DebugChoice.creatures);
    EXPECT_EQ(g_DebugChoice.missionNumber, 64);
    EXPECT_EQ(g_DebugChoice.locationKind, 25);

    // The new front end shows the choice again, since it is kept in g_DebugChoice. Leaving by
    // "back" instead of "start" clears it, counts included.
    Open();
    m_FrontEnd->SetPage(PageId::Picker);
    EXPECT_EQ(choiceOf("map"), "Location 0.map");
    Click("back");
    EXPECT_FALSE(g_DebugChoice.mission || g_DebugChoice.creatures);
    EXPECT_EQ(g_DebugChoice.creatureCounts, (std::array<int32_t, 6>{}));
    // The destructor of the fixture does not reset this one.
    g_bDebugKeys = false;
}
