#include "Contents.h"

#include "CityDesigns.h"
#include "DataSet.h"
#include "MapLayoutFile.h"
#include "TileMason.h"
#include "TileSet.h"

#include "services/ByteWriter.h"

#include <array>
#include <future>

namespace
{

// The quarter is seen from a corner, so only the slots near its diagonal show. Roads run along every fourth
// row and column, and a canal between two of the rows.
constexpr int CANAL_ROW = 4;
constexpr Slot ENTRY = {6, 8};
constexpr Slot EXIT = {2, 2};
// Different for any two slots that touch.
constexpr int HouseGroup(Slot slot)
{
    return (slot.x + 2 * slot.y + 1) % 5;
}
// These have a ladder to the roof. One stands beside the entry, so that a squad finds a roof at once.
constexpr int LADDER_GROUP = HouseGroup({7, 8});

// Streets without patrols, the far ones first: missions put there what they are about.
constexpr Slot OBJECTIVES[] = {
    {2, 3}, {3, 2}, {4, 2}, {5, 2}, {2, 5}, {10, 7}, {3, 6}, {9, 6}, {4, 6}, {8, 6}, {5, 6}, {7, 10}};

constexpr bool IsRoad(int line)
{
    return line % 4 == 2;
}

// Makes every building of the quarter once and knows what may stand where.
class Quarter
{
public:
    // Only the streets, which all districts share.
    Quarter()
    {
        for (const StreetScene scene : {StreetScene::Plain, StreetScene::Trees, StreetScene::Cars,
                 StreetScene::Works, StreetScene::Market, StreetScene::Brood})
        {
            const auto seed = static_cast<uint32_t>(scene);
            alongX.push_back(Add(DesignRoad(ROAD_X, scene, seed)));
            alongY.push_back(Add(DesignRoad(ROAD_Y, scene, seed)));
        }
        crossings = {Add(DesignRoad(ROAD_X | ROAD_Y, StreetScene::Plain, 1))};
        exit = {Add(DesignRoad(ROAD_X | ROAD_Y, StreetScene::Exit, 1))};
        entry = {Add(DesignRoad(ROAD_Y, StreetScene::Entry, 1))};
        patrol = {Add(DesignRoad(ROAD_Y, StreetScene::Patrol, 1))};
        for (uint32_t i = 0; i < 3; i++)
            canals.push_back(Add(DesignCanal(i)));
        bridges = {Add(DesignBridge())};
    }

    // Neighbours belong to different groups, and no two groups share a kind of house.
    void AddDistrict(int district)
    {
        // Each lacks one kind of yard, since the tiles of all would not fit into one set.
        static constexpr YardShape MISSING[] = {YardShape::Parking, YardShape::Pond, YardShape::Park};
        for (const YardShape shape :
            {YardShape::Park, YardShape::Pond, YardShape::Court, YardShape::Parking, YardShape::Nest})
            if (shape != MISSING[district])
                yards.push_back(Add(DesignYard(shape, 1)));

        static constexpr HouseShape SHAPES[] = {
            HouseShape::Flats, HouseShape::Shop, HouseShape::Depot, HouseShape::Ruin};
        for (int style = 0; style < 2; style++)
            for (uint32_t seed = 0; seed < 2; seed++)
            {
                const auto add = [&](int group, HouseShape shape)
                { houses[group].push_back(Add(DesignHouse(shape, 2 * district + style, seed))); };
                for (int group = 0; group < 4; group++)
                    if (const HouseShape shape = SHAPES[(group + style) % 4];
                        shape != HouseShape::Ruin || seed == 0)
                        add(group, shape);
                add(LADDER_GROUP, HouseShape::Terrace);
            }
    }

    std::vector<uint8_t> WriteLayout(bool hasCars) const;

    TileMason mason;

private:
    int Add(const BlockModel& model)
    {
        mason.AddBuilding(m_nCount, model);
        return m_nCount++;
    }
    BuildingList CandidatesFor(Slot slot, bool hasCars) const;

    BuildingList alongX, alongY, crossings, exit, entry, patrol, canals, bridges, yards;
    std::array<BuildingList, 5> houses;
    int m_nCount = 0;
};

BuildingList Quarter::CandidatesFor(Slot slot, bool hasCars) const
{
    const bool roadX = IsRoad(slot.y);
    const bool roadY = IsRoad(slot.x);
    if (slot == ENTRY)
        return entry;
    if (slot == EXIT)
        return exit;
    if (roadX && roadY)
        return crossings;
    if (slot.y == CANAL_ROW)
        return roadY ? bridges : canals;
    if (hasCars && slot.x == 6 && slot.y < 8)
        return patrol;
    if (roadX)
        return alongX;
    if (roadY)
        return alongY;
    if (slot.x % 4 == 0 && slot.y % 4 == 0)
        return yards;
    return houses[HouseGroup(slot)];
}

std::vector<uint8_t> Quarter::WriteLayout(bool hasCars) const
{
    return WriteMapLayout([&](Slot slot) { return CandidatesFor(slot, hasCars); }, OBJECTIVES);
}

// A picture of one pixel: only the colours at the end are read.
std::vector<uint8_t> WritePalette()
{
    ByteWriter file;
    file.Bytes(std::array<uint8_t, 4>{10, 5, 1, 8});
    file.Fill(128 - 4);
    file.U8(0);
    file.U8(12);
    for (int i = 0; i < 256; i++)
    {
        file.U8(static_cast<uint8_t>((i >> 5) * 255 / 7));
        file.U8(static_cast<uint8_t>((i >> 2 & 7) * 255 / 7));
        file.U8(static_cast<uint8_t>((i & 3) * 255 / 3));
    }
    return file.TakeData();
}

struct District
{
    const char* folder;
    struct Pool
    {
        const char* name;
        int count;
        bool hasCars;
    } pools[2];
};
constexpr District DISTRICTS[] = {
    {"uptown residential", {{"poshres", 30, false}, {"cposhres", 25, true}}},
    {"city midtown residential", {{"midres", 30, false}, {"cmidres", 5, true}}},
    {"city midtown commercial", {{"midcom", 30, false}, {"cmidcom", 25, true}}},
};

} // namespace

void AddCity(DataSet& set, int districts)
{
    using enum DataSet::Archive;
    struct Files
    {
        std::vector<uint8_t> library, tiles, layout, carLayout;
    };
    const Quarter streets;
    std::vector<std::future<Files>> work(districts);
    for (int i = 0; i < static_cast<int>(work.size()); i++)
        work[i] = std::async(std::launch::async,
            [&streets, i]
            {
                Quarter quarter = streets;
                quarter.AddDistrict(i);
                return Files{quarter.mason.WriteLibrary(), WriteTileSet(quarter.mason.Tiles()),
                    quarter.WriteLayout(false), quarter.WriteLayout(true)};
            });
    for (size_t i = 0; i < work.size(); i++)
    {
        const District& district = DISTRICTS[i];
        Files files = work[i].get();
        const std::string folder = std::string("data\\levels\\") + district.folder + '\\';
        const std::string graphics = std::string("data\\graphics\\16-bit\\levels\\") + district.folder + '\\';
        set.Add(Levels, folder + "MegaTileData.til", std::move(files.library), true);
        set.Add(Levels, graphics + "GraphicData.til", std::move(files.tiles), true);
        for (const District::Pool& pool : district.pools)
        {
            const std::string first = folder + pool.name + "1.map";
            set.Add(Levels, first, pool.hasCars ? files.carLayout : files.layout, true);
            for (int map = 2; map <= pool.count; map++)
                set.AddAlias(Levels, folder + pool.name + std::to_string(map) + ".map", first);
        }
    }
    set.AddLooseFile("data/misc data/palette.pcx", WritePalette());
}
