/*
 * Carries the screens around a mission: background, scrolling text, buttons, cursor and tooltip. A
 * derived class names its buttons in the constructor, fills the window with ShowText and then
 * calls RunPass again and again. Each pass takes the input, lets the derived class step and draw
 * its scene, and returns the result, where 0 means to stay. The lit button links the steps:
 * TakeInput and Scroll set it, DrawButton and DrawTip read it, and the next pass picks the cursor
 * by it.
 */
#include "frontend/BriefingScreen.h"

#include "campaign/CampaignTexts.h"
#include "campaign/TextRecords.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "frontend/Widgets.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{

constexpr int SCREEN_WIDTH = 800;
constexpr int SCREEN_HEIGHT = 600;
// Written as left, right, top, bottom, while Sized takes a corner, a width and a height.
constexpr ScreenRect WINDOW{80, 407, 100, 460};
constexpr ScreenRect TEXT = ScreenRect::Sized(92, 100, 295, 354);
constexpr SoundEffectId CLICK = 11;

constexpr std::array<std::string_view, 3> SKINS = {"Normal", "Trans", "Brood"};
constexpr std::string_view BRIEFING = "New Brief";
constexpr std::string_view DEBRIEFING = "DeBrief";

struct ButtonRow
{
    BriefingAction action;
    ScreenRect place;
    Place litPlace;
    std::string_view folder;
    std::string_view lit;
    int key;
    int keyToo;
    int tip; // a network text; below 0 a line of the interface tips
};
// Where two of them touch, the later one counts.
constexpr ButtonRow BUTTONS[] = {
    {BriefingAction::ScrollUp, {81, 151, 455, 505}, {76, 455}, BRIEFING, "Briefup", 0, 0, -7},
    {BriefingAction::ScrollDown, {306, 379, 455, 505}, {308, 454}, BRIEFING, "Briefdown", 0, 0, -8},
    {BriefingAction::Back, {152, 229, 455, 505}, {154, 454}, BRIEFING, "Briefcancel", SCAN_ESCAPE, 0,
        TEXT_BACK_TO_HQ},
    {BriefingAction::Accept, {229, 306, 455, 505}, {234, 454}, BRIEFING, "BriefOk", SCAN_RETURN,
        SCAN_KEYPAD_ENTER, TEXT_ACCEPT_MISSION},
    {BriefingAction::Done, {229, 306, 455, 505}, {234, 454}, BRIEFING, "BriefOk", SCAN_RETURN,
        SCAN_KEYPAD_ENTER, TEXT_OK},
    {BriefingAction::Replay, {153, 227, 455, 505}, {153, 455}, DEBRIEFING, "replay", 0, 0,
        TEXT_WATCH_MISSION},
    {BriefingAction::Points, {600, 714, 389, 421}, {596, 388}, DEBRIEFING, "exppts", 0, 0,
        TEXT_SPEND_EXPERIENCE},
    {BriefingAction::Automatic, {600, 714, 425, 457}, {596, 424}, DEBRIEFING, "autoexppts", 0, 0,
        TEXT_SPEND_AUTOMATICALLY},
    {BriefingAction::Profile, {600, 714, 461, 494}, {596, 460}, DEBRIEFING, "custom", 0, 0,
        TEXT_SPEND_BY_PROFILE},
};

// The hit is used without a test, so every action needs a row in BUTTONS.
const ButtonRow& RowOf(BriefingAction action)
{
    return *std::ranges::find(BUTTONS, action, &ButtonRow::action);
}

// 0 marks a button without a key and is never asked of the device.
bool WasStruck(int key)
{
    return key != 0 && g_pDirectInput->WasKeyStruck(key);
}

} // namespace

ScreenRect PlaceOf(BriefingAction action)
{
    return RowOf(action).place;
}

// m_Drawing is built from m_nSkin, so the class has to declare m_nSkin first. The order of the
// buttons given here is the order in which they are tested and drawn.
CBriefingScreen::CBriefingScreen(
    int32_t skin, std::string_view background, std::initializer_list<BriefingAction> buttons)
    : m_nSkin(std::clamp(skin, 0, 2)), m_Drawing(m_nSkin),
      m_InterfaceTips(ReadTextLines("data/levels/text/Interface Tips.txt"))
{
    g_pDirectInput->SetCursorSprite(nullptr);
    g_pDirectInput->SetCursorHotSpot(0, 0);
    m_lpBackground = LoadImageFile(background);
    m_lpCorner = LoadImageFromDir(SkinFolder(m_nSkin, BRIEFING), "LeftCorner.spr");
    for (const BriefingAction action : buttons)
    {
        const ButtonRow& row = RowOf(action);
        m_Buttons.push_back(
            {action, LoadImageFromDir(SkinFolder(m_nSkin, row.folder), std::string(row.lit) + ".spr")});
    }
}

CBriefingScreen::~CBriefingScreen()
{
    g_pDirectInput->SetCursorSprite(nullptr);
}

// Clamps the skin itself, because a derived class calls it while the base is not yet built. Skin 0
// and "New Brief" give Data/Graphics/New Brief/Normal.
std::string CBriefingScreen::SkinFolder(int32_t skin, std::string_view folder)
{
    return std::string("Data/Graphics/").append(folder).append("/").append(SKINS[std::clamp(skin, 0, 2)]);
}

void CBriefingScreen::ShowText(const std::vector<BriefingLine>& text)
{
    constexpr int LEAST_HEIGHT = 400;

    m_Text.clear();
    m_nScroll = m_nTextHeight = 0;
    for (const BriefingLine& line : text)
    {
        const CFont& font = line.m_bSmall ? m_Drawing.m_Small : m_Drawing.m_Title;
        // Each block starts at the height reached so far: blocks 30 and 50 high get the tops 0 and
        // 30 and bring the height to 80. The font is kept by address and belongs to m_Drawing.
        TextBlock block{line.m_szText, &font, m_nTextHeight};
        m_nTextHeight += font.MeasureWrappedText(block.text, TEXT.Width(), true);
        m_Text.push_back(std::move(block));
    }
    // This is more than the window's 354, so the scroll range is at least 46 and the limits in
    // Scroll cannot be reversed.
    m_nTextHeight = std::max(m_nTextHeight, LEAST_HEIGHT);

    // The mode is set here and not in the constructor, so ShowText has to come before the first
    // pass.
    g_lpDirectDraw->SetMode(SCREEN_WIDTH, SCREEN_HEIGHT);
    g_pDirectInput->SetMouseLimits(0, 0, SCREEN_WIDTH - 1, SCREEN_HEIGHT - 1);
}

int32_t CBriefingScreen::RunPass()
{
    // Goes by the button lit in the last pass, so it has to come before m_pLit is cleared.
    g_pDirectInput->SetCursorSprite(g_lpNetwork->GetCursorFrame(m_pLit != nullptr));
    g_pDirectInput->ProcessMouseEvents();
    m_pLit = nullptr;
    TakeInput();
    StepScene();
    if (!g_bSuppressDrawing)
        Draw();
    // The question and the tip come after the scene so that they lie on top of it.
    DrawQuestion();
    DrawTip();
    g_lpDirectDraw->FlipSurface();
    m_Sounds.Update();
    if (m_nResult != 0)
    {
        m_Sounds.Play(CLICK);
        g_pDirectInput->SetCursorSprite(nullptr);
    }
    // Handed out once and cleared, so the next pass begins with 0 again.
    return std::exchange(m_nResult, 0);
}

// What the player did while the screen was loading was meant for the one before, and so is what is still
// held.
void CBriefingScreen::TakeInput()
{
    const CDirectInput& input = *g_pDirectInput;
    if (std::exchange(m_bFirstPass, false))
        return;
    // Once true it stays true. Until the buttons are up or a new press arrives, one still held
    // from the screen before must not scroll the text.
    m_bMouseFree |= input.GetMouseButtons() == 0 || input.GetMouseButtonsPressed() != 0;

    const bool isClicked = input.GetMouseButtonsPressed() == 1;
    for (const Button& button : m_Buttons)
    {
        const ButtonRow& row = RowOf(button.action);
        const bool isOver = row.place.Contains(input.GetMouseX(), input.GetMouseY());
        const bool isStruck = WasStruck(row.key) || WasStruck(row.keyToo);
        if ((!isOver && !isStruck) || !CanPress(button.action))
            continue;
        // A later button in the list replaces an earlier one. The pointer leads into m_Buttons, so
        // that list must not change once the screen runs.
        m_pLit = &button;
        if (isStruck || (isOver && isClicked))
            Press(button.action);
    }
    Scroll();
}

void CBriefingScreen::Scroll()
{
    constexpr int STEP = 8;
    constexpr int WHEEL_STEP = 40;

    const CDirectInput& input = *g_pDirectInput;
    // The furthest scroll, where the end of the text meets the bottom of the window.
    const int last = m_nTextHeight - TEXT.Height();
    const auto scroll =
        [&](BriefingAction action, int direction, bool wheel, int lineKey, int pageKey, int endKey)
    {
        // Used without a test for a hit, so each screen has to list both scroll buttons.
        const auto button = std::ranges::find(m_Buttons, action, &Button::action);
        // Unlike Press, this goes on in every pass while the mouse button stays down.
        const bool isHeld = m_pLit == &*button && m_bMouseFree &&
                            (input.GetMouseButtons() == 1 || input.GetMouseButtonsPressed() == 1);
        const bool isPaged = input.WasKeyStruck(pageKey);
        const bool isAtEnd = input.IsKeyDown(endKey);
        if (!isHeld && !isPaged && !isAtEnd && !wheel && !input.IsKeyDown(lineKey))
            return;
        m_pLit = &*button;
        // Home and End outrank the rest. Otherwise holding moves 8 a pass, the wheel 8 + 40 = 48
        // and a page key 354, before the clamp below.
        if (isAtEnd)
            m_nScroll = direction < 0 ? 0 : last;
        else
            m_nScroll += direction * ((isPaged ? TEXT.Height() : STEP) + (wheel ? WHEEL_STEP : 0));
        m_nScroll = std::clamp(m_nScroll, 0, last);
    };
    scroll(BriefingAction::ScrollUp, -1, input.m_bWheelUp, SCAN_UP, SCAN_PAGE_UP, SCAN_HOME);
    scroll(BriefingAction::ScrollDown, 1, input.m_bWheelDown, SCAN_DOWN, SCAN_PAGE_DOWN, SCAN_END);
}

void CBriefingScreen::Draw() const
{
    SetClipRect(0, 0, SCREEN_WIDTH - 1, SCREEN_HEIGHT - 1);
    if (m_lpBackground)
        BlitFrameToBackBuffer(0, 0, m_lpBackground.get(), true);
    else
        g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    DrawScene();

    // What moves around the window stays behind its ground.
    SetClipRect(WINDOW.left, WINDOW.top, WINDOW.right, WINDOW.bottom);
    // The same picture again, clipped to the window, covers what the scene drew there.
    if (m_lpBackground)
        BlitFrameToBackBuffer(0, 0, m_lpBackground.get(), true);
    else
        m_Drawing.Outline(WINDOW, m_Drawing.Pixel(SkinDrawing::DARK));
    // The corner and the buttons reach beyond the window, so the whole screen is opened again.
    SetClipRect(0, 0, SCREEN_WIDTH - 1, SCREEN_HEIGHT - 1);
    DrawText();
    BlitFrameToBackBuffer(75, 95, m_lpCorner.get());

    for (const Button& button : m_Buttons)
        DrawButton(button);
}

void CBriefingScreen::DrawText() const
{
    const InterfaceColour colour = m_Drawing.Colour(SkinDrawing::DARK);
    const SurfaceLock screen;
    for (const TextBlock& block : m_Text)
    {
        // A line that the buttons would cut in half waits until it is scrolled up.
        const int top = block.top - m_nScroll;
        const int room = TEXT.Height() - top;
        // Blocks are stacked downwards, so when one has no room for a line, those after it are not
        // tried.
        if (room < block.font->m_nHeight)
            break;
        // Ends the window after the block's last whole line. With lines of 20 and top 0, 354 % 20
        // = 14 is cut off and 340 remains, 17 lines. Scrolled by 10, room is 364 and the cut only
        // 4, so the window ends at 350, again between two lines.
        const PixelView window =
            screen.Part(TEXT.left, TEXT.top, TEXT.Width(), TEXT.Height() - room % block.font->m_nHeight);
        block.font->DrawTextFromTop(0, top, block.text, colour.red, colour.green, colour.blue, window);
    }
}

// Also says whether there is more to read.
bool CBriefingScreen::IsOfUse(BriefingAction action) const
{
    // This decides only the look. TakeInput goes by CanPress, so a scroll button that is dark at
    // its limit can still become m_pLit.
    switch (action)
    {
    case BriefingAction::ScrollUp:
        return m_nScroll > 0;
    case BriefingAction::ScrollDown:
        // With the least height of 400 this holds up to a scroll of 45.
        return m_nScroll < m_nTextHeight - TEXT.Height();
    default:
        return CanPress(action);
    }
}

// The background already shows the buttons unlit, so one that is neither lit nor out of use needs
// no drawing. Outlines stand in where there is no background or no lit picture.
void CBriefingScreen::DrawButton(const Button& button) const
{
    const ButtonRow& row = RowOf(button.action);
    // Compares addresses, so the button passed in has to be the one in m_Buttons and not a copy.
    const bool isLit = &button == m_pLit;
    if (!IsOfUse(button.action))
    {
        const int width = button.lit ? button.lit->Width() : row.place.Width();
        const int height = button.lit ? button.lit->Height() : row.place.Height();
        DarkenRect16(row.litPlace.x, row.litPlace.y, width, height);
    }
    else if (isLit && button.lit)
        BlitFrameToBackBuffer(row.litPlace.x, row.litPlace.y, button.lit.get());
    else if (!m_lpBackground || isLit)
        m_Drawing.Outline(row.place, m_Drawing.Pixel(isLit ? SkinDrawing::BRIGHT : SkinDrawing::DARK));
}

std::string CBriefingScreen::TipOf(BriefingAction action) const
{
    const int tip = RowOf(action).tip;
    // The sign tells the two sources apart: -7 asks the interface tips for 7, while other values
    // go to NetworkText.
    return tip < 0 ? TextAt(m_InterfaceTips, -tip) : NetworkText(tip);
}

void CBriefingScreen::DrawTip() const
{
    constexpr int ABOVE = 30;

    const CDirectInput& input = *g_pDirectInput;
    const int x = input.GetMouseX();
    const int y = input.GetMouseY();
    // A key can light a button as well, so the mouse has to be over it too, and at rest.
    if (m_pLit && PlaceOf(m_pLit->action).Contains(x, y) && input.IsMouseIdle() && !g_bSuppressDrawing)
        m_Drawing.DrawTooltip(x, y - ABOVE, TipOf(m_pLit->action));
}
