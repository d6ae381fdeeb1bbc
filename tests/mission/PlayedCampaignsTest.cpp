/*
 * Plays campaigns from the first day until they end or 60 days are over, and prints how they went.
 * The fixture hands itself as the Fighter to a CampaignPlayer, for whom it equips the squad,
 * fights the battles and spends the skill points. Battle adds each job to the tally of its stage,
 * and PlayAll prints the sums after the last campaign. Little is demanded: the player must report
 * no fault, and a saved game must have a valid name. Whether campaigns are won is shown, not
 * checked.
 */
#include "campaign/CampaignStart.h"
#include "campaign/CampaignTexts.h"
#include "campaign/SavedGame.h"
#include "campaign/SkillPoints.h"
#include "mission/location/SquadResults.h"
#include "services/FileHelpers.h"
#include "support/CampaignPlayer.h"
#include "support/PlayerHost.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <numeric>

// Whole campaigns, each mission fought by people who can be hurt. LONG_MISSIONS=1 plays them, SEED=2 only
// that one; several can run side by side. SAVES=/FOLDER/SaveGames, in a player's folder, keeps the campaign
// as it was before the first job of each stage, to be loaded and played on by hand: "careful 2 5" is seed 2
// in stage 5.
namespace
{

struct Manner
{
    const char* name;
    int turnsBetween; // two orders
};
// At 20 turns a second, by which Battle counts its time, this is an order every half second; the
// average player takes two seconds.
constexpr Manner CAREFUL{"careful", 10};
constexpr Manner AVERAGE{"average", 40};

// Of one stage.
struct Tally
{
    // An open job is counted as played too but not as won, because Battle clears its success.
    // Those really lost are played less won less open.
    int played = 0;
    int won = 0;
    int open = 0; // without an end
    int fallen = 0;
};

class PlayedCampaignsTest : public PlayerHost, protected Fighter
{
protected:
    PlayedCampaignsTest()
    {
        LoadCampaignTexts();
        m_pNetwork = MakeArena<CNetwork>();
    }
    // The texts are global, so they are emptied for whatever test comes next.
    ~PlayedCampaignsTest() override { g_CampaignTexts = {}; }

    CampaignPlayer::End Play(const Manner& manner, uint32_t seed)
    {
        constexpr int LONGEST = 60; // days
        m_Manner = manner;
        // PlayAll may play several campaigns on one fixture. With -1 the first stage and the first
        // day of each count as new again.
        m_nSavedStage = m_nOrderDay = -1;
        End();
        m_pGame = MakeArena<CGameState>();
        m_pDatabase = MakeArena<CCharacterDatabase>();
        // Both random sequences follow from the seed but start at different numbers: seed 2 gives
        // 2 and 15838. The length follows from it as well, seeds 1 to 4 giving 1, 2, 0 and 1. All
        // this is set before the campaign is started.
        g_nCitySeed = seed;
        g_nGameSeed = seed * 7919;
        m_pGame->m_nCampaignLength = static_cast<int32_t>(seed % 3);
        StartNewCampaign();
        CampaignPlayer player(Fortune::Usual, seed, this);
        player.PlayUntil(LONGEST);
        EXPECT_EQ(player.m_Fault, "");
        std::printf("%s campaign %u: %s on day %d after %zu missions\n", manner.name, seed,
            player.m_End == CampaignPlayer::End::Won ? "won" : player.m_Reason.c_str(), CampaignPlayer::Day(),
            player.m_Missions.size());
        // Each piece of news is a pair of day and kind; the search compares the second and the
        // line below prints the first.
        const auto closing =
            std::ranges::find(player.m_News, NEWS_SUPPLIES_HALTED, &std::pair<int32_t, int32_t>::second);
        if (closing != player.m_News.end())
            std::printf("  the depot had closed on day %d\n", closing->first);
        // A campaign takes long, and this way its lines can be read while the next one is played.
        std::fflush(stdout);
        return player.m_End;
    }

    // --- What happens between missions.

    void KeepStage()
    {
        const char* const folder = std::getenv("SAVES");
        // The exchange stores the present stage and returns the one before, so further jobs in the
        // same stage end here. Without a folder nothing is remembered either.
        if (!folder || std::exchange(m_nSavedStage, g_lpCampaign->m_nStage) == g_lpCampaign->m_nStage)
            return;
        const std::string name = std::string(m_Manner.name) + ' ' + std::to_string(g_nCitySeed) + ' ' +
                                 std::to_string(m_nSavedStage);
        // Only reported: the game is written even if its name fails.
        EXPECT_TRUE(IsGameName(name)) << name << " cannot be loaded";
        const std::filesystem::path game = std::filesystem::path(folder) / name;
        std::filesystem::create_directories(game);
        const std::string path = game / "Quicksave.asg";
        const std::vector<uint8_t> bytes = ComposeGame(path);
        std::ofstream(path, std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.data()), std::ssize(bytes));
    }

    // Clears all kits, gives each member of the squad a suit and a gun with magazines, and then
    // shares out medicine and grenades. What is taken leaves the stock at once, so members with
    // lower numbers choose first.
    void Equip(const RosterAssignment& squad, const CityMission& mission) override
    {
        // Has to come before any kit is changed, as the saved game is to show the state before the
        // job.
        KeepStage();
        constexpr int MAGAZINES = 6;
        const auto classOf = [](int id) { return g_lpCharacterDatabase->GetEquipmentById(id)->m_nClass; };
        // Takes one piece, and only if there is one in stock and the kit accepts it. The bool is
        // subtracted as 1 or 0, so a refused piece stays in the store.
        const auto take = [](int member, int id, int itemClass)
        {
            int32_t& stock = StockOf({static_cast<uint8_t>(itemClass), static_cast<uint8_t>(id)});
            const bool isTaken = stock > 0 && AddKitItem(member, id, itemClass);
            stock -= isTaken;
            return isTaken;
        };
        // Goes on to the next kind when one runs out or is refused. Of 6 magazines wanted, with 4
        // of the best in stock, the other 2 are of the next kind.
        const auto takeSome = [&](int member, std::span<const int> kinds, int count)
        {
            for (const int id : kinds)
                while (count > 0 && take(member, id, classOf(id)))
                    count--;
        };
        // Members who stay behind are stripped too.
        for (int member = 0; member < CGameState::MEMBERS; member++)
            if (!IsMemberGone(member))
                StripKit(member);
        // Everybody gets his first thing before somebody gets a second one.
        const auto share = [&](std::span<const int> kinds, int each)
        {
            // With five pieces, two each and a squad of four, everybody gets one and the first
            // member gets the fifth.
            for (int i = 0; i < each; i++)
                for (int member = 0; member < CGameState::MEMBERS; member++)
                    if (squad.m_State[member] != RosterAssignment::FREE)
                        takeSome(member, kinds, 1);
        };
        for (int member = 0; member < CGameState::MEMBERS; member++)
        {
            if (squad.m_State[member] == RosterAssignment::FREE)
                continue;
            takeSome(member, SUITS, 1);
            for (const int id : RIFLES)
            {
                const WeaponRecord& rifle = *g_lpCharacterDatabase->GetWeaponById(id);
                const std::vector<int> rounds = ListRounds(rifle);
                const auto inStock = [](int count, int magazine)
                { return count + g_lpCampaign->m_EquipmentStock[magazine]; };
                // A gun needs at least 3 magazines in stock, counted over all its kinds. This is
                // asked before the gun is taken, so that none leaves the store without rounds.
                // With 2 left, the next rifle is tried.
                if (std::accumulate(rounds.begin(), rounds.end(), 0, inStock) < MAGAZINES / 2 ||
                    !take(member, id, rifle.m_nClass))
                    continue;
                // The long way's second helping of magazines finds the gun again in this slot.
                g_lpGameState->m_Kits[member].m_QuickItems[0] = rifle.AsItem();
                takeSome(member, rounds, MAGAZINES);
                break;
            }
        }
        // On a long way they need more, and whoever goes ahead stands before the Mind with what he has left.
        // For other jobs of the city they have to carry other things.
        constexpr TypeSet LONG_WAYS{MISSION_PORTAL_HIVE_ENTRANCE, MISSION_PORTAL};
        const bool isLongWay = LONG_WAYS.Has(EffectiveMissionNumber(mission));
        share(MEDICINE, isLongWay ? 3 : 1);
        share(GRENADES, isLongWay ? 2 : 1);
        // Comes after medicine and grenades, so it only gets the room they have left. Together
        // with the first helping a member can have 12 magazines. The first slot is looked up as a
        // weapon only if it holds one of the rifles.
        for (int member = 0; isLongWay && member < CGameState::MEMBERS; member++)
            if (const KitItem gun = g_lpGameState->m_Kits[member].m_QuickItems[0];
                squad.m_State[member] != RosterAssignment::FREE && std::ranges::count(RIFLES, gun.m_nId) != 0)
                takeSome(member, ListRounds(*g_lpCharacterDatabase->GetWeaponById(gun.m_nId)), MAGAZINES);
        // True for the first squad equipped on a day, so the store is looked after once a day at
        // most, and after the squad has taken its things.
        if (std::exchange(m_nOrderDay, CampaignPlayer::Day()) != CampaignPlayer::Day())
            LookAfterStore();
    }
    // What he takes along, the best first. No mirror coats: Satyrs would keep away from them, and the job
    // would have no end.
    static constexpr int SUITS[] = {42, 41, 39, 38}, RIFLES[] = {13, 17, 15, 12, 9, 16, 11};
    // The order is the one in which takeSome tries them. LookAfterStore uses the same lists: what
    // is of the same class but not listed is sent back.
    static constexpr int MEDICINE[] = {55, 54, 56}, GRENADES[] = {36, 37};

    // The better ones first.
    static std::vector<int> ListRounds(const WeaponRecord& gun)
    {
        // The ids are read from the back, and those not above zero are dropped: 5, 7, 0 becomes 7,
        // 5. A gun without any gets an empty list and is passed over in Equip.
        std::vector<int> rounds(gun.m_AmmoIds.rbegin(), gun.m_AmmoIds.rend());
        std::erase_if(rounds, [](int id) { return id <= 0; });
        return rounds;
    }

    // The store has room for little. What nobody needs goes back to the depot first, and orders of the rest
    // are made up, medicine first. The depot gets more of what it has least of, and that is to be medicine:
    // of suits and grenades he leaves something there.
    static void LookAfterStore()
    {
        constexpr int32_t GUNS = 6;
        struct Reserve
        {
            int itemClass;
            std::span<const int> kinds;
            int32_t count; // of each
        };
        // Has to be complete before the reserves are made, as they hold only a view of it. An id
        // shared by two rifles may be in it twice, which does no harm: it is only asked whether an
        // id is there.
        std::vector<int> rounds;
        for (const int id : RIFLES)
            std::ranges::copy(
                ListRounds(*g_lpCharacterDatabase->GetWeaponById(id)), std::back_inserter(rounds));
        const Reserve reserves[] = {{ITEM_MEDICINE, MEDICINE, 64}, {ITEM_MAGAZINE, rounds, 80},
            {ITEM_ARMOUR, SUITS, 16}, {ITEM_GRENADE, GRENADES, 24}};
        // Brings one kind to the wanted number, in one direction per call. With 64 wanted, 50 in
        // stock and 10 on order, 4 more are ordered. With 70 in stock, 6 go back, and orders under
        // way play no part in that.
        const auto keep = [](const KitItem& item, int32_t wanted, bool orders)
        {
            const int kind = FindItemKind(item);
            const int32_t ordered =
                kind == -1 ? 0 : g_lpCampaign->m_OrderedItems[kind] + g_lpCampaign->m_StockOrders[kind];
            int32_t change = wanted - StockOf(item) - (orders ? ordered : 0);
            // One piece stays in the depot. With a supply of 1 or 0 the change becomes 0 or -1,
            // and the condition below then orders nothing.
            if (orders && kind != -1 && (item.m_nClass == ITEM_ARMOUR || item.m_nClass == ITEM_GRENADE))
                change = std::min(change, DepotSupply(kind) - 1);
            if (kind != -1 && change != 0 && (change > 0) == orders && CanOrder(kind))
                ChangeOrder(kind, change);
        };
        // The first round sends back what is too much and the second one orders. Each is settled
        // by itself, so the room is free before new things are asked for.
        for (const bool orders : {false, true})
        {
            for (const Reserve& reserve : reserves)
                for (const EquipmentRecord& kind : g_lpCharacterDatabase->m_Equipment)
                    if (kind.m_nClass == reserve.itemClass)
                        keep(kind.AsItem(),
                            std::ranges::count(reserve.kinds, kind.m_nId) != 0 ? reserve.count : 0, orders);
            // Every weapon is looked at, and one that isn't among the rifles is wanted zero times.
            for (const WeaponRecord& gun : g_lpCharacterDatabase->m_Weapons)
                keep(gun.AsItem(), std::ranges::count(RIFLES, gun.m_nId) != 0 ? GUNS : 0, orders);
            SettleOrders();
        }
    }

    // Health first, so that they live to hit better.
    void Learn() override
    {
        SkillPoints points;
        // Each sweep raises a learner by one step at most, and sweeps go on until one raises
        // nobody. So the steps are spread evenly among those who can still learn.
        for (const Skill skill : {SKILL_HEALTH, SKILL_ACCURACY, SKILL_HEALTH})
            for (bool hasRaised = true; hasRaised;)
            {
                hasRaised = false;
                for (size_t learner = 0; learner < points.m_Learners.size(); learner++)
                {
                    constexpr int GOOD_HEALTH = 190;
                    // Only health has such a bound; accuracy is raised for as long as CanRaise
                    // allows it.
                    const bool isEnough =
                        skill == SKILL_HEALTH && points.m_Learners[learner].now.m_nMaxHealth >= GOOD_HEALTH;
                    if (isEnough || !points.CanRaise(learner, skill))
                        continue;
                    points.Raise(learner, skill);
                    hasRaised = true;
                }
            }
        // The raises are made in the local object and reach the roster only here.
        points.ApplyToRoster();
    }

    // --- The missions themselves, through all places on their way.

    void Battle() override
    {
        // An hour of game time at 20 turns a second.
        constexpr int LONGEST = 60 * 1200; // turns in one place
        // Read before the fight, because the mission number can be another one at the end of the
        // way. The line printed below shows both.
        const int stage = g_lpCampaign->m_nStage, number = m_pGame->m_nMission;
        const TickResult result = PlayThrough(m_Manner.turnsBetween, LONGEST);
        // A job that has reached its limit counts as not won. The flag is cleared before the
        // results are recorded and the tally reads it.
        if (result == TICK_GOES_ON)
            m_pGame->m_bSuccess = 0;
        RecordSquadResults(false);
        // A stage beyond the eight of the array throws here instead of writing past its end.
        Tally& tally = m_Stages.at(stage);
        tally.played++;
        tally.won += m_pGame->m_bSuccess != 0;
        tally.open += result == TICK_GOES_ON;
        tally.fallen += CountFallen();
        std::printf("  stage %d, day %d: %2d, at last %2d in %2d zone %d: %s after %4d s, %d fallen of %zu\n",
            stage, CampaignPlayer::Day(), number, m_pGame->m_nMission, m_pGame->m_nLocationKind,
            m_pLevel->m_nZone,
            result == TICK_GOES_ON ? "OPEN"
            : m_pGame->m_bSuccess  ? "won "
                                   : "LOST",
            m_nTurns / 20, CountFallen(), Squad().Soldiers().size());
        std::fflush(stdout);
    }

    void PlayAll(const Manner& manner)
    {
        if (!std::getenv("LONG_MISSIONS"))
            GTEST_SKIP() << "LONG_MISSIONS=1 plays them";
        constexpr uint32_t CAMPAIGNS = 4;
        const char* const only = std::getenv("SEED");
        int won = 0, played = 0;
        for (uint32_t seed = 1; seed <= CAMPAIGNS; seed++)
        {
            // Text that isn't a number becomes seed 0, which is played like any other.
            const uint32_t asked = only ? static_cast<uint32_t>(std::atoi(only)) : seed;
            won += Play(manner, asked) == CampaignPlayer::End::Won;
            played++;
            if (only)
                break;
        }
        // Stages without a job are left out, which also keeps the divisions below from a zero. The
        // per cent are whole numbers, rounded down: 2 of 3 gives 66.
        for (size_t stage = 0; stage < m_Stages.size(); stage++)
            if (const Tally& tally = m_Stages[stage]; tally.played > 0)
                std::printf("%s, stage %zu: won %3d of %3d jobs (%3d per cent), %d without end, %.2f fallen "
                            "each\n",
                    manner.name, stage, tally.won, tally.played, 100 * tally.won / tally.played, tally.open,
                    static_cast<double>(tally.fallen) / tally.played);
        std::printf("%s: won %d of %d campaigns\n", manner.name, won, played);
    }

    // Gives Battle its pace and KeepStage the first word of the saved game's name.
    Manner m_Manner = CAREFUL;
    int m_nSavedStage = -1;
    int m_nOrderDay = -1; // of the last order: each one has to be fetched
    // Play doesn't clear it, so the figures are sums over all campaigns of one PlayAll.
    std::array<Tally, 8> m_Stages{};
};

} // namespace

// Each test gets a fixture of its own, so the two manners don't share a tally.
TEST_F(PlayedCampaignsTest, FoughtByCarefulPlayers)
{
    PlayAll(CAREFUL);
}

// The same seeds as above unless SEED names one, with four times as many turns between two orders,
// so the results can be compared.
TEST_F(PlayedCampaignsTest, FoughtByAveragePlayers)
{
    PlayAll(AVERAGE);
}
