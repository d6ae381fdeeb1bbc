/*
 * Paints the pictures of the headquarters and puts them into a DataSet, together with the lines of
 * the tips. AddHeadquarters gives each skin a part of the set and a SkinPainter, which keeps one
 * look for all it paints and names its pictures by the skin. Backgrounds carry the unlit buttons,
 * and the lit ones are single pictures painted by the same PaintHqButton for the same places, so
 * that one covers the other exactly. What looks the same in every skin is painted once, outside
 * the painter, and the films come from AddHqMotion.
 */
#include "Contents.h"
#include "DataSet.h"
#include "HqArt.h"
#include "MapBrood.h"
#include "TitleArt.h"
#include "campaign/PersonnelFiles.h"
#include "strategic/HqButtons.h"

#include <algorithm>
#include <string>
#include <utility>

// The pictures of the headquarters: four sub-screens and all that lies on them, in three skins.

namespace
{

// The numbers are left, right, top and bottom. The right and bottom edges still belong to the
// place, as in AddPane, where a rim of 2 puts the right edge at width - 1 - 2.
constexpr ScreenRect CLOCK = {174, 386, 3, 37};
constexpr ScreenRect TITLE = {174, 386, 45, 69};
constexpr ScreenRect LEFT_MACHINE = {20, 119, 509, 591};
constexpr ScreenRect RIGHT_MACHINE = {644, 703, 512, 591};

// Keeps the size and moves the upper left corner to x and y.
constexpr ScreenRect At(const ScreenRect& place, int x, int y)
{
    return ScreenRect::Sized(x, y, place.Width(), place.Height());
}
// The same size in the upper left corner of a picture of its own.
constexpr ScreenRect Alone(const ScreenRect& place)
{
    return At(place, 0, 0);
}
// Goes together with Alone: the canvas has the size of the place, and Alone gives the same place
// counted from the canvas's own corner. Painting at the place itself would miss the canvas.
Canvas CanvasFor(const ScreenRect& place)
{
    return {place.Width(), place.Height()};
}

// The one skin for which pictures of the teams are painted, both the backgrounds and the lit map
// button.
constexpr int LOOK_OF_TEAMS = 1;

// FaceOf returns a copy, so the word can be changed here without touching the common table. The
// sign stays, and every action but ShowMap passes unchanged.
HqFace FaceForTeams(HqAction action)
{
    HqFace face = FaceOf(action);
    if (action == HqAction::ShowMap)
        face.word = "SQUAD";
    return face;
}

// Holds no canvas between its steps; they share just the set, the skin and the look. The set is
// kept by reference and must outlive the painter.
class SkinPainter
{
public:
    // The skin must lie between 0 and HQ_SKINS - 1, since AddPressedButtons takes it as an index.
    SkinPainter(DataSet& set, int skin) : m_Set(set), m_nSkin(skin), m_Look(skin) {}

    void AddAll()
    {
        AddBackgrounds();
        AddButtons();
        AddPressedButtons();
        AddOverlays();
        AddEquipmentParts();
        AddFileParts();
        AddHeaders();
    }

private:
    // The canvas is turned into a picture at once, so a caller may go on painting on it
    // afterwards; AddBackgrounds does so.
    void Add(HqPicture picture, const Canvas& canvas, bool packed = false)
    {
        m_Set.AddPicture(HqGraphics::NameOf(picture, m_nSkin), canvas.ToPicture(), packed);
    }
    // For a picture that holds nothing but one button. Of the place only the size counts here, as
    // the button is painted at the corner of its own canvas.
    void AddButton(HqPicture picture, const ScreenRect& place, const HqFace& face, HqLight light)
    {
        Canvas canvas = CanvasFor(place);
        PaintHqButton(canvas, Alone(place), face, m_Look, light);
        Add(picture, canvas);
    }

    // --- Backgrounds

    void AddBackgrounds()
    {
        struct Screen
        {
            HqPicture picture;
            HqPicture shared; // by friends
            HqPicture ofTeams;
            std::string_view title;
            // Null for the map, which needs nothing beyond the room, its title and its buttons.
            void (SkinPainter::*paint)(Canvas& canvas) const;
        };
        // The order matters: the index of a row is the number that PaintScreen compares with the
        // screen of each button. A row moved to another place would get the buttons of another
        // screen.
        constexpr Screen SCREENS[SUB_SCREENS] = {
            {HqPicture::MapBackground, HqPicture::SharedMapBackground, HqPicture::TeamMapBackground,
                "THE CITY", nullptr},
            {HqPicture::EquipmentBackground, HqPicture::SharedEquipmentBackground,
                HqPicture::TeamEquipmentBackground, "EQUIPMENT", &SkinPainter::PaintEquipment},
            {HqPicture::FilesBackground, HqPicture::SharedFilesBackground, HqPicture::TeamFilesBackground,
                "FILES", &SkinPainter::PaintFiles},
            {HqPicture::OptionsBackground, HqPicture::SharedOptionsBackground,
                HqPicture::TeamOptionsBackground, "OPTIONS", &SkinPainter::PaintOptions},
        };
        // The room is painted once and copied for each background, so all that goes on it here
        // must suit all four screens.
        Canvas room = DrawHqRoom(m_nSkin);
        if (m_nSkin != 1) // steam fills their places there
            PaintMachines(room);
        for (const ScreenRect& pane : {HQ_WINDOW, HQ_CHOICES, HQ_STATE, CLOCK, TITLE})
            PaintGlass(room, pane, m_Look);
        // Counts up at the usual background only, so that the one of the teams, painted just
        // before it, gets the same number and thereby the same set of buttons to choose from.
        int number = 0;
        for (const Screen& screen : SCREENS)
        {
            if (m_nSkin == LOOK_OF_TEAMS && screen.ofTeams != HqPicture::None)
            {
                Canvas canvas = room;
                // The map has a title of its own for the teams; the other screens keep theirs.
                const bool isFirst = screen.ofTeams == HqPicture::TeamMapBackground;
                PaintScreen(canvas, isFirst ? "THE TEAMS" : screen.title, screen.paint, number, true);
                Add(screen.ofTeams, canvas, true);
            }
            Canvas canvas = room;
            PaintScreen(canvas, screen.title, screen.paint, number++, false);
            Add(screen.picture, canvas, true);
            // The shared background is the usual one with the chat pane on top. This must follow
            // the Add above, or the pane would show on the usual background too.
            PaintGlass(canvas, HQ_CHAT, m_Look);
            Add(screen.shared, canvas, true);
        }
    }

    // Paints title, contents and unlit buttons onto a copy of the room. StopTime is left out
    // everywhere. For teams IsForTeams decides about the rest, otherwise all but Ready are shown.
    // Buttons of EVERY_SCREEN pass whatever the number.
    void PaintScreen(Canvas& canvas, std::string_view title, void (SkinPainter::*paint)(Canvas& canvas) const,
        int screen, bool ofTeams) const
    {
        // The middle between 174 and 386 is 280, and the baseline lies 6 above the lower edge, at
        // 63.
        PaintWords(canvas, (TITLE.left + TITLE.right) / 2.0f, TITLE.bottom - 6, title, 16,
            Mix(m_Look.words, m_Look.box.glint, 0.45f));
        // Before the buttons, so that wells and glows cannot cover them.
        if (paint)
            (this->*paint)(canvas);
        // Where two overlap, the first one lies on top.
        for (auto button = std::rbegin(HQ_BUTTONS); button != std::rend(HQ_BUTTONS); ++button)
            if ((button->screen == EVERY_SCREEN || button->screen == screen) &&
                button->action != HqAction::StopTime &&
                (ofTeams ? IsForTeams(button->action) : button->action != HqAction::Ready))
            {
                const HqFace face = ofTeams ? FaceForTeams(button->action) : FaceOf(button->action);
                PaintHqButton(canvas, button->place, face, m_Look, HqLight::Off);
            }
    }

    void PaintMachines(Canvas& canvas) const
    {
        // Only skin 0 looks at the city, so the others get a canvas of one pixel and spare the
        // work of drawing the view.
        const Canvas city = m_nSkin == 0 ? DrawCityView(0).Shrunk(400, 300) : Canvas(1, 1);
        for (const ScreenRect& place : {LEFT_MACHINE, RIGHT_MACHINE})
        {
            PaintGlass(canvas, place, m_Look);
            // Painting on a canvas of its own cuts off what is larger than the machine's place.
            // The offsets choose the part: -250 and -140 show the city from column 250 and row 140
            // on.
            Canvas inside = CanvasFor(place);
            if (m_nSkin == 2) // overgrown since long
                inside.DrawCanvas(DrawBroodPattern(place.left == LEFT_MACHINE.left ? 2 : 1), 0, -6);
            else if (m_nSkin == 0)
                inside.DrawCanvas(city, -250, -140);
            // Not at full strength, so that the glass below still shows a little.
            canvas.DrawCanvas(inside, place.left, place.top, 0.85f);
        }
    }

    void PaintEquipment(Canvas& canvas) const
    {
        constexpr ScreenRect FIGURE = {160, 308, 172, 384};
        // The size equals that of the EmptyStock notices, which are 171 by 180; change them
        // together.
        constexpr ScreenRect STOCK = ScreenRect::Sized(424, 172, 171, 180);
        PaintWell(canvas, FIGURE, m_Look);
        canvas.AddGlow({236, 374}, 66, 15, Faded(m_Look.box.line, 0.5f)); // where the soldier stands
        canvas.AddGlow({236, 270}, 70, 130, Faded(m_Look.box.line, 0.16f));
        // Five rows, 40 apart, with tops from 188 to 348. Each has a well for a sign and one of 62
        // by 10, the size of StatsBar. SkillSign knows rows 0 to 3, so the fifth well stays
        // without a sign.
        for (int row = 0; row < 5; row++)
        {
            const ScreenRect icon = ScreenRect::Sized(316, 188 + 40 * row, 34, 38);
            PaintWell(canvas, icon, m_Look);
            PaintWell(canvas, ScreenRect::Sized(354, icon.top + 14, 62, 10), m_Look);
            if (row < 4)
                PaintArt(canvas, {333, static_cast<float>(icon.top) + 19}, 22, SkillSign(row),
                    Mix(m_Look.words, m_Look.box.glint, 0.5f));
        }
        PaintWell(canvas, STOCK, m_Look);
        // The 180 pixels of the stock make five rows of 36, parted by four lines at 208, 244, 280
        // and 316.
        for (int row = 1; row < 5; row++)
            canvas.FillRectangle(430, static_cast<float>(172 + 36 * row), 589,
                static_cast<float>(173 + 36 * row), Faded(m_Look.box.line, 0.2f));
        // Two fields to a column, four columns. Whole division gives the column and the remainder
        // the row: field 5 is in column 2, row 1, and so starts at 223 + 170 = 393 and 393 + 45 =
        // 438.
        for (int field = 0; field < 8; field++)
            PaintWell(canvas, ScreenRect::Sized(223 + field / 2 * 85, 393 + field % 2 * 45, 83, 43), m_Look);
    }

    void PaintFiles(Canvas& canvas) const
    {
        // As large as the stage in AddHeaders, 228 by 302, which must fill it.
        PaintWell(canvas, ScreenRect::Sized(165, 140, 228, 302), m_Look);
        PaintWell(canvas, ScreenRect::Sized(408, 136, 196, 312), m_Look);
        canvas.FillRectangle(150, 130, 618, 131, Faded(m_Look.box.line, 0.35f));
    }

    void PaintOptions(Canvas& canvas) const
    {
        constexpr int ROWS = 11;
        constexpr int ROW_HEIGHT = 19;
        // Eleven rows of 19 make 209, and the 4 more leave 2 above and below. That is why the rows
        // start at 108 and not at 106.
        PaintWell(canvas, ScreenRect::Sized(161, 106, 459, ROWS * ROW_HEIGHT + 4), m_Look);
        // Every second row gets a faint band to guide the eye. The first goes from 127 to 146, the
        // last, row 9, from 279 to 298.
        for (int row = 1; row < ROWS; row += 2)
            canvas.FillRectangle(161, static_cast<float>(108 + ROW_HEIGHT * row), 620,
                static_cast<float>(108 + ROW_HEIGHT * (row + 1)), Faded(m_Look.box.line, 0.06f));
        for (const ScreenRect& slider : {ScreenRect{190, 363, 424, 450}, ScreenRect{420, 600, 424, 450}})
            PaintWell(canvas, slider, m_Look);
    }

    // --- What lights up

    void AddButtons()
    {
        if (m_nSkin == LOOK_OF_TEAMS)
            AddButton(HqPicture::TeamMapLit, PlaceOf(HqAction::ShowMap), FaceForTeams(HqAction::ShowMap),
                HqLight::On);
        // Buttons without a lit picture are passed over. The shared ones are left to
        // AddSharedButtons, or each skin would paint them again.
        for (const HqButton& button : HQ_BUTTONS)
            if (button.lit != HqPicture::None && !IsShared(button.lit))
                AddButton(button.lit, button.place, FaceOf(button.action), HqLight::On);
    }
    // These look alike in all skins.
    static bool IsShared(HqPicture picture)
    {
        // Must name the same lit pictures as ROWS in AddSharedButtons. One that is named here but
        // missing there would not be painted at all.
        return picture == HqPicture::NextJobLit || picture == HqPicture::OurPostLit;
    }

    void AddPressedButtons()
    {
        // Indexed by the skin, so the order is that of the skins.
        constexpr const char* FOLDERS[HQ_SKINS] = {"norm", "trans", "brood"};
        constexpr HqAction BUTTONS[] = {HqAction::Leave, HqAction::ShowMap, HqAction::ShowEquipment,
            HqAction::ShowFiles, HqAction::ShowOptions};
        // The frames are numbered from 2 and the buttons from 1: the map button, second in the
        // list, has its lit frame in btn203.
        constexpr HqLight FRAMES[] = {HqLight::Off, HqLight::On, HqLight::Pressed};
        const std::string folder = std::string("interface\\map screen\\buttonanims\\") + FOLDERS[m_nSkin];
        for (size_t button = 0; button < std::size(BUTTONS); button++)
            for (size_t frame = 0; frame < std::size(FRAMES); frame++)
            {
                const ScreenRect& place = PlaceOf(BUTTONS[button]);
                Canvas canvas = CanvasFor(place);
                PaintHqButton(canvas, Alone(place), FaceOf(BUTTONS[button]), m_Look, FRAMES[frame]);
                m_Set.AddPicture(
                    folder + "\\btn" + std::to_string(button + 1) + '0' + std::to_string(frame + 2),
                    canvas.ToPicture());
            }
    }

    // --- Panes over the city

    void AddPane(HqPicture whole, HqPicture centre, int width, int height)
    {
        // The whole picture keeps an empty rim of this width around the pane, and the centre is
        // cut out without it. A pane of 228 by 392 has a centre of 224 by 388.
        constexpr int RIM = 2;
        Canvas canvas(width, height);
        PaintGlass(canvas, {RIM, width - 1 - RIM, RIM, height - 1 - RIM}, m_Look);
        Add(whole, canvas);
        Add(centre, canvas.CutOut(RIM, RIM, width - 2 * RIM, height - 2 * RIM));
    }
    void AddOverlays()
    {
        AddPane(HqPicture::OverlayBig, HqPicture::OverlayBigCentre, 228, 392);
        AddPane(HqPicture::OverlaySmall, HqPicture::OverlaySmallCentre, HQ_LINES.Width(), HQ_LINES.Height());

        constexpr ScreenRect KEY = ScreenRect::Sized(0, 0, 68, 40);
        AddButton(HqPicture::OverlayUp, KEY, {"REFILL", {}}, HqLight::Off);
        AddButton(HqPicture::OverlayCancel, KEY, {"CANCEL", {}}, HqLight::Off);
        AddButton(HqPicture::OverlayOk, KEY, {"GO", {}}, HqLight::On);
        AddButton(HqPicture::OverlayDown, KEY, FaceOf(HqAction::StockDown), HqLight::Off);

        constexpr int TILE = 64;
        Canvas window(TILE, TILE);
        // Two frames of one pixel, one inside the other: the bright line at the very edge and the
        // colour of the glass next to it. Nothing is painted within them.
        for (const float inset : {0.0f, 1.0f})
        {
            const Colour line = inset == 0 ? m_Look.box.line : HQ_GLASS;
            // One past the last pixel of the frame, 64 for the outer and 63 for the inner one, so
            // the lines on the right and below start at end - 1.
            const float end = TILE - inset;
            window.FillRectangle(inset, inset, end, inset + 1, line);
            window.FillRectangle(inset, end - 1, end, end, line);
            window.FillRectangle(inset, inset, inset + 1, end, line);
            window.FillRectangle(end - 1, inset, end, end, line);
        }
        Add(HqPicture::TileWindow, window);
        AddCorners({HqPicture::CornerTopLeft, HqPicture::CornerTopRight, HqPicture::CornerBottomLeft,
                       HqPicture::CornerBottomRight},
            24);
    }
    // The pictures must come in the order in which DrawHqCorner numbers its corners, since the
    // count alone decides which corner is drawn.
    void AddCorners(std::initializer_list<HqPicture> pictures, int size)
    {
        int corner = 0;
        for (const HqPicture picture : pictures)
            Add(picture, DrawHqCorner(size, corner++, m_Look));
    }

    // --- Equipment

    void AddEquipmentParts()
    {
        // Makes two pictures of one tab: fully lit, and half lit for the state between.
        const auto addTab = [this](HqAction action, HqPicture lit, HqPicture halfLit)
        {
            AddButton(lit, PlaceOf(action), FaceOf(action), HqLight::On);
            Canvas canvas = CanvasFor(PlaceOf(action));
            PaintHqButton(canvas, Alone(PlaceOf(action)), FaceOf(action), m_Look, HqLight::On);
            Canvas dark = CanvasFor(PlaceOf(action));
            PaintHqButton(dark, Alone(PlaceOf(action)), FaceOf(action), m_Look, HqLight::Off);
            // The dark face at half strength over the lit one gives the mean of both. Signs and
            // edges stay sharp because both have the same size and face.
            canvas.DrawCanvas(dark, 0, 0, 0.5f);
            Add(halfLit, canvas);
        };
        addTab(HqAction::WeaponsTab, HqPicture::WeaponsTab, HqPicture::WeaponsTabHalfLit);
        addTab(HqAction::AmmunitionTab, HqPicture::AmmunitionTab, HqPicture::AmmunitionTabHalfLit);
        addTab(HqAction::EquipmentTab, HqPicture::EquipmentTab, HqPicture::EquipmentTabHalfLit);

        AddNotice(HqPicture::EmptyKit, 340, 90, "NOTHING TO CARRY", 0.4f);
        AddNotice(HqPicture::EmptyStock, 171, 180, "NOTHING HERE", 0.4f);
        AddNotice(HqPicture::EmptyStockHalfLit, 171, 180, "NOTHING HERE", 0.7f);
        AddBar(HqPicture::StatsBar, 62, 10);
        AddBar(HqPicture::LoadBar, 340, 10);
    }
    // The higher the light, the further the words go from the colour of the glass to that of the
    // look. The half lit notice differs from the usual one in nothing else.
    void AddNotice(HqPicture picture, int width, int height, std::string_view words, float light)
    {
        Canvas canvas(width, height);
        canvas.Fill(Mix(HQ_GLASS, {0, 0, 0}, 0.4f));
        PaintWords(canvas, static_cast<float>(width) / 2, height / 2 + 4, words, 12,
            Mix(HQ_GLASS, m_Look.words, light));
        Add(picture, canvas);
    }
    void AddBar(HqPicture picture, int width, int height)
    {
        constexpr int NOTCH = 6;
        Add(picture, DrawHqBar(width, height, NOTCH, m_Look));
    }

    // --- Files

    void AddFileParts()
    {
        constexpr ScreenRect KEY = ScreenRect::Sized(0, 0, 58, 40);
        // Both pictures get the same place and face, so only the light changes when one replaces
        // the other.
        const auto addPair = [this](HqPicture off, HqPicture on, const ScreenRect& place, const HqFace& face)
        {
            AddButton(off, place, face, HqLight::Off);
            AddButton(on, place, face, HqLight::On);
        };
        addPair(HqPicture::OrderAccept, HqPicture::OrderAcceptLit, KEY, {"ACCEPT", {}});
        addPair(HqPicture::OrderAbout, HqPicture::OrderAboutLit, KEY, {"ABOUT", {}});
        addPair(HqPicture::OrderCancel, HqPicture::OrderCancelLit, KEY, {"CANCEL", {}});
        // These take the size of the scroll buttons of the files, and Replay further down that of
        // the Order button.
        addPair(HqPicture::OrderFewer, HqPicture::OrderFewerLit, PlaceOf(HqAction::FilesUp), {"FEWER", {}});
        addPair(HqPicture::OrderMore, HqPicture::OrderMoreLit, PlaceOf(HqAction::FilesDown), {"MORE", {}});
        // A closed outline as a stroke and a triangle as a filled shape, in the square of 16 units
        // that the other signs use.
        const LineArt film = {
            {{{1, 2}, {15, 2}, {15, 14}, {1, 14}, {1, 2}}}, {{{6, 4.5f}, {11.5f, 8}, {6, 11.5f}}}};
        addPair(HqPicture::Replay, HqPicture::ReplayLit, PlaceOf(HqAction::Order), {"", film});
        AddCorners({HqPicture::FileTopLeft, HqPicture::FileTopRight, HqPicture::FileBottomLeft,
                       HqPicture::FileBottomRight},
            12);

        // No strokes, just a filled bar over the middle half of the width and the whole height.
        const LineArt grip = {{}, {{{4, 0}, {12, 0}, {12, 16}, {4, 16}}}};
        AddButton(HqPicture::VolumeLeft, ScreenRect::Sized(0, 0, 10, 22), {"", grip}, HqLight::On);
        AddButton(HqPicture::VolumeRight, ScreenRect::Sized(0, 0, 10, 22), {"", grip}, HqLight::On);
    }

    // The ground of a file's panel: a lit stage for what is shown on it.
    void AddHeaders()
    {
        struct Header
        {
            HqPicture picture;
            std::string_view word;
        };
        constexpr Header HEADERS[] = {
            {HqPicture::EquipmentHeader, "EQUIPMENT"},
            {HqPicture::IntelligenceHeader, "INTELLIGENCE"},
            {HqPicture::MissionsHeader, "MISSIONS"},
            {HqPicture::TeamHeader, ""}, // their heads reach up there
            {HqPicture::InitiateHeader, "CREATURES"},
            {HqPicture::KindredHeader, "CREATURES"},
            {HqPicture::SatyrHeader, "CREATURES"},
            {HqPicture::SpawnHeader, "CREATURES"},
            {HqPicture::TitanHeader, "CREATURES"},
        };
        constexpr int WIDTH = 228;
        constexpr int HEIGHT = 302;
        constexpr float MIDDLE = WIDTH / 2.0f;
        constexpr float HORIZON = 216;
        // Painted once for the skin and then copied for each header, so nothing that belongs to
        // one header may go on it.
        Canvas stage(WIDTH, HEIGHT);
        stage.Fill(Mix(HQ_GLASS, {0, 0, 0}, 0.3f));
        stage.AddGlow({MIDDLE, 130}, 130, 160, Faded(m_Look.box.line, 0.3f));
        const Colour line = Faded(m_Look.box.line, 0.2f);
        for (int i = -7; i <= 7; i++)
        {
            // The rails spread from the horizon to the lower edge, which gives the floor its
            // depth. For i = 3 the rail runs from 153 to 216; the outermost end beyond the edge of
            // the stage.
            const Spot rail[] = {{MIDDLE + static_cast<float>(i) * 13, HORIZON},
                {MIDDLE + static_cast<float>(i) * 34, HEIGHT}};
            stage.DrawLine(rail, 1, 1, line);
        }
        // The gaps grow from 6 to 30 towards the viewer, to match the spreading rails.
        for (const float depth : {0.0f, 6.0f, 15.0f, 29.0f, 50.0f, 80.0f})
            stage.FillRectangle(0, HORIZON + depth, WIDTH, HORIZON + depth + 1, line);
        for (const Header& header : HEADERS)
        {
            Canvas canvas = stage;
            // Dims the rails of light behind the word, whose baseline at 16 lies within this strip
            // of 22.
            canvas.FillRectangle(0, 0, WIDTH, 22, Faded(HQ_GLASS, 0.7f));
            PaintWords(canvas, MIDDLE, 16, header.word, 12, m_Look.dim);
            // Nothing else ever stands on these two.
            if (header.picture == HqPicture::IntelligenceHeader ||
                header.picture == HqPicture::MissionsHeader)
                PaintArt(canvas, {MIDDLE, 132}, 110,
                    FaceOf(
                        header.picture == HqPicture::MissionsHeader ? HqAction::ShowMap : HqAction::ShowFiles)
                        .art,
                    Mix(HQ_GLASS, m_Look.dim, 0.55f));
            Add(header.picture, canvas);
        }
    }

    DataSet& m_Set;
    const int m_nSkin;
    // Built from the same skin as the names, so that colours and names cannot part.
    const HqLook m_Look;
};

// On the first page of sections whose stage stays free for what is shown on it.
void AddIndexSigns(DataSet& set)
{
    constexpr int SIDE = 120;
    constexpr Colour NEUTRAL{64, 74, 80}; // it stands in every skin
    const LineArt creature = {{{{3, 10}, {1.5f, 15}}, {{6.3f, 11}, {5.5f, 15.5f}},
                                  {{9.7f, 11}, {10.5f, 15.5f}}, {{13, 10}, {14.5f, 15}}},
        {{{2, 9.5f}, {2, 6}, {4.5f, 2}, {8, 0.8f}, {11.5f, 2}, {14, 6}, {14, 9.5f}}}};
    // The number of the section becomes part of the picture's name, so it must be the one by which
    // the files count.
    const std::pair<FileSection, LineArt> signs[] = {{CREATURE_SECTION, creature},
        {THING_SECTION, FaceOf(HqAction::ShowEquipment).art},
        {TEAM_SECTION, FaceOf(HqAction::KitForEverybody).art}};
    for (const auto& [section, art] : signs)
    {
        Canvas canvas(SIDE, SIDE);
        canvas.Fill({0, 0, 0}); // the game only adds the light of it to what lies below
        // Ten less than the side leaves 5 pixels free all around.
        PaintArt(canvas, {SIDE / 2, SIDE / 2}, SIDE - 10, art, NEUTRAL);
        set.AddPicture("interface\\files screen\\index" + std::to_string(section), canvas.ToPicture(), true);
    }
}

// Paints both buttons unlit and lit, four pictures in all, with the steel of skin 0 and words in a
// colour of their own.
void AddSharedButtons(DataSet& set)
{
    struct Row
    {
        HqAction action;
        HqPicture off, on;
    };
    constexpr Row ROWS[] = {{HqAction::NextJob, HqPicture::NextJob, HqPicture::NextJobLit},
        {HqAction::OurPost, HqPicture::OurPost, HqPicture::OurPostLit}};
    HqLook look(0);
    look.words = {214, 226, 232}; // neither red nor green: it stands in every skin
    // Mixed from the new words, so it has to follow the line above.
    look.dim = Mix(HQ_GLASS, look.words, 0.6f);
    for (const Row& row : ROWS)
        for (const HqLight light : {HqLight::Off, HqLight::On})
        {
            Canvas canvas = CanvasFor(PlaceOf(row.action));
            PaintHqButton(canvas, Alone(PlaceOf(row.action)), FaceOf(row.action), look, light);
            set.AddPicture(
                HqGraphics::NameOf(light == HqLight::On ? row.on : row.off, 0), canvas.ToPicture());
        }
}

constexpr std::string_view NO_TIP = "-"; // the game skips empty lines
// A tip is known by its line alone, so the order is fixed. One that is put in or taken out would
// shift all that follow; where there is nothing to say, NO_TIP keeps the line.
constexpr std::string_view TIPS[] = {"City map", "Equipment", "Files", "Options", "This kit for everybody",
    "Next soldier", "Previous soldier", "Up", "Down", "Left", "Right", "Next page", "Previous page",
    "Next entry", "Previous entry", "Index", "Order or hand back", "Everybody as remembered", "As remembered",
    "Remember this kit", "Take everything off", "About weapons", "About this", "Louder", "Softer", NO_TIP,
    NO_TIP, "Leave the headquarters", NO_TIP, "More", "Fewer", NO_TIP, "Other campaigns", NO_TIP, NO_TIP,
    "Back", "Save here", "Don't save", "Open this campaign", "Load this", "Save under this name"};
// The array takes its size from the list, so a lost or added line would otherwise go unnoticed.
static_assert(std::size(TIPS) == 41);

} // namespace

void AddHeadquarters(DataSet& set)
{
    // Each call fills the part it is given and not the whole set, and the lambda captures nothing,
    // so the skins do not depend on each other.
    set.AddParts(
        HQ_SKINS, [](DataSet& part, size_t skin) { SkinPainter(part, static_cast<int>(skin)).AddAll(); });
    AddSharedButtons(set);
    AddIndexSigns(set);
    AddHqMotion(set);
    std::string tips;
    for (const std::string_view tip : TIPS)
        tips.append(tip) += '\n';
    set.AddText("data\\levels\\text\\Interface Tips.txt", tips + "####\n");
}
