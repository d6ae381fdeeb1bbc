#pragma once

#include "mission/monsters/Monster.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PowerTable.h"
#include "support/SquadHost.h"

// A mission on a small map where a test puts creatures.
class CreatureHost : public SquadHost
{
protected:
    CMonster& Creatures() const { return *m_pLocation->m_pMonsters; }
    MonsterRecord& Creature(int record) const { return Creatures().m_Records[record]; }
    CellPoint CellOfCreature(int record) const
    {
        const WorldPoint at = g_lpSprite->GetPosition(Creature(record).hSprite);
        return {CellOf(at.x), CellOf(at.y), RoundedLevel(at.z)};
    }
    // Something of the mission's, as a sprite that nobody sees.
    int PutObject(const CellPoint& cell) const
    {
        const int sprite = m_pSprites->CreateSprite({.position = FloorCentre(cell)}, {});
        m_pSprites->SetCell(sprite, cell.x, cell.y, cell.z);
        return sprite;
    }
    // A group that is awake, stays where it is and looks north: the records of those who had room.
    std::vector<int> AddGroup(const CellPoint& cell, const NewGroup& request) const
    {
        std::vector<int> records;
        MonsterGroup* const group = Creatures().CreateGroupAt(
            request, {static_cast<float>(cell.x * CELL_SIZE), static_cast<float>(cell.y * CELL_SIZE),
                         static_cast<float>(cell.z * LEVEL_HEIGHT)});
        if (!group)
            return records;
        CMonster::ActivateGroup(*group);
        for (const GroupMember& member : group->Members)
        {
            g_lpSprite->SetAngles(Creature(member.Record).hSprite, 0, 0);
            Creature(member.Record).Heading = 0;
            records.push_back(member.Record);
        }
        return records;
    }
    std::vector<int> AddCultists(const CellPoint& cell, int count) const
    {
        return AddGroup(cell, {.type = MONSTER_FAITHFUL, .count = count, .behaviour = BEHAVIOUR_STAY});
    }
    int AddCivilian(const CellPoint& cell, int variant) const
    {
        const std::vector<int> records = AddGroup(
            cell, {.type = MONSTER_CIVILIAN, .count = 1, .behaviour = BEHAVIOUR_STAY, .variant = variant});
        return records.empty() ? -1 : records.front();
    }
    // The soldier looks like an Initiate, and walks like one.
    void TakeShape(int soldier = 0)
    {
        constexpr int CONFUSES = 0;
        Soldier(soldier).PowerKind = CONFUSES;
        Soldier(soldier).PowerEnergy.fill(100);
        PrepareForms();
        EndShape(soldier);
        EXPECT_TRUE(RunUntil([&] { return Soldier(soldier).PendingPower != 0; }));
    }
    void EndShape(int soldier = 0) // by the same key
    {
        Post(COMMAND_USE_POWER, {static_cast<uint16_t>(soldier), 0, 0xFFFF, 0});
    }
    // To the soldier, by his power.
    void CallMates(int soldier = 0)
    {
        Soldier(soldier).PowerKind = POWER_DISPLACE;
        Soldier(soldier).PowerEnergy.fill(FULL_ENERGY);
        Post(COMMAND_USE_POWER, {static_cast<uint16_t>(soldier), 0, 0xFFFF, 0});
        EXPECT_TRUE(RunUntil([&] { return Soldier(soldier).IsUsingPower(); }));
        EXPECT_TRUE(RunUntil([&] { return !Soldier(soldier).IsUsingPower(); }));
    }
    int AddCultist(const CellPoint& cell) const // -1: there is no room
    {
        const std::vector<int> records = AddCultists(cell, 1);
        return records.empty() ? -1 : records.front();
    }
};
