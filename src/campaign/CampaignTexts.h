#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Lists of words that missions and the headquarters draw from, read once at the program's start.
struct CampaignTexts
{
    std::vector<std::string> surnames;
    std::vector<std::string> places;       // 0 to 7 in streets, 8 to 10 at works
    std::vector<std::string> jobTitles;    // 0 to 3 police, 4 to 10 army, 13 and 14 science
    std::vector<std::string> specialities; // 9 to 13 of MemberRecord::m_nSpeciality
    std::vector<std::string> backTexts;    // what the screens write on their backgrounds
};
extern CampaignTexts g_CampaignTexts;

void LoadCampaignTexts();

// 1 to 8 are gifts, 9 to 13 classes of guns; empty for any other.
std::string SpecialityName(int32_t speciality);

// Empty when the list is too short.
std::string TextAt(const std::vector<std::string>& list, size_t number);

// "Ash, Birch and Elm", or "Ash and 2 more" when all of them would need more letters than that.
std::string JoinNames(const std::vector<std::string>& names, size_t most = std::string::npos);
