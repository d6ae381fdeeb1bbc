#pragma once

#include "campaign/GameState.h"
#include "devices/SoundEffects.h"
#include "display/ImageFile.h"
#include "frontend/SkinDrawing.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// The buttons of briefing and debriefing. The background shows them unlit.
enum class BriefingAction
{
    ScrollUp,
    ScrollDown,
    Back,
    Accept,
    Done,
    Replay,
    Points,
    Automatic,
    Profile,
};
ScreenRect PlaceOf(BriefingAction action);

// What briefing and debriefing share: a long text in its window, buttons that light up, and their tips. Every
// pass paints the whole picture.
class CBriefingScreen
{
public:
    virtual ~CBriefingScreen();
    CBriefingScreen(const CBriefingScreen&) = delete;
    CBriefingScreen& operator=(const CBriefingScreen&) = delete;

    // "Normal", "Trans" or "Brood" below that folder of "Data/Graphics/".
    static std::string SkinFolder(int32_t skin, std::string_view folder);

protected:
    CBriefingScreen(int32_t skin, std::string_view background, std::initializer_list<BriefingAction> buttons);

    // Breaks it into lines, and readies the screen, which a level's loading pictures may have changed.
    void ShowText(const std::vector<BriefingLine>& text);

    int32_t RunPass();

    virtual bool CanPress(BriefingAction /*action*/) const { return true; }
    virtual bool IsOfUse(BriefingAction action) const; // or dark, though it may be pressed
    virtual void Press(BriefingAction action) = 0;
    virtual void StepScene() {}       // once a pass, seen or not
    virtual void DrawScene() const {} // between background and text
    virtual void DrawQuestion() {}    // above everything

    const int32_t m_nSkin;
    const SkinDrawing m_Drawing;
    CSoundEffects m_Sounds;
    int32_t m_nResult = 0; // of this pass; 0 stays

private:
    struct Button
    {
        BriefingAction action;
        FramePtr lit;
    };
    struct TextBlock
    {
        std::string text;
        const CFont* font = nullptr;
        int top = 0;
    };

    void TakeInput();
    void Scroll();
    void Draw() const;
    void DrawText() const;
    void DrawButton(const Button& button) const;
    void DrawTip() const;
    std::string TipOf(BriefingAction action) const;

    FramePtr m_lpBackground;
    FramePtr m_lpCorner;
    std::vector<Button> m_Buttons;
    std::vector<std::string> m_InterfaceTips;
    std::vector<TextBlock> m_Text;
    int m_nTextHeight = 0;
    int m_nScroll = 0;
    const Button* m_pLit = nullptr; // under the mouse, or pressed by a key
    bool m_bMouseFree = false;      // what was held on the screen before has been released
    bool m_bFirstPass = true;
};
