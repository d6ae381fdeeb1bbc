#pragma once

#include "strategic/HqPage.h"

// Saved games and the volumes.
class OptionsPage : public HqPage
{
public:
    using HqPage::HqPage;

    void Update(const HqMouse& mouse) override;
    void Draw() const override;
};
