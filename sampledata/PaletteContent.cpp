#include "Contents.h"

#include "DataSet.h"

#include "services/ByteWriter.h"

#include <array>

// A picture of one pixel: only the colours at the end are read.
void AddPalette(DataSet& set)
{
    ByteWriter file;
    file.Bytes(std::array<uint8_t, 4>{10, 5, 1, 8});
    file.Fill(128 - 4);
    file.U8(0);
    file.U8(12);
    for (int i = 0; i < 256; i++)
    {
        file.U8(static_cast<uint8_t>((i >> 5) * 255 / 7));
        file.U8(static_cast<uint8_t>((i >> 2 & 7) * 255 / 7));
        file.U8(static_cast<uint8_t>((i & 3) * 255 / 3));
    }
    set.AddLooseFile("data/misc data/palette.pcx", file.TakeData());
}
