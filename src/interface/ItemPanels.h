#pragma once

#include "interface/ItemOrders.h"
#include "interface/UnitPanel.h"

#include <vector>

// Things in fields, those of a kind on one stack.
class CItemPanel : public CUnitPanel
{
public:
    using CUnitPanel::CUnitPanel;

    void HandleMouse(const MousePass& mouse) override; // the wheel and a bar scroll
    std::string Tip(const ScreenPoint& point) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override; // "item 1", ..., "more items"

    virtual int ItemAt(const ScreenPoint& point) const; // -1: none
    virtual DropPlace PlaceAt(const ScreenPoint& point) const = 0;

protected:
    struct Stack
    {
        int item = -1;
        int count = 0;
    };
    virtual std::vector<Stack> GetStacks() const = 0;
    static void PutOnStack(std::vector<Stack>& stacks, int item);

    void PaintInside() const override;
    void PaintField(const PanelBox& field, const Stack& stack) const;

    int m_nFieldsTop = 0; // below the head's top
    int m_nRows = 0;

private:
    PanelBox FieldBox(int field) const;
    PanelBox ScrollBox() const;
    int LastRow() const;

    int m_nTopRow = 0;
};

// What a soldier carries: in its hand and in its pack.
class CPackPanel final : public CItemPanel
{
public:
    CPackPanel(const CPanelStyle& style, int soldier);

    int ItemAt(const ScreenPoint& point) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override; // and "in hand"
    DropPlace PlaceAt(const ScreenPoint& point) const override;

private:
    std::vector<Stack> GetStacks() const override;
    void PaintInside() const override;
    PanelBox HandBox() const;
};

// What lies where a soldier kneels, or what its search has found.
class CHeapPanel final : public CItemPanel
{
public:
    CHeapPanel(const CPanelStyle& style, PanelHead head, int soldier);

    bool IsEmpty() const { return GetStacks().empty(); }
    DropPlace PlaceAt(const ScreenPoint& point) const override;

private:
    std::vector<Stack> GetStacks() const override;
};

constexpr int PACK_HEIGHT = 196;
constexpr int HEAP_HEIGHT = 90;

void PaintItemIcon(const ScreenPoint& middle, int item);
