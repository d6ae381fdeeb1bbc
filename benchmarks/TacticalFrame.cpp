/*
 * Times one whole picture of a mission, drawn by the game's own classes and tile by tile with
 * SDL2, and the added cost of camera windows. Scene builds the small town, renders its map and
 * places people where the camera sees them; TileByTile takes tiles and people from that same
 * Scene, sorts them from back to front and blits them in this order. FrameSdl compares the two
 * pictures at its end. The people never step on, so each pass draws the same scene.
 */
#include "display/Bitmap.h"
#include "display/DirectDraw.h"
#include "display/Halving.h"
#include "interface/MapView.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Memory.h"
#include "support/BoxFigure.h"
#include "support/NoUnits.h"
#include "support/SmallTown.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <deque>
#include <memory>
#include <vector>

// A whole picture of a mission: streets and houses with 100 people among them. The game copies the finished
// picture of the map and composes the people behind its walls. The other way draws all tiles and people from
// back to front with SDL2, as most isometric games do.
namespace
{
constexpr int PEOPLE = 100;
constexpr int WIDTH = 640;
constexpr int HEIGHT = 480;
constexpr ScreenPoint CAMERA{960, 900};

struct Scene : NoUnits
{
    Scene()
    {
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
        FillBlitterTable();
        SmallTown::SetUp(*playfield, 1);
        for (MapCell& cell : map.grid.EditAll())
            if (cell.tile == SmallTown::LAMP)
                cell = {};
        playfield->BuildBlockIndex();
        playfield->RenderPlayfield();
        g_lpPlayfield = playfield.get();
        display.SetMode(WIDTH, HEIGHT);

        const Picture picture = BoxFigure::Texture();
        texels.insert(texels.end(), picture.pixels.begin(), picture.pixels.end());
        // The frame lies inside texels, which keeps ownership, so the deleter does nothing and
        // texels must not grow from here on.
        const SharedFrame texture(reinterpret_cast<SpriteFrame*>(texels.data()), [](SpriteFrame*) {});
        const auto mesh = std::make_shared<const MeshRecord>(*ParseWhyFile(
            WriteMeshFile(BoxFigure::Mesh()), "man", BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE));
        const auto walk = std::make_shared<const AnimationDescriptor>(BoxFigure::Walk());
        for (int i = 0; static_cast<int>(people.size()) < PEOPLE && i < 100000; i++)
        {
            // Scatters people without a random generator: try 1 gives x = 20 + 89 = 109 and y = 20
            // + 65 = 85. As 90 and 89 share no factor, the first 8010 tries name different cells.
            // Places near the picture's edge or taken by a tile are passed over.
            const int x = 20 + i * 7919 % 90, y = 20 + i * 104729 % 89;
            const ScreenPoint at = WorldToPlayfield(CellCentre(x), CellCentre(y), 96);
            if (at.x < CAMERA.x + 20 || at.x > CAMERA.x + WIDTH - 20 || at.y < CAMERA.y + 50 ||
                at.y > CAMERA.y + HEIGHT || map.grid.At(x, y, 6).tile != 0)
                continue;
            const int slot = sprites->CreateModelSprite(
                {.position = {float(CellCentre(x)), float(CellCentre(y)), 96}, .frameNumber = i % 16},
                float(i * 31 % 360), mesh, "", walk);
            layer.SetInstanceTextureSlot(sprites->Slot(slot).instance, 0, texture);
            sprites->SetVisible(slot, 1);
            sprites->SetCoordinateSystem(slot, WORLD_COORDINATES);
            people.push_back(slot);
        }
        sprites->StepSprites(0);
    }
    ~Scene() override
    {
        // The sprites use pixels in texels, which is declared after them and would otherwise be
        // destroyed first.
        sprites.reset();
        g_lpPlayfield = nullptr;
    }

    void Draw()
    {
        CBitmap(playfield->Picture()).BlitScreenToBackBuffer(CAMERA.x, CAMERA.y);
        const SpriteView view{.camera = CAMERA, .origin = {}};
        sprites->PrepareView(view);
        sprites->DrawAll(view, hits);
    }

    ZoneMap map{*this};
    ArenaPtr<CPlayfield> playfield = MakeArena<CPlayfield>(map);
    CDirectDraw display;
    CDirect3D layer;
    std::unique_ptr<CSprite> sprites = std::make_unique<CSprite>();
    // Braces make these two elements, not a count and a value: the frame starts with its width and
    // height, and the pixels follow.
    std::vector<uint16_t> texels{BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE};
    std::vector<int> people;
    std::vector<HitRecord> hits;
};

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface MakeSurface(std::vector<uint16_t>& pixels, int width, int height)
{
    // The surface borrows the pixels without copying, so the vector must outlive it and keep its
    // buffer. A row takes two bytes a pixel.
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(
                        pixels.data(), width, height, 16, width * 2, SDL_PIXELFORMAT_RGB565),
        SDL_FreeSurface);
    SDL_SetColorKey(surface.get(), SDL_TRUE, TRANSPARENT_PIXEL);
    return surface;
}

class TileByTile
{
public:
    explicit TileByTile(Scene& scene) : m_Scene(scene)
    {
        for (int tile = FIRST_DRAWN_TILE; tile < SmallTown::TILES; tile++)
            m_Tiles.push_back(MakeSurface(m_TilePixels.emplace_back(TilePixels(tile)), 64, 48));
        const MapGrid& grid = scene.map.grid;
        const auto isSolid = [&](int x, int y, int z)
        { return grid.At(x, y, z).tile >= FIRST_DRAWN_TILE && grid.At(x, y, z).tile != SmallTown::WINDOW; };
        for (int y = 0; y < MAP_DEPTH; y++)
            for (int x = 0; x < MAP_WIDTH; x++)
                for (int z = 0; z < MAP_LEVELS; z++)
                {
                    // A step in x goes 32 right and 16 down, a step in y 32 left and 16 down, a
                    // level 16 up. Cell (55, 55, 1) gets left = 1280 - 960 = 320 and top = 1760 -
                    // 640 - 16 - 900 = 204.
                    const int left = 1280 + (x - y) * 32 - CAMERA.x,
                              top = (x + y) * 16 - 640 - 16 * z - CAMERA.y;
                    // Leaves out tiles outside the picture and those covered by solid neighbours
                    // on all three sides that face the viewer. Windows don't count as cover.
                    if (grid.At(x, y, z).tile >= FIRST_DRAWN_TILE && left > -64 && left < WIDTH &&
                        top > -48 && top < HEIGHT &&
                        !(isSolid(x + 1, y, z) && isSolid(x, y + 1, z) && isSolid(x, y, z + 1)))
                        m_Things.push_back({(x + y) * 64 + z * 2, grid.At(x, y, z).tile, -1, left, top});
                }
        for (const int person : scene.people)
        {
            const SpriteSlot& slot = scene.sprites->Slot(person);
            // Tiles of a diagonal have even orders, 12 for level 6 and 14 for level 7, so 13 puts
            // a person between these two.
            m_Things.push_back(
                {(CellOf(slot.x) + CellOf(slot.y)) * 64 + 13, 0, person, slot.screenX, slot.screenY + 16});
        }
        std::ranges::stable_sort(m_Things, {}, &Thing::order);
    }

    void Draw()
    {
        std::ranges::fill(screen, uint16_t{0});
        for (const Thing& thing : m_Things)
            if (thing.person == -1)
                Blit(m_Tiles[thing.tile - FIRST_DRAWN_TILE].get(), thing.x, thing.y);
            else
                DrawPerson(thing);
    }

    std::vector<uint16_t> screen = std::vector<uint16_t>(WIDTH * HEIGHT);

private:
    struct Thing
    {
        int order, tile, person, x, y;
    };

    std::vector<uint16_t> TilePixels(int tile) const
    {
        std::vector<uint16_t> pixels(64 * 48, TRANSPARENT_PIXEL);
        for (int i = 0; i < TILE_TRIANGLES; i++)
        {
            if (!(m_Scene.playfield->tiles.VisibleTriangles(tile) >> i & 1))
                continue;
            const uint16_t* pixel = m_Scene.playfield->tiles.Pixels(tile * TILE_TRIANGLES + i);
            const auto [column, row] = TRIANGLE_PLACES[i];
            for (int y = 0; y < 15; y++)
            {
                // Rows widen from 2 pixels to 16 in the middle and shrink again, 128 in all,
                // packed without gaps in the source.
                const int width = 2 * std::min(y + 1, 15 - y);
                // Triangles at odd places touch the right edge of their 16 columns: row 3 has
                // width 8 and there starts at 16 - 8 = 8.
                const int start = column * 16 + ((column + row) % 2 ? 16 - width : 0);
                std::copy_n(pixel, width, &pixels[start + (row * 8 + y) * 64]);
                pixel += width;
            }
        }
        return pixels;
    }
    void Blit(SDL_Surface* picture, int x, int y)
    {
        SDL_Rect to{x, y, 0, 0};
        SDL_BlitSurface(picture, nullptr, m_Screen.get(), &to);
    }
    void DrawPerson(const Thing& thing)
    {
        // A person is drawn alone on a transparent square of 64 by 64 and then blitted. The point
        // (32, 52) in it falls on the person's place on the screen.
        std::ranges::fill(m_Person, TRANSPARENT_PIXEL);
        CDirect3D& layer = m_Scene.layer;
        layer.SetRenderTarget(TARGET_BUFFER);
        layer.SetTargetBuffer({m_Person.data(), 64, 64, 128});
        m_Scene.sprites->PoseModelChain(thing.person, false);
        const int instance = m_Scene.sprites->Slot(thing.person).instance;
        layer.SortFaces(instance, 32, 52);
        layer.DrawFaces(instance);
        Blit(m_PersonSurface.get(), thing.x - 32, thing.y - 52);
    }

    Scene& m_Scene;
    std::vector<Thing> m_Things;
    std::deque<std::vector<uint16_t>> m_TilePixels;
    std::vector<Surface> m_Tiles;
    std::vector<uint16_t> m_Person = std::vector<uint16_t>(64 * 64);
    Surface m_PersonSurface = MakeSurface(m_Person, 64, 64);
    Surface m_Screen = MakeSurface(screen, WIDTH, HEIGHT);
};

void FrameOurs(benchmark::State& state)
{
    Scene scene;
    for (auto _ : state)
        scene.Draw();
}

void FrameSdl(benchmark::State& state)
{
    // The SDL2 way draws no shadows, so ours must not either if the pictures are to match.
    g_DetailOptions.shadows = false;
    Scene scene;
    // Leaves our picture for the comparison and prepares the view before TileByTile copies the
    // sprites' screen positions.
    scene.Draw();
    TileByTile tiles(scene);
    for (auto _ : state)
        tiles.Draw();
    const uint16_t* const ours = BackBuffer().pixels;
    int different = 0;
    for (int i = 0; i < WIDTH * HEIGHT; i++)
        different += ours[i] != tiles.screen[i];
    // Up to one pixel in fifty may differ, 6144 of 307200.
    if (different > WIDTH * HEIGHT / 50)
        state.SkipWithError("the pictures differ");
    g_DetailOptions.shadows = true;
}

// With the squad's four camera windows pulled down, of which one is painted anew with each picture. It looks
// at a corner of the crowd: nobody stands outside the scene, and in its middle a window would see too large a
// share of them.
void FrameWithWindows(benchmark::State& state)
{
    constexpr int WINDOW_WIDTH = 150, WINDOW_HEIGHT = 119;
    Scene scene;
    g_lpSprite = scene.sprites.get();
    std::vector<uint16_t> pixels(WINDOW_WIDTH * WINDOW_HEIGHT);
    const PixelView window{pixels.data(), WINDOW_WIDTH, WINDOW_HEIGHT, 2 * WINDOW_WIDTH};
    std::vector<HitRecord> hits;
    for (auto _ : state)
    {
        // The window's picture is drawn at twice its size, 300 by 238, in the back buffer and
        // halved into memory of its own before the scene is drawn over it.
        DrawMapPart({.camera = CAMERA, .origin = {}}, 2 * WINDOW_WIDTH, 2 * WINDOW_HEIGHT, hits);
        HalvePicture(BackBuffer(), window);
        scene.Draw();
        // Places the one window four times, at 5, 165, 325 and 485, so the last ends at 635 of
        // 640.
        for (int x = 5; x < WIDTH; x += 160)
            for (int y = 0; y < WINDOW_HEIGHT; y++)
                std::copy_n(window.At(0, y), WINDOW_WIDTH, BackBuffer().At(x, y));
    }
    g_lpSprite = nullptr;
}

BENCHMARK(FrameWithWindows)->Name("CameraWindows/ours");
BENCHMARK(FrameOurs)->Name("CameraWindows/none of them");
BENCHMARK(FrameOurs)->Name("TacticalFrame/ours");
BENCHMARK(FrameSdl)->Name("TacticalFrame/SDL2");
} // namespace
