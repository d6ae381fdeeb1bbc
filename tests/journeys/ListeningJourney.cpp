/*
 * Brings the game to a chosen place and lets it run while a SoundRecording object is alive, so
 * braces and the ends of tests decide which passes fall within a recording. Places are reached
 * from the headquarters or through Enter, which fills g_DebugChoice and goes through one fixed
 * briefing. GoTo adds silence to that, and StandNear then brings the first soldier and the picture
 * to the thing to be heard. Lengths are multiples of SECOND. Without SHOWCASE in the environment
 * every test is skipped.
 */
#include "journeys/HqJourney.h"

#include "campaign/LevelType.h"
#include "devices/SoundEffects.h"
#include "map/ZoneMap.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Hits.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "support/SoundRecording.h"

#include <cstdlib>

namespace
{

// Takes along what a player hears, for whoever wants to listen: the headquarters, a briefing, a street, a
// fight, and each kind of the brood alone.
class ListeningJourney : public HqJourney
{
protected:
    static constexpr int SECOND = 20; // in passes

    // Runs after failed tests too, so the next test in the process does not inherit the global
    // switches that Enter changes.
    ~ListeningJourney() override
    {
        g_bMonstersEnabled = true;
        g_DebugChoice = {};
    }

    void SetUp() override
    {
        if (!std::getenv("SHOWCASE"))
            GTEST_SKIP();
        LinkMusic();
        HqJourney::SetUp();
    }

    // The cell lies one step aside and distance cells towards smaller y: for a soldier at (40, 60)
    // a distance of 8 gives (41, 52). The answer is null when the kind cannot be initialised or no
    // group comes about.
    static MonsterGroup* PutBeforeSquad(int type, int count, int distance)
    {
        const CellPoint squad = g_lpPlayerCharacter->Cell(0);
        if (!g_lpMonster->InitialiseMonsters(type))
            return nullptr;
        MonsterGroup* const group =
            g_lpMonster->CreateGroupAt({.type = type, .count = count, .behaviour = BEHAVIOUR_STAY},
                CellCorner({squad.x + 1, squad.y - distance, squad.z}));
        if (group)
            CMonster::ActivateGroup(*group);
        g_lpLocation->m_lpView->ShowUnit(0);
        return group;
    }
    // The first soldier doesn't stand still, since some hunt only what moves.
    void Fight(int seconds)
    {
        // Read once, so that the orders swing between this cell and its neighbour: seconds 0, 2, 4
        // and 6 give x offsets 0, 1, 0 and 1. Read anew each time, he would drift away.
        const CellPoint at = g_lpPlayerCharacter->Cell(0);
        for (int second = 0; second < seconds; second += 2)
        {
            const auto x = static_cast<uint16_t>(at.x + second / 2 % 2);
            // Orders and placements take a level one below what Cell answers, hence the z - 1 here
            // and in PlaceSoldierAtCell.
            g_lpNetwork->PostCommand(
                COMMAND_MOVE, {1, x, static_cast<uint16_t>(at.y), static_cast<uint16_t>(at.z - 1)});
            Pass(2 * SECOND);
        }
    }

    void Enter(int levelType, int zone)
    {
        // Set before the briefing, so that the mission begins without enemies. Groups from
        // PutBeforeSquad still come, as AFight expects.
        g_bMonstersEnabled = false;
        g_DebugChoice = {.mission = true,
            .locationKind = levelType,
            .map = zone,
            .missionNumber = MISSION_CULTISTS,
            .squadUnhurt = true};
        OpenBriefing(MISSION_CULTISTS, levelType);
        Strike(SCAN_RETURN);
        ASSERT_TRUE(WaitFor(STATE_MISSION));
    }
    // Without music, birds and enemies, so that one hears what happens there.
    void GoTo(int levelType, int zone = 0)
    {
        // Gone before Enter, so that the mission finds no music there. If this is a link, remove
        // takes away the link and not its target; a folder with something in it would make it
        // throw.
        std::filesystem::remove(m_Folder / "data" / "music");
        Enter(levelType, zone);
        g_pSoundEffects->SetAmbientList(nullptr);
        Pass(2 * SECOND);
    }
    // The first soldier stands near the cell and is in the middle of the picture.
    static void StandNear(const CellPoint& cell)
    {
        // Only x and y of the cell count, so callers may pass 0 for z; the level is the one where
        // the squad was set down. The search begins three cells off both ways, not on the thing
        // itself.
        const auto spot =
            FindClearSpot(*g_lpZoneMap, {cell.x + 3, cell.y + 3, g_lpLocation->m_Deployed.z}, 20, 1);
        ASSERT_TRUE(spot);
        g_lpPlayerCharacter->PlaceSoldierAtCell(0, {spot->x, spot->y, spot->z - 1});
        g_lpLocation->m_lpView->ShowUnit(0);
    }
    void OpenFirstDoor(const char* name)
    {
        // Needs a place with at least one door. Three seconds before and after each of the two
        // movements make 12 seconds, or 240 passes.
        const DoorRecord& door = g_lpDoors->m_Records.front();
        StandNear({CellOf(door.at.x), CellOf(door.at.y), 0});
        const SoundRecording recording(name);
        for (const bool opens : {true, false})
        {
            Pass(3 * SECOND);
            g_lpDoors->SetOpen(door.id, opens);
            Pass(3 * SECOND);
        }
    }
};

TEST_F(ListeningJourney, FromTheHeadquartersIntoAFight)
{
    {
        const SoundRecording recording("headquarters");
        Pass(20 * SECOND);
        for (const HqAction page : {HqAction::ShowEquipment, HqAction::ShowFiles, HqAction::ShowMap})
        {
            ClickOn(PlaceOf(page));
            Pass(10 * SECOND);
        }
    }
    {
        const SoundRecording recording("briefing");
        OpenBriefing();
        Pass(15 * SECOND);
    }
    Strike(SCAN_RETURN);
    for (int pass = 0; pass < 300 && g_nGameState != STATE_MISSION; pass++)
        Pass();
    ASSERT_EQ(g_nGameState, STATE_MISSION);
    // Kept now because fights move the soldiers; each kind of the brood later meets them at these
    // same cells.
    std::array<CellPoint, 4> start;
    for (int soldier = 0; soldier < 4; soldier++)
        start[soldier] = g_lpPlayerCharacter->Cell(soldier);
    {
        const SoundRecording recording("street");
        Pass(60 * SECOND);
    }
    {
        const SoundRecording recording("fight");
        g_lpNetwork->PostCommand(COMMAND_SELECT_GROUP, {0xF00, 0}); // they fight on their own
        PutBeforeSquad(MONSTER_FAITHFUL, 5, 5);
        PutBeforeSquad(MONSTER_FAITHFUL, 5, 9);
        Pass(40 * SECOND);
    }
    // Not set before the first fight, where soldiers may be hurt, but the five that follow must
    // not wear the squad down.
    g_DebugChoice.squadUnhurt = true;
    constexpr std::tuple<int, const char*, int> BROOD[] = {{MONSTER_INITIATE, "initiates", 4},
        {MONSTER_SATYR, "satyrs", 2}, {MONSTER_KINDRED, "kindred", 3}, {MONSTER_SPAWN, "spawn", 1},
        {MONSTER_TITAN, "titan", 1}};
    for (const auto& [type, name, count] : BROOD)
    {
        // Whatever survived the fight before is killed, or it would be heard among the next kind.
        for (const MonsterRecord& other : g_lpMonster->m_Records)
            if (other.InUse && other.Alive)
                TakeHit({.slot = other.hSprite, .damage = 5000, .kind = DAMAGE_TEARING});
        for (int soldier = 0; soldier < 4; soldier++)
            g_lpPlayerCharacter->PlaceSoldierAtCell(
                soldier, {start[soldier].x, start[soldier].y, start[soldier].z - 1});
        // These three seconds keep the deaths just dealt out of the recording that opens next.
        Pass(3 * SECOND);
        const SoundRecording recording(name);
        EXPECT_TRUE(PutBeforeSquad(type, count, 8)) << name;
        Fight(20);
    }
    g_DebugChoice = {};
}

class ListeningToPlaces : public ListeningJourney, public testing::WithParamInterface<int>
{
};
TEST_P(ListeningToPlaces, AFight)
{
    // Enter and not GoTo, so the music and ambient sounds of the place stay. Ten seconds of them
    // come before the fight.
    Enter(GetParam(), 0);
    const SoundRecording recording("place-" + std::to_string(GetParam()));
    Pass(10 * SECOND);
    g_lpNetwork->PostCommand(COMMAND_SELECT_GROUP, {0xF00, 0});
    EXPECT_TRUE(PutBeforeSquad(MONSTER_FAITHFUL, 4, 4));
    EXPECT_TRUE(PutBeforeSquad(MONSTER_INITIATE, 2, 6));
    Pass(20 * SECOND);
}
INSTANTIATE_TEST_SUITE_P(Listening, ListeningToPlaces,
    testing::Values(LEVEL_SUBMARINE_BASE, LEVEL_SOUTH_ICE, LEVEL_HQ, LEVEL_FCP, LEVEL_LAB,
        LEVEL_UPTOWN_COMMERCIAL, LEVEL_SLUM_RESIDENTIAL, LEVEL_STEELWORKS, LEVEL_DOCKS, LEVEL_MONASTERY,
        LEVEL_MONASTERY_INSIDE, LEVEL_SEWERS, LEVEL_MAYA, LEVEL_LAIR, LEVEL_FIRST_HIVE, LEVEL_MIND,
        LEVEL_UFO_MAYA));

TEST_F(ListeningJourney, WhatBurstsInStreets)
{
    GoTo(LEVEL_MIDTOWN_RESIDENTIAL);
    CCar& car = *g_lpCars->m_Cars.front();
    StandNear(car.Middle());
    {
        const SoundRecording recording("car");
        Pass(3 * SECOND);
        car.Destroy();
        Pass(37 * SECOND);
    }
    int hydrant = 0;
    // Finds the first slot in use that holds a hydrant. Without one the count ends at
    // SPRITE_SLOTS, and the assertion stops the test before that number is used as a slot.
    while (hydrant < SPRITE_SLOTS &&
           !(g_lpSprite->Slot(hydrant).inUse && g_lpSprite->Slot(hydrant).spriteClass == EVENT_CLASS_HYDRANT))
        hydrant++;
    ASSERT_LT(hydrant, SPRITE_SLOTS);
    StandNear(g_lpSprite->GetCell(hydrant));
    {
        const SoundRecording recording("hydrant");
        Pass(3 * SECOND);
        TakeHit({.slot = hydrant, .damage = 100, .kind = DAMAGE_TEARING});
        Pass(22 * SECOND);
    }
}

TEST_F(ListeningJourney, AGateOfTheWorks)
{
    GoTo(LEVEL_STEELWORKS);
    OpenFirstDoor("gate");
}

TEST_F(ListeningJourney, ADoorOfALaboratory)
{
    GoTo(LEVEL_LAB);
    OpenFirstDoor("laboratory");
}

TEST_F(ListeningJourney, ATurret)
{
    GoTo(LEVEL_SUBMARINE_BASE);
    const auto turret = std::ranges::find(g_lpDoors->m_Records, TURRET, &DoorRecord::kind);
    ASSERT_NE(turret, g_lpDoors->m_Records.end());
    StandNear({CellOf(turret->at.x), CellOf(turret->at.y), 0});
    const SoundRecording recording("turret");
    Pass(20 * SECOND);
}

TEST_F(ListeningJourney, ALift)
{
    constexpr int REACTOR = 5;
    GoTo(LEVEL_SUBMARINE_BASE, REACTOR);
    const auto lift = std::ranges::find(g_lpDoors->m_Records, BASE_LIFT, &DoorRecord::kind);
    ASSERT_NE(lift, g_lpDoors->m_Records.end());
    StandNear({CellOf(lift->at.x), CellOf(lift->at.y), 0});
    const SoundRecording recording("lift");
    Pass(3 * SECOND);
    // The state is set first, then the opening. The 12 seconds, or 240 passes, must be enough for
    // the whole movement, since the last check wants the lift idle again.
    g_lpDoors->SetState(lift->id, LIFT_RISING);
    g_lpDoors->SetOpen(lift->id, true);
    Pass(12 * SECOND);
    EXPECT_TRUE(g_lpDoors->IsIdle(lift->id));
}

} // namespace
