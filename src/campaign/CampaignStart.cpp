/*
 * Sets up a new campaign and names the folders of its files. StartNewCampaign clears the old state
 * before it fills in the new: seed, sites, first lair, kits, recruits and finally the first stage.
 * It works on the global game state, campaign and character database, which must all exist by
 * then.
 */
#include "campaign/CampaignStart.h"

#include "campaign/Brood.h"
#include "campaign/Checkpoint.h"
#include "campaign/City.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/Recruits.h"
#include "campaign/SavedGame.h"
#include "campaign/Stages.h"
#include "campaign/StartingKits.h"

std::string g_szLoadPath;
uint32_t g_nCitySeed = 0;
uint32_t g_nGameSeed = 0;
bool g_bStrategicScreenEntered = false;

namespace
{

void ResetGameState()
{
    CGameState& game = *g_lpGameState;
    game.Reset();
    game.m_nStrategicClock = 0;
    // Must not be 0, because the clock divides the day by it.
    game.m_nMissionsPerDay = 2;
    game.m_fUnspentExperience = 0;
    for (auto& profile : game.m_ExperienceProfiles)
        profile.fill(-1);
    game.m_RecentMissionEvents.clear();
    game.m_bGenerateCityMissions = true;
}

void EquipMembers()
{
    // Kits go by place, counted from 0, and records by character number, counted from 1.
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
            record && record->m_bHired)
        {
            GiveStartingKit(member);
            RememberKit(member);
        }
    StockSpares();
}

} // namespace

std::string EmailGameFolder(const std::string& game)
{
    return "PBEM/" + game;
}

CampaignFolders FoldersOf(const std::string& game, int32_t gameType)
{
    if (gameType == GAME_BY_EMAIL)
        return {EmailGameFolder(game) + "/Mission Data/", EmailGameFolder(game) + "/Replays/"};
    // A cooperative game named Ash saves in SaveGames/Multiplayer/Ash/, and one played alone in
    // SaveGames/Ash/.
    const std::string folder = (gameType == GAME_COOPERATIVE ? "Multiplayer/" : "") + game + '/';
    return {"SaveGames/" + folder, "Replays/" + folder};
}

void StartNewCampaign()
{
    constexpr int RECRUITS = 3;

    g_Checkpoint.Drop();
    ReleaseQuickSave();
    ResetGameState();
    *g_lpCampaign = CCampaign();
    // Set after the campaign is replaced, which would overwrite it.
    g_lpCampaign->m_nCampaignSeed = g_nGameSeed;
    PlaceCitySites();
    const GameRandScope scope(MomentSeed(MOMENT_SETTLEMENT));
    PlantLair(2, 4);
    EquipMembers();
    for (int i = 0; i < RECRUITS; i++)
        AddRecruit(i % 2);
    EnterStage(0);
}
