#pragma once

#include "mission/creatures/Creature.h"
#include "mission/creatures/GiantModels.h"

enum GiantAction : int32_t
{
    GIANT_WATCHES = 0,
    GIANT_CREATED = 1,
    GIANT_RISES = 2,
    GIANT_DIES = 3,
};

// What a giant does when it dies, beside its point of the map.
struct GiantBlast
{
    WorldPoint at{};
    int type = 0;
    int delay = 0; // turns
    bool scorch = false;
    bool shake = false;
};

struct GiantGore
{
    float height = 0; // above its feet
    int type = 0;
};

struct GiantTable
{
    CreatureTable common{};
    int statistics = 0;
    int turn = 0; // degrees in a turn
    int deathAnimation = 0;
    std::span<const int> deathCries{}; // sounds
    std::span<const GiantBlast> blasts{};
    std::span<const GiantGore> deathGore{}; // beside that of the last hit
};

// The giants of the brood never leave their place. Each of their animations is one of a group, which all
// parts play together.
class CGiant : public CCreature
{
public:
    bool Revive(int record, const WorldPoint& at) override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Fall(int record, int animation, float heading) override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;

protected:
    explicit CGiant(const GiantTable& table) : CCreature(table.common), m_Giant(table) {}

    // At a point of the map, with the skins of a folder, in the first frame of its animations or another one.
    // False, and nothing is left of it, when a part can't be made.
    bool MakeBody(int record, const GiantModel& model, const std::string& skins, const char* skinEnd,
        const WorldPoint& point, int animation, int frame = 0);
    static void TakeStep(int record, const GiantModel& model); // as soon as it wakes
    virtual int RestingAnimation(int record) const;
    virtual int ChooseView(int heading) const; // when there is nobody to look at
    virtual void StartAttack(int record);      // on its target, which is before it

    void Start(int record, int animation, FrameScript script) override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;

private:
    const GiantTable& m_Giant;
};
