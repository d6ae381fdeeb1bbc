/*
 * Gives FFmpeg's C objects owning pointers that free them with the library's matching function.
 */
#pragma once

extern "C"
{
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>

namespace Platform
{

// For functions that take the pointer's address and set it to null; here that reaches only the
// local copy.
template <auto Free> struct Release
{
    template <class T> void operator()(T* thing) const { Free(&thing); }
};
using FormatPtr = std::unique_ptr<AVFormatContext, Release<avformat_close_input>>;
using CodecPtr = std::unique_ptr<AVCodecContext, Release<avcodec_free_context>>;
using PacketPtr = std::unique_ptr<AVPacket, Release<av_packet_free>>;
using FramePtr = std::unique_ptr<AVFrame, Release<av_frame_free>>;
using ResamplerPtr = std::unique_ptr<SwrContext, Release<swr_free>>;
// sws_freeContext takes the pointer itself, so Release does not fit.
struct FreeScaler
{
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using ScalerPtr = std::unique_ptr<SwsContext, FreeScaler>;

} // namespace Platform
