#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// What is told of each mission, and of each kind of place in which it may be played.

// What '*' and a digit stand for in a file of texts.
enum class TextTokens
{
    None,         // for nothing
    Raw,          // for themselves: whoever uses the text fills them in
    PlaceNames,   // 1 and 2
    Quantity,     // 1: how many, or for how long
    Minutes,      // 1: the same of a time that is kept in seconds
    Condition,    // 1: the number in the special order
    FirstSoldier, // 1: the nickname
    Contact,      // 1 title, 2 surname, 3 what he carries
    // 1: one of the texts of another file, by the object that the mission is about.
    Device,
    Artifact,
    CrashItem,
    Development,
    Developments,
    SpecialData, // one of the texts with that digit in the place's own file, by chance
};

// What turns before the reader.
struct BriefingObject
{
    // In place of a type.
    static constexpr int OBJECTIVE = -1; // the object of the mission
    static constexpr int CONTACT = -2;   // the person to bring home

    int type = 39;
    int x = 660;
    int y = 200;
    float scale = 1;
    bool turns = true;
};

struct MissionBriefing
{
    int32_t mission;
    // Below "data/levels/text/", without ".txt". Record 0 is the case itself, which the headquarters show
    // too.
    std::string_view file;
    TextTokens tokens = TextTokens::None;
    // How many sides the mission may be told from. Each has two records, from this one on: the text, and the
    // sentence that sums it up during the mission and after it.
    int variants = 0;
    int firstVariant = 1;
    BriefingObject object{};
};
const MissionBriefing& BriefingOf(int32_t mission);
// The whole path. For contacts the variant says whether they are scientists, 0, or in uniform.
std::string MissionTextPath(int32_t mission, int32_t variant);

// How a briefing is put together. The place has a file of its own in the folder of its maps.
enum class BriefingForm
{
    City, // the case, the place, a variant, the special order and a farewell
    Base, // the mission's file alone: record 0, then 1 or, later in the campaign, 2; 3 sums it up, and 4 says
          // what a defeat means. The last base of its kind has the five after them.
    Nest, // the mission's file alone: the case and a variant
    Single, // the mission's file alone: two records and their summary
    Remote, // the place's file alone
};

struct RecordDraw
{
    int first = 0;
    int count = 0; // one of so many, by chance; 0: none
};

struct PlaceBriefing
{
    int32_t first; // LevelType
    int32_t last;
    BriefingForm form;
    std::array<int, 3> descriptions{}; // in the city, by the style of its name: the first of three records
    int farewell = 0;                  // in the city
    bool orderStandsApart = false;     // a blank line before the special order
    static constexpr size_t TASK = 1;  // the part that also sums the mission up
    std::array<RecordDraw, 3> parts{}; // of remote places
};
// Null for a place without a briefing.
const PlaceBriefing* BriefingOfPlace(int32_t locationKind);
