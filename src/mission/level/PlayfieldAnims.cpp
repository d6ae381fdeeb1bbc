// What moves on the map without ever leaving its place: fixtures, hydrants and the signs at exits.

#include "mission/level/PlayfieldAnims.h"

#include "devices/SoundEffects.h"
#include "map/Playfield.h"
#include "mission/level/FixtureTable.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/Archive.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/Report.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

// Load reads the animations of a theme, and PlaceAnimation turns one of them into a sprite on the
// map, with its script, depth and perhaps a light. Such a sprite refers to the frame list inside
// m_Animations, so that list has to outlive it. RuinFixture keeps the sprite of a destroyed
// fixture but takes away what made it a target. SaveRuins and RestoreRuins tell fixtures and
// turrets apart by their position alone, so a zone must be placed again in the same order before
// its ruins are restored.
CPlayfieldAnims* g_lpPlayfieldAnims = nullptr;

// Beside the frames that the script names by their numbers lie two more: one it asks for as the empty frame,
// and what is left when the fixture is destroyed.
bool CPlayfieldAnims::ReadAnimation(
    ByteReader& file, const std::string& folder, size_t number, Animation& animation)
{
    const uint32_t count = file.U32();
    const auto script = file.Take(file.U32());
    // The ruin's file is looked up under the number ALTERNATE_FRAME, so the ordinary frames have
    // to end below it.
    if (!file.Ok() || count >= ALTERNATE_FRAME)
        return false;
    animation.script.assign(script.begin(), script.end());

    const auto load = [&](int frame)
    {
        char name[32];
        std::snprintf(name, sizeof name, "A%03dF%03d.spr", static_cast<int>(number), frame);
        return DataFileExists(folder, name) ? LoadImageFromDir(folder, name) : nullptr;
    };
    for (uint32_t frame = 0; frame < count; frame++)
        animation.pictures.push_back(load(static_cast<int>(frame)));

    // The two extra frames follow the numbered ones: with a count of 5 the pictures are 0 to 4,
    // the empty frame is 5 and the ruin 6. The script is rewritten to these positions.
    const auto empty = static_cast<uint8_t>(count), destroyed = static_cast<uint8_t>(count + 1);
    const bool asksForEmpty = std::ranges::count(animation.script, NO_FRAME) != 0;
    std::ranges::replace(animation.script, uint8_t{NO_FRAME}, empty);
    animation.pictures.push_back(asksForEmpty ? load(NO_FRAME) : nullptr);
    animation.pictures.push_back(load(ALTERNATE_FRAME));
    // Without a picture of the ruin the script keeps the byte it came with. Testing i + 1 spares
    // both an empty script and an opcode that is the very last byte.
    if (animation.pictures.back())
        for (size_t i = 0; i + 1 < animation.script.size(); i++)
            if (animation.script[i] == SCRIPT_ALTERNATE_FRAME)
                animation.script[i + 1] = destroyed;
    // Plain pointers in the same order, nulls included; the pictures beside them keep the frames
    // alive.
    for (const FramePtr& picture : animation.pictures)
        animation.frames.push_back(picture.get());
    return true;
}

void CPlayfieldAnims::Load()
{
    // Comes before the files of the theme are looked for, so a theme without fixtures still has
    // its exit markers.
    const std::vector<std::string> exitMarker{"Data/Graphics/16-Bit/Sprites/Misc/Exit_marker.spr"};
    m_ExitMarkerPicture = PictureSeries(exitMarker);
    const std::optional<FixtureFiles> files = FindFixtureFiles();
    const DataStreamPtr stream = files ? ArchiveOpen(files->animations, "rb") : nullptr;
    if (!stream)
        return;
    ByteReader file(stream->Bytes());
    constexpr uint32_t MOST = 256;
    const uint32_t count = std::min(file.U32(), MOST);
    for (uint32_t number = 0; number < count; number++)
    {
        Animation animation;
        // A broken entry ends the reading, since the next one starts where this one stops. Those
        // read before it stay, under their right numbers.
        if (!ReadAnimation(file, files->folder, number, animation))
            return ReportError("Failed to read from File %s", files->animations.c_str());
        m_Animations.push_back(std::move(animation));
    }
}

void CPlayfieldAnims::PlaceAnimation(const CellPoint& cell, int animation)
{
    constexpr size_t MOST = 512;
    constexpr int DECORATION = 2;
    const std::optional<FixturePlace> place = FindFixturePlace(animation);
    if (animation < 0 || animation >= std::ssize(m_Animations) || !place)
        return;
    const Animation& shown = m_Animations[animation];
    // The list has at least the two extra entries, so front() exists even when the file gave no
    // frames; it may still be null.
    const SpriteFrame* const first = shown.frames.front();
    if (!first)
        return;
    const ScreenPoint corner = WorldToIso(cell.x * CELL_SIZE, (cell.y + 1) * CELL_SIZE);
    const int x = corner.x + place->offset.x, y = corner.y + place->offset.y;
    const int width = first->Width(), height = first->Height();
    // Drops what would lie wholly outside the playfield. A picture 40 wide is dropped at -40 but
    // kept at -39, where one column still shows. Being tested before the limit, dropped ones use
    // up none of it.
    if (x + PLAYFIELD_X <= -width || x + PLAYFIELD_X > PLAYFIELD_WIDTH ||
        y - cell.z + PLAYFIELD_Y <= -height || y - cell.z + PLAYFIELD_Y > PLAYFIELD_DEPTH)
        return;
    if (m_Fixtures.size() == MOST)
        return ReportError(" Not Enough Sprite Handles");

    WorldPoint at{0, 0, static_cast<float>((cell.z - 2) * LEVEL_HEIGHT)};
    IsoToWorldF(static_cast<float>(x - 32), static_cast<float>(y - height - 1), at.x, at.y);
    // A place with a level of its own names a fixed cell. Otherwise its x and y are added to the
    // map cell and the level is two lower, but not below 0: cell (10, 12, 3) with (1, 0, 0) gives
    // (11, 12, 1).
    const CellPoint own = place->cell.z != 0 ? place->cell
                                             : CellPoint{cell.x + place->cell.x, cell.y + place->cell.y,
                                                   std::max(cell.z - 2, 0)};
    const int sprite =
        g_lpSprite->CreateSprite({.position = at, .pool = POOL_FORCED, .cell = own}, shown.frames);
    if (sprite == -1)
        return;
    m_Fixtures.push_back({.sprite = sprite});
    SpriteSlot& slot = g_lpSprite->Slot(sprite);
    slot.kind = SPRITE_FIXTURE;
    slot.depthBias = place->depthBias;
    slot.wallMode = place->shines ? 1 : 0;
    g_lpSprite->SetCell(sprite, own.x, own.y, own.z + 1);
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->StartScript(sprite, shown.script, shown.frames);
    if (slot.detailClass != DECORATION && place->canBeHit)
    {
        // As its owner this object receives the events of the sprite. RuinFixture takes back these
        // same three settings.
        slot.owner = this;
        slot.clickable = true;
        slot.spriteClass = EVENT_CLASS_FIXTURE;
    }
    if (const FixtureLight* const light = FindFixtureLight(animation))
    {
        // The light is built even for a lamp that starts dark, and switched on separately. It
        // hangs at the level of the map cell, not at the lowered one.
        g_lpPlayfield->BuildObjectLight(
            sprite, {own.x, own.y, cell.z}, light->size, light->red, light->green, light->blue);
        if (light->isOn)
            g_lpPlayfield->SetObjectLight(sprite, true);
    }
}

bool CPlayfieldAnims::IsFirstAnimation(int slot) const
{
    // Compares the address of the frame list, not its pictures. That works because a vector's
    // buffer stays put when its Animation is moved.
    return !m_Animations.empty() &&
           g_lpSprite->Slot(slot).frames.data() == m_Animations.front().frames.data();
}

std::vector<int32_t> CPlayfieldAnims::FixtureSprites() const
{
    std::vector<int32_t> sprites;
    std::ranges::transform(m_Fixtures, std::back_inserter(sprites), &Fixture::sprite);
    return sprites;
}

bool CPlayfieldAnims::RuinFixture(int slot)
{
    if (const auto fixture = std::ranges::find(m_Fixtures, slot, &Fixture::sprite);
        fixture != m_Fixtures.end())
        fixture->isRuined = true;
    // The script has to stop first, or its next step would replace the picture of the ruin. The
    // entry in m_Fixtures stays, so those after it keep their positions in a save.
    g_lpSprite->StopScript(slot);
    g_lpSprite->SetFrame(slot, ALTERNATE_FRAME);
    SpriteSlot& shown = g_lpSprite->Slot(slot);
    shown.clickable = false;
    shown.spriteClass = EVENT_CLASS_NONE;
    shown.owner = nullptr;
    if (g_pSoundEffects)
        g_pSoundEffects->StopByOwner(slot);
    return g_lpPlayfield->SetObjectLight(slot, false);
}

void CPlayfieldAnims::SaveRuins(ByteWriter& out) const
{
    // One byte follows for each fixture and then for each turret, but only the fixtures are
    // counted: 3 fixtures and 2 turrets make 4 + 3 + 2 bytes.
    out.U32(static_cast<uint32_t>(m_Fixtures.size()));
    for (const Fixture& fixture : m_Fixtures)
        out.U8(fixture.isRuined);
    for (const Turret& turret : m_Turrets)
        out.U8(turret.slot == -1);
}

void CPlayfieldAnims::RestoreRuins(ByteReader& in)
{
    // The count must be read before Left is asked, which then covers the flags alone: 5 for 3
    // fixtures and 2 turrets. If either number differs, nothing is ruined, as the flags would fall
    // on the wrong objects.
    if (in.U32() != m_Fixtures.size() || in.Left() != m_Fixtures.size() + m_Turrets.size())
        return;
    for (const int32_t sprite : FixtureSprites())
        if (in.U8() != 0)
            RuinFixture(sprite);
    for (Turret& turret : m_Turrets)
        if (in.U8() != 0)
            RuinTurret(turret);
}

void CPlayfieldAnims::PlaceHydrant(const CellPoint& cell)
{
    constexpr float ABOVE_GROUND = -1048576;
    // Loaded only while no hydrant is listed, so the series is not replaced under one that still
    // shows it.
    if (m_Hydrants.empty())
    {
        const std::vector<std::string> hydrant{"data/graphics/16-bit/sprites/misc/hydrant.spr"};
        m_HydrantPicture = PictureSeries(hydrant);
    }
    const int sprite = g_lpSprite->CreateSpriteEx(
        {.position = {static_cast<float>(cell.x * CELL_SIZE - 18),
             static_cast<float>(cell.y * CELL_SIZE + 24), static_cast<float>(cell.z * LEVEL_HEIGHT)},
            .spriteClass = EVENT_CLASS_HYDRANT,
            .clickable = true,
            .cell = cell},
        m_HydrantPicture.Frames(), {});
    if (sprite == -1)
        return;
    m_Hydrants.push_back(sprite);
    g_lpSprite->Slot(sprite).owner = this;
    g_lpSprite->Slot(sprite).depthBias = ABOVE_GROUND;
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
}

void CPlayfieldAnims::RemoveHydrant(int slot)
{
    // Only a slot still in the list is removed, so a second call for the same hydrant cannot take
    // away another sprite that has the slot by then.
    if (std::erase(m_Hydrants, slot) != 0)
        g_lpSprite->RemoveSprite(slot);
}

void CPlayfieldAnims::AddExitMarker(const CellPoint& cell)
{
    // Static, so the bytes outlast this call while the sprite plays them. The jump back to the
    // label repeats the one picture.
    static constexpr uint8_t SCRIPT[] = {
        SCRIPT_DELAY, 0, SCRIPT_MODE, SCRIPT_LABEL, 0, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
    constexpr float BELOW_ALL = -1e10F;
    const int sprite = g_lpSprite->CreateSpriteEx(
        {.position = {static_cast<float>(cell.x * CELL_SIZE - 16),
             static_cast<float>(cell.y * CELL_SIZE + 48), static_cast<float>(cell.z * LEVEL_HEIGHT)},
            .pool = POOL_FORCED,
            .cell = cell},
        m_ExitMarkerPicture.Frames(), {});
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->StartScript(sprite, SCRIPT, m_ExitMarkerPicture.Frames());
    g_lpSprite->Slot(sprite).depthBias = BELOW_ALL;
}

void CPlayfieldAnims::Hash(StateHash& hash) const
{
    for (const int hydrant : m_Hydrants)
        hash.Add(hydrant);
    // A turret holds nothing but ints, so it has no padding whose bytes could differ between equal
    // states.
    for (const Turret& turret : m_Turrets)
        hash.AddWhole(turret);
}
