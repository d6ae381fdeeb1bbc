/*
 * Keeps one constant table of the fixed buttons and the small types that its rows are made of. A
 * row ties a place on a sub-screen to an HqAction, and with it the key, the tip, the lit picture
 * and the sound. Code elsewhere can speak of actions alone: PlaceOf leads from an action back to
 * its rectangle, and IsForTeams tells whether the action has a use in a fight between teams. The
 * order of the rows matters, because it settles who gets a click where places overlap.
 */
#pragma once

#include "devices/SoundEffectTable.h"
#include "platform/Keys.h"
#include "strategic/HqGraphics.h"
#include "strategic/HqPage.h"

#include <algorithm>
#include <array>
#include <string_view>

// All buttons of the headquarters that keep their place. One row serves click, key, tip, light and word.

enum class HqAction : int
{
    // On every sub-screen.
    ShowMap, // these four in the order of SubScreen
    ShowEquipment,
    ShowFiles,
    ShowOptions,
    StopTime,
    Faster,
    Slower,
    Leave,

    NextJob,
    OurPost,
    // Its row has the same place as NextJob and the same key as StopTime. IsForTeams rules those
    // two out for teams, which leaves both to this one. It does not rule this one out in a
    // campaign, so that takes a test of its own.
    Ready, // for a fight between teams

    PreviousSoldier,
    NextSoldier,
    WeaponsTab,
    AmmunitionTab,
    EquipmentTab,
    KitLeft,
    KitRight,
    StockUp,
    StockDown,
    PreviousEntry,
    NextEntry,
    EverybodyAsRemembered,
    KitForEverybody,
    RememberKit,
    AsRemembered,
    TakeOff,
    About,

    FilesUp, // one fewer, while the order panel is open
    FilesDown,
    PreviousFile,
    NextFile,
    PreviousPage,
    NextPage,
    Index,
    Order,

    Load, // these two ask or answer, as the page's mode has it
    Save,
    OtherCampaigns,
    SavesUp,
    SavesDown,
    MusicSofter,
    MusicLouder,
    EffectsSofter,
    EffectsLouder,
};

// Where a button's words come from.
struct HqTip
{
    // Tells which of the other two fields counts: the number for the first three, the words for
    // the last. A row that gives a bare number, such as {27}, means Tips, the default.
    enum Source
    {
        Tips,      // InterfaceTips
        Texts,     // NetworkText
        BackTexts, // g_CampaignTexts.backTexts
        Words,     // these themselves
    };
    static constexpr HqTip Text(int number) { return {number, Texts}; }
    static constexpr HqTip Back(int number) { return {number, BackTexts}; }
    // Only a view is stored, so the words must outlive the tip. The literals in the table do.
    static constexpr HqTip Own(std::string_view words) { return {0, Words, words}; }

    int number = 0;
    Source source = Tips;
    std::string_view words{};
};

// Fields left out at the end of a row take the defaults below: no key, no lit picture and 0 for
// the word. The row of About, for one, stops after its key.
struct HqButton
{
    int screen; // SubScreen
    // Given as left, right, top, bottom, with the last pixel included: {716, 799, 261, 352} is 84
    // pixels wide and 92 high. StockDown and KitForEverybody share the columns 558 to 561; a click
    // at 560, 360 belongs to StockDown, whose row comes first.
    ScreenRect place;
    HqTip tip;
    HqAction action;
    // Needs to be unique only among the buttons that can be used at the same time. SCAN_LEFT turns
    // the kit on the equipment screen and goes to the previous file on the files screen.
    int key = SCAN_NONE;
    HqPicture lit = HqPicture::None; // of the place's size and corner
    SoundEffectId word = 0;
};
// Stands in the screen field in place of a SubScreen, which is why that field is a plain int.
constexpr int EVERY_SCREEN = -1;

// Where two overlap, the first one wins.
// clang-format off
inline constexpr HqButton HQ_BUTTONS[] = {
    {EVERY_SCREEN, {716, 799, 261, 352}, {0}, HqAction::ShowMap, SCAN_F1, HqPicture::MapLit, 164},
    {EVERY_SCREEN, {716, 799, 353, 434}, {1}, HqAction::ShowEquipment, SCAN_F2, HqPicture::EquipmentLit, 122},
    {EVERY_SCREEN, {716, 799, 435, 517}, {2}, HqAction::ShowFiles, SCAN_F3, HqPicture::FilesLit, 126},
    {EVERY_SCREEN, {716, 799, 518, 599}, {3}, HqAction::ShowOptions, SCAN_F4, HqPicture::None, 154},
    {EVERY_SCREEN, {180, 299, 4, 34}, HqTip::Text(373), HqAction::StopTime, SCAN_SPACE},
    {EVERY_SCREEN, {305, 314, 4, 19}, HqTip::Text(374), HqAction::Faster, SCAN_EQUALS},
    {EVERY_SCREEN, {305, 314, 20, 34}, HqTip::Text(375), HqAction::Slower, SCAN_MINUS},
    {EVERY_SCREEN, {716, 799, 0, 74}, {27}, HqAction::Leave, SCAN_ESCAPE},

    {MAP_SCREEN, {640, 707, 104, 143}, HqTip::Own("Next job"), HqAction::NextJob, SCAN_TAB, HqPicture::NextJobLit, 150},
    {MAP_SCREEN, {640, 707, 148, 187}, HqTip::Own("Our post"), HqAction::OurPost, SCAN_HOME, HqPicture::OurPostLit},
    {MAP_SCREEN, {640, 707, 104, 143}, HqTip::Own("Ready"), HqAction::Ready, SCAN_SPACE},

    {EQUIPMENT_SCREEN, {157, 192, 389, 479}, {9}, HqAction::KitLeft, SCAN_LEFT, HqPicture::KitLeft},
    {EQUIPMENT_SCREEN, {597, 632, 389, 480}, {10}, HqAction::KitRight, SCAN_RIGHT, HqPicture::KitRight},
    {EQUIPMENT_SCREEN, {313, 351, 141, 168}, {6}, HqAction::PreviousSoldier, SCAN_UP, HqPicture::PreviousSoldier, 158},
    {EQUIPMENT_SCREEN, {353, 391, 141, 168}, {5}, HqAction::NextSoldier, SCAN_DOWN, HqPicture::NextSoldier, 149},
    {EQUIPMENT_SCREEN, {424, 480, 141, 168}, HqTip::Own("Weapons"), HqAction::WeaponsTab, SCAN_1, HqPicture::None, 179},
    {EQUIPMENT_SCREEN, {481, 537, 141, 168}, HqTip::Own("Ammunition"), HqAction::AmmunitionTab, SCAN_2, HqPicture::None, 102},
    {EQUIPMENT_SCREEN, {538, 594, 141, 168}, HqTip::Own("Equipment"), HqAction::EquipmentTab, SCAN_3, HqPicture::None, 122},
    {EQUIPMENT_SCREEN, {558, 595, 353, 389}, {8}, HqAction::StockDown, SCAN_PAGE_DOWN, HqPicture::StockDown},
    {EQUIPMENT_SCREEN, {424, 469, 353, 389}, {7}, HqAction::StockUp, SCAN_PAGE_UP, HqPicture::StockUp},
    {EQUIPMENT_SCREEN, {472, 513, 353, 389}, {17}, HqAction::EverybodyAsRemembered, SCAN_A, HqPicture::AutoEquip, 108},
    {EQUIPMENT_SCREEN, {516, 561, 353, 389}, {4}, HqAction::KitForEverybody, SCAN_C, HqPicture::None, 108},
    {EQUIPMENT_SCREEN, {565, 593, 395, 420}, {14}, HqAction::PreviousEntry, SCAN_LEFT_BRACKET, HqPicture::PreviousEntry},
    {EQUIPMENT_SCREEN, {565, 593, 454, 482}, {13}, HqAction::NextEntry, SCAN_RIGHT_BRACKET, HqPicture::NextEntry},
    {EQUIPMENT_SCREEN, {193, 221, 394, 421}, {19}, HqAction::RememberKit, SCAN_R, HqPicture::None, 165},
    {EQUIPMENT_SCREEN, {193, 221, 423, 453}, {18}, HqAction::AsRemembered, SCAN_E, HqPicture::None, 108},
    {EQUIPMENT_SCREEN, {193, 221, 455, 482}, {20}, HqAction::TakeOff, SCAN_X, HqPicture::None, 177},
    {EQUIPMENT_SCREEN, {565, 593, 423, 452}, {22}, HqAction::About, SCAN_I},

    {FILES_SCREEN, {522, 599, 457, 491}, {8}, HqAction::FilesDown, SCAN_NONE, HqPicture::FilesDown},
    {FILES_SCREEN, {442, 515, 457, 491}, {7}, HqAction::FilesUp, SCAN_NONE, HqPicture::FilesUp},
    {FILES_SCREEN, {353, 393, 447, 481}, {13}, HqAction::NextFile, SCAN_RIGHT, HqPicture::FilesNextEntry},
    {FILES_SCREEN, {165, 207, 447, 481}, {14}, HqAction::PreviousFile, SCAN_LEFT, HqPicture::FilesPreviousEntry},
    {FILES_SCREEN, {213, 255, 447, 481}, {12}, HqAction::PreviousPage, SCAN_PAGE_UP, HqPicture::FilesPreviousPage},
    {FILES_SCREEN, {305, 347, 447, 481}, {11}, HqAction::NextPage, SCAN_PAGE_DOWN, HqPicture::FilesNextPage},
    {FILES_SCREEN, {259, 301, 447, 481}, {15}, HqAction::Index, SCAN_HOME, HqPicture::FilesMenu, 132},
    {FILES_SCREEN, {351, 389, 381, 409}, {16}, HqAction::Order, SCAN_O},

    {OPTIONS_SCREEN, {466, 537, 324, 368}, {36}, HqAction::Save, SCAN_S, HqPicture::SaveButton, 166},
    {OPTIONS_SCREEN, {243, 317, 324, 368}, {39}, HqAction::Load, SCAN_L, HqPicture::LoadButton, 142},
    {OPTIONS_SCREEN, {370, 411, 324, 368}, {32}, HqAction::OtherCampaigns, SCAN_C, HqPicture::OtherCampaigns},
    {OPTIONS_SCREEN, {161, 239, 324, 368}, {7}, HqAction::SavesUp, SCAN_UP, HqPicture::SavesUp},
    {OPTIONS_SCREEN, {541, 619, 324, 368}, {8}, HqAction::SavesDown, SCAN_DOWN, HqPicture::SavesDown},
    {OPTIONS_SCREEN, {161, 189, 395, 479}, {24}, HqAction::MusicSofter, SCAN_NONE, HqPicture::MusicSofter},
    {OPTIONS_SCREEN, {364, 389, 395, 479}, {23}, HqAction::MusicLouder, SCAN_NONE, HqPicture::MusicLouder},
    {OPTIONS_SCREEN, {397, 419, 395, 479}, {24}, HqAction::EffectsSofter, SCAN_NONE, HqPicture::EffectsSofter},
    {OPTIONS_SCREEN, {601, 629, 395, 479}, {23}, HqAction::EffectsLouder, SCAN_NONE, HqPicture::EffectsLouder},
};
// clang-format on

// Teams that fight each other have neither city nor time, and nothing is saved or ordered.
constexpr bool IsForTeams(HqAction action)
{
    // These are the actions that teams do without. A new action counts as fit for teams until it
    // is added here.
    constexpr std::array OF_CAMPAIGNS = {HqAction::ShowFiles, HqAction::StopTime, HqAction::Faster,
        HqAction::Slower, HqAction::NextJob, HqAction::OurPost, HqAction::Save, HqAction::Load,
        HqAction::OtherCampaigns, HqAction::SavesUp, HqAction::SavesDown, HqAction::Order};
    return std::ranges::find(OF_CAMPAIGNS, action) == OF_CAMPAIGNS.end();
}

// The result of the search is used without a test for the end, so every action needs a row; at
// present each has exactly one. The reference points into the table and stays valid throughout the
// program.
constexpr const ScreenRect& PlaceOf(HqAction action)
{
    return std::ranges::find(HQ_BUTTONS, action, &HqButton::action)->place;
}
