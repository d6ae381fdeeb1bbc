#pragma once

#include "mission/creatures/Giant.h"

// The ruler of a hive hurls fire over its whole hall at whomever it sees, and forgets those behind cover.
class CTetrarch : public CGiant
{
public:
    CTetrarch();
    bool Create(int record, const NewCreature& request) override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    void Attack(int record, int targetStance) override;

protected:
    int ChooseView(int heading) const override;
    void StartAttack(int record) override;
};
