#pragma once

#include <string>
#include <vector>

// The numbers that a player can dial by modem, kept as lines of a text file: a name, then its number.
struct PhoneBookEntry
{
    std::string name;
    std::string number;
};
using PhoneBook = std::vector<PhoneBookEntry>;

constexpr size_t PHONE_BOOK_SIZE = 100;
constexpr size_t PHONE_BOOK_TEXT = 31; // characters of a name or a number

PhoneBook LoadPhoneBook();
// Entries without a name or without a number are left out.
bool SavePhoneBook(const PhoneBook& book);
