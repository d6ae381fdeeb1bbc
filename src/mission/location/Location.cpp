/*
 * Builds the place of a mission, steps its clocks and takes it down again. The constructor reads
 * the level and the game state and hooks into the sprites, so these must exist before it; each
 * object it makes is held by a member and reached by others through a global pointer. StepClocks
 * drives the time limit, the mission clock, the timed entries and the pause allowance. The
 * destructor resets the globals.
 */
#include "mission/location/Location.h"

#include "campaign/GameState.h"
#include "map/RouteFinder.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/level/SmokeEmitters.h"
#include "mission/level/Water.h"
#include "mission/location/MessageBanners.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/SpriteEvents.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/GunTraces.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>

CLocation* g_lpLocation = nullptr;

// Makes an object of the location and tells everybody where it is.
template <class T, class... Args> static ArenaPtr<T> MakeKnown(T*& global, Args&&... args)
{
    // The global is set only once the constructor of T has returned, so that constructor cannot
    // reach its own object through it.
    ArenaPtr<T> made = MakeArena<T>(std::forward<Args>(args)...);
    global = made.get();
    return made;
}

// Two kinds of mission bring a companion.
static int SquadSize()
{
    return g_lpGameState->m_nMission == MISSION_CONTACT || g_lpLevel->m_nLevelType == LEVEL_MONASTERY ? 9 : 8;
}

CLocation::CLocation(TurnView* view) : m_lpView(view)
{
    // Comes first, so that the objects made below can already find the location.
    g_lpLocation = this;
    levelType = g_lpLevel->m_nLevelType;
    missionNumber = g_lpGameState->m_nMission;

    m_pBanners = MakeKnown(g_lpMessageBanners);
    m_pSquad = MakeKnown(g_lpPlayerCharacter, SquadSize());
    m_pItems = MakeKnown(g_lpWorldItems);
    MakeZoneObjects();

    m_pSpriteEvents = MakeArena<CSpriteEvents>();
    g_lpSprite->game = m_pSpriteEvents.get();
    g_lpSprite->looks = m_pSpriteEvents.get();

    CGameState& game = *g_lpGameState;
    constexpr int TURNS_AFTER_VICTORY = 50;
    game.m_bObjectivesDone = game.m_bObjectivesLost = game.m_bSuccess = 0;
    game.m_nEndCountdown = TURNS_AFTER_VICTORY;
    game.m_bMustLeave = 0;

    constexpr std::array PAUSE_ALLOWANCE = {1800, 1200, 600}; // by difficulty
    const auto difficulty = static_cast<size_t>(game.m_nDifficulty);
    // A difficulty outside the table, even a negative one, which turns into a huge index, leaves
    // both allowances at 0.
    if (difficulty < PAUSE_ALLOWANCE.size())
        m_nPauseAllowance = m_nPauseAllowanceMaximum = PAUSE_ALLOWANCE[difficulty];
}

// When called again, each new object is built and made known before it replaces the old one in its
// member.
void CLocation::MakeZoneObjects()
{
    m_pMonsters = MakeKnown(g_lpMonster);
    m_pGore = MakeKnown(g_lpGore);
    m_pGunTraces = MakeKnown(g_lpGunTraces);
    m_pSmoke = MakeKnown(g_lpSmokeEmitters);
    m_pWater = MakeKnown(g_lpWater);
    m_pAnims = MakeKnown(g_lpPlayfieldAnims);
    m_pDoors = MakeKnown(g_lpDoors);
    m_pObjective = MakeKnown(g_lpObjective);
    m_pCars = MakeKnown(g_lpCars);
    m_pExplosions = MakeKnown(g_lpExplosions);
    m_pWeapons = MakeKnown(g_lpWeaponSystem);
}

CLocation::~CLocation()
{
    // Members are destroyed only after this body, so the sprites let go of the event object while
    // it still exists, and the globals are null by the time the members go.
    g_lpSprite->game = nullptr;
    g_lpSprite->looks = nullptr;
    g_lpSprite->RemoveAllSprites();
    g_lpMessageBanners = nullptr;
    g_lpPlayerCharacter = nullptr;
    g_lpMonster = nullptr;
    g_lpGore = nullptr;
    g_lpGunTraces = nullptr;
    g_lpWorldItems = nullptr;
    g_lpSmokeEmitters = nullptr;
    g_lpWater = nullptr;
    g_lpPlayfieldAnims = nullptr;
    g_lpDoors = nullptr;
    g_lpObjective = nullptr;
    g_lpCars = nullptr;
    g_lpExplosions = nullptr;
    g_lpWeaponSystem = nullptr;
    g_lpPlayfield = nullptr;
    g_lpZoneMap = nullptr;
    g_lpLocation = nullptr;
}

void CLocation::StepClocks()
{
    // A pause skips the increment as well, so a step that was begun goes on where it stood.
    if (!g_bPaused && ++m_nStepTurns >= STEP_TURNS)
    {
        m_nStepTurns = 0;
        // Once it has run out it is told again with every step, until somebody disarms it.
        if (--m_nTimeLimit < 0)
        {
            if (m_bTimeLimitArmed)
                m_pObjective->OnMissionEvent(-1, MissionEvent::TimeLimitReached, -1);
            // A limit of 180 reaches 0 at step 180 and is reported at step 181, when it falls to
            // -1. Put back to 0, it falls to -1 again with the next step.
            m_nTimeLimit = std::max(m_nTimeLimit, 0);
        }
        m_nMissionClock++;
    }
    // Called on paused turns too, unlike the clocks above.
    UpdateTimedEntries();
    if (!g_GameOptions.pauseMode)
        StepPauseAllowance();
}

void CLocation::StepPauseAllowance()
{
    constexpr int TURNS_TO_GROW = 20;
    if (!g_bPaused)
    {
        // Gains 2 on every twentieth tick up to the maximum: 1799 of 1800 becomes 1800, not 1801.
        if (g_nTickCounter % TURNS_TO_GROW == 0)
            m_nPauseAllowance = std::min(m_nPauseAllowance + 2, m_nPauseAllowanceMaximum);
        return;
    }
    // Only this player has used it up, but the game goes on for everybody on the same turn.
    m_nPauseAllowance = std::max(m_nPauseAllowance - 1, 0);
    // The allowance stays at 0 while the pause lasts, so the command is posted again on each such
    // turn until the pause has ended.
    if (m_nPauseAllowance == 0)
        g_lpNetwork->PostCommand(COMMAND_PAUSE, {0});
}

WorldPoint CLocation::GetSpritePosition(int slot) const
{
    return g_lpSprite->GetPosition(slot);
}

void CLocation::HashClocks(StateHash& hash) const
{
    // The pause allowance and the lead unit are left out because they belong to one machine and
    // may differ between players whose games agree.
    hash.Add(m_bJustEntered, m_nStepTurns, m_nMissionClock, m_nTimeLimit, m_bTimeLimitArmed, m_nMainLevel,
        m_bGivenUp, m_nExitTaken);
    for (const MapMarker& marker : m_MapMarkers)
        hash.Add(marker.cell.x, marker.cell.y, marker.cell.z, marker.expiry);
    for (const TimedEntry& entry : m_TimedEntries)
        hash.Add(entry.turns, entry.radius, entry.centre.x, entry.centre.y);
}
