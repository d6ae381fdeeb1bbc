/*
 * Checks how the pool cuts a block into slots, hands freed ones out again and leaves unsuitable
 * sizes to the general allocator.
 */
#include "services/SmallObjectPool.h"
#include "services/Memory.h"

#include <cstdint>
#include <gtest/gtest.h>

TEST(SmallObjectPool, TakesOneBlockForThirtyTwoObjects)
{
    CSmallObjectPool pool;
    auto* const first = static_cast<uint8_t*>(pool.Alloc(12));
    void* last = nullptr;
    for (int i = 1; i < 32; i++)
        last = pool.Alloc(12);
    // Twelve bytes take a slot of 16, so object 32 lies 31 * 16 = 496 bytes behind the first.
    EXPECT_EQ(last, first + 31 * 16);

    pool.Free(first, 12);
    EXPECT_EQ(pool.Alloc(12), first) << "what was freed last comes first";
    const void* const next = pool.Alloc(12);
    EXPECT_TRUE(next < first || next >= first + 32 * 16);

    for (const size_t size : {4u, 256u})
        MemFree(pool.Alloc(size)); // stops the program unless it is a block of its own
}
