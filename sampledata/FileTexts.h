#pragma once

#include <span>
#include <string>
#include <string_view>

// The files that the headquarters keep, by what they are about. They know much of how the game works: whoever
// changes a rule finds here what players were told of it.

struct FileText
{
    std::string_view file; // below "data/levels/text/files/", without ".txt"
    std::string_view title;
    // An empty line ends a paragraph. A line with a link goes altogether while the file behind it is hidden,
    // so links stand on lines of their own.
    std::string_view text;
};

std::span<const FileText> IntelligenceTexts();
std::span<const FileText> CharacterTexts();
std::span<const FileText> CreatureTexts();

// The game breaks lines by itself, so in the sources they are broken anywhere: only empty lines and links end
// one.
std::string JoinLines(std::string_view text);
