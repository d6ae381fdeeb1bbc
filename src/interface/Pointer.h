#pragma once

#include "display/ImageFile.h"

#include <map>

// What the pointer says about a click where it is.
enum PointerShape
{
    POINTER_NORMAL = 1,
    POINTER_GO = 2, // or another order that can be given
    POINTER_NO_WAY = 7,
    POINTER_TURN = 8,
    POINTER_NOTHING = 9,
    POINTER_KEEP_PLACE = 30,
};

class CPointer
{
public:
    CPointer();
    // Once a pass: the plain pointer moves. It also stands in for a missing picture.
    void Show(PointerShape shape) const;

private:
    std::map<PointerShape, FramePtr> m_Frames;
};
