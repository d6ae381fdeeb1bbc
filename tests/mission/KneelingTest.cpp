/*
 * Follows soldiers who kneel down to search a cache or take something, wait while the player
 * chooses, and rise again, and goes on to what the pack, the skills and the caches do. PanelView
 * plays the part of the player's screen: the game opens panels in it and asks it whether they are
 * still open. KneelDown brings a soldier to the point where his panel is open, and the tests then
 * close it, disturb him or post further commands. Tests with several cases call SetUp again for a
 * new mission and must empty the view themselves, since it outlives the mission.
 */
#include "campaign/ItemNumber.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/weapons/WorldItems.h"
#include "support/CreatureHost.h"
#include "support/QuietView.h"

#include <set>

namespace
{

// Somebody who is shown what soldiers have their hands on, and has yet to choose.
class PanelView : public QuietView
{
public:
    void OpenSearchPanel(int soldier, const CellPoint& /*cell*/, bool /*isSearch*/) override
    {
        m_Open.insert(soldier);
    }
    void OpenInventoryPanel(int soldier, const CellPoint& /*cell*/) override { m_Open.insert(soldier); }
    // The answer comes from m_Open alone, so a test that empties the set acts like a player who
    // closes the panels without any command.
    bool IsUnitPanelOpen(int soldier) const override { return m_Open.contains(soldier); }
    void EndChoice(int soldier) override { m_Open.erase(soldier); }
    void CloseUnitPanels(int soldier) override { m_Open.erase(soldier); }

    std::set<int> m_Open;
};

class KneelingTest : public CreatureHost
{
protected:
    void SetUp() override
    {
        StartOnMap(OpenYard(), {}, &m_View);
        // HEAP is the cell above the cache, the one that Packed and Floor are given; the cache
        // itself lies one level lower.
        m_pLocation->m_pZoneMap->grid.SetCellType(HEAP.x, HEAP.y, HEAP.z - 1, CELL_CACHE);
    }
    // The mission was given a pointer to m_View, so it ends here, while the members still exist.
    ~KneelingTest() override { End(); }

    // Being idle is not enough, as an action may still hold the lock.
    bool IsFree(int soldier)
    {
        return Soldier(soldier).CurrentAction == ACTION_IDLE && !Soldier(soldier).ActionLock;
    }

    // The soldier has found a medikit, or something lies before it.
    int KneelDown(int soldier, bool searches)
    {
        int thing = -1;
        if (searches)
        {
            // Stored things have no place of their own, so none is given; the search brings it to
            // light.
            thing = g_lpWorldItems->AddItem({.id = 54, .itemClass = ITEM_MEDICINE, .state = ITEM_STORED});
            Post(COMMAND_SEARCH, {static_cast<uint16_t>(soldier), Packed(HEAP), Floor(HEAP)});
        }
        else
        {
            // Two cells away from the cache, so that taking and searching do not get mixed up. The
            // 0xFFFF in the command means taking instead of laying down.
            thing = g_lpWorldItems->AddItem(
                {.floor = {HEAP.x, HEAP.y + 2, HEAP.z - 1}, .id = 54, .itemClass = ITEM_MEDICINE});
            Post(COMMAND_LAY_OR_TAKE,
                {static_cast<uint16_t>(soldier), Packed({HEAP.x, HEAP.y + 2, HEAP.z}), Floor(HEAP), 0xFFFF});
        }
        EXPECT_TRUE(RunUntil([&] { return m_View.m_Open.contains(soldier); }));
        return thing;
    }

    static inline const CellPoint HEAP = At(9, 5);
    PanelView m_View;
};

} // namespace

TEST_F(KneelingTest, WaitsForThePlayersChoice)
{
    for (const bool searches : {true, false})
    {
        SCOPED_TRACE(searches);
        // Both cases share one mission, so each has a soldier of its own.
        const int soldier = searches ? 1 : 2;
        const int thing = KneelDown(soldier, searches);
        // A long wait, in which he must neither rise nor take the thing by himself.
        Run(100);
        EXPECT_TRUE(Squad().IsKneeling(soldier));
        EXPECT_NE(Item(thing).OwnerSoldier, soldier);

        // Way 1 puts the thing into his hand. That alone does not end the kneeling; it takes the
        // command below, a different one for a search and for a pack.
        Post(COMMAND_STOW_ITEM, {static_cast<uint16_t>(soldier), static_cast<uint16_t>(thing), 1});
        Run(3);
        EXPECT_EQ(Soldier(soldier).ItemInHand, thing);
        EXPECT_TRUE(Squad().IsKneeling(soldier));
        Post(searches ? COMMAND_END_SEARCH : COMMAND_CLOSE_PACK, {static_cast<uint16_t>(soldier)});
        EXPECT_TRUE(RunUntil([&] { return IsFree(soldier); }));
    }
}

TEST_F(KneelingTest, NobodyKneelsForEver)
{
    // The checks below know two of these by their position: 1 walks away and 3 fires at the
    // ground. A new ending belongs at the end. Where a command takes a group, soldier 1 is the bit
    // 1 << 1 = 2; Send, COMMAND_CLOSE_PACK and COMMAND_END_SEARCH take his number.
    const std::function<void()> endings[] = {
        [&] { m_View.m_Open.clear(); },
        [&] { Send(1, At(2, 2)); },
        [&] { Post(COMMAND_STOP, {2}); },
        [&] {
            Post(COMMAND_FIRE_AT_GROUND, {2, Packed(At(2, 2)), 0x800 + 1, 0});
        },
        [&] {
            Post(COMMAND_CHANGE_STANCE, {2, STANCE_STAND});
        },
        [&] {
            Post(COMMAND_GOAL_CELL, {2, Packed(At(2, 2)), Floor(At(2, 2))});
        },
        [&]
        {
            Soldier(1).Panicking = 1; // takes no orders
            Post(COMMAND_CLOSE_PACK, {1});
            Post(COMMAND_END_SEARCH, {1});
        },
    };
    for (const bool searches : {true, false})
        for (size_t i = 0; i < std::size(endings); i++)
        {
            SCOPED_TRACE(testing::Message() << searches << ", " << i);
            SetUp();
            m_View.m_Open.clear();
            const int thing = KneelDown(1, searches);
            endings[i]();
            // Fifteen turns are the limit for getting up, whatever the ending.
            EXPECT_TRUE(RunUntil([&] { return !Squad().IsKneeling(1); }, 15));
            EXPECT_EQ(Item(thing).ItemState, searches ? ITEM_STORED : ITEM_LYING) << "others can have it";
            // He who was sent off must arrive, and he who fires at the ground need not become
            // idle; the others must be free again.
            EXPECT_TRUE(RunUntil([&] { return i == 1 ? Squad().Cell(1) == At(2, 2) : i == 3 || IsFree(1); }));
        }
}

TEST_F(KneelingTest, WhoIsLeftToHimselfRisesWhenHeIsAttacked)
{
    for (const bool searches : {true, false})
    {
        SCOPED_TRACE(searches);
        SetUp();
        m_View.m_Open.clear();
        KneelDown(1, searches);
        // Not selected, he is left to himself. The 60 turns show that this alone does not make him
        // rise, so that what follows is due to the cultist.
        Soldier(1).Selected = 0;
        Run(60);
        EXPECT_TRUE(Squad().IsKneeling(1));
        ASSERT_NE(AddCultist(At(9, 9)), -1);
        EXPECT_TRUE(RunUntil([&] { return !Squad().IsKneeling(1); }, 15)) << "before he is hit";
    }
}

TEST_F(KneelingTest, LooksIntoThePackOnItsKnees)
{
    // The actions are set directly, with no command, cache or thing on the floor, so the panel can
    // only be that of his own pack. The unused places are filled with -1.
    Squad().SetActions(1, {ANIMATION_KNEEL_DOWN, ANIMATION_TAKE, -1, -1, -1});
    Soldier(1).CurrentAction = ACTION_TAKE_TO_INVENTORY;
    ASSERT_TRUE(RunUntil([&] { return m_View.m_Open.contains(1); }));
    EXPECT_TRUE(Squad().IsKneeling(1));
    Post(COMMAND_CLOSE_PACK, {1});
    EXPECT_TRUE(RunUntil([&] { return IsFree(1); }));
}

TEST_F(KneelingTest, WhatWasLaidDownInASearchCanBeFetched)
{
    g_lpWorldItems->AddItem({.id = 54, .itemClass = ITEM_MEDICINE, .state = ITEM_STORED});
    // Higher than anybody steps.
    m_pLocation->m_pZoneMap->grid.SetCellType(HEAP.x, HEAP.y, HEAP.z, CELL_CACHE);
    const CellPoint top{HEAP.x, HEAP.y, HEAP.z + 1};
    Post(COMMAND_SEARCH, {1, Packed(top), Floor(top)});
    ASSERT_TRUE(RunUntil([&] { return m_View.m_Open.contains(1); }));
    const int gun = Soldier(1).ItemInHand;
    const auto stow = [&](StowWay way)
    {
        Post(COMMAND_STOW_ITEM, {1, static_cast<uint16_t>(gun), static_cast<uint16_t>(way)});
        Run(3);
    };
    // Down, back into the hand and down again: changing his mind must not lose the gun, and it is
    // the last choice that stands when the search ends.
    stow(StowWay::Down);
    EXPECT_EQ(Item(gun).ItemState, ITEM_LYING);
    stow(StowWay::Hand);
    EXPECT_EQ(Soldier(1).ItemInHand, gun) << "he thinks better of it";
    stow(StowWay::Down);
    m_View.m_Open.clear();
    Post(COMMAND_END_SEARCH, {1});
    ASSERT_TRUE(RunUntil([&] { return IsFree(1); }));
    // He goes away first, so that fetching the gun needs a new approach and a new panel.
    Send(1, At(2, 2));
    ASSERT_TRUE(RunUntil([&] { return Squad().Cell(1) == At(2, 2) && IsFree(1); }));

    // Where the gun really lies is asked, not assumed. Its cell already has the level of the
    // floor, so z goes into the command without Floor.
    const CellPoint floor = Item(gun).cell;
    Post(COMMAND_LAY_OR_TAKE, {1, Packed(floor), static_cast<uint16_t>(floor.z), 0xFFFF});
    ASSERT_TRUE(RunUntil([&] { return m_View.m_Open.contains(1); }));
    stow(StowWay::Hand);
    EXPECT_EQ(Soldier(1).ItemInHand, gun);
}

TEST_F(KneelingTest, TheDeadGiveBackWhatTheyFound)
{
    const int thing = KneelDown(1, true);
    // He dies with the panel open. The command after it comes too late, and must neither make him
    // rise nor keep the medikit from going back into store.
    Squad().KillSoldier(1);
    Post(COMMAND_END_SEARCH, {1});
    Run(5);
    EXPECT_EQ(Item(thing).ItemState, ITEM_STORED);
    EXPECT_TRUE(Soldier(1).Dead);
    EXPECT_NE(Soldier(1).CurrentAction, ACTION_RISE);
}

TEST_F(KneelingTest, TwoReachForOneThing)
{
    const int thing = KneelDown(1, false);
    // Soldier 2 gets the thing while soldier 1 still kneels before it. The three commands that
    // follow name something soldier 1 can no longer have, and none may take it from its owner or
    // put it into a second pack.
    g_lpWorldItems->PickUpItem(ITEM_MEDICINE, 54, 2, thing, false);
    Post(COMMAND_STOW_ITEM, {1, static_cast<uint16_t>(thing), 0});
    Post(COMMAND_HOLD_ITEM, {1, static_cast<uint16_t>(thing)});
    Post(COMMAND_USE_ITEM, {1, static_cast<uint16_t>(thing)});
    Run(3);
    EXPECT_EQ(Item(thing).OwnerSoldier, 2);
    EXPECT_EQ(std::ranges::count(Soldier(1).Inventory, thing), 0);
}

TEST_F(KneelingTest, OrdersThatMakeNoSenseAreDropped)
{
    const auto gun = static_cast<uint16_t>(Soldier().ItemInHand);
    const auto matesGun = static_cast<uint16_t>(Soldier(1).ItemInHand);
    // Each row is wrong in some way: for example giving to oneself, giving, holding or laying down
    // what belongs to the mate, or closing a pack and ending a search when neither is open.
    const struct
    {
        CommandType type;
        std::initializer_list<uint16_t> operands;
    } ORDERS[] = {
        {COMMAND_SEARCH, {0, 130 * 256, 1}},
        {COMMAND_SEARCH, {8, Packed(HEAP), Floor(HEAP)}},
        {COMMAND_USE_HELD_ITEM, {0, Packed(HEAP), Floor(HEAP), 5}},
        {COMMAND_GO_TO_SWITCH, {0, Packed(HEAP), Floor(HEAP), 3}},
        {COMMAND_GIVE_ITEM, {0, 0, gun}},
        {COMMAND_GIVE_ITEM, {0, 1, matesGun}},
        {COMMAND_GIVE_ITEM, {0, 6, gun}},
        {COMMAND_HOLD_ITEM, {0, matesGun}},
        {COMMAND_HOLD_ITEM, {0, 512}},
        {COMMAND_USE_ITEM, {0, gun}},
        {COMMAND_STOW_ITEM, {0, gun, 2}},
        {COMMAND_LAY_OR_TAKE, {0, Packed(HEAP), Floor(HEAP), matesGun}},
        {COMMAND_CLOSE_PACK, {0}},
        {COMMAND_END_SEARCH, {0}},
    };
    for (const auto& [type, operands] : ORDERS)
    {
        Post(type, operands);
        Run(3);
        // A dropped order must not wait either, hence the look at PendingOrder; nor may the gun
        // have left his hand.
        EXPECT_TRUE(IsFree(0) && Soldier().PendingOrder == -1) << type;
        EXPECT_EQ(Soldier().ItemInHand, gun) << type;
    }
}

TEST_F(KneelingTest, ThePackServesWhereverOneStands)
{
    SoldierRecord& soldier = Soldier();
    const int gun = soldier.ItemInHand;
    // 0xFFFF stands for no item and empties the hand.
    Post(COMMAND_HOLD_ITEM, {0, 0xFFFF});
    Run(3);
    EXPECT_EQ(soldier.ItemInHand, -1);
    EXPECT_EQ(soldier.HeldWeaponClass, 0);
    Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(gun)});
    Run(3);
    EXPECT_EQ(soldier.ItemInHand, gun);

    // Gives the first item of that class, which he must be carrying. Empty places hold -1 and are
    // sorted out before Item is asked.
    const auto find = [&](int itemClass)
    {
        return *std::ranges::find_if(
            soldier.Inventory, [&](int item) { return item != -1 && Item(item).ItemClass == itemClass; });
    };
    const int before = Item(gun).Magazine;
    const int next = find(ITEM_MAGAZINE);
    // Three rounds mark the old magazine: after the change it must be in the pack once, with the
    // same three.
    Item(before).Rounds = 3;
    Post(COMMAND_USE_ITEM, {0, static_cast<uint16_t>(next)});
    Run(3);
    EXPECT_EQ(Item(gun).Magazine, next);
    EXPECT_EQ(std::ranges::count(soldier.Inventory, before), 1);
    EXPECT_EQ(Item(before).Rounds, 3);

    // Half his health, so that the medicine has something to heal.
    soldier.Health = soldier.MaxHealth / 2;
    Post(COMMAND_USE_ITEM, {0, static_cast<uint16_t>(find(ITEM_MEDICINE))});
    Run(3);
    EXPECT_GT(soldier.Health, soldier.MaxHealth / 2);

    const int grenade = find(ITEM_GRENADE);
    // Giving needs both of them free, so the earlier actions must be over first.
    ASSERT_TRUE(RunUntil([&] { return IsFree(0) && IsFree(3); }));
    Post(COMMAND_GIVE_ITEM, {0, 3, static_cast<uint16_t>(grenade)});
    EXPECT_TRUE(RunUntil([&] { return Item(grenade).OwnerSoldier == 3; }));
}

TEST_F(KneelingTest, OnlyHealersHealBySkill)
{
    constexpr int HEALER = 2;
    Put(1, At(11, 2));
    Run(2);
    SoldierRecord& mate = Soldier(1);
    mate.Health = mate.MaxHealth / 2;
    mate.HealthChangeTicks = 10; // what was told before doesn't count any more
    const int before = mate.Health;
    // True as soon as the mate has gained anything. The first call must use up its 250 turns
    // without effect.
    const auto heal = [&]
    {
        Post(COMMAND_USE_SKILL_AT, {0, Packed(At(11, 2)), Floor(At(11, 2))});
        return RunUntil([&] { return mate.Health > before; }, 250);
    };
    Soldier().Speciality = 1;
    EXPECT_FALSE(heal());
    Soldier().Speciality = HEALER;
    Soldier().PowerBase = 5;
    Soldier().Skill = Soldier().MaxSkill = 20;
    EXPECT_TRUE(heal());
    // One use heals exactly a fifth of the maximum. With PowerBase 5, a skill of 20 would fall to
    // 15; the limit below allows one point more.
    EXPECT_EQ(mate.Health, before + mate.MaxHealth / 5);
    EXPECT_LE(Soldier().Skill, 16);

    constexpr int LIGHT = 124;
    // Comparing the pointers finds the sprite that shows this very object's frames, not one that
    // merely looks the same. The light must also have a frame and stand in the mate's cell.
    const auto isLit = [&]
    {
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (const SpriteSlot& shown = m_pSprites->Slot(slot);
                shown.inUse && shown.frames.data() == FramesOfObject(LIGHT).data())
                return shown.frame && shown.cell == At(11, 2);
        return false;
    };
    EXPECT_TRUE(isLit());
    Run(20);
    EXPECT_FALSE(isLit());
}

TEST_F(KneelingTest, SkillsMakeChargesAndShields)
{
    constexpr int CHARGE = 1, SHIELD = 3;
    const CellPoint place = At(11, 2);
    const MapGrid& grid = g_lpZoneMap->grid;
    const auto findCharge = [this]
    {
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (m_pSprites->Slot(slot).spriteClass == EVENT_CLASS_BOMBA)
                return slot;
        return -1;
    };
    // True once there is a charge or the place is solid. It does not tell which, so the callers
    // check for themselves.
    const auto use = [&](int speciality, int skill)
    {
        Soldier().Speciality = speciality;
        Soldier().PowerBase = 10;
        Soldier().Skill = Soldier().MaxSkill = skill;
        Post(COMMAND_USE_SKILL_AT, {0, Packed(place), Floor(place)});
        return RunUntil([&]
            { return findCharge() != -1 || grid.GetCellType(place.x, place.y, place.z) == CELL_SOLID; },
            250);
    };
    // A skill of 9 is less than the PowerBase of 10, so nothing may appear.
    EXPECT_FALSE(use(SHIELD, 9)) << "it has to rest";
    EXPECT_TRUE(use(SHIELD, 20));
    EXPECT_EQ(findCharge(), -1);
    EXPECT_NE(Squad().Cell(0), place) << "it is not walled in";
    EXPECT_LE(Soldier().Skill, 11);
    // The shield must have sunk before the next use, or its solid cell would make use return true
    // without a charge.
    ASSERT_TRUE(RunUntil([&] { return grid.GetCellType(place.x, place.y, place.z) == CELL_EMPTY; }));
    EXPECT_TRUE(use(CHARGE, 20));
    EXPECT_EQ(m_pSprites->GetCell(findCharge()), place);
}

// As in a force field, which would be open when the shield has sunk. And there is an end to making charges.
TEST_F(KneelingTest, WhatASkillCannotMakeCostsNothing)
{
    constexpr int SKILL = 50, MOST = 10;
    const CellPoint place = At(11, 2);
    const MapGrid& grid = g_lpZoneMap->grid;
    // Returns the line that tells the player of the refusal, or an empty text if none came within
    // 250 turns. The old line is cleared first so that it cannot be taken for a new one. The skill
    // must stay at 50 each time.
    const auto hears = [&](int speciality)
    {
        Soldier().Speciality = speciality;
        Soldier().Skill = Soldier().MaxSkill = SKILL;
        m_pNetwork->m_ChatLines.front().text.clear();
        Post(COMMAND_USE_SKILL_AT, {0, Packed(place), Floor(place)});
        RunUntil([&] { return !m_pNetwork->m_ChatLines.front().text.empty(); }, 250);
        EXPECT_EQ(Soldier().Skill, SKILL);
        return m_pNetwork->m_ChatLines.front().text;
    };
    // Ten charges in a row, in columns 2 to 11, reach the limit, so the soldier's own would be one
    // too many.
    for (int i = 0; i < MOST; i++)
        m_pLocation->m_pObjective->m_Devices.PlaceBomba(At(2 + i, 9), SKILL);
    EXPECT_NE(hears(SPECIALITY_EXPLOSIVES), "");
    g_lpZoneMap->grid.SetCellType(place.x, place.y, place.z, CELL_SOLID);
    EXPECT_NE(hears(SPECIALITY_SHIELD), "");
    // A thousand turns. Had a shield been made after all, its sinking would have emptied the cell
    // by then.
    Run(20 * SKILL);
    EXPECT_EQ(grid.GetCellType(place.x, place.y, place.z), CELL_SOLID);
}

TEST_F(KneelingTest, CachesHideWhatTheLevelHolds)
{
    for (const bool hasCache : {false, true})
    {
        m_Furnish = [&](SmallMap& map)
        {
            if (hasCache)
                map.map.grid.SetCellType(At(9, 2).x, At(9, 2).y, At(9, 2).z, CELL_CACHE);
        };
        const MapRows rows = {"E.............", "..............", "..............", ".............."};
        StartOnMap(rows, {.levelType = 5}, &m_View);
        const auto isStored = [](const ItemRecord& item) { return item.ItemState == ITEM_STORED; };
        // The level's items are only entered below, after this start, so it takes the change of
        // zone to put them into store.
        EXPECT_EQ(std::ranges::count_if(g_lpWorldItems->m_Items, isStored), 0) << "the list was never filled";
        m_pGame->m_LevelItems[0] = {3, 18};
        std::fill_n(m_pGame->m_LevelItems.begin() + 1, 9, std::array{int{ITEM_MEDICINE}, 54});
        ASSERT_TRUE(ChangeZone(0, 6));
        const auto stored = std::ranges::count_if(g_lpWorldItems->m_Items, isStored);
        // Ten entries give 16 things or more, because magazines are stored along with them.
        if (hasCache)
            EXPECT_GE(stored, 16) << "with magazines";
        else
            EXPECT_EQ(stored, 0);
        // Without a cache the things are left out; they must not lie about in the open instead.
        EXPECT_EQ(std::ranges::count(g_lpWorldItems->m_Items, int{ITEM_LYING}, &ItemRecord::ItemState), 0);
    }
}

TEST_F(KneelingTest, NobodyFindsRocketsForTubesThatAreThrownAway)
{
    constexpr int TUBES = 6;
    m_Furnish = [&](SmallMap& map)
    {
        map.map.grid.SetCellType(At(9, 2).x, At(9, 2).y, At(9, 2).z, CELL_CACHE);
        // Entered while the map is being furnished, so the first start already finds the list
        // filled and no change of zone is needed.
        std::fill_n(m_pGame->m_LevelItems.begin(), TUBES, std::array{4, int{GUN_PIKE}});
    };
    StartOnMap({"E.............", "..............", "..............", ".............."}, {.levelType = 5});
    const auto count = [](int id, ItemState state)
    {
        return std::ranges::count_if(g_lpWorldItems->m_Items,
            [&](const ItemRecord& item) { return item.ItemId == id && item.ItemState == state; });
    };
    EXPECT_EQ(count(GUN_PIKE, ITEM_STORED), TUBES);
    // Each of the six tubes has its rocket loaded, and none is stored by itself.
    EXPECT_EQ(count(GEAR_PIKE_ROCKET, ITEM_LOADED), TUBES);
    EXPECT_EQ(count(GEAR_PIKE_ROCKET, ITEM_STORED), 0);
}

// Kneeling before bins and standing before lockers.
TEST_F(KneelingTest, TheCitysBinsAndLockersAreSearched)
{
    Start({.levelType = 5, .squad = {0}});
    const MapGrid& grid = m_pLocation->m_pZoneMap->grid;
    const CellPoint start = Squad().Cell(0);
    // On level 2 he kneels, on level 3 he stands.
    for (const int level : {2, 3})
    {
        SCOPED_TRACE(level);
        CellPoint nearest;
        int least = 1000;
        for (int x = 0; x < MAP_WIDTH; x++)
            for (int y = 0; y < MAP_DEPTH; y++)
            {
                CellPoint beside{x, y, level + 1};
                // The larger of the two differences, so a diagonal step counts as one. It is
                // measured from where he began, in the second round too.
                const int distance = std::max(std::abs(x - start.x), std::abs(y - start.y));
                if (grid.GetCellType(x, y, level) != CELL_CACHE || distance >= least ||
                    Squad().FindFreeNeighbourCell(beside, 0) == -1)
                    continue; // outside the picture nobody walks
                nearest = {x, y, level + 1};
                least = distance;
            }
        // The search names the cell above the cache, as with HEAP; Floor leads back to the cache.
        Post(COMMAND_SEARCH, {0, Packed(nearest), Floor(nearest)});
        // He may have far to walk, hence the 2000 turns.
        EXPECT_TRUE(RunUntil([&] { return Soldier().CurrentAction == ACTION_SEARCHING; }, 2000));
        EXPECT_EQ(Squad().CurrentAnimation(0) == ANIMATION_SEARCH_STANDING, level == 3);
        EXPECT_TRUE(RunUntil([&] { return IsFree(0); }));
        // Once searched, the cache turns into a plain solid cell.
        EXPECT_EQ(grid.GetCellType(nearest.x, nearest.y, level), CELL_SOLID);
    }
}
