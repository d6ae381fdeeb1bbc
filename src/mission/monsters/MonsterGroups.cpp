#include "mission/monsters/Monster.h"

#include "devices/SoundEffects.h"
#include "mission/squad/PlayerCharacter.h"

#include <algorithm>

MonsterGroup* CMonster::FindGroup(int id)
{
    const auto group = std::ranges::find(m_Groups, id, &MonsterGroup::Id);
    return id == -1 || group == m_Groups.end() ? nullptr : &*group;
}

MonsterGroup* CMonster::CreateGroupAt(const NewGroup& request, const WorldPoint& at)
{
    MonsterGroup group{.Id = m_nNextGroupId,
        .Type = request.type,
        .Variant = request.variant,
        .Behaviour = request.behaviour,
        .BaseBehaviour = request.behaviour,
        .CurrentBehaviour = request.behaviour,
        .Count = request.count,
        .RespawnState = request.respawnState,
        .Trigger = request.trigger,
        .DeploymentMode = request.deploymentMode};
    for (int i = 0; i < request.count; i++)
    {
        const int record = CreateMonster(request.type, {.variant = request.variant,
                                                           .at = at,
                                                           .behaviourMode = request.behaviourMode,
                                                           .isLeader = i == 0});
        if (record == -1)
            continue;
        m_Records[record].GroupId = group.Id;
        m_Records[record].GroupBehaviour = request.behaviour;
        group.Members.insert(group.Members.begin(), {record, record, i});
    }
    if (group.Members.empty())
        return nullptr;
    // Only who exists counts, or the group would wait for the others for ever.
    group.AliveCount = group.PlacedCount = static_cast<int32_t>(group.Members.size());
    m_nNextGroupId++;
    return &m_Groups.emplace_front(std::move(group));
}

void CMonster::RemoveFromGroup(int record, bool heard)
{
    constexpr int SOUND = 10;
    MonsterRecord& creature = m_Records[record];
    if (creature.hSprite == -1)
        return;
    if (heard && g_pSoundEffects)
    {
        const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
        g_pSoundEffects->PlayAt(SOUND, at.x, at.y, at.z, CSoundEffects::Cached);
    }
    if (MonsterGroup* const group = FindGroupOfMonster(record))
        for (GroupMember& member : group->Members)
            if (member.Record == record)
            {
                member.Record = -1;
                group->AliveCount--;
            }

    g_lpPlayerCharacter->ForgetTarget(record);
    creature.InUse = creature.Alive = 0;
    m_CreatureIds[creature.hSprite] = -1;
    for (MonsterRecord& other : m_Records)
        if (other.TargetCreature == creature.hSprite)
        {
            other.TargetCreature = -1;
            other.TargetKind = CREATURE_TARGET_NONE;
        }
    g_lpPlayerCharacter->ForgetTarget(record);
}

void CMonster::ActivateGroup(MonsterGroup& group)
{
    for (const GroupMember& member : group.Members)
        if (member.Record != -1)
            g_lpMonster->m_Records[member.Record].Alive = g_lpMonster->m_Records[member.Record].Activated = 1;
    group.Active = 1;
}
