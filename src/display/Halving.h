#pragma once

#include "display/PixelView.h"

// The source at half its width and height: each pixel is the mean of four. Both are 565 pictures; the target
// says how much of it is made, and the source has to be twice as large.
void HalvePicture(const PixelView& source, const PixelView& target);
