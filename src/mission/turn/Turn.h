#pragma once

#include "mission/objective/MissionEnd.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <string_view>

// One turn of a mission, on every machine alike: input and painting are called at their places through the
// location's view, everything else happens whether anybody looks or not.
TickResult StepTurn();

// Behind it, and behind whatever else the pass posts: ends the turn's own commands.
void CloseTurn(TickResult result);

// One number for each part of the state, so that two machines that part ways know where they did.
struct TurnHashes
{
    static constexpr std::array<std::string_view, 8> PARTS = {"clocks", "mission flags", "sprites", "squad",
        "creatures", "items and shots", "map objects", "doors and cars"};
    std::array<uint32_t, PARTS.size()> parts{};

    bool operator==(const TurnHashes&) const = default;
};
TurnHashes HashTurn();
