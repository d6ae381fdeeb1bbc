/*
 * Applies one typed character or editing code at a time to a line, keeping the caret between 0 and
 * its length, and lets the chat line alternate between typed text and recorded phrases.
 */
#include "devices/ChatLine.h"

void EditLine(std::string& line, size_t& caret, uint8_t character, size_t maximum)
{
    switch (character)
    {
    case '\b':
        if (caret > 0)
            line.erase(--caret, 1);
        break;
    case TEXT_EDIT_DELETE:
        if (caret < line.size())
            line.erase(caret, 1);
        break;
    case TEXT_EDIT_LEFT:
        if (caret > 0)
            --caret;
        break;
    case TEXT_EDIT_RIGHT:
        if (caret < line.size())
            ++caret;
        break;
    case TEXT_EDIT_HOME:
        caret = 0;
        break;
    case TEXT_EDIT_END:
        caret = line.size();
        break;
    default:
        // A full line takes no more, and codes without a case of their own, such as TEXT_EDIT_UP,
        // change nothing.
        if (character >= 32 && character <= 127 && line.size() < maximum)
            line.insert(caret++, 1, static_cast<char>(character));
    }
}

void ChatLineKey(uint8_t character)
{
    constexpr int STEPS = CHAT_PHRASES + 1; // the typed line is one of them
    if (character == TEXT_EDIT_UP || character == TEXT_EDIT_DOWN)
    {
        const int step = character == TEXT_EDIT_DOWN ? 1 : STEPS - 1;
        // Shifted by one, the choices run from 0 to 45. Down from phrase 44 gives 46 % 46 - 1 =
        // -1, the typed line; up from there gives 45 % 46 - 1 = 44. Stepping up by adding 45
        // avoids a negative remainder.
        g_nChatPhrase = (g_nChatPhrase + 1 + step) % STEPS - 1;
        return;
    }
    if (character >= ' ') // who types has something else to say
        g_nChatPhrase = NO_PHRASE;
    EditLine(g_szChatLine, g_nChatCaret, character, CHAT_LINE_LENGTH);
}

void ClearChatLine()
{
    g_szChatLine.clear();
    g_nChatCaret = 0;
    g_nChatPhrase = NO_PHRASE;
}
