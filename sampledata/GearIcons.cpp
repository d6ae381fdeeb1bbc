/*
 * Draws a picture of a piece of equipment out of simple parts: bars, boxes, balls, lines and flat
 * polygons. DrawGearFromSide looks the number of the gear up in LOOKS, which gives one of the
 * shape functions and two colours, and lets that function paint around a chosen middle. GunOf
 * tells whether a gun takes the gear as ammunition; if so, the gun is drawn first and the gear
 * moves to the left of it. The shape functions keep no state and share their view, and within each
 * of them later parts cover earlier ones, so the order of their calls is part of the drawing.
 */
#include "GearIcons.h"

#include "Armoury.h"
#include "GunIcons.h"
#include "LineArt.h"
#include "SideView.h"
#include "campaign/ItemNumber.h"

#include <algorithm>
#include <iterator>

namespace
{

// Besides its use in LOOKS, it is fixed as the colour of the ring in Grenade, whatever colours a
// row asks for.
constexpr Colour BRASS = {226, 182, 84};
constexpr Colour RED = {214, 72, 54};
constexpr Colour ORANGE = {230, 124, 48};
constexpr Colour GREEN = {80, 178, 96};
// Serves both as a colour for LOOKS and as the light that shapes mix into their body colour for a
// bright edge. Changing it changes the highlights of magazines, shells, vests, charges and
// canisters too.
constexpr Colour WHITE = {232, 236, 230};
constexpr Colour AMBER = {255, 190, 80};
constexpr Colour SKY = {130, 200, 245};
constexpr Colour GLOW = {150, 255, 140};
// Also the shade that many shapes mix into their body colour. It is not quite black, so a part
// with full shade still differs from true black.
constexpr Colour BLACK = {44, 46, 54};

// Each is drawn around its middle, up to 12 to the sides, above and below. The second colour is for what
// makes it special.
using Shape = void (*)(SideView&, const Colour&, const Colour&);

// The tip goes first, so that the body hides its lower part and the round seems to sit inside. The
// bright strip on the left has to follow the body, or it would be covered.
void Magazine(SideView& view, const Colour& body, const Colour& tip)
{
    view.AddBar({-2.5f, -9}, {3.5f, -9}, 3, 3, tip);
    view.AddFlat({{-4, -8}, {4, -8}, {4, 11}, {-4, 11}}, body);
    view.AddFlat({{-4, -8}, {-1.5f, -8}, {-1.5f, 11}, {-4, 11}}, Mix(body, WHITE, 0.3f));
    view.AddBox(-5, 9.5f, 5, 12, Mix(body, BLACK, 0.5f));
}

// Body and bright strip share their left edge, the points {-6, -8.5}, {-5, 2} and {0.5, 12}. Move
// one of these in both polygons, or the highlight leaves the outline.
void CurvedMagazine(SideView& view, const Colour& body, const Colour& tip)
{
    view.AddBar({-4.5f, -9.5f}, {2, -9.5f}, 3, 3, tip);
    view.AddFlat({{-6, -8.5f}, {2.5f, -8.5f}, {3.5f, 0}, {8, 9}, {0.5f, 12}, {-5, 2}}, body);
    view.AddFlat(
        {{-6, -8.5f}, {-3.5f, -8.5f}, {-2.5f, 1}, {3, 11}, {0.5f, 12}, {-5, 2}}, Mix(body, WHITE, 0.3f));
    view.AddLine({{-1, -6}, {0, 1}, {4, 8.5f}}, 1, Mix(body, BLACK, 0.4f));
}

// Three shells stand 7 apart. Each base is 6 wide, from x - 3 to x + 3, which leaves a gap of 1
// between neighbours; with broader bases the three would run together.
void Shells(SideView& view, const Colour& body, const Colour& base)
{
    for (const float x : {-7.0f, 0.0f, 7.0f})
    {
        view.AddFlat({{x - 2.6f, -9}, {x + 2.6f, -9}, {x + 2.6f, 9}, {x - 2.6f, 9}}, body);
        view.AddFlat({{x - 2.6f, -9}, {x - 1, -9}, {x - 1, 9}, {x - 2.6f, 9}}, Mix(body, WHITE, 0.4f));
        view.AddBox(x - 3, 5, x + 3, 10, base);
    }
}

void BeltBox(SideView& view, const Colour& body, const Colour& tip)
{
    view.AddBox(-10, -4, 7, 11, body);
    view.AddBox(-10, -4, 7, -1, Mix(body, BLACK, 0.4f));
    // The belt hangs over the right edge of the box because the drop grows with the square of i:
    // 0, 0.4, 1.6, 3.6 and 6.4. The last round starts at x = -4 + 3.4 * 4 = 9.6, clear of the box
    // that ends at 7, and its top lies at -3.6 instead of -10.
    for (int i = 0; i < 5; i++)
    {
        const float x = -4 + 3.4f * static_cast<float>(i);
        view.AddBox(
            x, -10 + static_cast<float>(i * i) * 0.4f, x + 2.2f, -4 + static_cast<float>(i * i) * 0.4f, tip);
    }
}

// The neck is painted before the round body, which covers its lower end. The small dark ball
// shares the centre of the large one and would vanish if it came first.
void Drum(SideView& view, const Colour& body, const Colour& tip)
{
    view.AddBox(-2.5f, -12, 3, -9, tip);
    view.AddBox(-3.5f, -10, 3.5f, -3, Mix(body, BLACK, 0.3f));
    view.AddBall({0, 2.5f}, 9, body);
    view.AddBall({0, 2.5f}, 2.5f, Mix(body, BLACK, 0.4f));
}

// The three windows are 3 high and start 5 apart, so strips of 2 of the body show between them.
void Cell(SideView& view, const Colour& body, const Colour& light)
{
    view.AddBox(-5, -10, 5, 10, body);
    view.AddBox(-2.5f, -12, 2.5f, -10, ICON_STEEL);
    for (const float y : {-7.0f, -2.0f, 3.0f})
        view.AddFlat({{-3, y}, {3, y}, {3, y + 3}, {-3, y + 3}}, light);
}

// The glow is made of two balls: a darker one, and a smaller bright one set a little to the right
// and below, which makes the glass look round. Neck and foot take the body colour, the contents
// the second one.
void Phial(SideView& view, const Colour& body, const Colour& light)
{
    view.AddBox(-3, -12, 3, -8, body);
    view.AddBall({0, 2}, 8.5f, Mix(light, BLACK, 0.3f));
    view.AddBall({1, 3}, 4.5f, light);
    view.AddBox(-6, 9, 6, 11.5f, body);
}

// The fins come first and are partly covered by the tube. The tip narrows from 8 to 1 and ends at
// 13, one more than the usual 12; beside a gun, with the middle at 14, it ends exactly at 27,
// where the picture of the gun begins.
void Rocket(SideView& view, const Colour& body, const Colour& tip)
{
    view.AddFlat({{-12, -6}, {-6, -2}, {-6, 2}, {-12, 6}}, ICON_DARK);
    view.AddBar({-10, 0}, {4, 0}, 4.5f, 6, body);
    view.AddBar({4, 0}, {13, 0}, 8, 1, tip);
}

void Rockets(SideView& view, const Colour& body, const Colour& tip)
{
    for (const float y : {-6.0f, 0.0f, 6.0f})
    {
        view.AddBar({-9, y}, {5, y}, 4, 4, body);
        view.AddBar({5, y}, {10, y}, 4, 1, tip);
    }
}

// The bands are 15.6 thick against the 15 of the tank, so they stand out a little above and below
// and look wrapped around it.
void Tank(SideView& view, const Colour& body, const Colour& band)
{
    view.AddBox(-2, -12, 2, -8, ICON_STEEL);
    view.AddBar({-11, 1}, {11, 1}, 15, 15, body);
    view.AddBar({-4, 1}, {-1, 1}, 15.6f, 15.6f, band);
    view.AddBar({2, 1}, {5, 1}, 15.6f, 15.6f, band);
}

void Grenade(SideView& view, const Colour& body, const Colour& lever)
{
    view.AddBall({-1, 3}, 8.5f, body);
    view.AddBox(-4, -9, 2, -5, ICON_STEEL);
    view.AddLine({{1, -8}, {7, -6}, {9, 1}}, 1.8f, lever);
    view.AddLine(Arc({-7, -8}, 2.6f), 1, BRASS);
}

// The outline starts at the left shoulder and runs clockwise with the neck cut out between {-3,
// -7} and {3, -7}. The two upper plates leave a gap of 1.4 in the middle, from -0.7 to 0.7, which
// reads as the opening of the vest.
void Vest(SideView& view, const Colour& body, const Colour& plate)
{
    view.AddFlat({{-12, -11}, {-5, -12}, {-3, -7}, {3, -7}, {5, -12}, {12, -11}, {10, -3}, {10, 12},
                     {-10, 12}, {-10, -3}},
        body);
    view.AddFlat(
        {{-12, -11}, {-9, -11.4f}, {-7, -3}, {-7, 12}, {-10, 12}, {-10, -3}}, Mix(body, WHITE, 0.3f));
    view.AddBox(-7, -3, -0.7f, 4, plate);
    view.AddBox(0.7f, -3, 7, 4, plate);
    view.AddBox(-7, 5.5f, 7, 10, plate);
}

// Builds on Vest: the shoulder balls come first, so that the vest covers their inner halves, and
// the light comes last, on top of the plates. The balls reach 16 to each side, the widest of all
// shapes, so the picture has to be at least 32 wide to show them whole.
void Armour(SideView& view, const Colour& body, const Colour& light)
{
    view.AddBall({-11, -5}, 5, body);
    view.AddBall({11, -5}, 5, body);
    Vest(view, body, Mix(body, WHITE, 0.2f));
    view.AddBox(-3.5f, -2, 3.5f, 2, light);
}

// Both bars of the cross are centred on y = 2, the middle of a box that runs from -8 to 12. The
// same shape serves for the Medikit, the Surgeon's bag and the Box of samples, told apart by
// colour alone.
void Medikit(SideView& view, const Colour& body, const Colour& cross)
{
    view.AddLine({{-4, -7}, {-4, -11}, {4, -11}, {4, -7}}, 1.8f, ICON_STEEL);
    view.AddBox(-13, -8, 13, 12, body);
    view.AddFlat({{-2, -4}, {2, -4}, {2, 8}, {-2, 8}}, cross);
    view.AddFlat({{-6, 0}, {6, 0}, {6, 4}, {-6, 4}}, cross);
}

// Here the first colour is the fluid, not the body; the glass is always WHITE. The fluid is 2.6 to
// each side within glass of 3.5, so a wall of 0.9 stays visible.
void Ampoule(SideView& view, const Colour& fluid, const Colour& cap)
{
    for (const float x : {-6.0f, 6.0f})
    {
        view.AddFlat(
            {{x - 3.5f, -5}, {x - 1.5f, -8}, {x + 1.5f, -8}, {x + 3.5f, -5}, {x + 3.5f, 11}, {x - 3.5f, 11}},
            WHITE);
        view.AddFlat({{x - 2.6f, -2}, {x + 2.6f, -2}, {x + 2.6f, 10}, {x - 2.6f, 10}}, fluid);
        view.AddBox(x - 2, -12, x + 2, -8, cap);
    }
}

void Blister(SideView& view, const Colour& body, const Colour& light)
{
    view.AddBall({-6, 5}, 6, Mix(body, BLACK, 0.25f));
    view.AddBall({7, 6}, 5, Mix(body, BLACK, 0.25f));
    view.AddBall({1, 0}, 9, body);
    // The first element names its type, from which the compiler deduces that of the list; the
    // others can then be written as bare pairs.
    for (const Spot& spot : {Spot{4, -3}, {-7, 4}, {0, 5}, {8, 5}})
        view.AddBall(spot, 1.8f, light);
}

// Shared by seven rows of LOOKS, among them the Mine, the Thumper and the Radio beacon, so a
// change here alters all of them. The legs end at y = 4, behind the box that reaches down to 7,
// and so need no joint.
void Machine(SideView& view, const Colour& body, const Colour& light)
{
    view.AddLine({{-8, 12}, {-5, 4}}, 2, ICON_DARK);
    view.AddLine({{8, 12}, {5, 4}}, 2, ICON_DARK);
    view.AddLine({{0, -6}, {0, -12}}, 1.4f, ICON_STEEL);
    view.AddBox(-10, -6, 10, 7, body);
    view.AddBall({0, 0.5f}, 4.4f, light);
}

void Charge(SideView& view, const Colour& body, const Colour& wire)
{
    for (const float x : {-6.5f, 0.0f, 6.5f})
    {
        view.AddFlat({{x - 2.8f, -6}, {x + 2.8f, -6}, {x + 2.8f, 12}, {x - 2.8f, 12}}, body);
        view.AddFlat(
            {{x - 2.8f, -6}, {x - 1.2f, -6}, {x - 1.2f, 12}, {x - 2.8f, 12}}, Mix(body, WHITE, 0.35f));
    }
    // The strap goes over the sticks, which together reach 9.3 to each side, and stands out by
    // 0.7, so that it seems to hold them.
    view.AddBox(-10, 0, 10, 5, ICON_DARK);
    view.AddLine({{0, -6}, {2, -10}, {8, -11}, {11, -7}}, 1.4f, wire);
}

void Canister(SideView& view, const Colour& body, const Colour& band)
{
    view.AddBox(-3, -12, 3, -8, ICON_STEEL);
    view.AddFlat({{-6, -8}, {6, -8}, {6, 12}, {-6, 12}}, body);
    view.AddFlat({{-6, -8}, {-3, -8}, {-3, 12}, {-6, 12}}, Mix(body, WHITE, 0.5f));
    // Comes after the bright strip on purpose: the band runs over it in one even colour and stays
    // recognisable, as it is what distinguishes canisters with a similar body.
    view.AddFlat({{-6, -2}, {6, -2}, {6, 5}, {-6, 5}}, band);
    view.AddLine({{2, -10}, {8, -10}, {9, -4}}, 1.4f, ICON_STEEL);
}

void Flag(SideView& view, const Colour& cloth, const Colour& pole)
{
    view.AddLine({{-6, 12}, {-6, -12}}, 1.8f, pole);
    view.AddFlat({{-5, -11}, {11, -7}, {-5, -1}}, cloth);
}

void Crate(SideView& view, const Colour& wood, const Colour& board)
{
    view.AddBox(-13, -9, 13, 12, wood);
    view.AddBox(-13, -9, 13, -5, board);
    view.AddBox(-13, 8, 13, 12, board);
    view.AddLine({{-11, 6}, {11, -3}}, 3, board);
}

void Jar(SideView& view, const Colour& glass, const Colour& heart)
{
    view.AddBox(-8, -12, 8, -8, ICON_DARK);
    view.AddBall({0, 1}, 10, glass);
    view.AddBall({-2, 1}, 4, heart);
    view.AddBall({2.5f, 2}, 4.4f, heart);
    view.AddBox(-8, 9, 8, 12, ICON_DARK);
}

// The three legs meet at {0, -1}, just inside the box, which is painted afterwards and hides the
// joint.
void Eye(SideView& view, const Colour& body, const Colour& glass)
{
    for (const float x : {-8.0f, 0.0f, 8.0f})
        view.AddLine({{x, 12}, {0, -1}}, 1.6f, ICON_DARK);
    view.AddBox(-8, -11, 8, 0, body);
    view.AddBall({3, -5.5f}, 4, glass);
}

void Drummed(SideView& view, const Colour& body, const Colour& paper)
{
    view.AddBox(-12, 6, 12, 12, ICON_DARK);
    view.AddBox(-10, -6, 4, 6, paper);
    view.AddLine({{-9, 0}, {-6, 1}, {-4, -4}, {-2, 4}, {0, -1}, {3, 0}}, 1, BLACK);
    view.AddBox(4, -10, 10, 6, body);
}

void Horn(SideView& view, const Colour& body, const Colour& mouth)
{
    view.AddFlat({{-11, -2}, {4, -11}, {4, 9}, {-11, 3}}, body);
    view.AddFlat({{4, -11}, {9, -9}, {9, 7}, {4, 9}}, mouth);
    view.AddLine({{-6, 3}, {-6, 12}}, 2.4f, ICON_DARK);
}

void Dish(SideView& view, const Colour& dish, const Colour& stand)
{
    view.AddBox(-7, 6, 7, 12, stand);
    view.AddLine({{0, 6}, {0, 0}}, 2.4f, ICON_DARK);
    view.AddFlat({{-12, -8}, {-3, -11}, {8, -2}, {10, 6}, {-3, 4}}, dish);
    view.AddLine({{-1, -3}, {6, -11}}, 1.4f, ICON_DARK);
}

// The sheet is shifted against the cover, so that it shows by 2 at the top and by 3 on the right.
// The lines of writing are mixed from the cover's own colour and so suit any cover.
void Papers(SideView& view, const Colour& cover, const Colour& sheet)
{
    view.AddBox(-8, -12, 10, 10, sheet);
    view.AddFlat({{-10, -10}, {7, -10}, {7, 12}, {-10, 12}}, cover);
    for (const float y : {-5.0f, -1.0f, 3.0f})
        view.AddLine({{-7, y}, {4, y}}, 1, Mix(cover, BLACK, 0.6f));
}

void Disc(SideView& view, const Colour& body, const Colour& hub)
{
    view.AddBall({0, 0}, 12, body);
    view.AddBall({0, 0}, 4, hub);
    view.AddBall({0, 0}, 1.6f, BLACK);
}

void Tablet(SideView& view, const Colour& clay, const Colour& sign)
{
    view.AddFlat({{-10, -10}, {7, -12}, {11, -5}, {9, 12}, {-9, 11}}, clay);
    for (const float y : {-6.0f, -1.0f, 4.0f})
        for (const float x : {-6.0f, -1.0f, 4.0f})
            view.AddLine({{x, y}, {x + 2.5f, y + 2.5f}}, 1.2f, sign);
}

void Knife(SideView& view, const Colour& blade, const Colour& grip)
{
    view.AddFlat({{-2, 4}, {1, -6}, {9, -12}, {6, 1}, {1, 6}}, blade);
    view.AddLine({{-1, 4}, {-8, 12}}, 4, grip);
}

// Loop and stem are one stroke: it leaves {0, 0}, goes round, comes back to the same point and
// runs down to 12. The bright line follows last, slightly to the left of the stem.
void Ankh(SideView& view, const Colour& metal, const Colour& shine)
{
    view.AddLine({{0, 0}, {-5, -6}, {-3, -11}, {3, -11}, {5, -6}, {0, 0}, {0, 12}}, 3, metal);
    view.AddLine({{-8, 1}, {8, 1}}, 3, metal);
    view.AddLine({{-1, 2}, {-1, 11}}, 1, shine);
}

void Scroll(SideView& view, const Colour& paper, const Colour& rod)
{
    view.AddBox(-7, -9, 7, 9, paper);
    for (const float y : {-10.0f, 10.0f})
        view.AddLine({{-11, y}, {11, y}}, 3.4f, rod);
}

void Figure(SideView& view, const Colour& stone, const Colour& base)
{
    view.AddBox(-8, 8, 8, 12, base);
    view.AddFlat({{-7, 8}, {-4, -3}, {4, -3}, {7, 8}}, stone);
    view.AddBall({0, -7}, 4.4f, stone);
}

// The hole is a ball painted over the bow, not an opening, so its colour has to look like a
// background. BLACK does so in the one row that uses this shape.
void DoorKey(SideView& view, const Colour& metal, const Colour& hole)
{
    view.AddBall({-6, -5}, 6, metal);
    view.AddBall({-6, -5}, 2.6f, hole);
    view.AddLine({{-2, -1}, {10, 11}}, 3, metal);
    view.AddLine({{6, 7}, {10, 3}}, 2.4f, metal);
}

void Pebble(SideView& view, const Colour& stone, const Colour& sign)
{
    view.AddFlat({{-11, 4}, {-7, -5}, {2, -8}, {10, -3}, {11, 5}, {4, 9}, {-6, 9}}, stone);
    // The first point is repeated at the end to close the sign; a line is not closed by itself.
    view.AddLine({{-4, 2}, {0, -3}, {4, 2}, {0, 5}, {-4, 2}}, 1.4f, sign);
}

// Ties the number of a piece of gear to a function and its two colours. What the colours stand for
// is up to the function: the second may be a tip, a band, a light or even the hole of a key.
struct GearLook
{
    int id;
    Shape shape;
    Colour body;
    Colour second;
};
// Searched from the top by number, so the order is free, but a second row for the same number
// would never be reached. The GEAR_ constants have to agree with the first values of the gear
// table. Gear without a row here is not an error; it gets an empty picture.
const GearLook LOOKS[] = {
    {GEAR_CRICKET_CELL, Cell, BRASS, GLOW},
    {GEAR_TINKER_MAGAZINE, Magazine, ICON_DARK, ICON_STEEL},
    {GEAR_MAGPIE_MAGAZINE, Magazine, ICON_STEEL, BRASS},
    {GEAR_ANVIL_MAGAZINE, Magazine, ICON_WOOD, BRASS},
    {GEAR_RATTLE_MAGAZINE, Magazine, ICON_DARK, BRASS},
    {GEAR_HORNET_MAGAZINE, CurvedMagazine, ICON_STEEL, BRASS},
    {GEAR_SHELLS, Shells, RED, BRASS},
    {GEAR_SLUGS, Shells, GREEN, BRASS},
    {GEAR_PLOVER_MAGAZINE, CurvedMagazine, ICON_WOOD, BRASS},
    {GEAR_BELT, BeltBox, ICON_OLIVE, BRASS},
    {GEAR_PSALM_MAGAZINE, CurvedMagazine, {166, 78, 50}, BRASS},
    {GEAR_RIFLE_MAGAZINE, CurvedMagazine, ICON_DARK, BRASS},
    {GEAR_HARD_ROUNDS, CurvedMagazine, ICON_DARK, SKY},
    {GEAR_LONG_BELT, BeltBox, ICON_DARK, BRASS},
    {GEAR_TERRIER_DRUM, Drum, ICON_OLIVE, BRASS},
    {GEAR_GLOW_ROUNDS, Magazine, ICON_DARK, GLOW},
    {GEAR_SEXTON_MAGAZINE, Magazine, ICON_OLIVE, BRASS},
    {GEAR_THRESHER_DRUM, Drum, ICON_DARK, BRASS},
    {GEAR_NEEDLE_MAGAZINE, Magazine, BLACK, BRASS},
    {GEAR_HEAVY_SHELLS, Shells, ORANGE, ICON_STEEL},
    {GEAR_LAUNCHER_DRUM, Drum, ICON_OLIVE, RED},
    {GEAR_SWARM_HOPPER, BeltBox, ICON_STEEL, BRASS},
    {GEAR_HERON_CELL, Cell, WHITE, SKY},
    {GEAR_HALBERD_ROCKET, Rocket, ICON_OLIVE, RED},
    {GEAR_HARROW_CASE, Rockets, ICON_STEEL, RED},
    {GEAR_OIL_TANK, Tank, ORANGE, BLACK},
    {GEAR_TAR_TANK, Tank, BLACK, ORANGE},
    {GEAR_LODESTAR_PHIAL, Phial, ICON_VIOLET, GLOW},
    {GEAR_CHOIR_PHIAL, Phial, ICON_VIOLET, {255, 150, 220}},
    {GEAR_HALO_PHIAL, Phial, ICON_VIOLET, AMBER},
    {GEAR_CENSER_TANK, Tank, ICON_VIOLET, SKY},
    {GEAR_PIKE_ROCKET, Rocket, ICON_WOOD, RED},
    {GEAR_GISARME_ROCKET, Rocket, ICON_STEEL, AMBER},

    {GEAR_SPLINTER_GRENADE, Grenade, ICON_STEEL, BRASS},
    {GEAR_SHOVE_GRENADE, Grenade, SKY, WHITE},
    {GEAR_GRENADE, Grenade, ICON_OLIVE, BRASS},
    {GEAR_HEAVY_GRENADE, Grenade, RED, BRASS},

    {GEAR_PADDED_VEST, Vest, ICON_WOOD, {206, 160, 104}},
    {GEAR_PLATED_VEST, Vest, ICON_OLIVE, ICON_STEEL},
    {GEAR_MIRROR_COAT, Vest, {150, 190, 214}, WHITE},
    {GEAR_SHELL_SUIT, Armour, {122, 150, 96}, AMBER},
    {GEAR_BASTION, Armour, ICON_STEEL, SKY},

    {GEAR_SATCHEL, Charge, ICON_OLIVE, BRASS},
    {GEAR_MINE, Machine, ICON_OLIVE, AMBER},

    {GEAR_MEDIKIT, Medikit, WHITE, {40, 152, 92}},
    {GEAR_SURGEONS_BAG, Medikit, ICON_WOOD, WHITE},
    {GEAR_RED_AMPOULE, Ampoule, RED, ICON_STEEL},
    {GEAR_BLACK_AMPOULE, Ampoule, BLACK, RED},

    {GEAR_BLISTER, Blister, ICON_VIOLET, GLOW},
    {GEAR_SCREAMER, Machine, ICON_VIOLET, AMBER},
    {GEAR_BREACHING_CHARGE, Charge, RED, AMBER},

    {GEAR_WHITE_CANISTER, Canister, WHITE, GREEN},
    {GEAR_GREY_CANISTER, Canister, ICON_STEEL, ICON_DARK},
    {GEAR_AMBER_CANISTER, Canister, AMBER, RED},
    {GEAR_THUMPER, Machine, ICON_STEEL, RED},
    {GEAR_FLIPPER, Machine, ICON_OLIVE, RED},
    {GEAR_ENSIGN, Flag, SKY, ICON_STEEL},
    {GEAR_SURVEY_BEACON, Machine, WHITE, SKY},
    {GEAR_GREEN_CANISTER, Canister, GREEN, ICON_DARK},

    {GEAR_CAMERA_BEACON, Eye, ICON_STEEL, SKY},
    {GEAR_RADIO_BEACON, Machine, ORANGE, WHITE},
    {GEAR_AIR_SAMPLER, Tank, WHITE, SKY},
    {GEAR_SEISMOGRAPH, Drummed, ICON_STEEL, WHITE},
    {GEAR_SPECTROSCOPE, Eye, ICON_DARK, ICON_VIOLET},
    {GEAR_JAMMING_SET, Machine, ICON_DARK, ORANGE},
    {GEAR_ULTRASONIC_HORN, Horn, ICON_STEEL, ORANGE},
    {GEAR_SUPPLIES, Crate, ICON_WOOD, {206, 160, 104}},
    {GEAR_UPLINK, Dish, WHITE, ICON_STEEL},
    {GEAR_MEDICAL_REPORT, Papers, WHITE, SKY},
    {GEAR_DISC, Disc, {190, 206, 220}, ICON_STEEL},
    {GEAR_FOLDER_OF_PAPERS, Papers, {206, 160, 104}, WHITE},
    {GEAR_STEEL_CASE, Crate, ICON_STEEL, WHITE},
    {GEAR_SEALED_VIAL, Phial, ICON_STEEL, GREEN},
    {GEAR_CLAY_TABLET, Tablet, {190, 124, 84}, {104, 62, 42}},
    {GEAR_STONE_KNIFE, Knife, {128, 136, 140}, ICON_WOOD},
    {GEAR_GOLDEN_ANKH, Ankh, BRASS, WHITE},
    {GEAR_SCROLL, Scroll, {232, 214, 170}, ICON_WOOD},
    {GEAR_SMALL_STATUE, Figure, {104, 134, 120}, ICON_DARK},
    {GEAR_KEY, DoorKey, BRASS, BLACK},
    {GEAR_BOX_OF_SAMPLES, Medikit, ICON_STEEL, GREEN},
    {GEAR_PRAYER_STONE, Pebble, {120, 124, 132}, AMBER},
    {GEAR_BROOD_HEART, Jar, {146, 204, 196}, RED},
};

// Gives the number of the first gun whose ammunition list holds this gear, or 0 if there is none,
// so 0 can't be the number of a gun. Ammunition that fits several guns, such as the Rifle
// magazine, shows the one that comes first in Guns().
int GunOf(const GearRow& ammunition)
{
    const auto gun = std::ranges::find_if(
        Guns(), [&](const GunRow& row) { return std::ranges::count(row.ammunition, ammunition.id) > 0; });
    // Guns() is called again for the comparison. That holds because both calls have to give views
    // of the same table; with a fresh copy each time, the iterators couldn't be compared.
    return gun == Guns().end() ? 0 : gun->id;
}

} // namespace

// Width and height are in units of the finished picture; the canvas is larger by LINE_ART_DETAIL
// in both directions, and every position has to be multiplied by it. Gear without a look returns
// early with the canvas as it was created.
Canvas DrawGearFromSide(const GearRow& gear, int width, int height)
{
    Canvas canvas(width * LINE_ART_DETAIL, height * LINE_ART_DETAIL);
    const auto look = std::ranges::find(LOOKS, gear.id, &GearLook::id);
    if (look == std::end(LOOKS))
        return canvas;

    const int gun = GunOf(gear);
    // The gun takes the space from 27 to 62 across and from 5 to 27 down, so a picture for
    // ammunition should measure at least 62 by 27.
    constexpr int GUN_LEFT = 27, GUN_WIDTH = 35, GUN_HEIGHT = 22;
    // Gear alone stands in the middle, at 17.5 for a width of 35, since the division is done in
    // floats. Next to a gun it is fixed at 14 whatever the width, which leaves 13 to each side
    // before it touches the gun or leaves the picture by more than 1.
    const float middle = gun != 0 ? 14 : static_cast<float>(width) / 2;
    if (gun != 0)
        canvas.DrawCanvas(
            DrawGunFromSide(gun, GUN_WIDTH, GUN_HEIGHT), GUN_LEFT * LINE_ART_DETAIL, 5 * LINE_ART_DETAIL);
    SideView view(canvas, {middle * LINE_ART_DETAIL, static_cast<float>(height) / 2 * LINE_ART_DETAIL},
        LINE_ART_DETAIL);
    // Painted after the gun, so where the two should meet, the ammunition lies on top.
    look->shape(view, look->body, look->second);
    return canvas;
}
