/*
 * Loads the mesh and the four animations that belong to an appearance, plays them one after
 * another and draws the present frame. LoadDisplayModel fills all four animations or none, so
 * IsThere need only look at the first. Step moves the frame on and leaves the choice at the end to
 * StartNextAnimation; drawing only reads what these have set.
 */
#include "strategic/DisplayModel.h"

#include "campaign/Looks.h"
#include "render/FrontView.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <utility>

namespace
{

constexpr float SIZE = 2.4f; // people of scale 1.5 are 190 pixels high
constexpr float FRONT = 180;
constexpr float VIEW_FROM_ABOVE = 12;
constexpr int TAIL = 25; // strikes and draws back the same way
constexpr int FIRST_HUMAN = 30;

} // namespace

DisplayModel::~DisplayModel()
{
    Release();
}

void DisplayModel::Release()
{
    // The exchange leaves -1 behind, so the same instance is not given back twice.
    if (g_lpDirect3D)
        g_lpDirect3D->ReleaseInstance(std::exchange(m_nInstance, -1));
    m_Animations = {};
    m_nAnimation = m_nFrame = 0;
    m_bReverse = false;
}

void DisplayModel::LoadDisplayModel(int appearance, int armour)
{
    const Appearance looks = AppearanceOf(appearance);
    const std::string texture =
        looks.texture + (appearance >= FIRST_MEMBER_APPEARANCE ? std::to_string(armour) : "");
    // The equipment page asks on every pass, so the same looks must not start the animation anew.
    // Both values are set before the files are tried, so looks without files are not tried again
    // either.
    if (appearance == m_nAppearance && texture == m_szTexture)
        return;
    Release();
    m_nAppearance = appearance;
    m_szTexture = texture;
    if (looks.mesh.empty())
        return;

    CDirect3D& direct3D = *g_lpDirect3D;
    const SharedMesh mesh = direct3D.LoadMeshRecord("Data/Models/" + std::string(looks.mesh) + ".why",
        static_cast<float>(looks.textureWidth), static_cast<float>(looks.textureHeight));
    for (size_t i = 0; i < m_Animations.size(); i++)
        m_Animations[i] = direct3D.LoadAnimation(
            std::string(looks.animationPath).append(looks.animations[i]) + ".3da", {.noRootMotion = true});
    // One that is missing is replaced by another.
    const auto any = std::ranges::find_if(m_Animations, [](const auto& found) { return found != nullptr; });
    if (!mesh || any == m_Animations.end())
        return Release();
    // From here on no animation is null, which Step and the drawing rely on.
    std::ranges::replace(m_Animations, nullptr, SharedAnimation(*any));

    m_nInstance = direct3D.CreateInstance(mesh);
    direct3D.SetInstanceTexture(m_nInstance, texture);
    direct3D.SetScale(m_nInstance, SIZE * looks.scale);
    m_fHeading = FRONT + looks.angle;
}

void DisplayModel::Step()
{
    if (!IsThere())
        return;
    const auto frames = static_cast<int>(m_Animations[m_nAnimation]->frames.size());
    if (m_bReverse)
    {
        if (m_nFrame == 0)
            return StartNextAnimation();
        m_nFrame--;
    }
    else if (m_nFrame + 1 < frames)
        m_nFrame++;
    else if (m_nAnimation == 0 && m_nAppearance == TAIL)
    {
        m_bReverse = true;
        // The last frame has been shown already: of 10 frames, 8 follows 9.
        m_nFrame = std::max(frames - 2, 0);
    }
    else
        StartNextAnimation();
}

void DisplayModel::StartNextAnimation()
{
    m_bReverse = false;
    m_nFrame = 0;
    // People count down from 3 to 0 and stay there until one chance in four starts them at 3
    // again.
    if (m_nAppearance < FIRST_HUMAN)
        m_nAnimation = CosmeticRand() % 4;
    else if (m_nAnimation > 0)
        m_nAnimation--;
    else if (CosmeticRand() % 4 == 0)
        m_nAnimation = 3;
}

void DisplayModel::DrawDisplayModel(int x, int y) const
{
    if (!IsThere() || g_bSuppressDrawing)
        return;
    DrawModelFromFront(m_nInstance, m_fHeading, *m_Animations[m_nAnimation], m_nFrame, {x, y},
        {VIEW_FROM_ABOVE, g_DetailOptions.shadows});
}
