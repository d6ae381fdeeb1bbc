#include "frontend/FileImport.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "platform/Clock.h"
#include "platform/Files.h"
#include "services/ByteReader.h"
#include "services/CommandLineFile.h"
#include "services/FileHelpers.h"
#include "services/IniFile.h"

#include <algorithm>
#include <cstdio>
#include <string>

namespace
{

int32_t NumberAfterDash(std::string_view name)
{
    const size_t dash = name.find('-');
    if (dash == std::string_view::npos)
        return 0;
    name.remove_prefix(dash + 1);
    const bool isNumber = !name.empty() && name.front() >= '0' && name.front() <= '9';
    return isNumber ? TakeNumber(name).value_or(0) : 0;
}

ImportName ReadName()
{
    return ReadImportName(g_szCommandLineFileName);
}

void SetCampaign(const ImportName& name, const std::string& saveFolder, const std::string& replayFolder)
{
    g_lpGameState->SetGameName(name.game);
    g_lpGameState->m_szSaveFolder = saveFolder;
    g_lpGameState->m_szReplayFolder = replayFolder;
    g_lpGameState->m_nMissionCount = name.mission;
}

} // namespace

ImportName ReadImportName(const std::string& file)
{
    return {file.substr(0, std::min(file.find('-'), file.rfind('.'))), NumberAfterDash(file)};
}

bool HasImportName()
{
    return g_szCommandLineFileName.find('-') != std::string::npos;
}

bool ImportReplay()
{
    const ImportName name = ReadName();
    if (!IsGameName(name.game) || !Platform::IsSafeFileName(g_szCommandLineFileName))
        return false;

    // The file may lie in the very folder that is emptied for it.
    const std::string copy = "Inbox/" + g_szCommandLineFileName + ".tmp";
    const std::string folder = "Inbox/" + name.game + '/';
    if (!Platform::MakeFolder("Inbox") || !Platform::CopyFileOver(g_szCommandLineFile, copy))
        return false;
    const std::string target = folder + g_szCommandLineFileName;
    const bool done = EmptyFolderBelow("Inbox", name.game) &&
                      Platform::MakeFolder(folder + "Mission Data/Briefings") &&
                      Platform::CopyFileOver(copy, target);
    if (!done)
        return false;
    Platform::DeleteFile(copy);
    SetCampaign(name, folder + "Mission Data/", folder);
    g_szLoadPath = target;
    return true;
}

bool IsEmailGameKnown()
{
    const ImportName name = ReadName();
    if (name.mission == 1)
        return FileExists("PBEM/" + name.game);
    int32_t latest = 1;
    for (const auto& entry : Platform::ListFolder(".", "*.ape"))
        latest = std::max(latest, NumberAfterDash(entry.name));
    return name.mission <= latest;
}

bool ImportEmailGame()
{
    const ImportName name = ReadName();
    const auto bytes = Platform::ReadFile(g_szCommandLineFile);
    if (!IsGameName(name.game) || !bytes)
        return false;

    // A mark of four bytes, then the replay and the saved game, each behind its length.
    ByteReader reader(*bytes);
    reader.Skip(4);
    const auto replay = reader.Take(reader.U32());
    const auto savedGame = reader.Take(reader.U32());
    if (!reader.Ok())
        return false;

    const std::string saveFolder = "PBEM/" + name.game + "/Mission Data/";
    const std::string replayFolder = "Replays/" + name.game + '/';
    const Platform::LocalDate today = Platform::Today();
    char date[32];
    std::snprintf(date, sizeof date, "%02d%02d%02d", today.day, today.month, today.year);
    const std::string file = name.game + '-' + std::to_string(name.mission) + '-' + date;
    const std::string savedPath = saveFolder + file + ".asg";
    if (!Platform::MakeFolder(saveFolder + "Briefings") || !Platform::MakeFolder(replayFolder) ||
        !Platform::WriteFile(replayFolder + file + ".ARF", replay) ||
        !Platform::WriteFile(savedPath, savedGame))
        return false;
    SetCampaign(name, saveFolder, replayFolder);
    ResetStrategicScreenEntry();
    g_szLoadPath = savedPath;
    return true;
}
