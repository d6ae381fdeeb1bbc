/*
 * Fills one list of texts from several files, each of which starts at a fixed number, and hands
 * them out by number, with an empty text where there is none.
 */
#include "network/NetworkTexts.h"

#include "network/Network.h"
#include "services/Archive.h"
#include "services/IniFile.h"

void CNetwork::LoadNetworkTexts()
{
    m_lpTexts.clear();
    for (const NetworkTextFile& file : NETWORK_TEXT_FILES)
        ReadTextFile(file.path, file.firstLine);
}

void CNetwork::ReadTextFile(std::string_view path, size_t firstLine)
{
    constexpr std::string_view END_OF_FILE = "####";
    // Some editions have notes behind this phrase.
    constexpr std::string_view OFFENCE = "\"I'm on Offence\"";

    const DataStreamPtr file = ArchiveOpen(path, "rt");
    if (!file)
        return;
    std::string_view rest = file->Text();
    for (size_t number = firstLine; !rest.empty();)
    {
        std::string_view line = TakeLine(rest);
        // This test must come before the next one, which would skip the end mark as a line that
        // starts with '#'.
        if (line.starts_with(END_OF_FILE))
            break;
        if (line.starts_with('/') || line.starts_with('#'))
            continue;
        if (line.starts_with(OFFENCE))
            line = OFFENCE;
        // Skipped lines take no number, but empty ones do. Numbers between two files stay empty:
        // after 150 texts from 0, a file that starts at 199 leaves 150 to 198 empty.
        if (m_lpTexts.size() <= number)
            m_lpTexts.resize(number + 1);
        m_lpTexts[number++] = line;
    }
}

const std::string& NetworkText(int number)
{
    static const std::string NO_TEXT;
    if (!g_lpNetwork || number < 0 || static_cast<size_t>(number) >= g_lpNetwork->m_lpTexts.size())
        return NO_TEXT;
    return g_lpNetwork->m_lpTexts[number];
}
