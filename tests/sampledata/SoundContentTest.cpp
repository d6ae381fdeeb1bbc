#include "Contents.h"
#include "DataSet.h"
#include "devices/SoundEffectTable.h"
#include "devices/WaveFile.h"
#include "services/SoundArchive.h"
#include "support/HeadlessPlatform.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <string_view>

class SoundContent : public HeadlessPlatform
{
};

TEST_F(SoundContent, EveryEffectIsThereIndoorsAndOutdoorsWithoutClicksOrClipping)
{
    DataSet set;
    AddSounds(set);
    std::string error;
    ASSERT_TRUE(set.WriteTo(Platform::DataFolder(), error)) << error;

    // Loops, and the music that runs on into itself, may begin and end anywhere.
    std::set<std::string_view> runOn(
        SOUND_EFFECT_FILES.begin() + FIRST_AMBIENT_LOOP, SOUND_EFFECT_FILES.end());
    runOn.insert(SOUND_EFFECT_FILES[305]);

    const CAwfArchive archive("data/sfx/soundfx.awf");
    for (SoundEffectId id = 0; id < SOUND_EFFECT_COUNT; id++)
    {
        const char* file = SOUND_EFFECT_FILES[static_cast<size_t>(id)];
        if (!file)
            continue;
        for (const char* place : {"Indoor/", "Outdoor/"})
        {
            const DataStreamPtr stream = archive.OpenEntryStream(std::string("data/sfx/") + place + file);
            ASSERT_TRUE(stream) << file;
            const auto sound = ReadWaveAsEffect(stream->Bytes());
            ASSERT_TRUE(sound) << file;
            const auto [lowest, highest] = std::minmax_element(sound->samples.begin(), sound->samples.end());
            EXPECT_GT(*highest - *lowest, 3000) << file;
            EXPECT_LT(std::max<int>(*highest, -*lowest), 32000) << file;
            if (!runOn.contains(file) && !std::string_view(file).starts_with("../Music/"))
            {
                EXPECT_LT(std::abs(sound->samples.front()), 300) << file;
                EXPECT_LT(std::abs(sound->samples.back()), 300) << file;
            }
        }
    }
}
