#pragma once

#include "campaign/Campaign.h"
#include "strategic/CityPicture.h"
#include "strategic/HqPage.h"
#include "strategic/MissionPanel.h"

#include <array>
#include <vector>

// The city at night: where the brood sits, where it strikes, how long each job can wait.
class MapPage : public HqPage
{
public:
    explicit MapPage(CStrategicScreen& hq);

    void Enter() override;
    void Leave() override;
    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool CanPress(HqAction action) const override;
    std::string Describe(int x, int y) const override;
    bool StopsTime() const override { return m_Panel.IsOpen(); }
    bool TakesEscape() const override { return m_Panel.IsOpen(); }

    // Where a cell of the city shows; its middle.
    static HqPoint PointOf(CityCell cell);
    MissionPanel m_Panel;

private:
    void NoteNewJobs();
    void MoveView(const HqMouse& mouse);
    void ClickMap(CityCell cell);
    void OpenJob(int slot);
    void ShowNextJob();
    void ShowNextSite(CitySiteKind kind);
    void ClickOverview(const HqMouse& mouse);

    void DrawMarks() const;
    void DrawJobs() const;
    void DrawOverview() const;
    void DrawCards() const;
    void DrawState() const;

    mutable CityPicture m_City;       // drawn anew when the city has changed
    mutable unsigned m_nCityPass = 0; // in which it was

    std::array<int32_t, CCampaign::MISSIONS> m_KnownStarts{}; // of the jobs that have a card
    std::array<unsigned, CCampaign::MISSIONS> m_CardPasses{}; // in which the cards came
    int m_nJob = -1;                                          // the slot that was shown last
    int m_nSite = -1;
    bool m_bDragging = false;
    bool m_bInOverview = false; // the button went down there
    HqPoint m_DragPoint;
};
