/*
 * Turns the letters of a plan into tile models for two works that share plans and designs but have
 * their own folder and style. Steelworks and ChemicalWorks each fill a WorksStyle and hand it to
 * MakeWorks, which puts a function into the look of the scenery. Given a slot, that function has
 * DesignWorks pick the models by letter and, for some letters, by the open sides or the mission. A
 * new letter therefore needs both a place in PLANS and a case in DesignWorks.
 */
#include "places/Place.h"
#include "places/WorksDesigns.h"

#include "campaign/MissionNumber.h"

// Two kinds of works: one melts, the other boils. Fights go over and under the catwalks of open halls.

namespace
{

// Twelve rows of twelve letters, x along a row and y down the rows. Each plan has two E, two S and
// at least one H. Drains and rails run along x, so ~ and = belong in rows, and a B needs a lane
// above and below it because its road runs along y only.
constexpr Plan PLANS[] = {
    {"", "A furnace between two halls",
        {
            "   wt       ",
            "  wt++      ",
            " y++E++     ",
            "x+HH+w+t    ",
            "++HH+bS+w   ",
            " +HH+++++x  ",
            "  +S++HHH+# ",
            "   +w+HHH+##",
            "    +y+E+## ",
            "     x+t##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "One long rolling mill",
        {
            "   wt       ",
            "  y++x      ",
            " w+E+t+     ",
            "+++++++w    ",
            "xHHHHHHH+   ",
            " HHHHHHH+w  ",
            "  +S+++S+++ ",
            "   w+t+b++##",
            "    x++E+## ",
            "     wyt##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "Two bridges over what flows out of the furnaces",
        {
            "   ww       ",
            "  +yt+      ",
            " x+E++w     ",
            "w+HH+S+x    ",
            "y+HH+++y+   ",
            " ~~~B~~~B~  ",
            "  +++HHH+++ ",
            "   +SHHH++##",
            "    w+E+t## ",
            "     yx+##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "Rows of wagons",
        {
            "   wt       ",
            "  w++y      ",
            " x+E+++     ",
            "======+w    ",
            "+S+++++++   ",
            " =====+===  ",
            "  ++g+++S++ ",
            "   =+====+##",
            "    +HHE+## ",
            "     HHw##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "A cooling tower among tanks",
        {
            "   tw       ",
            "  w+tx      ",
            " t+E+t+     ",
            "x+tt+xS+    ",
            "+Sxw+tx+t   ",
            " ++++++++w  ",
            "  +tct+HH+# ",
            "   x+x+HH+##",
            "    t+E++## ",
            "     wxt##  ",
            "      w##   ",
            "       #    ",
        }},
    {"", "Cranes over heaps of ore",
        {
            "   yw       ",
            "  w+gy      ",
            " y+E+g+     ",
            "y+ggg+yx    ",
            "+Syyy+++w   ",
            " +++++HH+y  ",
            "  w+gyHHg+# ",
            "   +ggg+S+##",
            "    y+E+y## ",
            "     ywy##  ",
            "      y##   ",
            "       #    ",
        }},
};

// Only a lane that runs straight through gets the three scenes. Bends, crossings and dead ends
// equal neither ROAD_X nor ROAD_Y and get one plain model.
SlotDesign DesignLanes(int sides)
{
    SlotDesign lane{{}, {GROUND}};
    if (sides == ROAD_X || sides == ROAD_Y)
        for (const LaneScene scene : {LaneScene::Drums, LaneScene::Goods, LaneScene::Brood})
            lane.buildings.push_back(DesignLane(sides, scene));
    else
        lane.buildings.push_back(DesignLane(sides, LaneScene::Plain));
    return lane;
}

SlotDesign DesignWorks(const SlotView& view, const WorksStyle& style)
{
    switch (view.letter)
    {
    case '+':
        return DesignLanes(view.sides);
    case 'E':
        return {{DesignWorksEntry(view.sides)}, {}};
    case 'H':
        // In that mission plates of other numbers don't work.
        return {{DesignHall(view.sides, style, view.mission != MISSION_TWO_SWITCHES)}, {GROUND}};
    // The seeds only swap which panes are lit. The level is that of the roof in DesignStore, so
    // the two must change together.
    case 'w':
        return {{DesignStore(style, 0), DesignStore(style, 1)}, {GROUND + STOREY}};
    case 'b':
        return {{DesignFurnace(style)}, {}};
    case 'c':
        return {{DesignCoolingTower()}, {}};
    case 'g':
        return {{DesignGantry(style)}, {GROUND}};
    case 't':
        return {{DesignTanks(style)}, {GROUND}};
    case 'y':
        return {{DesignHeaps(style)}, {GROUND}};
    case 'x':
        return {{DesignPipes(style)}, {GROUND}};
    // Seed 1 puts its wagon on the track nearer to y 0, seeds 0 and 2 on the other one.
    case '=':
        return {{DesignRails(style, 0), DesignRails(style, 1), DesignRails(style, 2)}, {GROUND}};
    case '~':
        return {{DesignDrain(style)}, {}};
    case 'B':
        return {{DesignDrainBridge(style)}, {GROUND}};
    // The reverse of the test for H: in MISSION_TWO_SWITCHES the plate lies here and halls have no
    // shutters, otherwise halls have them and there is no plate here.
    case 'S':
        return {{DesignControls(style, view.mission == MISSION_TWO_SWITCHES)}, {}};
    case '#':
        return {{DesignFencedLand()}, {}};
    default:
        return {};
    }
}

Scenery MakeWorks(const char* folder, const WorksStyle& style)
{
    // The style is captured by value, because the function outlives this call and the callers pass
    // a temporary. The floors repeat the grounds that the designs lay, such as the gravel under
    // rails.
    return {.folders = {folder},
        .look = {.ways = {"+EB", "H"},
            .design = [style](const SlotView& view) { return DesignWorks(view, style); },
            .floors = {DesignYard(), DesignFloor(LANE), DesignFloor(style.floor), DesignFloor(Look::GRAVEL),
                DesignFloor(Look::GRASS)},
            .missionLetters = "SH"},
        .plans = PLANS};
}

} // namespace

Scenery Steelworks()
{
    return MakeWorks("industrial steelworks", {.wall = {{128, 84, 66}, Grain::Bricks},
                                                  .frame = {{72, 76, 82}, Grain::Metal},
                                                  .floor = {{88, 84, 82}, Grain::Concrete},
                                                  .paint = {70, 104, 118},
                                                  .goods = {{255, 132, 42}, Grain::Flesh, true},
                                                  .light = LIGHT_RED,
                                                  .isFoundry = true});
}

Scenery ChemicalWorks()
{
    // isFoundry keeps its default here, so that DesignFurnace, AddLine, AddCoils and DesignHeaps
    // build their other variant.
    return MakeWorks("industrial general", {.wall = {{122, 134, 136}, Grain::Panels},
                                               .frame = {{84, 92, 96}, Grain::Metal},
                                               .floor = {{98, 106, 106}, Grain::Tiles},
                                               .paint = {178, 122, 50},
                                               .goods = {{42, 96, 78}, Grain::Water, true},
                                               .light = LIGHT_GREEN | LIGHT_BLUE});
}
