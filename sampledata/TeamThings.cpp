// What teams fight for, in the colour of whoever it belongs to, or in white.

#include "Contents.h"
#include "DataSet.h"
#include "LineArt.h"
#include "SolidModel.h"
#include "SquadColours.h"
#include "ThingCoats.h"

#include <cmath>
#include <cstdio>

namespace
{

SolidModel BuildFlag(float time, const Colour& dye)
{
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.05f, 0.12f}, {0.22f, 0.08f}, {0.26f, 0}}, DARK_STEEL, 10);
    model.AddTube({{0, 2.3f, 0}, {0, 0.05f, 0}}, 0.03f, 0.035f, STEEL, 6);
    model.AddBall({0, 2.34f, 0}, {0.06f, 0.06f, 0.06f}, GOLD, 7);
    constexpr int COLUMNS = 12;
    // The two sides lie 0.012 apart. One lists its columns backwards, which turns its surface
    // round to face the other way.
    for (const float side : {-1.0f, 1.0f}) // both sides of the cloth
    {
        SolidSkin cloth{2, COLUMNS, {}, {dye, Finish::Cloth, 0.6f}, false};
        for (const float height : {2.24f, 1.2f})
            for (int i = 0; i < COLUMNS; i++)
            {
                const int column = side > 0 ? COLUMNS - 1 - i : i;
                const float out = static_cast<float>(column) / (COLUMNS - 1);
                // The swing grows from nothing at the pole to 0.16 at the free end. As time goes
                // from 0 to 1 the wave runs outwards by one whole period, so the last picture
                // leads on to the first.
                const float wave = 0.16f * out * std::sin((out * 1.3f - time) * 360 * RADIANS);
                cloth.points.push_back(
                    {-0.02f - 1.4f * out, height - 0.1f * out * out, wave + 0.006f * side});
            }
        model.skins.push_back(std::move(cloth));
    }
    return model;
}

// On a mast beside the post, high enough to be seen over a crowd.
SolidModel BuildEmblem(float /*time*/, const Colour& dye)
{
    constexpr float TOP = 4.5f;
    SolidModel model;
    model.AddTurned({0, 0, 0}, {{0.05f, 0.12f}, {0.2f, 0.08f}, {0.24f, 0}}, DARK_STEEL, 10);
    model.AddTube({{0, TOP, 0}, {0, 0.05f, 0}}, 0.035f, 0.045f, STEEL, 6);
    // Turned in four steps it becomes a diamond with flat faces, so its rotation can be seen. A
    // round body like the ring below looks much the same from each side.
    model.AddTurned(
        {0, TOP + 0.5f, 0}, {{0.01f, 0.5f}, {0.36f, 0}, {0.01f, -0.5f}}, {dye, Finish::Metal, 0.5f}, 4);
    model.AddTurned({0, TOP + 0.5f, 0}, {{0.42f, 0.04f}, {0.5f, 0}, {0.42f, -0.04f}}, GOLD, 16);
    return model;
}

// It lies in the middle of a base.
SolidModel BuildMark(float /*time*/, const Colour& dye)
{
    constexpr float RIM = 1, WIDTH = 0.12f, HIGH = 0.02f;
    SolidModel model;
    const Coat paint{dye, Finish::Plain, 0.3f};
    // Each round lays two bars, one along either axis, at -1 and then at 0.88. Together they make
    // a square frame, 2 metres across on the outside.
    for (const float side : {-RIM, RIM - WIDTH})
    {
        model.AddBox({-RIM, 0, side}, {RIM, HIGH, side + WIDTH}, paint);
        model.AddBox({side, 0, -RIM}, {side + WIDTH, HIGH, RIM}, paint);
    }
    model.AddTurned({0, 0, 0}, {{0.01f, HIGH}, {0.5f, HIGH}, {0.5f, 0}}, paint, 16);
    return model;
}

// One row of the table below. The ground is the pixel on which the model's origin falls, and
// neutral may be null for a thing that is never without an owner.
struct Kind
{
    const char* name;
    const char* neutral;
    int frames; // 0 for a single picture without a number
    int width, height;
    Spot ground;
    float scale; // pixels for a metre
    SolidModel (*build)(float time, const Colour& dye);
    float heading = 0;
    float turn = 0; // from its first to its last picture
};
// The 15 pictures of ts turn by 24 degrees each and the last stands at 336, so none is doubled
// when they are played in a circle. The 45 degrees put the square mark on its corner.
constexpr Kind KINDS[] = {
    {"fla", "fla", 8, 64, 64, {24, 58}, 24, BuildFlag, 12},
    {"ts", "ts_neut", 15, 68, 186, {48, 176}, 34, BuildEmblem, 0, 360},
    {"t_sym", nullptr, 0, 84, 64, {41, 33}, 28, BuildMark, 45},
};

void AddThing(DataSet& set, const Kind& kind, const std::string& name, const Colour& dye)
{
    for (int frame = 0; frame < std::max(kind.frames, 1); frame++)
    {
        // Time stays below 1: with 8 pictures it ends at 0.875. A thing of 0 frames still gets one
        // picture, at time 0.
        const float time = static_cast<float>(frame) / static_cast<float>(std::max(kind.frames, 1));
        Canvas canvas(kind.width, kind.height);
        PaintSolid(canvas, kind.build(time, dye),
            {.origin = kind.ground,
                .pixelsPerMetre = kind.scale,
                .heading = kind.heading + kind.turn * time,
                .pitch = 30});
        char number[12] = "";
        // Numbers start at 1 and have three digits, as in ts_neut001.spr. Without frames the
        // string stays empty and the name has no number.
        if (kind.frames > 0)
            std::snprintf(number, sizeof number, "%03d", frame + 1);
        set.AddPictureAt("data/graphics/objects/multi/" + name + number + ".spr",
            WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20}).ToPicture(), true);
    }
}

} // namespace

void AddTeamThings(DataSet& set)
{
    constexpr Colour WHITE{226, 228, 220};
    for (const Kind& kind : KINDS)
    {
        // The mark of a base has no white picture, as its neutral name is null.
        if (kind.neutral)
            AddThing(set, kind, kind.neutral, WHITE);
        for (const TeamColours& team : TEAMS)
            AddThing(set, kind, std::string(kind.name) + team.things, team.colour);
    }
}
