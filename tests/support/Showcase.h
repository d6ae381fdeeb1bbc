#pragma once

#include "display/PixelFormat.h"
#include "display/PixelView.h"

#include <cstdlib>
#include <fstream>
#include <string>

// Leaves a picture to be looked at in the folder that the environment variable SHOWCASE names.
inline void KeepPicture(const std::string& name, const PixelView& picture)
{
    const char* const folder = std::getenv("SHOWCASE");
    if (!folder)
        return;
    std::ofstream file(std::string(folder) + '/' + name + ".ppm", std::ios::binary);
    file << "P6 " << picture.width << ' ' << picture.height << " 255\n";
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++)
        {
            const Rgb colour = PixelToRgb16(*picture.At(x, y));
            file.put(char(colour.red)).put(char(colour.green)).put(char(colour.blue));
        }
}
