// A weapon that stands on a base: cultists who have seen one take cover from it, and go round it.

#include "map/ZoneMap.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>

static CellPoint AlertCell(const MonsterRecord& creature)
{
    return {creature.AlertX, creature.AlertY, creature.AlertZ};
}

// Gives the cell above each base rather than the base's own. AlertFaithfulGroup keeps such a cell
// in the records, and FindAlertMarker compares with this list, so both need the same cell.
std::vector<CellPoint> CMonster::ListAlertMarkers()
{
    std::vector<CellPoint> cells;
    for (const CItemMarkers::Marker& marker : g_lpWorldItems->m_Markers.m_Markers)
        if (marker.base != -1)
        {
            const CellPoint& floor = g_lpWorldItems->m_Items[marker.base].cell;
            cells.push_back({floor.x, floor.y, floor.z + 1});
        }
    return cells;
}

void CMonster::AlertFaithfulGroup(int record, const CellPoint& marker)
{
    const MonsterRecord& witness = m_Records[record];
    MonsterGroup* const group = FindGroupOfMonster(record);
    // A witness who is already alerted to this marker changes nothing; otherwise the group would
    // be sent off again at every sighting.
    if (!group || (witness.AlertFlag && AlertCell(witness) == marker))
        return;
    for (const GroupMember& member : group->Members)
    {
        if (member.Record == -1 || m_Records[member.Record].MonsterType != MONSTER_FAITHFUL)
            continue;
        MonsterRecord& mate = m_Records[member.Record];
        mate.AlertFlag = 1;
        mate.AlertX = marker.x;
        mate.AlertY = marker.y;
        mate.AlertZ = marker.z;
        // Called after the mate's alert cell is set. The witness is a member too and gets the same
        // orders if it is one of the faithful.
        ClassOf(member.Record).GoToAlertPoint(member.Record);
    }
}

// Checks the remembered cell against the markers that stand now. One that is no longer listed
// clears the alert, so a later sighting can raise it again, even at the same cell.
std::optional<CellPoint> CMonster::FindAlertMarker(int record)
{
    MonsterRecord& creature = m_Records[record];
    if (!creature.AlertFlag)
        return {};
    const std::vector<CellPoint> markers = ListAlertMarkers();
    const auto marker = std::ranges::find(markers, AlertCell(creature));
    if (marker != markers.end())
        return *marker;
    creature.AlertFlag = 0; // it is gone
    creature.AlertX = creature.AlertY = creature.AlertZ = -1;
    return {};
}
