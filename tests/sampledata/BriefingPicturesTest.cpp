/*
 * Checks that the pictures of the briefing, debriefing and experience screens can be loaded from
 * the sample data. Still pictures must also have the expected size, which is the same in all three
 * skins. Animations are checked for gaps: each numbered frame has to load, whatever its size.
 */
#include "support/DisplayFixture.h"

#include "display/ImageFile.h"

#include <gtest/gtest.h>

namespace
{

class BriefingPictures : public DisplayFixture
{
protected:
    BriefingPictures() { MountSampleData(); }

    static void Expect(const std::string& name, int width, int height)
    {
        const FramePtr picture = LoadImageFile("data/graphics/" + name + ".spr");
        // Ends this one check if the picture is missing, since its size could not be read; the
        // other pictures are still tried.
        ASSERT_TRUE(picture) << name;
        EXPECT_EQ(picture->Width(), width) << name;
        EXPECT_EQ(picture->Height(), height) << name;
    }
    // The pattern takes one int, and first and last are both included:
    // "graphics/debrief/morph/n2t%03d" from 1 begins with data/graphics/debrief/morph/n2t001.spr.
    static void ExpectFilm(const char* pattern, int first, int last)
    {
        for (int number = first; number <= last; number++)
        {
            // Longer names would be cut to 63 characters and the wrong file looked for. The
            // longest below, a toprightbrdrpulse frame, has 52.
            char name[64];
            std::snprintf(name, sizeof name, pattern, number);
            EXPECT_TRUE(LoadImageFile(std::string("data/") + name + ".spr")) << name;
        }
    }
};

TEST_F(BriefingPictures, AreThereInEverySkin)
{
    struct Row
    {
        const char* folder;
        const char* name;
        int width, height;
    };
    constexpr Row ROWS[] = {
        {"new brief", "brief", 800, 600},
        {"new brief", "briefup", 76, 50},
        {"new brief", "briefdown", 72, 51},
        {"new brief", "briefok", 72, 51},
        {"new brief", "briefcancel", 78, 51},
        {"new brief", "leftcorner", 26, 26},
        {"debrief", "debrief", 800, 600},
        {"debrief", "replay", 77, 50},
        {"debrief", "autoexppts", 122, 34},
        {"debrief", "custom", 122, 34},
        {"debrief", "exppts", 122, 34},
        {"experience", "experience", 800, 600},
        {"experience", "cstmsve", 76, 50},
        {"experience", "resetlit", 73, 50},
        {"experience", "leftarwlit", 17, 20},
        {"experience", "rightarwlit", 20, 20},
        {"experience", "expbar", 277, 14},
        {"experience", "statsbar", 227, 20},
    };
    // 18 rows in 3 folders make 54 pictures, such as "new brief/trans/briefok".
    for (const std::string skin : {"normal", "trans", "brood"})
        for (const Row& row : ROWS)
            Expect(std::string(row.folder) + '/' + skin + '/' + row.name, row.width, row.height);
    // The portraits mark the skin by a suffix rather than a folder, with none for the first:
    // char1, char1trns, char1brd.
    for (const char* const suffix : {"", "trns", "brd"})
        for (const char* const name :
            {"char1", "char2", "char3", "char4", "char5", "char6", "char7", "char8", "genmale", "genfemale"})
            Expect(std::string("experience/portraits/") + name + suffix, 125, 295);
}

TEST_F(BriefingPictures, AllThatMovesIsComplete)
{
    ExpectFilm("graphics/new brief/normal/canbubbles%04d", 0, 26);
    ExpectFilm("graphics/new brief/trans/7rghtsmkel%04d", 0, 15);
    // These names need the number's format added. The joined string lives until the call returns,
    // so its c_str() can be passed.
    for (const std::string name :
        {"btmbrdrpulse", "btmrightbrdpulse", "topbrdrpulse", "topmidbrdrpulse", "toprightbrdrpulse"})
        ExpectFilm(("graphics/new brief/brood/anims/" + name + "%04d").c_str(), 1, 5);
    ExpectFilm("graphics/debrief/morph/n2t%03d", 1, 5);
    ExpectFilm("graphics/debrief/morph/t2b%03d", 1, 5);
    ExpectFilm("ads/screen%d", 1, 7); // for the title page at rest
}

} // namespace
