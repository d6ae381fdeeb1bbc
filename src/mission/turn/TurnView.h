#pragma once

#include "map/Geometry.h"

// What a turn asks of the one who looks at it: each call stands at its place in StepTurn. Whatever happens
// behind them may post commands and draw, but changes nothing that a later turn reads. A mission without a
// view runs the same.
class TurnView
{
public:
    virtual ~TurnView() = default;

    virtual void TakeInput() = 0;     // mouse events and the camera
    virtual void Paint() = 0;         // returns at once while nobody is to see the turn
    virtual void ChooseByKeys() = 0;  // digits and F keys select soldiers
    virtual void HandleMapView() = 0; // what the mouse points at, clicks on units, turning, the keypad
    virtual void HandlePanels() = 0;  // clicks and keys by panel
    virtual void HandleHotKeys() = 0; // T, M, Tab, Space and Escape

    virtual void Shake(const WorldPoint& blast) = 0; // the picture alone, and less from afar
    virtual void Flash(const WorldPoint& burst) = 0; // for one picture, when it is in view
    virtual void ShowUnit(int soldier) = 0;
    // The unit is gone: its panels close, and its views stay where it was last.
    virtual void DropUnit(int soldier, const WorldPoint& lastPlace) = 0;

    // The soldier kneels and looks into the pack, or at what lies in a cell: at what a search has found
    // there, or at what lies there openly. Whoever closes such a panel posts the command that lets the
    // soldier rise.
    virtual void OpenInventoryPanel(int soldier, const CellPoint& cell) = 0;
    virtual void OpenSearchPanel(int soldier, const CellPoint& cell, bool isSearch) = 0;
    virtual void EndChoice(int soldier) = 0; // closes that panel
    // Pack, found items and orders of the soldier. No rule depends on whether one is open.
    virtual void CloseUnitPanels(int soldier) = 0;
    virtual bool IsUnitPanelOpen(int soldier) const = 0;
    virtual void HideUnitCameraWindow(int soldier) = 0; // while it is off the map
    virtual void RestoreView() = 0;                     // from the large view of a soldier to the map
    virtual void RevealOverviewAroundUnit(int soldier) = 0;
};
