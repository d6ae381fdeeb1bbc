// The turn of all creatures.

#include "campaign/GameState.h"
#include "mission/creatures/Creature.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/LaidThings.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

// Runs one turn for all creatures: first the allies without a group, then group by group, where
// each member acts before targets are shared, pursued and a common next move is chosen. Groups
// without living members are then queued, and those whose time has come are brought back. The
// number of route searches is shared by everybody and starts anew here, so creatures that come
// late in the order may have to wait for the next turn. Stun and delay hold back a single creature
// before its class gets to act.
void CMonster::ProcessMonsters()
{
    if (g_bPaused)
        return;
    m_nRouteRequests = 0;
    m_nFramePhase = (m_nFramePhase + 1) % FRAME_PHASES;
    // Allies belong to no group.
    for (int record = 0; record < m_nNextFreeRecord; record++)
        if (m_Records[record].InUse && m_Records[record].GroupId == -1 && IsAlliedCreature(record, false))
            UpdateMonster(record);
    for (MonsterGroup& group : m_Groups)
        if (group.Active)
            ActionGroup(group);
    // The iterator moves on before the group is queued, so the loop no longer depends on that
    // element.
    for (auto group = m_Groups.begin(); group != m_Groups.end();)
        if (MonsterGroup& emptied = *group++; emptied.Active && emptied.AliveCount == 0)
            QueueEmptyGroup(emptied);
    UpdateSquadContacts();
    UpdateCivilianContacts();
    BringBackNextGroup();
}

// One a turn.
void CMonster::BringBackNextGroup()
{
    for (int slot = 0; slot < std::ssize(m_PendingSpawns); slot++)
    {
        PendingSpawn& spawn = m_PendingSpawns[slot];
        // Skips free places and, in team games, groups whose return has been announced already.
        if (spawn.Type == -1 || spawn.Countdown == -1)
            continue;
        if (spawn.Countdown > 0)
        {
            spawn.Countdown--;
            continue;
        }
        // Returning here leaves the later places alone for this turn, so their countdowns stand
        // still, too.
        if (!g_lpGameState->IsTeamGame())
            return BringBackGroup(slot);
        // Every machine says so, and the first word counts.
        if (CommandRecord* const command = g_lpNetwork->AllocOutcome())
        {
            *command = {.type = COMMAND_NEW_GROUP, .operands = {static_cast<uint16_t>(slot)}};
            // Keeps the group from being announced again next turn. If no command could be had,
            // the countdown stays at 0 and the next turn tries once more.
            spawn.Countdown = -1;
        }
    }
}

// Of its body, whatever that is made of.
static void PauseScripts(const MonsterRecord& creature, bool isPaused)
{
    const auto pause = [isPaused](int32_t sprite)
    {
        if (sprite != -1)
            g_lpSprite->Slot(sprite).script.paused = isPaused;
    };
    for (const int32_t form : {creature.hSprite, creature.hBeastSprite, creature.hDisguiseSprite})
        pause(form);
    std::ranges::for_each(creature.hSectionSprites, pause);
}

// A second stun does not add up, but starts the 200 turns again.
void CMonster::Stun(int record)
{
    constexpr int32_t TURNS = 200;
    MonsterRecord& creature = m_Records[record];
    creature.Stunned = 1;
    creature.StunCountdown = TURNS;
    PauseScripts(creature, true);
}

void CMonster::UpdateMonster(int record)
{
    MonsterRecord& creature = m_Records[record];
    if (creature.hSprite == -1 || !creature.InUse)
        return;
    if (creature.Stunned)
    {
        // Counted down before the comparison: with 200 the creature misses 199 turns and acts
        // again in the 200th.
        if (--creature.StunCountdown > 0)
            return;
        creature.Stunned = 0;
        PauseScripts(creature, false);
    }
    // Does not run while the creature is stunned, so the delay begins only afterwards. A delay of
    // 2 costs two whole turns.
    if (creature.Delay > 0)
    {
        creature.Delay--;
        return;
    }
    creature.Delay = 0;
    ClassOf(record).Update(record);
    // Asked after the update, which may have changed the creature's state. One that is tied to a
    // soldier still has its way checked when it is not alive.
    if ((creature.Alive || creature.PowerSoldier != -1) && ClassOf(record).Table().walks)
        MoveMonster(record);
}

void CMonster::SetNextActions(int record, const AnimationQueue& animations)
{
    m_Records[record].NextActions = animations;
}

// Charges that were thrown onto it.
void CMonster::DetonateQueuedExplosions(int record)
{
    MonsterRecord& creature = m_Records[record];
    if (!creature.TimerActive || g_lpLocation->m_nMissionClock < creature.TimerTick)
        return;
    // The field holds the number of charges and not just a mark, so all of them go off together.
    BurstClingingCharges(g_lpSprite->GetPosition(creature.hSprite), creature.TimerActive);
    creature.TimerActive = creature.TimerTick = 0;
}

// --- Groups.

void CMonster::ActionGroup(MonsterGroup& group)
{
    // The targets are gathered from the whole group before any are handed out, so a member early
    // in the list can still learn of one that a later member has found.
    int target = -1;
    int kind = CREATURE_TARGET_NONE;
    for (const GroupMember& member : group.Members)
    {
        if (member.Record == -1)
            continue;
        UpdateMonster(member.Record);
        // The update may have taken the member out of the group, so its place has to be looked at
        // again before it is used as an index.
        if (member.Record == -1 || !m_Records[member.Record].Alive)
            continue;
        DetonateQueuedExplosions(member.Record);
        const MonsterRecord& creature = m_Records[member.Record];
        if (creature.TargetCreature == -1 || creature.Stunned || creature.Delay ||
            ClassOf(member.Record).Table().flees)
            continue;
        // A soldier is worth more than a civilian.
        if (target == -1 || (kind == CREATURE_TARGET_OTHER && creature.TargetKind != CREATURE_TARGET_OTHER))
        {
            // The first target found stays, unless it is a civilian and a later member fights
            // something of another kind.
            target = creature.TargetCreature;
            kind = creature.TargetKind;
        }
    }
    for (const GroupMember& member : group.Members)
        if (target != -1 && member.Record != -1 && m_Records[member.Record].TargetCreature == -1)
        {
            m_Records[member.Record].TargetCreature = target;
            m_Records[member.Record].TargetKind = kind;
        }

    LetPreyGo(group);
    for (const GroupMember& member : group.Members)
        if (member.Record != -1)
            Pursue(group, member.Record);
    if (IsReadyForNextMove(group))
        GroupNextMove(group);
}

void CMonster::Pursue(MonsterGroup& group, int record)
{
    MonsterRecord& creature = m_Records[record];
    if (creature.Stunned || creature.Delay || creature.TargetCreature == -1)
        return;
    const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
    // Forgets a target that no one can find any more or that the class itself gives up. The first
    // test is only for soldiers; FindBySprite gives -1 for other targets.
    if ((soldier != -1 && IsLostToAll(g_lpPlayerCharacter->Soldiers()[soldier])) ||
        JudgeOf(record).DropsTarget(record))
    {
        creature.TargetCreature = creature.TargetCellX = creature.TargetCellY = creature.TargetCellZ = -1;
        creature.TargetKind = CREATURE_TARGET_NONE;
        // Between two cells the creature keeps its route and attacking position, so that it can
        // reach a place where it has room to stop.
        if (HasStandingRoom(record))
        {
            creature.SetAttackCell({});
            ClearRoute(record, true);
        }
        return StopMonster(record, true);
    }
    const WorldPoint own = g_lpSprite->GetPosition(creature.hSprite);
    const WorldPoint at = g_lpSprite->GetPosition(creature.TargetCreature);
    // The levels are not compared: a target straight above or below counts as reached, too.
    if (CellOf(own.x) == CellOf(at.x) && CellOf(own.y) == CellOf(at.y))
        return;
    if (ClassOf(record).Table().flees)
        FleeFromTarget(record);
    else
        Getattackingposition(group, record, RoundedCell(at));
}

// Counts the members that stand idle and compares them with the number that the group needs. A
// group of three with two idle ones has to wait for the third.
bool CMonster::IsReadyForNextMove(const MonsterGroup& group)
{
    int needed = group.AliveCount;
    int ready = 0;
    for (const GroupMember& member : group.Members)
    {
        if (member.Record == -1)
            continue;
        const MonsterRecord& creature = m_Records[member.Record];
        // Who has found a way sets off when its pose ends: another move in between would keep it there for
        // ever.
        const bool isAboutToGo =
            (creature.ActionTimer > 0 && creature.AttackX != -1) ||
            (creature.CurrentAction == HUNTER_WALKS_TO_PLACE && creature.route.State == ROUTE_READY);
        if (!creature.Alive || creature.Stunned || creature.Delay || creature.MovingAnimation ||
            creature.FiringAnimation || isAboutToGo)
            continue;
        const CreatureTable& table = ClassOf(member.Record).Table();
        // An idle member that cannot walk at all holds the whole group in its place.
        if (!table.walks)
            return false;
        if (!table.climbs)
        {
            needed = 1; // the big ones don't wait for each other
            // Adds 1 only if the creature has neither a route nor an attacking position; together
            // with the lowered need, one such idle creature is enough.
            ready += creature.route.State == ROUTE_EMPTY && creature.AttackX == -1;
            continue;
        }
        const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
        const CellPoint cell = RoundedCell(at);
        // Who stands at the end of his route has no more use for it; clearing it here leaves him
        // free for the next move.
        if (group.Behaviour < BEHAVIOUR_PATROL && cell == creature.RouteCell())
            ClearRoute(member.Record, true);
        ready++;
    }
    // Without the first test a group with nobody alive would count as ready, as 0 is not less than
    // 0.
    return needed > 0 && ready >= needed;
}
