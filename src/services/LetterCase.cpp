#include "services/LetterCase.h"

std::string InSmallLetters(std::string_view text)
{
    std::string changed(text);
    for (char& letter : changed)
        if (letter >= 'A' && letter <= 'Z')
            letter = static_cast<char>(letter - 'A' + 'a');
    return changed;
}

std::string InCapitals(std::string_view text)
{
    std::string changed(text);
    for (char& letter : changed)
        if (letter >= 'a' && letter <= 'z')
            letter = static_cast<char>(letter - 'a' + 'A');
    return changed;
}
