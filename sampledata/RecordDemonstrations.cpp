/*
 * Plays four short fights without a player or a window and stores the recording of each under the
 * folder given on the command line. For each fight a new campaign is set up with a fixed seed,
 * mission, place and hour, then the squad is sent against the nearest enemy again and again until
 * the mission ends or the time is up. The game's own globals carry the state from one step to the
 * next, so the set-up has to come before the play, and the recording is copied only after the
 * mission has been closed.
 */
#include "campaign/Campaign.h"
#include "campaign/CampaignStart.h"
#include "campaign/LevelType.h"
#include "campaign/MissionSetUp.h"
#include "campaign/RecordedMission.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "mission/units/UnitGeometry.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "shell/Application.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>
#include <utility>

// record_demonstrations FOLDER: plays the fights that the title page shows to whoever waits there, and leaves
// their recordings beside the sample data. Recordings end differently after a change of any rule, so they are
// made with the data.

namespace
{

// All that tells one fight from another. The path is relative to the folder on the command line,
// and the hour is that of the campaign's clock at the start.
struct Demonstration
{
    const char* path;
    int32_t mission;
    int32_t locationKind;
    int32_t hour;
    uint32_t seed;
};
constexpr Demonstration DEMONSTRATIONS[] = {
    {"save data/Demo 1/Replay11-5.RPL", MISSION_CULTISTS, LEVEL_DOCKS, 22, 1},
    {"save data/Demo 2/Replay6-2.RPL", MISSION_DEACON, LEVEL_UPTOWN_COMMERCIAL, 12, 2},
    {"save data/Demo 3/Replay4-0.RPL", MISSION_CULTISTS, LEVEL_SLUM_RESIDENTIAL, 19, 3},
    {"save data/Demo 4/Replay6-15.RPL", MISSION_TWIN_GENERATORS, LEVEL_STEELWORKS, 12, 4},
};
// Hence 20 turns a second, and the 30 turns between two orders in PlayMission are a second and a
// half.
constexpr int TURNS = 1200; // a minute

// Leaves the globals ready for PlayMission. The clock and the mission are written after
// StartNewCampaign, so they stand whatever the new campaign put there.
void SetOut(const Demonstration& demonstration)
{
    constexpr int SQUAD = 4;
    g_lpGameState->SetGameName("Demonstration");
    g_nCitySeed = g_nGameSeed = demonstration.seed;
    StartNewCampaign();
    g_lpGameState->m_nStrategicClock = demonstration.hour * HOUR;
    g_lpCampaign->m_Missions[0] = {.m_nX = 20,
        .m_nY = 16,
        .m_nMission = demonstration.mission,
        .m_nLocationKind = demonstration.locationKind,
        .m_nDeadline = NEVER};
    RosterAssignment squad;
    for (int member = 0; member < SQUAD; member++)
        squad.m_State[member] = RosterAssignment::TAKEN;
    RecordLaunch(demonstration.seed, 0, squad, false);
    // Seeded from the launch record itself, so that the fight starts from the number which the
    // record holds.
    SeedGameRand(g_LaunchRecord.seed);
}

// The nearest one that can be fought, or -1.
int FindEnemy(const CMonster& monsters, int sprite)
{
    // The test for -1 comes before the distances are compared, because distance(-1) would read in
    // front of the records. Of two equally near, the lower record stays.
    int nearest = -1;
    for (int record = 0; record < std::ssize(monsters.m_Records); record++)
    {
        const MonsterRecord& creature = monsters.m_Records[record];
        const auto distance = [&](int other)
        { return DistanceBetweenSprites(sprite, monsters.m_Records[other].hSprite); };
        if (creature.InUse && creature.Alive && creature.hSprite != -1 &&
            creature.MonsterType != MONSTER_CIVILIAN &&
            (nearest == -1 || distance(record) < distance(nearest)))
            nearest = record;
    }
    return nearest;
}

// Centres a view of 640 by 480 on the place but keeps it inside the playfield: with the middle at
// x 200 the left edge would be -120 and becomes 0.
void LookAt(const WorldPoint& place)
{
    constexpr int WIDTH = 640, DEPTH = 480;
    const ScreenPoint middle = WorldToPlayfield(place);
    const auto x = static_cast<float>(std::clamp(middle.x - WIDTH / 2, 0, PLAYFIELD_WIDTH - WIDTH));
    const auto y = static_cast<float>(std::clamp(middle.y - DEPTH / 2, 0, PLAYFIELD_DEPTH - DEPTH));
    g_lpNetwork->m_ReplayView = {x, y, x, y};
}

// All go for whoever is nearest.
bool PlayMission()
{
    constexpr int TURNS_BETWEEN = 30;
    // Binary 1111, a bit for each of the four whom SetOut takes along.
    constexpr uint16_t EVERYBODY = 15;
    CLevel level;
    if (!level.LoadLevel(g_lpGameState->m_nLocationKind))
        return false;
    ClearMissionOutcome();
    EnterRecordedPlace();
    CLocation location;
    if (!location.SetUp())
        return false;
    g_lpNetwork->ResetReplayClock();
    CountPass();
    TickResult result = TICK_GOES_ON;
    // Ends after 1200 turns or with the first result other than TICK_GOES_ON. With no soldier in
    // play the view stays where it was and no order goes out, but the turns go on.
    for (int turn = 0; turn < TURNS && result == TICK_GOES_ON; turn++)
    {
        const auto soldiers = std::as_const(*location.m_pSquad).Soldiers();
        const auto leader = std::ranges::find_if(soldiers, &SoldierRecord::IsInPlay);
        if (leader != soldiers.end())
        {
            LookAt(location.GetSpritePosition(leader->hSprite));
            // An index into the monster records, looked up at turns 0, 30, 60 and so on. In
            // between it is -1, which must not reach the command: as 16 bits without a sign it
            // would be 65535.
            const int enemy =
                turn % TURNS_BETWEEN == 0 ? FindEnemy(*location.m_pMonsters, leader->hSprite) : -1;
            if (enemy != -1)
                g_lpNetwork->PostCommand(
                    COMMAND_ATTACK_CREATURE, {EVERYBODY, static_cast<uint16_t>(enemy), 0, 0});
        }
        result = StepTurn();
        CloseTurn(result);
        CountPass();
    }
    EndRecordedMission(true);
    return !g_szLastReplay.empty();
}

bool Record(const Demonstration& demonstration, const std::string& folder)
{
    SetOut(demonstration);
    if (!PlayMission())
        return false;
    // Read back from where the game left it, then written under the name that the table gives.
    const auto recording = Platform::ReadFile(g_szLastReplay);
    return recording && Platform::WriteFile(folder + '/' + demonstration.path, *recording);
}

bool RecordAll(const std::string& folder)
{
    Application program;
    if (!program.Start({}))
        return false;
    // Held until the last fight is over, although nothing below names it.
    const ArenaPtr<CCharacterDatabase> people = MakeArena<CCharacterDatabase>();
    // Stops at the first failure, so the fights after it are not recorded.
    return std::ranges::all_of(
        DEMONSTRATIONS, [&](const Demonstration& demonstration) { return Record(demonstration, folder); });
}

} // namespace

int main(int count, char** arguments)
{
    // Exactly one argument, and no option: "--help" also ends here. The exit code is 2 for wrong
    // usage, 1 for a failed recording, 0 for success.
    if (count != 2 || arguments[1][0] == '-')
    {
        std::fprintf(stderr, "usage: %s FOLDER\n", arguments[0]);
        return 2;
    }
    // Made absolute, so that the paths built from it hold even if the working directory changes.
    const std::string folder = std::filesystem::absolute(arguments[1]).string();
    const std::string player = folder + "/.player";
    bool isRecorded = false;
    if (Platform::Start({.dataFolder = folder, .playerFolder = player, .headless = true}) ==
        Platform::StartResult::Ready)
    {
        isRecorded = RecordAll(folder);
        Platform::Stop();
    }
    // Goes after success and failure alike, once the platform has stopped, along with whatever lay
    // in that folder before.
    std::filesystem::remove_all(player);
    if (!isRecorded)
        std::fprintf(stderr, "%s: the demonstrations cannot be recorded\n", arguments[0]);
    return isRecorded ? 0 : 1;
}
