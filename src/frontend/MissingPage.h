/*
 * Shows a notice and a back button; each pass runs the widgets first and then goes back if that
 * was asked for.
 */
#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"

// Stands where a page has not been built yet.
class MissingPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override
    {
        m_FrontEnd.RunWidgets(m_Widgets);
        if (m_FrontEnd.BackAsked(m_Back))
            m_FrontEnd.GoBack();
    }

private:
    Label m_Notice{m_Widgets, {161, 136}, "This page does not exist yet.", FrontEndFont::Label};
    BackButton m_Back{m_Widgets};
};
