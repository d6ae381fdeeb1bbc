#pragma once

#include "campaign/SkillPoints.h"

#include <cstdint>

// Where the player spends a mission's experience. It is made with the debriefing, whose buttons may spend the
// points before it is shown, and is heard through the debriefing's sounds.
class CExperienceScreen
{
public:
    explicit CExperienceScreen(int32_t skin);
    ~CExperienceScreen();
    CExperienceScreen(const CExperienceScreen&) = delete;
    CExperienceScreen& operator=(const CExperienceScreen&) = delete;

    int32_t Run(); // one pass; 0 stays, 1 goes home

    SkillPoints m_Points;

private:
    const int32_t m_nSkin;
};

// Null while there is nothing to learn; set by its constructor.
extern CExperienceScreen* g_lpExperienceScreen;
