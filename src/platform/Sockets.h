#pragma once

#include <compare>
#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

// What the network gives: packets that may be lost, copied, late or from anybody.
namespace Platform
{

struct NetAddress
{
    uint32_t host = 0; // IPv4, 127.0.0.1 is 0x7F000001
    uint16_t port = 0;

    auto operator<=>(const NetAddress&) const = default;
};
constexpr uint32_t THIS_MACHINE = 0x7F000001;

// The first copy of the game on a machine takes the first port, further copies the next ones.
constexpr uint16_t FIRST_PORT = 26640;
constexpr uint16_t PORT_COUNT = 8;
constexpr size_t LARGEST_PACKET = 1200; // passes every usual line in one piece

class Socket
{
public:
    virtual ~Socket() = default;

    // Neither waits.
    virtual void Send(const NetAddress& to, std::span<const uint8_t> packet) = 0;
    virtual bool Receive(NetAddress& from, std::vector<uint8_t>& packet) = 0;
    // Where other copies can be found without knowing their addresses: on this machine and in its network.
    virtual std::vector<NetAddress> Neighbours() const = 0;
    // Where machines of its own network find it. When it has several, the one that leads to that host counts.
    virtual NetAddress Home(uint32_t host) const = 0;
};

// Null when all ports are taken. A headless program whose clock jumps gets a socket that reaches nobody: no
// other copy could keep up with it.
std::unique_ptr<Socket> OpenSocket();

// "192.168.0.7" or "some.name". The system's name service may take seconds to answer, so it is asked beside
// the game; whoever no longer cares drops the future.
std::future<std::optional<uint32_t>> FindHost(std::string name);

} // namespace Platform
