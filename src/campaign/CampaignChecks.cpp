/*
 * Judges whether a campaign from outside can be played, and repairs what may be repaired.
 * IsCampaignSound only looks, and answers no as soon as one cell, number or slot is out of range.
 * MendCampaign changes the snapshot in place: it clamps numbers, drops unknown items and broken
 * news, and calls off a mission without a result. Neither calls the other, so a caller that needs
 * both must ask for both.
 */
#include "campaign/CampaignChecks.h"

#include "campaign/Depot.h"
#include "campaign/LevelType.h"
#include "campaign/NewsEvents.h"
#include "campaign/SavedFields.h"

#include <algorithm>

namespace
{

constexpr int32_t LAST_TILE = 275;

bool IsCellOrNone(CityCell cell)
{
    return IsInCity(cell) || cell == CityCell();
}

bool IsSlotOrNone(int32_t slot)
{
    return IsWithin(slot, -1, CCampaign::MISSIONS - 1);
}

bool IsMissionSound(const CityMission& mission)
{
    // Nobody reads what is left of a job that is over.
    return mission.IsFree() || (IsInCity(mission.Cell()) && IsWithin(mission.m_nMission, 0, GAME_RUNNER) &&
                                   IsWithin(mission.m_nLocationKind, 0, LEVEL_UFO_SUBMARINE_BASE) &&
                                   IsWithin(mission.m_nSite, 0, CCampaign::SITES));
}

bool IsSiteSound(const CitySite& site)
{
    // Either a kind or the active flag makes a site count as there, and then the empty cell no
    // longer passes.
    const bool isThere = site.m_nKind != SITE_NONE || site.m_bActive;
    return IsWithin(site.m_nKind, SITE_HQ, SITE_FUNDING) &&
           (isThere ? IsInCity(site.Cell()) : IsCellOrNone(site.Cell()));
}

bool IsAttackSound(const BroodAttack& attack)
{
    return IsInCity(attack.Source()) && IsInCity(attack.Target());
}

bool IsHiveSound(const HiveObjective& hive)
{
    return hive.m_nActive == HIVE_NONE ? IsCellOrNone(hive.Cell()) : IsInCity(hive.Cell());
}

// --- What is put right

void Limit(int32_t& value, int32_t lowest, int32_t highest)
{
    // std::clamp needs its bounds in order, so a caller that works one out, as MendJobs does, must
    // keep it at or above the other.
    value = std::clamp(value, lowest, highest);
}

void MendMember(MemberRecord& member)
{
    constexpr int32_t MOST = 1000; // more than any skill or health
    constexpr int32_t LAST_SPECIALITY = 13;
    constexpr int32_t POWERS[] = {0, 1, 2, 4};

    for (int32_t* const value : {&member.m_nAccuracy, &member.m_nConcealment, &member.m_nThirdSkill,
             &member.m_nHealth, &member.m_nView, &member.m_nSkill, &member.m_nMaxHealth})
        Limit(*value, -MOST, MOST);
    Limit(member.m_nSpeciality, -1, LAST_SPECIALITY);
    Limit(member.m_nVoiceBase, -1, 9999);
    Limit(member.m_nPicture, 0, 255);
    Limit(member.m_nRankBase, 0, 999'999);
    // The kinds have a gap, so clamping would not do: 3 lies between 0 and 4 but is no kind, and
    // becomes 0.
    if (std::ranges::count(POWERS, member.m_nPowerKind) == 0)
        member.m_nPowerKind = 0;
    for (int32_t& energy : member.m_PowerEnergy)
        Limit(energy, 0, 100);
}

// Things that this game does not know; the others close up.
void MendItems(CCampaign::KitList& items)
{
    // The list ends at its first empty item. Gun, unknown, medicine, empty becomes gun, medicine,
    // and the fill then empties every place after them, with whatever remove_if left there.
    const auto end = std::ranges::find(items, KitItem());
    const auto kept =
        std::remove_if(items.begin(), end, [](const KitItem& item) { return FindItemKind(item) == -1; });
    std::fill(kept, items.end(), KitItem());
}

void MendKit(KitRecord& kit)
{
    // Quick items keep their places, so an unknown one turns into this empty mark instead of
    // closing up.
    constexpr KitItem NONE{255, 255};
    MendItems(kit.m_Items);
    for (KitItem& item : kit.m_QuickItems)
        if (item != NONE && FindItemKind(item) == -1)
            item = NONE;
}

// What the queue holds from the first broken event on is lost.
void MendNews(std::vector<int32_t>& news)
{
    for (size_t i = 0; i < news.size(); i++)
    {
        // An event from this number on stands alone: whatever was queued before or after it goes.
        if (news[i] >= FIRST_LAST_NEWS)
        {
            news = {int32_t{news[i]}};
            return;
        }
        if (news[i] < FIRST_NEWS_WITH_CELL)
            continue;
        // An event with a cell takes three entries, its number and two coordinates. In a queue of
        // 4, one at index 2 would need index 4, so the queue is cut to 2 entries. The size is
        // tested first, or the reads would run past the end.
        if (i + 2 >= news.size() || !IsInCity({news[i + 1], news[i + 2]}))
        {
            news.resize(i);
            return;
        }
        i += 2;
    }
}

void MendCounts(CCampaign& campaign)
{
    constexpr int32_t MOST_COUNTED = 999'999;
    constexpr int32_t MOST_ITEMS = 9'999; // of a kind; all together can still be weighed

    for (int32_t* const count : {&campaign.m_nStageCounter, &campaign.m_nVictoryPoints,
             &campaign.m_nSupplyReports, &campaign.m_nWholeDay, &campaign.m_nHivesLeft})
        Limit(*count, 0, MOST_COUNTED);
    for (auto* const stock : {&campaign.m_WeaponStock, &campaign.m_EquipmentStock})
        for (int32_t& count : *stock)
            Limit(count, 0, MOST_ITEMS);
    for (int32_t& count : campaign.m_ItemAvailability)
        Limit(count, -1, MOST_ITEMS);
    for (int32_t& count : campaign.m_OrderedItems)
        Limit(count, 0, MOST_ITEMS);
    for (int32_t& count : campaign.m_StockOrders)
        Limit(count, -MOST_ITEMS, MOST_ITEMS);
    for (int32_t& tries : campaign.m_SpecimenTries)
        Limit(tries, 0, 6);
    Limit(campaign.m_nClockSpeed, 0, 32);
    // One bit at or above SITES discredits the whole mask, so the lower bits are cleared with it.
    if (campaign.m_nKnownSites >> CCampaign::SITES != 0) // a file from elsewhere says something else there
        campaign.m_nKnownSites = 0;
}

// A job that nobody waits for would never come, or never end.
void MendJobs(CCampaign& campaign, int32_t now)
{
    constexpr int32_t LONGEST = 200 * DAY;

    for (CityMission& job : campaign.m_Missions)
    {
        Limit(job.m_nStart, 0, now + LONGEST);
        // NEVER is a mark and not a time, so it stays outside the limits.
        if (job.m_nDeadline != NEVER)
            Limit(job.m_nDeadline, 0, now + LONGEST);
    }
}

// Without the mission that was being played nobody is under way.
void MendMission(CampaignSnapshot& snapshot)
{
    CCampaign& campaign = snapshot.campaign;
    if (campaign.m_nMissionSlot == -1 || snapshot.game.m_nMissionResult != 0)
        return;
    campaign.m_nMissionSlot = -1;
    for (KitRecord& kit : snapshot.game.m_Kits)
        kit.m_bOnMission = 0;
}

} // namespace

bool IsCitySound(const CCampaign& campaign)
{
    const auto isTile = [](int32_t tile) { return IsWithin(tile, 0, LAST_TILE); };
    const auto isBrood = [](int32_t state) { return IsWithin(state, BROOD_FREE, CLEARED_FIRST); };
    return std::ranges::all_of(campaign.m_Tiles.m_Cells, isTile) &&
           std::ranges::all_of(campaign.m_BroodGrid.m_Cells, isBrood);
}

bool IsCampaignSound(const CCampaign& campaign)
{
    const int32_t slot = campaign.m_nMissionSlot;
    // The order matters: IsSlotOrNone(slot) comes before the look into m_Missions, so that a slot
    // out of range stops the chain and is not used as an index.
    return IsCitySound(campaign) && std::ranges::all_of(campaign.m_Missions, IsMissionSound) &&
           std::ranges::all_of(campaign.m_Sites, IsSiteSound) &&
           std::ranges::all_of(campaign.m_Attacks, IsAttackSound) &&
           std::ranges::all_of(campaign.m_Hives, IsHiveSound) && IsCellOrNone(campaign.m_LastMissed) &&
           IsWithin(campaign.m_nStage, 0, STAGE_OF_THE_MIND) && IsSlotOrNone(slot) &&
           (slot == -1 || !campaign.m_Missions[slot].IsFree()) && IsSlotOrNone(campaign.m_nAttendedMission) &&
           IsSlotOrNone(campaign.m_nInterruptedSlot);
}

void MendSquad(std::vector<MemberRecord>& members, CGameState& game)
{
    std::ranges::for_each(members, MendMember);
    std::ranges::for_each(game.m_Kits, MendKit);
}

void MendCampaign(CampaignSnapshot& snapshot)
{
    constexpr int32_t LAST_TICK = 2'147'483'647 - 10'000'000; // the clock goes on for years

    MendSquad(snapshot.members, snapshot.game);
    for (MemberRecord& recruit : snapshot.campaign.m_Recruits)
        MendMember(recruit);
    for (CCampaign::KitList& items : snapshot.campaign.m_RememberedKits)
        MendItems(items);
    MendNews(snapshot.campaign.m_News);
    MendCounts(snapshot.campaign);
    Limit(snapshot.game.m_nStrategicClock, 0, LAST_TICK);
    Limit(snapshot.game.m_nMissionCount, 0, 999'999);
    // Needs the clock limited above: a negative one could push the upper bound in MendJobs below
    // 0.
    MendJobs(snapshot.campaign, snapshot.game.m_nStrategicClock);
    MendMission(snapshot);
}
