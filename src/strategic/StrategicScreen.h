#pragma once

#include "devices/OpeningClick.h"
#include "devices/SoundEffects.h"
#include "frontend/SkinDrawing.h"
#include "strategic/FriendsNews.h"
#include "strategic/HqButtons.h"
#include "strategic/HqEntry.h"
#include "strategic/HqGraphics.h"
#include "strategic/HqPage.h"
#include "strategic/HqResult.h"
#include "strategic/NewsFlash.h"

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class DisplayModel;

// The headquarters between the missions: four pages around the same buttons, the news, and the time.
class CStrategicScreen
{
public:
    explicit CStrategicScreen(const HqEntry& entry);
    ~CStrategicScreen();
    CStrategicScreen(const CStrategicScreen&) = delete;
    CStrategicScreen& operator=(const CStrategicScreen&) = delete;

    HqResult Run(); // once a pass
    // After a rebuild for the host's campaign: where the player goes on.
    std::optional<OwnPlace> TakePlace() { return std::exchange(m_Place, std::nullopt); }
    // The player leaves the campaign: the quick save is written. When that fails, he is asked whether to go
    // all the same.
    static bool KeepCampaign();
    // Time stands still while the player reads, chooses or looks at something else than the city.
    int ClockStepsThisPass() const;

    // --- For the pages.
    SubScreen Shown() const { return m_nSubScreen; }
    HqPage& Page() const { return *m_Pages[m_nSubScreen]; }
    // Refused while there is news to read, and when nobody is left to be equipped.
    void ShowSubScreen(SubScreen screen);
    // Opens what a TextLink of that group and index leads to, with its order panel if there is one.
    void ShowFile(int group, int index, bool order = false);
    void Finish(HqResult result) { m_nResult = result; } // with this pass
    // True, after telling him so, when a guest is about to change what only his host may.
    bool IsHostsAffair();
    // For a guest, who cannot see what the host is busy with.
    std::string TellOfTime() const;
    // A recorded mission; the player comes back to the headquarters.
    void Watch(const std::string& replay);
    // Why something does not go, in the three lines at the bottom.
    void Refuse(std::string_view reason);
    // The same without the sound of a refusal.
    void Tell(std::string_view text);
    std::string_view Told() const { return m_nToldPasses > 0 ? m_szTold : std::string_view(); } // as it shows
    // A box with a question or a message. Friends go on meanwhile; when they set out, it closes without an
    // answer.
    static int32_t Ask(std::string_view text, int32_t mode);
    // After these members were given their remembered kits.
    void TellWhatIsMissing(std::span<const int> members);
    std::string TipText(const HqTip& tip) const;
    // For all that draws attention: on for a third of a second, then off.
    bool IsBlinkOn() const { return m_nPass / 6 % 2 == 0; }
    unsigned Pass() const { return m_nPass; }
    // The pass in which the player hears what comes with a loaded game: the questions stand before the city.
    static constexpr unsigned FIRST_LOOK = 2;
    static HqMouse TakeMouse();
    // The friend who takes that soldier along to the job that is open; -1 for none.
    static int LeaderOf(int member);
    InterfaceColour ColourOf(int member) const; // that of his leader
    int EquippedMember() const;                 // -1 while another page shows
    const SpriteFrame* Background() const;      // of the page that shows
    const RosterAssignment& Squad() const;      // who went last, or comes along to the next fight of teams

    const int m_nSkin;
    const bool m_bTeams; // fight each other: there is no city and no time
    const HqEntry m_Entry;
    const HqGraphics m_Graphics;
    const SkinDrawing m_Drawing;
    CSoundEffects m_Sounds;
    OpeningClick m_OpeningClick; // after which the same place means something else
    // One model at a time: the soldier who is equipped, or what a file is about.
    std::unique_ptr<DisplayModel> m_pModel;

private:
    static constexpr std::array<int32_t, 4> SPEEDS = {0, 1, 8, 32}; // of the clock

    void UpdateButtons(HqMouse& mouse);
    const HqButton* ButtonAt(int x, int y) const;
    bool IsThere(const HqButton& button) const;
    bool IsStruck(const HqButton& button) const;
    bool CanPress(const HqButton& button) const;
    bool IsUseful(const HqButton& button) const; // once the news have been read
    std::string TipOf(const HqButton& button) const;
    void Press(const HqButton& button, const HqMouse& mouse);
    void SetSpeed(int32_t speed);
    void ChangeSpeed(int steps);
    void AskToLeave();
    void OfferFriendsMission();
    void TellOfNewerGame();
    void Return(const OwnPlace& place);
    void SaveNewDay();
    void HearAnswers();
    HqResult Launch();
    HqResult FollowFriends();
    bool IsTimeStill() const;
    bool WaitForDeparture(); // true while there is nothing else to do
    void ChooseSounds();

    void Draw(const HqMouse& mouse) const;
    void DrawButtons(const HqMouse& mouse) const;
    void DrawClock() const;
    void DrawTeamState() const;
    void DrawLines(const HqMouse& mouse) const;

    CAmbientSoundList m_AmbientSounds;
    std::vector<std::string> m_InterfaceTips;
    std::array<std::unique_ptr<HqPage>, SUB_SCREENS> m_Pages;
    NewsFlash m_News;
    FriendsNews m_FriendsNews;

    SubScreen m_nSubScreen = MAP_SCREEN;
    HqResult m_nResult = HQ_STAY;
    std::optional<OwnPlace> m_Place;
    unsigned m_nPass = 0;
    int32_t m_nSavedDay = -1;   // since which the quick save is up to date
    int32_t m_nSpeedBefore = 1; // to which a stopped clock returns
    int32_t m_nShownClock = 0;
    int m_nStillPasses = 0; // since time has last passed
    int m_nGoingPasses = 0; // since friends were told to set out
    std::string m_szTold;
    int m_nToldPasses = 0; // for which it still shows
};

// The one HQ screen, while there is one; set by its constructor.
extern CStrategicScreen* g_lpStrategicScreen;
