/*
 * Checks what groups of creatures do by themselves, and how owned ones follow their player. A
 * group is added and its behaviour set, or an order is given, then turns run until the places or
 * flags of its members show the result. Most of the maps have no squad at all, so nothing
 * distracts the creatures.
 */
#include "support/CreatureHost.h"

#include "mission/units/UnitGeometry.h"

#include <set>

class GroupMovesTest : public CreatureHost
{
protected:
    static inline const MapRows YARD = {"E.......................", "........................",
        "........................", "........................", "........................"};

    static int Distance(const CellPoint& a, const CellPoint& b)
    {
        return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
    }
    MonsterGroup& WakeGroup(GroupBehaviour behaviour, const CellPoint& cell) const
    {
        const int record = AddCultists(cell, 3).front();
        MonsterGroup& group = *Creatures().FindGroupOfMonster(record);
        // Sets all three fields alike, so the group has no other behaviour to fall back on.
        group.Behaviour = group.BaseBehaviour = group.CurrentBehaviour = behaviour;
        return group;
    }
};

TEST_F(GroupMovesTest, CultistsDestroyOneThingAfterTheOtherAndThenWander)
{
    StartOnMap(YARD, {.squad = {}});
    // The first entry is empty from the start. An object that is gone becomes -1 as well, so what
    // is left is 3 minus the number of -1: two at first, none at the end.
    Creatures().m_TargetObjects = {-1, PutObject(At(20, 1)), PutObject(At(22, 4))};
    const MonsterGroup& group = WakeGroup(BEHAVIOUR_DESTROY_OBJECTS, At(2, 2));
    int left = 2;
    for (int turn = 0; turn < 6000 && left > 0; turn++)
    {
        Run(1);
        left = static_cast<int>(3 - std::ranges::count(Creatures().m_TargetObjects, -1));
    }
    EXPECT_EQ(left, 0);
    std::set<int> columns;
    for (int turn = 0; turn < 2000; turn++)
    {
        Run(1);
        columns.insert(CellOfCreature(group.Members.front().Record).x);
    }
    EXPECT_GT(columns.size(), 5u) << "nothing is left to do";
}

TEST_F(GroupMovesTest, OthersGatherAtAnObjectOfTheMission)
{
    StartOnMap(YARD, {.squad = {}});
    Creatures().m_nMeetingObject = PutObject(At(20, 2));
    const MonsterGroup& group = WakeGroup(BEHAVIOUR_GATHER, At(2, 2));
    Run(1000);
    for (const GroupMember& member : group.Members)
        EXPECT_LE(Distance(CellOfCreature(member.Record), At(20, 2)), 4);
}

// Also the last ones of all.
TEST_F(GroupMovesTest, WhoeverSleepsIsWokenBySomebodyNear)
{
    // The distance at which a sleeper wakes, measured between sprites and not in cells. The yard
    // is 40 cells square so that soldier and sleeper can start in opposite corners, beyond that
    // range.
    constexpr int WAKING = 900;
    MapRows yard(40, "........................................");
    yard[38] = ".E......................................";
    StartOnMap(yard, {.squad = {0}});
    const int last = AddGroup(At(38, 1), {.type = MONSTER_FAITHFUL, .count = 1}).front();
    MonsterGroup& group = *Creatures().FindGroupOfMonster(last);
    group.Active = Creature(last).Activated = 0;
    Run(200);
    EXPECT_FALSE(group.Active);
    Send(0, At(20, 20));
    EXPECT_TRUE(RunUntil([&] { return group.Active != 0; }, 1000));
    // He walks on by steps, so the distance on waking may be off by up to one cell.
    EXPECT_NEAR(DistanceBetweenSprites(Creature(last).hSprite, Soldier().hSprite), WAKING, CELL_SIZE);
}

TEST_F(GroupMovesTest, FollowersSpreadAroundTheirLeadersGoal)
{
    StartOnMap(YARD, {.squad = {0, 1}});
    const std::vector<int> followers = AddCultists(At(3, 3), 3);
    const int stranger = AddCultist(At(6, 3));
    for (const int record : followers)
        Creature(record).OwnerPlayer = 0;
    // Owned by another player, so the move ordered for player 0 must leave this one without a
    // target, which is -1.
    Creature(stranger).OwnerPlayer = 1;
    Soldier().MoveSpeed = PACE_RUN;
    Creatures().MoveOwnedCreatures(0, At(15, 2));

    std::vector<CellPoint> places;
    for (const int record : followers)
    {
        const MonsterRecord& creature = Creature(record);
        places.push_back({creature.AttackX, creature.AttackY, creature.AttackZ});
        EXPECT_LE(Distance(places.back(), At(15, 2)), 5);
        // The list already holds the place just added, so a count of one means that no earlier
        // follower got the same.
        EXPECT_EQ(std::ranges::count(places, places.back()), 1);
        EXPECT_EQ(creature.CommandMode, PACE_RUN);
    }
    EXPECT_EQ(Creature(stranger).AttackX, -1);
}
