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
        if (character >= 32 && character <= 127 && line.size() < maximum)
            line.insert(caret++, 1, static_cast<char>(character));
    }
}

void ChatLineKey(uint8_t character)
{
    EditLine(g_szChatLine, g_nChatCaret, character, CHAT_LINE_LENGTH);
}

void ClearChatLine()
{
    g_szChatLine.clear();
    g_nChatCaret = 0;
}
