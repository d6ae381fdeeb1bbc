#pragma once

#include "campaign/Campaign.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/Kits.h"
#include "campaign/MissionSetUp.h"
#include "campaign/StartingKits.h"
#include "display/SpriteCache.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "network/Network.h"
#include "render/Direct3D.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "support/DisplayFixture.h"
#include "support/SmallMap.h"

#include <functional>
#include <initializer_list>
#include <string_view>
#include <vector>

using MapRows = std::vector<std::string_view>;

struct MissionChoice
{
    int mission = 0;
    int levelType = 0;
    uint32_t seed = 1;                   // of maps and places
    std::vector<int> squad{0, 1, 2, 3};  // members of the roster
    std::vector<Commander> commanders{}; // of the squad; where it is shorter, the player of this machine
    int hour = 12;                       // of the day
    int stage = 0;                       // of the campaign
    bool isFirst = false;                // of the campaign
    bool hasBrood = false;               // the mission's own; most tests put their own creatures there
    bool hasFinds = false;               // in bins and lockers
    int zone = 0;                        // to which the squad has come already
    const CityMission* job = nullptr;    // set up as a campaign does it; g_lpCampaign must be there
};

// A mission without menus, panels, sound or window, on the game's own objects. A test starts one, posts
// commands and lets turns pass; a second Start begins anew, so that a test can compare two runs.
class MissionHost : public DisplayFixture
{
protected:
    // Without the sample data nobody comes along, which does for the rules of places and clocks.
    explicit MissionHost(bool withSampleData = true)
    {
        g_lpSpriteCache = &m_Textures;
        if (withSampleData)
        {
            MountSampleData();
            EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
            m_3D.Initialise();
        }
    }
    ~MissionHost() override
    {
        End();
        g_bMonstersEnabled = true;
        g_lpSpriteCache = nullptr;
    }

    // A real mission in a real place.
    void Start(const MissionChoice& choice, TurnView* view = nullptr)
    {
        Prepare(choice);
        ASSERT_TRUE(m_pLevel->LoadLevel(choice.levelType));
        Enter(view);
        if (choice.zone != 0)
            GoAheadTo(choice.zone);
    }
    // On a small map drawn with letters (see SmallMap), where the squad enters at 'E'.
    void StartOnMap(const MapRows& rows, const MissionChoice& choice = {}, TurnView* view = nullptr)
    {
        StartOnZones({rows}, choice, view);
    }
    // Behind the first exit of each zone lies the next one.
    void StartOnZones(
        const std::vector<MapRows>& zones, const MissionChoice& choice = {}, TurnView* view = nullptr)
    {
        Prepare(choice);
        m_pLevel->m_nLevelType = choice.levelType;
        m_pLevel->m_Zones.resize(zones.size());
        for (size_t zone = 0; zone < zones.size(); zone++)
        {
            m_pLevel->m_Zones[zone].links[0] = static_cast<int32_t>((zone + 1) % zones.size());
            SmallMap map(zones[zone]);
            if (m_Furnish)
                m_Furnish(map);
            map.Prepare('E');
            ASSERT_TRUE(WriteZoneFile(static_cast<int>(zone), map.map, {}));
        }
        Enter(view);
    }
    // Where the last mission has led the squad, with all that it has left.
    void GoOnToNextPlace(TurnView* view = nullptr)
    {
        m_pLocation.reset();
        m_pLevel.reset();
        m_pSprites.reset();
        m_pSprites = MakeArena<CSprite>();
        g_lpSprite = m_pSprites.get();
        m_pLevel = MakeArena<CLevel>();
        ASSERT_TRUE(m_pLevel->LoadLevel(m_pGame->m_nLocationKind));
        Enter(view);
    }
    // The squad takes that exit and stands at that kind of point.
    bool ChangeZone(int link, int kind)
    {
        m_pLocation->m_nExitTaken = kind;
        return m_pLocation->MoveToZone(link);
    }
    // As if the squad had come there from zone to zone.
    void GoAheadTo(int zone) const
    {
        m_pLevel->Zone().links[0] = zone;
        for (SoldierRecord& soldier : m_pLocation->m_pSquad->Soldiers())
        {
            soldier.SavedPosX = 0; // walked out of the zone
            soldier.ZoneAtCreation = zone;
        }
        int way = -1;
        for (const ZoneRecord& from : m_pLevel->m_Zones)
            for (int link = 0; link < ZONE_LINKS && way == -1; link++)
                if (&from != &m_pLevel->Zone() && from.links[link] == zone)
                    way = from.exitCodes[link];
        ASSERT_TRUE(m_pLocation->SaveZone());
        ASSERT_TRUE(m_pLocation->LoadZone(0, way));
    }
    void End()
    {
        m_pLocation.reset();
        m_pLevel.reset();
        m_pSprites.reset();
        m_pDatabase.reset();
        m_pGame.reset();
    }

    // As if given in the turn that comes next: it runs in the one after.
    void Post(CommandType type, std::initializer_list<uint16_t> operands = {})
    {
        m_pNetwork->PostCommand(type, operands);
    }
    // Stops early when the mission does. Keeps the hashes and the closed frame of every turn.
    TickResult Run(int turns)
    {
        TickResult result = TICK_GOES_ON;
        for (int i = 0; i < turns && result == TICK_GOES_ON; i++)
            result = RunTurn();
        return result;
    }
    // Plays what another run recorded in place of this run's own commands.
    TickResult Run(const std::vector<CommandFrame>& frames)
    {
        TickResult result = TICK_GOES_ON;
        for (const CommandFrame& frame : frames)
        {
            m_pNetwork->ReplaceFrame(frame);
            if (result = RunTurn(); result != TICK_GOES_ON)
                break;
        }
        return result;
    }

    std::function<void(SmallMap&)> m_Furnish; // adds to the small maps what letters can't draw

    std::function<void(CGameState&)> m_Agree; // on the rules of a team game

    std::vector<TurnHashes> m_Hashes;
    std::vector<CommandFrame> m_Frames;

    CSpriteCache m_Textures;
    CDirect3D m_3D;
    ArenaPtr<CNetwork> m_pNetwork;
    ArenaPtr<CGameState> m_pGame;
    ArenaPtr<CCharacterDatabase> m_pDatabase;
    ArenaPtr<CSprite> m_pSprites;
    ArenaPtr<CLevel> m_pLevel;
    ArenaPtr<CLocation> m_pLocation;

private:
    void Prepare(const MissionChoice& choice)
    {
        End();
        m_Hashes.clear();
        m_Frames.clear();
        SeedGameRand(choice.seed);
        SeedCosmeticRand(choice.seed);
        if (!m_pNetwork)
            m_pNetwork = MakeArena<CNetwork>(); // it outlives missions
        m_pGame = MakeArena<CGameState>();
        m_pGame->m_nMission = choice.mission;
        m_pGame->m_nLocationKind = choice.levelType;
        m_pGame->m_nStrategicClock = choice.hour * HOUR;
        m_pGame->m_nCampaignStage = choice.stage;
        m_pGame->m_nMissionCount = !choice.isFirst;
        g_bMonstersEnabled = choice.hasBrood || g_DebugChoice.creatures;
        m_pDatabase =
            MakeArena<CCharacterDatabase>(IsTeamGame(choice.mission) ? GAME_TYPE_ARENA : GAME_SINGLE);
        for (size_t i = 0; i < choice.squad.size(); i++)
        {
            GiveStartingKit(choice.squad[i]);
            if (!choice.job)
                SendAlong(choice.squad[i], i < choice.commanders.size() ? choice.commanders[i] : Commander());
        }
        if (choice.job)
            SetUpJob(choice);
        else if (choice.hasFinds)
            PickLevelItems();
        if (m_Agree)
            m_Agree(*m_pGame);
        m_pSprites = MakeArena<CSprite>();
        g_lpSprite = m_pSprites.get();
        m_pLevel = MakeArena<CLevel>();
    }
    void SetUpJob(const MissionChoice& choice) const
    {
        RosterAssignment squad;
        for (const int member : choice.squad)
            squad.m_State.at(member) = RosterAssignment::TAKEN;
        g_lpCampaign->m_nStage = choice.stage;
        g_lpCampaign->m_Missions.front() = *choice.job;
        SetUpMission(0, squad);
        ClearMissionOutcome();
    }
    void Enter(TurnView* view)
    {
        m_pLocation = MakeArena<CLocation>(view);
        ASSERT_TRUE(m_pLocation->SetUp());
        m_pNetwork->ResetReplayClock();
    }
    TickResult RunTurn()
    {
        m_Frames.push_back(m_pNetwork->GetFrame());
        const TickResult result = StepTurn();
        m_Hashes.push_back(HashTurn());
        CloseTurn(result);
        g_nTickCounter++;
        return result;
    }
};
