#pragma once

#include "Synthesizer.h"

#include <span>
#include <string_view>
#include <vector>

struct SoundRecipe
{
    std::string_view word; // of the file's path, in small letters
    float peak = 0.6f;     // from 0.7 on, of loops from 0.85 on, it is saturated and twice as loud
    std::vector<SoundLayer> layers;
};

// The first recipe whose word is in the path; there always is one.
const SoundRecipe& FindSoundRecipe(std::string_view path);

// What is always heard behind the sounds of a place; empty where the place is still.
std::span<const SoundLayer> FindPlace(std::string_view path);
