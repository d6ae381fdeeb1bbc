/*
 * Has two sockets on one machine find and answer each other. The first sends to its neighbours'
 * addresses, the second replies to the sender of that packet and then to the first one's home
 * address. These steps build on each other, because the sender is kept in one shared variable.
 */
#include "platform/Sockets.h"
#include "platform/Clock.h"
#include "support/HeadlessPlatform.h"

#include <vector>

namespace
{

class SocketsTest : public HeadlessPlatform
{
protected:
    SocketsTest()
    {
        // The base fixture has started the platform with its own options, so it must stop before
        // other ones can apply.
        Platform::Stop();
        Platform::StartOptions options = Options();
        options.clockSpeed = 10;
        EXPECT_EQ(Platform::Start(options), Platform::StartResult::Ready);
    }
};

} // namespace

TEST_F(SocketsTest, FindEachOtherOnOneMachine)
{
    const auto first = Platform::OpenSocket();
    const auto second = Platform::OpenSocket();
    ASSERT_TRUE(first && second);

    for (const Platform::NetAddress& neighbour : first->Neighbours())
        first->Send(neighbour, std::vector<uint8_t>(Platform::LARGEST_PACKET, 7));
    Platform::NetAddress from;
    // Games on this machine may talk meanwhile.
    const auto receives = [&](Platform::Socket& socket, const std::vector<uint8_t>& expected)
    {
        std::vector<uint8_t> packet;
        // Drops foreign packets until the expected one comes, and gives up after 1000 tries. On
        // success the last packet taken was the expected one, so "from" is its sender.
        for (int i = 0; i < 1000 && packet != expected; i++)
            if (!socket.Receive(from, packet))
                Platform::Sleep(1);
        return packet == expected;
    };
    EXPECT_TRUE(receives(*second, std::vector<uint8_t>(Platform::LARGEST_PACKET, 7)));
    second->Send(from, std::vector<uint8_t>{1, 2, 3});
    EXPECT_TRUE(receives(*first, {1, 2, 3}));
    second->Send(first->Home(Platform::THIS_MACHINE), std::vector<uint8_t>{4, 5});
    EXPECT_TRUE(receives(*first, {4, 5}));
    EXPECT_EQ(Platform::FindHost("127.0.0.1").get(), Platform::THIS_MACHINE);
    EXPECT_FALSE(Platform::FindHost("127.0.0.1.5").get());
}
