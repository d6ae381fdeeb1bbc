/*
 * Gathers the scenery of the places into one list. It is built on the first call and lives until
 * the program ends, so callers share the same vector by reference.
 */
#include "places/Place.h"

const std::vector<Scenery>& AllScenery()
{
    static const std::vector<Scenery> PLACES = {
        UptownHomes(),
        UptownShops(),
        MidtownHomes(),
        MidtownShops(),
        SlumShops(),
        SlumHomes(),
        Steelworks(),
        ChemicalWorks(),
        Docks(),
        Headquarters(),
        CommandPost(),
        Laboratory(),
        Lairs(),
        Hives(),
        BroodChambers(),
        Sewers(),
        MindEntry(),
        Mind(),
        Jungle(),
        Temples(),
        Monastery(),
        MonasteryHalls(),
        Ice(),
        Ships(),
        SubmarineBase(),
    };
    return PLACES;
}
