/*
 * Saves a 16-bit picture as an uncompressed 24-bit TGA file. Header and pixels are first gathered
 * in memory. Only then is a free name looked up and the whole written at once, and a failed write
 * is reported.
 */
#include "display/Screenshot.h"

#include "display/PixelFormat.h"
#include "platform/Files.h"
#include "services/ByteWriter.h"
#include "services/Report.h"

std::string g_szScreenshotFolder;

namespace
{

std::string FreeName(std::string_view zone)
{
    // The folder is joined without a separator, so g_szScreenshotFolder has to bring its own.
    const std::string start =
        g_szScreenshotFolder + (Platform::IsSafeFileName(zone) ? std::string(zone) + "-" : "Screenshot");
    std::string name;
    for (int number = 0; number < 5000; number++)
    {
        name = start + std::to_string(number) + ".tga";
        if (!Platform::PathExists(name))
            break;
    }
    return name;
}

} // namespace

bool PrintScreen(const PixelView& picture, std::string_view zone)
{
    ByteWriter file;
    file.U8(0);
    file.U8(0);
    file.U8(2); // true colour, not packed
    // Colour map description, five bytes, and image origin, four.
    file.Fill(9);
    file.U16(static_cast<uint16_t>(picture.width));
    file.U16(static_cast<uint16_t>(picture.height));
    file.U8(24);
    file.U8(0); // rows from the bottom up
    for (int y = picture.height - 1; y >= 0; y--)
        for (int x = 0; x < picture.width; x++)
        {
            const Rgb colour = PixelToRgb16(*picture.At(x, y));
            // TGA wants blue first.
            file.U8(colour.blue);
            file.U8(colour.green);
            file.U8(colour.red);
        }

    if (Platform::WriteFile(FreeName(zone), file.Data()))
        return true;
    ReportError("PrintScreen - There was an error opening the output file for writing.");
    return false;
}
