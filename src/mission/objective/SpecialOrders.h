#pragma once

#include "network/Commands.h"

// What a client asks for beside the mission itself, as CGameState::m_nSpecialOrder.
enum SpecialOrder : int32_t
{
    ORDER_NONE = 0,
    ORDER_SPECIMEN = 1, // to be brought home whole
    ORDER_HASTE = 2,
    ORDER_SPARE_CREATURES = 3,
    ORDER_NO_EXPLOSIVES = 4,
    ORDER_SPARE_PROPERTY = 5,
    ORDER_LAY_AT_FLARE = 7,
};

// Every machine hears of it by command 103.
void SetOrderMet(bool isMet);
void SetOrderMet(const CommandRecord& command);
// Nothing happens unless the client has asked for that.
void BreakOrder(SpecialOrder order);

bool CountAtFlare(int sprite); // of a thing that was laid down: whether it is one of those for the flare
void JudgeHaste();
