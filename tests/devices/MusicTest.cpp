/*
 * Plays tracks of constant level through a real mixer and recognises the one being heard by its
 * loudness: 0.1 is track 2 and 0.3 is track 3. Time passes only as frames are rendered, and each
 * measurement first pumps the platform's events. The tests cover fading, looping, the playlist,
 * tracks without a usable file, and volumes that must outlast a loss of focus and a restart of the
 * platform.
 */
#include "devices/CDAudio.h"
#include "devices/MixerVolumes.h"

#include "Synthesizer.h"
#include "platform/Clock.h"
#include "services/Pacing.h"
#include "support/HeadlessPlatform.h"
#include "support/Loudness.h"

class Music : public HeadlessPlatform
{
protected:
    Music()
    {
        for (const auto& [name, level] : {std::pair{"02.wav", 0.1f}, {"Track 3.wav", 0.3f}})
        {
            // Two channels of 22050 values each, so a track lasts one second.
            const auto wave = ToWaveFile(std::vector<float>(2 * 22050, level), 2);
            PutFile(std::string("data/music/") + name, wave);
        }
        PutFile("data/music/05.wav", "no music");
        g_pMixer = &m_Mixer;
        g_pCDAudio = &m_Music;
        LoadGameVolumes();
        SetCDVolume(255);
    }

    ~Music() override
    {
        g_pCDAudio = nullptr;
        g_pMixer = nullptr;
    }

    double Level(size_t frames = 512)
    {
        PumpEvents();
        // Every call uses up 256 frames more than it measures, which counts when a test adds up
        // how far a track has come.
        RenderLevel(m_Mixer, 256); // past the ramps of a change
        return RenderLevel(m_Mixer, frames).left / 32767;
    }

    CMixer m_Mixer;
    CCDAudio m_Music;
};

TEST_F(Music, TheNextTrackFollowsTheFade)
{
    EXPECT_FALSE(m_Music.PlayTrack(2, false, false)) << "not open yet";
    ASSERT_TRUE(m_Music.Open());
    EXPECT_TRUE(m_Music.PlayTrack(2, true, true));
    EXPECT_NEAR(Level(), 0.1, 0.001);
    // The fade belongs to the track that is leaving. It lasts 440 milliseconds, or 9702 frames,
    // and the next two calls render 4256 and 6256, which is enough to pass its end.
    EXPECT_TRUE(m_Music.PlayTrack(3, true, true));
    EXPECT_LT(Level(4000), 0.1);
    Level(6000); // the rest of 440 milliseconds
    EXPECT_NEAR(Level(), 0.3, 0.001);
    EXPECT_EQ(m_Music.CurrentTrack(), 3);
    EXPECT_TRUE(m_Music.PlayTrack(255, false, false));
    EXPECT_EQ(Level(), 0);
}

TEST_F(Music, LoopedMusicGoesOnWithThePlaylist)
{
    ASSERT_TRUE(m_Music.Open());
    EXPECT_FALSE(m_Music.AddToPlaylist(9));
    // The list holds 100 entries, repeats included; one more is refused.
    for (int i = 0; i < 100; i++)
        EXPECT_TRUE(m_Music.AddToPlaylist(3));
    EXPECT_FALSE(m_Music.AddToPlaylist(3));
    m_Music.PlayTrack(2, false, true);
    // Renders 22306 frames, past the end of the one-second track, so the next measurement finds
    // its successor.
    Level(22050);
    EXPECT_NEAR(Level(), 0.3, 0.001);
    m_Music.ClearPlaylist();
    Level(22050);
    EXPECT_NEAR(Level(), 0.3, 0.001);
    Level();
    // A whole track length without pumping events: the end of the track falls inside it, and the
    // music must still go on afterwards.
    m_Mixer.Render(std::vector<int16_t>(2 * 22050).data(), 22050);
    EXPECT_NEAR(Level(), 0.3, 0.001);
    m_Music.PlayTrack(2, false, false);
    Level(22050);
    EXPECT_EQ(Level(), 0);
}

TEST_F(Music, ATrackThatDoesNotExistStopsTheMusic)
{
    ASSERT_TRUE(m_Music.Open());
    for (const uint8_t track : {1, 4, 5, 6, 254})
    {
        EXPECT_TRUE(m_Music.PlayTrack(2, false, true));
        EXPECT_FALSE(m_Music.PlayTrack(track, false, true)) << int{track};
        EXPECT_EQ(Level(), 0) << int{track};
    }
}

TEST_F(Music, VolumesSurviveALossOfFocusAndARestart)
{
    ASSERT_TRUE(m_Music.Open());
    m_Music.PlayTrack(3, false, true);
    SetCDVolume(100);
    SetSFXVolume(6);
    SetSFXMute(true);
    EXPECT_NEAR(Level(), 0.3 * 100 / 255, 0.001);
    RestoreMixerLevels();
    EXPECT_EQ(Level(), 0);
    ApplyGameVolumes();
    EXPECT_NEAR(Level(), 0.3 * 100 / 255, 0.001);
    m_Music.PlayTrack(255, true, false);
    Level(3000); // in the middle of the fade
    // The volume read back must be the chosen 100, not the lower level the fade has reached by
    // now.
    RestoreMixerLevels();
    EXPECT_EQ(GetCDVolume(), 100);
    EXPECT_EQ(GetWaveVolume(), 6);

    Platform::Stop();
    ASSERT_EQ(Platform::Start(Options()), Platform::StartResult::Ready);
    LoadGameVolumes();
    // Volumes come back from the restart rounded to one of 22 steps: 100 * 22 / 255 = 8.6 becomes
    // step 9, which is level 104.
    EXPECT_EQ(GetCDVolume(), LevelFromStep(9));
    EXPECT_EQ(GetWaveVolume(), LevelFromStep(1));
    EXPECT_FALSE(GetCDMute());
    EXPECT_TRUE(GetSFXMute());
    // The mute has just outlived a restart, so it is taken back here.
    SetSFXMute(false);
}

TEST(MixerVolumes, StepsAreTheNearestToTheLevel)
{
    for (const auto& [level, step] : {std::pair{0, 0}, {5, 0}, {6, 1}, {127, 11}, {255, 22}})
        EXPECT_EQ(StepFromLevel(level), step) << level;
    EXPECT_EQ(LevelFromStep(11), 127);
    EXPECT_EQ(LevelFromStep(22), 255);
}
