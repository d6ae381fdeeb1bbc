#pragma once

#include "Fuzz.h"
#include "platform/Sockets.h"

#include <cstdint>
#include <map>
#include <memory>
#include <random>
#include <span>
#include <utility>
#include <vector>

// A network in memory with a clock of its own, in which packets get lost, come twice, late and out of order.
// The same seed gives the same weather.
class MemoryHub
{
public:
    struct Weather
    {
        int lossPercent = 0;
        int copyPercent = 0;
        uint32_t shortest = 0; // on the way, in milliseconds
        uint32_t longest = 0;
        bool hasRouters = false;      // between all and the first two machines
        bool hasSharedRouter = false; // between the first machine and all others
    };

    explicit MemoryHub(uint32_t seed, const Weather& weather) : m_Weather(weather), m_Random(seed) {}

    std::unique_ptr<Platform::Socket> Open()
    {
        const Platform::NetAddress address{0x0A000001 + m_nSockets++, Platform::FIRST_PORT};
        m_Mail.try_emplace(address);
        return std::make_unique<HubSocket>(*this, address);
    }

    uint32_t m_nTime = 1000;
    Weather m_Weather;
    uint32_t m_nVillain = 0; // from this address comes a damaged copy of each packet, too

private:
    using Mail = std::multimap<uint32_t, std::pair<Platform::NetAddress, std::vector<uint8_t>>>; // by arrival

    class HubSocket : public Platform::Socket
    {
    public:
        HubSocket(MemoryHub& hub, const Platform::NetAddress& address) : m_Hub(hub), m_Address(address) {}
        ~HubSocket() override { m_Hub.m_Mail.erase(m_Address); }

        void Send(const Platform::NetAddress& to, std::span<const uint8_t> packet) override
        {
            const bool isCopied = m_Hub.Happens(m_Hub.m_Weather.copyPercent);
            for (int i = 0; i < (isCopied ? 2 : 1); i++)
                m_Hub.Carry(m_Address, to, packet);
            if (m_Address.host == m_Hub.m_nVillain)
                m_Hub.Carry(m_Address, to, m_Hub.Damage(packet));
        }
        bool Receive(Platform::NetAddress& from, std::vector<uint8_t>& packet) override
        {
            Mail& mail = m_Hub.m_Mail[m_Address];
            if (mail.empty() || mail.begin()->first > m_Hub.m_nTime)
                return false;
            std::tie(from, packet) = std::move(mail.begin()->second);
            mail.erase(mail.begin());
            return true;
        }
        std::vector<Platform::NetAddress> Neighbours() const override
        {
            std::vector<Platform::NetAddress> neighbours;
            for (const auto& [address, mail] : m_Hub.m_Mail)
                neighbours.push_back(address);
            return neighbours;
        }
        Platform::NetAddress Home(uint32_t /*host*/) const override { return m_Address; }

    private:
        MemoryHub& m_Hub;
        Platform::NetAddress m_Address;
    };

    bool Happens(int percent) { return static_cast<int>(m_Random() % 100) < percent; }

    // The start says which session it is and who writes: without that nobody reads on.
    std::vector<uint8_t> Damage(std::span<const uint8_t> packet)
    {
        const size_t kept = std::min<size_t>(packet.size(), Happens(90) ? 12 : 0);
        std::vector<uint8_t> damaged(packet.begin(), packet.begin() + static_cast<std::ptrdiff_t>(kept));
        const auto rest =
            Mutate({packet.begin() + static_cast<std::ptrdiff_t>(kept), packet.end()}, m_Random);
        damaged.insert(damaged.end(), rest.begin(), rest.end());
        return damaged;
    }

    // A router shows each of the others another port, and lets him in only there.
    uint16_t PortFor(uint32_t host, uint32_t other) const
    {
        constexpr uint32_t LAST_WITHOUT = 0x0A000002;
        const uint32_t shift = m_Weather.hasRouters && host > LAST_WITHOUT ? other % 256 : 0;
        return static_cast<uint16_t>(Platform::FIRST_PORT + shift);
    }

    bool PassOwnRouters(Platform::NetAddress& from, Platform::NetAddress& to) const
    {
        if (to.port != PortFor(to.host, from.host))
            return false;
        to.port = Platform::FIRST_PORT;
        from.port = PortFor(from.host, to.host);
        return true;
    }

    // False for whoever writes from behind the router to its outside, or from outside to an inner address.
    bool PassSharedRouter(Platform::NetAddress& from, Platform::NetAddress& to) const
    {
        constexpr uint32_t OUTSIDE = 0x0A000001, ROUTER = 0x0B000001;
        if ((from.host == OUTSIDE) != (to.host == ROUTER))
            return false;
        if (to.host == ROUTER)
            to = {OUTSIDE + to.port - Platform::FIRST_PORT, Platform::FIRST_PORT};
        else if (to.host == OUTSIDE)
            from = {ROUTER, static_cast<uint16_t>(from.port + from.host - OUTSIDE)};
        return true;
    }

    void Carry(Platform::NetAddress from, Platform::NetAddress to, std::span<const uint8_t> packet)
    {
        if (!(m_Weather.hasSharedRouter ? PassSharedRouter(from, to) : PassOwnRouters(from, to)))
            return;
        const auto mail = m_Mail.find(to);
        const uint32_t way = m_Weather.shortest + m_Random() % (m_Weather.longest - m_Weather.shortest + 1);
        if (mail != m_Mail.end() && !Happens(m_Weather.lossPercent))
            mail->second.emplace(
                m_nTime + way, std::pair{from, std::vector<uint8_t>(packet.begin(), packet.end())});
    }

    std::mt19937 m_Random;
    uint32_t m_nSockets = 0;
    std::map<Platform::NetAddress, Mail> m_Mail;
};
