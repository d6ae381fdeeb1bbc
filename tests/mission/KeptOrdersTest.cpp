#include "campaign/ItemNumber.h"
#include "mission/level/Cars.h"
#include "mission/squad/SoldierAction.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "support/CreatureHost.h"

#include <cstdlib>
#include <map>
#include <numeric>
#include <random>

namespace
{

// What a player tells somebody whom he leaves alone afterwards.
enum Task
{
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
constexpr std::array<const char*, TASKS> TASK_NAMES = {"go there", "go home", "lay down", "set a charge",
    "take", "search", "use a switch", "give", "treat", "use a skill", "fire at a place", "fire at a car"};

struct Weapon
{
    const char* name;
    int itemClass;
    int id;
    int ammunition;
};
constexpr Weapon WEAPONS[] = {{"pistol", ITEM_PISTOL, GUN_TINKER, GEAR_TINKER_MAGAZINE},
    {"rifle", ITEM_RIFLE, GUN_WARDEN, GEAR_RIFLE_MAGAZINE}, {"shotgun", ITEM_RIFLE, GUN_KETTLE, GEAR_SHELLS},
    {"minigun", ITEM_HEAVY_GUN, GUN_SWARM, GEAR_SWARM_HOPPER}, {"tube", ITEM_LAUNCHER, GUN_PIKE, 0},
    {"rockets", ITEM_LAUNCHER, GUN_HALBERD, GEAR_HALBERD_ROCKET},
    {"launcher", ITEM_HEAVY_GUN, GUN_TOAD, GEAR_LAUNCHER_DRUM},
    {"beam", ITEM_HEAVY_GUN, GUN_HERON, GEAR_HERON_CELL}, {"borer", ITEM_DEVICE, GUN_CHOIR, GEAR_CHOIR_PHIAL},
    {"ring gun", ITEM_DEVICE, GUN_HALO, GEAR_HALO_PHIAL},
    {"plasma", ITEM_DEVICE, GUN_LODESTAR, GEAR_LODESTAR_PHIAL},
    {"flames", ITEM_HEAVY_GUN, GUN_STOKER, GEAR_OIL_TANK},
    {"ember gun", ITEM_DEVICE, GUN_CENSER, GEAR_CENSER_TANK}, {"grenade", ITEM_GRENADE, GEAR_GRENADE, 0}};

enum class Outcome
{
    Done,
    Lost,
    Excused, // a blow, or a mate who was busy, rightly ended it
};

} // namespace

// Small battles, each told by its seed alone: somebody is sent off with an order and attacked on his way.
class KeptOrdersTest : public CreatureHost
{
protected:
    ~KeptOrdersTest() override { g_DebugChoice = {}; }

    static Task TaskOf(uint32_t seed) { return static_cast<Task>(seed % TASKS); }
    static const Weapon& WeaponOf(uint32_t seed) { return WEAPONS[seed / TASKS % std::size(WEAPONS)]; }

    // Without enemies the order has to be carried out in any case.
    Outcome Play(uint32_t seed, bool hasEnemies = true)
    {
        m_Random.seed(seed);
        for (int i = 0; i < 3; i++)
            m_Random(); // the first numbers of near seeds are alike
        m_Task = TaskOf(seed);
        m_bHasEnemies = hasEnemies;
        Begin(seed);
        Prepare(WeaponOf(seed));
        Order();
        return Watch();
    }

    bool m_bTraced = false;

private:
    static constexpr int ACTOR = 0, MATE = 1;
    static constexpr int ROOF_LEVELS = 6, FIRST_STEP = 21, FIRST_OF_ROOF = 24, STAIRS_ROW = 6;

    static inline const MapRows YARD = {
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

    int Draw(int count) { return static_cast<int>(m_Random() % count); }
    bool DrawChance(int percent) { return Draw(100) < percent; }

    // --- The place.

    static void Furnish(SmallMap& map, bool hasCar)
    {
        const auto fill = [&map](int column, int row, int top)
        {
            for (int z = 1; z < top; z++)
                map.Set(At(column, row).x, At(column, row).y, z, CELL_SOLID);
        };
        for (int row = 0; row < std::ssize(YARD); row++)
            for (int column = FIRST_OF_ROOF; column < FIRST_OF_ROOF + 5; column++)
                fill(column, row, SmallMap::GROUND + ROOF_LEVELS);
        for (int step = 0; step < ROOF_LEVELS / 2; step++)
        {
            const CellPoint at = At(FIRST_STEP + step, STAIRS_ROW);
            fill(FIRST_STEP + step, STAIRS_ROW, SmallMap::GROUND + 2 * step);
            map.Set(at.x, at.y, SmallMap::GROUND + 2 * step, CELL_STAIRS_PLUS_X);
        }
        fill(26, 3, SmallMap::GROUND + ROOF_LEVELS + SmallMap::ROOM); // a chimney
        if (!hasCar)
            return;
        const CarShape& shape = *FindCarShape(CAR_EAST);
        const CellPoint code{At(18, 10).x, At(18, 10).y, SmallMap::GROUND - shape.box.firstLevel};
        for (int x = shape.box.firstX; x <= shape.box.lastX; x++)
            for (int y = shape.box.firstY; y <= shape.box.lastY; y++)
                for (int z = shape.box.firstLevel; z <= shape.box.lastLevel; z++)
                    map.Set(code.x + x, code.y + y, code.z + z, CELL_SOLID);
        MapCell& cell = *map.map.grid.Edit(code.x, code.y, code.z);
        cell.object = 1;
        cell.kind = static_cast<uint8_t>(shape.code);
    }
    void Begin(uint32_t seed)
    {
        m_Furnish = [hasCar = m_Task == FIRE_AT_CAR](SmallMap& map) { Furnish(map, hasCar); };
        m_Agree = [](CGameState& game) // on a mission without an end
        {
            game.m_TrainingOptions[TRAINING_TIME] = 100'000;
            game.m_TrainingOptions[TRAINING_RETURN] = 1;
        };
        StartOnMap(YARD, {.mission = MISSION_TRAINING, .seed = seed, .squad = {ACTOR, MATE}});
        SeedGameRand(seed);
        Run(2);
    }
    CellPoint DrawPlace(bool mayBeHigh)
    {
        for (;;)
        {
            const bool isHigh = mayBeHigh && DrawChance(25);
            CellPoint cell = isHigh ? At(FIRST_OF_ROOF + Draw(5), Draw(13)) : At(Draw(21), Draw(13));
            cell.z += isHigh ? ROOF_LEVELS : 0;
            if (CMonster::CanStandOn(cell) && !g_lpZoneMap->IsOccupied(cell.x, cell.y, cell.z))
                return cell;
        }
    }
    static int DistanceOf(const CellPoint& a, const CellPoint& b)
    {
        return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
    }

    // --- Who is there.

    int Carry(int itemClass, int id, bool inHand = false)
    {
        SoldierRecord& soldier = Soldier(ACTOR);
        soldier.CarryCapacity = 100;
        EXPECT_TRUE(g_lpWorldItems->PickUpItem(itemClass, id, ACTOR, -1, inHand));
        const auto isIt = [&](int32_t index)
        { return index != -1 && Item(index).ItemClass == itemClass && Item(index).ItemId == id; };
        if (isIt(soldier.ItemInHand))
            return soldier.ItemInHand;
        const auto found = std::ranges::find_if(soldier.Inventory, isIt);
        return found == soldier.Inventory.end() ? -1 : *found;
    }
    void Prepare(const Weapon& weapon)
    {
        constexpr int STRONG = 30000;
        SoldierRecord& soldier = Soldier(ACTOR);
        soldier.Inventory = AllEmpty<INVENTORY_SLOTS>();
        soldier.ItemInHand = -1;
        soldier.Speciality = m_Task == USE_SKILL ? SPECIALITY_EXPLOSIVES : 0;
        soldier.PowerBase = 10;
        soldier.Skill = soldier.MaxSkill = 100;
        for (const int unit : {ACTOR, MATE})
            Soldier(unit).Health = Soldier(unit).MaxHealth = STRONG;
        const bool isHurt = m_Task != TREAT && DrawChance(40);
        if (isHurt)
            soldier.Health = STRONG * (10 + Draw(14)) / 100;
        soldier.MoveSpeed = DrawChance(20) ? PACE_JOG : PACE_RUN;

        const bool isGrenade = weapon.itemClass == ITEM_GRENADE;
        const int gun = Carry(weapon.itemClass, weapon.id, m_Task != TREAT);
        for (int i = 0; i < 4; i++)
            if (weapon.ammunition != 0 || isGrenade)
                Carry(isGrenade ? ITEM_GRENADE : ITEM_MAGAZINE, isGrenade ? weapon.id : weapon.ammunition);
        if (!isGrenade)
            Squad().LoadFreshMagazine(ACTOR, gun);
        Carry(ITEM_PISTOL, GUN_CRICKET);
        if (m_Task == TREAT)
            m_nThing = Carry(ITEM_MEDICINE, GEAR_MEDIKIT, true);
        else if (m_Task == SET_CHARGE)
            m_nThing = Carry(ITEM_GRENADE, GEAR_SATCHEL);
        else if (m_Task == GIVE || m_Task == LAY_DOWN)
            m_nThing = Carry(ITEM_TOOL, GEAR_CAMERA_BEACON);
        Squad().EquipHeldItem(ACTOR);
        Squad().RegroupInventory(ACTOR);

        m_Goal = DrawPlace(m_Task != FIRE_AT_PLACE);
        do
            m_Start = DrawPlace(false);
        while (DistanceOf(m_Start, m_Goal) < 6);
        Put(ACTOR, m_Start);
        CellPoint mates = m_Task == GIVE || m_Task == TREAT ? m_Goal : At(0, 12);
        Put(MATE, mates);
        SoldierRecord& mate = Soldier(MATE);
        constexpr int NOBODY = 6;
        mate.AnswersWhom = NOBODY; // he waits
        mate.HoldsPlace = 1;
        mate.Selected = 0;
        if (m_Task == TREAT)
            mate.Health = STRONG / 2;
        Run(2);
    }
    void AddEnemies()
    {
        constexpr std::array TYPES = {MONSTER_FAITHFUL, MONSTER_FAITHFUL, MONSTER_INITIATE, MONSTER_KINDRED,
            MONSTER_SATYR, MONSTER_SPAWN};
        const int count = 1 + Draw(3);
        for (int i = 0; i < count; i++)
        {
            // Somewhere along the way.
            const int part = Draw(101);
            const int x = m_Start.x + (m_Goal.x - m_Start.x) * part / 100 + Draw(9) - 4;
            const int y = m_Start.y + (m_Goal.y - m_Start.y) * part / 100 + Draw(9) - 4;
            const CellPoint cell{std::min(x, At(20, 0).x), y, SmallMap::GROUND};
            if (!CMonster::CanStandOn(cell) || DistanceOf(cell, Squad().Cell(ACTOR)) < 2)
                continue;
            for (const int record : AddGroup(
                     cell, {.type = TYPES.at(Draw(TYPES.size())), .count = 1, .behaviour = BEHAVIOUR_ATTACK}))
            {
                m_Enemies.push_back(record);
                if (DrawChance(60))
                    Creature(record).Health = 100'000; // until it is taken away
            }
        }
    }
    void RemoveEnemies()
    {
        for (const int record : m_Enemies)
            if (Creature(record).InUse && Creature(record).Alive)
                Creatures().TakeDamage(record, 1'000'000, 0, -1);
        m_Enemies.clear();
    }

    // --- What he is told.

    void Order()
    {
        constexpr uint16_t EVERYTHING = 0xFFFF, ON_MATE = 4, AT_GROUND = 0x800;
        const uint16_t cell = Packed(m_Goal), floor = Floor(m_Goal);
        const auto thing = static_cast<uint16_t>(m_nThing);
        switch (m_Task)
        {
        case GO:
            Send(ACTOR, m_Goal);
            break;
        case GO_HOME:
            Soldier(ACTOR).HomeX = m_Goal.x;
            Soldier(ACTOR).HomeY = m_Goal.y;
            Soldier(ACTOR).HomeLevel = m_Goal.z;
            Post(COMMAND_GO_HOME, {1 << ACTOR});
            break;
        case LAY_DOWN:
        case SET_CHARGE:
            Post(COMMAND_LAY_OR_TAKE, {ACTOR, cell, floor, thing});
            break;
        case TAKE:
            m_nThing = g_lpWorldItems->AddItem({.floor = {m_Goal.x, m_Goal.y, m_Goal.z - 1},
                .id = GEAR_CAMERA_BEACON,
                .itemClass = ITEM_TOOL});
            Post(COMMAND_LAY_OR_TAKE, {ACTOR, cell, floor, EVERYTHING});
            break;
        case SEARCH:
            g_lpZoneMap->grid.SetCellType(m_Goal.x, m_Goal.y, m_Goal.z - 1, CELL_CACHE);
            Post(COMMAND_SEARCH, {ACTOR, cell, floor});
            break;
        case USE_SWITCH:
            OrderSwitch();
            break;
        case GIVE:
            Post(COMMAND_GIVE_ITEM, {ACTOR, MATE, thing});
            break;
        case TREAT:
            Post(COMMAND_USE_HELD_ITEM, {ACTOR, cell, floor, ON_MATE});
            break;
        case USE_SKILL:
            Post(COMMAND_USE_SKILL_AT, {ACTOR, cell, floor});
            break;
        case FIRE_AT_PLACE:
            Post(COMMAND_FIRE_AT_GROUND, {1 << ACTOR, cell, static_cast<uint16_t>(AT_GROUND + floor)});
            break;
        case FIRE_AT_CAR:
            m_Goal = g_lpSprite->GetCell(g_lpCars->m_Cars[0]->FirstSprite());
            Post(COMMAND_FIRE_AT_CAR, {1 << ACTOR, 256 * EVENT_CLASS_CAR + 4, 0});
            break;
        default:;
        }
    }
    // In the walls, and in the chimney on the roof.
    void OrderSwitch()
    {
        constexpr uint16_t TOWARDS_MINUS_Y = 1, TOWARDS_MINUS_X = 2;
        constexpr std::array<std::array<int, 3>, 5> WALLS = {
            {{4, 3, 0}, {10, 5, 0}, {16, 6, 0}, {13, 11, 0}, {26, 3, ROOF_LEVELS}}};
        const auto& [column, row, rise] = WALLS.at(Draw(WALLS.size()));
        const uint16_t side = DrawChance(50) ? TOWARDS_MINUS_X : TOWARDS_MINUS_Y;
        m_Goal = side == TOWARDS_MINUS_X ? At(column + 1, row) : At(column, row + 1);
        m_Goal.z += rise;
        m_Switch = {At(column, row).x, At(column, row).y, m_Goal.z + 2};
        g_lpZoneMap->grid.SetCellType(m_Switch.x, m_Switch.y, m_Switch.z, CELL_SWITCH_UP);
        Post(COMMAND_GO_TO_SWITCH, {ACTOR, Packed(m_Goal), Floor(m_Goal), side});
    }

    // --- Whether he has done it.

    // Shots, rockets and grenades left, and those that cost nothing.
    int CountShots() const
    {
        const SoldierRecord& soldier = Soldier(ACTOR);
        const auto worth = [](int32_t index)
        {
            if (index == -1)
                return 0;
            const ItemRecord& item = Item(index);
            const int loaded = item.Magazine == -1 ? 0 : Item(item.Magazine).Rounds;
            const bool isShot = item.ItemClass == ITEM_GRENADE || item.ItemId == GUN_PIKE;
            return loaded + (item.ItemClass == ITEM_MAGAZINE ? item.Rounds : isShot ? 1 : 0);
        };
        return std::accumulate(soldier.Inventory.begin(), soldier.Inventory.end(),
            worth(soldier.ItemInHand) - m_pGame->m_Kits[ACTOR].m_nShotsFired,
            [&](int sum, int32_t index) { return sum + worth(index); });
    }
    bool HasFiredAtGoal(int targetBefore)
    {
        const int left = CountShots();
        if (std::exchange(m_nShotsLeft, left) <= left)
            return false;
        if (targetBefore != -1)
            return targetBefore == NO_UNIT;
        const float heading = AngleBetweenPoints(Squad().Position(ACTOR), FloorCentre(m_Goal));
        const float missing = std::abs(std::remainder(heading - SpriteOf(ACTOR).heading, 360.0F));
        return missing < (m_Task == FIRE_AT_CAR ? 30.0F : 8.0F);
    }
    bool IsDone(int targetBefore)
    {
        const SoldierRecord& soldier = Soldier(ACTOR);
        switch (m_Task)
        {
        case GO:
            return Squad().Cell(ACTOR) == m_Goal;
        case GO_HOME:
            return !soldier.Present || Squad().Cell(ACTOR) == m_Goal;
        case LAY_DOWN:
            return Item(m_nThing).ItemState == ITEM_LYING && DistanceOf(Item(m_nThing).cell, m_Goal) == 0;
        case SET_CHARGE:
            return Item(m_nThing).IsArmed && DistanceOf(Item(m_nThing).cell, m_Goal) == 0;
        case TAKE:
            return Item(m_nThing).OwnerSoldier == ACTOR;
        case SEARCH:
            return soldier.CurrentAction == ACTION_SEARCHING;
        case USE_SWITCH:
            return g_lpZoneMap->grid.GetCellType(m_Switch.x, m_Switch.y, m_Switch.z) != CELL_SWITCH_UP;
        case GIVE:
            return Item(m_nThing).OwnerSoldier == MATE;
        case TREAT:
            return Item(m_nThing).OwnerSoldier != ACTOR || Item(m_nThing).Rounds < m_nUses;
        case USE_SKILL:
            return soldier.Skill < soldier.MaxSkill;
        default:
            return HasFiredAtGoal(targetBefore) || (m_Task == FIRE_AT_CAR && !g_lpCars->m_Cars[0]->IsWhole());
        }
    }
    Outcome Watch()
    {
        constexpr int LONGEST_PEACE = 1200, IDLE = 150;
        const int comeAfter = Draw(60), goAfter = comeAfter + 100 + Draw(300), deselectedAfter = 1 + Draw(4);
        const bool hasBlows = m_bHasEnemies && DrawChance(30);
        const bool staysSelected = m_Task >= FIRE_AT_PLACE && DrawChance(30);
        m_nShotsLeft = CountShots();
        m_nUses = m_nThing == -1 ? 0 : Item(m_nThing).Rounds;
        bool isExcused = false;
        for (int turn = 0, idle = 0; turn < goAfter + LONGEST_PEACE && idle < IDLE; turn++)
        {
            if (turn == deselectedAfter && !staysSelected)
                Post(COMMAND_SELECT_GROUP, {1 << (8 + ACTOR), 0});
            if (turn == comeAfter && m_bHasEnemies)
                AddEnemies();
            if (turn == goAfter)
                RemoveEnemies();
            if (hasBlows && turn > comeAfter && turn < goAfter && Draw(60) == 0)
                Squad().ApplyDamage(ACTOR, static_cast<float>(Draw(360)), 10, DAMAGE_TEARING, -1, -1);
            const int targetBefore = Soldier(ACTOR).FireTarget;
            const int actionBefore = Soldier(ACTOR).CurrentAction;
            if (Run(1) != TICK_GOES_ON)
                return Outcome::Excused;
            Trace(turn);
            const SoldierRecord& soldier = Soldier(ACTOR);
            if (IsDone(targetBefore))
                return Outcome::Done;
            if (soldier.Dead)
                return Outcome::Excused;
            const bool isDelicate = m_Task == SEARCH || m_Task == GIVE || m_Task == USE_SKILL;
            isExcused |= isDelicate && soldier.CurrentAction == ACTION_KNOCKED_BACK;
            // The mate was busy, or has gone.
            isExcused |= (actionBefore == ACTION_GO_GIVE || actionBefore == ACTION_PICK_UP) &&
                         soldier.CurrentAction == ACTION_IDLE;
            const bool rests = soldier.CurrentAction == ACTION_IDLE && soldier.PendingOrder == -1;
            idle = rests && turn > goAfter ? idle + 1 : 0;
        }
        return isExcused ? Outcome::Excused : Outcome::Lost;
    }
    void Trace(int turn) const
    {
        if (!m_bTraced)
            return;
        const SoldierRecord& soldier = Soldier(ACTOR);
        const CellPoint cell = Squad().Cell(ACTOR), order = soldier.OrderCell(), work = soldier.ActionCell();
        const auto column = [](const CellPoint& at) { return at.x == -1 ? -1 : at.x - SmallMap::LEFT; };
        const auto row = [](const CellPoint& at) { return at.y == -1 ? -1 : at.y - SmallMap::TOP; };
        std::string line =
            "at " + std::to_string(column(cell)) + "," + std::to_string(row(cell)) + "," +
            std::to_string(cell.z) + " action " + std::to_string(soldier.CurrentAction) + " animation " +
            std::to_string(soldier.CurrentSlot ? soldier.CurrentSlot->Number : -1) +
            (soldier.ActionLock ? " locked" : "") + " order " + std::to_string(soldier.PendingOrder) +
            " to " + std::to_string(column(order)) + "," + std::to_string(row(order)) + " work " +
            std::to_string(column(work)) + "," + std::to_string(row(work)) + " thing " +
            std::to_string(soldier.PutDownItem) + " fires at " + std::to_string(soldier.FireTarget) +
            " wants " + std::to_string(soldier.TargetMonster) + " last " +
            std::to_string(soldier.LastTarget) + " attacker " + std::to_string(soldier.DeferredTarget) +
            " holds " + std::to_string(soldier.HeldWeaponClass);
        if (line != m_LastLine)
            std::printf("%4d %s\n", turn, line.c_str());
        m_LastLine = line;
    }

    std::minstd_rand m_Random;
    Task m_Task = GO;
    bool m_bHasEnemies = true;
    CellPoint m_Start;
    CellPoint m_Goal;
    CellPoint m_Switch;
    int m_nThing = -1;
    int m_nUses = 0;
    int m_nShotsLeft = 0;
    std::vector<int> m_Enemies;
    mutable std::string m_LastLine;
};

// LONG_MISSIONS=1 plays many battles, and tells what was lost; SEED=12 plays one alone and tells all of it.
TEST_F(KeptOrdersTest, WhoIsLeftAloneDoesWhatHeWasTold)
{
    const auto ask = [](const char* name, int otherwise)
    {
        const char* const text = std::getenv(name);
        return text ? std::atoi(text) : otherwise;
    };
    if (const int seed = ask("SEED", -1); seed != -1)
    {
        m_bTraced = true;
        std::printf("%s with %s\n", TASK_NAMES[TaskOf(seed)], WeaponOf(seed).name);
        EXPECT_NE(Play(seed, ask("PEACE", 0) == 0), Outcome::Lost);
        return;
    }
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP() << "LONG_MISSIONS=1 plays it";

    struct Count
    {
        int played = 0, lost = 0, excused = 0;
    };
    std::map<std::string, Count> byTask, byWeapon;
    std::map<std::string, std::string> seeds;
    const int first = ask("FIRST", 0), battles = ask("BATTLES", 1680);
    for (int seed = first; seed < first + battles; seed++)
    {
        const std::string task = TASK_NAMES[TaskOf(seed)], weapon = WeaponOf(seed).name;
        const Outcome outcome = Play(seed);
        for (Count* const count : {&byTask[task], &byWeapon[weapon]})
        {
            count->played++;
            count->lost += outcome == Outcome::Lost;
            count->excused += outcome == Outcome::Excused;
        }
        if (outcome == Outcome::Lost)
        {
            const bool isFault = Play(seed, false) == Outcome::Done;
            seeds[task] += " " + std::to_string(seed) + (isFault ? "" : "(also in peace)");
            std::printf(
                "%d: %s with %s%s\n", seed, task.c_str(), weapon.c_str(), isFault ? "" : ", also in peace");
            std::fflush(stdout);
        }
    }
    for (const auto& counts : {byTask, byWeapon})
        for (const auto& [name, count] : counts)
            std::printf("%-16s lost %3d of %3d, %d excused\n", name.c_str(), count.lost,
                count.played - count.excused, count.excused);
    for (const auto& [task, list] : seeds)
        std::printf("%s:%s\n", task.c_str(), list.c_str());
    EXPECT_TRUE(seeds.empty());
}
