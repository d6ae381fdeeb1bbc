#pragma once

#include <span>
#include <string>
#include <string_view>

// What the squad is told before a mission. Whoever changes the rules of a mission finds here what players
// were told of them.

struct MissionText
{
    std::string_view file; // below "data/levels/text/", without ".txt"
    // The case in a sentence or two, which the headquarters show as well. Then, behind lines with "**", the
    // same job from several sides, each followed by the sentence that helps in the middle of a fight.
    std::string_view records;
};

std::span<const MissionText> CultMissions();
std::span<const MissionText> StreetMissions();
std::span<const MissionText> BroodMissions();
std::span<const MissionText> NestMissions();
std::span<const MissionText> HouseMissions();
std::span<const MissionText> TeamMissions();

// JoinLines for each record, and the end of the file.
std::string JoinRecordLines(std::string_view records);
