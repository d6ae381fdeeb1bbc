/*
 * Lets the player spend the points of a mission on the skills of his soldiers, one pass per call
 * of Run. A pass sets the cursor, takes mouse and keys, draws, flips the surface and returns the
 * result. What lies under the mouse is found anew in TakeInput and then used by Draw to light
 * arrows, tabs and buttons. Purchases change only m_Points until OK applies them to the roster;
 * Cancel leaves without doing so. Pictures that fail to load are mostly replaced by plain bars and
 * outlines.
 */
#include "frontend/ExperienceScreen.h"

#include "campaign/CampaignTexts.h"
#include "campaign/MissionResults.h"
#include "devices/DirectInput.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "frontend/BriefingResults.h"
#include "frontend/BriefingScreen.h"
#include "interface/InterfaceSounds.h"
#include "interface/SpecialityIcons.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

CExperienceScreen* g_lpExperienceScreen = nullptr;

namespace
{

constexpr std::string_view SCREEN = "experience";
constexpr std::string_view BRIEFING = "New Brief";

enum ButtonId
{
    SAVE_PROFILE,
    RESET,
    CANCEL,
    OK,
};

constexpr ScreenRect POINTS = ScreenRect::Sized(95, 136, 277, 14);
constexpr int BAR_LEFT = 124;
constexpr int BAR_WIDTH = 227;
constexpr int MINUS_LEFT = 103;
constexpr int PLUS_LEFT = 358;
constexpr int TEXT_LEFT = 154;

// Ties a skill to its field in MemberRecord through a member pointer, so one routine can draw all
// rows. The value in whole fills the bar; anything above it is drawn as a full bar too.
struct SkillRow
{
    int32_t MemberRecord::*value;
    int32_t whole;
    int top;    // of its bar
    int record; // of the texts on backgrounds; the last skill has its own name
};
// The index of a row is cast to Skill, so the rows have to stay in the order of that enumeration.
// The record of the last row is not read, because its name comes from SpecialityName.
constexpr SkillRow ROWS[SKILLS] = {
    {&MemberRecord::m_nAccuracy, 100, 194, 8},
    {&MemberRecord::m_nMaxHealth, 510, 250, 10},
    {&MemberRecord::m_nConcealment, 100, 306, 9},
    {&MemberRecord::m_nThirdSkill, 100, 362, 25},
    {&MemberRecord::m_nSkill, 100, 418, 0},
};
// A little more than what is drawn.
constexpr ScreenRect MinusPlace(int skill)
{
    return {MINUS_LEFT, 118, ROWS[skill].top - 4, ROWS[skill].top + 24};
}
constexpr ScreenRect PlusPlace(int skill)
{
    return {PLUS_LEFT, 377, ROWS[skill].top - 4, ROWS[skill].top + 24};
}
// One tab takes 25 pixels: member 0 covers 388 to 412 and member 1 starts at 413, so neighbours do
// not overlap.
constexpr ScreenRect TabPlace(int member)
{
    return {600, 717, 388 + 25 * member, 412 + 25 * member};
}

FramePtr LoadPortrait(const MemberRecord& member, int32_t skin)
{
    // Indexed by the skin without a check; the constructor limits it to 0 to 2, and a further skin
    // needs an entry here as well.
    constexpr std::string_view SUFFIXES[] = {"", "trns", "brd"};
    return LoadImageFromDir(
        "Data/Graphics/experience/portraits", member.PortraitName().append(SUFFIXES[skin]).append(".spr"));
}

FramePtr LoadSpeciality(const MemberRecord& member, int32_t skin)
{
    // A speciality without an icon gives a null picture, which is stored all the same so that the
    // icons keep the numbering of the members. DrawMember tests for it.
    const std::string icon = SpecialityIcon(member.m_nSpeciality, skin);
    return icon.empty() ? nullptr : LoadImageFromDir("data/graphics/16-bit", icon + ".spr");
}

// As much of the bar as is full.
void DrawBar(const SkinDrawing& drawing, const ScreenRect& place, int width, const FramePtr& picture)
{
    width = std::min(width, place.Width());
    if (width <= 0)
        return;
    // Without a picture the share is passed in thousandths: 114 of 227 pixels become 502.
    if (!picture)
        return drawing.Bar(place, 1000 * width / place.Width());
    // The part is given as left, top, right and bottom with the last pixel included, so a width of
    // 10 from 124 ends at 133.
    BlitFramePart(place.left, place.top, picture.get(),
        {place.left, place.top, place.left + width - 1, place.top + picture->Height() - 1}, BackBuffer());
}

} // namespace

// The mouse is tested against place, while the picture goes to lit, which may differ by a few
// pixels. A key of 0 means that the button has none.
struct CExperienceScreen::Button
{
    ScreenRect place;
    ScreenRect lit;
    std::string_view folder;
    std::string_view picture;
    int tip;
    int key;
};
// In the order of ButtonId. Where two of them touch, the later one counts.
const CExperienceScreen::Button CExperienceScreen::BUTTONS[] = {
    {{81, 151, 455, 505}, ScreenRect::Sized(76, 455, 75, 50), SCREEN, "cstmsve", TEXT_SAVE_PROFILE, 0},
    {{306, 379, 455, 505}, ScreenRect::Sized(307, 455, 73, 50), SCREEN, "Resetlit", TEXT_RESET, 0},
    {{152, 229, 455, 505}, ScreenRect::Sized(154, 454, 75, 50), BRIEFING, "BriefCancel", TEXT_CANCEL,
        SCAN_ESCAPE},
    {{229, 306, 455, 505}, ScreenRect::Sized(234, 454, 72, 50), BRIEFING, "BriefOk", TEXT_OK, SCAN_RETURN},
};

// The skin is limited before anything uses it as an index. m_Drawing is built from the member,
// which works because m_nSkin is declared first.
CExperienceScreen::CExperienceScreen(int32_t skin) : m_nSkin(std::clamp(skin, 0, 2)), m_Drawing(m_nSkin)
{
    g_lpExperienceScreen = this;
    const std::string folder = CBriefingScreen::SkinFolder(m_nSkin, SCREEN);
    m_lpBackground = LoadImageFromDir(folder, "experience.spr");
    m_lpMinus = LoadImageFromDir(folder, "leftarwlit.spr");
    m_lpPlus = LoadImageFromDir(folder, "rightarwlit.spr");
    m_lpPointsBar = LoadImageFromDir(folder, "expbar.spr");
    m_lpSkillBar = LoadImageFromDir(folder, "statsbar.spr");
    for (int button = 0; button < BUTTON_COUNT; button++)
        m_lpButtons[button] = LoadImageFromDir(CBriefingScreen::SkinFolder(m_nSkin, BUTTONS[button].folder),
            std::string(BUTTONS[button].picture) + ".spr");
    // Portraits and icons are loaded in the order of the learners, so m_nSelected can index all
    // three lists.
    for (const SkillPoints::Learner& learner : m_Points.m_Learners)
    {
        m_lpPortraits.push_back(LoadPortrait(learner.now, m_nSkin));
        m_lpIcons.push_back(LoadSpeciality(learner.now, m_nSkin));
    }
}

CExperienceScreen::~CExperienceScreen()
{
    g_lpExperienceScreen = nullptr;
}

int32_t CExperienceScreen::Run()
{
    // Has to be worked out before the fields are cleared below: the cursor follows what the
    // previous pass found under the mouse.
    const bool isLit = m_nMinus >= 0 || m_nPlus >= 0 || m_nButton >= 0;
    g_pDirectInput->SetCursorSprite(g_lpNetwork->GetCursorFrame(isLit));
    g_pDirectInput->ProcessMouseEvents();
    m_nHoveredTab = m_nMinus = m_nPlus = m_nButton = -1;
    if (std::exchange(m_bEntered, true)) // the first pass still sees what led here
        TakeInput();
    if (!g_bSuppressDrawing)
        Draw();
    g_lpDirectDraw->FlipSurface();
    // Cancel and OK make no sound of their own in UseButton; the click for leaving is played here.
    if (m_nResult != 0)
        PlayClick();
    // The result is handed out once and set back to 0, so a later call starts by staying.
    return std::exchange(m_nResult, 0);
}

// Works in a fixed order: the tab first, so that a skill button in the same pass already acts on
// the newly chosen member, then the arrows, the buttons at the bottom and the keys.
void CExperienceScreen::TakeInput()
{
    const CDirectInput& input = *g_pDirectInput;
    const int x = input.GetMouseX();
    const int y = input.GetMouseY();
    // Once set this stays set. It needs a pass without any button down, or a fresh press, so a
    // button still held from the screen before does not start buying.
    m_bMouseFree |= input.GetMouseButtons() == 0 || input.GetMouseButtonsPressed() != 0;
    const bool isPressed = IsPressedAgain();

    const auto members = static_cast<int>(m_Points.m_Learners.size());
    for (int member = 0; member < members; member++)
        if (TabPlace(member).Contains(x, y))
            m_nHoveredTab = member;
    if (m_nHoveredTab >= 0 && m_nHoveredTab != m_nSelected && input.GetMouseButtonsPressed() == 1)
    {
        m_nSelected = m_nHoveredTab;
        PlayClick();
    }
    // Without members m_nSelected would point into an empty list, so the arrows are not looked at.
    if (members > 0)
        UseSkillButtons(x, y, isPressed);

    // The loop does not stop at the first hit. At x = 229 both Cancel and OK contain the point,
    // and OK wins because it comes later; at 306 it wins over Reset in the same way.
    for (int button = 0; button < BUTTON_COUNT; button++)
        if (BUTTONS[button].place.Contains(x, y))
            m_nButton = button;
    // Asks for a fresh press instead of isPressed, so holding the mouse does not repeat these
    // buttons.
    if (m_nButton >= 0 && input.GetMouseButtonsPressed() == 1)
        UseButton(m_nButton);
    for (int button = 0; button < BUTTON_COUNT; button++)
        if (BUTTONS[button].key != 0 && input.WasKeyStruck(BUTTONS[button].key))
            UseButton(button);
}

// A button that is held goes on buying, a step on every second pass.
bool CExperienceScreen::IsPressedAgain()
{
    constexpr uint32_t PAUSE = 8;

    const CDirectInput& input = *g_pDirectInput;
    // While nothing is held the mark keeps moving ahead of the counter, and it stands still once
    // the button is down. Last free at tick 100, it rests at 108, and the repeats come at 110, 112
    // and so on.
    if (!input.IsLeftButtonHeld() || !m_bMouseFree)
        m_nRepeatMark = g_nTickCounter + PAUSE;
    // Unsigned, so it wraps round while the mark is still ahead; the comparison with the mark
    // below keeps such values from counting.
    const uint32_t since = g_nTickCounter - m_nRepeatMark;
    const bool repeats = input.IsLeftButtonHeld() && g_nTickCounter > m_nRepeatMark && since % 2 == 0;
    return input.GetMouseButtonsPressed() == 1 || repeats;
}

void CExperienceScreen::UseSkillButtons(int x, int y, bool isPressed)
{
    for (int row = 0; row < SKILLS; row++)
    {
        const auto skill = static_cast<Skill>(row);
        // An arrow is noted only if its step is possible, so a useless one neither lights up nor
        // clicks.
        if (MinusPlace(row).Contains(x, y) && m_Points.CanLower(m_nSelected, skill))
        {
            m_nMinus = row;
            if (isPressed)
                m_Points.Lower(m_nSelected, skill);
        }
        else if (PlusPlace(row).Contains(x, y) && m_Points.CanRaise(m_nSelected, skill))
        {
            m_nPlus = row;
            if (isPressed)
                m_Points.Raise(m_nSelected, skill);
        }
    }
    if (isPressed && (m_nMinus >= 0 || m_nPlus >= 0))
        PlayClick();
}

// Saving and resetting leave the player on the screen. Cancel and OK return the same result, so
// the caller cannot tell them apart; the difference is that only OK accepts the results and
// applies the points.
void CExperienceScreen::UseButton(int button)
{
    switch (button)
    {
    case SAVE_PROFILE:
        SaveProfiles();
        PlayClick();
        break;
    case RESET:
        m_Points.Reset();
        PlayClick();
        break;
    case CANCEL:
        m_nResult = EXPERIENCE_DONE;
        break;
    case OK:
        AcceptResults();
        m_Points.ApplyToRoster();
        m_nResult = EXPERIENCE_DONE;
        break;
    }
}

void CExperienceScreen::SaveProfiles() const
{
    for (size_t member = 0; member < m_Points.m_Learners.size(); member++)
        m_Points.SaveProfile(member);
}

std::string CExperienceScreen::TellPoints() const
{
    const int x = g_pDirectInput->GetMouseX(), y = g_pDirectInput->GetMouseY();
    const std::string points = "Points for all: " + std::to_string(m_Points.m_nPoints);
    // Tests the place of the arrow instead of m_nPlus, which is set only when the step can be
    // bought. The price is therefore told even if the points do not suffice. The check for an
    // empty list protects the use of m_nSelected.
    for (int row = 0; row < SKILLS && !m_Points.m_Learners.empty(); row++)
        if (const int32_t cost = m_Points.CostOfStep(m_nSelected, static_cast<Skill>(row));
            cost > 0 && PlusPlace(row).Contains(x, y))
            return points + ". This step costs " + std::to_string(cost) + ".";
    return points + ". What is left is kept.";
}

void CExperienceScreen::Draw() const
{
    constexpr int HEADING = 26;
    constexpr int HEADING_LEFT = 122;

    SetClipRect(0, 0, 799, 599);
    if (m_lpBackground)
        BlitFrameToBackBuffer(0, 0, m_lpBackground.get(), true);
    else
        g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    m_Drawing.Text(
        HEADING_LEFT, 100, TextAt(g_CampaignTexts.backTexts, HEADING), m_Drawing.m_Title, SkinDrawing::DARK);
    m_Drawing.Text(HEADING_LEFT, POINTS.bottom + 1, TellPoints(), m_Drawing.m_Small, SkinDrawing::DARK);
    // The share is rounded to the nearest pixel by adding half the divisor: 30 of 40 points on 277
    // pixels give (8310 + 20) / 40 = 208. The test keeps out a division by zero, and 64 bits keep
    // the product from overflowing.
    if (const int64_t before = m_Points.m_nPointsBefore; before > 0)
        DrawBar(m_Drawing, POINTS,
            static_cast<int>((int64_t{m_Points.m_nPoints} * POINTS.Width() + before / 2) / before),
            m_lpPointsBar);
    if (!m_Points.m_Learners.empty())
        DrawMember();

    // With a background only the button under the mouse is drawn over it; without one the others
    // need an outline to be found at all.
    for (int button = 0; button < BUTTON_COUNT; button++)
        if (button == m_nButton)
            LightUp(BUTTONS[button].lit, m_lpButtons[button]);
        else if (!m_lpBackground)
            m_Drawing.Outline(BUTTONS[button].place, m_Drawing.Pixel(SkinDrawing::DARK));
    if (m_nButton >= 0 && g_pDirectInput->IsMouseIdle())
        m_Drawing.DrawTooltip(g_pDirectInput->GetMouseX(), g_pDirectInput->GetMouseY() - 30,
            NetworkText(BUTTONS[m_nButton].tip));
}

void CExperienceScreen::DrawMember() const
{
    BlitFrameToBackBuffer(593, 87, m_lpPortraits[m_nSelected].get());
    for (int skill = 0; skill < SKILLS; skill++)
        DrawSkill(skill);
    // The lower edge is kept at or above the top of the last bar at 418: a height of 40 starts at
    // 378, while one of 20 is moved up from 398 to 395.
    if (const SpriteFrame* const icon = m_lpIcons[m_nSelected].get()) // above the button
        BlitFrameToBackBuffer(102, std::min(395, ROWS[SKILL_SPECIALITY].top - icon->Height()), icon);
    DrawTabs();
}

void CExperienceScreen::DrawSkill(int skill) const
{
    constexpr int ABOVE_BAR = 30;
    constexpr int GAP = 12;

    const SkillRow& row = ROWS[skill];
    const auto& [place, before, member] = m_Points.m_Learners[m_nSelected];
    const std::string name = skill == SKILL_SPECIALITY ? SpecialityName(member.m_nSpeciality)
                                                       : TextAt(g_CampaignTexts.backTexts, row.record);
    const int top = row.top - ABOVE_BAR;
    m_Drawing.Text(TEXT_LEFT, top, name, m_Drawing.m_Title, SkinDrawing::DARK);
    const int64_t value = member.*row.value;
    // Only a gain is written behind the name, measured against the values in before; an unchanged
    // skill shows just its name.
    if (const int64_t gained = value - before.*row.value; gained > 0)
        m_Drawing.Text(TEXT_LEFT + m_Drawing.m_Title.GetTextWidth(name) + GAP, top,
            '+' + std::to_string(gained), m_Drawing.m_Title, SkinDrawing::BRIGHT);
    // Capped at whole and rounded like the bar of points: an accuracy of 50 out of 100 gives
    // (11350 + 50) / 100 = 114 pixels, and a health of 255 out of 510 gives the same.
    DrawBar(m_Drawing, ScreenRect::Sized(BAR_LEFT, row.top, BAR_WIDTH, 20),
        static_cast<int>((std::min<int64_t>(value, row.whole) * BAR_WIDTH + row.whole / 2) / row.whole),
        m_lpSkillBar);
    // An arrow that can be used but is not under the mouse is left as the background shows it.
    // Being lit goes first, so an arrow whose last step was bought in this pass is darkened only
    // in the next.
    const auto drawArrow = [this](const ScreenRect& arrow, const FramePtr& lit, bool isLit, bool isUseful)
    {
        if (isLit)
            LightUp(arrow, lit);
        else if (!isUseful)
            DarkenRect16(arrow.left, arrow.top, arrow.Width(), arrow.Height());
    };
    const auto id = static_cast<Skill>(skill);
    drawArrow(ScreenRect::Sized(MINUS_LEFT, row.top, 17, 20), m_lpMinus, m_nMinus == skill,
        m_Points.CanLower(m_nSelected, id));
    drawArrow(ScreenRect::Sized(PLUS_LEFT, row.top, 20, 20), m_lpPlus, m_nPlus == skill,
        m_Points.CanRaise(m_nSelected, id));
}

void CExperienceScreen::DrawTabs() const
{
    for (int member = 0; member < std::ssize(m_Points.m_Learners); member++)
    {
        // The selected member keeps the bright shade even while the mouse is over his tab.
        const SkinDrawing::Shade shade = member == m_nSelected     ? SkinDrawing::BRIGHT
                                         : member == m_nHoveredTab ? SkinDrawing::MIDDLE
                                                                   : SkinDrawing::DARK;
        m_Drawing.Text(610, TabPlace(member).top, m_Points.m_Learners[member].now.m_szNickname,
            m_Drawing.m_Title, shade);
    }
}

void CExperienceScreen::LightUp(const ScreenRect& place, const FramePtr& picture) const
{
    if (picture)
        BlitFrameToBackBuffer(place.left, place.top, picture.get());
    else
        m_Drawing.Outline(place, m_Drawing.Pixel());
}
