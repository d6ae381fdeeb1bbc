#include "network/ReplayStreams.h"

#include "network/Network.h"
#include "platform/Platform.h"
#include "services/ByteWriter.h"
#include "services/Random.h"
#include "services/Report.h"

#include <string>

static void Write(const Platform::FilePointer& file, std::span<const uint8_t> bytes)
{
    std::fwrite(bytes.data(), 1, bytes.size(), file.get());
}

void ReplayStreams::StartRecording(std::string_view framePath)
{
    const std::string viewPath = std::string(framePath.substr(0, framePath.size() - 3)) + "spp";
    *this = {};
    m_lpFrameStream = Platform::OpenFile(framePath, "wb");
    m_lpViewStream = Platform::OpenFile(viewPath, "wb");
    Flush();
}

void ReplayStreams::RecordFrame(const CommandFrame& frame, const ReplayView& view)
{
    if (!m_lpFrameStream)
        return;
    WriteFrame(frame);
    if (m_View == view)
        m_nViewRepeats++;
    else
    {
        WriteView();
        m_View = view;
        m_nViewRepeats = 0;
    }
    Flush();
}

void ReplayStreams::EndRecording(uint32_t turn)
{
    if (!m_lpFrameStream)
        return;
    CommandQueue queue;
    queue.PutFirst({.type = COMMAND_END_REPLAY});
    CommandFrame frame = queue.Close();
    StampFrame(frame, turn);
    WriteFrame(frame);
    WriteView();
    Flush();
    *this = {};
}

void ReplayStreams::WriteFrame(const CommandFrame& frame)
{
    if (frame[0] == EMPTY_FRAME[0])
    {
        m_nEmptyFrames++;
        return;
    }
    if (m_nEmptyFrames > 0)
    {
        ByteWriter writer;
        writer.U8(EMPTY_FRAME[0]);
        writer.U32(COMMAND_NONE);
        writer.U32(m_nEmptyFrames);
        Write(m_lpFrameStream, writer.Data());
        m_nEmptyFrames = 0;
    }
    Write(m_lpFrameStream, std::span(frame).first(frame[0]));
}

void ReplayStreams::WriteView()
{
    if (!m_View)
        return;
    ByteWriter writer;
    writer.F32(m_View->scrollX);
    writer.F32(m_View->scrollY);
    writer.F32(m_View->cameraX);
    writer.F32(m_View->cameraY);
    writer.U32(m_nViewRepeats);
    Write(m_lpViewStream, writer.Data());
}

void ReplayStreams::Flush()
{
    const auto isGood = [](const Platform::FilePointer& file)
    { return file && std::fflush(file.get()) == 0 && std::ferror(file.get()) == 0; };
    if (isGood(m_lpFrameStream) && isGood(m_lpViewStream))
        return;
    ReportError("The mission cannot be recorded any further");
    *this = {};
}

void LoadReplayForPlayback()
{
    g_lpNetwork->m_ReplayStreams.StartRecording(Platform::TemporaryFolder() + "/Replays/Replay.sgp");
    GameRand();
}
