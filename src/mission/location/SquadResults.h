#pragma once

// How the squad fared and what it carries becomes the campaign's, whenever it leaves a location: wounds, kits
// and finds. Whoever goes on to another place is given full magazines.
void RecordSquadResults(bool goesOn);
