#include "interface/InGameInterface.h"

#include "devices/SoundEffects.h"
#include "render/Sprite.h"

static void FindSoundingSprite(int32_t slot, float& x, float& y, float& z)
{
    const WorldPoint position = g_lpSprite->GetPosition(slot);
    x = position.x;
    y = position.y;
    z = position.z;
}

CInGameInterface::CInGameInterface() : m_pSprite(MakeArena<CSprite>())
{
    g_lpSprite = m_pSprite.get();
    g_SoundSurroundings.slotPosition = FindSoundingSprite;
}

CInGameInterface::~CInGameInterface()
{
    g_SoundSurroundings.slotPosition = nullptr;
    g_lpSprite = nullptr;
}
