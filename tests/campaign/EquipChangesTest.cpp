/*
 * Checks how things move between the stock and the kits, and how members are named, marked and
 * dressed. Giving takes from the stock and handing back returns to it, so the total must stay the
 * same through every change. Kits are also remembered per member, and these copies serve to
 * restore a kit or to tell who goes short. Members are counted from 0 here, while the database
 * numbers them from 1.
 */
#include "campaign/EquipChanges.h"

#include "campaign/CampaignTexts.h"
#include "campaign/Looks.h"
#include "campaign/Recruits.h"
#include "campaign/Roster.h"
#include "support/AllItems.h"
#include "support/CampaignPlayer.h"
#include "support/RunningCampaign.h"

#include <set>

namespace
{

class EquipChanges : public RunningCampaign
{
protected:
    // Member 0 starts with a stripped kit, so the counts in the tests come from their own changes.
    EquipChanges() { StripKit(0); }

    int Count(KitItem item, int member = 0)
    {
        return static_cast<int>(std::ranges::count(m_Game.m_Kits[member].m_Items, item));
    }

    static constexpr KitItem STANDARD{STANDARD_ITEM_CLASS, STANDARD_ITEM_ID};
};

TEST_F(EquipChanges, AGunBringsItsMagazines)
{
    const WeaponRecord& gun = *m_lpPeople->GetWeaponById(5);
    const KitItem item{static_cast<uint8_t>(gun.m_nClass), 5};
    const KitItem magazine{ITEM_MAGAZINE, static_cast<uint8_t>(gun.m_AmmoIds[0])};
    StockOf(item) = 3;
    StockOf(magazine) = 6;
    // The result counts guns, not magazines. The first gun brings 4 of the 6 magazines; the other
    // two guns share the 2 that are left.
    EXPECT_EQ(GiveFromStock(0, item, false), 1);
    EXPECT_EQ(Count(magazine), 4);
    EXPECT_EQ(GiveFromStock(0, item, true), 2);
    EXPECT_EQ(Count(magazine), 6) << "there are no more";
    EXPECT_EQ(GiveFromStock(0, item, false), 0);
    // Giving also updates the remembered kit, down to the order of the places.
    EXPECT_EQ(m_Campaign.m_RememberedKits[0], m_Game.m_Kits[0].m_Items);

    EXPECT_EQ(HandBack(0, magazine, true), 6);
    EXPECT_EQ(HandBack(0, item, false), 1);
    EXPECT_EQ(Count(item), 2);
    // The magazines went back on their own before; the gun brings none with it.
    EXPECT_EQ(StockOf(magazine), 6);
    // The standard weapon cannot be handed back.
    EXPECT_EQ(HandBack(0, STANDARD, true), 0);
}

TEST_F(EquipChanges, AWeaponWithoutAmmunitionComesAlone)
{
    WeaponRecord& gun = *m_lpPeople->GetWeaponById(5);
    gun.m_AmmoIds = {-1, -1, -1};
    const KitItem item{static_cast<uint8_t>(gun.m_nClass), 5};
    StockOf(item) = 1;
    // Guns are not counted in this table, so if it is unchanged, no magazine was taken for the
    // ammunition number -1.
    const auto stock = m_Campaign.m_EquipmentStock;
    EXPECT_EQ(GiveFromStock(0, item, false), 1);
    EXPECT_EQ(m_Campaign.m_EquipmentStock, stock);
}

TEST_F(EquipChanges, EverybodyGetsTheKitOfWhoeverIsShown)
{
    constexpr int SHOWN = 2;
    constexpr KitItem GRENADE{5, 36}, MEDIKIT{ITEM_MEDICINE, 54};
    StripKit(SHOWN);
    StockOf(GRENADE) = StockOf(MEDIKIT) = 100;
    GiveFromStock(SHOWN, GRENADE, false);
    GiveFromStock(SHOWN, GRENADE, false);
    GiveFromStock(SHOWN, MEDIKIT, false);
    const auto kit = m_Game.m_Kits[SHOWN].m_Items;
    // A hundred of each is enough for all 24 members, who need at most 48 grenades, and -1 is the
    // result when nobody goes without.
    EXPECT_EQ(GiveKitToAll(SHOWN), -1);
    for (int member = 0; member < CGameState::MEMBERS; member++)
        EXPECT_TRUE(IsMemberGone(member) || m_Game.m_Kits[member].m_Items == kit) << member;
}

TEST_F(EquipChanges, WhoeverGoesShortIsNamed)
{
    constexpr KitItem MEDIKIT{ITEM_MEDICINE, 54};
    constexpr int RECRUIT = 8;
    // The recruit takes the first place behind members 0 to 7, which makes nine people for eight
    // medikits.
    ASSERT_TRUE(HireRecruit(0));
    const auto name = [this](int member) { return m_lpPeople->GetMemberById(member + 1)->m_szNickname; };
    const int squad[] = {0, 1, 2, RECRUIT};
    TakeOffAllKits();
    m_Campaign.m_EquipmentStock = {};
    StockOf(MEDIKIT) = 8;
    GiveFromStock(0, MEDIKIT, false);
    const MissingKits before = FindMissingKits(squad);
    // The recruit counts as bare, but members 1 and 2, whose kits were just taken off, count as
    // short.
    EXPECT_EQ(before.bareMembers, std::vector{name(RECRUIT)});
    EXPECT_EQ(before.shortMembers, (std::vector{name(1), name(2)}));

    GiveKitToAll(0); // nine people
    const MissingKits after = FindMissingKits(squad);
    EXPECT_EQ(after.items, std::vector{ItemName(MEDIKIT)});
    // The eight medikits go to members 0 to 7. The recruit now has a kit to miss and moves from
    // the bare to the short.
    EXPECT_EQ(after.shortMembers, std::vector{name(RECRUIT)});
    EXPECT_TRUE(after.bareMembers.empty());

    EXPECT_EQ(JoinNames({"Ash", "Birch", "Elm"}), "Ash, Birch and Elm");
    // The full list has 18 characters, one more than allowed, so names are dropped and counted
    // instead.
    EXPECT_EQ(JoinNames({"Ash", "Birch", "Elm"}, 17), "Ash and 2 more");
}

TEST_F(EquipChanges, NothingIsMadeOrLost)
{
    const auto before = CountAllItems();
    // The fixed seed repeats the same changes in every run, so the step number in a failure can be
    // reached again.
    std::mt19937 chance(3);
    const auto draw = [&chance](size_t count) { return static_cast<int>(chance() % count); };
    for (int i = 0; i < 20000; i++)
    {
        const int member = draw(CGameState::MEMBERS);
        const bool many = draw(4) == 0;
        const WeaponRecord& weapon = m_lpPeople->m_Weapons[draw(m_lpPeople->m_Weapons.size())];
        const EquipmentRecord& thing = m_lpPeople->m_Equipment[draw(m_lpPeople->m_Equipment.size())];
        const KitItem item =
            draw(3) == 0 ? KitItem{static_cast<uint8_t>(weapon.m_nClass), static_cast<uint8_t>(weapon.m_nId)}
                         : KitItem{static_cast<uint8_t>(thing.m_nClass), static_cast<uint8_t>(thing.m_nId)};
        // Only 4 of the 60 draws change whole kits, so that kits can fill up in between. Of the
        // other 56, the 18 multiples of three hand back and 38 give.
        switch (const int change = draw(60))
        {
        case 0:
            StripKit(member);
            break;
        case 1:
            ApplyRememberedKits(member, many);
            break;
        case 2:
            GiveKitToAll(member);
            break;
        case 3:
            TakeOffAllKits();
            break;
        default:
            change % 3 == 0 ? HandBack(member, item, many) : GiveFromStock(member, item, many);
        }
        ASSERT_EQ(CountAllItems(), before) << i;
        ASSERT_EQ(CampaignPlayer::FindFault(), "") << i;
    }
}

TEST_F(EquipChanges, NicknamesStandBetweenTheNames)
{
    struct Case
    {
        std::string_view before;
        std::string_view typed;
        std::string_view name;
        std::string_view nickname;
    };
    // A typed nickname loses its special characters and is cut to eight. It replaces a middle
    // word; without one typed, the middle word goes and the last name serves as nickname. A name
    // of one word stays, and so does the long one, which would grow from 29 to 33 characters,
    // though both still get the nickname.
    constexpr Case CASES[] = {
        {"First Last", "Ace", "First Ace Last", "Ace"},
        {"First Old Last", "Ace", "First Ace Last", "Ace"},
        {"First Ace Last", "", "First Last", "Last"},
        {"First Last", " [@A]*c#/e ", "First Ace Last", "Ace"},
        {"First Last", "@", "First Last", "Last"},
        {"First Last", "Muchtoolong", "First Muchtool Last", "Muchtool"},
        {"Bartholomea Featherstonehaugh", "Ace", "Bartholomea Featherstonehaugh", "Ace"},
        {"Single", "Ace", "Single", "Ace"},
    };
    MemberRecord& member = *m_lpPeople->GetMemberById(3);
    for (const Case& row : CASES)
    {
        member.m_szName = row.before;
        RenameMember(2, row.typed);
        EXPECT_EQ(member.m_szName, row.name);
        EXPECT_EQ(member.m_szNickname, row.nickname);
    }
}

TEST_F(EquipChanges, ThreeItemsAreMarkedAtATime)
{
    constexpr KitItem NONE{255, 255};
    auto& kit = m_Game.m_Kits[0];
    kit.m_QuickItems.fill(NONE);
    constexpr KitItem ITEMS[] = {{5, 36}, {9, 54}, {7, 2}, STANDARD};
    // KitItem holds the class first and then the number, but AddKitItem takes the number first.
    for (const KitItem item : ITEMS)
        AddKitItem(0, item.m_nId, item.m_nClass);
    AssignQuickSlot(0, ITEMS[0]);
    AssignQuickSlot(0, ITEMS[1]);
    EXPECT_EQ(kit.m_QuickItems, (std::array{ITEMS[0], ITEMS[1], NONE}));
    // Once its item has left the kit, the first mark is free again for the next item, while the
    // second keeps its place.
    HandBack(0, ITEMS[0], true);
    AssignQuickSlot(0, ITEMS[2]);
    AssignQuickSlot(0, STANDARD);
    EXPECT_EQ(kit.m_QuickItems, (std::array{ITEMS[2], ITEMS[1], STANDARD}));
    // With three marks set, a further call clears them all instead of replacing one.
    AssignQuickSlot(0, ITEMS[1]);
    EXPECT_EQ(kit.m_QuickItems, (std::array{NONE, NONE, NONE}));
}

TEST_F(EquipChanges, RecruitsWearDifferentUniforms)
{
    std::set<std::string> clothes;
    int hired = 0;
    // A recruit is added before each hiring, so a refusal means that the roster is full: 8 members
    // and 16 hired make 24. The limit of 100 only keeps a failure from looping for ever.
    for (; hired < 100; hired++)
    {
        AddRecruit(hired % 2);
        if (!HireRecruit(0))
            break;
    }
    for (int member = 0; member < CGameState::MEMBERS; member++)
        clothes.insert(ClothesOf(member));
    EXPECT_EQ(hired, 16);
    EXPECT_EQ(clothes.size(), 24u);
}

} // namespace
