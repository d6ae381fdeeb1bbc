/*
 * Saves the zones of a level to files in the temporary folder and loads them again. A zone file
 * starts with the raw map cells, followed by a tail of stairs for each level, bottoms before tops,
 * and then the objective points. Writing goes through WriteZoneParts, which deletes a file it
 * couldn't finish and remembers the failure until TakeZoneWriteFailure asks. Reading checks the
 * whole tail before it touches the map. The lights have a file of their own, whose content the
 * playfield writes and reads.
 */
#include "mission/level/ZoneFile.h"

#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/FilePart.h"
#include "services/Report.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

namespace
{

// Also the place in the file at which the tail begins. The cells are stored as they lie in memory,
// so a change to MapCell changes the file format.
constexpr size_t GRID_SIZE = MAP_CELLS * sizeof(MapCell);

bool g_bWriteFailed = false;

// Files keep records field by field: first all values of one field, then all of the next.
template <class Records, class Value> void WriteField(ByteWriter& out, const Records& records, Value value)
{
    for (const auto& record : records)
        out.I32(value(record));
}

void WriteStairs(ByteWriter& out, const StairList& stairs)
{
    out.U32(static_cast<uint32_t>(stairs.size()));
    // The order of the fields is part of the format, and ReadStairs must go through the same list.
    for (const auto field : {&StairEnd::x, &StairEnd::y, &StairEnd::link, &StairEnd::kind})
        WriteField(out, stairs, [field](const StairEnd& end) { return end.*field; });
}

bool ReadStairs(ByteReader& in, StairList& stairs)
{
    const uint32_t count = in.U32();
    // Checked before the resize, so that a damaged count can't ask for a huge amount of memory.
    if (count > LEVEL_CELLS)
        return false;
    stairs.resize(count);
    for (const auto field : {&StairEnd::x, &StairEnd::y, &StairEnd::link, &StairEnd::kind})
        for (StairEnd& end : stairs)
            end.*field = in.I32();
    // Ok also covers the count, so a tail that ends early is refused even if the zeros or remains
    // in the list would pass as columns.
    return in.Ok() &&
           std::ranges::all_of(stairs, [](const StairEnd& end) { return MapGrid::IsColumn(end.x, end.y); });
}

void WritePoints(ByteWriter& out, const std::vector<ObjectivePoint>& points)
{
    out.U32(static_cast<uint32_t>(points.size()));
    // The type comes before the level, and ReadPoints relies on this order. Whether a point is
    // used isn't stored, so points come back as unused.
    WriteField(out, points, [](const ObjectivePoint& point) { return point.cell.x; });
    WriteField(out, points, [](const ObjectivePoint& point) { return point.cell.y; });
    WriteField(out, points, [](const ObjectivePoint& point) { return point.type; });
    WriteField(out, points, [](const ObjectivePoint& point) { return point.cell.z; });
}

// A body may stand on the map's highest floor.
bool IsPlace(const CellPoint& cell)
{
    // A point without a place passes whatever its level is.
    return (cell.x == -1 && cell.y == -1) ||
           (MapGrid::IsColumn(cell.x, cell.y) && cell.z >= 0 && cell.z <= MAP_LEVELS);
}

bool ReadPoints(ByteReader& in, std::vector<ObjectivePoint>& points)
{
    const uint32_t count = in.U32();
    // Like the stairs, the count is limited before memory is taken for it.
    if (count > MAX_OBJECTIVE_POINTS)
        return false;
    points.resize(count);
    for (ObjectivePoint& point : points)
        point.cell.x = in.I32();
    for (ObjectivePoint& point : points)
        point.cell.y = in.I32();
    for (ObjectivePoint& point : points)
        point.type = in.I32();
    for (ObjectivePoint& point : points)
        point.cell.z = in.I32();
    return in.Ok() && std::ranges::all_of(points, IsPlace, &ObjectivePoint::cell);
}

// What follows the cells. Nothing when any of it cannot be believed.
struct ZoneTail
{
    StairLinks stairs;
    std::vector<ObjectivePoint> points;
};
std::optional<ZoneTail> ReadTail(std::span<const uint8_t> bytes)
{
    ZoneTail tail;
    ByteReader in(bytes);
    for (int level = 0; level < MAP_LEVELS; level++)
        if (!ReadStairs(in, tail.stairs.bottoms[level]) || !ReadStairs(in, tail.stairs.tops[level]))
            return std::nullopt;
    // Bytes left over mean that some count was wrong, so they spoil the whole tail.
    if (!ReadPoints(in, tail.points) || in.Left() != 0)
        return std::nullopt;
    return tail;
}

} // namespace

// Written in place: a copy to fall back on would be of no use, as it tells of an earlier moment.
bool WriteZoneParts(const std::string& path, std::initializer_list<std::span<const uint8_t>> parts)
{
    Platform::FilePointer file = Platform::OpenFile(path, "wb");
    bool good = file != nullptr;
    // After the first failure the remaining parts are skipped, but the file still gets closed
    // below.
    for (const std::span<const uint8_t> part : parts)
        good = good && std::fwrite(part.data(), 1, part.size(), file.get()) == part.size();
    // Buffered data may reach the disk only on closing, so a full disk can show itself here for
    // the first time. The release keeps the pointer from closing the file a second time.
    if (file && std::fclose(file.release()) != 0)
        good = false;
    if (!good)
    {
        ReportError("Fatal Error - Cannot write file : %s", path.c_str());
        // Removes the partial file, so that no later read finds it.
        Platform::DeleteFile(path);
        g_bWriteFailed = true;
    }
    return good;
}

std::string ZoneFilePath(int zone, const char* ending)
{
    return Platform::TemporaryFolder() + "/Location" + std::to_string(zone) + ending;
}

bool TakeZoneWriteFailure()
{
    // Asking clears the flag, so a failure is told once, however many writes have failed.
    return std::exchange(g_bWriteFailed, false);
}

bool WriteZoneFile(int zone, const ZoneMap& map, const std::vector<ObjectivePoint>& points)
{
    ByteWriter tail;
    for (int level = 0; level < MAP_LEVELS; level++)
    {
        WriteStairs(tail, map.stairs.bottoms[level]);
        WriteStairs(tail, map.stairs.tops[level]);
    }
    WritePoints(tail, points);
    const std::span<const MapCell> cells = map.grid.Cells();
    return WriteZoneParts(ZoneFilePath(zone),
        {{reinterpret_cast<const uint8_t*>(cells.data()), cells.size_bytes()}, tail.Data()});
}

bool ReadZoneFile(int zone, ZoneMap& map, std::vector<ObjectivePoint>& points)
{
    const std::string path = ZoneFilePath(zone);
    const Platform::FilePointer file = Platform::OpenFile(path, "rb");
    // A file that didn't open has length 0 and so takes the same way to the error report as one
    // that is too short.
    const size_t length = file ? FileLength(file.get()) : 0;
    // The cells come last, straight into the map: nothing in them can be wrong.
    const auto bytes =
        length > GRID_SIZE ? ReadFilePart(file.get(), GRID_SIZE, length - GRID_SIZE) : std::nullopt;
    std::optional<ZoneTail> tail = bytes ? ReadTail(*bytes) : std::nullopt;
    // A tail can exist only if the file was opened, so the file pointer is used here just when it
    // is valid. The seek is needed because the tail was read first and the cells lie at the start.
    if (!tail || std::fseek(file.get(), 0, SEEK_SET) != 0 ||
        std::fread(map.grid.EditAll().data(), 1, GRID_SIZE, file.get()) != GRID_SIZE)
    {
        ReportError("Fatal Error - Cannot read file : %s", path.c_str());
        return false;
    }
    // Stairs and points change hands only after the cells have been read in full.
    map.stairs = std::move(tail->stairs);
    points = std::move(tail->points);
    return true;
}

bool WriteZoneLights(int zone, const CPlayfield& playfield)
{
    return WriteZoneParts(ZoneFilePath(zone, ZONE_LIGHTS), {playfield.WriteLights()});
}

bool ReadZoneLights(int zone, CPlayfield& playfield, const ZoneShading& shading)
{
    const std::string path = ZoneFilePath(zone, ZONE_LIGHTS);
    const std::optional<std::vector<uint8_t>> file = Platform::ReadFile(path);
    if (!file)
    {
        ReportError("Failed to read from File %s", path.c_str());
        return false;
    }
    return playfield.ReadLights(*file, shading);
}
