/*
 * Checks the mesh and animation readers against bytes built in memory. OneFace sends a single face
 * over a fixed triangle through the mesh writer, while Source lays out the other animation format
 * field by field. The tests parse such bytes and compare the values that come out, and the last
 * one hands all three formats to FuzzReader.
 */
#include "Fuzz.h"
#include "services/ByteWriter.h"
#include "support/BoxFigure.h"

#include <gmock/gmock.h>

namespace
{
const std::vector<MeshFileVertex> TRIANGLE = {{0, 0, 0}, {0, 0, 1}, {1, 0, 0}};

std::vector<uint8_t> OneFace(const MeshFileFace& face)
{
    return WriteMeshFile({TRIANGLE, {face}});
}

// One vertex that moves by file unit along x each frame, with its root; all of it starts at height 1.
std::vector<uint8_t> Source(int frames)
{
    ByteWriter file;
    file.Fill(12);
    file.U32(1);
    file.U8(static_cast<uint8_t>(frames));
    const auto point = [&](float x, float y, float z)
    {
        file.F32(x);
        file.F32(y);
        file.F32(z);
    };
    for (int i = 0; i < frames; i++)
        point(static_cast<float>(i) + 2, 1, 0);
    // Roots at 0, 1, 4 and so on give unequal steps, so a mix-up of two frames shows in the
    // result.
    for (int i = 0; i < frames; i++)
        point(static_cast<float>(i * i), 1, 0);
    point(1, 0, 0);
    point(20, 0, 0);
    return file.TakeData();
}

std::vector<float> RootX(const AnimationDescriptor& animation)
{
    std::vector<float> motion;
    for (const AnimationFrame& frame : animation.frames)
        motion.push_back(frame.rootMotion.x);
    return motion;
}
} // namespace

TEST(MeshFile, SpreadsFacesOverTheirPartOfTheTexture)
{
    // With a texture 256 wide, u = 0.5 becomes 0.5 * 128 = 64 in the left half, 128 + 64 = 192 in
    // the right half and 128 over the whole.
    const struct
    {
        uint32_t mapping;
        std::array<int32_t, 3> u;
    } cases[] = {{MAPPING_LEFT_HALF, {64, 0, 128}}, {MAPPING_RIGHT_HALF, {192, 128, 256}},
        {MAPPING_WHOLE, {128, 0, 256}}};
    for (const auto& expected : cases)
    {
        const auto mesh =
            ParseWhyFile(OneFace({{0, 1, 2}, {0, 0.5f, 1}, {0, 1, 0}, expected.mapping}), "a.why", 256, 128);
        ASSERT_TRUE(mesh);
        // The file's corners run the other way round.
        EXPECT_EQ(mesh->faces[0].u, expected.u);
        EXPECT_EQ(mesh->faces[0].v, (std::array<int32_t, 3>{128, 0, 0}));
        EXPECT_EQ(mesh->faces[0].corners, (std::array<uint32_t, 3>{1, 0, 2}));
    }
}

TEST(MeshFile, TellsWhichFacesAFlashLights)
{
    // The second case is the first triangle with its winding reversed, which is enough to light
    // it; the third has no area and counts as lit.
    const std::array<uint32_t, 3> cases[] = {{0, 1, 2}, {0, 2, 1}, {0, 0, 0}};
    std::vector<bool> lit;
    for (const auto& corners : cases)
        lit.push_back(ParseWhyFile(OneFace({corners}), "a.why", 8, 8)->faces[0].lit);
    EXPECT_THAT(lit, testing::ElementsAre(false, true, true));
}

TEST(MeshFile, RefusesCornersWithoutAVertexAndMissingEnds)
{
    EXPECT_FALSE(ParseWhyFile(OneFace({{0, 1, 3}}), "a.why", 8, 8));
    std::vector<uint8_t> gun = OneFace({{0, 1, 2}});
    gun.pop_back();
    EXPECT_FALSE(ParseWhyFile(gun, "a.why", 8, 8));
    EXPECT_TRUE(ReadMeshFile(gun)); // guns do without the last byte
}

TEST(AnimationFile, KeepsWhatWasWritten)
{
    const AnimationDescriptor walk = BoxFigure::Walk();
    const std::vector<uint8_t> bytes = WriteAnimationFile(walk);
    const auto read = ParseAnmFile(bytes, {});
    ASSERT_TRUE(read);
    EXPECT_EQ(WriteAnimationFile(*read), bytes);

    // Files without shadows are read when nobody wants them.
    const std::span<const uint8_t> noShadows(bytes.data(), bytes.size() - walk.frames.size() * (4 + 2 * 24));
    // The span lacks the last 4 + 2 * 24 = 52 bytes per frame, which is an error unless the
    // options say so.
    EXPECT_FALSE(ParseAnmFile(noShadows, {}));
    AnimationOptions options;
    options.noShadows = true;
    EXPECT_TRUE(ParseAnmFile(noShadows, options));
}

TEST(AnimationFile, ConvertsTheSourceFormat)
{
    const auto forwards = Parse3daFile(Source(3), {});
    ASSERT_TRUE(forwards);
    // The first motion closes the loop from the last root: (20 - 1 - 4) * 9 = 135. The others are
    // steps from the root before, (1 - 0) * 9 and (4 - 1) * 9.
    EXPECT_THAT(RootX(*forwards), testing::ElementsAre((20 - 1 - 4) * 9, 9, 27));
    EXPECT_EQ(forwards->basePositions[0].x, (2 - 0 - 1) * 9);
    EXPECT_EQ(forwards->basePositions[0].y, -9);
    // Offsets count 1/256 units from the base position: the vertex lies at -9 in this frame and at
    // 9 in the base, so -18 * 256 = -4608.
    EXPECT_EQ(forwards->frames[2].offsets[0][0], (4 - 4 - 1) * 9 * 256 - 9 * 256);

    const auto backwards = Parse3daFile(Source(3), {.endReference = true, .verticalMotion = true});
    ASSERT_TRUE(backwards);
    // With the end as reference, frames after the first look ahead to the next root, and the last
    // wraps round to the first: (0 - 4) * 9 = -36.
    EXPECT_THAT(RootX(*backwards), testing::ElementsAre((20 - 1 - 0) * 9, 27, -36));
    EXPECT_EQ(backwards->frames[2].rootMotion.y, -9);
    EXPECT_EQ(backwards->basePositions[0].y, 0);

    const auto standing = Parse3daFile(Source(3), {.noRootMotion = true});
    EXPECT_THAT(RootX(*standing), testing::Each(0));

    const auto section = Parse3daSection(Source(3), {}, true);
    ASSERT_TRUE(section);
    // A section keeps the places of the roots, 0, 1 and 4 times 9, instead of the steps between
    // them.
    EXPECT_THAT(RootX(*section), testing::ElementsAre(0, 9, 36));
    EXPECT_FLOAT_EQ(section->basePositions[0].z, -18.8f * 9);

    EXPECT_FALSE(Parse3daFile(Source(0), {}));
}

TEST(ModelFiles, SurviveDamage)
{
    FuzzReader(WriteMeshFile(BoxFigure::Mesh()), 3000,
        [](const std::vector<uint8_t>& bytes)
        { ParseWhyFile(bytes, "Data\\Models\\TITAN arms.why", 64, 64); });
    FuzzReader(WriteAnimationFile(BoxFigure::Walk()), 3000,
        [](const std::vector<uint8_t>& bytes) { ParseAnmFile(bytes, {}); });
    FuzzReader(Source(5), 3000, [](const std::vector<uint8_t>& bytes) { Parse3daFile(bytes, {}); });
}
