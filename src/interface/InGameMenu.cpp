/*
 * Shows a window over a darkened copy of the halted picture and reports what the player decides. A
 * page is a list of lines, each with optional callbacks for a click, a value to show and a slider;
 * Open throws the list away and builds that of another page. Update makes one pass: it reads the
 * mouse, then the keys, paints, flips the surface and returns 0 as long as nothing is decided.
 * Options change at once through the callbacks and are saved when the window is destroyed.
 */
#include "interface/InGameMenu.h"

#include "campaign/Checkpoint.h"
#include "campaign/RecordedMission.h"
#include "campaign/SavedGame.h"
#include "devices/DirectInput.h"
#include "devices/MixerVolumes.h"
#include "devices/SoundEffects.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "interface/MissionSigns.h"
#include "interface/Options.h"
#include "interface/Panel.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/objective/GoalsLeft.h"
#include "mission/objective/MissionProgress.h"
#include "mission/objective/Verdict.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>

CInGameMenu* g_lpInGameMenu = nullptr;

namespace
{

constexpr PanelBox MENU{186, 100, 275, 271}; // the mouse is kept in there
constexpr int MARGIN = 12;
// The lines of each page and the mission text begin here, just under the head of the window.
constexpr int FIRST_LINE = MENU.y + PANEL_HEAD_HEIGHT + 6;
constexpr int VALUE_WIDTH = 100;

constexpr int TEXT_WIDTH = 220;
// Fifteen lines of 14 pixels make the text box 210 high, and the scroll bar takes its height from
// it.
constexpr int TEXT_LINES = 15;
constexpr int TEXT_LINE_HEIGHT = 14;
constexpr PanelBox TEXT{MENU.x + MARGIN, FIRST_LINE, TEXT_WIDTH, TEXT_LINES* TEXT_LINE_HEIGHT};
constexpr PanelBox SCROLL_BAR{TEXT.x + TEXT.width + 10, TEXT.y, 14, TEXT.height};

// Looked up by the number of the page, so the titles must stand in the order of Page, and a new
// page needs one here.
constexpr const char* TITLES[] = {"Mission halted", "Mission", "Picture", "Sound", "Keys and mouse",
    "Give up the mission?", "Back to where it began?", "Leave your friends?"};

std::string OnOrOff(bool isOn)
{
    return isOn ? "on" : "off";
}

// For whoever closes the window.
std::string WhereItGoesOn()
{
    // A visited zone outweighs the rest and gives "zone". Otherwise up to one place seed gives
    // "mission", and more give "place": with two seeds and no zone visited the line reads "Saved
    // where this place began".
    const bool hasMoved = std::ranges::any_of(g_lpLevel->m_Zones, &ZoneRecord::visited);
    const bool isFirstPlace = g_LaunchRecord.placeSeeds.size() <= 1;
    const std::string part = hasMoved ? "zone" : isFirstPlace ? "mission" : "place";
    return IsMissionSaved() ? "Saved where this " + part + " began" : "This " + part + " was not saved";
}

} // namespace

CInGameMenu::CInGameMenu(int skin, Page page) : m_Style(skin), m_FirstPage(page)
{
    g_lpInGameMenu = this;
    g_SoundSurroundings.holdAtmosphere = true;
    const SurfaceLock screen;
    // Darkened before it is copied, so Draw only has to put the copy back and the picture does not
    // grow darker with each pass.
    DarkenRect16(0, 0, screen.width, screen.height, screen);
    m_Background.reserve(static_cast<size_t>(screen.width) * screen.height);
    // Copied row by row, so that m_Background holds exactly the width of the screen for each row,
    // however far apart the rows lie on the surface. Draw relies on that.
    for (int y = 0; y < screen.height; y++)
        m_Background.insert(m_Background.end(), screen.At(0, y), screen.At(0, y) + screen.width);
    // Read once. What the text says stays the same as long as the window is open.
    ReadMissionText();
    Open(page);
}

CInGameMenu::~CInGameMenu()
{
    // The lines change the options in place, so saving them once is enough, whichever way the
    // window was closed.
    SaveOptions();
    g_SoundSurroundings.holdAtmosphere = false;
    g_lpInGameMenu = nullptr;
}

// --- The pages

void CInGameMenu::Open(Page page)
{
    m_Page = page;
    m_Lines.clear();
    // Both are indexes into the list just cleared. Left as they were, they could hold a line of
    // the new page or point past its end.
    m_nHeld = m_nUnderMouse = -1;
    // The main page and the three questions return with their own ways out. The others break and
    // get a line "Back" at the end.
    switch (page)
    {
    case Page::Main:
        return AddMainLines();
    case Page::MissionText:
        // The text itself is not made of lines; DrawMissionText paints it from m_Text.
        break;
    case Page::Picture:
        AddSwitch(NetworkText(TEXT_TRANSLUCENT), g_DetailOptions.translucent);
        AddSwitch(NetworkText(TEXT_DYNAMIC_LIGHTS), g_DetailOptions.dynamicLights);
        AddSwitch(NetworkText(TEXT_SHADOWS), g_DetailOptions.shadows);
        AddSwitch(NetworkText(TEXT_PLAYFIELD), g_DetailOptions.playfield);
        AddSwitch(NetworkText(TEXT_PARTICLES), g_DetailOptions.particles);
        AddSwitch(NetworkText(TEXT_EXPLOSION_TRAILS), g_DetailOptions.explosionTrails);
        AddSwitch(NetworkText(TEXT_ANIMATED_LIGHTS), g_DetailOptions.animatedLights);
        m_Lines.push_back({.text = "People behind walls",
            .click = [] { g_nSeeThroughMode = (g_nSeeThroughMode + 1) % SEE_THROUGH_MODES; },
            .value =
                []
            {
                // The click goes round the modes and starts over after the last. A further mode
                // needs its word here too, or a string would be built from a null pointer.
                constexpr std::array<const char*, SEE_THROUGH_MODES> MODES = {"hidden", "faint", "clear"};
                return std::string(MODES.at(g_nSeeThroughMode));
            }});
        break;
    case Page::Sound:
        AddSlider(NetworkText(TEXT_MUSIC_VOLUME), GetCDVolume, SetCDVolume);
        AddSlider(NetworkText(TEXT_EFFECTS_VOLUME), GetWaveVolume, SetSFXVolume);
        AddMute(NetworkText(TEXT_MUSIC_MUTE), GetCDMute, SetCDMute);
        AddMute(NetworkText(TEXT_EFFECTS_MUTE), GetSFXMute, SetSFXMute);
        AddSwitch(NetworkText(TEXT_INTERFACE_SPEECH), g_GameOptions.interfaceSpeech);
        AddSwitch(NetworkText(TEXT_REVERSE_STEREO), g_SoundSurroundings.reverseStereo);
        break;
    case Page::Controls:
        AddSwitch(NetworkText(TEXT_MOUSE_WHEEL), g_pDirectInput->m_bIntelliMouse);
        AddSwitch(NetworkText(TEXT_REVERSE_BUTTONS), g_pDirectInput->m_bSwapButtons);
        AddSwitch(NetworkText(TEXT_PAUSE_MODE), g_GameOptions.pauseMode);
        break;
    case Page::Leave:
        AddResult("Yes, as if nobody had gone", MENU_END_MISSION_OTHERWISE);
        AddLink("No, fight on", Page::Main);
        return;
    case Page::GiveUp:
        AddResult("Yes, it is lost", MENU_END_MISSION);
        AddLink("No, fight on", Page::Main);
        return;
    case Page::LeaveFriends:
        AddResult("Yes, my soldiers will fall", MENU_LEAVE_FRIENDS);
        AddLink("No, fight on", Page::Main);
        return;
    }
    // The page the window was opened with has no main page behind it, so "Back" closes the window.
    // Reached from the main page, it leads there again.
    if (page == m_FirstPage)
        AddResult("Back", MENU_RESUME);
    else
        AddLink("Back", Page::Main);
}

void CInGameMenu::AddMainLines()
{
    const bool isWithFriends = g_lpNetwork->IsSessionOpen();
    AddResult(isWithFriends ? "Go on, all of us" : "Go on", MENU_RESUME);
    AddLink("Mission", Page::MissionText);
    AddLink("Picture", Page::Picture);
    AddLink("Sound", Page::Sound);
    AddLink("Keys and mouse", Page::Controls);
    if (isWithFriends)
        AddLink("Leave the game", Page::LeaveFriends);
    if (!g_lpNetwork->DecidesForAll())
        return; // the host alone ends it for everybody
    AddLink("Give up the mission", Page::GiveUp);
    // Without a click the line is painted grey and the mouse passes over it.
    if (!g_Checkpoint.Get() || g_bTraining || g_DebugChoice.mission)
        return m_Lines.push_back({.text = "Back to headquarters"}); // not to be clicked: there are none
    AddLink("Back to headquarters", Page::Leave);
    if (!isWithFriends) // they only go on from the headquarters
        m_Lines.push_back({.text = WhereItGoesOn()});
}

// The click calls Open, which destroys the line it belongs to; HandleMouse is prepared for that.
void CInGameMenu::AddLink(std::string_view text, Page page)
{
    m_Lines.push_back({.text = std::string(text), .click = [this, page] { Open(page); }});
}

// Keeps a reference to the option, which must therefore outlive the page. Click and value use the
// same variable, so the word changes with the next picture.
void CInGameMenu::AddSwitch(std::string_view text, bool& option)
{
    m_Lines.push_back({.text = std::string(text),
        .click = [&option] { option = !option; },
        .value = [&option] { return OnOrOff(option); }});
}

// For options that are reached through functions. "On" means muted here.
void CInGameMenu::AddMute(std::string_view text, bool (*get)(), void (*set)(bool))
{
    m_Lines.push_back(
        {.text = std::string(text), .click = [=] { set(!get()); }, .value = [=] { return OnOrOff(get()); }});
}

// Has no click: HandleMouse knows a slider by setLevel and DrawLine by level, so both must be
// given.
void CInGameMenu::AddSlider(std::string_view text, uint8_t (*get)(), void (*set)(uint8_t))
{
    m_Lines.push_back({.text = std::string(text), .level = get, .setLevel = set});
}

// The click only notes the result; Update returns it at the end of the same pass, after painting.
void CInGameMenu::AddResult(std::string_view text, InGameMenuResult result)
{
    m_Lines.push_back({.text = std::string(text), .click = [this, result] { m_nResult = result; }});
}

void CInGameMenu::ReadMissionText()
{
    if (IsOnlyWayHomeLeft() && Progress().squadVehicle != -1)
        m_Text.emplace_back(
            g_lpGameState->m_bObjectivesLost ? "It went wrong: back to the car." : "Done: back to the car.");
    const std::vector<int> left = FindThoseWhoMustFall();
    const size_t marked = FindLastFew().size();
    if (!left.empty())
        m_Text.push_back("Enemies still standing: " + std::to_string(left.size()));
    if (const int waves = CountWavesToCome(); waves > 0)
        m_Text.push_back("Waves still to come: " + std::to_string(waves));
    if (marked > 0)
        m_Text.emplace_back("The map shows where they are.");
    // Those marked were reported above, so they are taken off: 5 goals with 2 marked leave 3. The
    // numbers are unsigned, so the goals must include all who are marked.
    const size_t goals = FindGoalsLeft().size() - marked;
    if (goals > 0 && IsMissionOpen())
        m_Text.push_back("Goals that blink on the map: " + std::to_string(goals));
    const auto add = [&](std::string text)
    {
        m_Style.m_Font.MeasureWrappedText(text, TEXT_WIDTH, true);
        // Cuts the text at carriage returns: two in a row leave an empty line between the parts.
        // After the last one find gives npos, the rest is taken whole and the loop ends. An empty
        // text would still add an empty line, which is why the callers below test for it.
        for (size_t begin = 0, end = 0; end != std::string::npos; begin = end + 1)
        {
            end = text.find('\r', begin);
            m_Text.push_back(text.substr(begin, end - begin));
        }
    };
    if (const std::string missing = TellWhoIsMissing(); !missing.empty())
        add(missing);
    if (const std::string plates = TellPlatesLeft(); !plates.empty())
        add(plates + '.');
    // It has no briefing, and that of the place above it is done.
    if (g_lpGameState->m_nMission == MISSION_SHIP)
        add(TellShipTask() +
            (g_lpDoors->AreForceFieldsDropped() ? "." : ".\r\rIt stands on the bridge or at the engine."));
    else
        for (const BriefingLine& line : g_lpGameState->m_BriefingLines)
            add(line.m_szText);
    if (g_lpGameState->m_nSpecialOrder != ORDER_NONE)
        m_Text.emplace_back(
            g_lpGameState->m_bOrderMet != 0 ? "Special order: met so far" : "Special order: not met so far");
    // Keeps the page from being blank when nothing above applied.
    if (m_Text.empty())
        m_Text.emplace_back("Nobody has said more than you know.");
}

// --- The mouse

PanelBox CInGameMenu::BoxOf(size_t line) const
{
    constexpr int HIGHEST = 30;
    const int bottom = MENU.y + MENU.height - 6;
    // This page has a single line, "Back", which sits at the bottom, under the text.
    if (m_Page == Page::MissionText)
        return {MENU.x + MARGIN, bottom - 20, MENU.width - 2 * MARGIN, 20};
    const int height = std::min((bottom - FIRST_LINE) / static_cast<int>(m_Lines.size()), HIGHEST);
    return {MENU.x + MARGIN, FIRST_LINE + static_cast<int>(line) * height, MENU.width - 2 * MARGIN, height};
}

// The bar is 96 by 10 pixels at the right end of the line, at half its height. HandleMouse and
// DrawLine both take it from here, so what is clicked is what is seen.
PanelBox CInGameMenu::SliderOf(size_t line) const
{
    const PanelBox box = BoxOf(line);
    return {box.x + box.width - VALUE_WIDTH, box.y + box.height / 2 - 5, VALUE_WIDTH - 4, 10};
}

// Searches the open page alone, for the whole text, and gives the middle of the first line that
// matches. Nothing comes back if there is none.
std::optional<ScreenPoint> CInGameMenu::Find(std::string_view text) const
{
    const auto line = std::ranges::find(m_Lines, text, &Line::text);
    if (line == m_Lines.end())
        return {};
    const PanelBox box = BoxOf(line - m_Lines.begin());
    return ScreenPoint{box.x + box.width / 2, box.y + box.height / 2};
}

int32_t CInGameMenu::Update()
{
    // Zero means that the window stays open. A result from an earlier pass must not be returned
    // again.
    m_nResult = 0;
    g_pDirectInput->ProcessMouseEvents();
    // Runs before the keys are looked at, so these already apply to a page that a click has just
    // opened.
    HandleMouse();
    // What has opened the text closes it, too.
    const bool isTextClosed = m_Page == Page::MissionText && g_pDirectInput->WasKeyStruck(SCAN_L);
    // On these pages Return stands for the first line, the "Yes". That click only sets m_nResult,
    // so it may run straight from the list, which it does not change.
    const bool isQuestion = m_Page == Page::GiveUp || m_Page == Page::Leave || m_Page == Page::LeaveFriends;
    if (isTextClosed || g_pDirectInput->WasKeyStruck(SCAN_ESCAPE))
    {
        // On the page the window was opened with, the key ends it, even over a result clicked in
        // the same pass. Elsewhere it leads back to the main page.
        if (m_Page == m_FirstPage)
            m_nResult = MENU_ESCAPE;
        else
            Open(Page::Main);
    }
    else if (isQuestion &&
             (g_pDirectInput->WasKeyStruck(SCAN_RETURN) || g_pDirectInput->WasKeyStruck(SCAN_KEYPAD_ENTER)))
        m_Lines.front().click();
    Draw();
    g_pDirectInput->SetCursorSprite(g_lpNetwork->GetCursorFrame());
    g_lpDirectDraw->FlipSurface();
    return m_nResult;
}

void CInGameMenu::HandleMouse()
{
    const CDirectInput& input = *g_pDirectInput;
    const ScreenPoint mouse{input.GetMouseX(), input.GetMouseY()};
    const bool isPressed = (input.GetMouseButtonsPressed() & LEFT_BUTTON) != 0;
    m_nUnderMouse = -1;
    // Lines with neither a click nor a slider are not found, so they are neither outlined nor
    // clicked.
    for (int line = 0; line < std::ssize(m_Lines); line++)
        if (BoxOf(line).Contains(mouse) && (m_Lines[line].click || m_Lines[line].setLevel))
            m_nUnderMouse = line;

    // A press takes hold of the line under the mouse, or of nothing. The hold lasts until the
    // button is up, so a slider follows the mouse even when it leaves the line.
    if (isPressed)
        m_nHeld = m_nUnderMouse;
    if (m_nHeld != -1 && m_Lines[m_nHeld].setLevel)
    {
        constexpr int FULL = 255;
        const PanelBox bar = SliderOf(m_nHeld);
        // The bar is 96 wide, so its last pixel lies 95 from its first: 0 gives 0, 47 gives 47 *
        // 255 / 95 = 126, and 95 gives 255. Beyond the ends the clamp holds it.
        m_Lines[m_nHeld].setLevel(
            static_cast<uint8_t>(std::clamp((mouse.x - bar.x) * FULL / (bar.width - 1), 0, FULL)));
    }
    // Tested after the slider was set, so a press and release between two passes still moves it.
    if ((input.GetMouseButtons() & LEFT_BUTTON) == 0)
        m_nHeld = -1;
    if (m_Page == Page::MissionText)
        ScrollText();
    if (isPressed && m_nUnderMouse != -1 && m_Lines[m_nUnderMouse].click)
    {
        PlayClick();
        // A copy is called, because Open clears m_Lines and would destroy the callback while it is
        // running.
        const auto click = m_Lines[m_nUnderMouse].click; // it may open another page
        click();
    }
}

// The highest line that may stand at the top: 20 lines of text give 5. Up to 15 lines give 0,
// which also means that no scroll bar is needed.
int CInGameMenu::LastTextLine() const
{
    return std::max(static_cast<int>(m_Text.size()) - TEXT_LINES, 0);
}

void CInGameMenu::ScrollText()
{
    const CDirectInput& input = *g_pDirectInput;
    // Each input moves the text by one line, and opposite ones cancel out. Steps beyond the ends
    // are caught by the clamp below.
    m_nTopTextLine +=
        input.m_bWheelDown - input.m_bWheelUp + input.WasKeyPressed(SCAN_DOWN) - input.WasKeyPressed(SCAN_UP);
    const bool isHeld = ((input.GetMouseButtons() | input.GetMouseButtonsPressed()) & LEFT_BUTTON) != 0;
    // What counts is where the press began, not where the mouse is now, so the bar can be dragged
    // with the mouse beside it.
    if (isHeld && SCROLL_BAR.Contains({input.GetPressX(), input.GetPressY()}))
        m_nTopTextLine = FirstRowAt(input.GetMouseY(), SCROLL_BAR, LastTextLine());
    m_nTopTextLine = std::clamp(m_nTopTextLine, 0, LastTextLine());
}

// --- The picture

void CInGameMenu::Draw() const
{
    {
        // The lock ends with this block, before the window is painted over the background.
        const SurfaceLock screen;
        for (int y = 0; y < screen.height; y++)
            std::copy_n(m_Background.begin() + ptrdiff_t{y} * screen.width, screen.width, screen.At(0, y));
    }
    m_Style.Glass(MENU);
    m_Style.Outline(MENU, CPanelStyle::MIDDLE);
    BlitFrameToBackBuffer(MENU.x, MENU.y, m_Style.m_Pictures.Head(PanelHead::Menu));
    m_Style.Text(MENU.x + PANEL_TITLE_LEFT, MENU.y + 2, TITLES[static_cast<size_t>(m_Page)]);
    if (m_Page == Page::MissionText)
        DrawMissionText();
    for (size_t line = 0; line < m_Lines.size(); line++)
        DrawLine(line);
    // The chat starts at 100 + 271 + 8 = 379, below the window, and ends at 475, still on a screen
    // of 480 lines.
    constexpr PanelBox CHAT{4, MENU.y + MENU.height + 8, 500, 96};
    g_lpNetwork->DrawChatLines(BackBuffer().Part(CHAT.x, CHAT.y, CHAT.width, CHAT.height), false);
}

void CInGameMenu::DrawLine(size_t line) const
{
    const Line& drawn = m_Lines[line];
    const PanelBox box = BoxOf(line);
    const int top = box.y + (box.height - m_Style.m_Font.m_nHeight) / 2;
    const bool isUnderMouse = static_cast<int>(line) == m_nUnderMouse;
    if (isUnderMouse)
        m_Style.Outline(box, CPanelStyle::BRIGHT);
    // White marks what can be used, by click or slider; the rest is grey.
    m_Style.Text(
        box.x + 6, top, drawn.text, drawn.click || drawn.level ? CPanelStyle::WHITE : CPanelStyle::GREY);
    if (drawn.value)
        m_Style.TextEndingAt(box.x + box.width - 6, top, drawn.value(), CPanelStyle::BRIGHT);
    if (!drawn.level)
        return;
    PanelBox bar = SliderOf(line);
    m_Style.Outline(bar, CPanelStyle::MIDDLE);
    // The filled part in proportion to the level: 128 of 255 gives 96 * 128 / 255 = 48 pixels, 255
    // the whole bar and 0 none of it.
    bar.width = bar.width * drawn.level() / 255;
    m_Style.Fill(bar, CPanelStyle::BRIGHT);
}

void CInGameMenu::DrawMissionText() const
{
    // Stops after fifteen lines or at the end of the text, whichever comes first. ScrollText keeps
    // the top line within range.
    for (int line = 0; line < TEXT_LINES && m_nTopTextLine + line < std::ssize(m_Text); line++)
        m_Style.Text(TEXT.x, TEXT.y + line * TEXT_LINE_HEIGHT, m_Text[m_nTopTextLine + line]);
    if (LastTextLine() == 0)
        return;
    m_Style.ScrollBar(SCROLL_BAR, m_nTopTextLine, TEXT_LINES, static_cast<int>(m_Text.size()));
}
