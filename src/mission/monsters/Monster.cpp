/*
 * Maps sprites to creature records, tells whether their owners are still in play, and decides
 * whether a hit counts. The table indexed by sprite is the shared state: FindRecord reads it, and
 * the pointer lookups and the status query build on that. TakeDamage starts from a record number
 * instead and leaves the actual wounding to the class of the creature's kind.
 */
#include "mission/monsters/Monster.h"

#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"

CMonster* g_lpMonster = nullptr;

CMonster::CMonster()
{
    // Zero is a valid record number, so a slot without a creature must hold -1.
    m_CreatureIds.fill(-1);
}

CMonster::~CMonster() = default;

int CMonster::FindRecord(int sprite) const
{
    return sprite >= 0 && sprite < SPRITE_SLOTS ? m_CreatureIds[sprite] : -1;
}

MonsterRecord* CMonster::FindCreature(int sprite)
{
    const int record = FindRecord(sprite);
    return record == -1 ? nullptr : &m_Records[record];
}

const MonsterRecord* CMonster::FindCreature(int sprite) const
{
    const int record = FindRecord(sprite);
    return record == -1 ? nullptr : &m_Records[record];
}

bool CMonster::GetCreatureInfo(int sprite, int* stance, int* moving, int* firing) const
{
    // It returns true so that it can close an && chain: the outputs are written only after every
    // check before it has held.
    const auto tell = [&](int itsStance, int moves, int fires)
    {
        if (stance)
            *stance = itsStance;
        if (moving)
            *moving = moves;
        if (firing)
            *firing = fires;
        return true;
    };
    if (const MonsterRecord* const creature = FindCreature(sprite))
        return creature->InUse && creature->Alive &&
               tell(creature->Stance, creature->MovingAnimation, creature->FiringAnimation);
    const int index = g_lpPlayerCharacter->FindBySprite(sprite);
    if (index == -1)
        return false;
    const SoldierRecord& soldier = g_lpPlayerCharacter->Soldiers()[index];
    return soldier.IsInPlay() && tell(soldier.Stance, soldier.AnimMoves, soldier.AnimFires);
}

bool CMonster::IsMonsterAlive(int record) const
{
    const MonsterRecord& creature = m_Records[record];
    return creature.Alive && creature.hSprite != -1 && ClassOf(record).IsAlive(record);
}

bool CMonster::TakeDamage(int record, int damage, int kind, int attacker)
{
    // True means that this hit killed nobody, so further hits on a creature whose death is already
    // reported end here.
    if (m_DeathReported[record] || (damage == 0 && kind == DAMAGE_TEARING))
        return true;
    // A blow only brings back the soldier who wears its shape.
    if (const int wearer = m_Records[record].PowerSoldier; wearer != -1)
    {
        EndPower(wearer);
        return true;
    }
    return IsMonsterAlive(record) && ClassOf(record).TakeDamage(record, damage, kind, attacker);
}
