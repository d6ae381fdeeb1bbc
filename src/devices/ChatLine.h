#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

// The line that a player types to the others. The keyboard edits it while CDirectInput::m_bTextEntry is set.
constexpr size_t CHAT_LINE_LENGTH = 95;

inline std::string g_szChatLine;
inline size_t g_nChatCaret = 0; // from 0 to the line's length

// In place of typing, a player may leaf through what the voices have recorded.
constexpr int CHAT_PHRASES = 45;
constexpr int NO_PHRASE = -1;
inline int g_nChatPhrase = NO_PHRASE; // what shows, from 0

// Codes by which editing keys travel among typed characters.
enum TextEditKey : uint8_t
{
    TEXT_EDIT_LEFT = 1,
    TEXT_EDIT_RIGHT = 2,
    TEXT_EDIT_DELETE = 3,
    TEXT_EDIT_HOME = 4,
    TEXT_EDIT_END = 5,
    TEXT_EDIT_UP = 6,
    TEXT_EDIT_DOWN = 7,
};

// Types one character, or does what an editing key does, at the caret of any line.
void EditLine(std::string& line, size_t& caret, uint8_t character, size_t maximum);

void ChatLineKey(uint8_t character);
void ClearChatLine();
