/*
 * Fills in a zone's light, water and sound settings from the level settings file. ReadZoneSettings
 * looks in the section named after the zone's graphics folder, first for keys made for this very
 * map and otherwise for one of several numbered sets. ChooseShading picks that set by the time of
 * day and stores the time in the game state on the way. Values that are absent or unreadable leave
 * a default in place.
 */
#include "mission/level/Level.h"

#include "services/IniFile.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <optional>
#include <string_view>

namespace
{

// The order matters, as ChooseShading adds 1 to get the number of the settings: dawn is 1 and
// night is 4.
enum TimeOfDay : int32_t
{
    DAWN,
    DAY,
    DUSK,
    NIGHT,
};

TimeOfDay ReadClock(int64_t ticks)
{
    constexpr int TICKS_A_DAY = 34560;
    // An hour has 1440 ticks. 10080 ticks make hour 7, the first of the day, and the last
    // remainder drops whole days.
    const int64_t hour = ticks * 24 / TICKS_A_DAY % 24;
    if (hour >= 7 && hour < 19)
        return DAY;
    if (hour >= 5 && hour < 7)
        return DAWN;
    return hour >= 19 && hour < 21 ? DUSK : NIGHT;
}

// Places outdoors have four settings, from dawn to night, those indoors one. Counted from 1.
int ChooseShading(int settings, int32_t gameType)
{
    int32_t& time = g_lpGameState->m_nTimeOfDay;
    if (settings != 4)
    {
        // Such places count as lit by day, whatever the clock says. If there are several settings
        // but not four, one is drawn at random.
        time = DAY;
        return settings == 1 ? 1 : GameRand() % settings + 1;
    }
    if (IsCampaignGame(gameType))
        time = ReadClock(g_lpGameState->m_nStrategicClock);
    else if (gameType == GAME_TRAINING)
        time = DAY;
    else
        return time == DAY ? 2 : time == NIGHT ? 4 : 1; // team games know no dusk
    return time + 1;
}

void ReadFactors(const std::optional<std::string>& value, ZoneShading::Factors& factors)
{
    std::string_view text = value ? std::string_view(*value) : std::string_view();
    for (uint8_t& factor : factors)
    {
        const std::optional<int32_t> number = TakeNumber(text);
        // Stops at the first thing that isn't a number, and the remaining factors keep their
        // values. "3,20,x" sets the first to 3 and the second to 15, the upper limit.
        if (!number)
            return;
        factor = static_cast<uint8_t>(std::clamp(*number, 0, 15));
        if (text.starts_with(','))
            text.remove_prefix(1);
    }
}

// The last folder of a path that ends with a slash.
std::string SectionOf(std::string_view folder)
{
    // Trailing slashes go first, or the part after the last slash would be empty: "levels/ice/"
    // gives "ice". A name without a slash is returned whole.
    folder = folder.substr(0, folder.find_last_not_of('/') + 1);
    return std::string(folder.substr(folder.rfind('/') + 1));
}

} // namespace

void CLevel::ReadZoneSettings(const CIniFile& settings, ZoneRecord& zone, int32_t gameType) const
{
    // Variants 1 and 2 share the section of the second folder.
    const std::string section = SectionOf(m_GraphicsFolders[zone.variant == 0 ? 0 : 1]);
    zone.indoors = settings.GetValue(section, "INDOORS").value_or("").starts_with('1');
    const std::optional<int32_t> environment = settings.GetNumber(section, "EAX ENVIRONMENT");
    if (!environment)
        DebugPrint("WARNING: EAX not set up for this level - using defualts\n");
    zone.eaxEnvironment = environment.value_or(0);

    std::string suffix = "MAP " + zone.mapName;
    if (!settings.GetValue(section, suffix))
    {
        const std::optional<int32_t> count = settings.GetNumber(section, "NUM SHADE LEVELS");
        if (!count)
            DebugPrint("NO 'NUM SHADE LEVELS' IN LEVEL DATA FILES\n");
        // Without numbered settings the zone keeps its default shading.
        if (count.value_or(0) <= 0)
            return;
        suffix = std::to_string(ChooseShading(*count, gameType));
    }
    const auto number = [&](const char* key, int32_t other)
    {
        std::string text = settings.GetValueNamed(section, key, suffix).value_or("");
        std::string_view rest = text;
        return TakeNumber(rest).value_or(other);
    };
    zone.shading.shadeIsWater = number("SHADE IS WATER", 0) != 0;
    // -1 stands for a missing or unreadable value and is the lower limit too.
    zone.shading.shadeLevel = static_cast<int16_t>(std::clamp(number("SHADE LEVEL", -1), -1, MAP_LEVELS));
    ReadFactors(settings.GetValueNamed(section, "SHADE HIGH", suffix), zone.shading.shadeHigh);
    ReadFactors(settings.GetValueNamed(section, "SHADE LOW", suffix), zone.shading.shadeLow);
    ReadFactors(settings.GetValueNamed(section, "WATER HIGH", suffix), zone.shading.waterHigh);
    ReadFactors(settings.GetValueNamed(section, "WATER LOW", suffix), zone.shading.waterLow);
}
