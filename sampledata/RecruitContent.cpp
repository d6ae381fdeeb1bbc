// What the headquarters know of those who want to join, and the words that name streets, works and contacts.

#include "Contents.h"

#include "DataSet.h"

#include <span>
#include <string>
#include <string_view>

namespace
{

// Four lives for one kind of recruit, without names or figures: AddRecruitTexts puts those around
// each life, so they must not be written here.
struct LivesOf
{
    std::string_view file;
    // Starts right behind the opening bracket, since a line break there would leave an empty line
    // under the name. Each mark stands on a line of its own, and the last life ends with a line
    // break, because the figures are appended directly.
    std::string_view lives; // four, with the mark of the game's text files between them
};
// One text file for each entry. Another life needs only another mark between it and its neighbour:
// the loop in AddRecruitTexts goes by the marks and does not count to four.
constexpr LivesOf LIVES[] = {
    {"armymale", R"(Drove supply trucks over the pass for six winters and never lost one.
Left the army over a mule that he was told to shoot. The mule lives with his mother.
**
A baker's son who never could get up early. The night watch suited him.
Saw what came out of the river at Pier Nine, and was the only one who stayed to count it.
**
Cleared mines for two years and has all his fingers, which he will show you.
Wants no medal. He wants the street where his sister lives.
**
Regimental trumpeter until a football match cost him his front teeth.
Says that waiting for your bar and waiting for your shot are the same thing.
)"},
    {"armyfemale", R"(Repaired radios in a bunker for so long that she still ducks under doors.
She was the first to hear voices on the empty channel. They sent her on leave for writing them down.
**
Carried a wounded sergeant eleven miles and has not let him forget it.
He wrote her reference. It is one word long: Yes.
**
Grew up on a barge, enlisted to see hills, was posted to the harbour.
Reads the weather by smell and is right more often than the radio.
**
Company champion at chess and at throwing knives, never on the same evening.
Her whole platoon joined the Faithful in one night. She had kitchen duty.
)"},
    {"genmale", R"(Taught geography until his school was closed for what grew in the cellar.
Knows every alley by its old name and corrects people under fire.
**
A roofer who is afraid of lifts. He has watched the city from above for twenty years
and says that it has begun to breathe.
**
Ran a shooting gallery at the fair and knows to the inch how crooked a barrel can be.
His brother went to a prayer meeting in March and has not blinked since.
**
Played the villain in a radio serial. Children still hide when he buys milk.
He would like to be, just once, the one who comes through the door in time.
)"},
    {"genfemale", R"(A midwife from the slums who has walked home at four in the morning all her life.
The things in the dark step aside for her. She has not asked why.
**
Restored paintings, and found the same face in eleven of them, three centuries apart.
Last week he sat across from her on the tram.
**
Delivered telegrams by bicycle. Several people have tried to stop her.
She keeps the last one, for a house that is no longer there.
**
Her dogs would not go into the park any more, so she went in without them.
Came back with a torn coat, a bent spade and an opinion.
)"},
    {"policemale", R"(Nineteen years on the same beat. He can tell who is lying by how they hold their hat.
Arrested his own captain in April and has been looking for work since.
**
Wrote parking tickets until a parked car tried to eat him.
He finished the ticket first.
**
Kept the evidence room and noticed that some of the evidence was moving.
He nailed the door shut and brought us the key.
**
The tallest man of the mounted police, and the saddest when the horses were sold.
Does not raise his voice. He has never had to.
)"},
    {"policefemale", R"(Talked nine people off nine bridges. The tenth had no face, and she shot it.
She still goes over what she might have said.
**
Directed traffic at the opera with such authority that a funeral once turned round.
Uses the same three gestures with a rifle.
**
A detective who solves crosswords in ink and cases in pencil.
Her last file had forty names in it. She is here for the other thirty-nine.
**
Lived among the Faithful for a year, under cover. Knows all their songs and hates that she likes one.
Sleeps with the light on and shoots with it off.
)"},
};

// The starred numbers are places for values, like the *1 that stands for the name, and the labels
// around them are fixed. The last line break is needed, since "**" or "####" follows at once and
// has to begin a line.
constexpr std::string_view STATISTICS = "Aim: *4   Stealth: *3\nSenses: *6   Health: *5\n*7: *8\n";

// Of each kind of weapon, how he and how she handles it.
struct Skill
{
    // Without folder, sex or ending: "handgunskill" becomes malehandgunskill.txt and
    // femalehandgunskill.txt.
    std::string_view file;
    // Does not go into those two files but into weaponskill.txt, together with the names of the
    // other kinds.
    std::string_view name;
    std::string_view him;
    std::string_view her;
};
// The order here is the order of the lines in weaponskill.txt. The same five names stand in the
// same order in BACK_TEXTS, at 19 to 23, so a change to one list concerns the other too.
constexpr Skill SKILLS[] = {
    {"handgunskill", "Handguns",
        "He draws fast and puts it away slowly. With a handgun he rarely wastes a shot.",
        "She was taught with a handgun and trusts nothing that needs both hands."},
    {"Mediumweaponskill", "Rifles",
        "He takes a rifle apart to calm down and is calm most of the time. It shoots where he looks.",
        "Give her a rifle, a window and a minute. She will hand back the change from the minute."},
    {"Heavyweaponskill", "Heavy guns",
        "What throws others off their feet only makes him lean. Heavy guns suit him.",
        "Nobody offers to carry the heavy gun for her twice."},
    {"Supportweaponskill", "Support weapons",
        "He thinks of a street as something to be kept empty, and knows the weapons for it.",
        "She lays down fire as others lay a table: everything in its place, and nobody missed out."},
    {"explosivesskill", "Explosives",
        "He counts under his breath, always to the same number. Explosives like him.",
        "She throws as if she were posting a letter, and it arrives."},
};

// One line of surnames.txt for each, so no entry may contain a line break.
constexpr std::string_view SURNAMES[] = {"Ashdown", "Barlow", "Corrigan", "Dunmore", "Farrow", "Kestrel",
    "Mallory", "Osgood", "Tallis", "Wexley", "Harlow", "Vane", "Ives", "Penrose", "Quill", "Sallow", "Thorne",
    "Umber", "Larch", "Merrow", "Hobday", "Gadsby", "Eastman", "Rook", "Stagg", "Tolliver", "Wick", "Yarrow",
    "Zeal", "Nightley", "Oakes", "Pym"};
constexpr std::string_view PLACES[] = {"Arcade", "Galleries", "Square", "Street", "Road", "Avenue", "Lane",
    "Market", "Works", "Foundry", "Depot"};
// A title may have several words, as "Lance Corporal" has: the line break ends an entry, not the
// space.
constexpr std::string_view JOB_TITLES[] = {"Constable", "Sergeant", "Inspector", "Detective", "Private",
    "Corporal", "Lance Corporal", "Lieutenant", "Captain", "Major", "Colonel", "Mister", "Madam", "Doctor",
    "Professor"};

// Labels and titles of several screens, which know them by their places in this list.
constexpr std::string_view BACK_TEXTS[] = {
    "City", // before the code by which a city can be played again
    "",
    "Mission", // before its number
    "",
    "",
    "",
    "Soldiers",  // the index of their files
    "Equipment", // the index of weapons and all the rest
    "Aim",
    "Stealth",
    "Health",
    "Explosives", // the gifts of those who were there from the start, 11 to 18
    "Medicine",
    "Shield",
    "Invisibility",
    "Camouflage",
    "Strength",
    "Thick skin",
    "Fire",
    "Handguns", // what others are good at, 19 to 23
    "Rifles",
    "Heavy guns",
    "Support weapons",
    "Explosives",
    "",
    "Senses",
    "Experience",
};

// Writes records of any length with a mark between them and the end sign behind the last. "City",
// "" and "Mission" become "City", "**", an empty line, "**", "Mission" and "####", each on its own
// line. With no records only the end sign is left.
std::string ListRecords(std::span<const std::string_view> records)
{
    std::string text;
    // The text is empty only before the first record, because even an empty record adds its line
    // break. That way blank entries still get their marks, and the records behind them keep their
    // numbers.
    for (const std::string_view record : records)
        text.append(text.empty() ? "" : "**\n").append(record).append("\n");
    return text + "####\n";
}

// For lists in which each entry is a single line and needs no mark. A template, so that arrays of
// different lengths can be passed as they are.
template <class Words> std::string ListWords(const Words& words)
{
    std::string text;
    for (const std::string_view word : words)
        text.append(word).append("\n");
    return text + "####\n";
}

} // namespace

// Adds 21 files: six with lives, two for each of the five kinds of weapon, and five lists. Each
// ends with "####" on a line of its own, which the two list functions append themselves and the
// other texts get here.
void AddRecruitTexts(DataSet& set)
{
    const std::string folder = "data\\levels\\text\\";
    for (const LivesOf& group : LIVES)
    {
        // With its line break, so that what is inserted behind it starts on a new line.
        constexpr std::string_view MARK = "**\n";
        const std::string title = "*1\n"; // the name
        // The first life has no mark in front of it, so its title is set here; the loop adds the
        // others.
        std::string text = title + std::string(group.lives);
        // At each mark one life ends and the next begins: "life, **, life" becomes "life, figures,
        // **, title, life". The search goes on behind the mark just handled.
        for (size_t at = text.find(MARK); at != std::string::npos; at = text.find(MARK, at + MARK.size()))
        {
            // The title goes in first, behind the mark, while the position still holds. The
            // figures, put in front of the mark, push it along.
            text.insert(at + MARK.size(), title);
            text.insert(at, STATISTICS);
            // Back to the mark, which has moved by the 53 characters of the figures. Without this
            // step the search would find the same mark again and never end.
            at += STATISTICS.size();
        }
        // No mark follows the last life, so its figures are still to be added, and then the end
        // sign.
        set.AddText(folder + std::string(group.file) + ".txt", text.append(STATISTICS).append("####\n"));
    }
    // Gathered while the files for each kind are written, so weaponskill.txt has the kinds in the
    // order of SKILLS.
    std::string names;
    for (const Skill& skill : SKILLS)
    {
        set.AddText(folder + "male" + std::string(skill.file) + ".txt", std::string(skill.him) + "\n####\n");
        set.AddText(
            folder + "female" + std::string(skill.file) + ".txt", std::string(skill.her) + "\n####\n");
        names.append(skill.name).append("\n");
    }
    set.AddText(folder + "weaponskill.txt", names + "####\n");
    // As records and not as words: the list has blank entries, and its readers go by position.
    set.AddText(folder + "files\\backtext.txt", ListRecords(BACK_TEXTS));
    set.AddText(folder + "surnames.txt", ListWords(SURNAMES));
    set.AddText(folder + "City Location.txt", ListWords(PLACES));
    set.AddText(folder + "Job Titles.txt", ListWords(JOB_TITLES));
}
