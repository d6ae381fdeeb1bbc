/*
 * Takes in a file named on the command line, either a replay or a turn of a game played by e-mail,
 * and sets g_szLoadPath to what should be loaded next. The name of the file carries the game and
 * the mission number, and both imports begin by reading it. A replay goes into a folder that is
 * emptied for it, while an e-mail turn is unpacked and checked before its parts are written to the
 * folders of the game. The load path is set only after the files are in place.
 */
#include "frontend/FileImport.h"

#include "campaign/CampaignStart.h"
#include "campaign/EmailTurn.h"
#include "campaign/GameState.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SavedGame.h"
#include "network/ReplayArchive.h"
#include "platform/Files.h"
#include "services/CommandLineFile.h"
#include "services/FileHelpers.h"
#include "services/IniFile.h"

#include <algorithm>
#include <string>
#include <vector>

namespace
{

// Looks at the text behind the first dash and gives 0 if there is no dash, no digit right after it
// or no usable number. "Alpha-12-x.asg" gives 12, "Alpha.asg" and "Alpha--3.asg" give 0.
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
    // The game ends at the first dash or the last dot, whichever comes earlier: "Alpha-3-x.asg" is
    // game "Alpha", mission 3. With neither, both searches return npos and the whole name is the
    // game.
    return {file.substr(0, std::min(file.find('-'), file.rfind('.'))), NumberAfterDash(file)};
}

bool HasImportName()
{
    return g_szCommandLineFileName.find('-') != std::string::npos;
}

bool ImportReplay()
{
    const ImportName name = ReadName();
    // Both names become parts of paths below, one of them for a folder that is emptied, so this
    // test has to stay ahead of all file work.
    if (!IsGameName(name.game) || !Platform::IsSafeFileName(g_szCommandLineFileName))
        return false;

    // The file may lie in the very folder that is emptied for it.
    const std::string copy = "Inbox/" + g_szCommandLineFileName + ".tmp";
    const std::string folder = "Inbox/" + name.game + '/';
    if (!Platform::MakeFolder("Inbox") || !Platform::CopyFileOver(g_szCommandLineFile, copy))
        return false;
    const std::string target = folder + g_szCommandLineFileName;
    // Each step runs only if the one before succeeded. The temporary copy is deleted either way,
    // and the campaign is set only if all three worked.
    const bool done = EmptyFolderBelow("Inbox", name.game) &&
                      Platform::MakeFolder(folder + "Mission Data/Briefings") &&
                      Platform::CopyFileOver(copy, target);
    Platform::DeleteFile(copy);
    if (!done)
        return false;
    SetCampaign(name, folder + "Mission Data/", folder);
    g_szLoadPath = target;
    return true;
}

bool IsEmailGameKnown()
{
    const ImportName name = ReadName();
    const std::string sent = EmailGameFolder(name.game) + '/';
    const std::string received = FoldersOf(name.game, GAME_BY_EMAIL).saves;
    // For a first turn the folder of sent turns is enough to know the game, even if it holds no
    // matching file.
    if (name.mission <= 1 && FileExists(sent))
        return true;
    // The same mission counts as well as a later one, so receiving a turn a second time is
    // noticed.
    const auto isLater = [&name](const Platform::FolderEntry& entry)
    { return NumberAfterDash(entry.name) >= name.mission; };
    return std::ranges::any_of(Platform::ListFolder(sent, "*-*.ape"), isLater) ||
           std::ranges::any_of(Platform::ListFolder(received, "*-*.asg"), isLater) ||
           FileExists(QuickSaveIn(received));
}

// Returns an empty string on success and otherwise a sentence for the player. All checks on the
// content come before the first write, so a rejected file changes nothing on disk.
std::string ImportEmailGame()
{
    constexpr const char* DAMAGED = "It is damaged.";
    constexpr const char* MISNAMED = "It has lost its name.";

    const ImportName name = ReadName();
    if (!IsGameName(name.game))
        return MISNAMED;
    const auto bytes = Platform::ReadFile(g_szCommandLineFile);
    const auto turn = bytes ? UnpackEmailTurn(*bytes) : std::nullopt;
    // A turn may come without a replay, but one that is there has to unpack.
    if (!turn || (!turn->replay.empty() && !UnpackReplay(turn->replay)))
        return DAMAGED;
    SavedCampaign saved;
    if (const SavedGameFault fault = ReadSavedCampaign(turn->savedGame, saved); fault != SavedGameFault::None)
        return DescribeFault(fault);
    if (!saved.mission.empty()) // turns end between two missions
        return DAMAGED;
    // The number in the file name has to agree with the saved game, since the new files are named
    // after it.
    if (saved.now.game.m_nMissionCount != name.mission)
        return MISNAMED;

    const CampaignFolders folders = FoldersOf(name.game, GAME_BY_EMAIL);
    const std::string mission = name.game + '-' + std::to_string(name.mission) + '-';
    const std::string path = folders.saves + mission + DateInNames() + ".asg";
    const std::string replay = mission + DateInNames() + ".ARF";
    std::vector<Platform::NewFile> files = {{path, turn->savedGame}};
    if (!turn->replay.empty())
        files.push_back({folders.replays + replay, turn->replay});
    // The old quick save and replays are deleted only after this has succeeded, so a failed write
    // leaves them in place.
    if (!Platform::WriteFiles(files))
        return FullDiskText();
    // What was played before this turn leads nowhere any more.
    Platform::DeleteFile(QuickSaveIn(folders.saves));
    // Clears the replays of this mission except the one just written. If the turn brought none,
    // those found are all old and go, whatever their names.
    for (const auto& entry : Platform::ListFolder(folders.replays, mission + "*.ARF"))
        if (turn->replay.empty() || entry.name != replay)
            Platform::DeleteFile(folders.replays + entry.name);
    g_szLoadPath = path;
    return {};
}
