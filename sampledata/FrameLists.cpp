/*
 * Writes frame scripts as bytes: a head of three bytes, the frame numbers with the cue's bytes
 * between them, and an end mark. A sound can then be put into a finished list, and all lists of a
 * unit go into one archive entry.
 */
#include "FrameLists.h"

#include "DataSet.h"

#include "services/ByteWriter.h"

#include <algorithm>

std::vector<uint8_t> MakeFrameList(int frames, const Cue& cue, FrameOrder order)
{
    constexpr uint8_t END = 146;
    constexpr uint8_t FLASH_ON = 158;
    constexpr uint8_t FLASH_OFF = 159;
    constexpr int MOMENT = 4;
    if (order == BRIEFLY)
        frames = std::min(frames, MOMENT);
    const bool slow = order == SLOWLY;
    // A cue's place counts these places, not frames: three frames shown SLOWLY give 0 0 1 1 2 2,
    // and place 6 is behind the last.
    const int places = slow ? 2 * frames : frames;

    std::vector<uint8_t> list = {128, static_cast<uint8_t>(slow), 144};
    const auto act = [&](int place)
    {
        if (cue.length > 0 && (cue.place == place || cue.place == BEFORE_EACH_FRAME))
            list.insert(list.end(), cue.bytes.begin(), cue.bytes.begin() + cue.length);
    };
    const bool flashes = cue.length > 0 && cue.bytes[0] == FLASH_ON;
    for (int place = 0; place < places; place++)
    {
        act(place);
        if (flashes && place == cue.place + 1)
            list.push_back(FLASH_OFF);
        list.push_back(static_cast<uint8_t>(slow                 ? place / 2
                                            : order == BACKWARDS ? frames - 1 - place
                                                                 : place));
    }
    if (cue.place == places)
        act(places);
    list.push_back(END);
    return list;
}

void StartWithSound(std::vector<uint8_t>& list, uint8_t sound)
{
    constexpr int HEADER = 3;
    constexpr uint8_t SOUND = 134;
    // Goes right behind the head, before any cue, so the list must already hold those three bytes.
    list.insert(list.begin() + HEADER, {SOUND, sound});
}

void AddFrameLists(DataSet& set, std::string_view name, const std::vector<std::vector<uint8_t>>& lists)
{
    ByteWriter file;
    // The number of lists comes first, then each list behind its own length; an empty one still
    // keeps its number.
    file.U32(static_cast<uint32_t>(lists.size()));
    for (const std::vector<uint8_t>& list : lists)
    {
        file.U32(static_cast<uint32_t>(list.size()));
        file.Bytes(list);
    }
    set.Add(DataSet::Archive::Animations, name, file.TakeData());
}
