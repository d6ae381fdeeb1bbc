/*
 * Finds the pictures, models and frame scripts of objects by type or by path. Pictures and models
 * are looked up in a map first and loaded on a miss, so later calls share the first result.
 * Scripts are byte lists put together from small pieces: Frames makes runs of pictures, + joins
 * them, Loop adds a label and a jump, and Framed adds the header and the end that each one needs.
 * MakeScripts builds the table of them once, when ScriptOfObject is first called.
 */
#include "mission/objective/ObjectLooks.h"

#include "mission/objective/ObjectTypes.h"
#include "render/ScriptCommands.h"
#include "render/SpriteGame.h"

#include <cstdint>
#include <cstdio>
#include <string>
#include <utility>

namespace
{

// The width comes from digits: number 7 with 3 digits appends "007.spr" to the stem.
std::vector<std::string> NumberedFiles(const std::string& stem, int first, int count, int digits)
{
    std::vector<std::string> paths;
    for (int number = first; number < first + count; number++)
    {
        char name[16];
        std::snprintf(name, sizeof name, "%0*d.spr", digits, number);
        paths.push_back(stem + name);
    }
    return paths;
}

// A row with 20 frames gives 001 to 020, and one with 0 gives an empty list. A single picture has
// no number; truck and armoured car add their stages behind it, so the order of the list is
// intact, two stages of damage, wreck.
std::vector<std::string> PicturesOf(int type)
{
    const ObjectTypeRecord& row = OBJECT_TYPES[type];
    const std::string stem = std::string("Data/Graphics/").append(row.path);
    if (row.frames != 1)
        return NumberedFiles(stem, 1, row.frames, 3);
    std::vector<std::string> paths{stem + ".spr"};
    if (type == OBJECT_TRUCK || type == OBJECT_ARMOURED_CAR)
        for (const char* const state : {"_dam1", "_dam2", type == OBJECT_TRUCK ? "_destroy" : "_destroyed"})
            paths.push_back(stem + state + ".spr");
    return paths;
}

using Script = std::vector<uint8_t>;

// The delay is 0 for all of them, so a picture is held longer by repeating its number.
Script Framed(Script script)
{
    script.insert(script.begin(), {SCRIPT_DELAY, 0, SCRIPT_MODE});
    script.push_back(SCRIPT_CLOSE);
    return script;
}

// The frames before the label are seen once, all others for ever.
Script Loop(const Script& frames, const Script& before = {0})
{
    // Loop({1, 2}) becomes DELAY 0 MODE 0 LABEL 1 2 GO_TOO LABEL CLOSE. The first 0 is the default
    // for before, which stays outside the jump.
    Script script = before;
    script.push_back(SCRIPT_LABEL);
    script.insert(script.end(), frames.begin(), frames.end());
    script.insert(script.end(), {SCRIPT_GO_TOO, SCRIPT_LABEL});
    return Framed(std::move(script));
}

// Repeats stand side by side: Frames(1, 2, 3) is 1 1 1 2 2 2.
Script Frames(int first, int last, int times = 1)
{
    Script frames;
    for (int frame = first; frame <= last; frame++)
        frames.insert(frames.end(), times, static_cast<uint8_t>(frame));
    return frames;
}

Script operator+(Script a, const Script& b)
{
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

constexpr uint8_t LABEL = SCRIPT_LABEL;
// Needs a number of its own, so that a script with two waits can jump back to the second without
// repeating the first.
constexpr uint8_t SECOND_LABEL = SCRIPT_LABEL + 1;

// Order matters: add overwrites what a type already has, so the special scripts must come after
// the general rule for 10 and 20 frames.
std::map<int, Script> MakeScripts()
{
    std::map<int, Script> scripts;
    const auto add = [&](int first, int last, const Script& script)
    {
        for (int type = first; type <= last; type++)
            scripts[type] = script;
    };
    for (int type = 0; type < std::ssize(OBJECT_TYPES); type++)
        if (const int frames = OBJECT_TYPES[type].frames; frames == 10 || frames == 20)
            scripts[type] = Loop(Frames(0, frames - 1));
    // Starts at 1 because Loop has already shown frame 0; the cycle then closes with 0.
    add(20, 20, Loop(Frames(1, 15) + Frames(0, 0)));

    // Waits for a while and then for somebody.
    add(51, 51,
        Framed(Script{0, LABEL} + Frames(0, 0, 21) +
               Script{SCRIPT_LOOP, LABEL, 5, 0, SECOND_LABEL, SCRIPT_EVENT, EVENT_IF_SOMEBODY_IS_NEAR, 0,
                   SCRIPT_GO_TOO, SECOND_LABEL, 0, 0, SCRIPT_REMOVE}));
    add(119, 119,
        Framed(Script{0, LABEL} + Frames(0, 0, 10) +
               Script{SCRIPT_LOOP, LABEL, 4, 0, SECOND_LABEL, 0, 0, SCRIPT_EVENT, EVENT_IF_SOMEBODY_IS_ON_IT,
                   0, SCRIPT_GO_TOO, SECOND_LABEL, 0, 0, 0, SCRIPT_REMOVE}));
    // Blinks, and bursts.
    add(53, 53,
        Framed(Script{0, LABEL} + Frames(1, 2, 10) +
               Script{SCRIPT_LOOP, LABEL, 10, SCRIPT_EVENT, EVENT_GO_OFF, 2, 2, SCRIPT_REMOVE}));
    // The jump leads back to the first label, so frames 1 to 6 go on playing while it waits.
    add(120, 120,
        Framed(Script{0, LABEL} + Frames(1, 6) +
               Script{SCRIPT_EVENT, EVENT_IF_HEARD, 0, SCRIPT_GO_TOO, LABEL, 0, 0, 0, 0, SCRIPT_REMOVE}));

    // Forth and back: 0 0 1 1 2 2 3 3 4 4 4 4 3 3 2 2 1 1 0 0.
    add(55, 56, Loop(Frames(0, 3, 2) + Frames(4, 4, 4) + Script{3, 3, 2, 2, 1, 1, 0, 0}));
    add(57, 57, Loop(Frames(0, 1, 3)));
    add(58, 58, Loop(Frames(1, 3, 2) + Frames(0, 0, 2), {0, 0}));
    add(62, 62, Loop(Frames(1, 10) + Script{9, 8, 7, 6, 5, 4, 3, 2, 1, 0}));
    add(75, 83, Loop(Frames(1, 7) + Frames(0, 0)));
    add(84, 92, Loop(Frames(0, 0) + Frames(1, 14, 2) + Frames(0, 0, 2)));
    add(117, 117, Framed({19}));
    add(118, 118, Loop(Frames(1, 6) + Frames(0, 0)));
    add(121, 121, Loop(Frames(1, 6) + Frames(0, 0)));
    // Frames 0 to 8 play once, then 9 to 22 go round.
    add(122, 122, Loop(Frames(9, 22), Frames(0, 8)));
    add(124, 124, Framed(Frames(0, 13) + Script{SCRIPT_REMOVE}));
    return scripts;
}

} // namespace

// The type must be an index of OBJECT_TYPES. Halving happens only on the first load, so a cached
// series is not halved again.
FrameTable ObjectLooks::FramesOf(int type)
{
    if (const auto known = m_Series.find(type); known != m_Series.end())
        return known->second.Frames();
    PictureSeries& series = m_Series.emplace(type, PicturesOf(type)).first->second;
    // Briefings show what can be carried, and supplies, from nearer by.
    constexpr int KNEE_HIGH = 64;
    if ((type >= OBJECT_FIRST_FIND && type <= OBJECT_LAST_FIND) || type == OBJECT_PARACHUTE)
        series.HalveAbove(KNEE_HIGH);
    return series.Frames();
}

// The path alone is the key, also for the overload with endings. First, count and digits matter
// only on the first call, so one path must always come with the same values.
FrameTable ObjectLooks::FramesOf(std::string_view path, int first, int count, int digits)
{
    const std::string name(path);
    const auto known = m_NamedSeries.find(name);
    return (
        known != m_NamedSeries.end()
            ? known
            : m_NamedSeries.emplace(name, NumberedFiles("Data/Graphics/" + name, first, count, digits)).first)
        ->second.Frames();
}

FrameTable ObjectLooks::FramesOf(std::string_view path, std::initializer_list<std::string_view> endings)
{
    const std::string name(path);
    if (const auto known = m_NamedSeries.find(name); known != m_NamedSeries.end())
        return known->second.Frames();
    std::vector<std::string> paths;
    for (const std::string_view ending : endings)
        paths.push_back("Data/Graphics/" + name + std::string(ending) + ".spr");
    return m_NamedSeries.emplace(name, paths).first->second.Frames();
}

// The reference stays good while other models are added, because a std::map does not move its
// entries.
const ObjectLooks::Model& ObjectLooks::ModelOf(int type)
{
    const auto known = m_Models.find(type);
    if (known != m_Models.end())
        return known->second;
    const ObjectTypeRecord& row = OBJECT_TYPES[type];
    Model& model = m_Models[type];
    model.mesh = g_lpDirect3D->LoadMeshRecord(std::string("Data/Models/").append(row.path) + ".why",
        static_cast<float>(row.width), static_cast<float>(row.height));
    model.animation =
        g_lpDirect3D->LoadAnimation(std::string("Data/Animations/").append(row.animation) + ".3da");
    // With no animation, or a single frame, the loop stays empty.
    if (model.animation && model.animation->frames.size() > 1)
    {
        // Eggs that lie together don't breathe together, nor do pumps work in step.
        constexpr uint8_t LONGEST_WAIT = 15;
        const bool isOneOfMany = type < OBJECT_DEVICE || type == OBJECT_PUMP;
        // Four frames give the cycle 1 2 3 0. The random wait stands before the label, so it
        // shifts the start once and does not slow each round.
        model.loop = Loop(Frames(1, static_cast<int>(model.animation->frames.size()) - 1) + Frames(0, 0),
            isOneOfMany ? Script{0, SCRIPT_RANDOM_WAIT, LONGEST_WAIT} : Script{0});
    }
    return model;
}

FrameScript ScriptOfObject(int type)
{
    // Static, so the bytes behind a script outlive whoever asked for it.
    static const std::map<int, Script> SCRIPTS = MakeScripts();
    const auto script = SCRIPTS.find(type);
    return script == SCRIPTS.end() ? FrameScript{} : FrameScript(script->second);
}
