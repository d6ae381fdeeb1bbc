/*
 * Loads a whole file into the stream and puts the decoded bytes in place of the packed ones, while
 * saving encodes a copy and leaves the stream unchanged.
 */
#include "services/PackedStream.h"

#include "platform/Files.h"
#include "services/Lzw.h"

bool CPackedStream::LoadPacked(std::string_view path, bool raw)
{
    // An empty stream skips the decoder and counts as success.
    if (!LoadFromFile(path) || raw || GetSize() == 0)
        return true;
    const auto bytes = LzwDecode(Bytes());
    Clear();
    if (!bytes)
        return false;
    Write(bytes->data(), bytes->size());
    Seek(0);
    return true;
}

bool CPackedStream::SavePacked(std::string_view path, bool raw) const
{
    return Platform::WriteFile(path, raw ? Bytes() : LzwEncode(Bytes()));
}
