/*
 * Works out who sees whom in a mission and turns that into targets. UpdateSquadContacts empties a
 * soldier's list of seers and runs the creatures past him: LookAtSoldier traces the view,
 * RecordSighting files the result, and ConsiderSoldier makes it a target if the limit on groups
 * and CanDetect allow. UpdateCivilianContacts does the like between hunters and those who flee,
 * LetPreyGo ends fruitless hunts, and AnswerAttacker changes targets after a hit. The methods meet
 * in the shared soldier and monster records, where TargetCreature and TargetKind are written as a
 * pair.
 */
#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "map/Sight.h"
#include "mission/creatures/Satyr.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/units/UnitGeometry.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

namespace
{

// Callers mostly compare with NOT_SEEN, so COVERED still counts as a sighting; the finer
// difference travels on in Sighting.
constexpr int NOT_SEEN = 0, COVERED = 1, SEEN = 2;

// Returns null for a sprite that is no soldier. The pointer goes into the squad's own array, and
// the const view keeps callers from changing the record through it.
const SoldierRecord* FindSoldier(int sprite)
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(sprite);
    return soldier == -1 ? nullptr : &std::as_const(*g_lpPlayerCharacter).Soldiers()[soldier];
}

// A Satyr that nobody has seen change yet.
bool IsDisguised(const MonsterRecord& creature)
{
    return creature.SatyrState == SATYR_HUMAN &&
           g_lpSprite->Slot(creature.hSprite).spriteClass == EVENT_CLASS_CREATURE_UNCREDITED;
}

// The results are written over the inputs, so at moves by one cell along the sprite's heading
// while its height stays.
void MoveAhead(int sprite, WorldPoint& at)
{
    PolarOffset(at.x, at.y, g_lpSprite->Slot(sprite).heading, CELL_SIZE, at.x, at.y);
}

// What its stance makes of a height above its feet; who lies holds the head a cell ahead.
WorldPoint PartOf(const MonsterRecord& creature, float height, float lying)
{
    WorldPoint at = MiddleOfSprite(creature.hSprite);
    if (creature.Stance == STANCE_PRONE)
        MoveAhead(creature.hSprite, at);
    // The body's own raise comes on top of the stance: with a raise of 10 the eyes are 57 above
    // the middle's height when upright and 25 when prone.
    at.z += (creature.Stance == STANCE_PRONE ? lying : height) +
            static_cast<float>(g_lpMonster->BodyOf(creature).raised);
    return at;
}
constexpr float EYES = 47, LYING_EYES = 15, CHEST = 48, LYING_CHEST = 16;

// Whoever fights it counts for more than people who are only in reach.
bool IsEnemy(int kind)
{
    return kind == CREATURE_TARGET_SOLDIER || kind == CREATURE_TARGET_ATTACKER;
}

// Turns the cover value on the watcher's side into one of the three results. Cover 0 is open
// ground, 1 a full wall, 2 half a wall, and other values hide the soldier completely.
int SeeSoldier(const SoldierRecord& soldier, int cover, bool forced)
{
    // The chances in per cent that a stance gives one away, in the open and behind half a wall.
    struct Chances
    {
        int open;
        int behindWall; // a full one: what is seen of the soldier at all
        int behindHalf;
    };
    // Indexed by Stance. In the open a draw of 50 shows stances 0 and 1 as SEEN, but leaves stance
    // 2 COVERED, since 50 is not below 10. Behind a full wall no draw counts, and stance 2
    // vanishes altogether.
    constexpr std::array<Chances, 3> BY_STANCE = {{{100, COVERED, 10}, {80, COVERED, 40}, {10, NOT_SEEN, 2}}};
    // Drawn whatever comes of it, so that the game's sequence is the same for every stance.
    const int draw = GameRand() % 100;
    if (soldier.Stance < 0 || soldier.Stance >= std::ssize(BY_STANCE))
        return NOT_SEEN;
    // A watcher who already has this soldier as its target does not lose him to cover or stance.
    // The traced line in CanSeeCreature must still have reached him.
    if (forced)
        return SEEN;
    const Chances& chances = BY_STANCE[soldier.Stance];
    switch (cover)
    {
    case 0:
        return draw < chances.open ? SEEN : COVERED;
    case 1:
        return chances.behindWall;
    case 2:
        return draw < chances.behindHalf ? SEEN : COVERED;
    default:
        return NOT_SEEN;
    }
}

} // namespace

// Picks the index into the soldier's NeighbourValues for the side that the watcher looks from. An
// angle of 350 or 20 gives 3, 90 gives 2, 180 gives 0 and 270 gives 1, so the order of the array
// must match these numbers.
int CMonster::CoverSide(int watcher, int soldier)
{
    const float angle = AngleBetweenSprites(watcher, soldier);
    return angle < 45 || angle >= 316 ? 3 : angle < 136 ? 2 : angle < 226 ? 0 : 1;
}

// Places an eye and an aim point, traces between them and accepts the line if it ends near enough
// to the aim. Creatures and other sprites are then SEEN, while soldiers go on to SeeSoldier for
// cover and stance. Tolerance is in cells and exclusive: 1 demands the very same column, and 0
// would refuse everything.
int CMonster::CanSeeCreature(int watcher, int target, bool occupants, int tolerance, bool forced) const
{
    constexpr float OVER_EDGE = 96;
    if (target == -1)
        return NOT_SEEN;
    WorldPoint eye = MiddleOfSprite(watcher);
    WorldPoint aim = MiddleOfSprite(target);

    const MonsterRecord* const creature = FindCreature(target);
    const SoldierRecord* const soldier = creature ? nullptr : FindSoldier(target);
    if (creature)
    {
        // Decided before any line is traced, so walls and distance play no part for a huge target;
        // callers have to limit the distance themselves.
        if (BodyOf(*creature).isHuge)
            return COVERED;
        if (creature->Stance == STANCE_PRONE)
            MoveAhead(target, aim);
    }
    else if (soldier)
    {
        if (!soldier->IsInPlay())
            return NOT_SEEN;
        // From below one sees whoever stands at the edge of a roof, but not through a ceiling.
        WorldPoint overEdge = aim;
        MoveAhead(target, overEdge);
        overEdge.z += OVER_EDGE;
        // The aim moves a cell ahead and 96 up, and just for a watcher who is lower. IsChestInView
        // asks first whether that point can be reached from the soldier, which is what a ceiling
        // or wall prevents.
        if (eye.z < aim.z && IsChestInView(aim, overEdge))
            aim = overEdge;
    }
    // Targets that are neither creature nor soldier keep the bare middle of their sprite as the
    // aim.
    if (creature || soldier)
        aim.z += CHEST;

    if (const MonsterRecord* const beast = FindCreature(watcher))
        eye = PartOf(*beast, EYES, LYING_EYES);
    else if (const SoldierRecord* const mate = FindSoldier(watcher))
    {
        if (!mate->IsInPlay())
            return NOT_SEEN;
        eye.z += EYES;
    }

    const WorldPoint end = TraceLineToTarget(*g_lpZoneMap, eye, aim, occupants, watcher).end;
    // Only x and y are compared, so a line that stops in the right column at another height still
    // counts as arrived.
    if (std::abs(CellOf(end.x) - CellOf(aim.x)) >= tolerance ||
        std::abs(CellOf(end.y) - CellOf(aim.y)) >= tolerance)
        return NOT_SEEN;
    // The draw in SeeSoldier happens after the line has arrived. Moving it ahead of the trace
    // would use up more of the game's random numbers.
    return soldier ? SeeSoldier(*soldier, soldier->NeighbourValues[CoverSide(watcher, target)], forced)
                   : SEEN;
}

// Unlike CanSeeCreature this knows nothing of cover or chance, and the shooter has to be a
// creature: for a soldier's sprite the answer is false. With unitsStop the line is traced by
// TraceLine, otherwise by TraceLineNoTarget.
bool CMonster::HasLineOfFire(int shooter, int target, bool unitsStop) const
{
    const MonsterRecord* const creature = FindCreature(shooter);
    if (!creature || !IsCreatureAlive(target))
        return false;
    const WorldPoint eye = PartOf(*creature, EYES, LYING_EYES);
    WorldPoint aim = MiddleOfSprite(target);
    aim.z += CHEST;
    if (const MonsterRecord* const other = FindCreature(target))
        aim = PartOf(*other, CHEST, LYING_CHEST);
    const TraceResult line = unitsStop ? TraceLine(*g_lpZoneMap, eye, aim, shooter)
                                       : TraceLineNoTarget(*g_lpZoneMap, eye, aim, false);
    // Broad creatures see past a corner that a man would have to step round.
    return IsWithinCells(line.end, aim, BodyOf(*creature).offset != 0 ? 1 : 0);
}

// Works from the chest and not from the eyes, towards a point instead of a sprite. The end is
// handed back even when the answer is false, so a caller can learn where the line stopped; a null
// end is allowed.
bool CMonster::TraceToTarget(const WorldPoint& target, int record, WorldPoint* end) const
{
    constexpr int TOLERANCE = 5;
    const MonsterRecord& creature = m_Records[record];
    const WorldPoint stop =
        TraceLine(*g_lpZoneMap, PartOf(creature, CHEST, LYING_CHEST), target, creature.hSprite).end;
    if (end)
        *end = stop;
    return IsWithinCells(stop, target, TOLERANCE);
}

bool CMonster::PointInViewCone(int viewer, const WorldPoint& point, float halfAngle)
{
    const WorldPoint eye = MiddleOfSprite(viewer);
    const float left = NormaliseHeading(g_lpSprite->Slot(viewer).heading - halfAngle);
    // Measuring from the left edge avoids trouble at north. With heading 10 and half angle 50 the
    // left edge is 320; a point at 30 lies 70 from it, under 100, and is inside. Height has no
    // influence.
    return NormaliseHeading(AngleBetweenPoints(eye, point) - left) < 2 * halfAngle;
}

bool CMonster::CreatureInViewCone(int viewer, int other, float halfAngle)
{
    return PointInViewCone(viewer, MiddleOfSprite(other), halfAngle);
}

// --- Who hides well is overlooked. Each creature remembers when it looks up next, for every soldier.

int CMonster::CountSoldierTeam(int sprite)
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    const int index = g_lpPlayerCharacter->FindBySprite(sprite);
    // What friends have selected says nothing about who goes together.
    const bool areFriends = g_lpNetwork->IsSessionOpen() && !g_lpGameState->IsTeamGame();
    if (index == -1 || !soldiers[index].Selected || areFriends)
        return 0;
    int count = 0;
    for (int leader = 0; leader < std::ssize(soldiers); leader++)
        if (soldiers[leader].Selected && soldiers[leader].Team == soldiers[index].Team)
            count += 1 + static_cast<int>(std::ranges::count_if(soldiers,
                             [&](const SoldierRecord& other)
                             {
                                 // GoalX holds a soldier's index here and not a coordinate, which
                                 // is true just for GOAL_SOLDIER; the mode has to be tested along
                                 // with it.
                                 return &other != &soldiers[leader] && other.GoalActive &&
                                        other.GoalMode == GOAL_SOLDIER && other.GoalX == leader;
                             }));
    return count;
}

// The group is counted round the creature's present target, not round the soldier passed in.
// Without a soldier as target the count is 0, and firing alone decides.
static bool IsConspicuous(const MonsterRecord& creature, const SoldierRecord& soldier)
{
    constexpr int INCONSPICUOUS = 2; // people at most
    return soldier.AnimFires || CMonster::CountSoldierTeam(creature.TargetCreature) > INCONSPICUOUS;
}

// True means that the soldier stays unseen. Walking suffices for that; at other paces concealment
// is drawn against, and between two draws he stays hidden. The indices must be valid, as nothing
// checks them here.
bool CMonster::SoldierStaysHidden(int record, int soldier)
{
    MonsterRecord& creature = m_Records[record];
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    if (IsConspicuous(creature, target))
        return false;
    if (target.MoveSpeed == PACE_WALK)
        return true;
    // Drawn before the waiting time is tested, so the sequence does not depend on HideDue. Running
    // doubles the number: with a concealment of 50, draws 0 to 50 succeed at other paces, but just
    // 0 to 25 at a run.
    const int draw = GameRand() % 100 * (target.MoveSpeed == PACE_RUN ? 2 : 1);
    const MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(target.RosterSlot);
    const int concealment = member ? member->m_nConcealment : 0;
    const int now = static_cast<int>(g_nTickCounter);
    StealthRolls& rolls = creature.ReactionSlots[soldier];
    if (now < rolls.HideDue)
        return true;
    // Better concealment also means rarer draws: 50 gives now + 6, and 0 gives the very next turn.
    rolls.HideDue = now + 1 + concealment / 10;
    return draw <= concealment;
}

// Noticing takes time. The first look merely starts a pause, and a draw follows once it is over;
// firing, a large group or running is noticed at once. A call at turn 1000 sets 1020, a call from
// 1020 on draws, and one after 1120 finds the matter forgotten and starts anew.
bool CMonster::SoldierIsNoticed(int record, int soldier)
{
    constexpr int PAUSE = 20, FORGOTTEN = 100; // turns
    constexpr int THRESHOLD = 50;              // of a hundred
    MonsterRecord& creature = m_Records[record];
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    if (IsConspicuous(creature, target) || (target.AnimMoves && target.MoveSpeed == PACE_RUN))
        return true;
    const int draw = GameRand() % 100;
    const int now = static_cast<int>(g_nTickCounter);
    StealthRolls& rolls = creature.ReactionSlots[soldier];
    if (rolls.NoticeDue == -1 || now > rolls.NoticeDue + FORGOTTEN)
    {
        rolls.NoticeDue = now + PAUSE;
        return false;
    }
    if (now < rolls.NoticeDue)
        return false;
    rolls.HideDue = rolls.NoticeDue = now + PAUSE; // whoever was overlooked hides until then
    // Draws of 51 to 99 succeed, which is 49 in a hundred.
    return draw > THRESHOLD;
}

// --- Who sees whom.

bool CMonster::IsAlliedCreature(int record, bool attacking) const
{
    return ClassOf(record).IsAllied(record, attacking);
}

// The nearest come first, and the farthest are left out when there are too many.
void CMonster::RecordSighting(int soldier, int sighted, int distance)
{
    constexpr int FARTHEST = 768;
    SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
    if (distance > FARTHEST)
        return;
    const auto end = record.AttackerSpare.begin() + record.AttackerCount;
    // Searches the filled part alone, since the unused rest holds -1 and would break the order.
    // Equal distances go behind those already there: 300 into 100, 300, 500 lands at index 2.
    const auto place =
        std::upper_bound(record.AttackerSpare.begin(), end, distance) - record.AttackerSpare.begin();
    if (place == MAX_ATTACKERS)
        return;
    const auto insert = [place](auto& list, int value)
    {
        // The last entry drops out when the list is full. All three lists must shift at the same
        // place, or distances would belong to the wrong creatures.
        std::shift_right(list.begin() + place, list.end(), 1);
        list[place] = value;
    };
    insert(record.AttackerSpare, distance);
    insert(record.Attackers, sighted);
    insert(record.AttackerFlags, 1);
    record.AttackerCount = std::min(record.AttackerCount + 1, MAX_ATTACKERS);
}

// The soldier has to be in play because UpdateSquadContacts passes over the others without
// clearing their lists, which may still name earlier seers.
bool CMonster::SoldierListHasCreature(int record, int soldier)
{
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    const auto seers = std::span(target.Attackers).first(target.AttackerCount);
    return target.IsInPlay() && std::ranges::find(seers, record) != seers.end();
}

// --- Who attacks whom.

bool CMonster::IsLostToAll(const SoldierRecord& soldier)
{
    return soldier.CarrierCreature != -1 || soldier.Hides() ||
           (soldier.PendingPower && Confuses(soldier, CONFUSES_UNSEEN));
}

// The common conditions come first and the kind's own judgement last. A sighting with soldier -1
// is about a creature, and its sprite must then belong to one.
bool CMonster::CanDetect(int record, const Sighting& sighting) const
{
    const MonsterRecord& creature = m_Records[record];
    if (creature.Stunned || creature.Delay || IsAlliedCreature(record, true))
        return false;
    if (sighting.soldier == -1 ? !FindCreature(sighting.sprite)
                               : IsLostToAll(g_lpPlayerCharacter->Soldiers()[sighting.soldier]))
        return false;
    return JudgeOf(record).Notices(record, sighting);
}

// In training the opponents look for the squad like the kind that was chosen.
const CCreature& CMonster::JudgeOf(int record) const
{
    constexpr std::array KINDS = {MONSTER_FAITHFUL, MONSTER_INITIATE, MONSTER_SATYR, MONSTER_SPAWN};
    const int chosen = g_lpGameState->m_TrainingOptions[TRAINING_SENSES];
    // The option is an index into KINDS, so 2 lets each opponent judge like a Satyr. Values
    // outside the list, or a kind whose class object is absent, fall back to the creature's own
    // class.
    if (g_lpGameState->m_nMission == MISSION_TRAINING && chosen >= 0 && chosen < std::ssize(KINDS) &&
        m_lpClassObjects[KINDS[chosen]])
        return *m_lpClassObjects[KINDS[chosen]];
    return ClassOf(record);
}

// At most two groups attack one soldier. A third one takes the place of a group that is farther away.
bool CMonster::CanGroupTakeSoldier(int soldier, int record, int& replaced)
{
    replaced = -1;
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    const int own = m_Records[record].GroupId;
    // A creature without a group does not count towards the limit. A group already on the list
    // stays, and an entry of -1 is a free place.
    if (own == -1 || std::ranges::find(target.AttackingGroups, own) != target.AttackingGroups.end() ||
        std::ranges::find(target.AttackingGroups, -1) != target.AttackingGroups.end())
        return true;
    const int distance = DistanceBetweenSprites(target.hSprite, m_Records[record].hSprite);
    for (const int id : target.AttackingGroups)
    {
        const MonsterGroup* const group = FindGroup(id);
        // A group gives way if it no longer exists or if every member is farther off than this
        // creature. Against a distance of 300, members at 350 and 400 lose their place, but
        // members at 250 and 400 keep it, and so does one at exactly 300.
        if (!group || std::ranges::none_of(group->Members,
                          [&](const GroupMember& member)
                          {
                              return member.Record != -1 && DistanceBetweenSprites(target.hSprite,
                                                                m_Records[member.Record].hSprite) <= distance;
                          }))
        {
            replaced = id;
            return true;
        }
    }
    return false;
}

// Swaps the places first and then calls off those members of the old group who were after this
// very soldier; others keep their targets. Nothing happens when the new group is -1 or on the list
// already, so a repeated call does no harm to the old group.
void CMonster::reassigngroupfromplayer(int soldier, int from, int to)
{
    SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    auto& groups = target.AttackingGroups;
    if (to == -1 || std::ranges::find(groups, to) != groups.end())
        return;
    if (from != -1)
        std::ranges::replace(groups, from, -1);
    if (const MonsterGroup* const group = FindGroup(from))
        for (const GroupMember& member : group->Members)
        {
            if (member.Record == -1)
                continue;
            MonsterRecord& creature = m_Records[member.Record];
            if (creature.TargetKind != CREATURE_TARGET_SOLDIER || creature.TargetCreature != target.hSprite)
                continue;
            StopMonster(member.Record, true);
            creature.TargetKind = CREATURE_TARGET_NONE;
            creature.TargetCreature = -1;
            creature.SetAttackCell({});
        }
    // With from at -1 this takes a place that was free before. If there is none, the list stays as
    // it is.
    if (const auto place = std::ranges::find(groups, -1); place != groups.end())
        *place = to;
}

// The first of a group of Satyrs chooses for the next one, too.
static bool MayChooseTarget(int record)
{
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    return !group || group->Type != MONSTER_SATYR || group->Leader() == record;
}

// Writes both target fields. In a group of Satyrs the target also goes to the first other member
// and to no more than that one, because the loop returns after it.
static void TakeTarget(int record, int sprite, CreatureTargetKind kind)
{
    const auto take = [&](int taker)
    {
        g_lpMonster->m_Records[taker].TargetCreature = sprite;
        g_lpMonster->m_Records[taker].TargetKind = kind;
    };
    take(record);
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    if (!group || group->Type != MONSTER_SATYR)
        return;
    for (const GroupMember& mate : group->Members)
        if (mate.Record != -1 && mate.Record != record)
            return take(mate.Record);
}

// Whoever has hit it stays its target, and so does a soldier who is nearer.
void CMonster::ConsiderSoldier(int record, const Sighting& sighting)
{
    MonsterRecord& creature = m_Records[record];
    if (creature.TargetKind == CREATURE_TARGET_ATTACKER || creature.TargetCreature == sighting.sprite ||
        (creature.TargetKind == CREATURE_TARGET_SOLDIER &&
            DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) <= sighting.distance) ||
        !MayChooseTarget(record))
        return;
    int replaced = -1;
    // CanDetect stands last since the kind's judgement behind it may be a matter of chance and
    // memory; it is asked just when the answer matters.
    if (!CanGroupTakeSoldier(sighting.soldier, record, replaced) || !CanDetect(record, sighting))
        return;
    reassigngroupfromplayer(sighting.soldier, replaced, creature.GroupId);
    TakeTarget(record, sighting.sprite, CREATURE_TARGET_SOLDIER);
}

// Deals with one pair of soldier and creature: wakes the creature's group, leaves people who flee
// to LetPeopleFollow, and otherwise looks, records and considers. A carried soldier is looked for
// where his carrier is.
void CMonster::LookAtSoldier(int soldier, int record)
{
    constexpr int WAKING = 900, NEAR = 800, PEOPLE_NEAR = 640, LEVELS = 13;
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    const int body =
        target.CarrierCreature == -1 ? target.hSprite : m_Records[target.CarrierCreature].hSprite;
    const MonsterRecord& creature = m_Records[record];
    const LevelDistance way = DistanceAndLevelsBetweenSprites(body, creature.hSprite);
    // Waking needs no view and ignores levels. It starts at 900, before the 800 at which creatures
    // look, and a creature woken here goes on through the tests below in the same call.
    if (!creature.Activated && way.distance < WAKING)
        if (MonsterGroup* const group = FindGroupOfMonster(record); group && !IsSpellbound(*group))
            ActivateGroup(*group);

    const bool isHostile = !ClassOf(record).Table().flees;
    if (!creature.Activated || ClassOf(record).Table().isHarmless ||
        way.distance >= (isHostile ? NEAR : PEOPLE_NEAR) || way.levels >= LEVELS)
        return;
    if (!isHostile)
        return LetPeopleFollow(soldier, record, body, way.distance);
    const bool isDisguised = IsDisguised(creature);
    // The last argument forces SEEN for a soldier who is its target already, unless the creature
    // is disguised.
    const int seen =
        CanSeeCreature(creature.hSprite, body, false, 1, !isDisguised && creature.TargetCreature == body);
    // A disguised Satyr does not show up among the seers, yet it still goes on to choose a target.
    if (!isDisguised && seen != NOT_SEEN)
        RecordSighting(soldier, record, way.distance);
    ConsiderSoldier(record, {body, soldier, seen, way.distance});
}

// The police and the armed join the first soldier whom they meet, with all who are with them.
void CMonster::LetPeopleFollow(int soldier, int record, int body, int distance)
{
    constexpr int MEETING = 224;
    constexpr int LAST_VARIANT = 1;
    const MonsterRecord& person = m_Records[record];
    // Whoever has an OwnerPlayer keeps it, so a later soldier cannot lure people away from the
    // first. Members of the group take the new owner without being tested themselves.
    if (distance >= MEETING || person.OwnerPlayer != -1 || person.Variant > LAST_VARIANT ||
        CanSeeCreature(person.hSprite, body, true) == NOT_SEEN)
        return;
    if (const MonsterGroup* const group = FindGroupOfMonster(record))
        for (const GroupMember& member : group->Members)
            if (member.Record != -1)
                m_Records[member.Record].OwnerPlayer = soldier;
}

// Where players fight each other, soldiers see soldiers.
void CMonster::LookAtOpponents(int soldier)
{
    constexpr int NEAR = 800, LEVELS = 13, HIGH_ABOVE = 6;
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    const SoldierRecord& target = soldiers[soldier];
    for (int other = 0; other < std::ssize(soldiers); other++)
    {
        const SoldierRecord& watcher = soldiers[other];
        if (other == soldier || !watcher.IsInPlay() || watcher.Hides())
            continue;
        const LevelDistance way = DistanceAndLevelsBetweenSprites(target.hSprite, watcher.hSprite);
        if (way.distance < NEAR && way.levels < LEVELS &&
            (CanSeeCreature(watcher.hSprite, target.hSprite, true) != NOT_SEEN ||
                (way.isHigher && way.levels > HIGH_ABOVE)))
            RecordSighting(soldier, other + SOLDIER_ID, way.distance);
    }
}

// Rebuilds the contacts of each soldier in play from nothing. The lists must be cleared before
// LookAtOpponents and LookAtSoldier add to them, and those two share the places in the list.
void CMonster::UpdateSquadContacts()
{
    const std::span<SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
    {
        SoldierRecord& record = soldiers[soldier];
        if (!record.IsInPlay())
            continue;
        constexpr int NEAR = 400;
        MarkPointsNearSoldier(soldier, NEAR);
        record.AttackerCount = 0;
        record.AttackerFlags.fill(0);
        record.Attackers.fill(-1);
        record.AttackerSpare.fill(-1);
        if (g_lpGameState->IsTeamGame())
            LookAtOpponents(soldier);
        for (int creature = 0; creature < m_nNextFreeRecord && !m_Groups.empty(); creature++)
            if (m_Records[creature].InUse && !IsAlliedCreature(creature, false))
                LookAtSoldier(soldier, creature);
    }
    for (const MonsterRecord& creature : m_Records)
        // Who is in sight already may be fading: a Satyr in its change.
        if (creature.InUse && (creature.Activated || creature.PowerSoldier != -1) &&
            g_lpSprite->Slot(creature.hSprite).visibility != 1)
            g_lpSprite->SetVisible(creature.hSprite, 1);
}

// Each of the people looks round in every fourth turn, and so do the brood's creatures for them.
void CMonster::UpdateCivilianContacts()
{
    constexpr int LEVELS = 13;
    // Starting at the phase and stepping by FRAME_PHASES spreads the people over several turns:
    // with four phases, phase 1 handles records 1, 5, 9 and so on.
    for (int victim = m_nFramePhase; victim < m_nNextFreeRecord; victim += FRAME_PHASES)
    {
        MonsterRecord& person = m_Records[victim];
        if (!person.InUse || !person.Activated || !ClassOf(victim).Table().flees)
            continue;
        for (int hunter = 0; hunter < m_nNextFreeRecord; hunter++)
        {
            MonsterRecord& creature = m_Records[hunter];
            if (!creature.InUse || !creature.Activated || !creature.Alive || ClassOf(hunter).Table().flees)
                continue;
            const LevelDistance way = DistanceAndLevelsBetweenSprites(person.hSprite, creature.hSprite);
            // A hunter who fights a soldier or an attacker is not distracted. Chance and memory in
            // CanDetect come last, after range, levels and the right to choose. The hunter's own
            // range counts here, the person's own range below.
            if (way.distance < creature.AttackRange && way.levels < LEVELS && !IsEnemy(creature.TargetKind) &&
                MayChooseTarget(hunter) && CanDetect(hunter, {person.hSprite, -1, NOT_SEEN, way.distance}))
                TakeTarget(hunter, person.hSprite, CREATURE_TARGET_OTHER);
            // The person turns to the nearest hunter in range and does not need to see it. A
            // disguised Satyr frightens nobody.
            if (way.distance < person.AttackRange && !IsDisguised(creature) &&
                (person.TargetCreature == -1 ||
                    way.distance < DistanceBetweenSprites(person.hSprite, person.TargetCreature)))
            {
                person.TargetCreature = creature.hSprite;
                person.TargetKind = CREATURE_TARGET_OTHER;
            }
        }
    }
}

// Nobody stands before a hiding place for ever.
void CMonster::LetPreyGo(MonsterGroup& group)
{
    constexpr int PATIENCE = 200; // turns
    constexpr int ANY_DISTANCE = WORLD_SIZE;
    if (m_lpClassObjects[group.Type]->Table().flees)
        return;
    const auto now = static_cast<int32_t>(g_nTickCounter);
    bool hunts = false;
    for (const GroupMember& member : group.Members)
    {
        if (member.Record == -1 || m_Records[member.Record].TargetKind != CREATURE_TARGET_OTHER)
            continue;
        const MonsterRecord& creature = m_Records[member.Record];
        hunts = true;
        const int distance = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature);
        if (distance < group.PreyDistance || HasLineOfFire(creature.hSprite, creature.TargetCreature))
        {
            group.PreyDistance = std::min(distance, group.PreyDistance);
            group.PreyTurn = now;
        }
    }
    // A group that hunts nothing falls through and resets both values, so its next hunt begins
    // with full patience and any distance counts as progress.
    if (hunts && now - group.PreyTurn <= PATIENCE)
        return;
    group.PreyDistance = ANY_DISTANCE;
    group.PreyTurn = now;
    for (const GroupMember& member : group.Members)
        if (hunts && member.Record != -1 && m_Records[member.Record].TargetKind == CREATURE_TARGET_OTHER)
        {
            m_Records[member.Record].ForgetTarget();
            StopMonster(member.Record, true);
        }
}

// --- Who was hit.

// For another one, who has just hit it.
static bool LeavesSoldier(const MonsterRecord& creature, int damage, bool isNearer)
{
    switch (creature.MonsterType)
    {
    case MONSTER_TITAN:
        return false;
    case MONSTER_SPAWN:
        return damage > creature.Health / 10;
    default:
        return isNearer;
    }
}

// Chooses a target for the creature that was hit, then spreads the alarm through its group and
// sends the members to their places. Stunned, delayed or fixed creatures do not answer, and in
// that case their group is not told either.
void CMonster::AnswerAttacker(int record, int attacker, CreatureTargetKind kind, int damage)
{
    MonsterRecord& creature = m_Records[record];
    if (creature.Stunned || creature.Delay || creature.FixedPosition)
        return;
    creature.KillerCreature = -1;
    const auto isNearer = [attacker](const MonsterRecord& one)
    {
        // Must not be asked of a creature without a target, since the distance to its
        // TargetCreature would then mean nothing. The callers test for that or come to it after
        // the test.
        return DistanceBetweenSprites(one.hSprite, attacker) <
               DistanceBetweenSprites(one.hSprite, one.TargetCreature);
    };
    const auto take = [&](MonsterRecord& one)
    {
        one.TargetCreature = attacker;
        one.TargetKind = kind;
    };

    const SoldierRecord* const soldier = FindSoldier(attacker);
    if (creature.TargetCreature == -1)
    {
        // Nobody knows whence a silent shot came.
        if (soldier && soldier->UnseenAttacker)
        {
            // The shooter is remembered in KillerCreature, but no target is set, and the return
            // keeps the mates from learning of it.
            creature.KillerCreature = attacker;
            return;
        }
        take(creature);
    }
    else if (!IsEnemy(creature.TargetKind))
    {
        if (isNearer(creature))
            take(creature);
    }
    else if (kind == CREATURE_TARGET_ATTACKER &&
             (!FindSoldier(creature.TargetCreature) || LeavesSoldier(creature, damage, isNearer(creature))))
        take(creature);

    MonsterGroup* const group = FindGroupOfMonster(record);
    if (!group)
        return;
    const auto surround = [&](int member)
    {
        if (m_Records[member].TargetCreature != -1)
            Getattackingposition(*group, member, CellOfSprite(m_Records[member].TargetCreature));
    };
    for (const GroupMember& member : group->Members)
    {
        if (member.Record == -1 || member.Record == record || !IsMonsterAlive(member.Record))
            continue;
        MonsterRecord& mate = m_Records[member.Record];
        // Mates without a target join in, and those after lesser prey do so if the attacker is an
        // enemy or nearer. Whoever fights already keeps its opponent.
        if (mate.TargetCreature == -1 || (!IsEnemy(mate.TargetKind) && (IsEnemy(kind) || isNearer(mate))))
            take(mate);
        surround(member.Record);
    }
    // The creature itself comes last, after its mates have been given their places, and just if it
    // has a target by now.
    surround(record);
}
