#include "Contents.h"

#include "DataSet.h"
#include "TitleArt.h"

// What the player sees while a screen or a mission is made ready; the loading bar is drawn over it.
void AddLoadingPictures(DataSet& set)
{
    const Canvas& art = TitleArt();
    set.AddPicture("loading\\loading16", art.Shrunk(640, 480).ToPicture(), true);
    set.AddPicture("loading\\loadingNoBar", art.ToPicture(), true);
}
