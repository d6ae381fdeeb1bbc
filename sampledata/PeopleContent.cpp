// People: their bodies, their motions and the frame lists that play them.

#include "BodyContent.h"
#include "Contents.h"
#include "DataSet.h"
#include "ModelFiles.h"
#include "SoldierMotions.h"

#include <map>

namespace
{

struct WeaponFolder
{
    const char* name;
    const char* suffix;
    Hold hold;
};
constexpr std::array<WeaponFolder, 3> FOLDERS = {
    {{"nohands/", "_0", EMPTY_HANDED}, {"pistol/", "_1", PISTOL}, {"rifle/", "_r", RIFLE}}};

void AddSoldierMotions(DataSet& set)
{
    constexpr auto ANIMATIONS = DataSet::Archive::Animations;
    // Many names stand for the same motion, and then for the same bytes.
    std::map<std::tuple<Motion (*)(Hold), Hold, Sex>, std::string> made;
    std::map<std::string, bool> names;
    for (const SoldierAnimation& animation : SoldierAnimations())
        for (const WeaponFolder& folder : FOLDERS)
            for (const Sex sex : {MAN, WOMAN})
            {
                if (animation.alwaysUnarmed && folder.hold != EMPTY_HANDED)
                    continue;
                const std::string name = std::string("data/animations/male human/") + folder.name +
                                         (animation.r ? "r" : "") + (sex == MAN ? "_m_" : "_f_") +
                                         animation.name + folder.suffix + ".anm";
                if (!names.emplace(name, true).second)
                    continue;
                std::string& first = made[{animation.motion, folder.hold, sex}];
                if (!first.empty())
                {
                    set.AddAlias(ANIMATIONS, name, first);
                    continue;
                }
                first = name;
                set.Add(ANIMATIONS, name,
                    WriteAnimationFile(MakePersonAnimation(animation.motion(folder.hold), sex)));
            }

    std::vector<std::vector<uint8_t>> lists;
    for (const SoldierAnimation& animation : SoldierAnimations())
        lists.push_back(MakeFrameList(
            static_cast<int>(animation.motion(EMPTY_HANDED).size()), animation.cue, animation.order));
    AddFrameLists(set, "data/animations/frame lists/male_human.dat", lists);
}

} // namespace

AnimationDescriptor MakePersonAnimation(const Motion& motion, Sex sex)
{
    std::vector<std::vector<WorldPoint>> positions;
    std::vector<std::vector<ShadowTriangle>> shadows;
    std::vector<WorldPoint> steps;
    for (const MotionFrame& frame : motion)
    {
        PosedBody body = PosePerson(frame.pose, sex);
        positions.push_back(std::move(body.vertices));
        shadows.push_back(std::move(body.shadow));
        steps.push_back({frame.step.x, frame.step.y, frame.step.z});
    }
    return MakeMovingAnimation(positions, shadows, steps);
}

void AddPeople(DataSet& set)
{
    for (const Sex sex : {MAN, WOMAN})
        set.Add(DataSet::Archive::Animations,
            sex == MAN ? "data/models/male human.why" : "data/models/female human.why",
            WriteMeshFile(MakePersonMesh(sex)));
    AddSoldierMotions(set);
}
