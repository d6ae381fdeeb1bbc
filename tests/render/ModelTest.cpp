/*
 * Draws a small textured figure into pixel vectors and checks what the renderer leaves there and
 * in its extent. The fixture writes its own textures, meshes and animation, loads them through
 * m_3D and keeps one instance, m_nMan, that most helpers and tests work on. A picture takes a
 * fixed order of calls: set the target, reset the frame buffers, transform the instance, sort its
 * faces, draw them. Tests that leave this path to the Draw helper compare whole pictures, while
 * others make the calls themselves to look at a single stage.
 */
#include "render/Direct3D.h"
#include "services/GameFlags.h"
#include "support/BoxFigure.h"
#include "support/DisplayFixture.h"

#include <gmock/gmock.h>

#include <cmath>

namespace
{
class Models : public DisplayFixture
{
protected:
    Models()
    {
        // The global points at a member of this fixture, so it is set before m_3D loads textures
        // and cleared in the destructor before the member goes away.
        g_lpSpriteCache = &m_Cache;
        const auto texture = BoxFigure::Texture().ToFile();
        for (const char* name : {"man", "fire08", "fire09", "fire10", "muzzleflash"})
            PutData("Data/Graphics/16-Bit/Textures/" + std::string(name) + ".spr", texture);
        PutData("Data/Models/man.why", WriteMeshFile(BoxFigure::Mesh()));
        PutData("Data/Models/man.anm", WriteAnimationFile(BoxFigure::Walk()));
        PutData("Data/Models/Holdable Items/rifle.why", WriteMeshFile(BoxFigure::Gun()));
        m_3D.Initialise();
        m_3D.SetRenderTarget(TARGET_BUFFER);
        m_Mesh = m_3D.LoadMeshRecord("Data/Models/man.why", 64, 64);
        // The fixture writes man.anm but asks for man.3da, so the loader has to find the converted
        // file by itself.
        m_Walk = m_3D.LoadAnimation("Data/Models/man.3da");
        m_nMan = m_3D.CreateInstance(m_Mesh);
        m_3D.SetInstanceTexture(m_nMan, "man");
    }
    ~Models() override { g_lpSpriteCache = nullptr; }

    void PutData(const std::string& name, const std::vector<uint8_t>& bytes) const
    {
        PutFile("data/" + name, bytes);
    }

    // The pixels of a buffer that began as 1.
    std::vector<uint16_t> Draw(int x, int y, int width = 100, int height = 100, bool shadow = false)
    {
        std::vector<uint16_t> pixels(size_t(width) * height, 1);
        // The last value is the length of a row in bytes, two per pixel: 200 for a width of 100.
        m_3D.SetTargetBuffer({pixels.data(), width, height, width * 2});
        m_3D.ResetFrameBuffers();
        m_3D.TransformInstance(m_nMan, 45, *m_Walk, 3, shadow);
        m_3D.SortFaces(m_nMan, x, y);
        m_3D.DrawFaces(m_nMan);
        return pixels;
    }

    CSpriteCache m_Cache;
    CDirect3D m_3D;
    SharedMesh m_Mesh;
    SharedAnimation m_Walk;
    int m_nMan = -1;
};
} // namespace

TEST_F(Models, KeepToTheirTarget)
{
    const std::vector<uint16_t> whole = Draw(50, 80);
    // A copy is needed because the next Draw overwrites the extent. Its right and bottom edges
    // still belong to the figure, hence the <= below.
    const ScreenExtent extent = m_3D.extent;
    EXPECT_GT(extent.right - extent.left, 10);
    for (int y = 0; y < 100; y++)
        for (int x = 0; x < 100; x++)
        {
            const bool covered =
                x >= extent.left && x <= extent.right && y >= extent.top && y <= extent.bottom;
            ASSERT_TRUE(covered || whole[y * 100 + x] == 1);
        }

    // The same figure through a window that cuts off its left and upper half.
    const std::vector<uint16_t> part = Draw(0, 30, 50, 50);
    for (int y = 0; y < 50; y++)
        for (int x = 0; x < 50; x++)
            ASSERT_EQ(part[y * 50 + x], whole[(y + 50) * 100 + x + 50]);
    EXPECT_EQ(m_3D.extent.left, 0);
    EXPECT_EQ(m_3D.extent.right, extent.right - 50);

    EXPECT_THAT(Draw(500, 80), testing::Each(1));
    EXPECT_TRUE(m_3D.extent.IsEmpty());
}

TEST_F(Models, WithMoreVerticesThanTheirAnimationAreNotDrawn)
{
    // The loaded animation is shared, so a copy loses one vertex; the mesh then has one more than
    // the animation can place.
    AnimationDescriptor shorter = *m_Walk;
    shorter.basePositions.pop_back();
    EXPECT_FALSE(m_3D.TransformInstance(m_nMan, 0, shorter, 0, false));
    EXPECT_FALSE(m_3D.TransformInstance(-1, 0, *m_Walk, 0, false));
    EXPECT_TRUE(m_3D.TransformInstance(m_nMan, 0, *m_Walk, 99, false)); // shows the last frame
}

TEST_F(Models, OneBatchShowsTwoModelsOfOneMesh)
{
    const int second = m_3D.CreateInstance(m_Mesh);
    m_3D.SetInstanceTexture(second, "man");
    m_3D.SetScaleY(second, 2);
    const auto alone = Draw(50, 90);
    std::vector<uint16_t> both(100 * 100, 1);
    m_3D.SetTargetBuffer({both.data(), 100, 100, 200});
    m_3D.ResetFrameBuffers();
    // Both instances are transformed after the same reset, so their faces gather in one batch.
    // Sorting and drawing through m_nMan must then show the other model too.
    m_3D.TransformInstance(second, 45, *m_Walk, 3, false);
    m_3D.TransformInstance(m_nMan, 45, *m_Walk, 3, false);
    m_3D.SortFaces(m_nMan, 50, 90);
    m_3D.DrawFaces(m_nMan);
    // Untouched pixels keep the value 1, so fewer of them means more was drawn. The second model,
    // stretched to double height, has to add over 200 pixels.
    EXPECT_GT(std::ranges::count(alone, 1), std::ranges::count(both, 1) + 200);
}

TEST_F(Models, HeightCutKeepsTheUpperPart)
{
    const auto lowestRow = [&]
    {
        const auto pixels = Draw(50, 80);
        // The search runs from the end, so it finds the last drawn pixel; an index of 7650, for
        // example, lies in row 76.
        const auto last =
            std::find_if(pixels.rbegin(), pixels.rend(), [](uint16_t pixel) { return pixel != 1; });
        return (pixels.rend() - last - 1) / 100;
    };
    EXPECT_GT(lowestRow(), 75);
    // Heights are negative upwards. With the anchor in row 80, cutting at -24 takes the legs away
    // and the lowest drawn row moves up to between 40 and 65.
    m_3D.heightCut = {HeightCut::KeepAbove, -24};
    EXPECT_THAT(lowestRow(), testing::AllOf(testing::Gt(40), testing::Lt(65)));
    m_3D.heightCut = {HeightCut::KeepBetween, -60, -50};
    EXPECT_THAT(lowestRow(), testing::Lt(40));
}

TEST_F(Models, GunsAndTheirFlashNeedHands)
{
    const SharedGun rifle = m_3D.LoadGunWhyFile(2);
    ASSERT_TRUE(rifle);
    const auto unarmed = Draw(50, 80);
    m_3D.SetGunAttachPoints(m_nMan, rifle, 2);
    m_3D.SetGunMesh(m_nMan, true);
    const auto armed = Draw(50, 80);
    EXPECT_NE(armed, unarmed);
    m_3D.SetMuzzleFlash(m_nMan, true);
    EXPECT_NE(Draw(50, 80), armed);

    // A mesh of one box has no hands.
    MeshRecord box{8, {}};
    // The record is replaced in this instance, not changed, because m_Mesh is shared. Gun and
    // flash are still switched on, and the whole draw must leave the buffer untouched.
    m_3D.Instance(m_nMan).mesh = std::make_shared<const MeshRecord>(box);
    EXPECT_THAT(Draw(50, 80), testing::Each(1));
}

TEST_F(Models, ShadowsAreDrawnWithTheSortedFaces)
{
    std::vector<uint16_t> pixels(100 * 100, 1);
    m_3D.SetTargetBuffer({pixels.data(), 100, 100, 200});
    // The round without a shadow has to come first, since the pixels are not refilled between the
    // two. DrawFaces is not called, so any black pixels come from SortFaces.
    for (const bool shadow : {false, true})
    {
        m_3D.ResetFrameBuffers();
        m_3D.TransformInstance(m_nMan, 0, *m_Walk, 0, shadow);
        EXPECT_EQ(m_3D.SortFaces(m_nMan, 50, 80), shadow);
        EXPECT_EQ(std::ranges::count(pixels, 0) > 100, shadow);
        EXPECT_EQ(m_3D.extent.IsEmpty(), !shadow);
    }
}

TEST_F(Models, TextureSeriesMoveOnOncePerStep)
{
    // The numbers in the name give the count, up to 32, whether or not the textures exist: 8-10
    // gives 3, and 5-2, which runs backwards, gives 0.
    const struct
    {
        const char* name;
        int count;
    } cases[] = {{"AMTX:8-10fire", 3}, {"AMTX:8-8fire", 1}, {"AMTX:5-2fire", 0}, {"AMTX:1-999999999fire", 32},
        {"AMTX:1-", 0}, {"", 0}, {"man", 1}};
    ModelInstance& model = m_3D.Instance(m_nMan);
    for (const auto& expected : cases)
    {
        m_3D.SetInstanceTexture(m_nMan, expected.name);
        EXPECT_EQ(model.textureCount, expected.count) << expected.name;
    }

    m_3D.SetInstanceTexture(m_nMan, "AMTX:8-10fire");
    EXPECT_TRUE(model.textures[2]);
    std::vector<int> shown;
    // Each turn steps once but draws twice, so the index would run ahead if drawing moved it as
    // well. After the third texture it wraps to 0.
    for (int turn = 0; turn < 4; turn++)
    {
        m_3D.StepTextures(m_nMan);
        Draw(50, 80);
        Draw(50, 80);
        shown.push_back(model.currentTexture);
    }
    EXPECT_THAT(shown, testing::ElementsAre(1, 2, 0, 1));
}

TEST_F(Models, MeshesAreSharedByNameAndTextureSize)
{
    EXPECT_EQ(m_3D.LoadMeshRecord("DATA/models/Man.WHY", 64, 64), m_Mesh);
    // Texture coordinates are scaled to the texture size while a mesh is parsed, so another size
    // needs a mesh of its own.
    EXPECT_NE(m_3D.LoadMeshRecord("Data/Models/man.why", 128, 64), m_Mesh);
    EXPECT_EQ(m_3D.LoadAnimation("data/models/man.3DA"), m_Walk);
    AnimationOptions still;
    still.noRootMotion = true;
    EXPECT_NE(m_3D.LoadAnimation("Data/Models/man.3da", still), m_Walk);
    EXPECT_FALSE(m_3D.LoadMeshRecord("Data/Models/nobody.why", 64, 64));
    EXPECT_FALSE(m_3D.LoadAnimation("Data/Models/nobody.3da"));
}

TEST_F(Models, InstancesAreLimitedAndUsedAgain)
{
    while (m_3D.CreateInstance(m_Mesh) >= 0)
    {
    }
    m_3D.SetAngleX(7, 30);
    m_3D.ReleaseInstance(7);
    // A second release must not make the slot free twice: the next instance gets 7, and the one
    // after it finds no room.
    m_3D.ReleaseInstance(7);
    EXPECT_EQ(m_3D.CreateInstance(m_Mesh), 7);
    EXPECT_EQ(m_3D.Instance(7).rotation.angles[0], 0);
    EXPECT_EQ(m_3D.CreateInstance(m_Mesh), -1);
    m_3D.SetInstanceTexture(-1, "man"); // nobody there
    EXPECT_FALSE(m_3D.Instance(-1).inUse);
}

TEST_F(Models, KeepHowTheyRolledUntilTheyAreTurnedAnew)
{
    const auto standing = Draw(50, 60);
    m_3D.SetSecondAngleX(m_nMan, 90);
    const auto rolled = Draw(50, 60);
    EXPECT_NE(rolled, standing);
    // The reset keeps the roll reached so far, so the picture stays the same, and the next second
    // angle turns the figure on from there.
    m_3D.ResetSecondRotation(m_nMan);
    EXPECT_EQ(Draw(50, 60), rolled);
    m_3D.SetSecondAngleZ(m_nMan, 90);
    EXPECT_NE(Draw(50, 60), rolled);
    m_3D.SetSecondAngleZ(m_nMan, 0);
    // A full turn looks like no turn, so the standing picture can come back only if setting a
    // first angle drops the roll.
    m_3D.SetAngleX(m_nMan, 360);
    EXPECT_EQ(Draw(50, 60), standing);
}

// Blasts reach what a frame covers, so neither drawing nor the camera may change it.
TEST_F(Models, FrameBoxesDoNotDependOnTheView)
{
    const ScreenExtent before = m_3D.GetInstanceExtent(m_nMan, *m_Walk, 3, 45);
    Draw(50, 80);
    // The box is relative to the anchor, so the anchor's x of 50 is added. It may be larger than
    // what was drawn but not smaller.
    EXPECT_LE(before.left + 50, m_3D.extent.left);
    EXPECT_GE(before.right + 50, m_3D.extent.right);
    m_3D.SetCameraAngles(0, 0, 0);
    const ScreenExtent after = m_3D.GetInstanceExtent(m_nMan, *m_Walk, 3, 45);
    EXPECT_THAT((std::array{after.left, after.top, after.right, after.bottom}),
        testing::ElementsAre(before.left, before.top, before.right, before.bottom));
}

// A step of ten units leads along the heading on the map: up and to the right for 0 degrees.
TEST(RootMotion, FollowsTheHeadingWhateverTheCamera)
{
    for (const float heading : {0.0f, 90.0f, 200.0f})
    {
        const ProjectedOffset seen = ProjectOffset({0, 0, -10}, heading);
        // Undoes the projection, in which x on the screen is the difference of the map axes and y
        // half their sum, after taking off a fixed 32 in x. A seen offset of (40, -4) gives half =
        // 4, dx = 0 and dy = -8, which is heading 0.
        const float half = (seen.x - 32) / 2;
        const double angle = heading * 3.14159265 / 180;
        const double dx = half + seen.y, dy = seen.y - half;
        // The remainder brings the heading into the range of atan2: 200 degrees becomes -160,
        // about -2.79.
        EXPECT_NEAR(std::atan2(dx, -dy), std::remainder(angle, 6.2831853), 0.02) << heading;
    }
}
