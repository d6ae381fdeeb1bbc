/*
 * Builds the path of an icon from a table row, found by the speciality's number, and the look,
 * which chooses either a folder or a suffix of the name.
 */
#include "interface/SpecialityIcons.h"

#include <iterator>
#include <string_view>

namespace
{

constexpr std::string_view SKILLS = "new interface/skills/";
constexpr std::string_view GUNS = "interface/equip screen/newweponicons/";

struct IconRow
{
    std::string_view folder; // empty: a folder for each look
    std::string_view name;
};
constexpr IconRow ICONS[] = {{SKILLS, "explosives"}, {"", "medical"}, {SKILLS, "shield"},
    {SKILLS, "invisibility"}, {SKILLS, "camouflage"}, {SKILLS, "strength"}, {SKILLS, "skin"},
    {SKILLS, "pyro"}, {GUNS, "handgun"}, {GUNS, "mweapon"}, {GUNS, "hweapon"}, {GUNS, "supweapon"},
    {GUNS, "explosives"}};

} // namespace

// The number counts from 1, the table from 0. Speciality 2 in look 1 gives "new
// interface/trans/skills/medical"; speciality 9 in look 2 gives "interface/equip
// screen/newweponicons/handgunbrd". The look is used as an index as it comes, so callers keep it
// within 0 to 2.
std::string SpecialityIcon(int speciality, int skin)
{
    constexpr std::string_view FOLDERS[] = {"norm", "trans", "brood"};
    constexpr std::string_view SUFFIXES[] = {"", "trns", "brd"};
    if (speciality < 1 || speciality > std::ssize(ICONS))
        return {};
    const IconRow& row = ICONS[speciality - 1];
    if (row.folder.empty())
        return std::string("new interface/").append(FOLDERS[skin]).append("/skills/").append(row.name);
    return std::string(row.folder).append(row.name).append(SUFFIXES[skin]);
}
