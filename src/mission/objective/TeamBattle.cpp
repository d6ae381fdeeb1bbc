/*
 * Runs the games of team against team and of runner against hunters: flags, posts, points and the
 * end of the match. Taking a flag or a post and earning points for holding one are not applied
 * where they are noticed; they are posted as outcomes, and TakeFlag, LayDownFlag, TakePost and
 * ScoreEvent make the change when the command comes. Kills are scored directly. Commands name
 * flags and posts by their place in m_Flags and m_Posts, so the order of those lists matters.
 * Waiting is measured on the mission clock, from the step at which something last happened.
 */
#include "mission/objective/TeamBattle.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/objective/Verdict.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"

#include <algorithm>
#include <set>

namespace
{

// Fails the range tests in ScoreEvent, so an event can score for a team alone or for a soldier
// alone.
constexpr uint16_t NOBODY = 0xFFFF;
constexpr int FIRST_FLAG = 75, FIRST_SYMBOL = 84, FIRST_BASE = 93; // as in OBJECT_TYPES, the first for all

// Kinds of COMMAND_UNIT_EVENT.
enum TeamEvent : uint16_t
{
    RUNNER_RUNS = 2,
    POST_HELD = 4,
    FLAG_HELD = 5,
    THING_FOUND = 6,
};
// What became of a flag.
enum FlagFate : uint16_t
{
    FLAG_RETURNED = 0,
    FLAG_DROPPED = 1,
    FLAG_CAPTURED = 2,
};
// Operands name flags and posts as they once lay in a list.
constexpr int WORDS_OF_FLAG = 4, WORDS_OF_POST = 3, FIRST_POST_WORD = 1;

KitRecord* KitOf(int soldier)
{
    // Slots count from 1, so slot 0 gives -1 and no kit; callers have to test for null.
    const int place = Soldiers()[soldier].RosterSlot - 1;
    return place >= 0 && place < CGameState::MEMBERS ? &g_lpGameState->m_Kits[place] : nullptr;
}

int32_t Clock()
{
    return g_lpLocation->m_nMissionClock;
}

void ScoreTeam(int team, int points)
{
    g_lpGameState->m_TeamPoints.at(static_cast<size_t>(team)) += points;
}

void ScoreSoldier(int soldier, int points, TeamTally tally = TALLY_POINTS)
{
    if (KitRecord* const kit = KitOf(soldier))
    {
        // The points go into the total whatever the tally, and a special tally rises by one: a
        // captured flag adds 10 points and 1 to TALLY_FLAGS_CAPTURED.
        kit->m_TeamScores[TALLY_POINTS] += points;
        if (tally != TALLY_POINTS)
            kit->m_TeamScores[tally]++;
    }
}

std::string NameOfTeam(int team)
{
    // Names are stored from team 1 on, while m_TeamPoints is indexed by the team itself. Team 0
    // has no name, so NameOfFlag deals with it before it comes here.
    return g_lpGameState->m_OperationNames.at(static_cast<size_t>(team - 1));
}

std::string NameOfFlag(int team)
{
    return team == 0 ? "the flag" : "the flag of " + NameOfTeam(team);
}

std::set<int32_t> TeamsOf(bool (*counts)(const SoldierRecord& soldier))
{
    std::set<int32_t> teams;
    for (const SoldierRecord& soldier : Soldiers())
        if (IsPlayersSoldier(soldier.SoldierKind) && counts(soldier))
            teams.insert(soldier.Team);
    return teams;
}

// With the scores, so that it can be read later how it went.
void Tell(const std::string& what)
{
    std::string line = what;
    const char* before = "  ";
    // The set is sorted, so the scores come in rising order of teams; a team whose players have
    // all left is not named.
    for (const int32_t team :
        TeamsOf([](const SoldierRecord& soldier) { return !g_lpNetwork->HasLeft(OwnerOf(soldier)); }))
    {
        line += before + NameOfTeam(team) + ' ' + std::to_string(g_lpGameState->m_TeamPoints.at(team));
        before = ", ";
    }
    g_lpNetwork->SendChatText(CHAT_SYSTEM_LOCAL, line);
}

std::string NameOfFighter(int soldier)
{
    const SoldierRecord& record = Soldiers()[soldier];
    const std::string player = NameOfOwner(record);
    return IsRunnerGame(g_lpGameState->m_nMission) ? player : player + "'s " + record.ShortName;
}

void TellOfFall(int killer, int victim)
{
    if (g_lpNetwork->HasLeft(OwnerOf(Soldiers()[victim]))) // everybody knows
        return;
    // A killer beyond the list is no soldier, and one who is his own victim was not shot by
    // another: both read as a plain fall.
    const bool wasShot = killer < std::ssize(Soldiers()) && killer != victim;
    g_lpNetwork->SendChatText(
        CHAT_SYSTEM_LOCAL, wasShot ? NameOfFighter(killer) + " has shot " + NameOfFighter(victim) + '.'
                                   : NameOfFighter(victim) + " has fallen.");
}

void PutFlag(int sprite, const CellPoint& cell, const WorldPoint& at)
{
    constexpr int OFFSET_X = -40, OFFSET_Y = 16;
    SpriteSlot& flag = g_lpSprite->Slot(sprite);
    flag.x = at.x + OFFSET_X;
    flag.y = at.y + OFFSET_Y;
    flag.z = at.z;
    flag.cell = flag.occlusionCell = cell;
}

void PutFlag(int sprite, const CellPoint& cell)
{
    PutFlag(sprite, cell, CellCorner(cell));
}

// Above the shoulder, for all to see.
void CarryFlag(int sprite, int bearer)
{
    constexpr float HIGHER = 64;
    WorldPoint at = g_lpPlayerCharacter->Position(bearer);
    at.z += HIGHER;
    PutFlag(sprite, g_lpPlayerCharacter->Cell(bearer), at);
}

} // namespace

// --- What the teams find there

void TeamBattle::PlaceBase(const CellPoint& cell, int order, int team)
{
    constexpr float BELOW_ALL = -1073741824;
    m_Bases.push_back({cell, team});
    const int sprite = PlaceObject(FIRST_BASE + team, cell, 0);
    if (sprite != -1)
        g_lpSprite->Slot(sprite).depthBias = BELOW_ALL;
    // The floor under the four cells is marked with the order of the base, not with its team.
    // StepOn compares this type with the soldier's FlagCellType to know whether he is at home.
    const auto floor = static_cast<uint8_t>(FIRST_BASE_FLOOR + order);
    for (const auto& [dx, dy] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 1}})
        g_lpZoneMap->grid.SetCellType(cell.x + dx, cell.y + dy, cell.z - 1, floor);
}

void TeamBattle::PlaceFlag(const CellPoint& cell, int team)
{
    if (const int sprite = PlaceObject(FIRST_FLAG + team, cell, 0); sprite != -1)
    {
        m_Flags.push_back({.sprite = sprite, .team = team});
        PutFlag(sprite, cell);
    }
}

void TeamBattle::AddPost(const CellPoint& plate)
{
    m_Posts.push_back({.plate = plate});
    ShowSymbol(m_Posts.back());
}

void TeamBattle::Begin()
{
    constexpr int32_t START = 15; // steps
    // A runner game starts with a short limit of 15 steps during which the hunters wait. When it
    // runs out, ReachTimeLimit does not end the match but calls LetHuntersCome, which arms the
    // real limit.
    m_nTeams = static_cast<int32_t>(TeamsOf([](const SoldierRecord& /*soldier*/) { return true; }).size());
    m_bHuntersWait = IsRunnerGame(g_lpGameState->m_nMission);
    ::ArmTimeLimit(m_bHuntersWait ? START : g_lpGameState->m_nMissionQuantity);
}

// --- Flags

int TeamBattle::FindFlagAt(const CellPoint& cell) const
{
    const auto flag = std::ranges::find_if(m_Flags,
        [&cell](const Flag& one) { return one.bearer == -1 && g_lpSprite->GetCell(one.sprite) == cell; });
    return flag == m_Flags.end() ? -1 : static_cast<int>(flag - m_Flags.begin());
}

// A base is a square of four cells, from its own one on.
int TeamBattle::FindOwnerOfBase(const CellPoint& cell) const
{
    const auto base = std::ranges::find_if(m_Bases,
        [&cell](const Base& one)
        {
            const int dx = cell.x - one.cell.x, dy = cell.y - one.cell.y;
            // With its own cell at (10, 20) a base covers 10 to 11 by 20 to 21 on that level.
            return cell.z == one.cell.z && dx >= 0 && dx <= 1 && dy >= 0 && dy <= 1;
        });
    return base == m_Bases.end() ? 0 : base->team;
}

// Each flag has a cell of its own, and there are never more than four.
CellPoint TeamBattle::FindRoomInBase(const CellPoint& cell) const
{
    const auto base = std::ranges::find(m_Bases, FindOwnerOfBase(cell), &Base::team);
    CellPoint room = cell;
    // The given cell is kept if no flag lies there or no base is found. Otherwise the corners are
    // tried in turn: for a base at (10, 20) these are (10, 20), (11, 20), (10, 21) and (11, 21).
    for (int corner = 0; base != m_Bases.end() && FindFlagAt(room) != -1 && corner < 4; corner++)
        room = {base->cell.x + corner % 2, base->cell.y + corner / 2, base->cell.z};
    return room;
}

void TeamBattle::StepOn(int soldier)
{
    const SoldierRecord& record = Soldiers()[soldier];
    if (!IsFlagGame(g_lpGameState->m_nMission) || !record.IsInPlay() || !IsPlayersSoldier(record.SoldierKind))
        return;
    const CellPoint cell = g_lpPlayerCharacter->Cell(soldier);
    const bool isHome = g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == record.FlagCellType;
    const int lying = FindFlagAt(cell);
    const auto unit = static_cast<uint16_t>(soldier);
    // A soldier carries one flag at most. Without one he can take what lies there; with one he can
    // only set it down at home.
    const auto carried = std::ranges::find(m_Flags, soldier, &Flag::bearer);
    if (carried == m_Flags.end())
    {
        // What stands in the own base is where it belongs.
        if (lying != -1 && !isHome)
            g_lpNetwork->PostOutcome(
                COMMAND_FLAG_TAKEN, {unit, static_cast<uint16_t>(WORDS_OF_FLAG * lying), PackedCell(cell),
                                        static_cast<uint16_t>(256 * cell.z)});
    }
    else if (isHome)
    {
        const CellPoint room = FindRoomInBase(cell);
        // His own team's flag is returned and any other is captured. The last word holds both the
        // level and the fate: level 3 and a capture make 768 | 2 = 770, and LayDownFlag gets 3
        // from the shift by 8 and 2 from the low byte.
        const FlagFate fate = carried->team == record.Team ? FLAG_RETURNED : FLAG_CAPTURED;
        g_lpNetwork->PostOutcome(
            COMMAND_FLAG_DOWN, {unit, static_cast<uint16_t>(WORDS_OF_FLAG * (carried - m_Flags.begin())),
                                   PackedCell(room), static_cast<uint16_t>(256 * room.z | fate)});
    }
}

void TeamBattle::LoseFlag(int soldier)
{
    const auto carried = std::ranges::find(m_Flags, soldier, &Flag::bearer);
    if (carried == m_Flags.end())
        return;
    const CellPoint cell = FindRoomInBase(g_lpPlayerCharacter->Cell(soldier));
    g_lpNetwork->PostOutcome(COMMAND_FLAG_DOWN,
        {static_cast<uint16_t>(soldier), static_cast<uint16_t>(WORDS_OF_FLAG * (carried - m_Flags.begin())),
            PackedCell(cell), static_cast<uint16_t>(256 * cell.z | FLAG_DROPPED)});
}

void TeamBattle::TakeFlag(const CommandRecord& command)
{
    const size_t which = command.operands[1] / WORDS_OF_FLAG;
    const int soldier = command.operands[0];
    // Tested here, because things can change between the posting and the command: if two soldiers
    // ask for one flag, the first command wins and the second finds a bearer.
    if (which >= m_Flags.size() || soldier >= std::ssize(Soldiers()) || !Soldiers()[soldier].IsInPlay() ||
        m_Flags[which].bearer != -1 || std::ranges::find(m_Flags, soldier, &Flag::bearer) != m_Flags.end())
        return;
    m_Flags[which].bearer = soldier;
    m_Flags[which].captor = 0;
    Tell(NameOfFighter(soldier) + " has " + NameOfFlag(m_Flags[which].team) + '.');
}

void TeamBattle::LayDownFlag(const CommandRecord& command)
{
    constexpr int CAPTURED = 10, RETURNED = 5;
    const size_t which = command.operands[1] / WORDS_OF_FLAG;
    const int soldier = command.operands[0];
    if (which >= m_Flags.size() || soldier >= std::ssize(Soldiers()) || m_Flags[which].bearer != soldier)
        return;
    Flag& flag = m_Flags[which];
    const SoldierRecord& bearer = Soldiers()[soldier];
    const std::string who = NameOfFighter(soldier), what = NameOfFlag(flag.team);
    // As long as there is a bearer, Update moves the flag to him, so he must be cleared for it to
    // stay where it is put.
    flag.bearer = -1;
    PutFlag(flag.sprite, UnpackedCell(command.operands[2], command.operands[3] >> 8));
    switch (command.operands[3] & 255)
    {
    case FLAG_CAPTURED:
        // From here on Update counts the steps for which this team holds the flag.
        flag.captor = bearer.Team;
        flag.since = Clock();
        ScoreTeam(bearer.Team, CAPTURED);
        ScoreSoldier(soldier, CAPTURED, TALLY_FLAGS_CAPTURED);
        return Tell(who + " has brought home " + what + '.');
    // The captor is still 0 from TakeFlag, so a returned flag earns nothing for being held.
    case FLAG_RETURNED:
        ScoreTeam(bearer.Team, RETURNED);
        ScoreSoldier(soldier, RETURNED, TALLY_FLAGS_RETURNED);
        return Tell(who + " has won back " + what + '.');
    // A flag that falls in a rival base counts as held there, but without the 10 points of a
    // capture; outside the bases the owner is 0 and nobody holds it.
    default:
        // Where it falls in a base, it stands there again.
        if (const int owner = FindOwnerOfBase(g_lpSprite->GetCell(flag.sprite)); owner != flag.team)
            flag.captor = owner;
        flag.since = Clock();
        return Tell(who + " has lost " + what + '.');
    }
}

// --- Posts

void TeamBattle::ShowSymbol(Post& post)
{
    constexpr int ABOVE = 10; // levels, to be seen from afar
    g_lpSprite->RemoveSprite(post.sprite);
    post.sprite =
        PlaceObject(FIRST_SYMBOL + post.team, {post.plate.x, post.plate.y, post.plate.z + ABOVE}, 0);
}

void TeamBattle::PressPost(const CellPoint& plate, int soldier)
{
    const auto post = std::ranges::find(m_Posts, plate, &Post::plate);
    if (post == m_Posts.end() || soldier < 0 || post->team == Soldiers()[soldier].Team)
        return;
    g_lpNetwork->PostOutcome(COMMAND_FLAG_REACHED,
        {static_cast<uint16_t>(soldier),
            static_cast<uint16_t>(FIRST_POST_WORD + WORDS_OF_POST * (post - m_Posts.begin())),
            PackedCell(plate), static_cast<uint16_t>(plate.z)});
}

void TeamBattle::TakePost(const CommandRecord& command)
{
    constexpr int TAKEN = 10;
    const size_t which = (command.operands[1] - FIRST_POST_WORD) / WORDS_OF_POST;
    const int soldier = command.operands[0];
    // Post 2 is sent as 1 + 3 * 2 = 7 and read back as 6 / 3 = 2. A word below 1 has to be
    // refused, because -1 / 3 is 0 in whole numbers and would name the first post.
    if (command.operands[1] < FIRST_POST_WORD || which >= m_Posts.size() || soldier >= std::ssize(Soldiers()))
        return;
    Post& post = m_Posts[which];
    const SoldierRecord& taker = Soldiers()[soldier];
    // TakeOverPosts can ask again before the first command is handled, so a second one must not
    // score.
    if (post.team == taker.Team)
        return;
    post.team = taker.Team;
    post.since = Clock();
    ShowSymbol(post);
    ScoreTeam(taker.Team, TAKEN);
    ScoreSoldier(soldier, TAKEN, TALLY_POSTS_TAKEN);
    Tell(NameOfFighter(soldier) + " has taken a post.");
}

// Two who fight there can stand on one plate: the second one presses nothing, and yet he is left.
void TeamBattle::TakeOverPosts()
{
    for (const Post& post : m_Posts)
    {
        const CellPoint cell{post.plate.x, post.plate.y, post.plate.z + 1};
        std::set<int32_t> teams;
        int last = -1;
        for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
            if (const SoldierRecord& record = Soldiers()[soldier]; IsPlayersSoldier(record.SoldierKind) &&
                                                                   record.IsInPlay() &&
                                                                   g_lpPlayerCharacter->Cell(soldier) == cell)
            {
                teams.insert(record.Team);
                last = soldier;
            }
        // Members of two teams on one plate leave the post as it is. If only one team is there,
        // its last soldier in the list is credited, and PressPost does nothing when the post is
        // theirs already.
        if (teams.size() == 1)
            PressPost(post.plate, last);
    }
}

// --- Each turn

void TeamBattle::Update()
{
    constexpr int32_t HOLDS_FLAG = 5, HOLDS_POST = 10; // steps for each point
    for (Flag& flag : m_Flags)
    {
        if (flag.bearer != -1)
            CarryFlag(flag.sprite, flag.bearer);
        else if (flag.captor != 0 && Clock() - flag.since >= HOLDS_FLAG)
        {
            // Set when the point is posted, not when it is scored, so the next one is due 5 steps
            // later rather than on the next turn.
            flag.since = Clock();
            g_lpNetwork->PostOutcome(
                COMMAND_UNIT_EVENT, {static_cast<uint16_t>(flag.captor), NOBODY, FLAG_HELD});
        }
    }
    // The old value differs only on the first call after the clock has moved on, so soldiers and
    // plates are looked at once a step, however many turns it has.
    if (std::exchange(m_nLastLook, Clock()) != Clock())
    {
        for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
            StepOn(soldier); // a flag may have fallen at his feet
        TakeOverPosts();
    }
    for (Post& post : m_Posts)
        if (post.team != 0 && Clock() - post.since >= HOLDS_POST)
        {
            post.since = Clock();
            g_lpNetwork->PostOutcome(
                COMMAND_UNIT_EVENT, {static_cast<uint16_t>(post.team), NOBODY, POST_HELD});
        }
    UpdateRunner();
}

void TeamBattle::UpdateRunner()
{
    constexpr int32_t RUNS = 5;
    if (!IsRunnerGame(g_lpGameState->m_nMission) || m_bHuntersWait || Clock() - m_nLastRun < RUNS)
        return;
    m_nLastRun = Clock();
    // The event names NOBODY as its team: in this game the points go to the runner's kit alone.
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (const KitRecord* const kit = KitOf(soldier);
            kit && kit->m_bRunner && Soldiers()[soldier].IsInPlay())
            g_lpNetwork->PostOutcome(
                COMMAND_UNIT_EVENT, {NOBODY, static_cast<uint16_t>(soldier), RUNNER_RUNS});
}

void ScoreEvent(const CommandRecord& command)
{
    const int team = command.operands[0];
    const int soldier = command.operands[1];
    if (team < std::ssize(g_lpGameState->m_TeamPoints))
        ScoreTeam(team, 1);
    if (soldier < std::ssize(Soldiers()))
        ScoreSoldier(soldier, 1);
}

void ScoreFind(int soldier)
{
    if (IsSurvivalGame(g_lpGameState->m_nMission))
        g_lpNetwork->PostOutcome(COMMAND_UNIT_EVENT,
            {static_cast<uint16_t>(Soldiers()[soldier].Team), static_cast<uint16_t>(soldier), THING_FOUND});
}

void RecordSoldierKill(int killer, int victim)
{
    const std::span<const SoldierRecord> soldiers = Soldiers();
    // In a campaign everybody hears of his own soldiers from elsewhere.
    if (g_lpGameState->IsTeamGame() || soldiers[victim].SoldierKind == SOLDIER_ALLY)
        TellOfFall(killer, victim);
    if (!g_lpGameState->IsTeamGame())
        return;
    // No points for shooting one's own, nor when either has no kit. The size test must come first,
    // as killer is an index in the others.
    if (killer >= std::ssize(soldiers) || soldiers[killer].Team == soldiers[victim].Team || !KitOf(killer) ||
        !KitOf(victim))
        return;
    struct Worth
    {
        int firstMission;
        int team, loserTeam;
        int soldier, loser;
    };
    constexpr Worth WORTHS[] = {{GAME_ONE_FLAG, 1, 0, 1, 0}, {GAME_ARENA, 10, -5, 10, -5},
        {GAME_POST, 1, 0, 0, 0}, {GAME_SURVIVAL, 10, 0, 10, 0}};
    const int32_t mission = g_lpGameState->m_nMission;
    if (IsRunnerGame(mission))
    {
        constexpr int BY_RUNNER = 10, BY_HUNTER = 5, CAUGHT = -10;
        if (KitOf(killer)->m_bRunner)
            ScoreSoldier(killer, BY_RUNNER, TALLY_HUNTERS_SHOT);
        else if (KitOf(victim)->m_bRunner)
        {
            // This tally goes into the hunter's kit, where End looks for it to see whether a
            // runner was caught.
            ScoreSoldier(killer, BY_HUNTER, TALLY_RUNNERS_SHOT);
            ScoreSoldier(victim, CAUGHT);
        }
        return;
    }
    // A row holds from its own mission up to the next row's, so the rows must rise and the mission
    // must not lie below the first. For GAME_ARENA the search stops at GAME_POST, and the row
    // before it gives 10 to the killer and his team and takes 5 from the victim and his.
    const auto* const worth = std::prev(std::ranges::upper_bound(WORTHS, mission, {}, &Worth::firstMission));
    ScoreTeam(soldiers[killer].Team, worth->team);
    ScoreTeam(soldiers[victim].Team, worth->loserTeam);
    ScoreSoldier(killer, worth->soldier, TALLY_SOLDIERS_SHOT);
    ScoreSoldier(victim, worth->loser);
}

// --- The end

void TeamBattle::LetHuntersCome()
{
    m_bHuntersWait = false;
    // So the runner's first point comes 5 steps from now, and the time of waiting earns nothing.
    m_nLastRun = Clock();
    ::ArmTimeLimit(g_lpGameState->m_nMissionQuantity);
    g_lpPlayerCharacter->LetHuntersCome();
}

// Or those who are left go back to the lobby, where they can part into new teams.
static bool WillMeetAgain()
{
    const bool hasTeams = !IsRunnerGame(g_lpGameState->m_nMission);
    std::set<int32_t> sides;
    // In a runner game each player is a side of his own, otherwise each team is one. It takes two
    // sides that are still connected to go on.
    for (const SoldierRecord& soldier : Soldiers())
        if (IsPlayersSoldier(soldier.SoldierKind) && !g_lpNetwork->HasLeft(OwnerOf(soldier)))
            sides.insert(hasTeams ? soldier.Team : OwnerOf(soldier));
    return sides.size() > 1;
}

void TeamBattle::ReachTimeLimit()
{
    if (m_bHuntersWait)
        LetHuntersCome();
    else
        End(BANNER_TIME_LIMIT_REACHED);
}

void TeamBattle::End(BannerKind because)
{
    constexpr int COMES_THROUGH = 50;
    const auto& kits = g_lpGameState->m_Kits;
    // One kit on the mission with a runner in its tally is enough; then no runner gets the 50
    // points.
    const bool wasCaught = std::ranges::any_of(kits,
        [](const KitRecord& kit) { return kit.m_bOnMission && kit.m_TeamScores[TALLY_RUNNERS_SHOT] > 0; });
    if (IsRunnerGame(g_lpGameState->m_nMission) && !wasCaught)
        for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
            if (const KitRecord* const kit = KitOf(soldier); kit && kit->m_bRunner)
                ScoreSoldier(soldier, COMES_THROUGH);
    g_lpLocation->m_bTimeLimitArmed = false;
    // Puts the index past the last map of the rotation.
    if (!WillMeetAgain())
        g_lpGameState->m_nRotationIndex = g_lpGameState->m_nMapRotationLength;
    WinMission(because);
}

bool IsRunner(const SoldierRecord& soldier)
{
    const CGameState& game = *g_lpGameState;
    return IsRunnerGame(game.m_nMission) && soldier.RosterSlot > 0 &&
           game.m_Kits.at(static_cast<size_t>(soldier.RosterSlot - 1)).m_bRunner;
}

bool WillReturn(const SoldierRecord& soldier)
{
    const CGameState& game = *g_lpGameState;
    return game.IsTeamGame() && game.m_TeamOptions[IsRunner(soldier) ? 1 : 0] != 0 &&
           !g_lpNetwork->HasLeft(OwnerOf(soldier));
}

bool TeamBattle::IsDecided() const
{
    // A dead soldier still stands for his team if he is going to return.
    const auto isThere = [](const SoldierRecord& soldier) { return !soldier.Dead || WillReturn(soldier); };
    // Whoever tries a map out alone has time; others may have left before it began.
    const bool isTrial = m_nTeams < 2 && !g_lpNetwork->IsSessionOpen();
    // With 1 the match is decided only when no team is left; with 2, as soon as fewer than two
    // are. On a trial with a single team the latter would end it at once.
    const size_t fewest = g_lpGameState->m_GameOptions[OPTION_PLAY_ON] || isTrial ? 1 : 2;
    return TeamsOf(isThere).size() < fewest;
}

void TeamBattle::Hash(StateHash& hash) const
{
    hash.Add(m_nTeams, m_nLastRun, m_nLastLook, m_bHuntersWait);
    for (const int32_t score : g_lpGameState->m_TeamPoints)
        hash.Add(score);
    for (const Flag& flag : m_Flags)
        hash.Add(flag.sprite, flag.team, flag.bearer, flag.captor, flag.since);
    for (const Post& post : m_Posts)
        hash.Add(post.plate.x, post.plate.y, post.plate.z, post.sprite, post.team, post.since);
}
