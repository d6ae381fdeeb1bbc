#pragma once

#include "mission/squad/PlayerCharacter.h"

#include <span>
#include <string>
#include <utility>

struct ItemRecord;

// The squad as the player of this machine sees and commands it.

inline const SoldierRecord& Soldier(int unit)
{
    return std::as_const(*g_lpPlayerCharacter).Soldiers()[unit];
}
// On the map and able to go on.
bool IsHere(const SoldierRecord& soldier);
// Where players fight each other, who hides by its power is there only for the player who leads it.
bool IsInvisible(const SoldierRecord& soldier);
// Whoever is beside itself, or seized by the brood, obeys nobody.
bool Obeys(const SoldierRecord& soldier);
// In hand or in the pack.
inline bool HasMedicine(const SoldierRecord& soldier)
{
    return CPlayerCharacter::FindMedicine(soldier) != -1;
}
bool HoldsThing(const SoldierRecord& soldier); // in hand, and no gun
std::string TellSelection(const SoldierRecord& soldier); // what a click on somebody does
// What the gun in hand has left.
struct GunState
{
    int gun = -1; // the item; -1: no gun
    int rounds = 0;
    int capacity = 0;  // 0: it never runs dry
    int magazines = 0; // that fit it, in the pack
};
GunState LookAtGun(const SoldierRecord& soldier);
std::string ItemName(const ItemRecord& item); // of a gun or anything else that is carried

// Its own sprite, or that of the creature that carries it; -1: none.
int SeenSprite(const SoldierRecord& soldier);

// A bit for each soldier that takes orders now, the companion with them.
uint16_t SelectedUnits();
// Those of them who can use their hands: neither doubles nor who wears another shape.
uint16_t WithHands(uint16_t units);
// All soldiers that a condition holds for, a bit each.
template <class Condition> uint16_t UnitsWhere(Condition condition)
{
    uint16_t units = 0;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (size_t unit = 0; unit < soldiers.size(); unit++)
        if (condition(soldiers[unit]))
            units |= 1 << unit;
    return units;
}
