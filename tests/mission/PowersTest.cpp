/*
 * Uses the soldiers' powers in a small yard and checks what they do, how they end and what they
 * leave behind. Soldier 0 bears the power, 1 and 2 are his mates, and 4 is the place of his
 * double. A test starts the yard, hands out the power with Give, posts its use as a command and
 * runs turns until IsWorking and ActionLock show the state it waits for. Where a shape is
 * borrowed, its model is put into the yard before Give. PowerEndingsTest crosses a table of gifts
 * with a table of endings, and ExpectOneFreeBody states what has to hold after each.
 */
#include "campaign/ItemNumber.h"
#include "mission/creatures/Satyr.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PowerTable.h"
#include "mission/weapons/Hits.h"
#include "support/CreatureHost.h"

#include <gmock/gmock.h>

#include <set>

class PowersTest : public CreatureHost
{
protected:
    // What an absent target looks like in a 16-bit command word, as -1 would.
    static constexpr uint16_t NOBODY = 0xFFFF;

    void Begin()
    {
        MapRows yard(22, "......................");
        yard[2] = ".........E............";
        StartOnMap(yard, {.squad = {0, 1, 2}});
        Run(5);
    }
    // What he has by nature; the mission prepares the shapes for it.
    void Give(int kind, int speciality = 0)
    {
        // Everybody is reset first, soldier 0 included, so that afterwards he alone can have a
        // speciality or a power other than assault.
        for (SoldierRecord& soldier : Squad().Soldiers())
        {
            soldier.PowerKind = POWER_ASSAULT;
            soldier.Speciality = 0;
        }
        Soldier().PowerKind = kind;
        Soldier().PowerEnergy = {100, 100, 100};
        Soldier().Speciality = speciality;
        // Full skill and base. This and the kind have to be set before PrepareForms, which runs
        // last.
        Soldier().Skill = Soldier().PowerBase = Soldier().MaxSkill;
        PrepareForms();
    }
    // The words are the soldier, the level, the target's sprite and a zero. Targets are sprite
    // slots, not creature numbers. Using a lasting power a second time ends it.
    void UsePower(int level, int target = NOBODY)
    {
        Post(COMMAND_USE_POWER, {0, static_cast<uint16_t>(level), static_cast<uint16_t>(target), 0});
    }
    // The sprite that others see: while he wears a shape it belongs to the creature that carries
    // him, otherwise it is his own.
    int BodySprite() const
    {
        const int form = Soldier().CarrierCreature;
        return form == -1 ? Soldier().hSprite : Creature(form).hSprite;
    }
    // Counts creature records claimed by a soldier. It has to be back at 0 when no shape is worn.
    int WornForms() const
    {
        return static_cast<int>(std::ranges::count_if(Creatures().m_Records,
            [](const MonsterRecord& creature) { return creature.PowerSoldier != -1; }));
    }
    // True from the moment a use is pending, before it has taken effect. Tests that need the
    // gesture finished also wait for ActionLock to clear.
    bool IsWorking() const { return Soldier().PendingPower || Soldier().ActivePower; }
};

struct Gift
{
    const char* name;
    int kind;
    // Read only without a speciality; with one, the skill command is posted, which carries no
    // level.
    int level;
    int speciality;
    // For the stun it is simply the one who gets stunned. The Initiate's shape needs no model, so
    // it has NONE here although it is a shape.
    int likeness; // the type of creature whose shape is taken
    bool lasts;   // until it is ended
};
constexpr int NONE = -1;
constexpr Gift GIFTS[] = {
    {"shape of an Initiate", POWER_CONFUSE, 0, 0, NONE, true},
    {"double", POWER_CONFUSE, 1, 0, NONE, true},
    {"unseen", POWER_CONFUSE, 2, 0, NONE, true},
    {"call", POWER_DISPLACE, 0, 0, NONE, false},
    {"stun", POWER_ASSAULT, 0, 0, MONSTER_FAITHFUL, false},
    {"rings", POWER_ASSAULT, 1, 0, NONE, false},
    {"storm", POWER_ASSAULT, 2, 0, NONE, false},
    {"hiding", POWER_ASSAULT, 0, SPECIALITY_HIDER, NONE, true},
    {"shape of a cultist", POWER_ASSAULT, 0, SPECIALITY_SHAPES, MONSTER_FAITHFUL, true},
    {"shape of a beast's man", POWER_ASSAULT, 0, SPECIALITY_SHAPES, MONSTER_SATYR, true},
    {"shape of a citizen", POWER_ASSAULT, 0, SPECIALITY_SHAPES, MONSTER_CIVILIAN, true},
};

enum class Ending
{
    Time,
    Key,
    Hit,
    OrderToFire,
    OrderToStop,
    WalkOn, // it ends on the way somewhere
    Death,
    LeavesMap,
};
// The test walks through this table, not the enum: an ending without a row here is never tried.
constexpr std::pair<Ending, const char*> ENDINGS[] = {{Ending::Time, "time"}, {Ending::Key, "key"},
    {Ending::Hit, "hit"}, {Ending::OrderToFire, "order to fire"}, {Ending::OrderToStop, "order to stop"},
    {Ending::WalkOn, "under way"}, {Ending::Death, "death"}, {Ending::LeavesMap, "change of zone"}};

class PowerEndingsTest : public PowersTest, public testing::WithParamInterface<Gift>
{
protected:
    // Somebody who stands about and harms nobody.
    int AddModel(int type)
    {
        // The type has to be initialised before a group of it can be added.
        EXPECT_TRUE(Creatures().InitialiseMonsters(type));
        const std::vector<int> models =
            AddGroup(At(15, 15), {.type = type,
                                     .count = 1,
                                     .behaviour = BEHAVIOUR_STAY,
                                     .variant = type == MONSTER_CIVILIAN ? 2 : 0});
        Creatures().Stun(models.at(0));
        // Lasts 100000 turns, far beyond the longest ending, so that the model neither moves nor
        // attacks during the test. What is returned is its sprite, as the commands want it.
        Creature(models[0]).StunCountdown = 100000;
        return Creature(models[0]).hSprite;
    }
    // Without a target the skill is aimed at the soldier's own sprite, while a power gets NOBODY.
    void Use(const Gift& gift, int target)
    {
        if (gift.speciality != 0)
            Post(COMMAND_USE_SKILL, {0, static_cast<uint16_t>(target == NONE ? Soldier().hSprite : target)});
        else
            UsePower(gift.level, target == NONE ? NOBODY : target);
    }
    void End(Ending ending, const Gift& gift, int target)
    {
        const CellPoint cell = Squad().Cell(0);
        switch (ending)
        {
        case Ending::Time:
            // 1100 turns are 55 seconds, longer than any lasting gift may hold.
            Run(1100);
            break;
        case Ending::Key:
            // The same key that began it ends it.
            Use(gift, target);
            break;
        case Ending::Hit:
            // Strikes the body that is seen, which is the creature's while a shape is worn. Five
            // points are meant to hurt, not to kill.
            TakeHit({.slot = BodySprite(), .damage = 5, .direction = 0, .kind = DAMAGE_TEARING});
            break;
        case Ending::OrderToFire:
            Post(COMMAND_FIRE_AT_GROUND,
                {1, Packed(At(5, 12)), static_cast<uint16_t>(0x800 + Floor(cell)), 0});
            break;
        case Ending::OrderToStop:
            Post(COMMAND_STOP, {1});
            break;
        // Ended by key after 20 turns of walking, so that the change of body happens between two
        // cells and not at rest.
        case Ending::WalkOn:
            Send(0, At(3, 18));
            Run(20);
            Use(gift, target);
            break;
        case Ending::Death:
            // The high byte of 125 is 0, which names soldier 0.
            Post(COMMAND_SOLDIER_DIES, {125});
            break;
        case Ending::LeavesMap:
            // All three have to be off the map before the zone is saved and another one loaded.
            for (const int soldier : {0, 1, 2})
                Squad().RemoveSoldierFromMap(soldier);
            ASSERT_TRUE(m_pLocation->SaveZone());
            ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
            break;
        }
    }
    // Checks that no shape, double or hidden mate is left over and that the bearer's own sprite is
    // visible, in the column his record gives, and obeys orders. It moves him, so it belongs at
    // the end of a test.
    void ExpectOneFreeBody()
    {
        const SoldierRecord& soldier = Soldier();
        EXPECT_EQ(WornForms(), 0);
        EXPECT_EQ(soldier.CarrierCreature, -1);
        EXPECT_FALSE(Soldier(4).IsInPlay()) << "the double";
        for (const int mate : {1, 2})
            EXPECT_FALSE(SpriteOf(mate).hidden) << "who was called";
        // A dead soldier is seen through his corpse's sprite; he is spared the checks on ownership
        // and walking.
        const SpriteSlot& body = m_pSprites->Slot(soldier.Dead ? soldier.CorpseSprite : soldier.hSprite);
        EXPECT_FALSE(body.hidden);
        EXPECT_EQ(body.fadeLevel, 0);
        EXPECT_EQ(CellOf(body.x), Squad().Cell(0).x);
        EXPECT_GT(body.x, 64) << "not where shapes wait";
        if (soldier.Dead)
            return;
        EXPECT_EQ(body.owner, &Squad());
        // The goal is on the other side of the yard from where he stands, so that he really has to
        // walk. A body that is stuck cannot pass by being there already.
        const CellPoint to = Squad().Cell(0).x > SmallMap::LEFT + 8 ? At(6, 6) : At(12, 8);
        Send(0, to);
        EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == to; })) << "free to move";
    }
};

TEST_P(PowerEndingsTest, LeavesOneBodyThatIsSeenAndFree)
{
    const Gift& gift = GetParam();
    for (const auto& [ending, name] : ENDINGS)
    {
        const bool isRudeEnd = ending == Ending::Death || ending == Ending::LeavesMap;
        // Gifts that are over by themselves leave nothing to end, so only death and the change of
        // zone are tried on them.
        if (!gift.lasts && !isRudeEnd)
            continue;
        SCOPED_TRACE(name);
        Begin();
        // The model stands there before Give prepares the shapes. Begin has just built a fresh
        // yard, so nothing carries over from the previous ending.
        const int target = gift.likeness == NONE ? NONE : AddModel(gift.likeness);
        Give(gift.kind, gift.speciality);
        Use(gift, target);
        if (gift.lasts)
            ASSERT_TRUE(RunUntil([&] { return IsWorking() && !Soldier().ActionLock; }));
        else
            Run(50);
        End(ending, gift, target);
        Run(200);
        // A shape is worn if a model was needed or if the level is 0, which catches the Initiate.
        // Hiding has level 0 too and is taken out by its speciality; the double (1) and the unseen
        // (2) fall out by their levels.
        const bool isShape =
            gift.lasts && (gift.likeness != NONE || gift.level == 0) && gift.speciality != SPECIALITY_HIDER;
        // Shapes end with everything in the table. The double and the unseen outlast a hit and an
        // order to fire; hiding outlasts the hit but not the shot.
        const bool goesOn =
            gift.lasts && !isShape &&
            (ending == Ending::Hit || (ending == Ending::OrderToFire && gift.speciality != SPECIALITY_HIDER));
        EXPECT_EQ(IsWorking(), goesOn);
        // What has rightly survived is now left to run out, so that the check of the body applies
        // to every case.
        if (IsWorking())
            End(Ending::Time, gift, target);
        ExpectOneFreeBody();
    }
}

// Or he would stay in a borrowed shape, and those who were called unseen.
TEST_P(PowerEndingsTest, LastAsLongWhateverIsOrderedMeanwhile)
{
    struct Order
    {
        const char* name;
        CommandType command;
        bool hasGrenade = false;
    };
    constexpr Order ORDERS[] = {{"next gun", COMMAND_NEXT_GUN}, {"best gun", COMMAND_BEST_GUN},
        {"reload", COMMAND_RELOAD}, {"throw at somebody far away", COMMAND_ATTACK_UNIT, true}};
    constexpr uint16_t FAR_AWAY = 2;
    const Gift& gift = GetParam();
    // Plays one complete scene and returns how many turns each use kept the soldier busy. With
    // isGiven false the scene is the same except for the order, which makes it the measure for the
    // other run.
    const auto turnsToUse = [&](const Order& order, bool isGiven)
    {
        Begin();
        const int target = gift.likeness == NONE ? NONE : AddModel(gift.likeness);
        Give(gift.kind, gift.speciality);
        Put(FAR_AWAY, At(20, 20));
        // Enough room that the grenade can be picked up whatever he already carries.
        Soldier().CarryCapacity = 100;
        EXPECT_TRUE(g_lpWorldItems->PickUpItem(ITEM_GRENADE, GEAR_GRENADE, 0, -1, false));
        if (order.hasGrenade)
            Post(COMMAND_TAKE_THROWABLE, {1});
        else
            Item(Item(Soldier().ItemInHand).Magazine).Rounds = 0; // any other gun is better
        Run(30);
        std::vector<int> turns;
        // A lasting gift is used twice, to begin and to end it, and both uses are timed. After the
        // first it has to be working, after the second not.
        for (int uses = gift.lasts ? 2 : 1; uses > 0; uses--)
        {
            Use(gift, target);
            Run(10);
            // Ten turns in, the use should be under way. If it is already over, no order is
            // posted, since there is nothing left to disturb.
            if (isGiven && Soldier().IsUsingPower())
                Post(order.command, {1, FAR_AWAY});
            turns.push_back(0);
            // The limit keeps a use that never finishes from hanging the test.
            for (; Soldier().IsUsingPower() && turns.back() < 200; turns.back()++)
                Run(1);
            EXPECT_EQ(IsWorking(), gift.lasts && uses == 2);
            // Drops whatever the order has left behind, so that it is not carried out between the
            // two uses.
            Squad().ForgetOrders(0);
        }
        return turns;
    };
    for (const Order& order : ORDERS)
    {
        SCOPED_TRACE(order.name);
        const std::vector<int> undisturbed = turnsToUse(order, false);
        EXPECT_EQ(turnsToUse(order, true), undisturbed);
        ExpectOneFreeBody();
    }
}

INSTANTIATE_TEST_SUITE_P(Every, PowerEndingsTest, testing::ValuesIn(GIFTS),
    [](const auto& gift)
    {
        std::string name = gift.param.name;
        // GoogleTest allows only letters, digits and underscores in these names: "shape of a
        // beast's man" becomes "shapeofabeastsman".
        std::erase_if(name, [](char letter) { return letter == ' ' || letter == '\''; });
        return name;
    });

TEST_F(PowersTest, ABeastsShapeHasItsSkin)
{
    Begin();
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_SATYR));
    const int satyr =
        AddGroup(At(15, 15), {.type = MONSTER_SATYR, .count = 1, .behaviour = BEHAVIOUR_STAY}).at(0);
    const int beast = Creature(satyr).hBeastSprite;
    // The satyr is put into its beast form by hand and then stunned, so that the soldier copies
    // the beast and not the man.
    Creatures().TakeForm(satyr, beast);
    Creature(satyr).SatyrState = SATYR_BEAST;
    Creatures().Stun(satyr);
    Give(POWER_ASSAULT, SPECIALITY_SHAPES);
    Post(COMMAND_USE_SKILL, {0, static_cast<uint16_t>(beast)});
    ASSERT_TRUE(RunUntil([this] { return Soldier().CarrierCreature != -1; }));
    const auto skinOf = [this](int sprite)
    { return g_lpDirect3D->Instance(m_pSprites->Slot(sprite).instance).textures[0]; };
    // Two missing textures would be equal as well, so the beast's own has to exist before the
    // comparison means anything.
    EXPECT_TRUE(skinOf(beast));
    EXPECT_EQ(skinOf(BodySprite()), skinOf(beast));
}

TEST_F(PowersTest, AWorshippersShapeGoesWhereItIsSent)
{
    Begin();
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_FAITHFUL));
    const int cultist = AddCultist(At(15, 15));
    Creatures().Stun(cultist);
    // The mission counts only while Give prepares the shapes; it is put back before any turn is
    // run.
    m_pGame->m_nMission = MISSION_TOTEM;
    Give(POWER_ASSAULT, SPECIALITY_SHAPES);
    m_pGame->m_nMission = 0; // there is no totem in the yard
    Post(COMMAND_USE_SKILL, {0, static_cast<uint16_t>(Creature(cultist).hSprite)});
    ASSERT_TRUE(RunUntil([this] { return Soldier().CarrierCreature != -1 && !Soldier().ActionLock; }));
    // From here on orders still name soldier 0, but it is the creature carrying him that has to
    // arrive.
    const int shape = Soldier().CarrierCreature;
    Send(0, At(4, 8));
    EXPECT_TRUE(RunUntil([&] { return CellOfCreature(shape) == At(4, 8); }, 400));
    Post(COMMAND_GOAL_CELL, {1, Packed(At(9, 8)), Floor(At(9, 8))});
    EXPECT_TRUE(RunUntil([&] { return CellOfCreature(shape) == At(9, 8); }, 400)) << "to keep that place";
}

TEST_F(PowersTest, MisleadTheBrood)
{
    for (const int level : {0, 1, 2})
    {
        SCOPED_TRACE(level);
        Begin();
        // The mates go to (20, 20) and (20, 21), since 1 / 2 is 0 and 2 / 2 is 1. Far from the
        // cultist, they should not become targets themselves.
        for (const int mate : {1, 2})
            Put(mate, At(20, 20 + mate / 2));
        Give(POWER_CONFUSE);
        UsePower(level);
        ASSERT_TRUE(RunUntil([&] { return IsWorking(); }));
        Run(10);
        if (level == 1)
        {
            EXPECT_EQ(Soldier(4).CurrentSlot, Soldier(0).CurrentSlot) << "it stands like one with a gun, too";
            Send(4, At(8, 9)); // before their eyes
        }
        ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_FAITHFUL));
        const int cultist = AddCultist(At(8, 12));
        // Collects whom the cultist aims at in any of 200 turns; -1 stands for no target and is
        // dropped. Under the shape and unseen nobody may remain, with the double its sprite has to
        // be among them.
        std::set<int> targets;
        for (int turn = 0; turn < 200; turn++)
        {
            Run(1);
            targets.insert(Creature(cultist).TargetCreature);
        }
        targets.erase(-1);
        if (level != 1)
            EXPECT_THAT(targets, testing::IsEmpty());
        else
            EXPECT_TRUE(targets.contains(Soldier(4).hSprite)) << "it shoots at the double";
        // Being shot at must not cost the double any health.
        EXPECT_EQ(Soldier(4).Health, Soldier(4).MaxHealth);
    }
}

TEST_F(PowersTest, ACallTakesThoseAlongWhoRunAcrossAWayOut)
{
    Begin();
    // A strip of exits from column 2 to 19 in row 15. Soldier 1 starts just before it at column 1
    // and is sent just beyond it, to column 20.
    for (int column = 2; column < 20; column++)
        g_lpZoneMap->grid.SetCellType(At(column, 15).x, At(column, 15).y, SmallMap::GROUND - 1, CELL_WAY_OUT);
    Give(POWER_DISPLACE);
    Put(1, At(1, 15));
    Run(2);
    UsePower(0);
    Run(15);
    Send(1, At(20, 15));
    // Makes sure that he is in the strip while the call is still going on; otherwise the test
    // would prove nothing about exits.
    ASSERT_TRUE(RunUntil([&] { return Soldier().IsUsingPower() && Squad().Cell(1).x > At(2, 15).x; }));
    ASSERT_TRUE(RunUntil([&] { return !Soldier().IsUsingPower(); }));
    EXPECT_TRUE(Soldier(1).IsInPlay());
    // He has arrived near the caller in the upper rows, instead of leaving the map from row 15.
    EXPECT_LT(Squad().Cell(1).y, At(0, 8).y);
}

TEST_F(PowersTest, EndWheneverTheirBearerIsStopped)
{
    Begin();
    Give(POWER_CONFUSE);
    UsePower(1);
    ASSERT_TRUE(RunUntil([&] { return IsWorking(); }));
    Send(0, At(3, 18));
    Run(20);
    // Walking alone does not end it. That is what ties the end below to the order to attack.
    ASSERT_TRUE(IsWorking());
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_FAITHFUL));
    Post(COMMAND_ATTACK_CREATURE, {1, static_cast<uint16_t>(AddCultist(At(8, 18))), 0, 0});
    Run(3);
    EXPECT_FALSE(IsWorking()) << "he stops to attack";
    EXPECT_FALSE(Soldier(4).IsInPlay());
}

// Or he would walk off when he is himself again.
TEST_F(PowersTest, StandInForWhatAFightHasInterrupted)
{
    Begin();
    Give(POWER_CONFUSE);
    const CellPoint place = Squad().Cell(0);
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_FAITHFUL));
    const int cultist = AddCultist(At(9, 12));
    Creature(cultist).Delay = 1000; // stunned
    Run(2);
    // Put in by hand, as if the fight had interrupted a walk to (3, 18).
    Soldier().DeferredOrder = {ACTION_MOVE, At(3, 18)};
    // The first use puts the shape on, the second takes it off; both times the gesture has to be
    // finished.
    for (const bool works : {true, false})
    {
        UsePower(0);
        ASSERT_TRUE(RunUntil([&] { return IsWorking() == works && !Soldier().ActionLock; }));
    }
    // With the foe gone nothing holds him back any more. A deferred order that had survived the
    // change would now lead him away.
    Creatures().TakeDamage(cultist, 10000, 0, -1);
    Run(60);
    EXPECT_EQ(Squad().Cell(0), place);
}

TEST_F(PowersTest, NeedNothingInTheHands)
{
    Begin();
    Give(POWER_CONFUSE);
    Squad().RemoveInventoryItem(0, Soldier().ItemInHand);
    for (const int level : {0, 1, 2})
    {
        SCOPED_TRACE(level);
        // Each level is switched on and off in turn, and the full energy from Give has to last for
        // all three.
        UsePower(level);
        EXPECT_TRUE(RunUntil([this] { return IsWorking() && !Soldier().ActionLock; }));
        UsePower(level);
        EXPECT_TRUE(RunUntil([this] { return !IsWorking() && !Soldier().ActionLock; }));
        EXPECT_EQ(SpriteOf(0).fadeLevel, 0);
    }
}

TEST_F(PowersTest, AStunLastsTenSeconds)
{
    constexpr int TEN_SECONDS = 200;
    Begin();
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_FAITHFUL));
    const int cultist = AddCultist(At(12, 12));
    Give(POWER_ASSAULT);
    UsePower(0, Creature(cultist).hSprite);
    ASSERT_TRUE(RunUntil([&] { return Creature(cultist).Stunned != 0; }));
    const int frame = m_pSprites->Slot(Creature(cultist).hSprite).frameNumber;
    // Counted from the first stunned turn: after 190 turns the picture must not have changed,
    // after 210 the stun must be over. That leaves ten turns of tolerance on either side of 200.
    Run(TEN_SECONDS - 10);
    EXPECT_EQ(m_pSprites->Slot(Creature(cultist).hSprite).frameNumber, frame);
    Run(20);
    EXPECT_FALSE(Creature(cultist).Stunned);
    // The stun has taken 25 of the 100 points that Give put there.
    EXPECT_EQ(Soldier().PowerEnergy[1], 75);
}

TEST_F(PowersTest, InADeadlyCellOnlyTheDoublesTimeEnds)
{
    constexpr int DEADLY = 'j';
    Begin();
    Give(POWER_CONFUSE);
    UsePower(1);
    Run(5);
    // Only the double's cell is changed, and only once he stands in it. The bearer has to stay in
    // play although his power ends with the double.
    const CellPoint cell = Squad().Cell(4);
    m_pLocation->m_pZoneMap->grid.SetCellType(cell.x, cell.y, cell.z + 1, DEADLY);
    Run(20);
    EXPECT_FALSE(Soldier(4).IsInPlay());
    EXPECT_TRUE(Soldier(0).IsInPlay());
    EXPECT_FALSE(IsWorking());
}
