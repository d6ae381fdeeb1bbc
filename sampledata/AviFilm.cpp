/*
 * Builds an AVI film in memory from 8-bit pictures and 16-bit mono sounds. AddFrame packs each
 * picture at once, as run-length codes that leave out what has not changed since the picture
 * before, so frames must be added in playing order. Finish then writes the headers and, frame by
 * frame, the packed picture followed by a slice of every sound. Nested Chunk objects give the file
 * its structure: each writes its tag when made and its size when it goes out of scope.
 */
#include "AviFilm.h"

#include <algorithm>
#include <string_view>

static constexpr uint32_t SOUND_RATE = 22050;
static constexpr int LONGEST_RUN = 255;
static constexpr int SHORTEST_SKIP = 6; // a skip costs four bytes and breaks a run

namespace
{

// A chunk's size is known when it is full.
class Chunk
{
public:
    Chunk(ByteWriter& out, std::string_view tag, std::string_view listType = {}) : m_Out(out)
    {
        out.Text(tag);
        m_nSizeAt = out.Size();
        out.U32(0);
        out.Text(listType);
    }
    // The size counts all that follows its own four bytes, the list type included, but not the
    // padding: 7 bytes of content are recorded as 7 and take up 8. Inner chunks must end first,
    // which scopes and the reverse order of destruction ensure.
    ~Chunk()
    {
        const size_t size = m_Out.Size() - m_nSizeAt - 4;
        m_Out.PatchU32(m_nSizeAt, static_cast<uint32_t>(size));
        m_Out.Fill(size % 2);
    }
    // A copy would patch the size and pad a second time.
    Chunk(const Chunk&) = delete;
    Chunk& operator=(const Chunk&) = delete;

private:
    ByteWriter& m_Out;
    size_t m_nSizeAt = 0;
};

// Rate divided by scale gives units per second. Length counts in the same units: frames for the
// picture, samples for a sound.
struct StreamHeader
{
    std::string_view type;
    uint32_t codec = 0;
    uint32_t scale = 1;
    uint32_t rate = 0;
    uint32_t length = 0;
    uint32_t sampleSize = 0;
};

void WriteStreamHeader(ByteWriter& out, const StreamHeader& header)
{
    const Chunk chunk(out, "strh");
    out.Text(header.type);
    out.U32(header.codec);
    out.Fill(12); // flags, priority, language, initial frames
    out.U32(header.scale);
    out.U32(header.rate);
    out.U32(0);
    out.U32(header.length);
    out.U32(0); // buffer size: unknown
    out.U32(0xFFFFFFFF);
    out.U32(header.sampleSize);
    out.Fill(8);
}

int CountEqual(const uint8_t* a, const uint8_t* b, int limit)
{
    return static_cast<int>(std::mismatch(a, a + limit, b).first - a);
}

} // namespace

AviFilm::AviFilm(int width, int height, int framesPerSecond, const Palette& palette)
    : m_nWidth(width), m_nHeight(height), m_nFramesPerSecond(framesPerSecond), m_Palette(palette)
{
}

// Rows go in from the bottom up, as the format wants them for a positive height. The span must
// hold width times height bytes. The picture is kept only after all rows are packed, since they
// are compared with the one before.
void AviFilm::AddFrame(std::span<const uint8_t> pixels)
{
    ByteWriter out;
    for (int y = m_nHeight - 1; y >= 0; --y)
    {
        const size_t row = static_cast<size_t>(y) * m_nWidth;
        EncodeRow(out, pixels.data() + row, m_Before.empty() ? nullptr : m_Before.data() + row);
    }
    // Numbers are stored low byte first, so this gives the bytes 0 and 1.
    out.U16(0x0100); // end of the picture
    m_Before.assign(pixels.begin(), pixels.end());
    m_Frames.push_back(out.TakeData());
}

// Goes along the row and at each point picks a skip, a stretch of literal pixels or a run. Without
// an earlier picture nothing counts as unchanged, so the first frame is stored whole. Each round
// moves on by at least one pixel.
void AviFilm::EncodeRow(ByteWriter& out, const uint8_t* row, const uint8_t* before) const
{
    const auto unchanged = [&](int x) { return before ? CountEqual(row + x, before + x, m_nWidth - x) : 0; };
    const auto runLength = [&](int x)
    {
        int end = x + 1;
        while (end < m_nWidth && end - x < LONGEST_RUN && row[end] == row[x])
            ++end;
        return end - x;
    };

    for (int x = 0; x < m_nWidth;)
    {
        const int skip = unchanged(x);
        // The rest of the row is as before, so the end code alone will do.
        if (x + skip == m_nWidth)
            break;
        if (skip >= SHORTEST_SKIP)
        {
            // A skip's width must fit a byte: 300 unchanged pixels become 255 and, in the next
            // round, 45.
            const int step = std::min(skip, LONGEST_RUN);
            out.U16(0x0200);
            out.U8(static_cast<uint8_t>(step));
            out.U8(0);
            x += step;
            continue;
        }

        // Literals go on until a run of 4 or a skip worth its price begins. The pixels 5 5 5 7 8
        // stay together as five literals, because the run of 3 is too short to break them.
        int literals = 0;
        while (x + literals < m_nWidth && literals < LONGEST_RUN && runLength(x + literals) < 4 &&
               (literals == 0 || unchanged(x + literals) < SHORTEST_SKIP))
            ++literals;
        // After a zero byte, the counts 0, 1 and 2 are codes for row end, picture end and skip.
        // Shorter stretches therefore go out as runs, if need be of one pixel.
        if (literals >= 3)
        {
            out.U8(0);
            out.U8(static_cast<uint8_t>(literals));
            out.Bytes({row + x, static_cast<size_t>(literals)});
            // Literals must fill an even number of bytes.
            out.Fill(literals % 2);
            x += literals;
            continue;
        }
        const int run = runLength(x);
        out.U8(static_cast<uint8_t>(run));
        out.U8(row[x]);
        x += run;
    }
    out.U16(0); // end of the row
}

std::vector<uint8_t> AviFilm::Finish(std::initializer_list<std::span<const int16_t>> sounds) const
{
    const uint32_t frames = static_cast<uint32_t>(m_Frames.size());
    ByteWriter out;
    {
        // This block ends before TakeData, so that the outermost size is patched by then.
        const Chunk riff(out, "RIFF", "AVI ");
        {
            const Chunk header(out, "LIST", "hdrl");
            {
                const Chunk main(out, "avih");
                // Microseconds per frame, rounded down: 30 frames a second give 33333. The stream
                // header below holds the exact rate.
                out.U32(1000000 / m_nFramesPerSecond);
                out.Fill(12);
                out.U32(frames);
                out.U32(0);
                out.U32(static_cast<uint32_t>(1 + sounds.size()));
                out.U32(0);
                out.U32(m_nWidth);
                out.U32(m_nHeight);
                out.Fill(16);
            }
            {
                const Chunk stream(out, "LIST", "strl");
                WriteStreamHeader(out,
                    {.type = "vids", .codec = 1, .rate = uint32_t(m_nFramesPerSecond), .length = frames});
                const Chunk format(out, "strf");
                out.U32(40);
                out.U32(m_nWidth);
                out.U32(m_nHeight);
                out.U16(1);
                out.U16(8);
                out.U32(1); // run-length coded
                out.U32(m_nWidth * m_nHeight);
                out.Fill(8);
                out.U32(256);
                out.U32(0);
                // The header announces 256 colours, so the palette must have just as many.
                for (const uint32_t colour : m_Palette)
                    out.U32(colour);
            }
            for (const auto sound : sounds)
            {
                const Chunk stream(out, "LIST", "strl");
                WriteStreamHeader(out, {.type = "auds",
                                           .rate = SOUND_RATE,
                                           .length = static_cast<uint32_t>(sound.size()),
                                           .sampleSize = 2});
                const Chunk format(out, "strf");
                out.U16(1);
                out.U16(1);
                out.U32(SOUND_RATE);
                out.U32(SOUND_RATE * 2);
                out.U16(2);
                out.U16(16);
            }
        }
        const Chunk movie(out, "LIST", "movi");
        for (uint32_t i = 0; i < frames; ++i)
        {
            {
                const Chunk picture(out, "00dc");
                out.Bytes(m_Frames[i]);
            }
            char track = '1';
            for (const auto sound : sounds)
            {
                // The digits number the stream in the order of the headers: 00 is the picture, 01
                // the first sound. One digit counts up, which is enough for nine sounds.
                const char tag[] = {'0', track++, 'w', 'b'};
                const Chunk piece(out, {tag, sizeof tag});
                // Each slice ends where the next begins, so rounding loses nothing: 10 samples
                // over 3 frames split into 3, 3 and 4.
                const size_t end = sound.size() * (i + 1) / frames;
                for (size_t heard = sound.size() * i / frames; heard < end; ++heard)
                    out.I16(sound[heard]);
            }
        }
    }
    return out.TakeData();
}
