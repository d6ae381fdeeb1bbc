/*
 * Runs games of several Sessions over a MemoryHub in one process: messages, joining and leaving,
 * saved games and files, a change of host, and peers that sleep or send rubbish. Hub time stands
 * still until a test calls Pass or PassUntil; a pass is 50 ms, so twenty make a second and waits
 * are counted in passes. A Session opened beside the ToyGame is not served by those calls and has
 * to be pumped by hand. FileTransfer objects sit on top of the Sessions and advance with the same
 * passes.
 */
#include "network/FileTransfer.h"
#include "network/ToyGame.h"
#include "platform/Files.h"
#include "services/ByteWriter.h"
#include "support/HeadlessPlatform.h"

#include <gtest/gtest.h>

namespace
{

constexpr MemoryHub::Weather CALM{0, 0, 5, 5};
constexpr MemoryHub::Weather STORM{20, 10, 10, 90};

std::vector<uint8_t> Bytes(std::string_view text)
{
    return {text.begin(), text.end()};
}

class SessionFiles : public HeadlessPlatform
{
};

} // namespace

TEST(SessionTest, BringsEverythingOnceAndInOrder)
{
    ToyGame game(1, 4, STORM);
    struct Heard
    {
        uint32_t from;
        std::vector<uint8_t> text;
        bool operator==(const Heard&) const = default;
    };
    std::array<std::vector<Heard>, 4> heard;
    // The handler copies player, since the loop variable is gone when it runs, but shares heard.
    for (int player = 0; player < 4; player++)
        game.GetSession(player).SetHandler(MESSAGE_CHAT,
            [&heard, player](const Message& message)
            {
                ByteReader payload = message.Payload();
                const auto text = payload.Take(payload.Left());
                heard[player].push_back({message.from, {text.begin(), text.end()}});
            });

    std::vector<Heard> said;
    for (int line = 0; line < 300; line++)
    {
        Session& speaker = game.GetSession(1);
        said.push_back({speaker.GetLocalId(), Bytes("line " + std::to_string(line))});
        speaker.SendToAll(MESSAGE_CHAT, said.back().text);
        if (line % 10 == 0)
            game.Pass();
    }
    game.GetSession(2).SendTo(game.GetSession(3).GetLocalId(), MESSAGE_CHAT, Bytes("only you"));
    // Player 3 gets 300 lines and one private message, so more than 300 means that all 301 are
    // there. The 1000 passes that follow give late repeats time to turn up.
    EXPECT_TRUE(game.PassUntil([&] { return heard[3].size() > 300; }));
    for (int pass = 0; pass < 1000; pass++)
        game.Pass();

    EXPECT_EQ(heard[0], said);
    EXPECT_TRUE(heard[1].empty()) << "nobody hears himself";
    EXPECT_EQ(heard[2], said);
    const Heard secret{game.GetSession(2).GetLocalId(), Bytes("only you")};
    EXPECT_EQ(std::ranges::count(heard[3], secret), 1);
    // The private line comes from another sender, and its place among the 300 is not laid down, so
    // it is taken out before the order is compared.
    std::erase(heard[3], secret);
    EXPECT_EQ(heard[3], said);
}

TEST(SessionTest, LetsInOnlyWhoCanPlayAlong)
{
    ToyGame game(2, 3, CALM);
    const FoundSession found = game.GetSession(1).GetSessions().at(0);
    // Asks for entry with the given stamp and returns the fault, None if he was let in. Game and
    // stranger advance together for up to 500 passes, which are 25 seconds.
    const auto join = [&](const GameStamp& stamp)
    {
        const auto socket = game.m_Hub.Open();
        Session stranger(*socket, stamp, 99);
        stranger.Pump(game.m_Hub.m_nTime);
        stranger.JoinSession(found, "Eve");
        for (int pass = 0; pass < 500 && stranger.GetState() == SessionState::Joining; pass++)
        {
            game.Pass();
            stranger.Pump(game.m_Hub.m_nTime);
        }
        return stranger.GetFault();
    };
    Session& host = game.GetSession(0);
    EXPECT_EQ(join({"other", 1}), SessionFault::OtherProgram);
    EXPECT_EQ(join({"toy", 2}), SessionFault::OtherData);
    host.SetSessionJoinable(false);
    EXPECT_EQ(join({"toy", 1}), SessionFault::NotNow);
    host.SetSessionJoinable(true);
    // Whoever only asks takes nobody's place, but of two who come together one is too late.
    std::vector<std::unique_ptr<ToyPlayer>> askers;
    // Each asker makes his request and is then left unpumped, so it is not carried through. Forty
    // are destroyed and the last two go on: one gets the place beside the three players, the other
    // finds the game full. The 40 requests before them must have held nothing.
    for (int i = 0; i < 42; i++)
    {
        askers.push_back(std::make_unique<ToyPlayer>(game.m_Hub, 200 + i));
        askers.back()->m_Session.Pump(game.m_Hub.m_nTime);
        askers.back()->m_Session.JoinSession(found, "Eve");
        askers.back()->m_Session.Pump(game.m_Hub.m_nTime);
        game.Pass();
    }
    askers.erase(askers.begin(), askers.end() - 2);
    for (int pass = 0; pass < 10; pass++)
    {
        game.Pass();
        for (const auto& asker : askers)
            asker->m_Session.Pump(game.m_Hub.m_nTime);
    }
    EXPECT_EQ(askers[0]->m_Session.GetState(), SessionState::Open);
    EXPECT_EQ(askers[1]->m_Session.GetFault(), SessionFault::Full);
    EXPECT_EQ(join({"toy", 1}), SessionFault::Full) << "the one before has not been missed yet";
    // Nobody pumps askers[0] any more, so 25 seconds of silence have to take him off the host's
    // list.
    for (int pass = 0; pass < 500; pass++)
        game.Pass();
    EXPECT_EQ(host.GetPlayers().m_Nodes.size(), 3u);

    // Nobody slips in once the game is closed, however far he had come.
    for (int passes = 1; passes < 6; passes++)
    {
        const auto socket = game.m_Hub.Open();
        Session late(*socket, {"toy", 1}, 100 + passes);
        late.Pump(game.m_Hub.m_nTime);
        late.JoinSession(found, "Eve");
        size_t players = 0;
        for (int pass = 0; pass < 40; pass++)
        {
            if (pass == passes)
            {
                host.SetSessionJoinable(false);
                players = host.GetPlayers().m_Nodes.size();
            }
            game.Pass();
            late.Pump(game.m_Hub.m_nTime);
        }
        EXPECT_EQ(host.GetPlayers().m_Nodes.size(), players) << passes;
        late.CloseSession();
        host.SetSessionJoinable(true);
        // A newcomer who did get in must be gone before the next round, or he would still fill the
        // last place.
        game.PassUntil([&] { return host.GetPlayers().m_Nodes.size() == 3; });
    }

    // A newcomer takes the place of whoever has gone.
    const uint32_t second = game.GetSession(1).GetLocalId();
    host.DropPlayer(second);
    game.PassUntil([&] { return game.GetSession(1).GetState() == SessionState::Closed; });
    EXPECT_EQ(game.GetSession(1).GetFault(), SessionFault::Dropped);
    EXPECT_EQ(host.GetPlayerName(1), "Guest 1") << "he is still talked of";
    EXPECT_EQ(join({"toy", 1}), SessionFault::None);
    EXPECT_EQ(game.GetSession(2).GetPlayers().GetPlayerName(1), "Eve");
    // Guest 1 was dropped and Eve is no longer running, so player 2 is the one left to take over.
    // The reference host is dead after this line.
    game.m_Players[0].reset();
    EXPECT_TRUE(game.PassUntil([&] { return game.GetSession(2).IsHost(); }));
}

TEST_F(SessionFiles, CarriesFilesToEverybody)
{
    ToyGame game(3, 3, STORM);
    const std::string folder = Platform::TemporaryFolder();
    std::vector<std::unique_ptr<FileTransfer>> transfers;
    for (int player = 0; player < 3; player++)
        transfers.push_back(std::make_unique<FileTransfer>(game.GetSession(player), folder));
    FileTransfer& host = *transfers[0];
    std::vector<uint8_t> taken;
    for (const size_t size : {1u, 4096u, 4097u, 100000u})
    {
        std::vector<uint8_t> sent(size);
        std::ranges::generate(sent, std::mt19937(static_cast<uint32_t>(size)));
        // This save is replaced after a single pass. A guest may still take it first, so the wait
        // below goes on until what he takes equals sent.
        host.SendSavedGame(std::vector<uint8_t>(5000)); // which changes at once
        game.Pass();
        host.SendSavedGame(sent);
        for (int guest = 1; guest < 3; guest++)
        {
            taken.clear();
            EXPECT_TRUE(
                game.PassUntil([&] { return transfers[guest]->TakeSavedGame(taken) && taken == sent; }));
        }
        EXPECT_TRUE(game.PassUntil([&] { return !host.IsTransferRunning(); }));
    }
    transfers[1]->RequestSavedGame();
    EXPECT_TRUE(game.PassUntil([&] { return host.IsSavedGameWanted(); }));
    host.SendSavedGame(std::vector<uint8_t>(100000));
    EXPECT_TRUE(game.PassUntil([&] { return transfers[1]->TakeSavedGame(taken); }));
    EXPECT_EQ(taken.size(), 100000u);

    // Another file lands where only files of this game lie, whatever its name.
    host.StartFileTransfer("../map", {1}, 1);
    host.StartFileTransfer("map", {1, 2, 3}, 7);
    FileTransfer::File file;
    EXPECT_TRUE(game.PassUntil([&] { return transfers[1]->TakeFile(file); }));
    EXPECT_EQ(file.path, folder + "/map");
    EXPECT_EQ(file.value, 7u);
    EXPECT_EQ(Platform::ReadFile(file.path), (std::vector<uint8_t>{1, 2, 3}));

    // One guest fetches a file slowly, the other one not at all.
    game.GetSession(1).SetHandler(MESSAGE_SAVE_ANNOUNCED, {});
    game.GetSession(2).SetHandler(MESSAGE_SAVE_ANNOUNCED, {});
    host.SendSavedGame(std::vector<uint8_t>(100000));
    for (int piece = 0; piece < 3; piece++)
    {
        ByteWriter wanted;
        wanted.I32(piece);
        game.GetSession(2).SendToHost(MESSAGE_SAVE_CHUNK_WANTED, wanted.Data());
        for (int pass = 0; pass < 120; pass++)
            game.Pass();
    }
    EXPECT_TRUE(host.IsIdle(game.GetSession(1).GetLocalId()));
    EXPECT_FALSE(host.IsIdle(game.GetSession(2).GetLocalId()));

    host.SendSavedGame(std::vector<uint8_t>(5000));
    EXPECT_TRUE(host.IsTransferRunning());
    game.GetSession(0).DropPlayer(game.GetSession(1).GetLocalId());
    game.GetSession(0).DropPlayer(game.GetSession(2).GetLocalId());
    EXPECT_FALSE(host.IsTransferRunning()) << "the last one to get it has left";
}

// Whatever he asks for.
TEST_F(SessionFiles, NobodyHoldsUpTheOthersForever)
{
    constexpr int HAS_ALL = -1, SECOND = 20;
    for (const bool wantsAllAgain : {false, true})
    {
        SCOPED_TRACE(wantsAllAgain);
        ToyGame game(5, 2, CALM);
        // The guest has no FileTransfer, so his messages are those sent here. In one round he asks
        // each second for a higher piece, from 1001 on, of a save of 100 bytes; in the other he
        // reports that he has all of it. In both he wants the save again each time.
        FileTransfer host(game.GetSession(0), "");
        Session& guest = game.GetSession(1);
        const auto askFor = [&guest](int piece)
        {
            ByteWriter wanted;
            wanted.I32(piece);
            guest.SendToHost(MESSAGE_SAVE_CHUNK_WANTED, wanted.Data());
        };
        int piece = 1000;
        // Returns true if the host called the guest idle in at least one pass, so true means that
        // he no longer holds up the others. When he wants a save and no transfer is running, the
        // host sends a new one.
        const auto holdsUp = [&](int seconds)
        {
            bool isIdle = false;
            for (int pass = 0; pass < seconds * SECOND; pass++)
            {
                if (pass % SECOND == 0)
                {
                    askFor(wantsAllAgain ? HAS_ALL : ++piece);
                    guest.SendToHost(MESSAGE_SAVE_WANTED);
                }
                game.Pass();
                if (host.IsSavedGameWanted() && !host.IsTransferRunning())
                    host.SendWantedGame(std::vector<uint8_t>(100));
                isIdle |= host.IsIdle(guest.GetLocalId());
            }
            return isIdle;
        };
        const auto letThemGoOn = [&](int seconds)
        {
            askFor(HAS_ALL);
            for (int pass = 0; pass < seconds * SECOND; pass++)
                game.Pass();
            host.SendSavedGame(std::vector<uint8_t>(100));
        };
        // He is borne for 50 seconds and, after a rest of 30, for 10 more, but not through the
        // next 10: the rest has not earned him another 50. Even after 65 seconds of rest his time
        // is up within 15.
        host.SendSavedGame(std::vector<uint8_t>(100));
        EXPECT_FALSE(holdsUp(50));
        letThemGoOn(30);
        EXPECT_FALSE(holdsUp(10)) << "he may need it again soon";
        EXPECT_TRUE(holdsUp(10));
        letThemGoOn(65);
        EXPECT_TRUE(holdsUp(15)) << "he never lets them go on for long";
    }
}

TEST(SessionTest, KeepsFriendsBehindRoutersWhenTheHostGoes)
{
    MemoryHub::Weather eachItsOwn{.shortest = 5, .longest = 5, .hasRouters = true};
    MemoryHub::Weather oneForAll{.shortest = 5, .longest = 5, .hasSharedRouter = true};
    for (const MemoryHub::Weather& weather : {eachItsOwn, oneForAll})
    {
        SCOPED_TRACE(weather.hasSharedRouter);
        ToyGame game(1, 4, weather);
        // The host vanishes once player 1 has played more than 100 turns, so the last turn must
        // lie well beyond that. The three guests have to reach it without him, and each must still
        // list three nodes.
        game.m_nLastTurn = 300;
        game.GetSession(0).SendMissionStart(1, 0, 0);
        ASSERT_TRUE(game.PassUntil([&] { return game.m_Players[1]->m_Hashes.size() > 100; }));
        game.m_Players[0].reset();
        EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }));
        for (int player = 1; player < 4; player++)
            EXPECT_EQ(game.GetSession(player).GetPlayers().m_Nodes.size(), 3u) << player;
    }
}

// Whoever slept is left behind for all or for nobody, however close he comes to their patience.
TEST(SessionTest, NobodyWaitsForAComputerThatSleeps)
{
    constexpr int SECOND = 20; // passes
    // Naps run from 340 to 480 passes in steps of 7, then comes one of 800: 17 to 24 seconds, then
    // 40. Around the limit of 400, a nap of 396 has to be forgiven and one of 403 not.
    for (const int sleeper : {0, 2})
        for (int nap = 17 * SECOND; nap <= 40 * SECOND; nap += nap < 24 * SECOND ? 7 : 16 * SECOND)
        {
            SCOPED_TRACE(std::to_string(sleeper) + " slept for " + std::to_string(nap));
            ToyGame game(4, 3, CALM);
            // Lets the nap begin at different points within a second: one of 347 passes starts
            // after 7.
            for (int pass = 0; pass < nap % SECOND; pass++)
                game.Pass();
            // Sleep means being out of the list: Pass skips the empty place, while his Session and
            // socket live on with their old state. GetSession must not be called for him until he
            // is back.
            std::unique_ptr<ToyPlayer> asleep = std::move(game.m_Players[sleeper]);
            for (int pass = 0; pass < nap; pass++)
                game.Pass();
            game.m_Players[sleeper] = std::move(asleep);
            for (int pass = 0; pass < 60 * SECOND; pass++)
                game.Pass();
            const bool isLeft = game.GetSession(sleeper).GetFault() == SessionFault::Dropped;
            EXPECT_EQ(isLeft, nap > 20 * SECOND);
            EXPECT_EQ(game.GetSession(sleeper).GetPlayers().m_Nodes.size(), isLeft ? 0u : 3u);
            EXPECT_EQ(game.GetSession(1).GetPlayers().m_Nodes.size(), isLeft ? 2u : 3u);
            // If player 0 is left behind, player 1 must become host; if player 2 slept, player 0
            // stays host either way.
            EXPECT_EQ(game.GetSession(sleeper == 0 ? 1 : 0).IsHost(), isLeft || sleeper != 0);
        }
}

TEST(SessionTest, TellsPlayersOfOneNameApart)
{
    Players players;
    // The name already has 19 characters, and the result may not grow: it is cut to 17 to make
    // room for a blank and the seat, counted from 1.
    for (uint32_t id = 1; id < 4; id++)
        players.Add({.id = id, .name = "Nineteen characters", .address = {}}, MAX_PLAYERS);
    EXPECT_EQ(players.GetPlayerName(0), "Nineteen characters");
    EXPECT_EQ(players.GetPlayerName(1), "Nineteen characte 2");
    EXPECT_EQ(players.GetPlayerName(2), "Nineteen characte 3");
}

// Beside what he should say, one player sends damaged copies of it and messages of every kind, as guest and
// as host.
TEST(SessionTest, OutlivesAHostilePeer)
{
    for (int round = 0; round < 4; round++)
    {
        SCOPED_TRACE(round);
        const int villain = round % 2 == 0 ? 2 : 0;
        ToyGame game(200 + round, 4, CALM);
        std::vector<std::unique_ptr<FileTransfer>> transfers;
        for (int player = 0; player < 4; player++)
            transfers.push_back(std::make_unique<FileTransfer>(game.GetSession(player), ""));
        game.GetSession(0).SendMissionStart(1, 2, 3);
        game.m_nLastTurn = 500;
        game.m_Hub.m_nVillain = 0x0A000001 + villain;
        std::mt19937 random(round);
        for (int pass = 0; pass < 200; pass++)
        {
            // Two numbers beyond the last message type are tried as well. Payloads have up to 4999
            // bytes, about two thirds of them zero, and roughly one in twenty is sent. The
            // generator is seeded with the round, so a failure can be repeated.
            for (int type = 0; type < MESSAGE_TYPES + 2; type++)
            {
                std::vector<uint8_t> payload(random() % 5000);
                for (uint8_t& byte : payload)
                    byte = static_cast<uint8_t>(random() % 3 == 0 ? random() : 0);
                if (random() % 20 == 0)
                    game.GetSession(villain).SendToAll(static_cast<MessageType>(type), payload);
            }
            game.Pass();
        }
        game.m_Players[villain].reset();
        if (villain == 0)
            continue; // a host can part his guests, but not stop them
        EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }, 5000));
        EXPECT_EQ(game.m_Players[3]->m_Hashes, game.m_Players[1]->m_Hashes);
        EXPECT_EQ(game.m_Players[3]->m_Hashes, game.m_Players[0]->m_Hashes);
    }
}
