#include "network/Network.h"
#include "services/ByteWriter.h"
#include "services/Random.h"
#include "support/HeadlessPlatform.h"

namespace
{
class Turns : public HeadlessPlatform
{
protected:
    Turns() { m_Network.ResetReplayClock(); }

    void PassTurns(int count)
    {
        for (int i = 0; i < count; i++)
        {
            m_Network.EndTurn();
            g_nTickCounter++;
        }
    }
    std::vector<uint32_t> DueTypes() const
    {
        std::vector<uint32_t> types;
        while (const CommandRecord* command = m_Network.GetCommand(0, static_cast<int>(types.size())))
            types.push_back(command->type);
        return types;
    }

    CNetwork m_Network;
};
} // namespace

TEST_F(Turns, RunCommandsInTheNextOneAndTheRestAfterIt)
{
    PassTurns(2);
    for (int i = 0; i < 20; i++)
        m_Network.PostCommand(COMMAND_USE_SWITCH, {0, 1, 1, 1});
    SeedGameRand(0x12345678);
    m_Network.PostRandomState();
    EXPECT_TRUE(DueTypes().empty());

    PassTurns(1);
    EXPECT_EQ(DueTypes().size(), 16u);
    EXPECT_EQ(*m_Network.GetCommand(0, 0), (CommandRecord{COMMAND_RANDOM_STATE, {0x5678, 0x1234}}))
        << "the random state never waits";
    EXPECT_EQ(GetFrameTurn(m_Network.GetFrame()), 3u);
    EXPECT_EQ(m_Network.GetCommand(1, 0), nullptr);

    m_Network.PostRandomState();
    PassTurns(1);
    EXPECT_EQ(DueTypes(), std::vector<uint32_t>(5, COMMAND_USE_SWITCH)) << "no state on odd turns";
    PassTurns(1);
    EXPECT_TRUE(DueTypes().empty());
}

TEST_F(Turns, PutARandomStateRightOnlyWhereItDiffers)
{
    CommandQueue queue;
    queue.PutFirst({COMMAND_RANDOM_STATE, {7, 0}});
    const CommandFrame frame = queue.Close();

    SeedGameRand(7);
    const int firstDraw = RuntimeRand();
    CNetwork::ApplySeedCommands(frame);
    const int secondDraw = RuntimeRand();
    EXPECT_EQ(g_nLastPostedSeed, 7u);

    SeedGameRand(8);
    CNetwork::ApplySeedCommands(frame);
    EXPECT_EQ(GetGameRandState(), 7u);
    EXPECT_EQ(RuntimeRand(), firstDraw);
    EXPECT_EQ(RuntimeRand(), secondDraw);
}

TEST_F(Turns, AreRecordedByteForByte)
{
    LoadReplayForPlayback();
    m_Network.m_ReplayView = {16, 32, 48, 64};
    PassTurns(100);
    m_Network.PostCommand(COMMAND_PAUSE, {1});
    m_Network.m_ReplayView = {1, 2, 3, 4};
    PassTurns(2);
    m_Network.EndReplay();
    PassTurns(1);

    ByteWriter frames;
    const auto addRun = [&](uint32_t turns)
    {
        frames.U8(1);
        frames.U32(1);
        frames.U32(turns);
    };
    addRun(100);
    frames.U8(11);
    frames.U32(COMMAND_PAUSE);
    frames.U32(101);
    frames.U16(1);
    addRun(1);
    frames.U8(9);
    frames.U32(COMMAND_END_REPLAY);
    frames.U32(103);

    ByteWriter views;
    for (const float number : {16, 32, 48, 64})
        views.F32(number);
    views.U32(99);
    for (const float number : {1, 2, 3, 4})
        views.F32(number);
    views.U32(1);

    const std::string path = Platform::TemporaryFolder() + "/Replays/Replay.";
    EXPECT_EQ(Platform::ReadFile(path + "sgp"), frames.Data());
    EXPECT_EQ(Platform::ReadFile(path + "spp"), views.Data());
}
