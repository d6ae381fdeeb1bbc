/*
 * Shows the shrunken map with everything that is marked on it, and moves the camera to where the
 * player clicks. Soldiers reveal squares of it, kept as one bit per pixel for each zone in
 * g_lpLocation; a change only sets m_bChanged, and the next Paint rebuilds the large and the small
 * picture from those bits. The marks are painted anew each time on top of the ground. Places come
 * in as pixels of the full map and are divided by PixelsToOne, which like Place depends on whether
 * the map is large just now.
 */
#include "interface/OverviewMap.h"

#include "campaign/GameState.h"
#include "display/Drawing2D.h"
#include "display/Halving.h"
#include "display/PixelFormat.h"
#include "interface/MissionSigns.h"
#include "interface/OwnSoldiers.h"
#include "interface/ScoreBoard.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/GoalsLeft.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/weapons/WorldItems.h"
#include "network/ChatLines.h"
#include "platform/Clock.h"
#include "render/Sprite.h"

#include <algorithm>
#include <utility>

namespace
{

constexpr int WIDTH = COverview::WIDTH;
constexpr int DEPTH = COverview::DEPTH;
constexpr PanelBox SMALL{509, 365, WIDTH / 2, DEPTH / 2};
constexpr PanelBox LARGE{192, 128, WIDTH, DEPTH};
constexpr int SCALE = 10; // of the overview
constexpr uint16_t UNSEEN = 0;
// One step of red, three of green and one of blue: the least that a revealed pixel may have, so
// that it never equals UNSEEN.
constexpr uint16_t DARKEST = 0x0861;

// Team 0 has the system's colour; the others count from 1, so team 1 takes entry 0.
uint16_t PixelOfTeam(int team)
{
    return RgbToPixel16(PLAYER_COLOURS[team == 0 ? SYSTEM_COLOUR : team - 1]);
}

ScreenPoint PlaceOf(const CellPoint& cell)
{
    return WorldToPlayfield(CellCentre(cell.x), CellCentre(cell.y), cell.z * LEVEL_HEIGHT);
}

// Opponents are known while somebody of the own team sees them.
bool IsKnown(int soldier)
{
    const SoldierRecord& record = Soldier(soldier);
    const int team = g_lpPlayerCharacter->m_nLocalTeam;
    // Comes before the question of teams, so an invisible soldier of the own team is unknown too.
    if (IsInvisible(record))
        return false;
    if (!g_lpGameState->IsTeamGame() || record.Team == team)
        return true;
    const auto soldiers = Soldiers();
    for (int other = 0; other < std::ssize(soldiers); other++)
        if (soldiers[other].Team == team && CMonster::SoldierListHasCreature(SOLDIER_ID + other, soldier))
            return true;
    return false;
}

// A bit for each pixel of the overview. Lengths may come from a damaged game.
std::vector<uint32_t>& SeenOfZone()
{
    std::vector<std::vector<uint32_t>>& zones = g_lpLocation->m_SeenByZone;
    // Both lengths are set on every call, so indexing below stays in range. Bits already there are
    // kept, and added words are 0, that is unseen. One zone takes 256 * 224 / 32 = 1792 words.
    zones.resize(g_lpLevel->m_Zones.size());
    std::vector<uint32_t>& seen = zones[g_lpLevel->m_nZone];
    seen.resize(WIDTH * DEPTH / 32);
    return seen;
}
bool IsSeenPixel(const std::vector<uint32_t>& seen, size_t pixel)
{
    // Pixel (10, 2) is number 2 * 256 + 10 = 522, which is bit 10 of word 16. RevealAround sets
    // bits by the same reckoning.
    return (seen[pixel / 32] >> pixel % 32 & 1) != 0;
}

PixelView ViewOf(std::vector<uint16_t>& pixels, int width, int height)
{
    return {pixels.data(), width, height, 2 * width};
}

} // namespace

// m_Small takes its length from m_Picture, so m_Picture must stay declared before it in the class.
// Half the width and half the depth make a quarter: 57344 pixels become 14336.
COverviewMap::COverviewMap(
    const CPanelStyle& style, CCamera& camera, COverview& overview, CLargeView& largeView)
    : m_Style(style), m_Camera(camera), m_Overview(overview), m_LargeView(largeView),
      m_Picture(size_t{WIDTH} * DEPTH), m_Small(m_Picture.size() / 4)
{
}

// Needs the level's m_nZone to name the new zone already, as the revealed bits are looked up by
// it. The picture is marked as changed even if nobody stands here, because it still shows the zone
// before. Caches are looked up once here, and only for survival games; otherwise the list stays
// empty.
void COverviewMap::EnterZone()
{
    m_bChanged = true;
    m_Caches.clear();
    if (IsSurvivalGame(g_lpGameState->m_nMission))
        m_Caches = g_lpLocation->FindCaches();
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if (IsHere(soldiers[soldier]))
            RevealAround(soldier);
}

// Reveals a square of 80 overview pixels, or 800 of the map, with the soldier in its middle. The
// edges are clamped, so near the border it is cut off: a soldier at x = 300 reveals columns 0 to
// 69, not -10 to 69. The upper limits are exclusive.
void COverviewMap::RevealAround(int soldier)
{
    constexpr int SIDE = 80;
    const ScreenPoint at = m_Camera.PlaceOnPicture(soldier);
    const int left = std::clamp(at.x / SCALE - SIDE / 2, 0, WIDTH);
    const int right = std::clamp(at.x / SCALE + SIDE / 2, 0, WIDTH);
    const int top = std::clamp(at.y / SCALE - SIDE / 2, 0, DEPTH);
    const int bottom = std::clamp(at.y / SCALE + SIDE / 2, 0, DEPTH);
    std::vector<uint32_t>& seen = SeenOfZone();
    for (int y = top; y < bottom; y++)
        for (int pixel = y * WIDTH + left; pixel < y * WIDTH + right; pixel++)
            seen[pixel / 32] |= 1U << pixel % 32;
    m_bChanged = true;
}

bool COverviewMap::IsSeen(const ScreenPoint& at) const
{
    const int x = at.x / SCALE, y = at.y / SCALE;
    // The range is tested before the bit is read: a column beyond the right edge would otherwise
    // fall into the next row, and a row beyond the last one outside the vector.
    return x >= 0 && x < WIDTH && y >= 0 && y < DEPTH && IsSeenPixel(SeenOfZone(), size_t(y) * WIDTH + x);
}

// m_bLarge may stay set while a later large view covers the map; until that view is gone the map
// counts as small, for painting and mouse alike.
bool COverviewMap::IsLarge() const
{
    return m_bLarge && m_LargeView.OpenedAt() <= m_nOpenedAt;
}

void COverviewMap::ToggleSize()
{
    // Asks IsLarge rather than m_bLarge, so a covered large map comes to the front instead of
    // closing. Opened at 1000 and covered at 2000, it is large again when toggled at 3000, as the
    // new time is the later one.
    m_bLarge = !IsLarge();
    m_nOpenedAt = Platform::Milliseconds();
}

PanelBox COverviewMap::Place() const
{
    return IsLarge() ? LARGE : SMALL;
}

// The small picture is half of the overview, so one of its pixels stands for 20 of the map, and
// one of the large picture for 10.
int COverviewMap::PixelsToOne() const
{
    return IsLarge() ? SCALE : 2 * SCALE;
}

// --- The mouse.

void COverviewMap::HandleMouse(const MousePass& mouse)
{
    // Held counts as well as pressed, so the camera follows while the mouse is dragged.
    if (((mouse.held | mouse.pressed) & LEFT_BUTTON) == 0)
        return;
    const PanelBox place = Place();
    // Dragging may leave the box, hence the clamp. On the small map the mouse at (573, 421) is
    // (64, 56) within it, and the camera looks at (1280, 1120).
    const int x = std::clamp(mouse.at.x - place.x, 0, place.width);
    const int y = std::clamp(mouse.at.y - place.y, 0, place.height);
    m_Camera.LookAt({x * PixelsToOne(), y * PixelsToOne()});
    m_LargeView.Close(); // that place is not in it
}

std::string COverviewMap::Tip(const ScreenPoint& /*point*/) const
{
    return IsLarge() ? "Click: show that place (N: small map)" : "Click: show that place (N: large map)";
}

// The scores, or the time that is left, stand above the small map.
ScreenPoint COverviewMap::TipPlace(const ScreenPoint& mouse) const
{
    if (IsLarge())
        return {mouse.x, Place().y};
    if (g_lpGameState->IsTeamGame())
        return {mouse.x, GetTopOfScores()};
    return {mouse.x, g_lpLocation->m_bTimeLimitArmed ? TIME_LIMIT_BOX.y : Place().y};
}

std::optional<ScreenPoint> COverviewMap::Find(std::string_view button) const
{
    const PanelBox place = Place();
    if (button != "overview")
        return {};
    return ScreenPoint{place.x + place.width / 2, place.y + place.height / 2};
}

bool COverviewMap::Close()
{
    // Clears the wish itself, so a map covered by a later view is closed too; true means that
    // there was something to close.
    return std::exchange(m_bLarge, false);
}

// --- Pictures.

void COverviewMap::Paint()
{
    // The ground overwrites the whole place, so it has to come first; of the marks, those painted
    // later lie on top.
    PaintGround();
    PaintExits();
    PaintUnits();
    PaintTeamGoals();
}

void COverviewMap::PaintGround()
{
    // Filtering and halving the whole picture is done only after a change. Whoever alters the seen
    // bits or the overview must see to it that m_bChanged is set, or the old picture stays.
    if (std::exchange(m_bChanged, false))
    {
        const PixelView ground = m_Overview.Picture();
        const std::vector<uint32_t>& seen = SeenOfZone();
        // The larger of the two packed values is taken, so a black but revealed pixel becomes
        // DARKEST and is painted, while 0 is left to mean unseen.
        for (size_t i = 0; i < m_Picture.size(); i++)
            m_Picture[i] = IsSeenPixel(seen, i) ? std::max(ground.pixels[i], DARKEST) : UNSEEN;
        HalvePicture(ViewOf(m_Picture, WIDTH, DEPTH), ViewOf(m_Small, WIDTH / 2, DEPTH / 2));
    }
    const PanelBox place = Place();
    const std::vector<uint16_t>& picture = IsLarge() ? m_Picture : m_Small;
    const PixelView screen = BackBuffer().Part(place.x, place.y, place.width, place.height);
    if (IsLarge())
        FillRect16(place.x, place.y, place.width, place.height, UNSEEN); // other windows may lie behind it
    else
        m_Style.Glass(place);
    // Unseen pixels are skipped, which leaves the glass of the small map or the black of the large
    // one. The picture's rows are place.width long, so the index counts by that and not by the
    // view's width.
    for (int y = 0; y < screen.height; y++)
        for (int x = 0; x < screen.width; x++)
            if (const uint16_t pixel = picture[size_t(y) * place.width + x]; pixel != UNSEEN)
                *screen.At(x, y) = pixel;
    // One pixel outside on each side, so that the line hides nothing of the map.
    m_Style.Outline({place.x - 1, place.y - 1, place.width + 2, place.height + 2});
}

// Centres a square on a place of the full map. It is pushed inwards where it would stick out: with
// size 4 on the large map, x = 2559 gives 253 and is clamped to 252. Places off the map therefore
// show at its edge, and callers who don't want that ask IsSeen first.
void COverviewMap::Mark(const ScreenPoint& at, uint16_t pixel, int size) const
{
    const PanelBox place = Place();
    const int x = std::clamp(at.x / PixelsToOne() - size / 2, 0, place.width - size);
    const int y = std::clamp(at.y / PixelsToOne() - size / 2, 0, place.height - size);
    FillRect16(place.x + x, place.y + y, size, size, pixel);
}

// Arrows, as on the ground before them. Nobody should search twice for the way on.
void COverviewMap::PaintExits() const
{
    const PanelBox place = Place();
    const int rows = IsLarge() ? 5 : 4;
    for (const CellPoint& exit : FindExitsOfZone())
    {
        const ScreenPoint at = PlaceOf(exit);
        if (!IsSeen(at))
            continue;
        // The lowest row with its rim reaches as many pixels to each side as there are rows. With
        // 5 rows on the large map, x stays within 5 to 250, so the arrow covers 0 to 255 at most.
        const int x = place.x + std::clamp(at.x / PixelsToOne(), rows, place.width - rows - 1);
        const int y = place.y + std::clamp(at.y / PixelsToOne() - rows / 2, 0, place.height - rows);
        for (int row = 0; row < rows; row++)
        {
            // Each row is first laid a pixel wider on both sides in dark, then in colour, which
            // leaves a rim. Widths of 1, 3, 5 and so on make the arrow point upwards.
            FillRect16(x - row - 1, y + row, 2 * row + 3, 1, DARKEST);
            FillRect16(x - row, y + row, 2 * row + 1, 1, m_Style.Pixel(CPanelStyle::FAIR));
        }
    }
}

void COverviewMap::PaintFinds(int size) const
{
    const auto mark = [&](const CellPoint& cell, CPanelStyle::Shade shade)
    { Mark(PlaceOf(cell), m_Style.Pixel(shade), size); };
    // Caches that were emptied, until they fill again.
    for (const MapMarker& marker : g_lpLocation->m_MapMarkers)
        mark(marker.cell, CPanelStyle::GREY);
    // The list dates from entering the zone, so the cell is asked again each time: a cache that
    // has changed its type since then loses this mark.
    for (const CellPoint& cache : m_Caches)
        if (g_lpZoneMap->grid.GetCellType(cache.x, cache.y, cache.z) == CELL_CACHE)
            mark(cache, CPanelStyle::FAIR);
    // Neither these items nor the caches are tested with IsSeen; they show on ground that nobody
    // has revealed yet.
    if (IsSurvivalGame(g_lpGameState->m_nMission))
        for (const ItemRecord& item : g_lpWorldItems->m_Items)
            if (item.ItemState == ITEM_LYING)
                mark(item.cell, CPanelStyle::WHITE);
}

// Paints from the least to the most important, since later marks cover earlier ones: creatures,
// finds, goals, soldiers, and last the frame of what the screen shows.
void COverviewMap::PaintUnits() const
{
    const PanelBox place = Place();
    const int size = IsLarge() ? 4 : 3;
    for (int number = 0; number < std::ssize(g_lpMonster->m_Records); number++)
    {
        const MonsterRecord& creature = g_lpMonster->m_Records[number];
        const SpriteSlot& sprite = g_lpSprite->Slot(creature.hSprite);
        const ScreenPoint at = WorldToPlayfield(g_lpSprite->GetPosition(creature.hSprite));
        // A living creature shows only with a visible sprite and on revealed ground.
        if (!creature.InUse || !creature.Alive || sprite.visibility == 0 || !IsSeen(at))
            continue;
        const bool isAlly = g_lpMonster->IsAlliedCreature(number, false);
        Mark(at,
            m_Style.Pixel(isAlly                                                  ? CPanelStyle::GOOD
                          : sprite.spriteClass == EVENT_CLASS_CREATURE_UNCREDITED ? CPanelStyle::GREY
                                                                                  : CPanelStyle::ALARM),
            size);
    }
    // A pixel smaller than the units, while blinking marks are a pixel larger.
    PaintFinds(size - 1);

    constexpr uint32_t BLINK = 400; // milliseconds
    // All blinking marks share the clock and flash together: at 1000 ms 1000 / 400 = 2 is even and
    // they show, at 1300 ms it is 3 and they don't.
    const bool isShown = Platform::Milliseconds() / BLINK % 2 == 0;
    const auto blink = [&](const ScreenPoint& at)
    {
        if (isShown)
            Mark(at, m_Style.Pixel(CPanelStyle::WHITE), size + 1);
    };
    // Goals blink on unrevealed ground too, to show the way.
    for (const WorldPoint& goal : FindGoalsLeft())
        blink(WorldToPlayfield(goal));

    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    // The first branch that fits decides the mark. The squad's own soldiers need no test for
    // revealed ground; allies must be known to the team; a companion blinks until the goal is met,
    // and needs a sprite because his place is read from it.
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if (const SoldierRecord& record = soldiers[soldier]; IsHere(record))
            Mark(m_Camera.PlaceOnPicture(soldier),
                record.Selected               ? m_Style.Pixel(CPanelStyle::WHITE)
                : g_lpGameState->IsTeamGame() ? RgbToPixel16(ColourOf(record))
                                              : m_Style.Pixel(CPanelStyle::GOOD),
                size);
        else if (record.SoldierKind == SOLDIER_ALLY && record.IsInPlay() && IsKnown(soldier))
            Mark(m_Camera.PlaceOnPicture(soldier), RgbToPixel16(ColourOf(record)), size);
        else if (record.SoldierKind == SOLDIER_COMPANION && !record.Dead && !Progress().isMet &&
                 record.hSprite != -1)
            // Who waits in a house would be looked for in all of them.
            if (const ScreenPoint at = WorldToPlayfield(g_lpSprite->GetPosition(record.hSprite)); IsSeen(at))
                blink(at);

    const ScreenPoint corner = m_Camera.Corner();
    // The screen's size in pixels of this map: a width of 640 makes 32 on the small map and 64 on
    // the large one. It must not exceed the map's own size, or the clamps below would get an upper
    // limit under 0.
    const int width = g_lpDirectDraw->GetWidth() / PixelsToOne();
    const int height = g_lpDirectDraw->GetHeight() / PixelsToOne();
    m_Style.Outline(
        {place.x + std::clamp(corner.x / PixelsToOne(), 0, place.width - width),
            place.y + std::clamp(corner.y / PixelsToOne(), 0, place.height - height), width, height},
        CPanelStyle::WHITE);
}

void COverviewMap::PaintTeamGoals() const
{
    const PanelBox place = Place();
    const int size = IsLarge() ? 12 : 7;
    // A hollow square of four lines, so that a unit's mark within it can still be seen. Like Mark,
    // it is pushed inwards at the edges.
    const auto frame = [&](const CellPoint& cell, int team)
    {
        const ScreenPoint at = PlaceOf(cell);
        const int x = place.x + std::clamp(at.x / PixelsToOne() - size / 2, 0, place.width - size);
        const int y = place.y + std::clamp(at.y / PixelsToOne() - size / 2, 0, place.height - size);
        const uint16_t pixel = PixelOfTeam(team);
        FillRect16(x, y, size, 1, pixel);
        FillRect16(x, y + size - 1, size, 1, pixel);
        FillRect16(x, y, 1, size, pixel);
        FillRect16(x + size - 1, y, 1, size, pixel);
    };
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (const SoldierRecord& record = Soldiers()[soldier]; IsRunner(record) && record.IsInPlay())
            frame(g_lpPlayerCharacter->Cell(soldier), record.Team);
    const TeamBattle& teams = g_lpObjective->m_Teams;
    for (const TeamBattle::Base& base : teams.m_Bases)
        frame(base.cell, base.team);
    for (const TeamBattle::Post& post : teams.m_Posts)
    {
        frame(post.plate, post.team);
        // Four pixels less than the frame leaves a gap of one on each side: 8 within 12 on the
        // large map, 3 within 7 on the small one.
        Mark(PlaceOf(post.plate), PixelOfTeam(post.team), size - 4);
    }
    for (const TeamBattle::Flag& flag : teams.m_Flags)
    {
        const ScreenPoint foot = PlaceOf(g_lpSprite->GetCell(flag.sprite));
        const int x = place.x + std::clamp(foot.x / PixelsToOne(), 0, place.width - size);
        // The foot of the pole marks the place, so the flag rises from there by its size instead
        // of being centred.
        const int y = place.y + std::clamp(foot.y / PixelsToOne() - size, 0, place.height - size);
        // Dark backing first, a pixel beyond the cloth on each side: for size 12 the cloth is 10 x
        // 7 and the backing 13 x 9, with the pole in the column between.
        FillRect16(x - 1, y - 1, size + 1, size / 2 + 3, DARKEST);
        FillRect16(x, y, 1, size + 1, m_Style.Pixel(CPanelStyle::WHITE));
        FillRect16(x + 1, y, size - 2, size / 2 + 1, PixelOfTeam(flag.team));
    }
}
