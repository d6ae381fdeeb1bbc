#pragma once

#include "mission/squad/CommandedSoldiers.h"
#include "support/BattleHost.h"
#include "support/HastyPlayer.h"

// Battles of a whole squad with all guns and gifts, led by somebody who clicks wherever he likes, while
// enemies come and go.
class SquadBattle : public BattleHost
{
protected:
    static constexpr int MEMBERS = 4;
    template <class T> using OfEach = std::array<T, MEMBERS>;

    // The battle of that number: what went wrong, or nothing.
    virtual std::string Play(uint32_t seed) = 0;
    // Few every time; LONG_MISSIONS=1 plays many, and SEED=12 one alone, with all that happens in it.
    void PlayMany(int few)
    {
        if (const int seed = Ask("SEED", -1); seed != -1)
        {
            m_bTraced = true;
            EXPECT_EQ(Play(seed), "");
            return;
        }
        const int first = Ask("FIRST", 0);
        const int battles = Ask("BATTLES", std::getenv("LONG_MISSIONS") ? 1000 : few);
        for (int seed = first; seed < first + battles; seed++)
            if (const std::string fault = Play(seed); !fault.empty())
            {
                ADD_FAILURE() << "SEED=" << seed << ": " << fault;
                std::fflush(stdout);
            }
    }

    // All gifts at once, and twice as many guns as hands.
    void Equip(int soldier, HastyPlayer& player)
    {
        constexpr std::array KINDS = {POWER_CONFUSE, POWER_CONFUSE, POWER_DISPLACE, POWER_ASSAULT};
        constexpr int STRONG = 30'000;
        SoldierRecord& record = Soldier(soldier);
        record.MaxHealth = STRONG;
        record.Health = STRONG / (1 + player.Draw(6));
        record.PowerKind = KINDS.at(player.Draw(KINDS.size()));
        record.PowerEnergy.fill(FULL_ENERGY);
        record.Speciality = player.Draw(SPECIALITY_TOUGH + 1);
        record.Skill = record.MaxSkill = 100;
        record.PowerBase = 10;
        EmptyPockets(soldier);
        for (const int i : {0, 1})
        {
            const Weapon& weapon = WEAPONS[player.Draw(std::size(WEAPONS))];
            Arm(soldier, weapon, 4, i == 0);
            record.QuickItemClass.at(i) = weapon.itemClass;
            record.QuickItemType.at(i) = weapon.id;
        }
        Arm(soldier, WEAPONS[GRENADES], 2, false);
        Carry(soldier, ITEM_MEDICINE, GEAR_MEDIKIT);
        m_Things.push_back(Carry(soldier, ITEM_TOOL, GEAR_CAMERA_BEACON));
        for (const int32_t item : record.Inventory)
            if (item != -1 && Item(item).ItemClass <= ITEM_HEAVY_GUN)
                m_Things.push_back(item);
        Squad().EquipHeldItem(soldier);
        Squad().RegroupInventory(soldier);
    }

    void Disturb(HastyPlayer& player)
    {
        const int soldier = player.Draw(MEMBERS);
        if (player.IsLucky(40))
            Squad().ApplyDamage(soldier, static_cast<float>(player.Draw(360)), 10, DAMAGE_TEARING, -1, -1);
        else if (player.IsLucky(40))
            KillEnemies();
        else
        {
            const CellPoint floor = player.Pick(m_Floors);
            SendEnemy(ATTACKERS.at(player.Draw(ATTACKERS.size())), {floor.x, floor.y, floor.z + 1},
                player.IsLucky(50) ? 100'000 : 60);
        }
    }

    // What the player has ordered in the last turn.
    void TraceCommands(int turn) const
    {
        for (const CommandRecord& command : ReadFrame(m_Frames.back()))
            if (command.type < COMMAND_CREATURE_DIES)
                std::printf("%4d command %u: %d %d %d %d\n", turn, command.type, command.operands[0],
                    command.operands[1], command.operands[2], command.operands[3]);
    }

    bool m_bTraced = false;
    std::vector<CellPoint> m_Floors; // where somebody can stand
    std::vector<int> m_Things;       // that nobody uses up
};
