// What the people of the sample data wear, under the names that the game knows.

#include "Contents.h"
#include "DataSet.h"
#include "SquadColours.h"
#include "Uniforms.h"

#include <array>
#include <string>

namespace
{

// The steps count from 0 for WithArmour but from 1 in the names of the pictures: step 0 is the
// picture that ends in 1, step 5 the one that ends in 6.
constexpr int ARMOURS = 6;

// All pictures of this file pass through here. Callers give the name without the textures folder
// and with the subfolder where there is one, such as men/sarge.
void Add(DataSet& set, const std::string& name, const Uniform& uniform)
{
    set.AddPicture("textures\\" + name, PaintUniform(uniform), true);
}

// One look for the players of a team; the letter in name becomes part of the picture's name.
struct TeamBody
{
    const char* name = nullptr;
    Colour skin, hair;
};
constexpr std::array<TeamBody, 3> TEAM_BODIES = {
    {{"a", FAIR, BROWN_HAIR}, {"b", BROWN, BLACK_HAIR}, {"h", TANNED, BLOND_HAIR}}};

// Heroes get one picture for each step of armour. Every team gets 3 bodies * 2 sexes * 6 steps =
// 36, so a further body adds twelve pictures to each team.
void AddSquad(DataSet& set)
{
    for (const SquadColours& hero : SQUAD_COLOURS)
    {
        Uniform uniform;
        uniform.skin = hero.skin;
        uniform.hair = hero.hair;
        uniform.jacket = hero.jacket;
        // Starts from the trousers that a new Uniform has and takes 35 per cent of the hero's
        // jacket into them, so that the two go together without being the same.
        uniform.trousers = Mix(uniform.trousers, hero.jacket, 0.35f);
        uniform.mark = hero.mark;
        for (int armour = 0; armour < ARMOURS; armour++)
            Add(set, hero.name + std::to_string(armour + 1), WithArmour(uniform, armour));
    }
    for (const TeamColours& team : TEAMS)
        for (const TeamBody& body : TEAM_BODIES)
            for (const char* sex : {"men/man", "women/fem"})
            {
                Uniform uniform;
                uniform.skin = body.skin;
                uniform.hair = body.hair;
                uniform.jacket = team.colour;
                uniform.mark = {244, 240, 226};
                for (int armour = 0; armour < ARMOURS; armour++)
                {
                    // The armour is put on a copy, so that each step starts from the plain uniform
                    // and not from the step before. The jacket is set again afterwards; whatever
                    // WithArmour does to it, the team's colour stays.
                    Uniform armoured = WithArmour(uniform, armour);
                    armoured.jacket = team.colour; // must tell friend from foe
                    // The name is made of sex, clothes, body and step in this order: with clothes
                    // called x, the second body of a woman in the first step would be
                    // women/femxb1.
                    Add(set, sex + std::string(team.clothes) + body.name + std::to_string(armour + 1),
                        armoured);
                }
            }
}

// Cultists in hoods, from ochre to a dark red; the brood's green marks them.
void AddFaithful(DataSet& set)
{
    constexpr std::array<Colour, 4> ROBES = {{{156, 74, 56}, {142, 96, 52}, {124, 62, 78}, {160, 118, 70}}};
    constexpr std::array<Colour, 4> SKINS = {FAIR, TANNED, BROWN, DARK};
    // Makes a look from its number alone. The robe changes with each number and the skin with
    // every fourth, so the numbers 0 to 15 go through all 16 pairs. Number 6 has the third robe,
    // tanned skin, brown hair and a hood. Every third look, from number 2 on, goes without one.
    const auto robed = [&](int look)
    {
        Uniform uniform;
        uniform.skin = SKINS[look / 4 % 4];
        uniform.jacket = ROBES[look % 4];
        uniform.trousers = Mix(ROBES[look % 4], {60, 48, 44}, 0.5f);
        uniform.mark = {136, 214, 84};
        uniform.hasVest = false;
        uniform.hood = look % 3 != 2;
        uniform.hair = look % 2 ? BLACK_HAIR : BROWN_HAIR;
        return uniform;
    };
    for (int look = 0; look < 16; look++)
        Add(set, "faithful/faith" + std::to_string(look + 1), robed(look));
    // The special figures start from an ordinary look and change only what sets them apart. The
    // leader keeps the fair skin and the hood of look 0.
    Uniform leader = robed(0);
    leader.jacket = {92, 56, 110};
    leader.trousers = {70, 44, 84};
    leader.mark = {190, 246, 110};
    Add(set, "faithful/faithleader", leader);
    Uniform hunter = robed(3);
    hunter.jacket = {58, 62, 66};
    hunter.trousers = {44, 46, 52};
    hunter.hood = true;
    Add(set, "faithful/faithhunter", hunter);
    // Whoever plays one of them when the squad trains.
    Uniform friendly = robed(2);
    // Blue and yellow instead of the cult's robes and green mark, so that the player is not taken
    // for a real cultist.
    friendly.jacket = {72, 112, 156};
    friendly.trousers = {66, 72, 84};
    friendly.mark = {250, 206, 70};
    friendly.hood = false;
    Add(set, "faithful/faithctd", friendly);
    for (const char* number : {"", "2", "3", "4"})
    {
        Uniform monk = robed(number[0] % 4);
        monk.jacket = {214, 128, 48};
        monk.trousers = {168, 62, 44};
        monk.hood = false;
        // Hair in the colour of the skin looks like a shaven head.
        monk.hair = monk.skin;
        Add(set, std::string("faithful/faithtibet") + number, monk);
    }
}

// Green from afar, so that nobody takes them for our own, in what is left of their clothes.
void AddInitiates(DataSet& set)
{
    constexpr std::array<Colour, 4> RAGS = {
        {{134, 128, 112}, {96, 112, 120}, {140, 100, 84}, {110, 104, 124}}};
    constexpr std::array<Colour, 3> FLESH = {{{142, 186, 98}, {168, 188, 110}, {118, 168, 116}}};
    // Skin, jacket and trousers change at different paces, after 3, 4 and 16 looks, so the three
    // together repeat only after 48 and no look comes twice within a set. Each set starts again at
    // 0, which dresses the same number alike in all three.
    const auto add = [&](const std::string& name, int count)
    {
        for (int look = 0; look < count; look++)
        {
            Uniform uniform;
            uniform.skin = FLESH[look % 3];
            // Odd numbers keep more of the skin's green in their hair, even ones are darker.
            uniform.hair = Mix(FLESH[look % 3], {60, 56, 50}, look % 2 ? 0.3f : 0.6f);
            uniform.jacket = RAGS[look % 4];
            uniform.trousers = Mix(RAGS[look / 4 % 4], {56, 54, 58}, 0.5f);
            uniform.mark = {176, 82, 74};
            // Gloves in the colour of the skin are bare hands. The boots below do the same for odd
            // numbers, while even ones keep the boots of a new Uniform.
            uniform.gloves = FLESH[look % 3];
            uniform.boots = look % 2 ? FLESH[look % 3] : uniform.boots;
            uniform.hasVest = false;
            // Every fifth look, from the first on, still has its sleeves. Look 5 has them but goes
            // barefoot, as it is odd.
            uniform.bareArms = look % 5 != 0;
            Add(set, name + std::to_string(look + 1), uniform);
        }
    };
    // The counts are also the last numbers in the names: a1 to a22, gun1 to gun19 and ini1 to
    // ini20.
    add("initiate no gun/a", 22);
    add("initiate One gun/gun", 19);
    add("initiate Two gun/ini", 20);
}

// One person with a single picture and no steps of armour. The table below fills it by position,
// and the three flags at the end are off where a row leaves them out.
struct Dress
{
    const char* name = nullptr;
    Colour skin, hair, jacket, trousers, mark;
    bool hasVest = false;
    bool helmet = false;
    bool bareArms = false;
};
constexpr Colour NAVY{62, 80, 132};
constexpr Colour OLIVE{112, 122, 82};
// Coats use this for the mark as well, and many civilians repeat their jacket there: a mark in the
// jacket's own colour doesn't stand out.
constexpr Colour COAT{226, 230, 230};
constexpr Dress DRESSES[] = {
    {"Civilian/police", FAIR, BLACK_HAIR, NAVY, {48, 56, 88}, {236, 214, 110}},
    {"Civilian/police2", BROWN, BLACK_HAIR, NAVY, {48, 56, 88}, {236, 214, 110}},
    {"Civilian/soldier2", FAIR, BROWN_HAIR, OLIVE, {94, 98, 70}, {82, 88, 62}, true, true},
    {"Civilian/soldier3", DARK, BLACK_HAIR, OLIVE, {94, 98, 70}, {82, 88, 62}, true, true},
    {"Civilian/soldier4", TANNED, BLACK_HAIR, {138, 128, 94}, {120, 110, 82}, {98, 90, 66}, true, true},
    {"Civilian/soldier5", FAIR, BLOND_HAIR, OLIVE, {94, 98, 70}, {82, 88, 62}, true},
    {"Civilian/scientist", FAIR, GREY_HAIR, COAT, {92, 100, 116}, COAT},
    {"Civilian/scientist2", BROWN, BLACK_HAIR, COAT, {84, 74, 64}, COAT},
    {"Civilian/scientist3", TANNED, BROWN_HAIR, COAT, {66, 76, 96}, COAT},
    {"Civilian/scientist4", FAIR, RED_HAIR, {196, 220, 214}, {88, 96, 92}, {196, 220, 214}},
    {"Civilian/business", FAIR, BROWN_HAIR, {92, 96, 116}, {78, 82, 100}, {92, 96, 116}},
    {"Civilian/business2", BROWN, BLACK_HAIR, {122, 104, 84}, {98, 84, 70}, {122, 104, 84}},
    {"Civilian/business3", FAIR, GREY_HAIR, {108, 112, 112}, {88, 92, 92}, {108, 112, 112}},
    {"Civilian/business4", TANNED, BLACK_HAIR, {74, 92, 98}, {62, 76, 82}, {74, 92, 98}},
    {"Civilian/business5", DARK, BLACK_HAIR, {142, 128, 106}, {112, 100, 84}, {142, 128, 106}},
    {"Civilian/business6", FAIR, BLOND_HAIR, {90, 78, 104}, {74, 64, 86}, {90, 78, 104}},
    {"Civilian/business7", TANNED, BROWN_HAIR, {118, 74, 72}, {72, 66, 70}, {118, 74, 72}},
    {"Civilian/civvie5", FAIR, RED_HAIR, {198, 84, 68}, {74, 96, 138}, {198, 84, 68}, false, false, true},
    {"Civilian/civvie6", BROWN, BLACK_HAIR, {226, 186, 88}, {88, 84, 78}, {226, 186, 88}, false, false, true},
    {"Civilian/denimguy", TANNED, BROWN_HAIR, {96, 126, 172}, {78, 102, 144}, {96, 126, 172}},
    {"men/malvictim", FAIR, BROWN_HAIR, {216, 206, 186}, {96, 104, 116}, {216, 206, 186}, false, false, true},
    {"women/femvictim", FAIR, BLOND_HAIR, {224, 132, 120}, {84, 92, 122}, {224, 132, 120}, false, false,
        true},
    {"men/policechief", TANNED, GREY_HAIR, NAVY, {40, 46, 72}, {250, 226, 128}},
    {"men/sarge", DARK, GREY_HAIR, OLIVE, {94, 98, 70}, {236, 150, 62}, true},
    {"men/scientist", FAIR, GREY_HAIR, COAT, {92, 100, 116}, COAT},
};

} // namespace

// The squad, the Faithful and the Initiates have functions of their own because their looks are
// worked out from numbers. The rest are listed one by one and only copied over here. No part uses
// what another has added.
void AddUniforms(DataSet& set)
{
    AddSquad(set);
    AddFaithful(set);
    AddInitiates(set);
    for (const Dress& dress : DRESSES)
    {
        Uniform uniform;
        uniform.skin = dress.skin;
        uniform.hair = dress.hair;
        uniform.jacket = dress.jacket;
        uniform.trousers = dress.trousers;
        uniform.mark = dress.mark;
        // The table has no colours for vest and gloves: a vest matches the trousers, and the hands
        // are bare.
        uniform.vest = dress.trousers;
        uniform.gloves = dress.skin;
        uniform.hasVest = dress.hasVest;
        uniform.helmet = dress.helmet;
        uniform.bareArms = dress.bareArms;
        Add(set, dress.name, uniform);
    }
}
