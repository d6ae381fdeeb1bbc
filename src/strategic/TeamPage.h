#pragma once

#include "campaign/Roster.h"
#include "strategic/HqButtons.h"

#include <string>
#include <vector>

// The first page of a team game's headquarters: who plays, who comes along, and the word that this player is
// ready.
class TeamPage final : public HqPage
{
public:
    explicit TeamPage(CStrategicScreen& hq);

    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool HasButton(HqAction action) const override { return action == HqAction::Ready; }
    bool CanPress(HqAction action) const override;
    std::string Describe(int x, int y) const override;

    static ScreenRect SquadPlace(int row); // who comes along
    static ScreenRect OtherPlace(int row); // who could

private:
    std::vector<int> ListMembers(bool comesAlong) const;
    int FindMember(int x, int y) const; // -1: none is there

    RosterAssignment m_Squad;
};
