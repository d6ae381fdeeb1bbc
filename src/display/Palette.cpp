/*
 * Takes the last 768 bytes of a PCX file as its palette, without decoding the picture.
 */
#include "display/Palette.h"

#include "platform/Files.h"
#include "services/Report.h"

#include <algorithm>
#include <string>

bool ReadPcxPalette(std::string_view path, PaletteTriples& palette)
{
    const std::string name(path);
    const auto bytes = Platform::ReadFile(path);
    if (!bytes)
    {
        ReportError("Fatal Error - Cannot open file : %s.", name.c_str());
        return false;
    }
    // Keeps the copy from starting before the file's first byte, and makes sure there is a first
    // byte to compare below.
    if (bytes->size() < palette.size())
    {
        ReportError("Fatal Error - Error reading palette from file : %s.", name.c_str());
        return false;
    }
    if (bytes->front() != 10)
        ReportError("Fatal Error - Not a valid PCX file : %s.", name.c_str());
    std::copy(bytes->end() - palette.size(), bytes->end(), palette.begin());
    return true;
}
