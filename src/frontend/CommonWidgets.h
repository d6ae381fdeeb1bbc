#pragma once

#include "frontend/Widgets.h"

// Buttons that stand in the same place on many pages.
struct BackButton : TextButton
{
    explicit BackButton(WidgetTable& page)
        : TextButton(page, "back", {472, 564}, {472, 569, 577, 595}, FrameList::Back)
    {
    }
};
struct StartButton : TextButton
{
    explicit StartButton(WidgetTable& page)
        : TextButton(page, "start", {146, 564}, {163, 568, 341, 595}, FrameList::Start)
    {
    }
};
