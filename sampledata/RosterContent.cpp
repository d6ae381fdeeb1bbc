// The campaign's people, creatures, weapons and equipment: the file of their numbers and the texts beside it.

#include "Contents.h"

#include "Armoury.h"
#include "DataSet.h"

#include "campaign/ItemNumber.h"
#include "services/ByteWriter.h"

#include <array>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace
{

// One person's numbers. The id is not here: it follows from the place in the table, so moving a
// row gives other people other ids.
struct MemberRow
{
    // Written only to the list of characters, never to the statistics; the grades leave it empty.
    std::string_view tags; // sex and voice
    std::string_view name;
    int accuracy;
    int concealment;
    int awareness;
    int speciality;
};
// In the order of their clothes. Everybody is good at something else.
constexpr MemberRow MEMBERS[] = {
    {"//F LA", "Ines Calder", 54, 25, 30, 2},
    {"//M CA", "Jonah Marsh", 52, 15, 25, 1},
    {"//M AA", "Piotr Vance", 52, 10, 20, 6},
    {"//F CA", "Ruth Okoye", 52, 40, 35, 4},
    {"//M LA", "Tomas Bray", 54, 10, 20, 7},
    {"//F AA", "Mei Sandor", 50, 30, 30, 3},
    {"//F", "Dalia Quinn", 52, 30, 35, 5},
    {"//M", "Elias Thorn", 58, 20, 30, 10},
};
// What recruits are like, a man and a woman of each grade. Nobody sees these names.
constexpr int FIRST_GRADE = 150;
// Their ids run from 150 to 155 in this order, so a new grade belongs at the end unless the ids
// may shift.
constexpr MemberRow GRADES[] = {
    {"", "Novice man", 48, 10, 15, 9},
    {"", "Novice woman", 48, 12, 17, 9},
    {"", "Trained man", 54, 15, 20, 9},
    {"", "Trained woman", 54, 17, 22, 9},
    {"", "Veteran man", 60, 20, 26, 9},
    {"", "Veteran woman", 60, 22, 28, 9},
};
// Those who join them where teams fight each other: there everybody is as good as everybody else.
constexpr std::pair<std::string_view, std::string_view> RESERVES[] = {{"//F CA", "Nadia Birch"},
    {"//M LA", "Owen Garrick"}, {"//F", "Sana Holm"}, {"//M AA", "Felix Rourke"}, {"//F LA", "Greta Lund"},
    {"//M", "Amir Haddad"}, {"//F AA", "Paula Ivers"}, {"//M CA", "Leo Castell"}, {"//F CA", "Thea Wexley"},
    {"//M LA", "Viktor Kowal"}, {"//F", "Clara Pike"}, {"//M AA", "Hugo Tallis"}, {"//F LA", "Hana Mercer"},
    {"//M", "Bruno Sefton"}, {"//F AA", "Vera Dacre"}, {"//M CA", "Emil Strand"}};
// Copied for each person of the team game; the name is filled in afterwards and the tags go to
// another file.
constexpr MemberRow EVEN = {"", "", 52, 20, 28, 9};
constexpr int HEALTH = 50;
constexpr int HEALTH_OF_RECRUITS = 65; // whoever still wants to join has lived through something
// This and the skill are the same for squad, recruits and reserves, so they have no column in the
// rows.
constexpr int VIEW = 2;
constexpr int SKILL = 23;

struct CreatureRow
{
    // Written as it stands. The ids have gaps, so a row's place in the table is not its id.
    int id;
    std::string_view name;
    int accuracy;
    int health;
    int multiplier;
    int range; // 2: 12 cells, 3: 18
};
// The order decides which row of the name table a creature's name lands in, and its numbers follow
// in the same order.
constexpr CreatureRow CREATURES[] = {
    {1, "Car", 0, 120, 1, 1},
    {2, "Lorry", 0, 200, 1, 1},
    {3, "Spore pod", 0, 60, 1, 1},
    {4, "Egg", 0, 40, 1, 1},
    {5, "Worm", 0, 150, 1, 1},
    {9, "Citizen", 10, 30, 1, 2},
    {12, "Police officer", 25, 40, 1, 2},
    {14, "Soldier", 30, 50, 1, 2},
    {15, "Faithful", 25, 30, 2, 2},
    {19, "Initiate with gun", 30, 30, 2, 2},
    {23, "Satyr", 45, 75, 2, 2},
    {27, "Spawn", 40, 200, 3, 3},
    {31, "Kindred", 45, 75, 2, 2},
    {35, "Titan", 40, 300, 4, 3},
    {39, "Matriarch", 50, 620, 4, 3},
    {41, "Tetrarch", 50, 700, 4, 3},
    {45, "Broodmind", 0, 1, 1, 1},
    {52, "Leader of the Faithful", 40, 60, 2, 3},
    {53, "Leader of a group", 30, 40, 2, 2},
    {57, "Grown Spawn", 40, 220, 3, 3},
    {58, "Grown Titan", 0, 250, 4, 3},
    {59, "Target, easy", 15, 30, 2, 2},
    {60, "Target, normal", 25, 30, 2, 2},
    {61, "Target, hard", 35, 30, 2, 2},
    {62, "Initiate", 0, 30, 2, 1},
    {63, "Grown Kindred", 35, 90, 2, 2},
};

// Gives an empty name past the end of a table, so that tables of different lengths can be written
// side by side.
template <class Rows> std::string_view NameInRow(const Rows& rows, size_t row)
{
    return row < std::size(rows) ? rows[row].name : std::string_view();
}

// A group with consecutive ids and one health for everybody. The defaults are those of the squad,
// which begins at 1.
struct People
{
    std::vector<MemberRow> rows;
    int firstId = 1;
    int health = HEALTH;
};

// Lays the file out as a name table, a gap, then the numbers of creatures, people, guns and gear.
// No counts or headings are written in between, so both the order of the parts and the number of
// values in a row are part of the format.
std::vector<uint8_t> WriteStatistics(std::span<const People> people)
{
    // The table has 500 rows of four names, 2000 fields, however few are in use. Names of a
    // table's rows beyond the 500th would be left out, while their numbers would still be written.
    constexpr size_t NAME_ROWS = 500;
    constexpr size_t NAME_SIZE = 30;

    ByteWriter file;
    const auto words = [&file](std::initializer_list<int> values)
    {
        for (const int value : values)
            file.I32(value);
    };
    // Joins the groups in the order in which their numbers are written below, so the names keep
    // step with them: the squad takes rows 0 to 7 and the grades rows 8 to 13, although their ids
    // begin at 150.
    std::vector<MemberRow> members;
    for (const People& some : people)
        members.insert(members.end(), some.rows.begin(), some.rows.end());
    // An ammunition id of 0 or less means none and is written as -1. Guns have two such slots
    // here, and a third is always written as -1.
    const auto ammunition = [](int id) { return id > 0 ? id : -1; };

    for (size_t row = 0; row < NAME_ROWS; row++)
        for (const std::string_view name : {NameInRow(Guns(), row), NameInRow(members, row),
                 NameInRow(Gear(), row), NameInRow(CREATURES, row)})
            file.Text(name, NAME_SIZE);
    file.Fill(4);
    for (const CreatureRow& row : CREATURES)
        words({row.id, 0, row.accuracy, row.health, row.multiplier, row.range, 0, 0});
    // Counting starts anew at the group's first id. Values in braces are evaluated from left to
    // right, so raising the id inside the list is well defined.
    for (const People& some : people)
        for (int id = some.firstId; const MemberRow& row : some.rows)
        {
            words({id++, row.accuracy, row.concealment, row.awareness, some.health, VIEW, row.speciality,
                SKILL});
            file.Fill(20);
        }
    for (const GunRow& row : Guns())
        words({row.id, row.itemClass, 0, ammunition(row.ammunition[0]), ammunition(row.ammunition[1]), -1,
            row.range, row.extraDamage, row.weight, row.accuracy, row.noise, row.burst, 0});
    for (const GearRow& row : Gear())
        words({row.id, row.itemClass, row.capacity, row.range, row.boost, row.weight, row.amount, row.damage,
            0, 0, 0});
    return file.TakeData();
}

// The last line of each description; the game puts the numbers in.
struct TextFile
{
    int itemClass;
    std::string_view word;
    std::string_view numbers;
};
// What a star and number mean depends on the class: *1 is the accuracy of a gun, but the rounds of
// class 7 and the uses of class 9.
constexpr std::string_view GUN_NUMBERS = "Damage: *4, Range: *3 cells, Accuracy: *1, Rounds: *2, Weight: *9";
constexpr std::string_view ENDLESS_GUN_NUMBERS = "Damage: *4, Range: *3 cells, Accuracy: *1, Weight: *9";
constexpr std::string_view BLAST_NUMBERS = "Damage: *4, Reach: *2 cells, Weight: *9";
constexpr std::string_view WEIGHT = "Weight: *9";
// An item whose class has no row here gets no description at all.
constexpr TextFile TEXT_FILES[] = {
    {1, "one", GUN_NUMBERS},
    {2, "two", GUN_NUMBERS},
    {3, "three", GUN_NUMBERS},
    {4, "four", GUN_NUMBERS},
    {5, "five", BLAST_NUMBERS},
    {6, "six", "Stops *4 per cent, Lasts for: *1, Weight: *9"},
    {7, "seven", "Damage: *4, Rounds: *1, Weight: *9"},
    {8, "eight", WEIGHT},
    {9, "nine", "Uses: *1, Health: *7, Weight: *9"},
    {10, "ten", WEIGHT},
    {11, "eleven", GUN_NUMBERS},
    {12, "twelve", WEIGHT},
    {30, "thirty", WEIGHT},
    {31, "thirtyone", WEIGHT},
};

void AddItemTexts(DataSet& set)
{
    for (const TextFile& file : TEXT_FILES)
    {
        std::string text;
        // Appends one entry: id, name, story and numbers on lines of their own, closed by a line
        // with two stars.
        const auto add = [&text](
                             int id, std::string_view name, std::string_view story, std::string_view numbers)
        {
            text += std::to_string(id) + '\n';
            text.append(name).append("\n").append(story).append("\n").append(numbers).append("\n**\n");
        };
        // Guns and gear may share a class, so both tables are searched. The cricket gets a line
        // without rounds.
        for (const GunRow& row : Guns())
            if (row.itemClass == file.itemClass)
                add(row.id, row.name, row.text, row.id == GUN_CRICKET ? ENDLESS_GUN_NUMBERS : file.numbers);
        // Class 11 has the line for guns in the table, which would ask for damage and range; its
        // gear shows the weight only.
        for (const GearRow& row : Gear())
            if (row.itemClass == file.itemClass)
                add(row.id, row.name, row.text, file.itemClass == 11 ? WEIGHT : file.numbers);
        // The closing mark is written even when no item has the class, so the file is there in
        // either case.
        set.AddText(
            "data\\levels\\text\\Class " + std::string(file.word) + " Equipment.txt", text + "####\n");
    }
}

// Recruits: a number chooses among the first names in steps of 256, so their count is odd to reach them all.
constexpr std::string_view WOMEN[] = {"Ada", "Agnes", "Alma", "Anouk", "Beata", "Bridget", "Carmen", "Celia",
    "Clara", "Dora", "Edith", "Elena", "Esther", "Fatima", "Flora", "Greta", "Hana", "Hilda", "Imani",
    "Irene", "Jana", "Joan", "Judith", "Karin", "Laila", "Lena", "Lucia", "Mabel", "Magda", "Marta", "Nadia",
    "Nell", "Nora", "Olga", "Paula", "Rosa", "Sana", "Signe", "Thea", "Vera", "Wilma", "Yara", "Zofia"};
constexpr std::string_view MEN[] = {"Abel", "Adam", "Amir", "Anton", "Arne", "Basil", "Bruno", "Caleb",
    "Cyril", "Dario", "David", "Edgar", "Emil", "Felix", "Frank", "Gabor", "Gideon", "Hakan", "Henry", "Hugo",
    "Igor", "Isaac", "Ivo", "Jakob", "Jorge", "Karl", "Kenji", "Leo", "Luca", "Magnus", "Marek", "Milo",
    "Nils", "Omar", "Oscar", "Pavel", "Rafael", "Samir", "Simon", "Tariq", "Viktor", "Walter", "Yuri"};
// A step of 256 reaches every name only if it shares no factor with the count, and 2 is the only
// prime factor of 256. With 43 names a step moves on by 41 and meets them all; with 44 it moves by
// 36 and meets only 11.
static_assert(std::size(WOMEN) % 2 == 1 && std::size(MEN) % 2 == 1);
// The check above leaves these out, so their count may be odd or even.
constexpr std::string_view SURNAMES[] = {"Abbott", "Adeyemi", "Aldous", "Arkwell", "Ashdown", "Baptiste",
    "Barlow", "Becker", "Birch", "Blaise", "Bogdan", "Bracken", "Carrow", "Castell", "Chen", "Colby",
    "Corrigan", "Dacre", "Darvill", "Delgado", "Dragan", "Dunmore", "Ekholm", "Elgar", "Farrow", "Fenwick",
    "Ferreira", "Gallow", "Garrick", "Grieve", "Haddad", "Halloran", "Hawes", "Holm", "Ibarra", "Ivers",
    "Jarrow", "Kade", "Kestrel", "Kowal", "Lacey", "Larkin", "Lennox", "Lund", "Mallory", "Mbeki", "Mercer",
    "Moreau", "Nakano", "Navarro", "Nyberg", "Osgood", "Pascoe", "Petrov", "Pike", "Radley", "Rahman",
    "Rourke", "Salter", "Santos", "Sefton", "Sorrel", "Strand", "Tallis", "Tanaka", "Teague", "Thule",
    "Ulrich", "Varga", "Wexley", "Wren", "Yilmaz", "Zeller"};

// Writes a heading after a slash, then one name to a line. The end mark is left to the caller,
// since three lists share a file.
template <class Names> std::string ListNames(std::string_view title, const Names& names)
{
    std::string text = "/ " + std::string(title) + '\n';
    for (const std::string_view name : names)
        text.append(name).append("\n");
    return text;
}

} // namespace

// Writes the numbers for the campaign, then those for the team game, then the texts. Squad members
// come first in both files of numbers, so their ids 1 to 8 are the same in both.
void AddRoster(DataSet& set)
{
    const People squad{{std::begin(MEMBERS), std::end(MEMBERS)}};
    const People grades{{std::begin(GRADES), std::end(GRADES)}, FIRST_GRADE, HEALTH_OF_RECRUITS};
    // The span that is passed looks into a temporary array, which lives until the call is over.
    set.AddLooseFile("data/misc data/PelPants.sta", WriteStatistics(std::array{squad, grades}));

    People all;
    std::string characters;
    // Adds to the numbers and to the list of characters together, so that both keep one order: 8
    // members and 16 reserves become the ids 1 to 24. The name is only a view, which holds because
    // it points to a literal.
    const auto add = [&](std::string_view tags, std::string_view name)
    {
        all.rows.push_back(EVEN);
        all.rows.back().name = name;
        characters.append(tags).append("\n").append(name).append("\n");
    };
    for (const MemberRow& row : MEMBERS)
        add(row.tags, row.name);
    for (const auto& [tags, name] : RESERVES)
        add(tags, name);
    set.AddLooseFile("data/misc data/MPPants.sta", WriteStatistics(std::array{all}));
    set.AddText("data\\levels\\text\\charnames.txt", characters);
    // The three lists stand in one text, closed by a single mark at the end.
    set.AddText("data\\levels\\text\\Char_generator.txt",
        ListNames("Women", WOMEN) + ListNames("Men", MEN) + ListNames("Surnames", SURNAMES) + "#\n");
    AddItemTexts(set);
}
