#pragma once

#include "map/Geometry.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/ChatLines.h"

#include <bit>
#include <cstdint>
#include <string>

// Whom and what a command names, for whoever carries it out.

inline std::span<SoldierRecord> Soldiers()
{
    return g_lpPlayerCharacter->Soldiers();
}

bool TakesOrders(const SoldierRecord& soldier);
uint32_t ThoseWhoTakeOrders(uint32_t units); // a bit each

template <class Action> void ForAll(uint32_t units, const Action& action)
{
    for (units = ThoseWhoTakeOrders(units); units != 0; units &= units - 1)
        action(std::countr_zero(units));
}

uint32_t UnitsLedBy(int player);           // a bit each; a companion follows whoever chooses it
int OwnerOf(const SoldierRecord& soldier); // the player who leads it
// A companion whom another player has chosen. This one can take it over.
bool IsLedBySomebodyElse(const SoldierRecord& soldier, int player);
std::string NameOfOwner(const SoldierRecord& soldier);
const InterfaceColour& ColourOf(const SoldierRecord& soldier); // its team's, or its player's among friends
// This machine decides for it, and tells all others.
bool IsLedFromHere(const SoldierRecord& soldier);

// Where one stands on the floor that a command names.
CellPoint StandingCell(int x, int y, int floor);
inline CellPoint StandingCell(uint16_t cell, int floor)
{
    return StandingCell(cell >> 8, cell & 0xFF, floor);
}
