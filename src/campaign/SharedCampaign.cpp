/*
 * Connects the headquarters of one player with a session of several. It owns the
 * SharedHeadquarters of the latest session and hands it out only while a cooperative campaign is
 * open. In each pass FollowSharedCampaign looks for a campaign sent by the host first, then lets
 * the orders run, and last asks for a launch, telling the caller to reload, to launch or to go on.
 * Sent campaigns go through a temporary file and are checked before their path is answered.
 */
#include "campaign/SharedCampaign.h"

#include "campaign/CampaignClock.h"
#include "campaign/CampaignStart.h"
#include "campaign/RecordedMission.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SavedGame.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/SharedResults.h"
#include "network/FileTransfer.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "platform/Platform.h"

#include <memory>
#include <optional>

namespace
{

std::unique_ptr<SharedHeadquarters> g_pSharedHeadquarters; // of the last session, perhaps over

std::optional<SavedCampaign> Read(const std::string& path)
{
    const auto file = Platform::ReadFile(path);
    SavedCampaign saved;
    if (!file || ReadSavedCampaign(*file, saved) != SavedGameFault::None)
        return {};
    return saved;
}

} // namespace

void ListenToHost()
{
    g_pSharedHeadquarters =
        std::make_unique<SharedHeadquarters>(*g_lpNetwork->m_pSession, *g_lpNetwork->m_pFileTransfer);
    ListenToResults();
}

bool IsShared()
{
    return g_lpNetwork && g_lpNetwork->IsSessionOpen() && IsCampaignGame(g_lpNetwork->m_nGameType);
}

bool IsLedByHost()
{
    return IsShared() && !g_lpNetwork->m_pSession->IsHost();
}

SharedHeadquarters* FindSharedHeadquarters()
{
    // The object outlives its session, so the pointer alone does not say that anything is shared.
    return IsShared() ? g_pSharedHeadquarters.get() : nullptr;
}

std::string KeepSentCampaign(const std::vector<uint8_t>& game)
{
    const std::string path = Platform::TemporaryFolder() + "/tempsave.dat";
    // Called before the file is checked: even a campaign that turns out to be no good ends the
    // waiting, or the orders would be held back for good.
    g_pSharedHeadquarters->GoOnAfterGame();
    return Platform::WriteFile(path, game) && CheckSavedGame(path).empty() ? path : std::string();
}

std::string NameAtHome(const std::string& name, const std::string& path)
{
    constexpr int MOST_OF_A_NAME = 99;
    constexpr size_t LONGEST_STEM = 15;
    const std::optional<SavedCampaign> sent = Read(path);
    std::string free = name;
    for (int number = 2; number <= MOST_OF_A_NAME; number++)
    {
        // A name will do if no quick save can be read under it, or if the one found is of the same
        // city and not further on than what was sent. Otherwise a number is tried: a name of 20
        // letters is cut to 15 and becomes that stem with " 2", then " 3".
        const std::optional<SavedCampaign> known = Read(QuickSaveIn(FoldersOf(free, GAME_COOPERATIVE).saves));
        // A campaign's own seed moves on with the days, that of its city stays.
        if (!known ||
            (sent && known->citySeed == sent->citySeed && !LeadsFurther(known->now.game, sent->now.game)))
            break;
        free = name.substr(0, LONGEST_STEM) + ' ' + std::to_string(number);
    }
    return free;
}

SharedStep FollowSharedCampaign()
{
    SharedHeadquarters& shared = *g_pSharedHeadquarters;
    // Looked for before Follow, because the orders that are waiting build on this campaign.
    if (std::vector<uint8_t> game; g_lpNetwork->m_pFileTransfer->TakeSavedGame(game))
        if (const std::string path = KeepSentCampaign(game); !path.empty())
        {
            g_szLoadPath = path;
            return SharedStep::Reload;
        }
    shared.Follow();
    if (shared.TakeDifference())
        g_lpNetwork->SendChatText(
            CHAT_SYSTEM_LOCAL, "Your city was not the host's any more. His comes in a moment.");
    const std::optional<SharedLaunch> launch = shared.TakeLaunch();
    if (!launch)
        return SharedStep::None;
    ForgetResults();
    // The places of players may have changed since the session began, so the own one is fetched
    // anew before the launch is recorded.
    g_lpNetwork->m_nLocalPlayer = g_lpNetwork->m_pSession->GetLocalPlayer();
    RecordLaunch(launch->start.seed, launch->start.mission, launch->squad, launch->start.value != 0);
    return SharedStep::Launch;
}

void LetTimePass(int steps)
{
    // For a friend RunClock does nothing: his clock moves by the steps that the host sends.
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        shared->RunClock(steps);
    else
        UpdateClock(steps);
}
