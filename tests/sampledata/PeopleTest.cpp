/*
 * Plays the animations of soldiers, creatures and giants from the sample data on a sprite, without
 * a mission. Each animation is paired with the frame list of the same number, a byte script that
 * steps through the frames and reports events and stances. The fixture reads the lists and plays
 * one to its end; the tests then look at the sprite's position and heading or at the calls that
 * the game double has written down. Other tests check that meshes and animations match, that
 * giants are drawn without gaps, and that pictures have the expected sizes.
 */
#include "SoldierMotions.h"
#include "render/SpriteFixture.h"

#include "mission/creatures/CreatureClasses.h"
#include "services/ByteReader.h"
#include "strategic/DisplayModel.h"
#include "support/Showcase.h"

#include <cmath>

namespace
{
class People : public SpriteFixture
{
protected:
    People() : SpriteFixture(true)
    {
        // The sprite code reaches the cache through this pointer. It is cleared in the destructor
        // because the cache is a member.
        g_lpSpriteCache = &m_Cache;
        m_Game.squad = {0};
    }
    ~People() override { g_lpSpriteCache = nullptr; }

    static std::vector<std::vector<uint8_t>> ReadFrameLists(const char* name)
    {
        const DataStreamPtr file = ArchiveOpen(name, "rb");
        // An assertion that ends the test is not possible in a function that returns a value. A
        // missing file therefore gives an empty result, and the callers notice it by the number of
        // lists.
        EXPECT_TRUE(file) << name;
        std::vector<std::vector<uint8_t>> lists;
        if (!file)
            return lists;
        ByteReader reader(file->Bytes());
        // The file begins with the number of lists, and each list with its length. Two lists of 3
        // and 1 bytes take 4 + 4 + 3 + 4 + 1 = 16 bytes.
        lists.resize(reader.U32());
        for (auto& list : lists)
        {
            const auto bytes = reader.Take(reader.U32());
            list.assign(bytes.begin(), bytes.end());
        }
        // Fails when a length has led past the end of the file.
        EXPECT_TRUE(reader.Ok());
        return lists;
    }

    // Plays the list to its end on a fresh sprite, which is left where it got to.
    int Play(const SharedAnimation& animation, const std::vector<uint8_t>& list)
    {
        // Sprites and recorded calls of the run before are cleared, so that afterwards the calls
        // belong to this list alone.
        m_Sprites.RemoveAllSprites();
        m_Game.calls.clear();
        const int slot =
            m_Sprites.CreateModelSprite({.position = {500, 500, 160}}, 0, nullptr, "", animation);
        // Facing 0, a soldier walks towards smaller y. The distances expected by the callers rest
        // on this and on the starting point 500, 500, 160.
        m_Sprites.SetAngles(slot, 0, 0);
        m_Sprites.StartAnimationScript(slot, list, animation);
        // The limit of 200 steps catches a list that never finishes; the check behind the loop
        // then fails instead of the test hanging.
        for (int step = 0; step < 200 && !m_Sprites.IsScriptFinished(slot); step++)
        {
            m_Sprites.RunFrameScript(slot);
            // A list must not ask for a frame that the animation does not have.
            EXPECT_LT(m_Sprites.Slot(slot).frameNumber, static_cast<int>(animation->frames.size()));
        }
        EXPECT_TRUE(m_Sprites.IsScriptFinished(slot));
        return slot;
    }

    CSpriteCache m_Cache;
};

// Folder and name ending for each way of being armed. The first entry must stay the unarmed one,
// since it is compared with below.
constexpr std::pair<const char*, const char*> FOLDERS[] = {
    {"nohands/", "_0"}, {"pistol/", "_1"}, {"rifle/", "_r"}};
} // namespace

TEST_F(People, HaveEveryMotionForEveryWeapon)
{
    const auto lists = ReadFrameLists("Data/Animations/Frame Lists/Male_Human.dat");
    // The number of a list is also the index into SoldierAnimations, so a list too many or too few
    // would shift the pairs.
    ASSERT_EQ(lists.size(), 189);
    // An animation holds one offset for each vertex. Men and women must therefore have the same
    // count to be moved by the same lists.
    const uint32_t vertices = m_3D.LoadMeshRecord("Data/Models/Male Human.why", 128, 64)->vertexCount;
    EXPECT_EQ(m_3D.LoadMeshRecord("Data/Models/Female Human.why", 128, 64)->vertexCount, vertices);
    for (size_t number = 0; number < lists.size(); number++)
        for (const auto& [folder, suffix] : FOLDERS)
            for (const char* sex : {"_m_", "_f_"})
            {
                const SoldierAnimation& animation = SoldierAnimations()[number];
                // Motions that are made with empty hands exist in the first folder alone.
                // Comparing the pointers is enough, as both come from the same table.
                if (animation.alwaysUnarmed && folder != FOLDERS[0].first)
                    continue;
                // A male walk with a rifle gives "rifle/_m_walk_r.3da", and a crouch that is
                // marked with r gives "rifle/r_m_crouch_r.3da".
                const std::string name = std::string("Data/Animations/Male Human/") + folder +
                                         (animation.r ? "r" : "") + sex + animation.name + suffix + ".3da";
                SCOPED_TRACE(name);
                const SharedAnimation loaded = m_3D.LoadAnimation(name);
                ASSERT_TRUE(loaded);
                ASSERT_EQ(loaded->basePositions.size(), vertices);
                Play(loaded, lists[number]);
            }
    // Soldiers begin to wait anywhere in the first thirty bytes.
    for (int i = 0; i < 30; i++)
        EXPECT_LT(lists[1][3 + i], 128);
}

TEST_F(People, MoveAndTurnAsTheGameCountsOnIt)
{
    struct Case
    {
        // Index of the frame list, which must belong to the file named next to it.
        int number;
        const char* file;
        AnimationOptions options;
        // Distance from the starting point when the list is over, in world units.
        WorldPoint way;
        // In degrees, with parts of a degree.
        float turn;
        // Exactly what the game double writes down; an empty text means that no call may come.
        const char* calls;
    };
    // For motions given by the file of their opposite or played towards their start. The backsteps
    // 95 and 96 lead 12 there and 12 back.
    const AnimationOptions reversed{.endReference = true};
    // Stairs move as far in height as along the ground: 24 goes 16 forward and 16 up, 27 goes 16
    // forward and 16 down.
    const Case cases[] = {
        {0, "rifle/_m_walk_r", {}, {0, -32, 0}, 0, ""},
        {24, "rifle/_m_upstairz_r", {}, {0, -16, 16}, 0, ""},
        {27, "pistol/_f_downstairz_1", {}, {0, -16, -16}, 0, ""},
        {45, "rifle/_m_walk_backward_r", reversed, {0, 25, 0}, 0, ""},
        {93, "rifle/r_m_sidestep_left_r", {}, {-26, 0, 0}, 0, ""},
        {95, "rifle/_m_backstep_r", {}, {0, 12, 0}, 0, ""},
        {96, "rifle/_m_backstep_back_r", reversed, {0, -12, 0}, 0, ""},
        {39, "rifle/r_m_crouch_r", {}, {}, 0, "stance 0 1; "},
        {40, "rifle/r_m_crouch2_r", reversed, {}, 0, "stance 0 0; "},
        {86, "rifle/_m_tolay_r", {}, {}, 0, "stance 0 2; "},
        {55, "nohands/_m_turn180_0", {}, {}, 180, ""},
        {98, "rifle/r_m_layturn-11_r", {}, {}, -11.25f, ""},
        {99, "rifle/r_m_layturn+11_r", reversed, {}, 11.25f, ""},
    };
    const auto lists = ReadFrameLists("Data/Animations/Frame Lists/Male_Human.dat");
    for (const Case& is : cases)
    {
        SCOPED_TRACE(is.file);
        const int slot = Play(
            m_3D.LoadAnimation(std::string("Data/Animations/Male Human/") + is.file + ".3da", is.options),
            lists[is.number]);
        const SpriteSlot& sprite = m_Sprites.Slot(slot);
        // One unit of tolerance on each axis leaves room for rounding over the steps.
        EXPECT_NEAR(sprite.x - 500, is.way.x, 1);
        EXPECT_NEAR(sprite.y - 500, is.way.y, 1);
        EXPECT_NEAR(sprite.z - 160, is.way.z, 1);
        // The remainder folds full circles away: a heading of 348.75 less a turn of -11.25 is 360
        // and counts as 0.
        EXPECT_NEAR(std::remainder(sprite.heading + sprite.pitch - is.turn, 360), 0, 0.01f);
        EXPECT_EQ(m_Game.calls, is.calls);
    }
}

TEST_F(People, MeetCreaturesWithEveryMotion)
{
    struct Case
    {
        int type;
        // Places left out are null and end the loop over the bodies. The index of a body also
        // picks its folder of animations.
        std::array<const char*, 3> bodies; // by their arms
        int textureWidth;
        int textureHeight;
        // -1 fits no animation number, so such creatures have no release.
        int released = -1; // in this animation whoever took its shape steps out of it
    };
    constexpr Case CASES[] = {{MONSTER_FAITHFUL, {"Male Human"}, 128, 64},
        {MONSTER_CIVILIAN, {"Civilian"}, 128, 64},
        {MONSTER_INITIATE, {"initiate no gun", "initiate one gun", "initiate two gun"}, 128, 64, 35},
        {MONSTER_SATYR, {"Satyr"}, 256, 128, 40},
        {MONSTER_KINDRED, {"Kindred Claw", "Kindred Gun", "Kindred tail"}, 256, 128},
        {MONSTER_SPAWN, {"Spawn mort", "Spawn Gun", "Spawn Claw"}, 512, 256},
        {MONSTER_TITAN, {"Titan Rock", "Titan Guns", "Titan Arms"}, 512, 256}};
    for (const Case& is : CASES)
    {
        // The creature is held while its table is in use, because the table is taken by reference.
        const std::unique_ptr<CCreature> creature = MakeCreatureClass(is.type);
        const CreatureTable& table = creature->Table();
        const auto lists = ReadFrameLists(table.frameLists);
        // Lists and animations are matched by number from here on.
        ASSERT_EQ(lists.size(), table.animations.size()) << table.className;
        for (size_t bank = 0; bank < is.bodies.size() && is.bodies[bank]; bank++)
        {
            const SharedMesh body = m_3D.LoadMeshRecord(
                std::string("Data/Models/") + is.bodies[bank] + ".why", is.textureWidth, is.textureHeight);
            const SharedMesh man = m_3D.LoadMeshRecord("Data/Models/Male Human.why", 128, 64);
            ASSERT_TRUE(body && man) << is.bodies[bank];
            for (size_t number = 0; number < lists.size(); number++)
            {
                const AnimationInfo& info = table.animations[number];
                SCOPED_TRACE(std::string(is.bodies[bank]) + ' ' + info.name);
                const SharedAnimation loaded = m_3D.LoadAnimation(
                    std::string(table.animationPaths[bank]) + info.name + ".3da", info.Options());
                ASSERT_TRUE(loaded);
                // Animations whose name begins with "human" move the body of a man instead of the
                // creature's own. They have to match that mesh in vertices.
                const bool isDisguised = std::string_view(info.name).starts_with("human");
                ASSERT_EQ(loaded->basePositions.size(), (isDisguised ? man : body)->vertexCount);
                const int slot = Play(loaded, lists[number]);
                // People's guns have scripts of their own.
                const bool isPerson = is.type == MONSTER_FAITHFUL || is.type == MONSTER_CIVILIAN;
                const bool acts = m_Game.calls.find("event") != std::string::npos;
                // The comparison works both ways. A firing motion without an event fails, and so
                // does an event in a motion that neither fires nor releases.
                EXPECT_TRUE(isPerson ||
                            acts == (info.Has(ANIMATION_FIRES) || static_cast<int>(number) == is.released));
                m_Sprites.StopScript(slot);
            }
        }
    }
    for (int gun = 1; gun < GUN_MODELS; gun++)
        EXPECT_TRUE(m_3D.LoadGunWhyFile(gun)) << gun;
}

TEST_F(People, MeetGiantsWithoutHoles)
{
    struct Case
    {
        const char* meshes;
        const char* animations;
        // Giants of one piece give a single empty name. The second entry is then null, which tells
        // them apart from those of four parts.
        std::array<const char*, 4> parts; // of the meshes' and animations' names
        std::array<const char*, 4> letters;
        const char* lists;
        std::vector<const char*> motions;
        // Size at which the giant is shown; it enters the reach and height but not the search for
        // holes, which uses the mesh's own units.
        float scale;
        // Heights, downwards, of the faces that are drawn in the first step; in the second, all above the
        // last.
        float highest, lowest, above;
    };
    const std::array MATRIARCH = {"head", "body", "larm", "rarm"};
    const std::array LETTERS = {"h_", "b_", "l_", "r_"};
    const std::vector RISING = {"static", "static", "bite", "slashl", "slashl", "slashr", "slashr", "deth",
        "deth", "deth", "pitrise", "pitrise", "jumpturn"};
    const Case CASES[] = {{"multisection/matriarch/", "multisection/matriarch/_mclaw", MATRIARCH, LETTERS,
                              "Matriarch", RISING, 9.5f, -10, 100, -1},
        {"multisection/matriarch2/", "multisection/matriarch2/_mbet", MATRIARCH, LETTERS, "Matriarch", RISING,
            2.5f, -60, 15, -1},
        {"multisection/matriarch3/", "multisection/matriarch3/_mtri", MATRIARCH, LETTERS, "Matriarch", RISING,
            1.8f, -10, 100, 25},
        {"multisection/tetrarch/", "multisection/tetrarch/_", {"stalk", "body", "larm", "rarm"},
            {"tetstalk_", "tetbody_", "tetlarm_", "tetrarm_"}, "Tetrarch",
            {"static", "fireball", "toattack", "fromattack", "swipel", "swiper", "deth", "tostatic",
                "tostatic", "teleport"},
            2.6f, -10, 100, -1},
        {"broodmind", "broodmind/_bm_", {""}, {""}, "Mind",
            {"wiggle", "opena", "closea", "closea", "openb", "closeb", "closeb", "openc", "closec", "closec",
                "opend", "closed", "closed"},
            9, -10, 100, -1}};
    for (const Case& is : CASES)
    {
        const auto lists =
            ReadFrameLists((std::string("Data/Animations/Frame Lists/") + is.lists + ".dat").c_str());
        const size_t parts = is.parts[1] ? 4 : 1;
        // The lists go through the parts first and then the motions. With four parts, list 9 is
        // part 1 of motion 2, so the first giant takes "_mclawb_bite.3da".
        ASSERT_EQ(lists.size(), parts * is.motions.size());
        // Each motion keeps one maximum for its parts, so the limits below are checked against all
        // parts met so far and finally against the whole giant.
        std::vector<float> reaches(is.motions.size()), heights(is.motions.size()); // of all parts together
        for (size_t number = 0; number < lists.size(); number++)
        {
            const size_t part = number % parts;
            const std::string name = std::string("Data/Animations/") + is.animations + is.letters[part] +
                                     is.motions[number / parts] + ".3da";
            SCOPED_TRACE(name);
            const SharedMesh mesh = m_3D.LoadMeshRecord(
                std::string("Data/Models/") + is.meshes + is.parts[part] + ".why", 256, 256);
            const SharedAnimation loaded = m_3D.LoadSectionAnimation(name, {.noRootMotion = true});
            ASSERT_TRUE(mesh && loaded);
            ASSERT_EQ(loaded->basePositions.size(), mesh->vertexCount);
            Play(loaded, lists[number]);

            int holes = 0;
            float& reach = reaches[number / parts];
            float& height = heights[number / parts];
            for (const AnimationFrame& frame : loaded->frames)
            {
                // Offsets are stored enlarged and relative to the base position, so they are
                // divided before they are added.
                const auto at = [&](uint32_t vertex)
                {
                    const WorldPoint& base = loaded->basePositions[vertex];
                    const VertexOffset& offset = frame.offsets[vertex];
                    return WorldPoint{base.x + offset[0] / ANIMATION_OFFSET_SCALE,
                        base.y + offset[1] / ANIMATION_OFFSET_SCALE,
                        base.z + offset[2] / ANIMATION_OFFSET_SCALE};
                };
                for (const MeshFace& face : mesh->faces)
                {
                    // Heights count downwards, so the smaller value is the top. With a braced list
                    // minmax returns copies, which stay valid after the temporary points are gone.
                    const auto [top, bottom] = std::minmax(
                        {at(face.corners[0]).y + 0, at(face.corners[1]).y + 0, at(face.corners[2]).y + 0});
                    // A face is a hole when neither step draws it. With -10, 100 and -1, a face
                    // from -12 to 5 is too high for the first step and reaches too low for the
                    // second. One from -20 to -5 is drawn in the second.
                    holes += !(top >= is.highest && bottom <= is.lowest) && bottom > is.above;
                }
                for (uint32_t vertex = 0; vertex < mesh->vertexCount; vertex++)
                {
                    const WorldPoint point = at(vertex);
                    // The distance from the upright axis, so the limit holds whichever way the
                    // giant turns.
                    reach = std::max(reach, is.scale * std::hypot(point.x, point.z));
                    height = std::max(height, is.scale * std::abs(point.y));
                }
            }
            EXPECT_EQ(holes, 0);
            // Room for the giant in a picture: at most 310 to each side, and reach and height
            // together below 460.
            EXPECT_LT(2 * reach, 620);
            EXPECT_LT(reach + height, 460);
        }
    }
}

TEST_F(People, ShareTheirMotionsWithCultistsAndCivilians)
{
    const auto cultists = ReadFrameLists("Data/Animations/Frame Lists/Faithful.dat");
    const auto civilians = ReadFrameLists("Data/Animations/Frame Lists/civilians.dat");
    const auto initiates = ReadFrameLists("Data/Animations/Frame Lists/Initiates.dat");
    // The numbers used below point into these lists, and a changed count would mean that they no
    // longer fit.
    ASSERT_EQ(cultists.size(), 74);
    ASSERT_EQ(initiates.size(), 36);
    ASSERT_EQ(civilians.size(), 56);
    for (const char* name : {"Civilian", "initiate no gun", "initiate one gun", "initiate two gun"})
        EXPECT_TRUE(m_3D.LoadMeshRecord(std::string("Data/Models/") + name + ".why", 128, 64));

    struct Case
    {
        const char* file;
        // A reference into the lists read above, which must live as long as the cases.
        const std::vector<uint8_t>& list;
        std::string calls;
    };
    // Builds the text that the game double writes for an event, so that a case names the code
    // instead of the whole line.
    const auto event = [](int code) { return "event 0 " + std::to_string(code) + "; "; };
    for (const Case& is : {Case{"Faithful/_fm_swingl", cultists[0], event(EVENT_STRIKE)},
             {"Faithful/_fm_walk_gun", cultists[43], ""},
             {"Faithful/_fm_crouch_gun", cultists[54], "stance 0 1; "},
             {"Faithful/_fm_layfiremg", cultists[62], event(EVENT_SHOT_FIRED)},
             {"Faithful/_fm_static", cultists[73], event(EVENT_LEAVE_SHAPE)},
             {"Initiates/_iniarms_shamble2", initiates[17], ""},
             {"Initiates/_inigun1_attacklgun", initiates[6], event(EVENT_SHOT_FIRED)},
             {"Initiates/_inigun2_turnonspot", initiates[28], ""},
             {"Civilian/_cm_civ_hiderockin", civilians[7], ""},
             {"Civilian/_cm_pol_firegun", civilians[19], event(EVENT_SHOT_FIRED)},
             {"Civilian/turn180", civilians[54], ""}})
    {
        SCOPED_TRACE(is.file);
        Play(m_3D.LoadAnimation(std::string("Data/Animations/") + is.file + ".3da"), is.list);
        // The whole text is compared, so a shot reported twice fails as well as one that is
        // missing.
        EXPECT_EQ(m_Game.calls, is.calls);
    }
}

// The files of the headquarters show creatures on a stage between texts.
TEST_F(People, StandOnTheirStage)
{
    constexpr int FIRST_CREATURE = 22, LAST_CREATURE = 31;
    // The stage runs from 165 up to but not including 393, and from 140 up to 442. The model is
    // drawn at x 279, exactly in the middle.
    constexpr int STAGE_LEFT = 165, STAGE_RIGHT = 393, TOP = 140, BOTTOM = 442;
    for (int creature = FIRST_CREATURE; creature <= LAST_CREATURE; creature++)
    {
        // Blackened for each creature, or the pixels of the one before would count against it.
        const PixelView screen = BackBuffer();
        for (int y = 0; y < screen.height; y++)
            std::fill_n(screen.At(0, y), screen.width, uint16_t{0});
        DisplayModel model;
        model.LoadDisplayModel(creature);
        ASSERT_TRUE(model.IsThere());
        int outside = 0;
        // Nothing is blackened between the steps. The pictures pile up, and one count at the end
        // covers the whole motion.
        for (int step = 0; step < 500; step++)
        {
            model.DrawDisplayModel(279, 400);
            model.Step();
        }
        // Anything that is not black and lies beside the stage counts as outside.
        for (int y = 0; y < screen.height; y++)
            for (int x = 0; x < screen.width; x++)
                outside +=
                    *screen.At(x, y) != 0 && (x < STAGE_LEFT || x >= STAGE_RIGHT || y < TOP || y >= BOTTOM);
        EXPECT_EQ(outside, 0) << creature;
        KeepPicture("stage" + std::to_string(creature), screen);
    }
}

TEST_F(People, FindTheirPicturesInTheSizesThatAreDrawn)
{
    // A missing picture ends only this call, so the remaining names are still tried.
    const auto expectSize = [](const std::string& name, int width, int height)
    {
        const SharedFrame frame = LoadImageFile("Data/Graphics/16-Bit/" + name + ".spr");
        ASSERT_TRUE(frame) << name;
        EXPECT_EQ(frame->Width(), width) << name;
        EXPECT_EQ(frame->Height(), height) << name;
    };
    // The armour's number is added to the name, as in "men/heroa1" and "men/heroa6".
    for (const char* armour : {"1", "6"})
        for (const char* name : {"men/heroa", "men/herod", "women/sheroa", "women/sherod", "men/man_dkblu_a",
                 "men/man_yelo_h", "women/fem_red_b"})
            expectSize(std::string("Textures/") + name + armour, 128, 64);
    for (const char* name :
        {"faithful/faith1", "faithful/faith16", "faithful/faithleader", "faithful/faithtibet4",
            "initiate no gun/a22", "initiate One gun/gun19", "initiate Two Gun/ini1", "Civilian/police",
            "Civilian/business7", "Civilian/denimguy", "men/malvictim", "women/femvictim"})
        expectSize(std::string("Textures/") + name, 128, 64);
    for (const char* name : {"kindred claw/claw6", "kindred gun/newkgun3", "kindred tail/tail+40b"})
        expectSize(std::string("Textures/") + name, 256, 128);
    for (const char* name : {"spawn mort/spmort5", "spawn gun/spawgbig6", "spawn claw/spcbig4",
             "titan rock/rocket3", "titan guns/tgun3back", "titan arms/titarm3"})
        expectSize(std::string("Textures/") + name, 512, 256);
    for (int i = 1; i <= 5; i++)
        expectSize("sprites/lighting/dynamic" + std::to_string(i), 180, 90);
    expectSize("sprites/lighting/ricochet", 46, 48);
    for (int i = 0; i < 7; i++)
        expectSize("sprites/snow/footp0" + std::to_string(i), 12, 12);
    for (int i = 0; i < 4; i++)
        expectSize("sprites/snow/gras0" + std::to_string(i), 12, 12);
    expectSize("sprites/misc/searchbase", 38, 9);
    expectSize("sprites/misc/searchoverlay", 38, 9);
    expectSize("Textures/muzzleflash", 256, 8);
}
