#pragma once

#include "mission/creatures/Beast.h"

enum TitanVariant : int32_t
{
    ROCKET_TITAN = 0,
    ARMED_TITAN = 1,
    FISTED_TITAN = 2,
};

// Twice as high as a man, and alone. Its fist kills; but it turns slowly, and forgets whoever stands still
// far away.
class CTitan final : public CBeast
{
public:
    CTitan();

    int ChooseVariant(const NewGroup& group) const override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Attack(int record, int targetStance) override;

protected:
    bool TryAttack(int record) override;
};
