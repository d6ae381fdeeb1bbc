/*
 * Describes six zones of an underground harbour as plans of letters and turns each letter into
 * models. SubmarineBase hands PLANS and DesignBase over together in one Scenery, along with the
 * letters that connect and those that form halls. DesignBase then gets one slot at a time and
 * passes its openings to the room that the letter stands for. Gates and the rooms that work them
 * are designed separately and are tied together only by the gate constant they share.
 */
#include "places/HarbourRooms.h"
#include "places/Place.h"

// The harbour under the ice: one zone after the other is opened by plates, switches and courage.

namespace
{

// Every plan has twelve rows of twelve characters and the same slanted outline, with blanks
// outside it and '#' filling what is not used. Position matters: in "entrance" the digit can only
// be reached through 'g' and 'G', and in "controlroom" the switch room 'z' only across the chasm
// 'c'. Moving a letter can open a way round a gate or cut off its switch.
constexpr Plan PLANS[] = {
    {"entrance", "A hall between two guns",
        {
            "   ##       ",
            "  ####      ",
            " ######     ",
            "###E+r##    ",
            "###+#k###   ",
            " ##+hhh###  ",
            "  ##hHhgG1# ",
            "   #hhh#####",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"subpen", "A submarine between two quays",
        {
            "   ##       ",
            "  ####      ",
            " ##E+1#     ",
            "###r+###    ",
            "###jjjjj#   ",
            " ##~<u>~##  ",
            "  #jjjjjP2# ",
            "   ##p#k####",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"controlroom", "A table with half the world on it",
        {
            "   ##       ",
            "  ####      ",
            " ###t##     ",
            "##2++cz#    ",
            "####+####   ",
            " #1+C+T4##  ",
            "  ##+E##v## ",
            "   #3++A+###",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"esilo", "Six silos around the quarters",
        {
            "   ##       ",
            "  ####      ",
            " ######     ",
            "########    ",
            "####s+s##   ",
            " ###++E+##  ",
            "  #s+kr+s## ",
            "   #++++s###",
            "    #s+1### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"wsilo", "Five silos in a row",
        {
            "   ##       ",
            "  ####      ",
            " ######     ",
            "########    ",
            "###sssss#   ",
            " ##+++++##  ",
            "  #E+kr+1## ",
            "   #########",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"reactor", "A lift beside the reactor",
        {
            "   ##       ",
            "  ####      ",
            " ######     ",
            "####rkr#    ",
            "##1+++++#   ",
            " ##hhh+###  ",
            "  #hRh+L### ",
            "   hhh+E####",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
};

// No case here lists goals, so the second list is empty throughout. Where there are two models,
// they differ only in their last argument.
SlotDesign DesignBase(const SlotView& view)
{
    // Holds both the sides where the slot connects and the sides where a hall goes on, so that a
    // room can tell a doorway from open space.
    const Openings openings{view.sides, view.halls};
    switch (view.letter)
    {
    case '+':
        return {{DesignPassage(openings, false), DesignPassage(openings, true)}, {}};
    case 'r':
        return {{DesignQuarters(openings, 0), DesignQuarters(openings, 1)}, {}};
    case 'k':
        // Takes variants 2 and 3 where 'r' takes 0 and 1, so the two never look alike when they
        // lie side by side, as in both silo plans.
        return {{DesignQuarters(openings, 2), DesignQuarters(openings, 3)}, {}};
    case 'E':
        return {{DesignWayIn(openings)}, {}};
    case LETTER_EXIT:
        return {{DesignStairwell(openings, view.code)}, {}};
    case 'A':
        // The third value depends on the direction: FIRST_AIRLOCK if the slot has an opening along
        // x, otherwise one more.
        return {{DesignAirlock(openings)}, {}, FIRST_AIRLOCK + ((view.sides & ROAD_X) != 0 ? 0 : 1)};

    case 'h':
        return {{DesignGreatHall(openings)}, {}};
    case 'H':
        return {{DesignGunHall(openings)}, {}};
    case 'g':
        // The plates and the gate 'G' must name the same constant. The same holds for 'p' and 'P'
        // with GATE_OF_PEN, and for 'z' and 'T' with GATE_OF_REACTOR.
        return {{DesignGatePlates(openings, GATE_OF_ENTRANCE)}, {}};
    case 'G':
        return {{DesignGate(openings, GATE_OF_ENTRANCE)}, {}};

    case 'j':
        return {{DesignPen(openings, PenPart::Quay)}, {}};
    case '~':
        return {{DesignPen(openings, PenPart::Water)}, {}};
    case '<':
        // Stern, tower and bow have to follow each other as "<u>" in a plan, since each slot holds
        // only its own third of the submarine.
        return {{DesignPen(openings, PenPart::Stern)}, {}};
    case 'u':
        return {{DesignPen(openings, PenPart::Tower)}, {}};
    case '>':
        return {{DesignPen(openings, PenPart::Bow)}, {}};
    case 'p':
        return {{DesignGatePlates(openings, GATE_OF_PEN)}, {}};
    case 'P':
        return {{DesignGate(openings, GATE_OF_PEN)}, {}};

    case 'C':
        return {{DesignControlRoom(openings)}, {}};
    case 'c':
        return {{DesignChasm(openings)}, {}};
    case 'z':
        return {{DesignSwitchRoom(openings, GATE_OF_REACTOR)}, {}};
    case 'T':
        return {{DesignGate(openings, GATE_OF_REACTOR)}, {}};
    case 't':
        // This room and 'v' have numbers of their own, which no gate letter here uses.
        return {{DesignSwitchRoom(openings, 8)}, {}};
    case 'v':
        return {{DesignSwitchRoom(openings, 9)}, {}};

    case 's':
        return {{DesignSilo(openings)}, {}};
    case 'R':
        return {{DesignReactorCore(openings)}, {}};
    case 'L':
        return {{DesignLift(openings)}, {}};
    case '#':
        // Rock takes no openings, as '#' is not among the connecting letters.
        return {{DesignHarbourRock()}, {}};
    default:
        return {};
    }
}

} // namespace

Scenery SubmarineBase()
{
    // A new kind of room needs its letter in ways as well as a case in DesignBase, and in halls
    // too if it should merge with its neighbours. The passage among the floors is given all sides
    // in both masks because it belongs to no slot.
    return {.folders = {"internal submarine base"},
        .look = {.ways = {"+rkE1AhHgGj~<u>pPCczTtvsRL"},
            .design = DesignBase,
            .halls = "hHRj~<u>",
            .floors = {DesignPassage({ROAD_X | ROAD_Y, ROAD_X | ROAD_Y}, false), DesignHarbourRock()},
            .likeness = 6},
        .plans = PLANS};
}
