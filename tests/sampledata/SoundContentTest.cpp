/*
 * Decodes the sample sound effects, the music tracks and a wave packed by the test itself, and
 * measures peaks, loudness and the first and last samples. Effects come out of the sound archive
 * and are decoded whole, while music is read through the platform's media file. Each test sets up
 * its own data before it opens anything, because the paths are relative.
 */
#include "PackedWave.h"
#include "devices/SoundEffectTable.h"
#include "devices/WaveFile.h"
#include "mission/level/LevelTypes.h"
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
    // Files are compared by their text, so one listed under several ids is let off under all of
    // them. A string_view cannot be made from a null pointer, hence this entry and those from
    // FIRST_AMBIENT_LOOP on must name a file.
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

TEST_F(SoundContent, EveryScreenAndPlaceHasMusicThatLiesEvenlyUnderneath)
{
    std::filesystem::create_directory_symlink(
        std::filesystem::path(SampleDataFolder()) / "music", m_Folder / "data" / "music");
    constexpr size_t SECOND = 22050;
    constexpr int TITLE = 2, HEADQUARTERS = 3;
    std::set<int> tracks{TITLE, HEADQUARTERS, 9, 10, 11};
    for (const ZoneRow& zone : LEVEL_ZONES)
        tracks.insert(zone.cdTrack);
    for (const int track : tracks)
    {
        SCOPED_TRACE(track);
        const auto file =
            Platform::MediaFile::Open((track < 10 ? "music/0" : "music/") + std::to_string(track) + ".wav");
        ASSERT_TRUE(file);
        // Left and right values alternate, so 300 seconds take 2 * 300 * 22050 = 13230000 of them.
        // ReadAudio returns frames, which are doubled to get the number of values read. Index 0
        // and size - 2 are thus both on the left.
        std::vector<int16_t> music(2 * 300 * SECOND);
        music.resize(2 * file->ReadAudio(music));
        EXPECT_GE(music.size(), 2 * 120 * SECOND);

        const auto levelOf = [&](size_t first, size_t count)
        {
            double power = 0;
            for (size_t i = first; i < first + count; i++)
                power += music[i] / 32767.0 * music[i] / 32767.0;
            // Gives the mean power in decibels relative to full scale. The 1e-9 keeps the
            // logarithm finite, so pure silence comes out as -90.
            return 10 * std::log10(power / static_cast<double>(count) + 1e-9);
        };
        EXPECT_NEAR(levelOf(0, music.size()), -23, 2) << "decibels";
        // It is never gone before its end, and never jumps up.
        constexpr size_t PART = 2 * 8 * SECOND;
        // The strict condition leaves more than eight and up to sixteen seconds at the end
        // unmeasured, which makes room for a fading close. With 120 seconds of music the last part
        // measured starts at 96.
        for (size_t first = 0; first + 2 * PART < music.size(); first += PART)
            EXPECT_NEAR(levelOf(first, PART), -26, 9) << first / 2 / SECOND << " seconds";
        const auto [lowest, highest] = std::ranges::minmax(music);
        EXPECT_LT(std::max<int>(highest, -lowest), 26000);
        // One runs on into itself, another begins and ends in silence.
        if (track == TITLE || track == HEADQUARTERS)
            EXPECT_NEAR(music.front(), music[music.size() - 2], 2000);
        else
            EXPECT_LT(std::max(std::abs(music.front()), std::abs(music.back())), 100);
    }
}

TEST_F(SoundContent, PackedMusicSoundsAsWritten)
{
    constexpr size_t FRAMES = 5000; // several blocks and a part of one
    std::vector<float> samples;
    // Each side gets its own pitch, so swapped channels would show. Half of full scale peaks at
    // about 16383, of which the 700 allowed below is some four percent.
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
