/*
 * Drives the soldiers' panels, such as pack, ground, orders and map, with mouse and key events,
 * and checks what became of the soldiers, the items and the windows. The fixture starts one
 * location and keeps the interface attached to it for the whole test. Press, Click and Drag post
 * events and then run turns through Pass, since a posted event shows its effect only once turns
 * have run. Places on the screen are looked up by name and clicked, while orders that need no
 * panel are posted as commands. Names on screen count soldiers from 1, the squad counts them from
 * 0.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "interface/OwnSoldiers.h"
#include "mission/location/MissionSave.h"
#include "mission/weapons/WorldItems.h"
#include "support/PostMouse.h"
#include "support/Showcase.h"
#include "support/SmallTown.h"
#include "support/SquadHost.h"

#include <algorithm>
#include <functional>
#include <utility>

using Platform::EventKind;

namespace
{

// Soldiers with their kits in an open yard, and a player with mouse and keys.
class UnitPanelsTest : public SquadHost
{
protected:
    // StartOnMap is given the address of m_Interface, which works here because members are built
    // before the constructor's body runs.
    UnitPanelsTest()
    {
        MapRows rows(12, "................");
        // This replaces a whole row, so it has to stay 16 cells wide like the others.
        rows[5] = "......E.........";
        StartOnMap(rows, {}, &m_Interface);
        m_Interface.EnterLocation();
        Pass(60);
        Select(1);
    }
    // The interface leaves the location and the game ends here, while m_Interface and m_Input
    // still exist; the base destructor runs only after both are gone.
    ~UnitPanelsTest() override
    {
        m_Interface.LeaveLocation();
        End();
    }

    // One round is a 50 ms sleep, a flush of the keys and one turn, so Pass(60) covers 3000 ms.
    // Zero or less does nothing.
    void Pass(int count = 1)
    {
        while (count-- > 0)
        {
            Platform::Sleep(50);
            m_Input.FlushKeyPresses();
            Run(1);
        }
    }
    // Takes a mask with one bit for each of four soldiers. The low byte of the parameter names who
    // is selected, the high byte who is not: 11 means soldiers 0, 1 and 3, leaves 4 for the others
    // and is sent as 11 + 256 * 4 = 1035.
    void Select(uint16_t units)
    {
        const auto others = static_cast<uint16_t>(~units & 15);
        Post(COMMAND_SELECT_GROUP, {static_cast<uint16_t>(units + 256 * others), 0});
        Pass(2);
    }
    // Key down and key up each get a turn of their own, so the key is released again on return. A
    // key that has to stay down needs its events posted by hand.
    void Press(uint8_t key)
    {
        for (const auto kind : {EventKind::KeyDown, EventKind::KeyUp})
        {
            Platform::PostEvent({.kind = kind, .scanCode = key});
            Pass();
        }
    }
    // All three events are posted before the next turn runs, unlike in Drag.
    void Click(const ScreenPoint& at, uint8_t button = 0)
    {
        PostMouse(EventKind::MouseMoved, at);
        PostMouse(EventKind::ButtonDown, at, button);
        PostMouse(EventKind::ButtonUp, at, button);
        Pass(2);
    }
    // The turns between the events let the interface see the button held at the start and then the
    // pointer at the target before the release comes.
    void Drag(const ScreenPoint& from, const ScreenPoint& to)
    {
        PostMouse(EventKind::MouseMoved, from);
        PostMouse(EventKind::ButtonDown, from);
        Pass();
        PostMouse(EventKind::MouseMoved, to);
        Pass();
        PostMouse(EventKind::ButtonUp, to);
        Pass(2);
    }
    // A name not on screen fails the test but does not stop it, and the caller goes on with point
    // 0, 0. Tests that expect a name to be absent therefore ask m_Interface.Find directly.
    ScreenPoint Find(std::string_view name)
    {
        const auto place = m_Interface.Find(name);
        EXPECT_TRUE(place) << name;
        return place.value_or(ScreenPoint{});
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(UnitPanelsTest, AnEmptyGunShowsItsNothingAndTheSidearmHasNothingToCount)
{
    auto& items = g_lpWorldItems->m_Items;
    // With -1 there is no magazine in the gun: its capacity still shows, with no rounds in it.
    items[Soldier().ItemInHand].Magazine = -1;
    EXPECT_GT(LookAtGun(Soldier()).capacity, 0);
    EXPECT_EQ(LookAtGun(Soldier()).rounds, 0);
    Soldier().ItemInHand = *std::ranges::find_if(Soldier().Inventory,
        [&](int32_t item) { return items[item].ItemClass == 1 && items[item].ItemId == 1; });
    EXPECT_EQ(LookAtGun(Soldier()).capacity, 0);

    // An item that is loaded by its flag instead of a magazine counts as one round of one.
    Soldier().ItemInHand =
        g_lpWorldItems->AddItem({.id = 24, .itemClass = 4, .isLoaded = true, .state = ITEM_CARRIED});
    const GunState tube = LookAtGun(Soldier());
    EXPECT_TRUE(tube.capacity == 1 && tube.rounds == 1 && tube.magazines == 0);
}

TEST_F(UnitPanelsTest, ItemsAreClickedDraggedAndLaidDown)
{
    Press(SCAN_I);
    KeepPicture("pack", BackBuffer());
    const int gun = Soldier().ItemInHand;
    // The pack's own order: pistol, medikit, grenades, magazines.
    const ScreenPoint hand = Find("in hand"), first = Find("item 1"), grenades = Find("item 3");
    const int pistol = Soldier().Inventory[0];
    Press(SCAN_U);
    Click(first);
    EXPECT_EQ(Soldier().ItemInHand, pistol);
    // The pistol has changed places with the gun, so the same spot in the pack now has to give the
    // gun back.
    Drag(first, hand);
    EXPECT_EQ(Soldier().ItemInHand, gun);

    const auto carried = [&](int soldier)
    { return std::ranges::count_if(Soldier(soldier).Inventory, [](int item) { return item != -1; }); };
    const auto before = carried(0), mates = carried(1);
    // The mate is reached through his strip, without opening his pack. Handing over takes time,
    // hence the many turns before counting.
    Drag(grenades, Find("soldier 2"));
    Pass(100);
    EXPECT_EQ(carried(0), before - 1);
    EXPECT_EQ(carried(1), mates + 1);
    Click(grenades, 1);
    Pass(100);
    EXPECT_EQ(carried(0), before - 2);
    EXPECT_TRUE(m_Interface.Find("in hand")) << "laying something down does not shut the pack";

    const auto magazines = [&]
    {
        return std::ranges::count_if(Soldier().Inventory,
            [&](int item) { return item != -1 && g_lpWorldItems->m_Items[item].ItemClass == ITEM_MAGAZINE; });
    };
    // With a single magazine the Shift click would prove nothing about taking all of a kind.
    ASSERT_GT(magazines(), 1);
    // Press would let go of Shift before the click, so its two events are posted around it.
    Platform::PostEvent({.kind = EventKind::KeyDown, .scanCode = SCAN_LEFT_SHIFT});
    Click(Find("item 4"), 1);
    Platform::PostEvent({.kind = EventKind::KeyUp, .scanCode = SCAN_LEFT_SHIFT});
    Pass(100);
    EXPECT_EQ(magazines(), 0) << "with Shift all of a kind";
    Press(SCAN_ESCAPE);
    EXPECT_FALSE(m_Interface.Find("in hand")) << "or U still waits to lay down what he took in hand";

    Press(SCAN_I);
    ASSERT_TRUE(m_Interface.Find("in hand"));
    Send(0, At(1, 1));
    Pass(5);
    EXPECT_FALSE(m_Interface.Find("in hand")) << "he sets out";
}

TEST_F(UnitPanelsTest, WhatIsMeantForAMatesPackNeverLiesInTheStreet)
{
    SmallTown::Pave(*m_pLocation->m_pPlayfield);
    // The mate's pack is opened first only to learn where it lies; the drag below ends on that
    // spot.
    Select(2);
    Press(SCAN_I);
    const ScreenPoint mates = Find("in hand");
    Select(1);
    Press(SCAN_I);
    const ScreenPoint medikit = Find("item 2");
    const auto carried = Soldier().Inventory;
    PostMouse(EventKind::MouseMoved, medikit);
    PostMouse(EventKind::ButtonDown, medikit);
    Pass();
    PostMouse(EventKind::MouseMoved, mates);
    Pass();
    // The target vanishes between the last move and the release, so the button comes up where the
    // pack has just been.
    m_Interface.CloseUnitPanels(1); // as when he falls
    PostMouse(EventKind::ButtonUp, mates);
    // Long enough for a wrongly given order to lay the item down to be carried out, which would
    // change the inventory compared next.
    Pass(200);
    EXPECT_EQ(Soldier().Inventory, carried);
}

// As a player does it who has stopped the fight for it.
TEST_F(UnitPanelsTest, MedicineForMatesComesInHandFirst)
{
    TakeOffVest(1);
    Squad().TakeDamage(1, Soldier(1).MaxHealth / 2, 0, -1);
    Pass(60);
    const int hurt = Soldier(1).Health;
    Press(SCAN_SPACE);
    // Playfield coordinates less the camera's corner give the screen position, and 12 pixels
    // further up the click meets the body instead of the ground at his feet. The corner is read
    // once, so the camera must not move between the two uses.
    const ScreenPoint feet = WorldToPlayfield(FloorCentre(Squad().Cell(1)));
    const ScreenPoint corner = m_Interface.m_Camera.Corner();
    const auto useOnMate = [&]
    {
        Press(SCAN_U);
        Click({feet.x - corner.x, feet.y - corner.y - 12});
    };
    // The first use only brings the medicine into his hand, even while the fight is stopped; the
    // second one is the treatment, which takes effect after the second Space.
    useOnMate();
    Pass(2);
    EXPECT_EQ(g_lpWorldItems->m_Items[Soldier().ItemInHand].ItemClass, ITEM_MEDICINE);
    useOnMate();
    Press(SCAN_SPACE);
    EXPECT_TRUE(RunUntil([&] { return Soldier(1).Health > hurt; }));
}

TEST_F(UnitPanelsTest, WhatWaitsForAClickEndsWithTheChoiceItWasMadeFor)
{
    constexpr int MEDIKIT = 1; // its place in the pack
    // The medikit has to be in hand before U has something to wait with.
    Post(COMMAND_HOLD_ITEM, {0, static_cast<uint16_t>(Soldier().Inventory[MEDIKIT])});
    Pass(20);
    const auto choose = [this](std::initializer_list<const char*> strips)
    {
        for (const char* const strip : strips)
            Click(Find(strip));
    };
    // One row selects by mask, presses the key that starts the waiting, makes the change and says
    // whether the order should still wait.
    struct Case
    {
        const char* name;
        uint16_t selected;
        uint8_t key;
        std::function<void()> change;
        bool waits;
    };
    // The order of the rows matters, because the dead stay dead: soldiers 3, 2, 0 and 1 fall in
    // turn, and each row selects only men still alive by then. Mask 11 is soldiers 0, 1 and 3,
    // mask 7 is 0 to 2.
    const Case cases[] = {
        {"the same again", 1, SCAN_U, [&] { choose({"soldier 1"}); }, true},
        {"another", 1, SCAN_U, [&] { Press(SCAN_F2); }, false},
        {"another, and back", 1, SCAN_U,
            [&] {
                choose({"soldier 2", "soldier 1"});
            },
            false},
        {"one of those who fire falls", 11, SCAN_F, [&] { Squad().KillSoldier(3); }, true},
        {"a mate falls", 7, SCAN_U, [&] { Squad().KillSoldier(2); }, true},
        {"the others have only guns", 3, SCAN_U, [&] { Squad().KillSoldier(0); }, false},
        {"the last one falls", 2, SCAN_F, [&] { Squad().KillSoldier(1); }, false},
    };
    // A reference, so that each check reads the flag as it is at that moment.
    const bool& waits = g_lpSprite->scene.orderPending;
    for (const Case& test : cases)
    {
        SCOPED_TRACE(test.name);
        Select(test.selected);
        Press(test.key);
        EXPECT_TRUE(waits);
        test.change();
        Pass(3);
        EXPECT_EQ(waits, test.waits);
        // The same key ends the waiting, so the next row starts with nothing pending. Pressed when
        // nothing waits, it would start a new order.
        if (waits)
            Press(test.key);
    }
}

TEST_F(UnitPanelsTest, WhoeverIsCalledComesToThePointerOrNowhere)
{
    // Presses T and counts the frames so far that hold a call. The count runs on, so a result
    // still at 1 means the latest press sent nothing.
    const auto calls = [this]
    {
        Press(SCAN_T);
        return std::ranges::count_if(m_Frames, [](const CommandFrame& frame)
            { return std::ranges::count(ReadFrame(frame), COMMAND_CALL_GROUP, &CommandRecord::type) != 0; });
    };
    SmallTown::Pave(*m_pLocation->m_pPlayfield);
    PostMouse(EventKind::MouseMoved, {320, 240});
    EXPECT_EQ(calls(), 1);
    for (const char* const panel : {"soldier 1", "overview"})
    {
        PostMouse(EventKind::MouseMoved, Find(panel));
        EXPECT_EQ(calls(), 1) << panel;
    }
}

TEST_F(UnitPanelsTest, TheNextOfAKindLiesInTheSameField)
{
    const CellPoint cell = At(10, 8);
    const auto find = [this](int soldier, int itemClass)
    {
        return *std::ranges::find_if(Soldier(soldier).Inventory,
            [&](int32_t item) { return item != -1 && g_lpWorldItems->m_Items[item].ItemClass == itemClass; });
    };
    // The items are looked up in the packs, so this must happen before they are laid down.
    const int vest = find(0, ITEM_ARMOUR), medikit = find(0, ITEM_MEDICINE), another = find(1, ITEM_ARMOUR);
    // The medikit is laid between the two vests, so taking simply the next item in order would
    // bring up the wrong one.
    const std::pair<uint16_t, int> laid[] = {{0, vest}, {0, medikit}, {1, another}};
    for (const auto& [soldier, item] : laid)
    {
        Post(COMMAND_LAY_OR_TAKE, {soldier, Packed(cell), Floor(cell), static_cast<uint16_t>(item)});
        Pass(250);
        ASSERT_EQ(g_lpWorldItems->m_Items[item].ItemState, ITEM_LYING);
    }
    Send(1, At(2, 2));
    Pass(100);
    // 0xFFFF in place of an item means he is to take, not lay; the panel opens once he has got
    // there, so the loop waits for it, for at most 300 turns.
    Post(COMMAND_LAY_OR_TAKE, {0, Packed(cell), Floor(cell), 0xFFFF});
    for (int turn = 0; turn < 300 && !m_Interface.IsUnitPanelOpen(0); turn++)
        Pass();
    Click(Find("item 1"));
    Click(Find("item 1"));
    EXPECT_EQ(g_lpWorldItems->m_Items[vest].ItemState, ITEM_CARRIED);
    EXPECT_EQ(g_lpWorldItems->m_Items[another].ItemState, ITEM_CARRIED);
    EXPECT_EQ(g_lpWorldItems->m_Items[medikit].ItemState, ITEM_LYING);
}

TEST_F(UnitPanelsTest, TheBarReachesWhatLiesBehindTheFirstItems)
{
    constexpr int FIRST_KIND = 2;
    // Fifteen different ids, 2 to 16, make the list longer than the panel. Each goes into the
    // first slot holding -1, so the pack needs that many empty slots.
    for (int kind = 0; kind < 15; kind++)
        *std::ranges::find(Soldier().Inventory, -1) = g_lpWorldItems->AddItem(
            {.id = FIRST_KIND + kind, .itemClass = ITEM_MAGAZINE, .state = ITEM_CARRIED});
    Press(SCAN_I);
    const int pistol = Soldier().Inventory[0];
    KeepPicture("full_pack", BackBuffer());
    Click(Find("more items"));
    KeepPicture("full_pack_end", BackBuffer());
    // After scrolling, the first place shows a later item, so this click must not reach the
    // pistol.
    Click(Find("item 1"));
    EXPECT_NE(Soldier().ItemInHand, pistol);
}

TEST_F(UnitPanelsTest, WhatWasOpenedLastLiesInFrontAndClosesFirst)
{
    // The large map spreads far enough left that its place lies below x = 500, which tells it from
    // the small one.
    const auto isLarge = [&] { return Find("overview").x < 500; };
    Press(SCAN_I);
    Press(SCAN_N);
    KeepPicture("map_over_pack", BackBuffer());
    Press(SCAN_ESCAPE);
    EXPECT_FALSE(isLarge());
    EXPECT_TRUE(m_Interface.Find("close"));
    Press(SCAN_ESCAPE);
    EXPECT_FALSE(m_Interface.Find("close"));

    Press(SCAN_N);
    Press(SCAN_I);
    KeepPicture("pack_over_map", BackBuffer());
    Press(SCAN_TAB);
    Press(SCAN_I);
    EXPECT_TRUE(m_Interface.Find("close")) << "it comes back with all others";
    Press(SCAN_ESCAPE);
    EXPECT_FALSE(m_Interface.Find("close"));
    EXPECT_TRUE(isLarge());

    Click(Find("window 1"));
    Click(Find("large view 1"));
    Pass(3);
    EXPECT_FALSE(isLarge());
    EXPECT_TRUE(m_Interface.m_Camera.m_Borrowed);
    // The corner is kept while the camera is borrowed; the click left of the overview's place must
    // end that and move the view to the left.
    const ScreenPoint before = m_Interface.m_Camera.Corner();
    KeepPicture("large_view", BackBuffer());
    Click({Find("overview").x - 40, Find("overview").y});
    Pass(3);
    EXPECT_FALSE(m_Interface.m_Camera.m_Borrowed);
    EXPECT_LT(m_Interface.m_Camera.Corner().x, before.x);
}

TEST_F(UnitPanelsTest, TheMapKnowsTheWayBackInALoadedGame)
{
    const std::string row = "E" + std::string(30, '.');
    // The fixture has already entered its own location, which must be left before another one is
    // started.
    m_Interface.LeaveLocation();
    StartOnZones({{row}, {row}}, {}, &m_Interface);
    m_Interface.EnterLocation();
    const CellPoint far = At(30, 0);
    // Reads one pixel of the large map, where 0 stands for ground not yet known. The map must be
    // open, and a turn is run first to draw it. A playfield point 600, 50 is looked up at 192 +
    // 60, 128 + 5, that is 252, 133.
    const auto isFarEndKnown = [&]
    {
        constexpr ScreenPoint LARGE_MAP{192, 128};
        constexpr int SCALE = 10;
        Pass();
        const ScreenPoint at = WorldToPlayfield(FloorCentre(far));
        return *BackBuffer().At(LARGE_MAP.x + at.x / SCALE, LARGE_MAP.y + at.y / SCALE) != 0;
    };
    Press(SCAN_N);
    EXPECT_FALSE(isFarEndKnown());
    Put(0, far);
    m_Interface.RevealOverviewAroundUnit(0);
    EXPECT_TRUE(isFarEndKnown());

    for (SoldierRecord& soldier : Squad().Soldiers())
        soldier.SavedPosX = 0; // walked out
    ASSERT_TRUE(ChangeZone(0, 6));
    EXPECT_FALSE(isFarEndKnown()) << "that of the next zone";

    // The game is closed on the way back.
    ASSERT_TRUE(m_pLocation->SaveZone());
    const auto saved = ReadMissionPart(SaveMidMissionGame(0, 6, false));
    ASSERT_TRUE(saved);
    // The interface lets go of the old location before it is destroyed, and the new one is built
    // only after that. GoOn then fills it from the save, so the known ground can come from nowhere
    // else.
    m_Interface.LeaveLocation();
    m_pLocation.reset();
    m_pLocation = MakeArena<CLocation>(&m_Interface);
    ASSERT_TRUE(m_pLocation->GoOn(*saved));
    m_Interface.EnterLocation();
    Press(SCAN_N);
    EXPECT_TRUE(isFarEndKnown());
}

TEST_F(UnitPanelsTest, FallsAndWoundsAreTold)
{
    m_pNetwork->LoadCursorSprites(); // and the letters of the chat
    TakeOffVest(1);
    // Leaves him 2 points of health, enough for the first message but not for the second.
    Squad().TakeDamage(1, Soldier(1).Health - 2, 0, -1);
    Pass(2);
    EXPECT_EQ(m_pNetwork->m_ChatLines.front().text, "News: " + Soldier(1).ShortName + " is badly wounded.");
    Squad().TakeDamage(1, 1000, 0, -1);
    Pass(20);
    EXPECT_EQ(m_pNetwork->m_ChatLines.front().text, "News: " + Soldier(1).ShortName + " has fallen.");
    KeepPicture("fallen", BackBuffer());
}

TEST_F(UnitPanelsTest, OrdersAreForOneSoldierOrAllSelected)
{
    Select(3);
    Press(SCAN_O);
    KeepPicture("orders", BackBuffer());
    // Without "All selected" the order goes to soldier 0 alone, though two are selected; soldier 1
    // keeps his 4.
    Click(Find("No fire"));
    EXPECT_EQ(Soldier(0).AnswersWhom, 6);
    EXPECT_EQ(Soldier(1).AnswersWhom, 4);
    Click(Find("All selected"));
    Click(Find("Short range"));
    EXPECT_EQ(Soldier(0).EngageRange, 10);
    EXPECT_EQ(Soldier(1).EngageRange, 10);

    // Whatever one of them does already, the others learn it first.
    Soldier(0).HoldsPlace = 1;
    // They start out different, 1 and 0. The first click brings both to 1 instead of flipping
    // each, the second brings both to 0.
    for (const int both : {1, 0})
    {
        Pass();
        Click(Find("Hold position"));
        EXPECT_EQ(Soldier(0).HoldsPlace, both);
        EXPECT_EQ(Soldier(1).HoldsPlace, both);
    }
}

TEST_F(UnitPanelsTest, HoweverThePanelClosesNobodyGoesOnKneeling)
{
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Escape", [this] { Press(SCAN_ESCAPE); }},
        {"its sign", [this] { Click(Find("close")); }},
        {"deselecting", [this] { Select(2); }},
        {"a new order", [this] { Send(0, At(2, 2)); }},
        {"other panels",
            [this]
            {
                Press(SCAN_O);
                Select(2);
                Press(SCAN_I);
                Press(SCAN_O);
            }},
        {"taking everything",
            [this]
            {
                // Each way lays one more item in the same cell and the five before this one take
                // none back, so up to six lie here. Nine clicks leave room, and the loop ends as
                // soon as the panel closes itself.
                for (int item = 0; item < 9 && m_Interface.IsUnitPanelOpen(0); item++)
                    Click(Find("item 1"));
            }},
    };
    for (const auto& [way, close] : ways)
    {
        SCOPED_TRACE(way);
        Select(1);
        const int item = Soldier().Inventory[0];
        const CellPoint cell = At(10, 8);
        // Laying something down first makes sure the cell holds an item to be taken when he is
        // sent back with 0xFFFF.
        Post(COMMAND_LAY_OR_TAKE, {0, Packed(cell), Floor(cell), static_cast<uint16_t>(item)});
        Pass(250);
        Post(COMMAND_LAY_OR_TAKE, {0, Packed(cell), Floor(cell), 0xFFFF});
        for (int turn = 0; turn < 300 && !m_Interface.IsUnitPanelOpen(0); turn++)
            Pass();
        ASSERT_TRUE(m_Interface.IsUnitPanelOpen(0));
        Press(SCAN_F1);
        Pass(3);
        EXPECT_TRUE(m_Interface.IsUnitPanelOpen(0)) << "chosen again, he goes on";
        KeepPicture("ground", BackBuffer());
        close();
        Pass(5);
        EXPECT_FALSE(m_Interface.IsUnitPanelOpen(0));
        EXPECT_FALSE(Squad().IsKneeling(0));
        Pass(100);
        // Some ways leave other panels open, such as the orders; they are shut so that the next
        // way starts clean.
        while (m_Interface.Find("close"))
            Press(SCAN_ESCAPE);
    }
}

} // namespace
