/*
 * Turns requests for effects by id into handles of the sound system and keeps their volume and pan
 * in step with the camera. A request first passes CanPlay; then it either uses the one loaded
 * sound of its id, with duplicates for overlapping plays and loops, or opens a stream. Positions
 * are playfield pixels, and the distance from the middle of the view picks an entry of the volume
 * curve. Update must run regularly, since it frees finished duplicates and streams, follows the
 * camera and starts the random atmosphere effects.
 */
#include "devices/SoundEffects.h"

#include "display/DirectDraw.h"
#include "platform/Clock.h"
#include "services/Archive.h"
#include "services/ByteReader.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <string>

CSoundEffects* g_pSoundEffects = nullptr;
SoundSurroundings g_SoundSurroundings;

namespace
{

constexpr int32_t SILENCE = -10000;
// Less than half a step of 16-bit sound, however loud the effect is.
constexpr int32_t INAUDIBLE = -9633;
// Limits only the duplicates in m_Channels; first plays, loops and streams do not count towards
// it.
constexpr size_t MOST_CHANNELS = 32;
constexpr int32_t CURVE_STEPS = 5000;
constexpr uint32_t REPEAT_MILLISECONDS = 80;
constexpr uint8_t SOUND_ALL = SOUND_FREQUENCY | SOUND_PAN | SOUND_VOLUME;
constexpr SoundEffectId LAST_SPOKEN = 351; // what StopStreamed(speechOnly) looks at

// How loud an effect is beside the others. Below 0 it is quieter without a position, and with one it fades
// sooner; above 0 it fades sooner and a little differently from place to place.
struct VolumeOffset
{
    SoundEffectId first;
    SoundEffectId last;
    int32_t offset;
};
constexpr VolumeOffset VOLUME_OFFSETS[] = {
    {0, 5, -750},
    {6, 7, 1},
    {8, 9, -100},
    {13, 13, -750},
    {17, 17, -2000},
    {42, 42, -1000},
    {43, 43, -3100},
    {44, 45, -500},
    {58, 63, -100},
    {64, 64, -800},
    {65, 65, -100},
    {66, 67, -800},
    {85, 85, -1000},
    {88, 100, -100},
    {101, 179, -800},
    {196, 198, -800},
    {199, 199, -100},
    {200, 202, -800},
    {205, 206, -500},
    {215, 215, -400},
    {297, 297, -400},
    {305, 305, -1000},
};

// The first row that holds the id wins, and ids in the gaps get 0: 150 gives -800, 180 gives 0.
int32_t OffsetOf(SoundEffectId id)
{
    for (const VolumeOffset& row : VOLUME_OFFSETS)
        if (id >= row.first && id <= row.last)
            return row.offset;
    return 0;
}

bool IsInterfaceSpeech(SoundEffectId id)
{
    return (id >= 101 && id <= 179) || (id >= 196 && id <= 202);
}

// The id must have passed CanPlay, because a null table entry cannot be appended. The folder is
// chosen when the file is read, so an effect that is already loaded keeps its sound when the
// indoors flag changes, until StopAll drops it.
std::string FileOf(SoundEffectId id)
{
    return std::string(g_SoundSurroundings.indoors ? "data/sfx/Indoor/" : "data/sfx/Outdoor/") +
           SOUND_EFFECT_FILES[static_cast<size_t>(id)];
}

struct PlayfieldPoint
{
    int32_t x;
    int32_t y;
};

// Projects a world position onto the slanted playfield: x and y pull apart sideways and add up
// downwards at half height, and z lifts the point. World (1000, 1000, 20) becomes 1000 - 1000 +
// 1312 = 1312 across and 1000 - 640 - 20 = 340 down.
PlayfieldPoint ToPlayfield(float x, float y, float z)
{
    const int32_t wx = static_cast<int32_t>(x);
    const int32_t wy = static_cast<int32_t>(y);
    return {wx - wy + 32 + 1280, (wx + wy) / 2 - 640 - static_cast<int32_t>(z)};
}

template <class Condition> void FreeSounds(auto& sounds, Condition ends)
{
    std::erase_if(sounds,
        [&](const auto& sound)
        {
            if (!ends(sound))
                return false;
            g_pSoundSystem->FreeSound(sound.handle);
            return true;
        });
}

bool HasSound()
{
    return g_pSoundSystem && g_pSoundSystem->IsInitialised();
}

} // namespace

CSoundEffects::CSoundEffects() : m_Effects(SOUND_EFFECT_COUNT)
{
    g_pSoundEffects = this;
    for (SoundEffectId id = 0; id < SOUND_EFFECT_COUNT; id++)
        m_Effects[static_cast<size_t>(id)].id = id;
    // Returning here leaves m_VolumeCurve empty, and CanPlay and Update take that as the sign to
    // do nothing.
    if (!g_pSoundSystem || (!g_pSoundSystem->IsInitialised() && !g_pSoundSystem->Initialise(true)))
        return;

    const DataStreamPtr file = ArchiveOpen("data/sfx/log.dat", "rb");
    if (!file)
        FatalStop("Error: data/sfx/log.dat not found");
    ByteReader reader(file->Bytes());
    m_VolumeCurve.resize(CURVE_STEPS);
    for (int16_t& volume : m_VolumeCurve)
        volume = reader.I16();
}

CSoundEffects::~CSoundEffects()
{
    if (g_pSoundEffects == this) // the next screen may have made its own already
        g_pSoundEffects = nullptr;
    if (g_pSoundSystem)
        g_pSoundSystem->FreeAllSounds();
}

bool CSoundEffects::CanPlay(SoundEffectId id, bool evenRepeated) const
{
    // The range of the id is checked before the table is read with it.
    if (!HasSound() || g_bSuppressDrawing || m_VolumeCurve.empty() || id < 0 || id >= SOUND_EFFECT_COUNT ||
        !SOUND_EFFECT_FILES[static_cast<size_t>(id)])
        return false;
    // Only the latest start is remembered, so A, B, A within 80 ms passes all three times, while
    // A, A is stopped at the second.
    return evenRepeated || id != m_nLastId || Platform::Milliseconds() - m_nLastTime >= REPEAT_MILLISECONDS;
}

void CSoundEffects::NoteStart(SoundEffectId id)
{
    m_nLastId = id;
    m_nLastTime = Platform::Milliseconds();
}

bool CSoundEffects::Load(SoundEffectId id)
{
    uint16_t& handle = m_Effects[static_cast<size_t>(id)].handle;
    // The reference lets LoadSound fill the slot itself. After a failure the slot still holds
    // NO_SOUND, so the next request tries the file again.
    return handle != NO_SOUND || g_pSoundSystem->LoadSound(FileOf(id), handle);
}

void CSoundEffects::Preload(SoundEffectId id)
{
    if (CanPlay(id, true))
        Load(id);
}

void CSoundEffects::PlayLoaded(SoundEffectId id, const SoundParams& params)
{
    if (CanPlay(id) && Load(id))
        Start({.id = id}, params);
}

// Three cases: an idle effect uses its loaded sound and takes over the new position and owner; a
// repeat without position, of one that has none either, is merely noted; anything else gets a
// duplicate, so that two places can be heard at once.
void CSoundEffects::Start(SoundChannel sound, const SoundParams& params)
{
    SoundChannel& effect = m_Effects[static_cast<size_t>(sound.id)];
    if (!g_pSoundSystem->IsSoundPlaying(effect.handle))
    {
        sound.handle = effect.handle;
        effect = sound;
        // Set before the start, because PlaySound hands the stored parameters to the new voice.
        g_pSoundSystem->SetSoundParams(effect.handle, SOUND_ALL, params);
        if (g_pSoundSystem->PlaySound(effect.handle, false))
            NoteStart(sound.id);
        return;
    }
    // Without a position, what is heard already carries on.
    if (sound.x == -1 && effect.x == -1)
        return NoteStart(sound.id);
    // The limit is tested before duplicating, since a duplicate that is not put into m_Channels
    // would never be freed by Update.
    if (m_Channels.size() == MOST_CHANNELS || !g_pSoundSystem->DuplicateSound(effect.handle, sound.handle))
        return;
    g_pSoundSystem->SetSoundParams(sound.handle, SOUND_ALL, params);
    g_pSoundSystem->PlaySound(sound.handle, false);
    m_Channels.push_back(sound);
}

void CSoundEffects::Play(SoundEffectId id)
{
    SoundParams params;
    // Either sign of an offset makes the effect quieter here: id 13 plays at -750, id 6 at -1. Ids
    // from 920 up share a fixed -1500.
    params.volume = id < FIRST_ATMOSPHERE ? -std::abs(OffsetOf(id)) : -1500;
    PlayLoaded(id, params);
}

void CSoundEffects::PlayEx(SoundEffectId id, int32_t volume, int32_t pan, uint32_t frequency)
{
    PlayLoaded(id, {frequency, g_SoundSurroundings.reverseStereo ? -pan : pan, volume});
}

void CSoundEffects::PlayAt(SoundEffectId id, float x, float y, float z, int32_t mode)
{
    const PlayfieldPoint point = ToPlayfield(x, y, z);
    if (mode == Streamed)
        PlayStreamedAtScreen(id, point.x, point.y);
    else
        PlayAtScreen(id, point.x, point.y, false, -1);
}

void CSoundEffects::PlayAmbientAt(
    int32_t index, float x, float y, float z, bool loop, int32_t /*ignoredVolume*/, int32_t slot)
{
    // The slot's position replaces the one passed in, so this has to come before the projection.
    if (slot >= 0 && g_SoundSurroundings.slotPosition)
        g_SoundSurroundings.slotPosition(slot, x, y, z);
    const PlayfieldPoint point = ToPlayfield(x, y, z);
    // Index 5 becomes id 1397, while 86 and above are taken as ids as they are.
    const SoundEffectId id =
        index < SOUND_EFFECT_COUNT - FIRST_AMBIENT_LOOP ? index + FIRST_AMBIENT_LOOP : index;
    PlayAtScreen(id, point.x, point.y, loop, slot);
}

void CSoundEffects::PlayAtScreen(SoundEffectId id, int32_t sx, int32_t sy, bool loop, int32_t owner)
{
    // Loops skip the repeat test, since several places may start the same loop in one pass.
    if (!CanPlay(id, loop))
        return;
    const SoundParams params = ParamsAt(id, sx, sy);
    // A silent single effect is dropped before its file is read. A loop is kept, because the
    // camera may come near it later.
    if (params.volume <= SILENCE && !loop && id < FIRST_AMBIENT_LOOP)
        return;
    if (!Load(id))
        return;

    if (!loop)
        return Start({id, NO_SOUND, sx, sy, owner}, params);
    m_Loops.push_back({id, NO_SOUND, sx, sy, owner});
    UpdateLoop(m_Loops.back());
}

// A place may have hundreds of loops; only those that can be heard are played.
void CSoundEffects::UpdateLoop(SoundChannel& loop)
{
    const SoundParams params = ParamsAt(loop.id, loop.x, loop.y);
    if (params.volume <= INAUDIBLE)
    {
        g_pSoundSystem->FreeSound(loop.handle);
        loop.handle = NO_SOUND;
        return;
    }
    if (loop.handle == NO_SOUND)
        g_pSoundSystem->DuplicateSound(m_Effects[static_cast<size_t>(loop.id)].handle, loop.handle);
    g_pSoundSystem->SetSoundParams(loop.handle, SOUND_ALL, params);
    g_pSoundSystem->PlaySound(loop.handle, true);
}

bool CSoundEffects::StartStream(EffectStream stream, uint8_t flags, const SoundParams& params)
{
    if (!g_pSoundSystem->PlayStreamedFile(FileOf(stream.id), stream.handle, flags, params))
        return false;
    m_Streams.push_back(stream);
    NoteStart(stream.id);
    return true;
}

void CSoundEffects::PlayStreamed(SoundEffectId id, bool loop)
{
    if (!CanPlay(id))
        return;
    // With 110 being spoken and 150 asked for, 110 is freed and 150 remembered. At the start
    // m_nSpeechId is -1, which matches no stream.
    if (IsInterfaceSpeech(id))
    {
        FreeStreams(m_nSpeechId, m_nSpeechId);
        m_nSpeechId = id;
    }
    // A stream of the same id is replaced and starts over, unlike in PlayStreamedAtScreen, which
    // lets it run on.
    FreeStreams(id, id);
    SoundParams params;
    params.volume = -std::abs(OffsetOf(id));
    StartStream({id, 0, -1, -1}, loop ? SOUND_ALL | SOUND_LOOP : SOUND_ALL, params);
}

void CSoundEffects::PlayStreamedAtScreen(SoundEffectId id, int32_t sx, int32_t sy)
{
    if (!CanPlay(id) || IsStreaming(id))
        return;
    const SoundParams params = ParamsAt(id, sx, sy);
    if (params.volume > SILENCE)
        StartStream({id, 0, sx, sy}, SOUND_ALL, params);
}

void CSoundEffects::FreeStreams(SoundEffectId first, SoundEffectId last)
{
    // Both ends of the range count. The id is compared first because FreeStream acts at once, and
    // an entry is removed only when its handle was really freed.
    std::erase_if(m_Streams, [=](const EffectStream& stream)
        { return stream.id >= first && stream.id <= last && g_pSoundSystem->FreeStream(stream.handle); });
}

void CSoundEffects::StopStreamed(bool speechOnly)
{
    if (HasSound())
        FreeStreams(0, speechOnly ? LAST_SPOKEN : SOUND_EFFECT_COUNT - 1);
}

// A stream that has ended still counts until Update removes it.
bool CSoundEffects::IsStreaming(SoundEffectId id) const
{
    return std::any_of(
        m_Streams.begin(), m_Streams.end(), [id](const EffectStream& stream) { return stream.id == id; });
}

void CSoundEffects::StopAll()
{
    if (!HasSound())
        return;
    FreeStreams(0, SOUND_EFFECT_COUNT - 1);
    const auto all = [](const SoundChannel&) { return true; };
    FreeSounds(m_Channels, all);
    FreeSounds(m_Loops, all);
    for (SoundChannel& effect : m_Effects)
    {
        g_pSoundSystem->FreeSound(effect.handle);
        // Clears the handle as well as the position and owner, so the next play loads the file
        // again.
        effect = {effect.id};
    }
}

void CSoundEffects::StopByOwner(int32_t owner)
{
    // Owner -1 marks sounds that belong to nobody, so it must not match here.
    if (!HasSound() || owner < 0)
        return;
    const auto isOwned = [owner](const SoundChannel& sound) { return sound.owner == owner; };
    FreeSounds(m_Channels, isOwned);
    FreeSounds(m_Loops, isOwned);
    for (SoundChannel& effect : m_Effects)
        if (isOwned(effect))
        {
            g_pSoundSystem->StopSound(effect.handle);
            // The handle is kept: the effect falls silent but stays loaded for the next play.
            effect = {effect.id, effect.handle};
        }
}

// Needs the display and a loaded curve. Multiplayer messages and atmosphere effects have fixed
// volumes; for the rest, distance is turned into steps down the curve. Id 13 at 100 pixels takes 3
// * 100 + 750 = 1050 steps and reads entry 4999 - 1050 = 3949.
int32_t CSoundEffects::DistanceVolume(SoundEffectId id, int32_t sx, int32_t sy) const
{
    if (id >= FIRST_MULTIPLAYER_VOICE && id < FIRST_AMBIENT_LOOP)
        return 0;
    if (id >= FIRST_ATMOSPHERE && id < FIRST_MULTIPLAYER_VOICE)
        return -2000;

    const SoundSurroundings& view = g_SoundSurroundings;
    const double dx = sx - (g_lpDirectDraw->GetWidth() / 2 + static_cast<int32_t>(view.cameraX));
    const double dy = sy - (g_lpDirectDraw->GetHeight() / 2 + static_cast<int32_t>(view.cameraY));
    const int32_t distance = static_cast<int32_t>(std::sqrt(static_cast<float>(dx * dx + dy * dy)));

    // Ambient loops begin 2000 steps down and fall three times as fast, reaching the quietest
    // entry at 334 pixels; an effect without offset gets there at 1667.
    int32_t steps = id >= FIRST_AMBIENT_LOOP ? 9 * distance + 2000 : 3 * distance;
    if (id >= FIRST_SQUAD_VOICE && id < FIRST_ATMOSPHERE)
        steps -= 512;
    const int32_t offset = OffsetOf(id);
    // The added term depends on the place alone, so it does not waver as the camera moves. From
    // coordinates of 0 up it lies between -256 and 255.
    if (offset > 0)
        steps += offset + (8191 * sy + 57 * sx) % 512 - 256;
    else
        steps -= offset;
    return m_VolumeCurve[static_cast<size_t>(CURVE_STEPS - 1 - std::clamp(steps, 0, CURVE_STEPS - 1))];
}

SoundParams CSoundEffects::ParamsAt(SoundEffectId id, int32_t sx, int32_t sy) const
{
    const SoundSurroundings& view = g_SoundSurroundings;
    SoundParams params;
    const int32_t width = g_lpDirectDraw->GetWidth();
    // The division is in whole numbers: at a width of 800 the factor is 5, so a sound 400 pixels
    // right of the middle gets a pan of 2000.
    const int32_t pan = (sx - width / 2 - static_cast<int32_t>(view.cameraX)) * (4096 / width);
    params.pan = std::clamp(view.reverseStereo ? -pan : pan, -10000, 10000);
    params.volume = DistanceVolume(id, sx, sy);
    return params;
}

void CSoundEffects::SetAmbientList(const CAmbientSoundList* list)
{
    m_pAmbientList = list;
    m_nAmbientCountdown = CosmeticRand() % 60 + 40;
}

void CSoundEffects::Update()
{
    if (!HasSound() || m_VolumeCurve.empty())
        return;
    const int32_t camX = static_cast<int32_t>(g_SoundSurroundings.cameraX);
    const int32_t camY = static_cast<int32_t>(g_SoundSurroundings.cameraY);
    const bool moved = camX != m_nLastCamX || camY != m_nLastCamY;

    // Streams are checked when the camera moves, and otherwise only when the tick counter is a
    // multiple of 8.
    if (moved || (g_nTickCounter & 7) == 0)
        FreeFinishedStreams();
    // Ended duplicates go first, so FollowCamera does not spend work on them.
    FreeSounds(m_Channels,
        [](const SoundChannel& channel) { return !g_pSoundSystem->IsSoundPlaying(channel.handle); });
    if (moved)
        FollowCamera();
    PlayAtmosphere();

    m_nLastCamX = camX;
    m_nLastCamY = camY;
}

void CSoundEffects::FreeFinishedStreams()
{
    std::erase_if(m_Streams,
        [](const EffectStream& stream) {
            return !g_pSoundSystem->IsStreamPlaying(stream.handle) &&
                   g_pSoundSystem->FreeStream(stream.handle);
        });
}

void CSoundEffects::FollowCamera()
{
    // Frequency is left out, so a moving camera does not change the pitch of these sounds.
    constexpr uint8_t FLAGS = SOUND_PAN | SOUND_VOLUME;

    for (SoundChannel& effect : m_Effects)
    {
        if (effect.x == -1)
            continue;
        if (g_pSoundSystem->IsSoundPlaying(effect.handle))
            g_pSoundSystem->SetSoundParams(effect.handle, FLAGS, ParamsAt(effect.id, effect.x, effect.y));
        else
            effect = {effect.id, effect.handle};
    }
    for (const SoundChannel& channel : m_Channels)
        if (channel.x != -1)
            g_pSoundSystem->SetSoundParams(channel.handle, FLAGS, ParamsAt(channel.id, channel.x, channel.y));
    for (SoundChannel& loop : m_Loops)
        UpdateLoop(loop);
    for (const EffectStream& stream : m_Streams)
        if (stream.x != -1)
            g_pSoundSystem->SetStreamParams(stream.handle, FLAGS, ParamsAt(stream.id, stream.x, stream.y));
}

void CSoundEffects::PlayAtmosphere()
{
    // Returning before the countdown also freezes it, so the wait goes on where it stopped.
    if (g_SoundSurroundings.holdAtmosphere || !m_pAmbientList || m_pAmbientList->m_Ids.empty())
        return;
    if (m_nAmbientCountdown > 0)
    {
        m_nAmbientCountdown--;
        return;
    }
    const auto& ids = m_pAmbientList->m_Ids;
    Play(ids[static_cast<size_t>(CosmeticRand()) % ids.size()]);
    m_nAmbientCountdown = CosmeticRand() % 200 + 40;
}
