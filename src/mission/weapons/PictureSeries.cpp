/*
 * Loads the pictures of an effect and hands them out as plain pointers: m_Pictures owns them, and
 * m_Frames has the same ones at the same index.
 */
#include "mission/weapons/PictureSeries.h"

static std::vector<std::string> PathsOf(std::string_view name, int count)
{
    std::vector<std::string> paths;
    for (int i = 0; i < count; i++)
    {
        // 7 becomes 07, and 12 stays 12.
        const std::string number = (i < 10 ? "0" : "") + std::to_string(i);
        paths.push_back("Data/Graphics/16-Bit/Sprites/" + std::string(name) + number + ".spr");
    }
    return paths;
}

PictureSeries::PictureSeries(std::string_view name, int count) : PictureSeries(PathsOf(name, count)) {}

PictureSeries::PictureSeries(std::span<const std::string> paths)
{
    for (const std::string& path : paths)
    {
        m_Pictures.push_back(LoadImageFile(path));
        m_Frames.push_back(m_Pictures.back().get());
    }
}

void PictureSeries::HalveAbove(int height)
{
    for (size_t i = 0; i < m_Pictures.size(); i++)
        if (m_Pictures[i] && !m_Pictures[i]->IsRunLength() && m_Pictures[i]->Height() > height)
        {
            // Halved just once, so a height of 300 ends at about 150 even if the limit is 100. The
            // pointer in m_Frames has to follow, or it would still mean the old picture.
            m_Pictures[i] = HalveFrame(*m_Pictures[i]);
            m_Frames[i] = m_Pictures[i].get();
        }
}

void PictureSeries::Centre(SpriteSlot& sprite, float across, float down) const
{
    const SpriteFrame* const first = m_Frames.empty() ? nullptr : m_Frames.front();
    if (!first)
        return;
    // The first picture decides for all: a width of 65 and 0.5 give -32.
    sprite.worldOffsetX = -static_cast<int32_t>(static_cast<float>(first->Width()) * across);
    sprite.worldOffsetY = -static_cast<int32_t>(static_cast<float>(first->Height()) * down);
}
