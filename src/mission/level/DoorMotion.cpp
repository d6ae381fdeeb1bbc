/*
 * Moves doors, gates, platforms and force fields by one step a call, and keeps the map cells they
 * close in line with what is seen. A switch or rule leaves its wish in openRequest and
 * requestPending; the step functions turn it into a state and a counter of steps left, then shift
 * the sprite and rewrite the cells. For doors and platforms flagB holds the settled or chosen
 * side, for force fields the progress of the fading. Update picks one step function by level type,
 * and the helpers for sounds, crushing and floors serve the objects of several themes.
 */
#include "mission/level/DoorMotion.h"

#include "campaign/LevelType.h"
#include "devices/SoundEffects.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/Hits.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace
{

constexpr TypeSet GATES{LEVEL_STEELWORKS, LEVEL_INDUSTRIAL}; // they rise
constexpr int DOOR_STEPS = 36;                               // from shut to open
constexpr float RISE = 2.1F;                                 // of a gate, in each of them

struct DoorSounds
{
    TypeSet levelTypes;
    SoundEffectId start;
    SoundEffectId stop;
};
// SoundsOfDoors takes the first row that has the level type; ELECTRIC, with its empty set, serves
// the levels that no row names.
constexpr DoorSounds SOUNDS[] = {
    {GATES, 25, 26},
    {{LEVEL_MAYA}, 29, 30},
    {{LEVEL_LAIR, LEVEL_OLD_LAIR, LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE}, 21, 22},
};
constexpr DoorSounds ELECTRIC{{}, MOTOR_STARTS, MOTOR_STOPS};

const DoorSounds& SoundsOfDoors()
{
    const auto* const row = std::ranges::find_if(
        SOUNDS, [](const DoorSounds& sounds) { return sounds.levelTypes.Has(g_lpLevel->m_nLevelType); });
    return row == std::end(SOUNDS) ? ELECTRIC : *row;
}

bool AreGates()
{
    return GATES.Has(g_lpLevel->m_nLevelType);
}

// The columns that a leaf closes, from that of its record on.
struct Opening
{
    int width = 0;
    int depth = 0;
};
// The same kind closes different columns by theme: kind 2 is 2 by 1 as a door and 4 by 1 as a
// gate. A gate kind with an empty entry closes none. at() throws for kinds beyond 7, so callers
// that go through all records must test the kind first.
Opening OpeningOf(int kind)
{
    constexpr std::array<Opening, 8> OF_DOORS = {
        {{1, 1}, {1, 1}, {2, 1}, {2, 1}, {1, 1}, {1, 1}, {1, 2}, {1, 2}}};
    constexpr std::array<Opening, 8> OF_GATES = {{{}, {}, {4, 1}, {}, {}, {}, {1, 4}, {}}};
    return (AreGates() ? OF_GATES : OF_DOORS).at(kind);
}

// Starts from the cell where the door was made, not from the sprite, which slides away. For gates,
// columns that are solid at the base are left out; otherwise SetDoorCells would turn wall into
// passage or door. A gate of kind 2 at x 10 looks at x 10 to 13.
template <class Visit> void ForEachColumn(const DoorRecord& door, const Visit& visit)
{
    const CellPoint cell = CellOfDoor(door);
    const Opening opening = OpeningOf(door.kind);
    for (int y = cell.y; y < cell.y + opening.depth; y++)
        for (int x = cell.x; x < cell.x + opening.width; x++)
            if (!AreGates() || g_lpZoneMap->grid.GetCellType(x, y, cell.z) != CELL_SOLID)
                visit(x, y, cell.z);
}

bool HasAnybodyIn(const DoorRecord& door)
{
    bool isTaken = false;
    ForEachColumn(door,
        [&](int x, int y, int z)
        {
            for (int level = z; level < z + DOOR_HEIGHT; level++)
                isTaken |= g_lpZoneMap->IsOccupied(x, y, level);
        });
    return isTaken;
}

// Goes by openRequest and not by the state, so the caller decides when in the motion the cells
// change: from the first step on when closing, after the last one when opening.
void SetDoorCells(const DoorRecord& door)
{
    ForEachColumn(door,
        [&](int x, int y, int z)
        {
            for (int level = z; level < z + DOOR_HEIGHT; level++)
                g_lpZoneMap->grid.SetCellType(x, y, level, door.openRequest ? CELL_EMPTY : CELL_CLOSED);
        });
}

void Slide(const DoorRecord& door, float sign)
{
    // The move in x and y for one step, by kind. Over 36 steps a leaf of kind 0 goes 36 units and
    // one of kind 2 goes 72. The position is summed up and never set outright, so the counter must
    // go down once for each slide, or the leaf would not come back to its place.
    constexpr std::array<std::array<float, 2>, 8> WAYS = {
        {{-1, 0}, {1, 0}, {-2, 0}, {2, 0}, {0, 1}, {0, -1}, {0, 2}, {0, -2}}};
    SpriteSlot& leaf = g_lpSprite->Slot(door.slot);
    if (AreGates())
        leaf.z += sign * RISE;
    else
    {
        leaf.x += sign * WAYS.at(door.kind)[0];
        leaf.y += sign * WAYS.at(door.kind)[1];
    }
}

// What has risen above the opening is rolled up there.
void RollUp(const DoorRecord& gate)
{
    constexpr float OPENING = DOOR_HEIGHT * LEVEL_HEIGHT;
    // The number of steps the gate has risen, whichever way it moves: opening with 26 left gives
    // 36 - 26 = 10, closing with 10 left gives 10 as well. At rest flagB tells fully open from
    // shut.
    const int steps = gate.state == DOOR_OPENING   ? DOOR_STEPS - gate.counter
                      : gate.state == DOOR_CLOSING ? gate.counter
                      : gate.flagB != 0            ? DOOR_STEPS
                                                   : 0;
    SpriteSlot& leaf = g_lpSprite->Slot(gate.slot);
    // The part still below the top of the opening, from 1 when shut down to 0. Ten steps take off
    // 21 units of the height. At 0 the sprite is hidden.
    const float shown = std::max(1 - static_cast<float>(steps) * RISE / OPENING, 0.0F);
    g_lpSprite->SetVisible(gate.slot, shown > 0);
    g_lpDirect3D->SetScaleY(leaf.instance, shown);
    // A model whose foot hangs above its point shrinks towards that point: it is seen as much higher.
    const float foot = leaf.animation ? leaf.animation->Frame(0).boxMaximum.y : 0;
    // A shut gate has shown at 1, which makes the shift 0. Without an animation the foot is taken
    // as 0.
    leaf.jitterX = leaf.jitterY =
        static_cast<int32_t>(std::lround((shown - 1) * ProjectOffset({0, foot, 0}, 0).y));
}

// Two leaves are heard as one door.
bool IsHeard(const DoorRecord& door)
{
    constexpr TypeSet ONE_OF_EACH{1, 3, 4, 6};
    return AreGates() || ONE_OF_EACH.Has(door.kind);
}

void TellThatItStands(const DoorRecord& door)
{
    constexpr SoundEffectId DOOR_OPEN = 8, DOOR_CLOSED = 9;
    if (!IsHeard(door))
        return;
    // Gates are left out because UpdateDoor has already played their stop sound some steps before
    // the end.
    if (!AreGates())
        PlayAtDoor(door, SoundsOfDoors().stop);
    if (g_pSoundEffects)
        g_pSoundEffects->PlayStreamed(door.openRequest ? DOOR_OPEN : DOOR_CLOSED, false);
}

} // namespace

// Sliding changes the sprite and not the record's point, so this cell stays the same while the
// door moves.
CellPoint CellOfDoor(const DoorRecord& door)
{
    return TruncatedCell(door.at);
}

bool IsDoorShown(const DoorRecord& door)
{
    return !g_lpSprite->Slot(door.slot).hidden;
}

void PlayAtDoor(const DoorRecord& door, SoundEffectId sound)
{
    const WorldPoint at = g_lpSprite->GetPosition(door.slot);
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAt(sound, at.x, at.y, at.z, CSoundEffects::Cached);
}

void StartLoopAt(int slot, int loop)
{
    const WorldPoint at = g_lpSprite->GetPosition(slot);
    if (!g_pSoundEffects)
        return;
    g_pSoundEffects->StopByOwner(slot); // whatever is started twice is heard once
    g_pSoundEffects->PlayAmbientAt(loop, at.x, at.y, at.z, true, 0, slot);
}

void StopDoorLoop(const DoorRecord& door)
{
    if (g_pSoundEffects)
        g_pSoundEffects->StopByOwner(door.slot);
}

void ShakeAround(const WorldPoint& at)
{
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->Shake(at);
}

// The loop holds the column's entry by value, so its count stays as it was while TakeHit deals
// with the victims. This TakeHit is the general one for hits and not the member of CDoors.
void CrushIn(const CellPoint& cell)
{
    constexpr int DEADLY = 5000;
    const OccupancyCell occupants = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    for (int i = 0; i < occupants.count; i++)
    {
        const int slot = occupants.occupants[i].slot;
        // The distance is taken both ways: with the cell at level 6, whoever is at levels 2 to 10
        // is hit.
        if (std::abs(RoundedLevel(g_lpSprite->GetPosition(slot).z) - cell.z) <= DOOR_HEIGHT)
            TakeHit({.slot = slot, .damage = DEADLY, .squaredDistance = 1, .direction = 0});
    }
}

void ShowNextFrame(const DoorRecord& door)
{
    const SpriteSlot& shown = g_lpSprite->Slot(door.slot);
    // Without an animation, or with a single frame, nothing changes, which also keeps the
    // remainder below from dividing by 0. With five frames, frame 4 is followed by 0.
    const int frames = shown.animation ? static_cast<int>(shown.animation->frames.size()) : 0;
    if (frames > 1)
        g_lpSprite->SetFrame(door.slot, (shown.frameNumber + 1) % frames);
}

void MakeFloor(const CellPoint& cell, int type, int link)
{
    MapGrid& grid = g_lpZoneMap->grid;
    grid.SetCellType(cell.x, cell.y, cell.z, type);
    grid.SetCellPassage(cell.x, cell.y, cell.z, 1);
    grid.SetCellFlag(cell.x, cell.y, cell.z, true);
    // Six bits are kept of the link, so 70 would be stored as 6. RemoveFloor takes back type,
    // passage and flag but does not touch the link.
    if (MapCell* const floor = grid.Edit(cell.x, cell.y, cell.z))
        floor->link = link & 63;
}

void RemoveFloor(const CellPoint& cell)
{
    MapGrid& grid = g_lpZoneMap->grid;
    grid.SetCellType(cell.x, cell.y, cell.z, CELL_EMPTY);
    grid.SetCellPassage(cell.x, cell.y, cell.z, 0);
    grid.SetCellFlag(cell.x, cell.y, cell.z, false);
}

// --- Doors.

// Leaves of one door wait for each other.
bool CDoors::IsHeldOpen(int id) const
{
    // One closing leaf with somebody in its columns holds back the leaves that share its id. The
    // kind is tested before HasAnybodyIn, because the tables of openings end with the doors.
    return std::ranges::any_of(m_Records,
        [id](const DoorRecord& door)
        {
            return door.id == id && door.kind <= LAST_DOOR_KIND && door.state == DOOR_CLOSING &&
                   door.counter > 0 && HasAnybodyIn(door);
        });
}

// Takes up a waiting request, then makes one step. The counter holds the steps left: a full motion
// slides in 36 calls, and the call after them brings the door to rest, where flagB takes over the
// side it has reached.
void CDoors::UpdateDoor(DoorRecord& door)
{
    constexpr int STEPS_TO_STOP = 6; // when a gate is heard to arrive
    if (door.requestPending)
    {
        door.requestPending = false;
        // Whoever steps onto a plate and off it in one turn has asked for nothing.
        const int32_t asked = door.openRequest ? DOOR_OPENING : DOOR_CLOSING;
        const bool stands = door.state == DOOR_AT_REST;
        // A door at rest is compared by the side it stands on, a moving one by its direction. If
        // it already does what is asked, the request is dropped and the motion goes on with the
        // next call.
        if (stands ? door.openRequest == (door.flagB != 0) : door.state == asked)
            return;
        // A door that turns round goes back just the way it has come: with 30 steps left of 36 it
        // has made 6, so the counter becomes 6.
        door.counter = stands ? DOOR_STEPS : DOOR_STEPS - door.counter;
        door.state = asked;
        // Comes about when a closing door was held at 36 before its first step and is then asked
        // to open: 36 - 36 = 0. It never left its place, so it rests again without a sound.
        if (door.counter == 0) // somebody has held it where it was
        {
            door.state = DOOR_AT_REST;
            return;
        }
    }

    // Done before the return for doors at rest, so that a standing gate gets its scale too, for
    // instance after Restore, which brings back no scale.
    if (AreGates())
        RollUp(door);
    const bool opens = door.state == DOOR_OPENING;
    // Opening never waits; closing stops here for as long as a leaf of the same door has somebody
    // in its way.
    if (!opens && (door.state != DOOR_CLOSING || IsHeldOpen(door.id)))
        return;
    if (door.counter > 0)
    {
        if (door.counter == DOOR_STEPS && IsHeard(door))
            PlayAtDoor(door, SoundsOfDoors().start);
        // The stop of a gate is played ahead of its arrival, with 6 steps left when rising and 7
        // when coming down.
        if (AreGates() && door.counter == (opens ? STEPS_TO_STOP : STEPS_TO_STOP + 1))
            PlayAtDoor(door, SoundsOfDoors().stop);
        Slide(door, opens ? 1.0F : -1.0F);
        door.counter--;
        // The cells are closed from the first closing step on, so the way is barred before the
        // leaf is seen to shut it. When opening they are freed only after the last step.
        if (!opens)
            SetDoorCells(door);
        return;
    }
    door.state = DOOR_AT_REST;
    door.flagB = door.openRequest;
    TellThatItStands(door);
    if (opens)
        SetDoorCells(door);
}

void CDoors::Shut(int slot)
{
    // Writes the cells and moves nothing. SetDoorCells goes by openRequest, so they become closed
    // for a door that is not asked to open. An unknown slot is ignored.
    const auto door = std::ranges::find(m_Records, slot, &DoorRecord::slot);
    if (door != m_Records.end())
        SetDoorCells(*door);
}

// Tells whether a door over this cell is about to free it: its request is still waiting, or it is
// on its way up or aside. One that already stands open gives false, as its cells are empty by
// then.
bool CDoors::IsOpening(const CellPoint& cell) const
{
    return std::ranges::any_of(m_Records,
        [&cell](const DoorRecord& door)
        {
            if (door.kind > LAST_DOOR_KIND || !door.openRequest ||
                (!door.requestPending && door.state != DOOR_OPENING))
                return false;
            bool isHere = false;
            ForEachColumn(door, [&](int x, int y, int z)
                { isHere |= x == cell.x && y == cell.y && cell.z >= z && cell.z < z + DOOR_HEIGHT; });
            return isHere;
        });
}

// --- Platforms.

void CDoors::StartPlatform(DoorRecord& platform)
{
    constexpr int STEPS = 64;
    platform.requestPending = false;
    const int32_t asked = platform.openRequest ? PLATFORM_EXTENDING : PLATFORM_RETRACTING;
    const bool stands = platform.state == DOOR_AT_REST;
    // The same rules as for doors, with 64 steps, but flagB is set as the motion starts and not
    // when it ends. Turning round with 40 left means that 24 are made, so 24 lead back.
    if (stands ? platform.openRequest == (platform.flagB != 0) : platform.state == asked)
        return;
    platform.flagB = platform.openRequest;
    platform.counter = stands ? STEPS : STEPS - platform.counter;
    platform.state = asked;
    ShakeAround(g_lpSprite->GetPosition(platform.slot));
}

void CDoors::MovePlatform(DoorRecord& platform)
{
    constexpr float STEP = 2;
    struct Way
    {
        int dx;
        int dy;
    };
    // Indexed by phase, so a phase beyond 4 would throw; phases 2 and 4 share a direction.
    constexpr std::array<Way, 5> WAYS = {{{-1, 0}, {0, -1}, {1, 0}, {0, 1}, {1, 0}}};
    const bool isInLair = g_lpLevel->m_nLevelType != LEVEL_MAYA;
    const int reach = isInLair ? 160 : 96;
    const bool extends = platform.state == PLATFORM_EXTENDING;
    if (!extends && platform.state != PLATFORM_RETRACTING)
        return;

    const Way way = WAYS.at(platform.phase);
    const CellPoint from = CellOfDoor(platform);
    // The path runs from the cell where the platform was made over 160 units in a lair, or 96 in
    // LEVEL_MAYA, along one axis. As it may lead towards smaller numbers, the loops below sort its
    // ends.
    const CellPoint to{CellOf(platform.at.x + static_cast<float>(way.dx * reach)),
        CellOf(platform.at.y + static_cast<float>(way.dy * reach)), from.z};
    const auto forEachCell = [&](const auto& visit)
    {
        for (int y = std::min(from.y, to.y); y <= std::max(from.y, to.y); y++)
            for (int x = std::min(from.x, to.x); x <= std::max(from.x, to.x); x++)
                visit(x, y);
    };
    bool isTaken = false;
    // Somebody at whatever height in these columns stops the platform for this call. Counter and
    // state stay, so it goes on once the columns are empty.
    forEachCell([&](int x, int y) { isTaken |= g_lpZoneMap->occupancy.At(x, y).count != 0; });
    if (isTaken)
        return;

    SpriteSlot& shown = g_lpSprite->Slot(platform.slot);
    if (platform.counter > 0)
    {
        const float sign = extends ? STEP : -STEP;
        shown.x += sign * static_cast<float>(way.dx);
        shown.y += sign * static_cast<float>(way.dy);
        // Phase 2 uses up its counter twice as fast: 32 steps and 64 units of way, where the
        // others make 64 steps and 128 units.
        platform.counter = std::max(platform.counter - (platform.phase == 2 ? 2 : 1), 0);
    }
    const bool arrives = platform.counter == 0;
    // Extending makes the path solid on arrival and not before; retracting takes the floor away
    // from its first step on. Nobody can thus stand where the platform is not yet, or no longer,
    // complete.
    if (!extends || arrives)
        forEachCell(
            [&](int x, int y)
            {
                MapGrid& grid = g_lpZoneMap->grid;
                grid.SetCellType(x, y, from.z, platform.openRequest ? CELL_SOLID : CELL_CLOSED);
                grid.SetCellFlag(x, y, from.z, platform.openRequest);
            });
    // Phases above 1 stay visible when retracted; 0 and 1 vanish on arrival.
    if (extends || arrives)
        g_lpSprite->SetVisible(platform.slot, platform.openRequest || platform.phase > 1);
    if (arrives)
        platform.state = DOOR_AT_REST;
}

// --- Force fields.

constexpr int FIELD_GONE = 100;

// One sees through them, and better when they are weak.
static void ShowStrength(const DoorRecord& field)
{
    g_lpSprite->Slot(field.slot).fadeLevel = field.flagB < FIELD_GONE / 2 ? 2 : 3;
}

void CDoors::FadeField(DoorRecord& field)
{
    if (field.state == FIELD_FADING)
    {
        // flagB goes one unit a call towards the target in flagA, up or down: from 0 to 100 takes
        // 100 calls.
        field.flagB =
            static_cast<int8_t>(field.flagB + (field.flagA > field.flagB) - (field.flagA < field.flagB));
        if (field.flagB == field.flagA)
            field.state = DOOR_AT_REST;
        // The cell stays solid up to 99 and is emptied at 100, in the call that also ends the
        // fading.
        SetField(field, field.flagB < FIELD_GONE);
    }
    ShowStrength(field);
}

void CDoors::SetField(const DoorRecord& field, bool stands)
{
    const CellPoint cell = CellOfDoor(field);
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, stands ? CELL_SOLID : CELL_EMPTY);
    g_lpSprite->SetVisible(field.slot, stands);
    ShowStrength(field);
}

void CDoors::DropForceFields()
{
    for (DoorRecord& field : m_Records)
        if (field.kind == FORCE_FIELD)
        {
            // Sets the target alone; FadeField does the work over the following calls.
            field.state = FIELD_FADING;
            field.flagA = FIELD_GONE;
        }
}

bool CDoors::AreForceFieldsDropped() const
{
    // Looks at the target and not at the progress, so it is true as soon as the fields are told to
    // drop, and also where there are none.
    return std::ranges::none_of(m_Records,
        [](const DoorRecord& door) { return door.kind == FORCE_FIELD && door.flagA != FIELD_GONE; });
}

// --- The step of a turn.

void CDoors::Update()
{
    using Step = void (CDoors::*)();
    struct Theme
    {
        TypeSet levelTypes;
        Step step;
    };
    // Kind numbers mean different objects by theme, so each has its own step. A level type without
    // a row has nothing moved here.
    static constexpr Theme THEMES[] = {
        {{LEVEL_SUBMARINE_BASE}, &CDoors::UpdateSubBase},
        {{LEVEL_SOUTH_ICE}, &CDoors::UpdateExtSubBase},
        {{LEVEL_LAB, LEVEL_STEELWORKS, LEVEL_INDUSTRIAL}, &CDoors::UpdateDoorsAlone},
        {{LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE, LEVEL_MIND, LEVEL_UFO_MAYA, LEVEL_UFO_SUBMARINE_BASE},
            &CDoors::UpdateOriental},
        {{LEVEL_MAYA}, &CDoors::UpdateMaya},
        {{LEVEL_LAIR, LEVEL_OLD_LAIR}, &CDoors::UpdateLair},
        {{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE}, &CDoors::UpdateHive},
    };
    if (g_bPaused)
        return;
    const auto* const theme = std::ranges::find_if(
        THEMES, [](const Theme& row) { return row.levelTypes.Has(g_lpLevel->m_nLevelType); });
    if (theme != std::end(THEMES))
        (this->*theme->step)();
}

void CDoors::UpdateDoorsAlone()
{
    // Records above LAST_DOOR_KIND are skipped, as UpdateDoor would look them up in tables made
    // for doors.
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
}
