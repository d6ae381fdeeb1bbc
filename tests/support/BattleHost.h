/*
 * Sets up small fights on a test map, arms the squad, sends enemies and prints what the soldiers
 * do. StartBattle comes first, because it starts the mission on whose squad and items the other
 * methods work, and empties the list of enemies. SendEnemy fills that list, and KillEnemies goes
 * through it.
 */
#pragma once

#include "campaign/ItemNumber.h"
#include "mission/weapons/WorldItems.h"
#include "support/CreatureHost.h"

#include <cstdlib>
#include <map>

struct Weapon
{
    const char* name;
    int itemClass;
    int id;
    // The id of the magazine, or 0 where there is none to carry, as for the tube and the grenades.
    int ammunition;
};
// Indices into WEAPONS, so both have to keep the same order: GRENADES is 13, and so is the row of
// the grenades.
enum
{
    PISTOL,
    RIFLE,
    SHOTGUN,
    MINIGUN,
    TUBE,
    ROCKETS,
    LAUNCHER,
    BEAM,
    BORER,
    RING_GUN,
    PLASMA_GUN,
    FLAMES,
    EMBER_GUN,
    GRENADES,
};
constexpr Weapon WEAPONS[] = {{"pistol", ITEM_PISTOL, GUN_TINKER, GEAR_TINKER_MAGAZINE},
    {"rifle", ITEM_RIFLE, GUN_WARDEN, GEAR_RIFLE_MAGAZINE}, {"shotgun", ITEM_RIFLE, GUN_KETTLE, GEAR_SHELLS},
    {"minigun", ITEM_HEAVY_GUN, GUN_SWARM, GEAR_SWARM_HOPPER}, {"tube", ITEM_LAUNCHER, GUN_PIKE, 0},
    {"rockets", ITEM_LAUNCHER, GUN_HALBERD, GEAR_HALBERD_ROCKET},
    {"launcher", ITEM_HEAVY_GUN, GUN_TOAD, GEAR_LAUNCHER_DRUM},
    {"beam", ITEM_HEAVY_GUN, GUN_HERON, GEAR_HERON_CELL}, {"borer", ITEM_DEVICE, GUN_CHOIR, GEAR_CHOIR_PHIAL},
    {"ring gun", ITEM_DEVICE, GUN_HALO, GEAR_HALO_PHIAL},
    {"plasma gun", ITEM_DEVICE, GUN_LODESTAR, GEAR_LODESTAR_PHIAL},
    {"flames", ITEM_HEAVY_GUN, GUN_STOKER, GEAR_OIL_TANK},
    {"ember gun", ITEM_DEVICE, GUN_CENSER, GEAR_CENSER_TANK}, {"grenades", ITEM_GRENADE, GEAR_GRENADE, 0}};

// MONSTER_FAITHFUL stands here twice, so an even draw from the six gives it one time in three.
inline constexpr std::array ATTACKERS = {
    MONSTER_FAITHFUL, MONSTER_FAITHFUL, MONSTER_INITIATE, MONSTER_KINDRED, MONSTER_SATYR, MONSTER_SPAWN};

// Small fights, drawn by a number: people who take a lot, and enemies who come and go.
class BattleHost : public CreatureHost
{
protected:
    // What the caller of the test has set.
    static int Ask(const char* name, int otherwise)
    {
        const char* const text = std::getenv(name);
        // A variable that is set but holds no number gives 0 and not the default.
        return text ? std::atoi(text) : otherwise;
    }

    void StartBattle(const MapRows& rows, uint32_t seed, std::vector<int> squad)
    {
        m_Agree = [](CGameState& game) // on a mission without an end
        {
            game.m_TrainingOptions[TRAINING_TIME] = 100'000;
            game.m_TrainingOptions[TRAINING_RETURN] = 1;
        };
        m_Enemies.clear();
        StartOnMap(rows, {.mission = MISSION_TRAINING, .seed = seed, .squad = std::move(squad)});
        // Seeded once more behind the start, so that the fight begins at this seed however many
        // numbers the start has drawn.
        SeedGameRand(seed);
        Run(2);
    }

    int Carry(int soldier, int itemClass, int id, bool inHand = false) const
    {
        SoldierRecord& carrier = Soldier(soldier);
        carrier.CarryCapacity = 100;
        EXPECT_TRUE(g_lpWorldItems->PickUpItem(itemClass, id, soldier, -1, inHand));
        const auto isIt = [&](int32_t index)
        { return index != -1 && Item(index).ItemClass == itemClass && Item(index).ItemId == id; };
        // Found by class and id, in the hand first and then in the first slot that fits. With
        // several of a kind this may be an earlier one. The item has to be in one of these places,
        // since the search result is used as it is.
        return isIt(carrier.ItemInHand) ? carrier.ItemInHand : *std::ranges::find_if(carrier.Inventory, isIt);
    }
    void Arm(int soldier, const Weapon& weapon, int spares, bool inHand) const
    {
        const int gun = Carry(soldier, weapon.itemClass, weapon.id, inHand);
        // Grenades are their own ammunition: with three spares he carries four, and nothing is
        // loaded.
        const bool isGrenade = weapon.itemClass == ITEM_GRENADE;
        for (int i = 0; i < spares; i++)
            if (isGrenade)
                Carry(soldier, weapon.itemClass, weapon.id);
            else if (weapon.ammunition != 0)
                Carry(soldier, ITEM_MAGAZINE, weapon.ammunition);
        if (!isGrenade)
            Squad().LoadFreshMagazine(soldier, gun);
    }
    void EmptyPockets(int soldier) const
    {
        // Clears only his references; the items themselves are neither dropped nor deleted.
        Soldier(soldier).Inventory = AllEmpty<INVENTORY_SLOTS>();
        Soldier(soldier).ItemInHand = -1;
    }

    void SendEnemy(MonsterType type, const CellPoint& cell, int health)
    {
        // Where nobody can stand no one is sent, so a call does not promise an enemy.
        if (!CMonster::CanStandOn(cell))
            return;
        for (const int record : AddGroup(cell, {.type = type, .count = 1, .behaviour = BEHAVIOUR_ATTACK}))
        {
            Creature(record).Health = health;
            m_Enemies.push_back(record);
        }
    }
    void KillEnemies()
    {
        for (const int record : m_Enemies)
            if (Creature(record).InUse && Creature(record).Alive)
                Creatures().TakeDamage(record, 1'000'000, 0, -1);
    }

    static std::string Tell(const CellPoint& cell)
    {
        return cell.x < SmallMap::LEFT
                   ? std::string("nowhere")
                   : std::to_string(cell.x - SmallMap::LEFT) + "," + std::to_string(cell.y - SmallMap::TOP) +
                         "," + std::to_string(cell.z);
    }
    // Whenever something about him has changed.
    void Trace(int turn, int soldier)
    {
        const SoldierRecord& record = Soldier(soldier);
        std::string line = "at " + Tell(Squad().Cell(soldier)) + ", order to " + Tell(record.OrderCell()) +
                           ", works at " + Tell(record.ActionCell());
        const std::pair<const char*, int> values[] = {{"action", record.CurrentAction},
            {"animation", record.CurrentSlot ? record.CurrentSlot->Number : -1},
            {"locked", record.ActionLock}, {"order", record.PendingOrder}, {"thing", record.PutDownItem},
            {"fires at", record.FireTarget}, {"sent against", record.TargetMonster},
            {"attacker", record.DeferredTarget}, {"holds", record.HeldWeaponClass}};
        for (const auto& [name, value] : values)
            line += std::string(", ") + name + " " + std::to_string(value);
        if (std::exchange(m_LastLines[soldier], line) != line)
            std::printf("%4d %d %s\n", turn, soldier, line.c_str());
    }

    std::vector<int> m_Enemies;

private:
    std::map<int, std::string> m_LastLines;
};
