#pragma once

#include <string>

// Every text that the game looks up by its number. The list has number, name and our own wording, which the
// sample data take from it.
enum NetworkTextId : int
{
#define NETWORK_TEXT(number, name, wording) TEXT_##name = number,
#include "network/NetworkTextList.h"
#undef NETWORK_TEXT
};

struct NetworkTextFile
{
    int firstLine;
    const char* path;
};
constexpr NetworkTextFile NETWORK_TEXT_FILES[] = {
    {0, "data\\levels\\text\\files\\network.txt"},
    {199, "data\\levels\\text\\files\\networktextII.txt"},
    {378, "data\\levels\\text\\MPSpeech.txt"},
    {426, "data\\levels\\text\\MPCommands.txt"},
    {440, "data\\levels\\text\\MPMessaging.txt"},
};

// As the player's data files word it; empty for a number without a text. Valid as long as the network object.
const std::string& NetworkText(int number);
