#include "network/Commands.h"

#include "Fuzz.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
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
    StampFrame(frame, 0x12345678);

    EXPECT_EQ(frame[0], 1 + 16 + 8);
    EXPECT_EQ(GetFrameTurn(frame), 0x12345678u);
    EXPECT_THAT(ReadFrame(frame), ElementsAre(UseSwitch(1), CommandRecord{.type = 57}));
    EXPECT_EQ(queue.Close()[0], 1) << "an empty turn";
}

TEST(Commands, WaitWhenAFrameIsFull)
{
    CommandQueue queue;
    for (uint16_t i = 0; i < 20; i++)
        *queue.Alloc() = UseSwitch(i);
    EXPECT_EQ(ReadFrame(queue.Close()).size(), 15u);
    *queue.Alloc() = UseSwitch(100);
    EXPECT_THAT(ReadFrame(queue.Close()), ElementsAre(UseSwitch(100), UseSwitch(15), UseSwitch(16),
                                              UseSwitch(17), UseSwitch(18), UseSwitch(19)));

    size_t taken = 0;
    while (CommandRecord* command = queue.Alloc())
    {
        *command = UseSwitch(5);
        taken++;
    }
    EXPECT_EQ(taken, CommandQueue::CAPACITY);
}

TEST(Commands, ReadDamagedFrames)
{
    CommandQueue queue;
    for (uint16_t i = 0; i < 15; i++)
        *queue.Alloc() = UseSwitch(i);
    FuzzReader(queue.Close(), 5000,
        [](const std::vector<uint8_t>& bytes)
        {
            for (const CommandRecord& command : ReadFrame(bytes))
                EXPECT_TRUE(IsCommandValid(command));
        });
}
