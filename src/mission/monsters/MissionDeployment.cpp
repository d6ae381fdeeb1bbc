#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "services/GameFlags.h"
#include "services/Random.h"

void CMonster::DeployMissionMonsters()
{
    if (g_DebugChoice.creatures)
        DeployTargets();
}

// What a tester asked for, within sight of the squad.
void CMonster::DeployTargets()
{
    constexpr std::array KINDS = {MONSTER_FAITHFUL, MONSTER_INITIATE, MONSTER_SATYR, MONSTER_TITAN,
        MONSTER_SPAWN, MONSTER_KINDRED};      // as the page lists them
    constexpr int NEAREST = 6, FARTHEST = 14; // cells
    constexpr int MOST_DRAWS = 100;

    const CellPoint& squad = g_lpLocation->m_Deployed;
    for (size_t kind = 0; kind < KINDS.size(); kind++)
        for (int i = 0; i < g_DebugChoice.creatureCounts[kind] && InitialiseMonsters(KINDS[kind]); i++)
            for (int draw = 0; draw < MOST_DRAWS; draw++)
            {
                const int heading = GameRand() % 360;
                const int distance = NEAREST + GameRand() % (FARTHEST - NEAREST);
                WorldPoint at = FloorCentre(squad);
                PolarOffset(at.x, at.y, static_cast<float>(heading), static_cast<float>(distance * CELL_SIZE),
                    at.x, at.y);
                if (!FindStandingCellNear(at, m_lpClassObjects[KINDS[kind]]->Table().footprint))
                    continue;
                const WorldPoint from = FloorCentre(squad);
                const int way = DistanceBetweenPoints(from.x, from.y, at.x, at.y) / CELL_SIZE;
                if (way >= NEAREST && way <= FARTHEST && CreateGroupAt({.type = KINDS[kind], .count = 1}, at))
                    break;
            }
}
