#pragma once

#include "network/Commands.h"
#include "platform/Files.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class ByteReader;
class ByteWriter;

// Where the player looks: the scroll position of the main view and the camera.
struct ReplayView
{
    float scrollX = 0;
    float scrollY = 0;
    float cameraX = 0;
    float cameraY = 0;

    bool operator==(const ReplayView&) const = default;
};

// A mission is recorded in two files: the commands of every turn, from which it can be played again, and
// where the player looked. Turns without commands are counted, and so are those in which the view stood
// still.
class ReplayStreams
{
public:
    // The views go beside the frames, into a file of the same name that ends in "spp".
    void StartRecording(std::string_view framePath);
    // Once a turn. Nothing happens while nothing is being recorded.
    void RecordFrame(const CommandFrame& frame, const ReplayView& view);
    // False when there is no complete recording.
    bool EndRecording(uint32_t turn);
    // The recording so far, from which it goes on after a load. There may be none.
    void Save(ByteWriter& out) const;
    bool Load(ByteReader& in, std::string_view framePath);

private:
    void WriteFrame(const CommandFrame& frame);
    void WriteView();
    void WriteView(ByteWriter& out) const;
    void Flush(); // ends the recording when the disk is full: half of one is no use

    std::string m_szFramePath;
    Platform::FilePointer m_lpFrameStream;
    Platform::FilePointer m_lpViewStream;
    uint32_t m_nEmptyFrames = 0;      // not written yet
    std::optional<ReplayView> m_View; // not written yet
    uint32_t m_nViewRepeats = 0;
};

// Plays what the two files hold. Whatever they hold: they may come from anywhere.
class ReplayPlayback
{
public:
    ReplayPlayback(std::vector<uint8_t> frames, std::vector<uint8_t> views);

    // Of the next turn. An empty one once the recording is over.
    CommandFrame NextFrame();
    const ReplayView& View() const { return m_View; } // as the player had it in that turn
    bool IsOver() const { return m_bOver; }

private:
    CommandFrame ReadEntry();
    void ReadView();

    std::vector<uint8_t> m_Frames;
    std::vector<uint8_t> m_Views;
    size_t m_nFramePlace = 0;
    size_t m_nViewPlace = 0;
    uint32_t m_nEmptyFrames = 0; // still to come
    uint32_t m_nViewRepeats = 0;
    ReplayView m_View;
    bool m_bOver = false;
};
