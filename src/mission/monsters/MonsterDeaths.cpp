// Creatures die on the same turn everywhere: whoever kills one says so by a command.

#include "campaign/GameState.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "services/TweakFile.h"

#include <algorithm>

// Leads a creature from the deadly hit to its fall. SendDeathMessage posts the death without
// carrying it out; OnMonsterKilled does that when LetCreatureDie hands it the command, and it
// alarms the mates, lets the body fall, credits the killer and tells the objective. Between the
// two m_DeathReported keeps further hits from posting the same death again. FreeSprite clears the
// sprites of a record separately from all this.
void CMonster::SendDeathMessage(int record, int animation, float heading, int killer)
{
    if (m_DeathReported[record])
        return;
    // In a watched replay the command comes from the record, but it dies only once there as well.
    if (g_nReplayMode == 0)
    {
        // Without a free command the death stays unreported, so a later call can try again.
        CommandRecord* const command = g_lpNetwork->AllocOutcome();
        if (!command)
            return;
        *command = {.type = COMMAND_CREATURE_DIES,
            .operands = {static_cast<uint16_t>(256 * record + m_Records[record].MonsterType),
                static_cast<uint16_t>(animation), static_cast<uint16_t>(heading),
                static_cast<uint16_t>(killer)}};
    }
    m_DeathReported[record] = true;
}

void CMonster::OnMonsterKilled(int record, int animation, int heading, int killer)
{
    MonsterRecord& creature = m_Records[record];
    // Several commands may name the same creature; one that finds it out of play or dead changes
    // nothing.
    if (!creature.InUse || !IsMonsterAlive(record))
        return;
    // Kept from before Fall, so the objective hears of the sprite that was killed whatever Fall
    // does to the record.
    const int sprite = creature.hSprite;
    // What makes a noise is noticed anyway.
    const auto isSilent = [](int soldier)
    { return soldier != -1 && g_lpPlayerCharacter->Soldiers()[soldier].UnseenAttacker; };
    // Comes before Fall, because the alarm reads the target and the position of the victim.
    if (isSilent(killer) || isSilent(g_lpPlayerCharacter->FindBySprite(creature.KillerCreature)))
        AlarmGroupOnDeath(record);
    ClassOf(record).Fall(record, animation, static_cast<float>(heading));
    // Also set where the command came from another machine, so that this one does not report the
    // death afterwards.
    m_DeathReported[record] = true;
    if (killer != -1 && creature.MonsterType != MONSTER_CIVILIAN && !g_lpGameState->IsTeamGame())
        g_lpPlayerCharacter->CreditKill(killer, g_Tweak.values.singleKill);
    g_lpObjective->OnMissionEvent(sprite, MissionEvent::CreatureKilled, -1);
}

void CMonster::FreeSprite(int record)
{
    MonsterRecord& creature = m_Records[record];
    // Each handle becomes -1 as its sprite goes, so a second call finds none of the old ones.
    // hOldBody is not among them.
    for (int32_t* const sprite : {&creature.hSprite, &creature.hBeastSprite, &creature.hDisguiseSprite})
        g_lpSprite->RemoveSprite(std::exchange(*sprite, -1));
    for (int32_t& part : creature.hSectionSprites)
        g_lpSprite->RemoveSprite(std::exchange(part, -1));
}

void CMonster::AlarmGroupOnDeath(int record)
{
    constexpr float IN_VIEW = 30;
    MonsterGroup* const group = FindGroupOfMonster(record);
    // A victim that already had a target raises no alarm.
    if (!group || m_Records[record].TargetCreature != -1)
        return;
    const WorldPoint at = g_lpSprite->GetPosition(m_Records[record].hSprite);
    const auto isMate = [&](const GroupMember& member)
    { return member.Record != -1 && member.Record != record && IsMonsterAlive(member.Record); };
    // One living mate with the victim in its view cone is enough. The loop below then alarms the
    // others too, whether they saw it or not.
    if (std::ranges::none_of(group->Members, [&](const GroupMember& member)
            { return isMate(member) && PointInViewCone(m_Records[member.Record].hSprite, at, IN_VIEW); }))
        return;
    // Mates on stairs or without room to stand are passed over, but the group still counts as
    // alarmed.
    for (const GroupMember& member : group->Members)
        if (isMate(member) && !IsOnStairsOrLadder(member.Record) && HasStandingRoom(member.Record))
            ClassOf(member.Record).Alarm(member.Record);
    group->Alarmed = 1;
}
