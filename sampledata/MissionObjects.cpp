// The models and pictures of what missions are about, under the names that the game asks for.

#include "Contents.h"
#include "DataSet.h"
#include "LineArt.h"
#include "MissionThings.h"
#include "ModelFiles.h"
#include "Noise.h"

#include <algorithm>
#include <cstdio>
#include <future>
#include <string>
#include <vector>

namespace
{

using Build = SolidModel (*)(float time);

// Ends with a slash, as do the other folders in the table, because names are joined to it
// directly.
constexpr const char* OBJECTS = "objects/";
// A row becomes a mesh, an animation and one or more textures. Most fields at the end have
// defaults for a still or moving object with a single texture in the common folder.
struct ModelRow
{
    // Unique only together with the folder: "door-l" stands under both subbase and maya.
    const char* name;
    const char* texture;
    int textureWidth;
    int textureHeight;
    float scale; // that missions show it with
    // Poses in the animation; 1 for a thing that keeps still.
    int frames;
    Build build;
    // 0 means one texture without a number, and firstTexture is then not used.
    int textures = 0; // for a series of them
    int firstTexture = 1;
    const char* folder = OBJECTS;        // of the model
    const char* textureFolder = OBJECTS; // below that of all textures
    Axes place{};                        // where it is to be seen from the point at which the game puts it
};
// clang-format off
constexpr ModelRow MODELS[] = {
    {"brood_egg", "brood_egg", 64, 192, 8, 26, Things::Egg},
    {"f_defendobj", "f_defendobj", 256, 256, 13, 1, Things::BoilerDevice},
    {"humanobj", "humanobj", 128, 128, 13, 1, Things::FalseNeighbour, 4},
    {"satlink", "sattexture", 256, 256, 1, 1, Things::Uplink},
    {"nrg_cell", "nrg_cell", 512, 64, 16, 18, Things::Cell},
    {"rbeacon", "rbeacon", 128, 128, 18, 1, Things::Beacon},
    {"airsamp", "airsamp", 128, 128, 18, 1, Things::AirSampler},
    {"seismon", "seismon", 64, 64, 10, 12, Things::Seismograph},
    {"ultsonic", "ultrasonic", 128, 128, 18, 1, Things::Horn},
    {"spectrum", "spectrum", 256, 256, 2, 1, Things::Spectroscope},
    {"ecmunit", "ecmunit", 64, 64, 11, 1, Things::Jammer},
    {"sp_crate", "sp_crate", 64, 96, 9, 1, Things::BroodCrate},
    {"hq_genrator", "hq_genrator", 1024, 512, 13, 36, Things::Generator},
    {"sewer_pump1", "sewer_pump1", 256, 256, 8, 21, Things::Pump},
    {"broodmachine", "broodmachine", 256, 64, 12, 21, Things::BroodMachine},
    {"forcefield", "sheld", 64, 40, 1, 1, Things::ShieldSide, 15, 0, "extsubbase/", "subbase/"},

    {"door-l", "doorsmall", 256, 256, 1, 1, Things::SteelDoor, 0, 0, "subbase/", "subbase/", {{0.57f, 0.18f, 0.23f}}},
    {"doorlarge-l", "doorlarge", 256, 256, 1, 1, Things::WideSteelDoor, 0, 0, "subbase/", "subbase/", {{1.19f, 0.18f, 0.25f}}},
    {"lift", "lift", 256, 256, 1, 1, Things::LiftFloor, 0, 0, "subbase/", "subbase/"},
    {"gunturret", "gunturret", 256, 256, 1, 1, Things::Turret, 0, 0, "subbase/", "subbase/"},
    {"lab_doorl", "lab_door", 128, 128, 1, 1, Things::GlassDoor, 0, 0, "lab/", "lab/"},
    {"bigdoors", "bigdoors", 128, 64, 1, 1, Things::ShutterGate, 0, 0, "industry/", "industry/", {{-0.04f, 0.48f, -0.9f}}},
    {"bigdoor", "bigdoor", 256, 256, 1, 1, Things::TempleDoor, 0, 0, "oriental/", "oriental/", {{0.11f, 0, 0.27f}}},
    {"tibetgen", "tibetgen", 128, 256, 1.5f, 21, Things::ShieldGenerator, 0, 0, "oriental/", "oriental/"},
    {"door-l", "doors", 256, 256, 1, 1, Things::StoneSlab, 0, 0, "maya/", "maya/", {{0.46f}}},
    {"doorlarge-l", "doorlarge", 256, 256, 1, 1, Things::WideStoneSlab, 0, 0, "maya/", "maya/", {{1.07f}}},
    {"statue", "statue", 128, 128, 2.7f, 1, Things::Colossus, 0, 0, "maya/", "maya/"},
    {"brdstatue1", "brdstatue1", 128, 128, 3, 1, Things::Guardian},
    {"boulder", "boulder", 256, 256, 1, 1, Things::Boulder, 0, 0, "maya/", "maya/"},
    {"smallboulder", "smallboulder", 256, 256, 1, 1, Things::SmallBoulder, 0, 0, "maya/", "maya/"},
    {"platform", "platform", 256, 256, 1, 1, Things::StoneBridge, 0, 0, "maya/", "maya/"},
    {"platform", "platform", 128, 128, 1, 1, Things::BoneBridge, 0, 0, "lair/", "lair/"},
    {"liardoor", "liardoor", 256, 256, 1, 1, Things::FleshDoor, 0, 0, "lair/", "lair/", {{-0.03f, 0.18f, 0.24f}}},
    {"hive_door", "hive_door", 128, 128, 1, 1, Things::BroodDoor, 0, 0, "hive/", "hive/", {{-0.03f, 0.18f, 0.24f}}},
    {"mothadrill", "mothadrill", 32, 64, 15, 12, Things::Drill},
    {"bladea", "bladea", 128, 64, 10, 40, Things::Cleaver, 0, 0, OBJECTS, OBJECTS, {{-0.61f, -1.5f, 0}}},
    {"bladeb", "bladeb", 128, 64, 10, 40, Things::Sickle, 0, 0, OBJECTS, OBJECTS, {{-0.61f, -1.5f, 0}}},
    {"bladec", "bladec", 128, 64, 10, 40, Things::SawBlade, 0, 0, OBJECTS, OBJECTS, {{-0.61f, -1.5f, 0}}},
    {"bladed", "bladed", 128, 64, 10, 40, Things::Axe, 0, 0, OBJECTS, OBJECTS, {{-0.61f, -1.5f, 0}}},
    {"bladee", "bladee", 128, 64, 10, 40, Things::Comb, 0, 0, OBJECTS, OBJECTS, {{-0.61f, -1.5f, 0}}},
    {"bladef", "bladef", 128, 64, 10, 40, Things::Lance, 0, 0, OBJECTS, OBJECTS, {{-0.61f, -1.5f, 0}}},
    {"stompa", "stompa", 128, 64, 6, 1, Things::Stamper, 0, 0, OBJECTS, OBJECTS, {{-0.99f, 3.87f, 0.99f}}},
    {"chomperz", "chomperz", 64, 64, 15, 1, Things::Jaw, 0, 0, OBJECTS, OBJECTS, {{0, -0.5f, 0}}},
    {"circularsaw", "circularsaw", 64, 64, 60, 8, Things::CircularSaw},
    {"squeeza", "squeeza", 128, 128, 10, 24, Things::Squeezer, 0, 0, OBJECTS, OBJECTS, {{0, -1.5f, 0}}},
    {"mantrap", "man trap", 128, 64, 8, 24, Things::ManTrap, 0, 0, OBJECTS, OBJECTS, {{0, -1.5f, 0}}},
    {"grindaz", "grindaz", 64, 64, 8, 8, Things::Grinder, 0, 0, OBJECTS, OBJECTS, {{0, -1.5f, 0}}},
    {"bp_leftarm", "arm", 256, 256, 10, 1, Things::PortalArm, 3, 1, "hive/", "hive/"},
    {"bp_leftbeam", "wbem", 32, 64, 10, 1, Things::PortalBeam, 30, 0, "hive/", "hive/", {{-3.25f, -0.92f, -0.92f}, {0, -1, 0}, {1, 0, 0}}},
    {"bp_leftbulbs", "bc0", 32, 16, 10, 1, Things::PortalBulbs, 16, 1, "hive/", "hive/", {{}, {0, -1, 0}, {1, 0, 0}}},
    {"machndoor", "machinedoor", 256, 256, 1, 1, Things::ArmouredBroodDoor, 0, 0, "machines/", "machines/", {{-0.03f, 0.18f, 0.24f}}},
};

// A series turns once, or shows a motion from its first to its last frame.
enum class Motion : uint8_t { Turns, Moves };

// A row becomes one flat picture or a numbered series of them, all of one size.
struct SeriesRow
{
    const char* path; // below the folder of all graphics
    // Even with 0, one picture is painted; the 0 only keeps the number out of its name.
    int frames;       // 0 for a single picture without a number
    int width, height;
    // The pixel on which the solid's origin falls. It may lie outside the picture, as for PG_TR
    // with x = -29, when the picture shows just a piece of something larger.
    Spot ground;
    float scale; // pixels for a metre
    Build build;
    Motion motion = Motion::Turns;
    // In degrees. A turning series starts from it, a moving one keeps it throughout.
    float heading = 0;
    // Number and format together keep names apart. The two rows for "flare" share a path, yet one
    // yields flare001 to flare021 and the other, from 10 with four digits, flare0010 to flare0030.
    int firstNumber = 1;
    const char* digits = "%03d";
};
// AddMissionObjects matches finished pictures to these rows by index.
constexpr SeriesRow SERIES[] = {
    {"objects/key_g", 10, 81, 108, {40, 98}, 81, Things::Key},
    {"objects/conts", 20, 95, 95, {47, 78}, 78, Things::SampleBox},
    {"objects/cdisc", 10, 81, 95, {40, 79}, 78, Things::Disc},
    {"objects/tablt", 20, 81, 108, {40, 95}, 88, Things::ClayTablet},
    {"objects/knife", 20, 81, 108, {40, 98}, 91, Things::StoneKnife},
    {"objects/ankh", 10, 81, 108, {40, 98}, 88, Things::GoldenAnkh},
    {"objects/scrol", 10, 95, 108, {47, 95}, 85, Things::Scroll},
    {"objects/stach", 20, 81, 108, {40, 91}, 85, Things::Statue},
    {"objects/biorp", 10, 81, 108, {40, 96}, 88, Things::MedicalReport},
    {"objects/rfile", 10, 88, 108, {44, 95}, 88, Things::Folder},
    {"objects/scase", 10, 95, 102, {47, 81}, 85, Things::SteelCase},
    {"objects/vial", 10, 68, 108, {34, 95}, 88, Things::Vial},
    {"objects/sexp", 3, 52, 44, {26, 32}, 46, Things::Charge, Motion::Moves, 24},
    {"objects/airburst", 0, 52, 44, {26, 34}, 64, Things::Mine, Motion::Moves},
    {"16-bit/sprites/misc/misc devices/limpets", 0, 52, 44, {26, 32}, 64, Things::Blister, Motion::Moves},
    {"16-bit/sprites/misc/misc devices/scream", 8, 48, 52, {24, 40}, 64, Things::Screamer, Motion::Moves},
    {"16-bit/sprites/misc/misc devices/thumper", 8, 56, 64, {28, 50}, 64, Things::Thumper, Motion::Moves},
    {"16-bit/sprites/misc/misc devices/flipper", 8, 56, 48, {28, 34}, 64, Things::Flipper, Motion::Moves},
    {"16-bit/sprites/misc/cameras/cam", 6, 56, 72, {28, 58}, 64, Things::Camera, Motion::Moves},
    {"16-bit/sprites/misc/cameras/beac", 3, 48, 80, {24, 66}, 64, Things::SurveyBeacon, Motion::Moves},
    {"16-bit/sprites/misc/pheromone/pheromone", 16, 95, 108, {49, 98}, 78, Things::Heart, Motion::Moves, 20},
    {"16-bit/sprites/misc/embryo/emb", 6, 60, 96, {30, 92}, 47, Things::Embryo, Motion::Moves, 12},
    {"16-bit/sprites/misc/nrg_drain/drain", 12, 74, 152, {37, 138}, 27, Things::LightDrinker, Motion::Moves, 10},
    {"16-bit/sprites/misc/humanskills/shiba", 24, 58, 92, {28, 71}, 37, Things::Shield, Motion::Moves, 45},
    {"16-bit/sprites/misc/humanskills/bomba", 23, 44, 44, {22, 34}, 37, Things::Bomb, Motion::Moves},
    // Each part of the plague's generator shows its own piece of one large picture. The margins above and to the
    // left bring it to where the game puts that part.
    {"16-bit/sprites/misc/plaggen/Plag_Gen_Base", 0, 229, 192, {109, 112}, 37, Things::PlagueMound, Motion::Moves},
    {"16-bit/sprites/misc/plaggen/Plag_Gen_Base_Dam", 0, 229, 192, {109, 112}, 37, Things::DeadPlagueMound, Motion::Moves},
    {"16-bit/sprites/misc/plaggen/pg_o", 11, 232, 317, {128, 371}, 37, Things::PlagueCore, Motion::Moves},
    {"16-bit/sprites/misc/plaggen/PG_TL", 21, 165, 182, {130, 342}, 37, Things::UpperLeftShell, Motion::Moves},
    {"16-bit/sprites/misc/plaggen/PG_TR", 21, 95, 168, {-29, 328}, 37, Things::UpperRightShell, Motion::Moves},
    {"16-bit/sprites/misc/plaggen/PG_BL", 21, 166, 198, {131, 248}, 37, Things::LowerLeftShell, Motion::Moves},
    {"16-bit/sprites/misc/plaggen/PG_BR", 21, 106, 206, {-18, 256}, 37, Things::LowerRightShell, Motion::Moves},
    {"16-bit/sprites/misc/bigegg/bigegg", 4, 144, 136, {72, 100}, 37, Things::GreatEgg, Motion::Moves, 0, 0, "%02d"},
    {"16-bit/sprites/misc/worms/wfour", 3, 192, 128, {96, 64}, 37, Things::Nest, Motion::Moves, 0, 0, "%02d"},
    {"16-bit/sprites/misc/worms/w4lid", 16, 192, 128, {96, 64}, 37, Things::NestLid, Motion::Moves, 0, 0, "%02d"},
    {"16-bit/sprites/misc/worms/mworm", 4, 192, 128, {96, 64}, 37, Things::SmallNest, Motion::Moves, 0, 0, "%02d"},
    {"objects/totem", 5, 160, 172, {48, 150}, 37, Things::Totem, Motion::Moves, 35},
    {"16-bit/sprites/misc/chute/pchute", 20, 120, 130, {60, 110}, 32, Things::Parachute, Motion::Moves, 35},
    {"16-bit/sprites/misc/flare/flare", 21, 120, 120, {66, 84}, 150, Things::Flare, Motion::Moves, 20},
    {"16-bit/sprites/misc/flare/flare", 21, 32, 28, {15, 16}, 30, Things::Flare, Motion::Moves, 20, 10, "%04d"},
    {"16-bit/sprites/misc/hummer/hummer_left_fine", 0, 212, 152, {104, 107}, 29, Things::SquadCar, Motion::Moves, 45},
    {"16-bit/sprites/misc/hummer/hummer_right_fine", 0, 212, 152, {108, 106}, 29, Things::SquadCar, Motion::Moves, -45},
    {"16-bit/sprites/misc/spores/bspor", 13, 98, 76, {49, 54}, 37, Things::BluePod, Motion::Moves},
    {"16-bit/sprites/misc/spores/pspor", 13, 98, 76, {49, 54}, 37, Things::PurplePod, Motion::Moves},
    {"16-bit/sprites/misc/spores/ospor", 13, 98, 76, {49, 54}, 37, Things::RedPod, Motion::Moves},
    {"16-bit/sprites/misc/worms/worm", 29, 66, 76, {33, 52}, 37, Things::Worm, Motion::Moves, 0, 0, "%d"},
    {"16-bit/sprites/misc/bmines/bmine", 18, 32, 30, {16, 16}, 30, Things::WormsMine, Motion::Moves},

    // For briefings alone: as large as the light there.
    {"16-bit/sprites/misc/briefing graphics/carbrief", 0, 120, 190, {60, 128}, 29, Things::SteamedCar, Motion::Moves, 32},
    {"16-bit/sprites/misc/briefing graphics/binbrief", 0, 126, 200, {63, 160}, 112, Things::DustBin, Motion::Moves, 20},
    {"16-bit/sprites/misc/briefing graphics/compbrief", 0, 126, 200, {63, 176}, 90, Things::Switch, Motion::Moves, 28},
    {"16-bit/sprites/misc/briefing graphics/obliskbrief", 0, 105, 206, {52, 180}, 50, Things::Totem, Motion::Moves, 22},
    {"16-bit/sprites/misc/briefing graphics/vanbrief", 0, 122, 190, {61, 132}, 28, Things::Van, Motion::Moves, 34},
    {"16-bit/sprites/misc/briefing graphics/apcbrief", 0, 122, 180, {61, 122}, 25, Things::ArmouredCar, Motion::Moves, 34},
    {"16-bit/sprites/misc/briefing graphics/umbilical", 0, 120, 190, {60, 122}, 32, Things::Scar, Motion::Moves, 24},
    {"16-bit/sprites/misc/briefing graphics/worm", 0, 120, 200, {60, 168}, 38, Things::Mouth, Motion::Moves, 16},
    {"16-bit/sprites/misc/briefing graphics/get_initiates", 0, 110, 110, {55, 95}, 56, Things::Initiate, Motion::Moves, 24},
    {"16-bit/sprites/misc/briefing graphics/get_kindred", 0, 110, 110, {52, 84}, 38, Things::Kindred, Motion::Moves, 48},
    {"16-bit/sprites/misc/briefing graphics/get_satyr", 0, 110, 110, {55, 99}, 44, Things::Satyr, Motion::Moves, 22},
    {"16-bit/sprites/misc/briefing graphics/get_spawn", 0, 110, 110, {55, 66}, 27, Things::Spawn, Motion::Moves, 24},
    {"16-bit/sprites/misc/briefing graphics/get_titan", 0, 110, 110, {55, 94}, 36, Things::Titan, Motion::Moves, 26},
};
// clang-format on

std::string TextureName(const ModelRow& row, const std::string& ending = {})
{
    // The ending goes straight behind the name, so that "arm" and "01" make "arm01".
    return std::string("textures\\") + row.textureFolder + row.texture + ending;
}

float UnitOf(const ModelRow& row)
{
    // A thing that missions show enlarged has to be stored smaller, so the unit grows with the
    // scale: 13 gives 13 / 37, about 0.35 of MODEL_FILE_UNIT. Mesh and animation both take their
    // unit from here and must go on doing so to agree in size.
    constexpr float METRES_PER_PIXEL = 1 / 37.0f;
    return MODEL_FILE_UNIT * row.scale * METRES_PER_PIXEL;
}

// Builds the solid anew for each frame, moves it to its place and writes all poses as one
// animation. The place is a parameter of its own, not read from the row, so that AddMovedModels
// can put the same row elsewhere.
void AddMotion(DataSet& set, const std::string& name, const ModelRow& row, const Axes& place)
{
    // The game casts shadows below the model's point: not where this one is seen.
    const bool hasShadow = std::abs(place.origin.y) < 0.1f && place.up.y > 0;
    // These two run side by side, with one entry for each frame.
    std::vector<std::vector<WorldPoint>> places;
    std::vector<std::vector<ShadowTriangle>> shadows;
    for (int frame = 0; frame < row.frames; frame++)
    {
        // The time stays below 1: of 26 frames the last is built at 25 / 26. A motion that ends as
        // it began thus repeats without showing that pose twice. A single frame is built at 0.
        SolidModel model = row.build(static_cast<float>(frame) / static_cast<float>(row.frames));
        // Moved before the points are converted, so that the shadow, which is cast from the
        // converted points, lies at the new place too.
        for (SolidSkin& skin : model.skins)
            for (Vector& point : skin.points)
                point = place.At(point);
        places.push_back(PlaceSolid(model, UnitOf(row)));
        // The second value falls with the square of the scale: 0.5 at scale 2, 0.02 at scale 10. A
        // frame without a shadow still gets an empty list, which keeps both vectors equally long.
        shadows.push_back(hasShadow ? CastShadow(places.back(), 2 / (row.scale * row.scale))
                                    : std::vector<ShadowTriangle>());
    }
    // The last vector holds a default point for each frame.
    set.Add(DataSet::Archive::Animations, "data/animations/" + name + ".anm",
        WriteAnimationFile(MakeMovingAnimation(places, shadows, std::vector<WorldPoint>(places.size()))),
        true);
}

// Writes the animation first, then the mesh and the texture or textures. All of them come from the
// same build function, called with different times.
void AddModel(DataSet& set, const ModelRow& row)
{
    const float unit = UnitOf(row);
    const std::string name = std::string(row.folder) + row.name;
    AddMotion(set, name, row, row.place);

    // The mesh is the solid at time 0 and does not contain row.place, which goes into the
    // animation alone. That is what lets moved copies share the mesh.
    const SolidFiles files = MakeSolidFiles(row.build(0), row.textureWidth, row.textureHeight, unit);
    set.Add(DataSet::Archive::Animations, "data/models/" + name + ".why", WriteMeshFile(files.mesh));
    // The loop below does nothing in this case, as it counts up to 0.
    if (row.textures == 0)
        set.AddPicture(TextureName(row), files.texture.ToPicture(), true);
    for (int i = 0; i < row.textures; i++)
    {
        // The series shows the solid's look over time: 4 textures are taken at 0, 0.25, 0.5 and
        // 0.75. The solid is built again for each, and only the texture is kept.
        const float time = static_cast<float>(i) / static_cast<float>(row.textures);
        const int number = row.firstTexture + i;
        // Numbers have at least two digits: "sheld" starts at 0 and runs from sheld00 to sheld14,
        // "arm" starts at 1 and runs from arm01 to arm03.
        set.AddPicture(TextureName(row, (number < 10 ? "0" : "") + std::to_string(number)),
            MakeSolidFiles(row.build(time), row.textureWidth, row.textureHeight, unit).texture.ToPicture(),
            true);
    }
}

// The generator when it has burst.
void AddBurntGenerator(DataSet& set)
{
    // Found by its name alone, without the folder. The row has to stay in MODELS under this name,
    // since the result is used directly.
    const ModelRow& row = *std::ranges::find(MODELS, std::string_view("hq_genrator"), &ModelRow::name);
    // Of the files made here only the texture is used, so the unit of 1 never reaches a mesh.
    Canvas texture = MakeSolidFiles(row.build(0), row.textureWidth, row.textureHeight, 1).texture;
    // A nearly black colour with an alpha of 0.78. The result is stored beside the whole
    // generator's texture, with a "d" behind the name.
    texture.Fill({18, 15, 14, 0.78f});
    set.AddPicture(TextureName(row, "d"), texture.ToPicture(), true);
}

// On the map vehicles lie along the street. Damage is drawn over the picture of the whole one, so all are of
// one size.
struct VehicleRow
{
    const char* path;
    // Differs between the rows, while the endings of the two stages before it are the same for
    // all.
    const char* wreck; // what its name ends with
    int height;
    Spot ground;
    float scale;
    Build build;
};
constexpr VehicleRow VEHICLES[] = {
    {"van/van_left", "_destroy", 127, {108, 100}, 29, Things::Van},
    {"apc/m113_left", "_destroyed", 160, {108, 128}, 33, Things::ArmouredCar},
};

void AddVehicle(DataSet& set, const VehicleRow& row)
{
    constexpr int WIDTH = 265;
    Canvas whole(WIDTH, row.height);
    // Painted once. Each stage works on a copy, so the vehicle's outline is the same in all of
    // them.
    PaintSolid(whole, row.build(0), {.origin = row.ground, .pixelsPerMetre = row.scale, .heading = 45});
    struct Stage
    {
        const char* ending;
        float soot;
    };
    // More soot means larger burnt patches. The whole vehicle has 0 and an empty ending.
    for (const Stage& stage : {Stage{"", 0}, {"_dam1", 0.42f}, {"_dam2", 0.52f}, {row.wreck, 0.72f}})
    {
        Canvas canvas = whole;
        canvas.Paint(
            [&](int x, int y)
            {
                // Leaves the surroundings as they are, so that soot stays on the vehicle. The test
                // reads the untouched picture, not the one being painted.
                if (whole.At(x, y).alpha < 0.5f)
                    return Colour{0, 0, 0, 0};
                // The noise depends on the pixel alone, not on the stage, so patches grow from one
                // stage to the next instead of jumping about. The divisors 26 and 17 stretch them
                // sideways.
                const float burnt = CloudNoise(static_cast<float>(x) / 26, static_cast<float>(y) / 17, 4, 19);
                // Black where the noise lies below the soot, with a soft edge: at a soot of 0.42,
                // noise of 0.36 gives 0.3, and noise of 0.25 already the limit of 0.84. The limit
                // lets some of the paint show through.
                const float black = std::clamp((stage.soot - burnt) * 5, 0.0f, 0.84f);
                // Embers along the edge of a patch, where the noise is 0.02 to 0.06 below the
                // soot. The whole vehicle is left out explicitly.
                const bool glows = stage.soot > 0 && black > 0.1f && black < 0.3f;
                return glows ? Colour{226, 110, 44, 0.7f} : Colour{22, 20, 20, black};
            });
        // The rim is laid on after the soot, so that it keeps its colour in each stage.
        set.AddPicture(std::string("sprites\\misc\\") + row.path + stage.ending,
            WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20}).ToPicture(), true);
    }
}

// Runs in a thread of its own for each row. It reads only the row and returns its pictures, and
// leaves the data set to AddSeries on the calling thread; keep it so.
std::vector<Picture> PaintSeries(const SeriesRow& row)
{
    std::vector<Picture> pictures;
    // A row with 0 frames stands for one picture.
    const int frames = std::max(row.frames, 1);
    for (int frame = 0; frame < frames; frame++)
    {
        // Of 10 frames a turn takes steps of 36 degrees from 0 to 324; a motion of 3 frames has
        // the times 0, 0.5 and 1. For a motion of one frame the divisor is held at 1, which avoids
        // a division by zero and gives the time 0.
        const bool turns = row.motion == Motion::Turns;
        // A motion ends with its last frame, a turn begins anew behind it.
        const float time =
            static_cast<float>(frame) / static_cast<float>(turns ? frames : std::max(frames - 1, 1));
        Canvas canvas(row.width, row.height);
        // A turning solid stays at time 0 and only its heading changes; a moving one is built for
        // the time and keeps its heading. Turning things are also seen from a flatter angle, 16
        // instead of 30 degrees.
        PaintSolid(canvas, row.build(turns ? 0 : time),
            {.origin = row.ground,
                .pixelsPerMetre = row.scale,
                .heading = row.heading + (turns ? 360 * time : 0),
                .pitch = turns ? 16.0f : 30.0f});
        pictures.push_back(WithRim(canvas, {{-1, 0}, {1, 0}, {0, -1}, {0, 1}}, {14, 16, 20}).ToPicture());
    }
    return pictures;
}

// The pictures must come in the order of their frames, as the numbers are counted up along the
// way.
void AddSeries(DataSet& set, const SeriesRow& row, const std::vector<Picture>& pictures)
{
    int number = row.firstNumber;
    for (const Picture& picture : pictures)
    {
        // Stays empty for a single picture, whose name is then the bare path. Otherwise it holds
        // the formatted number, of at most seven characters.
        char digits[8] = "";
        if (row.frames > 0)
            std::snprintf(digits, sizeof digits, row.digits, number++);
        // Takes the full path with its ending, whereas the names given to AddPicture have neither.
        set.AddPictureAt(std::string("data/graphics/") + row.path + digits + ".spr", picture, true);
    }
}

// The kind is the folder below data, "models/" or "animations/", with its slash. Both names need
// their file ending.
void AddModelAlias(DataSet& set, const char* kind, const std::string& name, const std::string& existing)
{
    const std::string folder = std::string("data/") + kind;
    set.AddAlias(DataSet::Archive::Animations, folder + name, folder + existing);
}

// More names for the same models: the files of the headquarters know some by others.
void AddModelAliases(DataSet& set)
{
    struct Alias
    {
        const char* name;
        const char* existing;
    };
    // The second name of each pair is folder and name of a row in MODELS.
    constexpr Alias ALIASES[] = {{"objects/broodeg1", "objects/brood_egg"},
        {"objects/broodeg2", "objects/brood_egg"}, {"objects/broodeg3", "objects/brood_egg"},
        {"objects/broodeg4", "objects/brood_egg"}, {"objects/nrgcell", "objects/nrg_cell"},
        {"objects/brdstatue2", "objects/brdstatue1"}, {"objects/brdstatue3", "objects/brdstatue1"},
        {"objects/brdstatue4", "objects/brdstatue1"}, {"extsubbase/door-l", "subbase/door-l"}};
    for (const auto& [name, existing] : ALIASES)
    {
        // A model consists of two files, so each alias is needed twice. Textures get no second
        // name here.
        AddModelAlias(set, "models/", name + std::string(".why"), existing + std::string(".why"));
        AddModelAlias(set, "animations/", name + std::string(".anm"), existing + std::string(".anm"));
    }
}

// The same models at other places beside their points, such as the second leaves of doors.
void AddMovedModels(DataSet& set)
{
    struct Moved
    {
        const char* name;
        const char* existing;
        // Takes the place of the row's own one and is not added to it: subbase/door-r stands at x
        // = -0.63, whatever door-l has.
        Axes place;
    };
    constexpr Moved MODELS_MOVED[] = {
        {"subbase/door-r", "subbase/door-l", {{-0.63f, 0.19f, 0.25f}}},
        {"subbase/doorlarge-r", "subbase/doorlarge-l", {{-1.25f, 0.16f, 0.22f}}},
        {"extsubbase/door-r", "subbase/door-l", {{-0.63f, 0.19f, 0.25f}}},
        {"extsubbase/doorlarge-l", "subbase/doorlarge-l", {{1.19f, 0.18f, 0.63f}}},
        {"extsubbase/doorlarge-r", "subbase/doorlarge-l", {{-1.25f, 0.16f, 0.6f}}},
        {"lab/lab_doorr", "lab/lab_doorl", {{-1.26f, 0, 0.11f}}},
        {"maya/door-r", "maya/door-l", {{-0.76f, 0, -0.04f}}},
        {"maya/doorew-l", "maya/door-l", {{0.65f, 0, 0.27f}}},
        {"maya/doorew-r", "maya/door-l", {{-0.54f, 0, 0.27f}}},
        {"maya/doorlarge-r", "maya/doorlarge-l", {{-1.38f, 0, -0.04f}}},
        {"maya/doorlargeew-l", "maya/doorlarge-l", {{1.26f, 0, 0.65f}}},
        {"maya/doorlargeew-r", "maya/doorlarge-l", {{-1.15f, 0, 0.65f}}},
        // A smaller one within the other.
        {"hive/bp_rightbeam", "hive/bp_leftbeam",
            {{-1.75f, -1.31f, -0.92f}, {0, -1, 0}, {0.7f, 0, 0}, {0, 0, 0.7f}}},
    };
    for (const auto& [name, existing, place] : MODELS_MOVED)
    {
        // Compares folder and name together, because "door-l" alone would find the one in subbase
        // for the temple's doors too. Each existing name must have its row in MODELS, since the
        // result is used directly.
        const auto* const row = std::ranges::find(MODELS, std::string_view(existing),
            [](const ModelRow& each) { return std::string(each.folder) + each.name; });
        // The mesh is shared, as it does not depend on the place. The animation does, and so is
        // written anew.
        AddModelAlias(set, "models/", name + std::string(".why"), existing + std::string(".why"));
        AddMotion(set, name, *row, place);
    }
}

} // namespace

// Painting the series is spread over threads while this one builds the models; the pictures are
// collected at the end. The data set is used from this thread alone.
void AddMissionObjects(DataSet& set)
{
    std::vector<std::future<std::vector<Picture>>> work;
    // The row is passed by reference, which holds because SERIES lasts as long as the program. The
    // launch policy makes each task start on a thread of its own instead of waiting for get().
    for (const SeriesRow& row : SERIES)
        work.push_back(std::async(std::launch::async, PaintSeries, std::cref(row)));
    // Adds the files to which the aliases below refer.
    for (const ModelRow& row : MODELS)
        AddModel(set, row);
    AddBurntGenerator(set);
    AddModelAliases(set);
    AddMovedModels(set);
    for (const VehicleRow& row : VEHICLES)
        AddVehicle(set, row);
    // get() waits for the row's pictures, and an exception from painting comes out here. Going by
    // index keeps row and pictures together and adds the files in the table's order, whichever
    // thread is done first.
    for (size_t i = 0; i < work.size(); i++)
        AddSeries(set, SERIES[i], work[i].get());
}
