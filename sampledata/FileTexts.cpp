// Writes the files of the headquarters, and an index for each section.

#include "FileTexts.h"

#include "Armoury.h"
#include "Contents.h"
#include "DataSet.h"

#include <string>

namespace
{

// Turns the tables of texts and of the armoury into text files of one form: a title line, the
// body, and a closing line of "####". AddFileTexts writes one file for each text and then four
// indexes whose links name those files, people or things. Only the bodies of the texts go through
// JoinLines; the indexes are put together with their final line breaks.
constexpr std::string_view FOLDER = "data\\levels\\text\\files\\";

void AddFile(DataSet& set, std::string_view file, std::string_view title, std::string_view text)
{
    set.AddText(std::string(FOLDER).append(file) + ".txt",
        std::string(title).append("\n").append(text).append("\n####\n"));
}

// The form is "@key[title]". The line break belongs to it, because a link needs a line of its own.
std::string Link(std::string_view key, std::string_view title)
{
    return std::string("@").append(key).append("[").append(title).append("]\n");
}

// A line a file; those of hidden ones are left out by the game. Whole names, for a key also finds longer
// ones.
std::string ListFiles(std::span<const FileText> texts)
{
    std::string list;
    for (const FileText& text : texts)
        list += Link(std::string(text.file) + ".txt", text.title);
    return list;
}

// The game puts in the names of those who were hired.
std::string ListHired()
{
    constexpr int MOST = 8;
    std::string list;
    for (int hired = 1; hired <= MOST; hired++)
    {
        // The placeholder is both key and title.
        const std::string name = "*" + std::to_string(hired);
        list += Link(name, name);
    }
    return list + "*9"; // lines for whoever came later
}

std::string ListThings()
{
    // Classes from here on are left out of the list.
    constexpr int FIRST_OF_MISSIONS = 30;
    std::string list;
    for (int itemClass = 1; itemClass < FIRST_OF_MISSIONS; itemClass++)
    {
        // Shows whether the class had anything, so that an empty class leaves no blank line.
        const size_t before = list.size();
        for (const GunRow& gun : Guns())
            if (gun.itemClass == itemClass)
                list += Link(gun.name, gun.name);
        for (const GearRow& gear : Gear())
            if (gear.itemClass == itemClass)
                list += Link(gear.name, gear.name);
        if (list.size() != before)
            list += '\n';
    }
    return list;
}

} // namespace

// A single line break becomes a space, those around an empty line stay: "a\nb\n\nc" gives "a
// b\n\nc".
std::string JoinLines(std::string_view text)
{
    std::string result;
    for (size_t i = 0; i < text.size(); i++)
    {
        // Empty behind the last character, for substr may start right at the end.
        const std::string_view next = text.substr(i + 1, 1);
        const bool endsParagraph = next == "\n" || next == "@" || result.empty() || result.ends_with('\n');
        // Links stand apart from what they follow.
        if (text[i] == '\n' && next == "@" && !result.substr(result.rfind('\n') + 1).starts_with('@'))
            result += '\n';
        result += text[i] == '\n' && !endsParagraph ? ' ' : text[i];
    }
    return result;
}

void AddFileTexts(DataSet& set)
{
    for (const std::span<const FileText> texts : {IntelligenceTexts(), CharacterTexts(), CreatureTexts()})
        for (const FileText& text : texts)
            AddFile(set, text.file, text.title, JoinLines(text.text));

    AddFile(set, "Intelindex", "What we know",
        "New reports are added after every mission. The first ones are worth an evening.\n\n" +
            ListFiles(IntelligenceTexts()));
    // The last text is for the recruits and goes below the hired, so the table must never be empty
    // and its order matters.
    const std::span<const FileText> squad = CharacterTexts().first(CharacterTexts().size() - 1);
    const std::span<const FileText> recruits = CharacterTexts().last(1);
    AddFile(set, "Charindex", "The squad",
        "Whoever is missing here has not come home. I don't keep their files, I keep their cups.\n\n" +
            ListFiles(squad) + ListHired() + ListFiles(recruits));
    AddFile(set, "EnemyIndex", "Creatures",
        "All that we know of them we know from those that were brought to the laboratory. When a briefing "
        "asks for one, bring it: its file will stand here.\n\n" +
            ListFiles(CreatureTexts()));
    AddFile(set, "weaponindex", "Weapons and equipment",
        "What the depot has let us know of. Open a thing to see what it does, and to order it. The damage of "
        "a gun "
        "has that of its magazine in it.\n\n" +
            ListThings());
}
