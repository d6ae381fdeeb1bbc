#pragma once

#include "frontend/Widgets.h"

#include <memory>

class CFrontEnd;

// One page. It lives as long as the front end and keeps its choices between visits.
class FrontEndPage
{
public:
    explicit FrontEndPage(CFrontEnd& frontEnd) : m_FrontEnd(frontEnd) {}
    virtual ~FrontEndPage() = default;
    FrontEndPage(const FrontEndPage&) = delete;
    FrontEndPage& operator=(const FrontEndPage&) = delete;

    virtual void Open() {}  // the player comes from another page
    virtual void Run() = 0; // once a pass while the page shows

    CFrontEnd& m_FrontEnd;
    WidgetTable m_Widgets;
};

// For the page table.
using MakePage = std::unique_ptr<FrontEndPage> (*)(CFrontEnd& frontEnd);
template <class Page> std::unique_ptr<FrontEndPage> Make(CFrontEnd& frontEnd)
{
    return std::make_unique<Page>(frontEnd);
}
