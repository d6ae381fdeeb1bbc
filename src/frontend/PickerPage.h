/*
 * Lays out the tester's page and holds its state: two lists on top, then rows of choices, creature
 * counts and tick boxes, which RowArea places in one or two columns. The widgets are built on
 * m_Widgets, which Run hands to the front end as a whole. Most picks live in their widgets until
 * Start copies them, while the place and the mission have numbers of their own.
 */
#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"

#include <array>

// For testers: starts any mission in any place, as g_DebugChoice keeps it.
class PickerPage final : public FrontEndPage
{
public:
    explicit PickerPage(CFrontEnd& frontEnd);
    void Run() override;

private:
    void ChoosePlace(int place);
    // Leaves the mission number alone, unlike ChoosePlace, which calls it.
    void ShowMaps(int place);
    void ChooseMission(int mission);
    void Start();
    void Cancel();

    static constexpr int LEFT = 171;
    static constexpr int MIDDLE = 375;
    static constexpr int RIGHT = 565;
    // Of the rows below the lists.
    static constexpr HitArea RowArea(int row, int left = LEFT, int right = RIGHT)
    {
        // Rows are 24 pixels apart and reach 20 down: row 0 runs from 342 to 362, row 8 from 534
        // to 554.
        const int top = 342 + row * 24;
        return {left, top, right, top + 20};
    }
    struct Count : ChoiceField
    {
        Count(WidgetTable& page, std::string_view name, const HitArea& hit);
    };
    struct Choice : ChoiceField
    {
        Choice(WidgetTable& page, std::string_view name, int row)
            : ChoiceField(page, name, {LEFT, RowArea(row).y1}, RowArea(row))
        {
        }
    };

    Panel m_PlacePanel{m_Widgets, {158, 112}, FrameList::ListBox};
    TextList m_Place{m_Widgets, "place", {174, 122}, {169, 122, 569, 212}, 6};
    Panel m_MissionPanel{m_Widgets, {158, 222}, FrameList::ListBox};
    TextList m_Mission{m_Widgets, "mission", {174, 232}, {169, 232, 569, 322}, 6};
    Panel m_Panel{m_Widgets, {158, 332}, FrameList::AdvancedBox};
    Choice m_Map{m_Widgets, "map", 0};
    Choice m_Condition{m_Widgets, "secondary objective", 1};
    Choice m_Stage{m_Widgets, "stage", 2};
    // The order is that of creatureCounts in g_DebugChoice, as the page copies both ways by index.
    std::array<Count, 6> m_Counts{{
        {m_Widgets, "Faithful", RowArea(3, LEFT, MIDDLE - 10)},
        {m_Widgets, "Initiate", RowArea(4, LEFT, MIDDLE - 10)},
        {m_Widgets, "Satyr", RowArea(5, LEFT, MIDDLE - 10)},
        {m_Widgets, "Titan", RowArea(3, MIDDLE)},
        {m_Widgets, "Spawn", RowArea(4, MIDDLE)},
        {m_Widgets, "Kindred", RowArea(5, MIDDLE)},
    }};
    CheckBox m_Creatures{m_Widgets, "creatures", RowArea(6, LEFT, MIDDLE - 10), "Creatures"};
    CheckBox m_FreeCamera{m_Widgets, "free camera", RowArea(7, LEFT, MIDDLE - 10), "Free camera"};
    CheckBox m_Unhurt{m_Widgets, "squad unhurt", RowArea(8, LEFT, MIDDLE - 10), "Squad unhurt"};
    CheckBox m_Ammunition{m_Widgets, "endless ammunition", RowArea(6, MIDDLE), "Endless ammo"};
    CheckBox m_Blasts{m_Widgets, "strong blasts", RowArea(7, MIDDLE), "Strong blasts"};
    CheckBox m_Skip{m_Widgets, "skip missions", RowArea(8, MIDDLE), "Skip missions"};
    StartButton m_Start{m_Widgets};
    BackButton m_Back{m_Widgets};

    // The picks that count, as rows of the tables; a click below the rows can disturb a list's own
    // selection, but not these.
    int m_nPlace = 0;
    int m_nMission = 0;
};
