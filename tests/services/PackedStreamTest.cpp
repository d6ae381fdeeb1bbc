/*
 * Checks the LZW packing and the stream that saves and loads packed files. Some tests compare
 * exact bytes, others write codes by hand to build damaged data. In these codes 259 ends the data,
 * 260 makes the codes one bit wider, 261 starts the dictionary afresh, and strings are numbered
 * from 262.
 */
#include "services/PackedStream.h"
#include "Fuzz.h"
#include "services/Lzw.h"
#include "support/HeadlessPlatform.h"

#include <string>

using Bytes = std::vector<uint8_t>;

static Bytes ToBytes(std::string_view text)
{
    return {text.begin(), text.end()};
}

static Bytes RandomBytes(size_t count, uint32_t values)
{
    std::mt19937 random(3);
    Bytes bytes(count);
    for (uint8_t& byte : bytes)
        byte = static_cast<uint8_t>(random() % values);
    return bytes;
}

// Codes of nine bits, as they follow each other in packed data.
static Bytes NineBitCodes(std::initializer_list<uint32_t> codes)
{
    CMemoryStream stream;
    for (const uint32_t code : codes)
        stream.WriteBits(code, 9);
    // At most seven bits are lacking to a full byte, so these complete the last one.
    stream.WriteBits(0, 7);
    return stream.Bytes();
}

TEST(Lzw, PacksToTheFormatOfTheGame)
{
    EXPECT_EQ(LzwEncode({}), (Bytes{0x81, 0xC0, 0xC0}));
    // The codes are 97, 262 and 259: 262 is aa, used in the same step that makes it.
    EXPECT_EQ(LzwEncode(ToBytes("aaa")), (Bytes{0x30, 0xC1, 0xA0, 0x60}));
    EXPECT_EQ(LzwEncode(ToBytes("abababab")), (Bytes{0x30, 0x98, 0xA0, 0xD0, 0x83, 0x14, 0x0C}));
}

TEST(Lzw, UnpacksWhatItPacked)
{
    // Long enough to use every code width and to start the dictionary afresh several times.
    for (const Bytes& bytes : {Bytes{}, ToBytes("aaa"), RandomBytes(200000, 256), RandomBytes(200000, 3),
             Bytes(3000000, uint8_t{7})})
        EXPECT_TRUE(LzwDecode(LzwEncode(bytes)) == bytes) << bytes.size() << " bytes";
}

TEST(Lzw, RefusesDamagedData)
{
    EXPECT_FALSE(LzwDecode(NineBitCodes({256, 259}))) << "a string before the first byte";
    EXPECT_FALSE(LzwDecode(NineBitCodes({97, 258, 259}))) << "a code without a meaning";
    // After 97 the next string is 262, so 263 is still unknown.
    EXPECT_FALSE(LzwDecode(NineBitCodes({97, 263, 259}))) << "a string that nobody has made yet";
    EXPECT_FALSE(LzwDecode(NineBitCodes({97, 261, 262, 259}))) << "a string of the dictionary before";
    EXPECT_EQ(LzwDecode(NineBitCodes({97, 98})), ToBytes("ab")) << "a missing end ends the data";

    CMemoryStream widened;
    widened.WriteBits(97, 9);
    // Six of these codes lead from 9 to 15 bits; the seventh would ask for 16.
    for (int width = 9; width <= 15; width++)
        widened.WriteBits(260, width);
    widened.WriteBits(0, 7);
    EXPECT_FALSE(LzwDecode(widened.Bytes())) << "wider than any code";

    CMemoryStream crowded;
    crowded.WriteBits(97, 9);
    for (int width = 9; width < 15; width++)
        crowded.WriteBits(260, width);
    // Codes of 15 bits leave room for 32768 - 262 strings. Each 97 makes one more, so the last of
    // these is one too many.
    for (int i = 0; i < 32768 - 262 + 1; i++)
        crowded.WriteBits(97, 15);
    crowded.WriteBits(0, 7);
    EXPECT_FALSE(LzwDecode(crowded.Bytes())) << "more strings than codes";
}

TEST(Lzw, SurvivesDamagedData)
{
    FuzzReader(LzwEncode(RandomBytes(3000, 20)), 3000, [](const Bytes& bytes) { LzwDecode(bytes); });
}

class PackedStream : public HeadlessPlatform
{
};

TEST_F(PackedStream, SavesAndLoadsPackedAndPlainFiles)
{
    const Bytes bytes = RandomBytes(200000, 256);
    CPackedStream stream;
    stream.Write(bytes.data(), bytes.size());
    for (const bool raw : {false, true})
    {
        ASSERT_TRUE(stream.SavePacked("file", raw));
        CPackedStream loaded;
        EXPECT_TRUE(loaded.LoadPacked("file", raw));
        EXPECT_TRUE(loaded.Bytes() == bytes);
        EXPECT_EQ(loaded.Tell(), 0u);
    }
    // The first nine bits give 511, a string that does not exist, and the failed load leaves the
    // stream empty.
    PutFile("player/damaged", "\xFF\xFF\xFF");
    EXPECT_FALSE(stream.LoadPacked("damaged", false));
    EXPECT_EQ(stream.GetSize(), 0u);
}
