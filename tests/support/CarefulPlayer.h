#pragma once

#include "map/RouteFinder.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "support/MissionHost.h"

#include <optional>

// Plays a mission by clicks, as somebody would who has understood it: goes on step by step, keeps people
// apart so that no blast reaches them all, stops when he sees the enemy, lets everybody shoot at the nearest
// one, and dresses wounds.
class CarefulPlayer
{
public:
    // He looks up once in so many turns.
    CarefulPlayer(CLocation& location, CNetwork& network, int turnsBetween)
        : m_Location(location), m_Network(network), m_nTurnsBetween(turnsBetween)
    {
    }

    // Leaves the shooting to them, in this manner.
    void LeaveThemAlone(SoldierPace pace) { m_Pace = pace; }

    void Think() // in every turn
    {
        constexpr int IN_SIGHT = 420; // about the edge of the screen
        if (m_nTurn++ % m_nTurnsBetween != 0)
            return;
        const std::vector<int> squad = FindSquad();
        if (squad.empty())
            return;
        if (g_lpGameState->m_bObjectivesDone && g_lpGameState->m_bSuccess)
            return DriveHome(squad);
        const std::vector<Enemy> enemies = FindEnemies(squad);
        if (enemies.empty())
            return;
        TreatWounds(squad);
        if (enemies.front().distance < IN_SIGHT)
            Fight(squad, enemies);
        else
            GoOn(squad, enemies.front().record);
    }

private:
    struct Enemy
    {
        int record;
        int distance; // to the nearest soldier
    };

    const SoldierRecord& Soldier(int index) const { return m_Location.m_pSquad->Soldiers()[index]; }
    int SpriteOf(const Enemy& enemy) const { return m_Location.m_pMonsters->m_Records[enemy.record].hSprite; }
    static uint16_t Bit(int soldier) { return static_cast<uint16_t>(1 << soldier); }

    std::vector<int> FindSquad() const
    {
        std::vector<int> squad;
        for (int i = 0; i < std::ssize(m_Location.m_pSquad->Soldiers()); i++)
            if (Soldier(i).SoldierKind == SOLDIER_OWN && Soldier(i).Present && !Soldier(i).Dead)
                squad.push_back(i);
        return squad;
    }
    // The nearest first.
    std::vector<Enemy> FindEnemies(const std::vector<int>& squad) const
    {
        std::vector<Enemy> enemies;
        const auto& records = m_Location.m_pMonsters->m_Records;
        for (int record = 0; record < MAX_MONSTERS; record++)
        {
            if (!records[record].InUse || records[record].MonsterType == MONSTER_CIVILIAN)
                continue;
            Enemy enemy{record, WORLD_SIZE};
            for (const int soldier : squad)
                enemy.distance = std::min(
                    enemy.distance, DistanceBetweenSprites(Soldier(soldier).hSprite, SpriteOf(enemy)));
            enemies.push_back(enemy);
        }
        std::ranges::stable_sort(enemies, {}, &Enemy::distance);
        return enemies;
    }

    void TreatWounds(const std::vector<int>& squad)
    {
        constexpr int BADLY_HURT = 60; // per cent
        for (const int soldier : squad)
            if (Soldier(soldier).Health * 100 < BADLY_HURT * Soldier(soldier).MaxHealth)
                m_Network.PostCommand(COMMAND_TAKE_MEDIKIT, {Bit(soldier)});
    }

    void DriveHome(const std::vector<int>& squad)
    {
        constexpr int PATIENCE = 200; // turns, with somebody in the way
        if (m_nHomeward != 0 && m_nTurn - m_nHomeward < PATIENCE)
            return;
        m_nHomeward = m_nTurn;
        uint16_t units = 0;
        for (const int soldier : squad)
            units |= Bit(soldier);
        m_Network.PostCommand(COMMAND_SELECT_GROUP, {units, 0});
        m_Network.PostCommand(COMMAND_GO_HOME, {units});
    }

    void Fight(const std::vector<int>& squad, const std::vector<Enemy>& enemies)
    {
        constexpr int PATIENCE = 120; // turns
        if (!m_bFights)
        {
            for (const int soldier : squad)
                m_Network.PostCommand(COMMAND_STOP, {Bit(soldier)});
            m_bFights = true;
            m_nLastShot = m_nTurn;
        }
        uint16_t units = 0;
        for (const int soldier : squad)
            units |= Soldier(soldier).Selected ? Bit(soldier) : 0;
        if (m_Pace && units != 0)
        {
            m_Network.PostCommand(COMMAND_CHANGE_SETTING, {units, 0, static_cast<uint16_t>(*m_Pace)});
            m_Network.PostCommand(COMMAND_SELECT_GROUP, {static_cast<uint16_t>(units << 8), 0});
        }
        for (const int soldier : squad)
        {
            const SoldierRecord& record = Soldier(soldier);
            const auto isInReach = [&](const Enemy& enemy)
            {
                return CMonster::SoldierListHasCreature(enemy.record, soldier) &&
                       DistanceBetweenSprites(record.hSprite, SpriteOf(enemy)) <=
                           WeaponReach(record.WeaponRange);
            };
            const auto enemy = std::ranges::find_if(enemies, isInReach);
            if (enemy == enemies.end())
                continue;
            m_nLastShot = m_nTurn;
            if (!m_Pace && (record.FireTarget != enemy->record || record.CurrentAction != ACTION_FIRE))
                m_Network.PostCommand(
                    COMMAND_ATTACK_CREATURE, {Bit(soldier), static_cast<uint16_t>(enemy->record), 0, 1});
        }
        // They are there, but behind a wall: go and see.
        if (m_nTurn - m_nLastShot > PATIENCE)
            GoOn(squad, enemies.front().record);
    }

    void GoOn(const std::vector<int>& squad, int enemy)
    {
        constexpr int PAUSE = 20, LONGEST_WALK = 200; // turns
        const auto moves = [this](int soldier) { return Soldier(soldier).AnimMoves != 0; };
        if (m_nTurn - m_nLeft < (std::ranges::any_of(squad, moves) ? LONGEST_WALK : PAUSE))
            return;
        m_bFights = false;
        m_nLeft = m_nTurn;
        uint16_t units = 0;
        for (const int soldier : squad)
            units |= Bit(soldier);
        m_Network.PostCommand(COMMAND_SELECT_GROUP, {units, 0});
        const CellPoint goal = CellOfSprite(m_Location.m_pMonsters->m_Records[enemy].hSprite);
        const CellPoint to = FindNextStop(m_Location.m_pSquad->Cell(squad.front()), goal);
        std::vector<CellPoint> taken;
        for (const int soldier : squad)
        {
            const CellPoint& place = taken.emplace_back(FindPlaceNear(to, taken));
            m_Network.PostCommand(
                COMMAND_MOVE, {Bit(soldier), static_cast<uint16_t>(place.x), static_cast<uint16_t>(place.y),
                                  static_cast<uint16_t>(place.z - 1)});
        }
    }

    // Some steps on the way, but not on stairs.
    CellPoint FindNextStop(CellPoint at, const CellPoint& goal) const
    {
        constexpr int STEPS = 8;
        CRouteFinder finder(*m_Location.m_pZoneMap);
        Route route;
        finder.FindRoute({.start = at, .goal = goal}, route);
        int walked = 0;
        for (int node = 0; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1; node++)
        {
            const CellPoint next{route.WaypointX[node], route.WaypointY[node], route.WaypointZ[node]};
            const int way = std::max(std::abs(next.x - at.x), std::abs(next.y - at.y));
            const int left = STEPS - walked;
            if (next.z == at.z && way >= left)
                return {at.x + (next.x - at.x) * left / way, at.y + (next.y - at.y) * left / way, at.z};
            walked = next.z == at.z ? walked + way : 0;
            at = next;
        }
        return at;
    }

    static CellPoint FindPlaceNear(const CellPoint& middle, const std::vector<CellPoint>& taken)
    {
        constexpr int FARTHEST = 6;
        for (int apart = 3; apart > 0; apart--)
            for (int ring = 0; ring <= FARTHEST; ring++)
                for (int y = middle.y - ring; y <= middle.y + ring; y++)
                    for (int x = middle.x - ring; x <= middle.x + ring; x++)
                    {
                        const auto isNear = [&](const CellPoint& other)
                        { return std::max(std::abs(other.x - x), std::abs(other.y - y)) < apart; };
                        if (CMonster::CanStandOn({x, y, middle.z}) && std::ranges::none_of(taken, isNear))
                            return {x, y, middle.z};
                    }
        return middle;
    }

    CLocation& m_Location;
    CNetwork& m_Network;
    int m_nTurnsBetween;
    std::optional<SoldierPace> m_Pace; // nothing: he names each target himself
    int m_nTurn = 0;
    int m_nLastShot = 0;
    int m_nHomeward = 0;
    int m_nLeft = -1000;
    bool m_bFights = false;
};
