/*
 * Lays out items as stacks in a grid of three columns, paints them, and turns a screen point back
 * into an item, a tip or a place to drop on. The base class does the grid and its scrolling and
 * asks the derived panel for its stacks anew at each paint, hit test and scroll; only the top row
 * is remembered in between. The pack puts a hand field and a weight bar above the grid, while the
 * heap gathers whatever is within its soldier's reach. No item is moved here.
 */
#include "interface/ItemPanels.h"

#include "campaign/CharacterDatabase.h"
#include "display/FrameBlits.h"
#include "interface/ItemOrders.h"
#include "interface/OwnSoldiers.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"

#include <algorithm>
#include <utility>

namespace
{

constexpr int COLUMNS = 3;
constexpr int FIELD_WIDTH = 63;
constexpr int FIELD_HEIGHT = 32;
constexpr int MARGIN = 4;

// Its rounds, uses or points; -1 for what has none to count.
int CountIn(int item)
{
    const ItemRecord& record = Item(item);
    // A gun without a magazine shows 0, unless IsGunLoaded accepts it even so; then there is
    // nothing to count and no number appears.
    if (IsGun(record) && record.Magazine == -1)
        return CPlayerCharacter::IsGunLoaded(item) ? -1 : 0; // some need no magazines
    if (IsGun(record))
        return Item(record.Magazine).Rounds;
    const bool isCounted = record.ItemClass == ITEM_MAGAZINE || record.ItemClass == ITEM_MEDICINE ||
                           record.ItemClass == ITEM_ARMOUR;
    return isCounted ? record.Rounds : -1;
}

std::string WhyNot(int soldier, int item)
{
    // Asked only after CanCarry has refused. With weight 12 and capacity 8 it tells both numbers;
    // if the weight fits, it puts the refusal down to a lack of places. A capacity below zero is
    // told as 0.
    const int weight = g_lpCharacterDatabase->GetItemWeight(Item(item).ItemId, Item(item).ItemClass);
    const int room = std::max(Soldier(soldier).CarryCapacity, 0);
    const std::string reason = weight > room ? "Too heavy: it weighs " + std::to_string(weight) +
                                                   ", and there is room for " + std::to_string(room)
                                             : "There is no place left in the pack";
    return reason + "\rA right click lays something else down";
}

std::string WhatAClickDoes(int soldier, int item, bool isFound)
{
    if (isFound)
        return CanCarry(soldier, item) ? "Click: take it (Shift: all of them)" : WhyNot(soldier, item);
    switch (Item(item).ItemClass)
    {
    case ITEM_MEDICINE:
        return "Click: treat own wounds\rIn hand, U and a click on a mate: treat his\r"
               "Drag it to a mate: he uses it when badly hurt";
    case ITEM_MAGAZINE:
        return "Click: load it";
    case ITEM_ARMOUR:
        return "Is worn";
    default:
        return Soldier(soldier).ItemInHand == item ? "Click: put it away" : "Click: take it in hand";
    }
}

} // namespace

void PaintItemIcon(const ScreenPoint& middle, int item)
{
    const ItemRecord& record = Item(item);
    if (const SpriteFrame* const icon = g_lpCharacterDatabase->GetItemIcon(record.ItemId, record.ItemClass))
        BlitFrameToBackBuffer(middle.x - icon->Width() / 2, middle.y - icon->Height() / 2, icon);
}

// --- Fields

void CItemPanel::PutOnStack(std::vector<Stack>& stacks, int item)
{
    // Rounds are not compared, so a full and a half-empty magazine of one kind share a stack. The
    // first item put there stands for the whole stack: it is the one ItemAt and Tip report.
    const auto isSameKind = [item](const Stack& stack)
    {
        return Item(stack.item).ItemClass == Item(item).ItemClass &&
               Item(stack.item).ItemId == Item(item).ItemId;
    };
    const auto stack = std::ranges::find_if(stacks, isSameKind);
    if (stack == stacks.end())
        stacks.push_back({item, 1});
    else
        stack->count++;
}

PanelBox CItemPanel::FieldBox(int field) const
{
    // Counts fields on the screen, not stacks: field 4 is column 1, row 1, so 63 pixels right of
    // field 0 and 32 below it, however far the list is scrolled.
    return {m_Box.x + MARGIN + field % COLUMNS * FIELD_WIDTH,
        m_Box.y + m_nFieldsTop + field / COLUMNS * FIELD_HEIGHT, FIELD_WIDTH, FIELD_HEIGHT};
}

PanelBox CItemPanel::ScrollBox() const
{
    constexpr int WIDTH = 10;
    return {m_Box.x + m_Box.width - WIDTH - 2, m_Box.y + m_nFieldsTop, WIDTH, m_nRows * FIELD_HEIGHT - 1};
}

int CItemPanel::LastRow() const
{
    // Rounds up to whole rows: 14 stacks make 5, and with 4 rows visible the last top row is 1. A
    // list that fits gives 0, which also means there is nothing to scroll.
    const int rows = (static_cast<int>(GetStacks().size()) + COLUMNS - 1) / COLUMNS;
    return std::max(rows - m_nRows, 0);
}

int CItemPanel::ItemAt(const ScreenPoint& point) const
{
    const std::vector<Stack> stacks = GetStacks();
    // The list may have shrunk since the last scroll, so the top row is limited again. PaintInside
    // does the same sum; if they differed, a click would meet another item than the one painted.
    const int first = std::min(m_nTopRow, LastRow()) * COLUMNS;
    for (int field = 0; field < m_nRows * COLUMNS && first + field < std::ssize(stacks); field++)
        if (FieldBox(field).Contains(point))
            return stacks[first + field].item;
    return -1;
}

void CItemPanel::HandleMouse(const MousePass& mouse)
{
    m_nTopRow = std::clamp(m_nTopRow + mouse.wheel, 0, LastRow());
    // What counts is where the button went down: a drag begun on the bar goes on when the pointer
    // slips off it, and one begun in a field does not scroll.
    if (((mouse.held | mouse.pressed) & LEFT_BUTTON) != 0 && ScrollBox().Contains(mouse.pressedAt))
        m_nTopRow = FirstRowAt(mouse.at.y, ScrollBox(), LastRow());
}

std::string CItemPanel::Tip(const ScreenPoint& point) const
{
    const int item = ItemAt(point);
    if (item == -1)
        return {};
    std::string tip = ItemName(Item(item));
    if (const int count = CountIn(item); count != -1)
        tip += ": " + std::to_string(count);
    const bool isFound = !g_lpPlayerCharacter->Carries(m_nSoldier, item);
    return tip + '\r' + WhatAClickDoes(m_nSoldier, item, isFound);
}

static ScreenPoint MiddleOf(const PanelBox& box)
{
    return {box.x + box.width / 2, box.y + box.height / 2};
}

std::optional<ScreenPoint> CItemPanel::Find(std::string_view button) const
{
    // Names count from 1 and mean places on the screen, so "item 1" is the top left field even
    // when scrolled or empty.
    for (int field = 0; field < m_nRows * COLUMNS; field++)
        if (button == "item " + std::to_string(field + 1))
            return MiddleOf(FieldBox(field));
    if (button == "more items" && LastRow() > 0)
        return ScreenPoint{ScrollBox().x + ScrollBox().width / 2, ScrollBox().y + ScrollBox().height - 2};
    return {};
}

void CItemPanel::PaintInside() const
{
    const std::vector<Stack> stacks = GetStacks();
    const int first = std::min(m_nTopRow, LastRow()) * COLUMNS;
    for (int field = 0; field < m_nRows * COLUMNS; field++)
        PaintField(FieldBox(field), first + field < std::ssize(stacks) ? stacks[first + field] : Stack{});
    if (const int last = LastRow(); last > 0)
        m_Style.ScrollBar(ScrollBox(), first / COLUMNS, m_nRows, last + m_nRows);
}

void CItemPanel::PaintField(const PanelBox& field, const Stack& stack) const
{
    m_Style.Outline({field.x, field.y, field.width - 1, field.height - 1});
    if (stack.item == -1)
        return;
    PaintItemIcon({field.x + field.width / 2, field.y + field.height / 2}, stack.item);
    if (stack.count > 1)
        m_Style.TextEndingAt(field.x + field.width - 3, field.y + field.height - m_Style.m_Font.m_nHeight - 1,
            std::to_string(stack.count));
}

// --- The pack

CPackPanel::CPackPanel(const CPanelStyle& style, int soldier)
    : CItemPanel(style, PanelHead::Pack, soldier, PACK_HEIGHT)
{
    m_nRows = 4;
    // 196 - 4 + 1 - 4 * 32 = 65. The 1 makes up for the pixel PaintField leaves free below each
    // outline, so the visible margin is 4.
    m_nFieldsTop = PACK_HEIGHT - MARGIN + 1 - m_nRows * FIELD_HEIGHT;
}

PanelBox CPackPanel::HandBox() const
{
    return {m_Box.x + MARGIN, m_Box.y + PANEL_HEAD_HEIGHT + 6, FIELD_WIDTH, FIELD_HEIGHT};
}

std::vector<CItemPanel::Stack> CPackPanel::GetStacks() const
{
    std::vector<Stack> stacks;
    for (const int32_t item : Soldier(m_nSoldier).Inventory)
        if (item != -1)
            PutOnStack(stacks, item);
    return stacks;
}

int CPackPanel::ItemAt(const ScreenPoint& point) const
{
    return HandBox().Contains(point) ? Soldier(m_nSoldier).ItemInHand : CItemPanel::ItemAt(point);
}

std::optional<ScreenPoint> CPackPanel::Find(std::string_view button) const
{
    return button == "in hand" ? MiddleOf(HandBox()) : CItemPanel::Find(button);
}

DropPlace CPackPanel::PlaceAt(const ScreenPoint& point) const
{
    // All above the grid counts as the hand, the head and the weight bar too, not just the hand
    // field.
    const bool isAboveFields = point.y < m_Box.y + m_nFieldsTop;
    return {.kind = isAboveFields ? DropPlace::HAND : DropPlace::PACK, .soldier = m_nSoldier};
}

void CPackPanel::PaintInside() const
{
    CItemPanel::PaintInside();
    const SoldierRecord& soldier = Soldier(m_nSoldier);
    const PanelBox hand = HandBox();
    // A count of 1 keeps the number away, and an empty hand, -1, leaves just the outline. The
    // bright outline must follow, as PaintField draws its own in the same place.
    PaintField(hand, {soldier.ItemInHand, 1});
    m_Style.Outline({hand.x, hand.y, hand.width - 1, hand.height - 1}, CPanelStyle::BRIGHT);

    const int left = hand.x + hand.width + 4;
    const int right = m_Box.x + m_Box.width - MARGIN;
    if (soldier.ItemInHand != -1)
        m_Style.Text(left, hand.y - 2, m_Style.m_Font.Cut(ItemName(Item(soldier.ItemInHand)), right - left));

    int32_t weight = 0;
    const auto weigh = [&weight](int32_t item)
    {
        if (item != -1)
            weight += g_lpCharacterDatabase->GetItemWeight(Item(item).ItemId, Item(item).ItemClass);
    };
    weigh(soldier.ItemInHand);
    std::ranges::for_each(soldier.Inventory, weigh);
    // CarryCapacity is what can still be added: 30 carried and 10 left show 30 / 40. Overloaded by
    // 5 at 50 it shows 50 / 45, and the bar stops at full width. The 1 keeps the divisor below
    // from being zero.
    const int32_t most = std::max(weight + soldier.CarryCapacity, 1);
    m_Style.Text(left, hand.y + 11, "Weight", CPanelStyle::GREY);
    m_Style.TextEndingAt(right, hand.y + 11, std::to_string(weight) + " / " + std::to_string(most));
    const PanelBox bar{left, hand.y + FIELD_HEIGHT - 7, right - left, 6};
    m_Style.Outline(bar, CPanelStyle::MIDDLE);
    m_Style.Fill({bar.x, bar.y, std::min(bar.width * weight / most, bar.width), bar.height},
        soldier.CarryCapacity < most / 10 ? CPanelStyle::ALARM : CPanelStyle::BRIGHT);
}

// --- What lies there

CHeapPanel::CHeapPanel(const CPanelStyle& style, PanelHead head, int soldier)
    : CItemPanel(style, head, soldier, HEAP_HEIGHT)
{
    m_nRows = 2;
    m_nFieldsTop = HEAP_HEIGHT - MARGIN + 1 - m_nRows * FIELD_HEIGHT;
}

std::vector<CItemPanel::Stack> CHeapPanel::GetStacks() const
{
    std::vector<Stack> stacks;
    // Ascending numbers make the lowest item of a kind stand for its stack. IsEmpty runs this
    // whole search too.
    for (int item = 0; item < MAX_ITEMS; item++)
        if (g_lpPlayerCharacter->IsWithinReach(m_nSoldier, item))
            PutOnStack(stacks, item);
    // Whoever takes one of several finds the next in the same field.
    std::ranges::sort(stacks, {},
        [](const Stack& stack) { return std::pair(Item(stack.item).ItemClass, Item(stack.item).ItemId); });
    return stacks;
}

DropPlace CHeapPanel::PlaceAt(const ScreenPoint& /*point*/) const
{
    return {.kind = DropPlace::HEAP, .soldier = m_nSoldier};
}
