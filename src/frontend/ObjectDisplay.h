#pragma once

#include "display/ImageFile.h"
#include "frontend/MissionBriefings.h"
#include "render/Direct3D.h"

#include <vector>

// What the mission is about, turning before the reader: a model or a series of pictures. Below it the
// creature that a special order asks for.
class ObjectDisplay
{
public:
    ObjectDisplay() = default;
    ~ObjectDisplay();
    ObjectDisplay(const ObjectDisplay&) = delete;
    ObjectDisplay& operator=(const ObjectDisplay&) = delete;

    void SetUpObjectivePicture(); // for the mission that is set up
    void Step();                  // once a pass
    void Draw() const;

private:
    void LoadObjectDisplay(int type);
    void LoadModel(int type);

    BriefingObject m_Object;
    int m_nInstance = -1;
    SharedAnimation m_Animation;
    float m_fHeading = 0;
    std::vector<FramePtr> m_Frames;
    int m_nFrame = 0; // of the animation or of the pictures
    uint32_t m_nPass = 0;
    FramePtr m_lpSpecimen;
};
