#pragma once

#include "interface/Pointer.h"
#include "mission/squad/SoldierRecord.h"

#include <cstdint>
#include <string>

struct MapOrder;
struct MapTarget;
struct PlayerHand;

// What the buttons of powers and of specialities stand for: the first of the selected who has such a gift, a
// bit each, and the level that was chosen for him.
struct ChosenPower
{
    int soldier = -1;
    int level = 0;
};
ChosenPower FindChosenPower(const PlayerHand& hand, uint16_t units);
void ChooseNextPower(PlayerHand& hand, uint16_t units);         // the next level that he has
void PressPower(PlayerHand& hand, uint16_t units);              // starts it, or ends the one at work
std::string WhyNoPower(const PlayerHand& hand, uint16_t units); // empty: it can be used
std::string TellPower(const PlayerHand& hand, uint16_t units);  // name, effect and price
std::string TellPod(int sprite);                                // what it gives; empty: it is none
MapOrder PreparePower(const MapTarget& target, uint16_t units); // that needs a creature

void PressSkill(PlayerHand& hand, uint16_t units);
std::string WhyNoSkill(uint16_t units);
std::string TellSkill(uint16_t units);
