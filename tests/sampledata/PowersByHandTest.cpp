/*
 * Uses powers and specialities by posted keys and clicks and checks the traces they leave in
 * soldiers, creatures and sprites. The constructor starts a mission with a squad of four, gives
 * three of them a power with full energy and enters the interface. The test is one long sequence:
 * energy, the chosen level and the creature stunned by one step are needed by later ones, so steps
 * cannot simply be moved or left out. The helpers run some turns after they post, since an event
 * has its effect only as turns go by.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PowerTable.h"
#include "support/CreatureHost.h"
#include "support/Showcase.h"

#include <set>

using Platform::EventKind;

// Powers and specialities as a player uses them, by keys and clicks, in a street of the sample city.
class PowersByHandTest : public CreatureHost
{
protected:
    // The character who fills the fourth place of the squad, reached below as Soldier(3) and by
    // F4.
    static constexpr int SHAPE_TAKER = 6;

    PowersByHandTest()
    {
        g_DebugChoice.squadUnhurt = true;
        Start({.levelType = 7, .squad = {0, 1, 2, SHAPE_TAKER}}, &m_Interface);
        m_Interface.EnterLocation();
        // The place in this list is the index of the soldier. The fourth gets no power here and is
        // tested by his speciality alone.
        constexpr std::array KINDS = {POWER_CONFUSE, POWER_DISPLACE, POWER_ASSAULT};
        for (size_t soldier = 0; soldier < KINDS.size(); soldier++)
        {
            Soldier(soldier).PowerKind = KINDS[soldier];
            Soldier(soldier).PowerEnergy.fill(FULL_ENERGY);
        }
        Soldier(1).Speciality = SPECIALITY_HIDER;
        Soldier(1).Skill = Soldier(1).PowerBase = Soldier(1).MaxSkill;
        PrepareForms();
        Pass(10);
    }
    ~PowersByHandTest() override
    {
        m_Interface.LeaveLocation();
        End();
        g_DebugChoice = {};
    }

    void Pass(int turns)
    {
        while (turns-- > 0)
        {
            Platform::Sleep(50);
            m_Input.FlushKeyPresses();
            Run(1);
        }
    }
    void Strike(ScanCode key, bool withShift = false)
    {
        const auto post = [](EventKind kind, ScanCode code)
        { Platform::PostEvent({.kind = kind, .scanCode = static_cast<uint8_t>(code)}); };
        // Shift goes down before the key and up after it, so the turn in between sees both held.
        if (withShift)
            post(EventKind::KeyDown, SCAN_LEFT_SHIFT);
        post(EventKind::KeyDown, key);
        Pass(1);
        post(EventKind::KeyUp, key);
        if (withShift)
            post(EventKind::KeyUp, SCAN_LEFT_SHIFT);
        Pass(2);
    }
    void ClickOn(int sprite)
    {
        // The click goes this far above the point of the sprite, to land on the figure and not at
        // its foot.
        constexpr int BELT = 24;
        const SpriteSlot& shown = m_pSprites->Slot(sprite);
        PostClick(shown.screenX, shown.screenY - BELT);
        Pass(3);
    }
    void ChooseLevel(int level)
    {
        // Shift and B move on by one level, and round again after the last. The level is counted
        // here, once for all soldiers, and not read from the interface, so the same strike made
        // anywhere else would put m_nLevel wrong.
        for (int i = 0; i < POWER_LEVELS && m_nLevel != level; i++)
        {
            Strike(SCAN_B, true);
            m_nLevel = (m_nLevel + 1) % POWER_LEVELS;
        }
    }
    int PutFoe(int type)
    {
        const CellPoint& squad = m_pLocation->m_Deployed;
        // The type is made ready before a group of it is added.
        EXPECT_TRUE(Creatures().InitialiseMonsters(type));
        const std::vector<int> foes = AddGroup(
            {squad.x + 3, squad.y - 3, squad.z}, {.type = type, .count = 1, .behaviour = BEHAVIOUR_STAY});
        // Stunned, so that it does nothing until a test wants it to. The caller gets its index
        // among the creatures, not its sprite.
        Creatures().Stun(foes.at(0));
        Pass(5);
        return foes[0];
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
    int m_nLevel = 0;
};

TEST_F(PowersByHandTest, EachDoesWhatItsButtonSays)
{
    const auto show = [&](const char* name) { KeepPicture(std::string("power-") + name, BackBuffer()); };
    const SoldierRecord& confuser = Soldier(0);
    Strike(SCAN_F1);
    Strike(SCAN_B);
    Pass(8);
    show("sparks");
    Pass(30);
    show("shape");
    // CarrierCreature is -1 as long as a soldier has no shape about him.
    EXPECT_NE(confuser.CarrierCreature, -1);
    // The choice goes to another soldier first; otherwise the click on the shape would prove
    // nothing, as he would still be chosen.
    Strike(SCAN_F2);
    ClickOn(Creature(confuser.CarrierCreature).hSprite);
    EXPECT_TRUE(confuser.Selected) << "chosen by a click on the shape";
    Strike(SCAN_B);
    Pass(40);
    EXPECT_EQ(confuser.CarrierCreature, -1);

    ChooseLevel(1);
    Strike(SCAN_B);
    Pass(10);
    show("double");
    // The double takes the place after the four of the squad.
    ASSERT_TRUE(Soldier(4).IsInPlay());
    ClickOn(Soldier(4).hSprite);
    EXPECT_TRUE(Soldier(4).Selected);
    Strike(SCAN_B);
    Pass(5);
    EXPECT_FALSE(Soldier(4).IsInPlay()) << "its own button sends it away, too";

    Strike(SCAN_F1);
    ChooseLevel(2);
    Strike(SCAN_B);
    Pass(120);
    show("unseen");
    EXPECT_GT(SpriteOf(0).fadeLevel, 0);
    Strike(SCAN_B);
    Pass(120);

    Strike(SCAN_F2);
    Strike(SCAN_B);
    Pass(90);
    show("call");
    // One use has taken 25 from this entry. A further use before this line would break the check.
    EXPECT_EQ(Soldier(1).PowerEnergy[1], FULL_ENERGY - 25);
    Strike(SCAN_V);
    Pass(10);
    show("hiding");
    EXPECT_GT(SpriteOf(1).fadeLevel, 0);
    Strike(SCAN_V);
    Pass(10);
    EXPECT_EQ(SpriteOf(1).fadeLevel, 0);

    const int foe = PutFoe(MONSTER_FAITHFUL);
    // PutFoe leaves its creature stunned, so without this the check for the stun would pass even
    // if the power did nothing.
    Creature(foe).Stunned = 0;
    Strike(SCAN_F3);
    ChooseLevel(0);
    Strike(SCAN_B);
    ClickOn(Creature(foe).hSprite);
    Pass(60);
    show("stun");
    EXPECT_TRUE(Creature(foe).Stunned);

    Strike(SCAN_F4);
    Strike(SCAN_V);
    ClickOn(Creature(foe).hSprite);
    Pass(4);
    show("change");
    Pass(30);
    show("likeness");
    EXPECT_NE(Soldier(3).CarrierCreature, -1);
    Strike(SCAN_V);
    Pass(60);
    EXPECT_EQ(Soldier(3).CarrierCreature, -1);

    Strike(SCAN_F3);
    ChooseLevel(1);
    Strike(SCAN_B);
    Pass(60);
    show("rings");
    EXPECT_FALSE(Creature(foe).Alive) << "he still faces the one whom he has stunned";
    Pass(60);
    // Both are put at the same spot, so the storm reaches them alike and the difference in who
    // survives comes from their type.
    const int next = PutFoe(MONSTER_INITIATE), bystander = PutFoe(MONSTER_CIVILIAN);
    ChooseLevel(2);
    Strike(SCAN_B);
    Pass(58);
    show("storm");
    Pass(20);
    EXPECT_FALSE(Creature(next).Alive);
    EXPECT_TRUE(Creature(bystander).Alive);
}
