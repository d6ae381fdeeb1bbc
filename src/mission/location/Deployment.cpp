/*
 * Gathers the places of a zone where somebody can enter or stand, and sets the squad or the teams
 * down on them. CollectDeploymentPoints builds the table from the map and the objective points and
 * sorts it by kind, on which the later lookups rely. PlaceDeployments then draws an entry, creates
 * the soldiers, and has NoteEntry measure how far each point is from them. Objects and companions
 * come after that, because ChooseDeploymentPoint uses these distances. Points are passed around as
 * indexes into the table, with -1 for none.
 */
#include "mission/location/Location.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/GunDisplay.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/units/Placement.h"
#include "mission/weapons/WorldItems.h"
#include "network/NetworkTexts.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <utility>

// Where squad and teams enter a zone.

namespace
{

// How the squad stands around its entry: by the side from which it comes, and in the open.
struct Formation
{
    // The soldier at place i stands at dx[i], dy[i] from the entry.
    std::array<int, 4> dx;
    std::array<int, 4> dy;
    int lookX;
    int lookY;
};
// The formations 0 to 3 belong to the four entry codes in their order, and this one follows them
// for squads without such an entry and for team games.
constexpr int IN_THE_OPEN = 4;
constexpr std::array<Formation, 5> FORMATIONS{{
    {{-3, 1, -3, 1}, {1, 1, 2, 2}, 1, 0},
    {{1, 1, 2, 2}, {1, -3, 1, -3}, 0, -1},
    {{-3, 1, -3, 1}, {-2, -2, -1, -1}, 1, 0},
    {{1, 1, 2, 2}, {3, -1, 3, -1}, 2, 3},
    {{0, 1, 0, 1}, {0, 0, 1, 1}, 1, 2},
}};

constexpr int MOST_MEMBERS = 4; // each of them has a shadow four places on
// Team games create no shadows, so their soldiers may fill the places that shadows take otherwise.
constexpr int MOST_TEAM_SOLDIERS = 2 * MOST_MEMBERS;

bool IsInPicture(const DeploymentPoint& point)
{
    // Who enters alone is to be seen whole.
    const bool atEdge = point.kind == POINT_ENTRY || point.kind >= POINT_FIRST_LINK;
    // A point 50 from the left border will do for an entry, but not for other points, which need
    // 101.
    const int margin = atEdge ? 1 : 101;
    const int bottom = atEdge ? 2239 : 2149;
    const ScreenPoint corner = WorldToPlayfield(CellCorner(point.Cell()));
    return corner.x >= margin && corner.x <= 2560 - margin && corner.y >= margin && corner.y <= bottom;
}

WorldPoint CentreOf(const DeploymentPoint& point)
{
    return FloorCentre(point.Cell());
}

int DistanceTo(const WorldPoint& from, const DeploymentPoint& point)
{
    return DistanceBetweenPoints(from, CentreOf(point));
}

} // namespace

bool IsEntrySideClear(const MapGrid& grid, const DeploymentPoint& point)
{
    struct Box
    {
        int x0, y0, x1, y1;
    };
    // One box for each entry code, in the order of FORMATIONS. Each holds all offsets of its
    // formation: the first spans -3 to 1 and 0 to 3, and its soldiers stand at -3 or 1 and at 1 or
    // 2. Change the two tables together.
    constexpr std::array<Box, 4> BOXES{{{-3, 0, 1, 3}, {0, -3, 3, 1}, {-3, -3, 1, 0}, {0, -1, 3, 3}}};
    constexpr int ROOM = 5;
    // The source must be one of the four entry codes, since at throws for an index beyond them.
    const Box& box = BOXES.at(point.source - FIRST_ENTRY_CODE);
    return IsBoxClear(
        grid, point.x + box.x0, point.y + box.y0, point.x + box.x1, point.y + box.y1, point.level, ROOM);
}

void CLocation::CollectDeploymentPoints()
{
    const MapGrid& grid = m_pZoneMap->grid;
    DeploymentPointTable& table = m_pZoneMap->deployment;
    table.points.clear();
    // The mission's own places of type 1 join the table as POINT_BEASTS, leaving out those that
    // found no place. Here and below, a refused Add ends the loop.
    for (const ObjectivePoint& point : m_ObjectivePoints)
        if (point.type == 1 && MapGrid::IsColumn(point.cell.x, point.cell.y) &&
            !table.Add({.x = point.cell.x, .y = point.cell.y, .level = point.cell.z, .kind = POINT_BEASTS}))
            break;

    std::vector<DeploymentPoint> marked;
    std::vector<DeploymentPoint> entries;
    // One pass over the cells sorts candidates into two lists and adds none yet, because the order
    // in which they enter the table decides who is left out when it takes no more.
    for (int i = 0; i < MAP_CELLS; i++)
    {
        const MapCell& cell = grid.Cells()[i];
        const CellPoint at = MapGrid::PointAt(i);
        DeploymentPoint point{.x = at.x, .y = at.y, .level = at.z, .kind = cell.kind};
        if (cell.deployment && IsInPicture(point))
            marked.push_back(point);
        // A cell may be marked and an entry at once. The marked list already has its own copy, so
        // changing the point here doesn't alter that one.
        if (cell.object && cell.kind >= FIRST_ENTRY_CODE && cell.kind <= LAST_ENTRY_CODE)
        {
            point.kind = POINT_ENTRY;
            point.source = cell.kind;
            entries.push_back(point);
        }
    }

    // First, for a mission can do without any other point.
    for (const DeploymentPoint& entry : entries)
        if (IsEntrySideClear(grid, entry) && !table.Add(entry))
            break;
    std::vector<DeploymentPoint> shared;
    for (const DeploymentPoint& point : marked)
    {
        // Marked entries serve only maps without entry objects. The list holds these objects
        // before their sides are checked, so even a blocked one rules the marked entries out.
        if (point.kind == POINT_ENTRY && !entries.empty())
            continue;
        if (!table.Add(point))
            break;
        // The level of a point is the one on which a body stands, so its floor is the cell below.
        // A brood point with clearance there can serve beasts too, and gets a second record.
        if (point.kind == POINT_BROOD && grid.At(point.x, point.y, point.level - 1).clearance > 0)
            shared.push_back(point);
    }
    // Added last, so that these second records can't take room from points of their own.
    for (DeploymentPoint& point : shared)
    {
        point.kind = POINT_BEASTS;
        if (!table.Add(point))
            break;
    }
    // OfKind and OfKinds hand out neighbouring records as one span, so equal kinds must lie
    // together. Sorting moves the records, so indexes should be taken only after it.
    table.SortByKind();
}

int CLocation::ChooseDeploymentPoint(int kind, int minimumDistance)
{
    DeploymentPointTable& table = m_pZoneMap->deployment;
    std::vector<DeploymentPoint*> candidates;
    // Only objects need an unused point on open floor, farther from the squad than the minimum.
    // For other kinds the distance is ignored and a used point may be chosen again. The distances
    // come from NoteEntry, which must have run before objects are placed.
    for (DeploymentPoint& point : table.OfKind(kind))
        if (kind != POINT_OBJECT || (!point.used && point.squadDistance > minimumDistance &&
                                        IsOpenFloor(m_pZoneMap->grid, point.x, point.y, point.level - 1)))
            candidates.push_back(&point);
    if (candidates.empty())
        return -1;
    // A single candidate is taken without a draw, so the random sequence stays where it was.
    DeploymentPoint& chosen =
        *candidates[candidates.size() == 1 ? 0 : static_cast<size_t>(GameRand()) % candidates.size()];
    chosen.used = true;
    return table.IndexOf(chosen);
}

// Where the squad enters: a place in the table, or -1.
static int DrawEntry(DeploymentPointTable& table)
{
    const std::span<DeploymentPoint> entries = table.OfKind(POINT_ENTRY);
    if (entries.empty())
        return -1;
    // On the way to the Mind the first entry has four places, one for each soldier.
    const bool takesFirst =
        entries.size() == 1 || (g_lpLevel->m_nLevelType == LEVEL_MIND && g_lpLevel->Zone().variant == 0);
    // An entry is not marked as used.
    return table.IndexOf(entries[takesFirst ? 0 : static_cast<size_t>(GameRand()) % entries.size()]);
}

// Far from all other teams, with room for the whole team.
static int DrawTeamPoint(ZoneMap& map)
{
    constexpr int MOST_DRAWS = 2001;
    constexpr int NEAR = 500;
    const std::span<DeploymentPoint> points = map.deployment.OfKinds(POINT_BEASTS, POINT_BROOD);
    if (points.empty())
        return -1;
    DeploymentPoint* chosen = nullptr;
    // Draws at random until an unused point has clear space around it. The limit ends the search
    // on a crowded map.
    for (int i = 0; i < MOST_DRAWS && !chosen; ++i)
    {
        DeploymentPoint& drawn = points[static_cast<size_t>(GameRand()) % points.size()];
        if (!drawn.used && FindClearPoint(map.grid, drawn.Cell(), 2, 2, 0))
            chosen = &drawn;
    }
    if (!chosen)
    {
        ReportError("Couldn't find clear space for deployment m/player team!");
        // Takes the first unused point even without clear space, or the very first one if none is
        // unused. As long as the map has points of these kinds, a team gets one.
        const auto unused = std::ranges::find(points, false, &DeploymentPoint::used);
        chosen = unused == points.end() ? &points.front() : &*unused;
    }
    // Marks the chosen point too, as its distance is 0. This is what keeps the next team at least
    // 500 away, unless that one has to fall back on the first point.
    for (DeploymentPoint& point : points)
        if (DistanceTo(CentreOf(*chosen), point) < NEAR)
            point.used = true;
    return map.deployment.IndexOf(*chosen);
}

static int FindTeamPoint(ZoneMap& map, int mission, int order)
{
    // Only flag and post games tie teams to fixed starts. In the others a team is sent to a random
    // point.
    if (!IsFlagGame(mission) && mission != GAME_POST && mission != GAME_POSTS)
        return DrawTeamPoint(map);
    // Each team in order has a kind of its own, so the first point found is the right one.
    const int kind = POINT_TEAM_IN_ORDER + order;
    const std::span<DeploymentPoint> points = map.deployment.OfKind(kind);
    if (!points.empty())
    {
        points.front().used = true;
        return map.deployment.IndexOf(points.front());
    }
    if (IsFlagGame(mission))
        ReportError(" Flag Player Depoyment %d not found in map\n", kind);
    else
        ReportError(" Depoyment %d not found in map\n", kind);
    return -1;
}

// Flags and the marks of the bases, in the order in which teams are placed.
static void PlaceBase(ZoneMap& map, int mission, int order, int team)
{
    constexpr int FIRST_BASE = 64;
    // The kinds go up in steps of two: 64 for the first team placed, 66 for the second, 68 for the
    // third.
    const std::span<DeploymentPoint> bases = map.deployment.OfKind(FIRST_BASE + 2 * order);
    if (bases.empty())
        return ReportError(" Flag Point %d not found in map\n", FIRST_BASE + 2 * order);
    const CellPoint cell = bases.front().Cell();
    g_lpObjective->m_Teams.PlaceBase(cell, order, team);
    // Games with a single flag get it from PlaceCentralFlag instead, so here they receive only the
    // base.
    if (mission == GAME_FLAGS)
        g_lpObjective->m_Teams.PlaceFlag(cell, team);
}

static void PlaceCentralFlag(ZoneMap& map)
{
    constexpr int MIDDLE = 76;
    const std::span<DeploymentPoint> middle = map.deployment.OfKind(MIDDLE);
    // A map without a middle point gets no central flag, and nothing is reported.
    if (!middle.empty())
        g_lpObjective->m_Teams.PlaceFlag(middle.front().Cell(), 0);
}

static SoldierKind KindOf(const KitRecord& member)
{
    return member.m_bLocal ? SOLDIER_OWN : SOLDIER_ALLY;
}

// False when the map has no start for one of them.
static bool PlaceTeams(ZoneMap& map, CPlayerCharacter& squad)
{
    constexpr int TEAMS = 9;
    CGameState& game = *g_lpGameState;
    // Decided before any soldier is created, because the last loop sends everybody but the runners
    // off the map.
    if (IsRunnerGame(game.m_nMission))
        for (KitRecord& member : game.m_Kits)
            if (member.m_bOnMission)
                member.m_bRunner = member.m_nOwner == game.m_nRunnerPlayer;

    struct Team
    {
        int point = -1;
        int soldiers = 0;
        int order = 0;
    };
    const bool hasFlags = IsFlagGame(game.m_nMission);
    if (game.m_nMission == GAME_ONE_FLAG)
        PlaceCentralFlag(map);
    std::array<Team, TEAMS> teams;
    int placed = 0;
    bool haveStarts = true;
    // Only teams with somebody on the mission are placed, and the order counts just these. If
    // teams 2 and 5 play, they get the orders 0 and 1, and with them the first two starts and
    // bases.
    for (int team = 0; team < TEAMS; ++team)
        if (std::ranges::any_of(game.m_Kits,
                [team](const KitRecord& member) { return member.m_bOnMission && member.m_nTeam == team; }))
        {
            teams[team] = {.point = FindTeamPoint(map, game.m_nMission, placed), .order = placed};
            // A missing start doesn't end the loop. The remaining teams are still placed, and the
            // caller learns of it at the end.
            haveStarts &= teams[team].point != -1;
            if (hasFlags)
                PlaceBase(map, game.m_nMission, placed, team);
            placed++;
        }

    const Formation& formation = FORMATIONS[IN_THE_OPEN];
    int slot = 0;
    for (const KitRecord& member : game.m_Kits)
    {
        // The team number is used as an index below, so members with one outside 0 to 8 must be
        // left out.
        if (!member.m_bOnMission || member.m_nTeam < 0 || member.m_nTeam >= TEAMS)
            continue;
        if (slot == MOST_TEAM_SOLDIERS)
            break;
        Team& team = teams[member.m_nTeam];
        // A team's fifth soldier gets the same offset as its first, as the formation has four
        // places.
        const int place = team.soldiers++ % 4;
        squad.CreateSoldier(
            formation.dx[place], formation.dy[place], member, team.point, slot, KindOf(member));
        SoldierRecord& soldier = squad.Soldiers()[slot++];
        if (hasFlags)
            soldier.FlagCellType = FIRST_BASE_FLOOR + team.order;
        // The slot has already moved on, so the soldier just created is the one before it.
        if (IsRunnerGame(game.m_nMission) && !member.m_bRunner)
            squad.WaitOffMap(slot - 1);
    }
    return haveStarts;
}

static void PlaceSquad(CPlayerCharacter& squad, int entry, const Formation& formation)
{
    int count = 0;
    for (const KitRecord& member : g_lpGameState->m_Kits)
    {
        // The count goes up only for members who are placed, so the living close ranks and leave
        // no empty slots between them.
        if (!member.m_bOnMission || member.m_nStatus == STATUS_DEAD)
            continue;
        if (count == MOST_MEMBERS)
            break;
        const SoldierKind kind = KindOf(member);
        const int dx = formation.dx[count];
        const int dy = formation.dy[count];
        squad.CreateSoldier(dx, dy, member, entry, count, kind);
        // A shadow starts where its soldier does, four slots on: members take 0 to 3 and shadows 4
        // to 7.
        squad.CreateSoldier(dx, dy, member, entry, count + MOST_MEMBERS,
            kind == SOLDIER_OWN ? SOLDIER_SHADOW : SOLDIER_SHADOW_OF_ALLY);
        ++count;
    }
}

// Whoever tries a mission out can try all powers in it.
static void WakePowers(CPlayerCharacter& squad)
{
    constexpr std::array KINDS = {POWER_CONFUSE, POWER_DISPLACE, POWER_ASSAULT};
    for (size_t i = 0; i < squad.Soldiers().size(); i++)
    {
        // All get full energy, but only the first three slots get a new power, a different one
        // each.
        SoldierRecord& soldier = squad.Soldiers()[i];
        soldier.PowerEnergy.fill(FULL_ENERGY);
        if (i < KINDS.size())
            soldier.PowerKind = KINDS[i];
    }
}

// At home, or where nothing waits outside.
static bool EndsWhereItIsWon(int32_t mission)
{
    constexpr std::array MISSIONS = {MISSION_HQ, MISSION_FCP, MISSION_LAIR, MISSION_TRAINING, MISSION_LAB,
        MISSION_LAST_LAB, MISSION_LAST_HQ, MISSION_LAST_FCP};
    return std::ranges::find(MISSIONS, mission) != MISSIONS.end();
}

// Whoever the squad is to find in the place, or in a later zone of it.
void CLocation::PlaceCompanion()
{
    // The first slot behind the four members and their four shadows.
    constexpr int SLOT = 8;
    constexpr int FARTHER_THAN = 1000;
    constexpr int VOICES = 423;
    constexpr size_t LONGEST_NAME = 8;
    const CGameState& game = *g_lpGameState;
    KitRecord companion;
    companion.m_nVoiceSetBase = VOICES;
    if (game.m_nMission == MISSION_CONTACT)
    {
        constexpr std::array LOOKS = {"men/scientist", "men/sarge", "men/policechief"};
        // The clamp keeps the kind within the three looks, so at can't throw. A kind below 0
        // counts as 0 and one above 2 as 2.
        companion.m_szTexture = LOOKS.at(static_cast<size_t>(std::clamp(game.m_nContactTitleKind, 0, 2)));
        companion.m_szNickname = game.m_szContactSurname.substr(0, LONGEST_NAME);
        // Needs the distances from NoteEntry. It gives -1 when no free point lies farther than
        // 1000 from the squad.
        const int point = ChooseDeploymentPoint(POINT_OBJECT, FARTHER_THAN);
        m_pSquad->CreateSoldier(0, 0, companion, point, SLOT, SOLDIER_COMPANION);
    }
    else if (g_lpLevel->m_nLevelType == LEVEL_MONASTERY)
    {
        companion.m_szTexture = "faithful/faithtibet";
        companion.m_szNickname = NetworkText(TEXT_MOUNTAIN_GUIDE);
        // This companion gets no point in the present zone, hence the -1.
        m_pSquad->CreateSoldier(0, 0, companion, -1, SLOT, SOLDIER_COMPANION);
    }
}

bool CLocation::NoteEntry()
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*m_pSquad).Soldiers();
    // The first soldier on the map stands for the whole squad. All distances are measured from
    // him.
    const auto first = std::ranges::find_if(
        soldiers, [](const SoldierRecord& soldier) { return soldier.Present && soldier.hSprite != -1; });
    // With nobody on the map the distances and the place of entry stay as they were.
    if (first == soldiers.end())
        return false;
    const WorldPoint at = g_lpSprite->GetPosition(first->hSprite);
    for (DeploymentPoint& point : m_pZoneMap->deployment.points)
        point.squadDistance = DistanceTo(at, point);
    m_Deployed = RoundedCell(at);
    return true;
}

bool CLocation::PlaceDeployments()
{
    DeploymentPointTable& table = m_pZoneMap->deployment;
    const int entry = DrawEntry(table);
    // An entry without a source of its own leads to the open formation, just as having no entry
    // does.
    const int source = entry == -1 ? -1 : table.points[entry].source;
    // Turns the entry code into an index: the third code gives FORMATIONS[2].
    const int side = source == -1 ? IN_THE_OPEN : source - FIRST_ENTRY_CODE;
    const Formation& formation = FORMATIONS[side];
    m_pSquad->m_nDeployDX = formation.lookX;
    m_pSquad->m_nDeployDY = formation.lookY;
    m_pSquad->m_Deployed = {};

    const bool isTeamGame = g_lpGameState->IsTeamGame();
    bool haveStarts = true;
    if (isTeamGame)
    {
        // Teams have starts of their own, so the entry drawn above only affects the direction in
        // which the squad looks.
        haveStarts = PlaceTeams(*m_pZoneMap, *m_pSquad);
        m_pObjective->m_Teams.Begin();
    }
    else
        PlaceSquad(*m_pSquad, entry, formation);

    // Has to follow the creation of the soldiers, whose position it reads, and to come before the
    // steps below, which use the place of entry and the distances. In a squad game the answer is
    // true even if nobody was placed.
    if (!NoteEntry())
        return haveStarts;
    if (g_DebugChoice.mission)
    {
        LayOutGuns(m_Deployed);
        WakePowers(*m_pSquad);
    }
    // Vehicle, companion and marker belong to squad games only.
    if (isTeamGame)
        return haveStarts;
    // A side other than the open one comes from a source, so there is an entry and the index is
    // valid.
    if (side != IN_THE_OPEN)
        PlaceHummer(side, table.points[entry].Cell());
    g_lpGameState->m_bMustLeave =
        m_Progress.squadVehicle != -1 && !EndsWhereItIsWon(g_lpGameState->m_nMission);
    // Comes after NoteEntry, as a contact is placed by his distance from the squad.
    PlaceCompanion();
    // A squad that came by vehicle finds the place marked.
    if (side != IN_THE_OPEN)
        m_pItems->AddItem({.floor = {m_Deployed.x, m_Deployed.y, m_Deployed.z - 1},
            .id = 156,
            .itemClass = 8,
            .state = ITEM_MARKER});
    return true;
}
