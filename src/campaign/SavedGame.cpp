/*
 * Writes the running campaign to a file and brings a saved one back. Writing starts in
 * ComposeGame, which takes the checkpoint instead of the live state while a mission is being set
 * up, and adds the mission papers read from the campaign's folder. Loading goes the other way in a
 * fixed order: read and check the bytes, write the papers, and only then replace the running
 * state. LoadGame also decides whether the quick save is ahead of what was loaded, and that flag
 * holds back WriteQuickSave until ReleaseQuickSave. Faults travel as texts, where an empty one
 * means that nothing went wrong.
 */
#include "campaign/SavedGame.h"

#include "campaign/CampaignStart.h"
#include "campaign/Depot.h"
#include "campaign/NewsEvents.h"
#include "campaign/RecordedMission.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedCampaign.h"
#include "campaign/Settlement.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{

// Set by LoadGame alone. While it is true WriteQuickSave writes nothing, so the quick save that
// leads further stays on the disk.
bool g_bQuickSaveKept = false;
std::string g_szMissionSaveFault;
bool g_bMissionSaved = true;

// --- The papers of the missions, as files of the campaign's folder

std::string PapersFolder()
{
    return g_lpGameState->m_szSaveFolder + "/Briefings/";
}

std::string PaperName(size_t mission)
{
    return "mission" + std::to_string(mission) + ".txt";
}

// A paper that cannot be read comes back empty, just like an empty file. WritePapers counts on
// this: a missing file differs from its text and is therefore written.
std::string ReadPaper(size_t mission)
{
    const auto file = Platform::ReadFile(PapersFolder() + PaperName(mission));
    return file ? std::string(file->begin(), file->end()) : std::string();
}

// The first mission is number 1.
std::vector<std::string> ReadPapers(int32_t missions)
{
    // The index is the mission's number, so entry 0 stays empty. Three missions give four entries,
    // of which 1 to 3 are read; with 256 entries at most, the last number that is read is 255.
    std::vector<std::string> papers(std::min(static_cast<size_t>(missions) + 1, MOST_PAPERS));
    for (size_t mission = 1; mission < papers.size(); mission++)
        papers[mission] = ReadPaper(mission);
    return papers;
}

// Makes the folder match the list: texts that differ are written, and papers that the list lacks
// are deleted.
bool WritePapers(const std::vector<std::string>& papers)
{
    std::vector<std::string> names;
    std::vector<Platform::NewFile> changed;
    for (size_t mission = 0; mission < papers.size(); mission++)
    {
        const std::string& text = papers[mission];
        if (text.empty())
            continue;
        // Noted even when the file on the disk is already right, or the clean-up below would
        // delete a paper that did not need writing.
        names.push_back(PaperName(mission));
        const auto* const bytes = reinterpret_cast<const uint8_t*>(text.data());
        if (ReadPaper(mission) != text)
            changed.push_back({PapersFolder() + names.back(), {bytes, text.size()}});
    }
    // Comes before the deleting, so that a failed write returns while the papers of the running
    // campaign are still listed in their folder.
    if (!Platform::WriteFiles(changed))
        return false;
    // A paper left over from a longer campaign would later be read as this one's. If the loaded
    // game has papers 1 and 2, an old mission3.txt goes here.
    for (const auto& entry : Platform::ListFolder(PapersFolder(), "mission*.txt"))
        if (std::ranges::find(names, entry.name) == names.end())
            Platform::DeleteFile(PapersFolder() + entry.name);
    return true;
}

// --- Reading

std::string ReadSavedGame(const std::string& path, SavedCampaign& saved)
{
    const auto file = Platform::ReadFile(path);
    if (!file)
        return "The file cannot be read.";
    return DescribeFault(ReadSavedCampaign(*file, saved));
}

// Missions from elsewhere are not gone on with: only the campaign was meant for this player.
bool IsInSaveFolder(const std::string& path)
{
    const std::string file = Platform::FindPath(path);
    return std::ranges::any_of(std::array{"SaveGames", "PBEM"},
        [&file](const char* root)
        {
            // The slash keeps a folder whose name merely begins alike, such as SaveGamesOld, from
            // matching. A root that is not found gives an empty path, which has to be ruled out
            // first, because a lone slash would fit absolute paths.
            const std::string folder = Platform::FindPath(root);
            return !folder.empty() && file.starts_with(folder + '/');
        });
}

// Whether it leads further than the present game, which was loaded from the path.
bool IsQuickSaveAhead(const std::string& path)
{
    const std::string quickSave = NewSavePath(QUICK_SAVE_SLOT, {});
    SavedCampaign saved;
    // When the quick save itself was loaded there is nothing to protect, and one that cannot be
    // read is not worth keeping.
    if (Platform::FindPath(path) == Platform::FindPath(quickSave) || !ReadSavedGame(quickSave, saved).empty())
        return false;
    // A mission in progress counts as ahead whatever the clock says.
    return !saved.mission.empty() || LeadsFurther(saved.now.game, *g_lpGameState);
}

bool IsWarLost()
{
    const CGameState& game = *g_lpGameState;
    const bool isInDebriefing = g_lpCampaign->m_nMissionSlot != -1 && game.m_nMissionResult != 0;
    const bool isDecided = game.m_bDecidesWar != 0 && game.m_bObjectivesLost != 0;
    // A friend still has to hear how the war ended.
    const bool isAlone = g_lpNetwork->m_nGameType == GAME_SINGLE;
    // WillMissionEndWar plays the whole settlement through and puts it back, so it is asked last,
    // and only of a lone player in a debriefing.
    return IsCampaignOver() || (isInDebriefing && (isDecided || (isAlone && WillMissionEndWar())));
}

std::string WriteGame(const std::string& path, std::span<const uint8_t> missionPart)
{
    return Platform::WriteFile(path, ComposeGame(path, missionPart)) ? std::string() : FullDiskText();
}

} // namespace

// The number of missions decides first, the clock only between equal numbers, and then by more
// than an hour. Five missions lead further than four at whatever time; with four each, a clock
// exactly HOUR ahead does not. Two games that are close together therefore both answer false.
bool LeadsFurther(const CGameState& game, const CGameState& than)
{
    return std::pair(game.m_nMissionCount, game.m_nStrategicClock) >
           std::pair(than.m_nMissionCount, than.m_nStrategicClock + HOUR);
}

std::string FullDiskText()
{
    return "Drevanox cannot write to " + Platform::PlayerFolder() + "\rIs the disk full?";
}

std::string DescribeFault(SavedGameFault fault)
{
    switch (fault)
    {
    case SavedGameFault::Damaged:
        return "The file is damaged.";
    case SavedGameFault::Newer:
        return "It was saved by a newer version of Drevanox.";
    case SavedGameFault::OtherData:
        return "It was saved with other game data.";
    case SavedGameFault::None:
        break;
    }
    return {};
}

std::vector<uint8_t> ComposeGame(const std::string& path, std::span<const uint8_t> missionPart)
{
    // A mission has its slot but no result yet, so the live state is already changed for it; the
    // checkpoint holds the campaign from before.
    const bool isSettingOut = g_lpCampaign->m_nMissionSlot != -1 && g_lpGameState->m_nMissionResult == 0;
    SavedCampaign saved;
    if (isSettingOut && g_Checkpoint.Get())
        saved.now = *g_Checkpoint.Get();
    // Has to follow the choice of the snapshot, whose mission count says how many papers are read.
    saved.papers = ReadPapers(saved.now.game.m_nMissionCount);
    ByteWriter out;
    out.Bytes(WriteSavedCampaign(saved, path));
    // Behind the campaign come a byte of 1, the length of the launch header in 32 bits, the header
    // and then the mission's own bytes. Without a mission part nothing is added.
    if (!missionPart.empty())
    {
        const std::string header = WriteReplayHeader(g_LaunchRecord);
        out.U8(1);
        out.U32(static_cast<uint32_t>(header.size()));
        out.Text(header);
        out.Bytes(missionPart);
    }
    return out.TakeData();
}

std::string SaveGame(const std::string& path)
{
    return WriteGame(path, {});
}

std::string CheckSavedGame(const std::string& path)
{
    SavedCampaign saved;
    return ReadSavedGame(path, saved);
}

std::string LoadGame(const std::string& path)
{
    SavedCampaign saved;
    if (std::string fault = ReadSavedGame(path, saved); !fault.empty())
        return fault;
    // The last step that can fail. It comes before PutBack, so a full disk leaves the running
    // campaign in memory as it was.
    if (!WritePapers(saved.papers))
        return FullDiskText();
    saved.now.PutBack();
    WeighFoundCache();
    g_Checkpoint.Drop();
    // Replaced in either case, so that a mission left from an earlier load cannot be taken for one
    // of this campaign.
    g_SavedMission = IsInSaveFolder(path) ? std::move(saved.mission) : std::vector<uint8_t>();
    g_nCitySeed = saved.citySeed;
    g_GameOptions.interfaceSpeech = saved.interfaceSpeech;
    if (g_bDebugKeys)
        g_DebugChoice = saved.debug;
    g_bMissionSaved = true;
    g_szMissionSaveFault.clear(); // of a mission that was left before it could be told
    // Compares with the running game, so it must wait until PutBack has made the loaded campaign
    // the running one.
    g_bQuickSaveKept = IsQuickSaveAhead(path);
    return {};
}

std::string WriteQuickSave(std::span<const uint8_t> missionPart)
{
    // Whoever has lost may try the last day or mission again.
    const bool isWritten = IsCampaignGame(g_lpNetwork->m_nGameType) && !g_DebugChoice.mission &&
                           g_nReplayMode == 0 && !IsWarLost() && !g_bQuickSaveKept;
    // An empty answer also stands for a quick save that was held back on purpose, not only for one
    // that was written.
    return isWritten ? WriteGame(NewSavePath(QUICK_SAVE_SLOT, {}), missionPart) : std::string();
}

void SaveMissionStartGame()
{
    SaveMission(WriteMissionPart({}));
}

void SaveMission(std::span<const uint8_t> missionPart)
{
    // Several players only go on together from the headquarters.
    if (g_Checkpoint.Get() && !g_lpNetwork->IsSessionOpen())
        g_szMissionSaveFault = WriteQuickSave(missionPart);
    // Follows from the text, not from this call: when nothing was written above, a fault that
    // nobody has taken yet still counts.
    g_bMissionSaved = g_szMissionSaveFault.empty();
}

bool IsMissionSaved()
{
    return g_bMissionSaved;
}

// Hands the text out once. IsMissionSaved goes on answering false afterwards, until the next
// SaveMission or LoadGame.
std::string TakeMissionSaveFault()
{
    return std::exchange(g_szMissionSaveFault, {});
}

bool IsQuickSaveKept()
{
    return g_bQuickSaveKept;
}

void ReleaseQuickSave()
{
    g_bQuickSaveKept = false;
}
