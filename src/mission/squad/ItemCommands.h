#pragma once

#include "network/Commands.h"

// Commands for what soldiers do with their hands.

// --- At a place, where the soldier goes first.
void SearchPlace(const CommandRecord& command);
void UseItemInHand(const CommandRecord& command); // a mission item, medicine on a mate, or lays it down
void GoToSwitch(const CommandRecord& command);
void UseSkillAt(const CommandRecord& command);
void LayOrTake(const CommandRecord& command);
void GiveItem(const CommandRecord& command); // to a mate

// --- Kneeling there, until the player has chosen.
void StowItem(const CommandRecord& command);
void ClosePack(const CommandRecord& command);
void EndSearch(const CommandRecord& command);

// --- From the pack, wherever the soldier is.
void HoldItem(const CommandRecord& command);
void UseItem(const CommandRecord& command); // medicine on itself, a magazine in the gun
