#pragma once

#include "campaign/Campaign.h"

#include <array>
#include <string>
#include <vector>

// The files that the headquarters keep on the brood, its creatures, the team and the missions, by section.
enum PersonnelGroup : int32_t
{
    INTELLIGENCE_FILES,
    TEAM_FILES,
    CREATURE_FILES,
    MISSION_FILES,
    PERSONNEL_GROUPS
};

struct PersonnelFileEntry
{
    std::string m_szFile; // below "data/levels/text/files/"; of a recruit his name, of a mission its title
    bool m_bAvailable = false;
};
using PersonnelFileTable = std::array<std::vector<PersonnelFileEntry>, PERSONNEL_GROUPS>;

// As the campaign stands now.
PersonnelFileTable ListPersonnelFiles();

// Opens a file of the intelligence or the creatures and points it out. There is one new file of intelligence
// a day, unless it is forced.
void MakeFileAvailable(PersonnelGroup group, int entry, bool force = false);
