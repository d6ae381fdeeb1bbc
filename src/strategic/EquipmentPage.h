#pragma once

#include "campaign/Kits.h"
#include "strategic/HqPage.h"
#include "strategic/StockList.h"

#include <array>
#include <string>
#include <vector>

// The squad's kits and the stock that fills them.
class EquipmentPage : public HqPage
{
public:
    static constexpr int STOCK_ROWS = 5;
    static constexpr int STOCK_NAME_WIDTH = 101;
    static constexpr int KIT_FIELDS = 8;
    static constexpr ScreenRect NAME_PLACE{164, 624, 104, 138};

    explicit EquipmentPage(CStrategicScreen& hq);

    void Enter() override;
    void Leave() override;
    void Update(const HqMouse& mouse) override;
    void Draw() const override;
    void Hear(const DecisionAnswer& answer) override;
    void Press(HqAction action, const HqMouse& mouse) override;
    bool CanPress(HqAction action) const override;
    std::string TipOf(const HqButton& button) const override;
    std::string Describe(int x, int y) const override;
    bool TakesEscape() const override { return m_bTyping; }
    bool TakesKeys() const override { return m_bTyping; }

    static ScreenRect MemberPlace(int row);
    static ScreenRect StockPlace(int row);
    static ScreenRect KitPlace(int field); // from top to bottom, then the next column

    int m_nMember = 0; // who is equipped

private:
    const KitRecord& Kit() const;
    const StockRow* StockAt(int row) const; // by its place on the screen
    const KitGroup* KitAt(int field) const;
    void Refresh();

    // --- What the player does.
    void SelectMember(int member);
    void SelectTab(StockTab tab);
    void MoveMark(int steps);
    int MarkedRow() const; // of the whole list; -1 for none
    void TakeFromStock(const StockRow& row, bool many);
    void GiveBack(const KitGroup& group, bool many);
    void ShowFile(KitItem item, bool order);
    static std::string WhyNot(int member, KitItem item);

    void StartTyping();
    void Type();
    void FinishTyping(bool accept);

    // --- The picture.
    void DrawMembers() const;
    void DrawName() const;
    void DrawSkills() const;
    void DrawStock() const;
    void DrawKit() const;
    void DrawState() const;
    void DrawIcon(const ScreenRect& place, KitItem item) const;
    std::string DescribeSkill(int row) const;

    std::vector<int> m_Members; // who can be equipped
    std::vector<StockRow> m_Stock;
    std::vector<KitGroup> m_Groups;
    StockTab m_nTab = WEAPONS_TAB;
    std::array<KitItem, STOCK_TABS> m_Marked{};
    std::array<int, STOCK_TABS> m_FirstRows{};
    int m_nFirstColumn = 0;
    unsigned m_nGivenPass = 0; // when something was taken from the stock

    bool m_bTyping = false; // a nickname
    std::string m_szTyped;
    std::string m_szNameBefore;
};
