// The squad in a saved mission.

#include "campaign/SavedFields.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "services/SavedState.h"

#include <algorithm>
#include <cmath>

namespace
{

// Save puts this in front of everything else and Load compares it first, so a block that begins
// differently is refused before any member of the squad has been touched.
constexpr std::string_view TAG = "PLAYER CHARACTER CLASS";

// Both PassKit overloads share one name so that PassBehindDeath can call either: the kind of pass
// it was given decides whether an item is written or read. Each byte-sized number takes up a whole
// 32-bit field in the save.
void PassKit(const FieldWriter& pass, const KitItem& item)
{
    pass(int32_t{item.m_nClass});
    pass(int32_t{item.m_nId});
}
// Narrowing keeps the low eight bits only: 200 comes back as 200, but a stored 300 would come back
// as 44.
void PassKit(const FieldReader& pass, KitItem& item)
{
    item.m_nClass = static_cast<uint8_t>(pass.in.I32());
    item.m_nId = static_cast<uint8_t>(pass.in.I32());
}

// The order of these lines is the layout of the save. Writing and reading share one body, so a
// field moved or added here moves in both directions at once, and older saves no longer line up.
template <class Pass, class Soldier> void PassBeforeDeath(const Pass& pass, Soldier& soldier)
{
    pass(soldier.DelayedHealthTicks);
    pass(soldier.DelayedHealth);
    pass(soldier.StartHealth);
    pass(soldier.AimState);
    pass(soldier.Team);
    pass(soldier.AutoUse);
    pass(soldier.HoldsPlace);
    pass(soldier.Retaliating);
    pass(soldier.ActionLock);
    pass(soldier.Present);
}

// Carries on directly after the field for Dead, which Save and Load treat differently and
// therefore handle between the two halves. The Unused stretches keep their place in the layout and
// belong to no member.
template <class Pass, class Soldier> void PassBehindDeath(const Pass& pass, Soldier& soldier)
{
    pass.Unused(4);
    pass(soldier.WeaponRange);
    pass(soldier.ZoneAtCreation);
    pass(soldier.Stance);
    pass(soldier.Health);
    pass(soldier.MaxHealth);
    pass.Unused(8);
    pass(soldier.Speciality);
    pass(soldier.Skill);
    pass(soldier.PowerBase);
    pass(soldier.SkillRecoveryTicks);
    pass(soldier.MaxSkill);
    pass(soldier.SkillRecoveryInterval);
    pass.Unused(4);
    pass(soldier.Female);
    pass(soldier.HeldWeaponClass);
    pass(soldier.CachedWeaponClass);
    pass(soldier.Level);
    pass(soldier.Wounded);
    pass(soldier.PowerLevel);
    pass(soldier.PowerKind);
    pass.Unused(16);
    PassAll(pass, soldier.PowerEnergy);
    pass(soldier.Panic);
    pass(soldier.OrderReady);
    pass(soldier.Victim);
    pass(soldier.Panicking);
    PassAll(pass, soldier.Inventory);
    PassAll(pass, soldier.StackGroup);
    pass(soldier.CarryCapacity);
    pass(soldier.SelectedGroup);
    pass(soldier.ItemInHand);
    for (auto& item : soldier.RosterKit)
        PassKit(pass, item);
    pass.Unused(8);
}

// These numbers choose a row of some table or divide something.
bool IsSound(const SoldierRecord& soldier)
{
    // Stack groups are numbered like inventory slots, with -1 for none.
    const auto isGroup = [](int32_t group) { return IsWithin(group, -1, INVENTORY_SLOTS - 1); };
    // RosterSlot counts from 1, with -1 for a soldier outside the roster; 0 is refused because
    // CreditKill subtracts one to find the member. The comparison for MaxHealth turns into a
    // number: somebody real needs at least 1, while an empty place may have 0. ZoneAtCreation is
    // measured against the current level, so the level's zones have to be loaded before this is
    // asked.
    return IsWithin(soldier.SoldierKind, SOLDIER_OWN, SOLDIER_NOBODY) &&
           IsWithin(soldier.RosterSlot, -1, CGameState::MEMBERS) && soldier.RosterSlot != 0 &&
           IsWithin(soldier.Team, 0, 9) && IsWithin(soldier.VoiceBase, -1, 9999) &&
           IsWithin(soldier.ArmourVariant, 1, 6) &&
           IsWithin(soldier.ZoneAtCreation, -1, static_cast<int32_t>(g_lpLevel->m_Zones.size()) - 1) &&
           soldier.MaxHealth >= (soldier.SoldierKind != SOLDIER_NOBODY) &&
           IsWithin(soldier.PowerKind, 0, 4) && IsWithin(soldier.PowerLevel, 0, 2) &&
           IsWithin(soldier.HeldWeaponClass, 0, HELD_THROWABLE) &&
           IsWithin(soldier.CachedWeaponClass, 0, HELD_THROWABLE) &&
           std::ranges::all_of(soldier.Inventory, IsItemOrNone) && IsItemOrNone(soldier.ItemInHand) &&
           IsItemOrNone(soldier.StowedWeapon) && IsItemOrNone(soldier.ArmourItem) &&
           std::ranges::all_of(soldier.StackGroup, isGroup) && isGroup(soldier.SelectedGroup) &&
           std::isfinite(soldier.ThrowHeading) && std::isfinite(soldier.ThrowElevation) &&
           std::isfinite(soldier.ThrowSpeed);
}

} // namespace

// Goes through the places in order and writes no count, so Load has to find as many places in
// Soldiers() as there were here.
void CPlayerCharacter::Save(ByteWriter& out) const
{
    WriteTag(out, TAG);
    const FieldWriter pass{out};
    pass(m_nActive);
    pass(m_nLocalTeam);
    for (const SoldierRecord& soldier : Soldiers())
    {
        PassBeforeDeath(pass, soldier);
        pass(soldier.Dead);
        PassBehindDeath(pass, soldier);
    }
}

bool CPlayerCharacter::Load(ByteReader& in)
{
    if (!ReadTag(in, TAG))
        return false;
    const FieldReader pass{in};
    pass(m_nActive);
    pass(m_nLocalTeam);
    for (SoldierRecord& soldier : Soldiers())
    {
        // Fields that the save does not carry must not survive from whoever held this place
        // before.
        soldier = {};
        PassBeforeDeath(pass, soldier);
        // Steps over what Save wrote for Dead, so the fresh record's own value stands and the
        // fields behind it still line up.
        pass.Unused(4);
        PassBehindDeath(pass, soldier);
    }
    // A save that ends too early is reported only here, when the whole squad has already been
    // overwritten.
    return in.Ok();
}

void CPlayerCharacter::SaveWhole(ByteWriter& out) const
{
    const StateWriter pass{out};
    pass(static_cast<const SquadState&>(*this));
    for (const SoldierRecord& soldier : Soldiers())
        pass(soldier.SoldierKind, soldier.ShortName, soldier.SkinName, soldier.SpriteSkinName,
            static_cast<const SoldierState&>(soldier));
}

bool CPlayerCharacter::LoadWhole(ByteReader& in)
{
    const StateReader pass{in};
    pass(static_cast<SquadState&>(*this));
    for (SoldierRecord& soldier : Soldiers())
    {
        // Names and kind are passed one by one because the cast hands over only the SoldierState
        // part of the record. The order must match SaveWhole.
        pass(soldier.SoldierKind, soldier.ShortName, soldier.SkinName, soldier.SpriteSkinName,
            static_cast<SoldierState&>(soldier));
        // Sprite numbers belong to the run that made them, so each soldier starts with none.
        soldier.hSprite = soldier.CorpseSprite = -1;
        // Reading is checked first, so that values from a failed read are not judged. The first
        // bad soldier ends the loading, with those before him already replaced.
        if (!in.Ok() || !IsSound(soldier))
            return false;
    }
    return true;
}
