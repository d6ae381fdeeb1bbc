#pragma once

#include "interface/ItemPanels.h"
#include "interface/Pointer.h"

#include <memory>
#include <vector>

class CButtonDeeds;
class CCamera;
class CMapViewInput;
class CPanels;

// The windows of the soldiers: packs, what lies where they kneel, and their orders. Three have room; the one
// that was touched longest ago makes way for another. Items are dragged from them to anywhere.
class CUnitPanels final : public CPanel
{
public:
    struct Surroundings
    {
        const CCamera& camera;
        const CMapViewInput& map;
        const CPanels& panels;
        CButtonDeeds& deeds;
        PlayerHand& hand;
    };
    CUnitPanels(const CPanelStyle& style, const Surroundings& surroundings)
        : m_Style(style), m_Around(surroundings)
    {
    }

    // Opens it, or closes it again.
    void TogglePack(int soldier);
    void ToggleOrders(int soldier);
    bool IsOpen(PanelHead head, int soldier) const { return FindWindow(head, soldier) != -1; }
    // For who kneels and waits for the player's choice: its pack, and what it has found or lies there.
    void OpenKneeling(int soldier, PanelHead head);
    bool IsKneeling(int soldier) const; // and has such a window
    void EndKneeling(int soldier);
    void CloseAllOf(int soldier);
    // Once a turn: those close whose soldiers are gone, have got up or are not wanted any more.
    void CloseForgotten();

    bool Contains(const ScreenPoint& point) const override;
    void Paint() override;
    void HandleMouse(const MousePass& mouse) override;
    std::string Tip(const ScreenPoint& point) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override;
    uint32_t OpenedAt() const override { return m_Windows.empty() ? 0 : m_Windows.back().openedAt; }
    bool Close() override;

    bool IsDragging() const { return m_Around.hand.item.item != -1; }
    PointerShape DragPointer() const; // what would become of the item

private:
    struct Window
    {
        std::unique_ptr<CUnitPanel> panel;
        CItemPanel* items = nullptr; // the same, if it holds any
        bool isKneeling = false;     // the soldier gets up when it closes
        bool cameWithFinds = false;  // a pack that closes with them
        uint32_t openedAt = 0;       // or last touched
    };

    CUnitPanel& Open(Window window);
    int FindWindow(PanelHead head, int soldier) const;
    int WindowAt(const ScreenPoint& point) const;
    void CloseWindow(int window);
    template <class Condition> void CloseThose(const Condition& condition);
    void PlaceBesideSoldier(CUnitPanel& panel) const;
    bool OverlapsAnother(const CUnitPanel& panel) const;

    void Press(const ScreenPoint& point);
    void Drag(const MousePass& mouse);
    void Release(const ScreenPoint& point);
    DropPlace PlaceAt(const ScreenPoint& point) const;
    DraggedItem ItemAt(const ScreenPoint& point) const;
    void Carry(const ItemOrder& order) const;

    const CPanelStyle& m_Style;
    const Surroundings m_Around;
    std::vector<Window> m_Windows; // the one in front last
    uint16_t m_nSelected = 0;      // in the turn before
    DraggedItem m_Pressed;
    const CUnitPanel* m_pMoved = nullptr; // by its head
    ScreenPoint m_MovedFrom;              // its corner, as seen from the mouse
    std::vector<PanelBox> m_ShutSincePress;
};
