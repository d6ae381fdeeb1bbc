#pragma once

#include <cstdint>

// Every thing by its number, as the files of weapons and equipment, saved games and rules know it.

enum GunNumber : int32_t
{
    GUN_CRICKET = 1, // everybody has one, and it needs no magazine
    GUN_TINKER = 2,
    GUN_MAGPIE = 3,
    GUN_ANVIL = 4,
    GUN_RATTLE = 5,
    GUN_HORNET = 6,
    GUN_KETTLE = 7,
    GUN_STEAMER = 8,
    GUN_PLOVER = 9,
    GUN_OX = 10,
    GUN_PSALM = 11,
    GUN_COOPER = 12,
    GUN_LANCER = 13,
    GUN_BISON = 14,
    GUN_WARDEN = 15,
    GUN_TERRIER = 16,
    GUN_SEXTON = 17,
    GUN_TOAD = 18,
    GUN_BULLFROG = 19,
    GUN_NEEDLE = 20,
    GUN_STOKER = 21,
    GUN_SWARM = 22,
    GUN_HERON = 23,
    GUN_PIKE = 24,
    GUN_HALBERD = 25,
    GUN_HARROW = 26,
    GUN_GISARME = 27,
    GUN_LODESTAR = 28,
    GUN_CHOIR = 29,
    GUN_HALO = 30,
    GUN_CENSER = 31,
    GUN_LAMPLIGHTER = 32,
    GUN_THRESHER = 33,
};

// Equipment: all that is no gun. It is numbered apart from them.
enum GearNumber : int32_t
{
    // Magazines and whatever else guns are loaded with.
    GEAR_CRICKET_CELL = 1,
    GEAR_TINKER_MAGAZINE = 2,
    GEAR_MAGPIE_MAGAZINE = 3,
    GEAR_ANVIL_MAGAZINE = 4,
    GEAR_RATTLE_MAGAZINE = 5,
    GEAR_HORNET_MAGAZINE = 6,
    GEAR_SHELLS = 7,
    GEAR_SLUGS = 8,
    GEAR_PLOVER_MAGAZINE = 9,
    GEAR_BELT = 10,
    GEAR_PSALM_MAGAZINE = 11,
    GEAR_RIFLE_MAGAZINE = 12,
    GEAR_HARD_ROUNDS = 13,
    GEAR_LONG_BELT = 14,
    GEAR_TERRIER_DRUM = 15,
    GEAR_GLOW_ROUNDS = 16,
    GEAR_SEXTON_MAGAZINE = 17,
    GEAR_THRESHER_DRUM = 18,
    GEAR_NEEDLE_MAGAZINE = 19,
    GEAR_HEAVY_SHELLS = 20,
    GEAR_LAUNCHER_DRUM = 21,
    GEAR_SWARM_HOPPER = 22,
    GEAR_HERON_CELL = 23,
    GEAR_HALBERD_ROCKET = 24,
    GEAR_HARROW_CASE = 25,
    GEAR_OIL_TANK = 26,
    GEAR_TAR_TANK = 27,
    GEAR_LODESTAR_PHIAL = 28,
    GEAR_CHOIR_PHIAL = 29,
    GEAR_HALO_PHIAL = 30,
    GEAR_CENSER_TANK = 31,
    GEAR_PIKE_ROCKET = 32,
    GEAR_GISARME_ROCKET = 33,

    // Thrown or laid down.
    GEAR_SPLINTER_GRENADE = 34,
    GEAR_SHOVE_GRENADE = 35,
    GEAR_GRENADE = 36,
    GEAR_HEAVY_GRENADE = 37,
    GEAR_SATCHEL = 44,
    GEAR_MINE = 45,

    // Worn: of these nobody can wear two.
    GEAR_PADDED_VEST = 38,
    GEAR_PLATED_VEST = 39,
    GEAR_MIRROR_COAT = 40,
    GEAR_SHELL_SUIT = 41,
    GEAR_BASTION = 42,

    // Medicine, from the weakest to the strongest.
    GEAR_MEDIKIT = 54,
    GEAR_SURGEONS_BAG = 55,
    GEAR_RED_AMPOULE = 56,
    GEAR_BLACK_AMPOULE = 57,

    // Tools, and what the workshop makes of the brood.
    GEAR_CAMERA_BEACON = 48,
    GEAR_BLISTER = 64,
    GEAR_SCREAMER = 66,
    GEAR_BREACHING_CHARGE = 73,
    GEAR_WHITE_CANISTER = 151,
    GEAR_GREY_CANISTER = 152,
    GEAR_AMBER_CANISTER = 153,
    GEAR_THUMPER = 154,
    GEAR_FLIPPER = 155,
    GEAR_ENSIGN = 156,
    GEAR_SURVEY_BEACON = 157,
    GEAR_GREEN_CANISTER = 206,

    // What clients send along.
    GEAR_RADIO_BEACON = 170,
    GEAR_AIR_SAMPLER = 171,
    GEAR_SEISMOGRAPH = 172,
    GEAR_SPECTROSCOPE = 173,
    GEAR_JAMMING_SET = 174,
    GEAR_ULTRASONIC_HORN = 175,

    // What has to be found and brought home.
    GEAR_SUPPLIES = 51,
    GEAR_BROOD_HEART = 178,
    GEAR_UPLINK = 188,
    GEAR_MEDICAL_REPORT = 193,
    GEAR_DISC = 194,
    GEAR_FOLDER_OF_PAPERS = 195,
    GEAR_STEEL_CASE = 196,
    GEAR_SEALED_VIAL = 197,
    GEAR_CLAY_TABLET = 198,
    GEAR_STONE_KNIFE = 199,
    GEAR_GOLDEN_ANKH = 200,
    GEAR_SCROLL = 201,
    GEAR_SMALL_STATUE = 202,
    GEAR_KEY = 208,
    GEAR_BOX_OF_SAMPLES = 211,
    GEAR_PRAYER_STONE = 212,

    // Nobody carries these: their numbers are those of turrets and creatures.
    GEAR_TURRETS_ROCKET = 59,
    GEAR_SPIT = 150,
    GEAR_INITIATES_CLAW = 158,
    GEAR_SATYRS_BLOW = 176,
    GEAR_SATYRS_BOLT = 177,
    GEAR_BOLT = 179,
    GEAR_LUMP = 180,
    GEAR_KINDREDS_CLAW = 181,
    GEAR_WORMS_MINE = 182,
    GEAR_WORMS_BITE = 183,
    GEAR_TITANS_FOOT = 184,
    GEAR_SPAWNS_JAW = 185,
    GEAR_MATRIARCHS_ARM = 186,
    GEAR_TETRARCHS_FIRE = 187,
    GEAR_INITIATES_BITE = 205,
    GEAR_KINDREDS_TAIL = 213,

    // Tables name these, too, but our own data have no such things.
    GEAR_43 = 43,
    GEAR_46 = 46,
    GEAR_47 = 47,
    GEAR_50 = 50,
    GEAR_58 = 58,
    GEAR_68 = 68,
    GEAR_69 = 69,
    GEAR_74 = 74,
};

// Classes beside those that kits have rules for.
enum : int32_t
{
    ITEM_PISTOL = 1,
    ITEM_RIFLE = 2,
    ITEM_HEAVY_GUN = 3,
    ITEM_LAUNCHER = 4,
    ITEM_TOOL = 8,
    ITEM_DEVICE = 11, // also the guns that are grown
    ITEM_CANISTER = 12,
    ITEM_CARGO = 30,
};
