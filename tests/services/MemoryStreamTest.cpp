/*
 * Checks CMemoryStream, which keeps its bytes in chunks and offers plain reads, sections and
 * single bits over them. Sections carry their own length, so a reader can leave early or ask for
 * more than older data hold. The tests write first, go back with Seek or through a file, and then
 * read.
 */
#include "services/MemoryStream.h"
#include "Fuzz.h"
#include "support/HeadlessPlatform.h"

#include <array>
#include <numeric>

class MemoryStream : public HeadlessPlatform
{
protected:
    CMemoryStream m_Stream;
};

TEST_F(MemoryStream, KeepsItsBytesAcrossChunksAndFiles)
{
    std::vector<uint32_t> numbers(75000);
    std::iota(numbers.begin(), numbers.end(), 0u);
    m_Stream.Write(numbers.data(), 300000);
    EXPECT_EQ(m_Stream.GetSize(), 300000u);
    ASSERT_TRUE(m_Stream.SaveToFile("numbers"));
    EXPECT_EQ(m_Stream.Tell(), 0u);

    CMemoryStream loaded;
    ASSERT_TRUE(loaded.LoadFromFile("numbers"));
    // The pair lies across the border of two chunks: 32767 is the last number of the first and
    // 32768 opens the second.
    loaded.Seek(CMemoryStream::CHUNK_SIZE - 4);
    std::array<uint32_t, 2> pair{};
    EXPECT_TRUE(loaded.Read(pair.data(), 8));
    EXPECT_EQ(pair, (std::array<uint32_t, 2>{32767, 32768}));
    loaded.Skip(-8);
    EXPECT_EQ(loaded.Tell(), CMemoryStream::CHUNK_SIZE - 4);

    loaded.Write("xxxx", 4);
    EXPECT_EQ(loaded.GetSize(), 300000u) << "written over, not inserted";
    // Loading a missing file succeeds and leaves the stream empty.
    EXPECT_TRUE(loaded.LoadFromFile("missing"));
    EXPECT_EQ(loaded.GetSize(), 0u);
}

TEST_F(MemoryStream, ReadsUpToTheEndAndGoesOnWritingThere)
{
    m_Stream.Write("abc", 3);
    m_Stream.Seek(1);
    char text[5] = "....";
    // Two bytes are left: they are copied, the read fails, and Tell gives 0. The stream is still
    // at its end, though, so the next read fails too and the write appends.
    EXPECT_FALSE(m_Stream.Read(text, 4));
    EXPECT_STREQ(text, "bc..");
    EXPECT_EQ(m_Stream.Tell(), 0u);
    EXPECT_FALSE(m_Stream.Read(text, 1));
    m_Stream.Write("d", 1);
    EXPECT_EQ(m_Stream.Bytes(), (std::vector<uint8_t>{'a', 'b', 'c', 'd'}));
}

TEST_F(MemoryStream, SectionsLetReadersSkipAndKeepDefaults)
{
    m_Stream.BeginSection();
    m_Stream.Write("abc", 3);
    EXPECT_TRUE(m_Stream.EndSection());
    // The header is S, a zero and the length in four little-endian bytes: 6 for the header plus 3
    // for abc make 9.
    EXPECT_EQ(m_Stream.Bytes(), (std::vector<uint8_t>{'S', 0, 9, 0, 0, 0, 'a', 'b', 'c'}));
    EXPECT_FALSE(m_Stream.EndSection());
    m_Stream.Write("z", 1);

    m_Stream.Seek(0);
    char c = 0;
    ASSERT_TRUE(m_Stream.OpenSection());
    EXPECT_TRUE(m_Stream.Read(&c, 1));
    EXPECT_TRUE(m_Stream.CloseSection()) << "with two bytes unread";
    EXPECT_TRUE(m_Stream.Read(&c, 1));
    EXPECT_EQ(c, 'z');

    m_Stream.Seek(0);
    m_Stream.OpenSection();
    m_Stream.Skip(3);
    int32_t newer = 77;
    // At the end of a section a read succeeds and leaves its target alone, so a default such as 77
    // survives.
    EXPECT_TRUE(m_Stream.Read(&newer, 4));
    EXPECT_TRUE(m_Stream.OpenSection()) << "a section that older data do not have";
    EXPECT_TRUE(m_Stream.Read(&newer, 4));
    EXPECT_EQ(newer, 77);
    EXPECT_TRUE(m_Stream.CloseSection());
    EXPECT_TRUE(m_Stream.CloseSection());
    EXPECT_FALSE(m_Stream.OpenSection()) << "no section starts with z";
}

TEST_F(MemoryStream, BitsFillBytesFromTheTop)
{
    m_Stream.WriteBits(0x1234, 16);
    m_Stream.WriteBits(5, 3);
    ASSERT_TRUE(m_Stream.SaveToFile("bits"));
    CMemoryStream loaded;
    loaded.LoadFromFile("bits");
    EXPECT_EQ(loaded.Bytes(), (std::vector<uint8_t>{0x12, 0x34, 0xA0}));
    EXPECT_EQ(loaded.ReadBits(4), 1u);
    // The remaining twelve bits 0x234 and the three bits of 5 give 0x234 * 8 + 5 = 0x11A5.
    EXPECT_EQ(loaded.ReadBits(15), 0x11A5u);
}

TEST_F(MemoryStream, DamagedSectionsEndTheirReader)
{
    for (int i = 0; i < 3; i++)
    {
        m_Stream.BeginSection();
        m_Stream.BeginSection();
        m_Stream.Write("abcdefgh", 8);
        m_Stream.EndSection();
        m_Stream.EndSection();
    }
    FuzzReader(m_Stream.Bytes(), 3000,
        [](const std::vector<uint8_t>& bytes)
        {
            CMemoryStream stream;
            stream.Write(bytes.data(), bytes.size());
            stream.Seek(0);
            // The loop ends only when OpenSection fails, so a damaged length that led back to the
            // same place would hang the test.
            while (stream.OpenSection())
            {
                char text[8];
                if (stream.OpenSection() && stream.Read(text, sizeof text))
                    stream.CloseSection();
                stream.CloseSection();
            }
        });
}
