/*
 * Times textured triangles and a crowd of walking figures against the same scenes drawn by SDL2.
 * MakeTriangles cuts the screen into a grid, which FillTexturedPolygon draws on our side and
 * SdlTarget on the other. For the crowd, OurCrowd lets CDirect3D pose, sort and draw the faces,
 * while CrowdSdl does these steps itself and hands SDL the finished vertices. The SDL benchmarks
 * draw our picture too after their timed loop and fail when the two differ too much.
 */
#include "display/PixelFormat.h"
#include "render/Direct3D.h"
#include "render/Transform.h"
#include "support/BoxFigure.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <vector>

// Textured triangles beside those of SDL2's software renderer, for the same picture: one texture spread over
// 640 x 480 pixels, cut into triangles as small as those of a figure or as large as those of a vehicle.
namespace
{
constexpr int WIDTH = 640;
constexpr int HEIGHT = 480;
constexpr int TEXTURE_SIZE = 512;

// Sizes and texels as in the game's memory.
std::vector<uint16_t> MakeTexture()
{
    // Width and height take the first two words and the texels follow, which both SdlTarget and
    // the cast to SpriteFrame rely on. Red grows with x, green with y, and blue is a fine pattern
    // of both.
    std::vector<uint16_t> words{TEXTURE_SIZE, TEXTURE_SIZE};
    for (int y = 0; y < TEXTURE_SIZE; y++)
        for (int x = 0; x < TEXTURE_SIZE; x++)
            words.push_back(static_cast<uint16_t>((x / 16) << 11 | (y / 8) << 5 | ((x ^ y) & 31)));
    return words;
}

// Crooked, so that edges run in all directions.
PolygonVertex GridCorner(int column, int row, int size)
{
    const int x = column * size, y = row * size;
    // Corners on the border stay put so that the grid fills the screen exactly. Others move right
    // and up by less than half a cell: column 3, row 2 at size 40 goes from (120, 80) to (127, 73)
    // and keeps u = 95 and v = 85.
    const bool border = x == 0 || y == 0 || x >= WIDTH || y >= HEIGHT;
    const int push = border ? 0 : (column * 7 + row * 13) % (size / 2);
    return {x + push, y - push, x * (TEXTURE_SIZE - 1) / WIDTH, y * (TEXTURE_SIZE - 1) / HEIGHT};
}

std::vector<PolygonCorners> MakeTriangles(int size)
{
    std::vector<PolygonCorners> triangles;
    // Both sizes in use, 8 and 40, divide 640 and 480 evenly; they give 9600 and 384 triangles.
    for (int row = 0; row < HEIGHT / size; row++)
        for (int column = 0; column < WIDTH / size; column++)
        {
            const PolygonVertex a = GridCorner(column, row, size), b = GridCorner(column + 1, row, size);
            const PolygonVertex c = GridCorner(column + 1, row + 1, size),
                                d = GridCorner(column, row + 1, size);
            triangles.push_back({a, b, c});
            triangles.push_back({a, c, d});
        }
    return triangles;
}

// The view points into the vector above it, so a copied Screen would still draw into the first
// one's pixels.
struct Screen
{
    std::vector<uint16_t> pixels = std::vector<uint16_t>(size_t{WIDTH} * HEIGHT);
    PixelView view{pixels.data(), WIDTH, HEIGHT, WIDTH * 2};
};

void DrawOurs(const std::vector<PolygonCorners>& triangles, const SpriteFrame& texture, Screen& screen)
{
    for (const PolygonCorners& corners : triangles)
        FillTexturedPolygon(screen.view, corners, texture, TexturePaint::Plain);
}

void TrianglesOurs(benchmark::State& state)
{
    const std::vector<PolygonCorners> triangles = MakeTriangles(static_cast<int>(state.range(0)));
    const std::vector<uint16_t> texture = MakeTexture();
    Screen screen;
    for (auto _ : state)
    {
        DrawOurs(triangles, *reinterpret_cast<const SpriteFrame*>(texture.data()), screen);
        benchmark::ClobberMemory();
    }
}

// SDL2's software renderer with one texture, drawing into a screen like ours.
class SdlTarget
{
public:
    // Members are made in the order of their declaration: the pixels, the surface over them, its
    // renderer and then the texture. They go in reverse, so nothing is destroyed before what uses
    // it.
    explicit SdlTarget(const std::vector<uint16_t>& texture)
        : m_Surface(SDL_CreateRGBSurfaceWithFormatFrom(
                        screen.pixels.data(), WIDTH, HEIGHT, 16, WIDTH * 2, SDL_PIXELFORMAT_RGB565),
              SDL_FreeSurface),
          m_Renderer(SDL_CreateSoftwareRenderer(m_Surface.get()), SDL_DestroyRenderer),
          m_Texture(SDL_CreateTexture(m_Renderer.get(), SDL_PIXELFORMAT_RGB565, SDL_TEXTUREACCESS_STATIC,
                        texture[0], texture[1]),
              SDL_DestroyTexture),
          m_fWidth(texture[0]), m_fHeight(texture[1])
    {
        // Skips the two size words; the pitch is in bytes.
        SDL_UpdateTexture(m_Texture.get(), nullptr, texture.data() + 2, texture[0] * 2);
        SDL_SetTextureBlendMode(m_Texture.get(), SDL_BLENDMODE_NONE);
    }

    // SDL wants texture coordinates from 0 to 1, so u = 128 of 512 becomes 0.25. White vertices
    // leave the texels' colours as they are.
    void Add(std::vector<SDL_Vertex>& vertices, float x, float y, int u, int v) const
    {
        vertices.push_back({{x, y}, {255, 255, 255, 255}, {float(u) / m_fWidth, float(v) / m_fHeight}});
    }
    void Draw(const std::vector<SDL_Vertex>& vertices)
    {
        // Without indices, each three vertices in a row form a triangle.
        SDL_RenderGeometry(
            m_Renderer.get(), m_Texture.get(), vertices.data(), int(vertices.size()), nullptr, 0);
        // The renderer gathers its commands; without the flush the drawing itself might fall
        // outside the measured time.
        SDL_RenderFlush(m_Renderer.get());
    }

    Screen screen;

private:
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> m_Surface;
    std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> m_Renderer;
    std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> m_Texture;
    float m_fWidth;
    float m_fHeight;
};

// Edges and texels may be rounded otherwise, but nobody should see it.
void ComparePictures(benchmark::State& state, const Screen& ours, const Screen& theirs)
{
    // Compares red alone, which runs from 0 to 31: a pixel counts when it is off by more than 3,
    // and the run fails when more than 6144 of the 307200 do.
    size_t different = 0;
    for (size_t i = 0; i < ours.pixels.size(); i++)
        different += std::abs((ours.pixels[i] >> 11) - (theirs.pixels[i] >> 11)) > 3;
    if (different > ours.pixels.size() / 50)
        state.SkipWithError("the pictures differ");
}

void TrianglesSdl(benchmark::State& state)
{
    const std::vector<PolygonCorners> triangles = MakeTriangles(static_cast<int>(state.range(0)));
    const std::vector<uint16_t> texture = MakeTexture();
    SdlTarget sdl(texture);
    std::vector<SDL_Vertex> vertices;
    for (const PolygonCorners& corners : triangles)
        for (const PolygonVertex& corner : corners)
            sdl.Add(vertices, float(corner.x), float(corner.y), corner.u, corner.v);
    for (auto _ : state)
        sdl.Draw(vertices);

    Screen ours;
    DrawOurs(triangles, *reinterpret_cast<const SpriteFrame*>(texture.data()), ours);
    ComparePictures(state, ours, sdl.screen);
}

// 60 people of 132 faces walk about a screen, as large as in the game.
constexpr int PEOPLE = 60;

struct Crowd
{
    Crowd()
    {
        const Picture picture = BoxFigure::Texture();
        texture.insert(texture.end(), picture.pixels.begin(), picture.pixels.end());
    }

    // Ten people in a row, 60 pixels apart, and 75 between rows: person 23 stands at (220, 220).
    static ScreenPoint PlaceOf(int person) { return {40 + person % 10 * 60, 70 + person / 10 * 75}; }
    // 6 degrees for each person, so that 60 of them face all round the circle.
    static float HeadingOf(int person) { return float(person * 6); }

    SharedMesh mesh = std::make_shared<const MeshRecord>(*ParseWhyFile(
        WriteMeshFile(BoxFigure::Mesh()), "figure", BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE));
    AnimationDescriptor walk = BoxFigure::Walk();
    std::vector<uint16_t> texture{BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE};
};

class OurCrowd
{
public:
    OurCrowd()
    {
        // The empty deleter leaves the texels to m_Crowd.texture, which owns them; m_Crowd is
        // declared before m_Layer and so outlives it.
        const SharedFrame texture(
            reinterpret_cast<SpriteFrame*>(m_Crowd.texture.data()), [](SpriteFrame*) {});
        for (int i = 0; i < PEOPLE; i++)
            m_Layer.CreateInstance(m_Crowd.mesh, texture);
        m_Layer.SetRenderTarget(TARGET_BUFFER);
        m_Layer.SetTargetBuffer(screen.view);
    }
    void Draw(int frame)
    {
        for (int i = 0; i < PEOPLE; i++)
        {
            // Neighbours are one frame apart in their walk. Faces are sorted after the pose, since
            // it decides their depth.
            m_Layer.ResetFrameBuffers();
            m_Layer.TransformInstance(
                i, Crowd::HeadingOf(i), m_Crowd.walk, (frame + i) % BoxFigure::FRAMES, false);
            m_Layer.SortFaces(i, Crowd::PlaceOf(i).x, Crowd::PlaceOf(i).y);
            m_Layer.DrawFaces(i);
        }
    }

    Screen screen;

private:
    Crowd m_Crowd;
    CDirect3D m_Layer;
};

void CrowdOurs(benchmark::State& state)
{
    OurCrowd crowd;
    int frame = 0;
    for (auto _ : state)
        crowd.Draw(frame++);
}

// What a program without a 3D layer of its own would do.
void CrowdSdl(benchmark::State& state)
{
    const Crowd crowd;
    SdlTarget sdl(crowd.texture);
    std::vector<WorldPoint> seen;
    std::vector<std::pair<float, const MeshFace*>> faces;
    std::vector<SDL_Vertex> vertices;
    const auto draw = [&](int frame)
    {
        vertices.clear();
        for (int i = 0; i < PEOPLE; i++)
        {
            const Matrix3 transform =
                TacticalCamera() * BuildRotationMatrix(0, Crowd::HeadingOf(i) - 180, 0, ROTATION_XYZ);
            const AnimationFrame& pose = crowd.walk.Frame((frame + i) % BoxFigure::FRAMES);
            seen.clear();
            for (size_t j = 0; j < crowd.walk.basePositions.size(); j++)
            {
                const WorldPoint& base = crowd.walk.basePositions[j];
                const VertexOffset& offset = pose.offsets[j];
                seen.push_back(Apply(transform, {base.x + float(offset[0]) / ANIMATION_OFFSET_SCALE,
                                                    base.y + float(offset[1]) / ANIMATION_OFFSET_SCALE,
                                                    base.z + float(offset[2]) / ANIMATION_OFFSET_SCALE}));
            }
            faces.clear();
            for (const MeshFace& face : crowd.mesh->faces)
            {
                const WorldPoint &a = seen[face.corners[0]], &b = seen[face.corners[1]],
                                 &c = seen[face.corners[2]];
                // Keeps faces whose corners run clockwise on the screen, with y pointing down: a
                // (0, 0), b (10, 0), c (0, 10) gives 100 > 0. Faces turned away or seen edge-on
                // drop out.
                if ((c.y - a.y) * (b.x - a.x) > (b.y - a.y) * (c.x - a.x))
                    faces.emplace_back(-(a.z + b.z + c.z), &face);
            }
            // The sum of z is stored negated, so the largest comes first and faces with a smaller
            // one are painted over it.
            std::sort(faces.begin(), faces.end());
            const ScreenPoint place = Crowd::PlaceOf(i);
            for (const auto& [depth, face] : faces)
                for (int corner = 0; corner < 3; corner++)
                {
                    const WorldPoint& at = seen[face->corners[corner]];
                    sdl.Add(vertices, std::nearbyint(at.x) + float(place.x),
                        std::nearbyint(at.y) + float(place.y), face->u[corner], face->v[corner]);
                }
        }
        // The whole crowd goes to SDL in one call.
        sdl.Draw(vertices);
    };
    int frame = 0;
    for (auto _ : state)
        draw(frame++);

    OurCrowd ours;
    ours.Draw(3);
    // The timed frames have left their pixels here, while our screen has seen just frame 3.
    std::fill(sdl.screen.pixels.begin(), sdl.screen.pixels.end(), 0);
    draw(3);
    ComparePictures(state, ours.screen, sdl.screen);
}

BENCHMARK(TrianglesOurs)->Name("Small textured triangles/ours")->Arg(8);
BENCHMARK(TrianglesSdl)->Name("Small textured triangles/SDL2")->Arg(8);
BENCHMARK(TrianglesOurs)->Name("Large textured triangles/ours")->Arg(40);
BENCHMARK(TrianglesSdl)->Name("Large textured triangles/SDL2")->Arg(40);
BENCHMARK(CrowdOurs)->Name("Posing and drawing 60 models/ours");
BENCHMARK(CrowdSdl)->Name("Posing and drawing 60 models/SDL2");
} // namespace
