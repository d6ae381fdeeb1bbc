/*
 * Checks how CNetwork gathers posted commands into turns, records and replays them, and how a
 * guest stops when the host's mission is over. A posted command becomes due through a later
 * EndTurn, and GetCommand then reads it by player and index. A recording consists of two files in
 * the temporary folder, sgp for the frames and spp for the views, and playback takes the bytes of
 * both.
 */
#include "Fuzz.h"
#include "network/MemoryHub.h"
#include "network/Network.h"
#include "network/ReplayArchive.h"
#include "network/Session.h"
#include "platform/Files.h"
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
        // The number of types found so far is also the index of the next command; null ends the
        // list.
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

    // A turn takes 16 commands: the random state in front and 15 of the 20 switches, which leaves
    // 5 for the next. The state travels as two 16-bit halves, the lower one first.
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
    // The frame carries the seed these draws began with, so applying it must not start them
    // afresh. If it did, secondDraw would repeat firstDraw, and the last comparison of this test
    // would fail.
    m_Network.ApplySeedCommands(frame);
    const int secondDraw = RuntimeRand();
    EXPECT_EQ(g_nLastPostedSeed, 7u);

    SeedGameRand(8);
    m_Network.ApplySeedCommands(frame);
    EXPECT_EQ(GetGameRandState(), 7u);
    EXPECT_EQ(RuntimeRand(), firstDraw);
    EXPECT_EQ(RuntimeRand(), secondDraw);
}

TEST_F(Turns, AreRecordedByteForByte)
{
    const std::string path = Platform::TemporaryFolder() + "/Replay.";
    m_Network.m_ReplayStreams.StartRecording(path + "sgp");
    m_Network.m_ReplayView = {16, 32, 48, 64};
    PassTurns(100);
    m_Network.PostCommand(COMMAND_PAUSE, {1});
    m_Network.m_ReplayView = {1, 2, 3, 4};
    PassTurns(2);
    EXPECT_TRUE(m_Network.EndReplay());
    PassTurns(1);

    ByteWriter frames;
    const auto addRun = [&](uint32_t turns)
    {
        frames.U8(1);
        frames.U32(1);
        frames.U32(turns);
    };
    addRun(100);
    // The length byte counts itself: 1 + 4 + 4 + 2 = 11 with one operand, 9 without any, and 1 for
    // an empty frame. After 100 empty turns come the pause in turn 101, one empty turn and the end
    // in 103.
    frames.U8(11);
    frames.U32(COMMAND_PAUSE);
    frames.U32(101);
    frames.U16(1);
    addRun(1);
    frames.U8(9);
    frames.U32(COMMAND_END_REPLAY);
    frames.U32(103);

    ByteWriter views;
    // A view is written once, followed by the number of further turns that kept it: 1 + 99 = 100
    // turns for the first, 1 + 1 = 2 for the second.
    for (const float number : {16, 32, 48, 64})
        views.F32(number);
    views.U32(99);
    for (const float number : {1, 2, 3, 4})
        views.F32(number);
    views.U32(1);

    EXPECT_EQ(Platform::ReadFile(path + "sgp"), frames.Data());
    EXPECT_EQ(Platform::ReadFile(path + "spp"), views.Data());
}

TEST_F(Turns, ComeBackFromARecordingOneByOne)
{
    const std::string path = Platform::TemporaryFolder() + "/Replay.";
    m_Network.m_ReplayStreams.StartRecording(path + "sgp");
    std::vector<CommandFrame> frames;
    std::vector<ReplayView> views;
    for (int turn = 0; turn < 60; turn++)
    {
        // Mixes single commands between empty stretches (turns 3, 10, 17 and so on) with an
        // unbroken run from 51. The camera moves every fourth turn, so views are repeated too.
        if (turn % 7 == 3 || turn > 50)
            m_Network.PostCommand(COMMAND_USE_SWITCH, {0, 1, 1, 1});
        m_Network.m_ReplayView.cameraX = static_cast<float>(turn / 4);
        PassTurns(1);
        frames.push_back(m_Network.GetFrame());
        views.push_back(m_Network.m_ReplayView);
    }
    m_Network.EndReplay();

    const auto frameBytes = *Platform::ReadFile(path + "sgp");
    const auto viewBytes = *Platform::ReadFile(path + "spp");
    ReplayPlayback replay(frameBytes, viewBytes);
    for (size_t turn = 0; turn < frames.size(); turn++)
    {
        EXPECT_EQ(ReadFrame(replay.NextFrame()), ReadFrame(frames[turn])) << turn;
        EXPECT_EQ(replay.View(), views[turn]) << turn;
        EXPECT_FALSE(replay.IsOver());
    }
    // The 60 recorded turns must not end the replay; it takes one call more.
    replay.NextFrame();
    EXPECT_TRUE(replay.IsOver());

    // Nothing is compared here: it is enough that reading comes to an end, whatever it yields. The
    // same bytes serve as frames and as views.
    FuzzReader(frameBytes, 500,
        [&](const std::vector<uint8_t>& bytes)
        {
            ReplayPlayback damaged(bytes, bytes);
            for (int turn = 0; turn < 100; turn++)
                ReadFrame(damaged.NextFrame());
        });
    const std::vector<uint8_t> archive = PackReplay({{1, 2, 3}, {4}, frameBytes, viewBytes});
    ASSERT_TRUE(UnpackReplay(archive));
    EXPECT_EQ(UnpackReplay(archive)->views, viewBytes);
    EXPECT_FALSE(UnpackReplay(std::span(archive).first(archive.size() - 1)));
    FuzzReader(archive, 500, [](const std::vector<uint8_t>& bytes) { UnpackReplay(bytes); });
}

// Random numbers may agree while somebody stands elsewhere, or should be dead.
TEST_F(Turns, TellWhenAReplayIsNoLongerWhatWasPlayed)
{
    constexpr std::array<uint32_t, 2> PLAYED{1, 2}, CHANGED{1, 3};
    const auto pass = [&](std::span<const uint32_t> state)
    {
        m_Network.PostCommand(COMMAND_PAUSE, {1});
        m_Network.PostCommand(COMMAND_PAUSE, {0});
        m_Network.EndTurn(state);
    };
    const std::string path = Platform::TemporaryFolder() + "/Replay.";
    m_Network.m_ReplayStreams.StartRecording(path + "sgp");
    pass(PLAYED);
    EXPECT_EQ(DueTypes().size(), 2u);
    m_Network.EndReplay();
    // Both rounds replay the same recording and post the same commands, so the state given to
    // EndTurn, {1, 2} or {1, 3}, has to make the difference.
    for (const auto& state : {PLAYED, CHANGED})
    {
        m_Network.PlayReplay({*Platform::ReadFile(path + "sgp"), *Platform::ReadFile(path + "spp")});
        pass(state);
        EXPECT_EQ(m_Network.IsReplayAstray(), state == CHANGED);
        m_Network.EndReplay();
    }
}

// This player sees another battle than the host, whose mission is over first.
TEST_F(Turns, EndWithTheHostsMission)
{
    MemoryHub hub(1, {0, 0, 5, 5});
    const auto hostSocket = hub.Open();
    const auto guestSocket = hub.Open();
    Session host(*hostSocket, {"toy", 1}, 1);
    m_Network.m_pSession = std::make_unique<Session>(*guestSocket, GameStamp{"toy", 1}, 2);
    Session& guest = *m_Network.m_pSession;
    // Advances the hub and both Sessions but plays no turns. The condition is asked once more for
    // the result, so it has to be one that stays true.
    const auto passUntil = [&](auto condition)
    {
        for (int pass = 0; pass < 200 && !condition(); pass++)
        {
            hub.m_nTime += 50;
            host.Pump(hub.m_nTime);
            guest.Pump(hub.m_nTime);
        }
        return condition();
    };
    host.m_szGameName = "Toys";
    host.HostSession("Toys", "Anna", 1);
    guest.EnumerateSessions();
    ASSERT_TRUE(passUntil([&] { return !guest.GetSessions().empty(); }));
    guest.JoinSession(guest.GetSessions()[0], "Ben");
    ASSERT_TRUE(passUntil([&] { return m_Network.IsSessionOpen(); }));

    constexpr size_t RESULTS = 12276;
    host.SendMissionStart(1, 0, 0);
    host.SendToAll(MESSAGE_GAME_STATE, std::vector<uint8_t>(RESULTS));
    ASSERT_TRUE(passUntil([&] { return guest.HasHostFinished(); }));
    // The host plays no turns here, so the guest gets through those that the start's delay covers,
    // and then WaitForFrames must return false. The limit of 100 ends the loop if it does not.
    uint32_t turns = 0;
    for (; turns < 100 && m_Network.WaitForFrames(); turns++)
        m_Network.EndTurn();
    EXPECT_EQ(turns, host.GetLockstep().GetStart().delay) << "for which the host's orders have come";
    EXPECT_TRUE(m_Network.IsSessionOpen());
    // m_Network outlives the locals of this test, so the Session has to go before the socket it
    // was built on.
    m_Network.m_pSession.reset();
}
