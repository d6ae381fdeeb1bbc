#include "Armoury.h"
#include "Contents.h"
#include "DataSet.h"
#include "GearIcons.h"
#include "GunIcons.h"
#include "LineArt.h"

#include <string>

namespace
{

Picture FinishIcon(const Canvas& drawn)
{
    return WithRim(drawn.Shrunk(ICON_WIDTH, ICON_HEIGHT), {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {4, 8, 12})
        .ToPicture();
}

} // namespace

void AddItemIcons(DataSet& set)
{
    for (const GunRow& gun : Guns())
        set.AddPicture("new interface\\weapons\\weapon" + std::to_string(gun.id),
            FinishIcon(DrawGunFromSide(gun.id, ICON_WIDTH, ICON_HEIGHT)));
    for (const GearRow& gear : Gear())
        if (gear.itemClass != 0)
            set.AddPicture("new interface\\equipment\\equipment" + std::to_string(gear.id),
                FinishIcon(DrawGearFromSide(gear, ICON_WIDTH, ICON_HEIGHT)));
}
