#pragma once

#include "campaign/Campaign.h"
#include "campaign/MissionParameters.h"
#include "strategic/CityPicture.h"
#include "strategic/HqPage.h"
#include "strategic/MissionPanel.h"

#include <array>
#include <string>
#include <string_view>

// The city at night: where the brood sits, where it strikes, how long each job can wait.
class MapPage : public HqPage
{
public:
    explicit MapPage(CStrategicScreen& hq);

    void Enter() override;
    void Leave() override;
    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Hear(const DecisionAnswer& answer) override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool HasButton(HqAction action) const override;
    bool CanPress(HqAction action) const override;
    std::string Describe(int x, int y) const override;
    bool StopsTime() const override { return m_Panel.IsOpen(); }
    bool TakesEscape() const override { return m_Panel.IsOpen(); }
    bool TakesReturn() const override { return m_Panel.IsOpen() && m_Panel.TakesReturn(); }

    static ScreenRect CardPlace(int row); // of a job
    MissionPanel m_Panel;

private:
    struct SiteRow
    {
        CitySiteKind kind;
        MapSign sign;
        std::string_view name;
    };
    static constexpr SiteRow SITE_ROWS[] = {
        {SITE_HQ, SIGN_HQ, "Headquarters. Without one the city is lost."},
        {SITE_LAB, SIGN_LAB, "Laboratories. Without one the city is lost."},
        {SITE_FCP, SIGN_POST, "Command posts, all but one in reserve. Without one the city is lost."},
        {SITE_UPLINK, SIGN_UPLINK, "The uplink. Without it the city is lost."},
        {SITE_FUNDING, SIGN_FUNDING, "Friends who pay for more equipment."},
    };
    static constexpr int OVERVIEW_CELL = 2;
    static constexpr ScreenRect OVERVIEW =
        ScreenRect::Sized(20, 100, CITY_WIDTH* OVERVIEW_CELL, CITY_HEIGHT* OVERVIEW_CELL);
    static ScreenRect SiteRowPlace(int row);

    std::vector<int> NoteChangedJobs(); // those that have begun
    void TellOfLostSites();
    void FollowFriends();
    void MoveView(const HqMouse& mouse);
    void ClickMap(CityCell cell);
    void OpenJob(int slot);
    void ShowNextOf(const std::vector<int>& jobs);
    void ShowNextNest(); // while nobody calls
    void ShowNextSite(CitySiteKind kind);
    void ClickOverview(const HqMouse& mouse);

    // --- The picture.
    void DrawMarks() const;
    void DrawJobs() const;
    void DrawOverview() const;
    void DrawCards() const;
    void DrawState() const;

    mutable CityPicture m_City;       // drawn anew when the city has changed
    mutable unsigned m_nCityPass = 0; // in which it was

    std::array<int32_t, CCampaign::MISSIONS> m_KnownStarts{}; // of the jobs that have a card
    std::array<unsigned, CCampaign::MISSIONS> m_CardPasses{}; // in which the cards came
    bool m_bJobsChanged = false;                              // since the map was opened
    int m_nJob = -1;                                          // the slot that was shown last
    CityCell m_Nest{-1, -1};                                  // likewise
    int m_nSite = -1;
    bool m_bDragging = false;
    bool m_bInOverview = false; // the button went down there
    HqPoint m_DragPoint;
};
