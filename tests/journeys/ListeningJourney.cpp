#include "journeys/HqJourney.h"

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Hits.h"
#include "network/Network.h"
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

    void SetUp() override
    {
        if (!std::getenv("SHOWCASE"))
            GTEST_SKIP();
        std::filesystem::create_directory_symlink(
            std::filesystem::path(SampleDataFolder()) / "music", m_Folder / "data" / "music");
        HqJourney::SetUp();
    }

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
        return group;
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
    g_DebugChoice.squadUnhurt = true;
    constexpr std::tuple<int, const char*, int> BROOD[] = {{MONSTER_INITIATE, "initiates", 4},
        {MONSTER_SATYR, "satyrs", 2}, {MONSTER_KINDRED, "kindred", 3}, {MONSTER_SPAWN, "spawn", 1},
        {MONSTER_TITAN, "titan", 1}};
    for (const auto& [type, name, count] : BROOD)
    {
        for (const MonsterRecord& other : g_lpMonster->m_Records)
            if (other.InUse && other.Alive)
                TakeHit({.slot = other.hSprite, .damage = 5000, .kind = 1});
        Pass(3 * SECOND);
        const SoundRecording recording(name);
        EXPECT_TRUE(PutBeforeSquad(type, count, 8)) << name;
        Pass(20 * SECOND);
    }
    g_DebugChoice = {};
}

} // namespace
