#pragma once

#include "SolidModel.h"

#include <algorithm>

// A place on a skin, counted in rows and columns.
struct SkinPlace
{
    float row = 0, column = 0;
};

// How far points lie from the first row and column, in metres: what is painted on does not stretch.
struct SkinLengths
{
    explicit SkinLengths(const SolidSkin& skin) : down(skin.rows), around(skin.columns)
    {
        for (int row = 1; row < skin.rows; row++)
        {
            float longest = 0;
            for (int column = 0; column < skin.columns; column++)
                longest = std::max(longest, Length(skin.At(row, column) - skin.At(row - 1, column)));
            down[row] = down[row - 1] + longest;
        }
        for (int column = 1; column < skin.columns; column++)
        {
            float longest = 0;
            for (int row = 0; row < skin.rows; row++)
                longest = std::max(longest, Length(skin.At(row, column) - skin.At(row, column - 1)));
            around[column] = around[column - 1] + longest;
        }
    }
    static float At(const std::vector<float>& lengths, float place)
    {
        const int first = std::clamp(static_cast<int>(place), 0, static_cast<int>(lengths.size()) - 2);
        return Mix(lengths[first], lengths[first + 1], place - static_cast<float>(first));
    }
    static float Find(const std::vector<float>& lengths, float length)
    {
        size_t next = 1;
        while (next + 1 < lengths.size() && lengths[next] < length)
            next++;
        const float span = std::max(lengths[next] - lengths[next - 1], 1e-5f);
        return static_cast<float>(next - 1) + std::clamp((length - lengths[next - 1]) / span, 0.0f, 1.0f);
    }

    std::vector<float> down, around;
};

// What a skin looks like at each of its places, for textures and pictures alike.
class SkinPainter
{
public:
    explicit SkinPainter(const SolidSkin& skin);

    float Height() const { return m_Lengths.down.back(); }
    float Width() const { return m_Lengths.around.back(); }
    const SkinLengths& Lengths() const { return m_Lengths; }

    Vector Facing(const SkinPlace& place) const
    {
        const int row = std::clamp(static_cast<int>(place.row), 0, m_Skin.rows - 2);
        const int column = std::clamp(static_cast<int>(place.column), 0, m_Skin.columns - 2);
        const float down = place.row - static_cast<float>(row);
        const float along = place.column - static_cast<float>(column);
        const auto at = [&](int r, int c) { return m_Facings[static_cast<size_t>(r) * m_Skin.columns + c]; };
        return Direction(Mix(Mix(at(row, column), at(row, column + 1), along),
            Mix(at(row + 1, column), at(row + 1, column + 1), along), down));
    }

    // Its own colour there, before any light falls on it.
    Colour Own(const SkinPlace& place) const;
    Colour Lit(const Colour& own, float light, float gloss) const;

private:
    const SolidSkin& m_Skin;
    SkinLengths m_Lengths;
    std::vector<Vector> m_Facings;
};
