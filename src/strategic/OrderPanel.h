#pragma once

#include "strategic/HqPage.h"

#include <cstdint>
#include <string>

// Where the player orders more of a thing or hands it back, in place of the thing's description.
class OrderPanel
{
public:
    enum Button
    {
        CANCEL, // leaves the order as it was
        ABOUT,  // shows the description meanwhile
        ACCEPT,
        BUTTONS,
    };

    explicit OrderPanel(CStrategicScreen& hq) : m_Hq(hq) {}

    void Open(int kind); // as in a CCampaign::ItemTable
    void Close() { m_nKind = -1; }
    bool IsOpen() const { return m_nKind != -1; }
    bool ShowsDescription() const { return m_bAbout; }

    void Update(const HqMouse& mouse);
    void Change(int32_t count);
    void Press(Button button);
    std::string Describe(int x, int y) const;
    void Draw(int x, int y) const; // the numbers from there on

    static constexpr ScreenRect ButtonPlace(int button)
    {
        return ScreenRect::Sized(414 + 62 * button, 404, 58, 40);
    }

private:
    CStrategicScreen& m_Hq;
    int m_nKind = -1;
    int32_t m_nOrderBefore = 0;
    bool m_bAbout = false;
};
