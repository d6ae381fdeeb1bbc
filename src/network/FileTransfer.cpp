/*
 * Copies a saved game or one other file from the host to the guests, in chunks of 4096 bytes that
 * the guests pull. The host stores the bytes, notes the receivers and announces the size; a guest
 * then requests chunk 0, and each chunk it accepts triggers the request for the next, until it
 * reports HAS_ALL and the host strikes it off. Both kinds of file run through the same functions
 * on separate streams, but share one delay account per player. Received bytes stay in their stream
 * until the guest's caller takes them.
 */
#include "network/FileTransfer.h"

#include "network/Session.h"
#include "platform/Files.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{

constexpr size_t CHUNK_SIZE = 4096;
constexpr size_t LARGEST_FILE = 4 << 20;
constexpr size_t FILE_NAME_SIZE = 260;
constexpr int32_t HAS_ALL = -1; // in place of a chunk's number
constexpr uint32_t LONGEST_PAUSE = 10000;
constexpr uint32_t LONGEST_DELAY = 60000;
constexpr uint32_t FORGIVENESS = 5; // seconds without a file make up for one with it

} // namespace

FileTransfer::FileTransfer(Session& session, std::string folder)
    : m_Session(session), m_szFolder(std::move(folder))
{
    // The handlers keep this object's address and pointers to its streams, so it must neither move
    // nor die while the session can still call them.
    for (Stream* const stream : {&m_SavedGame, &m_SecondFile})
    {
        session.SetHandler(
            stream->chunk, [=, this](const Message& message) { ReceiveChunk(*stream, message); });
        session.SetHandler(
            stream->chunkWanted, [=, this](const Message& message) { SendChunk(*stream, message); });
    }
    session.SetHandler(MESSAGE_SAVE_ANNOUNCED,
        [this](const Message& message) { BeginReceiving(m_SavedGame, message.Payload().U32()); });
    session.SetHandler(
        MESSAGE_SAVE_WANTED, [this](const Message& message) { m_Wanting.insert(message.from); });
    session.SetHandler(MESSAGE_FILE_ANNOUNCED,
        [this](const Message& message)
        {
            ByteReader payload = message.Payload();
            const uint32_t size = payload.U32();
            const uint32_t value = payload.U32();
            const std::string name = payload.Text(FILE_NAME_SIZE);
            // The name comes out of the message and becomes part of a path. A refused one leaves
            // m_File and the stream as they were and requests no chunk.
            if (!Platform::IsSafeFileName(name))
                return;
            m_File = {m_szFolder + "/" + name, value};
            BeginReceiving(m_SecondFile, size);
        });
}

// --- The host

std::set<uint32_t> FileTransfer::ListOthers() const
{
    std::set<uint32_t> others;
    for (const PlayerNode& player : m_Session.GetPlayers().m_Nodes)
        if (player.id != m_Session.GetLocalId())
            others.insert(player.id);
    return others;
}

void FileTransfer::SendSavedGame(std::vector<uint8_t> game)
{
    m_Wanting = ListOthers();
    SendWantedGame(std::move(game));
}

void FileTransfer::SendWantedGame(std::vector<uint8_t> game)
{
    m_SavedGame.bytes = std::move(game);
    // Emptying the set here lets requests that arrive from now on gather for the next sending.
    Announce(m_SavedGame, std::exchange(m_Wanting, {}));
    ByteWriter payload;
    payload.U32(static_cast<uint32_t>(m_SavedGame.bytes.size()));
    for (const auto& [player, receiver] : m_SavedGame.receivers)
        m_Session.SendTo(player, MESSAGE_SAVE_ANNOUNCED, payload.Data());
}

bool FileTransfer::IsSavedGameWanted() const
{
    // The id of a guest who has left can remain in the set, so only players still in the session
    // count.
    return std::ranges::any_of(m_Session.GetPlayers().m_Nodes,
        [this](const PlayerNode& player) { return m_Wanting.contains(player.id); });
}

void FileTransfer::StartFileTransfer(std::string_view name, std::vector<uint8_t> bytes, uint32_t value)
{
    m_SecondFile.bytes = std::move(bytes);
    Announce(m_SecondFile, ListOthers());
    ByteWriter payload;
    payload.U32(static_cast<uint32_t>(m_SecondFile.bytes.size()));
    payload.U32(value);
    payload.Text(name, FILE_NAME_SIZE);
    m_Session.SendToAll(MESSAGE_FILE_ANNOUNCED, payload.Data());
}

void FileTransfer::Announce(Stream& stream, const std::set<uint32_t>& receivers)
{
    const uint32_t now = m_Session.GetTime();
    // Delays are settled before the receivers change, because CountDelay looks at the present
    // receivers to decide whether the time since the last count adds to a delay or reduces it.
    for (const uint32_t player : receivers)
        m_Delays[player] = {CountDelay(player), now};
    stream.receivers.clear();
    for (const uint32_t player : receivers)
        stream.receivers[player].asked = now;
}

bool FileTransfer::IsIdle(uint32_t player) const
{
    const uint32_t now = m_Session.GetTime();
    return std::ranges::any_of(std::array{&m_SavedGame, &m_SecondFile},
        [&](const Stream* stream)
        {
            const auto receiver = stream->receivers.find(player);
            return receiver != stream->receivers.end() &&
                   (now - receiver->second.asked > LONGEST_PAUSE || CountDelay(player) > LONGEST_DELAY);
        });
}

uint32_t FileTransfer::CountDelay(uint32_t player) const
{
    const auto delay = m_Delays.find(player);
    if (delay == m_Delays.end())
        return 0;
    const auto [milliseconds, counted] = delay->second;
    const uint32_t passed = m_Session.GetTime() - counted;
    // With 20000 ms on the account, 10 s of receiving make it 30000, while 50 s without a file
    // bring it down to 10000. The minimum stops the unsigned result from wrapping below 0.
    return IsReceiving(player) ? milliseconds + passed
                               : milliseconds - std::min(milliseconds, passed / FORGIVENESS);
}

bool FileTransfer::IsReceiving(uint32_t player) const
{
    return m_SavedGame.receivers.contains(player) || m_SecondFile.receivers.contains(player);
}

bool FileTransfer::IsTransferRunning() const
{
    return std::ranges::any_of(
        m_Session.GetPlayers().m_Nodes, [this](const PlayerNode& player) { return IsReceiving(player.id); });
}

void FileTransfer::SendChunk(Stream& stream, const Message& request)
{
    const int32_t chunk = request.Payload().I32();
    const size_t offset = static_cast<size_t>(chunk) * CHUNK_SIZE;
    const auto receiver = stream.receivers.find(request.from);
    // Only a higher chunk than before counts as progress. Asking again for the same one gets it
    // sent again but does not renew the time that IsIdle checks.
    if (receiver != stream.receivers.end() && chunk > receiver->second.chunk)
        receiver->second = {chunk, m_Session.GetTime()};
    if (chunk == HAS_ALL && receiver != stream.receivers.end())
    {
        // This must come before the erase: afterwards CountDelay could treat the time spent on
        // this file as time without one.
        m_Delays[request.from] = {CountDelay(request.from), m_Session.GetTime()};
        stream.receivers.erase(receiver);
    }
    if (!m_Session.IsHost() || chunk < 0 || offset >= stream.bytes.size())
        return;
    const size_t size = std::min(stream.bytes.size() - offset, CHUNK_SIZE);
    ByteWriter payload;
    payload.U32(static_cast<uint32_t>(offset));
    payload.U32(static_cast<uint32_t>(size));
    payload.Bytes(std::span(stream.bytes).subspan(offset, size));
    // The last chunk is padded to full length. Of 10000 bytes, chunk 2 starts at 8192 and carries
    // 1808, followed by 2288 of filling; the size field tells the guest where to stop.
    payload.Fill(CHUNK_SIZE - size);
    m_Session.SendTo(request.from, stream.chunk, payload.Data());
}

// --- A guest

void FileTransfer::RequestSavedGame()
{
    m_Session.SendToHost(MESSAGE_SAVE_WANTED);
}

void FileTransfer::BeginReceiving(Stream& stream, uint32_t size)
{
    stream.bytes.clear();
    stream.isComplete = false;
    // An announced size above 4 MiB becomes 0, with which nothing is requested and ReceiveChunk
    // accepts nothing.
    stream.size = size <= LARGEST_FILE ? size : 0;
    if (stream.size > 0)
        RequestChunk(stream, 0);
}

void FileTransfer::RequestChunk(const Stream& stream, int32_t chunk)
{
    ByteWriter payload;
    payload.I32(chunk);
    m_Session.SendToHost(stream.chunkWanted, payload.Data());
}

// Chunks are accepted strictly in order. Since the offset has to equal what is already here, it
// cannot exceed the stream's size, and the subtraction that yields the expected length does not
// wrap.
void FileTransfer::ReceiveChunk(Stream& stream, const Message& message)
{
    ByteReader payload = message.Payload();
    const size_t offset = payload.U32();
    const size_t size = payload.U32();
    // One of a file that has been announced anew meanwhile starts elsewhere.
    if (offset != stream.bytes.size() || size != std::min(stream.size - offset, CHUNK_SIZE) || size == 0)
        return;
    const auto bytes = payload.Take(size);
    stream.bytes.insert(stream.bytes.end(), bytes.begin(), bytes.end());
    stream.isComplete = stream.bytes.size() == stream.size;
    // Until the file is complete its length is a multiple of CHUNK_SIZE, so the division gives the
    // next chunk: 8192 bytes here ask for chunk 2.
    RequestChunk(
        stream, stream.isComplete ? HAS_ALL : static_cast<int32_t>(stream.bytes.size() / CHUNK_SIZE));
}

bool FileTransfer::Take(Stream& stream, std::vector<uint8_t>& bytes)
{
    if (!std::exchange(stream.isComplete, false))
        return false;
    stream.size = 0; // a late chunk would begin it again
    bytes = std::exchange(stream.bytes, {});
    return true;
}

bool FileTransfer::TakeSavedGame(std::vector<uint8_t>& game)
{
    return Take(m_SavedGame, game);
}

bool FileTransfer::TakeFile(File& file)
{
    // The file is written when the caller asks, not when the last chunk arrives. A new
    // announcement replaces m_File and restarts the stream together, so the path belongs to the
    // bytes taken.
    std::vector<uint8_t> bytes;
    if (!Take(m_SecondFile, bytes) || !Platform::WriteFile(m_File.path, bytes))
        return false;
    file = m_File;
    return true;
}
