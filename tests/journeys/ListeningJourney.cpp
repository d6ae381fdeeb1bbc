#include "journeys/HqJourney.h"

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "support/SoundRecording.h"

#include <cstdlib>

namespace
{

// Takes along what a player hears, for whoever wants to listen: the headquarters, a briefing, a street and a
// fight.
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
        const CellPoint squad = g_lpPlayerCharacter->Cell(0);
        for (const int distance : {5, 9})
            if (MonsterGroup* const group = g_lpMonster->CreateGroupAt(
                    {.type = MONSTER_FAITHFUL, .count = 5, .behaviour = BEHAVIOUR_STAY},
                    {static_cast<float>((squad.x + 1) * CELL_SIZE),
                        static_cast<float>((squad.y - distance) * CELL_SIZE),
                        static_cast<float>(squad.z * LEVEL_HEIGHT)}))
                CMonster::ActivateGroup(*group);
        Pass(40 * SECOND);
    }
}

} // namespace
