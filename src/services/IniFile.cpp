/*
 * Turns ini text into a map of sections, each a map from keys to values, and answers look-ups from
 * it. Load unscrambles a file and hands it to SetText, where ReadLine drops comments and leading
 * blanks before each line is split. The getters end in GetValue, and GetNumber passes what that
 * finds on to TakeNumber.
 */
#include "services/IniFile.h"

#include "services/Archive.h"

#include <algorithm>
#include <charconv>

namespace
{

// A longer line is cut here, and its rest is read as a line of its own.
constexpr size_t LONGEST_LINE = 1023;

bool IsBlank(char c)
{
    return c == ' ' || c == 15;
}

std::string_view WithoutLineFeed(std::string_view text)
{
    return text.ends_with('\n') ? text.substr(0, text.size() - 1) : text;
}

// Takes the next line off the text. A last line without its end is not read.
bool ReadLine(std::string_view& text, std::string& line)
{
    line.clear();
    bool comment = false;
    // With two bytes left, the one after '\r' can be taken off unseen.
    while (text.size() > 1)
    {
        const char c = text.front();
        text.remove_prefix(1);
        if (c == '\r')
        {
            text.remove_prefix(1);
            return true;
        }
        if (c == ';')
            comment = true;
        if (comment || (line.empty() && IsBlank(c)))
            continue;
        line.push_back(c);
        if (line.size() == LONGEST_LINE)
            return true;
    }
    return false;
}

} // namespace

std::optional<int32_t> TakeNumber(std::string_view& text)
{
    // Working on a copy leaves the caller's text as it was on failure, which includes a number too
    // large for 32 bits. " +12,7" gives 12 and leaves ",7".
    std::string_view rest = text;
    while (!rest.empty() && (IsBlank(rest[0]) || rest[0] == '\t'))
        rest.remove_prefix(1);
    if (rest.starts_with('+'))
        rest.remove_prefix(1);
    int32_t number = 0;
    const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
    if (error != std::errc())
        return std::nullopt;
    text = rest.substr(end - rest.data());
    return number;
}

std::string_view TakeLine(std::string_view& text)
{
    std::string_view line = text.substr(0, text.find('\n'));
    // Without a line feed the line is the whole text, and min keeps the cut within it.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    if (line.ends_with('\r'))
        line.remove_suffix(1);
    return line;
}

bool CIniFile::Load(std::string_view path)
{
    Unload();
    const auto file = ArchiveOpen(path, "rb");
    if (!file)
        return false;
    std::string text(file->Text());
    for (char& c : text)
        c = static_cast<char>(c ^ INI_FILE_KEY);
    SetText(text);
    return true;
}

void CIniFile::SetText(std::string_view text)
{
    Unload();
    // Takes the keys that stand before the first section or in a repeated one.
    Section ignored;
    Section* section = &ignored;
    std::string line;
    while (ReadLine(text, line))
    {
        if (line.starts_with('['))
        {
            // In "[Map]" the bracket is at 4, so 3 letters are taken; without one the rest of the
            // line is the name. Later insertions do not move a map's elements, so the pointer kept
            // below stays valid.
            const auto [place, isNew] = m_Sections.try_emplace(line.substr(1, line.find(']') - 1));
            section = isNew ? &place->second : &ignored;
            continue;
        }
        const size_t equals = line.find('=');
        if (equals == std::string::npos)
            continue;
        size_t keyEnd = equals;
        while (keyEnd > 0 && IsBlank(line[keyEnd - 1]))
            keyEnd--;
        size_t value = equals + 1;
        while (value < line.size() && IsBlank(line[value]))
            value++;
        // "Name = Bob ; x" is stored as "Name" with "Bob ", its last blank kept.
        section->try_emplace(line.substr(0, keyEnd), line.substr(value));
    }
}

std::optional<std::string> CIniFile::GetValue(std::string_view section, std::string_view key) const
{
    const auto values = m_Sections.find(WithoutLineFeed(section));
    if (values == m_Sections.end())
        return std::nullopt;
    const auto value = values->second.find(WithoutLineFeed(key));
    return value == values->second.end() ? std::nullopt : std::optional(value->second);
}

std::optional<std::string> CIniFile::GetValueNumbered(
    std::string_view section, std::string_view key, int number) const
{
    return GetValueNamed(section, key, std::to_string(number));
}

std::optional<std::string> CIniFile::GetValueNamed(
    std::string_view section, std::string_view key, std::string_view word) const
{
    // Key "Map" and word "3" look up "Map 3".
    return GetValue(section, std::string(key).append(" ").append(word));
}

std::optional<int32_t> CIniFile::GetNumber(std::string_view section, std::string_view key) const
{
    const auto value = GetValue(section, key);
    if (!value)
        return std::nullopt;
    std::string_view text = *value;
    return TakeNumber(text);
}
