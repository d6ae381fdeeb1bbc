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
    virtual void ShowUnit(int soldier) = 0;
    // The unit is gone: its panels close, and its views stay where it was last.
    virtual void DropUnit(int soldier, const WorldPoint& lastPlace) = 0;
};
