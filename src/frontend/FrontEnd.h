#pragma once

#include "devices/AmbientSoundList.h"
#include "devices/SoundEffects.h"
#include "frontend/Graphics.h"
#include "frontend/PageTable.h"
#include "frontend/PhoneBook.h"
#include "frontend/Widgets.h"

#include <array>
#include <cstdint>
#include <memory>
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

// One page. It lives as long as the front end and keeps its choices between visits.
class FrontEndPage
{
public:
    virtual ~FrontEndPage() = default;
    virtual void Enter() {}
    virtual void Run() = 0; // once a pass while the page shows
    virtual void Leave() {}

    WidgetTable m_Widgets;
};

// The menus of the game: a title picture, a bar of four buttons that is always there, and beside it one page
// at a time, 800 x 600 pixels.
class CFrontEnd
{
public:
    CFrontEnd();
    ~CFrontEnd(); // stores the options
    CFrontEnd(const CFrontEnd&) = delete;
    CFrontEnd& operator=(const CFrontEnd&) = delete;

    FrontEndResult Run();

    // For the pages.
    // The page that shows already is closed instead, and the answer is false.
    bool SetPage(PageId page);
    void GoBack(); // with a click's sound, to where the page table says
    bool BackAsked(const Widget& backButton) const { return backButton.m_bClicked || m_bEscape; }
    void RequestLeave(FrontEndResult result, int passes);
    // Shows the question whether an older campaign may be overwritten, until it is answered.
    void AskToOverwrite();
    void LoadGraphics() { m_Graphics.Load(); }

    // For the widgets.
    void RunWidgets(const WidgetTable& widgets);
    void DrawText(std::string_view text, int x, int y, FrontEndFont font) const;
    void DrawFrame(FrameList list, int frame, int x, int y) const;
    void DrawScreenPicture(ScreenPicture picture, int x, int y) const;
    void PlayClick();
    void PlayRefusal();
    void BeginTextEntry(TextField& field);
    void EndTextEntry();

    // The widget of that name on the page that shows or on the menu bar, or null.
    const Widget* FindWidget(std::string_view name) const;

    PageId m_nPage = PageId::Title;
    ScreenPicture m_nHeading = ScreenPicture::None;
    FrontEndGraphics m_Graphics;

    std::string m_szPlayerName = "Player";
    std::string m_szGameName = "Pellmoor";
    std::string m_szEmailAddress;
    std::string m_szTcpIpAddress;
    PhoneBook m_PhoneBook;

    bool m_bEscape = false;    // pressed in this pass
    bool m_bCursorLit = false; // the mouse is over something that reacts
    bool m_bLeaving = false;
    int m_nLeaveCountdown = -1; // passes; -1: no request to leave
    FrontEndResult m_nLeaveResult = FRONT_END_STAY;
    uint32_t m_nPassCount = 0;
    // A campaign was asked for and starts in the next pass, unless the question is still open.
    bool m_bImportChecked = false;
    bool m_bImportQuestion = false;

    TextField* m_pActiveField = nullptr;
    std::string m_TypedKeys; // of this pass, without those that must not stand in a file name

private:
    void TakeInput();
    void DrawBackground();

    CAmbientSoundList m_AmbientSounds;
    std::unique_ptr<CSoundEffects> m_lpSoundEffects;
    std::array<std::unique_ptr<FrontEndPage>, static_cast<int>(PageId::Count)> m_Pages;
    std::unique_ptr<FrontEndPage> m_MenuBar;
};

// The one front end, while there is one; set by its constructor.
extern CFrontEnd* g_lpFrontEnd;
