/*
 * Gives each button of the headquarters its word, its sign or both, and each skill its sign. Signs
 * are LineArt: first the strokes, which are open lines, then the filled shapes. Small functions
 * build those that recur, such as arrows, and constants hold the others; the table FACES joins
 * them to the actions, and FaceOf looks them up there. Constants must stand above the tables that
 * copy them, because objects in one file are initialised from top to bottom.
 */
#include "HqArt.h"
#include "strategic/HqButtons.h"

// What stands on the buttons of the headquarters, in squares of 16 units.

namespace
{

// A filled triangle. The direction should be one step along an axis, with y growing downwards. For
// (1, 0) the tip is at (14.5, 8) and the base runs from (3.5, 1) to (3.5, 15).
LineArt Arrow(float directionX, float directionY)
{
    const Spot tip = {8 + 6.5f * directionX, 8 + 6.5f * directionY};
    const Spot base = {8 - 4.5f * directionX, 8 - 4.5f * directionY};
    // The direction turned by a quarter, 7 units long: half the width of the base.
    const Spot across = {-directionY * 7, directionX * 7};
    return {{}, {{tip, {base.x + across.x, base.y + across.y}, {base.x - across.x, base.y - across.y}}}};
}

// An arrow that stops at a line: to the next or previous one of a list.
LineArt Step(float direction)
{
    LineArt art = Arrow(direction, 0);
    // The line stands half a unit beyond the tip: at 15 for 1, at 1 for -1.
    const float x = 8 + 7 * direction;
    art.strokes.push_back({{x, 1.5f}, {x, 14.5f}});
    return art;
}

// Without the upright stroke it is a minus, so louder and softer, or faster and slower, share the
// level one.
LineArt Plus(bool upright)
{
    LineArt art = {{{{2.5f, 8}, {13.5f, 8}}}, {}};
    if (upright)
        art.strokes.push_back({{8, 2.5f}, {8, 13.5f}});
    return art;
}

// A line for the ground and three filled towers with gaps of 1.5 to 2 units, wide enough to keep
// them apart when small.
const LineArt CITY = {{{{0.5f, 15.5f}, {15.5f, 15.5f}}},
    {{{1, 14}, {1, 7}, {4.5f, 7}, {4.5f, 14}}, {{6, 14}, {6, 1.5f}, {10, 1.5f}, {10, 14}},
        {{11.5f, 14}, {11.5f, 5}, {15, 5}, {15, 14}}}};
const LineArt PACK = {
    {{{5.5f, 4}, {5.5f, 1}, {10.5f, 1}, {10.5f, 4}}}, {{{2.5f, 4}, {13.5f, 4}, {14.5f, 15}, {1.5f, 15}}}};
// The outline names its first point again at the end, since a stroke does not close by itself.
// Filled shapes do without that.
const LineArt FILE_CARD = {{{{2, 15}, {2, 1}, {10, 1}, {14, 5}, {14, 15}, {2, 15}}, {{5, 7}, {11, 7}},
                               {{5, 10}, {11, 10}}, {{5, 13}, {9, 13}}},
    {}};
const LineArt DISK = {{{{1.5f, 1.5f}, {12, 1.5f}, {14.5f, 4}, {14.5f, 14.5f}, {1.5f, 14.5f}, {1.5f, 1.5f}}},
    {{{4.5f, 9}, {11.5f, 9}, {11.5f, 14}, {4.5f, 14}}, {{5, 2}, {10, 2}, {10, 5.5f}, {5, 5.5f}}}};
const LineArt DOOR = {
    {{{9, 1}, {2, 1}, {2, 15}, {9, 15}}, {{6, 8}, {11, 8}}}, {{{10.5f, 4}, {15, 8}, {10.5f, 12}}}};
const LineArt FOLDER = {{}, {{{1, 3}, {6, 3}, {7.5f, 5}, {15, 5}, {15, 14}, {1, 14}}}};
// Arc with a middle and a radius alone gives a full round, here the three dots.
const LineArt LIST = {{{{5, 3}, {15, 3}}, {{5, 8}, {15, 8}}, {{5, 13}, {15, 13}}},
    {Arc({1.8f, 3}, 1.2f), Arc({1.8f, 8}, 1.2f), Arc({1.8f, 13}, 1.2f)}};
const LineArt CRATE = {
    {{{2, 3}, {14, 3}, {14, 14}, {2, 14}, {2, 3}}, {{2, 7}, {14, 7}}, {{8, 7}, {8, 10}}}, {}};
// The two last numbers are parts of a full turn: from 0.08 to 0.83 leaves a quarter open, where
// the arrowhead sits.
const LineArt TURNING = {{Arc({8, 8}, 6, 0.08f, 0.83f)}, {{{9, -1}, {14, 2.4f}, {8.5f, 5.6f}}}};
const LineArt PIN = {{{{8, 10}, {8, 15.5f}}, {{3.5f, 10}, {12.5f, 10}}},
    {{{5.5f, 1}, {10.5f, 1}, {10, 5.5f}, {11.5f, 9.5f}, {4.5f, 9.5f}, {6, 5.5f}}}};
const LineArt CROSS = {{{{3, 3}, {13, 13}}, {{3, 13}, {13, 3}}}, {}};
const LineArt LETTER_I = {
    {{{8, 7}, {8, 14}}, {{6, 14}, {10, 14}}, {{6.3f, 7}, {8, 7}}}, {Arc({8, 2.8f}, 1.5f)}};
const LineArt TWO = {{{{3.5f, 14}, {3.5f, 9}}, {{12.5f, 14}, {12.5f, 9}}},
    {Arc({4, 4}, 2.3f), Arc({12, 4}, 2.3f), {{1, 14.5f}, {1.6f, 8}, {6.4f, 8}, {7, 14.5f}},
        {{9, 14.5f}, {9.6f, 8}, {14.4f, 8}, {15, 14.5f}}}};
// Two arcs of 0.35 of a turn each, with gaps of 0.15 between them, around one figure.
const LineArt TWO_TURNING = {{Arc({8, 8}, 7.2f, 0.05f, 0.4f), Arc({8, 8}, 7.2f, 0.55f, 0.9f)},
    {Arc({8, 5}, 2.1f), {{4.6f, 12.5f}, {5.2f, 8.2f}, {10.8f, 8.2f}, {11.4f, 12.5f}}}};

// The word is only a view of its text. Literals, as used below, live as long as the program.
struct FaceRow
{
    HqAction action;
    std::string_view word;
    LineArt art;
};
// An empty word or an empty art means that the button shows just the other. The order is free as
// long as no action stands here twice, since the first row found wins.
const FaceRow FACES[] = {
    {HqAction::ShowMap, "CITY", CITY},
    {HqAction::ShowEquipment, "EQUIPMENT", PACK},
    {HqAction::ShowFiles, "FILES", FILE_CARD},
    {HqAction::ShowOptions, "OPTIONS", DISK},
    {HqAction::Faster, "", Plus(true)},
    {HqAction::Slower, "", Plus(false)},
    {HqAction::Leave, "LEAVE", DOOR},
    {HqAction::NextJob, "NEXT JOB", {}},
    {HqAction::OurPost, "OUR POST", {}},
    {HqAction::Ready, "READY", {}},
    {HqAction::PreviousSoldier, "", Step(-1)},
    {HqAction::NextSoldier, "", Step(1)},
    {HqAction::WeaponsTab, "ARMS", {}},
    {HqAction::AmmunitionTab, "AMMO", {}},
    {HqAction::EquipmentTab, "GEAR", {}},
    {HqAction::KitLeft, "", Arrow(-1, 0)},
    {HqAction::KitRight, "", Arrow(1, 0)},
    {HqAction::StockUp, "", Arrow(0, -1)},
    {HqAction::StockDown, "", Arrow(0, 1)},
    {HqAction::PreviousEntry, "", Arrow(0, -1)},
    {HqAction::NextEntry, "", Arrow(0, 1)},
    {HqAction::EverybodyAsRemembered, "", TWO_TURNING},
    {HqAction::KitForEverybody, "", TWO},
    {HqAction::RememberKit, "", PIN},
    {HqAction::AsRemembered, "", TURNING},
    {HqAction::TakeOff, "", CROSS},
    {HqAction::About, "", LETTER_I},
    {HqAction::FilesUp, "", Arrow(0, -1)},
    {HqAction::FilesDown, "", Arrow(0, 1)},
    {HqAction::PreviousFile, "", Step(-1)},
    {HqAction::NextFile, "", Step(1)},
    {HqAction::PreviousPage, "", Arrow(0, -1)},
    {HqAction::NextPage, "", Arrow(0, 1)},
    {HqAction::Index, "", LIST},
    {HqAction::Order, "", CRATE},
    {HqAction::Load, "LOAD", {}},
    {HqAction::Save, "SAVE", {}},
    {HqAction::OtherCampaigns, "", FOLDER},
    {HqAction::SavesUp, "", Arrow(0, -1)},
    {HqAction::SavesDown, "", Arrow(0, 1)},
    {HqAction::MusicSofter, "", Plus(false)},
    {HqAction::MusicLouder, "", Plus(true)},
    {HqAction::EffectsSofter, "", Plus(false)},
    {HqAction::EffectsLouder, "", Plus(true)},
};

// The order is that of the rows on the equipment screen. The last two share the outline of an eye:
// one is struck through, the other has a pupil.
const LineArt SKILLS[] = {
    {{Arc({8, 8}, 5.5f), {{8, 0.5f}, {8, 5}}, {{8, 11}, {8, 15.5f}}, {{0.5f, 8}, {5, 8}},
         {{11, 8}, {15.5f, 8}}},
        {Arc({8, 8}, 1)}},
    {{}, {{{5.5f, 1}, {10.5f, 1}, {10.5f, 5.5f}, {15, 5.5f}, {15, 10.5f}, {10.5f, 10.5f}, {10.5f, 15},
             {5.5f, 15}, {5.5f, 10.5f}, {1, 10.5f}, {1, 5.5f}, {5.5f, 5.5f}}}},
    {{{{1, 8}, {4.5f, 4.5f}, {8, 3.5f}, {11.5f, 4.5f}, {15, 8}, {11.5f, 11.5f}, {8, 12.5f}, {4.5f, 11.5f},
          {1, 8}},
         {{2.5f, 14.5f}, {13.5f, 1.5f}}},
        {}},
    {{{{1, 8}, {4.5f, 4.5f}, {8, 3.5f}, {11.5f, 4.5f}, {15, 8}, {11.5f, 11.5f}, {8, 12.5f}, {4.5f, 11.5f},
         {1, 8}}},
        {Arc({8, 8}, 2.4f)}},
};

} // namespace

// Searches from the top and returns a copy. An action without a row gets an empty face, with
// neither word nor sign.
HqFace FaceOf(HqAction action)
{
    for (const FaceRow& row : FACES)
        if (row.action == action)
            return {row.word, row.art};
    return {};
}

// The row must be from 0 to 3, as nothing checks it here; PaintEquipment asks for its first four
// rows only.
LineArt SkillSign(int row)
{
    return SKILLS[row];
}
