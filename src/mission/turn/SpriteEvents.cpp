#include "mission/turn/SpriteEvents.h"

#include "mission/level/PlayfieldAnims.h"
#include "mission/squad/PlayerCharacter.h"

#include <utility>

static const SoldierRecord* SoldierOf(int slot, int* index = nullptr)
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    for (size_t i = 0; i < soldiers.size(); i++)
        if (slot != -1 && soldiers[i].hSprite == slot)
        {
            if (index)
                *index = static_cast<int>(i);
            return &soldiers[i];
        }
    return nullptr;
}

SquadSprite CSpriteEvents::FindSquadSprite(int slot) const
{
    SquadSprite found;
    if (const SoldierRecord* soldier = SoldierOf(slot, &found.squadIndex))
    {
        found.own = soldier->SoldierKind == SOLDIER_OWN;
        found.weaponClass = soldier->HeldWeaponClass;
    }
    return found;
}

int CSpriteEvents::GetSquadSlot(int squadIndex) const
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    return squadIndex >= 0 && squadIndex < std::ssize(soldiers) ? soldiers[squadIndex].hSprite : -1;
}

bool CSpriteEvents::CanSeeCreature(int /*slot*/, int /*target*/) const
{
    return false;
}

bool CSpriteEvents::UsesAltShotSound(int /*slot*/)
{
    return false;
}

void CSpriteEvents::SetUnitStance(int /*slot*/, int /*stance*/) {}

bool CSpriteEvents::RaiseEvent(int slot, ScriptEvent event)
{
    if (event == EVENT_MAP)
        g_lpPlayfieldAnims->OnEvent(slot, 0, 0, 0, 0, -1);
    return false;
}

bool CSpriteEvents::GetSoldier(int slot, SoldierLook& look) const
{
    int index = -1;
    const SoldierRecord* soldier = SoldierOf(slot, &index);
    if (!soldier)
        return false;
    look.squadIndex = index;
    look.kind = soldier->SoldierKind;
    look.action = soldier->CurrentAction;
    look.stance = soldier->Stance;
    look.out = soldier->Dead != 0;
    look.stepping = soldier->AnimMoves != 0 && soldier->CueCounter == 0;
    look.selected = soldier->Selected != 0;
    look.nameLabel = soldier->NameLabel.get();
    look.nameLabelWidth = soldier->NameLabelWidth;
    look.health = soldier->Health;
    look.maximumHealth = soldier->MaxHealth;
    return true;
}

bool CSpriteEvents::GetCreature(int /*slot*/, CreatureLook& /*look*/) const
{
    return false;
}

int CSpriteEvents::FindCarBySprite(int /*slot*/) const
{
    return -1;
}
