/*
 * Builds small sound and film files in memory, puts them into the data folder and checks what
 * MediaFile makes of them: stereo samples at the device's rate, and 16-bit pictures with a time in
 * milliseconds. MakeWave and MakeFilm write uncompressed files by hand; AviFilm serves where a
 * film needs sound tracks. The last test opens no file and checks that the clock drives the sound
 * callback when there is no device.
 */
#include "platform/Media.h"

#include "AviFilm.h"
#include "platform/Audio.h"
#include "platform/Clock.h"
#include "platform/Window.h"
#include "support/HeadlessPlatform.h"

using namespace Platform;

namespace
{

// Writes the lowest byte first, as RIFF files need it: 11025 is 0x2B11 and becomes 11 2B 00 00 in
// four bytes.
void Append(std::string& bytes, uint32_t value, int size)
{
    for (int i = 0; i < size; ++i)
        bytes += static_cast<char>(value >> (8 * i));
}

// Mono, 8-bit, 11025 Hz, one value all along.
std::string MakeWave(size_t samples, char value)
{
    std::string wave = "RIFF";
    // The size counts what follows this field: 4 bytes for "WAVE", 24 for the format chunk and 8
    // for the header of the data, then the samples.
    Append(wave, static_cast<uint32_t>(36 + samples), 4);
    wave += "WAVEfmt ";
    Append(wave, 16, 4);
    // Format 1 is plain PCM. Then come channels, rate, bytes per second, bytes per frame and bits
    // per sample; with one byte per frame, the bytes per second equal the rate.
    Append(wave, 1, 2);
    Append(wave, 1, 2);
    Append(wave, 11025, 4);
    Append(wave, 11025, 4);
    Append(wave, 1, 2);
    Append(wave, 8, 2);
    wave += "data";
    Append(wave, static_cast<uint32_t>(samples), 4);
    return wave + std::string(samples, value);
}

// Uncompressed video: every frame is a whole picture of one colour.
std::string MakeFilm(int width, int height, std::initializer_list<std::array<uint8_t, 3>> colours)
{
    // F10:1 means ten frames a second. C444 stores all three planes in full size, so each plane
    // takes width * height bytes.
    std::string film =
        "YUV4MPEG2 W" + std::to_string(width) + " H" + std::to_string(height) + " F10:1 Ip C444\n";
    for (const auto& colour : colours)
    {
        film += "FRAME\n";
        for (const uint8_t plane : colour)
            film.append(static_cast<size_t>(width * height), static_cast<char>(plane));
    }
    return film;
}

class MediaTest : public HeadlessPlatform
{
};

TEST_F(MediaTest, SoundComesAsStereoOfTheDevicesRate)
{
    PutFile("data/music.wav", MakeWave(11025, static_cast<char>(192)));
    const auto file = MediaFile::Open("MUSIC.WAV");
    ASSERT_TRUE(file);
    EXPECT_EQ(file->Width(), 0);
    // The second run must give the same sound, which shows that Rewind leads back to the start
    // even after the end was reached.
    for (int run = 0; run < 2; ++run)
    {
        std::vector<int16_t> sound(2 * 30000);
        size_t frames = 0;
        // ReadAudio counts frames, not samples, and returns 0 at the end. The buffer is larger
        // than the sound, so a full request of 777 frames still fits behind the last frames read.
        while (const size_t count = file->ReadAudio(std::span(sound).subspan(frames * 2, 2 * 777)))
            frames += count;
        // One second at 11025 Hz becomes 22050 frames; the tolerance allows for the ends of the
        // conversion. The 8-bit value 192 lies 64 above the middle of 128, and 64 * 256 = 16384.
        EXPECT_NEAR(static_cast<double>(frames), 22050, 2);
        EXPECT_NEAR(sound[20000], 16384, 100);
        EXPECT_EQ(sound[20000], sound[20001]);
        file->Rewind();
    }
}

TEST_F(MediaTest, FilmsComeAsTimedPictures)
{
    PutFile("data/film", MakeFilm(18, 10, {{235, 128, 128}, {16, 128, 128}, {81, 90, 240}}));
    const auto file = MediaFile::Open("film");
    ASSERT_TRUE(file);
    EXPECT_FALSE(file->HasAudio());
    VideoFrame frame;
    // The three YUV colours are white, black and red, here in 5-6-5 bits.
    for (const uint16_t colour : {0xFFFF, 0x0000, 0xF800})
    {
        ASSERT_TRUE(file->ReadVideo(frame));
        ASSERT_EQ(frame.pixels.size(), 180u);
        EXPECT_EQ(frame.pixels[0], colour);
        EXPECT_EQ(frame.pixels[179], colour);
    }
    // The third picture at ten frames a second begins after 200 ms.
    EXPECT_EQ(frame.time, 200u);
    EXPECT_FALSE(file->ReadVideo(frame));
}

TEST_F(MediaTest, SoundThatBeginsLaterThanThePicturesIsHeardLater)
{
    AviFilm film(16, 16, 10, {});
    for (int i = 0; i < 10; ++i)
        film.AddFrame(std::vector<uint8_t>(16 * 16));
    const std::vector<uint8_t> bytes = film.Finish({std::vector<int16_t>(AUDIO_RATE, 10000)});
    std::string text(bytes.begin(), bytes.end());
    // Distance from the type "auds" to the start field in the stream header of an AVI file.
    constexpr size_t START_FIELD = 28;
    std::string start;
    Append(start, AUDIO_RATE / 2, 4);
    text.replace(text.find("auds") + START_FIELD, start.size(), start);
    PutFile("data/late.avi", text);

    const auto file = MediaFile::Open("late.avi");
    ASSERT_TRUE(file);
    std::vector<int16_t> sound(2 * AUDIO_RATE);
    ASSERT_EQ(file->ReadAudio(sound), static_cast<size_t>(AUDIO_RATE));
    // Half a second of stereo is AUDIO_RATE values, so this index lies 50 frames before the sound
    // begins and the next one 50 frames behind its beginning. The silence counts as sound that was
    // read.
    EXPECT_EQ(sound[AUDIO_RATE - 100], 0);
    EXPECT_EQ(sound[AUDIO_RATE + 100], 10000);
    VideoFrame frame;
    ASSERT_TRUE(file->ReadVideo(frame));
    EXPECT_EQ(frame.time, 0u);
}

TEST_F(MediaTest, AllSoundTracksAreHeardTogether)
{
    AviFilm film(16, 16, 10, {});
    for (int i = 0; i < 10; ++i)
        film.AddFrame(std::vector<uint8_t>(16 * 16));
    const std::vector<int16_t> music(AUDIO_RATE, 10000), speech(AUDIO_RATE / 2, 5000);
    const std::vector<uint8_t> bytes = film.Finish({music, speech});
    PutFile("data/film.avi", {bytes.begin(), bytes.end()});
    const auto file = MediaFile::Open("film.avi");
    ASSERT_TRUE(file);
    std::vector<int16_t> sound(3 * AUDIO_RATE);
    EXPECT_EQ(file->ReadAudio(sound), static_cast<size_t>(AUDIO_RATE));
    // Both tracks are added, not averaged: 10000 + 5000. The speech ends after half a second, so
    // close to the end only the music is left.
    EXPECT_EQ(sound[100], 15000);
    EXPECT_EQ(sound[2 * AUDIO_RATE - 100], 10000);
}

TEST_F(MediaTest, OtherFilesAreRefused)
{
    constexpr size_t RATE_FIELD = 24;
    // Besides rates that are far too small or large, 11025 + 2^30 is tried: multiplied by 4 in 32
    // bits it wraps to the same value as 11025 and could pass for it.
    for (const uint32_t rate : {0u, 1u, 11025u + (1u << 30), 0xFFFFFFFFu})
    {
        std::string wave = MakeWave(11025, 0), field;
        Append(field, rate, 4);
        PutFile("data/damaged.wav", wave.replace(RATE_FIELD, 4, field));
        EXPECT_FALSE(MediaFile::Open("damaged.wav")) << rate;
    }
    PutFile("data/text", "just some words");
    EXPECT_FALSE(MediaFile::Open("text"));
    EXPECT_FALSE(MediaFile::Open("missing"));
}

TEST_F(MediaTest, WithoutADeviceTheMixerHearsExactlyTheTimeThatPasses)
{
    size_t frames = 0;
    OpenAudio([&](int16_t*, size_t count) { frames += count; });
    // 7 ms at 22050 frames a second are 154.35 frames. The fraction has to be carried from one
    // sleep to the next, or 1000 sleeps would lose 350 frames.
    for (int i = 0; i < 1000; ++i)
        Sleep(7);
    EXPECT_EQ(frames, 7u * AUDIO_RATE);
    // With no event to end it, the wait lasts the full second, and the mixer must be served during
    // it just as during a sleep.
    WaitForEvent(1000);
    EXPECT_EQ(frames, 8u * AUDIO_RATE);
    CloseAudio();
    Sleep(1000);
    EXPECT_EQ(frames, 8u * AUDIO_RATE);
}

} // namespace
