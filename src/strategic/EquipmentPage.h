#pragma once

#include "strategic/HqPage.h"

// The squad's kits and the stock that fills them.
class EquipmentPage : public HqPage
{
public:
    using HqPage::HqPage;

    void Update(const HqMouse& mouse) override;
    void Draw() const override;
};
