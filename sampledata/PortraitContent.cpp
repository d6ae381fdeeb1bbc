// Who is painted for the files of the headquarters.

#include "Contents.h"

#include "DataSet.h"
#include "HqArt.h"
#include "Portraits.h"
#include "SquadColours.h"

#include <future>
#include <string>
#include <vector>

namespace
{

using enum Sitter::HairCut;
using enum Sitter::Arm;

// As in the missions.
constexpr Sitter Dressed(int look, bool isWoman, Sitter sitter)
{
    sitter.isWoman = isWoman;
    const SquadColours& colours = SQUAD_COLOURS[look];
    sitter.skin = colours.skin;
    sitter.hair = colours.hair;
    sitter.jacket = colours.jacket;
    sitter.mark = colours.mark;
    return sitter;
}

constexpr Colour RECRUITS_BLUE{66, 92, 190};
constexpr Colour WHITE{244, 240, 226};

struct NamedSitter
{
    std::string_view name; // of the picture
    Sitter sitter;
};

// The eight who begin a campaign, then a man and a woman for all recruits.
// clang-format off
constexpr NamedSitter SITTERS[] = {
    // Piotr, Tomas, Ines, Dalia, Jonah, Ruth, Mei and Elias
    {"char1", Dressed(2, false, {.cut = Short, .beard = 1, .width = 1.16f, .jaw = 1.16f, .bodyTurn = 14})},
    {"char2", Dressed(0, false, {.cut = Bald, .width = 1.12f, .jaw = 1.2f, .nose = 1.3f, .arm = Pistol, .bodyTurn = -10, .headTurn = 6})},
    {"char3", Dressed(5, true, {.cut = Bun, .width = 0.95f, .arm = Pistol})},
    {"char4", Dressed(4, true, {.cut = Long, .bodyTurn = 12, .headTurn = 12, .headTilt = -4})},
    {"char5", Dressed(1, false, {.cut = Short, .jaw = 1.08f, .nose = 1.15f, .arm = Pistol, .bodyTurn = -18, .headTurn = 9})},
    {"char6", Dressed(7, true, {.cut = Curls, .nose = 1.1f, .bodyTurn = 30, .headTurn = -14})},
    {"char7", Dressed(6, true, {.cut = Cap, .width = 0.93f, .jaw = 1.08f, .nose = 0.85f, .arm = Pistol, .bodyTurn = 16, .headTilt = 4})},
    {"char8", Dressed(3, false, {.cut = Short, .beard = 0.5f, .width = 0.96f, .jaw = 0.92f, .nose = 1.2f, .bodyTurn = 26, .headTurn = -20})},
    {"genmale", {.skin = TANNED, .hair = BROWN_HAIR, .jacket = RECRUITS_BLUE, .mark = WHITE}},
    {"genfemale", {.isWoman = true, .skin = FAIR, .hair = BROWN_HAIR, .jacket = RECRUITS_BLUE, .mark = WHITE, .cut = Bun, .arm = Pistol}},
};
// clang-format on

} // namespace

void AddPortraits(DataSet& set)
{
    constexpr const char* SUFFIXES[PORTRAIT_LOOKS] = {"", "trns", "brd"};
    std::vector<std::future<Portrait>> work;
    for (const NamedSitter& named : SITTERS)
        work.push_back(std::async(std::launch::async, [&named] { return DrawPortrait(named.sitter); }));
    for (size_t i = 0; i < work.size(); i++)
    {
        const std::string name(SITTERS[i].name);
        const Portrait portrait = work[i].get();
        Canvas forFiles(PORTRAIT_WIDTH, PORTRAIT_HEIGHT);
        forFiles.Fill({0, 0, 0}); // the game only adds the light of it to what lies below
        forFiles.DrawCanvas(portrait[0], 0, 0);
        set.AddPicture("interface\\files screen\\portraits\\" + name, forFiles.ToPicture(), true);

        // Where their skills are trained they stand in a lit case.
        for (int skin = 0; skin < PORTRAIT_LOOKS; skin++)
        {
            const HqLook look(skin);
            Canvas canvas(PORTRAIT_WIDTH, PORTRAIT_HEIGHT);
            canvas.Fill(HQ_GLASS);
            canvas.AddGlow({62, 150}, 90, 170, Faded(look.box.line, 0.3f));
            canvas.AddGlow({62, 285}, 62, 14, Faded(look.box.line, 0.5f));
            canvas.DrawCanvas(portrait[skin], 0, 0);
            set.AddPictureAt("data\\graphics\\experience\\portraits\\" + name + SUFFIXES[skin] + ".spr",
                canvas.ToPicture(), true);
        }
    }
}
