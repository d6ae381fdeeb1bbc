#pragma once

#include <array>
#include <cstdint>

// An index into the table of effect files.
using SoundEffectId = int32_t;

constexpr SoundEffectId SOUND_EFFECT_COUNT = 1478;

// The blocks that rules test.
constexpr SoundEffectId FIRST_SQUAD_VOICE = 352;        // 8 voices of 71 effects each
constexpr SoundEffectId FIRST_ATMOSPHERE = 920;         // what CAmbientSoundList holds
constexpr SoundEffectId FIRST_MULTIPLAYER_VOICE = 1212; // 4 speakers of 45 messages each
constexpr SoundEffectId FIRST_AMBIENT_LOOP = 1392;      // what PlayAmbientAt counts from

// The folders "data/sfx/Indoor/" and "data/sfx/Outdoor/" stand before these names; most leave them again with
// "../". Null for an id without a sound.
extern const std::array<const char*, SOUND_EFFECT_COUNT> SOUND_EFFECT_FILES;
