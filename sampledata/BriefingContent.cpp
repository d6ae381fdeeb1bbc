#include "Contents.h"
#include "DataSet.h"
#include "HqArt.h"
#include "Noise.h"
#include "StreetArt.h"
#include "TitleArt.h"
#include "Veins.h"
#include "strategic/HqButtons.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <future>
#include <string>
#include <utility>
#include <vector>

// The rooms before and after a mission: where the squad hears what is to do, where it tells what was, and
// where it trains. They belong to the headquarters and overgrow with them.

namespace
{

constexpr int WIDTH = 800;
constexpr int HEIGHT = 600;
constexpr Colour BLACK = {0, 0, 0};
constexpr Colour DARK = {5, 8, 11};

// Left the pane to read on with its keys, right a pane for what the screen is about.
constexpr ScreenRect PANE = {80, 403, 95, 451};
constexpr ScreenRect KEYS = {75, 380, 454, 506};
constexpr ScreenRect STAGE = {592, 724, 84, 381};
constexpr ScreenRect FOOT = {592, 724, 385, 499};
constexpr ScreenRect WINDOW = {430, 570, 92, 334};

constexpr ScreenRect UP_KEY = ScreenRect::Sized(76, 455, 76, 50);
constexpr ScreenRect BACK_KEY = ScreenRect::Sized(154, 454, 78, 51);
constexpr ScreenRect OK_KEY = ScreenRect::Sized(234, 454, 72, 51);
constexpr ScreenRect DOWN_KEY = ScreenRect::Sized(308, 454, 72, 51);
constexpr ScreenRect REPLAY_KEY = ScreenRect::Sized(153, 455, 77, 50);
constexpr ScreenRect RESET_KEY = ScreenRect::Sized(307, 455, 73, 50);
constexpr ScreenRect SPEND_KEY = ScreenRect::Sized(596, 388, 122, 34);
constexpr ScreenRect AUTOMATIC_KEY = ScreenRect::Sized(596, 424, 122, 34);
constexpr ScreenRect PROFILE_KEY = ScreenRect::Sized(596, 460, 122, 34);

const LineArt TICK = {{{{2, 8.5f}, {6.5f, 13}, {14, 3}}}, {}};
const LineArt FILM = {{{{1, 2}, {15, 2}, {15, 14}, {1, 14}, {1, 2}}}, {{{6, 4.5f}, {11.5f, 8}, {6, 11.5f}}}};

struct Key
{
    const char* file;
    ScreenRect place;
    HqFace face;
};
HqFace Arrow(HqAction action)
{
    return {"", FaceOf(action).art};
}
const std::vector<Key>& BriefingKeys()
{
    static const std::vector<Key> KEYS_OF_BRIEFING = {{"briefup", UP_KEY, Arrow(HqAction::FilesUp)},
        {"briefcancel", BACK_KEY, {"BACK", FaceOf(HqAction::Leave).art}}, {"briefok", OK_KEY, {"OK", TICK}},
        {"briefdown", DOWN_KEY, Arrow(HqAction::FilesDown)}};
    return KEYS_OF_BRIEFING;
}
const std::vector<Key>& DebriefingKeys()
{
    static const std::vector<Key> KEYS_OF_DEBRIEFING = {{"replay", REPLAY_KEY, {"WATCH", FILM}},
        {"exppts", SPEND_KEY, {"EXPERIENCE", {}}}, {"autoexppts", AUTOMATIC_KEY, {"AUTOMATIC", {}}},
        {"custom", PROFILE_KEY, {"PROFILE", {}}}};
    return KEYS_OF_DEBRIEFING;
}
const std::vector<Key>& ExperienceKeys()
{
    static const std::vector<Key> KEYS_OF_EXPERIENCE = {
        {"cstmsve", UP_KEY, {"KEEP", FaceOf(HqAction::RememberKit).art}},
        {"resetlit", RESET_KEY, {"RESET", FaceOf(HqAction::AsRemembered).art}}};
    return KEYS_OF_EXPERIENCE;
}

// --- Furniture

void PaintPipe(Canvas& canvas, const ScreenRect& place, const Colour& colour)
{
    const bool across = place.Width() > place.Height();
    const int thickness = across ? place.Height() : place.Width();
    for (int i = 0; i < thickness; i++)
    {
        const float round =
            std::sin((static_cast<float>(i) + 0.5f) / static_cast<float>(thickness) * 3.1416f);
        const float side = static_cast<float>(i) / static_cast<float>(thickness);
        const Colour shade = Mix(BLACK, colour, 0.12f + 0.9f * round * (1 - 0.6f * side));
        const auto first = static_cast<float>((across ? place.top : place.left) + i);
        if (across)
            canvas.FillRectangle(
                static_cast<float>(place.left), first, static_cast<float>(place.right + 1), first + 1, shade);
        else
            canvas.FillRectangle(
                first, static_cast<float>(place.top), first + 1, static_cast<float>(place.bottom + 1), shade);
    }
}

// Everybody sits where the lamp does not reach.
void PaintListener(Canvas& canvas, float x, float size, int hair, const Colour& rim)
{
    const auto paint = [&](float shiftX, float shiftY, const Colour& colour)
    {
        const auto at = [&](float across, float up) {
            return Spot{x + across * size + shiftX, HEIGHT - up * size + shiftY};
        };
        canvas.FillEllipse(at(0, 0.02f), 0.62f * size, 0.4f * size, colour);
        canvas.DrawLine(std::array{at(0, 0.3f), at(0, 0.56f)}, 0.26f * size, 0.22f * size, colour);
        canvas.FillEllipse(at(0, 0.74f), 0.2f * size, 0.25f * size, colour);
        if (hair == 1) // a bun
            canvas.FillEllipse(at(0.03f, 1.02f), 0.1f * size, 0.09f * size, colour);
        if (hair == 2) // long
            canvas.FillEllipse(at(0, 0.62f), 0.23f * size, 0.3f * size, colour);
        if (hair == 3) // a cap
            canvas.FillEllipse(at(0.03f, 0.86f), 0.24f * size, 0.14f * size, colour);
    };
    paint(1.6f, -1.2f, rim);
    paint(0, 0, DARK);
}

// The ground of projections: a lens in the floor and the light above it.
void PaintProjector(Canvas& canvas, const HqLook& look)
{
    constexpr Spot LENS = {659, 316};
    constexpr float TOP = 90;
    const Colour light = Mix(look.box.line, look.box.glint, 0.3f);
    canvas.Paint(
        [&](int column, int row)
        {
            const float x = static_cast<float>(column) + 0.5f - LENS.x;
            const float y = static_cast<float>(row) + 0.5f;
            if (y < TOP || y > LENS.y || std::abs(x) > 62)
                return Colour{0, 0, 0, 0};
            const float rise = (LENS.y - y) / (LENS.y - TOP);
            const float reach = 30 + 32 * std::min(1.0f, rise * 1.6f);
            const float across = std::abs(x) / reach;
            if (across > 1)
                return Colour{0, 0, 0, 0};
            const float beam = (1 - across * across * across) * (0.34f - 0.24f * rise);
            return Faded(light, std::max(0.0f, beam) * (row % 3 == 0 ? 1.0f : 0.8f));
        });
    for (const float size : {1.0f, 0.8f, 0.55f})
    {
        const float shade = 1 - size;
        canvas.FillEllipse(
            {LENS.x, LENS.y + 3}, 54 * size, 15 * size, Mix(DARK, light, 0.12f + 0.5f * shade));
        canvas.FillEllipse({LENS.x, LENS.y}, 52 * size, 13 * size, Mix(DARK, light, 0.22f + 0.9f * shade));
    }
    canvas.AddGlow(LENS, 66, 26, Faded(light, 0.7f));
    for (int i = 0; i < 5; i++)
        canvas.FillEllipse(
            {619 + 20 * static_cast<float>(i), 361}, 2, 2, Mix(DARK, light, i == 1 ? 0.9f : 0.35f));
}

// A bag that has seen many evenings.
void PaintPunchingBag(Canvas& canvas, const HqLook& look)
{
    const float x = 500;
    for (const float side : {-14.0f, 14.0f})
        canvas.DrawLine(
            std::array{Spot{x, 96}, Spot{x + side, 168}}, 1.6f, 1.6f, Mix(DARK, look.box.line, 0.5f));
    canvas.FillEllipse({x + 4, 345}, 34, 7, Faded(BLACK, 0.5f));
    constexpr float RADIUS = 25;
    for (int column = -25; column < 25; column++)
    {
        const float across = (static_cast<float>(column) + 0.5f) / RADIUS;
        const float bulge = 7 * std::sqrt(1 - across * across);
        const float light = 0.2f + 0.8f * std::sqrt(std::max(0.0f, 1 - (across + 0.45f) * (across + 0.45f)));
        const auto left = x + static_cast<float>(column);
        canvas.FillRectangle(left, 172 - bulge, left + 1, 318 + bulge, Mix(BLACK, {112, 78, 54}, light));
        for (const float strap : {196.0f, 288.0f})
            canvas.FillRectangle(left, strap + bulge * 0.6f, left + 1, strap + 9 + bulge * 0.6f,
                Mix(BLACK, {46, 40, 38}, light));
        if (std::abs(column) < 13) // mended
            canvas.FillRectangle(
                left, 236 + bulge * 0.6f, left + 1, 250 + bulge * 0.6f, Mix(BLACK, {150, 146, 132}, light));
    }
}

// What nobody carries on the way back.
void PaintShelf(Canvas& canvas, const HqLook& look)
{
    const Colour board = Mix(DARK, look.box.line, 0.5f);
    canvas.FillRectangle(428, 432, 574, 437, board);
    canvas.FillRectangle(428, 498, 574, 503, board);
    for (const float x : {430.0f, 568.0f})
        canvas.FillRectangle(x, 372, x + 4, 506, board);
    for (int i = 0; i < 4; i++)
    {
        const float x = 448 + 33 * static_cast<float>(i);
        const Colour paint = i == 1 ? Colour{134, 108, 76} : Colour{92, 110, 124};
        canvas.FillEllipse({x, 425}, 13, 12, Mix(paint, BLACK, 0.35f)); // helmets
        canvas.FillRectangle(x - 14, 427, x + 14, 432, Mix(paint, BLACK, 0.2f));
        canvas.FillEllipse({x - 4, 419}, 5, 3, Mix(paint, {255, 255, 255}, 0.25f));
        canvas.FillRectangle(x - 12, 468, x - 2, 498, Mix(paint, BLACK, 0.5f)); // boots
        canvas.FillRectangle(x + 1, 468, x + 11, 498, Mix(paint, BLACK, 0.5f));
        canvas.FillRectangle(x - 14, 491, x - 2, 498, Mix(paint, BLACK, 0.62f));
        canvas.FillRectangle(x - 1, 491, x + 11, 498, Mix(paint, BLACK, 0.62f));
    }
}

// The street that leads back to the headquarters: at dawn, later in fog, at last under veins.
Canvas DrawWayHome(int skin)
{
    constexpr StreetMood MOODS[HQ_SKINS] = {
        {.skyAbove = {58, 78, 116},
            .skyBelow = {242, 178, 122},
            .wall = {84, 84, 90},
            .haze = {176, 142, 124},
            .hazeReach = 60,
            .lit = 0.14f,
            .lamps = false,
            .rim = {255, 214, 160},
            .seed = 12},
        {.skyAbove = {104, 116, 118},
            .skyBelow = {168, 174, 162},
            .wall = {78, 86, 84},
            .haze = {140, 150, 142},
            .hazeReach = 17,
            .lit = 0.1f,
            .growth = 0.15f,
            .rim = {206, 220, 200},
            .seed = 12},
        {.skyAbove = {10, 24, 24},
            .skyBelow = {84, 142, 78},
            .wall = {50, 64, 58},
            .haze = {46, 92, 58},
            .hazeReach = 30,
            .lit = 0.03f,
            .lamps = false,
            .growth = 1,
            .rim = {170, 240, 130},
            .seed = 12},
    };
    StreetView street(STAGE.Width() * 2, STAGE.Height() * 2, MOODS[skin]);
    street.AddWalker(Walker::Soldier, 0.95f, 9, 1);
    street.AddWalker(Walker::Soldier, -0.75f, 7.8f, 0);
    street.AddWalker(Walker::Soldier, 0.6f, 6.3f, 1);
    street.AddWalker(Walker::Soldier, -0.55f, 5.2f, 0);
    if (skin > 0)
        street.AddHaze(skin == 1 ? 0.55f : 0.3f, 6);
    return street.canvas.Shrunk(STAGE.Width(), STAGE.Height());
}

// How late the brood comes to a place of the picture, from 0 to 1: first to the corners and along the edges.
float Arrival(float x, float y)
{
    const float edge = std::min({x, WIDTH - x, y, HEIGHT - y}) / 300;
    const float corner = std::min({std::hypot(x, y), std::hypot(WIDTH - x, y), std::hypot(x, HEIGHT - y),
                             std::hypot(WIDTH - x, HEIGHT - y)}) /
                         500;
    const float rough = CloudNoise(x / 70, y / 70, 4, 81) - 0.5f;
    return std::clamp(0.1f + 0.4f * edge + 0.45f * corner + 0.5f * rough, 0.0f, 1.0f);
}

class RoomPainter
{
public:
    explicit RoomPainter(int skin) : m_nSkin(skin), m_Look(skin) { PaintAll(); }

    void AddTo(DataSet& set) const
    {
        for (const auto& [path, picture] : m_Pictures)
            set.AddPictureAt(path, picture, true);
    }
    // From this one the next skin grows.
    const Canvas& RoomAfterMissions() const { return m_Debriefing; }

private:
    void PaintAll()
    {
        const Canvas room = DrawRoom();
        const Canvas briefing = DrawBriefing(room);
        Add("new brief", "brief", briefing);
        for (const Key& key : BriefingKeys())
            AddLit("new brief", key);
        AddCorner();
        AddMotion(briefing);

        m_Debriefing = DrawDebriefing(room);
        Add("debrief", "debrief", m_Debriefing);
        for (const Key& key : DebriefingKeys())
            AddLit("debrief", key);

        Add("experience", "experience", DrawExperience(room));
        for (const Key& key : ExperienceKeys())
            AddLit("experience", key);
        AddExperienceParts();
    }

    void Add(const std::string& screen, const std::string& name, const Canvas& canvas)
    {
        constexpr const char* FOLDERS[HQ_SKINS] = {"normal", "trans", "brood"};
        m_Pictures.emplace_back(
            "data\\graphics\\" + screen + '\\' + FOLDERS[m_nSkin] + '\\' + name + ".spr", canvas.ToPicture());
    }
    void AddLit(const std::string& screen, const Key& key)
    {
        Canvas canvas(key.place.Width(), key.place.Height());
        PaintHqButton(
            canvas, ScreenRect::Sized(0, 0, canvas.width, canvas.height), key.face, m_Look, HqLight::On);
        Add(screen, key.file, canvas);
    }
    void PaintUnlit(Canvas& canvas, const Key& key) const
    {
        PaintHqButton(canvas, key.place, key.face, m_Look, HqLight::Off);
    }

    Canvas DrawRoom() const
    {
        Canvas canvas(WIDTH, HEIGHT);
        PaintSteel(canvas, m_Look);
        const Colour line = Faded(m_Look.box.line, 0.16f);
        for (const float x : {416.0f, 583.0f, 736.0f})
        {
            canvas.FillRectangle(x, 62, x + 1, HEIGHT, Faded(BLACK, 0.6f));
            canvas.FillRectangle(x + 1, 62, x + 2, HEIGHT, line);
        }
        canvas.FillRectangle(0, 514, WIDTH, HEIGHT, Faded(BLACK, 0.45f)); // the floor
        canvas.FillRectangle(0, 514, WIDTH, 515, line);
        for (int i = -12; i <= 12; i++)
            canvas.DrawLine(std::array{Spot{400 + 44 * static_cast<float>(i), 515},
                                Spot{400 + 92 * static_cast<float>(i), HEIGHT}},
                1, 1, line);

        const Colour pipe = Mix(Colour{96, 108, 116}, Colour{92, 104, 76}, m_Look.box.growth);
        PaintPipe(canvas, {0, WIDTH - 1, 10, 31}, pipe);
        PaintPipe(canvas, {0, WIDTH - 1, 38, 47}, Mix(pipe, {150, 84, 56}, 0.45f));
        for (const int x : {92, 300, 452, 640})
            PaintPipe(canvas, {x, x + 12, 6, 35}, Mix(pipe, {255, 255, 255}, 0.12f));
        PaintPipe(canvas, {18, 31, 32, HEIGHT - 1}, pipe);
        PaintPipe(canvas, {38, 45, 48, HEIGHT - 1}, Mix(pipe, {150, 84, 56}, 0.45f));
        PaintPipe(canvas, {52, 59, 48, HEIGHT - 1}, Mix(pipe, {70, 96, 120}, 0.4f));
        for (const int y : {140, 330, 520})
            PaintPipe(canvas, {12, 64, y, y + 8}, Mix(pipe, BLACK, 0.3f));
        PaintPipe(canvas, {302, 322, 30, 66}, Mix(pipe, BLACK, 0.15f)); // where steam comes out later
        PaintPipe(canvas, {296, 328, 60, 68}, pipe);
        for (const float x : {190.0f, 500.0f, 660.0f})
        {
            canvas.FillRectangle(x - 44, 66, x + 44, 70, Mix(m_Look.box.glint, {255, 255, 255}, 0.4f));
            canvas.AddGlow({x, 70}, 170, 60, Faded(m_Look.box.glint, 0.22f));
        }
        constexpr BroodRoot ROOTS[] = {{{800, 600}, -2.4f}, {{0, 600}, -0.8f}, {{416, 600}, -1.2f},
            {{800, 60}, 2.6f}, {{0, 50}, 0.9f}, {{583, 514}, -1.9f}, {{736, 514}, -1.2f}, {{440, 40}, 1.3f},
            {{800, 330}, 2.9f}, {{416, 340}, -0.4f}, {{583, 62}, 1.9f}, {{0, 300}, 0.3f}, {{250, 600}, -0.6f},
            {{620, 600}, -0.5f}, {{200, 30}, 0.4f}, {{736, 62}, 1.2f}};
        PaintWindow(canvas, WINDOW, DrawCityView(m_nSkin).Shrunk(480, 360), 131, 72, m_Look);
        PaintGrowth(canvas, m_nSkin, ROOTS);
        PaintGlass(canvas, PANE, m_Look);
        PaintGlass(canvas, KEYS, m_Look);
        return canvas;
    }

    Canvas DrawBriefing(const Canvas& room) const
    {
        Canvas canvas = room;
        // The tank: its water moves, so only the frame and the dark are painted.
        constexpr ScreenRect TANK = ScreenRect::Sized(460, 362, TANK_WIDTH, TANK_HEIGHT);
        PaintPipe(canvas, {TANK.left - 10, TANK.right + 10, TANK.top - 14, TANK.top - 2}, m_Look.box.line);
        PaintPipe(
            canvas, {TANK.left - 14, TANK.right + 14, TANK.bottom + 2, TANK.bottom + 26}, m_Look.box.line);
        PaintPipe(canvas, {TANK.left - 6, TANK.left - 2, TANK.top - 2, TANK.bottom + 2}, m_Look.box.line);
        PaintPipe(canvas, {TANK.right + 2, TANK.right + 6, TANK.top - 2, TANK.bottom + 2}, m_Look.box.line);
        canvas.DrawCanvas(DrawTank(TANK_WIDTH, TANK_HEIGHT, 0), TANK.left, TANK.top);
        canvas.AddGlow({513, 515}, 110, 22, {80, 190, 150, 0.4f});

        PaintGlass(canvas, STAGE, m_Look);
        PaintProjector(canvas, m_Look);
        PaintGlass(canvas, FOOT, m_Look);
        for (int i = 1; i < 8; i++) // a scale to measure what was caught
            canvas.FillRectangle(FOOT.left + 4, static_cast<float>(FOOT.top + i * 14),
                FOOT.left + (i % 2 == 0 ? 12.0f : 8.0f), static_cast<float>(FOOT.top + i * 14 + 1),
                Faded(m_Look.box.line, 0.5f));

        const Colour rim = Mix(DARK, m_Look.box.glint, 0.45f);
        PaintListener(canvas, 206, 74, 0, rim);
        PaintListener(canvas, 318, 70, 1, rim);
        PaintListener(canvas, 448, 78, 3, rim);
        PaintListener(canvas, 560, 72, 2, rim);
        for (const Key& key : BriefingKeys())
            PaintUnlit(canvas, key);
        return canvas;
    }

    Canvas DrawDebriefing(const Canvas& room) const
    {
        Canvas canvas = room;
        PaintShelf(canvas, m_Look);
        PaintGlass(canvas, STAGE, m_Look);
        canvas.DrawCanvas(DrawWayHome(m_nSkin), STAGE.left, STAGE.top);
        PaintGlass(canvas, FOOT, m_Look);
        const std::vector<Key>& briefing = BriefingKeys();
        for (const size_t key : {0u, 2u, 3u})
            PaintUnlit(canvas, briefing[key]);
        for (const Key& key : DebriefingKeys())
            PaintUnlit(canvas, key);
        return canvas;
    }

    // --- Experience

    static constexpr int ROWS = 5;
    static constexpr std::array<int, ROWS> BAR_TOPS = {194, 250, 306, 362, 418};
    static constexpr int BAR_HEIGHT = 20;

    Canvas DrawExperience(const Canvas& room) const
    {
        Canvas canvas = room;
        PaintPunchingBag(canvas, m_Look);
        PaintWell(canvas, ScreenRect::Sized(95, 136, 277, 14), m_Look);
        for (const int top : BAR_TOPS)
        {
            PaintWell(canvas, ScreenRect::Sized(124, top, 227, BAR_HEIGHT), m_Look);
            PaintHqButton(canvas, MinusKey(top), Arrow(HqAction::KitLeft), m_Look, HqLight::Off);
            PaintHqButton(canvas, PlusKey(top), Arrow(HqAction::KitRight), m_Look, HqLight::Off);
        }
        PaintGlass(canvas, STAGE, m_Look);
        canvas.AddGlow({655, 372}, 64, 14, Faded(m_Look.box.line, 0.5f)); // where a soldier stands
        PaintGlass(canvas, FOOT, m_Look);
        for (int row = 1; row < 4; row++)
            canvas.FillRectangle(600, static_cast<float>(387 + 25 * row), 717,
                static_cast<float>(388 + 25 * row), Faded(m_Look.box.line, 0.2f));
        const std::vector<Key>& briefing = BriefingKeys();
        for (const size_t key : {1u, 2u})
            PaintUnlit(canvas, briefing[key]);
        for (const Key& key : ExperienceKeys())
            PaintUnlit(canvas, key);
        return canvas;
    }
    static constexpr ScreenRect MinusKey(int top) { return ScreenRect::Sized(103, top, 17, BAR_HEIGHT); }
    static constexpr ScreenRect PlusKey(int top) { return ScreenRect::Sized(358, top, 20, BAR_HEIGHT); }

    void AddExperienceParts()
    {
        AddLit("experience", {"leftarwlit", MinusKey(0), Arrow(HqAction::KitLeft)});
        AddLit("experience", {"rightarwlit", PlusKey(0), Arrow(HqAction::KitRight)});
        AddBar("expbar", 277, 14, 9);
        AddBar("statsbar", 227, BAR_HEIGHT, 7);
    }
    // As long as the value is full; the screen shows a part of it.
    void AddBar(const char* name, int width, int height, int step)
    {
        Canvas canvas(width, height);
        canvas.Paint(
            [&](int x, int y)
            {
                const float middle =
                    1 - std::abs(2 * (static_cast<float>(y) + 0.5f) / static_cast<float>(height) - 1);
                const Colour lit = Mix(m_Look.words, m_Look.box.glint, 0.35f * middle);
                return Mix(HQ_GLASS, lit, x % step == step - 1 ? 0.25f : 0.45f + 0.5f * middle);
            });
        Add("experience", name, canvas);
    }

    // --- What lies over the text's corner, and what moves

    void AddCorner()
    {
        constexpr int SIZE = 26;
        Canvas canvas(SIZE, SIZE);
        canvas.Paint(
            [&](int x, int y)
            {
                const int depth = SIZE * 2 / 3 - x - y;
                if (depth < 0 && x > 1 && y > 1)
                    return Colour{0, 0, 0, 0};
                return depth < 2 ? m_Look.box.line : Mix(HQ_GLASS, m_Look.box.line, 0.22f);
            });
        Add("new brief", "leftcorner", canvas);
    }

    static constexpr int TANK_WIDTH = 106;
    static constexpr int TANK_HEIGHT = 112;

    void AddMotion(const Canvas& briefing)
    {
        char name[64];
        const auto add = [&](const char* pattern, int number, const Canvas& canvas)
        {
            std::snprintf(name, sizeof name, pattern, number);
            Add("new brief", name, canvas);
        };
        if (m_nSkin == 0)
            for (int frame = 0; frame < 27; frame++)
                add("canbubbles%04d", frame,
                    DrawTank(TANK_WIDTH, TANK_HEIGHT, static_cast<float>(frame) / 27));
        if (m_nSkin == 1)
            for (int frame = 0; frame < 16; frame++)
                add("7rghtsmkel%04d", frame, DrawSteam(briefing, static_cast<float>(frame) / 15));
        if (m_nSkin != 2)
            return;
        struct Gland
        {
            const char* pattern;
            int size;
        };
        constexpr Gland GLANDS[] = {{"anims\\btmbrdrpulse%04d", 62}, {"anims\\btmrightbrdpulse%04d", 50},
            {"anims\\topbrdrpulse%04d", 40}, {"anims\\topmidbrdrpulse%04d", 54},
            {"anims\\toprightbrdrpulse%04d", 60}};
        uint32_t seed = 11;
        for (const Gland& gland : GLANDS)
        {
            for (int frame = 0; frame < 5; frame++)
                add(gland.pattern, frame + 1, DrawPulse(gland.size, static_cast<float>(frame) / 4, seed));
            seed++;
        }
    }

    // One breath out of the broken pipe; between two there is none.
    static Canvas DrawSteam(const Canvas& briefing, float time)
    {
        constexpr int LEFT = 258;
        constexpr int STEAM_WIDTH = 116;
        constexpr int STEAM_HEIGHT = 94;
        Canvas canvas = briefing.CutOut(LEFT, 0, STEAM_WIDTH, STEAM_HEIGHT);
        constexpr int PUFFS = 9;
        for (int i = 0; i < PUFFS; i++)
        {
            const float age = time * 1.7f - static_cast<float>(i) * 0.08f;
            if (age <= 0 || age >= 1)
                continue;
            const float side = i % 2 == 0 ? 1.0f : -1.0f;
            const Spot place = {
                54 + side * (3 + 27 * age) * (0.5f + 0.5f * SmoothNoise(static_cast<float>(i), 1, 4)),
                70 + 12 * age - 34 * age * age};
            const float radius = 7 + 24 * age;
            canvas.AddGlow(
                place, radius * 1.4f, radius, {190, 206, 184, 0.55f * (1 - age) * std::min(1.0f, age * 6)});
        }
        return canvas;
    }

    int m_nSkin;
    HqLook m_Look;
    Canvas m_Debriefing{1, 1};
    std::vector<std::pair<std::string, Picture>> m_Pictures;
};

// Between two skins: the brood comes in from the corners, its veins ahead of it.
void AddMorph(DataSet& set, const char* pattern, const Canvas& before, const Canvas& after)
{
    constexpr int FRAMES = 5;
    Canvas creepers(WIDTH, HEIGHT);
    Dice dice(56);
    std::vector<Vein> veins;
    for (int i = 0; i < 26; i++)
    {
        const float turn = static_cast<float>(i) / 26 * 6.2832f;
        const Spot edge = {std::clamp(400 + 570 * std::cos(turn), -4.0f, 804.0f),
            std::clamp(300 + 430 * std::sin(turn), -4.0f, 604.0f)};
        GrowVein(veins, dice, edge, turn + 3.1416f + dice.Between(-0.4f, 0.4f), 10, dice.Between(60, 95), 4);
    }
    DrawVeins(creepers, veins, 1.6f);

    std::vector<float> arrivals;
    for (int y = 0; y < HEIGHT; y++)
        for (int x = 0; x < WIDTH; x++)
            arrivals.push_back(Arrival(static_cast<float>(x), static_cast<float>(y)));
    for (int frame = 1; frame <= FRAMES; frame++)
    {
        const float front = static_cast<float>(frame) / (FRAMES + 1) * 0.95f + 0.04f;
        Canvas canvas = before;
        canvas.Paint(
            [&](int x, int y)
            {
                const float gone = front - arrivals[static_cast<size_t>(y) * WIDTH + x]; // since it came
                if (gone > 0)
                {
                    const Colour rim = {150, 220, 100};
                    return Mix(rim, after.At(x, y), std::min(1.0f, gone * 16));
                }
                const Colour vein = creepers.At(x, y);
                return Faded(vein, std::clamp(1 + (gone + 0.12f) * 12, 0.0f, 1.0f));
            });
        char name[64];
        std::snprintf(name, sizeof name, pattern, frame);
        set.AddPictureAt(std::string("data\\graphics\\debrief\\morph\\") + name, canvas.ToPicture(), true);
    }
}

} // namespace

void AddBriefingScreens(DataSet& set)
{
    std::vector<std::future<RoomPainter>> work;
    for (int skin = 0; skin < HQ_SKINS; skin++)
        work.push_back(std::async(std::launch::async, [skin] { return RoomPainter(skin); }));
    std::vector<RoomPainter> rooms;
    for (std::future<RoomPainter>& room : work)
        rooms.push_back(room.get());
    for (const RoomPainter& room : rooms)
        room.AddTo(set);
    AddMorph(set, "n2t%03d.spr", rooms[0].RoomAfterMissions(), rooms[1].RoomAfterMissions());
    AddMorph(set, "t2b%03d.spr", rooms[1].RoomAfterMissions(), rooms[2].RoomAfterMissions());
}
