/*
 * Fills a page of lists, choices and tick boxes from the picker tables and g_DebugChoice, and
 * starts a campaign with what was picked. A row's position is its number, so row indices go into
 * g_DebugChoice as they are. Run lets the widgets work first and then acts on their clicks;
 * m_nPlace and m_nMission hold the valid pick, and both lists are set back to them. A picked place
 * brings its mission, a picked mission may bring its place, and both ways go through ShowMaps.
 * Start writes the picks to g_DebugChoice, Cancel clears the mission and the creatures there.
 */
#include "frontend/PickerPage.h"

#include "frontend/CampaignPages.h"
#include "frontend/PickerTables.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <utility>

namespace
{

constexpr int MOST_CREATURES = 20; // of a kind

std::vector<std::string> TextsOf(std::span<const std::string_view> names)
{
    return {names.begin(), names.end()};
}

// Everything else knows it by its number.
std::string Numbered(size_t number, std::string_view name)
{
    return std::to_string(number) + "  " + std::string(name);
}

void Select(TextList& list, int row)
{
    list.m_nSelected = row;
    if (row < list.m_nTopRow || row >= list.m_nTopRow + list.m_nShownRows)
        list.m_nTopRow = row;
}

} // namespace

PickerPage::Count::Count(WidgetTable& page, std::string_view name, const HitArea& hit)
    : ChoiceField(page, name, {hit.x1, hit.y1}, hit)
{
    // Starting at 0 makes the index of a choice the count itself: "Titan: 3" is choice 3.
    for (int count = 0; count <= MOST_CREATURES; count++)
        m_Choices.push_back(std::string(name) + ": " + std::to_string(count));
}

PickerPage::PickerPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd)
{
    for (const PickerPlace& place : PICKER_PLACES)
        m_Place.m_Rows.push_back(Numbered(m_Place.m_Rows.size(), place.name));
    for (const std::string_view mission : PICKER_MISSIONS)
        m_Mission.m_Rows.push_back(Numbered(m_Mission.m_Rows.size(), mission));
    m_Condition.m_Choices = TextsOf(PICKER_CONDITIONS);
    m_Stage.m_Choices = TextsOf(PICKER_STAGES);

    const DebugChoice& choice = g_DebugChoice;
    // This has to come before the saved picks, because it resets the map and the mission, and for
    // a place with its own mission the condition too.
    ChoosePlace(choice.locationKind);
    if (choice.mission)
    {
        m_nMission = choice.missionNumber;
        m_Map.m_nChosen = choice.map;
        m_Condition.m_nChosen = choice.specialCondition;
    }
    m_Stage.m_nChosen = choice.campaignStage;
    for (size_t kind = 0; kind < m_Counts.size(); kind++)
        m_Counts[kind].m_nChosen = choice.creatureCounts[kind];
    m_Creatures.m_bTicked = g_bMonstersEnabled;
    m_FreeCamera.m_bTicked = choice.freeCamera;
    m_Unhurt.m_bTicked = choice.squadUnhurt;
    m_Ammunition.m_bTicked = choice.endlessAmmunition;
    m_Blasts.m_bTicked = choice.strongBlasts;
    m_Skip.m_bTicked = choice.skipMissions;
    Select(m_Mission, m_nMission);
}

void PickerPage::ShowMaps(int place)
{
    m_nPlace = place;
    Select(m_Place, place);
    m_Map.m_Choices.clear();
    m_Map.m_nChosen = 0;
    // An unused slot still has count 1, so it is the empty name that skips it. Place 9 yields
    // generic1.map to generic25.map and then genericx.map, which is choice 25.
    for (const auto& [name, count] : PICKER_PLACES[place].maps)
        for (int number = 1; !name.empty() && number <= count; number++)
        {
            std::string& map = m_Map.m_Choices.emplace_back(name);
            if (const size_t digits = map.find("%d"); digits != std::string::npos)
                map.replace(digits, 2, std::to_string(number));
        }
    m_Mission.m_bDisabled = PICKER_PLACES[place].isFixed;
}

void PickerPage::ChoosePlace(int place)
{
    ShowMaps(place);
    // ANY_PICKED is -1 and becomes mission 0, a real row.
    m_nMission = std::max(PICKER_PLACES[place].mission, 0);
    if (PICKER_PLACES[place].mission != ANY_PICKED)
        m_Condition.m_nChosen = 0;
}

// Uses ShowMaps, since ChoosePlace would replace the mission: 62 is at home in place 2, whose own
// mission is 41. A mission without a home, or one already at home, keeps place and map.
void PickerPage::ChooseMission(int mission)
{
    m_nMission = mission;
    if (const auto home = std::ranges::find(PICKER_HOMES, mission, &PickerHome::mission);
        home != PICKER_HOMES.end() && home->place != m_nPlace)
        ShowMaps(home->place);
}

void PickerPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);

    // A click on the current place is ignored, as it would reset the map and the mission.
    if (m_Place.m_nClickedRow >= 0 && m_Place.m_nClickedRow != m_nPlace)
    {
        ChoosePlace(m_Place.m_nClickedRow);
        Select(m_Mission, m_nMission);
    }
    if (m_Mission.m_nClickedRow >= 0)
        ChooseMission(m_Mission.m_nClickedRow);
    // A click below the rows changes nothing.
    m_Place.m_nSelected = m_nPlace;
    m_Mission.m_nSelected = m_nMission;
    g_DebugChoice.skipMissions = m_Skip.m_bTicked; // also for a campaign that is begun afterwards

    if (m_Start.m_bClicked)
        Start();
    else if (m_FrontEnd.BackAsked(m_Back))
        Cancel();
}

void PickerPage::Start()
{
    DebugChoice& choice = g_DebugChoice;
    choice.mission = true;
    choice.locationKind = m_nPlace;
    choice.map = m_Map.m_nChosen;
    choice.missionNumber = m_nMission;
    choice.specialCondition = m_Condition.m_nChosen;
    choice.campaignStage = m_Stage.m_nChosen;
    for (size_t kind = 0; kind < m_Counts.size(); kind++)
        choice.creatureCounts[kind] = m_Counts[kind].m_nChosen;
    // True once one count isn't 0: with a single kind picked, five zeros differ from six counts.
    choice.creatures = std::ranges::count(choice.creatureCounts, 0) != std::ssize(choice.creatureCounts);
    g_bMonstersEnabled = m_Creatures.m_bTicked;
    choice.freeCamera = m_FreeCamera.m_bTicked;
    choice.squadUnhurt = m_Unhurt.m_bTicked;
    choice.endlessAmmunition = m_Ammunition.m_bTicked;
    choice.strongBlasts = m_Blasts.m_bTicked;

    m_FrontEnd.PlayClick();
    StartCampaign(m_FrontEnd, "Test missions", GAME_SINGLE);
}

void PickerPage::Cancel()
{
    g_DebugChoice.mission = false;
    g_DebugChoice.creatures = false;
    g_DebugChoice.creatureCounts = {};
    // The fields are cleared too, or a later Start from this page would write the old counts back.
    for (Count& count : m_Counts)
        count.m_nChosen = 0;
    m_FrontEnd.GoBack();
}
