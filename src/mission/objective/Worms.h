#pragma once

#include "map/Geometry.h"
#include "mission/weapons/ArcFlight.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// Worms sleep under eggs and energy cells. Woken, they stay where they have risen and spit mines.
class Worms
{
public:
    void Hide(std::span<const int32_t> things); // one of them under all these sprites, if any is left
    // The thing has fallen: whoever sleeps under it rises beside the cell.
    void Wake(int thing, const CellPoint& cell);
    bool Damage(int sprite, int damage); // true when the worm dies of it
    bool TripMine(int sprite);           // false when the sprite shows none
    void Update();
    void Hash(StateHash& hash) const;

private:
    enum MineState : int32_t
    {
        MINE_FREE,
        MINE_FLIES,
        MINE_LANDS,
        MINE_WAITS,
        MINE_TRIPPED,
        MINE_BURSTS,
    };
    struct Mine
    {
        MineState state = MINE_FREE;
        int32_t sprite = -1;
        ArcFlight flight;
        CellPoint target; // and then where it lies
    };
    enum WormState : int32_t
    {
        WORM_FREE,
        WORM_SLEEPS,
        WORM_RISES,
        WORM_SPITS,
        WORM_DEAD, // but its mines are not
    };
    struct Worm
    {
        WormState state = WORM_FREE;
        std::vector<int32_t> things;
        int32_t sprite = -1;
        int32_t health = 0;
        int32_t timer = 0;
        CellPoint cell;
        std::array<Mine, 3> mines;
    };
    static void Rise(Worm& worm, const CellPoint& cell);
    static void Spit(Worm& worm);
    static void StepMine(Mine& mine);
    static void Fly(Mine& mine);

    std::array<Worm, 10> m_Worms;
};
