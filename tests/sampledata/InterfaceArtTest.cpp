/*
 * Checks that the pictures of the interface exist and are no larger than the fields they are drawn
 * in. The fixture mounts the sprite and text archives, and both tests pass what they find to one
 * helper that checks the pointer and the size. One test goes through the picture tables of each
 * skin, the other through the icons of weapons and equipment.
 */
#include "campaign/CharacterDatabase.h"
#include "interface/InterfacePictures.h"
#include "services/Archive.h"

#include "support/HeadlessPlatform.h"

namespace
{

class InterfaceArt : public HeadlessPlatform
{
protected:
    InterfaceArt()
    {
        LinkSampleData();
        EXPECT_TRUE(MountArchive("data/sprites.clt", "SPR"));
        EXPECT_TRUE(MountArchive("data/text.clt", "TXT"));
    }
    // Mounted archives would otherwise stay for the tests that follow.
    ~InterfaceArt() override { UnmountArchives(); }
};

// Smaller pictures pass. A missing one ends this call but not the caller's loop, so that one run
// names all that are missing.
void ExpectWithin(const SpriteFrame* frame, int width, int height, const std::string& name)
{
    ASSERT_TRUE(frame) << name;
    EXPECT_LE(frame->Width(), width) << name;
    EXPECT_LE(frame->Height(), height) << name;
}

TEST_F(InterfaceArt, EverySkinHasAllPictures)
{
    // The loops follow the tables of file names, so a new entry is tested by itself. Since the
    // index is cast to the enumeration, both must keep the same order.
    for (size_t skin = 0; skin < std::size(INTERFACE_SKIN_FOLDERS); skin++)
    {
        const CInterfacePictures pictures(static_cast<int>(skin));
        for (size_t sign = 0; sign < std::size(BUTTON_FILES); sign++)
            for (size_t look = 0; look < std::size(BUTTON_LOOK_FILES); look++)
                ExpectWithin(pictures.Button(static_cast<ButtonSign>(sign), static_cast<ButtonLook>(look)),
                    BUTTON_SIZE, BUTTON_SIZE, BUTTON_FILES[sign]);
        for (size_t sign = 0; sign < std::size(STRIP_FILES); sign++)
            ExpectWithin(pictures.Strip(static_cast<StripSign>(sign)), STRIP_SIGN_SIZE, STRIP_SIGN_SIZE,
                STRIP_FILES[sign]);
        for (size_t head = 0; head < std::size(PANEL_HEAD_FILES); head++)
            ExpectWithin(pictures.Head(static_cast<PanelHead>(head)), PANEL_HEAD_FILES[head].width,
                PANEL_HEAD_HEIGHT, PANEL_HEAD_FILES[head].name);
        ExpectWithin(pictures.CameraFrame(), CAMERA_FRAME_WIDTH, CAMERA_FRAME_HEIGHT, "camera frame");
    }
}

TEST_F(InterfaceArt, EverythingThatIsCarriedHasAnIconForItsField)
{
    CCharacterDatabase database;
    // The icons need a call of their own after the records are there.
    database.LoadIcons();
    for (const WeaponRecord& weapon : database.m_Weapons)
        ExpectWithin(weapon.m_lpIcon.get(), 62, 28, weapon.m_szName);
    // Mission items with a linked weapon need no icon; -1 means that none is linked.
    const auto isBuiltIn = [](const EquipmentRecord& equipment)
    { return equipment.m_nClass == ITEM_OF_MISSION && equipment.m_nLinkedWeapon != -1; };
    for (const EquipmentRecord& equipment : database.m_Equipment)
        if (equipment.m_nClass != 0 && !isBuiltIn(equipment))
            ExpectWithin(equipment.m_lpIcon.get(), 62, 28, equipment.m_szName);
}

} // namespace
