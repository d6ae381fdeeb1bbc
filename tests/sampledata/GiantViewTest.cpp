/*
 * Plays seven scenes in which the squad meets a giant, and keeps pictures of each stage from the
 * first turn to the body on the floor. A scene is found by starting missions under changing seeds
 * until the wanted creature turns up. The squad and the camera are then set beside it, and orders
 * and turns run until it falls. For the giants that can be clicked, mouse events go through the
 * real interface and the posted orders are read back. Mission and interface are shared by all
 * scenes, so each one leaves its location before the next mission starts.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "interface/MapOrders.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "support/MissionHost.h"
#include "support/PostMouse.h"
#include "support/Showcase.h"

using Platform::EventKind;

// What a player sees of the giants where they live.
class GiantViewTest : public MissionHost
{
protected:
    ~GiantViewTest() override { End(); }

    // What to start and whom to look for there. Scenes that leave out the variant look for variant
    // 0.
    struct Scene
    {
        const char* name;
        int mission;
        int levelType;
        int zone;
        int type;
        int variant = 0;
    };

    // The mission's own. Another seed draws another nest, and another look.
    const MonsterRecord* Meet(const Scene& scene)
    {
        // The seeds run 1, 178, 355 and so on up to 3364, which makes twenty tries.
        constexpr uint32_t APART = 177, LAST = 20 * APART; // neighbours draw alike
        for (uint32_t seed = 1; seed <= LAST; seed += APART)
        {
            Start({.mission = scene.mission,
                      .levelType = scene.levelType,
                      .seed = seed,
                      .hasBrood = true,
                      .zone = scene.zone},
                &m_Interface);
            // Free records are skipped, and type and variant must both fit. The pointer leads into
            // the records of the mission just started, so it must not be used after the next
            // Start.
            for (const MonsterRecord& creature : m_pLocation->m_pMonsters->m_Records)
                if (creature.InUse && creature.MonsterType == scene.type && creature.Variant == scene.variant)
                    return &creature;
        }
        // Null after twenty fruitless seeds; the caller's assertion then ends the test.
        return nullptr;
    }

    // What the player's click there would order.
    CommandType OrderAt(const ScreenPoint& at)
    {
        // Closing the frame first discards whatever was posted earlier, so that what is read below
        // comes from this click.
        m_pNetwork->m_LocalFrame.Close();
        for (const EventKind kind : {EventKind::ButtonDown, EventKind::ButtonUp})
            PostMouse(kind, at);
        m_Input.FlushKeyPresses();
        m_Interface.TakeInput();
        m_Interface.HandleMapView();
        // The order is read from the frame without running a turn, so the giant and the squad
        // stand still between the trial clicks.
        const std::vector<CommandRecord> posted = ReadFrame(m_pNetwork->m_LocalFrame.Close());
        return posted.empty() ? COMMAND_NONE : static_cast<CommandType>(posted.front().type);
    }
    // Only its picture is the giant, not the floor around it. Orders and pixels must agree.
    void ClickAround(int sprite)
    {
        constexpr int STEP = 60;
        // Needs a sprite that has been drawn, because the clicks are laid over its box on the
        // screen. A box of 300 by 240 would get five columns and four rows, twenty clicks.
        const SpriteSlot& slot = m_pSprites->Slot(sprite);
        int attacks = 0, moves = 0;
        for (int y = 0; y < slot.frameBox.height; y += STEP)
            for (int x = 0; x < slot.frameBox.width; x += STEP)
            {
                const CommandType order =
                    OrderAt({slot.screenX + slot.frameBox.x + x, slot.screenY + slot.frameBox.y + y});
                attacks += order == COMMAND_ATTACK_CREATURE;
                moves += order == COMMAND_MOVE;
            }
        // Both kinds must come up at least three times. Attacks alone would mean that the whole
        // box counts as the giant, moves alone that its picture is not hit.
        EXPECT_GT(attacks, 2);
        EXPECT_GT(moves, 2);
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(GiantViewTest, TheyRiseStrikeAndFall)
{
    constexpr Scene SCENES[] = {
        {"scythed", MISSION_LAIR, LEVEL_LAIR, 0, MONSTER_MATRIARCH, 0},
        {"hooded", MISSION_LAIR, LEVEL_LAIR, 0, MONSTER_MATRIARCH, 1},
        {"striding", MISSION_LAIR, LEVEL_LAIR, 0, MONSTER_MATRIARCH, 2},
        {"tetrarch", MISSION_HIVE, LEVEL_FIRST_HIVE, 4, MONSTER_TETRARCH},
        {"mind", MISSION_MIND, LEVEL_MIND, 2, MONSTER_MIND},
        {"maya", MISSION_MAYA, LEVEL_MAYA, 9, MONSTER_MATRIARCH},
        {"monastery", MISSION_MONASTERY, LEVEL_MONASTERY_INSIDE, 1, MONSTER_MATRIARCH},
    };
    g_DebugChoice = {.squadUnhurt = true};
    for (const Scene& scene : SCENES)
    {
        SCOPED_TRACE(scene.name);
        const MonsterRecord* const found = Meet(scene);
        ASSERT_TRUE(found);
        const MonsterRecord& giant = *found;
        m_Interface.EnterLocation();
        Run(1);
        MonsterGroup* const group = m_pLocation->m_pMonsters->FindGroup(giant.GroupId);
        ASSERT_TRUE(group);
        // The point where the group was set down serves as origin for the soldiers and for the
        // camera.
        const DeploymentPoint point = m_pLocation->m_pZoneMap->deployment.points[group->DeploymentPoint];
        CPlayerCharacter& squad = *m_pLocation->m_pSquad;
        const CellPoint before{point.x + 2, point.y + 6, point.level};
        for (int soldier = 0; soldier < 4; soldier++)
        {
            // The soldiers are placed one after another, so each search already sees the places
            // that those before took.
            const CellPoint place = CPlayerCharacter::FindNearbyStandingCell(
                before, [&](const CellPoint& cell) { return squad.IsCellClearOfSprites(cell, soldier); });
            squad.PlaceSoldierAtCell(soldier, {place.x, place.y, place.z - 1});
        }
        // Two cells from the giant's point towards the squad, which starts its search at six, so
        // that both sides are in the picture.
        m_Interface.m_Camera.LookAt(WorldToPlayfield(
            point.x * CELL_SIZE, (point.y + 2) * CELL_SIZE, point.level * LEVEL_HEIGHT + 40));
        const auto keep = [&](const char* moment)
        { KeepPicture(std::string(scene.name) + moment, BackBuffer()); };
        Run(1);
        keep("-0-pit");
        if (!group->Active)
            CMonster::ActivateGroup(*group); // some have to be woken
        Run(8);
        keep("-1-rises");
        Run(40);
        keep("-2-watches");
        const int sprite = giant.hSprite;
        EXPECT_TRUE(m_pSprites->Slot(sprite).drawn);
        Post(COMMAND_SELECT_GROUP, {0xF, 0});
        if (scene.type != MONSTER_MIND)
        {
            Run(2);
            // This target is filled in by hand and skips the mouse, so it tests the choice of the
            // order alone. ClickAround then takes the whole way from the mouse.
            MapTarget click{.isOnMap = true};
            click.object.slot = sprite;
            click.object.spriteClass = m_pSprites->Slot(sprite).spriteClass;
            EXPECT_EQ(
                PrepareOrder(click, {}).command.value_or(CommandRecord{}).type, COMMAND_ATTACK_CREATURE);
            ClickAround(sprite);
        }
        for (int turn = 0; turn < 300 && giant.InUse; turn++)
        {
            // The order is repeated at turns 0, 20, 40 and so on while the giant lives. It names
            // its target by index, which the distance from the first record gives.
            if (turn % 20 == 0 && scene.type != MONSTER_MIND)
                Post(COMMAND_ATTACK_CREATURE,
                    {15, static_cast<uint16_t>(&giant - m_pLocation->m_pMonsters->m_Records.data())});
            Run(1);
            if (turn == 100 || turn == 130 || turn == 160)
                keep(("-3-fights" + std::to_string(turn)).c_str());
        }
        // The mind was not attacked, and others may outlast 300 turns, so the fall is brought
        // about by one great hit.
        TakeHit({.slot = giant.hSprite, .damage = 20000});
        Run(10);
        keep("-4-falls");
        Run(40);
        keep("-5-lies");
        m_Interface.LeaveLocation();
    }
    g_DebugChoice = {};
}
