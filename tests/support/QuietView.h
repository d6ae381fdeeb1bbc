#pragma once

#include "mission/turn/TurnView.h"

// Somebody who looks at a mission and does nothing; tests override what they need.
class QuietView : public TurnView
{
public:
    void TakeInput() override {}
    void Paint() override {}
    void ChooseByKeys() override {}
    void HandleMapView() override {}
    void HandlePanels() override {}
    void HandleHotKeys() override {}
    void Shake(const WorldPoint& /*blast*/) override {}
    void Flash(const WorldPoint& /*burst*/) override {}
    void ShowUnit(int /*soldier*/) override {}
    void DropUnit(int /*soldier*/, const WorldPoint& /*lastPlace*/) override {}
    void OpenInventoryPanel(int /*soldier*/, const CellPoint& /*cell*/) override {}
    void OpenSearchPanel(int /*soldier*/, const CellPoint& /*cell*/, bool /*isSearch*/) override {}
    void EndChoice(int /*soldier*/) override {}
    void CloseUnitPanels(int /*soldier*/) override {}
    bool IsUnitPanelOpen(int /*soldier*/) const override { return false; }
    void HideUnitCameraWindow(int /*soldier*/) override {}
    void RestoreView() override {}
    void RevealOverviewAroundUnit(int /*soldier*/) override {}
};
