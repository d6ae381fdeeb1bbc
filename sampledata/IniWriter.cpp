/*
 * Turns each '\n' into "\r\n" and combines each byte with INI_FILE_KEY by exclusive or, so the
 * same key undoes it.
 */
#include "IniWriter.h"

#include "services/IniFile.h"

std::vector<uint8_t> WriteIniFile(std::string_view text)
{
    std::vector<uint8_t> bytes;
    for (const char c : text)
    {
        // A '\r' already in the text stays, so "\r\n" would come out as "\r\r\n".
        if (c == '\n')
            bytes.push_back('\r' ^ INI_FILE_KEY);
        bytes.push_back(static_cast<uint8_t>(c) ^ INI_FILE_KEY);
    }
    return bytes;
}
