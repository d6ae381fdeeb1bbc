#pragma once

#include "strategic/OptionsPage.h"

#include <string>

// In the headquarters of a team game: the volumes, and what the players have agreed on in their lobby.
class TeamOptionsPage final : public OptionsPage
{
public:
    using OptionsPage::OptionsPage;

    void Enter() override {}
    void Update(const HqMouse& mouse) override { UpdateVolumes(mouse); }
    void Draw() const override;
    std::string Describe(int x, int y) const override;
};
