/*
 * Makes the hive parts that are drawn as pictures and keeps them going. CreateBroodPicture looks a
 * kind up in one table, makes a sprite from the pictures named there and starts its looping
 * script. From then on the sprite animates itself; StepBroodPart merely reads which frame a corner
 * shows, to let slime fall at one point of the loop. The core depends on the corners: while one of
 * them is still shown, BareGeneratorCore leaves it alone.
 */
#include "mission/level/BroodParts.h"

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/Level.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/weapons/Gore.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

namespace
{

struct PictureRow
{
    int kind;
    std::string_view path; // below "Data/Graphics/"
    int first;
    int count;
    int digits;
    FrameScript script; // empty: it shows its first picture until it bursts
};

constexpr uint8_t EGG_BREATHES[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 0, SCRIPT_RANDOM_WAIT, 4, SCRIPT_LABEL, 0,
    0, 1, 1, 2, 2, 3, 3, 2, 2, 1, 1, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
constexpr uint8_t CORE_BEATS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, SCRIPT_LABEL, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9,
    10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
// Frame 0 stands once in the loop, and StepBroodPart takes it as the sign to drip. The highest
// frame, 20, has to stay below the count of 21 in PICTURES.
constexpr uint8_t CORNER_DRIPS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, SCRIPT_LABEL, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9,
    10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};

constexpr PictureRow PICTURES[] = {
    {HIVE_EGG, "16-bit/sprites/misc/bigegg/bigegg", 0, 4, 2, EGG_BREATHES},
    {HIVE_PLAGUE_CORE, "16-bit/sprites/misc/plaggen/pg_o", 1, 11, 3, CORE_BEATS},
    {HIVE_FIRST_CORNER, "16-bit/sprites/misc/plaggen/PG_TL", 1, 21, 3, CORNER_DRIPS},
    {HIVE_FIRST_CORNER + 1, "16-bit/sprites/misc/plaggen/PG_TR", 1, 21, 3, CORNER_DRIPS},
    {HIVE_FIRST_CORNER + 2, "16-bit/sprites/misc/plaggen/PG_BL", 1, 21, 3, CORNER_DRIPS},
    {HIVE_LAST_CORNER, "16-bit/sprites/misc/plaggen/PG_BR", 1, 21, 3, CORNER_DRIPS},
};

bool IsCorner(int kind)
{
    return kind >= HIVE_FIRST_CORNER && kind <= HIVE_LAST_CORNER;
}

void Drip(const DoorRecord& corner)
{
    constexpr int SLIME = 27;
    struct Drop
    {
        float dx, dy, dz;
        float heading;
    };
    constexpr std::array<Drop, 4> DROPS = {
        {{15, -15, 285, 0}, {12, -204, 195, 270}, {10, -10, 175, 0}, {14, -206, 87, 270}}};
    // The drops lie in the order of the kinds: HIVE_FIRST_CORNER + 2 takes the third, 175 above
    // the corner's point with heading 0. For a kind that is no corner at() throws.
    const Drop& drop = DROPS.at(corner.kind - HIVE_FIRST_CORNER);
    SpawnGore({corner.at.x + drop.dx, corner.at.y + drop.dy, corner.at.z + drop.dz}, SLIME, drop.heading);
}

} // namespace

bool IsBroodPicture(int kind)
{
    // The level is part of the answer: outside these three hives even HIVE_EGG gives false.
    constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
    return HIVES.Has(g_lpLevel->m_nLevelType) &&
           (kind == HIVE_EGG || (kind >= HIVE_PLAGUE_BASE && kind <= HIVE_LAST_CORNER));
}

int CreateBroodPicture(int kind, const WorldPoint& at)
{
    // A kind without a row gets the two pictures of the base and no script, so nothing here
    // animates it.
    const auto* const row = std::ranges::find(PICTURES, kind, &PictureRow::kind);
    const FrameTable frames =
        row == std::end(PICTURES)
            ? g_lpObjective->m_Looks.FramesOf("16-bit/sprites/misc/plaggen/Plag_Gen_Base", {"", "_Dam"})
            : g_lpObjective->m_Looks.FramesOf(row->path, row->first, row->count, row->digits);
    const CellPoint cell = TruncatedCell(at);
    const int slot =
        g_lpSprite->CreateSpriteEx({.position = at, .pool = POOL_FORCED, .cell = cell}, frames, {});
    // Both tests are needed: -1 is no sprite to run a script on, and past the end of the table
    // there is no row to read.
    if (slot != -1 && row != std::end(PICTURES))
        g_lpSprite->StartScript(slot, row->script, frames);
    return slot;
}

bool IsBroodPart(int kind)
{
    // An egg or a generator counts on every level, while the other parts need a hive.
    return kind == HIVE_GENERATOR || kind == HIVE_EGG || IsBroodPicture(kind);
}

void StepBroodPart(DoorRecord& part)
{
    if (part.kind == HIVE_GENERATOR)
        StepGenerator(part);
    else if (IsCorner(part.kind) && IsDoorShown(part) && g_lpSprite->Slot(part.slot).frameNumber == 0)
        Drip(part);
}

void CDoors::BareGeneratorCore()
{
    // With no corners at all this finds nothing either, so the core is bared at once.
    if (std::ranges::any_of(
            m_Records, [](const DoorRecord& part) { return IsCorner(part.kind) && IsDoorShown(part); }))
        return;
    for (const DoorRecord& part : m_Records)
        if (part.kind == HIVE_PLAGUE_CORE && IsDoorShown(part))
            MakeTarget(part.slot, EVENT_CLASS_DOOR_OBJECT);
}
