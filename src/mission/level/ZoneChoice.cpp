/*
 * Works out which maps a level consists of and which folders and settings they use. ChooseZones
 * clears the level's old choice, picks folders and, for a hive level, the hive, then makes one
 * zone for each matching row of the zone table and reads its settings. ChooseMap turns a row into
 * a file name by a rule, by a row for the present mission or by the tester's choice. ChooseNewMap
 * records played maps and hives in the game state, so a choice has a lasting effect there.
 */
#include "mission/level/Level.h"

#include "mission/level/LevelTypes.h"
#include "mission/level/LevelVariables.h"
#include "services/GameFlags.h"
#include "services/IniFile.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

constexpr int TEAM_MUSIC = 4;

// The row for the present mission, or null.
const MissionMapRow* FindMissionMap(std::span<const MissionMapRow> rows, int levelType)
{
    // The first match wins, so a row for one particular mission has to stand before an ANY_MISSION
    // row of the same level type.
    const auto found = std::ranges::find_if(rows,
        [levelType](const MissionMapRow& row)
        {
            return row.levelType == levelType &&
                   (row.mission == ANY_MISSION || row.mission == g_lpGameState->m_nMission);
        });
    return found == rows.end() ? nullptr : &*found;
}

std::string WithNumber(std::string name, int number)
{
    // Replaces just the first %d. A name without one comes back unchanged.
    if (const size_t place = name.find("%d"); place != std::string::npos)
        name.replace(place, 2, std::to_string(number));
    return name;
}

const char* DrawFolder(const std::array<GraphicsChoice, 3>& choices)
{
    int shares = 0;
    for (const GraphicsChoice& choice : choices)
        shares += choice.folder ? choice.share : 0;
    // A single folder needs no draw, so the random sequence doesn't move on in that case.
    if (!choices[1].folder)
        return choices[0].folder;
    int draw = GameRand() % shares;
    const GraphicsChoice* choice = choices.data();
    // Walks through the shares until the draw falls into one. With shares 3 and 1 the draws 0 to 2
    // give the first folder, and 3 becomes 0 and gives the second.
    while (draw >= choice->share)
        draw -= choice++->share;
    return choice->folder;
}

} // namespace

bool CLevel::ChooseZones(int32_t levelType, int32_t gameType)
{
    m_nLevelType = levelType;
    m_nZone = 0;
    m_nHive = 0;
    m_aLevelVars = {};
    m_Zones.clear();
    m_DataFolders = {};
    m_GraphicsFolders = {};

    // Outside squad games the game state names the folders and the map itself, and the level is a
    // single zone.
    if (!IsSquadGame(gameType))
    {
        m_DataFolders[0] = g_lpGameState->m_MapTexts[0];
        m_GraphicsFolders[0] = g_lpGameState->m_MapTexts[1];
        ZoneRecord& zone = m_Zones.emplace_back();
        zone.cdTrack = TEAM_MUSIC;
        zone.mapName = g_lpGameState->m_szMapFile;
    }
    else if (levelType < 0 || levelType >= LEVEL_TYPES)
    {
        // The old zones are gone by now, so a refused level type leaves the level without any.
        ReportError("Error in Event::GenerateNewEvent - Event Number");
        return false;
    }
    else
    {
        // Has to come before the settings are read, since ReadZoneSettings takes its section name
        // from the graphics folder.
        ChooseFolders();
        if (levelType >= LEVEL_FIRST_HIVE && levelType <= LEVEL_LAST_HIVE)
            m_nHive = ChooseNewMap(g_lpGameState->m_UsedHives[levelType - LEVEL_FIRST_HIVE]) - 1;
        // Shared by all rows of this level: the first random draw is kept here for later rows that
        // must match it. -1 means that nothing has been drawn yet.
        int firstDraw = -1;
        for (const ZoneRow& row : LEVEL_ZONES)
        {
            // Levels other than hives keep hive 0, so their rows must carry 0 as well.
            if (row.levelType != levelType || row.hive != m_nHive)
                continue;
            ZoneRecord& zone = m_Zones.emplace_back();
            for (size_t exit = 0; exit < row.exits.size(); exit++)
            {
                zone.links[exit] = row.exits[exit].zone;
                zone.exitCodes[exit] = row.exits[exit].code;
            }
            zone.hasTetrarch = row.monsterGroup == TETRARCH_GROUP;
            zone.variant = row.variant;
            zone.cdTrack = row.cdTrack;
            zone.mapName = ChooseMap(row, firstDraw);
            zone.monsterGroup = row.monsterGroup;
        }
        if (g_DebugChoice.mission && levelType != LEVEL_MIND)
            m_nZone = std::clamp(g_DebugChoice.map, 0, static_cast<int>(m_Zones.size()) - 1);
    }

    CIniFile settings;
    settings.Load("data\\misc data\\leveldata.ini");
    for (ZoneRecord& zone : m_Zones)
        ReadZoneSettings(settings, zone, gameType);
    return true;
}

void CLevel::ChooseFolders()
{
    size_t variant = 0;
    // Each matching row takes the next place, so the order of the table decides which folder a
    // zone's variant means.
    for (const FolderRow& row : LEVEL_FOLDERS)
        if (m_nLevelType >= row.firstType && m_nLevelType <= row.lastType)
        {
            m_DataFolders[variant] = std::string("data/levels/") + row.data + '/';
            m_GraphicsFolders[variant] =
                std::string("data/graphics/16-Bit/levels/") + DrawFolder(row.graphics) + '/';
            variant++;
        }
}

std::string CLevel::ChooseMap(const ZoneRow& row, int& firstDraw) const
{
    const MissionMapRow* own = FindMissionMap(MISSION_MAPS, m_nLevelType);
    if (g_DebugChoice.mission && row.rule == MAP_OF_LOBBY)
        own = FindMissionMap(TEST_MAPS, m_nLevelType);
    // A row for the mission replaces rule, numbers and names together. Nothing of the zone's own
    // row is mixed in.
    const MapRule rule = own ? own->rule : row.rule;
    const int numbers = own ? own->numbers : row.numbers;
    const std::array<const char*, 3> names =
        own ? std::array<const char*, 3>{own->map, nullptr, nullptr} : row.maps;

    // Of these places the tester chose the map itself.
    constexpr std::array DRAWN_BUT_CHOSEN = {LEVEL_LAB, LEVEL_SEWERS, LEVEL_LAIR, LEVEL_OLD_LAIR};
    const bool isNumbered = rule == MAP_UNSEEN || rule == MAP_OF_SITE ||
                            (!own && std::ranges::count(DRAWN_BUT_CHOSEN, m_nLevelType) != 0);
    // One map has a letter and is never drawn.
    if (g_DebugChoice.mission && m_nLevelType == LEVEL_SLUM_COMMERCIAL && g_DebugChoice.map == 25)
        return "Genericx.map";
    // The tester's choice counts from 0 and the files from 1: choice 4 puts a 5 in place of %d.
    if (g_DebugChoice.mission && isNumbered)
        return WithNumber(names[0], g_DebugChoice.map + 1);

    switch (rule)
    {
    case MAP_UNSEEN:
        return WithNumber(names[0], ChooseNewMap(g_lpGameState->UsedMaps(m_nLevelType)));
    case MAP_OF_SITE:
        return WithNumber(names[0], g_lpGameState->m_nLevelArgument);
    case MAP_OF_LOBBY:
        return names[0] + g_lpGameState->m_szMapFile;
    case MAP_DRAWN:
    case MAP_AS_FIRST:
        break;
    }
    // The draw below indexes names directly by this count, so a row's names must fill its places
    // from the front.
    const auto choices = std::ranges::count_if(names, [](const char* name) { return name != nullptr; });
    if (choices == 1 && numbers == 0)
        return names[0];
    // A MAP_AS_FIRST row reuses the level's first draw and so gets the matching name and number.
    // It must come after a row that has drawn.
    const int draw = rule == MAP_AS_FIRST ? firstDraw : GameRand();
    if (firstDraw < 0)
        firstDraw = draw;
    // One draw picks both parts. With two names and five numbers, a draw of 17 gives the second
    // name and number 3.
    return WithNumber(names[draw % choices], numbers == 0 ? 0 : draw % numbers + 1);
}

int CLevel::ChooseNewMap(std::span<int32_t> played)
{
    const int maps = static_cast<int>(played.size());
    // Counts the entries already played. The pool must not be empty, as its size is the divisor
    // below. With 25 maps the list is wiped once 24 are played (96 percent), while a pool of 10 is
    // played to its very end, as 9 are just 90 percent.
    const auto count = maps - std::ranges::count(played, 0);
    // The last map of a large pool would be no surprise: all are new again.
    if (count * 100 / maps >= 96)
        std::ranges::fill(played, 0);
    auto choice = played.end();
    // After 101 unlucky draws the first unplayed map is taken instead. One surely exists, as a
    // pool with all maps played has just been wiped.
    for (int tries = 0; tries <= 100 && choice == played.end(); tries++)
        if (const auto drawn = played.begin() + GameRand() % maps; *drawn == 0)
            choice = drawn;
    if (choice == played.end())
        choice = std::ranges::find(played, 0);
    *choice = 1;
    // Counts from 1, as the map files do. ChooseZones takes 1 off again for the hive.
    return static_cast<int>(choice - played.begin()) + 1;
}

void CLevel::TurnTempleExits()
{
    constexpr int FIRST_TEMPLE = 1, LAST_TEMPLE = 4;
    if (m_nLevelType != LEVEL_MAYA || m_aLevelVars[MAYA_TEMPLE_PLATES] < PLATES_BEFORE_LAST_TEMPLE ||
        std::ssize(m_Zones) <= ZONE_BEHIND_TEMPLES)
        return;
    // Only the first exit of each temple is redirected, and doing it again changes nothing more.
    // The size check above makes sure that the zone they now lead to exists.
    for (int zone = FIRST_TEMPLE; zone <= LAST_TEMPLE; zone++)
        m_Zones[zone].links[0] = ZONE_BEHIND_TEMPLES;
}
