/*
 * Runs the turn of a creature of whatever kind and holds the behaviour that kinds share. Update
 * first deals with a wait for a blocked cell, then lets PlayNext start the next animation once the
 * last has ended, and finally calls WorkOutNextActions. PlayNext takes numbers from the record's
 * queue NextActions and asks the kind's ChooseNextActions when it is empty. What belongs to one
 * creature is in its record in g_lpMonster; the object keeps only the table, frame lists and
 * loaded animations of its kind. The dying action marks the end: PlayNext starts nothing behind
 * it.
 */
#include "mission/creatures/Creature.h"

#include "campaign/CharacterDatabase.h"
#include "devices/SoundEffects.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Gore.h"
#include "render/Sprite.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <string>

// All files are read here, behind the loading picture: no turn of a fight waits for one.
CCreature::CCreature(const CreatureTable& table)
    : m_Table(table), m_FrameLists(LoadFrameLists(table.frameLists))
{
    // Without frame lists no animation is loaded, and HasFiles answers false.
    if (m_FrameLists.empty())
        return;
    for (const char* const path : table.animationPaths)
    {
        // The first null path ends the list, so the banks in use have to stand at the front
        // without a gap.
        if (!path)
            break;
        // Start of this bank in the common vector. Numbers begin at 0 again in each bank: with 56
        // animations the second bank starts at 56, and the slot at 59 gets number 3.
        const size_t bank = m_Animations.size();
        for (const AnimationInfo& info : table.animations)
        {
            const std::string file = path + std::string(info.name) + ".3da";
            m_Animations.push_back({static_cast<int32_t>(m_Animations.size() - bank),
                table.isInSections ? g_lpDirect3D->LoadSectionAnimation(file, info.Options())
                                   : g_lpDirect3D->LoadAnimation(file, info.Options())});
            PumpEvents();
        }
        // Taken only after the whole bank is loaded, as the vector may move its slots while it
        // grows and would leave this reference dangling. If the standing animation is missing too,
        // the gaps stay empty.
        const SharedAnimation& standing = m_Animations[bank + table.standingAnimation].Descriptor;
        for (AnimationSlot& slot : std::span(m_Animations).subspan(bank))
            if (!slot.Descriptor)
                slot.Descriptor = standing;
    }
}

// The reference leads into the shared records, so a change through it is seen by everyone. The
// number is not checked here.
MonsterRecord& CCreature::Record(int record)
{
    return g_lpMonster->m_Records[record];
}

// --- What a kind may leave out.

bool CCreature::Notices(int /*record*/, const Sighting& /*sighting*/) const
{
    return false;
}

bool CCreature::DropsTarget(int /*record*/) const
{
    return false;
}

// By default the cell is accepted as it was proposed.
bool CCreature::TakesPosition(
    int /*record*/, const MonsterGroup& /*group*/, int /*soldier*/, CellPoint& /*cell*/) const
{
    return true;
}

bool CCreature::IsAllied(int /*record*/, bool /*attacking*/) const
{
    return false;
}

int CCreature::ChooseVariant(const NewGroup& group) const
{
    return group.variant;
}

void CCreature::Attack(int /*record*/, int /*targetStance*/) {}

bool CCreature::Strikes(int /*record*/)
{
    return true;
}

void CCreature::Wake(int /*record*/) {}

void CCreature::ReactToAttack(int /*record*/, int /*attacker*/, bool /*onlyIfSeen*/) {}

void CCreature::TakeCoverFrom(int /*record*/, const CellPoint& /*threat*/, bool /*isBlast*/) {}

void CCreature::GoToAlertPoint(int /*record*/) {}

void CCreature::Alarm(int /*record*/) {}

bool CCreature::NeedsTurn(int /*record*/, int /*heading*/) const
{
    return false;
}

// A creature counts as dead from the moment its dying action begins, even if Alive is still set.
bool CCreature::IsAlive(int record) const
{
    const MonsterRecord& creature = Record(record);
    return creature.Alive && creature.CurrentAction != m_Table.dyingAction;
}

int CCreature::BankOf(int /*record*/) const
{
    return 0;
}

bool CCreature::BeforeAnimation(int /*record*/)
{
    return true;
}

FrameScript CCreature::NextScriptOf(int animation) const
{
    return FrameListOf(animation);
}

int CCreature::DefaultAnimation(int /*record*/) const
{
    return m_Table.standingAnimation;
}

// --- Coming and going.

void CCreature::TakeStatistics(MonsterRecord& creature)
{
    // Health is the product of two columns, or 0 if the row is missing. Range class 2 gives 384
    // and class 3 gives 576; any other class, and a missing row, gives 256.
    const CreatureStatRecord* const row = g_lpCharacterDatabase->GetCreatureById(creature.Weapon);
    creature.Health = row ? row->m_nHealth * row->m_nHealthMultiplier : 0;
    const int range = row ? row->m_nRangeClass : 0;
    creature.AttackRange = range == 2 ? 384 : range == 3 ? 576 : 256;
}

// The caller must already have filled in the model, the skin and the first of NextActions. Without
// a model, with an illegal animation number or without a free sprite it returns false, and the
// creature can't be shown.
bool CCreature::MakeSprite(int record, const WorldPoint& corner, int spriteClass, int seenThroughWalls)
{
    constexpr float HALF_CELL = CELL_SIZE / 2.0F;
    MonsterRecord& creature = Record(record);
    const AnimationSlot* const animation = SELECTANIMATION(creature.NextActions[0], record);
    if (!creature.ModelParts[0] || !animation)
        return false;
    // The position given is a corner of the cell, so half a cell is added in x and y to reach the
    // middle.
    creature.hSprite =
        g_lpSprite->CreateModelSprite({.position = {corner.x + HALF_CELL, corner.y + HALF_CELL, corner.z},
                                          .pool = POOL_FORCED,
                                          .spriteClass = spriteClass,
                                          .clickable = true},
            0, creature.ModelParts[0], creature.SkinName, animation->Descriptor);
    if (creature.hSprite == -1)
        return false;
    SpriteSlot& sprite = g_lpSprite->Slot(creature.hSprite);
    sprite.compositionMode = seenThroughWalls;
    sprite.slotFlag = 1;
    sprite.jitterX = sprite.jitterY = m_Table.body.pictureOffset;
    g_lpPlayerCharacter->SetMonsterGunModel(record);
    PlayAnimation(record, creature.NextActions[0]);
    return true;
}

void CCreature::Cry(int record, int sound)
{
    const WorldPoint at = g_lpSprite->GetPosition(Record(record).hSprite);
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAt(sound, at.x, at.y, at.z, CSoundEffects::CachedIfMemory);
}

void CCreature::CryOfDeath(int record)
{
    // The four cries have consecutive numbers, 482 to 485. The choice uses CosmeticRand, apart
    // from the GameRand that decides hits.
    constexpr int FIRST = 482, CRIES = 4;
    Cry(record, FIRST + CosmeticRand() % CRIES);
}

void CCreature::Bleed(int record, int gore) const
{
    constexpr float WAIST = 16;
    const MonsterRecord& creature = Record(record);
    WorldPoint at = MiddleOfSprite(creature.hSprite);
    at.z += WAIST;
    SpawnGore(at, gore, static_cast<float>(creature.HitAngle));
}

void CCreature::Queue(int record, int animation, int second, int third, int fourth)
{
    g_lpMonster->SetNextActions(record, {animation, second, third, fourth, -1});
}

void CCreature::FaceTarget(int record)
{
    const MonsterRecord& creature = Record(record);
    g_lpMonster->SetFacing(record, AngleBetweenSprites(creature.hSprite, creature.TargetCreature));
}

void CCreature::Aim(int record, float below)
{
    constexpr float SPEED = 24;
    MonsterRecord& creature = Record(record);
    creature.AimHeading = AngleBetweenSprites(creature.hSprite, creature.TargetCreature);
    creature.AimElevation =
        ElevationToTarget(creature.hSprite, creature.TargetCreature, STANCE_STAND, 0) + below;
    creature.AimSpeed = SPEED;
}

// A member of a group that holds a place measures from the middle of its own sprite to that goal,
// so a target that runs away doesn't draw it further off. A goal with x of -1 is none; then, as
// for other behaviours, the distance to the target counts.
int CCreature::PursuitDistance(int record)
{
    const MonsterRecord& creature = Record(record);
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    if (creature.GroupBehaviour != BEHAVIOUR_HOLD || !group || group->Goal.x == -1)
        return DistanceBetweenSprites(creature.hSprite, creature.TargetCreature);
    const WorldPoint at = MiddleOfSprite(creature.hSprite);
    const WorldPoint goal = FloorCentre(group->Goal);
    return DistanceBetweenPoints(at, goal);
}

void CCreature::FindNewPlace(int record)
{
    MonsterRecord& creature = Record(record);
    // Copied before the fields are cleared, because the search below still needs the old cell.
    // Without a group the cell is only cleared.
    const CellPoint target{creature.TargetCellX, creature.TargetCellY, creature.TargetCellZ};
    creature.TargetCellX = creature.TargetCellY = creature.TargetCellZ = -1;
    if (MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record))
        g_lpMonster->Getattackingposition(*group, record, target);
}

// A hit deviates by 0 degrees; a miss goes 10 degrees to one side or the other with equal chance.
float CCreature::DrawMiss(int record)
{
    constexpr float MISS = 10;
    if (GameRand() % 100 < g_lpMonster->HitChance(record))
        return 0;
    return GameRand() % 2 == 1 ? MISS : -MISS;
}

// Works on the attack cell as an order that waits to be carried out. take() consumes it and notes
// the goal as the route's cell, while putOff() leaves it in place so that a later call tries
// again. The cheap cases, where no new route is needed, are settled before a route is requested.
RouteAnswer CCreature::SetOut(int record, int action)
{
    MonsterRecord& creature = Record(record);
    const CellPoint place = creature.AttackCell();
    const auto take = [&](const CellPoint& goal)
    {
        creature.SetRouteCell(goal);
        creature.SetAttackCell({});
    };
    // Until then it goes on as before, rather than straight ahead into a wall.
    const auto putOff = [&creature]
    {
        if (creature.route.State == ROUTE_FINISHED)
            creature.route.State = ROUTE_READY;
        return RouteAnswer::Later;
    };
    if (place.x == -1 || place.y == -1 || place.z == -1 || g_lpMonster->IsOnStairsOrLadder(record))
        return putOff();
    // The present route already leads there, so it is kept and no second one is requested. If it
    // was marked finished, the creature is turned to its next point and sent on.
    if (place == creature.RouteCell() && creature.route.State != ROUTE_EMPTY)
    {
        if (creature.route.State == ROUTE_FINISHED)
        {
            g_lpMonster->FaceNextRoutePoint(record);
            creature.route.State = ROUTE_READY;
        }
        take(place);
        return RouteAnswer::Later;
    }
    // It already stands on the place: the old route is dropped, or it would walk away again.
    if (place == CellOfSprite(creature.hSprite))
    {
        g_lpMonster->ClearRoute(record, true);
        take(place);
        return RouteAnswer::Later;
    }
    if (!g_lpMonster->HasStandingRoom(record))
        return putOff();

    const MapGrid& grid = g_lpZoneMap->grid;
    // The level below the place is tested. If that is no open floor, or belongs to stairs, the
    // place is given up and not merely put off, as waiting wouldn't change it.
    if (!IsOpenFloor(grid, place.x, place.y, place.z - 1) ||
        IsStairType(grid.GetCellType(place.x, place.y, place.z - 1)))
    {
        take({});
        return RouteAnswer::None;
    }
    const RouteAnswer answer = g_lpMonster->RequestRoute(record, place, action, HUNTER_IDLE);
    if (answer == RouteAnswer::Later)
        return putOff();
    // Found or not, the order is used up here; after a failure an empty cell is noted, so the same
    // place isn't requested again each time.
    take(answer == RouteAnswer::Found ? place : CellPoint{});
    return answer;
}

// The push decides first and the room second. With a heading of 0, a HitAngle of 30 is a push from
// behind and favours falling ahead; one of 180 favours falling back. If the favoured side has no
// room the other is taken. A back of -1 rules out falling backwards.
int CCreature::ChooseFall(int record, int ahead, int back) const
{
    constexpr int LENGTH = 40;
    const MonsterRecord& creature = Record(record);
    if (g_lpMonster->IsOnStairsOrLadder(record))
        return -1;
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    const auto hasRoom = [&](float way)
    { return g_lpMonster->HasRoomToFlyBack(record, way, LENGTH, m_Table.footprint.height); };
    const bool fromBehind = HeadingDifference(heading, static_cast<float>(creature.HitAngle)) <= 90;
    const bool canFallAhead = hasRoom(heading);
    const bool canFallBack = back != -1 && hasRoom(heading + 180);
    if (canFallAhead && (fromBehind || !canFallBack))
        return ahead;
    return canFallBack ? back : -1;
}

// ChooseFall gets marks for the two ways instead of animation numbers, since one animation serves
// both. For a fall backwards the body is turned round: a heading of 200 becomes 20. With no room,
// or a fall of -1, the message carries -1 but the creature dies all the same.
void CCreature::Die(int record, int fall, int attacker) const
{
    MonsterRecord& creature = Record(record);
    constexpr int AHEAD = 0, BACK = 1;
    const int way = fall == -1 ? -1 : ChooseFall(record, AHEAD, BACK);
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    g_lpMonster->SendDeathMessage(
        record, way == -1 ? -1 : fall, way == BACK ? NormaliseHeading(heading - 180) : heading, attacker);
    // What was still planned must not be played by a dead creature.
    creature.NextActions = NO_ACTIONS;
}

// Only the way ahead is tried. On false nothing has been sent or cleared, so the creature lives on
// unchanged.
bool CCreature::ThrowOver(int record, int fall, int attacker) const
{
    if (ChooseFall(record, fall, -1) == -1)
        return false;
    MonsterRecord& creature = Record(record);
    g_lpMonster->SendDeathMessage(record, fall, g_lpSprite->Slot(creature.hSprite).heading, attacker);
    creature.NextActions = NO_ACTIONS;
    return true;
}

// Shows the end of a creature and takes it out of its group. It is torn apart instead of falling
// if no animation is given or if RouteLocked is set, even when there is one. Torn creatures leave
// a body only if their kind has a tornAnimation; otherwise the sprite goes.
void CCreature::Fall(int record, int animation, float heading)
{
    MonsterRecord& creature = Record(record);
    const bool falls = animation != -1 && !creature.RouteLocked;
    const int shown = falls ? animation : m_Table.tornAnimation;
    Bleed(record, falls ? m_Table.gore.fall : m_Table.gore.tornApart);
    StartDeathBurst(MiddleOfSprite(creature.hSprite), !falls);
    if (shown != -1)
    {
        g_lpSprite->SetAngles(creature.hSprite, heading, 0);
        PlayAnimation(record, shown);
        LeaveBody(record);
    }
    g_lpMonster->RemoveFromGroup(record, true);
    creature.PreviousAction = creature.CurrentAction;
    creature.CurrentAction = m_Table.dyingAction;
    // Last, because the blood and the burst above still take their position from this sprite.
    if (shown == -1)
        g_lpMonster->FreeSprite(record);
}

void CCreature::LeaveBody(int record)
{
    SpriteSlot& body = g_lpSprite->Slot(Record(record).hSprite);
    body.spriteClass = EVENT_CLASS_NONE;
    body.owner = nullptr;
    body.clickable = body.clickableToo = false;
    body.compositionMode = 2; // nobody looks for it behind walls
}

// --- Animations.

FrameScript CCreature::FrameListOf(int animation) const
{
    // A number without a frame list gives an empty script and no report, unlike SELECTANIMATION.
    return animation >= 0 && animation < std::ssize(m_FrameLists) ? FrameScript(m_FrameLists[animation])
                                                                  : FrameScript();
}

int CCreature::CurrentAnimation(int record)
{
    const AnimationSlot* const slot = Record(record).lpAnimationSlot;
    return slot ? slot->Number : -1;
}

// More than a lookup: it also sets on the record whether the chosen animation moves and whether it
// fires. It should therefore be called only for an animation that is about to be played.
const AnimationSlot* CCreature::SELECTANIMATION(int animation, int record)
{
    if (animation < 0 || animation >= std::ssize(m_Table.animations))
    {
        ReportError("Illegal Animation Number in %s::SELECTANIMATION - %d", m_Table.className, animation);
        return nullptr;
    }
    MonsterRecord& creature = Record(record);
    const AnimationInfo& info = m_Table.animations[animation];
    creature.MovingAnimation = info.Has(ANIMATION_MOVES);
    creature.FiringAnimation = info.Has(ANIMATION_FIRES);
    // The banks lie one behind the other. With 56 animations, number 3 of bank 1 is slot 59.
    return &m_Animations[BankOf(record) * m_Table.animations.size() + animation];
}

// After an illegal number the creature keeps the animation it has. The slot is noted in the
// record, which is where CurrentAnimation reads its number.
void CCreature::Start(int record, int animation, FrameScript script)
{
    MonsterRecord& creature = Record(record);
    const AnimationSlot* const slot = SELECTANIMATION(animation, record);
    if (!slot)
        return;
    creature.lpAnimationSlot = slot;
    g_lpSprite->StartAnimationScript(creature.hSprite, script, slot->Descriptor);
}

void CCreature::PlayAnimation(int record, int animation)
{
    Start(record, animation, FrameListOf(animation));
}

// --- A turn.

void CCreature::Update(int record)
{
    // While it waits for a cell nothing else happens in its turn, not even WorkOutNextActions.
    if (Record(record).WaitingForCell)
        return WaitForCell(record);
    if (!BeforeAnimation(record))
        return;
    // An animation that is still running skips PlayNext, but the kind's own work below is done all
    // the same.
    if (g_lpSprite->IsScriptFinished(Record(record).hSprite) && !PlayNext(record))
        return;
    WorkOutNextActions(record);
}

// Stands until the blocked cell is free, and goes on along its route as soon as it is. If the cell
// is still blocked in the sixtieth turn, the wait ends too, but then the route is dropped so that
// another can be sought.
void CCreature::WaitForCell(int record)
{
    constexpr int32_t LONGEST_WAIT = 60;
    MonsterRecord& creature = Record(record);
    Stand(record);
    const int level = RoundedLevel(g_lpSprite->GetPosition(creature.hSprite).z);
    const CellPoint cell{creature.BlockedCellX, creature.BlockedCellY, level};
    // The creature itself is left out of the search for an occupant, or it could block its own
    // way.
    const bool isFree = g_lpMonster->FindCellOccupant(cell, record) == -1 &&
                        g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) != CELL_CLOSED;
    if (!isFree && ++creature.WaitTurns < LONGEST_WAIT)
        return;
    creature.WaitingForCell = 0;
    creature.WaitTurns = 0;
    creature.BlockedCellX = creature.BlockedCellY = -1;
    g_lpSprite->StopScript(creature.hSprite); // goes on at once, not after the pause
    if (!isFree)
        g_lpMonster->ClearRoute(record, true);
}

// The animation that was played has ended.
bool CCreature::PlayNext(int record)
{
    MonsterRecord& creature = Record(record);
    TakeOverTurn(creature.hSprite);
    // True without starting anything: the last picture of the dying animation stays, and the turn
    // goes on to WorkOutNextActions.
    if (creature.CurrentAction == m_Table.dyingAction)
        return true;

    constexpr int MOST_CHOICES = 10;
    AnimationQueue& queue = creature.NextActions;
    // A choice may end with nothing queued, for example after a change of action, so it is asked
    // again. The limit of ten keeps a kind that never decides from holding up the game; it then
    // plays its default animation.
    for (int i = 0; queue[0] == -1 && i < MOST_CHOICES; i++)
    {
        const bool hasChosen = ChooseNextActions(record);
        // Choosing can itself kill the creature, and then nothing may be started over its death. A
        // kind with choosesOnce ends its turn here if it chose nothing.
        if (creature.CurrentAction == m_Table.dyingAction || (!hasChosen && m_Table.choosesOnce))
            return false;
        if (hasChosen)
            break;
    }

    // The queue can be empty even after a successful choice, so the default is needed in that case
    // as well.
    const int animation = queue[0] == -1 ? DefaultAnimation(record) : queue[0];
    std::shift_left(queue.begin(), queue.end(), 1);
    // Shifting leaves the old value in the last place: 1 2 3 4 5 would become 2 3 4 5 5, and the
    // last animation would be played twice.
    queue.back() = -1;
    // An animation from the queue takes its script from NextScriptOf, while PlayAnimation uses the
    // plain frame list. So a kind can make an animation run differently when it follows another.
    Start(record, animation, NextScriptOf(animation));
    return true;
}
