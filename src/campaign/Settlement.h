#pragma once

#include <cstdint>
#include <string_view>

// What the end of a mission changes in the campaign. To be called whenever the headquarters are entered: a
// mission is settled once, and one that was left before it began never took place.
//
// True when the next mission begins at once and is set up already: the one that an ambush interrupted, or the
// last battle.
bool SettleMission();
// Whether the war will be over when the squad is home from the mission whose debriefing the player reads.
// Changes nothing. Not for friends, who set out together from there.
bool WillMissionEndWar();
// After a mission that has decided the war there is nothing to settle any more.
void EndWar(int32_t news);
constexpr std::string_view FilmOfWar(bool won)
{
    return won ? "data/FMV/mix_win.smk" : "data/FMV/mix_losegame.smk";
}
// Whoever still clicks as in the last fight has to see how it ended.
constexpr uint32_t FILM_MUST_BE_SEEN = 3000; // milliseconds
