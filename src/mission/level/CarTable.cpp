/*
 * Holds what is fixed about cars, lorries, generators and canisters: the box they fill, how they
 * burst and burn, and their pictures. A code on the map leads to a shape; another look has
 * pictures of its own but leads back to the shape of its first type. Shapes are searched by value
 * and pictures by position, so the picture list must keep the order of CarType. What the functions
 * hand out lies in constant tables and stays valid while the program runs.
 */
#include "mission/level/CarTable.h"

#include <algorithm>
#include <array>

namespace
{

// CCar::FindBurstCorner centres such a list by its smallest and largest offsets, so moving an
// outermost step shifts the whole burst.
constexpr ExplosionStep ALONG_Y[] = {{64, -60, 64, 6, 2, true, true}, {89, -66, 32, 10, 1, true, false},
    {56, -32, 32, 10, 1, true, true}, {84, -39, 32, 10, 2, true, false}, {84, 1, 32, 10, 1, true, true},
    {39, 4, 32, 10, 1, true, false}, {64, 14, 32, 6, -1, true, false}};
constexpr ExplosionStep ALONG_X[] = {{68, 32, 64, 6, 2, true, true}, {62, 57, 32, 10, 1, true, false},
    {96, 24, 32, 10, 1, true, true}, {89, 52, 32, 10, 2, true, false}, {129, 52, 32, 10, 1, true, true},
    {132, 7, 32, 10, 1, true, false}, {142, 32, 32, 6, -1, true, false}};
constexpr ExplosionStep LORRY_ALONG_X[] = {{68, 32, 64, 6, 2, true, true}, {62, 57, 32, 10, 1, true, false},
    {80, -32, 32, 10, 1, true, true}, {96, 24, 32, 10, 1, true, false}, {89, 52, 32, 10, 2, true, false},
    {129, 52, 32, 10, 1, true, true}, {132, 0, 32, 10, 1, true, false}, {150, -32, 48, 10, 1, true, false},
    {142, 32, 32, 6, -1, true, true}};
constexpr ExplosionStep LORRY_ALONG_Y[] = {{64, -60, 64, 6, 2, true, true}, {89, -66, 32, 10, 1, true, false},
    {0, -48, 32, 10, 1, true, true}, {56, -32, 32, 10, 1, true, false}, {84, -39, 32, 10, 2, true, false},
    {84, 1, 32, 10, 1, true, true}, {32, 4, 32, 10, 1, true, false}, {0, 22, 48, 10, 1, true, false},
    {64, 14, 32, 6, -1, true, true}};
// Shared by the generator and the canister, the two that leave no wreck.
constexpr ExplosionStep SMALL[] = {{20, 10, 32, 6, 2, true, true}, {-10, -20, 32, 10, 1, true, false},
    {16, -10, 32, 10, 1, true, true}, {-5, 16, 32, 6, -1, true, false}};

// clang-format off
constexpr CarShape SHAPES[] = {
    {CAR_NORTH, 13, {0, 1, 0, 3, -2, 0}, ALONG_Y, 7, {48, 16, 0}, 15, 0, 16},
    {CAR_SOUTH, 12, {-1, 0, -3, 0, -2, 0}, ALONG_Y, 7, {56, 48, 0}, 15, 180, 16},
    {CAR_EAST, 10, {-3, 0, 0, 1, -2, 0}, ALONG_X, 7, {80, 32, 16}, 15, 90, 0},
    {CAR_WEST, 11, {0, 3, -1, 0, -2, 0}, ALONG_X, 7, {48, 32, 16}, 15, 270, 0},
    {LORRY_EAST, 15, {-4, 0, -2, 0, -3, 0}, LORRY_ALONG_X, 15, {180, 56, 32}, 16, 90, 0},
    {LORRY_SOUTH, 14, {-2, 0, -4, 0, -3, 0}, LORRY_ALONG_Y, 15, {128, 96, 32}, 16, 180, 0},
    {BRASS_GENERATOR, 110, {0, 1, 0, 1, 0, 1}, SMALL, 2, {32, 32, 32}, 22, 0, 0},
    {CANISTER, 128, {0, 1, 0, 1, 0, 1}, SMALL, 2, {32, 32, 32}, 22, 0, 0},
};

// The place in this list is the type: entry 8 is the other look of LORRY_EAST, entries 11 and 12
// are those of CAR_SOUTH. Entries 6 and 7 have null names and only hold their places.
constexpr std::array<CarPictures, CAR_TYPES> PICTURES = {{
    {"northtop", "norbotcom", false},
    {"southtop", "soubotcom", false},
    {"easttop", "easbotcom", false},
    {"westtop", "wesbotcom", false},
    {"r.lorry_top", "r.lorry_bot", false},
    {"l.lorry_top", "l.lorry_bot", false},
    {}, // trains
    {},
    {"r.lorry_top2", "r.lorry_bot", false},
    {"l.lorry_top2", "l.lorry_bot", false},
    {"northtop", "norbotcom", true},
    {"southtop", "soubotcom", true},
    {"southtop2", "soubotcom", true},
    {"easttop", "easbotcom", true},
    {"easttop2", "easbotcom", true},
    {"westtop", "wesbotcom", true},
    {"brass_gen", nullptr, false},
    {"canister", nullptr, false},
}};
// clang-format on

constexpr int FirstLook(int type)
{
    // Counted from FIRST_CAR_LOOK: look 12 takes OF[4], which is CAR_SOUTH. South and east stand
    // twice because each has two other looks.
    constexpr std::array<int, 8> OF = {
        LORRY_EAST, LORRY_SOUTH, CAR_NORTH, CAR_SOUTH, CAR_SOUTH, CAR_EAST, CAR_EAST, CAR_WEST};
    // Types outside 8 to 15 stay as they are; 6 and 7 then match no shape.
    return type >= FIRST_CAR_LOOK && type < BRASS_GENERATOR ? OF[type - FIRST_CAR_LOOK] : type;
}

} // namespace

const CarShape* FindCarShape(int type)
{
    const auto* const shape = std::ranges::find(SHAPES, FirstLook(type), &CarShape::type);
    return shape == std::end(SHAPES) ? nullptr : shape;
}

const CarShape* FindCarShapeByCode(int code)
{
    // No code stands twice in the table, so 110 can only be the generator. The type found is a
    // first one, never another look.
    const auto* const shape = std::ranges::find(SHAPES, code, &CarShape::code);
    return shape == std::end(SHAPES) ? nullptr : shape;
}

const CarPictures& PicturesOfCar(int type)
{
    // For a number outside 0 to 17 at() throws.
    return PICTURES.at(type);
}
