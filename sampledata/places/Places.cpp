#include "places/Place.h"

const std::vector<Scenery>& AllScenery()
{
    static const std::vector<Scenery> PLACES = {
        UptownHomes(),
        MidtownHomes(),
        MidtownShops(),
        Steelworks(),
        ChemicalWorks(),
        Docks(),
    };
    return PLACES;
}
