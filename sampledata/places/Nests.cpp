/*
 * Turns the letters of a nest's plan into models and describes five kinds of nest that share these
 * rooms. DesignNest chooses the designs for one slot, and MakeNest wraps it in a function that
 * lifts models and goals by the height of the place. Nothing but the floors is designed when a
 * Scenery is made; slots are designed when the look is asked about them. The public functions
 * differ in folders, height, colours, tints and plans.
 */
#include "places/NestDesigns.h"
#include "places/NestPlans.h"
#include "places/NestWorks.h"

#include "campaign/LevelType.h"

// Where the brood grows below the city: lairs, in which a Matriarch waits, and hives with rooms of their own
// for eggs, machines and whoever rules them.

namespace
{

// The Tetrarch, the portal and the Mind have to be earned.
Barrier BarrierBefore(const ZoneRow* zone)
{
    constexpr int PORTAL_GROUP = 4; // of creatures
    constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
    // Ways without a known zone behind them stay open. This comes first, as the tests below read
    // the zone.
    if (!zone)
        return Barrier::None;
    // Hive levels of the same type differ by their group of creatures, so both have to match. This
    // case gets a door, while the portal and the Mind below get a field.
    if (HIVES.Has(zone->levelType) && zone->monsterGroup == TETRARCH_GROUP)
        return Barrier::Door;
    const bool isPortal = HIVES.Has(zone->levelType) && zone->monsterGroup == PORTAL_GROUP;
    // Other variants of the Mind's level are entered without a barrier.
    const bool isMind = zone->levelType == LEVEL_MIND && zone->variant == 1;
    return isPortal || isMind ? Barrier::Field : Barrier::None;
}

// The second part of each result holds the levels at which missions may place their goals. GROUND
// offers the slot for that, and an empty list keeps goals out, as in rooms of machines, generators
// and eggs. A new room needs solid floor near cell (3, 3) before it may offer one.
SlotDesign DesignNest(const SlotView& view, const NestStyle& style)
{
    const Openings openings{view.sides, view.halls};
    // Makes one building for each scene named, from which the layout may take any, and offers
    // GROUND for goals. A room that needs another level has to replace the goals afterwards, as
    // the terrace does.
    const auto halls = [&](std::initializer_list<HallScene> scenes)
    {
        SlotDesign hall{{}, {GROUND}};
        for (const HallScene scene : scenes)
            hall.buildings.push_back(DesignNestHall(openings, style, scene));
        return hall;
    };
    using enum HallScene;
    switch (view.letter)
    {
    case '+':
    {
        // The plain tunnel suits bends, crossings and ends as well. Eggs and spikes are added for
        // straight ways alone, so these have three buildings to choose from.
        SlotDesign tunnel{{DesignTunnel(openings, style, TunnelScene::Plain)}, {GROUND}};
        if (view.sides == ROAD_X || view.sides == ROAD_Y)
            for (const TunnelScene scene : {TunnelScene::Eggs, TunnelScene::Spikes})
                tunnel.buildings.push_back(DesignTunnel(openings, style, scene));
        return tunnel;
    }
    case 'c':
        return {{DesignCauseway(openings, style)}, {GROUND}};
    case 'E':
        return {{DesignWayDown(openings, style)}, {}};
    case LETTER_EXIT:
        // The zone behind the exit decides on the barrier, so exits with the same openings can
        // still differ.
        return {{DesignWayOn(openings, style, view.code, BarrierBefore(view.leadsTo))}, {}};

    case LETTER_ARRIVAL:
        return {{DesignArrival(openings, style, view.code)}, {}};

    // Halls.
    case 'H':
        return halls({Eggs, Cocoons, Spikes});
    case 'e':
        return halls({Eggs, Clutch});
    case 's':
        return halls({Spikes});
    case 'o':
        return halls({Lake});
    case 'm':
        // The number of buildings depends on the openings here: eight with a wall at the back,
        // otherwise four.
        return {DesignMachineHalls(openings, style), {}};
    case 'g':
        return {{DesignGeneratorHall(openings, style, OBJECT_OF_HIVE)}, {}};
    case 'a':
        return {{DesignGeneratorHall(openings, style, OBJECT_OF_MIND)}, {}};
    case 'D':
        return {{DesignLairDoor(openings, style)}, {GROUND}};
    case 'p':
        return {{DesignPlateHall(openings, style)}, {GROUND}};
    case 'w':
        return {{DesignNicheHall(openings, style)}, {GROUND}};
    case 'B':
        return {{DesignEggHall(openings, style)}, {}};
    case 'b':
        return {{DesignShieldHall(openings, style)}, {}};
    case 't':
    {
        SlotDesign terrace = halls({Terrace});
        // The floor at the place for goals is higher here, so the level that halls has filled in
        // would lie inside the terrace.
        terrace.goals = {TERRACE};
        return terrace;
    }
    case 'Q':
        return {{DesignThrone(openings, style, Ruler::Matriarch)}, {GROUND}};
    case 'T':
        return {{DesignThrone(openings, style, Ruler::Tetrarch)}, {GROUND}};
    case 'M':
        return {{DesignMind(openings, style)}, {}};
    case 'V':
        return {{DesignSnare(openings, style)}, {}};
    case 'P':
        return {{DesignPortal(openings, style)}, {}};
    case 'G':
        return {{DesignPlagueSource(openings, style)}, {}};
    case '#':
    {
        SlotDesign rock;
        // Repeated seeds give repeated buildings, each with a number of its own. With five of seed
        // 0 and three of seed 1, an even choice among the eight takes the first shape more often.
        for (const uint32_t seed : {0, 1, 0, 1, 0, 1, 0, 0})
            rock.buildings.push_back(DesignRock(style, seed));
        return rock;
    }
    default:
        // A letter without a design gets neither buildings nor goals.
        return {};
    }
}

BlockModel Raise(BlockModel model, int levels)
{
    // The model is a copy of the caller's, so moving it leaves the original where it was.
    model.Move(0, 0, levels);
    return model;
}

// All of it stands that many levels higher than other places, which leaves room for pits.
Scenery MakeNest(const std::vector<const char*>& folders, int height, const NestStyle& style,
    const std::array<Colour, 3>& tints, std::span<const Plan> plans)
{
    // Style and height are captured by value because this function is kept in the look and called
    // long after MakeNest has returned, when the style that the caller passed is gone.
    const auto design = [style, height](const SlotView& view)
    {
        SlotDesign slot = DesignNest(view, style);
        for (BlockModel& building : slot.buildings)
            building = Raise(building, height);
        // Goals have to rise with the floor. In a lair, 5 levels up, a goal at GROUND becomes
        // GROUND + 5; without this it would lie below the floor.
        for (int& goal : slot.goals)
            goal += height;
        return slot;
    };
    // All letters of the ways are in one word, so any two of them open towards each other, while
    // rock is missing there and closes a side. The halls leave out tunnels, causeways, exits,
    // arrivals and lair doors, which keep their own walls beside a room. A new letter needs a case
    // in DesignNest and a place in these strings. The floors are lifted like the rooms.
    return {.folders = folders,
        .look = {.ways = {"+cE10HesomtQTPGMVgaBbDpw"},
            .design = design,
            .halls = "HesomtQTPGMVgaBbpw",
            .floors = {Raise(DesignFloor(style.ground.floor), height), Raise(DesignRock(style, 0), height)},
            .likeness = 5,
            .tints = tints},
        .plans = plans};
}

} // namespace

// The highest of the nests, with five levels below its usual ground. Two folders share its tiles,
// and the second tint turns them cooler by taking from red and adding to blue.
Scenery Lairs()
{
    return MakeNest({"lair", "hive-machines"}, 5,
        {.ground = {.floor = {{104, 82, 70}, Grain::Earth},
             .wall = {{104, 66, 58}, Grain::Hide},
             .top = {{64, 44, 44}, Grain::Earth},
             .liquid = {{92, 134, 52}, Grain::Water},
             .light = LIGHT_GREEN},
            .flesh = {{126, 58, 56}, Grain::Hide},
            .bone = {{160, 142, 116}, Grain::Plain},
            .glow = {{222, 150, 62}, Grain::Plain, true},
            .light = LIGHT_RED},
        {{{1, 1, 1}, {0.84f, 0.94f, 1.08f}, {1, 1, 1}}}, LAIR_PLANS);
}

// Raised by two levels. The tints give three sets of colours from the same tiles: as designed,
// bluer, and warmer. In the last, a red of 100 becomes 136 and a blue of 100 becomes 74.
Scenery Hives()
{
    return MakeNest({"hive-greenstuff"}, 2,
        {.ground = {.floor = {{94, 108, 94}, Grain::Earth},
             .wall = {{70, 104, 78}, Grain::Hide},
             .top = {{42, 62, 52}, Grain::Earth},
             .liquid = {{44, 104, 116}, Grain::Water},
             .light = LIGHT_GREEN | LIGHT_BLUE},
            .flesh = {{66, 122, 92}, Grain::Hide},
            .bone = {{158, 164, 134}, Grain::Plain},
            .glow = {{142, 236, 150}, Grain::Plain, true},
            .light = LIGHT_GREEN},
        {{{1, 1, 1}, {0.86f, 0.92f, 1.4f}, {1.36f, 1.02f, 0.74f}}}, HIVE_PLANS);
}

// Not raised at all, so goals keep the levels that DesignNest gives them.
Scenery BroodChambers()
{
    return MakeNest({"hive-fleshystuff"}, 0,
        {.ground = {.floor = {{116, 80, 80}, Grain::Earth},
             .wall = {{146, 76, 76}, Grain::Hide},
             .top = {{86, 46, 52}, Grain::Earth},
             .liquid = {{150, 132, 52}, Grain::Water},
             .light = LIGHT_GREEN | LIGHT_RED},
            .flesh = {{176, 92, 90}, Grain::Hide},
            .bone = {{186, 162, 140}, Grain::Plain},
            .glow = {{244, 196, 120}, Grain::Plain, true},
            .light = LIGHT_RED},
        {{{1, 1, 1}, {0.84f, 0.9f, 1.4f}, {1, 1, 1}}}, BROOD_PLANS);
}

// Shared by the way in and the Mind's own rooms, so that a change of colour here shows in both.
static NestStyle MindStyle()
{
    return {.ground = {.floor = {{92, 88, 112}, Grain::Earth},
                .wall = {{96, 84, 134}, Grain::Hide},
                .top = {{52, 46, 76}, Grain::Earth},
                .liquid = {{112, 46, 110}, Grain::Water},
                .light = LIGHT_RED | LIGHT_BLUE},
        .flesh = {{146, 92, 140}, Grain::Hide},
        .bone = {{168, 164, 180}, Grain::Plain},
        .glow = {{150, 206, 244}, Grain::Plain, true},
        .light = LIGHT_BLUE};
}

Scenery MindEntry()
{
    return MakeNest({"mind-entry"}, 0, MindStyle(), {{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}}}, MIND_ENTRY_PLANS);
}

// Here the floor is the lowest cell of the map, with nothing below it.
Scenery Mind()
{
    // The negative height moves rooms and goals down by one level instead of up.
    Scenery mind = MakeNest({"mind"}, -1, MindStyle(), {{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}}}, MIND_PLANS);
    // MakeNest always fills in two floors, so they are taken out afterwards. The tiles of this
    // place then begin with those of its first slot.
    mind.look.floors.clear();
    return mind;
}
