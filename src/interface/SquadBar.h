#pragma once

#include "interface/Camera.h"
#include "interface/LargeView.h"
#include "interface/MapViewInput.h"
#include "interface/Panel.h"
#include "interface/PanelStyle.h"

#include <array>
#include <cstdint>
#include <vector>

// Along the upper edge: a strip for each of the first four soldiers that tells how he is, and above it, once
// it is pulled down, a window to where he is.
class CSquadBar : public CPanel
{
public:
    CSquadBar(const CPanelStyle& style, CCamera& camera, CMapViewInput& squad, CLargeView& largeView);

    // Before the map, which covers what it needs of the screen. Windows take turns.
    void PaintNextWindow();
    void PullDown(int soldier, bool isDown);
    void ShowBlast(const WorldPoint& blast); // disturbs the windows near it
    void WatchForDanger();                   // once a turn

    bool Contains(const ScreenPoint& point) const override;
    void Paint() override;
    void HandleMouse(const MousePass& mouse) override;
    uint32_t OpenedAt() const override;
    std::string Tip(const ScreenPoint& point) const override;
    ScreenPoint TipPlace(const ScreenPoint& mouse) const override;
    int SoldierAt(const ScreenPoint& point) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override; // "soldier 1", "window 1", ...

private:
    static constexpr int WINDOWS = 4;

    struct Window
    {
        int soldier = -1;
        bool isDown = false;
        uint32_t openedAt = 0;
        int noise = 0; // turns
        int alarm = 0; // turns that the strip goes on blinking
        int health = 0;
        bool isDead = false;
        bool isWounded = false;
        std::vector<uint16_t> picture;
    };
    enum class Part
    {
        None,
        Strip,
        Arrow,
        Picture,
        LargeView,
        LeaveVehicle,
    };
    struct Spot
    {
        int window = -1;
        Part part = Part::None;
    };

    static bool TellOfFallOrWound(Window& window);
    Spot FindSpot(const ScreenPoint& point) const;
    bool IsDown(const Window& window) const;
    PanelBox StripOf(int window) const;
    PanelBox BoxOf(int window, Part part) const;
    void PaintPicture(int window) const;
    void PaintStrip(int window) const;
    void PaintSigns(int window) const;
    void PaintSign(const PanelBox& box, const SpriteFrame* sign, std::string_view letter) const;

    const CPanelStyle& m_Style;
    CCamera& m_Camera;
    CMapViewInput& m_Squad;
    CLargeView& m_LargeView;
    std::array<Window, WINDOWS> m_Windows;
    std::vector<HitRecord> m_Hits; // that nobody asks for
    int m_nLastPainted = 0;
    int m_nSilence = 0; // turns until the next warning
};
