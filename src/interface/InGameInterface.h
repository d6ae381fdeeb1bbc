#pragma once

#include "devices/AmbientSoundList.h"
#include "interface/ButtonDeeds.h"
#include "interface/Camera.h"
#include "interface/InGameMenu.h"
#include "interface/LargeView.h"
#include "interface/MapViewInput.h"
#include "interface/MissionSigns.h"
#include "interface/OrderPad.h"
#include "interface/Overview.h"
#include "interface/OverviewMap.h"
#include "interface/PanelStyle.h"
#include "interface/Panels.h"
#include "interface/PlayerHand.h"
#include "interface/Pointer.h"
#include "interface/ReplayBar.h"
#include "interface/SquadBar.h"
#include "interface/UnitPanels.h"
#include "mission/turn/TurnView.h"
#include "render/SpriteLooks.h"
#include "services/Memory.h"

#include <optional>
#include <vector>

class CSprite;

// What the player sees, hears and handles in a mission. It lives as long as the program, and the mission's
// sprites with it: g_lpSprite.
//
// The location is made with it as its view. Each turn then leaves its picture, complete, on the back buffer:
// whoever runs the turns flips the surface and updates the sounds.
class CInGameInterface : public TurnView
{
public:
    CInGameInterface();
    ~CInGameInterface() override;
    CInGameInterface(const CInGameInterface&) = delete;
    CInGameInterface& operator=(const CInGameInterface&) = delete;

    void EnterLocation(); // once it is set up, and the sound effects are made
    void LeaveLocation(); // while both are still there

    void TakeInput() override;
    void Paint() override;
    void ChooseByKeys() override;
    void HandleMapView() override;
    void HandlePanels() override;
    void HandleHotKeys() override;
    void Shake(const WorldPoint& blast) override;
    void Flash(const WorldPoint& burst) override;
    void ShowUnit(int soldier) override;
    void DropUnit(int soldier, const WorldPoint& lastPlace) override;
    void OpenInventoryPanel(int soldier, const CellPoint& cell) override;
    void OpenSearchPanel(int soldier, const CellPoint& cell, bool isSearch) override;
    void EndChoice(int soldier) override;
    void CloseUnitPanels(int soldier) override;
    bool IsUnitPanelOpen(int soldier) const override;
    void HideUnitCameraWindow(int soldier) override;
    void RestoreView() override;
    void RevealOverviewAroundUnit(int soldier) override;

    void UpdateBarButtons(bool isNewPicture); // also in passes in which a watched replay stands still

    // Where to click the button of that name, wherever it is now.
    std::optional<ScreenPoint> Find(std::string_view button) const { return m_Panels.Find(button); }

    CCamera m_Camera;
    COverview m_Overview; // of the zone, from its first picture on
    CReplayBar m_ReplayBar;
    CInGameMenu::Page m_MenuPage = CInGameMenu::Page::Main; // at which the menu opens next

private:
    void EnterZone();
    void SetDeeds();
    bool LetGo();
    void FollowCamera();
    void PaintSigns();
    void PaintTip() const;
    void PaintMap();
    ScreenPoint ShakenCorner();
    static void DrawTargetLines(const SpriteView& view);

    ArenaPtr<CSprite> m_pSprite;
    std::vector<HitRecord> m_Hits;           // what the mouse can find on the map
    std::optional<CMapViewInput> m_MapInput; // in a mission
    CPointer m_Pointer;
    PlayerHand m_Hand;
    CButtonDeeds m_Deeds{m_Hand};
    CPanels m_Panels;                   // empty outside of missions
    std::optional<CPanelStyle> m_Style; // of all panels, in a mission
    std::optional<COrderPad> m_OrderPad;
    std::optional<CMissionSigns> m_Signs;
    std::optional<CLargeView> m_LargeView;
    std::optional<CSquadBar> m_SquadBar;
    std::optional<COverviewMap> m_OverviewMap;
    std::optional<CUnitPanels> m_UnitPanels;
    FramePtr m_BarBase; // over selected soldiers: empty, then good, middling and bad
    std::array<FramePtr, 3> m_Bars;
    CAmbientSoundList m_AmbientSounds;
    int m_nZone = -1;
    struct Jolt // what the next pictures show of blasts
    {
        int shake = 0; // pixels to each side
        bool flash = false;
    };
    Jolt m_Jolt;
    bool m_bOverviewDue = false;
};

// Set by its constructor.
extern CInGameInterface* g_lpInGameInterface;
