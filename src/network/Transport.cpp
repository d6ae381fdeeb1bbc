/*
 * Carries letters between players over a socket whose packets may get lost, doubled or out of
 * order. SendReliable cuts a letter into numbered parts and keeps them in pending until ReadPart
 * sees them acknowledged; Pump reads what has arrived and then has ResendPending repeat the rest.
 * Incoming packets go from ReadPacket, which checks the sender, to ReadPart, which acknowledges
 * parts and stores them in early, and on to ReadInOrder, which joins them and calls m_Reader. That
 * reader may end connections, so they are looked up anew after it has been called. Time moves only
 * in Pump.
 */
#include "network/Transport.h"

#include "network/Messages.h"
#include "network/Players.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace
{

// Of every packet; a change of the layout below needs another one.
constexpr uint32_t SIGNATURE = 0x01585644;
constexpr size_t PACKET_HEADER = 12; // signature, session, sender
constexpr size_t PART_HEADER = 10;   // size and place, writer, reader
constexpr size_t LARGEST_PART = Platform::LARGEST_PACKET - PACKET_HEADER - PART_HEADER;
// The top two bits of the size field mark the first and the last part, the other 14 hold the size:
// a whole message of 20 bytes is written as 0xC014.
constexpr uint16_t FIRST_PART = 0x8000;
constexpr uint16_t LAST_PART = 0x4000;
constexpr uint16_t PART_SIZE = 0x3FFF;

constexpr int MOST_EARLY = 100; // all of them can be read at once, and passed on
// Whoever has nearly as many on a line already can add those, and it must hold that much from everybody.
constexpr size_t MOST_PENDING = size_t{2} * MOST_EARLY * MAX_PLAYERS;
constexpr uint32_t RESEND_STEP = 200; // longer with every try
constexpr uint32_t MOST_TRIES = 50;
constexpr int PACKETS_A_PUMP = 2000; // a flood must not stop the game
constexpr uint32_t LONGEST_PUMP = 1000;
constexpr uint32_t SILENCE = 5000; // longer than between two pings

void SetSequence(std::vector<uint8_t>& message, uint16_t sequence)
{
    message[2] = static_cast<uint8_t>(sequence);
    message[3] = static_cast<uint8_t>(sequence >> 8);
}

void WriteHeader(ByteWriter& packet, uint32_t session, uint32_t sender)
{
    packet.U32(SIGNATURE);
    packet.U32(session);
    packet.U32(sender);
}

} // namespace

void Transport::Open(uint32_t session, uint32_t localId)
{
    m_nSession = session;
    m_nLocalId = localId;
    m_Connections.clear();
}

void Transport::Connect(uint32_t peer, const Platform::NetAddress& address, const Platform::NetAddress& other)
{
    // A peer that is connected already gets new addresses but keeps its sequence numbers and
    // waiting parts. A new one counts as heard now, or he would seem silent from the start.
    const auto [place, isNew] = m_Connections.try_emplace(peer);
    place->second.address = address;
    place->second.other = other;
    if (isNew)
        place->second.heard = m_nListened;
}

void Transport::Disconnect(uint32_t peer)
{
    m_Connections.erase(peer);
}

bool Transport::SendReliable(uint32_t peer, const Letter& letter)
{
    const auto place = m_Connections.find(peer);
    // False is kept for a full queue; a letter to somebody unknown is just dropped.
    if (place == m_Connections.end())
        return true;
    Connection& connection = place->second;
    const std::span<const uint8_t> header = std::span(letter.message).first(MESSAGE_HEADER);
    std::span<const uint8_t> rest = std::span(letter.message).subspan(MESSAGE_HEADER);
    constexpr size_t LARGEST_PIECE = LARGEST_PART - MESSAGE_HEADER;
    // The whole letter is counted before any part goes out, so that none is left half queued.
    if (connection.pending.size() + rest.size() / LARGEST_PIECE + 1 > MOST_PENDING)
        return false;
    // A message of nothing but a header still needs one part, hence isFirst. A rest of two and a
    // half pieces makes three: the first, one that is neither, and the last.
    for (bool isFirst = true; isFirst || !rest.empty(); isFirst = false)
    {
        const size_t size = std::min(rest.size(), LARGEST_PIECE);
        Part part{isFirst, size == rest.size(), {letter.from, letter.to, {}}};
        std::vector<uint8_t>& piece = part.letter.message;
        // Every piece repeats the header, since ReadPart takes type and sequence from it.
        piece.assign(header.begin(), header.end());
        piece.insert(piece.end(), rest.begin(), rest.begin() + static_cast<std::ptrdiff_t>(size));
        rest = rest.subspan(size);
        SetSequence(piece, connection.nextSent);
        SendParts(connection, {&part, 1});
        connection.pending.push_back({std::move(part), connection.nextSent++, m_nNow});
    }
    return true;
}

void Transport::SendOnce(uint32_t peer, std::span<const Letter> letters)
{
    const auto place = m_Connections.find(peer);
    if (place == m_Connections.end())
        return;
    std::vector<Part> parts;
    // Nothing is cut here, so each letter has to fit into one packet as it is.
    for (const Letter& letter : letters)
        parts.push_back({true, true, letter});
    SendParts(place->second, parts);
}

void Transport::SendParts(const Connection& to, std::span<const Part> parts)
{
    ByteWriter packet;
    for (const Part& part : parts)
    {
        const Letter& letter = part.letter;
        if (packet.Size() + PART_HEADER + letter.message.size() > Platform::LARGEST_PACKET)
        {
            SendPacket(to, packet.Data());
            packet = {};
        }
        if (packet.Size() == 0)
            WriteHeader(packet, m_nSession, m_nLocalId);
        packet.U16(static_cast<uint16_t>(
            letter.message.size() | (part.isFirst ? FIRST_PART : 0) | (part.isLast ? LAST_PART : 0)));
        packet.U32(letter.from);
        packet.U32(letter.to);
        packet.Bytes(letter.message);
    }
    SendPacket(to, packet.Data());
}

void Transport::SendPacket(const Connection& to, std::span<const uint8_t> packet)
{
    m_Socket.Send(to.address, packet);
    // After 5000 of silence both addresses are tried; FollowsTo settles on the one that answers.
    if (to.other.host != 0 && m_nListened - to.heard > SILENCE)
        m_Socket.Send(to.other, packet);
}

void Transport::SendToStranger(const Platform::NetAddress& to, std::span<const uint8_t> message)
{
    ByteWriter packet;
    WriteHeader(packet, 0, 0);
    packet.Bytes(message);
    m_Socket.Send(to, packet.Data());
}

void Transport::Pump(uint32_t now)
{
    // If the game stood still for 8000, only 1000 are added, so that nobody seems silent who could
    // not be heard.
    m_nListened += std::min(now - m_nNow, LONGEST_PUMP);
    m_nNow = now;
    Platform::NetAddress from;
    std::vector<uint8_t> packet;
    for (int i = 0; i < PACKETS_A_PUMP && m_Socket.Receive(from, packet); i++)
        ReadPacket(from, packet);
    // After the reading, so that what was just acknowledged is not sent again.
    for (auto& [peer, connection] : m_Connections)
        ResendPending(connection);
}

void Transport::ReadPacket(const Platform::NetAddress& from, std::span<const uint8_t> packet)
{
    ByteReader reader(packet);
    const uint32_t signature = reader.U32();
    const uint32_t session = reader.U32();
    const uint32_t sender = reader.U32();
    if (!reader.Ok() || signature != SIGNATURE)
        return;
    if (sender == 0)
    {
        m_Reader.ReadStranger(from, packet.subspan(PACKET_HEADER));
        return;
    }
    const auto place = m_Connections.find(sender);
    // FollowsTo comes last, as it may change the address, and before heard is renewed, as it needs
    // the old silence.
    if (session != m_nSession || place == m_Connections.end() || !FollowsTo(place->second, from))
        return;
    place->second.heard = m_nListened;
    std::vector<Part> answers; // one packet for one, or a short one would cost many
    // Whoever reads a letter may end the connection.
    while (reader.Left() > 0 && session == m_nSession && m_Connections.contains(sender))
    {
        const uint16_t size = reader.U16();
        Part part{(size & FIRST_PART) != 0, (size & LAST_PART) != 0, {}};
        part.letter.from = reader.U32();
        part.letter.to = reader.U32();
        const auto message = reader.Take(size & PART_SIZE);
        // A broken part ends the packet; those before it stand and are still answered.
        if (!reader.Ok() || message.size() < MESSAGE_HEADER)
            break;
        part.letter.message.assign(message.begin(), message.end());
        ReadPart(sender, std::move(part), answers);
    }
    const auto writer = m_Connections.find(sender);
    if (!answers.empty() && session == m_nSession && writer != m_Connections.end())
        SendParts(writer->second, answers);
}

// Routers choose the port that others see, and may choose another one for each of them, or after a break.
bool Transport::FollowsTo(Connection& connection, const Platform::NetAddress& from) const
{
    if (connection.other == from)
        std::swap(connection.address, connection.other);
    const auto isFrom = [&from](const auto& other) { return other.second.address == from; };
    // A new port is taken up just from the same host, after 5000 of silence, and when no
    // connection uses that address already.
    if (connection.address.host == from.host && m_nListened - connection.heard > SILENCE &&
        std::ranges::none_of(m_Connections, isFrom)) // or a neighbour could speak for him
        connection.address.port = from.port;
    return connection.address == from;
}

void Transport::ReadPart(uint32_t peer, Part part, std::vector<Part>& answers)
{
    const MessageType type = ReadMessageType(part.letter.message);
    Connection& connection = m_Connections[peer];
    ByteReader header(part.letter.message);
    header.Skip(2);
    const uint16_t sequence = header.U16();
    if (type == MESSAGE_ACKNOWLEDGED)
    {
        std::erase_if(connection.pending,
            [sequence](const PendingMessage& pending) { return pending.sequence == sequence; });
        return;
    }
    const bool isWhole = part.isFirst && part.isLast;
    if (!IsMessageReliable(type))
    {
        if (isWhole && m_Reader.MayArrive(peer, part.letter, true))
            m_Reader.ReadLetter(peer, std::move(part.letter));
        return;
    }

    // The cast keeps the distance right when the numbers wrap: with nextRead at 65534, sequence 1
    // is 3 ahead and 65530 is 4 behind.
    const int distance = static_cast<int16_t>(sequence - connection.nextRead);
    // Too far ahead to be kept. It is not acknowledged, so the sender tries again later.
    if (distance >= MOST_EARLY)
        return;
    const bool isKnown = distance < 0 || connection.early.contains(sequence);
    if (!isKnown && !m_Reader.MayArrive(peer, part.letter, isWhole))
        return;
    ByteWriter message;
    message.U16(MESSAGE_ACKNOWLEDGED);
    message.U16(sequence);
    // A known part is acknowledged again, since the first acknowledgement may have been lost and
    // the sender would go on repeating.
    answers.push_back({true, true, {0, 0, message.TakeData()}});
    if (isKnown)
        return;
    connection.early.emplace(sequence, std::move(part));
    ReadInOrder(peer);
}

void Transport::ReadInOrder(uint32_t peer)
{
    while (true)
    {
        const auto place = m_Connections.find(peer);
        if (place == m_Connections.end())
            return;
        Connection& connection = place->second;
        const auto next = connection.early.find(connection.nextRead);
        if (next == connection.early.end())
            return;
        // The part is moved out and the number advanced before ReadLetter, as the connection may
        // be gone afterwards.
        const Part part = std::move(next->second);
        connection.early.erase(next);
        connection.nextRead++;
        // The first part brings the header along; later ones add just what follows theirs.
        if (part.isFirst)
            connection.unfinished = part.letter;
        else if (connection.unfinished.message.empty())
            continue; // without the first part nobody has judged it
        else if (connection.unfinished.message.size() + part.letter.message.size() <= LONGEST_MESSAGE)
            connection.unfinished.message.insert(connection.unfinished.message.end(),
                part.letter.message.begin() + MESSAGE_HEADER, part.letter.message.end());
        if (!part.isLast)
            continue;
        m_Reader.ReadLetter(peer, std::exchange(connection.unfinished, {}));
    }
}

void Transport::ResendPending(Connection& connection)
{
    for (PendingMessage& pending : connection.pending)
    {
        // tries starts at 2: the first repeat comes after more than 400 ms, the next after more
        // than 600 again. Beyond 50 it stops, after about 255 s in all, and IsStuck tells so.
        if (m_nNow - pending.sent <= pending.tries * RESEND_STEP || pending.tries > MOST_TRIES)
            continue;
        pending.sent = m_nNow;
        pending.tries++;
        SendParts(connection, {&pending.part, 1});
    }
}

uint32_t Transport::SilentFor(uint32_t peer) const
{
    const auto place = m_Connections.find(peer);
    // An unknown peer counts as silent longer than anybody.
    return place == m_Connections.end() ? UINT32_MAX : m_nListened - place->second.heard;
}

size_t Transport::CountWaiting(uint32_t peer, uint32_t writer) const
{
    const auto place = m_Connections.find(peer);
    if (place == m_Connections.end())
        return 0;
    return std::ranges::count_if(place->second.pending, [writer](const PendingMessage& pending)
        { return writer == 0 || pending.part.letter.from == writer; });
}

bool Transport::IsStuck(uint32_t peer) const
{
    const auto place = m_Connections.find(peer);
    // Parts are queued at the back, so the front one is the oldest and has been tried the longest.
    return place != m_Connections.end() && !place->second.pending.empty() &&
           place->second.pending.front().tries > MOST_TRIES;
}
