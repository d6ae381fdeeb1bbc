#pragma once

#include "display/blit/BlitterTable.h"

// Each file of blitters enters its own into the table, for Pixel565 or Pixel555.
template <class Format> void FillAreaBlitters(BlitterTable& table);
template <class Format> void FillScratchBlitters(BlitterTable& table);
template <class Format> void FillTriangleBlitters(BlitterTable& table);
template <class Format> void FillLineBlitters(BlitterTable& table);
