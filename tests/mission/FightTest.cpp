/*
 * Plays out small fights on hand-drawn maps and checks what becomes of soldiers and enemies. A
 * test usually sets the scene with Meet or StartOnMap, hands out a weapon with Arm, gives orders
 * through Post and lets turns pass with Run or RunUntil. It compares health, rounds, stance or
 * cell with values read beforehand, so those must be taken after arming and before the turns run.
 * Soldiers are either led, when orders come from the player, or left alone with Selected at 0, and
 * many of the tests turn on that difference.
 */
#include "campaign/ItemNumber.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/ObjectTypes.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "services/TweakFile.h"
#include "support/CreatureHost.h"

#include <cmath>
#include <ostream>

// One soldier and one of the Faithful, who takes whatever comes.
class FightTest : public CreatureHost
{
protected:
    // g_DebugChoice is global, so flags such as squadUnhurt set by one test would otherwise still
    // hold in the next.
    ~FightTest() override { g_DebugChoice = {}; }

    // Starts a fresh map in the yard with one soldier at column 3 and one enemy in the same row.
    // The number is the distance in columns: Meet(6) puts the enemy at column 9. The yard's last
    // free column is 18, so 15 is the most it can take. It may be called repeatedly within a test,
    // each time starting anew.
    void Meet(int cellsBetween, int member = 0, uint32_t seed = 1)
    {
        StartOnMap(YARD, {.squad = {member}});
        SeedGameRand(seed); // the start has its own
        Run(2);
        Put(0, At(3, 3));
        // The enemy must get record 0, since Foe and the attack orders that name creature 0 rely
        // on it.
        ASSERT_EQ(AddCultist(At(3 + cellsBetween, 3)), 0);
        // 270 faces towards lower columns, that is, at the soldier.
        m_pSprites->Slot(Foe().hSprite).heading = 270;
        Run(1);
    }
    MonsterRecord& Foe() const { return m_pLocation->m_pMonsters->m_Records[0]; }
    // Strips soldier 0 of everything in hand and pack and gives him just this weapon, loaded, with
    // a spare magazine. An ammunition of 0 gives no magazines. It can be called again to replace
    // what he has, and values such as Rounds should be read after it.
    void Arm(int itemClass, int id, int ammunition)
    {
        SoldierRecord& soldier = Soldier();
        soldier.Inventory = AllEmpty<INVENTORY_SLOTS>();
        soldier.ItemInHand = -1;
        // Ample capacity, so that weight does not keep him from picking up the things that follow.
        soldier.CarryCapacity = 100;
        // The magazines have to be in the pack before the gun is loaded from them: one to load and
        // one to spare.
        for (int i = 0; i < 2 && ammunition; i++)
            g_lpWorldItems->PickUpItem(ITEM_MAGAZINE, ammunition, 0, -1, false);
        g_lpWorldItems->PickUpItem(itemClass, id, 0, -1, true);
        Squad().LoadFreshMagazine(0, soldier.ItemInHand);
        Squad().EquipHeldItem(0);
        Squad().RegroupInventory(0);
    }
    // In the gun and in the pack.
    int Rounds() const
    {
        // -1 stands for an empty hand, and likewise for a gun without a magazine. Both have to be
        // caught before Item is asked for a record.
        const int weapon = Soldier().ItemInHand;
        const int magazine = weapon == -1 ? -1 : Item(weapon).Magazine;
        int rounds = magazine == -1 ? 0 : Item(magazine).Rounds;
        // Other things in the pack have a Rounds field too, armour for one, so the class is
        // checked before adding.
        for (const int32_t item : Soldier().Inventory)
            rounds += item != -1 && Item(item).ItemClass == ITEM_MAGAZINE ? Item(item).Rounds : 0;
        return rounds;
    }

    // Free cells are columns 1 to 18 and rows 1 to 5. Tests that need more rows or obstacles bring
    // their own map.
    static inline const MapRows YARD = {
        "####################",
        "#E.................#",
        "#..................#",
        "#..................#",
        "#..................#",
        "#..................#",
        "####################",
    };
};

// One weapon for EveryWeapon, in the order in which Arm takes it. An ammunition of 0 means that no
// magazine is handed out and no falling count of rounds is expected.
struct GunCase
{
    const char* name;
    int itemClass;
    int id;
    int ammunition;
};
// GoogleTest finds this by argument-dependent lookup and prints the weapon's name for a case
// instead of its raw bytes.
static void PrintTo(const GunCase& c, std::ostream* out)
{
    *out << c.name;
}
class EveryWeapon : public FightTest, public testing::WithParamInterface<GunCase>
{
};
// Fires each weapon at an enemy six cells away until he loses health. The order is repeated every
// 100 turns, so within the 600 turns there are at most six of them.
TEST_P(EveryWeapon, HurtsWhomItIsFiredAt)
{
    const GunCase& gun = GetParam();
    Meet(6);
    Arm(gun.itemClass, gun.id, gun.ammunition);
    // He starts out hidden, so that the last check can tell that firing gave him away. The power
    // gets 1000, more than the 600 turns the loop may last.
    Soldier().Speciality = SPECIALITY_HIDER;
    Soldier().ActivePower = Soldier().PowerTimer = 1000;
    const int before = Rounds();
    const int health = Foe().Health;
    const int weapon = Soldier().ItemInHand;
    for (int turn = 0; turn < 600 && Foe().Health == health; turn++)
    {
        // Some fire once for each order, and miss.
        if (turn % 100 == 0)
            Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
        Run(1);
        if (Soldier().ItemInHand != weapon)
            Arm(gun.itemClass, gun.id, gun.ammunition);
    }
    EXPECT_LT(Foe().Health, health);
    // Without magazines Rounds has nothing to count, so a drop is demanded only of weapons that
    // were given some.
    EXPECT_TRUE(!gun.ammunition || Rounds() < before);
    EXPECT_FALSE(Soldier().Hides()) << "only until the first shot";
}
// The numbers are item class, item id and magazine id. Three weapons have no magazine: the pistol
// without end, the single rocket and the grenade.
INSTANTIATE_TEST_SUITE_P(Fight, EveryWeapon,
    testing::Values(GunCase{"pistol without end", 1, 1, 0}, GunCase{"silenced pistol", 1, 2, 2},
        GunCase{"machine pistol", 1, 5, 5}, GunCase{"shotgun", 2, 7, 7}, GunCase{"machine gun", 2, 10, 10},
        GunCase{"rifle", 2, 15, 12}, GunCase{"grenade launcher", 3, 18, 21}, GunCase{"long rifle", 3, 20, 19},
        GunCase{"flames", 3, 21, 26}, GunCase{"minigun", 3, 22, 22}, GunCase{"beam", 3, 23, 23},
        GunCase{"single rocket", 4, 24, 0}, GunCase{"rocket launcher", 4, 25, 24},
        GunCase{"plasma gun", 11, 28, 28}, GunCase{"borer", 11, 29, 29}, GunCase{"ring gun", 11, 30, 30},
        GunCase{"ember gun", 11, 31, 31}, GunCase{"grenade", 5, 36, 0}));

// Aslant, where nobody minds his mates before he fires.
TEST_F(FightTest, RocketsPassWhoeverStandsBesideTheMuzzle)
{
    constexpr int CONTACT = 8;
    // Both places lie exactly on the line of fire. It runs 10 columns and 5 rows, one row for two
    // columns: two columns on it is in row 2, where the near mate stands, and four columns on in
    // row 3, where the far one stands. So distance from the muzzle decides who is hit.
    const CellPoint muzzle = At(3, 1), beside = At(5, 2), farAhead = At(7, 3), target = At(13, 6);
    const struct
    {
        const char* name;
        bool isTold;
        int mate;
    } CASES[] = {{"told", true, 1}, {"by himself", false, 1}, {"past the contact", true, CONTACT}};
    for (const auto& [name, isTold, mate] : CASES)
        for (const CellPoint& place : {beside, farAhead})
        {
            SCOPED_TRACE(testing::Message() << name << ", " << place.x - muzzle.x << " columns on");
            MapRows yard = YARD;
            // Doubles a free row twice over, which gives nine rows with 1 to 7 free. The target's
            // row 6 would otherwise be the bottom wall.
            yard.insert(yard.begin() + 2, 2, yard[2]);
            StartOnMap(yard, {.mission = MISSION_CONTACT, .squad = {0, 1}});
            Run(2);
            Put(0, muzzle);
            Put(mate, place);
            ASSERT_EQ(AddCultist(target), 0);
            const int health = Foe().Health = 1000;
            Foe().Delay = 1000;
            Arm(ITEM_LAUNCHER, GUN_HALBERD, GEAR_HALBERD_ROCKET);
            // If he stepped aside, the mate would no longer be on his line of fire.
            Soldier(0).HoldsPlace = 1;
            // The low bits of the group select soldiers, 2 being soldier 1. Choosing the mate
            // alone leaves soldier 0 to open fire of his own accord.
            if (isTold)
                Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
            else
                Post(COMMAND_SELECT_GROUP, {2 | 1 << 8, 0}); // the mate alone
            const int unhurt = Soldier(mate).Health;
            // Whichever is hurt first ends the wait, so a rocket that strikes the mate is noticed
            // before another could reach the enemy.
            ASSERT_TRUE(
                RunUntil([&] { return Foe().Health < health || Soldier(mate).Health < unhurt; }, 300));
            // The near mate must come through unhurt and the far one must be hit; a rocket that
            // passed through everybody would fail here too.
            EXPECT_EQ(Soldier(mate).Health < unhurt, place == farAhead);
        }
}

// The wall in column 6 stands right before the soldier in column 5 and is open only at the top and
// bottom rows. Fired from where he stands, the shot would burst beside him, so his unchanged
// health shows that he walked round first.
TEST_F(FightTest, WhoIsToldToFireARocketGoesRoundTheWallFirst)
{
    const MapRows yard = {"...............", "......#........", "......#........", "E.....#........",
        "......#........", "......#........", "..............."};
    for (const auto& [itemClass, gun, ammunition] :
        {std::tuple{ITEM_LAUNCHER, GUN_HALBERD, GEAR_HALBERD_ROCKET},
            {ITEM_DEVICE, GUN_CHOIR, GEAR_CHOIR_PHIAL}})
    {
        SCOPED_TRACE(gun);
        StartOnMap(yard, {.squad = {0}});
        Run(2);
        Put(0, At(5, 3));
        ASSERT_EQ(AddCultist(At(11, 3)), 0);
        Arm(itemClass, gun, ammunition);
        Foe().Delay = 1000; // stunned: it looks at nobody
        Foe().Health = 100'000;
        const int health = Soldier().Health;
        Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
        EXPECT_TRUE(RunUntil([this] { return Foe().Health < 100'000; }, 400));
        EXPECT_EQ(Soldier().Health, health);
    }
}

TEST_F(FightTest, GrenadesReachWhatFillsItsCells)
{
    constexpr int TOLERANCE = 4;
    Start({.mission = MISSION_ARMOURED_CAR, .levelType = LEVEL_SLUM_COMMERCIAL});
    VehicleRecord& car = m_pLocation->m_Progress.vehicles.at(0);
    const int strength = car.strength;
    const CellPoint place = m_pSprites->GetCell(car.sprite);
    // Tries one place on each side of the car and takes the first where somebody can stand, since
    // the surroundings come with the level and not from a drawn map.
    for (const auto& [dx, dy] : {std::pair{-5, 2}, {8, 2}, {1, -5}, {1, 10}})
        if (const CellPoint beside{place.x + dx, place.y + dy, place.z}; CMonster::CanStandOn(beside))
        {
            Put(0, beside);
            break;
        }
    Arm(5, 36, 0);
    // The second operand packs two values: the class of object in the high byte and the tolerance
    // in the low one. The last names the car by its sprite.
    Post(COMMAND_FIRE_AT_OBJECT, {1, 256 * EVENT_CLASS_TRUCK + TOLERANCE, static_cast<uint16_t>(car.sprite)});
    EXPECT_TRUE(RunUntil([&] { return car.strength < strength; }));
}

// An attack order does not make a lying soldier swing round by himself. It must stay in force,
// though: after the player turns him he has to fire without being told again.
TEST_F(FightTest, WhoLiesWaitsForThePlayerToTurnHim)
{
    Meet(6);
    Arm(2, 15, 12);
    // EndStance is the stance he is to reach; Stance follows while turns pass, and 60 are enough
    // for lying down.
    Soldier().EndStance = STANCE_PRONE;
    Run(60);
    ASSERT_EQ(Soldier().Stance, STANCE_PRONE);
    // The enemy is at 90 degrees, so 180 leaves him well to the side.
    SpriteOf().heading = 180;
    const int health = Foe().Health;
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    // Long enough for a good many shots, had he been able to fire.
    Run(200);
    EXPECT_EQ(Foe().Health, health);
    const float heading = AngleBetweenSprites(Soldier().hSprite, Foe().hSprite);
    Post(COMMAND_TURN_SOLDIER, {0, static_cast<uint16_t>(heading), static_cast<uint16_t>(Soldier().hSprite)});
    EXPECT_TRUE(RunUntil([&] { return Foe().Health < health; }));
    EXPECT_EQ(Soldier().Stance, STANCE_PRONE);
}

// Told not to fire at anybody, he still looks at the nearest enemy.
TEST_F(FightTest, WhoIsLeftAloneWhileHeTurnsLyingEndsTheTurn)
{
    constexpr int NOBODY = 6;
    Meet(6);
    Arm(2, 15, 12);
    Soldier().AnswersWhom = NOBODY;
    Soldier().EndStance = STANCE_PRONE;
    Run(60);
    // 270 is straight away from the enemy, who stands at higher columns. The final check can
    // therefore hold only if he gives up this turn for one towards the enemy.
    Post(COMMAND_TURN_SOLDIER, {0, 270, static_cast<uint16_t>(Soldier().hSprite)});
    // The selection has to be dropped while the turn is still going on, so the wait ends as soon
    // as it has begun.
    ASSERT_TRUE(RunUntil([&] { return Soldier().IsTurning(); }, 5));
    Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
    EXPECT_TRUE(RunUntil([&] { return !Soldier().IsTurning(); }, 100));
    EXPECT_TRUE(Squad().IsInFront(0, MiddleOfSprite(Foe().hSprite)));
}

// A place is to be fired at once the turn is over, whether or not the soldier is still selected by
// then. No enemy is on the map, so rounds can be spent on nothing but the ordered place.
TEST_F(FightTest, WhoTurnsLyingFiresAtThePlaceAfterwards)
{
    for (const bool isLed : {true, false})
    {
        StartOnMap(YARD, {.squad = {0}});
        Run(2);
        Put(0, At(9, 3));
        Arm(2, 15, 12);
        // He faces away from the target in column 3 and has half a turn to make, which leaves time
        // to give the second order during it.
        SpriteOf().heading = 90;
        Soldier().EndStance = STANCE_PRONE;
        Run(60);
        const int rounds = Rounds();
        const CellPoint target = At(3, 3);
        Post(COMMAND_TURN_SOLDIER, {0, 270, static_cast<uint16_t>(Soldier().hSprite)});
        ASSERT_TRUE(RunUntil([&] { return Soldier().IsTurning(); }, 5));
        Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
        // The order to fire must have been taken up before the selection is dropped, or the second
        // pass would test something else.
        Run(2);
        if (!isLed)
            Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
        EXPECT_TRUE(RunUntil([&] { return Rounds() < rounds; }, 300)) << isLed;
        EXPECT_EQ(Soldier().Stance, STANCE_PRONE);
    }
}

TEST_F(FightTest, StancesAreTakenBetweenTwoShots)
{
    for (const auto& [itemClass, gun, ammunition] : {std::tuple{ITEM_RIFLE, GUN_WARDEN, GEAR_RIFLE_MAGAZINE},
             {ITEM_HEAVY_GUN, GUN_TOAD, GEAR_LAUNCHER_DRUM}})
    {
        Meet(10);
        Arm(itemClass, gun, ammunition);
        // Nothing but the stance should interrupt the firing: no wounds and no running out of
        // ammunition. The enemy's million of health keeps him alive through all the stances.
        g_DebugChoice.squadUnhurt = g_DebugChoice.endlessAmmunition = true;
        Foe().Health = 1'000'000;
        Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
        ASSERT_TRUE(RunUntil([&] { return Foe().Health < 1'000'000; }));
        for (const uint16_t stance : {STANCE_CROUCH, STANCE_PRONE, STANCE_STAND})
        {
            if (stance == STANCE_PRONE && gun == GUN_TOAD)
                continue; // nobody fires it lying
            SCOPED_TRACE(testing::Message() << gun << ", " << stance);
            Post(COMMAND_CHANGE_STANCE, {1, stance});
            EXPECT_TRUE(RunUntil([&] { return Soldier().Stance == stance; }, 120));
            // The health is captured when the lambda is made, which is after the stance has been
            // reached. Hits from before the change therefore don't count.
            EXPECT_TRUE(RunUntil([&, health = Foe().Health] { return Foe().Health < health; }, 300));
        }
    }
}

// Lying, he would have the pillar before his head.
TEST_F(FightTest, WhoIsToldToLieDownWhereAWallHidesTheEnemyFiresAnyway)
{
    StartOnMap(
        {"...............", "...............", "...............", "...............", "E....#........."},
        {.squad = {0}});
    Run(2);
    Put(0, At(3, 4));
    ASSERT_EQ(AddCultist(At(11, 0)), 0);
    Arm(ITEM_RIFLE, GUN_WARDEN, GEAR_RIFLE_MAGAZINE);
    Foe().Delay = 1000; // stunned: it looks at nobody
    Foe().Health = 100'000;
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    // Lying down is asked for only once he is firing, so he has already settled on a place that
    // suits him standing.
    ASSERT_TRUE(RunUntil([this] { return Soldier().CurrentAction == ACTION_FIRE; }, 10));
    Soldier().EndStance = STANCE_PRONE;
    // Just the hit is demanded. Whether he ends up lying or stays on his feet is left open.
    EXPECT_TRUE(RunUntil([this] { return Foe().Health < 100'000; }, 300));
}

// The new order arrives in the middle of a change of stance, when an action is locked. It must not
// be lost, nor may he go on with the first enemy for good. The other one stands at column 9 or 17,
// so in the second case he has to walk as well.
TEST_F(FightTest, WhoHearsOfAnotherTargetWhileHeCrouchesTurnsToIt)
{
    for (const int away : {6, 14}) // the second is out of reach
    {
        SCOPED_TRACE(away);
        Meet(5);
        ASSERT_EQ(AddCultist(At(3 + away, 5)), 1);
        Arm(ITEM_RIFLE, GUN_KETTLE, GEAR_SHELLS);
        g_DebugChoice.squadUnhurt = g_DebugChoice.endlessAmmunition = true;
        MonsterRecord& other = Creature(1);
        for (MonsterRecord* const foe : {&Foe(), &other})
        {
            foe->Health = 1'000'000;
            foe->Delay = 1000; // stunned
        }
        Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
        ASSERT_TRUE(RunUntil([&] { return Foe().Health < 1'000'000; }));
        Post(COMMAND_CHANGE_STANCE, {1, STANCE_CROUCH});
        // A lock other than 0 shows that crouching has begun and is not finished, which is the
        // moment the second order is meant to hit.
        ASSERT_TRUE(RunUntil([&] { return Soldier().ActionLock != 0; }, 100));
        Post(COMMAND_ATTACK_CREATURE, {1, 1, 0, 0});
        EXPECT_TRUE(RunUntil([&] { return other.Health < 1'000'000; }, 300));
    }
}

// Starts from four situations: the medikit or nothing in hand, each with and without a search
// going on. From all of them an attack order must bring out the gun without a step being taken.
TEST_F(FightTest, WhoeverHoldsNoGunDrawsItWhereHeStands)
{
    Meet(12);
    Arm(2, 15, 12);
    g_DebugChoice.squadUnhurt = true;
    // Left to himself he might use the medikit, and the tests would lose what he is to hold.
    Soldier().AutoUse = 0;
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_MEDICINE, GEAR_MEDIKIT, 0, -1, false));
    const int medikit = CPlayerCharacter::FindMedicine(Soldier());
    const CellPoint place = Squad().Cell(0);
    const CellPoint heap{place.x, place.y + 1, place.z};
    // 0xFFFF is -1 in 16 bits, the mark for no item.
    for (const int thing : {medikit, 0xFFFF}) // nothing
        for (const bool searches : {false, true})
        {
            SCOPED_TRACE(testing::Message() << thing << ", " << searches);
            Foe().Health = 100'000;
            Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(thing)});
            Run(40);
            // A gun still held from the round before would make the wait for a drawn weapon
            // succeed at once.
            ASSERT_EQ(Soldier().HeldWeaponClass, HELD_NOTHING) << "the order before has ended";
            if (searches)
            {
                Post(COMMAND_SEARCH, {0, Packed(heap), Floor(heap)});
                ASSERT_TRUE(RunUntil([this] { return Soldier().CurrentAction == ACTION_SEARCHING; }, 60));
            }
            Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
            EXPECT_TRUE(RunUntil([this] { return Soldier().HeldWeaponClass != HELD_NOTHING; }, 60));
            EXPECT_TRUE(RunUntil([&] { return Foe().Health < 100'000; }, 200));
            // The heap is in the next row, so even the search before must not have moved him.
            EXPECT_EQ(Squad().Cell(0), place);
        }
}

TEST_F(FightTest, WhoFiresALauncherCanTakeMedicineInHand)
{
    Meet(10);
    Arm(ITEM_HEAVY_GUN, GUN_TOAD, GEAR_LAUNCHER_DRUM);
    g_DebugChoice.squadUnhurt = g_DebugChoice.endlessAmmunition = true;
    Foe().Health = 1'000'000;
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_MEDICINE, GEAR_MEDIKIT, 0, -1, false));
    const int medikit = CPlayerCharacter::FindMedicine(Soldier());
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    ASSERT_TRUE(RunUntil([&] { return Foe().Health < 1'000'000; }));
    // The same click comes twice, 60 turns apart. What counts is the end: the first may come to
    // nothing between two shots, but the second must not put the medikit away again.
    for (int click = 0; click < 2; click++)
    {
        Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(medikit)});
        Run(60);
    }
    EXPECT_EQ(Soldier().ItemInHand, medikit);
}

// The same 120 turns are run three times with an enemy five cells away. Led without an order he
// holds his fire, left alone but told to fire at nobody he does too, and only left alone with
// leave to fire at the nearest does he spend rounds.
TEST_F(FightTest, OnlyWhoIsNotLedDefendsHimself)
{
    Meet(5);
    Arm(2, 15, 12);
    const int rounds = Rounds();
    Run(120);
    EXPECT_EQ(Rounds(), rounds);
    constexpr int WHOM = 1, NEAREST = 4, NOBODY = 6;
    Post(COMMAND_CHANGE_SETTING, {1, WHOM, NOBODY});
    Run(2);
    Soldier().Selected = 0;
    Run(120);
    EXPECT_EQ(Rounds(), rounds) << "told not to fire";
    Post(COMMAND_CHANGE_SETTING, {1, WHOM, NEAREST});
    Run(120);
    EXPECT_LT(Rounds(), rounds);
}

// Once the silence is over the next chance must be taken, three times running, so that it isn't a
// matter of luck. A cooldown other than 0 right after the call shows that a line was spoken.
TEST_F(FightTest, WhoHasRestedSpeaksAtTheNextChance)
{
    constexpr int SILENCE = 40; // after each line
    StartOnMap(YARD, {.squad = {0}});
    Soldier().Selected = 0;
    for (int chance = 0; chance < 3; chance++)
    {
        // One turn more than the silence, so that the count has run down to 0.
        Run(SILENCE + 1);
        ASSERT_EQ(Squad().m_nCueCooldown, 0);
        Squad().PlayFiringCue(0);
        EXPECT_NE(Squad().m_nCueCooldown, 0) << chance;
    }
}

TEST_F(FightTest, WhoStandsInAPassageDefendsHimself)
{
    const CellPoint passage = At(10, 3);
    // m_Furnish changes the map while it is being set up, so it has to be assigned before
    // StartOnMap.
    m_Furnish = [&passage](SmallMap& map) { map.Set(passage.x, passage.y, passage.z, CELL_OPENING_Y); };
    StartOnMap(YARD);
    Run(2);
    // He walks into the passage instead of being put there, and arrives before the enemy appears,
    // so nothing distracts him on the way.
    Send(0, passage);
    ASSERT_NE(TurnsUntilAll({passage}, 600), -1);
    ASSERT_EQ(AddCultist(At(15, 3)), 0);
    Soldier().Selected = 0;
    EXPECT_TRUE(RunUntil([this] { return !Foe().Alive; }));
}

// An order given during a pause is kept, but costs no rounds until the pause ends. At 15 cells the
// gun doesn't reach, so there he must also set out walking after the pause.
TEST_F(FightTest, AnAttackOrderedInAPauseBeginsAfterIt)
{
    for (const bool isFar : {false, true})
    {
        SCOPED_TRACE(isFar);
        Meet(isFar ? 15 : 5);
        Arm(2, 7, 7);
        const int health = Foe().Health, rounds = Rounds();
        Post(COMMAND_PAUSE, {1});
        Run(2);
        Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
        Run(30);
        EXPECT_EQ(Rounds(), rounds);
        Post(COMMAND_PAUSE, {0});
        for (int turn = 0; turn < 400 && Foe().Health == health; turn++)
            Run(1);
        EXPECT_LT(Foe().Health, health);
    }
}

// An enemy in the middle of a locked piece of route can't be walked up to. The soldier's way
// should lead to the point where that piece began.
TEST_F(FightTest, WhoIsSentAfterAClimberGoesWhereTheClimbBegan)
{
    Meet(15);
    Arm(2, 7, 7); // doesn't reach that far
    const CellPoint foot = At(9, 5);
    MonsterRecord& foe = Foe();
    foe.route.WaypointX[0] = foot.x;
    foe.route.WaypointY[0] = foot.y;
    foe.route.WaypointZ[0] = foot.z;
    // Node 1 is the one being headed for, which makes waypoint 0, at column 9 and row 5, the start
    // of the piece.
    foe.RouteNode = 1;
    foe.RouteLocked = 1;
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    // The goal is read only once the way has been worked out. Arriving there is not part of the
    // check.
    for (int turn = 0; turn < 20 && Soldier().route.State != ROUTE_READY; turn++)
        Run(1);
    const Route& way = Soldier().route;
    EXPECT_EQ((CellPoint{way.GoalX, way.GoalY, way.GoalZ}), foot);
}

TEST_F(FightTest, WhoHasThrownHisLastGrenadeDrawsAGunInDanger)
{
    Meet(5);
    // The magazines handed out here fit the rifle picked up next, not the grenade.
    Arm(5, 36, 12);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(2, 15, 0, -1, false));
    // The result is used without comparing it with the end, which holds as long as PickUpItem has
    // put the rifle into the pack and not into the hand.
    const int rifle =
        *std::ranges::find_if(Soldier().Inventory, [](int32_t item) { return Item(item).ItemClass == 2; });
    Squad().LoadFreshMagazine(0, rifle);
    // Taking the grenade away leaves him as he would be after the last throw, without waiting for
    // one.
    Squad().RemoveInventoryItem(0, Soldier().ItemInHand);
    Soldier().Selected = 0;
    Run(20);
    EXPECT_EQ(Soldier().ItemInHand, rifle);
}

// He has two grenades. While one is left it follows into his hand, so an empty hand means that
// both are gone.
TEST_F(FightTest, WhoIsLeftAloneWaitsForWhatHisGrenadeDoes)
{
    Meet(8);
    Arm(ITEM_GRENADE, GEAR_GRENADE, 0);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_GRENADE, GEAR_GRENADE, 0, -1, false));
    const int health = Foe().Health = 1000;
    Soldier().Selected = 0;
    // Stops at the first burst that hurts or at the last throw. The hand must then still be full:
    // he has seen what the first did before throwing the second.
    EXPECT_TRUE(RunUntil([&] { return Foe().Health < health || Soldier().ItemInHand == -1; }));
    EXPECT_NE(Soldier().ItemInHand, -1);
    EXPECT_TRUE(RunUntil([&] { return Soldier().ItemInHand == -1; }));
}

// A loaded rifle in the pack would be the gentler choice at six cells, but the launcher in his
// hand is what he must use and keep.
TEST_F(FightTest, WhoIsLeftAloneFiresWhatHeHasInHand)
{
    Meet(6);
    Arm(4, 25, 24);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(2, 15, 0, -1, false));
    const int rockets = Soldier().ItemInHand;
    const int rifle =
        *std::ranges::find_if(Soldier().Inventory, [](int32_t item) { return Item(item).ItemClass == 2; });
    g_lpWorldItems->PickUpItem(ITEM_MAGAZINE, 12, 0, -1, false);
    Squad().LoadFreshMagazine(0, rifle);
    Soldier().Selected = 0;
    EXPECT_TRUE(RunUntil([this] { return !Foe().Alive; }));
    EXPECT_EQ(Soldier().ItemInHand, rockets);
}

// Left alone he doesn't walk up to an enemy out of reach, 14 cells away. An explicit attack order
// makes him go, though he still isn't selected.
TEST_F(FightTest, WhoIsLeftAloneStaysUntilHeHasBeenSentAgainstSomebody)
{
    Meet(14);
    constexpr int KETTLE = 7, SHELLS = 7;
    Arm(2, KETTLE, SHELLS);
    Soldier().Selected = 0;
    Run(100);
    EXPECT_EQ(Squad().Cell(0), At(3, 3));
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    Run(300);
    EXPECT_FALSE(Foe().Alive);
}

TEST_F(FightTest, WhoShootsOnTheWayWalksOn)
{
    Meet(8);
    Arm(2, 15, 12);
    Soldier().Selected = 0;
    // A single hit is enough, so the fight is a short interruption. The enemy at column 11 stands
    // on the way to column 15.
    Foe().Health = 1;
    const CellPoint goal = At(15, 3);
    Squad().GiveOrder(0, ACTION_MOVE, goal);
    // Arrival alone would not do: he might have walked past without firing, so the enemy's death
    // is checked as well.
    EXPECT_NE(TurnsUntilAll({goal}, 600), -1);
    EXPECT_FALSE(Foe().Alive);
}

TEST_F(FightTest, WhoKeepsHisPlaceBehindAMateStaysAndFiresAtNobody)
{
    StartOnMap(YARD, {.squad = {0, 1}});
    Run(2);
    // Soldier 0 has the mate straight before him in row 3. Even his line to the second enemy, in
    // row 1 at column 14, is less than half a row off the mate at column 7: two columns on it has
    // moved by 2 * 2 / 9.
    const CellPoint places[] = {At(5, 3), At(7, 3)}; // the second before the nearer one
    AddCultist(At(12, 3));
    AddCultist(At(14, 1));
    for (const int record : {0, 1})
    {
        Creature(record).Health = 100000;
        Creature(record).Delay = 400; // stunned: one stays behind the mate, the other in the open
    }
    for (const int soldier : {0, 1})
    {
        Put(soldier, places[soldier]);
        Soldier(soldier).Selected = 0;
        Soldier(soldier).HoldsPlace = 1;
    }
    // AnimFires is set only while a shot is shown, so it is gathered over all turns instead of
    // being read at the end.
    std::array<bool, 2> haveFired{};
    for (int turn = 0; turn < 300; turn++)
    {
        Run(1);
        for (const int soldier : {0, 1})
        {
            haveFired[soldier] |= Soldier(soldier).AnimFires != 0;
            ASSERT_EQ(Squad().Cell(soldier), places[soldier]);
        }
    }
    EXPECT_FALSE(haveFired[0]);
    EXPECT_TRUE(haveFired[1]);
}

// Called back while he was on his way to search something, nobody kneels down on bare asphalt.
TEST_F(FightTest, WhatIsOrderedDuringABurstIsWhatHappens)
{
    // One of the goals is right beside the cell to be searched, where an old search order would be
    // easiest to take up again.
    const CellPoint searched = At(9, 3), beside = At(8, 3), other = At(2, 5);
    struct Order
    {
        const char* name;
        CommandType type;
        std::array<uint16_t, 4> operands;
        CellPoint to;
    };
    // Two of the commands take their cell packed into one operand, the move takes column and row
    // separately.
    const Order orders[] = {{"called", COMMAND_CALL_GROUP, {1, Packed(other), Floor(other)}, other},
        {"given a place to keep", COMMAND_GOAL_CELL, {1, Packed(other), Floor(other)}, other},
        {"sent on", COMMAND_MOVE,
            {1, static_cast<uint16_t>(beside.x), static_cast<uint16_t>(beside.y), Floor(beside)}, beside}};
    for (const auto& [name, type, operands, to] : orders)
        for (int delay = 1; delay < 150; delay += 10)
        {
            SCOPED_TRACE(testing::Message() << name << " after " << delay << " turns");
            Meet(10);
            Arm(2, 15, 12);
            Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
            Soldier().Health = 1000;
            Foe().Health = 100000;
            Post(COMMAND_SEARCH, {0, Packed(searched), Floor(searched)});
            // The search must have been interrupted by firing before the delay begins to count.
            ASSERT_TRUE(RunUntil([&] { return Soldier().AnimFires != 0; }, 100));
            Run(delay);
            Post(type, {operands[0], operands[1], operands[2], operands[3]});
            Run(30);
            // More than the 100000 he has, so the fight ends now and whatever the soldier still
            // has in mind comes out.
            Creatures().TakeDamage(0, 200000, 0, -1);
            Soldier().HoldsPlace = 1; // or he would look around there
            for (int turn = 0; turn < 200; turn++)
            {
                Run(1);
                ASSERT_NE(Soldier().CurrentAction, ACTION_SEARCHING);
            }
            const CellPoint at = Squad().Cell(0);
            // One cell off in either direction, slantwise too, counts as arrived.
            EXPECT_LE(std::max(std::abs(at.x - to.x), std::abs(at.y - to.y)), 1);
        }
}

// Behind the pillar he would be safe, but it is a long way round the wall.
TEST_F(FightTest, WhoLooksForCoverDoesNotLeaveTheFight)
{
    // The wall has gaps only at columns 0 and 39. From column 20 that is some 20 columns either
    // way, so a soldier who set out for the pillar would soon be further off than the six columns
    // allowed.
    const std::string wall = "." + std::string(38, '#') + ".", yard(40, '.'), entry = "E" + yard.substr(1);
    const std::string pillar = std::string(20, '.') + "#" + std::string(19, '.');
    StartOnMap({entry, yard, yard, yard, wall, yard, pillar, yard, yard}, {.squad = {0}});
    Run(2);
    const CellPoint place = At(20, 3);
    Put(0, place);
    ASSERT_EQ(AddCultist(At(20, 0)), 0);
    Foe().Health = 100000;
    Soldier().Health = Soldier().MaxHealth = 1000;
    Soldier().MoveSpeed = PACE_JOG;
    Soldier().Selected = 0;
    // He has to be shooting, too: standing still without taking part would also satisfy the
    // distance.
    EXPECT_TRUE(RunUntil([this] { return m_pGame->m_Kits[0].m_nShotsFired > 3; }, 100));
    EXPECT_LT(std::abs(Squad().Cell(0).x - place.x), 6);
}

// The mate at column 9 stands between him and the enemy at column 14, all in one row. Since the
// enemy survives, he can reach column 7 only by giving up the shot, not by waiting for it.
TEST_F(FightTest, WhoCannotShootPastAMateWalksOn)
{
    StartOnMap(YARD, {.squad = {0, 1}});
    Run(2);
    Put(0, At(3, 3));
    Put(1, At(9, 3));
    ASSERT_EQ(AddCultist(At(14, 3)), 0);
    Foe().Health = 100000;
    for (const int soldier : {0, 1})
    {
        Soldier(soldier).Selected = 0;
        Soldier(soldier).HoldsPlace = 1;
        Soldier(soldier).Health = 1000;
    }
    const CellPoint goal = At(7, 3);
    Squad().GiveOrder(0, ACTION_MOVE, goal);
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == goal; }, 300));
}

TEST_F(FightTest, TwoInOnePlacePartWhileTheyFight)
{
    // One row wide, so the two can part only by one of them going forwards or back.
    StartOnMap({"################", "#E.............#", "################"}, {.squad = {0, 1}});
    Run(2);
    ASSERT_EQ(AddCultist(At(14, 1)), 0);
    Foe().Health = 100000;
    Foe().Delay = 1000;
    for (const int soldier : {0, 1})
    {
        Put(soldier, At(9, 1));
        Soldier(soldier).Selected = 0;
        Soldier(soldier).HoldsPlace = 1; // or they would dodge
        SpriteOf(soldier).x += 6;        // one step leads to the next cell
    }
    ASSERT_TRUE(RunUntil([&] { return Soldier(0).AnimFires && Soldier(1).AnimFires; }, 100));
    // They must still share the cell when firing starts, or their parting during the fight would
    // prove nothing.
    ASSERT_EQ(Squad().Cell(0), Squad().Cell(1));
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) != Squad().Cell(1); }, 100));
}

// Who is badly hurt does so when nobody is left.
TEST_F(FightTest, WhoHasNobodyInReachWalksOn)
{
    constexpr int PISTOL = 2, ROUNDS = 2, FAR = 15, NEAR = 8;
    constexpr int SOUND = 1000, BADLY_HURT = 100;
    const CellPoint goal = At(5, 3);
    // Three cases: an enemy beyond the pistol's reach, one within it who then steps back, and one
    // within it while the soldier has 100 of his 1000 health.
    for (const auto& [cellsBetween, health] : {std::pair(FAR, SOUND), {NEAR, SOUND}, {NEAR, BADLY_HURT}})
    {
        SCOPED_TRACE(testing::Message() << cellsBetween << ", " << health);
        Meet(cellsBetween);
        Arm(1, PISTOL, ROUNDS);
        Soldier().Selected = 0;
        Soldier().HoldsPlace = 1;
        Soldier().Health = health;
        Soldier().MaxHealth = SOUND;
        g_DebugChoice.squadUnhurt = true;
        Foe().Health = 100000;
        Squad().GiveOrder(0, ACTION_MOVE, goal);
        // At 15 cells there is nothing to fight and he should walk at once. In the near cases he
        // first has to be caught firing.
        if (Squad().IsTargetInReach(0, 0))
        {
            ASSERT_TRUE(RunUntil([&] { return Soldier().AnimFires != 0; }, 60));
            // Seven columns further, from 11 to 18, which is the distance of the first case.
            m_pSprites->Slot(Foe().hSprite).x += (FAR - NEAR) * CELL_SIZE; // he steps back
            Foe().Delay = 1000;
        }
        if (health == BADLY_HURT)
        {
            // The badly hurt one is given time while the enemy lives; after that the enemy is
            // killed and the way must be taken up again.
            Run(60);
            Creatures().TakeDamage(0, 200000, 0, -1);
        }
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == goal; }, 100));
    }
}

// Of two grenades the second must stay in hand after one order. Once he is no longer selected, the
// same soldier throws it without being told.
TEST_F(FightTest, OneOrderIsOneThrow)
{
    Meet(8);
    Arm(ITEM_GRENADE, GEAR_GRENADE, 0);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_GRENADE, GEAR_GRENADE, 0, -1, false));
    const int health = Foe().Health = 1000;
    Soldier().Health = 1000;
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    // More than 20 are asked for, so that a slight loss isn't taken for the burst.
    EXPECT_TRUE(RunUntil([&] { return Foe().Health < health - 20; }, 200)) << "it has burst";
    Run(100);
    EXPECT_EQ(Soldier().HeldWeaponClass, HELD_THROWABLE) << "ready for the next order";
    Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
    EXPECT_TRUE(RunUntil([&] { return Soldier().HeldWeaponClass == HELD_NOTHING; }, 200)) << "left alone";
}

TEST_F(FightTest, WhoLiesRisesAtOnceToThrow)
{
    Meet(14);
    Foe().Delay = 1000;
    Arm(ITEM_GRENADE, GEAR_GRENADE, 0);
    Post(COMMAND_CHANGE_STANCE, {1, STANCE_PRONE});
    // Both are needed: the stance may be reached while the movement is still locked, and the order
    // is to find him lying at rest.
    ASSERT_TRUE(RunUntil([&] { return Soldier().Stance == STANCE_PRONE && !Soldier().ActionLock; }));
    const CellPoint target = At(10, 3);
    Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
    // His only grenade, so the empty hand means that it has been thrown. 50 turns have to do for
    // rising and throwing together.
    EXPECT_TRUE(RunUntil([&] { return Soldier().ItemInHand == -1; }, 50));
}

TEST_F(FightTest, TwoQuickClicksAreOneThrow)
{
    Meet(14);
    Foe().Delay = 1000;
    Arm(ITEM_GRENADE, GEAR_GRENADE, 0);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_GRENADE, GEAR_GRENADE, 0, -1, false));
    const CellPoint target = At(10, 3);
    for (int click = 0; click < 2; click++)
    {
        Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
        // The second click follows after four turns, before the first throw can be over. A second
        // throw would leave his hand empty.
        Run(4);
    }
    Run(100);
    EXPECT_EQ(Soldier().HeldWeaponClass, HELD_THROWABLE) << "one is left";
}

TEST_F(FightTest, WhoIsSentSomewhereArrivesWhateverBurstsBesideHim)
{
    StartOnMap(
        {"####################", "#E.................#", "#..##..........##..#", "#..................#",
            "#..##..........##..#", "#..................#", "####################"},
        {.squad = {0}});
    Run(2);
    Put(0, At(2, 3));
    Soldier().Selected = 0;
    const CellPoint goal = At(11, 3);
    // Warns everybody near the soldier of a danger each time the condition is asked, before it is
    // evaluated. The goal must thus be reached under constant alarm, within 200 turns.
    const auto holdsUnderFire = [&](const std::function<bool()>& isSo)
    {
        return RunUntil(
            [&]
            {
                Creatures().WarnCreaturesNear(Squad().Position(0), 3, 100, true);
                return isSo();
            },
            200);
    };
    Squad().GiveOrder(0, ACTION_MOVE, goal);
    EXPECT_TRUE(holdsUnderFire([&] { return Squad().Cell(0) == goal; }));
    Squad().GiveOrder(0, ACTION_GO_SEARCH, At(11, 4));
    EXPECT_TRUE(holdsUnderFire([&] { return Soldier().CurrentAction == ACTION_SEARCHING; }));
    // Searching must also come to an end under alarm. The counter at 0 tells a finished search
    // from one that was broken off.
    EXPECT_TRUE(holdsUnderFire([&] { return Soldier().CurrentAction != ACTION_SEARCHING; }));
    EXPECT_EQ(Soldier().ActionCounter, 0) << "he has searched everything";
}

// With the gun that he brings along, six cells away.
TEST_F(FightTest, AnEnemyFallsWithinSecondsByDayAndLaterToWhoIsAloneAtNight)
{
    constexpr int KINDS_OF_GUNS = 4;
    constexpr int FIGHTS = 6;
    constexpr int ORDINARY_HEALTH = 60;
    constexpr int BY_DAY = 1, AT_NIGHT = 3;
    constexpr double TURNS_PER_SECOND = 20;
    // Gives the average length of a fight in seconds, over six fights seeded 1 to 6. At 20 turns a
    // second, 480 turns in all make 480 / 20 / 6 = 4.
    const auto measure = [&](int member, bool isLed)
    {
        int turns = 0;
        for (int fight = 1; fight <= FIGHTS; fight++)
        {
            Meet(6, member, fight);
            Foe().Health = ORDINARY_HEALTH; // the first one leads the others
            m_pGame->m_nTimeOfDay = isLed ? BY_DAY : AT_NIGHT;
            g_DebugChoice.squadUnhurt = true;
            Soldier().Selected = isLed;
            if (isLed)
                Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
            // A fight that doesn't end counts as 2000 turns. That alone adds over 16 seconds to
            // the average, enough to break the upper limit.
            for (int turn = 0; turn < 2000 && Foe().Alive; turn++, turns++)
                Run(1);
        }
        return turns / TURNS_PER_SECOND / FIGHTS;
    };
    for (int member = 0; member < KINDS_OF_GUNS; member++)
    {
        // Rounded to whole seconds, so averages from 1.5 up to just below 9.5 pass.
        const auto led = std::lround(measure(member, true));
        EXPECT_GE(led, 2) << member;
        EXPECT_LE(led, 9) << member;
    }
    constexpr int RIFLEMAN = 3;
    // Compares the same soldier and the same seeds, so the difference comes from the hour and from
    // being left alone.
    EXPECT_GT(measure(RIFLEMAN, false), 1.5 * measure(RIFLEMAN, true));
}

// He is led by day and by night alike, and Meet uses the same seed both times, so the hour is all
// that differs. Both sides are measured: his hits, and the enemy's chance to hit him.
TEST_F(FightTest, NightAloneMakesShotsWorse)
{
    constexpr int BY_DAY = 1, AT_NIGHT = 3;
    const auto countHits = [&](int time)
    {
        Meet(10);
        Arm(2, 15, 12);
        m_pGame->m_nTimeOfDay = time;
        g_DebugChoice.squadUnhurt = g_DebugChoice.endlessAmmunition = true;
        Foe().Health = 100'000;
        Foe().AttackRange = -1;
        Foe().TargetCreature = Soldier().hSprite;
        EXPECT_GT(Creatures().HitChance(0), 0);
        const int chance = Creatures().HitChance(0);
        Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
        const KitRecord& kit = m_pGame->m_Kits[0];
        // Many shots are needed to even out luck. The comparison asks for a clear gap: with 60
        // hits by day there must be fewer than 51 at night.
        EXPECT_TRUE(RunUntil([&] { return kit.m_nShotsFired >= 100; }, 5000));
        return std::pair(kit.m_nShotsHit, chance);
    };
    const auto [byDay, theirsByDay] = countHits(BY_DAY);
    const auto [atNight, theirsAtNight] = countHits(AT_NIGHT);
    EXPECT_LT(atNight, 0.85 * byDay);
    EXPECT_LT(theirsAtNight, 0.85 * theirsByDay);
}

// Experience for a hit is divided by the length of the burst. With 6 for a hit and 3 rounds each
// one brings 2, so two hits give 4 and a full burst gives 6, as much as a single shot that hits.
TEST_F(FightTest, ABurstTeachesAsMuchAsASingleHit)
{
    constexpr int BURST = 3;
    g_Tweak.values.bulletHit = 6;
    Meet(3);
    Arm(2, 15, 12);
    Foe().Health = 100'000;
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    const KitRecord& kit = m_pGame->m_Kits[0];
    // Stops exactly at the third shot, before another burst could add to the sum.
    ASSERT_TRUE(RunUntil([&] { return kit.m_nShotsFired == BURST; }));
    EXPECT_GT(kit.m_nShotsHit, 0);
    EXPECT_FLOAT_EQ(m_pGame->m_fUnspentExperience,
        g_Tweak.values.bulletHit * static_cast<float>(kit.m_nShotsHit) / BURST);
    g_Tweak = {};
}

TEST_F(FightTest, ASpentTubeIsLoweredBeforeAnotherGunIsDrawn)
{
    Meet(8);
    // The magazines are for the rifle that follows; the tube itself is used up by one shot.
    Arm(4, 24, 12);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(2, 15, 0, -1, false));
    const int rifle =
        *std::ranges::find_if(Soldier().Inventory, [](int32_t item) { return Item(item).ItemClass == 2; });
    Squad().LoadFreshMagazine(0, rifle);
    Post(COMMAND_ATTACK_CREATURE, {1, 0, 0, 0});
    for (int turn = 0; turn < 100 && Soldier().ItemInHand != -1; turn++)
        Run(1);
    Run(10);
    // Two fields tell different things: the item is gone from ItemInHand at once, while
    // HeldWeaponClass still shows the tube until he has lowered it. The rifle may come only after
    // that.
    EXPECT_EQ(Soldier().ItemInHand, -1);
    EXPECT_EQ(Soldier().HeldWeaponClass, HELD_ROCKET);
    Run(50);
    EXPECT_EQ(Soldier().ItemInHand, rifle);
}

// A click at the ground is one burst.
TEST_F(FightTest, FireAtTheGroundEndsWithTheBurst)
{
    Meet(8);
    Arm(2, 15, 12);
    const int rounds = Rounds();
    const CellPoint target = At(6, 2);
    Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
    // Time for several bursts, so a soldier who went on firing would have spent more than three
    // rounds.
    Run(200);
    constexpr int BURST = 3;
    EXPECT_EQ(Rounds(), rounds - BURST);
    EXPECT_EQ(Soldier().CurrentAction, ACTION_IDLE);
}

// A pistol carries less than 15 cells.
TEST_F(FightTest, WhoIsToldToFireAtAPlaceDoesSoWhateverHisStance)
{
    // Returns while he is still going down, so the order to fire meets a locked action.
    const auto crouches = [this]
    {
        Soldier().EndStance = STANCE_CROUCH;
        ASSERT_TRUE(RunUntil([this] { return Soldier().ActionLock != 0; }, 20));
    };
    // Builds a wall two rows wide and one level high in the given column, then has him lie down.
    // No turn is run here, so the order to fire comes before he has begun to move.
    const auto liesBehindWall = [this](int column)
    {
        for (const CellPoint& cell : {At(column, 2), At(column, 3)})
            g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_SOLID);
        Soldier().EndStance = STANCE_PRONE;
    };
    struct Order
    {
        const char* name;
        int distance; // in cells
        std::function<void()> prepare;
        int raised = 0; // the place, in levels
    };
    // The soldier is at column 3. A wall in column 4 is right before him; one in column 6 is just
    // short of the target in column 8, which is then raised by two levels to show above it.
    const Order orders[] = {{"while he crouches down", 5, crouches},
        {"far away, while he crouches down", 15, crouches},
        {"over a low wall", 5, [&] { liesBehindWall(4); }},
        {"above a low wall", 5, [&] { liesBehindWall(6); }, 2}};
    for (const auto& [name, distance, prepare, raised] : orders)
    {
        SCOPED_TRACE(name);
        constexpr int PISTOL = 2, ROUNDS = 2;
        Meet(12);
        Arm(1, PISTOL, ROUNDS);
        Soldier().Health = 1000;
        prepare();
        const CellPoint target = At(3 + distance, 2);
        const int floor = 0x800 + Floor(target) + raised;
        Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(floor), 0});
        EXPECT_TRUE(RunUntil([this] { return Soldier().AnimFires != 0; }, 300));
        // An enemy stands at column 15, so firing alone isn't enough: it has to be the ordered
        // place that he fires at.
        EXPECT_EQ(Soldier().FireTargetX, target.x);
        EXPECT_EQ(Soldier().FireTargetY, target.y);
    }
}

// What is to be hit may itself bar the way to the nearest place.
TEST_F(FightTest, WhoGoesToFireTakesAPlaceToWhichAWayLeads)
{
    StartOnMap(
        {"E...........", "##########.#", "####.#####.#", "#..........#", "############"}, {.squad = {0}});
    Run(2);
    Arm(2, 15, 12);
    const CellPoint target = At(4, 3);
    g_lpZoneMap->grid.SetCellType(target.x, target.y, target.z, CELL_OBJECT);
    const int rounds = Rounds();
    Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
    EXPECT_TRUE(RunUntil([&] { return Rounds() < rounds; }));
}

// The way leads along the top row, down column 7 and only then into view of the target. Having no
// round in the launcher, he must still stop there, and going idle must end his walking too.
TEST_F(FightTest, WhoComesWithAnEmptyGunStopsWhereHeWouldFire)
{
    StartOnMap({"E.......", "#######.", "#######.", "#######.", "........"}, {.squad = {0}});
    Run(2);
    Arm(ITEM_LAUNCHER, GUN_HALBERD, GEAR_HALBERD_ROCKET);
    // Only the magazine in the launcher is emptied; the spare one in the pack stays full.
    Item(Item(Soldier().ItemInHand).Magazine).Rounds = 0;
    Soldier().AutoUse = 0;
    Soldier().MoveSpeed = PACE_RUN;
    const CellPoint target = At(1, 4);
    Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
    ASSERT_TRUE(RunUntil([&] { return Soldier().IsWalking(); }));
    ASSERT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_IDLE; }));
    EXPECT_FALSE(Soldier().IsWalking());
}

TEST_F(FightTest, WhoFiresLyingGetsUpBeforeHeRuns)
{
    Meet(12);
    Soldier().EndStance = STANCE_PRONE;
    Run(60);
    const CellPoint target = At(14, 3);
    // Lying, he would wait to be turned by the player, so he is pointed at the target beforehand.
    SpriteOf().heading = AngleBetweenPoints(Squad().Position(0), FloorCentre(target));
    Post(COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
    for (int turn = 0; turn < 100 && Soldier().CurrentAction != ACTION_FIRE; turn++)
        Run(1);
    ASSERT_EQ(Soldier().CurrentAction, ACTION_FIRE);
    Send(0, At(3, 5));
    for (int turn = 0; turn < 100 && Soldier().CurrentAction != ACTION_MOVE; turn++)
        Run(1);
    ASSERT_EQ(Soldier().CurrentAction, ACTION_MOVE);
    // Checked on the first turn on which he counts as moving: by then he must be on his feet
    // already.
    EXPECT_EQ(Soldier().Stance, STANCE_STAND);
}

// --- Wounds.

TEST_F(FightTest, HealthZeroLivesAndBelowItASoldierDiesOnce)
{
    Meet(8);
    SoldierRecord& soldier = Soldier();
    soldier.AutoUse = 0; // no medicine
    // The vest would take part of the damage, and the health would not come to exactly 0.
    TakeOffVest();
    const auto lying = []
    { return std::ranges::count(g_lpWorldItems->m_Items, int32_t{ITEM_LYING}, &ItemRecord::ItemState); };
    const auto before = lying();
    // What he should drop: one thing in hand plus the filled slots of the pack. With three filled
    // slots that makes four.
    const auto carried = 1 + INVENTORY_SLOTS - std::ranges::count(soldier.Inventory, -1);
    Squad().TakeDamage(0, soldier.Health, 0, -1);
    Run(5);
    EXPECT_EQ(soldier.Health, 0);
    EXPECT_FALSE(soldier.Dead);

    // Five hits without a turn between them. Each would be enough to kill, yet his things may fall
    // to the ground once only.
    for (int hit = 0; hit < 5; hit++)
        Squad().TakeDamage(0, 10, 0, -1);
    Run(3);
    EXPECT_TRUE(soldier.Dead);
    EXPECT_EQ(soldier.CurrentAction, ACTION_DYING);
    EXPECT_EQ(lying(), before + carried);
    Run(60);
    // Hitting the body later must not make him drop everything again.
    Squad().TakeDamage(0, 10, 0, -1);
    Run(20);
    EXPECT_EQ(lying(), before + carried);
    EXPECT_NE(soldier.CorpseSprite, -1);
}

TEST_F(FightTest, SkillAndArmourTakeTheirPart)
{
    Meet(8);
    TakeOffVest();
    SoldierRecord& soldier = Soldier();
    // Damage takes effect within the call, so no turn has to pass before the loss is read.
    const auto lost = [&](int damage)
    {
        const int before = soldier.Health;
        Squad().TakeDamage(0, damage, 0, -1);
        return before - soldier.Health;
    };
    constexpr int TOUGH = 7;
    EXPECT_EQ(lost(7), 7);
    soldier.Speciality = TOUGH;
    // 7 costs him 3, which is half of it, rounded down.
    EXPECT_EQ(lost(7), 3);
    soldier.Speciality = 0;

    soldier.CarryCapacity = 100;
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_ARMOUR, GEAR_BASTION, 0, -1, false));
    Squad().RegroupInventory(0);
    const int armour = soldier.ArmourItem;
    ASSERT_NE(armour, -1);
    m_pDatabase->GetEquipmentById(GEAR_BASTION)->m_nDamage = 100;
    // Rounds is what the armour can still take. The hit of 10 costs him 1 and leaves it in place,
    // the next one of 5 costs 1 and uses it up, and the last goes through in full.
    Item(armour).Rounds = 10;
    EXPECT_EQ(lost(10), 1);
    EXPECT_EQ(soldier.ArmourItem, armour);
    EXPECT_EQ(lost(5), 1); // more than it can take
    EXPECT_EQ(soldier.ArmourItem, -1);
    EXPECT_EQ(lost(5), 5);
}

TEST_F(FightTest, WhoIsThrownBackGoesOnAfterwards)
{
    Meet(15);
    const CellPoint goal = At(12, 4);
    Send(0, goal);
    Run(10);
    ASSERT_EQ(Soldier().CurrentAction, ACTION_MOVE);
    // The goal isn't given again afterwards, so he must remember it through the fall.
    Squad().KnockBack(0, 270, -1);
    EXPECT_EQ(Soldier().CurrentAction, ACTION_KNOCKED_BACK);
    EXPECT_NE(TurnsUntilAll({goal}, 300), -1);
}

// Two states meet here: he is waiting for a cell to become free when he is thrown back. Waiting
// must not keep him from ending the fall, though the way stays barred all the while.
TEST_F(FightTest, WhoIsHitWhileABeastBarsHisWayGetsUpAgain)
{
    StartOnMap({"################", "#E.............#", "################"}, {.squad = {0}});
    Run(2);
    ASSERT_EQ(AddCultist(At(8, 1)), 0);
    Foe().Health = 100000;
    Foe().Delay = 1000;
    Send(0, At(14, 1));
    ASSERT_TRUE(RunUntil([&] { return Soldier().WaitingForCell != 0; }, 200));
    Squad().KnockBack(0, 270, -1);
    EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction != ACTION_KNOCKED_BACK; }, 40));
}

// Something else opens the door.
TEST_F(FightTest, WhoCannotGetAtHisTargetDefendsHimselfAgainstOthers)
{
    m_Furnish = [](SmallMap& map)
    {
        const CellPoint door = map.letters.at('D');
        // Closed at every level of the room, so that he can neither go through nor fire over it.
        // Row 2 is wall from column 10 on, which leaves the door as the only way in.
        for (int level = 0; level < SmallMap::ROOM; level++)
            map.Set(door.x, door.y, door.z + level, CELL_CLOSED);
    };
    for (const bool isPlace : {false, true})
    {
        SCOPED_TRACE(isPlace);
        StartOnMap(
            {"################", "#E........D....#", "#.........######", "################"}, {.squad = {0}});
        Run(2);
        const CellPoint target = At(13, 1);
        if (isPlace)
            Post(
                COMMAND_FIRE_AT_GROUND, {1, Packed(target), static_cast<uint16_t>(0x800 + Floor(target)), 0});
        else
            Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(AddCultist(target)), 0, 0});
        // The order has to be taken up before he is left alone; the 200 turns that follow let him
        // try in vain for a while.
        Run(20);
        Post(COMMAND_SELECT_GROUP, {1 << 8, 0}); // nobody
        Run(200);
        const int other = AddCultist(At(3, 2));
        // The target has to be the newcomer. Firing at the door or at the old target would not
        // count.
        EXPECT_TRUE(RunUntil([&] { return Soldier().AnimFires && Soldier().FireTarget == other; }, 60));
    }
}
