// What the equipment page shows.

#include "campaign/Campaign.h"
#include "campaign/CampaignTexts.h"
#include "campaign/Depot.h"
#include "campaign/Roster.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/PixelFormat.h"
#include "interface/SpecialityIcons.h"
#include "strategic/DisplayModel.h"
#include "strategic/EquipmentPage.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <iterator>

namespace
{

constexpr int SKILL_ROWS = 5;
constexpr int SPECIALITY_ROW = 4;
constexpr ScreenRect SkillPlace(int row)
{
    // Row 4, the speciality, begins at 188 + 40 * 4 = 348. Drawing and Describe both ask here, so
    // that what is seen and what the mouse finds stay together.
    return ScreenRect::Sized(316, 188 + 40 * row, 100, 38);
}

constexpr ScreenRect LOAD = ScreenRect::Sized(222, 485, 340, 10);
constexpr ScreenRect BUDGET = ScreenRect::Sized(658, 140, 32, 150);
constexpr int ICON = 62; // the widest
constexpr int ORDERS_TOP = 320;

// DrawName uses MemberRank as the index as it stands, so the order must be that of the ranks, and
// a further rank needs a further word.
constexpr std::string_view RANKS[] = {
    "Civilian", "Recruit", "Private", "Corporal", "Sergeant", "Lieutenant", "Captain", "Major"};

const MemberRecord& Member(int member)
{
    // Members count from 0 on this page and in the kits, but from 1 in the database. The result is
    // dereferenced at once, so ask only for members that have a record.
    return *g_lpCharacterDatabase->GetMemberById(member + 1);
}

struct Skill
{
    size_t name; // of the texts on backgrounds; the speciality has its own
    int value;   // per cent
    std::string_view about;
};
std::string_view AboutSpeciality(int32_t speciality)
{
    constexpr std::string_view TEXTS[] = {
        "How strong each charge is.",
        "How much one treatment heals.",
        "How long each shield stands.",
        "How long nobody notices anything.",
        "Takes the shape of a creature for half a minute.",
        "How much more can be carried.",
        "All hits do half the harm.",
        "",
        "How much better these hit, and how much harder.",
        "How much better these hit, and how much harder.",
        "How much better these hit, and how much harder.",
        "How much better these hit, and how much harder.",
        "How much more harm these do.",
    };
    // Speciality 1 has the first text. For 0 the subtraction wraps round to the largest size_t,
    // and negative numbers become huge as well, so the one comparison below catches everything
    // outside 1 to 13.
    const auto number = static_cast<size_t>(speciality) - 1;
    return number < std::size(TEXTS) ? TEXTS[number] : std::string_view();
}
Skill SkillOf(const MemberRecord& member, int row)
{
    constexpr int WHOLE_HEALTH = 255;
    switch (row)
    {
    case 0:
        return {8, member.m_nAccuracy, "How often a shot hits."};
    case 1:
        // Health is kept on a scale up to 255, while the other values are taken as they are: 128 *
        // 100 / 255 gives 50 per cent.
        return {10, member.m_nHealth * 100 / WHOLE_HEALTH, "How many wounds are borne."};
    case 2:
        return {9, member.m_nConcealment, "How seldom the brood takes notice."};
    case 3:
        return {25, member.m_nThirdSkill, "How soon others are noticed."};
    default:
        // The 0 is only a filler, since SkillName asks SpecialityName for this row and does not
        // look at the index.
        return {0, member.m_nSkill, AboutSpeciality(member.m_nSpeciality)};
    }
}

std::string SkillName(const MemberRecord& member, int row)
{
    // Rows 0 to 3 find their name through the index in Skill, the last one through the speciality
    // itself, so its title differs from member to member.
    return row == SPECIALITY_ROW ? SpecialityName(member.m_nSpeciality)
                                 : TextAt(g_CampaignTexts.backTexts, SkillOf(member, row).name);
}

// Clips the frame on the right instead of squeezing it, so a bar fills up without its picture
// changing shape. A missing frame or a width of 0 draws nothing.
void DrawPart(const ScreenRect& place, const SpriteFrame* frame, int width)
{
    if (frame && width > 0)
        BlitFramePart(place.left, place.top, frame,
            {place.left, place.top, place.left + width - 1, place.bottom}, BackBuffer());
}

constexpr InterfaceColour Dimmed(InterfaceColour colour)
{
    // Five ninths of each channel: 180 becomes 100. The product is worked out as an int, so 255 *
    // 5 does not overflow before the division.
    const auto dim = [](int channel) { return static_cast<uint8_t>(channel * 5 / 9); };
    return {dim(colour.red), dim(colour.green), dim(colour.blue)};
}

std::string Counted(int count, std::string_view one, std::string_view many)
{
    return std::to_string(count) + ' ' + std::string(count == 1 ? one : many);
}

} // namespace

// Shows the lists as Refresh last built them and changes nothing on the page, so a wrong row or
// column has to be put right there and not here.
void EquipmentPage::Draw() const
{
    DrawMembers();
    DrawName();
    m_Hq.m_pModel->DrawDisplayModel(236, 372);
    DrawSkills();
    DrawStock();
    DrawKit();
    if (!m_Hq.m_bTeams)
        DrawState();
}

void EquipmentPage::DrawMembers() const
{
    constexpr int NAME = 10;
    constexpr int HEALTH = 78;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    const bool isChoosing = shared && shared->Job().IsOpen();
    const auto& wentLast = m_Hq.Squad().m_State;
    for (size_t row = 0; row < m_Members.size(); row++)
    {
        const int member = m_Members[row];
        const ScreenRect place = MemberPlace(static_cast<int>(row));
        const InterfaceColour colour = m_Hq.ColourOf(member);
        // While a shared job is open, the small square stands for members who have a leader;
        // otherwise it stands for those in the state TAKEN. It has the same colour as the name
        // beside it.
        const bool isMarked = isChoosing ? CStrategicScreen::LeaderOf(member) != -1
                                         : wentLast[member] == RosterAssignment::TAKEN;
        if (isMarked)
            FillRect16(place.left + 3, place.top + 6, 4, 4, RgbToPixel16(colour));
        // The nickname gets 78 - 10 - 2 = 66 pixels and is cut to that, so that it does not run
        // into the health bar.
        drawing.Text(place.left + NAME, place.top,
            drawing.m_Small.Cut(Member(member).m_szNickname, HEALTH - NAME - 2), drawing.m_Small, colour);
        // Bar counts in thousandths and health in per cent, hence the 10.
        drawing.Bar(ScreenRect::Sized(place.left + HEALTH, place.top + 5, place.Width() - HEALTH - 4, 7),
            10 * MemberHealth(member));
        if (member == m_nMember)
            drawing.Outline(place, drawing.Pixel());
    }
}

void EquipmentPage::DrawName() const
{
    constexpr int MIDDLE = 394;
    constexpr int WIDTH = 430;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    // While typing, the text comes from m_szTyped, which is not in the record until FinishTyping
    // has sent it. Otherwise the full name stands here and not the nickname that a click lets the
    // player change.
    const std::string name =
        m_bTyping ? "Nickname: " + m_szTyped + (m_Hq.IsBlinkOn() ? "_" : " ") : Member(m_nMember).m_szName;
    drawing.CentredText(MIDDLE, 104, name, drawing.PickFontForWidth(name, WIDTH));
    drawing.CentredText(MIDDLE, 125, RANKS[MemberRank(m_nMember)], drawing.m_Small);
}

void EquipmentPage::DrawSkills() const
{
    constexpr int BAR = 38; // from the icon's corner
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const MemberRecord& member = Member(m_nMember);
    for (int row = 0; row < SKILL_ROWS; row++)
    {
        const ScreenRect place = SkillPlace(row);
        // The number may go up to 999, but the picture stops at its full width: 130 is written as
        // 130 beside a bar of 62 pixels, and 50 gives 31 pixels.
        const int value = std::clamp(SkillOf(member, row).value, 0, 999);
        const ScreenRect bar = ScreenRect::Sized(place.left + BAR, place.top + 14, 62, 10);
        const int width = bar.Width() * std::min(value, 100) / 100;
        // Without a picture for the bar a plain one is drawn, which takes thousandths instead of a
        // width in pixels.
        if (const SpriteFrame* const picture = m_Hq.m_Graphics.Get(HqPicture::StatsBar))
            DrawPart(bar, picture, width);
        else
            drawing.Bar(bar, 10 * value);
        drawing.Text(bar.left, place.top - 1, std::to_string(value), drawing.m_Small);
    }
    const ScreenRect place = SkillPlace(SPECIALITY_ROW);
    // The icon is centred in the 34 by 38 pixels to the left of the bar: one of 30 by 30 moves 2
    // to the right and 4 down. With no name for the icon or no picture under it, the place stays
    // without one.
    if (const std::string icon = SpecialityIcon(member.m_nSpeciality, m_Hq.m_nSkin); !icon.empty())
        if (const SpriteFrame* const picture = m_Hq.m_Graphics.Load(icon))
            BlitFrameToBackBuffer(
                place.left + (34 - picture->Width()) / 2, place.top + (38 - picture->Height()) / 2, picture);
}

// The middle of the place, in the size that lists and missions have.
void EquipmentPage::DrawIcon(const ScreenRect& place, KitItem item) const
{
    // An item without an icon draws nothing. An icon larger than the place gets a negative offset
    // and sticks out on both sides alike, so the place is no limit to what is drawn.
    if (const SpriteFrame* const icon = g_lpCharacterDatabase->GetItemIcon(item.m_nId, item.m_nClass))
        BlitFrameToBackBuffer(place.left + (place.Width() - icon->Width()) / 2,
            place.top + (place.Height() - icon->Height()) / 2, icon);
}

void EquipmentPage::DrawStock() const
{
    struct Tab
    {
        HqAction action;
        HqPicture lit;
        HqPicture halfLit;
    };
    // The index is compared with m_nTab, so the order here must be that of StockTab.
    constexpr Tab TABS[STOCK_TABS] = {
        {HqAction::WeaponsTab, HqPicture::WeaponsTab, HqPicture::WeaponsTabHalfLit},
        {HqAction::AmmunitionTab, HqPicture::AmmunitionTab, HqPicture::AmmunitionTabHalfLit},
        {HqAction::EquipmentTab, HqPicture::EquipmentTab, HqPicture::EquipmentTabHalfLit}};
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const HqMouse mouse = CStrategicScreen::TakeMouse();
    for (int tab = 0; tab < STOCK_TABS; tab++)
    {
        const ScreenRect& place = PlaceOf(TABS[tab].action);
        const bool isChosen = tab == m_nTab;
        // A tab that is neither chosen nor under the mouse gets nothing drawn over it.
        if (!isChosen && !mouse.IsOver(place))
            continue;
        if (const SpriteFrame* const lit = m_Hq.m_Graphics.Get(isChosen ? TABS[tab].lit : TABS[tab].halfLit))
            BlitFrameToBackBuffer(place.left, place.top, lit);
        else
            drawing.Outline(place, drawing.Pixel(isChosen ? SkinDrawing::BRIGHT : SkinDrawing::DARK));
    }

    if (m_Stock.empty())
        BlitFrameToBackBuffer(
            StockPlace(0).left, StockPlace(0).top, m_Hq.m_Graphics.Get(HqPicture::EmptyStock));
    for (int row = 0; row < STOCK_ROWS; row++)
    {
        const StockRow* const stock = StockAt(row);
        // The rows follow one another without gaps, so the first one without stock ends the list.
        if (!stock)
            break;
        const ScreenRect place = StockPlace(row);
        const ScreenRect icon = ScreenRect::Sized(place.left + 2, place.top + 1, ICON, place.Height() - 2);
        DrawIcon(icon, stock->item);
        InterfaceColour colour = drawing.Colour();
        // Things that have run out can still be in the list, and a click on them can open their
        // file. They are shown darker instead of being left out.
        if (stock->inStock == 0)
        {
            // This darkens pixels that are there already, so it must come after the icon.
            DarkenRect16(icon.left, icon.top, icon.Width(), icon.Height());
            colour = Dimmed(colour);
        }
        // Measured from the right edge, so that the names begin in one line however wide the icons
        // are.
        const int left = place.right - 2 - STOCK_NAME_WIDTH;
        const auto write = [&](int x, int y, std::string_view text, const CFont& font)
        { drawing.Text(x, place.top + y, text, font, colour); };
        write(left, 2, drawing.m_Small.Cut(ItemName(stock->item), STOCK_NAME_WIDTH), drawing.m_Small);
        write(left, 18, std::to_string(stock->weight) + " kg", drawing.m_Small);
        const std::string count = std::to_string(stock->inStock);
        // The width of the number is taken off, so that one digit and three digits end at the same
        // place, 6 pixels before the edge.
        write(place.right - 6 - drawing.m_Plain.GetTextWidth(count), 17, count, drawing.m_Plain);
        // The mark is an item and not a row, so the outline goes with it when the list is scrolled
        // or changes.
        if (stock->item == m_Marked[m_nTab])
            drawing.Outline(place, drawing.Pixel());
    }
}

void EquipmentPage::DrawKit() const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    if (m_Groups.empty())
        BlitFrameToBackBuffer(KitPlace(0).left, KitPlace(0).top, m_Hq.m_Graphics.Get(HqPicture::EmptyKit));
    for (int field = 0; field < KIT_FIELDS; field++)
    {
        const KitGroup* const group = KitAt(field);
        if (!group)
            break;
        const ScreenRect place = KitPlace(field);
        // Beside the picture: its number in missions above, how many below.
        DrawIcon(ScreenRect::Sized(place.right - ICON - 1, place.top, ICON, place.Height()), group->item);
        // A single thing gets no number.
        if (group->count > 1)
            drawing.Text(place.left + 4, place.bottom - 18, std::to_string(group->count), drawing.m_Plain);
        const auto& marks = Kit().m_QuickItems;
        const auto mark = std::ranges::find(marks, group->item);
        // Nothing more is drawn for a field without a mark, so whatever all fields should show
        // belongs above this line.
        if (mark == marks.end())
            continue;
        // The number on the sign is the place in m_QuickItems counted from 1: an item found at
        // index 2 reads 3.
        const ScreenRect sign = ScreenRect::Sized(place.left + 3, place.top + 3, 12, 14);
        drawing.Panel(sign);
        drawing.CentredText(
            sign.left + 6, sign.top, std::to_string(mark - marks.begin() + 1), drawing.m_Small);
    }

    const int32_t load = KitLoad(Kit());
    // At least 1, because both ways of drawing the bar divide by it.
    const int32_t limit = std::max(KitLoadLimit(m_nMember), 1);
    // A load of 30 out of 40 shows 340 * 30 / 40 = 255 pixels of the picture. Above the limit the
    // picture stays at full width, while the numbers beside it tell the true load.
    if (const SpriteFrame* const picture = m_Hq.m_Graphics.Get(HqPicture::LoadBar))
        DrawPart(LOAD, picture, LOAD.Width() * std::min(load, limit) / limit);
    else
        drawing.Bar(LOAD, 1000 * load / limit);
    drawing.Text(
        LOAD.right + 6, LOAD.top - 2, std::to_string(load) + " / " + std::to_string(limit), drawing.m_Small);
}

void EquipmentPage::DrawState() const
{
    constexpr int MIDDLE = (HQ_STATE.left + HQ_STATE.right) / 2;
    constexpr int ROW_HEIGHT = 44;
    constexpr int ROWS = 3;
    const SkinDrawing& drawing = m_Hq.m_Drawing;

    const int32_t room = RoomForOrders();
    drawing.CentredText(MIDDLE, 106, "Budget", drawing.m_Small);
    drawing.CentredText(MIDDLE, 122, std::to_string(room), drawing.m_Small);
    drawing.Outline(BUDGET, drawing.Pixel(SkinDrawing::DARK));
    // The 4 leaves two pixels inside the outline at either end. If the inside is 146 pixels high,
    // half the base budget fills 73. More room than the base budget is held at the full height,
    // while the number above still tells all of it.
    const int height = (BUDGET.Height() - 4) * std::min(room, BaseEquipmentBudget()) / BaseEquipmentBudget();
    // The column stands on the bottom of the outline, so its top has to move with the height.
    FillRect16(BUDGET.left + 2, BUDGET.bottom - 1 - height, BUDGET.Width() - 4, height, drawing.Pixel());

    const std::vector<OrderedKind> orders = ListOrders();
    drawing.CentredText(MIDDLE, ORDERS_TOP - 20, "On order", drawing.m_Small);
    if (orders.empty())
        drawing.CentredText(MIDDLE, ORDERS_TOP, "nothing", drawing.m_Small);
    for (int row = 0; row < ROWS && row < std::ssize(orders); row++)
    {
        // The picture's place is 28 high and the rows are 44 apart, which leaves 16 pixels below
        // it for the number.
        const ScreenRect place =
            ScreenRect::Sized(HQ_STATE.left + 2, ORDERS_TOP + ROW_HEIGHT * row, HQ_STATE.Width() - 4, 28);
        DrawIcon(place, orders[row].item);
        drawing.CentredText(MIDDLE, place.bottom, std::to_string(orders[row].count), drawing.m_Small);
    }
    // With five kinds on order three are drawn and the line says "and 2 more". It counts kinds,
    // not single things.
    if (std::ssize(orders) > ROWS)
        drawing.CentredText(MIDDLE, ORDERS_TOP + ROW_HEIGHT * ROWS + 6,
            "and " + std::to_string(std::ssize(orders) - ROWS) + " more", drawing.m_Small);
}

// --- The three lines

std::string EquipmentPage::TipOf(const HqButton& button) const
{
    // The three kit actions that follow take Shift as "for everybody" in Press, so their tips say
    // so. An action that learns the same there needs its case here too.
    std::string tip = m_Hq.TipText(button.tip);
    switch (button.action)
    {
    case HqAction::RememberKit:
    case HqAction::AsRemembered:
    case HqAction::TakeOff:
        return tip + " (Shift: everybody)";
    case HqAction::About:
        // The button's own tip holds only while the marked item is in the list of the open tab;
        // otherwise tip 21 takes its place.
        return MarkedRow() == -1 ? m_Hq.TipText({21}) : tip;
    default:
        return tip;
    }
}

std::string EquipmentPage::DescribeSkill(int row) const
{
    // The value is told as SkillOf gives it, without the limits that DrawSkills sets for the bar
    // and its number.
    const Skill skill = SkillOf(Member(m_nMember), row);
    return SkillName(Member(m_nMember), row) + ": " + std::to_string(skill.value) + " per cent\r" +
           std::string(skill.about);
}

// The first place that contains the point gives the text, so the order of the checks matters where
// places overlap. The general hint at the end is for points that no check has claimed.
std::string EquipmentPage::Describe(int x, int y) const
{
    if (NAME_PLACE.Contains(x, y))
        return m_bTyping ? "Return: take this name. Escape: leave it as it was."
                         : Member(m_nMember).m_szName + "\rClick: give another nickname.";
    for (size_t row = 0; row < m_Members.size(); row++)
        if (MemberPlace(static_cast<int>(row)).Contains(x, y))
        {
            // This is the member under the mouse, who need not be the one whose kit is shown, so
            // health, load and limit are all asked for by this number and not by m_nMember.
            const int member = m_Members[row];
            return Member(member).m_szName + ", health " + std::to_string(MemberHealth(member)) +
                   " per cent" + (MemberHealth(member) < 100 ? " (40 more each day)" : "") + "\rCarries " +
                   std::to_string(KitLoad(g_lpGameState->m_Kits[member])) + " of " +
                   std::to_string(KitLoadLimit(member)) + ". Click: look at this kit.";
        }
    for (int row = 0; row < SKILL_ROWS; row++)
        if (SkillPlace(row).Contains(x, y))
            return DescribeSkill(row);
    // The hints follow TakeFromStock: with something in stock a click takes it, with nothing there
    // it leads to the file. What the depot has only changes the words. A row without stock gives
    // no text and the search goes on.
    for (int row = 0; row < STOCK_ROWS; row++)
        if (const StockRow* const stock = StockAt(row); stock && StockPlace(row).Contains(x, y))
            return ItemName(stock->item) + ": " + std::to_string(stock->inStock) + " in stock, " +
                   std::to_string(stock->inDepot) + " in the depot\r" +
                   (stock->inStock > 0      ? "Click: take one. With Shift: as many as fit."
                       : stock->inDepot > 0 ? "Click: read about it and order more."
                                            : "Click: read about it.");
    // KitAt counts from the first column in sight, so a field describes what is drawn there now
    // and not a fixed place in the kit. An empty field gives no text of its own.
    for (int field = 0; field < KIT_FIELDS; field++)
        if (const KitGroup* const group = KitAt(field); group && KitPlace(field).Contains(x, y))
            return ItemName(group->item) + (group->count > 1 ? " x " + std::to_string(group->count) : "") +
                   "\rClick: hand one back. With Shift: all.\r"
                   "Right click: mark it for Q in missions. A fourth frees all three.";
    if (LOAD.Contains(x, y))
        return "Carries " + std::to_string(KitLoad(Kit())) + " of " +
               std::to_string(KitLoadLimit(m_nMember)) + ".";
    // The heading of the orders begins at 320 - 20 = 300. Above that the column speaks of the
    // budget, from there on of the orders. This check must stay before the next one, which takes
    // in the whole column.
    if (HQ_STATE.Contains(x, y) && y < ORDERS_TOP - 20)
        return "What may still be ordered, by weight: all kits and finds count.\r"
               "What nobody needs can go back to the depot: open its file.";
    if (HQ_STATE.Contains(x, y))
        return ListOrders().empty()
                   ? "Nothing is on order."
                   : "On order: " + Counted(static_cast<int>(ListOrders().size()), "kind", "kinds") +
                         " of things.\r" +
                         (WaitsForOrder() ? "Nobody has fetched them: they come along with the next order."
                                          : "They come with the next supply run.");
    return "Click on the stock to take something, on the kit to hand it back.\r"
           "Up and Down turn to the next soldier.";
}
