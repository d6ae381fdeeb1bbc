/*
 * Turns a picture into the bytes of a file, with the pixels, plain or as runs, written to a buffer
 * of their own first because the header before them has to tell their size.
 */
#include "Picture.h"

#include "services/ByteWriter.h"

namespace
{

void WriteRunLengthRow(ByteWriter& file, const uint16_t* row, int width)
{
    std::vector<uint16_t> words;
    for (int x = 0; x < width;)
    {
        const bool transparent = row[x] == TRANSPARENT_PIXEL;
        int end = x;
        while (end < width && (row[end] == TRANSPARENT_PIXEL) == transparent)
            end++;
        // A transparent run is a negative count alone, a run of colour a positive one with its
        // pixels behind it: two transparent and three opaque pixels give -2, 3 and three colours,
        // so five words.
        words.push_back(static_cast<uint16_t>(transparent ? x - end : end - x));
        if (!transparent)
            words.insert(words.end(), row + x, row + end);
        x = end;
    }
    file.U16(static_cast<uint16_t>(words.size()));
    for (const uint16_t word : words)
        file.U16(word);
}

} // namespace

std::vector<uint8_t> Picture::ToFile(bool runLength) const
{
    ByteWriter data;
    if (runLength)
        for (int y = 0; y < height; y++)
            WriteRunLengthRow(data, &pixels[static_cast<size_t>(y) * width], width);
    else
        for (const uint16_t pixel : pixels)
            data.U16(pixel);

    ByteWriter file;
    file.Text("SP2D");
    file.U32(static_cast<uint32_t>(data.Size()));
    file.U16(static_cast<uint16_t>(width));
    file.U16(static_cast<uint16_t>(height));
    file.U8(2); // 565 pixels, to be converted for the display
    file.U8(runLength ? 1 : 0);
    file.Bytes(data.Data());
    return file.TakeData();
}
