#pragma once

#include "platform/Sockets.h"

#include <cstdint>
#include <deque>
#include <map>
#include <span>
#include <vector>

// A message on its way. The host passes on what one guest tells another, and stamps who wrote it.
struct Letter
{
    uint32_t from = 0;
    uint32_t to = 0; // 0: everybody
    std::vector<uint8_t> message;
};

// Who reads the letters. All ids are those of players; a stranger has none yet.
class LetterReader
{
public:
    virtual ~LetterReader() = default;
    // Before a reliable letter is acknowledged. A refused one counts as lost: it comes again. The connections
    // stay as they are.
    virtual bool MayArrive(uint32_t peer, const Letter& letter, bool isWhole) = 0;
    virtual void ReadLetter(uint32_t peer, Letter letter) = 0;
    virtual void ReadStranger(const Platform::NetAddress& from, std::span<const uint8_t> message) = 0;
};

// Brings messages to the players it is connected with: reliably, then each exactly once and in order, or at
// once and perhaps never. It asks no clock; Pump says how late it is.
class Transport
{
public:
    Transport(Platform::Socket& socket, LetterReader& reader) : m_Socket(socket), m_Reader(reader) {}

    // Packets of other sessions are not read. Everything that waited is forgotten.
    void Open(uint32_t session, uint32_t localId);
    void Close() { Open(0, 0); }
    // Where he does not answer he is looked for at the other address, if there is one.
    void Connect(uint32_t peer, const Platform::NetAddress& address, const Platform::NetAddress& other = {});
    void Disconnect(uint32_t peer);
    bool IsConnected(uint32_t peer) const { return m_Connections.contains(peer); }

    // False when too many wait for the peer already.
    bool SendReliable(uint32_t peer, const Letter& letter);
    void SendOnce(uint32_t peer, std::span<const Letter> letters); // together, if one packet holds them
    void SendToStranger(const Platform::NetAddress& to, std::span<const uint8_t> message);

    // Takes what has arrived and sends again what was not acknowledged.
    void Pump(uint32_t now);

    // Without the time in which this machine stood still, for which it can blame nobody else.
    uint32_t GetListenedTime() const { return m_nListened; }
    // Listened time without a word from him.
    uint32_t SilentFor(uint32_t peer) const;
    // How many letters the peer has not acknowledged yet: this writer's, or everybody's.
    size_t CountWaiting(uint32_t peer, uint32_t writer = 0) const;
    // He answers, but never says that he has got a message.
    bool IsStuck(uint32_t peer) const;

private:
    // A letter, or a piece of a longer one. Each has the message's header.
    struct Part
    {
        bool isFirst = true;
        bool isLast = true;
        Letter letter;
    };
    struct PendingMessage
    {
        Part part;
        uint16_t sequence = 0;
        uint32_t sent = 0;
        uint32_t tries = 2;
    };
    struct Connection
    {
        Platform::NetAddress address;
        Platform::NetAddress other;
        uint32_t heard = 0; // in listened time

        std::deque<PendingMessage> pending; // the oldest first
        uint16_t nextSent = 0;

        std::map<uint16_t, Part> early; // by sequence number: they wait for those before them
        uint16_t nextRead = 0;
        Letter unfinished;
    };

    void ReadPacket(const Platform::NetAddress& from, std::span<const uint8_t> packet);
    bool FollowsTo(Connection& connection, const Platform::NetAddress& from) const;
    void ReadPart(uint32_t peer, Part part, std::vector<Part>& answers);
    void ReadInOrder(uint32_t peer);
    void ResendPending(Connection& connection);
    void SendParts(const Connection& to, std::span<const Part> parts);
    void SendPacket(const Connection& to, std::span<const uint8_t> packet);

    Platform::Socket& m_Socket;
    LetterReader& m_Reader;
    uint32_t m_nSession = 0;
    uint32_t m_nLocalId = 0;
    std::map<uint32_t, Connection> m_Connections; // by player
    uint32_t m_nNow = 0;
    uint32_t m_nListened = 0;
};
