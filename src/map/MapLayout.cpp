#include "map/MapLayout.h"

#include <algorithm>

#include "services/ByteReader.h"

static constexpr size_t MAX_SCRIPT = 65000;
static constexpr size_t MAX_LIST = 255;

static bool IsBuildingId(int id)
{
    return id >= 0 && id <= MAX_BUILDING_ID;
}

// Up to its end mark.
static bool ReadList(ByteReader& reader, BuildingList& list)
{
    list.clear();
    while (reader.Ok())
    {
        const int id = reader.I32();
        if (id == -1)
            return reader.Ok();
        if (!IsBuildingId(id) || list.size() == MAX_LIST)
            return false;
        list.push_back(id);
    }
    return false;
}

template <class Lists> static bool ReadLists(ByteReader& reader, Lists& lists)
{
    return std::ranges::all_of(lists, [&](auto& set)
        { return std::ranges::all_of(set, [&](BuildingList& list) { return ReadList(reader, list); }); });
}

static bool ReadCandidates(ByteReader& reader, BuildingList& list)
{
    std::array<int, 16> ids{};
    for (int& id : ids)
        id = reader.I32();
    const uint32_t count = reader.U32();
    if (count > ids.size())
        return false;
    list.assign(ids.begin(), ids.begin() + count);
    return std::ranges::all_of(list, [](int id) { return id == -1 || IsBuildingId(id); });
}

static void ReadUnique(ByteReader& reader, MapLayout& layout)
{
    for (int i = 0; i < 512; ++i)
    {
        const int id = reader.I32();
        const int flag = reader.I32();
        if (IsBuildingId(id))
            layout.unique[id] = layout.unique[id] || flag == 1;
    }
}

static bool ReadFillers(ByteReader& reader, BuildingList& list)
{
    for (size_t i = 0; i < MapLayout::MOST_FILLERS; ++i)
        if (const int id = reader.I32(); IsBuildingId(id))
            list.push_back(id);
        else if (id != -1)
            return false;
    return true;
}

bool ReadMapLayout(std::span<const uint8_t> bytes, MapLayout& layout)
{
    MapLayout result;
    ByteReader reader(bytes);
    for (int y = 0; y < MAP_SLOTS; ++y)
        for (int x = 0; x < MAP_SLOTS; ++x)
            if (!ReadCandidates(reader, result.candidates[x * MAP_SLOTS + y]))
                return false;

    // Between the lists lie tables of the map editor, which the game has no use for.
    if (!ReadLists(reader, result.roads))
        return false;
    reader.Skip(10 * 48);
    if (!ReadLists(reader, result.blocks))
        return false;
    reader.Skip(10 * 2108);
    ReadUnique(reader, result);
    std::array<std::array<BuildingList, 10>, 1> unused;
    if (!ReadLists(reader, unused) || !ReadFillers(reader, result.fillers) ||
        !ReadLists(reader, result.crossings))
        return false;
    reader.Skip(10 * 64);
    if (!ReadLists(reader, result.streets))
        return false;

    const size_t scriptSize = size_t{reader.U32()} * 4;
    if (scriptSize > MAX_SCRIPT)
        return false;
    const auto script = reader.Take(scriptSize);
    if (!reader.Ok())
        return false;
    result.script.assign(script.begin(), script.end());
    layout = std::move(result);
    return true;
}
