#pragma once

#include "frontend/Graphics.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

// What the pages of the front end are made of. A page declares its widgets as members, one a line; each puts
// itself on the page's list, so that their order is the drawing order and the last one under the mouse is the
// one that answers.

class CFrontEnd;

struct Place
{
    int x = 0;
    int y = 0;
};

struct HitArea
{
    int x1 = 0;
    int y1 = 0;
    int x2 = 0;
    int y2 = 0;

    bool Contains(int x, int y) const { return x1 < x && x < x2 && y1 < y && y < y2; }
    Place Middle() const { return {(x1 + x2) / 2, (y1 + y2) / 2}; }
};

// What the player does in this pass, as the widgets see it.
struct WidgetInput
{
    int mouseX = 0;
    int mouseY = 0;
    bool leftPressed = false;
    bool rightPressed = false;
    bool leftHeld = false;
    bool dragging = false;
    bool wheelUp = false;
    bool wheelDown = false;

    bool AnyPressed() const { return leftPressed || rightPressed; }
};

class Widget;
using WidgetTable = std::vector<Widget*>;

class Widget
{
public:
    // Names are for tests that click their way through the game.
    Widget(WidgetTable& page, std::string_view name, const HitArea& hit);
    virtual ~Widget() = default;
    Widget(const Widget&) = delete;
    Widget& operator=(const Widget&) = delete;

    // Draws the widget and lets it react; over is true for the one under the mouse.
    virtual void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) = 0;

    const std::string_view m_Name;
    const HitArea m_Hit;
    bool m_bDisabled = false; // drawn, but it does not react
    bool m_bClicked = false;  // the left button went down over it in this pass
};

// Glows while the mouse is over it.
class TextButton : public Widget
{
public:
    TextButton(
        WidgetTable& page, std::string_view name, const Place& place, const HitArea& hit, FrameList list)
        : Widget(page, name, hit), m_Place(place), m_List(list)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    const FrameList m_List;
    int m_nGlow = 0; // 0 to 8, and 10 for the click; a frame lasts two steps
};

// A button that the background shows unlit. It is lit while the mouse is over it and blinks after a click.
class PictureButton : public Widget
{
public:
    PictureButton(WidgetTable& page, std::string_view name, const Place& place, const HitArea& hit,
        ScreenPicture picture)
        : Widget(page, name, hit), m_Place(place), m_Picture(picture)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    const ScreenPicture m_Picture;
    int m_nFlash = 0;
};

class Label : public Widget
{
public:
    Label(
        WidgetTable& page, const Place& place, std::string_view text, FrontEndFont font = FrontEndFont::Title)
        : Widget(page, {}, {}), m_Place(place), m_Text(text), m_Font(font)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    std::string m_Text;
    const FrontEndFont m_Font;
};

// A frame whose inside is darkened: one of the lists from ListBox to CharacterBox.
class Panel : public Widget
{
public:
    Panel(WidgetTable& page, const Place& place, FrameList list)
        : Widget(page, {}, {}), m_Place(place), m_List(list)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    const FrameList m_List;
};

// Edits a text that belongs to somebody else.
class TextField : public Widget
{
public:
    TextField(WidgetTable& page, std::string_view name, const Place& place, const HitArea& hit,
        std::string& text, size_t maximum, bool isAddress = false)
        : Widget(page, name, hit), m_Place(place), m_Text(text), m_nMaximum(maximum), m_bAddress(isAddress)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;
    void Edit(CFrontEnd& frontEnd, uint8_t character);

    const Place m_Place;
    std::string& m_Text;
    const size_t m_nMaximum; // characters
    const bool m_bAddress;   // never part of a file name, so it may hold any sign
    size_t m_nCaret = 0;
};

class TextList : public Widget
{
public:
    TextList(WidgetTable& page, std::string_view name, const Place& place, const HitArea& hit, int shownRows)
        : Widget(page, name, hit), m_Place(place), m_nShownRows(shownRows)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    const int m_nShownRows;
    std::vector<std::string> m_Rows;
    int m_nTopRow = 0;
    int m_nSelected = -1; // the highlighted row, from 0; -1 none
    int m_nClickedRow = -1;
    bool m_bSelectable = true;
    std::vector<bool> m_Marks; // by row; when there are any, they are highlighted in place of the selection

private:
    int LastTopRow() const { return std::max(static_cast<int>(m_Rows.size()) - m_nShownRows, 0); }
    int TrackHeight() const { return m_Hit.y2 - m_Hit.y1 - 39; }
    int ThumbY() const;
    void DrawRows(const CFrontEnd& frontEnd) const;
    void DrawScrollBar(const CFrontEnd& frontEnd) const;
    void ClickScrollBar(CFrontEnd& frontEnd, int mouseY);
    void ClickRow(CFrontEnd& frontEnd, int mouseY);
    void ScrollTo(CFrontEnd& frontEnd, int topRow);

    bool m_bGrabbed = false; // the button went down on the thumb
};

class CheckBox : public Widget
{
public:
    CheckBox(WidgetTable& page, std::string_view name, const HitArea& hit, std::string_view text)
        : Widget(page, name, hit), m_Text(text)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const std::string m_Text;
    bool m_bTicked = false;
};

class Slider : public Widget
{
public:
    Slider(WidgetTable& page, std::string_view name, const HitArea& hit, int steps)
        : Widget(page, name, hit), m_nSteps(steps)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const int m_nSteps; // at least 2
    int m_nStep = 0;

private:
    int ThumbX() const;
    void StepTo(CFrontEnd& frontEnd, int step);

    bool m_bGrabbed = false; // the button went down on the thumb
};

// Shows one of some texts; clicks and the wheel go through them.
class ChoiceField : public Widget
{
public:
    ChoiceField(WidgetTable& page, std::string_view name, const Place& place, const HitArea& hit)
        : Widget(page, name, hit), m_Place(place)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    std::vector<std::string> m_Choices;
    int m_nChosen = 0;
};

// A frame with an arrow on either side, which shows while the mouse is over it.
class SlotSelector : public Widget
{
public:
    SlotSelector(
        WidgetTable& page, std::string_view name, const Place& place, const HitArea& hit, FrameList list)
        : Widget(page, name, hit), m_Place(place), m_List(list)
    {
    }
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;

    const Place m_Place;
    const FrameList m_List;
    int m_nTurn = 0; // asked for in this pass: -1 the one before, 1 the next
};
