// The scripts that animate sprites. A byte below 128 is a frame, which stays until the delay has passed; all
// others are commands, some with operands behind them.

#include "devices/SoundEffects.h"
#include "map/Playfield.h"
#include "network/Network.h"
#include "render/FrameLists.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{

constexpr uint8_t FIRST_COMMAND = 128;

// Ends scripts that loop without ever showing a frame.
constexpr int STEP_BUDGET = 4096;

// Each walk over a script steps by 1 plus this count, so that operands aren't taken for frames or
// commands. Frames fall to the default and have none. RunFrameScript copies the operands into an
// array of four, so no count may be larger.
constexpr size_t OperandCount(uint8_t command)
{
    switch (command)
    {
    case SCRIPT_DELAY:
    case SCRIPT_WAIT:
    case SCRIPT_GO:
    case SCRIPT_GO_TOO:
    case SCRIPT_SOUND:
    case SCRIPT_EVENT:
    case SCRIPT_RANDOM_WAIT:
    case SCRIPT_DETAIL_CLASS:
    case SCRIPT_ALTERNATE_FRAME:
    case SCRIPT_FADE:
    case SCRIPT_JITTER:
    case SCRIPT_AMBIENT:
    case SCRIPT_AMBIENT_LOOP:
        return 1;
    case SCRIPT_LOOP:
    case SCRIPT_TURN_LEFT:
    case SCRIPT_PITCH:
    case SCRIPT_GLOW:
    case SCRIPT_PITCH_DOWN:
    case SCRIPT_TURN_RIGHT:
        return 2;
    case SCRIPT_RANDOM_LOOP:
        return 3;
    case SCRIPT_BLAST:
        return 4;
    default:
        return 0;
    }
}

constexpr bool IsLabel(uint8_t byte)
{
    return byte >= SCRIPT_LABEL && byte < SCRIPT_LABEL + SCRIPT_LABELS;
}

constexpr bool EndsScript(uint8_t byte)
{
    return byte == SCRIPT_END || byte == SCRIPT_CLOSE || byte == SCRIPT_SECTION_END ||
           byte > SCRIPT_LAST_COMMAND;
}

// Keeps the place behind each label, at least 1, so that 0 can stand for a label the script lacks.
// If a label occurs twice, the later one counts.
void FindLabels(ScriptState& state, uint8_t lastByte)
{
    const FrameScript script = state.script;
    for (size_t i = 0; i < script.size() && script[i] != lastByte; i += 1 + OperandCount(script[i]))
        if (IsLabel(script[i]))
            state.labels[script[i] - SCRIPT_LABEL] = i + 1;
}

// -1 when the script has no such command with an operand.
int FindOperand(FrameScript script, uint8_t command, uint8_t lastByte)
{
    // The walk goes on after a match, so the last such command wins.
    int found = -1;
    for (size_t i = 0; i < script.size() && script[i] != lastByte; i += 1 + OperandCount(script[i]))
        if (script[i] == command && i + 1 < script.size())
            found = script[i + 1];
    return found;
}

// Sends the script to a label; without that label it ends.
void GoToLabel(ScriptState& state, uint8_t label)
{
    const size_t place = IsLabel(label) ? state.labels[label - SCRIPT_LABEL] : 0;
    // No bytes are left at this place, which makes RunFrameScript stop the script.
    state.position = place != 0 ? place : state.script.size();
}

// Goes back until the body has run often enough. The count is drawn only when the loop begins.
template <class Count> void RunLoop(ScriptState& state, uint8_t label, Count count)
{
    if (!IsLabel(label))
        return GoToLabel(state, label);
    // One counter for each label; 0 means that the loop isn't under way. A count of 2 jumps back
    // twice and then falls through with 0 left, ready to begin anew, so the body has run three
    // times.
    uint8_t& left = state.loops[label - SCRIPT_LABEL];
    left = left != 0 ? static_cast<uint8_t>(left - 1) : static_cast<uint8_t>(count());
    if (left != 0)
        GoToLabel(state, label);
}

float AngleOperand(const std::array<uint8_t, 4>& operands)
{
    // Whole degrees and hundredths: 22 and 50 make 22.5.
    return static_cast<float>(operands[0]) + static_cast<float>(operands[1]) / 100;
}

// Of the scripts of models, which start behind it.
constexpr size_t ANIMATION_HEADER = 3;

} // namespace

// Goes through the bytes in their order and follows no jumps. A last command whose operands are
// cut off takes the walk beyond the end, which gives false.
bool IsWholeAnimationScript(FrameScript script)
{
    bool showsFrame = false;
    for (size_t i = ANIMATION_HEADER; i < script.size(); i += 1 + OperandCount(script[i]))
    {
        if (EndsScript(script[i]))
            return showsFrame;
        showsFrame |= script[i] < FIRST_COMMAND;
    }
    return false;
}

void CSprite::StartScript(int slot, FrameScript script, FrameTable frames, bool sections)
{
    SpriteSlot& started = Slot(slot);
    started.angleLocked = false;
    started.frames = frames;
    // The new start number tells a RunFrameScript still at work on this slot that its script has
    // been replaced.
    started.script = {.running = true, .finished = false, .script = script, .started = ++m_nScriptsStarted};

    // With sections the scans go on past a SCRIPT_CLOSE.
    const uint8_t lastByte = sections ? SCRIPT_SECTION_END : SCRIPT_CLOSE;
    FindLabels(started.script, lastByte);
    if (const int value = FindOperand(script, SCRIPT_DETAIL_CLASS, lastByte); value != -1)
        started.detailClass = value;
    if (const int value = FindOperand(script, SCRIPT_ALTERNATE_FRAME, lastByte); value != -1)
        started.alternateFrame = std::min(value, NO_FRAME);
}

void CSprite::StartScriptWithFrames(int slot, FrameScript script, FrameTable frames)
{
    // Compares the address of the table, not the script: a slot that already uses this table goes
    // on undisturbed, so the call can be repeated.
    if (Slot(slot).frames.data() != frames.data())
        StartScript(slot, script, frames);
}

// The header's second byte is the delay to begin with and its third the mode. entryOffset counts
// from behind the header, so 4 enters at byte 7 and a negative one at byte 3.
void CSprite::StartAnimationScript(int slot, FrameScript script, SharedAnimation animation, int entryOffset)
{
    SpriteSlot& started = Slot(slot);
    SetMuzzleFlash(slot, false);
    started.angleLocked = false;
    started.moveForwards = true;
    // Comes before the length check, so that a script too short to enter leaves the slot without a
    // running one.
    StopScript(slot);
    const size_t entry = ANIMATION_HEADER + static_cast<size_t>(std::max(entryOffset, 0));
    if (script.size() < ANIMATION_HEADER || entry >= script.size())
        return;

    started.animation = std::move(animation);
    started.script = {.running = true,
        .finished = false,
        .script = script,
        .position = entry,
        .delayReload = script[1],
        .started = ++m_nScriptsStarted};
    started.scriptMode = script[2] == SCRIPT_MODE ? 0 : 1;
    FindLabels(started.script, SCRIPT_CLOSE);

    // The first frame shows at once, so that the last one of the old animation is not seen in the new one.
    size_t first = entry;
    // Only looks ahead: the position stays at the entry, and RunFrameScript carries out the
    // skipped commands later. SCRIPT_LOCK_ANGLE alone takes effect here already.
    while (first < script.size() && script[first] >= FIRST_COMMAND && !EndsScript(script[first]))
    {
        if (script[first] == SCRIPT_LOCK_ANGLE)
            started.angleLocked = true;
        first += 1 + OperandCount(script[first]);
    }
    // The frame's root motion is left to ShowScriptFrame, which applies it once the script gets
    // here; moveForwards allows that although the number no longer changes.
    if (first < script.size() && script[first] < FIRST_COMMAND)
        SetFrame(slot, script[first]);
}

void CSprite::StopScript(int slot)
{
    // Clears the start number as well, by which RunFrameScript notices that a command has stopped
    // its script.
    Slot(slot).script = {};
}

void CSprite::SetMuzzleFlash(int slot, bool on)
{
    if (IsModelKind(Slot(slot).kind))
        g_lpDirect3D->SetMuzzleFlash(Slot(slot).instance, on);
}

// Each call either counts the delay down or runs commands up to the next frame or wait. A delay of
// 3 uses up three calls, and the fourth goes on with the script.
void CSprite::RunFrameScript(int slot)
{
    ScriptState& script = Slot(slot).script;
    if (!script.running || script.paused)
        return;
    if (script.delay != 0)
    {
        script.delay--;
        return;
    }

    const uint32_t started = script.started;
    bool yields = false;
    for (int steps = 0; !yields; steps++)
    {
        // A skip from RunScriptEvent can lead beyond the end; the bound keeps this unsigned
        // difference from wrapping.
        const size_t left = script.script.size() - std::min(script.position, script.script.size());
        if (left == 0 || steps == STEP_BUDGET)
            return StopScript(slot);
        const uint8_t byte = script.script[script.position++];
        if (byte < FIRST_COMMAND)
        {
            ShowScriptFrame(slot, byte);
            // A last frame stops the script at once and stays without its delay being counted.
            // With another ending behind it, the delay passes first.
            if (script.position >= script.script.size() || script.script[script.position] == SCRIPT_CLOSE)
                return StopScript(slot);
            break;
        }
        const size_t count = OperandCount(byte);
        // left includes the command byte itself: SCRIPT_LOOP needs 3, so with 2 left an operand is
        // missing and the script stops.
        if (EndsScript(byte) || left <= count)
            return StopScript(slot);
        std::array<uint8_t, 4> operands{};
        std::copy_n(
            script.script.begin() + static_cast<std::ptrdiff_t>(script.position), count, operands.begin());
        // Moved on before the command runs, so that a jump can overwrite the position and an
        // event's skip counts from behind the operands.
        script.position += count;
        yields = RunScriptCommand(slot, byte, operands);
        // What a command sets off can free the slot, stop the script or start another one.
        if (script.started != started)
            return;
    }
    // Frames get their delay here, and so does a wait of 0; a longer wait keeps its own.
    if (script.delay == 0)
        script.delay = script.delayReload;
}

void CSprite::ShowScriptFrame(int slot, uint8_t frame)
{
    SpriteSlot& shown = Slot(slot);
    const int before = shown.frameNumber;
    SetFrame(slot, frame);
    // A frame shown again must not move the unit a second time, unless moveForwards is set, as at
    // the start of an animation.
    if (!IsModelKind(shown.kind) || !shown.animation || shown.frameNumber == NO_FRAME ||
        (shown.frameNumber == before && !shown.moveForwards))
        return;

    // From frame 4 to 5 the motion of 5 counts forwards; from 5 to 4 that of 4 counts backwards.
    // moveForwards overrides this for one frame.
    const float sign = shown.frameNumber > before || shown.moveForwards ? 1.0F : -1.0F;
    const WorldPoint at = Moved(shown, shown.animation->Frame(shown.frameNumber).rootMotion, sign);
    shown.x = at.x;
    shown.y = at.y;
    shown.z = at.z;
    shown.moveForwards = false;
}

// Returns true when the script has to pause until a later call, false to go straight on to the
// next byte.
bool CSprite::RunScriptCommand(int slot, uint8_t command, const std::array<uint8_t, 4>& operands)
{
    SpriteSlot& run = Slot(slot);
    ScriptState& script = run.script;
    const uint8_t a = operands[0];
    const uint8_t b = operands[1];
    const auto draw = [slot] { return IsLocal(slot) ? CosmeticRand() : GameRand(); };

    switch (command)
    {
    case SCRIPT_DELAY:
        script.delayReload = a;
        break;
    case SCRIPT_WAIT:
        script.delay = a;
        return true;
    case SCRIPT_RANDOM_WAIT:
    {
        // The same on every machine, and the game's sequence goes on as if nothing had been drawn.
        const GameRandScope scope(g_nTickCounter);
        // From 0 to a - 1; an a of 0 is handled apart, as it can't be a divisor.
        script.delay = static_cast<uint8_t>(a != 0 ? draw() % a : 0);
        return true;
    }
    case SCRIPT_GO:
    case SCRIPT_GO_TOO:
        GoToLabel(script, a);
        break;
    case SCRIPT_LOOP:
        // The body has run once when the command is first reached, so 3 makes two jumps back. An
        // operand of 0 wraps to 255 jumps.
        RunLoop(script, a, [b] { return b - 1; });
        break;
    case SCRIPT_RANDOM_LOOP:
        // These are jumps back, not runs: 2 and 5 give 2 + draw() % 4, at most 5 jumps and six
        // runs. The cast and the added 1 keep the divisor between 1 and 256.
        RunLoop(script, a, [&] { return b + draw() % (static_cast<uint8_t>(operands[2] - b) + 1); });
        break;

    case SCRIPT_SOUND:
    case SCRIPT_AMBIENT:
    case SCRIPT_AMBIENT_LOOP:
        PlayScriptSound(slot, a, command);
        break;
    case SCRIPT_EVENT:
    {
        // The event may start another script in this slot; the skip belongs to the old one and
        // must not shift the new one's position.
        const uint32_t started = script.started;
        const size_t skipped = RunScriptEvent(slot, a);
        if (script.started == started)
            script.position += skipped;
        break;
    }
    case SCRIPT_REMOVE:
        RemoveSprite(slot);
        return true;

    case SCRIPT_GUN_AIMED:
        g_lpDirect3D->SetGunMode(run.instance, GUN_AIMED);
        break;
    case SCRIPT_GUN_CARRIED:
        g_lpDirect3D->SetGunMode(run.instance, GUN_CARRIED);
        break;
    case SCRIPT_FLASH_ON:
        SetMuzzleFlash(slot, true);
        break;
    case SCRIPT_FLASH_OFF:
        SetMuzzleFlash(slot, false);
        break;

    case SCRIPT_ALWAYS:
    case SCRIPT_ALWAYS_TOO:
        run.alwaysProcess = true;
        run.compositionMode = 2;
        run.hidden = false;
        break;
    case SCRIPT_FADE:
        run.fadeLevel = std::min(a, FADE_LEVELS);
        break;
    case SCRIPT_GLOW:
        // A second operand of 0 makes the first one the size: 40, 0 gives size 40 and value 1,
        // while 40, 3 gives size 1 and value 3. The frame is 40 both times.
        run.lightSize = b == 0 ? a : 1;
        run.lightFrame = a;
        run.lightValue = b == 0 ? 1 : b;
        break;
    case SCRIPT_LIGHT_ON:
    case SCRIPT_LIGHT_OFF:
        if (g_DetailOptions.animatedLights && g_lpPlayfield && !IsLocal(slot))
            g_lpPlayfield->SetObjectLight(slot, command == SCRIPT_LIGHT_ON);
        break;
    case SCRIPT_JITTER:
        if (a != 0)
        {
            const GameRandScope scope;
            run.jitterX += draw() % a - a / 2;
            run.jitterY += draw() % a - a / 2;
        }
        break;

    case SCRIPT_TURN_LEFT:
    {
        const float heading = run.heading - AngleOperand(operands);
        // One correction is enough for a heading within the circle, since the operands reach
        // 257.55 at most: 10 less 30.5 is -20.5 and becomes 339.5.
        SetAngles(slot, heading < 0 ? heading + 360 : heading, 0);
        break;
    }
    case SCRIPT_TURN_RIGHT:
    {
        const float heading = run.heading + AngleOperand(operands);
        SetAngles(slot, heading >= 360 ? heading - 360 : heading, 0);
        break;
    }
    case SCRIPT_PITCH:
        SetAngles(slot, run.heading, AngleOperand(operands));
        break;
    case SCRIPT_PITCH_DOWN:
        SetAngles(slot, run.heading, -AngleOperand(operands));
        break;
    case SCRIPT_LOCK_ANGLE:
        run.angleLocked = true;
        break;

    case SCRIPT_STAND:
        SetUnitStance(slot, 0);
        break;
    case SCRIPT_CROUCH:
        SetUnitStance(slot, 1);
        break;
    case SCRIPT_LIE_DOWN:
        SetUnitStance(slot, 2);
        break;
    case SCRIPT_PUT_DOWN:
        RaiseEvent(slot, EVENT_PUT_DOWN);
        break;
    case SCRIPT_SHOT_FIRED:
        RaiseEvent(slot, EVENT_SHOT_FIRED);
        break;
    case SCRIPT_STRIKE:
        RaiseEvent(slot, EVENT_STRIKE);
        break;
    case SCRIPT_CREATURE_SHOT:
        RaiseEvent(slot, EVENT_CREATURE_SHOT);
        break;
    case SCRIPT_BLAST:
        // The first two operands change places in the call.
        if (game && !IsLocal(slot))
            ApplyBlast(
                slot, run.playfieldX, run.playfieldY, b, a, operands[2], game->GetSquadSlot(operands[3]));
        break;
    default: // labels, and what was read when the script started
        break;
    }
    return false;
}

void CSprite::PlayScriptSound(int slot, uint8_t sound, uint8_t command)
{
    const SpriteSlot& source = Slot(slot);
    if (command != SCRIPT_SOUND)
    {
        if (g_pSoundEffects)
            g_pSoundEffects->PlayAmbientAt(
                sound, source.x, source.y, source.z, command == SCRIPT_AMBIENT_LOOP, 0, slot);
        return;
    }
    // Sounds 4 and 5 can give way to 288, a number too large for the one-byte operand of a script.
    const bool alternative =
        (sound == 4 || sound == 5) && game && !IsLocal(slot) && game->UsesAltShotSound(slot);
    const ScreenPoint place = WorldToPlayfield(GetPosition(slot));
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAtScreen(alternative ? 288 : sound, place.x, place.y, false, -1);
}

void CSprite::SetUnitStance(int slot, int stance)
{
    if (game && !IsLocal(slot))
        game->SetUnitStance(slot, stance);
}

bool CSprite::RaiseEvent(int slot, ScriptEvent event)
{
    // Also false when there is no game or the sprite is local, so callers go on as if nobody had
    // responded.
    return game && !IsLocal(slot) && game->RaiseEvent(slot, event);
}

// Returns how many bytes the script passes over behind the event. This makes some events
// conditions: the 4 bytes behind EVENT_IF_HEARD run only when RaiseEvent answers false.
size_t CSprite::RunScriptEvent(int slot, uint8_t event)
{
    switch (event)
    {
    case EVENT_USE_SWITCH:
        PostCellEvent(slot);
        return 0;
    case EVENT_IF_SOMEBODY_IS_NEAR:
        if (!IsNeighbourOccupied(slot))
            return 0;
        RaiseEvent(slot, EVENT_GO_OFF);
        return 3;
    case EVENT_IF_SOMEBODY_IS_ON_IT:
        return MarkCellOccupant(slot) ? 4 : 0;
    case EVENT_IF_HEARD:
        if (!RaiseEvent(slot, EVENT_IF_HEARD))
            return 0;
        if (g_pSoundEffects)
            g_pSoundEffects->PlayStreamed(231, false);
        return 4;
    default:
        if (event == EVENT_GO_OFF || (event >= EVENT_STUN_CREATURE && event <= EVENT_TURNED_VICTIM))
            RaiseEvent(slot, static_cast<ScriptEvent>(event));
        return 0;
    }
}

void CSprite::PostCellEvent(int slot)
{
    if (!game || IsLocal(slot) || !g_lpNetwork || game->FindSquadSprite(slot).squadIndex == -1)
        return;
    // Without a record the use of the switch is dropped.
    CommandRecord* command = g_lpNetwork->AllocOutcome();
    if (!command)
        return;
    const SpriteSlot& user = Slot(slot);
    command->type = COMMAND_USE_SWITCH;
    command->operands = {static_cast<uint16_t>(std::lround(user.heading)),
        static_cast<uint16_t>(CellOf(user.x)), static_cast<uint16_t>(CellOf(user.y)),
        static_cast<uint16_t>(TruncatedLevel(user.z))};
}

bool CSprite::IsNeighbourOccupied(int slot) const
{
    const CellPoint& cell = Slot(slot).cell;
    if (!g_lpZoneMap || !MapGrid::IsColumn(cell.x, cell.y))
        return false;
    // Looks at the sprite's own column and the eight around it for anybody one level higher: with
    // a cell.z of 2, at level 3.
    for (int y = cell.y - 1; y <= cell.y + 1; y++)
        for (int x = cell.x - 1; x <= cell.x + 1; x++)
        {
            const OccupancyCell& column = g_lpZoneMap->occupancy.At(x, y);
            for (int i = 0; i < column.count; i++)
                if (TruncatedLevel(Slot(column.occupants[i].slot).z) - 1 == cell.z)
                    return true;
        }
    return false;
}

bool CSprite::MarkCellOccupant(int slot)
{
    if (!g_lpZoneMap)
        return false;
    const CellPoint& cell = Slot(slot).cell;
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    const int occupant = column.occupants[0].slot;
    // Only the first occupant is looked at, and it has to be on the same level. It receives the
    // event, and its answer decides whether the script skips. Its number means something only when
    // count isn't 0.
    return column.count > 0 && TruncatedLevel(Slot(occupant).z) == cell.z &&
           RaiseEvent(occupant, EVENT_CLING);
}
