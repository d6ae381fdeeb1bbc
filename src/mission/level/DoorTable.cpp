/*
 * Creates the objects of a level that open, move or can be broken, and holds what switches and
 * rules ask of them. Load finds the model by level type, zone variant and kind, makes a sprite and
 * adds a record that points to it by slot. The setters change the records and leave sprites alone;
 * the steps made each turn read those requests and states and do the moving. Records are found by
 * id, which the parts of one door share, or by slot. Hash feeds the changing part of the records
 * into a state hash.
 */
#include "mission/level/DoorTable.h"

#include "campaign/LevelType.h"
#include "mission/level/BroodParts.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/Level.h"
#include "render/Sprite.h"

#include <algorithm>
#include <string>
#include <string_view>

CDoors* g_lpDoors = nullptr;

namespace
{

// A row fits when all three sets have the level type, the variant and the kind asked for.
struct DoorModel
{
    TypeSet levelTypes;
    TypeSet variants; // of the zone
    TypeSet kinds;
    std::string_view name; // below "Data/Models/" and "Data/Animations/"
    std::string_view texture;
    int width = 256; // of the texture
    int height = 256;
    bool clickableToo = false;
    std::string_view animation{}; // where it has another name
};

constexpr TypeSet BASE{LEVEL_SUBMARINE_BASE}, ICE{LEVEL_SOUTH_ICE}, LAB{LEVEL_LAB};
constexpr TypeSet WORKS{LEVEL_STEELWORKS, LEVEL_INDUSTRIAL}, MAYA{LEVEL_MAYA};
constexpr TypeSet LAIRS{LEVEL_LAIR, LEVEL_OLD_LAIR};
constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
constexpr TypeSet CLOISTERS{LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE, LEVEL_MIND};
constexpr TypeSet OUTSIDE{LEVEL_MONASTERY}, SHIPS{LEVEL_UFO_MAYA, LEVEL_UFO_SUBMARINE_BASE};
constexpr TypeSet ALL{0, 1, 2}, FIRST{0}, LATER{1, 2};
constexpr TypeSet DOORS{0, 1, 2, 3, 4, 5, 6, 7};
// The same model serves under different kinds: 9 in ICE and LAIRS, 8 in CLOISTERS, SHIPS and
// HIVES.
constexpr std::string_view FIELD = "ExtSubBase/ForceField", FIELD_GLOWS = "AMTX:0-14subbase/sheld";

// The first row that fits holds.
// clang-format off
constexpr DoorModel MODELS[] = {
    {BASE, ALL, {0, 4}, "SubBase/door-L", "subbase/doorsmall"},
    {BASE, ALL, {1, 5}, "SubBase/door-R", "subbase/doorsmall"},
    {BASE, ALL, {2, 6}, "SubBase/doorLarge-L", "subbase/doorlarge"},
    {BASE, ALL, {3, 7}, "SubBase/doorLarge-R", "subbase/doorlarge"},
    {BASE, ALL, {8}, "SubBase/GunTurret", "subbase/GunTurret"},
    {BASE, ALL, {10, 11}, "SubBase/lift", "subbase/lift", 256, 256, true},

    {ICE, ALL, {0, 4}, "ExtSubBase/door-L", "subbase/doorsmall"},
    {ICE, ALL, {1, 5}, "ExtSubBase/door-R", "subbase/doorsmall"},
    {ICE, ALL, {2, 6}, "ExtSubBase/doorLarge-L", "subbase/doorlarge"},
    {ICE, ALL, {3, 7}, "ExtSubBase/doorLarge-R", "subbase/doorlarge"},
    {ICE, ALL, {8}, "SubBase/GunTurret", "subbase/GunTurret"},
    {ICE, ALL, {9}, FIELD, FIELD_GLOWS, 64, 40},

    {LAB, ALL, {0, 2, 4, 6}, "Lab/Lab_DoorL", "lab/Lab_Door", 128, 128},
    {LAB, ALL, {1, 3, 5, 7}, "Lab/Lab_DoorR", "lab/Lab_Door", 128, 128},

    {WORKS, ALL, DOORS, "Industry/bigdoors", "industry/bigdoors", 128, 64},

    {OUTSIDE, FIRST, {8}, "objects/brdstatue2", "objects/brdstatue1", 128, 128},
    {OUTSIDE, FIRST, {9}, "objects/brdstatue1", "objects/brdstatue1", 128, 128},
    {OUTSIDE, FIRST, {10}, "objects/brdstatue3", "objects/brdstatue1", 128, 128},
    {OUTSIDE, FIRST, {11}, "objects/brdstatue4", "objects/brdstatue1", 128, 128},
    {CLOISTERS, ALL, DOORS, "Oriental/Bigdoor", "oriental/Bigdoor"},
    {CLOISTERS, ALL, {8}, FIELD, FIELD_GLOWS, 64, 40},
    {CLOISTERS, ALL, {9}, "oriental/TibetGen", "oriental/TibetGen", 128, 256},

    {SHIPS, ALL, DOORS, "Oriental/Bigdoor", "oriental/Bigdoor"},
    {SHIPS, ALL, {8}, FIELD, FIELD_GLOWS, 64, 40},

    {MAYA, ALL, {0}, "Maya/doorew-l", "Maya/doors"},
    {MAYA, ALL, {1}, "Maya/doorew-r", "Maya/doors"},
    {MAYA, ALL, {2}, "Maya/doorlargeew-l", "Maya/doorlarge"},
    {MAYA, ALL, {3}, "Maya/doorlargeew-r", "Maya/doorlarge"},
    {MAYA, ALL, {4}, "Maya/door-l", "Maya/doors"},
    {MAYA, ALL, {5}, "Maya/door-r", "Maya/doors"},
    {MAYA, ALL, {6}, "Maya/doorlarge-l", "Maya/doorlarge"},
    {MAYA, ALL, {7}, "Maya/doorlarge-r", "Maya/doorlarge"},
    {MAYA, ALL, {8}, "Maya/statue", "Maya/statue", 128, 128, true},
    {MAYA, ALL, {9}, "Maya/boulder", "Maya/boulder"},
    {MAYA, ALL, {10}, "Maya/boulder", "Maya/boulder", 256, 256, false, "Maya/smallboulder"},
    {MAYA, ALL, {11}, "Maya/Platform", "Maya/Platform"},

    {LAIRS, ALL, DOORS, "Lair/liardoor", "Lair/liardoor"},
    {LAIRS, ALL, {8}, "Lair/Platform", "Lair/Platform", 128, 128},
    {LAIRS, ALL, {9}, FIELD, FIELD_GLOWS, 64, 40},

    {HIVES, FIRST, DOORS, "Hive/hive_door", "hive/hive_door", 128, 128},
    {HIVES, LATER, DOORS, "Machines/machndoor", "machines/machinedoor"},
    {HIVES, ALL, {8}, FIELD, FIELD_GLOWS, 64, 40},
    {HIVES, ALL, {9}, "objects/mothadrill", "objects/mothadrill", 32, 64},
    {HIVES, ALL, {10}, "objects/bladea", "objects/bladea", 128, 64},
    {HIVES, ALL, {11}, "objects/bladeb", "objects/bladeb", 128, 64},
    {HIVES, ALL, {12}, "objects/bladec", "objects/bladec", 128, 64},
    {HIVES, ALL, {13}, "objects/bladed", "objects/bladed", 128, 64},
    {HIVES, ALL, {14}, "objects/bladee", "objects/bladee", 128, 64},
    {HIVES, ALL, {15}, "objects/bladef", "objects/bladef", 128, 64},
    {HIVES, ALL, {16}, "objects/stompa", "objects/stompa", 128, 64},
    {HIVES, ALL, {17}, "objects/chomperz", "objects/chomperz", 64, 64},
    {HIVES, ALL, {18}, "objects/circularsaw", "objects/circularsaw", 64, 64},
    {HIVES, ALL, {19}, "objects/squeeza", "objects/squeeza", 128, 128},
    {HIVES, ALL, {20}, "objects/mantrap", "objects/man trap", 128, 64},
    {HIVES, ALL, {21}, "objects/grindaz", "objects/grindaz", 64, 64},
    {HIVES, ALL, {22}, "oriental/TibetGen", "oriental/TibetGen", 128, 256},
    {HIVES, ALL, {25}, "Hive/BP_LeftArm", "AMTX:1-3hive/arm"},
    {HIVES, ALL, {26}, "Hive/BP_LeftBeam", "AMTX:0-29hive/Wbem", 32, 64},
    {HIVES, ALL, {27}, "Hive/BP_LeftBulbs", "AMTX:1-16hive/bc0", 32, 16},
    {HIVES, ALL, {29}, "Hive/BP_RightBeam", "AMTX:0-29hive/Wbem", 32, 64},
};
// clang-format on

const DoorModel* FindModel(int kind)
{
    const CLevel& level = *g_lpLevel;
    // The order of the rows matters where they overlap: kind 8 in LEVEL_MONASTERY stops at the
    // statue in variant 0, but in variant 1 it goes on to the force field of CLOISTERS. Without a
    // fitting row the answer is null, and no sprite is made.
    const auto* const row = std::ranges::find_if(MODELS,
        [&](const DoorModel& model)
        {
            return model.levelTypes.Has(level.m_nLevelType) && model.variants.Has(level.Zone().variant) &&
                   model.kinds.Has(kind);
        });
    return row == std::end(MODELS) ? nullptr : row;
}

int CreateDoorModel(int kind, const WorldPoint& at, float heading)
{
    const DoorModel* const row = FindModel(kind);
    if (!row)
        return -1;
    // The animation goes by the name of the model unless the row gives another: kind 10 of MAYA
    // has the mesh of the large boulder and the motion of the small one.
    const std::string_view motion = row->animation.empty() ? row->name : row->animation;
    const int slot = g_lpSprite->CreateModelSprite({.position = at, .pool = POOL_FORCED}, heading,
        g_lpDirect3D->LoadMeshRecord(std::string("Data/Models/").append(row->name) + ".why",
            static_cast<float>(row->width), static_cast<float>(row->height)),
        row->texture, g_lpDirect3D->LoadAnimation(std::string("Data/Animations/").append(motion) + ".3da"),
        row->clickableToo);
    if (slot == -1)
        return -1;
    SpriteSlot& made = g_lpSprite->Slot(slot);
    made.kind = SPRITE_MODEL_OBJECT;
    // Set for the doors of LEVEL_MAYA alone, not for its statues, boulders or platforms.
    made.wallMode = g_lpLevel->m_nLevelType == LEVEL_MAYA && kind <= LAST_DOOR_KIND;
    // The leaves that close a single column each; in the lab they are enlarged by half.
    constexpr TypeSet NARROW{0, 1, 4, 5};
    if (g_lpLevel->m_nLevelType == LEVEL_LAB && NARROW.Has(kind))
        g_lpDirect3D->SetScale(made.instance, 1.5F);
    return slot;
}

} // namespace

// Gives the slot of the new sprite, or -1 if the table is full, the kind is out of range, or no
// sprite could be made. The record is added last, so a failure leaves none behind that points to a
// missing sprite.
int CDoors::Load(int kind, const DoorName& name, const WorldPoint& at, float heading)
{
    if (std::ssize(m_Records) >= MAX_DOORS || kind < 0 || kind > HIGHEST_DOOR_KIND)
        return -1;
    const int slot = IsBroodPicture(kind) ? CreateBroodPicture(kind, at) : CreateDoorModel(kind, at, heading);
    if (slot == -1)
        return -1;
    g_lpSprite->SetCoordinateSystem(slot, WORLD_COORDINATES);
    g_lpSprite->SetVisible(slot, 1);
    g_lpSprite->SetAngles(slot, heading, 0);
    // The point is kept as the home of the object: the cells it closes are worked out from here,
    // even after the sprite has moved.
    m_Records.push_back({.kind = kind, .id = name.id, .phase = name.phase, .at = at, .slot = slot});
    return slot;
}

// --- What switches and rules ask for.

bool CDoors::IsIdle(int id) const
{
    // Looks at the state alone. A request that no step has taken up yet does not show here, and an
    // id that nobody has counts as idle.
    return std::ranges::none_of(
        m_Records, [id](const DoorRecord& door) { return door.id == id && door.state != DOOR_AT_REST; });
}

void CDoors::SetOpen(int id, bool open)
{
    for (DoorRecord& door : m_Records)
        if (door.id == id && door.openRequest != open)
        {
            door.openRequest = open;
            door.requestPending = true;
        }
}

void CDoors::SetState(int id, int state)
{
    // Writes the state directly into each record with this id, without the counter or the request,
    // so it suits objects whose steps go by the state.
    for (DoorRecord& door : m_Records)
    {
        if (door.id != id)
            continue;
        door.state = state;
        // A boulder sent racing is heard from here on. StartLoopAt first stops what the slot
        // already plays, so a second call does not double the sound.
        if (g_lpLevel->m_nLevelType == LEVEL_MAYA && door.kind == MAYA_BOULDER && state == BOULDER_RACING)
            StartLoopAt(door.slot, ROLLING_LOOP);
    }
}

void CDoors::SetStateBySlot(int slot, int state)
{
    // Unlike SetState, this starts no sound.
    for (DoorRecord& door : m_Records)
        if (door.slot == slot)
            door.state = state;
}

void CDoors::SetParamAt(int id, int index, int value)
{
    // Only the first record with this id gets the value, where SetOpen and SetState reach them
    // all. An index beyond the array throws.
    const auto door = std::ranges::find(m_Records, id, &DoorRecord::id);
    if (door != m_Records.end())
        door->param.at(index) = value;
}

void CDoors::SetFlagBySlot(int slot, int value)
{
    for (DoorRecord& door : m_Records)
        if (door.slot == slot)
            door.flagA = static_cast<int8_t>(value);
}

void CDoors::SetFlagById(int id, int value)
{
    for (DoorRecord& door : m_Records)
        if (door.id == id)
            door.flagA = static_cast<int8_t>(value);
}

void CDoors::Hash(StateHash& hash) const
{
    // Goes through the records in the order of loading. Kind, id and point are not added, so a
    // difference in these alone does not show in the hash.
    for (const DoorRecord& door : m_Records)
    {
        hash.Add(door.slot, door.phase, door.openRequest, door.requestPending, door.state, door.counter,
            door.flagA, door.flagB);
        for (const int32_t param : door.param)
            hash.Add(param);
    }
}
