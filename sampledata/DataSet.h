#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct Picture;

// The sample data set while it is made: contents add files under the names that the game asks for, and the
// set writes them where the game looks.
class DataSet
{
public:
    enum class Archive
    {
        Sprites,    // data\sprites.clt
        Animations, // data\anims.clt
        Texts,      // data\text.clt: read in text mode, so nothing binary, scrambled or packed
        Levels,     // data\levels.clt
    };

    void Add(Archive archive, std::string_view name, std::vector<uint8_t> bytes, bool packed = false);
    // One more name for bytes that are stored already.
    void AddAlias(Archive archive, std::string_view name, std::string_view existing);
    // The name goes without the folder of all graphics and without ".spr".
    void AddPicture(std::string_view name, const Picture& picture, bool packed = false);
    // For the few that lie elsewhere: the whole path.
    void AddPictureAt(std::string_view path, const Picture& picture, bool packed = false);
    // Line feeds become the CR LF of the game's text files.
    void AddText(std::string_view name, std::string_view text);
    void AddSound(std::string_view name, std::vector<uint8_t> wave);
    void AddLooseFile(std::string_view path, std::vector<uint8_t> bytes);

    // Makes many parts at once, on all processors: make(part, i) adds the files of one of them. They get the
    // same order in every run.
    void AddParts(size_t count, const std::function<void(DataSet& part, size_t i)>& make);

    bool WriteTo(const std::string& folder, std::string& error) const;

private:
    struct File
    {
        std::string name;
        std::vector<uint8_t> bytes; // as they are stored
        bool packed = false;
        std::string sameAs; // the entry whose bytes it shares
    };
    static bool BuildArchive(
        const std::vector<File>& files, std::vector<uint8_t>& archive, std::string& error);
    static std::vector<uint8_t> BuildSoundArchive(const std::vector<File>& files);

    std::vector<File> m_Archives[4];
    std::vector<File> m_Sounds;
    std::vector<File> m_LooseFiles;
};
