/*
 * Holds the fixed table of equipment, from ammunition and grenades to armour, medicine, cargo and
 * finds, with the blows and shots of creatures at its end, and lends it to the program through
 * Gear(). The first value of a row is its number: the icons look up their drawing by it, and the
 * ammunition lists of the guns are compared with it. The rows are constant, so nothing has to be
 * set up before the first call and nothing changes afterwards. The numbers are unique but not in
 * ascending order, so a row has to be searched for and can't be reached by its place.
 */
#include "Armoury.h"

namespace
{

// The second value of a row is one of the kinds from here to BUILT_IN, or 0 in the rows at the
// end. A kind doesn't follow from the place in the table: the Satchel and the Mine, 44 and 45,
// stand apart from the four grenades but carry GRENADE too, so whatever treats this kind
// differently reaches six rows.
constexpr int GRENADE = 5;
// The five suits, 38 to 42, are sorted from weak to strong: their third value climbs from 100 to
// 400 and their eighth from 20 to 60. A new suit in between should keep both in step.
constexpr int ARMOUR = 6;
// Covers rows 1 to 31, whatever the ammunition looks like: shells, belts, cells, phials and fuel
// tanks are all of this kind. Where the text tells the number of rounds, it agrees with the third
// value, as 7 beside "Seven rounds" in row 4 or 400 beside "Four hundred rounds" in row 22, so
// change the two together.
constexpr int MAGAZINE = 7;
// Its four rows are scattered: the Breaching charge, 73, comes after the devices, while the
// Ensign, the Survey beacon and the Camera beacon, 156, 157 and 48, stand among the canisters.
constexpr int TOOL = 8;
// In these four rows the seventh value runs from 25 to 50, while in all the others it is 0 or 1,
// so that column can't be read without looking at the kind. The Black ampoule is also the one row
// with a fifth value other than 0: its 60 goes with the minute in its text.
constexpr int MEDICINE = 9;
// Carried by the Blister and the Screamer alone. The kinds leave out 10, and no row here uses it.
constexpr int DEVICE = 11;
// Includes the Thumper and the Flipper, 154 and 155, although their texts describe machines. The
// sixth row of this kind, 206, stands apart from 151 to 155.
constexpr int CANISTER = 12;
constexpr int CARGO = 30;
// The same value as BUILT_IN. Whoever sees just the kind of a row can't tell a Golden ankh from a
// Pike rocket and has to look at its number as well.
constexpr int EVIDENCE = 31;
// Used by rows 32 and 33. Their sixth value is 0, where the rows of MAGAZINE have 1 to 5. The name
// of its own keeps them apart for the reader of the table, but not for the program, since the
// value is that of EVIDENCE.
constexpr int BUILT_IN = 31; // ammunition that comes and goes with its gun

// Values are matched to the members of GearRow by position. Six whole numbers follow the kind, and
// two of them in the wrong order would still compile, so compare a new row with its neighbours
// column by column. The compiler counts the rows, so one can be added without changing a size. The
// text of the Camera beacon is split into two literals that are joined without a gap; the blank at
// the end of the first has to stay. Numbers 1 to 42 happen to lie at the place one below their
// own, but after 42 comes 54, and 44 comes later still.
constexpr GearRow GEAR[] = {
    // Creatures shoot with the numbers of some of these: 2, 7, 10, 12, 21, 26 and 32.
    {1, MAGAZINE, 12, 0, 0, 1, 0, 4, "Cricket cell", "The heart of a Cricket. It never needs another."},
    {2, MAGAZINE, 15, 0, 0, 1, 0, 10, "Tinker magazine", "Slow rounds that make no crack on their way."},
    {3, MAGAZINE, 12, 0, 0, 1, 0, 12, "Magpie magazine", "Police rounds, counted and signed for. Once."},
    {4, MAGAZINE, 7, 0, 0, 1, 0, 22, "Anvil magazine", "Seven rounds, each as heavy as a door key."},
    {5, MAGAZINE, 32, 0, 0, 1, 0, 7, "Rattle magazine", "Four seconds of noise. Take more than one."},
    {6, MAGAZINE, 40, 0, 0, 1, 0, 7, "Hornet magazine", "Long and curved; it catches on every pocket."},
    {7, MAGAZINE, 8, 0, 0, 1, 1, 21, "Shells",
        "Coarse shot for Kettle and Steamer. What it hits, it throws back."},
    {8, MAGAZINE, 8, 0, 0, 1, 0, 28, "Slugs", "One lump of lead in place of many. For Kettle and Steamer."},
    {9, MAGAZINE, 24, 0, 0, 1, 0, 11, "Plover magazine", "Light rounds that fly straight."},
    {10, MAGAZINE, 100, 0, 0, 3, 0, 10, "Belt", "A hundred rounds in a tin box, for Ox and Bison."},
    {11, MAGAZINE, 30, 0, 0, 1, 0, 10, "Psalm magazine", "Filled by hand in the cellars of the Faithful."},
    {12, MAGAZINE, 40, 0, 0, 1, 0, 10, "Rifle magazine",
        "Fits Warden, Cooper, Terrier and Lancer. Share it."},
    {13, MAGAZINE, 40, 0, 0, 1, 0, 14, "Hard rounds",
        "Steel points for the Lancer; they shrug at shells and scales."},
    {14, MAGAZINE, 150, 0, 0, 5, 0, 10, "Long belt",
        "Half as much again, for a Bison that has somebody to lean on."},
    {15, MAGAZINE, 50, 0, 0, 2, 0, 10, "Terrier drum",
        "Fifty rounds for those who hate to reload in a stairwell."},
    {16, MAGAZINE, 10, 0, 0, 1, 0, 24, "Glow rounds",
        "For the Lamplighter. They draw a green line through the dark."},
    {17, MAGAZINE, 30, 0, 0, 1, 0, 20, "Sexton magazine", "Long rounds for a long rest."},
    {18, MAGAZINE, 60, 0, 0, 2, 0, 14, "Thresher drum", "A drum that needs both hands and a knee."},
    {19, MAGAZINE, 5, 0, 0, 1, 0, 45, "Needle magazine",
        "Five rounds, turned one by one on a watchmaker's lathe."},
    {20, MAGAZINE, 4, 6, 0, 3, 1, 50, "Heavy shells", "Four shells that only the Bullfrog can swallow."},
    {21, MAGAZINE, 6, 5, 0, 2, 1, 25, "Launcher drum", "Six grenades for Toad or Bullfrog."},
    {22, MAGAZINE, 400, 0, 0, 5, 0, 6, "Swarm hopper",
        "Four hundred rounds. They last as long as a held breath."},
    {23, MAGAZINE, 10, 2, 0, 2, 0, 55, "Heron cell", "Ten beams, then it is a paperweight."},
    {24, MAGAZINE, 1, 6, 0, 4, 1, 90, "Halberd rocket", "To be put in with the point to the front."},
    {25, MAGAZINE, 6, 4, 0, 4, 1, 55, "Harrow case", "Six small rockets, packed in straw."},
    {26, MAGAZINE, 90, 2, 0, 3, 1, 9, "Oil tank", "Fuel for the Stoker. Keep it away from everything."},
    {27, MAGAZINE, 60, 2, 0, 4, 1, 14, "Tar tank",
        "Thicker fuel for the Stoker. It sticks to what it meets."},
    {28, MAGAZINE, 20, 2, 0, 2, 1, 35, "Lodestar phial",
        "The needle in the glass always points to the nearest hive."},
    {29, MAGAZINE, 10, 4, 0, 2, 1, 50, "Choir phial", "Hold it to your ear. Better, do not."},
    {30, MAGAZINE, 8, 2, 0, 2, 1, 60, "Halo phial", "It is warm, and the light in it goes round."},
    {31, MAGAZINE, 60, 2, 0, 3, 1, 16, "Censer tank", "Smells of pepper and old churches."},
    {32, BUILT_IN, 1, 6, 0, 0, 1, 35, "Pike rocket", "Glued into its tube."},
    {33, BUILT_IN, 1, 7, 0, 0, 1, 130, "Gisarme rocket", "Riveted into its tube."},

    {34, GRENADE, 1, 2, 0, 1, 0, 45, "Splinter grenade",
        "Nails and tin. It wounds whoever stands near and leaves the furniture where it was."},
    {35, GRENADE, 1, 2, 0, 1, 1, 30, "Shove grenade",
        "All push and little pain. It clears a doorway, or a roof, of those who stand in it."},
    {36, GRENADE, 1, 3, 0, 1, 1, 70, "Grenade",
        "The common one. Count to three, throw, and don't stay to look."},
    {37, GRENADE, 1, 4, 0, 2, 1, 110, "Heavy grenade",
        "Twice the powder and the same short fuse. Throw it far, or throw it and run."},

    {38, ARMOUR, 100, 0, 0, 4, 0, 20, "Padded vest", "Leather and felt. It turns a graze into a bruise."},
    {39, ARMOUR, 160, 0, 0, 6, 0, 30, "Plated vest",
        "Steel plates in canvas pockets. Broken ones are changed as long as there are any."},
    {40, ARMOUR, 220, 0, 0, 6, 0, 40, "Mirror coat",
        "Woven from what a Satyr wears under its skin. Its bolts run off like rain."},
    {41, ARMOUR, 280, 0, 0, 9, 0, 50, "Shell suit",
        "Cut from the back of a Titan and lined with wool. One gets used to the smell."},
    {42, ARMOUR, 400, 0, 0, 12, 0, 60, "Bastion",
        "A suit of armour as knights would have worn it, had they had motors in the knees."},

    {54, MEDICINE, 4, 0, 0, 2, 25, 0, "Medikit",
        "Bandages, needle, thread, and a leaflet that nobody reads."},
    {55, MEDICINE, 5, 0, 0, 3, 35, 0, "Surgeon's bag",
        "All that fits into a bag and is clean. It puts people back together who had given up."},
    {56, MEDICINE, 2, 0, 0, 1, 30, 0, "Red ampoule",
        "Warm, bitter and quick. Unlike the black one it doesn't wear off, and no bandage is smaller."},
    {57, MEDICINE, 2, 0, 60, 1, 50, 0, "Black ampoule",
        "A dead man would stand up and fight for a minute. The doctor asks for the empty glass back."},

    {44, GRENADE, 1, 4, 0, 3, 0, 130, "Satchel",
        "Holds what has to be left behind: instruments that listen, or a charge that counts to ten."},
    {45, GRENADE, 1, 3, 0, 2, 0, 90, "Mine",
        "Gives you a few seconds to leave, and nobody else a second to turn round."},

    {64, DEVICE, 1, 3, 0, 2, 0, 60, "Blister",
        "A brood pod, filled anew. Squeeze it, lay it down, and be gone before it ripens."},
    {66, DEVICE, 1, 0, 0, 2, 0, 0, "Screamer",
        "Lay it down and cover your ears. Creatures near it forget for a while what they were about."},
    {73, TOOL, 1, 2, 0, 3, 0, 120, "Breaching charge",
        "For machines that no bullet impresses. Lay it against the casing."},

    {151, CANISTER, 1, 4, 0, 1, 0, 200, "White canister",
        "A mist that is harmless to people and deadly to Initiates. The first answer we found."},
    {152, CANISTER, 1, 4, 0, 2, 0, 0, "Grey canister",
        "A Titan that breathes it stands still and wonders. Others don't notice it."},
    {153, CANISTER, 1, 4, 0, 2, 0, 150, "Amber canister",
        "Glue and acid, mixed for the joints of the Kindred."},
    {154, CANISTER, 1, 0, 0, 3, 0, 0, "Thumper",
        "Beats the ground like a heart. Every Spawn that feels it comes to see, and wishes it had not."},
    {155, CANISTER, 1, 3, 0, 2, 0, 90, "Flipper",
        "A charge on legs. Put it down, point it at something, and it walks there."},
    {156, TOOL, 1, 0, 0, 1, 0, 0, "Ensign", "Marks the place where a team begins."},
    {157, TOOL, 1, 0, 0, 3, 0, 0, "Survey beacon",
        "Lay it down where a flare burns; it does the rest by itself."},
    {48, TOOL, 1, 0, 0, 2, 0, 0, "Camera beacon",
        "Three thin legs and a patient eye. Lay it down where a flare burns and you would rather not wait "
        "yourself."},
    {206, CANISTER, 1, 0, 0, 2, 0, 0, "Green canister",
        "What the brood breathes, pressed into steel. It does nothing, as long as nobody opens it."},

    // What clients send along.
    {170, CARGO, 1, 1, 0, 4, 0, 15, "Radio beacon",
        "Says its name once a minute, to anybody. Aircraft steer by it."},
    {171, CARGO, 1, 1, 0, 4, 0, 15, "Air sampler",
        "Breathes in all night and keeps what it finds in little bags."},
    {172, CARGO, 1, 1, 0, 4, 0, 15, "Seismograph",
        "A needle, a drum and a drop of ink. It knows a lorry from something that digs."},
    {173, CARGO, 1, 1, 0, 5, 0, 15, "Spectroscope",
        "Takes light apart and writes down what it was made of. Don't let it see the sun."},
    {174, CARGO, 1, 1, 0, 4, 0, 15, "Jamming set",
        "Fills the air with noise that only machines can hear. They don't like it."},
    {175, CARGO, 1, 1, 0, 4, 0, 60, "Ultrasonic horn",
        "Too high for people. Every dog of the street knows when it has been switched on."},

    // What has to be found and brought home.
    {51, EVIDENCE, 1, 1, 0, 0, 0, 15, "Supplies",
        "Bread, rounds and letters from home, under one parachute. Whoever is first has them."},
    {188, EVIDENCE, 1, 1, 0, 6, 0, 15, "Uplink",
        "A dish, a battery, and somebody at the other end who is waiting for us to call."},
    {193, EVIDENCE, 1, 1, 0, 1, 0, 5, "Medical report",
        "Four pages about one patient. From the third on the handwriting is another one."},
    {194, EVIDENCE, 1, 1, 0, 1, 0, 5, "Disc",
        "Names, dates and places. Somebody has scratched the label off."},
    {195, EVIDENCE, 1, 1, 0, 1, 0, 5, "Folder of papers",
        "Letters to an office that has never existed, and its answers."},
    {196, EVIDENCE, 1, 1, 0, 3, 0, 15, "Steel case",
        "Two locks and no keys. It is colder than the room, wherever it stands."},
    {197, EVIDENCE, 1, 1, 0, 1, 0, 5, "Sealed vial",
        "Carry it upright. If it is empty when you arrive, run."},
    {198, EVIDENCE, 1, 1, 0, 3, 0, 15, "Clay tablet",
        "A list of cattle, says the museum. The last line counts something with more legs."},
    {199, EVIDENCE, 1, 1, 0, 2, 0, 20, "Stone knife",
        "Three thousand years old, and still sharp. It has been used."},
    {200, EVIDENCE, 1, 1, 0, 2, 0, 15, "Golden ankh",
        "Too heavy for gold. The Faithful bow when it passes, even if they don't see it."},
    {201, EVIDENCE, 1, 1, 0, 1, 0, 5, "Scroll",
        "Nobody can read it. Everybody who tries hums the same tune."},
    {202, EVIDENCE, 1, 1, 0, 3, 0, 20, "Small statue",
        "A mother with too many children. They all look at whoever holds it."},
    {208, EVIDENCE, 1, 1, 0, 1, 0, 5, "Key", "One of two. Alone it opens nothing."},
    {211, EVIDENCE, 1, 1, 0, 3, 0, 10, "Box of samples",
        "Twelve glasses in wadding, labelled in a hurry. One of them is moving."},
    {212, EVIDENCE, 1, 1, 0, 2, 0, 15, "Prayer stone",
        "Worn smooth by many hands. It belongs on a place of its own, and wants to go there."},
    {178, EVIDENCE, 1, 2, 0, 3, 0, 25, "Brood heart",
        "It still beats. The laboratory wants it whole, and soon."},

    // From here on nobody reads the names.
    {59, 0, 0, 3, 0, 0, 0, 35, "Turret's rocket", ""},
    {150, 0, 0, 1, 0, 0, 0, 11, "Spit", ""},
    {158, 0, 0, 1, 0, 0, 0, 20, "Initiate's claw", ""},
    {176, 0, 0, 1, 0, 0, 0, 30, "Satyr's blow", ""},
    {177, 0, 0, 1, 0, 0, 0, 18, "Satyr's bolt", ""},
    {179, 0, 0, 1, 0, 0, 0, 12, "Bolt", ""},
    {180, 0, 0, 1, 0, 0, 0, 15, "Lump", ""},
    {181, 0, 0, 1, 0, 0, 0, 25, "Kindred's claw", ""},
    {182, 0, 0, 2, 0, 0, 0, 25, "Worm's mine", ""},
    {183, 0, 0, 2, 0, 0, 0, 25, "Worm's bite", ""},
    {184, 0, 0, 1, 0, 0, 0, 200, "Titan's foot", ""},
    {185, 0, 0, 1, 0, 0, 0, 45, "Spawn's jaw", ""},
    {186, 0, 0, 2, 0, 0, 0, 80, "Matriarch's arm", ""},
    {187, 0, 0, 3, 0, 0, 0, 30, "Tetrarch's fire", ""},
    {205, 0, 0, 1, 0, 0, 0, 40, "Initiate's bite", ""},
    {213, 0, 0, 1, 0, 0, 0, 24, "Kindred's tail", ""},
};

} // namespace

// Hands out a view, not a copy: the caller owns nothing and can't write through it. The table
// lasts as long as the program, so the span, and pointers to its rows, may be kept.
std::span<const GearRow> Gear()
{
    // The span takes its length from the type of the array, 98 rows at present, so an added row
    // reaches every caller of this function without further change.
    return GEAR;
}
