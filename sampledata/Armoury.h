#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

// The weapons and equipment of the sample campaign, with all that the players read of them.

struct GunRow
{
    int id;
    int itemClass;
    std::array<int, 2> ammunition; // ids of equipment; 0: none
    int range;                     // 1: 8 cells, 2: 12, 3: 18
    int extraDamage;
    int weight;
    int accuracy;
    int noise; // 1 silenced, 2 pistols, 3 rifles, 4 the rest
    int burst; // shots in two seconds
    std::string_view name;
    std::string_view text;
};

struct GearRow
{
    int id;
    int itemClass; // 0: what creatures strike with; nobody carries it
    int capacity;  // rounds, uses or points of armour
    int range;     // in cells
    int boost;     // in units of 20 turns
    int weight;
    int amount; // health that one use restores; 1 for ammunition that tears and throws
    int damage; // of armour the per cent that it takes off
    std::string_view name;
    std::string_view text;
};

std::span<const GunRow> Guns();
std::span<const GearRow> Gear();
