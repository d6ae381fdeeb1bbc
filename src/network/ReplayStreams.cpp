/*
 * Writes a mission turn by turn into a file of commands and a file of views, and plays both back
 * in step. Repetitions are only counted in memory and written when something different follows, so
 * the files lag behind until EndRecording writes the rest. Save therefore stores these counts
 * beside the contents of the files, and Load restores both. Flush finds any failure in writing and
 * ends the recording, which shows from then on as a null frame stream.
 */
#include "network/ReplayStreams.h"

#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/Report.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

// Answers in how many more turns the view stood still.
static uint32_t ReadReplayView(ByteReader& in, ReplayView& view)
{
    for (float* const number : {&view.scrollX, &view.scrollY, &view.cameraX, &view.cameraY})
    {
        *number = in.F32();
        // A number that is infinite or not a number would spoil all that is calculated from the
        // view.
        if (!std::isfinite(*number))
            *number = 0;
    }
    return in.U32();
}

static void Write(const Platform::FilePointer& file, std::span<const uint8_t> bytes)
{
    if (!bytes.empty())
        std::fwrite(bytes.data(), 1, bytes.size(), file.get());
}

static std::string ViewPath(std::string_view framePath)
{
    // The path has to end in three letters, which are replaced: "a.xyz" becomes "a.spp".
    return std::string(framePath.substr(0, framePath.size() - 3)) + "spp";
}

void ReplayStreams::StartRecording(std::string_view framePath)
{
    const std::string viewPath = ViewPath(framePath);
    *this = {};
    m_szFramePath = framePath;
    m_lpFrameStream = Platform::OpenFile(framePath, "wb");
    m_lpViewStream = Platform::OpenFile(viewPath, "wb");
    // This also finds out whether both files could be opened; if not, nothing is recorded.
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
        // The old view goes out now that its count is final: after A, A, A, B the file has A with
        // 2 repeats, and B waits. On the first turn there is no old view and nothing is written.
        WriteView();
        m_View = view;
        m_nViewRepeats = 0;
    }
    // Save reads the files by their paths, so whatever was written must have left the buffers.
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
    // Flush drops the streams when it fails, so this must be asked before they are dropped here
    // anyway.
    const bool isComplete = m_lpFrameStream != nullptr;
    *this = {};
    return isComplete;
}

void ReplayStreams::Save(ByteWriter& out) const
{
    const auto frames = m_lpFrameStream ? Platform::ReadFile(m_szFramePath) : std::nullopt;
    const auto views = m_lpFrameStream ? Platform::ReadFile(ViewPath(m_szFramePath)) : std::nullopt;
    const bool isRecording = frames && views;
    out.U8(isRecording);
    if (!isRecording)
        return;
    out.SizedBytes(*frames);
    out.SizedBytes(*views);
    // These turns and the last view are in neither file yet; without them the recording would
    // continue with a gap.
    out.U32(m_nEmptyFrames);
    out.U8(m_View.has_value());
    WriteView(out);
}

bool ReplayStreams::Load(ByteReader& in, std::string_view framePath)
{
    *this = {};
    if (in.U8() == 0)
        return in.Ok();
    const auto frames = in.Take(in.U32());
    const auto views = in.Take(in.U32());
    const uint32_t emptyFrames = in.U32();
    std::optional<ReplayView> view;
    uint32_t repeats = 0;
    if (in.U8() != 0)
        repeats = ReadReplayView(in, view.emplace());
    // Everything is read before StartRecording, which empties the files that lie under these
    // paths.
    if (!in.Ok())
        return false;
    StartRecording(framePath);
    if (!m_lpFrameStream)
        return true; // the mission goes on all the same
    Write(m_lpFrameStream, frames);
    Write(m_lpViewStream, views);
    m_nEmptyFrames = emptyFrames;
    m_View = view;
    m_nViewRepeats = repeats;
    Flush();
    return true;
}

void ReplayStreams::WriteFrame(const CommandFrame& frame)
{
    // The first byte of a frame is its length, and one as short as the empty frame holds no
    // commands.
    if (frame[0] == EMPTY_FRAME[0])
    {
        m_nEmptyFrames++;
        return;
    }
    // The empty turns have to stand before the frame that ends them. They become an entry of 9
    // bytes: a length, COMMAND_NONE where a frame has its first type, and the count.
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

void ReplayStreams::WriteView(ByteWriter& out) const
{
    if (!m_View)
        return;
    out.F32(m_View->scrollX);
    out.F32(m_View->scrollY);
    out.F32(m_View->cameraX);
    out.F32(m_View->cameraY);
    out.U32(m_nViewRepeats);
}

void ReplayStreams::WriteView()
{
    ByteWriter writer;
    WriteView(writer);
    Write(m_lpViewStream, writer.Data());
}

void ReplayStreams::Flush()
{
    // Write ignores how much was written, so a full disk is noticed here.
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
    // NextFrame takes one off before the first turn as well. With A and 2 repeats this makes 3, so
    // that A lasts for turns 1 to 3 and the next view comes in turn 4.
    m_nViewRepeats++;
}

CommandFrame ReplayPlayback::NextFrame()
{
    if (m_bOver)
        return EMPTY_FRAME;
    // The view moves on in empty turns, too, or it would fall behind the commands.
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
        // The count includes the turn that is being asked for: of 3 empty turns, 2 are still to
        // come. A count of 0 ends the replay instead.
        m_nEmptyFrames -= m_bOver ? 0 : 1;
    }
    CommandFrame frame = EMPTY_FRAME;
    if (!m_bOver && type != COMMAND_NONE)
    {
        // Back to the start of the entry, since the length covers the head that was just read.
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
    const uint32_t repeats = ReadReplayView(in, view);
    // Place and count stay as they are, so each later turn tries again in vain and keeps the view.
    if (!in.Ok())
        return;
    m_View = view;
    m_nViewRepeats = repeats;
    m_nViewPlace = in.Position();
}
