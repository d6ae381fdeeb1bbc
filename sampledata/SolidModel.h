#pragma once

#include "BodySpace.h"
#include "Canvas.h"
#include "Lofts.h"

#include <memory>
#include <vector>

// Things built from simple solids. The same solids become a model of the game with its texture, or a picture
// that is painted more finely. Lengths are in metres, the middle of the ground is the origin.
enum class Finish : uint8_t
{
    Plain,
    Metal, // brushed, with bright edges
    Paint, // on metal, worn
    Wood,  // boards
    Flesh, // of the brood
    Stone,
    Cloth,
    Glass,
    Stripes, // yellow and black
    Glow,    // shines by itself
};

struct Coat
{
    Colour colour;
    Finish finish = Finish::Plain;
    float light = 0; // of its own, 0 to 1
};

// A skin over rows and columns of points. Seen from outside, rows go down and columns to the right.
struct SolidSkin
{
    int rows = 0, columns = 0;
    std::vector<Vector> points;
    Coat coat;
    bool isRound = false;
    std::shared_ptr<const Canvas> picture{}; // covers the coat, as wide as the skin

    const Vector& At(int row, int column) const
    {
        return points[static_cast<size_t>(row) * columns + column];
    }
};

struct ProfilePoint
{
    float radius = 0, height = 0;
};

class SolidModel
{
public:
    void AddBox(const Vector& low, const Vector& high, const Coat& coat);
    // The same with another upper side: how much of its width and depth is left there.
    void AddWedge(const Vector& low, const Vector& high, float topWidth, float topDepth, const Coat& coat);
    // Turned around the y axis through the place, from top to bottom; a depth other than 1 flattens it.
    void AddTurned(const Vector& place, const std::vector<ProfilePoint>& profile, const Coat& coat,
        int sides = 10, float depth = 1);
    void AddBall(const Vector& centre, const Vector& radii, const Coat& coat, int sides = 10);
    void AddTube(
        const std::vector<Vector>& path, float startRadius, float endRadius, const Coat& coat, int sides = 6);

    Axes frame; // where the next parts are added
    std::vector<SolidSkin> skins;
};

// As the game keeps it: so many texels, and a file unit for so many metres.
struct SolidFiles
{
    MeshFile mesh;
    Canvas texture;
};
SolidFiles MakeSolidFiles(const SolidModel& model, int textureWidth, int textureHeight, float metresPerUnit);
std::vector<WorldPoint> PlaceSolid(const SolidModel& model, float metresPerUnit);

// From the front and above, as on the map. The origin comes to lie on the given spot.
struct SolidView
{
    Spot origin;
    float pixelsPerMetre = 37; // on the map
    float heading = 0;
    float pitch = 30;
};
void PaintSolid(Canvas& canvas, const SolidModel& model, const SolidView& view);
