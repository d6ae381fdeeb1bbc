/*
 * Compares MemoryArena with PlainArena, a slow model that keeps its free and used blocks in lists.
 * The long test gives both the same random requests and expects the same offsets. PlainArena
 * answers nullopt when a request cannot be served, while the real arena ends the program, so the
 * model is asked first. The other tests cover those endings and a second start of the global
 * arena.
 */
#include "services/MemoryArena.h"

#include "services/Memory.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <list>
#include <random>

namespace
{

// The arena's rule in its plainest form: lists that are walked from end to end.
class PlainArena
{
public:
    // One header is taken by the single free block that covers the whole arena.
    PlainArena(size_t size, int headers) : m_nSpare(headers - 1) { m_Free.push_back({0, size}); }

    // The block's offset, or nothing when the arena would stop the program.
    std::optional<size_t> Alloc(size_t size)
    {
        auto best = m_Free.end();
        for (auto block = m_Free.begin(); block != m_Free.end(); ++block)
        {
            // The strict comparison keeps the lowest of equally small blocks.
            if (block->size >= size && (best == m_Free.end() || block->size < best->size))
                best = block;
        }
        if (best == m_Free.end())
            return std::nullopt;
        // Rounding up to 16, such as 17 to 32, may come after the search: free sizes stay
        // multiples of 16 if the arena's size is one, so a block that holds the request also holds
        // the rounded size.
        size = (size + 15) / 16 * 16;
        const size_t start = best->start;
        if (best->size == size)
        {
            m_Free.erase(best);
        }
        else
        {
            // Splitting leaves one block more, which needs a header. Nothing has changed yet, so a
            // refused request leaves the lists as they were.
            if (m_nSpare == 0)
                return std::nullopt;
            m_nSpare--;
            best->start += size;
            best->size -= size;
        }
        m_Used.push_back({start, size});
        return start;
    }

    void Free(size_t start)
    {
        const auto used = std::find_if(
            m_Used.begin(), m_Used.end(), [&](const Block& block) { return block.start == start; });
        // m_Free stays sorted by start, so neighbours in memory are neighbours in the list. Each
        // merge below gives one header back.
        auto next = std::find_if(
            m_Free.begin(), m_Free.end(), [&](const Block& block) { return block.start > start; });
        auto block = m_Free.insert(next, *used);
        m_Used.erase(used);
        if (next != m_Free.end() && block->start + block->size == next->start)
        {
            block->size += next->size;
            m_Free.erase(next);
            m_nSpare++;
        }
        if (block != m_Free.begin())
        {
            const auto before = std::prev(block);
            if (before->start + before->size == block->start)
            {
                before->size += block->size;
                m_Free.erase(block);
                m_nSpare++;
            }
        }
    }

private:
    struct Block
    {
        size_t start;
        size_t size;
    };
    std::list<Block> m_Free;
    std::list<Block> m_Used;
    int m_nSpare;
};

} // namespace

TEST(MemoryArena, ChoosesTheBlocksOfThePlainRule)
{
    constexpr size_t SIZE = 4 << 20;
    constexpr int HEADERS = 900;
    MemoryArena arena;
    ASSERT_TRUE(arena.Init(SIZE, HEADERS));
    PlainArena plain(SIZE, HEADERS);
    // This block lies at offset 0 and is never freed, so later offsets can be measured from it.
    auto* const start = static_cast<uint8_t*>(arena.Alloc(1));
    ASSERT_EQ(plain.Alloc(1), 0u);

    std::mt19937 random(5);
    std::vector<size_t> blocks;
    for (int i = 0; i < 40000; i++)
    {
        // Waves of taking and giving back, with many equal sizes and a few large ones.
        const bool take = blocks.empty() || random() % 16 < (i / 2000 % 2 == 0 ? 11u : 5u);
        if (take)
        {
            const size_t size = random() % 8 == 0 ? 1 + random() % 60000 : 1 + random() % 12 * 24;
            const auto expected = plain.Alloc(size);
            if (!expected)
                continue;
            auto* const block = static_cast<uint8_t*>(arena.Alloc(size));
            ASSERT_EQ(static_cast<size_t>(block - start), *expected) << "step " << i;
            ASSERT_TRUE(std::all_of(block, block + size, [](uint8_t byte) { return byte == 0; }));
            // The pattern would fail the zero check above if a block were handed out again without
            // being cleared.
            std::fill_n(block, size, uint8_t{0xCD});
            blocks.push_back(*expected);
        }
        else
        {
            std::swap(blocks[random() % blocks.size()], blocks.back());
            arena.Free(start + blocks.back());
            plain.Free(blocks.back());
            blocks.pop_back();
        }
    }
}

TEST(MemoryArena, StopsTheProgramWhenItCannotServe)
{
    MemoryArena arena;
    ASSERT_TRUE(arena.Init(1024, 3));
    auto* const first = static_cast<uint8_t*>(arena.Alloc(512));
    // EXPECT_DEATH runs its statement in a child process, so first is still in use here
    // afterwards.
    EXPECT_DEATH(arena.Alloc(513), "Didnt find a block that could contain that block");
    EXPECT_DEATH(arena.Free(first + 16), "Unable to locate the memory block");
    EXPECT_DEATH((arena.Free(first), arena.Free(first)), "Unable to locate the memory block");

    // This split takes the last of the three headers and leaves 496 bytes free at 512 + 16 = 528.
    arena.Alloc(16);
    EXPECT_DEATH(arena.Alloc(16), "No more headers free");
    EXPECT_EQ(arena.Alloc(496), first + 528) << "an exact fit needs no header";
    arena.Free(nullptr);
}

TEST(MemoryArena, ASecondStartChangesNothing)
{
    ASSERT_TRUE(MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS));
    const auto kept = MakeArenaArray<int>(4);
    kept[3] = 7;
    EXPECT_TRUE(MemInit(16, 1));
    EXPECT_EQ(kept[3], 7);
    // 1000 ints would not fit in the 16 bytes of the second MemInit.
    EXPECT_TRUE(MakeArenaArray<int>(1000));
}
