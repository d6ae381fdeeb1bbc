/*
 * Paints the rooms for briefing, debriefing and training in each skin of the headquarters and
 * hands them to the data set as sprites. One RoomPainter does a whole skin in its constructor: it
 * draws the bare room once, copies it for the three screens, and adds the buttons in their lit
 * state and the moving parts as pictures of their own. The backgrounds carry the same buttons
 * unlit, so a place changed here changes both. The painters run side by side and keep their
 * pictures to themselves; AddBriefingScreens waits for all, adds them in the order of the skins,
 * and lastly makes the morphs from one debriefing room to the next.
 */
#include "Contents.h"
#include "DataSet.h"
#include "HqArt.h"
#include "Noise.h"
#include "RoomFurniture.h"
#include "TitleArt.h"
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

// TICK is a single path of three points with an empty second list. The frame of FILM ends at (1,
// 2), where it began, since a path has to come back to be closed; its triangle is in the second
// list.
const LineArt TICK = {{{{2, 8.5f}, {6.5f, 13}, {14, 3}}}, {}};
const LineArt FILM = {{{{1, 2}, {15, 2}, {15, 14}, {1, 14}, {1, 2}}}, {{{6, 4.5f}, {11.5f, 8}, {6, 11.5f}}}};

// One button. Its place counts in full for the unlit button in the background, but only by its
// size for the lit picture.
struct Key
{
    // Without folder and ending, which Add puts around it.
    const char* file;
    ScreenRect place;
    HqFace face;
};
// A face without a word, only with the drawing that belongs to the action.
HqFace Arrow(HqAction action)
{
    return {"", FaceOf(action).art};
}
// The order matters: the debriefing takes 0, 2 and 3 from here and the experience screen 1 and 2,
// by index. The list is built at the first call, and the language lets only one thread do so while
// the others wait, which the painters running at once rely on.
const std::vector<Key>& BriefingKeys()
{
    static const std::vector<Key> KEYS_OF_BRIEFING = {{"briefup", UP_KEY, Arrow(HqAction::FilesUp)},
        {"briefcancel", BACK_KEY, {"BACK", FaceOf(HqAction::Leave).art}}, {"briefok", OK_KEY, {"OK", TICK}},
        {"briefdown", DOWN_KEY, Arrow(HqAction::FilesDown)}};
    return KEYS_OF_BRIEFING;
}
// WATCH lies almost exactly where BACK lies in the briefing, from 153 against 154 across, so the
// debriefing must leave out BACK when it borrows keys.
const std::vector<Key>& DebriefingKeys()
{
    static const std::vector<Key> KEYS_OF_DEBRIEFING = {{"replay", REPLAY_KEY, {"WATCH", FILM}},
        {"exppts", SPEND_KEY, {"EXPERIENCE", {}}}, {"autoexppts", AUTOMATIC_KEY, {"AUTOMATIC", {}}},
        {"custom", PROFILE_KEY, {"PROFILE", {}}}};
    return KEYS_OF_DEBRIEFING;
}
// KEEP takes the place of the upper arrow and RESET nearly that of the lower one, so of the
// briefing's keys only BACK and OK can stand beside them.
const std::vector<Key>& ExperienceKeys()
{
    static const std::vector<Key> KEYS_OF_EXPERIENCE = {
        {"cstmsve", UP_KEY, {"KEEP", FaceOf(HqAction::RememberKit).art}},
        {"resetlit", RESET_KEY, {"RESET", FaceOf(HqAction::AsRemembered).art}}};
    return KEYS_OF_EXPERIENCE;
}

// All pictures of one skin. Nothing is painted after construction, so a finished painter can be
// moved out of its thread and then only read.
class RoomPainter
{
public:
    // PaintAll uses every member, and all of them are set up before the body runs.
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
        // Painted once, then copied by each of the three screens, so that their walls and pipes
        // agree to the pixel.
        const Canvas room = DrawRoom();
        const Canvas briefing = DrawBriefing(room);
        Add("new brief", "brief", briefing);
        for (const Key& key : BriefingKeys())
            AddLit("new brief", key);
        Add("new brief", "leftcorner", DrawHqCorner(26, 0, m_Look));
        // The steam is cut out of the finished briefing, so this has to come after it is drawn.
        AddMotion(briefing);

        // Kept beyond this method because the morphs need the whole picture again.
        m_Debriefing = DrawDebriefing(room);
        Add("debrief", "debrief", m_Debriefing);
        for (const Key& key : DebriefingKeys())
            AddLit("debrief", key);

        Add("experience", "experience", DrawExperience(room));
        for (const Key& key : ExperienceKeys())
            AddLit("experience", key);
        AddExperienceParts();
    }

    // Skin 1, screen "debrief" and name "replay" give data\graphics\debrief\trans\replay.spr. A
    // name may bring a folder of its own, as those of the glands do.
    void Add(const std::string& screen, const std::string& name, const Canvas& canvas)
    {
        // By the number of the skin; a further skin needs its folder here.
        constexpr const char* FOLDERS[HQ_SKINS] = {"normal", "trans", "brood"};
        m_Pictures.emplace_back(
            "data\\graphics\\" + screen + '\\' + FOLDERS[m_nSkin] + '\\' + name + ".spr", canvas.ToPicture());
    }
    void AddLit(const std::string& screen, const Key& key)
    {
        // As large as the key and painted from its own corner 0, 0, not from the key's place on
        // the screen.
        Canvas canvas(key.place.Width(), key.place.Height());
        PaintHqButton(
            canvas, ScreenRect::Sized(0, 0, canvas.width, canvas.height), key.face, m_Look, HqLight::On);
        Add(screen, key.file, canvas);
    }
    void PaintUnlit(Canvas& canvas, const Key& key) const
    {
        PaintHqButton(canvas, key.place, key.face, m_Look, HqLight::Off);
    }

    // From back to front: walls, floor, pipes, lamps, window, growth and at last the glass. What
    // comes later covers what came before, so the order is part of the picture.
    Canvas DrawRoom() const
    {
        Canvas canvas(WIDTH, HEIGHT);
        PaintSteel(canvas, m_Look);
        const Colour line = Faded(m_Look.box.line, 0.16f);
        for (const float x : {416.0f, 583.0f, 736.0f})
        {
            // A dark line with a faint light one to its right makes a seam between two plates.
            canvas.FillRectangle(x, 62, x + 1, HEIGHT, Faded(BLACK, 0.6f));
            canvas.FillRectangle(x + 1, 62, x + 2, HEIGHT, line);
        }
        canvas.FillRectangle(0, 514, WIDTH, HEIGHT, Faded(BLACK, 0.45f)); // the floor
        canvas.FillRectangle(0, 514, WIDTH, 515, line);
        // The lines run apart towards the viewer: 44 from each other at the wall, 92 at the lower
        // edge. For i = 3 that is from 532 to 676. The outermost begin beyond the picture, so that
        // the floor is covered to both sides.
        for (int i = -12; i <= 12; i++)
            canvas.DrawLine(std::array{Spot{400 + 44 * static_cast<float>(i), 515},
                                Spot{400 + 92 * static_cast<float>(i), HEIGHT}},
                1, 1, line);

        // The further the brood has grown, the more the grey turns to a dull green. The other
        // pipes are mixed from this colour and turn with it.
        const Colour pipe = Mix(Colour{96, 108, 116}, Colour{92, 104, 76}, m_Look.box.growth);
        PaintPipe(canvas, {0, WIDTH - 1, 10, 31}, pipe);
        PaintPipe(canvas, {0, WIDTH - 1, 38, 47}, Mix(pipe, {150, 84, 56}, 0.45f));
        for (const int x : {92, 300, 452, 640})
            PaintPipe(canvas, {x, x + 12, 6, 35}, Mix(pipe, {255, 255, 255}, 0.12f));
        // The upright pipes come after the level ones and so pass in front of them. The clamps
        // below reach from 12 to 64 and hold all three.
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
        // They start at the edges of the picture, at the seams and at the window. The list is the
        // same for each skin, and PaintGrowth is told which skin it is.
        constexpr BroodRoot ROOTS[] = {{{800, 600}, -2.4f}, {{0, 600}, -0.8f}, {{416, 600}, -1.2f},
            {{800, 60}, 2.6f}, {{0, 50}, 0.9f}, {{583, 514}, -1.9f}, {{736, 514}, -1.2f}, {{440, 40}, 1.3f},
            {{800, 330}, 2.9f}, {{416, 340}, -0.4f}, {{583, 62}, 1.9f}, {{0, 300}, 0.3f}, {{250, 600}, -0.6f},
            {{620, 600}, -0.5f}, {{200, 30}, 0.4f}, {{736, 62}, 1.2f}};
        PaintWindow(canvas, WINDOW, DrawCityView(m_nSkin).Shrunk(480, 360), 131, 72, m_Look);
        PaintGrowth(canvas, m_nSkin, ROOTS);
        // Only now, after the growth, so that the glass lies over it and not the other way round.
        PaintGlass(canvas, PANE, m_Look);
        // The game writes there in the darkest colour of each look.
        canvas.FillRectangle(
            PANE.left + 2, PANE.top + 2, PANE.right - 1, PANE.bottom - 1, Faded(BLACK, 0.6f));
        PaintGlass(canvas, KEYS, m_Look);
        return canvas;
    }

    Canvas DrawBriefing(const Canvas& room) const
    {
        Canvas canvas = room;
        // The tank: its water moves, so only the frame and the dark are painted.
        constexpr ScreenRect TANK = ScreenRect::Sized(460, 362, TANK_WIDTH, TANK_HEIGHT);
        // The lid, the foot and then the two posts, all measured from the tank, so they move along
        // with it.
        PaintPipe(canvas, {TANK.left - 10, TANK.right + 10, TANK.top - 14, TANK.top - 2}, m_Look.box.line);
        PaintPipe(
            canvas, {TANK.left - 14, TANK.right + 14, TANK.bottom + 2, TANK.bottom + 26}, m_Look.box.line);
        PaintPipe(canvas, {TANK.left - 6, TANK.left - 2, TANK.top - 2, TANK.bottom + 2}, m_Look.box.line);
        PaintPipe(canvas, {TANK.right + 2, TANK.right + 6, TANK.top - 2, TANK.bottom + 2}, m_Look.box.line);
        // Time 0 is also the first frame of the bubbles, drawn in the same size, so the still tank
        // and the moving one fit each other.
        canvas.DrawCanvas(DrawTank(TANK_WIDTH, TANK_HEIGHT, 0), TANK.left, TANK.top);
        canvas.AddGlow({513, 515}, 110, 22, {80, 190, 150, 0.4f});

        PaintGlass(canvas, STAGE, m_Look);
        PaintProjector(canvas, m_Look);
        PaintGlass(canvas, FOOT, m_Look);
        // Seven marks, 14 apart, from 399 down to 483. Those with an even number are 8 wide, the
        // others 4.
        for (int i = 1; i < 8; i++) // a scale to measure what was caught
            canvas.FillRectangle(FOOT.left + 4, static_cast<float>(FOOT.top + i * 14),
                FOOT.left + (i % 2 == 0 ? 12.0f : 8.0f), static_cast<float>(FOOT.top + i * 14 + 1),
                Faded(m_Look.box.line, 0.5f));

        const Colour rim = Mix(DARK, m_Look.box.glint, 0.45f);
        // The listeners come after the glass and stand in front of it. The keys follow them and
        // are covered by nobody.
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
        // Up, OK and down. BACK, number 1, would lie under WATCH.
        for (const size_t key : {0u, 2u, 3u})
            PaintUnlit(canvas, briefing[key]);
        for (const Key& key : DebriefingKeys())
            PaintUnlit(canvas, key);
        return canvas;
    }

    // --- Experience

    static constexpr int ROWS = 5;
    // 56 from one to the next. With its height of 20 the last bar ends at 438, still inside the
    // pane.
    static constexpr std::array<int, ROWS> BAR_TOPS = {194, 250, 306, 362, 418};
    static constexpr int BAR_HEIGHT = 20;

    Canvas DrawExperience(const Canvas& room) const
    {
        Canvas canvas = room;
        PaintPunchingBag(canvas, m_Look);
        // This well and the five below are exactly as large as the bars that AddExperienceParts
        // draws, 277 by 14 and 227 by 20. Change a size in both places.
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
        // Lines at 412, 437 and 462 divide the pane into four rows.
        for (int row = 1; row < 4; row++)
            canvas.FillRectangle(600, static_cast<float>(387 + 25 * row), 717,
                static_cast<float>(388 + 25 * row), Faded(m_Look.box.line, 0.2f));
        const std::vector<Key>& briefing = BriefingKeys();
        // BACK and OK; the places of the two arrows belong to KEEP and RESET here.
        for (const size_t key : {1u, 2u})
            PaintUnlit(canvas, briefing[key]);
        for (const Key& key : ExperienceKeys())
            PaintUnlit(canvas, key);
        return canvas;
    }
    static constexpr ScreenRect MinusKey(int top) { return ScreenRect::Sized(103, top, 17, BAR_HEIGHT); }
    static constexpr ScreenRect PlusKey(int top) { return ScreenRect::Sized(358, top, 20, BAR_HEIGHT); }

    // Only the size of a key counts for its lit picture, so the top is 0 and one pair of pictures
    // does for all five rows.
    void AddExperienceParts()
    {
        AddLit("experience", {"leftarwlit", MinusKey(0), Arrow(HqAction::KitLeft)});
        AddLit("experience", {"rightarwlit", PlusKey(0), Arrow(HqAction::KitRight)});
        Add("experience", "expbar", DrawHqBar(277, 14, 9, m_Look));
        Add("experience", "statsbar", DrawHqBar(227, BAR_HEIGHT, 7, m_Look));
    }
    // --- What moves

    static constexpr int TANK_WIDTH = 106;
    static constexpr int TANK_HEIGHT = 112;

    // Each skin has its own motion: bubbles in the first, steam in the second, pulsing glands in
    // the third. The files land in the folder of the skin that makes them.
    void AddMotion(const Canvas& briefing)
    {
        // The longest name here has 26 letters.
        char name[64];
        const auto add = [&](const char* pattern, int number, const Canvas& canvas)
        {
            std::snprintf(name, sizeof name, pattern, number);
            Add("new brief", name, canvas);
        };
        // Divided by 27, the last frame stands at 26/27 and time never gets to 1. The steam below
        // is divided by 15 and does reach 1 with its last frame.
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
            // Brings a folder of its own, below that of the skin.
            const char* pattern;
            int size;
        };
        constexpr Gland GLANDS[] = {{"anims\\btmbrdrpulse%04d", 62}, {"anims\\btmrightbrdpulse%04d", 50},
            {"anims\\topbrdrpulse%04d", 40}, {"anims\\topmidbrdrpulse%04d", 54},
            {"anims\\toprightbrdrpulse%04d", 60}};
        // One seed for all five frames of a gland and the next number for the next gland. Being
        // fixed, they give the same for every run.
        uint32_t seed = 11;
        for (const Gland& gland : GLANDS)
        {
            // The files count from 1 but time from 0: frames 1 to 5 stand at 0, 0.25, 0.5, 0.75
            // and 1.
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
        // The frame carries the piece of the briefing behind the steam, so it must be drawn from
        // the finished screen.
        Canvas canvas = briefing.CutOut(LEFT, 0, STEAM_WIDTH, STEAM_HEIGHT);
        constexpr int PUFFS = 9;
        for (int i = 0; i < PUFFS; i++)
        {
            // Each puff leaves 0.08 after the one before. At time 0.5 puff 4 has an age of 0.85 -
            // 0.32 = 0.53. At time 0 none has left, and at time 1 even the last is at 1.06 and
            // gone, so the first and the last frame show the bare wall.
            const float age = time * 1.7f - static_cast<float>(i) * 0.08f;
            if (age <= 0 || age >= 1)
                continue;
            const float side = i % 2 == 0 ? 1.0f : -1.0f;
            // 54 in the piece is 312 in the room, the middle of the pipe from 302 to 322, and 70
            // lies just below its end. Whoever moves the pipe has to move this too. A puff first
            // sinks by about 1, then rises, to 48 at the end of its life, while even and odd ones
            // drift to opposite sides.
            const Spot place = {
                54 + side * (3 + 27 * age) * (0.5f + 0.5f * SmoothNoise(static_cast<float>(i), 1, 4)),
                70 + 12 * age - 34 * age * age};
            const float radius = 7 + 24 * age;
            // It thickens during the first sixth of its life and thins out all the way to the end,
            // so it neither appears nor vanishes with a jerk.
            canvas.AddGlow(
                place, radius * 1.4f, radius, {190, 206, 184, 0.55f * (1 - age) * std::min(1.0f, age * 6)});
        }
        return canvas;
    }

    int m_nSkin;
    HqLook m_Look;
    // A single pixel until PaintAll puts the real picture here.
    Canvas m_Debriefing{1, 1};
    // Collected here and not in the data set, so that the threads share no set.
    std::vector<std::pair<std::string, Picture>> m_Pictures;
};

} // namespace

void AddBriefingScreens(DataSet& set)
{
    std::vector<std::future<RoomPainter>> work;
    // Asked for with async, so that the work starts at once and not only when somebody wants the
    // result.
    for (int skin = 0; skin < HQ_SKINS; skin++)
        work.push_back(std::async(std::launch::async, [skin] { return RoomPainter(skin); }));
    // Fetched in the order of the skins, whichever is done first, so the index is the skin. If a
    // painter threw, get throws it again here, before anything has been added.
    std::vector<RoomPainter> rooms;
    for (std::future<RoomPainter>& room : work)
        rooms.push_back(room.get());
    for (const RoomPainter& room : rooms)
        room.AddTo(set);
    // From skin 0 to 1, then from 1 to 2. These need all three rooms at once, which is why the
    // painters are kept until here.
    AddMorph(set, "n2t%03d.spr", rooms[0].RoomAfterMissions(), rooms[1].RoomAfterMissions());
    AddMorph(set, "t2b%03d.spr", rooms[1].RoomAfterMissions(), rooms[2].RoomAfterMissions());
}
