/*
 * Writes the level files of all places: map layouts, the library of buildings and the tile sets.
 * AddPlaces gives each place a part of its own, where MakePlace runs a PlaceMaker over the maps in
 * that place's folders. The maker picks a plan, describes each slot as a SlotView and designs a
 * view once, so equal slots share their buildings across maps. Layouts come first, because writing
 * them is what fills the mason; tiles are fitted after that, and the library and tile sets are
 * written last.
 */
#include "CityDesigns.h"
#include "Contents.h"
#include "DataSet.h"
#include "MapLayoutFile.h"
#include "TileMason.h"
#include "TileSet.h"

#include "map/Geometry.h"
#include "places/MapNames.h"
#include "places/Place.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <map>
#include <sstream>

namespace
{

// Makes the buildings of one place, each once, and its maps.
class PlaceMaker
{
public:
    // The scenery is kept by reference and has to outlive the maker. The floors take the first
    // building numbers, before any slot is designed.
    PlaceMaker(const Scenery& scenery, bool tells)
        : mason(scenery.look.likeness), m_Scenery(scenery), m_bTells(tells)
    {
        for (const BlockModel& floor : scenery.look.floors)
            mason.AddBuilding(m_nBuildings++, floor);
    }

    std::vector<uint8_t> WriteLayout(const Plan& plan, const MapName& map);
    const Plan* ChoosePlan(const MapName& map);

    TileMason mason;

private:
    struct Built
    {
        BuildingList buildings;
        std::vector<int> goals;
    };

    static char LetterAt(const Plan& plan, Slot slot);
    bool BelongTogether(char one, char other) const;
    bool ShareHall(char one, char other) const;
    SlotView ViewOf(const Plan& plan, const MapName& map, Slot slot) const;
    std::vector<Slot> FindMissionGoals(const Plan& plan, const MapName& map) const;
    const Built& Build(const SlotView& view);

    const Scenery& m_Scenery;
    bool m_bTells; // how many tiles have been used when each kind of slot has got its buildings
    // The key compares all fields of the view, the goal flag and the zone behind an exit included.
    // A field set without need therefore makes more buildings and tiles.
    std::map<SlotView, Built> m_Built;
    std::map<std::string, size_t> m_Turns; // how many maps of a name have got their plan
    int m_nBuildings = 0;
};

char PlaceMaker::LetterAt(const Plan& plan, Slot slot)
{
    // Slots outside the plan count as blank, so neighbours can be asked for at its border without
    // a check.
    if (slot.x < 0 || slot.y < 0 || slot.x >= PLAN_COLUMNS || slot.y >= PLAN_ROWS)
        return ' ';
    const char letter = plan.slots[slot.y][slot.x];
    // The digits 2 to 4 are read as 1, so that one entry in the look covers all exits. Whoever
    // needs the number itself must read the plan, as ViewOf does.
    return letter > LETTER_EXIT && letter <= '4' ? LETTER_EXIT : letter;
}

// One word must hold both letters. A letter that is in no word, such as rock in a nest, belongs
// with nothing, not even its own kind.
bool PlaceMaker::BelongTogether(char one, char other) const
{
    return std::ranges::any_of(m_Scenery.look.ways,
        [one, other](const char* way) { return std::strchr(way, one) && std::strchr(way, other); });
}

bool PlaceMaker::ShareHall(char one, char other) const
{
    const char* const halls = m_Scenery.look.halls;
    // Stricter than belonging together, so the halls of a view are always among its sides.
    return BelongTogether(one, other) && std::strchr(halls, one) && std::strchr(halls, other);
}

SlotView PlaceMaker::ViewOf(const Plan& plan, const MapName& map, Slot slot) const
{
    SlotView view{.letter = LetterAt(plan, slot)};
    // Collects the sides at which nothing is shown, apart from those where a closed neighbour
    // stands. Only the former can be opened further down.
    int edges = 0;
    struct Neighbour
    {
        int x, y;
        RoadSide side;
    };
    for (const auto& [x, y, side] :
        {Neighbour{-1, 0, ROAD_LEFT}, {1, 0, ROAD_RIGHT}, {0, -1, ROAD_UP}, {0, 1, ROAD_DOWN}})
        if (const char other = LetterAt(plan, {slot.x + x, slot.y + y}); other == ' ')
            edges |= side;
        else if (BelongTogether(view.letter, other))
        {
            view.sides |= side;
            if (ShareHall(view.letter, other))
                view.halls |= side;
        }
    for (const int y : {-1, 1})
        for (const int x : {-1, 1})
        {
            // A pillar stands where the hall goes on at both sides of a corner but the slot across
            // it is shown and not part of the hall. The two sides joined together serve as the
            // number of a bit in pillars, not as a mask.
            const int corner = (x < 0 ? ROAD_LEFT : ROAD_RIGHT) | (y < 0 ? ROAD_UP : ROAD_DOWN);
            const char other = LetterAt(plan, {slot.x + x, slot.y + y});
            if (m_Scenery.look.hasPillars && (view.halls & corner) == corner && other != ' ' &&
                !ShareHall(view.letter, other))
                view.pillars |= 1 << corner;
        }
    // Beyond the picture ways go straight on.
    constexpr int OPPOSITES[][2] = {
        {ROAD_LEFT, ROAD_RIGHT}, {ROAD_RIGHT, ROAD_LEFT}, {ROAD_UP, ROAD_DOWN}, {ROAD_DOWN, ROAD_UP}};
    // A way that comes in from the left and has nothing shown at its right gets the right side as
    // well, so it is straight and not a dead end. The halls are not extended.
    const int joined = view.sides;
    for (const auto& [side, opposite] : OPPOSITES)
        if ((joined & opposite) != 0 && (edges & side) != 0)
            view.sides |= side;
    // Read from the plan itself, since LetterAt turns all exits into 1. Exit 3 gives index 2.
    // Letters below 1 wrap round to a huge value, but the letter is tested before the index is
    // used.
    const size_t exit = plan.slots[slot.y][slot.x] - LETTER_EXIT;
    if (view.letter == LETTER_EXIT && exit < map.exits.size())
    {
        view.code = map.exits[exit];
        view.leadsTo = map.behindExits[exit];
    }
    // Where several ways lead here, the first one decides.
    if (view.letter == LETTER_ARRIVAL && !map.arrivals.empty())
        view.code = map.arrivals.front();
    // Set just for the letters that the look names; elsewhere it stays -1, so that maps of
    // different missions can share a building.
    if (std::strchr(m_Scenery.look.missionLetters, view.letter))
        view.mission = map.mission;
    return view;
}

// Spread over all straight ways that the player sees whole.
std::vector<Slot> PlaceMaker::FindMissionGoals(const Plan& plan, const MapName& map) const
{
    // Stays empty for a map without a mission, as the outer loop then never starts. Otherwise it
    // takes straight ways whose cells (3, 3) and (7, 7) both lie inside the margins.
    std::vector<Slot> ways;
    for (int y = 0; y < PLAN_ROWS && map.mission != -1; y++)
        for (int x = 0; x < PLAN_COLUMNS; x++)
            if (const SlotView view = ViewOf(plan, map, {x, y});
                view.letter == '+' && (view.sides == ROAD_X || view.sides == ROAD_Y) &&
                IsInsideMargins(x * SLOT_CELLS + 3, y * SLOT_CELLS + 3, GROUND) &&
                IsInsideMargins(x * SLOT_CELLS + 7, y * SLOT_CELLS + 7, GROUND))
                ways.push_back({x, y});
    std::vector<Slot> goals;
    // Never more than there are ways, so the steps below hit no way twice. With 7 ways and 3
    // wanted, numbers 0, 2 and 4 are taken. With none wanted the loop does not run and nothing is
    // divided by 0.
    const size_t wanted = std::min<size_t>(m_Scenery.look.missionGoals, ways.size());
    for (size_t i = 0; i < wanted; i++)
        goals.push_back(ways[i * ways.size() / wanted]);
    return goals;
}

const PlaceMaker::Built& PlaceMaker::Build(const SlotView& view)
{
    // Looks up and inserts in one step; the design is asked for just when the view is new. The
    // reference returned stays valid while more views are added, since a std::map does not move
    // its entries.
    const auto [place, isNew] = m_Built.try_emplace(view);
    if (isNew)
    {
        const SlotDesign design = m_Scenery.look.design(view);
        place->second.goals = design.goals;
        for (const BlockModel& model : design.buildings)
        {
            // A fixed number from the design goes before the running one and does not use it up.
            const int id = design.id != 0 ? design.id : m_nBuildings++;
            mason.AddBuilding(id, model);
            place->second.buildings.push_back(id);
        }
        if (m_bTells)
            std::printf("%c with ways to %2d: %d tiles\n", view.letter, view.sides, mason.CountTiles());
    }
    return place->second;
}

// All plans that fit have their turn.
const Plan* PlaceMaker::ChoosePlan(const MapName& map)
{
    // Plans that name the map by the beginning of its file win over those without names, which are
    // used when no named one fits.
    std::vector<const Plan*> named, free;
    for (const Plan& plan : m_Scenery.plans)
    {
        std::istringstream names(plan.maps);
        std::string name;
        while (names >> name)
            if (map.file.starts_with(name))
                named.push_back(&plan);
        // A failed read at the end leaves the last word in place, so this is empty just when the
        // plan names nothing.
        if (name.empty())
            free.push_back(&plan);
    }
    const std::vector<const Plan*>& plans = named.empty() ? free : named;
    // Each call for a map uses up a turn, so it must be asked once for each map. Maps with the
    // same stem go through the plans in order: with two plans, the third map gets the first again.
    return plans.empty() ? nullptr : plans[m_Turns[map.Stem()]++ % plans.size()];
}

std::vector<uint8_t> PlaceMaker::WriteLayout(const Plan& plan, const MapName& map)
{
    // Needed before any slot is built, because being a goal is part of the view and so decides
    // which building is made.
    const std::vector<Slot> missionGoals = FindMissionGoals(plan, map);
    // Both passes below have to use this and not ViewOf alone. The second then finds the views
    // that the first has built.
    const auto viewOf = [&](Slot slot)
    {
        SlotView view = ViewOf(plan, map, slot);
        view.isGoal = std::ranges::any_of(
            missionGoals, [slot](const Slot& goal) { return goal.x == slot.x && goal.y == slot.y; });
        return view;
    };
    std::vector<Goal> goals;
    for (int y = 0; y < PLAN_ROWS; y++)
        for (int x = 0; x < PLAN_COLUMNS; x++)
            if (plan.slots[y][x] != ' ')
                for (const int level : Build(viewOf({x, y})).goals)
                    if (IsInsideMargins(x * SLOT_CELLS + 3, y * SLOT_CELLS + 3, level))
                        goals.push_back({{x, y}, level});
    // Of too many every few are left out, not the last.
    std::vector<Goal> kept;
    // With 10 goals and room for 4, numbers 0, 2, 5 and 7 are kept; if all fit, each index gives
    // itself. Without goals the loop does not run, so there is no division by 0.
    for (size_t i = 0; i < std::min(goals.size(), MOST_GOALS); i++)
        kept.push_back(goals[i * goals.size() / std::min(goals.size(), MOST_GOALS)]);
    return WriteMapLayout(
        [&](Slot slot)
        {
            // Blank slots and those outside the plan end here, before ViewOf would read the plan
            // without a check.
            const bool isSeen = LetterAt(plan, slot) != ' ';
            return isSeen ? Build(viewOf(slot)).buildings : BuildingList{};
        },
        kept);
}

// Takes the tiles by value and changes its copy, because the caller needs the untinted ones again
// for the next set.
std::vector<uint8_t> WriteTinted(std::vector<Picture> tiles, const Colour& tint)
{
    for (Picture& tile : tiles)
        for (uint16_t& pixel : tile.pixels)
            if (pixel != TRANSPARENT_PIXEL)
            {
                const Rgb colour = PixelToRgb16(pixel);
                // Fractions are dropped and the result stops at 255: 200 times 1.4 would be 280,
                // too much for a channel.
                const auto scale = [](int value, float by)
                { return std::min(255, static_cast<int>(static_cast<float>(value) * by)); };
                pixel = Picture::Colour(scale(colour.red, tint.red), scale(colour.green, tint.green),
                    scale(colour.blue, tint.blue));
            }
    return WriteTileSet(tiles);
}

void MakePlace(DataSet& files, const Scenery& scenery, const std::vector<MapName>& maps, bool tells)
{
    using enum DataSet::Archive;
    PlaceMaker maker(scenery, tells);
    std::map<std::vector<uint8_t>, std::string> layouts;
    for (const MapName& map : maps)
    {
        const bool isHere =
            std::ranges::any_of(scenery.folders, [&map](const char* folder) { return map.folder == folder; });
        // Maps of other places are not put to ChoosePlan, so they use up no turns. Without a plan
        // a map gets no layout from here.
        const Plan* plan = isHere ? maker.ChoosePlan(map) : nullptr;
        if (!plan)
            continue;
        const std::string name = "data\\levels\\" + map.folder + '\\' + map.file;
        std::vector<uint8_t> layout = maker.WriteLayout(*plan, map);
        // Maps with the same bytes are stored once, and later ones become aliases of the first
        // name. The layout is copied into the key, so it can still be moved into the files
        // afterwards.
        if (const auto [same, isNew] = layouts.try_emplace(layout, name); isNew)
            files.Add(Levels, name, std::move(layout), true);
        else
            files.AddAlias(Levels, name, same->second);
    }
    // Must follow the loop over the maps, which adds buildings to the mason as it goes. Tiles and
    // library are taken after it, so that both have the fitted state.
    const int difference = maker.mason.FitTiles();
    if (tells)
        std::printf("The tiles that became one differ by up to %d\n", difference);
    const std::vector<Picture> tiles = maker.mason.Tiles();

    std::map<std::string, bool> sets;
    // The layouts of all folders of a place use the same building numbers, so one library serves
    // them; it lies in the first folder and the others get aliases.
    const std::string library = std::string("data\\levels\\") + scenery.folders[0] + "\\MegaTileData.til";
    files.Add(Levels, library, maker.mason.WriteLibrary(), true);
    for (const char* folder : scenery.folders)
    {
        if (folder != scenery.folders[0])
            files.AddAlias(Levels, std::string("data\\levels\\") + folder + "\\MegaTileData.til", library);
        for (const FolderRow& row : LEVEL_FOLDERS)
            for (size_t i = 0; i < row.graphics.size(); i++)
            {
                // Passes over rows of other folders and sets that a row does not have. The index
                // also chooses the tint, so a row must not have more sets than there are tints.
                if (std::strcmp(row.data, folder) != 0 || !row.graphics[i].folder)
                    continue;
                std::string name = row.graphics[i].folder;
                std::ranges::replace(name, '/', '\\');
                // Several rows can name the same graphics folder. The first one writes it, with
                // the tint of its own index, and the others are passed over.
                if (sets.emplace(name, true).second)
                    files.Add(Levels, "data\\graphics\\16-bit\\levels\\" + name + "\\GraphicData.til",
                        WriteTinted(tiles, scenery.look.tints[i]), true);
            }
    }
}

} // namespace

// Without a folder all places are made, otherwise those whose first folder it is; the other
// folders of a place do not select it.
void AddPlaces(DataSet& set, const char* folder, bool tells)
{
    const std::vector<MapName> maps = ListMaps();
    std::vector<const Scenery*> places;
    for (const Scenery& scenery : AllScenery())
        if (!folder || std::strcmp(scenery.folders[0], folder) == 0)
            places.push_back(&scenery);
    // Each part has a maker of its own, so building numbers start anew in each place. Maps and
    // places are captured by reference and have to last until the parts are done.
    set.AddParts(places.size(), [&](DataSet& part, size_t i) { MakePlace(part, *places[i], maps, tells); });
}
