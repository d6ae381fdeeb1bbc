#include "Contents.h"

#include "DataSet.h"
#include "TitleArt.h"

#include <cmath>

// A tube of the brood's light that fills from the left, as wide as the game leaves room for.
static Picture LoadingBar(int width, int height)
{
    Canvas bar(width, height);
    bar.Paint(
        [&](int x, int y)
        {
            const float fromMiddle =
                std::abs(2.0f * static_cast<float>(y) / static_cast<float>(height - 1) - 1);
            const float light = (1 - 0.7f * fromMiddle) * (0.6f + 0.4f * static_cast<float>(x) / width);
            return Colour{150 * light, 250 * light, 110 * light};
        });
    return bar.ToPicture();
}

// What the player sees while a screen or a mission is made ready; the loading bar is drawn over it.
void AddLoadingPictures(DataSet& set)
{
    const Canvas& art = TitleArt();
    set.AddPicture("loading\\loading16", art.Shrunk(640, 480).ToPicture(), true);
    set.AddPicture("loading\\loadingNoBar", art.ToPicture(), true);
    set.AddPicture("loading\\loadingbar", LoadingBar(184, 8));
    set.AddPicture("loading\\loadingbar2", LoadingBar(230, 10));
}
