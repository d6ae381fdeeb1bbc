/*
 * Works out which soldiers a command reaches, who leads them and how they are shown to the
 * players. Sets of soldiers are bit masks in which bit n stands for the soldier at index n of
 * Soldiers().
 */
#include "mission/squad/CommandedSoldiers.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "network/Network.h"
#include "network/Session.h"

// The others have no will of their own, or are not there.
bool TakesOrders(const SoldierRecord& soldier)
{
    return soldier.IsInPlay() && soldier.hSprite != -1 && !soldier.Victim && !soldier.Panicking &&
           soldier.SoldierKind != SOLDIER_NOBODY;
}

uint32_t ThoseWhoTakeOrders(uint32_t units)
{
    for (int unit = 0; unit < std::ssize(Soldiers()); unit++)
        if (!TakesOrders(Soldiers()[unit]))
            units &= ~(1U << unit);
    // The loop clears bits of soldiers who are there; this drops the bits beyond them. Six
    // soldiers leave 0x3F. The shift needs fewer than 32.
    return units & ((1U << Soldiers().size()) - 1);
}

int OwnerOf(const SoldierRecord& soldier)
{
    if (soldier.SoldierKind == SOLDIER_COMPANION)
        return soldier.Leader;
    // Roster slots count from 1, so slot 3 is kit 2. Without a slot, player 0 is the owner.
    return soldier.RosterSlot == -1 ? 0 : g_lpGameState->m_Kits.at(soldier.RosterSlot - 1).m_nOwner;
}

bool IsLedBySomebodyElse(const SoldierRecord& soldier, int player)
{
    return soldier.SoldierKind == SOLDIER_COMPANION && soldier.Selected && soldier.Leader != player;
}

std::string NameOfOwner(const SoldierRecord& soldier)
{
    const Session* const session = g_lpNetwork->m_pSession.get();
    return session ? session->GetPlayerName(OwnerOf(soldier)) : soldier.ShortName;
}

const InterfaceColour& ColourOf(const SoldierRecord& soldier)
{
    // Teams count from 1, the colours from 0.
    return PLAYER_COLOURS[g_lpGameState->IsTeamGame() ? soldier.Team - 1 : OwnerOf(soldier)];
}

bool IsLedFromHere(const SoldierRecord& soldier)
{
    return soldier.SoldierKind == SOLDIER_OWN ||
           (soldier.SoldierKind == SOLDIER_COMPANION && g_lpNetwork->DecidesForAll());
}

uint32_t UnitsLedBy(int player)
{
    uint32_t units = 0;
    for (int unit = 0; unit < std::ssize(Soldiers()); unit++)
    {
        const SoldierRecord& soldier = Soldiers()[unit];
        // A double is judged by the owner of its original, which stands PLACES_TO_DOUBLE before
        // it.
        const SoldierRecord& self =
            IsDouble(soldier.SoldierKind) ? Soldiers()[unit - PLACES_TO_DOUBLE] : soldier;
        if (soldier.SoldierKind == SOLDIER_COMPANION || OwnerOf(self) == player)
            units |= 1U << unit;
    }
    return units;
}

// A level above it, but on snow, into which soldiers sink.
CellPoint StandingCell(int x, int y, int floor)
{
    return {x, y, g_lpZoneMap->grid.GetCellType(x, y, floor) == CELL_OPEN ? floor : floor + 1};
}
