/*
 * Follows commands from the queue into the frame of a turn and back out through ReadFrame. Alloc
 * hands out a record to fill in, Close packs what fits and keeps the rest for later, and
 * StampFrame adds the turn afterwards. IsCommandValid sets the limits of the operands, and what is
 * read from a frame has to keep to them even if the bytes are damaged.
 */
#include "network/Commands.h"

#include "Fuzz.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
// The heading tells the records apart in the tests below; the other operands are the same each
// time.
CommandRecord UseSwitch(uint16_t heading)
{
    return {.type = COMMAND_USE_SWITCH, .operands = {heading, 1, 2, 3}};
}
} // namespace

TEST(Commands, TravelInTheFrameOfTheirTurn)
{
    CommandQueue queue;
    *queue.Alloc() = UseSwitch(1);
    *queue.Alloc() = {.type = COMMAND_GOAL_UNIT, .operands = {1, 8}, .provisional = true};
    *queue.Alloc() = {.type = 57};
    *queue.Alloc() = {.type = COMMAND_USE_SWITCH, .operands = {361}}; // no such heading
    queue.Alloc();                                                    // never filled
    CommandFrame frame = queue.Close();
    // Four different bytes, so that a turn cut short or written in another order would show.
    StampFrame(frame, 0x12345678);

    // The first byte counts what the frame holds: 1 for an empty turn, and here 16 and 8 more for
    // the two commands that remain. The provisional one, the one with a wrong heading and the
    // unfilled one take no room.
    EXPECT_EQ(frame[0], 1 + 16 + 8);
    EXPECT_EQ(GetFrameTurn(frame), 0x12345678u);
    EXPECT_THAT(ReadFrame(frame), ElementsAre(UseSwitch(1), CommandRecord{.type = 57}));
    EXPECT_EQ(queue.Close()[0], 1) << "an empty turn";
}

TEST(Commands, WaitWhenAFrameIsFull)
{
    CommandQueue queue;
    // Fifteen of the twenty go at once and the headings 15 to 19 wait. They keep their order, but
    // a command given later may come out before them, as 100 does.
    for (uint16_t i = 0; i < 20; i++)
        *queue.Alloc() = UseSwitch(i);
    EXPECT_EQ(ReadFrame(queue.Close()).size(), 15u);
    *queue.Alloc() = UseSwitch(100);
    EXPECT_THAT(ReadFrame(queue.Close()), ElementsAre(UseSwitch(100), UseSwitch(15), UseSwitch(16),
                                              UseSwitch(17), UseSwitch(18), UseSwitch(19)));

    size_t taken = 0;
    // The queue is empty again here, so Alloc gives exactly CAPACITY records and then null.
    while (CommandRecord* command = queue.Alloc())
    {
        *command = UseSwitch(5);
        taken++;
    }
    EXPECT_EQ(taken, CommandQueue::CAPACITY);
}

TEST(Commands, AreDroppedWithWrongOperands)
{
    struct Case
    {
        CommandType type;
        std::array<uint16_t, COMMAND_OPERANDS> good;
        std::vector<std::array<uint16_t, COMMAND_OPERANDS>> bad;
    };
    // The good operands lie at the edge of what is allowed, and the bad ones mostly a step beyond.
    // Some operands pack two values: 129 * 256 + 129 is right for a search, but 130 in either byte
    // is not. Others have flags or special values: firing at the ground needs 0x800, and laying
    // takes 0xFFFF although 512 is too much.
    const Case cases[] = {
        {COMMAND_MOVE, {0x1FF, 129, 129, 25},
            {{0x200, 1, 1, 1}, {1, 130, 1, 1}, {1, 1, 130, 1}, {1, 1, 1, 26}}},
        {COMMAND_SELECT_FRAMED, {0x8003}, {{0x8203}}},
        {COMMAND_SEARCH, {8, 129 * 256 + 129, 0}, {{9, 0, 0}, {0, 130 * 256, 0}, {0, 130, 0}}},
        {COMMAND_LAY_OR_TAKE, {256 + 8, 0, 0, 0xFFFF}, {{512, 0, 0, 0}, {256 + 9, 0, 0, 0}, {0, 0, 0, 512}}},
        {COMMAND_FIRE_AT_GROUND, {1, 0, 0x800 + 25}, {{1, 0, 25}, {1, 0, 0x800 + 26}}},
        {COMMAND_WALK_BY_KEY, {1, 0x47}, {{1, 0x46}, {1, 0x52}}},
        {COMMAND_CREATURE_DIES, {127 * 256 + 9, 0xFFFF, 0, 0xFFFF}, {{128 * 256, 0, 0, 0}, {10, 0, 0, 0}}},
    };
    for (const auto& [type, good, bad] : cases)
    {
        EXPECT_TRUE(IsCommandValid({type, good})) << type;
        for (const auto& operands : bad)
            EXPECT_FALSE(IsCommandValid({type, operands}))
                << type << ": " << testing::PrintToString(operands);
    }
}

TEST(Commands, ReadDamagedFrames)
{
    CommandQueue queue;
    // Fifteen commands fill the frame, so that damage can hit as many of them as possible.
    for (uint16_t i = 0; i < 15; i++)
        *queue.Alloc() = UseSwitch(i);
    FuzzReader(queue.Close(), 5000,
        [](const std::vector<uint8_t>& bytes)
        {
            // Damage may cost commands or turn them into others, but what is returned must still
            // have operands within the limits.
            for (const CommandRecord& command : ReadFrame(bytes))
                EXPECT_TRUE(IsCommandValid(command));
        });
}
