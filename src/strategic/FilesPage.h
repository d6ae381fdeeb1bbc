#pragma once

#include "strategic/HqPage.h"

// What is known of the brood, the team, the missions and all things, and the orders for the depot.
class FilesPage : public HqPage
{
public:
    using HqPage::HqPage;

    void Update(const HqMouse& mouse) override;
    void Draw() const override;
};
