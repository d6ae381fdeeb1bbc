#include "support/SquadHost.h"

#include <gmock/gmock.h>

#include "mission/creatures/FaithfulAnimations.h"

using testing::ElementsAre;

namespace
{

class WithCultists : public SquadHost
{
protected:
    CMonster& Creatures() const { return *m_pLocation->m_pMonsters; }
    MonsterRecord& Creature(int record) const { return Creatures().m_Records[record]; }
    // Awake, and a rifleman who looks north.
    int Add(const CellPoint& cell) const
    {
        Creatures().InitialiseMonsters(MONSTER_FAITHFUL);
        MonsterGroup* const group = Creatures().CreateGroupAt({.type = MONSTER_FAITHFUL, .count = 1},
            {static_cast<float>(cell.x * CELL_SIZE), static_cast<float>(cell.y * CELL_SIZE),
                static_cast<float>(cell.z * LEVEL_HEIGHT)});
        if (!group)
            return -1;
        CMonster::ActivateGroup(*group);
        const int record = group->Members.front().Record;
        g_lpSprite->SetAngles(Creature(record).hSprite, 0, 0);
        return record;
    }
    int Attackers(int soldier) const { return Soldier(soldier).AttackerCount; }
};

} // namespace

TEST_F(WithCultists, DieOnceHoweverManyHitsATurnBrings)
{
    StartOnMap({"..........", ".E........", ".........."}, {.squad = {0}});
    const int victim = Add(At(7, 1));
    ASSERT_NE(victim, -1);
    Run(1);
    EXPECT_EQ(Soldier().Attackers[0], victim);

    const int sprite = Creature(victim).hSprite;
    EXPECT_TRUE(Creatures().TakeDamage(victim, Creature(victim).Health, 0, 0)) << "none left, but not below";
    for (int hit = 0; hit < 10; hit++)
        Creatures().TakeDamage(victim, 5, 0, 0);
    EXPECT_TRUE(Creatures().IsCreatureAlive(sprite)) << "until all machines hear of it";
    Run(2);
    EXPECT_FALSE(Creatures().IsCreatureAlive(sprite));
    EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, 1);
    EXPECT_EQ(Attackers(0), 0);
    EXPECT_EQ(Creatures().m_Groups.front().AliveCount, 0);
    EXPECT_FALSE(m_pSprites->Slot(sprite).clickable) << "the body lies there, but out of the way";

    Post(COMMAND_CREATURE_DIES, {static_cast<uint16_t>(256 * victim), 9, 0, 0});
    Run(3);
    EXPECT_EQ(m_pGame->m_Kits[0].m_nKills, 1);
}

// Forward when the blow comes from behind, if there is room; on stairs and in a hole there is none.
TEST_F(WithCultists, FallTheWayTheyArePushedIfThereIsRoom)
{
    constexpr int AHEAD = FAITHFUL_FALL_AHEAD, BACK = FAITHFUL_FALL_BACK;
    const struct
    {
        int hitAngle;
        bool wallAhead;
        bool wallBehind;
        int stance;
        int fall;
    } cases[] = {
        {0, false, false, STANCE_STAND, AHEAD},
        {350, false, false, STANCE_STAND, AHEAD}, // across north
        {180, false, false, STANCE_STAND, BACK},
        {0, true, false, STANCE_STAND, BACK},
        {180, false, true, STANCE_STAND, AHEAD},
        {180, true, true, STANCE_STAND, -1},
        {180, false, true, STANCE_CROUCH, FAITHFUL_FALL_CROUCHING},
        {0, true, false, STANCE_CROUCH, -1},
    };
    for (const auto& [hitAngle, wallAhead, wallBehind, stance, fall] : cases)
    {
        SCOPED_TRACE(testing::Message() << hitAngle << " " << wallAhead << wallBehind << stance);
        StartOnMap({".......", wallAhead ? ".E..#.." : ".E.....", ".......",
                       wallBehind ? "....#.." : ".......", "......."},
            {.squad = {0}});
        const int victim = Add(At(4, 2));
        ASSERT_NE(victim, -1);
        Run(1);
        Creature(victim).HitAngle = hitAngle;
        Creature(victim).Stance = stance;
        EXPECT_FALSE(Creatures().TakeDamage(victim, 1000, 0, -1));
        Run(2);
        EXPECT_FALSE(Creature(victim).InUse);
        EXPECT_EQ(Creature(victim).hSprite == -1, fall == -1) << "without a fall nothing is left of him";
        EXPECT_TRUE(fall == -1 || Creature(victim).lpAnimationSlot->Number == fall);
    }
}

TEST_F(WithCultists, SeeWhomNoWallHides)
{
    StartOnMap(
        {"..........", ".E......#.", "........#.", "........#.", "..........", ".........."}, {.squad = {0}});
    const int far = Add(At(7, 1));
    const int hidden = Add(At(9, 1));
    const int near = Add(At(4, 1));
    Run(1);
    EXPECT_EQ(Attackers(0), 2);
    EXPECT_THAT(std::span(Soldier().Attackers).first(3), ElementsAre(near, far, -1));
    EXPECT_EQ(Soldier().NearbyCount, 1);
    EXPECT_EQ(Soldier().NearbyCreatures[0], hidden);

    // Only the twenty nearest count.
    StartOnMap({"E.........", "..........", "..........", "..........", ".........."}, {.squad = {0}});
    for (int i = 0; i < 25; i++)
        ASSERT_NE(Add(At(3 + i % 7, i / 7)), -1);
    Run(1);
    EXPECT_EQ(Attackers(0), MAX_ATTACKERS);
    EXPECT_TRUE(std::ranges::is_sorted(Soldier().AttackerSpare));
}
