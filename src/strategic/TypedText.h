#pragma once

#include <string>

enum class Typing
{
    GoesOn,
    Accepted,  // with Return
    Cancelled, // with Escape
};

// Takes what was typed since the last pass into the text, as far as there is room and the letters are wanted.
Typing TypeInto(std::string& text, size_t longest, bool (*isWanted)(char letter));
