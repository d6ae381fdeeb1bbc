// People: their bodies, their motions and the frame lists that play them.

#include "BodyContent.h"
#include "Contents.h"
#include "DataSet.h"
#include "SoldierMotions.h"

namespace
{

// One way of holding a weapon, with the folder and the file ending that stand for it.
struct WeaponFolder
{
    const char* name;
    const char* suffix;
    Hold hold;
};
constexpr std::array<WeaponFolder, 3> FOLDERS = {
    {{"nohands/", "_0", EMPTY_HANDED}, {"pistol/", "_1", PISTOL}, {"rifle/", "_r", RIFLE}}};

// Adds a file for every animation, hold and sex, save that animations which are always unarmed go
// into "nohands/" alone. Women's files lie under "male human" as well, and "_f_" in the name tells
// them apart.
void AddSoldierMotions(DataSet& set, PersonFiles& files)
{
    for (const SoldierAnimation& animation : SoldierAnimations())
        for (const WeaponFolder& folder : FOLDERS)
            for (const Sex sex : {MAN, WOMAN})
                if (!animation.alwaysUnarmed || folder.hold == EMPTY_HANDED)
                    files.Add(std::string("data/animations/male human/") + folder.name +
                                  (animation.r ? "r" : "") + (sex == MAN ? "_m_" : "_f_") + animation.name +
                                  folder.suffix + ".anm",
                        animation.motion, folder.hold, sex);

    std::vector<std::vector<uint8_t>> lists;
    // One list serves all holds and both sexes, and its length comes from the empty-handed motion.
    // So a motion needs as many poses with a weapon as without.
    for (const SoldierAnimation& animation : SoldierAnimations())
        lists.push_back(MakeFrameList(
            static_cast<int>(animation.motion(EMPTY_HANDED).size()), animation.cue, animation.order));
    AddFrameLists(set, "data/animations/frame lists/male_human.dat", lists);
}

} // namespace

// Stores each mix of motion, hold and sex once, under the first name that asks for it. Later names
// become aliases of that one.
void PersonFiles::Add(const std::string& name, Motion (*motion)(Hold), Hold hold, Sex sex)
{
    constexpr auto ARCHIVE = DataSet::Archive::Animations;
    // A name that is already taken is skipped without a word, even if it comes with another
    // motion: the first one wins.
    if (!m_Names.insert(name).second)
        return;
    // A new key gives an empty string, which is how a first time is known. It is a reference, so
    // setting it below fills the map.
    std::string& first = m_First[{motion, hold, sex}];
    if (!first.empty())
    {
        m_Set.AddAlias(ARCHIVE, name, first);
        return;
    }
    first = name;
    const auto poseBody = [sex](const Pose& pose) { return PosePerson(pose, sex); };
    m_Set.Add(ARCHIVE, name, WriteAnimationFile(AnimateBody(motion(hold), poseBody)), true);
}

void AddPeople(DataSet& set)
{
    for (const Sex sex : {MAN, WOMAN})
        set.Add(DataSet::Archive::Animations,
            sex == MAN ? "data/models/male human.why" : "data/models/female human.why",
            WriteMeshFile(MakePersonMesh(sex)));
    // Shared by soldiers and crowd, so that motions which both use are stored once. Soldiers come
    // first and so win any name that both ask for.
    PersonFiles files(set);
    AddSoldierMotions(set, files);
    AddCrowd(set, files);
}
