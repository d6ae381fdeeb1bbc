#include "render/Sprite.h"

void CSprite::StampSprites() {}

void CSprite::DrawLight(
    const SpriteSlot& /*slot*/, const SpriteView& /*view*/, const ScreenPoint& /*anchor*/, CellPoint /*cell*/)
{
}
