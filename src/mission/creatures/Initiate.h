#pragma once

#include "mission/creatures/Hunter.h"

enum InitiateVariant : int32_t
{
    INITIATE_UNARMED = 0,
    INITIATE_ONE_GUN = 1,
    INITIATE_TWO_GUNS = 2,
    FIRST_INITIATE_ALLY = 3, // armed like the first three; they stand in for soldiers
    LAST_INITIATE_ALLY = 6,
};

// People in whom the brood has grown. They come in slow packs and know their prey by its movement: whoever
// stands still is not noticed, and forgotten after a while.
class CInitiate final : public CHunter
{
public:
    CInitiate();

    bool Create(int record, const NewCreature& creature) override;
    bool Revive(int record, const WorldPoint& at) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;
    bool IsAllied(int record, bool attacking) const override;
    int ChooseVariant(const NewGroup& group) const override;
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;
    void Attack(int record, int targetStance) override;

protected:
    int BankOf(int record) const override;
    bool BeforeAnimation(int record) override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;
    int WalkAnimation(int record) const override;
    Flight StairsAnimations(int record, bool upward) const override;
    int ReadyAnimation(int record) const override;
    int RiseAnimation() const override;

private:
    static int ArmsOf(int variant); // the first three variants
    void Dress(int record) const;   // by its variant
    bool MakeBody(int record, const WorldPoint& at);
    void ChooseOnRoute(int record);
    bool ChooseStanding(int record);
    bool ChooseInFight(int record);
    bool EngageTarget(int record); // true: it has queued what it does
    bool FireAt(int record);
    bool StrikeAdjacentTarget(int record);
};
