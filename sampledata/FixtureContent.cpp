// The animated fixtures of streets, works and ships: each theme has a file with their scripts and a folder
// with their pictures. Whatever stands still belongs to the map (AddFixture), which hides those who pass
// behind it: the pictures only add what moves, shines or bursts.

#include "Contents.h"
#include "DataSet.h"
#include "LineArt.h"
#include "ThingCoats.h"

#include "render/ScriptCommands.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <span>
#include <string>
#include <vector>

namespace
{

// What a hit does to them.
enum HitKind : uint8_t
{
    // Repeated writes these values into the scripts as bytes, so they are part of the file format
    // and must keep their numbers.
    SPLINTERS = 0,
    SPARKS = 1,
    STAYS = 2,
    BLOWS_UP = 3,
};

// --- Things. The stage counts their pictures; DESTROYED is what is left, and covers what the map still
// shows.
constexpr int DESTROYED = -1;
constexpr Coat DARK = {{40, 38, 40}, Finish::Plain};

// Three blades look the same after a third of a turn, so six stages of 20 degrees each close the
// loop. Destroyed, only the dark disc is left.
SolidModel Fan(int stage)
{
    constexpr int STAGES = 6;
    SolidModel model;
    model.frame.origin = {0, 0.62f, 0.43f}; // on the front of its box
    model.frame = model.frame.Turned({0, 90, 0});
    model.AddTurned({0, 0, 0}, {{0.01f, 0.02f}, {0.38f, 0.02f}, {0.38f, 0}}, DARK, 16);
    if (stage == DESTROYED)
        return model;
    for (int blade = 0; blade < 3; blade++)
    {
        const float angle =
            (static_cast<float>(blade) * 120 + static_cast<float>(stage) * 120 / STAGES) * RADIANS;
        model.AddTube({{0, 0.05f, 0}, {0.33f * std::sin(angle), 0.05f, 0.33f * std::cos(angle)}}, 0.05f, 0.1f,
            CREAM, 5);
    }
    return model;
}

// Stage 0 is dark, 1 lights the cup and its saucer, 2 also what rises from it. The script makes it
// flicker by jumping between them.
SolidModel NeonSign(int stage)
{
    SolidModel model;
    const bool isBroken = stage == DESTROYED;
    model.AddBox({-0.55f, 1.35f, -0.08f}, {0.55f, 2.45f, 0.08f}, isBroken ? DARK : DARK_STEEL);
    if (isBroken)
    {
        for (const float x : {-0.3f, 0.1f}) // splinters of its tubes
            model.AddTube({{x, 1.5f, 0.12f}, {x + 0.16f, 1.62f, 0.12f}}, 0.04f, 0.02f, CREAM, 5);
        return model;
    }
    const auto tube = [&](const Coat& light, const std::vector<Vector>& path, int from) {
        // Lit from the given stage on, otherwise the dull colour of a dead tube.
        model.AddTube(path, 0.045f, 0.045f, stage >= from ? light : Coat{{74, 60, 66}, Finish::Plain}, 5);
    };
    // A cup, and what rises from it.
    const Coat pink = {{255, 96, 150}, Finish::Glow}, blue = {{110, 214, 255}, Finish::Glow};
    // It is filled, and stands on a saucer: an outline alone looks like a price tag.
    const Coat& cup = stage >= 1 ? pink : Coat{{74, 60, 66}, Finish::Plain};
    model.AddBox({-0.3f, 1.7f, 0.08f}, {0.22f, 1.9f, 0.14f}, cup);
    model.AddBox({-0.22f, 1.58f, 0.08f}, {0.14f, 1.7f, 0.14f}, cup);
    tube(pink, {{0.22f, 1.86f, 0.12f}, {0.4f, 1.84f, 0.12f}, {0.38f, 1.7f, 0.12f}, {0.18f, 1.66f, 0.12f}}, 1);
    tube(pink, {{-0.4f, 1.47f, 0.12f}, {0.34f, 1.47f, 0.12f}}, 1);
    for (const float x : {-0.16f, 0.12f})
        tube(blue,
            {{x, 1.96f, 0.12f}, {x + 0.07f, 2.08f, 0.12f}, {x - 0.05f, 2.2f, 0.12f},
                {x + 0.04f, 2.34f, 0.12f}},
            2);
    return model;
}

// The stage is the number of the lamp that shines, counted from below: green, amber, red.
// DESTROYED is -1 and matches none, so all lamps are dark without a case for it.
SolidModel TrafficLight(int stage)
{
    SolidModel model;
    model.AddBox({-0.16f, 1.55f, -0.13f}, {0.16f, 2.4f, 0.13f},
        stage == DESTROYED ? DARK : Coat{{44, 50, 48}, Finish::Paint});
    const Coat lamps[] = {GREEN_GLOW, AMBER_GLOW, RED_GLOW};
    for (int lamp = 0; lamp < 3; lamp++)
        model.AddBall({0, 1.7f + 0.27f * static_cast<float>(lamp), 0.14f}, {0.1f, 0.1f, 0.05f},
            lamp == stage ? lamps[lamp] : Coat{{60, 58, 56}, Finish::Plain}, 8);
    return model;
}

SolidModel Pennant(int stage)
{
    constexpr int STAGES = 8, COLUMNS = 7;
    SolidModel model;
    model.AddBall({0, 3.03f, 0}, {0.06f, 0.06f, 0.06f}, BRASS, 7);
    // The points must come row by row, the upper edge first and each from the pole outwards, to
    // fit rows and columns.
    SolidSkin cloth{.rows = 2, .columns = COLUMNS, .points = {}, .coat = {{206, 92, 60}, Finish::Cloth}};
    for (const float height : {2.92f, 2.4f})
        for (int column = 0; column < COLUMNS; column++)
        {
            const float out = static_cast<float>(column) / (COLUMNS - 1);
            // The wave moves on by an eighth of its length with each stage, so stage 7 leads back
            // to 0. DESTROYED needs no case: -1 gives the same wave as 7. Multiplying by out keeps
            // the cloth still at the pole.
            const float wave = std::sin((out * 1.4f - static_cast<float>(stage) / STAGES) * 360 * RADIANS);
            cloth.points.push_back(
                {0.04f + out * 0.75f, height - 0.1f * out + 0.09f * out * wave, 0.3f * out * wave});
        }
    model.skins.push_back(cloth);
    return model;
}

// It has a single picture, so the stage only tells whole from burst.
SolidModel Drum(int stage)
{
    SolidModel model;
    if (stage == DESTROYED)
    {
        // Burst along its seam, and hollow.
        const Coat rust = {{92, 58, 44}, Finish::Metal};
        model.AddTurned({0, 0, 0}, {{0.28f, 0.74f}, {0.34f, 0.94f}, {0.34f, 0}}, DARK, 12);
        model.AddWedge({-0.36f, 0.78f, -0.1f}, {-0.2f, 1.12f, 0.16f}, 0.3f, 0.5f, rust);
        model.AddWedge({0.04f, 0.3f, 0.28f}, {0.16f, 0.92f, 0.38f}, 0.2f, 1, rust);
        return model;
    }
    model.AddTurned({0, 0, 0}, {{0.02f, 0.92f}, {0.3f, 0.9f}, {0.32f, 0.88f}, {0.32f, 0}}, RED, 14);
    // Two hoops around the barrel, standing out a little from its side.
    for (const float height : {0.28f, 0.6f})
        model.AddTurned(
            {0, height, 0}, {{0.31f, 0.04f}, {0.35f, 0.02f}, {0.35f, -0.02f}, {0.31f, -0.04f}}, RED, 14);
    model.AddTurned({0, 0.4f, 0}, {{0.33f, 0.1f}, {0.33f, 0}}, WARNING, 14);
    model.AddTurned({0.12f, 0.9f, 0.1f}, {{0.01f, 0.05f}, {0.06f, 0.04f}, {0.06f, 0}}, STEEL, 8);
    return model;
}

// Stage 1 is lit, 0 is dark glass. The script shows 1 while its light is on, so lamp and light
// must change together.
SolidModel Beacon(int stage)
{
    SolidModel model;
    model.AddBox({-0.08f, 0.07f, -0.08f}, {0.08f, 0.95f, 0.08f}, WARNING);
    model.AddBall({0, 1.06f, 0}, {0.13f, 0.13f, 0.13f},
        stage == DESTROYED ? DARK
        : stage == 1       ? RED_GLOW
                           : Coat{{96, 36, 32}, Finish::Glass},
        9);
    return model;
}

// A crystal between two claws, of the colour of the field that it feeds.
SolidModel Projector(int stage)
{
    SolidModel model;
    const bool isBroken = stage == DESTROYED;
    // Both claws come from one path, mirrored by side. Broken, they bend outwards and end lower,
    // at 1.1 instead of 1.75.
    for (const float side : {-1.0f, 1.0f})
        model.AddTube({{0.34f * side, 0.1f, 0}, {0.46f * side, 0.8f, 0},
                          {(isBroken ? 0.5f : 0.24f) * side, isBroken ? 1.1f : 1.75f, 0}},
            0.08f, 0.04f, BRASS, 7);
    if (isBroken)
    {
        model.AddWedge({-0.14f, 0.28f, -0.12f}, {0.16f, 0.5f, 0.12f}, 0.28f, 0.5f, DARK);
        return model;
    }
    // The crystal is 0.03 larger in all directions with each stage. The script runs 0, 1, 2, 1, so
    // that it swells and shrinks without a jump.
    const float swell = 0.03f * static_cast<float>(stage);
    model.AddBall(
        {0, 1.02f, 0}, {0.17f + swell, 0.5f + swell, 0.17f + swell}, {{110, 226, 232}, Finish::Glow}, 6);
    return model;
}

// --- Of nests.

constexpr Coat SKIN = {{142, 84, 76}, Finish::Flesh}, PALE_SKIN = {{196, 150, 122}, Finish::Flesh};

SolidModel Feelers(int stage)
{
    constexpr int STAGES = 8, COUNT = 5;
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.12f, 0.24f}, {0.34f, 0.14f}, {0.46f, 0}}, SKIN, 10);
    for (int i = 0; i < COUNT; i++)
    {
        const float turn = static_cast<float>(i) * 360 / COUNT * RADIANS;
        // One full sway in eight stages. Each feeler is 0.27 of a turn ahead of the one before, so
        // that they do not move in step.
        const float sway =
            0.24f *
            std::sin((static_cast<float>(stage) / STAGES + static_cast<float>(i) * 0.27f) * 360 * RADIANS);
        // Three heights in turn: 1.5, 1.75 and 2.
        const float tall = 1.5f + 0.25f * static_cast<float>(i % 3);
        const Vector root{0.16f * std::sin(turn), 0.15f, 0.16f * std::cos(turn)};
        const Vector tip = root * 2.6f + Vector{sway, tall, sway / 2};
        // The middle point gets only a quarter of the sway and half of the height, which bends the
        // feeler instead of tilting it.
        model.AddTube(
            {root, root * 1.6f + Vector{sway / 4, tall * 0.5f, 0}, tip}, 0.08f, 0.03f, PALE_SKIN, 6);
        model.AddBall(tip, {0.08f, 0.1f, 0.08f}, AMBER_GLOW, 7);
    }
    return model;
}

// What is in it burns.
SolidModel Sac(int stage)
{
    SolidModel model;
    if (stage == DESTROYED)
    {
        model.AddTurned(
            {0, 0, 0}, {{0.2f, 0.6f}, {0.3f, 1.06f}, {0.42f, 0.6f}, {0.36f, 0.2f}, {0.5f, 0}}, DARK, 10);
        return model;
    }
    // Up to 1.15 at stage 3. The foot does not take part, so the sac breathes but stays where it
    // is.
    const float breath = 1 + 0.05f * static_cast<float>(stage);
    model.AddTurned({0, 0, 0}, {{0.3f, 0.2f}, {0.48f, 0}}, SKIN, 10);
    model.AddTurned({0, 0, 0},
        {{0.06f, 1.12f * breath}, {0.26f, 1.0f * breath}, {0.4f * breath, 0.6f}, {0.3f, 0.14f}},
        Shining({{226, 150, 62}, Finish::Flesh}, 0.5f), 12);
    return model;
}

// --- The files.

struct Fixture
{
    // A theme subtracts its firstCode from this to get the number of the animation in its file.
    int code; // on the map
    // Called with 0 to pictures - 1, and with DESTROYED.
    SolidModel (*build)(int stage);
    // Must cover every picture number in the script, and agree with the stages that build divides
    // its movement into.
    int pictures;
    int height;
    float heading;
    // Commands with their values, and between them plain numbers, which are pictures to show.
    std::vector<uint8_t> script;
    int foot = 0; // how far it is drawn above the lower edge, to be seen whole
};

// The loops are those of the ambient sounds.
constexpr uint8_t HUMMING = 2, BUZZING = 58;

// Puts together a script that never ends: what a hit does, the start, a label, the body, and a
// jump back to the label. The start stands before the label and so runs once, the body again and
// again.
std::vector<uint8_t> Repeated(
    HitKind hit, std::initializer_list<uint8_t> start, std::initializer_list<uint8_t> body)
{
    std::vector<uint8_t> script = start;
    // Inserted in front of the start, although the start was copied first.
    script.insert(script.begin(), {SCRIPT_DETAIL_CLASS, hit, SCRIPT_ALTERNATE_FRAME, 0});
    script.push_back(SCRIPT_LABEL);
    script.insert(script.end(), body);
    script.insert(script.end(), {SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE});
    return script;
}

// The last entry must have the highest code, because WriteAnimations takes the length of the file
// from it.
std::vector<Fixture> ListFixtures()
{
    return {
        {33, Fan, 6, 80, 45, Repeated(SPLINTERS, {SCRIPT_AMBIENT_LOOP, HUMMING}, {0, 1, 2, 3, 4, 5})},
        {36, NeonSign, 3, 112, 45,
            Repeated(SPARKS, {SCRIPT_AMBIENT_LOOP, BUZZING},
                {2, SCRIPT_RANDOM_WAIT, 90, 0, 2, 1, 2, 0, SCRIPT_RANDOM_WAIT, 12, 1, SCRIPT_WAIT, 12})},
        {37, TrafficLight, 3, 112, 45,
            Repeated(SPARKS, {}, {0, SCRIPT_WAIT, 120, 1, SCRIPT_WAIT, 20, 2, SCRIPT_WAIT, 120})},
        {38, Pennant, 8, 128, 20, Repeated(STAYS, {SCRIPT_DELAY, 1}, {0, 1, 2, 3, 4, 5, 6, 7})},
        {44, Drum, 1, 64, 30, Repeated(BLOWS_UP, {}, {0, SCRIPT_WAIT, 250}), 7},
        {53, Beacon, 2, 72, 45,
            Repeated(
                SPARKS, {}, {SCRIPT_LIGHT_ON, 1, SCRIPT_WAIT, 10, SCRIPT_LIGHT_OFF, 0, SCRIPT_WAIT, 14})},
    };
}

// Code 33 is the fan in the streets; the theme decides which of the two a map shows.
std::vector<Fixture> ListFixturesOfShips()
{
    return {{33, Projector, 3, 96, 30,
        Repeated(BLOWS_UP, {SCRIPT_AMBIENT_LOOP, HUMMING},
            {0, SCRIPT_WAIT, 3, 1, SCRIPT_WAIT, 2, 2, SCRIPT_WAIT, 4, 1, SCRIPT_WAIT, 2})}};
}

// Codes 38 and 44 are the pennant and the drum in the streets. What hits do is alike there: 38
// stays, 44 blows up.
std::vector<Fixture> ListFixturesOfNests()
{
    return {
        {38, Feelers, 8, 104, 20, Repeated(STAYS, {SCRIPT_DELAY, 2}, {0, 1, 2, 3, 4, 5, 6, 7})},
        {44, Sac, 4, 72, 0, Repeated(BLOWS_UP, {SCRIPT_DELAY, 3}, {0, 1, 2, 3, SCRIPT_WAIT, 6, 2, 1})},
    };
}

// Its lower edge is the middle of the cell.
Picture Paint(const Fixture& fixture, int stage, int toRight = 0)
{
    // toRight adds its pixels on the left and moves the thing by as many to the right, so there is
    // still half a WIDTH beside it.
    constexpr int WIDTH = 64;
    Canvas canvas(WIDTH + toRight, fixture.height);
    PaintSolid(canvas, fixture.build(stage),
        {.origin = {static_cast<float>(WIDTH / 2 + toRight),
             static_cast<float>(fixture.height - 1 - fixture.foot)},
            .heading = fixture.heading});
    return WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20}).ToPicture();
}

// A theme has its pictures in a folder of its own; those of the first one serve all.
struct Theme
{
    // Null where the file of a theme further up serves this folder too; AddThemes then writes
    // pictures but no animations.
    const char* animations = nullptr;
    const char* folder = nullptr;
    int firstCode = 33; // on the map, of the first animation in the file
    // The default matches no code. It is not asked of the first theme in a list, whose pictures
    // are the ones to be shared.
    int movedCode = -1; // of what the game moves to the left there
};
// Where one file serves several folders, it is named with the first of them.
constexpr Theme NESTS[] = {{"Lair", "lair/lair_new"}, {nullptr, "lair/lair_old"},
    {"Greenstuff", "hive-greenstuff/green"}, {nullptr, "hive-greenstuff/blue"},
    {nullptr, "hive-greenstuff/yellow"}, {"fleshystuff", "hive-fleshystuff/hive_old"},
    {nullptr, "hive-fleshystuff/hive_purp"}, {"Mind_Entry", "mindentry"}, {"Brood_Mind", "mind"}};
constexpr Theme SHIPS[] = {{"UFO", "ufo"}};
constexpr Theme THEMES[] = {
    {"Uptown_Residential", "uptown residential", 31},
    {"Up Com", "uptown commercial"},
    {"Mid Res", "city midtown residential", 33, 53},
    {"City_Midtown_Commercial", "city midtown commercial"},
    {"City_Slum_Commercial", "city slum commercial"},
    {"City_Slum_Residential", "city slum residential"},
    {"fcp", "fcp"},
    {"labs", "lab"},
    {"Industrial_Steelworks", "industrial steelworks"},
    {"Industrial_General", "industrial general"},
    {"Docks", "docks"},
    {"Internal_Sub_Base", "internal submarine base"},
};

// The beacon, code 53, has its picture 1 in "A020F001.spr" where a theme begins at 33, and in
// "A022F001.spr" where it begins at 31.
std::string PicturePath(const Theme& theme, const Fixture& fixture, int frame)
{
    char name[32];
    std::snprintf(name, sizeof name, "A%03dF%03d.spr", fixture.code - theme.firstCode, frame);
    return std::string("data\\graphics\\16-bit\\levels\\") + theme.folder + "\\animations\\" + name;
}

// The file holds the number of animations, then for each its pictures, the length of its script
// and the script itself. From 33 to 53 that makes 21 entries. The list of fixtures must not be
// empty.
std::vector<uint8_t> WriteAnimations(const Theme& theme, const std::vector<Fixture>& fixtures)
{
    const int count = fixtures.back().code - theme.firstCode + 1;
    ByteWriter file;
    file.U32(static_cast<uint32_t>(count));
    for (int number = 0; number < count; number++)
    {
        // Codes without a fixture still get an entry of two zeros, otherwise all later animations
        // would move to a wrong number.
        const auto fixture = std::ranges::find(fixtures, number + theme.firstCode, &Fixture::code);
        const bool exists = fixture != fixtures.end();
        file.U32(exists ? static_cast<uint32_t>(fixture->pictures) : 0);
        file.U32(exists ? static_cast<uint32_t>(fixture->script.size()) : 0);
        if (exists)
            file.Bytes(fixture->script);
    }
    return file.TakeData();
}

void AddThemes(DataSet& set, std::span<const Theme> themes, const std::vector<Fixture>& fixtures)
{
    // The number that the destroyed picture has in file names; the models know that state as
    // DESTROYED.
    constexpr int DESTROYED_FRAME = 126, TO_LEFT = 32;
    // The first theme in the list holds the picture itself, and the folders of the others get an
    // alias to it, so that a shared picture is stored once.
    const auto addEverywhere = [&](const Fixture& fixture, int frame, const Picture& picture)
    {
        const std::string first = PicturePath(themes.front(), fixture, frame);
        set.AddPictureAt(first, picture, true);
        for (const Theme& theme : themes.subspan(1))
            if (theme.movedCode == fixture.code)
                set.AddPictureAt(PicturePath(theme, fixture, frame), Paint(fixture, frame, TO_LEFT), true);
            else
                set.AddAlias(DataSet::Archive::Sprites, PicturePath(theme, fixture, frame), first);
    };
    for (const Fixture& fixture : fixtures)
    {
        for (int frame = 0; frame < fixture.pictures; frame++)
            addEverywhere(fixture, frame, Paint(fixture, frame));
        // One more picture after those of the script, kept apart from them by its high number.
        addEverywhere(fixture, DESTROYED_FRAME, Paint(fixture, DESTROYED));
    }
    // Written for each theme anew, because the first code, and with it the number of empty entries
    // in front, can differ.
    for (const Theme& theme : themes)
        if (theme.animations)
            set.Add(DataSet::Archive::Animations,
                std::string("data\\graphics\\animations\\") + theme.animations + ".dat",
                WriteAnimations(theme, fixtures));
}

} // namespace

// Three separate calls, because pictures are shared only within a list, and the same code stands
// for different things in each.
void AddFixtures(DataSet& set)
{
    AddThemes(set, THEMES, ListFixtures());
    AddThemes(set, NESTS, ListFixturesOfNests());
    AddThemes(set, SHIPS, ListFixturesOfShips());
}
