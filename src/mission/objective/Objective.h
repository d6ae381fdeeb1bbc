#pragma once

#include "mission/objective/ObjectLooks.h"
#include "mission/objective/PlacedDevices.h"
#include "mission/objective/Targets.h"
#include "mission/objective/TeamBattle.h"
#include "mission/objective/Worms.h"
#include "mission/turn/MissionEvents.h"
#include "services/StateHash.h"

#include <cstdint>

// What a mission is about: its rules, and what wins or loses it. What it needs to remember is in
// CLocation::m_Progress; its objects have files of their own beside this one.
class CObjective
{
public:
    virtual ~CObjective() = default;

    // True when a rule has taken care of the event, so that the caller leaves out what it usually does.
    virtual bool OnMissionEvent(int sprite, MissionEvent event, int extra);

    void DeployMissionObjects();
    void CheckMissionRules(); // those that wait for no event
    void Update();
    void Hash(StateHash& hash) const;

    ObjectLooks m_Looks;
    Targets m_Targets;
    Worms m_Worms;
    PlacedDevices m_Devices;
    TeamBattle m_Teams; // players against each other
};

extern CObjective* g_lpObjective;
