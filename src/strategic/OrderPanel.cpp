/*
 * Changes the order for one kind of thing and shows the numbers that bear on it. Open notes the
 * order as it stands, Change alters the one in the campaign at once, and Cancel puts the noted one
 * back, so Accept only has to close. Open must come before the rest, which use its kind as an
 * index.
 */
#include "strategic/OrderPanel.h"

#include "campaign/Depot.h"
#include "devices/DirectInput.h"
#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "strategic/FileContents.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>

namespace
{

// The words are drawn only when the picture cannot be had.
struct ButtonRow
{
    std::string_view words;
    HqPicture picture;
    HqPicture lit;
    int key;
    std::string_view about;
};
// In the order of OrderPanel::Button, because Update casts the index of a row to that type.
constexpr ButtonRow BUTTON_ROWS[OrderPanel::BUTTONS] = {
    {"Cancel", HqPicture::OrderCancel, HqPicture::OrderCancelLit, SCAN_ESCAPE,
        "Cancel (Escape)\rLeave the order as it was."},
    {"About", HqPicture::OrderAbout, HqPicture::OrderAboutLit, SCAN_I,
        "About (I)\rRead what this is good for, and back."},
    {"Accept", HqPicture::OrderAccept, HqPicture::OrderAcceptLit, SCAN_RETURN,
        "Accept (Return)\rOrder this and go on reading."},
};

// Below 0 it is to be handed back, unless a soldier has taken it meanwhile.
int32_t OrderOf(int kind)
{
    // With -3 ordered and only 2 still in stock, max(-3, -2) leaves 2 to hand back. Orders above 0
    // pass unchanged.
    return std::max(g_lpCampaign->m_StockOrders[kind], -StockOf(ThingOfKind(kind).item));
}

} // namespace

void OrderPanel::Open(int kind)
{
    m_nKind = kind;
    m_nOrderBefore = g_lpCampaign->m_StockOrders[kind];
    m_bAbout = false;
}

void OrderPanel::Update(const HqMouse& mouse)
{
    for (int button = 0; button < BUTTONS; button++)
        if ((mouse.leftPressed && mouse.IsOver(ButtonPlace(button))) ||
            g_pDirectInput->WasKeyStruck(BUTTON_ROWS[button].key))
        {
            PlayClick();
            // Ends the pass, as Press may have closed the panel, and Change would then use the
            // kind -1 as an index.
            return Press(static_cast<Button>(button));
        }
    const int step = mouse.shift ? 10 : 1;
    if (g_pDirectInput->WasKeyStruck(SCAN_UP))
        Change(step);
    if (g_pDirectInput->WasKeyStruck(SCAN_DOWN))
        Change(-step);
}

void OrderPanel::Press(Button button)
{
    if (button == ABOUT)
    {
        m_bAbout = !m_bAbout;
        return;
    }
    if (button == CANCEL)
        g_lpCampaign->m_StockOrders[m_nKind] = m_nOrderBefore;
    Close();
}

void OrderPanel::Change(int32_t count)
{
    m_bAbout = false; // the numbers are what matters now
    const int32_t before = OrderOf(m_nKind);
    ChangeOrder(m_nKind, count);
    // If the order has moved at all, nothing is refused.
    if (OrderOf(m_nKind) != before)
        return;
    // The order of the cases matters. Asking for fewer can only fail for want of stock; a
    // hand-back that cannot be taken back lacks room; after that, supply in the depot means that
    // room is short, and no supply means that the depot is the limit.
    m_Hq.Refuse(count < 0                  ? "There is nothing more of it to hand back."
                : before < 0               ? "What you have ordered needs this room.\rOrder less of it first."
                : DepotSupply(m_nKind) > 0 ? "No room for more.\rHand back to the depot what nobody needs."
                                           : "The depot has no more of it.");
}

std::string OrderPanel::Describe(int x, int y) const
{
    for (int button = 0; button < BUTTONS; button++)
        if (ButtonPlace(button).Contains(x, y))
            return std::string(BUTTON_ROWS[button].about);
    return "More and fewer (Up and Down) change the order, with Shift by ten.";
}

void OrderPanel::Draw(int x, int y) const
{
    constexpr int WIDTH = 186;
    constexpr int ROW = 24;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const HqMouse mouse = CStrategicScreen::TakeMouse();
    for (int button = 0; button < BUTTONS; button++)
    {
        const ScreenRect place = ButtonPlace(button);
        const ButtonRow& row = BUTTON_ROWS[button];
        const bool isLit = mouse.IsOver(place) || (button == ABOUT && m_bAbout);
        if (const SpriteFrame* const picture = m_Hq.m_Graphics.Get(isLit ? row.lit : row.picture))
        {
            BlitFrameToBackBuffer(place.left, place.top, picture);
            continue;
        }
        drawing.Panel(place);
        drawing.CentredText((place.left + place.right) / 2, place.top + 13, row.words, drawing.m_Small);
    }
    // The description stands where the numbers would be.
    if (m_bAbout)
        return;

    const int32_t order = OrderOf(m_nKind);
    const int32_t coming = g_lpCampaign->m_OrderedItems[m_nKind];
    struct Line
    {
        std::string_view words;
        int32_t number;
    };
    // New orders and what is already coming are one figure: 2 and 3 show as 5 on order. A
    // hand-back shows alone and without its sign, and the note below tells what becomes of the
    // rest.
    const Line lines[] = {
        {"In stock", StockOf(ThingOfKind(m_nKind).item)},
        {"In the depot", DepotSupply(m_nKind)},
        order < 0 ? Line{"To hand back", -order} : Line{"On order", order + coming},
        {"Room in the budget", RoomForOrders()},
    };
    for (const Line& line : lines)
    {
        const std::string number = std::to_string(line.number);
        drawing.Text(x, y, line.words, drawing.m_Plain);
        // Numbers are set flush right, so their digits line up.
        drawing.Text(x + WIDTH - drawing.m_Plain.GetTextWidth(number), y, number, drawing.m_Plain);
        y += ROW;
    }
    std::string note =
        order < 0 && coming > 0
            ? "It goes back when you return to the map. What is on order of it will not come then."
        : order < 0                     ? "It goes back when you return to the map."
        : coming > 0 && WaitsForOrder() ? "Nobody has fetched it. It comes along with the next order."
                                        : "It comes with the next supply run.";
    drawing.m_Small.MeasureWrappedText(note, WIDTH, true);
    drawing.Text(x, y + ROW / 2, note, drawing.m_Small);
}
