#pragma once

#include "mission/creatures/Hunter.h"

enum SatyrForm : int32_t // values of SatyrState
{
    SATYR_BEAST = 3,
    SATYR_HUMAN = 9,
};

// They follow the squad as businessmen and strike as beasts. While they spin from one form into the other
// they do nothing else. Each form is a sprite of its own, and only the one that is the unit now can be hit.
class CSatyr final : public CHunter
{
public:
    CSatyr();

    bool Create(int record, const NewCreature& request) override;
    bool Revive(int record, const WorldPoint& at) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Fall(int record, int animation, float heading) override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;
    bool IsAllied(int record, bool attacking) const override;
    int ChooseVariant(const NewGroup& group) const override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;
    void Attack(int record, int targetStance) override;

protected:
    // --- SatyrMovement
    int DefaultAnimation(int record) const override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;
    int WalkAnimation(int record) const override;
    Flight StairsAnimations(int record, bool upward) const override;
    int ReadyAnimation(int record) const override;
    int RiseAnimation() const override;
    void GiveUpPlace(int record) override; // and steps aside

private:
    enum Step : int32_t // values of Frame in a fight
    {
        DECIDES = 0,
        MOVES_OFF = 26,
        RETREATS = 27,    // as soon as it has struck
        STEPS_ASIDE = 28, // as soon as it has fired, if there is room
    };

    static bool IsBeast(int record);
    static bool IsLast(int record); // of its group
    static bool IsLow(int record);  // on all fours, as it runs: it has to rise before it does anything else
    bool MakeForms(int record, const WorldPoint& at);
    bool TryAttack(int record);
    int PickSidestep(int record) const;  // -1: there is no room
    static void PickRetreat(int record); // a place near by

    // --- SatyrMovement
    // The first of a group before the others. False while it has to wait.
    bool ChangeForm(int record);
    static void FadeForms(int record);
    static void EndSpin(int record);
    bool ChooseInFight(int record);
};
