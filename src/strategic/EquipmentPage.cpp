/*
 * Lets the player fill the kits of the members from the stock. Changes to kits and names are not
 * made here: they go out through Decide, and Hear gives the sound or the words for an answer.
 * Update ends with Refresh, which builds the lists anew from the campaign and brings the scroll
 * positions back into range, so that the wheel and the buttons may push them too far. Pointers
 * from StockAt and KitAt lead into these lists and must not be kept beyond the next Refresh.
 */
#include "strategic/EquipmentPage.h"

#include "campaign/Campaign.h"
#include "campaign/Decisions.h"
#include "campaign/Depot.h"
#include "campaign/EquipChanges.h"
#include "campaign/Looks.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/Roster.h"
#include "devices/DirectInput.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "strategic/DisplayModel.h"
#include "strategic/StrategicScreen.h"
#include "strategic/TypedText.h"

#include <algorithm>

namespace
{

constexpr int KIT_COLUMNS = EquipmentPage::KIT_FIELDS / 2;
constexpr ScreenRect STOCK = ScreenRect::Sized(424, 172, 171, 180);

} // namespace

EquipmentPage::EquipmentPage(CStrategicScreen& hq) : HqPage(hq)
{
    // Whoever went last needs something first.
    const auto& states = hq.Squad().m_State;
    const auto last = std::ranges::find(states, RosterAssignment::TAKEN);
    // The states are in the order of the members, so the distance from the start is the member's
    // number. If nobody is in the state TAKEN, the page begins with member 0.
    m_nMember = last == states.end() ? 0 : static_cast<int>(last - states.begin());
}

ScreenRect EquipmentPage::MemberPlace(int row)
{
    return ScreenRect::Sized(HQ_CHOICES.left + 2, 106 + 16 * row, HQ_CHOICES.Width() - 4, 16);
}

ScreenRect EquipmentPage::StockPlace(int row)
{
    constexpr int HEIGHT = 36;
    return ScreenRect::Sized(STOCK.left, STOCK.top + HEIGHT * row, STOCK.Width(), HEIGHT);
}

ScreenRect EquipmentPage::KitPlace(int field)
{
    constexpr int WIDTH = 85;
    constexpr int HEIGHT = 45;
    // Fields run downwards first: 0 is above, 1 below it, and 2 begins the next column at 222 + 85
    // = 307. KitAt relies on this when it skips two groups for each column.
    return ScreenRect::Sized(222 + WIDTH * (field / 2), 392 + HEIGHT * (field % 2), WIDTH, HEIGHT);
}

const KitRecord& EquipmentPage::Kit() const
{
    return g_lpGameState->m_Kits[m_nMember];
}

const StockRow* EquipmentPage::StockAt(int row) const
{
    // A negative sum becomes a huge size_t, so the one comparison rejects rows before the list as
    // well as behind it.
    const auto number = static_cast<size_t>(m_FirstRows[m_nTab] + row);
    return number < m_Stock.size() ? &m_Stock[number] : nullptr;
}

const KitGroup* EquipmentPage::KitAt(int field) const
{
    const auto number = static_cast<size_t>(2 * m_nFirstColumn + field);
    return number < m_Groups.size() ? &m_Groups[number] : nullptr;
}

void EquipmentPage::Enter()
{
    Refresh();
}

void EquipmentPage::Leave()
{
    // Leaving the page accepts the name as typed so far.
    FinishTyping(true);
}

// Takes over what has changed in the campaign.
void EquipmentPage::Refresh()
{
    m_Members.clear();
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (!IsMemberGone(member))
            m_Members.push_back(member);
    // Whoever was shown may be gone by now. All that follows reads the kit of m_nMember, so this
    // has to be settled first.
    if (!m_Members.empty() && std::ranges::find(m_Members, m_nMember) == m_Members.end())
        m_nMember = m_Members.front();

    m_Groups = ListKitGroups(Kit());
    // An odd group needs a column of its own: 7 groups make 4 columns.
    const int columns = (static_cast<int>(m_Groups.size()) + 1) / 2;
    m_nFirstColumn = std::clamp(m_nFirstColumn, 0, std::max(columns - KIT_COLUMNS, 0));
    m_Stock = ListStock(m_nTab, Kit());
    int& firstRow = m_FirstRows[m_nTab];
    firstRow = std::clamp(firstRow, 0, std::max(static_cast<int>(m_Stock.size()) - STOCK_ROWS, 0));
    // New armour shows at once, while unchanged looks let the animation go on.
    m_Hq.m_pModel->LoadDisplayModel(FIRST_MEMBER_APPEARANCE + m_nMember, ArmourOf(Kit()));
}

// --- What the player does

void EquipmentPage::Update(const HqMouse& mouse)
{
    if (m_bTyping)
        Type();
    if (mouse.leftPressed)
    {
        // A second click on the name accepts it, just as a click elsewhere does.
        if (mouse.IsOver(NAME_PLACE) && !m_bTyping)
            StartTyping();
        else
            FinishTyping(true);
    }
    // This comes after FinishTyping, which sends the typed name for m_nMember and so needs the old
    // member still in place.
    for (size_t row = 0; row < m_Members.size(); row++)
        if (mouse.leftPressed && mouse.IsOver(MemberPlace(static_cast<int>(row))))
        {
            PlayClick();
            SelectMember(m_Members[row]);
        }
    // The row may lie outside the list until Refresh at the end of the pass; StockAt gives null
    // for what is not there.
    if (mouse.IsOver(STOCK))
        m_FirstRows[m_nTab] += mouse.wheel;
    for (int row = 0; row < STOCK_ROWS; row++)
        if (const StockRow* const stock = StockAt(row);
            stock && mouse.leftPressed && mouse.IsOver(StockPlace(row)))
        {
            TakeFromStock(*stock, mouse.shift);
            break;
        }
    const bool opensChat = g_lpNetwork->IsSessionOpen();
    if (!m_bTyping && !opensChat && g_pDirectInput->WasKeyStruck(SCAN_RETURN) && MarkedRow() != -1)
        TakeFromStock(m_Stock[MarkedRow()], mouse.shift);
    for (int field = 0; field < KIT_FIELDS; field++)
    {
        const KitGroup* const group = KitAt(field);
        if (!group || !mouse.IsOver(KitPlace(field)))
            continue;
        m_nFirstColumn += mouse.wheel;
        if (mouse.leftPressed)
            GiveBack(*group, mouse.shift);
        else if (mouse.rightPressed)
        {
            PlayClick();
            Decide({.kind = DecisionKind::MarkQuickItem, .member = m_nMember, .item = group->item});
        }
        break;
    }
    // Done on passes without input too, so that changes in the campaign from elsewhere show.
    Refresh();
    m_Hq.m_pModel->Step();
}

void EquipmentPage::SelectMember(int member)
{
    // Otherwise a click on the member already shown would scroll the kit back to its start.
    if (member == m_nMember)
        return;
    m_nMember = member;
    m_nFirstColumn = 0;
}

void EquipmentPage::SelectTab(StockTab tab)
{
    m_nTab = tab;
    // Without this m_Stock would still hold the old tab's list, while the mark and the first row
    // are already the new tab's.
    Refresh();
}

int EquipmentPage::MarkedRow() const
{
    const auto marked = std::ranges::find(m_Stock, m_Marked[m_nTab], &StockRow::item);
    return marked == m_Stock.end() ? -1 : static_cast<int>(marked - m_Stock.begin());
}

void EquipmentPage::MoveMark(int steps)
{
    // The list must not be empty, or the range below would end before it begins. CanPress says no
    // to both actions in that case.
    const auto last = static_cast<int>(m_Stock.size()) - 1;
    const int present = MarkedRow();
    // If the mark is not in the list, the first row in sight takes it, whichever way the step
    // goes.
    const int row = std::clamp(present == -1 ? m_FirstRows[m_nTab] : present + steps, 0, last);
    m_Marked[m_nTab] = m_Stock[row].item;
    int& firstRow = m_FirstRows[m_nTab];
    // Scrolls only as far as it takes to bring the marked row into sight.
    firstRow = std::clamp(firstRow, row - STOCK_ROWS + 1, row);
}

void EquipmentPage::TakeFromStock(const StockRow& row, bool many)
{
    // Counted from the last answer to a Give, which Hear notes in m_nGivenPass: 29 passes later an
    // empty row is refused, 30 passes later it opens its file.
    constexpr unsigned QUICK_HAND = 30; // passes
    m_Marked[m_nTab] = row.item;
    if (row.inStock == 0)
    {
        // Whoever clicks for more than there is does not ask for a file.
        if (m_nGivenPass > 0 && m_Hq.Pass() - m_nGivenPass < QUICK_HAND)
            return m_Hq.Refuse("That was the last one.");
        return ShowFile(row.item, true);
    }
    Decide({.kind = DecisionKind::Give, .member = m_nMember, .many = many, .item = row.item});
}

std::string EquipmentPage::WhyNot(int member, KitItem item)
{
    // Asked before the kit, so that the kit is not blamed when there is nothing left to give.
    if (StockOf(item) == 0)
        return "Somebody else has taken the last one.";
    switch (FitIntoKit(member, item))
    {
    case KitFit::SecondSuit:
        return "One suit of armour is enough.\rHand the other one back first.";
    case KitFit::TooHeavy:
        return "Too heavy: it weighs " +
               std::to_string(g_lpCharacterDatabase->GetItemWeight(item.m_nId, item.m_nClass)) +
               ", and there is room for " +
               std::to_string(KitLoadLimit(member) - KitLoad(g_lpGameState->m_Kits[member])) +
               ".\rHand something back first.";
    default:
        return "There is no place left in this kit.";
    }
}

void EquipmentPage::GiveBack(const KitGroup& group, bool many)
{
    Decide({.kind = DecisionKind::HandBack, .member = m_nMember, .many = many, .item = group.item});
}

void EquipmentPage::ShowFile(KitItem item, bool order)
{
    PlayClick();
    m_Hq.ShowFile(PERSONNEL_GROUPS, FindItemKind(item), order);
}

void EquipmentPage::Hear(const DecisionAnswer& answer)
{
    // The player may have turned to another soldier before the answer came, so the member and the
    // item are taken from the decision and not from the page.
    const Decision& decision = answer.decision;
    const bool all = decision.many;
    switch (decision.kind)
    {
    case DecisionKind::Give:
        m_nGivenPass = m_Hq.Pass();
        return answer.result == 0 ? m_Hq.Refuse(WhyNot(decision.member, decision.item)) : PlayClick();
    case DecisionKind::HandBack:
        return answer.result == 0 ? m_Hq.Refuse("Everybody keeps this one.") : PlayClick();
    case DecisionKind::GiveRemembered:
        return m_Hq.TellWhatIsMissing(all || decision.copy ? m_Members : std::vector<int>{decision.member});
    case DecisionKind::Remember:
        return m_Hq.Tell(all ? "All kits are remembered." : "This kit is remembered.");
    default:
        break;
    }
}

void EquipmentPage::Press(HqAction action, const HqMouse& mouse)
{
    // This must come before the action, or the next soldier would get the name typed for this one.
    FinishTyping(true);
    const bool all = mouse.shift;
    const auto next = [this](int steps)
    {
        const auto count = static_cast<int>(m_Members.size());
        const auto present = std::ranges::find(m_Members, m_nMember) - m_Members.begin();
        // Adding the count keeps the remainder from becoming negative: of 6 members, one step back
        // from the first gives (0 - 1 + 6) % 6 = 5, the last.
        SelectMember(m_Members[(static_cast<int>(present) + steps + count) % count]);
    };
    switch (action)
    {
    case HqAction::PreviousSoldier:
        return next(-1);
    case HqAction::NextSoldier:
        return next(1);
    case HqAction::WeaponsTab:
        return SelectTab(WEAPONS_TAB);
    case HqAction::AmmunitionTab:
        return SelectTab(AMMUNITION_TAB);
    case HqAction::EquipmentTab:
        return SelectTab(EQUIPMENT_TAB);
    case HqAction::KitLeft:
        m_nFirstColumn--;
        break;
    case HqAction::KitRight:
        m_nFirstColumn++;
        break;
    case HqAction::StockUp:
        // One row less than a full page, so that a row of the old view stays in sight. Refresh
        // limits the result.
        m_FirstRows[m_nTab] -= STOCK_ROWS - 1;
        break;
    case HqAction::StockDown:
        m_FirstRows[m_nTab] += STOCK_ROWS - 1;
        break;
    case HqAction::PreviousEntry:
        return MoveMark(-1);
    case HqAction::NextEntry:
        return MoveMark(1);
    case HqAction::EverybodyAsRemembered:
        return Decide({.kind = DecisionKind::GiveRemembered, .member = m_nMember, .many = true});
    case HqAction::AsRemembered:
        return Decide({.kind = DecisionKind::GiveRemembered, .member = m_nMember, .many = all});
    case HqAction::KitForEverybody:
        return Decide(
            {.kind = DecisionKind::GiveRemembered, .member = m_nMember, .many = true, .copy = true});
    case HqAction::RememberKit:
        return Decide({.kind = DecisionKind::Remember, .member = m_nMember, .many = all});
    case HqAction::TakeOff:
        return Decide({.kind = DecisionKind::TakeOff, .member = m_nMember, .many = all});
    case HqAction::About:
        return ShowFile(m_Marked[m_nTab], false);
    default:
        break;
    }
}

bool EquipmentPage::CanPress(HqAction action) const
{
    switch (action)
    {
    case HqAction::KitLeft:
        return m_nFirstColumn > 0;
    case HqAction::KitRight:
        // KIT_FIELDS is the first field behind those in sight, so a group there means there is
        // more to scroll to. StockDown asks in the same way.
        return KitAt(KIT_FIELDS) != nullptr;
    case HqAction::StockUp:
        return m_FirstRows[m_nTab] > 0;
    case HqAction::StockDown:
        return StockAt(STOCK_ROWS) != nullptr;
    case HqAction::PreviousEntry:
    case HqAction::NextEntry:
        return !m_Stock.empty();
    case HqAction::AsRemembered:
        // The first place alone decides whether a kit counts as remembered.
        return g_lpCampaign->m_RememberedKits[m_nMember][0] != KitItem();
    default:
        return true;
    }
}

// --- Names

void EquipmentPage::StartTyping()
{
    PlayClick();
    m_bTyping = true;
    m_szTyped = m_szNameBefore = g_lpCharacterDatabase->GetMemberById(m_nMember + 1)->m_szNickname;
    // What was struck before the click must not end up in the name.
    g_pDirectInput->ClearTypedCharacters();
    g_pDirectInput->m_bTextField = true;
}

void EquipmentPage::Type()
{
    const Typing typing = TypeInto(m_szTyped, MemberRecord::LONGEST_NICKNAME, IsNicknameLetter);
    if (typing != Typing::GoesOn)
        FinishTyping(typing == Typing::Accepted);
}

void EquipmentPage::FinishTyping(bool accept)
{
    // Clicks and buttons call this whether or not a name is being typed, so it must do nothing
    // without one.
    if (!m_bTyping)
        return;
    m_bTyping = false;
    g_pDirectInput->m_bTextField = false;
    if (accept && m_szTyped != m_szNameBefore) // a friend may have found another name meanwhile
        Decide({.kind = DecisionKind::Rename, .member = m_nMember, .nickname = m_szTyped});
}
