#pragma once

// How many of each a command can name. Those who carry commands out check that they have no more.
constexpr int COMMAND_UNITS = 9;
constexpr int COMMAND_CREATURES = 128;
constexpr int COMMAND_SPRITES = 768;
constexpr int COMMAND_ITEMS = 512;
