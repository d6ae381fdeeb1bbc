#include "frontend/FrontEnd.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "campaign/SavedGame.h"
#include "campaign/TeamLobby.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "display/FrameBlits.h"
#include "display/LoadingBar.h"
#include "display/PixelFormat.h"
#include "frontend/CampaignPages.h"
#include "frontend/FileImport.h"
#include "frontend/MenuBar.h"
#include "interface/Options.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Clock.h"
#include "platform/Settings.h"
#include "services/CommandLineFile.h"
#include "services/FileHelpers.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <cstring>

CFrontEnd* g_lpFrontEnd = nullptr;

namespace
{

constexpr uint8_t MENU_MUSIC = 2;
constexpr SoundEffectId CLICK = 11;
constexpr SoundEffectId REFUSAL = 187;
constexpr Place PANEL_PLACE = {146, 0};
constexpr Place HEADING_PLACE = {146, 79};
constexpr uint8_t ESCAPE_CHARACTER = 27;

// Each visit to the menus lets the next demonstration play. Answers which is this one's.
uint32_t CountVisit()
{
    constexpr uint32_t DEMONSTRATIONS = 6;
    uint32_t current = 0;
    if (!RegReadDword("CurrentReplay", current) || current >= DEMONSTRATIONS)
        current = 0;
    RegWriteDword("CurrentReplay", (current + 1) % DEMONSTRATIONS);
    return current;
}

void ReportBadFile(const std::string& reason = {})
{
    g_lpNetwork->RunMessageBox(
        "The game cannot use this file:\r" + g_szCommandLineFileName + '\r' + reason, BOX_TICK);
}

// Most texts typed here become part of a file name, where '-' separates them from the rest.
bool FrontEndKeyFilter(char character)
{
    return std::strchr("\\/:*?\"<>|-", character) == nullptr;
}

} // namespace

CFrontEnd::CFrontEnd() : m_nAppliedGamma(g_nGammaLevel), m_AttractMode(CountVisit())
{
    g_lpFrontEnd = this;
    g_szLoadPath.clear();
    g_nReplayMode = 0;
    const bool isInLobby = TakeReturnToLobby();
    if (!isInLobby)
        g_lpNetwork->ReleaseDirectPlay();
    g_lpNetwork->m_nGameType = GAME_SINGLE; // until a page starts another kind
    g_bKeyboardEnabled = true;
    if (g_pCDAudio)
        g_pCDAudio->PlayTrack(MENU_MUSIC, true, true);

    g_lpDirectDraw->SetMode(800, 600);
    SetClipRect(0, 0, 799, 599);
    g_pDirectInput->SetMouseLimits(0, 0, 799, 599);
    g_pDirectInput->SetCursorSprite(nullptr);
    g_pDirectInput->SetCursorHotSpot(0, 0);

    ShowLoadingPicture("Data/Graphics/16-bit/loading/loadingNoBar.spr");
    StartLoadingBar(25);
    SetLoadingBarTarget(100);
    RegReadString("PlayerName", m_szPlayerName, 19);
    RegReadString("GameName", m_szGameName, 19);
    RegReadString("EmailAddress", m_szEmailAddress, 255);
    RegReadString("TCPIPAddress", m_szTcpIpAddress, 63);
    m_PhoneBook = LoadPhoneBook();
    m_Graphics.Load();
    g_lpNetwork->LoadMessageBoxGraphics(BOX_FRONT_END);
    for (size_t id = 0; id < m_Pages.size(); id++)
    {
        const PageInfo* page = FindPage(static_cast<PageId>(id));
        if (page && page->make)
            m_Pages[id] = page->make(*this);
    }
    m_MenuBar = std::make_unique<MainMenuBar>(*this);

    g_nCitySeed = GetGameRandState();
    GameRand();
    FinishLoadingBar();
    StopLoadingBar();
    if (isInLobby)
        SetPage(PageId::Lobby);
}

CFrontEnd::~CFrontEnd()
{
    EndTextEntry();
    SaveOptions();
    g_pDirectInput->SetCursorSprite(nullptr);
    g_lpFrontEnd = nullptr;
}

// Files that the player opened with the game are taken in during the first passes.
bool CFrontEnd::TakeReplayFile()
{
    if (g_nIntroSkip != REPLAY_FILE || !HasImportName())
        return false;
    g_nIntroSkip = NO_FILE;
    if (!ImportReplay())
    {
        ReportBadFile();
        return false;
    }
    g_nReplayMode = REPLAY_TO_FRONT_END;
    return true;
}

void CFrontEnd::RunEmailGameImport()
{
    if (g_nIntroSkip != EMAIL_GAME_FILE || !HasImportName())
        return;
    if (!m_bImportChecked)
    {
        m_bImportChecked = true;
        m_bImportQuestion = IsEmailGameKnown();
        return;
    }
    if (IsCampaignDue())
        TakeEmailGame();
    if (!m_bImportChecked)
        g_nIntroSkip = NO_FILE;
}

void CFrontEnd::TakeEmailGame()
{
    if (const std::string fault = ImportEmailGame(); !fault.empty())
        return ReportBadFile(fault);
    if (!StartCampaign(*this, ReadImportName(g_szCommandLineFileName).game, GAME_BY_EMAIL))
        g_szLoadPath.clear();
    g_DebugChoice.mission = false;
}

void CFrontEnd::RunSessionMessage()
{
    if (!m_SessionMessage)
        return;
    const SessionMessage& message = *m_SessionMessage;
    const bool waits = !message.since || Platform::Milliseconds() - *message.since <= m_nPatience;
    if (g_lpNetwork->UpdateMessageBox(message.text, message.mode) == ANSWER_OPEN && waits && !m_bEscape)
        return;
    const PageId pageAfter = message.pageAfter;
    m_SessionMessage.reset();
    if (g_lpNetwork->m_pSession)
        g_lpNetwork->m_pSession->CloseSession();
    g_lpNetwork->RunMessageBox(NetworkText(TEXT_SESSION_ENDED), BOX_CROSS);
    if (m_nPage != pageAfter)
        SetPage(pageAfter);
}

FrontEndResult CFrontEnd::Run()
{
    if (TakeReplayFile())
        return FRONT_END_CAMPAIGN;

    ShowCursor();
    m_bCursorLit = false;
    TakeInput();
    m_SoundEffects.Update();
    m_nPassCount++;
    if (m_AttractMode.Run(m_nPage == PageId::Title && !m_SessionMessage && !m_bImportChecked))
        return FRONT_END_CAMPAIGN;

    DrawBackground();
    if (const auto& page = m_Pages[static_cast<size_t>(m_nPage)])
        page->Run();
    m_MenuBar->Run();
    RunEmailGameImport();
    RunSessionMessage();
    if (m_nLeaveCountdown == 0)
        SaveOptions();
    if (TakeSettingsFailure())
        ReportFailedWrite("Your settings cannot be kept.");
    g_lpDirectDraw->FlipSurface();

    m_TypedKeys.clear();
    g_nReplayMode = 0;
    g_bKeyboardEnabled = true;
    if (m_nLeaveCountdown == 0)
        return m_nLeaveResult;
    if (m_nLeaveCountdown > 0)
        m_nLeaveCountdown--;
    return FRONT_END_STAY;
}

void CFrontEnd::TakeInput()
{
    g_pDirectInput->ProcessMouseEvents();
    m_bEscape = g_pDirectInput->WasKeyPressed(SCAN_ESCAPE);
    while (const uint8_t character = g_pDirectInput->TakeTypedCharacter())
    {
        if (character == ESCAPE_CHARACTER)
            m_bEscape = true;
        else if (FrontEndKeyFilter(static_cast<char>(character)) ||
                 (m_pActiveField && m_pActiveField->m_bAddress))
            m_TypedKeys += static_cast<char>(character);
    }
    if (IsLeaving() || m_bImportQuestion) // which it answers
        m_bEscape = false;
    else if (g_bDebugKeys && g_pDirectInput->WasKeyPressed(SCAN_V) && g_pDirectInput->IsCtrlDown())
        GoTo(PageId::Picker);
}

void CFrontEnd::DrawBackground() const
{
    DrawScreenPicture(ScreenPicture::Background, {});
    if (m_nPage != PageId::Title)
        DrawScreenPicture(ScreenPicture::PagePanel, PANEL_PLACE);
    // The name of the game flickers now and then.
    if (CosmeticRand() % 4 == 0)
        DrawFrame(m_nPage == PageId::Title ? FrameList::TitleSparks : FrameList::PageSparks,
            CosmeticRand() % 7, PANEL_PLACE.x, PANEL_PLACE.y);
    if (m_nHeading != ScreenPicture::None)
        DrawScreenPicture(m_nHeading, HEADING_PLACE);
}

bool CFrontEnd::SetPage(PageId page)
{
    const bool changes = page != m_nPage;
    m_nPage = changes ? page : PageId::Title;
    m_nHeading = FindPage(m_nPage)->heading;
    EndTextEntry();
    if (const auto& opened = m_Pages[static_cast<size_t>(m_nPage)])
        opened->Open();
    // A question that nobody can answer any more would keep every widget still.
    m_bImportChecked = m_bImportQuestion = false;
    if (g_nGammaLevel != m_nAppliedGamma)
    {
        g_nGammaLevel = m_nAppliedGamma;
        BuildGammaTable();
    }
    return changes;
}

void CFrontEnd::GoTo(PageId page)
{
    PlayClick();
    SetPage(page);
}

void CFrontEnd::GoBack()
{
    GoTo(FindPage(m_nPage)->back);
}

void CFrontEnd::RequestLeave(FrontEndResult result, int passes)
{
    m_nLeaveResult = result;
    m_nLeaveCountdown = passes;
    g_pDirectInput->SetCursorSprite(nullptr);
}

void CFrontEnd::AskForCampaign(std::string_view folder)
{
    m_bImportChecked = true;
    m_bImportQuestion = FileExists(folder);
}

bool CFrontEnd::IsCampaignDue()
{
    if (!m_bImportChecked)
        return false;
    if (!m_bImportQuestion)
    {
        m_bImportChecked = false;
        return true;
    }
    // A turn that arrives takes the place of one turn only.
    const std::string question =
        g_nIntroSkip == EMAIL_GAME_FILE
            ? "You have begun a turn of " + ReadImportName(g_szCommandLineFileName).game +
                  " that is not older than this one. Lose that, and start from this file?"
            : NetworkText(TEXT_OVERWRITE_1) + ' ' + NetworkText(TEXT_OVERWRITE_2) + "  " +
                  NetworkText(TEXT_OVERWRITE_3) + ' ' + NetworkText(TEXT_OVERWRITE_4);
    const int32_t answer = g_lpNetwork->UpdateMessageBox(question, BOX_TICK_AND_CROSS, true);
    m_bImportQuestion = answer == ANSWER_OPEN;
    m_bImportChecked = answer != ANSWER_CROSS;
    return false;
}

void CFrontEnd::ReportFailedWrite(std::string_view what)
{
    TakeSettingsFailure(); // this says it all
    g_lpNetwork->RunMessageBox(std::string(what) + '\r' + FullDiskText(), BOX_TICK);
}

// The pointer changes its light with the time, so it is set anew in every pass.
void CFrontEnd::ShowCursor() const
{
    if (!IsLeaving())
        g_pDirectInput->SetCursorSprite(g_lpNetwork->GetCursorFrame(m_bCursorLit));
}

void CFrontEnd::DrawScreenPicture(ScreenPicture picture, const Place& place) const
{
    BlitFrameToBackBuffer(place.x, place.y, m_Graphics.Screen(picture), true);
}

void CFrontEnd::RunWidgets(const WidgetTable& widgets)
{
    const bool inert = m_SessionMessage || m_bImportQuestion || IsLeaving();
    const CDirectInput& devices = *g_pDirectInput;
    const uint32_t buttonsPressed = inert ? 0 : devices.GetMouseButtonsPressed();
    WidgetInput input;
    input.mouseX = devices.GetMouseX();
    input.mouseY = devices.GetMouseY();
    input.leftPressed = buttonsPressed & 1;
    input.rightPressed = buttonsPressed & 2;
    input.leftHeld = devices.GetMouseButtons() & 1;
    input.dragging = devices.IsDragging();
    input.wheelUp = devices.m_bWheelUp;
    input.wheelDown = devices.m_bWheelDown;

    const Widget* under = nullptr;
    for (const Widget* widget : widgets)
        if (!inert && widget->m_Hit.Contains(input.mouseX, input.mouseY))
            under = widget;
    for (Widget* widget : widgets)
    {
        const bool pressed = widget == under && input.leftPressed;
        widget->m_bClicked = pressed && !widget->m_bDisabled;
        if (pressed && widget->m_bDisabled)
            PlayRefusal();
        widget->Run(*this, input, widget == under);
    }
}

const Widget* CFrontEnd::FindWidget(std::string_view name) const
{
    for (const auto* page : {m_Pages[static_cast<size_t>(m_nPage)].get(), m_MenuBar.get()})
        if (page)
            for (const Widget* widget : page->m_Widgets)
                if (widget->m_Name == name)
                    return widget;
    return nullptr;
}

void CFrontEnd::DrawText(std::string_view text, int x, int y, FrontEndFont font) const
{
    const SurfaceLock screen;
    m_Graphics.Font(font).DrawTextFromTop(x, y, text, 255, 255, 255, screen);
}

void CFrontEnd::DrawFrame(FrameList list, int frame, int x, int y) const
{
    BlitFrameToBackBuffer(x, y, m_Graphics.Frame(list, frame));
}

void CFrontEnd::PlayClick()
{
    m_SoundEffects.Play(CLICK);
}

void CFrontEnd::PlayRefusal()
{
    m_SoundEffects.Play(REFUSAL);
}

void CFrontEnd::BeginTextEntry(TextField& field)
{
    m_pActiveField = &field;
    field.m_nCaret = field.m_Text.size();
    m_nPassCount = 0;
    g_pDirectInput->ClearTypedCharacters();
    g_pDirectInput->m_bTextField = true;
}

void CFrontEnd::EndTextEntry()
{
    m_pActiveField = nullptr;
    g_pDirectInput->m_bTextField = false;
}
