/*
 * Times turns and sight checks in a full mission on sample data, with a squad of eight and either
 * ten groups of creatures or none. A Fight builds the mission, puts the groups around the squad
 * and plays a hundred turns, all before any timing. Two rows then time further turns; the other
 * two time UpdateSquadContacts and a line for each pair of creature and soldier, with everybody
 * standing still.
 */
#include <benchmark/benchmark.h>

#include "Contents.h"
#include "DataSet.h"
#include "SampleCity.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/MissionSetUp.h"
#include "campaign/StartingKits.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "display/SpriteCache.h"
#include "display/blit/BlitterTable.h"
#include "map/Sight.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/Turn.h"
#include "mission/units/UnitGeometry.h"
#include "network/Network.h"
#include "platform/Platform.h"
#include "render/Direct3D.h"
#include "render/Sprite.h"
#include "services/Archive.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <cstdio>

// What forty cultists cost: a turn of a fight beside a turn of the same streets without them, and who sees
// whom beside a line between every two.
namespace
{

void MountSampleData()
{
    SharedCity(); // starts the platform with a folder of its own
    g_nGammaLevel = 10;
    ReadPixelFormat();
    BuildGammaTable();
    BuildColourTables();
    FillBlitterTable();
    DataSet set;
    AddAllContents(set);
    std::string error;
    if (!set.WriteTo(Platform::DataFolder(), error))
        std::fprintf(stderr, "The sample data is missing. %s\n", error.c_str());
    for (const char* archive : {"data/sprites.clt", "data/anims.clt", "data/levels.clt", "data/text.clt"})
        MountArchive(archive, "SPR");
}

class Fight
{
public:
    explicit Fight(int groups)
    {
        // A static, so the data is written and mounted once, for whichever Fight comes first.
        static const bool isMounted = (MountSampleData(), true);
        benchmark::DoNotOptimize(isMounted);
        // Comes after the mounting, because building the shared city seeds the same generator with
        // 7. Every Fight thus starts from the same numbers.
        SeedGameRand(1);
        g_lpSpriteCache = &m_Textures;
        m_3D.Initialise();
        m_pNetwork = MakeArena<CNetwork>();
        m_pGame = MakeArena<CGameState>();
        m_pGame->m_nLocationKind = UPTOWN;
        g_bMonstersEnabled = false;
        g_DebugChoice.squadUnhurt = true;
        m_pDatabase = MakeArena<CCharacterDatabase>();
        for (int member = 0; member < 8; member++)
        {
            GiveStartingKit(member);
            SendAlong(member);
        }
        m_pSprites = MakeArena<CSprite>();
        g_lpSprite = m_pSprites.get();
        m_pLevel = MakeArena<CLevel>();
        m_pLevel->LoadLevel(UPTOWN);
        m_pLocation = MakeArena<CLocation>();
        m_pLocation->SetUp();
        const CellPoint& squad = m_pLocation->m_Deployed;
        for (int i = 0; i < groups; i++)
        {
            // Two rows of five groups with the squad between them, 6 cells apart along x and 20
            // along y: group 0 stands at (-12, -10) from the squad, group 4 at (12, -10) and group
            // 9 at (12, 10).
            WorldPoint at = FloorCentre({squad.x - 12 + i % 5 * 6, squad.y - 10 + i / 5 * 20, squad.z});
            // A group that cannot be created is left out, so the fight may start with fewer
            // creatures than asked for.
            if (MonsterGroup* const group =
                    m_pLocation->m_pMonsters->CreateGroupAt({.type = MONSTER_FAITHFUL, .count = 4}, at))
                CMonster::ActivateGroup(*group);
        }
        for (int turn = 0; turn < 100; turn++)
            Step();
    }
    ~Fight()
    {
        // Globals outlive the Fight and are put back for the next one. The location goes while the
        // level, the sprites and the game it was set up with still exist.
        g_DebugChoice = {};
        g_bMonstersEnabled = true;
        m_pLocation.reset();
        g_lpSpriteCache = nullptr;
    }
    Fight(const Fight&) = delete;
    Fight& operator=(const Fight&) = delete;

    void Step()
    {
        CloseTurn(StepTurn());
        g_nTickCounter++;
    }
    void TraceEveryPair() const
    {
        // Unused records are skipped. Each line starts at the creature, whose own slot goes along
        // as the last argument.
        for (const SoldierRecord& soldier : m_pLocation->m_pSquad->Soldiers())
            for (const MonsterRecord& creature : m_pLocation->m_pMonsters->m_Records)
                if (soldier.Present && creature.InUse)
                    benchmark::DoNotOptimize(TraceLine(*g_lpZoneMap, EyeOf(creature.hSprite, creature.Stance),
                        EyeOf(soldier.hSprite, soldier.Stance), creature.hSprite));
    }

private:
    static constexpr int UPTOWN = 5;

    CSpriteCache m_Textures;
    CDirect3D m_3D;
    ArenaPtr<CNetwork> m_pNetwork;
    ArenaPtr<CGameState> m_pGame;
    ArenaPtr<CCharacterDatabase> m_pDatabase;
    ArenaPtr<CSprite> m_pSprites;
    ArenaPtr<CLevel> m_pLevel;
    ArenaPtr<CLocation> m_pLocation;
};

// Ten groups of four make the forty.
constexpr int FORTY = 10; // groups

void TurnOfFight(benchmark::State& state)
{
    Fight fight(FORTY);
    for (auto _ : state)
        fight.Step();
}
void TurnWithoutFight(benchmark::State& state)
{
    Fight fight(0);
    for (auto _ : state)
        fight.Step();
}
void FindWhoSeesWhom(benchmark::State& state)
{
    const Fight fight(FORTY);
    for (auto _ : state)
        g_lpMonster->UpdateSquadContacts();
}
void TraceAll(benchmark::State& state)
{
    const Fight fight(FORTY);
    for (auto _ : state)
        fight.TraceEveryPair();
}

// Fights end: a fixed number of turns, half a minute of them.
BENCHMARK(TurnOfFight)->Name("Turn with forty cultists/ours")->Iterations(600);
BENCHMARK(TurnWithoutFight)->Name("Turn with forty cultists/without them")->Iterations(600);
BENCHMARK(FindWhoSeesWhom)->Name("Who sees the squad/ours")->Iterations(600);
BENCHMARK(TraceAll)->Name("Who sees the squad/every pair")->Iterations(600);

} // namespace
