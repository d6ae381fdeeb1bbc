/*
 * Sets up a new campaign with an 800 by 600 display, and times a plain copy of a finished picture
 * as a yardstick. The constructor fills the colour tables, points the globals at its own sprites
 * and campaign and then starts the campaign; the destructor clears those two pointers before the
 * members go.
 */
#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

#include "SampleCity.h"
#include "campaign/Campaign.h"
#include "campaign/CampaignStart.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "network/Network.h"
#include "render/Direct3D.h"

// The first day of a campaign, for the benchmarks of the screens between missions. Each paints everything
// anew in every pass, and stands beside a copy of the picture that comes of it.
struct SampleCampaign
{
    static constexpr int WIDTH = 800;
    static constexpr int HEIGHT = 600;

    SampleCampaign()
    {
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
        FillBlitterTable();
        display.SetMode(WIDTH, HEIGHT);
        g_lpSpriteCache = &sprites;
        g_lpCampaign = &campaign;
        g_nCitySeed = 5;
        StartNewCampaign();
        campaign.m_News.clear();
    }
    ~SampleCampaign()
    {
        g_lpCampaign = nullptr;
        g_lpSpriteCache = nullptr;
    }
    SampleCampaign(const SampleCampaign&) = delete;
    SampleCampaign& operator=(const SampleCampaign&) = delete;

    static void CopyPicture(benchmark::State& state)
    {
        // One pixel in the middle of the bottom row stands for the whole picture. If it is zero,
        // the error also keeps the loop from running.
        if (*BackBuffer().At(WIDTH / 2, HEIGHT - 1) == 0)
            state.SkipWithError("the pictures are missing");
        std::vector<uint16_t> copy(WIDTH * HEIGHT);
        for (auto _ : state)
        {
            for (int y = 0; y < HEIGHT; y++)
                std::copy_n(BackBuffer().At(0, y), WIDTH, &copy[size_t{WIDTH} * y]);
            benchmark::DoNotOptimize(copy.data());
        }
    }

    // Comes first, so the sample files are mounted before any other member is constructed.
    const SampleCity& files = SharedCity();
    CDirectDraw display;
    CSpriteCache sprites;
    CDirect3D direct3D;
    CDirectInput input;
    CNetwork network;
    CGameState game;
    CCharacterDatabase people;
    CCampaign campaign;
};
