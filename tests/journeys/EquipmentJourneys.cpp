/*
 * Plays the equipment page of the headquarters by clicks and keys, then checks kits, stock and the
 * messages on the screen. A click on a stock row puts the item into the shown soldier's kit, or
 * leads to its file for ordering if none is there; a click on a kit row takes it out again. Tests
 * work on the globals g_lpCampaign and g_lpGameState, and some fill or empty the stock to force a
 * message. A long random run checks that the number of items stays the same whatever is pressed.
 */
#include "journeys/HqJourney.h"

#include "campaign/EquipChanges.h"
#include "campaign/Recruits.h"
#include "services/GameFlags.h"
#include "strategic/EquipmentPage.h"
#include "support/AllItems.h"
#include "support/CampaignPlayer.h"

#include <iterator>
#include <random>

namespace
{

class EquipmentJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        HqJourney::SetUp();
        Strike(SCAN_RETURN);
        Open();
    }
    // Kept apart from SetUp because tests come back here after they have left the page or had the
    // screen rebuilt.
    void Open()
    {
        Strike(SCAN_F2);
        ASSERT_EQ(g_lpStrategicScreen->Shown(), EQUIPMENT_SCREEN);
    }

    // The cast holds only while the equipment page is shown, so Member and Kit, which build on it,
    // may not be used on another page.
    static EquipmentPage& Page() { return static_cast<EquipmentPage&>(g_lpStrategicScreen->Page()); }
    static const MemberRecord& Member()
    {
        // The page counts soldiers from 0 and the database from 1: soldier 1 on the page has id 2.
        // Kits go by the page's number.
        return *g_lpCharacterDatabase->GetMemberById(Page().m_nMember + 1);
    }
    static const KitRecord& Kit() { return g_lpGameState->m_Kits[Page().m_nMember]; }
    // Hides the ClickOn of the base class, and clicks near the upper left corner of the place
    // instead.
    void ClickOn(const ScreenRect& place) { ClickAt(place.left + 20, place.top + 10); }
};

TEST_F(EquipmentJourney, ASoldierIsEquippedWithAFewClicks)
{
    ClickOn(EquipmentPage::MemberPlace(1));
    EXPECT_EQ(Page().m_nMember, 1);
    const std::vector<StockRow> guns = ListStock(WEAPONS_TAB, Kit());
    // A gun the soldier already carries is chosen, so it is sure to be in stock once his kit is
    // emptied.
    const auto row =
        std::ranges::find_if(guns, [](const StockRow& gun) { return KitHasItem(Kit(), gun.item); });
    ASSERT_NE(row, guns.end());
    const KitItem gun = row->item;
    Strike(SCAN_X);
    EXPECT_EQ(ListKitGroups(Kit()).size(), 1u);
    constexpr int ROWS = EquipmentPage::STOCK_ROWS;
    const auto number = static_cast<int>(row - guns.begin());
    int firstRow = 0;
    // Follows the list as it scrolls: a page down moves it by one row less than it shows, but not
    // past the last full page. With 10 rows and 30 guns, gun 12 takes one strike: firstRow becomes
    // 9, and the click goes to row 3.
    for (; number >= firstRow + ROWS;
         firstRow = std::min(firstRow + ROWS - 1, static_cast<int>(guns.size()) - ROWS))
        Strike(SCAN_PAGE_DOWN);
    ClickOn(EquipmentPage::StockPlace(number - firstRow));
    EXPECT_TRUE(KitHasItem(Kit(), gun));
    const size_t kinds = ListKitGroups(Kit()).size();
    EXPECT_EQ(kinds, 3u) << "a gun brings its magazines";
    ClickOn(EquipmentPage::KitPlace(0));
    EXPECT_EQ(ListKitGroups(Kit()).size(), kinds - 1);

    ClickOn(EquipmentPage::MemberPlace(2));
    // This is a copy. Kit() returns a reference, which would show the emptied kit after the next
    // strike.
    const auto other = Kit().m_Items;
    Strike(SCAN_X);
    Strike(SCAN_E);
    EXPECT_EQ(Kit().m_Items, other) << "as remembered";
}

TEST_F(EquipmentJourney, WhatIsMissingIsOrderedAndComesWithTheSupplies)
{
    // Gives the first row whose chosen member equals the value, or the number of rows if there is
    // none.
    const auto rowWith = [](auto StockRow::*member, const auto& value)
    {
        const std::vector<StockRow> stock = ListStock(WEAPONS_TAB, Kit());
        return static_cast<int>(std::ranges::find(stock, value, member) - stock.begin());
    };
    const int missing = rowWith(&StockRow::inStock, 0);
    const KitItem gun = ListStock(WEAPONS_TAB, Kit())[missing].item;
    ClickOn(EquipmentPage::StockPlace(missing));
    ASSERT_EQ(g_lpStrategicScreen->Shown(), FILES_SCREEN);
    Strike(SCAN_UP); // one more
    Strike(SCAN_RETURN);
    Strike(SCAN_F1);
    // The order has to bring up a supply mission that is not free; the numbers 43 to 45, both
    // included, count as supplies.
    const auto isSupplies = [](const CityMission& mission)
    {
        return !mission.IsFree() && EffectiveMissionNumber(mission) >= 43 &&
               EffectiveMissionNumber(mission) <= 45;
    };
    EXPECT_TRUE(std::ranges::any_of(g_lpCampaign->m_Missions, isSupplies));
    DeliverOrders();
    Open();
    const int delivered = rowWith(&StockRow::item, gun);
    // Rows in stock are listed before those without, so the gun can move up once delivered, say
    // from row 5 to row 3, but not down.
    EXPECT_LE(delivered, missing) << "what is there comes first";
    ClickOn(EquipmentPage::StockPlace(delivered));
    EXPECT_TRUE(KitHasItem(Kit(), gun));
}

TEST_F(EquipmentJourney, WhoGetsNoKitIsNamed)
{
    ASSERT_TRUE(HireRecruit(0));
    const std::string& recruit = g_lpCharacterDatabase->GetMemberById(9)->m_szNickname;
    Strike(SCAN_A);
    Keep("equip-recruit");
    EXPECT_TRUE(g_lpStrategicScreen->Told().starts_with("No kit is remembered for " + recruit + '.'));
    // With both tables empty nothing can be filled up, so the recruit must be among those named.
    g_lpCampaign->m_EquipmentStock = {};
    g_lpCampaign->m_WeaponStock = {};
    Strike(SCAN_C);
    Keep("equip-short");
    EXPECT_TRUE(g_lpStrategicScreen->Told().starts_with("Not enough in stock for "));
    EXPECT_NE(g_lpStrategicScreen->Told().find(recruit), std::string_view::npos);

    constexpr int CARRIER = 2;
    ClickOn(EquipmentPage::MemberPlace(CARRIER));
    // Plenty of everything is put in stock, so that weight is the only thing left to stop the kit
    // from being filled.
    g_lpCampaign->m_EquipmentStock.fill(200);
    g_lpCampaign->m_WeaponStock.fill(200);
    GiveFromStock(CARRIER, {ITEM_MEDICINE, GEAR_MEDIKIT}, true);
    Strike(SCAN_C);
    Keep("equip-heavy");
    EXPECT_TRUE(g_lpStrategicScreen->Told().starts_with("Too heavy for "));
}

TEST_F(EquipmentJourney, ANicknameIsTyped)
{
    const std::string before = Member().m_szName;
    ClickAt(394, 112);
    // The backspaces clear the old nickname, and the brackets are not taken, which leaves "Fx".
    Type("\b\b\b\b\b\b\b\bF[x]");
    Strike(SCAN_F1);
    EXPECT_EQ(g_lpStrategicScreen->Shown(), EQUIPMENT_SCREEN) << "letters press no buttons";
    Keep("equip-name");
    Type("\r");
    EXPECT_EQ(Member().m_szNickname, "Fx");
    // The nickname goes in before the first space: "Ann Lee" becomes "Ann Fx Lee". The name must
    // hold a space, or insert would throw.
    EXPECT_EQ(Member().m_szName, std::string(before).insert(before.find(' '), " Fx"));
    ClickAt(394, 112);
    // Escape drops what was typed, and afterwards F1 works as a button again.
    Type("yz\x1B");
    EXPECT_EQ(Member().m_szNickname, "Fx");
    Strike(SCAN_F1);
    EXPECT_EQ(g_lpStrategicScreen->Shown(), MAP_SCREEN);
}

TEST_F(EquipmentJourney, NoClickMakesOrLosesAnItem)
{
    constexpr int KEYS[] = {SCAN_DOWN, SCAN_RIGHT, SCAN_1, SCAN_2, SCAN_3, SCAN_PAGE_DOWN, SCAN_PAGE_UP,
        SCAN_A, SCAN_C, SCAN_R, SCAN_E, SCAN_X, SCAN_RETURN, SCAN_RIGHT_BRACKET, SCAN_LEFT_SHIFT};
    const CCampaign::ItemTable before = CountAllItems();
    // The seed is fixed, so a failure comes back at the same step i that its message names.
    std::mt19937 chance(11);
    for (int i = 0; i < 3000; i++)
    {
        const auto key = static_cast<uint8_t>(KEYS[chance() % std::size(KEYS)]);
        const int x = static_cast<int>(chance() % 640);
        const int y = 100 + static_cast<int>(chance() % 400);
        if (chance() % 8 == 0)
            Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = key});
        PassWithClick(x, y, i % 50 == 0);
        Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .scanCode = key});
        // Keys and clicks may lead to another page. The run returns here, so that the next clicks
        // fall on the equipment page again.
        if (g_lpStrategicScreen->Shown() != EQUIPMENT_SCREEN)
            g_lpStrategicScreen->ShowSubScreen(EQUIPMENT_SCREEN);
        ASSERT_TRUE(CountAllItems() == before) << i;
        ASSERT_EQ(CampaignPlayer::FindFault(), "") << i;
    }
}

TEST_F(EquipmentJourney, LooksInEverySkin)
{
    g_lpCampaign->m_StockOrders[3] = 2;
    g_lpCampaign->m_OrderedItems[40] = 12;
    for (int skin = 0; skin < 3; skin++)
    {
        g_lpGameState->m_nMissionSkin = skin;
        // The screen must be rebuilt to take on the new skin, and the page opened again after
        // that.
        g_lpStrategicScreen->Finish(HQ_REBUILD);
        Pass(3);
        Open();
        for (int tab = 0; tab < STOCK_TABS; tab++)
        {
            Strike(SCAN_DOWN);
            // Adding the tab works because the number keys have scan codes that follow each other.
            Strike(SCAN_1 + tab);
            ClickOn(EquipmentPage::StockPlace(0));
            Keep("equip" + std::to_string(skin) + std::to_string(tab));
        }
        for (const ScreenRect& place : {EquipmentPage::MemberPlace(0), EquipmentPage::StockPlace(0),
                 EquipmentPage::KitPlace(0), ScreenRect::Sized(320, 350, 90, 30)})
            EXPECT_GT(Page().Describe(place.left + 3, place.top + 3).find('\r'), 3u) << place.left;
    }
}

} // namespace
