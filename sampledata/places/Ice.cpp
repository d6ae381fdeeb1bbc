/*
 * Holds the maps of the ice and turns their letters into models. Ice() hands the game the plans
 * together with DesignIce, which is asked about one slot at a time and answers with the buildings
 * that may stand there. Designs that depend on their neighbours get the sides and halls of the
 * slot, the others look the same everywhere. A new letter needs a case in DesignIce and a place in
 * the ways of Ice().
 */
#include "places/IceDesigns.h"
#include "places/Place.h"
#include "places/Snow.h"

// The ice above the harbour: long views, little cover, and crevasses that one crosses one by one.

namespace
{

// Each plan has a name, a line of text and twelve rows of twelve letters, with blanks outside the
// ring of #. Some letters only work side by side: <s> and pq are wrecks in parts and must keep
// their order. A line of ~ runs from wall to wall, so the B in it is the way across, as in
// ##~~B~~##. Each X is shut in by # and touches only a D, so one gets to it through that gate.
constexpr Plan PLANS[] = {
    {"EastIce", "A ship that has frozen in",
        {
            "   ##       ",
            "  #.r#      ",
            " #t.v.#     ",
            "#1f.r..#    ",
            "##..h..~#   ",
            " #.r<s>B.#  ",
            "  #.f..~.r# ",
            "   #r..B.E##",
            "    #..~.## ",
            "     #r~##  ",
            "      ###   ",
            "       #    ",
        }},
    {"SouthIce", "An aeroplane between two crevasses",
        {
            "   ##       ",
            "  #1##      ",
            " #.f.r#     ",
            "#..v..r#    ",
            "##~~B~~##   ",
            " #r.f..r.#  ",
            "  #.pq.h..# ",
            "   #..f.r.##",
            "    #~B~~## ",
            "     #.E##  ",
            "      ###   ",
            "       #    ",
        }},
    {"OutposttwoEW", "Huts around a radome",
        {
            "   ##       ",
            "  #P.#      ",
            " #.H.r#     ",
            "###hk.P#    ",
            "#2F..R.h#   ",
            " ##hk..vP#  ",
            "  #..H..f.# ",
            "   #.r.Q.1##",
            "    #.r..## ",
            "     #.r##  ",
            "      ###   ",
            "       #    ",
        }},
    {"OutposttwoNS", "A derrick behind a crevasse",
        {
            "   ##       ",
            "  #2##      ",
            " ##F#P#     ",
            "#P..t..#    ",
            "#.r.d..P#   ",
            " #.H..r..#  ",
            "  #~B~~B~## ",
            "   #..k.h.##",
            "    #Q.f.## ",
            "     #.1##  ",
            "      ###   ",
            "       #    ",
        }},
    {"WestDoors", "A steel door between two pairs of guns",
        {
            "   ##       ",
            "  #.r#      ",
            " #C.k.#     ",
            "##.G.r.#    ",
            "#XD...v.#   ",
            " #.G.r..f#  ",
            "  #.r.h..r# ",
            "   #.t..f1##",
            "    #..r.## ",
            "     #.r##  ",
            "      ###   ",
            "       #    ",
        }},
    {"NorthDoors", "A steel door above two bridges",
        {
            "   ##       ",
            "  ####      ",
            " ##X#r#     ",
            "#.GD.G.#    ",
            "#~B~~~B~#   ",
            " #.r.R..h#  ",
            "  #f..r..C# ",
            "   #.H.v..##",
            "    #r.f.## ",
            "     #.1##  ",
            "      ###   ",
            "       #    ",
        }},
};

SlotDesign DesignIce(const SlotView& view)
{
    // Only for designs that have to meet what lies beside them, such as crevasses, bridges and
    // gates.
    const Openings openings{view.sides, view.halls};
    switch (view.letter)
    {
    case '.':
    {
        SlotDesign snow;
        // Eight variants, one for each seed, as plain snow is the most common slot and would show
        // its repeats.
        for (uint32_t seed = 0; seed < 8; seed++)
            snow.buildings.push_back(DesignSnow(seed));
        return snow;
    }
    case 'r':
        // Several entries are variants of one slot, not parts that stand together.
        return {{DesignRidge(0), DesignRidge(1)}, {}};
    case 'f':
        return {{DesignMarkedWay()}, {}};
    case '~':
        return {{DesignCrevasse(openings)}, {}};
    case 'B':
        return {{DesignIceBridge(openings)}, {}};

    // Camps.
    case 't':
        return {{DesignTents()}, {}};
    case 'h':
        return {{DesignHut(0), DesignHut(1)}, {}};
    case 'H':
        return {{DesignStation()}, {}};
    case 'R':
        return {{DesignRadome()}, {}};
    case 'd':
        return {{DesignDerrick()}, {}};
    case 'k':
        return {{DesignFuelTanks()}, {}};
    case 'v':
        return {{DesignTractor()}, {}};

    // Wrecks.
    case '<':
        return {{DesignWreck(WreckPart::Stern)}, {}};
    case 's':
        return {{DesignWreck(WreckPart::Middle)}, {}};
    case '>':
        return {{DesignWreck(WreckPart::Bow)}, {}};
    case 'p':
        return {{DesignWreck(WreckPart::Tail)}, {}};
    case 'q':
        return {{DesignWreck(WreckPart::Wings)}, {}};

    // Ways in and out, and what opens them.
    case 'E':
        return {{DesignBroodDoor()}, {}};
    case LETTER_EXIT:
        // The code tells one exit of the plan from another, so it has to be passed on.
        return {{DesignPass(openings, view.code)}, {}};
    case 'F':
        return {{DesignFieldGate(openings)}, {}};
    case 'P':
        return {{DesignPlate(false)}, {}};
    case 'Q':
        return {{DesignPlate(true)}, {}};
    case 'C':
        return {{DesignGateControls()}, {}};
    case 'G':
        return {{DesignGuns()}, {}};
    case 'D':
        return {{DesignHarbourGate(openings)}, {}};
    case 'X':
        return {{DesignHarbourWay(openings)}, {}};

    case '#':
        // Glaciers follow the open sides, and each of the three variants gets the same ones.
        return {
            {DesignGlacier(view.sides, 0), DesignGlacier(view.sides, 1), DesignGlacier(view.sides, 2)}, {}};
    default:
        // An unknown letter gives no buildings and raises no error, so a slip in a plan shows only
        // as an empty slot.
        return {};
    }
}

} // namespace

Scenery Ice()
{
    // The first string of ways names every letter that DesignIce knows but the glacier, which
    // stands alone in the second.
    return {.folders = {"external submarine base"},
        .look = {.ways = {".rf~BthHRdkv<s>pqE1FPQCGDX", "#"},
            .design = DesignIce,
            .halls = "~BDX",
            .floors = {DesignFloor(SNOW), DesignGlacier(ROAD_X | ROAD_Y, 0), DesignOpenWater()}},
        .plans = PLANS};
}
