#pragma once

#include "network/NetworkTexts.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

class ByteReader;
class ByteWriter;
class CGameState;
struct KitRecord;
struct MpLocation;

constexpr int MAX_TEAMS = 8; // and as many colours

// What the players of a lobby have agreed on before they fight each other: who is with whom, in which colour,
// by which rules and where. The host changes it; everybody else gets it whole.
struct TeamGame
{
    bool operator==(const TeamGame&) const = default;

    // As the host opens it: he leads the first team.
    static TeamGame ForType(int32_t gameType, int host);

    bool HasTeams() const; // nobody is with anybody else where all hunt the runner
    int CountPlayers() const;
    bool HasOpponents() const;
    int FindTeam(int player) const; // -1: none
    int FindColour(int team) const; // -1: none
    bool IsLeader(int player) const;
    bool IsTeamFull(int team) const;

    // Only the host. What is impossible changes nothing.
    void AssignPlayerToTeam(int team, int player); // as its last member
    void AutoAssignPlayerToTeam(int player);       // to the smallest
    void RemovePlayerFromTeams(int player);
    void CycleTeamSlot(int direction, int team); // to the next free colour; below 0 to the one before
    void SwapMates(int player, int mate);
    void Settle(); // what a change of one setting means for the others

    // Where it can be played. In the city row 0 of the lobby's list stands for any of them.
    const std::vector<MpLocation>& GetLocations() const;
    bool HasRandomMaps() const;
    bool HasMaps() const; // not every data folder has some for every game

    // The missions ask CGameState.
    void TakeOver(CGameState& game) const;

    int32_t m_nGameType = 2;                                // GameType
    std::array<std::vector<int>, MAX_TEAMS> m_nTeamPlayers; // by their numbers; the first one leads
    std::array<int, MAX_TEAMS> m_nSlotTeam{-1, -1, -1, -1, -1, -1, -1, -1}; // by colour; -1: it is free
    int m_nNumTeams = 2;
    int m_nMaxPlayers = 2;
    int m_nSoldiersPerPlayer = 4;
    int m_nMapSet = 0;    // flags and posts: 0 one for all, 1 several
    int m_nMapChoice = 1; // from 1 on
    int m_nMapRotationLength = 5;
    int m_nTimeOfDay = 1; // as in CGameState
    int m_nTimeOption = 0;
    int m_bReturn = 1; // the fallen come back

    int m_nEquipment = 0;
    int m_bCreatures = 0;
    int m_bCreaturesReturn = 0;
    int m_nCreatureStrength = 2;
    int m_bItems = 1;
    int m_bFullHealth = 1;
    int m_bEndlessAmmunition = 0;
    int m_bFriendlyFire = 1;
    int m_bPlayOn = 0; // when one team is left
    int m_bNames = 0;  // over opponents, too
};

std::string GetTeamName(int team); // in the lobby's order

// His team's, or his own where all hunt the runner.
int32_t GetScoreThatCounts(const KitRecord& member);
// Nobody wins a team game by leaving it.
bool CanWin(const KitRecord& member);
// Whom this machine may congratulate. In any other mission: whether it was won.
bool HasLocalPlayerWon();

// A setting that the host chooses on one of the lobby's pages.
struct TeamOption
{
    int TeamGame::*member = nullptr;
    NetworkTextId text = TEXT_GAME;
    int lowest = 0;
    int highest = 1;
    std::string (*say)(const TeamGame& game, int value) = nullptr;
};
std::span<const TeamOption> PlayerOptions(); // page PageId::Lobby
std::span<const TeamOption> MapOptions();    // PageId::LobbyLeft
std::span<const TeamOption> RuleOptions();   // PageId::LobbyRight
// What can be chosen at the moment: some settings bound others.
struct OptionRange
{
    int lowest = 0;
    int highest = 0;
};
OptionRange GetRange(const TeamGame& game, const TeamOption& option);

// MESSAGE_TEAMS. Everybody draws what is left to chance from the seed.
struct TeamSetup
{
    TeamGame game;
    uint32_t seed = 0;
    bool isStart = false; // the lobby closes, and the headquarters open
};
void WriteTeamSetup(ByteWriter& message, const TeamSetup& setup);
// Only the game's type must be known before. False, and nothing has changed, unless a lobby can have agreed
// on all of it.
bool ReadTeamSetup(ByteReader message, TeamSetup& setup);
