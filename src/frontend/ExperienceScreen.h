#pragma once

#include "campaign/SkillPoints.h"
#include "display/ImageFile.h"
#include "frontend/SkinDrawing.h"

#include <array>
#include <cstdint>
#include <vector>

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
    struct Button;
    static const Button BUTTONS[];
    static constexpr int BUTTON_COUNT = 4;

    void TakeInput();
    bool IsPressedAgain();
    void UseSkillButtons(int x, int y, bool isPressed);
    void UseButton(int button);
    void SaveProfiles() const;

    std::string TellPoints() const;
    void Draw() const;
    void DrawMember() const;
    void DrawSkill(int skill) const;
    void DrawTabs() const;
    void LightUp(const ScreenRect& place, const FramePtr& picture) const;

    const int32_t m_nSkin;
    const SkinDrawing m_Drawing;
    FramePtr m_lpBackground;
    FramePtr m_lpMinus;
    FramePtr m_lpPlus;
    FramePtr m_lpPointsBar;
    FramePtr m_lpSkillBar;
    std::array<FramePtr, BUTTON_COUNT> m_lpButtons;
    std::vector<FramePtr> m_lpPortraits; // by member, as the two below
    std::vector<FramePtr> m_lpIcons;

    int m_nSelected = 0; // member
    // Under the mouse in this pass; -1 none.
    int m_nHoveredTab = -1;
    int m_nMinus = -1; // a skill
    int m_nPlus = -1;
    int m_nButton = -1;

    bool m_bEntered = false;
    bool m_bMouseFree = false; // what was held on the debriefing has been released
    uint32_t m_nRepeatMark = 0;
    int32_t m_nResult = 0;
};

// Null while there is nothing to learn; set by its constructor.
extern CExperienceScreen* g_lpExperienceScreen;
