/*
 * Plays shared campaigns with several running games that must stay in step. The tests marked
 * DISABLED_ are the parts of the guests: a plain run leaves them out, and the host's tests name
 * them in Invite. Each side lets PlayUntil call PlayAlong in every pass, which reads texts,
 * fights, and reports by chat whether its city still matches. The host alone chooses jobs with
 * SetOut, and ends by leaving the session to the others, one of whom becomes host. ComeHome relies
 * on those chat lines, so their wording must come out identical everywhere.
 */
#include "campaign/MissionSetUp.h"
#include "campaign/SharedCampaign.h"
#include "journeys/SharedJourney.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "strategic/CityJobs.h"
#include "strategic/MapPage.h"
#include "support/CarefulPlayer.h"

#include <cmath>
#include <optional>

namespace
{

// Friends who fight side by side. All of them play along in the same way; only the host decides which jobs
// they take, and closes his window in the end.
class SessionJourneys : public SharedJourney
{
protected:
    static constexpr int PASSES_TO_COMPARE = 50;

    // Counted from the start that the lockstep keeps for the mission, and zero while no location
    // is loaded.
    static uint32_t GetTurnsPlayed()
    {
        const Lockstep& lockstep = GetSession().GetLockstep();
        return g_lpLocation ? lockstep.GetTurn() - lockstep.GetStart().turn : 0;
    }
    static bool AreAtHome() { return g_nGameState == STATE_HQ; }
    static bool AreFighting() { return g_nGameState == STATE_MISSION; }

    // Reads what there is to read, and fights until the mission is over.
    void PlayAlong()
    {
        // The text behind the check is put together only if it fails, so the drift is read only
        // when there is one.
        EXPECT_FALSE(g_lpNetwork->IsSessionOpen() && GetSession().GetLockstep().GetDrift())
            << "turn " << GetSession().GetLockstep().GetDrift()->turn;
        if (g_nGameState == STATE_VIEW_BRIEFING_TEXT || g_nGameState == STATE_DEBRIEFING)
            Strike(SCAN_RETURN);
        g_DebugChoice.skipMissions = g_lpGameState->m_nMission == MISSION_PORTAL; // leads to the last battle
        // What a mission has brought comes out alike everywhere.
        const auto differences = CountRead("Your city was not the host's");
        // While away, the number of complaints read so far is noted. At home the 50th pass
        // compares it with the present number and sends one line: a complaint that has come in
        // since means another city. The counter then runs past 50, so each stay brings a single
        // report.
        if (!AreAtHome())
        {
            m_nPassesAtHome = 0;
            m_nDifferences = differences;
        }
        else if (++m_nPassesAtHome == PASSES_TO_COMPARE)
            g_lpNetwork->SendChatText(CHAT_ALL, differences <= m_nDifferences ? SameCity() : "Another city");
        if (!AreFighting())
        {
            // The player holds on to the location it was made for, so it must not outlive the
            // mission.
            m_Player.reset();
            return;
        }
        // Or too few would be left for the next one.
        g_DebugChoice.squadUnhurt = g_lpGameState->m_nMission != MISSION_DISGUISED_INITIATES;
        if (!m_Player)
            m_Player.emplace(*g_lpLocation, *g_lpNetwork, 10);
        m_Player->Think();
    }
    template <class Condition> bool PlayUntil(Condition condition, int seconds = PATIENCE)
    {
        // Acts before it asks, so PlayAlong runs at least once even if the condition already
        // holds.
        return PassUntil(
            [&]
            {
                PlayAlong();
                return condition();
            },
            seconds);
    }

    void SetOut(int mission, int locationKind = -1)
    {
        // One try may fail, for example when news covers the map, so the job is provided and taken
        // anew until the squad has left.
        for (int step = 0; step < 60 && AreAtHome(); step++)
        {
            ProvideJob(mission, locationKind);
            if (!g_lpCampaign->m_News.empty())
            {
                Strike(SCAN_RETURN);
                continue;
            }
            TakeJob();
        }
        EXPECT_TRUE(PlayUntil(AreFighting));
    }
    void TakeJob()
    {
        ClickOn(MapPage::CardPlace(0));
        const SharedJob& job = FindSharedHeadquarters()->Job();
        // Waits up to ten seconds for all four places to be filled, since guests need time to join
        // in.
        PassUntil([&job] { return job.squad.m_nTaken == 4; }, 10);
        if (job.IsOpen() && IsSquadComplete(job.slot, job.squad)) // fewer may be left
            Strike(SCAN_RETURN);                                  // goes
        // If nobody has left after five seconds, the caller simply tries again.
        PassUntil([] { return !AreAtHome(); }, 5);
    }
    // In a city where somebody lies in wait for the squad.
    void SetOutIntoAmbush(int mission)
    {
        const auto canBeAmbushed = [&]
        {
            ProvideJob(mission);
            if (!g_lpCampaign->m_News.empty())
                Strike(SCAN_RETURN);
            // The order matters: front() may only be asked once the list is known to have a job.
            return g_lpCampaign->m_News.empty() && !ListJobs().empty() &&
                   AmbushChance(ListJobs().front()) > 0;
        };
        ASSERT_TRUE(PassUntil(canBeAmbushed));
        // The clock is stopped, so that the city for which the chance was found does not change
        // any more.
        g_lpCampaign->m_nClockSpeed = 0;
        // Tries one seed after another until the way is unsafe. This comes to an end only because
        // the chance of an ambush is above zero.
        while (IsWaySafe())
            g_lpCampaign->m_nCampaignSeed++;
        for (int step = 0; step < 60 && AreAtHome(); step++)
            TakeJob();
        EXPECT_TRUE(PlayUntil(AreFighting));
        EXPECT_EQ(g_lpGameState->m_nMission, MISSION_AMBUSH);
    }
    // Each leads as many as the others.
    static void CountSquad()
    {
        const auto players = static_cast<ptrdiff_t>(GetSession().GetPlayers().m_Nodes.size());
        const auto count = [](SoldierKind kind)
        { return std::ranges::count(g_lpPlayerCharacter->Soldiers(), kind, &SoldierRecord::SoldierKind); };
        EXPECT_EQ(count(SOLDIER_OWN) + count(SOLDIER_ALLY), 4);
        // Whole numbers: two players lead at least 2 soldiers each, three or four at least 1.
        EXPECT_GE(count(SOLDIER_OWN), 4 / players);
    }

    void ExpectVictory()
    {
        EXPECT_TRUE(PlayUntil([] { return g_nGameState == STATE_FRONT_END; }, 1800));
        EXPECT_EQ(g_lpGameState->m_nMission, MISSION_MIND);
        EXPECT_EQ(g_lpGameState->m_bObjectivesLost, 0);
    }

    // The lines are compared as text, so the experience is divided by ten and rounded: 1234.4 and
    // 1233.8 both give 123.
    static std::string SameCity()
    {
        // Everybody has as much to spend, but for how sums are rounded.
        return "The same city after mission " + std::to_string(g_lpGameState->m_nMissionCount) + ", " +
               std::to_string(std::lround(g_lpGameState->m_fUnspentExperience / 10)) + " to learn";
    }
    void ComeHome()
    {
        ASSERT_TRUE(PlayUntil(AreAtHome, 900));
        const auto players = static_cast<std::ptrdiff_t>(GetSession().GetPlayers().m_Nodes.size());
        // Everybody sends one such line, this game included, so there must be as many as players.
        // It has to be PlayUntil, because PlayAlong sends our own.
        EXPECT_TRUE(PlayUntil([players] { return CountRead(SameCity()) == players; }))
            << SameCity() << ", but " << g_lpNetwork->m_ChatLines[0].text << " and "
            << g_lpNetwork->m_ChatLines[1].text;
    }

    // Present only during a fight.
    std::optional<CarefulPlayer> m_Player;
    // Starts at the limit, so the first pass at home makes it 51 and nothing is reported before a
    // mission has been played.
    int m_nPassesAtHome = PASSES_TO_COMPARE;
    std::ptrdiff_t m_nDifferences = 0;
};

} // namespace

TEST_F(SessionJourneys, DISABLED_TheGuest)
{
    ASSERT_NO_FATAL_FAILURE(JoinGame());
    EXPECT_TRUE(IsLedByHost());
    EXPECT_TRUE(PlayUntil([] { return GetSession().IsHost(); }, 3600)) << "the host has closed his window";
    // Counted anew from the moment the host is gone: the fight has to go on for another 50 turns
    // without him.
    const uint32_t turns = GetTurnsPlayed();
    EXPECT_TRUE(PlayUntil([turns] { return GetTurnsPlayed() > turns + 50; }));
}

// Plays on with whoever is left, and leaves them in another fight.
TEST_F(SessionJourneys, DISABLED_AFriend)
{
    ASSERT_NO_FATAL_FAILURE(JoinGame());
    EXPECT_TRUE(PlayUntil([] { return GetSession().IsHost(); }, 1800));
    // Those of others have fallen: with the few who are left he need not win.
    EXPECT_TRUE(PlayUntil([] { return AreAtHome() || GetTurnsPlayed() >= 3000; }, 900));
    // If the fight is still on after 3000 turns it is given up, so that the campaign can go on.
    if (AreFighting())
        g_lpNetwork->PostCommand(COMMAND_END_MISSION, {0});
    ComeHome();
    // As the new host he now has to find a job himself. The test then ends in the middle of the
    // fight, which leaves the session to whoever remains.
    SetOut(MISSION_DISGUISED_INITIATES);
    EXPECT_TRUE(PlayUntil([] { return GetTurnsPlayed() >= 300; }));
}

TEST_F(SessionJourneys, DISABLED_AVeteran)
{
    ASSERT_NO_FATAL_FAILURE(JoinGame());
    ExpectVictory();
}

TEST_F(SessionJourneys, TwoPlayersFightSideBySide)
{
    constexpr uint32_t TURNS = 300;
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite("SessionJourneys.DISABLED_TheGuest"));
    SetOut(MISSION_DISGUISED_INITIATES);
    CountSquad();
    EXPECT_TRUE(PlayUntil([] { return GetTurnsPlayed() >= TURNS; }));
    LeaveToGuests();
}

TEST_F(SessionJourneys, AnAmbushHoldsFriendsUpOnly)
{
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "LONG_MISSIONS=1 plays it";
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite("SessionJourneys.DISABLED_TheGuest"));
    SetOutIntoAmbush(MISSION_CULTISTS);
    CountSquad();
    // The ambush is a mission of its own, so fighting alone is not enough: the one that was chosen
    // has to follow it.
    EXPECT_TRUE(
        PlayUntil([] { return AreFighting() && g_lpGameState->m_nMission == MISSION_CULTISTS; }, 900));
    CountSquad();
    EXPECT_TRUE(PlayUntil([] { return GetTurnsPlayed() >= 300; }));
    LeaveToGuests();
}

TEST_F(SessionJourneys, FriendsGoOnToAnotherPlace)
{
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "LONG_MISSIONS=1 plays it";
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite("SessionJourneys.DISABLED_TheGuest"));
    SetOut(MISSION_MAYA, LEVEL_MAYA);
    // Maya leads on to the ship without a return to the headquarters, so the mission changes while
    // the session stays in the field.
    EXPECT_TRUE(PlayUntil([] { return AreFighting() && g_lpGameState->m_nMission == MISSION_SHIP; }, 900));
    CountSquad();
    // Counts from the arrival, so that turns already played do not pass for turns in the new
    // place.
    const uint32_t turns = GetTurnsPlayed();
    EXPECT_TRUE(PlayUntil([turns] { return GetTurnsPlayed() >= turns + 300; }));
    LeaveToGuests();
}

TEST_F(SessionJourneys, FriendsWinTheWar)
{
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "LONG_MISSIONS=1 plays it";
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite("SessionJourneys.DISABLED_AVeteran"));
    // The loop takes the members with the numbers 5, 6 and 7 out of service and marks them as
    // being at the last battle already.
    for (int member = 4; member < 7; member++)
    {
        MemberRecord& ahead = *g_lpCharacterDatabase->GetMemberById(member + 1);
        ahead.m_bHired = 0;
        ahead.m_nReturnTime = MemberRecord::AT_THE_MIND;
    }
    SetOut(MISSION_PORTAL);
    // PlayAlong has the portal skipped, so the first fight that SetOut reaches is the last battle.
    EXPECT_EQ(g_lpGameState->m_nMission, MISSION_MIND);
    CountSquad();
    ExpectVictory();
    LeaveToGuests();
}

TEST_F(SessionJourneys, FriendsPlayACampaign)
{
    constexpr const char* FRIEND = "SessionJourneys.DISABLED_AFriend";
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "LONG_MISSIONS=1 plays it";
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite(FRIEND));
    // The same part is played by two guests, which makes three players with the host.
    ASSERT_NO_FATAL_FAILURE(Invite(FRIEND));
    SetOut(MISSION_CULTISTS);
    CountSquad();
    ComeHome();
    EXPECT_EQ(g_lpGameState->m_nMissionsWon, 1) << "won by all together";

    // A third friend joins between two missions and has to receive the campaign as it stands by
    // then.
    ASSERT_NO_FATAL_FAILURE(Invite(FRIEND));
    SetOut(MISSION_MAYA, LEVEL_MAYA);
    CountSquad();
    // The fight must have passed into another zone before the menu is tried.
    EXPECT_TRUE(PlayUntil([] { return g_lpLevel->m_nZone != 0; }, 600));
    // The menu is opened and closed again in a shared fight, and the turns must go on afterwards
    // for everybody.
    Strike(SCAN_ESCAPE);
    EXPECT_TRUE(PassUntil([] { return g_nGameState == STATE_INGAME_MENU; }));
    Strike(SCAN_ESCAPE);
    EXPECT_TRUE(PlayUntil([] { return GetTurnsPlayed() >= 3000; }, 600));
    g_lpNetwork->PostCommand(COMMAND_END_MISSION, {0});
    ComeHome();
    // A mission that was given up is not counted as won.
    EXPECT_EQ(g_lpGameState->m_nMissionsWon, 1);

    SetOut(MISSION_DISGUISED_INITIATES);
    EXPECT_TRUE(PlayUntil([] { return GetTurnsPlayed() >= 300; }));
    // Each friend waits to become host, so leaving here starts the second half of their part.
    LeaveToGuests();
}
