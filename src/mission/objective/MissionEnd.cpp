/*
 * Decides after each look at the game whether it goes on, ends, or continues in another place.
 * CheckMissionEnd sends the question to one of three sets of rules: team games, missions with
 * exits, and the rest. They count the squad, read whether the mission is won or lost, and answer
 * with a TickResult. An end that should not come at once runs through the shared countdown in
 * EndSoon. Before the squad goes on to another place, GoOn records its results and rewrites the
 * kind of place and the mission.
 */
#include "mission/objective/MissionEnd.h"

#include "campaign/GameState.h"
#include "campaign/Kits.h"
#include "campaign/LevelType.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/location/LocationCommands.h"
#include "mission/location/SquadResults.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/LongMissions.h"
#include "mission/objective/Objective.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <utility>

namespace
{

std::span<const SoldierRecord> Soldiers()
{
    return std::as_const(*g_lpPlayerCharacter).Soldiers();
}

// --- Who is where.

struct Headcount
{
    int all = 0;
    int dead = 0;
    int onMap = 0;
    // Those who are neither dead nor on the map have left. Of six with one dead and three on the
    // map, two are gone.
    int Gone() const { return all - dead - onMap; }
};

Headcount CountSquad()
{
    Headcount squad;
    for (const SoldierRecord& soldier : Soldiers())
        if (IsPlayersSoldier(soldier.SoldierKind))
        {
            squad.all++;
            squad.dead += soldier.Dead != 0;
            squad.onMap += soldier.IsInPlay();
        }
    return squad;
}

void SetOutcome(bool isWon)
{
    // The two flags are set together, and IsWon asks for both. A mission with its objectives done
    // but no success doesn't count as won.
    g_lpGameState->m_bObjectivesDone = g_lpGameState->m_bSuccess = isWon;
}

bool IsWon()
{
    return g_lpGameState->m_bObjectivesDone && g_lpGameState->m_bSuccess;
}

TickResult Lose()
{
    SetOutcome(false);
    g_lpGameState->m_bObjectivesLost = 1;
    return TICK_OVER;
}

// Not at once: one wants to see the last of it.
TickResult EndSoon()
{
    // Each call takes one turn off, so it may be asked no more than once a turn. A countdown of 25
    // ends with the 25th call.
    return --g_lpGameState->m_nEndCountdown <= 0 ? TICK_OVER : TICK_GOES_ON;
}

// --- Where it goes on.

struct Way
{
    int32_t from; // a mission, or a kind of place
    int32_t levelType;
    int32_t mission;
};
// Looked up by mission: the way in on the surface leads to what lies below it.
constexpr Way WAYS_DOWN[] = {
    {MISSION_LAIR_ENTRANCE, LEVEL_LAIR, MISSION_LAIR},
    {MISSION_HIVE_ENTRANCE, LEVEL_FIRST_HIVE, MISSION_HIVE},
    {MISSION_PORTAL_HIVE_ENTRANCE, LEVEL_PORTAL_HIVE, MISSION_PORTAL_HIVE},
    {MISSION_PLAGUE_HIVE_ENTRANCE, LEVEL_LAST_HIVE, MISSION_PLAGUE_HIVE},
};
// Looked up by the place drawn from the follow-ups. The first entry also serves when the draw
// matches none.
constexpr Way BEHIND_PORTALS[] = {
    {LEVEL_MAYA, LEVEL_MAYA, MISSION_MAYA},
    {LEVEL_SOUTH_ICE, LEVEL_SOUTH_ICE, MISSION_SUBMARINE_BASE},
    {LEVEL_MONASTERY, LEVEL_MONASTERY, MISSION_MONASTERY},
};
// Looked up by the kind of place just left, so a chain forms: from the southern ice to the
// submarine base, and from there to the ship.
constexpr Way WAYS_ON[] = {
    {LEVEL_SOUTH_ICE, LEVEL_SUBMARINE_BASE, MISSION_SUBMARINE_BASE},
    {LEVEL_SUBMARINE_BASE, LEVEL_UFO_SUBMARINE_BASE, MISSION_SHIP},
    {LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE, MISSION_MONASTERY},
    {LEVEL_MAYA, LEVEL_UFO_MAYA, MISSION_SHIP},
};

TickResult GoOn(const Way& next)
{
    CGameState& game = *g_lpGameState;
    game.m_bSuccess = 1;
    // Has to come before the next lines, while the game state still names the mission just
    // finished.
    RecordSquadResults(true);
    game.m_nLocationKind = next.levelType;
    game.m_nMission = next.mission;
    if (game.m_nSpecialOrder != ORDER_SPECIMEN) // which is settled at home
        game.m_nSpecialOrder = ORDER_NONE;
    // What the squad has just found lies in no locker of the next place; most nests draw their own things.
    if (next.mission == MISSION_LAIR)
        PickLevelItems();
    return TICK_NEXT_LOCATION;
}

TickResult LeavePlace()
{
    // A place without an entry here is the last of its chain, and leaving it wins the mission.
    const auto* const next = std::ranges::find(WAYS_ON, g_lpLevel->m_nLevelType, &Way::from);
    if (next != std::end(WAYS_ON))
        return GoOn(*next);
    SetOutcome(true);
    return TICK_OVER;
}

TickResult GoThroughPortal()
{
    const auto& ahead = g_lpGameState->m_FollowUps;
    // The list of follow-ups must not be empty, because its size is the divisor.
    const int32_t drawn = ahead.at(static_cast<size_t>(GameRand()) % ahead.size());
    const auto* const next = std::ranges::find(BEHIND_PORTALS, drawn, &Way::from);
    return GoOn(next == std::end(BEHIND_PORTALS) ? BEHIND_PORTALS[0] : *next);
}

// Places of several zones, far from home: nobody comes back alone. From the Mind nobody has to.
TickResult CheckFarMission()
{
    CLocation& location = *g_lpLocation;
    const int32_t mission = g_lpGameState->m_nMission;
    // With one soldier left the mission is lost, even if he is unhurt. For the Mind it is lost
    // when nobody is left.
    const int tooFew = mission == MISSION_MIND ? 0 : 1;
    const Headcount squad = CountSquad();
    if (mission == MISSION_MIND && IsWon())
        return TICK_OVER;
    const bool isHeart = mission == MISSION_HIVE || mission == MISSION_PLAGUE_HIVE ||
                         (mission == MISSION_MONASTERY && g_lpLevel->m_nZone == 1);
    // In the last place of these missions a win ends the game although the squad is still there.
    // This comes before the headcount, so losses after the win no longer matter.
    if (isHeart && IsWon())
        return EndSoon();
    if (squad.all - squad.dead <= tooFew)
        return Lose();

    if (squad.onMap > 0)
        return TICK_GOES_ON;
    // By now all who live have left the map. An exit without a link leads out of the place, any
    // other into the next zone.
    if (location.m_nExitTaken != NO_EXIT)
    {
        const int link = FindLink(location.m_nExitTaken);
        if (link == -1)
            return LeavePlace();
        return location.MoveToZone(link) ? TICK_GOES_ON : TICK_STUCK;
    }
    // Nobody is on the map and no exit was taken. In the portal hive they have gone through the
    // portal.
    return g_lpLevel->m_nLevelType == LEVEL_PORTAL_HIVE ? GoThroughPortal() : TICK_GOES_ON;
}

// --- The others end where they began.

void CountPeopleSaved()
{
    // The order matters: slot 0 receives those of variant 1, slot 1 those of variant 0. The
    // numbers are added to what is there, so the count must run once for each mission.
    constexpr std::array VARIANTS = {1, 0};
    for (size_t i = 0; i < VARIANTS.size(); i++)
        g_lpGameState->m_PeopleSaved.at(
            i) += static_cast<int32_t>(std::ranges::count_if(g_lpMonster->m_Records,
            [&](const MonsterRecord& creature)
            {
                return creature.InUse && creature.MonsterType == MONSTER_CIVILIAN && creature.hSprite != -1 &&
                       creature.OwnerPlayer != -1 && creature.Variant == VARIANTS.at(i);
            }));
}

// Nobody of the squad is there any more, and not all are dead.
TickResult DriveHome()
{
    const MissionProgress& progress = Progress();
    const int32_t mission = g_lpGameState->m_nMission;
    const bool isContactMissing =
        mission == MISSION_CONTACT && (!progress.isHandedOver || HasContactFallen()); // also as he got in
    // This return comes before the people are counted. Otherwise they would be added again on
    // every turn spent waiting.
    if (isContactMissing && IsContactAwaited())
    {
        LetContactGetIn();
        return TICK_GOES_ON; // they wait for him
    }
    CountPeopleSaved();
    if (isContactMissing)
        return Lose();
    // For these missions what the squad carries home decides, whatever the flags said before.
    if (mission == MISSION_CONTACT || (FindWantedItem() && !progress.markers.empty()))
        SetOutcome(CarriesWantedItems());
    return mission == MISSION_UPLINK && !IsWon() ? TICK_OVER_AT_ONCE : TICK_OVER;
}

TickResult CheckMission()
{
    const CGameState& game = *g_lpGameState;
    const bool isDecisive = game.m_bDecidesWar != 0;
    if (game.m_bObjectivesLost && isDecisive)
    {
        SetOutcome(false);
        return TICK_OVER_AT_ONCE;
    }
    const Headcount squad = CountSquad();
    // Without this, an empty squad would pass as wholly dead further down, since 0 equals 0.
    if (squad.all == 0)
        return TICK_GOES_ON;

    const auto* const down = std::ranges::find(WAYS_DOWN, game.m_nMission, &Way::from);
    if (down != std::end(WAYS_DOWN))
    {
        if (squad.onMap > 0)
            return TICK_GOES_ON;
        // At an entrance it isn't enough to have won. Somebody must have gone in alive, or the
        // mission fails.
        if (squad.Gone() > 0 && IsWon())
            return GoOn(*down);
        SetOutcome(false);
        return TICK_OVER;
    }
    if (squad.dead == squad.all)
    {
        SetOutcome(false);
        return isDecisive ? TICK_OVER_AT_ONCE : TICK_OVER;
    }
    // Without a vehicle there is nothing to wait for.
    if (!game.m_bMustLeave && (IsWon() || game.m_bObjectivesLost))
        return EndSoon();
    // The others may sit in the car already: they still hear that he has fallen.
    if (HasContactFallen() && EndSoon() == TICK_GOES_ON)
        return TICK_GOES_ON;
    // As long as one soldier is on the map, the vehicle stays.
    return squad.onMap > 0 ? TICK_GOES_ON : DriveHome();
}

TickResult CheckTeamGame()
{
    constexpr int32_t LAST_LOOK = 25; // turns
    if (!IsWon() && !g_lpObjective->m_Teams.IsDecided())
        return TICK_GOES_ON;
    // The teams are ended and the countdown is set while the game isn't yet won. On later turns
    // with IsWon true it just runs down.
    if (!IsWon())
    {
        g_lpObjective->m_Teams.End(BANNER_OBJECTIVE_COMPLETE);
        g_lpGameState->m_nEndCountdown = LAST_LOOK;
    }
    return EndSoon();
}

} // namespace

TickResult CheckMissionEnd()
{
    // Giving up comes before all other rules, so no win or countdown can hold it back.
    if (g_lpLocation->m_bGivenUp)
        return TICK_OVER;
    if (g_lpGameState->IsTeamGame())
        return CheckTeamGame();
    return HasExits(g_lpGameState->m_nMission) ? CheckFarMission() : CheckMission();
}

void EndMissionByCommand(const CommandRecord& command)
{
    TellOthers(" has ended the mission.");
    // Any operand but zero asks for the way back to headquarters and leaves the outcome alone.
    // With zero the mission is lost, and CheckMissionEnd ends it the next time it is asked.
    if (command.operands[0] != 0)
    {
        g_bAbortToHQ = true;
        return;
    }
    SetOutcome(false);
    g_lpGameState->m_bObjectivesLost = 1;
    g_lpLocation->m_bGivenUp = true;
}
