#pragma once

#include "campaign/KitRecord.h"
#include "campaign/MissionNumber.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class ByteReader;
class ByteWriter;

// The kinds of game, as CNetwork keeps them.
enum GameType : int32_t
{
    GAME_SINGLE = 0,
    GAME_COOPERATIVE = 1,
    // Teams fight each other; a lobby comes first.
    GAME_TYPE_FLAG = 2,
    GAME_TYPE_ARENA = 3,
    GAME_TYPE_HOLD = 4,
    GAME_TYPE_SURVIVAL = 5,
    GAME_TYPE_RUNNER = 6,
    GAME_BY_EMAIL = 7,
    GAME_TRAINING = 8,
};
enum TrainingOption : int32_t
{
    TRAINING_TIME,    // steps of the mission clock
    TRAINING_WEAPONS, // 0 to 2: how well the opponents shoot
    TRAINING_SENSES,  // 0 to 3: after whose rules they look for the squad
    TRAINING_COUNT,
    TRAINING_RETURN, // not 0: whoever falls comes back
};
// Rules that the host of a team game chooses.
enum GameOption : int32_t
{
    OPTION_EQUIPMENT, // 0 to 3, how good it is
    OPTION_CREATURES,
    OPTION_CREATURES_RETURN,
    OPTION_CREATURE_STRENGTH, // 1 to 4
    OPTION_ITEMS,             // lie about in the level
    OPTION_FULL_HEALTH,
    OPTION_ENDLESS_AMMUNITION,
    OPTION_SPARE,
    OPTION_FRIENDLY_FIRE,
    OPTION_PLAY_ON, // when one team is left
    OPTION_NAMES,   // over opponents, too
    GAME_OPTIONS,
};
// What a client asks for beside the mission itself, as CGameState::m_nSpecialOrder.
enum SpecialOrder : int32_t
{
    ORDER_NONE = 0,
    ORDER_SPECIMEN = 1, // to be brought home whole
    ORDER_HASTE = 2,
    ORDER_SPARE_CREATURES = 3,
    ORDER_NO_EXPLOSIVES = 4,
    ORDER_SPARE_PROPERTY = 5,
    ORDER_UNUSED = 6, // has a text, but nobody asks for it
    ORDER_LAY_AT_FLARE = 7,
};
constexpr bool IsCampaignGame(int32_t gameType)
{
    return gameType == GAME_SINGLE || gameType == GAME_COOPERATIVE || gameType == GAME_BY_EMAIL;
}
// A campaign or training: one squad, whose missions open with a briefing. The others start through the host.
constexpr bool IsSquadGame(int32_t gameType)
{
    return IsCampaignGame(gameType) || gameType == GAME_TRAINING;
}

// Kinds of place with a pool of maps, so that missions of one kind show other streets each time.
struct MapPool
{
    int locationKind;
    int maps;
};
constexpr std::array<MapPool, 9> MAP_POOLS{
    {{10, 25}, {9, 25}, {8, 30}, {7, 30}, {6, 25}, {5, 30}, {13, 15}, {11, 9}, {12, 15}}};

constexpr std::array<std::string_view, 8> OPERATION_NAMES{
    "Whirlwind", "Sirocco", "Typhoon", "Tsunami", "Tempest", "Havoc", "Hurricane", "Cyclone"};

// Some lines of a briefing, in one font.
struct BriefingLine
{
    std::string m_szText; // each line ends with a carriage return
    bool m_bSmall = false;
};

// Of SoldierState; -1 leaves what is usual.
struct SquadSettings
{
    bool operator==(const SquadSettings&) const = default;

    int32_t EndStance = -1;
    int32_t MoveSpeed = -1;
    int32_t EngageRange = -1;
    int32_t AnswersWhom = -1;
    int32_t HoldsPlace = -1;
};

// The campaign and the mission being played: what the front end, the HQ, the mission and its rules tell each
// other. One lives from start-up to shut-down.
class CGameState
{
public:
    static constexpr int MEMBERS = 24;
    static constexpr int BLOCK_VERSION = 29;

    CGameState();
    ~CGameState();
    // Copies are kept to be put back: they never take the place of the one.
    CGameState(const CGameState&) = default;
    CGameState& operator=(const CGameState&) = default;

    // For a new campaign. Difficulty, length, names and folders stay as the front end set them.
    void Reset(int32_t gameType = GAME_SINGLE);

    // Which maps of that kind of place were played. Empty for a place without a pool.
    std::span<int32_t> UsedMaps(int locationKind);

    // "saveGames/NAME/" and "Replays/NAME/". The name must have passed the check for game names.
    void SetGameName(std::string_view name);

    // The block that saved games carry, in the layout of version 29.
    void Save(ByteWriter& out) const;
    // Reads a block of version 24 to 29 whole, or answers false and changes nothing.
    bool Load(ByteReader& in, int version);

    // The campaign.
    int32_t m_nDifficulty = 1;     // 0 easy, 1 normal, 2 hard
    int32_t m_nCampaignLength = 0; // 0 short, 1 medium, 2 long
    int32_t m_nCampaignStage = 0;  // 0 to 7, as it was when the mission was set up
    int32_t m_nMissionCount = 0;   // missions played so far; it numbers saved games, replays and briefings
    int32_t m_nMissionSkin = 0;    // the interface's look: 0 normal, 1 trans, 2 brood
    int32_t m_bSkinAdvances = 0;   // with the end of this mission
    int32_t m_nStrategicClock = 0; // 34560 ticks a day
    int32_t m_nMissionsPerDay = 2; // 2 to 4
    float m_fUnspentExperience = 0;
    std::array<KitRecord, MEMBERS> m_Kits;
    // By character number - 1: what a member's points are spent on. A first weight below 0: no profile.
    std::array<std::array<int32_t, 5>, MEMBERS> m_ExperienceProfiles{};
    std::array<int32_t, 5> m_ArtifactsPlaced{};
    std::array<int32_t, 5> m_CrashItemsPlaced{};
    std::array<int32_t, 11> m_BroodTallies{}; // 0 creatures made in the mission, 2 the brood's strength
    int32_t m_nBroodValue = 0;
    std::vector<int32_t> m_RecentMissionEvents; // clock ticks within the last day, at most 64
    bool m_bGenerateCityMissions = true;

    // The next mission, or the one being played.
    int32_t m_nLocationKind = 0;                                 // 0 to 27; -1: none was chosen
    int32_t m_nMission = 0;                                      // 0 to 75
    bool IsTeamGame() const { return ::IsTeamGame(m_nMission); } // players against each other
    int32_t m_nSpecialOrder = ORDER_NONE;
    int32_t m_nConditionCount = 0;
    int32_t m_nLevelArgument = 1;
    int32_t m_nTimeOfDay = 3; // 0 dawn, 1 day, 2 dusk, 3 night
    int32_t m_bMustLeave = 1; // the squad has to leave by an exit, whatever it has won
    int32_t m_nArtefactType = 0;
    int32_t m_nArtefactClass = 0;
    int32_t m_nMissionQuantity = 0; // a count or a time; in team games the time limit
    int32_t m_nNameStyle = 0;
    int32_t m_nVariant = 0;
    int32_t m_nSpecimenKind = 0;
    std::string m_szPlaceName1 = "Test1";
    std::string m_szPlaceName2 = "Test2";
    std::string m_szContactTitle = "Doctor";
    std::string m_szContactSurname = "Vessel";
    int32_t m_nContactTitleKind = 0;
    int32_t m_nContactArgument = 0;
    std::array<std::array<int32_t, 2>, 1024> m_LevelItems{}; // placed in the level: class and id
    std::array<int32_t, 1024> m_MissionItems{};              // -1: none
    // How soldiers were told to behave, by their place in the squad.
    std::array<SquadSettings, 16> m_SquadSettings{};
    // 1 for what was played already. The maps of a pool in the order of MAP_POOLS, the hives by their kind.
    std::array<std::array<int32_t, 30>, MAP_POOLS.size()> m_UsedMaps{};
    std::array<std::array<int32_t, 3>, 3> m_UsedHives{};
    // Texts of the briefing: A, B and C always, D while a mission needs it.
    std::string m_szTextA;
    std::string m_szTextB;
    std::string m_szTextC;
    std::string m_szTextD;
    std::vector<BriefingLine> m_BriefingLines;

    // How the mission went.
    int32_t m_bObjectivesDone = 0;
    int32_t m_bObjectivesLost = 0;
    int32_t m_bSuccess = 0;
    int32_t m_nEndCountdown = 0;            // turns from the victory to the end
    int32_t m_bOrderMet = 0;                // from command 103
    int32_t m_nMissionResult = 0;           // 0 when a mission is set up
    int32_t m_nMissionsWon = 0;             // since the stage began
    int32_t m_nKills = 0;                   // of the brood, by whomever
    std::array<int32_t, 2> m_PeopleSaved{}; // police, armed
    int32_t m_bDecidesWar = 0;              // the war is over when this mission is lost
    std::array<int32_t, 3> m_FollowUps{};

    // Where the campaign is kept.
    std::string m_szGameName;
    std::string m_szSaveFolder;
    std::string m_szReplayFolder;

    // What the lobby and the training page chose.
    int32_t m_nMapRotationLength = 0;
    int32_t m_nRotationIndex = 0;
    std::array<int32_t, 2> m_TeamOptions{1, 1};
    std::array<int32_t, 9> m_TeamPoints{}; // by team
    int32_t m_nRunnerPlayer = -1;          // player index in missions 74 and 75
    std::string m_szMapFile = "flagf1t2n3.map";
    std::array<std::string, 2> m_MapTexts;
    std::array<std::string, 8> m_OperationNames;                            // of teams, by their colours
    std::array<int32_t, GAME_OPTIONS> m_GameOptions{-1};                    // by GameOption
    std::array<int32_t, 5> m_TrainingOptions{-1, -1, -1, -1, -1};           // by TrainingOption
    std::array<int32_t, 8> m_TrainingSquad{-1, -1, -1, -1, -1, -1, -1, -1}; // not 0: takes part

    std::array<int32_t, 22> m_InterfaceState{};
};

// The one campaign state; set by its constructor.
extern CGameState* g_lpGameState;
