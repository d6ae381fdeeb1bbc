/*
 * Runs short byte scripts on sprites and checks the frames shown, the fields changed and the calls
 * made to the game. Bytes below 128 stand for frames, those above are commands that may take
 * operands. A test makes a sprite, hands it a script with StartScript or StartAnimationScript, and
 * then each RunFrameScript plays one step. m_Game records the calls as text, and its onEvent lets
 * a test change sprites in the middle of a step.
 */
#include "SpriteFixture.h"

#include "network/Network.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "support/NoUnits.h"

#include <gmock/gmock.h>
#include <random>

using testing::ElementsAreArray;

namespace
{
using Script = std::vector<uint8_t>;

class FrameScripts : public SpriteFixture
{
protected:
    // What the sprite shows after each step until the script has ended.
    std::vector<int> Show(const Script& script, int steps = 2000)
    {
        const int slot = MakeFlat();
        m_Sprites.StartScript(slot, script, m_Table);
        std::vector<int> shown;
        // The limit on steps ends the test even if a script would loop for ever.
        while (steps-- > 0 && !m_Sprites.IsScriptFinished(slot))
        {
            m_Sprites.RunFrameScript(slot);
            shown.push_back(m_Sprites.Slot(slot).frameNumber);
        }
        m_Sprites.RemoveSprite(slot);
        return shown;
    }
};
} // namespace

TEST_F(FrameScripts, ShowTheirFramesStepByStep)
{
    // With {128, 2, 5, 6, 146} the delay of 2 keeps frame 5 for three steps. An end directly
    // behind a frame falls into that frame's own step, so 6 appears once. Any other ending takes a
    // further step that still shows the old frame, which is why {5, 200, 6, 146} gives 5, 5.
    const struct
    {
        const char* what;
        Script script;
        std::vector<int> shown;
    } cases[] = {
        {"a frame stays for the delay and one step", {128, 2, 5, 6, 146}, {5, 5, 5, 6}},
        {"a wait holds the frame", {5, 129, 2, 6, 146}, {5, 5, 5, 5, 6}},
        {"a wait of nothing takes the delay", {128, 1, 5, 129, 0, 6, 146}, {5, 5, 5, 5, 6}},
        {"a counted loop", {139, 7, 132, 139, 3, 146}, {7, 7, 7, 7}},
        {"loops within loops", {139, 1, 140, 2, 132, 140, 2, 132, 139, 2, 3, 146}, {1, 2, 2, 1, 2, 2, 3}},
        {"a random loop of one length", {141, 4, 133, 141, 1, 1, 5, 146}, {4, 4, 5}},
        {"the later of two equal labels", {130, 139, 139, 1, 139, 2, 146}, {2}},
        {"the frame named for 126", {167, 3, 126, 146}, {3}},
        {"nothing named for 126", {167, 127, 126, 146}, {127}},
        {"the last frame for those past it, nothing for 127", {100, 127, 146}, {100, 127}},
        {"any byte above the commands ends", {5, 200, 6, 146}, {5, 5}},
        {"running out ends", {5, 6}, {5, 6}},
        {"a missing operand ends", {5, 132, 139}, {5, 5}},
        {"a jump to a missing label ends", {5, 131, 140, 6, 146}, {5, 5}},
        {"a loop without a frame ends", {5, 139, 130, 139, 146}, {5, 5}},
        {"an unknown event does nothing", {135, 99, 5, 146}, {5}},
        {"an empty script ends", {}, {0}},
    };
    for (const auto& test : cases)
        EXPECT_THAT(Show(test.script), ElementsAreArray(test.shown)) << test.what;

    // The operand of 132 counts the passes. In the table, 3 passes and the step that finds the end
    // make four 7s; here 256 passes and that step make 257.
    EXPECT_EQ(Show({139, 7, 132, 139, 0, 146}).size(), 257u) << "a count of 0 is 256";
}

TEST_F(FrameScripts, ChangeTheirSprite)
{
    const int slot = MakeModel({}, 5);
    // Appends a frame and the end, so one step carries out all commands before that frame. The
    // sprite stays the same from call to call, so each result builds on the one before.
    const auto run = [&](Script script)
    {
        script.insert(script.end(), {1, 146});
        m_Sprites.StartScript(slot, script, {});
        m_Sprites.RunFrameScript(slot);
        return m_Sprites.Slot(slot);
    };
    const SpriteSlot turned = run({153, 10, 50});
    // The operands are whole degrees and hundredths: 5 - 10.50 = -5.5, which wraps to 354.5. The
    // opposite turn below leads back to 5.
    EXPECT_FLOAT_EQ(turned.heading, 354.5f);
    EXPECT_FLOAT_EQ(turned.pitch, 0);
    EXPECT_FLOAT_EQ(run({164, 10, 50}).heading, 5);
    EXPECT_FLOAT_EQ(run({163, 7, 25}).pitch, -7.25f);
    // After 169 the two turns that follow must change nothing, so the pitch of the previous run
    // remains.
    EXPECT_FLOAT_EQ(run({169, 154, 9, 0, 153, 90, 0}).pitch, -7.25f) << "locked";

    EXPECT_EQ(run({161, 4, 0}).lightSize, 4);
    // With 0 as the second operand, the first was the size. Here both are kept as frame and value,
    // and the size becomes 1.
    const SpriteSlot small = run({161, 6, 9});
    EXPECT_EQ(small.lightSize, 1);
    EXPECT_EQ(small.lightFrame, 6);
    EXPECT_EQ(small.lightValue, 9);

    m_Sprites.SetVisible(slot, 0);
    EXPECT_FALSE(run({148}).hidden);
    EXPECT_EQ(run({171, 3}).fadeLevel, 3);
}

TEST_F(FrameScripts, DrawTheSameWaitsEverywhereAndLeaveTheSequenceAlone)
{
    const int slot = MakeFlat();
    const Script script{172, 40, 149, 50, 1, 146};
    // Returns the delay the script drew on the given turn. It also checks that the script took
    // nothing from the game's random sequence: the next number must still be the first one after
    // the seed.
    const auto runOnTurn = [&](uint32_t turn, uint32_t seed)
    {
        SeedGameRand(seed);
        g_nTickCounter = turn;
        m_Sprites.StartScript(slot, script, m_Table);
        m_Sprites.RunFrameScript(slot);
        const int next = GameRand();
        SeedGameRand(seed);
        EXPECT_EQ(next, GameRand());
        return m_Sprites.Slot(slot).script.delay;
    };
    // Machines may stand at different points of their sequence, so the wait must depend on the
    // turn and not on the seed.
    EXPECT_EQ(runOnTurn(77, 1), runOnTurn(77, 2));
    std::vector<int> waits;
    for (uint32_t turn = 0; turn < 20; turn++)
        waits.push_back(runOnTurn(turn, 1));
    EXPECT_THAT(waits, testing::Not(testing::Each(waits[0])));
    EXPECT_NE(m_Sprites.Slot(slot).jitterX, 0);
    // The counter is global and would carry over into other tests.
    g_nTickCounter = 0;
}

TEST_F(FrameScripts, AskTheGame)
{
    const int slot = MakeFlat();
    // The four 9s are skipped when event 17 goes off, so frame 5 is the first to be shown.
    const Script script{155, 160, 157, 165, 173, 150, 135, 10, 135, 17, 9, 9, 9, 9, 5, 146};
    m_Sprites.StartScript(slot, script, m_Table);
    m_Sprites.RunFrameScript(slot);
    EXPECT_EQ(m_Game.calls, "stance 0 0; stance 0 2; event 0 102; event 0 103; event 0 104; event 0 101; "
                            "event 0 10; event 0 17; ");
    EXPECT_EQ(m_Sprites.Slot(slot).frameNumber, 5) << "a trap that went off skips what stands behind it";

    m_Game.calls.clear();
    const int local = MakeFlat({.pool = POOL_LOCAL, .clickable = true});
    m_Sprites.StartScript(local, script, m_Table);
    m_Sprites.RunFrameScript(local);
    EXPECT_EQ(m_Game.calls, "") << "sprites of one machine have no say";
    // The game hears nothing of a local sprite, but the commands still change the sprite itself.
    EXPECT_FALSE(m_Sprites.Slot(local).clickable);
}

TEST_F(FrameScripts, SkipWhatTheyHoldForAnEmptyPlace)
{
    NoUnits host;
    ZoneMap map(host);
    // The global points at a local map, so it has to be cleared before this test returns.
    g_lpZoneMap = &map;
    const int trap = MakeFlat();
    const int beside = MakeFlat({.position = {0, 0, 64}});
    const int upon = MakeFlat({.position = {0, 0, 48}});
    map.occupancy.Enter(11, 9, 1, {.slot = static_cast<uint16_t>(beside)});
    map.occupancy.Enter(20, 20, 1, {.slot = static_cast<uint16_t>(upon)});

    // If something stands beside the trap, the three bytes 128, 0 and 1 are skipped and frame 2
    // appears, otherwise frame 1. The script below shows 2 either way, so there only the recorded
    // calls tell the difference.
    const Script nextTo{135, 2, 128, 0, 1, 2, 146};
    const Script below{135, 16, 128, 0, 128, 0, 2, 146};
    const struct
    {
        const Script& script;
        CellPoint cell;
        int frame;
        const char* calls;
    } cases[] = {
        {nextTo, {10, 10, 3}, 2, "event 0 1; "},
        {nextTo, {10, 10, 4}, 1, ""},
        {nextTo, {13, 10, 3}, 1, ""},
        {nextTo, {-1, -1, -1}, 1, ""},
        {below, {20, 20, 3}, 2, "event 2 100; "},
        {below, {20, 20, 2}, 2, ""},
        {below, {129, 0, 0}, 2, ""},
    };
    for (const auto& test : cases)
    {
        m_Game.calls.clear();
        // Some of these cells lie outside the map or at its edge; looking around them must find
        // nothing.
        m_Sprites.SetCell(trap, test.cell.x, test.cell.y, test.cell.z);
        m_Sprites.StartScript(trap, test.script, m_Table);
        m_Sprites.RunFrameScript(trap);
        EXPECT_EQ(m_Sprites.Slot(trap).frameNumber, test.frame);
        EXPECT_EQ(m_Game.calls, test.calls);
    }
    g_lpZoneMap = nullptr;
}

TEST_F(FrameScripts, EndTheirStepWhenACallChangesThem)
{
    const Script script{157, 135, 8, 5, 146};
    const Script other{6, 146};
    const int slot = MakeFlat();

    m_Sprites.StartScript(slot, script, m_Table);
    // The call replaces the script while a step of the old one is running. The rest of that step
    // must be dropped, so neither event 8 nor frame 5 follows, and the new script waits for the
    // next step.
    m_Game.onEvent = [&](int called) { m_Sprites.StartScript(called, other, m_Table); };
    m_Sprites.RunFrameScript(slot);
    EXPECT_EQ(m_Game.calls, "event 0 102; ");
    EXPECT_EQ(m_Sprites.Slot(slot).frameNumber, 0);
    m_Sprites.RunFrameScript(slot);
    EXPECT_EQ(m_Sprites.Slot(slot).frameNumber, 6);

    m_Sprites.StartScript(slot, script, m_Table);
    // Here the slot is in use again after the call, but by another sprite. A check of the number
    // or of its use alone would not notice that, and the old step would run on in the new script.
    m_Game.onEvent = [&](int called)
    {
        m_Sprites.RemoveSprite(called);
        m_Sprites.StartScript(MakeFlat(), other, m_Table); // takes the same slot
    };
    m_Sprites.RunFrameScript(slot);
    EXPECT_EQ(m_Sprites.Slot(slot).frameNumber, 0);
    EXPECT_EQ(m_Sprites.Slot(slot).script.position, 0u);
}

TEST_F(FrameScripts, SwitchWhatIsInFrontOfASoldier)
{
    CNetwork network;
    const int soldier = MakeFlat({.position = {70, 101, 40}});
    const int other = MakeFlat({.position = {70, 101, 40}});
    m_Game.squad = {soldier};
    const Script script{135, 0, 1, 146};
    for (const int slot : {soldier, other})
    {
        m_Sprites.SetAngles(slot, 89.6f, 0);
        m_Sprites.StartScript(slot, script, m_Table);
        m_Sprites.RunFrameScript(slot);
    }
    // The heading of 89.6 is rounded to 90, and the position lies in cell 2, 3, 2. Both sprites
    // ran the script, but there is only one command, since only the first belongs to the squad.
    EXPECT_THAT(ReadFrame(network.m_LocalFrame.Close()),
        testing::ElementsAre(CommandRecord{.type = COMMAND_USE_SWITCH, .operands = {90, 2, 3, 2}}));
}

TEST_F(FrameScripts, MoveModelsByTheirAnimation)
{
    // Gives the animation a movement of its own, from which the sprite's way is worked out.
    for (AnimationFrame& frame : m_Walk->frames)
        frame.rootMotion.y = 2;
    const int slot = MakeModel({.position = {500, 500, 16}});
    const Script walk{128, 0, 144, 0, 1, 146};
    m_Sprites.StartAnimationScript(slot, walk, m_Walk);
    const WorldPoint start = m_Sprites.GetPosition(slot);
    m_Sprites.RunFrameScript(slot);
    const WorldPoint first = m_Sprites.GetPosition(slot);
    EXPECT_LT(first.y, start.y) << "heading 0 leads to -y";
    EXPECT_NEAR(first.x, start.x, 0.01f);

    // Has to be asked before the step, because it foretells where that step will lead.
    const WorldPoint expected = m_Sprites.GetNextFramePosition(slot);
    m_Sprites.RunFrameScript(slot);
    EXPECT_FLOAT_EQ(m_Sprites.GetPosition(slot).y, expected.y);
    EXPECT_FLOAT_EQ(m_Sprites.GetPosition(slot).z, expected.z);
    EXPECT_GT(expected.z, first.z) << "upstairs";

    // Leads from the later frame back to frame 0, so the movement made since then is taken back.
    const Script back{0, 146};
    m_Sprites.StartScript(slot, back, {});
    m_Sprites.RunFrameScript(slot);
    EXPECT_FLOAT_EQ(m_Sprites.GetPosition(slot).y, first.y) << "back to the first frame moves backwards";
}

TEST_F(FrameScripts, SurviveAnyBytes)
{
    std::mt19937 random(5);
    const int flat = MakeFlat({.position = {900, 900, 16}});
    const int model = MakeModel({.position = {900, 900, 16}});
    // Removes the sprite in about one of eight calls, so steps are also cut off at random places.
    m_Game.onEvent = [&](int slot)
    {
        if (random() % 8 == 0)
            m_Sprites.RemoveSprite(slot);
    };
    for (int round = 0; round < 4000; round++)
    {
        Script script(random() % 40);
        // A quarter of the bytes are below 128. The rest go from 128 to 177, which covers commands
        // and also values behind the last of them.
        for (uint8_t& byte : script)
            byte = static_cast<uint8_t>(random() % 4 == 0 ? random() % 128 : 128 + random() % 50);
        for (const int slot : {flat, model})
        {
            const bool removed = !m_Sprites.Slot(slot).inUse;
            // A sprite that was removed is made again and must get its old slot, or the two fixed
            // numbers would no longer fit. Nothing is made if it is still there.
            ASSERT_TRUE(!removed || slot == (slot == flat ? MakeFlat() : MakeModel()));
            if (slot == model && round % 2 == 0)
                m_Sprites.StartAnimationScript(slot, script, m_Walk, round % 5);
            else
                m_Sprites.StartScript(slot, script, m_Table, round % 3 == 0);
        }
        for (int step = 0; step < 12; step++)
            m_Sprites.StepSprites(step);
        // May meet a slot whose sprite was removed during the steps, which must do no harm either.
        m_Sprites.StopScript(flat);
        m_Sprites.StopScript(model);
    }
}
