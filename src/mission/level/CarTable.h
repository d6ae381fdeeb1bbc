#pragma once

#include "mission/weapons/Explosions.h"

#include <span>

// By heading; the numbers are those by which everybody knows them.
enum CarType : int32_t
{
    CAR_NORTH = 0,
    CAR_SOUTH = 1,
    CAR_EAST = 2,
    CAR_WEST = 3,
    LORRY_EAST = 4,
    LORRY_SOUTH = 5,
    FIRST_CAR_LOOK = 8, // up to 15: other looks of those above
    BRASS_GENERATOR = 16,
    CANISTER = 17,
    CAR_TYPES = 18,
};

// Cells, from the one that holds the car's code on the map; both ends belong to it.
struct CarBox
{
    int firstX, lastX;
    int firstY, lastY;
    int firstLevel, lastLevel;
};

// What cars of one shape have in common.
struct CarShape
{
    CarType type;
    int code; // on the map
    CarBox box;
    std::span<const ExplosionStep> burst;
    int turnsToFire; // after it has burst
    CellPoint fire;  // in world units from its corner and its highest level
    int scrap;       // the gore that flies then, and its heading
    int scrapHeading;
    int scrapRise;
};
const CarShape* FindCarShape(int type);       // null for none; other looks have the shape of their first one
const CarShape* FindCarShapeByCode(int code); // the same

// A picture of the whole car, and one of what is left of it.
struct CarPictures
{
    const char* whole;
    const char* wreck; // null: nothing is left
    bool isOfDistrict; // each has its own, or the one for all
};
const CarPictures& PicturesOfCar(int type);
