/*
 * Hands out the progress record that the location keeps, clears its sprite numbers when their zone
 * goes, and adds its state to a hash. Hits, strengths and vehicle states outlast ForgetSprites,
 * which is how PlaceVehicleOfMap later knows a wreck from something new.
 */
#include "mission/objective/MissionProgress.h"

#include "mission/location/Location.h"

#include <algorithm>

MissionProgress& Progress()
{
    return g_lpLocation->m_Progress;
}

void MissionProgress::ForgetSprites()
{
    // The list keeps its length, because a marker's index also picks its hits and its shield.
    std::ranges::fill(markers, -1);
    for (Shield& shield : shields)
        shield.fill(-1);
    nest = lid = crate = orderFlare = squadVehicle = -1;
    for (VehicleRecord& vehicle : vehicles)
        vehicle.sprite = -1;
}

void MissionProgress::Hash(StateHash& hash) const
{
    for (const int32_t marker : markers)
        hash.Add(marker);
    for (const int32_t hits : markerHits)
        hash.Add(hits);
    for (const Shield& shield : shields)
        for (const int32_t side : shield)
            hash.Add(side);
    for (const UsePoint& point : usePoints)
        hash.Add(point.cell.x, point.cell.y, point.cell.z, point.isUsed);
    hash.Add(uses, firstUse, isMet, isHandedOver, isItemFound, nest, lid, isOpen, isEntered, areWavesPending,
        siegeStage, drop, crate, orderFlare, laidAtFlare, squadVehicle);
    for (const bool wave : hasWaveCome)
        hash.Add(wave);
    for (const VehicleRecord& vehicle : vehicles)
        hash.Add(
            vehicle.type, vehicle.strength, vehicle.sprite, vehicle.state, vehicle.stage, vehicle.counter);
}
