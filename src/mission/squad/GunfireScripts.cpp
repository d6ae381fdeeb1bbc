/*
 * Builds the byte scripts that play a burst of gunfire, and hands out the one that fits a weapon
 * and a number of shots. Most guns are described by the bytes of one shot and a range of rest
 * frames, from which MakeBurst makes a script for each length of burst; two further scripts are
 * fixed and ignore the number of shots. All are made at the first request and kept in one table.
 */
#include "mission/squad/GunfireScripts.h"

#include "mission/squad/SoldierRecord.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace
{

using Script = std::vector<uint8_t>;

// SOUND takes the byte behind it as its number, even one as high as 0xDA. Plain small bytes are
// frames.
constexpr uint8_t SOUND = 0x86;
constexpr uint8_t END = 0x92;
constexpr uint8_t SHOT = 0x9D;
constexpr uint8_t FLASH_ON = 0x9E;
constexpr uint8_t FLASH_OFF = 0x9F;
constexpr std::array<uint8_t, 4> START = {0x80, 0, 0x90, 0}; // no delay, and the first frame

// One shot, and how the gun comes to rest behind it.
struct Gun
{
    std::vector<uint8_t> shot;
    std::vector<uint8_t> quickShot; // in bursts of more than ten
    uint8_t firstRestFrame = 0;
    uint8_t lastRestFrame = 0;
};

void Append(Script& script, std::span<const uint8_t> bytes)
{
    script.insert(script.end(), bytes.begin(), bytes.end());
}

// Every shot more makes a burst five bytes longer, and the rests between the shots shorter. The longest burst
// has no time left for a last shot of its own.
Script MakeBurst(const Gun& gun, int shots)
{
    // Counts START and END too. A rifle's single shot has 4 + 7 + 37 rests + 1 = 49 bytes.
    constexpr size_t ONE_SHOT_LENGTH = 49;
    constexpr int QUICK = 11;
    // The shorter shot keeps `rests` from dropping below zero, where it would wrap round: 14 shots
    // of seven bytes would use 116 bytes of 114.
    const auto& shot = shots < QUICK ? gun.shot : gun.quickShot;
    const size_t groups = std::min(shots, LONGEST_BURST - 1);
    // The extra byte of each group is the frame 0 before it or, for one of them, END.
    const size_t used = START.size() + groups * (shot.size() + 1);
    const size_t rests = shots == LONGEST_BURST ? 0 : ONE_SHOT_LENGTH + 5 * (groups - 1) - used;

    Script script(START.begin(), START.end());
    for (size_t group = 0; group < groups; group++)
    {
        if (group > 0)
            script.push_back(0);
        Append(script, shot);
        // What can't be divided goes to the first groups: a rifle's three shots leave 31 rests,
        // shared out as 11, 10 and 10.
        const size_t frames = rests / groups + (group < rests % groups ? 1 : 0);
        // The rest frames run up to the last one, which is then held: 2, 3, 4, 5, 5 for the
        // pistol.
        for (size_t i = 0; i < frames; i++)
            script.push_back(
                static_cast<uint8_t>(std::min<size_t>(gun.firstRestFrame + i, gun.lastRestFrame)));
    }
    script.push_back(END);
    return script;
}

std::vector<Script> MakeBursts(const Gun& gun)
{
    std::vector<Script> bursts;
    for (int shots = 1; shots <= LONGEST_BURST; shots++)
        bursts.push_back(MakeBurst(gun, shots));
    return bursts;
}

Gun RepeatingGun(uint8_t sound, uint8_t firstRestFrame, uint8_t lastRestFrame)
{
    return {{SHOT, 1, SOUND, sound, FLASH_ON, 2, FLASH_OFF}, {SHOT, SOUND, sound, FLASH_ON, 1, FLASH_OFF},
        firstRestFrame, lastRestFrame};
}

// The flash never goes out in between.
Script MakeContinuousFire()
{
    constexpr int SHOTS = 38;
    Script script(START.begin(), START.end());
    for (int shot = 1; shot <= SHOTS; shot++)
        Append(script, std::array<uint8_t, 5>{SHOT, SOUND, 0xDA, FLASH_ON, static_cast<uint8_t>(shot % 3)});
    script.push_back(END);
    return script;
}

Script MakeNineShots()
{
    constexpr int SHOTS = 9;
    constexpr size_t LAST_REST = 21;
    Script script(START.begin(), START.end());
    for (int shot = 1; shot <= SHOTS; shot++)
    {
        Append(script, std::array<uint8_t, 3>{SHOT, SOUND, 0xD8});
        script.insert(script.end(), shot < SHOTS ? 2 : LAST_REST, 0);
    }
    script.push_back(END);
    return script;
}

struct GunfireScripts
{
    // The pistol's shot has only six bytes, so it serves for quick bursts as well.
    std::vector<Script> pistol = MakeBursts(
        {{SOUND, 4, FLASH_ON, SHOT, 1, FLASH_OFF}, {SOUND, 4, FLASH_ON, SHOT, 1, FLASH_OFF}, 2, 5});
    std::vector<Script> rifle = MakeBursts(RepeatingGun(5, 3, 5));
    std::vector<Script> machineGun = MakeBursts(RepeatingGun(0x53, 2, 2));
    std::vector<Script> machinePistol = MakeBursts(RepeatingGun(0x51, 2, 2));
    Script continuous = MakeContinuousFire();
    Script nineShots = MakeNineShots();
};

} // namespace

FrameScript GetGunfireScript(int heldWeaponClass, int shots)
{
    static const GunfireScripts SCRIPTS;
    // Zero or less counts as one shot and anything above the longest burst as that one, so the
    // index always fits.
    const size_t burst = std::clamp(shots, 1, LONGEST_BURST) - 1;
    switch (heldWeaponClass)
    {
    case HELD_PISTOL:
    case HELD_PLASMA_GUN:
        return SCRIPTS.pistol[burst];
    case HELD_RIFLE:
    case HELD_LONG_RIFLE:
        return SCRIPTS.rifle[burst];
    case HELD_MACHINE_GUN:
        return SCRIPTS.machineGun[burst];
    case HELD_MACHINE_PISTOL:
        return SCRIPTS.machinePistol[burst];
    case HELD_MINIGUN:
        return SCRIPTS.continuous;
    case HELD_FLAMES:
    case HELD_EMBER_GUN:
        return SCRIPTS.nineShots;
    default:
        return {};
    }
}
