// What creatures tell all machines. Whatever does not fit is dropped everywhere.

#include "mission/monsters/MonsterCommands.h"

#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>

// Both ends of the creature commands. The handlers take a CommandRecord apart, check its numbers
// against the state of this machine and return silently when one does not fit, before CMonster or
// the world items change anything. PostWeaponDrop is the sending end for guns: it draws whether a
// gun falls, packs cell, level, model and magazines into three operands and posts them, and
// DropWeapon unpacks them in the same layout.
void LetCreatureDie(const CommandRecord& command)
{
    // SendDeathMessage packs 256 * record + type: 256 * 5 + 3 = 1283, and the shift gives 5 again.
    const int record = command.operands[0] >> 8;
    // -1 travels as 65535. The cast brings the sign back; without it the tests below would refuse
    // a death without animation or killer.
    const int animation = static_cast<int16_t>(command.operands[1]);
    const int killer = static_cast<int16_t>(command.operands[3]);
    if (record >= MAX_MONSTERS || !g_lpMonster->m_Records[record].InUse)
        return;
    const auto animations = std::ssize(g_lpMonster->ClassOf(record).Table().animations);
    const auto soldiers = std::ssize(g_lpPlayerCharacter->Soldiers());
    if (animation >= -1 && animation < animations && killer >= -1 && killer < soldiers)
        g_lpMonster->OnMonsterKilled(record, animation, command.operands[2], killer);
}

void BringBackGroup(const CommandRecord& command)
{
    const int slot = command.operands[0];
    // CMonster::BringBackGroup empties the slot, so a repeated command for it ends here.
    if (slot >= std::ssize(g_lpMonster->m_PendingSpawns) || g_lpMonster->m_PendingSpawns[slot].Type == -1)
        return;
    const GameRandScope scope(g_nTickCounter); // everybody chooses the same place
    g_lpMonster->BringBackGroup(slot);
}

// --- Guns that the dead let go.

struct DroppedGun
{
    int kind; // of the model in the hand
    int weapon;
};
static constexpr DroppedGun DROPPED_GUNS[] = {{2, 15}, {3, 10}, {6, 24}, {8, 7}, {11, 21}};

// Whether there is something to take is drawn alike on every machine.
void PostWeaponDrop(const MonsterRecord& creature, int killer)
{
    constexpr int FEWEST_MAGAZINES = 2;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    if (killer < 0 || killer >= std::ssize(soldiers) || !IsPlayersSoldier(soldiers[killer].SoldierKind))
        return;
    // The sprite is part of the seed, so two creatures that fall under the same posted seed get
    // different ones.
    const GameRandScope scope(g_nLastPostedSeed + static_cast<uint32_t>(creature.hSprite));
    if (GameRand() % 2 == 0)
        return;
    const CellPoint cell = CellOfSprite(creature.hSprite);
    const int magazines = FEWEST_MAGAZINES + GameRand() % 2;
    // The second operand holds two numbers: z 3 and model 8 give 256 * 2 + 8 = 520, which
    // DropWeapon splits into 2 and 8.
    g_lpNetwork->PostOutcome(COMMAND_DROP_WEAPON,
        {PackedCell(cell), static_cast<uint16_t>(256 * (cell.z - 1) + creature.GunModelKind),
            static_cast<uint16_t>(magazines)});
}

void DropWeapon(const CommandRecord& command)
{
    constexpr int MOST_DROPS = 40;
    const CellPoint floor = UnpackedCell(command.operands[0], command.operands[1] >> 8);
    const auto gun = std::ranges::find(DROPPED_GUNS, command.operands[1] & 255, &DroppedGun::kind);
    if (gun == std::end(DROPPED_GUNS) || g_lpMonster->m_nWeaponsDropped >= MOST_DROPS ||
        !IsOpenFloor(g_lpZoneMap->grid, floor.x, floor.y, floor.z))
        return;
    // Counted after the checks, so a refused drop uses up none of the 40. The count goes into the
    // state hash.
    g_lpMonster->m_nWeaponsDropped++;
    g_lpWorldItems->LayGun(gun->weapon, floor, command.operands[2]);
}
