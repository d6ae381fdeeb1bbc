/*
 * Writes a small data set with two sounds, reads its archive back by name and then feeds the
 * reader damaged copies. The fixture builds the set anew for each test.
 */
#include "services/SoundArchive.h"

#include "DataSet.h"
#include "Fuzz.h"
#include "platform/Files.h"
#include "support/HeadlessPlatform.h"

using Bytes = std::vector<uint8_t>;

class SoundArchive : public HeadlessPlatform
{
protected:
    SoundArchive()
    {
        DataSet set;
        set.AddSound("speech/one.wav", {1, 2, 3});
        set.AddSound("speech/two.wav", {4, 5, 6, 7});
        std::string error;
        EXPECT_TRUE(set.WriteTo((m_Folder / "data").string(), error)) << error;
    }
};

TEST_F(SoundArchive, FindsSamplesByTheirNames)
{
    const CAwfArchive archive("data/sfx/soundfx.awf");
    EXPECT_EQ(archive.GetEntrySize("speech\\one.wav"), 3);
    EXPECT_EQ(archive.GetEntrySize("speech/noise/../two.wav"), 4);
    EXPECT_EQ(archive.GetEntrySize("a/b/../../speech/two.wav"), 4);
    // The directory has four bytes and then 264 for each sample, so the data starts at 4 + 528 =
    // 532 and the second sample, behind the three bytes of the first, at 535.
    EXPECT_EQ(archive.GetEntryOffset("speech\\two.wav"), 4 + 2 * 264 + 3);
    // Slashes and dot segments are evened out, but capitals are not.
    EXPECT_EQ(archive.GetEntrySize("Speech\\one.wav"), -1);

    const auto one = archive.OpenEntryStream("speech/one.wav");
    const auto two = archive.OpenEntryStream("speech/two.wav");
    ASSERT_TRUE(one && two);
    EXPECT_EQ(Bytes(one->Bytes().begin(), one->Bytes().end()), (Bytes{1, 2, 3}));
    EXPECT_EQ(Bytes(two->Bytes().begin(), two->Bytes().end()), (Bytes{4, 5, 6, 7}));
    EXPECT_FALSE(CAwfArchive("missing.awf").OpenEntryStream("speech/one.wav"));
}

TEST_F(SoundArchive, SurvivesDamagedArchives)
{
    const auto valid = Platform::ReadFile("data/sfx/soundfx.awf");
    ASSERT_TRUE(valid);
    Bytes backwards = *valid;
    // These two bytes hold the low part of the second offset. One bad record spoils the archive:
    // the first sample is not found either.
    backwards[4 + 264] = 0; // the second sample starts before the first
    backwards[4 + 264 + 1] = 0;
    ASSERT_TRUE(Platform::WriteFile("damaged.awf", backwards));
    EXPECT_EQ(CAwfArchive("damaged.awf").GetEntrySize("speech/one.wav"), -1);

    // Nothing is expected of the streams: damage may cost the sounds, but reading has to come
    // through it.
    FuzzReader(*valid, 200,
        [this](const Bytes& bytes)
        {
            PutFile("player/damaged.awf", bytes);
            const CAwfArchive archive("damaged.awf");
            archive.OpenEntryStream("speech/one.wav");
            archive.OpenEntryStream("speech/two.wav");
        });
}
