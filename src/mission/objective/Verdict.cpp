/*
 * Keeps the standing of a mission in three flags of the game state and tells the player by banners
 * when it is won or lost. Winning, losing and reopening write the flags, and the questions about
 * the way home and about who must still fall read them. Who is left is worked out anew on each
 * call from the monster records and, where reinforcements matter, from the pending spawns and the
 * groups that wait for a trigger.
 */
#include "mission/objective/Verdict.h"

#include "campaign/GameState.h"
#include "map/MapCell.h"
#include "mission/creatures/Creature.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/LongMissions.h"
#include "mission/objective/Nests.h"

#include <algorithm>
#include <set>

constexpr int SHOWING = 40; // turns

// For ever, with the reason before it and then where the squad has to go now.
static void ShowVerdict(BannerKind verdict, BannerKind because = BANNER_NONE)
{
    g_lpMessageBanners->Reset();
    g_lpMessageBanners->Add(0, because, SHOWING, 2);
    g_lpMessageBanners->Add(1, verdict, SHOWING, CMessageBanners::FOR_EVER);
    if (g_lpGameState->m_bMustLeave)
        g_lpMessageBanners->Add(2, BANNER_RETURN_TO_VEHICLE, SHOWING, CMessageBanners::FOR_EVER);
    // Without a reason the first banner is empty, so the show starts at the verdict. WinMission
    // comes this way, as its reason is itself the verdict.
    g_lpMessageBanners->Show(because == BANNER_NONE ? 1 : 0);
}

bool IsMissionOpen()
{
    return !g_lpGameState->m_bSuccess && !g_lpGameState->m_bObjectivesLost;
}

bool IsOnlyWayHomeLeft()
{
    const CGameState& game = *g_lpGameState;
    // Who goes along may have been chosen in a pause, in which no rule is looked at.
    if (game.m_nMission == MISSION_CONTACT && !game.m_bObjectivesLost)
        return IsContactComing();
    return game.m_bObjectivesLost || ((game.m_bSuccess || game.m_bObjectivesDone) && !IsMouthOpen());
}

void WinMission(BannerKind because)
{
    g_lpGameState->m_bObjectivesDone = g_lpGameState->m_bSuccess = 1;
    ShowVerdict(because);
}

void LoseMission(BannerKind because)
{
    // A win before this is taken back here, so that the loss does not stand beside it.
    g_lpGameState->m_bObjectivesDone = g_lpGameState->m_bSuccess = 0;
    g_lpGameState->m_bObjectivesLost = 1;
    ShowVerdict(BANNER_OBJECTIVE_FAILED, because);
}

void ReopenMission()
{
    // The flag for a loss stays as it is: this opens a mission that was won, not one that was
    // lost.
    g_lpGameState->m_bObjectivesDone = g_lpGameState->m_bSuccess = 0;
    g_lpMessageBanners->Reset();
}

void ShowNotice(BannerKind notice, int times)
{
    g_lpMessageBanners->Reset();
    g_lpMessageBanners->Add(0, notice, SHOWING, times);
    g_lpMessageBanners->Show(0);
}

void ArmTimeLimit(int32_t steps)
{
    g_lpLocation->m_bTimeLimitArmed = true;
    g_lpLocation->m_nTimeLimit = steps;
}

bool IsTimeUp()
{
    // A limit armed with 0 steps is up at once; one that is not armed never is, whatever its
    // number.
    return g_lpLocation->m_bTimeLimitArmed && g_lpLocation->m_nTimeLimit <= 0;
}

// --- Who is left.

static bool IsOfKind(const MonsterRecord& creature, MonsterType type, int variant)
{
    return creature.MonsterType == type && (variant == ANY_VARIANT || creature.Variant == variant);
}

static bool IsInGame(int record)
{
    const MonsterRecord& creature = g_lpMonster->m_Records[record];
    return creature.InUse && creature.GroupId != -1 && !g_lpMonster->IsAlliedCreature(record, false);
}

// Civilians are left out here and not in IsInGame, so IsAnyLeft can still be asked about them.
static bool IsOfBroodInGame(int record)
{
    return g_lpMonster->m_Records[record].MonsterType != MONSTER_CIVILIAN && IsInGame(record);
}

// Those who come back, and those who have just been called.
static bool IsBroodComing()
{
    return std::ranges::any_of(g_lpMonster->m_PendingSpawns,
        [](const PendingSpawn& spawn) { return spawn.Type != -1 && spawn.Type != MONSTER_CIVILIAN; });
}

bool IsBroodLeft()
{
    for (int record = 0; record < MAX_MONSTERS; record++)
        if (IsOfBroodInGame(record))
            return true;
    return IsBroodComing();
}

bool IsAnyLeft(MonsterType type, int variant)
{
    for (int record = 0; record < MAX_MONSTERS; record++)
        if (IsOfKind(g_lpMonster->m_Records[record], type, variant) && IsInGame(record))
            return true;
    return false;
}

// The dead have left their group.
bool HasAnyFallen(MonsterType type, int variant)
{
    for (int record = 0; record < MAX_MONSTERS; record++)
        if (const MonsterRecord& creature = g_lpMonster->m_Records[record];
            IsOfKind(creature, type, variant) && !creature.InUse &&
            creature.CurrentAction == g_lpMonster->ClassOf(record).Table().dyingAction)
            return true;
    return false;
}

std::vector<int> FindThoseWhoMustFall()
{
    constexpr TypeSet MISSIONS{MISSION_CULTISTS, MISSION_DISGUISED_INITIATES, MISSION_WAIT_FOR_BROOD,
        MISSION_PEOPLE_IN_NEED, MISSION_SEWER_PUMPS, MISSION_PORTAL, MISSION_HQ, MISSION_FCP,
        MISSION_TRAINING, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD, MISSION_LAB, MISSION_LAST_LAB,
        MISSION_LAST_HQ, MISSION_LAST_FCP};
    std::vector<int> records;
    // An empty list can mean that nobody is left, that this mission has no such rule, or that it
    // is already decided.
    if (!MISSIONS.Has(g_lpGameState->m_nMission) || !IsMissionOpen())
        return records;
    for (int record = 0; record < MAX_MONSTERS; record++)
        if (IsOfBroodInGame(record))
            records.push_back(record);
    return records;
}

int CountWavesToCome()
{
    std::set<int32_t> triggers;
    // Groups that share a trigger count as one wave, hence the set: waiting groups with triggers
    // 10, 10 and 11 make two.
    for (const MonsterGroup& group : g_lpMonster->m_Groups)
        if (Progress().areWavesPending && !group.Active && group.Trigger != 0)
            triggers.insert(group.Trigger);
    return static_cast<int>(triggers.size());
}

std::vector<int> FindLastFew()
{
    // Those who were to take a house stay scattered around it.
    constexpr int FEW_OF_WAVES = 12;
    const int few = DEFENCES.Has(g_lpGameState->m_nMission) ? FEW_OF_WAVES : LAST_FEW;
    std::vector<int> left = FindThoseWhoMustFall();
    // Five left are too many in MISSION_PORTAL, where the limit is 4, but are listed in
    // MISSION_LAB, where it is 12. Anybody still to come empties the list, however few are there.
    if (std::ssize(left) > few || IsBroodComing() || CountWavesToCome() > 0)
        left.clear();
    return left;
}
