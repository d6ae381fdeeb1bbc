/*
 * Makes the five pictures in which one screen is overgrown and becomes another. Arrival gives each
 * pixel a threshold, and a front that rises from frame to frame is compared with it: pixels behind
 * the front show the later picture, those ahead the earlier one with veins creeping over it. Veins
 * and thresholds are worked out once, so that growth goes on steadily between frames.
 */
#include "DataSet.h"
#include "Noise.h"
#include "RoomFurniture.h"
#include "Veins.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <string>
#include <vector>

static constexpr int WIDTH = 800;
static constexpr int HEIGHT = 600;

// How late the brood comes to a place of the picture, from 0 to 1: first to the corners and along the edges.
static float Arrival(float x, float y)
{
    // Without the roughness, a corner gets 0.1, the middle of the left edge 0.37 and the centre
    // 0.95.
    const float edge = std::min({x, WIDTH - x, y, HEIGHT - y}) / 300;
    const float corner = std::min({std::hypot(x, y), std::hypot(WIDTH - x, y), std::hypot(x, HEIGHT - y),
                             std::hypot(WIDTH - x, HEIGHT - y)}) /
                         500;
    const float rough = CloudNoise(x / 70, y / 70, 4, 81) - 0.5f;
    return std::clamp(0.1f + 0.4f * edge + 0.45f * corner + 0.5f * rough, 0.0f, 1.0f);
}

void AddMorph(DataSet& set, const char* pattern, const Canvas& before, const Canvas& after)
{
    constexpr int FRAMES = 5;
    Canvas creepers(WIDTH, HEIGHT);
    Dice dice(56);
    std::vector<Vein> veins;
    for (int i = 0; i < 26; i++)
    {
        const float turn = static_cast<float>(i) / 26 * 6.2832f;
        // The ellipse is larger than the picture, and clamping puts the roots at most 4 pixels
        // outside it. Half a turn more then points them inwards.
        const Spot edge = {std::clamp(400 + 570 * std::cos(turn), -4.0f, 804.0f),
            std::clamp(300 + 430 * std::sin(turn), -4.0f, 604.0f)};
        GrowVein(veins, dice, edge, turn + 3.1416f + dice.Between(-0.4f, 0.4f), 10, dice.Between(60, 95), 4);
    }
    DrawVeins(creepers, veins, 1.6f);

    std::vector<float> arrivals;
    for (int y = 0; y < HEIGHT; y++)
        for (int x = 0; x < WIDTH; x++)
            arrivals.push_back(Arrival(static_cast<float>(x), static_cast<float>(y)));
    for (int frame = 1; frame <= FRAMES; frame++)
    {
        // Runs from about 0.2 in frame 1 to 0.83 in frame 5, so the latest places are still
        // untouched in the last frame.
        const float front = static_cast<float>(frame) / (FRAMES + 1) * 0.95f + 0.04f;
        Canvas canvas = before;
        canvas.Paint(
            [&](int x, int y)
            {
                const float gone = front - arrivals[static_cast<size_t>(y) * WIDTH + x]; // since it came
                if (gone > 0)
                {
                    const Colour rim = {150, 220, 100};
                    // The green rim has given way to the later picture once the front is 1/16
                    // past.
                    return Mix(rim, after.At(x, y), std::min(1.0f, gone * 16));
                }
                const Colour vein = creepers.At(x, y);
                // Veins run ahead of the front: in full up to 0.12 before it, and gone at about
                // 0.2.
                return Faded(vein, std::clamp(1 + (gone + 0.12f) * 12, 0.0f, 1.0f));
            });
        char name[64];
        std::snprintf(name, sizeof name, pattern, frame);
        set.AddPictureAt(std::string("data\\graphics\\debrief\\morph\\") + name, canvas.ToPicture(), true);
    }
}
