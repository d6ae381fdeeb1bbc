#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

class DataSet;

// What happens in the game while a motion is shown, as bytes of frame scripts.
struct Cue
{
    int place = 0; // just before that frame of the list; the number of frames means behind the last one
    int length = 0;
    std::array<uint8_t, 4> bytes{}; // a muzzle flash that they light goes out with the next frame
};
constexpr int BEFORE_EACH_FRAME = -1;

enum FrameOrder : uint8_t
{
    FORWARDS,
    BACKWARDS,
    SLOWLY,  // each frame twice, for people and creatures at rest
    BRIEFLY, // only a moment of it, between two actions
};

std::vector<uint8_t> MakeFrameList(int frames, const Cue& cue = {}, FrameOrder order = FORWARDS);
void StartWithSound(std::vector<uint8_t>& list, uint8_t sound);
// All lists of a kind of unit, by the numbers of their animations.
void AddFrameLists(DataSet& set, std::string_view name, const std::vector<std::vector<uint8_t>>& lists);
