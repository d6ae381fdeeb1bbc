// Monasteries, ships and the mind: force fields bar the way as long as their generators run.

#include "mission/level/DoorMotion.h"

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "render/Sprite.h"

// Each turn the fields are dropped if the generators that feed them are gone, and then each door,
// field and generator is moved on by its kind. Inside the monastery the zone decides which level
// variables count: zone 4 needs both groups of generators gone, zone 2 just the first. A generator
// blocks its cell for as long as it is shown.
static bool AreFieldsDown()
{
    constexpr int BEHIND_TOTEMS = 5, BEHIND_ALL = 4, BEHIND_FIRST = 2;
    const CLevel& level = *g_lpLevel;
    const auto& variables = level.m_aLevelVars;
    const bool areFirstGone = variables[MONASTERY_FIRST_GENERATORS_GONE] == 1;
    if (level.m_nLevelType != LEVEL_MONASTERY_INSIDE)
        return false;
    switch (level.m_nZone)
    {
    case BEHIND_TOTEMS:
        return variables[MONASTERY_TOTEMS_GONE] == 1;
    case BEHIND_ALL:
        return areFirstGone && variables[MONASTERY_LAST_GENERATORS_GONE] == 1;
    case BEHIND_FIRST:
        return areFirstGone;
    default:
        return false;
    }
}

void StepGenerator(const DoorRecord& generator)
{
    ShowNextFrame(generator);
    const CellPoint cell = g_lpSprite->GetCell(generator.slot);
    // Follows the frame just set, so the cell opens on the same turn as the generator vanishes.
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, IsDoorShown(generator) ? CELL_SOLID : CELL_EMPTY);
}

void CDoors::UpdateOriental()
{
    // This variant takes no part in the handling of fields and generators below.
    if (g_lpLevel->m_nLevelType == LEVEL_MONASTERY && g_lpLevel->Zone().variant == 0)
        return UpdateDoorsAlone();
    if (AreFieldsDown())
        DropForceFields();
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
        else if (door.kind == FORCE_FIELD)
            FadeField(door);
        else if (door.kind == GENERATOR)
            StepGenerator(door);
}
