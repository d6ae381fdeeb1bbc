/*
 * Watches over up to four of the player's soldiers and turns clicks on their strips and windows
 * into selections, views and commands. The constructor ties windows to soldiers from the front, so
 * loops may stop at the first one whose soldier is -1. Once a turn the records are compared with
 * what a window remembers, which sets its alarm. Pictures are made apart from showing them:
 * PaintNextWindow draws one through the back buffer and keeps it, and Paint copies the kept ones
 * to the screen. Painting, tips and the mouse share the boxes of BoxOf, which depend on IsDown, so
 * that what is seen is also what is hit.
 */
#include "interface/SquadBar.h"

#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/Halving.h"
#include "display/PixelFormat.h"
#include "interface/InterfaceSounds.h"
#include "interface/MapView.h"
#include "interface/OwnSoldiers.h"
#include "mission/level/Level.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace
{

constexpr int STRIP_HEIGHT = 25;
constexpr int ARROW_WIDTH = 15;
constexpr int SECOND_ROW = 13;

// Nobody can follow it there.
bool IsInOtherZone(const SoldierRecord& soldier)
{
    return soldier.ZoneAtCreation != g_lpLevel->m_nZone;
}

} // namespace

CSquadBar::CSquadBar(const CPanelStyle& style, CCamera& camera, CMapViewInput& squad, CLargeView& largeView)
    : m_Style(style), m_Camera(camera), m_Squad(squad), m_LargeView(largeView)
{
    // Soldiers of other kinds are passed over, so a window's number isn't the soldier's index, and
    // everything here keeps the two apart.
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    int window = 0;
    for (int soldier = 0; soldier < std::ssize(soldiers) && window < WINDOWS; soldier++)
        if (soldiers[soldier].SoldierKind == SOLDIER_OWN)
        {
            m_Windows[window].soldier = soldier;
            // Whoever is dead or wounded at the start is remembered as such, or the first turn
            // would announce it as news.
            m_Windows[window].isDead = soldiers[soldier].Dead != 0;
            m_Windows[window].isWounded = soldiers[soldier].Wounded != 0;
            m_Windows[window++].picture.resize(size_t{CAMERA_FRAME_WIDTH} * CAMERA_FRAME_HEIGHT);
        }
}

// Sets the same wish as the arrow does, but leaves the time of opening alone. A soldier without a
// window changes nothing.
void CSquadBar::PullDown(int soldier, bool isDown)
{
    for (Window& window : m_Windows)
        if (window.soldier == soldier)
            window.isDown = isDown;
}

void CSquadBar::ShowBlast(const WorldPoint& blast)
{
    // The reach is a square: a blast 249 pixels off on both axes still disturbs the picture, one
    // 250 off on a single axis doesn't. A new blast starts the count again instead of adding to
    // it.
    constexpr int DISTURBED = 30, REACH = 250; // turns, pixels
    const ScreenPoint at = WorldToPlayfield(blast);
    for (Window& window : m_Windows)
    {
        if (window.soldier == -1)
            continue;
        const ScreenPoint soldier = m_Camera.PlaceOnPicture(window.soldier);
        if (std::abs(soldier.x - at.x) < REACH && std::abs(soldier.y - at.y) < REACH)
            window.noise = DISTURBED;
    }
}

// True in the turn in which it happens.
bool CSquadBar::TellOfFallOrWound(Window& window)
{
    const SoldierRecord& soldier = Soldier(window.soldier);
    // The old state is exchanged for the new one, so a death is news once. The wound below is kept
    // the same way, but must be worked out before its exchange, as it depends on the old value.
    const bool hasFallen = !std::exchange(window.isDead, soldier.Dead != 0) && soldier.Dead != 0;
    // One line is enough until he is whole again: medicine often helps for a moment only.
    const bool isWounded = window.isWounded && soldier.Dead == 0 && soldier.Health < soldier.MaxHealth
                               ? true
                               : soldier.Wounded != 0 && soldier.Health >= 0; // not while he falls
    // With 40 of 100 health he stays wounded here even if his record's mark is cleared, so a
    // second wound brings no second line. At 100 of 100 the record alone decides again.
    const bool isHit = !std::exchange(window.isWounded, isWounded) && isWounded;
    if (!hasFallen && !isHit)
        return false;
    // This leaves out the line only. The caller still hears of the death and raises the alarm.
    if (!hasFallen || !g_lpGameState->IsTeamGame()) // there everybody is told who shot him
        g_lpNetwork->SendChatText(
            CHAT_SYSTEM_LOCAL, soldier.ShortName + (hasFallen ? " has fallen." : " is badly wounded."));
    return true;
}

// Whoever merely sees an enemy is not in danger yet.
void CSquadBar::WatchForDanger()
{
    constexpr SoundEffectId DANGER = 118;
    constexpr int ALARM = 40, LONG_ALARM = 100, SILENCE = 200; // turns: two, five and ten seconds
    // The silence is shared by the four windows, so that several soldiers under fire don't talk
    // over each other.
    m_nSilence = std::max(m_nSilence - 1, 0);
    for (Window& window : m_Windows)
    {
        if (window.soldier == -1)
            continue;
        const SoldierRecord& soldier = Soldier(window.soldier);
        // The remembered health starts at 0, so the first turn can't mistake a soldier's normal
        // health for a loss. It has to be compared before the next line overwrites it.
        const bool isAttacked = soldier.TargetSpare != -1 || soldier.Health < window.health;
        window.health = soldier.Health;
        const bool isGone = !IsHere(soldier) && soldier.Dead == 0;
        // An attack lifts the alarm to at least 40 but doesn't shorten a longer one: 90 becomes
        // 89, while 10 becomes 40. Somebody who left alive stops blinking at once; for the dead
        // the count runs out.
        window.alarm = isGone ? 0 : std::max(window.alarm - 1, isAttacked && IsHere(soldier) ? ALARM : 0);
        // A fall or wound is spoken even during the silence and even if he is in sight. Other
        // danger is spoken when neither holds; the strip blinks in any case.
        if (TellOfFallOrWound(window))
            window.alarm = LONG_ALARM;
        else if (window.alarm == 0 || m_nSilence > 0 || m_Camera.IsInSight(window.soldier))
            continue;
        // Set inside the loop, so that the windows after this one are quiet in the same turn
        // already.
        m_nSilence = SILENCE;
        SpeakWord(DANGER);
    }
}

// --- Where everything is.

bool CSquadBar::IsDown(const Window& window) const
{
    // The wish to have it down outlives the large view and a stay in another zone, and the window
    // returns by itself afterwards. The wish is tested first, as a window without a soldier has
    // none and mustn't look one up.
    return window.isDown && !m_LargeView.IsOpen() && !IsInOtherZone(Soldier(window.soldier));
}

PanelBox CSquadBar::StripOf(int window) const
{
    // The strips begin at 5, 165, 325 and 485. An open window pushes its strip down by the height
    // of the picture.
    constexpr int LEFT = 5, STEP = 160;
    return {LEFT + STEP * window, IsDown(m_Windows[window]) ? CAMERA_FRAME_HEIGHT : 0, CAMERA_FRAME_WIDTH,
        STRIP_HEIGHT};
}

// A part that isn't there at the moment has an empty box. Find and PaintStrip test its width for
// that, so a new part that comes and goes should keep to it.
PanelBox CSquadBar::BoxOf(int window, Part part) const
{
    constexpr int EDGE = 3;
    const PanelBox strip = StripOf(window);
    const int right = strip.x + strip.width;
    const bool isDown = IsDown(m_Windows[window]);
    switch (part)
    {
    case Part::Strip:
        return strip;
    case Part::Arrow:
        return {right - ARROW_WIDTH, strip.y, ARROW_WIDTH, strip.height};
    case Part::Picture:
        return isDown ? PanelBox{strip.x, 0, CAMERA_FRAME_WIDTH, CAMERA_FRAME_HEIGHT} : PanelBox{};
    case Part::LargeView:
        // Inside the lower right corner of the picture, 3 pixels from its right edge and from the
        // strip.
        return isDown ? PanelBox{right - BUTTON_SIZE - EDGE, strip.y - BUTTON_SIZE - EDGE, BUTTON_SIZE,
                            BUTTON_SIZE}
                      : PanelBox{};
    case Part::LeaveVehicle:
        // Directly left of the arrow, so the two don't compete for a click.
        return IsInVehicle(Soldier(m_Windows[window].soldier))
                   ? PanelBox{right - ARROW_WIDTH - BUTTON_SIZE, strip.y, BUTTON_SIZE, BUTTON_SIZE}
                   : PanelBox{};
    case Part::None:
        break;
    }
    return {};
}

CSquadBar::Spot CSquadBar::FindSpot(const ScreenPoint& point) const
{
    // The order matters: the buttons lie on the picture or the strip and must be asked before
    // them, or the larger box would take their clicks.
    for (int window = 0; window < WINDOWS && m_Windows[window].soldier != -1; window++)
        for (const Part part : {Part::LargeView, Part::LeaveVehicle, Part::Arrow, Part::Picture, Part::Strip})
            if (BoxOf(window, part).Contains(point))
                return {window, part};
    return {};
}

bool CSquadBar::Contains(const ScreenPoint& point) const
{
    return FindSpot(point).part != Part::None;
}

uint32_t CSquadBar::OpenedAt() const
{
    // Stays 0 when no window is down. Pushing one in also sets its time, hence the test for those
    // that are down.
    uint32_t latest = 0;
    for (const Window& window : m_Windows)
        if (window.soldier != -1 && IsDown(window))
            latest = std::max(latest, window.openedAt);
    return latest;
}

int CSquadBar::SoldierAt(const ScreenPoint& point) const
{
    const int window = FindSpot(point).window;
    // The picture and the buttons count as the soldier too, not just his strip. A dragged item can
    // therefore be dropped on any of them.
    return window != -1 ? m_Windows[window].soldier : -1;
}

std::optional<ScreenPoint> CSquadBar::Find(std::string_view button) const
{
    // The names end in a blank and the number of the window from 1: "window 2" is the middle of
    // the second arrow. A large view button is found only while its window is down.
    constexpr std::pair<std::string_view, Part> NAMES[] = {
        {"soldier ", Part::Strip}, {"window ", Part::Arrow}, {"large view ", Part::LargeView}};
    for (const auto& [name, part] : NAMES)
        for (int window = 0; window < WINDOWS && m_Windows[window].soldier != -1; window++)
        {
            const PanelBox box = BoxOf(window, part);
            if (box.width > 0 && button == std::string(name) + std::to_string(window + 1))
                return ScreenPoint{box.x + box.width / 2, box.y + box.height / 2};
        }
    return {};
}

// --- The mouse.

void CSquadBar::HandleMouse(const MousePass& mouse)
{
    const auto [number, part] = FindSpot(mouse.at);
    // Only the left button acts here, and where the pointer is now counts, not where it was
    // pressed.
    if ((mouse.pressed & LEFT_BUTTON) == 0 || part == Part::None)
        return;
    // Past the test above the number is valid, since a part is found only together with its
    // window.
    Window& window = m_Windows[number];
    if (part == Part::Arrow)
    {
        // The large view covers the windows.
        window.isDown = !IsDown(window);
        // IsDown has to be asked before the large view closes. While that is open the answer is
        // no, so a click on the arrow brings the window out; asked afterwards, a window that was
        // down before would be pushed in instead.
        window.openedAt = Platform::Milliseconds();
        m_LargeView.Close();
    }
    else if (part == Part::LargeView)
        m_LargeView.Show(window.soldier);
    else if (part == Part::LeaveVehicle)
        g_lpNetwork->PostCommand(COMMAND_LEAVE_VEHICLE, {static_cast<uint16_t>(window.soldier)});
    else
    {
        // Strip and picture both end up here. The large view gives way to the map, where the
        // soldier is selected or visited.
        m_LargeView.Close();
        m_Squad.ClickUnit(window.soldier, true);
    }
}

std::string CSquadBar::Tip(const ScreenPoint& point) const
{
    const auto [number, part] = FindSpot(point);
    if (part == Part::None)
        return {};
    const SoldierRecord& soldier = Soldier(m_Windows[number].soldier);
    const std::string& name = soldier.ShortName;
    switch (part)
    {
    case Part::Arrow:
        return IsDown(m_Windows[number]) ? "Push the window in" : "See where " + name + " is";
    case Part::LargeView:
        return "Large view: give orders there";
    case Part::LeaveVehicle:
        return "Call " + name + " out of the vehicle";
    // For the strip and the picture. The absent are dealt with first, as neither selecting them
    // nor going there is on offer; the dead still have a place to look at.
    default:
        if (!soldier.Present && !soldier.Dead)
            return name + (IsInVehicle(soldier) ? " is in the vehicle" : " has gone ahead");
        return (soldier.Dead          ? "See where " + name + " fell"
                   : soldier.Selected ? "Go to " + name
                                      : TellSelection(soldier)) +
               " (F" + std::to_string(number + 1) + ")";
    }
}

ScreenPoint CSquadBar::TipPlace(const ScreenPoint& mouse) const
{
    constexpr int ROOM = 32; // for the tip, which stands above its place
    // Off the bar there is no window, and the first strip stands in so that the index stays valid.
    const PanelBox strip = StripOf(std::max(FindSpot(mouse).window, 0));
    // Measured from the lower edge of the strip, so the tip clears it whether the window is down
    // or not.
    return {mouse.x, strip.y + strip.height + ROOM};
}

// --- Pictures.

void CSquadBar::PaintNextWindow()
{
    // Done for every window, also those not painted this time, so that a disturbance lasts equally
    // long however many are open.
    for (Window& window : m_Windows)
        window.noise = std::max(window.noise - 1, 0);
    // Begins behind the window painted last and goes round at most once. If only the second is
    // down, the search passes the third, fourth and first and returns to it; if none is down, it
    // ends where it began and nothing is painted.
    int next = m_nLastPainted;
    do
        next = (next + 1) % WINDOWS;
    while (!IsDown(m_Windows[next]) && next != m_nLastPainted);
    m_nLastPainted = next;
    Window& window = m_Windows[next];
    if (!IsDown(window))
        return;

    // Twice the size in both directions is drawn and then halved, so the window shows four times
    // the area of its own pixels.
    constexpr int WIDTH = 2 * CAMERA_FRAME_WIDTH, DEPTH = 2 * CAMERA_FRAME_HEIGHT;
    const ScreenPoint soldier = m_Camera.PlaceOnPicture(window.soldier);
    // Near the edge of the map the part stops at the border, and the soldier is then off the
    // middle of the picture.
    const ScreenPoint corner = {std::clamp(soldier.x - WIDTH / 2, 0, PLAYFIELD_WIDTH - WIDTH),
        std::clamp(soldier.y - DEPTH / 2, 0, PLAYFIELD_DEPTH - DEPTH)};
    // Names and bars would not be legible at half their size.
    SpriteScene& scene = g_lpSprite->scene;
    // The scene is shared with the map itself, so both settings are put back right after drawing.
    // Otherwise the map would lose its names and its display mode.
    const bool showedNames = std::exchange(scene.showUnitNames, false);
    const int displayMode = std::exchange(scene.displayMode, 0);
    DrawMapPart({.camera = corner, .origin = {}}, WIDTH, DEPTH, m_Hits);
    scene.showUnitNames = showedNames;
    scene.displayMode = displayMode;
    // The picture is taken from the back buffer before the map is drawn over it, and kept until
    // this window's next turn.
    HalvePicture(BackBuffer(),
        {window.picture.data(), CAMERA_FRAME_WIDTH, CAMERA_FRAME_HEIGHT, 2 * CAMERA_FRAME_WIDTH});
}

void CSquadBar::Paint()
{
    for (int window = 0; window < WINDOWS && m_Windows[window].soldier != -1; window++)
    {
        if (IsDown(m_Windows[window]))
            PaintPicture(window);
        // The strip is drawn for every soldier, with or without a window.
        PaintStrip(window);
    }
}

void CSquadBar::PaintPicture(int number) const
{
    const Window& window = m_Windows[number];
    const PanelBox box = BoxOf(number, Part::Picture);
    // The box is empty unless the window is down, which Paint has checked.
    const PixelView screen = BackBuffer().Part(box.x, box.y, box.width, box.height);
    for (int y = 0; y < screen.height; y++)
        std::copy_n(&window.picture[size_t(y) * CAMERA_FRAME_WIDTH], screen.width, screen.At(0, y));
    constexpr int BLINDED = 20; // of the turns that a blast disturbs it
    // From 30 to 21 the picture is dark and full of static, from 20 to 1 there is only static. For
    // the dead it stays dark.
    const bool isLost = Soldier(window.soldier).Dead != 0 || window.noise > BLINDED;
    if (isLost)
        DarkenRect16(box.x, box.y, box.width, box.height);
    if (isLost || window.noise > 0)
        DrawStaticNoise(m_Style.Noise(), box.x, box.y, box.width, box.height);
    // Frame and button come after the static, so that they remain clear and usable on a lost
    // picture.
    BlitFrameToBackBuffer(box.x, box.y, m_Style.m_Pictures.CameraFrame());
    const PanelBox button = BoxOf(number, Part::LargeView);
    m_Style.Glass(button);
    m_Style.Outline(button);
    PaintSign(button, m_Style.m_Pictures.Button(ButtonSign::LargeView), "+");
}

void CSquadBar::PaintStrip(int number) const
{
    constexpr uint32_t BLINK = 8; // turns
    const Window& window = m_Windows[number];
    const SoldierRecord& soldier = Soldier(window.soldier);
    const PanelBox strip = StripOf(number);
    const bool isHere = IsHere(soldier);
    // Eight turns red, eight not: turn 20 gives 20 / 8 = 2, which is even and red, turn 12 gives 1
    // and is not.
    const bool isRed = window.alarm > 0 && g_nTickCounter / BLINK % 2 == 0;
    m_Style.Glass(strip);
    if (isRed)
        m_Style.RedGlass(strip);
    m_Style.Outline(strip, soldier.Selected && isHere ? CPanelStyle::WHITE : CPanelStyle::DARK);

    const int right = strip.x + strip.width - ARROW_WIDTH;
    m_Style.Text(strip.x + 3, strip.y, "F" + std::to_string(number + 1),
        isRed ? CPanelStyle::WHITE : CPanelStyle::BRIGHT);
    constexpr int NAME_LEFT = 23, NAME_WIDTH = 66;
    // Cut to leave room for the rounds at the right. The line through a dead man's name below
    // measures the cut name, so it ends with what is seen.
    const std::string_view name = m_Style.m_Font.Cut(soldier.ShortName, NAME_WIDTH);
    m_Style.Text(strip.x + NAME_LEFT, strip.y, name, isHere ? CPanelStyle::WHITE : CPanelStyle::GREY);
    if (soldier.Dead)
        m_Style.Fill({strip.x + NAME_LEFT - 1, strip.y + 7, m_Style.m_Font.GetTextWidth(name) + 2, 1},
            isRed ? CPanelStyle::WHITE : CPanelStyle::ALARM);
    if (isHere)
    {
        // A capacity of 0 means there is nothing to count, and the place stays empty. Otherwise
        // "12 +3" stands for 12 rounds loaded and 3 magazines.
        if (const GunState gun = LookAtGun(soldier); gun.capacity > 0)
            m_Style.TextEndingAt(right - 3, strip.y,
                std::to_string(gun.rounds) + " +" + std::to_string(gun.magazines),
                gun.rounds == 0 ? CPanelStyle::ALARM : CPanelStyle::WHITE);
        PaintSigns(number);
    }
    if (const PanelBox button = BoxOf(number, Part::LeaveVehicle); button.width > 0)
        PaintSign(button, m_Style.m_Pictures.Button(ButtonSign::LeaveVehicle), "<");
    const bool isDown = IsDown(window);
    PaintSign({right + 2, strip.y + (strip.height - STRIP_SIGN_SIZE) / 2, STRIP_SIGN_SIZE, STRIP_SIGN_SIZE},
        m_Style.m_Pictures.Strip(isDown ? StripSign::PushIn : StripSign::PullDown), isDown ? "^" : "v");
}

// Data sets without its picture show a letter.
void CSquadBar::PaintSign(const PanelBox& box, const SpriteFrame* sign, std::string_view letter) const
{
    if (sign)
        BlitFrameToBackBuffer(box.x, box.y, sign);
    else
        m_Style.Text(box.x + box.width / 2 - 3, box.y + box.height / 2 - 7, letter);
}

void CSquadBar::PaintSigns(int number) const
{
    constexpr int BAR_WIDTH = 56;
    const SoldierRecord& soldier = Soldier(m_Windows[number].soldier);
    const PanelBox strip = StripOf(number);
    const int top = strip.y + SECOND_ROW;
    const GunState gun = LookAtGun(soldier);
    m_Style.Bar({strip.x + 4, top + 1, BAR_WIDTH, 5}, soldier.Health, soldier.MaxHealth);
    if (gun.capacity > 0)
        m_Style.Bar({strip.x + 4, top + 6, BAR_WIDTH, 4}, gun.rounds, gun.capacity);

    // The cast needs the first three strip signs to be in the order of the stances. The clamp
    // keeps any other stance from picking a sign that means something else.
    const auto stance = static_cast<StripSign>(std::clamp(soldier.EndStance, 0, 2));
    const StripSign mode = soldier.MoveSpeed == PACE_WALK  ? StripSign::Sneaking
                           : soldier.MoveSpeed == PACE_JOG ? StripSign::Cautious
                                                           : StripSign::Aggressive;
    const int action = soldier.CurrentAction;
    // The range takes in everything between start and found, so it depends on the numeric order of
    // these actions.
    const bool searches =
        action == ACTION_GO_SEARCH || (action >= ACTION_SEARCH_START && action <= ACTION_SEARCH_FOUND);
    // Signs that aren't shown take no room: x moves on after a drawn one only, and the row has no
    // gaps.
    int x = strip.x + BAR_WIDTH + 8;
    for (const auto& [sign, isShown] :
        {std::pair{stance, true}, {mode, true}, {StripSign::Searching, searches},
            {StripSign::Following, soldier.GoalActive && soldier.GoalMode == GOAL_SOLDIER},
            {StripSign::Wounded, soldier.Wounded != 0}})
        if (isShown)
        {
            BlitFrameToBackBuffer(x, top, m_Style.m_Pictures.Strip(sign));
            x += STRIP_SIGN_SIZE + 2;
        }
}
