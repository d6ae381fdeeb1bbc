/*
 * Turns appearance numbers into meshes, textures and animations, and works out what the members of
 * the roster wear. Numbers below 32 come from a fixed table; those above belong to places in the
 * roster and are put together from the member's sex and clothes. The first eight places have
 * textures of their own, while recruits have a uniform number that ClothesOf splits into a team
 * colour and a body. DrawUniform chooses that number, but leaves it to the caller to store it in
 * the campaign.
 */
#include "campaign/Looks.h"

#include "campaign/Campaign.h"
#include "campaign/Kits.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace
{

// The fields stand in the order of Appearance, with the texture as a view so that the table can be
// constexpr. A row's position is its appearance number, so moving or inserting one changes what
// the numbers after it show.
struct AppearanceRow
{
    std::string_view mesh;
    int textureWidth;
    int textureHeight;
    std::string_view animationPath;
    std::array<std::string_view, 4> animations;
    std::string_view texture;
    float scale;
    float angle;
};

constexpr std::string_view FAITHFUL = "Data/Animations/Faithful/_fm_";
constexpr std::string_view THINGS = "Data/Animations/Objects/";
constexpr std::string_view SATYR = "Data/Animations/Satyr/_satcom_";
// For things with a single animation: it fills all four slots, so none is left empty.
constexpr std::array<std::string_view, 4> Still(std::string_view name)
{
    return {name, name, name, name};
}

// clang-format off
constexpr AppearanceRow ROWS[] = {
    {"Male Human", 128, 64, FAITHFUL, {"static", "run", "static", "run"}, "faithful/faithleader", 1.5f, 30},
    {"Maya/Statue", 128, 128, "Data/Animations/Maya/", Still("Statue"), "Maya/Statue", 4, 30},
    {"objects/airsamp", 128, 128, THINGS, Still("airsamp"), "Objects/airsamp", 18, 30},
    {"objects/b_obj", 256, 256, THINGS, Still("b_obj"), "Objects/b_obj", 13, 30},
    {"objects/genrator", 256, 256, THINGS, Still("genrator"), "Objects/generator", 2, 30},
    {"objects/NRGCell", 512, 64, THINGS, Still("NRGCell"), "Objects/NRG_Cell", 16, 30},
    {"objects/satlink", 256, 256, THINGS, Still("satlink"), "Objects/sattexture", 2, 30},
    {"objects/broodeg1", 64, 192, THINGS, Still("broodeg1"), "Objects/brood_egg", 8, 30},
    {"objects/broodeg2", 64, 192, THINGS, Still("broodeg2"), "Objects/brood_egg", 8, 30},
    {"objects/broodeg3", 64, 192, THINGS, Still("broodeg3"), "Objects/brood_egg", 8, 30},
    {"objects/broodeg4", 64, 192, THINGS, Still("broodeg4"), "Objects/brood_egg", 8, 30},
    {"Objects/contsys", 128, 128, THINGS, Still("contsys"), "Objects/contsys", 18, 30},
    {"Objects/incubatr", 256, 256, THINGS, Still("incubatr"), "Objects/incubatr", 3, 30},
    {"Objects/Cd", 64, 64, THINGS, Still("Cd"), "Objects/Cd", 64, 30},
    {"Objects/key1", 256, 256, THINGS, Still("key1"), "Objects/keyone", 2, 30},
    {"Objects/key2", 256, 256, THINGS, Still("key2"), "Objects/keytwo", 2, 30},
    {"Objects/NRGabsrb", 256, 256, THINGS, Still("NRGabsrb"), "Objects/NRGAbsorb", 2, 30},
    {"Objects/rbeacon", 128, 128, THINGS, Still("rbeacon"), "Objects/rbeacon", 18, 30},
    {"Objects/seismon", 64, 64, THINGS, Still("seismon"), "Objects/seismon", 10, 30},
    {"Objects/spectrum", 256, 256, THINGS, Still("spectrum"), "Objects/spectrum", 2, 30},
    {"Objects/ultsonic", 128, 128, THINGS, Still("ultsonic"), "Objects/ultrasonic", 18, 30},
    {"Objects/ecmunit", 64, 64, THINGS, Still("ecmunit"), "Objects/ecmunit", 11, 30},

    {"Initiate No Gun", 128, 64, "Data/Animations/Initiates/_iniarms_",
        {"attackl", "attackr", "shamble", "static"}, "initiate no gun/a1", 1.6f, 30},
    {"Initiate One Gun", 128, 64, "Data/Animations/Initiates/_inigun1_",
        {"static", "shamble", "shamble2", "static"}, "initiate One gun/gun1", 1.6f, 30},
    {"Kindred Claw", 256, 128, "Data/Animations/Kindred/_kc_",
        {"attackl", "attackr", "run", "static"}, "kindred claw/claw1", 0.95f, 30},
    {"Kindred Tail", 256, 128, "Data/Animations/Kindred/_kt_",
        {"fire", "run", "static", "jump"}, "kindred tail/tail4", 0.95f, 30},
    {"Satyr", 256, 128, SATYR, {"lattack", "rattack", "stalk", "static"}, "satyr/satyr1", 1.2f, 30},
    {"Satyr", 256, 128, SATYR, {"lkick", "rkick", "run", "static"}, "satyr/satyr4", 1.2f, 30},
    {"Spawn Claw", 512, 256, "Data/Animations/Spawn/_spclaw_",
        {"lclaw", "scut", "lclaw", "static"}, "Spawn Claw/spcbig1", 0.64f, 30},
    {"Spawn Mort", 512, 256, "Data/Animations/Spawn/_spmort_",
        {"mortafire", "scut", "static", "static"}, "Spawn mort/spmort1", 0.8f, 30},
    {"Titan Arms", 512, 256, "Data/Animations/Titan/_titarms_",
        {"static", "stompa", "lpunch", "lpunch"}, "titan arms/titarm1", 0.75f, 30},
    {"Titan Rock", 512, 256, "Data/Animations/Titan/_titrock_",
        {"static", "stompa", "fire", "fire"}, "titan rock/rocket1", 0.75f, 30},
};
// clang-format on
static_assert(std::size(ROWS) == FIRST_MEMBER_APPEARANCE);

// By place in the roster, 0 to 7. The clothes follow this table even where the sex in the member's
// record differs.
constexpr std::string_view HEROES[] = {"women/sherob", "men/herob", "men/heroc", "women/sherod", "men/heroa",
    "women/sheroc", "women/sheroa", "men/herod"};
static_assert(std::size(HEROES) == CCharacterDatabase::FILE_CHARACTERS);

// The letter that ends a uniform's name. Eight colours with two bodies each make 16 uniforms.
constexpr char BODIES[] = {'a', 'h'};
constexpr int UNIFORMS = TEAM_COLOURS.size() * std::size(BODIES);
// There have to be as many uniforms as recruits, 24 - 8 = 16, so that DrawUniform finds a free one
// even when all recruits are of one sex.
static_assert(UNIFORMS >= CGameState::MEMBERS - CCharacterDatabase::FILE_CHARACTERS);

// A member without a record counts as a woman.
bool IsMale(int member)
{
    const MemberRecord* const record = g_lpCharacterDatabase->GetMemberById(member + 1);
    return record && record->m_bMale;
}

} // namespace

// Number 40 means place 40 - 32 = 8, the first recruit. A number out of range gives an Appearance
// with empty names. The views point to literals, which outlive the call; the texture is a string
// because ClothesOf composes it.
Appearance AppearanceOf(int number)
{
    constexpr std::array<std::string_view, 4> MAN = {"_m_run_0", "_m_static_0", "_m_walk_0", "_m_run_0"};
    constexpr std::array<std::string_view, 4> WOMAN = {"_f_run_0", "_f_static_0", "_f_walk_0", "_f_run_0"};

    if (number < 0 || number >= APPEARANCES)
        return {};
    if (number < FIRST_MEMBER_APPEARANCE)
    {
        const AppearanceRow& row = ROWS[number];
        return {row.mesh, row.textureWidth, row.textureHeight, row.animationPath, row.animations,
            std::string(row.texture), row.scale, row.angle};
    }
    const int member = number - FIRST_MEMBER_APPEARANCE;
    // Both sexes share the path, as the names of the animations tell them apart. Texture size and
    // angle keep their defaults, 128 by 64 and 0.
    return {.mesh = IsMale(member) ? "Male Human" : "Female Human",
        .animationPath = "Data/Animations/Male Human/NoHands/",
        .animations = IsMale(member) ? MAN : WOMAN,
        .texture = ClothesOf(member),
        .scale = 1.5f};
}

std::string ClothesOf(int member)
{
    if (member < static_cast<int>(std::size(HEROES)))
        return std::string(HEROES[member]);
    // The clamp keeps both indices below within their tables. Uniform 5 gives colour 5 / 2 = 2 and
    // body 5 % 2 = 1, which for a man makes "men/man_lblu_h".
    const int32_t uniform = std::clamp(g_lpCampaign->m_Uniforms[member], 0, UNIFORMS - 1);
    return std::string(IsMale(member) ? "men/man" : "women/fem")
        .append(TEAM_COLOURS[uniform / std::size(BODIES)])
        .append(1, BODIES[uniform % std::size(BODIES)]);
}

int ArmourOf(const KitRecord& kit)
{
    // The first suit found will do, as FitIntoKit refuses a second. FIRST_SUIT gives 2 and the id
    // after it 3, which leaves 1 for no suit.
    const auto suit = std::ranges::find_if(kit.m_Items, IsSuit);
    return suit == kit.m_Items.end() ? 1 : suit->m_nId - FIRST_SUIT + 2;
}

// For recruits, places 8 to 23: at most 15 others can then block a uniform, so one of the 16 is
// free and the remainder at the end isn't taken by 0. The member's record has to exist before the
// call, because the sex in it decides whose uniforms count.
int32_t DrawUniform(int member)
{
    std::vector<int32_t> free;
    for (int32_t uniform = 0; uniform < UNIFORMS; uniform++)
    {
        bool isWorn = false;
        for (int other = CCharacterDatabase::FILE_CHARACTERS; other < CGameState::MEMBERS; other++)
        {
            const MemberRecord* const record = g_lpCharacterDatabase->GetMemberById(other + 1);
            // The member's own present uniform doesn't block itself, nor do those of the other sex
            // or of recruits who aren't present.
            isWorn |= other != member && record && record->IsPresent() && IsMale(other) == IsMale(member) &&
                      g_lpCampaign->m_Uniforms[other] == uniform;
        }
        if (!isWorn)
            free.push_back(uniform);
    }
    // The campaign goes on as if nothing had been drawn.
    const GameRandScope scope(g_lpCampaign->m_nCampaignSeed + static_cast<uint32_t>(member));
    // The seed is made of the campaign's and the place, so the same member with the same uniforms
    // free gets the same one again.
    return free[GameRand() % free.size()];
}
