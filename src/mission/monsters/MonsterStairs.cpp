#include "mission/monsters/Monster.h"

#include <algorithm>

bool CMonster::IsOnStairsOrLadder(int record) const
{
    const MonsterRecord& creature = m_Records[record];
    const std::span<const int> climbing = ClassOf(record).Table().climbingActions;
    return creature.RouteLocked || std::ranges::find(climbing, creature.CurrentAction) != climbing.end();
}
