#include "mission/monsters/Monster.h"
#include "services/GameFlags.h"

void CMonster::ProcessMonsters()
{
    constexpr int PHASES = 4;
    if (g_bPaused)
        return;
    m_nRouteRequests = 0;
    m_nFramePhase = (m_nFramePhase + 1) % PHASES;
    for (MonsterGroup& group : m_Groups)
        if (group.Active)
            for (const GroupMember& member : group.Members)
                if (member.Record != -1)
                    UpdateMonster(member.Record);
    UpdateSquadContacts();
}

void CMonster::UpdateMonster(int record)
{
    MonsterRecord& creature = m_Records[record];
    if (creature.hSprite == -1 || !creature.InUse)
        return;
    if (creature.Stunned)
    {
        if (--creature.StunCountdown > 0)
            return;
        creature.Stunned = 0;
    }
    if (creature.Delay > 0)
    {
        creature.Delay--;
        return;
    }
    creature.Delay = 0;
    ClassOf(record).Update(record);
}

void CMonster::SetNextActions(int record, const AnimationQueue& animations)
{
    m_Records[record].NextActions = animations;
}
