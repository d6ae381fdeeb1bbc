#include "PackedWave.h"
#include "devices/SoundEffectTable.h"
#include "devices/WaveFile.h"
#include "platform/Media.h"
#include "services/SoundArchive.h"
#include "support/HeadlessPlatform.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>
#include <string_view>

class SoundContent : public HeadlessPlatform
{
};

TEST_F(SoundContent, EveryEffectIsThereIndoorsAndOutdoorsWithoutClicksOrClipping)
{
    LinkSampleData();

    // Loops, and the music that runs on into itself, may begin and end anywhere.
    std::set<std::string_view> runOn(
        SOUND_EFFECT_FILES.begin() + FIRST_AMBIENT_LOOP, SOUND_EFFECT_FILES.end());
    runOn.insert(SOUND_EFFECT_FILES[305]);

    const CAwfArchive archive("data/sfx/soundfx.awf");
    for (SoundEffectId id = 0; id < SOUND_EFFECT_COUNT; id++)
    {
        const char* file = SOUND_EFFECT_FILES[static_cast<size_t>(id)];
        if (!file)
            continue;
        for (const char* place : {"Indoor/", "Outdoor/"})
        {
            const DataStreamPtr stream = archive.OpenEntryStream(std::string("data/sfx/") + place + file);
            ASSERT_TRUE(stream) << file;
            const auto sound = ReadWaveAsEffect(stream->Bytes());
            ASSERT_TRUE(sound) << file;
            const auto [lowest, highest] = std::minmax_element(sound->samples.begin(), sound->samples.end());
            EXPECT_GT(*highest - *lowest, 3000) << file;
            EXPECT_LT(std::max<int>(*highest, -*lowest), 32000) << file;
            if (!runOn.contains(file) && !std::string_view(file).starts_with("../Music/"))
            {
                EXPECT_LT(std::abs(sound->samples.front()), 300) << file;
                EXPECT_LT(std::abs(sound->samples.back()), 300) << file;
            }
        }
    }
}

TEST_F(SoundContent, PackedMusicSoundsAsWritten)
{
    constexpr size_t FRAMES = 5000; // several blocks and a part of one
    std::vector<float> samples;
    for (size_t i = 0; i < FRAMES; i++)
        for (const float pitch : {0.02f, 0.05f})
            samples.push_back(0.5f * std::sin(static_cast<float>(i) * pitch));
    const std::vector<uint8_t> wave = ToPackedWaveFile(samples);
    EXPECT_LT(wave.size(), samples.size());
    PutFile("data/a.wav", wave);

    const auto file = Platform::MediaFile::Open("a.wav");
    ASSERT_TRUE(file);
    std::vector<int16_t> heard(samples.size());
    ASSERT_EQ(file->ReadAudio(heard), FRAMES);
    for (size_t i = 100; i < heard.size(); i++)
        ASSERT_NEAR(heard[i], samples[i] * 32767, 700) << i;
}
