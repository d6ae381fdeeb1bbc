#pragma once

#include "services/MemoryStream.h"

// A stream whose files are packed, or plain with the raw flag.
class CPackedStream : public CMemoryStream
{
public:
    bool LoadPacked(std::string_view path, bool raw); // false and empty when the packed data are damaged
    bool SavePacked(std::string_view path, bool raw) const;
};
