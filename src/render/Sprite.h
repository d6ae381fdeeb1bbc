#pragma once

#include "display/ImageFile.h"
#include "render/Compositor.h"
#include "render/SpriteGame.h"
#include "render/SpriteLooks.h"
#include "render/SpriteSlot.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/StateHash.h"

#include <array>
#include <functional>
#include <string_view>
#include <vector>

constexpr int SPRITE_SLOTS = 768;
constexpr int ORDINARY_SLOTS = 569; // the others are for sprites that must exist

// Sprites of one machine only have slots of their own, with numbers that no table of the game holds.
constexpr int FIRST_LOCAL_SLOT = 4096;
constexpr int LOCAL_SLOTS = 640;

enum SlotPool
{
    POOL_ORDINARY,
    POOL_FORCED, // soldiers, creatures and whatever else must exist
    POOL_LOCAL,  // pointers, labels, pictures of panels: never clicked, without a say in the game
};

// What all new sprites have in common.
struct NewSprite
{
    WorldPoint position{};
    int frameNumber = 0;
    int view = MAIN_VIEW;
    SlotPool pool = POOL_ORDINARY;
    int spriteClass = EVENT_CLASS_NONE;
    bool clickable = false;
    CellPoint cell{0, 0, 0}; // see SpriteSlot::occlusionCell
};

using SpriteFilter = std::function<bool(int slot)>; // empty lets all through

// The sprites: every visible thing of the game has a slot here, and its number names it everywhere, also in
// commands. -1 is no sprite. Wrong numbers can be handed to everything here and change nothing.
//
// The game advances in StepSprites, once a turn, whether anybody looks or not. For every view that is shown,
// PrepareView and DrawAll paint what the step left; they change nothing that a later turn depends on.
class CSprite
{
public:
    CSprite();
    ~CSprite();
    CSprite(const CSprite&) = delete;
    CSprite& operator=(const CSprite&) = delete;

    // --- Slots. Creating answers the slot, or -1 when there is none left.
    int CreateSprite(const NewSprite& sprite, FrameTable frames);
    // In the world, a part of the frame; the cell is also where it stands.
    int CreateSpriteEx(const NewSprite& sprite, FrameTable frames, const SpriteBox& source);
    // Found in the cell of its position and drawn beside it.
    int CreateSpriteAtWorld(const NewSprite& sprite, FrameTable frames, int offsetX, int offsetY);
    // The texture as for CDirect3D::SetInstanceTexture.
    int CreateModelSprite(const NewSprite& sprite, float heading, SharedMesh mesh, std::string_view texture,
        SharedAnimation animation, bool clickableToo = false);
    void RemoveSprite(int slot);
    void RemoveAllSprites();
    void RemoveViewSprites(); // those of the main view

    // The slot with that number, or one that nobody sees.
    SpriteSlot& Slot(int slot);
    const SpriteSlot& Slot(int slot) const;

    void SetVisible(int slot, int value); // 1 shows
    void SetLight(int slot, int light);
    void SetHitRect(int slot, int x1, int y1, int x2, int y2) { Slot(slot).hitRect = {x1, y1, x2, y2}; }
    void SetCoordinateSystem(int slot, CoordinateSystem system);
    WorldPoint GetPosition(int slot) const;
    bool GetAngles(int slot, float* heading, float* pitch) const; // either may be null
    void SetAngles(int slot, float heading, float pitch);         // not while a script has locked them
    void SetCell(int slot, int x, int y, int level) { Slot(slot).cell = {x, y, level}; }
    void SetSecondCell(int slot, int x, int y, int level) { Slot(slot).secondCell = {x, y, level}; }
    CellPoint GetCell(int slot) const; // -1, -1, -1 outside the map
    void SetFrame(int slot, int frameNumber);
    SpriteBox GetFrameRect(int slot) const { return Slot(slot).frameBox; }

    // Models made of several sprites turn and are drawn as one. The part is put before the slot; the last of
    // a chain is its base.
    void LinkBefore(int slot, int part);
    void Unlink(int slot);
    int BaseOf(int slot) const; // of its model; a sprite alone is its own

    // --- Frame scripts.
    // A script with sections may jump behind its ends, up to the end of its last section.
    void StartScript(int slot, FrameScript script, FrameTable frames, bool sections = false);
    void StartScriptWithFrames(int slot, FrameScript script, FrameTable frames); // unless it has these frames
    // For models. The script's first three bytes are its header, and it starts that many bytes behind it.
    void StartAnimationScript(int slot, FrameScript script, SharedAnimation animation, int entryOffset = 0);
    void RunFrameScript(int slot); // one step; StepSprites does it for all
    void StopScript(int slot);
    bool IsScriptFinished(int slot) const { return Slot(slot).script.finished; }
    void SetMuzzleFlash(int slot, bool on);

    // Tells the owners of all sprites near a point of the map's picture: full damage there, half at the rim.
    // The source and the attacker may be -1.
    void ApplyBlast(int source, int x, int y, int damage, int radius, int kind, int attacker);

    // --- The step: once a turn, before the effects. In a pause only the places are taken anew.
    void StepSprites(int32_t locationTick);
    // The same for the sprites of this machine, once a pass. In a pause only pointers go on.
    void StepLocalSprites();
    // Of all that later turns depend on.
    void HashSprites(StateHash& hash) const;

    // --- Saved games. Loading changes nothing and answers false unless the whole block makes sense; after a
    // wrong tag only the tag has been read.
    void SaveSlot(int slot, ByteWriter& file) const;
    bool LoadSlot(int slot, ByteReader& file);

    // --- Models in the world.
    // Where the next frame will have moved the model.
    WorldPoint GetNextFramePosition(int slot) const;
    // Draws a model with all its parts into the 3D layer's target.
    void RenderModelSlot(int slot, int screenX, int screenY);
    bool PoseModelChain(int slot, bool shadow = true);
    // Leaves the shadow in the playfield's scratch, which the answer tells, and the model ready for
    // DrawFaces. Feet that are sunk in snow leave no shadow around them.
    bool RenderModelToScratch(int slot, bool sunk);

    // --- Painting.
    // Places the sprites of a view on the screen and lists those that can be seen within the clip rectangle.
    void PrepareView(const SpriteView& view, const SpriteFilter& isShown = {});
    // Paints them in their order, clipped to the clip rectangle, and lists what can be clicked.
    void DrawAll(const SpriteView& view, std::vector<HitRecord>& hits);
    bool Blit(int slot, const SpriteView& view, std::vector<HitRecord>* hits = nullptr);
    void DrawPointer(int slot, const SpriteView& view, ScreenPoint hotSpot);
    // From a soldier to the sprite that it aims at; red when that can't be hit. Range classes 8 to 11 reach
    // 576, 384, 256 and 128 units to the edge of the body, and only targets assigned to the soldier; all
    // others reach everything. Whoever steps the squad lets soldiers forget targets that are dying.
    void DrawTargetLine(int soldier, int target, bool reached, const SpriteView& view);

    CSpriteGame* game = nullptr;         // null for screens without a mission: their scripts change no game
    const CSpriteLooks* looks = nullptr; // null: all sprites are things
    SpriteScene scene;

private:
    int TakeSlot(SlotPool pool) const;
    int CreateFlatSprite(
        const NewSprite& sprite, SpriteKind kind, FrameTable frames, const SpriteBox& source);
    SpriteSlot& ResetSlot(int slot, const NewSprite& sprite);
    static bool IsLocal(int slot) { return slot >= FIRST_LOCAL_SLOT; }

    void MeasureSprite(int slot);
    SpriteBox BoxOfModel(int base) const; // with all its parts
    float HeadingOf(int part) const;      // in the world: parts turn with their base
    void PlaceSprite(int slot);
    void StepLooks(int slot, int32_t locationTick);
    // What always-processed sprites and feet leave on the map's picture for good, also in turns that nobody
    // sees. Called once a turn, after the scripts.
    void StampSprites();

    // --- One step of a script.
    void ShowScriptFrame(int slot, uint8_t frame);
    bool RunScriptCommand(int slot, uint8_t command, const std::array<uint8_t, 4>& operands); // true: yields
    size_t RunScriptEvent(int slot, uint8_t event); // the bytes that the script skips then
    void PlayScriptSound(int slot, uint8_t sound, uint8_t command);
    void SetUnitStance(int slot, int stance);
    void PostCellEvent(int slot);
    bool IsNeighbourOccupied(int slot) const;
    bool MarkCellOccupant(int slot);
    bool RaiseEvent(int slot, ScriptEvent event);

    // --- Painting.
    void PlaceOnScreen(int slot, const SpriteView& view);
    void DrawFlat(int slot, std::vector<HitRecord>* hits);
    void DrawInWorld(int slot, const SpriteView& view, std::vector<HitRecord>* hits);
    void DrawModelSlot(int slot, const SpriteView& view, std::vector<HitRecord>& hits);
    // Leaves the frame in the scratch, its corner in the scratch's.
    ScratchFrame DrawToScratch(const SpriteSlot& slot, const SpriteView& view) const;
    // On the screen, or into the map's picture for good. False when the model can't be posed.
    bool ComposeModel(int slot, const SpriteView& view, bool stamp);
    void AddModelHit(int slot, std::vector<HitRecord>& hits) const;
    void DrawFootprint(int slot);
    void DrawUnitOverlays(int slot) const;
    void DrawSoldierOverlays(const SoldierLook& soldier, const ScreenPoint& place) const;
    void DrawStatusBars(const SoldierLook& soldier, const ScreenPoint& place) const;
    void DrawPowerBar(const SoldierLook& soldier, const ScreenPoint& corner) const;

    // Where a frame's root motion takes a model; a sign of -1 takes it back.
    static WorldPoint Moved(const SpriteSlot& slot, const WorldPoint& rootMotion, float sign = 1);
    // Missions are always seen the same way, whatever a screen did to the camera before; screens choose.
    const Matrix3& ModelCamera() const { return game ? TacticalCamera() : g_lpDirect3D->camera; }
    // The point around which a model of that place is drawn in its present frame.
    ScreenPoint ModelPlace(int slot, int screenX, int screenY) const;
    // The light around a sprite, composed behind the walls in front of the cell.
    void DrawLight(const SpriteSlot& slot, const SpriteView& view, const ScreenPoint& anchor, CellPoint cell);

    std::array<SpriteSlot, SPRITE_SLOTS> m_Slots;
    std::array<SpriteSlot, LOCAL_SLOTS> m_LocalSlots;
    SpriteSlot m_NoSlot;
    uint32_t m_nScriptsStarted = 0;
    std::vector<int> m_DrawList; // of the last PrepareView, from back to front

    // Pictures that any sprite may need; null when they are missing.
    std::array<FramePtr, 7> m_SnowPrints;
    std::array<FramePtr, 4> m_GrassPrints;
    std::array<FramePtr, 6> m_Lights;
    FramePtr m_SearchBase;
    FramePtr m_SearchOverlay;
};

// The sprites of the mission; screens make others for themselves. Set by its owner.
extern CSprite* g_lpSprite;
