#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

// The game's own ini files lie scrambled on disk: every byte is combined with this one.
constexpr uint8_t INI_FILE_KEY = 0x5B;

// The decimal number that a text begins with, blanks before it skipped; it is taken off the text.
std::optional<int32_t> TakeNumber(std::string_view& text);
// The text's first line without its line end; it is taken off the text.
std::string_view TakeLine(std::string_view& text);

class CIniFile
{
public:
    bool Load(std::string_view path);
    void SetText(std::string_view text);
    void Unload() { m_Sections.clear(); }

    // Section and key match exactly, in letter case too; one line feed at the end of an argument is ignored.
    // A comment is gone from the value, blanks before it are not.
    std::optional<std::string> GetValue(std::string_view section, std::string_view key) const;
    // For keys made of a word and a number or of two words.
    std::optional<std::string> GetValueNumbered(
        std::string_view section, std::string_view key, int number) const;
    std::optional<std::string> GetValueNamed(
        std::string_view section, std::string_view key, std::string_view word) const;
    // The decimal number that the value begins with.
    std::optional<int32_t> GetNumber(std::string_view section, std::string_view key) const;

private:
    // Of sections and keys that come twice, the first one counts.
    using Section = std::map<std::string, std::string, std::less<>>;
    std::map<std::string, Section, std::less<>> m_Sections;
};
