/*
 * Builds, poses and paints the beast. MakeLofts describes the body as rings tied to bones, and
 * PlaceBeast turns a pose into the axes of those bones. MakeBeastMesh joins the two in the default
 * pose and PoseBeast in a given one; both must use the same lofts for a kind, so that mesh and
 * motion agree. PaintBeast fills the skin patches that the lofts refer to, which makes the patch
 * constants the link between shape and texture.
 */
#include "BeastBody.h"

#include "Limbs.h"
#include "Noise.h"

#include <algorithm>

namespace
{

enum BeastBone : uint8_t
{
    TRUNK,
    SAC,
    SKULL,
    // Leg n has its thigh at LEGS + 2n and its shin right after it. MakeLofts and PlaceBeast both
    // count this way, so a new bone in a limb changes the steps in both.
    LEGS,            // four times thigh and shin
    ARMS = LEGS + 8, // twice upper arm, forearm and claw
    TAIL = ARMS + 6, // joints of the sting
    BEAST_BONES = TAIL + 5,
};

constexpr int TEXTURE_WIDTH = 256;
constexpr int TEXTURE_HEIGHT = 128;
// Left, top, width and height within the 256 by 128 texture. Patches in a row lie 4 pixels apart:
// the trunk ends at 96 and the sac begins at 100. They must not overlap, since each is painted on
// its own.
constexpr SkinPatch TRUNK_SKIN{4, 0, 92, 60};
constexpr SkinPatch SAC_SKIN{100, 0, 80, 60};
constexpr SkinPatch SKULL_SKIN{184, 0, 64, 44};
constexpr SkinPatch LEG_SKIN{4, 64, 60, 60};
constexpr SkinPatch ARM_SKIN{68, 64, 60, 60};
constexpr SkinPatch TAIL_SKIN{132, 64, 60, 60};

std::vector<Loft> MakeLofts(BeastKind kind)
{
    std::vector<Loft> lofts;
    lofts.push_back({8, false, TRUNK_SKIN,
        {{TRUNK, {0, 1.7f, -0.1f}, 0.5f, 0.4f}, {TRUNK, {0, 0.9f, 0.05f}, 0.95f, 0.7f},
            {TRUNK, {0, -0.2f, 0.1f}, 1.05f, 0.8f}, {TRUNK, {0, -1.1f, 0}, 0.6f, 0.5f}},
        true});
    // Whoever shoots carries it high and narrow, so that one tells him from behind, too.
    const bool isHigh = kind == BEAST_GUN;
    // Applied to the middle rings only. The second one of a gun beast is 1.15 * 0.55 = 0.63 wide
    // and 1.9 high, while the first and last keep their size, so the sac still joins the trunk.
    const float wide = isHigh ? 0.55f : 1, high = isHigh ? 1.9f : 1;
    lofts.push_back({8, false, SAC_SKIN,
        {{SAC, {0, 0.2f, 0}, 0.5f, 0.4f}, {SAC, {0, -0.7f, 0.3f * high}, 1.15f * wide, high},
            {SAC, {0, -1.7f, 0.45f * high}, 1.3f * wide, 1.1f * high},
            {SAC, {0, -2.7f, 0.3f * high}, 0.8f * wide, 0.7f * high}, {SAC, {0, -3.3f, 0.1f}, 0.2f, 0.2f}},
        true});
    lofts.push_back({7, false, SKULL_SKIN,
        {{SKULL, {0, 1.5f, -0.25f}, 0.3f, 0.18f}, {SKULL, {0, 0.9f, -0.05f}, 0.62f, 0.42f},
            {SKULL, {0, 0.1f, 0.1f}, 0.7f, 0.52f}, {SKULL, {0, -0.5f, 0}, 0.4f, 0.34f}}});
    for (int leg = 0; leg < 4; leg++)
    {
        const int thigh = LEGS + 2 * leg;
        const int shin = thigh + 1;
        // The flag is set for legs 0 and 2, which PlaceBeast puts on the left. The ring at the
        // knee names shin and thigh, as it belongs to both. The last ring lies at -3.2, the length
        // of SHIN in PlaceBeast, so the tip ends where the foot is set.
        lofts.push_back({5, leg % 2 == 0, LEG_SKIN,
            {{thigh, {0, 0.2f, 0}, 0.3f, 0.3f}, {thigh, {0, -1, 0}, 0.36f, 0.34f},
                {shin, {}, 0.27f, 0.3f, thigh}, {shin, {0, -1.2f, 0}, 0.22f, 0.24f},
                {shin, {0, -3.2f, 0}, 0.07f, 0.07f}}});
    }
    for (int arm = 0; arm < 2; arm++)
    {
        const int upper = ARMS + 3 * arm;
        const int lower = upper + 1;
        const int claw = upper + 2;
        const bool gun = kind == BEAST_GUN;
        // The beast with a sting has smaller claws: their tips lie at 1.8 * 0.7 = 1.26 instead of
        // 1.8.
        const float size = kind == BEAST_TAIL ? 0.7f : 1.0f;
        std::vector<Ring> rings = {{upper, {0, 0.1f, 0}, 0.26f, 0.26f}, {lower, {}, 0.26f, 0.28f, upper},
            {lower, {0, -0.9f, 0}, gun ? 0.3f : 0.26f, gun ? 0.3f : 0.3f}};
        // A gun ends in a wide, blunt ring, a claw narrows to a point that also bends forward.
        if (gun)
            rings.insert(
                rings.end(), {{claw, {0, -0.1f, 0}, 0.42f, 0.42f}, {claw, {0, -1.5f, 0}, 0.34f, 0.34f}});
        else
            rings.insert(rings.end(), {{claw, {0, -0.35f * size, 0}, 0.24f * size, 0.62f * size},
                                          {claw, {0, -1.8f * size, -0.5f * size}, 0.05f, 0.08f}});
        lofts.push_back({5, arm == 0, ARM_SKIN, rings});
    }
    if (kind == BEAST_TAIL)
        lofts.push_back({5, false, TAIL_SKIN,
            {{TAIL, {}, 0.5f, 0.5f}, {TAIL + 1, {}, 0.46f, 0.46f}, {TAIL + 2, {}, 0.4f, 0.4f},
                {TAIL + 3, {}, 0.5f, 0.5f}, {TAIL + 4, {}, 0.05f, 0.05f}}});
    return lofts;
}

std::array<Axes, BEAST_BONES> PlaceBeast(const BeastPose& pose)
{
    std::array<Axes, BEAST_BONES> bones;
    Axes whole = Axes{}.Turned(Turn{pose.yaw, 0, 0});
    whole.origin = {0, pose.lift, 0};
    // Sac and skull are placed from the trunk's own axes, before Lengthwise, and so follow each
    // turn of the body. Feet and claws are placed from the whole beast instead: they stay where
    // the pose puts them while the body sways, and only yaw and lift carry them along.
    Axes trunk = whole.Turned(pose.bodyTurn);
    trunk.origin = whole.At(pose.body);
    bones[TRUNK] = Lengthwise(trunk);
    Axes sac = trunk.Turned(Turn{0, 14, 0});
    sac.origin = trunk.At({0, 0.1f, -1});
    bones[SAC] = Lengthwise(sac);
    Axes skull = trunk.Turned(pose.headTurn);
    skull.origin = trunk.At({0, 0.1f, 1.9f});
    bones[SKULL] = Lengthwise(skull);

    constexpr float THIGH = 2.4f;
    constexpr float SHIN = 3.2f;
    for (int leg = 0; leg < 4; leg++)
    {
        // The same order as in BeastPose::feet: odd legs are on the right, the first two in front.
        const float out = leg % 2 ? 1.0f : -1.0f;
        const float ahead = leg < 2 ? 1.0f : -1.0f;
        // Reach finds the knee from hip and foot, and the last argument says which way it bends,
        // here up and outwards. In the default pose the front hip is about 3.7 from its foot, well
        // within 2.4 + 3.2 = 5.6, so the knees stay bent.
        const Limb limb = Reach(trunk.At({out * 0.7f, 0, ahead * 0.7f}), whole.At(pose.feet[leg]), THIGH,
            SHIN, whole.Way({out * 0.35f, 1, ahead * 0.15f}));
        bones[LEGS + 2 * leg] = limb.upper;
        bones[LEGS + 2 * leg + 1] = limb.lower;
    }
    for (int arm = 0; arm < 2; arm++)
    {
        const float out = arm ? 1.0f : -1.0f;
        const Limb limb = Reach(trunk.At({out * 0.7f, -0.1f, 1.4f}), whole.At(pose.claws[arm]), 1.5f, 1.3f,
            whole.Way({out, 0.5f, 0}));
        bones[ARMS + 3 * arm] = limb.upper;
        bones[ARMS + 3 * arm + 1] = limb.lower;
        Axes claw = limb.lower;
        claw.origin = limb.end;
        // The claw's rings run down from its origin, so an up that leans backwards makes the tip
        // point ahead. Leaning it breaks the right angles to the old axes; the next two steps
        // restore them by taking from forward its share along up and then deriving right.
        claw.up = Direction(Mix(limb.lower.up, whole.Way({out * 0.3f, 0.2f, -1}), 0.6f));
        claw.forward = Direction(claw.forward - claw.up * Dot(claw.forward, claw.up));
        claw.right = Cross(claw.up, claw.forward);
        bones[ARMS + 3 * arm + 2] = claw;
    }

    // The joints are placed for each kind, though only BEAST_TAIL has a loft that uses them. At a
    // sting of 0.5 the two bends are 68.5 and 30.
    BendTail(std::span(bones).subspan<TAIL>(), trunk, {0, 0.7f, -2.8f}, Mix(45, 92, pose.sting),
        Mix(26, 34, pose.sting));
    return bones;
}

} // namespace

BeastPose Mix(const BeastPose& a, const BeastPose& b, float share)
{
    // A field added to BeastPose has to be mixed here as well, or it falls back to its default
    // between key frames.
    BeastPose mixed;
    mixed.body = Mix(a.body, b.body, share);
    mixed.bodyTurn = Mix(a.bodyTurn, b.bodyTurn, share);
    mixed.headTurn = Mix(a.headTurn, b.headTurn, share);
    for (size_t i = 0; i < a.feet.size(); i++)
        mixed.feet[i] = Mix(a.feet[i], b.feet[i], share);
    for (size_t i = 0; i < a.claws.size(); i++)
        mixed.claws[i] = Mix(a.claws[i], b.claws[i], share);
    mixed.sting = Mix(a.sting, b.sting, share);
    mixed.yaw = Mix(a.yaw, b.yaw, share);
    mixed.lift = Mix(a.lift, b.lift, share);
    return mixed;
}

MeshFile MakeBeastMesh(BeastKind kind)
{
    return MakeLoftMesh(MakeLofts(kind), PlaceBeast({}), TEXTURE_WIDTH, TEXTURE_HEIGHT);
}

PosedBody PoseBeast(const BeastPose& pose, BeastKind kind)
{
    return PoseLofts(MakeLofts(kind), PlaceBeast(pose));
}

Picture PaintBeast(const Colour& back, const Colour& glow)
{
    Canvas canvas(TEXTURE_WIDTH, TEXTURE_HEIGHT);
    const Colour belly = Mix(back, {28, 22, 26}, 0.6f);
    canvas.Fill({120, 126, 120});
    const auto paint = [&](const SkinPatch& patch, auto colourOf)
    {
        for (int y = 0; y < patch.height; y++)
            for (int x = 0; x < patch.width; x++)
            {
                const float around = static_cast<float>(x) / static_cast<float>(patch.width - 1);
                const float down = static_cast<float>(y) / static_cast<float>(patch.height - 1);
                // 1 at both side edges of the patch and 0 in its middle, so the seam runs along
                // the back and the belly lies in the centre column.
                const float top = 0.5f + 0.5f * std::cos(around * 360 * RADIANS); // patches begin on the back
                const Colour colour = colourOf(top, down);
                const float grain = 0.8f + 0.4f * CloudNoise(static_cast<float>(x) * 0.16f,
                                                      static_cast<float>(y) * 0.16f, 3, 5);
                canvas.BlendPixel(patch.left + x, patch.top + y,
                    {colour.red * grain, colour.green * grain, colour.blue * grain, 1});
            }
    };
    const auto shell = [&](float top, float down, float plates)
    {
        // Plates overlap like a crab's: bright at their front edge, dark behind it.
        const float edge = down * plates - std::floor(down * plates);
        const Colour lit = Mix(belly, back, std::min(top * 1.5f, 1.0f));
        return Mix(lit, {14, 12, 18}, 0.55f * std::max(edge - 0.55f, 0.0f) / 0.45f);
    };
    paint(TRUNK_SKIN, [&](float top, float down) { return shell(top, down, 4); });
    paint(SAC_SKIN,
        [&](float top, float down)
        {
            // The sine, in radians, peaks at down = 0.10, 0.52 and 0.94, which makes three glowing
            // spots. They stay on the back, as top must exceed 0.62 too.
            const float spot = std::sin(down * 15) * top;
            return spot > 0.62f ? glow : Mix(shell(top, down, 5), glow, 0.18f * top);
        });
    // Both eyes come from one condition, since top passes through 0.4 to 0.72 once on each side of
    // the head.
    paint(SKULL_SKIN, [&](float top, float down)
        { return top > 0.4f && top < 0.72f && down > 0.28f && down < 0.46f ? glow : shell(top, down, 2); });
    paint(LEG_SKIN,
        [&](float top, float down) {
            // Top starts at 0.35 here, so the underside of a leg never takes the full belly
            // colour. The last fifth is pale, like horn.
            return Mix(shell(0.35f + 0.65f * top, down, 4), {226, 206, 168}, down > 0.8f ? 0.7f : 0.1f);
        });
    paint(ARM_SKIN,
        [&](float top, float down) {
            return Mix(shell(0.4f + 0.6f * top, down, 3), {236, 214, 174}, down > 0.7f ? 0.8f : 0.15f);
        });
    paint(TAIL_SKIN, [&](float top, float down)
        { return down > 0.72f ? Mix(glow, back, 0.3f) : shell(0.3f + 0.7f * top, down, 5); });
    return canvas.ToPicture();
}
