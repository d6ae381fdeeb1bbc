#include "frontend/PhoneBook.h"

#include "platform/Files.h"

#include <algorithm>
#include <span>

namespace
{

constexpr const char* PHONE_BOOK_FILE = "data\\PhoneBook.APB";

// Takes a line off the text, as long as a field may be.
std::string TakeLine(std::string_view& text)
{
    const size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.ends_with('\r'))
        line.remove_suffix(1);
    return std::string(line.substr(0, PHONE_BOOK_TEXT));
}

} // namespace

PhoneBook LoadPhoneBook()
{
    PhoneBook book;
    const auto bytes = Platform::ReadFile(PHONE_BOOK_FILE);
    if (!bytes)
        return book;
    std::string_view text(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    while (!text.empty() && book.size() < PHONE_BOOK_SIZE)
    {
        PhoneBookEntry& entry = book.emplace_back();
        entry.name = TakeLine(text);
        entry.number = TakeLine(text);
    }
    return book;
}

void SavePhoneBook(const PhoneBook& book)
{
    std::string text;
    for (const PhoneBookEntry& entry : book)
        if (!entry.name.empty() && !entry.number.empty())
            text += entry.name + "\r\n" + entry.number + "\r\n";
    Platform::WriteFile(PHONE_BOOK_FILE, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}
