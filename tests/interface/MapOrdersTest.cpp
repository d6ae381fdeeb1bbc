/*
 * Checks what an order means before it is given: PrepareOrder takes what is under the mouse and
 * the mood of the player, and returns a pointer shape, words and perhaps a command. The tests
 * build the target by hand, change the map, the items or the soldiers and compare the whole
 * command. Commands to one soldier carry his number as first operand, those to a group carry bits,
 * so 3 means soldiers 0 and 1. The last tests use real levels in place of the small open field.
 */
#include "interface/MapOrders.h"
#include "campaign/ItemNumber.h"

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/objective/Nests.h"
#include "mission/objective/Objective.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "support/SquadHost.h"

#include <gmock/gmock.h>

namespace
{

// Two soldiers, both selected, on an open place. The first is nearer to what lies in the west.
class MapOrdersTest : public SquadHost
{
protected:
    MapOrdersTest()
    {
        StartOnMap({"........", "........", "...E....", "........"}, {.squad = {0, 1}});
        Put(0, At(1, 1));
        Put(1, At(6, 1));
        Run(1);
        for (int unit : {0, 1})
        {
            Soldier(unit).Selected = 1;
            // No skill may interfere until a test hands one out.
            Soldier(unit).Speciality = 0;
        }
    }
    // The pause is global and would hold for the next test too.
    ~MapOrdersTest() override { g_bPaused = false; }

    // As a command names it.
    static CellPoint Floor(int column, int row)
    {
        // Commands name the cell that is walked on, one level below the one where a soldier is
        // put.
        const CellPoint cell = At(column, row);
        return {cell.x, cell.y, cell.z - 1};
    }
    static MapTarget Over(const CellPoint& cell) { return {.floor = cell, .seen = cell, .isOnMap = true}; }
    static MapTarget OverUnit(int unit) { return {.isOnMap = true, .unit = unit}; }
    static void SetType(const CellPoint& cell, int type)
    {
        g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, type);
    }
    static int Carried(int id, int itemClass)
    {
        // Returns the number of the item, which is what ItemInHand and Inventory hold.
        return g_lpWorldItems->AddItem({.id = id, .itemClass = itemClass, .state = ITEM_CARRIED});
    }
    static void Expect(
        const char* what, const MapOrder& order, PointerShape pointer, const CommandRecord& command)
    {
        SCOPED_TRACE(what);
        EXPECT_EQ(order.pointer, pointer);
        // An order without a command equals an empty record, so a test passes {} where nothing may
        // be sent. Words are due even then.
        EXPECT_EQ(order.command.value_or(CommandRecord{}), command);
        EXPECT_NE(order.words, "");
    }
};

TEST_F(MapOrdersTest, TheNearestGoesToWhatIsThere)
{
    const CellPoint west = Floor(0, 2), east = Floor(7, 2);
    SetType(west, CELL_CACHE);
    Expect("bin", PrepareOrder(Over(west), {}), POINTER_SEARCH,
        MakeCommand(COMMAND_SEARCH, 0, PackedCell(west), west.z));
    // The last operand is 0xFFFF when something is taken; when something is laid down, the number
    // of the item stands there.
    g_lpWorldItems->AddItem({.floor = east, .id = 34, .itemClass = ITEM_GRENADE});
    Expect("grenade", PrepareOrder(Over(east), {}), POINTER_TAKE,
        MakeCommand(COMMAND_LAY_OR_TAKE, 1, PackedCell(east), east.z, 0xFFFF));
    // With two selected, a nearest soldier under attack does not go for the grenade, and the click
    // becomes a move for both. Alone he still takes it, as the case after this one shows.
    Soldier(1).UnderAttack = 1;
    Expect("grenade in a fight", PrepareOrder(Over(east), {}), POINTER_MOVE,
        MakeCommand(COMMAND_MOVE, 3, east.x, east.y, east.z));
    Soldier(0).Selected = 0;
    Expect("grenade for one of them", PrepareOrder(Over(east), {}), POINTER_TAKE,
        MakeCommand(COMMAND_LAY_OR_TAKE, 1, PackedCell(east), east.z, 0xFFFF));
    Soldier(0).Selected = 1;

    MapTarget car = Over(east);
    // The grenade still lies on this floor, so the car has to win over it.
    car.object.spriteClass = EVENT_CLASS_WAY_HOME;
    Expect("car before the grenade", PrepareOrder(car, {}), POINTER_BOARD, MakeCommand(COMMAND_GO_HOME, 3));

    // It hangs in a wall, two levels above the floor before it.
    const CellPoint lever{Floor(0, 0).x, Floor(0, 0).y, Floor(0, 0).z + 2}, before = Floor(0, 1);
    // The command names the floor from which the switch is reached, not the cell of the lever.
    SetType(lever, CELL_SWITCH_UP);
    Expect("switch", PrepareOrder(Over(lever), {}), POINTER_SWITCH,
        MakeCommand(COMMAND_GO_TO_SWITCH, 0, PackedCell(before), before.z, 1));

    constexpr int EDGE = 11;
    const CellPoint edge = Floor(7, 0);
    SetType(edge, EDGE);
    Expect("edge", PrepareOrder(Over(edge), {}), POINTER_LEAVE,
        MakeCommand(COMMAND_LEAVE_BY_FLOOR, 3, edge.x, edge.y, edge.z));
}

TEST_F(MapOrdersTest, AStepOfALongStaircaseMeansItsNearerEnd)
{
    constexpr int STEPS = 8, X = 60, Y = 60, Z = 4;
    // Every step rises by two levels. The stairs begin at y 60 and level 4, so the foot is at y 59
    // and level 3, and the top at y 68 and level 4 + 16 - 1 = 19.
    const CellPoint foot{X, Y - 1, Z - 1}, top{X, Y + STEPS, Z + 2 * STEPS - 1};
    for (const CellPoint& end : {foot, top})
    {
        MapCell& floor = *g_lpZoneMap->grid.Edit(end.x, end.y, end.z);
        floor.walkable = floor.passage = 1;
    }
    for (int step = 0; step < STEPS; step++)
    {
        SetType({X, Y + step, Z + 2 * step}, CELL_STAIRS_PLUS_Y);
        SetType({X, Y + step, Z + 2 * step + 1}, CELL_STAIRS_PLUS_Y + 1);
    }
    // Steps 0 to 3 lead to the foot and 4 to 7 to the top: step 3 is at y 63, four from the foot
    // and five from the top. Both cells of a step have to give the same answer.
    for (int step = 0; step < STEPS; step++)
        for (const int side : {0, 1})
            EXPECT_EQ(FindFloorNear({X, Y + step, Z + 2 * step + side}), step < STEPS / 2 ? foot : top)
                << step << " " << side;
}

TEST_F(MapOrdersTest, AClickOnTheEdgeOfThePictureMeansTheFloorBesideIt)
{
    // Both floors are walkable, so that alone must not decide. The cell at x 20 still has to give
    // way to its neighbour.
    const CellPoint edge{20, 21, 1}, inside{21, 21, 1};
    for (const CellPoint& cell : {edge, inside})
    {
        MapCell& floor = *g_lpZoneMap->grid.Edit(cell.x, cell.y, cell.z);
        floor.walkable = floor.passage = 1;
    }
    EXPECT_EQ(FindFloorNear(edge), inside);
}

TEST_F(MapOrdersTest, AFlagComesBeforeWhatLiesOnIt)
{
    const CellPoint place = Floor(7, 2);
    g_lpWorldItems->AddItem({.floor = place, .id = 34, .itemClass = ITEM_GRENADE});
    // Without the flag, the same grenade on the same floor would be taken by soldier 1.
    g_lpObjective->m_Teams.PlaceFlag(At(7, 2), 0);
    Expect("flag", PrepareOrder(Over(place), {}), POINTER_MOVE,
        MakeCommand(COMMAND_MOVE, 3, place.x, place.y, place.z));
}

TEST_F(MapOrdersTest, ChosenActionsComeBeforeEverythingElse)
{
    const CellPoint place = Floor(4, 3), west = Floor(1, 1);
    const auto choose = [](PendingAction action) { return OrderMood{.action = action}; };
    const CommandRecord shot = MakeCommand(COMMAND_FIRE_AT_GROUND, 3, PackedCell(place), 0x800 + place.z);
    Expect("fire", PrepareOrder(Over(place), choose(PendingAction::FireAtPlace)), POINTER_ORDER, shot);
    // A pause refuses the shot but lets a move through.
    g_bPaused = true;
    Expect(
        "fire in a pause", PrepareOrder(Over(place), choose(PendingAction::FireAtPlace)), POINTER_NO_WAY, {});
    Expect("go in a pause", PrepareOrder(Over(place), {}), POINTER_MOVE,
        MakeCommand(COMMAND_MOVE, 3, place.x, place.y, place.z));
    g_bPaused = false;
    Expect("call", PrepareOrder(Over(place), choose(PendingAction::CallEverybody)), POINTER_MOVE,
        MakeCommand(COMMAND_CALL_GROUP, 3, PackedCell(place), place.z));

    Soldier(0).ItemInHand = Carried(34, ITEM_GRENADE);
    // Each holds something different, so the expected commands show who was chosen: soldier 1
    // gives the medicine, soldier 0 lays the grenade down.
    Soldier(1).ItemInHand = Carried(GEAR_MEDIKIT, ITEM_MEDICINE);
    const OrderMood use = choose(PendingAction::UseItem);
    Expect("medicine for the healthy", PrepareOrder(OverUnit(0), use), POINTER_NO_WAY, {});
    Soldier(0).Health = 1;
    // The place in the command is where the patient stands, soldier 0 at column 1, row 1.
    Expect("medicine", PrepareOrder(OverUnit(0), use), POINTER_GIVE,
        MakeCommand(COMMAND_USE_HELD_ITEM, 1, PackedCell(west), west.z, 4));
    // Soldier 1 is the nearest here, but his medicine needs somebody to be given to.
    Expect("medicine where the mate was", PrepareOrder(Over(Floor(6, 2)), use), POINTER_NO_WAY, {});
    const CommandRecord laysDown =
        MakeCommand(COMMAND_LAY_OR_TAKE, 0, PackedCell(Floor(0, 3)), place.z, Soldier(0).ItemInHand);
    Expect("lay down", PrepareOrder(Over(Floor(0, 3)), use), POINTER_PLACE, laysDown);
    MapTarget hidden = Over(Floor(0, 3));
    // The mate is healthy and in front of the floor, and must not keep the item from being laid
    // there.
    hidden.unit = 1;
    Expect("lay down behind a mate", PrepareOrder(hidden, use), POINTER_PLACE, laysDown);
    Soldier(0).ItemInHand = Carried(GEAR_PRAYER_STONE, ITEM_OF_MISSION);
    Expect("lay down what the mission is about", PrepareOrder(Over(Floor(0, 3)), use), POINTER_PLACE,
        MakeCommand(COMMAND_LAY_OR_TAKE, 0, PackedCell(Floor(0, 3)), place.z, Soldier(0).ItemInHand));

    const OrderMood heal = choose(PendingAction::UseSkill);
    Expect("no healer", PrepareOrder(OverUnit(0), heal), POINTER_NO_WAY, {});
    Soldier(1).Speciality = 2;
    // A healer also needs the strength for it, so it is filled up to the full.
    Soldier(1).Skill = Soldier(1).PowerBase;
    Expect("heal", PrepareOrder(OverUnit(0), heal), POINTER_GIVE,
        MakeCommand(COMMAND_USE_SKILL_AT, 1, PackedCell(west), west.z));
    // His health is still 1 from above, so it is the kind of soldier that rules out both ways to
    // help.
    Soldier(0).SoldierKind = SOLDIER_SHADOW;
    Expect("medicine for a double", PrepareOrder(OverUnit(0), use), POINTER_NO_WAY, {});
    Expect("heal a double", PrepareOrder(OverUnit(0), heal), POINTER_NO_WAY, {});
    Expect("heal the ground", PrepareOrder(Over(place), heal), POINTER_NO_WAY, {});
    Soldier(1).Speciality = 3;
    Expect("shield", PrepareOrder(Over(place), heal), POINTER_PLACE,
        MakeCommand(COMMAND_USE_SKILL_AT, 1, PackedCell(place), place.z));
    // This is the cell above the floor, where the shield would stand.
    SetType({place.x, place.y, place.z + 1}, CELL_SOLID);
    Expect("shield in a force field", PrepareOrder(Over(place), heal), POINTER_NO_WAY, {});
}

TEST_F(MapOrdersTest, AClickHoldsTheHeartOutToAMouth)
{
    constexpr int NEST = 46;
    Start({.mission = NEST, .levelType = LEVEL_MIDTOWN_RESIDENTIAL});
    Soldier().Selected = 1;
    const CellPoint picture = g_lpSprite->GetCell(m_pLocation->m_Progress.nest);
    // The mouth is found from the picture of the nest, four cells further along x.
    const CellPoint mouth{picture.x + 4, picture.y, picture.z};
    EXPECT_EQ(PrepareOrder(Over(mouth), {}).pointer, POINTER_MOVE) << "without a heart";

    const int heart = Carried(HEART.id, HEART.itemClass);
    Soldier().Inventory[0] = heart;
    // The first click takes the heart from the pack into his hand. The next one sends him to the
    // mouth with it.
    Expect(
        "in the pack", PrepareOrder(Over(mouth), {}), POINTER_TAKE, MakeCommand(COMMAND_HOLD_ITEM, 0, heart));
    Soldier().ItemInHand = heart;
    // Where he stands is not to open under him.
    const CellPoint before = FindPlaceBeforeMouth();
    EXPECT_FALSE(IsShutMouth(before));
    const CommandRecord holdsOut = MakeCommand(COMMAND_USE_HELD_ITEM, 0, PackedCell(before), before.z, 1);
    Expect("in his hand", PrepareOrder(Over(mouth), {}), POINTER_PLACE, holdsOut);
    Expect(
        "by its key", PrepareOrder(Over(mouth), {.action = PendingAction::UseItem}), POINTER_PLACE, holdsOut);
}

// Whatever part of a bin or locker the player points at.
TEST_F(MapOrdersTest, TheMouseFindsWhatCanBeSearchedInTheCity)
{
    Start({.levelType = LEVEL_MIDTOWN_RESIDENTIAL});
    Soldier().Selected = 1;
    const MapGrid& grid = g_lpZoneMap->grid;
    int found = 0;
    for (int z = 0; z < MAP_LEVELS; z++)
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
            {
                const CellPoint cell{x, y, z};
                if (grid.GetCellType(x, y, z) != CELL_CACHE)
                    continue;
                // Three points above the middle of the floor stand for the lower, middle and upper
                // part of a bin.
                for (const int height : {4, 10, 16})
                {
                    WorldPoint at = FloorCentre(cell);
                    at.z += static_cast<float>(height);
                    const ScreenPoint pixel = WorldToPlayfield(at);
                    const auto seen = g_lpPlayfield->PickPlayfieldPixel(pixel.x, pixel.y);
                    // The level may differ, since a higher part can be seen in another cell of the
                    // same column. The order must come back to the level of the bin all the same.
                    if (!seen || seen->x != x || seen->y != y)
                        continue; // behind a house
                    found++;
                    const MapOrder order = PrepareOrder(Over(*seen), {});
                    // Has to stop the test on failure, as the lines below read a command that
                    // might not be there.
                    ASSERT_EQ(order.pointer, POINTER_SEARCH) << x << ' ' << y << ' ' << z << " at " << height;
                    EXPECT_EQ(order.command->operands[1], PackedCell(cell));
                    EXPECT_EQ(order.command->operands[2], z);
                }
            }
    // Keeps the test from passing when nothing was looked at. A bin counts up to three times, so
    // at least seven have to be seen.
    EXPECT_GT(found, 20);
}

} // namespace
