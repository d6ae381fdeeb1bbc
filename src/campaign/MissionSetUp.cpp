/*
 * Prepares CGameState and the kits for a mission of the campaign or for training, and answers what
 * must be known around it: whether the squad suffices, how likely an ambush is, and what outcome a
 * skipped mission has. SetUpMission first settles which slot is played, then writes mission and
 * place, sends the squad, and only then asks for a specimen and sets parameters and items. The
 * order matters, since later steps read what earlier ones wrote. An ambush is a changed copy of
 * the mission in the campaign's own slot, so the remaining steps treat it like another mission.
 */
#include "campaign/MissionSetUp.h"

#include "campaign/CityMissions.h"
#include "campaign/CitySites.h"
#include "campaign/Kits.h"
#include "campaign/LevelType.h"
#include "campaign/Looks.h"
#include "campaign/MissionParameters.h"
#include "campaign/RecordedMission.h"
#include "campaign/Specimens.h"
#include "campaign/Stages.h"
#include "campaign/StartingKits.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <iterator>

namespace
{

template <size_t COUNT> constexpr bool IsOneOf(int32_t number, const int32_t (&numbers)[COUNT])
{
    return std::ranges::find(numbers, number) != std::end(numbers);
}

// ClearMissionOutcome marks these as deciding the war, and ConcludeMission then takes lost
// objectives as its end.
constexpr int32_t DECISIVE[] = {MISSION_UPLINK, MISSION_LAST_LAB, MISSION_LAST_HQ, MISSION_LAST_FCP};
constexpr int32_t SAFE_ON_THE_WAY[] = {MISSION_DISGUISED_INITIATES, MISSION_HUNTER, MISSION_UPLINK,
    MISSION_HQ, MISSION_FCP, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD, MISSION_LAB,
    MISSION_LAST_LAB};
constexpr int32_t WITHOUT_SPECIMEN[] = {MISSION_HUNTER, MISSION_UPLINK, MISSION_AMBUSH, MISSION_HQ,
    MISSION_FCP, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD, MISSION_LAB, MISSION_LAST_LAB};
// These are exceptions among missions in the own slot: a specimen may still be asked for on them.
constexpr int32_t LAIR_MISSIONS[] = {MISSION_HEART, MISSION_LAIR_ENTRANCE};

// The looks of the interface follow the campaign's turning points.
bool DoesSkinAdvance()
{
    constexpr int32_t MISSIONS_OF_STAGE_TWO = 4;
    const int32_t stage = g_lpCampaign->m_nStage;
    const int32_t skin = g_lpGameState->m_nMissionSkin;
    // Skin 0 gives way once stage 2 is reached and the stage counter is at 4, skin 1 at the stage
    // of hives. This only reports the change and leaves the skin number alone.
    return (skin == 0 && stage >= 2 && g_lpCampaign->m_nStageCounter >= MISSIONS_OF_STAGE_TWO) ||
           (skin == 1 && stage >= STAGE_OF_HIVES);
}

void SendSquad(const RosterAssignment& squad, bool isLastBattle)
{
    for (int member = 0; member < CGameState::MEMBERS; member++)
    {
        // Cleared for everybody first, so that members of an earlier squad who stay home are not
        // counted as being on this mission.
        g_lpGameState->m_Kits[member].m_bOnMission = 0;
        // Whoever went ahead fights there, and nobody else. Only testers come there without them.
        if (isLastBattle ? IsMemberAtMind(member) : squad.m_State[member] != RosterAssignment::FREE)
        {
            // A negative owner means no player was assigned, and player 0 takes over. Without a
            // network, every soldier is local.
            const int32_t owner = std::max(squad.m_Owner[member], 0);
            const bool isLocal = !g_lpNetwork || owner == g_lpNetwork->m_nLocalPlayer;
            SendAlong(member, {static_cast<uint16_t>(owner), isLocal});
        }
    }
}

// The squad meets the brood where it is on the way to its mission, which has to wait.
void PrepareAmbush(int slot)
{
    CCampaign& campaign = *g_lpCampaign;
    campaign.m_bInterrupted = 1;
    // AmbushChance gives 0 for this slot, so the mission that had to wait is not ambushed again on
    // the next try.
    campaign.m_nInterruptedSlot = slot;
    CityMission& ambush = campaign.m_Missions[CCampaign::OWN_MISSION];
    // The whole mission is copied first, so whatever is not overwritten below, such as its cell,
    // stays that of the mission on hold.
    ambush = campaign.m_Missions[slot];
    ambush.m_nMission = MISSION_AMBUSH;
    ambush.m_nLocationKind = LEVEL_SEWERS;
    ambush.m_nDeadline = NEVER;
    ambush.m_bMoving = 0;
}

} // namespace

void SendAlong(int member, Commander commander)
{
    // Members count from 0 but their records from 1, so member 0 has record 1. Without a record,
    // the kit is left as it was.
    const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
    if (!record)
        return;
    AddKitItem(member, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
    KitRecord& kit = g_lpGameState->m_Kits[member];
    kit.m_nTeam = commander.team;
    kit.m_bFemale = !record->m_bMale;
    kit.m_bOnMission = 1;
    kit.m_bLocal = commander.isLocal;
    kit.m_nOwner = commander.player;
    kit.m_nStatus = STATUS_ON_MISSION;
    // AwardExperience adds up the kills of the kits, so those of an earlier mission must not
    // remain.
    kit.m_nShotsFired = kit.m_nShotsHit = kit.m_nKills = 0;
    kit.m_nSquadSlot = static_cast<uint8_t>(member + 1);
    kit.m_nVoiceSetBase = record->m_nVoiceBase;
    kit.m_szTexture = ClothesOf(member);
    kit.m_szNickname = record->m_szNickname;
}

bool IsSquadComplete(int slot, const RosterAssignment& squad)
{
    const CityMission& mission = g_lpCampaign->m_Missions[slot];
    // The last battle needs nobody from the roster. Elsewhere at least one must go, even if the
    // required number were 0.
    return mission.m_nMission == MISSION_MIND ||
           (squad.m_nTaken > 0 && squad.m_nTaken >= RequiredSquad(mission));
}

int32_t AmbushChance(int slot)
{
    constexpr int32_t BROOD_CELL = 50;
    constexpr int32_t OTHER_CELL = 5;
    constexpr int32_t MOST = 300;

    const CityMission& mission = g_lpCampaign->m_Missions[slot];
    if (slot == CCampaign::OWN_MISSION || slot == g_lpCampaign->m_nInterruptedSlot ||
        IsOneOf(EffectiveMissionNumber(mission), SAFE_ON_THE_WAY))
        return 0;
    // The distances must be worked out before the table is read.
    ComputeTravelDistances();
    const int32_t distance = g_lpCampaign->m_TravelDistances[mission.Cell()];
    // A distance packs two counts: the brood's cells in steps of 1024, and other cells in the
    // rest. With 2 and 7 it is 2055, which gives 2 * 50 + 7 * 5 = 135, or 13.5 percent. A cell
    // that cannot be reached gives 0, and the chance stops at 30 percent.
    return distance == NEVER ? 0
                             : std::min(distance / 1024 * BROOD_CELL + distance % 1024 * OTHER_CELL, MOST);
}

void LaunchMission(int slot, const RosterAssignment& squad)
{
    RecordLaunch(MomentSeed(MOMENT_SET_UP), slot, squad, !g_DebugChoice.mission);
}

void SetUpMission(int slot, const RosterAssignment& squad, bool interrupted)
{
    // The scope spans the whole function because SetMissionParameters draws random numbers near
    // its end.
    const GameRandScope scope;
    CCampaign& campaign = *g_lpCampaign;
    CGameState& game = *g_lpGameState;
    game.m_nCampaignStage = campaign.m_nStage;
    game.m_nMissionResult = game.m_nKills = 0;
    game.m_bSkinAdvances = DoesSkinAdvance();
    if (interrupted)
    {
        // This must come before the mission is looked up, so that everything below works on the
        // ambush.
        PrepareAmbush(slot);
        slot = CCampaign::OWN_MISSION;
    }
    const CityMission& mission = campaign.m_Missions[slot];
    campaign.m_nMissionSlot = slot;
    game.m_nMission = EffectiveMissionNumber(mission);
    game.m_nLocationKind = mission.m_nLocationKind;
    game.m_nSpecialOrder = ORDER_NONE;
    game.m_nConditionCount = 0;
    // Only the pumps and the ambush are played in the sewers. Other missions there move to a
    // residential level, but just in CGameState; the campaign's mission keeps its place.
    if (game.m_nLocationKind == LEVEL_SEWERS && game.m_nMission != MISSION_SEWER_PUMPS &&
        game.m_nMission != MISSION_AMBUSH)
        game.m_nLocationKind = LEVEL_MIDTOWN_RESIDENTIAL;
    // Without anybody at the last battle, the squad is taken from the roster instead.
    SendSquad(squad, game.m_nMission == MISSION_MIND && CountMembersAtMind() > 0);

    const bool isOwn = slot == CCampaign::OWN_MISSION && !IsOneOf(game.m_nMission, LAIR_MISSIONS);
    if (campaign.m_nSequence == -1 && !isOwn && !IsOneOf(game.m_nMission, WITHOUT_SPECIMEN))
        AskForSpecimen();
    SetMissionParameters(mission);
    PickLevelItems();
}

bool SetUpTrainingMission()
{
    CGameState& game = *g_lpGameState;
    // Reset comes before the fields below are filled in. The chosen squad is read after it, so
    // this relies on Reset keeping that choice.
    game.Reset(GAME_TRAINING);
    game.m_nMission = MISSION_TRAINING;
    game.m_nLocationKind = LEVEL_HQ;
    game.m_nSpecialOrder = ORDER_NONE;
    game.m_nConditionCount = 0;
    bool isAnybodyThere = false;
    for (int member = 0; member < std::ssize(game.m_TrainingSquad); member++)
        if (game.m_TrainingSquad[member] != 0)
        {
            GiveStartingKit(member);
            SendAlong(member);
            isAnybodyThere = true;
        }
    PickLevelItems();
    return isAnybodyThere;
}

// Of the orders that are reset here, only ORDER_LAY_AT_FLARE begins as not met. ORDER_NONE counts
// as met, which changes no experience because SettleSpecialCondition passes over it.
void ClearMissionOutcome()
{
    CGameState& game = *g_lpGameState;
    // A specimen may have been taken already where the squad went down. Most other orders are kept until
    // somebody breaks them.
    if (game.m_nSpecialOrder != ORDER_SPECIMEN)
        game.m_bOrderMet = game.m_nSpecialOrder != ORDER_LAY_AT_FLARE;
    game.m_PeopleSaved = {};
    game.m_bDecidesWar = IsOneOf(game.m_nMission, DECISIVE);
}

void SkipToOutcome(bool won)
{
    CGameState& game = *g_lpGameState;
    game.m_bObjectivesLost = !won;
    game.m_bObjectivesDone = game.m_bSuccess = won;
    if (!won)
        return;
    // The place becomes the first one that follows, as if the squad had moved on.
    if (game.m_nMission == MISSION_PORTAL_HIVE_ENTRANCE)
        game.m_nLocationKind = game.m_FollowUps[0];
    const auto first = std::ranges::find(game.m_Kits, 1, &KitRecord::m_bOnMission);
    // AwardExperience counts this soldier as lost, so one who wins here alone earns nothing.
    if (game.m_nMission == MISSION_PORTAL && first != game.m_Kits.end())
        first->m_nStatus = STATUS_GONE_AHEAD;
}
