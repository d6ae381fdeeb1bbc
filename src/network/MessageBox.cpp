/*
 * Puts a question on the screen, in a frame made of tiles, and turns keys and clicks into an
 * answer. UpdateMessageBox does one pass: it reads the keys, draws frame and text, and lets each
 * button draw itself and report a click. RunMessageBox repeats that in a loop of its own until
 * there is an answer. The tiles have to be loaded beforehand, and without a font the box refuses
 * at once instead of waiting.
 */
#include "devices/DirectInput.h"
#include "devices/OpeningClick.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "platform/Keys.h"
#include "platform/Window.h"
#include "services/Pacing.h"

#include <algorithm>
#include <utility>

namespace
{

// The order is that of TILE_FILES, and each lit button comes right after its plain one, because
// UpdateBoxButton adds 1 to light it.
enum BoxTile
{
    TOP_LEFT,
    TOP,
    TOP_RIGHT,
    LEFT,
    RIGHT,
    BOTTOM_LEFT,
    BOTTOM,
    BOTTOM_RIGHT,
    TICK,
    TICK_LIT,
    CROSS,
    CROSS_LIT,
};
constexpr const char* TILE_FILES[] = {"topleft.spr", "top.spr", "topright.spr", "left.spr", "right.spr",
    "botleft.spr", "bot.spr", "botright.spr", "tick.spr", "tickhilite.spr", "cross.spr", "crosshilite.spr"};

constexpr const char* SIDE_FOLDERS[] = {
    "data/graphics/16-bit/interface/resizemessage/normal/",
    "data/graphics/16-bit/interface/resizemessage/trans/",
    "data/graphics/16-bit/interface/resizemessage/brood/",
    "data/graphics/16-bit/interface/resizemessage/frontend/",
};

constexpr int EDGE_STEP = 22;
// What the corners take of the frame's size; the rest is whole steps.
constexpr int CORNERS_WIDTH = 24;
constexpr int CORNERS_HEIGHT = 18;
constexpr int TEXT_WIDTH = 400;
constexpr int BUTTON_SIZE = 16;

// The answer of a player who cannot give one.
int32_t Refusal(int32_t mode)
{
    // A box with nothing but a tick has no way to say no, so there even Escape and quitting give
    // the tick.
    return mode == BOX_TICK ? ANSWER_TICK : ANSWER_CROSS;
}

// Return agrees and Escape refuses.
int32_t AnswerByKey(int32_t mode)
{
    if (g_pDirectInput->WasKeyPressed(SCAN_ESCAPE))
        return Refusal(mode);
    const bool agrees =
        g_pDirectInput->WasKeyPressed(SCAN_RETURN) || g_pDirectInput->WasKeyPressed(SCAN_KEYPAD_ENTER);
    return !agrees ? ANSWER_OPEN : mode == BOX_CROSS ? ANSWER_CROSS : ANSWER_TICK;
}

} // namespace

void CNetwork::LoadMessageBoxGraphics(int32_t side)
{
    if (side < BOX_NORMAL || side > BOX_FRONT_END)
        return;
    for (size_t i = 0; i < m_lpBoxTiles.size(); i++)
        m_lpBoxTiles[i] = LoadImageFromDir(SIDE_FOLDERS[side], TILE_FILES[i]);
}

int32_t CNetwork::UpdateMessageBox(std::string_view text, int32_t mode, bool takesKeys)
{
    // Screens have read the keys of their pass already, loops of their own have not.
    int32_t key = takesKeys ? AnswerByKey(mode) : ANSWER_OPEN;
    g_pDirectInput->ReadKeyboard();
    // Looks once before and once after the keyboard is read, so that a key counts in either case.
    // Taking the smaller value counts on ANSWER_OPEN being greater than both answers.
    if (takesKeys)
        key = std::min(key, AnswerByKey(mode));
    g_pDirectInput->ClearKeys();
    g_pDirectInput->SetCursorSprite(GetCursorFrame());
    g_pDirectInput->SetCursorHotSpot(0, 0);
    // Nobody could read the question.
    if (!m_lpFont || text.find_first_not_of(" \r") == std::string_view::npos)
        return Refusal(mode);

    std::string wrapped(text);
    m_lpFont->MeasureWrappedText(wrapped, TEXT_WIDTH, true);
    const int textWidth = m_lpFont->GetTextWidthMultiline(wrapped);
    const int lines = 1 + static_cast<int>(std::count(wrapped.begin(), wrapped.end(), '\r'));
    const int textHeight = lines * m_lpFont->m_nHeight;

    // 46 is CORNERS_WIDTH and one more step, so whole edge tiles fit between the corners: a text
    // of 100 gives 88 + 46 = 134, and 134 - 24 is 5 steps. The frame is 25 to 46 pixels wider than
    // the text.
    const int width = textWidth - textWidth % EDGE_STEP + 46;
    constexpr int ROOM = 14; // that a whole number of edges leaves above and below the text
    // 40 is CORNERS_HEIGHT and one step. A text of 50 leaves 6 over and gets 44 + 40 = 84; one of
    // 60 leaves 16, more than ROOM, and gets another step: 44 + 40 + 22 = 106.
    const int height =
        textHeight - textHeight % EDGE_STEP + 40 + (textHeight % EDGE_STEP > ROOM ? EDGE_STEP : 0);
    const SurfaceLock screen;
    const int x = (screen.width - width) / 2;
    const int y = (screen.height - height) / 2;
    const int buttonX = (screen.width - BUTTON_SIZE) / 2;
    // The button ends 4 pixels above the lower edge of the frame: 16 for its own height, then 4
    // more.
    const int buttonY = (screen.height + height - 32) / 2 - 4;

    FillRect16(x, y, width, height, 0);
    DrawFrameTiles(x, y, width, height);
    // In the middle of what the buttons leave free.
    int row = (y + buttonY - textHeight) / 2;
    for (std::string_view rest = wrapped; !rest.empty(); row += m_lpFont->m_nHeight)
    {
        const std::string_view line = rest.substr(0, rest.find('\r'));
        // Takes the line and its '\r' away. The last line has none, and the minimum keeps the cut
        // within the text.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        const int left = (screen.width - m_lpFont->GetTextWidth(line)) / 2;
        m_lpFont->DrawTextFromTop(left, row, line, 255, 255, 255, screen);
    }

    if (mode != BOX_TICK_AND_CROSS)
        return std::min(
            key, UpdateBoxButton(buttonX, buttonY, mode == BOX_TICK ? ANSWER_TICK : ANSWER_CROSS));
    const int32_t tick = UpdateBoxButton(buttonX - 20, buttonY, ANSWER_TICK);
    const int32_t cross = UpdateBoxButton(buttonX + 4, buttonY, ANSWER_CROSS);
    // Both buttons have been updated by now, whatever the first one said, since that call also
    // draws them.
    return std::min({key, tick, cross});
}

int32_t CNetwork::UpdateBoxButton(int x, int y, MessageBoxAnswer answer) const
{
    const int mouseX = g_pDirectInput->GetMouseX();
    const int mouseY = g_pDirectInput->GetMouseY();
    // The border itself does not count: with x at 100, the mouse has to be from 101 to 115.
    const bool over = x < mouseX && mouseX < x + BUTTON_SIZE && y < mouseY && mouseY < y + BUTTON_SIZE;
    const int tile = (answer == ANSWER_TICK ? TICK : CROSS) + (over ? 1 : 0);
    BlitFrameToBackBuffer(x, y, m_lpBoxTiles[tile].get());
    return over && g_pDirectInput->GetMouseButtonsReleased() & 1 ? answer : ANSWER_OPEN;
}

int32_t CNetwork::RunMessageBox(std::string_view text, int32_t mode, const std::function<bool()>& isOver)
{
    constexpr uint32_t PAUSE = 10;
    g_lpDirectDraw->CopyBackToPrimary();
    g_pDirectInput->ReadKeyboard();
    g_pDirectInput->ClearKeys(); // those that have led here
    const bool isChatAllowed = std::exchange(g_pDirectInput->m_bChatAllowed, false); // Return answers the box
    OpeningClick opening;
    m_bBoxWaits = true;
    int32_t answer = ANSWER_OPEN;
    // When isOver ends the loop, the caller gets ANSWER_OPEN, which tells him that nobody has
    // answered.
    while (answer == ANSWER_OPEN && !(isOver && isOver()))
    {
        PumpEvents();
        if (Platform::QuitRequested())
            answer = Refusal(mode);
        else
        {
            g_pDirectInput->ProcessMouseEvents();
            answer = UpdateMessageBox(text, mode, true);
            if ((g_pDirectInput->GetMouseButtonsReleased() & 1) != 0 && opening.IsRepeated())
                answer = ANSWER_OPEN;
            g_lpDirectDraw->CopyBackToPrimary();
            Platform::Sleep(PAUSE);
        }
    }
    m_bBoxWaits = false;
    g_pDirectInput->m_bChatAllowed = isChatAllowed;
    return answer;
}

void CNetwork::DrawMessageFrame(int x, int y, int width, int height) const
{
    // A size that already fits still grows by a whole step: 200 - 24 is 8 steps, so padX is 22.
    // For 210 the remainder is 10 and padX is 12. Half of it goes to each side, which keeps the
    // frame centred.
    const int padX = EDGE_STEP - (width - CORNERS_WIDTH) % EDGE_STEP;
    const int padY = EDGE_STEP - (height - CORNERS_HEIGHT) % EDGE_STEP;
    DrawFrameTiles(x - padX / 2, y - padY / 2, width + padX, height + padY);
}

void CNetwork::DrawFrameTiles(int x, int y, int width, int height) const
{
    const auto sizeOf = [&](BoxTile tile)
    {
        const SpriteFrame* frame = m_lpBoxTiles[tile].get();
        return frame ? std::pair(frame->Width(), frame->Height()) : std::pair(0, 0);
    };
    const auto draw = [&](BoxTile tile, int left, int top)
    { BlitFrameToBackBuffer(left, top, m_lpBoxTiles[tile].get()); };
    const int right = x + width;
    const int bottom = y + height;
    const auto [cornerWidth, cornerHeight] = sizeOf(TOP_LEFT);
    for (int left = x + cornerWidth; left < right - cornerWidth; left += EDGE_STEP)
    {
        draw(TOP, left, y);
        draw(BOTTOM, left, bottom - sizeOf(BOTTOM).second);
    }
    for (int top = y + cornerHeight; top < bottom - cornerHeight; top += EDGE_STEP)
    {
        draw(LEFT, x, top);
        draw(RIGHT, right - sizeOf(RIGHT).first, top);
    }
    // The corners come last, so that they cover an edge tile that runs on beneath them.
    draw(TOP_LEFT, x, y);
    draw(TOP_RIGHT, right - sizeOf(TOP_RIGHT).first, y);
    draw(BOTTOM_LEFT, x, bottom - sizeOf(BOTTOM_LEFT).second);
    draw(BOTTOM_RIGHT, right - sizeOf(BOTTOM_RIGHT).first, bottom - sizeOf(BOTTOM_RIGHT).second);
}
