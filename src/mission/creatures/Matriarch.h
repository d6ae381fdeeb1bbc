#pragma once

#include "mission/creatures/Giant.h"

// The mother of a nest lies in a pit until somebody comes near. She tears whoever stands before her, and what
// she does not see moving she does not find.
class CMatriarch : public CGiant
{
public:
    CMatriarch();
    bool Create(int record, const NewCreature& request) override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    int ChooseVariant(const NewGroup& group) const override;
    void Attack(int record, int targetStance) override;
    bool Strikes(int record) override;
    void Wake(int record) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;

protected:
    int BankOf(int record) const override;
    FrameScript NextScriptOf(int animation) const override;
    int RestingAnimation(int record) const override;
    int ChooseView(int heading) const override;
    void StartAttack(int record) override;
};
