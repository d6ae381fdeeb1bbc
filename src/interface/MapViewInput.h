#pragma once

#include "interface/Camera.h"
#include "interface/InterfaceMemory.h"
#include "interface/MapOrders.h"

#include <array>
#include <string>
#include <vector>

// All get into the car, and nothing is done yet: one click beside the place where they start would lose the
// mission.
bool IsRetreat(const CommandRecord& command);

// What the player does with mouse and keys on the map: it chooses soldiers and gives them orders. All of it
// becomes commands; only the view itself changes at once. Made anew for each mission.
class CMapViewInput
{
public:
    // The hits are those of the picture that the player sees.
    CMapViewInput(CCamera& camera, const std::vector<HitRecord>& hits, PlayerHand& hand)
        : m_Camera(camera), m_Hits(hits), m_Hand(hand)
    {
    }

    // Once a turn, in this order.
    void DrawSelectionFrame() const;
    void HandleTacticalInput(); // digits, F keys and the keypad, wherever the mouse is
    void HandleMapViewInput();  // the mouse
    void SteerKeyWalk() const;  // after the turn's orders: they have turned who walks by keys
    void CallGroup() const;     // T

    // Selects it. With centre, the next click goes there.
    void ClickUnit(int unit, bool centre);
    void LetGo() { m_Grip = Grip::None; } // the map under the mouse is another one
    void LeaveMap() { m_Target = {}; }    // the mouse points at a panel

    MapTarget FindTarget() const; // under the mouse
    bool IsAiming() const;        // the next click has to hit what the player sees now

    void AskBeforeAllLeave(); // before a retreat

    std::array<uint8_t, 4> m_Groups{}; // which soldiers the keys 1 to 4 select
    PointerShape m_Pointer = POINTER_NORMAL;
    std::string m_Tip;                        // what a click does where the mouse is
    TrainingHelp m_Help = TrainingHelp::None; // that is due for what the player just did

private:
    // What the left button holds.
    enum class Grip
    {
        None,
        Ground,
        Frame,
        Soldier,
        Turning, // the soldier follows the mouse
        TurningObject,
    };

    void FollowLosses();
    void PostChoice(uint16_t units, const CommandRecord& command);
    void UseGroup(int group);
    void SelectUnitsInRect(int x1, int y1, int x2, int y2);
    void Deselect();

    void Press();
    void Release();
    void PostOrder();
    void Drag();
    void TurnSoldier();
    uint16_t HeadingToMouse(int sprite) const;

    void PostNumberLock();
    void WalkByKeypad() const;

    CCamera& m_Camera;
    const std::vector<HitRecord>& m_Hits;
    PlayerHand& m_Hand;

    bool m_bNumberLock = false;
    uint16_t m_nSelected = 0; // in the turn before

    MapTarget m_Target;
    Grip m_Grip = Grip::None;
    int m_nGripped = -1;     // the soldier, or the sprite of the object
    MapOrder m_GrippedOrder; // of the ground that was pressed, whatever passes by until the release
    std::optional<CommandRecord> m_Retreat; // that the player has still to confirm
    ScreenPoint m_Corner;                   // of the frame, in the picture of the map
};
