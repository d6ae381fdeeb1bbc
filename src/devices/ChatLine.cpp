#include "devices/ChatLine.h"

void ChatLineKey(uint8_t character)
{
    const int length = static_cast<int>(g_szChatLine.size());
    switch (character)
    {
    case '\b':
        if (g_nChatCaret > 0)
            g_szChatLine.erase(--g_nChatCaret, 1);
        break;
    case TEXT_EDIT_DELETE:
        if (g_nChatCaret < length)
            g_szChatLine.erase(g_nChatCaret, 1);
        break;
    case TEXT_EDIT_LEFT:
        if (g_nChatCaret > 0)
            --g_nChatCaret;
        break;
    case TEXT_EDIT_RIGHT:
        if (g_nChatCaret < length)
            ++g_nChatCaret;
        break;
    case TEXT_EDIT_HOME:
        g_nChatCaret = 0;
        break;
    case TEXT_EDIT_END:
        g_nChatCaret = length;
        break;
    default:
        if (character >= 32 && character <= 127 && length < CHAT_LINE_LENGTH)
            g_szChatLine.insert(g_nChatCaret++, 1, static_cast<char>(character));
    }
}

void ClearChatLine()
{
    g_szChatLine.clear();
    g_nChatCaret = 0;
}
