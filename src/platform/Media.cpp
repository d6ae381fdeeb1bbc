#include "platform/Media.h"

#include "platform/Files.h"
#include "platform/SoundConverter.h"

#include <algorithm>
#include <deque>
#include <string>

namespace Platform
{
namespace
{

constexpr int LARGEST_SIDE = 4096;
// What films and music come in. Of the many others some are found in any noise, which then takes seconds.
constexpr const char* FORMATS =
    "aac,aiff,asf,avi,flac,flv,matroska,mov,mp3,mpeg,mpegts,ogg,smk,wav,yuv4mpegpipe";
constexpr size_t MOST_SOUND_TRACKS = 7;

// One stream with the packets that were read for it while another was asked for.
struct Track
{
    int index = -1;
    CodecPtr codec;
    std::deque<PacketPtr> packets;
    bool drained = false;
};

struct SoundTrack : Track
{
    SoundConverter converter;
    std::vector<int16_t> sound; // decoded, not yet asked for
    size_t taken = 0;
};

class MediaFileOfSystem final : public MediaFile
{
public:
    explicit MediaFileOfSystem(std::string path) : m_Path(std::move(path)) {}

    bool Load();

    int Width() const override { return m_Video.codec ? m_Video.codec->width : 0; }
    int Height() const override { return m_Video.codec ? m_Video.codec->height : 0; }
    bool HasAudio() const override { return !m_Sounds.empty(); }
    bool ReadVideo(VideoFrame& frame) override;
    size_t ReadAudio(std::span<int16_t> interleaved) override;
    void Rewind() override { Load(); }

private:
    Track OpenTrack(int index) const;
    Track* FindTrack(int index);
    bool ReadPacket();
    bool Decode(Track& track);
    bool DecodeSound(SoundTrack& track);
    uint32_t FrameTime(const Track& track) const;

    std::string m_Path;
    FormatPtr m_File;
    Track m_Video;
    std::vector<SoundTrack> m_Sounds;
    FramePtr m_Frame;
    ScalerPtr m_Scaler;
};

// Rewinding loads anew: not every kind of file can be searched for its beginning.
bool MediaFileOfSystem::Load()
{
    m_Video = {};
    m_Sounds.clear();
    m_Frame.reset(av_frame_alloc());

    // A file may name others as its parts; only files of this machine are opened for it.
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    av_dict_set(&options, "format_whitelist", FORMATS, 0);
    AVFormatContext* file = nullptr;
    const int opened = avformat_open_input(&file, ("file:" + m_Path).c_str(), nullptr, &options);
    av_dict_free(&options);
    m_File.reset(file);
    if (opened < 0 || !m_Frame || avformat_find_stream_info(file, nullptr) < 0)
        return false;

    m_Video = OpenTrack(av_find_best_stream(file, AVMEDIA_TYPE_VIDEO, -1, -1, nullptr, 0));
    const bool drawable = m_Video.codec && std::clamp(Width(), 1, LARGEST_SIDE) == Width() &&
                          std::clamp(Height(), 1, LARGEST_SIDE) == Height();
    if (!drawable)
        m_Video = {};

    for (int i = 0; i < static_cast<int>(file->nb_streams) && m_Sounds.size() < MOST_SOUND_TRACKS; ++i)
    {
        const AVCodecParameters& format = *file->streams[i]->codecpar;
        if (format.codec_type != AVMEDIA_TYPE_AUDIO || !IsSoundRate(format.sample_rate))
            continue;
        if (Track track = OpenTrack(i); track.codec)
            m_Sounds.push_back({std::move(track), {}, {}});
    }
    return m_Video.codec || !m_Sounds.empty();
}

Track MediaFileOfSystem::OpenTrack(int index) const
{
    if (index < 0)
        return {};
    const AVStream* stream = m_File->streams[index];
    // The cover picture of a piece of music is no film.
    if (stream->disposition & AV_DISPOSITION_ATTACHED_PIC)
        return {};
    const AVCodec* decoder = avcodec_find_decoder(stream->codecpar->codec_id);
    Track track;
    track.index = index;
    track.codec.reset(avcodec_alloc_context3(decoder));
    if (!decoder || !track.codec || avcodec_parameters_to_context(track.codec.get(), stream->codecpar) < 0 ||
        avcodec_open2(track.codec.get(), decoder, nullptr) < 0)
        return {};
    return track;
}

Track* MediaFileOfSystem::FindTrack(int index)
{
    if (m_Video.codec && m_Video.index == index)
        return &m_Video;
    const auto found = std::ranges::find(m_Sounds, index, &SoundTrack::index);
    return found == m_Sounds.end() ? nullptr : &*found;
}

bool MediaFileOfSystem::ReadPacket()
{
    PacketPtr packet(av_packet_alloc());
    if (!packet || av_read_frame(m_File.get(), packet.get()) < 0)
        return false;
    if (Track* track = FindTrack(packet->stream_index))
        track->packets.push_back(std::move(packet));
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
        if (result == AVERROR_EOF || track.drained)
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

bool MediaFileOfSystem::DecodeSound(SoundTrack& track)
{
    track.taken = 0;
    if (Decode(track))
    {
        track.sound = track.converter.Convert(*m_Frame, FrameTime(track));
        return true;
    }
    track.sound = track.converter.Finish();
    return !track.sound.empty();
}

size_t MediaFileOfSystem::ReadAudio(std::span<int16_t> interleaved)
{
    const size_t wanted = interleaved.size() / 2 * 2;
    std::ranges::fill(interleaved, int16_t{0});
    size_t longest = 0;
    for (SoundTrack& track : m_Sounds)
    {
        size_t given = 0;
        while (given < wanted)
        {
            if (track.taken == track.sound.size() && !DecodeSound(track))
                break;
            for (; given < wanted && track.taken < track.sound.size(); ++given, ++track.taken)
                interleaved[given] = static_cast<int16_t>(
                    std::clamp(interleaved[given] + track.sound[track.taken], INT16_MIN, INT16_MAX));
        }
        longest = std::max(longest, given);
    }
    return longest / 2;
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
