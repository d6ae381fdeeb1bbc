#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Campaigns as files. Where these answer a text, it says what went wrong, in words for the player, or is
// empty.

class CGameState;
enum class SavedGameFault;
std::string DescribeFault(SavedGameFault fault);
std::string FullDiskText();

// The campaign as it stands, or as it stood before the mission that is being set up.
std::vector<uint8_t> ComposeGame(const std::string& path, std::span<const uint8_t> missionPart = {});
std::string SaveGame(const std::string& path);
std::string CheckSavedGame(const std::string& path);
// Puts a saved campaign in the place of the running one, whose name and folders it takes over. A refused file
// changes nothing.
std::string LoadGame(const std::string& path);
// Whoever has only looked at the city since he saved a game loses nothing with it.
bool LeadsFurther(const CGameState& game, const CGameState& than);

// --- The quick save: written at every turn of a campaign, so that nobody has to think of it.

constexpr const char* QUICK_SAVE_FAILED = "The quick save was not written. The older one is unchanged.\r";
// With it goes a mission that is being played, if it is to go on there.
std::string WriteQuickSave(std::span<const uint8_t> missionPart = {});
// In a mission nobody is asked at once: what went wrong is kept until somebody takes it.
void SaveMissionStartGame();
void SaveMission(std::span<const uint8_t> missionPart);
std::string TakeMissionSaveFault();
bool IsMissionSaved(); // as it stood when its present zone or place was entered
// Whoever has loaded an older game and looks around in it keeps the quick save, which is further on, until he
// says that this game takes its place.
bool IsQuickSaveKept();
void ReleaseQuickSave();
