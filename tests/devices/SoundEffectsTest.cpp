/*
 * Writes a small data set of constant sounds, starts the sound system and the effects on a local
 * mixer, and judges what is playing by the loudness of the rendered output. One effect at full
 * volume counts as 1, so the sum tells how many are heard and how far each is attenuated. Voices
 * advance by rendering, while the clock is moved separately by sleeping, which matters because an
 * effect repeated too soon is dropped. The surroundings are global: tests move the camera through
 * them and the fixture resets them.
 */
#include "devices/SoundEffects.h"

#include "Synthesizer.h"
#include "platform/Clock.h"
#include "services/ByteWriter.h"
#include "services/GameFlags.h"
#include "support/DisplayFixture.h"
#include "support/Loudness.h"

#include <optional>

namespace
{

constexpr SoundEffectId SHOT = 2;         // fades 750 steps sooner than others
constexpr SoundEffectId BLEEP = 181;      // no offset of its own
constexpr SoundEffectId FIRST_WORD = 111; // interface speech, 8 decibels down
constexpr SoundEffectId NEXT_WORD = 112;
constexpr SoundEffectId SHORT_LOOP = 88; // 100 samples, in front of the others in the archive
constexpr SoundEffectId BROKEN = 12;
constexpr int32_t CENTRE_X = 320;
constexpr int32_t CENTRE_Y = 240;

std::vector<uint8_t> Constant(float level, size_t count)
{
    return ToWaveFile(std::vector<float>(count, level));
}

} // namespace

class SoundEffects : public DisplayFixture
{
protected:
    SoundEffects()
    {
        DataSet set;
        AddEffect(set, SHORT_LOOP, Constant(0.1f, 100));
        AddEffect(set, SHOT, Constant(0.1f, 22050));
        AddEffect(set, BLEEP, Constant(0.1f, 22050));
        AddEffect(set, FIRST_WORD, Constant(0.5f, 44100));
        AddEffect(set, NEXT_WORD, Constant(0.1f, 44100));
        AddEffect(set, FIRST_AMBIENT_LOOP, Constant(0.1f, 2000));
        AddEffect(set, BROKEN, {'R', 'I', 'F', 'F', 0, 0, 0, 0, 'W', 'A', 'V', 'E'});
        ByteWriter curve;
        // The curve turns 5000 steps into hundredths of a decibel: step 4999 gives 0, each step
        // below it 2 less, and step 0 gives -9998.
        for (int i = 0; i < 5000; i++)
            curve.I16(static_cast<int16_t>(-2 * (4999 - i))); // the last step is full volume
        set.AddLooseFile("data/sfx/log.dat", curve.TakeData());
        std::string error;
        EXPECT_TRUE(set.WriteTo(Platform::DataFolder(), error)) << error;

        // The effects are built last and destroyed first, so the sound system and the mixer exist
        // for as long as they do.
        g_pMixer = &m_Mixer;
        g_pSoundSystem = &m_System.emplace();
        m_Effects.emplace();
    }

    ~SoundEffects() override
    {
        m_Effects.reset();
        m_System.reset();
        g_pSoundSystem = nullptr;
        g_pMixer = nullptr;
        g_SoundSurroundings = {};
    }

    static void AddEffect(DataSet& set, SoundEffectId id, std::vector<uint8_t> wave)
    {
        const std::string name = SOUND_EFFECT_FILES[static_cast<size_t>(id)];
        // Names in the table are relative to the Outdoor folder; a leading "../" leads out of it,
        // straight into data/sfx.
        set.AddSound(
            "data/sfx/" + (name.starts_with("../") ? name.substr(3) : "Outdoor/" + name), std::move(wave));
    }

    // In the level of one effect at full volume.
    double Loudness()
    {
        RenderLevel(m_Mixer, 256); // past the ramps of a change
        // 3276.7 is a tenth of full scale, the level of most effects written above. Only the left
        // side is measured, so a sound off the centre also shows its pan.
        return RenderLevel(m_Mixer, 256).left / 3276.7;
    }

    // From hundredths of a decibel to a factor: -600 gives 0.501, -2000 gives 0.1.
    static double Gain(int32_t volume) { return std::pow(10, volume / 2000.0); }

    CMixer m_Mixer;
    std::optional<CSoundSystem> m_System;
    std::optional<CSoundEffects> m_Effects;
};

TEST_F(SoundEffects, DistanceFromTheViewsCentreDecidesTheVolume)
{
    struct Case
    {
        SoundEffectId id;
        int32_t x;
        int32_t y;
        int32_t volume; // the curve of this test falls by 2 a step
    };
    // A pixel of distance costs 3 steps, or 6 hundredths: 300 across and 400 up are 500 pixels,
    // hence -3000. Effect 352 would lose 1200 at 200 pixels, but its own offset gives 1024 back.
    // The offset of effect 6 depends on the place: the remainder is 80, the sum +350, and the
    // limit of full volume makes that 0. The far ambient loop ends at the bottom of the curve.
    for (const Case& c :
        {Case{BLEEP, CENTRE_X, CENTRE_Y, 0}, Case{BLEEP, CENTRE_X + 300, CENTRE_Y - 400, -3000},
            Case{SHOT, CENTRE_X, CENTRE_Y, -1500}, Case{352, CENTRE_X + 200, CENTRE_Y, -176},
            Case{6, CENTRE_X, CENTRE_Y, -2 * (1 + (8191 * 240 + 57 * 320) % 512 - 256)},
            Case{920, 0, 0, -2000}, Case{1212, 0, 0, 0}, Case{FIRST_AMBIENT_LOOP, CENTRE_X, CENTRE_Y, -4000},
            Case{FIRST_AMBIENT_LOOP, 9000, 9000, -9998}})
        EXPECT_EQ(m_Effects->DistanceVolume(c.id, c.x, c.y), std::min(c.volume, 0)) << c.id;

    m_Effects->PlayAtScreen(BLEEP, CENTRE_X + 100, CENTRE_Y, false, -1);
    const StereoLevel level = RenderLevel(m_Mixer, 256);
    EXPECT_NEAR(level.right / 3276.7, Gain(-600), 0.01);
    EXPECT_NEAR(level.left / level.right, Gain(-600), 0.01); // 100 pixels of 6 hundredths each
    // With the camera moved by the same 100 pixels the sound lies in the centre again, and Update
    // must change the voice that is already playing.
    g_SoundSurroundings.cameraX = 100;
    m_Effects->Update();
    EXPECT_NEAR(Loudness(), 1, 0.01);
}

TEST_F(SoundEffects, OverlappingPlaysAddUpButHastyRepeatsDoNot)
{
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X, CENTRE_Y, false, -1);
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X, CENTRE_Y, false, -1);
    EXPECT_NEAR(Loudness(), 1, 0.01);
    Platform::Sleep(80);
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X, CENTRE_Y, false, -1);
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X, CENTRE_Y, false, -1);
    // The first pair counted once. After the pause both plays count, although nothing separates
    // them from each other, so the sum is 3.
    EXPECT_NEAR(Loudness(), 3, 0.01);
}

TEST_F(SoundEffects, EqualSoundsStayWhereTheyBegan)
{
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X - 100, CENTRE_Y, false, -1);
    Platform::Sleep(80);
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X + 100, CENTRE_Y, false, -1);
    // Without this pause the third play would be dropped as a hasty repeat.
    Platform::Sleep(80);
    const StereoLevel level = RenderLevel(m_Mixer, 256);
    EXPECT_NEAR(level.left / level.right, 1, 0.01);
    m_Effects->Play(BLEEP);
    // On the left, the first sound has lost 600 by distance, and the second 600 by distance and
    // 600 by pan.
    EXPECT_NEAR(Loudness(), Gain(-600) + Gain(-1200) + 1, 0.01);
}

TEST_F(SoundEffects, AllSoundsOfTheOwnerStopAndTheOthersGoOn)
{
    m_Effects->PlayAtScreen(BLEEP, CENTRE_X, CENTRE_Y, false, 8);
    RenderLevel(m_Mixer, 30000); // that one has ended
    // All three are heard although they start together; otherwise a third of the sum would not
    // remain for owner 7.
    for (const int32_t owner : {7, 8, 8})
        m_Effects->PlayAtScreen(FIRST_AMBIENT_LOOP, CENTRE_X, CENTRE_Y, true, owner);
    const double all = Loudness();
    m_Effects->StopByOwner(8);
    EXPECT_NEAR(Loudness(), all / 3, 0.001);
    m_Effects->StopByOwner(7);
    EXPECT_EQ(Loudness(), 0);
}

TEST_F(SoundEffects, WhileAllChannelsAreBusyNothingNewIsHeard)
{
    constexpr int AT_ONCE = 33;       // the effect itself, and every channel
    constexpr int32_t AWAY = 400;     // or all of them together would be cut off
    for (int i = 0; i < AT_ONCE; i++) // none of these takes a channel
        m_Effects->PlayAtScreen(FIRST_AMBIENT_LOOP, CENTRE_X + 5000, CENTRE_Y, true, -1);
    for (int i = 0; i < AT_ONCE + 5; i++)
    {
        m_Effects->PlayAtScreen(BLEEP, CENTRE_X, CENTRE_Y + AWAY, false, -1);
        Platform::Sleep(80);
    }
    // At 400 pixels a sound keeps a factor of 0.063, so 33 of them stay well below full scale. At
    // full volume they would reach 3.3 times that. The clock has moved on by three seconds, but no
    // voice has ended, as nothing was rendered meanwhile.
    EXPECT_NEAR(Loudness() / Gain(-6 * AWAY), AT_ONCE, 0.5);

    m_Effects->StopAll();
    m_Effects->PlayAtScreen(FIRST_AMBIENT_LOOP, CENTRE_X + 5000, CENTRE_Y, true, -1);
    EXPECT_EQ(Loudness(), 0);
    // A loop that began out of hearing has to be heard once the camera comes near, at the 4000
    // this effect loses even in the centre, and fall silent again when the camera leaves.
    for (const float cameraX : {5000.0f, 0.0f})
    {
        g_SoundSurroundings.cameraX = cameraX;
        m_Effects->Update();
        EXPECT_NEAR(Loudness(), cameraX > 0 ? Gain(-4000) : 0, 0.001);
    }
}

TEST_F(SoundEffects, ASecondWordCutsTheFirst)
{
    m_Effects->PlayStreamed(FIRST_WORD, false);
    // The first word is stored five times as loud as the second, so the level tells which of them
    // is playing.
    EXPECT_NEAR(Loudness(), 5 * Gain(-800), 0.01);
    m_Effects->PlayStreamed(NEXT_WORD, false);
    EXPECT_NEAR(Loudness(), Gain(-800), 0.01);
    EXPECT_FALSE(m_Effects->IsStreaming(FIRST_WORD));
    RenderLevel(m_Mixer, 44100);
    // The word has run out by now; the tick counter is set before Update, which must then notice
    // the end of the stream.
    g_nTickCounter = 8;
    m_Effects->Update();
    EXPECT_FALSE(m_Effects->IsStreaming(NEXT_WORD));
}

TEST_F(SoundEffects, AllSoundsEndWithTheirScreen)
{
    m_Effects->Play(BLEEP);
    m_Effects->PlayStreamed(SHORT_LOOP, true);
    m_Effects.reset();
    EXPECT_EQ(Loudness(), 0);
}

TEST_F(SoundEffects, AShortLoopRepeatsOnlyItsOwnData)
{
    m_Effects->PlayStreamed(SHORT_LOOP, true);
    // 50000 frames are 500 rounds of the 100 samples. A gap or data from a neighbour in the
    // archive would shift the average.
    const StereoLevel level = RenderLevel(m_Mixer, 50000);
    EXPECT_NEAR(level.left / 3276.7, Gain(-100), 0.001);
    EXPECT_TRUE(m_Effects->IsStreaming(SHORT_LOOP));
}

// The numbers of streams and of loaded sounds are alike; neither may be taken for the other.
TEST_F(SoundEffects, AnEffectThatWasStreamedStillPlaysAsItself)
{
    m_Effects->Play(BLEEP);
    m_Effects->PlayStreamed(NEXT_WORD, false);
    m_Effects->PlayStreamed(SHOT, false);
    m_Effects->StopStreamed(false);
    EXPECT_NEAR(Loudness(), 1, 0.01);
    m_Effects->Play(SHOT);
    EXPECT_NEAR(Loudness(), 1, 0.01) << "the repeat comes too soon";
    Platform::Sleep(80);
    m_Effects->Play(SHOT);
    EXPECT_NEAR(Loudness(), 1 + Gain(-750), 0.01);
    m_Effects->StopAll();
    EXPECT_EQ(Loudness(), 0);
}

TEST_F(SoundEffects, ABrokenOrMissingFileIsNoSound)
{
    uint16_t handle = NO_SOUND;
    EXPECT_FALSE(m_System->LoadSound("data/sfx/Wrapper/Button_clack.wav", handle));
    EXPECT_FALSE(m_System->LoadSound("data/sfx/nothing.wav", handle));
    // A failed load leaves the handle as it was.
    EXPECT_EQ(handle, NO_SOUND);
    uint32_t stream = 0;
    EXPECT_FALSE(m_System->PlayStreamedFile("data/sfx/Wrapper/Button_clack.wav", stream, SOUND_LOOP, {}));
    m_Effects->Play(BROKEN);
    EXPECT_EQ(Loudness(), 0);
}

TEST_F(SoundEffects, OneAtmosphereEffectFollowsTheOther)
{
    CAmbientSoundList list;
    list.AddRange(5, 1);
    list.AddRange(930, 2);
    // The number 5 becomes 925, while 930 is taken as it is; the second argument is the number of
    // effects in a row.
    EXPECT_EQ(list.m_Ids, (std::vector<SoundEffectId>{925, 930, 931}));
    list.Clear();
    list.m_Ids = {BLEEP};
    m_Effects->SetAmbientList(&list);
    int passes = 0;
    // The first voice of a new mixer has the number 1. The bound of 200 ends the loop if no effect
    // ever starts.
    while (m_Mixer.IsPlaying(1) == false && passes < 200)
    {
        m_Effects->Update();
        passes++;
    }
    EXPECT_GE(passes, 41);
    EXPECT_LE(passes, 100);
}
