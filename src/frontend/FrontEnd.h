#pragma once

#include "devices/SoundEffects.h"
#include "frontend/AttractMode.h"
#include "frontend/Graphics.h"
#include "frontend/PageTable.h"
#include "frontend/PhoneBook.h"
#include "frontend/Widgets.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// What the front end tells the state machine after a pass.
enum FrontEndResult : int32_t
{
    FRONT_END_STAY = 0,
    FRONT_END_QUIT = 1,
    FRONT_END_CAMPAIGN = 2, // to the HQ: a campaign starts or goes on
    FRONT_END_REBUILD = 3,
};

// What the player reads while a session is being made, over the page that asked for it. Answering gives the
// session up; so does waiting for too long.
struct SessionMessage
{
    std::string text;
    int32_t mode = 1; // MessageBoxMode
    PageId pageAfter = PageId::Title;
    std::optional<uint32_t> since; // on the platform's clock; without it the message waits forever
};

// The menus of the game: a title picture, a bar of four buttons that is always there, and beside it one page
// at a time, 800 x 600 pixels.
class CFrontEnd
{
public:
    // Passes between the click that starts a game and the end of the front end.
    static constexpr int LEAVE_PASSES = 10;

    CFrontEnd();
    ~CFrontEnd(); // stores the options
    CFrontEnd(const CFrontEnd&) = delete;
    CFrontEnd& operator=(const CFrontEnd&) = delete;

    FrontEndResult Run(); // once a pass

    // The widget of that name on the page that shows or on the menu bar, or null.
    const Widget* FindWidget(std::string_view name) const;

    // For the pages. The page that shows already is closed instead, and the answer is false.
    bool SetPage(PageId page);
    void GoTo(PageId page); // with the sound of a click
    void GoBack();
    bool BackAsked(const Widget& backButton) const { return backButton.m_bClicked || m_bEscape; }
    void RequestLeave(FrontEndResult result, int passes);
    bool IsLeaving() const { return m_nLeaveCountdown >= 0; }
    // A page asks for a campaign whose files will lie in the folder, then goes on asking in every pass
    // whether to create it: yes comes once, after the player has agreed to overwrite an older one.
    void AskForCampaign(std::string_view folder);
    bool IsCampaignDue();

    // Tells the player what could not be written, and where.
    static void ReportFailedWrite(std::string_view what);

    // For the widgets.
    void RunWidgets(const WidgetTable& widgets);
    void DrawText(std::string_view text, int x, int y, FrontEndFont font) const; // from the text's top
    void DrawFrame(FrameList list, int frame, int x, int y) const;
    void PlayClick();
    void PlayRefusal();
    void BeginTextEntry(TextField& field);
    void EndTextEntry();

    PageId m_nPage = PageId::Title;
    ScreenPicture m_nHeading = ScreenPicture::None;
    FrontEndGraphics m_Graphics;

    std::string m_szPlayerName = "Player";
    std::string m_szGameName = "Pellmoor";
    std::string m_szEmailAddress;
    std::string m_szTcpIpAddress;
    PhoneBook m_PhoneBook;

    int m_nAppliedGamma = 0;   // what the video page tries out is gone when the page is left
    bool m_bCursorLit = false; // the mouse is over something that reacts
    uint32_t m_nPassCount = 0;
    std::optional<SessionMessage> m_SessionMessage; // while it shows, the widgets stand still
    uint32_t m_nPatience = 15000;                   // with a session message that does not wait forever
    TextField* m_pActiveField = nullptr;
    std::string m_TypedKeys; // for the active field in this pass

private:
    bool TakeReplayFile();
    void RunEmailGameImport();
    void TakeEmailGame();
    void RunSessionMessage();
    void TakeInput();
    void ShowCursor() const;
    void DrawBackground() const;
    void DrawScreenPicture(ScreenPicture picture, const Place& place) const;

    AttractMode m_AttractMode;
    CSoundEffects m_SoundEffects;
    std::array<std::unique_ptr<FrontEndPage>, static_cast<size_t>(PageId::Count)> m_Pages;
    std::unique_ptr<FrontEndPage> m_MenuBar;

    bool m_bEscape = false;     // pressed in this pass
    int m_nLeaveCountdown = -1; // passes; -1: nobody asked to leave
    FrontEndResult m_nLeaveResult = FRONT_END_STAY;
    bool m_bImportChecked = false;  // a campaign was asked for
    bool m_bImportQuestion = false; // and the question whether to overwrite an older one is open
};

// The one front end, while there is one; set by its constructor.
extern CFrontEnd* g_lpFrontEnd;
