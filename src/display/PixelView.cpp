/*
 * Makes views that borrow pixels without owning or copying them.
 */
#include "display/PixelView.h"

#include <algorithm>

PixelView PixelView::Part(int x, int y, int partWidth, int partHeight) const
{
    const int left = std::max(x, 0);
    const int top = std::max(y, 0);
    const int right = static_cast<int>(std::min<int64_t>(int64_t{x} + partWidth, width));
    const int bottom = static_cast<int>(std::min<int64_t>(int64_t{y} + partHeight, height));
    if (left >= right || top >= bottom)
        return {};
    // The parent's pitch is kept, because rows of the part still lie that far apart. A part 20
    // wide at x = -5 becomes 15 wide at 0.
    return {At(left, top), right - left, bottom - top, pitch};
}

PixelView ViewOf(SpriteFrame* frame)
{
    if (!frame || frame->IsRunLength())
        return {};
    return {frame->Pixels(), frame->Width(), frame->Height(), frame->Width() * 2};
}
