/*
 * Records a mission as one set of hashes per turn plus the commands that were given, then plays
 * the commands again under other conditions and compares the hashes. The first run is painted by a
 * camera that keeps moving. ExpectSameForEverybody repeats it with drawing suppressed and then
 * without a view, as a second player who commands nobody. Both replays go through Begin again, so
 * whatever sets a test's scene has to be in the MissionChoice, the three flags or global options
 * that stay set until the comparison is done. A last test checks that the hash itself notices
 * changes in each part of the state.
 */
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Shots.h"
#include "support/CarefulPlayer.h"
#include "support/CreatureHost.h"
#include "support/QuietView.h"

#include <gmock/gmock.h>

#include <set>

// What a mission does must not depend on who looks at it: two machines would part ways, and a replay would
// show another mission.
class SamenessTest : public CreatureHost
{
protected:
    // Paints every turn while its camera flies over the map.
    class FlyingView : public QuietView
    {
    public:
        void TakeInput() override
        {
            // The remainder keeps a 640 by 480 view inside the playfield. The steps differ, so the
            // camera crosses the map at a slant instead of along one line.
            m_View.camera.x = (m_View.camera.x + 48) % (PLAYFIELD_WIDTH - 640);
            m_View.camera.y = (m_View.camera.y + 32) % (PLAYFIELD_DEPTH - 480);
        }
        void Paint() override
        {
            if (g_bSuppressDrawing)
                return;
            // Takes a number from the cosmetic dice in painted turns only. The replays therefore
            // have other cosmetic dice, and any rule of the game that leaned on them would show up
            // as a different hash.
            CosmeticRand();
            m_Hits.clear();
            g_lpSprite->PrepareView(m_View);
            g_lpSprite->DrawAll(m_View, m_Hits);
            m_nPainted += m_Hits.size();
        }

        // Adds up what was hit by drawing, so that a test can prove the camera saw something.
        size_t m_nPainted = 0;

    private:
        SpriteView m_View{.camera = {0, 0}, .origin = {}};
        std::vector<HitRecord> m_Hits;
    };

    // An assertion may leave a test while drawing is still suppressed, and the flag is global:
    // without this the next test would paint nothing.
    ~SamenessTest() override { g_bSuppressDrawing = false; }

    // One soldier has to treat himself. Three groups stand around the squad from the start when there is to
    // be a fight.
    void Begin(const MissionChoice& mission, TurnView* view = nullptr)
    {
        // Runs once for the recording and once for each replay, so it has to do the same each
        // time. Nothing here may depend on the view.
        Start(mission, view);
        Soldier().Health = Soldier().MaxHealth / 5;
        const CellPoint& squad = m_pLocation->m_Deployed;
        if (m_bFights && Creatures().InitialiseMonsters(MONSTER_FAITHFUL))
            for (const int side : {-9, 0, 9})
                AddCultists({squad.x + side, squad.y - 9, squad.z}, 4);
        if (m_bHasPowers)
            WakePowers();
        if (m_bHasWholeBrood)
            WakeWholeBrood();
    }
    // Puts the three big ones in one row at -8, 0 and 8 and five lesser kinds on the opposite side
    // at -12, -6, 0, 6 and 12, so that the squad stands between them.
    void WakeWholeBrood() const
    {
        const CellPoint& squad = m_pLocation->m_Deployed;
        int side = -8;
        for (const int type : {MONSTER_MATRIARCH, MONSTER_TETRARCH, MONSTER_MIND})
        {
            AddGroup({squad.x + side, squad.y - 8, squad.z}, {.type = type, .count = 1, .forcedVariant = 1});
            side += 8;
        }
        side = -12;
        for (const int type :
            {MONSTER_INITIATE, MONSTER_KINDRED, MONSTER_SATYR, MONSTER_SPAWN, MONSTER_TITAN})
        {
            // If a group found no place, its kind would silently be missing from the comparison.
            EXPECT_FALSE(
                AddGroup({squad.x + side, squad.y + 8, squad.z}, {.type = type, .count = 1}).empty());
            side += 6;
        }
        // Enough health for the squad to keep fighting through all the turns of the test.
        for (SoldierRecord& soldier : Squad().Soldiers().first(4))
            soldier.MaxHealth = soldier.Health = 10000;
    }
    void WakePowers() const
    {
        constexpr std::array KINDS = {POWER_CONFUSE, POWER_DISPLACE, POWER_ASSAULT, POWER_CONFUSE};
        for (size_t soldier = 0; soldier < KINDS.size(); soldier++)
        {
            Soldier(soldier).PowerKind = KINDS[soldier];
            // Far more than the rounds can use up, so that no power is refused for want of energy.
            Soldier(soldier).PowerEnergy = {10000, 10000, 10000};
            Soldier(soldier).MaxHealth = Soldier(soldier).Health = 10000;
        }
        // Has to follow the kinds set above, since the shapes depend on them.
        PrepareForms();
    }

    // Plays what was just painted again: unseen, and without a view as another player's machine, where these
    // soldiers are somebody else's.
    void ExpectSameForEverybody(const MissionChoice& mission, FlyingView& view)
    {
        // Both are moved out because the replays record into the same members.
        const std::vector<TurnHashes> painted = std::move(m_Hashes);
        const std::vector<CommandFrame> frames = std::move(m_Frames);
        g_bSuppressDrawing = true;
        Begin(mission, &view);
        Run(frames);
        ExpectSame(painted);

        MissionChoice theirs = mission;
        // Every soldier belongs to player 0, who is not at this machine; the machine itself
        // becomes player 1 before the mission starts.
        theirs.commanders.assign(mission.squad.size(), {.player = 0, .isLocal = false});
        m_pNetwork->m_nLocalPlayer = 1;
        Begin(theirs);
        Run(frames);
        ExpectSame(painted);
    }
    void ExpectSame(const std::vector<TurnHashes>& expected) const
    {
        ASSERT_EQ(m_Hashes.size(), expected.size());
        for (size_t turn = 0; turn < expected.size(); turn++)
            for (size_t part = 0; part < TurnHashes::PARTS.size(); part++)
                ASSERT_EQ(m_Hashes[turn].parts[part], expected[turn].parts[part])
                    << TurnHashes::PARTS[part] << " in turn " << turn;
    }

    // Read by Begin, so a test sets them before the recording and leaves them alone until the
    // replays are over.
    bool m_bFights = false;
    bool m_bHasPowers = false;
    bool m_bHasWholeBrood = false;
};

TEST_F(SamenessTest, AMissionIsTheSameWhoeverLooks)
{
    const MissionChoice mission{.mission = 0, .levelType = 5, .hasBrood = true};
    FlyingView view;
    Start(mission, &view);
    Run(30);
    // The paused turns are hashed like others: 30 + 20 + 550 gives the 600 expected below.
    Post(COMMAND_PAUSE, {1});
    Run(20);
    Post(COMMAND_PAUSE, {0});
    Run(550);
    const std::vector<TurnHashes> painted = std::move(m_Hashes);
    const std::vector<CommandFrame> frames = std::move(m_Frames);
    ASSERT_EQ(painted.size(), 600u);
    EXPECT_GT(view.m_nPainted, 0u) << "the camera never saw the squad";

    g_bSuppressDrawing = true;
    // First with a view that does not paint, then with none at all.
    Start(mission, &view);
    Run(frames);
    ExpectSame(painted);

    Start(mission);
    Run(frames);
    ExpectSame(painted);
}

TEST_F(SamenessTest, OrdersMeanTheSameToEverybody)
{
    const MissionChoice mission{.mission = 0, .levelType = 5};
    FlyingView view;
    Begin(mission, &view);
    uint32_t dice = 1;
    // Dice of its own, with a fixed start: the orders are the same in every run and the game's own
    // dice are not touched. The upper 16 bits are used, and the result lies between 0 and count -
    // 1.
    const auto draw = [&dice](uint32_t count)
    {
        dice = dice * 1664525 + 1013904223;
        return static_cast<uint16_t>((dice >> 16) % count);
    };
    for (int turn = 0; turn < 1000; turn += 25)
    {
        const CellPoint& from = m_pLocation->m_Deployed;
        // One bit for each of four soldiers: 1 to 15 is every choice except nobody.
        const auto units = static_cast<uint16_t>(1 + draw(15));
        // From 10 cells before the starting place to 9 beyond it.
        const auto x = static_cast<uint16_t>(from.x - 10 + draw(20));
        const auto y = static_cast<uint16_t>(from.y - 10 + draw(20));
        Post(COMMAND_SELECT_FRAMED, {units});
        Post(COMMAND_CHANGE_STANCE, {units, draw(3)});
        Post(COMMAND_CHANGE_SETTING, {units, 0, draw(4), 0});
        // One round in eight stops; of the others one in eight follows a unit, and the rest walk
        // to the cell.
        if (draw(8) == 0)
            Post(COMMAND_STOP, {units});
        else if (draw(8) == 0)
            Post(COMMAND_GOAL_UNIT, {units, draw(4)});
        else
            Post(COMMAND_MOVE, {units, x, y, static_cast<uint16_t>(from.z - 1)});
        Run(25);
    }
    ASSERT_EQ(m_Hashes.size(), 1000u);
    ExpectSameForEverybody(mission, view);
}

TEST_F(SamenessTest, AFightIsTheSameForEverybody)
{
    const MissionChoice mission{.mission = 0, .levelType = 5};
    m_bFights = true;
    FlyingView view;
    Begin(mission, &view);
    TickResult result = TICK_GOES_ON;
    for (uint16_t round = 0; round < 17 && result == TICK_GOES_ON; round++)
    {
        const CellPoint& from = m_pLocation->m_Deployed;
        const auto x = static_cast<uint16_t>(from.x + round % 5);
        // One or two soldiers, changing with the round: round 0 gives 1 | 1 = 1, soldier 0 alone;
        // round 5 gives 2 | 4 = 6, soldiers 1 and 2.
        const uint16_t shooters = 1 << round % 4 | 1 << round % 3;
        Post(COMMAND_SELECT_GROUP, {shooters, 0});
        // Goes through the twelve cultists that Begin has placed.
        Post(COMMAND_ATTACK_CREATURE, {shooters, static_cast<uint16_t>(round % 12), 0, 0});
        if (Run(30) != TICK_GOES_ON)
            break;
        Post(COMMAND_TAKE_THROWABLE, {1});
        Post(COMMAND_FIRE_AT_GROUND,
            {15, static_cast<uint16_t>(256 * x + from.y + 4), static_cast<uint16_t>(0x800 + from.z - 1), 0});
        result = Run(30);
    }
    EXPECT_TRUE(std::ranges::any_of(m_pLocation->m_pSquad->Soldiers(),
        [](const SoldierRecord& soldier) { return soldier.Health < soldier.MaxHealth; }))
        << "they fight back";
    // The replays also run with particles switched off, another matter of looks that must not
    // reach the hashes.
    g_DetailOptions.particles = false;
    ExpectSameForEverybody(mission, view);
    g_DetailOptions.particles = true;
}

TEST_F(SamenessTest, TheWholeBroodFightsAlikeForEverybody)
{
    const MissionChoice mission{.mission = 0, .levelType = 5};
    m_bHasWholeBrood = true;
    FlyingView view;
    Begin(mission, &view);
    for (uint16_t round = 0; round < 30; round++)
    {
        Post(COMMAND_SELECT_GROUP, {15, 0});
        // All four attack creatures 0 and 1 by turns, for 30 rounds of 50 turns.
        Post(COMMAND_ATTACK_CREATURE, {15, static_cast<uint16_t>(round % 2)});
        Run(50);
    }
    ASSERT_EQ(m_Hashes.size(), 1500u);
    EXPECT_LT(Creature(0).Health + Creature(1).Health, 10400) << "they fight";
    ExpectSameForEverybody(mission, view);
}

TEST_F(SamenessTest, PowersDoTheSameForEverybody)
{
    constexpr int SHAPE_TAKER = 6;
    const MissionChoice mission{.mission = 0, .levelType = 5, .squad = {0, 1, 2, SHAPE_TAKER}};
    m_bFights = m_bHasPowers = true;
    FlyingView view;
    Begin(mission, &view);
    // Ten times the soldier plus the level, with 9 for a borrowed shape: 21 is soldier 2 at level
    // 1, 39 is soldier 3 in a shape.
    std::set<int> used; // by soldier and level
    for (uint16_t round = 0; round < 50; round++)
    {
        // The soldier changes every round and the level every four, so twelve rounds cover each
        // pair once: round 9 is soldier 1 at level 2.
        const uint16_t unit = round % 4, level = round / 4 % 3;
        const auto foe = std::ranges::find_if(Creatures().m_Records,
            [](const MonsterRecord& creature) { return creature.Alive && creature.Activated; });
        const auto target = static_cast<uint16_t>(foe->hSprite);
        // Rounds 3, 11, 19 and so on are always soldier 3's turn. He alternates between his skill
        // and his power.
        if (round % 8 == 3)
            Post(COMMAND_USE_SKILL, {3, target});
        else
            Post(COMMAND_USE_POWER, {unit, level, target, 0});
        // Number 4 is the double, so he is sent about as well. The goals lie up to 3 cells to
        // either side and 0 to 4 further down.
        Send(round % 5, {m_pLocation->m_Deployed.x + round % 7 - 3, m_pLocation->m_Deployed.y + round % 5,
                            m_pLocation->m_Deployed.z});
        // Turn by turn, because a short use could begin and end unnoticed within 30.
        for (int turn = 0; turn < 30; turn++)
        {
            Run(1);
            for (int soldier = 0; soldier < 4; soldier++)
                if (Soldier(soldier).IsUsingPower() || Soldier(soldier).PendingPower)
                    used.insert(
                        10 * soldier + (Soldier(soldier).TakesShape ? 9 : Soldier(soldier).PowerLevel));
        }
    }
    // Proves that the powers were really used before the replays are compared. Levels that are
    // missing here may fail to come up.
    EXPECT_THAT(used, testing::IsSupersetOf({0, 1, 2, 10, 20, 21, 22, 39}));
    ASSERT_EQ(m_Hashes.size(), 1500u);
    g_DetailOptions.particles = false;
    ExpectSameForEverybody(mission, view);
    g_DetailOptions.particles = true;
}

// What a zone keeps while nobody is there has to be the same as well.
TEST_F(SamenessTest, TheWayThroughZonesIsTheSameForEverybody)
{
    const MissionChoice mission{
        .mission = MISSION_MIND, .levelType = LEVEL_MIND, .stage = 3, .hasBrood = true};
    // Not part of the recorded commands, so it has to stay set until both replays are done.
    g_DebugChoice.squadUnhurt = true;
    FlyingView view;
    Begin(mission, &view);
    CarefulPlayer player(*m_pLocation, *m_pNetwork, 10);
    // The player's orders are recorded like any others; the replays need the frames only, not the
    // player.
    for (int turns = 0; turns < 4000 && m_pLevel->m_nZone == 0; turns++)
    {
        player.Think();
        Run(1);
    }
    EXPECT_EQ(m_pLevel->m_nZone, 1);
    // Some turns in the new zone, so that what was loaded there is compared as well.
    Run(60);
    ExpectSameForEverybody(mission, view);
    g_DebugChoice = {};
}

TEST_F(SamenessTest, DoorsOpenAlikeForEverybody)
{
    const MissionChoice mission{.mission = 0, .levelType = 11};
    FlyingView view;
    Begin(mission, &view);
    const std::span<const MapCell> cells = g_lpZoneMap->grid.Cells();
    // Finds the first switch plate in the grid; its index is then turned back into a cell.
    const auto plate =
        std::ranges::find(cells, int{CELL_SWITCH_UP}, [](const MapCell& cell) { return int{cell.type}; });
    ASSERT_NE(plate, cells.end());
    const CellPoint at = MapGrid::PointAt(static_cast<int>(plate - cells.begin()));
    Post(COMMAND_MOVE,
        {15, static_cast<uint16_t>(at.x), static_cast<uint16_t>(at.y), static_cast<uint16_t>(at.z)});
    const auto isOpen = [](const DoorRecord& door) { return door.flagB != 0; };
    EXPECT_TRUE(RunUntil([&] { return std::ranges::any_of(g_lpDoors->m_Records, isOpen); }));
    // Lets the squad and the doors go on for a while after the first one has opened.
    Run(100);
    ExpectSameForEverybody(mission, view);
}

TEST_F(SamenessTest, CarsBurnAndHydrantsSprayAlikeForEverybody)
{
    const MissionChoice mission{.mission = 0, .levelType = LEVEL_MIDTOWN_RESIDENTIAL};
    g_DebugChoice.squadUnhurt = true;
    FlyingView view;
    Begin(mission, &view);
    // Looks through all sprite slots for the nearest one of a class; of two at the same distance
    // the lower slot wins. Returns -1 if there is none.
    const auto nearest = [this](int spriteClass)
    {
        int found = -1;
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (m_pSprites->Slot(slot).inUse && m_pSprites->Slot(slot).spriteClass == spriteClass &&
                (found == -1 || DistanceBetweenSprites(Soldier().hSprite, slot) <
                                    DistanceBetweenSprites(Soldier().hSprite, found)))
                found = slot;
        return found;
    };
    const int car = g_lpCars->FindBySprite(nearest(EVENT_CLASS_CAR));
    const int hydrant = nearest(EVENT_CLASS_HYDRANT);
    ASSERT_NE(car, -1);
    ASSERT_NE(hydrant, -1);
    const CellPoint street = m_pSprites->GetCell(hydrant);
    const HitRow& row = FindHitRow(EVENT_CLASS_CAR);
    // The target and its tolerance share a word, the target in the high byte.
    Post(row.attack,
        {15, static_cast<uint16_t>(256 * row.target + row.tolerance), static_cast<uint16_t>(car)});
    EXPECT_TRUE(RunUntil([&] { return !g_lpCars->m_Cars[car]->IsWhole(); }, 600));
    // At most four throws of 160 turns each. The loop ends early when the hydrant's slot no longer
    // has its class, which is how a broken one is recognised.
    for (int grenade = 0; grenade < 4 && m_pSprites->Slot(hydrant).spriteClass == EVENT_CLASS_HYDRANT;
         grenade++)
    {
        Post(COMMAND_TAKE_THROWABLE, {15});
        Run(40);
        Post(COMMAND_FIRE_AT_GROUND, {15, static_cast<uint16_t>(256 * street.x + street.y),
                                         static_cast<uint16_t>(0x800 + street.z - 1), 0});
        Run(120);
    }
    EXPECT_NE(m_pSprites->Slot(hydrant).spriteClass, EVENT_CLASS_HYDRANT);
    // Fills the recording up to 1200 turns, however soon the car and the hydrant were hit, so that
    // the aftermath is compared too.
    if (m_Hashes.size() < 1200)
        Run(static_cast<int>(1200 - m_Hashes.size()));
    ExpectSameForEverybody(mission, view);
    g_DebugChoice = {};
}

TEST_F(SamenessTest, TurretsAndLiftsDoTheSameForEverybody)
{
    constexpr int REACTOR = 5;
    g_DebugChoice.squadUnhurt = true;
    for (const int zone : {0, REACTOR})
    {
        const MissionChoice mission{
            .mission = MISSION_SUBMARINE_BASE, .levelType = LEVEL_SUBMARINE_BASE, .zone = zone};
        FlyingView view;
        Begin(mission, &view);
        CarefulPlayer player(*m_pLocation, *m_pNetwork, 10);
        TickResult result = TICK_GOES_ON;
        for (int turn = 0; turn < 1200 && result == TICK_GOES_ON; turn++)
        {
            player.Think();
            result = Run(1);
        }
        // Has to hold in both directions: from the reactor the mission moves on within 1200 turns,
        // from zone 0 it must not.
        EXPECT_EQ(result == TICK_NEXT_LOCATION, zone == REACTOR) << "the lift leads out";
        ExpectSameForEverybody(mission, view);
    }
    g_DebugChoice = {};
}

// What the hash of a turn leaves out, two machines could disagree about unnoticed.
TEST_F(SamenessTest, TheHashOfATurnMissesNothing)
{
    StartOnMap(OpenYard(), {.squad = {0}});
    const int cultist = AddCultist(At(9, 8));
    Run(2);
    // Each row names the part of the hash that its change has to show up in. The changes add up in
    // this order, and opening door 7 relies on the row before it, which creates that door.
    const struct
    {
        const char* part;
        std::function<void()> change;
    } changes[] = {
        {"clocks", [] { GameRand(); }},
        {"mission flags", [&] { m_pGame->m_bOrderMet ^= 1; }},
        {"sprites", [&] { SpriteOf().heading++; }},
        {"squad", [&] { Soldier().Health--; }},
        {"squad", [&] { Soldier().WaitTurns++; }},
        {"creatures", [&] { Creature(cultist).Health--; }},
        {"items and shots", [&] { Item(Item(Soldier().ItemInHand).Magazine).Rounds--; }},
        {"items and shots",
            [&] { g_lpWeaponSystem->FireShot({.from = FloorCentre(At(3, 3)), .type = 5, .speed = 1}); }},
        {"doors and cars", [] { g_lpDoors->m_Records.push_back({.id = 7}); }},
        {"doors and cars", [] { g_lpDoors->SetOpen(7, true); }},
    };
    TurnHashes before = HashTurn();
    for (const auto& [part, change] : changes)
    {
        change();
        const TurnHashes after = HashTurn();
        // The index of the part's name. A name that is not in PARTS gives an index past the end,
        // and at() throws.
        const auto number = std::ranges::find(TurnHashes::PARTS, part) - TurnHashes::PARTS.begin();
        EXPECT_NE(after.parts.at(number), before.parts.at(number)) << part;
        // Each change is measured against the state just before it, so an earlier one cannot hide
        // that a later one is missed.
        before = after;
    }
}
