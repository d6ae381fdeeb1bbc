/*
 * Tests CSprite from the handing out of slots to saved games: pools, model instances, measuring,
 * linked models, fading, blasts, loading, hashing and the pause. Sprites are made through the
 * fixture, changed through CSprite's methods or directly in their SpriteSlot, and moved on by
 * StepSprites with a tick the test chooses. Nothing is drawn here; results are read from the
 * slots, from saved bytes, or from the events an owner receives. RecordedGame plays the mission,
 * and where its pointer is taken away the sprites behave as on a menu screen.
 */
#include "SpriteFixture.h"

#include "Fuzz.h"
#include "services/GameFlags.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
// One receiver owns several sprites, so the slot comes first in a hit to tell them apart; then
// damage, squared distance, direction, kind and attacker.
struct Blasted : CEventReceiver
{
    bool OnEvent(const MapEvent& event) override
    {
        hits.push_back({event.slot, event.damage, event.squaredDistance, static_cast<int>(event.direction),
            event.kind, event.attacker});
        return false;
    }
    std::vector<std::array<int, 6>> hits;
};

using Sprites = SpriteFixture;
} // namespace

TEST_F(Sprites, KeepSlotsForThoseThatMustExist)
{
    for (int i = 0; i < ORDINARY_SLOTS; i++)
        ASSERT_EQ(MakeFlat(), i);
    EXPECT_EQ(MakeFlat(), -1);
    // Forced sprites go on where the ordinary range ends, up to SPRITE_SLOTS - 1. Local ones are
    // numbered from SPRITE_SLOTS upwards and still find room when the others are full.
    EXPECT_EQ(MakeFlat({.pool = POOL_FORCED}), ORDINARY_SLOTS);
    while (MakeFlat({.pool = POOL_FORCED}) != -1)
        ;
    EXPECT_TRUE(m_Sprites.Slot(SPRITE_SLOTS - 1).inUse);

    const int local = MakeFlat({.position = {3, 4, 5}, .pool = POOL_LOCAL});
    EXPECT_GE(local, SPRITE_SLOTS);
    EXPECT_EQ(m_Sprites.GetPosition(local).y, 4);

    m_Sprites.RemoveSprite(7);
    // A freed slot reads -1, while a number that is no slot reads 0. Calls with such a number have
    // to do nothing.
    EXPECT_EQ(m_Sprites.GetPosition(7).x, -1);
    EXPECT_EQ(m_Sprites.Slot(7).kind, SPRITE_FREE);
    for (const int wrong : {-1, SPRITE_SLOTS, 1 << 30})
    {
        m_Sprites.SetAngles(wrong, 30, 30);
        m_Sprites.RemoveSprite(wrong);
        EXPECT_EQ(m_Sprites.GetPosition(wrong).x, 0);
    }
}

TEST_F(Sprites, TakeNoSlotWithoutAModel)
{
    int last = -1;
    for (int i = 0; i < MODEL_INSTANCES; i++)
        last = MakeModel();
    EXPECT_EQ(MakeModel(), -1);
    // The next number in line shows that the refused model has not used up a slot. Removing sprite
    // 0 then gives back both its slot and its model instance.
    EXPECT_EQ(MakeFlat(), last + 1);
    m_Sprites.RemoveSprite(0);
    EXPECT_EQ(MakeModel(), 0);
}

// Screens clip models to their frame's box and see them from the front; blasts in missions need one box
// always.
TEST_F(Sprites, AreMeasuredAsTheirScreenSeesThem)
{
    const AnimationFrame& frame = m_Walk->frames[0];
    const float height = frame.boxMaximum.y - frame.boxMinimum.y;
    const int slot = MakeModel();
    const auto measure = [&]
    {
        // The frame is set anew before each reading, so that the size is worked out under the
        // present camera and game.
        m_Sprites.SetFrame(slot, 0);
        return m_Sprites.GetFrameRect(slot).height;
    };
    const int inMission = measure();
    m_3D.SetCameraAngles(0, 0, 0);
    EXPECT_EQ(measure(), inMission);
    m_Sprites.game = nullptr;
    EXPECT_NEAR(measure(), height, 1);
    // The two ways of measuring have to differ by more than the tolerance above, or the test could
    // not tell them apart.
    EXPECT_GT(std::abs(inMission - height), 2);
}

TEST_F(Sprites, FallApartWhenAPartGoes)
{
    const int base = MakeModel({}, 300);
    const int arm = MakeModel({}, 90);
    const int head = MakeModel({}, 10);
    m_Sprites.LinkBefore(base, arm);
    // Linking puts a sprite directly before base, so the order becomes arm, head, base. Taking out
    // the middle one has to join its neighbours; taking out the last leaves arm with no next.
    m_Sprites.LinkBefore(base, head);
    EXPECT_EQ(m_Sprites.Slot(base).previous, head);
    EXPECT_EQ(m_Sprites.Slot(head).previous, arm);
    EXPECT_TRUE(m_Sprites.PoseModelChain(base));

    m_Sprites.RemoveSprite(head);
    EXPECT_EQ(m_Sprites.Slot(base).previous, arm);
    EXPECT_EQ(m_Sprites.Slot(arm).next, base);
    m_Sprites.RemoveSprite(base);
    EXPECT_EQ(m_Sprites.Slot(arm).next, -1);
}

TEST_F(Sprites, FadeWhetherSeenOrNot)
{
    const int slot = MakeModel();
    m_Sprites.SetVisible(slot, 1);
    SpriteSlot& shown = m_Sprites.Slot(slot);
    shown.fadingOut = true;
    shown.fadeStart = 100;
    std::vector<int> levels;
    // The loop looks at hidden before it steps, so the last level comes from the step that hid the
    // sprite. With the start at 100, ticks 105 to 107 give 0, 108 gives 1, 110 gives 3, and 111
    // hides it. The bound of 130 ends the loop if the fade never does.
    for (int tick = 105; !shown.hidden && tick < 130; tick++)
    {
        m_Sprites.StepSprites(tick);
        levels.push_back(shown.fadeLevel);
    }
    EXPECT_THAT(levels, ElementsAre(0, 0, 0, 1, 2, 3, 3));

    shown.hidden = false;
    shown.fadingIn = true;
    levels.clear();
    for (int tick = 0; shown.fadingIn && tick < 10; tick++)
    {
        m_Sprites.StepSprites(tick);
        levels.push_back(shown.fadeLevel);
    }
    EXPECT_THAT(levels, ElementsAre(3, 2, 1, 0));
}

TEST_F(Sprites, FeelBlastsByTheirDistance)
{
    Blasted owner;
    const int source = MakeInWorld(1000, 1000);
    const int centre = MakeInWorld(1000, 1000);
    const int near = MakeInWorld(1030, 970); // 60 to the right in the picture, its frame 10 wide
    const int far = MakeInWorld(1200, 800);
    const int creature = MakeInWorld(1000, 1000);
    for (const int slot : {centre, near, far, creature})
        m_Sprites.Slot(slot).owner = &owner;
    m_Sprites.Slot(creature).spriteClass = EVENT_CLASS_CREATURE;
    // FindSquadSprite(near) now yields index 1 together with weaponClass, which matters when near
    // is the attacker below.
    m_Game.squad = {-1, near};
    m_Game.sees = false;

    // The source's script spreads the blast; the others have run none yet.
    const std::vector<uint8_t> script{162, 100, 80, 3, 1, 0, 146};
    m_Sprites.StartScript(source, script, m_Table);
    m_Sprites.StepSprites(0);
    // Half of the 80 is certain within the radius of 100, the rest shrinks with the squared
    // distance: 6400 * 40 / 10000 is 25 in whole numbers, so 65 in all. far is 400 away and feels
    // nothing. The creature at the very centre is passed over, since it cannot be seen.
    const int felt = 40 + (10000 - 3600) * 40 / 10000;
    EXPECT_THAT(owner.hits,
        ElementsAre(std::array{centre, 80, 0, 180, 3, 1}, std::array{near, felt, 3600, 45, 3, 1}));

    const SpriteSlot& at = m_Sprites.Slot(source);
    owner.hits.clear();
    // A radius of 5 leaves out near, 60 away. This blast, of kind 28 and without an attacker, does
    // reach the creature although sees is still false.
    m_Sprites.ApplyBlast(source, at.playfieldX, at.playfieldY, 10, 5, 28, -1);
    EXPECT_THAT(owner.hits,
        ElementsAre(std::array{centre, 10, 0, 180, 28, -1}, std::array{creature, 10, 0, 180, 28, -1}));

    owner.hits.clear();
    m_Game.weaponClass = 14;
    m_Sprites.ApplyBlast(source, at.playfieldX, at.playfieldY, 10, 100, 3, near);
    // Of the three within 100, near is spared as the attacker and the creature is unseen, which
    // leaves centre.
    EXPECT_EQ(owner.hits.size(), 1u) << "this weapon spares its user";
    m_Sprites.ApplyBlast(source, at.playfieldX, at.playfieldY, 10, 0, 3, -1);
    // The list is not cleared before this blast: a count that stays at 1 means a radius of 0 hits
    // nobody, not even at its centre.
    EXPECT_EQ(owner.hits.size(), 1u);
}

TEST_F(Sprites, FeelBlastsBeforeTheirFirstStep)
{
    Blasted owner;
    const int made = MakeInWorld(1000, 1000);
    const int empty = MakeInWorld(1000, 1000);
    // No step has run for these three, one has no frame and one is a model without an animation.
    // Blasts must still find their place, and miss them from 900 away.
    m_Sprites.SetFrame(empty, NO_FRAME);
    const int still = m_Sprites.CreateModelSprite({.position = {1000, 1000, 16}}, 0, nullptr, "", nullptr);
    m_Sprites.SetCoordinateSystem(still, WORLD_COORDINATES);
    for (const int slot : {made, empty, still})
        m_Sprites.Slot(slot).owner = &owner;
    const SpriteSlot& at = m_Sprites.Slot(made);
    m_Sprites.ApplyBlast(-1, at.playfieldX + 900, at.playfieldY, 10, 100, 3, -1);
    EXPECT_TRUE(owner.hits.empty());
    m_Sprites.ApplyBlast(-1, at.playfieldX, at.playfieldY, 10, 100, 3, -1);
    EXPECT_EQ(owner.hits.size(), 3u);
}

TEST_F(Sprites, ComeBackFromSavedGames)
{
    const int slot = MakeModel({.position = {640, 800, 32}, .spriteClass = EVENT_CLASS_SOLDIER}, 45);
    m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
    m_Sprites.SetCell(slot, 20, 25, 2);
    m_Sprites.SetHitRect(slot, 1, 2, 3, 4);
    m_Sprites.SetLight(slot, 3);
    m_Sprites.StepSprites(0);
    ByteWriter saved;
    m_Sprites.SaveSlot(slot, saved);
    // The offsets further down count from the start of this record, so a change to its layout has
    // to move them too.
    ASSERT_EQ(saved.Size(), 319u);

    const auto save = [&]
    {
        ByteWriter file;
        m_Sprites.SaveSlot(slot, file);
        return file.TakeData();
    };
    const auto load = [&](const std::vector<uint8_t>& bytes)
    {
        ByteReader file(bytes);
        return m_Sprites.LoadSlot(slot, file);
    };
    m_Sprites.SetAngles(slot, 90, 0);
    m_Sprites.SetCell(slot, 1, 1, 1);
    m_Sprites.SetLight(slot, 0);
    const std::vector<uint8_t> changed = save();
    // Without a difference here, the round trip below would prove nothing.
    ASSERT_NE(changed, saved.Data());
    EXPECT_TRUE(load(saved.Data()));
    EXPECT_EQ(save(), saved.Data());

    std::vector<uint8_t> wrongTag = saved.Data();
    wrongTag[11] = 'T';
    ByteReader file(wrongTag);
    EXPECT_FALSE(m_Sprites.LoadSlot(slot, file));
    // Reading stops behind the tag, so the rest of the record is left unread.
    EXPECT_EQ(file.Position(), 13u);

    const struct
    {
        const char* what;
        size_t offset;
        // Low byte first: 0x7FC00000 is a float that is not a number, 0x7F800000 is infinity.
        std::array<uint8_t, 4> bytes;
    } damages[] = {
        {"not in use", 21, {0, 0, 0, 0}},
        {"another kind", 49, {1, 0, 0, 0}},
        {"frame 128", 55, {128, 0, 0, 0}},
        {"x is no number", 91, {0, 0, 0xC0, 0x7F}},
        {"y is endless", 95, {0, 0, 0x80, 0x7F}},
        {"column 130", 155, {130, 0, 0, 0}},
        {"view 10", 239, {10, 0, 0, 0}},
        {"another class", 279, {7, 0, 0, 0}},
    };
    // The slot starts from a state unlike the saved one. A refused load that had already written
    // some fields would show in the comparison, so LoadSlot has to check before it changes
    // anything.
    EXPECT_TRUE(load(changed));
    for (const auto& damage : damages)
    {
        std::vector<uint8_t> bytes = saved.Data();
        std::ranges::copy(damage.bytes, bytes.begin() + static_cast<std::ptrdiff_t>(damage.offset));
        EXPECT_FALSE(load(bytes)) << damage.what;
        EXPECT_EQ(save(), changed) << damage.what;
    }
    std::vector<uint8_t> light = saved.Data();
    // A light out of range is no reason to refuse the record; it is loaded as 0.
    light[203] = 7;
    EXPECT_TRUE(load(light));
    EXPECT_EQ(m_Sprites.Slot(slot).lightSize, 0);

    FuzzReader(saved.Data(), 2000,
        [&](const std::vector<uint8_t>& bytes)
        {
            const std::vector<uint8_t> before = save();
            // Damaged bytes may be accepted or refused, but a refusal must leave the slot as it
            // was. The step afterwards has to cope with whatever was accepted, and may change the
            // state, hence the new save each time.
            EXPECT_TRUE(load(bytes) || save() == before);
            m_Sprites.StepSprites(0);
        });
}

TEST_F(Sprites, HashWhatLaterTurnsDependOn)
{
    const auto hash = [this]
    {
        StateHash state;
        m_Sprites.HashSprites(state);
        return state.Value();
    };
    const int slot = MakeInWorld(100, 100);
    const uint32_t before = hash();
    // Screen position, visibility, fading and local sprites may differ without changing the hash;
    // a small move of x may not.
    m_Sprites.Slot(slot).screenX = 55;
    m_Sprites.SetVisible(slot, 0);
    m_Sprites.Slot(slot).fadingIn = true;
    m_Sprites.Slot(slot).fadeLevel = 3;
    MakeFlat({.pool = POOL_LOCAL});
    EXPECT_EQ(hash(), before) << "nothing of the view";
    m_Sprites.Slot(slot).x += 0.001f;
    EXPECT_NE(hash(), before);
}

TEST_F(Sprites, StandStillInAPause)
{
    const std::vector<uint8_t> script{1, 2, 3, 4, 146};
    const int slot = MakeFlat();
    const int local = MakeFlat({.pool = POOL_LOCAL});
    m_Sprites.StartScript(slot, script, m_Table);
    const int pointer = MakeFlat({.pool = POOL_LOCAL});
    m_Sprites.Slot(pointer).kind = SPRITE_POINTER;
    m_Sprites.StartScript(local, script, m_Table);
    m_Sprites.StartScript(pointer, script, m_Table);
    g_bPaused = true;
    m_Sprites.StepSprites(0);
    m_Sprites.StepLocalSprites();
    // Reset before the checks, because the flag is global and would hold up later tests. The
    // pointer alone has moved on, to the first frame of its script.
    g_bPaused = false;
    EXPECT_EQ(m_Sprites.Slot(slot).frameNumber, 0);
    EXPECT_EQ(m_Sprites.Slot(local).frameNumber, 0);
    EXPECT_EQ(m_Sprites.Slot(pointer).frameNumber, 1);
}
