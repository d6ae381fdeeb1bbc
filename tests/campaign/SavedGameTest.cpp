/*
 * Saves campaigns, changes or damages the bytes and loads them again. An Everything is a snapshot
 * of the running campaign, and ExpectSame compares two of them, so a test takes one before saving,
 * starts another campaign and expects the first one back after loading. The offsets at the top let
 * tests alter single fields, cut out what older versions lacked, or plant values that loading must
 * refuse or put right. Others are about quick saves, names for shared campaigns and a disk that
 * runs full.
 */
#include "campaign/SavedGame.h"

#include "Fuzz.h"
#include "campaign/CampaignClock.h"
#include "campaign/MissionResults.h"
#include "campaign/MissionSetUp.h"
#include "campaign/SaveSlots.h"
#include "campaign/Settlement.h"
#include "campaign/SharedCampaign.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "services/ByteWriter.h"
#include "support/CampaignPlayer.h"
#include "support/FullDisk.h"
#include "support/RunningCampaign.h"

namespace
{

using Bytes = std::vector<uint8_t>;

// Where things lie in a file, and behind how many creature records.
constexpr size_t ROSTER = 4;
constexpr size_t MEMBER = 135;
// From here on positions leave out the creature records, whose number depends on the data. Whoever
// uses one adds Creatures() to it; the roster lies in front of them and needs no such addition.
constexpr size_t CITY = 3504;
constexpr size_t CREATURE = 62;
constexpr size_t TILES = CITY + 8;
constexpr size_t KITS = CITY + 8 + 6144 + 1536 + 6144 + 2 * 1024 + 3 * 2048;
// The 2976 bytes are 24 kits of 124 bytes each. Version 24 had the first 16 of them.
constexpr size_t MISSIONS = KITS + 2976;
// Twelve missions of 36 bytes, then 16 bytes more.
constexpr size_t STAGE = MISSIONS + 12 * 36 + 16;
constexpr size_t NEWS = STAGE + 28 + 4320 + 8;
constexpr size_t STATE = NEWS + 512 + 4 + 12 + 240 + 13;
// The number of attacks stands here, followed by 32 bytes for each, so whatever comes behind them
// moves with their number.
constexpr size_t ATTACKS = STATE + 12072;

class SavedGameTest : public RunningCampaign
{
protected:
    static constexpr const char* PATH = "saveGames/test.asg";

    // Leaves the file at PATH as well as returning its bytes, which tests use that call LoadGame
    // or NameAtHome on PATH afterwards.
    static Bytes Saved()
    {
        EXPECT_EQ(SaveGame(PATH), "");
        return *Platform::ReadFile(PATH);
    }
    static std::string Load(const Bytes& bytes)
    {
        EXPECT_TRUE(Platform::WriteFile(PATH, bytes));
        return LoadGame(PATH);
    }
    static size_t Creatures() { return g_lpCharacterDatabase->m_Creatures.size() * CREATURE; }
    // Lowest byte first: 300 becomes 44, 1, 0, 0. The cast to unsigned turns -1 into four bytes of
    // 255.
    static void Put(Bytes& bytes, size_t position, int32_t number)
    {
        for (int i = 0; i < 4; i++)
            bytes[position + i] = static_cast<uint8_t>(static_cast<uint32_t>(number) >> (8 * i));
    }

    // All that decides how a campaign goes on.
    struct Everything
    {
        // The initialisers copy the running campaign at the moment of construction. That is why a
        // plain {} passed to ExpectSame means the state right now, and why the order of the
        // snapshots in a test matters.
        CCampaign campaign = *g_lpCampaign;
        std::vector<MemberRecord> members;
        Bytes state = StateBlock();
        // Creature 15 is the one that RaiseCampaignThreat makes stronger, so its health has to
        // survive saving along with the rest.
        int32_t threat = g_lpCharacterDatabase->GetCreatureById(15)->m_nHealth;

        Everything()
        {
            for (int id = 1; id <= CGameState::MEMBERS; id++)
                members.push_back(*g_lpCharacterDatabase->GetMemberById(id));
            // Travel distances, and the uniforms of those who are gone, are blanked in the copy,
            // so differences in them don't count.
            campaign.m_TravelDistances = {};
            for (int member = 0; member < CGameState::MEMBERS; member++)
                if (IsMemberGone(member))
                    campaign.m_Uniforms[member] = 0;
        }
        // The game state is compared through its saved form, so two states are equal when they
        // would write the same bytes.
        static Bytes StateBlock()
        {
            ByteWriter out;
            g_lpGameState->Save(out);
            return out.TakeData();
        }
        bool operator==(const Everything&) const = default;
    };
    // Compares piece by piece instead of with the operator, so a failure names the member and the
    // day.
    static void ExpectSame(const Everything& a, const Everything& b, int32_t day)
    {
        EXPECT_TRUE(a.campaign == b.campaign) << "day " << day;
        for (int member = 0; member < CGameState::MEMBERS; member++)
            EXPECT_TRUE(a.members[member] == b.members[member]) << member << " on day " << day;
        EXPECT_TRUE(a.state == b.state) << "day " << day;
        EXPECT_EQ(a.threat, b.threat) << "day " << day;
    }
};

TEST_F(SavedGameTest, ACampaignGoesOnAsIfNobodyHadSavedIt)
{
    m_Game.m_nCampaignLength = 2;
    for (const uint32_t seed : {1U, 2U})
    {
        Start(seed);
        CampaignPlayer player(Fortune::Usual, seed);
        for (const int32_t day : {4, 14, 30})
        {
            player.PlayUntil(day);
            if (player.m_End != CampaignPlayer::End::None)
                break;
            // What the player object remembers is not in the file, so a copy of it is put back
            // together with each load. Otherwise he would act differently the second time.
            const CampaignPlayer later = player;
            const Everything before;
            const Bytes file = Saved();
            player.PlayUntil(day + 20);
            const Everything uninterrupted;

            // Loading goes over a campaign from another seed, so a field that the file doesn't
            // restore shows up as a difference.
            Start(seed + 10);
            ASSERT_EQ(Load(file), "");
            ExpectSame(before, {}, day);
            player = later;
            player.PlayUntil(day + 20);
            ExpectSame(uninterrupted, {}, day + 20);

            // Back to the saved day, so the next leg starts from there: after the run from day 4
            // to 24 the player returns to day 4 and goes on to 14.
            ASSERT_EQ(Load(file), "");
            player = later;
        }
    }
}

TEST_F(SavedGameTest, WhatWasFoundStillWaitsForAnAnswer)
{
    g_lpCampaign->m_News = {NEWS_CACHE_FOUND};
    g_lpCampaign->m_FoundCache[3] = 7;
    // The weighed find waits for the player's answer and has to come back with the news about it.
    WeighFoundCache();
    const Everything before;
    const Bytes file = Saved();
    Start(2);
    ASSERT_EQ(Load(file), "");
    ExpectSame(before, {}, 0);
}

TEST_F(SavedGameTest, PapersOfTheMissionsComeAlong)
{
    const std::string folder = m_Game.m_szSaveFolder + "Briefings/mission";
    // The second of the three missions has no paper when the game is saved, so loading must also
    // remove the one that another war put there.
    m_Game.m_nMissionCount = 3;
    PutFile("player/" + folder + "1.txt", "First");
    PutFile("player/" + folder + "3.txt", "The third");
    const Bytes file = Saved();
    PutFile("player/" + folder + "1.txt", "Another war");
    PutFile("player/" + folder + "2.txt", "Another war");
    ASSERT_EQ(Load(file), "");
    EXPECT_EQ(*Platform::ReadFile(folder + "1.txt"), Bytes({'F', 'i', 'r', 's', 't'}));
    EXPECT_FALSE(Platform::PathExists(folder + "2.txt"));
    EXPECT_TRUE(Platform::PathExists(folder + "3.txt"));

    // There is room for the first one only.
    PutFile("player/" + folder + "1.txt", "Another war");
    PutFile("player/" + folder + "3.txt", "Another war");
    const auto other = Platform::ReadFile(folder + "3.txt");
    {
        // Five bytes are just enough for "First", so writing fails at the second paper, after the
        // first has been dealt with.
        const FullDisk disk(5);
        EXPECT_NE(LoadGame(PATH), "");
    }
    // Both papers held the same text before the attempt, so one copy serves to check both. Two
    // entries in the folder mean that no half-written file stayed behind.
    EXPECT_EQ(Platform::ReadFile(folder + "1.txt"), other);
    EXPECT_EQ(Platform::ReadFile(folder + "3.txt"), other);
    EXPECT_EQ(Platform::ListFolder(m_Game.m_szSaveFolder + "Briefings").size(), 2u);
}

TEST_F(SavedGameTest, AfterAnAmbushTheSquadGoesToWhereItWasSent)
{
    const auto isThere = [](const CityMission& mission) { return !mission.IsFree(); };
    while (std::ranges::none_of(m_Campaign.m_Missions, isThere))
        UpdateClock(HOUR);
    const auto slot = std::ranges::find_if(m_Campaign.m_Missions, isThere) - m_Campaign.m_Missions.begin();
    RosterAssignment squad;
    for (const int member : {0, 1, 2, 3})
        squad.Assign(member, 0, true);
    // The last argument makes the squad run into an ambush on its way.
    SetUpMission(static_cast<int>(slot), squad, true);
    ASSERT_EQ(m_Game.m_nMission, MISSION_AMBUSH);
    m_Game.m_nMissionResult = m_Game.m_bSuccess = 1;
    // This is saved after the ambush is won but before it is settled, so settling has to work from
    // the loaded game too.
    const Bytes debriefing = Saved();

    const auto goHome = []
    {
        // The same seed before both settlements makes them draw the same numbers, or they would
        // differ for reasons that have nothing to do with saving.
        SeedGameRand(1);
        EXPECT_TRUE(SettleMission());
        return Everything();
    };
    const Everything uninterrupted = goHome();
    EXPECT_EQ(m_Campaign.m_nMissionSlot, slot);
    Start(2);
    ASSERT_EQ(Load(debriefing), "");
    ExpectSame(uninterrupted, goHome(), 0);
}

// A stretch of bytes that an older version didn't have, placed as in the newest format.
struct Cut
{
    size_t position;
    size_t size;
};

TEST_F(SavedGameTest, OlderGamesAndOtherDataAreRead)
{
    CampaignPlayer(Fortune::Usual, 1).PlayUntil(5);
    const Bytes file = Saved();
    const Everything before;
    const size_t creatures = Creatures();
    // Behind the number of attacks and their records lie 645 bytes of looks, and the cuts near the
    // end are measured back from there.
    const size_t end = creatures + ATTACKS + 4 + 32 * g_lpCampaign->m_Attacks.size() + 645; // of the looks
    const size_t state = creatures + STATE;
    const std::vector<Cut> CUTS_28 = {{end - 64 - 4, 4}, {state + 12072 - 160, 160}};
    std::vector<Cut> cuts26 = CUTS_28;
    cuts26.push_back({state + 4276, 60});
    // The cuts run from the back of the file to the front, since erasing moves everything behind
    // it. In any other order the later positions would be wrong. The same holds for the two
    // shorter lists.
    const std::vector<Cut> CUTS_24 = {{end - 32, 32}, {end - 64 - 4, 4}, {state + 12072 - 160, 160},
        {state + 4276 + 60 + 756 + 16 * 264, 8 * 264}, {state + 4276, 60},
        {creatures + MISSIONS + 11 * 36, 36}, {creatures + KITS + 16 * 124, 8 * 124},
        {ROSTER + 16 * MEMBER, 8 * MEMBER}};

    for (const auto& [version, cuts] :
        {std::pair(28, CUTS_28), std::pair(26, cuts26), std::pair(24, CUTS_24)})
    {
        Bytes older = file;
        for (const Cut& cut : cuts)
            older.erase(older.begin() + cut.position, older.begin() + cut.position + cut.size);
        // The version is the first number in the file and tells the reader which parts to expect.
        Put(older, 0, version);
        Start(2);
        ASSERT_EQ(Load(older), "") << version;
        EXPECT_EQ(g_lpCampaign->m_Tiles, before.campaign.m_Tiles) << version;
        EXPECT_EQ(g_lpCampaign->m_Hives, before.campaign.m_Hives) << version;
        EXPECT_EQ(g_lpCampaign->m_IntelligenceFiles, before.campaign.m_IntelligenceFiles) << version;
        EXPECT_EQ(*g_lpCharacterDatabase->GetMemberById(8), before.members[7]) << version;
        // Comparing a few tables isn't enough: what the older file lacked must be filled in well
        // enough for a day to pass without fault.
        UpdateClock(DAY);
        EXPECT_EQ(CampaignPlayer::FindFault(), "") << version;
    }

    Bytes oneMore = file;
    // A file with one creature record more than the current data has must still be read, and
    // everything behind that record found.
    oneMore.insert(oneMore.begin() + CITY, CREATURE, 0);
    Start(2);
    ASSERT_EQ(Load(oneMore), "");
    ExpectSame(before, {}, 5);
}

TEST_F(SavedGameTest, WhatNobodyCouldPlayIsRefusedAndTheRestPutRight)
{
    const Bytes file = Saved();
    const size_t creatures = Creatures();
    // The looks end at 46810 plus the creature records and the attacks, and 8 more bytes follow. A
    // change to the format fails here first, before the positions below hit the wrong fields.
    ASSERT_EQ(file.size(), 46814 + creatures + 32 * g_lpCampaign->m_Attacks.size() + 4);
    const Everything before;

    struct Refusal
    {
        const char* what;
        size_t position;
        int32_t number;
        const char* reason;
    };
    const char* const DAMAGED = "The file is damaged.";
    // Most of these numbers lie just outside what is accepted: slots run from 0 to 11, so 12 is
    // refused, and 512 bytes of news hold 128 numbers, so 129 can't be right. The oldest version
    // read is 24.
    for (const Refusal& test :
        {Refusal{"version", 0, 30, "It was saved by a newer version of Drevanox."},
            {"version", 0, 23, DAMAGED}, {"version", 0, -1, DAMAGED}, {"member", ROSTER + MEMBER, 3, DAMAGED},
            {"tile", creatures + TILES + 400, 276, DAMAGED}, {"stage", creatures + STAGE, 8, DAMAGED},
            {"slot", creatures + STAGE + 16, 12, DAMAGED}, {"recruits", creatures + STAGE + 24, 33, DAMAGED},
            {"news", creatures + NEWS + 512, 129, DAMAGED}, {"attacks", creatures + ATTACKS, 33, DAMAGED}})
    {
        Bytes bad = file;
        Put(bad, test.position, test.number);
        EXPECT_EQ(Load(bad), test.reason) << test.what;
    }
    EXPECT_EQ(Load({file.begin(), file.begin() + 46000}), DAMAGED);
    EXPECT_EQ(LoadGame("saveGames/nowhere.asg"), "The file cannot be read.");
    // One comparison covers all refusals above, since each of them must leave the running campaign
    // alone.
    ExpectSame(before, {}, 0);

    // These values are wrong but harmless enough to mend, so the file loads and each is brought
    // into range or dropped.
    Bytes odd = file;
    Put(odd, ROSTER + 99, 3);
    Put(odd, ROSTER + 111, 2'000'000'000);
    Put(odd, creatures + NEWS, NEWS_STAGE);
    Put(odd, creatures + NEWS + 4, NEWS_HQ_ATTACKED);
    Put(odd, creatures + NEWS + 512, 3); // without its second number
    odd[creatures + KITS] = odd[creatures + KITS + 1] = 99;
    Put(odd, creatures + MISSIONS + 20, 2'000'000'000); // when the first job ends
    Put(odd, creatures + ATTACKS + 4 + 32 * g_lpCampaign->m_Attacks.size(), -1);
    ASSERT_EQ(Load(odd), "");
    const MemberRecord& first = *g_lpCharacterDatabase->GetMemberById(1);
    EXPECT_EQ(first.m_nPowerKind, 0);
    EXPECT_EQ(first.m_PowerEnergy[0], 100);
    // The second entry is cut off by the count of 3, so it goes and the complete one before it
    // stays.
    EXPECT_EQ(g_lpCampaign->m_News, std::vector<int32_t>{NEWS_STAGE});
    EXPECT_LT(g_lpCampaign->m_Missions[0].m_nDeadline, 1000 * DAY);
    EXPECT_EQ(g_lpCampaign->m_nKnownSites, 0U) << "no house has fallen";
    // The unknown item is taken out of the remembered kit, and the next one moves up into its
    // place.
    EXPECT_EQ(g_lpCampaign->m_RememberedKits[0][0], before.campaign.m_RememberedKits[0][1]);
}

TEST_F(SavedGameTest, DamagedFilesChangeNothingOrCanBePlayed)
{
    CampaignPlayer(Fortune::Usual, 1).PlayUntil(8);
    const Bytes file = Saved();
    Start(2);
    FuzzReader(file, 150,
        [this](const Bytes& bytes)
        {
            const Everything before;
            // A refused file must change nothing. One that is accepted may differ from the
            // original, but has to stand a day on the clock and two more days of play.
            if (!Load(bytes).empty())
                return ExpectSame(before, {}, 0);
            UpdateClock(DAY);
            CampaignPlayer(Fortune::Usual, 3).PlayUntil(CampaignPlayer::Day() + 2);
            // Each damaged file meets the same fresh campaign, whatever the one before it did.
            Start(2);
        });
}

TEST_F(SavedGameTest, FriendsWithTheSameNameForTheirCampaignKeepBoth)
{
    Saved();
    // The player's own quick save lies in this folder, while the file at PATH is the game that
    // comes from a friend.
    const std::string folder = FoldersOf("Pellmoor", GAME_COOPERATIVE).saves;
    ASSERT_TRUE(Platform::MakeFolder(folder));
    ASSERT_EQ(SaveGame(QuickSaveIn(folder)), "");
    CampaignPlayer(Fortune::Usual, 1).PlayUntil(8);
    Saved();
    EXPECT_EQ(NameAtHome("Pellmoor", PATH), "Pellmoor") << "the same campaign, some days later";
    ASSERT_EQ(SaveGame(QuickSaveIn(folder)), "");
    // Here the own game is ahead. Half an hour may be overwritten, so the name stays, but a day
    // would be lost, so the friend's game gets a name of its own.
    for (const auto& [ahead, name] : {std::pair(HOUR / 2, "Pellmoor"), std::pair(DAY, "Pellmoor 2")})
    {
        g_lpGameState->m_nStrategicClock -= ahead;
        Saved();
        EXPECT_EQ(NameAtHome("Pellmoor", PATH), name) << "the own one is further ahead by " << ahead;
        g_lpGameState->m_nStrategicClock += ahead;
    }
    g_lpGameState->m_nMissionCount--;
    Saved();
    EXPECT_EQ(NameAtHome("Pellmoor", PATH), "Pellmoor 2") << "the own one knows another mission";
    g_lpGameState->m_nMissionCount++;
    // Another city seed means another campaign, however alike the clocks and the mission counts
    // are.
    g_nCitySeed++;
    Saved();
    EXPECT_EQ(NameAtHome("Pellmoor", PATH), "Pellmoor 2");
    EXPECT_EQ(NameAtHome("Elsewhere", PATH), "Elsewhere");
}

TEST_F(SavedGameTest, AQuickSaveThatLeadsFurtherIsKept)
{
    const std::string quickSave = NewSavePath(QUICK_SAVE_SLOT, {});
    ASSERT_TRUE(Platform::MakeFolder(m_Game.m_szSaveFolder));
    const Bytes older = Saved();
    UpdateClock(2 * HOUR);
    const Bytes latest = Saved();
    UpdateClock(HOUR / 2); // a look at the city, and the player leaves
    ASSERT_EQ(SaveGame(quickSave), "");
    // The quick save is two and a half hours ahead of the older game and half an hour ahead of the
    // latest. Only the first lead is worth keeping.
    for (const auto& [game, isKept] : {std::pair(older, true), std::pair(latest, false)})
    {
        ASSERT_EQ(Load(game), "");
        EXPECT_EQ(IsQuickSaveKept(), isKept);
    }
}

TEST_F(SavedGameTest, NoQuickSaveLeadsIntoAWarThatIsLostOnTheWayHome)
{
    CNetwork network;
    ASSERT_TRUE(Platform::MakeFolder(m_Game.m_szSaveFolder));
    const auto laboratory = std::ranges::find(m_Campaign.m_Sites, SITE_LAB, &CitySite::m_nKind);
    // With one laboratory left, losing it ends the war, and mission 1 below is its defence.
    for (CitySite& site : m_Campaign.m_Sites)
        if (site.m_nKind == SITE_LAB && &site != &*laboratory)
            site.m_nKind = SITE_NONE;
    m_Campaign.m_Missions[0] = {.m_nX = 20, .m_nY = 20, .m_nLocationKind = 7, .m_nDeadline = NEVER};
    m_Campaign.m_Missions[1] = {.m_nX = laboratory->m_nX,
        .m_nY = laboratory->m_nY,
        .m_nMission = MISSION_LAST_LAB,
        .m_nLocationKind = LEVEL_LAB};
    RosterAssignment squad;
    squad.Assign(0, 0, true);
    SetUpMission(0, squad);
    // The mission is over but not settled, so the way home of four hours still lies ahead.
    m_Game.m_nMissionResult = m_Game.m_bSuccess = 1;

    struct Case
    {
        int32_t hoursLeft; // to save the last laboratory
        int32_t gameType;
        bool isKept;
    };
    // Two hours are less than the four of the way home, so a single player would load a lost war
    // and gets no quick save. Five hours are enough. In the other game types it is written either
    // way.
    for (const Case& test : {Case{2, GAME_SINGLE, false}, {5, GAME_SINGLE, true}, {2, GAME_COOPERATIVE, true},
             {2, GAME_BY_EMAIL, true}})
    {
        SCOPED_TRACE(testing::Message() << test.hoursLeft << " hours in game " << test.gameType);
        const std::string quickSave = NewSavePath(QUICK_SAVE_SLOT, {});
        Platform::DeleteFile(quickSave);
        network.m_nGameType = test.gameType;
        m_Campaign.m_Missions[1].m_nDeadline = m_Game.m_nStrategicClock + test.hoursLeft * HOUR;
        const Everything before;
        EXPECT_EQ(WriteQuickSave(), "");
        EXPECT_EQ(Platform::PathExists(quickSave), test.isKept);
        // Whether it writes the file or not, WriteQuickSave must leave the campaign as it was.
        ExpectSame(before, {}, 0);
    }
    // The last case left two hours, and settling for real shows that the war is indeed lost.
    EXPECT_FALSE(SettleMission());
    EXPECT_TRUE(IsCampaignOver());
}

TEST_F(SavedGameTest, AFullDiskLeavesTheOlderGameWhole)
{
    const Bytes file = Saved();
    constexpr size_t STEPS = 17;
    for (size_t step = 0; step <= STEPS; step++)
    {
        UpdateClock(HOUR);
        // The room grows from 0 to one byte less than the file needs, so writing fails at the
        // start, at the very end and at points between.
        const size_t room = (file.size() - 1) * step / STEPS;
        // The disk is full only inside the lambda, so the checks below run with the usual room
        // again.
        const std::string fault = [room]
        {
            const FullDisk disk(room);
            return SaveGame(PATH);
        }();
        EXPECT_NE(fault.find("Is the disk full?"), std::string::npos) << room;
        EXPECT_EQ(Platform::ReadFile(PATH), file) << room;
        EXPECT_EQ(Platform::ListFolder("saveGames").size(), 1u) << "half a file at " << room;
    }
}

} // namespace
