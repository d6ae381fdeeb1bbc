/*
 * Turns one turn's mouse and key state into commands for the network, and into changes of pointer,
 * tip and camera. HandleTacticalInput serves the keys; HandleMapViewInput finds the target,
 * prepares an order and runs Drag, Release and Press on the grip, which remembers between turns
 * what the left button holds. An order is fixed at the press and posted at the release. Choices by
 * group key, click or frame go through PostChoice, which makes the hand forget what was meant for
 * another selection.
 */
#include "interface/MapViewInput.h"

#include "campaign/GameState.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "interface/InterfaceSounds.h"
#include "interface/OwnSoldiers.h"
#include "interface/Panel.h"
#include "mission/level/DoorTable.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/objective/Verdict.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/LaidThings.h"
#include "network/Network.h"
#include "render/ModelPicking.h"
#include "render/Sprite.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace
{

// Whom the mouse can choose by a sprite. The companion joins when it is chosen.
int FindUnitBySprite(int sprite)
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const auto unit = std::ranges::find_if(soldiers,
        [&](const SoldierRecord& soldier)
        {
            const bool isCompanion = soldier.SoldierKind == SOLDIER_COMPANION && soldier.Dead == 0;
            return (IsHere(soldier) || isCompanion) && SeenSprite(soldier) == sprite;
        });
    // The index in the span is also the unit's bit in the masks that the commands carry.
    return unit != soldiers.end() ? static_cast<int>(unit - soldiers.begin()) : -1;
}

// As the strips at the upper edge are numbered: also while one of them obeys nobody.
int FindOwnUnitByNumber(int number)
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    // The number counts down on own soldiers only: with an ally, then two own ones, number 1
    // passes over unit 1 and yields unit 2.
    for (size_t unit = 0; unit < soldiers.size(); unit++)
        if (soldiers[unit].SoldierKind == SOLDIER_OWN && number-- == 0)
            return static_cast<int>(unit);
    return -1;
}

bool IsPainted(const SpriteFrame& frame, int column, int row)
{
    // The bounds come first, so that the pixel index stays within the frame. A run-length frame is
    // not looked into: any place inside its bounds counts as painted.
    return column >= 0 && column < frame.Width() && row >= 0 && row < frame.Height() &&
           (frame.IsRunLength() || frame.Pixels()[row * frame.Width() + column] != TRANSPARENT_PIXEL);
}

// Whoever clicks beside a car wants to take cover there, beside a pod to gain power, and beside a barrel to
// search the locker that it stands at. Behind the plague's generator stand those who guard it.
bool IsBesidePicture(const HitRecord& hit, int x, int y)
{
    constexpr std::array LARGE_THINGS = {EVENT_CLASS_HYDRANT, EVENT_CLASS_CAR, EVENT_CLASS_LORRY,
        EVENT_CLASS_POD, EVENT_CLASS_FIXTURE, EVENT_CLASS_DOOR_OBJECT};
    const SpriteSlot& sprite = g_lpSprite->Slot(hit.slot);
    const bool isModel = !sprite.frame;
    // A model has no frame to look into, so it must leave before the frame is used below. Things
    // that are not listed are hit anywhere in their box.
    if (isModel || std::ranges::count(LARGE_THINGS, hit.spriteClass) == 0)
        return false;
    constexpr int NEARLY = 4; // pixels: some are thin
    // Of a flat picture the record holds only what is on the screen.
    const ScreenPoint corner = sprite.kind == SPRITE_FLAT ? ScreenPoint{sprite.screenX + sprite.worldOffsetX,
                                                                sprite.screenY + sprite.worldOffsetY}
                                                          : ScreenPoint{hit.x1, hit.y1};
    // From the screen to a pixel of the frame: with the corner at 100, a source that starts at 8
    // and the mouse at 130, the column is 38.
    const int column = x - corner.x + sprite.source.x, row = y - corner.y + sprite.source.y;
    // A single painted pixel in the square of 9 by 9 round the mouse is enough to count as a hit.
    for (int dy = -NEARLY; dy <= NEARLY; dy++)
        for (int dx = -NEARLY; dx <= NEARLY; dx++)
            if (IsPainted(*sprite.frame, column + dx, row + dy))
                return false;
    return true;
}

bool IsFireKeyHeld()
{
    return g_pDirectInput->IsKeyDown(SCAN_LEFT_ALT) || g_pDirectInput->IsKeyDown(SCAN_F);
}

// In the order in which their commands are given.
constexpr ScanCode STEP_KEYS[] = {SCAN_KEYPAD_8, SCAN_KEYPAD_4, SCAN_KEYPAD_6, SCAN_KEYPAD_1, SCAN_KEYPAD_3,
    SCAN_KEYPAD_2, SCAN_KEYPAD_7, SCAN_KEYPAD_9, SCAN_KEYPAD_5};

} // namespace

// It begins with the last of those who had stayed. Friends are not kept waiting by a question, and fight on
// when one of them leaves.
bool IsRetreat(const CommandRecord& command)
{
    const uint16_t staying = UnitsWhere(IsStaying);
    // The mask test asks whether the command takes everybody who stays. With units 1 and 2 staying
    // (0b0110), operand 0b0111 leaves no bit over and is a retreat; 0b0010 leaves unit 2 behind
    // and is not.
    return command.type == COMMAND_GO_HOME && staying != 0 && (staying & ~command.operands[0]) == 0 &&
           !g_lpNetwork->IsSessionOpen() && !HasExits(g_lpGameState->m_nMission) && !IsOnlyWayHomeLeft() &&
           !Progress().isEntered;
}

// --- Choosing soldiers

void CMapViewInput::HandleTacticalInput()
{
    FollowLosses();
    // Key and F key of the same number share the index, which relies on the scan codes of each row
    // following one another.
    for (int i = 0; i < std::ssize(m_Groups); i++)
    {
        if (g_pDirectInput->WasKeyStruck(SCAN_1 + i))
            UseGroup(i);
        if (g_pDirectInput->WasKeyStruck(SCAN_F1 + i))
            if (const int unit = FindOwnUnitByNumber(i); unit != -1)
                ClickUnit(unit, true);
    }
    PostNumberLock();
    WalkByKeypad();
}

// Those who are left fire on, but nobody lays down his gun because he who held something else has fallen.
void CMapViewInput::FollowLosses()
{
    const uint16_t selected = SelectedUnits();
    // The exchange gives the selection of the turn before and stores the present one for the next.
    // With 0b0111 before and unit 1 now out of play, lost is 0b0010. Somebody who was merely
    // deselected is still in play and gives no loss.
    const uint16_t lost = std::exchange(m_nSelected, selected) &
                          ~UnitsWhere([](const SoldierRecord& soldier) { return soldier.IsInPlay(); });
    if (lost == 0)
        return;
    if (selected == 0)
        m_Hand.ForgetSoldiers();
    else if ((selected & UnitsWhere(HoldsThing)) == 0)
        m_Hand.ForgetItemUse();
}

// What waits for a click was meant for those who were selected before.
void CMapViewInput::PostChoice(uint16_t units, const CommandRecord& command)
{
    // The units are the selection that the command is to bring about, so they are compared with
    // the present one before it is posted. Choosing the same soldiers again keeps what waits for a
    // click.
    if (units != SelectedUnits())
        m_Hand.ForgetSoldiers();
    g_lpNetwork->PostCommand(command);
}

void CMapViewInput::UseGroup(int group)
{
    const uint16_t selected = UnitsWhere(
        [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_OWN && soldier.Selected; });
    if (g_pDirectInput->IsCtrlDown())
    {
        // Ctrl stores the selection instead of recalling one. A group has one byte, so it holds
        // units 0 to 7.
        m_Groups[group] = static_cast<uint8_t>(selected);
        return;
    }
    const uint16_t own = UnitsWhere(
        [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_OWN && Obeys(soldier); });
    // Members who are away or don't obey are left out of this choice, but they stay in the stored
    // group and can be chosen by it later.
    const int members = UnitsWhere(IsHere) & own & m_Groups[group];
    const int others = own & 0xFF & ~members;
    // True when the whole group is already selected. Without the first test an empty group would
    // pass as well, since it has no member who is missing.
    const bool isSelected = members != 0 && (members & ~selected) == 0;
    // The low byte names the members and the high byte the other own soldiers: members 0b0011 and
    // others 0b0100 give 3 + 256 * 4 = 1027.
    PostChoice(static_cast<uint16_t>(members),
        MakeCommand(COMMAND_SELECT_GROUP, members + 256 * others, isSelected));
}

void CMapViewInput::ClickUnit(int unit, bool centre)
{
    const SoldierRecord& soldier = Soldier(unit);
    // A fallen soldier of one's own can't be chosen, but the view still goes to him. No command is
    // posted for that.
    if (soldier.SoldierKind == SOLDIER_OWN && soldier.Dead)
    {
        m_Camera.m_nLeadUnit = unit;
        m_Camera.JumpToUnit(unit);
        return;
    }
    if (!Obeys(soldier))
        return;
    const bool shift = g_pDirectInput->IsShiftDown();
    if (!shift)
        m_Camera.m_nLeadUnit = -1; // it held those who were selected before
    // The test reads the selection as it is before this click, so the first F key chooses the
    // soldier and the next one centres on him. He leads the camera only if the jump found him
    // here.
    if (centre && soldier.Selected && !shift && m_Camera.JumpToUnit(unit) != CCamera::Jump::NotHere)
        m_Camera.m_nLeadUnit = unit;
    const int chosen = 1 << unit;
    // PostChoice needs the selection that results: with Shift the bit is toggled, so 0b0101 and
    // unit 2 give 0b0001. The command itself carries just the clicked bit and whether Shift was
    // held.
    PostChoice(static_cast<uint16_t>(shift ? SelectedUnits() ^ chosen : chosen),
        MakeCommand(COMMAND_SELECT_UNIT, chosen, shift));
}

void CMapViewInput::SelectUnitsInRect(int x1, int y1, int x2, int y2)
{
    // The frame may be drawn in any direction. Here std::minmax gives references to the
    // parameters, which live as long as the function.
    const auto [left, right] = std::minmax(x1, x2);
    const auto [top, bottom] = std::minmax(y1, y2);
    uint16_t units = 0;
    for (const HitRecord& hit : m_Hits)
    {
        const auto isBetween = [](int low, int value, int high) { return low < value && value < high; };
        // A sprite is caught when one of its corners lies strictly inside the frame. From 100 to
        // 200, a sprite from 180 to 240 counts by its left edge; a frame drawn wholly within a
        // large sprite catches nothing.
        if ((!isBetween(left, hit.x1, right) && !isBetween(left, hit.x2, right)) ||
            (!isBetween(top, hit.y1, bottom) && !isBetween(top, hit.y2, bottom)))
            continue;
        const int unit = FindUnitBySprite(hit.slot);
        if (unit != -1 && Obeys(Soldier(unit)))
            units |= 1 << unit;
    }
    // An empty frame changes neither the selection nor the camera.
    if (units == 0)
        return;
    // The top bit of the operand tells that Shift was held, so it is not free for a unit.
    constexpr int ADDED = 0x8000;
    m_Camera.m_nLeadUnit = -1;
    const bool shift = g_pDirectInput->IsShiftDown();
    PostChoice(static_cast<uint16_t>(shift ? SelectedUnits() | units : units),
        MakeCommand(COMMAND_SELECT_FRAMED, units | (shift ? ADDED : 0)));
}

void CMapViewInput::Deselect()
{
    // The units go into the high byte, where UseGroup puts those outside the group, and the low
    // byte stays empty: 0b0110 becomes 0x0600. With nobody selected nothing is posted.
    if (const int selected = SelectedUnits(); selected != 0)
        g_lpNetwork->PostCommand(COMMAND_SELECT_GROUP, {static_cast<uint16_t>(256 * selected), 0});
}

// --- The mouse

void CMapViewInput::HandleMapViewInput()
{
    const CDirectInput& input = *g_pDirectInput;
    // Kept as a member because Press, Drag, TurnSoldier and CallGroup read it later; it has to be
    // found before any of them runs.
    m_Target = FindTarget();
    const OrderMood mood{
        .ctrl = g_pDirectInput->IsCtrlDown(), .alt = IsFireKeyHeld(), .action = m_Hand.action};
    const MapOrder order = PrepareOrder(m_Target, mood);
    m_Pointer = order.pointer;
    m_Tip = order.words;
    // The range test needs the fire commands to be neighbours in the enumeration. The help becomes
    // due as soon as the mouse points at such a target, before any click.
    if (order.command && order.command->type >= COMMAND_FIRE_AT_POINT &&
        order.command->type <= COMMAND_FIRE_AT_DEVICE)
        m_Help = std::popcount(SelectedUnits()) < 3 ? TrainingHelp::Firing : TrainingHelp::FiringTogether;

    // A button released in this turn still counts as held. Otherwise the grip would be cleared
    // before Release could post its order.
    const bool isHeld = ((input.GetMouseButtons() | input.GetMouseButtonsReleased()) & LEFT_BUTTON) != 0;
    if (!isHeld)
        m_Grip = Grip::None; // it was let go in the menu
    // A quick hand lets go, and presses again, within one turn.
    Drag();
    // The old grip has to end before Press, which starts a new one, and before the gripped order
    // is replaced.
    if ((input.GetMouseButtonsReleased() & LEFT_BUTTON) != 0)
        Release();
    if ((input.GetMouseButtonsPressed() & LEFT_BUTTON) != 0)
    {
        m_GrippedOrder = order;
        Press();
        // The button is already up again, so the click is finished here; in the next turn the grip
        // would be cleared and the order lost.
        if ((input.GetMouseButtons() & LEFT_BUTTON) == 0)
            Release();
    }
    if ((input.GetMouseButtonsPressed() & RIGHT_BUTTON) != 0)
    {
        // A right click takes back one thing: the pending action if there is one, else the
        // selection. While the left button grips something, the selection stays and just the grip
        // is dropped, so a half-drawn frame or a pressed order comes to nothing.
        if (m_Hand.action != PendingAction::None)
            m_Hand.action = PendingAction::None;
        else if (m_Grip == Grip::None)
            Deselect();
        m_Grip = Grip::None;
    }
}

MapTarget CMapViewInput::FindTarget() const
{
    const int x = g_pDirectInput->GetMouseX(), y = g_pDirectInput->GetMouseY();
    MapTarget target;
    const ScreenPoint corner = m_Camera.Corner();
    if (const auto seen = g_lpPlayfield->PickPlayfieldPixel(corner.x + x, corner.y + y))
    {
        target.isOnMap = true;
        target.seen = seen;
        target.floor = FindFloorNear(*seen);
    }
    // The hits are searched from the last, which is the foremost. The search goes on behind the
    // first object until it finds a unit, so a soldier partly hidden by a thing can still be
    // chosen, while the object remains the foremost one.
    for (auto hit = m_Hits.rbegin(); hit != m_Hits.rend() && target.unit == -1; ++hit)
    {
        if (x <= hit->x1 || x >= hit->x2 || y <= hit->y1 || y >= hit->y2 || IsBesidePicture(*hit, x, y))
            continue;
        if (hit->spriteClass == EVENT_CLASS_CREATURE_SECTION && !IsGiantAt(*hit, {x, y}, target.seen))
            continue;
        if (const auto ride = g_lpDoors->FindRide(hit->slot))
        {
            // A ride replaces the cell found through the map picture and is not recorded as an
            // object. What lies behind it is still searched.
            target.seen = target.floor = ride;
            continue;
        }
        if (target.object.slot == -1)
            target.object = *hit;
        target.unit = FindUnitBySprite(hit->slot);
        // A creature hides whoever is behind it: without this a click on it could choose a soldier
        // there.
        if (hit->spriteClass == EVENT_CLASS_CREATURE || hit->spriteClass == EVENT_CLASS_CREATURE_UNCREDITED)
            break;
    }
    return target;
}

bool CMapViewInput::IsAiming() const
{
    // A throwable in the hand matters only while its selected bearer is idle.
    const auto readiesThrow = [](const SoldierRecord& soldier)
    {
        return soldier.Selected && soldier.HeldWeaponClass == HELD_THROWABLE &&
               soldier.CurrentAction == ACTION_IDLE;
    };
    return m_Grip == Grip::Frame || !m_Hand.IsEmpty() || IsFireKeyHeld() || UnitsWhere(readiesThrow) != 0;
}

void CMapViewInput::Press()
{
    const ScreenPoint corner = m_Camera.Corner();
    // The corner is kept in the map's picture, so the frame stays on its ground while the camera
    // moves. Pressed at 40 with the camera at 500 it is 540; with the camera at 520 it is drawn at
    // 20.
    m_Corner = {corner.x + g_pDirectInput->GetPressX(), corner.y + g_pDirectInput->GetPressY()};
    m_Grip = Grip::Ground;
    // The order waits for Release, which posts it only while the grip is still Ground. A drag that
    // becomes a frame therefore cancels it.
    if (m_GrippedOrder.command)
        return;
    if (m_Hand.action != PendingAction::None || m_GrippedOrder.pointer == POINTER_NO_WAY)
        PlayRefusal();
    if (m_Hand.action != PendingAction::None)
    {
        m_Grip = Grip::None; // it still waits for a better place
        return;
    }
    // Reached only without a command, so an order on the same spot goes before choosing. A mounted
    // gun can be gripped only while nobody is selected.
    if (m_Target.unit != -1)
    {
        m_Grip = Grip::Soldier;
        m_nGripped = m_Target.unit;
        ClickUnit(m_Target.unit, false);
    }
    else if (IsMountedGun(m_Target.object.spriteClass) && SelectedUnits() == 0)
    {
        m_Grip = Grip::TurningObject;
        m_nGripped = m_Target.object.slot;
    }
}

void CMapViewInput::Release()
{
    // The other grips post nothing here: a soldier was chosen at the press, and turning was posted
    // during the drag.
    if (m_Grip == Grip::Ground && m_GrippedOrder.command)
    {
        PostOrder();
    }
    else if (m_Grip == Grip::Frame)
    {
        // The hits are in screen coordinates, so the stored corner is brought back with the
        // camera's present position.
        const ScreenPoint corner = m_Camera.Corner();
        SelectUnitsInRect(m_Corner.x - corner.x, m_Corner.y - corner.y, g_pDirectInput->GetMouseX(),
            g_pDirectInput->GetMouseY());
    }
    m_Grip = Grip::None;
}

void CMapViewInput::PostOrder()
{
    // The command must be there, as Release has checked. A retreat is only set aside for
    // AskBeforeAllLeave; the pending action is spent either way.
    if (IsRetreat(*m_GrippedOrder.command))
        m_Retreat = m_GrippedOrder.command;
    else
        g_lpNetwork->PostCommand(*m_GrippedOrder.command);
    m_Hand.action = PendingAction::None;
    PlayClick();
}

void CMapViewInput::AskBeforeAllLeave()
{
    // Emptied before the question, so that one retreat is asked about once, whatever the answer.
    const std::optional<CommandRecord> retreat = std::exchange(m_Retreat, {});
    if (!retreat || g_lpNetwork->RunMessageBox("The mission is not done.\rDrive home, and lose it?",
                        BOX_TICK_AND_CROSS) != ANSWER_TICK)
        return;
    g_lpNetwork->PostCommand(*retreat);
}

void CMapViewInput::Drag()
{
    constexpr int FRAME_DISTANCE = 6;
    const CDirectInput& input = *g_pDirectInput;
    // The larger of the two distances counts, not their sum: 4 across and 5 down is 5, and not yet
    // a frame.
    const int moved = std::max(
        std::abs(input.GetMouseX() - input.GetPressX()), std::abs(input.GetMouseY() - input.GetPressY()));
    // Drag runs before Press. In the turn of a new press the grip is still the former one, and
    // must not become a frame. With an action pending the press stays a click, however far the
    // mouse moves.
    if (m_Grip == Grip::Ground && m_Hand.action == PendingAction::None && moved >= FRAME_DISTANCE &&
        (input.GetMouseButtonsPressed() & LEFT_BUTTON) == 0)
        m_Grip = Grip::Frame;

    if (m_Grip == Grip::Soldier || m_Grip == Grip::Turning)
        TurnSoldier();
    else if (m_Grip == Grip::TurningObject)
    {
        m_Pointer = POINTER_TURN;
        // While the mouse is still on the gun itself, no heading is posted.
        if (m_Target.object.slot != m_nGripped)
            g_lpNetwork->PostCommand(
                COMMAND_TURN_OBJECT, {static_cast<uint16_t>(m_nGripped), HeadingToMouse(m_nGripped)});
    }
}

// The pressed soldier looks where the mouse goes.
void CMapViewInput::TurnSoldier()
{
    const SoldierRecord& soldier = Soldier(m_nGripped);
    const bool canTurn = IsHere(soldier) && soldier.Selected && soldier.hSprite != -1 &&
                         (soldier.CurrentAction == ACTION_IDLE || soldier.IsTurning());
    // Soldier becomes Turning once a drag begins. Turning ends for good when the drag stops or he
    // can't turn any more, whereas a grip that is still Soldier waits for its chance.
    if (canTurn && g_pDirectInput->IsDragging())
    {
        m_Grip = Grip::Turning;
        m_Help = TrainingHelp::Turning;
    }
    else if (m_Grip == Grip::Turning)
        m_Grip = Grip::None;
    if (m_Grip != Grip::Turning)
        return;
    m_Pointer = POINTER_TURN;
    if (m_Target.unit != m_nGripped)
        g_lpNetwork->PostCommand(
            COMMAND_TURN_SOLDIER, {static_cast<uint16_t>(m_nGripped), HeadingToMouse(soldier.hSprite),
                                      static_cast<uint16_t>(soldier.hSprite)});
}

uint16_t CMapViewInput::HeadingToMouse(int sprite) const
{
    constexpr float MAP_TURN = 45; // of the map on the screen
    const ScreenPoint corner = m_Camera.Corner();
    const ScreenPoint place = WorldToPlayfield(g_lpSprite->GetPosition(sprite));
    const float heading =
        AngleBetweenPoints(static_cast<float>(place.x - corner.x), static_cast<float>(place.y - corner.y),
            static_cast<float>(g_pDirectInput->GetMouseX()),
            static_cast<float>(g_pDirectInput->GetMouseY())) -
        MAP_TURN;
    // Wrapped before the cast, as a negative value doesn't fit an unsigned type: an angle of 30 on
    // the screen gives -15 and is sent as 345. The fraction is dropped.
    return static_cast<uint16_t>(heading < 0 ? heading + 360 : heading);
}

void CMapViewInput::DrawSelectionFrame() const
{
    if (m_Grip != Grip::Frame)
        return;
    const ScreenPoint corner = m_Camera.Corner();
    const ScreenPoint from{m_Corner.x - corner.x, m_Corner.y - corner.y};
    const ScreenPoint to{g_pDirectInput->GetMouseX(), g_pDirectInput->GetMouseY()};
    const auto draw = [&](int shift, int red, int green, int blue)
    {
        const int x1 = from.x + shift, y1 = from.y + shift, x2 = to.x + shift, y2 = to.y + shift;
        const auto line = [&](int startX, int startY, int endX, int endY)
        { g_lpDirectDraw->DrawLine(startX, startY, endX, endY, red, green, blue, {.clip = true}); };
        line(x1, y1, x2, y1);
        line(x2, y1, x2, y2);
        line(x2, y2, x1, y2);
        line(x1, y2, x1, y1);
    };
    // The shadow lies one pixel to the right and below, and is drawn first so that the bright
    // frame covers it where they cross.
    draw(1, 10, 20, 10); // a shadow, to be seen on snow
    draw(0, 190, 255, 170);
}

// --- Keys

void CMapViewInput::PostNumberLock()
{
    // Only a change is posted. The stored state starts as off, so a lock that is already on is
    // told in the first turn.
    const bool isOn = Platform::IsNumLockOn();
    if (isOn == m_bNumberLock)
        return;
    m_bNumberLock = isOn;
    const uint16_t own =
        UnitsWhere([](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_OWN; });
    g_lpNetwork->PostCommand(COMMAND_NUMBER_LOCK, {own, isOn});
}

// One soldier alone can be led step by step.
void CMapViewInput::WalkByKeypad() const
{
    const uint16_t unit = SelectedUnits();
    // This also turns away an empty selection, for which the count of trailing zeros would be no
    // valid unit. 0b0100 gives unit 2.
    if (!std::has_single_bit(unit))
        return;
    const SoldierRecord& soldier = Soldier(std::countr_zero(unit));
    if (soldier.SoldierKind != SOLDIER_OWN)
        return;
    for (const ScanCode key : STEP_KEYS)
    {
        // While he walks, 7 and 9 bend his way in SteerKeyWalk and must not be posted as steps
        // too.
        const bool turnsOnTheWay =
            soldier.CurrentAction == ACTION_KEY_WALK && (key == SCAN_KEYPAD_7 || key == SCAN_KEYPAD_9);
        // Key 5 acts once for each stroke, the others in every turn in which they are held.
        const bool isHeld =
            key == SCAN_KEYPAD_5 ? g_pDirectInput->WasKeyStruck(key) : g_pDirectInput->IsKeyDown(key);
        if (isHeld && !turnsOnTheWay && (key != SCAN_KEYPAD_3 || !soldier.ActionLock))
            g_lpNetwork->PostCommand(COMMAND_WALK_BY_KEY, {unit, key});
    }
}

// A soldier who walks by the keypad goes on until the key is let go, and can be turned on the way.
void CMapViewInput::SteerKeyWalk() const
{
    constexpr float STEP = 8;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (size_t i = 0; i < soldiers.size(); i++)
    {
        const SoldierRecord& soldier = soldiers[i];
        const auto unit = static_cast<uint16_t>(i);
        if (!IsHere(soldier) || soldier.CurrentAction != ACTION_KEY_WALK)
            continue;
        // Starts from the sprite's present heading, and both keys together cancel out.
        float heading = g_lpSprite->Slot(soldier.hSprite).heading;
        heading -= g_pDirectInput->IsKeyDown(SCAN_KEYPAD_7) ? STEP : 0;
        heading += g_pDirectInput->IsKeyDown(SCAN_KEYPAD_9) ? STEP : 0;
        // Adding 360 first keeps the remainder from being negative: 3 - 8 = -5 becomes 355, and
        // 356 + 8 = 364 becomes 4.
        heading = std::fmod(heading + 360, 360.0F);
        g_lpNetwork->PostCommand(COMMAND_KEY_WALK_TURNS, {unit, static_cast<uint16_t>(heading)});
        if (!g_pDirectInput->IsKeyDown(SCAN_KEYPAD_8))
            g_lpNetwork->PostCommand(COMMAND_KEY_WALK_ENDS, {unit});
    }
}

void CMapViewInput::CallGroup() const
{
    if (!g_pDirectInput->WasKeyStruck(SCAN_T) || g_pDirectInput->IsCtrlDown())
        return;
    // Takes the floor from the target last found. After LeaveMap it is empty, so T gives no place
    // while the mouse is over a panel.
    const MapOrder order = PrepareCall(m_Target.floor);
    if (!order.command)
        return PlayRefusal();
    g_lpNetwork->PostCommand(*order.command);
    PlayClick();
}
