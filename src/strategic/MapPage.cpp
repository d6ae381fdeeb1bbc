#include "strategic/MapPage.h"

#include "campaign/Brood.h"
#include "campaign/CityMissions.h"
#include "campaign/MissionParameters.h"
#include "campaign/OwnMissions.h"
#include "campaign/Stages.h"
#include "devices/DirectInput.h"
#include "display/ClipRect.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/PixelFormat.h"
#include "display/blit/Blends.h"
#include "interface/InterfaceSounds.h"
#include "services/GameFlags.h"
#include "strategic/CityView.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <utility>

namespace
{

constexpr SoundEffectId NEW_JOB = 189;
constexpr InterfaceColour AMBER{255, 176, 32};
constexpr int SIGN_SIZE = 24;

constexpr int OVERVIEW_CELL = 2;
constexpr ScreenRect OVERVIEW =
    ScreenRect::Sized(20, 100, CITY_WIDTH* OVERVIEW_CELL, CITY_HEIGHT* OVERVIEW_CELL);

struct SiteRow
{
    CitySiteKind kind;
    MapSign sign;
    std::string_view name;
};
constexpr SiteRow SITE_ROWS[] = {
    {SITE_HQ, SIGN_HQ, "Headquarters. Without one the city is lost."},
    {SITE_LAB, SIGN_LAB, "Laboratories. Without one the city is lost."},
    {SITE_FCP, SIGN_POST, "Command posts, from which the squad sets out."},
    {SITE_UPLINK, SIGN_UPLINK, "The uplink. Without it the city is lost."},
    {SITE_FUNDING, SIGN_FUNDING, "Friends who pay for more equipment."},
};
constexpr ScreenRect SiteRowPlace(int row)
{
    return ScreenRect::Sized(HQ_STATE.left, 200 + 36 * row, HQ_STATE.Width(), 34);
}

ScreenRect CardPlace(int row)
{
    return ScreenRect::Sized(HQ_CHOICES.left, 172 + 28 * row, 120, 26);
}

// The last battle waits in the slot of the player's own missions.
bool IsJob(int slot)
{
    const CityMission& mission = g_lpCampaign->m_Missions[slot];
    return HasStarted(mission) && (slot != CCampaign::OWN_MISSION || mission.m_nMission == LAST_BATTLE);
}

std::vector<int> ListJobs() // the most urgent first
{
    std::vector<int> slots;
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
        if (IsJob(slot))
            slots.push_back(slot);
    std::ranges::stable_sort(slots, {}, [](int slot) { return g_lpCampaign->m_Missions[slot].m_nDeadline; });
    return slots;
}

bool IsAttacked(const CitySite& site)
{
    const int slot = g_lpCampaign->FindMissionAt(site.Cell());
    return slot != -1 && IsJob(slot);
}

int32_t TimeLeft(const CityMission& mission)
{
    return mission.m_nDeadline - g_lpGameState->m_nStrategicClock;
}

bool IsUrgent(const CityMission& mission)
{
    constexpr int32_t SHORT = 3 * HOUR;
    return TimeLeft(mission) < SHORT;
}

std::string JobText(const CityMission& mission)
{
    std::string text(LabelOfMission(EffectiveMissionNumber(mission)).name);
    if (mission.m_nDeadline != NEVER)
        text += ", " + std::to_string(TimeLeft(mission) / HOUR) + " hours left";
    return text + "\rClick: see what it is about and choose who goes.";
}

bool IsLair(CityCell cell)
{
    const int32_t state = g_lpCampaign->m_BroodGrid[cell];
    return state >= LAIR_GROWN && state <= LAIR_MATURE;
}

bool IsSourceOfKnownAttack(CityCell cell)
{
    return std::ranges::any_of(g_lpCampaign->m_Attacks, [cell](const BroodAttack& attack)
        { return attack.m_nActive == ATTACK_KNOWN && attack.Source() == cell; });
}

// Something of the brood that the player can see and may want to set out for.
bool IsTarget(CityCell cell)
{
    const bool isKnownHive = std::ranges::any_of(g_lpCampaign->m_Hives, [cell](const HiveObjective& hive)
        { return hive.m_nActive == HIVE_KNOWN && !hive.m_bDone && hive.Cell() == cell; });
    return isKnownHive || IsLair(cell) || IsSourceOfKnownAttack(cell);
}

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
    return brood * 100 / std::max(brood + open, 1);
}

// Half of the picture and half of the colour.
void Tint(const PixelView& place, uint16_t colour)
{
    for (int row = 0; row < place.height; row++)
        for (int column = 0; column < place.width; column++)
        {
            uint16_t& pixel = *place.At(column, row);
            pixel = HalfOf<Pixel565, uint16_t>(pixel) + HalfOf<Pixel565, uint16_t>(colour);
        }
}

uint16_t PixelOf(InterfaceColour colour)
{
    return RgbToPixel16(colour.red, colour.green, colour.blue);
}

} // namespace

MapPage::MapPage(CStrategicScreen& hq) : HqPage(hq), m_Panel(hq) {}

HqPoint MapPage::PointOf(CityCell cell)
{
    const CityCorner corner = ShownCorner();
    return {HQ_WINDOW.left + CITY_CELL * cell.x + CITY_CELL / 2 - corner.x,
        HQ_WINDOW.top + CITY_CELL * cell.y + CITY_CELL / 2 - corner.y};
}

void MapPage::Enter()
{
    const bool isFirst = m_Hq.Pass() == 0;
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
        m_KnownStarts[slot] = IsJob(slot) ? g_lpCampaign->m_Missions[slot].m_nStart : -1;
    const int left = m_Hq.m_Entry.leftMission;
    if (isFirst && left != -1 && !g_lpCampaign->m_Missions[left].IsFree())
    {
        CentreCity(g_lpCampaign->m_Missions[left].Cell());
        m_nJob = left;
        m_Panel.Open(left, m_Hq.m_Entry.squad);
    }
    else if (!ListJobs().empty())
        ShowNextJob();
    else if (isFirst)
        ShowNextSite(SITE_FCP);
}

void MapPage::Leave()
{
    m_Panel.Close();
}

// --- What the player does

void MapPage::Update(const HqMouse& mouse)
{
    NoteNewJobs();
    if (m_Panel.IsOpen())
    {
        if (mouse.IsOver(m_Panel.Place()) || !mouse.leftPressed)
            return m_Panel.Update(mouse);
        m_Panel.Close(); // a click beside it goes on as usual
    }
    MoveView(mouse);
    ClickOverview(mouse);

    const std::vector<int> jobs = ListJobs();
    if (!jobs.empty() && g_pDirectInput->WasKeyStruck(SCAN_RETURN))
    {
        // The news and the Tab key lead to a job: it is the one that is meant.
        const auto centred = std::ranges::find_if(
            jobs, [](int slot) { return IsCentred(g_lpCampaign->m_Missions[slot].Cell()); });
        return OpenJob(centred == jobs.end() ? jobs.front() : *centred);
    }
    if (!mouse.leftPressed)
        return;
    for (int row = 0; row < std::ssize(jobs); row++)
        if (mouse.IsOver(CardPlace(row)))
            return OpenJob(jobs[row]);
    for (int row = 0; row < std::ssize(SITE_ROWS); row++)
        if (mouse.IsOver(SiteRowPlace(row)))
            return ShowNextSite(SITE_ROWS[row].kind);
    if (!mouse.IsOver(HQ_WINDOW))
        return;
    for (const int slot : jobs)
    {
        const HqPoint point = PointOf(g_lpCampaign->m_Missions[slot].Cell());
        if (std::max(std::abs(point.x - mouse.x), std::abs(point.y - mouse.y)) <= SIGN_SIZE)
            return OpenJob(slot);
    }
    const CityCorner corner = ShownCorner();
    ClickMap({(mouse.x - HQ_WINDOW.left + corner.x) / CITY_CELL,
        (mouse.y - HQ_WINDOW.top + corner.y) / CITY_CELL});
    if (!m_Panel.IsOpen())
    {
        m_bDragging = true;
        m_DragPoint = {mouse.x, mouse.y};
    }
}

void MapPage::ClickMap(CityCell cell)
{
    if (!IsTarget(cell))
        return;
    if (g_lpCampaign->m_Missions[CCampaign::OWN_MISSION].m_nMission == LAST_BATTLE)
        return m_Hq.Refuse("The Mind comes first: its nest cannot wait.");
    if (!OfferOwnMission(cell))
        return m_Hq.Refuse("A nest. We do not know yet how to destroy it.\rHold our sites until we do.");
    OpenJob(CCampaign::OWN_MISSION);
}

void MapPage::OpenJob(int slot)
{
    PlayClick();
    m_nJob = slot;
    CentreCity(g_lpCampaign->m_Missions[slot].Cell());
    m_Panel.Open(slot);
}

void MapPage::ShowNextJob()
{
    const std::vector<int> jobs = ListJobs();
    const auto present = std::ranges::find(jobs, m_nJob);
    const bool isLast = present == jobs.end() || present + 1 == jobs.end();
    m_nJob = isLast ? jobs.front() : *(present + 1);
    CentreCity(g_lpCampaign->m_Missions[m_nJob].Cell());
}

void MapPage::ShowNextSite(CitySiteKind kind)
{
    for (int i = 1; i <= CCampaign::SITES; i++)
    {
        const int number = (m_nSite + i + CCampaign::SITES) % CCampaign::SITES;
        const CitySite& site = g_lpCampaign->m_Sites[number];
        if (site.m_nKind != kind || !site.m_bActive)
            continue;
        m_nSite = number;
        return CentreCity(site.Cell());
    }
}

void MapPage::Press(HqAction action, const HqMouse& /*mouse*/)
{
    m_Panel.Close();
    if (action == HqAction::NextJob)
        ShowNextJob();
    else
        ShowNextSite(SITE_FCP);
}

bool MapPage::CanPress(HqAction action) const
{
    return action != HqAction::NextJob || !ListJobs().empty();
}

void MapPage::MoveView(const HqMouse& mouse)
{
    constexpr int STEP = 16;
    const CDirectInput& input = *g_pDirectInput;
    const CityCorner corner = ShownCorner();
    const bool isPointing = g_bApplicationActive && !m_bInOverview;
    const auto isAsked = [&](int key, bool isAtEdge)
    { return input.IsKeyDown(key) || (isPointing && isAtEdge); };
    int x = corner.x;
    int y = corner.y;
    x += STEP * (isAsked(SCAN_RIGHT, mouse.x >= 799) - isAsked(SCAN_LEFT, mouse.x <= 0));
    y += STEP * (isAsked(SCAN_DOWN, mouse.y >= 599) - isAsked(SCAN_UP, mouse.y <= 0));
    m_bDragging = m_bDragging && mouse.leftHeld;
    if (m_bDragging)
    {
        x -= mouse.x - m_DragPoint.x;
        y -= mouse.y - m_DragPoint.y;
        m_DragPoint = {mouse.x, mouse.y};
    }
    if (x == corner.x && y == corner.y)
        return;
    g_lpCampaign->m_nScrollX = x;
    g_lpCampaign->m_nScrollY = y;
    const CityCorner moved = ShownCorner();
    g_lpCampaign->m_nScrollX = moved.x;
    g_lpCampaign->m_nScrollY = moved.y;
}

void MapPage::ClickOverview(const HqMouse& mouse)
{
    if (mouse.leftPressed && mouse.IsOver(OVERVIEW))
        m_bInOverview = true;
    m_bInOverview = m_bInOverview && mouse.leftHeld;
    if (m_bInOverview)
        CentreCity({(std::clamp(mouse.x, OVERVIEW.left, OVERVIEW.right) - OVERVIEW.left) / OVERVIEW_CELL,
            (std::clamp(mouse.y, OVERVIEW.top, OVERVIEW.bottom) - OVERVIEW.top) / OVERVIEW_CELL});
}

void MapPage::NoteNewJobs()
{
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
    {
        const int32_t start = IsJob(slot) ? g_lpCampaign->m_Missions[slot].m_nStart : -1;
        if (std::exchange(m_KnownStarts[slot], start) == start || start == -1)
            continue;
        m_CardPasses[slot] = m_Hq.Pass();
        m_Hq.m_Sounds.Play(NEW_JOB);
    }
}

std::string MapPage::Describe(int x, int y) const
{
    if (m_Panel.IsOpen() && m_Panel.Place().Contains(x, y))
        return m_Panel.Describe(x, y);
    const std::vector<int> jobs = ListJobs();
    for (int row = 0; row < std::ssize(jobs); row++)
        if (CardPlace(row).Contains(x, y))
            return JobText(g_lpCampaign->m_Missions[jobs[row]]);
    for (int row = 0; row < std::ssize(SITE_ROWS); row++)
        if (SiteRowPlace(row).Contains(x, y))
            return std::string(SITE_ROWS[row].name) + "\rClick: go there.";
    if (OVERVIEW.Contains(x, y))
        return "The whole city. Click: go there.";
    if (HQ_WINDOW.Contains(x, y))
    {
        const CityCorner corner = ShownCorner();
        const CityCell cell{
            (x - HQ_WINDOW.left + corner.x) / CITY_CELL, (y - HQ_WINDOW.top + corner.y) / CITY_CELL};
        if (const int slot = g_lpCampaign->FindMissionAt(cell); slot != -1 && IsJob(slot))
            return JobText(g_lpCampaign->m_Missions[slot]);
        if (IsTarget(cell))
            return "A nest of the brood.\rClick: set out against it.";
        for (const CitySite& site : g_lpCampaign->m_Sites)
            if (site.m_bActive && site.Cell() == cell)
                for (const SiteRow& row : SITE_ROWS)
                    if (row.kind == site.m_nKind)
                        return std::string(row.name);
    }
    if (jobs.empty())
        return "All is quiet. Let time pass faster with the plus key until somebody calls.";
    return "Somebody needs help: click on a blinking ring or on its card.\rDrag the city to look around.";
}

// --- The picture

void MapPage::Draw() const
{
    constexpr unsigned FLASH_PASSES = 40;

    if (std::exchange(g_OutdatedViews.map, false) || m_nCityPass == 0)
    {
        m_City.DrawCityMap(m_Hq.m_Graphics, m_Hq.m_nSkin);
        m_nCityPass = m_Hq.Pass();
    }
    const CityCorner corner = ShownCorner();
    {
        const SurfaceLock screen;
        const PixelView window =
            screen.Part(HQ_WINDOW.left, HQ_WINDOW.top, HQ_WINDOW.Width(), HQ_WINDOW.Height());
        const PixelView city = m_City.View().Part(corner.x, corner.y, window.width, window.height);
        for (int row = 0; row < window.height; row++)
            std::copy_n(city.At(0, row), city.width, window.At(0, row));
        if (m_Hq.Pass() - m_nCityPass < FLASH_PASSES && m_Hq.IsBlinkOn())
            for (const CityCell cell : m_City.m_NewBrood)
                Tint(window.Part(
                         CITY_CELL * cell.x - corner.x, CITY_CELL * cell.y - corner.y, CITY_CELL, CITY_CELL),
                    RgbToPixel16(120, 220, 90));
    }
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
        if (attack.m_nActive != ATTACK_KNOWN)
            continue;
        const HqPoint from = PointOf(attack.Source());
        const HqPoint to = PointOf(attack.Target());
        const int length = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), 1});
        for (int at = static_cast<int>(m_Hq.Pass() % GAP); at < length; at += GAP)
            for (int i = 0; i < DOT * DOT; i++)
                PutPixel16(from.x + (to.x - from.x) * at / length + i % DOT - 1,
                    from.y + (to.y - from.y) * at / length + i / DOT - 1, PixelOf({255, 64, 48}));
        drawSign(attack.Source(), SIGN_NEST);
    }
    for (const HiveObjective& hive : g_lpCampaign->m_Hives)
        if (hive.m_nActive == HIVE_KNOWN && !hive.m_bDone)
            drawSign(hive.Cell(), SIGN_NEST);
    const bool isUplinkAttacked = std::ranges::any_of(g_lpCampaign->m_Sites, [](const CitySite& site)
        { return site.m_nKind == SITE_UPLINK && site.m_bActive && IsAttacked(site); });
    if (isUplinkAttacked)
        DrawStaticNoise(static_cast<NoiseColour>(m_Hq.m_nSkin), HQ_WINDOW.left, HQ_WINDOW.top,
            HQ_WINDOW.Width(), HQ_WINDOW.Height());
}

void MapPage::DrawJobs() const
{
    constexpr int WIDEST = 40;
    constexpr int NARROWEST = 18;
    constexpr int PASSES = 20; // a second
    const int radius = WIDEST - static_cast<int>(m_Hq.Pass() % PASSES) * (WIDEST - NARROWEST) / (PASSES - 1);
    for (const int slot : ListJobs())
    {
        const CityMission& mission = g_lpCampaign->m_Missions[slot];
        if (IsUrgent(mission) && !m_Hq.IsBlinkOn())
            continue;
        const HqPoint point = PointOf(mission.Cell());
        if (const SpriteFrame* const sign =
                m_Hq.m_Graphics.Sign(LabelOfMission(EffectiveMissionNumber(mission)).sign))
            BlitFrameToBackBuffer(point.x - SIGN_SIZE / 2, point.y - SIGN_SIZE / 2, sign);
        for (int line = 0; line < 3; line++)
            DrawCircle16(point.x, point.y, radius + line, PixelOf(AMBER));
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
            FillRect16(OVERVIEW.left + OVERVIEW_CELL * cell.x - 1, OVERVIEW.top + OVERVIEW_CELL * cell.y - 1,
                OVERVIEW_CELL + 2, OVERVIEW_CELL + 2, PixelOf(AMBER));
        }
    const CityCorner corner = ShownCorner();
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
        const int age = static_cast<int>(std::min(m_Hq.Pass() - m_CardPasses[slot], 100u));
        const int shift = m_CardPasses[slot] == 0 ? 0 : std::min(SLIDE * age - place.right, 0);
        place.left += shift;
        place.right += shift;
        drawing.Panel(place);
        if (slot == m_nJob ||
            place.Contains(CStrategicScreen::TakeMouse().x, CStrategicScreen::TakeMouse().y))
            drawing.Outline(place, drawing.Pixel());
        BlitFrameToBackBuffer(place.left + 1, place.top + 1, m_Hq.m_Graphics.Sign(label.sign));
        drawing.Text(place.left + 28, place.top + 2, label.name, drawing.m_Small);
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
            if (site.m_nKind == SITE_ROWS[row].kind && site.m_bActive)
            {
                count++;
                isAttacked |= IsAttacked(site);
            }
        const ScreenRect place = SiteRowPlace(row);
        drawing.Panel(place);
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
    const int full = share * (height - 2) / 100;
    FillRect16(bar.left + 1, bar.bottom - full, bar.Width() - 2, full, RgbToPixel16(110, 200, 80));
}
