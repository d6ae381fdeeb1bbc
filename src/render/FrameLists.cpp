#include "render/FrameLists.h"

#include "services/Archive.h"
#include "services/ByteReader.h"
#include "services/Report.h"

#include <string>

static FrameLists ParseFrameLists(ByteReader& file, size_t needed)
{
    const uint32_t count = file.U32();
    if (count < needed)
        return {};
    FrameLists lists;
    for (uint32_t i = 0; i < count; i++)
    {
        const auto bytes = file.Take(file.U32());
        if (!IsWholeAnimationScript(bytes))
            return {};
        lists.emplace_back(bytes.begin(), bytes.end());
    }
    return lists;
}

FrameLists LoadFrameLists(std::string_view path, size_t needed)
{
    FrameLists lists;
    if (const DataStreamPtr stream = ArchiveOpen(path, "rb"))
    {
        ByteReader file(stream->Bytes());
        lists = ParseFrameLists(file, needed);
    }
    if (lists.empty())
        ReportError("Failed to read from File %s", std::string(path).c_str());
    return lists;
}
