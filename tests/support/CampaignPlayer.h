/*
 * Plays a campaign by itself on the state behind g_lpCampaign, g_lpGameState and
 * g_lpCharacterDatabase, which must be set before the first step. A step reads the news, hires,
 * and then either launches a mission or moves the clock. A mission goes from the choice of a squad
 * through one or more battles, decided by a Fighter or by seeded chance, to the news that follows.
 * The first fault or the campaign's end stops the loop, and the public members keep the record of
 * what happened.
 */
#pragma once

#include "campaign/CampaignClock.h"
#include "campaign/CityMissions.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/MissionResults.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/OwnMissions.h"
#include "campaign/Recruits.h"
#include "campaign/Settlement.h"
#include "campaign/Stages.h"

#include <algorithm>
#include <array>
#include <functional>
#include <random>
#include <set>
#include <string>
#include <tuple>
#include <vector>

// How the player of a simulated campaign fares in his missions.
enum class Fortune
{
    Usual, // wins six of seven
    WinsAll,
    LosesAll,
    StaysAway,
};

// Who fights the missions, if they aren't left to chance.
struct Fighter
{
    virtual void Equip(const RosterAssignment& squad, const CityMission& mission) = 0; // before they set out
    virtual void Battle() = 0; // leaves its outcome in the game's state
    virtual void Learn() = 0;  // from what they have lived through

protected:
    ~Fighter() = default;
};

// Plays campaigns as people do, through the functions that the headquarters call.
class CampaignPlayer
{
public:
    struct Played
    {
        int32_t day;
        int32_t hour;
        int32_t stage;
        int32_t number;
        int32_t place; // LevelType
        bool won;
    };
    struct Milestone
    {
        int missions = 0;
        int day = 0;
    };
    enum class End
    {
        None,
        Won,
        Lost,
    };

    // Without a fighter, chance decides the battles. With one, the fortune matters only if it is
    // StaysAway, which keeps the player from launching anything. The fighter isn't owned and must
    // outlive this player.
    CampaignPlayer(Fortune fortune, uint32_t seed, Fighter* fighter = nullptr)
        : m_Fortune(fortune), m_lpFighter(fighter), m_Chance(seed)
    {
    }

    // Until the campaign ends or that day has passed.
    void PlayUntil(int32_t day)
    {
        // The loop stops as soon as Day() reaches the given day: after PlayUntil(10) no step
        // begins on day 10, but one begun on day 9 is finished.
        while (m_End == End::None && m_Fault.empty() && Day() < day)
        {
            Step();
            if (m_End == End::None)
                m_Fault = FindFault();
        }
    }

    // A mission, or a quarter of an hour without one.
    void Step()
    {
        ReadNews();
        // Takes the first recruit again and again, until twelve are hired, the list is empty or
        // one can't be hired.
        while (g_lpCampaign->m_Recruits.size() > 0 && CountHired() < MOST_HIRED && HireRecruit(0))
        {
        }
        // A mission takes up the whole step, so the clock is moved below only when none was
        // played.
        if (m_End != End::None || (m_Fortune != Fortune::StaysAway && PlaySomething()))
            return;
        if (HasChoice())
            m_DaysWithChoice.insert(Day());
        UpdateClock(HOUR / 4);
        NoteStage();
        ReadNews();
    }

    static int32_t Day() { return g_lpGameState->m_nStrategicClock / DAY; }

    // What is wrong with the campaign; empty if all is well.
    static std::string FindFault()
    {
        const CCampaign& campaign = *g_lpCampaign;
        for (int member = 0; member < CGameState::MEMBERS; member++)
        {
            const KitRecord& kit = g_lpGameState->m_Kits[member];
            const auto end = std::ranges::find(kit.m_Items, KitItem());
            const auto isMisplaced = [](const KitItem& a, const KitItem& b)
            { return CompareKitItems(a.m_nId, a.m_nClass, b.m_nId, b.m_nClass) < 0; };
            // Neighbours must not compare below zero, so the items run in descending order, with
            // equal ones allowed. The check ends at the first empty item, behind which only empty
            // ones may follow.
            if (std::adjacent_find(kit.m_Items.begin(), end, isMisplaced) != end)
                return "a kit is in disorder";
            if (std::any_of(end, kit.m_Items.end(), [](const KitItem& item) { return item != KitItem(); }))
                return "a kit has a hole";
            if (KitLoad(kit) > KitLoadLimit(member))
                return "a kit is too heavy";
        }
        const auto isNegative = [](int32_t count) { return count < 0; };
        if (std::ranges::any_of(campaign.m_WeaponStock, isNegative) ||
            std::ranges::any_of(campaign.m_EquipmentStock, isNegative))
            return "less than nothing is in stock";
        // A deadline equal to the present time already counts as a fault, so missions that have
        // run out must be gone from the table when a step ends.
        for (const CityMission& mission : campaign.m_Missions)
            if (!mission.IsFree() &&
                (!IsInCity(mission.Cell()) || mission.m_nDeadline <= g_lpGameState->m_nStrategicClock))
                return "mission " + std::to_string(mission.m_nMission) + " is out of place or time";
        for (const CitySite& site : campaign.m_Sites)
            if (site.m_nKind != SITE_NONE && !IsInCity(site.Cell()))
                return "a site is outside the city";
        if (campaign.m_Attacks.size() > CCampaign::MAX_ATTACKS ||
            campaign.m_Recruits.size() > CCampaign::MAX_RECRUITS ||
            campaign.m_News.size() > CCampaign::MAX_NEWS_WORDS ||
            campaign.m_NewFiles.size() > CCampaign::MAX_NEW_FILES)
            return "a table is too long";
        return {};
    }

    End m_End = End::None;
    std::string m_Fault;  // the first one that was found
    std::string m_Reason; // of the end
    std::vector<Played> m_Missions;
    std::array<Milestone, 9> m_Milestones{};         // by stage; the last one is the end
    std::vector<std::pair<int32_t, int32_t>> m_News; // day and number
    std::set<int32_t> m_DaysWithChoice;              // when the squad rested though there was work
    // Counts only the deaths that SufferLosses draws, so it stays 0 with a fighter.
    int m_nDead = 0;
    int m_nSitesLost = 0;

private:
    static constexpr int MOST_HIRED = 12;

    // The remainder is 0 to 99, so Draws(60) is true for 0 to 59. Each call uses up one number, so
    // a draw that is added or moved changes all that follows from a seed.
    bool Draws(int percent) { return static_cast<int>(m_Chance() % 100) < percent; }

    void Finish(End end, std::string reason)
    {
        m_End = end;
        m_Reason = std::move(reason);
        m_nSitesLost =
            static_cast<int>(std::ranges::count(g_lpCampaign->m_Sites, SITE_NONE, &CitySite::m_nKind));
        m_Milestones[8] = {static_cast<int>(m_Missions.size()), Day()};
    }

    void NoteStage()
    {
        // Day 0 stands for an entry not yet filled; once a later day is in it, further visits
        // change nothing. Stage 0 gets no entry.
        Milestone& milestone = m_Milestones[g_lpCampaign->m_nStage];
        if (g_lpCampaign->m_nStage > 0 && milestone.day == 0)
            milestone = {static_cast<int>(m_Missions.size()), Day()};
    }

    void ReadNews()
    {
        std::vector<int32_t>& news = g_lpCampaign->m_News;
        // News between the two limits take three words, and the two after the number must not be
        // read as news themselves. With such a number at index 4, the next one is at 7.
        for (size_t i = 0; i < news.size();
             i += news[i] >= FIRST_NEWS_WITH_CELL && news[i] < FIRST_LAST_NEWS ? 3 : 1)
        {
            m_News.emplace_back(Day(), news[i]);
            if (news[i] == NEWS_CACHE_FOUND)
                AcceptFoundCache();
        }
        // After the last battle m_End is already set, so a fallen base can't overwrite that
        // result. The reason is read from the last entry, which is why the list isn't cleared
        // first.
        if (m_End == End::None && IsCampaignOver())
            Finish(End::Lost,
                news.back() == NEWS_UPLINK_LOST ? "the uplink fell" : "the last base of a kind fell");
        else
            news.clear();
    }

    static int CountHired()
    {
        int count = 0;
        for (int id = 1; id <= CGameState::MEMBERS; id++)
            if (const MemberRecord* member = g_lpCharacterDatabase->GetMemberById(id))
                count += member->m_bHired;
        return count;
    }

    // The healthiest, if all are healthy enough. Whoever really fights takes the most experienced of those
    // who are whole, or waits until the best of all are well again.
    bool ChooseSquad(
        const CityMission& mission, int leastHealth, RosterAssignment& squad, bool waits = false) const
    {
        struct Candidate
        {
            int member;
            int health; // per cent
            int worth;
        };
        std::vector<Candidate> members;
        for (int member = 0; member < CGameState::MEMBERS; member++)
            if (!IsMemberUnfit(member))
            {
                const int health = MemberHealth(member);
                const MemberRecord& record = *g_lpCharacterDatabase->GetMemberById(member + 1);
                // With a fighter, worth is experience: a maximum health of 40 and an accuracy of
                // 60 give 160. Without one it is the present health.
                members.push_back(
                    {member, health, m_lpFighter ? record.m_nMaxHealth + 2 * record.m_nAccuracy : health});
            }
        constexpr int WHOLE = 90;
        // Sorts downwards: the whole, then the fit, then the rest, each by worth. With a least
        // health of 55, members at 95, 60 and 40 per cent begin with (true, true), (false, true)
        // and (false, false). For a player who waits both are true for everybody, and only worth
        // counts.
        std::ranges::stable_sort(members, std::greater(),
            [&](const Candidate& candidate)
            {
                const bool isWhole = waits || candidate.health >= WHOLE;
                return std::tuple(isWhole, isWhole || candidate.health >= leastHealth, candidate.worth);
            });
        // Four go, or all there are. If one of them is below the least health nobody goes: with 55
        // required, a squad at 90, 80, 60 and 50 per cent is refused, not cut to three. A refusal
        // leaves the squad argument untouched.
        const size_t needed = std::min(members.size(), size_t{4});
        if (needed < static_cast<size_t>(RequiredSquad(mission)) || needed == 0 ||
            std::ranges::any_of(std::span(members).first(needed),
                [leastHealth](const Candidate& candidate) { return candidate.health < leastHealth; }))
            return false;
        for (size_t i = 0; i < needed; i++)
            squad.Assign(members[i].member, 0, true);
        return true;
    }

    static bool HasChoice()
    {
        return std::ranges::any_of(g_lpCampaign->m_Missions, HasStarted) || !ListOwnTargets().empty();
    }

    static bool IsDecisive(const CityMission& mission)
    {
        const int32_t number = EffectiveMissionNumber(mission);
        return number == MISSION_UPLINK || (number >= 61 && number <= 63);
    }

    bool PlaySomething()
    {
        std::vector<int> open;
        for (int slot = 0; slot < CCampaign::OWN_MISSION; slot++)
            if (HasStarted(g_lpCampaign->m_Missions[slot]))
                open.push_back(slot);
        // False sorts before true, so decisive missions come first, and among equals the one with
        // the nearest deadline.
        std::ranges::sort(open, {},
            [](int slot)
            {
                const CityMission& mission = g_lpCampaign->m_Missions[slot];
                return std::pair(!IsDecisive(mission), mission.m_nDeadline);
            });
        for (const int slot : open)
        {
            const CityMission& mission = g_lpCampaign->m_Missions[slot];
            RosterAssignment squad;
            // A decisive mission is fought even at 30 per cent health. If no squad can be had for
            // one slot, the next is still tried, as its demands may be lower.
            if (ChooseSquad(mission, IsDecisive(mission) ? 30 : 55, squad))
                return Play(slot, squad);
        }
        return PlayOwnMission();
    }

    bool PlayOwnMission()
    {
        // Whoever really fights sends nobody through a portal who is still hurt, and only his best people.
        const bool waits = m_lpFighter && g_lpCampaign->m_nStage >= STAGE_OF_HIVES;
        RosterAssignment squad;
        // The squad is chosen before any target is offered, so that no offer is made which nobody
        // could take up.
        if (!ChooseSquad({}, waits ? 90 : 70, squad, waits))
            return false;
        for (const CityCell cell : ListOwnTargets(6))
            if (OfferOwnMission(cell))
                return Play(CCampaign::OWN_MISSION, squad);
        return false;
    }

    bool Play(int slot, const RosterAssignment& squad)
    {
        if (m_lpFighter)
            m_lpFighter->Equip(squad, g_lpCampaign->m_Missions[slot]);
        LaunchMission(slot, squad);
        // As long as SettleMission says true, another battle follows the same launch and adds its
        // own entry to m_Missions. Once m_End is set, nothing more is settled.
        do
            Fight();
        while (m_End == End::None && SettleMission());
        NoteStage();
        ReadNews();
        return true;
    }

    void Fight()
    {
        CGameState& game = *g_lpGameState;
        const int32_t number = game.m_nMission, now = game.m_nStrategicClock;
        // Time, stage and place are noted before the battle, which may change them. The reference
        // stays valid because nothing else is added to m_Missions before this function returns.
        Played& played = m_Missions.emplace_back(
            Played{now / DAY, now % DAY / HOUR, g_lpCampaign->m_nStage, number, game.m_nLocationKind, false});
        ClearMissionOutcome();
        if (m_lpFighter)
            m_lpFighter->Battle();
        else
            DrawOutcome(number);
        played.won = game.m_bSuccess != 0;
        // This battle ends the campaign either way, so nothing is concluded or learnt and the
        // threat doesn't rise.
        if (number == MISSION_MIND)
            return Finish(played.won ? End::Won : End::Lost, "the last battle");
        ConcludeMission();
        if (m_lpFighter && played.won)
            m_lpFighter->Learn();
        RaiseCampaignThreat();
    }

    void DrawOutcome(int32_t number)
    {
        CGameState& game = *g_lpGameState;
        // Usual wins on the remainders 1 to 6 and loses on 0. The other fortunes use up no number
        // here.
        const bool won =
            m_Fortune == Fortune::WinsAll || (m_Fortune == Fortune::Usual && m_Chance() % 7 != 0);
        game.m_bObjectivesDone = game.m_bSuccess = won;
        game.m_bObjectivesLost = !won;
        game.m_bOrderMet = Draws(60);
        SufferLosses(won);
        // Must follow SufferLosses, which spares the first member of a winning squad, so that
        // there is a survivor to be found.
        if (won && number == MISSION_PORTAL)
            FirstSurvivor().m_nStatus = STATUS_GONE_AHEAD;
        if (number == 51)
            game.m_nLocationKind = game.m_FollowUps[m_Chance() % 3];
    }

    static KitRecord& FirstSurvivor()
    {
        return *std::ranges::find_if(g_lpGameState->m_Kits,
            [](const KitRecord& kit) { return kit.m_bOnMission && kit.m_nStatus == STATUS_ON_MISSION; });
    }

    void SufferLosses(bool won)
    {
        const bool isWipedOut = !won && Draws(50);
        bool isFirst = true;
        for (int member = 0; member < CGameState::MEMBERS; member++)
        {
            KitRecord& kit = g_lpGameState->m_Kits[member];
            if (!kit.m_bOnMission)
                continue;
            MemberRecord& record = *g_lpCharacterDatabase->GetMemberById(member + 1);
            // Wounds are 0 to 40 per cent of the maximum: a draw of 40 with a maximum of 50 takes
            // 20. Health stays at 1 or more even for the dead, who are told by their status.
            const auto wounds = static_cast<int32_t>(m_Chance() % 41) * record.m_nMaxHealth / 100;
            record.m_nHealth = std::max(record.m_nHealth - wounds, 1);
            // Somebody comes home from a mission that was won.
            if (isWipedOut || (!(won && isFirst) && Draws(won ? 2 : 10)))
            {
                kit.m_nStatus = STATUS_DEAD;
                m_nDead++;
            }
            isFirst = false;
        }
    }

    Fortune m_Fortune;
    Fighter* m_lpFighter;
    std::mt19937 m_Chance;
};
