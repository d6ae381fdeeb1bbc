#pragma once

#include "map/Geometry.h"
#include "mission/squad/SoldierRecord.h"

#include <array>
#include <optional>

// The part of the map's picture that fills the screen. The player scrolls it, and a soldier holds it: the
// lead unit never leaves the screen.
class CCamera
{
public:
    // A border that the camera has reached, for who draws the edges of the view.
    enum Edge
    {
        EDGE_NONE = 0,
        EDGE_RIGHT = 1,
        EDGE_LEFT = 2,
        EDGE_TOP = 3,
        EDGE_BOTTOM = 4,
    };
    enum class Jump
    {
        NotHere, // the unit is in another zone
        Moved,
        Stayed,     // it was there already
        Suppressed, // Ctrl is held
    };
    // What the camera may not leave.
    struct Box
    {
        float left = 0;
        float top = 0;
        float right = 0;
        float bottom = 0;
    };

    void UpdateCamera(); // once a turn

    // These two move no more than they must. True when that was not at all; the map's own borders don't
    // count.
    bool CentreViewOnUnit(int unit);
    bool ConstrainCamera(const std::optional<Box>& box);
    Jump JumpToUnit(int unit);
    // Puts a point of the map's picture in the middle and stays there, until the player brings a soldier of
    // his own into sight: that one holds the view then.
    void LookAt(const ScreenPoint& middle);
    // In the picture of the map.
    ScreenPoint PlaceOnPicture(int unit) const;
    bool IsInSight(int unit) const;
    // Where a unit is seen that has no sprite any more.
    void SetUnitViewPosition(int unit, const WorldPoint& place) { m_UnitViews[unit] = place; }

    // Of the screen, in the picture of the map.
    ScreenPoint Corner() const { return m_Borrowed.value_or(OwnCorner()); }

    float m_fViewX = 352;
    float m_fViewY = 160;
    int m_nViewStepX = 0;
    int m_nViewStepY = 0;
    Edge m_HorizontalEdge = EDGE_NONE;
    Edge m_VerticalEdge = EDGE_NONE;
    bool m_bFrozen = false;     // while a panel needs the mouse for itself
    bool m_bPlayerAims = false; // nobody but the player moves it
    int m_nLeadUnit = -1;
    // While the large view of a soldier has the screen; the camera stands still, and then goes on where it
    // was.
    std::optional<ScreenPoint> m_Borrowed;

private:
    ScreenPoint OwnCorner() const { return {static_cast<int>(m_fViewX), static_cast<int>(m_fViewY)}; }
    bool Scroll(); // true when the player moved the view
    bool FollowWalkByKeys();
    void PutInMiddle(int unit);
    void HoldLeadUnit(bool scrolled);
    bool IsAdrift();

    bool m_bAdrift = false; // where nobody holds it
    std::array<WorldPoint, MAX_SQUAD> m_UnitViews{};
};
