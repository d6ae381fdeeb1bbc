#pragma once

#include "campaign/ItemNumber.h"
#include "campaign/KitRecord.h"
#include "map/Geometry.h"

#include <optional>
#include <vector>

struct ItemRecord;

// What a client wants to have brought home, and what he sends along.

struct MissionItem
{
    bool Matches(const ItemRecord& item) const;

    int id = 0;
    int itemClass = ITEM_OF_MISSION;
    int count = 1;
};
constexpr MissionItem HEART{GEAR_BROOD_HEART}; // it opens nests
constexpr MissionItem SUPPLIES{GEAR_SUPPLIES};
constexpr MissionItem UPLINK{GEAR_UPLINK};
constexpr MissionItem SATCHEL{GEAR_SATCHEL, ITEM_GRENADE};
constexpr MissionItem PRAYER_STONE{GEAR_PRAYER_STONE}; // one on each mark wakes the monastery's Matriarch

std::optional<MissionItem> FindWantedItem();
// Whether the squad carries it, or has brought it to its vehicle. True when nothing is wanted.
bool CarriesWantedItems();

// To be laid down at a flare.
std::optional<MissionItem> FindClientsDevice();
// Whether the mission is won by laying such a thing down at one of its marked places.
bool IsForMarkedPlace(const ItemRecord& item);

std::vector<CellPoint> FindMarksWithoutStone();
