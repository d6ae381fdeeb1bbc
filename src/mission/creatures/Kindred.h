#pragma once

#include "mission/creatures/Beast.h"

enum KindredVariant : int32_t
{
    CLAWED_KINDRED = 0,
    ARMED_KINDRED = 1,
    TAILED_KINDRED = 2, // grown up, and blind to everything on other levels
};

// Fast beasts that come in threes. They care only for those who hold something.
class CKindred final : public CBeast
{
public:
    CKindred();

    int ChooseVariant(const NewGroup& group) const override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    void Attack(int record, int targetStance) override;

protected:
    bool TryAttack(int record) override;
    int WalkAnimation(int record) const override;
};
