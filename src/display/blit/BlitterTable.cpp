/*
 * Collects the routines of the four blitter groups for the current pixel format, so g_PixelFormat
 * must be set before FillBlitterTable runs.
 */
#include "display/blit/BlitterTable.h"

#include "display/PixelFormat.h"
#include "display/blit/BlitterGroups.h"

BlitterTable g_BlitterTable{};

template <class Format> static BlitterTable MakeTable()
{
    // Slots that no group fills stay null.
    BlitterTable table{};
    FillAreaBlitters<Format>(table);
    FillScratchBlitters<Format>(table);
    FillTriangleBlitters<Format>(table);
    FillLineBlitters<Format>(table);
    return table;
}

void FillBlitterTable()
{
    g_BlitterTable = g_PixelFormat.Is565() ? MakeTable<Pixel565>() : MakeTable<Pixel555>();
}
