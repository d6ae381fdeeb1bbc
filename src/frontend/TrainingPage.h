/*
 * Declares a front end page on which the player picks squad members, sets four choices and a
 * number of opponents, and then starts or goes back. The widgets enter themselves in m_Widgets as
 * they are constructed, so the order of the members decides what is drawn over what.
 */
#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "network/NetworkTexts.h"

// Who trains, and against whom.
class TrainingPage final : public FrontEndPage
{
public:
    explicit TrainingPage(CFrontEnd& frontEnd);
    void Run() override;

private:
    void ToggleMember(int row);
    void Start();

    Label m_SquadLabel{m_Widgets, {162, 126}, NetworkText(TEXT_SQUAD)};
    // Stands before m_Squad because a panel darkens what lies behind it and would otherwise dim
    // the rows.
    Panel m_SquadPanel{m_Widgets, {157, 150}, FrameList::ListBox};
    TextList m_Squad{m_Widgets, "squad", {168, 160}, {168, 160, 567, 248}, 6};
    Panel m_Panel{m_Widgets, {157, 270}, FrameList::ListBox};
    Label m_ReturnLabel{m_Widgets, {171, 281}, NetworkText(TEXT_TRAINING_RETURN), FrontEndFont::Label};
    Label m_TimeLabel{m_Widgets, {171, 304}, NetworkText(TEXT_TRAINING_TIME), FrontEndFont::Label};
    Label m_WeaponsLabel{m_Widgets, {172, 328}, NetworkText(TEXT_TRAINING_WEAPONS), FrontEndFont::Label};
    Label m_SensesLabel{m_Widgets, {172, 352}, NetworkText(TEXT_TRAINING_CREATURES), FrontEndFont::Label};
    ChoiceField m_Return{m_Widgets, "return", {453, 280}, {169, 281, 567, 297}};
    ChoiceField m_Time{m_Widgets, "time", {453, 304}, {174, 304, 567, 315}};
    ChoiceField m_Weapons{m_Widgets, "weapons", {452, 328}, {168, 328, 566, 351}};
    ChoiceField m_Senses{m_Widgets, "senses", {454, 353}, {170, 353, 568, 369}};
    Label m_CountLabel{m_Widgets, {161, 385}, NetworkText(TEXT_TRAINING_COUNT)};
    // With 30 steps, m_nStep runs from 0 to 29.
    Slider m_Count{m_Widgets, "opponents", {160, 409, 575, 443}, 30};
    TextButton m_Start{m_Widgets, "start", {146, 564}, {166, 569, 261, 595}, FrameList::Start};
    BackButton m_Back{m_Widgets};
};
