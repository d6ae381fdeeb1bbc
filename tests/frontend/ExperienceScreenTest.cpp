/*
 * Plays the screen on which experience points are spent, with posted mouse events and a clock that
 * moves 50 ms a pass. Purchases go into the screen's own copy of the members, and the tests
 * compare that copy with the campaign's records to see when it is written back. The fixture
 * prepares roster, texts, two members on a mission and 100 points before it creates the screen.
 */
#include "frontend/ExperienceScreen.h"

#include "devices/DirectInput.h"
#include "network/MemoryHub.h"
#include "network/Network.h"
#include "network/NetworkTexts.h"
#include "network/Session.h"
#include "services/Archive.h"
#include "services/Pacing.h"
#include "support/DisplayFixture.h"

#include <memory>

namespace
{

class ExperienceScreenTest : public DisplayFixture
{
protected:
    ExperienceScreenTest()
    {
        DataSet data;
        AddRoster(data);
        std::string error;
        EXPECT_TRUE(data.WriteTo(Platform::DataFolder(), error)) << error;
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        m_pPeople = std::make_unique<CCharacterDatabase>();
        m_Game.m_nTimeOfDay = 1;
        m_Game.m_fUnspentExperience = 100;
        m_Game.m_nMissionCount = 3;
        for (const int place : {0, 1})
        {
            KitRecord& kit = m_Game.m_Kits[place];
            kit.m_bOnMission = kit.m_bLocal = 1;
            kit.m_nStatus = STATUS_ON_MISSION;
            Member(place).m_nAccuracy = 20;
        }
        // The mouse limits match this mode, with 799 and 599 as the last pixel.
        m_Display.SetMode(800, 600);
        m_Input.SetMouseLimits(0, 0, 799, 599);
        m_pScreen = std::make_unique<CExperienceScreen>(0);
    }
    ~ExperienceScreenTest() override { UnmountArchives(); }

    MemberRecord& Member(int place) { return *m_pPeople->GetMemberById(place + 1); }
    // Stops at the first result that is not zero, so a screen that wants to close is not run again
    // within the call.
    int32_t Pass(int count = 1)
    {
        int32_t result = 0;
        for (; count > 0 && result == 0; count--)
        {
            m_Input.FlushKeyPresses();
            result = m_pScreen->Run();
            CountPass();
            Platform::Sleep(50);
        }
        return result;
    }
    int32_t Click(int x, int y)
    {
        PostClick(x, y);
        return Pass(2);
    }
    // Reads the screen's working copy; Member() gives the campaign's record.
    int32_t Accuracy(size_t member) const { return m_pScreen->m_Points.m_Learners[member].now.m_nAccuracy; }

    // The first two are x positions of the buttons beside a value, the third is the y of the
    // bottom row.
    static constexpr int PLUS = 366, MINUS = 110, BUTTONS = 480;

    CDirectInput m_Input;
    CNetwork m_Network;
    CGameState m_Game;
    std::unique_ptr<CCharacterDatabase> m_pPeople;
    std::unique_ptr<CExperienceScreen> m_pScreen;
};

TEST_F(ExperienceScreenTest, PointsAreSpentAndTakenBackWithTheMouse)
{
    Pass();
    Click(PLUS, 204);
    Click(PLUS, 204);
    Click(MINUS, 204);
    EXPECT_EQ(Accuracy(0), 21);
    Click(650, 425); // the second name
    Click(PLUS, 204);
    EXPECT_EQ(Accuracy(1), 21);
    Click(MINUS, 204);
    Click(MINUS, 204); // not below what was there
    EXPECT_EQ(Accuracy(1), 20);
    // The first member's one point is still spent, and the second's was given back: 100 - 1 = 99.
    EXPECT_EQ(m_pScreen->m_Points.m_nPoints, 99);
    // This button undoes every purchase but keeps the screen open.
    Click(340, BUTTONS);
    EXPECT_EQ(Accuracy(0), 20);
}

TEST_F(ExperienceScreenTest, AHeldButtonGoesOnBuying)
{
    Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .x = PLUS, .y = 204});
    // Taking the event before the first pass makes the button one that was already down. Forty
    // passes, or two seconds, must then buy nothing.
    m_Input.TakeEvents();
    Pass(40); // held since the screen before
    EXPECT_EQ(Accuracy(0), 20);
    Platform::PostEvent({.kind = Platform::EventKind::ButtonUp, .x = PLUS, .y = 204});
    Pass();
    Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .x = PLUS, .y = 204});
    Pass(2);
    EXPECT_EQ(Accuracy(0), 21);
    // One more second of holding has to buy at least three points beyond the first.
    Pass(20);
    EXPECT_GT(Accuracy(0), 23);
}

TEST_F(ExperienceScreenTest, OnlyOkChangesTheCampaign)
{
    // A copy, since Member() returns a reference to the record that might change.
    const MemberRecord before = Member(0);
    Pass();
    Click(PLUS, 204);
    // This button closes the screen without writing back. The purchase stays in the working copy,
    // so OK can still apply it below.
    EXPECT_EQ(Click(190, BUTTONS), 1);
    EXPECT_EQ(Member(0), before);
    EXPECT_EQ(m_Game.m_fUnspentExperience, 100);
    EXPECT_EQ(m_Game.m_BroodTallies[2], 0) << "the brood has learnt nothing";

    EXPECT_EQ(Click(260, BUTTONS), 1);
    EXPECT_EQ(Member(0).m_nAccuracy, 21);
    EXPECT_EQ(m_Game.m_fUnspentExperience, 99);
    EXPECT_EQ(m_Game.m_BroodTallies[2], 2);
}

TEST_F(ExperienceScreenTest, AmongFriendsTheBroodLearnsOnlyWhenAllAreHome)
{
    MemoryHub hub(1, {});
    const auto socket = hub.Open();
    m_Network.m_pSession = std::make_unique<Session>(*socket, GameStamp{"toy", 1}, 1);
    m_Network.m_pSession->HostSession("Pellmoor", "Host", GAME_COOPERATIVE);
    // With a cooperative session open, OK must not count for the brood, unlike in the test before.
    Pass();
    EXPECT_EQ(Click(260, BUTTONS), 1);
    EXPECT_EQ(m_Game.m_BroodTallies[2], 0);
    m_Network.m_pSession.reset(); // before its socket
}

TEST_F(ExperienceScreenTest, TipsWaitForAMouseThatRests)
{
    // Every entry up to TEXT_OK gets a text, so the tip has something to show.
    m_Network.m_lpTexts.resize(TEXT_OK + 1, "OK");
    Platform::PostEvent({.kind = Platform::EventKind::MouseMoved, .x = 260, .y = BUTTONS});
    Pass(3);
    const std::vector<uint16_t> before = ScreenPixels();
    // After 8 passes, about 400 ms, nothing may have changed; after 13, about 650 ms, the tip must
    // be there.
    Pass(5);
    EXPECT_EQ(ScreenPixels(), before);
    Pass(5);
    EXPECT_NE(ScreenPixels(), before);
}

} // namespace
