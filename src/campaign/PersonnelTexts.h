#pragma once

#include "campaign/TextRecords.h"

#include <array>

// What the personnel files say of the team and of those who would join it.
struct PersonnelTexts
{
    static constexpr int ENTRIES = 26;

    std::string recruits; // one text, a link for each
    // As in the team's section: the index first, recruits who were hired from 10 on. The others have files.
    std::array<KeyedText, ENTRIES> team;
};
PersonnelTexts BuildPersonnelTexts();
