/*
 * Gathers named blobs of bytes in memory and writes them out as four archives, one sound archive
 * and a number of loose files. The adding methods settle the stored form at once, by packing or by
 * changing line ends, so the two builders only have to lay out bytes. WriteTo comes last and
 * leaves the set unchanged. Files keep the order in which they were added, and the archives list
 * them in that order.
 */
#include "DataSet.h"

#include "Picture.h"

#include "platform/Files.h"
#include "services/ByteWriter.h"
#include "services/Lzw.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <iterator>
#include <thread>
#include <unordered_map>

// Both archive layouts compute their offsets from this fixed width of a name.
static constexpr size_t NAME_SIZE = 260;

void DataSet::Add(Archive archive, std::string_view name, std::vector<uint8_t> bytes, bool packed)
{
    if (packed)
        bytes = LzwEncode(bytes);
    // The enumerator serves as the index, and WriteTo pairs the same index with a path.
    m_Archives[static_cast<size_t>(archive)].push_back({std::string(name), std::move(bytes), packed, {}});
}

void DataSet::AddAlias(Archive archive, std::string_view name, std::string_view existing)
{
    // BuildArchive looks the other name up, so that entry may be added later. It must be in the
    // same archive and must not be an alias itself.
    m_Archives[static_cast<size_t>(archive)].push_back({std::string(name), {}, false, std::string(existing)});
}

void DataSet::AddPicture(std::string_view name, const Picture& picture, bool packed)
{
    AddPictureAt("data\\graphics\\16-bit\\" + std::string(name) + ".spr", picture, packed);
}

void DataSet::AddPictureAt(std::string_view path, const Picture& picture, bool packed)
{
    Add(Archive::Sprites, path, picture.ToFile(), packed);
}

void DataSet::AddText(std::string_view name, std::string_view text)
{
    std::vector<uint8_t> bytes;
    for (const char c : text)
    {
        // Expects bare line feeds: "a\nb" becomes four bytes, while a CR LF would end up with two
        // CRs.
        if (c == '\n')
            bytes.push_back('\r');
        bytes.push_back(static_cast<uint8_t>(c));
    }
    Add(Archive::Texts, name, std::move(bytes));
}

void DataSet::AddSound(std::string_view name, std::vector<uint8_t> wave)
{
    std::string stored(name);
    std::replace(stored.begin(), stored.end(), '/', '\\');
    m_Sounds.push_back({std::move(stored), std::move(wave), false, {}});
}

void DataSet::AddLooseFile(std::string_view path, std::vector<uint8_t> bytes)
{
    m_LooseFiles.push_back({std::string(path), std::move(bytes), false, {}});
}

void DataSet::AddParts(size_t count, const std::function<void(DataSet& part, size_t i)>& make)
{
    std::vector<DataSet> parts(count);
    std::atomic<size_t> next = 0;
    // next++ hands out each index once and each part is a set of its own, so adding needs no lock.
    // make itself runs on several threads at once.
    const auto work = [&]
    {
        for (size_t i = next++; i < count; i = next++)
            make(parts[i], i);
    };
    std::vector<std::future<void>> workers;
    for (size_t i = 0; i < std::min<size_t>(count, std::thread::hardware_concurrency()); i++)
        workers.push_back(std::async(std::launch::async, work));
    // The calling thread works too, so all parts get made even if hardware_concurrency() gives 0.
    work();
    // get() also passes on an exception that make has thrown in that thread.
    for (std::future<void>& worker : workers)
        worker.get();

    const auto append = [](std::vector<File>& files, std::vector<File>& more)
    { std::move(more.begin(), more.end(), std::back_inserter(files)); };
    // Joined by index, not by which thread was done first.
    for (DataSet& part : parts)
    {
        for (size_t i = 0; i < std::size(m_Archives); i++)
            append(m_Archives[i], part.m_Archives[i]);
        append(m_Sounds, part.m_Sounds);
        append(m_LooseFiles, part.m_LooseFiles);
    }
}

bool DataSet::BuildArchive(const std::vector<File>& files, std::vector<uint8_t>& archive, std::string& error)
{
    struct Place
    {
        int32_t size = 0; // negative for packed data
        uint32_t offset = 0;
    };
    std::unordered_map<std::string, Place> places;
    // The data follow 8 bytes of header and 268 for each entry. Two files of 10 and 5 bytes make
    // this 544, so they lie at 544 and 554.
    size_t end = 8 + files.size() * (NAME_SIZE + 8);
    for (const File& file : files)
    {
        if (!file.sameAs.empty())
            continue;
        const auto size = static_cast<int32_t>(file.bytes.size());
        places[file.name] = {file.packed ? -size : size, static_cast<uint32_t>(end)};
        end += file.bytes.size();
    }

    ByteWriter writer;
    writer.Text("AWAD");
    writer.U32(static_cast<uint32_t>(files.size()));
    for (const File& file : files)
    {
        // A second pass, because an alias may stand before its target. If a name was added twice,
        // both entries get the place of the later bytes.
        const auto place = places.find(file.sameAs.empty() ? file.name : file.sameAs);
        if (place == places.end())
        {
            error = file.name + " shares the bytes of " + file.sameAs + ", which nobody added";
            return false;
        }
        writer.Text(file.name, NAME_SIZE);
        writer.I32(place->second.size);
        writer.U32(place->second.offset);
    }
    // Must run in the order of the first pass, or the offsets would point into other files.
    for (const File& file : files)
        writer.Bytes(file.bytes); // an alias has none
    archive = writer.TakeData();
    return true;
}

std::vector<uint8_t> DataSet::BuildSoundArchive(const std::vector<File>& files)
{
    ByteWriter writer;
    writer.U32(static_cast<uint32_t>(files.size()));
    // An entry has an offset and a name but no size. With two sounds the first wave starts at 4 +
    // 2 * 264 = 532.
    size_t offset = 4 + files.size() * (4 + NAME_SIZE);
    for (const File& file : files)
    {
        writer.U32(static_cast<uint32_t>(offset));
        writer.Text(file.name, NAME_SIZE);
        offset += file.bytes.size();
    }
    for (const File& file : files)
        writer.Bytes(file.bytes);
    return writer.TakeData();
}

bool DataSet::WriteTo(const std::string& folder, std::string& error) const
{
    const auto write = [&](const std::string& path, const std::vector<uint8_t>& bytes)
    {
        if (Platform::WriteFile(folder + '/' + path, bytes))
            return true;
        error = "cannot write " + folder + '/' + path;
        return false;
    };

    // In the order of DataSet::Archive, as the index picks the list.
    static constexpr const char* ARCHIVE_PATHS[] = {
        "data/sprites.clt", "data/anims.clt", "data/text.clt", "data/levels.clt"};
    for (size_t i = 0; i < std::size(ARCHIVE_PATHS); i++)
    {
        std::vector<uint8_t> archive;
        if (!BuildArchive(m_Archives[i], archive, error) || !write(ARCHIVE_PATHS[i], archive))
            return false;
    }
    if (!write("data/sfx/soundfx.awf", BuildSoundArchive(m_Sounds)))
        return false;
    return std::all_of(m_LooseFiles.begin(), m_LooseFiles.end(),
        [&](const File& file) { return write(file.name, file.bytes); });
}
