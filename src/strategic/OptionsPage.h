/*
 * A headquarters page whose mode tells what its rows and its two main buttons stand for. The
 * selection and the first row belong to the list of that mode, and the name of the game tells
 * whose slots are held.
 */
#pragma once

#include "campaign/SaveSlots.h"
#include "strategic/HqPage.h"

#include <string>
#include <vector>

// Saved games and the volumes.
class OptionsPage : public HqPage
{
public:
    enum Mode
    {
        SAVES,
        NAMING, // the game that is to be saved
        CAMPAIGNS,
    };
    // One row for each slot, so the saves never scroll; only a longer list of campaigns does.
    static constexpr int ROWS = SAVE_SLOTS;
    static constexpr ScreenRect RowPlace(int row) { return ScreenRect::Sized(165, 108 + 19 * row, 451, 19); }

    using HqPage::HqPage;

    void Enter() override;
    void Leave() override;
    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool CanPress(HqAction action) const override;
    HqPicture LitPictureOf(const HqButton& button) const override;
    std::string TipOf(const HqButton& button) const override;
    std::string Describe(int x, int y) const override;
    // Outside SAVES, Escape leads back to the running campaign's saves or ends the typing, so the
    // page needs the key itself.
    bool TakesEscape() const override { return m_nMode != SAVES; }
    bool TakesKeys() const override { return m_nMode == NAMING; }

    Mode ShownMode() const { return m_nMode; }

protected:
    void UpdateVolumes(const HqMouse& mouse);
    void DrawVolumes() const;

private:
    void ListSaves(const std::string& game);
    void SetMode(Mode mode);
    int CountRows() const;
    bool IsOwnCampaign() const;

    void Type();
    void AskForName();
    void Save();
    void Load();

    void DrawRows() const;
    void DrawAnswers() const;
    void DrawCampaign() const;

    Mode m_nMode = SAVES;
    std::string m_szGame; // whose saves show
    SaveSlots m_Slots;
    // Read anew each time the list is opened.
    std::vector<std::string> m_Campaigns;
    int m_nSelected = 0;
    int m_nFirstRow = 0;
    std::string m_szDescription; // as it is typed
    // An index into VOLUMES, or -1 while none is dragged.
    int m_nDragged = -1;         // the volume
};
