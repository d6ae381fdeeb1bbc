/*
 * Carries the headquarters forward one pass with each call of Run. A pass first deals with the
 * other players, then saves if a new day has begun, and then offers the mouse to the shared
 * buttons and after them to the open news or the page that shows. Answers to decisions are handed
 * round next, and drawing comes last. Pages and buttons don't end the screen themselves: they
 * leave a result with Finish, and Run hands it out at the end of the pass. Clock, news and scroll
 * position live in the global campaign objects, so they outlast this screen.
 */
#include "strategic/StrategicScreen.h"

#include "campaign/Campaign.h"
#include "campaign/CampaignClock.h"
#include "campaign/CampaignStart.h"
#include "campaign/CampaignTexts.h"
#include "campaign/Decisions.h"
#include "campaign/Depot.h"
#include "campaign/EquipChanges.h"
#include "campaign/NewsEvents.h"
#include "campaign/Roster.h"
#include "campaign/SavedGame.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "campaign/TextRecords.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Clock.h"
#include "platform/Platform.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "strategic/DisplayModel.h"
#include "strategic/EquipmentPage.h"
#include "strategic/FilesPage.h"
#include "strategic/MapPage.h"
#include "strategic/OptionsPage.h"
#include "strategic/TeamOptionsPage.h"
#include "strategic/TeamPage.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

CStrategicScreen* g_lpStrategicScreen = nullptr;

namespace
{

constexpr uint8_t MUSIC = 3;

int32_t Today()
{
    // Whole days only: the division drops the part of a day that has begun, so a clock one short
    // of two DAYs still gives 1.
    return g_lpGameState->m_nStrategicClock / DAY;
}

constexpr std::string_view HOST_DECIDES = "The host decides that for all.";

// Why friends have to leave a button alone; empty when it is free.
std::string_view WhyBarred(HqAction action)
{
    // The order of the tests decides which reason is given. An open session bars both Load and
    // OtherCampaigns; a game by email without a session bars only OtherCampaigns. The host's own
    // four matter only to a player who is led by him.
    constexpr std::array OTHER_GAMES = {HqAction::Load, HqAction::OtherCampaigns};
    constexpr std::array FOR_HOST = {HqAction::StopTime, HqAction::Faster, HqAction::Slower, HqAction::Order};
    if (g_lpNetwork->IsSessionOpen() && std::ranges::find(OTHER_GAMES, action) != OTHER_GAMES.end())
        return "While friends play together, nobody loads another game.";
    if (g_lpNetwork->m_nGameType == GAME_BY_EMAIL && action == HqAction::OtherCampaigns)
        return "Other campaigns are loaded from the menus.";
    return IsLedByHost() && std::ranges::find(FOR_HOST, action) != FOR_HOST.end() ? HOST_DECIDES
                                                                                  : std::string_view();
}

} // namespace

std::string HqPage::TipOf(const HqButton& button) const
{
    return m_Hq.TipText(button.tip);
}

HqPicture HqPage::LitPictureOf(const HqButton& button) const
{
    return button.lit;
}

void HqPage::DrawFact(const ScreenRect& place, std::string_view words, std::string_view value) const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const int middle = (place.left + place.right) / 2;
    drawing.Panel(place);
    drawing.CentredText(middle, place.top + 8, words, drawing.m_Small);
    // Cut to 6 less than the width of the panel, so that a long value keeps 3 free on either side
    // of the middle.
    drawing.CentredText(
        middle, place.top + 30, drawing.m_Plain.Cut(value, place.Width() - 6), drawing.m_Plain);
}

// Members are built in the order of the header, not of this list: m_nSkin has to stay declared
// before m_Graphics and m_Drawing, which are made from it. m_News and m_FriendsNews get this
// screen while m_nSubScreen, m_nResult and the counters behind them have no value yet, so their
// constructors must not read those.
CStrategicScreen::CStrategicScreen(const HqEntry& entry)
    : m_nSkin(std::clamp(g_lpGameState->m_nMissionSkin, 0, 2)),
      m_bTeams(IsTeamGameType(g_lpNetwork->m_nGameType)), m_Entry(entry), m_Graphics(m_nSkin),
      m_Drawing(m_nSkin), m_pModel(std::make_unique<DisplayModel>()),
      m_InterfaceTips(ReadTextLines("data/levels/text/Interface Tips.txt")), m_News(*this),
      m_FriendsNews(*this)
{
    g_lpStrategicScreen = this;
    TakeAnswers(); // those that came when the last squad set out are nobody's any more
    g_lpNetwork->LoadMessageBoxGraphics(m_nSkin);
    g_lpCharacterDatabase->LoadIcons();
    if (g_pCDAudio)
        g_pCDAudio->PlayTrack(MUSIC, true, true);
    if (m_bTeams)
        m_Pages[MAP_SCREEN] = std::make_unique<TeamPage>(*this);
    else
        m_Pages[MAP_SCREEN] = std::make_unique<MapPage>(*this);
    m_Pages[EQUIPMENT_SCREEN] = std::make_unique<EquipmentPage>(*this);
    m_Pages[FILES_SCREEN] = std::make_unique<FilesPage>(*this);
    if (m_bTeams)
        m_Pages[OPTIONS_SCREEN] = std::make_unique<TeamOptionsPage>(*this);
    else
        m_Pages[OPTIONS_SCREEN] = std::make_unique<OptionsPage>(*this);
    // Needs the pages, as it writes into the equipment page, and has to precede ChooseSounds and
    // Enter, which go by the m_nSubScreen it sets.
    if (entry.place)
        Return(*entry.place);
    ChooseSounds();
    m_Sounds.SetAmbientList(&m_AmbientSounds);
    // SaveNewDay writes when the day differs from m_nSavedDay, which starts at -1. Without this
    // line a game that was just loaded would be written again in its first pass; a new campaign,
    // or one led by a host, is meant to be.
    if (entry.isLoaded && !IsLedByHost()) // whose campaign this player has not kept yet
        m_nSavedDay = Today();
    // Nobody's days may fly by before he has looked around.
    g_lpCampaign->m_nClockSpeed = std::min(g_lpCampaign->m_nClockSpeed, SPEEDS[1]);
    Page().Enter();
    if (entry.place)
    {
        // Set after Enter, so that the remembered place has the last word over whatever the page
        // does to the scroll position.
        g_lpCampaign->m_nScrollX = entry.place->scrollX;
        g_lpCampaign->m_nScrollY = entry.place->scrollY;
    }
}

const RosterAssignment& CStrategicScreen::Squad() const
{
    // A reference, not a copy: in a game of teams it follows the current choice, otherwise it is
    // the squad this screen was entered with.
    return m_bTeams ? GetTeamChoice() : m_Entry.squad;
}

CStrategicScreen::~CStrategicScreen()
{
    // m_AmbientSounds is declared after m_Sounds and so is destroyed before it; m_Sounds must let
    // go of the list while it still exists.
    m_Sounds.SetAmbientList(nullptr);
    g_pDirectInput->SetCursorSprite(nullptr);
    g_pDirectInput->m_bTextField = false;
    g_lpStrategicScreen = nullptr;
}

HqResult CStrategicScreen::Run()
{
    // A mission that is due and has no open session starts at once, before any pass is counted or
    // drawn. With a session it goes on below, where the friends are followed.
    if (m_Entry.isLaunchDue && !g_lpNetwork->IsSessionOpen())
        return Launch();
    // Any result from here ends the pass before m_nPass is raised and before input is read.
    if (const HqResult result = FollowFriends(); result != HQ_STAY)
        return result;
    // m_nPass is raised here, so FollowFriends still sees 0 in the first pass while everything
    // below sees 1. FIRST_LOOK, which is 2, therefore comes after a pass that could already draw
    // the city.
    if (m_nPass++ == 0 && m_nSubScreen == MAP_SCREEN)
        DecideOrders(); // those that have waited for the end of a supply run
    // While friends are waited for, nothing is saved, clicked or drawn by the rest of the pass.
    if (WaitForDeparture())
        return HQ_STAY;
    SaveNewDay();
    m_nToldPasses = std::max(m_nToldPasses - 1, 0);
    const int32_t clock = g_lpGameState->m_nStrategicClock;
    // The exchange stores the present clock and yields the one of the pass before. Equal values
    // count one more still pass, and any change starts again from 0; IsTimeStill reads the count.
    m_nStillPasses = std::exchange(m_nShownClock, clock) == clock ? m_nStillPasses + 1 : 0;
    m_Sounds.Update();
    g_pDirectInput->ProcessMouseEvents();

    HqMouse mouse = TakeMouse();
    // The press is struck out here, before buttons, news or page can see it.
    if (mouse.leftPressed && m_OpeningClick.IsRepeated())
        mouse.leftPressed = false;
    if (mouse.leftPressed)
        m_nToldPasses = 0; // the next answer is about this click
    // Both are noted before UpdateButtons, which may close the news or turn the page. Otherwise
    // one click or key would act a second time on whatever came forward because of it.
    const bool hasNews = m_News.IsOpen();
    const SubScreen shown = m_nSubScreen;
    UpdateButtons(mouse);
    if (hasNews)
        m_News.ShowNewsFlash(mouse);
    else if (m_nResult == HQ_STAY && shown == m_nSubScreen) // keys and clicks were meant for the page before
        Page().Update(mouse);
    HearAnswers();
    if (m_nPass == FIRST_LOOK && !m_Entry.friendsMission.empty())
        OfferFriendsMission();
    if (m_nPass == FIRST_LOOK && IsQuickSaveKept() && !m_bTeams)
        TellOfNewerGame();
    if (!g_bSuppressDrawing && m_nResult == HQ_STAY)
    {
        // The mouse is read anew, because the copy above may have lost its press to a button.
        Draw(TakeMouse());
        g_lpDirectDraw->FlipSurface();
    }
    // The result is handed out once and then reset. A launch asked for with Finish still has to
    // pass Launch, which saves and may turn it into HQ_REBUILD; other results leave as they are.
    const HqResult result = std::exchange(m_nResult, HQ_STAY);
    return result == HQ_LAUNCH ? Launch() : result;
}

// --- Other players

HqResult CStrategicScreen::FollowFriends()
{
    // Return first answers what is open.
    g_pDirectInput->m_bChatAllowed = !Page().TakesReturn() && !m_News.IsOpen() && !Page().TakesKeys();
    // Teams have no shared campaign, so they are done within this block. HQ_LAUNCH from here
    // leaves Run directly, without Launch and so without its questions or a quick save.
    if (m_bTeams)
    {
        if (g_lpNetwork->IsSessionOpen() && !AreOpponentsHere())
        {
            g_lpNetwork->SendChatText(
                CHAT_SYSTEM_LOCAL, "Nobody is left to fight against. The lobby is open again.");
            ReturnToLobby();
            return HQ_TO_FRONT_END;
        }
        FollowTeamLaunch();
        return IsTeamLaunchDue() ? HQ_LAUNCH : HQ_STAY;
    }
    SharedHeadquarters* const shared = FindSharedHeadquarters();
    if (!shared)
        return HQ_STAY;
    // Only in the first pass, and before the shared campaign is followed for the first time.
    if (m_nPass == 0)
        shared->Enter();
    const SharedStep step = FollowSharedCampaign();
    // Called before the switch, so that the friends' news are followed even in the pass that
    // reloads or launches.
    m_FriendsNews.Follow(*shared);
    switch (step)
    {
    case SharedStep::Reload:
        // The rebuild destroys this screen's own state. What the player was looking at waits in
        // m_Place for TakePlace, and the next screen puts it back through Return when it comes in
        // as entry.place.
        m_Place = {m_nSubScreen, static_cast<const EquipmentPage&>(*m_Pages[EQUIPMENT_SCREEN]).m_nMember,
            g_lpCampaign->m_News, g_lpCampaign->m_NewFiles, g_lpCampaign->m_nKnownSites,
            g_lpCampaign->m_nScrollX, g_lpCampaign->m_nScrollY};
        return HQ_REBUILD;
    case SharedStep::Launch:
        return Launch();
    case SharedStep::None:
        break;
    }
    return HQ_STAY;
}

// Nobody fights without the others: one may still be busy, or fetch the host's city. Time stands still for
// whoever has asked for it.
bool CStrategicScreen::WaitForDeparture()
{
    constexpr int PATIENCE = 60;
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    const bool isGoing = shared && shared->IsSettingOut();
    // Counts only passes in a row: as soon as the friends are no longer setting out, it falls back
    // to 0.
    m_nGoingPasses = isGoing ? m_nGoingPasses + 1 : 0;
    std::vector<uint32_t> awaited = shared ? shared->ListIdle() : std::vector<uint32_t>();
    // Nobody is asked about before the 60th pass of setting out, unless somebody is idle, which
    // cuts the patience short. Until then the pass is used up only if the shared campaign goes
    // straight on to the next fight.
    if (m_nGoingPasses < PATIENCE && awaited.empty())
        return isGoing && shared->IsGoingOn(); // to the next fight, without a look at the city

    // From here shared is not null: both a full count and a list of idle players can only come
    // from it.
    const Session& session = *g_lpNetwork->m_pSession;
    // The host asks about the players he still awaits; a guest can only be waiting for the host.
    if (awaited.empty())
        awaited = session.IsHost() ? shared->ListAwaited() : std::vector{session.GetHostId()};
    // No box if none of them is in the session any more. One who is still there is enough: of
    // players 3 and 5 with 3 gone, the box still comes up for 5.
    if (std::ranges::none_of(awaited, [&](uint32_t player) { return session.GetPlayers().Find(player); }))
        return true;
    // This way out of Run never reaches Draw, so the back buffer is emptied before the box goes
    // over it.
    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    g_lpNetwork->AskToGoOnWithout(awaited);
    return true;
}

// By now the player may have turned to another page.
void CStrategicScreen::HearAnswers()
{
    // Each answer goes to the page or the news that deals with its kind, not to the page that
    // shows. A new DecisionKind needs a case here, or its answers are dropped.
    for (const DecisionAnswer& answer : TakeAnswers())
        switch (answer.decision.kind)
        {
        case DecisionKind::AnswerCache:
            m_News.Hear(answer);
            break;
        case DecisionKind::Refill:
            m_Pages[MAP_SCREEN]->Hear(answer);
            break;
        case DecisionKind::Hire:
            m_Pages[FILES_SCREEN]->Hear(answer);
            break;
        case DecisionKind::TakeOff:
        case DecisionKind::GiveRemembered:
        case DecisionKind::Give:
        case DecisionKind::HandBack:
        case DecisionKind::Rename:
        case DecisionKind::MarkQuickItem:
        case DecisionKind::Remember:
            m_Pages[EQUIPMENT_SCREEN]->Hear(answer);
            break;
        case DecisionKind::SetOut: // gets no answer: all set out
            break;
        }
}

void CStrategicScreen::Return(const OwnPlace& place)
{
    // A campaign that is over keeps its own news; the remembered ones must not cover them.
    if (!IsCampaignOver())
        g_lpCampaign->m_News = place.news;
    g_lpCampaign->m_NewFiles = place.newFiles;
    g_lpCampaign->m_nKnownSites = place.knownSites;
    static_cast<EquipmentPage&>(*m_Pages[EQUIPMENT_SCREEN]).m_nMember = place.member;
    m_nSubScreen = place.screen;
}

int32_t CStrategicScreen::Ask(std::string_view text, int32_t mode)
{
    uint32_t lastPass = Platform::Milliseconds();
    // Polled while the box is open. It does the work of a pass for the friends at most once every
    // PASS_MILLISECONDS, and true closes the box: the session has ended or a launch is due. In a
    // game played alone it returns false at once. Callers with a question act only on ANSWER_TICK,
    // so a box that closes without an answer changes nothing.
    const auto isOvertaken = [&lastPass]
    {
        SharedHeadquarters* const shared = FindSharedHeadquarters();
        const bool areTeams = IsTeamGameType(g_lpNetwork->m_nGameType);
        if ((!shared && !areTeams) || Platform::Milliseconds() - lastPass < PASS_MILLISECONDS)
            return false;
        lastPass = Platform::Milliseconds();
        g_lpNetwork->m_pSession->ReceiveMessages();
        if (!g_lpNetwork->IsSessionOpen())
            return true;
        if (areTeams)
        {
            FollowTeamLaunch();
            return IsTeamLaunchDue();
        }
        shared->Follow();
        shared->RunClock(0); // friends compare their campaigns, and set out
        return shared->HasLaunch();
    };
    return g_lpNetwork->RunMessageBox(text, mode, isOvertaken);
}

// The owner is looked up by roster member and only while a job is open; otherwise it is -1, which
// ColourOf turns into the skin's own colour instead of an index into PLAYER_COLOURS.
int CStrategicScreen::LeaderOf(int member)
{
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    return shared && shared->Job().IsOpen() ? shared->Job().squad.m_Owner[member] : -1;
}

InterfaceColour CStrategicScreen::ColourOf(int member) const
{
    const int leader = LeaderOf(member);
    return leader == -1 ? m_Drawing.Colour() : PLAYER_COLOURS[leader];
}

int CStrategicScreen::EquippedMember() const
{
    return m_nSubScreen == EQUIPMENT_SCREEN ? static_cast<const EquipmentPage&>(Page()).m_nMember : -1;
}

// --- The quick save

void CStrategicScreen::SaveNewDay()
{
    // The new day is noted before the save is tried. A save that fails is thus reported once and
    // tried again on the next day, not in every pass.
    if (std::exchange(m_nSavedDay, Today()) == Today())
        return;
    if (const std::string fault = WriteQuickSave(); !fault.empty())
        Ask(QUICK_SAVE_FAILED + fault, BOX_TICK);
}

// Launch asks about a quick save that leads further, but only when the campaign is not shared.
// That is why a shared game that was loaded has its question here; in all other cases, and after a
// no, the lines at the bottom say it.
void CStrategicScreen::TellOfNewerGame()
{
    // Among friends nobody is asked later: they set out without waiting for an answer.
    if (IsShared() && m_Entry.isLoaded &&
        Ask("The quick save leads further than this game.\rShall this one take its place?",
            BOX_TICK_AND_CROSS) == ANSWER_TICK)
        return ReleaseQuickSave();
    Tell(
        "An older game: the quick save leads further, and stays so.\rSave this one under a name of its own.");
}

// Whoever has second thoughts is back in the headquarters as they were before the mission was set up.
HqResult CStrategicScreen::Launch()
{
    if (!IsShared())
    {
        if (IsQuickSaveKept() && Ask("This game now takes the place of the quick save,\rwhich leads further. "
                                     "Set out all the same?",
                                     BOX_TICK_AND_CROSS) != ANSWER_TICK)
            return HQ_REBUILD;
        // Has to come after the question and before WriteQuickSave, so that this game can take the
        // place of the one that was kept.
        ReleaseQuickSave();
    }
    const std::string fault = WriteQuickSave();
    // Friends don't wait for this player's disk.
    const bool isGoing = fault.empty() || IsShared() ||
                         Ask("This mission cannot be saved. Play it all the same?\r" + fault,
                             BOX_TICK_AND_CROSS) == ANSWER_TICK;
    for (ChatLine& line : g_lpNetwork->m_ChatLines)
        if (line.kind == LINE_SYSTEM)
            line.passesLeft = 0; // "choose your soldiers" is no news in a fight
    return isGoing ? HQ_LAUNCH : HQ_REBUILD;
}

bool CStrategicScreen::KeepCampaign()
{
    const std::string fault = WriteQuickSave();
    return fault.empty() || Ask("The campaign was not saved; the older quick save is unchanged. Leave "
                                "all the same?\r" +
                                    fault,
                                BOX_TICK_AND_CROSS) == ANSWER_TICK;
}

int CStrategicScreen::ClockStepsThisPass() const
{
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    // A guest never moves the clock himself, since the host's counts. The host is held while the
    // shared campaign stands still or a job is open.
    const bool isHeld = shared && (IsLedByHost() || shared->IsStill() || shared->Job().IsOpen());
    // The leading :: calls the free function of the same name; without it the method would call
    // itself without end. Any one of the reasons before the question mark is enough for 0.
    return m_bTeams || m_Entry.isLaunchDue || isHeld || Page().StopsTime() ? 0 : ::ClockStepsThisPass();
}

HqMouse CStrategicScreen::TakeMouse()
{
    const CDirectInput& input = *g_pDirectInput;
    // Bit 1 of the buttons is left and bit 2 is right. The pressed ones come from
    // GetMouseButtonsPressed, leftHeld from GetMouseButtons. The wheel gives 1 for down, -1 for
    // up, and 0 for neither or both.
    return {.x = input.GetMouseX(),
        .y = input.GetMouseY(),
        .leftPressed = (input.GetMouseButtonsPressed() & 1) != 0,
        .rightPressed = (input.GetMouseButtonsPressed() & 2) != 0,
        .leftHeld = (input.GetMouseButtons() & 1) != 0,
        .shift = input.IsShiftDown(),
        .wheel = int{input.m_bWheelDown} - int{input.m_bWheelUp}};
}

// --- Buttons

const HqButton* CStrategicScreen::ButtonAt(int x, int y) const
{
    // The first match in HQ_BUTTONS wins where places overlap. Buttons that are not there on this
    // page are passed over, so several can share one place.
    const auto* const found = std::ranges::find_if(HQ_BUTTONS,
        [=, this](const HqButton& button) { return IsThere(button) && button.place.Contains(x, y); });
    return found == std::end(HQ_BUTTONS) ? nullptr : found;
}

bool CStrategicScreen::IsThere(const HqButton& button) const
{
    if (m_bTeams && !IsForTeams(button.action))
        return false;
    return button.screen == EVERY_SCREEN ||
           (button.screen == m_nSubScreen && Page().HasButton(button.action));
}

// A page that takes keys, as for typing, silences all the buttons' keys; one that takes Escape
// keeps only that key to itself.
bool CStrategicScreen::IsStruck(const HqButton& button) const
{
    return IsThere(button) && button.key != SCAN_NONE &&
           !(button.key == SCAN_ESCAPE && Page().TakesEscape()) && !Page().TakesKeys() &&
           g_pDirectInput->WasKeyStruck(button.key);
}

bool CStrategicScreen::CanPress(const HqButton& button) const
{
    // News can be read or left alone with the whole campaign, but not put aside.
    return m_News.IsOpen() ? button.action == HqAction::Leave : IsUseful(button);
}

// Buttons for every screen are not put to the page; only its own can be turned down by it.
bool CStrategicScreen::IsUseful(const HqButton& button) const
{
    return WhyBarred(button.action).empty() &&
           (button.screen == EVERY_SCREEN || Page().CanPress(button.action));
}

void CStrategicScreen::UpdateButtons(HqMouse& mouse)
{
    // Escape belongs to the flash.
    for (const HqButton& button : HQ_BUTTONS)
        if (!m_News.IsOpen() && IsStruck(button) && CanPress(button))
        {
            // One button a pass: the first key found struck wins, and the mouse is not looked at
            // for buttons any more.
            Press(button, mouse);
            return;
        }
    const HqButton* const button = ButtonAt(mouse.x, mouse.y);
    // The press stays in the mouse when it hits no button, or one that open news block, so that
    // the news or the page can still use it.
    if (!button || !mouse.leftPressed || (m_News.IsOpen() && !CanPress(*button)))
        return;
    // Taken even if the button then refuses, or the page beneath would act on the same click.
    mouse.leftPressed = false;
    if (CanPress(*button))
        Press(*button, mouse);
    else if (const std::string_view objection = WhyBarred(button->action); !objection.empty())
        Refuse(objection);
    else
        PlayRefusal();
}

void CStrategicScreen::Press(const HqButton& button, const HqMouse& mouse)
{
    PlayClick();
    // Cleared before the action, so that whatever the action tells stays to be read.
    m_nToldPasses = 0;
    SpeakWord(button.word);
    switch (button.action)
    {
    case HqAction::ShowMap:
    case HqAction::ShowEquipment:
    case HqAction::ShowFiles:
    case HqAction::ShowOptions:
        // Counts on the four Show actions following each other in the order of SubScreen: the
        // distance from ShowMap is the number of the page.
        return ShowSubScreen(
            static_cast<SubScreen>(static_cast<int>(button.action) - static_cast<int>(HqAction::ShowMap)));
    case HqAction::StopTime:
        return SetSpeed(g_lpCampaign->m_nClockSpeed == 0 ? m_nSpeedBefore : 0);
    case HqAction::Faster:
        return ChangeSpeed(1);
    case HqAction::Slower:
        return ChangeSpeed(-1);
    case HqAction::Leave:
        return AskToLeave();
    default:
        Page().Press(button.action, mouse);
    }
}

void CStrategicScreen::SetSpeed(int32_t speed)
{
    int32_t& present = g_lpCampaign->m_nClockSpeed;
    // Only a running speed is remembered. Stopping at 8 keeps 8 for the next press of StopTime,
    // and stopping twice doesn't overwrite it with 0.
    if (present != 0)
        m_nSpeedBefore = present;
    present = speed;
}

void CStrategicScreen::ChangeSpeed(int steps)
{
    // SPEEDS has to stay in rising order for this search. From 8, number 2, one step up gives 32
    // and one down gives 1. A speed between two entries counts as the next higher one, and the
    // clamp holds the ends: slower than 0 stays 0, faster than 32 stays 32.
    const auto* const present = std::ranges::lower_bound(SPEEDS, g_lpCampaign->m_nClockSpeed);
    const auto number = static_cast<int>(present - std::begin(SPEEDS)) + steps;
    SetSpeed(SPEEDS[std::clamp(number, 0, static_cast<int>(std::size(SPEEDS)) - 1)]);
}

void CStrategicScreen::AskToLeave()
{
    if (m_News.IsOpen() && IsCampaignOver())
        return m_News.Close(true); // there is nothing to come back to
    // The first case that fits is taken. A shared campaign with nobody else in the session gets
    // the words about the quick save, as no friends go on with it.
    const std::string kept =
        m_bTeams ? "The others fight without you."
        : IsShared() && g_lpNetwork->m_pSession->GetPlayers().m_Nodes.size() > 1
            ? "Your friends go on without you. You can join them again."
        : IsQuickSaveKept()
            ? "You play an older game than the quick save.\rWhat is new in it is lost, unless you save it "
              "on the page of options."
            : "The campaign is kept:\rthe quick save of \"Load game\" leads back here.";
    // KeepCampaign comes second, so nothing is written until the player has said yes, and a failed
    // save can still keep him here.
    if (Ask("Leave the headquarters?\r" + kept, BOX_TICK_AND_CROSS) == ANSWER_TICK && KeepCampaign())
        Finish(HQ_TO_FRONT_END);
}

void CStrategicScreen::OfferFriendsMission()
{
    const std::string number = std::to_string(g_lpGameState->m_nMissionCount);
    if (g_lpNetwork->RunMessageBox(
            "Your friend has sent you mission " + number + ".\rDo you want to watch it before you go on?",
            BOX_TICK_AND_CROSS) == ANSWER_TICK)
        Watch(m_Entry.friendsMission);
}

void CStrategicScreen::Watch(const std::string& replay)
{
    // First the campaign is kept, since HQ_REBUILD ends this screen. If he stays after all,
    // neither the path nor the replay mode has been touched.
    if (!KeepCampaign())
        return;
    g_szLoadPath = replay;
    g_nReplayMode = REPLAY_TO_HQ;
    Finish(HQ_REBUILD);
}

void CStrategicScreen::ShowSubScreen(SubScreen screen)
{
    // The files page may be asked for while it shows: it then goes through Leave and Enter again.
    // The other pages ignore that.
    if (m_News.IsOpen() || (screen == m_nSubScreen && screen != FILES_SCREEN))
        return;
    if (screen == EQUIPMENT_SCREEN && CountRosterMembers() == 0)
        return Refuse("Nobody is left to be equipped.");
    // Page() goes by m_nSubScreen: Leave must run before it changes and Enter after, or both would
    // reach the same page.
    Page().Leave(); // the files, too, to open the next new one
    if (screen == MAP_SCREEN)
    {
        // Looked at while the orders still stand, before DecideOrders deals with them.
        if (OrderedTooMuch() > 0)
            Tell("Somebody has taken what was to be handed back:\rnot all of your order has room.");
        DecideOrders();
    }
    m_nSubScreen = screen;
    ChooseSounds();
    Page().Enter();
}

void CStrategicScreen::ShowFile(int group, int index, bool order)
{
    // The wish is left with the files page before it is shown, so that it is there when Enter
    // runs. A guest gets the file without its order panel.
    static_cast<FilesPage&>(*m_Pages[FILES_SCREEN]).Ask({group, index, order && !IsLedByHost()});
    ShowSubScreen(FILES_SCREEN);
}

void CStrategicScreen::ChooseSounds()
{
    struct Range
    {
        SoundEffectId first;
        int32_t count;
    };
    // A first sound and how many follow on from it: 267 with 8 stands for 267 to 274. SCREENS has
    // one range for each SubScreen in its order, and a count of 0 adds nothing of the page's own.
    constexpr Range EVERYWHERE{267, 8};
    constexpr Range OVERGROWN{25, 7};
    constexpr Range SCREENS[SUB_SCREENS] = {{285, 7}, {275, 5}, {280, 5}, {0, 0}};

    m_AmbientSounds.Clear();
    m_AmbientSounds.AddRange(EVERYWHERE.first, EVERYWHERE.count);
    if (m_nSkin == 2)
        m_AmbientSounds.AddRange(OVERGROWN.first, OVERGROWN.count);
    m_AmbientSounds.AddRange(SCREENS[m_nSubScreen].first, SCREENS[m_nSubScreen].count);
}

// --- Words

bool CStrategicScreen::IsHostsAffair()
{
    if (IsLedByHost())
        Refuse(HOST_DECIDES);
    return IsLedByHost();
}

std::string CStrategicScreen::TipOf(const HqButton& button) const
{
    if (m_bTeams && button.action == HqAction::ShowMap)
        return NetworkText(TEXT_SQUAD);
    // A guest reads here how the time stands, in place of the general words that the host decides.
    if (button.action == HqAction::StopTime && IsLedByHost())
        return Page().TipOf(button) + '\r' + TellOfTime();
    const std::string_view objection = WhyBarred(button.action);
    return Page().TipOf(button) + (objection.empty() ? "" : "\r") + std::string(objection);
}

// A slow line makes the host's clock jump.
bool CStrategicScreen::IsTimeStill() const
{
    constexpr int LONGEST_JUMP = 40; // passes
    // A guest's speed alone doesn't tell whether the host's clock moves. After 41 passes without a
    // change it counts as still.
    return g_lpCampaign->m_nClockSpeed == 0 || (IsLedByHost() && m_nStillPasses > LONGEST_JUMP);
}

// Only for a shared campaign, as the shared headquarters are used without a test. An open job is
// named first because it holds the clock at any speed.
std::string CStrategicScreen::TellOfTime() const
{
    if (FindSharedHeadquarters()->Job().IsOpen())
        return "Time stands still while a job is open.";
    const Session& session = *g_lpNetwork->m_pSession;
    const PlayerNode* const player = session.GetPlayers().Find(session.GetHostId());
    const std::string host = player ? player->name : "the host";
    if (g_lpCampaign->m_nClockSpeed == 0)
        return "Time stands still until " + host + " lets it pass.";
    return (IsTimeStill() ? "Time stands still until " : "Time passes while ") + host + " looks at the city.";
}

void CStrategicScreen::Refuse(std::string_view reason)
{
    PlayRefusal();
    Tell(reason);
}

void CStrategicScreen::Tell(std::string_view text)
{
    constexpr int PASSES = 80;
    // Keeps its own copy, so the caller's text may be a temporary one. What Told returned before
    // points into the old words and must not be kept beyond this.
    m_szTold = text;
    m_nToldPasses = PASSES;
}

void CStrategicScreen::TellWhatIsMissing(std::span<const int> members)
{
    constexpr size_t LINE = 55; // letters that surely find room in one of the three
    // Gives JoinNames what is left of the lines after the opening words: two lines with 20 letters
    // of words leave 90. The words must be shorter than the lines, since the difference is
    // unsigned.
    const auto list = [](const std::string& words, const std::vector<std::string>& names, size_t lines)
    { return words + JoinNames(names, lines * LINE - words.size()); };

    const MissingKits missing = FindMissingKits(members);
    const bool isOne = members.size() == 1;
    const auto causes = !missing.items.empty() + !missing.heavyItems.empty() + !missing.bareMembers.empty();
    // Shares out three lines. One cause gets all 3, of two the first gets 2, and of three each
    // gets 1; tell sets lines to 1 after the first that is used.
    int lines = 4 - causes; // for the first cause; each other one has to do with one of the three
    std::string text;
    const auto tell = [&](const std::string& cause, const std::vector<std::string>& names,
                          const std::vector<std::string>& items)
    {
        if (items.empty())
            return;
        text += text.empty() ? "" : "\r";
        // With a single line, one member gets his items listed, while several get only their
        // names. With 3 lines, several members get 2 for names and 1 for items, and one member
        // gets the heading and 2 lines of items.
        if (lines == 1)
            text += isOne ? list(cause + ": ", items, 1) : list(cause + " for ", names, 1) + ".";
        else
            text += (isOne ? cause : list(cause + " for ", names, lines - 1)) + ":\r" +
                    list("", items, isOne ? lines - 1 : 1);
        lines = 1;
    };
    tell("Not enough in stock", missing.shortMembers, missing.items);
    tell("Too heavy", missing.heavyMembers, missing.heavyItems);
    // Alone, this cause finds lines at 3: two for the names and one for the advice. After another
    // cause lines is 1, and the advice is left out.
    if (!missing.bareMembers.empty())
        text += (text.empty() ? "" : "\r") +
                list("No kit is remembered for ", missing.bareMembers, std::max(lines - 1, 1)) +
                (lines == 1 ? "." : ".\rGive out something from the store.");
    if (text.empty())
        Tell(isOne ? "This kit is complete." : "All kits are complete.");
    else
        Refuse(text);
}

std::string CStrategicScreen::TipText(const HqTip& tip) const
{
    switch (tip.source)
    {
    case HqTip::Tips:
        return TextAt(m_InterfaceTips, tip.number);
    case HqTip::Texts:
        return NetworkText(tip.number);
    case HqTip::BackTexts:
        return TextAt(g_CampaignTexts.backTexts, tip.number);
    case HqTip::Words:
        break;
    }
    // Reached for tips that carry their own words; the other sources have returned above.
    return std::string(tip.words);
}
