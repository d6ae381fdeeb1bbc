// What somebody does below the city and in places far away.

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionEnd.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "support/CarefulPlayer.h"

#include <algorithm>
#include <deque>

// --- Nests.

// Whoever has the heart goes to the nest with the others, and holds it out.
bool CarefulPlayer::OpenNest()
{
    constexpr int MISSION_ITEM = 1;
    const MissionProgress& progress = m_Location.m_Progress;
    if (progress.isOpen || progress.nest == -1)
        return false;
    const auto carrier =
        std::ranges::find_if(m_Squad, [this](int soldier) { return FindHeart(soldier) != -1; });
    if (carrier == m_Squad.end())
        return false;
    const CellPoint floor = g_lpSprite->GetCell(progress.nest);
    const CellPoint place = FindPlaceNear({floor.x, floor.y, floor.z + 1}, {});
    if (!HasCome(m_Squad, place, 6) || !IsFree(*carrier))
        return true;
    const int heart = FindHeart(*carrier);
    if (Soldier(*carrier).ItemInHand != heart)
        Post(COMMAND_HOLD_ITEM, {*carrier, heart});
    else
        WorkAt(*carrier, COMMAND_USE_HELD_ITEM, {place.x, place.y, place.z - 1}, MISSION_ITEM);
    return true;
}

int CarefulPlayer::FindHeart(int soldier) const
{
    const SoldierRecord& record = Soldier(soldier);
    const auto isHeart = [](int item)
    {
        return item != -1 && g_lpWorldItems->m_Items[item].ItemClass == ITEM_OF_MISSION &&
               g_lpWorldItems->m_Items[item].ItemId == HEART;
    };
    const auto item = std::ranges::find_if(record.Inventory, isHeart);
    return isHeart(record.ItemInHand) ? record.ItemInHand : item == record.Inventory.end() ? -1 : *item;
}

// The Matriarch or a Tetrarch: all others are left alone as long as they keep away.
bool CarefulPlayer::KillRuler()
{
    const std::vector<Enemy> enemies = FindEnemies();
    const auto isRuler = [this](const Enemy& enemy)
    {
        const int type = m_Location.m_pMonsters->m_Records[enemy.record].MonsterType;
        return type == MONSTER_MATRIARCH || type == MONSTER_TETRARCH;
    };
    const auto ruler = std::ranges::find_if(enemies, isRuler);
    if (ruler == enemies.end())
        return false;
    GoOn(m_Squad, CellOfSprite(SpriteOf(*ruler)));
    return true;
}

// One of them steps into the light before the Mind.
bool CarefulPlayer::StepIntoLight()
{
    constexpr CellPoint LIGHT{75, 75, 1};
    constexpr int LAST_ZONE = 2;
    if (g_lpLevel->m_nZone != LAST_ZONE)
        return false;
    if (HasCome(m_Squad, LIGHT, 6))
        if (const int soldier = Nearest(m_Squad, LIGHT); IsFree(soldier) && !Soldier(soldier).Victim)
            Post(COMMAND_MOVE, {Bit(soldier), LIGHT.x, LIGHT.y, LIGHT.z - 1});
    return true;
}

// --- From zone to zone.

bool CarefulPlayer::LeaveBy(int exit)
{
    std::vector<CellPoint> cells;
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    for (int i = 0; i < MAP_CELLS; i++)
        if (const CellPoint cell{i % MAP_WIDTH, i / MAP_WIDTH % MAP_DEPTH, i / LEVEL_CELLS};
            grid.Cells()[i].deployment && FindExit(grid, cell) == exit && m_Location.CanSquadReach(cell))
            cells.push_back(cell);
    if (cells.empty())
        return false;
    const CellPoint cell = NearestOf(cells);
    if (!HasCome(m_Squad, cell, 6))
        return true;
    SelectAll();
    for (const int soldier : m_Squad)
        if (IsFree(soldier))
            Post(COMMAND_LEAVE_BY_EXIT, {Bit(soldier), cell.x, cell.y, cell.z - 1});
    return true;
}

bool CarefulPlayer::LeavePlace()
{
    return LeaveBy(EXIT_OF_PLACE);
}

// To the nearest zone where he has not been yet.
bool CarefulPlayer::Explore()
{
    const std::vector<ZoneRecord>& zones = g_lpLevel->m_Zones;
    std::vector<int> firstLinks(zones.size(), -1);
    std::deque<int> found{g_lpLevel->m_nZone};
    while (!found.empty())
    {
        const int from = found.front();
        found.pop_front();
        const bool isHere = from == g_lpLevel->m_nZone;
        if (!isHere && !zones[from].visited)
            return LeaveBy(zones[g_lpLevel->m_nZone].exitCodes.at(firstLinks[from]));
        for (int link = 0; link < ZONE_LINKS; link++)
            if (const int to = zones[from].links[link];
                to != -1 && to != g_lpLevel->m_nZone && firstLinks[to] == -1)
            {
                firstLinks[to] = isHere ? link : firstLinks[from];
                found.push_back(to);
            }
    }
    return false;
}
