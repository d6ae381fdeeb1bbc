#pragma once

#include <cstdint>

// What the title page does when nobody touches it: it shows some pictures, then a demonstration.
class AttractMode
{
public:
    explicit AttractMode(uint32_t demonstration) : m_nDemonstration(demonstration) {} // 0 to 5

    // Once a pass, after the input was taken in; the pictures are shown within that pass. True when a
    // demonstration is to be played: it stands where a saved game does, for the headquarters.
    bool Run(bool onTitlePage);

private:
    bool IsTouched();
    bool ShowAdsAndDemo() const;

    const uint32_t m_nDemonstration;
    uint32_t m_nTouched = 0; // on the platform's clock
    uint32_t m_nLastPass = 0;
    int m_nMouseX = -1;
    int m_nMouseY = -1;
};
