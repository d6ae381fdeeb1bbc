/*
 * Turns the number of a soldier's animation into its flags and the path of its file. A caller
 * first reduces the weapon in hand to a hold with GetAnimationHold, then passes that hold to
 * GetAnimationFile, which takes the name and the flags from the big table and the folder and
 * suffix from the small one. Both tables are constant, so no call depends on an earlier one.
 */
#include "mission/squad/AnimationTable.h"

#include "mission/squad/AnimationLetters.h"
#include "mission/squad/SoldierRecord.h"

#include <array>

namespace
{

using namespace AnimationLetters;

// A row's place is its number: PlayerAnimation and the ranges of CAnimationCache::LoadCommon count
// on it, so a row put in the middle would shift every number behind it. A row too many does not
// compile, but one too few leaves a last entry with a null name, from which no path can be built.
// The same name may stand in several rows with other flags: 9 and 39 are both "crouch", but 9 is
// read from the files for empty hands whatever is held, while 39 follows the hold.
constexpr std::array<AnimationInfo, PLAYER_ANIMATIONS> ANIMATIONS = {{
    /*   0 */ {"walk", M},
    /*   1 */ {"static"},
    /*   2 */ {"staticcrouch"},
    /*   3 */ {"walk_fs", M},
    /*   4 */ {"run", M},
    /*   5 */ {"jogg", M},
    /*   6 */ {"walkrun", M},
    /*   7 */ {"runwalk", M},
    /*   8 */ {"sling", R | M},
    /*   9 */ {"crouch", N | R},
    /*  10 */ {"pickup", N},
    /*  11 */ {"pickup", N},
    /*  12 */ {"pickup", N},
    /*  13 */ {"search", N},
    /*  14 */ {"pickup", N},
    /*  15 */ {"startsearchstanding", N},
    /*  16 */ {"searchstanding", N},
    /*  17 */ {"searchstanding", N},
    /*  18 */ {"finishsearchstanding", N | E},
    /*  19 */ {"sling2", R | E | M},
    /*  20 */ {"crouch2", N | R | E},
    /*  21 */ {"creep_fs", M},
    /*  22 */ {"creep", M},
    /*  23 */ {"toupstairz", V | M},
    /*  24 */ {"upstairz", V | M},
    /*  25 */ {"fromupstairz", V | M},
    /*  26 */ {"todownstairz", V | M},
    /*  27 */ {"downstairz", V | M},
    /*  28 */ {"fromdownstairz", V | M},
    /*  29 */ {"gunup_for", R},
    /*  30 */ {"lower_pistol_run", M},
    /*  31 */ {"firepisst", F | P},
    /*  32 */ {"gunup_back", R | E},
    /*  33 */ {"firerifst", F | P},
    /*  34 */ {"damstat"},
    /*  35 */ {"turn-90", N | R | E | M},
    /*  36 */ {"turn90", N | R | M},
    /*  37 */ {"stairzscanup"},
    /*  38 */ {"stairzscandown"},
    /*  39 */ {"crouch", R},
    /*  40 */ {"crouch2", R | E},
    /*  41 */ {"crouch_firepisst", F | P},
    /*  42 */ {"crouch_firerifst", F | P},
    /*  43 */ {"walkjump", M},
    /*  44 */ {"runjump", M},
    /*  45 */ {"walk_backward", E | M},
    /*  46 */ {"switch"},
    /*  47 */ {"toladderup", N | V | M},
    /*  48 */ {"ladderup", N | V | M},
    /*  49 */ {"offladderup", N | V | M},
    /*  50 */ {"offladderdown", N | E | V | M},
    /*  51 */ {"ladderdown", N | E | V | M},
    /*  52 */ {"toladderdown", N | E | V | M},
    /*  53 */ {"static", M | P},
    /*  54 */ {"turn-180", N | E | M},
    /*  55 */ {"turn180", N | M},
    /*  56 */ {"firepisst", F | P},
    /*  57 */ {"firerifst", F | P},
    /*  58 */ {"deth_forward"},
    /*  59 */ {"deth_forward"},
    /*  60 */ {"damfly", M},
    /*  61 */ {"flipup", M},
    /*  62 */ {"firepisup", F | P},
    /*  63 */ {"firerifup", F | P},
    /*  64 */ {"firepisdn", F | P},
    /*  65 */ {"firerifdn", F | P},
    /*  66 */ {"gunupwards_for", R},
    /*  67 */ {"gundownwards_for", R},
    /*  68 */ {"gunupwards_back", R | E},
    /*  69 */ {"gundownwards_back", R | E},
    /*  70 */ {"gunupwards_for", R},
    /*  71 */ {"gundownwards_for", R},
    /*  72 */ {"gunupwards_back", R | E},
    /*  73 */ {"gundownwards_back", R | E},
    /*  74 */ {"firepisdn", F | P},
    /*  75 */ {"firerifdn", F | P},
    /*  76 */ {"firepisup", F | P},
    /*  77 */ {"firerifup", F | P},
    /*  78 */ {"runupstairz", V | M},
    /*  79 */ {"runupstairz", V | M},
    /*  80 */ {"runupstairz", V | M},
    /*  81 */ {"runupstairz", V | M},
    /*  82 */ {"rundownstairz", V | M},
    /*  83 */ {"rundownstairz", V | M},
    /*  84 */ {"rundownstairz", V | M},
    /*  85 */ {"rundownstairz", V | M},
    /*  86 */ {"tolay", M},
    /*  87 */ {"crawl", M},
    /*  88 */ {"laygunup", R},
    /*  89 */ {"laygundown", R | E},
    /*  90 */ {"layfirerif", F | P},
    /*  91 */ {"layfirerif", F | P},
    /*  92 */ {"fromlay", M},
    /*  93 */ {"sidestep_left", R | M},
    /*  94 */ {"sidestep_right", R | E | M},
    /*  95 */ {"backstep", M},
    /*  96 */ {"backstep_back", E | M},
    /*  97 */ {"crawl_back", E | M},
    /*  98 */ {"layturn-11", R},
    /*  99 */ {"layturn+11", R | E},
    /* 100 */ {"throw"},
    /* 101 */ {"throwcrouch"},
    /* 102 */ {"LAYROLL_BACK", R | E | M},
    /* 103 */ {"LAYROLL_FOR", R | M},
    /* 104 */ {"staticlaystill", M},
    /* 105 */ {"staticlaystill", M},
    /* 106 */ {"staticlay", R},
    /* 107 */ {"crouch_deth"},
    /* 108 */ {"crouch_deth"},
    /* 109 */ {"dethlay"},
    /* 110 */ {"dethlay"},
    /* 111 */ {"layfirepis", F | P},
    /* 112 */ {"layfirepis", F | P},
    /* 113 */ {"staticlay", R},
    /* 114 */ {"crouch_firepisst", F | P},
    /* 115 */ {"crouch_firerifst", F | P},
    /* 116 */ {"staticcrouch"},
    /* 117 */ {"cockgun"},
    /* 118 */ {"cockgun"},
    /* 119 */ {"crouchcockgun"},
    /* 120 */ {"crouchcockgun"},
    /* 121 */ {"laycockgun"},
    /* 122 */ {"laycockgun"},
    /* 123 */ {"fireshotst", F | P},
    /* 124 */ {"fireshotst", F | P},
    /* 125 */ {"fireshotup", F | P},
    /* 126 */ {"fireshotup", F | P},
    /* 127 */ {"fireshotdn", F | P},
    /* 128 */ {"fireshotdn", F | P},
    /* 129 */ {"crouch_fireshotst", F | P},
    /* 130 */ {"crouch_fireshotst", F | P},
    /* 131 */ {"layfireshot", F | P},
    /* 132 */ {"layfireshot", F | P},
    /* 133 */ {"firerockst", P},
    /* 134 */ {"firerockst", F | P},
    /* 135 */ {"firerockup", P},
    /* 136 */ {"firerockup", F | P},
    /* 137 */ {"firerockdn", P},
    /* 138 */ {"firerockdn", F | P},
    /* 139 */ {"crouch_firerockst", P},
    /* 140 */ {"crouch_firerockst", F | P},
    /* 141 */ {"firemgst", F | P},
    /* 142 */ {"firemgst", F | P},
    /* 143 */ {"firemgup", F | P},
    /* 144 */ {"firemgup", F | P},
    /* 145 */ {"firemgdn", F | P},
    /* 146 */ {"firemgdn", F | P},
    /* 147 */ {"crouch_firemgst", F | P},
    /* 148 */ {"crouch_firemgst", F | P},
    /* 149 */ {"layfiremg", F | P},
    /* 150 */ {"layfiremg", F | P},
    /* 151 */ {"fireuzist", F | P},
    /* 152 */ {"fireuzist", F | P},
    /* 153 */ {"fireuziup", F | P},
    /* 154 */ {"fireuziup", F | P},
    /* 155 */ {"fireuzidn", F | P},
    /* 156 */ {"fireuzidn", F | P},
    /* 157 */ {"crouch_fireuzist", F | P},
    /* 158 */ {"crouch_fireuzist", F},
    /* 159 */ {"layfireuzi", F | P},
    /* 160 */ {"layfireuzi", F | P},
    /* 161 */ {"rollright", M},
    /* 162 */ {"rollleft", M},
    /* 163 */ {"staticbob"},
    /* 164 */ {"backflip", M},
    /* 165 */ {"fflip", M},
    /* 166 */ {"froll", M},
    /* 167 */ {"rollop", M},
    /* 168 */ {"hopleft", M},
    /* 169 */ {"hopright", M},
    /* 170 */ {"pickup", N},
    /* 171 */ {"pickup", N},
    /* 172 */ {"confuse_red", N | M},
    /* 173 */ {"control_blue", N | M},
    /* 174 */ {"control_purp", N | M},
    /* 175 */ {"control_red", N | M},
    /* 176 */ {"displace_blue", N | M},
    /* 177 */ {"displace_purp", N | M},
    /* 178 */ {"displace_red", N | M},
    /* 179 */ {"consume_blue", N | M},
    /* 180 */ {"consume_purp", N | M},
    /* 181 */ {"consume_red", N | M},
    /* 182 */ {"assult_blue", N | M},
    /* 183 */ {"assult_purp", N | M},
    /* 184 */ {"assult_reda", N | M},
    /* 185 */ {"crouch_damage", M},
    /* 186 */ {"kneelflyback", M},
    /* 187 */ {"static"},
    /* 188 */ {"static"},
}};

// The folder carries its own slash and the suffix its own underscore, because the path is put
// together without any separators.
struct HoldFiles
{
    const char* folder;
    const char* suffix;
};
// In the order of AnimationHold, whose values serve as the index: HOLD_PISTOL is 1 and finds
// "pistol/" with "_1". A new hold needs its row at the same place.
constexpr std::array<HoldFiles, 3> HOLDS = {{{"nohands/", "_0"}, {"pistol/", "_1"}, {"rifle/", "_r"}}};

} // namespace

// The reference points into the constant table and stays good as long as the program runs. A
// number outside 0 to 188 makes at() throw std::out_of_range; a negative one does too, since it
// turns into a huge index.
const AnimationInfo& GetAnimationInfo(int animation)
{
    return ANIMATIONS.at(animation);
}

// Something to throw counts as empty hands, and the plasma gun is held like a pistol. A weapon
// class without a case of its own gets the rifle's hold, so a new kind of short gun must be added
// here.
AnimationHold GetAnimationHold(int heldWeaponClass)
{
    switch (heldWeaponClass)
    {
    case HELD_NOTHING:
    case HELD_THROWABLE:
        return HOLD_NOTHING;
    case HELD_PISTOL:
    case HELD_MACHINE_PISTOL:
    case HELD_PLASMA_GUN:
        return HOLD_PISTOL;
    default:
        return HOLD_RIFLE;
    }
}

std::string GetAnimationFile(int animation, bool female, AnimationHold hold)
{
    const AnimationInfo& info = GetAnimationInfo(animation);
    // The unarmed flag outweighs the hold that was passed in, so rows with N lead to "nohands/"
    // even while the soldier has a rifle.
    const HoldFiles& files = HOLDS[info.Has(ANIMATION_UNARMED) ? HOLD_NOTHING : hold];
    // Women's files lie in the same folder and differ only by "_f_". Animation 8 has R, so a man
    // with a pistol gets Data/Animations/Male Human/pistol/r_m_sling_1.3da; animation 0 has not,
    // so a woman with a rifle gets Data/Animations/Male Human/rifle/_f_walk_r.3da. The std::string
    // in front is needed, as two plain character pointers cannot be added.
    return std::string("Data/Animations/Male Human/") + files.folder +
           (info.Has(ANIMATION_R_NAME) ? "r" : "") + (female ? "_f_" : "_m_") + info.name + files.suffix +
           ".3da";
}
