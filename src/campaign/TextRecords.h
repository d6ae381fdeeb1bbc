#pragma once

#include <string>
#include <string_view>
#include <vector>

// Texts that stand one after another in a file, each ended by a line with "**" and the last by a line with
// "####" or by the end of the file. Lines that begin with '/' are comments. A record keeps its line ends.
std::vector<std::string> ReadTextRecords(std::string_view path);
