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

// Where the headquarters show them, beside the descriptions of all weapons and equipment.
enum FileSection : int32_t
{
    CREATURE_SECTION,
    THING_SECTION,
    INTELLIGENCE_SECTION,
    MISSION_SECTION,
    TEAM_SECTION,
    FILE_SECTIONS
};
// The group that follows the last PersonnelGroup is that of things.
constexpr FileSection SectionOfGroup(int group)
{
    constexpr std::array SECTIONS = {
        INTELLIGENCE_SECTION, TEAM_SECTION, CREATURE_SECTION, MISSION_SECTION, THING_SECTION};
    return SECTIONS[group];
}

struct PersonnelFileEntry
{
    std::string m_szFile; // below "data/levels/text/files/"; of a recruit his name, of a mission its title
    bool m_bAvailable = false;
};
using PersonnelFileTable = std::array<std::vector<PersonnelFileEntry>, PERSONNEL_GROUPS>;

// As the campaign stands now.
PersonnelFileTable ListPersonnelFiles();

// The files of the team: an index, those who start the campaign, the recruits, whoever has been hired.
constexpr int RECRUITS_FILE = 9;
constexpr int FIRST_HIRED_FILE = 10;
// Whose file of the team's section it is, as a place in the roster; -1 for the index and the recruits.
int MemberOfFile(int entry);

// Opens a file of the intelligence or the creatures and points it out. There is one new file of intelligence
// a day, unless it is forced.
void MakeFileAvailable(PersonnelGroup group, int entry, bool force = false);
// It has been read: nothing points it out any more.
void NoteFileRead(FileSection section, int entry);
