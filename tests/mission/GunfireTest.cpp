/*
 * Checks the animation scripts that make soldiers fire, byte by byte and without a mission. One
 * test compares length and number of shots for many bursts, the other how single shots begin.
 */
#include "mission/squad/GunfireScripts.h"
#include "render/FrameLists.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <vector>

namespace
{

// What to ask for, weapon class and shots, and what must come back: the script's length in bytes
// and how often the shot byte occurs in it.
struct Burst
{
    int weaponClass;
    int shots;
    size_t length;
    int fired;
};

} // namespace

// A burst lasts as long as its bytes, and every shot of it must leave the barrel.
TEST(Gunfire, EveryBurstHasItsShotsAndItsLength)
{
    constexpr uint8_t SHOT = 0x9D;
    std::vector<Burst> bursts = {
        {5, 1, 195, 38}, {11, 1, 69, 9}, {14, 1, 69, 9}, {1, 0, 49, 1}, {1, 21, 137, 19}};
    for (const int weaponClass : {1, 2, 3, 4, 9, 13})
    {
        // One shot takes 49 bytes and each further one 5 more, so 19 shots take 49 + 90 = 139.
        // Asking for 20 gives a script of 137 bytes that still fires 19.
        for (int shots = 1; shots < 20; shots++)
            bursts.push_back({weaponClass, shots, 49 + 5 * size_t(shots - 1), shots});
        bursts.push_back({weaponClass, 20, 137, 19});
    }
    for (const Burst& burst : bursts)
    {
        const FrameScript script = GetGunfireScript(burst.weaponClass, burst.shots);
        SCOPED_TRACE("class " + std::to_string(burst.weaponClass) + ", " + std::to_string(burst.shots));
        EXPECT_EQ(script.size(), burst.length);
        EXPECT_EQ(std::ranges::count(script, SHOT), burst.fired);
        EXPECT_TRUE(IsWholeAnimationScript(script));
    }
    // A class without a script gives an empty one, not some other gun's.
    EXPECT_TRUE(GetGunfireScript(6, 5).empty());
}

TEST(Gunfire, SingleShotsSoundLikeTheirGun)
{
    const auto begins = [](int weaponClass, std::vector<uint8_t> bytes)
    {
        const FrameScript script = GetGunfireScript(weaponClass, 1);
        // Just the beginning is compared. The script must be at least as long as the given bytes,
        // or first() has no valid result.
        EXPECT_TRUE(std::ranges::equal(script.first(bytes.size()), bytes)) << "class " << weaponClass;
    };
    begins(1, {0x80, 0, 0x90, 0, 0x86, 4, 0x9E, 0x9D, 1, 0x9F, 2, 3, 4, 5, 5});
    begins(2, {0x80, 0, 0x90, 0, 0x9D, 1, 0x86, 5, 0x9E, 2, 0x9F, 3, 4, 5, 5});
    begins(3, {0x80, 0, 0x90, 0, 0x9D, 1, 0x86, 0x53, 0x9E, 2, 0x9F, 2, 2});
    begins(4, {0x80, 0, 0x90, 0, 0x9D, 1, 0x86, 0x51, 0x9E, 2, 0x9F, 2, 2});
}
