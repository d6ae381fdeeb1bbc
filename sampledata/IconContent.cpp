/*
 * Draws two pictures for each gun, and for each gear row that has an item class, and adds them to
 * the data set: a small rimmed icon, and a larger one on black for the files. Both start from a
 * side view on a canvas, which is shrunk to its final size before it becomes a picture. The row's
 * id goes into both names, so ids must stay unique within guns and within gear.
 */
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
    // The rim comes after the shrinking, so it isn't shrunk itself. The offsets are the four
    // direct neighbours, without the diagonals.
    return WithRim(drawn.Shrunk(ICON_WIDTH, ICON_HEIGHT), {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {4, 8, 12})
        .ToPicture();
}

// Large, for the files of the headquarters, where black lets the ground through.
constexpr int FILE_WIDTH = 200;
// Multiplies before it divides: in whole numbers ICON_HEIGHT / ICON_WIDTH would lose its fraction
// first.
constexpr int FILE_HEIGHT = FILE_WIDTH * ICON_HEIGHT / ICON_WIDTH;

void AddFilePicture(DataSet& set, const std::string& kind, int id, const Canvas& drawn)
{
    Canvas canvas(FILE_WIDTH, FILE_HEIGHT);
    canvas.Fill({0, 0, 0});
    canvas.DrawCanvas(drawn.Shrunk(FILE_WIDTH, FILE_HEIGHT), 0, 0);
    // The number has at least two digits here, 7 gives "weapon07" and 12 "weapon12", while the
    // small icons use the plain id.
    set.AddPicture("interface\\files screen\\weapons\\" + kind + (id < 10 ? "0" : "") + std::to_string(id),
        canvas.ToPicture());
}

} // namespace

void AddItemIcons(DataSet& set)
{
    for (const GunRow& gun : Guns())
    {
        set.AddPicture("new interface\\weapons\\weapon" + std::to_string(gun.id),
            FinishIcon(DrawGunFromSide(gun.id, ICON_WIDTH, ICON_HEIGHT)));
        // Drawn anew at the larger size, since the small icon has too few pixels to enlarge.
        AddFilePicture(set, "weapon", gun.id, DrawGunFromSide(gun.id, FILE_WIDTH, FILE_HEIGHT));
    }
    for (const GearRow& gear : Gear())
    {
        // Item class 0 gets neither picture.
        if (gear.itemClass == 0)
            continue;
        set.AddPicture("new interface\\equipment\\equipment" + std::to_string(gear.id),
            FinishIcon(DrawGearFromSide(gear, ICON_WIDTH, ICON_HEIGHT)));
        AddFilePicture(set, "equipment", gear.id, DrawGearFromSide(gear, ICON_WIDTH, ICON_HEIGHT));
    }
}
