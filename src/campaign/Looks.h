#pragma once

#include "campaign/KitRecord.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// How people, creatures and things look that the headquarters show as models.
struct Appearance
{
    std::string_view mesh; // below "Data/Models/", without ".why"
    int textureWidth = 128;
    int textureHeight = 64;
    std::string_view animationPath; // what the names of its four animations begin with
    std::array<std::string_view, 4> animations;
    std::string texture;
    float scale = 1;
    float angle = 0; // degrees by which it is turned from whoever looks
};
constexpr int APPEARANCES = 56;
constexpr int FIRST_MEMBER_APPEARANCE = 32; // the 24 of the roster follow, by their places
Appearance AppearanceOf(int number);

// What teams are told apart by; a part of the names of their clothes.
constexpr std::array<std::string_view, 8> TEAM_COLOURS = {
    "_dkblu_", "_dkgreen_", "_lblu_", "_ora_", "_pink_", "_purp_", "_red_", "_yelo_"};

// The clothes of a member of the roster, 0 to 23. The number of the armour completes the texture's name.
std::string ClothesOf(int member);
int ArmourOf(const KitRecord& kit); // 1 for none, 2 to 6

// Recruits wear one of sixteen uniforms of their sex, and no two the same.
int32_t DrawUniform(int member);
