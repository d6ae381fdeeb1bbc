/*
 * Keeps named numbers and texts in a map that mirrors a text file in the player's folder.
 * LoadSettings fills the map line by line, and the read functions answer from memory alone. Both
 * write functions go through Store, which rewrites the whole file when a value changes and takes
 * the change into the map only once the file is written. Two flags remember a failed write, so
 * that it is reported once.
 */
#include "platform/Settings.h"

#include "platform/Files.h"
#include "platform/Internal.h"
#include "platform/Platform.h"

#include <charconv>
#include <map>
#include <utility>
#include <variant>

namespace
{

// One setting a line: Name = 18, or Name = "text".
constexpr const char* SETTINGS_FILE = "settings.txt";

using Value = std::variant<uint32_t, std::string>;
using Values = std::map<std::string, Value, std::less<>>;
// std::less<> lets find take a string_view without building a string.
Values g_Values;
bool g_bWriteFailed = false;
bool g_bFailureTaken = false;

// A text stays on its line whatever the player typed.
std::string Escape(std::string_view text)
{
    std::string escaped;
    for (const char c : text)
    {
        if (c == '\n')
            escaped += "\\n";
        else if (c == '\r')
            escaped += "\\r";
        else if (c == '\\')
            escaped += "\\\\";
        else
            escaped += c;
    }
    return escaped;
}

// Reverses Escape. A backslash before any other character yields that character, and a single one
// at the end of the text stays.
std::string Unescape(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i)
    {
        if (text[i] != '\\' || i + 1 == text.size())
            plain += text[i];
        else if (const char code = text[++i]; code == 'n')
            plain += '\n';
        else if (code == 'r')
            plain += '\r';
        else
            plain += code;
    }
    return plain;
}

// Splits at the first " = ". Store refuses names with an equals sign, so a text may contain one:
// Name = "a = b" reads back whole. Only the outer quotes are removed, which is why Escape can
// leave inner ones alone. A line that fits neither form is skipped, as is a number too large for
// 32 bits; of two lines with one name the later wins.
void ReadLine(std::string_view line, Values& values)
{
    const size_t equals = line.find(" = ");
    if (equals == std::string_view::npos)
        return;
    const std::string name(line.substr(0, equals));
    const std::string_view value = line.substr(equals + 3);
    uint32_t number = 0;
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
        values[name] = Unescape(value.substr(1, value.size() - 2));
    else if (std::from_chars(value.data(), value.data() + value.size(), number).ec == std::errc())
        values[name] = number;
}

// Refuses names that would break the line format, and any write while there is no player folder.
bool Store(std::string_view name, Value value)
{
    if (Platform::PlayerFolder().empty() || name.empty() ||
        name.find_first_of("=\r\n") != std::string_view::npos)
        return false;
    if (const auto found = g_Values.find(name); found != g_Values.end() && found->second == value)
        return true;

    // Works on a copy: if the write fails, g_Values keeps the old value, and storing the same one
    // again tries the file again instead of returning early as unchanged.
    Values changed = g_Values;
    changed[std::string(name)] = std::move(value);
    std::string text;
    for (const auto& [key, held] : changed)
    {
        text += key + " = ";
        if (const uint32_t* number = std::get_if<uint32_t>(&held))
            text += std::to_string(*number) + '\n';
        else
            text += '"' + Escape(std::get<std::string>(held)) + "\"\n";
    }
    g_bWriteFailed =
        !Platform::WriteFile(SETTINGS_FILE, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    if (g_bWriteFailed)
        return false;
    g_bFailureTaken = false;
    g_Values = std::move(changed);
    return true;
}

} // namespace

void Platform::LoadSettings()
{
    g_Values.clear();
    // The player's own file only: a data folder has no say here.
    const auto bytes = ReadFile(PlayerFolder() + '/' + SETTINGS_FILE);
    if (!bytes)
        return;
    std::string_view text(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    while (!text.empty())
    {
        // The last line may lack its line break; find then gives npos, and both min calls keep to
        // the text. For "A = 1\nB = 2" the end is 5 and 6 characters are removed.
        const size_t end = std::min(text.find('\n'), text.size());
        ReadLine(text.substr(0, end), g_Values);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

void Platform::ForgetSettings()
{
    g_Values.clear();
    g_bWriteFailed = g_bFailureTaken = false;
}

bool TakeSettingsFailure()
{
    // The exchange runs only after a failed write, so a call in good times does not use up the
    // report. Store clears the mark on its next successful write.
    return g_bWriteFailed && !std::exchange(g_bFailureTaken, true);
}

bool RegWriteDword(std::string_view name, uint32_t value)
{
    return Store(name, value);
}

bool RegWriteString(std::string_view name, std::string_view text)
{
    return Store(name, std::string(text));
}

// Leaves value as it was when the name is missing or holds a text, so a caller can put its default
// there first.
bool RegReadDword(std::string_view name, uint32_t& value)
{
    const auto found = g_Values.find(name);
    const uint32_t* number = found == g_Values.end() ? nullptr : std::get_if<uint32_t>(&found->second);
    if (number)
        value = *number;
    return number != nullptr;
}

bool RegReadString(std::string_view name, std::string& text, size_t size)
{
    const auto found = g_Values.find(name);
    const std::string* held = found == g_Values.end() ? nullptr : std::get_if<std::string>(&found->second);
    // Overrides a stored setting of that name.
    if (name == "PATH")
        held = &Platform::DataFolder();
    // The size counts the closing NUL: a text of 4 characters needs at least 5.
    if (!held || held->size() >= size)
        return false;
    text = *held;
    return true;
}
