#pragma once

#include "mission/weapons/PictureSeries.h"
#include "render/Direct3D.h"
#include "render/SpriteSlot.h"

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// What the objects of a zone look like. Each look is loaded when the first object needs it, and shared.
class ObjectLooks
{
public:
    struct Model
    {
        SharedMesh mesh;
        SharedAnimation animation;
        std::vector<uint8_t> loop; // shows all frames for ever
    };

    FrameTable FramesOf(int type);
    const Model& ModelOf(int type);
    // Of things that have no row in OBJECT_TYPES: numbered files below "Data/Graphics/".
    FrameTable FramesOf(std::string_view path, int first, int count, int digits);
    // The same for files whose names end with words.
    FrameTable FramesOf(std::string_view path, std::initializer_list<std::string_view> endings);

private:
    std::map<int, PictureSeries> m_Series;
    std::map<std::string, PictureSeries, std::less<>> m_NamedSeries;
    std::map<int, Model> m_Models;
};

// The script of an object with pictures, by its type; empty for one that stands still.
FrameScript ScriptOfObject(int type);
