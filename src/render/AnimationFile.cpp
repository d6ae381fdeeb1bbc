/*
 * Reads model animations from two layouts into an AnimationDescriptor: a first frame of full
 * positions and, for each frame, packed offsets from it. ParseAnmFile finds the data almost in
 * that form, while both ".3da" readers go through Read3da and let MakeAnimation work out offsets
 * and boxes. They differ in the root: Parse3daFile takes it out of the vertices and turns it into
 * steps, Parse3daSection passes it on as read. Damaged input gives nullopt, and sizes are checked
 * before memory is taken for them.
 */
#include "render/AnimationFile.h"

#include "render/MeshFile.h"
#include "services/ByteReader.h"

#include <algorithm>
#include <cmath>

namespace
{
// Root motion moves units, so nothing beyond any model's size gets in.
bool IsSane(const WorldPoint& point)
{
    // Infinity and NaN fail as well, since a comparison with NaN is false.
    constexpr float LIMIT = 1e5f;
    return std::abs(point.x) < LIMIT && std::abs(point.y) < LIMIT && std::abs(point.z) < LIMIT;
}

struct PointReader : ByteReader
{
    using ByteReader::ByteReader;

    WorldPoint Point()
    {
        WorldPoint point;
        point.x = F32();
        point.y = F32();
        point.z = F32();
        sane = sane && IsSane(point);
        return point;
    }

    // Once false it stays false, so callers can read everything and check a single time at the
    // end.
    bool sane = true;
};

// A ".3da" with everything in the game's units.
struct SourceAnimation
{
    std::vector<std::vector<WorldPoint>> positions; // by frame
    std::vector<WorldPoint> roots;
    WorldPoint start;
    WorldPoint end;
};

std::optional<SourceAnimation> Read3da(
    std::span<const uint8_t> bytes, bool verticalMotion, const WorldPoint& origin)
{
    PointReader reader(bytes);
    reader.Skip(12);
    const uint32_t vertexCount = reader.U32();
    const uint8_t frameCount = reader.U8();
    // A point takes 12 bytes. Each frame has one for every vertex and one for its root, and the
    // start and end points follow: 100 vertices in 10 frames need 12 * (101 * 10 + 2) = 12144.
    // Checked before the vectors are made, so a damaged count can't ask for more than the file
    // could fill.
    if (!reader.Ok() || frameCount == 0 || vertexCount == 0 || vertexCount > MAX_ANIMATION_VERTICES ||
        reader.Left() < size_t{12} * ((vertexCount + 1) * frameCount + 2))
        return std::nullopt;

    // Moves the point by the origin while still in the file's units, then scales it. Only the
    // height's factor varies: negative for vertices, which turns their axis over, positive or 0
    // for the root.
    const auto point = [&](float scaleY)
    {
        const WorldPoint read = reader.Point();
        return WorldPoint{(read.x - origin.x) * MODEL_FILE_UNIT, (read.y - origin.y) * scaleY,
            (read.z - origin.z) * MODEL_FILE_UNIT};
    };
    SourceAnimation source;
    source.positions.assign(frameCount, std::vector<WorldPoint>(vertexCount));
    for (std::vector<WorldPoint>& frame : source.positions)
        for (WorldPoint& position : frame)
            position = point(-MODEL_FILE_UNIT);
    // Without vertical motion the roots, the start and the end lose their height, and Parse3daFile
    // then has none to take out of the vertices.
    const float rootScale = verticalMotion ? MODEL_FILE_UNIT : 0;
    source.roots.resize(frameCount);
    for (WorldPoint& root : source.roots)
        root = point(rootScale);
    source.start = point(rootScale);
    source.end = point(rootScale);
    // The length was checked above, so only strange values are left to catch.
    if (!reader.sane)
        return std::nullopt;
    return source;
}

// From where the root is in each frame to how far each frame moves it.
std::vector<WorldPoint> RootMotion(const SourceAnimation& source, bool endReference)
{
    // By default a frame holds the step from the one before it; with endReference, the step to the
    // one after it. The missing neighbour at either end counts as zero.
    const std::vector<WorldPoint>& at = source.roots;
    std::vector<WorldPoint> motion(at.size());
    const auto step = [](const WorldPoint& from, const WorldPoint& to) {
        return WorldPoint{to.x - from.x, to.y - from.y, to.z - from.z};
    };
    for (size_t i = 0; i < at.size(); i++)
    {
        if (endReference)
            motion[i] = step(at[i], i + 1 < at.size() ? at[i + 1] : WorldPoint{});
        else
            motion[i] = step(i > 0 ? at[i - 1] : WorldPoint{}, at[i]);
    }
    // The first frame closes the circle: it carries the model from the last frame to the next round.
    const WorldPoint& rest = endReference ? at.front() : at.back();
    // Replaces the first step so that a round adds up. By default, with roots at 0, 2 and 4, start
    // 0 and end 6, the later steps are 2 and 2, and the first becomes 6 - 0 - 4 = 2, together 6.
    // The height keeps its plain step.
    motion[0].x = source.end.x - source.start.x - rest.x;
    motion[0].z = source.end.z - source.start.z - rest.z;
    return motion;
}

void StopRoot(AnimationDescriptor& animation)
{
    for (AnimationFrame& frame : animation.frames)
        frame.rootMotion = {};
}

int16_t PackOffset(float offset)
{
    // Goes through 64 bits because converting a float directly to a 16-bit number it doesn't fit
    // is undefined. Fractions are cut off towards zero.
    return static_cast<int16_t>(static_cast<int64_t>(offset * ANIMATION_OFFSET_SCALE));
}
} // namespace

// Needs at least one frame, at least one vertex, and the same number of vertices in each frame;
// Read3da turns away files with a count of zero. Offsets are taken from the first frame and not
// from the previous one, so rounding doesn't add up over the frames. The first frame's own offsets
// are all zero.
AnimationDescriptor MakeAnimation(const std::vector<std::vector<WorldPoint>>& framePositions)
{
    AnimationDescriptor animation;
    animation.basePositions = framePositions.front();
    for (const std::vector<WorldPoint>& positions : framePositions)
    {
        AnimationFrame frame;
        // Starts at a vertex and not at zero, which would pull the origin into every box.
        frame.boxMaximum = frame.boxMinimum = positions.front();
        for (size_t i = 0; i < positions.size(); i++)
        {
            const WorldPoint& at = positions[i];
            const WorldPoint& base = animation.basePositions[i];
            frame.offsets.push_back(
                {PackOffset(at.x - base.x), PackOffset(at.y - base.y), PackOffset(at.z - base.z)});
            frame.boxMaximum = {std::max(frame.boxMaximum.x, at.x), std::max(frame.boxMaximum.y, at.y),
                std::max(frame.boxMaximum.z, at.z)};
            frame.boxMinimum = {std::min(frame.boxMinimum.x, at.x), std::min(frame.boxMinimum.y, at.y),
                std::min(frame.boxMinimum.z, at.z)};
        }
        animation.frames.push_back(std::move(frame));
    }
    return animation;
}

std::optional<AnimationDescriptor> ParseAnmFile(
    std::span<const uint8_t> bytes, const AnimationOptions& options)
{
    PointReader reader(bytes);
    const uint8_t frameCount = reader.U8();
    const uint32_t vertexCount = reader.U32();
    // Each frame has two box corners and a root motion, 36 bytes, and the start and end points
    // take 24. A vertex takes 12 bytes for its base position and 6 for each frame but the first:
    // with 3 frames that is 12 + 12 = 24 = 6 * (3 + 1). Shadows vary in length and are checked as
    // they are read.
    if (!reader.Ok() || frameCount == 0 || vertexCount == 0 || vertexCount > MAX_ANIMATION_VERTICES ||
        reader.Left() < size_t{36} * frameCount + 24 + size_t{6} * vertexCount * (frameCount + 1))
        return std::nullopt;

    AnimationDescriptor animation;
    animation.frames.resize(frameCount);
    for (AnimationFrame& frame : animation.frames)
    {
        frame.boxMaximum = reader.Point();
        frame.boxMinimum = reader.Point();
    }
    for (AnimationFrame& frame : animation.frames)
        frame.rootMotion = reader.Point();
    animation.startPoint = reader.Point();
    animation.endPoint = reader.Point();
    animation.basePositions.resize(vertexCount);
    for (WorldPoint& position : animation.basePositions)
        position = reader.Point();

    for (AnimationFrame& frame : animation.frames)
    {
        frame.offsets.resize(vertexCount);
        // The file has no offsets for the first frame, which is the base itself; it keeps the
        // zeros from resize.
        if (&frame == &animation.frames.front())
            continue;
        for (VertexOffset& offset : frame.offsets)
            for (int16_t& part : offset)
                part = reader.I16();
    }

    for (AnimationFrame& frame : animation.frames)
    {
        // Nothing is read after the shadows, so they can simply be left unread.
        if (options.noShadows)
            break;
        // Checked before resize, as a negative or huge count would ask for enormous memory.
        const int32_t count = reader.I32();
        if (!reader.Ok() || count < 0 || count > MAX_SHADOW_TRIANGLES)
            return std::nullopt;
        frame.shadow.resize(count);
        for (ShadowTriangle& triangle : frame.shadow)
            for (ShadowPoint& corner : triangle)
            {
                corner.x = reader.F32();
                corner.z = reader.F32();
                reader.sane = reader.sane && IsSane({corner.x, 0, corner.z});
            }
    }
    // Also catches a file that ends in the middle of its shadows.
    if (!reader.Ok() || !reader.sane)
        return std::nullopt;

    // The first frame's height from the file gives way to the option. StopRoot comes after this,
    // so without root motion the height offset is cleared too.
    WorldPoint& first = animation.frames.front().rootMotion;
    first.y = options.heightOffset;
    if (options.endReference)
        first.x = first.z = 0;
    if (options.noRootMotion)
        StopRoot(animation);
    return animation;
}

std::optional<AnimationDescriptor> Parse3daFile(
    std::span<const uint8_t> bytes, const AnimationOptions& options)
{
    std::optional<SourceAnimation> source = Read3da(bytes, options.verticalMotion, {});
    if (!source)
        return std::nullopt;

    // The point that the vertices are measured from, besides each frame's own root.
    const WorldPoint& reference = options.endReference ? source->end : source->start;
    for (size_t i = 0; i < source->positions.size(); i++)
        for (WorldPoint& position : source->positions[i])
        {
            const WorldPoint& root = source->roots[i];
            position.x = position.x - root.x - reference.x;
            // Adding the root here takes it out: Read3da turned the vertices' height over but not
            // the root's. Sideways both have the same sign, so there it is subtracted.
            position.y = position.y + root.y + options.heightOffset;
            position.z = position.z - root.z - reference.z;
        }

    AnimationDescriptor animation = MakeAnimation(source->positions);
    // The roots are already out of the vertices, so the model now stays in place.
    if (options.noRootMotion)
        return animation;
    const std::vector<WorldPoint> motion = RootMotion(*source, options.endReference);
    for (size_t i = 0; i < motion.size(); i++)
        animation.frames[i].rootMotion = motion[i];
    return animation;
}

std::optional<AnimationDescriptor> Parse3daSection(
    std::span<const uint8_t> bytes, const AnimationOptions& options, bool lowered)
{
    const WorldPoint origin = lowered ? WorldPoint{0, 4.15f, 18.8f} : WorldPoint{};
    std::optional<SourceAnimation> source = Read3da(bytes, options.verticalMotion, origin);
    if (!source)
        return std::nullopt;

    // The vertices keep their place from the file, with neither root nor reference taken out; the
    // start and end points are handed on instead.
    AnimationDescriptor animation = MakeAnimation(source->positions);
    animation.startPoint = source->start;
    animation.endPoint = source->end;
    // These are the root's positions as read, not steps between frames as in Parse3daFile.
    for (size_t i = 0; i < source->roots.size() && !options.noRootMotion; i++)
        animation.frames[i].rootMotion = source->roots[i];
    return animation;
}
