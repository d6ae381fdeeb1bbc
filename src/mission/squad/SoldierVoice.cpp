// What soldiers say and cry, so that a fight that nobody watches is heard. Nobody says the same thing again
// and again, and only one speaks at a time.

#include "devices/SoundEffects.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"
#include "services/Random.h"

constexpr int32_t TURNS_OF_SILENCE = 40; // for everybody, after each line

void CPlayerCharacter::Say(int soldier, int words) const
{
    if (g_pSoundEffects)
        g_pSoundEffects->PlayStreamed(m_Soldiers[soldier].VoiceBase + words, false);
}

void CPlayerCharacter::PlayHandling()
{
    constexpr int HANDLING = 189;
    if (g_pSoundEffects)
        g_pSoundEffects->Play(HANDLING);
}

// Whether the soldier speaks now; those who are led leave the talking to the player.
bool CPlayerCharacter::TakeCue(int soldier, int32_t& calls, int32_t& played)
{
    constexpr int32_t CALLS_BETWEEN = 10;
    if (++calls > CALLS_BETWEEN)
        calls = played = 0;
    if (m_Soldiers[soldier].Selected || played || m_nCueCooldown != 0)
        return false;
    m_nCueCooldown = TURNS_OF_SILENCE;
    played = 1;
    return true;
}

void CPlayerCharacter::PlayEngagedCue(int soldier)
{
    constexpr std::array LINES = {50, 52, 15, 47};
    SoldierCues& cues = m_Soldiers[soldier].CueState;
    if (TakeCue(soldier, cues.EngagedCalls, cues.EngagedPlayed))
        Say(soldier, LINES[CosmeticRand() & 3]);
}

void CPlayerCharacter::PlayFiringCue(int soldier)
{
    constexpr std::array LINES = {0, 1, 2, 4, 5, 6, 8, 9};
    SoldierCues& cues = m_Soldiers[soldier].CueState;
    if (TakeCue(soldier, cues.FiringCalls, cues.FiringPlayed))
        Say(soldier, LINES[CosmeticRand() & 7]);
}

void CPlayerCharacter::PlayHurtCue(int soldier)
{
    constexpr std::array LINES = {16, 15, 13, 21};
    SoldierCues& cues = m_Soldiers[soldier].CueState;
    if (TakeCue(soldier, cues.HurtCalls, cues.HurtPlayed))
        Say(soldier, LINES[GameRand() & 3]);
}

void CPlayerCharacter::PlayPainCry(int soldier)
{
    constexpr int CRIES = 63;
    const SoldierRecord& record = m_Soldiers[soldier];
    PlayHurtCue(soldier);
    if (m_nCueCooldown != 0)
        return;
    m_nCueCooldown = TURNS_OF_SILENCE;
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAt(
            record.VoiceBase + CRIES + (CosmeticRand() & 3), at.x, at.y, at.z, CSoundEffects::CachedIfMemory);
}
