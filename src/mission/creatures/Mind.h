#pragma once

#include "mission/creatures/Giant.h"

// What thinks for the whole brood. It does not defend itself, and nothing hurts it.
class CMind : public CGiant
{
public:
    CMind();
    bool Create(int record, const NewCreature& request) override;
    void Wake(int record) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;

protected:
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;
};
