/*
 * Gives the short text for a mission: for a hive entrance a network text chosen by the variant,
 * otherwise the first record of the mission's file.
 */
#include "frontend/ObjectiveTexts.h"

#include "campaign/MissionNumber.h"
#include "campaign/TextRecords.h"
#include "frontend/MissionBriefings.h"
#include "network/NetworkTexts.h"

#include <algorithm>
#include <array>
#include <vector>

std::string BuildObjectiveText(int32_t mission, int32_t variant)
{
    constexpr std::array HIVES = {TEXT_BREEDING_HIVE, TEXT_PLAGUE_HIVE, TEXT_PORTAL_HIVE, TEXT_UNKNOWN_HIVE};
    // Variants outside the table take its nearest end: 7 reads as 3.
    if (IsHiveEntrance(mission))
        return NetworkText(HIVES[std::clamp(variant, 0, static_cast<int32_t>(HIVES.size()) - 1)]) + '\n';
    const std::string path = MissionTextPath(mission, variant);
    const std::vector<std::string> records =
        path.empty() ? std::vector<std::string>() : ReadTextRecords(path);
    // Covers both a mission without a path and a file without records.
    return records.empty() ? "Leave no enemy alive.\n" : records.front();
}
