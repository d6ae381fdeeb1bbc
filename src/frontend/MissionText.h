#pragma once

#include "campaign/GameState.h"
#include "frontend/MissionBriefings.h"

#include <string>
#include <string_view>
#include <vector>

// The records of a file, with '*' and a digit replaced by what they stand for. Lines end with a carriage
// return, as the fonts want them.
std::vector<std::string> ReadMissionTextRecords(
    const std::string& path, TextTokens tokens = TextTokens::None);
// Empty for a digit that stands for nothing. Special data lie beside the file with the token.
std::string GetTokenText(int digit, TextTokens tokens, std::string_view folder = {});

// Puts a long text together. What was appended since the last line was cut becomes the next one.
class MissionText
{
public:
    void Append(std::string_view text) { m_Text += text; }
    void AddTextLine(bool small = false);
    bool HasRest() const { return m_nCut < m_Text.size(); }

    // Adds it to the campaign's file of this mission, which the headquarters show, or begins that anew.
    void WriteMissionBriefingFile(int32_t mission, bool append) const;

    std::string m_Text;
    std::vector<BriefingLine> m_Lines;

private:
    size_t m_nCut = 0;
};
