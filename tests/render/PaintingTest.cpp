#include "TownFixture.h"
#include "services/GameFlags.h"
#include "services/StateHash.h"

#include <gmock/gmock.h>

namespace
{
using testing::ElementsAre;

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

    int soldierSlot = -1, creatureSlot = -1;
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
        m_Texels.insert(m_Texels.end(), texture.pixels.begin(), texture.pixels.end());
    }

    int MakePanel(int x, int y, uint16_t colour, bool clickable = true)
    {
        const int slot =
            MakePicture({.position = {float(x), float(y), 0}, .clickable = clickable}, 10, 10, colour);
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
    int MakeMan(const WorldPoint& position, int spriteClass = CLASS_NONE)
    {
        const int slot = MakeModel({.position = position, .spriteClass = spriteClass, .clickable = true});
        ModelInstance& man = m_3D.Instance(m_Sprites.Slot(slot).instance);
        man.mesh = m_Mesh;
        man.textures[0] = {std::shared_ptr<void>(), reinterpret_cast<SpriteFrame*>(m_Texels.data())};
        m_Sprites.SetVisible(slot, 1);
        m_Sprites.SetCoordinateSystem(slot, WORLD_COORDINATES);
        return slot;
    }

    Looks m_Looks;
    SharedMesh m_Mesh = std::make_shared<const MeshRecord>(*ParseWhyFile(
        WriteMeshFile(BoxFigure::Mesh()), "man", BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE));
    std::vector<uint16_t> m_Texels{BoxFigure::TEXTURE_SIZE, BoxFigure::TEXTURE_SIZE};
};

TEST_F(Painting, DrawsFromBackToFront)
{
    const int low = MakePanel(100, 60, 1), high = MakePanel(105, 50, 2), equal = MakePanel(105, 50, 3);
    const int raised = MakePanel(100, 50, 4), hidden = MakePanel(100, 50, 5);
    m_Sprites.Slot(raised).depthBias = 1e10f;
    m_Sprites.Slot(hidden).hidden = true;
    m_Sprites.Slot(MakePanel(100, 50, 6)).view = 3;
    MakePanel(-80, 50, 7);
    MakePanel(100, 50, 8, false);
    StepAndPaint();
    EXPECT_THAT(HitSlots(), ElementsAre(equal, high, low, raised));
    EXPECT_EQ(*BackBuffer().At(112, 52), 2);
    EXPECT_EQ(*BackBuffer().At(107, 59), 4);

    // With a big vehicle, what lies behind it in both directions comes first.
    const int vehicle = m_Sprites.scene.bigVehicle = low;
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
    m_Sprites.SetHitRect(boxed, 2, 3, 40, 50);
    StepAndPaint();
    ASSERT_THAT(HitSlots(), ElementsAre(cut, boxed));
    EXPECT_THAT(
        (std::array{m_Hits[0].x1, m_Hits[0].y1, m_Hits[0].x2, m_Hits[0].y2}), ElementsAre(0, 100, 6, 110));
    EXPECT_THAT((std::array{m_Hits[1].x1, m_Hits[1].y1, m_Hits[1].x2, m_Hits[1].y2}),
        ElementsAre(102, 203, 140, 250));

    m_Hits.assign(HIT_RECORDS, {});
    m_Sprites.Blit(boxed, m_View, &m_Hits);
    EXPECT_EQ(m_Hits.size(), size_t{HIT_RECORDS});
    EXPECT_EQ(m_Hits.back().slot, boxed);
}

TEST_F(Painting, ShowsPartsOfFramesOfBothKinds)
{
    // Four columns, of which the middle two are shown, as plain pixels and as run-length rows.
    std::vector<uint16_t> plain{4, 1, 1, 2, 3, 4};
    std::vector<uint16_t> packed{65536 - 4, 1, 5, 4, 1, 2, 3, 4};
    for (std::vector<uint16_t>* words : {&plain, &packed})
    {
        const SpriteFrame* table[] = {reinterpret_cast<const SpriteFrame*>(words->data())};
        const int slot = m_Sprites.CreateSpriteEx({.position = {50, 50, 0}}, table, {1, 0, 2, 1});
        m_Sprites.Slot(slot).kind = SPRITE_FLAT;
        StepAndPaint();
        EXPECT_THAT(
            (std::vector<uint16_t>(BackBuffer().At(50, 50), BackBuffer().At(52, 50))), ElementsAre(2, 3));
        m_Sprites.RemoveSprite(slot);
    }
}

TEST_F(Painting, ChangesNothingThatTurnsDependOn)
{
    m_View.camera = {960, 900};
    for (int i = 0; i < 20; i++)
    {
        const int man = MakeMan({1600.0f + i * 40, 1600.0f + i * 30, 96});
        m_Sprites.Slot(man).fadingOut = i % 3 == 0;
        m_Sprites.Slot(man).visibility = i % 2;
    }
    m_Sprites.StepSprites(0);
    const auto hash = [&]
    {
        StateHash state;
        m_Sprites.HashSprites(state);
        return state.Value();
    };
    const auto before = hash();
    for (int i = 0; i < 3; i++, m_View.camera.x += 50)
        Paint();
    EXPECT_FALSE(m_Hits.empty());
    EXPECT_EQ(hash(), before);
}

TEST_F(Painting, LeavesWalkersInTheirPlaceWhileTheGameIsPaused)
{
    static constexpr std::array<uint8_t, 8> WALK{128, 0, 144, 1, 2, 3, 4, 146};
    m_View.camera = {960, 900};
    m_Sprites.StartAnimationScript(MakeMan({1700, 1700, 96}), WALK, m_Walk);
    StepAndPaint();
    const HitRecord walking = m_Hits.at(0);
    g_bPaused = true;
    StepAndPaint();
    g_bPaused = false;
    EXPECT_EQ(m_Hits.at(0).x1, walking.x1);
    EXPECT_EQ(m_Hits.at(0).y1, walking.y1);
    StepAndPaint();
    EXPECT_NE(m_Hits.at(0).y1, walking.y1);
}

TEST_F(Painting, TellsWhatAModelIsToThePlayer)
{
    m_View.camera = {960, 900};
    const int creature = MakeMan({1700, 1700, 96}, CLASS_CREATURE);
    m_Looks.creatureSlot = creature;
    StepAndPaint();
    ASSERT_THAT(HitSlots(), ElementsAre(creature));
    EXPECT_EQ(m_Hits[0].spriteClass, CLASS_CREATURE);
    m_Looks.creature.allied = true;
    Paint();
    EXPECT_EQ(m_Hits[0].spriteClass, CLASS_ALLY);
    // Small ones are easier to hit than they look.
    EXPECT_GT(m_Hits[0].x2 - m_Hits[0].x1, m_Sprites.GetFrameRect(creature).width);
}

TEST_F(Painting, DrawsBarsAlsoWhenTheirMaximumIsMissing)
{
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
    EXPECT_EQ(barPixels(), 20 * 9 - 20 + 2 * 4);
    m_Looks.soldier.clipCapacity = m_Looks.soldier.maximumHealth = 0;
    EXPECT_EQ(barPixels(), 0);
}
} // namespace
