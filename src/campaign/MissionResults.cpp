/*
 * Applies a finished mission to the campaign in two steps that share CGameState. ConcludeMission
 * counts the mission, scales the experience already there by the special order, and then adds the
 * new award. AcceptResults follows and strengthens the brood by the mission count that the first
 * step raised.
 */
#include "campaign/MissionResults.h"

#include "campaign/Campaign.h"
#include "campaign/Roster.h"
#include "campaign/SharedCampaign.h"
#include "network/Network.h"
#include "services/TweakFile.h"

#include <algorithm>

namespace
{

void SettleSpecialCondition()
{
    CGameState& game = *g_lpGameState;
    // This runs before the award, so it scales only what is there already: 100 becomes 120 when
    // the order was met and 80 when it was not.
    if (game.m_nSpecialOrder != ORDER_NONE)
        game.m_fUnspentExperience *= game.m_bOrderMet != 0 ? 1.2F : 0.8F;
}

// The longer a campaign lasts, the more the squad has been through before wounds call for leave.
bool MayTakeLeave()
{
    constexpr int32_t DAYS[2][3] = {{17, 25, 33}, {24, 35, 46}}; // stages 2 and 3, by difficulty

    const CGameState& game = *g_lpGameState;
    const int32_t stage = game.m_nCampaignStage;
    // At stage 3 and difficulty 1, the clock must be past 35 days. Stage 4 needs no wait, and
    // other stages allow no leave.
    if (stage == 2 || stage == 3)
        return game.m_nStrategicClock > DAYS[stage - 2][game.m_nDifficulty] * DAY;
    return stage == 4;
}

void AwardExperience()
{
    constexpr int32_t FEW_KILLS = 10;

    CGameState& game = *g_lpGameState;
    int32_t members = 0;
    int32_t lost = 0;
    int32_t led = 0; // by this machine's player
    int32_t ownKills = 0;
    for (const KitRecord& kit : game.m_Kits)
        if (kit.m_bOnMission)
        {
            members++;
            led += kit.m_bLocal != 0;
            // Whoever has gone ahead counts as lost, just like the dead.
            lost += kit.m_nStatus == STATUS_DEAD || kit.m_nStatus == STATUS_GONE_AHEAD;
            ownKills += kit.m_nKills;
        }
    // Kills credited to the members themselves are taken out. Of 12 kills with 9 their own, 3 are
    // paid here, but the bonus for few kills looks at all 12.
    const int32_t squadKills = std::max(game.m_nKills - ownKills, 0);

    const TuningValues& tweak = g_Tweak.values;
    float& experience = game.m_fUnspentExperience;
    experience += static_cast<float>(tweak.teamKill * squadKills);
    experience += static_cast<float>(tweak.mission);
    if (squadKills + ownKills <= FEW_KILLS)
        experience += static_cast<float>(tweak.lowKill);
    // This clears the whole pool, including experience from before the mission.
    if (lost == members)
        experience = 0;
    // The factors multiply and act on the whole pool: difficulty 0 with campaign length 0 gives
    // 1.3 * 1.3 = 1.69.
    if (game.m_nDifficulty == 0)
        experience *= 1.3F;
    else if (game.m_nDifficulty == 2)
        experience *= 0.8F;
    if (game.m_nCampaignLength == 0)
        experience *= 1.3F;
    constexpr float FULL_SQUAD = 4;
    // The share is out of four even when fewer went along: a player who led two gets half.
    if (IsShared())
        experience *= static_cast<float>(led) / FULL_SQUAD;
}

// Grows by a part of itself, up to a limit.
void Grow(int32_t& value, float part, int32_t most)
{
    // The half rounds to the nearest whole number. At a part of 0.02, a value of 30 grows by 1,
    // while 20 gives 0.9 and stays as it is.
    const float growth = static_cast<float>(value) * part + 0.5F;
    value = std::min(value + static_cast<int32_t>(growth), most);
}

} // namespace

void ConcludeMission(bool watched)
{
    CGameState& game = *g_lpGameState;
    game.m_nMissionResult = 1;
    // A lost decisive mission ends the war, so it is neither counted nor rewarded.
    const bool isDecided = game.m_bDecidesWar && game.m_bObjectivesLost; // the war is over
    if (game.IsTeamGame())
        for (MemberRecord& member : g_lpCharacterDatabase->m_Members)
            member.m_bSpecialityUsed = 0;
    if (isDecided || watched || game.IsTeamGame())
        return;
    game.m_nMissionsWon += game.m_bSuccess != 0;
    game.m_nMissionCount++;
    SettleSpecialCondition();
    if (MayTakeLeave())
    {
        const GameRandScope scope(MomentSeed(MOMENT_DEBRIEFING));
        CheckMissionSquad();
    }
    AwardExperience();
}

void RaiseCampaignThreat()
{
    constexpr int32_t QUIET_MISSIONS = 2;
    constexpr int32_t PERIODS[] = {6, 4, 2}; // by difficulty
    constexpr int32_t STRONGEST = 13;
    constexpr int FAITHFUL_RECORD = 15;

    CGameState& game = *g_lpGameState;
    const int32_t count = game.m_nMissionCount;
    int32_t& strength = game.m_BroodTallies[2];
    if (count <= QUIET_MISSIONS)
        return;
    // The third mission sets the starting strength whatever the stage. Later ones add to it only
    // up to stage 1: at difficulty 1, missions 4, 8 and 12 bring it to 3, 4 and 5.
    if (count == QUIET_MISSIONS + 1)
    {
        strength = 2;
        return;
    }
    if (game.m_nCampaignStage > 1)
        return;
    if (count % PERIODS[game.m_nDifficulty] == 0)
        strength = std::min(strength + 1, STRONGEST);
    if (CreatureStatRecord* faithful = g_lpCharacterDatabase->GetCreatureById(FAITHFUL_RECORD))
    {
        Grow(faithful->m_nAccuracy, 0.02F, 40);
        if (count % 4 == 0)
            Grow(faithful->m_nHealth, 0.1F, 60);
    }
}

void AcceptResults()
{
    if (!g_lpNetwork->IsSessionOpen())
        RaiseCampaignThreat();
}
