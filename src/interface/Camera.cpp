/*
 * Moves the view over the map's picture once a turn, from keys, from the mouse at the screen's
 * edges and from the soldiers who hold it. UpdateCamera first lets a soldier walked by the keypad
 * take the view; otherwise Scroll sets the speed, the view moves by it, and HoldLeadUnit pulls it
 * back to the lead unit. ConstrainCamera has the last word on each of these moves and keeps the
 * view inside the map. After LookAt the view is adrift and nobody pulls it, until IsAdrift finds a
 * soldier in sight.
 */
#include "interface/Camera.h"

#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "interface/OwnSoldiers.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "platform/Window.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

namespace
{

// In pixels a turn, both as the gain in speed while scrolling and as the loss afterwards.
constexpr int STEP = 16;
constexpr int FASTEST = 3 * STEP;
constexpr int BORDER = 16; // above and below the map, which its picture does not fill

int LowestView()
{
    // The largest y of the view's upper edge that shows no more than BORDER below the map.
    return PLAYFIELD_DEPTH - g_lpDirectDraw->GetHeight() - BORDER;
}
int RightmostView()
{
    return PLAYFIELD_WIDTH - g_lpDirectDraw->GetWidth();
}

void SlowDown(int& step)
{
    // Takes off at most STEP towards zero and never passes it: 48 becomes 32, 16, then 0, and -10
    // becomes 0 at once.
    step -= std::clamp(step, -STEP, STEP);
}

} // namespace

ScreenPoint CCamera::PlaceOnPicture(int unit) const
{
    const SoldierRecord& soldier = Soldier(unit);
    const bool hasLeft = !soldier.Present && !soldier.Dead; // its sprite is out of the way
    const int sprite = hasLeft ? -1 : SeenSprite(soldier);
    // Without a sprite, the place last given to SetUnitViewPosition is used.
    return WorldToPlayfield(sprite != -1 ? g_lpSprite->GetPosition(sprite) : m_UnitViews[unit]);
}

bool CCamera::ConstrainCamera(const std::optional<Box>& box)
{
    bool stays = true;
    // Replays and the free camera ignore the box, but not the map's borders below.
    if (box && g_nReplayMode == 0 && !g_DebugChoice.freeCamera)
    {
        const float x = std::clamp(m_fViewX, box->left, box->right);
        const float y = std::clamp(m_fViewY, box->top, box->bottom);
        // Compared before the map's borders are applied, so that a push by them alone still counts
        // as staying.
        stays = x == m_fViewX && y == m_fViewY;
        m_fViewX = x;
        m_fViewY = y;
    }
    // The map comes after the box and so wins over it. std::clamp needs its lower bound not to
    // exceed the upper one, so the map must be at least as large as the screen, with both borders
    // in height.
    m_fViewX = std::clamp(m_fViewX, 0.0F, static_cast<float>(RightmostView()));
    m_fViewY = std::clamp(m_fViewY, float{BORDER}, static_cast<float>(LowestView()));
    return stays;
}

bool CCamera::CentreViewOnUnit(int unit)
{
    if (g_nReplayMode != 0 || unit == -1)
        return true;
    constexpr int BELOW = 20; // feet may be out of sight while the head is not
    const ScreenPoint place = PlaceOnPicture(unit);
    // The box limits the view's upper left corner. On a screen 640 wide, a unit at x 1000 allows
    // 360 to 1000; a view at 300 moves to 360, one at 500 stays.
    return ConstrainCamera(Box{static_cast<float>(place.x - g_lpDirectDraw->GetWidth()),
        static_cast<float>(place.y - g_lpDirectDraw->GetHeight() - BELOW), static_cast<float>(place.x),
        static_cast<float>(place.y + BELOW)});
}

void CCamera::PutInMiddle(int unit)
{
    const ScreenPoint place = PlaceOnPicture(unit);
    m_fViewX = static_cast<float>(place.x - g_lpDirectDraw->GetWidth() / 2);
    m_fViewY = static_cast<float>(place.y - g_lpDirectDraw->GetHeight() / 2);
    // No box here: near the map's borders the unit ends up off the middle.
    ConstrainCamera({});
}

void CCamera::LookAt(const ScreenPoint& middle)
{
    m_fViewX = static_cast<float>(middle.x - g_lpDirectDraw->GetWidth() / 2);
    m_fViewY = static_cast<float>(middle.y - g_lpDirectDraw->GetHeight() / 2);
    m_bAdrift = true;
    ConstrainCamera({});
}

bool CCamera::IsInSight(int unit) const
{
    const ScreenPoint place = PlaceOnPicture(unit), corner = Corner();
    return place.x >= corner.x && place.x < corner.x + g_lpDirectDraw->GetWidth() && place.y >= corner.y &&
           place.y < corner.y + g_lpDirectDraw->GetHeight();
}

// Not a mere question: as soon as a soldier is in sight, this ends the drifting and may change the
// lead unit. The old lead is preferred, then the lowest number.
bool CCamera::IsAdrift()
{
    if (!m_bAdrift)
        return false;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const auto holds = [&](int unit) { return IsHere(soldiers[unit]) && IsInSight(unit); };
    if (m_nLeadUnit == -1 || !holds(m_nLeadUnit))
    {
        int unit = 0;
        while (unit < std::ssize(soldiers) && !holds(unit))
            unit++;
        if (unit == std::ssize(soldiers))
            return true;
        m_nLeadUnit = unit;
    }
    m_bAdrift = false;
    return false;
}

CCamera::Jump CCamera::JumpToUnit(int unit)
{
    if (Soldier(unit).ZoneAtCreation != g_lpLevel->m_nZone)
        return Jump::NotHere;
    // With Ctrl the jump is left out, unless T is down as well.
    if (const CDirectInput& input = *g_pDirectInput; input.IsCtrlDown() && !input.IsKeyDown(SCAN_T))
        return Jump::Suppressed;
    const ScreenPoint before = OwnCorner();
    PutInMiddle(unit);
    m_bAdrift = false;
    // Compares whole pixels, after the borders were applied. A unit whose view was already against
    // the map's border can therefore give Stayed too.
    return OwnCorner().x == before.x && OwnCorner().y == before.y ? Jump::Stayed : Jump::Moved;
}

void CCamera::UpdateCamera()
{
    if (m_bFrozen || m_Borrowed)
    {
        // The speed is dropped, so that the view doesn't slide on once it is released.
        m_nViewStepX = m_nViewStepY = 0;
        return;
    }
    // Cleared each turn before Scroll, which sets them only while the player pushes against a
    // border.
    m_HorizontalEdge = m_VerticalEdge = EDGE_NONE;
    if (FollowWalkByKeys())
        return;
    const bool scrolled = g_nReplayMode == 0 && Scroll();
    m_fViewX += static_cast<float>(m_nViewStepX);
    m_fViewY += static_cast<float>(m_nViewStepY);
    HoldLeadUnit(scrolled);
}

// A soldier who is walked by the keypad stays in the middle.
bool CCamera::FollowWalkByKeys()
{
    if (!g_pDirectInput->IsKeyDown(SCAN_KEYPAD_8) || !Platform::IsNumLockOn())
        return false;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const auto isSelected = [](const SoldierRecord& soldier)
    { return IsHere(soldier) && soldier.Selected != 0; };
    // With several selected there is no telling whom to follow, so the usual scrolling goes on.
    if (std::ranges::count_if(soldiers, isSelected) != 1)
        return false;
    PutInMiddle(static_cast<int>(std::ranges::find_if(soldiers, isSelected) - soldiers.begin()));
    return true;
}

bool CCamera::Scroll()
{
    const CDirectInput& input = *g_pDirectInput;
    bool scrolled = false;
    const auto push = [&](int& step, int direction, bool hasRoom, Edge& reached, Edge edge)
    {
        // Holding on gives 16, 32, 48 and then stays at 48. At a border the speed falls to 0 at
        // once, and the edge is reported instead.
        if (hasRoom)
            step = std::clamp(step + direction * STEP, -FASTEST, FASTEST);
        else
        {
            step = 0;
            reached = edge;
        }
        scrolled |= hasRoom;
    };

    // While friends go on without him, a player may be in another window.
    const bool isPointing = g_bApplicationActive || !g_lpNetwork->IsSessionOpen();
    const auto isAtEdge = [isPointing](int mouse, int edge) { return isPointing && mouse == edge; };
    if (input.IsKeyDown(SCAN_UP) || isAtEdge(input.GetMouseY(), 0))
        push(m_nViewStepY, -1, m_fViewY > BORDER, m_VerticalEdge, EDGE_TOP);
    else if (input.IsKeyDown(SCAN_DOWN) || isAtEdge(input.GetMouseY(), g_lpDirectDraw->GetHeight() - 1))
        push(m_nViewStepY, 1, m_fViewY < static_cast<float>(LowestView()), m_VerticalEdge, EDGE_BOTTOM);
    else
        SlowDown(m_nViewStepY);

    if (input.IsKeyDown(SCAN_LEFT) || isAtEdge(input.GetMouseX(), 0))
        push(m_nViewStepX, -1, m_fViewX > 0, m_HorizontalEdge, EDGE_LEFT);
    else if (input.IsKeyDown(SCAN_RIGHT) || isAtEdge(input.GetMouseX(), g_lpDirectDraw->GetWidth() - 1))
        push(m_nViewStepX, 1, m_fViewX < static_cast<float>(RightmostView()), m_HorizontalEdge, EDGE_RIGHT);
    else
        SlowDown(m_nViewStepX);
    return scrolled;
}

// Keeps the lead unit on the screen. When it stands, or there is none, whoever walks in sight takes the lead,
// so that the player can follow either.
void CCamera::HoldLeadUnit(bool scrolled)
{
    if (m_bPlayerAims || IsAdrift())
    {
        ConstrainCamera({});
        return;
    }
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    // The place the player scrolled to, before any soldier pulls at it. Each attempt below starts
    // from here again, or the pull of one unit would falsify the test of the next.
    const float x = m_fViewX, y = m_fViewY;
    const bool inSight = CentreViewOnUnit(m_nLeadUnit);
    // A walking lead keeps the view, unless the player scrolled and had to be pulled back: then
    // another walker may take over.
    if (m_nLeadUnit != -1 && (inSight || !scrolled) && soldiers[m_nLeadUnit].AnimMoves != 0)
        return;
    for (int unit = 0; unit < std::ssize(soldiers); unit++)
    {
        if (unit == m_nLeadUnit || !IsHere(soldiers[unit]) || soldiers[unit].AnimMoves == 0)
            continue;
        m_fViewX = x;
        m_fViewY = y;
        // True means that the view needed no move, so this walker is already in sight.
        if (CentreViewOnUnit(unit))
        {
            m_nLeadUnit = unit;
            return;
        }
    }
    m_fViewX = x;
    m_fViewY = y;
    // Nobody else took over, so the old lead pulls again. Without a lead this does nothing, and
    // the map's borders still have to be applied.
    CentreViewOnUnit(m_nLeadUnit);
    ConstrainCamera({});
}
