/*
 * Builds a part of the sample city at night, puts animated models into it and checks the pixels
 * that come out. The constructor builds the map and renders the playfield once; each picture after
 * that is a copy of a part of it with the sprites painted on top. The scenes create sprites, have
 * Paint step and draw them, compare or keep the result, and clear the sprites away before another
 * scene begins. One test runs them all in order, which matters because LineUp begins the long row
 * of pictures that RaiseGiants completes and stores. At the end it checks that picking a point of
 * the playfield gives the cell that is seen there.
 */
#include "support/Showcase.h"
#include "FrameLists.h"
#include "map/MapBuilder.h"
#include "map/Playfield.h"
#include "render/SpriteFixture.h"
#include "services/Random.h"
#include "support/SeenCells.h"

namespace
{
constexpr ZoneShading NIGHT{
    .shadeLevel = 2, .shadeIsWater = true, .shadeHigh = {5, 5, 6}, .shadeLow = {3, 3, 4}};

// A quarter of the sample city at night, with people of the sample data in its streets. With the environment
// variable SHOWCASE set to a folder, the pictures are left there to be looked at.
class Showcase : public SpriteFixture, public MapHost
{
protected:
    Showcase() : SpriteFixture(true), m_pPlayfield(MakeArena<CPlayfield>(m_Map)), m_Playfield(*m_pPlayfield)
    {
        g_lpSpriteCache = &m_Cache;
        m_3D.Initialise();

        // Seeded before the map is built, so that nothing drawn at random can differ from run to
        // run.
        SeedGameRand(1);
        CMapBuilder builder(*this);
        EXPECT_TRUE(builder.BuildLevelMap(m_Map.grid, "data/levels/uptown residential/", "poshres1.map", 1));
        EXPECT_TRUE(m_Playfield.LoadTiles("data/graphics/16-bit/levels/uptown residential/GraphicData.til"));
        // The index and the shading must be ready before RenderPlayfield, because the picture is
        // rendered only this once and later merely copied.
        m_Playfield.BuildBlockIndex();
        m_Playfield.BuildRegionShading(NIGHT);
        m_Playfield.RenderPlayfield();
        g_lpPlayfield = &m_Playfield;
    }
    ~Showcase() override
    {
        // Both globals point to members of this object, so they are cleared before those members
        // go.
        g_lpPlayfield = nullptr;
        g_lpSpriteCache = nullptr;
    }
    WorldPoint GetSpritePosition(int) const override { return {}; }

    // Ground in sight with room to walk about.
    std::vector<WorldPoint> FindPlaces() const
    {
        const auto isOpen = [&](int x, int y)
        {
            // Counts through a square of 5 by 5 cells with the place in its middle: i = 7 is
            // column 2 of row 1, thus the cell (x, y - 1). All of them must be empty on four
            // levels, so that neither a wall nor a low roof is in the way.
            for (int i = 0; i < 25; i++)
                for (int level = GROUND; level < GROUND + 4; level++)
                    if (m_Map.grid.GetCellType(x - 2 + i % 5, y - 2 + i / 5, level) != 0)
                        return false;
            // Below the place there must be something to stand on.
            return m_Map.grid.GetCellType(x, y, GROUND - 1) != 0;
        };
        std::vector<WorldPoint> places;
        // The margin of two cells keeps the square of isOpen inside the map.
        for (int x = 2; x < MAP_WIDTH - 2; x++)
            for (int y = 2; y < MAP_DEPTH - 2; y++)
            {
                // A cell is 32 units wide and a level 16 high. The 16 added leads to the middle of
                // the cell: x = 10 becomes 336.
                const ScreenPoint seen = WorldToPlayfield(x * 32 + 16, y * 32 + 16, GROUND * 16);
                const int across = seen.x - m_View.camera.x;
                const int down = seen.y - m_View.camera.y;
                // Places near the edge of the view are left out, so that a figure standing there
                // is not cut off.
                if (across > 40 && across < 600 && down > 60 && down < 440 && isOpen(x, y))
                    places.push_back({x * 32 + 16.0f, y * 32 + 16.0f, GROUND * 16.0f});
            }
        return places;
    }
    WorldPoint FindMiddle() const
    {
        // Steps across plus steps down from the middle of the view, which is taken as (320, 240).
        const auto distance = [&](const WorldPoint& place)
        {
            const ScreenPoint seen = WorldToPlayfield(
                static_cast<int>(place.x), static_cast<int>(place.y), static_cast<int>(place.z));
            return std::abs(seen.x - m_View.camera.x - 320) + std::abs(seen.y - m_View.camera.y - 240);
        };
        // FindPlaces has to yield at least one place, since the least of an empty range is
        // undefined.
        return std::ranges::min(FindPlaces(), {}, distance);
    }
    int Place(
        const WorldPoint& place, float heading, const char* skin, const SharedAnimation& animation, int gun)
    {
        // The folder of the skin decides the mesh; any skin outside "women" gets the male one.
        const bool woman = std::string_view(skin).starts_with("women");
        const SharedMesh mesh = m_3D.LoadMeshRecord(
            woman ? "Data/Models/Female Human.why" : "Data/Models/Male Human.why", 128, 64);
        const int slot = m_Sprites.CreateModelSprite(
            {.position = place, .clickable = true}, heading, mesh, skin, animation);
        m_Sprites.SetAngles(slot, heading, 0);
        m_Sprites.SetVisible(slot, 1);
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
        const int instance = m_Sprites.Slot(slot).instance;
        m_3D.SetGunAttachPoints(instance, m_3D.LoadGunWhyFile(gun), 2);
        // Gun 0 stands for empty hands, and no gun is shown then.
        m_3D.SetGunMesh(instance, gun != 0);
        return slot;
    }
    SharedAnimation Load(const char* name)
    {
        // Women are animated from this folder as well: the names with _f_ lie here beside those
        // with _m_.
        return m_3D.LoadAnimation(std::string("Data/Animations/Male Human/") + name + ".3da");
    }

    std::vector<uint16_t> Paint(int turn)
    {
        m_Sprites.StepSprites(turn);
        // The map is laid over the whole screen again before drawing, or the figures of the last
        // picture would still stand there.
        ShowMap();
        // Emptied for each picture, so that the number of hits can be held against the number of
        // sprites drawn.
        m_Hits.clear();
        m_Sprites.PrepareView(m_View);
        m_Sprites.DrawAll(m_View, m_Hits);
        return ScreenPixels();
    }
    void ShowMap()
    {
        const PixelView picture = m_Playfield.Picture(), screen = BackBuffer();
        // Copied line by line, because the playfield is wider than the screen and its lines do not
        // follow one another in the same way.
        for (int y = 0; y < screen.height; y++)
            std::copy_n(picture.At(m_View.camera.x, m_View.camera.y + y), screen.width, screen.At(0, y));
    }
    static int CountDifferences(const std::vector<uint16_t>& a, const std::vector<uint16_t>& b)
    {
        int count = 0;
        // Each pixel that differs adds 1. Both pictures must have the same size, as only the
        // length of the first is looked at.
        for (size_t i = 0; i < a.size(); i++)
            count += a[i] != b[i];
        return count;
    }
    // How bright the sprites are that were painted, shadows aside.
    double Brightness(const std::vector<uint16_t>& painted)
    {
        // This wipes the sprites from the back buffer, so a picture that is to be kept must be
        // kept before the call.
        ShowMap();
        const std::vector<uint16_t> map = ScreenPixels();
        const auto light = [](uint16_t pixel)
        {
            const Rgb colour = PixelToRgb16(pixel);
            return colour.red + colour.green + colour.blue;
        };
        double sum = 0;
        int count = 0;
        // A pixel belongs to a sprite if it differs from the map and has more than 0.7 of its
        // light. Where the map adds up to 300 the limit is 210: 240 is counted, while 200 is taken
        // for a shadow.
        for (size_t i = 0; i < map.size(); i++)
            if (painted[i] != map[i] && light(painted[i]) > 0.7 * light(map[i]))
            {
                sum += light(painted[i]);
                count++;
            }
        // 0 means that no pixel was counted, as when the figure stands hidden behind a house. It
        // also avoids a division by zero.
        return count == 0 ? 0 : sum / count;
    }

    // What stands there now, beside all that was added before.
    void AddToRow()
    {
        // Each line of the screen is added to the end of the same line of the row, so the row
        // grows in width and keeps its height. LineUp adds one screen and RaiseGiants five.
        const PixelView screen = BackBuffer();
        m_Row.resize(screen.height);
        for (int y = 0; y < screen.height; y++)
            m_Row[y].insert(m_Row[y].end(), screen.At(0, y), screen.At(0, y) + screen.width);
    }
    void KeepRow(const char* name)
    {
        // Needs at least one AddToRow before it, since front() of an empty row is undefined.
        const int width = static_cast<int>(m_Row.front().size()), height = static_cast<int>(m_Row.size());
        std::vector<uint16_t> pixels;
        // The lines are joined into one block, as the picture is described by one pointer and a
        // fixed number of bytes from line to line.
        for (const std::vector<uint16_t>& line : m_Row)
            pixels.insert(pixels.end(), line.begin(), line.end());
        KeepPicture(name, {pixels.data(), width, height, width * static_cast<int>(sizeof(uint16_t))});
    }

    void WalkAbout();
    void Fire();
    void LineUp();
    void RaiseGiants();
    void TurnAsOne();
    void StandInLamplightAndShade();

    // The level in which people stand; what they stand on is one level lower.
    static constexpr int GROUND = 2;
    // The order of these three matters, as members are made in the order of their declaration: the
    // playfield needs the map, and the reference needs the pointer that owns the playfield.
    ZoneMap m_Map{*this};
    ArenaPtr<CPlayfield> m_pPlayfield;
    CPlayfield& m_Playfield;
    SpriteView m_View{.camera = {800, 1240}, .origin = {}};
    std::vector<HitRecord> m_Hits;
    CSpriteCache m_Cache;
    std::vector<std::vector<uint16_t>> m_Row; // the whole brood, too big for one screen
};

void Showcase::WalkAbout()
{
    static constexpr const char* SKINS[] = {"men/heroa1", "women/sherob1", "men/heroc2", "women/sheroc3",
        "faithful/faith1", "faithful/faith2", "men/herod1", "women/sheroa5"};
    constexpr int PEOPLE = 60;
    const SharedAnimation walks[] = {Load("rifle/_m_walk_r"), Load("rifle/_f_walk_r")};
    // Made to the length of the first walk; the second uses the same list.
    const std::vector<uint8_t> list = MakeFrameList(static_cast<int>(walks[0]->frames.size()));
    const std::vector<WorldPoint> places = FindPlaces();
    ASSERT_GE(places.size(), size_t{PEOPLE});
    std::vector<int> walkers;
    for (int i = 0; i < PEOPLE; i++)
    {
        const char* const skin = SKINS[i % std::size(SKINS)];
        // The comparison serves as the index: a skin that begins with w takes walk 1, and all
        // others, the faithful too, take walk 0.
        const SharedAnimation& walk = walks[skin[0] == 'w'];
        // Spreads the people evenly over the places. With 90 places the first three get numbers 0,
        // 1 and 3, and as there are at least as many places as people, nobody shares one.
        walkers.push_back(Place(places[i * places.size() / PEOPLE], float(i * 75 % 360), skin, walk, 2));
        // The last argument differs from one walker to the next, so that they do not all walk in
        // step.
        m_Sprites.StartAnimationScript(walkers.back(), list, walk, i % 10);
    }
    for (int turn = 0; turn < 20; turn++)
    {
        const std::vector<uint16_t> picture = Paint(turn);
        // Everybody is clickable and stands in view, so each must leave exactly one hit in every
        // picture.
        EXPECT_EQ(m_Hits.size(), size_t{PEOPLE}) << "in turn " << turn;
        // A script that has run out is started again with the same animation, so the walk goes on
        // through all twenty turns.
        for (const int walker : walkers)
            if (m_Sprites.IsScriptFinished(walker))
                m_Sprites.StartAnimationScript(walker, list, m_Sprites.Slot(walker).animation);
        if (turn % 5 == 0)
            KeepPicture("walk" + std::to_string(turn), BackBuffer());
    }
    m_Sprites.RemoveAllSprites();
}

// A squad among beasts, the first two firing.
void Showcase::Fire()
{
    const WorldPoint middle = FindMiddle();
    // On the screen the axes of the world run aslant: to the right means more x and less y, and
    // down means more of both. So place(20, 10) lies at 20 more in x and the same y.
    const auto place = [&](float right, float down) {
        return WorldPoint{middle.x + down + right / 2, middle.y + down - right / 2, middle.z};
    };
    const auto heading = [](const WorldPoint& from, const WorldPoint& to)
    { return AngleBetweenPoints(from.x, from.y, to.x, to.y); };

    struct Beast
    {
        const char* kind = nullptr;
        const char* skin = nullptr;
        WorldPoint at;
    };
    const Beast beasts[] = {{"Claw", "kindred claw/claw1", place(125, 45)},
        {"tail", "kindred tail/tail4", place(95, -75)}, {"Gun", "kindred gun/gun_blu", place(190, -20)},
        {"Claw", "kindred claw/claw6", place(200, -120)}};
    for (int i = 0; const Beast& beast : beasts)
    {
        // The beasts start at frames 0, 3, 6 and 9, so that no two of them run in step. The name
        // of the animation takes the first letter of the kind in lower case: "Claw" leads to
        // _kc_run.
        const int slot = m_Sprites.CreateModelSprite({.position = beast.at, .frameNumber = 3 * i++},
            heading(beast.at, middle),
            m_3D.LoadMeshRecord(std::string("Data/Models/Kindred ") + beast.kind + ".why", 256, 128),
            beast.skin,
            m_3D.LoadAnimation(
                std::string("Data/Animations/Kindred/_k") + char(std::tolower(beast.kind[0])) + "_run.3da"));
        m_Sprites.SetVisible(slot, 1);
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
    }

    const SharedAnimation aim = Load("rifle/_m_firerifst_r");
    std::vector<int> squad;
    // The number at the end of each entry is the index of the beast that this soldier faces.
    for (const auto& [skin, at, target] :
        {std::tuple{"men/heroa1", place(20, 10), 0}, {"men/heroc2", place(-15, -50), 1},
            {"women/sherob1", place(-55, 25), 0}, {"women/sheroa5", place(-85, -30), 3}})
        squad.push_back(Place(at, heading(at, beasts[target].at), skin, aim, 2));

    // Painted before flash and light are switched on, as the picture to compare with.
    const std::vector<uint16_t> calm = Paint(0);
    for (const int soldier : {squad[0], squad[1]})
    {
        m_Sprites.SetMuzzleFlash(soldier, true);
        m_Sprites.SetLight(soldier, 3);
    }
    const std::vector<uint16_t> flash = Paint(1);
    EXPECT_GT(CountDifferences(calm, flash), 5000) << "the fire, the lit soldiers and the street around them";
    KeepPicture("fire", BackBuffer());
    m_Sprites.RemoveAllSprites();
}

// The outlines of the brood, and what a Satyr does with its own.
void Showcase::LineUp()
{
    struct Figure
    {
        const char* mesh;
        const char* skin;
        const char* animation;
        int frame = 0;
    };
    constexpr Figure BROOD[] = {{"Male Human", "men/heroa1", "Male Human/rifle/_m_static_r"},
        {"initiate two gun", "initiate Two Gun/ini1", "Initiates/_inigun2_static"},
        {"Kindred Claw", "kindred claw/claw1", "Kindred/_kc_static"},
        {"Satyr", "satyr/satyr1", "Satyr/_satcom_static"},
        {"Spawn mort", "spawn mort/spmort1", "Spawn/_spmort_static"},
        {"Titan Arms", "titan arms/titarm1", "Titan/_titarms_static"}};
    constexpr Figure SATYR[] = {{"Satyr", "satyr/satyr2", "Satyr/_satcom_run", 2},
        {"Satyr", "satyr/satyr2", "Satyr/_satcom_run", 7},
        {"Satyr", "satyr/satyr3", "Satyr/_satcom_lattack", 8},
        {"Satyr", "satyr/satyr4", "Satyr/_satcom_wepattack", 8},
        {"Satyr", "satyr/satyr5", "Satyr/_satcom_deth", 23},
        {"Male Human", "Civilian/business", "Satyr/_satcom_humanwalk", 4}};
    constexpr Figure BLOWS[] = {{"initiate no gun", "initiate no gun/a1", "Initiates/_iniarms_attackl", 6},
        {"Kindred Claw", "kindred claw/claw1", "Kindred/_kc_attackl", 6},
        {"Kindred tail", "kindred tail/tail4", "Kindred/_kt_fire", 6},
        {"Spawn Claw", "Spawn Claw/spcbig1", "Spawn/_spclaw_lclaw", 8},
        {"Titan Arms", "titan arms/titarm1", "Titan/_titarms_lpunch", 8}};
    constexpr Figure SHOTS[] = {
        {"initiate two gun", "initiate Two Gun/ini1", "Initiates/_inigun2_attacklgun", 4},
        {"Kindred Gun", "kindred gun/gun_red", "Kindred/_kg_firetop", 4},
        {"Spawn Gun", "Spawn Gun/spawgbig1", "Spawn/_spgun_blastleft", 6},
        {"Spawn mort", "spawn mort/spmort1", "Spawn/_spmort_mortafire", 4},
        {"Titan Guns", "titan guns/tgun1back", "Titan/_titgunz_topfire", 4},
        {"Titan Rock", "titan rock/rocket1", "Titan/_titrock_fire", 4}};
    constexpr float HEADING = 115;
    const WorldPoint middle = FindMiddle();
    for (const auto& [name, row] : {std::pair{"brood", std::span<const Figure>(BROOD)}, {"satyr", SATYR},
             {"blows", BLOWS}, {"shots", SHOTS}})
    {
        // No sprite is there yet, so this is the bare street, against which the first figure of
        // the row is compared.
        Paint(0);
        std::vector<uint16_t> before = ScreenPixels();
        // Figures stand 80 apart from -200 on, so a row of six reaches to 200 and is centred on
        // the middle.
        for (float right = -200; const Figure& figure : row)
        {
            const std::string_view skin = figure.skin;
            // The larger creatures have larger skins: 512 for spawn and titan, 256 for satyr and
            // kindred, 128 for the rest. The comparison minds capitals, hence both spellings of
            // spawn.
            const int size =
                skin.starts_with("spawn") || skin.starts_with("Spawn") || skin.starts_with("titan") ? 512
                : skin.starts_with("satyr") || skin.starts_with("kindred")                          ? 256
                                                                                                    : 128;
            const int slot = m_Sprites.CreateModelSprite(
                {.position = {middle.x + 60 + right / 2, middle.y + 60 - right / 2, middle.z},
                    .frameNumber = figure.frame},
                HEADING,
                m_3D.LoadMeshRecord(std::string("Data/Models/") + figure.mesh + ".why", size, size / 2),
                figure.skin, m_3D.LoadAnimation(std::string("Data/Animations/") + figure.animation + ".3da"));
            m_Sprites.SetAngles(slot, HEADING, 0);
            m_Sprites.SetVisible(slot, 1);
            m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
            right += 80;
            // A picture is taken after each figure and compared with the one before, so a figure
            // that does not appear is reported by itself and not hidden by its neighbours.
            const std::vector<uint16_t> after = Paint(1);
            EXPECT_GT(CountDifferences(before, after), 300) << figure.animation;
            before = after;
        }
        KeepPicture(name, BackBuffer());
        // The rows are told apart by address; only the first goes into the picture of the whole
        // brood.
        if (row.data() == BROOD)
            AddToRow();
        m_Sprites.RemoveAllSprites();
    }
}

void Showcase::RaiseGiants()
{
    struct Giant
    {
        const char* name;
        const char* animations;
        // Parts and letters belong together by index: letters[i] is what the animation of parts[i]
        // has in its file name.
        std::array<const char*, 4> parts;
        std::array<const char*, 4> letters;
        const char* skin;
        float scale;
    };
    const std::array PARTS = {"head", "body", "larm", "rarm"};
    const std::array LETTERS = {"h_", "b_", "l_", "r_"};
    const Giant GIANTS[] = {{"matriarch", "_mclaw", PARTS, LETTERS, "", 9.5f},
        {"matriarch2", "_mbet", PARTS, LETTERS, "", 2.5f}, {"matriarch3", "_mtri", PARTS, LETTERS, "", 1.8f},
        {"tetrarch", "_", {"stalk", "body", "larm", "rarm"},
            {"tetstalk_", "tetbody_", "tetlarm_", "tetrarm_"}, "type1/", 2.6f}};
    const WorldPoint middle = FindMiddle();
    // The same model in three poses; only the one at frame 0 joins the long row.
    for (const auto& [motion, frame] : {std::pair{"wiggle", 0}, {"closec", 6}, {"closec", 16}})
    {
        const int slot = m_Sprites.CreateModelSprite({.position = middle, .frameNumber = frame}, 130,
            m_3D.LoadMeshRecord("Data/Models/broodmind.why", 512, 512), "brood mind/mind",
            m_3D.LoadSectionAnimation(std::string("Data/Animations/broodmind/_bm_") + motion + ".3da"));
        m_Sprites.SetVisible(slot, 1);
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
        m_3D.SetScale(m_Sprites.Slot(slot).instance, 9);
        Paint(0);
        KeepPicture("mind-" + std::to_string(frame), BackBuffer());
        if (frame == 0)
            AddToRow();
        m_Sprites.RemoveAllSprites();
    }
    for (const Giant& giant : GIANTS)
        for (const auto& [motion, frame] : {std::pair{"static", 0}, {"slashl", 8}, {"deth", 30}})
        {
            const std::string folder = std::string("multisection/") + giant.name + '/';
            // The giant with a folder of its own for skins has its blow under another name. Of the
            // three motions only slashl begins with s and has a frame other than 0, so static and
            // deth keep their names. The picture is still named after slashl.
            const std::string move = giant.skin[0] != 0 && motion[0] == 's' && frame != 0 ? "swipel" : motion;
            int base = -1;
            for (size_t part = 0; part < 4; part++)
            {
                // The first two parts have a skin each, and both arms share the one called "arm".
                const std::string skin = part < 2 ? giant.parts[part] : "arm";
                const int slot = m_Sprites.CreateModelSprite({.position = middle, .frameNumber = frame}, 130,
                    m_3D.LoadMeshRecord("Data/Models/" + folder + giant.parts[part] + ".why", 256, 256),
                    folder + giant.skin + skin,
                    m_3D.LoadSectionAnimation("Data/Animations/" + folder + giant.animations +
                                              giant.letters[part] + move + ".3da"));
                m_Sprites.SetAngles(slot, 130, 0);
                m_Sprites.SetVisible(slot, 1);
                m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
                m_3D.SetScale(m_Sprites.Slot(slot).instance, giant.scale);
                // The first part becomes the base and the other three are linked to it, so that
                // the four are treated as one figure.
                if (base == -1)
                    base = slot;
                else
                    m_Sprites.LinkBefore(base, slot);
            }
            Paint(0);
            KeepPicture(std::string(giant.name) + '-' + motion, BackBuffer());
            if (frame == 0)
                AddToRow();
            m_Sprites.RemoveAllSprites();
        }
    // Holds the row of LineUp as well, which therefore has to run before this.
    KeepRow("whole-brood");
}

// Four people around a middle, each a quarter further round: after a quarter turn they look as before.
void Showcase::TurnAsOne()
{
    // A copy is changed, because the loaded animation is shared and its points would otherwise
    // move for others who use it.
    auto ring = std::make_shared<AnimationDescriptor>(*Load("pistol/_f_static_1"));
    for (WorldPoint& vertex : ring->basePositions)
        vertex.z -= 22;
    const WorldPoint middle = FindMiddle();
    const int base = Place(middle, 20, "women/sherod1", ring, 0);
    // These headings count from that of the base, so the four look towards 20, 110, 200 and 290.
    for (const float heading : {90.0f, 180.0f, 270.0f})
        m_Sprites.LinkBefore(base, Place(middle, heading, "women/sherod1", ring, 0));
    const std::vector<uint16_t> before = Paint(0);
    KeepPicture("chain", BackBuffer());
    const auto differences = [&](float heading)
    {
        // Only the base is turned; the link has to carry the other three along.
        m_Sprites.SetAngles(base, heading, 0);
        return CountDifferences(before, Paint(1));
    };
    // The base began at 20, so 65 is an eighth of a turn, where the ring looks least like itself,
    // and 110 is a full quarter, where each one stands in for the next. The few pixels allowed
    // there leave room for rounding.
    EXPECT_GT(differences(65), 800);
    EXPECT_LT(differences(110), 100);
    m_Sprites.RemoveAllSprites();
}

void Showcase::StandInLamplightAndShade()
{
    const SharedAnimation still = Load("rifle/_m_static_r");
    double darkest = 1000, brightest = 0;
    WorldPoint shade, lamplight;
    // One figure at a time is placed, measured and removed, so the brightness is that of this
    // place alone.
    for (const WorldPoint& place : FindPlaces())
    {
        Place(place, 135, "men/heroa1", still, 2);
        const double brightness = Brightness(Paint(0));
        // Compared before brightest is raised below. The other way round the comparison could
        // never be true, and lamplight would stay unset.
        if (brightness > brightest)
            lamplight = place;
        // A brightness of 0 is a figure that was not seen, not a dark one, so it is no candidate
        // for the shade.
        if (brightness > 0 && brightness < darkest)
            shade = place;
        brightest = std::max(brightest, brightness);
        darkest = brightness > 0 ? std::min(darkest, brightness) : darkest;
        m_Sprites.RemoveAllSprites();
    }
    // The same man in the same pose is measured everywhere, so the difference comes from the light
    // of the place.
    EXPECT_GT(brightest, 1.4 * darkest);
    Place(shade, 135, "men/heroa1", still, 2);
    Place(lamplight, 135, "men/heroa1", still, 2);
    Paint(0);
    KeepPicture("light", BackBuffer());
}
} // namespace

// One test, since building the quarter takes longest.
TEST_F(Showcase, PeopleTheSampleCityAtNight)
{
    WalkAbout();
    Fire();
    LineUp();
    RaiseGiants();
    TurnAsOne();
    StandInLamplightAndShade();

    // The mouse finds the cell that is seen at each point.
    const std::vector<CellPoint> seen = FindSeenCells(m_Playfield);
    int wrong = 0;
    // Every fifth line and every third column is tried, without a strip at the top and the bottom.
    // A point where nothing is picked counts as the default cell and is right only if the seen
    // cells, stored line after line, hold the same there.
    for (int y = 24; y < PLAYFIELD_DEPTH - 16; y += 5)
        for (int x = 0; x < PLAYFIELD_WIDTH; x += 3)
            wrong +=
                m_Playfield.PickPlayfieldPixel(x, y).value_or(CellPoint{}) != seen[x + y * PLAYFIELD_WIDTH];
    EXPECT_EQ(wrong, 0);
}
