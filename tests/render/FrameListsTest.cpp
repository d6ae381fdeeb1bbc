/*
 * Writes lists of animation bytes to a file and checks which of them LoadFrameLists accepts. A
 * list that cannot be played to its end comes back empty but keeps its place, so the numbers of
 * the others do not shift.
 */
#include "render/FrameLists.h"
#include "services/ByteWriter.h"
#include "support/HeadlessPlatform.h"

#include <vector>

namespace
{

using FrameListsTest = HeadlessPlatform;

// The count is given apart from the lists, so that a file can claim more than it holds. Each list
// follows its own length.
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

// A unit would wait for ever for the end of such an animation, or read behind it. All others stay.
TEST_F(FrameListsTest, ListsThatNeverEndAreMissing)
{
    // 128 and 144 take one operand each, 1 is a frame and 146 ends the list. An end byte that
    // serves as an operand does not count as the end.
    const std::vector<uint8_t> good = {128, 0, 144, 0, 1, 146};
    const std::vector<uint8_t> none;
    struct Case
    {
        const char* name;
        FrameLists lists;
        uint32_t count;
        FrameLists loaded;
    };
    const Case cases[] = {
        {"whole", {good, good}, 2, {good, good}},
        {"no end", {{128, 0, 144, 0, 1}, good}, 2, {none, good}},
        {"the end is an operand", {good, {128, 0, 144, 0, 134, 146}}, 2, {good, none}},
        {"no frame", {{128, 0, 144, 146}, good}, 2, {none, good}},
        {"no header", {none, good}, 2, {none, good}},
        {"fewer than it says", {good, good}, 3, {good, good}},
        {"more than could ever be", {good, good}, 0xFFFFFFFF, {good, good}},
    };
    for (const Case& one : cases)
    {
        PutFile("data/lists.dat", WriteLists(one.lists, one.count));
        EXPECT_EQ(LoadFrameLists("lists.dat"), one.loaded) << one.name;
    }
    EXPECT_TRUE(LoadFrameLists("missing.dat").empty());
}
