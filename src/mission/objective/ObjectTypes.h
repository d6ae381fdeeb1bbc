#pragma once

#include <span>
#include <string_view>

// What missions are about, and what their devices and markers look like: by the number of its type, 0 to 126.
struct ObjectTypeRecord
{
    bool isModel = false;
    std::string_view path; // of a model below "Data/Models/", of flat frames below "Data/Graphics/"
    std::string_view texture{};
    std::string_view animation{}; // below "Data/Animations/"
    int width = 0;                // of the texture
    int height = 0;
    int frames = 0;  // numbered from 1; a single one has no number, and 0 is a picture for briefings alone
    int offsetX = 0; // from the point where it is put, in the world
    int offsetY = 0;
    float scale = 1;
};
extern const std::span<const ObjectTypeRecord> OBJECT_TYPES;

// Those that the rules name.
enum ObjectType
{
    OBJECT_EGG = 0,
    OBJECT_DEVICE = 4, // to be defended
    OBJECT_FALSE_NEIGHBOUR = 5,
    OBJECT_ENERGY_CELL = 8,
    OBJECT_SHIELD = 9,      // a side of it
    OBJECT_FIRST_FIND = 10, // from here on things to carry
    OBJECT_LAST_FIND = 30,
    OBJECT_TRUCK = 37,
    OBJECT_CHARGE = 53,
    OBJECT_TOTEM = 58,
    OBJECT_CRATE = 60,
    OBJECT_ARMOURED_CAR = 61,
    OBJECT_ENERGY_DRAIN = 62,
    OBJECT_GENERATOR = 67,
    OBJECT_PUMP = 68,
    OBJECT_BROOD_MACHINE = 70,
    OBJECT_PARACHUTE = 117,
};
