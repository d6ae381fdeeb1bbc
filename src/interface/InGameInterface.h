#pragma once

#include "services/Memory.h"

class CSprite;

// What the player sees and handles in a mission. It lives as long as the program, and the mission's sprites
// with it: g_lpSprite.
class CInGameInterface
{
public:
    CInGameInterface();
    ~CInGameInterface();
    CInGameInterface(const CInGameInterface&) = delete;
    CInGameInterface& operator=(const CInGameInterface&) = delete;

private:
    ArenaPtr<CSprite> m_pSprite;
};
