/*
 * Keeps a list of the zone's switches, each a cell with its sprite, and carries every press and
 * release from the map to the doors. AddSwitch chooses the picture by the tile and enters the
 * switch. UseSwitch and TriggerSwitchAt then look it up, set its picture, ask the rules of the
 * place and open or close the objects of the same number. ThrowSwitch leads switches in walls into
 * the same two methods. The cell type has to be changed before either is called, because the rules
 * read it and may change it again.
 */
#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/level/SwitchRules.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"
#include "services/Report.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

namespace
{

constexpr int NONE = -1;

// What a plate looks like is told by the tile of its floor: its place in the row is the picture's number.
struct SwitchLook
{
    TypeSet levelTypes;
    TypeSet variants; // of the zone
    // Below "Data/Graphics/"; empty for the folder "switches" of the place itself.
    std::string_view pictures;
    int count;
    std::array<int, 4> tiles;
    // The picture for a tile that is not in the row. In the steelworks tile 122 gives picture 0,
    // 287 gives 2 and any other 1. With NONE such a tile is an error.
    int ofOthers = NONE;
};
constexpr TypeSet ALL{0, 1, 2}, OUTSIDE{0}, INSIDE{1, 2};
// clang-format off
constexpr SwitchLook LOOKS[] = {
    {{LEVEL_SUBMARINE_BASE}, ALL, "16-Bit/Levels/Internal Submarine Base/Misc/switch", 3, {267, 266, 1009, NONE}},
    {{LEVEL_SOUTH_ICE}, ALL, "16-Bit/Levels/External Submarine Base/Misc/switch", 2, {646, 710, NONE, NONE}},
    {{LEVEL_HQ, LEVEL_HOLD_POSITION, LEVEL_CAPTURE_FLAG}, ALL, "16-Bit/Levels/hq/Switches/switch", 1, {805, NONE, NONE, NONE}},
    {{LEVEL_LAB}, ALL, "16-Bit/Levels/Lab/Switches/switch", 2, {569, NONE, NONE, NONE}, 1},
    {{LEVEL_STEELWORKS}, ALL, "16-Bit/Levels/industrial steelworks/Misc/switch", 3, {122, NONE, 287, NONE}, 1},
    {{LEVEL_INDUSTRIAL}, ALL, "16-Bit/Levels/industrial general/Misc/switch", 3, {194, NONE, 287, NONE}, 1},
    {{LEVEL_MONASTERY}, ALL, "16-Bit/Levels/Oriental External/switches/switch", 3, {985, NONE, NONE, NONE}, 2},
    {{LEVEL_MAYA}, OUTSIDE, "16-Bit/Levels/External Maya/Misc/switch", 1, {489, NONE, NONE, NONE}},
    {{LEVEL_MAYA}, INSIDE, "16-Bit/Levels/Internal Maya/Misc/switch", 4, {430, 530, 855, 823}},
    {{LEVEL_LAIR, LEVEL_OLD_LAIR}, ALL, "", 2, {316, 317, NONE, NONE}},
    {{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE}, {2}, "", 2, {316, 317, NONE, NONE}},
    {{LEVEL_MIND}, ALL, "16-Bit/Levels/mind/Misc/switch", 1, {NONE, NONE, NONE, NONE}, 0},
};
// clang-format on

const SwitchLook* FindLook()
{
    const CLevel& level = *g_lpLevel;
    // The variant has to match, too, since the Maya levels have one row for outside and one for
    // inside.
    const auto* const look = std::ranges::find_if(LOOKS, [&](const SwitchLook& row)
        { return row.levelTypes.Has(level.m_nLevelType) && row.variants.Has(level.Zone().variant); });
    return look == std::end(LOOKS) ? nullptr : look;
}

FrameTable PicturesOf(const SwitchLook& look)
{
    // Folders of a level carry this beginning, while the paths in the table lack it. It is cut off
    // by its length, so the folder has to start with it.
    constexpr size_t ROOT = std::string_view("data/graphics/").size();
    std::string path(look.pictures);
    if (path.empty())
        path = std::string(g_lpLevel->m_GraphicsFolders[g_lpLevel->Zone().variant]).erase(0, ROOT) +
               "switches/switch";
    return g_lpObjective->m_Looks.FramesOf(path, 0, look.count, 0);
}

int LinkOf(const CellPoint& cell)
{
    return g_lpZoneMap->grid.At(cell.x, cell.y, cell.z).link;
}

} // namespace

// Another plate of the same number holds the door open, too. Hands don't: a switch in a wall stays as it is.
bool IsHeldDown(int number)
{
    // The search below gets each soldier by reference into this span, and his distance from its
    // start is his index for Cell.
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    return std::ranges::any_of(soldiers,
        [&](const SoldierRecord& soldier)
        {
            // Neither the fallen nor doubles hold a plate down.
            if (!soldier.IsInPlay() || soldier.hSprite == -1 || IsDouble(soldier.SoldierKind))
                return false;
            // In another shape his own sprite is elsewhere.
            const CellPoint cell = g_lpPlayerCharacter->Cell(static_cast<int>(&soldier - soldiers.data()));
            // The plate is the floor below the soldier. A used one doesn't count, as its type is
            // no longer down.
            const MapCell& floor = g_lpZoneMap->grid.At(cell.x, cell.y, cell.z - 1);
            return floor.type == CELL_SWITCH_DOWN && floor.link == number;
        });
}

// The result points into the list, so it must not be kept beyond the next AddSwitch.
const CPlayfieldAnims::Switch* CPlayfieldAnims::FindSwitch(const CellPoint& cell) const
{
    const auto found = std::ranges::find(m_Switches, cell, &Switch::cell);
    return found == m_Switches.end() ? nullptr : &*found;
}

std::vector<CellPoint> CPlayfieldAnims::SwitchCells() const
{
    std::vector<CellPoint> cells;
    for (const Switch& made : m_Switches)
        cells.push_back(made.cell);
    return cells;
}

void CPlayfieldAnims::AddSwitch(const CellPoint& cell)
{
    constexpr int NEVER_SHOWN = 2;
    MapGrid& grid = g_lpZoneMap->grid;
    if (grid.editable && grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_EMPTY)
        grid.SetCellFlag(cell.x, cell.y, cell.z, true);
    const SwitchLook* const look = FindLook();
    // A place without a look gets no entry, and UseSwitch and TriggerSwitchAt ignore the cell.
    if (!look)
        return;
    const MapCell& plate = grid.At(cell.x, cell.y, cell.z);
    // The place of the tile in the row is the number of the picture: inside the Maya levels tile
    // 855 is third and gives picture 2.
    const auto tile = std::ranges::find(look->tiles, plate.tile);
    const auto picture = tile == look->tiles.end() ? look->ofOthers : tile - look->tiles.begin();
    if (picture == NONE)
        return ReportError("Illegal Switch Number - Tile Number %d ", plate.tile);

    const int sprite = g_lpSprite->CreateSpriteEx(
        {.position = {static_cast<float>((cell.x - 1) * CELL_SIZE),
             static_cast<float>((cell.y + 1) * CELL_SIZE), static_cast<float>(cell.z * LEVEL_HEIGHT)},
            .frameNumber = static_cast<int>(picture),
            .pool = POOL_FORCED,
            .cell = cell},
        PicturesOf(*look), {});
    // Entered even if no sprite could be made, so that the switch still works without a picture.
    m_Switches.push_back({cell, sprite});
    if (g_lpLevel->m_nLevelType == LEVEL_HOLD_POSITION)
        g_lpObjective->m_Teams.AddPost(cell);
    if (sprite == -1)
        return;
    if (g_lpLevel->m_nLevelType == LEVEL_SUBMARINE_BASE && plate.link == REACTOR_SWITCH)
    {
        g_lpPlayfield->BuildObjectLight(sprite, cell, 1, 15, 8, 8);
        // Starts dark. UseReactorSwitch turns it on when a throw is accepted.
        g_lpPlayfield->SetObjectLight(sprite, false);
    }
    // There a picture shows the plate before somebody steps on it, elsewhere while somebody does.
    const bool isMonastery = g_lpLevel->m_nLevelType == LEVEL_MONASTERY;
    // A plate that is up is shown in the monastery and hidden elsewhere. One already down or used
    // when it is added is the other way round, so its picture fits a zone that starts with pressed
    // plates. One picture of the monastery stays hidden in any case.
    const bool isShown =
        (plate.type == CELL_SWITCH_UP) == isMonastery && !(isMonastery && picture == NEVER_SHOWN);
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->SetVisible(sprite, isShown);
    constexpr float BELOW_ALL = -1e10F, BELOW_UNITS = -1048576;
    const bool isInJungle = g_lpLevel->m_nLevelType == LEVEL_MAYA && g_lpLevel->Zone().variant == 0;
    g_lpSprite->Slot(sprite).depthBias = isInJungle || isMonastery ? BELOW_ALL : BELOW_UNITS;
}

void CPlayfieldAnims::UseSwitch(const CellPoint& cell, int soldier)
{
    const Switch* const used = FindSwitch(cell);
    if (!used)
        return;
    // Before the rules are asked, because teleporters, the reactor switch and the monastery's
    // plates hide the picture again.
    g_lpSprite->SetVisible(used->sprite, 1);
    g_lpObjective->m_Teams.PressPost(cell, soldier);
    const int number = LinkOf(cell);
    // The rules may have opened other doors by themselves. Their answer concerns only the objects
    // of this number.
    if (ApplySwitch({cell, number, used->sprite, soldier}))
        g_lpDoors->SetOpen(number, true);
}

void CPlayfieldAnims::TriggerSwitchAt(const CellPoint& cell)
{
    const Switch* const released = FindSwitch(cell);
    if (!released)
        return;
    const int number = LinkOf(cell);
    // Asked before the rules, which need the answer and may mark plates as used, which would
    // change it.
    const bool isHeld = IsHeldDown(number);
    const bool closes =
        ApplyRelease({.cell = cell, .number = number, .sprite = released->sprite, .isHeldElsewhere = isHeld});
    // Read anew after the rules: if they have used the plate up, its picture stays as it is.
    if (g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) != CELL_SWITCH_USED)
        g_lpSprite->SetVisible(released->sprite, 0);
    // Both have to agree: the rules may keep the door open for good, and another soldier may still
    // hold it.
    if (closes && !isHeld)
        g_lpDoors->SetOpen(number, false);
}

void ThrowSwitch(const CommandRecord& command)
{
    constexpr int REACH = 4, HIGHEST = 24;
    const auto& [heading, x, y, level] = command.operands;
    MapGrid& grid = g_lpZoneMap->grid;
    // Looks upwards from the given level, as the switch may be higher in the wall: level 2
    // searches 2 to 6, level 22 only 22 to 24. The first switch that is up or down is thrown and
    // ends the search.
    for (int z = level; z <= std::min(level + REACH, HIGHEST); z++)
    {
        // The wall is the neighbouring cell in x at heading 270 and in y at heading 0. For other
        // headings it is the given cell.
        const CellPoint cell{x - (heading == 270), y - (heading == 0), z};
        const int type = grid.GetCellType(cell.x, cell.y, cell.z);
        if (type != CELL_SWITCH_UP && type != CELL_SWITCH_DOWN)
            continue;
        const bool isUp = type == CELL_SWITCH_UP;
        // Set before the call, not after: a teleporter or the reactor switch puts itself back up
        // inside it, and that must not be overwritten.
        grid.SetCellType(cell.x, cell.y, cell.z, isUp ? CELL_SWITCH_DOWN : CELL_SWITCH_UP);
        if (isUp)
            g_lpPlayfieldAnims->UseSwitch(cell, -1);
        else
            g_lpPlayfieldAnims->TriggerSwitchAt(cell);
        return;
    }
}
