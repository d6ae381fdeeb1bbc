/*
 * Turns picture files from the archive into 16-bit pixels for drawing. The loaders open the file
 * and provide the room, an allocated frame or the caller's buffer; ReadPicture parses the header,
 * checks the data, converts pixels marked as 565 and copies the result out last. Conversion bakes
 * in the display format and gamma of that moment, so the gamma table has to be built before
 * artwork is loaded. HalveFrame works on pixels that are already converted.
 */
#include "display/ImageFile.h"

#include "display/PixelFormat.h"
#include "services/Archive.h"
#include "services/ByteReader.h"
#include "services/GameFlags.h"
#include "services/Report.h"

#include <array>
#include <cstring>
#include <span>
#include <string>

namespace
{

// Four bytes of tag, four of data size, two each of width and height, and one each for the pixel
// format and the kind of rows.
constexpr int HEADER_SIZE = 14;
constexpr uint8_t PIXELS_565 = 2;
constexpr uint8_t ROWS_RUN_LENGTH = 1;

// A row is a count of words, then runs: a positive run is followed by that many pixels, a negative
// one skips pixels and has no data. With width 7, the words 5, -4, 3 and three pixels are sound: 4
// + 3 pixels are covered and the row ends at word 6. Each row must cover the width exactly; words
// after the last row are accepted.
bool AreRunsSound(std::span<const uint16_t> words, int width, int height)
{
    size_t next = 0;
    for (int row = 0; row < height; row++)
    {
        // The first test keeps the subtraction in the second from going below zero.
        if (next >= words.size() || words[next] > words.size() - next - 1)
            return false;
        const size_t end = next + 1 + words[next];
        next++;
        int covered = 0;
        while (next < end)
        {
            const int run = static_cast<int16_t>(words[next++]);
            covered += std::abs(run);
            if (run > 0)
                next += run;
            // Checked after each run, so that neither a long run nor a wide one carries on into
            // the next row.
            if (next > end || covered > width)
                return false;
        }
        if (covered != width)
            return false;
    }
    return true;
}

// Fills the destination only when all is well with the file.
bool ReadPicture(const CDataStream& file, std::span<uint8_t> destination, bool asFrame, const char* path)
{
    ByteReader reader(file.Bytes());
    reader.Skip(4);
    const uint32_t dataSize = reader.U32();
    const uint16_t width = reader.U16();
    const uint16_t height = reader.U16();
    const bool convert = reader.U8() == PIXELS_565;
    const bool runLength = reader.U8() == ROWS_RUN_LENGTH;
    if (!reader.Ok())
    {
        ReportError("Error reading header (%s)", path);
        return false;
    }
    // The data must be there in full and also fit the destination, behind the SpriteFrame if one
    // is wanted.
    const auto data = reader.Take(dataSize);
    const size_t start = asFrame ? sizeof(SpriteFrame) : 0;
    if (!reader.Ok() || start + dataSize > destination.size())
    {
        ReportError("Error reading data (%s)", path);
        return false;
    }

    // Working on a copy leaves the destination alone while a check can still fail, and gives
    // aligned words to convert. An odd last byte is dropped.
    std::vector<uint16_t> words(dataSize / 2);
    if (!words.empty())
        std::memcpy(words.data(), data.data(), words.size() * 2);
    if (asFrame)
    {
        // Above 32767 the width of plain rows would pass for one of run-length rows.
        const bool sound = width <= 32767 && (runLength ? AreRunsSound(words, width, height)
                                                        : size_t{width} * height <= words.size());
        if (!sound)
        {
            ReportError("Error reading data (%s)", path);
            return false;
        }
        // The sign carries the kind of rows: run-length rows of 100 pixels are stored as 65436.
        const SpriteFrame frame = {static_cast<uint16_t>(runLength ? -width : width), height};
        std::memcpy(destination.data(), &frame, sizeof frame);
    }
    if (convert)
        ConvertPixels565(words, runLength);
    if (!words.empty())
        std::memcpy(destination.data() + start, words.data(), words.size() * 2);
    return true;
}

std::string Join(std::string_view folder, std::string_view separator, std::string_view name)
{
    return std::string(folder).append(separator).append(name);
}

// The average of those of the four pixels that are not transparent.
uint16_t Average(const std::array<uint16_t, 4>& pixels)
{
    // Channels are summed apart, since a sum of whole pixels would carry from one into the next.
    // Reds of 10, 20 and 31 with one transparent pixel give 61 / 3 = 20.
    int red = 0, green = 0, blue = 0, count = 0;
    for (const uint16_t pixel : pixels)
    {
        if (pixel == TRANSPARENT_PIXEL)
            continue;
        red += (pixel & g_PixelFormat.red.mask) >> g_PixelFormat.red.shift;
        green += (pixel & g_PixelFormat.green.mask) >> g_PixelFormat.green.shift;
        blue += (pixel & g_PixelFormat.blue.mask) >> g_PixelFormat.blue.shift;
        count++;
    }
    // A single visible pixel of four is not enough, so thin edges vanish instead of growing.
    if (count < 2)
        return TRANSPARENT_PIXEL;
    return static_cast<uint16_t>(red / count << g_PixelFormat.red.shift |
                                 green / count << g_PixelFormat.green.shift |
                                 blue / count << g_PixelFormat.blue.shift);
}

} // namespace

// Needs plain rows, because pixels are found by row times width. An odd last row or column is left
// out.
FramePtr HalveFrame(const SpriteFrame& full)
{
    const int width = full.Width() / 2;
    const int height = full.Height() / 2;
    FramePtr half(static_cast<SpriteFrame*>(MemAlloc(sizeof(SpriteFrame) + size_t{2} * width * height)));
    half->storedWidth = static_cast<uint16_t>(width);
    half->height = static_cast<uint16_t>(height);
    for (int y = 0; y < height; y++)
    {
        // Two source rows go into each row made, hence twice y.
        const uint16_t* upper = full.Pixels() + size_t{2} * y * full.Width();
        const uint16_t* lower = upper + full.Width();
        for (int x = 0; x < width; x++)
            half->Pixels()[y * width + x] =
                Average({upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]});
    }
    // Held guns take their colour from the first texel of a model's texture; they stay black.
    if (full.Width() == 128 && full.Height() == 64)
        half->Pixels()[0] = 0;
    return half;
}

bool ReadImageFile(std::string_view path, void* destination, size_t size, std::string_view tag)
{
    // A string_view need not end in a zero, which the reports' %s requires.
    const std::string name(path);
    const auto file = ArchiveOpen(path, "rb");
    if (!file)
    {
        ReportError("Error opening file (%s)", name.c_str());
        return false;
    }
    return ReadPicture(*file, {static_cast<uint8_t*>(destination), size}, tag == "SP2D", name.c_str());
}

int GetImageDataSize(std::string_view path)
{
    const int size = ArchiveFileSize(path);
    if (size < 0)
        ReportError("Error detemining file size for file: %s", std::string(path).c_str());
    // A negative size stays negative here, and a file shorter than its header also comes out below
    // zero.
    return size - HEADER_SIZE;
}

FramePtr LoadImageFile(std::string_view path, std::string_view tag)
{
    const std::string name(path);
    const auto file = ArchiveOpen(path, "rb");
    if (!file)
    {
        ReportError("Error detemining file size for file: %s", name.c_str());
        return nullptr;
    }
    // Has to come before the subtraction: a shorter file would give a block too small for the
    // SpriteFrame itself.
    if (file->Size() < HEADER_SIZE)
    {
        ReportError("Error reading header (%s)", name.c_str());
        return nullptr;
    }
    // The SpriteFrame takes the place of the file's header; all the rest of the file is room for
    // pixels.
    const size_t size = file->Size() - HEADER_SIZE + sizeof(SpriteFrame);
    FramePtr frame(static_cast<SpriteFrame*>(MemAlloc(size)));
    if (!ReadPicture(*file, {reinterpret_cast<uint8_t*>(frame.get()), size}, tag == "SP2D", name.c_str()))
        return nullptr;
    return frame;
}

FramePtr LoadImageFromDir(std::string_view folder, std::string_view name, std::string_view tag)
{
    return LoadImageFile(Join(folder, "/", name), tag);
}

bool LoadImageIntoBuffer(
    std::string_view folder, std::string_view name, void* destination, size_t size, std::string_view tag)
{
    return ReadImageFile(Join(folder, "", name), destination, size, tag);
}

// Only the tag "SP2D" puts a SpriteFrame in front of the pixels, so the tag is tested before the
// frame is asked for its sizes.
FramePtr LoadImageFileHalved(std::string_view path, std::string_view tag)
{
    auto frame = LoadImageFile(path, tag);
    // Run-length rows and odd sizes stay as they are.
    if (!frame || !g_DetailOptions.halfSizeSprites || tag != "SP2D" || frame->IsRunLength() ||
        frame->Width() % 2 != 0 || frame->Height() % 2 != 0)
        return frame;
    return HalveFrame(*frame);
}

bool DataFileExists(std::string_view folder, std::string_view name)
{
    // Found out by opening the file, which is closed again at once.
    return ArchiveOpen(Join(folder, "/", name), "rb") != nullptr;
}
