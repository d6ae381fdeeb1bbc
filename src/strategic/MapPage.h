#pragma once

#include "strategic/HqPage.h"

// The city at night, its jobs, and the squad that is sent there.
class MapPage : public HqPage
{
public:
    using HqPage::HqPage;

    void Update(const HqMouse& mouse) override;
    void Draw() const override;
};
