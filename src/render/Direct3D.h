#pragma once

#include "display/PixelView.h"
#include "display/SpriteCache.h"
#include "map/Geometry.h"
#include "map/Rotation.h"
#include "render/AnimationFile.h"
#include "render/MeshFile.h"
#include "render/Polygon.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

// Everything that many models show at the same time is shared; the last holder frees it. A null mesh or
// animation draws nothing.
using SharedMesh = std::shared_ptr<const MeshRecord>;
using SharedAnimation = std::shared_ptr<const AnimationDescriptor>;

// A weapon for the hands of models.
struct GunRecord
{
    int number = 0;
    float muzzleOffset = 0; // along the gun's z axis
    std::vector<WorldPoint> vertices;
    std::vector<MeshFace> faces;
};
using SharedGun = std::shared_ptr<const GunRecord>;
constexpr int GUN_MODELS = 16; // number 0 is no gun

enum GunPlacement
{
    GUN_AIMED = 0,   // between the hands
    GUN_CARRIED = 1, // fixed to the right hand
};

struct ModelRotation
{
    RotationOrder order = ROTATION_XYZ;
    std::array<float, 3> angles{}; // about x, y and z

    Matrix3 Matrix() const { return BuildRotationMatrix(angles[0], angles[1], angles[2], order); }
};
constexpr Matrix3 IDENTITY{{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}}};

constexpr int TEXTURE_SLOTS = 32;

// One model that can be drawn. Saved zones read the rotations; changes go through CDirect3D.
struct ModelInstance
{
    bool inUse = false;
    bool colourKey = false; // texels of the transparent colour are left out
    SharedMesh mesh;
    std::array<float, 3> scale{1, 1, 1};
    ModelRotation rotation; // its y angle gives way to the heading
    ModelRotation secondRotation;
    Matrix3 turned = IDENTITY; // what ResetSecondRotation folded in, between the two
    int variant = -1;          // for whoever made the model

    std::array<SharedFrame, TEXTURE_SLOTS> textures;
    int textureCount = 0;
    int currentTexture = 0;
    int textureDelay = 1; // turns that a texture of a series is shown
    int textureCountdown = 1;

    SharedGun gun;
    int attachRow = 0;
    bool gunShown = false;
    GunPlacement gunPlacement = GUN_AIMED;
    Matrix3 gunMatrix = IDENTITY; // kept from the last aim while it is carried
    bool muzzleFlash = false;
    int muzzleFlashFrame = -1; // -1 chooses a new one

    ScreenPoint screen; // where it was drawn last
};
constexpr int MODEL_INSTANCES = 200;

enum RenderTarget
{
    TARGET_SCRATCH = 0, // the playfield's, with the model's origin in its middle
    TARGET_SCREEN = 1,
    TARGET_BUFFER = 2, // the caller's own
};

// Hides what lies above or below, in units of the model before it is turned; heights grow downwards.
struct HeightCut
{
    enum Mode
    {
        None,
        KeepAbove,   // only faces at or above the lower limit, that is, with heights up to it
        KeepBelow,   // only faces with heights from the lower limit on
        KeepBetween, // the limits
    };
    Mode mode = None;
    float lower = 0;
    float upper = 0;
};

// What a drawing pass covered, from its outermost corners: in pixels of the screen, also while the scratch is
// the target, and never beyond the target. Empty while left > right.
struct ScreenExtent
{
    int left = 0;
    int top = 0;
    int right = -1;
    int bottom = -1;

    bool IsEmpty() const { return left > right; }
};

// Where an offset of a model appears, beside its place on the screen. 32 is half the width of a cell there.
struct ProjectedOffset
{
    float x = 0;
    float y = 0;
};
using ModelScale = std::array<float, 3>;
// The view of every mission. Whatever moves units uses this one, never the camera of the moment.
const Matrix3& TacticalCamera();
ProjectedOffset ProjectOffset(const WorldPoint& offset, float heading, const ModelScale& scale = {1, 1, 1},
    const Matrix3& camera = TacticalCamera());

// The software 3D layer. Models have no perspective: they are turned, scaled and drawn around a point of the
// screen. Instances are named by their number; -1 and released ones can be handed to everything here and
// change and draw nothing.
class CDirect3D
{
public:
    CDirect3D();
    ~CDirect3D();
    CDirect3D(const CDirect3D&) = delete;
    CDirect3D& operator=(const CDirect3D&) = delete;

    void Initialise(); // loads the picture of muzzle flashes

    // Files. Null, with a report, when they are missing or damaged.
    SharedMesh LoadMeshRecord(std::string_view name, float textureWidth, float textureHeight);
    // The name ends with "3da"; an ".anm" of the same name is preferred.
    SharedAnimation LoadAnimation(std::string_view name, const AnimationOptions& options = {});
    SharedAnimation LoadSectionAnimation(std::string_view name, const AnimationOptions& options = {});
    // Number 0 is no gun and null.
    SharedGun LoadGunWhyFile(int gun);

    // Instances. Creating answers -1 when all are in use.
    int CreateInstance(SharedMesh mesh, SharedFrame texture = nullptr);
    void ReleaseInstance(int instance);
    // The model with that number, or one that is never drawn. Drawing keeps in it where it was and the
    // looks of gun and flash, nothing that a rule of the game may ask for.
    ModelInstance& Instance(int instance);
    const ModelInstance& Instance(int instance) const;

    // Degrees. An angle of the first rotation that changes undoes what ResetSecondRotation folded in.
    void SetAngleX(int instance, float angle) { SetAngle(instance, 0, angle); }
    void SetAngleY(int instance, float angle) { SetAngle(instance, 1, angle); }
    void SetAngleZ(int instance, float angle) { SetAngle(instance, 2, angle); }
    void SetSecondAngleX(int instance, float angle) { Instance(instance).secondRotation.angles[0] = angle; }
    void SetSecondAngleY(int instance, float angle) { Instance(instance).secondRotation.angles[1] = angle; }
    void SetSecondAngleZ(int instance, float angle) { Instance(instance).secondRotation.angles[2] = angle; }
    void SetRotationOrder(int instance, RotationOrder order) { Instance(instance).rotation.order = order; }
    void SetSecondRotationOrder(int instance, RotationOrder order)
    {
        Instance(instance).secondRotation.order = order;
    }
    // Keeps the model as the second rotation has turned it and starts that again from no angles: a boulder
    // that rolled one way can now roll another.
    void ResetSecondRotation(int instance);
    void SetScaleX(int instance, float scale) { Instance(instance).scale[0] = scale; }
    void SetScaleY(int instance, float scale) { Instance(instance).scale[1] = scale; }
    void SetScaleZ(int instance, float scale) { Instance(instance).scale[2] = scale; }
    void SetScale(int instance, float scale)
    {
        SetScaleX(instance, scale);
        SetScaleY(instance, scale);
        SetScaleZ(instance, scale);
    }
    void SetInstanceVariant(int instance, int variant) { Instance(instance).variant = variant; }

    // A name of "Data/Graphics/16-Bit/Textures/" without ".spr", or "AMTX:1-8fire" for a series from fire01
    // to fire08; an empty one takes the texture away.
    void SetInstanceTexture(int instance, std::string_view name);
    void SetInstanceTextureSlot(int instance, int slot, SharedFrame texture);
    // Moves a series on. The game does so once a turn for each model, drawn or not, but not while it pauses.
    void StepTextures(int instance);

    // The row says which vertices are the hands: 0 and 1 for creatures, 2 and 3 for soldiers.
    void SetGunAttachPoints(int instance, SharedGun gun, int attachRow);
    void SetGunMesh(int instance, bool shown) { Instance(instance).gunShown = shown; }
    void SetGunMode(int instance, GunPlacement placement) { Instance(instance).gunPlacement = placement; }
    void SetMuzzleFlash(int instance, bool on); // switching it on chooses a new flash

    // Drawing. A batch is one model, or all parts of one: ResetFrameBuffers, TransformInstance for each part,
    // SortFaces and DrawFaces for the model's own instance.
    void SetCameraAngles(float angleX, float angleY, float angleZ); // the tactical view has 30, 45 and 0
    void SetRenderTarget(RenderTarget target) { m_Target = target; }
    void SetTargetBuffer(const PixelView& buffer) { m_TargetBuffer = buffer; }
    void SetTargetOffset(int x, int y) { m_TargetOffset = {x, y}; } // for the scratch, until DrawFaces

    void ResetFrameBuffers();
    // A frame past the last shows the last. False when nothing can be shown: no such instance, or a mesh with
    // more vertices than the animation.
    bool TransformInstance(
        int instance, float heading, const AnimationDescriptor& animation, int frame, bool shadow);
    // Draws the shadow, black and flat. True when there was one; the extent is then that of the shadow.
    bool SortFaces(int instance, int screenX, int screenY);
    void DrawFaces(int instance);

    // Around the frame's box, beside the model's place on the screen.
    ScreenExtent GetInstanceExtent(int instance, const AnimationDescriptor& animation, int frame,
        float heading, const Matrix3& view = TacticalCamera()) const;

    Matrix3 camera;
    HeightCut heightCut; // read by DrawFaces
    ScreenExtent extent; // written by SortFaces and DrawFaces

private:
    struct ScreenVertex
    {
        int x = 0; // pixels beside the model's origin
        int y = 0;
        float z = 0; // smaller is nearer
        float height = 0;
    };
    struct ListedFace
    {
        const MeshFace* face = nullptr;
        uint32_t firstVertex = 0;
        int16_t instance = 0;
        bool flash = false;
    };

    void SetAngle(int instance, int axis, float angle);

    void AddGun(
        int instance, float heading, const AnimationDescriptor& animation, const AnimationFrame& frame);
    void ListFaces(std::span<const MeshFace> faces, uint32_t firstVertex, int instance, bool flash = false);
    void DrawFace(const ListedFace& listed, const PixelView& target, const ScreenPoint& origin);

    // The memory drawn into, and where in it the model's origin lies.
    PixelView TargetView() const;
    ScreenPoint TargetOrigin(int instance) const;
    void WidenExtent(const PolygonCorners& corners, const PixelView& target);
    void MoveExtent(int instance);

    using MeshKey = std::tuple<std::string, float, float>;
    using AnimationKey = std::tuple<std::string, bool, AnimationOptions>;
    std::map<MeshKey, std::weak_ptr<const MeshRecord>> m_Meshes;
    std::map<AnimationKey, std::weak_ptr<const AnimationDescriptor>> m_Animations;

    std::array<ModelInstance, MODEL_INSTANCES + 1> m_Instances; // the last one takes the wrong numbers
    SharedFrame m_MuzzleFlash;

    RenderTarget m_Target = TARGET_SCRATCH;
    PixelView m_TargetBuffer;
    ScreenPoint m_TargetOffset;

    std::vector<ScreenVertex> m_Vertices;
    std::vector<ListedFace> m_Faces;
    std::vector<uint64_t> m_DrawOrder; // depth and index in the face list, nearest first
    std::vector<ScreenPoint> m_Shadow; // three a triangle
};

// The one 3D layer, set by its constructor.
extern CDirect3D* g_lpDirect3D;
