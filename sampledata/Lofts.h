#pragma once

#include "BodySpace.h"

#include "render/AnimationFile.h"
#include "render/MeshFile.h"

#include <span>
#include <vector>

// Bodies are lofts: skins stretched over rings around bones.
struct Ring
{
    int bone = 0;
    Vector centre;   // beside the bone
    float width = 0; // radii
    float depth = 0;
    int otherBone = -1; // rings at joints lie between two bones
};

struct SkinPatch
{
    int left, top, width, height;
};

struct Loft
{
    int sides = 0;
    bool mirrored = false; // for the left side of the body: the skin runs the other way round
    SkinPatch patch{};
    std::vector<Ring> rings;     // from top to bottom
    bool shadesWithNext = false; // one shadow for both
};

// The points of all rings, one loft after the other.
std::vector<Vector> PlaceRings(std::span<const Loft> lofts, std::span<const Axes> bones);
// Their skin with both ends closed, for points that are numbered as the function says.
void AddSkin(MeshFile& mesh, std::span<const Loft> lofts, std::span<const Vector> points,
    int (*vertexNumber)(int point), int textureWidth, int textureHeight);

WorldPoint ToModelSpace(const Vector& place);
MeshFileVertex ToFileSpace(const Vector& place);

// A body in a pose: the vertices as the game keeps them, and what they hide from a light straight above.
struct PosedBody
{
    std::vector<WorldPoint> vertices;
    std::vector<ShadowTriangle> shadow;
};
// The mesh of such lofts, each vertex for itself, and how they look in a pose.
MeshFile MakeLoftMesh(std::span<const Loft> lofts, std::span<const Axes> bones, int textureWidth,
    int textureHeight, float size = 1);
PosedBody PoseLofts(std::span<const Loft> lofts, std::span<const Axes> bones, float size = 1);
// One convex patch around all points, without corners that take away less than so much,
std::vector<ShadowTriangle> CastShadow(std::span<const WorldPoint> points, float detail = 2);
// or one for each loft, or for several that shade together.
std::vector<ShadowTriangle> CastShadow(std::span<const Loft> lofts, std::span<const Vector> points);
