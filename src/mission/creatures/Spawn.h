#pragma once

#include "mission/creatures/Beast.h"

enum SpawnVariant : int32_t
{
    MORTAR_SPAWN = 0,
    ARMED_SPAWN = 1,
    CLAWED_SPAWN = 2,
};

// A heavy beast that comes alone. What it fires does not fly as far as a rifle's bullets, and its tread sets
// off whatever lies in its way.
class CSpawn final : public CBeast
{
public:
    CSpawn();

    int ChooseVariant(const NewGroup& group) const override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    void Attack(int record, int targetStance) override;

protected:
    bool ChooseNextActions(int record) override;
    bool TryAttack(int record) override;

private:
    void QueueAttack(int record, int animation, int second = -1, int third = -1) const;
    bool TryClaws(int record, int distance);
    bool TryGuns(int record);
    bool TryMortar(int record);
    static void FireBlister(int record, bool isLeft);
    static void LashOut(int record);
    static void FireMortar(int record);
};
