#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace Platform
{

struct VideoFrame
{
    uint32_t time = 0;            // milliseconds after the start
    std::vector<uint16_t> pixels; // 565, width x height of the file
};

// A film or a piece of music, recognised by its content and decoded piece by piece. An object may be handed
// to another thread, but not used by two at once.
class MediaFile
{
public:
    // Null when nothing in the file can be decoded. A path goes through Files.h.
    static std::unique_ptr<MediaFile> Open(std::string_view path);

    virtual ~MediaFile() = default;
    virtual int Width() const = 0; // 0 without video
    virtual int Height() const = 0;
    virtual bool HasAudio() const = 0;

    // False at the end. Reading pictures does not lose sound, nor the other way round.
    virtual bool ReadVideo(VideoFrame& frame) = 0;
    // All sound tracks together, as 16-bit stereo at 22050 Hz; fewer frames than asked for only at the end.
    virtual size_t ReadAudio(std::span<int16_t> interleaved) = 0;
    virtual void Rewind() = 0;
};

} // namespace Platform
