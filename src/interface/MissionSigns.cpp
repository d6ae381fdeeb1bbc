/*
 * Chooses and paints the short texts over the mission's picture: banner, pause, hints and the time
 * limit, whose warnings are also spoken. The Watch methods compare the present state with what
 * they remember and run counters down by one a call, so they are to be called once a turn. Hint
 * changes nothing; it reads those counters and the mission's state and returns the first text that
 * applies, or an empty one. The free functions word the tasks that are still open.
 */
#include "interface/MissionSigns.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "interface/OwnSoldiers.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/SwitchRules.h"
#include "mission/location/Location.h"
#include "mission/location/MessageBanners.h"
#include "mission/objective/LongMissions.h"
#include "mission/objective/TeamBattle.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/SoldierLifts.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <utility>

constexpr int MIDDLE = 320;
constexpr int TURNS_A_SECOND = 20;
constexpr int TEN_SECONDS = 10 * TURNS_A_SECOND;

namespace
{

// Words that are spoken when the time limit comes down to this number of steps.
struct TimeWarning
{
    int steps;
    SoundEffectId words;
};
// The first entry has to be the largest: PaintTimeLimit also takes from it when the clock changes
// to the alarm colour.
constexpr TimeWarning TIME_WARNINGS[] = {{30, 174}, {10, 173}};

constexpr const char* ALL_FALLEN = "All yours have fallen: look on until the fight is over";

std::string Clock(int seconds)
{
    std::array<char, 16> text{};
    // Seconds are padded to two digits: 125 gives 2:05.
    std::snprintf(text.data(), text.size(), "%d:%02d", seconds / 60, seconds % 60);
    return text.data();
}

bool IsOwn(const SoldierRecord& soldier)
{
    return soldier.SoldierKind == SOLDIER_OWN;
}

// Whoever has left the fight, or lost it, sees those who still are in it and wonders what is missing.
std::string TellWhoIsAwaited()
{
    const auto isOwnHere = [](const SoldierRecord& soldier) { return IsOwn(soldier) && soldier.IsInPlay(); };
    const auto isFriendHere = [](const SoldierRecord& soldier)
    { return soldier.SoldierKind == SOLDIER_ALLY && soldier.IsInPlay(); };
    const auto soldiers = Soldiers();
    const auto awaited = std::ranges::find_if(soldiers, isFriendHere);
    // Nothing is told while one of the player's own is still in play, or when no friend is left to
    // wait for.
    if (awaited == soldiers.end() || std::ranges::any_of(soldiers, isOwnHere))
        return "";
    // Has to come before the test for the fallen, which is also true when there are no own
    // soldiers at all.
    if (std::ranges::none_of(soldiers, IsOwn))
        return "You lead nobody this time: look on until the fight is over";
    const bool haveFallen = std::ranges::all_of(
        soldiers, [](const SoldierRecord& soldier) { return !IsOwn(soldier) || soldier.Dead; });
    return haveFallen ? ALL_FALLEN : "Yours are safe. They wait for " + NameOfOwner(*awaited);
}

// The others sit in the vehicle, and nothing goes on before he does.
std::string TellOfContact()
{
    const auto isOutside = [](const SoldierRecord& soldier)
    { return IsPlayersSoldier(soldier.SoldierKind) && soldier.IsInPlay(); };
    // As soon as one of the player's soldiers is in play outside, the advice has been followed and
    // the line goes.
    if (g_lpGameState->m_nMission != MISSION_CONTACT || !FindContactOnMap() || UnitsWhere(isOutside) != 0)
        return "";
    return "They wait for " + g_lpGameState->m_szContactSurname +
           " in the vehicle: call one out if he needs help";
}

} // namespace

std::string TellShipTask()
{
    return g_lpDoors->AreForceFieldsDropped()
               ? "The field is gone: all of you, go to the disc behind it"
               : "A field bars the way home: shoot the projector that feeds it";
}

std::string TellPlatesLeft()
{
    const PlateCount plates = CountPlates();
    const int left = plates.all - plates.down;
    // Without plates the number left is zero too, so this must come before the texts that tell
    // that all are done.
    if (plates.all == 0)
        return "";
    if (g_lpLevel->m_nLevelType == LEVEL_MAYA)
    {
        if (left == 0)
            return "All plates are down: the last temple opens";
        return "Pyramids left: " + std::to_string(left) + ". Arches " +
               (plates.down < PLATES_BEFORE_LAST_TEMPLE ? "in the forest" : "beside the last temple") +
               " lead there";
    }
    if (left == 0)
        return "Both silos are done: now the switch in the control room, twice";
    // The count above covers both silos; this one covers the place where the squad is, and is
    // named only if something is left here.
    const size_t here = FindPlatesLeft().size();
    return "Plates left in both silos: " + std::to_string(left) +
           (here > 0 ? ", in this one: " + std::to_string(here) : "");
}

std::string TellWhoIsMissing()
{
    const CGameState& game = *g_lpGameState;
    if (game.m_nMission != MISSION_CONTACT)
        return "";
    const std::string name = game.m_szContactTitle + ' ' + game.m_szContactSurname;
    // A loss is told first, even when the mission is no longer open.
    if (game.m_bObjectivesLost)
        return name + " has fallen.";
    if (!IsMissionOpen() || IsOnlyWayHomeLeft())
        return "";
    const std::string found = "Still to find: ";
    std::string text = (Progress().isMet ? "Still to bring home: " : found) + name;
    // The condition is only the last part: the item gets a second line as long as it isn't
    // carried, whether or not the contact has been met.
    if (const std::optional<MissionItem> proof = FindWantedItem(); !CarriesWantedItems())
        text += '\r' + found + g_lpCharacterDatabase->GetItemName(proof->id, proof->itemClass);
    return text;
}

void CMissionSigns::PaintBanner(int y)
{
    const int kind = g_lpMessageBanners->GetShownKind();
    if (kind == BANNER_NONE)
        return;
    // An entry is made the first time a kind is shown, and its picture is loaded only then. If
    // that gives no picture, the empty entry stays, so the load is not repeated at each painting.
    const auto [banner, isNew] = m_Banners.try_emplace(kind);
    if (isNew)
        banner->second = LoadImageFile(CMessageBanners::GetPictureName(kind));
    if (const SpriteFrame* const picture = banner->second.get())
        BlitFrameToBackBuffer(MIDDLE - picture->Width() / 2, y, picture);
}

void CMissionSigns::PaintPause() const
{
    if (!g_bPaused)
        return;
    constexpr int TOP = 404;
    std::string text = "Paused";
    // The allowance is counted in turns: 1800 of them are 90 seconds and read 1:30. In the pause
    // mode of the options no time is shown.
    if (!g_GameOptions.pauseMode)
        text += "  " + Clock(g_lpLocation->m_nPauseAllowance / TURNS_A_SECOND);
    PaintWords(TOP, text);
}

void CMissionSigns::PaintLine(int y, std::string_view text) const
{
    if (!text.empty())
        PaintWords(y, text);
}

void CMissionSigns::TellWhoFights()
{
    // 400 turns, or twenty seconds. WatchForIdlers runs it down, and ends it early when nobody is
    // selected.
    m_nHint = 2 * TEN_SECONDS;
}

void CMissionSigns::WatchForIdlers()
{
    const bool takesFire = UnitsWhere(
                               [](const SoldierRecord& soldier)
                               {
                                   return soldier.SoldierKind == SOLDIER_OWN && soldier.Selected &&
                                          soldier.UnderAttack && soldier.CurrentAction == ACTION_IDLE &&
                                          soldier.TargetMonster == -1;
                               }) != 0;
    constexpr int LINGERS = 3 * TURNS_A_SECOND; // or it would flicker
    // The larger value wins, so fire never shortens a hint that has longer to run: 400 goes on to
    // 399, while 10 is raised to 60. Without a selection the advice has no use and stops at once.
    m_nHint = SelectedUnits() == 0 ? 0 : std::max(m_nHint - 1, takesFire ? LINGERS : 0);
}

void CMissionSigns::WatchForLastFew()
{
    m_nMapHint = std::max(m_nMapHint - 1, 0);
    if (m_bLastFewTold)
        return;
    // The flag stays set once the last few have been found, so this hint is given a single time.
    m_bLastFewTold = !FindLastFew().empty();
    if (m_bLastFewTold)
        m_nMapHint = TEN_SECONDS;
}

void CMissionSigns::WatchForPlates()
{
    m_nPlateHint = std::max(m_nPlateHint - 1, 0);
    const int down = CountPlates().down;
    // A former count of -1 means that nothing was counted yet, so plates that are already down at
    // the first call give no hint. Later each rise starts the ten seconds again.
    const int before = std::exchange(m_nPlatesDown, down);
    if (before != -1 && down > before)
        m_nPlateHint = TEN_SECONDS;
}

std::string CMissionSigns::Hint() const
{
    // The order of the tests is the order of importance: hints that run out by themselves come
    // before conditions that may last, which would otherwise hide them.
    if (m_nHint > 0)
        return "Right click on the map: they fight on their own";
    if (m_nMapHint > 0)
        return "The map shows where the last of them are";
    if (m_nPlateHint > 0)
        return (FindPlatesLeft().empty() ? "Done here. " : "") + TellPlatesLeft();
    const auto soldiers = Soldiers();
    const auto victim = std::ranges::find_if(
        soldiers, [](const SoldierRecord& soldier) { return soldier.Victim && soldier.IsInPlay(); });
    if (victim != soldiers.end())
        return victim->ShortName + " goes to the Mind, and has to get there alive";
    const auto staysThere = [](const SoldierRecord& soldier)
    { return soldier.GoalActive && soldier.HoldsPlace; };
    const std::string held = IsBridgeHeld()                   ? "holds the bridge"
                             : g_lpDoors->IsMachineHeldBack() ? "stops the machine"
                                                              : "";
    // Shown until some soldier has an active goal and holds his place.
    if (!held.empty() && UnitsWhere(staysThere) == 0)
        return "Select only whoever " + held + ": \"Hold position\", Ctrl+click him";
    if (const std::string awaited = TellOfContact(); !awaited.empty())
        return awaited;
    if (IsLiftAwaited())
        return "The lift leaves when all stand on it: choose them all, then click on it";
    if (IsHighGateBarred())
        return "The gate stays shut until both generators in the guide's hall are gone";
    const bool isFieldFading =
        std::ranges::count(g_lpDoors->m_Records, FIELD_FADING, &DoorRecord::state) != 0;
    // The task is told during the first 400 ticks and again while a field fades; in between, the
    // later hints have their turn.
    if (g_lpGameState->m_nMission == MISSION_SHIP && (g_nTickCounter < 2 * TEN_SECONDS || isFieldFading))
        return TellShipTask();
    if (!g_lpGameState->IsTeamGame())
        return TellWhoIsAwaited();
    const auto waits = [](const SoldierRecord& soldier)
    { return IsPlayersSoldier(soldier.SoldierKind) && !soldier.Present && !soldier.Dead; };
    const auto own = std::ranges::find_if(soldiers, IsOwn);
    // The runner test below uses this soldier, so a player without any must leave here.
    if (own == soldiers.end())
        return "";
    if (std::ranges::any_of(soldiers, waits))
        return IsRunner(*own) ? "Run! The others follow when the time is up"
                              : "The runner has a start: you follow when the time is up";
    // A dead soldier who will return still counts as in the fight, so the text waits until none of
    // them can come back.
    const bool isOut = std::ranges::none_of(soldiers, [](const SoldierRecord& soldier)
        { return IsOwn(soldier) && (!soldier.Dead || WillReturn(soldier)); });
    return isOut ? ALL_FALLEN : "";
}

void CMissionSigns::PaintWords(int y, std::string_view text) const
{
    constexpr int DEPTH = 15, MARGIN = 8, GAP = 3;
    const int width = m_Style.m_Font.GetTextWidth(text) + 2 * MARGIN;
    // A line is centred until it would touch the time limit's box; then it moves to the left
    // instead of being cut. Text 184 wide makes a box of 200, from 220 to 420 if there is room.
    const int right = std::min(MIDDLE + width / 2, TIME_LIMIT_BOX.x - GAP); // the small map stays in sight
    const PanelBox box{right - width, y, width, DEPTH};
    m_Style.Glass(box);
    m_Style.Text(box.x + MARGIN, y + (DEPTH - m_Style.m_Font.m_nHeight) / 2, text);
}

void CMissionSigns::PaintTimeLimit() const
{
    if (!g_lpLocation->m_bTimeLimitArmed)
        return;
    constexpr PanelBox box = TIME_LIMIT_BOX;
    const int steps = g_lpLocation->m_nTimeLimit; // briefings call them seconds
    const std::string text = Clock(steps);
    m_Style.Glass(box);
    // The colour changes at 30 steps, together with the first spoken warning, and stays so below
    // that.
    m_Style.Text(box.x + (box.width - m_Style.m_Font.GetTextWidth(text)) / 2,
        box.y + (box.height - m_Style.m_Font.m_nHeight) / 2, text,
        steps <= TIME_WARNINGS[0].steps ? CPanelStyle::ALARM : CPanelStyle::WHITE);
}

void CMissionSigns::WarnOfTime()
{
    // An unarmed limit counts as zero, so arming one later is a rise and speaks nothing.
    const int steps = g_lpLocation->m_bTimeLimitArmed ? g_lpLocation->m_nTimeLimit : 0;
    // Spoken on the way down only: from 31 to 30 it sounds, and while the limit stands at 30 the
    // value before is no longer larger, so it is not repeated.
    for (const TimeWarning& warning : TIME_WARNINGS)
        if (m_nStepsBefore > warning.steps && steps == warning.steps)
            SpeakWord(warning.words);
    m_nStepsBefore = steps;
}
