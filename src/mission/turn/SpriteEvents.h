#pragma once

#include "render/SpriteGame.h"
#include "render/SpriteLooks.h"

// What the sprites' scripts and their painting ask of a mission: each question goes straight to the one who
// knows the answer.
class CSpriteEvents : public CSpriteGame, public CSpriteLooks
{
public:
    SquadSprite FindSquadSprite(int slot) const override;
    int GetSquadSlot(int squadIndex) const override;
    bool CanSeeCreature(int slot, int target) const override;
    bool UsesAltShotSound(int slot) const override;
    void SetUnitStance(int slot, int stance) override;
    bool RaiseEvent(int slot, ScriptEvent event) override;

    bool GetSoldier(int slot, SoldierLook& look) const override;
    bool GetCreature(int slot, CreatureLook& look) const override;
    int FindCarBySprite(int slot) const override;
    int FindBigVehicle() const override;
};
