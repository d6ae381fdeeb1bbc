#include "platform/Media.h"

#include "platform/Audio.h"
#include "platform/Files.h"

extern "C"
{
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <deque>
#include <string>

namespace Platform
{
namespace
{

template <auto Free> struct Release
{
    template <class T> void operator()(T* thing) const { Free(&thing); }
};
using FormatPtr = std::unique_ptr<AVFormatContext, Release<avformat_close_input>>;
using CodecPtr = std::unique_ptr<AVCodecContext, Release<avcodec_free_context>>;
using PacketPtr = std::unique_ptr<AVPacket, Release<av_packet_free>>;
using FramePtr = std::unique_ptr<AVFrame, Release<av_frame_free>>;
using ResamplerPtr = std::unique_ptr<SwrContext, Release<swr_free>>;
struct FreeScaler
{
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using ScalerPtr = std::unique_ptr<SwsContext, FreeScaler>;

constexpr int LARGEST_SIDE = 4096;
// What claims to begin later than that is damaged.
constexpr uint32_t LONGEST_SILENCE = 60000;

// One stream with the packets that were read for it while the other was asked for.
struct Track
{
    int index = -1;
    CodecPtr codec;
    std::deque<PacketPtr> packets;
    bool drained = false;
};

class MediaFileOfSystem final : public MediaFile
{
public:
    explicit MediaFileOfSystem(std::string path) : m_Path(std::move(path)) {}

    bool Load();

    int Width() const override { return m_Video.codec ? m_Video.codec->width : 0; }
    int Height() const override { return m_Video.codec ? m_Video.codec->height : 0; }
    bool HasAudio() const override { return m_Audio.codec != nullptr; }
    bool ReadVideo(VideoFrame& frame) override;
    size_t ReadAudio(std::span<int16_t> interleaved) override;
    void Rewind() override { Load(); }

private:
    Track OpenTrack(AVMediaType type) const;
    bool ReadPacket();
    bool Decode(Track& track);
    bool DecodeSound();
    uint32_t FrameTime(const Track& track) const;

    std::string m_Path;
    FormatPtr m_File;
    Track m_Video;
    Track m_Audio;
    FramePtr m_Frame;
    ScalerPtr m_Scaler;
    ResamplerPtr m_Resampler;
    int m_nSoundFormat = -1; // what the resampler was made for
    int m_nSoundRate = 0;
    int m_nSoundChannels = 0;
    std::vector<int16_t> m_Sound; // decoded, not yet asked for
    size_t m_nSoundTaken = 0;
};

// Rewinding loads anew: not every kind of file can be searched for its beginning.
bool MediaFileOfSystem::Load()
{
    m_Video = {};
    m_Audio = {};
    m_Resampler.reset();
    m_Sound.clear();
    m_nSoundTaken = 0;
    m_nSoundFormat = -1;
    m_Frame.reset(av_frame_alloc());

    // A file may name others as its parts; only files of this machine are opened for it.
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    AVFormatContext* file = nullptr;
    const int opened = avformat_open_input(&file, ("file:" + m_Path).c_str(), nullptr, &options);
    av_dict_free(&options);
    m_File.reset(file);
    if (opened < 0 || !m_Frame || avformat_find_stream_info(file, nullptr) < 0)
        return false;

    m_Video = OpenTrack(AVMEDIA_TYPE_VIDEO);
    m_Audio = OpenTrack(AVMEDIA_TYPE_AUDIO);
    const bool drawable = m_Video.codec && std::clamp(Width(), 1, LARGEST_SIDE) == Width() &&
                          std::clamp(Height(), 1, LARGEST_SIDE) == Height();
    if (!drawable)
        m_Video = {};
    return m_Video.codec || m_Audio.codec;
}

Track MediaFileOfSystem::OpenTrack(AVMediaType type) const
{
    Track track;
    const AVCodec* decoder = nullptr;
    track.index = av_find_best_stream(m_File.get(), type, -1, -1, &decoder, 0);
    if (track.index < 0)
        return {};
    const AVStream* stream = m_File->streams[track.index];
    // The cover picture of a piece of music is no film.
    if (stream->disposition & AV_DISPOSITION_ATTACHED_PIC)
        return {};
    track.codec.reset(avcodec_alloc_context3(decoder));
    if (!track.codec || avcodec_parameters_to_context(track.codec.get(), stream->codecpar) < 0 ||
        avcodec_open2(track.codec.get(), decoder, nullptr) < 0)
        return {};
    return track;
}

bool MediaFileOfSystem::ReadPacket()
{
    PacketPtr packet(av_packet_alloc());
    if (!packet || av_read_frame(m_File.get(), packet.get()) < 0)
        return false;
    for (Track* track : {&m_Video, &m_Audio})
        if (track->codec && packet->stream_index == track->index)
        {
            track->packets.push_back(std::move(packet));
            break;
        }
    return true;
}

// The track's next frame into m_Frame; false at the end.
bool MediaFileOfSystem::Decode(Track& track)
{
    while (track.codec)
    {
        const int result = avcodec_receive_frame(track.codec.get(), m_Frame.get());
        if (result >= 0)
            return true;
        if (result != AVERROR(EAGAIN) || track.drained)
            return false;
        while (track.packets.empty() && ReadPacket())
        {
        }
        // A damaged packet is skipped; without one the decoder gives what it still holds.
        track.drained = track.packets.empty();
        avcodec_send_packet(track.codec.get(), track.drained ? nullptr : track.packets.front().get());
        if (!track.drained)
            track.packets.pop_front();
    }
    return false;
}

// Since the start of the file, not of the track: one of the two may begin later than the other.
uint32_t MediaFileOfSystem::FrameTime(const Track& track) const
{
    const AVRational unit = m_File->streams[track.index]->time_base;
    int64_t time = m_Frame->best_effort_timestamp;
    if (time == AV_NOPTS_VALUE)
        return 0;
    if (m_File->start_time != AV_NOPTS_VALUE)
        time -= av_rescale_q(m_File->start_time, AV_TIME_BASE_Q, unit);
    return static_cast<uint32_t>(std::max<int64_t>(0, av_rescale_q(time, unit, {1, 1000})));
}

bool MediaFileOfSystem::ReadVideo(VideoFrame& frame)
{
    if (!Decode(m_Video))
        return false;
    const int width = Width(), height = Height();
    m_Scaler.reset(sws_getCachedContext(m_Scaler.release(), m_Frame->width, m_Frame->height,
        static_cast<AVPixelFormat>(m_Frame->format), width, height, AV_PIX_FMT_RGB565LE, SWS_BILINEAR,
        nullptr, nullptr, nullptr));
    if (!m_Scaler)
        return false;
    // The scaler writes whole vectors at the end of a row; the spare pixels take what runs over.
    frame.pixels.resize(static_cast<size_t>(width) * static_cast<size_t>(height) + 32);
    uint8_t* const rows[] = {reinterpret_cast<uint8_t*>(frame.pixels.data()), nullptr, nullptr, nullptr};
    const int pitches[] = {width * 2, 0, 0, 0};
    sws_scale(m_Scaler.get(), m_Frame->data, m_Frame->linesize, 0, m_Frame->height, rows, pitches);
    frame.pixels.resize(static_cast<size_t>(width) * static_cast<size_t>(height));
    frame.time = FrameTime(m_Video);
    return true;
}

bool MediaFileOfSystem::DecodeSound()
{
    m_Sound.clear();
    m_nSoundTaken = 0;
    const bool decoded = Decode(m_Audio);
    const AVFrame& frame = *m_Frame;
    if (decoded && (!m_Resampler || frame.format != m_nSoundFormat || frame.sample_rate != m_nSoundRate ||
                       frame.ch_layout.nb_channels != m_nSoundChannels))
    {
        const uint32_t silence = m_nSoundFormat < 0 ? FrameTime(m_Audio) : 0;
        m_nSoundFormat = frame.format;
        m_nSoundRate = frame.sample_rate;
        m_nSoundChannels = frame.ch_layout.nb_channels;
        AVChannelLayout from = {}, to = {};
        av_channel_layout_default(&from, m_nSoundChannels);
        av_channel_layout_default(&to, 2);
        SwrContext* resampler = nullptr;
        swr_alloc_set_opts2(&resampler, &to, AV_SAMPLE_FMT_S16, AUDIO_RATE, &from,
            static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
        m_Resampler.reset(resampler);
        // One channel is heard as loud from both sides, not shared between them.
        const double both[] = {1, 1};
        if (resampler && m_nSoundChannels == 1)
            swr_set_matrix(resampler, both, 1);
        if (!resampler || swr_init(resampler) < 0)
            m_Resampler.reset();
        else if (silence > 0 && silence <= LONGEST_SILENCE)
            swr_inject_silence(resampler, static_cast<int>(int64_t{silence} * frame.sample_rate / 1000));
    }
    if (!m_Resampler)
        return decoded;

    // After the last frame the resampler gives what it held back.
    const int room = swr_get_out_samples(m_Resampler.get(), decoded ? frame.nb_samples : 0);
    m_Sound.resize(static_cast<size_t>(std::max(0, room)) * 2);
    uint8_t* target = reinterpret_cast<uint8_t*>(m_Sound.data());
    const int count = room <= 0 ? 0
                                : swr_convert(m_Resampler.get(), &target, room,
                                      decoded ? const_cast<const uint8_t**>(frame.extended_data) : nullptr,
                                      decoded ? frame.nb_samples : 0);
    m_Sound.resize(static_cast<size_t>(std::max(0, count)) * 2);
    return decoded || count > 0;
}

size_t MediaFileOfSystem::ReadAudio(std::span<int16_t> interleaved)
{
    const size_t wanted = interleaved.size() / 2 * 2;
    size_t given = 0;
    while (given < wanted)
    {
        if (m_nSoundTaken == m_Sound.size() && !DecodeSound())
            break;
        const size_t count = std::min(wanted - given, m_Sound.size() - m_nSoundTaken);
        std::copy_n(m_Sound.begin() + static_cast<ptrdiff_t>(m_nSoundTaken), count,
            interleaved.begin() + static_cast<ptrdiff_t>(given));
        m_nSoundTaken += count;
        given += count;
    }
    return given / 2;
}

} // namespace

std::unique_ptr<MediaFile> MediaFile::Open(std::string_view path)
{
    av_log_set_level(AV_LOG_QUIET);
    const std::string place = FindPath(path);
    if (place.empty())
        return nullptr;
    auto file = std::make_unique<MediaFileOfSystem>(place);
    return file->Load() ? std::move(file) : nullptr;
}

} // namespace Platform
