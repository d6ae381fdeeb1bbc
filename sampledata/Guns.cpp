/*
 * Holds the guns of the armoury as one constant table and hands it out as a read-only view. A row
 * joins the gun's number and kind with what it is loaded with, its figures, its name and the words
 * that describe it. Nothing is computed or checked here, so whatever reads the table relies on the
 * rows being right. The numbers are the same ones by which the side view of a gun finds its look,
 * and a gun added here without a look there would get an empty picture.
 */
#include "Armoury.h"

#include "campaign/ItemNumber.h"
#include "campaign/KitRecord.h"

namespace
{

// Values go by position, and neighbouring figures are plain numbers, so two that are swapped still
// compile. The inner braces take up to two kinds of ammunition, with 0 in the second place where
// there is only one. Guns may share them: the Cooper, Lancer, Warden and Terrier all take
// GEAR_RIFLE_MAGAZINE, and the Terrier adds a drum of its own. Changing such an item therefore
// touches several guns. Where a description runs over several literals, the compiler joins them
// without a gap, so each piece but the last must end with its own space.
constexpr GunRow GUNS[] = {
    {GUN_CRICKET, ITEM_PISTOL, {GEAR_CRICKET_CELL, 0}, 2, 0, 1, 25, 2, 2, "Cricket",
        "Everybody's last friend. It hardly hurts, but it charges itself from the hand that holds it and "
        "never runs dry."},
    {GUN_TINKER, ITEM_PISTOL, {GEAR_TINKER_MAGAZINE, 0}, 2, 2, 2, 25, 1, 3, "Tinker",
        "A pistol with a silencer, made by a locksmith for night work. Nobody hears it who does not see it."},
    {GUN_MAGPIE, ITEM_PISTOL, {GEAR_MAGPIE_MAGAZINE, 0}, 2, 0, 2, 25, 2, 3, "Magpie",
        "The service pistol of the city police. Plain, light, and found in every second drawer of Pellmoor."},
    {GUN_ANVIL, ITEM_PISTOL, {GEAR_ANVIL_MAGAZINE, 0}, 2, 0, 3, 30, 2, 2, "Anvil",
        "A heavy pistol with few rounds. One of them is often enough."},
    {GUN_RATTLE, ITEM_PISTOL, {GEAR_RATTLE_MAGAZINE, 0}, 2, 2, 4, 10, 2, 8, "Rattle",
        "A machine pistol that empties itself faster than its owner can think. Made for rooms and "
        "stairwells."},
    {GUN_HORNET, ITEM_PISTOL, {GEAR_HORNET_MAGAZINE, 0}, 2, 0, 4, 15, 2, 8, "Hornet",
        "The Rattle's younger sister: a longer magazine, a shorter temper, and a stock that keeps it level."},
    {GUN_KETTLE, ITEM_RIFLE, {GEAR_SHELLS, GEAR_SLUGS}, 1, 14, 6, 35, 4, 1, "Kettle",
        "A pump shotgun. Whatever stands close in front of it is thrown on its back. Slugs fit, too."},
    {GUN_STEAMER, ITEM_RIFLE, {GEAR_SHELLS, GEAR_SLUGS}, 1, 9, 8, 35, 4, 2, "Steamer",
        "A shotgun that loads itself. Twice the noise, twice the shells, and nothing left of the door."},
    {GUN_PLOVER, ITEM_RIFLE, {GEAR_PLOVER_MAGAZINE, 0}, 3, 0, 5, 30, 3, 3, "Plover",
        "A light carbine for long walks. It gives up a little force for a steady hand."},
    {GUN_OX, ITEM_RIFLE, {GEAR_BELT, 0}, 3, 2, 12, 5, 4, 10, "Ox",
        "A machine gun on a strap. It hits little, but nobody raises his head while it speaks."},
    {GUN_PSALM, ITEM_RIFLE, {GEAR_PSALM_MAGAZINE, 0}, 3, 0, 6, 25, 3, 3, "Psalm",
        "The rifle that the Faithful carry. They file the maker's name off and scratch a prayer in its "
        "place."},
    {GUN_COOPER, ITEM_RIFLE, {GEAR_RIFLE_MAGAZINE, 0}, 3, 2, 6, 28, 3, 4, "Cooper",
        "An army rifle of the last war. Worn smooth by many hands, and it still does what it is told."},
    {GUN_LANCER, ITEM_RIFLE, {GEAR_RIFLE_MAGAZINE, GEAR_HARD_ROUNDS}, 3, 6, 7, 32, 3, 3, "Lancer",
        "A long rifle for open streets. Its hard rounds go through what others only scratch."},
    {GUN_BISON, ITEM_RIFLE, {GEAR_BELT, GEAR_LONG_BELT}, 3, 5, 14, 8, 4, 12, "Bison",
        "The Ox with a second barrel's worth of steel. Whoever carries it carries little else."},
    {GUN_WARDEN, ITEM_RIFLE, {GEAR_RIFLE_MAGAZINE, 0}, 3, 6, 6, 30, 3, 3, "Warden",
        "The rifle that the squad is trained with: good at every distance, best at none."},
    {GUN_TERRIER, ITEM_RIFLE, {GEAR_RIFLE_MAGAZINE, GEAR_TERRIER_DRUM}, 2, 4, 5, 28, 3, 5, "Terrier",
        "A Warden with half its barrel cut off. Quick around corners, useless across a square."},
    {GUN_SEXTON, ITEM_RIFLE, {GEAR_SEXTON_MAGAZINE, 0}, 3, 0, 8, 35, 3, 2, "Sexton",
        "A battle rifle with rounds as long as a finger. Two shots, one grave."},
    {GUN_TOAD, ITEM_HEAVY_GUN, {GEAR_LAUNCHER_DRUM, 0}, 3, 25, 8, 30, 4, 1, "Toad",
        "A grenade launcher with a drum. It throws in an arc, over walls and onto roofs; mind the ceiling."},
    {GUN_BULLFROG, ITEM_HEAVY_GUN, {GEAR_LAUNCHER_DRUM, GEAR_HEAVY_SHELLS}, 3, 35, 10, 35, 4, 1, "Bullfrog",
        "A grenade launcher for people who found the Toad too polite. It also takes the heavy shells."},
    {GUN_NEEDLE, ITEM_HEAVY_GUN, {GEAR_NEEDLE_MAGAZINE, 0}, 3, 0, 8, 40, 1, 1, "Needle",
        "A long rifle with a silencer as thick as an arm. Lie down, breathe out, and be somewhere else when "
        "they look."},
    {GUN_STOKER, ITEM_HEAVY_GUN, {GEAR_OIL_TANK, GEAR_TAR_TANK}, 1, 0, 12, 30, 4, 1, "Stoker",
        "Throws burning oil as far as a room is long. The brood fears it, and so does whoever stands beside "
        "it."},
    {GUN_SWARM, ITEM_HEAVY_GUN, {GEAR_SWARM_HOPPER, 0}, 2, 0, 16, 5, 4, 20, "Swarm",
        "Six barrels and a motor. It cannot be fired lying down, and hardly by anybody who has not eaten."},
    {GUN_HERON, ITEM_HEAVY_GUN, {GEAR_HERON_CELL, 0}, 2, 0, 10, 35, 3, 1, "Heron",
        "A white beam that strikes one creature at a time. The workshop built it in a week and slept for "
        "two."},
    {GUN_PIKE, ITEM_LAUNCHER, {GEAR_PIKE_ROCKET, 0}, 3, 55, 8, 30, 4, 1, "Pike",
        "A single rocket in a tube of card and glue. Fire it, drop it, run."},
    {GUN_HALBERD, ITEM_LAUNCHER, {GEAR_HALBERD_ROCKET, 0}, 3, 0, 12, 35, 4, 1, "Halberd",
        "A rocket launcher that can be loaded again. Its owner never has to ask for room."},
    {GUN_HARROW, ITEM_LAUNCHER, {GEAR_HARROW_CASE, 0}, 3, 0, 10, 30, 4, 1, "Harrow",
        "Small rockets from a case of six. They do less than the great ones, but there is always another."},
    {GUN_GISARME, ITEM_LAUNCHER, {GEAR_GISARME_ROCKET, 0}, 3, 0, 10, 35, 4, 1, "Gisarme",
        "One rocket for one large problem. It was made to stop a tank; a Titan is merely taller."},
    {GUN_LODESTAR, ITEM_DEVICE, {GEAR_LODESTAR_PHIAL, 0}, 2, 0, 8, 30, 3, 1, "Lodestar",
        "Drawn from what a hive breathes out. Each comrade who fires another one makes every bolt stronger."},
    {GUN_CHOIR, ITEM_DEVICE, {GEAR_CHOIR_PHIAL, 0}, 2, 0, 10, 30, 3, 1, "Choir",
        "It hums while it is carried and sings when it is fired. The more voices, the harder it strikes."},
    {GUN_HALO, ITEM_DEVICE, {GEAR_HALO_PHIAL, 0}, 2, 0, 10, 35, 3, 1, "Halo",
        "Closes a ring of light around one creature. Two rings are tighter than one, and four crush a "
        "Titan."},
    {GUN_CENSER, ITEM_DEVICE, {GEAR_CENSER_TANK, 0}, 1, 0, 12, 30, 4, 1, "Censer",
        "Breathes a fog that the brood cannot bear. Walk forward together, and it walks back."},
    {GUN_LAMPLIGHTER, ITEM_RIFLE, {GEAR_GLOW_ROUNDS, 0}, 3, 0, 7, 35, 3, 2, "Lamplighter",
        "A hunting rifle for dark places. Its rounds glow a little, so that the next shot finds the way."},
    {GUN_THRESHER, ITEM_RIFLE, {GEAR_THRESHER_DRUM, 0}, 2, 0, 10, 20, 4, 6, "Thresher",
        "Cut down from the gun of a patrol car, for tunnels in which there is no time to aim."},
};

} // namespace

// The rows come in the order of the table, which is not sorted by kind: the Lamplighter and the
// Thresher are rifles, yet they stand after the devices. Look for a gun by its number or kind, and
// do not take its place in the span for either. This is also a different function from the Guns
// that lists the beams of the models, which is hidden in an unnamed namespace of its own file.
std::span<const GunRow> Guns()
{
    // The span takes its length from the array, so a new row is seen by callers without a count to
    // correct. The array lives as long as the program, which is why a view of it can be returned
    // and kept.
    return GUNS;
}
