#include "render/FrameLists.h"
#include "services/ByteWriter.h"
#include "support/HeadlessPlatform.h"

#include <vector>

namespace
{

using FrameListsTest = HeadlessPlatform;

std::vector<uint8_t> WriteLists(const FrameLists& lists, uint32_t count)
{
    ByteWriter file;
    file.U32(count);
    for (const std::vector<uint8_t>& list : lists)
    {
        file.U32(static_cast<uint32_t>(list.size()));
        file.Bytes(list);
    }
    return file.TakeData();
}

} // namespace

// A unit would wait for ever for the end of such an animation, or read behind it.
TEST_F(FrameListsTest, ListsThatNeverEndAreRefused)
{
    const std::vector<uint8_t> good = {128, 0, 144, 0, 1, 146};
    struct Case
    {
        const char* name;
        FrameLists lists;
        uint32_t count;
        size_t loaded;
    };
    const Case cases[] = {
        {"whole", {good, good}, 2, 2},
        {"no end", {good, {128, 0, 144, 0, 1}}, 2, 0},
        {"the end is an operand", {good, {128, 0, 144, 0, 134, 146}}, 2, 0},
        {"no frame", {good, {128, 0, 144, 146}}, 2, 0},
        {"no header", {good, {}}, 2, 0},
        {"too few", {good}, 1, 0},
        {"fewer than it says", {good, good}, 3, 0},
        {"more than could ever be", {good, good}, 0xFFFFFFFF, 0},
    };
    for (const Case& one : cases)
    {
        PutFile("data/lists.dat", WriteLists(one.lists, one.count));
        EXPECT_EQ(LoadFrameLists("lists.dat", 2).size(), one.loaded) << one.name;
    }
    EXPECT_TRUE(LoadFrameLists("missing.dat", 2).empty());
}
