#include "places/MonasteryDesigns.h"
#include "places/MonasteryPlans.h"

// Far away, behind another door: a monastery on a mountain, and the halls in which it keeps something asleep.

namespace
{

constexpr int GATE_OF_FOUR = 1; // opens when all plates are down

SlotDesign DesignYards(const SlotView& view)
{
    const Openings openings{view.sides, view.halls, view.pillars};
    const auto yard = [&](YardScene scene) {
        return SlotDesign{{DesignCloister(openings, scene)}, {GROUND}};
    };
    const auto upper = [&](BlockModel model)
    {
        LiftYard(model, view.sides);
        return SlotDesign{{std::move(model)}, {GROUND + UPPER_YARD}};
    };
    switch (view.letter)
    {
    case '+':
        return {{DesignSnow(openings, SnowScene::Path)}, {GROUND}};
    case 'c':
        return {{DesignSnow(openings, SnowScene::Cairn)}, {GROUND}};
    case 'n':
        return {{DesignSnow(openings, SnowScene::Pines)}, {GROUND}};
    case 'o':
    case 'p':
        return {{DesignSnow(openings, SnowScene::FrozenPond)}, {GROUND}};
    case '~':
        return {{DesignGorge(openings)}, {GROUND}};
    case 'E':
        return {{DesignLanding(openings)}, {}};
    case LETTER_EXIT:
        return {{DesignWayGate(openings, view.code)}, {}};
    case '#':
        return {{DesignSlope(openings)}, {}};

    case 'v':
        return yard(YardScene::Wheels);
    case 's':
        return yard(YardScene::Stupas);
    case 'h':
        return yard(YardScene::Cells);
    case 'g':
        return yard(YardScene::Garden);
    case 'q':
        return yard(YardScene::Plate);
    case 'k': // once on a map, as statues come in an order of their own
        return yard(YardScene::Guardians);
    case 'b':
        return {{DesignBellTower(openings)}, {}};
    case 'G':
        return {{DesignBarrier(openings, GATE_OF_FOUR)}, {}};
    case '^':
        return {{DesignSteps(openings, false)}, {}};
    case '<':
        return {{DesignSteps(openings, true)}, {}};

    // Above them.
    case 'V':
        return upper(DesignCloister(openings, YardScene::Wheels));
    case 'S':
        return upper(DesignCloister(openings, YardScene::Stupas));
    case 'H':
        return upper(DesignCloister(openings, YardScene::Cells));
    case 'A':
        return upper(DesignCloister(openings, YardScene::Garden));
    case 'X':
        return upper(DesignHighGate(openings, POINT_EXIT));
    default:
        return {};
    }
}

SlotDesign DesignHalls(const SlotView& view)
{
    const Openings openings{view.sides, view.halls, view.pillars};
    const auto hall = [&](HallOfMonks scene) {
        return SlotDesign{{DesignMonksHall(openings, scene)}, {GROUND}};
    };
    switch (view.letter)
    {
    case '+':
        return {{DesignGallery(openings)}, {GROUND}};
    case 'p':
        return hall(HallOfMonks::Pillars);
    case 'c':
        return hall(HallOfMonks::Candles);
    case 'l':
        return hall(HallOfMonks::Library);
    case 'w':
        return hall(HallOfMonks::Wheels);
    case 'h':
        return hall(HallOfMonks::Statue);
    case 's':
        return hall(HallOfMonks::Store);
    case 'g':
        return {{DesignEngine(openings)}, {}};
    case 't':
        return {{DesignTotem(openings)}, {}};
    case 'F':
        return {{DesignVeil(openings)}, {}};
    case 'Q':
        return {{DesignSleeper(openings)}, {}};
    case 'O':
        return {{DesignHermitage(openings)}, {}};
    case 'E':
        return {{DesignStart(openings)}, {}};
    case LETTER_EXIT:
        return {{DesignDoorway(openings, view.code)}, {}};
    case 'K':
        return {{DesignArmoury(openings, {0, 0})}, {}};
    case 'L':
        return {{DesignArmoury(openings, {1, 0})}, {}};
    case 'M':
        return {{DesignArmoury(openings, {0, 1})}, {}};
    case 'N':
        return {{DesignArmoury(openings, {1, 1})}, {}};
    case '#':
        return {{DesignBedrock()}, {}};
    default:
        return {};
    }
}

// Higher than elsewhere: the shelves of the old weapons have their places.
SlotDesign DesignHighHalls(const SlotView& view)
{
    constexpr Material GROUND_BELOW = {{40, 34, 34}, Grain::Earth};
    constexpr int HIGHER = 2;
    SlotDesign slot = DesignHalls(view);
    for (BlockModel& building : slot.buildings)
    {
        building.Move(0, 0, HIGHER);
        building.AddCells(-1, -1, 0, BlockModel::SIZE, BlockModel::SIZE, HIGHER - 1, GROUND_BELOW);
    }
    for (int& goal : slot.goals)
        goal += HIGHER;
    return slot;
}

} // namespace

Scenery Monastery()
{
    return {.folders = {"oriental external"},
        .look = {.ways = {"+cnop~E1vshgqkbG^<", "VSHAX^<", "#"},
            .design = DesignYards,
            .halls = "cnop~E1vshgqkbGVSHAX^<#",
            .hasPillars = true,
            .floors = {DesignSlope(EVERYWHERE)},
            .likeness = 12},
        .plans = MOUNTAIN_PLANS};
}

Scenery MonasteryHalls()
{
    constexpr Colour DARK = {0.72f, 0.7f, 0.72f};
    constexpr std::array DIM = {DARK, DARK, DARK}; // the candles make up for it
    return {.folders = {"oriental internal"},
        .look = {.ways = {"+pclwhsgtFQOE1KLMN"},
            .design = DesignHighHalls,
            .halls = "pclwhsgtFQOE1KLMN",
            .hasPillars = true,
            .floors = {},
            .likeness = 0,
            .tints = DIM},
        .plans = MONKS_PLANS};
}
