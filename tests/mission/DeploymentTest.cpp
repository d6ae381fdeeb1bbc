/*
 * Checks where squads, beasts and objects may be placed, how units fill the cells and how they
 * measure and see one another. The tests mark cells of an otherwise empty grid, let the location
 * collect its deployment points from them, and compare the list or what is then placed there.
 * Units are made by writing records and sprites directly, without a level's files. Marks stay in
 * the grid until they are overwritten, and each collection starts the list of points afresh.
 */
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "support/MissionHost.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

// A location on a flat meadow, without the files of a level.
class OnMeadow : public MissionHost
{
protected:
    // Units stand on level 3, and the solid, walkable floor is the level below it.
    static constexpr int GROUND = 3;

    OnMeadow() : MissionHost(false)
    {
        // The start provides the managers, and then the grid of its tiny map is cleared. Only
        // cells 40 to 89 in both directions get a floor, so a place such as 20, 20 has none.
        StartOnMap({"E"});
        MapGrid& grid = g_lpZoneMap->grid;
        grid.Clear();
        for (int y = 40; y < 90; ++y)
            for (int x = 40; x < 90; ++x)
                *grid.Edit(x, y, GROUND - 1) = {.passage = 1, .type = CELL_SOLID, .walkable = 1};
    }

    int MakeInWorld(float x, float y, float z)
    {
        const int slot = m_pSprites->CreateSprite({.position = {x, y, z}}, {});
        m_pSprites->SetCoordinateSystem(slot, WORLD_COORDINATES);
        return slot;
    }
    int MakeUnit(int x, int y)
    {
        const WorldPoint at = FloorCentre({x, y, GROUND});
        return MakeInWorld(at.x, at.y, at.z);
    }
    int MakeCreature(int index, MonsterType type, int x, int y)
    {
        // Sets only what these tests need. The caller chooses the index, and using one twice would
        // replace the creature while its old sprite remained.
        MonsterRecord& creature = m_pLocation->m_pMonsters->m_Records[index];
        creature.MonsterType = type;
        creature.InUse = 1;
        creature.hSprite = MakeUnit(x, y);
        return creature.hSprite;
    }
    int MakeSoldier(int index, int x, int y)
    {
        SoldierRecord& soldier = m_pLocation->m_pSquad->Soldiers()[index];
        soldier.Present = soldier.Selected = 1;
        soldier.hSprite = MakeUnit(x, y);
        return soldier.hSprite;
    }
    // A deployment point and an entry differ only in the flag that is set beside the kind.
    static void MarkPoint(int x, int y, int kind)
    {
        MapCell& cell = *g_lpZoneMap->grid.Edit(x, y, GROUND);
        cell.deployment = 1;
        cell.kind = static_cast<uint8_t>(kind);
    }
    static void MarkEntry(int x, int y, int code)
    {
        MapCell& cell = *g_lpZoneMap->grid.Edit(x, y, GROUND);
        cell.object = 1;
        cell.kind = static_cast<uint8_t>(code);
    }
};

TEST_F(OnMeadow, SquadsEnterFromTheSideThatTheMapMarks)
{
    const struct
    {
        int code;
        int lookX, lookY;
        CellPoint beside; // a post here leaves no room for the vehicle
    } cases[] = {
        {86, 1, 0, {-3, 3, 0}}, {87, 0, -1, {3, -3, 0}}, {88, 1, 0, {-3, -3, 0}}, {89, 2, 3, {3, 3, 0}}};
    // Each code overwrites the mark at 60, 60, while the one at 80, 80 stays for all cases.
    for (const auto& [code, lookX, lookY, beside] : cases)
    {
        SCOPED_TRACE(code);
        MarkPoint(80, 80, 6); // does not count beside marked sides
        MarkEntry(60, 60, code);
        m_pLocation->CollectDeploymentPoints();
        const std::vector<DeploymentPoint>& points = g_lpZoneMap->deployment.points;
        ASSERT_EQ(points.size(), 1u);
        EXPECT_EQ(points[0].source, code);
        m_pLocation->PlaceDeployments();
        EXPECT_EQ(m_pLocation->m_pSquad->m_nDeployDX, lookX);
        EXPECT_EQ(m_pLocation->m_pSquad->m_nDeployDY, lookY);

        // For code 86 the post is at 57, 63, two levels above the one on which the squad would
        // stand. Even there it must rule the entry out. It is removed afterwards, or the next case
        // would begin with less room.
        MapCell& post = *g_lpZoneMap->grid.Edit(60 + beside.x, 60 + beside.y, GROUND + 2);
        post.type = CELL_SOLID;
        m_pLocation->CollectDeploymentPoints();
        EXPECT_EQ(points.size(), 0u);
        post.type = CELL_EMPTY;
    }
}

TEST_F(OnMeadow, PointsForBeastsWithRoomServeTeamsToo)
{
    MarkPoint(60, 60, 14);
    MarkPoint(61, 60, 14);
    MarkPoint(70, 40, 5);
    MarkPoint(83, 47, 5); // too near the edge of the picture, where links may be
    MarkPoint(84, 48, 20);
    // Only the second of the two points of kind 14 gets the clearance that lets it serve as kind
    // 13 as well.
    g_lpZoneMap->grid.Edit(61, 60, GROUND - 1)->clearance = 2;
    m_pLocation->m_ObjectivePoints = {{{50, 50, GROUND}, 1}, {{-1, -1, -1}, 1}, {{52, 50, GROUND}, 0}};
    m_pLocation->CollectDeploymentPoints();
    std::vector<int> found;
    for (const DeploymentPoint& point : g_lpZoneMap->deployment.points)
        found.push_back(point.kind * 1000 + point.x);
    // Each point is written as kind * 1000 + x, in the order of kinds. 13061 is the point with
    // clearance, and 13050 comes from the objective point whose second value is 1. The objective
    // points at -1 and with the value 0 give nothing, and 5083 is missing because of the edge.
    EXPECT_THAT(found, ElementsAre(5070, 13050, 13061, 14060, 14061, 20084));
}

TEST_F(OnMeadow, ObjectsTakeEachPlaceOnceAndFarFromTheSquad)
{
    MarkPoint(80, 80, 8);
    m_pLocation->CollectDeploymentPoints();
    m_pLocation->m_nMainLevel = GROUND;
    // The squad is taken to be in cell 50, 50 and wants 200 units of distance. The point at 50, 50
    // is too near and the one at 20, 20 lies off the meadow, while 60, 60 is 320 units away in
    // each direction.
    m_pLocation->m_ObjectivePoints = {
        {{60, 60, GROUND}, 0}, {{50, 50, GROUND}, 0}, {{70, 70, GROUND}, 2}, {{20, 20, GROUND}, 0}};
    const auto pick = [&](ObjectLevel level)
    { return m_pLocation->PickObjectPoint(200, 50 * 32, 50 * 32, level); };
    // Every point is on the main level, so asking for another finds nothing and uses nothing up.
    // After that, each place can be had only once: a second request for the same level comes back
    // empty.
    EXPECT_EQ(pick(ObjectLevel::Other), std::nullopt);
    EXPECT_EQ(pick(ObjectLevel::Main), (CellPoint{60, 60, GROUND}));
    EXPECT_EQ(pick(ObjectLevel::Main), std::nullopt);
    EXPECT_EQ(pick(ObjectLevel::Any), (CellPoint{80, 80, GROUND}));
    EXPECT_EQ(pick(ObjectLevel::Any), std::nullopt);
}

// Without room for anybody the draws would never end.
TEST_F(OnMeadow, TeamsStartFarApartAndSomewhereInAnyCase)
{
    // Twelve points run along a diagonal, from 45 to 78 in steps of 3.
    for (int i = 0; i < 12; ++i)
        MarkPoint(45 + i * 3, 45 + i * 3, 13);
    m_pLocation->CollectDeploymentPoints();
    m_pGame->m_nMission = 68;
    for (int i = 0; i < 2; ++i)
    {
        m_pGame->m_Kits[i].m_bOnMission = 1;
        m_pGame->m_Kits[i].m_nTeam = i + 1;
    }
    m_pLocation->PlaceDeployments();
    const auto used = []
    { return std::ranges::count(g_lpZoneMap->deployment.points, true, &DeploymentPoint::used); };
    EXPECT_GE(used(), 6);

    // With no walkable cell left, the draws can't find a proper place. The placement must still
    // end and use at least two points, one for each team.
    for (MapCell& cell : g_lpZoneMap->grid.EditAll())
        cell.walkable = 0;
    m_pLocation->CollectDeploymentPoints();
    EXPECT_EQ(used(), 0);
    m_pLocation->PlaceDeployments();
    EXPECT_GE(used(), 2);

    m_pGame->m_nMission = 70;
    EXPECT_FALSE(m_pLocation->PlaceDeployments())
        << "where there are posts, each team has a start of its own";
}

TEST_F(OnMeadow, CellsHoldThreeUnitsAndTheFirstIsHit)
{
    const int soldier = MakeSoldier(1, 60, 60);
    const int lying = MakeCreature(0, MONSTER_FAITHFUL, 60, 60);
    m_pLocation->m_pMonsters->m_Records[0].Stance = STANCE_PRONE;
    MakeCreature(1, MONSTER_CIVILIAN, 60, 60);
    MakeCreature(2, MONSTER_SATYR, 60, 60);
    const int mind = MakeCreature(3, MONSTER_MIND, 70, 70);
    // The second build must replace the first. If it added to it, the units would be counted
    // twice.
    for (int turn = 0; turn < 2; ++turn)
        m_pLocation->BuildOccupancyGrid();

    const OccupancyGrid& occupancy = g_lpZoneMap->occupancy;
    // Four units share this cell but it holds three, in the order soldier, first creature, second
    // creature. The satyr is left out. The height of 16 instead of 48 follows from the prone
    // stance.
    const OccupancyCell& crowded = occupancy.At(60, 60);
    ASSERT_EQ(crowded.count, 3);
    EXPECT_EQ(crowded.occupants[0].slot, soldier);
    EXPECT_EQ(crowded.occupants[0].height, 48);
    EXPECT_EQ(crowded.occupants[1].slot, lying);
    EXPECT_EQ(crowded.occupants[1].height, 16);
    EXPECT_EQ(crowded.occupants[2].kind, OCCUPANT_CIVILIAN);
    // The large creature at 70, 70 also fills a cell two columns and two rows away, but not one
    // three columns away.
    EXPECT_EQ(occupancy.At(68, 72).occupants[0].slot, mind);
    EXPECT_EQ(occupancy.At(73, 70).count, 0);
    // From 60 * 32 to 61 * 32 - 1 all points belong to cell 60. One unit further in x is the next
    // cell, which is empty, so nobody is hit.
    EXPECT_TRUE(m_pLocation->DamageOccupantAt(60 * 32, 61 * 32 - 1, 0, 5, 1, -1));
    EXPECT_FALSE(m_pLocation->DamageOccupantAt(61 * 32, 61 * 32 - 1, 0, 5, 1, -1));
}

TEST_F(OnMeadow, UnitsMeasureHeadingsAndDistances)
{
    const int a = MakeInWorld(1000, 1000, 48);
    // The fractions are dropped before measuring: 3 and 4 give 5, while the exact differences of
    // 3.9 and 4.9 would give more than 6. The 52 units of height make three levels, and the first
    // of the two sprites is the higher one.
    const int b = MakeInWorld(1003.9f, 1004.9f, 100);
    EXPECT_EQ(DistanceBetweenSprites(a, b), 5);
    const auto [distance, levels, isHigher] = DistanceAndLevelsBetweenSprites(b, a);
    EXPECT_EQ(distance, 5);
    EXPECT_EQ(levels, 3);
    EXPECT_TRUE(isHigher);

    // Eye to eye, and straight up where there is no distance to divide by.
    const int creature = MakeCreature(0, MONSTER_TITAN, 60, 60);
    const int shooter = MakeUnit(60, 62);
    // Two rows are 64 units. Against a standing shooter the height is 22. Against a prone one it
    // is 54 and the divisor is only 32, so the angle grows from about 19 to about 59 degrees.
    EXPECT_NEAR(
        ElevationToTarget(creature, shooter, STANCE_STAND, 48), std::atan(22 / 64.0) * 180 / M_PI, 0.001);
    EXPECT_NEAR(
        ElevationToTarget(creature, shooter, STANCE_PRONE, 48), std::atan(54 / 32.0) * 180 / M_PI, 0.001);
    EXPECT_FLOAT_EQ(ElevationToTarget(shooter, shooter, STANCE_STAND, 64), 90);
}

TEST_F(OnMeadow, SoldiersSeeWhatTheirWeaponsCouldReach)
{
    MakeSoldier(0, 60, 60);
    SoldierRecord& soldier = m_pLocation->m_pSquad->Soldiers()[0];
    const WorldPoint point = FloorCentre({72, 60, GROUND});
    // The point is 12 cells away. Here -1 asks for the whole squad and another number for that
    // soldier alone, so the answer for soldier 1 stays false although soldier 0 sees the point.
    EXPECT_FALSE(IsPointSeenBySquad(point, -1));
    soldier.HeldWeaponClass = 2;
    EXPECT_TRUE(IsPointSeenBySquad(point, -1));
    EXPECT_FALSE(IsPointSeenBySquad(point, 1));
    EXPECT_FALSE(IsPointSeenBySquad(FloorCentre({83, 60, GROUND}), 0));
    // The wall fills six levels of the one cell in the straight line between them.
    for (int z = GROUND; z < GROUND + 6; ++z)
        g_lpZoneMap->grid.SetCellType(63, 60, z, CELL_SOLID);
    EXPECT_FALSE(IsPointSeenBySquad(point, 0));
    soldier.HeldWeaponClass = 16; // flies over the wall
    EXPECT_TRUE(IsPointSeenBySquad(point, 0));
}

} // namespace
