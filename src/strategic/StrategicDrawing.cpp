/*
 * Paints one pass of the headquarters into the back buffer, from back to front: background,
 * decorations, page, buttons, clock or team state, the lines of text, and on top the news or a
 * tooltip. Later layers cover earlier ones, so their order matters. Team games, shared campaigns
 * and games alone differ in background, state and text area. Missing pictures are replaced by
 * panels and outlines.
 */
#include "strategic/StrategicScreen.h"

#include "campaign/Campaign.h"
#include "campaign/SharedCampaign.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "network/Network.h"
#include "network/Session.h"

#include <algorithm>
#include <utility>

// The picture of the headquarters around the page that shows.

namespace
{

// Indexed by the number of the sub-screen, like the two other tables of backgrounds, so all must
// keep the same order.
constexpr HqPicture BACKGROUNDS[SUB_SCREENS] = {HqPicture::MapBackground, HqPicture::EquipmentBackground,
    HqPicture::FilesBackground, HqPicture::OptionsBackground};
constexpr HqPicture SHARED_BACKGROUNDS[SUB_SCREENS] = {HqPicture::SharedMapBackground,
    HqPicture::SharedEquipmentBackground, HqPicture::SharedFilesBackground,
    HqPicture::SharedOptionsBackground};

// Leave is the first of the five buttons that move, the sub-screens follow. The others have 0.
int NumberOfAnimation(HqAction action)
{
    // The actions of the sub-screens have the same numbers as the screens, from 0 on, and get 2 to
    // 5.
    return action == HqAction::Leave ? 1 : action <= HqAction::ShowOptions ? static_cast<int>(action) + 2 : 0;
}

std::string TimeText(int32_t clock)
{
    // One day, three hours and five minutes read "Day 2  3:05": days count from 1, and only the
    // minutes are filled up with a zero.
    const int32_t minute = clock % HOUR / MINUTE;
    return "Day " + std::to_string(clock / DAY + 1) + "  " + std::to_string(clock % DAY / HOUR) +
           (minute < 10 ? ":0" : ":") + std::to_string(minute);
}

} // namespace

const SpriteFrame* CStrategicScreen::Background() const
{
    constexpr HqPicture TEAM_BACKGROUNDS[SUB_SCREENS] = {HqPicture::TeamMapBackground,
        HqPicture::TeamEquipmentBackground, HqPicture::TeamFilesBackground, HqPicture::TeamOptionsBackground};
    // Asked first, so a team game gets its own background whatever IsShared says.
    if (m_bTeams)
        return m_Graphics.Get(TEAM_BACKGROUNDS[m_nSubScreen]);
    return m_Graphics.Get((IsShared() ? SHARED_BACKGROUNDS : BACKGROUNDS)[m_nSubScreen]);
}

void CStrategicScreen::Draw(const HqMouse& mouse) const
{
    const SpriteFrame* const background = Background();
    // With no picture to cover it, the last pass would show through.
    if (!background)
        g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    BlitFrameToBackBuffer(0, 0, background, true);
    m_Graphics.DrawDecorations(m_nPass);
    m_Graphics.DrawCorners(HQ_WINDOW, HqPicture::CornerTopLeft);
    Page().Draw();
    DrawButtons(mouse);
    if (m_bTeams)
        DrawTeamState();
    else
        DrawClock();
    DrawLines(mouse);

    const HqButton* const button = ButtonAt(mouse.x, mouse.y);
    // Open news keep tooltips away. Otherwise a tip waits until the mouse rests, and the button of
    // the screen that already shows has none.
    if (m_News.IsOpen())
        m_News.Draw();
    else if (button && g_pDirectInput->IsMouseIdle() && button->action != static_cast<HqAction>(m_nSubScreen))
        if (const std::string tip = TipOf(*button); !tip.empty())
            m_Drawing.DrawTooltip(mouse.x, mouse.y - 30, tip);
    // The cursor tells whether a click would do something here.
    g_pDirectInput->SetCursorSprite(g_lpNetwork->GetCursorFrame(button && CanPress(*button)));
    g_pDirectInput->SetCursorHotSpot(0, 0);
}

void CStrategicScreen::DrawButtons(const HqMouse& mouse) const
{
    constexpr int LIT_FRAME = 1;
    constexpr int PRESSED_FRAME = 2;
    const bool hasBackground = Background() != nullptr;
    const HqButton* const under = ButtonAt(mouse.x, mouse.y);
    for (const HqButton& button : HQ_BUTTONS)
    {
        if (!IsThere(button))
            continue;
        const ScreenRect& place = button.place;
        const bool isShown = button.action == static_cast<HqAction>(m_nSubScreen);
        const bool isNew = button.action == HqAction::ShowFiles && !g_lpCampaign->m_NewFiles.empty();
        // Lit for one of three reasons: its screen shows, it can be pressed under the pointer, or
        // it is the files button blinking for files not yet read.
        const bool isLit = isShown || (&button == under && CanPress(button)) || (isNew && IsBlinkOn());
        if (!hasBackground)
        {
            m_Drawing.Panel(place);
            // The clock stands on its own button.
            const std::string words =
                button.action == HqAction::StopTime ? std::string() : Page().TipOf(button);
            m_Drawing.Text(place.left + 3, (place.top + place.bottom) / 2 - 6,
                m_Drawing.m_Small.Cut(words, place.Width() - 6), m_Drawing.m_Small);
        }
        // Before the lit picture, which would otherwise be darkened too.
        if (!IsUseful(button))
            DarkenRect16(place.left, place.top, place.Width(), place.Height());
        if (!isLit)
            continue;
        // In a team game the map button has a lit picture of its own and stays out of the
        // animation.
        const bool isSquad = m_bTeams && button.action == HqAction::ShowMap;
        const SpriteFrame* lit =
            m_Graphics.Get(isSquad ? HqPicture::TeamMapLit : Page().LitPictureOf(button));
        const bool isPressed = &button == under && mouse.leftHeld;
        // The pressed frame replaces the page's lit picture while the button is held; the lit
        // frame only fills in where the page has none.
        if (const int number = NumberOfAnimation(button.action);
            number > 0 && !isSquad && (isPressed || !lit))
            lit = m_Graphics.PressedButton(number, isPressed ? PRESSED_FRAME : LIT_FRAME);
        if (lit)
            BlitFrameToBackBuffer(place.left, place.top, lit);
        else
            m_Drawing.Outline(place, m_Drawing.Pixel());
    }
}

// How far the game is, and who still chooses.
void CStrategicScreen::DrawTeamState() const
{
    constexpr int CLOCK_MIDDLE = 280;
    constexpr int MIDDLE = (HQ_STATE.left + HQ_STATE.right) / 2;
    constexpr int ROW = 16;
    const CGameState& game = *g_lpGameState;
    // Game types count from 1, so the first one gets the cooperative text itself. The rotation
    // index counts from 0 and is shown one higher.
    m_Drawing.CentredText(CLOCK_MIDDLE, 12,
        NetworkText(TEXT_GAME_COOPERATIVE + GetTeamGame().m_nGameType - 1) + ": map " +
            std::to_string(game.m_nRotationIndex + 1) + " of " + std::to_string(game.m_nMapRotationLength),
        m_Drawing.m_Small);

    if (m_nSubScreen == FILES_SCREEN) // which says there what else can be read
        return;
    int y = 160;
    m_Drawing.CentredText(MIDDLE, y, NetworkText(TEXT_WAITING_FOR_SQUADS), m_Drawing.m_Small);
    // The row moves down inside the call, only for players who are not ready, so those who are
    // leave no gap.
    for (const PlayerNode& player : g_lpNetwork->m_pSession->GetPlayers().m_Nodes)
        if (!IsPlayerReady(player.id))
            m_Drawing.CentredText(MIDDLE, y += ROW, m_Drawing.m_Small.Cut(player.name, HQ_STATE.Width() - 4),
                m_Drawing.m_Small);
}

void CStrategicScreen::DrawClock() const
{
    constexpr int MIDDLE = 239;
    constexpr int LAMP = 10;
    const int32_t speed = g_lpCampaign->m_nClockSpeed;
    // The time blinks while the clock stands still.
    if (!IsTimeStill() || IsBlinkOn())
        m_Drawing.CentredText(MIDDLE, 11, TimeText(g_lpGameState->m_nStrategicClock), m_Drawing.m_Plain);
    for (int i = 0; i < static_cast<int>(std::size(SPEEDS)); i++)
    {
        const ScreenRect lamp = ScreenRect::Sized(322 + 14 * i, 12, LAMP, LAMP);
        // At most one lamp is filled, if the speeds differ, and none if the clock runs at a speed
        // that is not in the table.
        if (SPEEDS[i] == speed)
            FillRect16(lamp.left, lamp.top, LAMP, LAMP, m_Drawing.Pixel());
        else
            m_Drawing.Outline(lamp, m_Drawing.Pixel(SkinDrawing::DARK));
    }
}

// A hint takes the place of what friends have said earlier, only while the pointer rests.
static bool IsChatShown()
{
    // A line with more passes left than this counts as unread and keeps the chat in view even
    // while the pointer rests: 80 passes, if it starts with CHAT_PASSES.
    constexpr int UNREAD = CHAT_PASSES - 80;
    return g_lpNetwork->IsSessionOpen() && (!g_pDirectInput->IsMouseIdle() || g_pDirectInput->m_bTextEntry ||
                                               g_lpNetwork->m_ChatLines.front().passesLeft > UNREAD);
}

// What lies under the pointer, or what was just refused.
void CStrategicScreen::DrawLines(const HqMouse& mouse) const
{
    std::string text;
    // The first that applies wins: a message just told, then the call to read the news, then the
    // button under the pointer, then the page.
    if (m_nToldPasses > 0)
        text = m_szTold;
    else if (m_News.IsOpen())
        text = "Read the news first: click on it, or press Return.";
    else if (const HqButton* const button = ButtonAt(mouse.x, mouse.y))
        text = TipOf(*button);
    else
        text = Page().Describe(mouse.x, mouse.y);
    // A shared game uses a place of its own, where chat and hints take turns. Its background
    // already has the frame, so a panel is drawn only without one.
    const ScreenRect& place = IsShared() ? HQ_CHAT : HQ_LINES;
    const SpriteFrame* const frame = IsShared() ? nullptr : m_Graphics.Get(HqPicture::OverlaySmall);
    if (frame)
        BlitFrameToBackBuffer(place.left, place.top, frame);
    else if (!IsShared() || !Background())
        m_Drawing.Panel(place);
    int top = place.top + 1;
    // A message just told shows even when the chat would have the place.
    if (m_nToldPasses > 0 || !IsChatShown())
    {
        m_Drawing.m_Small.MeasureWrappedText(text, place.Width() - 12, true);
        m_Drawing.Text(place.left + 6, top, text, m_Drawing.m_Small);
        // Moves the chat below the text, which has one line more than it has breaks.
        top += m_Drawing.m_Small.m_nHeight * static_cast<int>(std::ranges::count(text, '\r') + 1);
    }
    // Text that fills the place leaves no height for the chat, so it is left out then.
    if (g_lpNetwork->IsSessionOpen() && top < place.bottom)
        g_lpNetwork->DrawChatLines(
            BackBuffer().Part(place.left + 6, top, place.Width() - 12, place.bottom - top), true);
}
