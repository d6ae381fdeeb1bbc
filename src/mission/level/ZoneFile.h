#pragma once

#include "map/Playfield.h"
#include "map/ZoneMap.h"

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

// A place that the mission's objects may take, on its standing level. At -1, -1 it found no place.
struct ObjectivePoint
{
    CellPoint cell;
    int32_t type = 0; // others than 0 are kept free of objects; 1 is also a place for a team
    bool used = false;
};
constexpr size_t MAX_OBJECTIVE_POINTS = 150;

// Each zone of a level waits in files of the temporary folder, which saved games carry along. All four answer
// false, with a report, when they fail.

// Cells, stairs and objective points. Every zone has this file from the moment its level is made. A file
// whose numbers cannot be believed changes nothing.
bool WriteZoneFile(int zone, const ZoneMap& map, const std::vector<ObjectivePoint>& points);
bool ReadZoneFile(int zone, ZoneMap& map, std::vector<ObjectivePoint>& points);

// The lights of a zone that the squad has left. The playfield must have built its block index from the zone's
// cells; what a short file lacks stays dark.
bool WriteZoneLights(int zone, const CPlayfield& playfield);
bool ReadZoneLights(int zone, CPlayfield& playfield, const ZoneShading& shading);

// Whether one could not be written since this was last asked: the disk is full, and no map is to blame.
bool TakeZoneWriteFailure();

// "Location3", "Location3Data" and so on in the temporary folder.
std::string ZoneFilePath(int zone, const char* ending = "");
constexpr const char* ZONE_CELLS = "";
constexpr const char* ZONE_LIGHTS = "Data";    // only of zones that the squad has left
constexpr const char* ZONE_OBJECTS = "Data3d"; // the same: doors and whatever works like them
bool WriteZoneParts(const std::string& path, std::initializer_list<std::span<const uint8_t>> parts);
