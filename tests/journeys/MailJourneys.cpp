#include "journeys/HqJourney.h"

#include "campaign/EmailTurn.h"
#include "campaign/NewsEvents.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "services/CommandLineFile.h"

#include <map>

namespace
{

namespace fs = std::filesystem;

// Two friends with a folder each play a campaign in turns. A third folder is the mail between them.
class MailJourney : public HqJourney
{
protected:
    ~MailJourney() override { g_DebugChoice = {}; }

    void SetUp() override
    {
        Journey::SetUp();
        HideFilms("away");
    }

    // The other one sits down at his machine.
    void ChangePlaces()
    {
        End();
        g_DebugChoice = {};
        fs::rename(m_Folder / "player", m_Folder / "leaving");
        fs::rename(m_Folder / "away", m_Folder / "player");
        fs::rename(m_Folder / "leaving", m_Folder / "away");
        Start();
    }

    void Open(const fs::path& file)
    {
        RecogniseCommandLineFile(file.string());
        Pass(3);
    }
    // A friend's recorded mission is offered at once.
    void ExpectCity(bool offersMission = false)
    {
        ASSERT_TRUE(WaitFor(STATE_HQ));
        if (offersMission)
            PostKey(SCAN_ESCAPE, 300);
        Pass(2);
        EXPECT_EQ(g_lpNetwork->m_nGameType, GAME_BY_EMAIL);
    }
    // In the load page's list.
    void Choose(std::string_view label)
    {
        const auto& files = dynamic_cast<const TextList&>(*g_lpFrontEnd->FindWidget("files"));
        const auto row = std::ranges::find(files.m_Rows, label) - files.m_Rows.begin();
        ASSERT_LT(row, std::ssize(files.m_Rows)) << label;
        ClickAt(300, 142 + 15 * static_cast<int>(row) + 7);
    }

    static void PostKey(int key, uint32_t inMilliseconds)
    {
        for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
            Platform::PostEvent({.kind = kind,
                .time = Platform::Milliseconds() + inMilliseconds,
                .scanCode = static_cast<uint8_t>(key)});
    }

    void SetOut()
    {
        OpenBriefing();
        Strike(SCAN_RETURN);
        ASSERT_TRUE(WaitFor(STATE_MISSION));
        Pass(3);
    }
    void EndMission()
    {
        g_lpNetwork->PostCommand(COMMAND_END_MISSION, {0});
        ASSERT_TRUE(WaitFor(STATE_DEBRIEFING));
    }
    // From the debriefing to the title page. Answers the file that the headquarters have written.
    fs::path Send(int turn)
    {
        Pass(2);
        Strike(SCAN_RETURN);
        Strike(SCAN_RETURN);
        EXPECT_TRUE(WaitFor(STATE_HQ));
        Pass(2);
        return ReadNewsOfTurn(turn);
    }
    fs::path ReadNewsOfTurn(int turn)
    {
        EXPECT_EQ(g_lpCampaign->m_News, std::vector<int32_t>{NEWS_TURN_SENT});
        Keep("mail-sent-" + std::to_string(turn));
        m_Sent = *g_lpCampaign;
        const fs::path file = Player("PBEM/Pellmoor") / g_szSentTurn;
        EXPECT_TRUE(g_szSentTurn.starts_with("Pellmoor-" + std::to_string(turn) + "-")) << g_szSentTurn;
        EXPECT_FALSE(fs::exists(Player("PBEM/Pellmoor/Mission Data/quicksave.asg")));
        Strike(SCAN_RETURN);
        EXPECT_TRUE(WaitFor(STATE_FRONT_END));
        Pass(2);

        fs::path mail = m_Folder / "mail" / file.filename();
        fs::create_directories(mail.parent_path());
        fs::copy_file(file, mail, fs::copy_options::overwrite_existing);
        return mail;
    }
    fs::path PlayQuickly(int turn)
    {
        g_DebugChoice.skipMissions = true;
        OpenBriefing();
        Strike(SCAN_RETURN);
        EXPECT_TRUE(WaitFor(STATE_DEBRIEFING));
        return Send(turn);
    }

    // Of a war that the other one has lost or won.
    void ExpectEnd(int32_t news)
    {
        ASSERT_NO_FATAL_FAILURE(ExpectCity());
        EXPECT_EQ(g_lpCampaign->m_News, std::vector<int32_t>{news});
        const auto before = Files();
        Strike(SCAN_RETURN);
        EXPECT_TRUE(WaitFor(STATE_FRONT_END));
        EXPECT_EQ(Files(), before);
    }

    std::map<std::string, std::vector<uint8_t>> Files() const
    {
        std::map<std::string, std::vector<uint8_t>> files;
        for (const auto& entry : fs::recursive_directory_iterator(Player("PBEM")))
            if (entry.is_regular_file())
                files[entry.path().string()] = *Platform::ReadFile(entry.path().string());
        return files;
    }

    CCampaign m_Sent;
};

TEST_F(MailJourney, FriendsPlayFiveTurns)
{
    Click("multiplayer");
    Click("by e-mail");
    Click("address");
    Type("ann-marie@example.org");
    Keep("mail-page");
    Click("start");
    ASSERT_NO_FATAL_FAILURE(ExpectCity());
    ASSERT_NO_FATAL_FAILURE(SetOut());
    ASSERT_NO_FATAL_FAILURE(EndMission());
    const fs::path first = Send(1);

    // The friend finds the city as it was left, and sees what happened.
    ChangePlaces();
    Open(first);
    ASSERT_TRUE(WaitFor(STATE_HQ));
    PostKey(SCAN_RETURN, 300);
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    Strike(SCAN_ESCAPE);
    ASSERT_NO_FATAL_FAILURE(ExpectCity());
    EXPECT_EQ(g_lpDirectDraw->GetWidth(), 800);
    EXPECT_EQ(g_lpCampaign->m_Tiles, m_Sent.m_Tiles);
    EXPECT_EQ(g_lpCampaign->m_Missions, m_Sent.m_Missions);
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 1);
    PlayQuickly(2);

    // His answer is lost. He plays the turn once more, though it takes the place of the first try.
    PostAnswer(Answer::Cross, 100);
    Open(first);
    Pass(40);
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    PostAnswer(Answer::Tick, 100);
    Open(first);
    ASSERT_NO_FATAL_FAILURE(ExpectCity(true));
    const fs::path second = PlayQuickly(2);

    // The third turn is interrupted.
    ChangePlaces();
    Open(second);
    ASSERT_NO_FATAL_FAILURE(ExpectCity());
    ASSERT_NO_FATAL_FAILURE(SetOut());
    CloseWindow();
    Click("new game");
    Click("load game");
    for (const char* const row : {"[BY E-MAIL]", "[PELLMOOR]", "[MISSION DATA]", "<quicksave>"})
    {
        ASSERT_NO_FATAL_FAILURE(Choose(row));
        Pass(20); // sooner it would be a double click
    }
    Keep("mail-load");
    Click("load");
    ASSERT_TRUE(WaitFor(STATE_MISSION));
    ASSERT_NO_FATAL_FAILURE(EndMission());
    const fs::path third = Send(3);

    // The fourth is opened from the menus.
    ChangePlaces();
    fs::copy_file(third, Player("PBEM") / third.filename());
    Click("new game");
    Click("load game");
    ASSERT_NO_FATAL_FAILURE(Choose("[BY E-MAIL]"));
    ASSERT_NO_FATAL_FAILURE(Choose("<pellmoor (3) PBEM>"));
    Click("load");
    ASSERT_NO_FATAL_FAILURE(ExpectCity(true));
    const fs::path fourth = PlayQuickly(4);

    ChangePlaces();
    Open(fourth);
    ASSERT_NO_FATAL_FAILURE(ExpectCity());
    const fs::path fifth = PlayQuickly(5);

    // A damaged file changes nothing.
    ChangePlaces();
    const auto before = Files();
    const auto bytes = *Platform::ReadFile(fifth.string());
    ASSERT_TRUE(Platform::WriteFile(fifth.string(), std::span(bytes).first(bytes.size() / 2)));
    PostAnswer(Answer::Alone, 100);
    Open(fifth);
    Pass(40);
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    EXPECT_EQ(Files(), before);

    // The city falls before the sixth mission: the friend reads it, and nobody plays on.
    ASSERT_TRUE(Platform::WriteFile(fifth.string(), bytes));
    Open(fifth);
    ASSERT_NO_FATAL_FAILURE(ExpectCity());
    QueueNewsEvent(NEWS_CAMPAIGN_LOST);
    Pass(2);
    Strike(SCAN_RETURN);
    Pass(2);
    const fs::path last = ReadNewsOfTurn(6);
    ChangePlaces();
    Open(last);
    ASSERT_NO_FATAL_FAILURE(ExpectEnd(NEWS_CAMPAIGN_LOST));
}

TEST_F(MailJourney, AFriendLearnsThatTheWarIsWon)
{
    Click("multiplayer");
    Click("by e-mail");
    Click("start");
    ASSERT_NO_FATAL_FAILURE(ExpectCity());
    g_DebugChoice.skipMissions = true;
    // The fourth who goes through a portal begins the last battle.
    for (int member = 1; member <= 3; member++)
    {
        MemberRecord& record = *g_lpCharacterDatabase->GetMemberById(member);
        record.m_bHired = 0;
        record.m_nReturnTime = MemberRecord::AT_THE_MIND;
    }
    OpenBriefing(MISSION_PORTAL);
    for (int step = 0; step < 20 && g_lpCampaign->m_News.empty(); step++)
        Strike(SCAN_RETURN);
    ASSERT_TRUE(WaitFor(STATE_HQ));
    Pass(2);
    Keep("mail-won");
    Strike(SCAN_RETURN);
    Pass(2);
    const fs::path last = ReadNewsOfTurn(2);
    ChangePlaces();
    Open(last);
    ASSERT_NO_FATAL_FAILURE(ExpectEnd(NEWS_CAMPAIGN_WON));
}

} // namespace
