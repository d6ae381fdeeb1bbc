#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "mission/creatures/Civilian.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/CreatureHost.h"
#include "support/Showcase.h"

#include <set>

// What a player sees of the people when cultists come down the street.
class StreetLifeTest : public CreatureHost
{
protected:
    ~StreetLifeTest() override { End(); }

    void KeepPictureOf(int sprite, const std::string& name)
    {
        const ScreenPoint middle = WorldToPlayfield(g_lpSprite->GetPosition(sprite));
        m_Interface.m_Camera.m_fViewX = static_cast<float>(middle.x - 320);
        m_Interface.m_Camera.m_fViewY = static_cast<float>(middle.y - 240);
        Run(1);
        KeepPicture(name, BackBuffer());
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(StreetLifeTest, ACrowdRunsAndCowers)
{
    constexpr int CROWD = 14;
    Start({.mission = 0, .levelType = 5, .hour = 19}, &m_Interface);
    m_Interface.EnterLocation();
    Run(5);
    const CellPoint squad = Squad().Cell(0);
    std::vector<int> crowd;
    for (int i = 0; i < CROWD; i++)
        crowd.push_back(AddCivilian({squad.x + 1, squad.y - 1, squad.z}, CIVILIAN_UNARMED));
    Run(20);
    KeepPictureOf(Soldier().hSprite, "people");
    // From both ends, whichever way the street runs.
    for (const auto& [dx, dy] : {std::pair{0, -12}, {0, 12}, {-12, 0}, {12, 0}})
        AddCultists({squad.x + dx, squad.y + dy, squad.z}, 2);

    std::set<int> hidden;
    size_t most = 0;
    for (int turn = 0; turn < 600; turn++)
    {
        Run(1);
        for (SoldierRecord& soldier : Squad().Soldiers())
            soldier.Health = soldier.MaxHealth; // they only watch
        std::vector<int> hiding;
        for (const int person : crowd)
            if (Creature(person).InUse && Creature(person).CurrentAction == CIVILIAN_HIDES)
                hiding.push_back(person);
        hidden.insert(hiding.begin(), hiding.end());
        if (!hiding.empty() && hiding.size() >= most)
        {
            most = hiding.size();
            KeepPictureOf(Creature(hiding.front()).hSprite, "people-cower");
        }
    }
    EXPECT_GE(hidden.size(), 3u);
    KeepPictureOf(Soldier().hSprite, "fight-in-the-street");
    m_Interface.LeaveLocation();
}
