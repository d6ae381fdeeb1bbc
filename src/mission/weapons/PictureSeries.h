#pragma once

#include "display/ImageFile.h"
#include "render/SpriteSlot.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

// The pictures of an effect in their order, and how a sprite shows them.
class PictureSeries
{
public:
    PictureSeries() = default;
    // "name00.spr" and so on in the folder of all sprites.
    PictureSeries(std::string_view name, int count);
    explicit PictureSeries(std::span<const std::string> paths);

    void HalveAbove(int height); // what is higher

    FrameTable Frames() const { return m_Frames; }
    // Puts the point of all pictures that far from their left and upper edges over the sprite's place.
    void Centre(SpriteSlot& sprite, float across = 0.5F, float down = 0.5F) const;

private:
    std::vector<FramePtr> m_Pictures;
    std::vector<const SpriteFrame*> m_Frames;
};
