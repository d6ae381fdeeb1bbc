#pragma once

#include "display/SpriteFrame.h"

struct SoldierRecord;

// The names that are drawn above the soldiers, anew for each zone.
void MakeNameLabels();
// The one to draw now; null where there is none.
const SpriteFrame* GetSoldierOverheadSprite(const SoldierRecord& soldier);
