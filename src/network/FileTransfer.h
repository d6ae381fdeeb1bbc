#pragma once

#include "network/Messages.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class Session;

// Brings the host's campaign to everybody, or another file. Each guest asks for one chunk after the other.
class FileTransfer
{
public:
    // Other files than saved games land in the folder.
    FileTransfer(Session& session, std::string folder);

    // --- The host
    void SendSavedGame(std::vector<uint8_t> game);  // to all, again whenever the campaign has changed
    void SendWantedGame(std::vector<uint8_t> game); // to those who have asked for it
    bool IsSavedGameWanted() const;
    void StartFileTransfer(std::string_view name, std::vector<uint8_t> bytes, uint32_t value);
    bool IsTransferRunning() const; // until everybody who is still here has all of it
    bool IsFetching(uint32_t player) const { return m_Wanting.contains(player) || IsReceiving(player); }
    bool IsIdle(uint32_t player) const; // fetches a file, but no further piece of it, or without an end

    // --- A guest
    void RequestSavedGame();
    size_t CountReceived() const { return m_SavedGame.bytes.size(); }
    // Once, when all of it has come. It is as trustworthy as any file from elsewhere.
    bool TakeSavedGame(std::vector<uint8_t>& game);
    struct File
    {
        std::string path;
        uint32_t value = 0; // as the host gave it
    };
    bool TakeFile(File& file);

private:
    struct Receiver
    {
        int32_t chunk = -1; // the last one that he has asked for ...
        uint32_t asked = 0; // ... and when
    };
    struct Delay // in which one guest has held up the others
    {
        uint32_t milliseconds = 0;
        uint32_t counted = 0; // until then
    };
    struct Stream
    {
        MessageType chunk = MESSAGE_SAVE_CHUNK;
        MessageType chunkWanted = MESSAGE_SAVE_CHUNK_WANTED;
        std::vector<uint8_t> bytes;
        std::map<uint32_t, Receiver> receivers; // who has yet to get all of it
        size_t size = 0;                        // that is to come
        bool isComplete = false;
    };

    std::set<uint32_t> ListOthers() const;
    void Announce(Stream& stream, const std::set<uint32_t>& receivers);
    bool IsReceiving(uint32_t player) const;
    uint32_t CountDelay(uint32_t player) const; // less what is forgiven him
    void BeginReceiving(Stream& stream, uint32_t size);
    void RequestChunk(const Stream& stream, int32_t chunk);
    void SendChunk(Stream& stream, const Message& request);
    void ReceiveChunk(Stream& stream, const Message& message);
    static bool Take(Stream& stream, std::vector<uint8_t>& bytes);

    Session& m_Session;
    std::string m_szFolder;
    Stream m_SavedGame;
    Stream m_SecondFile{MESSAGE_FILE_CHUNK, MESSAGE_FILE_CHUNK_WANTED, {}, {}, 0, false};
    File m_File;
    std::set<uint32_t> m_Wanting; // guests who have asked for the saved game
    std::map<uint32_t, Delay> m_Delays;
};
