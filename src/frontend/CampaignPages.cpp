/*
 * Runs the menu pages that begin a campaign and carries out the start itself. A page collects
 * name, length and difficulty, asks the front end whether the campaign may begin, and calls
 * CreateCampaign in a later pass once IsCampaignDue agrees. CreateCampaign stores the name and the
 * city, has StartCampaign make the folders and set up game state and network, and then clears out
 * what an older campaign of that name has left.
 */
#include "frontend/CampaignPages.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Files.h"
#include "platform/Settings.h"
#include "services/FileHelpers.h"
#include "services/GameFlags.h"
#include "services/Random.h"

static constexpr const char* NOT_STORED = "The new campaign cannot be stored.";

void SinglePlayerPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_New.m_bClicked)
        m_FrontEnd.GoTo(PageId::NewCampaign);
    else if (m_Load.m_bClicked)
        m_FrontEnd.GoTo(PageId::LoadGame);
    else if (m_Training.m_bClicked)
        m_FrontEnd.GoTo(PageId::Training);
    else if (m_Clone.m_bClicked)
        m_FrontEnd.GoTo(PageId::CloneGame);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

NewCampaignPage::NewCampaignPage(CFrontEnd& frontEnd, CampaignChoices& choices)
    : FrontEndPage(frontEnd), m_LastChoices(choices)
{
    // The number of a row is the value itself: the selected row goes unchanged into the campaign
    // code as length or difficulty.
    m_Length.m_Rows = {
        NetworkText(TEXT_LENGTH_SHORT), NetworkText(TEXT_LENGTH_MEDIUM), NetworkText(TEXT_LENGTH_LONG)};
    m_Difficulty.m_Rows = {NetworkText(TEXT_DIFFICULTY_EASY), NetworkText(TEXT_DIFFICULTY_NORMAL),
        NetworkText(TEXT_DIFFICULTY_HARD)};
    m_Length.m_nSelected = m_LastChoices.length;
    m_Difficulty.m_nSelected = m_LastChoices.difficulty;
}

int32_t NewCampaignPage::GameType() const
{
    return g_lpNetwork->IsSessionOpen() ? GAME_COOPERATIVE : GAME_SINGLE;
}

void NewCampaignPage::Run()
{
    // Set before the widgets run, so that the button already follows the name in this pass.
    m_Start.m_bDisabled = !IsGameName(m_FrontEnd.m_szGameName);
    m_FrontEnd.RunWidgets(m_Widgets);

    // A click below the rows takes the selection away, but there is always a choice.
    if (m_Length.m_nSelected < 0)
        m_Length.m_nSelected = m_LastChoices.length;
    if (m_Difficulty.m_nSelected < 0)
        m_Difficulty.m_nSelected = m_LastChoices.difficulty;
    // Writes through the reference into g_CampaignChoices or g_EmailChoices, where the next page
    // of the kind finds it.
    m_LastChoices = {m_Length.m_nSelected, m_Difficulty.m_nSelected};

    // Tested before the click below, so the campaign is created in a later pass than the one that
    // asks for it.
    if (m_FrontEnd.IsCampaignDue())
        CreateCampaign(m_FrontEnd, {g_nCitySeed, m_Difficulty.m_nSelected, m_Length.m_nSelected}, GameType());
    if (m_Start.m_bClicked)
    {
        m_FrontEnd.PlayClick();
        m_FrontEnd.AskForCampaign(FoldersOf(m_FrontEnd.m_szGameName, GameType()).saves);
    }
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void PlayByMailPage::Run()
{
    NewCampaignPage::Run();
    if (m_Start.m_bClicked)
        RegWriteString("EmailAddress", m_FrontEnd.m_szEmailAddress);
}

void CreateCampaign(CFrontEnd& frontEnd, const CampaignCode& city, int32_t gameType)
{
    const std::string& name = frontEnd.m_szGameName;
    // First of all, so that a failure leaves the city and the game state as they were.
    if (!RegWriteString("GameName", name))
        return CFrontEnd::ReportFailedWrite(NOT_STORED);
    // Has to precede StartCampaign, which derives g_nGameSeed from it.
    g_nCitySeed = city.citySeed;
    if (!StartCampaign(frontEnd, name, gameType))
        return;
    g_DebugChoice.mission = false;
    g_lpGameState->m_nCampaignLength = city.length;
    g_lpGameState->m_nDifficulty = city.difficulty;
    const CampaignFolders folders = FoldersOf(name, gameType);
    // Only now that the start has succeeded are older files given up. A path is split at its first
    // slash: "a/b/c/" becomes the root "a" and "b/c/" below it.
    for (const std::string& folder : {folders.saves, folders.replays})
    {
        const size_t root = folder.find('/');
        EmptyFolderBelow(folder.substr(0, root), folder.substr(root + 1));
    }
    if (gameType == GAME_BY_EMAIL)
        DeleteMatchingFiles(EmailGameFolder(name), "*.ape");
}

// One draw behind the city, whatever the menus have drawn since: the same code leads to the same campaign.
static uint32_t CampaignSeed()
{
    const GameRandScope scope(g_nCitySeed);
    GameRand();
    // The drawn number is dropped; the state behind it is the seed.
    return GetGameRandState();
}

bool StartCampaign(CFrontEnd& frontEnd, const std::string& name, int32_t gameType)
{
    const CampaignFolders folders = FoldersOf(name, gameType);
    // Both folders must exist before any state is changed, so a failed start leaves the running
    // state alone.
    if (!Platform::MakeFolder(folders.saves + "Briefings") || !Platform::MakeFolder(folders.replays))
    {
        CFrontEnd::ReportFailedWrite(NOT_STORED);
        return false;
    }
    g_lpGameState->SetGameName(name);
    g_lpGameState->m_szSaveFolder = folders.saves;
    g_lpGameState->m_szReplayFolder = folders.replays;
    g_lpNetwork->m_nGameType = gameType;
    if (gameType == GAME_BY_EMAIL)
        g_lpNetwork->ReleaseDirectPlay(); // which the page before has made
    if (gameType == GAME_COOPERATIVE)
        g_lpNetwork->m_pSession->m_szGameName = name;
    g_nGameSeed = CampaignSeed();
    ResetStrategicScreenEntry();
    frontEnd.RequestLeave(FRONT_END_CAMPAIGN, CFrontEnd::LEAVE_PASSES);
    return true;
}
