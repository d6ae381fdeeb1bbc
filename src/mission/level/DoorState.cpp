// How a zone that the squad has left keeps its doors.

#include "mission/level/DoorTable.h"

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/Level.h"
#include "render/Sprite.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <cmath>

namespace
{

void WriteRotation(ByteWriter& out, const ModelRotation& rotation)
{
    for (const float angle : rotation.angles)
        out.F32(angle);
    out.U32(rotation.order);
}

ModelRotation ReadRotation(ByteReader& in)
{
    ModelRotation rotation;
    for (float& angle : rotation.angles)
        angle = in.F32();
    const uint32_t order = in.U32();
    // A number beyond the last order is replaced by ROTATION_XYZ, so that damaged data cannot give
    // an order that does not exist.
    rotation.order = order <= ROTATION_YXZ ? static_cast<RotationOrder>(order) : ROTATION_XYZ;
    return rotation;
}

// The fields have fixed widths and a fixed order, which ReadRecord must follow step by step: a
// change on one side shifts whatever comes after it on the other. The id is filled up to four
// bytes.
void WriteRecord(ByteWriter& out, const DoorRecord& door)
{
    constexpr size_t MEMORY_REFERENCES = 8;
    out.I32(door.kind);
    out.U16(door.id);
    out.U16(0);
    out.F32(door.at.x);
    out.F32(door.at.y);
    out.F32(door.at.z);
    out.I32(door.slot);
    out.Fill(MEMORY_REFERENCES);
    out.U32(door.openRequest);
    out.U32(door.requestPending);
    out.I32(door.state);
    out.I32(door.counter);
    for (const int32_t param : door.param)
        out.I32(param);
    out.I16(door.phase);
    out.U8(static_cast<uint8_t>(door.flagA));
    out.U8(static_cast<uint8_t>(door.flagB));
}

// What the factory has built anew is kept from it: the sprite, who rides on it, and the kind, which is drawn
// for blades.
DoorRecord ReadRecord(ByteReader& in, const DoorRecord& built)
{
    constexpr size_t MEMORY_REFERENCES = 8;
    DoorRecord door = built;
    // What is kept from the built record must still be passed over by its exact size, or the next
    // fields would be read from the wrong place.
    in.Skip(sizeof door.kind);
    door.id = in.U16();
    in.U16();
    door.at.x = in.F32();
    door.at.y = in.F32();
    door.at.z = in.F32();
    in.Skip(sizeof door.slot + MEMORY_REFERENCES);
    door.openRequest = in.U32() != 0;
    door.requestPending = in.U32() != 0;
    door.state = in.I32();
    door.counter = in.I32();
    in.Skip(sizeof door.param);
    door.phase = in.I16();
    door.flagA = static_cast<int8_t>(in.U8());
    door.flagB = static_cast<int8_t>(in.U8());
    return door;
}

// What is seen is kept apart from the record, because a sprite that has slid or rolled is no
// longer at the point where its record was made.
struct ShownState
{
    WorldPoint at{};
    float heading = 0;
    ModelRotation rotation;
    ModelRotation secondRotation;
    bool hidden = false;
};

ShownState ReadShownState(ByteReader& in, bool isModel)
{
    ShownState state;
    state.at.x = in.F32();
    state.at.y = in.F32();
    state.at.z = in.F32();
    // A flat picture is saved without angles, so its heading and rotations keep their defaults.
    // The flag read before this call has to be the one written by Save.
    if (isModel)
    {
        state.heading = in.F32();
        in.F32(); // the pitch is always 0
        state.rotation = ReadRotation(in);
        state.secondRotation = ReadRotation(in);
    }
    state.hidden = in.U32() != 0;
    return state;
}

bool IsInWorld(const WorldPoint& at)
{
    // A coordinate that is not a number fails as well, since such comparisons are false.
    return std::abs(at.x) <= WORLD_SIZE && std::abs(at.y) <= WORLD_SIZE && std::abs(at.z) <= WORLD_SIZE;
}

bool IsSound(const ModelRotation& rotation)
{
    constexpr float MOST = 360000;
    return std::ranges::all_of(rotation.angles, [](float angle) { return std::abs(angle) <= MOST; });
}

bool IsSound(const DoorRecord& door, const ShownState& shown, const DoorRecord& built)
{
    constexpr int LONGEST_MOTION = 64, PHASES = 5;
    // The id must be that of the record built in the same place, so the order of loading has to
    // stay the same. 64 is the length of a platform's motion, the longest here, and a phase from 5
    // on would throw in MovePlatform.
    return door.id == built.id && IsInWorld(door.at) && IsInWorld(shown.at) && door.counter >= 0 &&
           door.counter <= LONGEST_MOTION && door.phase >= 0 && door.phase < PHASES &&
           std::abs(shown.heading) <= 360 && IsSound(shown.rotation) && IsSound(shown.secondRotation);
}

bool IsRollingBoulder(const DoorRecord& door)
{
    return g_lpLevel->m_nLevelType == LEVEL_MAYA && door.kind == MAYA_BOULDER &&
           (door.state == BOULDER_ROLLING || door.state == BOULDER_RACING);
}

void Show(const DoorRecord& door, const ShownState& state)
{
    SpriteSlot& shown = g_lpSprite->Slot(door.slot);
    shown.x = state.at.x;
    shown.y = state.at.y;
    shown.z = state.at.z;
    if (IsModelKind(shown.kind))
    {
        g_lpSprite->SetAngles(door.slot, state.heading, 0);
        ModelInstance& model = g_lpDirect3D->Instance(shown.instance);
        // Written after SetAngles, so that the saved rotations are the ones that remain.
        model.rotation = state.rotation;
        model.secondRotation = state.secondRotation;
    }
    g_lpSprite->SetVisible(door.slot, !state.hidden);
    // A running sound is not saved. It is started again from the state of the boulder.
    if (IsRollingBoulder(door))
        StartLoopAt(door.slot, ROLLING_LOOP);
}

// A squad that leaves a temple finds its door closed, and can open it as before.
void LockTemples(CDoors& doors)
{
    constexpr int FIRST = 1, LAST = 4;
    // Leaves a waiting request in the records, which is saved with them: the doors begin to close
    // when the zone is next updated.
    for (int id = FIRST; id <= LAST; id++)
        doors.SetOpen(id, false);
    MapGrid& grid = g_lpZoneMap->grid;
    const std::span<const MapCell> cells = grid.Cells();
    // Used switches with a link from 1 to 4 are set up again; switches with other links stay as
    // they are.
    for (int i = 0; i < MAP_CELLS; i++)
        if (cells[i].type == CELL_SWITCH_USED && cells[i].link >= FIRST && cells[i].link <= LAST)
        {
            const CellPoint at = MapGrid::PointAt(i);
            grid.SetCellType(at.x, at.y, at.z, CELL_SWITCH_UP);
        }
}

} // namespace

void CDoors::Save(ByteWriter& out)
{
    // Has to come before the records are written, or the saved zone would keep its temples open.
    // This makes saving change the map and the records themselves.
    if (g_lpLevel->m_nLevelType == LEVEL_MAYA && g_lpLevel->Zone().variant == 0)
        LockTemples(*this);
    out.U32(static_cast<uint32_t>(m_Records.size()));
    for (const DoorRecord& door : m_Records)
    {
        const SpriteSlot& shown = g_lpSprite->Slot(door.slot);
        const bool isModel = IsModelKind(shown.kind);
        WriteRecord(out, door);
        // 1 stands for a flat picture and 0 for a model; Restore reads it the same way round.
        out.U8(!isModel);
        out.F32(shown.x);
        out.F32(shown.y);
        out.F32(shown.z);
        if (isModel)
        {
            const ModelInstance& model = g_lpDirect3D->Instance(shown.instance);
            out.F32(shown.heading);
            out.F32(shown.pitch);
            WriteRotation(out, model.rotation);
            WriteRotation(out, model.secondRotation);
        }
        out.U32(shown.hidden);
    }
}

void CDoors::Restore(ByteReader& in)
{
    // With another number of records nothing can be matched, and the zone stays as it was built.
    if (in.U32() != m_Records.size())
        return;
    for (DoorRecord& built : m_Records)
    {
        const DoorRecord door = ReadRecord(in, built);
        const bool isModel = in.U8() == 0;
        if (isModel != IsModelKind(g_lpSprite->Slot(built.slot).kind))
            return;
        const ShownState shown = ReadShownState(in, isModel);
        // The record is read into a copy and taken over only after the checks. If one fails, the
        // rest stay as built, while those before it keep what was restored.
        if (!in.Ok() || !IsSound(door, shown, built))
            return;
        built = door;
        Show(built, shown);
    }
}
