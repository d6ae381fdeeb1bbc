#pragma once

#include "render/Direct3D.h"

#include <array>
#include <string>

// The model that moves on the equipment page and in the files: a soldier in the armour of his kit, a creature
// or a thing.
class DisplayModel
{
public:
    DisplayModel() = default;
    ~DisplayModel();
    DisplayModel(const DisplayModel&) = delete;
    DisplayModel& operator=(const DisplayModel&) = delete;

    // The row in the table of appearances, and for members of the roster the number of the armour. A model
    // that shows already goes on.
    void LoadDisplayModel(int appearance, int armour = 1);
    bool IsThere() const { return m_Animations[0] != nullptr; } // false while there are no files for it
    void Step();                                                // once a pass
    // With the point between its feet there.
    void DrawDisplayModel(int x, int y) const;

private:
    void Release();
    void StartNextAnimation();

    int m_nAppearance = -1;
    std::string m_szTexture;
    float m_fHeading = 0;
    int m_nInstance = -1;
    std::array<SharedAnimation, 4> m_Animations;
    int m_nAnimation = 0;
    int m_nFrame = 0;
    bool m_bReverse = false;
};
