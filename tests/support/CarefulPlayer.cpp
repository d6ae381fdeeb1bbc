/*
 * Plays a mission through the same network commands that a player's clicks would send, by looking
 * at the state of the game once in so many turns. Each look finds the squad anew, leaves if the
 * mission is decided, sees to wounds and dangerous places, and then either fights or works through
 * the plan. Orders may be lost or take long, so nothing waits for them: the next look judges by
 * what has become of them, and stored turn numbers keep orders from following too closely. The
 * searches for ways and places below serve both fights and deeds, and rely on the squad found by
 * the latest look.
 */
#include "support/CarefulPlayer.h"

#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "map/RouteFinder.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnaskedPlaces.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <utility>

// The plan is looked up once, so g_lpGameState must hold the right mission by now. It may be null:
// then he heals and fights, but does no deeds.
CarefulPlayer::CarefulPlayer(CLocation& location, CNetwork& network, int turnsBetween)
    : m_Location(location), m_Network(network), m_lpPlan(FindPlan(g_lpGameState->m_nMission)),
      m_nTurnsBetween(turnsBetween)
{
    // Far enough back for the first GoOn to pass: even at turn 1 more than 200 turns seem to have
    // gone by. With 0 they would stand about at the start.
    m_nLeft.fill(-1000);
}

void CarefulPlayer::Think()
{
    // With 10 turns between, the 1st, 11th and 21st call get through, and m_nTurn is 1, 11 and 21
    // in them. The number must not be 0.
    if (m_nTurn++ % m_nTurnsBetween != 0)
        return;
    // Everything below may use m_Squad.front(), because an empty squad ends the look here.
    m_Squad = FindSquad();
    if (m_Squad.empty())
        return;
    // exchange gives back the old zone while it stores the new one. As m_nZone starts at -1, the
    // first look clears both lists, which does no harm.
    if (std::exchange(m_nZone, g_lpLevel->m_nZone) != g_lpLevel->m_nZone)
    {
        m_Tried.clear();
        m_Searched.clear();
    }
    const CGameState& game = *g_lpGameState;
    if ((game.m_bObjectivesDone && game.m_bSuccess) || game.m_bObjectivesLost)
    {
        if (!GoDown()) // where the others are, if there is a hole
            DriveHome();
        return;
    }
    TreatWounds();
    MakeWay();
    // These two come before any fight: while one of them is busy, enemies aren't even counted.
    if (LeaveCharges() || HurryToPlate())
        return;
    const bool isCatching = CatchSpecimen();
    std::vector<Enemy> enemies = FindEnemies();
    // Takes out those he wants alive, a Matriarch whom the plan doesn't ask him to kill, and those
    // given up by Fight, as long as they don't fire.
    std::erase_if(enemies,
        [this](const Enemy& enemy)
        {
            const MonsterRecord& creature = m_Location.m_pMonsters->m_Records[enemy.record];
            // She never leaves her pit.
            const bool isInPassing = creature.MonsterType == MONSTER_MATRIARCH && m_lpPlan &&
                                     std::ranges::count(m_lpPlan->deeds, Deed::KillRuler) == 0;
            return IsWanted(creature) || isInPassing ||
                   (m_nTurn < m_nLeftAlone.at(enemy.record) && !creature.FiringAnimation);
        });
    // A lair sends new ones until its plates are down: if nobody can be hurt, he goes on between two salvos.
    constexpr int SALVO = 200;
    // Whole division makes stretches of 200 turns: he fights in turns up to 199, hurries from 200
    // to 399, fights again from 400, and so on.
    const bool hurries =
        g_DebugChoice.squadUnhurt && game.m_nMission == MISSION_LAIR && m_nTurn / SALVO % 2 == 1;
    if (!enemies.empty() && enemies.front().distance < IN_SIGHT && !hurries)
        return Fight(enemies);
    // Deeds are tried in the order of the plan, from the first at each look. any_of stops at the
    // first that returns true, so a later one gets its turn only when all before it have nothing
    // left to do.
    if (m_lpPlan && !isCatching && !LookAfterThings())
        std::ranges::any_of(m_lpPlan->deeds, [this](Deed deed) { return Do(deed); });
}

// --- What he sees.

const SoldierRecord& CarefulPlayer::Soldier(int index) const
{
    return m_Location.m_pSquad->Soldiers()[index];
}
int CarefulPlayer::SpriteOf(const Enemy& enemy) const
{
    return m_Location.m_pMonsters->m_Records[enemy.record].hSprite;
}
// Giants stand in pits: where the floor around them would be.
CellPoint CarefulPlayer::PlaceOf(const Enemy& enemy) const
{
    const WorldPoint at = MiddleOfSprite(SpriteOf(enemy));
    return {CellOf(at.x), CellOf(at.y), RoundedLevel(at.z)};
}
CellPoint CarefulPlayer::Cell(int soldier) const
{
    return m_Location.m_pSquad->Cell(soldier);
}

bool CarefulPlayer::IsFree(int soldier) const
{
    const SoldierRecord& record = Soldier(soldier);
    // Ready or on a lift counts as idle once the ride is over, or he would never be free again
    // after a lift.
    const bool hasRidden = (record.CurrentAction == ACTION_READY || record.CurrentAction == ACTION_ON_LIFT) &&
                           !g_lpDoors->IsRiding(record.hSprite);
    // Whoever can't get at his target tries again and again.
    const bool hasOrder = record.PendingOrder != -1 && record.PendingOrder != ACTION_APPROACH_TARGET;
    return (record.CurrentAction == ACTION_IDLE || hasRidden) && !hasOrder && !record.ActionLock;
}

CarefulPlayer::Team CarefulPlayer::FindSquad() const
{
    // Holds places in the squad rather than records; they serve as index, as bit in a mask and as
    // key of the arrays of turns.
    Team squad;
    for (int i = 0; i < std::ssize(m_Location.m_pSquad->Soldiers()); i++)
        if (IsLedFromHere(Soldier(i)) && Soldier(i).IsInPlay())
            squad.push_back(i);
    return squad;
}

std::vector<CarefulPlayer::Enemy> CarefulPlayer::FindEnemies() const
{
    std::vector<Enemy> enemies;
    for (int record = 0; record < MAX_MONSTERS; record++)
    {
        const MonsterRecord& creature = m_Location.m_pMonsters->m_Records[record];
        // Whoever belongs to a group that is spellbound and not yet active is no enemy so far.
        // Once the group is active, he is found at the next look.
        const auto sleeps = [&creature](const MonsterGroup& group)
        { return group.Id == creature.GroupId && !group.Active && CMonster::IsSpellbound(group); };
        if (!creature.InUse || creature.MonsterType == MONSTER_CIVILIAN ||
            creature.MonsterType == MONSTER_MIND ||
            std::ranges::any_of(m_Location.m_pMonsters->m_Groups, sleeps))
            continue;
        Enemy enemy{record, WORLD_SIZE};
        for (const int soldier : m_Squad)
            enemy.distance =
                std::min(enemy.distance, DistanceBetweenSprites(Soldier(soldier).hSprite, creature.hSprite));
        enemies.push_back(enemy);
    }
    // Callers rely on this order: front() is the nearest. Among equal distances the lower record
    // stays first, so the choice doesn't jump about.
    std::ranges::stable_sort(enemies, {}, &Enemy::distance);
    return enemies;
}

static int Distance(const CellPoint& a, const CellPoint& b)
{
    // Steps on the grid, where a diagonal one counts as one: from (2,3) to (7,5) it is 5. Height
    // is left out, so whoever cares about it must compare z himself.
    return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
}

bool CarefulPlayer::IsNear(int soldier, const CellPoint& cell, int cells) const
{
    constexpr int ONE_STOREY = 8; // levels
    return Distance(Cell(soldier), cell) <= cells && std::abs(Cell(soldier).z - cell.z) < ONE_STOREY;
}

int CarefulPlayer::Nearest(const Team& team, const CellPoint& to) const
{
    // The team must not be empty, since the result is dereferenced.
    return *std::ranges::min_element(team, {}, [&](int soldier) { return Distance(Cell(soldier), to); });
}

CellPoint CarefulPlayer::NearestOf(const std::vector<CellPoint>& places) const
{
    // Measured from the first soldier and through walls; neither the places nor the squad may be
    // empty.
    return *std::ranges::min_element(
        places, {}, [&](const CellPoint& place) { return Distance(Cell(m_Squad.front()), place); });
}

// --- Orders.

uint16_t CarefulPlayer::Bits(const Team& team)
{
    // Soldiers 0, 2 and 3 give 1 + 4 + 8 = 13.
    uint16_t units = 0;
    for (const int soldier : team)
        units |= Bit(soldier);
    return units;
}

void CarefulPlayer::Post(CommandType type, std::initializer_list<int> operands)
{
    // If there is no room for a command the order is dropped without a word. That is why callers
    // judge by the state of the soldiers and ask again.
    CommandRecord* const command = m_Network.AllocCommand();
    if (!command)
        return;
    command->type = type;
    std::ranges::transform(
        operands, command->operands.begin(), [](int operand) { return static_cast<uint16_t>(operand); });
}

void CarefulPlayer::SelectAll()
{
    if (!std::ranges::all_of(m_Squad, [this](int soldier) { return Soldier(soldier).Selected != 0; }))
        Post(COMMAND_SELECT_FRAMED, {Bits(m_Squad)});
}

void CarefulPlayer::DriveHome()
{
    constexpr int PATIENCE = 200; // turns, with somebody in the way
    // Zero means that they haven't set out yet. Later the order is repeated only after 200 turns.
    if (m_nHomeward != 0 && m_nTurn - m_nHomeward < PATIENCE)
        return;
    m_nHomeward = m_nTurn;
    SelectAll();
    Post(COMMAND_GO_HOME, {Bits(m_Squad)});
}

void CarefulPlayer::GoOn(const Team& team, const CellPoint& goal)
{
    constexpr int PAUSE = 20, LONGEST_WALK = 200; // turns
    // Kept under the first soldier, so that two halves of the squad with different leaders don't
    // hold each other up.
    int& left = m_nLeft.at(static_cast<size_t>(team.front()));
    const auto moves = [this](int soldier) { return Soldier(soldier).AnimMoves != 0; };
    // While somebody still walks they get 200 turns to arrive; once all stand, 20 turns are enough
    // before the next stretch.
    if (m_nTurn - left < (std::ranges::any_of(team, moves) ? LONGEST_WALK : PAUSE))
        return;
    m_bFights = false;
    left = m_nTurn;
    SelectAll();
    // The goal itself may be a thing that fills its cell, so the way is sought to a place beside
    // it, and only its next stretch is walked.
    const CellPoint to = FindNextStop(m_Location.m_pSquad->FindFoothold(team.front()), FindPlaceBeside(goal));
    std::vector<CellPoint> taken;
    for (const int soldier : team)
    {
        // Each place found joins the list before the next is sought, which keeps them apart. The
        // reference holds only for this round, as the list may move when it grows.
        const CellPoint& place = taken.emplace_back(FindPlaceNear(to, taken));
        // Checked once more, because FindPlaceNear falls back on the middle without any check.
        if (!IsUnderScythes(place))
            Post(COMMAND_MOVE, {Bit(soldier), place.x, place.y, place.z - 1});
    }
}

bool CarefulPlayer::HasCome(const Team& team, const CellPoint& goal, int cells)
{
    // One of them is enough; the others may still be on their way.
    if (std::ranges::any_of(team, [&](int soldier) { return IsNear(soldier, goal, cells); }))
        return true;
    GoOn(team, goal);
    return false;
}

// Again and again, until he has done it.
void CarefulPlayer::WorkAt(int soldier, CommandType work, const CellPoint& floor, int thing)
{
    if (!IsFree(soldier))
        return;
    SelectAll();
    // The soldier goes in by number here, not as a bit, and x and y share one operand: (3,5)
    // becomes 773. Both must stay below 256 to fit into 16 bits.
    Post(work, {soldier, 256 * floor.x + floor.y, floor.z, thing});
}

bool CarefulPlayer::AreDoorsInTheWay()
{
    constexpr TypeSet OPEN_TO_WHOEVER_COMES{LEVEL_STEELWORKS, LEVEL_INDUSTRIAL, LEVEL_SUBMARINE_BASE};
    return !OPEN_TO_WHOEVER_COMES.Has(g_lpLevel->m_nLevelType);
}

// Round doors that are shut, where there is such a way. As long as he looks for one they are walls on which
// nobody walks, either: bridges that have slid back are doors, too.
bool CarefulPlayer::FindWay(const CellPoint& from, const CellPoint& goal, Route& route) const
{
    MapGrid& grid = m_Location.m_pZoneMap->grid;
    CRouteFinder finder(*m_Location.m_pZoneMap);
    const RouteRequest request{.start = from, .goal = goal, .maximumQueue = MAP_CELLS};
    std::vector<CellPoint> doors;
    if (AreDoorsInTheWay())
        for (int place = 0; place < MAP_CELLS; place++)
            if (const CellPoint cell{place % MAP_WIDTH, place / MAP_WIDTH % MAP_DEPTH, place / LEVEL_CELLS};
                grid.Cells()[place].type == CELL_CLOSED && cell != from)
                doors.push_back(cell);
    const auto turnInto = [&](CellType type)
    {
        for (const CellPoint& door : doors)
            grid.SetCellType(door.x, door.y, door.z, type);
    };
    // This changes the map that the game itself uses, so nothing may return between here and the
    // line that turns the doors back. Only cells that were CELL_CLOSED are in the list, so one
    // type restores them all.
    turnInto(CELL_OBJECT);
    const bool goesRound = finder.FindRoute(request, route);
    turnInto(CELL_CLOSED);
    return goesRound || finder.FindRoute(request, route);
}

// Some steps on the way, but not on stairs.
CellPoint CarefulPlayer::FindNextStop(CellPoint at, const CellPoint& goal) const
{
    constexpr int STEPS = 8;
    Route route;
    FindWay(at, goal, route);
    int walked = 0;
    for (int node = 0; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1; node++)
    {
        const CellPoint next = route.Waypoint(node);
        const int way = Distance(next, at);
        // walked is always below 8 here, so left is at least 1 and the division by way can't be by
        // zero. From (0,0) by (5,0) to (5,10), 5 steps are used up, 3 are left, and he stops at
        // (5,3).
        const int left = STEPS - walked;
        if (next.z == at.z && way >= left)
            return {at.x + (next.x - at.x) * left / way, at.y + (next.y - at.y) * left / way, at.z};
        // A change of level starts the count again, so he goes up or down all the way and stops on
        // the flat after it.
        walked = next.z == at.z ? walked + way : 0;
        at = next;
    }
    return at;
}

// Things take up the cells that they stand on.
CellPoint CarefulPlayer::FindPlaceBeside(const CellPoint& thing) const
{
    constexpr int FARTHEST = 6;
    if (CMonster::CanStandOn(thing))
        return thing;
    // A nearer ring on another level beats a farther one on the same level. If nothing is found
    // within 6 cells the thing's own place comes back, so the result need not be one to stand on.
    for (int ring = 0; ring <= FARTHEST; ring++)
        for (int z : {thing.z, thing.z - 1, thing.z + 1, thing.z - 2, thing.z + 2})
            for (int y = thing.y - ring; y <= thing.y + ring; y++)
                for (int x = thing.x - ring; x <= thing.x + ring; x++)
                    if (m_Location.CanSquadReach({x, y, z}) && CMonster::CanStandOn({x, y, z}))
                        return {x, y, z};
    return thing;
}

bool CarefulPlayer::IsDangerous(const CellPoint& cell)
{
    return !MayComeUnasked(cell);
}

// In the temples nobody has to kill her, so he keeps well away.
int CarefulPlayer::Scythes()
{
    constexpr int REACH = 330, AWAY = 450;
    return g_lpGameState->m_nMission == MISSION_MAYA ? AWAY : REACH;
}

std::vector<WorldPoint> CarefulPlayer::FindMatriarchs() const
{
    std::vector<WorldPoint> places;
    // FindEnemies leaves out sleepers, so a Matriarch whose group is still spellbound bars no way.
    for (const Enemy& enemy : FindEnemies())
        if (m_Location.m_pMonsters->m_Records[enemy.record].MonsterType == MONSTER_MATRIARCH)
            places.push_back(g_lpSprite->GetPosition(SpriteOf(enemy)));
    return places;
}

bool CarefulPlayer::IsUnderScythes(const CellPoint& cell) const
{
    // Looks through all monsters at each call, so it is best asked after cheaper questions.
    return std::ranges::any_of(FindMatriarchs(), [&](const WorldPoint& matriarch)
        { return DistanceBetweenPoints(FloorCentre(cell), matriarch) < Scythes(); });
}

// Whoever has no need to go that way stays away.
bool CarefulPlayer::LeadsUnderScythes(CellPoint at, const CellPoint& goal) const
{
    if (FindMatriarchs().empty())
        return false;
    Route route;
    FindWay(at, goal, route);
    for (int node = 0; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1; node++)
    {
        const CellPoint next = route.Waypoint(node);
        // At least 1, since a waypoint straight above the last has distance 0 and would divide by
        // zero. From (0,0) to (4,2) it checks (1,0), (2,1), (3,1) and (4,2).
        const int way = std::max(Distance(next, at), 1);
        for (int step = 1; step <= way; step++)
            if (IsUnderScythes(
                    {at.x + (next.x - at.x) * step / way, at.y + (next.y - at.y) * step / way, next.z}))
                return true;
        at = next;
    }
    return false;
}

CellPoint CarefulPlayer::FindPlaceNear(const CellPoint& middle, const std::vector<CellPoint>& taken) const
{
    constexpr int FARTHEST = 6;
    // Room between them comes before nearness: all rings are tried at 3 cells apart before 2 will
    // do, and 1 merely forbids sharing a cell. With (10,10) as the middle and already taken, the
    // next to be tried with success is (7,7), if it is free.
    for (int apart = 3; apart > 0; apart--)
        for (int ring = 0; ring <= FARTHEST; ring++)
            for (int y = middle.y - ring; y <= middle.y + ring; y++)
                for (int x = middle.x - ring; x <= middle.x + ring; x++)
                {
                    const auto isNear = [&](const CellPoint& other) {
                        return Distance(other, {x, y, 0}) < apart;
                    };
                    const bool isFerry = m_Location.m_pZoneMap->grid.GetCellType(x, y, middle.z - 1) ==
                                         CELL_MOVING_FLOOR; // it would carry somebody off
                    if (CMonster::CanStandOn({x, y, middle.z}) && !isFerry &&
                        !IsDangerous({x, y, middle.z}) && std::ranges::none_of(taken, isNear) &&
                        !IsUnderScythes({x, y, middle.z}))
                        return {x, y, middle.z};
                }
    // Nothing fits: the middle comes back unchecked.
    return middle;
}
