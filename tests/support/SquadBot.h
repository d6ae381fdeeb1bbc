#pragma once

#include "map/Geometry.h"
#include "mission/squad/SoldierRecord.h"

#include <random>
#include <vector>

// One of several players who fight each other. He knows the rules, walks to where the points are and shoots
// at whoever comes into sight.
class SquadBot
{
public:
    SquadBot(int player, uint32_t seed) : m_nPlayer(player), m_Random(seed + player) {}

    void Think(); // in every turn

private:
    CellPoint ChooseGoal(int soldier);
    CellPoint FindFlagGoal(int soldier);
    CellPoint FindPostGoal(int soldier);
    CellPoint FindOpponent(int soldier);
    CellPoint FlyFrom(int soldier);
    bool Shoots(int soldier) const;

    template <class Score>
    CellPoint Choose(const CellPoint& otherwise, std::vector<CellPoint> places, Score score);

    int m_nPlayer;
    std::mt19937 m_Random;
    int m_nTurnsToWait = static_cast<int>(m_Random() % 32);
};
