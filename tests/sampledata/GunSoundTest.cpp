/*
 * Checks by calculation that the guns can be told apart by ear. The sounds of one shot are read
 * from the sound archive and mixed into one bang, which is then laid into two seconds of fire at
 * the turns when the gun goes off. Four measures are taken from this, and each pair of guns has to
 * lie far enough apart in them. The bang turns come from the gunfire scripts the mission uses, or
 * from even spacing for guns without one.
 */
#include "devices/SoundEffectTable.h"
#include "devices/WaveFile.h"
#include "mission/squad/GunfireScripts.h"
#include "services/SoundArchive.h"
#include "support/HeadlessPlatform.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>
#include <numeric>
#include <string>
#include <vector>

namespace
{

// Samples in one turn, at 22050 a second and twenty turns a second. Whole division gives 1102, so
// forty turns hold 44080 samples, a little under two seconds.
constexpr size_t TURN = 22050 / 20;

struct Gun
{
    const char* name;
    std::vector<SoundEffectId> sounds; // of one shot
    int heldClass;                     // of those that fire by a script; 0: one bang every so many turns
    int shots;                         // in two seconds
};

// What an ear tells guns apart by.
struct Character
{
    double rate;       // bangs in a second
    double length;     // seconds until nearly all of a bang is over
    double loudness;   // in decibels, over two seconds of fire
    double brightness; // in Hz
};

// Gives the turns in which the gun goes off, counted from 0.
std::vector<size_t> FindBangs(const Gun& gun)
{
    std::vector<size_t> bangs;
    if (gun.heldClass == 0)
    {
        // Two shots fall on turns 0 and 20, three on 0, 13 and 26.
        for (int shot = 0; shot < gun.shots; shot++)
            bangs.push_back(static_cast<size_t>(shot) * 40 / static_cast<size_t>(gun.shots));
        return bangs;
    }
    constexpr uint8_t SOUND = 0x86;
    const FrameScript script = GetGunfireScript(gun.heldClass, gun.shots);
    size_t turn = 0;
    // Reading starts behind the first four bytes. A byte below 0x80 takes one turn, and other
    // codes take none. The byte after SOUND belongs to it and is skipped, or it could be counted
    // as a turn: 5, 0x86, 17, 6 gives one bang at turn 1.
    for (size_t i = 4; i < script.size(); i++)
        if (script[i] == SOUND)
        {
            bangs.push_back(turn);
            i++;
        }
        else if (script[i] < 0x80)
            turn++;
    return bangs;
}

double Energy(const std::vector<double>& sound)
{
    return std::inner_product(sound.begin(), sound.end(), sound.begin(), 0.0);
}

Character Listen(const std::vector<double>& bang, const Gun& gun)
{
    const std::vector<size_t> bangs = FindBangs(gun);
    std::vector<double> fire(40 * TURN);
    // Bangs that overlap add up, and what would ring on past the end is cut off.
    for (const size_t turn : bangs)
        for (size_t i = 0; i < bang.size() && turn * TURN + i < fire.size(); i++)
            fire[turn * TURN + i] += bang[i];

    const double all = Energy(bang);
    double heard = 0;
    size_t length = 0;
    // The length ends where 98 percent of the energy has been heard, so a faint tail hardly
    // counts.
    while (length < bang.size() && heard < 0.98 * all)
    {
        heard += bang[length] * bang[length];
        length++;
    }
    // For a pure tone the differences between neighbouring samples grow with its pitch. Their
    // strength relative to the sound, times 22050 / 2 pi, gives back roughly its frequency.
    std::vector<double> slopes(fire.size());
    std::adjacent_difference(fire.begin(), fire.end(), slopes.begin());
    const double energy = Energy(fire);
    return {static_cast<double>(bangs.size()) / 2, static_cast<double>(length) / 22050,
        10 * std::log10(energy / static_cast<double>(fire.size())),
        std::sqrt(Energy(slopes) / energy) * 22050 / (2 * std::numbers::pi)};
}

} // namespace

class GunSounds : public HeadlessPlatform
{
};

// An octave, a doubled rate or length, and six decibels count alike.
static double Difference(const Character& a, const Character& b)
{
    // Twice the rate alone gives 1, and twice the rate with twice the length gives 1.41, still
    // short of the 1.5 asked for below.
    return std::hypot(std::log2(a.rate / b.rate), std::log2(a.length / b.length),
        std::hypot((a.loudness - b.loudness) / 6, std::log2(a.brightness / b.brightness)));
}

TEST_F(GunSounds, TellEachGunFromTheOthers)
{
    const Gun guns[] = {{"silenced pistol", {288}, 1, 3}, {"machine pistol", {81}, 4, 8},
        {"shotgun", {80}, 0, 2}, {"rifle", {5}, 2, 3}, {"machine gun", {83}, 3, 10},
        {"silenced long rifle", {288, 17}, 9, 1}, {"grenade launcher", {206}, 0, 1},
        {"rocket launcher", {82}, 0, 1}, {"flame thrower", {216}, 11, 1}, {"minigun", {218}, 5, 20}};
    LinkSampleData();
    const CAwfArchive archive("data/sfx/soundfx.awf");
    std::vector<Character> heard;
    for (const Gun& gun : guns)
    {
        std::vector<double> bang;
        for (const SoundEffectId id : gun.sounds)
        {
            const std::string file = SOUND_EFFECT_FILES[static_cast<size_t>(id)];
            // Names that begin with "../" lie directly in data/sfx, the others in its Outdoor
            // folder.
            const DataStreamPtr stream = archive.OpenEntryStream(
                "data/sfx/" + (file.starts_with("../") ? file.substr(3) : "Outdoor/" + file));
            ASSERT_TRUE(stream) << file;
            const auto sound = ReadWaveAsEffect(stream->Bytes());
            ASSERT_TRUE(sound) << file;
            // The bang grows to its longest sound before the mixing, which writes into it in place
            // from the first sample on.
            bang.resize(std::max(bang.size(), sound->samples.size()));
            std::transform(sound->samples.begin(), sound->samples.end(), bang.begin(), bang.begin(),
                std::plus<double>());
        }
        heard.push_back(Listen(bang, gun));
        // Each new gun is compared with those before it, so ten guns make 45 pairs.
        for (size_t i = 0; i + 1 < heard.size(); i++)
            EXPECT_GT(Difference(heard[i], heard.back()), 1.5) << guns[i].name << " and " << gun.name;
    }
}
