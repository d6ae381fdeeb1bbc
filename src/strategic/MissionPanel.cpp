/*
 * Shows one city job beside the map and lets the player pick its squad, refill the kits, call the
 * job off or set out. Open takes a slot and a squad, lists the members and lays out the texts.
 * Update then turns keys and clicks into Toggle, ShowOthers or Press, while Draw and Describe read
 * the same state. When somebody plays alone, a change goes straight into m_Squad; with a shared
 * headquarters it goes to that object, and SetSquad puts a squad into the panel. Slot -1 means
 * closed, and whatever looks up the mission needs a real slot.
 */
#include "strategic/MissionPanel.h"

#include "campaign/CityMissions.h"
#include "campaign/Decisions.h"
#include "campaign/Kits.h"
#include "campaign/MissionParameters.h"
#include "campaign/MissionSetUp.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/Stages.h"
#include "devices/DirectInput.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/PixelFormat.h"
#include "frontend/ObjectiveTexts.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "network/Session.h"
#include "strategic/CityJobs.h"
#include "strategic/CityPicture.h"
#include "strategic/CityView.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <tuple>

namespace
{

// In screen pixels. The panel begins at LEFT_SIDE or RIGHT_SIDE, so it covers 140 to 368 or 400 to
// 628 across and 104 to 496 down.
constexpr int WIDTH = 228;
constexpr int HEIGHT = 392;
constexpr int TOP = 104;
constexpr int RIGHT_SIDE = 400;
constexpr int LEFT_SIDE = 140;

// Heights count from TOP: the objective takes 78 to 154, the eleven rows 160 to 336, and the
// buttons 342 to 382. One more row would run into the buttons.
constexpr int ROWS = 11;
constexpr int ROW_HEIGHT = 16;
constexpr int ROWS_TOP = 160;
constexpr int OBJECTIVE_TOP = 78;
constexpr int OBJECTIVE_HEIGHT = 76;
constexpr int INNER_WIDTH = 212;
constexpr int MARGIN = 8;
constexpr InterfaceColour GREY{130, 130, 130};

constexpr SoundEffectId GO_WORD = 129;
constexpr SoundEffectId CANCEL_WORD = 114;

// The words are drawn only when the picture cannot be had; the key is a scan code, and the last
// text is for Describe.
struct ButtonRow
{
    std::string_view words;
    int key;
    HqPicture lit;
    std::string_view about;
};
// Indexed by MissionPanel::Button, so the order has to stay REFILL, CANCEL, GO.
constexpr ButtonRow BUTTON_ROWS[MissionPanel::BUTTONS] = {
    {"Refill", SCAN_E, HqPicture::OverlayUp, "Refill (E)\rGive those who go what they are to carry."},
    {"Cancel", SCAN_ESCAPE, HqPicture::OverlayCancel, "Cancel (Escape)\rBack to the city."},
    {"Go", SCAN_RETURN, HqPicture::OverlayOk, "Go (Return)\rSend the squad and read its briefing."},
};

std::string_view NameOfStreets(int32_t kind)
{
    // Indexed by the kind of location, so 4 gives "Laboratory". Equal names side by side are
    // separate kinds and keep the later ones at their numbers.
    constexpr std::string_view NAMES[] = {"Submarine base", "The ice", "Headquarters", "Command post",
        "Laboratory", "Villas", "Fine shops", "Homes", "Shops", "Poor shops", "Tenements", "Steelworks",
        "Factories", "Docks", "Monastery", "Monastery", "Sewers", "Jungle", "Nest", "Nest", "Hive", "Hive",
        "Hive"};
    return kind >= 0 && kind < std::ssize(NAMES) ? NAMES[kind] : "Unknown place";
}

const CityMission& MissionOf(int slot)
{
    return g_lpCampaign->m_Missions[slot];
}

uint32_t LocalPlayer()
{
    // Needs a session, so callers ask for it only after FindSharedHeadquarters has found
    // something.
    return g_lpNetwork->m_pSession->GetLocalId();
}

bool IsLastBattle(int slot)
{
    return MissionOf(slot).m_nMission == MISSION_MIND; // its squad waits there
}

// Until somebody who cannot go now can.
int32_t HoursUntilFit(int member)
{
    constexpr int FIT = 25;
    constexpr int HEALED_AT_ONCE = 4; // per cent, ten times a day
    const MemberRecord& record = *g_lpCharacterDatabase->GetMemberById(member + 1);
    // Whoever is not hired at present waits for a fixed time instead of healing. The maximum keeps
    // the answer at 1 or more when that time has already passed.
    if (!record.m_bHired)
        return std::max((record.m_nReturnTime - g_lpGameState->m_nStrategicClock) / HOUR + 1, 1);
    // Health 10 lacks 15 points, which makes 15 / 4 + 1 = 4 steps of a tenth of a day each. The
    // added 1 covers the remainder and keeps the result above zero when nothing is lacking.
    const int steps = std::max(FIT - MemberHealth(member), 0) / HEALED_AT_ONCE + 1;
    return steps * (DAY / 10) / HOUR + 1;
}

// The pistol that everybody keeps doesn't count.
const WeaponRecord* GunOf(const KitRecord& kit)
{
    // The first weapon in the order of the kit counts, whatever comes after it. Null means that
    // there is no gun, and callers have to check for it.
    for (const KitItem item : kit.m_Items)
        if (item != STANDARD_ITEM && g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass))
            return g_lpCharacterDatabase->GetWeaponById(item.m_nId);
    return nullptr;
}

bool IsShortOfMagazines(const KitRecord& kit, const WeaponRecord& gun)
{
    constexpr int ENOUGH = 2;
    const auto fits = [&gun](const KitItem& item) { return item.m_nId > 0 && gun.Fires(item.m_nId); };
    // A gun whose ammunition is all built in, or has no equipment record, cannot be short of
    // magazines. Without this test it would count none and be reported for ever.
    const bool takesAny = std::ranges::any_of(gun.m_AmmoIds,
        [](int32_t id)
        {
            const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(id);
            return kind && !kind->IsBuiltIn();
        });
    // Weapons are left out of the count before their id is compared with the gun's ammunition. One
    // fitting item is still too few, two are enough.
    return takesAny &&
           std::ranges::count_if(kit.m_Items, [&](const KitItem& item)
               { return !g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass) && fits(item); }) <
               ENOUGH;
}

} // namespace

RosterAssignment ChooseSquad(const RosterAssignment& last)
{
    constexpr int WHOLE = 90; // per cent
    constexpr int BADLY_HURT = 50;

    std::vector<int> members;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (!IsMemberUnfit(member))
            members.push_back(member);
    // Stable, so members who are equal in all three respects keep the order of the roster.
    std::ranges::stable_sort(members, {},
        [&last](int member)
        {
            const int health = MemberHealth(member);
            const bool canFight = health >= BADLY_HURT && GunOf(g_lpGameState->m_Kits[member]);
            const bool goesAgain = health >= WHOLE && last.m_State[member] == RosterAssignment::TAKEN;
            // False sorts before true. With guns, somebody of the last squad at 92 per cent comes
            // before a newcomer at 100, but at 85 he has lost that preference and comes after him.
            // At 49 even an armed member falls into the same group as those without a gun.
            return std::tuple(!canFight, !goesAgain, -health);
        });
    RosterAssignment squad;
    // Everybody fit is offered in turn and the result is ignored: Assign returns false when there
    // is no more room, so the sorted order decides who gets in.
    for (const int member : members)
        squad.Assign(member, 0, true);
    return squad;
}

// Whoever turns back after an ambush may want to send others.
MissionPanel::MissionPanel(CStrategicScreen& hq)
    : m_Hq(hq), m_Squad(hq.m_Entry.squad),
      m_bChosen(hq.m_Entry.leftMission != -1 && hq.m_Entry.leftMission != g_lpCampaign->m_nInterruptedSlot)
{
}

void MissionPanel::Open(int slot)
{
    // An empty squad doesn't count as a choice, so the player gets a suggestion again.
    m_bChosen = m_bChosen && m_Squad.m_nTaken > 0;
    // The suggestion builds on the squad that the screen was entered with, not on what the panel
    // showed last.
    Open(slot, m_bChosen ? m_Squad : ChooseSquad(m_Hq.m_Entry.squad));
}

void MissionPanel::Open(int slot, const RosterAssignment& squad)
{
    m_nSlot = slot;
    m_Hq.m_OpeningClick = {};
    // Reopen passes m_Squad itself, so the parameter may be the very object that is assigned here.
    // Nothing may change m_Squad before this call. It also has to come before the loop, which runs
    // over the fresh m_Members.
    SetSquad(squad);
    for (const int member : m_Members) // some may have been hurt on their way there
        if (IsMemberUnfit(member))
            m_Squad.Assign(member, 0, false);
    m_nFirstRow = 0;
    const CityMission& mission = MissionOf(slot);
    // Worked out once for each opening and only shown afterwards.
    m_nAmbushChance = AmbushChance(slot);
    // At the city's edge the job cannot be in the middle.
    m_nLeft = PointOf(mission.Cell()).x < RIGHT_SIDE ? RIGHT_SIDE : LEFT_SIDE;
    // Wrapped here to the inner width; Draw and Scroll then work on the finished lines.
    m_Objective.WrapText(BuildObjectiveText(EffectiveMissionNumber(mission), mission.m_nSite), INNER_WIDTH,
        m_Hq.m_Drawing.m_Small);
}

void MissionPanel::SetSquad(const RosterAssignment& squad)
{
    // m_nFirstRow stays as it is, although the list may become shorter: Update clamps it, and
    // whoever uses a row compares its number with the size first.
    m_Squad = squad;
    m_Members.clear(); // a friend may have hired somebody
    // Members are counted from 0 here and in the squad, but their ids in the character database
    // from 1, hence the many "member + 1".
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (!IsMemberGone(member))
            m_Members.push_back(member);
}

void MissionPanel::Close()
{
    // Has to happen while m_nSlot still names the slot. The last battle may stand in this slot,
    // too, and must survive, or it could not be opened again.
    if (m_nSlot == CCampaign::OWN_MISSION && !IsLastBattle(m_nSlot))
        g_lpCampaign->m_Missions[m_nSlot] = {};
    m_nSlot = -1;
}

ScreenRect MissionPanel::Place() const
{
    return ScreenRect::Sized(m_nLeft, TOP, WIDTH, HEIGHT);
}

ScreenRect MissionPanel::RowPlace(int row) const
{
    // Row 0 begins at 264 and row 10 at 424. Update, Describe and Draw all take the place from
    // here, so clicks and picture agree.
    return ScreenRect::Sized(m_nLeft + MARGIN, TOP + ROWS_TOP + ROW_HEIGHT * row, INNER_WIDTH, ROW_HEIGHT);
}

ScreenRect MissionPanel::ButtonPlace(int button) const
{
    // Buttons are 68 wide with gaps of 4: the third ends at 8 + 144 + 68 = 220, which leaves the
    // same margin on the right as on the left.
    return ScreenRect::Sized(m_nLeft + MARGIN + 72 * button, TOP + 342, 68, 40);
}

std::string MissionPanel::WhyNotGo() const
{
    // An empty answer from this method means that the squad may go. The number of soldiers is
    // checked first, so a squad that is too small gets that reason even from a player who may not
    // set out anyway.
    if (!IsSquadComplete(m_nSlot, m_Squad))
        return "Too few are chosen: " + std::to_string(RequiredSquad(MissionOf(m_nSlot))) + " have to go.";
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    if (!shared || shared->MaySetOut(LocalPlayer()))
        return {};
    const Session& session = *g_lpNetwork->m_pSession;
    const PlayerNode* const host = session.GetPlayers().Find(session.GetHostId());
    const PlayerNode* const opener = session.GetPlayers().Find(shared->Job().opener);
    // Either player may be missing from the list: without a host node the text says "The host",
    // and an opener who is the host himself is not named twice.
    return (host ? host->name : "The host") + (opener && opener != host ? " or " + opener->name : "") +
           " says when you go.";
}

// The last place is for the friends' names, and the one before it leads to those who find no room.
int MissionPanel::Rows() const
{
    const int places = IsShared() ? ROWS - 1 : ROWS;
    // Alone, 11 members fill 11 rows, but 12 leave 10 rows and the line for the others. With
    // friends there is one place less, so that happens from 11 members on, with 9 rows.
    return std::ssize(m_Members) > places ? places - 1 : places;
}

bool MissionPanel::HasOthers() const
{
    // Rows gives up a place only when the members don't fit, so this is true exactly then, except
    // in the last battle, where nobody is chosen.
    return std::ssize(m_Members) > Rows() && !IsLastBattle(m_nSlot);
}

void MissionPanel::ShowOthers()
{
    const int last = static_cast<int>(m_Members.size()) - Rows();
    // Goes on by a page, stops at the last full one, then starts again. With 25 members and 10
    // rows the first row is 0, 10, 15 and 0 again. Callers check HasOthers first, so last is above
    // 0.
    m_nFirstRow = m_nFirstRow == last ? 0 : std::min(m_nFirstRow + Rows(), last);
}

bool MissionPanel::TakesReturn() const
{
    // Alone, Return is always taken, so that a refusal can be explained. With friends it is left
    // alone while the squad may not go; Enter on the keypad and a click still bring the reason.
    return !IsShared() || WhyNotGo().empty();
}

void MissionPanel::Update(const HqMouse& mouse)
{
    constexpr int WHEEL_STEP = 14;
    const CDirectInput& input = *g_pDirectInput;

    const ScreenRect objective =
        ScreenRect::Sized(m_nLeft + MARGIN, TOP + OBJECTIVE_TOP, INNER_WIDTH, OBJECTIVE_HEIGHT);
    // The wheel serves one of two lists: over the objective it scrolls the text, anywhere else the
    // members.
    if (mouse.IsOver(objective))
        m_Objective.Scroll(mouse.wheel * WHEEL_STEP, OBJECTIVE_HEIGHT);
    else
        m_nFirstRow = std::clamp(
            m_nFirstRow + mouse.wheel, 0, std::max(static_cast<int>(m_Members.size()) - Rows(), 0));

    // The digits count from the first visible row: when m_nFirstRow is 10, the key 1 means member
    // number 10 of the list. Toggle ignores numbers beyond its end.
    for (int key = 0; key < 9; key++)
        if (input.WasKeyStruck(SCAN_1 + key))
            Toggle(m_nFirstRow + key);
    for (int row = 0; row < Rows(); row++)
        if (mouse.leftPressed && mouse.IsOver(RowPlace(row)))
            Toggle(m_nFirstRow + row);
    if (HasOthers() && mouse.leftPressed && mouse.IsOver(RowPlace(Rows())))
    {
        PlayClick();
        ShowOthers();
    }
    // Returns after the first button, because Press may close the panel, and the tests for the
    // next button would then look up slot -1.
    for (int button = 0; button < BUTTONS; button++)
        if ((input.WasKeyStruck(BUTTON_ROWS[button].key) && (button != GO || TakesReturn())) ||
            (button == GO && input.WasKeyStruck(SCAN_KEYPAD_ENTER)) ||
            (mouse.leftPressed && mouse.IsOver(ButtonPlace(button))))
            return Press(button);
}

void MissionPanel::Toggle(size_t row)
{
    if (row >= m_Members.size() || IsLastBattle(m_nSlot))
        return;
    const int member = m_Members[row];
    const bool isTaken = m_Squad.m_State[member] == RosterAssignment::TAKEN;
    const std::string& name = g_lpCharacterDatabase->GetMemberById(member + 1)->m_szNickname;
    // Only joining is refused; somebody who has become unfit can still be taken out.
    if (!isTaken && IsMemberUnfit(member))
        return m_Hq.Refuse(
            name + " cannot go for another " + std::to_string(HoursUntilFit(member)) + " hours.");
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
    {
        // Asked before anything changes. m_Squad is not touched on this path, since the shared
        // headquarters holds the choice for all friends.
        if (const std::string objection = shared->FindObjection(LocalPlayer(), member, !isTaken);
            !objection.empty())
            return m_Hq.Refuse(objection);
        shared->Assign(member, !isTaken);
    }
    else if (!m_Squad.Assign(member, 0, !isTaken))
        return m_Hq.Refuse("Four can go. Leave somebody else at home first.");
    else
        m_bChosen = true;
    PlayClick();
}

void MissionPanel::Press(int button)
{
    SharedHeadquarters* const shared = FindSharedHeadquarters();
    // Checked before the click is heard, so a refused Go neither clicks nor speaks.
    if (const std::string objection = button == GO ? WhyNotGo() : std::string(); !objection.empty())
        return m_Hq.Refuse(objection);
    PlayClick();
    switch (button)
    {
    case REFILL:
        return Refill();
    case CANCEL:
        SpeakWord(CANCEL_WORD);
        // With friends the job is closed through the shared headquarters, as Close would shut only
        // this panel.
        return shared ? shared->CloseJob() : Close();
    case GO:
        SpeakWord(GO_WORD);
        // Here setting out is a decision like any other, and the launch below is left to whoever
        // plays alone.
        if (shared)
            return Decide({.kind = DecisionKind::SetOut});
        // The last battle gets an empty squad, because its people are there already.
        LaunchMission(m_nSlot, IsLastBattle(m_nSlot) ? RosterAssignment() : m_Squad);
        m_Hq.Finish(HQ_LAUNCH);
    }
}

void MissionPanel::Refill()
{
    uint32_t squad = 0;
    // One bit for each member who goes: members 0 and 3 make 1 + 8 = 9. This needs member numbers
    // below 32.
    for (const int member : m_Members)
        if (m_Squad.m_State[member] == RosterAssignment::TAKEN)
            squad |= 1U << member;
    Decide({.kind = DecisionKind::Refill, .members = squad});
}

std::string MissionPanel::Describe(int x, int y) const
{
    for (int button = 0; button < BUTTONS; button++)
        if (ButtonPlace(button).Contains(x, y))
        {
            // A Go that would be refused explains why instead of describing itself.
            const std::string objection = button == GO ? WhyNotGo() : std::string();
            if (button == CANCEL && IsShared())
                return "Cancel (Escape)\rCall the job off, for your friends, too.";
            return objection.empty() ? std::string(BUTTON_ROWS[button].about) : objection;
        }
    for (int row = 0; row < Rows(); row++)
    {
        const auto number = static_cast<size_t>(m_nFirstRow + row);
        // An empty row is passed over and ends at the general hint at the bottom.
        if (!RowPlace(row).Contains(x, y) || number >= m_Members.size())
            continue;
        const int member = m_Members[number];
        const MemberRecord& record = *g_lpCharacterDatabase->GetMemberById(member + 1);
        const bool isTaken = m_Squad.m_State[member] == RosterAssignment::TAKEN;
        // The click is offered only if the shared headquarters would let this player take the
        // soldier out, the same question that Toggle asks.
        if (const SharedHeadquarters* const shared = FindSharedHeadquarters(); isTaken && shared)
            return record.m_szName + "\rGoes along, led by " +
                   g_lpNetwork->m_pSession->GetPlayers().GetPlayerName(m_Squad.m_Owner[member]) + '.' +
                   (shared->FindObjection(LocalPlayer(), member, false).empty() ? " Click: stays at home."
                                                                                : "");
        // Being unfit is tested first, so it wins even over a member who is still marked as going.
        const std::string state =
            IsMemberUnfit(member)
                ? "Cannot go for another " + std::to_string(HoursUntilFit(member)) + " hours."
            : isTaken ? "Goes along. Click: stays at home."
                      : "Stays at home. Click: goes along.";
        return record.m_szName + ", health " + std::to_string(MemberHealth(member)) + " per cent\r" + state;
    }
    if (HasOthers() && RowPlace(Rows()).Contains(x, y))
        return "Click: show the others.";
    if (IsLastBattle(m_nSlot))
        return "Your people wait there. Click on Go when you are ready.";
    return IsShared()
               ? "Click on the names of those whom you want to lead.\rWhoever has opened the job says when "
                 "you go, or the host."
               : "Click on a name: who goes, and who stays at home.\rThen click on Go.";
}

void MissionPanel::Draw(CityPicture& city) const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const ScreenRect place = Place();
    if (const SpriteFrame* const frame = m_Hq.m_Graphics.Get(HqPicture::OverlayBig))
        BlitFrameToBackBuffer(place.left, place.top, frame);
    else
    {
        DarkenRect16(place.left, place.top, WIDTH, HEIGHT); // the city's lights must not disturb the texts
        drawing.Panel(place);
    }
    DrawHead(city);
    m_Objective.Draw(place.left + MARGIN, place.top + OBJECTIVE_TOP, OBJECTIVE_HEIGHT, drawing.Colour());

    if (IsLastBattle(m_nSlot))
        drawing.Text(RowPlace(0).left, RowPlace(0).top, "Four wait there already.", drawing.m_Small);
    else
        for (int row = 0; row < Rows(); row++)
            if (const auto number = static_cast<size_t>(m_nFirstRow + row); number < m_Members.size())
                DrawMember(m_Members[number], RowPlace(row));
    if (HasOthers())
        drawing.Text(RowPlace(Rows()).left, RowPlace(Rows()).top,
            "... and " + std::to_string(std::ssize(m_Members) - Rows()) + " others", drawing.m_Small);
    // This is the place that Rows keeps free when the headquarters is shared.
    if (IsShared() && !IsLastBattle(m_nSlot))
        DrawPlayers(RowPlace(ROWS - 1));

    const HqMouse mouse = m_Hq.TakeMouse();
    for (int button = 0; button < BUTTONS; button++)
    {
        const ScreenRect spot = ButtonPlace(button);
        // Go is dark whenever WhyNotGo has an objection, and blinks when there is none.
        const bool isDark = button == GO && !WhyNotGo().empty();
        const bool isLit = !isDark && (mouse.IsOver(spot) || (button == GO && m_Hq.IsBlinkOn()));
        const SpriteFrame* const picture = m_Hq.m_Graphics.Get(BUTTON_ROWS[button].lit);
        if (picture)
            BlitFrameToBackBuffer(spot.left, spot.top, picture);
        drawing.Outline(spot, drawing.Pixel(isLit ? SkinDrawing::BRIGHT : SkinDrawing::DARK));
        if (!picture)
            drawing.CentredText((spot.left + spot.right) / 2, spot.top + 12, BUTTON_ROWS[button].words,
                drawing.m_Plain, isDark ? SkinDrawing::DARK : SkinDrawing::BRIGHT);
        // Comes last, so that it dims the picture and the outline together.
        if (isDark)
            DarkenRect16(spot.left, spot.top, spot.Width(), spot.Height());
    }
}

void MissionPanel::DrawHead(CityPicture& city) const
{
    constexpr int TEXT_LEFT = 78;
    constexpr int TEXT_WIDTH = 142;
    constexpr int LINE = 16;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const CityMission& mission = MissionOf(m_nSlot);
    const int left = m_nLeft + MARGIN;
    const int top = TOP + MARGIN;
    // The map's cell is enlarged first and the window's frame laid over it; the other way round
    // the cell would cover the frame.
    BlitZoom2x32(left, top,
        city.View().Part(CITY_CELL * mission.m_nX, CITY_CELL * mission.m_nY, CITY_CELL, CITY_CELL));
    BlitFrameToBackBuffer(left, top, m_Hq.m_Graphics.Get(HqPicture::TileWindow));

    // Divisions drop the remainder: less than an hour shows as 0 hours, and a chance of 125
    // thousandths as 12 per cent.
    const std::string lines[] = {
        std::string(LabelOfMission(EffectiveMissionNumber(mission)).name),
        std::string(NameOfStreets(mission.m_nLocationKind)),
        IsPressing(mission) ? std::to_string(TimeLeft(mission) / HOUR) + " hours left" : "No hurry",
        "Ambush: " + std::to_string(m_nAmbushChance / 10) + " per cent",
    };
    for (int i = 0; i < std::ssize(lines); i++)
        drawing.Text(
            m_nLeft + TEXT_LEFT, top + LINE * i, drawing.m_Small.Cut(lines[i], TEXT_WIDTH), drawing.m_Small);
}

// How many soldiers each friend leads, in his colour.
void MissionPanel::DrawPlayers(const ScreenRect& place) const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    // A copy, because sorting by index must not disturb the session's own list. The order then
    // stays the same on every screen.
    std::vector<PlayerNode> players = g_lpNetwork->m_pSession->GetPlayers().m_Nodes;
    std::ranges::sort(players, {}, &PlayerNode::index);
    // At least one player has to be in the list. Four players get 212 / 4 = 53 pixels each, of
    // which the text may fill 49.
    const int width = place.Width() / static_cast<int>(players.size());
    int left = place.left;
    for (const PlayerNode& player : players)
    {
        const InterfaceColour& colour = PLAYER_COLOURS[player.index];
        const std::string text = std::to_string(m_Squad.m_PerPlayer[player.index]) + ' ' + player.name;
        drawing.Text(left, place.top, drawing.m_Small.Cut(text, width - 4), drawing.m_Small, colour);
        left += width;
    }
}

void MissionPanel::DrawMember(int member, const ScreenRect& place) const
{
    // Columns, counted from the left of the row. Each text is cut 2 pixels before the next column
    // begins.
    constexpr int NAME = 14;
    constexpr int HEALTH = 82;
    constexpr int GUN = 118;
    constexpr int MAGAZINE = 203;

    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const MemberRecord& record = *g_lpCharacterDatabase->GetMemberById(member + 1);
    const bool isTaken = m_Squad.m_State[member] == RosterAssignment::TAKEN;
    const bool isUnfit = IsMemberUnfit(member);

    const ScreenRect tick = ScreenRect::Sized(place.left, place.top + 3, 10, 10);
    drawing.Outline(tick, isUnfit ? RgbToPixel16(GREY) : drawing.Pixel());
    if (isTaken)
        FillRect16(tick.left + 2, tick.top + 2, 6, 6, RgbToPixel16(m_Hq.ColourOf(member)));
    const auto write = [&](int x, std::string_view text, int width)
    {
        text = drawing.m_Small.Cut(text, width);
        drawing.Text(
            place.left + x, place.top, text, drawing.m_Small, isUnfit ? GREY : m_Hq.ColourOf(member));
    };
    write(NAME, record.m_szNickname, HEALTH - NAME - 2);
    // The remark takes the room of health, gun and magazines, 82 + 130 = 212, so nothing else is
    // drawn for the unfit.
    if (isUnfit)
        return write(HEALTH, "fit in " + std::to_string(HoursUntilFit(member)) + " hours", 130);
    // The bar gets thousandths: 75 per cent goes in as 750.
    drawing.Bar(ScreenRect::Sized(place.left + HEALTH, place.top + 5, GUN - HEALTH - 6, 7),
        10 * MemberHealth(member));
    const KitRecord& kit = g_lpGameState->m_Kits[member];
    const WeaponRecord* const gun = GunOf(kit);
    write(GUN, gun ? std::string_view(gun->m_szName) : "no gun", MAGAZINE - GUN - 2);
    if (gun && IsShortOfMagazines(kit, *gun) && m_Hq.IsBlinkOn())
        FillRect16(place.left + MAGAZINE, place.top + 3, 6, 10, drawing.Pixel());
}
