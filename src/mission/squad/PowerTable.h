#pragma once

#include "mission/squad/SoldierRecord.h"

#include <algorithm>
#include <array>
#include <string_view>

// The powers that spores wake in soldiers. Everybody has one kind, with up to three levels; each level takes
// an energy of its own.

enum PowerKind : int32_t
{
    POWER_CONFUSE = 0,
    POWER_DISPLACE = 2,
    POWER_ASSAULT = 4,
};

struct PowerPrice
{
    std::string_view colour; // of the spore pods that give this energy
    int energy;              // its place in PowerEnergy
    int amount;
};
constexpr int POWER_LEVELS = 3;
constexpr int FULL_ENERGY = 100;
constexpr std::array<PowerPrice, POWER_LEVELS> POWER_PRICES = {
    {{"blue", 1, 25}, {"purple", 2, 50}, {"red", 0, 75}}};

struct PowerRow
{
    int32_t kind;
    int32_t level;
    std::string_view name;
    std::string_view effect;
};
constexpr PowerRow POWERS[] = {
    {POWER_CONFUSE, 0, "Borrowed shape", "as an Initiate, unsuspected for 50 seconds"},
    {POWER_CONFUSE, 1, "Double", "leads the brood astray for 50 seconds"},
    {POWER_CONFUSE, 2, "Unseen", "for 50 seconds, even while firing"},
    {POWER_DISPLACE, 0, "Call", "the others stand beside the caller"},
    {POWER_ASSAULT, 0, "Stun", "one creature, for 10 seconds"},
    {POWER_ASSAULT, 1, "Rings", "tear what they meet ahead;\rdrag from the soldier to turn"},
    {POWER_ASSAULT, 2, "Storm", "strikes the brood all around"},
};
constexpr const PowerRow* FindPower(int32_t kind, int32_t level)
{
    const auto* const row = std::ranges::find_if(
        POWERS, [&](const PowerRow& power) { return power.kind == kind && power.level == level; });
    return row == std::end(POWERS) ? nullptr : row;
}

constexpr int32_t LONGEST_POWER = 1000; // turns

// The levels of the power to confuse.
enum Confusion : int32_t
{
    CONFUSES_BY_SHAPE = 0,
    CONFUSES_BY_DOUBLE = 1,
    CONFUSES_UNSEEN = 2,
};
constexpr bool Confuses(const SoldierRecord& soldier, Confusion by)
{
    return soldier.PowerKind == POWER_CONFUSE && soldier.PowerLevel == by;
}

constexpr bool CanPay(const SoldierRecord& soldier, int level)
{
    return soldier.PowerEnergy.at(POWER_PRICES.at(level).energy) >= POWER_PRICES.at(level).amount;
}
