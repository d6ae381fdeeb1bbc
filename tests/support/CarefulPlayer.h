#pragma once

#include "map/Geometry.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/SoldierRecord.h"
#include "network/Commands.h"
#include "support/MissionPlans.h"

#include <array>
#include <functional>
#include <initializer_list>
#include <optional>
#include <set>
#include <vector>

class CLocation;
class CNetwork;
struct ItemRecord;
struct MonsterRecord;

// Plays a mission by clicks, as somebody would who has understood it: goes on step by step, keeps people
// apart so that no blast reaches them all, stops when he sees the enemy, lets everybody shoot at the nearest
// one, dresses wounds, and does what the plan of the mission says.
class CarefulPlayer
{
public:
    // He looks up once in so many turns.
    CarefulPlayer(CLocation& location, CNetwork& network, int turnsBetween);

    // Leaves the shooting to them, in this manner.
    void LeaveThemAlone(SoldierPace pace) { m_Pace = pace; }

    void Think(); // in every turn

private:
    static constexpr int IN_SIGHT = 420; // about the edge of the screen
    using Team = std::vector<int>;       // places in the squad
    struct Enemy
    {
        int record;
        int distance; // to the nearest soldier
    };

    // --- What he sees.
    const SoldierRecord& Soldier(int index) const;
    int SpriteOf(const Enemy& enemy) const;
    CellPoint PlaceOf(const Enemy& enemy) const;
    CellPoint Cell(int soldier) const;
    bool IsFree(int soldier) const; // to do something with his hands
    bool IsWeak(int soldier) const { return Soldier(soldier).Health * 2 < Soldier(soldier).MaxHealth; }
    Team FindSquad() const;
    std::vector<Enemy> FindEnemies() const; // the nearest first
    int Nearest(const Team& team, const CellPoint& to) const;
    CellPoint NearestOf(const std::vector<CellPoint>& places) const;
    bool IsNear(int soldier, const CellPoint& cell, int cells) const;

    // --- Orders.
    static CellPoint FloorBelow(const CellPoint& standing)
    {
        return {standing.x, standing.y, standing.z - 1};
    }
    static CellPoint StandingOn(const CellPoint& floor) { return {floor.x, floor.y, floor.z + 1}; }
    static uint16_t Bit(int soldier) { return static_cast<uint16_t>(1 << soldier); }
    static uint16_t Bits(const Team& team);
    void Post(CommandType type, std::initializer_list<int> operands);
    void SelectAll();
    void DriveHome();
    void GoOn(const Team& team, const CellPoint& goal);
    // True when somebody of them is that near already; else they go on.
    bool HasCome(const Team& team, const CellPoint& goal, int cells);
    void WorkAt(int soldier, CommandType work, const CellPoint& floor, int thing);
    static bool AreDoorsInTheWay(); // until something else has opened them
    bool FindWay(const CellPoint& from, const CellPoint& goal, Route& route) const;
    CellPoint FindNextStop(CellPoint at, const CellPoint& goal) const;
    CellPoint FindPlaceBeside(const CellPoint& thing) const;
    CellPoint FindPlaceNear(const CellPoint& middle, const std::vector<CellPoint>& taken) const;
    static bool IsDangerous(const CellPoint& cell); // to wait there
    static int Scythes();                           // how near nobody goes to a Matriarch
    std::vector<WorldPoint> FindMatriarchs() const; // who are awake
    bool IsUnderScythes(const CellPoint& cell) const;
    bool LeadsUnderScythes(CellPoint at, const CellPoint& goal) const;

    // --- CarefulFights.cpp
    void TreatWounds();
    void MakeWay();
    bool StepsOutFromBehindMate(int soldier, const Enemy& enemy);
    void Fight(const std::vector<Enemy>& enemies);
    bool StepsBack(int soldier, const std::vector<Enemy>& enemies);

    // --- CarefulSupplies.cpp
    std::vector<int> Pack(int soldier) const; // all items that he carries
    ptrdiff_t Count(int soldier, int itemClass) const;
    bool HasSpareRounds(int soldier) const;
    bool IsBallast(int soldier, int item) const;
    CellPoint FindPlaceToDrop(int soldier) const;
    bool DropsBallast(int soldier);
    bool LookAfterThings();
    bool ShareMedicine();
    bool SearchCaches();
    bool MakesRoom(int soldier, const ItemRecord& thing);
    bool Throws(int soldier, const std::vector<Enemy>& enemies);

    // --- Deeds: false when nothing of that kind is left to be done.
    bool Do(Deed deed);
    bool Kill();
    bool Destroy();
    bool BlowUp();
    bool LayDown();
    bool Fetch();
    bool Search();
    bool Press();
    bool HurryToPlate();
    std::vector<CellPoint> FindPlates() const;
    bool Meet();
    bool Stay();
    bool GoDown();
    bool LeaveCharges();
    bool TakeSupplies(ptrdiff_t each = 1);
    void ShareSupplies(const Team& receivers);
    int FindCarrier(const Team& team) const; // of supplies, or -1
    // Those of places far away: FarDeeds.cpp.
    bool OpenNest();
    bool KillRuler();
    CellPoint FindPlaceBefore(const Enemy& giant) const;
    bool StepIntoLight();
    bool LayStones();
    bool CrossBridges();
    bool StepOnPlates();
    bool ThrowSwitch();
    bool RideLift();
    bool LeavePlace();
    bool GoToZone(const std::function<bool(int)>& isRight);
    bool Explore();
    bool Demolish();
    bool LeaveBy(int exit);
    bool IsShut(const CellPoint& goal) const; // to all of them
    bool IsShut(int soldier, const CellPoint& goal) const;
    bool CanWalk(int soldier, const CellPoint& goal) const;
    std::vector<CellPoint> FindFloors(int type) const; // where one stands on them
    std::optional<CellPoint> FindWayOut(int exit) const;
    int FindHeart(int soldier) const; // the thing that opens nests, or -1
    std::array<Team, 2> Halves() const;
    bool IsSupply(const ItemRecord& item) const;
    int FindSupply(int soldier) const; // that he carries, or -1
    // What the client wants besides: SpecimenDeeds.cpp.
    bool IsWanted(const MonsterRecord& creature) const; // whole, so that nobody shoots at it
    bool CatchSpecimen();
    int FindShoveGrenade(int soldier) const; // or -1

    CLocation& m_Location;
    CNetwork& m_Network;
    const MissionPlan* m_lpPlan;
    int m_nTurnsBetween;
    std::optional<SoldierPace> m_Pace; // nothing: he names each target himself
    Team m_Squad;
    int m_nTurn = 0;
    int m_nLastShot = 0;
    int m_nHomeward = 0;
    int m_nPrey = -1;                     // the creature after which he goes
    int m_nThing = -1;                    // and the sprite of what he wants to wreck
    int m_nHunted = 0;                    // turns that he has spent on a specimen
    int m_nFutile = 0;                    // on fights without a shot
    int m_nSearch = 0;                    // and on the next cache
    std::array<int, MAX_SQUAD> m_nLeft{}; // when a team set out, by its first soldier
    std::array<int, MAX_SQUAD> m_nSteppedBack{};
    std::array<int, MAX_SQUAD> m_nLastTarget{};   // when he could fire at somebody
    std::array<int, MAX_MONSTERS> m_nLeftAlone{}; // until when: nobody gets at it
    bool m_bFights = false;
    // In places of several zones.
    int m_nZone = -1;
    std::vector<CellPoint> m_Tried;    // the plates of this zone on which somebody has stepped
    std::vector<CellPoint> m_Searched; // caches that nobody gets open
    std::set<int> m_ShutIn;            // the zones in which a door has barred the way
};
