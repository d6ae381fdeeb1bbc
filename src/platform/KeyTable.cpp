/*
 * Translates between places on the keyboard and the program's scan codes and key numbers, by
 * constant tables and without state. TranslateKey takes a row by its place, then lets the layout's
 * letter or the keypad without Num Lock replace the key number. FindKeyPlace searches the same
 * tables the other way, by scan code.
 */
#include "platform/KeyTable.h"

#include <algorithm>
#include <iterator>

namespace Platform
{
namespace
{

// The place of the first row, A; smaller places have no key.
constexpr int FIRST_PLACE = 4;
// A row's index plus FIRST_PLACE is its place, so the order is fixed: Return has index 36 and
// place 40. A row put in or taken out shifts all behind it. Key number 0 means that the place
// alone gives none.
constexpr KeyNumbers KEYS[] = {
    {SCAN_A, 'A'},
    {SCAN_B, 'B'},
    {SCAN_C, 'C'},
    {SCAN_D, 'D'},
    {SCAN_E, 'E'},
    {SCAN_F, 'F'},
    {SCAN_G, 'G'},
    {SCAN_H, 'H'},
    {SCAN_I, 'I'},
    {SCAN_J, 'J'},
    {SCAN_K, 'K'},
    {SCAN_L, 'L'},
    {SCAN_M, 'M'},
    {SCAN_N, 'N'},
    {SCAN_O, 'O'},
    {SCAN_P, 'P'},
    {SCAN_Q, 'Q'},
    {SCAN_R, 'R'},
    {SCAN_S, 'S'},
    {SCAN_T, 'T'},
    {SCAN_U, 'U'},
    {SCAN_V, 'V'},
    {SCAN_W, 'W'},
    {SCAN_X, 'X'},
    {SCAN_Y, 'Y'},
    {SCAN_Z, 'Z'},
    {SCAN_1, '1'},
    {SCAN_2, '2'},
    {SCAN_3, '3'},
    {SCAN_4, '4'},
    {SCAN_5, '5'},
    {SCAN_6, '6'},
    {SCAN_7, '7'},
    {SCAN_8, '8'},
    {SCAN_9, '9'},
    {SCAN_0, '0'},
    {SCAN_RETURN, KEY_RETURN},
    {SCAN_ESCAPE, KEY_ESCAPE},
    {SCAN_BACKSPACE, KEY_BACKSPACE},
    {SCAN_TAB, KEY_TAB},
    {SCAN_SPACE, KEY_SPACE},
    {SCAN_MINUS, 0},
    {SCAN_EQUALS, 0},
    {SCAN_LEFT_BRACKET, 0},
    {SCAN_RIGHT_BRACKET, 0},
    {SCAN_BACKSLASH, 0},
    {SCAN_BACKSLASH, 0}, // the same key on keyboards of other countries
    {SCAN_SEMICOLON, 0},
    {SCAN_APOSTROPHE, 0},
    {SCAN_GRAVE, 0},
    {SCAN_COMMA, 0},
    {SCAN_PERIOD, 0},
    {SCAN_SLASH, 0},
    {SCAN_CAPS_LOCK, KEY_CAPS_LOCK},
    {SCAN_F1, KEY_F1},
    {SCAN_F2, KEY_F1 + 1},
    {SCAN_F3, KEY_F1 + 2},
    {SCAN_F4, KEY_F1 + 3},
    {SCAN_F5, KEY_F1 + 4},
    {SCAN_F6, KEY_F1 + 5},
    {SCAN_F7, KEY_F1 + 6},
    {SCAN_F8, KEY_F1 + 7},
    {SCAN_F9, KEY_F1 + 8},
    {SCAN_F10, KEY_F1 + 9},
    {SCAN_F11, KEY_F1 + 10},
    {SCAN_F12, KEY_F12},
    {SCAN_PRINT_SCREEN, KEY_PRINT_SCREEN},
    {SCAN_SCROLL_LOCK, 0},
    {SCAN_PAUSE, KEY_PAUSE},
    {SCAN_INSERT, KEY_INSERT},
    {SCAN_HOME, KEY_HOME},
    {SCAN_PAGE_UP, KEY_PAGE_UP},
    {SCAN_DELETE, KEY_DELETE},
    {SCAN_END, KEY_END},
    {SCAN_PAGE_DOWN, KEY_PAGE_DOWN},
    {SCAN_RIGHT, KEY_RIGHT},
    {SCAN_LEFT, KEY_LEFT},
    {SCAN_DOWN, KEY_DOWN},
    {SCAN_UP, KEY_UP},
    {SCAN_NUM_LOCK, 0},
    {SCAN_KEYPAD_DIVIDE, KEY_KEYPAD_DIVIDE},
    {SCAN_KEYPAD_MULTIPLY, KEY_KEYPAD_MULTIPLY},
    {SCAN_KEYPAD_MINUS, KEY_KEYPAD_MINUS},
    {SCAN_KEYPAD_PLUS, KEY_KEYPAD_PLUS},
    {SCAN_KEYPAD_ENTER, KEY_RETURN},
    {SCAN_KEYPAD_1, KEY_KEYPAD_0 + 1},
    {SCAN_KEYPAD_2, KEY_KEYPAD_0 + 2},
    {SCAN_KEYPAD_3, KEY_KEYPAD_0 + 3},
    {SCAN_KEYPAD_4, KEY_KEYPAD_0 + 4},
    {SCAN_KEYPAD_5, KEY_KEYPAD_0 + 5},
    {SCAN_KEYPAD_6, KEY_KEYPAD_0 + 6},
    {SCAN_KEYPAD_7, KEY_KEYPAD_0 + 7},
    {SCAN_KEYPAD_8, KEY_KEYPAD_0 + 8},
    {SCAN_KEYPAD_9, KEY_KEYPAD_0 + 9},
    {SCAN_KEYPAD_0, KEY_KEYPAD_0},
    {SCAN_KEYPAD_PERIOD, KEY_KEYPAD_PERIOD},
};

// From the keypad's 1 to its 9, 0 and period.
constexpr int FIRST_KEYPAD_DIGIT = 89;
// In the order of KEYS from place 89 on. The 5, place 93, has index 4 and gives no key number
// here.
constexpr uint8_t KEYPAD_WITHOUT_NUM_LOCK[] = {KEY_END, KEY_DOWN, KEY_PAGE_DOWN, KEY_LEFT, 0, KEY_RIGHT,
    KEY_HOME, KEY_UP, KEY_PAGE_UP, KEY_INSERT, KEY_DELETE};

constexpr int FIRST_MODIFIER = 224;
// Left and right share a key number and differ in scan code. The empty row holds place 227, so
// that right Ctrl stays at 228.
constexpr KeyNumbers MODIFIERS[] = {
    {SCAN_LEFT_CTRL, KEY_CTRL},
    {SCAN_LEFT_SHIFT, KEY_SHIFT},
    {SCAN_LEFT_ALT, KEY_ALT},
    {SCAN_NONE, 0},
    {SCAN_RIGHT_CTRL, KEY_CTRL},
    {SCAN_RIGHT_SHIFT, KEY_SHIFT},
    {SCAN_RIGHT_ALT, KEY_ALT},
};

} // namespace

KeyNumbers TranslateKey(int place, int character, bool numLock)
{
    // Stays at SCAN_NONE and 0 for a place outside both tables.
    KeyNumbers numbers;
    if (place >= FIRST_PLACE && place < FIRST_PLACE + static_cast<int>(std::size(KEYS)))
        numbers = KEYS[place - FIRST_PLACE];
    else if (place >= FIRST_MODIFIER && place < FIRST_MODIFIER + static_cast<int>(std::size(MODIFIERS)))
        numbers = MODIFIERS[place - FIRST_MODIFIER];
    // Only the key number follows the layout: place 20 with 'a', as on a French keyboard, gives
    // SCAN_Q and 'A'. Characters other than a to z leave the row's number.
    if (character >= 'a' && character <= 'z')
        numbers.key = static_cast<uint8_t>(character - 'a' + 'A');
    // Negative for places before the keypad's digits. Place 97, the 9, gives 8 and so KEY_PAGE_UP.
    const int digit = place - FIRST_KEYPAD_DIGIT;
    if (!numLock && digit >= 0 && digit < static_cast<int>(std::size(KEYPAD_WITHOUT_NUM_LOCK)))
        numbers.key = KEYPAD_WITHOUT_NUM_LOCK[digit];
    return numbers;
}

int FindKeyPlace(uint8_t scanCode)
{
    // The empty row of MODIFIERS has this scan code too; without the test the answer would be
    // place 227.
    if (scanCode == SCAN_NONE)
        return 0;
    // The first match counts: SCAN_BACKSLASH stands at places 49 and 50, and 49 is returned.
    if (const auto* const key = std::ranges::find(KEYS, scanCode, &KeyNumbers::scanCode);
        key != std::end(KEYS))
        return FIRST_PLACE + static_cast<int>(key - KEYS);
    const auto* const modifier = std::ranges::find(MODIFIERS, scanCode, &KeyNumbers::scanCode);
    return modifier != std::end(MODIFIERS) ? FIRST_MODIFIER + static_cast<int>(modifier - MODIFIERS) : 0;
}

} // namespace Platform
