#pragma once

#include "services/InterfaceColours.h"

#include <cstdint>
#include <string>

constexpr int CHAT_LINES = 20;
constexpr uint16_t CHAT_PASSES = 200; // that a new line stays in view
constexpr uint8_t SYSTEM_COLOUR = 8;  // after the eight players' colours

// What a player says and whoever fights for him can be told by it; the last one is the game's own.
inline constexpr InterfaceColour PLAYER_COLOURS[] = {{73, 122, 210}, {109, 186, 65}, {0, 255, 255},
    {255, 156, 84}, {246, 144, 151}, {180, 170, 232}, {17, 249, 5}, {255, 255, 0}, {255, 255, 255}};

enum ChatMode : int32_t
{
    CHAT_TEAM = 0,
    CHAT_ALL = 1,
    CHAT_SYSTEM = 2,       // the game tells everybody
    CHAT_SYSTEM_LOCAL = 3, // or this player alone
    CHAT_CODED_ALL = 4,    // the number of a network text, which each player reads in their own language
    CHAT_CODED_TEAM = 5,
};

// A line as it travels. In a coded one, the bytes behind the last ": " are a network text's number, the
// lowest first, and the voice in which a phrase is heard.
struct ChatText
{
    char kind = 'S'; // 'A' and 'T' to all and to the team, 'a' and 't' the same coded, 'S' system
    uint8_t colour = SYSTEM_COLOUR; // the sender's
    std::string text;               // the sender's name, ": " and what was typed
};

enum ChatLineKind : uint32_t
{
    LINE_TEAM = 0,
    LINE_ALL = 1,
    LINE_SYSTEM = 2,
};

struct ChatLine
{
    std::string text;
    uint16_t passesLeft = 0;
    ChatLineKind kind = LINE_SYSTEM;
    uint8_t colour = SYSTEM_COLOUR;
};
