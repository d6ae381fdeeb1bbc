#pragma once

#include "Contents.h"
#include "DataSet.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "services/Archive.h"
#include "services/Memory.h"
#include "support/HeadlessPlatform.h"

#include <vector>

// A 640 x 480 display in memory, ready to draw on, with the neutral gamma setting.
class DisplayFixture : public HeadlessPlatform
{
protected:
    DisplayFixture()
    {
        EXPECT_TRUE(MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS));
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
        FillBlitterTable();
        EXPECT_TRUE(m_Display.SetMode(640, 480));
    }

    // Writes sample content into the data folder and mounts the pictures.
    void MountSamplePictures(void (*addContent)(DataSet&))
    {
        DataSet set;
        addContent(set);
        std::string error;
        ASSERT_TRUE(set.WriteTo(Platform::DataFolder(), error)) << error;
        ASSERT_TRUE(MountArchive("data/sprites.clt", "SPR"));
    }

    // The whole sample data set.
    void MountSampleData()
    {
        LinkSampleData();
        for (const char* archive : {"data/sprites.clt", "data/anims.clt", "data/levels.clt"})
            ASSERT_TRUE(MountArchive(archive, "SPR")) << archive;
    }

    ~DisplayFixture() override { UnmountArchives(); }

    // The whole back buffer.
    static std::vector<uint16_t> ScreenPixels()
    {
        const PixelView view = BackBuffer();
        return {view.pixels, view.At(0, view.height)};
    }

    CDirectDraw m_Display;
};
