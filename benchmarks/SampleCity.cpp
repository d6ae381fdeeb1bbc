/*
 * Writes a set of sample data to a temporary folder, mounts its archives and builds from them a
 * city with a hundred units. The constructor of SampleCity prepares the cells and routes, collects
 * the places where a unit can stand and only then puts units on some of them. SharedCity makes all
 * this once, at its first call.
 */
#include "SampleCity.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <random>

#include "Contents.h"
#include "DataSet.h"
#include "map/RouteFinder.h"
#include "map/ScreenMarks.h"
#include "platform/Platform.h"
#include "services/Archive.h"
#include "services/Random.h"

namespace
{

// Mounted until the program ends.
class SampleFiles
{
public:
    SampleFiles()
    {
        std::string name = (std::filesystem::temp_directory_path() / "drevanox-bench-XXXXXX").string();
        m_folder = mkdtemp(name.data());
        Platform::Start({m_folder / "data", m_folder / "player", true});
        DataSet set;
        AddPlaces(set, "uptown residential");
        AddCityMap(set);
        AddFonts(set);
        AddMessages(set);
        AddHeadquarters(set);
        AddBriefingScreens(set);
        AddMissionObjects(set);
        AddMissionTexts(set);
        AddPlaceTexts(set);
        std::string error;
        bool isThere = set.WriteTo(Platform::DataFolder(), error);
        for (const char* archive : {"data/levels.clt", "data/sprites.clt", "data/anims.clt"})
            isThere = isThere && MountArchive(archive, "SPR");
        if (!isThere || !MountArchive("data/text.clt", "TXT"))
            std::fprintf(stderr, "The sample city is missing. %s\n", error.c_str());
    }
    ~SampleFiles()
    {
        UnmountArchives();
        Platform::Stop();
        std::filesystem::remove_all(m_folder);
    }
    SampleFiles(const SampleFiles&) = delete;
    SampleFiles& operator=(const SampleFiles&) = delete;

private:
    std::filesystem::path m_folder;
};

} // namespace

void SampleCity::BuildCells(ZoneMap& target)
{
    SeedGameRand(7);
    builder.BuildLevelMap(target.grid, "data/levels/uptown residential/", "poshres1.map", 0);
    BuildStairLists(target.grid, target.stairs);
    MarkOpenings(target.grid);
    MarkCellsOnScreen(target.grid);
}

SampleCity::SampleCity()
{
    BuildCells(map);
    CRouteFinder finder(map);
    finder.PreCalculateRoute();

    // Starts at level 1 because the cell below is tested as well. No unit has entered yet, so none
    // can keep a place off the list.
    for (int z = 1; z < MAP_LEVELS; ++z)
        for (int y = 1; y < MAP_DEPTH; ++y)
            for (int x = 1; x < MAP_WIDTH; ++x)
                if (map.grid.IsCellFlagged(x, y, z - 1) && finder.CanStand(x, y, z, 1, 4))
                    places.push_back({x, y, z});
    std::minstd_rand random(7);
    for (int slot = 0; slot < 100; ++slot)
    {
        const CellPoint& place = places[random() % places.size()];
        // The index here must equal the slot entered below, as GetSpritePosition looks positions
        // up by slot. Two units may draw the same place.
        units.push_back(FloorCentre(place));
        map.occupancy.Enter(place.x, place.y, 1,
            {.slot = static_cast<uint16_t>(slot), .kind = OCCUPANT_CREATURE, .height = 48});
    }
}

SampleCity& SharedCity()
{
    // The files come first: the city reads them while it is built, and statics are destroyed in
    // reverse order.
    static const SampleFiles files;
    static SampleCity city;
    return city;
}
