#pragma once

#include "Canvas.h"

#include <array>

constexpr Colour FAIR{232, 184, 148};
constexpr Colour TANNED{206, 150, 112};
constexpr Colour BROWN{150, 100, 74};
constexpr Colour DARK{108, 72, 56};
constexpr Colour BLACK_HAIR{44, 38, 42};
constexpr Colour BROWN_HAIR{96, 62, 42};
constexpr Colour RED_HAIR{170, 82, 44};
constexpr Colour BLOND_HAIR{218, 178, 104};
constexpr Colour GREY_HAIR{158, 158, 160};

// The squad: one cut, so that it reads as one, in cool colours, since cultists wear warm ones.
struct SquadColours
{
    const char* name = nullptr;
    Colour skin, hair, jacket, mark;
};
constexpr std::array<SquadColours, 8> SQUAD_COLOURS = {{
    {"men/heroa", FAIR, BROWN_HAIR, {58, 92, 118}, {240, 156, 62}},
    {"men/herob", DARK, BLACK_HAIR, {66, 100, 56}, {238, 210, 92}},
    {"men/heroc", TANNED, GREY_HAIR, {72, 78, 104}, {226, 98, 76}},
    {"men/herod", BROWN, BLACK_HAIR, {120, 104, 76}, {106, 200, 210}},
    {"women/sheroa", FAIR, RED_HAIR, {104, 60, 108}, {240, 156, 62}},
    {"women/sherob", TANNED, BLACK_HAIR, {128, 142, 148}, {246, 226, 176}},
    {"women/sheroc", FAIR, BLOND_HAIR, {46, 104, 92}, {238, 120, 88}},
    {"women/sherod", BROWN, BLACK_HAIR, {54, 70, 132}, {240, 190, 84}},
}};

// Teams that fight each other, in the order of their numbers.
struct TeamColours
{
    const char* clothes = nullptr; // what belongs to them is called by
    const char* things = nullptr;
    Colour colour;
};
constexpr std::array<TeamColours, 8> TEAMS = {{
    {"_dkblu_", "_dkblu", {66, 92, 190}},
    {"_dkgreen_", "_dkgreen", {58, 132, 74}},
    {"_lblu_", "_lblu", {110, 196, 232}},
    {"_ora_", "_oran", {236, 140, 54}},
    {"_pink_", "_pink", {236, 140, 184}},
    {"_purp_", "_purp", {150, 92, 196}},
    {"_red_", "_red", {208, 62, 56}},
    {"_yelo_", "_yelo", {236, 210, 80}},
}};
