/*
 * Feeds mouse and keys to the input of the map view and checks the commands, the pointer and the
 * hints that follow. The hit boxes are written by hand instead of being drawn, so a test knows
 * which pixel belongs to whom. Pass stands for one turn: it takes in the events, runs the handlers
 * and returns the commands posted in that turn. Nothing carries those commands out, so selection,
 * orders and places change only when a test sets them.
 */
#include "interface/MapViewInput.h"

#include "devices/DirectInput.h"
#include "interface/MissionSigns.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "support/MissionHost.h"
#include "support/PostMouse.h"
#include "support/SmallTown.h"

#include <gmock/gmock.h>

using Platform::EventKind;
using testing::ElementsAre;
using testing::IsEmpty;

// As it stands in the table of commands: type and operands.
void PrintTo(const CommandRecord& command, std::ostream* out)
{
    *out << command.type;
    for (const int operand : command.operands)
        *out << ' ' << operand;
}

namespace
{

constexpr CommandRecord Sent(CommandType type, int first, int second = 0, int third = 0, int fourth = 0)
{
    // Operands that a command does not use stay 0 and are compared as well.
    return {type, {uint16_t(first), uint16_t(second), uint16_t(third), uint16_t(fourth)}};
}

// Three own soldiers, the second of them selected, and the companion of some missions stand around a wall.
class MapViewInputTest : public MissionHost
{
protected:
    MapViewInputTest() : MissionHost(false)
    {
        StartOnMap({
            "........",
            "..####..",
            "..####..",
            ".E####..",
            "........",
            "........",
        });
        SmallTown::Pave(*m_pLocation->m_pPlayfield);

        const ScreenPoint middle = WorldToPlayfield(FloorCentre({SmallMap::LEFT, SmallMap::TOP, 1}));
        // Puts the first cell of the map at 320, 100 on the screen, so that the floors and the
        // boxes below are at known places.
        m_Camera.m_fViewX = static_cast<float>(middle.x - 320);
        m_Camera.m_fViewY = static_cast<float>(middle.y - 100);
        for (int unit = 0; unit < 4; unit++)
        {
            SoldierRecord& soldier = Soldier(unit);
            soldier.SoldierKind = unit < 3 ? SOLDIER_OWN : SOLDIER_COMPANION;
            soldier.Present = unit < 3;
            soldier.hSprite = 10 + unit;
            // A drag turns a soldier who is idle, but not one who is moving.
            soldier.CurrentAction = ACTION_IDLE;
            // The boxes are 30 wide and 60 apart: 50 to 80, 110 to 140, 170 to 200 and 230 to 260,
            // all from 20 to 80 down.
            const int x = 50 + 60 * unit;
            m_Hits.push_back({x, 20, x + 30, 80, soldier.hSprite, EVENT_CLASS_SOLDIER});
        }
        Soldier(1).Selected = 1;
    }

    SoldierRecord& Soldier(int unit) { return m_pLocation->m_pSquad->Soldiers()[unit]; }

    // Where the floor of a cell of the map above is seen.
    ScreenPoint Floor(int column, int row) const
    {
        const CellPoint cell{SmallMap::LEFT + column, SmallMap::TOP + row, SmallMap::GROUND - 1};
        const ScreenPoint place = WorldToPlayfield(FloorCentre(cell)), corner = m_Camera.Corner();
        return {place.x - corner.x, place.y - corner.y};
    }

    static void Key(EventKind kind, uint8_t key) { Platform::PostEvent({.kind = kind, .scanCode = key}); }

    // What the player has posted by the end of a turn.
    std::vector<CommandRecord> Pass()
    {
        Platform::Sleep(50);
        m_Input.FlushKeyPresses();
        m_Input.ProcessMouseEvents();
        m_Map.HandleTacticalInput();
        // The other handlers run even with the mouse on a panel, so keys keep working there.
        if (!m_bIsMouseOnPanel)
            m_Map.HandleMapViewInput();
        m_Map.SteerKeyWalk();
        m_Map.CallGroup();
        // Closing the frame each time keeps the commands of one pass out of the next.
        return ReadFrame(m_pNetwork->m_LocalFrame.Close());
    }
    std::vector<CommandRecord> Click(const ScreenPoint& at, uint8_t button = 0)
    {
        // Down and up arrive in the same pass, the shortest click there can be.
        PostMouse(EventKind::ButtonDown, at, button);
        PostMouse(EventKind::ButtonUp, at, button);
        return Pass();
    }
    std::vector<CommandRecord> Press(uint8_t key)
    {
        Key(EventKind::KeyDown, key);
        std::vector<CommandRecord> posted = Pass();
        Key(EventKind::KeyUp, key);
        // The pass after the release lets the same key count as new the next time. What it posts
        // is dropped.
        Pass();
        return posted;
    }

    bool m_bIsMouseOnPanel = false;
    CDirectInput m_Input;
    CCamera m_Camera;
    std::vector<HitRecord> m_Hits;
    PlayerHand m_Hand;
    // Works on the three members above, so a test can add or remove a box and the next pass sees
    // it.
    CMapViewInput m_Map{m_Camera, m_Hits, m_Hand};
};

TEST_F(MapViewInputTest, WhoWaitsUnderFireForAnOrderSaysSo)
{
    const CPanelStyle style(0);
    CMissionSigns signs(style);
    const auto turnsOfHint = [&](int turns)
    {
        int shown = 0;
        for (; turns > 0; turns--)
        {
            // The hint is counted in turns, and no time has to pass between them.
            signs.WatchForIdlers();
            shown += !signs.Hint().empty();
        }
        return shown;
    };
    EXPECT_EQ(turnsOfHint(10), 0);
    Soldier(1).UnderAttack = 1;
    EXPECT_EQ(turnsOfHint(500), 500) << "as long as it lasts, wherever the mouse is";
    Soldier(1).UnderAttack = 0;
    // The hint may linger when the attack ends, but has to go within 100 turns. A new attack
    // brings it back at once.
    EXPECT_LT(turnsOfHint(200), 100);
    Soldier(1).UnderAttack = 1;
    EXPECT_EQ(turnsOfHint(10), 10);
    Soldier(1).Selected = 0;
    EXPECT_EQ(turnsOfHint(10), 0) << "nobody waits for an order any more";
}

TEST_F(MapViewInputTest, WhoeverIsOutOfAFightReadsWhomItWaitsFor)
{
    const CPanelStyle style(0);
    const CMissionSigns signs(style);
    Soldier(2).SoldierKind = SOLDIER_ALLY;
    Soldier(2).ShortName = "Marsh";
    // The ally is still on the field throughout, so the hint depends on the two others: one left,
    // both gone, both dead.
    Soldier(0).Present = 0;
    EXPECT_EQ(signs.Hint(), "") << "one is still there";
    Soldier(1).Present = 0;
    EXPECT_EQ(signs.Hint(), "Yours are safe. They wait for Marsh");
    Soldier(0).Dead = Soldier(1).Dead = 1;
    EXPECT_EQ(signs.Hint(), "All yours have fallen: look on until the fight is over");
    Soldier(2).Present = 0;
    EXPECT_EQ(signs.Hint(), "") << "nobody keeps them waiting";
}

TEST_F(MapViewInputTest, AClickDoesWhatThePointerSays)
{
    constexpr int X = SmallMap::LEFT, Y = SmallMap::TOP, FLOOR = SmallMap::GROUND - 1;
    const ScreenPoint first{60, 50}, second{120, 50}, companion{240, 50}, nowhere{600, 400};
    const ScreenPoint street = Floor(5, 5), wall = {Floor(3, 3).x - 8, Floor(3, 3).y - 40};
    struct Situation
    {
        const char* name = nullptr;
        ScreenPoint at;
        int selected = 0;
        uint8_t key = 0;
        PointerShape pointer = POINTER_NORMAL;
        CommandRecord posted;
    };
    // Selected soldiers and the first operand are bits: 2 is soldier 1, 3 is soldiers 0 and 1, 8
    // is the companion. A cell in one operand is 256 * x + y. A click on a wall means the floor
    // before it, and whoever is to be followed drops out of the bits, so 3 becomes 2.
    const Situation situations[] = {
        {"street", street, 2, 0, POINTER_MOVE, Sent(COMMAND_MOVE, 2, X + 5, Y + 5, FLOOR)},
        {"wall", wall, 2, 0, POINTER_MOVE, Sent(COMMAND_MOVE, 2, X + 3, Y + 4, FLOOR)},
        {"nobody selected", street, 0, 0, POINTER_NORMAL, {}},
        {"outside", nowhere, 2, 0, POINTER_NOTHING, {}},
        {"another soldier", first, 2, 0, POINTER_NORMAL, Sent(COMMAND_SELECT_UNIT, 1)},
        {"one more", first, 2, SCAN_LEFT_SHIFT, POINTER_NORMAL, Sent(COMMAND_SELECT_UNIT, 1, 1)},
        {"the companion", companion, 2, 0, POINTER_NORMAL, Sent(COMMAND_SELECT_UNIT, 8)},
        {"keep the place", street, 3, SCAN_LEFT_CTRL, POINTER_KEEP_PLACE,
            Sent(COMMAND_GOAL_CELL, 3, 256 * (X + 5) + Y + 5, FLOOR)},
        {"follow", first, 3, SCAN_LEFT_CTRL, POINTER_KEEP_PLACE, Sent(COMMAND_GOAL_UNIT, 2, 0)},
        {"keep one's own place", second, 2, SCAN_LEFT_CTRL, POINTER_KEEP_PLACE,
            Sent(COMMAND_GOAL_CELL, 2, 256 * (X + 1) + Y + 4, FLOOR)},
    };
    // His sprite number is made up, so his place has to be set for the case in which he keeps it.
    m_pLocation->m_pSquad->SetPlace(1, FloorCentre({X + 1, Y + 4, FLOOR}));
    for (const Situation& situation : situations)
    {
        SCOPED_TRACE(situation.name);
        // The shift comes before the mask: 2 >> 1 & 1 is 1 for soldier 1 and 0 for the others.
        for (int unit = 0; unit < 4; unit++)
            Soldier(unit).Selected = situation.selected >> unit & 1;
        Key(EventKind::KeyDown, situation.key);
        const std::vector<CommandRecord> posted = Click(situation.at);
        if (situation.posted == CommandRecord{})
            EXPECT_THAT(posted, IsEmpty());
        else
            EXPECT_THAT(posted, ElementsAre(situation.posted));
        // The key is still down here; its release could change the pointer.
        EXPECT_EQ(m_Map.m_Pointer, situation.pointer);
        Key(EventKind::KeyUp, situation.key);
        Pass();
    }
    // The nearest of the selected takes what lies there.
    const CellPoint floor{X + 5, Y + 5, FLOOR};
    // Soldier 1 is still the only one selected after the last situation, so the command names him
    // by his number, 1.
    const int item = g_lpWorldItems->AddItem({.floor = floor, .id = 1, .itemClass = ITEM_MAGAZINE});
    m_Hits.push_back({street.x - 5, street.y - 5, street.x + 5, street.y + 5,
        g_lpWorldItems->m_Items[item].hSprite, EVENT_CLASS_NONE});
    EXPECT_THAT(
        Click(street), ElementsAre(Sent(COMMAND_LAY_OR_TAKE, 1, 256 * floor.x + floor.y, FLOOR, 0xFFFF)));
    // Box and item both have to go, or the next clicks on the street would mean the item again.
    m_Hits.pop_back();
    g_lpWorldItems->RemoveItem(item);
    Soldier(1).Stance = STANCE_PRONE;
    EXPECT_THAT(Click(street), ElementsAre(Sent(COMMAND_CRAWL, 2, X + 5, Y + 5, FLOOR)));
    EXPECT_THAT(Click(street, 1), ElementsAre(Sent(COMMAND_SELECT_GROUP, 2 * 256)));
}

TEST_F(MapViewInputTest, KeysChooseAndLeadSoldiers)
{
    const ScreenPoint street = Floor(5, 5);
    PostMouse(EventKind::MouseMoved, street);
    struct Order
    {
        uint8_t key = 0;
        CommandRecord posted;
    };
    // The mouse rests on the street, which is the place of the call. Its 7 is the three own
    // soldiers, without the absent companion, and F1 + 2 is the key of the third soldier, bit 4.
    const Order orders[] = {
        {SCAN_T, Sent(COMMAND_CALL_GROUP, 7, 256 * (SmallMap::LEFT + 5) + SmallMap::TOP + 5, 1)},
        {SCAN_F1 + 2, Sent(COMMAND_SELECT_UNIT, 4)},
        {SCAN_KEYPAD_4, Sent(COMMAND_WALK_BY_KEY, 2, 0x4B)},
    };
    for (const Order& order : orders)
        EXPECT_THAT(Press(order.key), ElementsAre(order.posted)) << "key " << int{order.key};
    m_bIsMouseOnPanel = true;
    // The map is not asked for input now, yet walking by key still has to work.
    EXPECT_THAT(Press(SCAN_KEYPAD_4), ElementsAre(orders[2].posted));
    m_bIsMouseOnPanel = false;

    Soldier(0).Selected = 1;
    EXPECT_THAT(Press(SCAN_KEYPAD_4), IsEmpty()) << "two are selected";
    Key(EventKind::KeyDown, SCAN_LEFT_CTRL);
    EXPECT_THAT(Press(SCAN_2), IsEmpty()) << "the group is made";
    Key(EventKind::KeyUp, SCAN_LEFT_CTRL);
    // The low byte holds who is to be selected, the high byte who is not: 3 is soldiers 0 and 1,
    // and 4 is soldier 2.
    EXPECT_THAT(Press(SCAN_2), ElementsAre(Sent(COMMAND_SELECT_GROUP, 3 + 4 * 256, 1)));
    Soldier(1).Selected = 0;
    Soldier(0).Dead = 1;
    // The dead soldier moves from the low byte to the high one: 2 is soldier 1, and 5 is soldiers
    // 0 and 2.
    EXPECT_THAT(Press(SCAN_2), ElementsAre(Sent(COMMAND_SELECT_GROUP, 2 + 5 * 256)));
}

TEST_F(MapViewInputTest, OnlyThePictureOfAThingHidesWhatStandsBesideIt)
{
    // Its left half is empty.
    constexpr uint16_t SIZE = 20;
    std::vector<uint16_t> picture(2 + SIZE * SIZE, TRANSPARENT_PIXEL);
    picture[0] = picture[1] = SIZE;
    for (int i = 0; i < SIZE * SIZE; i++)
        if (i % SIZE >= SIZE / 2)
            picture[2 + i] = 0;
    // Points into picture, which has to outlive the sprites' use of it.
    const std::array frames{reinterpret_cast<const SpriteFrame*>(picture.data())};
    const NewSprite here{.position = FloorCentre({SmallMap::LEFT, SmallMap::TOP, 1})};
    const int barrel = g_lpSprite->CreateSpriteEx(here, frames, {});
    const int generator = g_lpSprite->CreateSprite(here, frames), model = g_lpSprite->CreateSprite(here, {});
    const ScreenPoint street = Floor(5, 5);
    // The picture starts 15 left of the mouse, but its box below only 5, as if the screen had cut
    // it off. The mouse is over the full half all the same.
    g_lpSprite->Slot(generator).screenX = street.x - 15;
    g_lpSprite->Slot(generator).screenY = street.y - 10;
    struct Thing
    {
        const char* name;
        int sprite;
        int spriteClass;
        int left; // of what is on the screen
        PointerShape pointer;
    };
    // The full half begins at 10. With the box 5 left of the mouse the pixel is empty and the
    // street is meant, with 15 it is the barrel. A model has no picture, so its whole box counts.
    for (const Thing& thing : {Thing{"beside a barrel", barrel, EVENT_CLASS_FIXTURE, 5, POINTER_MOVE},
             {"a barrel", barrel, EVENT_CLASS_FIXTURE, 15, POINTER_ORDER},
             {"beside an egg", barrel, EVENT_CLASS_DOOR_OBJECT, 5, POINTER_MOVE},
             {"half of it is off the screen", generator, EVENT_CLASS_DOOR_OBJECT, 5, POINTER_ORDER},
             {"a model", model, EVENT_CLASS_DOOR_OBJECT, 5, POINTER_ORDER}})
    {
        const int left = street.x - thing.left;
        m_Hits.push_back({left, street.y - 10, left + SIZE, street.y + 10, thing.sprite, thing.spriteClass});
        PostMouse(EventKind::MouseMoved, street);
        Pass();
        EXPECT_EQ(m_Map.m_Pointer, thing.pointer) << thing.name;
        m_Hits.pop_back();
    }
}

TEST_F(MapViewInputTest, OnlyAClickOnAnEnemyAttacksHim)
{
    const ScreenPoint street = Floor(5, 5);
    const int sprite =
        g_lpSprite->CreateSprite({.position = FloorCentre({SmallMap::LEFT, SmallMap::TOP, 1})}, {});
    MonsterRecord& foe = m_pLocation->m_pMonsters->m_Records[0];
    foe.hSprite = sprite;
    foe.InUse = foe.Alive = 1;
    foe.MonsterType = MONSTER_FAITHFUL;
    m_pLocation->m_pMonsters->TakeForm(0, sprite);
    const auto orderBeside = [&](int pixels)
    {
        // The box begins this many pixels from the mouse: -1 puts the mouse just inside, 1 just
        // outside.
        m_Hits.push_back({street.x + pixels, street.y - 30, street.x + pixels + 20, street.y + 5, sprite,
            EVENT_CLASS_CREATURE});
        const std::vector<CommandRecord> posted = Click(street);
        m_Hits.pop_back();
        // An empty frame has no first command to read.
        return posted.empty() ? COMMAND_NONE : posted.front().type;
    };
    EXPECT_EQ(orderBeside(-1), COMMAND_ATTACK_CREATURE);
    EXPECT_EQ(orderBeside(1), COMMAND_MOVE) << "the ground beside him can be chosen";
}

TEST_F(MapViewInputTest, NobodyLosesAMissionByOneClickOnTheCar)
{
    const ScreenPoint at = Floor(0, 4);
    // Soldier 1 alone is selected at first, so the answers below depend on whether one of the
    // others really stays behind.
    m_Hits.push_back({at.x - 10, at.y - 10, at.x + 10, at.y + 10, 20, EVENT_CLASS_WAY_HOME});
    EXPECT_THAT(Click(at), ElementsAre(Sent(COMMAND_GO_HOME, 2))) << "the others stay";
    Soldier(0).Health = Soldier(2).Health = -1;
    EXPECT_THAT(Click(at), IsEmpty()) << "the others are about to fall";
    Soldier(0).Health = Soldier(2).Health = 100;
    // An order to go home counts whether it is pending or put off until after a fight.
    Soldier(0).PendingOrder = Soldier(2).DeferredOrder.Action = ACTION_GO_HOME; // that one is fighting
    EXPECT_THAT(Click(at), IsEmpty()) << "the others were sent home before him";
    Soldier(1).PendingOrder = ACTION_GO_HOME;
    // Soldier 1 has the order himself by now, so a further click goes through.
    EXPECT_THAT(Click(at), ElementsAre(Sent(COMMAND_GO_HOME, 2))) << "the game has asked already";
    for (const int unit : {0, 1, 2})
        Soldier(unit).PendingOrder = Soldier(unit).DeferredOrder.Action = -1;
    Soldier(0).Selected = Soldier(2).Selected = 1;
    EXPECT_THAT(Click(at), IsEmpty()) << "the game asks first";
    // Once the aims are reached nothing can be lost, and all three, 1 + 2 + 4 = 7, go without a
    // question.
    m_pGame->m_bSuccess = m_pGame->m_bObjectivesDone = 1;
    EXPECT_THAT(Click(at), ElementsAre(Sent(COMMAND_GO_HOME, 7)));
}

TEST_F(MapViewInputTest, DragsDrawAFrameOrTurnASoldier)
{
    PostMouse(EventKind::ButtonDown, {40, 100});
    EXPECT_THAT(Pass(), IsEmpty());
    PostMouse(EventKind::MouseMoved, {115, 70});
    EXPECT_THAT(Pass(), IsEmpty());
    PostMouse(EventKind::ButtonUp, {115, 70});
    // The frame spans 40 to 115 across and 70 to 100 down. It holds part of the first box and
    // touches the second, which begins at 110, but not the third at 170: 1 + 2 = 3. The command is
    // sent on release.
    EXPECT_THAT(Pass(), ElementsAre(Sent(COMMAND_SELECT_FRAMED, 3)));

    PostMouse(EventKind::ButtonDown, {40, 100});
    Pass();
    PostMouse(EventKind::ButtonUp, {40, 100});
    // Takes the release in outside Pass, so the map view never sees that event and has to notice
    // that the button is up.
    m_Input.ProcessMouseEvents(); // by the menu
    PostMouse(EventKind::MouseMoved, {115, 70});
    Pass();
    EXPECT_FALSE(m_Map.IsAiming()) << "nothing is held any more";

    // The soldier who was pressed looks to where the mouse is, along the axes of the map.
    const int sprite =
        g_lpSprite->CreateSprite({.position = FloorCentre({SmallMap::LEFT, SmallMap::TOP, 1})}, {});
    // Record and box have to name the same real sprite, since the angle is measured from where it
    // stands.
    Soldier(1).hSprite = m_Hits[1].slot = sprite;
    PostMouse(EventKind::ButtonDown, {120, 50});
    EXPECT_THAT(Pass(), ElementsAre(Sent(COMMAND_SELECT_UNIT, 2)));
    PostMouse(EventKind::MouseMoved, {420, 100});
    // The sprite is at 320, 100 and the mouse at 420, 100, straight to the right. On the screen
    // that lies between two axes of the map, hence 45.
    EXPECT_THAT(Pass(), ElementsAre(Sent(COMMAND_TURN_SOLDIER, 1, 45, sprite)));
    EXPECT_EQ(m_Map.m_Pointer, POINTER_TURN);
    Soldier(1).CurrentAction = ACTION_MOVE;
    EXPECT_THAT(Pass(), IsEmpty());
    // The end of a turn is neither a click nor a frame, so the release posts nothing.
    PostMouse(EventKind::ButtonUp, {420, 100});
    EXPECT_THAT(Pass(), IsEmpty());
}

} // namespace
