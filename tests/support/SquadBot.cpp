/*
 * Plays one side's soldiers by posting the same network commands that a player's clicks would.
 * Think wakes up at irregular intervals and goes through the bot's own soldiers: Shoots gets the
 * first say, and only who doesn't shoot is sent to the goal that ChooseGoal finds for the kind of
 * game. The goal finders collect candidate cells and leave the decision to Choose, which draws
 * among equals with the bot's own random numbers. Places are cells in which somebody stands, one
 * level above the floor that a move command names.
 */
#include "support/SquadBot.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CommandedSoldiers.h"
#include "network/Network.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cstdlib>

namespace
{

// As one walks, in tenths of cells.
int Distance(const CellPoint& from, const CellPoint& to)
{
    // A diagonal step costs 14, close to ten times the root of 2; 5 cells by 3 make 50 + 12 = 62.
    // Levels don't count. The braces are needed: minmax of a list returns copies, while that of
    // two arguments would return references to temporaries that are gone by the next line.
    const auto [shorter, longer] = std::minmax({std::abs(from.x - to.x), std::abs(from.y - to.y)});
    return 10 * longer + 4 * shorter;
}

// Nobody who looks at a map counts steps.
int RoughDistance(const CellPoint& from, const CellPoint& to)
{
    // Steps of six cells: 5 cells straight ahead give 50 / 60 = 0, as does 1 cell, and Choose then
    // takes either by chance.
    constexpr int STEPS = 60;
    return Distance(from, to) / STEPS;
}

CellPoint PlaceOf(int soldier)
{
    // The cell he stands in, not the floor beneath it.
    return g_lpPlayerCharacter->Cell(soldier);
}

bool AreOpponents(const SoldierRecord& one, const SoldierRecord& other)
{
    // Not symmetrical: only the other one is checked for being a player's soldier and still in
    // play.
    return IsPlayersSoldier(other.SoldierKind) && other.IsInPlay() && other.Team != one.Team;
}

} // namespace

// Of several that are as near any.
template <class Score>
CellPoint SquadBot::Choose(const CellPoint& otherwise, std::vector<CellPoint> places, Score score)
{
    // min_element returns the first of equal scores, so shuffling beforehand makes the choice
    // among them random. The list is a copy for that reason.
    std::ranges::shuffle(places, m_Random);
    const auto best = std::ranges::min_element(places, {}, score);
    return best == places.end() ? otherwise : *best;
}

void SquadBot::Think()
{
    // Nobody is always the first.
    constexpr int SHORTEST = 8, LONGEST = 24;
    // After drawing 8, seven calls return here and the eighth thinks. A starting value of 0 or 1
    // thinks at the first call.
    if (--m_nTurnsToWait > 0)
        return;
    m_nTurnsToWait = std::uniform_int_distribution(SHORTEST, LONGEST)(m_Random);
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = Soldiers()[soldier];
        // Shoots has to stay last, since it may post an attack; the tests before it keep it from
        // doing so for soldiers that aren't the bot's or are out of play.
        if (!IsPlayersSoldier(record.SoldierKind) || OwnerOf(record) != m_nPlayer || !record.IsInPlay() ||
            Shoots(soldier))
            continue;
        const CellPoint goal = ChooseGoal(soldier);
        // A goal equal to his own place is how the finders say that there is nowhere to go.
        if (goal != PlaceOf(soldier))
            g_lpNetwork->PostCommand(
                COMMAND_MOVE, {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(goal.x),
                                  static_cast<uint16_t>(goal.y), static_cast<uint16_t>(goal.z - 1)});
    }
}

// Who carries a flag or runs has no time for that.
bool SquadBot::Shoots(int soldier) const
{
    const SoldierRecord& record = Soldiers()[soldier];
    const auto& flags = g_lpObjective->m_Teams.m_Flags;
    if (std::ranges::count(flags, soldier, &TeamBattle::Flag::bearer) != 0)
        return false;
    // Attackers holds soldiers as SOLDIER_ID plus their index; smaller numbers are passed over.
    for (const int target : record.Attackers)
        if (target >= SOLDIER_ID && AreOpponents(record, Soldiers()[target - SOLDIER_ID]) &&
            g_lpPlayerCharacter->IsTargetInReach(soldier, target))
        {
            // An attack under way isn't ordered again, but the result is true all the same, so
            // that Think doesn't send him off in the middle of it.
            if (record.FireTarget != target || record.CurrentAction != ACTION_FIRE)
                g_lpNetwork->PostCommand(COMMAND_ATTACK_UNIT,
                    {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(target - SOLDIER_ID)});
            return true;
        }
    return false;
}

CellPoint SquadBot::ChooseGoal(int soldier)
{
    const int32_t mission = g_lpGameState->m_nMission;
    const int32_t slot = Soldiers()[soldier].RosterSlot;
    if (mission == GAME_ONE_FLAG || mission == GAME_FLAGS)
        return FindFlagGoal(soldier);
    if (mission == GAME_POST || mission == GAME_POSTS)
        return FindPostGoal(soldier);
    // Roster slots count from 1, kits from 0. Players who don't run in such a game hunt opponents
    // like everybody else.
    if (IsRunnerGame(mission) && g_lpGameState->m_Kits.at(slot - 1).m_bRunner)
        return FlyFrom(soldier);
    return FindOpponent(soldier);
}

// Home with it; otherwise to the nearest one that isn't at home.
CellPoint SquadBot::FindFlagGoal(int soldier)
{
    constexpr int FIRST_BASE = 64;
    const SoldierRecord& record = Soldiers()[soldier];
    // Base points are two kinds apart: the first base floor belongs to kind 64, the next to 66. At
    // least one point of the kind must exist, as front is read without a check.
    const DeploymentPoint& base =
        g_lpZoneMap->deployment.OfKind(FIRST_BASE + 2 * (record.FlagCellType - FIRST_BASE_FLOOR)).front();
    const CellPoint here = PlaceOf(soldier);
    std::vector<CellPoint> flags;
    for (const TeamBattle::Flag& flag : g_lpObjective->m_Teams.m_Flags)
    {
        const CellPoint cell = g_lpSprite->GetCell(flag.sprite);
        if (flag.bearer == soldier)
            return {base.x, base.y, base.level};
        // A flag that is being carried isn't at home, whoever has it, so bots also run after a
        // comrade with a flag.
        const bool isHome = flag.bearer == -1 &&
                            g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == record.FlagCellType;
        if (!isHome)
            flags.push_back(cell);
    }
    return Choose(here, flags, [&](const CellPoint& flag) { return RoughDistance(here, flag); });
}

CellPoint SquadBot::FindPostGoal(int soldier)
{
    const CellPoint here = PlaceOf(soldier);
    std::vector<CellPoint> posts;
    // A post's plate is part of the floor; one stands a level above it.
    for (const TeamBattle::Post& post : g_lpObjective->m_Teams.m_Posts)
        if (post.team != Soldiers()[soldier].Team)
            posts.push_back({post.plate.x, post.plate.y, post.plate.z + 1});
    return Choose(here, posts, [&](const CellPoint& post) { return RoughDistance(here, post); });
}

CellPoint SquadBot::FindOpponent(int soldier)
{
    const CellPoint here = PlaceOf(soldier);
    std::vector<CellPoint> opponents;
    for (int other = 0; other < std::ssize(Soldiers()); other++)
        if (AreOpponents(Soldiers()[soldier], Soldiers()[other]))
            opponents.push_back(PlaceOf(other));
    // The exact distance here, so chance decides only between opponents equally far away.
    return Choose(here, opponents, [&](const CellPoint& other) { return Distance(here, other); });
}

CellPoint SquadBot::FlyFrom(int soldier)
{
    constexpr int POINT = 14;
    const CellPoint hunter = FindOpponent(soldier);
    std::vector<CellPoint> refuges;
    for (const DeploymentPoint& point : g_lpZoneMap->deployment.OfKind(POINT))
        refuges.push_back({point.x, point.y, point.level});
    // The negative distance turns the smallest score into the farthest refuge. Without opponents
    // FindOpponent returns his own place, and he runs to the point farthest from himself.
    return Choose(
        PlaceOf(soldier), refuges, [&](const CellPoint& refuge) { return -Distance(refuge, hunter); });
}
