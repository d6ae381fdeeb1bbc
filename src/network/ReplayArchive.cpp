/*
 * Joins the four parts of a replay behind a mark, each with its length in front, and takes them
 * apart in the same order.
 */
#include "network/ReplayArchive.h"

#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <string_view>

static constexpr std::string_view MARK = "ARF0";

std::vector<uint8_t> PackReplay(const ReplayArchive& archive)
{
    ByteWriter out;
    out.Text(MARK);
    for (const auto* const part : {&archive.savedGame, &archive.header, &archive.frames, &archive.views})
        out.SizedBytes(*part);
    return out.TakeData();
}

std::optional<ReplayArchive> UnpackReplay(std::span<const uint8_t> file)
{
    ByteReader in(file);
    if (in.Text(MARK.size()) != MARK)
        return {};
    ReplayArchive archive;
    for (auto* const part : {&archive.savedGame, &archive.header, &archive.frames, &archive.views})
    {
        const auto bytes = in.Take(in.U32());
        part->assign(bytes.begin(), bytes.end());
    }
    // The reader is asked once, after all four parts; if one was cut short, the others are given
    // up with it.
    return in.Ok() ? std::optional(std::move(archive)) : std::nullopt;
}
