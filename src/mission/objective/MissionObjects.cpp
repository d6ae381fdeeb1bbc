/*
 * Makes the sprites of things that belong to a mission and decides whether they can be targeted.
 * PlaceObject builds on LoadObject, which turns to a model or a picture depending on the row of
 * OBJECT_TYPES, while the looks come from the objective's m_Looks. MakeTarget and MakeUntouchable
 * set and clear the same three fields of a slot. Flares are made separately and are later told
 * from other markers by their frames alone.
 */
#include "mission/objective/MissionObjects.h"

#include "mission/level/PlayfieldAnims.h"
#include "mission/objective/MissionProgress.h"
#include "mission/objective/Objective.h"
#include "render/ScriptCommands.h"

#include <algorithm>
#include <array>

namespace
{

// Only x and y are shifted; the height stays as given.
WorldPoint Moved(const WorldPoint& at, const ObjectTypeRecord& row)
{
    return {at.x + static_cast<float>(row.offsetX), at.y + static_cast<float>(row.offsetY), at.z};
}

constexpr int FLARE_FRAMES = 21;
constexpr auto FLARE_BURNS = []
{
    // Five bytes of head, 20 frames and four bytes of end make 29, which is FLARE_FRAMES + 8. A
    // longer head or end needs a larger number here.
    std::array<uint8_t, FLARE_FRAMES + 8> script{SCRIPT_DELAY, 0, SCRIPT_MODE, 0, SCRIPT_LABEL};
    // Frame 1 lands on index 5, right behind the label. Frame 0 comes first in END, so each round
    // shows 1 to 20, then 0, and jumps back.
    for (int frame = 1; frame < FLARE_FRAMES; frame++)
        script[4 + frame] = static_cast<uint8_t>(frame);
    constexpr std::array<uint8_t, 4> END{0, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
    std::ranges::copy(END, script.end() - END.size());
    return script;
}();

int CreateModel(int type, const WorldPoint& at, float heading, const CellPoint& cell)
{
    const ObjectTypeRecord& row = OBJECT_TYPES[type];
    const ObjectLooks::Model& model = g_lpObjective->m_Looks.ModelOf(type);
    const int sprite =
        g_lpSprite->CreateModelSprite({.position = Moved(at, row), .pool = POOL_FORCED, .cell = cell},
            heading, model.mesh, row.texture, model.animation);
    // This has to come before the slot is touched, as -1 is no index.
    if (sprite == -1)
        return -1;
    SpriteSlot& made = g_lpSprite->Slot(sprite);
    made.kind = SPRITE_MODEL_OBJECT;
    made.cell = cell;
    g_lpDirect3D->SetScale(made.instance, row.scale);
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->SetVisible(sprite, 1);
    g_lpSprite->SetAngles(sprite, heading, 0);
    return sprite;
}

int CreatePicture(int type, const WorldPoint& at, const CellPoint& cell)
{
    const FrameTable frames = FramesOfObject(type);
    const int sprite = g_lpSprite->CreateSpriteEx(
        {.position = Moved(at, OBJECT_TYPES[type]), .pool = POOL_FORCED, .cell = cell}, frames, {});
    if (sprite != -1)
        g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    return sprite;
}

} // namespace

FrameTable FramesOfObject(int type)
{
    return g_lpObjective->m_Looks.FramesOf(type);
}

int LoadObject(int type, const WorldPoint& at, float heading)
{
    // The cell is taken from the place before the offsets of the type are added, so they shift the
    // look of a thing but not the cell it belongs to.
    const CellPoint cell = TruncatedCell(at);
    if (OBJECT_TYPES[type].isModel)
        return CreateModel(type, at, heading, cell);

    const int sprite = CreatePicture(type, at, cell);
    // A picture has no use for a heading, so for a charge it tells whether it is armed. One that
    // is not stays a still picture and no target.
    if (sprite == -1 || (type == OBJECT_CHARGE && heading != ARMED))
        return sprite;
    if (type == OBJECT_CHARGE)
        MakeTarget(sprite, EVENT_CLASS_TIMED_CHARGE);
    if (const FrameScript script = ScriptOfObject(type); !script.empty())
        g_lpSprite->StartScript(sprite, script, FramesOfObject(type));
    return sprite;
}

int PlaceObject(int type, const CellPoint& cell, float heading)
{
    const int sprite = LoadObject(type, CellCorner(cell), heading);
    // It is seen from afar, also by night.
    g_lpSprite->Slot(sprite).wallMode = 1;
    // LoadObject starts scripts for pictures only; a model gets its looping animation here.
    if (OBJECT_TYPES[type].isModel)
    {
        const ObjectLooks::Model& model = g_lpObjective->m_Looks.ModelOf(type);
        g_lpSprite->StartAnimationScript(sprite, model.loop, model.animation);
    }
    return sprite;
}

// Owner, click and class belong together, and MakeUntouchable takes back all three.
void MakeTarget(int sprite, MapEventClass target)
{
    SpriteSlot& made = g_lpSprite->Slot(sprite);
    made.owner = g_lpPlayfieldAnims;
    made.clickable = true;
    made.spriteClass = target;
}

void MakeUntouchable(int sprite)
{
    SpriteSlot& made = g_lpSprite->Slot(sprite);
    made.owner = nullptr;
    made.clickable = false;
    made.spriteClass = EVENT_CLASS_NONE;
}

void Topple(int sprite)
{
    constexpr float TILT = 45;
    g_lpDirect3D->SetSecondAngleX(g_lpSprite->Slot(sprite).instance, TILT);
}

// FindFlares compares the address of these frames, so it depends on getting the same table for the
// same arguments each time.
static FrameTable FlareFrames()
{
    return g_lpObjective->m_Looks.FramesOf("16-bit/sprites/misc/flare/flare", 10, FLARE_FRAMES, 4);
}

std::vector<int> FindFlares()
{
    std::vector<int> flares = Progress().markers;
    flares.push_back(Progress().orderFlare);
    // The markers also hold items, energy cells and other sprites, which the frames sort out. The
    // test for -1 must come first, since Slot is not to be asked for it.
    std::erase_if(flares, [](int sprite)
        { return sprite == -1 || g_lpSprite->Slot(sprite).frames.data() != FlareFrames().data(); });
    return flares;
}

int PlaceFlare(const CellPoint& cell)
{
    const FrameTable frames = FlareFrames();
    WorldPoint at = FloorCentre(cell);
    // The flare is drawn one level lower than the floor centre of its cell, while the cell itself
    // stays the given one.
    at.z -= LEVEL_HEIGHT;
    const int sprite = g_lpSprite->CreateSpriteAtWorld(
        {.position = at, .pool = POOL_FORCED, .clickable = true}, frames, -16, -12);
    if (sprite == -1)
        return -1;
    SpriteSlot& flare = g_lpSprite->Slot(sprite);
    flare.kind = SPRITE_WORLD;
    flare.cell = flare.occlusionCell = cell;
    flare.wallMode = 1;
    flare.lightSize = flare.lightFrame = 3; // warm
    flare.lightValue = 1;
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->StartScript(sprite, FLARE_BURNS, frames);
    return sprite;
}
