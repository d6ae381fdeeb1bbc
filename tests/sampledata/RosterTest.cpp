/*
 * Checks the characters, weapons and equipment of the campaign as the sample data describe them.
 * The fixture links that data and mounts the text archive before it makes the database, and
 * unmounts the archives at the end. One test arms every character and looks at the kit that
 * results, the other goes through the records of the database.
 */
#include "campaign/CharacterDatabase.h"
#include "campaign/Kits.h"
#include "campaign/MissionSetUp.h"
#include "campaign/StartingKits.h"
#include "services/Archive.h"

#include "support/HeadlessPlatform.h"

#include <algorithm>
#include <set>

namespace
{

class Roster : public HeadlessPlatform
{
protected:
    Roster()
    {
        LinkSampleData();
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
        m_lpDatabase = std::make_unique<CCharacterDatabase>();
    }
    ~Roster() override { UnmountArchives(); }

    CGameState m_State;
    std::unique_ptr<CCharacterDatabase> m_lpDatabase;
};

TEST_F(Roster, EverybodyGoesAlongArmedAndDressed)
{
    std::set<std::string> clothes, names;
    std::set<int> voices;
    for (int member = 0; member < CCharacterDatabase::FILE_CHARACTERS; member++)
    {
        // The kit is given first and the member sent along after; the checks read what both have
        // left in m_State.
        GiveStartingKit(member);
        SendAlong(member);
        const KitRecord& kit = m_State.m_Kits[member];
        // Counts the items before the first empty one, so a gap in the middle would make the sum
        // too small. It must come to 13.
        const auto count = std::ranges::find(kit.m_Items, KitItem()) - kit.m_Items.begin();
        EXPECT_EQ(count, 1 + 1 + 6 + 1 + 2 + 2) << member;
        EXPECT_EQ(kit.m_szTexture.starts_with("women/"), kit.m_bFemale == 1) << kit.m_szNickname;
        clothes.insert(kit.m_szTexture);
        names.insert(kit.m_szNickname);
        voices.insert(kit.m_nVoiceSetBase);
    }
    // A set drops repeats, so a size of eight takes eight different values.
    EXPECT_EQ(clothes.size(), 8u);
    EXPECT_EQ(names.size(), 8u);
    EXPECT_EQ(voices.size(), 8u);
}

TEST_F(Roster, EveryThingIsDescribedAndEveryGunHasAmmunition)
{
    const auto check = [](const auto& record)
    {
        EXPECT_GT(record.m_szDescription.size(), 20u) << record.m_szName;
        EXPECT_EQ(record.m_szDescription.find("-1"), std::string::npos) << record.m_szDescription;
    };
    for (const WeaponRecord& weapon : m_lpDatabase->m_Weapons)
    {
        check(weapon);
        EXPECT_NE(m_lpDatabase->GetEquipmentById(weapon.m_AmmoIds[0]), nullptr) << weapon.m_szName;
    }
    // Records of class 0 are passed over and may go without a description.
    for (const EquipmentRecord& equipment : m_lpDatabase->m_Equipment)
        if (equipment.m_nClass != 0)
            check(equipment);
    EXPECT_EQ(m_lpDatabase->m_Weapons.size(), 33u);
}

} // namespace
