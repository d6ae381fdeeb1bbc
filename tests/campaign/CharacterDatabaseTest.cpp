/*
 * Checks how the character database is built from its stats table and text files, and how kits and
 * level items use it. The fixture holds small tables of rows; a test changes them, writes them out
 * with PutStats, adds texts with PutText and only then constructs CCharacterDatabase, which reads
 * the files in its constructor. The Kits fixture does this up front, since AddKitItem and
 * PickLevelItems take no database as an argument and depend on the current one.
 */
#include "campaign/CharacterDatabase.h"
#include "campaign/Kits.h"
#include "campaign/TextRecords.h"

#include "Picture.h"
#include "services/ByteWriter.h"
#include "support/HeadlessPlatform.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

class CharacterDatabaseTest : public HeadlessPlatform
{
protected:
    using Words = std::vector<int32_t>;
    struct Row
    {
        std::string name;
        Words words;
    };

    // The rows must be final before this is called. A row may have at most size / 4 words, which
    // is 8 for a creature, 13 for a member or weapon and 11 for equipment; with one more the
    // unsigned fill size would wrap round.
    void PutStats()
    {
        ByteWriter file;
        // The names come first: 500 rows of four 30-byte fields make 60,000 bytes, however few
        // rows are in use. The records behind them follow another order of tables and exist only
        // for the rows given.
        for (size_t row = 0; row < 500; row++)
            for (const auto* rows : {&m_Weapons, &m_Members, &m_Equipment, &m_Creatures})
            {
                std::string name = row < rows->size() ? (*rows)[row].name : "";
                // Short names are padded with null bytes, while one of 30 characters fills its
                // field and has no null at the end.
                name.resize(30);
                file.Text(name);
            }
        file.Fill(4);
        const auto put = [&file](const std::vector<Row>& rows, size_t size)
        {
            for (const Row& row : rows)
            {
                for (const int32_t word : row.words)
                    file.I32(word);
                file.Fill(size - 4 * row.words.size());
            }
        };
        put(m_Creatures, 32);
        put(m_Members, 52);
        put(m_Weapons, 52);
        put(m_Equipment, 44);
        m_Stats = file.TakeData();
        PutFile("data/data/misc data/PelPants.sta", m_Stats);
    }
    void PutText(const std::string& name, std::string_view text) const
    {
        PutFile("data/data/levels/text/" + name, text);
    }

    std::vector<Row> m_Creatures{{"Faithful", {15, 0, 25, 30, 2, 2, 0, 0}}};
    std::vector<Row> m_Members{
        {"One", {1, 30, 20, 10, 50, 2, 6, 40}}, {"Two", {2, 30, 20, 10, 50, 2, 1, 40}}};
    // Id, class, -, ammunition, range class, extra damage, weight, accuracy, noise, burst, -.
    std::vector<Row> m_Weapons{{"Standard", {1, 1, 0, -1, -1, -1, 1, 0, 0, 10, 1, 1, 0}},
        {"Shotgun", {7, 2, 0, 7, 8, -1, 2, 10, 12, 30, 4, 1, 0}},
        {"Gun", {10, 3, 0, 7, -1, -1, 2, 0, 1, 5, 4, 1, 0}},
        {"Gun", {20, 3, 0, -1, -1, -1, 2, 0, 1, 5, 4, 1, 0}},
        {"Gun", {25, 3, 0, -1, -1, -1, 2, 0, 1, 5, 4, 1, 0}}};
    // Id, class, capacity, range, boost, weight, amount, damage, -, pellets.
    std::vector<Row> m_Equipment{{"Shells", {7, 7, 8, 0, 0, 1, 0, 3, 0, 5}},
        {"Slugs", {8, 7, 6, 0, 0, 1, 0, 30, 0, 0}}, {"Vest", {39, 6, 100, 0, 0, 6, 0, 20, 0, 0}},
        {"Suit", {41, 6, 100, 0, 0, 7, 0, 20, 0, 0}}, {"Medikit", {54, 9, 3, 0, 0, 0, 15, 0, 0, 0}},
        {"Feather", {60, 8, 0, 0, 0, 0, 0, 0, 0, 0}}};
    std::vector<uint8_t> m_Stats;
};

TEST_F(CharacterDatabaseTest, FilesMakeTheRosterAndItsThings)
{
    PutStats();
    PutText("charnames.txt", "//F CA\nAnna van Longernames\n//M\nBo\n");
    // The starred numbers are filled in from the rows. For weapon 7, *1 is its accuracy 30 and *3
    // its weight 12. *4 and *2 belong to its first ammunition: 3 damage by 5 pellets plus 10 extra
    // damage is 25, with 8 shots. *6 and *5 belong to the second: 30 + 10 is 40, with 6 shots.
    PutText("Class two Equipment.txt",
        "/ guns\n7\nThe Pump\nHits *1, *3 cells, *4 or *6,\n*2 or *5 shots.\n**\n####\n");
    // The records for 0 and 999 have no row to go to and must be passed over.
    PutText("Class nine Equipment.txt", "54\nKit\nHeals *7.\n**\n0\nNothing\n**\n999\nNothing\n");
    PutText("Char_generator.txt", "/ women\n/\nAda\nEva\nIda\n/ men\nBen\n/ all\nHill\nMoss\n#\nNo name\n");
    CCharacterDatabase database;

    // The 23 further members do not come from the stats table: DamagedFilesDoNoHarm finds them
    // without a usable one.
    ASSERT_EQ(database.m_Members.size(), 2u + 23);
    const MemberRecord& anna = *database.GetMemberById(1);
    EXPECT_EQ(anna.m_szName, "Anna van Longernames");
    // The nickname is the last word of the name, cut to eight characters.
    EXPECT_EQ(anna.m_szNickname, "Longerna");
    EXPECT_THAT((std::array{anna.m_bMale, anna.m_nVoiceBase, anna.m_nHealth, anna.m_nMaxHealth, anna.m_nSkill,
                    anna.m_bHired}),
        ElementsAre(0, 778, 100, 100, 23, 1));
    EXPECT_EQ(database.GetMemberById(2)->m_szNickname, "Bo");
    EXPECT_EQ(database.GetMemberById(2)->m_nVoiceBase, 565);
    EXPECT_TRUE(database.GetMemberById(31)->m_bRecruit);
    EXPECT_FALSE(database.GetMemberById(31)->IsPresent());

    EXPECT_EQ(database.GetWeaponById(7)->m_szName, "The Pump");
    EXPECT_EQ(database.GetWeaponById(7)->m_szDescription, "Hits 30, 12 cells, 25 or 40,\n8 or 6 shots.\n");
    EXPECT_EQ(database.GetEquipmentById(54)->m_szDescription, "Heals 30.\n");
    // Weapons 7 and 10 both take ammunition 7, and the later row wins; ammunition 8 fits weapon 7
    // alone.
    EXPECT_EQ(database.GetEquipmentById(7)->m_nLinkedWeapon, 10);
    EXPECT_EQ(database.GetEquipmentById(8)->m_nLinkedWeapon, 7);
    EXPECT_EQ(database.GetCreatureById(15)->m_nHealthMultiplier, 2);

    // The bit 0x8000 asks for a woman's name. Of 0x8101 that leaves 0x101: the 256 picks the
    // second woman's name and the low 1 the second surname. In 0x0200 the bit is clear, so the
    // only man's name and the first surname come out.
    EXPECT_EQ(database.BuildGeneratedName(0x8101), "Eva Moss"); // 256 mod 3
    EXPECT_EQ(database.BuildGeneratedName(0x0200), "Ben Hill");
}

TEST_F(CharacterDatabaseTest, DamagedFilesDoNoHarm)
{
    // The damage: a name without a terminating null, a weapon number that does not fit a byte, a
    // negative member number and a word at the limit of int32_t.
    m_Weapons[0].name = std::string(30, 'x');
    m_Weapons[1].words[0] = 256;
    m_Members[0].words[0] = -5;
    m_Members[1].words[4] = 2147483647;
    PutStats();
    {
        CCharacterDatabase database;
        EXPECT_EQ(database.GetWeaponById(1)->m_szName, std::string(29, 'x'));
        EXPECT_EQ(database.GetWeaponById(256), nullptr);
        EXPECT_EQ(database.GetMemberById(-5), nullptr);
        EXPECT_EQ(database.BuildGeneratedName(0x8000), "");
        // The row with number -5 stands first in the roster, so numbering by place makes it 1 and
        // it can be found again.
        database.NumberRosterSlots();
        EXPECT_EQ(database.GetMemberById(1)->m_szName, "One");
    }
    // A file that ends too early, one that is no such file, and none at all.
    for (const size_t size : {m_Stats.size() - 1, size_t(999), size_t(0)})
    {
        PutFile("data/data/misc data/PelPants.sta", std::span(m_Stats).first(size));
        CCharacterDatabase database;
        EXPECT_EQ(database.m_Members.size(), 23u);
        EXPECT_TRUE(database.m_Weapons.empty());
    }
    // The databases above are destroyed by now, and none may leave its address in the global
    // pointer.
    EXPECT_EQ(g_lpCharacterDatabase, nullptr);
}

TEST_F(CharacterDatabaseTest, OnlyWhatIsCarriedHomeHasAnIcon)
{
    ASSERT_TRUE(MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS));
    // Icon files exist for all three of these, so the rows decide: 178 gets its icon, 179 of the
    // same class does not, and neither does 181 of class 0.
    m_Equipment.push_back({"Evidence", {178, 31}});
    m_Equipment.push_back({"Built in", {179, 31}});
    m_Equipment.push_back({"Claw", {181, 0}});
    PutStats();
    const std::string folder = "data/data/graphics/16-bit/new interface/";
    PutFile(folder + "weapons/weapon7.spr", Picture(3, 2).ToFile());
    for (const char* id : {"7", "178", "179", "181"})
        PutFile(folder + "equipment/equipment" + id + ".spr", Picture(3, 2).ToFile());
    CCharacterDatabase database;
    database.LoadIcons();

    EXPECT_TRUE(database.GetWeaponById(7)->m_lpIcon);
    EXPECT_FALSE(database.GetWeaponById(10)->m_lpIcon);
    for (const auto& [id, hasIcon] : {std::pair{7, true}, {178, true}, {179, false}, {181, false}})
        EXPECT_EQ(database.GetEquipmentById(id)->m_lpIcon != nullptr, hasIcon) << id;
}

TEST_F(CharacterDatabaseTest, RecordsEndWithTheirMarksOrWithTheFile)
{
    struct Case
    {
        std::string_view text;
        std::vector<std::string> records;
    };
    // Carriage returns are dropped and text after #### is ignored. A mark counts anywhere in a
    // line and that line is lost with it, so "d ** e" ends a record. Marks are found even in a
    // line that starts with a slash. #### closes a record even if it is empty, and the end of the
    // file closes an open one.
    for (const Case& test : {Case{"one\r\n**\r\ntwo\r\n####\r\nthree", {"one\n", "two\n"}},
             Case{"####\n", {""}}, Case{"a\n/ b\nc\nd ** e\n####", {"a\nc\n", ""}},
             Case{"a\n**\nb", {"a\n", "b\n"}}, Case{"/ a #### b\nc\n", {""}}})
    {
        PutText("records.txt", test.text);
        EXPECT_EQ(ReadTextRecords("data/levels/text/records.txt"), test.records) << test.text;
    }
    // A missing file gives no records at all, unlike a file with #### alone, which gives one empty
    // record.
    EXPECT_TRUE(ReadTextRecords("data/levels/text/missing.txt").empty());
}

class Kits : public CharacterDatabaseTest
{
protected:
    Kits()
    {
        PutStats();
        m_lpDatabase = std::make_unique<CCharacterDatabase>();
    }
    // Lists the item numbers in kit order and skips empty places, so a gap would not show in the
    // result.
    std::vector<int> Ids(int member) const
    {
        std::vector<int> ids;
        for (const KitItem& item : m_State.m_Kits[member].m_Items)
            if (item != KitItem())
                ids.push_back(item.m_nId);
        return ids;
    }

    CGameState m_State;
    std::unique_ptr<CCharacterDatabase> m_lpDatabase;
};

TEST_F(Kits, AreSortedAndTakeOnlyWhatFits)
{
    struct Addition
    {
        int id, itemClass;
        bool fits;
    };
    // Member 1 is no carrier: two shotguns of 12 leave 6.
    for (const Addition& add : {Addition{7, 2, true}, {7, 2, true}, {41, 6, false}, {39, 6, true},
             {41, 6, false}, {10, 3, false}, {51, 30, false}, {0, 0, false}})
        EXPECT_EQ(AddKitItem(1, add.id, add.itemClass), add.fits) << add.id;
    // Vest 39 weighs 6 and takes up the rest exactly, where suit 41 with its 7 did not fit; after
    // that even gun 10 with a weight of 1 is refused.
    EXPECT_THAT(Ids(1), ElementsAre(7, 7, 39));

    // A carrier of level 23 may take 36.
    for (const Addition& add :
        {Addition{8, 7, true}, {60, 8, true}, {7, 7, true}, {1, 1, true}, {1, 1, false}, {10, 3, true},
            {25, 3, true}, {20, 3, true}, {7, 2, true}, {7, 2, true}, {39, 6, true}})
        EXPECT_EQ(AddKitItem(0, add.id, add.itemClass), add.fits) << add.id;
    // What was taken weighs 35: five things of 1, two shotguns of 12 and the vest of 6. The second
    // standard weapon was refused although it weighs nothing. Weapons stand first, by falling
    // class and number, and the ammunition of class 7 comes last, behind the other equipment.
    EXPECT_THAT(Ids(0), ElementsAre(25, 20, 10, 7, 7, 1, 60, 39, 8, 7));
}

TEST_F(Kits, KeepTheirLastPlacesEmpty)
{
    // The item weighs nothing, so places are the only limit. With sixty taken, an item that sorts
    // to the end is refused, while gun 20 still goes in front of the others as the 61st.
    for (int i = 0; i < 60; i++)
        EXPECT_TRUE(AddKitItem(1, 60, 8));
    EXPECT_FALSE(AddKitItem(1, 8, 7)); // belongs behind the others
    EXPECT_TRUE(AddKitItem(1, 20, 3));
    EXPECT_FALSE(AddKitItem(1, 20, 3));
    EXPECT_EQ(Ids(1).size(), 61u);
}

TEST_F(Kits, OnlyThingsWithARowLieInTheStreets)
{
    PickLevelItems();
    // Of the first stage's offers there are one gun and one medikit.
    std::map<int, int> counts;
    int count = 0;
    // A first number of -1 ends the list; the second number of an entry is the item.
    for (; m_State.m_LevelItems[count][0] != -1; count++)
        counts[m_State.m_LevelItems[count][1]]++;
    EXPECT_EQ(count, 14 + 6 + 4);
    EXPECT_THAT(counts, ElementsAre(std::pair(7, 14), std::pair(20, 4), std::pair(54, 6)));

    // The old database has to be gone before the new one is built. Assigning directly would build
    // first and destroy afterwards, and that destruction could clear the global pointer the new
    // one had just set.
    m_lpDatabase = nullptr;
    PutFile("data/data/misc data/PelPants.sta", "");
    m_lpDatabase = std::make_unique<CCharacterDatabase>();
    PickLevelItems();
    EXPECT_EQ(m_State.m_LevelItems[0][0], -1);
}

} // namespace
