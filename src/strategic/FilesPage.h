#pragma once

#include "strategic/FileContents.h"
#include "strategic/HqPage.h"
#include "strategic/OrderPanel.h"
#include "strategic/TextPane.h"

#include <array>
#include <optional>
#include <vector>

// As in a TextLink.
struct FileRequest
{
    int group = 0;
    int index = 0;
    bool order = false; // with the order panel
};

// What is known of the brood, the team, the missions and all things, and the orders for the depot.
class FilesPage : public HqPage
{
public:
    explicit FilesPage(CStrategicScreen& hq) : HqPage(hq), m_Order(hq) {}

    // To be shown when the page opens. Otherwise it begins with what is new.
    void Ask(FileRequest request) { m_Asked = request; }

    void Enter() override;
    void Leave() override;
    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Hear(const DecisionAnswer& answer) override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool HasButton(HqAction action) const override;
    bool CanPress(HqAction action) const override;
    HqPicture LitPictureOf(const HqButton& button) const override;
    std::string TipOf(const HqButton& button) const override;
    std::string Describe(int x, int y) const override;
    bool TakesEscape() const override { return m_Order.IsOpen(); }

    FileSection Section() const { return m_nSection; }
    int Entry() const { return m_Entries[m_nSection]; }
    const TextPane& Text() const { return m_Text; }
    static constexpr ScreenRect SectionPlace(int section)
    {
        return ScreenRect::Sized(8, 104 + 64 * section, 120, 56);
    }

private:
    void Show(FileSection section, int entry);
    void TurnFile(int steps);
    void Scroll(int pixels);
    void FollowLink(const TextLink& link);
    void AskToHire(int recruit);
    int RecruitOfLink(const TextLink& link) const; // -1 for other links
    bool IsListOutdated() const;
    bool HasNewFile(FileSection section) const;
    const TextLink* LinkUnder(const HqMouse& mouse) const; // null, too, for one that leads nowhere
    bool LeadsSomewhere(const TextLink& link) const;
    int TextHeight() const;

    void DrawStage() const;
    void DrawSections() const;
    void DrawState() const;

    std::optional<FileRequest> m_Asked;
    FileSection m_nSection = INTELLIGENCE_SECTION;
    std::array<int, FILE_SECTIONS> m_Entries{0, INDEX_WITHOUT_FILE, 0, INDEX_WITHOUT_FILE, 0};
    FileContents m_File;
    std::string m_szReplay; // of the mission that shows
    TextPane m_Text;
    std::vector<uint32_t> m_Recruits; // who is named in it, where it lists them
    OrderPanel m_Order;
};
