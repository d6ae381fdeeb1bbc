/*
 * Cuts text files from the archive into records, single lines or titled texts, and for titled ones
 * fills in arguments and turns links into short codes. A file is read front to back through a view
 * that TakeLine shortens, so the loops end when the view is empty or an end mark comes. In
 * LoadKeyedText a body line passes through substitution, then the mending of one index, then
 * ResolveLinks. Links are looked up among what is available at that moment, so g_lpCampaign and
 * g_lpCharacterDatabase must exist before links to things are resolved.
 */
#include "campaign/TextRecords.h"

#include "campaign/Depot.h"
#include "campaign/PersonnelFiles.h"
#include "services/Archive.h"
#include "services/IniFile.h"
#include "services/Report.h"

#include <algorithm>
#include <optional>

namespace
{

// Bounds three things alike: a line as it is read, a text after substitution, and a whole body.
constexpr size_t LONGEST_TEXT = 16383;

bool Holds(std::string_view text, std::string_view part)
{
    return text.find(part) != std::string_view::npos;
}

// Where a link leads, in two letters.
struct LinkCode
{
    char group;
    char index;
};
// Group 0 with index 0 gives "aA", group 2 with index 3 gives "cD". An index above 25 runs on past
// 'Z'.
LinkCode MakeLinkCode(size_t group, size_t index)
{
    return {static_cast<char>('a' + group), static_cast<char>('A' + index)};
}

// Of several sections that have such a file the last one counts.
std::optional<LinkCode> FindFile(std::string_view key)
{
    std::optional<LinkCode> found;
    const PersonnelFileTable table = ListPersonnelFiles();
    for (size_t group = 0; group < table.size(); group++)
    {
        // The index is the place in the whole group, unavailable files included, so a file keeps
        // its code when others become available.
        const auto entry = std::ranges::find_if(table[group],
            [key](const PersonnelFileEntry& file) { return file.m_bAvailable && Holds(file.m_szFile, key); });
        if (entry != table[group].end())
            found = MakeLinkCode(group, entry - table[group].begin());
    }
    return found;
}

std::optional<LinkCode> FindThing(std::string_view key)
{
    // Weapons and equipment share this one group; the index alone tells them apart.
    constexpr size_t GROUP = PERSONNEL_GROUPS;
    constexpr int32_t LAST_CLASS = 30;

    // A gun that is still hidden must not lead to its magazine, which only has a longer name.
    const auto isNamedSo = [key](const auto& record) { return record.m_szName == key; };
    const bool isWholeName = std::ranges::any_of(g_lpCharacterDatabase->m_Weapons, isNamedSo) ||
                             std::ranges::any_of(g_lpCharacterDatabase->m_Equipment, isNamedSo);
    // Counts through the weapons and on through the equipment, which is how m_ItemAvailability is
    // indexed: with 40 weapons, the third piece of equipment is kind 42. The weapons must
    // therefore be searched first, and records that don't match count too.
    size_t kind = 0;
    const auto findIn = [&](const auto& records) -> std::optional<LinkCode>
    {
        for (const auto& record : records)
        {
            // Records from ITEM_KINDS on have no entry to look at and count as unknown.
            const bool isKnown = kind < CCampaign::ITEM_KINDS && g_lpCampaign->m_ItemAvailability[kind] >= 0;
            const bool isMeant = isWholeName ? isNamedSo(record) : Holds(record.m_szName, key);
            if (isKnown && record.m_nClass <= LAST_CLASS && isMeant)
                return MakeLinkCode(GROUP, kind);
            kind++;
        }
        return {};
    };
    const std::optional<LinkCode> weapon = findIn(g_lpCharacterDatabase->m_Weapons);
    return weapon ? weapon : findIn(g_lpCharacterDatabase->m_Equipment);
}

// The line with its links rewritten.
std::string ResolveLinks(std::string_view line, TextLinks links)
{
    // If "Base" is found as group 1, index 2, then "See @Base[the base]." becomes "See @bC[the
    // base].".
    std::string resolved;
    for (size_t at = line.find('@'); at != std::string_view::npos; at = line.find('@'))
    {
        const size_t open = line.find('[', at);
        const size_t close = open == std::string_view::npos ? open : line.find(']', open);
        // An empty key is refused like a missing bracket: Holds would find it in every name, and
        // the link would lead to some arbitrary entry.
        if (close == std::string_view::npos || open == at + 1)
            return resolved;
        const std::string_view key = line.substr(at + 1, open - at - 1);
        const std::optional<LinkCode> code = links == TextLinks::Files ? FindFile(key) : FindThing(key);
        // The text before the link stays; the rest of the line goes, its line end included.
        if (!code)
            return resolved;
        resolved.append(line.substr(0, at + 1)).append({code->group, code->index});
        resolved.append(line.substr(open, close + 1 - open));
        // The search goes on behind the bracket, so a '@' within a title starts no link.
        line.remove_prefix(close + 1);
    }
    return resolved.append(line);
}

// The index of the intelligence files names one of them by the number of the file before it.
std::string MendIntelligenceIndex(std::string line)
{
    constexpr size_t KEY_END = 5;
    constexpr size_t TITLE_END = 11;

    // "@I-222[I-222]" becomes "@I-223[I-223]": the last digits stand 5 and 11 characters after the
    // '@'. The length is checked because a line may end before the second one.
    const size_t at = line.find("@I-222");
    if (at != std::string::npos && at + TITLE_END < line.size())
        line[at + KEY_END] = line[at + TITLE_END] = '3';
    return line;
}

} // namespace

std::vector<std::string> ReadTextRecords(std::string_view path, const RewriteLine& rewrite)
{
    constexpr size_t LONGEST_RECORD = 4095;

    const DataStreamPtr file = ArchiveOpen(path, "rt");
    if (!file)
        return {};
    // The first record exists before any separator: "A", "**", "B" give two records, and a "**"
    // just before the end leaves an empty one behind it.
    std::vector<std::string> records(1);
    for (std::string_view text = file->Text(); !text.empty();)
    {
        const std::string_view line = TakeLine(text);
        // Both marks count anywhere in a line, even in a comment, and are tested before rewrite
        // gets to see it.
        if (line.find("####") != std::string_view::npos)
            break;
        if (line.find("**") != std::string_view::npos)
            records.emplace_back();
        else if (!line.starts_with('/'))
            records.back().append(rewrite ? rewrite(line) : std::string(line)).append(1, '\n');
    }
    for (std::string& record : records)
        record.resize(std::min(record.size(), LONGEST_RECORD));
    return records;
}

std::vector<std::string> ReadTextLines(std::string_view path)
{
    std::vector<std::string> lines;
    const DataStreamPtr file = ArchiveOpen(path, "rt");
    // A missing file gives no lines. Here "**" separates nothing, so reading goes on behind it.
    for (std::string_view text = file ? file->Text() : std::string_view(); !text.empty();)
    {
        const std::string_view line = TakeLine(text);
        if (Holds(line, "####"))
            break;
        if (!line.empty() && line[0] != '/' && line[0] != '*')
            lines.emplace_back(line);
    }
    return lines;
}

std::string SubstituteTextArguments(std::string_view text, std::span<const std::string> arguments)
{
    // With the arguments "A" and "B", "*1 of *0" becomes "B of A". What is inserted is not
    // searched for further markers.
    std::string result;
    for (size_t i = 0; i < text.size(); i++)
    {
        if (text[i] != '*' || i + 1 == text.size())
        {
            result += text[i];
            continue;
        }
        const char marker = text[++i];
        // A character below '0' wraps round to a huge number and so, like a digit without an
        // argument, matches nothing; the asterisk and the marker both vanish.
        const auto number = static_cast<size_t>(marker - '0');
        // Separators must come out whole, because LoadKeyedText looks for them in the body after
        // substitution.
        if (marker == '*')
            result += "**";
        else if (number < arguments.size())
            result += arguments[number];
    }
    return result.substr(0, LONGEST_TEXT);
}

KeyedText LoadKeyedText(
    std::string_view path, int skipped, std::span<const std::string> arguments, TextLinks links)
{
    const DataStreamPtr file = ArchiveOpen(path, "rt");
    if (!file)
    {
        ReportError("File not found: %s\n", std::string(path).c_str());
        return {};
    }
    std::string_view text = file->Text();
    // Each line with "**" counts as one: with skipped at 2, the view ends up just behind the
    // second. If the file has fewer, title and body stay empty.
    while (skipped > 0 && !text.empty())
        skipped -= Holds(TakeLine(text), "**");

    const bool isIntelligenceIndex = Holds(path, "Intelindex.txt");
    const auto takeLine = [&]
    {
        const std::string_view line = TakeLine(text).substr(0, LONGEST_TEXT);
        return arguments.empty() ? std::string(line) : SubstituteTextArguments(line, arguments);
    };
    KeyedText entry;
    while (!text.empty())
    {
        entry.title = takeLine();
        if (!entry.title.starts_with('/'))
            break;
        // Otherwise a file that ends in comments would leave its last one as the title.
        entry.title.clear();
    }
    while (!text.empty())
    {
        const bool isRemark = text.starts_with('/'); // an argument may be a path
        std::string line = takeLine();
        // This comes before the links are resolved, since the mended number is the key to look up.
        if (isIntelligenceIndex)
            line = MendIntelligenceIndex(std::move(line));
        if (Holds(line, "####") || Holds(line, "**"))
            break;
        if (!isRemark)
            entry.body += ResolveLinks(line + '\n', links);
    }
    entry.body.resize(std::min(entry.body.size(), LONGEST_TEXT));
    return entry;
}
