/*
 * Sums up the archives and five loose files of figures in one hash and pairs it with the commit.
 * The files are hashed in a fixed order; one that cannot be read adds nothing.
 */
#include "shell/GameStamp.h"

#include "platform/Files.h"
#include "services/Archive.h"
#include "services/StateHash.h"

#include <cstdint>
#include <string>
#include <vector>

extern const char* const g_szCommit; // the build writes it

GameStamp MakeGameStamp()
{
    StateHash hash;
    hash.Add(ArchiveCheckSum());
    for (const char* const figures :
        {"PelPants.sta", "MPPants.sta", "leveldata.ini", "mpdata.ini", "tweak.ini"})
        for (const uint8_t byte :
            Platform::ReadFile(std::string("data/misc data/") + figures).value_or(std::vector<uint8_t>()))
            hash.Add(byte);
    return {g_szCommit, hash.Value()};
}
