/*
 * Records missions so that they can be watched again or resumed after loading. A launch is
 * repeated from three things: the campaign as it was before, g_LaunchRecord, and the state of the
 * random numbers at each place. RecordLaunch, ResumeMidMissionGame, RestartMission and WatchReplay
 * all set the mission up through SetUpLaunch, and EnterRecordedPlace then seeds or notes each
 * place. EndRecordedMission packs the result into an archive, which WatchReplay unpacks. The
 * campaign must be put aside before SetUpLaunch changes it, and restored before the same launch is
 * set up again.
 */
#include "campaign/RecordedMission.h"

#include "campaign/MissionSetUp.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SavedGame.h"
#include "network/Network.h"
#include "network/ReplayArchive.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/ByteReader.h"
#include "services/IniFile.h"

#include <algorithm>
#include <utility>

LaunchRecord g_LaunchRecord;
std::string g_szLastReplay;
std::vector<uint8_t> g_SavedMission;
bool g_bResumePending = false;

namespace
{

std::optional<MissionPart> g_ResumedMission;
// The next entry of placeSeeds that a watched replay will use.
size_t g_nPlacesWatched = 0;
CampaignCheckpoint g_Watching; // what waits meanwhile
DebugChoice g_ChoiceMeanwhile; // and what a tester has asked for

// Other files of a campaign's replay folder are none of ours.
std::string ReplayPattern(int32_t mission)
{
    return g_lpGameState->m_szGameName + '-' + std::to_string(mission) + "-*.ARF";
}

std::string StreamPath(std::string_view ending)
{
    return (Platform::TemporaryFolder() + "/Replays/Replay.").append(ending);
}

// Whether EnterRecordedPlace starts a recording itself. Missions picked by a tester are left out.
bool IsRecorded()
{
    return IsCampaignGame(g_lpNetwork->m_nGameType) && !g_DebugChoice.mission &&
           !g_lpNetwork->IsSessionOpen();
}

// The same record on the same campaign must lead to the same mission, so the ambush is drawn from
// the launch's own seed, ahead of the set-up. The chance is in thousandths: with 250, draws from 0
// to 249 bring an ambush. Nothing is drawn if there can be none.
void SetUpLaunch(const LaunchRecord& launch)
{
    std::array<uint16_t, CGameState::MEMBERS> owners{};
    std::ranges::transform(
        launch.owners, owners.begin(), [](int32_t owner) { return static_cast<uint16_t>(owner); });
    RosterAssignment squad;
    squad.SetAll(owners);
    const GameRandScope scope(launch.seed);
    const bool interrupted = launch.canBeAmbushed && GameRand() % 1000 < AmbushChance(launch.slot);
    SetUpMission(launch.slot, squad, interrupted);
}

// --- The header: numbers and words, which need nothing between them

std::string_view TakeWord(std::string_view& text)
{
    // At the end of the text the word is empty, which readers of the header take as a no.
    constexpr const char* BLANKS = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(BLANKS), text.size()));
    const std::string_view word = text.substr(0, text.find_first_of(BLANKS));
    text.remove_prefix(word.size());
    return word;
}

std::optional<int32_t> TakeNextNumber(std::string_view& text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    return TakeNumber(text);
}

} // namespace

// Seeds are written as signed numbers and cast back on reading: 4294967295 becomes -1 and returns
// unchanged. An owner has no line break after it, as in "Yes\n2No\n-1"; the letter that follows
// ends the number.
std::string WriteReplayHeader(const LaunchRecord& launch)
{
    const auto line = [](uint32_t number) { return std::to_string(static_cast<int32_t>(number)) + '\n'; };
    std::string text = line(launch.seed) + std::to_string(launch.slot) + '\n';
    for (const int32_t owner : launch.owners)
        text += (owner >= 0 ? "Yes\n" : "No\n") + std::to_string(owner);
    text += launch.canBeAmbushed ? "Yes\n" : "No\n";
    for (const uint32_t seed : launch.placeSeeds)
        text += line(seed);
    return text;
}

// Must take the fields in just the order in which WriteReplayHeader puts them. Any number missing
// or out of range before the place seeds rejects the whole header.
std::optional<LaunchRecord> ReadReplayHeader(std::string_view text)
{
    constexpr int32_t PLAYERS = 8;

    const auto seed = TakeNextNumber(text);
    const auto slot = TakeNextNumber(text);
    if (!seed || !slot || *slot < 0 || *slot >= CCampaign::MISSIONS)
        return {};
    LaunchRecord launch{.seed = static_cast<uint32_t>(*seed), .slot = *slot, .placeSeeds = {}};
    for (int32_t& member : launch.owners)
    {
        const bool isComing = TakeWord(text) == "Yes";
        const auto owner = TakeNextNumber(text);
        if (!owner || *owner < -1 || *owner >= PLAYERS)
            return {};
        // Whoever stays at home gets -1, whatever number was written for him.
        member = isComing ? *owner : -1;
    }
    launch.canBeAmbushed = TakeWord(text) == "Yes";
    while (const auto place = TakeNextNumber(text))
        launch.placeSeeds.push_back(static_cast<uint32_t>(*place));
    // A launch without places is refused; EnterRecordedPlace relies on a first seed when it
    // resumes.
    return launch.placeSeeds.empty() ? std::nullopt : std::optional(std::move(launch));
}

// --- Recording

void RecordLaunch(uint32_t seed, int slot, const RosterAssignment& squad, bool canBeAmbushed)
{
    g_Checkpoint.Take();
    g_szLastReplay.clear();
    g_LaunchRecord = {.seed = seed, .slot = slot, .canBeAmbushed = canBeAmbushed, .placeSeeds = {}};
    // A member who is free stays at home; one who is assigned without a valid owner goes to player
    // 0.
    for (int member = 0; member < CGameState::MEMBERS; member++)
        g_LaunchRecord.owners[member] =
            squad.m_State[member] == RosterAssignment::FREE ? -1 : std::max(squad.m_Owner[member], 0);
    SetUpLaunch(g_LaunchRecord);
}

// Counts the places entered so far, so each gets another seed: with a launch seed of 1000 the
// third place gets 1002. It must run before the new place is added to the list.
void SeedSharedPlace()
{
    SeedGameRand(g_LaunchRecord.seed + static_cast<uint32_t>(g_LaunchRecord.placeSeeds.size()));
}

// A replay takes the noted seeds in order, a shared game derives them from the launch, and a
// recorded game notes the state it finds.
void EnterRecordedPlace()
{
    LaunchRecord& launch = g_LaunchRecord;
    if (g_nReplayMode != 0)
    {
        if (g_nPlacesWatched < launch.placeSeeds.size())
            SeedGameRand(launch.placeSeeds[g_nPlacesWatched++]);
    }
    else if (g_lpNetwork->IsSessionOpen())
    {
        SeedSharedPlace();
        launch.placeSeeds.push_back(GetGameRandState());
    }
    else if (IsRecorded())
    {
        if (g_bResumePending)
        {
            // The first place is built again with its old seed. Emptying the list makes this the
            // start of a recording once more.
            SeedGameRand(launch.placeSeeds.front());
            launch.placeSeeds.clear();
        }
        // Has to be asked before the seed is added, after which the list is never empty.
        const bool isStart = launch.placeSeeds.empty();
        if (isStart)
            g_lpNetwork->m_ReplayStreams.StartRecording(StreamPath("sgp"));
        launch.placeSeeds.push_back(GetGameRandState());
        // Saved only now, so that the launch record already holds the seed of this place.
        if (isStart)
            SaveMissionStartGame();
    }
    g_bResumePending = false;
    // One number is drawn and dropped on every path, after the state was noted. Recording and
    // replay both do it and so stay in step.
    GameRand();
}

void EndRecordedMission(bool isKept)
{
    // The recording is closed first, even if it will not be kept.
    const bool isComplete = g_lpNetwork->EndReplay();
    const auto& before = g_Checkpoint.Get();
    if (!isKept || !isComplete || !g_GameOptions.keepReplays || !before)
        return;
    const auto frames = Platform::ReadFile(StreamPath("sgp"));
    const auto views = Platform::ReadFile(StreamPath("spp"));
    if (!frames || !views)
        return;
    const CGameState& game = *g_lpGameState;
    // With a mission count of 4 this is mission 5, the number by which FindReplay looks for it.
    const int32_t mission = game.m_nMissionCount + 1;
    const std::string name = game.m_szGameName + '-' + std::to_string(mission) + '-' + DateInNames() + ".ARF";

    SavedCampaign saved;
    // The archive holds the campaign from before the launch, since WatchReplay sets the mission up
    // from there.
    saved.now = *before;
    const std::string header = WriteReplayHeader(g_LaunchRecord);
    const auto archive =
        PackReplay({WriteSavedCampaign(saved, name), {header.begin(), header.end()}, *frames, *views});
    const std::string path = game.m_szReplayFolder + '/' + name;
    if (!Platform::WriteFile(path, archive))
        return;
    g_szLastReplay = path;
    // Older recordings of this mission go only after the new one has been written, so a failed
    // write costs nothing.
    for (const auto& entry : Platform::ListFolder(game.m_szReplayFolder, ReplayPattern(mission)))
        if (entry.name != name)
            Platform::DeleteFile(game.m_szReplayFolder + '/' + entry.name);
}

std::string FindReplay(int32_t mission)
{
    const std::string& folder = g_lpGameState->m_szReplayFolder;
    const auto files = Platform::ListFolder(folder, ReplayPattern(mission));
    return files.empty() ? std::string() : folder + '/' + files.back().name;
}

// --- Going on

bool ResumeMidMissionGame(std::string& fault)
{
    // Taken out of the global at once: a second call finds nothing until another game is loaded.
    const std::vector<uint8_t> saved = std::exchange(g_SavedMission, {});
    g_bResumePending = false;
    if (saved.empty())
        return false;
    // The length of the header comes first, then the header, then the part of the mission up to
    // the end.
    ByteReader in(saved);
    const auto header = in.Take(in.U32());
    const auto launch = ReadReplayHeader({reinterpret_cast<const char*>(header.data()), header.size()});
    // Checked before anything is changed, so on a refusal the campaign stays as it was loaded.
    if (!launch || g_lpCampaign->m_Missions[launch->slot].IsFree())
    {
        fault = "The mission that was being played is damaged. The headquarters are as they were before it.";
        return false;
    }
    g_Checkpoint.Take();
    g_szLastReplay.clear();
    g_LaunchRecord = *launch;
    SetUpLaunch(*launch);
    g_ResumedMission = ReadMissionPart(in.Take(in.Left()));
    g_bResumePending = g_ResumedMission.has_value();
    // The launch is good but its progress is not. The answer is still true, now with a fault to
    // show, and without seeds the first place counts as a new start.
    if (!g_bResumePending)
    {
        g_LaunchRecord.placeSeeds.clear();
        fault = MISSION_BEGINS_ANEW;
    }
    return true;
}

// Only valid after ResumeMidMissionGame has read the part, which g_bResumePending shows; there is
// no check here.
const MissionPart& ResumedMission()
{
    return *g_ResumedMission;
}

// The campaign goes back to before the launch and is put aside again, then the same record is set
// up. As the seed is the same, so is the outcome of the ambush.
void RestartMission()
{
    g_bResumePending = false;
    g_Checkpoint.PutBack();
    g_Checkpoint.Take();
    g_LaunchRecord.placeSeeds.clear();
    SetUpLaunch(g_LaunchRecord);
}

void SaveRecording(ByteWriter& out)
{
    g_lpNetwork->m_ReplayStreams.Save(out);
}

bool LoadRecording(ByteReader& in)
{
    // The path must be the one from which EndRecordedMission reads the frames.
    return g_lpNetwork->m_ReplayStreams.Load(in, StreamPath("sgp"));
}

// --- Watching

std::string WatchReplay(const std::string& path)
{
    constexpr const char* DAMAGED = "The recording is damaged.";

    const auto file = Platform::ReadFile(path);
    auto archive = UnpackReplay(file ? *file : std::vector<uint8_t>());
    if (!archive)
        return DAMAGED;
    const auto launch =
        ReadReplayHeader({reinterpret_cast<const char*>(archive->header.data()), archive->header.size()});
    SavedCampaign saved;
    const SavedGameFault fault = ReadSavedCampaign(archive->savedGame, saved);
    // Asked before the other faults, so that a recording from a newer version is not reported as
    // damaged.
    if (fault == SavedGameFault::Newer)
        return "It was recorded with a newer version of Drevanox.";
    // The slot is looked up in the recorded campaign, not in the one being played.
    if (!launch || fault != SavedGameFault::None || saved.now.campaign.m_Missions[launch->slot].IsFree())
        return DAMAGED;

    // Nothing has been changed up to here. From now on the order matters: the present campaign is
    // put aside, the recorded one takes its place, and only then can the launch be set up in it.
    g_Watching.Take();
    saved.now.PutBack();
    g_ChoiceMeanwhile = std::exchange(g_DebugChoice, saved.debug);
    g_LaunchRecord = *launch;
    g_nPlacesWatched = 0;
    SetUpLaunch(*launch);
    g_lpNetwork->PlayReplay({std::move(archive->frames), std::move(archive->views)});
    return {};
}

// Must follow a WatchReplay that succeeded, as only that one fills what is put back here.
void LeaveReplay()
{
    g_Watching.PutBack();
    g_DebugChoice = g_ChoiceMeanwhile;
}
