/*
 * Paints the large announcements of a mission and puts them into the data set as pictures.
 * AddBanners gives each row of the message table to DrawBanner, then has DrawResult paint success
 * and failure once for each skin. Both get their large words from FittingText, which shrinks the
 * letters until they fit the width. The layers go on from the background up, with the sharp white
 * words last, because a later layer covers the one below.
 */
#include "Contents.h"
#include "DataSet.h"
#include "InterfaceSigns.h"
#include "SmoothText.h"

#include <string>

// What a mission announces in large letters: events while it goes on, and how it ended.

namespace
{

constexpr Colour INK = {4, 10, 14};

struct Banner
{
    // Last part of the picture's path under sprites\misc\messages\. It need not match the words:
    // devdeac announces STOLEN GOODS FOUND.
    const char* file = nullptr;
    const char* small = nullptr; // above the large word
    const char* large = nullptr;
    Colour colour;
    LineArt sign; // as large as those of the buttons
};

// Eight rays around the middle (8, 8) of a field 16 wide, shared by both rows that tell of
// something destroyed.
const LineArt BURST = {{{{8, 0.5f}, {8, 4}}, {{8, 12}, {8, 15.5f}}, {{0.5f, 8}, {4, 8}},
                           {{12, 8}, {15.5f, 8}}, {{2.7f, 2.7f}, {5, 5}}, {{13.3f, 2.7f}, {11, 5}},
                           {{2.7f, 13.3f}, {5, 11}}, {{13.3f, 13.3f}, {11, 11}}},
    {}};

const Banner BANNERS[] = {
    {"objcomp", "OBJECTIVE", "COMPLETED", SIGN_HEALTH, {{{{1.5f, 8.5f}, {6, 13}, {14.5f, 3}}}, {}}},
    {"objfail", "MISSION", "FAILED", SIGN_ALARM,
        {{{{2.5f, 2.5f}, {13.5f, 13.5f}}, {{13.5f, 2.5f}, {2.5f, 13.5f}}}, {}}},
    {"devdes", "DEVICE", "DESTROYED", SIGN_HEALTH, BURST},
    {"objdes", "OBJECTIVE", "DESTROYED", SIGN_HEALTH, BURST},
    {"objsec", "OBJECTIVE", "SECURE", SIGN_HEALTH,
        {{{{4.5f, 8}, {4.5f, 4.5f}, {6, 2}, {10, 2}, {11.5f, 4.5f}, {11.5f, 8}}},
            {{{2, 7.5f}, {14, 7.5f}, {14, 15}, {2, 15}}}}},
    {"devpartact", "DEVICE PARTIALLY", "ACTIVATED", SIGN_BRASS,
        {{Arc({8, 8}, 6.5f)}, {{{8, 8}, {8, 1.5f}, {12.6f, 3.4f}, {14.5f, 8}, {12.6f, 12.6f}, {8, 14.5f}}}}},
    {"entnow", "", "ENTER NOW", SIGN_CALM,
        {{{{9, 1}, {14.5f, 1}, {14.5f, 15}, {9, 15}}, {{0.5f, 8}, {6, 8}}},
            {{{10.5f, 8}, {5.5f, 12}, {5.5f, 4}}}}},
    {"extnow", "", "EXIT NOW", SIGN_CALM,
        {{{{7, 1}, {1.5f, 1}, {1.5f, 15}, {7, 15}}, {{6, 8}, {11, 8}}},
            {{{15.5f, 8}, {10.5f, 12}, {10.5f, 4}}}}},
    {"rettoveh", "RETURN TO THE", "VEHICLE", SIGN_CALM,
        {{}, {{{0.5f, 12}, {0.5f, 7}, {3.5f, 6.5f}, {5.5f, 3}, {11, 3}, {13, 6.5f}, {15.5f, 7.5f},
                  {15.5f, 12}},
                 Arc({4.2f, 12.4f}, 2.2f), Arc({11.8f, 12.4f}, 2.2f)}}},
    {"timlimreac", "TIME LIMIT", "REACHED", SIGN_ALARM,
        {{Arc({8, 8}, 6.8f), {{8, 3.6f}, {8, 8}, {11, 10}}}, {}}},
    {"devdeac", "STOLEN GOODS", "FOUND", SIGN_BRASS,
        {{Arc({8, 8.6f}, 6, -0.13f, 0.63f), {{8, 0.5f}, {8, 7.5f}}}, {}}},
};

// The word in its largest letters that still fit.
SmoothText FittingText(const char* text, int pixels, int width, int gap)
{
    SmoothText fitting(text, pixels, gap);
    // Only the letters shrink, the gap stays as given. The loop knows no smallest size, so the
    // width must have room for the text at some size above zero.
    while (fitting.Width() > width)
        fitting = SmoothText(text, --pixels, gap);
    return fitting;
}

// A block with a sign, bright enough for the corner of an eye, and the words beside it. Whatever has a frame
// is taken for a button.
Picture DrawBanner(const Banner& banner)
{
    constexpr int WIDTH = 226, HEIGHT = 36;
    constexpr int TEXT_LEFT = HEIGHT + 9;
    Canvas canvas(WIDTH, HEIGHT);
    canvas.Paint(
        [&](int x, int y)
        {
            if (x < HEIGHT)
                return Mix(banner.colour, INK, 0.006f * static_cast<float>(y));
            // The share of the banner's colour falls from about 0.235 beside the block to 0.05 at
            // the right edge.
            const float away = static_cast<float>(x) / WIDTH;
            return Mix(INK, banner.colour, 0.22f * (1 - away) + 0.05f);
        });

    // Drawn LINE_ART_DETAIL times as large and then shrunk, which smooths slanting lines. A margin
    // of 6 on either side and a sign of 24 make up the block's 36 pixels.
    Canvas sign(WIDTH * LINE_ART_DETAIL, HEIGHT * LINE_ART_DETAIL);
    DrawLineArt(sign, banner.sign,
        {.colour = INK, .stroke = 3.2f, .rim = 0, .corner = {6, 6}, .scale = 24 / SIGN_SIZE});
    canvas.DrawCanvas(sign.Shrunk(WIDTH, HEIGHT), 0, 0);

    const bool alone = *banner.small == 0;
    const Colour white = {255, 255, 255};
    if (!alone)
        SmoothText(banner.small, 10, 1).Draw(canvas, TEXT_LEFT, 12, banner.colour, banner.colour);
    // The large word gets 226 - 45 - 6 = 175 pixels. With no small word above it, its baseline
    // moves up from 29 to 25, nearer the middle of the block.
    FittingText(banner.large, 18, WIDTH - TEXT_LEFT - 6, 1)
        .Draw(canvas, TEXT_LEFT - 1, alone ? 25 : 29, white, Mix(white, banner.colour, 0.5f));
    return canvas.ToPicture();
}

// Over the darkened last picture of the mission.
Picture DrawResult(const char* text, const Colour& light, const SkinColours& skin)
{
    constexpr int WIDTH = 440, HEIGHT = 60, BASELINE = 41, PIXELS = 32;
    Canvas canvas(WIDTH, HEIGHT);
    const auto fade = [](int x)
    {
        // Distance from the middle, 1 at the left edge. The result is a parabola: 1 at x = 220,
        // 0.75 at x = 110 and 0 at x = 0, so the bar has no visible ends.
        const float off = std::abs(static_cast<float>(x) / WIDTH * 2 - 1);
        return 1 - off * off;
    };
    canvas.Paint([&](int x, int y)
        { return Mix(INK, skin.line, (y < 2 || y >= HEIGHT - 2 ? 1.0f : 0.16f) * fade(x)); });
    const SmoothText words = FittingText(text, PIXELS, WIDTH - 40, 2);
    const int left = (WIDTH - words.Width()) / 2;
    // The glow needs a canvas of its own, as blurring the main one would smear the bar and its
    // lines. The sharp words follow afterwards at the same place, or the light would wash them
    // out.
    Canvas glow(WIDTH, HEIGHT);
    words.Draw(glow, left, BASELINE, light, light);
    glow.Blur(4);
    canvas.AddLight(glow, 0.8f);
    words.Draw(canvas, left, BASELINE, {255, 255, 255}, Mix({255, 255, 255}, light, 0.45f));
    return canvas.ToPicture();
}

} // namespace

void AddBanners(DataSet& set)
{
    for (const Banner& banner : BANNERS)
        set.AddPicture(std::string("sprites\\misc\\messages\\") + banner.file, DrawBanner(banner), true);

    constexpr const char* SKIN_ENDINGS[] = {"", "trns", "brd"};
    // ColoursOfSkin is asked by position, so the endings must stay in the order in which it counts
    // the skins.
    for (size_t skin = 0; skin < std::size(SKIN_ENDINGS); skin++)
    {
        const SkinColours colours = ColoursOfSkin(skin);
        const std::string folder = "sprites\\misc\\";
        set.AddPicture(folder + "missionsuccessful" + SKIN_ENDINGS[skin],
            DrawResult("MISSION SUCCESSFUL", SIGN_HEALTH, colours), true);
        set.AddPicture(folder + "missionfailed" + SKIN_ENDINGS[skin],
            DrawResult("MISSION FAILED", SIGN_ALARM, colours), true);
    }
}
