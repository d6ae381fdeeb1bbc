#pragma once

#include "BodyContent.h"
#include "Canvas.h"
#include "DataSet.h"
#include "FrameLists.h"
#include "KeyFrames.h"

#include <algorithm>
#include <set>
#include <span>
#include <string>

// What Spawn and Titans have in common: each comes in three bodies, told apart by their arms.
enum GreatArms : uint8_t
{
    THROWS, // shells or rockets
    SHOOTS,
    GRIPS,
    GREAT_ARMS,
};

constexpr int GREAT_TEXTURE_WIDTH = 512;
constexpr int GREAT_TEXTURE_HEIGHT = 256;
constexpr SkinPatch GREAT_TRUNK{4, 0, 240, 120};
constexpr SkinPatch GREAT_HEAD{250, 0, 120, 120};
constexpr SkinPatch GREAT_WEAPON{376, 0, 130, 120};
constexpr SkinPatch GREAT_LEG{4, 126, 120, 124};
constexpr SkinPatch GREAT_TAIL{130, 126, 160, 124};
constexpr SkinPatch GREAT_ARM{296, 126, 120, 124};
// Smaller bodies have the same patches on a texture that many times smaller.
Picture PaintGreatBeast(const Colour& back, const Colour& glow, int shrink = 1, float light = 1);
void AddGreatSkins(DataSet& set, const std::string& name, int count, const std::string& end,
    const Colour& glow, int shrink = 1);

MeshFile MakeGreatMesh(std::span<const Loft> lofts, std::span<const Axes> bones, float size);

constexpr int GREAT_STRIKE = 8; // the frame that hits, or fires the first shot; others follow in every second
constexpr Cue GREAT_SHOT{GREAT_STRIKE, 1, {157}};
constexpr Cue GREAT_BLOW{GREAT_STRIKE, 1, {165}};
constexpr Cue TurnedRight(int frames, uint8_t degrees, uint8_t hundredths)
{
    return {frames + 1, 3, {154, degrees, hundredths}};
}
constexpr Cue TurnedLeft(uint8_t degrees, uint8_t hundredths)
{
    return {0, 3, {153, degrees, hundredths}};
}

template <class Pose> struct GreatAnimation
{
    const char* name;
    std::vector<MotionFrame<Pose>> (*motion)();
    Cue cue{};
    FrameOrder order = FORWARDS;
    uint8_t sound = 0; // at its beginning
    int shots = 1;
};

struct GreatFiles
{
    const char* mesh;
    const char* animations;
};

// The function makes the PosedBody of a pose with such arms.
template <class Pose>
void AddGreatMotions(DataSet& set, const std::string& folder, std::span<const GreatFiles, GREAT_ARMS> files,
    std::span<const GreatAnimation<Pose>> animations, PosedBody (*poseBody)(const Pose&, GreatArms))
{
    std::vector<std::vector<uint8_t>> lists;
    std::set<std::string> made;
    for (const GreatAnimation<Pose>& row : animations)
    {
        const std::vector<MotionFrame<Pose>> motion = row.motion();
        if (made.insert(row.name).second)
            for (const GreatArms arms : {THROWS, SHOOTS, GRIPS})
                set.Add(DataSet::Archive::Animations,
                    "data/animations/" + folder + '/' + files[arms].animations + row.name + ".anm",
                    WriteAnimationFile(
                        AnimateBody(motion, [&](const Pose& pose) { return poseBody(pose, arms); })),
                    true);

        lists.push_back(MakeFrameList(static_cast<int>(motion.size()), row.cue, row.order));
        std::vector<uint8_t>& list = lists.back();
        for (int shot = 1; shot < row.shots; shot++)
            list.insert(
                std::find(list.begin() + 3, list.end(), static_cast<uint8_t>(GREAT_STRIKE + 2 * shot)),
                row.cue.bytes[0]);
        if (row.sound != 0)
            StartWithSound(list, row.sound);
    }
    AddFrameLists(set, "data/animations/frame lists/" + folder + ".dat", lists);
}
