#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "devices/SoundEffects.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/objective/Objective.h"
#include "render/Sprite.h"
#include "services/Report.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace
{

constexpr int NONE = -1;

// What a plate looks like is told by the tile of its floor: its place in the row is the picture's number.
struct SwitchLook
{
    int levelType;
    bool isInside; // for places that have both
    std::string_view pictures;
    int count;
    std::array<int, 4> tiles;
    int ofOthers = NONE;
};
constexpr SwitchLook LOOKS[] = {
    {LEVEL_STEELWORKS, false, "16-Bit/Levels/industrial steelworks/Misc/switch", 3, {122, NONE, 287, NONE},
        1},
    {LEVEL_INDUSTRIAL, false, "16-Bit/Levels/industrial general/Misc/switch", 3, {194, NONE, 287, NONE}, 1},
    {LEVEL_MAYA, false, "16-Bit/Levels/External Maya/Misc/switch", 1, {489, NONE, NONE, NONE}},
    {LEVEL_MAYA, true, "16-Bit/Levels/Internal Maya/Misc/switch", 4, {430, 530, 855, 823}},
};

const SwitchLook* FindLook()
{
    const bool isInside = g_lpLevel->m_nLevelType == LEVEL_MAYA && g_lpLevel->Zone().variant != 0;
    const auto* const look = std::ranges::find_if(LOOKS, [&](const SwitchLook& row)
        { return row.levelType == g_lpLevel->m_nLevelType && row.isInside == isInside; });
    return look == std::end(LOOKS) ? nullptr : look;
}

int LinkOf(const CellPoint& cell)
{
    return g_lpZoneMap->grid.At(cell.x, cell.y, cell.z).link;
}

// It stays down for good.
void UseUp(const CellPoint& cell)
{
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_SWITCH_USED);
}

void Sound(SoundEffectId sound, const CellPoint& cell)
{
    const WorldPoint at = FloorCentre(cell);
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAt(sound, at.x, at.y, at.z, CSoundEffects::Cached);
}

// Two of the temples open the way to what lies behind all of them.
void UseTempleSwitch(const CellPoint& cell)
{
    constexpr SoundEffectId STONE = 11;
    constexpr std::array OF_TEMPLES = {23, 30, 32, 34};
    constexpr int NEEDED = 2, FIRST_TEMPLE = 1, LAST_TEMPLE = 4, BEHIND = 5;
    Sound(STONE, cell);
    if (std::ranges::find(OF_TEMPLES, LinkOf(cell)) == OF_TEMPLES.end())
        return;
    UseUp(cell);
    if (++g_lpLevel->m_aLevelVars[1] != NEEDED || std::ssize(g_lpLevel->m_Zones) <= BEHIND)
        return;
    for (int zone = FIRST_TEMPLE; zone <= LAST_TEMPLE; zone++)
        g_lpLevel->m_Zones[zone].links[0] = BEHIND;
}

} // namespace

const CPlayfieldAnims::Switch* CPlayfieldAnims::FindSwitch(const CellPoint& cell) const
{
    const auto found = std::ranges::find(m_Switches, cell, &Switch::cell);
    return found == m_Switches.end() ? nullptr : &*found;
}

void CPlayfieldAnims::AddSwitch(const CellPoint& cell)
{
    const SwitchLook* const look = FindLook();
    if (!look)
        return;
    const MapCell& plate = g_lpZoneMap->grid.At(cell.x, cell.y, cell.z);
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
        g_lpObjective->m_Looks.FramesOf(look->pictures, 0, look->count, 0), {});
    m_Switches.push_back({cell, sprite});
    if (sprite == -1)
        return;
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->SetVisible(sprite, plate.type != CELL_SWITCH_UP);
    constexpr float BELOW_ALL = -1e10F, BELOW_UNITS = -1048576;
    const bool isInJungle = look->levelType == LEVEL_MAYA && !look->isInside;
    g_lpSprite->Slot(sprite).depthBias = isInJungle ? BELOW_ALL : BELOW_UNITS;
}

void CPlayfieldAnims::UseSwitch(const CellPoint& cell)
{
    constexpr int OF_MISSION = 10;
    const Switch* const used = FindSwitch(cell);
    if (!used)
        return;
    g_lpSprite->SetVisible(used->sprite, 1);
    if (g_lpLevel->m_nLevelType == LEVEL_MAYA)
        UseTempleSwitch(cell);
    else if (g_lpGameState->m_nMission == MISSION_TWO_SWITCHES && LinkOf(cell) == OF_MISSION)
    {
        g_lpObjective->OnMissionEvent(-1, MissionEvent::SwitchUsed, 0);
        UseUp(cell);
    }
}

void CPlayfieldAnims::TriggerSwitchAt(const CellPoint& cell)
{
    constexpr SoundEffectId STONE = 12;
    const Switch* const released = FindSwitch(cell);
    if (!released)
        return;
    g_lpSprite->SetVisible(released->sprite, 0);
    if (g_lpLevel->m_nLevelType == LEVEL_MAYA)
        Sound(STONE, cell);
}
