#pragma once

#include "map/MapCell.h"
#include "mission/creatures/Creature.h"

// Animations that turn a beast on the spot. It faces its new heading when they have ended, not before.
struct BeastTurns
{
    int right = -1;
    int left = -1;
    float degrees = 0;

    bool Has(int animation) const { return animation == right || animation == left; }
};

// What tells the beasts apart, beside their ways to attack.
struct BeastTable
{
    struct Kind // by variant
    {
        const char* mesh = "";
        std::span<const char* const> skins{};
        int statistics = 0;
        float scale = 1;
    };
    CreatureTable common{};
    std::array<Kind, 3> kinds{};
    int textureWidth = 0;
    int textureHeight = 0;
    int pause = 0; // an animation, after turns and between two actions
    int fall = 3;
    BeastTurns smallTurn{};
    BeastTurns largeTurn{};
    float aimTolerance = 0;  // degrees, within which it hits without turning
    int contactDistance = 0; // it halts so near to its target
    TypeSet harmless{};      // kinds of damage, above all its own
    bool isThrown = false;   // by whatever kills it
};

// Steps of its fight.
enum BeastStep : int32_t
{
    BEAST_DECIDES = 0,
    BEAST_ATTACKS = 1,
    BEAST_GOES_ON = 2, // with the next attack, as soon as this one has ended
};

// The beasts of the brood are too broad for stairs, and they turn slowly: whoever runs round them is not hit.
class CBeast : public CCreature
{
public:
    bool Create(int record, const NewCreature& request) override;
    bool Revive(int record, const WorldPoint& at) override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;

    // --- BeastTurn
    bool NeedsTurn(int record, int heading) const override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;

protected:
    static constexpr int STANDS = 0, WALKS = 1; // animations of all beasts

    explicit CBeast(const BeastTable& table) : CCreature(table.common), m_Beast(table) {}

    // Queues an attack on its living target, or a turn to it. False when it can do neither now.
    virtual bool TryAttack(int record) = 0;
    virtual int WalkAnimation(int record) const;

    bool FacesTarget(int record); // or else it turns there
    static bool IsOnLevelOf(int record, int sprite);

    int BankOf(int record) const override;
    bool BeforeAnimation(int record) override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;

private:
    bool MakeBody(int record, const WorldPoint& at);
    static bool HasLiveTarget(int record);
    bool StartAttack(int record);
    void GoToAttackPosition(int record, bool haltsBefore = true); // as soon as it is near its target
    void PlanAgain(int record);
    void ChooseInFight(int record);
    void FollowRouteStep(int record, int arrivalAction);
    bool TouchesTarget(int record) const;

    // --- BeastTurn
    bool IsTurning(int record) const;
    float HeadingInTurn(int record) const; // of its body, which is ahead of the sprite's
    void TurnToHeading(int record);
    void StartTurn(int record, const BeastTurns& turns, bool toRight);

    const BeastTable& m_Beast;
};
