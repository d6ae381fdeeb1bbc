/*
 * Lists the files that the headquarters can show and keeps track of which are open and which are
 * new. ListPersonnelFiles builds the whole table from the campaign, the roster and the mission
 * count on each call. An entry's place in its list is its number everywhere: MakeFileAvailable,
 * NoteFileRead and MemberOfFile rely on it, so the order of the names below must hold. New files
 * wait in m_NewFiles from MakeFileAvailable until NoteFileRead takes them out.
 */
#include "campaign/PersonnelFiles.h"

#include "campaign/Roster.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <string_view>

namespace
{

// The place of a name is also the place of its flag in m_IntelligenceFiles. A name put in the
// middle would shift the flags of all that follow.
constexpr std::string_view INTELLIGENCE[] = {"Intelindex.txt", "Start/I-200.txt", "Start/I-201.txt",
    "Start/I-202.txt", "Start/I-203.txt", "Start/I-203a.txt", "Start/I-203b.txt", "Start/I-203c.txt",
    "Start/I-203d.txt", "Start/I-203e.txt", "Start/I-204.txt", "Start/I-204a.txt", "Start/I-204b.txt",
    "Start/I-204c.txt", "Start/I-204d.txt", "Start/I-205.txt", "Start/I-206.txt", "Start/I-207.txt",
    "Start/I-208.txt", "Characters/I-241.txt", "Characters/I-242.txt", "Characters/I-243.txt",
    "Characters/I-244.txt", "Characters/I-245.txt", "Characters/I-246.txt", "Characters/I-247.txt",
    "Characters/I-248.txt", "Stage 1/I-211.txt", "Stage 1/I-212.txt", "Stage 1/I-213.txt",
    "Stage 1/I-214.txt", "Stage 1/I-215.txt", "Stage 1/I-216.txt", "Stage 1/I-217.txt", "Stage 2/I-220.txt",
    "Stage 2/I-221.txt", "Stage 2/I-222.txt", "Stage 2/I-223.txt", "Stage 2/I-224.txt", "Stage 2/I-225.txt",
    "Stage 2/I-226.txt", "Stage 2/I-227.txt", "Stage 3/I-230.txt", "Stage 3/I-231.txt", "Stage 3/I-232.txt",
    "Stage 4/I-250.txt", "Stage 4/I-251.txt", "Stage 4/I-252.txt", "Stage 4/I-253.txt", "Stage 4/I-254.txt",
    "Stage 4/I-255.txt", "Stage 5/I-260.txt", "Characters/I-249.txt"};
constexpr std::string_view CREATURES[] = {"EnemyIndex.txt", "Brood Creatures/Initiate1.txt",
    "Brood Creatures/Initiate2.txt", "Brood Creatures/Initiate Dev.txt", "Brood Creatures/Kindred1.txt",
    "Brood Creatures/Kindred2.txt", "Brood Creatures/Kindred Dev.txt", "Brood Creatures/Satyr1.txt",
    "Brood Creatures/Satyr2.txt", "Brood Creatures/Satyr Dev.txt", "Brood Creatures/Spawn1.txt",
    "Brood Creatures/Spawn2.txt", "Brood Creatures/Spawn Dev.txt", "Brood Creatures/Titan1.txt",
    "Brood Creatures/Titan2.txt", "Brood Creatures/Titan Dev.txt"};
// List reads one flag for each name, so a longer list of names would read past the flags.
static_assert(std::size(INTELLIGENCE) == std::tuple_size_v<decltype(CCampaign::m_IntelligenceFiles)>);
static_assert(std::size(CREATURES) == std::tuple_size_v<decltype(CCampaign::m_CreatureFiles)>);

// The eight who start the campaign, in the order of their files.
constexpr int CHARACTERS[] = {7, 1, 6, 4, 5, 3, 2, 8};

// Both spans must be equally long. Files that are not available are listed too, so that entry
// numbers do not change when one opens.
std::vector<PersonnelFileEntry> List(
    std::span<const std::string_view> files, std::span<const uint8_t> available)
{
    std::vector<PersonnelFileEntry> entries;
    for (size_t i = 0; i < files.size(); i++)
        entries.push_back({std::string(files[i]), available[i] != 0});
    return entries;
}

// The order must fit RECRUITS_FILE and FIRST_HIRED_FILE: the index is 0, the starting characters
// are 1 to 8, the recruits 9, and the hired ones follow from 10.
std::vector<PersonnelFileEntry> ListTeam()
{
    std::vector<PersonnelFileEntry> entries{{"Charindex.txt", true}};
    const auto add = [&entries](int member, auto&& fileOf)
    {
        // Members are counted from 0 in the roster, but their ids from 1. Without a record the
        // entry stays, with an empty name, to keep the later ones in place.
        const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
        entries.push_back({record ? fileOf(record->m_szName) : std::string(), !IsMemberGone(member)});
    };
    // The file is named after the first word of the member's name; a name without a space is used
    // whole.
    for (const int id : CHARACTERS)
        add(id - 1,
            [](const std::string& name) { return "Characters/" + name.substr(0, name.find(' ')) + ".txt"; });
    entries.push_back({"Characters/Recruits.txt", true});
    for (int member = CCharacterDatabase::FILE_CHARACTERS; member < CGameState::MEMBERS; member++)
        add(member, [](const std::string& name) { return name; });
    return entries;
}

std::vector<PersonnelFileEntry> ListMissions()
{
    constexpr int MOST_FILES = 256;
    std::vector<PersonnelFileEntry> entries;
    for (int i = 0; i < std::min(g_lpGameState->m_nMissionCount, MOST_FILES); i++)
        entries.push_back({"Mission " + std::to_string(i + 1), true});
    return entries;
}

} // namespace

PersonnelFileTable ListPersonnelFiles()
{
    return {List(INTELLIGENCE, g_lpCampaign->m_IntelligenceFiles), ListTeam(),
        List(CREATURES, g_lpCampaign->m_CreatureFiles), ListMissions()};
}

// The reverse of the order in ListTeam. Entry 1 is id 7 and thus member 6; entry 10 is the first
// member after the starting characters.
int MemberOfFile(int entry)
{
    if (entry >= FIRST_HIRED_FILE)
        return CCharacterDatabase::FILE_CHARACTERS + entry - FIRST_HIRED_FILE;
    return entry >= 1 && entry <= std::ssize(CHARACTERS) ? CHARACTERS[entry - 1] - 1 : -1;
}

// Any group but the intelligence is taken for the creatures, and the entry is not checked, so it
// must be a valid place in that group's list.
void MakeFileAvailable(PersonnelGroup group, int entry, bool force)
{
    CCampaign& campaign = *g_lpCampaign;
    const bool isIntelligence = group == INTELLIGENCE_FILES;
    uint8_t& isAvailable =
        isIntelligence ? campaign.m_IntelligenceFiles[entry] : campaign.m_CreatureFiles[entry];
    // A file that is already open is not announced again, nor does it use up the file of the day.
    if (isAvailable || (isIntelligence && campaign.m_bFileOfTheDay && !force))
        return;
    isAvailable = 1;
    // A forced file counts as well: after it, an unforced one is refused until the flag is
    // cleared.
    if (isIntelligence)
        campaign.m_bFileOfTheDay = 1;
    // When the list is full the file still opens, but nothing points it out. The section is stored
    // instead of the group, as NoteFileRead compares sections.
    if (campaign.m_NewFiles.size() < CCampaign::MAX_NEW_FILES)
        campaign.m_NewFiles.push_back({SectionOfGroup(group), entry});
}

void NoteFileRead(FileSection section, int entry)
{
    std::erase(g_lpCampaign->m_NewFiles, NewFile{section, entry});
}
