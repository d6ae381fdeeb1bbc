/*
 * Turns a campaign into the bytes of a saved game and back, and computes a hash of the running
 * one. The Pass functions state the order of the fields once; a FieldWriter, FieldReader or
 * FieldHasher given to them decides what happens to each field. WriteSavedCampaign pads copies of
 * the tables to their fixed sizes, and ReadSavedCampaign checks the version and roster, then tries
 * numbers of creatures until ReadCampaign finds the rest sound. The order of the calls is the file
 * format, so writer and reader must change together, with a test of the version for whatever older
 * files lack.
 */
#include "campaign/SavedCampaign.h"

#include "campaign/CampaignChecks.h"
#include "campaign/Depot.h"
#include "campaign/NewsEvents.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/SavedFields.h"
#include "devices/MixerVolumes.h"
#include "services/StateHash.h"

#include <algorithm>

namespace
{

constexpr size_t PATH_SIZE = 260;
constexpr int FIRST_RECRUIT = CCharacterDatabase::FILE_CHARACTERS; // of the roster's places
constexpr int THREAT_RECORD = 15; // of the creatures the only one that changes in a campaign
constexpr int32_t OLDEST_VERSION = 24;

// The clothes of those who were hired: the number of the uniform, and a bit for men.
constexpr int32_t NO_LOOK = -1;
// Uniform 5 is stored as 261 for a man and as 5 for a woman; the remainder by 256 gives the
// uniform back.
constexpr int32_t MAN = 256;
using Looks = std::array<int32_t, CGameState::MEMBERS - FIRST_RECRUIT>;

// How much is in use of two tables that have a fixed size in the file.
struct TableSizes
{
    int32_t recruits = 0;
    int32_t news = 0;
};

// Written for others who read the file; every player keeps his own.
struct Volumes
{
    // A new object holds the present levels, which is what gets written. ReadCampaign overwrites
    // them with those of the file and then drops them.
    int32_t music = GetCDVolume();
    int32_t effects = GetWaveVolume();
};

int RosterSize(int version)
{
    // The oldest version has 16 places. The roster, the remembered kits and the looks all depend
    // on this number.
    return version == OLDEST_VERSION ? 16 : CGameState::MEMBERS;
}

// In place of a FieldWriter.
struct FieldHasher
{
    // A reference, so that the const operators below can still add to the hash.
    StateHash& hash;
    template <class Value> void operator()(Value value) const { hash.Add(value); }
    void Flag(bool value) const { hash.Add(value); }
    void Byte(int32_t value) const { hash.Add(value); }
    // The size of the field in the file is of no interest here: only the letters that are there
    // count.
    void Text(const std::string& text, size_t) const
    {
        for (const char letter : text)
            hash.Add(letter);
    }
    // The gaps of the file carry nothing, so they leave the hash alone.
    void Unused(size_t) const {}
};

// --- The fields, in their order

template <class Pass, class Member> void PassMember(const Pass& pass, Member& member)
{
    // Used for the roster and for the recruits alike, so a change here moves both. Member may be
    // const for writing and hashing; reading needs one that can be changed.
    pass(member.m_nId);
    pass(member.m_nAccuracy);
    pass(member.m_nConcealment);
    pass(member.m_nThirdSkill);
    pass(member.m_nHealth);
    pass(member.m_nView);
    pass(member.m_nSpeciality);
    pass(member.m_nSkill);
    pass.Text(member.m_szName, 30);
    pass.Text(member.m_szNickname, 9);
    pass(member.m_bMale);
    pass(member.m_bHired);
    pass(member.m_bRecruit);
    pass(member.m_nVoiceBase);
    pass(member.m_nMaxHealth);
    pass(member.m_nStatus);
    pass(member.m_nPicture);
    pass(member.m_nPowerKind);
    pass(member.m_bSpecialityUsed);
    pass(member.m_nPowerSetting);
    PassAll(pass, member.m_PowerEnergy);
    pass(member.m_bLeaveTaken);
    pass(member.m_nReturnTime);
    pass(member.m_nRankBase);
}

template <class Pass, class Creature> void PassCreature(const Pass& pass, Creature& creature)
{
    pass(creature.m_nId);
    pass(creature.m_nWord1);
    pass(creature.m_nAccuracy);
    pass(creature.m_nHealth);
    pass(creature.m_nHealthMultiplier);
    pass(creature.m_nRangeClass);
    PassAll(pass, creature.m_LastWords);
    pass.Text(creature.m_szName, 30);
}

template <class Pass, class Campaign> void PassCity(const Pass& pass, Campaign& campaign)
{
    pass(campaign.m_nScrollX);
    pass(campaign.m_nScrollY);
    PassAll(pass, campaign.m_Tiles.m_Cells);
    // The marks go through Byte and not through the plain call, which sets how they are stored.
    // The reference lets a reader fill them in.
    for (auto& mark : campaign.m_Highlights.m_Cells)
        pass.Byte(mark);
    PassAll(pass, campaign.m_BroodGrid.m_Cells);
}

template <class Pass, class Campaign> void PassThings(const Pass& pass, Campaign& campaign, int version)
{
    PassAll(pass, campaign.m_WeaponStock);
    PassAll(pass, campaign.m_EquipmentStock);
    PassAll(pass, campaign.m_ItemAvailability);
    PassAll(pass, campaign.m_StockOrders);
    PassAll(pass, campaign.m_OrderedItems);
    // Kits of places that an old file doesn't have keep the values they had before the reading.
    for (int member = 0; member < RosterSize(version); member++)
        for (auto& item : campaign.m_RememberedKits[member])
        {
            pass.Byte(item.m_nClass);
            pass.Byte(item.m_nId);
        }
}

template <class Pass, class Campaign, class Sizes>
void PassProgress(const Pass& pass, Campaign& campaign, Sizes& sizes, int version)
{
    // Files before version 26 hold 11 missions; when one is read, any slots behind them stay as
    // they were.
    for (int slot = 0; slot < (version < 26 ? 11 : CCampaign::MISSIONS); slot++)
    {
        auto& mission = campaign.m_Missions[slot];
        pass(mission.m_nX);
        pass(mission.m_nY);
        pass(mission.m_nMission);
        pass(mission.m_nLocationKind);
        pass(mission.m_nSite);
        pass(mission.m_nDeadline);
        pass(mission.m_nStart);
        pass(mission.m_nMinimumSquad);
        pass(mission.m_bMoving);
    }
    PassAll(pass, campaign.m_RecentMissions);
    pass(campaign.m_nStage);
    pass(campaign.m_nStageCounter);
    // Keeps the room of fields that aren't used, so that what follows stays in place.
    pass.Unused(8);
    pass(campaign.m_nMissionSlot);
    pass.Unused(4);
    pass(sizes.recruits);
    // The length of the vector, not the number just passed, decides how many records go through.
    // For a file it must therefore be MAX_RECRUITS on both sides, while the hash takes just those
    // who are there.
    for (auto& recruit : campaign.m_Recruits)
        PassMember(pass, recruit);
    pass(campaign.m_LastMissed.x);
    pass(campaign.m_LastMissed.y);
    PassAll(pass, campaign.m_News);
    // This number stands behind its table, so a reader can't know it in time; that works only
    // because the table has a fixed size.
    pass(sizes.news);
    pass(campaign.m_nVictoryPoints);
    pass(campaign.m_nWholeDay);
    pass(campaign.m_nSupplyReports);
    for (auto& site : campaign.m_Sites)
    {
        pass(site.m_nX);
        pass(site.m_nY);
        pass(site.m_nKind);
        pass(site.m_bActive);
    }
    pass(campaign.m_nAttendedMission);
    pass.Unused(4);
    pass(campaign.m_nPreferredTarget);
    pass.Byte(campaign.m_bFileOfTheDay);
}

template <class Pass, class Attack> void PassAttack(const Pass& pass, Attack& attack)
{
    pass(attack.m_nX);
    pass(attack.m_nY);
    pass(attack.m_nTargetX);
    pass(attack.m_nTargetY);
    pass(attack.m_nType);
    pass(attack.m_nTime);
    pass(attack.m_nActive);
    pass(attack.m_bLate);
}

template <class Pass, class Campaign> void PassLateStages(const Pass& pass, Campaign& campaign)
{
    pass(campaign.m_nKnownSites);
    pass(campaign.m_nSequence);
    PassAll(pass, campaign.m_SpecimenTries);
    pass(campaign.m_nClockSpeed);
    pass.Unused(4);
    pass(campaign.m_bSuppliesHalted);
    pass(campaign.m_bInterrupted);
    pass(campaign.m_nInterruptedSlot);
    pass.Byte(campaign.m_bCountsVictories);
    for (auto& hive : campaign.m_Hives)
    {
        pass(hive.m_nX);
        pass(hive.m_nY);
        pass(hive.m_nValue);
        pass(hive.m_nActive);
        pass(hive.m_bDone);
    }
    pass(campaign.m_nHivesLeft);
    // The files go through Flag, one by one, as only being open or not matters.
    for (auto& isOpen : campaign.m_IntelligenceFiles)
        pass.Flag(isOpen);
    for (auto& isOpen : campaign.m_CreatureFiles)
        pass.Flag(isOpen);
}

template <class Pass, class Saved, class Levels, class Size>
void PassSettings(const Pass& pass, Saved& saved, Levels& volumes, Size& squadSize)
{
    pass(volumes.music);
    pass(volumes.effects);
    pass.Flag(saved.interfaceSpeech);
    pass(saved.citySeed);
    // A constant when writing; when reading, a variable that ReadCampaign uses to check that it is
    // still at the right place.
    pass(squadSize);
    pass.Unused(4);
    pass.Flag(saved.debug.freeCamera);
    pass.Flag(saved.debug.squadUnhurt);
    pass.Flag(saved.debug.endlessAmmunition);
    pass.Flag(saved.debug.strongBlasts);
    pass.Flag(saved.debug.skipMissions);
    pass.Unused(44);
}

// --- What waits for the player has no place of its own: the files that nobody has read, and what was found

constexpr int32_t FIRST_SECTION = CCampaign::ITEM_KINDS; // of files, behind the kinds of things

void StoreWhatWaits(const CCampaign& campaign, CGameState& game)
{
    auto& items = game.m_MissionItems;
    // Waiting things go behind the first -1, which ends the mission's own items. If there is no
    // -1, the place lies beyond the array and nothing is stored.
    size_t place = std::ranges::find(items, -1) - items.begin() + 1;
    const auto store = [&](int32_t what, int32_t number)
    {
        // Leaves one entry behind the pair for the -1 that ends the list: of 10 entries, a pair
        // may start at 7 but not at 8. What doesn't fit is dropped. Nothing here writes that -1,
        // so the entries behind the first one have to be -1 already.
        if (place + 2 >= items.size())
            return;
        items[place++] = what;
        items[place++] = number;
    };
    for (const NewFile& file : campaign.m_NewFiles)
        store(FIRST_SECTION + file.m_nTab, file.m_nEntry);
    for (int32_t kind = 0; kind < CCampaign::ITEM_KINDS; kind++)
        if (campaign.m_FoundCache[kind] != 0)
            store(kind, campaign.m_FoundCache[kind]);
}

bool IsFileOpen(const CCampaign& campaign, const NewFile& file)
{
    std::span<const uint8_t> files;
    if (file.m_nTab == INTELLIGENCE_SECTION)
        files = campaign.m_IntelligenceFiles;
    if (file.m_nTab == CREATURE_SECTION)
        files = campaign.m_CreatureFiles;
    // For any other section the span is empty, so the bounds alone make the answer false.
    return file.m_nEntry >= 0 && file.m_nEntry < std::ssize(files) && files[file.m_nEntry] != 0;
}

void TakeWhatWaits(CCampaign& campaign, CGameState& game)
{
    auto& items = game.m_MissionItems;
    const auto end = std::ranges::find(items, -1);
    // What was found is taken over only while the news about it is still waiting; otherwise its
    // pairs are dropped.
    const bool isAsked = IsNewsWaiting(campaign, NEWS_CACHE_FOUND);
    // Starts behind the first -1 and reads pairs up to the next. Numbers from FIRST_SECTION on are
    // files, lower ones kinds of things, which keeps the index into m_FoundCache below in range.
    for (size_t i = end - items.begin() + 1; i + 1 < items.size() && items[i] != -1; i += 2)
        if (items[i] >= FIRST_SECTION)
        {
            const NewFile file{items[i] - FIRST_SECTION, items[i + 1]};
            // A damaged file could name an entry that doesn't exist or isn't open; such a one is
            // left out, and so is any beyond the limit.
            if (IsFileOpen(campaign, file) && campaign.m_NewFiles.size() < CCampaign::MAX_NEW_FILES)
                campaign.m_NewFiles.push_back(file);
        }
        else if (isAsked && items[i] >= 0)
            campaign.m_FoundCache[items[i]] = std::clamp(items[i + 1], 0, 9'999);
    // Removes the pairs again, so that the mission's items end where they did and the next
    // StoreWhatWaits finds its room empty.
    std::fill(end, items.end(), -1);
}

// --- Uniforms

Looks ListLooks(const CampaignSnapshot& now)
{
    Looks looks;
    for (int i = 0; i < std::ssize(looks); i++)
    {
        const int place = FIRST_RECRUIT + i;
        const auto member = std::ranges::find(now.members, place + 1, &MemberRecord::m_nId);
        // Somebody away with a time of return still owns his place, so his look is written. This
        // is the same rule by which HireRecruit finds a free place.
        const bool isFree = member == now.members.end() ||
                            (!member->m_bHired && member->m_nReturnTime == MemberRecord::NO_RETURN);
        looks[i] = isFree ? NO_LOOK : now.campaign.m_Uniforms[place] + (member->m_bMale ? MAN : 0);
    }
    return looks;
}

void TakeLooks(const Looks& looks, CCampaign& campaign)
{
    constexpr int32_t UNIFORMS = 16;
    // NO_LOOK is -1, and -1 % 256 is -1 in C++, so it fails the test like any uniform outside 1 to
    // 15. The place then keeps the uniform it has. The bit for men is dropped, as the roster tells
    // the sex.
    for (int i = 0; i < std::ssize(looks); i++)
        if (const int32_t uniform = looks[i] % MAN; uniform > 0 && uniform < UNIFORMS)
            campaign.m_Uniforms[FIRST_RECRUIT + i] = uniform;
}

// --- Reading

void ReadThreat(ByteReader& in, size_t creatures, std::vector<CreatureStatRecord>& records)
{
    // Each record has to be read even if it isn't wanted, since that moves the reader on to the
    // city.
    for (size_t i = 0; i < creatures; i++)
    {
        CreatureStatRecord creature;
        PassCreature(FieldReader{in}, creature);
        const auto known = std::ranges::find(records, THREAT_RECORD, &CreatureStatRecord::m_nId);
        if (creature.m_nId != THREAT_RECORD || known == records.end())
            continue;
        // Only these two values come from the file, held within limits; the rest stays as the
        // game's own data has it.
        known->m_nAccuracy = std::clamp(creature.m_nAccuracy, 0, 40);
        known->m_nHealth = std::clamp(creature.m_nHealth, 1, 60);
    }
}

bool ReadProgress(ByteReader& in, CCampaign& campaign, int version)
{
    TableSizes sizes;
    // The file holds both tables at full size, so they must have it before the pass and are cut to
    // the real numbers afterwards.
    campaign.m_Recruits.resize(CCampaign::MAX_RECRUITS);
    campaign.m_News.resize(CCampaign::MAX_NEWS_WORDS);
    PassProgress(FieldReader{in}, campaign, sizes, version);
    // Has to come before the cutting: a negative number would become a huge size there.
    if (!in.Ok() || sizes.recruits < 0 || sizes.recruits > CCampaign::MAX_RECRUITS || sizes.news < 0 ||
        sizes.news > CCampaign::MAX_NEWS_WORDS)
        return false;
    campaign.m_Recruits.resize(sizes.recruits);
    campaign.m_News.resize(sizes.news);
    return true;
}

bool ReadAttacks(ByteReader& in, std::vector<BroodAttack>& attacks)
{
    // Written as a signed number but read as an unsigned one, so a negative count turns out huge
    // and the one comparison catches it too.
    const uint32_t count = in.U32();
    if (count > CCampaign::MAX_ATTACKS)
        return false;
    attacks.resize(count);
    for (BroodAttack& attack : attacks)
        PassAttack(FieldReader{in}, attack);
    return in.Ok();
}

// Papers that end too early cost nobody his campaign.
void ReadPapers(ByteReader& in, std::vector<std::string>& papers)
{
    papers.clear();
    const uint32_t count = in.U32();
    // Stops when not even a length is left, so a false count can't keep the loop running.
    for (uint32_t i = 0; i < count && in.Left() >= 4; i++)
    {
        const size_t size = in.U32();
        // A paper longer than what is left is cut short, not refused.
        const auto text = in.Take(std::min(size, in.Left()));
        // Papers beyond the limit are still taken from the reader, so that it ends up at what
        // follows them.
        if (papers.size() < MOST_PAPERS)
            papers.emplace_back(text.begin(), text.end());
    }
}

bool ReadCampaign(ByteReader in, int version, size_t creatures, SavedCampaign& saved)
{
    // The reader is a copy, so each attempt of ReadSavedCampaign starts at the same byte. An
    // attempt that failed may have left its values in saved; campaign and creatures are therefore
    // set afresh here.
    CampaignSnapshot& now = saved.now;
    CCampaign& campaign = now.campaign = {};
    now.creatures = g_lpCharacterDatabase->m_Creatures;
    ReadThreat(in, creatures, now.creatures);
    const FieldReader pass{in};
    PassCity(pass, campaign);
    // A wrong number of creatures shifts all that follows, and this early test can turn it down
    // before the rest is read.
    if (!in.Ok() || !IsCitySound(campaign))
        return false;
    PassThings(pass, campaign, version);
    // The three read one after another from the same reader, and || keeps them in this order and
    // stops at the first failure.
    if (!ReadProgress(in, campaign, version) || !now.game.Load(in, version) ||
        !ReadAttacks(in, campaign.m_Attacks))
        return false;
    PassLateStages(pass, campaign);
    Volumes volumes;
    int32_t squadSize = 0;
    PassSettings(pass, saved, volumes, squadSize);
    // Files before version 29 have no seed of their own for the campaign, so the city's serves for
    // both.
    campaign.m_nCampaignSeed = saved.citySeed;
    if (version >= 29)
        pass(campaign.m_nCampaignSeed);
    Looks looks;
    // Places for which an old file has no look stay without one, and TakeLooks passes over them.
    looks.fill(NO_LOOK);
    for (int i = 0; i < RosterSize(version) - FIRST_RECRUIT; i++)
        pass(looks[i]);
    // The number of the squad is used for nothing else: any value but 8 or 9 shows that the fields
    // were read from the wrong place.
    if (!in.Ok() || (squadSize != 8 && squadSize != 9) || !IsCampaignSound(campaign))
        return false;

    // The campaign is accepted by now; nothing from here on makes the reading fail.
    ReadPapers(in, saved.papers);
    saved.mission.clear();
    // A byte of 1 behind the papers announces a mission, which takes all the bytes that are left.
    if (in.Left() > 0 && in.U8() == 1)
    {
        const auto mission = in.Take(in.Left());
        saved.mission.assign(mission.begin(), mission.end());
    }
    TakeLooks(looks, campaign);
    MendCampaign(now);
    // Needs the news, the open files and the mission items, all of which have been read by now.
    TakeWhatWaits(campaign, now.game);
    return true;
}

} // namespace

uint32_t HashCampaign()
{
    StateHash hash;
    const FieldHasher pass{hash};
    // A copy, so that the fields which shouldn't count can be cleared without touching the running
    // campaign. Two campaigns that differ only in these get the same hash.
    CCampaign campaign = *g_lpCampaign;
    campaign.m_nScrollX = campaign.m_nScrollY = 0;
    campaign.m_StockOrders = {};
    campaign.m_News.clear();
    campaign.m_nKnownSites = 0;
    campaign.m_nClockSpeed = 0;
    // The real number of recruits and no padding, unlike in a file; the news was cleared, so its
    // number is 0.
    const TableSizes sizes{static_cast<int32_t>(campaign.m_Recruits.size()), 0};
    PassCity(pass, campaign);
    PassThings(pass, campaign, CGameState::BLOCK_VERSION);
    PassProgress(pass, campaign, sizes, CGameState::BLOCK_VERSION);
    for (const BroodAttack& attack : campaign.m_Attacks)
        PassAttack(pass, attack);
    PassLateStages(pass, campaign);
    // Not among the passed fields, as a file keeps it in the mission items; the hash has to add it
    // by itself.
    PassAll(pass, campaign.m_FoundCache);
    hash.Add(campaign.m_nCampaignSeed);

    // Going by id makes the order independent of how the database keeps its records. Those neither
    // present nor AT_THE_MIND are left out.
    for (int id = 1; id <= CGameState::MEMBERS; id++)
        if (const MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(id);
            member && (member->IsPresent() || member->m_nReturnTime == MemberRecord::AT_THE_MIND))
            PassMember(pass, *member);
    const CGameState& game = *g_lpGameState;
    // Only chosen fields of the game state count, so a new one that matters has to be added here
    // by hand.
    hash.Add(game.m_nDifficulty, game.m_nCampaignLength, game.m_nCampaignStage, game.m_nMissionCount,
        game.m_nMissionSkin, game.m_nStrategicClock, game.m_nMissionsPerDay, game.m_nBroodValue);
    // What the next mission is made from.
    PassAll(pass, game.m_ArtifactsPlaced);
    PassAll(pass, game.m_CrashItemsPlaced);
    PassAll(pass, game.m_BroodTallies);
    PassAll(pass, game.m_FollowUps);
    PassAll(pass, game.m_RecentMissionEvents);
    for (const auto& maps : game.m_UsedMaps)
        PassAll(pass, maps);
    for (const auto& hives : game.m_UsedHives)
        PassAll(pass, hives);
    if (const CreatureStatRecord* const threat = g_lpCharacterDatabase->GetCreatureById(THREAT_RECORD))
        PassCreature(pass, *threat);
    for (const KitRecord& kit : game.m_Kits)
    {
        hash.Add(kit.m_nStatus);
        for (const KitItem item : kit.m_Items)
            hash.Add(item.m_nClass, item.m_nId);
        for (const KitItem item : kit.m_QuickItems)
            hash.Add(item.m_nClass, item.m_nId);
    }
    return hash.Value();
}

void WriteRoster(ByteWriter& out, const std::vector<MemberRecord>& members)
{
    for (int id = 1; id <= CGameState::MEMBERS; id++)
    {
        const auto member = std::ranges::find(members, id, &MemberRecord::m_nId);
        // The file needs a record for every id from 1 on, in order, because ReadRoster insists on
        // it. A gap gets a blank one that carries only its number.
        MemberRecord nobody;
        nobody.m_nId = id;
        PassMember(FieldWriter{out}, member == members.end() ? nobody : *member);
    }
}

SavedGameFault ReadRoster(ByteReader& in, int version, std::vector<MemberRecord>& members)
{
    for (int id = 1; id <= RosterSize(version); id++)
    {
        MemberRecord member;
        PassMember(FieldReader{in}, member);
        // Ids have to run 1, 2, 3 and so on; any other order means that the data is damaged.
        if (!in.Ok() || member.m_nId != id)
            return SavedGameFault::Damaged;
        const auto known = std::ranges::find(members, id, &MemberRecord::m_nId);
        // The caller must have filled the list beforehand, as records are replaced and never
        // added. After a fault those already replaced stay so.
        if (known == members.end())
            return SavedGameFault::OtherData;
        *known = member;
    }
    return SavedGameFault::None;
}

std::vector<uint8_t> WriteSavedCampaign(const SavedCampaign& saved, std::string_view path)
{
    const CampaignSnapshot& now = saved.now;
    CCampaign campaign = now.campaign;
    // The numbers must be taken before the resizing below, which hides how much is in use.
    const TableSizes sizes{
        static_cast<int32_t>(campaign.m_Recruits.size()), static_cast<int32_t>(campaign.m_News.size())};
    campaign.m_Recruits.resize(CCampaign::MAX_RECRUITS);
    campaign.m_News.resize(CCampaign::MAX_NEWS_WORDS);
    CGameState game = now.game;
    // Works on the copy of the game state, so the snapshot keeps its mission items.
    StoreWhatWaits(campaign, game);

    ByteWriter out;
    const FieldWriter pass{out};
    constexpr int VERSION = CGameState::BLOCK_VERSION;
    pass(VERSION);
    WriteRoster(out, now.members);
    out.Text(path, PATH_SIZE);
    // No count is written with them, which is why ReadSavedCampaign has to search for it.
    for (const CreatureStatRecord& creature : now.creatures)
        PassCreature(pass, creature);
    PassCity(pass, campaign);
    PassThings(pass, campaign, VERSION);
    PassProgress(pass, campaign, sizes, VERSION);
    game.Save(out);
    // Unlike recruits and news, attacks are written without padding, with their number in front.
    pass(static_cast<int32_t>(campaign.m_Attacks.size()));
    for (const BroodAttack& attack : campaign.m_Attacks)
        PassAttack(pass, attack);
    PassLateStages(pass, campaign);
    constexpr int32_t SQUAD_SIZE = 8;
    const Volumes volumes;
    PassSettings(pass, saved, volumes, SQUAD_SIZE);
    // Belongs to version 29 and later, so ReadCampaign asks for the version before it reads this.
    pass(campaign.m_nCampaignSeed);
    const Looks looks = ListLooks(now);
    PassAll(pass, looks);
    pass(static_cast<int32_t>(saved.papers.size()));
    for (const std::string& text : saved.papers)
    {
        // The length stands before each text, as ReadPapers expects.
        pass(static_cast<int32_t>(text.size()));
        out.Text(text);
    }
    return out.TakeData();
}

SavedGameFault ReadSavedCampaign(std::span<const uint8_t> bytes, SavedCampaign& saved)
{
    constexpr int32_t LAST_PLAUSIBLE_VERSION = 999;
    constexpr size_t MOST_CREATURES = 256;

    ByteReader in(bytes);
    const int32_t version = in.I32();
    // Numbers up to 999 are believed to be those of a later game; anything higher, or below the
    // oldest, counts as damage.
    if (version > CGameState::BLOCK_VERSION && version <= LAST_PLAUSIBLE_VERSION)
        return SavedGameFault::Newer;
    if (version < OLDEST_VERSION || version > LAST_PLAUSIBLE_VERSION)
        return SavedGameFault::Damaged;
    // The roster is read with the reader itself, so it moves on. Its size depends only on the
    // version, not on the creatures.
    if (const SavedGameFault fault = ReadRoster(in, version, saved.now.members);
        fault != SavedGameFault::None)
        return fault;
    // The path is written for its place in the file only; nothing here uses it.
    in.Skip(PATH_SIZE);

    // How many creature records follow stands nowhere. Most games know as many as this one.
    if (ReadCampaign(in, version, g_lpCharacterDatabase->m_Creatures.size(), saved))
        return SavedGameFault::None;
    // Tries 0 to 256 records, and the first number that makes the whole campaign sound wins. The
    // checks in ReadCampaign thus do more than find damage: if they were loosened, a wrong number
    // might be accepted.
    for (size_t creatures = 0; creatures <= MOST_CREATURES; creatures++)
        if (ReadCampaign(in, version, creatures, saved))
            return SavedGameFault::None;
    return SavedGameFault::Damaged;
}
