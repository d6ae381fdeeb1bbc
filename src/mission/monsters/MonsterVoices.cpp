// What creatures call out, and what makes them start.

#include "devices/SoundEffects.h"
#include "mission/creatures/Satyr.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/Random.h"

#include <algorithm>

// Voices and hurt sounds both go through CallOut and differ in the list they hand over, so a cry
// of pain also holds back the next call, and the other way round.
void CMonster::PlayVoice(int record)
{
    if (m_Records[record].SatyrState != SATYR_HUMAN) // who would believe a businessman then?
        CallOut(record, ClassOf(record).Table().voices);
}

void CMonster::PlayHurtSound(int record)
{
    CallOut(record, ClassOf(record).Table().hurtSounds);
}

// Heard by this machine's player alone: nothing here may change the game.
void CMonster::CallOut(int record, std::span<const int> sounds)
{
    constexpr int SILENCE = 3, LONGEST_SILENCE = 8; // steps of the clock
    constexpr int QUIETEST = -10000;                // decibels, in hundredths
    // The silence belongs to the MonsterType and not to the record: once one creature has called,
    // the others of its kind keep quiet as well.
    Voice& voice = m_Voices[m_Records[record].MonsterType];
    const int clock = g_lpLocation->m_nMissionClock;
    if (!g_pSoundEffects || sounds.empty() || clock < voice.quietUntil)
        return;

    const WorldPoint at = g_lpSprite->GetPosition(m_Records[record].hSprite);
    const ScreenPoint place = WorldToPlayfield(at);
    int sound = sounds[CosmeticRand() % sounds.size()];
    // Too faint to be heard. Leaving before the silence is set keeps a distant creature from
    // muting a near one.
    if (g_pSoundEffects->DistanceVolume(sound, place.x, place.y) <= QUIETEST)
        return;
    // Draws again until the sound differs from the last one. A list of one sound has to repeat
    // itself, and without the size test it would loop for ever.
    while (sound == voice.last && sounds.size() > 1)
        sound = sounds[CosmeticRand() % sounds.size()];
    voice.last = sound;
    // The remainder is 0 to 5, so a call at clock 100 allows the next one at 103 to 108.
    voice.quietUntil = clock + SILENCE + CosmeticRand() % (LONGEST_SILENCE - SILENCE + 1);
    g_pSoundEffects->PlayAt(sound, at.x, at.y, at.z, CSoundEffects::CachedIfMemory);
}

void CMonster::WarnCreaturesNear(const WorldPoint& at, int radius, int value, bool passingShot)
{
    constexpr float IN_VIEW = 50;
    constexpr float LEVELS = 3;
    const CellPoint cell = RoundedCell(at);
    if (cell.z >= MAP_LEVELS)
        return;
    // What hits the floor concerns those who stand on it.
    const MapGrid& grid = g_lpZoneMap->grid;
    // Such a cell counts as the level above it: a hit in cell 2 with a passage becomes level 3 and
    // concerns heights above 0 and below 6 levels.
    const bool isFloor = cell.z == 0 || (grid.IsCellFlagged(cell.x, cell.y, cell.z) &&
                                            grid.At(cell.x, cell.y, cell.z).passage != 0);
    const auto level = static_cast<float>(cell.z + isFloor);

    const auto warn = [&](int record)
    {
        const MonsterRecord& creature = m_Records[record];
        const float height = g_lpSprite->GetPosition(creature.hSprite).z;
        if (!creature.InUse || creature.RouteLocked || std::abs(height / LEVEL_HEIGHT - level) >= LEVELS)
            return;
        // A hit warns whoever is in reach. A passing shot has to lie within 50 degrees of the
        // heading to either side, or one draw in five must succeed; GameRand is called just for
        // shots outside that cone, so the order of these tests is part of the game's sequence.
        if (!passingShot || PointInViewCone(creature.hSprite, at, IN_VIEW) || GameRand() % 5 == 2)
            ClassOf(record).TakeCoverFrom(record, {cell.x, cell.y, RoundedLevel(height)}, !passingShot);
    };
    for (int y = std::max(cell.y - radius, 0); y <= std::min(cell.y + radius, MAP_DEPTH - 1); y++)
        for (int x = std::max(cell.x - radius, 0); x <= std::min(cell.x + radius, MAP_WIDTH - 1); x++)
        {
            const OccupancyCell& column = g_lpZoneMap->occupancy.At(x, y);
            for (int i = 0; i < column.count; i++)
            {
                const int sprite = column.occupants[i].slot;
                if (const int record = FindRecord(sprite); record != -1)
                    warn(record);
                else
                    g_lpPlayerCharacter->ReactToCreature(sprite, cell, value);
            }
        }
}
