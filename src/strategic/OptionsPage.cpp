/*
 * Runs the saved games and the two volume sliders of the headquarters. The mode decides what the
 * rows list and what the Save and Load buttons do: slots, a name being typed, or the folders of
 * campaigns. Update takes keys, wheel and mouse, Press takes the buttons, and both change the mode
 * only through SetMode, which keeps the text entry of the input device in step. Press uses the
 * selected row as an index without a check of its own, so it relies on CanPress having allowed the
 * button. Loading only leaves a path behind and finishes the headquarters.
 */
#include "strategic/OptionsPage.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "campaign/SavedGame.h"
#include "devices/DirectInput.h"
#include "devices/MixerVolumes.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "services/Archive.h"
#include "services/LetterCase.h"
#include "strategic/StrategicScreen.h"
#include "strategic/TypedText.h"

#include <algorithm>
#include <span>

namespace
{

// One slider. The functions are kept beside the place so that clicks, drags and drawing run
// through the same code for both volumes.
struct VolumeRow
{
    std::string_view caption;
    ScreenRect well;
    uint8_t (*level)();
    void (*setLevel)(uint8_t level);
    void (*setMute)(bool mute);
};
// The order counts: Press and CanPress take entry 0 for the music and entry 1 for the effects, and
// DrawVolumes gives the first entry the left knob.
constexpr VolumeRow VOLUMES[] = {
    {"Music", {190, 363, 424, 450}, GetCDVolume, SetCDVolume, SetCDMute},
    {"Sound effects", {420, 600, 424, 450}, GetWaveVolume, SetSFXVolume, SetSFXMute},
};
// The left edge of the knob travels the width of the well less this, 163 pixels for the music and
// 170 for the effects.
constexpr int KNOB_WIDTH = 10;
constexpr int FULL_LEVEL = 255;

void SetVolume(const VolumeRow& volume, int level)
{
    volume.setMute(false); // who turns it up or down wants to hear it
    // A drag beyond the end of a well gives a level outside 0 to 255, and the cast alone would
    // wrap it: -6 would come out as 250, nearly full.
    volume.setLevel(static_cast<uint8_t>(std::clamp(level, 0, FULL_LEVEL)));
}

// The buttons move by steps, not by single levels: the present level becomes a step, is moved, and
// is turned back into a level that SetVolume bounds.
void TurnVolume(const VolumeRow& volume, int steps)
{
    SetVolume(volume, LevelFromStep(StepFromLevel(volume.level()) + steps));
}

std::string Trimmed(std::string_view text)
{
    // For " ab " first is 1 and the last letter stands at 2, so 2 + 1 - 1 = 2 letters are kept.
    // With spaces only, first is the length of the text, a valid start for substr, and the result
    // is empty; npos itself would make substr throw.
    const size_t first = std::min(text.find_first_not_of(' '), text.size());
    return std::string(text.substr(first, text.find_last_not_of(' ') + 1 - first));
}

} // namespace

void OptionsPage::Enter()
{
    // Whatever campaign was looked at last time, the page opens with the saves of the running one.
    ListSaves(g_lpGameState->m_szGameName);
}

void OptionsPage::Leave()
{
    // Besides the mode this resets the text field flag, which would otherwise stay set after the
    // page is left in the middle of a name.
    SetMode(SAVES);
    m_nDragged = -1;
}

bool OptionsPage::IsOwnCampaign() const
{
    return ArchiveNameCompare(m_szGame, g_lpGameState->m_szGameName) == 0;
}

void OptionsPage::ListSaves(const std::string& game)
{
    // Must come first, since IsOwnCampaign compares this name to choose the folder. After a save
    // the argument is m_szGame itself, and the assignment then changes nothing.
    m_szGame = game;
    // The running campaign knows its own save folder; for another one it is worked out from the
    // name, as for a single player game.
    m_Slots = ListSaveSlots(
        IsOwnCampaign() ? g_lpGameState->m_szSaveFolder : FoldersOf(game, GAME_SINGLE).saves, game);
    SetMode(SAVES);
}

void OptionsPage::SetMode(Mode mode)
{
    // SAVES and NAMING show the same slots, so the selection must survive between them, or the
    // name would be typed for one slot and saved in another. The list of campaigns has its own
    // length, and an old index could lie beyond its end.
    const bool hasOtherRows = (m_nMode == CAMPAIGNS) != (mode == CAMPAIGNS);
    m_nMode = mode;
    m_Hq.m_OpeningClick = {};
    if (hasOtherRows)
        m_nSelected = m_nFirstRow = 0;
    // Characters struck before the change are dropped, so that they do not end up in the
    // description.
    g_pDirectInput->m_bTextField = mode == NAMING;
    g_pDirectInput->ClearTypedCharacters();
}

int OptionsPage::CountRows() const
{
    return m_nMode == CAMPAIGNS ? static_cast<int>(m_Campaigns.size()) : SAVE_SLOTS;
}

void OptionsPage::Update(const HqMouse& mouse)
{
    // While a name is typed, rows, wheel and volumes get nothing.
    if (m_nMode == NAMING)
        return Type();
    if (m_nMode == CAMPAIGNS && g_pDirectInput->WasKeyStruck(SCAN_ESCAPE))
        return ListSaves(g_lpGameState->m_szGameName);

    // The last page stays full. With fewer entries than ROWS the upper bound would be negative,
    // which clamp does not allow below its lower bound, hence the max.
    m_nFirstRow = std::clamp(m_nFirstRow + mouse.wheel, 0, std::max(CountRows() - ROWS, 0));
    for (int row = 0; row < std::min(CountRows() - m_nFirstRow, ROWS); row++)
        if (mouse.leftPressed && mouse.IsOver(RowPlace(row)))
        {
            PlayClick();
            m_nSelected = m_nFirstRow + row;
        }
    UpdateVolumes(mouse);
}

void OptionsPage::UpdateVolumes(const HqMouse& mouse)
{
    // A drag starts with a press inside a well and lasts until the button is up, even if the
    // pointer leaves the well meanwhile.
    if (!mouse.leftHeld)
        m_nDragged = -1;
    for (int i = 0; i < std::ssize(VOLUMES); i++)
    {
        const ScreenRect& well = VOLUMES[i].well;
        if (mouse.leftPressed && mouse.IsOver(well))
            m_nDragged = i;
        // The pointer holds the middle of the knob. For the music x = 276 gives (276 - 190 - 5) *
        // 255 / 163 = 126, and x = 190 gives -7, which SetVolume makes 0.
        if (m_nDragged == i)
            SetVolume(VOLUMES[i],
                (mouse.x - well.left - KNOB_WIDTH / 2) * FULL_LEVEL / (well.Width() - KNOB_WIDTH));
    }
}

// --- Saving and loading

void OptionsPage::AskForName()
{
    // The quick save takes no typed name. Save runs while the mode is still SAVES and so passes
    // its check for an empty one.
    if (m_nSelected == QUICK_SAVE_SLOT)
        return Save();
    const std::string& label = m_Slots[m_nSelected].label;
    // A used slot offers its old description again. The label is cut at the last separator only,
    // so "A - B - C" gives "A - B"; without a separator the whole label stays.
    m_szDescription = m_Slots[m_nSelected].path.empty() ? std::string() : label.substr(0, label.rfind(" - "));
    SetMode(NAMING);
}

void OptionsPage::Type()
{
    // Edits the description in place; as long as it is neither accepted nor cancelled, the mode
    // stays and the next pass goes on.
    const Typing typing = TypeInto(m_szDescription, LONGEST_DESCRIPTION, IsDescriptionLetter);
    if (typing == Typing::Accepted)
        Save();
    else if (typing == Typing::Cancelled)
        SetMode(SAVES);
}

void OptionsPage::Save()
{
    const std::string description = Trimmed(m_szDescription);
    if (m_nMode == NAMING && description.empty())
        return m_Hq.Refuse("Type a name for this game first.");
    // Kept from before the save, because the description is part of the new path and the slot may
    // have held a file of another name.
    const std::string older = m_Slots[m_nSelected].path;
    const std::string path = NewSavePath(m_nSelected, description);
    // Text entry ends before a question opens. Whoever then declines is back among the slots, and
    // the next AskForName fills the description anew.
    SetMode(SAVES);
    if (!older.empty() &&
        CStrategicScreen::Ask("Replace the game that is saved there?", BOX_TICK_AND_CROSS) != ANSWER_TICK)
        return;
    // The older file is still there at this point. It is deleted only after SaveGame has reported
    // no fault, so a failed save does not cost the player both.
    if (const std::string fault = SaveGame(path); !fault.empty())
    {
        CStrategicScreen::Ask((older.empty() ? "The game was not saved.\r"
                                             : "The game was not saved. The older one is unchanged.\r") +
                                  fault,
            BOX_TICK);
        return;
    }
    if (m_nSelected == QUICK_SAVE_SLOT)
        ReleaseQuickSave();
    // If the new path is the same as the old one, deleting it would remove the game that was just
    // saved.
    if (ArchiveNameCompare(older, path) != 0)
        Platform::DeleteFile(older);
    ListSaves(m_szGame);
    m_Hq.Tell("The game is saved.");
}

void OptionsPage::Load()
{
    const std::string path = m_Slots[m_nSelected].path;
    // Checked before the player is asked anything, so that nobody agrees to lose progress for a
    // file that cannot be loaded.
    if (const std::string fault = CheckSavedGame(path); !fault.empty())
    {
        CStrategicScreen::Ask("This game cannot be loaded.\r" + fault, BOX_TICK);
        return;
    }
    const bool isOwnQuickSave = IsOwnCampaign() && m_nSelected == QUICK_SAVE_SLOT;
    // Three cases: a general warning if IsQuickSaveKept holds, another one for going back to the
    // campaign's own quick save, and null for the rest. With null no question is asked here, but
    // KeepCampaign has to succeed or the load stops.
    const char* const loss =
        IsQuickSaveKept() ? "Load this game?\rSave the present one first, or what is new in it is lost."
        : isOwnQuickSave  ? "Go back to the quick save? What happened since then is lost."
                          : nullptr;
    if (loss ? CStrategicScreen::Ask(loss, BOX_TICK_AND_CROSS) != ANSWER_TICK
             : !CStrategicScreen::KeepCampaign())
        return;
    g_szLoadPath = path;
    // Comes after the last question, so that a declined load leaves the running campaign its name.
    if (!IsOwnCampaign())
        g_lpGameState->SetGameName(m_szGame);
    m_Hq.Finish(HQ_REBUILD);
}

// --- Buttons

void OptionsPage::Press(HqAction action, const HqMouse& /*mouse*/)
{
    switch (action)
    {
    case HqAction::Save:
        return m_nMode == CAMPAIGNS ? ListSaves(g_lpGameState->m_szGameName)
               : m_nMode == NAMING  ? Save()
                                    : AskForName();
    case HqAction::Load:
        // An empty list of campaigns has no entry to open; CanPress refuses the button then.
        return m_nMode == CAMPAIGNS ? ListSaves(std::string(m_Campaigns[m_nSelected]))
               : m_nMode == NAMING  ? SetMode(SAVES)
                                    : Load();
    case HqAction::OtherCampaigns:
        m_Campaigns = ListCampaignFolders();
        return SetMode(CAMPAIGNS);
    case HqAction::SavesUp:
    case HqAction::SavesDown:
        // Not bounded here: CanPress allows up only above row 0 and down only before the last row.
        m_nSelected += action == HqAction::SavesUp ? -1 : 1;
        // Scrolls just far enough to show the selection. If ROWS were 10, selecting 10 with first
        // row 0 gives clamp(0, 1, 10) = 1, and selecting 4 with first row 5 gives 4.
        m_nFirstRow = std::clamp(m_nFirstRow, m_nSelected - ROWS + 1, m_nSelected);
        return;
    case HqAction::MusicSofter:
    case HqAction::MusicLouder:
        return TurnVolume(VOLUMES[0], action == HqAction::MusicLouder ? 1 : -1);
    case HqAction::EffectsSofter:
    case HqAction::EffectsLouder:
        return TurnVolume(VOLUMES[1], action == HqAction::EffectsLouder ? 1 : -1);
    default:
        return;
    }
}

bool OptionsPage::CanPress(HqAction action) const
{
    switch (action)
    {
    case HqAction::Save:
        // Only the list of another campaign's saves blocks the button. In the other modes it goes
        // back or saves what was typed.
        return m_nMode != SAVES || IsOwnCampaign();
    case HqAction::Load:
        return m_nMode == CAMPAIGNS ? !m_Campaigns.empty()
               : m_nMode == NAMING  ? true
                                    : !m_Slots[m_nSelected].path.empty();
    case HqAction::OtherCampaigns:
        return m_nMode == SAVES;
    case HqAction::SavesUp:
        return m_nMode != NAMING && m_nSelected > 0;
    case HqAction::SavesDown:
        return m_nMode != NAMING && m_nSelected + 1 < CountRows();
    case HqAction::MusicSofter:
        return VOLUMES[0].level() > 0;
    case HqAction::MusicLouder:
        return VOLUMES[0].level() < FULL_LEVEL;
    case HqAction::EffectsSofter:
        return VOLUMES[1].level() > 0;
    case HqAction::EffectsLouder:
        return VOLUMES[1].level() < FULL_LEVEL;
    default:
        return true;
    }
}

std::string OptionsPage::TipOf(const HqButton& button) const
{
    // Both tables are indexed by Mode, so a mode that is added or moved needs its number moved
    // here as well.
    constexpr int SAVE_TIPS[] = {36, 40, 35};
    constexpr int LOAD_TIPS[] = {39, 37, 38};
    if (button.action == HqAction::Save)
        return m_Hq.TipText({SAVE_TIPS[m_nMode]});
    if (button.action == HqAction::Load)
        return m_Hq.TipText({LOAD_TIPS[m_nMode]});
    return HqPage::TipOf(button);
}

HqPicture OptionsPage::LitPictureOf(const HqButton& button) const
{
    // The screen draws its buttons after the page, so a lit picture would cover the words that
    // DrawAnswers has put on these two.
    const bool isAnswer = button.action == HqAction::Save || button.action == HqAction::Load;
    return isAnswer && m_nMode != SAVES ? HqPicture::None : HqPage::LitPictureOf(button);
}

std::string OptionsPage::Describe(int x, int y) const
{
    for (const VolumeRow& volume : VOLUMES)
        if (volume.well.Contains(x, y))
            return std::string(volume.caption) + "\rClick or drag: softer to the left, louder to the right.";
    if (m_nMode == NAMING)
        return "Type a name for this game.\rReturn saves it, Escape does not.";
    if (m_nMode == CAMPAIGNS)
        return "Choose a campaign and open it to see its saved games.";
    if (!IsOwnCampaign())
        return "The saved games of another campaign. They can only be loaded.";
    return "Choose a place, then save the game there or load it.";
}

// --- The picture

void OptionsPage::Draw() const
{
    DrawRows();
    if (m_nMode != SAVES)
        DrawAnswers();
    DrawVolumes();
    DrawCampaign();
}

void OptionsPage::DrawRows() const
{
    constexpr int MARGIN = 6;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const HqMouse mouse = CStrategicScreen::TakeMouse();
    // The same rows and places as in Update, so that the outline under the pointer marks what a
    // click would select.
    for (int row = 0; row < std::min(CountRows() - m_nFirstRow, ROWS); row++)
    {
        const int number = m_nFirstRow + row;
        const ScreenRect place = RowPlace(row);
        const bool isSelected = number == m_nSelected;
        std::string label;
        bool isEmpty = false;
        if (m_nMode == CAMPAIGNS)
            label = InCapitals("[" + m_Campaigns[number] + "]");
        else if (m_nMode == NAMING && isSelected)
            label = m_szDescription + (m_Hq.IsBlinkOn() ? "|" : "");
        else
        {
            // A slot without a path holds no game; its label is drawn dark.
            label = m_Slots[number].label;
            isEmpty = m_Slots[number].path.empty();
        }
        // No outline follows the pointer while a name is typed, as clicks on rows have no effect
        // then.
        if (isSelected)
            drawing.Outline(place, drawing.Pixel());
        else if (mouse.IsOver(place) && m_nMode != NAMING)
            drawing.Outline(place, drawing.Pixel(SkinDrawing::DARK));
        drawing.Text(place.left + MARGIN, place.top + 2,
            drawing.m_Plain.Cut(label, place.Width() - 2 * MARGIN), drawing.m_Plain,
            isEmpty ? SkinDrawing::DARK : SkinDrawing::BRIGHT);
    }
}

// The two buttons mean something else than is painted on them; their tips tell it at length.
void OptionsPage::DrawAnswers() const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const CFont& font = drawing.m_Title;
    const bool isNaming = m_nMode == NAMING;
    for (const HqButton& button : HQ_BUTTONS)
    {
        if (button.action != HqAction::Save && button.action != HqAction::Load)
            continue;
        // These words must agree with what Press does in each mode: Save saves or goes back, Load
        // cancels or opens.
        const std::string_view word =
            button.action == HqAction::Save ? (isNaming ? "Save" : "Back") : (isNaming ? "Cancel" : "Open");
        const ScreenRect& place = button.place;
        // Blacks out what the background shows there, or the new word would mix with the painted
        // one.
        FillRect16(place.left, place.top, place.Width(), place.Height(), 0);
        drawing.Outline(place, drawing.Pixel(SkinDrawing::DARK));
        drawing.CentredText(
            (place.left + place.right) / 2, place.top + (place.Height() - font.m_nHeight) / 2, word, font);
    }
}

void OptionsPage::DrawVolumes() const
{
    constexpr int CAPTION_TOP = 390;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    for (const VolumeRow& volume : VOLUMES)
    {
        const ScreenRect& well = volume.well;
        drawing.CentredText((well.left + well.right) / 2, CAPTION_TOP, volume.caption, drawing.m_Title);
        // The reverse of the sum in UpdateVolumes: a music level of 126 gives 126 * 163 / 255 = 80
        // pixels. Both divisions round down, so the knob may settle a pixel left of the pointer.
        const int way = volume.level() * (well.Width() - KNOB_WIDTH) / FULL_LEVEL;
        const int top = well.top + 2;
        // The bar runs from where the middle of the knob stands at level 0 to where it stands now,
        // and the knob is drawn over its end.
        FillRect16(well.left + KNOB_WIDTH / 2, top + 8, way, 6, drawing.Pixel());
        // Only the first entry has the address of the array. This works because the loop goes by
        // reference; a copy would never match.
        BlitFrameToBackBuffer(well.left + way, top,
            m_Hq.m_Graphics.Get(&volume == VOLUMES ? HqPicture::VolumeLeft : HqPicture::VolumeRight));
    }
}

void OptionsPage::DrawCampaign() const
{
    constexpr int HEIGHT = 56;
    constexpr int STEP = 64;
    constexpr int LENGTHS[] = {TEXT_LENGTH_SHORT, TEXT_LENGTH_MEDIUM, TEXT_LENGTH_LONG};
    constexpr int DIFFICULTIES[] = {TEXT_DIFFICULTY_EASY, TEXT_DIFFICULTY_NORMAL, TEXT_DIFFICULTY_HARD};
    const CGameState& game = *g_lpGameState;
    // Length and difficulty are clamped because they serve as indexes into tables of three.
    const std::pair<std::string_view, std::string> lines[] = {
        {IsOwnCampaign() ? "Campaign" : "Games of", m_szGame},
        {"Length", NetworkText(LENGTHS[std::clamp(game.m_nCampaignLength, 0, 2)])},
        {"Difficulty", NetworkText(DIFFICULTIES[std::clamp(game.m_nDifficulty, 0, 2)])},
        {"Missions", std::to_string(game.m_nMissionCount)},
    };
    // Of another one only its name is known.
    const size_t known = IsOwnCampaign() ? std::size(lines) : 1;
    // Boxes of 56 at steps of 64 leave gaps of 8: their tops lie at 104, 168, 232 and 296.
    ScreenRect place = ScreenRect::Sized(HQ_CHOICES.left, 104, HQ_CHOICES.Width(), HEIGHT);
    for (const auto& [words, value] : std::span(lines).first(known))
    {
        DrawFact(place, words, value);
        place.top += STEP;
        place.bottom += STEP;
    }
}
