/*
 * Sends and receives UDP packets without waiting, and looks up host names on a separate thread.
 * OpenSocket picks the kind of socket: one that does nothing when the clock does not run,
 * otherwise a real one bound to the first free port of the range. Addresses are held in host byte
 * order and change to network order only where they meet the system's structures. Neighbours and
 * Home both build on the fixed port range, the first to list where copies may listen, the second
 * to tell how this one is reached.
 */
#include "platform/Sockets.h"

#include "platform/Internal.h"

#include <algorithm>
#include <arpa/inet.h>
#include <array>
#include <cerrno>
#include <fcntl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace Platform
{
namespace
{

sockaddr_in ToSystem(const NetAddress& address)
{
    sockaddr_in system = {};
    system.sin_family = AF_INET;
    system.sin_addr.s_addr = htonl(address.host);
    system.sin_port = htons(address.port);
    return system;
}

// Only for AF_INET addresses; callers check the family or ask the system for no other.
uint32_t HostOf(const sockaddr* address)
{
    return ntohl(reinterpret_cast<const sockaddr_in*>(address)->sin_addr.s_addr);
}

NetAddress FromSystem(const sockaddr_in& system)
{
    return {ntohl(system.sin_addr.s_addr), ntohs(system.sin_port)};
}

// Accepts and drops what is sent and reports no packets, so callers need no special case for a
// missing network.
class NoSocket : public Socket
{
public:
    void Send(const NetAddress& /*to*/, std::span<const uint8_t> /*packet*/) override {}
    bool Receive(NetAddress& /*from*/, std::vector<uint8_t>& /*packet*/) override { return false; }
    std::vector<NetAddress> Neighbours() const override { return {}; }
    NetAddress Home(uint32_t /*host*/) const override { return {}; }
};

class UdpSocket : public Socket
{
public:
    // Takes over the descriptor, which the destructor closes; copying is forbidden so that it is
    // closed once.
    explicit UdpSocket(int file) : m_File(file) {}
    ~UdpSocket() override { close(m_File); }
    UdpSocket(const UdpSocket&) = delete;
    UdpSocket& operator=(const UdpSocket&) = delete;

    // A packet that can't be sent is lost like any other.
    void Send(const NetAddress& to, std::span<const uint8_t> packet) override
    {
        const sockaddr_in address = ToSystem(to);
        sendto(m_File, packet.data(), packet.size(), 0, reinterpret_cast<const sockaddr*>(&address),
            sizeof address);
    }

    bool Receive(NetAddress& from, std::vector<uint8_t>& packet) override
    {
        // The extra byte reveals packets over the limit: the system cuts a longer one to the
        // buffer, so it arrives with 1201 bytes instead of passing for one of 1200.
        std::array<uint8_t, LARGEST_PACKET + 1> buffer;
        // An error is news of an earlier packet that reached nobody.
        for (int errors = 0; errors < 100; errors++)
        {
            sockaddr_in address = {};
            socklen_t length = sizeof address;
            const ssize_t size = recvfrom(
                m_File, buffer.data(), buffer.size(), 0, reinterpret_cast<sockaddr*>(&address), &length);
            // The socket does not block, and this only means that no packet is waiting.
            if (size < 0 && (errno == EAGAIN || errno == EWOULDBLOCK))
                return false;
            if (size < 0)
                continue;
            from = FromSystem(address);
            // A packet of size 0 is valid too and gives an empty vector with true.
            packet.assign(buffer.begin(), buffer.begin() + size);
            return true;
        }
        return false;
    }

    // Pairs this machine and the broadcast address of each IPv4 interface with all ports of the
    // range: one such interface makes 2 hosts times 8 ports, 16 addresses. This socket's own port
    // is among them, so a sender can hear itself.
    std::vector<NetAddress> Neighbours() const override
    {
        std::vector<uint32_t> hosts = {THIS_MACHINE};
        ifaddrs* interfaces = nullptr;
        if (getifaddrs(&interfaces) == 0)
            for (const ifaddrs* one = interfaces; one; one = one->ifa_next)
                if (one->ifa_addr && one->ifa_addr->sa_family == AF_INET &&
                    (one->ifa_flags & IFF_BROADCAST) && one->ifa_broadaddr)
                    hosts.push_back(HostOf(one->ifa_broadaddr));
        freeifaddrs(interfaces);

        std::vector<NetAddress> neighbours;
        for (const uint32_t host : hosts)
            for (uint16_t i = 0; i < PORT_COUNT; i++)
                neighbours.push_back({host, static_cast<uint16_t>(FIRST_PORT + i)});
        return neighbours;
    }

    NetAddress Home(uint32_t host) const override
    {
        const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0); // sends nothing
        const sockaddr_in there = ToSystem({host, FIRST_PORT});
        connect(probe, reinterpret_cast<const sockaddr*>(&there), sizeof there);
        const NetAddress home{LocalAddress(probe).host, LocalAddress(m_File).port};
        close(probe);
        return home;
    }

private:
    static NetAddress LocalAddress(int file)
    {
        sockaddr_in address = {};
        socklen_t length = sizeof address;
        getsockname(file, reinterpret_cast<sockaddr*>(&address), &length);
        return FromSystem(address);
    }

    int m_File;
};

} // namespace

std::unique_ptr<Socket> OpenSocket()
{
    if (!HasRunningClock())
        return std::make_unique<NoSocket>();
    const int file = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (file < 0)
        return nullptr;
    const int yes = 1;
    // Without this the system refuses to send to the broadcast addresses from Neighbours.
    setsockopt(file, SOL_SOCKET, SO_BROADCAST, &yes, sizeof yes);
    // A failed bind leaves the socket unbound, so the same one can try the next port, from 26640
    // to 26647.
    for (uint16_t i = 0; i < PORT_COUNT; i++)
    {
        const sockaddr_in address = ToSystem({INADDR_ANY, static_cast<uint16_t>(FIRST_PORT + i)});
        if (bind(file, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
            return std::make_unique<UdpSocket>(file);
    }
    close(file);
    return nullptr;
}

// Takes the first address found. Asking for AF_INET alone is what lets HostOf read the result as a
// sockaddr_in.
static std::optional<uint32_t> AskForHost(const std::string& name)
{
    addrinfo wanted = {};
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_DGRAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0 || !found)
        return {};
    const uint32_t host = HostOf(found->ai_addr);
    freeaddrinfo(found);
    return host;
}

std::future<std::optional<uint32_t>> FindHost(std::string name)
{
    // A packaged_task is used because its future does not wait when destroyed, as one from
    // std::async would. The task owns the name, since the thread may outlive the caller.
    std::packaged_task<std::optional<uint32_t>()> question(
        [name = std::move(name)] { return AskForHost(name); });
    std::future<std::optional<uint32_t>> answer = question.get_future();
    std::thread(std::move(question)).detach();
    return answer;
}

} // namespace Platform
