#pragma once

#include <cstdint>

// How the screens around a mission answer after a pass. 0 stays.

enum BriefingResult : int32_t
{
    BRIEFING_TO_HQ = 1,
    BRIEFING_ACCEPTED = 2,
    BRIEFING_NEW_LEVEL = 3,
};
enum DebriefingResult : int32_t
{
    DEBRIEFING_DONE = 1,
    DEBRIEFING_TO_EXPERIENCE = 2,
    DEBRIEFING_TO_HQ = 3,
};
enum ExperienceResult : int32_t
{
    EXPERIENCE_DONE = 1,
    EXPERIENCE_BACK = 2,
};
