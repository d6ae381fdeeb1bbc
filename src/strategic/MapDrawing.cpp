// What the map page shows.

#include "campaign/Brood.h"
#include "campaign/CityMissions.h"
#include "campaign/MissionParameters.h"
#include "display/ClipRect.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/PixelFormat.h"
#include "display/blit/Blends.h"
#include "strategic/CityJobs.h"
#include "strategic/CityView.h"
#include "strategic/MapPage.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace
{

constexpr InterfaceColour AMBER{255, 176, 32};

// Counts the brood's cells against these plus the ones still open to it; a cell that is neither
// counts on neither side. 30 cells of brood and 90 open ones give 30 * 100 / 120 = 25, rounded
// down. DrawState calls this in each pass, so it walks the whole city every time.
int BroodShare() // per cent of the streets
{
    int brood = 0;
    int open = 0;
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
        {
            const bool isBrood = IsBroodCell({x, y});
            brood += isBrood;
            open += !isBrood && IsCellOpenToBrood({x, y});
        }
    // The lower limit of 1 keeps the division valid when no cell is taken or open; the share is
    // then 0.
    return brood * 100 / std::max(brood + open, 1);
}

// Half of the picture and half of the colour.
void Tint(const PixelView& place, uint16_t colour)
{
    for (int row = 0; row < place.height; row++)
        for (int column = 0; column < place.width; column++)
        {
            uint16_t& pixel = *place.At(column, row);
            // Both values are halved before they are added, so the sum cannot overflow a colour
            // channel into its neighbour.
            pixel = HalfOf<Pixel565, uint16_t>(pixel) + HalfOf<Pixel565, uint16_t>(colour);
        }
}

} // namespace

void MapPage::Draw() const
{
    constexpr unsigned FLASH_PASSES = 40;

    // The exchange stands first so that it clears the flag even on the first drawing. As long as
    // m_nCityPass is 0 the city counts as not drawn yet, so a drawing made in pass 0 is repeated
    // in the next one.
    if (std::exchange(g_bCityMapOutdated, false) || m_nCityPass == 0)
    {
        m_City.DrawCityMap(m_Hq.m_Graphics, m_Hq.m_nSkin);
        // This pass also starts the clock for the flashing of new brood below.
        m_nCityPass = m_Hq.Pass();
    }
    const CityCorner corner = ShownCorner();
    {
        // The lock ends with this block, so the signs, panels and texts that follow are drawn with
        // the surface unlocked.
        const SurfaceLock screen;
        const PixelView window =
            screen.Part(HQ_WINDOW.left, HQ_WINDOW.top, HQ_WINDOW.Width(), HQ_WINDOW.Height());
        const PixelView city = m_City.View().Part(corner.x, corner.y, window.width, window.height);
        for (int row = 0; row < window.height; row++)
            std::copy_n(city.At(0, row), city.width, window.At(0, row));
        // For 40 passes after the city was redrawn, its new cells are tinted whenever the blink is
        // on. The tint goes onto the screen and not into the city picture, so nothing has to be
        // restored when the blink goes off.
        if (m_Hq.Pass() - m_nCityPass < FLASH_PASSES && m_Hq.IsBlinkOn())
            for (const CityCell cell : m_City.m_NewBrood)
                Tint(window.Part(
                         CITY_CELL * cell.x - corner.x, CITY_CELL * cell.y - corner.y, CITY_CELL, CITY_CELL),
                    RgbToPixel16(120, 220, 90));
    }
    // Signs, rings and dotted lines near the rim would otherwise spill over the page's frame. The
    // full screen is set again afterwards, because the overview, cards and state column lie
    // outside the window.
    SetClipRect(HQ_WINDOW.left, HQ_WINDOW.top, HQ_WINDOW.right, HQ_WINDOW.bottom);
    DrawMarks();
    DrawJobs();
    SetClipRect(0, 0, 799, 599);
    m_Hq.m_Graphics.DrawCorners(HQ_WINDOW, HqPicture::CornerTopLeft); // the city lies over the window's own
    for (const auto& [place, picture] :
        {std::pair(HqPoint{640, 104}, HqPicture::NextJob), std::pair(HqPoint{640, 148}, HqPicture::OurPost)})
        BlitFrameToBackBuffer(place.x, place.y, m_Hq.m_Graphics.Get(picture));
    DrawOverview();
    DrawCards();
    DrawState();
    // The panel comes last because it lies over everything else on the page.
    if (m_Panel.IsOpen())
        m_Panel.Draw(m_City);
}

void MapPage::DrawMarks() const
{
    const auto drawSign = [this](CityCell cell, MapSign sign)
    {
        const HqPoint point = PointOf(cell);
        const int left = point.x - SIGN_SIZE / 2;
        const int top = point.y - SIGN_SIZE / 2;
        // A picture that could not be loaded is null; a plain circle of the same size then marks
        // the place.
        if (const SpriteFrame* const picture = m_Hq.m_Graphics.Sign(sign))
            BlitFrameToBackBuffer(left, top, picture);
        else
            DrawCircle16(point.x, point.y, SIGN_SIZE / 2, m_Hq.m_Drawing.Pixel());
    };
    for (const CitySite& site : g_lpCampaign->m_Sites)
        for (const SiteRow& row : SITE_ROWS)
            if (site.m_bActive && site.m_nKind == row.kind)
                drawSign(site.Cell(), row.sign);

    // A dotted line creeps from where the brood comes to what it wants.
    constexpr int GAP = 12;
    constexpr int DOT = 3;
    for (const BroodAttack& attack : g_lpCampaign->m_Attacks)
    {
        if (attack.m_nActive == ATTACK_FINISHED || !IsAttackKnown(attack))
            continue;
        const HqPoint from = PointOf(attack.Source());
        const HqPoint to = PointOf(attack.Target());
        // The longer of the two distances counts the steps, so the line advances one pixel a step
        // on that axis. At least 1 keeps the divisions below valid when both ends fall on the same
        // point.
        const int length = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), 1});
        // The start moves on by one pixel a pass and repeats after 12: in pass 15 the dots stand
        // at 3, 15, 27 and so on. With a target 60 to the right and 30 up, the dot at 15 lies 15
        // to the right and 30 * 15 / 60 = 7 up. The inner loop paints each dot as a square of 3 by
        // 3 pixels around that point.
        for (int at = static_cast<int>(m_Hq.Pass() % GAP); at < length; at += GAP)
            for (int i = 0; i < DOT * DOT; i++)
                PutPixel16(from.x + (to.x - from.x) * at / length + i % DOT - 1,
                    from.y + (to.y - from.y) * at / length + i / DOT - 1, RgbToPixel16(255, 64, 48));
        // Drawn after its line, so that the sign covers the line's beginning.
        drawSign(attack.Source(), SIGN_NEST);
    }
    for (const HiveObjective& hive : g_lpCampaign->m_Hives)
        if (hive.m_nActive == HIVE_KNOWN && !hive.m_bDone)
            drawSign(hive.Cell(), SIGN_NEST);
    const bool isUplinkAttacked = std::ranges::any_of(g_lpCampaign->m_Sites, [](const CitySite& site)
        { return site.m_nKind == SITE_UPLINK && site.m_bActive && IsAttacked(site); });
    // The noise covers the signs and attack lines drawn so far, but DrawJobs runs after DrawMarks,
    // so calls for help stay readable on top of it. The cast needs the noise colours to be
    // numbered like the skins.
    if (isUplinkAttacked)
        DrawStaticNoise(static_cast<NoiseColour>(m_Hq.m_nSkin), HQ_WINDOW.left, HQ_WINDOW.top,
            HQ_WINDOW.Width(), HQ_WINDOW.Height());
}

void MapPage::DrawJobs() const
{
    constexpr int WIDEST = 40;
    constexpr int NARROWEST = 18;
    constexpr int PASSES = 20; // a second
    // The ring shrinks from 40 to 18 and then jumps back: pass 0 of 20 gives 40, pass 10 gives 40
    // - 10 * 22 / 19 = 29, pass 19 gives 18. Dividing by PASSES - 1 is what lets the last pass
    // reach the narrowest radius exactly.
    const int radius = WIDEST - static_cast<int>(m_Hq.Pass() % PASSES) * (WIDEST - NARROWEST) / (PASSES - 1);
    for (const int slot : ListJobs())
    {
        const CityMission& mission = g_lpCampaign->m_Missions[slot];
        // An urgent job loses both sign and ring while the blink is off; the others stay visible
        // throughout.
        if (IsUrgent(mission) && !m_Hq.IsBlinkOn())
            continue;
        const HqPoint point = PointOf(mission.Cell());
        if (const SpriteFrame* const sign =
                m_Hq.m_Graphics.Sign(LabelOfMission(EffectiveMissionNumber(mission)).sign))
            BlitFrameToBackBuffer(point.x - SIGN_SIZE / 2, point.y - SIGN_SIZE / 2, sign);
        // Three circles, each one pixel wider than the last, make one thick ring. It is drawn even
        // when the sign has no picture.
        for (int line = 0; line < 3; line++)
            DrawCircle16(point.x, point.y, radius + line, RgbToPixel16(AMBER));
    }
}

void MapPage::DrawOverview() const
{
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
            FillRect16(OVERVIEW.left + OVERVIEW_CELL * x, OVERVIEW.top + OVERVIEW_CELL * y, OVERVIEW_CELL,
                OVERVIEW_CELL, m_City.ColourOf({x, y}));
    if (m_Hq.IsBlinkOn())
        for (const int slot : ListJobs())
        {
            const CityCell cell = g_lpCampaign->m_Missions[slot].Cell();
            // One pixel more on each side makes the mark 4 by 4, so it stands out from the 2 by 2
            // cells. It has to follow the loop over the cells, which would paint over it.
            FillRect16(OVERVIEW.left + OVERVIEW_CELL * cell.x - 1, OVERVIEW.top + OVERVIEW_CELL * cell.y - 1,
                OVERVIEW_CELL + 2, OVERVIEW_CELL + 2, RgbToPixel16(AMBER));
        }
    const CityCorner corner = ShownCorner();
    // So many pixels of the city make one pixel of the overview; the outline drawn with it shows
    // which part of the city the window holds.
    constexpr int SCALE = CITY_CELL / OVERVIEW_CELL;
    m_Hq.m_Drawing.Outline(
        ScreenRect::Sized(OVERVIEW.left + corner.x / SCALE, OVERVIEW.top + corner.y / SCALE,
            HQ_WINDOW.Width() / SCALE, HQ_WINDOW.Height() / SCALE),
        m_Hq.m_Drawing.Pixel());
}

void MapPage::DrawCards() const
{
    constexpr int SLIDE = 12; // pixels a pass
    constexpr int32_t WHOLE_BAR = DAY;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const std::vector<int> jobs = ListJobs();
    for (int row = 0; row < std::ssize(jobs); row++)
    {
        const int slot = jobs[row];
        const CityMission& mission = g_lpCampaign->m_Missions[slot];
        const MissionLabel label = LabelOfMission(EffectiveMissionNumber(mission));
        ScreenRect place = CardPlace(row);
        // The cap keeps the product with SLIDE small, however long the card has been there.
        const int age = static_cast<int>(std::min(m_Hq.Pass() - m_CardPasses[slot], 100u));
        // A card slides in from the left edge of the screen, 12 pixels a pass, and has arrived
        // after 11 passes, when 12 * 11 = 132 exceeds its right edge. Pass 0 means that Update did
        // not see the job begin, as with those found on entering the page; such a card stands in
        // place at once.
        const int shift = m_CardPasses[slot] == 0 ? 0 : std::min(SLIDE * age - place.right, 0);
        place.left += shift;
        place.right += shift;
        drawing.Panel(place);
        if (slot == m_nJob ||
            place.Contains(CStrategicScreen::TakeMouse().x, CStrategicScreen::TakeMouse().y))
            drawing.Outline(place, drawing.Pixel());
        BlitFrameToBackBuffer(place.left + 1, place.top + 1, m_Hq.m_Graphics.Sign(label.sign));
        drawing.Text(place.left + 28, place.top + 2, label.name, drawing.m_Small);
        // A job without a deadline gets no bar, and the bar of an urgent one blinks. Its length is
        // given in thousandths of a day, so a quarter of a day left gives 250; the product is
        // taken in 64 bits so that it cannot overflow.
        if (mission.m_nDeadline != NEVER && (!IsUrgent(mission) || m_Hq.IsBlinkOn()))
            drawing.Bar(ScreenRect::Sized(place.left + 28, place.bottom - 7, 88, 5),
                static_cast<int>(int64_t{TimeLeft(mission)} * 1000 / WHOLE_BAR));
    }
}

void MapPage::DrawState() const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    for (int row = 0; row < std::ssize(SITE_ROWS); row++)
    {
        int count = 0;
        bool isAttacked = false;
        for (const CitySite& site : g_lpCampaign->m_Sites)
            // Command posts in reserve keep the city from being lost, but nobody knows where they are.
            if (site.m_nKind == SITE_ROWS[row].kind && (site.m_bActive || site.m_nKind == SITE_FCP))
            {
                count++;
                isAttacked |= IsAttacked(site);
            }
        const ScreenRect place = SiteRowPlace(row);
        drawing.Panel(place);
        // The panel is already drawn, so only the sign and the number of an attacked kind blink.
        if (isAttacked && !m_Hq.IsBlinkOn())
            continue;
        BlitFrameToBackBuffer(place.left + 5, place.top + 5, m_Hq.m_Graphics.Sign(SITE_ROWS[row].sign));
        drawing.Text(place.left + 40, place.top + 8, std::to_string(count), drawing.m_Plain);
    }
    constexpr ScreenRect COLUMN{HQ_STATE.left, HQ_STATE.right, 400, 499};
    constexpr int LABEL = 34;
    const int share = BroodShare();
    drawing.Panel(COLUMN);
    drawing.CentredText((COLUMN.left + COLUMN.right) / 2, COLUMN.top + 3, "Brood", drawing.m_Small);
    drawing.CentredText(
        (COLUMN.left + COLUMN.right) / 2, COLUMN.top + 17, std::to_string(share) + " %", drawing.m_Small);
    const int height = COLUMN.Height() - LABEL - 6;
    const ScreenRect bar =
        ScreenRect::Sized(COLUMN.left + 24, COLUMN.top + LABEL, COLUMN.Width() - 48, height);
    drawing.Outline(bar, drawing.Pixel(SkinDrawing::DARK));
    // The 2 taken off are the upper and lower lines of the outline, so 100 per cent fills exactly
    // the inside. The fill grows upwards from the bottom.
    const int full = share * (height - 2) / 100;
    FillRect16(bar.left + 1, bar.bottom - full, bar.Width() - 2, full, RgbToPixel16(110, 200, 80));
}
