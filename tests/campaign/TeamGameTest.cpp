/*
 * Checks that players stay sorted into teams whatever they choose, and that a setup sent to others
 * arrives the same. The tests change a TeamGame through its methods, or set options directly and
 * call Settle to make the teams fit them. SendAcross writes the result to a message and reads it
 * back as another player would. The last test damages such messages, which must be refused without
 * touching the receiver's setup.
 */
#include "campaign/TeamGame.h"

#include "Fuzz.h"
#include "campaign/GameState.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/MultiplayerLocations.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>

namespace
{

constexpr int PLAYERS = 8;

// Every game has three places.
class TeamGameTest : public testing::Test
{
protected:
    TeamGameTest() { g_MultiplayerLocations.fill(std::vector<MpLocation>(3)); }
    // The locations are global, so they are emptied again for whatever test runs next.
    ~TeamGameTest() override { g_MultiplayerLocations = {}; }

    static TeamSetup SendAcross(const TeamGame& game)
    {
        ByteWriter message;
        WriteTeamSetup(message, {game, 7, true});
        TeamSetup setup;
        // The receiver is given the game type before it reads the message.
        setup.game.m_nGameType = game.m_nGameType;
        EXPECT_TRUE(ReadTeamSetup(ByteReader(message.Data()), setup));
        return setup;
    }
};

TEST_F(TeamGameTest, WhateverPlayersWishEachIsInOneTeamAndAllSeeTheSame)
{
    for (int type = GAME_TYPE_FLAG; type <= GAME_TYPE_RUNNER; type++)
    {
        TeamGame game = TeamGame::ForType(type, 0);
        // Seeded with the type, so the type and the number of the wish in a failure message are
        // enough to reach the same state again.
        std::mt19937 random(static_cast<unsigned>(type));
        const auto below = [&random](int limit) { return static_cast<int>(random() % limit); };
        game.m_nMaxPlayers = PLAYERS;
        game.Settle();
        // Player 0 is not assigned here but is included in the eight that are counted after each
        // wish.
        for (int player = 1; player < PLAYERS; player++)
            game.AutoAssignPlayerToTeam(player);
        for (int wish = 0; wish < 2000; wish++)
        {
            const std::span<const TeamOption> page =
                std::array{PlayerOptions(), MapOptions(), RuleOptions()}[below(3)];
            const TeamOption& option = page[below(static_cast<int>(page.size()))];
            switch (below(5))
            {
            case 0:
                // The team runs from -1 to 8, so wishes for no real team are among them and must
                // not lose a player.
                game.AssignPlayerToTeam(below(10) - 1, below(PLAYERS));
                break;
            case 1:
                game.CycleTeamSlot(below(2) - 1, below(10) - 1);
                break;
            case 2:
                game.SwapMates(below(PLAYERS), below(PLAYERS));
                break;
            case 3:
                game.AutoAssignPlayerToTeam(below(PLAYERS));
                break;
            default:
                // Picks a value from lowest to highest, both included: for 2 and 8, below(7) gives
                // 0 to 6 and the option becomes 2 to 8. Settle then adapts the teams before
                // anything is checked.
                game.*option.member = option.lowest + below(option.highest - option.lowest + 1);
                game.Settle();
            }
            ASSERT_EQ(game.CountPlayers(), PLAYERS) << "type " << type << ", wish " << wish;
            const TeamSetup received = SendAcross(game);
            ASSERT_EQ(received.game, game) << "type " << type << ", wish " << wish;
            ASSERT_TRUE(received.isStart);
            ASSERT_EQ(received.seed, 7u);
        }
    }
}

TEST_F(TeamGameTest, FewerTeamsTakeInTheOthersAndFreeTheirColours)
{
    TeamGame game = TeamGame::ForType(GAME_TYPE_ARENA, 0);
    game.m_nMaxPlayers = 6;
    game.m_nNumTeams = 4;
    game.Settle();
    EXPECT_EQ(game.m_nSoldiersPerPlayer, 1);
    for (const auto& [team, player] : {std::pair{0, 1}, {1, 2}, {2, 3}, {3, 4}, {3, 5}})
        game.AssignPlayerToTeam(team, player);
    // Going back from the first colour wraps round to 7, as the check below shows. The team must
    // keep this colour when the others are dissolved.
    game.CycleTeamSlot(-1, 0);
    EXPECT_EQ(game.FindColour(0), 7);

    game.m_nNumTeams = 2;
    game.Settle();
    // Players 3, 4 and 5 lose their teams and join the smaller one in turn. Player 3 makes it two
    // each, 4 then goes to team 0 and 5 to team 1, which leaves three in both.
    EXPECT_EQ(game.m_nTeamPlayers[0], (std::vector{0, 1, 4}));
    EXPECT_EQ(game.m_nTeamPlayers[1], (std::vector{2, 3, 5}));
    EXPECT_EQ(game.FindColour(0), 7);
    // Of the eight colours, the two remaining teams hold one each, and the other six must be free
    // again.
    EXPECT_EQ(std::ranges::count(game.m_nSlotTeam, -1), 6);
    EXPECT_EQ(game.FindColour(game.FindTeam(7)), -1) << "whoever is in no team wears no free colour";

    EXPECT_FALSE(game.HasMaps()) << "a game without maps would end every program";
    g_MultiplayerLocations.fill({MpLocation{"Here", "", "", {MpMap()}}});
    EXPECT_TRUE(game.HasMaps());
}

TEST_F(TeamGameTest, ASetupThatNoLobbyAgreesOnChangesNothing)
{
    TeamGame game = TeamGame::ForType(GAME_TYPE_FLAG, 0);
    game.m_nMaxPlayers = 4;
    game.Settle();
    for (int player = 1; player < 4; player++)
        game.AutoAssignPlayerToTeam(player);
    ByteWriter message;
    WriteTeamSetup(message, {game, 1, false});

    TeamSetup setup;
    // Changes a single byte of a message that is otherwise valid, so a refusal can be put down to
    // that byte.
    const auto isRefused = [&](size_t offset, uint8_t value)
    {
        std::vector<uint8_t> bytes = message.Data();
        bytes[offset] = value;
        return !ReadTeamSetup(ByteReader(bytes), setup);
    };
    EXPECT_TRUE(isRefused(0, 9)) << "no such team";
    EXPECT_TRUE(isRefused(1, 3)) << "a place that leaves others empty";
    EXPECT_TRUE(isRefused(2, 0)) << "two in one place";
    EXPECT_TRUE(isRefused(16, 1)) << "one team in two colours";
    EXPECT_TRUE(isRefused(32, 5)) << "more teams than bases";
    EXPECT_TRUE(isRefused(33, 0)) << "no players";
    EXPECT_TRUE(isRefused(34, 4)) << "sixteen soldiers";
    EXPECT_TRUE(isRefused(40, 4)) << "a map that doesn't exist";
    // All refused messages were read into the same setup. It must still equal a new one, so
    // nothing may be stored from a message before it is accepted as a whole.
    EXPECT_EQ(setup.game, TeamGame());

    // Damaged bytes may still form a valid setup. What is accepted then has to survive being
    // written and read once more, which SendAcross checks.
    FuzzReader(message.Data(), 3000,
        [&](const std::vector<uint8_t>& bytes)
        {
            TeamSetup read;
            if (ReadTeamSetup(ByteReader(bytes), read))
                SendAcross(read.game); // what was taken can also be passed on
        });
}

} // namespace
