/*
 * Reads a file of length-prefixed animation scripts into one list for each animation, keeps those
 * read before a failure and empties any without an end. One error report covers both cases.
 */
#include "render/FrameLists.h"

#include "services/Archive.h"
#include "services/ByteReader.h"
#include "services/Report.h"

#include <string>

FrameLists LoadFrameLists(std::string_view path)
{
    FrameLists lists;
    bool isWhole = false;
    if (const DataStreamPtr stream = ArchiveOpen(path, "rb"))
    {
        ByteReader file(stream->Bytes());
        const uint32_t count = file.U32();
        isWhole = file.Ok();
        // A count that is too high ends at the first failed read.
        while (isWhole && lists.size() < count)
        {
            const auto bytes = file.Take(file.U32());
            isWhole = file.Ok();
            if (isWhole)
                lists.emplace_back(bytes.begin(), bytes.end());
        }
    }
    for (std::vector<uint8_t>& list : lists)
        if (!IsWholeAnimationScript(list))
        {
            list.clear();
            isWhole = false;
        }
    if (!isWhole)
        ReportError("Failed to read from File %s", std::string(path).c_str());
    return lists;
}
