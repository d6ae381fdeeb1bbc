// Those who wait behind the walls of a lair and come out one by one.

#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "services/Random.h"

#include <algorithm>

void CMonster::SpawnAmbushGroup()
{
    constexpr int TRIES = 100, IN_A_HURRY = 2;
    constexpr float TO_PLUS_X = 90, TO_PLUS_Y = 180;
    DeploymentPointTable& deployment = g_lpZoneMap->deployment;
    const std::span<DeploymentPoint> first = deployment.OfKind(POINT_AMBUSH_X);
    const std::span<DeploymentPoint> second = deployment.OfKind(POINT_AMBUSH_Y);
    for (DeploymentPoint& point : first)
        point.used = point.nearSquad = false;
    // With no points of the second kind the first is taken and no random number is drawn.
    const bool isFirst = second.empty() || GameRand() % 2 == 1;
    const std::span<DeploymentPoint> points = isFirst ? first : second;
    // Not those who have come out once: they sleep somewhere in the lair, or soon will.
    const auto group = std::ranges::find_if(m_Groups,
        [this](const MonsterGroup& waiting)
        {
            // The group must be inactive, with nobody alive and no spawn pending, or its members
            // would be brought in twice.
            return !waiting.Active && waiting.AliveCount == 0 && waiting.RespawnState == RESPAWN_ALWAYS &&
                   waiting.Trigger == TRIGGER_AMBUSH &&
                   std::ranges::find(m_PendingSpawns, waiting.Id, &PendingSpawn::GroupId) ==
                       m_PendingSpawns.end();
        });
    if (points.empty() || group == m_Groups.end())
        return;

    const auto isFree = [this](const DeploymentPoint& point)
    {
        // The cell below has to be flagged, no monster may be right beside the point, and the
        // route finder must find room to stand.
        return g_lpZoneMap->grid.IsCellFlagged(point.x, point.y, point.level - 1) &&
               !IsCellNearMonster(point.Cell(), 1) &&
               g_lpLocation->m_pRouteFinder->CanStand(point.x, point.y, point.level, 1, 4);
    };
    const DeploymentPoint* chosen = nullptr;
    // Draws may hit the same point again, so a free one can be missed. The reference leads into
    // the deployment table itself, which keeps the pointer good after the loop and lets IndexOf
    // find the point.
    for (int tried = 0; tried < TRIES && !chosen; tried++)
        if (const DeploymentPoint& point = points[GameRand() % std::ssize(points)]; isFree(point))
            chosen = &point;
    if (!chosen)
        return;

    // Reached only with a point in hand: every return above leaves the group as it was, still
    // waiting for the next call.
    group->Count = 1;
    group->AliveCount = 0;
    group->Active = 1;
    group->DeploymentPoint = deployment.IndexOf(*chosen);
    group->BaseBehaviour = group->CurrentBehaviour = BEHAVIOUR_WANDER;
    group->CurrentWaypoint = 0;
    group->Alarmed = 0;
    for (GroupMember& member : group->Members)
    {
        // Only members whose model could be made are counted and given their home record, so
        // AliveCount, set to zero above, matches those who really came out.
        if (!RecreateMonsterModel(member.HomeRecord, group->DeploymentPoint, IN_A_HURRY))
            continue;
        g_lpSprite->SetAngles(m_Records[member.HomeRecord].hSprite, isFirst ? TO_PLUS_X : TO_PLUS_Y, 0);
        member.Record = member.HomeRecord;
        group->AliveCount++;
    }
}
