#include "mission/weapons/PictureSeries.h"

#include <string>

PictureSeries::PictureSeries(std::string_view name, int count)
{
    for (int i = 0; i < count; i++)
    {
        const std::string number = (i < 10 ? "0" : "") + std::to_string(i);
        m_Pictures.push_back(
            LoadImageFile("Data/Graphics/16-Bit/Sprites/" + std::string(name) + number + ".spr"));
        m_Frames.push_back(m_Pictures.back().get());
    }
}

void PictureSeries::Centre(SpriteSlot& sprite, float across, float down) const
{
    const SpriteFrame* const first = m_Frames.empty() ? nullptr : m_Frames.front();
    if (!first)
        return;
    sprite.worldOffsetX = -static_cast<int32_t>(static_cast<float>(first->Width()) * across);
    sprite.worldOffsetY = -static_cast<int32_t>(static_cast<float>(first->Height()) * down);
}
