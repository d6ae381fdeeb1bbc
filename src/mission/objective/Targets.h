#pragma once

#include "map/Geometry.h"
#include "mission/units/Unit.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <vector>

// Pods that the brood has grown, or the embryos of the mission that is about them. Whoever stands beside a
// pod gains power from it.
class Targets
{
public:
    void Create(); // where the map has room for objects
    // False while it stands, or when the sprite shows no target that does.
    bool Damage(int sprite, int damage);
    void Train(int soldier);
    void PressBrood() const; // it can hardly live where most of its pods are gone
    void FreeCells() const;  // nothing is left of them when the squad comes back

    std::vector<int32_t> Sprites() const; // of those that live
    int LevelFedBy(int sprite) const;     // of the powers; -1: it shows no living pod
    bool WereAny() const { return !m_Targets.empty(); }
    bool IsAnyLeft() const { return m_nLeft > 0; }
    void Hash(StateHash& hash) const;

private:
    struct Target
    {
        int32_t sprite = -1;
        int32_t variant = 0;
        int32_t health = 0;
        CellPoint cell;
    };
    std::vector<Target> m_Targets;
    int32_t m_nLeft = 0;
    std::array<int32_t, MAX_SQUAD> m_TrainingTurns{}; // by soldier
};
