/*
 * Steps and paints sprites in a small town and checks the back buffer, the hit records and hashes
 * of the sprite state. Stepping moves scripts and animations on, while Paint draws the current
 * state and refills m_Hits in the order of painting, which is how the tests see the drawing order.
 * Tests call Paint without a step where a change must show at once or where nothing may move. What
 * a sprite stands for comes from m_Looks, whose slots and looks each test sets by hand.
 */
#include "TownFixture.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/StateHash.h"

#include <gmock/gmock.h>

namespace
{
using testing::ElementsAre;

// Answers for just the one slot a test has named and leaves the caller's look untouched for
// others. With the slots at -1, no sprite is a soldier, a creature or a big vehicle.
struct Looks : CSpriteLooks
{
    bool GetSoldier(int slot, SoldierLook& look) const override
    {
        if (slot == soldierSlot)
            look = soldier;
        return slot == soldierSlot;
    }
    bool GetCreature(int slot, CreatureLook& look) const override
    {
        if (slot == creatureSlot)
            look = creature;
        return slot == creatureSlot;
    }
    int FindCarBySprite(int) const override { return -1; }
    int FindBigVehicle() const override { return bigVehicle; }

    int soldierSlot = -1, creatureSlot = -1, bigVehicle = -1;
    SoldierLook soldier;
    CreatureLook creature;
};

class Painting : public TownFixture
{
protected:
    Painting()
    {
        m_Sprites.looks = &m_Looks;
        m_View.camera = {};
        const Picture texture = BoxFigure::Texture();
        // Puts the pixels behind the width and height that m_Texels starts with, which makes the
        // vector a complete frame in memory.
        m_Texels.insert(m_Texels.end(), texture.pixels.begin(), texture.pixels.end());
    }

    int MakePanel(int x, int y, uint16_t colour, bool clickable = true)
    {
        const int slot =
            MakePicture({.position = {float(x), float(y), 0}, .clickable = clickable}, 10, 10, colour);
        // Flat sprites in screen coordinates land at the given pixel whatever the camera, so tests
        // can work out places and overlaps by hand.
        m_Sprites.Slot(slot).kind = SPRITE_FLAT;
        m_Sprites.SetCoordinateSystem(slot, SCREEN_COORDINATES);
        return slot;
    }
    std::vector<int> HitSlots() const
    {
        std::vector<int> slots;
        for (const HitRecord& hit : m_Hits)
            slots.push_back(hit.slot);
        return slots;
    }
    void StepAndPaint()
    {
        m_Sprites.StepSprites(0);
        Paint();
    }
    int MakeMan(const WorldPoint& position, int spriteClass = EVENT_CLASS_NONE)
    {
        const int slot = MakeModel({.position = position, .spriteClass = spriteClass, .clickable = true});
        ModelInstance& man = m_3D.Instance(m_Sprites.Slot(slot).instance);
        man.mesh = m_Mesh;
        // The pointer has no owner, so nothing frees the texels through it. They belong to
        // m_Texels, which must not grow once a man uses them.
        man.textures[0] = {std::shared_ptr<void>(), reinterpret_cast<SpriteFrame*>(m_Texels.data())};
        m_Sprites.SetVisible(slot, 1);
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
        return slot;
    }

    Looks m_Looks;
    SharedMesh m_Mesh = std::make_shared<const MeshRecord>(*ParseWhyFile(
        WriteMeshFile(BoxFigure::Mesh()), "man", BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE));
    // The braces list two elements, the width and the height; they do not ask for a number of
    // copies.
    std::vector<uint16_t> m_Texels{BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE};
};

TEST_F(Painting, DrawsFromBackToFront)
{
    const int low = MakePanel(100, 60, 1), high = MakePanel(105, 50, 2), equal = MakePanel(105, 50, 3);
    const int raised = MakePanel(100, 50, 4), hidden = MakePanel(100, 50, 5);
    // A bias this large outweighs any position on the screen, so this panel is painted last.
    m_Sprites.Slot(raised).depthBias = 1e10f;
    m_Sprites.Slot(hidden).hidden = true;
    m_Sprites.Slot(MakePanel(100, 50, 6)).view = 3;
    MakePanel(-80, 50, 7);
    MakePanel(100, 50, 8, false);
    StepAndPaint();
    // The smaller y comes first, and of two panels at the same place the later one is painted
    // first, so the earlier one ends on top. The hidden panel, the one for another view, the one
    // off the screen and the one that cannot be clicked leave no record.
    EXPECT_THAT(HitSlots(), ElementsAre(equal, high, low, raised));
    EXPECT_EQ(*BackBuffer().At(112, 52), 2);
    EXPECT_EQ(*BackBuffer().At(107, 59), 4);

    // With a big vehicle, what lies behind it in both directions comes first.
    const int vehicle = m_Looks.bigVehicle = low;
    // Only cells count against the vehicle: (49, 49) is behind (50, 50) on both axes and goes
    // first, even for the panel with the large bias. (60, 40) is behind on one axis and goes after
    // it.
    m_Sprites.SetCell(vehicle, 50, 50, 6);
    m_Sprites.SetCell(high, 60, 40, 6);
    m_Sprites.SetCell(equal, 49, 49, 6);
    m_Sprites.SetCell(raised, 49, 49, 6);
    StepAndPaint();
    EXPECT_THAT(HitSlots(), ElementsAre(equal, raised, vehicle, high));
}

TEST_F(Painting, RecordsWhatCanBeClicked)
{
    const int cut = MakePanel(-4, 100, 1), boxed = MakePanel(100, 200, 1);
    // The rectangle is relative to the sprite and replaces the picture's own size: from (100, 200)
    // it reaches from (102, 203) to (140, 250), well beyond the 10 by 10 pixels.
    m_Sprites.SetHitRect(boxed, 2, 3, 40, 50);
    StepAndPaint();
    ASSERT_THAT(HitSlots(), ElementsAre(cut, boxed));
    // Records are clipped to the screen: the panel spans -4 to 6, of which 0 to 6 remains.
    EXPECT_THAT(
        (std::array{m_Hits[0].x1, m_Hits[0].y1, m_Hits[0].x2, m_Hits[0].y2}), ElementsAre(0, 100, 6, 110));
    EXPECT_THAT((std::array{m_Hits[1].x1, m_Hits[1].y1, m_Hits[1].x2, m_Hits[1].y2}),
        ElementsAre(102, 203, 140, 250));
    m_Sprites.Slot(boxed).x += 7; // its owner moves it between two steps
    Paint();
    EXPECT_EQ(m_Hits[1].x1, 109);

    // With the list already full, another hit must take the last place instead of making the list
    // longer.
    m_Hits.assign(HIT_RECORDS, {});
    m_Sprites.Blit(boxed, m_View, &m_Hits);
    EXPECT_EQ(m_Hits.size(), size_t{HIT_RECORDS});
    EXPECT_EQ(m_Hits.back().slot, boxed);
}

TEST_F(Painting, ShowsPartsOfFramesOfBothKinds)
{
    // Four columns, of which the middle two are shown, as plain pixels and as run-length rows.
    std::vector<uint16_t> plain{4, 1, 1, 2, 3, 4};
    // The width is stored negative to mark run-length rows: 65536 - 4 reads as -4 in a signed
    // 16-bit word.
    std::vector<uint16_t> packed{65536 - 4, 1, 5, 4, 1, 2, 3, 4};
    for (std::vector<uint16_t>* words : {&plain, &packed})
    {
        const SpriteFrame* table[] = {reinterpret_cast<const SpriteFrame*>(words->data())};
        const int slot = m_Sprites.CreateSpriteEx({.position = {50, 50, 0}}, table, {1, 0, 2, 1});
        m_Sprites.Slot(slot).kind = SPRITE_FLAT;
        StepAndPaint();
        EXPECT_THAT(
            (std::vector<uint16_t>(BackBuffer().At(50, 50), BackBuffer().At(52, 50))), ElementsAre(2, 3));
        // Removed within the round, while its table still exists, and so that the second kind
        // cannot pass by showing pixels of the first.
        m_Sprites.RemoveSprite(slot);
    }
}

// A blast throws those it reaches off their feet; the weak ones vanish.
struct Victims : CEventReceiver
{
    explicit Victims(CSprite& hitSprites) : sprites(hitSprites) {}
    bool OnEvent(const MapEvent& event) override
    {
        // Both outcomes change what is hashed later: above 60 the slot becomes free for another
        // man, otherwise the man turns to the direction of the blast.
        if (event.damage > 60)
            sprites.RemoveSprite(event.slot);
        else
            sprites.SetAngles(event.slot, event.direction, 0);
        return false;
    }
    CSprite& sprites;
};

TEST_F(Painting, ChangesNothingThatTurnsDependOn)
{
    // Walks with a shaking step and a wait by chance between two steps.
    static constexpr std::array<uint8_t, 16> WALK{128, 0, 144, 1, 2, 3, 172, 6, 4, 149, 5, 5, 6, 7, 8, 146};
    static constexpr std::array<uint8_t, 3> STAYS{148, 2, 146};
    constexpr int TURNS = 500;
    Victims victims(m_Sprites);

    // Plays the same 500 turns from the same seed, painted from the given number of views, and
    // returns one hash per turn, so a mismatch shows the turn in which two runs part.
    const auto play = [&](int views)
    {
        SeedGameRand(5);
        m_Sprites.RemoveAllSprites();
        std::vector<uint32_t> hashes;
        for (int turn = 0; turn < TURNS; turn++)
        {
            if (turn % 20 == 0)
            {
                const float x = static_cast<float>(1500 + GameRand() % 400);
                const int man = MakeMan({x, 1700, 96}, EVENT_CLASS_CREATURE);
                m_Sprites.Slot(man).owner = &victims;
                // The men are spread over the views: those made in turns 0, 20 and 40 belong to
                // views 1, 2 and 3, then it starts again. Every other one fades in.
                m_Sprites.Slot(man).view = 1 + turn / 20 % 3;
                m_Sprites.Slot(man).fadingIn = turn % 40 == 0;
                m_Sprites.Slot(man).fadeStep = 3;
                m_Sprites.SetAngles(man, static_cast<float>(GameRand() % 360), 0);
            }
            for (int slot = 0; slot < SPRITE_SLOTS; slot++)
                if (m_Sprites.Slot(slot).inUse && m_Sprites.IsScriptFinished(slot))
                    m_Sprites.StartAnimationScript(slot, WALK, m_Walk);
            m_Sprites.StepSprites(turn);
            if (turn % 50 == 49)
            {
                // Chosen before the blast, which may remove this very man, so the slot is checked
                // again afterwards.
                const int corpse = GameRand() % 8;
                m_Sprites.ApplyBlast(-1, 1280 + GameRand() % 400, 1060, 100, 150, 3, -1);
                if (m_Sprites.Slot(corpse).inUse)
                    m_Sprites.StartScript(corpse, STAYS, {});
            }

            // Without views the game runs as if nothing could be drawn. The flag is global, so it
            // is lowered again before the next turn.
            g_bSuppressDrawing = views == 0;
            for (int view = 1; view <= views; view++)
            {
                m_View.type = view;
                // The camera follows from turn and view and takes no random number, since an extra
                // one would itself make the runs differ.
                m_View.camera = {900 + turn * view % 300, 900 + turn % 90};
                Paint();
            }
            g_bSuppressDrawing = false;
            StateHash state;
            m_Sprites.HashSprites(state);
            // Including the generator's state reveals a random number drawn while painting, even
            // before it has moved any sprite.
            state.Add(GetGameRandState());
            hashes.push_back(state.Value());
        }
        return hashes;
    };
    const std::vector<uint32_t> unseen = play(0);
    EXPECT_EQ(play(1), unseen);
    EXPECT_EQ(play(3), unseen);
}

TEST_F(Painting, LeavesWalkersInTheirPlaceWhileTheGameIsPaused)
{
    static constexpr std::array<uint8_t, 8> WALK{128, 0, 144, 1, 2, 3, 4, 146};
    m_View.camera = {960, 900};
    m_Sprites.StartAnimationScript(MakeMan({1700, 1700, 96}), WALK, m_Walk);
    StepAndPaint();
    // Copied, because the next Paint refills the list.
    const HitRecord walking = m_Hits.at(0);
    g_bPaused = true;
    // The step is still called during the pause and has to leave the walker where he was.
    StepAndPaint();
    g_bPaused = false;
    EXPECT_EQ(m_Hits.at(0).x1, walking.x1);
    EXPECT_EQ(m_Hits.at(0).y1, walking.y1);
    StepAndPaint();
    EXPECT_NE(m_Hits.at(0).y1, walking.y1);

    // A new animation that has not had its first step yet.
    m_Sprites.StartAnimationScript(0, WALK, m_Walk);
    // Painting before the first step must already show the man where that step will put him, or he
    // would jump when the animation begins.
    Paint();
    const HitRecord begun = m_Hits.at(0);
    StepAndPaint();
    EXPECT_EQ(m_Hits.at(0).x1, begun.x1);
    EXPECT_EQ(m_Hits.at(0).y1, begun.y1);
}

TEST_F(Painting, ShowsLargeCreaturesInFrontOfLowWalls)
{
    constexpr CellPoint CELL{53, 53, 6};
    const std::span<MapCell> cells = m_Map.grid.EditAll();
    // Cells are stored level by level, so the first CELL.z * LEVEL_CELLS of them are the ground
    // below the man and the rest is empty.
    for (int i = 0; i < MAP_CELLS; i++)
        cells[i] = {.tile = i < CELL.z * LEVEL_CELLS ? uint16_t{SmallTown::GRASS} : uint16_t{0}};
    // The wall stands one cell further on both axes, between the man and the viewer, and is five
    // levels high.
    for (int level = CELL.z; level < CELL.z + 5; level++)
        cells[MapGrid::Index(CELL.x + 1, CELL.y + 1, level)].tile = SmallTown::BRICK;
    // The cells were edited directly, so the block index and the map picture are made anew before
    // anything is painted.
    m_Playfield.BuildBlockIndex();
    m_Playfield.RenderPlayfield();

    const auto visible = [&](int spriteClass)
    {
        const int man = MakeMan({1712, 1712, 96}, spriteClass);
        ShowMap();
        const PixelView screen = BackBuffer();
        // The bare map is kept for comparison, so the pixels that differ after painting are those
        // of the man that the wall leaves visible.
        const std::vector<uint16_t> before(screen.pixels, screen.pixels + 640 * 480);
        StepAndPaint();
        // Removed before the next call, which would otherwise count this man too.
        m_Sprites.RemoveSprite(man);
        int count = 0;
        for (size_t i = 0; i < before.size(); i++)
            count += screen.pixels[i] != before[i];
        return count;
    };
    m_View.camera = {960, 900};
    const int hidden = visible(EVENT_CLASS_CREATURE);
    EXPECT_GT(visible(EVENT_CLASS_CREATURE_SECTION), hidden + 200);
}

TEST_F(Painting, TellsWhatAModelIsToThePlayer)
{
    m_View.camera = {960, 900};
    const int creature = MakeMan({1700, 1700, 96}, EVENT_CLASS_CREATURE);
    m_Looks.creatureSlot = creature;
    StepAndPaint();
    ASSERT_THAT(HitSlots(), ElementsAre(creature));
    EXPECT_EQ(m_Hits[0].spriteClass, EVENT_CLASS_CREATURE);
    m_Looks.creature.allied = true;
    // No step is needed: the class in the record follows the look at the time of painting, and an
    // allied creature is reported as a soldier.
    Paint();
    EXPECT_EQ(m_Hits[0].spriteClass, EVENT_CLASS_SOLDIER);
    // Small ones are easier to hit than they look.
    EXPECT_GT(m_Hits[0].x2 - m_Hits[0].x1, m_Sprites.GetFrameRect(creature).width);
}

TEST_F(Painting, DrawsBarsAlsoWhenTheirMaximumIsMissing)
{
    // A frame of 40 by 8 pixels in one colour that serves for every bar, so counting that colour
    // measures all bars together.
    std::vector<uint16_t> bar(2 + 40 * 8, 0x0F0F);
    bar[0] = 40;
    bar[1] = 8;
    m_View.camera = {960, 900};
    const int man = MakeMan({1700, 1700, 96});
    m_Looks.soldierSlot = man;
    m_Looks.soldier = {.selected = true, .shots = 5, .clipCapacity = 10, .health = 1, .maximumHealth = 100};
    m_Sprites.scene.displayMode = 1;
    m_Sprites.scene.bars.fill(reinterpret_cast<const SpriteFrame*>(bar.data()));
    const auto barPixels = [&]
    {
        Paint();
        const PixelView screen = BackBuffer();
        return std::count(screen.pixels, screen.pixels + 640 * 480, 0x0F0F);
    };
    m_Sprites.StepSprites(0);
    // Half of the ammunition, with the last pixel, and the least that shows of the health; they overlap.
    constexpr int OWN = 0, COMPANION = 3;
    for (const int kind : {COMPANION, OWN})
    {
        m_Looks.soldier.kind = kind;
        // The overlap counts once, so the sum is 180 - 20 + 8 = 168 pixels, the same for both
        // kinds. Half a clip fills 20 of the 40 columns, and 1 of 100 health still leaves a trace.
        EXPECT_EQ(barPixels(), 20 * 9 - 20 + 2 * 4) << "kind " << kind;
    }
    m_Looks.soldier.out = true;
    EXPECT_EQ(barPixels(), 0) << "the dead have none";
    m_Looks.soldier.out = false;
    // A share of zero cannot be worked out, so a bar without a maximum is left out, although shots
    // and health are still set.
    m_Looks.soldier.clipCapacity = m_Looks.soldier.maximumHealth = 0;
    EXPECT_EQ(barPixels(), 0);
}
TEST_F(Painting, DrawsLinesOfAimOverTheMap)
{
    m_View.camera = {960, 900};
    const int soldier = MakeMan({1700, 1700, 96}), target = MakeMan({1800, 1750, 96});
    const auto count = [&](uint16_t colour)
    {
        const PixelView screen = BackBuffer();
        return std::count(screen.pixels, screen.pixels + 640 * 480, colour);
    };
    ShowMap();
    m_Sprites.DrawTargetLine(soldier, target, true, m_View);
    EXPECT_GT(count(Pixel565::GREEN_MASK), 5);
    EXPECT_EQ(count(Pixel565::RED_MASK), 0);
    // Drawn over the first line without showing the map again, so the green disappears only if
    // both lines cover the same pixels.
    m_Sprites.DrawTargetLine(soldier, target, false, m_View);
    EXPECT_EQ(count(Pixel565::GREEN_MASK), 0);
    EXPECT_GT(count(Pixel565::RED_MASK), 5);
}

TEST_F(Painting, KeepsTheStepsOfSoldiersInSnow)
{
    MountSamplePictures(AddSharedSprites);
    m_pSprites->RemoveAllSprites();
    CSprite sprites;
    sprites.looks = &m_Looks;
    sprites.scene.levelType = 1;
    const int walker = sprites.CreateModelSprite({.position = {1700, 1700, 96}}, 0, m_Mesh, "", m_Walk);
    sprites.SetVisible(walker, 1);
    sprites.SetCoordinateSystem(walker, WORLD_COORDINATES);
    m_Looks.soldierSlot = walker;
    const auto changes = [&]
    {
        const PixelView picture = m_Playfield.Picture();
        // Steps go into the picture of the map, not the back buffer, so its first 1200 rows are
        // compared before and after one step of the sprites.
        const std::vector<uint16_t> before(picture.pixels, picture.pixels + PLAYFIELD_WIDTH * 1200);
        sprites.StepSprites(0);
        int count = 0;
        for (size_t i = 0; i < before.size(); i++)
            count += picture.pixels[i] != before[i];
        return count;
    };
    m_Looks.soldier.stepping = true;
    EXPECT_EQ(changes(), 0) << "no snow";
    // Integer division gives cell 53 on both axes, the one the walker stands in. Once it is open,
    // the same step leaves marks.
    m_Map.grid.SetCellType(1700 / 32, 1700 / 32, 6, CELL_OPEN);
    EXPECT_GT(changes(), 0);
    // The cell is still open, so this shows that the marks depend on the soldier's stepping as
    // well.
    m_Looks.soldier.stepping = false;
    EXPECT_EQ(changes(), 0);
}
} // namespace
