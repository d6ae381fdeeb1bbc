#include "Contents.h"

#include "DataSet.h"
#include "TitleArt.h"

// What the player sees while a screen or a mission is made ready; the loading bar is drawn over it.
void AddLoadingPictures(DataSet& set)
{
    const Canvas art = DrawTitleArt();
    const std::string folder = "data\\graphics\\16-bit\\loading\\";
    set.Add(
        DataSet::Archive::Sprites, folder + "loading16.spr", art.Shrunk(640, 480).ToPicture().ToFile(), true);
    set.Add(DataSet::Archive::Sprites, folder + "loadingNoBar.spr", art.ToPicture().ToFile(), true);
}
