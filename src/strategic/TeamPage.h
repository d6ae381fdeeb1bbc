#pragma once

#include "strategic/HqButtons.h"

#include <string>
#include <vector>

struct PlayerNode;

// The first page of a team game's headquarters: who plays, who comes along, and the word that this player is
// ready.
class TeamPage final : public HqPage
{
public:
    using HqPage::HqPage;

    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool HasButton(HqAction action) const override { return action == HqAction::Ready; }
    bool CanPress(HqAction action) const override;
    std::string TipOf(const HqButton& button) const override;
    std::string Describe(int x, int y) const override;

    static ScreenRect SquadPlace(int row); // who comes along
    static ScreenRect OtherPlace(int row); // who could

private:
    static std::vector<int> ListMembers(bool comesAlong);
    static int FindMember(int x, int y); // -1: none is there
    void GoOnWithout(const PlayerNode& player) const;
};
