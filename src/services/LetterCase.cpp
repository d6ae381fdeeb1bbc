#include "services/LetterCase.h"

// Those from the first one on become those of the other alphabet.
static std::string Change(std::string_view text, char first, char other)
{
    constexpr int LETTERS = 26;
    std::string changed(text);
    for (char& letter : changed)
        if (letter >= first && letter < first + LETTERS)
            letter = static_cast<char>(letter - first + other);
    return changed;
}

std::string InSmallLetters(std::string_view text)
{
    return Change(text, 'A', 'a');
}

std::string InCapitals(std::string_view text)
{
    return Change(text, 'a', 'A');
}
