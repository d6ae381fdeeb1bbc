// The lairs of the brood: bridges, shields, and those who wait behind the walls.

#include "mission/level/DoorMotion.h"

#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/monsters/Monster.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <string_view>

// Looks at the plates once in 64 ticks. The four halls want a group when exactly two plates are
// down, other maps while the count is anything else: lair5.map spawns at 2 and not at 1, a map
// outside the list spawns at 0 and not at 2.
static void ReleaseInitiates()
{
    constexpr uint32_t TURNS_BETWEEN = 64;
    constexpr int NEEDED = 2;
    constexpr std::array<std::string_view, 4> HALLS = {"lair2.map", "lair5.map", "lair13.map", "lair17.map"};
    if (g_nTickCounter % TURNS_BETWEEN != 0)
        return;
    const bool isHall =
        std::ranges::any_of(HALLS, [](std::string_view hall) { return g_lpLevel->Zone().mapName == hall; });
    const bool areDown = g_lpLevel->m_aLevelVars[LAIR_PLATES] == NEEDED;
    if (isHall == areDown)
        g_lpMonster->SpawnAmbushGroup();
}

void CDoors::UpdateLair()
{
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
        else if (door.kind == LAIR_PLATFORM)
        {
            if (door.requestPending)
                StartPlatform(door);
            MovePlatform(door);
        }
        else if (door.kind == LAIR_FIELD && door.requestPending)
        {
            // Cleared first, so that one request turns the field over once: a fading field comes
            // back, a field in another state starts to fade.
            door.requestPending = false;
            const bool stands = door.state == FIELD_FADING;
            door.state = stands ? DOOR_AT_REST : FIELD_FADING;
            SetField(door, stands);
        }
    ReleaseInitiates();
}
