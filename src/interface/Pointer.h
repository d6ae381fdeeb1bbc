#pragma once

#include "display/ImageFile.h"
#include "map/Geometry.h"

#include <map>

// What the pointer says about a click where it is.
enum PointerShape
{
    POINTER_NORMAL = 1,
    POINTER_ORDER = 2, // an attack, or whatever else has no shape of its own
    POINTER_NO_WAY = 7,
    POINTER_TURN = 8,
    POINTER_NOTHING = 9,
    POINTER_OUT_OF_REACH = 22,
    POINTER_BOARD = 29,
    POINTER_KEEP_PLACE = 30,
    POINTER_MOVE = 31,
    POINTER_SEARCH = 32,
    POINTER_TAKE = 33,
    POINTER_SWITCH = 34,
    POINTER_LEAVE = 35,
    POINTER_GIVE = 36,
    POINTER_PLACE = 37, // lays down what the hand holds
};
constexpr PointerShape MISSION_POINTERS[] = {POINTER_ORDER, POINTER_NO_WAY, POINTER_TURN, POINTER_NOTHING,
    POINTER_OUT_OF_REACH, POINTER_BOARD, POINTER_KEEP_PLACE, POINTER_MOVE, POINTER_SEARCH, POINTER_TAKE,
    POINTER_SWITCH, POINTER_LEAVE, POINTER_GIVE, POINTER_PLACE};

// Sights aim with their middle, all others point with their tip.
constexpr ScreenPoint PointerHotSpot(PointerShape shape)
{
    constexpr ScreenPoint SIGHT = {16, 16};
    return shape == POINTER_ORDER || shape == POINTER_OUT_OF_REACH ? SIGHT : ScreenPoint{};
}

class CPointer
{
public:
    CPointer();
    // Once a pass: the plain pointer moves. It also stands in for a missing picture.
    void Show(PointerShape shape) const;

private:
    std::map<PointerShape, FramePtr> m_Frames;
};
