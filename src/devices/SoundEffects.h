#pragma once

#include "devices/AmbientSoundList.h"
#include "devices/SoundEffectTable.h"
#include "devices/SoundSystem.h"

#include <cstdint>
#include <vector>

// All that sounds need to know of the game. Whoever owns a value keeps it right; the pass sets the camera.
struct SoundSurroundings
{
    float cameraX = 0; // the playfield point in the view's upper left corner; 0 without a location
    float cameraY = 0;
    bool indoors = false;       // the current zone's flag
    bool reverseStereo = false; // the option "ReverseStero"
    // No new atmosphere effect: the in-game menu is open, or the game is paused and stands still.
    bool holdAtmosphere = false;
    // World position of a sprite slot; set while there are sprites.
    void (*slotPosition)(int32_t slot, float& x, float& y, float& z) = nullptr;
};
extern SoundSurroundings g_SoundSurroundings;

// Room effects do not exist here; the options page shows its box as off.
constexpr bool IsEAXEnabled()
{
    return false;
}

// The effects of one screen, by SoundEffectId. An effect is loaded when it is first played and stays until
// the screen ends; with it ends every sound.
class CSoundEffects
{
public:
    enum PlayMode : int32_t
    {
        Cached = 0,
        Streamed = 1,
        CachedIfMemory = 2, // like Cached, since memory always suffices
    };

    // Ends the program when "data/sfx/log.dat", the volume curve, is missing; silent without a sound system.
    CSoundEffects();
    ~CSoundEffects();
    CSoundEffects(const CSoundEffects&) = delete;
    CSoundEffects& operator=(const CSoundEffects&) = delete;

    // An effect asked for twice within 80 ms is heard once.
    void Play(SoundEffectId id);
    void PlayEx(SoundEffectId id, int32_t volume, int32_t pan, uint32_t frequency);
    void PlayAt(SoundEffectId id, float x, float y, float z, int32_t mode);
    // The owner, a sprite slot or -1, is what StopByOwner asks for. A loop goes on until then; while nobody
    // can hear it, it costs nothing.
    void PlayAtScreen(SoundEffectId id, int32_t sx, int32_t sy, bool loop, int32_t owner);
    // An index below 86 counts the ambient loops. A slot from 0 up gives the position and owns the sound.
    void PlayAmbientAt(
        int32_t index, float x, float y, float z, bool loop, int32_t ignoredVolume, int32_t slot);
    // One interface word is heard at a time: the newest.
    void PlayStreamed(SoundEffectId id, bool loop);
    void PlayStreamedAtScreen(SoundEffectId id, int32_t sx, int32_t sy);
    void Preload(SoundEffectId id);

    void StopAll();
    void StopByOwner(int32_t owner); // all sounds of that owner
    void StopStreamed(bool speechOnly);
    bool IsStreaming(SoundEffectId id) const;

    // Null before the list goes.
    void SetAmbientList(const CAmbientSoundList* list);
    void Update(); // once a pass

    int32_t DistanceVolume(SoundEffectId id, int32_t sx, int32_t sy) const;

private:
    // One sound that is or was heard, at a playfield position or, with x = -1, nowhere in particular.
    struct SoundChannel
    {
        SoundEffectId id = -1;
        uint16_t handle = NO_SOUND;
        int32_t x = -1;
        int32_t y = -1;
        int32_t owner = -1;
    };
    struct EffectStream
    {
        SoundEffectId id = -1;
        uint32_t handle = 0;
        int32_t x = -1;
        int32_t y = -1;
    };

    bool CanPlay(SoundEffectId id, bool evenRepeated = false) const;
    bool Load(SoundEffectId id);
    void PlayLoaded(SoundEffectId id, const SoundParams& params);
    void Start(SoundChannel sound, const SoundParams& params);
    void UpdateLoop(SoundChannel& loop);
    bool StartStream(EffectStream stream, uint8_t flags, const SoundParams& params);
    void FreeStreams(SoundEffectId first, SoundEffectId last);
    void NoteStart(SoundEffectId id);
    SoundParams ParamsAt(SoundEffectId id, int32_t sx, int32_t sy) const;
    void FreeFinishedStreams();
    void FollowCamera();
    void PlayAtmosphere();

    std::vector<SoundChannel> m_Effects;  // the loaded sound of each effect
    std::vector<SoundChannel> m_Channels; // further plays of an effect that is being heard
    std::vector<SoundChannel> m_Loops;    // without a handle while they cannot be heard
    std::vector<EffectStream> m_Streams;
    std::vector<int16_t> m_VolumeCurve; // quietest first
    int32_t m_nLastCamX = -1;
    int32_t m_nLastCamY = -1;
    SoundEffectId m_nLastId = -1;
    uint32_t m_nLastTime = 0;
    SoundEffectId m_nSpeechId = -1;
    const CAmbientSoundList* m_pAmbientList = nullptr;
    int32_t m_nAmbientCountdown = 0;
};

// Those of the screen that is shown, set by their constructor.
extern CSoundEffects* g_pSoundEffects;
