/*
 * Ties the number of a page to its heading, to the page that going back leads to, and to the
 * function that makes it. FindPage hands out a row by its id. It searches instead of indexing
 * because PageId has gaps: SessionList is number 11 but stands in the eighth row.
 */
#include "frontend/PageTable.h"

#include "frontend/CampaignPages.h"
#include "frontend/ConnectionPages.h"
#include "frontend/ContinueCampaignPage.h"
#include "frontend/LoadGamePage.h"
#include "frontend/LobbyPages.h"
#include "frontend/OptionsPages.h"
#include "frontend/PickerPage.h"
#include "frontend/SessionPages.h"
#include "frontend/TrainingPage.h"

#include <algorithm>

namespace
{

// A page needs a row here to be found; SerialLink has none. The title has no function to make it
// and leads back to itself, so whoever uses a row must test make before calling it.
// NewCampaignPage serves two rows, which differ in where they lead back: to the single player page
// or to the multiplayer one. Both side pages of the lobby return to the lobby.
constexpr PageInfo PAGES[] = {
    {PageId::Title, ScreenPicture::None, PageId::Title, nullptr},
    {PageId::SinglePlayer, ScreenPicture::GameHeading, PageId::Title, Make<SinglePlayerPage>},
    {PageId::NewCampaign, ScreenPicture::GameHeading, PageId::SinglePlayer, Make<NewCampaignPage>},
    {PageId::Options, ScreenPicture::OptionsHeading, PageId::Title, Make<OptionsMenuPage>},
    {PageId::Multiplayer, ScreenPicture::MultiplayerHeading, PageId::Title, Make<MultiplayerPage>},
    {PageId::LoadGame, ScreenPicture::LoadHeading, PageId::Title, Make<LoadGamePage>},
    {PageId::Connection, ScreenPicture::JoinGameHeading, PageId::Multiplayer, Make<ConnectionPage>},
    {PageId::SessionList, ScreenPicture::GameSelectionHeading, PageId::Multiplayer, Make<SessionListPage>},
    {PageId::HostSetup, ScreenPicture::GameTypeHeading, PageId::Multiplayer, Make<HostSetupPage>},
    {PageId::Lobby, ScreenPicture::ConfigurationHeading, PageId::Multiplayer, Make<TeamsPage>},
    {PageId::LobbyLeft, ScreenPicture::ConfigurationHeading, PageId::Lobby, Make<MapsPage>},
    {PageId::PlayByMail, ScreenPicture::PlayByMailHeading, PageId::Multiplayer, Make<PlayByMailPage>},
    {PageId::Video, ScreenPicture::VideoHeading, PageId::Options, Make<GammaPage>},
    {PageId::Audio, ScreenPicture::AudioHeading, PageId::Options, Make<AudioPage>},
    {PageId::Control, ScreenPicture::ControlHeading, PageId::Options, Make<ControlPage>},
    {PageId::TcpIp, ScreenPicture::TcpIpHeading, PageId::Multiplayer, Make<TcpIpPage>},
    {PageId::Modem, ScreenPicture::ModemHeading, PageId::Multiplayer, Make<ModemPage>},
    {PageId::LobbyRight, ScreenPicture::ConfigurationHeading, PageId::Lobby, Make<RulesPage>},
    {PageId::CloneGame, ScreenPicture::CloneGameHeading, PageId::SinglePlayer, Make<ContinueCampaignPage>},
    {PageId::MultiplayerCampaign, ScreenPicture::GameHeading, PageId::Multiplayer, Make<NewCampaignPage>},
    {PageId::Training, ScreenPicture::TrainingHeading, PageId::SinglePlayer, Make<TrainingPage>},
    {PageId::MultiplayerLoad, ScreenPicture::LoadHeading, PageId::Title, Make<MultiplayerLoadPage>},
    {PageId::Quit, ScreenPicture::QuitHeading, PageId::Title, Make<QuitPage>},
    {PageId::Picker, ScreenPicture::GameHeading, PageId::Title, Make<PickerPage>},
};

} // namespace

// The row lies in a constant table that lasts as long as the program, so the pointer may be kept
// and must not be freed.
const PageInfo* FindPage(PageId id)
{
    const auto* page = std::ranges::find(PAGES, id, &PageInfo::id);
    // The search returns the end of the table when nothing matches; that becomes null, so that
    // nobody reads past the last row.
    return page == std::end(PAGES) ? nullptr : page;
}
