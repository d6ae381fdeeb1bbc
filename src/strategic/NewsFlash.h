#pragma once

#include "campaign/Campaign.h"
#include "campaign/TextRecords.h"
#include "strategic/HqPage.h"
#include "strategic/TextPane.h"

#include <array>
#include <cstdint>
#include <string>

// What the player reads of an event; empty for a number without a text.
KeyedText LoadNewsText(int32_t event);

// The news that waits, one panel after the other over the city map.
class NewsFlash
{
public:
    explicit NewsFlash(CStrategicScreen& hq) : m_Hq(hq) {}

    bool IsOpen() const;
    // One pass of the panel for the first of the news. Closing it does what the event brings about.
    void ShowNewsFlash(const HqMouse& mouse);
    void Close(bool accepted);
    void Draw() const;
    void Hear(const DecisionAnswer& answer); // about what was found

private:
    void Open();
    void EndCampaign(int32_t event);
    ScreenRect Place() const;

    CStrategicScreen& m_Hq;
    bool m_bBuilt = false;
    unsigned m_nClosed = 0; // in which pass of the headquarters
    unsigned m_nReady = 0;  // from which pass on clicks close it
    std::string m_szTitle;
    TextPane m_Text;
    std::array<CitySite, CCampaign::SITES> m_SitesBefore; // the answer
};
