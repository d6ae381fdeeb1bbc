// The sound archive, the volume curve and the music: everything the game lets be heard.

#include "Composer.h"
#include "Contents.h"
#include "DataSet.h"
#include "PackedWave.h"
#include "SoundRecipes.h"
#include "SpeechSynthesizer.h"

#include "devices/SoundEffectTable.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <set>
#include <span>
#include <string>

namespace
{

constexpr int32_t VOICE_SET_SIZE = 71;
constexpr int32_t RADIO_LINES = 55;
constexpr SoundEffectId ROLLING_STONE = 305; // the one loop that is no ambient loop

// What the soldiers say over the radio. The game lets them speak lines 0 to 9 while they shoot, 13, 15, 16
// and 21 when they are hurt and 15, 47, 50 and 52 when something comes at them.
constexpr std::string_view RADIO_TEXTS[RADIO_LINES] = {"Open fire", "Take that", "Firing", "Contact",
    "Stay down", "Got one", "Target hit", "Shooting", "One less", "Die", "Copy", "On my way", "Understood",
    "I'm hit", "Ready", "I need help", "That hurt", "Nothing here", "All clear", "Secure", "No contact",
    "Medic", "Moving out", "Holding", "Cover me", "Follow me", "Stay close", "Keep quiet", "Watch out",
    "Look there", "Enemy north", "Enemy south", "Enemy east", "Enemy west", "Going north", "Going south",
    "Going east", "Going west", "Regroup", "Noise north", "Noise south", "Noise east", "Noise west",
    "Careful", "Under fire", "Pull back", "Too many", "They see me", "Need support", "Low ammo",
    "Contact close", "Fall back", "It is here", "Trapped", "Get out"};

// The sixth goes with the banner of a device that was switched off.
constexpr std::string_view COMPUTER_TEXTS[] = {"Door open", "Door closed", "Warning", "Access denied",
    "Access granted", "Device deactivated", "Alarm", "Power on", "Searching", "Power off", "Locked",
    "Unlocked"};

constexpr std::string_view CHANTS[] = {
    "We serve the mind", "The brood is one", "Hail the brood", "Come to us"};

constexpr SpeakerVoice SQUAD_VOICES[] = {{98, 1.02f, 0.88f, true}, {112, 1.04f, 0.85f, true},
    {126, 1.06f, 0.80f, true}, {88, 1.00f, 0.92f, true}, {205, 1.10f, 0.85f, true}, {188, 1.07f, 0.90f, true},
    {216, 1.12f, 0.82f, true}, {232, 1.14f, 0.80f, true}};
// Cultists and people in the street cry with this voice, which only one soldier of the sample roster has.
constexpr size_t VOICE_OF_STRANGERS = 1;

constexpr SpeakerVoice PLAYER_VOICES[] = {{200, 1.08f, 0.85f, true}, {220, 1.12f, 0.85f, true},
    {104, 0.97f, 0.85f, true}, {122, 1.02f, 0.85f, true}};
constexpr SpeakerVoice COMPUTER = {178, 1.05f, 0.95f, false, true};

std::string SmallLetters(std::string_view text)
{
    std::string small(text);
    std::transform(
        small.begin(), small.end(), small.begin(), [](unsigned char c) { return std::tolower(c); });
    return small;
}

// "New Speech/Mission Data 1a.wav" says "Mission Data".
std::string TextOfName(std::string_view path)
{
    std::string text(path.substr(path.rfind('/') + 1));
    text.erase(text.rfind('.'));
    const size_t space = text.rfind(' ');
    if (space != std::string::npos && text.size() - space <= 3 &&
        std::islower(static_cast<unsigned char>(text.back())))
        if (text.size() - space == 2 || std::isdigit(static_cast<unsigned char>(text[space + 1])))
            text.erase(space);
    return text;
}

// The number in front of ".wav", counted from 0.
size_t NumberOfName(std::string_view path, size_t count)
{
    return static_cast<size_t>(path[path.rfind('.') - 1] - '1' + 10) % count;
}

std::vector<float> Cry(std::string_view path, SpeakerVoice voice)
{
    SynthesizerNoise noise(path);
    voice.pitch *= noise.Between(1.25f, 1.6f);
    if (path.find("breath") != std::string_view::npos)
    {
        std::vector<float> sound;
        AddLayer(sound, {LayerKind::Noise, 0, 0.35f, 1100, 1500, 1, 0.12f, 1, 0.5f}, noise);
        AddLayer(sound, {LayerKind::Noise, 0.42f, 0.40f, 900, 600, 0.8f, 0.10f, 2, 0.5f}, noise);
        return sound;
    }
    const bool dies =
        path.find("die") != std::string_view::npos || path.find("cry") != std::string_view::npos;
    voice.pace = dies ? noise.Between(3.5f, 4.5f) : noise.Between(1.6f, 2.2f);
    return Speak(dies ? "arh" : path.find("stunned") != std::string_view::npos ? "oh" : "uh", voice);
}

bool IsCry(std::string_view path)
{
    constexpr std::string_view WORDS[] = {"/reaction/", "../faithful/", "human_pain", "humancry"};
    return std::any_of(std::begin(WORDS), std::end(WORDS),
        [path](std::string_view word) { return path.find(word) != std::string_view::npos; });
}

// By the voice of the interface and of the mission's banners, to be understood between shots.
bool IsAnnounced(std::string_view path)
{
    return path.find("/new speech/") != std::string_view::npos ||
           path.find("/computer/cv_") != std::string_view::npos;
}

std::vector<float> Announce(std::string_view text)
{
    std::vector<float> sound = Speak(text, COMPUTER);
    PutThroughLoudspeaker(sound, {.lowest = 0.08f, .highest = 0.90f, .drive = 1.5f});
    return sound;
}

// Silence when the effect is not spoken.
std::vector<float> Spoken(SoundEffectId id, const std::string& path)
{
    if (id >= FIRST_SQUAD_VOICE && id < FIRST_ATMOSPHERE)
    {
        const int32_t line = (id - FIRST_SQUAD_VOICE) % VOICE_SET_SIZE;
        const size_t speaker = static_cast<size_t>((id - FIRST_SQUAD_VOICE) / VOICE_SET_SIZE);
        SpeakerVoice voice = SQUAD_VOICES[speaker];
        if (line < RADIO_LINES)
            return Speak(RADIO_TEXTS[line], voice);
        voice.radio = speaker != VOICE_OF_STRANGERS;
        return Cry(path, voice);
    }
    if (IsCry(path))
    {
        SpeakerVoice voice = SQUAD_VOICES[NumberOfName(path, std::size(SQUAD_VOICES))];
        voice.radio = false;
        return Cry(path, voice);
    }
    if (id >= FIRST_MULTIPLAYER_VOICE && id < FIRST_AMBIENT_LOOP)
        return path.find("fart") != std::string::npos
                   ? std::vector<float>{}
                   : Speak(TextOfName(path), PLAYER_VOICES[(id - FIRST_MULTIPLAYER_VOICE) / 45]);
    if (IsAnnounced(path))
        return Announce(path.find("/new speech/") != std::string::npos
                            ? TextOfName(path)
                            : std::string(COMPUTER_TEXTS[id < 58 ? id - 8 : id - 56]));
    if (path.find("faithful") != std::string::npos)
        return Speak(CHANTS[static_cast<size_t>(id) % std::size(CHANTS)],
            {path.find("f_faithful") != std::string::npos ? 196.0f : 92.0f, 1, 1.3f, false, true});
    return {};
}

// Some loops are atmosphere effects as well.
bool IsLoop(SoundEffectId id, std::string_view file)
{
    const auto isSame = [file](const char* other) { return other && file == other; };
    return id == ROLLING_STONE ||
           std::any_of(SOUND_EFFECT_FILES.begin() + FIRST_AMBIENT_LOOP, SOUND_EFFECT_FILES.end(), isSame);
}

// The place swells, lets the sound be heard and sinks back. The next one mostly comes before it is still.
std::vector<float> PutIntoPlace(
    std::vector<float> sound, std::span<const SoundLayer> place, SynthesizerNoise& noise)
{
    constexpr float SWELL = 1.5f;
    SetPeak(sound, 1);
    sound.insert(sound.begin(), static_cast<size_t>(SWELL * SYNTHESIZER_RATE), 0.0f);
    for (const SoundLayer& layer : place)
        AddLayer(sound, layer, noise);
    SoftenEnds(sound, SWELL, 2 * SWELL);
    return sound;
}

std::vector<float> MakeEffect(SoundEffectId id, std::string_view file)
{
    const std::string path = SmallLetters(file);
    std::vector<float> sound = Spoken(id, path);
    // A voice through the radio has no quiet moments, so it needs less.
    float peak = id >= FIRST_SQUAD_VOICE ? 0.35f : IsAnnounced(path) ? 0.9f : 0.6f;
    if (sound.empty())
    {
        SynthesizerNoise noise(path);
        const SoundRecipe& recipe = FindSoundRecipe(path);
        for (const SoundLayer& layer : recipe.layers)
            AddLayer(sound, layer, noise);
        peak = recipe.peak;
        if (peak >= (IsLoop(id, file) ? 0.85f : 0.7f))
            Saturate(sound);
    }
    if (IsLoop(id, file))
        CloseLoop(sound, 0.25f);
    else
    {
        if (path.find("echo") != std::string::npos)
            AddEcho(sound, 0.13f, 0.45f);
        const bool atmosphere = id >= FIRST_ATMOSPHERE && id < FIRST_MULTIPLAYER_VOICE;
        SoftenEnds(sound, 0.0005f, atmosphere ? 0.10f : 0.01f);
        if (const std::span<const SoundLayer> place = FindPlace(path); !place.empty())
        {
            SynthesizerNoise noise(path);
            sound = PutIntoPlace(std::move(sound), place, noise);
        }
        if (atmosphere)
        {
            SetLoudness(sound, 0.22f); // the game plays them at a sixth of their level
            return sound;
        }
    }
    SetPeak(sound, peak);
    return sound;
}

void AddEffect(DataSet& set, SoundEffectId id)
{
    const std::string_view name = SOUND_EFFECT_FILES[static_cast<size_t>(id)];
    const std::vector<uint8_t> wave =
        ToWaveFile(name.starts_with("../Music/") ? ComposeInterlude(name) : MakeEffect(id, name));
    if (name.starts_with("../"))
        set.AddSound("data/sfx/" + std::string(name.substr(3)), wave);
    else
    {
        set.AddSound("data/sfx/Indoor/" + std::string(name), wave);
        set.AddSound("data/sfx/Outdoor/" + std::string(name), wave);
    }
}

void AddEffects(DataSet& set)
{
    std::set<std::string> known;
    std::vector<SoundEffectId> effects;
    for (SoundEffectId id = 0; id < SOUND_EFFECT_COUNT; id++)
    {
        const char* file = SOUND_EFFECT_FILES[static_cast<size_t>(id)];
        if (file && known.insert(file).second)
            effects.push_back(id);
    }
    set.AddParts(effects.size(), [&](DataSet& part, size_t i) { AddEffect(part, effects[i]); });
}

// 5000 volumes in hundredths of a decibel, the quietest first. A loop begins at step 2000 and loses nine
// with each pixel: most of the picture is to hear it. A shot from the next screen lies at 3000, and sounds
// far.
void AddVolumeCurve(DataSet& set)
{
    constexpr int COUNT = 5000;
    ByteWriter curve;
    for (int i = 0; i < COUNT; i++)
    {
        const float way = static_cast<float>(COUNT - 1 - i) / (COUNT - 1);
        const float open = -2000 * std::log10(1 + 2 * way);
        const float rest = std::pow(way, 10) * 10000;
        curve.I16(static_cast<int16_t>(std::max(-10000L, std::lrintf(open - rest))));
    }
    set.AddLooseFile("data/sfx/log.dat", curve.TakeData());
}

} // namespace

void AddSounds(DataSet& set)
{
    AddVolumeCurve(set);
    AddEffects(set);
    static constexpr std::string_view TRACKS[] = {"02", "03", "04", "05", "06", "07", "08", "09", "10", "11"};
    set.AddParts(std::size(TRACKS),
        [](DataSet& part, size_t i)
        {
            const std::string name = "music/" + std::string(TRACKS[i]) + ".wav";
            part.AddLooseFile(name, ToPackedWaveFile(ComposeTrack(name)));
        });
}
