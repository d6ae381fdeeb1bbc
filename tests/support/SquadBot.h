#pragma once

#include "map/Geometry.h"
#include "mission/squad/SoldierRecord.h"

#include <vector>

// One of several players who fight each other. He knows the rules, walks to where the points are and shoots
// at whoever comes into sight.
class SquadBot
{
public:
    explicit SquadBot(int player) : m_nPlayer(player) {}

    void Think(); // in every turn

private:
    CellPoint ChooseGoal(int soldier) const;
    CellPoint FindFlagGoal(int soldier) const;
    CellPoint FindPostGoal(int soldier) const;
    CellPoint FindOpponent(int soldier) const;
    CellPoint FlyFrom(int soldier) const;
    bool Shoots(int soldier) const;

    int m_nPlayer;
    int m_nTurn = 0;
};
