// How somebody fights who wants to bring all of them home.

#include "campaign/GameState.h"
#include "map/RouteFinder.h"
#include "map/Sight.h"
#include "mission/level/DoorTable.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "services/GameFlags.h"
#include "support/CarefulPlayer.h"

#include <algorithm>

// Medicine is for those who need it now, and for the long way through a nest. At home they heal without it.
void CarefulPlayer::TreatWounds()
{
    // At 60 per cent and a MaxHealth of 40, a soldier with 23 gets medicine (2300 < 2400) and one
    // with 24 doesn't. The higher mark needs both: no fight going on, and a mission with exits.
    const int badlyHurt = m_bFights || !HasExits(g_lpGameState->m_nMission) ? 60 : 85; // per cent
    for (const int soldier : m_Squad)
        if (Soldier(soldier).Health * 100 < badlyHurt * Soldier(soldier).MaxHealth)
            Post(COMMAND_TAKE_MEDIKIT, {Bit(soldier)});
}

// For boulders and machines.
void CarefulPlayer::MakeWay()
{
    // Whoever walks already is passed over, or each look would give him a new goal before he has
    // got away.
    for (const int soldier : m_Squad)
        if (IsDangerous(Cell(soldier)) && !Soldier(soldier).AnimMoves)
        {
            // Cell gives the place where he stands, but a move names the floor under it: hence z -
            // 1, as in the other moves.
            const CellPoint to = FindPlaceNear(Cell(soldier), {});
            Post(COMMAND_MOVE, {Bit(soldier), to.x, to.y, to.z - 1});
        }
}

// Nobody fires while a mate stands between: two steps to the side are enough.
bool CarefulPlayer::StepsOutFromBehindMate(int soldier, const Enemy& enemy)
{
    const SoldierRecord& record = Soldier(soldier);
    const auto attackers = std::span(record.Attackers).first(record.AttackerCount);
    const auto found = std::ranges::find(attackers, enemy.record);
    // AttackerFlags runs parallel to Attackers, so the place found in one is the index into the
    // other. He stays if the enemy isn't listed, if its flag is set, or if he is walking already.
    if (found == attackers.end() || record.AttackerFlags.at(found - attackers.begin()) || record.AnimMoves)
        return false;
    constexpr int STEPS = 2;
    const CellPoint at = Cell(soldier), to = PlaceOf(enemy);
    const auto isFree = [this](const CellPoint& cell)
    {
        return CMonster::CanStandOn(cell) && !IsDangerous(cell) && !IsUnderScythes(cell) &&
               std::ranges::none_of(m_Squad, [&](int mate) { return Cell(mate) == cell; });
    };
    // The step goes across the longer side of the distance. From (10,10) to an enemy at (18,13), 8
    // > 3 means along x, so (10,12) is tried first and then (10,8).
    const bool isAlongX = std::abs(to.x - at.x) > std::abs(to.y - at.y);
    for (const int aside : {STEPS, -STEPS})
        if (const CellPoint cell{at.x + (isAlongX ? 0 : aside), at.y + (isAlongX ? aside : 0), at.z};
            isFree(cell))
        {
            Post(COMMAND_MOVE, {Bit(soldier), cell.x, cell.y, cell.z - 1});
            return true;
        }
    return false;
}

// Needs at least one enemy, the nearest first, as Think hands them over: front() is where they go
// when nobody finds a target.
void CarefulPlayer::Fight(const std::vector<Enemy>& enemies)
{
    constexpr int PATIENCE = 120, LONG_AGO = 3 * PATIENCE; // turns
    // Whatever keeps him from it, a door or an abyss: he goes on without it.
    const auto fires = [this](int soldier) { return Soldier(soldier).AnimFires != 0; };
    // Counts turns, not looks, so it grows by m_nTurnsBetween. One soldier who fires sets it back
    // for all.
    m_nFutile = std::ranges::any_of(m_Squad, fires) ? 0 : m_nFutile + m_nTurnsBetween;
    if (m_nFutile > LONG_AGO)
    {
        // After more than 360 turns without a shot, whoever is in sight is struck from Think's
        // list for 1200 turns, unless it fires itself. That lets the plan go on in the meantime.
        m_nFutile = 0;
        for (const Enemy& enemy : enemies)
            if (enemy.distance < IN_SIGHT)
                m_nLeftAlone.at(enemy.record) = m_nTurn + 10 * PATIENCE;
        return;
    }
    const auto findTarget = [&](int soldier)
    {
        // As the list is sorted, the first match is the nearest enemy that this soldier can reach.
        return std::ranges::find_if(enemies,
            [&](const Enemy& enemy)
            {
                // Who takes no notice of them for long may be a Satyr who looks like one of the people.
                return (CMonster::SoldierListHasCreature(enemy.record, soldier) || m_nFutile > PATIENCE) &&
                       m_Location.m_pSquad->IsTargetInReach(soldier, enemy.record);
            });
    };
    const bool canFire =
        std::ranges::any_of(m_Squad, [&](int soldier) { return findTarget(soldier) != enemies.end(); });
    // Halts them once per fight, since m_bFights stays set until GoOn clears it. With no target in
    // reach they may walk on until 360 turns after the last shot. Then they halt too, and the
    // clock starts anew.
    if (!m_bFights && (canFire || m_nTurn - m_nLastShot > LONG_AGO))
    {
        for (const int soldier : m_Squad)
            Post(COMMAND_STOP, {Bit(soldier)});
        m_bFights = true;
        m_nLastShot = m_nTurn;
    }
    Team selected = m_Squad;
    // With nobody selected, neither of the next two orders is posted, so they aren't repeated at
    // each look.
    std::erase_if(selected, [this](int soldier) { return !Soldier(soldier).Selected; });
    if (m_Pace && !selected.empty())
        Post(COMMAND_CHANGE_SETTING, {Bits(selected), 0, *m_Pace});
    // The selected would wait for an order after each enemy, and all others run about.
    if (!selected.empty())
        Post(COMMAND_SELECT_GROUP, {Bits(selected) << 8, 0});
    constexpr int HOLD_POSITION = 3;
    for (const int soldier : m_Squad)
        if (!m_Pace && !Soldier(soldier).HoldsPlace)
            Post(COMMAND_CHANGE_SETTING, {Bit(soldier), HOLD_POSITION, 1});
    for (const int soldier : m_Squad)
    {
        // The order of these choices matters. Whoever steps back, throws or steps aside is done
        // for this look, since an order to attack posted after it would compete with the first.
        const SoldierRecord& record = Soldier(soldier);
        if (!m_Pace && !g_DebugChoice.squadUnhurt && StepsBack(soldier, enemies))
            continue;
        if (!m_Pace && Throws(soldier, enemies))
            continue;
        const auto enemy = findTarget(soldier);
        int& lastTarget = m_nLastTarget.at(static_cast<size_t>(soldier));
        if (enemy != enemies.end())
            lastTarget = m_nTurn;
        else if (m_nTurn - lastTarget > PATIENCE && IsFree(soldier) && !IsWeak(soldier))
        {
            // Set before the way is checked: if it leads under scythes he stays, and tries again
            // only after another 120 turns.
            lastTarget = m_nTurn;
            const CellPoint at = m_Location.m_pSquad->FindFoothold(soldier);
            const CellPoint to =
                FindPlaceNear(FindNextStop(at, FindPlaceBeside(PlaceOf(enemies.front()))), {});
            if (!LeadsUnderScythes(at, to))
                Post(COMMAND_MOVE, {Bit(soldier), to.x, to.y, to.z - 1});
        }
        if (enemy == enemies.end() || (!m_Pace && StepsOutFromBehindMate(soldier, *enemy)))
            continue;
        // With a pace set they choose their own targets, so a target in reach counts as a shot.
        // Otherwise somebody really has to fire, or the squad soon goes to look.
        if (m_Pace || record.AnimFires)
            m_nLastShot = m_nTurn;
        // Posted only when the target or the action differs, so whoever is firing at the right one
        // isn't ordered to start again.
        if (!m_Pace && (record.FireTarget != enemy->record || record.CurrentAction != ACTION_FIRE))
            Post(COMMAND_ATTACK_CREATURE, {Bit(soldier), enemy->record});
    }
    // They are there, but behind a wall: go and see.
    if (m_nTurn - m_nLastShot > PATIENCE)
        GoOn(m_Squad, PlaceOf(enemies.front()));
}

// Out of reach of claws, and out of sight when he is weak: the others go on firing.
bool CarefulPlayer::StepsBack(int soldier, const std::vector<Enemy>& enemies)
{
    constexpr TypeSet SLOW_BEASTS{MONSTER_SPAWN, MONSTER_TITAN};
    constexpr int CLAWS = 160, STEPS = 8, LONGEST_WAY = 40; // units, cells, turns
    constexpr float CHEST = 32;
    const auto isHidden = [this](const WorldPoint& threat, WorldPoint at)
    {
        at.z += CHEST;
        return static_cast<bool>(TraceLineNoTarget(*m_Location.m_pZoneMap, threat, at, false));
    };
    int& left = m_nSteppedBack.at(static_cast<size_t>(soldier));
    // While he is still walking back, for up to 40 turns, Fight must give him no other order.
    if (m_nTurn - left < LONGEST_WAY && Soldier(soldier).AnimMoves)
        return true;
    // If all of them are weak nobody hides, or nobody would be left to fire.
    const bool hides =
        IsWeak(soldier) && !std::ranges::all_of(m_Squad, [this](int other) { return IsWeak(other); });
    std::vector<WorldPoint> threats;
    for (const Enemy& enemy : enemies)
    {
        const MonsterRecord& creature = m_Location.m_pMonsters->m_Records[enemy.record];
        const int distance = DistanceBetweenSprites(Soldier(soldier).hSprite, creature.hSprite);
        const bool isHunted = creature.TargetCreature == Soldier(soldier).hSprite;
        // A weak soldier who hides flees from whatever hunts him, at any distance. The others flee
        // from slow beasts only within 160 units. A Matriarch counts for everybody within
        // Scythes(), whomever she hunts.
        if ((isHunted && hides) || (isHunted && SLOW_BEASTS.Has(creature.MonsterType) && distance < CLAWS) ||
            (creature.MonsterType == MONSTER_MATRIARCH && distance < Scythes()))
            threats.push_back(MiddleOfSprite(creature.hSprite));
    }
    // Threats that can't see him where he stands are dropped, so he doesn't leave good cover.
    std::erase_if(threats,
        [&](const WorldPoint& threat) { return isHidden(threat, m_Location.m_pSquad->Position(soldier)); });
    if (threats.empty())
        return false;

    CRouteFinder finder(*m_Location.m_pZoneMap);
    CellPoint best{-1, -1, -1};
    int most = 0;
    for (const ReachedCell& reached : finder.FloodReachable({.start = Cell(soldier), .generations = STEPS}))
    {
        const WorldPoint at = FloorCentre(reached.cell);
        // A cell is worth as much as its worst threat allows: 180 and 200 beat 100 and 300. Being
        // hidden from one threat adds half a world to that distance alone, so the other one still
        // counts in full.
        int value = WORLD_SIZE;
        for (const WorldPoint& threat : threats)
            value = std::min(value, RoundedDistance2D(threat.x, threat.y, at.x, at.y) +
                                        (hides && isHidden(threat, at) ? WORLD_SIZE / 2 : 0));
        if (value > most && CMonster::CanStandOn(reached.cell) && !IsDangerous(reached.cell))
        {
            most = value;
            best = reached.cell;
        }
    }
    // No better cell in reach: he stays, and Fight goes on with him as usual.
    if (best.x == -1)
        return false;
    left = m_nTurn;
    Post(COMMAND_MOVE, {Bit(soldier), best.x, best.y, best.z - 1});
    return true;
}
