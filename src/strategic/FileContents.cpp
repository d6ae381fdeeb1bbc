/*
 * Lists the files of a section that may be read and turns one of them into a title, a text and
 * something to show on the stage. ListFiles gives the entries; LoadFile hands one of them to the
 * loader of its section and then adds the stage and the picture of an index. Things are numbered
 * by kind, the other sections by position in the list of personnel files. INDEX_WITHOUT_FILE is
 * neither, so it has to be dealt with before an entry is used to look something up.
 */
#include "strategic/FileContents.h"

#include "campaign/CampaignTexts.h"
#include "campaign/Depot.h"
#include "campaign/PersonnelTexts.h"

#include <algorithm>
#include <array>

namespace
{

constexpr std::string_view FOLDER = "data/levels/text/files/";
constexpr std::string_view PICTURES = "Interface/files screen/";

// Inverts SectionOfGroup by trying the groups from 0 upwards. The loop has no other end, so ask
// only for a section that some group leads to; ListFiles and LoadFile turn things aside before
// they come here.
PersonnelGroup GroupOfSection(FileSection section)
{
    int group = 0;
    while (SectionOfGroup(group) != section)
        group++;
    return static_cast<PersonnelGroup>(group);
}

std::string MissionName(int mission)
{
    return "Mission " + std::to_string(mission + 1);
}

// --- Creatures

// Two files on how it fights, then what the laboratory has made of it.
constexpr int FILES_OF_CREATURE = 3;

// Entry 0 is the index, and each creature owns three entries after it: 1 to 3 belong to creature
// 0, 4 to 6 to creature 1. LoadFile sets the stage of the section first, and this replaces it.
void ShowCreature(int entry, FileContents& file)
{
    constexpr int FIRST_APPEARANCE = 22;
    constexpr std::array REMEDIES = {151, 153, 40, 154, 152}; // pieces of equipment

    const int creature = std::max(entry - 1, 0) / FILES_OF_CREATURE;
    // The creatures' headers must follow InitiateHeader in HqPicture without a gap, in the order
    // of their files.
    file.stage = static_cast<HqPicture>(static_cast<int>(HqPicture::InitiateHeader) + creature);
    // The first two files of a creature show a model, the third a picture. The integer division
    // leaves no hole for the third: entries 1 and 2 give 22 and 23, entries 4 and 5 give 24 and
    // 25, while entry 3 shows equipment 151.
    if (entry % FILES_OF_CREATURE != 0)
        file.appearance = FIRST_APPEARANCE + entry * 2 / FILES_OF_CREATURE;
    else if (entry != 0)
        file.picture =
            std::string(PICTURES).append("Weapons/Equipment").append(std::to_string(REMEDIES[creature]));
}

// --- Things

bool IsThingKnown(int kind)
{
    const KitItem item = ThingOfKind(kind).item;
    // A thing with negative availability stays hidden unless the store still holds some of it.
    return IsClassOfKits(item.m_nClass) && (g_lpCampaign->m_ItemAvailability[kind] >= 0 || StockOf(item) > 0);
}

// Lines that were left out leave a gap.
void CloseGaps(std::string& text)
{
    // Each pass takes one newline out of the first run of three, until no run is longer than two.
    // Five in a row take three passes.
    constexpr std::string_view GAP = "\n\n\n";
    for (size_t at = text.find(GAP); at != std::string::npos; at = text.find(GAP))
        text.erase(at, 1);
}

int CountThings()
{
    const size_t count = g_lpCharacterDatabase->m_Weapons.size() + g_lpCharacterDatabase->m_Equipment.size();
    // A kind also serves as an index into m_ItemAvailability, hence the cap.
    return std::min(static_cast<int>(count), CCampaign::ITEM_KINDS);
}

FileContents LoadThing(int kind)
{
    struct Model
    {
        int id;
        int appearance;
    };
    constexpr Model MODELS[] = {{170, 17}, {171, 2}, {172, 18}, {173, 19}, {174, 21}, {175, 20}};
    constexpr size_t INDEX_TITLE = 7;

    // Must come before ThingOfKind, where -1 would turn into a huge unsigned number and reach far
    // outside the tables.
    if (kind == INDEX_WITHOUT_FILE)
    {
        KeyedText index = LoadKeyedText(std::string(FOLDER) + "weaponindex.txt", 0, {}, TextLinks::Things);
        CloseGaps(index.body);
        const std::string title = TextAt(g_CampaignTexts.backTexts, INDEX_TITLE);
        return {.title = title.empty() ? index.title : title, .text = std::move(index.body)};
    }
    const ThingRecord thing = ThingOfKind(kind);
    FileContents file{.title = std::string(thing.name), .text = std::string(thing.description)};
    // The ids in MODELS are those of equipment. A weapon with the same id still gets its picture,
    // and an id below 10 is padded: weapon 7 is shown by Weapons/Weapon07.
    const auto* const model = std::ranges::find(MODELS, thing.item.m_nId, &Model::id);
    if (!thing.isWeapon && model != std::end(MODELS))
        file.appearance = model->appearance;
    else
        file.picture = std::string(PICTURES)
                           .append(thing.isWeapon ? "Weapons/Weapon" : "Weapons/Equipment")
                           .append(thing.item.m_nId < 10 ? "0" : "")
                           .append(std::to_string(thing.item.m_nId));
    return file;
}

// --- Missions

KeyedText LoadPapers(int mission)
{
    // Missions count from 0 here but from 1 in the names of their papers: mission 0 is read from
    // mission1.txt.
    return LoadKeyedText(
        g_lpGameState->m_szSaveFolder + "Briefings/mission" + std::to_string(mission + 1) + ".txt");
}

// The first sentence of the briefing, which follows the city's code.
std::string TellJob(int mission)
{
    constexpr std::string_view GAP = "\n\n";
    const std::string papers = LoadPapers(mission).body;
    // In "\nAB\n\nGo in. Wait." the code starts at 1, the gap at 3 and the sentence at 5, which
    // gives "Go in." and a newline. Without a code or a gap there is no sentence to tell; without
    // an end mark the rest of the text is taken.
    const size_t code = papers.find_first_not_of('\n');
    const size_t gap = papers.find(GAP, code);
    if (code == std::string::npos || gap == std::string::npos)
        return {};
    const size_t start = gap + GAP.size();
    const size_t end = papers.find_first_of(".?!\n", start);
    return papers.substr(start, end == std::string::npos ? end : end + 1 - start) + '\n';
}

FileContents LoadMission(int mission)
{
    if (mission == INDEX_WITHOUT_FILE)
    {
        FileContents index{.title = "Missions"};
        // Newest first. A link is written as @, a letter for the group, a letter for the index and
        // the visible words in brackets, so mission 2 gets the letter C and reads "Mission 3".
        for (int i = g_lpGameState->m_nMissionCount - 1; i >= 0; i--)
            index.text.append("@")
                .append(1, static_cast<char>('a' + MISSION_FILES))
                .append(1, static_cast<char>('A' + i))
                .append("[" + MissionName(i) + "]\n")
                .append(TellJob(i));
        if (index.text.empty())
            index.text = "The papers of every mission are kept here. There are none yet.\n";
        return index;
    }
    KeyedText report = LoadPapers(mission);
    if (report.title.empty())
        report = {MissionName(mission), "Nobody has kept the papers of this mission.\n"};
    return {.title = std::move(report.title), .text = std::move(report.body)};
}

// --- Team

FileContents LoadMember(int entry, const std::string& path)
{
    PersonnelTexts texts = BuildPersonnelTexts();
    if (entry == RECRUITS_FILE && texts.recruits.empty())
        texts.recruits = "Nobody is waiting.\n";
    const std::string recruits[] = {"", texts.recruits};
    // The first file and those after RECRUITS_FILE are composed from the state of the campaign.
    // The list of recruits is a file on disk that is given the composed text as insert 1, and the
    // rest are plain files.
    KeyedText text = entry == 0 || entry > RECRUITS_FILE ? texts.team[entry]
                     : entry == RECRUITS_FILE            ? LoadKeyedText(path, 0, recruits)
                                                         : LoadKeyedText(path);
    FileContents file{.title = std::move(text.title), .text = std::move(text.body)};
    // MemberOfFile counts from 0 with -1 for nobody, while GetMemberById counts from 1.
    if (const int member = MemberOfFile(entry); member != -1)
        file.picture = std::string(PICTURES) + "portraits/" +
                       g_lpCharacterDatabase->GetMemberById(member + 1)->PortraitName();
    return file;
}

} // namespace

// Weapons come first and equipment follows: with 10 weapons, kind 12 is equipment 2. The kind is
// not checked, so it must lie within the two tables together. Name and description are views into
// the database, not copies.
ThingRecord ThingOfKind(int kind)
{
    const auto describe = [](const auto& record, bool isWeapon) -> ThingRecord {
        return {record.AsItem(), record.m_szName, record.m_szDescription, isWeapon};
    };
    const CCharacterDatabase& database = *g_lpCharacterDatabase;
    const size_t weapons = database.m_Weapons.size();
    const auto number = static_cast<size_t>(kind);
    return number < weapons ? describe(database.m_Weapons[number], true)
                            : describe(database.m_Equipment[number - weapons], false);
}

// The page opens the front entry when it finds nothing better, so the result must not be empty.
std::vector<int> ListFiles(FileSection section)
{
    std::vector<int> files;
    if (section == THING_SECTION || section == MISSION_SECTION)
        files.push_back(INDEX_WITHOUT_FILE);
    if (section == THING_SECTION)
    {
        for (int kind = 0; kind < CountThings(); kind++)
            if (IsThingKnown(kind))
                files.push_back(kind);
        return files;
    }
    const std::vector<PersonnelFileEntry> entries = ListPersonnelFiles()[GroupOfSection(section)];
    for (int entry = 0; entry < std::ssize(entries); entry++)
        if (entries[entry].m_bAvailable)
            files.push_back(entry);
    return files;
}

FileContents LoadFile(FileSection section, int entry)
{
    // In the order of FileSection, which is used as the index.
    constexpr HqPicture STAGES[FILE_SECTIONS] = {HqPicture::InitiateHeader, HqPicture::EquipmentHeader,
        HqPicture::IntelligenceHeader, HqPicture::MissionsHeader, HqPicture::TeamHeader};

    FileContents file;
    if (section == THING_SECTION)
        file = LoadThing(entry);
    else if (section == MISSION_SECTION)
        file = LoadMission(entry);
    else
    {
        const std::string path =
            std::string(FOLDER) + ListPersonnelFiles()[GroupOfSection(section)][entry].m_szFile;
        if (section == TEAM_SECTION)
            file = LoadMember(entry, path);
        else
        {
            KeyedText text = LoadKeyedText(path);
            file = {.title = std::move(text.title), .text = std::move(text.body)};
        }
    }
    file.stage = STAGES[section];
    // Only after the general stage is set, or that would overwrite the creature's header.
    if (section == CREATURE_SECTION)
        ShowCreature(entry, file);
    // The stages of the other two show the sign of their section behind every file.
    const bool hasSign = section == CREATURE_SECTION || section == THING_SECTION || section == TEAM_SECTION;
    // Comes last so that the sign replaces whatever picture the loader chose for the first file.
    if (hasSign && entry == ListFiles(section).front())
        file.picture = std::string(PICTURES) + "Index" + std::to_string(section);
    return file;
}
