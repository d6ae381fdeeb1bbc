#include "network/ReplayStreams.h"

#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/Report.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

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

bool ReplayStreams::EndRecording(uint32_t turn)
{
    if (!m_lpFrameStream)
        return false;
    CommandQueue queue;
    queue.PutFirst({.type = COMMAND_END_REPLAY});
    CommandFrame frame = queue.Close();
    StampFrame(frame, turn);
    WriteFrame(frame);
    WriteView();
    Flush();
    const bool isComplete = m_lpFrameStream != nullptr;
    *this = {};
    return isComplete;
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

// --- Playing

ReplayPlayback::ReplayPlayback(std::vector<uint8_t> frames, std::vector<uint8_t> views)
    : m_Frames(std::move(frames)), m_Views(std::move(views))
{
    // The first turn looks where the second does.
    ReadView();
    m_nViewRepeats++;
}

CommandFrame ReplayPlayback::NextFrame()
{
    if (m_bOver)
        return EMPTY_FRAME;
    if (m_nViewRepeats > 0)
        m_nViewRepeats--;
    else
        ReadView();
    if (m_nEmptyFrames == 0)
        return ReadEntry();
    m_nEmptyFrames--;
    return EMPTY_FRAME;
}

CommandFrame ReplayPlayback::ReadEntry()
{
    constexpr size_t HEAD = 5; // the length and the type of the first record

    ByteReader in(m_Frames);
    in.Seek(m_nFramePlace);
    const size_t length = in.U8();
    const uint32_t type = in.U32();
    m_bOver = !in.Ok() || type == COMMAND_END_REPLAY;
    if (!m_bOver && type == COMMAND_NONE)
    {
        m_nEmptyFrames = in.U32();
        m_bOver = !in.Ok() || m_nEmptyFrames == 0;
        m_nEmptyFrames -= m_bOver ? 0 : 1;
    }
    CommandFrame frame = EMPTY_FRAME;
    if (!m_bOver && type != COMMAND_NONE)
    {
        in.Seek(m_nFramePlace);
        const auto bytes = in.Take(length);
        m_bOver = length < HEAD || bytes.empty();
        if (!m_bOver)
            std::ranges::copy(bytes, frame.begin());
    }
    m_nFramePlace = in.Position();
    return frame;
}

// Where the views end, the last one stays.
void ReplayPlayback::ReadView()
{
    ByteReader in(m_Views);
    in.Seek(m_nViewPlace);
    ReplayView view;
    for (float* const number : {&view.scrollX, &view.scrollY, &view.cameraX, &view.cameraY})
    {
        *number = in.F32();
        if (!std::isfinite(*number))
            *number = 0;
    }
    const uint32_t repeats = in.U32();
    if (!in.Ok())
        return;
    m_View = view;
    m_nViewRepeats = repeats;
    m_nViewPlace = in.Position();
}
