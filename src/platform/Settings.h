#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

// The player's settings: a flat store of named numbers and texts in the player's folder, written only when a
// value changes. Reading a value as the other type fails. "PATH" is the data folder.
bool RegWriteDword(std::string_view name, uint32_t value);
bool RegWriteString(std::string_view name, std::string_view text);
bool RegReadDword(std::string_view name, uint32_t& value);
// Fails when text and closing NUL do not fit the size, as a caller that copies into a field expects.
bool RegReadString(std::string_view name, std::string& text, size_t size);

// True once after settings could not be written, and again only after they could be for a while.
bool TakeSettingsFailure();
