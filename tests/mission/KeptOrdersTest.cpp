/*
 * Sends one soldier off with an order, lets him be attacked on the way, and checks that he still
 * carries it out. A Battle holds what is settled beforehand; it is either written down by hand in
 * the first test or drawn from a seed by BattleMaker. Play builds the map, prepares the actor and
 * his mate, gives the order and then watches turn by turn, comparing the state before and after
 * each. An empty string means no fault, and only then does m_bExcused tell an order rightly given
 * up from one carried out.
 */
#include "mission/level/Cars.h"
#include "mission/squad/SoldierAction.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Shots.h"
#include "support/BattleHost.h"
#include "support/ParkedCar.h"

#include <map>
#include <numeric>
#include <random>

namespace
{

// What a player tells somebody whom he leaves alone afterwards.
enum Task
{
    // The order counts. TASK_NAMES follows it, whatever comes after GO_HOME must not be done any
    // more once he is sent elsewhere, and from FIRE_AT_PLACE on a task means firing.
    GO,
    GO_HOME,
    LAY_DOWN,
    SET_CHARGE,
    TAKE,
    SEARCH,
    USE_SWITCH,
    GIVE,
    TREAT,
    USE_SKILL,
    FIRE_AT_PLACE,
    FIRE_AT_CAR,
    TASKS,
};
// The size comes from TASKS, so a new task without a name would leave a null pointer at the end.
constexpr std::array<const char*, TASKS> TASK_NAMES = {"go there", "go home", "lay down", "set a charge",
    "take", "search", "use a switch", "give", "treat", "use a skill", "fire at a place", "fire at a car"};

// The weapon is an index into WEAPONS, so the range from TUBE to RING_GUN depends on the order of
// that table.
constexpr bool FiresOncePerOrder(int weapon)
{
    return (weapon >= TUBE && weapon <= RING_GUN) || weapon == GRENADES;
}

// The column alone does not lift a place: for the roof it takes a column from ROOF on and isHigh
// as well, because CellAt adds the height only for isHigh.
struct Place // in the yard, or on the roof beside it
{
    int column = 0;
    int row = 0;
    bool isHigh = false;
};
struct Enemy
{
    MonsterType type = MONSTER_FAITHFUL;
    Place place{};
    int health = 100'000;
};

// Somebody is sent off with an order, and attacked on his way.
struct Battle
{
    Task task = GO;
    int weapon = RIFLE;
    Place start{2, 7};
    Place goal{18, 7};
    std::vector<Enemy> enemies{};
    // Watch counts turns from 0 once the order is given, and what is due in a turn happens before
    // that turn is run.
    int comeAfter = 0; // turns
    // In this turn the enemies die. Only afterwards does resting count against him.
    int goAfter = 200;
    // In ascending order, since LastTrouble takes the last one for the latest.
    std::vector<int> blows{}; // in these turns
    int health = 100;         // per cent
    SoldierPace pace = PACE_RUN;
    UnitStance stance = STANCE_STAND;
    bool isLed = false;     // he stays selected
    // If set, the wall is one column before the goal, otherwise one row before it.
    bool turnsLeft = false; // to the switch in the wall
    // The turn in which he is sent to the refuge instead, or -1 if that never happens.
    int sentAwayAfter = -1; // told otherwise
    Place refuge{};
    uint32_t seed = 1;
};

// Thirteen rows of 29 columns. A # is a wall, and the blank columns from ROOF on are raised by
// Furnish. BattleMaker has the numbers of rows and columns and the cells of some walls written
// into it, so it must change together with this picture.
const MapRows YARD = {
    "........................     ",
    "........................     ",
    "....#...........##......     ",
    "....#...................     ",
    "..........#.............     ",
    "..........#.....#.......     ",
    "..E.............#.......     ",
    "........................     ",
    ".....###................     ",
    "............##..........     ",
    "........................     ",
    "...#.........#..........     ",
    "........................     ",
};
constexpr int ROOF = 24, ROOF_LEVELS = 6, STAIRS = 21, STAIRS_ROW = 6;
constexpr Place CHIMNEY{26, 3, true}, CAR{18, 10};

// The same for the same number.
class BattleMaker
{
public:
    // The engine turns a seed of 0 into 1, so without the addition the numbers 0 and 1 would make
    // the same draws. The first results of neighbouring seeds lie a fixed step apart; throwing
    // three away lets them spread.
    explicit BattleMaker(uint32_t seed) : m_Random(seed + 1) { m_Random.discard(3); }

    // Task and weapon are counted through rather than drawn, so that a run of seeds meets each
    // pair: 30 gives task 30 % 12 = 6, USE_SWITCH, and weapon 30 / 12 = 2. The rest comes from one
    // sequence of draws, so a draw added or moved changes the later fields of each known seed.
    Battle Make(uint32_t seed)
    {
        Battle battle{.task = static_cast<Task>(seed % TASKS),
            .weapon = static_cast<int>(seed / TASKS % std::size(WEAPONS)),
            .seed = seed};
        const bool fires = battle.task >= FIRE_AT_PLACE;
        battle.turnsLeft = IsLucky(50);
        battle.goal = battle.task == USE_SWITCH ? DrawSwitch(battle.turnsLeft) : DrawPlace(!fires);
        // At least six columns lie between start and goal, which leaves a way to be attacked on.
        // For a goal in column 10 he starts in columns 0 to 4 or 16 to 19.
        do
            battle.start = DrawPlace(false);
        while (std::abs(battle.start.column - battle.goal.column) < 6);
        battle.comeAfter = 3 + Draw(60); // not before he has set out
        // The enemies stay for 100 to 399 turns.
        battle.goAfter = battle.comeAfter + 100 + Draw(300);
        for (int count = 1 + Draw(3); count > 0; count--)
            battle.enemies.push_back(DrawEnemy(battle));
        // The first blow falls when the enemies come, the others 20 to 119 turns apart, which
        // keeps them ascending.
        if (IsLucky(30))
            for (int turn = battle.comeAfter; turn < battle.goAfter; turn += 20 + Draw(100))
                battle.blows.push_back(turn);
        battle.health = battle.task != TREAT && IsLucky(40) ? 10 + Draw(14) : 100;
        battle.pace = IsLucky(20) ? PACE_JOG : PACE_RUN;
        battle.stance = fires || IsLucky(70) ? STANCE_STAND : IsLucky(50) ? STANCE_CROUCH : STANCE_PRONE;
        battle.isLed = IsLucky(20);
        // Turn 3 at the earliest, when Watch has already settled in turn 2 whether he stays
        // selected.
        battle.sentAwayAfter = IsLucky(15) ? 3 + Draw(250) : -1;
        battle.refuge = DrawPlace(false);
        return battle;
    }

private:
    int Draw(int count) { return static_cast<int>(m_Random() % count); }
    bool IsLucky(int percent) { return Draw(100) < percent; }
    // Draws until a place is free. In the yard the columns end at 19, before the stairs; on the
    // roof they run from 24 to 28. Without mayBeHigh no number is used up for the height.
    Place DrawPlace(bool mayBeHigh)
    {
        for (;;)
        {
            const bool isHigh = mayBeHigh && IsLucky(25);
            const Place place{isHigh ? ROOF + Draw(5) : Draw(STAIRS - 1), Draw(13), isHigh};
            // The middle is one column before CAR, so columns 14 to 20 in rows 8 to 12 are kept
            // free. This holds for each task, even though only FIRE_AT_CAR parks a car there.
            const bool isBelowCar =
                std::abs(place.column - CAR.column + 1) < 4 && std::abs(place.row - CAR.row) < 3 && !isHigh;
            const bool isChimney = place.column == CHIMNEY.column && place.row == CHIMNEY.row;
            if (YARD[place.row][place.column] != '#' && !isBelowCar && !isChimney)
                return place;
        }
    }
    Place DrawSwitch(bool turnsLeft)
    {
        // Each yard cell here is the lowest of its wall, so the cells to its right and below it
        // are both free to stand in: {16, 6} gives {17, 6} or {16, 7}. Order takes the same step
        // back to find the wall.
        constexpr std::array<Place, 5> WALLS = {{{4, 3}, {10, 5}, {16, 6}, {13, 11}, CHIMNEY}};
        Place place = WALLS.at(Draw(WALLS.size()));
        (turnsLeft ? place.column : place.row)++;
        return place;
    }
    // Somewhere along the way.
    Enemy DrawEnemy(const Battle& battle)
    {
        // Column and row share one part of the way, in per cent, so the enemy stands near the
        // straight line and up to four cells off in each direction. From column 2 to 18 a part of
        // 50 gives 10, hence 6 to 14. The clamp keeps him in the yard when the goal is on the
        // roof.
        const int part = Draw(101);
        const auto between = [&](int from, int to, int last)
        { return std::clamp(from + (to - from) * part / 100 + Draw(9) - 4, 0, last); };
        const int column = between(battle.start.column, battle.goal.column, STAIRS - 1);
        const int row = between(battle.start.row, battle.goal.row, 12);
        return {.type = ATTACKERS.at(Draw(ATTACKERS.size())),
            .place = {column, row},
            .health = IsLucky(60) ? 100'000 : 60};
    }

    // The standard fixes the numbers of this engine but not those of its distributions. With plain
    // remainders in Draw, a seed makes the same draws with any library.
    std::minstd_rand m_Random;
};

} // namespace

class KeptOrdersTest : public BattleHost
{
protected:
    // What went wrong, or nothing.
    std::string Play(const Battle& battle)
    {
        // One fixture plays many battles, so what the last one left is reset here. The battle must
        // be stored first because the steps below read it, and Order must come before Watch, since
        // for TAKE it is Order that creates the thing.
        m_Battle = battle;
        m_nThing = -1;
        m_bExcused = false;
        Begin();
        PrepareActor();
        PrepareMate();
        Run(2);
        Order();
        return Watch();
    }

    // Read it only when Play returned nothing, as a fault can leave it set.
    bool m_bExcused = false; // rightly he did not do it
    bool m_bTraced = false;

private:
    static constexpr int ACTOR = 0, MATE = 1;
    static constexpr int STRONG = 30000;

    static CellPoint CellAt(const Place& place)
    {
        CellPoint cell = At(place.column, place.row);
        cell.z += place.isHigh ? ROOF_LEVELS : 0;
        return cell;
    }
    // The level is left out. That is enough, because yard and roof have no column in common.
    static bool IsAt(const CellPoint& cell, const Place& place)
    {
        return cell.x == CellAt(place).x && cell.y == CellAt(place).y;
    }

    // A square of five by five cells, again whatever the level.
    static bool IsNear(const CellPoint& cell, const CellPoint& other)
    {
        return std::abs(cell.x - other.x) <= 2 && std::abs(cell.y - other.y) <= 2;
    }

    // --- Before it begins.

    static void Furnish(SmallMap& map, bool hasCar)
    {
        const auto raise = [&map](int column, int row, int level)
        { map.Raise(At(column, row).x, At(column, row).y, level); };
        for (int row = 0; row < std::ssize(YARD); row++)
            for (int column = ROOF; column < std::ssize(YARD[row]); column++)
                raise(column, row, SmallMap::GROUND + ROOF_LEVELS);
        raise(CHIMNEY.column, CHIMNEY.row, SmallMap::GROUND + ROOF_LEVELS + SmallMap::ROOM);
        map.AddStairs(At(STAIRS, STAIRS_ROW).x, At(STAIRS, STAIRS_ROW).y, ROOF_LEVELS);
        if (hasCar)
            ParkCar(map, CAR_EAST, CellAt(CAR));
    }
    void Begin()
    {
        // It must be set before the battle starts, for it furnishes the map. It reads m_Battle
        // when it is called, so the car depends on the battle being played.
        m_Furnish = [this](SmallMap& map) { Furnish(map, m_Battle.task == FIRE_AT_CAR); };
        StartBattle(YARD, m_Battle.seed, {ACTOR, MATE});
    }
    void PrepareActor()
    {
        SoldierRecord& soldier = Soldier(ACTOR);
        // CountShots adds up whatever he carries, so he begins with nothing but what is handed out
        // here.
        EmptyPockets(ACTOR);
        soldier.Speciality = m_Battle.task == USE_SKILL ? SPECIALITY_EXPLOSIVES : 0;
        soldier.PowerBase = 10;
        // Full, because IsDone recognises a used skill by its being below the maximum.
        soldier.Skill = soldier.MaxSkill = 100;
        soldier.MaxHealth = STRONG;
        // Per cent of STRONG: 20 gives 30000 / 100 * 20 = 6000.
        soldier.Health = STRONG / 100 * m_Battle.health;
        soldier.MoveSpeed = m_Battle.pace;
        soldier.EndStance = m_Battle.stance;

        const int spares = m_Battle.task == TAKE ? 1 : 4; // what he takes has a weight, too
        Arm(ACTOR, WEAPONS[m_Battle.weapon], spares, m_Battle.task != TREAT);
        Carry(ACTOR, ITEM_PISTOL, GUN_CRICKET);
        // The order to treat names no item but uses what is held, so the medikit goes into his
        // hand. The orders to give and to lay down name theirs by m_nThing.
        if (m_Battle.task == TREAT)
            m_nThing = Carry(ACTOR, ITEM_MEDICINE, GEAR_MEDIKIT, true);
        else if (m_Battle.task == SET_CHARGE)
            m_nThing = Carry(ACTOR, ITEM_GRENADE, GEAR_SATCHEL);
        else if (m_Battle.task == GIVE || m_Battle.task == LAY_DOWN)
            m_nThing = Carry(ACTOR, ITEM_TOOL, GEAR_CAMERA_BEACON);
        Squad().EquipHeldItem(ACTOR);
        Squad().RegroupInventory(ACTOR);
        Put(ACTOR, CellAt(m_Battle.start));
    }
    bool IsForMate() const { return m_Battle.task == GIVE || m_Battle.task == TREAT; }
    void PrepareMate()
    {
        constexpr int NOBODY = 6;
        SoldierRecord& mate = Soldier(MATE);
        mate.MaxHealth = STRONG;
        // Hurt, so that there is something to treat.
        mate.Health = STRONG / 2;
        mate.AnswersWhom = NOBODY; // he waits
        mate.HoldsPlace = 1;
        mate.Selected = 0;
        // The order to give names the mate and no cell, so the goal counts only because the mate
        // stands on it. For other tasks he is kept in a corner.
        Put(MATE, IsForMate() ? CellAt(m_Battle.goal) : At(0, 12));
    }

    // --- What he is told.

    void Order()
    {
        // Operands have 16 bits. Some commands take the soldier's number, while those for going
        // home and firing take a bit for him, 1 << ACTOR; with ACTOR 0 that is 0 against 1.
        constexpr uint16_t EVERYTHING = 0xFFFF, ON_MATE = 4, AT_GROUND = 0x800;
        constexpr uint16_t TOWARDS_MINUS_Y = 1, TOWARDS_MINUS_X = 2;
        const CellPoint goal = CellAt(m_Battle.goal);
        const uint16_t cell = Packed(goal), floor = Floor(goal);
        MapGrid& grid = g_lpZoneMap->grid;
        SoldierRecord& soldier = Soldier(ACTOR);
        switch (m_Battle.task)
        {
        case GO:
            return Send(ACTOR, goal);
        case GO_HOME:
            // The command says only who goes, so where to must be in his record before it is
            // posted.
            soldier.HomeX = goal.x;
            soldier.HomeY = goal.y;
            soldier.HomeLevel = goal.z;
            return Post(COMMAND_GO_HOME, {1 << ACTOR});
        case LAY_DOWN:
        case SET_CHARGE:
            // The same command lays down and takes: here the last operand is the item to lay down,
            // for TAKE it is EVERYTHING.
            return Post(COMMAND_LAY_OR_TAKE, {ACTOR, cell, floor, static_cast<uint16_t>(m_nThing)});
        case TAKE:
            m_nThing = g_lpWorldItems->AddItem(
                {.floor = {goal.x, goal.y, floor}, .id = GEAR_CAMERA_BEACON, .itemClass = ITEM_TOOL});
            return Post(COMMAND_LAY_OR_TAKE, {ACTOR, cell, floor, EVERYTHING});
        case SEARCH:
            grid.SetCellType(goal.x, goal.y, floor, CELL_CACHE);
            return Post(COMMAND_SEARCH, {ACTOR, cell, floor});
        case USE_SWITCH:
            // turnsLeft counts as 1 or 0, so just one of x and y goes back by one: a goal of {17,
            // 6} with turnsLeft finds the wall at {16, 6}.
            m_Switch = {goal.x - m_Battle.turnsLeft, goal.y - !m_Battle.turnsLeft, goal.z + 2};
            grid.SetCellType(m_Switch.x, m_Switch.y, m_Switch.z, CELL_SWITCH_UP);
            return Post(COMMAND_GO_TO_SWITCH,
                {ACTOR, cell, floor, m_Battle.turnsLeft ? TOWARDS_MINUS_X : TOWARDS_MINUS_Y});
        case GIVE:
            return Post(COMMAND_GIVE_ITEM, {ACTOR, MATE, static_cast<uint16_t>(m_nThing)});
        case TREAT:
            return Post(COMMAND_USE_HELD_ITEM, {ACTOR, cell, floor, ON_MATE});
        case USE_SKILL:
            return Post(COMMAND_USE_SKILL_AT, {ACTOR, cell, floor});
        case FIRE_AT_PLACE:
            // The level shares its operand with the flag for firing at the ground.
            return Post(COMMAND_FIRE_AT_GROUND, {1 << ACTOR, cell, static_cast<uint16_t>(AT_GROUND + floor)});
        default:
            return Post(COMMAND_FIRE_AT_CAR, {1 << ACTOR, 256 * EVENT_CLASS_CAR + 4, 0});
        }
    }

    // --- What he makes of it.

    // Of rounds, rockets and grenades, and of shots that cost none: less with each shot.
    int CountShots() const
    {
        // Only the difference between two calls matters. A change of magazines keeps the sum,
        // since rounds count alike in the pack and in a weapon. Subtracting m_nShotsFired makes
        // the sum fall even when a shot uses nothing up.
        const SoldierRecord& soldier = Soldier(ACTOR);
        const auto worth = [](int32_t index)
        {
            if (index == -1)
                return 0;
            const ItemRecord& item = Item(index);
            const bool isShot = item.ItemClass == ITEM_GRENADE ||
                                (item.ItemClass == ITEM_LAUNCHER && item.ItemId == GUN_PIKE);
            // The order of the cases matters: a magazine counts its own rounds, a loaded weapon
            // those of its magazine, and of the rest only a grenade or a GUN_PIKE counts, as one.
            return item.ItemClass == ITEM_MAGAZINE ? item.Rounds
                   : item.Magazine != -1           ? Item(item.Magazine).Rounds
                                                   : int{isShot};
        };
        return std::accumulate(soldier.Inventory.begin(), soldier.Inventory.end(),
            worth(soldier.ItemInHand) - m_pGame->m_Kits[ACTOR].m_nShotsFired,
            [&](int sum, int32_t index) { return sum + worth(index); });
    }
    bool IsAimedAtGoal(int targetBefore) const
    {
        // The target must be the one from before the turn, as the shot may have changed it.
        // NO_UNIT stands for a place and any other target for somebody else; with -1 the direction
        // he faces has to decide.
        if (targetBefore != -1)
            return targetBefore == NO_UNIT;
        const bool isCar = m_Battle.task == FIRE_AT_CAR;
        const CellPoint aim =
            isCar ? g_lpSprite->GetCell(g_lpCars->m_Cars[0]->FirstSprite()) : CellAt(m_Battle.goal);
        const float heading = AngleBetweenPoints(Squad().Position(ACTOR), FloorCentre(aim));
        // The remainder measures the short way round: 10 against 350 degrees gives 20, not 340.
        // That would still do for the car, whose limit is wider, but not for a place.
        const float missing = std::abs(std::remainder(heading - SpriteOf(ACTOR).heading, 360.0F));
        return missing < (isCar ? 40.0F : 10.0F);
    }
    bool IsDone(bool hasFiredAtGoal, int turn) const
    {
        const SoldierRecord& soldier = Soldier(ACTOR);
        switch (m_Battle.task)
        {
        case GO:
        case GO_HOME:
            // Whoever has left the map counts as arrived.
            return !soldier.Present || IsAt(Squad().Cell(ACTOR), m_Battle.goal);
        case LAY_DOWN:
        case SET_CHARGE: // which a blast may set off at once
            return Item(m_nThing).ItemState != ITEM_CARRIED;
        case TAKE:
            return Item(m_nThing).OwnerSoldier == ACTOR;
        case SEARCH:
            return soldier.CurrentAction == ACTION_SEARCHING;
        case USE_SWITCH:
            return g_lpZoneMap->grid.GetCellType(m_Switch.x, m_Switch.y, m_Switch.z) != CELL_SWITCH_UP;
        case GIVE:
            return Item(m_nThing).OwnerSoldier == MATE;
        case TREAT:
            // Either the medikit has left him or it holds less than when Watch began.
            return Item(m_nThing).OwnerSoldier != ACTOR || Item(m_nThing).Rounds < m_nUses;
        case USE_SKILL:
            return soldier.Skill < soldier.MaxSkill;
        case FIRE_AT_PLACE:
            return hasFiredAtGoal;
        default: // guns go on firing, whoever comes
            // A wrecked car settles it. Otherwise one shot is enough from a weapon that fires once
            // per order, while a gun must hit upon the car again after the last trouble, or a
            // burst from before the attack would pass for going on.
            return !g_lpCars->m_Cars[0]->IsWhole() ||
                   (hasFiredAtGoal && (FiresOncePerOrder(m_Battle.weapon) || turn > LastTrouble()));
        }
    }
    // With enemies in turn 0 and no blows this is 40, so a gun's shots count from turn 41 on.
    int LastTrouble() const
    {
        constexpr int FIRST_BURSTS = 40;
        const int lastBlow = m_Battle.blows.empty() ? 0 : m_Battle.blows.back();
        return std::max(lastBlow, m_Battle.enemies.empty() ? 0 : m_Battle.comeAfter + FIRST_BURSTS);
    }
    // What rightly ends an order.
    bool IsPrevented(int actionBefore) const
    {
        const SoldierRecord& soldier = Soldier(ACTOR);
        const bool isDelicate =
            m_Battle.task == SEARCH || m_Battle.task == GIVE || m_Battle.task == USE_SKILL;
        if (soldier.Dead || (isDelicate && soldier.CurrentAction == ACTION_KNOCKED_BACK))
            return true;
        // Only the turn in which he falls idle is looked at. Being idle for longer explains
        // nothing.
        if (soldier.CurrentAction != ACTION_IDLE || actionBefore == ACTION_IDLE)
            return false;
        // The mate was busy, or has moved on.
        if (IsForMate() &&
            (Soldier(MATE).CurrentAction != ACTION_IDLE || !IsAt(Squad().Cell(MATE), m_Battle.goal)))
            return true;
        // An enemy stands in the only way, or where it leads.
        const auto isInTheWay = [&](int record)
        { return Creature(record).Alive && IsNear(CellOfCreature(record), Squad().Cell(ACTOR)); };
        // A halt right after firing is no excuse, even with an enemy beside him: that is when he
        // has to go on.
        return actionBefore != ACTION_FIRE && std::ranges::any_of(m_Enemies, isInTheWay);
    }

    void StepEnemies(int turn)
    {
        if (turn == m_Battle.comeAfter)
            for (const Enemy& enemy : m_Battle.enemies)
                if (const CellPoint cell = CellAt(enemy.place); cell != Squad().Cell(ACTOR))
                    SendEnemy(enemy.type, cell, enemy.health);
        if (turn == m_Battle.goAfter)
            KillEnemies();
        // The direction changes with the turn: 45 gives 315 degrees, 70 gives 130.
        if (std::ranges::count(m_Battle.blows, turn) != 0)
            Squad().ApplyDamage(ACTOR, static_cast<float>(turn * 7 % 360), 10, DAMAGE_TEARING, -1, -1);
    }
    std::string Watch()
    {
        // Watching ends after 150 restful turns in a row, counted once the enemies are gone, or
        // 1200 turns after goAfter at the latest.
        constexpr int LONGEST_PEACE = 1200, IDLE = 150, LAST_MOVES = 80;
        const SoldierRecord& soldier = Soldier(ACTOR);
        int shots = CountShots();
        m_nUses = m_nThing == -1 ? 0 : Item(m_nThing).Rounds;
        bool isAway = false;
        for (int turn = 0, idle = 0; turn < m_Battle.goAfter + LONGEST_PEACE && idle < IDLE; turn++)
        {
            if (turn == 2 && !m_Battle.isLed)
                Post(COMMAND_SELECT_GROUP, {1 << (8 + ACTOR), 0});
            if (turn == m_Battle.sentAwayAfter)
                Send(ACTOR, CellAt(m_Battle.refuge));
            StepEnemies(turn);
            // Both are taken before the turn runs, because soldier is a reference and shows the
            // new state afterwards.
            const int targetBefore = soldier.FireTarget, actionBefore = soldier.CurrentAction;
            const bool wasGrenadeOut = g_lpWeaponSystem->IsGrenadeOut(soldier.hSprite);
            if (Run(1) != TICK_GOES_ON)
                return "the mission has ended";
            if (m_bTraced)
                Trace(turn, ACTOR);

            const int shotsBefore = std::exchange(shots, CountShots());
            const bool hasFired = shots < shotsBefore;
            const bool hasFiredAtGoal = hasFired && IsAimedAtGoal(targetBefore);
            // Without the test for -1 each turn would count as later than the order to leave.
            const bool isSentAway = m_Battle.sentAwayAfter != -1 && turn > m_Battle.sentAwayAfter;
            if (hasFired && wasGrenadeOut && soldier.HeldWeaponClass == HELD_THROWABLE)
                return "throws a second grenade";
            const bool isDone = IsDone(hasFiredAtGoal, turn);
            // An order done shortly after he was sent away still counts, as he may have been in
            // the middle of it. That lasts less than 80 turns. An earlier excuse is dropped, since
            // he did it after all.
            if (isDone && (!isSentAway || turn < m_Battle.sentAwayAfter + LAST_MOVES))
            {
                m_bExcused = false;
                return {};
            }
            // GO and GO_HOME are exempt, because the way to the refuge may lead across the old
            // goal.
            if (isDone && m_Battle.task > GO_HOME)
                return "still does what he was told before";
            if (hasFired && !hasFiredAtGoal && m_Battle.task >= FIRE_AT_PLACE && !isSentAway && !m_bExcused)
                return "fires at others first";
            m_bExcused |= IsPrevented(actionBefore);
            const bool rests = soldier.CurrentAction == ACTION_IDLE && soldier.PendingOrder == -1;
            isAway |= isSentAway && rests && IsNear(Squad().Cell(ACTOR), CellAt(m_Battle.refuge));
            // A single turn of doing something starts the count again.
            idle = rests && turn > m_Battle.goAfter ? idle + 1 : 0;
            // No arc leads there.
            const bool isThrown = m_Battle.weapon == LAUNCHER || m_Battle.weapon == GRENADES;
            m_bExcused |= rests && isThrown && m_Battle.task >= FIRE_AT_PLACE && soldier.FireTarget == -1 &&
                          (turn == 1 || actionBefore == ACTION_MOVE_TO_FIRE);
        }

        // Having reached the refuge he has obeyed the later order, which needs no excuse.
        m_bExcused &= !isAway;
        return isAway || m_bExcused ? "" : "forgets it";
    }
    Battle m_Battle;
    CellPoint m_Switch;
    // An index among the world's items, or -1 if the task is about none.
    int m_nThing = -1; // that it is about
    int m_nUses = 0;
};

// A row for each way in which an order can get lost.
TEST_F(KeptOrdersTest, WhateverHappensOnTheWayAnOrderIsCarriedOut)
{
    constexpr Place BEHIND_STAIRS{ROOF, STAIRS_ROW, true};
    const std::vector<Enemy> one = {{.place = {11, 6}}};
    // What a row leaves out comes from Battle: he runs with a rifle from {2, 7} to {18, 7}, and
    // the enemy appears in turn 0 at {11, 6}, beside that way.
    const std::pair<const char*, Battle> battles[] = {
        {"goes on after a single shot", {.weapon = RING_GUN, .enemies = one}},
        {"goes on after a throw", {.weapon = GRENADES, .enemies = one}},
        {"knows what to lay down after a burst", {.task = LAY_DOWN, .enemies = one}},
        {"knows on which side the switch is",
            {.task = USE_SWITCH, .goal = {17, 6}, .enemies = one, .turnsLeft = true}},
        {"finds the mate after a burst", {.task = GIVE, .enemies = one}},
        {"goes home from cover", {.task = GO_HOME, .enemies = one, .health = 20}},
        {"goes on when he was thrown back in a burst", {.enemies = one, .blows = {45, 70, 95}}},
        {"fires at the car, whoever comes", {.task = FIRE_AT_CAR, .enemies = one}},
        {"fires at the car again after a blow",
            {.task = FIRE_AT_CAR, .start = {8, 10}, .blows = {20}, .isLed = true}},
        {"takes what lies right behind the stairs", {.task = TAKE, .start = {14, 7}, .goal = BEHIND_STAIRS}},
        {"takes medicine up to a mate at the edge of a roof",
            {.task = TREAT, .start = {14, 7}, .goal = {ROOF, 9, true}}},
    };
    for (const auto& [name, battle] : battles)
    {
        EXPECT_EQ(Play(battle), "") << name;
        // These battles must end with the order carried out; an excuse, which the random ones may
        // have, is not accepted.
        EXPECT_FALSE(m_bExcused) << name;
    }
}

// LONG_MISSIONS=1 plays many battles, and tells what was lost; SEED=12 plays one alone and tells all of it.
TEST_F(KeptOrdersTest, RandomBattles)
{
    if (const int seed = Ask("SEED", -1); seed != -1)
    {
        Battle battle = BattleMaker(seed).Make(seed);
        // PEACE keeps the drawn battle but takes away enemies and blows, which shows whether the
        // order works undisturbed.
        if (std::getenv("PEACE"))
            battle.enemies = {}, battle.blows = {};
        m_bTraced = true;
        std::printf("%s with %s\n", TASK_NAMES[battle.task], WEAPONS[battle.weapon].name);
        EXPECT_EQ(Play(battle), "");
        return;
    }
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "LONG_MISSIONS=1 plays them";

    struct Count
    {
        int played = 0, lost = 0, excused = 0;
    };
    std::map<std::string, Count> counts;
    // 1680 battles are 140 for each of the 12 tasks.
    const int first = Ask("FIRST", 0), battles = Ask("BATTLES", 1680);
    for (int seed = first; seed < first + battles; seed++)
    {
        const Battle battle = BattleMaker(seed).Make(seed);
        const std::string fault = Play(battle);
        const char* const task = TASK_NAMES[battle.task];
        const char* const weapon = WEAPONS[battle.weapon].name;
        // Each battle is counted twice, under its task and under its weapon, so the rows do not
        // add up to the number played.
        for (const char* const name : {task, weapon})
        {
            Count& count = counts[name];
            count.played++;
            count.lost += !fault.empty();
            count.excused += fault.empty() && m_bExcused;
        }
        if (!fault.empty())
        {
            ADD_FAILURE() << "SEED=" << seed << ": " << task << " with " << weapon << ": " << fault;
            // Flushed at once, so that the line is not lost if a later battle crashes.
            std::fflush(stdout);
        }
    }
    // Excused battles are left out of the total: 140 played with 2 lost and 5 excused print as
    // lost 2 of 135.
    for (const auto& [name, count] : counts)
        std::printf("%-16s lost %3d of %3d, %d excused\n", name.c_str(), count.lost,
            count.played - count.excused, count.excused);
}
