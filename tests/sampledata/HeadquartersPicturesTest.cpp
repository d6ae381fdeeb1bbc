/*
 * Checks that the headquarters find their pictures and tips in the sample data. The pictures are
 * asked for through HqGraphics in three skins, and lit buttons must have exactly the size of their
 * place on the screen. Portraits are loaded straight from their folder. The tips are checked by
 * line number, since buttons refer to them that way.
 */
#include "campaign/TextRecords.h"
#include "interface/SpecialityIcons.h"
#include "strategic/HqButtons.h"
#include "support/DisplayFixture.h"

namespace
{

class HeadquartersPictures : public DisplayFixture
{
};

TEST_F(HeadquartersPictures, AreThereInEverySkinAndFitTheirButtons)
{
    MountSampleData();
    for (int skin = 0; skin < 3; skin++)
    {
        const HqGraphics graphics(skin);
        for (int i = 0; i < static_cast<int>(HqPicture::Count); i++)
            EXPECT_TRUE(graphics.Get(static_cast<HqPicture>(i))) << HqGraphics::NameOf(HqPicture(i), skin);
        // A button without a lit picture is passed over here. Where there is one, a different size
        // would leave an edge or cover its surroundings.
        for (const HqButton& button : HQ_BUTTONS)
            if (const SpriteFrame* const lit = graphics.Get(button.lit))
            {
                EXPECT_EQ(lit->Width(), button.place.Width()) << static_cast<int>(button.action);
                EXPECT_EQ(lit->Height(), button.place.Height()) << static_cast<int>(button.action);
            }
        for (int speciality = 1; speciality <= 13; speciality++)
            EXPECT_TRUE(graphics.Load(SpecialityIcon(speciality, skin))) << speciality;
        for (int button = 1; button <= 5; button++)
            for (int frame = 0; frame < 3; frame++)
                EXPECT_TRUE(graphics.PressedButton(button, frame)) << button;
    }
    // City tiles, brood pictures and signs are tried with skin 0 alone.
    const HqGraphics graphics(0);
    for (int tile = 0; tile <= 275; tile++)
        EXPECT_TRUE(graphics.CityTile(tile)) << tile;
    for (int state = 2; state <= 4; state++)
        for (int part = 0; part < 9; part++)
            EXPECT_TRUE(graphics.Brood(state, part)) << state << part;
    for (int sign = 0; sign < 14; sign++)
        EXPECT_TRUE(graphics.Sign(sign)) << sign;
}

TEST_F(HeadquartersPictures, EverybodyHasAFace)
{
    MountSampleData();
    for (const char* const name :
        {"char1", "char2", "char3", "char4", "char5", "char6", "char7", "char8", "genmale", "genfemale"})
    {
        const FramePtr portrait = LoadImageFromDir(
            "data/graphics/16-bit/interface/files screen/portraits/", name + std::string(".spr"));
        // Ends the test at a missing portrait, because the size checks below read through the
        // pointer.
        ASSERT_TRUE(portrait) << name;
        EXPECT_EQ(portrait->Width(), 125) << name;
        EXPECT_EQ(portrait->Height(), 295) << name;
    }
}

TEST_F(HeadquartersPictures, TipsStandOnTheirLines)
{
    MountSampleData();
    // Has to come before the reading, which finds the tips in this archive.
    ASSERT_TRUE(MountArchive("data/text.clt", "TXT"));
    const std::vector<std::string> tips = ReadTextLines("data/levels/text/Interface Tips.txt");
    ASSERT_EQ(tips.size(), 41u); // a line without words would move all that follow
    // Lines count from 0, so this is the 28th, and the last one has number 40.
    EXPECT_EQ(tips.at(27), "Leave the headquarters");
    EXPECT_EQ(tips.back(), "Save under this name");
}

} // namespace
