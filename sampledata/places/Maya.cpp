#include "places/JungleDesigns.h"
#include "places/MayaPlans.h"
#include "places/StoneParts.h"
#include "places/TempleDesigns.h"

// Far away, behind a door of the brood: a forest, the stone city in it, and what lies below its pyramids.

namespace
{

constexpr int FIRST_TEMPLE = 23; // the kind of point before it; below are the ways through the forest

SlotDesign DesignJungle(const SlotView& view)
{
    const Openings openings{view.sides, view.halls, view.pillars};
    const auto clearing = [&](ClearingScene scene) {
        return SlotDesign{{DesignClearing(openings, scene)}, {GROUND}};
    };
    const auto court = [&](std::initializer_list<CourtScene> scenes)
    {
        SlotDesign slot{{}, {GROUND}};
        for (const CourtScene scene : scenes)
            slot.buildings.push_back(DesignCourt(openings, scene));
        return slot;
    };
    switch (view.letter)
    {
    case '+':
    {
        SlotDesign path{{DesignPath(openings, PathScene::Plain)}, {GROUND}};
        if (view.sides == ROAD_X || view.sides == ROAD_Y)
            path.buildings.push_back(DesignPath(openings, PathScene::Stela));
        return path;
    }
    case '~':
        return {{DesignFord(openings)}, {GROUND}};
    case 'T':
        return clearing(ClearingScene::GiantTree);
    case 'h':
        return clearing(ClearingScene::StoneHead);
    case 'u':
        return clearing(ClearingScene::Huts);
    case 'q':
        return clearing(ClearingScene::Pond);
    case 'E':
        return {{DesignRing(openings)}, {}};
    case LETTER_EXIT:
        if (view.code < FIRST_TEMPLE)
            return {{DesignArch(openings, view.code)}, {}};
        return {{DesignPyramid(openings, {0, 0}, view.code)}, {}};
    case LETTER_ARRIVAL:
        return {{DesignShaft(openings, view.code)}, {}};

    // In the city.
    case 'a':
        return court({CourtScene::Altar, CourtScene::Statues});
    case 's':
        return court({CourtScene::Statues});
    case 'k':
        return court({CourtScene::Columns});
    case 't':
    {
        SlotDesign stage = court({CourtScene::Terrace});
        stage.goals = {TERRACE_TOP};
        return stage;
    }
    case 'b':
        return court({CourtScene::BallGame});
    case 'w':
        return court({CourtScene::Well});
    case 'r':
        return court({CourtScene::Houses});
    case 'X':
        return {{DesignPyramid(openings, {0, 0}, POINT_EXIT)}, {}};
    case 'B':
        return {{DesignPyramid(openings, {1, 0}, 0)}, {}};
    case 'C':
        return {{DesignPyramid(openings, {0, 1}, 0)}, {}};
    case 'D':
        return {{DesignPyramid(openings, {1, 1}, 0)}, {}};

    case '#':
    {
        SlotDesign thicket;
        for (const uint32_t seed : {0, 0, 1})
            thicket.buildings.push_back(DesignThicket(seed));
        return thicket;
    }
    default:
        return {};
    }
}

SlotDesign DesignTemple(const SlotView& view)
{
    constexpr int POINT_MATRIARCH = 57;
    constexpr int FIRST_COLOSSUS = 18; // each kind falls in its own way
    const Openings openings{view.sides, view.halls, view.pillars};
    switch (view.letter)
    {
    case '+':
        return {{DesignPassage(openings, PassageScene::Plain)}, {GROUND}};
    case '=':
        return {{DesignPassage(openings, PassageScene::Lane)}, {GROUND}};
    case 'o':
        return {{DesignBoulder(openings)}, {}};
    case 'O':
        return {{DesignBoulderPlate(openings)}, {}};
    case 'H':
        return {{DesignChamber(openings, ChamberScene::Pillars)}, {GROUND}};
    case 'U':
        return {{DesignChamber(openings, ChamberScene::Urns)}, {GROUND}};
    case 'B':
        return {{DesignChamber(openings, ChamberScene::Basin)}, {GROUND}};
    case 'I':
        return {{DesignChamber(openings, ChamberScene::Idol)}, {GROUND}};
    case 'P':
        return {{DesignChamber(openings, ChamberScene::Pillars), DesignChamber(openings, ChamberScene::Urns)},
            {GROUND}};
    case 'k':
    case 'l':
    case 'm':
        return {{DesignColossus(openings, FIRST_COLOSSUS + view.letter - 'k')}, {}};
    case 'z':
        return {{DesignMaze(openings, 0), DesignMaze(openings, 1), DesignMaze(openings, 2)}, {GROUND}};
    case 'x':
        return {{DesignAbyss(openings)}, {GROUND}};
    case 'y':
        return {{DesignSlidingBridge(openings)}, {}};
    case 'Q':
        return {{DesignPantheon(openings, POINT_MATRIARCH)}, {GROUND}};
    case LETTER_EXIT:
        return {{DesignInnermost(openings, view.code)}, {}};
    case LETTER_ARRIVAL:
        return {{DesignTempleEntry(openings, view.code)}, {}};
    case '#':
        return {{DesignMasonry()}, {}};
    default:
        return {};
    }
}

} // namespace

Scenery Jungle()
{
    return {.folders = {"external maya"},
        .look = {.ways = {"+~ThuqE10asktbwrXBCD"},
            .design = DesignJungle,
            .halls = "~ThuqEasktbwr10XBCD",
            .floors = {DesignThicket(0), DesignJungleLake()},
            .likeness = 8},
        .plans = JUNGLE_PLANS};
}

Scenery Temples()
{
    constexpr Colour DARK = {0.7f, 0.68f, 0.68f};
    constexpr std::array DIM = {DARK, DARK, DARK}; // the braziers make up for it
    return {.folders = {"internal maya"},
        .look = {.ways = {"+=oOHUBIPklmzxyQ10"},
            .design = DesignTemple,
            .halls = "HUBIPklmzxyQ10",
            .hasPillars = true,
            .floors = {DesignMasonry()},
            .likeness = 0,
            .tints = DIM},
        .plans = TEMPLE_PLANS};
}
