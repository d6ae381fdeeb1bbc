/*
 * Keeps the dial list in one text file, two lines an entry, and holds a loaded book to the limits
 * of the header; without the file the book is empty.
 */
#include "frontend/PhoneBook.h"

#include "platform/Files.h"
#include "services/IniFile.h"

#include <span>

namespace
{

constexpr const char* PHONE_BOOK_FILE = "data\\PhoneBook.APB";

// A line, as long as a field may be.
std::string TakeField(std::string_view& text)
{
    // The cut falls on the copy, after the line has been taken, so the rest of an overlong name
    // isn't read as the number.
    return std::string(TakeLine(text).substr(0, PHONE_BOOK_TEXT));
}

} // namespace

PhoneBook LoadPhoneBook()
{
    PhoneBook book;
    const auto bytes = Platform::ReadFile(PHONE_BOOK_FILE);
    if (!bytes)
        return book;
    std::string_view text(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    // Entries past the hundredth are not read, so a book that is loaded and saved again loses
    // them.
    while (!text.empty() && book.size() < PHONE_BOOK_SIZE)
    {
        PhoneBookEntry& entry = book.emplace_back();
        entry.name = TakeField(text);
        entry.number = TakeField(text);
    }
    return book;
}

bool SavePhoneBook(const PhoneBook& book)
{
    std::string text;
    for (const PhoneBookEntry& entry : book)
        if (!entry.name.empty() && !entry.number.empty())
            text += entry.name + "\r\n" + entry.number + "\r\n";
    return Platform::WriteFile(PHONE_BOOK_FILE, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}
