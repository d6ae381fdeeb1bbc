/*
 * Draws the front end's widgets and lets them react, both in one call of Run per pass. Input comes
 * in as a WidgetInput, the over flag and m_bClicked; results stay in the widget's own fields,
 * where the page can read them, while sounds, the lit cursor and text entry go through CFrontEnd.
 * One-pass results such as m_nClickedRow and m_nTurn are reset at the start of Run, so they have
 * to be read before the next one. Most state is changed before drawing, so that a click shows in
 * the same pass.
 */
#include "frontend/Widgets.h"

#include "devices/ChatLine.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "frontend/FrontEnd.h"

#include <algorithm>

namespace
{

constexpr int ROW_HEIGHT = 15;
constexpr Place FIELD_TEXT = {14, 10}; // from the field's frame
constexpr int END_ARROW = 14;          // height of a list's arrows

// The inside of each frame, which is darkened so that texts can be read on it.
struct PanelBox
{
    FrameList list;
    int x, y, width, height;
};
// BoxOf finds a row by its distance from ListBox, so the rows must keep the order of the FrameList
// values, without gaps.
constexpr PanelBox PANEL_BOXES[] = {
    {FrameList::ListBox, 5, 7, 410, 98},
    {FrameList::EditBox, 4, 7, 410, 28},
    {FrameList::SmallListBox, 3, 6, 196, 99},
    {FrameList::TeamRoster, 5, 6, 411, 169},
    {FrameList::ChatBox, 6, 6, 410, 75},
    {FrameList::AdvancedBox, 5, 6, 411, 225},
    {FrameList::PlayerBox, 5, 6, 266, 99},
    {FrameList::CharacterBox, 20, 4, 98, 116},
};

// Does not check its argument: a list outside ListBox to CharacterBox would read beyond the table.
const PanelBox& BoxOf(FrameList list)
{
    return PANEL_BOXES[static_cast<int>(list) - static_cast<int>(FrameList::ListBox)];
}

void DrawPanel(const CFrontEnd& frontEnd, FrameList list, int x, int y)
{
    const PanelBox& box = BoxOf(list);
    // Darkening comes first, or it would dim the frame's own picture too.
    DarkenRect16(x + box.x, y + box.y, box.width, box.height);
    frontEnd.DrawFrame(list, 0, x, y);
}

// Draws what cannot be used: half of what lies behind shows through.
template <class Draw> void DrawDim(const HitArea& area, const Draw& draw)
{
    // Clears the lowest bit of red, green and blue in a 5-6-5 pixel, so that the shift cannot push
    // a bit into the neighbouring colour. White over black gives 0xF7DE >> 1 = 0x7BEF.
    constexpr uint16_t NO_LOWEST_BITS = 0xF7DE;
    const SurfaceLock screen;
    const PixelView place = screen.Part(area.x1, area.y1, area.x2 - area.x1, area.y2 - area.y1);
    // The copy must be taken before draw() runs, as draw() paints over the same pixels.
    std::vector<uint16_t> behind;
    for (int y = 0; y < place.height; y++)
        behind.insert(behind.end(), place.At(0, y), place.At(0, y) + place.width);
    draw();
    for (int y = 0; y < place.height; y++)
        for (int x = 0; x < place.width; x++)
        {
            uint16_t& pixel = *place.At(x, y);
            const uint16_t other = behind[y * place.width + x];
            // Pixels that draw() left alone are skipped, since averaging a pixel with itself still
            // loses the lowest bits: 0xFFFF would become 0xF7DE. Whatever draw() paints outside
            // the area stays at full strength.
            if (pixel != other)
                pixel = ((pixel & NO_LOWEST_BITS) >> 1) + ((other & NO_LOWEST_BITS) >> 1);
        }
}

} // namespace

Widget::Widget(WidgetTable& page, std::string_view name, const HitArea& hit) : m_Name(name), m_Hit(hit)
{
    // The table holds a plain pointer and does not own the widget, so the widget must stay at its
    // address for as long as the page uses the table. m_Name is only a view, so its characters
    // have to last as long too.
    page.push_back(this);
}

// The glow climbs by two a pass up to 8 and falls by one a pass once the mouse is gone. Clearing
// the lowest bit first keeps the climb on even numbers: 5 becomes 6, 7 becomes 8. A click jumps to
// 10, which holds while the mouse stays. While the front end is leaving, the glow is frozen.
void TextButton::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool over)
{
    if (!frontEnd.IsLeaving())
    {
        if (!over || m_bDisabled)
            m_nGlow = std::max(m_nGlow - 1, 0);
        else if (m_bClicked)
        {
            m_nGlow = 10;
            frontEnd.EndTextEntry();
        }
        else if (m_nGlow < 8)
            m_nGlow = (m_nGlow & ~1) + 2;
        if (over && !m_bDisabled)
            frontEnd.m_bCursorLit = true;
    }
    if (m_bDisabled)
        DrawDim(m_Hit, [&] { frontEnd.DrawFrame(m_List, 0, m_Place.x, m_Place.y); });
    else
        frontEnd.DrawFrame(m_List, m_nGlow / 2, m_Place.x, m_Place.y);
}

void PictureButton::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool over)
{
    if (m_bClicked)
    {
        frontEnd.PlayClick();
        m_nFlash = 5;
    }
    else if (over)
        frontEnd.m_bCursorLit = true;
    // The flash counts down from 5 and odd values are lit, so a click gives lit, dark, lit, dark,
    // lit over five passes, wherever the mouse is. After that the mouse decides again.
    const bool lit = m_nFlash > 0 ? m_nFlash % 2 == 1 : over;
    m_nFlash = std::max(m_nFlash - 1, 0);
    if (lit)
        BlitFrameToBackBuffer(m_Place.x, m_Place.y, frontEnd.m_Graphics.Screen(m_Picture));
}

void Label::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool /*over*/)
{
    frontEnd.DrawText(m_Text, m_Place.x, m_Place.y, m_Font);
}

void Panel::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool /*over*/)
{
    DrawPanel(frontEnd, m_List, m_Place.x, m_Place.y);
}

void TextField::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool over)
{
    // The frame comes first, since its darkening would otherwise cover the text.
    DrawPanel(frontEnd, FrameList::EditBox, m_Place.x, m_Place.y);
    if (over && !m_bDisabled)
        frontEnd.m_bCursorLit = true;
    if (m_bClicked)
    {
        frontEnd.PlayClick();
        frontEnd.BeginTextEntry(*this);
    }

    const int x = m_Place.x + FIELD_TEXT.x;
    const int y = m_Place.y + FIELD_TEXT.y;
    // Typed keys go to the active field alone, and before the text is drawn, so that a letter
    // appears in the pass in which it was typed.
    if (frontEnd.m_pActiveField == this)
        for (const char character : frontEnd.m_TypedKeys)
            Edit(frontEnd, static_cast<uint8_t>(character));
    frontEnd.DrawText(m_Text, x, y, FrontEndFont::Label);
    // Bit 3 of the pass count makes the caret blink: eight passes shown, eight hidden.
    if (frontEnd.m_pActiveField == this && (frontEnd.m_nPassCount & 8) == 0)
    {
        const std::string_view before = std::string_view(m_Text).substr(0, m_nCaret);
        // Measured in the font that draws the text, or the caret would drift away from its letter.
        const int width = frontEnd.m_Graphics.Font(FrontEndFont::Label).GetTextWidth(before);
        frontEnd.DrawText("|", x + width, y, FrontEndFont::Label);
    }
}

void TextField::Edit(CFrontEnd& frontEnd, uint8_t character)
{
    constexpr uint8_t NO_LETTER = 127; // names must not hold it
    // The text belongs to somebody else and may have become shorter since the last key, which
    // would leave the caret beyond its end.
    m_nCaret = std::min(m_nCaret, m_Text.size());
    if (character == '\r')
        frontEnd.EndTextEntry();
    else if (character != NO_LETTER)
        EditLine(m_Text, m_nCaret, character, m_nMaximum);
}

// Old state is brought into line with the rows first, as the page may have changed them since the
// last pass; only then come dragging, wheel and clicks, and the drawing last.
void TextList::Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over)
{
    m_nClickedRow = -1;
    m_nTopRow = std::clamp(m_nTopRow, 0, LastTopRow());
    if (m_nSelected >= static_cast<int>(m_Rows.size()))
        m_nSelected = -1;

    // A grab lasts until the left button is released. It does not depend on over, so the thumb
    // still follows when the mouse slips off the list.
    m_bGrabbed = m_bGrabbed && input.leftHeld;
    if (m_bGrabbed && input.dragging)
    {
        // Maps the way along the track to a top row. In a list from y 160 to 248 the track is 49
        // high; with 20 rows, 6 of them shown, the mouse at 199 gives 25 and so row 14 * 25 / 49 =
        // 7.
        const int way = std::clamp(input.mouseY - m_Hit.y1 - END_ARROW, 0, TrackHeight());
        m_nTopRow = LastTopRow() * way / TrackHeight();
    }
    if (over)
    {
        frontEnd.m_bCursorLit = true;
        if (!m_bDisabled)
        {
            // The wheel is ignored in a pass in which a button goes down, so that one pass does
            // not scroll twice.
            const bool wheel = !input.AnyPressed();
            if (wheel && input.wheelUp)
                ScrollTo(frontEnd, m_nTopRow - 1);
            if (wheel && input.wheelDown)
                ScrollTo(frontEnd, m_nTopRow + 1);
            // The right edge belongs to the scroll bar even when all rows fit and none is drawn; a
            // click there selects nothing.
            if (m_bClicked && input.mouseX > m_Hit.x2 - 17)
                ClickScrollBar(frontEnd, input.mouseY);
            else if (m_bClicked && m_bSelectable)
                ClickRow(frontEnd, input.mouseY);
        }
    }
    DrawRows(frontEnd);
    // Besides hiding a needless bar, this keeps ThumbY from dividing by zero.
    if (LastTopRow() > 0)
        DrawScrollBar(frontEnd);
}

// The reverse of the sum for dragging, to be called only when LastTopRow() is above 0. With the
// top row at 7 of 14, a track of 49 and the list at y 160, the thumb stands at 174 + 24 = 198.
int TextList::ThumbY() const
{
    return m_Hit.y1 + END_ARROW + m_nTopRow * TrackHeight() / LastTopRow();
}

void TextList::DrawRows(const CFrontEnd& frontEnd) const
{
    const int end = std::min(m_nTopRow + m_nShownRows, static_cast<int>(m_Rows.size()));
    for (int row = m_nTopRow; row < end; row++)
    {
        // With marks present the selection is not shown. m_Marks may be shorter than m_Rows; rows
        // beyond its end count as unmarked.
        const bool lit =
            m_Marks.empty() ? row == m_nSelected : row < static_cast<int>(m_Marks.size()) && m_Marks[row];
        frontEnd.DrawText(m_Rows[row], m_Place.x, m_Place.y + ROW_HEIGHT * (row - m_nTopRow),
            lit ? FrontEndFont::Highlight : FrontEndFont::Label);
    }
}

void TextList::DrawScrollBar(const CFrontEnd& frontEnd) const
{
    const int x = m_Hit.x2 - 18;
    DarkenRect16(x + 2, m_Hit.y1 + END_ARROW, 13, m_Hit.y2 - m_Hit.y1 - 2 * END_ARROW);
    frontEnd.DrawFrame(FrameList::Arrows, ARROW_UP, x, m_Hit.y1);
    frontEnd.DrawFrame(FrameList::Arrows, ARROW_DOWN, x, m_Hit.y2 - END_ARROW);
    frontEnd.DrawFrame(FrameList::Arrows, ARROW_LIST_THUMB, x, ThumbY());
}

void TextList::ClickScrollBar(CFrontEnd& frontEnd, int mouseY)
{
    if (LastTopRow() == 0)
        return;
    // One row less than is shown, so that a row of the old page stays in sight: 6 shown rows move
    // by 5.
    const int page = m_nShownRows - 1;
    const int thumb = ThumbY();
    int rows = 0;
    if (mouseY < m_Hit.y1 + END_ARROW)
        rows = -1;
    else if (mouseY > m_Hit.y2 - END_ARROW)
        rows = 1;
    else if (mouseY < thumb - 5)
        rows = -page;
    else if (mouseY > thumb + 20)
        rows = page;
    else
        m_bGrabbed = true;
    // After a grab rows is still 0, so this neither moves the list nor makes a sound.
    ScrollTo(frontEnd, m_nTopRow + rows);
}

void TextList::ClickRow(CFrontEnd& frontEnd, int mouseY)
{
    // With the top row at 3, a click 32 pixels below the upper edge gives 3 + 32 / 15 = 5.
    const int row = m_nTopRow + (mouseY - m_Hit.y1) / ROW_HEIGHT;
    // A click below the last row therefore clears the selection, without a sound.
    m_nSelected = -1;
    if (row >= static_cast<int>(m_Rows.size()))
        return;
    frontEnd.PlayClick();
    m_nSelected = m_nClickedRow = row;
}

void TextList::ScrollTo(CFrontEnd& frontEnd, int topRow)
{
    // Cut to the valid range before the comparison, so that scrolling on at either end stays
    // silent.
    topRow = std::clamp(topRow, 0, LastTopRow());
    if (topRow == m_nTopRow)
        return;
    m_nTopRow = topRow;
    frontEnd.PlayClick();
}

void CheckBox::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool over)
{
    if (over && !m_bDisabled)
        frontEnd.m_bCursorLit = true;
    if (m_bClicked)
    {
        frontEnd.PlayClick();
        m_bTicked = !m_bTicked;
    }
    // Kept as one lambda so that the enabled and the dimmed box are drawn by the same steps.
    const auto draw = [&]
    {
        frontEnd.DrawFrame(FrameList::CheckBox, m_bTicked, m_Hit.x2 - 25, m_Hit.y1);
        CFont& font = frontEnd.m_Graphics.Font(FrontEndFont::Label);
        // The font is shared, so its letter spacing is set to 0 for this text only and put back
        // afterwards.
        const int spacing = std::exchange(font.m_nSpacing, 0);
        frontEnd.DrawText(m_Text, m_Hit.x1, m_Hit.y1, FrontEndFont::Label);
        font.m_nSpacing = spacing;
    };
    if (m_bDisabled)
        DrawDim(m_Hit, draw);
    else
        draw();
}

namespace
{

// From a slider's left edge.
constexpr int TRACK_START = 23;
constexpr int TRACK_END = 377;
// Pixels between the thumb's first and last position.
constexpr int THUMB_WAY = 336;
constexpr int SLIDER_WIDTH = 391;
constexpr int SLIDER_HEIGHT = 29;

} // namespace

// Step 0 puts the thumb at TRACK_START, 9 + 14 = 23 from the edge; with 30 steps, step 29 puts it
// 336 further on. A slider with one step would divide by zero.
int Slider::ThumbX() const
{
    return m_Hit.x1 + 9 + m_nStep * THUMB_WAY / (m_nSteps - 1) + 14;
}

void Slider::StepTo(CFrontEnd& frontEnd, int step)
{
    // A value beyond the end, as the volume has one, is left alone by the way up.
    if (step < 0 || (step > m_nStep && step >= m_nSteps))
        return;
    m_nStep = step;
    frontEnd.PlayClick();
}

void Slider::Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over)
{
    const int x = m_Hit.x1;
    const int y = m_Hit.y1;
    m_bGrabbed = m_bGrabbed && input.leftHeld;
    if (m_bGrabbed && input.dragging)
    {
        const int way = std::clamp(input.mouseX - x - TRACK_START, 0, THUMB_WAY);
        // Rounds down, so the last step is reached only at the very end of the way: with 30 steps,
        // 168 of 336 gives 14. It bypasses StepTo, so dragging makes no click sound.
        m_nStep = (m_nSteps - 1) * way / THUMB_WAY;
    }
    if (over)
        frontEnd.m_bCursorLit = true;
    // The hit area may be larger than the drawn frame; outside the frame the cursor lights up but
    // nothing moves.
    if (over && input.mouseX < x + SLIDER_WIDTH && input.mouseY < y + SLIDER_HEIGHT)
    {
        const int thumb = ThumbX();
        if (!input.AnyPressed() && input.wheelUp)
            StepTo(frontEnd, m_nStep + 1);
        if (!input.AnyPressed() && input.wheelDown)
            StepTo(frontEnd, m_nStep - 1);
        // A click left of the thumb steps down, one to its right or on the right arrow steps up,
        // and one on the thumb itself, 25 pixels wide, grabs it.
        if (input.mouseX < thumb)
        {
            if (m_bClicked)
                StepTo(frontEnd, m_nStep - 1);
        }
        else if (input.mouseX > x + TRACK_END || input.mouseX > thumb + 25)
        {
            if (m_bClicked)
                StepTo(frontEnd, m_nStep + 1);
        }
        else if (m_bClicked)
            m_bGrabbed = true;
    }

    DrawPanel(frontEnd, FrameList::EditBox, x, y);
    DarkenRect16(x + TRACK_START, y + 14, 354, 13);
    frontEnd.DrawFrame(FrameList::Arrows, ARROW_LEFT, x + 9, y + 12);
    frontEnd.DrawFrame(FrameList::Arrows, ARROW_RIGHT, x + TRACK_END, y + 12);
    frontEnd.DrawFrame(FrameList::Arrows, ARROW_SLIDER_THUMB, ThumbX(), y + 12);
}

void ChoiceField::Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over)
{
    const int count = static_cast<int>(m_Choices.size());
    // Without choices there is nothing to index, and the remainder below would divide by zero.
    if (count == 0)
        return;
    if (over && !m_bDisabled)
    {
        frontEnd.m_bCursorLit = true;
        const bool forward = input.leftPressed || input.wheelUp;
        if (forward || input.rightPressed || input.wheelDown)
        {
            if (count == 1)
                frontEnd.PlayRefusal();
            else
            {
                frontEnd.PlayClick();
                // Going back adds count - 1 instead of subtracting 1, which keeps the sum from
                // turning negative: of 4 choices, 0 goes to 3.
                m_nChosen = (m_nChosen + (forward ? 1 : count - 1)) % count;
            }
        }
    }
    // Whoever replaces m_Choices must keep m_nChosen within them, as it is not checked here.
    frontEnd.DrawText(m_Choices[m_nChosen], m_Place.x, m_Place.y, FrontEndFont::Highlight);
}

void SlotSelector::Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over)
{
    m_nTurn = 0;
    DrawPanel(frontEnd, m_List, m_Place.x, m_Place.y);
    if (m_bDisabled)
        return;
    const PanelBox& box = BoxOf(m_List);
    // The arrows are placed from the inside of the frame. For CharacterBox, with its inside at 20,
    // 4 and 98 wide, the left arrow starts at x1 + 1, the right one at x1 + 106, and both areas at
    // y1 + 39.
    const int left = m_Hit.x1 + box.x - 19;
    const int right = m_Hit.x1 + box.x + box.width - 12;
    const int top = m_Hit.y1 + box.y + 35;
    const HitArea leftArrow{left, top, m_Hit.x1 + 25, top + 40};
    const HitArea rightArrow{right, top, right + 27, top + 40};
    const bool overLeft = over && leftArrow.Contains(input.mouseX, input.mouseY);
    const bool overRight = over && rightArrow.Contains(input.mouseX, input.mouseY);
    frontEnd.m_bCursorLit |= over && !input.leftHeld;
    const auto drawArrow = [&](const HitArea& place, int frame, int y, bool isLit)
    {
        const auto draw = [&] { frontEnd.DrawFrame(FrameList::Arrows, frame, place.x1, y); };
        // An arrow is at full strength only under the mouse with the left button up, so it dims
        // while the button is held.
        if (isLit && !input.leftHeld)
            draw();
        else
            DrawDim(place, draw);
    };
    drawArrow(leftArrow, ARROW_SKIN_RIGHT, top, overLeft);
    drawArrow(rightArrow, ARROW_SKIN_LEFT, top + 1, overRight);
    // A click on the frame between the arrows asks for no turn.
    if (m_bClicked)
        m_nTurn = overLeft ? -1 : overRight ? 1 : 0;
}
