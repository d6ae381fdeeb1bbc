#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Texts that stand one after another in a file, each ended by a line with "**" and the last by a line with
// "####" or by the end of the file. Lines that begin with '/' are comments. A record keeps its line ends.
// Each line may be rewritten first.
using RewriteLine = std::function<std::string(std::string_view line)>;
std::vector<std::string> ReadTextRecords(std::string_view path, const RewriteLine& rewrite = {});

// Lines that stand for themselves, up to one with "####" or the end of the file. Those that begin with '/' or
// '*' are comments.
std::vector<std::string> ReadTextLines(std::string_view path);

struct KeyedText
{
    std::string title;
    std::string body;
};

// What "@key[title]" in a text leads to: the headquarters' files or the descriptions of things.
enum class TextLinks
{
    Files,
    Things,
};

// One of the texts of a file that each have a title, after as many others as are skipped. With arguments, '*'
// and a digit stand for one of them. Links are rewritten as '@', 'a' and the group, 'A' and the index within
// it, and the title in brackets; a line ends before a link that leads nowhere.
KeyedText LoadKeyedText(std::string_view path, int skipped = 0, std::span<const std::string> arguments = {},
    TextLinks links = TextLinks::Files);
std::string SubstituteTextArguments(std::string_view text, std::span<const std::string> arguments);
