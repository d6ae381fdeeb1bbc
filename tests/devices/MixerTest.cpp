/*
 * Renders voices into memory and checks the samples that come out: attenuation, length, summing
 * and the end of a stopped voice. Constant sounds make the result easy to predict, as a change in
 * level can then come only from the mixer. The tests on a plain mixer move voices on by rendering
 * frames; the last one opens the device on the headless platform and lets the clock do it.
 */
#include "devices/Mixer.h"

#include "platform/Clock.h"
#include "support/HeadlessPlatform.h"
#include "support/Loudness.h"

#include <gmock/gmock.h>

using testing::Each;

static std::shared_ptr<SoundData> Constant(int16_t level, size_t count)
{
    auto sound = std::make_shared<SoundData>();
    sound->samples.assign(count, level);
    return sound;
}

TEST(Mixer, PanAndVolumeAttenuateInHundredthsOfADecibel)
{
    struct Case
    {
        int32_t pan;
        int32_t volume;
        double left;
        double right;
    };
    // Each 2000 hundredths divide the amplitude by ten, so -600 leaves 10000 * 10^-0.3 = 5012.
    // Negative pan weakens the right side, positive pan the left, and volume both: 600 with -2000
    // gives 501 on the left.
    for (const Case& c : {Case{0, 0, 10000, 10000}, Case{-600, 0, 10000, 5012}, Case{2000, 0, 1000, 10000},
             Case{-10000, 0, 10000, 0}, Case{0, -2000, 1000, 1000}, Case{600, -2000, 501, 1000},
             Case{0, -10000, 0, 0}})
    {
        CMixer mixer;
        mixer.Play(Constant(10000, 1000), {22050, c.pan, c.volume}, false);
        const StereoLevel level = RenderLevel(mixer, 500);
        EXPECT_NEAR(level.left, c.left, 2) << c.pan << ' ' << c.volume;
        EXPECT_NEAR(level.right, c.right, 2) << c.pan << ' ' << c.volume;
    }
}

TEST(Mixer, AVoiceEndsWithItsDataAtItsOwnRate)
{
    CMixer mixer;
    const VoiceId usual = mixer.Play(Constant(1000, 1000), {}, false);
    const VoiceId fast = mixer.Play(Constant(1000, 1000), {44100, 0, 0}, false);
    // At 44100 a voice uses two samples a frame: 490 frames take 980 of its 1000, and 20 more run
    // past the end. At the usual rate it ends between 990 and 1010 frames.
    RenderLevel(mixer, 490);
    EXPECT_TRUE(mixer.IsPlaying(fast));
    RenderLevel(mixer, 20);
    EXPECT_FALSE(mixer.IsPlaying(fast));
    RenderLevel(mixer, 480);
    EXPECT_TRUE(mixer.IsPlaying(usual));
    RenderLevel(mixer, 20);
    EXPECT_FALSE(mixer.IsPlaying(usual));
}

TEST(Mixer, ManyLoudVoicesNeitherWrapNorPassTheLimit)
{
    CMixer mixer;
    // 32 * -32768 is a multiple of 65536, so a plain 16-bit sum would come out as 0.
    for (int i = 0; i < 32; i++)
        mixer.Play(Constant(-32768, 1000), {}, false);
    std::vector<int16_t> frames(2 * 512);
    mixer.Render(frames.data(), 512);
    EXPECT_THAT(frames, Each(testing::Lt(-30000)));
}

TEST(Mixer, AStoppedVoiceFallsSilentWithoutAClick)
{
    CMixer mixer;
    const VoiceId voice = mixer.Play(Constant(20000, 5000), {}, true);
    std::vector<int16_t> frames(2 * 512);
    mixer.Render(frames.data(), 512);
    mixer.Stop(voice);
    EXPECT_FALSE(mixer.IsPlaying(voice));
    int previous = frames.back();
    mixer.Render(frames.data(), 512);
    // The voice counts as stopped at once but still fades: in steps below 400, the way down from
    // 20000 takes more than 50 frames.
    for (const int16_t sample : frames)
    {
        EXPECT_LT(std::abs(sample - previous), 400);
        previous = sample;
    }
    EXPECT_EQ(previous, 0);
}

class MixerWithoutDevice : public HeadlessPlatform
{
};

TEST_F(MixerWithoutDevice, VoicesEndInTheirTimeByTheClock)
{
    CMixer mixer;
    mixer.OpenDevice();
    const VoiceId voice = mixer.Play(Constant(1000, 22050), {}, false);
    Platform::Sleep(900);
    EXPECT_TRUE(mixer.IsPlaying(voice));
    Platform::Sleep(200);
    EXPECT_FALSE(mixer.IsPlaying(voice));
}
