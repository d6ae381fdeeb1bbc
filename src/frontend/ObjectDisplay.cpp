/*
 * Chooses what to show for the current mission, loads it as a model or as a list of pictures, and
 * animates and draws it. SetUpObjectivePicture comes first: it resolves the mission's
 * BriefingObject into a real type and scale and loads what belongs to it. Step then moves the
 * frame and the heading on, and Draw shows them. Both tell the two kinds apart by m_nInstance: -1
 * means pictures or nothing, any other value a model whose m_Animation is loaded.
 */
#include "frontend/ObjectDisplay.h"

#include "campaign/GameState.h"
#include "display/FrameBlits.h"
#include "mission/objective/ObjectTypes.h"
#include "render/FrontView.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <utility>

namespace
{

// How models stand in the light that falls on them.
constexpr float ENLARGEMENT = 3.2F;
// Added to the object's y when a model is drawn: 200 becomes 285.
constexpr int DEEPER = 85;
constexpr float VIEW_FROM_ABOVE = 20;
// As far as the light reaches.
constexpr int LIGHT_MIDDLE_X = 659;
// Pictures are centred on this point, whatever place the object names.
constexpr int LIGHT_MIDDLE_Y = 200;
constexpr float LIGHT_RADIUS = 62;
constexpr float LIGHT_HEIGHT = 190;

// What would be larger than the light is shown smaller.
float LargestScale(const AnimationDescriptor& animation)
{
    // Starting from 1 keeps the divisions below away from zero. Heights are negated because up is
    // negative y. A radius of 31 and a height of 190 allow 2 and 1, so the result is 1.
    float radius = 1;
    float height = 1;
    for (const WorldPoint& point : animation.basePositions)
    {
        radius = std::max(radius, std::hypot(point.x, point.z));
        height = std::max(height, -point.y);
    }
    return std::min(LIGHT_RADIUS / radius, LIGHT_HEIGHT / height);
}

// Devices have sizes of their own.
float ScaleOf(const BriefingObject& object)
{
    constexpr int SPECTROMETER = 17;
    constexpr int JAMMER = 18;
    // Takes the type as TypeOf has resolved it; an OBJECTIVE still standing for itself would match
    // neither device.
    if (g_lpGameState->m_nMission == MISSION_DEVICE && object.type == SPECTROMETER)
        return 2;
    if (g_lpGameState->m_nMission == MISSION_DEVICE && object.type == JAMMER)
        return 24;
    return object.scale;
}

int TypeOf(const BriefingObject& object)
{
    constexpr int SCIENTIST = 44; // an officer and a police chief follow
    if (object.type == BriefingObject::OBJECTIVE)
        return g_lpGameState->m_nVariant;
    // The clamp keeps an odd title kind among the three contacts: 1 gives 45, and 7 gives 46.
    if (object.type == BriefingObject::CONTACT)
        return SCIENTIST + std::clamp(g_lpGameState->m_nContactTitleKind, 0, 2);
    return object.type;
}

// Some series are longer in the missions than here.
int FrameCount(int type)
{
    // A result of 0 means one picture whose file name has no number.
    switch (type)
    {
    case 53:
    case 62:
        return 1;
    case 54:
        return 5;
    case 117:
        return 8;
    default:
        return OBJECT_TYPES[type].frames;
    }
}

bool IsPerson(int type)
{
    constexpr int CULTIST = 39;
    constexpr int POLICE_CHIEF = 46;
    // The range takes in the three contacts, 44 to 46, that TypeOf may return.
    return type >= CULTIST && type <= POLICE_CHIEF;
}

// Short series are slowed down, so that things turn and hearts beat at their ease.
int PassesPerFrame(size_t frames)
{
    constexpr int LEISURELY = 40;
    constexpr int MOST = 4;
    // Eight frames would get 5 passes and are held to 4, twenty get 2, and fifty get 0, raised to
    // 1. The count must not be zero; Step sees to that.
    return std::clamp(LEISURELY / static_cast<int>(frames), 1, MOST);
}

FramePtr LoadSpecimen(int32_t kind)
{
    constexpr std::string_view PICTURES[] = {
        {}, "get_initiates", "get_kindred", "get_satyr", "get_spawn", {}, "get_titan"};
    // Kinds 0 and 5 have no picture. The range is tested before the table is read.
    if (kind < 0 || kind >= static_cast<int32_t>(std::size(PICTURES)) || PICTURES[kind].empty())
        return {};
    return LoadImageFile(std::string("Data/Graphics/16-bit/sprites/misc/briefing graphics/")
                             .append(PICTURES[kind])
                             .append(".spr"));
}

} // namespace

ObjectDisplay::~ObjectDisplay()
{
    // Gives the model's instance back, which is why the class can't be copied: two owners would
    // release the same one.
    if (g_lpDirect3D)
        g_lpDirect3D->ReleaseInstance(m_nInstance);
}

void ObjectDisplay::SetUpObjectivePicture()
{
    constexpr float STANDING_HEADING = 202;
    constexpr float NEARLY_FACING = 140;

    // A copy, so that resolving the type and scale leaves the shared record of the mission as it
    // was.
    m_Object = BriefingOf(g_lpGameState->m_nMission).object;
    // The type must be resolved before the scale, the heading and the loading, which all depend on
    // it.
    m_Object.type = TypeOf(m_Object);
    m_Object.scale = ScaleOf(m_Object);
    if (!m_Object.turns)
        m_fHeading = STANDING_HEADING;
    else if (IsPerson(m_Object.type))
        m_fHeading = NEARLY_FACING; // nobody is introduced from behind
    // The type may come straight from the mission's variant, so it is checked before it is used as
    // an index.
    if (m_Object.type >= 0 && m_Object.type < static_cast<int>(OBJECT_TYPES.size()))
        LoadObjectDisplay(m_Object.type);
    if (g_lpGameState->m_nSpecialOrder == ORDER_SPECIMEN)
        m_lpSpecimen = LoadSpecimen(g_lpGameState->m_nSpecimenKind);
}

void ObjectDisplay::LoadObjectDisplay(int type)
{
    const ObjectTypeRecord& row = OBJECT_TYPES[type];
    if (row.isModel)
        return LoadModel(type);
    const std::string stem = std::string("Data/Graphics/").append(row.path);
    const int count = FrameCount(type);
    // Unnumbered for a single picture; otherwise the files count from 001. An entry may be null,
    // which Draw tests for.
    if (count == 0)
        m_Frames.push_back(LoadImageFile(stem + ".spr"));
    for (int frame = 1; frame <= count; frame++)
    {
        char number[16];
        std::snprintf(number, sizeof number, "%03d.spr", frame);
        m_Frames.push_back(LoadImageFile(stem + number));
    }
}

void ObjectDisplay::LoadModel(int type)
{
    const ObjectTypeRecord& row = OBJECT_TYPES[type];
    CDirect3D& direct3D = *g_lpDirect3D;
    const SharedMesh mesh = direct3D.LoadMeshRecord(std::string("Data/Models/").append(row.path) + ".why",
        static_cast<float>(row.width), static_cast<float>(row.height));
    m_Animation = direct3D.LoadAnimation(
        std::string("Data/Animations/").append(row.animation) + ".3da", {.noRootMotion = true});
    // Leaves m_nInstance at -1, so that Step and Draw don't touch a missing animation and no model
    // is drawn.
    if (!mesh || !m_Animation)
        return;
    m_nInstance = direct3D.CreateInstance(mesh);
    direct3D.SetInstanceTexture(m_nInstance, row.texture);
    // The enlargement gives way to the light: a scale of 2 asks for 6.4, but a limit of 4 wins.
    const float scale = std::min(ENLARGEMENT * m_Object.scale, LargestScale(*m_Animation));
    direct3D.SetScale(m_nInstance, scale);
}

void ObjectDisplay::Step()
{
    constexpr float TURN = 2;

    const size_t frames = m_nInstance != -1 ? m_Animation->frames.size() : m_Frames.size();
    // Models go on a frame with each pass. An empty list takes 1 as well, because PassesPerFrame
    // divides by the count.
    const int passes = m_nInstance != -1 || frames == 0 ? 1 : PassesPerFrame(frames);
    // With ten pictures each stays for 4 passes, and the series begins again after 40.
    if (frames > 0 && ++m_nPass % passes == 0)
        m_nFrame = (m_nFrame + 1) % static_cast<int>(frames);
    if (m_nInstance == -1)
        return;
    g_lpDirect3D->StepTextures(m_nInstance);
    // Two degrees a pass make a full turn in 180 passes. 358 goes to 0, so the heading stays below
    // 360.
    if (m_Object.turns)
        m_fHeading = m_fHeading + TURN < 360 ? m_fHeading + TURN : 0;
}

void ObjectDisplay::Draw() const
{
    if (m_nInstance != -1)
        DrawModelFromFront(m_nInstance, m_fHeading, *m_Animation, m_nFrame, {m_Object.x, m_Object.y + DEEPER},
            {VIEW_FROM_ABOVE, false}); // lit from below
    else if (!m_Frames.empty() && m_Frames[m_nFrame])
    {
        const SpriteFrame& frame = *m_Frames[m_nFrame];
        BlitFrameToBackBuffer(
            LIGHT_MIDDLE_X - frame.Width() / 2, LIGHT_MIDDLE_Y - frame.Height() / 2, &frame);
    }
    BlitFrameToBackBuffer(610, 385, m_lpSpecimen.get());
}
