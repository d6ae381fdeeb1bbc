#pragma once

#include "frontend/BriefingResults.h"
#include "frontend/BriefingScreen.h"

#include <array>

// After a mission: how it ended, what each soldier did, and what the squad may learn from it.
class CDebriefing final : public CBriefingScreen
{
public:
    // With the morph, the look of the interface has just changed and does so before the player's eyes.
    // Concludes the mission, unless it was only watched.
    CDebriefing(int32_t skin, bool morph);

    int32_t RunDebriefing(); // one pass; 0 stays

private:
    static constexpr int MORPH_PICTURES = 6;

    bool CanPress(BriefingAction action) const override;
    bool IsOfUse(BriefingAction action) const override;
    void Press(BriefingAction action) override;
    void DrawQuestion() override;
    void GoHome();

    void LoadMorph();
    void RunMorph();

    std::array<FramePtr, MORPH_PICTURES> m_Morph;
    int m_nMorphPass = -1; // -1: over
    bool m_bAsks = false;  // whether to leave
    std::string m_szQuestion;
    std::string m_szReplay; // of this mission
};
