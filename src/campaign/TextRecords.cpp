#include "campaign/TextRecords.h"

#include "services/Archive.h"
#include "services/IniFile.h"

#include <algorithm>

std::vector<std::string> ReadTextRecords(std::string_view path)
{
    constexpr size_t LONGEST_RECORD = 4095;

    const DataStreamPtr file = ArchiveOpen(path, "rt");
    if (!file)
        return {};
    std::vector<std::string> records(1);
    for (std::string_view text = file->Text(); !text.empty();)
    {
        const std::string_view line = TakeLine(text);
        if (line.find("####") != std::string_view::npos)
            break;
        if (line.find("**") != std::string_view::npos)
            records.emplace_back();
        else if (!line.starts_with('/'))
            records.back().append(line).append(1, '\n');
    }
    for (std::string& record : records)
        record.resize(std::min(record.size(), LONGEST_RECORD));
    return records;
}
