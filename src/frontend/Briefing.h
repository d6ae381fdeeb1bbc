#pragma once

#include "frontend/BriefingResults.h"
#include "frontend/BriefingScreen.h"
#include "frontend/ObjectDisplay.h"

#include <string_view>

struct BriefingMotion;

// Before a mission: where it goes, what has to be done and what waits there.
class CBriefing final : public CBriefingScreen
{
public:
    explicit CBriefing(int32_t skin);
    ~CBriefing() override;

    // Composes it for the mission that is set up. The folder is that of the place's maps and ends with a
    // slash.
    void BuildBriefingText(std::string_view levelFolder);

    int32_t RunBriefing(); // one pass; 0 stays

private:
    struct Animation
    {
        explicit Animation(const BriefingMotion* motion) : row(motion) {}

        const BriefingMotion* row;
        std::vector<FramePtr> frames;
        int step = 0;
        int pause = 0; // passes until the next round
    };

    bool CanPress(BriefingAction action) const override;
    void Press(BriefingAction action) override;
    void StepScene() override;
    void DrawScene() const override;
    void LoadSkinAnimations();

    std::vector<Animation> m_Animations; // of this skin
    ObjectDisplay m_Object;
};

// Null while none is open; set by its constructor.
extern CBriefing* g_lpBriefing;
