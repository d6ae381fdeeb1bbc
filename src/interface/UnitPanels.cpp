/*
 * Manages the open windows of the soldiers: it places and stacks them, and turns clicks and drags
 * on items into commands. The order of m_Windows is the order on screen, with the front window
 * last, and searches by point run from there. A mouse pass goes through Press, Drag and Release;
 * an item waits in m_Pressed until it has moved far enough to lie in the shared hand. Whatever
 * comes of it is an ItemOrder that Carry refuses or posts to the network. CloseWindow is where
 * each window ends, and it also tells the game when a kneeling soldier is done.
 */
#include "interface/UnitPanels.h"

#include "devices/DirectInput.h"
#include "display/Drawing2D.h"
#include "interface/ButtonDeeds.h"
#include "interface/Camera.h"
#include "interface/InterfaceSounds.h"
#include "interface/MapViewInput.h"
#include "interface/OwnSoldiers.h"
#include "interface/Panels.h"
#include "interface/SettingsPanel.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>
#include <utility>

namespace
{

// Opening a fourth window closes the one furthest back.
constexpr size_t MOST = 3;
constexpr int SCREEN_WIDTH = 640;
constexpr int SCREEN_DEPTH = 480;
// Between the soldiers' strips and the lower panels.
constexpr int ROOM_TOP = 28;
// New windows are placed between these two heights; dragging may take them anywhere on the screen.
constexpr int ROOM_BOTTOM = 345;

bool Overlap(const PanelBox& one, const PanelBox& other)
{
    // Boxes that merely touch don't overlap: one from 0 with width 100 leaves a neighbour at 100
    // alone.
    return one.x < other.x + other.width && other.x < one.x + one.width && one.y < other.y + other.height &&
           other.y < one.y + one.height;
}

} // namespace

// --- Opening

CUnitPanel& CUnitPanels::Open(Window window)
{
    // Closing and adding both shift the elements, so no index or reference to a Window may be kept
    // across this call. The returned panel is owned by pointer and stays where it is.
    if (m_Windows.size() == MOST)
        CloseWindow(0);
    window.openedAt = Platform::Milliseconds();
    return *m_Windows.emplace_back(std::move(window)).panel;
}

int CUnitPanels::FindWindow(PanelHead head, int soldier) const
{
    const auto found = std::ranges::find_if(m_Windows, [&](const Window& window)
        { return window.panel->m_Head == head && window.panel->m_nSoldier == soldier; });
    return found != m_Windows.end() ? static_cast<int>(found - m_Windows.begin()) : -1;
}

void CUnitPanels::TogglePack(int soldier)
{
    // A second call for the same soldier closes the window instead.
    if (const int window = FindWindow(PanelHead::Pack, soldier); window != -1)
        return CloseWindow(window);
    auto pack = std::make_unique<CPackPanel>(m_Style, soldier);
    // The pointer is taken before ownership moves away. The window keeps it next to the panel to
    // reach the items without a cast.
    CItemPanel* const items = pack.get();
    PlaceBesideSoldier(Open({.panel = std::move(pack), .items = items}));
}

void CUnitPanels::ToggleOrders(int soldier)
{
    if (const int window = FindWindow(PanelHead::Orders, soldier); window != -1)
        return CloseWindow(window);
    // No items are given here, and by that ItemAt and PlaceAt know that nothing can be taken from
    // or put into this window.
    PlaceBesideSoldier(Open({.panel = std::make_unique<CSettingsPanel>(m_Style, m_Around.deeds, soldier)}));
}

void CUnitPanels::OpenKneeling(int soldier, PanelHead head)
{
    if (g_nReplayMode != 0)
        return; // whoever played has chosen already
    // Has to come before looking for the pack, as ending the earlier search may close the pack
    // along with its finds.
    EndKneeling(soldier);
    const bool hadPack = FindWindow(PanelHead::Pack, soldier) != -1;
    if (!hadPack)
        TogglePack(soldier);
    // There is one by now, so the index can't be -1.
    Window& pack = m_Windows[FindWindow(PanelHead::Pack, soldier)];
    if (head == PanelHead::Pack)
    {
        // The pack itself is what he kneels for, and closing it will end the kneeling.
        pack.isKneeling = true;
        return;
    }

    // A pack opened just for the finds goes when they go; one that was open before stays.
    pack.cameWithFinds = !hadPack;
    PanelBox& packBox = pack.panel->m_Box;
    // Raised if need be, so that the finds fit below it above the lower panels. A pack that was
    // there already is left in its place.
    if (!hadPack)
        packBox.y = std::min(packBox.y, ROOM_BOTTOM - PACK_HEIGHT - HEAP_HEIGHT);
    // Worked out before the rotation, after which the reference to the pack's window means another
    // element.
    const ScreenPoint below{packBox.x, std::min(packBox.y + packBox.height, SCREEN_DEPTH - HEAP_HEIGHT)};
    std::rotate(m_Windows.begin() + (&pack - m_Windows.data()),
        m_Windows.begin() + (&pack - m_Windows.data()) + 1,
        m_Windows.end()); // so that it does not make way for its own finds
    auto heap = std::make_unique<CHeapPanel>(m_Style, head, soldier);
    CItemPanel* const items = heap.get();
    if (head == PanelHead::Search)
    {
        constexpr SoundEffectId ITEM_FOUND = 139;
        SpeakWord(ITEM_FOUND);
    }
    // Only the finds are marked as kneeling, not the pack, so that one command ends the search and
    // not two.
    CUnitPanel& opened = Open({.panel = std::move(heap), .items = items, .isKneeling = true});
    opened.m_Box.x = below.x;
    opened.m_Box.y = below.y;
}

bool CUnitPanels::IsKneeling(int soldier) const
{
    return std::ranges::any_of(m_Windows,
        [soldier](const Window& window) { return window.isKneeling && window.panel->m_nSoldier == soldier; });
}

// On the side with more room, or on the other one when a window is there already.
void CUnitPanels::PlaceBesideSoldier(CUnitPanel& panel) const
{
    constexpr int DISTANCE = 40;
    constexpr int EDGE = 5;
    // The soldier's place on the whole map less the camera's corner is his place on the screen.
    const ScreenPoint corner = m_Around.camera.Corner();
    const ScreenPoint onMap = WorldToPlayfield(g_lpPlayerCharacter->Position(panel.m_nSoldier));
    const ScreenPoint at{onMap.x - corner.x, onMap.y - corner.y};
    PanelBox& box = panel.m_Box;
    // A soldier at x = 400 and a panel 150 wide give 400 - 40 - 150 = 210 on the left, which is
    // chosen since 400 is beyond the middle at 320. The clamps need a panel no wider than 630 and
    // no higher than 317, or their bounds would cross.
    const int left = std::clamp(at.x - DISTANCE - box.width, EDGE, SCREEN_WIDTH - EDGE - box.width);
    const int right = std::clamp(at.x + DISTANCE, EDGE, SCREEN_WIDTH - EDGE - box.width);
    const bool isLeftWider = at.x > SCREEN_WIDTH / 2;
    box.y = std::clamp(at.y - box.height / 2, ROOM_TOP, ROOM_BOTTOM - box.height);
    box.x = isLeftWider ? left : right;
    if (OverlapsAnother(panel))
        box.x = isLeftWider ? right : left;
    // The soldier stands at the edge of the screen: there is still the whole width.
    if (OverlapsAnother(panel))
        box.x = isLeftWider ? SCREEN_WIDTH - EDGE - box.width : EDGE;
}

bool CUnitPanels::OverlapsAnother(const CUnitPanel& panel) const
{
    return std::ranges::any_of(m_Windows, [&](const Window& window)
        { return window.panel.get() != &panel && Overlap(window.panel->m_Box, panel.m_Box); });
}

// --- Closing

void CUnitPanels::CloseWindow(int window)
{
    // Taken out of the list first, so that the search for the pack below can't find this window
    // again. The panel itself lives until the end of the method, as its head and soldier are still
    // needed.
    const Window closed = std::move(m_Windows[window]);
    m_Windows.erase(m_Windows.begin() + window);
    // Remembered until the next press, for an item that is dropped where this window has just
    // been.
    m_ShutSincePress.push_back(closed.panel->m_Box);
    // Otherwise the pointer would outlive the panel that is being dragged.
    if (m_pMoved == closed.panel.get())
        m_pMoved = nullptr;
    if (!closed.isKneeling)
        return;
    const int soldier = closed.panel->m_nSoldier;
    g_lpNetwork->PostCommand(
        closed.panel->m_Head == PanelHead::Search ? COMMAND_END_SEARCH : COMMAND_CLOSE_PACK,
        {static_cast<uint16_t>(soldier)});
    // Looked up anew, as erasing has shifted the indices.
    if (const int pack = FindWindow(PanelHead::Pack, soldier); pack != -1 && m_Windows[pack].cameWithFinds)
        CloseWindow(pack);
}

template <class Condition> void CUnitPanels::CloseThose(const Condition& condition)
{
    // Finds take their pack with them.
    for (int window = static_cast<int>(m_Windows.size()) - 1; window >= 0;
         window = std::min(window, static_cast<int>(m_Windows.size())) - 1)
        if (condition(m_Windows[window]))
            CloseWindow(window);
}

void CUnitPanels::EndKneeling(int soldier)
{
    // CloseWindow posts the command that ends it, so nothing is left to do here.
    CloseThose(
        [soldier](const Window& window) { return window.isKneeling && window.panel->m_nSoldier == soldier; });
}

void CUnitPanels::CloseAllOf(int soldier)
{
    CloseThose([soldier](const Window& window) { return window.panel->m_nSoldier == soldier; });
}

bool CUnitPanels::Close()
{
    // The answer tells the caller whether there was anything to close. The front window goes
    // first.
    if (m_Windows.empty())
        return false;
    CloseWindow(static_cast<int>(m_Windows.size()) - 1);
    return true;
}

void CUnitPanels::CloseForgotten()
{
    const uint16_t selected = SelectedUnits();
    // Those who were selected at the last call and no longer are. From 0110 to 0010 it is 0100,
    // but somebody is still selected and packs stay open; from 0010 to 0000 they close.
    const uint16_t dropped = m_nSelected & ~selected;
    m_nSelected = selected;
    CloseThose(
        [&](const Window& window)
        {
            const int soldier = window.panel->m_nSoldier;
            if (!IsHere(Soldier(soldier)))
                return true;
            // Packs stay while others are selected, who may get something from them.
            if (!window.isKneeling)
                return dropped != 0 && selected == 0;
            // The cast gives null for a pack, so an empty pack stays open, while an empty heap
            // closes.
            const auto* const heap = dynamic_cast<const CHeapPanel*>(window.items);
            return !g_lpPlayerCharacter->IsKneeling(soldier) || (heap && heap->IsEmpty());
        });

    // A release over something else may not come to HandleMouse, and the item would stay in the
    // hand. It is also dropped from the hand if its owner is gone.
    DraggedItem& dragged = m_Around.hand.item;
    if (dragged.item != -1 &&
        ((g_pDirectInput->GetMouseButtons() & LEFT_BUTTON) == 0 || !IsHere(Soldier(dragged.soldier))))
        dragged = {};
}

// --- The mouse

int CUnitPanels::WindowAt(const ScreenPoint& point) const
{
    for (int window = static_cast<int>(m_Windows.size()) - 1; window >= 0; window--)
        if (m_Windows[window].panel->m_Box.Contains(point))
            return window;
    return -1;
}

bool CUnitPanels::Contains(const ScreenPoint& point) const
{
    return WindowAt(point) != -1;
}

std::string CUnitPanels::Tip(const ScreenPoint& point) const
{
    const int window = WindowAt(point);
    // While an item is dragged the tip would only hide the place to drop it.
    return window == -1 || IsDragging() ? std::string{} : m_Windows[window].panel->Tip(point);
}

DraggedItem CUnitPanels::ItemAt(const ScreenPoint& point) const
{
    const int window = WindowAt(point);
    if (window == -1 || !m_Windows[window].items)
        return {};
    const int soldier = m_Windows[window].panel->m_nSoldier;
    const int item = m_Windows[window].items->ItemAt(point);
    // What lies in this window but isn't carried by its soldier comes from the finds. Shift is
    // read now, at the press, and not again when the item is dropped.
    return {.soldier = soldier,
        .item = item,
        .isFound = item != -1 && !g_lpPlayerCharacter->Carries(soldier, item),
        .wholeStack = g_pDirectInput->IsShiftDown()};
}

void CUnitPanels::HandleMouse(const MousePass& mouse)
{
    // A quick hand presses and lets go within one turn.
    if ((mouse.pressed & LEFT_BUTTON) != 0)
        Press(mouse.pressedAt);
    // Press, drag and release come in this order, so that all three can happen in one pass and a
    // short pull still counts as a drag.
    Drag(mouse);
    if ((mouse.released & LEFT_BUTTON) != 0)
        Release(mouse.at);
    if ((mouse.pressed & RIGHT_BUTTON) != 0)
    {
        // With an item in the hand the right button calls the drag off; otherwise it lays down
        // what is under the pointer.
        if (IsDragging())
            m_Around.hand.item = {};
        else if (const DraggedItem item = ItemAt(mouse.at); item.item != -1)
            Carry(PrepareLayingDown(item));
        // Without this, a left button still held would start a drag of the same item.
        m_Pressed = {};
    }
    // Looked up only now, since the steps above may have closed or reordered windows. The panel
    // gets nothing while a window or item is on the move.
    if (const int window = WindowAt(mouse.at); window != -1 && !m_pMoved && !IsDragging())
        m_Windows[window].panel->HandleMouse(mouse);
}

void CUnitPanels::Press(const ScreenPoint& point)
{
    m_Pressed = {};
    m_pMoved = nullptr;
    // Cleared before the close sign is tested, so that a window shut by this very press is
    // remembered.
    m_ShutSincePress.clear();
    const int window = WindowAt(point);
    if (window == -1)
        return;
    const CUnitPanel& panel = *m_Windows[window].panel;
    // The sign lies within the head and must be asked first, or it would drag the window.
    if (panel.IsCloseSign(point))
    {
        PlayClick();
        return CloseWindow(window);
    }
    if (panel.IsHead(point))
    {
        m_pMoved = &panel;
        // The distance from pointer to corner is kept, so the window doesn't jump to the pointer
        // when it starts to move.
        m_MovedFrom = {panel.m_Box.x - point.x, panel.m_Box.y - point.y};
    }
    m_Pressed = ItemAt(point);
    // The others keep their order: A, B, C with A pressed becomes B, C, A. Drag relies on the
    // moved window being last. The panel pointer survives this, as only its owners change places.
    std::rotate(m_Windows.begin() + window, m_Windows.begin() + window + 1, m_Windows.end()); // to the front
    m_Windows.back().openedAt = Platform::Milliseconds();
}

void CUnitPanels::Drag(const MousePass& mouse)
{
    constexpr int DISTANCE = 6;
    if (m_pMoved)
    {
        PanelBox& box = m_Windows.back().panel->m_Box;
        box.x = std::clamp(mouse.at.x + m_MovedFrom.x, 0, SCREEN_WIDTH - box.width);
        box.y = std::clamp(mouse.at.y + m_MovedFrom.y, 0, SCREEN_DEPTH - box.height);
    }
    // The longer of the two ways counts: 5 across and 5 down is still a click, 6 across is a drag.
    const int moved =
        std::max(std::abs(mouse.at.x - mouse.pressedAt.x), std::abs(mouse.at.y - mouse.pressedAt.y));
    // The exchange empties m_Pressed, so Release sees either a drag or a click, not both.
    if (m_Pressed.item != -1 && moved >= DISTANCE)
        m_Around.hand.item = std::exchange(m_Pressed, {});
}

void CUnitPanels::Release(const ScreenPoint& point)
{
    if (IsDragging())
        Carry(PrepareDrop(m_Around.hand.item, PlaceAt(point)));
    else if (m_Pressed.item != -1)
        Carry(PrepareClick(m_Pressed));
    // Cleared whatever came of it: a refused item needs no way back, since it hasn't left its
    // place.
    m_Around.hand.item = {};
    m_Pressed = {};
    m_pMoved = nullptr;
}

void CUnitPanels::Carry(const ItemOrder& order) const
{
    if (order.isRefused)
        return PlayRefusal();
    // Neither refused nor ordered: nothing happens and nothing is heard.
    if (!order.command)
        return;
    PlayClick();
    if (order.command->type == COMMAND_HOLD_ITEM)
        m_Around.hand.ForgetItemUse();
    g_lpNetwork->PostCommand(*order.command);
}

DropPlace CUnitPanels::PlaceAt(const ScreenPoint& point) const
{
    // Asked in the order in which things cover each other: windows, then panels, then the map. A
    // window without items takes the drop and does nothing with it.
    if (const int window = WindowAt(point); window != -1)
        return m_Windows[window].items ? m_Windows[window].items->PlaceAt(point) : DropPlace{};
    const auto mate = [](int soldier)
    { return soldier != -1 ? DropPlace{.kind = DropPlace::MATE, .soldier = soldier} : DropPlace{}; };
    if (const CPanel* const panel = m_Around.panels.At(point))
        return mate(panel->SoldierAt(point));
    // What was meant for a pack doesn't fall into the street behind it.
    if (std::ranges::any_of(m_ShutSincePress, [&](const PanelBox& box) { return box.Contains(point); }))
        return {};
    const MapTarget target = m_Around.map.FindTarget();
    // A unit goes before the floor it stands on. With neither, mate gives an empty place, as it
    // does for -1.
    if (target.unit == -1 && target.floor)
        return {.kind = DropPlace::FLOOR, .floor = *target.floor};
    return mate(target.unit);
}

PointerShape CUnitPanels::DragPointer() const
{
    // Asks the same questions as Release does, so the pointer shows beforehand what letting go
    // would bring.
    const DropPlace place = PlaceAt({g_pDirectInput->GetMouseX(), g_pDirectInput->GetMouseY()});
    const ItemOrder order = PrepareDrop(m_Around.hand.item, place);
    if (order.isRefused)
        return POINTER_NO_WAY;
    if (!order.command)
        return POINTER_NORMAL;
    return order.command->type == COMMAND_GIVE_ITEM     ? POINTER_GIVE
           : order.command->type == COMMAND_LAY_OR_TAKE ? POINTER_PLACE
                                                        : POINTER_NORMAL;
}

// --- The picture

void CUnitPanels::Paint()
{
    for (auto window = m_Windows.begin(); window != m_Windows.end(); ++window)
    {
        // Two texts, one through the other, could not be read.
        const PanelBox& box = window->panel->m_Box;
        // Only the windows further back are compared, as they are the ones already painted. A
        // window that covers none of them keeps its glass.
        if (std::any_of(m_Windows.begin(), window,
                [&](const Window& behind) { return Overlap(behind.panel->m_Box, box); }))
            FillRect16(box.x, box.y, box.width, box.height, 0);
        window->panel->Paint();
    }
    // Last, so that the item in the hand lies over all windows.
    if (IsDragging())
        PaintItemIcon({g_pDirectInput->GetMouseX(), g_pDirectInput->GetMouseY()}, m_Around.hand.item.item);
}

std::optional<ScreenPoint> CUnitPanels::Find(std::string_view button) const
{
    // Means the front window, the same one that Close would shut.
    if (button == "close" && !m_Windows.empty())
        return m_Windows.back().panel->CloseSign();
    // If several windows have a button of that name, the one nearest the front answers.
    for (const Window& window : std::views::reverse(m_Windows))
        if (const auto place = window.panel->Find(button))
            return place;
    return {};
}
