/*
 * Feeds the typed characters into a text one by one until none is left; Return or Escape ends this
 * early, leaving the text as it stands and later characters untaken.
 */
#include "strategic/TypedText.h"

#include "devices/DirectInput.h"

Typing TypeInto(std::string& text, size_t longest, bool (*isWanted)(char letter))
{
    constexpr uint8_t BACKSPACE = 8;
    constexpr uint8_t RETURN = 13;
    constexpr uint8_t ESCAPE = 27;
    while (const uint8_t character = g_pDirectInput->TakeTypedCharacter())
    {
        if (character == RETURN)
            return Typing::Accepted;
        if (character == ESCAPE)
            return Typing::Cancelled;
        if (character == BACKSPACE && !text.empty())
            text.pop_back();
        else if (isWanted(static_cast<char>(character)) && text.size() < longest)
            text += static_cast<char>(character);
    }
    return Typing::GoesOn;
}
