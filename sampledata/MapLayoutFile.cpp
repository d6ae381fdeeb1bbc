/*
 * Builds the bytes of a map layout in memory: a fixed-size record of candidate buildings for each
 * slot, row by row, then filler of fixed length, then a script made from the goals. WriteMapLayout
 * appends all of it in order to one ByteWriter, so a changed count moves everything behind it.
 */
#include "MapLayoutFile.h"

#include "services/ByteWriter.h"

#include <array>

// The script's length is a multiple of four.
static std::vector<uint8_t> WriteScript(std::span<const Goal> goals)
{
    constexpr uint8_t ADD_POINT = 23;
    constexpr uint8_t FILL_ALL_SLOTS = 16;
    constexpr uint8_t END = 255;

    ByteWriter script;
    for (const auto& [slot, level] : goals)
        script.Bytes(std::array<uint8_t, 9>{ADD_POINT, 0, static_cast<uint8_t>(slot.x), 0,
            static_cast<uint8_t>(slot.y), 0, 0, 0, static_cast<uint8_t>(level)});
    script.U8(FILL_ALL_SLOTS);
    script.U8(END);
    // One goal gives 9 + 2 = 11 bytes, so one more is added to reach 12.
    script.Fill(-script.Size() % 4);
    return script.TakeData();
}

std::vector<uint8_t> WriteMapLayout(
    const std::function<BuildingList(Slot)>& candidatesFor, std::span<const Goal> goals)
{
    ByteWriter file;
    const auto fill = [&file](int count, int32_t value)
    {
        for (int i = 0; i < count; i++)
            file.I32(value);
    };
    for (int y = 0; y < MAP_SLOTS; y++)
        for (int x = 0; x < MAP_SLOTS; x++)
        {
            const BuildingList list = candidatesFor({x, y});
            // Three candidates give three numbers, thirteen times -1 and the count 3, so a record
            // keeps its 17 values.
            for (size_t i = 0; i < 16; i++)
                file.I32(i < list.size() ? list[i] : -1);
            file.U32(static_cast<uint32_t>(list.size()));
        }
    // The script needs none of the lists for roads and blocks.
    fill(28, -1);
    file.Fill(480);
    fill(45, -1);
    file.Fill(21080);
    for (int i = 0; i < 512; i++)
    {
        file.I32(-1);
        file.I32(0);
    }
    fill(10 + 256 + 4, -1);
    file.Fill(640);
    fill(26, -1);
    const std::vector<uint8_t> script = WriteScript(goals);
    // Counted in units of four bytes, which is why WriteScript pads.
    file.U32(static_cast<uint32_t>(script.size() / 4));
    file.Bytes(script);
    return file.TakeData();
}
