#pragma once

#include "mission/creatures/Beast.h"

enum SpawnVariant : int32_t
{
    MORTAR_SPAWN = 0,
    ARMED_SPAWN = 1,
    CLAWED_SPAWN = 2,
};

// A heavy beast that comes alone. What it fires ends before the range of a rifle does, and it treads on
// whatever lies in its way.
class CSpawn final : public CBeast
{
public:
    CSpawn();

    int ChooseVariant(const NewGroup& group) const override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    void Attack(int record, int targetStance) override;

protected:
    bool TryAttack(int record) override;
    FrameScript NextScriptOf(int animation) const override;

private:
    bool TryClaws(int record);
    bool TryMortar(int record);
    void FireMortar(int record) const;
};
