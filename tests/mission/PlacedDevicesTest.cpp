/*
 * Puts devices and creatures on a small yard and checks, over a number of turns, what they do to
 * each other and to a soldier. A test first sets how many object places the yard offers, then
 * calls Enter, which starts a mission on it. After that it adds its creatures and items, lets
 * turns pass with Run or RunUntil, and reads the outcome from sprite slots, creatures and the
 * objective's targets, worms and devices. Several tests add a cultist as a control, who has to
 * stay as he was.
 */
#include "mission/level/Level.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CreatureForms.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Hits.h"
#include "support/CreatureHost.h"

#include <gmock/gmock.h>

#include <set>

class PlacedDevicesTest : public CreatureHost
{
protected:
    // The lambda keeps the fixture's pointer and reads m_nPlaces when it is called, not here. A
    // test can therefore set the number in its body, as long as it does so before Enter.
    PlacedDevicesTest()
    {
        m_Furnish = [this](SmallMap& map)
        {
            for (int i = 0; i < m_nPlaces; i++)
            {
                // The places lie in one row, four cells apart: the first at LEFT + 4, the sixth at
                // LEFT + 24.
                MapCell& place =
                    *map.map.grid.Edit(SmallMap::LEFT + 4 + 4 * i, SmallMap::TOP + 3, SmallMap::GROUND);
                place.deployment = 1;
                place.kind = POINT_OBJECT;
            }
        };
    }
    void Enter(const MissionChoice& choice = {.squad = {0}})
    {
        MapRows yard(12, "................................");
        yard[0] = "E...............................";
        StartOnMap(yard, choice);
    }
    CObjective& Objective() const { return *m_pLocation->m_pObjective; }
    // As a soldier does who has carried it there. Its sprite.
    static int LayDown(int id, int itemClass, const CellPoint& cell)
    {
        // The item is made as a carried one first, and the second call lays this same item down by
        // its index. The floor is the layer under the cell, hence z - 1.
        const int item = g_lpWorldItems->AddItem({.id = id, .itemClass = itemClass, .state = ITEM_CARRIED});
        g_lpWorldItems->AddItem({.soldier = 0, .floor = {cell.x, cell.y, cell.z - 1}, .item = item});
        return Item(item).hSprite;
    }
    int AddCreature(int type, const CellPoint& cell) const
    {
        // A group of one, so front() is the index of the creature itself. It is told to stay, and
        // the thumper and flipper tests then measure how far it was drawn away.
        return AddGroup(cell, {.type = type, .count = 1, .behaviour = BEHAVIOUR_STAY}).front();
    }
    // Tells only that the slot is taken, not by what: once a sprite is gone, another may get its
    // slot, as the test of the forgotten thumper shows.
    bool IsShown(int sprite) const { return m_pSprites->Slot(sprite).inUse; }

    // Zero gives a yard without object places. Seven is the most that fits its 32 columns, as the
    // seventh lies at LEFT + 28.
    int m_nPlaces = 0;
};

TEST_F(PlacedDevicesTest, PodsStandWhereTheBroodHasGrown)
{
    // Twice as many places as the three pods expected at most, so that the number comes from
    // mission, stage and difficulty and not from a lack of room.
    m_nPlaces = 6;
    // In stage 2 one step of difficulty makes 2 pods into 3, and stage 5 with a higher one still
    // has 3. MISSION_UNBORN has them in stage 0 already, MISSION_TRAINING has none even in stage
    // 2.
    constexpr struct
    {
        int mission, stage, difficulty;
        size_t pods;
    } CASES[] = {{0, 1, 1, 0}, {0, 2, 0, 2}, {0, 2, 1, 3}, {0, 5, 2, 3}, {MISSION_UNBORN, 0, 1, 3},
        {MISSION_TRAINING, 2, 1, 0}};
    for (const auto& test : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << test.mission << ", stage " << test.stage);
        Enter({.mission = test.mission, .levelType = 5, .squad = {0}, .stage = test.stage});
        // The host begins on the normal level: the places are free again.
        m_pGame->m_nDifficulty = test.difficulty;
        for (DeploymentPoint& point : g_lpZoneMap->deployment.OfKind(POINT_OBJECT))
            point.used = false;
        // The targets are replaced by empty ones before Create runs under the new difficulty, so
        // the list read next comes from this call alone.
        Objective().m_Targets = {};
        Objective().m_Targets.Create();
        const std::vector<int32_t> pods = Objective().m_Targets.Sprites();
        EXPECT_EQ(pods.size(), test.pods);
        for (const int32_t pod : pods)
        {
            // Asked before each pod is destroyed, so one that still stands has to be enough for a
            // yes.
            EXPECT_TRUE(Objective().m_Targets.IsAnyLeft());
            EXPECT_FALSE(TakeHit({.slot = pod, .damage = 1, .kind = DAMAGE_TEARING}));
            EXPECT_TRUE(TakeHit({.slot = pod, .damage = 1000, .kind = DAMAGE_TEARING}));
            EXPECT_FALSE(Objective().m_Targets.Damage(pod, 1000)) << "only once";
        }
        // Where no pods are expected, the loop above does nothing, and this says that there were
        // no targets to begin with.
        EXPECT_FALSE(Objective().m_Targets.IsAnyLeft());
    }
}

// Whoever is of the brood dies with its pods, one after the other; cultists don't.
TEST_F(PlacedDevicesTest, TheBroodCannotLiveWithoutItsPods)
{
    m_nPlaces = 6;
    for (const bool hasPods : {true, false})
    {
        // Without a squad there is no soldier who could kill the spawn, so its death can be put
        // down to the pods.
        Enter({.levelType = 5, .squad = {}, .stage = 2});
        const int cultist = AddCultist(At(2, 6));
        const int spawn = AddCreature(MONSTER_SPAWN, At(6, 6));
        if (!hasPods)
            Objective().m_Targets = {};
        Run(100);
        EXPECT_TRUE(Creatures().IsMonsterAlive(spawn));
        // In the second round the list is empty and no pod is destroyed.
        for (const int32_t pod : Objective().m_Targets.Sprites())
            Objective().m_Targets.Damage(pod, 1000);
        Run(100);
        // The spawn dies in the first round and lives in the second. It is the destruction of pods
        // that kills, not merely having none.
        EXPECT_EQ(Creatures().IsMonsterAlive(spawn), !hasPods);
        EXPECT_TRUE(Creatures().IsMonsterAlive(cultist));
    }
}

TEST_F(PlacedDevicesTest, PodsGivePowerToWhoStandsBesideThem)
{
    m_nPlaces = 2;
    Enter({.levelType = 5, .squad = {0}, .stage = 2});
    // Two places give a single pod here, so front() is the only one and no other can feed the
    // soldier.
    ASSERT_EQ(Objective().m_Targets.Sprites().size(), 1u);
    const CellPoint pod = g_lpSprite->GetCell(Objective().m_Targets.Sprites().front());
    Soldier().PowerEnergy = {};
    // The energy isn't cleared between calls, so their order counts: the diagonal place has to
    // come first, while the sum is still 0. The other way round it would show what the side has
    // given.
    const auto energyAt = [&](int dx, int dy)
    {
        Put(0, {pod.x + dx, pod.y + dy, pod.z});
        Run(50);
        return Soldier().PowerEnergy[0] + Soldier().PowerEnergy[1] + Soldier().PowerEnergy[2];
    };
    EXPECT_EQ(energyAt(1, 1), 0) << "only its four sides feed";
    EXPECT_GT(energyAt(1, 0), 0);

    constexpr int CONFUSES = 0;
    Soldier().PowerKind = CONFUSES;
    PrepareForms();
    for (const uint16_t level : {0, 2})
    {
        // Filled up for each level, so that the second use doesn't depend on what the first one
        // has left.
        Soldier().PowerEnergy = {100, 100, 100};
        Post(COMMAND_USE_POWER, {0, level, 0xFFFF, 0});
        // The level is compared while the power is still pending, which is why the test waits for
        // that first.
        EXPECT_TRUE(RunUntil([&] { return Soldier().PendingPower != 0; }));
        EXPECT_EQ(Soldier().PowerLevel, level) << "it doesn't change on the way";
        Post(COMMAND_USE_POWER, {0, level, 0xFFFF, 0});
        Run(150);
    }
}

TEST_F(PlacedDevicesTest, WormsRiseUnderWhatFallsAndSpitMines)
{
    Enter();
    const int egg = PutObject(At(10, 5));
    Objective().m_Worms.Hide(std::array{egg});
    Objective().m_Worms.Wake(PutObject(At(2, 2)), At(2, 2));
    // The first slot in use with this class, or -1. Asking for use first keeps out a class that
    // might still be written in a freed slot.
    const auto find = [this](MapEventClass kind)
    {
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (IsShown(slot) && m_pSprites->Slot(slot).spriteClass == kind)
                return slot;
        return -1;
    };
    EXPECT_EQ(find(EVENT_CLASS_WORM), -1) << "it sleeps under something else";
    // No turn passes between this call and the search, so the worm has to be there at once.
    Objective().m_Worms.Wake(egg, At(10, 5));
    const int worm = find(EVENT_CLASS_WORM);
    ASSERT_NE(worm, -1);
    const CellPoint cell = m_pSprites->GetCell(worm);
    Run(60);
    EXPECT_EQ(find(EVENT_CLASS_WORM_MINE), -1) << "nobody is near";
    Put(0, {cell.x + 4, cell.y, cell.z});
    // Taken before any mine is out, so that the loss below can be compared with it.
    const int health = Soldier().Health;
    EXPECT_TRUE(RunUntil([&] { return find(EVENT_CLASS_WORM_MINE) != -1; }, 200));
    EXPECT_TRUE(RunUntil([&] { return Soldier().Health < health; }, 300));
    // The same 1000 points do nothing as one kind and kill as another: here the kind decides, not
    // the amount.
    EXPECT_FALSE(TakeHit({.slot = worm, .damage = 1000, .kind = DAMAGE_PLAIN})) << "gas does nothing to it";
    EXPECT_TRUE(TakeHit({.slot = worm, .damage = 1000, .kind = DAMAGE_TEARING}));
    EXPECT_EQ(find(EVENT_CLASS_WORM), -1);
}

TEST_F(PlacedDevicesTest, ThumpersCallSpawnsAndFreeThemWhenTheyBurst)
{
    Enter();
    const int spawn = AddCreature(MONSTER_SPAWN, At(24, 6));
    Creature(spawn).AttackRange = -1; // the soldier is left alone
    const int cultist = AddCultist(At(24, 9));
    const int thumper = LayDown(154, 12, At(12, 6));
    const CellPoint before = CellOfCreature(cultist);
    EXPECT_TRUE(RunUntil([&] { return !IsShown(thumper); }, 1000));
    // From column 24 to less than 17 is a way of at least 8 columns, which leaves the spawn 4 or
    // fewer short of the thumper at column 12.
    EXPECT_LT(CellOfCreature(spawn).x, At(17, 6).x);
    EXPECT_EQ(CellOfCreature(cultist), before);
    // It lies at the other end of the yard, away from where the spawn has just been led.
    const int second = LayDown(154, 12, At(28, 6));
    EXPECT_TRUE(RunUntil([&] { return !IsShown(second); }, 1000)) << "they can be called again";
}

TEST_F(PlacedDevicesTest, AThumperThatWasTakenUpIsForgotten)
{
    for (const bool takesItsPlace : {true, false}) // among all sprites and items
    {
        SCOPED_TRACE(takesItsPlace);
        Enter();
        const int spawn = AddCreature(MONSTER_SPAWN, At(24, 6));
        Creature(spawn).AttackRange = -1; // the soldier is left alone
        const int taken = LayDown(154, 12, At(4, 6));
        // Gives the first thumper some turns to be noticed before it is taken away.
        Run(20);
        // In one round the second thumper is laid while the first still lies there and gets a slot
        // of its own. In the other it comes after the removal and gets the same slot.
        int thumper = takesItsPlace ? -1 : LayDown(154, 12, At(28, 6));
        g_lpWorldItems->RemoveItem(g_lpWorldItems->FindBySprite(taken));
        if (takesItsPlace)
            thumper = LayDown(154, 12, At(28, 6));
        // Makes sure that the slot was reused in just the round that is meant to test it;
        // otherwise both rounds would try the same thing.
        ASSERT_EQ(thumper == taken, takesItsPlace);
        EXPECT_TRUE(RunUntil([&] { return !IsShown(thumper); }, 1000));
    }
}

TEST_F(PlacedDevicesTest, FlippersLeadInitiatesAboutForAWhile)
{
    Enter();
    const int initiate = AddCreature(MONSTER_INITIATE, At(24, 6));
    const int cultist = AddCultist(At(24, 9));
    const CellPoint before = CellOfCreature(cultist);
    // Far above the 8 asked for below, so only a measured distance can pass. At the start the
    // initiate is 12 columns away.
    int nearest = MAP_WIDTH;
    const int flipper = LayDown(155, 12, At(12, 6));
    std::set<std::pair<int, int>> places;
    // The condition also does the measuring, each time it is asked. It must stay false for 590
    // turns, and 20 turns later the flipper must be gone, so its time ends between the two.
    EXPECT_FALSE(RunUntil(
        [&]
        {
            const CellPoint cell = CellOfSprite(flipper);
            places.emplace(cell.x, cell.y);
            const CellPoint follower = CellOfCreature(initiate);
            nearest = std::min(nearest, std::abs(follower.x - cell.x) + std::abs(follower.y - cell.y));
            EXPECT_EQ(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z), CELL_EMPTY);
            return !IsShown(flipper);
        },
        590));
    EXPECT_GT(places.size(), 5u);
    EXPECT_LT(nearest, 8);
    EXPECT_EQ(CellOfCreature(cultist), before);
    Run(20);
    EXPECT_FALSE(IsShown(flipper));
}

TEST_F(PlacedDevicesTest, ScreamersStunWhoeverComesNear)
{
    Enter();
    const int screamer = LayDown(66, 11, At(12, 6));
    Run(30);
    ASSERT_TRUE(IsShown(screamer));
    EXPECT_FALSE(Objective().m_Devices.TriggerScreamer(screamer)) << "nobody would hear it";
    const int cultist = AddCultist(At(14, 6));
    // That this succeeds also shows that the vain attempt before hasn't used the screamer up. The
    // attempt after it fails, as it works once.
    EXPECT_TRUE(Objective().m_Devices.TriggerScreamer(screamer));
    EXPECT_GT(Creature(cultist).Delay, 200);
    EXPECT_FALSE(Objective().m_Devices.TriggerScreamer(screamer));
}

TEST_F(PlacedDevicesTest, ShibasBlockTheWayAndBombasBurst)
{
    Enter();
    const CellPoint place = At(12, 6);
    Objective().m_Devices.PlaceShiba(place, 2);
    EXPECT_EQ(g_lpZoneMap->grid.GetCellType(place.x, place.y, place.z), CELL_SOLID);
    // With the 2 given above, the block has to be gone after 45 turns. The cultist is then put
    // into the very same cell.
    Run(45);
    EXPECT_EQ(g_lpZoneMap->grid.GetCellType(place.x, place.y, place.z), CELL_EMPTY);

    const int cultist = AddCultist(place);
    const int health = Creature(cultist).Health;
    Objective().m_Devices.PlaceBomba(place, 100);
    // The bomba is found by its class, and a single point of damage is enough to set it off.
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (m_pSprites->Slot(slot).spriteClass == EVENT_CLASS_BOMBA)
            TakeHit({.slot = slot, .damage = 1, .kind = DAMAGE_TEARING});
    Run(40);
    EXPECT_LT(Creature(cultist).Health, health - 20);
}
