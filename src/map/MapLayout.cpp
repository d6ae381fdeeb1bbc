/*
 * Reads a zone's layout file front to back into lists of building ids and a script. The parts have
 * no directory, so each must be read or skipped in full for the next to start at the right place.
 * Ids out of range are reported or passed over, and only a short file or an oversized script makes
 * the whole read fail.
 */
#include "map/MapLayout.h"

#include "services/ByteReader.h"
#include "services/Report.h"

static constexpr size_t MAX_SCRIPT = 65000;
static constexpr size_t MAX_LIST = 255;

static bool IsBuildingId(int id)
{
    return id >= 0 && id <= MAX_BUILDING_ID;
}

static void ReportStranger()
{
    ReportError("A map names a building that can't be");
}

// Up to its end mark. In lists that belong together a -1 takes the place of what is no building.
static void ReadList(ByteReader& reader, BuildingList& list, bool keepsPlaces)
{
    // The second condition ends the loop in a file that stops before its end mark.
    for (int id = reader.I32(); id != -1 && reader.Ok(); id = reader.I32())
    {
        const bool isUsable = IsBuildingId(id);
        if (!isUsable)
            ReportStranger();
        // Ids beyond the 255th are still read, so the reader arrives at the end mark.
        if (list.size() < MAX_LIST && (isUsable || keepsPlaces))
            list.push_back(isUsable ? id : -1);
    }
}

template <class Lists> static void ReadLists(ByteReader& reader, Lists& lists, bool keepsPlaces = false)
{
    for (auto& set : lists)
        for (BuildingList& list : set)
            ReadList(reader, list, keepsPlaces);
}

static void ReadCandidates(ByteReader& reader, BuildingList& list)
{
    std::array<int, 16> ids{};
    for (int& id : ids)
        id = reader.I32();
    // The count follows the sixteen ids. With a count of 3 the first three are used, and a -1
    // among them is kept; with a count above 16 all are looked at and a -1 is left out.
    const uint32_t count = reader.U32();
    const bool isCounted = count <= ids.size();
    for (const int id : std::span(ids).first(isCounted ? count : ids.size()))
        if (IsBuildingId(id) || (isCounted && id == -1))
            list.push_back(id);
        else
            ReportStranger();
}

static void ReadUnique(ByteReader& reader, MapLayout& layout)
{
    for (int i = 0; i < 512; ++i)
    {
        const int id = reader.I32();
        const int flag = reader.I32();
        // Once set, a mark stays, even if a later pair names the same id with another flag.
        if (IsBuildingId(id))
            layout.unique[id] = layout.unique[id] || flag == 1;
    }
}

static void ReadFillers(ByteReader& reader, BuildingList& list)
{
    for (size_t i = 0; i < MapLayout::MOST_FILLERS; ++i)
        if (const int id = reader.I32(); IsBuildingId(id))
            list.push_back(id);
        else if (id != -1)
            ReportStranger();
}

bool ReadMapLayout(std::span<const uint8_t> bytes, MapLayout& layout)
{
    MapLayout result;
    ByteReader reader(bytes);
    // The file runs along x first, but the table is ordered by x: the second entry read, x 1 and y
    // 0, goes to place 13.
    for (int y = 0; y < MAP_SLOTS; ++y)
        for (int x = 0; x < MAP_SLOTS; ++x)
            ReadCandidates(reader, result.candidates[x * MAP_SLOTS + y]);

    // Between the lists lie tables of the map editor, which the game has no use for.
    ReadLists(reader, result.roads);
    reader.Skip(10 * 48);
    ReadLists(reader, result.blocks);
    reader.Skip(10 * 2108);
    ReadUnique(reader, result);
    std::array<std::array<BuildingList, 10>, 1> unused;
    // Read and dropped, because lists that run to an end mark have no fixed size to skip.
    ReadLists(reader, unused);
    ReadFillers(reader, result.fillers);
    ReadLists(reader, result.crossings, true);
    reader.Skip(10 * 64);
    ReadLists(reader, result.streets);

    // The size is stored in units of four bytes: 16250 gives 65000 and passes, 16251 is refused.
    const size_t scriptSize = size_t{reader.U32()} * 4;
    if (scriptSize > MAX_SCRIPT)
        return false;
    const auto script = reader.Take(scriptSize);
    if (!reader.Ok())
        return false;
    result.script.assign(script.begin(), script.end());
    // The caller's layout changes only here, after everything has been read.
    layout = std::move(result);
    return true;
}
