#pragma once

#include "campaign/GameState.h"
#include "network/Commands.h"

// What becomes of CGameState::m_nSpecialOrder in the mission.

// Every machine hears of it by command 103.
void SetOrderMet(bool isMet);
void SetOrderMet(const CommandRecord& command);
// Nothing happens unless the client has asked for that.
void BreakOrder(SpecialOrder order);

bool CountAtFlare(int sprite); // of a thing that was laid down: whether it is one of those for the flare
void JudgeHaste();
