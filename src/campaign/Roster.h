#pragma once

#include "campaign/Campaign.h"

#include <span>

// Who serves, who is fit, and who goes on the next mission. A member is the place in the roster, 0 to 23.

// The choice for one mission. Where several players share a campaign, each takes members of his own.
struct RosterAssignment
{
    enum State : int32_t
    {
        FREE = 0,
        TAKEN = 2,
    };

    RosterAssignment() { Reset(); }
    void Reset();
    // Takes or releases a member for a player. False, with nothing changed, when he can't be had.
    bool Assign(int member, int player, bool take);
    void SetAll(
        std::span<const uint16_t, CGameState::MEMBERS> owners); // as the host tells them; 0xFFFF: none

    std::array<int32_t, CGameState::MEMBERS> m_State{};
    std::array<int32_t, CGameState::MEMBERS> m_Owner{};     // player; -1: none
    std::array<int32_t, CGameState::MEMBERS> m_Available{}; // may be taken
    int32_t m_nTaken = 0;
    std::array<int32_t, 8> m_PerPlayer{};
    int32_t m_nMembersPerPlayer = 4;
};

bool IsMemberUnfit(int member); // away, or too badly wounded to go
bool IsMemberGone(int member);  // for good
int CountRosterMembers();
int MemberRank(int member);   // 0 to 7
int MemberHealth(int member); // per cent of what he has when he is well

// Without enough soldiers, whoever is left may go.
int RequiredSquad(const CityMission& mission);

// After a mission the wounded among the first eight may have to stay away for some time, two at once and each
// only once in a campaign.
void CheckMissionSquad();
void ReturnAbsentMembers();
