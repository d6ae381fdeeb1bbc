/*
 * Plays each game twice, once with a lie and once without, and expects the honest players to see
 * the same turns. Fight adds to the toy game a liar who stops early, and the means to write
 * packets by hand past his session. Play brings the game to turn 100, takes the host away if the
 * lie calls for it, has the lie told, lets the liar leave and has the others play to the end.
 * Players who left are empty places in m_Players, which has to be checked before their session is
 * used.
 */
#include "network/ToyGame.h"
#include "services/ByteWriter.h"

#include <gtest/gtest.h>
#include <utility>

// What somebody can say who has changed his program. For the others it must change nothing.

namespace
{

constexpr int PLAYERS = MAX_PLAYERS;
// The friend never lies and never leaves, so the others are measured against him.
constexpr int HOST = 0, NEXT_HOST = 1, FRIEND = 2, LAST = PLAYERS - 1;
// Nothing is lost and each packet takes 5 milliseconds, so the random numbers of the hub decide
// nothing. Otherwise the liar's extra packets would change the weather for everybody, and the two
// games could not be compared.
constexpr MemoryHub::Weather CALM{.shortest = 5, .longest = 5, .hasSharedRouter = true};

class Fight : public ToyGame
{
public:
    Fight(int liar, uint32_t liarsTurns)
        : ToyGame(31, PLAYERS, CALM), m_nLiar(liar), m_nLiarsTurns(liarsTurns)
    {
        // The honest ones play up to here. The liar has his own last turn, at which he stops but
        // stays in the session.
        m_nLastTurn = 400;
        for (int player = 0; player < PLAYERS; player++)
        {
            Session& session = GetSession(player);
            // Guests get this handler too. If a guest let the question through, he would send this
            // large answer, which is what one of the lies tries to bring about.
            session.SetHandler(MESSAGE_GAME_STATE_WANTED, [&session](const Message& message)
                { session.SendTo(message.from, MESSAGE_GAME_STATE, std::vector<uint8_t>(12276)); });
            // The last byte is enough to tell which squad came, since the lie fills its squads
            // with the number of the listener.
            session.SetHandler(MESSAGE_SQUAD,
                [this, player](const Message& message) { m_Squads[player].push_back(message.bytes.back()); });
        }
        GetSession(HOST).SendMissionStart(1, 2, 3);
    }

    void Pass(int paused = -1)
    {
        // A pass is 50 milliseconds, ten times the way of a packet, so what was sent in one pass
        // has arrived by the next.
        m_Hub.m_nTime += 50;
        for (int player = 0; player < PLAYERS; player++)
            if (m_Players[player] && player != paused)
            {
                m_Players[player]->Pass(m_Hub.m_nTime, player == m_nLiar ? m_nLiarsTurns : m_nLastTurn);
                // Watches the host and the next host, and stays set once either has fallen behind.
                m_bHurried |= player < FRIEND && GetSession(player).GetLockstep().IsBehind();
            }
    }
    void PassTurns(int player, size_t turns)
    {
        // There is one hash for each turn played. The limit of 3000 passes, 150 seconds on the
        // hub's clock, ends the wait if the game has come to a stop.
        for (int pass = 0; pass < 3000 && m_Players[player]->m_Hashes.size() < turns; pass++)
            Pass();
        EXPECT_EQ(m_Players[player]->m_Hashes.size(), turns);
    }
    void Leave(int player)
    {
        // The session is closed while its socket still exists, so that the others can hear of it.
        GetSession(player).CloseSession();
        m_Players[player].reset();
    }

    Session& GetLiar() { return GetSession(m_nLiar); }
    uint32_t GetId(int player) { return GetSession(player).GetLocalId(); }
    uint32_t GetTurn() { return GetLiar().GetLockstep().GetTurn(); }

    // A packet as no honest program makes it.
    struct Stamp
    {
        uint32_t sender = 0; // 0: the liar
        // 0 means the liar here as well. The sender stands once at the head of the packet, the
        // writer before each message in it, so the two can contradict each other.
        uint32_t writer = 0;
        bool isStart = true;
        int copies = 1;
        bool isFromNewPort = false;
    };
    void Forge(int listener, const std::vector<uint8_t>& message, Stamp stamp)
    {
        ByteWriter packet;
        // The head has 12 bytes: a fixed number, the session and the sender. The session is the
        // right one, since a packet with another would not be read far enough to test anything.
        packet.U32(0x01585644);
        packet.U32(GetLiar().GetSessions().at(0).id);
        packet.U32(stamp.sender ? stamp.sender : GetId(m_nLiar));
        for (int copy = 0; copy < stamp.copies; copy++)
        {
            // The size shares its 16 bits with two flags at the top, so it must stay below 0x4000.
            // A start of 8 bytes is written as 0xC008.
            packet.U16(static_cast<uint16_t>(message.size() | 0x4000 | (stamp.isStart ? 0x8000 : 0)));
            packet.U32(stamp.writer ? stamp.writer : GetId(m_nLiar));
            packet.U32(0);
            packet.Bytes(message);
        }
        // A new socket has an address of its own, which the host sees as another port of the
        // shared router. It may close on return, as the packet is already in the listener's mail.
        // Listeners have consecutive addresses: number 2 is at 0x0A000003.
        const auto newPort = stamp.isFromNewPort ? m_Hub.Open() : nullptr;
        (newPort ? newPort : m_Players[m_nLiar]->m_pSocket)
            ->Send({0x0A000001 + static_cast<uint32_t>(listener), Platform::FIRST_PORT}, packet.Data());
    }
    // What is read in order bears a number. Somewhere among the first is the one that comes next.
    void ForgeInOrder(int listener, std::vector<std::vector<uint8_t>> messages, bool isStart = true,
        size_t first = 0, size_t end = 200)
    {
        // The liar does not know which number the listener expects, so he tries them all. The
        // number goes into the third and fourth byte, the low one first: 300 becomes 44 and 1.
        for (size_t number = first; number < end; number++)
        {
            std::vector<uint8_t>& message = messages[number % messages.size()];
            message[2] = static_cast<uint8_t>(number);
            message[3] = static_cast<uint8_t>(number >> 8);
            Forge(listener, message, {.isStart = isStart});
        }
    }
    // A part of it comes last, so that the host reads all at once.
    void TalkMuch(int talker)
    {
        // Forge writes in the name of m_nLiar, so the talker takes that role for a moment.
        const int liar = std::exchange(m_nLiar, talker);
        const auto talk = MakeMessage(MESSAGE_CHAT, std::vector<uint8_t>(8, 'a'));
        ForgeInOrder(HOST, {talk}, true, 0, 99);
        // Number 99 is left out at first. Whatever follows the gap, 100 to 409, has to wait until
        // it is filled.
        ForgeInOrder(HOST, {talk}, true, 100, 410);
        ForgeInOrder(HOST, {talk}, true, 99, 100);
        m_nLiar = liar;
    }
    int CountPackets() // for the liar, that he has not read yet
    {
        // Ten milliseconds are more than the way of a packet: the first step brings the forged
        // ones to the host, the second his answers back.
        m_Hub.m_nTime += 10;
        GetSession(HOST).Pump(m_Hub.m_nTime);
        m_Hub.m_nTime += 10;
        Platform::NetAddress from;
        std::vector<uint8_t> packet;
        int packets = 0;
        // Reads from the socket itself, so the liar's session never sees these packets. That also
        // makes a first call useful to clear away older ones.
        while (m_Players[m_nLiar]->m_pSocket->Receive(from, packet))
            packets++;
        return packets;
    }
    // An order that nobody has given.
    std::vector<uint8_t> MakeFrame(MessageType type, int player, uint32_t turn)
    {
        // The operands are within the limits, so the order cannot be dropped for those and has to
        // be turned down for who gives it or when.
        CommandQueue orders;
        *orders.Alloc() = {COMMAND_MOVE, {1, 2, 3, 4}};
        CommandFrame frame = orders.Close();
        StampFrame(frame, turn);
        ByteWriter payload;
        // The turn goes in three times: in the frame's stamp, less the delay here, and as it is
        // below. With a delay of 5, turn 105 gives 100.
        payload.U32(turn - GetLiar().GetLockstep().GetStart().delay);
        payload.U32(0);
        payload.U32(turn);
        payload.U16(0);
        payload.U16(static_cast<uint16_t>(player));
        payload.Bytes(std::span(frame).first(30));
        return MakeMessage(type, payload.Data());
    }

    std::array<std::vector<uint8_t>, PLAYERS> m_Squads; // as they were told of them
    bool m_bHurried = false;

private:
    int m_nLiar;
    uint32_t m_nLiarsTurns;
};

// The leaver is named in the message itself and need not be the one who sends it.
std::vector<uint8_t> MakeGoodbye(uint32_t leaver)
{
    ByteWriter payload;
    payload.U32(leaver);
    return MakeMessage(MESSAGE_GOODBYE, payload.Data());
}

std::vector<uint8_t> MakeStart(Fight& fight)
{
    ByteWriter start;
    start.Fill(12);
    // Far beyond turn 400, where the game ends, so whoever believed this start could not stay with
    // the others.
    start.U32(fight.GetTurn() + 5000);
    for (const uint8_t value : {2, 255, NEXT_HOST, 0})
        start.U8(value);
    return MakeMessage(MESSAGE_KEPT_START, start.Data());
}

// While his computer pauses.
void SayGoodbyeForFriend(Fight& fight, bool isFromNewPort)
{
    // For two seconds the friend sends nothing that could contradict the goodbye. The packet names
    // him as sender, while the writer of the message is still the liar.
    for (int pass = 0; pass < 40; pass++)
    {
        fight.Pass(FRIEND);
        fight.Forge(HOST, MakeGoodbye(fight.GetId(FRIEND)),
            {.sender = fight.GetId(FRIEND), .isFromNewPort = isFromNewPort});
    }
}

struct Lie
{
    const char* words = nullptr;
    int liar = LAST;
    bool isHostLost = false; // and the others agree on a new one
    // The lambdas capture nothing and so become plain function pointers, which lets the table be
    // constexpr.
    void (*tell)(Fight& fight) = nullptr;
};

constexpr Lie LIES[] = {
    {"a friend's order, in the rest of a message without a start", LAST, false,
        [](Fight& fight)
        {
            // The order is a whole message wrapped in another. It would count if the listener took
            // the rest of a message for a message of its own.
            const auto order = fight.MakeFrame(MESSAGE_KEPT_FRAME, FRIEND, fight.GetTurn() + 5);
            fight.ForgeInOrder(HOST, {MakeMessage(MESSAGE_CHAT, order)}, false);
        }},
    {"orders for later turns, but none for the next one", LAST, false,
        [](Fight& fight)
        {
            // The first turn for which the liar still owes an order. The loop begins one later, so
            // 99 orders arrive but the gap stays.
            const uint32_t next = fight.GetTurn() + fight.GetLiar().GetLockstep().GetStart().delay;
            for (uint32_t turn = next + 1; turn < next + 100; turn++)
                fight.Forge(HOST, fight.MakeFrame(MESSAGE_FRAME, LAST, turn), {});
        }},
    {"who is here? more often than a line holds answers", LAST, false,
        [](Fight& fight)
        { fight.ForgeInOrder(HOST, {MakeMessage(MESSAGE_PLAYERS_WANTED, {})}, true, 0, 1700); }},
    {"a question to a guest that only a host may answer", LAST, false,
        [](Fight& fight)
        {
            // These go through the liar's own session, so they arrive properly numbered and can be
            // turned down for their content alone.
            for (int question = 0; question < 10; question++)
                fight.GetLiar().SendTo(fight.GetId(FRIEND), MESSAGE_GAME_STATE_WANTED);
        }},
    {"the same words 84 times in one packet", LAST, false,
        [](Fight& fight)
        {
            // Clears away what was already on its way to the liar, so that the second count holds
            // just the answers to the forged packet.
            fight.CountPackets();
            fight.Forge(HOST, MakeMessage(MESSAGE_PLAYERS_WANTED, {}), {.copies = 84});
            EXPECT_LT(fight.CountPackets(), 5) << "all that has come is confirmed together";
        }},
    {"another squad to everybody", LAST, false,
        [](Fight& fight)
        {
            // Each listener is told another squad. If they believed it, their lists in m_Squads
            // would no longer be equal.
            for (const int listener : {HOST, NEXT_HOST, FRIEND})
                fight.GetLiar().SendTo(fight.GetId(listener), MESSAGE_SQUAD,
                    std::vector<uint8_t>(1600, static_cast<uint8_t>(listener)));
        }},
    {"a goodbye for a neighbour", LAST, false, [](Fight& fight) { SayGoodbyeForFriend(fight, false); }},
    {"a goodbye for a neighbour, from a port that nobody knows", LAST, false,
        [](Fight& fight) { SayGoodbyeForFriend(fight, true); }},
    {"much talk of all but one, when the host has something to say", LAST, false,
        [](Fight& fight)
        {
            // The friend is the one who keeps silent. The others talk in two groups with a pass
            // between, and the host speaks after that, when he has had all of it to read.
            for (const int talker : {NEXT_HOST, 3, 4})
                fight.TalkMuch(talker);
            fight.Pass();
            for (const int talker : {5, 6, LAST})
                fight.TalkMuch(talker);
            fight.Pass();
            fight.GetSession(HOST).SendToAll(MESSAGE_CHAT, std::vector<uint8_t>(8, 'b'));
        }},
    {"goodbyes for everybody", NEXT_HOST, true,
        [](Fight& fight)
        {
            // Every listener hears a goodbye for every remaining guest, himself included. The
            // writer is the leaver, but the sender at the head of the packet is still the liar.
            for (int listener = FRIEND; listener <= LAST; listener++)
                for (int leaver = FRIEND; leaver <= LAST; leaver++)
                    fight.Forge(listener, MakeGoodbye(fight.GetId(leaver)), {.writer = fight.GetId(leaver)});
        }},
    {"that others have left, and long ago", LAST, true,
        [](Fight& fight)
        {
            ByteWriter gone;
            // The list names all the players the liar still knows, not just the lost host.
            for (const PlayerNode& player : fight.GetLiar().GetPlayers().m_Nodes)
                WritePlayerGone(gone, {player.id, 0, player.index, player.name});
            fight.ForgeInOrder(NEXT_HOST, {MakeMessage(MESSAGE_FOLLOW, gone.Data())});
        }},
    {"orders of friends who are here", LAST, true,
        [](Fight& fight)
        {
            // Ten turns for two players make 20 orders, which are repeated over the 200 numbers.
            // If the next host expects number 7, he reads the friend's order for the fourth of
            // these turns.
            std::vector<std::vector<uint8_t>> orders;
            for (uint32_t turn = fight.GetTurn(); turn < fight.GetTurn() + 10; turn++)
                for (const int player : {NEXT_HOST, FRIEND})
                    orders.push_back(fight.MakeFrame(MESSAGE_KEPT_FRAME, player, turn));
            fight.ForgeInOrder(NEXT_HOST, orders);
        }},
    {"a mission for which nobody sets out", LAST, true,
        [](Fight& fight)
        {
            // Makes sure that the next host is not waiting for a mission, since the lie is about a
            // start that comes unasked.
            fight.GetSession(NEXT_HOST).m_bSettingOut = false;
            fight.ForgeInOrder(NEXT_HOST, {MakeStart(fight)});
        }},
    {"another mission, heard late", LAST, true,
        [](Fight& fight)
        {
            // The starts get numbers beyond those expected and have to wait. When the next host
            // has become the host, the chat fills in 0 to 199, and only then are the starts due to
            // be read.
            fight.ForgeInOrder(NEXT_HOST, {MakeStart(fight)}, true, 200, 210);
            while (!fight.GetSession(NEXT_HOST).IsHost())
                fight.Pass();
            fight.ForgeInOrder(NEXT_HOST, {MakeMessage(MESSAGE_CHAT, std::vector<uint8_t>(8, 'a'))});
        }},
};

// The turns as the honest ones have seen them.
std::vector<uint32_t> Play(const Lie& lie, bool isTold)
{
    // The liar stops at turn 100, where the lie is told. If the host is lost there, he goes on to
    // 200 and so still takes part while the others settle on a new one.
    Fight fight(lie.liar, lie.isHostLost ? 200 : 100);
    fight.PassTurns(HOST, 100);
    if (lie.isHostLost)
    {
        fight.Leave(HOST);
        // One pass is enough for the news to arrive but not for a new host, so the lie falls into
        // the time between.
        fight.Pass();
        EXPECT_TRUE(fight.GetSession(FRIEND).IsHostAwaited());
    }
    if (isTold)
        lie.tell(fight);
    // Gives the lie 7.5 seconds to work while the liar is still there.
    for (int pass = 0; pass < 150; pass++)
        fight.Pass();
    fight.Leave(lie.liar);
    fight.PassTurns(FRIEND, fight.m_nLastTurn);
    // Just the friend was waited for. The others may be a few turns behind him and catch up here.
    for (int pass = 0; pass < 10; pass++)
        fight.Pass();

    for (int player = 0; player < PLAYERS; player++)
    {
        if (!fight.m_Players[player])
            continue;
        EXPECT_EQ(fight.m_Players[player]->m_Hashes, fight.m_Players[FRIEND]->m_Hashes) << player;
        // The liar has gone, and the host too if he was lost; true counts as one. A goodbye that
        // was believed would make the list shorter.
        EXPECT_EQ(std::ssize(fight.GetSession(player).GetPlayers().m_Nodes), PLAYERS - 1 - lie.isHostLost);
        EXPECT_EQ(fight.m_Squads[player], fight.m_Squads[FRIEND]);
    }
    EXPECT_FALSE(fight.m_bHurried);
    return fight.m_Players[FRIEND]->m_Hashes;
}

} // namespace

TEST(Lies, ChangeNothingForTheOthers)
{
    for (const Lie& lie : LIES)
    {
        SCOPED_TRACE(lie.words);
        // Compares turns, not times: a lie may need passes of its own, so the two games can differ
        // in length.
        EXPECT_EQ(Play(lie, true), Play(lie, false));
    }
}
