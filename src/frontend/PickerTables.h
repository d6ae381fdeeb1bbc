#pragma once

#include <array>
#include <span>
#include <string_view>

// What a tester can choose. The places in the order of their numbers.
struct PickerPlace
{
    // A name with %d stands for as many maps as the count says, from 1.
    struct Maps
    {
        std::string_view name;
        int count = 1;
    };

    std::string_view name;
    int mission;  // that belongs to it, or ANY_PICKED
    bool isFixed; // no other mission can be played there
    std::array<Maps, 10> maps;
};
constexpr int ANY_PICKED = -1;

// Some missions are at home in one place.
struct PickerHome
{
    int mission;
    int place;
};

extern const std::span<const PickerPlace> PICKER_PLACES;
extern const std::span<const PickerHome> PICKER_HOMES;
extern const std::span<const std::string_view> PICKER_MISSIONS;   // by number
extern const std::span<const std::string_view> PICKER_CONDITIONS; // by number
extern const std::span<const std::string_view> PICKER_STAGES;     // by number
